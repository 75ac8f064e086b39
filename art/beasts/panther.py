"""The panther: long, low and smooth, blades moving under the skin, a rope of a tail, eyes that shine."""
from lib.people.beast import *
from lib.people.flesh import *

SIZE = 2.1
JOINTS = dict(
    loin=(0, 0.560, -0.220), rump=(0, 0.585, -0.520), back=(0, 0.560, 0.080), withers=(0, 0.600, 0.330),
    poll=(0, 0.680, 0.540), nose=(0, 0.615, 0.735), hinge=(0, 0.632, 0.575), chin=(0, 0.585, 0.700),
    tail=(0, 0.440, -0.720), brush=(0, 0.270, -0.880), tip=(0, 0.250, -1.140),
    blade=(0.055, 0.625, 0.270), shoulder=(0.078, 0.445, 0.360), elbow=(0.088, 0.330, 0.230),
    wrist=(0.082, 0.140, 0.262), finger=(0.082, 0.016, 0.318),
    hip=(0.070, 0.530, -0.450), knee=(0.098, 0.345, -0.325), hock=(0.088, 0.165, -0.530), toe=(0.088, 0.016, -0.450),
)  # fmt: skip
BONES = skeleton(JOINTS)
THICK = dict(pelvis=0.10, spine=0.12, chest=0.12, neck=0.09, blade=0.055, thigh=0.065, tail=0.02)

NIGHT = dict(black='#18171c', sheen='#3a3a47', under='#0f0e12')


def body():
    f = strand(
        [(0, 0.470, 0.385), (0, 0.462, 0.250), (0, 0.470, 0.070), (0, 0.505, -0.170), (0, 0.515, -0.400), (0, 0.520, -0.515)],
        [0.115, 0.158, 0.140, 0.092, 0.118, 0.075],
        ((1, 0, 0), 0.74),
    )
    neck = strand([(0, 0.520, 0.330), (0, 0.600, 0.450), (0, 0.655, 0.540)], [0.130, 0.104, 0.088], ((1, 0, 0), 0.92))
    spine = strand([(0, 0.595, 0.250), (0, 0.588, 0.050), (0, 0.585, -0.180), (0, 0.622, -0.400)], [0.030, 0.024, 0.022, 0.030])
    f = blend(0.035, f, neck, spine)
    fore = blend(
        0.012,
        foreleg(JOINTS, (0.070, 0.054, 0.050, 0.032, 0.034), (0.046, 0.135, 0.088)),
        ball((0.100, 0.400, 0.265), (0.026, 0.075, 0.050), turn((1, 0, 0), -30)),
    )
    hind = blend(
        0.012,
        hindleg(JOINTS, (0.092, 0.058, 0.026, 0.030), (0.060, 0.160, 0.135)),
        ball((0.118, 0.470, -0.400), (0.020, 0.095, 0.070), turn((1, 0, 0), -24)),
    )
    ridge = limb((0.046, 0.640, 0.245), (0.072, 0.530, 0.300), 0.026, 0.036)  # the blade stands over the back
    tail = strand(
        [(0, 0.575, -0.510), (0, 0.440, -0.720), (0, 0.290, -0.860), (0, 0.240, -1.010), (0, 0.290, -1.170)],
        [0.034, 0.028, 0.025, 0.026, 0.018],
    )
    return blend(0.012, f, mirror(blend(0.010, fore, hind, ridge)), tail)


def face():
    f = blend(
        0.03,
        ball((0, 0.690, 0.580), (0.080, 0.070, 0.085)),
        ball((0.050, 0.665, 0.590), (0.042, 0.046, 0.055)),
        box((0, 0.652, 0.672), (0.038, 0.034, 0.048), 0.024, turn((1, 0, 0), 10)),
        limb((0, 0.700, 0.640), (0, 0.672, 0.714), 0.026, 0.018),
    )
    f = carve(0.010, f, ball((0.050, 0.695, 0.660), (0.020, 0.014, 0.026)))
    brow = strand([(0.016, 0.716, 0.662), (0.042, 0.722, 0.648), (0.068, 0.712, 0.618)], [0.009, 0.012, 0.007])
    lip = ball((0.022, 0.638, 0.704), (0.021, 0.017, 0.022))
    ear = carve(0.006, ball((0.058, 0.752, 0.565), (0.028, 0.034, 0.015), turn((0, 0, 1), -20)), ball((0.062, 0.754, 0.582), (0.018, 0.022, 0.011), turn((0, 0, 1), -20)))
    return mirror(blend(0.010, f, brow, lip, ear))


def made(c=NIGHT):
    b = weigh(sculpt(body(), 0.0090, 2300, strip='skin'), BONES, THICK, without=('head', 'jaw'))
    h = sculpt(face(), 0.0055, 800, strip='skin')
    k = up(h.p[:, 2], 0.49, 0.56)
    h.w = {'head': k, 'neck': 1 - k}
    jaw = sculpt(strand([(0, 0.618, 0.600), (0, 0.605, 0.660), (0, 0.606, 0.702)], [0.036, 0.026, 0.017]), 0.005, 80, bone='jaw')
    black, sheen, under = c.values()
    coat(jaw, (black, 1))
    for m in (b, h):  # light lies on whatever looks up, so that black muscles can be told apart
        coat(m, (black, 1), (under, up(m.n[:, 1], 0.1, -0.6)), (sheen, 0.9 * up(m.n[:, 1], 0.15, 0.85)))
    tooth = lambda x, y, z, l: limb((x, y, z), (x * 0.96, y - l, z + 0.004), 0.006, 0.0012)
    top = join(
        h,
        jaw,
        part(ball((0, 0.664, 0.728), (0.016, 0.011, 0.010)), 0.004, 40, '#3a2a30'),
        part(mirror(strand([(0.003, 0.628, 0.728), (0.026, 0.622, 0.706), (0.040, 0.632, 0.655)], [0.003, 0.004, 0.003])), 0.0035, 50, '#4a1b1c'),
        part(mirror(tooth(0.020, 0.630, 0.714, 0.026)), 0.003, 28, '#f3ecdb'),
        *eye((0.0450, 0.693, 0.655), 0.0115, '#b7e23c', 28, True),
    )
    poll = np.array((0, 0.655, 0.540))
    top.p = poll + (top.p - poll) * 1.22
    return join(b, top, feet(JOINTS, paw(1.3), 120, black))


def clips(larger=1, bones=BONES):
    solve = solver(bones, 0.7, 0.035)
    st = pose(FL=(0, 0, 0.05), FR=(0, 0, -0.04), HR=(0, 0, 0.06), neck=(8, 0, 0))
    whip = pose(st, neck=(10, 14, 0), head=(0, 12, 3), tail=(0, 16, 0), curl=(-10, 26, 0))
    whip2 = pose(st, neck=(10, -12, 0), head=(0, -14, -3), tail=(0, -16, 0), curl=(-10, -26, 0))
    low = pose(st, body=(0, -0.120, 0.02), neck=(18, 0, 0), head=(-8, 0, 0), tail=(-10, 4, 0), curl=(-20, 10, 0))
    crouch = pose(st, body=(0, -0.150, -0.10), bodyr=(5, 0, 0), arch=(5, 0, 0), neck=(14, 0, 0), head=(-16, 0, 0), jaw=8, tail=(10, 0, 0), curl=(-24, 0, 0))
    stretch = pose(  # all length, claws first
        st, body=(0, 0.100, 0.30), bodyr=(-14, 0, 0), arch=(-14, 0, 0), neck=(14, 0, 0), head=(0, 0, 0), jaw=40,
        FL=(0.05, 0.36, 0.46), FR=(-0.05, 0.33, 0.42), FLa=-10, FRa=-10, HL=(0, 0.02, 0), HR=(0, 0.04, 0.05), HLa=46, HRa=50, tail=(40, 0, 0), curl=(16, 0, 0),
    )  # fmt: skip
    grip = pose(
        st, body=(0, -0.060, 0.34), bodyr=(8, 0, 0), arch=(6, 0, 0), neck=(20, 0, 0), head=(8, 0, 10), jaw=4,
        FL=(-0.02, 0.10, 0.50), FR=(0.02, 0.08, 0.46), FLa=20, FRa=20, HL=(0, 0.02, 0.12), HR=(0, 0, 0.16), HLa=30, HRa=30, tail=(20, 0, 0), curl=(-20, 0, 0),
    )  # fmt: skip
    rake = pose(grip, body=(0, -0.050, 0.24), bodyr=(2, 0, 0), FL=(0, 0.02, 0.30), FR=(0, 0, 0.28), HL=(0, 0, 0.12), HLa=10, HRa=10, neck=(16, 12, 0), head=(4, 8, 12))
    slink = pose(st, body=(0, -0.090, 0.10), FL=(0, 0.05, 0.12), FLa=30, FR=(0, 0, 0.18), HL=(0, 0, 0.08), HR=(0, 0.04, 0.10), HRa=20, neck=(16, 0, 0), head=(-8, 0, 0), tail=(0, 8, 0))
    slink2 = pose(st, body=(0, -0.050, 0.03), FR=(0, 0.05, 0.04), FRa=30, HL=(0, 0.04, 0.04), HLa=20, neck=(12, 0, 0), tail=(0, -8, 0))
    hurt = pose(st, body=(-0.03, -0.090, -0.08), bodyr=(-4, -8, -8), arch=(16, -14, 0), neck=(-6, -24, 0), head=(-4, -16, -16), jaw=42, FR=(0, 0.06, 0.06), FRa=10, tail=(-30, 0, 0), curl=(-30, 0, 0))
    hiss = pose(st, body=(0, -0.100, -0.03), neck=(12, 0, 0), head=(-12, 0, 0), jaw=30, tail=(-10, 10, 0))
    buckle = pose(st, body=(0, -0.16, 0.02), bodyr=(8, 0, 10), arch=(10, 8, 0), neck=(-10, 14, 0), head=(-14, 0, 10), jaw=34, FLa=50, FRa=46, tail=(-20, 0, 0))
    stalk = pose(body=(0, -0.075, 0), neck=(22, 0, 0), head=(-14, 0, 0), tail=(8, 0, 0), curl=(-8, 0, 0))
    flat = pose(body=(0, -0.060, 0), neck=(22, 0, 0), head=(-14, 0, 0), tail=(26, 0, 0), curl=(-8, 0, 0))
    return {
        'idle': Clip(LENGTH['idle'], [(0, st), (0.55, whip), (1.1, whip2), (1.7, whip), (2.2, low), (2.8, low)], solve, True),
        'walk': gait(LENGTH['walk'], solve, 1.40 / larger, (0.22, 0.72, 0, 0.5), 0.56, (0.06, 0.05), stalk, 2, (0.02, 0.0), (64, 40), strides(0.006, 6, 2, 2, 9)),
        'run': gait(LENGTH['run'], solve, 4.13 / larger, (0.48, 0.56, 0, 0.07), 0.20, (0.09, 0.09), flat, 1, (0.08, 0.06), (58, 60), leaps(40, 8, 0.030, tail=14)),
        'bite': Clip(LENGTH['bite'], [(0, st), (0.16, crouch), (0.20, crouch), (0.31, stretch), (BLOW, grip), (0.56, rake), (0.80, slink), (1.05, slink2), (LENGTH['bite'], st)], solve),
        'hit': Clip(LENGTH['hit'], [(0, st), (0.09, hurt), (0.17, hurt), (0.38, hiss), (LENGTH['hit'], st)], solve),
        'death': fall(LENGTH['death'], solve, bones, st, 0.145, buckle, -1, 8),
    }  # fmt: skip

"""The bear: a hill on four pillars, hump over the shoulders, small round ears, long claws. His northern brother wears white."""
from lib.people.beast import *
from lib.people.flesh import *

SIZE = 1.7
JOINTS = dict(
    loin=(0, 0.840, -0.280), rump=(0, 0.820, -0.660), back=(0, 0.880, 0.080), withers=(0, 0.950, 0.420),
    poll=(0, 0.930, 0.740), nose=(0, 0.790, 1.140), hinge=(0, 0.850, 0.820), chin=(0, 0.735, 1.070),
    tail=(0, 0.760, -0.770), brush=(0, 0.700, -0.810), tip=(0, 0.640, -0.830),
    blade=(0.120, 0.940, 0.360), shoulder=(0.165, 0.670, 0.470), elbow=(0.185, 0.450, 0.320),
    wrist=(0.180, 0.140, 0.360), finger=(0.180, 0.020, 0.470),
    hip=(0.130, 0.720, -0.520), knee=(0.180, 0.440, -0.420), hock=(0.170, 0.120, -0.620), toe=(0.170, 0.020, -0.430),
)  # fmt: skip
BONES = skeleton(JOINTS)
THICK = dict(pelvis=0.24, spine=0.27, chest=0.27, neck=0.21, blade=0.11, thigh=0.12, shin=0.05, forearm=0.05, upperarm=0.06, tail=0.01)
BROWN = dict(coat='#6c3f23', back='#3f2314', legs='#2c1a12', muzzle='#b98a5c', ring='#a87a4c', claw='#d9cbb0', nose='#17100d')
ICE = dict(coat='#d6ccb4', back='#e9e2d2', legs='#b3a78d', muzzle='#dfd6c2', ring='#cfc4aa', claw='#4a443e', nose='#17130f')


def body():
    f = strand(
        [(0, 0.680, 0.460), (0, 0.670, 0.260), (0, 0.650, 0.000), (0, 0.645, -0.280), (0, 0.640, -0.460), (0, 0.640, -0.570)],
        [0.240, 0.300, 0.290, 0.275, 0.250, 0.180],
        ((1, 0, 0), 0.84),
    )
    hump = ball((0, 0.910, 0.340), (0.150, 0.175, 0.220))
    neck = strand([(0, 0.760, 0.420), (0, 0.830, 0.620), (0, 0.860, 0.760)], [0.245, 0.195, 0.160], ((1, 0, 0), 0.90))
    f = blend(0.09, f, neck, hump)
    coats = locks(
        (0, 0.90, 0.92), (0, 0.62, -0.70),
        [(0.30, 0.18, 0.036, 13, 0.09), (0.52, 0.22, 0.042, 15, 0.10), (0.82, 0.26, 0.034, 13, 0.11), (1.12, 0.26, 0.034, 13, 0.11), (1.42, 0.26, 0.034, 11, 0.11)],
    )  # fmt: skip
    f = grow(f, coats)
    fore = foreleg(JOINTS, (0.135, 0.110, 0.102, 0.080, 0.066), (0.085, 0.220, 0.150))
    hind = blend(
        0.05,
        hindleg(JOINTS, (0.165, 0.115, 0.070, 0.056), (0.100, 0.220, 0.200)),
        limb((0.17, 0.065, -0.625), (0.17, 0.055, -0.480), 0.060, 0.060),
    )
    fur = several(
        locks((0.18, 0.80, 0.42), (0.18, 0.1, 0.33), [(0.40, 0.18, 0.028, 9, 0.10), (0.56, 0.14, 0.020, 9, 0.07)], (0, 0, 1)),
        locks((0.16, 0.75, -0.45), (0.18, 0.1, -0.48), [(0.34, 0.20, 0.028, 9, 0.10), (0.50, 0.14, 0.020, 9, 0.07)], (0, 0, 1)),
    )
    tail = strand([(0, 0.760, -0.68), (0, 0.720, -0.735), (0, 0.640, -0.750)], [0.050, 0.050, 0.010])
    return blend(0.02, blend(0.05, f, mirror(grow(blend(0.05, fore, hind), fur))), tail)


def face():
    f = blend(
        0.05,
        ball((0, 0.905, 0.840), (0.165, 0.140, 0.155)),
        ball((0.085, 0.850, 0.830), (0.080, 0.085, 0.095)),
        strand([(0, 0.870, 0.920), (0, 0.835, 1.000), (0, 0.818, 1.065)], [0.092, 0.078, 0.068], ((1, 0, 0), 0.95)),
    )
    f = carve(0.016, f, ball((0.078, 0.918, 0.985), (0.028, 0.020, 0.040)))
    brow = strand([(0.022, 0.955, 0.965), (0.062, 0.962, 0.950), (0.100, 0.942, 0.910)], [0.020, 0.024, 0.014])
    f = blend(0.020, f, brow)
    cheek = locks((0, 0.88, 1.00), (0, 0.84, 0.60), [(0.20, 0.14, 0.038, 9, 0.07), (0.32, 0.16, 0.034, 11, 0.08)])
    f = grow(f, lambda p: cheek(p) * up(p[:, 1], 1.01, 0.96))
    ear = carve(0.010, ball((0.128, 1.022, 0.790), (0.050, 0.050, 0.030)), ball((0.134, 1.024, 0.826), (0.032, 0.032, 0.022)))
    return mirror(blend(0.016, f, ear))


def made(c=BROWN):
    b = weigh(sculpt(body(), 0.0145, 2060, strip='fur'), BONES, THICK, 0.07, without=('head', 'jaw'))
    h = sculpt(face(), 0.0095, 850, keep=((0, 0.87, 1.0), 0.13, 1.4), strip='fur')
    k = up(h.p[:, 2], 0.68, 0.80)
    h.w = {'head': k, 'neck': 1 - k}
    chin = strand([(0, 0.800, 0.890), (0, 0.768, 0.985), (0, 0.756, 1.050)], [0.070, 0.056, 0.040])
    jaw = sculpt(chin, 0.009, 90, strip='fur', bone='jaw')
    coat(
        b,
        (c['coat'], 1),
        (c['back'], lambda x, y, z: 0.9 * up(y, 0.84, 0.98)),
        (c['legs'], lambda x, y, z: up(y, 0.46, 0.22)),
        (c['ring'], lambda x, y, z: 0.7 * up(z, 0.60, 0.68) * up(y, 0.80, 0.66)),
    )
    coat(
        h,
        (c['coat'], 1),
        (c['back'], lambda x, y, z: 0.6 * up(y, 0.95, 1.0)),
        (c['muzzle'], lambda x, y, z: up(z, 0.98, 1.03)),
        (c['legs'], lambda x, y, z: 0.7 * up(z, 0.815, 0.825) * up(y, 1.0, 1.01)),
    )
    coat(jaw, (c['muzzle'], 1))
    tooth = lambda x, y, z, l: limb((x, y, z), (x * 0.96, y - l, z + 0.006), 0.011, 0.002)
    top = join(
        h,
        jaw,
        part(blend(0.01, ball((0, 0.850, 1.125), (0.042, 0.029, 0.022))), 0.007, 44, c['nose']),
        part(mirror(strand([(0.004, 0.776, 1.118), (0.050, 0.778, 1.070), (0.070, 0.798, 0.980)], [0.007, 0.008, 0.005])), 0.006, 60, '#2a1511'),
        part(mirror(blend(0, tooth(0.038, 0.790, 1.092, 0.045), tooth(0.052, 0.792, 1.045, 0.022))), 0.005, 56, '#efe6d2'),
        *eye((0.078, 0.920, 0.962), 0.0160, '#6d3a12', 26),
    )
    return join(b, top, feet(JOINTS, paw(2.0, 0.050), 130, c['legs'], c['claw']))


def clips(larger=1):
    solve = solver(BONES, 0.4)
    up_on = lambda deg, sink=0.0: pivot(BONES, 'thigh_L', deg) - (0, sink, 0)
    st = pose(FL=(0, 0, 0.03), HR=(0, 0, 0.05), neck=(6, 0, 0))
    sway = pose(st, body=(0.03, -0.008, 0), bodyr=(0, 0, 2), neck=(14, 16, 0), head=(0, 8, 4))
    sway2 = pose(st, body=(-0.03, -0.008, 0), bodyr=(0, 0, -2), neck=(16, -16, 0), head=(0, -8, -4))
    nose = pose(st, body=(0, 0.004, 0), neck=(-14, 4, 0), head=(-12, 0, 0))
    rise = pose(  # on his hind legs, one paw high
        st, body=up_on(-58, 0.03), bodyr=(-58, 0, 0), arch=(6, 0, 0), neck=(30, 0, 0), head=(26, 0, 0), jaw=34,
        FL=(0.10, 0.75, -0.10), FR=(-0.16, 1.25, -0.10), FLa=40, FRa=-60, tail=(20, 0, 0),
    )  # fmt: skip
    strike = pose(
        st, body=up_on(-44, 0.06) + (0, 0, 0.07), bodyr=(-44, 12, 6), arch=(8, 0, 0), neck=(26, 4, 0), head=(24, 0, 0), jaw=38,
        FL=(0.06, 0.70, -0.08), FR=(0.14, 0.60, 0.34), FLa=40, FRa=30,
    )  # fmt: skip
    follow = pose(strike, bodyr=(-40, 18, 8), FR=(0.24, 0.36, 0.10), FRa=70, FL=(0.14, 0.95, -0.02), FLa=-20)
    second = pose(strike, body=up_on(-36, 0.06) + (0, 0, 0.08), bodyr=(-36, -12, -6), FL=(-0.10, 0.50, 0.32), FLa=30, FR=(0.02, 0.45, 0.02), FRa=50, jaw=20)
    drop = pose(st, body=(0, -0.070, 0.04), bodyr=(6, 0, 0), neck=(10, 0, 0), head=(-6, 0, 0), FL=(0, 0, 0.08), FR=(0, 0, 0.02), jaw=16)
    hurt = pose(st, body=(0.03, -0.05, -0.07), bodyr=(-3, 4, 5), neck=(-8, 20, 0), head=(-10, 12, 14), jaw=40)
    growl = pose(st, body=(0, -0.04, 0), neck=(14, -4, 0), head=(-10, 0, -6), jaw=26)
    buckle = pose(st, body=up_on(-24, 0.30), bodyr=(-24, 0, 6), arch=(10, 0, 0), neck=(10, 8, 0), head=(-16, 0, 8), jaw=34, FL=(0, 0.06, 0), FR=(0, 0.08, 0), FLa=40, FRa=40)
    amble = pose(body=(0, -0.045, 0), neck=(18, 0, 0), head=(-6, 0, 0))
    rush = pose(body=(0, -0.080, 0), neck=(20, 0, 0), head=(-10, 0, 0))
    return {
        'idle': Clip(LENGTH['idle'], [(0, st), (0.6, sway), (1.3, sway2), (2.0, sway), (2.5, nose), (2.9, nose)], solve, True),
        'walk': gait(LENGTH['walk'], solve, 1.19 / larger, (0.16, 0.66, 0, 0.5), 0.58, (0.10, 0.08), amble, 1, (0.02, 0.02), (50, 30), strides(0.016, 5, 4, 5, 3)),
        'run': gait(LENGTH['run'], solve, 3.94 / larger, (0.47, 0.60, 0, 0.14), 0.25, (0.17, 0.12), rush, 1, (0.05, 0.04), (66, 44), leaps(24, 9, 0.035, 4, 3)),
        'bite': Clip(LENGTH['bite'], [(0, st), (0.24, rise), (0.28, rise), (BLOW, strike), (0.47, follow), (0.64, second), (0.88, drop), (1.05, drop), (LENGTH['bite'], st)], solve),
        'hit': Clip(LENGTH['hit'], [(0, st), (0.11, hurt), (0.18, hurt), (0.38, growl), (LENGTH['hit'], st)], solve),
        'death': fall(LENGTH['death'], solve, BONES, st, 0.27, buckle, -1),
    }  # fmt: skip

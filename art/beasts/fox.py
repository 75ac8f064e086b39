"""The fox: small and slim, black stockings, ears and brush too large for her."""
from lib.people.beast import *
from lib.people.flesh import *

SIZE = 2.6
JOINTS = dict(
    loin=(0, 0.375, -0.110), rump=(0, 0.385, -0.235), back=(0, 0.380, 0.030), withers=(0, 0.400, 0.160),
    poll=(0, 0.490, 0.290), nose=(0, 0.450, 0.465), hinge=(0, 0.458, 0.330), chin=(0, 0.434, 0.440),
    tail=(0, 0.345, -0.330), brush=(0, 0.285, -0.450), tip=(0, 0.260, -0.640),
    blade=(0.028, 0.395, 0.125), shoulder=(0.040, 0.310, 0.175), elbow=(0.046, 0.230, 0.112),
    wrist=(0.043, 0.100, 0.134), finger=(0.043, 0.010, 0.158),
    hip=(0.036, 0.350, -0.195), knee=(0.048, 0.240, -0.128), hock=(0.044, 0.122, -0.240), toe=(0.044, 0.010, -0.202),
)  # fmt: skip
BONES = skeleton(JOINTS)
THICK = dict(pelvis=0.060, spine=0.070, chest=0.075, neck=0.055, blade=0.028, thigh=0.035, tail=0.05)

RED = dict(coat='#c8602a', back='#9c3f1c', pale='#f1e4cd', socks='#2b2220')


def body():
    f = strand(
        [(0, 0.335, 0.175), (0, 0.325, 0.110), (0, 0.343, 0.010), (0, 0.355, -0.100), (0, 0.350, -0.195), (0, 0.350, -0.235)],
        [0.062, 0.084, 0.074, 0.058, 0.068, 0.045],
        ((1, 0, 0), 0.76),
    )
    neck = strand([(0, 0.365, 0.155), (0, 0.425, 0.230), (0, 0.478, 0.285)], [0.070, 0.055, 0.044], ((1, 0, 0), 0.88))
    mantle = locks((0, 0.49, 0.30), (0, 0.30, 0.10), [(0.115, 0.09, 0.020, 11, 0.040), (0.19, 0.10, 0.018, 13, 0.045)])
    f = grow(blend(0.03, f, neck), mantle)
    fore = foreleg(JOINTS, (0.031, 0.024, 0.021, 0.0135, 0.0135), (0.022, 0.060, 0.040))
    hind = hindleg(JOINTS, (0.044, 0.028, 0.0125, 0.0135), (0.028, 0.070, 0.060))
    tail = strand(
        [(0, 0.370, -0.235), (0, 0.345, -0.320), (0, 0.290, -0.430), (0, 0.262, -0.560), (0, 0.285, -0.700)],
        [0.020, 0.038, 0.066, 0.062, 0.003],
    )
    brush = locks((0, 0.35, -0.32), (0, 0.27, -0.70), [(0.12, 0.10, 0.014, 7, 0.05), (0.22, 0.10, 0.016, 7, 0.05)])
    return blend(0.010, blend(0.016, f, mirror(blend(0.02, fore, hind))), grow(tail, brush))


def face():
    f = blend(
        0.02,
        ball((0, 0.498, 0.318), (0.045, 0.038, 0.050)),
        ball((0, 0.480, 0.315), (0.052, 0.036, 0.040)),
        limb((0, 0.488, 0.355), (0, 0.466, 0.452), 0.027, 0.0105),
    )
    f = carve(0.006, f, ball((0.033, 0.502, 0.372), (0.011, 0.008, 0.018)))
    cheek = locks((0, 0.49, 0.37), (0, 0.46, 0.23), [(0.075, 0.055, 0.030, 7, 0.035)])
    f = grow(f, lambda p: cheek(p) * up(p[:, 1], 0.505, 0.485))
    ear = carve(
        0.003,
        strand([(0.030, 0.520, 0.305), (0.043, 0.560, 0.298), (0.052, 0.612, 0.292)], [0.027, 0.021, 0.0015], ((0, 0, 1), 0.45)),
        strand([(0.033, 0.528, 0.320), (0.044, 0.560, 0.313), (0.051, 0.592, 0.305)], [0.016, 0.012, 0.002]),
    )
    return mirror(blend(0.006, f, ear))


def made(c=RED):
    b = weigh(sculpt(body(), 0.0052, 1900, strip='fur'), BONES, THICK, 0.018, without=('head', 'jaw'))
    h = sculpt(face(), 0.0036, 700, strip='fur')
    k = up(h.p[:, 2], 0.26, 0.30)
    h.w = {'head': k, 'neck': 1 - k}
    chin = limb((0, 0.462, 0.345), (0, 0.452, 0.438), 0.015, 0.007)
    jaw = sculpt(chin, 0.003, 60, strip='fur', bone='jaw')
    red, deep, cream, black = c.values()
    coat(
        b,
        (red, 1),
        (deep, lambda x, y, z: 0.8 * up(y, 0.37, 0.42) * up(z, 0.25, 0.1)),
        (cream, lambda x, y, z: up(y, 0.30, 0.27) * up(x, 0.045, 0.02) * up(z, 0.23, 0.20) * up(y, 0.2, 0.24)),
        (cream, lambda x, y, z: up(z, 0.20, 0.235) * up(y, 0.44, 0.40)),
        (black, lambda x, y, z: up(y, 0.215, 0.165) * up(z, -0.29, -0.27)),
        (cream, lambda x, y, z: up(z, -0.575, -0.59)),
    )
    coat(
        h,
        (red, 1),
        (deep, lambda x, y, z: 0.5 * up(y, 0.505, 0.53)),
        (cream, lambda x, y, z: up(y, 0.488, 0.476) * up(y + (z - 0.37) * 0.2, 0.53, 0.48)),
        (black, lambda x, y, z: up(y, 0.565, 0.585)),
    )
    coat(jaw, (cream, 1))
    top = join(
        h,
        jaw,
        part(ball((0, 0.470, 0.462), (0.0095, 0.0080, 0.0080)), 0.0025, 36, '#14100e'),
        part(mirror(ball((0.046, 0.560, 0.3065), (0.008, 0.024, 0.003), turn((0, 0, 1), -14))), 0.003, 40, '#e9d8c2'),
        *eye((0.0275, 0.503, 0.362), 0.0066, '#e88f1a', 34, True),
    )
    poll = np.array((0, 0.480, 0.285))
    top.p = poll + (top.p - poll) * 1.18
    return join(b, top, feet(JOINTS, paw(0.52), 100, black))


def clips(larger=1):
    solve = solver(BONES)
    st = pose(FR=(0, 0, -0.02), HR=(0, 0, 0.03), neck=(2, 0, 0))
    listen = pose(st, neck=(-6, 22, 0), head=(4, 16, 16), tail=(-4, 8, 0), curl=(-10, 8, 0))
    other = pose(st, neck=(-4, -24, 0), head=(4, -14, -14), tail=(-2, -10, 0), curl=(-6, -12, 0))
    sniff = pose(st, body=(0, -0.02, 0), bodyr=(6, 0, 0), neck=(34, 6, 0), head=(14, 0, 0), tail=(-14, 0, 0))
    gather = pose(st, body=(0, -0.055, -0.05), bodyr=(-6, 0, 0), arch=(14, 0, 0), neck=(-10, 0, 0), head=(14, 0, 0), tail=(-14, 0, 0))
    over = pose(  # the leap on a mouse: up, and nose first down
        st, body=(0, 0.230, 0.10), bodyr=(18, 0, 0), arch=(20, 0, 0), neck=(18, 0, 0), head=(16, 0, 0), jaw=26,
        FL=(0, 0.24, 0.12), FR=(0, 0.23, 0.11), HL=(0, 0.17, 0.04), HR=(0, 0.15, 0.02), FLa=70, FRa=70, HLa=50, HRa=50, tail=(-22, 0, 0), curl=(-16, 0, 0),
    )  # fmt: skip
    nip = pose(
        st, body=(0, -0.040, 0.14), bodyr=(20, 0, 0), neck=(24, 0, 0), head=(8, 0, 0), FL=(0, 0, 0.20), FR=(0, 0, 0.18),
        HL=(0, 0.02, 0.10), HR=(0, 0, 0.08), HLa=16, HRa=16, tail=(-26, 0, 0), curl=(-14, 0, 0),
    )  # fmt: skip
    tug = pose(nip, body=(0, -0.03, 0.09), bodyr=(10, 0, 0), neck=(14, 14, 0), head=(0, 8, 14), HL=(0, 0, 0.08))
    away = pose(st, body=(0, 0.03, 0.04), FL=(0, 0.05, 0.06), FR=(0, 0.04, 0.05), HL=(0, 0, 0.04), HR=(0, 0, 0.04), FLa=40, FRa=40, neck=(-4, 0, 0))
    hurt = pose(st, body=(-0.03, -0.03, -0.05), bodyr=(-6, -10, -9), arch=(14, -14, 0), neck=(-10, -30, 0), head=(4, -20, -10), jaw=30, tail=(-26, 10, 0), curl=(-20, 0, 0))
    shy = pose(st, body=(0, -0.025, -0.03), neck=(10, 8, 0), head=(0, 10, 0), tail=(16, 0, 0))
    buckle = pose(st, body=(0, -0.12, 0.02), bodyr=(12, 0, 8), neck=(-10, 10, 0), jaw=24, tail=(10, 0, 0), FLa=50, FRa=46)
    trot = pose(body=(0, -0.018, 0), neck=(8, 0, 0), head=(-4, 0, 0), tail=(-4, 0, 0))
    flat = pose(body=(0, -0.040, 0), neck=(18, 0, 0), head=(-12, 0, 0), tail=(2, 0, 0))
    return {
        'idle': Clip(LENGTH['idle'], [(0, st), (0.35, listen), (0.95, listen), (1.20, other), (1.75, other), (2.15, sniff), (2.70, sniff)], solve, True),
        'walk': gait(LENGTH['walk'], solve, 1.43 / larger, (0.02, 0.52, 0.5, 0), 0.46, (0.045, 0.035), trot, 3, (0.0, 0.0), (66, 44), strides(0.006, 4, 2, 2, 7)),
        'run': gait(LENGTH['run'], solve, 4.44 / larger, (0.46, 0.56, 0, 0.08), 0.20, (0.075, 0.055), flat, 2, (0.02, 0.02), (80, 60), leaps(30, 8, 0.016, tail=12)),
        'bite': Clip(LENGTH['bite'], [(0, st), (0.12, gather), (0.26, over), (BLOW, nip), (0.50, tug), (0.62, nip), (0.84, away), (1.06, st), (LENGTH['bite'], st)], solve),
        'hit': Clip(LENGTH['hit'], [(0, st), (0.09, hurt), (0.15, hurt), (0.36, shy), (LENGTH['hit'], st)], solve),
        'death': fall(LENGTH['death'], solve, BONES, st, 0.075, buckle, -1, 4),
    }  # fmt: skip

"""The wild boar: a wedge on short legs, all shoulders and head, with a crest of bristles and white tusks."""
from lib.people.beast import *
from lib.people.flesh import *

SIZE = 2.3
JOINTS = dict(
    loin=(0, 0.600, -0.200), rump=(0, 0.560, -0.470), back=(0, 0.660, 0.060), withers=(0, 0.700, 0.320),
    poll=(0, 0.640, 0.540), nose=(0, 0.400, 0.960), hinge=(0, 0.500, 0.640), chin=(0, 0.370, 0.880),
    tail=(0, 0.530, -0.560), brush=(0, 0.440, -0.600), tip=(0, 0.330, -0.610),
    blade=(0.080, 0.660, 0.260), shoulder=(0.110, 0.450, 0.350), elbow=(0.120, 0.330, 0.230),
    wrist=(0.110, 0.160, 0.265), finger=(0.110, 0.012, 0.290),
    hip=(0.090, 0.480, -0.380), knee=(0.120, 0.330, -0.270), hock=(0.100, 0.185, -0.440), toe=(0.100, 0.012, -0.390),
)  # fmt: skip
BONES = skeleton(JOINTS)
THICK = dict(pelvis=0.15, spine=0.20, chest=0.21, neck=0.17, blade=0.08, thigh=0.07, tail=0.01)

BRISTLE = dict(dark='#2b221c', earth='#5c4837', ash='#937d65', hoofs='#191410')


def body():
    f = strand(
        [(0, 0.530, 0.400), (0, 0.530, 0.260), (0, 0.505, 0.030), (0, 0.480, -0.200), (0, 0.470, -0.370), (0, 0.470, -0.450)],
        [0.190, 0.245, 0.222, 0.166, 0.150, 0.100],
        ((1, 0, 0), 0.78),
    )
    neck = strand([(0, 0.560, 0.350), (0, 0.540, 0.520), (0, 0.510, 0.620)], [0.230, 0.180, 0.140], ((1, 0, 0), 0.80))
    f = blend(0.06, f, neck)
    crest = [  # bristles that stand along the spine
        strand([(0, y - 0.10, z + 0.03), (0, y + h * 0.25, z - 0.02), (0, y + h, z - 0.13)], [0.070, 0.048, 0.004], ((1, 0, 0), 0.40), steps=3)
        for z, y, h in np.column_stack([np.linspace(0.58, -0.30, 14), curve(np.array([0.675, 0.775, 0.735, 0.650])[:, None], 13)[::3, 0], 0.045 + 0.060 * np.sin(np.linspace(0.5, 2.9, 14))])
    ]
    coats = locks((0, 0.58, 0.66), (0, 0.46, -0.5), [(0.20, 0.16, 0.024, 15, 0.07), (0.40, 0.20, 0.030, 15, 0.09), (0.64, 0.22, 0.024, 13, 0.09)])
    f = blend(0.014, grow(f, coats), *crest)
    fore = foreleg(JOINTS, (0.085, 0.064, 0.052, 0.030, 0.026), (0.060, 0.150, 0.110))
    hind = hindleg(JOINTS, (0.105, 0.064, 0.028, 0.025), (0.070, 0.150, 0.140))
    tail = strand([(0, 0.540, -0.52), (0, 0.490, -0.585), (0, 0.400, -0.610), (0, 0.310, -0.605)], [0.016, 0.010, 0.011, 0.022])
    tuft = strand([(0, 0.34, -0.608), (0, 0.28, -0.61), (0, 0.22, -0.60)], [0.016, 0.024, 0.003])
    return blend(0.010, blend(0.03, f, mirror(blend(0.03, fore, hind))), tail, tuft)


def face():
    """A long wedge that ends in a disc."""
    f = blend(
        0.04,
        ball((0, 0.560, 0.640), (0.115, 0.125, 0.130)),
        strand([(0, 0.560, 0.660), (0, 0.480, 0.800), (0, 0.415, 0.925)], [0.110, 0.074, 0.050], ((1, 0, 0), 0.86)),
        ball((0.060, 0.480, 0.690), (0.052, 0.070, 0.085)),
    )
    f = carve(0.012, f, ball((0.092, 0.590, 0.720), (0.024, 0.018, 0.040)))
    brow = strand([(0.030, 0.640, 0.715), (0.070, 0.628, 0.712), (0.100, 0.600, 0.680)], [0.018, 0.020, 0.012])
    disc = common(0.010, ball((0, 0.405, 0.930), 0.064), box((0, 0.404, 0.942), (0.060, 0.062, 0.020), 0.012, turn((1, 0, 0), 24)))
    lip = ball((0.050, 0.405, 0.845), (0.026, 0.024, 0.040))
    f = blend(0.014, f, brow, disc, lip)
    cheek = locks((0, 0.50, 0.80), (0, 0.56, 0.50), [(0.19, 0.13, 0.034, 9, 0.07)])
    f = grow(f, cheek)
    ear = carve(
        0.006,
        strand([(0.075, 0.660, 0.610), (0.110, 0.720, 0.595), (0.135, 0.800, 0.560)], [0.046, 0.040, 0.003], ((0.4, 0, 1), 0.45)),
        strand([(0.084, 0.675, 0.640), (0.118, 0.725, 0.622), (0.136, 0.770, 0.592)], [0.026, 0.022, 0.003]),
    )
    return mirror(blend(0.010, f, ear))


def made(c=BRISTLE):
    b = weigh(sculpt(body(), 0.0115, 2100, strip='fur'), BONES, THICK, 0.05, without=('head', 'jaw'))
    h = sculpt(face(), 0.0080, 850, strip='fur')
    k = up(h.p[:, 2], 0.48, 0.60)
    h.w = {'head': k, 'neck': 1 - k}
    jaw = sculpt(strand([(0, 0.450, 0.680), (0, 0.395, 0.790), (0, 0.350, 0.885)], [0.060, 0.042, 0.024]), 0.008, 90, strip='fur', bone='jaw')
    dark, earth, ash, hoofs = c.values()
    coat(
        b,
        (earth, 1),
        (ash, lambda x, y, z: 0.5 * up(x, 0.10, 0.18) * up(z, 0.1, 0.4)),
        (dark, lambda x, y, z: up(y, 0.64, 0.74)),
        (dark, lambda x, y, z: up(y, 0.33, 0.20)),
    )
    coat(
        h,
        (earth, 1),
        (ash, lambda x, y, z: 0.8 * up(x, 0.06, 0.10) * up(y, 0.55, 0.48) * up(z, 0.56, 0.64)),
        (dark, lambda x, y, z: up(y, 0.60, 0.66)),
        (dark, lambda x, y, z: 0.75 * up(z, 0.78, 0.88)),
    )
    coat(jaw, (dark, 1))
    tusk = strand([(0.036, 0.375, 0.850), (0.076, 0.395, 0.885), (0.094, 0.455, 0.895), (0.086, 0.515, 0.865)], [0.017, 0.0165, 0.012, 0.001])
    upper = strand([(0.050, 0.410, 0.820), (0.080, 0.420, 0.830), (0.088, 0.450, 0.825)], [0.012, 0.010, 0.002])
    top = join(
        h,
        jaw,
        part(mirror(tusk), 0.005, 110, '#f4ead2', 'jaw'),
        part(mirror(upper), 0.005, 50, '#e8dcc0'),
        part(blend(0.004, ball((0, 0.398, 0.955), (0.048, 0.046, 0.014), turn((1, 0, 0), 24))), 0.008, 60, '#8a5f55'),
        part(mirror(ball((0.019, 0.402, 0.968), (0.010, 0.014, 0.006))), 0.004, 36, '#20120f'),
        *eye((0.089, 0.590, 0.712), 0.0120, '#b5301a', 50),
    )
    return join(b, top, feet(JOINTS, hoof(1.25), 90, hoofs))


def clips(larger=1):
    solve = solver(BONES, 0.3)
    st = pose(FR=(0, 0, -0.03), HL=(0, 0, 0.04), neck=(2, 0, 0))
    root = pose(st, body=(0, -0.02, 0.02), bodyr=(4, 0, 0), neck=(20, 8, 0), head=(8, 4, 0), tail=(0, 16, 0), curl=(0, 20, 0))
    root2 = pose(root, neck=(22, -8, 0), head=(2, -6, 0), tail=(0, -16, 0), curl=(0, -20, 0))
    look = pose(st, neck=(-10, 10, 0), head=(4, 8, 0), tail=(-20, 0, 0))
    low = pose(st, body=(0, -0.060, -0.06), bodyr=(6, 0, 0), neck=(22, 14, 0), head=(12, 12, 18), FRa=10)
    hook = pose(st, body=(0, 0.010, 0.16), bodyr=(-9, 0, 0), neck=(-10, -16, 0), head=(-14, -14, -22), jaw=12, FL=(0, 0, 0.14), FR=(0, 0.05, 0.12), FRa=30, HLa=16, HRa=16, tail=(-40, 0, 0))
    low2 = pose(st, body=(0, -0.050, 0.10), bodyr=(5, 0, 0), neck=(20, -14, 0), head=(12, -12, -18), FL=(0, 0, 0.14), FR=(0, 0, 0.11))
    hook2 = pose(hook, body=(0, 0.005, 0.14), neck=(-8, 16, 0), head=(-12, 14, 22), FL=(0, 0, 0.14), FR=(0, 0, 0.11), FRa=0)
    back = pose(st, body=(0, 0, 0.05), FL=(0, 0.05, 0.06), FLa=30, FR=(0, 0, 0.11))
    back2 = pose(st, body=(0, 0, 0.02), FR=(0, 0.05, 0.04), FRa=30)
    hurt = pose(st, body=(0.02, -0.035, -0.06), bodyr=(4, 6, 6), neck=(12, 20, 0), head=(10, 12, 20), jaw=24, tail=(-60, 0, 0))
    shake = pose(st, body=(0, -0.02, 0), neck=(8, -16, 0), head=(4, -10, -24), jaw=10, tail=(-30, 0, 0))
    buckle = pose(st, body=(0, -0.17, 0.10), bodyr=(13, 0, 4), neck=(-10, 0, 0), head=(-16, 0, 0), jaw=20, FL=(0, 0, -0.10), FR=(0, 0, -0.12), FLa=70, FRa=70)
    trot = pose(body=(0, -0.020, 0), neck=(8, 0, 0), tail=(-6, 0, 0))
    charge = pose(body=(0, -0.050, 0), bodyr=(3, 0, 0), neck=(15, 0, 0), head=(-2, 0, 0), tail=(-75, 0, 0), curl=(-10, 0, 0))
    return {
        'idle': Clip(LENGTH['idle'], [(0, st), (0.45, root), (0.85, root2), (1.25, root), (1.65, root2), (2.20, look), (2.75, look)], solve, True),
        'walk': gait(LENGTH['walk'], solve, 1.34 / larger, (0.05, 0.55, 0.5, 0), 0.54, (0.06, 0.05), trot, 2, (0.0, 0.0), (70, 50), strides(0.010, 2, 3, 4, 16)),
        'run': gait(LENGTH['run'], solve, 4.31 / larger, (0.45, 0.60, 0, 0.14), 0.27, (0.11, 0.09), charge, 2, (0.02, 0.0), (84, 66), leaps(10, 6, 0.018, 5, 4)),
        'bite': Clip(LENGTH['bite'], [(0, st), (0.17, low), (0.23, low), (BLOW, hook), (0.46, hook), (0.64, low2), (0.76, hook2), (0.92, back), (1.10, back2), (LENGTH['bite'], st)], solve),
        'hit': Clip(LENGTH['hit'], [(0, st), (0.10, hurt), (0.17, hurt), (0.34, shake), (LENGTH['hit'], st)], solve),
        'death': fall(LENGTH['death'], solve, BONES, st, 0.21, buckle, neck=-4),
    }  # fmt: skip

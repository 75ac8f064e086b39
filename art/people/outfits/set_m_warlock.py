"""The tower's priests: a goat's skull over the face, a bowl of fire carried above; it drips."""
from ._tower import *

ROBE, DARK, BONE_ = '#4a1f26', '#241618', '#cbbb98'


def goat():
    """A skull with horns that sweep out and back; two coals look out of it."""
    f = blend(0.018, ball((0, 1.715, 0.020), (0.078, 0.074, 0.084)), strand([(0, 1.700, 0.085), (0, 1.640, 0.125), (0, 1.565, 0.140)], [0.056, 0.042, 0.026], ((1, 0, 0), 0.9)), mirror(ball((0.050, 1.672, 0.076), (0.024, 0.022, 0.030))))
    f = carve(0.005, f, mirror(ball((0.046, 1.690, 0.108), (0.020, 0.016, 0.026))), mirror(limb((0.012, 1.600, 0.170), (0.010, 1.570, 0.172), 0.0065, 0.004)), ball((0, 1.660, -0.030), (0.088, 0.120, 0.100)))
    m = sculpt(f, 0.0055, 420, BONE_)
    x, y, z = np.abs(m.p[:, 0]), m.p[:, 1], m.p[:, 2]
    m.wash('#1a1210', 1.2 * np.exp(-((x - 0.046) / 0.017) ** 2 - ((y - 1.690) / 0.014) ** 2) * (z > 0.05)).wash('#6d4a30', 0.5 * smooth(1.60 - y, 0, 0.04))
    horn = sculpt(strand([(0.040, 1.770, 0.010), (0.110, 1.870, -0.030), (0.220, 1.920, -0.100), (0.330, 1.880, -0.150), (0.390, 1.800, -0.150)], [0.027, 0.027, 0.023, 0.016, 0.002]), 0.008, 130, HORN, strip='hair').both()
    eyes = [lit(sculpt(ball((s * 0.046, 1.690, 0.086), 0.0085), 0.005, 16), 'ember') for s in (1, -1)]
    return join(m, horn, *eyes).bone('head')


def bowl():
    """On two iron arms behind his head."""
    c = np.array((0, 2.150, -0.130))
    cup = sculpt(carve(0.004, common(0.004, ball(c, (0.200, 0.130, 0.200)), plane(c + (0, 0.010, 0), (0, 1, 0))), ball(c + (0, 0.030, 0), (0.175, 0.105, 0.175))), 0.012, 230, IRON_, strip='steel')
    rim = cord([c + (0.198 * np.sin(a), 0.010, 0.198 * np.cos(a)) for a in 2 * np.pi * np.arange(18) / 18], 0.013, '#6d6664', 4, strip='steel')
    fire = [lit(sculpt(strand([c + (x, -0.03, z), c + (x * 1.2, h * 0.45, z * 1.1), c + (x * 0.6 + 0.02, h, z * 0.7)], [0.060, 0.050, 0.002], steps=3), 0.017, 50), 'ember') for x, z, h in ((0.0, 0.0, 0.30), (0.085, 0.03, 0.20), (-0.080, 0.05, 0.22), (0.02, -0.09, 0.19), (-0.04, 0.09, 0.16))]
    drips = [lit(sculpt(strand([c + (0.200 * np.sin(a), 0.012, 0.200 * np.cos(a)), c + (0.212 * np.sin(a), -l * 0.5, 0.212 * np.cos(a)), c + (0.206 * np.sin(a), -l, 0.206 * np.cos(a))], [0.012, 0.010, 0.013], steps=2), 0.008, 26), 'ember') for a, l in ((0.9, 0.12), (2.2, 0.20), (3.4, 0.14), (4.6, 0.22), (5.7, 0.10))]
    arms = [sculpt(strand([(s * 0.080, 1.300, -0.200), (s * 0.190, 1.560, -0.230), (s * 0.200, 1.850, -0.190), (s * 0.120, 2.050, -0.140)], [0.014, 0.016, 0.014, 0.012]), 0.009, 70, IRON_, strip='steel') for s in (1, -1)]
    return join(cup, rim, *fire, *drips, *arms).bone('chest')


def robe():
    r = top(
        [(0.190, (0.108, 0.102, 0.120), 'thorns', '#d9a090'), (0.235, (0.102, 0.097, 0.113)), (0.40, (0.084, 0.082, 0.092)), (0.55, (0.068, 0.066, 0.074)), (0.70, (0.053, 0.053, 0.059)), (0.82, (0.040, 0.042, 0.046)), (0.92, 0.028), (1.00, 0.018), (1.06, 0.014), (1.12, 0.015), (1.19, 0.020), (1.27, 0.020)],
        shoulder=(0.020, 0.018, 0.014), sleeve=[(0.05, 0.020), (0.30, 0.024), (0.60, 0.028), (0.90, 0.032), (1.15, (0.038, 0.042)), (1.40, (0.054, 0.066)), (1.62, (0.068, 0.090)), (1.76, (0.074, 0.100))],
        collar=[(0.012, 0.0)], colour=ROBE, strip='folds', fold=pleats(0.024, 0.19, 0.98, 6, 11), cuff=0.010)
    burnt = points(r, r.rings[0][::-1], 0.075, '#1f1212', 1, 'folds', skirt_w)
    r.wash('#1f1212', 0.8 * smooth(0.46 - r.p[:, 1], 0, 0.26))
    stole = [plate('trunk', [(0.420, (0.094, 0.090, 0.100), 'bones', '#ffffff'), (0.470, (0.088, 0.086, 0.094)), (0.70, (0.062, 0.062, 0.068)), (0.90, (0.040, 0.041, 0.044)), (1.10, 0.026), (1.285, 0.032)], s, '#7a3a22', 'silk', 2, 0.004) for s in ((14, 34), (326, 346))]
    sign = patch(r, (0, 1.225, -0.1), (0, 0.02, -1), 0.112, 'core', off=0.005, weight=trunk_w)
    yoke = mantle([(1.330, 0.316, 0.172, 0.166), (1.41, 0.300, 0.156, 0.158), (1.486, 0.250, 0.122, 0.140), (1.530, 0.142, 0.092, 0.114)], DARK, 'wool')
    bones = join(*[sculpt(blend(0.004, limb((x, 0, 0.010), (x * 1.2, -0.13 - 0.03 * (i % 2), 0.016), 0.0075), ball((x * 1.2, -0.135 - 0.03 * (i % 2), 0.016), 0.012)), 0.006, 28, BONE_) for i, x in enumerate((-0.04, -0.013, 0.013, 0.04))])
    return join(r, burnt, *stole, sign, yoke, points(yoke, yoke.rings[0], 0.075, DARK, 2, 'wool'), tube('trunk', [(0.975, 0.034), (1.030, 0.030)], '#1a1212', 'leather', thick=0.008), at_belt(bones, 0.165, 0.050, 0.985))


def bald():
    h = head('#8a5a4e', brow='#1a1010', man=0.8, tris=420, stubble=0)
    return join(h, hood(DARK, 'wool', peak=0.110, tris=420))


def pieces():
    P = {
        'p_head': join(bald(), goat(), bowl()),
        'p_armour': robe(),
        'p_gloves': join(hand('#7a3f34', swell=0.0005), tube('arm', [(1.50, 0.018), (1.70, 0.016), (1.90, 0.013)], DARK, 'wound')).both(),
        'p_boots': hooves(),
    }
    return P

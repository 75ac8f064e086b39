"""Baba Hârca, whose name is an old skull's: bent double under a shawl like wings, a cow's horns on her kerchief, a jawbone at her ear."""
from ._flesh import *

DRESS, SHAWL, SKIN, HAIR, APRON = '#2f2a2c', '#43503a', '#a9a07a', '#a8a496', '#5d5442'


def wings():
    """Her shawl hangs from two crooked sticks that reach out over the shoulders."""
    out = []
    for s in (1, -1):
        stick = strand([(s * 0.060, 1.300, -0.200), (s * 0.220, 1.530, -0.200), (s * 0.420, 1.640, -0.150), (s * 0.610, 1.600, -0.070)], [0.017, 0.016, 0.013, 0.005])
        out.append(weigh(sculpt(stick, 0.008, 90, '#5c4630', strip='hair'), trunk_w))
        top_ = curve(np.array([(s * 0.060, 1.500, -0.205), (s * 0.220, 1.520, -0.200), (s * 0.420, 1.630, -0.150), (s * 0.600, 1.595, -0.075)]), 3)
        rows, n = [], len(top_)
        for k, t in enumerate(np.linspace(0, 1, 6)):
            long = np.linspace(0.55, 0.40, n) * (1 - 0.10 * np.abs(np.sin(np.arange(n) * 1.57)))
            rows.append([p + (-s * 0.10 * t * (i / n) ** 1.5, -t * long[i], -0.045 * np.sin(np.pi * t) - 0.02 * np.sin(3 * i) * t) for i, p in enumerate(top_)])
        P = np.array(rows).reshape(-1, 3)
        m = Mesh(P, [(k * n + i, k * n + i + 1, (k + 1) * n + i + 1, (k + 1) * n + i) for k in range(5) for i in range(n - 1)], colour=SHAWL)
        m.uv[:] = spot('wool')
        m.wash('#1f241c', 0.5 * smooth(1.40 - P[:, 1], 0, 0.35))
        rim = [cord(P[: n], 0.010, '#2c3326', 4, False, strip='wool')]
        tips = points(m, list(range(5 * n, 6 * n)), 0.120, '#3a4532', 1, 'wool', trunk_w, False)
        out += [weigh(join(m, *rim), trunk_w), tips]
    return join(*out)


def jawbone():
    """It rattles when she laughs."""
    f = blend(0.006, strand([(0.118, 1.622, -0.020), (0.124, 1.570, -0.012), (0.130, 1.545, 0.030), (0.128, 1.540, 0.074)], [0.008, 0.012, 0.011, 0.009]))
    teeth = [sculpt(limb((0.129, 1.549, z), (0.129, 1.567, z), 0.0050, 0.0036), 0.004, 14, '#efe6d0') for z in (0.022, 0.036, 0.050, 0.064)]
    return join(sculpt(f, 0.005, 90, BONE), *teeth, cord([(0.088, 1.640, -0.016), (0.106, 1.646, -0.020), (0.118, 1.622, -0.020)], 0.0030, '#8c2a1e', 3, False)).bone('head')


def horns():
    way = [(0.050, 1.760, -0.010), (0.130, 1.820, -0.015), (0.235, 1.850, 0.000), (0.290, 1.930, 0.020), (0.265, 2.010, 0.035)]
    m = sculpt(strand(way, [0.030, 0.029, 0.024, 0.016, 0.002]), 0.008, 120, '#c9bb96')
    m.wash('#3a2f26', 0.9 * smooth(m.p[:, 1], 1.90, 1.99))
    return m.both().bone('head')


def strands():
    """Grey hair that comes out from under the kerchief."""
    locks_ = [strand([(x, 1.640, z), (x * 1.25, 1.560, z - 0.01), (x * 1.35, 1.470, z - 0.015), (x * 1.15, 1.360 + 0.05 * k, z - 0.03)], [0.012, 0.018, 0.015, 0.002], steps=3) for k, (x, z) in enumerate(((0.074, 0.020), (-0.074, 0.020), (0.078, -0.030), (-0.078, -0.030), (0.045, -0.095), (-0.045, -0.095)))]
    m = sculpt(blend(0.004, *locks_), 0.007, 260, HAIR, strip='hair')
    h = smooth(m.p[:, 1], 1.45, 1.62)
    m.w = {'head': h, 'hair': 1 - h}
    return m


def bottles():
    out = []
    for x, c, l in ((-0.055, 'leaf', 0.0), (0.0, 'wire2', 0.010), (0.055, 'leaf', -0.004)):
        out += [lit(sculpt(ball((x, -0.070 + l, 0.014), (0.021, 0.026, 0.020)), 0.006, 50), c), sculpt(limb((x, -0.045 + l, 0.014), (x, -0.022 + l, 0.012), 0.0085), 0.005, 24, '#9fb0a4'), sculpt(ball((x, -0.018 + l, 0.012), 0.0095), 0.005, 16, '#8a6238')]
    return join(*out, cord([(-0.080, 0.0, 0.004), (0, -0.010, 0.008), (0.080, 0, 0.004)], 0.007, LEATHER, 4, False))


def pieces():
    figure(trunk=0.92, waist=1.02, hips=1.08, bust=0.010, limbs=0.80, shoulder=0.024, belly=0.020)
    hang = pleats(0.028, 0.16, 1.0, 6, 9)
    skirt = [(0.160, (0.120, 0.110, 0.125), 'bones', '#a89a80'), (0.205, (0.114, 0.104, 0.119)), (0.36, (0.094, 0.086, 0.098)), (0.52, (0.074, 0.070, 0.078)), (0.68, (0.055, 0.055, 0.060)), (0.82, (0.038, 0.040, 0.042)), (0.93, 0.024), (1.01, 0.013)]
    d = top(
        skirt + [(1.07, 0.008), (1.12, 0.008), (1.18, 0.010), (1.265, 0.010)],
        shoulder=(0.010, 0.012, 0.004), sleeve=[(0.05, 0.014), (0.30, 0.017), (0.60, 0.018), (0.90, 0.018), (1.10, 0.022), (1.30, (0.032, 0.036)), (1.50, (0.046, 0.056)), (1.64, (0.054, 0.070))],
        collar=[(0.010, 0.0)], colour=DRESS, strip='folds', fold=hang, sleeve_fold=crumple(0.007, 1.0, 0.3), cuff=0.009)
    ragged = points(d, d.rings[0][::-1], 0.060, DRESS, 2, 'folds', skirt_w)
    apron = plate('trunk', over(skirt, 0.30, 1.02), (-42, 42), APRON, 'linen', 8, 0.004, fold=hang)
    owl = patch(d, (0, 1.250, -0.1), (0, 0.04, -1), 0.098, 'owl', off=0.006, weight=trunk_w)
    belt = tube('trunk', [(1.000, 0.022), (1.045, 0.018)], LEATHER, 'leather', thick=0.007)
    face_ = face('crone', skin=SKIN, brow='#8a8672', iris='#7fbf4a', lip='#5d4a3c', age=1.35, nose=1.34, hook=0.010, chin=0.016)
    face_.wash('#5a5a3c', 0.35 * np.exp(-((np.abs(face_.p[:, 0]) - 0.032) ** 2 + (face_.p[:, 1] - 1.655) ** 2) / 0.0005) * (face_.p[:, 2] > 0.03))
    wart = [sculpt(ball(p, r), 0.003, 14, '#8a7a52').bone('head') for p, r in (((0.010, 1.632, 0.118), 0.0048), ((-0.036, 1.598, 0.076), 0.0042))]
    fang = sculpt(limb((0.012, 1.578, 0.094), (0.013, 1.600, 0.102), 0.0046, 0.0020), 0.003, 16, '#d9c98a').bone('head')
    legs = tube('leg', [(1.20, 0.014), (1.50, 0.012), (1.75, 0.011), (1.97, 0.012)], '#4a4238', 'wound')
    nails = [sculpt(strand([np.array(in_hand(-0.004, 0.038, z)), np.array(in_hand(-0.024, 0.062, z)), np.array(in_hand(-0.044, 0.070, z))], [0.0070, 0.0056, 0.0006]), 0.004, 20, '#3a3426').bone('tips_L') for z in (0.030, 0.010, -0.010, -0.029)]
    out = {
        'p_head': join(face_, *wart, fang, strands(), kerchief('#5d2a24', tails=False), horns(), jawbone()),
        'p_armour': join(d, ragged, apron, owl, belt, at_belt(bottles(), 0.135, 0.075, 1.010), at_belt(pouch('#5d4a34', '#3b2d20', 1.35), -0.150, -0.050, 0.945)),
        'p_gloves': join(hand(SKIN, swell=-0.0010), *nails, tube('arm', [(1.58, 0.016), (1.90, 0.012)], '#4a4238', 'wound', thick=0.004)).both(),
        'p_boots': join(legs, shoe('#3b2d20', point=1.2, tip=0.018, wide=-0.004)).both(),
    }
    figure()
    shape(out, '655575', hump=0.085)
    out['p_armour'] = join(out['p_armour'], wings())
    return out

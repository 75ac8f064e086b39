"""The spring's keeper, always wet: Argeș's silk veil, reeds in her hair, water that runs down her back and never ends."""
from ._folk import *

SKIN, WATER, FOAM, SILK = '#c9c0b4', '#4f93a8', '#cfe6ea', '#b9d4d2'


def water():
    """Her hair, from the crown to the ground."""
    n, rows = 11, [(1.800, 0.030, 0.030), (1.745, 0.082, 0.092), (1.640, 0.096, 0.122), (1.500, 0.130, 0.158), (1.320, 0.180, 0.192), (1.080, 0.210, 0.210), (0.820, 0.245, 0.235), (0.520, 0.300, 0.275), (0.220, 0.375, 0.330), (0.020, 0.460, 0.420)]
    s, rings = Sheet(), []
    a = np.radians(np.linspace(104, -104, n))
    for y, w, d in rows:
        k = 0.10 * w * np.sin(5 * a + 9 * y)
        rings.append(s.ring(np.column_stack([np.sin(a) * (w + k), np.full(n, y), -0.014 - np.cos(a) * (d + k)]), lambda p: {'head': 1.0} if p[1] > 1.60 else {'head': smooth(p[1], 1.40, 1.62), **{b: v * (1 - smooth(p[1], 1.40, 1.62)) for b, v in cape_w(p).items()}}))
    for k in range(len(rings) - 1):
        s.band(rings[k + 1], rings[k], WATER, 'silk', k, closed=False)
    m = s.mesh(0)
    m.wash(FOAM, 0.85 * smooth(0.36 - m.p[:, 1], 0, 0.34) + 0.25 * np.abs(np.sin(9 * m.p[:, 0] + 3 * m.p[:, 1])))
    drops = [weigh(sculpt(ball((x, 0.030 + 0.02 * i, z), (0.034, 0.024, 0.034)), 0.014, 20, FOAM, strip='silk'), cape_w) for i, (x, z) in enumerate(((-0.40, -0.20), (-0.22, -0.36), (0.0, -0.42), (0.22, -0.37), (0.40, -0.21)))]
    return m, drops


def pieces():
    figure(trunk=0.90, waist=0.82, hips=1.04, bust=0.026, limbs=0.82, shoulder=0.030)
    hang = pleats(0.026, 0.12, 1.0, 7, 3)
    skirt = skirt_rows(0.120, 0.96, 'stars')
    dress = blouse(skirt, SILK, hang, sleeves='wide', arm='stars', strip='silk')
    dress.wash('#5f8f96', 0.55 * smooth(0.62 - dress.p[:, 1], 0, 0.45))
    sash = tube('trunk', [(0.995, 0.026, 'stars'), (1.050, 0.020)], '#ffffff', 'stars')
    hair, drops = water()
    sign = patch(hair, (0, 1.180, -0.1), (0, 0.02, -1), 0.118, 'wave', off=0.010, weight=cape_w)
    reeds = []
    for i, (a, l) in enumerate(((-1.25, 0.26), (-0.95, 0.34), (-0.62, 0.24), (0.62, 0.24), (0.95, 0.36), (1.25, 0.27), (2.4, 0.30), (-2.4, 0.28), (3.14, 0.36))):
        p = np.array((0.086 * np.sin(a), 1.755, -0.014 + 0.100 * np.cos(a)))
        q = p + np.array((0.42 * np.sin(a), 1.0, 0.30 * np.cos(a))) / np.linalg.norm((0.42 * np.sin(a), 1.0, 0.30 * np.cos(a))) * l
        reeds += [cord([p - (0, 0.02, 0), (p + q) / 2, q], 0.0048, '#6d8a4a', 3, False), sculpt(limb(p * 0.25 + q * 0.75, q, 0.0125, 0.0115), 0.008, 22, '#6a4428', strip='fleece')] if i % 2 else [sculpt(strand([p, (p + q) / 2 + (0.01, 0, 0), q], [0.010, 0.013, 0.001], ((0, 0, 1), 0.35), 3), 0.007, 26, '#7d9a52', strip='hair')]
    band = cord([(0.084 * np.sin(a), 1.752 + 0.010 * np.cos(a), -0.014 + 0.101 * np.cos(a)) for a in 2 * np.pi * np.arange(16) / 16], 0.0085, FOAM, 4, strip='brass').bone('head')
    out = {
        'p_head': join(face('girl', skin=SKIN, iris='#2f8a9a', brow='#3a6a78', lip='#8a7f92'), sculpt(combed(np.array((0, 1.70, -0.13)), 13, 0.006, 0.010, 0.012), 0.005, 380, WATER, strip='silk').bone('head'), join(*reeds).bone('head'), band, hair, *drops),
        'p_armour': join(dress, sash, sign),
        'p_gloves': hand(SKIN, swell=-0.0018).both(),
        'p_boots': shoe('#5f8f96', '#3a5a60', point=1.2, tip=0.010, wide=-0.005, strip='silk').both(),
    }
    figure()
    return out

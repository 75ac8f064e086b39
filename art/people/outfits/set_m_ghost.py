"""A strigoi that can't find its house: the shroud is still knotted above its head as they tied it, and ends where feet would be."""
from ._flesh import *

SHROUD, DEEP = '#c9d2dc', '#2c3444'


def drift(p):
    """Below the belt nothing walks; it trails behind."""
    t, l = smooth(0.98 - p[1], 0, 0.35), smooth(p[0], -0.08, 0.08)
    return {**{b: v * (1 - t) for b, v in trunk_w(p).items()}, 'coat_L': t * l, 'coat_R': t * (1 - l)}


def pieces():
    hang = pleats(0.022, 0.12, 1.0, 6, 7)
    robe = top([(0.130, (-0.150, -0.060, -0.058)), (0.30, (-0.112, -0.040, -0.030)), (0.48, (-0.070, -0.018, -0.004)), (0.66, (-0.022, 0.006, 0.022)), (0.82, (0.016, 0.024, 0.036)), (0.93, 0.030), (1.02, 0.022), (1.10, 0.020), (1.18, 0.022), (1.27, 0.022)], shoulder=(0.022, 0.022, 0.018), colour=SHROUD, strip='folds', fold=hang, weight=drift,
               sleeve=[(0.05, 0.024), (0.35, 0.030), (0.75, 0.036), (1.10, 0.046), (1.40, (0.060, 0.076)), (1.70, (0.074, 0.104)), (1.92, (0.078, 0.116))], cuff=0)
    robe.p[:, 2] -= 0.14 * smooth(0.75 - robe.p[:, 1], 0, 0.6)
    tatters = [points(robe, robe.rings[k][::-1], l, SHROUD, 3, 'folds', drift) for k, l in ((2, 0.150), (4, 0.190))]
    wrap = hood(SHROUD, 'folds', peak=0.120, tris=460)
    knot = np.array((0, 1.822, -0.020))
    ends = []
    for i, a in enumerate(2 * np.pi * np.arange(7) / 7):  # the gathered cloth opens above the knot
        o, l = np.array((np.sin(a), 0, np.cos(a))), 0.125 + 0.045 * (i % 3)
        ends.append(strand([knot + (0, 0.020, 0), knot + o * l * 0.42 + (0, 0.085, 0), knot + o * l * 0.95 + (0, 0.120, 0), knot + o * l * 1.35 + (0, 0.070 - 0.03 * (i % 2), 0)], [0.018, 0.034, 0.036, 0.003], steps=3))
    band = cord([(0.098 * np.sin(a), 1.690 + 0.140 * np.cos(a), 0.010 + 0.012 * np.cos(a)) for a in 2 * np.pi * np.arange(18) / 18], 0.016, '#aab3c2', 4, flat=0.45, strip='wool')  # it held the jaw shut
    tied = join(sculpt(blend(0.016, ball(knot, (0.034, 0.026, 0.028)), *ends), 0.011, 300, SHROUD, strip='folds'), cord([knot + (0.036 * np.sin(a), 0.016, 0.034 * np.cos(a)) for a in 2 * np.pi * np.arange(9) / 9], 0.013, '#8f98a8', 4))
    void = sculpt(ball((0, 1.650, 0.020), (0.072, 0.092, 0.062)), 0.010, 120, DEEP)
    eyes = [lit(sculpt(ball((s * 0.029, 1.664, 0.080), (0.012, 0.014, 0.007)), 0.004, 24)) for s in (1, -1)]
    ropes = [cord([(np.sin(a) * (0.182 + k), y - 0.03 * np.cos(a), -0.01 + np.cos(a) * (0.140 + k)) for a in 2 * np.pi * np.arange(16) / 16], 0.011, '#8f98a8', 4, weight=trunk_w, lumps=0.2, strip='hair') for y, k in ((1.02, 0.0), (1.22, 0.010))]
    return {
        'p_head': join(wrap, join(band, tied, void, *eyes).bone('head')),
        'p_armour': join(robe, *tatters, *ropes),
        'p_gloves': hand('#aeb9c8', swell=-0.002).both(),
        'p_boots': sculpt(limb((0.02, 0.22, -0.12), (0.01, 0.02, -0.17), 0.026, 0.002), 0.010, 30, SHROUD, strip='folds').bone('coat_L').both(),
    }

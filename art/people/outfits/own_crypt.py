"""The crypt's keeper: the robe of a cult he left, its eye unpicked, a ring of keys as wide as his chest, a lantern bent over his shoulder."""
from ._folk import *

OVER = 'set_m_cultist'
ROBE, DARK, SKIN, ASH = '#6b4a46', '#3a2f2e', '#b79a86', '#d3cec2'


def lantern():
    """On an iron crook tied to his back; it burns day and night."""
    crook = sculpt(strand([(0.075, 0.96, -0.185), (0.085, 1.40, -0.235), (0.100, 1.78, -0.190), (0.170, 1.985, -0.130), (0.285, 1.985, -0.070), (0.330, 1.920, -0.050)], [0.012, 0.013, 0.012, 0.011, 0.009, 0.006]), 0.008, 150, '#4a4d54', strip='steel')
    c = np.array((0.330, 1.780, -0.050))
    frame = [cord([c + (0.040 * np.sin(a), -0.075, 0.040 * np.cos(a)), c + (0.046 * np.sin(a), 0.045, 0.046 * np.cos(a)), c + (0, 0.098, 0)], 0.0052, '#4a4d54', 3, False, strip='steel') for a in np.pi / 4 + np.pi / 2 * np.arange(4)]
    lids = [bars([(y, oval(r, r, 8, c[0], c[2])), (y + h, oval(r * k, r * k, 8, c[0], c[2]))], '#4a4d54', 'steel') for y, h, r, k in ((1.695, 0.012, 0.056, 1.0), (1.826, 0.040, 0.062, 0.25))]
    flame = lit(sculpt(strand([c + (0, -0.060, 0), c + (0, -0.022, 0), c + (0.004, 0.034, 0)], [0.018, 0.027, 0.002]), 0.008, 50), 'ember')
    ring = cord([c + (0, 0.118 + 0.020 * np.cos(a), 0.020 * np.sin(a)) for a in 2 * np.pi * np.arange(8) / 8], 0.004, '#4a4d54', 3, strip='steel')
    return join(crook, *frame, *lids, flame, ring).bone('chest')


def keys():
    """The great ring hangs on the crook; every key has a door, and he counts them."""
    c, out = np.array((-0.010, 1.110, -0.225)), [cord([(0.085, 1.265, -0.220), (0.040, 1.240, -0.245), (0.000, 1.228, -0.240)], 0.006, IRON, 4, False, strip='steel')]
    out.append(cord([c + (0.120 * np.sin(a), 0.120 * np.cos(a), -0.015) for a in 2 * np.pi * np.arange(20) / 20], 0.0085, IRON, 4, strip='steel'))
    for i, a in enumerate(np.radians((100, 126, 150, 172, 194, 216, 242, 266))):
        p = c + (0.120 * np.sin(a), 0.120 * np.cos(a), -0.020 - 0.006 * (i % 2))
        d = np.array((0.35 * np.sin(a), -1, 0)) / np.linalg.norm((0.35 * np.sin(a), 1, 0))
        u, l = np.array((-d[1], d[0], 0)), (0.150, 0.185, 0.140, 0.200, 0.160, 0.190, 0.145, 0.170)[i]
        k = BRASS if i in (1, 5) else IRON if i % 2 else '#6d6a66'
        out += [cord([p + d * 0.020 + (u * np.cos(t) + d * np.sin(t)) * 0.020 for t in 2 * np.pi * np.arange(8) / 8], 0.0050, k, 3, strip='steel'), cord([p + d * 0.038, p + d * l], 0.0055, k, 4, False, strip='steel'), sculpt(box(p + d * (l - 0.018) + u * 0.014, (0.015, 0.015, 0.004), 0.002), 0.006, 18, k, strip='steel')]
    return weigh(join(*out), trunk_w)


def pieces():
    hang = pleats(0.022, 0.18, 0.98, 6, 5)
    robe = top([(0.180, (0.102, 0.098, 0.112), 'thorns', '#9a8f88'), (0.225, (0.097, 0.093, 0.107)), (0.40, (0.082, 0.080, 0.090)), (0.55, (0.068, 0.066, 0.074)), (0.70, (0.053, 0.053, 0.059)), (0.82, (0.040, 0.042, 0.046)), (0.92, 0.028), (1.00, 0.018), (1.06, 0.015), (1.12, 0.016), (1.19, 0.020), (1.27, 0.020)],
               shoulder=(0.020, 0.018, 0.014), sleeve=[(0.05, 0.020), (0.30, 0.024), (0.60, 0.028), (0.90, 0.032), (1.15, (0.038, 0.042)), (1.38, (0.048, 0.056)), (1.58, (0.056, 0.070))], collar=[(0.012, 0.0)], colour=ROBE, strip='folds', fold=hang, cuff=0.010)
    robe.wash('#c9b9a4', 0.22 * smooth(robe.p[:, 1], 1.30, 1.48)).wash('#2c2422', 0.45 * smooth(0.40 - robe.p[:, 1], 0, 0.2))
    eye = patch(robe, (0, 1.350, -0.1), (0, 0.06, -1), 0.100, 'flame', off=0.004, weight=trunk_w).paint('#7d5c54')  # only the holes and a few threads of it are left
    threads = [weigh(cord([(x, 1.345 + y, -0.175), (x + 0.012, 1.315 + y, -0.186), (x + 0.004, 1.270 + y, -0.182)], 0.0030, BRASS, 3, False), trunk_w) for x, y in ((0.050, 0.015), (-0.040, 0.040), (-0.062, -0.010))]
    rope = [cord(trunk_ring(y, 0.030), 0.010, '#8f7d58', 5, weight=trunk_w, lumps=0.15, strip='hair') for y in (0.985, 1.003)]
    white = sculpt(common(0.001, ball((-0.0312, 1.6605, 0.0640), 0.0157), plane((-0.0312, 1.6605, 0.0715), (0, 0, -1))), 0.0035, 50, '#e6e9e4', strip='skin').bone('head')
    wisps = sculpt(common(0.006, combed(np.array((0, 1.66, -0.12)), 13, 0.005, 0.008, 0.0), plane((0, 1.690, 0), (0, 1, 0.35))), 0.0055, 260, ASH, strip='hair').bone('head')
    P = {
        'p_head': join(face('elder', skin=SKIN, age=1.25, iris='#6f6a4a', hook=0.004, brow=ASH, stubble=0.7), white, wisps, beard(ASH, 0.115, 240, 0.95, 0.013)),
        'p_armour': join(robe, eye, *threads, *rope, bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, -0.006), (0.5, 0.0), (0.9, 0.006), (1.2, 0.008), (1.6, 0.010), (1.92, 0.011)], DARK, 'folds')),
        'p_gloves': join(hand(SKIN, swell=-0.0008), tube('arm', [(1.50, 0.018), (1.70, 0.016), (1.90, 0.013)], DARK, 'wound')).both(),
    }
    shape(P, '555535', hump=0.040)
    P['p_armour'] = join(P['p_armour'], keys(), lantern(), stick('#4f3a2c'))
    return P

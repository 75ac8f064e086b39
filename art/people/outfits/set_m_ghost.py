"""What the ruins remember: a shroud that nobody fills, two cold lights where one looks for eyes."""
from ._flesh import *

SHROUD, DEEP = '#c9d2dc', '#2c3444'


def pieces():
    hang = pleats(0.030, 0.12, 1.0, 6, 7)
    robe = top([(0.300, (0.062, 0.060, 0.075)), (0.45, (0.062, 0.060, 0.072)), (0.62, (0.056, 0.055, 0.062)), (0.80, (0.042, 0.043, 0.047)), (0.92, 0.030), (1.02, 0.020), (1.10, 0.018), (1.18, 0.020), (1.27, 0.020)], shoulder=(0.020, 0.018, 0.014), colour=SHROUD, strip='folds', fold=hang,
               sleeve=[(0.05, 0.020), (0.35, 0.025), (0.75, 0.031), (1.10, 0.040), (1.40, (0.052, 0.066)), (1.70, (0.064, 0.092)), (1.90, (0.066, 0.100))], cuff=0)
    tatters = [points(robe, robe.rings[k][::-1], l, SHROUD, n, 'folds', skirt_w) for k, l, n in ((0, 0.280, 2), (1, 0.170, 3))]
    cowl = mantle([(1.220, 0.322, 0.178, 0.176), (1.31, 0.322, 0.176, 0.172), (1.41, 0.300, 0.156, 0.158), (1.486, 0.250, 0.124, 0.142), (1.530, 0.142, 0.092, 0.114), (1.548, 0.088, 0.074, 0.094)], SHROUD, 'folds', fold=lambda a, y: 0.012 * np.sin(7 * a) * smooth(1.45 - y, 0, 0.2))
    edge = points(cowl, cowl.rings[0], 0.130, SHROUD, 2, 'folds')
    sign = patch(cowl, (0, 1.350, -0.1), (0, 0.09, -1), 0.090, 'night', off=0.014, weight=mantle_w)
    void = sculpt(ball((0, 1.650, 0.020), (0.072, 0.092, 0.062)), 0.010, 120, DEEP).bone('head')
    eyes = [lit(sculpt(ball((s * 0.028, 1.662, 0.082), (0.011, 0.008, 0.006)), 0.004, 24)).bone('head') for s in (1, -1)]
    chain = [cord([(np.sin(a) * 0.205, 1.02 - 0.06 * np.cos(a), -0.01 + np.cos(a) * 0.160) for a in 2 * np.pi * np.arange(16) / 16], 0.010, '#5c6470', 4, weight=trunk_w, lumps=0.35, strip='steel')]
    return {
        'p_head': join(void, *eyes, hood(SHROUD, 'folds', peak=0.190)),
        'p_armour': join(robe, *tatters, cowl, edge, sign, *chain),
        'p_gloves': hand('#aeb9c8', swell=-0.002).both(),
        'p_boots': sculpt(limb((0.06, 0.36, -0.02), (0.03, 0.16, -0.05), 0.030, 0.002), 0.010, 30, SHROUD, strip='folds').bone('shin_L').both(),
    }

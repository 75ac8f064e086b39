"""The goblins' shaman: a stag's skull for a hat, feathers, a cloak of moss; he knows which mushrooms."""
from ._flesh import *

SKIN, CLOAK, ROBE, ROPE = '#7f8a52', '#46512f', '#5b3b3f', '#b19a6a'


def skull_hat():
    f = carve(0.005, blend(0.016, ball((0, 1.760, 0.0), (0.072, 0.050, 0.092)), limb((0, 1.758, 0.07), (0, 1.732, 0.170), 0.042, 0.021)), mirror(ball((0.042, 1.768, 0.070), (0.016, 0.013, 0.019))), mirror(ball((0.010, 1.738, 0.188), 0.008)))
    antler = join(sculpt(strand([(0.040, 1.790, -0.02), (0.110, 1.860, -0.05), (0.170, 1.960, -0.03), (0.150, 2.060, 0.02)], [0.015, 0.013, 0.010, 0.002]), 0.007, 90, BONE), sculpt(limb((0.105, 1.855, -0.05), (0.110, 1.950, 0.010), 0.010, 0.001), 0.006, 24, BONE), sculpt(limb((0.160, 1.935, -0.035), (0.235, 1.990, -0.05), 0.009, 0.001), 0.006, 24, BONE))
    return join(sculpt(f, 0.006, 240, BONE), antler.both(), *[lit(sculpt(ball((s * 0.040, 1.768, 0.066), 0.0075), 0.005, 14), 'leaf') for s in (1, -1)]).bone('head')


def pieces():
    figure(trunk=0.92, limbs=0.86)
    robe = top([(0.400, (0.074, 0.070, 0.080), 'bones', '#ffffff'), (0.44, (0.070, 0.066, 0.076)), (0.60, (0.054, 0.053, 0.060)), (0.78, (0.038, 0.040, 0.044)), (0.93, 0.022), (1.01, 0.013), (1.09, 0.011), (1.17, 0.013), (1.26, 0.013)], shoulder=(0.013, 0.011, 0.010), colour=ROBE, strip='folds', fold=pleats(0.018, 0.4, 1.0, 5, 3),
               sleeve=[(0.05, 0.015), (0.35, 0.022), (0.75, 0.030), (1.10, 0.038), (1.32, 0.046, 'bones', '#ffffff'), (1.44, 0.050)])
    arms = tube('arm', [(1.10, 0.0), (1.30, 0.001), (1.70, 0.0), (1.95, 0.0)], SKIN, 'skin', ends=(False, False)).both()
    moss = mantle([(1.140, 0.300, 0.170, 0.172), (1.22, 0.302, 0.172, 0.172), (1.31, 0.294, 0.168, 0.166), (1.40, 0.270, 0.148, 0.154), (1.478, 0.222, 0.118, 0.136), (1.522, 0.128, 0.088, 0.110), (1.540, 0.082, 0.072, 0.092)], CLOAK, 'fleece', fold=lambda a, y: 0.012 * np.sin(7 * a) * smooth(1.45 - y, 0, 0.2))
    feathers = [points(moss, moss.rings[k], l, c, 1, 'silk') for k, l, c in ((0, 0.110, '#2b2a24'), (2, 0.090, '#8c2a1e'))]
    sign = patch(moss, (0, 1.350, -0.1), (0, 0.08, -1), 0.092, 'flame', off=0.018, weight=mantle_w)
    rope = cord(trunk_ring(0.990, 0.026), 0.010, ROPE, 4, weight=trunk_w, strip='hair')
    caps = join(*[join(sculpt(limb((x, -0.06, 0.012), (x, -0.10, 0.014), 0.008), 0.006, 18, '#e8dcc0'), sculpt(common(0.002, ball((x, -0.062, 0.012), (0.022, 0.020, 0.022)), plane((0, -0.064, 0), (0, -1, 0))), 0.006, 40, '#a3201f')) for x in (-0.035, 0.0, 0.035)])
    out = {
        'p_head': join(goblin_face(SKIN, 560), skull_hat()),
        'p_armour': join(robe, arms, moss, *feathers, sign, rope, at_belt(caps, 0.150, 0.060, 1.0), at_belt(pouch(), -0.150, 0.050, 0.955), bare_legs(SKIN)),
        'p_gloves': hand(SKIN, swell=0.001).both(),
        'p_boots': bare_foot(SKIN, 360).both(),
    }
    figure()
    return out

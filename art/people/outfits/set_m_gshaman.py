"""The goblins' shaman breeds the imps: a stag's skull for a hat, a nest of eggs on the back; out of the cracked one an eye looks."""
from ._flesh import *

SKIN, CLOAK, ROBE, ROPE = '#7f8a52', '#46512f', '#5b3b3f', '#b19a6a'


def skull_hat():
    f = carve(0.005, blend(0.016, ball((0, 1.760, 0.0), (0.072, 0.050, 0.092)), limb((0, 1.758, 0.07), (0, 1.732, 0.170), 0.042, 0.021)), mirror(ball((0.042, 1.768, 0.070), (0.016, 0.013, 0.019))), mirror(ball((0.010, 1.738, 0.188), 0.008)))
    antler = join(sculpt(strand([(0.040, 1.790, -0.02), (0.130, 1.850, -0.05), (0.230, 1.940, -0.03), (0.225, 2.050, 0.02)], [0.016, 0.015, 0.011, 0.002]), 0.007, 90, BONE), *[sculpt(limb(p, q, 0.010, 0.001), 0.006, 24, BONE) for p, q in (((0.105, 1.835, -0.05), (0.100, 1.940, 0.010)), ((0.190, 1.900, -0.040), (0.300, 1.930, -0.05)), ((0.232, 1.960, -0.020), (0.315, 2.030, 0.0)))])
    return join(sculpt(f, 0.006, 240, BONE), antler.both(), *[lit(sculpt(ball((s * 0.040, 1.768, 0.066), 0.0075), 0.005, 14), 'leaf') for s in (1, -1)]).bone('head')


def nest():
    """Woven twigs and straw, as broad as he is; six eggs, one of them awake."""
    c, r = np.array((0, 1.235, -0.270)), 0.185
    f = carve(0.010, ball(c, (r, 0.150, 0.140)), ball(c + (0, 0.135, 0), (r * 0.80, 0.150, 0.110)), plane(c + (0, 0.06, 0), (0, -1, 0)))
    twig = lambda p: 0.010 * np.sin(58 * p[:, 1] + 16 * np.sin(22 * np.arctan2(p[:, 0], p[:, 2] + 0.27)))
    m = sculpt(grow(f, twig), 0.013, 420, '#7a5a36', strip='hair')
    rnd, straws = np.random.RandomState(2), []
    for a in np.linspace(0, 2 * np.pi, 19)[:-1]:
        p = c + (r * 0.96 * np.sin(a), 0.055, 0.135 * np.cos(a))
        d = np.array((np.sin(a), 0.25 + 0.5 * rnd.rand(), np.cos(a))) * (0.05 + 0.07 * rnd.rand())
        straws.append(cord([p - d * 0.4, p + d], 0.0055, ('#c9a455', '#8a6838')[int(rnd.rand() * 2)], 3, False))
    egg = lambda x, y, z, t, k, col: sculpt(ball(c + (x, y, z), np.array((0.048, 0.062, 0.048)) * k, turn((0, 0, 1), t)), 0.012, 60, col, strip='plain')
    eggs = [egg(-0.085, 0.070, 0.01, 20, 1.0, '#e6dcc0'), egg(0.090, 0.070, 0.02, -24, 1.0, '#d9c49c'), egg(0.035, 0.065, 0.065, 8, 0.9, '#e6dcc0'), egg(-0.045, 0.060, -0.065, -30, 0.95, '#cbb48a'), egg(0.010, 0.115, -0.020, 6, 1.35, '#efe6cf')]
    eye = c + (0.006, 0.130, -0.082)
    hole = [sculpt(ball(eye, (0.031, 0.024, 0.012)), 0.006, 40, '#1a1210'), lit(sculpt(ball(eye + (0, 0, -0.008), (0.017, 0.017, 0.009)), 0.005, 30), 'ember'), sculpt(ball(eye + (0, 0, -0.0155), (0.004, 0.012, 0.004)), 0.003, 14, '#120c0a'),
            *[cord([eye + p, eye + q, eye + s], 0.0028, '#5c4630', 3, False) for p, q, s in (((0.028, 0.006, -0.004), (0.042, 0.020, 0.004), (0.050, 0.012, 0.020)), ((-0.026, 0.010, -0.004), (-0.038, 0.030, 0.006), (-0.030, 0.046, 0.014)), ((0.004, -0.022, -0.006), (0.014, -0.044, 0.0), (0.006, -0.060, 0.008)))]]
    return join(m, *straws, *eggs, *hole).bone('chest')


def pieces():
    figure(trunk=0.90, limbs=0.80, belly=0.030, shoulder=0.014)
    robe = top([(0.400, (0.074, 0.070, 0.080), 'bones', '#ffffff'), (0.44, (0.070, 0.066, 0.076)), (0.60, (0.054, 0.053, 0.060)), (0.78, (0.038, 0.040, 0.044)), (0.93, 0.022), (1.01, 0.013), (1.09, 0.011), (1.17, 0.013), (1.26, 0.013)], shoulder=(0.013, 0.011, 0.010), colour=ROBE, strip='folds', fold=pleats(0.018, 0.4, 1.0, 5, 3),
               sleeve=[(0.05, 0.015), (0.35, 0.022), (0.75, 0.030), (1.10, 0.038), (1.32, 0.046, 'bones', '#ffffff'), (1.44, 0.050)])
    arms = tube('arm', [(1.10, 0.0), (1.30, 0.001), (1.70, 0.0), (1.95, 0.0)], SKIN, 'skin', ends=(False, False)).both()
    moss = mantle([(1.310, 0.290, 0.166, 0.164), (1.40, 0.270, 0.148, 0.154), (1.478, 0.222, 0.118, 0.136), (1.522, 0.128, 0.088, 0.110), (1.540, 0.082, 0.072, 0.092)], CLOAK, 'fleece', fold=lambda a, y: 0.012 * np.sin(7 * a) * smooth(1.45 - y, 0, 0.2))
    feathers = [points(moss, moss.rings[k], l, c, 1, 'silk') for k, l, c in ((0, 0.100, '#2b2a24'), (1, 0.080, '#8c2a1e'))]
    rope = cord(trunk_ring(0.990, 0.026), 0.010, ROPE, 4, weight=trunk_w, strip='hair')
    caps = join(*[join(sculpt(limb((x, -0.06, 0.012), (x, -0.10, 0.014), 0.008), 0.006, 18, '#e8dcc0'), sculpt(common(0.002, ball((x, -0.062, 0.012), (0.022, 0.020, 0.022)), plane((0, -0.064, 0), (0, -1, 0))), 0.006, 40, '#a3201f')) for x in (-0.035, 0.0, 0.035)])
    out = {
        'p_head': join(goblin_face(SKIN, 560), skull_hat()),
        'p_armour': join(robe, arms, moss, *feathers, rope, at_belt(caps, 0.150, 0.060, 1.0), at_belt(pouch(), -0.150, 0.050, 0.955), bare_legs(SKIN)),
        'p_gloves': hand(SKIN, swell=0.002).both(),
        'p_boots': bare_foot(SKIN, 360).both(),
    }
    figure()
    shape(out, '755535', hump=0.02)
    out['p_armour'] = join(out['p_armour'], nest())
    return out

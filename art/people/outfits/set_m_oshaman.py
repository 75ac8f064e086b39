"""The ridge's shaman reads drum and smoke: a drum as wide as he is for a back, a boar's mask, a hand print beaten into the skin."""
from ._flesh import *
from .set_orc import pieces as orc

INK, OCHRE, WOOD, HIDE_ = '#24232b', '#9a3b22', '#6d4a2e', '#cdb88e'


def drum():
    c, r, d = np.array((0, 1.235, -0.255)), 0.385, 0.062
    A = 2 * np.pi * np.arange(20) / 20
    ring = lambda k, z: [c + (r * k * np.sin(a), r * k * np.cos(a), z) for a in A]
    s = Sheet()
    R = [s.ring(ring(k, z), {'chest': 1.0}) for k, z in ((0.90, d), (1.0, d), (1.0, -d), (0.95, -d))]
    for a, b in zip(R, R[1:]):
        s.band(a, b, WOOD, 'hair')
    body = s.mesh(0)
    skin_ = bars([(0, oval(r * 0.955, r * 0.955, 20)), (0.010, oval(r * 0.90, r * 0.90, 20))], HIDE_, 'leather').turn(turn((1, 0, 0), -90)).move(c + (0, 0, -d))
    print_ = patch(skin_, c, (0, 0, -1), 0.250, 'hand', off=0.004)
    smoke = [cord([c + ((r * 0.90) * np.sin(a), (r * 0.90) * np.cos(a), -d - 0.012), c + ((r * 0.74) * np.sin(a + 0.10), (r * 0.74) * np.cos(a + 0.10), -d - 0.012)], 0.0075, OCHRE, 3, False) for a in A]
    lace = [cord([c + (r * 1.01 * np.sin(a + 0.157 * k), r * 1.01 * np.cos(a + 0.157 * k), z) for k, z in ((0, -d), (1, d))], 0.0055, '#e0d2ae', 3, False) for a in A[::1]]
    hung = []
    for a, l, col in ((-1.9, 0.22, INK), (-1.5, 0.28, OCHRE), (1.5, 0.28, OCHRE), (1.9, 0.22, INK)):
        p = c + (r * np.sin(a), r * np.cos(a), 0)
        hung.append(sculpt(strand([p, p + (0.03 * np.sign(a), -l * 0.5, 0), p + (0.045 * np.sign(a), -l, -0.02)], [0.008, 0.026, 0.002], ((0, 0, 1), 0.35)), 0.008, 40, col, strip='hair'))
    sticks = [join(cord([c + (s_ * 0.05, 0.30, -0.02), c + (s_ * 0.20, 0.66, 0.00)], 0.012, WOOD, 4, False, strip='hair'), sculpt(ball(c + (s_ * 0.205, 0.675, 0.0), (0.040, 0.046, 0.040)), 0.012, 50, OCHRE, strip='fleece')) for s_ in (1, -1)]
    return join(body, skin_, print_, *smoke, *lace, *hung, *sticks).turn(turn((1, 0, 0), 5), c).bone('chest')


def pieces():
    P = orc('#7d6a5c', '#33323a', None)
    crow = mantle([(1.370, 0.334, 0.182, 0.176), (1.41, 0.322, 0.172, 0.170), (1.492, 0.268, 0.136, 0.156), (1.540, 0.156, 0.102, 0.126), (1.560, 0.098, 0.084, 0.104)], INK, 'silk')
    feathers = [points(crow, crow.rings[k], l, c, 1, 'silk') for k, l, c in ((0, 0.130, INK), (1, 0.090, OCHRE))]
    mask = carve(0.005, blend(0.014, ball((0, 1.668, 0.070), (0.074, 0.080, 0.050)), limb((0, 1.640, 0.10), (0, 1.606, 0.168), 0.034, 0.026)), mirror(ball((0.032, 1.676, 0.118), (0.015, 0.010, 0.020))), mirror(ball((0.010, 1.604, 0.196), 0.007)), ball((0, 1.655, 0.020), (0.070, 0.090, 0.062)))
    tusks = sculpt(mirror(strand([(0.030, 1.600, 0.140), (0.060, 1.594, 0.165), (0.072, 1.640, 0.178)], [0.011, 0.010, 0.001])), 0.005, 70, BONE)
    horns = sculpt(strand([(0.060, 1.742, 0.040), (0.130, 1.800, 0.020), (0.150, 1.900, 0.050)], [0.018, 0.015, 0.002]), 0.007, 70, BONE).both()
    return {**P, 'p_head': join(P['p_head'], join(sculpt(mask, 0.0055, 260, BONE), tusks, horns).bone('head')), 'p_armour': join(P['p_armour'], crow, *feathers, drum())}

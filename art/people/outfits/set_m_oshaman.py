"""The ridge's shaman: an orc under a boar's mask, red ochre, a cloak of crow feathers."""
from ._flesh import *
from .set_orc import pieces as orc

INK, OCHRE = '#24232b', '#9a3b22'


def pieces():
    P = orc('#7d6a5c', '#33323a', None)
    crow = mantle([(1.230, 0.350, 0.196, 0.196), (1.32, 0.346, 0.194, 0.192), (1.41, 0.322, 0.172, 0.176), (1.492, 0.268, 0.136, 0.156), (1.540, 0.156, 0.102, 0.126), (1.560, 0.098, 0.084, 0.104)], INK, 'silk')
    feathers = [points(crow, crow.rings[k], l, c, 1, 'silk') for k, l, c in ((0, 0.150, INK), (1, 0.120, '#31303c'), (2, 0.090, OCHRE))]
    mask = carve(0.005, blend(0.014, ball((0, 1.668, 0.070), (0.074, 0.080, 0.050)), limb((0, 1.640, 0.10), (0, 1.606, 0.168), 0.034, 0.026)), mirror(ball((0.032, 1.676, 0.118), (0.015, 0.010, 0.020))), mirror(ball((0.010, 1.604, 0.196), 0.007)), ball((0, 1.655, 0.020), (0.070, 0.090, 0.062)))
    tusks = sculpt(mirror(strand([(0.030, 1.600, 0.140), (0.060, 1.594, 0.165), (0.072, 1.640, 0.178)], [0.011, 0.010, 0.001])), 0.005, 70, BONE)
    horns = sculpt(strand([(0.060, 1.742, 0.040), (0.130, 1.800, 0.020), (0.150, 1.900, 0.050)], [0.018, 0.015, 0.002]), 0.007, 70, BONE).both()
    sign = patch(crow, (0, 1.385, -0.1), (0, 0.10, -1), 0.092, 'flame', off=0.022, weight=mantle_w)
    return {**P, 'p_head': join(P['p_head'], join(sculpt(mask, 0.0055, 260, BONE), tusks, horns).bone('head')), 'p_armour': join(P['p_armour'], crow, *feathers, sign)}

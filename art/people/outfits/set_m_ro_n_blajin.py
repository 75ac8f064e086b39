"""Doru, one of the Blajini, the meek folk at the world's edge: small, round and downy, strings of painted eggs on a bent pole."""
from ._folk import *

SKIN, DOWN, LINEN_ = '#d8a98c', '#e9dfcb', '#ddd2ba'


def egg(at, colour, k=1.0):
    c = np.array(at, float)
    m = sculpt(ball(c, np.array((0.034, 0.046, 0.034)) * k), 0.012, 44, colour, strip='plain')
    ring = lambda y, r, col: cord([c + (r * k * np.sin(a), y * k, r * k * np.cos(a)) for a in 2 * np.pi * np.arange(9) / 9], 0.0042 * k, col, 3)
    return join(m, ring(0.0, 0.0345, '#f0e6cc'), ring(0.020, 0.030, '#d9a03c'), ring(-0.020, 0.030, '#25201f'))


def pieces():
    figure(trunk=1.12, waist=1.30, limbs=0.98, belly=0.075, shoulder=0.018)
    shirt_ = shirt(LINEN_, 0.58, 'hem', fold=pleats(0.018, 0.58, 0.97, 6, 4), ease=0.004)
    vest = top([(0.960, 0.022, 'hem', '#ffffff'), (1.00, 0.024), (1.08, 0.026), (1.17, 0.030), (1.27, 0.028)], shoulder=(0.027, 0.024, 0.020), colour='#8a6a44', strip='leather', gap=(0, N - 1, 1, N - 2), weight=trunk_w)
    edge = [cord(vest.p[[q[i] for q in vest.rings]], 0.018, DOWN, 4, False, trunk_w, lumps=0.3, strip='fleece') for i in (2, N - 2)] + [cord(vest.p[h], 0.017, DOWN, 4, weight=trunk_w, lumps=0.3, strip='fleece') for h in vest.holes.values()]
    sign = patch(vest, (0, 1.215, -0.1), (0, 0.02, -1), 0.125, 'egg', off=0.006, weight=trunk_w)
    pole = sculpt(strand([(0.080, 1.10, -0.200), (0.110, 1.55, -0.235), (0.100, 1.96, -0.215), (-0.010, 2.13, -0.190), (-0.190, 2.08, -0.160), (-0.300, 1.96, -0.140)], [0.016, 0.016, 0.014, 0.012, 0.010, 0.006]), 0.009, 110, '#7d5a36', strip='hair')
    eggs = []
    for x, y, n in ((-0.295, 1.965, 4), (-0.190, 2.080, 3), (-0.080, 2.115, 2)):
        eggs.append(cord([(x, y, -0.150), (x, y - 0.115 * n, -0.150)], 0.0035, RED, 3, False))
        eggs += [egg((x, y - 0.075 - 0.110 * i, -0.150), ('#a3201f', '#2f5f7a', '#c98a2e', '#4a6a34', '#6d2a5a')[(i + n) % 5]) for i in range(n)]
    halo = sculpt(grow(combed(np.array((0, 1.80, -0.03)), 11, 0.012, 0.016, 0.016), lambda p: 0.006 * np.sin(80 * p[:, 0]) * np.sin(80 * p[:, 1])), 0.007, 420, DOWN, strip='fleece').bone('head')
    out = {
        'p_head': join(face('elder', skin=SKIN, man=0.55, age=0.45, nose=1.10, iris='#6f8fae', brow='#e9dfcb', wide=0.004, stubble=0), halo, beard(DOWN, 0.030, 200, 0.55, 0.016)),
        'p_armour': join(shirt_, vest, *edge, sign, join(pole, *eggs).bone('chest'), tube('trunk', [(0.905, 0.036, 'weave'), (0.985, 0.030)], '#ffffff', 'weave'), trousers('#ddd5c2')),
        'p_gloves': hand(SKIN, swell=0.002).both(),
        'p_boots': peasant_shoes(),
    }
    figure()
    return shape(out, '755515')

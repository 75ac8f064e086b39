"""Ilie the merchant: Oltenia's white wool with black braid, a yoke with two full baskets, quick eyes."""
from ._folk import *

OVER = 'set_m_thrower'
HAIR = '#3a2a1e'


def yoke():
    """A carved pole behind his neck, a basket on each end."""
    pole = sculpt(strand([(-0.56, 1.462, -0.085), (-0.30, 1.528, -0.108), (0, 1.552, -0.128), (0.30, 1.528, -0.108), (0.56, 1.462, -0.085)], [0.013, 0.019, 0.022, 0.019, 0.013], ((0, 0, 1), 0.75)), 0.009, 120, '#7d5a36', strip='hair')
    out = [pole]
    load = {1: [(0.035, 0.030, 0.046, '#a8372a'), (-0.045, 0.020, 0.043, '#c98f3a'), (0.0, -0.050, 0.045, '#8a2a22'), (-0.01, 0.06, 0.036, '#c98f3a')], -1: [(0.0, 0.0, 0.070, '#c69a5c'), (0.055, -0.055, 0.040, '#7d8c55'), (-0.060, -0.045, 0.040, '#e6dcc4')]}
    for s in (1, -1):
        top_, y = np.array((s * 0.545, 1.458, -0.086)), 0.985
        out += [basket(0.128, 0.150, load[s]).move(s * 0.545, y, -0.075)]
        out += [cord([top_, (s * 0.545 + 0.118 * np.sin(a), y + 0.01, -0.075 + 0.118 * np.cos(a))], 0.0045, '#6d5536', 3, False) for a in (0.5, 2.6, 4.7)]
    return join(*out).bone('chest')


def pieces():
    under = shirt(LINEN, 0.70)
    front = lambda k: (0, N - 1, 1, N - 2) if k < 4 else (0, N - 1)
    coat = top([(0.600, (0.056, 0.054, 0.062)), (0.68, (0.050, 0.050, 0.056)), (0.78, (0.040, 0.043, 0.046)), (0.88, (0.031, 0.034, 0.036)), (0.97, 0.023), (1.05, 0.020), (1.13, 0.021), (1.20, 0.025), (1.275, 0.024)],
               shoulder=(0.022, 0.020, 0.015), sleeve=[(0.05, 0.022), (0.25, 0.027), (0.50, 0.030), (0.78, 0.030), (0.96, 0.030)], colour=WHITE, strip='wool', gap=front, fold=pleats(0.016, 0.60, 1.0, 5, 7), cuff=0.009)
    R = coat.rings
    edge = [coat.p[[q[i] for q in R[4:]]] for i in (1, N - 1)] + [coat.p[[q[i] for q in R[:5]]] for i in (2, N - 2)]
    braid = [cord(e, 0.0085, BLACK, 4, False, skirt_w, flat=0.6) for e in edge] + [cord(coat.p[R[k]][2 : N - 1] + (0, 0.004, 0), r, BLACK, 4, False, skirt_w, flat=0.6) for k, r in ((0, 0.011), (1, 0.007))]
    seams = [cord(coat.p[[q[i] for q in R[:10]]] * (1.012, 1, 1.012), 0.0065, BLACK, 3, False, skirt_w) for i in (8, 16)]  # braid down the back
    coin = patch(coat, (0, 1.255, -0.1), (0, 0.03, -1), 0.108, 'coin', off=0.006, weight=trunk_w)
    sash = tube('trunk', [(0.965, 0.034), (1.000, 0.033), (1.085, 0.028)], RED, 'wool', thick=0.008)
    return {
        'p_head': join(face('man', skin='#c48f6a', man=0.85, age=0.35, stubble=0.35, brow=HAIR, iris='#5a4228', nose=1.12, chin=0.006), cropped(HAIR, 220, 1.70), lambskin(BLACK, 0.085, -0.004), moustache(HAIR, 1.05, 0.0066)),
        'p_armour': join(under, coat, *braid, *seams, coin, sash, yoke(), at_belt(pouch(HIDE, LEATHER, 1.2), -0.165, 0.070, 0.955), trousers(WHITE)),
        'p_boots': peasant_shoes(),
    }

"""This one slings stones out of its throat: they show through the skin of the sack."""
from ._apes import *

OVER = 'set_m_monkey'


def pieces():
    throat = np.array((0, 1.385, 0.190))
    lumps = ((0.062, 0.020), (-0.072, -0.010), (0.0, -0.075), (0.0, 0.060), (0.100, -0.055), (-0.062, -0.092), (-0.070, 0.072))
    bulge = lambda p: sum(0.030 * np.exp(-((p[:, 0] - a) ** 2 + (p[:, 1] - throat[1] - b) ** 2) / 0.00065) for a, b in lumps) * smooth(p[:, 2], throat[2], throat[2] + 0.05)
    sack = sculpt(grow(blend(0.04, ball(throat, (0.142, 0.125, 0.100)), ball((0, 1.500, 0.130), (0.075, 0.060, 0.060))), bulge), 0.0085, 620, '#b07f58', strip='skin')
    x, y, z = (sack.p - throat).T
    sack.wash('#4d463c', sum(0.9 * np.exp(-((x - a) ** 2 + (y - b) ** 2) / 0.0005) for a, b in lumps) * (z > 0.03))
    stones = []
    glow = [lit(cord([throat + (s * 0.128, 0.060, 0.02), throat + (s * 0.126, 0.005, 0.050), throat + (s * 0.112, -0.040, 0.062)], 0.0045, '#ffffff', 3, False), 'ember') for s in (1, -1)]
    # A basket of them stands higher than its head.
    wicker = sculpt(carve(0.004, limb((0, 1.08, -0.235), (0, 1.62, -0.285), 0.140, 0.325, ((0, 0, 1), 0.55)), plane((0, 1.60, 0), (0, -1, 0))), 0.014, 260, '#a07c4a', strip='wound')
    heap = [sculpt(grow(ball((x, y, z), q), lambda p: 0.012 * np.sin(38 * p[:, 0]) * np.sin(41 * p[:, 1])), q * 0.22, 50, c) for x, y, z, q, c in ((0.0, 1.68, -0.285, 0.135, '#7d776c'), (0.205, 1.64, -0.28, 0.110, '#9a9488'), (-0.210, 1.65, -0.285, 0.115, '#6a655c'), (0.085, 1.79, -0.28, 0.085, '#8a8478'))]
    hoop = lambda y, r, w, c: cord([(r * np.sin(t), y, -0.135 - 0.0926 * y + 0.55 * r * np.cos(t)) for t in 2 * np.pi * np.arange(16) / 16], w, c, 4, strip='hair')
    hoops = [hoop(1.60, 0.333, 0.018, '#5c7a34'), hoop(1.43, 0.272, 0.011, '#6e522c'), hoop(1.25, 0.208, 0.011, '#6e522c')]
    straps = [cord([(s * 0.12, 1.50, -0.17), (s * 0.15, 1.53, 0.01), (s * 0.17, 1.36, 0.13), (s * 0.20, 1.16, 0.02), (s * 0.14, 1.08, -0.24)], 0.014, '#5c7a34', 4, False, trunk_w, strip='hair') for s in (1, -1)]
    m = join(sack, *stones, *glow)
    h = smooth(m.p[:, 1], 1.42, 1.58)
    m.w = {'neck': h, 'chest': 1 - h}
    return {'p_more': join(m, join(wicker, *hoops, *heap).bone('chest'), *straps)}

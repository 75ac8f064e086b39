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
    heap = [sculpt(ball((x, 1.000 + y, -0.235 + z), r), 0.016, 26, c) for x, y, z, r, c in ((0.0, 0.02, 0.0, 0.062, '#7d776c'), (0.085, 0.0, 0.01, 0.050, '#6a655c'), (-0.085, 0.0, 0.012, 0.052, '#8a8478'), (0.04, 0.075, 0.015, 0.044, '#8a8478'), (-0.04, 0.07, 0.012, 0.042, '#6a655c'))]
    net = cord([(0.16 * np.sin(a), 0.965 + 0.03 * np.cos(2 * a), -0.215 + 0.085 * np.cos(a)) for a in 2 * np.pi * np.arange(12) / 12], 0.010, '#5c7a34', 4)
    m = join(sack, *stones, *glow)
    h = smooth(m.p[:, 1], 1.42, 1.58)
    m.w = {'neck': h, 'chest': 1 - h}
    return {'p_more': join(m, join(*heap, net).bone('pelvis'))}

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
    heap = [sculpt(grow(ball((x, y, z), q), lambda p: 0.010 * np.sin(38 * p[:, 0]) * np.sin(41 * p[:, 1])), q * 0.24, 34, c) for x, y, z, q, c in ((0.0, 1.10, -0.255, 0.105, '#7d776c'), (0.165, 1.13, -0.235, 0.095, '#6a655c'), (-0.165, 1.14, -0.235, 0.098, '#8a8478'), (0.085, 1.27, -0.255, 0.100, '#8a8478'), (-0.090, 1.28, -0.255, 0.096, '#6a655c'), (0.245, 1.28, -0.215, 0.078, '#7d776c'), (-0.250, 1.29, -0.215, 0.076, '#7d776c'), (0.0, 1.42, -0.245, 0.088, '#7d776c'))]
    net = join(*[cord([(0.300 * k * np.sin(t), 1.235 + 0.235 * k * np.cos(t), -0.300 - 0.050 * (1 - k)) for t in 2 * np.pi * np.arange(12) / 12], 0.0095, '#5c7a34', 3) for k in (1.0, 0.62)], *[cord([(s * 0.08, 1.47, 0.0), (s * 0.17, 1.50, -0.12), (s * 0.20, 1.40, -0.30)], 0.012, '#5c7a34', 4, False) for s in (1, -1)])
    m = join(sack, *stones, *glow)
    h = smooth(m.p[:, 1], 1.42, 1.58)
    m.w = {'neck': h, 'chest': 1 - h}
    pack, c = join(*heap, net).bone('chest'), np.array((0, 1.25, -0.20))
    pack.p = (pack.p - c) * (1.45, 1.35, 1.15) + c + (0, 0.14, 0.03)  # it stands out over his shoulders
    return {'p_more': join(m, pack)}

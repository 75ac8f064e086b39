"""The hill that walks: there was a sheepfold on it; a lamp still burns in the hut."""
from ._flesh import *

OVER = 'set_m_golem'
GRASS, WOOD, STRAW = '#667a3a', '#6d4f34', '#b3934e'


def hut(at, k=1.0):
    c = np.array(at, float)
    walls = sculpt(box(c + (0, 0.040 * k, 0), (0.062 * k, 0.042 * k, 0.050 * k), 0.003), 0.009, 40, WOOD, strip='hair')
    roof = Mesh([c + np.array(p) * k for p in ((-0.082, 0.076, 0.070), (0.082, 0.076, 0.070), (0.082, 0.076, -0.070), (-0.082, 0.076, -0.070), (-0.050, 0.165, 0), (0.050, 0.165, 0))], [(0, 1, 5, 4), (2, 3, 4, 5), (1, 2, 5, -1), (3, 0, 4, -1)], colour=STRAW)
    roof.uv[:] = spot('hair')
    lamp = [lit(sculpt(box(c + (x * k, 0.042 * k, z * k), (0.016 * k, 0.019 * k, 0.004), 0.001), 0.006, 18), 'ember') for x, z in ((0.0, 0.052), (0.02, -0.052))]
    return join(walls, roof, *lamp)


def sheep(at, t):
    c = np.array(at, float)
    return join(sculpt(ball(c + (0, 0.024, 0), (0.020, 0.018, 0.028)), 0.009, 26, '#e8e0cc', strip='fleece'), sculpt(ball(c + (0.0, 0.032, 0.030), (0.009, 0.010, 0.013)), 0.007, 14, '#2a2220')).turn(turn((0, 1, 0), t), c)


def pieces():
    hill = sculpt(grow(blend(0.06, ball((0, 1.440, -0.120), (0.300, 0.190, 0.190)), ball((-0.180, 1.470, -0.080), (0.180, 0.120, 0.150)), ball((0.060, 1.560, -0.190), (0.180, 0.110, 0.120))), lambda p: 0.012 * np.sin(22 * p[:, 0]) * np.sin(26 * p[:, 2])), 0.022, 380, GRASS, strip='fleece')
    hill.wash('#7d766a', 0.9 * smooth(1.50 - hill.p[:, 1], 0, 0.10))
    top_ = lambda x, z: np.array((x, 1.62 + 0.045 * np.exp(-((x - 0.06) / 0.12) ** 2) - 1.1 * (x - 0.02) ** 2 - 1.2 * (z + 0.17) ** 2, z))
    c, r = np.array((0.030, 0, -0.185)), 0.150
    posts = [top_(c[0] + r * np.sin(a), c[2] + r * 0.66 * np.cos(a)) for a in np.linspace(0.5, 5.9, 13)]
    fence = [cord([p - (0, 0.03, 0), p + (0, 0.055, 0)], 0.0060, WOOD, 3, False, strip='hair') for p in posts] + [cord([p + (0, h, 0) for p in posts], 0.0042, WOOD, 3, False, strip='hair') for h in (0.020, 0.040)]
    flock = [sheep(top_(x, z) - (0, 0.004, 0), t) for x, z, t in ((0.075, -0.230, 30), (0.000, -0.245, 160), (-0.050, -0.205, 250), (0.110, -0.180, 80))]
    home = hut(top_(0.035, -0.160) - (0, 0.010, 0), 1.15)
    fir = lambda at, k: join(*[bars([(at[1] + a * k, oval(q * k, q * k, 7, at[0], at[2])), (at[1] + b * k, oval(0.003, 0.003, 7, at[0], at[2]))], '#3c5233', 'fleece') for a, q, b in ((0.02, 0.055, 0.13), (0.08, 0.042, 0.18), (0.13, 0.030, 0.23))])
    trees = [fir((-0.215, 1.560, -0.070), 1.1), fir((-0.265, 1.530, -0.120), 0.8), fir((-0.165, 1.575, -0.150), 0.9)]
    m, c = join(hill, *fence, *flock, home, *trees, fir((-0.230, 1.470, -0.170), 2.3)).bone('chest'), np.array((0, 1.38, -0.12))
    m.p = (m.p - c) * (1.45, 1.50, 1.10) + c - (0, 0, 0.13)  # hut and woods stand over his head
    return {'p_more': m}

"""Morgoth, who can't die: four dead banners fanned behind him; each was a land."""
from lib.people.wear import *

OVER = 'set_m_bknight'


def banner(angle, long, sign, colour, seed):
    """A pole with a crossbar; what is left of the cloth hangs from it. All of it stands up, then is fanned out."""
    r = np.random.RandomState(seed)
    pole = cord([(0, 0, 0), (0, long * 0.5, 0), (0, long, 0)], 0.013, '#4a3a30', 5, False, strip='hair')
    tip = sculpt(blend(0.003, limb((0, long, 0), (0, long + 0.110, 0), 0.022, 0.002, ((0, 0, 1), 0.4)), ball((0, long, 0), 0.018)), 0.007, 40, '#8a8f98', strip='steel')
    bar = cord([(-0.140, long - 0.035, -0.012), (0.140, long - 0.035, -0.012)], 0.010, '#4a3a30', 4, False, strip='hair')
    X, Y = np.linspace(-0.130, 0.130, 6), np.linspace(0, 1, 8)
    end = 0.36 + 0.14 * r.rand(6)
    P = [(x, long - 0.040 - y * end[i], -0.020 - 0.028 * np.sin(4 * y + 9 * x + seed) * y) for y in Y for i, x in enumerate(X)]
    cloth = Mesh(P, [(k * 6 + i, k * 6 + i + 1, k * 6 + i + 7, k * 6 + i + 6) for k in range(7) for i in range(5) if not (k > 4 and r.rand() < 0.28)], colour=colour)
    cloth.uv[:] = spot('wool')
    u0, v0, u1, v1 = tex.emblem(sign)
    c = np.array((0, long - 0.175, -0.040))
    badge = Mesh([c + (0.088 * np.sin(a), 0.088 * np.cos(a), -0.006) for a in 2 * np.pi * np.arange(12) / 12] + [c + (0, 0, -0.008)], [(12, (i + 1) % 12, i, -1) for i in range(12)])
    uv = np.array([((u0 + u1) / 2 + np.sin(a) * (u1 - u0) / 2, (v0 + v1) / 2 - np.cos(a) * (v1 - v0) / 2) for a in 2 * np.pi * np.arange(12) / 12] + [((u0 + u1) / 2, (v0 + v1) / 2)])
    badge.uv = uv[badge.f]
    return join(pole, tip, bar, cloth, badge).turn(turn((0, 0, 1), angle)).bone('chest')


def pieces():
    rows = [(54, 0.98, 'fir', '#2f4436'), (19, 1.14, 'wave', '#24485a'), (-19, 1.10, 'dawn', '#6b2a24'), (-54, 0.96, 'peak', '#3d4766')]
    flags = [banner(a, l, e, c, i).move(-np.sin(np.radians(a)) * 0.05, 1.060, -0.265 - 0.022 * (i % 2)) for i, (a, l, e, c) in enumerate(rows)]
    socket = sculpt(blend(0.02, box((0, 1.080, -0.250), (0.105, 0.060, 0.036), 0.020), ball((0, 1.080, -0.290), (0.040, 0.040, 0.014))), 0.011, 90, '#2d2a2b', strip='steel')
    return {'p_more': join(*flags, socket.bone('chest'))}

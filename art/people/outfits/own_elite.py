"""What marks a strong one of any kind: two boundary stakes torn out of the ground, bound with red thread, crossed behind his neck."""
from ._folk import *

OVER = 'set_m_bandit'


def stake(s):
    a, b = np.array((-0.285 * s, 1.085, -0.235 - 0.020 * s)), np.array((0.395 * s, 2.130, -0.215 - 0.020 * s))
    d = (b - a) / np.linalg.norm(b - a)
    wood = sculpt(blend(0.006, limb(a + d * 0.10, b - d * 0.16, 0.031, 0.037), limb(b - d * 0.17, b, 0.046, 0.004), limb(a, a + d * 0.12, 0.005, 0.030)), 0.011, 130, '#7b5a3a', strip='hair')
    wood.wash('#2e241b', 0.8 * smooth(1.30 - wood.p[:, 1], 0, 0.16))
    u, v = np.cross(d, (0, 0, 1)), np.array((0, 0, 1.0))
    turns_ = cord([a + d * (0.74 + 0.030 * k / 8) + (u * np.cos(k * 0.785) + v * np.sin(k * 0.785)) * 0.040 for k in range(25)], 0.0085, '#b3211c', 3, False)
    cut = [cord([a + d * t + (u * np.cos(k) + v * np.sin(k)) * 0.038 for k in 2 * np.pi * np.arange(8) / 8], 0.006, '#4a3423', 3) for t in (0.98, 1.02)]
    return join(wood, turns_, *cut)


def pieces():
    knot = cord([(0.060 * np.sin(a), 1.530 + 0.045 * np.cos(a), -0.235 + 0.040 * np.sin(2 * a)) for a in 2 * np.pi * np.arange(12) / 12], 0.012, '#b3211c', 4)
    ends = [cord([(0.0, 1.49, -0.275), (x, 1.36, -0.285), (x * 1.8, 1.22, -0.280)], 0.011, '#b3211c', 4, False, flat=0.5) for x in (0.03, -0.045)]
    return {'p_more': join(stake(1), stake(-1), knot, *ends).bone('chest')}

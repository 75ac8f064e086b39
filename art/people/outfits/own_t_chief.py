"""Captain of five floors: four horns, a mane of chains from those who tried to bind him, a climber's rope round his arm."""
from ._tower import *

OVER = 'set_m_demon'


def pieces():
    up = sculpt(strand([(0.032, 1.772, 0.035), (0.085, 1.880, 0.020), (0.100, 2.010, -0.020), (0.060, 2.130, -0.030)], [0.032, 0.029, 0.021, 0.002]), 0.0085, 130, HORN, strip='hair').both().bone('head')
    head_ = shape({'p_head': join(demon_face(), ram_horn(1.22, 5).both(), up)}, '655515')['p_head']
    mane = []
    for i, a in enumerate(np.radians((62, 86, 110, 134, 158, 180, 202, 226, 250, 274, 298))):
        p = np.array((0.125 * np.sin(a), 1.560 - 0.02 * np.cos(a), -0.045 + 0.110 * np.cos(a)))
        o = np.array((np.sin(a), 0, np.cos(a)))
        out_, low = 0.170 + 0.035 * (i % 2), 0.34 + 0.12 * (i % 3) * (abs(np.sin(a)) < 0.9)
        mane.append(chain([p, p + o * out_ * 0.7 + (0, 0.010, 0), p + o * out_ + (0, -0.12, 0), p + o * out_ * 0.92 + (0, -low, 0)], 0.0175, ('#7d7672', '#57504d')[i % 2]))
    hooks = [weigh(cord([(x, y, -0.30), (x + 0.025, y - 0.03, -0.305), (x, y - 0.055, -0.30), (x - 0.02, y - 0.035, -0.30)], 0.007, '#8a8078', 4, False, strip='steel'), trunk_w) for x, y in ((0.06, 1.16), (-0.07, 1.12))]
    collar = cord([(0.118 * np.sin(a), 1.560 - 0.022 * np.cos(a), -0.042 + 0.112 * np.cos(a)) for a in 2 * np.pi * np.arange(16) / 16], 0.020, IRON_, 5, weight=trunk_w, strip='steel')
    rope = [cord(arm_ring(t, 0.030 + 0.006 * np.sin(9 * t), 12) * (-1, 1, 1), 0.0115, '#b39a6c', 4, weight=lambda p, t=t: arm_w(t, 'R', p), strip='hair') for t in np.arange(0.50, 0.86, 0.055)]
    end = weigh(cord([(-0.275, 1.24, -0.05), (-0.330, 1.10, -0.04), (-0.322, 0.96, -0.06)], 0.0105, '#b39a6c', 4, False, strip='hair'), lambda p: arm_w(0.85, 'R', p))
    return {'p_head': head_, 'p_more': join(*mane, *hooks, collar, *rope, end)}

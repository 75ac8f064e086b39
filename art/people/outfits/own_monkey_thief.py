"""It takes kreds and runs, bent under other people's bags, and wears your hat."""
from ._apes import *

OVER = 'set_m_monkey'


def bag(at, r, colour, tie='#8e2a22', tilt=0):
    a = np.array(at, float)
    f = blend(0.03, ball(a, np.array((1.0, 1.12, 0.85)) * r), limb(a + (0, r * 0.9, 0), a + (0, r * 1.45, 0), r * 0.30, r * 0.42))
    k = a + (0, r * 1.18, 0)
    return join(sculpt(f, r * 0.11, 190, colour, strip='linen'), cord([k + (r * 0.34 * np.sin(t), 0, r * 0.34 * np.cos(t)) for t in 2 * np.pi * np.arange(8) / 8], r * 0.09, tie, 4)).turn(turn((0, 0, 1), tilt), a)


def pieces():
    load = [bag((0.0, 1.300, -0.330), 0.185, '#b39a6c'), bag((0.330, 1.120, -0.290), 0.175, '#7d5a3c', '#c9a24e', -34), bag((-0.230, 1.200, -0.280), 0.140, '#8a7d52', '#8e2a22', 24), bag((0.030, 1.600, -0.300), 0.105, '#96805a', '#2a5a6a', 12)]
    coin = patch(load[0], (0, 1.300, -0.4), (0, 0.02, -1), 0.098, 'coin', off=0.004)
    spill = [sculpt(ball((x, y, z), (0.022, 0.022, 0.007), turn((1, 0, 0), t)), 0.009, 18, '#e0b040', strip='brass') for x, y, z, t in ((0.035, 1.745, -0.295, 70), (0.055, 1.735, -0.270, 40), (0.010, 1.742, -0.320, 110), (0.270, 1.335, -0.260, 60), (-0.190, 1.375, -0.290, 50))]
    ropes = [cord([(s * 0.020, 1.10, 0.130), (s * 0.120, 1.34, 0.150), (s * 0.155, 1.490, 0.0), (s * 0.120, 1.44, -0.190)], 0.013, '#8a7648', 4, False, trunk_w, strip='hair') for s in (1, -1)]
    hat = join(turned([(1.752, 0.205, 0.215), (1.760, 0.203, 0.213), (1.768, 0.112, 0.128), (1.790, 0.098, 0.114, 0, 'belt', '#ffffff'), (1.830, 0.094, 0.110), (1.880, 0.080, 0.094), (1.892, 0.055, 0.068)], '#7a4a2c', 'leather', 20, wave=lambda a, w: 0.022 * np.cos(2 * a) * smooth(w, 0.12, 0.2)),
               sculpt(strand([(0.098, 1.800, -0.03), (0.130, 1.880, -0.08), (0.120, 1.960, -0.16)], [0.008, 0.020, 0.002], ((1, 0, 0), 0.3)), 0.006, 50, '#c23a2c', strip='hair').bone('head'))
    for m in (hat,):
        m.turn(turn((0, 0, 1), 9) @ turn((1, 0, 0), -6), (0, 1.75, 0))
    P = {'p_more': join(join(*load, coin, *spill).bone('chest'), *ropes)}
    head_ = shape({'p_head': hat}, '655573')['p_head']  # it sits on this ape's head
    P['p_more'] = join(P['p_more'], head_)
    return P

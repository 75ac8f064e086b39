"""The crypt's guard carries the slab he lay under, taller than he is; somebody still lights the candle on it."""
from lib.people.wear import *

OVER = 'set_m_bknight'


def candle(at, h, k=1.0):
    at = np.array(at, float)
    wax = sculpt(blend(0.006, limb(at, at + (0, h, 0), 0.022 * k, 0.019 * k), *[limb(at + (0.020 * k * np.sin(a), h * 0.8, 0.020 * k * np.cos(a)), at + (0.024 * k * np.sin(a), -l, 0.024 * k * np.cos(a)), 0.0075) for a, l in ((0.5, 0.03), (2.6, 0.05), (4.4, 0.02))]), 0.008, 70, '#e6dcc0', strip='skin')
    flame = lit(sculpt(strand([at + (0, h + 0.010, 0), at + (0, h + 0.040, 0), at + (0.004, h + 0.100 * k, 0)], [0.010 * k, 0.018 * k, 0.001]), 0.006, 36), 'ember')
    return join(wax, flame)


def slab():
    c, half = np.array((0, 1.255, -0.310)), np.array((0.275, 0.860, 0.045))
    f = common(0.006, box(c, half, 0.012), plane(c + (0.20, 0.80, 0), (1, 0.9, 0)), plane(c + (-0.225, 0.84, 0), (-1, 0.9, 0)), plane(c + (-0.26, -0.74, 0), (-1, -0.6, 0.2)))
    m = sculpt(f, 0.022, 150, '#7d8087', strip='plain')
    m.n[:] = np.nan
    m.facet(24)
    m.wash('#5f7048', 0.6 * smooth(0.70 - m.p[:, 1], 0, 0.3)).wash('#4a4d54', 0.25)
    z = c[2] - half[2] - 0.003
    line_ = lambda p, r=0.010: cord([(x, y, z) for x, y in p], r, '#3a3d44', 4, False, flat=0.5)
    cross = [line_([(0, 1.98), (0, 1.42)], 0.020), line_([(-0.14, 1.80), (0.14, 1.80)], 0.018), line_([(-0.075, 1.90), (0.075, 1.90)], 0.014)]
    text = [line_([(-w, y), (w, y)]) for y, w in ((1.28, 0.17), (1.20, 0.12), (1.12, 0.16), (1.04, 0.09))]
    frame = [line_([(s * 0.225, 0.56), (s * 0.225, 1.92)], 0.009) for s in (1, -1)]
    chains_ = [cord([(s * 0.150, 1.490, -0.020), (s * 0.175, 1.475, -0.140), (s * 0.180, 1.470, -0.270)], 0.013, '#5c6068', 4, False, strip='steel') for s in (1, -1)]
    tops = [candle((0.030, c[1] + half[1] - 0.01, c[2]), 0.110, 1.25), candle((-0.085, c[1] + half[1] - 0.01, c[2] + 0.01), 0.060), candle((0.120, c[1] + half[1] - 0.05, c[2] - 0.005), 0.050, 0.9)]
    return join(m, *cross, *text, *frame, *chains_, *tops)


def pieces():
    return {'p_more': slab().bone('chest')}

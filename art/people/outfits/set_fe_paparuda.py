"""Paparuda, who dances for rain: a barefoot girl in elder, burdock and willow from crown to knee, wet through."""
from items.worn import sp_leafwreath
from lib.people.body import bare_foot
from ._folk import *

SKIN, HAIR, GREENS = '#c58f6c', '#3a2519', ('#4f7a34', '#6a9a3e', '#3e692e', '#7fae4a', '#5d8a3a')


def leaves():
    """Row over row, each hanging over the next one down; those of the skirt go with it."""
    out, r = [], np.random.RandomState(8)
    rows = [(0.63, 0.145, 0.215, 22), (0.71, 0.126, 0.210, 22), (0.79, 0.104, 0.200, 21), (0.87, 0.080, 0.190, 20), (0.95, 0.056, 0.180, 19), (1.04, 0.034, 0.165, 18), (1.12, 0.030, 0.155, 17), (1.20, 0.032, 0.150, 17), (1.28, 0.032, 0.145, 17)]
    for i, (y, off, long, n) in enumerate(rows):
        ring, flare = trunk_ring(y, off, n=360), 0.62 if y < 0.9 else 0.34
        for k in range(n):
            a = int((360 * (k + 0.5 * (i % 2)) / n + r.uniform(-5, 5)) % 360)
            o = ring[a] * (1, 0, 1) + (0, 0, 0.01)
            o = o / np.linalg.norm(o)
            way = o * flare + (r.uniform(-0.18, 0.18), -1, r.uniform(-0.18, 0.18))
            goes = skirt_w(ring[a]) if y < 0.97 else trunk_w(ring[a])  # each leaf whole, with what it is tied to
            out.append(weigh(leaf(ring[a], way, long * r.uniform(0.85, 1.15), long * 0.29, GREENS[r.randint(5)], o, 0.02, True), lambda p: goes))
    cape_ = []
    for k in range(32):  # over the shoulders, twice round
        a, in_ = 2 * np.pi * k / 16, 0.020 * (k // 16)
        p = np.array((np.sin(a) * (0.116 - in_), 1.488 + in_ * 0.8 - 0.018 * np.cos(a), -0.028 + np.cos(a) * (0.090 - in_)))
        side = np.array((np.sin(a), 0, np.cos(a)))
        cape_.append(leaf(p, side * 1.0 - (0, 0.42 + 0.35 * abs(np.cos(a)), 0), 0.150 + 0.02 * (k % 2), 0.040, GREENS[k % 5], (0, 1, 0), 0.035, True))
    return join(*out, weigh(join(*cape_), mantle_w))


def pieces():
    figure(trunk=0.90, waist=0.80, hips=1.04, bust=0.024, limbs=0.82, shoulder=0.032)
    shift = top([(0.560, (0.120, 0.118, 0.124)), (0.68, (0.098, 0.096, 0.100)), (0.82, (0.064, 0.066, 0.066)), (0.93, 0.034), (1.02, 0.014), (1.10, 0.008), (1.18, 0.010), (1.265, 0.010)], shoulder=(0.010, 0.012, 0.004), colour='#35502a', strip='drape', fold=pleats(0.02, 0.56, 1.0, 8, 3))
    arms = tube('arm', [(-0.05, 0.002), (0.3, 0.002), (0.7, 0.001), (1.2, 0.001), (1.6, 0.0), (1.95, -0.001)], SKIN, 'skin', ends=(False, False)).both()
    cuffs = []
    for t, long in ((0.52, 0.085), (1.62, 0.080)):
        for k, p in enumerate(arm_ring(t, 0.006, 8)):
            c = arm_ring(t, 0.0, 8).mean(0)
            cuffs.append(weigh(leaf(p, (p - c) / np.linalg.norm(p - c) * 0.7 - (0, 1, 0), long, 0.022, GREENS[k % 5], (p - c), 0.01), lambda p, t=t: arm_w(t, 'L', p)))
    legs = [tube('leg', [(0.45, 0.0), (0.8, 0.0), (1.0, 0.001), (1.4, 0.0), (1.80, 0.0)], SKIN, 'skin', ends=(False, False)), bare_foot(SKIN, 360)]
    wet = loose_hair(HAIR, 460, 1.28, 0.072, 0.030)
    drops = [sculpt(ball(p, (0.006, 0.010, 0.006)), 0.005, 10, '#cfeaff', strip='steel').bone('head') for p in ((0.058, 1.690, 0.076), (-0.050, 1.585, 0.074), (0.020, 1.560, 0.092))]
    out = {
        'p_head': join(face('girl', skin=SKIN, brow=HAIR, iris='#4f7a4a', lip='#a8564a'), wet, sp_leafwreath().move(0, 1.742, 0.002).bone('head'), *drops),
        'p_armour': join(shift, leaves(), arms),
        'p_gloves': join(hand(SKIN, swell=-0.0018), *cuffs).both(),
        'p_boots': join(*legs).both(),
    }
    figure()
    return out

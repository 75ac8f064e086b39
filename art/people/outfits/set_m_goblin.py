"""Spiriduș: an imp hatched from a hen's egg under somebody's arm. Half the shell is still his hat; what others miss is in his sack."""
from ._flesh import *

SKIN, RAGS, SACK, ROPE, SHELL = '#87894a', '#5d4a35', '#a28a60', '#5c4630', '#e8dcba'
GRIP = np.array(in_hand(0, 0, 0))


def eggshell():
    """The upper half of his egg, its broken edge down over his brow."""
    c, r, n = np.array((0, 1.712, -0.014)), np.array((0.102, 0.150, 0.118)), 20
    s, a = Sheet(), 2 * np.pi * np.arange(20) / 20
    jag = 0.020 * np.array([1, -0.6, 0.5, -1, 0.9, -0.3] * 4)[:n]
    rings = []
    for k, h in enumerate((0.06, 0.28, 0.52, 0.74, 0.91)):
        w = np.sqrt(1 - h * h)
        rings.append(s.ring(np.column_stack([c[0] + np.sin(a) * r[0] * w, c[1] + h * r[1] + (jag if k == 0 else 0 * a), c[2] + np.cos(a) * r[2] * w]), {'head': 1.0}))
    for k in range(4):
        s.band(rings[k], rings[k + 1], SHELL, 'plain', k)
    s.lip(rings[0], rings[1], '#fbf3de', 0.006, 0.02)
    top_ = s.ring([c + (0, r[1], 0)], {'head': 1.0})[0]
    for i in range(n):
        s.f.append((rings[-1][i], rings[-1][(i + 1) % n], top_, -1))
        s.tint.append(linear(SHELL))
        s.uv.append([spot('plain')] * 4)
    m = s.mesh(0)
    spots = [sculpt(ball(c + r * np.array(d) / np.linalg.norm(d), (0.011, 0.011, 0.011)), 0.008, 14, '#b98f62') for d in ((0.6, 0.7, 0.5), (-0.4, 0.9, 0.5), (-0.8, 0.5, -0.1), (0.2, 0.8, -0.7), (0.7, 0.6, -0.5), (-0.5, 0.7, -0.6), (0.1, 0.5, 0.9))]
    crack = cord([c + r * 1.012 * np.array(d) / np.linalg.norm(d) for d in ((0.35, 0.12, 0.93), (0.25, 0.40, 0.85), (0.42, 0.55, 0.70), (0.26, 0.80, 0.52))], 0.0030, '#6b5638', 3, False)
    return join(m, *spots, crack).bone('head')


def big(m, k, at, up=9.0):
    """Hands and feet too large for him. up: the height above which they are as they were."""
    for s in (1, -1):
        i = m.p[:, 0] * s > 0
        c = np.array(at) * (s, 1, 1)
        m.p[i] = c + (m.p[i] - c) * (1 + (k - 1) * smooth(up - m.p[i][:, 1:2], 0, 0.16))
    return m


def pieces():
    figure(trunk=0.84, waist=0.95, limbs=0.78, belly=0.050, shoulder=0.022)
    tunic = top([(0.740, (0.040, 0.044, 0.046)), (0.82, (0.034, 0.036, 0.038)), (0.92, 0.023), (1.01, 0.014), (1.09, 0.012), (1.17, 0.014), (1.26, 0.014)], shoulder=(0.014, 0.012, 0.010), colour=RAGS, strip='wool', fold=pleats(0.014, 0.74, 1.0, 5, 3),
                sleeve=[(0.05, 0.015), (0.28, 0.022), (0.46, 0.026)])
    hems = [points(tunic, tunic.rings[0][::-1], 0.085, RAGS, 2, 'wool', skirt_w)]
    arms = tube('arm', [(0.34, 0.002), (0.60, 0.0), (0.95, 0.0), (1.30, 0.002), (1.70, 0.0), (1.95, 0.004)], SKIN, 'skin', ends=(False, False)).both()
    f = blend(0.03, ball((0, 1.210, -0.265), (0.190, 0.200, 0.135)), ball((0.070, 1.060, -0.235), (0.130, 0.095, 0.100)), limb((0.0, 1.38, -0.21), (0.02, 1.480, -0.180), 0.064, 0.036))
    sack = sculpt(f, 0.013, 300, SACK, strip='linen')
    sign = patch(sack, (0, 1.195, -0.3), (0, 0.05, -1), 0.115, 'anvil', off=0.005)
    loot = [join(bars([(-0.10, oval(0.011, 0.011, 5)), (0.19, oval(0.010, 0.010, 5))], '#8a6238', 'hair'), sculpt(box((0, 0.19, 0), (0.052, 0.021, 0.021), 0.005), 0.009, 40, IRON, strip='steel')).turn(turn((0, 0, 1), -28)).move(0.095, 1.43, -0.215),
            sculpt(strand([(-0.050, 1.37, -0.22), (-0.120, 1.48, -0.24), (-0.130, 1.56, -0.24), (-0.185, 1.62, -0.23)], [0.012, 0.011, 0.011, 0.007]), 0.007, 50, '#5c6068', strip='steel')]
    cords = [strap(tunic, [(s * 0.085, 1.20, 0.24), (s * 0.100, 1.38, 0.22), (s * 0.095, 1.60, -0.02), (s * 0.080, 1.44, -0.22)], ROPE, 0.013, closed=False) for s in (1, -1)]
    belt = cord(trunk_ring(0.985, 0.026), 0.011, ROPE, 4, weight=trunk_w, strip='hair')
    out = {
        'p_head': join(goblin_face(SKIN), eggshell()),
        'p_armour': join(tunic, *hems, arms, join(sack, sign, *loot).bone('chest'), *cords, belt, at_belt(knife(), -0.165, 0.030, 0.980), bare_legs(SKIN)),
        'p_gloves': big(hand(SKIN, swell=0.003).both(), 1.38, GRIP),
        'p_boots': big(bare_foot(SKIN, 360).both(), 1.45, (0.118, 0.0, -0.02), 0.24),
    }
    figure()
    return shape(out, '955525')




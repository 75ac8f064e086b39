"""A dead man on his way home in his good shirt, the lid of his coffin still tied to his back."""
from ._flesh import *

SKIN, SHIRT, WOOL, WOOD = '#8b9478', '#9a937a', '#4a4238', '#6d4f34'


def lid():
    """Six boards' edges, a cross that somebody painted, earth on it."""
    z = -0.190
    rows = [(0.42, 0.170), (0.75, 0.216), (1.08, 0.262), (1.36, 0.300), (1.62, 0.240), (1.86, 0.185)]
    s = Sheet()
    ring = lambda d, k: [s.ring([(-w * k, h, z + d), (w * k, h, z + d)], {'chest': 1.0}) for h, w in rows]
    front, back = ring(0.0, 1.0), ring(-0.030, 0.94)
    quad = lambda a, b, c, d, t=WOOD: (s.f.append((a, b, c, d)), s.tint.append(linear(t)), s.uv.append([spot('hair')] * 4))
    for k in range(len(rows) - 1):
        (a, b), (c, d), (e, f), (g, h) = front[k], front[k + 1], back[k], back[k + 1]
        quad(a, c, d, b), quad(e, f, h, g), quad(a, e, g, c), quad(b, d, h, f)
    quad(front[0][0], front[0][1], back[0][1], back[0][0]), quad(front[-1][0], back[-1][0], back[-1][1], front[-1][1])
    m = s.mesh(0)
    m.facet(24)
    bar = lambda a, b, r, c: cord([a, b], r, c, 4, False, flat=0.35)
    cross = [bar((0, 0.86, z - 0.034), (0, 1.66, z - 0.034), 0.030, '#c9b98e'), bar((-0.165, 1.42, z - 0.034), (0.165, 1.42, z - 0.034), 0.028, '#c9b98e'), bar((-0.075, 1.56, z - 0.034), (0.075, 1.56, z - 0.034), 0.022, '#c9b98e')]
    planks = [cord([(x, 0.46 + abs(x) * 0.6, z - 0.031), (x * 1.15, 1.80 - abs(x), z - 0.031)], 0.0035, '#33241a', 3, False) for x in (-0.10, 0.10)]
    nails = [sculpt(ball((q * w * 0.88, h + 0.02, z - 0.031), 0.011), 0.008, 12, '#8a8078', strip='steel') for h, w in rows[1:5] for q in (1, -1)]
    m = join(m, *cross, *planks, *nails)
    return m.wash('#3a2c1e', 0.7 * smooth(0.85 - m.p[:, 1], 0, 0.35)).turn(turn((0, 0, 1), 7), (0, 1.2, 0)).turn(turn((1, 0, 0), 4), (0, 1.3, 0)).bone('chest')


def pieces():
    hang = pleats(0.014, 0.74, 1.0, 5, 4)
    shirt = top([(0.760, (0.032, 0.040, 0.038), 'hem', '#b3a58c'), (0.795, (0.030, 0.037, 0.035), 'drape'), (0.87, (0.023, 0.028, 0.027), 'drape'), (0.95, 0.015, 'drape'), (1.03, 0.010, 'drape'), (1.10, 0.010), (1.18, 0.013), (1.26, 0.013)],
                shoulder=(0.012, 0.012, 0.008), sleeve=[(0.05, 0.014, 'weave', '#b3a58c'), (0.24, 0.019, 'drape'), (0.50, 0.022, 'drape'), (0.78, 0.022, 'drape'), (0.94, 0.020, 'drape')], colour=SHIRT, fold=hang, sleeve_fold=crumple(0.009, 0.7, 0.3))
    shirt.wash('#4a3b28', 0.75 * smooth(0.98 - shirt.p[:, 1], 0, 0.2) + 0.35 * np.clip(np.sin(31 * shirt.p[:, 0] + 9 * shirt.p[:, 1]) * np.sin(23 * shirt.p[:, 1]), 0, 1))
    rags = points(shirt, shirt.rings[0][::-1], 0.090, '#5d5442', 3, 'linen', skirt_w)
    arms = tube('arm', [(0.80, -0.003), (1.0, -0.004), (1.3, -0.003), (1.7, -0.003), (1.95, -0.002)], SKIN, 'skin', ends=(False, False)).both()
    legs = bottom(HIPS, [(0.18, 0.0), (0.40, 0.008), (0.65, 0.015), (0.90, 0.016), (1.05, 0.018), (1.20, 0.020), (1.34, 0.022)], WOOL, 'wool', fold=crumple(0.010, 1.0, 0.3))
    calves = tube('leg', [(1.22, -0.004), (1.45, -0.004), (1.70, -0.003), (1.95, -0.002)], SKIN, 'skin', ends=(False, False)).both()
    rope = cord(trunk_ring(0.985, 0.026), 0.010, '#7a6a48', 4, weight=trunk_w, strip='hair')
    tied = [strap(shirt, [(-s * 0.090, 1.10, 0.24), (s * 0.020, 1.25, 0.24), (s * 0.120, 1.42, 0.20), (s * 0.150, 1.60, -0.03), (s * 0.150, 1.46, -0.20)], '#8a7648', 0.011, closed=False, strip='hair') for s in (1, -1)]
    eyes = [lit(sculpt(ball((s * 0.0312, 1.6605, 0.0765), (0.0065, 0.0055, 0.0034)), 0.003, 20), 'leaf').bone('head') for s in (1, -1)]
    face_ = face('elder', skin=SKIN, brow='#3c3a2c', lip='#5a5546', man=1.0, age=1.15, tris=800, stubble=0.9)
    x, y, z = face_.p.T
    face_.wash('#4a5040', 0.7 * np.exp(-((np.abs(x) - 0.032) ** 2 + (y - 1.655) ** 2) / 0.0003) * (z > 0.03) + 0.6 * np.exp(-((np.abs(x) - 0.048) ** 2 + (y - 1.605) ** 2) / 0.0004) * (z > 0))
    P = {
        'p_head': join(face_, *eyes, cropped('#4a4636', 300), moustache('#4a4636', 1.1, 0.008)),
        'p_armour': join(shirt, rags, arms, legs, calves, rope, *tied),
        'p_gloves': hand(SKIN, swell=-0.0008).both(),
        'p_boots': bare_foot(SKIN, 380).both(),
    }
    shape(P, '555525', hump=0.02)
    P['p_armour'] = join(P['p_armour'], lid())
    return P

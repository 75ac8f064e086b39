"""One who was buried in his good shirt and came back in it: earth in the weave, the sun on his back nearly gone."""
from ._flesh import *

SKIN, SHIRT, WOOL = '#8b9478', '#8f8a72', '#4a4238'


def pieces():
    hang = pleats(0.014, 0.74, 1.0, 5, 4)
    shirt = top([(0.760, (0.032, 0.040, 0.038), 'hem', '#8a8470'), (0.795, (0.030, 0.037, 0.035), 'drape'), (0.87, (0.023, 0.028, 0.027), 'drape'), (0.95, 0.015, 'drape'), (1.03, 0.010, 'drape'), (1.10, 0.010), (1.18, 0.013), (1.26, 0.013)],
                shoulder=(0.012, 0.012, 0.008), sleeve=[(0.05, 0.014, 'weave', '#8a8470'), (0.24, 0.019, 'drape'), (0.50, 0.022, 'drape'), (0.78, 0.022, 'drape'), (0.94, 0.020, 'drape')], colour=SHIRT, fold=hang, sleeve_fold=crumple(0.009, 0.7, 0.3))
    shirt.wash('#4a3b28', 0.75 * smooth(0.98 - shirt.p[:, 1], 0, 0.2) + 0.35 * np.clip(np.sin(31 * shirt.p[:, 0] + 9 * shirt.p[:, 1]) * np.sin(23 * shirt.p[:, 1]), 0, 1))
    rags = points(shirt, shirt.rings[0][::-1], 0.090, '#5d5442', 3, 'linen', skirt_w)
    sun = patch(shirt, (0, 1.275, -0.1), (0, 0.06, -1), 0.100, 'sun', weight=trunk_w).paint('#7a7462')
    arms = tube('arm', [(0.80, -0.003), (1.0, -0.004), (1.3, -0.003), (1.7, -0.003), (1.95, -0.002)], SKIN, 'skin', ends=(False, False)).both()
    legs = bottom(HIPS, [(0.18, 0.0), (0.40, 0.008), (0.65, 0.015), (0.90, 0.016), (1.05, 0.018), (1.20, 0.020), (1.34, 0.022)], WOOL, 'wool', fold=crumple(0.010, 1.0, 0.3))
    calves = tube('leg', [(1.22, -0.004), (1.45, -0.004), (1.70, -0.003), (1.95, -0.002)], SKIN, 'skin', ends=(False, False)).both()
    rope = cord(trunk_ring(0.985, 0.026), 0.010, '#7a6a48', 4, weight=trunk_w, strip='hair')
    eyes = [lit(sculpt(ball((s * 0.0312, 1.6605, 0.0765), (0.0065, 0.0055, 0.0034)), 0.003, 20), 'leaf').bone('head') for s in (1, -1)]
    face = head(SKIN, brow='#3c3a2c', lip='#5a5546', man=1.0, tris=800, stubble=0.9)
    x, y, z = face.p.T
    face.wash('#4a5040', 0.7 * np.exp(-((np.abs(x) - 0.032) ** 2 + (y - 1.655) ** 2) / 0.0003) * (z > 0.03) + 0.6 * np.exp(-((np.abs(x) - 0.048) ** 2 + (y - 1.605) ** 2) / 0.0004) * (z > 0))
    return {
        'p_head': join(face, *eyes, loose_hair('#4a4636', 380, 1.45, 0.050)),
        'p_armour': join(shirt, rags, sun, arms, legs, calves, rope),
        'p_gloves': hand(SKIN, swell=-0.0008).both(),
        'p_boots': bare_foot(SKIN, 380).both(),
    }

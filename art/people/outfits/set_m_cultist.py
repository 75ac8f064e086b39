"""The crypt's keeper and his kind: a hooded robe the colour of old wine, the face half wrapped, an eye on the back that never sleeps."""
from lib.people.wear import *

ROBE, DARK, ROPE, CLOTH = '#571f26', '#2b1519', '#b19a6a', '#3a2b2c'


def pieces():
    r = top(
        [(0.200, (0.110, 0.105, 0.120), 'thorns', '#ffffff'), (0.245, (0.104, 0.100, 0.114)), (0.40, (0.086, 0.084, 0.094)), (0.55, (0.070, 0.068, 0.076)), (0.70, (0.054, 0.054, 0.060)), (0.82, (0.040, 0.042, 0.046)), (0.92, 0.028),
         (1.00, 0.018), (1.06, 0.014), (1.12, 0.015), (1.19, 0.020), (1.27, 0.020)],
        shoulder=(0.020, 0.018, 0.014),
        sleeve=[(0.05, 0.020), (0.30, 0.024), (0.60, 0.028), (0.90, 0.032), (1.15, (0.038, 0.042)), (1.40, (0.050, 0.060)), (1.62, (0.062, 0.080), 'thorns', '#ffffff'), (1.75, (0.066, 0.088))],
        collar=[(0.012, 0.0)], colour=ROBE, strip='folds', fold=pleats(0.024, 0.20, 0.98, 6, 5), cuff=0.010)
    yoke = mantle([(1.290, 0.326, 0.174, 0.168), (1.34, 0.318, 0.170, 0.166), (1.41, 0.298, 0.154, 0.158), (1.486, 0.250, 0.122, 0.140), (1.530, 0.142, 0.092, 0.114)], DARK, 'wool', fold=lambda a, y: 0.007 * np.sin(8 * a) * smooth(1.45 - y, 0, 0.15))
    teeth = points(yoke, yoke.rings[0], 0.060, DARK, 2, 'wool')
    eye = patch(r, (0, 1.135, -0.1), (0, 0.0, -1), 0.110, 'flame', off=0.005, weight=trunk_w)
    rope = [cord(trunk_ring(y, 0.030), 0.010, ROPE, 5, weight=trunk_w, lumps=0.15, strip='hair') for y in (0.985, 1.003)]
    ends = [cord([(0.060 + x, 0.985 - l * t, 0.138 + 0.035 * t) for t in np.linspace(0, 1, 5)], 0.009, ROPE, 4, False, skirt_w, strip='hair') for x, l in ((0, 0.34), (0.026, 0.26))]
    knots = [weigh(sculpt(ball((0.060 + x, 0.985 - l, 0.173), (0.015, 0.020, 0.015)), 0.006, 30, ROPE), skirt_w) for x, l in ((0, 0.34), (0.026, 0.26))]
    keys = at_belt(join(cord([(0.024 * np.sin(a), -0.010 + 0.024 * np.cos(a), 0.01) for a in 2 * np.pi * np.arange(10) / 10], 0.0035, IRON, 3, strip='steel'),
                        *[join(sculpt(limb((x, -0.035, 0.012), (x * 2.4, -0.115, 0.014), 0.0045), 0.004, 24, IRON, strip='steel'), sculpt(box((x * 2.4 + 0.006, -0.108, 0.014), (0.010, 0.008, 0.003), 0.001), 0.004, 20, IRON, strip='steel')) for x in (-0.012, 0.0, 0.012)]), -0.172, 0.030, 0.985)
    skin = mirror(skin_solid(0.6))
    mask = sculpt(common(0.003, grow(skin, 0.007), plane((0, 1.630, 0.08), (0, 1, -0.15)), plane((0, 1.520, 0), (0, -1, 0)), plane((0, 0, -0.01), (0, 0, -1))), 0.005, 200, CLOTH, strip='wool').bone('head')
    legs = bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, -0.006), (0.5, 0.0), (0.9, 0.006), (1.2, 0.008), (1.6, 0.010), (1.92, 0.011)], DARK, 'folds')
    return {
        'p_head': join(head('#b5876a', brow='#2a1c16', iris='#b0702a', man=0.6, tris=760), mask, hood(ROBE, 'wool', peak=0.175, edge='#c9a24e')),
        'p_armour': join(r, yoke, teeth, eye, *rope, *ends, *knots, keys, legs),
        'p_gloves': join(hand('#3a2b2c', swell=0.0015), tube('arm', [(1.50, 0.018), (1.70, 0.016), (1.90, 0.013)], '#3a2b2c', 'wound')).both(),
        'p_boots': join(shoe('#2b1a18', point=0.6, tip=0.008, height=0.14), tube('leg', [(1.55, 0.018), (1.75, 0.017), (1.95, 0.016)], '#2b1a18', 'leather')).both(),
    }

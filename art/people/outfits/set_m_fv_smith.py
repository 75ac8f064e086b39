"""Toma the smith: a bull's neck and burnt brows, Sibiu's black and white under the leather apron, the great hammer on his back."""
from lib.people.wear import *

SKIN, SHIRT, APRON, HAIR = '#b97a56', '#c9bda4', '#5b3a26', '#3a2f28'


def pieces():
    figure(trunk=1.08, waist=1.12, limbs=1.16, belly=0.018)
    hang = pleats(0.008, 0.8, 1.0, 5, 2)
    shirt = top(
        [(0.800, (0.030, 0.034, 0.036), 'thorns', '#ffffff'), (0.832, (0.027, 0.030, 0.032), 'drape'), (0.87, (0.024, 0.026, 0.028), 'drape'), (0.94, 0.016, 'drape'), (1.01, 0.011, 'drape'), (1.08, 0.011, 'drape'), (1.15, 0.013, 'drape'), (1.21, 0.015, 'drape'), (1.28, 0.012, 'drape')],
        shoulder=(0.012, 0.012, 0.008),
        sleeve=[(0.05, 0.014, 'thorns', '#ffffff'), (0.16, 0.018, 'drape'), (0.40, 0.024, 'drape'), (0.62, 0.028, 'drape'), (0.78, 0.030, 'drape'), (0.90, 0.026, 'drape'), (1.00, 0.014)], colour=SHIRT,
        fold=hang, sleeve_fold=crumple(0.010, 0.75, 0.3), cuff=0.010)
    arms = tube('arm', [(0.85, 0.000), (1.0, -0.002), (1.2, 0.003), (1.5, 0.001), (1.75, -0.001), (1.95, -0.001)], SKIN, 'skin', ends=(False, False)).both()
    apron = [plate('trunk', [(0.480, (0.072, 0.074, 0.072)), (0.60, (0.060, 0.062, 0.060)), (0.75, (0.048, 0.050, 0.048)), (0.90, (0.035, 0.037, 0.035)), (1.03, 0.025)], (-62, 62), APRON, 'leather', 10, 0.008, fold=hang),
             plate('trunk', [(1.03, 0.022), (1.12, 0.022), (1.22, 0.024), (1.31, 0.026)], (-30, 30), APRON, 'leather', 5, 0.008)]
    pocket = plate('trunk', [(0.74, (0.056, 0.058, 0.056)), (0.85, (0.046, 0.048, 0.046))], (-34, 34), '#6d4830', 'leather', 6, 0.006, fold=hang)
    cross = [(0.100, 1.285, 0.28), (0.105, 1.36, 0.26), (0.120, 1.48, 0.16), (0.110, 1.62, -0.02), (0.090, 1.46, -0.26), (0.020, 1.30, -0.30), (-0.080, 1.12, -0.28), (-0.180, 1.03, -0.16)]
    straps = [strap(shirt, [(s * x, y, z) for x, y, z in cross], APRON, 0.021, closed=False, off=0.006 + 0.003 * (s > 0)) for s in (1, -1)]
    badge = patch(shirt, (0, 1.265, -0.1), (0, 0.02, -1), 0.086, 'anvil', off=0.018, weight=trunk_w)
    belt = tube('trunk', [(0.985, 0.030), (1.040, 0.027)], '#3a2418', 'leather', thick=0.008)
    hammer = at_belt(join(bars([(-0.20, oval(0.011, 0.013, 6)), (0.06, oval(0.011, 0.014, 6))], '#8a6238', 'hair'), sculpt(box((0, 0.060, 0), (0.046, 0.020, 0.021), 0.005), 0.008, 50, IRON, strip='steel')), -0.178, -0.050, 1.01)
    tongs = at_belt(join(*[sculpt(strand([(s * 0.020, 0.04, 0), (s * 0.004, -0.03, 0), (-s * 0.018, -0.12, 0), (-s * 0.014, -0.26, 0)], [0.008, 0.009, 0.0065, 0.0065]), 0.006, 50, '#5c6068', strip='steel') for s in (1, -1)]), 0.170, -0.075, 1.02)
    rag = weigh(sculpt(limb((0.105, 0.985, -0.158), (0.115, 0.800, -0.180), 0.030, 0.016, ((0, 0, 1), 0.35)), 0.008, 40, '#8e2a22', strip='wool'), skirt_w)
    legs = bottom([(0.98, 0.0), (0.91, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.4, 0.006), (0.62, 0.014), (0.80, 0.017), (0.95, 0.017), (1.08, 0.017), (1.18, 0.014), (1.3, 0.010)], '#3f3830', 'wool', fold=crumple(0.010, 1.0, 0.3))
    boot = [shoe('#3a2418', tip=0.004, wide=0.007, height=0.15), tube('leg', [(1.14, 0.024), (1.24, 0.020), (1.45, 0.017), (1.70, 0.016), (1.95, 0.017)], '#3a2418', 'leather', thick=0.008)]
    band = cord([(0.0790 * np.sin(a), 1.722 + 0.010 * np.cos(a), -0.012 + 0.0985 * np.cos(a)) for a in 2 * np.pi * np.arange(18) / 18], 0.017, '#8e2a22', 4, flat=0.34, strip='wool')
    knot = sculpt(blend(0.006, ball((0, 1.710, -0.118), (0.020, 0.015, 0.014)), strand([(0.006, 1.705, -0.120), (0.026, 1.665, -0.140), (0.030, 1.620, -0.136)], [0.010, 0.015, 0.002], ((0, 0, 1), 0.4))), 0.006, 60, '#8e2a22', strip='wool')
    neck = sculpt(mirror(blend(0.03, limb((0.026, 1.560, -0.046), (0.110, 1.478, -0.040), 0.040, 0.034), limb((0.020, 1.58, -0.006), (0.030, 1.480, 0.010), 0.044, 0.046))), 0.009, 170, SKIN, strip='skin')
    neck.w = {'neck': smooth(neck.p[:, 1], 1.47, 1.53), 'chest': 1 - smooth(neck.p[:, 1], 1.47, 1.53)}
    a, b = np.array((-0.110, 0.900, -0.200)), np.array((-0.235, 1.740, -0.205))
    d = (b - a) / np.linalg.norm(b - a)
    u = np.cross(d, (0, 0, 1))
    sledge = join(sculpt(limb(a, b + d * 0.07, 0.017, 0.015), 0.010, 60, '#8a6238', strip='hair'), sculpt(common(0.004, box(b, (0.110, 0.052, 0.048), 0.010, np.column_stack([u, d, (0, 0, 1)]))), 0.010, 110, '#5f646c', strip='steel')).bone('chest')
    out = {
        'p_head': join(face('man', skin=SKIN, man=1.30, age=0.6, brow='#8a5a44', iris='#5a4a34', nose=1.14), neck, join(band, knot).bone('head'), beard(HAIR, 0.085, full=0.014), moustache(HAIR, 1.0, 0.010)),
        'p_armour': join(shirt, arms, *apron, pocket, *straps, badge, belt, hammer, tongs, rag, sledge, legs),
        'p_gloves': join(hand(SKIN, swell=0.0035), tube('arm', [(1.66, 0.020), (1.90, 0.016)], APRON, 'leather', thick=0.008)).both(),
        'p_boots': join(*boot).both(),
    }
    figure()
    return out

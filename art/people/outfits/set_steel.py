"""Steel as the Valley's guard wears it: quilted coat, plates over it, a brass sun on the breast, an open helmet."""
from lib.people.wear import *

QUILT, STEEL, MAIL = '#7c1f20', '#a39d94', '#5d646d'


def helmet():
    f = common(0.004, blend(0.02, ball((0, 1.706, -0.012), (0.094, 0.108, 0.112)), limb((0, 1.80, -0.012), (0, 1.835, -0.012), 0.016, 0.002)), plane((0, 1.668, 0), (0, -1, 0.12)))
    rim = cord([(np.sin(a) * 0.0975, 1.672 + 0.013 * np.cos(a), -0.012 + np.cos(a) * 0.1150) for a in 2 * np.pi * np.arange(20) / 20], 0.007, BRASS, 5, strip='brass')
    nose = sculpt(box((0, 1.660, 0.108), (0.0075, 0.034, 0.004), 0.003), 0.004, 40, STEEL, strip='steel')
    a = np.radians(np.linspace(62, 298, 13))  # mail hangs from the rim round the back
    s = Sheet()
    R = [s.ring(np.column_stack([np.sin(a) * r, np.full(13, y), -0.014 + np.cos(a) * r * k]), {}) for y, r, k in ((1.505, 0.128, 1.0), (1.56, 0.106, 1.08), (1.62, 0.097, 1.14), (1.672, 0.094, 1.16))]
    for k in range(3):
        s.band(R[k], R[k + 1], MAIL, 'mail', k, closed=False)
    veil = s.mesh(0)
    h = smooth(veil.p[:, 1], 1.51, 1.60)
    veil.w = {'head': h, 'neck': (1 - h) * 0.4, 'chest': (1 - h) * 0.6}
    return join(join(sculpt(f, 0.006, 260, STEEL, strip='steel'), rim, nose).bone('head'), veil)


def armour():
    """The plated coat; the captain wears it too."""
    coat = top(
        [(0.60, (0.050, 0.050, 0.060), 'hem', '#ffffff'), (0.64, (0.047, 0.047, 0.056)), (0.74, (0.038, 0.042, 0.046)), (0.84, (0.030, 0.034, 0.036)), (0.93, 0.024), (1.01, 0.016), (1.07, 0.014), (1.13, 0.016), (1.20, 0.018), (1.27, 0.016)],
        shoulder=(0.014, 0.014, 0.008),
        sleeve=[(0.05, 0.016), (0.25, 0.020), (0.50, 0.022), (0.74, 0.022), (0.92, 0.020), (1.06, 0.020), (1.22, 0.020), (1.42, 0.016), (1.62, 0.012), (1.85, 0.009)],
        collar=[(0.012, 0.0), (0.026, 0.03)], colour=QUILT, strip='folds', fold=pleats(0.016, 0.6, 1.0, 5, 3), sleeve_fold=crumple(0.007, 1.0, 0.3))
    breast = top([(1.070, 0.020), (1.105, 0.023), (1.16, 0.028), (1.225, 0.032), (1.285, 0.030)], shoulder=(0.026, 0.025, 0.018), colour=STEEL, strip='steel', weight=trunk_w, hem=0.007)
    trims = [cord(breast.p[h], 0.0065, BRASS, 4, weight=trunk_w, strip='brass') for h in (*breast.holes.values(), breast.rings[-1])]
    tassets = [plate('trunk', [(0.83, (0.046, 0.050, 0.052)), (0.90, (0.040, 0.042, 0.044)), (0.985, 0.030)], s, STEEL, 'steel', 4, 0.006, 0.006) for s in ((12, 72), (288, 348), (110, 176), (184, 250))]
    belt = tube('trunk', [(1.000, 0.025), (1.050, 0.024)], '#3c271b', 'leather', thick=0.008)
    arms = join(pauldron(STEEL), *[plate('arm', [(t, e), (t + 0.10, e + 0.004), (t + 0.19, e + 0.008)], (-100, 100), STEEL, 'steel', 7, cup=0.010) for t, e in ((0.42, 0.026), (0.28, 0.030))]).both()
    legs = bottom([(1.0, 0.002), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.014), (0.75, 0.016), (0.92, 0.016), (1.05, 0.017), (1.18, 0.014), (1.3, 0.010)], '#3d342e', 'folds', fold=crumple(0.008, 1.0, 0.25))
    return breast, join(coat, breast, *trims, *tassets, belt, arms, legs)


def gloves():
    return join(hand('#3c271b', swell=0.002), tube('arm', [(1.46, 0.026), (1.58, 0.022), (1.90, 0.016)], '#3c271b', 'leather'), plate('arm', [(1.44, 0.032), (1.60, 0.027), (1.88, 0.021)], (-105, 105), STEEL, 'steel', 6, cup=0.003)).both()


def boots():
    return join(shoe('#3c271b', tip=0.004, wide=0.003, height=0.14), tube('leg', [(1.16, 0.020), (1.40, 0.016), (1.70, 0.016), (1.95, 0.017)], '#3c271b', 'leather'),
                plate('leg', [(1.12, 0.030), (1.30, 0.026), (1.60, 0.022), (1.86, 0.024)], (-80, 80), STEEL, 'steel', 7, cup=0.006), plate('leg', [(0.88, 0.030), (1.00, 0.040), (1.10, 0.030)], (-62, 62), STEEL, 'steel', 5, cup=0.010)).both()


def pieces():
    breast, body = armour()
    suns = [patch(breast, (0, 1.262, 0.1 * s), (0, 0.05, s), r, 'coin', weight=trunk_w) for s, r in ((1, 0.070), (-1, 0.105))]
    return {'p_head': join(head(brow='#2a1a10', iris='#5a4a34'), helmet()), 'p_armour': join(body, *suns), 'p_gloves': gloves(), 'p_boots': boots()}

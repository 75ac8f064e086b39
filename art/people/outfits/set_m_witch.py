"""Vera the healer, and the hag she might become: a hat with a broken tip, bottles that glow, a shawl like wet leaves."""
from lib.people.wear import *

DRESS, SHAWL, HAT, SKIN, HAIR, APRON = '#2f3b34', '#4b5a3c', '#26231f', '#c9a184', '#6b625c', '#6d6350'


def hat():
    brim = lambda a, w: (-0.022 * np.cos(a) - 0.018 * np.cos(2 * a)) * smooth(w, 0.10, 0.20)
    h = turned([(1.722, 0.215, 0.225), (1.728, 0.213, 0.223), (1.737, 0.106, 0.124), (1.768, 0.092, 0.110, 0, 'leaves', '#ffffff'), (1.795, 0.086, 0.102), (1.870, 0.066, 0.078, 0.010), (1.950, 0.046, 0.052, 0.034), (2.010, 0.032, 0.034, 0.074), (2.030, 0.020, 0.020, 0.122)], HAT, 'wool', 20, wave=brim)
    tip = sculpt(strand([(0, 2.020, -0.120), (0.004, 2.016, -0.170), (0.010, 1.970, -0.205)], [0.023, 0.014, 0.003]), 0.006, 50, HAT, strip='wool')
    sprig = [sculpt(limb((0.092, 1.760, 0.020), (0.108 + x, 1.840 + y, 0.020 + z), 0.007, 0.002), 0.004, 18, c) for x, y, z, c in ((0.01, 0.02, 0.0, '#8ea06a'), (0.03, -0.01, 0.03, '#8ea06a'), (0.02, 0.0, -0.03, '#a34a52'))]
    return join(h, join(tip, *sprig).bone('head'))


def bottles():
    out = []
    for x, c, l in ((-0.055, 'leaf', 0.0), (0.0, 'wire2', 0.010), (0.055, 'ember', -0.004)):
        out += [lit(sculpt(ball((x, -0.070 + l, 0.014), (0.021, 0.026, 0.020)), 0.006, 50), c), sculpt(limb((x, -0.045 + l, 0.014), (x, -0.022 + l, 0.012), 0.0085), 0.005, 24, '#9fb0a4'), sculpt(ball((x, -0.018 + l, 0.012), 0.0095), 0.005, 16, '#8a6238')]
    return join(*out, cord([(-0.080, 0.0, 0.004), (0, -0.010, 0.008), (0.080, 0, 0.004)], 0.007, LEATHER, 4, False))


def pieces():
    figure(trunk=0.92, waist=0.86, hips=1.05, bust=0.028, limbs=0.84, shoulder=0.030)
    hang = pleats(0.026, 0.16, 1.0, 6, 9)
    skirt = [(0.160, (0.120, 0.110, 0.125), 'leaves', '#ffffff'), (0.205, (0.114, 0.104, 0.119)), (0.36, (0.094, 0.086, 0.098)), (0.52, (0.074, 0.070, 0.078)), (0.68, (0.055, 0.055, 0.060)), (0.82, (0.038, 0.040, 0.042)), (0.93, 0.024), (1.01, 0.013)]
    d = top(
        skirt + [(1.07, 0.008), (1.12, 0.008), (1.18, 0.010), (1.265, 0.010)],
        shoulder=(0.010, 0.012, 0.004), sleeve=[(0.05, 0.014), (0.30, 0.017), (0.60, 0.018), (0.90, 0.018), (1.10, 0.022), (1.30, (0.032, 0.036)), (1.50, (0.046, 0.056)), (1.64, (0.054, 0.070), 'leaves', '#ffffff'), (1.76, (0.058, 0.078))],
        collar=[(0.010, 0.0), (0.030, 0.05)], colour=DRESS, strip='folds', fold=hang, sleeve_fold=crumple(0.007, 1.0, 0.3), cuff=0.009)
    apron = plate('trunk', over(skirt, 0.30, 1.02), (-42, 42), APRON, 'linen', 8, 0.004, fold=hang)
    shawl = mantle([(1.190, 0.292, 0.160, 0.172), (1.25, 0.286, 0.162, 0.170), (1.33, 0.272, 0.160, 0.164), (1.40, 0.250, 0.144, 0.152), (1.472, 0.206, 0.116, 0.132), (1.518, 0.120, 0.088, 0.108), (1.536, 0.078, 0.070, 0.090)], SHAWL, 'wool', fold=lambda a, y: 0.012 * np.sin(7 * a + 1) * smooth(1.45 - y, 0, 0.2))
    leaves = [points(shawl, shawl.rings[0], 0.130, '#3c4a32', 2, 'wool'), points(shawl, shawl.rings[2][1:] + shawl.rings[2][:1], 0.080, '#5d6d48', 2, 'wool')]
    owl = patch(shawl, (0, 1.320, -0.1), (0, 0.06, -1), 0.094, 'owl', off=0.016, weight=mantle_w)
    belt = tube('trunk', [(1.000, 0.022), (1.045, 0.018)], LEATHER, 'leather', thick=0.007)
    bag = at_belt(pouch('#5d4a34', '#3b2d20', 1.35), -0.150, -0.050, 0.945)
    legs = tube('leg', [(1.20, 0.014), (1.50, 0.012), (1.75, 0.011), (1.97, 0.012)], '#4a4238', 'wool')
    out = {
        'p_head': join(head(SKIN, man=0.08, brow='#4a413c', iris='#6f9a5a', lip='#9a5552', stubble=0), loose_hair(HAIR, 480, 1.30), hat()),
        'p_armour': join(d, apron, shawl, *leaves, owl, belt, at_belt(bottles(), 0.135, 0.075, 1.010), bag),
        'p_gloves': join(hand(SKIN, swell=-0.0015), tube('arm', [(1.58, 0.016), (1.90, 0.012)], '#4a4238', 'wound', thick=0.004)).both(),
        'p_boots': join(legs, shoe('#3b2d20', point=1.2, tip=0.018, wide=-0.004)).both(),
    }
    figure()
    return out

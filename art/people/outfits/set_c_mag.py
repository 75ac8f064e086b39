"""The mage: a night-blue robe with wide sleeves, a stole of stars, the moon between the shoulders."""
from ._armour import *

ROBE, DEEP, GOLD = '#3a4468', '#272e4e', '#d8a441'


def robe():
    front = lambda k: (0, N - 1) if k < 7 else ()  # open below the belt, for long steps
    return top(
        [(0.270, (0.105, 0.100, 0.120), 'stars', '#ffffff'), (0.315, (0.100, 0.095, 0.112)), (0.42, (0.086, 0.083, 0.096)), (0.55, (0.070, 0.068, 0.078)), (0.68, (0.054, 0.054, 0.062)),
         (0.80, (0.040, 0.042, 0.046)), (0.90, (0.028, 0.030, 0.032)), (0.98, 0.018), (1.05, 0.012), (1.12, 0.012), (1.19, 0.016), (1.27, 0.016)],
        shoulder=(0.016, 0.016, 0.012),
        sleeve=[(0.05, 0.018), (0.25, 0.022), (0.50, 0.026), (0.80, 0.030), (1.05, 0.036), (1.25, (0.046, 0.052)), (1.45, (0.058, 0.068)), (1.62, (0.066, 0.082), 'stars', '#ffffff'), (1.74, (0.070, 0.090))],
        collar=[(0.014, 0.02)], colour=ROBE, strip='folds', gap=front, fold=pleats(0.026, 0.27, 0.98, 6, 8), cuff=0.010)


def pieces():
    r = robe()
    R = r.rings
    hems = [cord(r.p[[q[i] for q in R[:8]]], 0.010, GOLD, 4, False, skirt_w, flat=0.5, strip='silk') for i in (1, N - 1)]
    yoke = mantle([(1.345, 0.316, 0.168, 0.162, 'stars', '#ffffff'), (1.382, 0.306, 0.162, 0.160), (1.42, 0.296, 0.154, 0.156), (1.486, 0.250, 0.122, 0.140), (1.530, 0.142, 0.088, 0.112), (1.546, 0.086, 0.072, 0.092)],
                  DEEP, 'silk')
    panel = plate('trunk', [(0.34, (0.090, 0.090, 0.090), 'stars', '#ffffff'), (0.385, (0.084, 0.084, 0.084)), (0.62, (0.060, 0.060, 0.060)), (0.85, (0.034, 0.036, 0.036)), (1.00, 0.022)], (-24, 24), DEEP, 'silk', 4, 0.004)
    sash = tube('trunk', [(0.985, 0.030), (1.020, 0.029), (1.075, 0.025)], '#8e2430', 'silk', thick=0.007)
    book = at_belt(join(sculpt(box((0, -0.075, 0.012), (0.050, 0.066, 0.019), 0.006), 0.009, 60, '#5c2a1f', strip='leather'), sculpt(box((0.004, -0.075, 0.012), (0.049, 0.060, 0.014), 0.002), 0.009, 36, '#e2d6b8'),
                        sculpt(ball((0, -0.075, 0.031), (0.016, 0.016, 0.005)), 0.005, 30, GOLD), cord([(-0.02, 0.02, 0.01), (-0.02, -0.02, 0.012)], 0.006, LEATHER, 3, False)), 0.168, 0.010)
    scroll = at_belt(join(*[sculpt(limb((x, 0.03, z), (x * 1.2, -0.13, z), 0.016), 0.007, 44, '#d9c89d') for x, z in ((-0.02, 0.014), (0.018, 0.018))]), -0.165, -0.050)
    legs = bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, -0.006), (0.5, 0.0), (0.9, 0.006), (1.2, 0.008), (1.6, 0.010), (1.92, 0.011)], DEEP, 'folds')
    ring = tube('arm', [(1.20, 0.008), (1.62, 0.016), (1.70, 0.018), (1.90, 0.013)], DEEP, 'silk', thick=0.005)  # as far up as one sees into the sleeve
    shaft = tube('leg', [(1.12, 0.020), (1.32, 0.018), (1.55, 0.018), (1.75, 0.017), (1.95, 0.016)], '#3b2a3c', 'leather')
    cuff = tube('leg', [(1.10, 0.027, 'stars', '#ffffff'), (1.19, 0.026, 'silk', DEEP), (1.22, 0.025)], DEEP, 'silk', thick=0.005)
    return {
        'p_armour': join(r, *hems, yoke, fan(DEEP, GOLD, high=1.606, wide=0.128), patch(r, (0, 1.205, -0.1), (0, 0.0, -1), 0.108, 'moon', weight=trunk_w), panel, sash, book, scroll, legs),
        'p_gloves': join(hand('#c98f6b'), ring, lit(cord(arm_ring(1.70, 0.021, 10), 0.0032, '#ffffff', 3, weight=lambda p: arm_w(1.7, 'L', p)))).both(),
        'p_boots': join(shoe('#3b2a3c', point=1.2, tip=0.024, height=0.13), shaft, cuff).both(),
    }

"""Plates from neck to heel, fluted and edged with brass, over blue wool; an eagle keeps the back. Worn under one's own head."""
from ._armour import *

STEEL, BLUE, LEATHER_ = '#bcb6ac', '#2f4468', '#33271f'


def flutes(m, ids, colour=BRASS, r=0.0045):
    return cord(m.p[ids] + point_normals(m)[ids] * 0.002, r, colour, 3, False, trunk_w, strip='brass')


def pieces():
    hang = pleats(0.014, 0.58, 1.0, 5, 3)
    coat = top(
        [(0.580, (0.050, 0.050, 0.058), 'stars', '#ffffff'), (0.618, (0.047, 0.047, 0.054)), (0.72, (0.039, 0.042, 0.046)), (0.84, (0.030, 0.033, 0.035)), (0.93, 0.022), (1.01, 0.014), (1.07, 0.012), (1.13, 0.014), (1.20, 0.016), (1.27, 0.014)],
        shoulder=(0.014, 0.014, 0.008), sleeve=[(0.05, 0.014), (0.25, 0.016), (0.50, 0.016), (0.74, 0.016), (0.92, 0.015), (1.06, 0.016), (1.22, 0.015), (1.42, 0.013), (1.62, 0.011), (1.85, 0.009)],
        collar=[(0.012, 0.0)], colour=BLUE, strip='folds', fold=hang, sleeve_fold=crumple(0.006, 1.0, 0.3))
    breast = top([(1.050, 0.020), (1.09, 0.022), (1.14, 0.028), (1.20, (0.032, 0.042, 0.034)), (1.26, (0.034, 0.044, 0.034)), (1.295, 0.032)], shoulder=(0.028, 0.026, 0.020), colour=STEEL, strip='steel', weight=trunk_w, hem=0.008)
    R = breast.rings
    ridges = [flutes(breast, [r[i] for r in R[:9]]) for i in (0, 3, N - 3)]
    trims = [cord(breast.p[h], 0.0075, BRASS, 4, weight=trunk_w, strip='brass') for h in (*breast.holes.values(), R[0])]
    gorget = mantle([(1.425, 0.172, 0.132, 0.150), (1.462, 0.146, 0.116, 0.134), (1.500, 0.100, 0.088, 0.106), (1.535, 0.084, 0.078, 0.094), (1.556, 0.088, 0.082, 0.098)], STEEL, 'steel', n=20)
    chin(gorget)
    collar = cord(gorget.p[gorget.rings[-1]], 0.0065, BRASS, 4, weight=trunk_w, strip='brass')
    eagle = patch(breast, (0, 1.225, -0.1), (0, 0.02, -1), 0.124, 'eagle', off=0.005, weight=trunk_w)
    fauld = [tube('trunk', [(y, e), (y + 0.055, e - 0.006)], STEEL, 'steel', thick=0.007) for y, e in ((0.945, 0.036), (0.900, 0.041), (0.852, 0.047))]
    tassets = [plate('trunk', [(0.660, (0.056, 0.060, 0.060)), (0.76, (0.052, 0.056, 0.056)), (0.860, (0.046, 0.050, 0.050))], s, STEEL, 'steel', 5, 0.007, 0.008) for s in ((10, 66), (294, 350))]
    belt = tube('trunk', [(1.000, 0.028), (1.045, 0.026)], LEATHER_, 'leather', thick=0.008)
    arms = join(pauldron(STEEL, k=1.16), *[plate('arm', [(t, e), (t + 0.10, e + 0.004), (t + 0.19, e + 0.008)], (-112, 112), STEEL, 'steel', 8, cup=0.010) for t, e in ((0.46, 0.024), (0.31, 0.029))],
                plate('arm', [(0.88, 0.022), (1.00, 0.034), (1.12, 0.022)], (-80, 80), STEEL, 'steel', 6, cup=0.012), tube('arm', [(0.62, 0.020), (0.84, 0.019)], STEEL, 'steel'))
    legs = bottom([(1.0, 0.002), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.012), (0.75, 0.012), (0.92, 0.012), (1.05, 0.012), (1.18, 0.011), (1.3, 0.010)], '#3a3f4c', 'folds', fold=crumple(0.006, 1.0, 0.25))
    cuisse = tube('leg', [(0.40, 0.022), (0.62, 0.022), (0.82, 0.020)], STEEL, 'steel', thick=0.006)
    glove = [hand(LEATHER_, swell=0.002), tube('arm', [(1.34, 0.038), (1.46, 0.030), (1.62, 0.024), (1.90, 0.017)], STEEL, 'steel', thick=0.006), cord(arm_ring(1.345, 0.040, 12), 0.006, BRASS, 4, weight=lambda p: arm_w(1.35, 'L', p), strip='brass'),
             plate('arm', [(1.90, 0.020), (2.02, 0.026), (2.14, 0.024)], (-70, 70), STEEL, 'steel', 5, cup=0.006)]
    boot = [tube('leg', [(1.14, 0.024), (1.30, 0.024), (1.55, 0.020), (1.80, 0.019), (1.97, 0.021)], STEEL, 'steel', thick=0.006), shoe(STEEL, LEATHER_, point=1.0, tip=0.004, wide=0.005, height=0.13, strip='steel'),
            plate('leg', [(0.90, 0.028), (1.02, 0.044), (1.14, 0.030)], (-72, 72), STEEL, 'steel', 6, cup=0.012), cord(leg_ring(1.145, 0.028, 12), 0.006, BRASS, 4, weight=lambda p: leg_w(1.15, 'L', p), strip='brass')]
    return {
        'p_armour': join(coat, breast, *ridges, *trims, gorget, collar, eagle, *fauld, *tassets, belt, join(arms, cuisse).both(), legs),
        'p_gloves': join(*glove).both(),
        'p_boots': join(*boot).both(),
    }

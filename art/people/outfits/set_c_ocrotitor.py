"""The protector: white wool and gilded plates, a cape with the rising sun."""
from lib.people.wear import *

WHITE, GOLD, STEEL, WINE = '#e3dcc8', '#d9a548', '#c6c0b5', '#7d2422'


def pieces():
    coat = top(
        [(0.560, (0.056, 0.056, 0.062), 'rays', '#ffffff'), (0.602, (0.052, 0.052, 0.058)), (0.70, (0.042, 0.045, 0.048)), (0.80, (0.034, 0.037, 0.039)), (0.90, 0.025), (0.98, 0.016), (1.05, 0.013),
         (1.12, 0.014), (1.19, 0.016), (1.27, 0.014)],
        shoulder=(0.014, 0.014, 0.010),
        sleeve=[(0.05, 0.016), (0.25, 0.020), (0.50, 0.022), (0.74, 0.022), (0.92, 0.020), (1.06, 0.021), (1.22, 0.020), (1.42, 0.016), (1.62, 0.012), (1.85, 0.009)],
        collar=[(0.012, 0.0)], colour=WHITE, strip='folds', fold=pleats(0.018, 0.56, 1.0, 5, 4), sleeve_fold=crumple(0.008, 1.0, 0.3))
    breast = top([(1.085, 0.022), (1.12, 0.025), (1.17, 0.030), (1.235, 0.032), (1.285, 0.028)], shoulder=(0.024, 0.022, 0.018), colour=STEEL, strip='steel', weight=trunk_w, hem=0.007)
    trims = [cord(breast.p[h], 0.0075, GOLD, 4, weight=trunk_w, strip='brass') for h in (*breast.holes.values(), breast.rings[-1], breast.rings[0])]
    gorget = mantle([(1.435, 0.165, 0.124, 0.142), (1.470, 0.140, 0.110, 0.128), (1.505, 0.096, 0.086, 0.104), (1.535, 0.080, 0.074, 0.090)], GOLD, 'brass', n=20)
    c = cape([(0.52, 0.300, 0.255, 'rays', '#ffffff'), (0.565, 0.292, 0.248), (0.75, 0.262, 0.222), (0.95, 0.232, 0.196), (1.15, 0.214, 0.174), (1.30, 0.206, 0.162), (1.40, 0.196, 0.154), (1.465, 0.170, 0.142), (1.500, 0.128, 0.122)],
             WHITE, 'folds', folds=0.018)
    sun = patch(c, (0, 1.225, -0.1), (0, 0.05, -1), 0.138, 'dawn', off=0.005, weight=cape_w)
    clasp = [sculpt(ball((s * 0.118, 1.478, 0.062), (0.024, 0.024, 0.014)), 0.006, 50, GOLD, strip='brass').bone('chest') for s in (1, -1)]
    arms = join(pauldron(STEEL, trim=GOLD), *[plate('arm', [(t, e), (t + 0.10, e + 0.004), (t + 0.19, e + 0.008)], (-105, 105), c_, m, 7, cup=0.010) for t, e, c_, m in ((0.42, 0.026, GOLD, 'brass'), (0.28, 0.030, STEEL, 'steel'))]).both()
    belt = tube('trunk', [(1.000, 0.028), (1.055, 0.026)], WINE, 'leather', thick=0.008)
    buckle = patch(belt, (0, 1.028, 0.1), (0, 0, 1), 0.040, 'coin', off=0.006, weight=trunk_w)
    tabard = plate('trunk', [(0.50, (0.062, 0.068, 0.062), 'rays', '#ffffff'), (0.545, (0.058, 0.064, 0.058)), (0.75, (0.042, 0.050, 0.046)), (0.99, 0.026)], (-26, 26), WINE, 'folds', 5, 0.005, fold=pleats(0.018, 0.56, 1.0, 5, 4))
    legs = bottom([(1.0, 0.002), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.014), (0.75, 0.016), (0.92, 0.016), (1.05, 0.017), (1.18, 0.014), (1.3, 0.010)], '#8c8272', 'folds', fold=crumple(0.008, 1.0, 0.25))
    glove = [hand('#8a6a4a', swell=0.002), tube('arm', [(1.46, 0.026), (1.58, 0.022), (1.90, 0.016)], '#8a6a4a', 'leather'), plate('arm', [(1.42, 0.034), (1.60, 0.027), (1.88, 0.021)], (-110, 110), STEEL, 'steel', 6, cup=0.003),
             cord(arm_ring(1.43, 0.032, 12), 0.0065, GOLD, 4, weight=lambda p: arm_w(1.43, 'L', p), strip='brass')]
    boot = [shoe('#6b5138', tip=0.004, wide=0.003, height=0.15), tube('leg', [(1.14, 0.022), (1.40, 0.017), (1.70, 0.016), (1.95, 0.017)], '#6b5138', 'leather'),
            plate('leg', [(1.14, 0.030), (1.32, 0.026), (1.60, 0.022), (1.88, 0.024)], (-82, 82), STEEL, 'steel', 7, cup=0.006), plate('leg', [(0.90, 0.030), (1.02, 0.042), (1.13, 0.031)], (-60, 60), GOLD, 'brass', 5, cup=0.010)]
    return {'p_armour': join(coat, breast, *trims, gorget, c, sun, *clasp, arms, belt, buckle, tabard, legs), 'p_gloves': join(*glove).both(), 'p_boots': join(*boot).both()}

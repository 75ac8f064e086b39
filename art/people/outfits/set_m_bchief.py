"""Blackbeard himself: a bear of a man in a wolf's pelt, a beard down to the belt, gold that was not his."""
from lib.people.wear import *

COAT, PELT, BEARD, RED, GOLD, SKIN = '#3a2b24', '#5e5348', '#15110f', '#8e211b', '#dca844', '#b07a58'


def pieces():
    figure(trunk=1.12, waist=1.18, limbs=1.14, belly=0.030)
    front = lambda k: (0, N - 1) if k < 7 else ()
    hang = pleats(0.018, 0.44, 1.0, 5, 6)
    coat = top(
        [(0.440, (0.072, 0.070, 0.084), 'hem', '#ffffff'), (0.48, (0.068, 0.066, 0.080)), (0.60, (0.056, 0.056, 0.066)), (0.72, (0.046, 0.048, 0.054)), (0.83, (0.036, 0.038, 0.042)), (0.93, 0.025), (1.01, 0.017), (1.07, 0.015), (1.13, 0.017), (1.20, 0.019), (1.27, 0.018)],
        shoulder=(0.018, 0.016, 0.012), sleeve=[(0.05, 0.018), (0.25, 0.021), (0.50, 0.023), (0.74, 0.023), (0.92, 0.022), (1.06, 0.023), (1.25, 0.023), (1.42, 0.021), (1.56, 0.020, 'hem', '#ffffff'), (1.70, 0.019)],
        collar=[(0.012, 0.0)], colour=COAT, strip='leather', gap=front, fold=hang, sleeve_fold=crumple(0.009, 1.0, 0.35))
    R = coat.rings
    fur = [cord(coat.p[[q[i] for q in R[:8]]], 0.021, PELT, 4, False, skirt_w, lumps=0.3, strip='fur') for i in (1, N - 1)]
    pelt = cape([(0.720, 0.190, 0.195), (0.84, 0.214, 0.200), (1.02, 0.224, 0.194), (1.18, 0.236, 0.186), (1.32, 0.250, 0.180), (1.42, 0.252, 0.172), (1.490, 0.214, 0.156), (1.535, 0.136, 0.130)], PELT, 'fur', span=92, folds=0.014, seed=2)
    tail = weigh(sculpt(path_tail(), 0.009, 110, PELT, strip='fur'), cape_w)
    sign = patch(pelt, (0, 1.225, -0.1), (0, 0.03, -1), 0.136, 'knives', off=0.006, weight=cape_w)
    ruff = cord([(np.sin(a) * 0.172, 1.512 - 0.036 * np.cos(a), -0.030 + np.cos(a) * 0.122) for a in np.radians(np.linspace(36, 324, 17))], 0.045, '#70645a', 5, False, trunk_w, lumps=0.28, strip='fur')
    sash = tube('trunk', [(0.950, 0.034), (1.000, 0.033), (1.095, 0.027)], RED, 'silk', thick=0.008)
    belt = tube('trunk', [(0.990, 0.041, 'belt'), (1.066, 0.038)], '#ffffff', 'belt', thick=0.009)
    coins = join(*[sculpt(ball((np.sin(a) * 0.135, 1.415 - 0.10 * np.cos(a), -0.010 + np.cos(a) * 0.165), (0.015, 0.015, 0.006)), 0.006, 18, GOLD, strip='brass') for a in np.radians((-60, -40, -20, 0, 20, 40, 60))]).bone('chest')
    legs = bottom([(0.98, 0.0), (0.91, 0.0), (0.87, 0.0)], [(0.20, 0.0), (0.46, 0.006), (0.60, 0.014), (0.74, 0.018), (0.87, 0.019), (0.98, 0.019), (1.09, 0.019), (1.2, 0.010)], '#2e2722', 'wool', fold=crumple(0.010, 0.98, 0.25))
    boot = [shoe('#2c1d15', tip=0.006, wide=0.007, height=0.15), tube('leg', [(1.06, 0.030), (1.18, 0.022), (1.45, 0.018), (1.70, 0.017), (1.95, 0.018)], '#2c1d15', 'leather', thick=0.008), cord(leg_ring(1.07, 0.034, 12), 0.020, PELT, 4, weight=lambda p: leg_w(1.1, 'L', p), lumps=0.25, strip='fur')]
    scar = cord([(0.030, 1.700, 0.094), (0.040, 1.665, 0.090), (0.044, 1.625, 0.082)], 0.0022, '#d9a08c', 3, False).bone('head')
    out = {
        'p_head': join(head(SKIN, brow=BEARD, iris='#6a4a24', man=1.35, tris=800, stubble=0.6), scar, cropped(BEARD, 200), lambskin('#1a1615', 0.150, 0.035), beard(BEARD, 0.230, 260, 1.35, 0.020), moustache(BEARD, 1.25, 0.0115),
                       sculpt(ball((0, 1.752, 0.103), (0.020, 0.020, 0.008)), 0.005, 36, GOLD, strip='brass').bone('head')),
        'p_armour': join(coat, *fur, pelt, tail, sign, ruff, sash, belt, coins, at_belt(knife(LEATHER, GOLD, 0.20), -0.190, 0.030, 1.0), legs),
        'p_gloves': join(hand(SKIN, swell=0.003), tube('arm', [(1.72, 0.022), (1.92, 0.016)], '#2c1d15', 'leather', thick=0.007)).both(),
        'p_boots': join(*boot).both(),
    }
    figure()
    return out


def path_tail():
    """The wolf's tail still hangs on its pelt."""
    return strand([(0.05, 0.740, -0.200), (0.060, 0.640, -0.225), (0.045, 0.520, -0.235), (0.050, 0.430, -0.225)], [0.022, 0.034, 0.030, 0.004])

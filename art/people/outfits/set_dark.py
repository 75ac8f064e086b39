"""The black knight's plates: thorns on the shoulders, embers in the seams, a torn cloak that was red once. Worn under one's own head."""
from ._armour import *

IRON_, EDGE, CLOTH, CLOAK = '#2d2a2b', '#6f6a66', '#241c20', '#4f1418'


def ember(path, weight, r=0.0034):
    return lit(cord(path, r, '#ffffff', 3, False, weight), 'ember')


def pieces():
    hang = pleats(0.016, 0.52, 1.0, 5, 9)
    coat = top(
        [(0.540, (0.054, 0.054, 0.062), 'thorns', '#ffffff'), (0.58, (0.051, 0.051, 0.058)), (0.70, (0.041, 0.044, 0.047)), (0.82, (0.031, 0.034, 0.036)), (0.93, 0.022), (1.01, 0.014), (1.07, 0.012), (1.13, 0.014), (1.20, 0.016), (1.27, 0.014)],
        shoulder=(0.014, 0.014, 0.008), sleeve=[(0.05, 0.014), (0.25, 0.016), (0.50, 0.016), (0.74, 0.016), (0.92, 0.015), (1.06, 0.016), (1.22, 0.015), (1.42, 0.013), (1.62, 0.011), (1.85, 0.009)],
        collar=[(0.012, 0.0)], colour=CLOTH, strip='folds', fold=hang, sleeve_fold=crumple(0.006, 1.0, 0.3))
    breast = top([(1.040, 0.022), (1.08, 0.024), (1.14, 0.030), (1.20, (0.034, 0.046, 0.034)), (1.26, (0.036, 0.048, 0.034)), (1.295, 0.034)], shoulder=(0.030, 0.028, 0.020), colour=IRON_, strip='steel', weight=trunk_w, hem=0.008)
    R, n = breast.rings, point_normals(breast)
    lay = lambda ids: breast.p[ids] + n[ids] * 0.003
    seams = [ember(lay([r[0] for r in R[:8]]), trunk_w), *[ember(lay([R[k][i * s % N] for k, i in ((1, 0), (2, 2), (3, 4), (4, 5))]), trunk_w) for s in (1, -1)]]
    trims = [cord(breast.p[h], 0.0080, EDGE, 4, weight=trunk_w, strip='steel') for h in (*breast.holes.values(), R[0])]
    gorget = mantle([(1.425, 0.172, 0.134, 0.152), (1.462, 0.148, 0.118, 0.136), (1.500, 0.102, 0.090, 0.108), (1.536, 0.088, 0.082, 0.098), (1.560, 0.098, 0.088, 0.108)], IRON_, 'steel', n=20)
    chin(gorget)
    c = cape([(0.470, 0.290, 0.262), (0.62, 0.276, 0.244), (0.85, 0.246, 0.212), (1.08, 0.224, 0.184), (1.28, 0.212, 0.168), (1.40, 0.204, 0.160), (1.465, 0.182, 0.150), (1.502, 0.134, 0.128)], CLOAK, 'folds', folds=0.022, seed=5)
    rags = points(c, c.rings[0][::-1], 0.145, CLOAK, 1, 'folds', cape_w)
    crown = patch(c, (0, 1.215, -0.1), (0, 0.05, -1), 0.134, 'crown', off=0.005, weight=cape_w)
    tassets = [plate('trunk', [(0.640, (0.058, 0.062, 0.062)), (0.76, (0.052, 0.056, 0.056)), (0.90, (0.042, 0.046, 0.046)), (0.99, 0.030)], s, IRON_, 'steel', 4, 0.007, 0.010) for s in ((8, 54), (306, 352), (60, 104), (256, 300))]
    belt = tube('trunk', [(0.995, 0.032), (1.045, 0.028)], '#17161a', 'leather', thick=0.009)
    skull = sculpt(less_eyes(), 0.005, 90, EDGE, strip='steel').bone('pelvis')
    thorn = lambda a, b, r: sculpt(limb(a, b, r, 0.001), 0.006, 24, EDGE, strip='steel')
    spikes = join(thorn((0.205, 1.520, -0.02), (0.238, 1.632, -0.035), 0.017), thorn((0.252, 1.492, 0.020), (0.330, 1.560, 0.030), 0.014), thorn((0.252, 1.492, -0.065), (0.328, 1.556, -0.090), 0.014))
    spikes.w = {'upperarm_L': np.full(len(spikes.p), 0.6), 'shoulder_L': np.full(len(spikes.p), 0.4)}
    arms = join(pauldron(IRON_, trim=EDGE, k=1.20), spikes, *[plate('arm', [(t, e), (t + 0.10, e + 0.005), (t + 0.19, e + 0.011)], (-112, 112), IRON_, 'steel', 8, cup=0.012) for t, e in ((0.46, 0.025), (0.31, 0.030))],
                ember(arm_ring(0.63, 0.035, 28)[[23, 24, 25, 26, 27, 0, 1, 2, 3, 4, 5]], lambda p: arm_w(0.63, 'L', p)), plate('arm', [(0.88, 0.022), (1.00, 0.038), (1.12, 0.022)], (-76, 76), IRON_, 'steel', 5, cup=0.016))
    legs = bottom([(1.0, 0.002), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.012), (0.75, 0.012), (0.92, 0.012), (1.05, 0.012), (1.18, 0.011), (1.3, 0.010)], CLOTH, 'folds', fold=crumple(0.006, 1.0, 0.25))
    glove = [hand('#17161a', swell=0.002), tube('arm', [(1.34, 0.040), (1.46, 0.030), (1.62, 0.024), (1.90, 0.017)], IRON_, 'steel', thick=0.006), ember(np.vstack([arm_ring(1.36, 0.041, 12), arm_ring(1.36, 0.041, 12)[:1]]), lambda p: arm_w(1.36, 'L', p)),
             plate('arm', [(1.90, 0.020), (2.02, 0.027), (2.14, 0.025)], (-70, 70), IRON_, 'steel', 5, cup=0.008)]
    knee = sculpt(limb((0.104, 0.505, 0.100), (0.106, 0.560, 0.170), 0.016, 0.001), 0.006, 24, EDGE, strip='steel')
    knee.w = {'shin_L': np.full(len(knee.p), 0.5), 'thigh_L': np.full(len(knee.p), 0.5)}
    boot = [tube('leg', [(1.14, 0.026), (1.30, 0.025), (1.55, 0.020), (1.80, 0.019), (1.97, 0.021)], IRON_, 'steel', thick=0.006), shoe(IRON_, '#121216', point=1.4, tip=0.006, wide=0.005, height=0.13, strip='steel'),
            plate('leg', [(0.90, 0.028), (1.02, 0.046), (1.14, 0.032)], (-72, 72), IRON_, 'steel', 6, cup=0.014), knee]
    return {
        'p_armour': join(coat, breast, *seams, *trims, gorget, c, rags, crown, *tassets, belt, skull, arms.both(), legs),
        'p_gloves': join(*glove).both(),
        'p_boots': join(*boot).both(),
    }


def less_eyes():
    """A small iron skull for the belt."""
    return carve(0.003, blend(0.008, ball((0, 1.028, 0.138), (0.032, 0.030, 0.018)), box((0, 1.000, 0.140), (0.017, 0.016, 0.012), 0.006)), mirror(ball((0.013, 1.026, 0.156), 0.0085)))

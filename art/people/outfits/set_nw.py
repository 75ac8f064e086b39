"""The Night-walker: pale as a birch, silver hair loose, raven feathers on his shoulders, a long torn coat that drinks the light."""
from ._armour import *

SKIN, HAIR, COAT, SILVER = '#b9bccb', '#868b9e', '#20222f', '#a8b0c4'


def feathers():
    """Three rows of feathers over each shoulder and the nape."""
    V, F, C = [], [], []
    rnd = np.random.RandomState(3)
    for row, (y, w, f, b, long) in enumerate(((1.395, 0.262, 0.120, 0.150, 0.120), (1.440, 0.238, 0.104, 0.142, 0.110), (1.482, 0.186, 0.086, 0.124, 0.100))):
        for i in range(17):
            a = np.radians(40 + (280 / 16) * (i + 0.5 * (row % 2)))
            if a > np.radians(322):
                continue
            out = np.array((np.sin(a), 0, np.cos(a)))
            p = np.array((np.sin(a) * w, y + rnd.uniform(-0.006, 0.006), np.cos(a) * (f if np.cos(a) > 0 else b) - 0.012))
            side = np.cross(out, (0, 1, 0)) * 0.040
            d = np.array((0, -1, 0)) * long * rnd.uniform(0.9, 1.15) + out * 0.040
            k = len(V)
            V += [p, p + d * 0.55 + side, p + d, p + d * 0.55 - side, p + d * 0.5 + out * 0.012]
            F += [(k, k + 1, k + 4, -1), (k + 1, k + 2, k + 4, -1), (k + 2, k + 3, k + 4, -1), (k + 3, k, k + 4, -1)]
            C += [linear(('#17181f', '#262a3c', '#1d1f2b')[i % 3])] * 2 + [linear('#3b4361' if i % 4 == 0 else '#20222e')] * 2
    m = Mesh(V, F)
    m.tint = np.array(C)
    m.uv[:] = spot('wool')
    return weigh(m, mantle_w)


def pieces():
    front = lambda k: (0, N - 1) if k < 6 else ()
    c = top(
        [(0.470, (0.070, 0.062, 0.092), 'stars', '#ffffff'), (0.515, (0.066, 0.060, 0.086)), (0.62, (0.054, 0.052, 0.072)), (0.73, (0.044, 0.046, 0.058)), (0.84, (0.032, 0.036, 0.042)), (0.93, 0.022),
         (1.0, 0.012), (1.06, 0.008), (1.12, 0.010), (1.19, 0.014), (1.27, 0.014)],
        shoulder=(0.014, 0.012, 0.010),
        sleeve=[(0.05, 0.014), (0.25, 0.016), (0.50, 0.016), (0.74, 0.016), (0.92, 0.015), (1.06, 0.016), (1.22, 0.016), (1.42, 0.014), (1.60, 0.012), (1.85, 0.009)],
        collar=[(0.012, 0.02), (0.030, 0.08)], colour=COAT, strip='folds', gap=front, fold=pleats(0.020, 0.47, 0.98, 5, 3), sleeve_fold=crumple(0.007, 1.0, 0.3))
    R = c.rings
    rags = points(c, R[0][1:N], 0.105, COAT, 2, 'folds', skirt_w)
    back = patch(c, (0, 1.185, -0.1), (0, 0.0, -1), 0.108, 'night', weight=trunk_w)
    edges = [cord(c.p[[q[i] for q in R[:7]]], 0.008, SILVER, 3, False, skirt_w, flat=0.5, strip='silk') for i in (1, N - 1)]
    hooks = [sculpt(limb((-0.030, y, 0.098 + z), (0.030, y, 0.098 + z), 0.0065), 0.004, 30, SILVER, strip='steel').bone('chest' if y > 1.2 else 'spine') for y, z in ((1.09, 0.004), (1.15, 0.008), (1.21, 0.020), (1.27, 0.034))]
    belt = tube('trunk', [(0.990, 0.026), (1.036, 0.022)], '#111218', 'leather', thick=0.007)
    buckle = sculpt(carve(0.002, ball((0, 1.013, 0.124), (0.030, 0.030, 0.009)), ball((0, 1.024, 0.13), (0.024, 0.024, 0.03))), 0.004, 80, SILVER, strip='steel').bone('pelvis')
    legs = bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.004), (0.55, 0.009), (0.75, 0.011), (0.92, 0.011), (1.05, 0.011), (1.18, 0.010), (1.3, 0.009)], '#2a2d3b', 'folds', fold=crumple(0.008, 1.0, 0.3))
    glove = [hand(SKIN), tube('arm', [(1.50, 0.017), (1.62, 0.018), (1.90, 0.013)], '#17181f', 'leather', thick=0.005), cord(arm_ring(1.52, 0.020, 10), 0.004, SILVER, 3, weight=lambda p: arm_w(1.5, 'L', p), strip='steel')]
    boot = [shoe('#17181f', point=0.8, tip=0.006, wide=-0.002, height=0.15), tube('leg', [(1.06, (0.026, 0.030)), (1.16, 0.020), (1.40, 0.016), (1.70, 0.016), (1.95, 0.017)], '#17181f', 'leather', thick=0.007),
            cord(leg_ring(1.08, 0.028, 12), 0.0045, SILVER, 3, weight=lambda p: leg_w(1.1, 'L', p), strip='steel')]
    eyes = [lit(sculpt(ball((s * 0.0312, 1.6605, 0.0765), (0.0062, 0.0052, 0.0034)), 0.003, 20)).bone('head') for s in (1, -1)]
    face = head(SKIN, brow='#8d93a6', lip='#8a8094', iris='#9fd8ff', man=0.75, stubble=0)
    return {
        'p_head': join(face, *eyes, loose_hair(HAIR, long=1.385, over=0.080)),
        'p_armour': join(c, rags, back, *edges, *hooks, belt, buckle, fan(COAT, SILVER), feathers(), legs),
        'p_gloves': join(*glove).both(),
        'p_boots': join(*boot).both(),
    }

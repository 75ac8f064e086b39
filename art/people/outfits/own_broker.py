"""The broker Zero: smooth, forty, a lens for an eye; Bihor's embroidered coat, and its flowers are lit."""
from ._folk import *

OVER = 'set_m_cyber_actor'
COAT, SHIRT, SKIN, HAIR = '#1d1f28', '#b9bcc6', '#c99c80', '#0f1014'


def blossom(onto, x, y, side, r, colours, petals=6):
    """A flower of light sewn onto the cloth."""
    c = laid(onto, [(x, y, side * 0.34), (x, y + 0.001, side * 0.34)], 0.006, False, 1)[0]
    out = []
    for k in range(petals):
        a = 2 * np.pi * k / petals
        P = [(x + r * t * np.sin(a + w), y + r * t * np.cos(a + w), side * 0.34) for t, w in ((0.30, 0.0), (0.78, -0.26), (1.0, 0.0), (0.78, 0.26), (0.30, 0.0))]
        out.append(lit(cord(laid(onto, P, 0.006, False, 1), 0.0042, '#ffffff', 3, False), colours[0]))
    out.append(lit(sculpt(ball(c, (r * 0.17, r * 0.17, 0.008)), 0.007, 20), colours[1]))
    return weigh(join(*out), skirt_w if y < 0.95 else trunk_w)


def stem(onto, P, which='leaf'):
    return lit(cord(laid(onto, P, 0.005, False, 3), 0.0034, '#ffffff', 3, False, skirt_w), which)


def pieces():
    figure(trunk=0.97, shoulder=-0.006)
    hang = pleats(0.012, 0.34, 1.0, 5, 3)
    under = top([(0.88, 0.014), (0.96, 0.010), (1.05, 0.008), (1.13, 0.009), (1.20, 0.012), (1.27, 0.010)], shoulder=(0.010, 0.008, 0.006), collar=[(0.010, 0.0), (0.030, 0.03)], colour=SHIRT, strip='silk')
    front = lambda k: (0, N - 1, 1, N - 2) if k < 6 else (0, N - 1)
    coat = top([(0.340, (0.094, 0.082, 0.100), 'circuit', '#ffffff'), (0.390, (0.088, 0.078, 0.094)), (0.54, (0.072, 0.067, 0.077)), (0.70, (0.053, 0.053, 0.057)), (0.83, (0.038, 0.041, 0.043)), (0.94, 0.027), (1.02, 0.020), (1.10, 0.019), (1.18, 0.023), (1.27, 0.023)],
               shoulder=(0.024, 0.028, 0.018), sleeve=[(0.05, 0.026), (0.28, 0.028), (0.60, 0.026), (0.95, 0.026), (1.25, 0.028), (1.48, 0.030, 'circuit', '#ffffff'), (1.64, 0.031)], collar=[(0.022, 0.10), (0.052, 0.34), (0.080, 0.62)], colour=COAT, strip='leather', gap=front, fold=hang, cuff=0.008)
    R = coat.rings
    edges = [seam(coat, [q[i] for q in R[6:]], 'wire2', 0.0040) for i in (1, N - 1)] + [seam(coat, [q[i] for q in R[:7]], 'wire2', 0.0040, weight=skirt_w) for i in (2, N - 2)]
    garden = [blossom(coat, 0.0, 1.270, -1, 0.112, ('wire2', 'ember'), 8), blossom(coat, -0.095, 1.110, -1, 0.056, ('wire', 'wire2')), blossom(coat, 0.095, 1.110, -1, 0.056, ('wire', 'wire2')), blossom(coat, 0.0, 0.800, -1, 0.080, ('wire2', 'ember')), blossom(coat, -0.105, 0.640, -1, 0.056, ('wire', 'wire2')), blossom(coat, 0.105, 0.640, -1, 0.056, ('wire', 'wire2')),
              stem(coat, [(0, 1.15, -0.34), (0, 1.02, -0.34), (0, 0.89, -0.34)]), *[stem(coat, [(0, 1.02, -0.34), (s * 0.05, 1.04, -0.34), (s * 0.095, 1.06, -0.34)]) for s in (1, -1)], *[stem(coat, [(0, 0.71, -0.34), (s * 0.04, 0.56, -0.34), (s * 0.10, 0.57, -0.34)]) for s in (1, -1)],
              *[blossom(coat, s * 0.105, 1.310, 1, 0.040, ('wire2', 'ember'), 5) for s in (1, -1)]]
    sash = tube('trunk', [(0.965, 0.020), (1.045, 0.015)], '#5a2a6a', 'silk', thick=0.007)
    chips = join(*[sculpt(box((x, -0.055 - 0.012 * i, 0.014), (0.016, 0.022, 0.003), 0.002), 0.007, 16, c, strip='tech') for i, (x, c) in enumerate(((-0.036, '#3a3f4c'), (0.0, '#8b90a0'), (0.036, '#3a3f4c')))], cord([(-0.045, 0.0, 0.012), (0, -0.014, 0.016), (0.045, 0.0, 0.012)], 0.004, '#8b90a0', 3, False, strip='steel'))
    eye = np.array((0.0315, 1.6605, 0.0800))
    lens = [sculpt(limb(eye - (0, 0, 0.010), eye + (0.001, 0, 0.016), 0.0195, 0.0165), 0.0045, 90, '#8b90a0', strip='steel'), cord([eye + (0.0172 * np.sin(a), 0.0172 * np.cos(a), 0.016) for a in 2 * np.pi * np.arange(12) / 12], 0.0024, BRASS, 3, strip='brass'), lit(sculpt(ball(eye + (0, 0, 0.0165), (0.0120, 0.0120, 0.0045)), 0.004, 30), 'wire')] + [cord([eye + (0.016, 0.004, 0.004), (0.066, 1.672, 0.046), (0.079, 1.664, -0.004)], 0.0030, '#8b90a0', 4, False, strip='steel')]
    slick = sculpt(combed(np.array((0.0, 1.69, -0.130)), 21, 0.0022, 0.0065, 0.008), 0.005, 420, HAIR, strip='hair').bone('head')
    legs = bottom([(0.99, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.40, 0.008), (0.65, 0.012), (0.90, 0.012), (1.20, 0.012), (1.50, 0.014), (1.80, 0.016), (1.93, 0.016)], '#16171e', 'folds', fold=crumple(0.006, 1.0, 0.25))
    out = {
        'p_head': join(face('man', skin=SKIN, man=0.80, age=0.0, stubble=0.0, brow=HAIR, iris='#9fd8ff', nose=0.98), slick, join(*lens).bone('head'), moustache(HAIR, 0.62, 0.0036)),
        'p_armour': join(under, coat, *edges, *garden, sash, at_belt(chips, 0.150, 0.085, 0.985), legs),
        'p_gloves': join(hand('#26262e', swell=0.0008), tube('arm', [(1.60, 0.018), (1.90, 0.013)], '#26262e', 'silk', thick=0.005)).both(),
        'p_boots': join(shoe('#0f1014', '#3a3f4c', point=1.5, tip=0.004, height=0.12)).both(),
    }
    figure()
    return out

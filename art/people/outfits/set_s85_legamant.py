"""The Oath of the Sun: eight rays from the neck, a cape of golden scales to the ground. Raised, the rays spread; as a legend they are a wheel that hangs behind him."""
from ._sets import *

CREAM, GOLD, WHITE, WINE = '#f5ead0', '#e09a3e', '#fffaf0', '#8a3a2a'


def pieces(who='man', form=''):
    w = Wearer(who)
    y = max(0.16, 0.18 + 0.7 * w.lower)
    c = cape([(y, 0.600, 0.430, 'rays', '#ffffff'), (y + 0.045, 0.575, 0.412, 'scale'), (0.33, 0.500, 0.368, 'scale'), (0.46, 0.440, 0.328, 'scale'), (0.60, 0.385, 0.288, 'scale'), (0.74, 0.340, 0.254, 'scale'), (0.88, 0.304, 0.226, 'scale'), (1.02, 0.280, 0.204, 'scale'), (1.16, 0.266, 0.188, 'scale'), (1.28, 0.256, 0.178, 'scale'),
              (1.38, 0.244, 0.168, 'scale'), (1.455, 0.214, 0.154), (1.505, 0.140, 0.128)], GOLD, 'scale', span=102, folds=0.040, waves=7, seed=6)
    at = np.array((0, 1.420, -0.205 * w.wide))
    if form != '_l':
        far = 0.330 if not form else 0.455
        rays = [blades(at, np.arange(0, 360, 45) + 22.5, 0.075 if not form else 0.130, far, 0.034, GOLD, 'brass', 0.016), blades(at, np.arange(0, 360, 45), 0.070, 0.190 if not form else 0.260, 0.022, WHITE, 'silk', 0.010), disc(at, 0.078, GOLD, 'brass', 0.014, 90)]
    else:
        hub = at - (0, 0.080, 0.110)
        rays = [blades(hub, np.arange(0, 360, 45) + 22.5, 0.200, 0.560, 0.032, GOLD, 'brass', 0.014, tall=2.2), ring(hub, 0.205, 0.0130, GOLD, strip='brass'), ring(hub, 0.300, 0.0052, light='ember'), lit(blades(hub, np.arange(0, 360, 45), 0.215, 0.330, 0.012, WHITE, tall=2.2), 'ember').bone('chest'), disc(at, 0.078, GOLD, 'brass', 0.014, 90)]
    heart = lit(sculpt(ball((0, 0, 0), (0.040, 0.040, 0.014)), 0.008, 50), 'ember').move(*(at - (0, 0, 0.012))).bone('chest')
    b, trims = w.shell(CREAM, 'tech', 1.05)
    sun = patch(b, (0, 1.225, 0.1), (0, 0.05, 1), 0.086, 'dawn', off=0.006, weight=trunk_w)
    seams = [lit(cord(b.p[[r[i] for r in b.rings[:8]]] + (0, 0, 0.004), 0.0042, '#ffffff', 3, False, trunk_w), 'ember') for i in (3, N - 3)] if form == '_l' else []
    dome = join(pauldron(GOLD, 'brass', w.trim, 1.24), on_shoulder(join(*[tongue((0.215, 1.475, -0.022 + 0.052 * k), (1, 0.10 - 0.1 * abs(k), 0.35 * k), 0.180 + 0.05 * bool(form), 0.030, (CREAM, GOLD, CREAM)[k + 1], 'brass', 0.18) for k in (-1, 0, 1)]), 0.4), *w.lames(CREAM, 'tech'))
    return w.done([*w.coat(WINE, 'rays', 0.50, legs='#8a7a62'), b, *trims, c, *rays, heart, sun, *seams, w.sides(dome), *w.belt(WINE, GOLD)], '#8a6a4a', GOLD, 'brass', knee=CREAM)

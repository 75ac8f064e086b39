"""The Oath of Sunrise: a cream cape like a bell, red at the hem where the night ends, the sun between the shoulders."""
from ._sets import *

CREAM, RED, GOLD = '#e6dcc6', '#a8402f', '#e09a3e'


def pieces(who='man'):
    w = Wearer(who)
    y = max(0.20, 0.24 + 0.7 * w.lower)
    c = bell([(y, 0.420, 0.330), (0.40, 0.372, 0.298), (0.60, 0.330, 0.262), (0.85, 0.292, 0.226), (1.08, 0.266, 0.198), (1.26, 0.258, 0.182), (1.38, 0.246, 0.170), (1.455, 0.214, 0.156), (1.505, 0.140, 0.130)], CREAM, 'weave')
    dawn = [cord(c.p[c.rings[k]] - (0, 0.004, 0.003), 0.0075, RED, 4, False, cape_w, flat=0.5, strip='wool') for k in (1, 2)]
    out = 0.026 if who == 'orc' else 0  # over bare shoulders like an ox's
    shoulders_ = w.over(mantle([(1.345, 0.292 + out, 0.170, 0.194, 'rays', '#ffffff'), (1.385, 0.286 + out, 0.164, 0.190), (1.44 + out, 0.262 + out, 0.146, 0.174), (1.492 + out, 0.212 + out, 0.116, 0.150), (1.530 + 0.5 * out, 0.120, 0.086, 0.116)], RED, 'wool'))
    vest, trims = w.shell(CREAM, 'leather')
    sun = [patch(c, (0, 1.180, -0.1), (0, 0.0, -1), 0.112, 'dawn', off=0.006, weight=cape_w), sculpt(ball((0, 1.470, 0.128), (0.030, 0.030, 0.012)), 0.006, 50, GOLD, strip='brass').bone('chest')]
    return w.done([*w.coat(RED, 'hem', 0.56, legs='#7a6c58'), vest, *trims, c, *dawn, shoulders_, *sun, *w.belt(RED, GOLD)], '#8a6a4a', GOLD, 'brass')

"""Black iron on an orc: embers in the seams, boar's tusks on the shoulder, a cloak that a fire has eaten."""
from ._classes import *

CLOAK = '#4f1418'


def pieces():
    metal = METALS['dark'][0]

    def back():
        c = cape([(0.560, 0.302, 0.276), (0.70, 0.288, 0.256), (0.90, 0.266, 0.226), (1.10, 0.254, 0.202), (1.28, 0.254, 0.186), (1.38, 0.250, 0.176), (1.455, 0.222, 0.160), (1.510, 0.146, 0.136)], CLOAK, 'folds', folds=0.022, seed=5)
        return [*armour('dark', BONE, 'L'), c, points(c, c.rings[0][::-1], 0.160, CLOAK, 1, 'folds', cape_w), patch(c, (0, 1.215, -0.1), (0, 0.05, -1), 0.140, 'crown', off=0.006, weight=cape_w), ruff('#2f2a2c', 0.036)]

    return orc(back, '#2a2226', 'thorns', 0.60, legs='#241f22', leather='#1b181b', fur='#2f2a2c', wraps='#2f2a2c', shoulder=metal, glove=lambda: guards(metal, BONE, False), boot=lambda: guards(metal, BONE))

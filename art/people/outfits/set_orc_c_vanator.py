"""The orc who hunts: bark and leaves on his shoulders, arrows of bone behind the right one, the stag on a deer's hide."""
from ._classes import *

MOSS, HIDE_ = '#5c4a2c', '#6d4e30'


def back():
    hide = cape(PELT[:-1] + [(1.500, 0.160, 0.138)], HIDE_, 'fur', span=88, folds=0.012)
    leaves = mantle([(1.300, 0.348, 0.196, 0.192), (1.36, 0.338, 0.186, 0.186), (1.43, 0.306, 0.160, 0.170), (1.492, 0.262, 0.134, 0.152), (1.540, 0.150, 0.098, 0.122)], MOSS, 'wool')
    tips = [points(leaves, leaves.rings[k], l, c, 2, 'wool') for k, l, c in ((0, 0.125, '#8a5a2a'), (1, 0.100, '#6d6a36'), (2, 0.080, '#7d4022'))]
    arrows = quiver('#4a3020', 8, ('#e6dcc4', '#5a6a34')).scale(1.12).turn(turn((1, 0, 0), -8) @ turn((0, 0, 1), 20)).move(-0.205, 1.455, -0.224).bone('chest')
    return [hide, leaves, *tips, ruff('#5d4a35', 0.036), arrows, patch(hide, (0.045, 1.060, -0.1), (0.05, 0, -1), 0.118, 'stag', off=0.006, weight=cape_w)]


def pieces():
    return orc(back, '#56573c', 'leaves', 0.60, legs='#43382a', fur='#6b563d', wraps='#6b563d', more=lambda: [at_belt(knife(long=0.24), 0.195, -0.030, out=1.16), at_belt(pouch(), 0.160, 0.070, 0.975, out=1.18)])

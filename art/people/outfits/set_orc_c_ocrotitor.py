"""The orc who shields: a white bear's skin with the rising sun, plates of bone laced with gold."""
from ._classes import *

WHITE, GOLD, WINE = '#ded4bd', '#d9a548', '#7d2422'


def back():
    skin = cape([(0.600, 0.292, 0.262), (0.70, 0.282, 0.250), (0.90, 0.262, 0.224), (1.10, 0.252, 0.200), (1.28, 0.252, 0.184), (1.38, 0.250, 0.174), (1.455, 0.222, 0.158), (1.510, 0.146, 0.134)], WHITE, 'fur', span=92, folds=0.014)
    rags = points(skin, skin.rings[0][::-1], 0.110, WHITE, 1, 'fur', cape_w)
    chest, laces = breast(BONE, GOLD, 'plain')
    return [skin, rags, ruff(WHITE, 0.050), chest, *laces, patch(skin, (0, 1.190, -0.1), (0, 0.03, -1), 0.150, 'dawn', off=0.006, weight=cape_w)]


def pieces():
    return orc(back, WINE, 'rays', 0.58, legs='#6b5f50', fur=WHITE, wraps='#8c8272', leather='#6b4a2c',
               boot=lambda: [plate('leg', [(0.90, 0.030), (1.02, 0.044), (1.13, 0.032)], (-62, 62), BONE, 'plain', 5, cup=0.010)])

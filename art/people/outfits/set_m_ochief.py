"""The ridge's chiefs: the clan's armour doubled, aurochs' horns, a red cloak taken from a captain."""
from items.shields import MIDDLE, h_horn
from ._flesh import *
from .set_orc import pieces as orc

RED, IRON_ = '#7e1f1a', '#5c6068'


def pieces():
    P = orc('#6f6254', '#2f2b2a', None)
    helm = h_horn().scale(1.08).move(MIDDLE).bone('head')
    c = cape([(0.420, 0.330, 0.290), (0.65, 0.296, 0.262), (0.90, 0.262, 0.232), (1.12, 0.250, 0.210), (1.30, 0.250, 0.196), (1.42, 0.240, 0.184), (1.500, 0.206, 0.164), (1.540, 0.146, 0.138)], RED, 'folds', folds=0.022, seed=8)
    rags = points(c, c.rings[0][::-1], 0.120, RED, 1, 'folds', cape_w)
    sign = patch(c, (0, 1.235, -0.1), (0, 0.05, -1), 0.142, 'hand', off=0.006, weight=cape_w)
    right = pauldron(IRON_, 'steel', '#3a2a20', 1.24).other_side()
    chest = plate('trunk', [(1.085, 0.026), (1.16, 0.032), (1.25, 0.036), (1.31, 0.034)], (-62, 62), IRON_, 'steel', 8, 0.010, 0.010)
    return {**P, 'p_head': join(P['p_head'], helm), 'p_armour': join(P['p_armour'], c, rags, sign, right, chest)}

"""The Night-walker who shields: moon-white cape, plates of old silver, a sun that never warmed him."""
from ._classes import *

PALE_, MAIL, WINE = '#c3c7d6', '#8d95ab', '#4a2038'


def pieces():
    c = cape([(0.400, 0.322, 0.290, 'rays', '#ffffff'), (0.45, 0.312, 0.280), (0.65, 0.284, 0.250), (0.90, 0.252, 0.216), (1.15, 0.232, 0.186), (1.30, 0.228, 0.172), (1.40, 0.218, 0.162), (1.465, 0.180, 0.148), (1.505, 0.130, 0.124)], PALE_, 'folds', folds=0.020, seed=4)
    sun = patch(c, (0, 1.250, -0.1), (0, 0.05, -1), 0.140, 'dawn', off=0.005, weight=cape_w)
    plates = join(pauldron(MAIL, trim=SILVER, k=1.14), *[plate('arm', [(t, e), (t + 0.10, e + 0.004), (t + 0.19, e + 0.008)], (-105, 105), MAIL, 'steel', 7, cup=0.010) for t, e in ((0.44, 0.026), (0.29, 0.030))]).both()
    gorget = mantle([(1.420, 0.180, 0.134, 0.150), (1.462, 0.150, 0.116, 0.134), (1.505, 0.104, 0.090, 0.106), (1.535, 0.088, 0.080, 0.096)], MAIL, 'steel', n=20)
    chest, edges = breast(MAIL, SILVER)
    return night('#3a3450', 'rays', None, [c, sun, plates, gorget, chest, *edges], plume=False, legs='#34304a', leather='#2a2636', collar=PALE_,
                 boot=[plate('leg', [(1.10, 0.034), (1.30, 0.028), (1.60, 0.023), (1.88, 0.025)], (-80, 80), MAIL, 'steel', 7, cup=0.006)])

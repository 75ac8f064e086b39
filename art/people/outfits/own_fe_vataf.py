"""The Călușari's leader: he swore them in, and he alone may let them go. Grey, a fir twig on his hat, the oath's red cloth over his shoulder."""
from ._folk import *
from .set_fe_calusar import hat

OVER = 'set_fe_calusar'
HAIR = '#8d877c'


def pieces():
    twig = [leaf((-0.070 + 0.004 * k, 1.775 + 0.020 * k, 0.040), ((-1) ** k * 0.8, 0.9, 0.1), 0.075 - 0.006 * k, 0.010, ('#3d6b45', '#2f5638')[k % 2], (0, 0, 1)) for k in range(7)]
    sling = [(0.205, 1.475, -0.02), (0.120, 1.42, 0.16), (-0.010, 1.28, 0.20), (-0.140, 1.08, 0.17), (-0.190, 0.99, -0.01), (-0.130, 1.10, -0.20), (0.010, 1.30, -0.22), (0.130, 1.43, -0.17)]
    cloth = cord(sling, 0.046, '#8f1f1c', 4, True, trunk_w, flat=0.34, strip='folds')
    ends = [cord([(-0.195, 0.985, 0.03), (-0.235, 0.86, 0.05 + 0.03 * s), (-0.245, 0.70 + 0.04 * s, 0.06 + 0.05 * s)], 0.040, '#8f1f1c', 4, False, skirt_w, flat=0.25, strip='folds') for s in (0, 1)]
    return {
        'p_head': join(face('man', skin='#b07a58', brow=HAIR, age=0.8, iris='#4f6f88', hook=0.003), cropped(HAIR, 200, 1.70), moustache(HAIR, 1.5, 0.0115), beard(HAIR, 0.05, 170), hat(), join(*twig).bone('head')),
        'p_more': join(cloth, *ends),
    }

"""The Night-walker who reads stars: a robe to the ground, two bands of stars down his back, the moon between them."""
from ._classes import *

DUSK, DEEP = '#2c2f56', '#1b1d38'


def pieces():
    bands = stole('#6f74a6', [(0.330, -0.315, 1.35), (0.385, -0.300, 1.32), (0.60, -0.258, 1.22), (0.85, -0.214, 1.10), (1.05, -0.184, 1.0), (1.25, -0.172, 1.0), (1.40, -0.158, 1.0), (1.485, -0.118, 0.95)])
    return night(DUSK, 'stars', 'moon', [bands], long=0.235, plume=False, legs=DEEP, collar=DEEP, leather='#221f38')

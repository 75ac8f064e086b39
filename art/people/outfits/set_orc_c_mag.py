"""The orc who reads stars: a night-blue kilt to the shins, a stole over bare skin, ribs of some beast fanned behind his neck."""
from ._classes import *

BLUE, DEEP = '#37406a', '#272e4e'


def back():
    cloth = cape([(0.420, 0.270, 0.255, 'stars', '#ffffff'), (0.47, 0.262, 0.248), (0.72, 0.246, 0.226), (1.00, 0.236, 0.200), (1.20, 0.238, 0.184), (1.36, 0.240, 0.170), (1.455, 0.217, 0.154), (1.510, 0.142, 0.130)], BLUE, 'folds', span=84, folds=0.016)
    ribs = [sculpt(strand([(np.sin(a) * 0.12, 1.47, -0.17), (np.sin(a) * 0.23, 1.535 + 0.055 * np.cos(a), -0.215), (np.sin(a) * 0.33, 1.560 + 0.098 * np.cos(a), -0.19)], [0.016, 0.013, 0.002]), 0.007, 44, BONE).bone('chest') for a in np.radians((-78, -48, -18, 18, 48, 78))]
    chain = [sculpt(ball((np.sin(a) * 0.112, 1.440 - 0.062 * np.cos(a), -0.016 + np.cos(a) * 0.142), 0.0125), 0.007, 24, c).bone('chest') for a, c in zip(np.radians(np.linspace(-66, 66, 9)), [BONE, '#4a5a9a'] * 5)]
    return [cloth, ruff('#4a4450'), *ribs, *chain, patch(cloth, (0, 1.200, -0.1), (0, 0.03, -1), 0.134, 'moon', off=0.006, weight=cape_w)]


def pieces():
    return orc(back, BLUE, 'stars', 0.40, legs=DEEP, wraps=DEEP, fur='#4a4450', more=lambda: [at_belt(pouch('#5c2a1f'), 0.190, 0.000, 0.965, out=1.14)])

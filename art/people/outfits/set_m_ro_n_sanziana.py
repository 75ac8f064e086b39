"""Sânziana, keeper of the glade: barefoot, twenty, Vâlcea's pleated skirt, a wreath of yellow bedstraw and a sheaf of it on her back."""
from lib.people.body import bare_foot
from ._folk import *

SKIN, HAIR, GOLD = '#d3a283', '#b98440', ('#e8c23c', '#f0d66a', '#d9a52e')


def pieces():
    figure(trunk=0.90, waist=0.80, hips=1.06, bust=0.026, limbs=0.82, shoulder=0.032)
    hang = pleats(0.030, 0.24, 1.0, 9, 3)
    skirt = skirt_rows(0.260, 1.10, 'leaves')
    dress = blouse(skirt, '#e0d6bd', hang, sleeves='wide', arm='leaves')
    red = aprons(skirt, ['#a8342a', '#a8342a', '#c98a2e'], ((-70, 70), (110, 250)), 0.38, hang, 'folds', 11)
    sash = tube('trunk', [(0.995, 0.026, 'hem'), (1.060, 0.018)], '#ffffff', 'hem')
    r = np.random.RandomState(5)
    sheaf = []
    for i in range(22):
        a = np.array((r.uniform(-0.03, 0.03), 1.10, -0.185))
        b = np.array((r.uniform(-0.30, 0.30), 1.66 + 0.16 * r.rand(), -0.245 - 0.06 * r.rand()))
        sheaf += [cord([a, (a + b) / 2 + (0, 0.03, -0.02), b], 0.0042, '#7d8f3c', 3, False), *[sculpt(ball(b + (0.012 * np.sin(3 * k + i), -0.030 * k, 0.012 * np.cos(3 * k + i)), 0.0125 + 0.004 * k), 0.009, 14, GOLD[(i + k) % 3], strip='fleece') for k in range(3)]]
    tie = cord([(0.055 * np.sin(a), 1.225, -0.195 + 0.036 * np.cos(a)) for a in 2 * np.pi * np.arange(8) / 8], 0.013, RED, 4)
    out = {
        'p_head': join(face('girl', skin=SKIN, brow='#8a5f2c', iris='#5f8a4a'), sculpt(combed(np.array((0, 1.66, -0.13)), 15, 0.004, 0.009, 0.008), 0.005, 420, HAIR, strip='hair').bone('head'), plait(HAIR, (0.0, 1.63, -0.115), 0.55), wreath(GOLD, 0.0135, n=21)),
        'p_armour': join(dress, *red, sash, join(*sheaf, tie).bone('chest'), arm_basket(*[(0.05 * np.sin(k), 0.05 * np.cos(k), 0.036, GOLD[k % 3]) for k in range(6)])),
        'p_gloves': hand(SKIN, swell=-0.0018).both(),
        'p_boots': bare_foot(SKIN, 360).both(),
    }
    figure()
    return out


"""Ilie the Solomonar: red beard, pale eyes, a shepherd's coat in rags; a book on a strap, birch reins for the dragon he rides."""
from ._folk import *

SKIN, BEARD, COAT = '#bf8f72', '#a3482a', '#a89f8c'


def pieces():
    under = shirt('#b5aa92', 0.66)
    front = lambda k: (0, N - 1, 1, N - 2) if k < 6 else (0, N - 1)
    coat = top([(0.330, (0.100, 0.090, 0.108)), (0.45, (0.086, 0.079, 0.092)), (0.60, (0.068, 0.065, 0.073)), (0.74, (0.051, 0.052, 0.056)), (0.85, (0.039, 0.041, 0.043)), (0.94, 0.029), (1.02, 0.022), (1.10, 0.021), (1.18, 0.024), (1.27, 0.024)],
               shoulder=(0.024, 0.024, 0.018), sleeve=[(0.05, 0.024), (0.30, 0.028), (0.70, 0.032), (1.05, 0.036), (1.40, (0.044, 0.052)), (1.60, (0.048, 0.060))], colour=COAT, strip='wool', gap=front, fold=pleats(0.022, 0.33, 1.0, 5, 9))
    coat.wash('#5f574a', 0.7 * smooth(0.62 - coat.p[:, 1], 0, 0.3))
    rags = [points(coat, coat.rings[0][3 : N - 2][::-1], 0.150, '#6d6557', 1, 'wool', skirt_w, False), points(coat, coat.rings[2][3 : N - 2][::-1], 0.100, '#8a8270', 3, 'wool', skirt_w, False)]
    cloud = patch(coat, (0, 1.295, -0.1), (0, 0.03, -1), 0.098, 'cloud', off=0.006, weight=trunk_w)
    c = np.array((-0.110, 1.010, -0.215))
    book = join(sculpt(box(c, (0.105, 0.135, 0.034), 0.006, turn((0, 0, 1), 12)), 0.014, 60, '#5a2a22', strip='leather'), sculpt(box(c + (0.008, 0, 0), (0.104, 0.124, 0.026), 0.003, turn((0, 0, 1), 12)), 0.014, 40, '#e3d5b2', strip='linen'), patch(sculpt(box(c, (0.105, 0.135, 0.036), 0.006, turn((0, 0, 1), 12)), 0.016, 40), c, (0, 0, -1), 0.072, 'star', off=0.003)).bone('pelvis')
    belt = strap(join(under, coat), BALDRIC, '#4a3020', 0.015, off=0.012)
    reins = []
    for k in range(4):  # birch bark, plaited; its loops stand out over the shoulder
        r = 0.150 + 0.034 * k
        reins.append(cord([(0.205 + 0.10 * np.cos(a) * r / 0.2, 1.500 + r * np.sin(a), -0.130 + r * 0.75 * np.cos(a) - 0.02 * k) for a in 2 * np.pi * np.arange(14) / 14], 0.0105, ('#e3dac6', '#b9a98c')[k % 2], 4, flat=0.5, strip='leather'))
    ice = [sculpt(ball(p, 0.018), 0.010, 18, '#cfe2ee', strip='steel') for p in ((0.15, 0.93, 0.13), (0.185, 0.915, 0.10), (0.17, 0.955, 0.12))]
    hat = turned([(1.722, 0.172, 0.182), (1.730, 0.170, 0.180), (1.738, 0.106, 0.124), (1.775, 0.094, 0.110, 0, 'leather', '#5a3a26'), (1.840, 0.072, 0.084, 0.014), (1.900, 0.044, 0.050, 0.050), (1.925, 0.022, 0.024, 0.086)], '#57503f', 'wool', 18, wave=lambda a, w: (0.026 * np.cos(3 * a) - 0.012) * smooth(w, 0.11, 0.17))
    P = {
        'p_head': join(face('elder', skin=SKIN, iris='#b5cfd9', brow='#a3482a', hook=0.004), cropped(BEARD, 200, 1.715), beard(BEARD, 0.235, 300, 0.95, 0.014), moustache(BEARD, 1.2, 0.010), hat),
        'p_armour': join(under, coat, *rags, cloud, book, belt, weigh(join(*reins), trunk_w), join(*ice).bone('pelvis'), trousers('#8a8270')),
        'p_gloves': join(hand(SKIN), tube('arm', [(1.55, 0.016), (1.90, 0.012)], '#6d6557', 'wound')).both(),
        'p_boots': peasant_shoes(),
    }
    shape(P, '555525', hump=0.02)
    P['p_armour'] = join(P['p_armour'], stick())
    return P

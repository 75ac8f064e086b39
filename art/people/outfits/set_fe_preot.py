"""The village's priest: black to his shoes, a golden stole with crosses, a tall cap, and a beard that has christened everybody."""
from ._folk import *

CLOTH, GOLD, WINE, SKIN, BEARD = '#17161a', '#c79a3c', '#7a1f24', '#bd8a6c', '#c9c5bb'


def stole():
    """Round his neck and down in front, sewn together; it ends in a fringe."""
    rows = [(0.30, (0.100, 0.105, 0.098), 'hem', '#ffffff'), (0.36, (0.096, 0.101, 0.094), 'silk', GOLD), (0.60, (0.078, 0.082, 0.076), 'silk', GOLD), (0.85, (0.052, 0.056, 0.050), 'silk', GOLD), (1.00, 0.034, 'silk', GOLD), (1.12, 0.030, 'silk', GOLD), (1.27, 0.034, 'silk', GOLD)]
    return plate('trunk', rows, (-17, 17), GOLD, 'silk', 5, 0.005)


def cross(at, tall, colour, weight):
    x, y, z = at
    return weigh(join(cord([(x, y - tall * 0.62, z), (x, y + tall * 0.38, z)], tall * 0.09, colour, 4, False, strip='brass'), cord([(x - tall * 0.30, y + tall * 0.08, z), (x + tall * 0.30, y + tall * 0.08, z)], tall * 0.09, colour, 4, False, strip='brass')), weight)


def pieces():
    hang = pleats(0.022, 0.16, 0.98, 6, 5)
    robe = top([(0.130, (0.104, 0.100, 0.114)), (0.225, (0.097, 0.093, 0.107)), (0.40, (0.082, 0.080, 0.090)), (0.55, (0.068, 0.066, 0.074)), (0.70, (0.053, 0.053, 0.059)), (0.82, (0.040, 0.042, 0.046)), (0.92, 0.028), (1.00, 0.018), (1.06, 0.015), (1.12, 0.016), (1.19, 0.020), (1.27, 0.020)],
               shoulder=(0.020, 0.018, 0.014), sleeve=[(0.05, 0.020), (0.30, 0.024), (0.60, 0.028), (0.90, 0.034), (1.15, (0.042, 0.048)), (1.38, (0.054, 0.066)), (1.62, (0.064, 0.084)), (1.70, (0.066, 0.088), 'silk', WINE)], collar=[(0.012, 0.0), (0.030, 0.02)], colour=CLOTH, strip='folds', fold=hang, cuff=0.010)
    front = lambda y: trunk_ring(y, 0.052, n=360)[0]
    neck = [cord([(s * 0.068, 1.535, -0.030), (s * 0.092, 1.500, 0.045), (s * 0.075, 1.400, 0.128), (s * 0.040, 1.255, 0.152)], 0.034, GOLD, 4, False, trunk_w, flat=0.25, strip='silk') for s in (1, -1)]
    signs = [cross(tuple(front(y) + (0, 0, 0.012 + 0.03 * max(0, 0.9 - y))), 0.075, WINE, skirt_w if y < 0.97 else trunk_w) for y in (0.46, 0.66, 0.86)]
    cap = turned([(1.722, 0.088, 0.103), (1.735, 0.090, 0.105), (1.800, 0.090, 0.105), (1.872, 0.096, 0.111), (1.882, 0.060, 0.070), (1.884, 0.004, 0.004)], CLOTH, 'silk', 20)
    return {
        'p_head': join(face('elder', skin=SKIN, age=0.9, iris='#5b4a34', hook=0.003, brow=BEARD), cropped(BEARD, 200, 1.70), beard(BEARD, 0.215, 280, 0.95, 0.014), moustache(BEARD, 1.3, 0.011), cap),
        'p_armour': join(robe, stole(), *neck, cross((0, 1.205, 0.178), 0.10, GOLD, trunk_w), *signs, bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, -0.006), (0.5, 0.0), (0.9, 0.006), (1.2, 0.008), (1.6, 0.010), (1.92, 0.011)], CLOTH, 'folds')),
        'p_gloves': hand(SKIN).both(),
        'p_boots': join(shoe('#141214', point=0.5, tip=0.006, height=0.12)).both(),
    }

"""The ruins' old garrison: bones in what rust has left of their mail, the crown they swore to on a rag of cloak."""
from ._flesh import *

RUST, CLOAK = '#7a5440', '#4a2327'


def pieces():
    skull, trunk, legs = skeleton()
    cap_ = common(0.004, ball((0, 1.708, -0.012), (0.088, 0.100, 0.106)), plane((0, 1.688, 0), (0, -1, 0.16)))
    helm = join(sculpt(cap_, 0.007, 170, RUST, strip='leather'), sculpt(box((0, 1.690, 0.096), (0.008, 0.036, 0.005), 0.003), 0.006, 30, RUST, strip='leather'), cord([(np.sin(a) * 0.091, 1.692 + 0.016 * np.cos(a), -0.012 + np.cos(a) * 0.108) for a in 2 * np.pi * np.arange(16) / 16], 0.008, '#5c4030', 4, strip='leather')).bone('head')
    c = cape([(0.800, 0.180, 0.190), (0.95, 0.190, 0.182), (1.15, 0.196, 0.168), (1.30, 0.200, 0.156), (1.40, 0.196, 0.148), (1.470, 0.170, 0.134)], CLOAK, 'folds', span=80, folds=0.020, seed=4)
    rags = points(c, c.rings[0][::-1], 0.170, CLOAK, 2, 'folds', cape_w)
    crown = patch(c, (0, 1.225, -0.1), (0, 0.05, -1), 0.108, 'crown', off=0.005, weight=cape_w)
    shoulder_ = pauldron(RUST, 'leather', '#5c4030', 0.96)
    belt = tube('trunk', [(0.985, 0.004), (1.030, 0.002)], '#4a3424', 'leather', thick=0.008)
    flaps = [plate('trunk', [(0.720, (0.020, 0.022, 0.024)), (0.85, (0.012, 0.014, 0.016)), (0.99, 0.004)], s, '#5d4632', 'leather', 3, 0.006) for s in ((-26, 8), (20, 52), (150, 196), (300, 330))]
    fist = [bone(in_hand(0.02, -0.06, z * 0.6), in_hand(0.030, 0.010, z), 0.0085, 'hand_L', tris=18) for z in (0.030, 0.010, -0.010, -0.029)] + [bone(in_hand(0.030, 0.018, z), in_hand(-0.014, 0.034, z), 0.0080, 'fingers_L', tris=18) for z in (0.030, 0.010, -0.010, -0.029)] \
        + [bone(in_hand(-0.020, 0.030, z), in_hand(-0.022, -0.002, z), 0.0074, 'tips_L', tris=16) for z in (0.030, 0.010, -0.010, -0.029)] + [bone(in_hand(0.004, -0.036, 0.034), in_hand(-0.028, 0.010, 0.032), 0.0088, 'thumb_L', tris=18)]
    foot = [bone(np.add(L['ankle'], (x * 0.4, -0.030, -0.030)), np.add(L['ball'], (x, 0, 0)), 0.012, 'foot_L', tris=20) for x in (-0.030, -0.008, 0.014, 0.034)] + [bone(np.add(L['ball'], (x, 0, 0.004)), np.add(L['ball'], (x * 1.1, -0.008, 0.062)), 0.0095, 'toe_L', tris=18) for x in (-0.030, -0.008, 0.014, 0.034)]
    return {
        'p_head': join(skull, helm),
        'p_armour': join(trunk, c, rags, crown, shoulder_, belt, *flaps),
        'p_gloves': join(*fist).both(),
        'p_boots': join(legs, join(*foot).both()),
    }

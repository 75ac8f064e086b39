"""The wood's little thieves: all ears and nose, a sack of other people's tools on the back. The smith's sign is still on it."""
from ._flesh import *

SKIN, RAGS, SACK, ROPE = '#8a8c46', '#5d4a35', '#a28a60', '#5c4630'


def pieces():
    figure(trunk=0.92, limbs=0.86, belly=0.028)
    tunic = top([(0.740, (0.040, 0.044, 0.046)), (0.82, (0.034, 0.036, 0.038)), (0.92, 0.023), (1.01, 0.014), (1.09, 0.012), (1.17, 0.014), (1.26, 0.014)], shoulder=(0.014, 0.012, 0.010), colour=RAGS, strip='wool', fold=pleats(0.014, 0.74, 1.0, 5, 3),
                sleeve=[(0.05, 0.015), (0.28, 0.022), (0.46, 0.026)])
    hems = [points(tunic, tunic.rings[0][::-1], 0.085, RAGS, 2, 'wool', skirt_w)]
    arms = tube('arm', [(0.34, 0.002), (0.60, 0.0), (0.95, 0.0), (1.30, 0.002), (1.70, 0.0), (1.95, 0.0)], SKIN, 'skin', ends=(False, False)).both()
    f = blend(0.03, ball((0, 1.230, -0.235), (0.150, 0.165, 0.105)), ball((0.050, 1.110, -0.215), (0.110, 0.080, 0.085)), limb((0.0, 1.36, -0.20), (0.02, 1.455, -0.175), 0.060, 0.034))
    sack = sculpt(f, 0.012, 300, SACK, strip='linen')
    sign = patch(sack, (0, 1.215, -0.2), (0, 0.05, -1), 0.090, 'anvil', off=0.005)
    loot = [join(bars([(-0.10, oval(0.011, 0.011, 5)), (0.19, oval(0.010, 0.010, 5))], '#8a6238', 'hair'), sculpt(box((0, 0.19, 0), (0.052, 0.021, 0.021), 0.005), 0.009, 40, IRON, strip='steel')).turn(turn((0, 0, 1), -16)).move(0.045, 1.46, -0.185),
            sculpt(strand([(-0.030, 1.40, -0.19), (-0.070, 1.54, -0.20), (-0.060, 1.62, -0.20), (-0.110, 1.67, -0.20)], [0.011, 0.010, 0.010, 0.006]), 0.007, 50, '#5c6068', strip='steel')]
    cords = [strap(tunic, [(s * 0.085, 1.20, 0.24), (s * 0.100, 1.38, 0.22), (s * 0.095, 1.60, -0.02), (s * 0.080, 1.44, -0.22)], ROPE, 0.013, closed=False) for s in (1, -1)]
    belt = cord(trunk_ring(0.985, 0.026), 0.011, ROPE, 4, weight=trunk_w, strip='hair')
    out = {
        'p_head': join(goblin_face(SKIN), sculpt(blend(0.004, *[strand([(x, 1.785, 0.0), (x * 1.6, 1.840, -0.02), (x * 3.2, 1.862, -0.05)], [0.010, 0.008, 0.001]) for x in (-0.022, 0.0, 0.022)]), 0.005, 70, '#3a2a1a', strip='hair').bone('head')),
        'p_armour': join(tunic, *hems, arms, join(sack, sign, *loot).bone('chest'), *cords, belt, at_belt(knife(), -0.165, 0.030, 0.980), bare_legs(SKIN)),
        'p_gloves': hand(SKIN, swell=0.001).both(),
        'p_boots': bare_foot(SKIN, 360).both(),
    }
    figure()
    return out

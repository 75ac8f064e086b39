"""Blackbeard's men: a ragged hood, a kerchief over the mouth, stolen leather, two knives on the back of the belt."""
from lib.people.wear import *

HOOD, COAT, SHIRT, WOOL, RED, STRAPS = '#3d3a30', '#5b4330', '#8c7f66', '#3b342c', '#84241d', '#2c211a'


def pieces():
    hang = pleats(0.012, 0.66, 1.0, 5, 2)
    shirt = top(
        [(0.760, (0.026, 0.032, 0.032), 'drape'), (0.83, (0.024, 0.028, 0.028), 'drape'), (0.92, 0.014, 'drape'), (1.00, 0.008), (1.07, 0.007), (1.14, 0.010), (1.21, 0.013), (1.27, 0.011)],
        shoulder=(0.011, 0.010, 0.008), sleeve=[(0.05, 0.013), (0.24, 0.017, 'drape'), (0.48, 0.021, 'drape'), (0.72, 0.021, 'drape'), (0.90, 0.020, 'drape'), (1.05, 0.022, 'drape'), (1.25, 0.022, 'drape'), (1.42, 0.015), (1.62, 0.010)],
        colour=SHIRT, fold=hang, sleeve_fold=crumple(0.009, 1.05, 0.4, seed=6))
    jack = top([(0.690, (0.044, 0.048, 0.050)), (0.78, (0.037, 0.041, 0.042)), (0.88, (0.029, 0.032, 0.032)), (0.97, 0.021), (1.05, 0.018), (1.13, 0.020), (1.20, 0.024), (1.275, 0.024)], shoulder=(0.022, 0.019, 0.015), colour=COAT, strip='leather', fold=hang, hem=0.008)
    rags = points(jack, jack.rings[0][::-1], 0.060, COAT, 2, 'leather', skirt_w)
    cowl = mantle([(1.270, 0.318, 0.168, 0.164), (1.33, 0.312, 0.168, 0.162), (1.41, 0.294, 0.152, 0.156), (1.486, 0.246, 0.122, 0.140), (1.530, 0.140, 0.090, 0.112), (1.548, 0.086, 0.072, 0.092)], HOOD, 'wool', fold=lambda a, y: 0.010 * np.sin(6 * a + 2) * smooth(1.45 - y, 0, 0.16))
    torn = points(cowl, cowl.rings[0], 0.100, HOOD, 3, 'wool')
    sign = patch(cowl, (0, 1.372, -0.1), (0, 0.10, -1), 0.086, 'knives', off=0.012, weight=mantle_w)
    sash = tube('trunk', [(0.985, 0.030), (1.060, 0.025)], RED, 'wool', thick=0.007)
    blade = lambda s: knife(STRAPS, BONE, 0.20).turn(turn((0, 0, 1), 118 * s)).move(0.060 * s, 0.985, -0.150 - 0.010 * (s > 0)).bone('pelvis')
    skin = mirror(skin_solid(1.0))
    mask = sculpt(common(0.003, grow(skin, 0.007), plane((0, 1.632, 0.08), (0, 1, -0.15)), plane((0, 1.510, 0), (0, -1, 0)), plane((0, 0, -0.01), (0, 0, -1))), 0.005, 200, RED, strip='wool').bone('head')
    legs = bottom([(0.98, 0.0), (0.91, -0.002), (0.87, -0.004)], [(0.20, -0.006), (0.46, 0.004), (0.60, 0.013), (0.74, 0.017), (0.87, 0.018), (0.98, 0.018), (1.09, 0.019), (1.2, 0.010)], WOOL, 'wool', fold=crumple(0.010, 0.98, 0.25))
    wrap = [tube('leg', [(1.10, 0.020), (1.30, 0.017), (1.60, 0.014), (1.97, 0.014)], '#7d6d52', 'wound', ends=(True, False)), *[cord(leg_ring(t, 0.022, 12), 0.008, STRAPS, 3, weight=lambda p, t=t: leg_w(t, 'L', p)) for t in (1.18, 1.45, 1.72)]]
    return {
        'p_head': join(head('#b27e5c', brow='#2a1c14', iris='#5a4a34', man=1.1, tris=760, stubble=0.9), mask, hood(HOOD, 'wool', peak=0.165)),
        'p_armour': join(shirt, jack, rags, cowl, torn, sign, sash, blade(1), blade(-1), at_belt(pouch(), 0.160, 0.060, 0.955), legs),
        'p_gloves': join(hand('#b27e5c'), tube('arm', [(1.42, 0.021), (1.60, 0.018), (1.90, 0.013)], STRAPS, 'leather', thick=0.006)).both(),
        'p_boots': join(*wrap, shoe('#4a3020', point=0.6, tip=0.012)).both(),
    }

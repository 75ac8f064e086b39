"""Robbers of the west valley: a ragged hood, a kerchief over the mouth, two knives on the belt, and your rug over the shoulders."""
from lib.people.wear import *

HOOD, COAT, SHIRT, WOOL, RED, STRAPS = '#3d3a30', '#5b4330', '#a08f70', '#3b342c', '#84241d', '#2c211a'


def rug(at=(0, 1.520, -0.232), long=0.50, r=0.088, tilt=9):
    """A rolled rug with its pattern outside, tied with rope; its fringes hang from both ends."""
    s, X = Sheet(), [-1.0, -0.80, -0.74, -0.42, -0.36, 0.0, 0.36, 0.42, 0.74, 0.80, 1.0]
    look = ['hem', 'wool', 'weave', 'wool', 'weave', 'weave', 'wool', 'weave', 'wool', 'hem']
    a = 2 * np.pi * np.arange(14) / 14
    rings = [s.ring(np.column_stack([np.full(14, x * long), np.cos(a) * r * (1 + 0.05 * np.sin(7 * x)), -np.sin(a) * r]), {'chest': 1.0}) for x in X]
    for k, n in enumerate(look):
        s.band(rings[k + 1], rings[k], '#cbb99c' if n != 'wool' else RED, n, k)
    out = [s.mesh(0)]
    for q in (1, -1):
        t = np.linspace(0, 4 * np.pi, 22)
        out += [bars([(-0.004, oval(r * 0.95, r * 0.95, 14)), (0.004, oval(r * 0.90, r * 0.90, 14))], '#6d2420', 'wool').turn(turn((0, 0, 1), 90)).move(q * long, 0, 0),
                cord([(q * (long + 0.006), np.cos(v) * r * (1 - v / 15), np.sin(v) * r * (1 - v / 15)) for v in t], 0.0085, '#c9b48c', 3, False)]
        for i, v in enumerate(np.linspace(0, 2 * np.pi, 11)[:-1]):
            p = np.array((q * long, np.cos(v) * r * 0.92, np.sin(v) * r * 0.92))
            out.append(Mesh([p + (0, 0.010, 0.010), p - (0, 0.010, 0.010), p + (q * 0.050, -0.045, -0.008), p + (q * 0.050, -0.030, 0.008)], [(0, 1, 2, 3)], colour='#d9ccb0' if i % 2 else '#b3211c'))
        out.append(cord([(q * long * 0.57, np.cos(v) * (r + 0.006), np.sin(v) * (r + 0.006)) for v in a], 0.0095, '#a08758', 4, strip='hair'))
    return join(*out).turn(turn((0, 0, 1), tilt)).move(at).bone('chest')


def pieces():
    hang = pleats(0.012, 0.66, 1.0, 5, 2)
    shirt = top(
        [(0.760, (0.026, 0.032, 0.032), 'drape'), (0.83, (0.024, 0.028, 0.028), 'drape'), (0.92, 0.014, 'drape'), (1.00, 0.008), (1.07, 0.007), (1.14, 0.010), (1.21, 0.013), (1.27, 0.011)],
        shoulder=(0.011, 0.010, 0.008), sleeve=[(0.05, 0.013), (0.24, 0.017, 'drape'), (0.48, 0.021, 'drape'), (0.72, 0.021, 'drape'), (0.90, 0.020, 'drape'), (1.05, 0.022, 'drape'), (1.25, 0.022, 'drape'), (1.42, 0.015), (1.62, 0.010)],
        colour=SHIRT, fold=hang, sleeve_fold=crumple(0.009, 1.05, 0.4, seed=6))
    jack = top([(0.690, (0.044, 0.048, 0.050)), (0.78, (0.037, 0.041, 0.042)), (0.88, (0.029, 0.032, 0.032)), (0.97, 0.021), (1.05, 0.018), (1.13, 0.020), (1.20, 0.024), (1.275, 0.024)], shoulder=(0.022, 0.019, 0.015), colour=COAT, strip='leather', fold=hang, hem=0.008)
    rags = points(jack, jack.rings[0][::-1], 0.085, COAT, 2, 'leather', skirt_w)
    holes = [cord(jack.p[h], 0.009, STRAPS, 4, weight=trunk_w, strip='leather') for h in jack.holes.values()]
    sign = patch(jack, (0, 1.245, -0.1), (0, 0.02, -1), 0.092, 'knives', off=0.006, weight=trunk_w)
    sash = tube('trunk', [(0.985, 0.030), (1.060, 0.025)], RED, 'wool', thick=0.007)
    blade = lambda s: knife(STRAPS, BONE, 0.20).turn(turn((0, 0, 1), 118 * s)).move(0.060 * s, 0.985, -0.150 - 0.010 * (s > 0)).bone('pelvis')
    ropes = [strap(jack, [(s * 0.085, 1.045, 0.24), (s * 0.085, 1.22, 0.24), (s * 0.115, 1.38, 0.22), (s * 0.130, 1.60, -0.02), (s * 0.150, 1.50, -0.16)], '#a08758', 0.012, closed=False, off=0.010) for s in (1, -1)]
    skin = mirror(skin_solid(1.0))
    mask = sculpt(common(0.003, grow(skin, 0.007), plane((0, 1.632, 0.08), (0, 1, -0.15)), plane((0, 1.510, 0), (0, -1, 0)), plane((0, 0, -0.01), (0, 0, -1))), 0.005, 200, RED, strip='wool').bone('head')
    legs = bottom([(0.98, 0.0), (0.91, -0.002), (0.87, -0.004)], [(0.20, -0.006), (0.46, 0.004), (0.60, 0.013), (0.74, 0.017), (0.87, 0.018), (0.98, 0.018), (1.09, 0.019), (1.2, 0.010)], WOOL, 'wool', fold=crumple(0.010, 0.98, 0.25))
    wrap = [tube('leg', [(1.10, 0.020), (1.30, 0.017), (1.60, 0.014), (1.97, 0.014)], '#7d6d52', 'wound', ends=(True, False)), *[cord(leg_ring(t, 0.022, 12), 0.008, STRAPS, 3, weight=lambda p, t=t: leg_w(t, 'L', p)) for t in (1.18, 1.45, 1.72)]]
    P = {
        'p_head': join(head('#b27e5c', brow='#2a1c14', iris='#5a4a34', man=1.1, tris=760, stubble=0.9), mask, hood(HOOD, 'wool', peak=0.150)),
        'p_armour': join(shirt, jack, rags, *holes, sign, sash, blade(1), blade(-1), at_belt(pouch(), 0.160, 0.060, 0.955), legs, *ropes),
        'p_gloves': join(hand('#b27e5c'), tube('arm', [(1.42, 0.021), (1.60, 0.018), (1.90, 0.013)], STRAPS, 'leather', thick=0.006)).both(),
        'p_boots': join(*wrap, shoe('#4a3020', point=0.6, tip=0.012)).both(),
    }
    shape(P, '555515')
    P['p_armour'] = join(P['p_armour'], rug())
    return P

"""Barbă-Neagră: a barrel of a man under a whole wolf, his beard down to the belt and a ring tied into it for every village."""
from beasts import wolf
from lib.people.wear import *

COAT, PELT, BEARD, RED, GOLD, SKIN = '#3a2b24', '#6a5f54', '#15110f', '#8e211b', '#dca844', '#b07a58'


def wolf_hood():
    """The wolf's own head over his: its upper jaw above his brow, its ears still up."""
    k, at = 1.62, np.array((0, 1.800, 0.000))
    face_ = lambda p: wolf.face()((p - at) / k @ turn((1, 0, 0), 10) + (0, 0.835, 0.545)) * k
    inside = ball((0, 1.705, -0.010), (0.086, 0.104, 0.112))
    f = blend(0.03, common(0.006, face_, plane((0, 1.716, 0), (0, -1, 0))), ball((0, 1.790, -0.060), (0.112, 0.085, 0.080)), strand([(0, 1.76, -0.070), (0, 1.62, -0.105), (0, 1.500, -0.135)], [0.106, 0.122, 0.168], ((0, 0, 1), 0.62)))
    f = grow(f, lambda p: 0.008 * np.abs(np.sin(34 * p[:, 0] + 6 * np.sin(30 * p[:, 1]))) * smooth(-p[:, 2], 0.02, 0.06))
    f = carve(0.006, f, inside, ball((0, 1.640, 0.090), (0.084, 0.098, 0.100)), limb((0, 1.60, -0.02), (0, 1.45, -0.03), 0.085, 0.11))
    m = sculpt(f, 0.0085, 900, PELT, strip='fur', within=((-0.22, 1.47, -0.27), (0.22, 2.06, 0.36)))
    x, y, z = m.p.T
    m.wash('#2c2826', 0.75 * smooth(y, 1.80, 1.88) + 0.5 * smooth(z, 0.20, 0.30)).wash('#b5a58c', 0.7 * smooth(np.abs(x), 0.09, 0.13) * smooth(1.82 - y, 0, 0.05))
    teeth = [sculpt(limb((s * x, 1.742, z), (s * x, 1.742 - l, z + 0.006), 0.0085, 0.001), 0.005, 16, '#e6dcc2') for s in (1, -1) for x, z, l in ((0.036, 0.262, 0.048), (0.050, 0.215, 0.026), (0.060, 0.170, 0.026))]
    eyes = [sculpt(ball((s * 0.076, 1.815, 0.110), 0.013), 0.006, 20, '#1a1412') for s in (1, -1)]
    h = smooth(m.p[:, 1], 1.52, 1.62)
    m.w = {'head': h, 'neck': (1 - h) * 0.4, 'chest': (1 - h) * 0.6}
    return join(m, join(*teeth, *eyes).bone('head'))


def great_beard():
    """Three plaits and all that he took, one ring each."""
    skin = mirror(skin_solid(1.35))
    jaw = common(0.008, grow(skin, 0.016), plane((0, 1.588, 0.06), (0, 1, 0.55)), plane((0, 1.6, 0.008), (0, 0.25, -1)), plane((0, 1.530, 0), (0, -1, 0.6)))
    ways = [[(x * 0.30, 1.555, 0.080), (x * 0.75, 1.46, 0.155 - 0.3 * abs(x)), (x, 1.32, 0.196 - 0.3 * abs(x)), (x * 1.05, 1.18, 0.208 - 0.25 * abs(x)), (x * 0.9, 1.05 + abs(x) * 0.5, 0.208)] for x in (-0.078, 0.0, 0.078)]
    f = blend(0.010, jaw, *[strand(w, [0.034, 0.034, 0.029, 0.024, 0.006], steps=4) for w in ways])
    wavy = lambda p: 0.0032 * np.sin(120 * p[:, 1] + 60 * np.abs(p[:, 0]))
    m = sculpt(carve(0.006, grow(f, wavy), ball((0, 1.5890, 0.110), (0.026, 0.0095, 0.03))), 0.0065, 520, BEARD, strip='fur')
    rings = [cord([np.array((w[i][0], w[i][1] + d, w[i][2])) + (np.sin(a) * r, 0, np.cos(a) * r) for a in 2 * np.pi * np.arange(9) / 9], 0.0075, GOLD, 4, strip='brass') for w, at in zip(ways, ((2, 3), (2, 3), (2, 3))) for i, d, r in ((at[0], 0.02, 0.034), (at[1], 0.03, 0.029), (at[1], -0.045, 0.023))]
    m = join(m, *rings)
    h = smooth(m.p[:, 1], 1.42, 1.56)
    m.w = {'head': h, 'chest': (1 - h) * smooth(m.p[:, 1], 1.05, 1.30), 'spine': (1 - h) * (1 - smooth(m.p[:, 1], 1.05, 1.30))}
    return m


def pieces():
    figure(trunk=1.16, waist=1.24, limbs=1.18, belly=0.045, shoulder=-0.014)
    front = lambda k: (0, N - 1) if k < 7 else ()
    hang = pleats(0.018, 0.44, 1.0, 5, 6)
    coat = top(
        [(0.440, (0.072, 0.070, 0.084), 'hem', '#ffffff'), (0.48, (0.068, 0.066, 0.080)), (0.60, (0.056, 0.056, 0.066)), (0.72, (0.046, 0.048, 0.054)), (0.83, (0.036, 0.038, 0.042)), (0.93, 0.025), (1.01, 0.017), (1.07, 0.015), (1.13, 0.017), (1.20, 0.019), (1.27, 0.018)],
        shoulder=(0.018, 0.016, 0.012), sleeve=[(0.05, 0.018), (0.25, 0.021), (0.50, 0.023), (0.74, 0.023), (0.92, 0.022), (1.06, 0.023), (1.25, 0.023), (1.42, 0.021), (1.56, 0.020, 'hem', '#ffffff'), (1.70, 0.019)],
        collar=[(0.012, 0.0)], colour=COAT, strip='leather', gap=front, fold=hang, sleeve_fold=crumple(0.009, 1.0, 0.35))
    R = coat.rings
    fur = [cord(coat.p[[q[i] for q in R[:8]]], 0.021, PELT, 4, False, skirt_w, lumps=0.3, strip='fur') for i in (1, N - 1)]
    pelt = cape([(0.640, 0.200, 0.205), (0.78, 0.236, 0.212), (0.96, 0.258, 0.206), (1.14, 0.280, 0.200), (1.30, 0.306, 0.194), (1.42, 0.310, 0.186), (1.500, 0.262, 0.168), (1.545, 0.160, 0.140)], PELT, 'fur', span=94, folds=0.014, seed=2)
    locks_ = [points(pelt, pelt.rings[0][::-1], 0.110, PELT, 2, 'fur', cape_w, False)]
    tail = weigh(sculpt(path_tail(), 0.009, 110, PELT, strip='fur'), cape_w)
    sign = patch(pelt, (0, 1.205, -0.1), (0, 0.03, -1), 0.136, 'knives', off=0.006, weight=cape_w)
    mane = weigh(sculpt(mirror(blend(0.02, *[strand([(0.085 + 0.03 * i, 1.545 - 0.012 * i, z), (0.215 + 0.034 * i, 1.520 - 0.030 * i, z * 1.2), (0.315 + 0.020 * i, 1.420 - 0.034 * i, z * 1.3)], [0.050, 0.062, 0.006], steps=3) for i, z in enumerate((0.045, -0.015, -0.075, -0.125))])), 0.012, 420, '#7b7063', strip='fur'), mantle_w)
    paws = [weigh(join(sculpt(strand([(s * 0.150, 1.48, 0.085), (s * 0.118, 1.38, 0.158), (s * 0.120, 1.25, 0.178)], [0.040, 0.031, 0.026]), 0.010, 70, PELT, strip='fur'), *[sculpt(limb((s * 0.120 + x, 1.228, 0.186), (s * 0.120 + x, 1.196, 0.196), 0.0075, 0.001), 0.005, 14, '#15110f') for x in (-0.014, 0, 0.014)]), trunk_w) for s in (1, -1)]
    sash = tube('trunk', [(0.950, 0.034), (1.000, 0.033), (1.095, 0.027)], RED, 'silk', thick=0.008)
    belt = tube('trunk', [(0.975, 0.041, 'belt'), (1.055, 0.038)], '#ffffff', 'belt', thick=0.009)
    legs = bottom([(0.98, 0.0), (0.91, 0.0), (0.87, 0.0)], [(0.20, 0.0), (0.46, 0.006), (0.60, 0.014), (0.74, 0.018), (0.87, 0.019), (0.98, 0.019), (1.09, 0.019), (1.2, 0.010)], '#2e2722', 'wool', fold=crumple(0.010, 0.98, 0.25))
    boot = [shoe('#2c1d15', tip=0.006, wide=0.007, height=0.15), tube('leg', [(1.06, 0.030), (1.18, 0.022), (1.45, 0.018), (1.70, 0.017), (1.95, 0.018)], '#2c1d15', 'leather', thick=0.008), cord(leg_ring(1.07, 0.034, 12), 0.020, PELT, 4, weight=lambda p: leg_w(1.1, 'L', p), lumps=0.25, strip='fur')]
    scar = cord([(0.030, 1.700, 0.094), (0.040, 1.665, 0.090), (0.044, 1.625, 0.082)], 0.0022, '#d9a08c', 3, False).bone('head')
    out = {
        'p_head': join(head(SKIN, brow=BEARD, iris='#6a4a24', man=1.35, tris=700, stubble=0.6, nose=1.12, age=0.3), scar, wolf_hood(), great_beard(), moustache(BEARD, 1.25, 0.0125)),
        'p_armour': join(coat, *fur, pelt, *locks_, tail, sign, mane, *paws, sash, belt, at_belt(knife(LEATHER, GOLD, 0.20), -0.205, 0.030, 1.0), legs),
        'p_gloves': join(hand(SKIN, swell=0.003), tube('arm', [(1.72, 0.022), (1.92, 0.016)], '#2c1d15', 'leather', thick=0.007)).both(),
        'p_boots': join(*boot).both(),
    }
    figure()
    return out


def path_tail():
    """The wolf's tail still hangs on its pelt."""
    return strand([(0.02, 0.660, -0.215), (0.030, 0.560, -0.240), (0.025, 0.440, -0.250), (0.035, 0.350, -0.240)], [0.022, 0.036, 0.032, 0.004])

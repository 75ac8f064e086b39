"""Those who serve the eye under the ruins: a robe the colour of old wine, the hood inside an iron ring whose eye never shuts."""
from lib.people.wear import *

ROBE, DARK, ROPE, CLOTH = '#571f26', '#2b1519', '#b19a6a', '#3a2b2c'


def ring():
    """Forged for the shrine's door; now they carry it."""
    c, r, n = np.array((0, 1.705, -0.215)), 0.365, 26
    hoop = cord([c + (r * np.sin(a), r * np.cos(a), 0) for a in 2 * np.pi * np.arange(n) / n], 0.020, '#4a4648', 5, strip='steel')
    inner = cord([c + (0.82 * r * np.sin(a), 0.82 * r * np.cos(a), 0) for a in 2 * np.pi * np.arange(n) / n], 0.009, '#5d585a', 4, strip='steel')
    rays_ = [cord([c + (0.82 * r * np.sin(a), 0.82 * r * np.cos(a), 0), c + (r * np.sin(a), r * np.cos(a), 0)], 0.007, '#5d585a', 4, False, strip='steel') for a in np.radians((-150, -120, -90, -60, -32, 32, 60, 90, 120, 150))]
    thorns = [sculpt(limb(c + (r * np.sin(a), r * np.cos(a), 0), c + ((r + l) * np.sin(a), (r + l) * np.cos(a), 0), 0.016, 0.002), 0.008, 22, '#4a4648', strip='steel') for a, l in zip(np.radians((-118, -75, -38, 38, 75, 118)), (0.055, 0.075, 0.090, 0.090, 0.075, 0.055))]
    e = c + (0, r + 0.010, 0)
    lids = [cord([e + (x * 0.088, s * 0.042 * (1 - x * x), z) for x in np.linspace(-1, 1, 9)], 0.010, '#c79a4a', 4, False, strip='brass') for s in (1, -1) for z in (0.0,)]
    white = sculpt(ball(e, (0.070, 0.034, 0.016)), 0.008, 60, '#e8dcc0')
    iris = [lit(sculpt(ball(e + (0, 0, s * 0.013), (0.026, 0.028, 0.009)), 0.007, 36), 'ember') for s in (1, -1)]
    pupil = [sculpt(ball(e + (0, 0, s * 0.0215), (0.006, 0.020, 0.004)), 0.005, 16, '#120a08') for s in (1, -1)]
    bars_ = [cord([(s * 0.110, 1.160, -0.190), (s * 0.150, 1.385, -0.215)], 0.014, '#4a4648', 4, False, strip='steel') for s in (1, -1)]
    return join(hoop, inner, *rays_, *thorns, *lids, white, *iris, *pupil, *bars_).bone('chest')


def pieces():
    r = top(
        [(0.200, (0.110, 0.105, 0.120), 'thorns', '#ffffff'), (0.245, (0.104, 0.100, 0.114)), (0.40, (0.086, 0.084, 0.094)), (0.55, (0.070, 0.068, 0.076)), (0.70, (0.054, 0.054, 0.060)), (0.82, (0.040, 0.042, 0.046)), (0.92, 0.028),
         (1.00, 0.018), (1.06, 0.014), (1.12, 0.015), (1.19, 0.020), (1.27, 0.020)],
        shoulder=(0.020, 0.018, 0.014),
        sleeve=[(0.05, 0.020), (0.30, 0.024), (0.60, 0.028), (0.90, 0.032), (1.15, (0.038, 0.042)), (1.40, (0.050, 0.060)), (1.62, (0.062, 0.080), 'thorns', '#ffffff'), (1.75, (0.066, 0.088))],
        collar=[(0.012, 0.0)], colour=ROBE, strip='folds', fold=pleats(0.024, 0.20, 0.98, 6, 5), cuff=0.010)
    yoke = mantle([(1.290, 0.326, 0.174, 0.168), (1.34, 0.318, 0.170, 0.166), (1.41, 0.298, 0.154, 0.158), (1.486, 0.250, 0.122, 0.140), (1.530, 0.142, 0.092, 0.114)], DARK, 'wool', fold=lambda a, y: 0.007 * np.sin(8 * a) * smooth(1.45 - y, 0, 0.15))
    teeth = points(yoke, yoke.rings[0], 0.060, DARK, 2, 'wool')
    eye = patch(r, (0, 1.135, -0.1), (0, 0.0, -1), 0.110, 'flame', off=0.005, weight=trunk_w)
    rope = [cord(trunk_ring(y, 0.030), 0.010, ROPE, 5, weight=trunk_w, lumps=0.15, strip='hair') for y in (0.985, 1.003)]
    ends = [cord([(0.060 + x, 0.985 - l * t, 0.138 + 0.035 * t) for t in np.linspace(0, 1, 5)], 0.009, ROPE, 4, False, skirt_w, strip='hair') for x, l in ((0, 0.34), (0.026, 0.26))]
    knots = [weigh(sculpt(ball((0.060 + x, 0.985 - l, 0.173), (0.015, 0.020, 0.015)), 0.006, 30, ROPE), skirt_w) for x, l in ((0, 0.34), (0.026, 0.26))]
    skin = mirror(skin_solid(0.6))
    mask = sculpt(common(0.003, grow(skin, 0.007), plane((0, 1.630, 0.08), (0, 1, -0.15)), plane((0, 1.520, 0), (0, -1, 0)), plane((0, 0, -0.01), (0, 0, -1))), 0.005, 200, CLOTH, strip='wool').bone('head')
    legs = bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, -0.006), (0.5, 0.0), (0.9, 0.006), (1.2, 0.008), (1.6, 0.010), (1.92, 0.011)], DARK, 'folds')
    return {
        'p_head': join(head('#b5876a', brow='#2a1c16', iris='#b0702a', man=0.6, tris=760), mask, hood(ROBE, 'wool', peak=0.175, edge='#c9a24e')),
        'p_armour': join(r, yoke, teeth, eye, *rope, *ends, *knots, ring(), legs),
        'p_gloves': join(hand('#3a2b2c', swell=0.0015), tube('arm', [(1.50, 0.018), (1.70, 0.016), (1.90, 0.013)], '#3a2b2c', 'wound')).both(),
        'p_boots': join(shoe('#2b1a18', point=0.6, tip=0.008, height=0.14), tube('leg', [(1.55, 0.018), (1.75, 0.017), (1.95, 0.016)], '#2b1a18', 'leather')).both(),
    }

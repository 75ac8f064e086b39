"""Ochilă the watcher: one eye in the brow, wide as a sieve; plain Moldavian linen, the hat pushed back so that it sees."""
from ._folk import *

SKIN, HAIR, FELT = '#c79272', '#3a2a1e', '#6d5a42'


def eye():
    """It never blinks at once: heavy lids, a wet light, an iris like a sunflower."""
    c = np.array((0, 1.706, 0.062))
    r = 0.052
    white = sculpt(ball(c, (r * 1.18, r, 0.040)), 0.006, 150, '#e9e2d4', strip='skin')
    iris = [sculpt(ball(c + (0, -0.002, 0.0325), (0.0300, 0.0300, 0.0095)), 0.004, 110, '#b9812c', strip='skin'), sculpt(ball(c + (0, -0.002, 0.0385), (0.0215, 0.0215, 0.0060)), 0.004, 70, '#e0b04a', strip='skin'), sculpt(ball(c + (0, -0.002, 0.0415), (0.0125, 0.0135, 0.0050)), 0.003, 50, '#0f0a08', strip='skin'), lit(sculpt(ball(c + (0.010, 0.010, 0.0440), 0.0038), 0.003, 14), 'wire').paint('#ffffff')]
    rays_ = [cord([c + (0.0225 * np.sin(a), -0.002 + 0.0225 * np.cos(a), 0.0400), c + (0.0290 * np.sin(a), -0.002 + 0.0290 * np.cos(a), 0.0375)], 0.0011, '#6d4416', 3, False) for a in 2 * np.pi * np.arange(14) / 14]
    lid = lambda s: strand([(-0.066, 1.706, 0.052), (-0.040, 1.706 + s * 0.040, 0.084), (0, 1.706 + s * 0.050, 0.094), (0.040, 1.706 + s * 0.040, 0.084), (0.066, 1.706, 0.052)], [0.005, 0.0095, 0.0110, 0.0095, 0.005])
    lids = sculpt(blend(0.004, lid(1), lid(-0.86)), 0.005, 240, SKIN, strip='skin')
    brow = sculpt(strand([(-0.076, 1.738, 0.050), (-0.040, 1.768, 0.080), (0, 1.776, 0.086), (0.040, 1.768, 0.080), (0.076, 1.738, 0.050)], [0.004, 0.0095, 0.0105, 0.0095, 0.004]), 0.005, 90, HAIR, strip='hair')
    lashes = [cord([(0.060 * np.sin(a), 1.706 + 0.054 * np.cos(a), 0.090 - 0.030 * abs(np.sin(a))), (0.072 * np.sin(a), 1.706 + 0.067 * np.cos(a), 0.106 - 0.030 * abs(np.sin(a)))], 0.0016, '#1a120c', 3, False) for a in np.radians((-58, -38, -19, 0, 19, 38, 58))]
    return join(white, *iris, *rays_, lids, brow, *lashes).bone('head')


def smooth_face():
    """A man's face without eyes or brows: the place is taken."""
    f = mirror(carve(0.004, blend(0.016, skin_solid(1.05, 0.3, 1.12), ball((0.032, 1.664, 0.060), (0.026, 0.020, 0.022)), ball((0, 1.700, 0.036), (0.072, 0.058, 0.056))), ball((0, 1.706, 0.088), (0.050, 0.040, 0.020))))
    m = sculpt(f, 0.0045, 760, SKIN, keep=((0, 1.630, 0.050), 0.050, 1.8), strip='skin', within=((-0.11, 1.455, -0.13), (0.11, 1.81, 0.15)))
    m.wash('#9c7f6a', 0.5 * smooth(-m.p[:, 1], -1.612, -1.594) * smooth(m.p[:, 1], 1.535, 1.555) * smooth(m.p[:, 2], -0.01, 0.03))
    mouth = sculpt(mirror(strand([(0, 1.588, 0.0985), (0.014, 1.589, 0.0950), (0.028, 1.593, 0.0830)], [0.0050, 0.0046, 0.0018])), 0.003, 70, '#9a5c4a', strip='skin')
    m = join(m, mouth)
    n = smooth(m.p[:, 1], 1.505, 1.575)
    c = smooth(-m.p[:, 1], -1.50, -1.46)
    m.w = {'head': n, 'neck': (1 - n) * (1 - c), 'chest': (1 - n) * c}
    return m


def pieces():
    linen = shirt('#d5c9ae', 0.56, 'thorns', 'thorns', pleats(0.020, 0.56, 0.98, 6, 9))
    belt = tube('trunk', [(0.915, 0.028, 'belt'), (1.010, 0.022)], '#ffffff', 'belt', thick=0.009)
    # a watchtower's ladder and a sieve, in case somebody asks how wide
    c = np.array((0.0, 1.240, -0.205))
    sieve = [cord([c + (0.205 * np.sin(a), 0.205 * np.cos(a), z) for a in 2 * np.pi * np.arange(18) / 18], 0.020, '#9a7a4a', 4, flat=0.5, strip='hair') for z in (0.0, -0.030)] + [cord([c + (x, y0, -0.020), c + (x, -y0, -0.020)], 0.0032, '#c9b48c', 3, False) for x in np.linspace(-0.17, 0.17, 9) for y0 in [np.sqrt(0.2 ** 2 - x * x)]] + [cord([c + (x0, y, -0.024), c + (-x0, y, -0.024)], 0.0032, '#c9b48c', 3, False) for y in np.linspace(-0.17, 0.17, 9) for x0 in [np.sqrt(0.2 ** 2 - y * y)]]
    ropes = [strap(linen, [(s * 0.085, 1.08, 0.24), (s * 0.100, 1.34, 0.22), (s * 0.105, 1.60, -0.02), (s * 0.080, 1.42, -0.24)], '#8a7648', 0.010, closed=False, strip='hair') for s in (1, -1)]
    hat = turned([(1.722, 0.225, 0.235), (1.731, 0.223, 0.233), (1.740, 0.108, 0.124), (1.766, 0.092, 0.108, 0, 'hem', '#ffffff'), (1.800, 0.088, 0.102), (1.850, 0.074, 0.088), (1.864, 0.050, 0.062)], FELT, 'wool', 22, wave=lambda a, w: 0.018 * np.cos(2 * a) * smooth(w, 0.11, 0.22))
    hat.turn(turn((1, 0, 0), -46), (0, 1.735, -0.060)).move(0, 0.020, -0.035)
    return {
        'p_head': join(smooth_face(), eye(), sculpt(common(0.004, combed(np.array((0, 1.79, -0.05)), 17, 0.004, 0.0105, 0.008), plane((0, 1.700, 0.012), (0, 0.4, 1))), 0.005, 300, HAIR, strip='hair').bone('head'), moustache(HAIR, 1.1, 0.0078), hat),
        'p_armour': join(linen, belt, join(*sieve).bone('chest'), *ropes, trousers('#cfc3a8', 'linen')),
        'p_gloves': hand(SKIN).both(),
        'p_boots': peasant_shoes(),
    }

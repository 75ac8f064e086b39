"""A pedlar gone bad: thin, a hat like a cartwheel, and the knives he used to sell in a row on his breast."""
from lib.people.wear import *

FELT, COAT, SHIRT, RED, STEEL = '#3b322b', '#5a4733', '#a89a7c', '#8e2a22', '#ccd0d4'


def hat():
    """As wide as he is, and hung round with what he could not sell."""
    brim = lambda a, w: 0.030 * np.cos(2 * a) * smooth(w, 0.12, 0.30) - 0.016 * smooth(w, 0.10, 0.30)
    h = turned([(1.722, 0.325, 0.335), (1.730, 0.324, 0.334), (1.738, 0.215, 0.225), (1.744, 0.104, 0.122), (1.764, 0.090, 0.108, 0, 'belt', '#ffffff'), (1.805, 0.086, 0.104), (1.850, 0.077, 0.092, 0.002), (1.862, 0.058, 0.072, 0.004)], FELT, 'wool', 24, wave=brim)
    hung = []
    for a, c in ((1.9, BRASS), (2.5, RED), (3.5, STEEL), (4.2, BRASS)):
        x, z = 0.315 * np.sin(a), -0.012 + 0.325 * np.cos(a)
        hung += [cord([(x, 1.722 + 0.03 * np.cos(2 * a), z), (x, 1.675, z)], 0.0024, '#2a211b', 3, False), sculpt(ball((x, 1.660, z), (0.014, 0.019, 0.014)), 0.007, 20, c, strip='brass')]
    return join(h, join(*hung).bone('head'))


def throwing_knife(k=1.0):
    """Its point down, its grip at the origin."""
    blade = bars([(-0.125, oval(0.002, 0.002, 4)), (-0.095, oval(0.0125, 0.0035, 4)), (-0.010, oval(0.0105, 0.0035, 4))], STEEL, 'steel', close=False)
    return join(blade, bars([(-0.010, oval(0.0095, 0.0075, 5)), (0.052, oval(0.0080, 0.0065, 5))], '#7a2a20'), sculpt(ball((0, 0.058, 0), 0.0105), 0.006, 16, BRASS, strip='brass')).scale(k)


def pieces():
    figure(trunk=0.93, limbs=0.90, shoulder=0.014)
    shirt = top(
        [(0.800, (0.028, 0.034, 0.034), 'drape'), (0.86, (0.024, 0.028, 0.028), 'drape'), (0.92, 0.018, 'drape'), (0.98, 0.010, 'drape'), (1.06, 0.008), (1.13, 0.010), (1.20, 0.014), (1.27, 0.012)],
        shoulder=(0.012, 0.010, 0.008), sleeve=[(0.05, 0.013), (0.24, 0.018, 'drape'), (0.48, 0.022, 'drape'), (0.72, 0.022, 'drape'), (0.90, 0.021, 'drape'), (1.05, 0.023, 'drape'), (1.25, 0.026, 'drape'), (1.42, 0.024, 'drape'), (1.52, 0.013), (1.66, 0.010)],
        collar=[(0.010, 0.0), (0.024, 0.02)], colour=SHIRT, fold=pleats(0.005, 0.8, 0.98, 5, 7), sleeve_fold=crumple(0.009, 1.05, 0.4))
    front = lambda k: (0, N - 1, 1, N - 2) if k < 6 else (0, N - 1)
    coat = top([(0.420, (0.086, 0.070, 0.094)), (0.50, (0.078, 0.066, 0.084)), (0.62, (0.062, 0.058, 0.068)), (0.74, (0.046, 0.048, 0.052)), (0.84, (0.036, 0.039, 0.041)), (0.93, 0.026), (1.01, 0.019), (1.09, 0.018), (1.17, 0.022), (1.26, 0.024)],
               shoulder=(0.022, 0.020, 0.016), collar=[(0.016, 0.08), (0.036, 0.26)], colour=COAT, strip='leather', gap=front, fold=pleats(0.018, 0.42, 0.98, 5, 7))
    tatters = points(coat, coat.rings[0][3 : N - 2][::-1], 0.090, COAT, 2, 'leather', skirt_w, False)
    star = patch(coat, (0, 1.245, -0.1), (0, 0.02, -1), 0.098, 'star', off=0.006, weight=trunk_w)
    sash = tube('trunk', [(0.960, 0.031), (1.000, 0.029), (1.075, 0.025)], RED, 'wool', thick=0.007)
    both = join(shirt, coat)
    row = laid(both, [(x, 1.285 - 0.10 * abs(x), 0.30) for x in np.linspace(-0.135, 0.135, 7)], 0.014, False, 1)
    band = cord(laid(both, [(x, 1.290 - 0.10 * abs(x), 0.30 - 0.6 * max(0, abs(x) - 0.13)) for x in np.linspace(-0.175, 0.175, 9)], 0.008, False, 1), 0.024, LEATHER, 4, False, trunk_w, flat=0.25, strip='leather')
    blades = [throwing_knife(1.12).turn(turn((1, 0, 0), -8) @ turn((0, 1, 0), np.degrees(np.arctan2(p[0], p[2])))).move(p) for p in row]
    legs = bottom([(0.98, 0.0), (0.91, -0.002), (0.87, -0.004)], [(0.20, -0.006), (0.46, 0.004), (0.60, 0.010), (0.74, 0.013), (0.87, 0.014), (0.98, 0.014), (1.09, 0.014), (1.2, 0.010)], '#4d4a3c', 'wool', fold=crumple(0.010, 0.98, 0.25))
    boot = [shoe('#3f2a1c', tip=0.010, point=0.8, height=0.15), tube('leg', [(1.06, 0.026), (1.20, 0.020), (1.45, 0.017), (1.70, 0.016), (1.95, 0.017)], '#3f2a1c', 'leather', thick=0.007)]
    out = {
        'p_head': join(face('man', skin='#b98562', man=0.85, age=0.8, nose=1.20, chin=0.008, hook=0.003, brow='#241a14', iris='#6a4a24', stubble=1.0), cropped('#241a14', 200, 1.715), moustache('#241a14', 0.85, 0.0058), hat()),
        'p_armour': join(shirt, coat, tatters, star, sash, band, weigh(join(*blades), trunk_w), at_belt(pouch(), -0.165, 0.050, 0.960), legs),
        'p_gloves': join(hand('#b98562', swell=-0.001), tube('arm', [(1.62, 0.017), (1.72, 0.018), (1.90, 0.013)], LEATHER, 'leather', thick=0.006)).both(),
        'p_boots': join(*boot).both(),
    }
    figure()
    return out

"""The pedlar, and the knife thrower: a broad hat, a row of blades across the breast, all he owns on his back."""
from lib.people.wear import *

FELT, COAT, SHIRT, CANVAS, RED = '#3b322b', '#5d4632', '#cdbf9f', '#9a8763', '#8e2a22'


def pack():
    """A bundle in canvas with a rolled blanket on top, a pan and a rope."""
    sack = blend(0.03, box((0, 1.235, -0.215), (0.125, 0.130, 0.062), 0.050), ball((0, 1.170, -0.230), (0.135, 0.085, 0.078)))
    m = sculpt(sack, 0.011, 300, CANVAS, strip='linen')
    star = patch(m, (0, 1.235, -0.2), (0, 0.02, -1), 0.092, 'star', off=0.004)
    ropes = [cord(settle(sack, np.array([(x + 0.10 * np.sin(a) * 0.2, 1.225 + 0.17 * np.cos(a), -0.215 + 0.12 * np.sin(a)) for a in 2 * np.pi * np.arange(12) / 12]), 6), 0.0075, '#6d5536', 3) for x in (-0.105, 0.105)]
    roll = bedroll(RED, wide=0.185, r=0.056).move(0, 1.420, -0.205)
    pan = join(sculpt(carve(0.003, ball((0.150, 1.13, -0.285), (0.070, 0.070, 0.020)), ball((0.150, 1.13, -0.305), (0.060, 0.060, 0.022))), 0.006, 110, '#4a4d54', strip='steel'), cord([(0.150, 1.19, -0.285), (0.153, 1.32, -0.280)], 0.008, '#4a4d54', 4, False, strip='steel'))
    cup = sculpt(carve(0.002, limb((-0.165, 1.10, -0.22), (-0.165, 1.055, -0.22), 0.026), ball((-0.165, 1.125, -0.22), 0.022)), 0.006, 60, BRASS, strip='brass')
    return join(m, star, *ropes, roll, pan, cup).bone('chest')


def hat():
    brim = lambda a, w: 0.016 * np.cos(2 * a) * smooth(w, 0.10, 0.17) - 0.010 * smooth(w, 0.10, 0.17)
    h = turned([(1.727, 0.190, 0.205), (1.733, 0.188, 0.203), (1.741, 0.104, 0.122), (1.760, 0.090, 0.108, 0, 'hem', '#ffffff'), (1.785, 0.088, 0.106), (1.835, 0.079, 0.094, 0.002), (1.850, 0.060, 0.074, 0.004)], FELT, 'wool', 20, wave=brim)
    feather = sculpt(strand([(0.088, 1.765, -0.030), (0.112, 1.830, -0.075), (0.105, 1.880, -0.150)], [0.008, 0.019, 0.002], ((1, 0, 0), 0.3)), 0.006, 50, '#c8b48a', strip='hair').bone('head')
    return join(h, feather)


def pieces():
    shirt = top(
        [(0.800, (0.028, 0.034, 0.034), 'hem', '#ffffff'), (0.832, (0.026, 0.031, 0.031), 'drape'), (0.90, 0.020, 'drape'), (0.98, 0.010, 'drape'), (1.06, 0.008), (1.13, 0.010), (1.20, 0.014), (1.27, 0.012)],
        shoulder=(0.012, 0.010, 0.008), sleeve=[(0.05, 0.013), (0.24, 0.018, 'drape'), (0.48, 0.022, 'drape'), (0.72, 0.022, 'drape'), (0.90, 0.021, 'drape'), (1.05, 0.023, 'drape'), (1.25, 0.026, 'drape'), (1.42, 0.024, 'drape'), (1.52, 0.013), (1.66, 0.010)],
        collar=[(0.010, 0.0), (0.024, 0.02)], colour=SHIRT, fold=pleats(0.005, 0.8, 0.98, 5, 7), sleeve_fold=crumple(0.009, 1.05, 0.4))
    front = lambda k: (0, N - 1, 1, N - 2) if k < 5 else (0, N - 1)
    vest = top([(0.640, (0.048, 0.052, 0.056)), (0.72, (0.042, 0.045, 0.048)), (0.82, (0.034, 0.038, 0.040)), (0.92, 0.026), (1.01, 0.019), (1.09, 0.018), (1.17, 0.022), (1.26, 0.024)],
               shoulder=(0.022, 0.020, 0.016), colour=COAT, strip='leather', gap=front, fold=pleats(0.012, 0.64, 0.98, 5, 7))
    sash = tube('trunk', [(0.960, 0.031), (1.000, 0.029), (1.075, 0.025)], RED, 'wool', thick=0.007)
    band = laid(join(shirt, vest), BALDRIC, 0.010)
    blades = []
    for i in (3, 4, 5, 6, 7):
        p, q = band[i], band[i + 1]
        d = (q - p) / np.linalg.norm(q - p)
        out = p * (1, 0, 1) / np.linalg.norm(p * (1, 0, 1))
        up = np.cross(d, out)
        up *= np.sign(up[1])
        c = p + out * 0.010
        blades += [sculpt(limb(c, c - up * 0.058, 0.010, 0.003, (out, 0.5)), 0.006, 20, LEATHER, strip='leather'), sculpt(limb(c + up * 0.006, c + up * 0.052, 0.0075, 0.0085), 0.005, 20, BONE)]
    legs = bottom([(0.98, 0.0), (0.91, -0.002), (0.87, -0.004)], [(0.20, -0.006), (0.46, 0.004), (0.60, 0.013), (0.74, 0.017), (0.87, 0.018), (0.98, 0.018), (1.09, 0.019), (1.2, 0.010)], '#4d4a3c', 'wool', fold=crumple(0.010, 0.98, 0.25))
    boot = [shoe('#4a3020', tip=0.008, height=0.15), tube('leg', [(1.10, 0.026), (1.20, 0.020), (1.45, 0.017), (1.70, 0.017), (1.95, 0.017)], '#4a3020', 'leather', thick=0.008)]
    return {
        'p_head': join(head('#bf8a66', brow='#4a3526', iris='#5a4a34', man=1.05, stubble=0.8), cropped('#4a3526', 260), hat(), moustache('#4a3526', 1.15, 0.0085)),
        'p_armour': join(shirt, vest, sash, cord(band, 0.020, LEATHER, 4, weight=trunk_w, flat=0.25, strip='leather'), join(*blades).bone('chest'), pack(), at_belt(pouch(), -0.165, 0.050, 0.960), legs),
        'p_gloves': join(hand('#bf8a66'), tube('arm', [(1.62, 0.017), (1.72, 0.018), (1.90, 0.013)], LEATHER, 'leather', thick=0.006)).both(),
        'p_boots': join(*boot).both(),
    }

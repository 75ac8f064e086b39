"""The Goat of New Year: a lad under a fleece turned inside out and all the ribbons of the village, her head a neck above his own."""
from items.worn import fe_capra
from lib.people.move import hang
from ._folk import *

FUR, RIBBONS = '#6b5542', ('#b3211c', '#e8c13a', '#2f6d8f', '#efe8d8', '#3f7d46', '#b3211c', '#7a3f7c', '#e07a2c')


def rattle():
    """A short stick with bells, to shake when she stamps."""
    bells = [sculpt(ball((0.030 * np.sin(a), y, 0.030 * np.cos(a)), 0.0155), 0.008, 20, BRASS, strip='brass') for y, k in ((0.27, 0), (0.31, 0.5)) for a in 2 * np.pi * (np.arange(5) + k) / 5]
    tails = [cord([(0, 0.33, 0), (0.03 * np.sin(a), 0.36, 0.03 * np.cos(a)), (0.075 * np.sin(a), 0.27, 0.075 * np.cos(a))], 0.010, RIBBONS[i], 4, False, flat=0.2) for i, a in enumerate(2 * np.pi * np.arange(5) / 5)]
    return join(bars([(-0.08, oval(0.013, 0.013, 6)), (0.33, oval(0.011, 0.011, 6))], '#8a6236', 'hair'), *bells, *tails)


def pieces():
    hang_ = pleats(0.014, 0.50, 1.0, 5, 2)
    rows = [(0.500, (0.110, 0.105, 0.115)), (0.58, (0.098, 0.096, 0.102)), (0.72, (0.078, 0.080, 0.082)), (0.86, (0.058, 0.062, 0.064)), (0.98, 0.042), (1.08, 0.036), (1.18, 0.036), (1.27, 0.032)]
    coat = top(rows, shoulder=(0.032, 0.030, 0.026), sleeve=[(0.05, 0.036), (0.40, 0.040), (0.80, 0.040), (1.10, 0.044), (1.40, 0.046), (1.58, 0.040)], collar=[(0.02, 0.0)], colour=FUR, strip='fur', fold=hang_, cuff=0.012)
    w = lambda p: skirt_w(p) if p[1] < 0.97 else trunk_w(p)
    lie = [(1.40, 0.050), (1.16, 0.060), (0.98, 0.066), (0.78, (0.096, 0.098, 0.100)), (0.60, (0.122, 0.120, 0.126)), (0.44, (0.142, 0.138, 0.146))]
    ribbons = []
    for k, (top_, low) in enumerate(((1.30, 0.46), (1.30, 0.62), (1.29, 0.54), (1.31, 0.78), (1.30, 0.96))):  # no two of a length side by side
        rows = [(y, tuple(np.interp(y, [q[0] for q in lie[::-1]], [np.broadcast_to(q[1], 3)[i] for q in lie[::-1]]) + 0.003 * k for i in range(3))) for y in np.linspace(top_, low, max(3, round((top_ - low) / 0.15)))]
        ribbons.append(fringe(rows, np.arange(9.0 * k, 360 + 9.0 * k, 45 if k == 4 else 36), (RIBBONS * 2)[k : k + 7], w, (0.40, 0.46, 0.34, 0.40, 0.26)[k], k))
    yoke = mantle([(1.270, 0.262, 0.176, 0.176, 'weave', '#ffffff'), (1.345, 0.250, 0.170, 0.170), (1.43, 0.222, 0.156, 0.156), (1.490, 0.160, 0.125, 0.130), (1.520, 0.120, 0.105, 0.115)], '#8f2320', 'wool')
    tufts = [weigh(sculpt(ball((np.sin(a) * 0.268, 1.268, -0.012 + np.cos(a) * 0.184), 0.022), 0.012, 16, RIBBONS[i % 8], strip='fleece'), mantle_w) for i, a in enumerate(2 * np.pi * np.arange(14) / 14)]
    neck = blend(0.04, ball((0, 1.665, -0.014), (0.112, 0.150, 0.142)), limb((0, 1.70, -0.01), (0, 2.055, 0.030), 0.105, 0.070), ball((0, 1.52, -0.030), (0.165, 0.075, 0.130)))
    curls = lambda p: 0.006 * np.sin(60 * p[:, 0] + 9 * p[:, 1]) * np.sin(55 * p[:, 1]) * np.sin(60 * p[:, 2])
    fleece = sculpt(common(0.006, grow(neck, curls), plane((0, 1.475, 0), (0, -1, 0))), 0.013, 460, FUR, strip='fur')
    low = smooth(fleece.p[:, 1], 1.50, 1.60)
    fleece.w = {'head': low, 'chest': 1 - low}
    slits = [sculpt(ball((s * 0.040, 1.665, 0.121), (0.022, 0.009, 0.012)), 0.007, 20, '#0d0a09').bone('head') for s in (1, -1)]  # where the lad looks out
    goat = fe_capra().scale(1.30).move(0, 1.535, 0.010).bone('head')
    bell = join(cord([(0.108 * np.sin(a), 1.860 - 0.03 * np.cos(a), 0.012 + 0.108 * np.cos(a)) for a in 2 * np.pi * np.arange(14) / 14], 0.015, RED, 4, strip='wool'),
                bars([(1.735, oval(0.042, 0.042, 8, 0, 0.135)), (1.79, oval(0.032, 0.032, 8, 0, 0.130)), (1.82, oval(0.012, 0.012, 8, 0, 0.125))], BRASS, 'brass')).bone('head')
    return {
        'p_head': join(fleece, *slits, goat, bell),
        'p_armour': join(coat, *ribbons, yoke, *tufts, trousers()),
        'p_gloves': join(hand('#b98260').both(), hang(rattle(), 'right')),
        'p_boots': peasant_shoes(),
    }

"""Baba Dochia: eighty, tiny in nine sheepskin coats, one over the other; she takes one off when you bargain."""
from ._folk import *
from .set_m_fv_baba import tied_kerchief

SKIN, FUR = '#c99a80', '#e2d6be'
COLOURS = ('#5a3a26', '#8a6844', '#6d2a24', '#a8855a', '#4a4a3a', '#96703f', '#7a3a2a', '#b39468', '#6a5038')


def pieces():
    figure(trunk=0.96, waist=1.14, hips=1.12, bust=0.02, limbs=0.92, shoulder=0.020, belly=0.03)
    hang = pleats(0.010, 0.20, 1.0, 5, 4)
    hems = np.linspace(0.190, 0.970, 9)
    coats, last = [], None
    for i, (low, c) in enumerate(zip(hems, COLOURS)):
        out = 0.030 + 0.0125 * i
        width = lambda y: out + 0.085 * max(0, 0.98 - y) * (1 - 0.05 * i)
        rows = [(low, width(low)), (low + 0.050, width(low + 0.05))]
        up = low + (0.16 if i < 8 else 0)
        if i < 8:
            coats.append(tube('trunk', [*rows, (up, width(up) - 0.006)], c, 'leather', ends=(True, False), thick=0.010))
        else:
            coats.append(top(rows + [(1.09, out), (1.17, out), (1.265, out - 0.004)], shoulder=(out - 0.010, out - 0.022, out - 0.050), colour=c, strip='leather', sleeve=[(0.05, 0.060), (0.30, 0.062), (0.52, 0.062)], cuff=0.012))
        coats.append(cord(trunk_ring(low - 0.008, width(low) + 0.004), 0.019, FUR, 4, weight=skirt_w if low < 0.97 else trunk_w, lumps=0.3, strip='fleece'))
    sleeves = [tube('arm', [(a, e), (b, e + 0.002)], c, 'leather', thick=0.010).both() for a, b, e, c in ((0.50, 0.80, 0.050, COLOURS[6]), (0.78, 1.08, 0.039, COLOURS[4]), (1.06, 1.42, 0.028, COLOURS[2]))]
    trims = [cord(arm_ring(t, e, 12), 0.015, FUR, 4, weight=lambda p, t=t: arm_w(t, 'L', p), lumps=0.3, strip='fleece').both() for t, e in ((0.53, 0.064), (0.81, 0.052), (1.09, 0.041), (1.43, 0.030))]
    ruff = cord([(np.sin(a) * 0.135, 1.530 - 0.032 * np.cos(a), -0.030 + np.cos(a) * 0.118) for a in 2 * np.pi * np.arange(17) / 17], 0.044, FUR, 5, weight=trunk_w, lumps=0.28, strip='fleece')
    flower = patch(coats[-2], (0, 1.215, -0.1), (0, 0.05, -1), 0.130, 'flower', off=0.008, weight=trunk_w)
    snow = [sculpt(ball(p, r), 0.016, 30, '#eef2f6') for p, r in (((0.10, 1.515, -0.135), (0.070, 0.022, 0.040)), ((-0.12, 1.510, -0.120), (0.060, 0.020, 0.040)))]
    shawl = tied_kerchief('#c9bfae')
    drop = [sculpt(ball((0.030 * x, 1.765 + 0.012 * (1 - abs(x)), 0.052 - 0.02 * abs(x)), 0.010), 0.008, 14, '#f0f0ea', strip='fleece').bone('head') for x in (-1, 0, 1)]  # snowdrops at the brow
    out = {
        'p_head': join(face('crone', skin=SKIN, age=1.25, iris='#5f7f9a', hook=0.003, nose=1.10), shawl, *drop),
        'p_armour': join(*coats, *sleeves, *trims, ruff, flower, join(*snow).bone('chest')),
        'p_gloves': join(hand(SKIN, swell=-0.001), tube('arm', [(1.40, 0.018), (1.90, 0.013)], '#c9bfae', 'wool')).both(),
        'p_boots': join(tube('leg', [(1.20, 0.020), (1.60, 0.016), (1.97, 0.016)], '#cbbc9b', 'wound'), shoe('#5a3a24', point=1, tip=0.012)).both(),
    }
    figure()
    return shape(out, '655545', hump=0.055)

"""The orc of District 77: a lorry's rubber on his shoulders, the old weave drawn in light along his kilt, cables for a mane."""
from ._classes import *
from .set_c_hacker import screen

RUBBER, PANEL = '#20232c', '#3d4657'


def back():
    vest = top([(0.930, 0.026), (1.00, 0.020), (1.06, 0.016), (1.12, 0.018), (1.18, 0.022), (1.24, 0.024), (1.285, 0.022)], shoulder=(0.022, 0.018, 0.014), colour=RUBBER, strip='tech', gap=(0, N - 1), weight=trunk_w)
    R = vest.rings
    light = [seam(vest, [r[i] for r in R[:7]], w) for i, w in ((1, 'wire'), (N - 1, 'wire'))]
    tyre = [cord([(np.sin(a) * (0.172 + o), 1.484 + h - 0.032 * np.cos(a), -0.030 + np.cos(a) * (0.122 + o)) for a in np.radians(np.linspace(44, 316, 17))], r, c, 6, False, trunk_w, lumps=l, strip='tech') for o, h, r, c, l in ((0.0, 0.0, 0.040, RUBBER, 0.16), (0.018, -0.050, 0.026, PANEL, 0))]
    glow = lit(cord([(np.sin(a) * 0.212, 1.470 - 0.032 * np.cos(a), -0.030 + np.cos(a) * 0.162) for a in np.radians(np.linspace(70, 290, 15))], 0.0042, '#ffffff', 3, False, trunk_w), 'wire2')
    cables = [weigh(sculpt(strand([(x, 1.500, -0.150), (x * 1.5, 1.36, -0.225), (x * 1.7, 1.16 - l, -0.235), (x * 1.2, 1.02 - l, -0.215)], [0.013, 0.012, 0.011, 0.010]), 0.007, 50, c), cape_w) for x, l, c in ((-0.135, 0.0, PANEL), (0.135, 0.04, PANEL), (-0.165, 0.10, '#7a2a5c'), (0.165, -0.02, '#2a6a7c'))]
    return [vest, *light, *tyre, glow, *cables, patch(vest, (0, 1.235, -0.1), (0, 0.03, -1), 0.122, 'neon', off=0.006, weight=trunk_w)]


def pieces():
    P = orc(back, RUBBER, 'circuit', 0.55, legs='#2c303b', leather='#14161c', fur=PANEL, wraps=PANEL, shoulder='#4a5364',
            glove=lambda: [lit(cord(arm_ring(1.60, 0.028, 10), 0.0034, '#ffffff', 3, weight=lambda p: arm_w(1.6, 'L', p)), 'wire2')], boot=lambda: [lit(cord(leg_ring(1.13, 0.034, 12), 0.0036, '#ffffff', 3, weight=lambda p: leg_w(1.13, 'L', p)))])
    return {**P, 'p_gloves': join(P['p_gloves'], screen().scale(1.0))}

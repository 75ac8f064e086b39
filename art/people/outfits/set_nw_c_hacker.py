"""The Night-walker on the line: a coat black as a screen switched off, its slits and collar drawn in light."""
from ._classes import *
from .set_c_hacker import screen

GLASS, PANEL = '#171922', '#343a4e'


def pieces():
    spine = [lit(sculpt(box((0, y, -0.152 - 0.05 * (1.0 - y) * (y < 1)), (0.010 + 0.010 * (i % 2), 0.004, 0.003), 0.001), 0.004, 12), 'wire2').bone('chest' if y > 1.2 else 'spine') for i, y in enumerate((1.10, 1.075, 1.05))]
    guards = [plate('arm', [(t, e), (t + 0.12, e + 0.004), (t + 0.21, e + 0.011)], (-96, 96), PANEL, 'tech', 7, cup=0.012) for t, e in ((0.26, 0.029), (0.12, 0.031), (-0.03, 0.031))]
    line = lit(cord(arm_ring(0.30, 0.047, 28)[[22, 23, 24, 25, 26, 27, 0, 1, 2, 3, 4, 5, 6]], 0.0034, '#ffffff', 3, False, lambda p: arm_w(0.30, 'L', p)), 'wire')
    P = night(GLASS, 'circuit', 'neon', [join(*guards, line).both(), *spine], plume=False, edge='wire', legs='#232632', leather='#101218', collar=GLASS, strip='tech', lining='#5f6a86',
              glove=[lit(cord(arm_ring(1.58, 0.022, 10), 0.0034, '#ffffff', 3, weight=lambda p: arm_w(1.58, 'L', p)))], boot=[lit(cord(leg_ring(1.10, 0.032, 12), 0.0036, '#ffffff', 3, weight=lambda p: leg_w(1.10, 'L', p)))])
    return {**P, 'p_gloves': join(P['p_gloves'], screen())}

"""He holds a stair: one arm is as wide as the wall, one horn is left; the other hangs at his belt."""
from ._tower import *
from .set_m_golem import rock

OVER = 'set_m_demon'


def pieces():
    S, E, W = (np.array(L[b]) for b in ('upperarm', 'elbow', 'wrist'))
    stump = sculpt(common(0.004, limb((-0.045, 1.752, 0.030), (-0.110, 1.815, -0.010), 0.036, 0.038), plane((-0.088, 1.800, 0.005), (-1, 0.4, 0.3))), 0.008, 50, HORN, strip='hair').bone('head')
    head_ = shape({'p_head': join(demon_face(), ram_horn(1.15, 6), stump)}, '655515')['p_head']
    wall = [rock(E + (0.130, 0.075, -0.02), (0.062, 0.270, 0.185), 'forearm_L', 10, 3, '#6d605a', 90), rock(E + (0.150, 0.365, -0.03), (0.056, 0.058, 0.175), 'forearm_L', 8, 7, '#7d6e66', 60), rock(E + (0.165, -0.235, 0.01), (0.052, 0.060, 0.150), 'forearm_L', 12, 9, '#5d504a', 60)]
    slits = [lit(cord([E + (0.196 - 0.03 * k, 0.20 - 0.12 * k, z) for k in (0, 1, 2, 3)], 0.0075, '#ffffff', 4, False), 'ember').bone('forearm_L') for z in (-0.09, 0.055)]
    bands = [cord([E + (0.130 + 0.075 * np.sin(a) - 0.014 * k, y, -0.02 + 0.200 * np.cos(a)) for a in 2 * np.pi * np.arange(10) / 10], 0.013, IRON_, 4, strip='steel').bone('forearm_L') for k, y in ((0, 0.205), (1, -0.060))]
    lost = ram_horn(0.85, 5)
    lost.move(-0.10, -1.70, 0).turn(turn((0, 0, 1), -150)).move(-0.235, 0.860, 0.030).bone('pelvis')
    return {'p_head': head_, 'p_more': join(*wall, *slits, *bands, lost)}

"""Gorgo, king of the mountains: a belly like a barrel, a crown he sat on once, the ridge's orcs at his call."""
from ._flesh import *
from .set_orc import pieces as orc

SKIN, GOLD = '#a07a5c', '#dca844'


def pieces():
    P = orc(SKIN, '#5c4a3c', 'crown', dict(trunk=1.24, waist=1.24, limbs=1.34, belly=0.075))
    belly = weigh(sculpt(ball((0, 1.090, 0.070), (0.180, 0.155, 0.125)), 0.012, 200, SKIN, strip='skin'), trunk_w)
    belly.wash('#7c5a44', 0.8 * np.exp(-(belly.p[:, 0] ** 2 + (belly.p[:, 1] - 1.075) ** 2) / 0.00016))
    spikes = [sculpt(limb((0.086 * np.sin(a), 1.772, -0.016 + 0.098 * np.cos(a)), (0.108 * np.sin(a), 1.772 + h, -0.016 + 0.120 * np.cos(a)), 0.017, 0.002), 0.006, 24, GOLD, strip='brass') for a, h in zip(2 * np.pi * np.arange(8) / 8, (0.090, 0.055, 0.075, 0.020, 0.080, 0.060, 0.085, 0.050))]
    crown = join(cord([(0.086 * np.sin(a), 1.768, -0.016 + 0.100 * np.cos(a)) for a in 2 * np.pi * np.arange(16) / 16], 0.013, GOLD, 4, strip='brass'), *spikes).turn(turn((0, 0, 1), -9), (0, 1.77, 0)).bone('head')
    bands = join(*[cord(arm_ring(t, 0.024, 12), 0.013, '#5c6068', 4, weight=lambda p, t=t: arm_w(t, 'L', p), strip='steel') for t in (0.62, 0.76)]).both()
    return {**P, 'p_head': join(P['p_head'], crown), 'p_armour': join(P['p_armour'], belly, bands)}

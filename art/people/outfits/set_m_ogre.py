"""Gorgo, king of the mountains: a pear with a pea for a head; the crown he won slid down to his neck and stayed."""
from ._flesh import *
from .set_orc import face as orc_face
from .set_orc import pieces as orc

SKIN, GOLD, HIDE_ = '#9c7454', '#dca844', '#5c4a3c'


def crown():
    """It was made for a man's head; now it is a collar."""
    ring = lambda a, r, y: (0.205 * r * np.sin(a), y - 0.050 * np.cos(a), -0.010 + 0.190 * r * np.cos(a))
    A = 2 * np.pi * np.arange(20) / 20
    band = [cord([ring(a, 1.0, 1.500 + d) for a in A], 0.019, GOLD, 5, strip='brass') for d in (0.0, 0.030)]
    spikes = [sculpt(limb(ring(a, 1.02, 1.520), ring(a, 1.36, 1.590 + 0.022 * (i % 3)), 0.026, 0.003), 0.009, 28, GOLD, strip='brass') for i, a in enumerate(2 * np.pi * (np.arange(10) + 0.5) / 10)]
    stones = [sculpt(ball(ring(a, 1.07, 1.514), 0.017), 0.010, 18, c) for a, c in zip(2 * np.pi * np.arange(10) / 10, ('#a3201f', '#2f6f8a') * 5)]
    return join(*band, *spikes, *stones).turn(turn((0, 0, 1), -5), (0, 1.52, 0)).bone('chest')


def pieces():
    P = orc(SKIN, HIDE_, 'crown', dict(trunk=1.20, waist=1.20, limbs=1.42, belly=0.060))
    belly = weigh(sculpt(ball((0, 1.075, 0.075), (0.172, 0.160, 0.125)), 0.012, 200, SKIN, strip='skin'), trunk_w)
    belly.wash('#7c5a44', 0.8 * np.exp(-(belly.p[:, 0] ** 2 + (belly.p[:, 1] - 1.060) ** 2) / 0.00016))
    bands = join(*[cord(arm_ring(t, 0.030, 12), 0.014, '#5c6068', 4, weight=lambda p, t=t: arm_w(t, 'L', p), strip='steel') for t in (0.62, 0.76)]).both()
    P['p_armour'] = join(P['p_armour'], belly, bands)
    for n, m in P.items():
        if n != 'p_head':
            pear(m, [(0.45, 1.25), (0.80, 1.50), (1.05, 1.62), (1.25, 1.38), (1.42, 1.16), (1.55, 1.05)], 0.062, 0.050)
    shape(P, '255525', hump=0.03)
    P['p_armour'] = join(P['p_armour'], crown())
    return P

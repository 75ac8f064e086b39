"""Gheorghe the boundary warden: a jaw like a gate, Bucovina's fur over the oak scales, the tally of all his stones on his back."""
from ._folk import *

OVER = 'set_s65_straja'
HAIR, FUR = '#6d645b', '#7a6a58'


def tally():
    """A notched beam, one notch for each boundary stone that stands; the fallen ones are marked with red thread."""
    a, b = np.array((0.205, 0.880, -0.190)), np.array((0.275, 1.930, -0.235))
    d = (b - a) / np.linalg.norm(b - a)
    u = np.cross(d, (0, 0, 1))
    cuts = [box(a + d * t + u * 0.040, (0.011, 0.020, 0.05), 0.0, np.column_stack([d, u, (0, 0, 1)]) @ turn((0, 0, 1), 45)) for t in np.arange(0.30, 1.03, 0.062)]
    m = sculpt(carve(0.002, limb(a, b, 0.040, 0.036, ((0, 0, 1), 0.55)), *cuts), 0.009, 330, '#a8814f', strip='hair')
    red = [cord([a + d * t + u * 0.043 * np.cos(k) + (0, 0, 0.028 * np.sin(k)) for k in 2 * np.pi * np.arange(8) / 8], 0.0065, RED, 3) for t in (0.47, 0.50, 0.775)]
    return join(m, *red).bone('chest')


def pieces():
    ruff = cord([(np.sin(a) * 0.178, 1.500 - 0.040 * np.cos(a), -0.030 + np.cos(a) * 0.128) for a in np.radians(np.linspace(44, 316, 19))], 0.044, FUR, 5, False, trunk_w, lumps=0.22, strip='fur')
    hem = [cord(trunk_ring(0.800, (0.056, 0.058, 0.062), pleats(0.014, 0.6, 1.0, 5, 8)), 0.026, FUR, 4, weight=skirt_w, lumps=0.3, strip='fur')]
    return {
        'p_head': join(face('man', skin='#b9835f', man=1.30, age=0.7, wide=0.007, chin=0.004, iris='#5a7a5a', brow=HAIR, nose=1.12, stubble=0.9), cropped(HAIR, 200, 1.70), lambskin('#1f1b1a', 0.125, -0.010), moustache(HAIR, 1.45, 0.0125)),
        'p_more': join(ruff, *hem, tally()),
    }

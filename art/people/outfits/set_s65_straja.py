"""The Watch of the Old Forest: scales like oak leaves, a square cloak of bark and moss with leaves at its hem. Gheorghe the border warden wears it too."""
from ._sets import *

SCALE, BRONZE, MOSS, BARK, GREY, WOOL = '#5f7048', '#a8814a', '#3f4d31', '#5d4632', '#9a938a', '#4a4434'


def branch():
    """What grew on after the tree was felled: a twig with young leaves."""
    twig = [sculpt(strand([(0.300, 1.500, -0.03), (0.352, 1.545, -0.05), (0.372, 1.600, -0.070)], [0.014, 0.011, 0.003]), 0.006, 50, BARK, strip='hair'), sculpt(limb((0.345, 1.540, -0.048), (0.410, 1.560, -0.035), 0.009, 0.003), 0.005, 24, BARK, strip='hair'),
            *[sculpt(limb(p, q, 0.019, 0.003, ((0.2, 0.3, 1), 0.35)), 0.005, 24, c) for p, q, c in (((0.370, 1.590, -0.070), (0.360, 1.650, -0.085), '#7d8f4e'), ((0.405, 1.558, -0.035), (0.470, 1.590, -0.03), '#94994c'), ((0.355, 1.550, -0.05), (0.330, 1.605, -0.02), '#7d8f4e'))]]
    return on_shoulder(join(*twig), 0.6)


def pieces(who='man'):
    w = Wearer(who)
    coat = w.coat(MOSS, 'leaves', 0.50, legs=WOOL)
    mail, trims = w.shell(SCALE, 'scale', skirt=0.79)
    cloak = w.over(square(0.480, BARK, 'leaves', 1.230 + 0.2 * w.lower, 'hair'))
    leaves = [points(cloak, cloak.rings[0], l, c, k, 'wool') for l, c, k in ((0.120, '#6d7f42', 1), (0.075, '#94994c', 2))]
    oak = patch(cloak, (0, 1.345, -0.1), (0, 0.03, -1), 0.142, 'oak', off=0.012, weight=trunk_w)
    ruff_ = cord([(np.sin(a) * 0.135, 1.548 - 0.030 * np.cos(a), -0.028 + np.cos(a) * 0.112) for a in np.radians(np.linspace(30, 330, 17))], 0.026, '#6b5a3c', 5, False, trunk_w, lumps=0.3, strip='fur')
    P = w.done([*coat, mail, *trims, cloak, *leaves, oak, ruff_, w.sides(join(branch(), *w.lames(BARK, 'hair'))), *w.belt('#4a3020', BRONZE), at_belt(knife(), 0.185, -0.050, 1.0)], '#4a3020', BARK, 'hair', knee=SCALE)
    if who != 'man':
        return P
    return {'p_head': join(head('#bd8c6a', brow=GREY, iris='#5a7a5a', man=1.1, stubble=0.5), cropped(GREY, 180, 1.690), lambskin('#2b2523', 0.125, 0.03), moustache(GREY, 1.3, 0.0105), beard(GREY, 0.03, 110, full=0.008)), **P}

"""A skeleton that kept its quiver and its hood."""
from ._flesh import *
from .set_m_skeleton import pieces as skeleton_pieces, skeleton

HOOD = '#4b4a38'


def pieces():
    P = skeleton_pieces()
    skull, trunk, _ = skeleton()
    cowl = mantle([(1.230, 0.262, 0.150, 0.160), (1.32, 0.262, 0.148, 0.156), (1.41, 0.244, 0.132, 0.148), (1.480, 0.204, 0.108, 0.130), (1.524, 0.122, 0.086, 0.108), (1.542, 0.080, 0.070, 0.090)], HOOD, 'wool', fold=lambda a, y: 0.010 * np.sin(6 * a) * smooth(1.45 - y, 0, 0.2))
    torn = points(cowl, cowl.rings[0], 0.120, HOOD, 3, 'wool')
    sign = patch(cowl, (0, 1.345, -0.1), (0, 0.08, -1), 0.088, 'crown', off=0.012, weight=mantle_w)
    belt = tube('trunk', [(0.985, 0.004), (1.030, 0.002)], '#4a3424', 'leather', thick=0.008)
    arrows = quiver('#5d4632', 6, ('#6b6455', '#8c2a1e')).turn(turn((0, 0, 1), 62)).move(-0.200, 1.075, -0.150).bone('pelvis')
    return {**P, 'p_head': join(skull, hood(HOOD, 'wool', tris=420)), 'p_armour': join(trunk, cowl, torn, sign, belt, arrows)}

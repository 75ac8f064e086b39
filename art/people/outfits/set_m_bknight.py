"""The black knight: the dark plates under a crowned helmet; only coals look out."""
from items.shields import MIDDLE, h_great
from lib.people.wear import *
from .set_dark import pieces as dark


def pieces():
    return {'p_head': join(h_great().move(MIDDLE).bone('head'), weigh(sculpt(limb((0, 1.46, -0.035), (0, 1.60, -0.020), 0.058), 0.012, 60, '#17161a', strip='wool'), trunk_w)), **dark()}

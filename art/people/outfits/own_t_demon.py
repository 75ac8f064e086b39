"""The common soldier's head, as red as the game tints the rest of him."""
from ._tower import *
from .set_m_demon import pieces as demon_pieces

OVER = 'set_m_demon'


def pieces():
    head_ = demon_pieces()['p_head']
    head_.col = head_.col * (1, 0.55, 0.5)
    return {'p_head': head_}

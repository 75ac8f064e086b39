"""Soldiers of the tower: a ram's horns, hooves, iron from the walls they hold."""
from ._tower import *


def pieces():
    figure(trunk=1.08, limbs=1.14)
    out = {'p_head': join(demon_face(), ram_horn().both()), **demon()}
    figure()
    return shape(out, '655515')

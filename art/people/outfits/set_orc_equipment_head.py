"""The orc's head for closed armour: his crest cut to a strip, the ears flat against the skull."""
from .set_orc import *


def pieces():
    figure(trunk=1.10, waist=1.06, limbs=1.20)
    h = face(SKIN, closed=True)
    figure()
    return {'p_head': h}

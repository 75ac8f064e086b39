"""Steel on an orc: the breastplate beaten wider, fur under it, bone along its edges, the right arm free."""
from ._classes import *


def pieces():
    metal = METALS['steel'][0]
    return orc(lambda: [*armour('steel', BONE, 'L'), ruff('#6b543e')], '#6a2a20', 'hem', 0.60, shoulder=metal, glove=lambda: guards(metal, BONE, False), boot=lambda: guards(metal, BONE))

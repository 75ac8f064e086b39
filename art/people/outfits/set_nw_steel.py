"""Steel on a Night-walker: narrow plates over a long wine-dark coat, silver at their edges."""
from ._classes import *


def pieces():
    metal = METALS['steel'][0]
    return night('#4a1f2c', 'hem', None, armour('steel', SILVER), plume=False, legs='#2e2430', leather='#1d181f', collar='#4a1f2c', glove=guards(metal, SILVER, False), boot=guards(metal, SILVER))

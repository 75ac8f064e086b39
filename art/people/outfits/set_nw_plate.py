"""Plates on a Night-walker: bright as a frozen lake, under them a coat of winter blue."""
from ._classes import *


def pieces():
    metal = METALS['plate'][0]
    return night('#2a3a58', 'stars', None, armour('plate', SILVER), plume=False, legs='#262d40', leather='#191c28', collar='#2a3a58', glove=guards(metal, SILVER, False), boot=guards(metal, SILVER))

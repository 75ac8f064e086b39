"""Black iron on a Night-walker: embers that give no warmth, a coat of raven silk."""
from ._classes import *


def pieces():
    metal = METALS['dark'][0]
    return night('#1f1a22', 'thorns', None, armour('dark', '#77747e'), legs='#1d1a20', leather='#121014', collar='#4f1418', glove=guards(metal, '#77747e', False), boot=guards(metal, '#77747e'))

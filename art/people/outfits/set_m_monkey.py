"""The jungle's mutant ape: arms down to the shins, a tail like a question, neon in its veins."""
from ._apes import *


def pieces():
    figure(trunk=1.06, limbs=1.06, belly=0.02)
    body = ape_body()
    cloth = [plate('trunk', [(0.700, (0.052, 0.054, 0.056), 'leaves', '#ffffff'), (0.740, (0.050, 0.052, 0.054)), (0.86, (0.042, 0.044, 0.046)), (0.985, 0.034)], s, '#5d6a34', 'linen', 4, 0.005) for s in ((-28, 28), (154, 206))]
    vine = cord(trunk_ring(0.990, 0.036), 0.014, '#5c7a34', 5, weight=trunk_w, lumps=0.3, strip='fleece')
    out = {
        'p_head': ape_head(),
        'p_armour': join(body, mane(body), ape_legs(), veins(body, BACK_VEINS + BREAST_VEINS), *cloth, vine),
        'p_gloves': ape_hands(),
        'p_boots': ape_feet(),
    }
    figure()
    ape_shape(out, '659573', 0.060, ([(0.45, 1.0), (0.85, 0.86), (0.98, 0.94), (1.10, 1.14), (1.32, 1.12), (1.48, 1.06), (1.60, 1.0)], 0.020))
    out['p_armour'] = join(out['p_armour'], tail())
    return out

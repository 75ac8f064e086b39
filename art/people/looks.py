"""Pictures of kept outfits in seconds, and the slits one can see through. Called by art/people/make, which tells how."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np
from lib.people.model import ASSETS
from lib.people.strip import covered, turns, worn
from moves.body import clips

OUTFITS = sorted(f[:-4] for f in os.listdir(f'{ASSETS}/outfits'))


def dressed(name):
    """An outfit as it is worn: with a head where it has none, and one's own pieces over what they belong to."""
    import importlib

    page = importlib.import_module('outfits.' + name) if name[:4] == 'own_' else None
    P = worn('outfits/' + (page.OVER if page else name), named=True)
    if 'p_head' not in P:
        P['p_head'] = worn('outfits/set_red', named=True)['p_head']
    return list({**P, **(worn('outfits/' + name, named=True) if page else {})}.values())


def slits(pieces, T):
    """How many of 72 views show the world through his trunk, and the largest slit in square centimetres."""
    found = []
    for yaw in range(0, 360, 15):
        for tilt in (0, 9, 24):
            seen = covered(pieces, T, yaw, tilt, 0.14, 1.27, 0.83, 250)
            found.append((~seen).sum() / 6.25)
    found = np.array(found)
    return (found > 1.2).sum(), found.max()


if __name__ == '__main__':
    idle = clips()['idle'].frames()[12]
    asked = [a for a in sys.argv[1:] if a not in ('slits', 'sheet')]
    for name in [a for a in asked if a in OUTFITS] if asked else OUTFITS:
        pieces = dressed(name)
        n, most = slits(pieces, idle)
        if n or 'slits' not in sys.argv:
            print(f'{name}: one sees through his trunk in {n} of 72 views, by {most:.1f} cm2')
        if 'slits' not in sys.argv:
            turns(f'build/art/{name}.png', [pieces], idle)
            print(f'build/art/{name}.png')

"""All beasts that there are, and their kept files."""
import os
import numpy as np
import bear, boar, dragon, fox, panther, trojan, wolf
from lib import glb
from lib.people.model import ASSETS

# file below assets/: its page, its coat, the scale at which the game draws it
BEASTS = {
    'wolf': (wolf, wolf.GREY, 0.50),
    'monsters/wolf_white': (wolf, wolf.WHITE, 0.60),
    'monsters/fox': (fox, fox.RED, 0.36),
    'monsters/boar': (boar, boar.BRISTLE, 0.42),
    'monsters/bear': (bear, bear.BROWN, 0.62),
    'monsters/pbear': (bear, bear.ICE, 0.70),
    'monsters/panther': (panther, panther.NIGHT, 0.48),
    'monsters/d77_trojan': (trojan, trojan.WOOD, 1.25),
    'expeditions/so_dragon': (dragon, dragon.COPPER, 1),
}


def asked(words):
    """The beasts that were asked for by name, as [(name, file, page, coat, scale)]; all without names."""
    words = [w for w in words if w != 'sheet']
    all_ = [(os.path.basename(f), f, *row) for f, row in BEASTS.items()]
    unknown = set(words) - {b[0] for b in all_}
    if unknown:
        raise SystemExit('no beast is called ' + ', '.join(sorted(unknown)))
    return [b for b in all_ if not words or b[0] in words]


def kept(name, file, page):
    """A kept beast in life size, as model.corners gives a mesh, and its joints."""
    a, tri = glb.read(f'{ASSETS}/{file}.glb')[0][name]
    a = {**a, 'p': a['p'] / page.SIZE, 'w': {b: w for b, w in zip(page.BONES, a['w'].T) if w.any()}}
    return a, tri, {b: np.array(v[1]) for b, v in page.BONES.items()}

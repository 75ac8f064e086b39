"""How the pieces of far lands are kept: a folder for each land, with a book of what bars the way."""
import json
import os
import sys
import numpy as np
from . import ASSETS, SHEETS, model
from .corners import corner_shade


def enter(folder, name, half, height):
    """Enters a piece into its land's book: half its foot along its own x and z, and its height. Server and screens make the
    solid box from it."""
    path = f'{ASSETS}/{folder}/world.json'
    os.makedirs(os.path.dirname(path), exist_ok=True)
    book = json.load(open(path)) if os.path.exists(path) else {}
    book[name] = dict(half_x=round(float(half[0]), 2), half_z=round(float(half[1]), 2), height=round(float(height), 2))
    with open(path, 'w') as f:
        json.dump(book, f, indent=1, sort_keys=True)


def keep(folder, name, part, half=None, fill=1.0, low=.35, high=1.7, solid=True, centre=True, reach=None):
    """Shades a piece, carries the middle of what bars the way to its origin, enters and writes it. half: its solid foot where
    that is given; fill: how much of the measured one it takes, for what is round."""
    z = part.co[:, 2]
    body = part.co[(z > low) & (z < high)][:, :2]
    if centre and half is None:
        part.at(*-(body.min(0) + body.max(0)) / 2)
    corner_shade(part, ground=0, reach=reach or float(np.clip(z.max() * .4, .3, 4)), dirt=.5 if z.max() > 1 else .2)
    if solid:
        enter(folder, name, half or np.ptp(body, axis=0) / 2 * fill, part.co[:, 2].max())
    made = model.write(f'{ASSETS}/{folder}/{name}.glb', {name: part})
    print(name, made, 'foot', np.round(half or np.ptp(body, axis=0) / 2 * fill, 2), 'size', np.ptp(part.co, axis=0).round(1))
    return part


def make(folder, things, **more):
    """Makes the named pieces (or all) and takes their pictures. things: name -> what gives the part, or (that, what `keep` shall know)."""
    from . import stage
    for name in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or things:
        if name not in things:
            continue
        how = things[name] if isinstance(things[name], tuple) else (things[name], {})
        part = keep(folder, name, how[0](), **{**more, **how[1]})
        if not os.environ.get('NOLOOK'):
            stage.sheet(f'{SHEETS}/{name}.png', part, px=420 if part.co[:, 2].max() > 12 else 340, man_at=(part.co[:, 0].min() - .8, part.co[:, 1].min(), 0))

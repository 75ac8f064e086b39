"""Makes the files of the beasts. Called by art/beasts/make, which tells how."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np
from family import BEASTS, asked
from own import OWN
from lib.people import look, model, tex
from lib.people.mesh import shade_corners

words = sys.argv[sys.argv.index('--') + 1 :]
sheet = 'sheet' in words
every = not [w for w in words if w != 'sheet']
own = {f: make for f, make in OWN.items() if every or os.path.basename(f) in words}
words = [w for w in words if 'monsters/' + w not in OWN]


def picture(name, m):
    """From in front, aslant, from the side and from behind."""
    long, high = np.ptp(m.p[:, 2]), m.p[:, 1].max()
    look.clear_scene()
    x, middle = 0, m.copy().move(0, 0, -(m.p[:, 2].max() + m.p[:, 2].min()) / 2)
    for turn, room in ((0, 0.35), (-45, 0.9), (-90, 1.1), (155, 0.75)):
        look.put(middle, (x + room * long / 2, 0, 0), turn)
        x += room * long
    look.shoot(f'build/art/{name}.png', (1600, round(1600 * high * 1.3 / x)), (x / 2, high * 0.5, 0), high * 1.3, tilt=8, samples=32)


look.clear()
os.makedirs('build/art', exist_ok=True)
os.makedirs(model.SHEET, exist_ok=True)
tex.make(model.SHEET)
for file, make in own.items():
    page, pieces = make()
    shade_corners(list(pieces.values()), drop=False)
    model.write(file + '.glb', pieces, *([page.BONES, None, page.SIZE] if page else []))
for name, file, page, coat, scale in asked(words) if every or [w for w in words if w != 'sheet'] else []:
    m = page.made(coat)
    shade_corners([m], drop=False)
    first = next(s for p, _, s in BEASTS.values() if p is page)
    model.write(file + '.glb', {name: m}, page.BONES, page.clips(scale / first), page.SIZE)
    if sheet:
        picture(name, m)

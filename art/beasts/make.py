"""Makes the files of the beasts. Called by art/beasts/make, which tells how."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np
from family import BEASTS
from lib.people import look, model, tex
from lib.people.mesh import shade_corners

PICTURES = 'build/art'
asked = sys.argv[sys.argv.index('--') + 1 :]
sheet = 'sheet' in asked
asked = [a for a in asked if a != 'sheet']
unknown = set(asked) - {os.path.basename(f) for f in BEASTS}
if unknown:
    sys.exit('no beast is called ' + ', '.join(sorted(unknown)))

look.clear()
os.makedirs(PICTURES, exist_ok=True)
os.makedirs(model.SHEET, exist_ok=True)
tex.make(model.SHEET)
bodies = {}
for file, (page, coat, larger) in BEASTS.items():
    name = os.path.basename(file)
    if asked and name not in asked:
        continue
    m = bodies[name] = page.made(coat)
    shade_corners([m], drop=False)
    model.write(file + '.glb', {name: m}, page.BONES, page.clips(larger), page.SIZE)
    if sheet:
        long, high = np.ptp(m.p[:, 2]), m.p[:, 1].max()
        look.clear_scene()
        x, middle = 0, m.copy().move(0, 0, -(m.p[:, 2].max() + m.p[:, 2].min()) / 2)
        for turn, room in ((0, 0.35), (-45, 0.9), (-90, 1.1), (155, 0.75)):
            look.put(middle, (x + room * long / 2, 0, 0), turn)
            x += room * long
        look.shoot(f'{PICTURES}/{name}.png', (1600, round(1600 * high * 1.3 / x)), (x / 2, high * 0.5, 0), high * 1.3, tilt=8, samples=32)

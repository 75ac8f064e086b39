"""The whole family on one sheet, in the game's light and as black shapes: blender -b --python family.py

What cannot be told apart as a black shape wants another outline, not more detail."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
import numpy as np
from land import ROOT, picture, stage
from land.corners import corner_shade
from land.shape import total
from land.stone import boulder, cliff, crag
from land.things import finish
import house
import plants
import village
import work
import yard

WIDE = 1401
ROWS = [(325, ['v_house_a', 'v_inn', 'v_smithy', 'v_store', 'v_house_b']),
        (345, ['fir_a', 'w_tower', 'w_wall', 'w_pillar', 'cliff', 'crag', 'boulder', 'stump', 'fir_b', 'fern']),
        (260, ['v_well', 'v_statue', 'v_stall_a', 'v_stall_b', 'v_cart', 'v_lantern', 'v_fence', 'v_anvil', 'v_table', 'v_shed']),
        (285, ['gate', 'apple_tree', 'haystack', 'troita', 'washing', 'sunflowers', 'vine', 'hollyhocks', 'flowers_b', 'cabbages', 'skeps', 'pumpkins', 'basket_a', 'hen_a', 'cock', 'cat_b', 'nest'])]
MORE = dict(cliff=lambda: cliff(7.0, 9.0, 3, 9).at(0, 0, 4.2), crag=lambda: crag(5.5, 2), boulder=lambda: boulder(1, 8), fern=lambda: plants.fern().size(1.5), stump=plants.stump, **{n: (lambda f=f: total(f())) for n, f in plants.FIRS.items()})
TURN = dict(v_cart=70, v_house_b=12, v_house_a=-12, v_store=-14, v_smithy=10)


def part(name):
    for book in (house.HOUSES, village.THINGS, work.THINGS):
        if name in book:
            return finish(name, book[name]())[0]
    for book in yard.FILES.values():
        if name in book:
            p = corner_shade(book[name](), ground=None, reach=.6, dirt=0, pull=.04)
            return p.at(0, 0, max(0, -p.co[:, 2].min()))
    return MORE[name]()


def photograph(high, row):
    """One row side by side, seen from far; and how much of each pixel it covers."""
    x, spots = 0.0, []
    for name in row:
        p = part(name).turn(z=TURN.get(name, 0))
        lo, hi = p.co[:, 0].min(), p.co[:, 0].max()
        spots.append((p, x - lo)); x += hi - lo + .5
    stage.day(); stage.earth()
    stage.sun(38, -50, 5.0, (1.0, .84, .62))
    for p, at in spots:
        stage.put(p, 'thing', (at - x / 2, 0, 0))
    stage.man((-x / 2 - .3, -1.5, 0))
    tall = x * high / WIDE
    stage.camera((0, -120, 24), (0, 0, tall * .43), 2 * np.degrees(np.arctan((x + 1.6) / 2 / 120)))
    o = stage.light(WIDE, high, 24)
    stage.bpy.data.objects.remove(stage.bpy.data.objects['earth'])
    black = stage.light(WIDE, high, 4)['depth'] < 1e4
    return picture.tone(o['light'], 1.05, 1.32, saturation=1.12), np.where(black[..., None], .06, .93) * np.ones(3)


if __name__ == '__main__':
    shots = [photograph(*row) for row in ROWS]
    sheet = np.concatenate([s for s, _ in shots] + [np.concatenate([np.pad(b[::3, ::3], ((115 - len(b[::3]), 0), (0, 0), (0, 0)), constant_values=.93) for _, b in shots[:3]], 1)])
    picture.Image.fromarray((np.clip(sheet, 0, 1) * 255 + .5).astype(np.uint8)).save(ROOT + '/docs/art/land.jpg', quality=80, optimize=True)

"""Everything on one sheet, in colour and as black shapes seen from 30 m: blender -b --python family.py

What cannot be told apart in the lower row wants another outline, not more detail."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
import numpy as np
from land import SHEETS, picture, stage
from land.shape import total
import house
import rocks
import trees
import village


if __name__ == '__main__':
    row = [(total(trees.TREES['fir_a']()), 0), (village.gate(), -12), (village.well(), 0), (house.house(), 18), (village.lantern(), 0),
           (village.cart(), 70), (village.stall(), 10), (village.haystack(), 0), (rocks.crag(7, 2), 0), (total(trees.TREES['beech']()), 0)]
    x, spots = 0.0, []
    for part, turn in row:
        part.turn(z=turn)
        lo, hi = part.co[:, 0].min(), part.co[:, 0].max()
        spots.append((part, x - lo)); x += hi - lo + .7
    frames = []
    for ground in (True, False):
        stage.clear(); stage.sky(); stage.sun(38, -50)
        if ground:
            stage.earth(village.GROUND)
        for part, at in spots:
            stage.put(part, 'thing', (at - x / 2, 0, 0))
        stage.man((-x / 2 + 4.2, -2.5, village.GROUND))
        cam = stage.camera((0, -90, 5.5), (0, 0, 4.1), 2 * np.degrees(np.arctan(x / 2 / 89)))
        o = stage.light(1440, 330, 64 if ground else 8, ground)
        frames.append(picture.tone(o['light']) if ground else np.where(o['depth'][..., None] < 1e4, 0.05, 0.93) * np.ones(3))
    picture.save(f'{SHEETS}/family.png', np.concatenate(frames), True)

"""Boulders and rock faces: blender -b --python rocks.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.stone import *
from land.corners import corner_shade
from land import ASSETS, SHEETS, model, picture, stage


if __name__ == '__main__':
    show = []
    for n, number in (('boulder_2', 3), ('boulder_3', 8)):                 # 2 m across at the game's size 1
        b = corner_shade(boulder(1.0, number), ground=0, reach=1.0, dirt=.35)
        show.append(b)
        print(n, model.write(f'{ASSETS}/world/{n}.glb', dict(boulder=b)), 'triangles, bytes')
    for k, number, tall, columns in ((1, 2, .62, 7), (2, 5, .50, 8)):      # made 8 m wide, kept 1 m wide: the game scales them
        c = corner_shade(crag(8.0, number, tall, columns), ground=0, reach=2.5, dirt=.35)
        show.append(c.copy())
        print(f'crag_{k}', model.write(f'{ASSETS}/world/crag_{k}.glb', {f'crag_{k}': c.size(1 / 8)}), 'triangles, bytes')
    for k, wide, rise, rows, number in ((1, 15.0, 12.0, 2, 4), (2, 9.0, 16.0, 3, 9), (3, 19.0, 7.0, 1, 12)):        # the game dresses them like the ground
        c = corner_shade(cliff(wide, rise, rows, number), reach=2.5, dirt=0)
        show.append(c.copy())
        c.col, c.mat = c.col * 0 + 1, ['plain'] * len(c.n)
        print(f'cliff_{k}', model.write(f'{ASSETS}/world/cliff_{k}.glb', dict(cliff=c)), 'triangles, bytes')
    stage.day(); stage.earth(); stage.sun(36, -55, 5.0, (1.0, .84, .62))
    for p, at in zip(show, ((-3.4, -4.6, 0), (1.9, -5.0, 0), (-4.6, 3, 0), (5.2, 3.5, 0), (-17, 22, 4), (1, 24, 6), (19, 22, 3))):
        stage.put(p, 'rock', at)
    stage.man((-.6, -3.4, 0)); stage.camera((0, -15.5, 2.6), (0, 0, 1.7), 55)
    picture.save(f'{SHEETS}/rocks.png', picture.tone(stage.light(960, 540, 24)['light'], 1.05, 1.32, saturation=1.12))

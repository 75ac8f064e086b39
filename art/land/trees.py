"""Trees, near and far: blender -b --python trees.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.plant import *
from land import ASSETS, SHEETS, glb, picture, stage

TREES = dict(fir_a=lambda: fir(9.4, 2.2, 0.10, 14, 1), fir_b=lambda: fir(7.6, 2.2, 0.07, 11, 4, droop=0.5),
             beech=lambda: crown(8.8, 3.6, 7, 2))

if __name__ == '__main__':
    cards = {}
    for n, make in TREES.items():
        near = total(make())
        cards[n] = card(*stage.cutout(f'{ASSETS}/world/{n}_far.png', near), f'{n}_far')
        print(n, glb.write(f'{ASSETS}/world/{n}.glb', dict(near=near, far=cards[n]), 'textures/'), 'triangles, bytes')
    # from near by, and from where the near form gives way to the far one (the right of each pair)
    stage.clear(); stage.earth(); stage.sky(); stage.sun(35, -60)
    for i, (n, make) in enumerate(TREES.items()):
        stage.put(total(make()), n, (-8.6 + 7.4 * i, 0, 0))
    stage.man((-5.0, -4, 0)); stage.camera((0, -21, 2.2), (0, 0, 4.3), 58)
    near = picture.tone(stage.light(960, 500, 96)['light'])
    stage.clear(); stage.earth(); stage.sky(); stage.sun(35, -60)
    for i, (n, make) in enumerate(TREES.items()):
        stage.put(total(make()), n, (-15 + 12 * i, 0, 0))
        stage.put(cards[n], n + ' far', (-9.5 + 12 * i, 0, 0), 20)
    stage.camera((0, -62, 3), (0, 0, 4.6), 34)
    picture.save(f'{SHEETS}/trees.png', np.concatenate([near, picture.tone(stage.light(960, 300, 96)['light'])]), True)

"""Firs near, far and glitched, ferns, stumps: blender -b --python plants.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.plant import *
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, SHEETS, model, picture, stage

FIRS = dict(fir_a=lambda: fir(9.4, 2.2, 0.10, 14, 1), fir_b=lambda: fir(7.6, 2.2, 0.07, 11, 4, droop=0.5))


def fern():
    """A crown of fronds that rise and bend over, half a metre wide; the game draws it one and a half times as large."""
    seed(91)
    p = []
    for i in range(11):
        inner = i % 3 == 0
        long = rand(.34, .42) if inner else rand(.46, .56)
        b = bough(long, long * .46, rand(-.75, -.55) if inner else rand(-.30, -.05), .10, rand(1.5, 1.7) if inner else rand(1.05, 1.3), 'fern_leaf', (.45, 1.05), 3)
        p.append(b.turn(x=rand(-12, 12), z=i * 137.5 + rand(-9, 9)))
    return puff(total(p), (0, 0, -.25), .5, .3)


def stump():
    """What a storm left of a fir: roots, a splintered top, moss, a shelf of mushrooms."""
    seed(93)
    a = np.linspace(0, 2 * np.pi, 15)[:-1]
    root = np.clip(np.cos(a * 5 + .6), 0, 1)
    rings = [np.c_[np.cos(a) * r * (1 + k * root), np.sin(a) * r * (1 + k * root), np.full(14, z)] for z, r, k in ((-.06, .40, .75), (.03, .34, .50), (.14, .29, .20), (.34, .26, .05), (.50, .255, 0))]
    rings[-1][:, 2] += .10 * np.sin(a * 2 + 1) + dice.uniform(-.05, .10, 14)
    inside = rings[-1] * (.80, .80, 1) - (0, 0, .015)
    p = [loft(rings, shade('bark'), 'bark', (False, False), smooth=60), loft([rings[-1], inside], shade('straw') * .8, 'wood', (False, False), smooth=20)]
    deep = np.c_[inside[:, :2] * .55, np.full(14, .40)]
    p += [loft([inside, deep], shade('oak'), 'wood', (False, False)), mesh(np.r_[deep, [(0, 0, .36)]], [(i, (i + 1) % 14, 14) for i in range(14)], mix('oak_dark', 'black', .4), 'wood')]
    g = total(p)
    moss = np.clip(np.sin(np.arctan2(g.co[:, 1], g.co[:, 0]) + .8) * 1.2 - g.co[:, 2:].T[0] * 1.4 + .25, 0, .8)[:, None]
    g.col = g.col * (1 - moss) + C['moss'] * moss
    for w, z, r in ((-75, .18, .085), (-62, .26, .07), (-84, .30, .05)):
        s = lathe([(0, .001), (.012, r), (.03, r * .75), (.036, .001)], mix('clay', 'cream', .3), 'plain', 7, 60, caps=(False, False))
        g = g + s.at(np.cos(np.radians(w)) * .27, np.sin(np.radians(w)) * .27, z)
    return corner_shade(g, ground=0, reach=.6, pull=.05)


def glitched(part, cell=.45):
    """A tree as the glitch shows it: the cubes of a grid that its foliage touches, some of them in the wrong colour."""
    seed(95)
    at = np.unique(np.floor(part.co / cell + (.5, .5, 0)).astype(int), axis=0)
    at = at[at[:, 2] >= 0]
    full = set(map(tuple, at.tolist()))
    corner = np.array([(0, 0, 0), (1, 0, 0), (1, 1, 0), (0, 1, 0), (0, 0, 1), (1, 0, 1), (1, 1, 1), (0, 1, 1)], float) - (.5, .5, 0)
    sides = {(0, 0, -1): (3, 2, 1, 0), (0, 0, 1): (4, 5, 6, 7), (0, -1, 0): (0, 1, 5, 4), (1, 0, 0): (1, 2, 6, 5), (0, 1, 0): (2, 3, 7, 6), (-1, 0, 0): (3, 0, 4, 7)}
    co, col, no = [], [], []
    for c in at.tolist():
        trunk = c[0] == c[1] == 0 and c[2] < 2
        colour = C['bark'] if trunk else C[('cyan', 'violet')[dice.integers(2)]] if rand() < .05 else mix('fir_dark', 'fir_tip', np.clip(c[2] * cell / 9 + rand(-.1, .35), 0, 1))
        for way, f in sides.items():
            if (c[0] + way[0], c[1] + way[1], c[2] + way[2]) not in full:
                co += [(corner[i] + c) * cell for i in f]; col += [colour] * 4; no += [way] * 4
    n = len(co) // 4
    return Part(co, no, np.tile([(0, 0), (1, 0), (1, 1), (0, 1)], (n, 1)), col, np.full(n, 4), ['plain'] * n)


def tree(name):
    near = total(FIRS[name]())
    far = card(*stage.cutout(f'{ASSETS}/world/{name}_far.png', near), f'{name}_far')
    print(name, model.write(f'{ASSETS}/world/{name}.glb', dict(near=near, far=far)))
    print('glitched', model.write(f'{ASSETS}/fx/glitch_{name}.glb', dict(glitch_fir=glitched(near))))
    return near, far


if __name__ == '__main__':
    names = '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or ['fir_a', 'fir_b', 'fern', 'stump']
    show = []
    for n in names:
        if n in FIRS:
            near, far = tree(n)
            show += [near, far.turn(z=20), glitched(near)]
        else:
            show.append(dict(fern=fern, stump=stump)[n]())
            print(n, model.write(f'{ASSETS}/world/{n}.glb', {n: show[-1]}))
            if n == 'fern':
                show[-1].size(1.5)
    stage.day(); stage.earth(); stage.sun(36, -55, 5.0, (1.0, .84, .62))
    x = 0.0
    for p in show:
        w = np.ptp(p.co[:, 0])
        stage.put(p, 'plant', (x + w / 2, 0, 0)); x += w + .7
    stage.man((-.7, 0, 0)); stage.camera((x / 2 - .5, -x * 1.35 - 2, 2 + x * .1), (x / 2 - .5, 0, min(4, x * .25)), 46)
    picture.save(f'{SHEETS}/plants.png', picture.tone(stage.light(1100, 500, 24)['light'], 1.05, 1.32, saturation=1.12))

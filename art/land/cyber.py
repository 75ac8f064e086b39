"""Cybercity: blender -b --python cyber.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land import neon
from land.corners import corner_shade
from land import ASSETS, SHEETS, glb, picture, stage



def slab(x0, x1, y0, y1, z0, z1, colour='concrete', mat='concrete', cut=.05):
    """A block of cast concrete (or steel, or glass) between two corners."""
    return bar(x1 - x0, y1 - y0, z1 - z0, colour, mat, cut, worn=1.25).at((x0 + x1) / 2, (y0 + y1) / 2, z0)


def sign(name='HANUL 77', first='cyan', second='violet', third='signal'):
    """A hanging neon sign: the valley's sun above, the inn's name below."""
    seed(4)
    a = 1.72                                                               # a plate with its corners cut off, like the valley's gables
    p = [outline([(-a, 0), (a, 0), (a, 1.15), (.78, 2.6), (-.78, 2.6), (-a, 1.15)], .10, 'glass', 'steel', back=True)]
    p.append(neon.sun_sign(.70, first, second).at(0, -.05, 1.66))
    word, w = neon.text(name, .46, third)
    p.append(word.size(k := min(1, 2.95 / w), 1, 1).at(-w * k / 2 + .04, -.05, .27))
    e = np.array([(-a, 0), (a, 0), (a, 1.15), (.78, 2.6), (-.78, 2.6), (-a, 1.15), (-a, 0)]) * (.955, .94) + (0, .075)
    p.append(neon.line(np.c_[e[:, 0], np.full(7, -.03), e[:, 1]], second, .017))
    p += [tube([(x, .05, 2.5), (x, .05, 3.0)], .025, 'steel', 'steel', 4) for x in (-.6, .6)]
    return total(p)


def front(w=9.0, floors=3, seed_=77, name='HANUL 77', first='cyan', second='violet', third='signal'):
    """A house front of black glass and wet concrete; its ribs are the porch posts of the valley, cast in stone."""
    seed(seed_)
    x, g, h = w / 2, 4.1, 2.75
    top = g + floors * h
    p, lights = [], []
    # ground floor: two piers, a deep entrance of glass between them
    p += [slab(-x, -1.7, 0, 2.0, 0, g), slab(1.7, x, 0, 2.0, 0, g), slab(-1.8, 1.8, 1.15, 2.0, 0, g, 'concrete_dark')]
    p += [slab(a, a + 1.12, 1.05, 1.12, .12, 3.0, 'glass', 'glass', .01) for a in (-1.70, -.56, .58)]
    p += [slab(a - .04, a + .04, .98, 1.14, .1, 3.05, 'steel', 'steel', .01) for a in (-1.68, -.57, .57, 1.68)]
    p.append(slab(-1.9, 1.9, -.75, 1.1, 3.05, 3.28, 'concrete_dark', cut=.06))
    p += [slab(-2.0, 2.0, -.9 + .45 * k, 1.2, 0, .09 * (k + 1), 'concrete_dark', cut=.02) for k in range(1)]
    p.append(slab(-x + .45, -2.2, -.06, .05, .95, 3.1, 'glass', 'glass', .02))
    p += [bar(.05, .05, 1.9, 'steel', 'steel', 0).at(-x + .45 + .62 * i, -.07, 1.0) for i in range(4)]
    p += [slab(2.25, x - .45, -.04, .03, 1.0 + .22 * i, 1.13 + .22 * i, 'steel', 'steel', .02) for i in range(9)]      # a shutter
    # upper floors hang out over the street
    out = -.55
    p.append(slab(-x - .1, x + .1, out - .12, 2.0, g - .05, g + .35, 'concrete', cut=.08))
    p.append(slab(-x + .06, x - .06, out + .34, 2.0, g + .3, top + .4, 'concrete_dark', cut=.02))
    n = 7
    gap = (w - .3) / (n - 1)
    for i in range(n):
        rib = [(0, .34), (.3, .34)]
        for k in range(floors):
            rib += [(h * (k + .5) + .3, .20), (h * (k + 1) + .3, .36)]
        rib += [(top - g + .1, .36)]
        p.append(hewn([(a, b) for a, b in rib], 'concrete', 'concrete', cut=.2, deep=1.5).at(-x + .15 + gap * i, out + .18, g + .3))
        if i == n - 1:
            break
        for k in range(floors):
            a, b, z = -x + .15 + gap * i, -x + .15 + gap * (i + 1), g + .35 + h * k
            dark = dice.random()
            mat = 'room_warm' if dark > .86 else 'room_cold' if dark > .76 else 'glass'
            cut = rand(.9, 1.9)                                            # a blind drawn down to here
            pane = lambda lo, hi, m, y=.30: mesh([(a, out + y, z + lo), (b, out + y, z + lo), (b, out + y, z + hi), (a, out + y, z + hi)], [(0, 1, 2, 3)], 'glass', m)
            p += [pane(.55, cut, mat), pane(cut, h, 'room_dim' if mat == 'room_warm' else 'glass')] if mat != 'glass' else [pane(.55, h, mat)]
            if mat != 'glass' and rand() < .7:                             # somebody waters a plant there
                x1 = a + gap * rand(.3, .7)
                q = [(x1 - .09, .58), (x1 + .09, .58), (x1 + .12, .76), (x1 - .12, .76)]
                for t in np.radians((-52, -27, 3, 30, 55)):
                    q += [(x1 - .03, .74), (x1 + .03, .74), (x1 + np.sin(t) * .50, .74 + np.cos(t) * rand(.38, .52))]
                p.append(mesh([(u, out + .27, z + v) for u, v in q], [(0, 1, 2, 3)] + [(4 + 3 * i, 5 + 3 * i, 6 + 3 * i) for i in range(5)], 'black', 'plain', 0))
            p.append(slab(a + .1, b - .1, out + .16, out + .5, z - .05, z + .58, 'concrete_dark', cut=.04))
            p.append(slab(a + .1, b - .1, out + .24, out + .34, z + 1.55, z + 1.61, 'steel', 'steel', 0))
    p.append(slab(-x - .25, x + .25, out - .25, 2.0, top + .35, top + .75, 'concrete', cut=.10))
    p.append(slab(-x + .6, x - 2.8, .2, 1.9, top + .75, top + 1.7, 'concrete_dark', cut=.08))
    # things that people hung on it
    for a, z in ((-x + .15 + gap * .5, g + h + .42), (-x + .15 + gap * 4.5, g + .42), (-x + .15 + gap * 3.5, g + 2 * h + .42)):
        p += [slab(a - .42, a + .42, out - .30, out + .16, z, z + .52, 'steel', 'steel', .04),
              lathe([(0, .20), (.03, .20)], 'glass', 'steel', 8).turn(x=90).at(a - .14, out - .30, z + .26)]
    for q in range(3):
        a = [(-x + .8 + q * .14, -.05, g - .1), (-x + .8 + q * .14, -.05, .3)]
        p.append(tube(a, .045, 'steel', 'steel', 5))
    for s, e, sag in (((-x, out - .1, g + 1.2), (-.9, -.7, 3.25), .7), ((1.2, -.7, 3.25), (x, out - .1, g + 2.2), .9)):
        t = np.linspace(0, 1, 8)[:, None]
        p.append(tube(np.array(s) * (1 - t) + np.array(e) * t - np.array([0, 0, 4 * sag]) * t * (1 - t), .018, 'black', 'plain', 4))
    for dx, hh in ((x - 1.5, 2.6), (x - 1.1, 1.7)):
        p.append(tube([(dx, .8, top + .7), (dx, .8, top + .7 + hh)], [.04, .015], 'steel', 'steel', 4))
        lights.append(neon.line([(dx, .8, top + .7 + hh), (dx, .8, top + .85 + hh)], 'signal', .05))
    # thin lines of light
    lights.append(neon.line([(-1.78, -.02, .1), (-1.78, -.02, 3.0)], first)); lights.append(neon.line([(1.78, -.02, .1), (1.78, -.02, 3.0)], first))
    lights.append(neon.line([(-1.9, -.78, 3.1), (1.9, -.78, 3.1)], first))
    lights.append(neon.line([(-x - .1, out - .14, g - .02), (x + .1, out - .14, g - .02)], second, .026))
    lights.append(neon.line([(-x - .25, out - .27, top + .36), (x + .25, out - .27, top + .36)], second, .026))
    body = corner_shade(total(p), ground=0, reach=2.0, dirt=.0)
    lights.append(sign(name, first, second, third).at(0, -.92, 3.45))
    # a blade sign down the right edge
    word, long = neon.text('NON-STOP', .56, first, upright=True)
    lights += [slab(x - .05, x + .12, out - 1.15, out - .10, g + .9, g + 7.3, 'glass', 'steel', .03), word.turn(z=90).at(x + .17, out - .88, g + 7.05).size(1, 1, .82).at(0, 0, 2.0)]
    w2, _ = neon.text('NON-STOP', .56, first, upright=True)
    lights.append(w2.turn(z=-90).at(x - .10, out - .38, g + 7.05).size(1, 1, .82).at(0, 0, 2.0))
    return total([body] + lights)


def dusk():
    """Cybercity's light: violet air, a wet street that gives the signs back."""
    stage.clear(night=True)
    stage.sky(low=(.22, .10, .36), high=(.03, .03, .12), strength=.55, ground=(.03, .02, .05))
    r = 90
    street = mesh([(-r, -r, 0), (r, -r, 0), (r, r, 0), (-r, r, 0)], [(0, 1, 2, 3)], C['concrete_dark'] * .55, 'concrete')
    street.uv = street.uv * .45                                            # large slabs, large puddles
    stage.put(street, 'street')


def row(f):
    """The front in its street: the same model again, left and right, turned and scaled."""
    stage.put(f, 'front')
    a = stage.put(front(8.0, 4, 5, 'AMANET', 'amber', 'signal', 'amber'), 'front_b', (10.4, .7, 0))
    b = stage.put(front(8.4, 5, 9, 'NOCTURN', 'violet', 'cyan', 'violet'), 'front_c', (-10.2, .9, 0))
    for o, x, y, turn, size in ((b, 20, 2, 0, 1.1), (a, -20, 1, 0, 1.2), (b, -3, 26, 0, 2.0), (a, 14, 30, 0, 2.6), (b, -19, 30, 0, 2.5), (a, 32, 28, 0, 2.2)):
        stage.again(o, (x, y, 0), turn, size)
    for at, colour, power in (((0, -2.2, 2.4), 'cyan', 130), ((0, -2.6, 5.0), 'signal', 150), ((0, -2.4, 6.2), 'violet', 110), ((4.9, -2.2, 8), 'cyan', 130),
                              ((-3, -2.5, 3.6), 'violet', 90), ((-3.4, -2.4, 11.8), 'violet', 130), ((3, -2.4, 11.8), 'violet', 90)):
        stage.lamp(at, C[colour], power, .5)                               # what the signs throw on the street


if __name__ == '__main__':
    f, s = front(), sign()
    print('front', f.tris(), glb.write(f'{ASSETS}/cyber/front_a.glb', dict(front_a=f)))
    print('sign', s.tris(), glb.write(f'{ASSETS}/cyber/sign_han.glb', dict(sign_han=s)))
    dusk(); row(f)
    from scene import traveller
    traveller((1.7, -6.2, 0), 190)
    eye = np.array([-5.2, -15.5, 2.2])
    stage.camera(eye, (.3, 0, 5.4), 58)
    o = stage.light(960, 960, 128)
    look, far = stage.rays(960, 960)
    d = o['depth'] * far
    air = picture.mist(o['light'], d, eye[2] + look[..., 2] * d, (.13, .06, .23), .0035, 0, 6, .004, eye[2])
    picture.save(f'{SHEETS}/cyber.png', picture.tone(picture.glow(air, 1.0, .24), 1.75, saturation=1.1), True)

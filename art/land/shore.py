"""What grows and lies at the water's edge: blender -b --python shore.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.plant import puff
from land.stone import chunk
from land.corners import corner_shade
from land.palette import linear, mix
from land import ASSETS, SHEETS, model, picture, stage

REED, REED_TIP, RUSH, SEDGE, PAD = (linear(c) for c in ('#46602f', '#8b9656', '#3a5c38', '#6f7d40', '#3f6b3a'))


def blade(foot, way, high, lean, wide, root, tip, rings=3):
    """A long leaf rising from a place, bending over towards a direction (degrees)."""
    a = np.radians(way)
    out, side = np.array([np.cos(a), np.sin(a), 0]), np.array([-np.sin(a), np.cos(a), 0])
    P, col = [], []
    for k in range(rings + 1):
        t = k / rings
        m = np.array(foot) + out * lean * t ** 2.2 + (0, 0, high * (t - .18 * lean / high * t ** 3))
        w = side * wide / 2 * (1 - .25 * t)
        P += [m] if k == rings else [m - w, m + w]
        col += [mix(root, tip, t ** .8)] * (1 if k == rings else 2)
    faces = [(2 * k, 2 * k + 1, 2 * k + 3, 2 * k + 2) for k in range(rings - 1)] + [(2 * rings - 2, 2 * rings - 1, 2 * rings)]
    p = mesh(P, faces, (1, 1, 1), 'shore_leaf', 0)
    p.col = np.array([col[i] for f in faces for i in f])
    return p


def soft(p, high):
    """Dark and cool at the foot, lit as one body."""
    p.col = p.col * (.35 + .65 * np.clip(p.co[:, 2:] / (high * .55), 0, 1)) * dice.uniform(.96, 1.04, (len(p.co), 1))
    return puff(p, (0, 0, -high * .35), .35, .25)


def reed():
    """Reeds of two metres with their plumes."""
    seed(301)
    p = []
    for i in range(9):
        x, y, h, way = rand(-.42, .42), rand(-.42, .42), rand(1.5, 2.15), rand(0, 360)
        p.append(blade((x, y, -.5), way, h + .5, .16, .032, REED * .8, REED_TIP * .8, 2))
        top = np.array([x + np.cos(np.radians(way)) * .15, y + np.sin(np.radians(way)) * .15, h - .06])
        for k in range(4):                                                  # the plume hangs to one side
            p.append(blade(top - (0, 0, .12 - .05 * k), way + rand(-50, 50), .34 - .05 * k, .10 + .04 * k, .040, linear('#4b4538') * .6, linear('#827b6a') * .6, 2))
        for k in range(3):
            p.append(blade((x, y, h * rand(.15, .55)), rand(0, 360), rand(.5, .8), rand(.25, .5), .062, REED, REED_TIP, 2))
    return soft(total(p), 2.0)


def bulrush():
    """Upright leaves and three brown heads."""
    seed(302)
    p = [blade((rand(-.2, .2), rand(-.2, .2), -.5), rand(0, 360), rand(1.5, 2.1), rand(.1, .45), .056, RUSH, mix(RUSH, REED_TIP, .6), 3) for _ in range(16)]
    for i in range(3):
        x, y, h = rand(-.16, .16), rand(-.16, .16), rand(1.25, 1.65)
        p.append(blade((x, y, -.5), rand(0, 360), h + .72, .03, .016, RUSH, REED_TIP, 2))
        head = lathe([(h - .02, .006), (h + .01, .024), (h + .19, .024), (h + .22, .006)], linear('#5b3a22'), 'shore_leaf', 5, 80, caps=(False, False)).at(x + .01, y)
        p.append(head)
    return soft(total(p), 1.6)


def sedge():
    """A tuft that bends over on all sides."""
    seed(303)
    p = [blade((rand(-.10, .10), rand(-.10, .10), -.06), i * 137.5, rand(.35, .62), rand(.25, .55), .034, SEDGE * .45, mix(SEDGE, REED_TIP, .3) * .75, 3) for i in range(22)]
    return soft(total(p), .5)


def afar(high, wide, n, root, tip, heads=None):
    """What is left of a clump from afar: few and broader blades."""
    seed(307)
    p = [blade((rand(-.3, .3), rand(-.3, .3), -.3), i * 137.5, high * rand(.8, 1) + .3, high * rand(.08, .5), wide, root, tip, 2) for i in range(n)]
    if heads is not None:
        p += [blade((rand(-.3, .3), rand(-.3, .3), high * .82), i * 100, high * .25, .05, wide * .7, heads, heads, 1) for i in range(4)]
    return soft(total(p), high)


def lily():
    """Pads that lie on the water, notched, and a white flower."""
    seed(304)
    p = []
    for i in range(8):
        far, a, r, turn = (.0, 0, .2, 0) if i == 0 else (rand(.32, .95), i * 2.4 + rand(-.3, .3), rand(.13, .24), rand(0, 6.28))
        m = np.array([np.cos(a) * far, np.sin(a) * far, .012 + .004 * (i % 3)])
        w = np.linspace(.22, 2 * np.pi - .22, 9) + turn
        P = [m] + [m + (np.cos(k) * r, np.sin(k) * r, rand(.0, .012)) for k in w]
        pad = mesh(P, [(0, k, k + 1) for k in range(1, 9)], (1, 1, 1), 'shore_leaf', 90)
        tone = mix(PAD, linear('#7c7a3a'), rand(0, .5)) * .72
        pad.col = np.tile([tone * .62, tone * 1.1, tone * 1.1], (8, 1))
        pad.no[:] = (0, 0, 1)
        p.append(pad)
    for at, size in (((.34, .22), 1.0), ((-.42, -.30), .8)):
        for ring, (n, long, up) in enumerate(((8, .115, .035), (7, .09, .075), (5, .05, .09))):
            for k in range(n):
                a = 2 * np.pi * (k + .5 * ring) / n
                d, s = np.array([np.cos(a), np.sin(a), 0]), np.array([-np.sin(a), np.cos(a), 0])
                P = [(0, 0, .02), d * long * .55 + s * .024 + (0, 0, up * .55), d * long + (0, 0, up), d * long * .55 - s * .024 + (0, 0, up * .55)]
                f = mesh(np.array(P) * size + (*at, .02), [(0, 3, 2, 1)], (1, 1, 1), 'shore_leaf', 0)
                f.col = np.array([mix('candle', 'cream', .3), (.80, .74, .74), (.90, .88, .88), (.80, .74, .74)]) if ring < 2 else np.tile(linear('#f0c040'), (4, 1))
                f.no[:] = (0, 0, 1)
                p.append(f)
    return total(p)


def stones():
    """A few washed stones, none as high as a knee."""
    seed(305)
    p = [chunk((w, w * rand(.7, .9), w * .55), 10, w * .12, c, 6, flat=.82, moss=m).at(x, y, w * .08)
         for x, y, w, c, m in ((0, 0, .40, 'stone', .5), (.55, .22, .22, 'stone_warm', 0), (-.42, .34, .17, 'stone_dark', 0), (.20, -.45, .13, 'stone', 0), (-.50, -.30, .24, 'stone_dark', .3))]
    g = total(p).tint(.62)
    return corner_shade(g, ground=0, reach=.6, dirt=.3)


def branch():
    """What the river brought: a bleached branch, half in the mud."""
    seed(306)
    p = [tube(curve((-1.2, -.2, -.10), (-.4, .0, .07), (.5, .16, .10), (1.35, .05, .22), n=2), np.array([.075, .070, .062, .055, .045, .03, .012]), 'oak_grey', 'bark', 6, caps=(False, False))]
    for at, to, r in (((-.1, .06, .08), (.35, .62, .30), .035), ((.55, .16, .12), (1.0, -.40, .34), .030), ((.9, .12, .16), (1.25, .42, .42), .020)):
        mid = (np.array(at) + to) / 2 + (0, 0, .06)
        p.append(tube([at, mid, to], [r, r * .7, .006], 'oak_grey', 'bark', 5, caps=(False, False)))
    return total(p).tint(.8)


if __name__ == '__main__':
    things = dict(reed=reed, bulrush=bulrush, sedge=sedge, lily=lily, stones=stones, branch=branch,
                  reed_far=lambda: afar(1.9, .055, 13, REED, REED_TIP, linear('#6b6350') * .6), bulrush_far=lambda: afar(1.7, .06, 12, RUSH, REED_TIP, linear('#5b3a22')),
                  sedge_far=lambda: afar(.50, .045, 13, SEDGE * .45, SEDGE * .7))
    made = {n: f() for n, f in things.items()}
    print('shore', model.write(f'{ASSETS}/world/shore.glb', made), 'triangles, bytes', {k: int(sum(p.n - 2)) for k, p in made.items()})
    stage.day(); stage.earth(); stage.sun(36, -55, 5.0, (1.0, .84, .62))
    for k, p in enumerate(made.values()):
        stage.put(p, 'shore', (k * 1.9, 0, .02))
    stage.man((-1.3, 0, 0)); stage.camera((4.2, -9.5, 2.4), (4.2, 0, .9), 62)
    picture.save(f'{SHEETS}/shore.png', picture.tone(stage.light(1200, 460, 16)['light'], 1.05, 1.32, saturation=1.12))

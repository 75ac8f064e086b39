"""What village pieces have in common: small things that stand about, carved letters, and how a piece is made, measured and
entered into the village book."""
import os
import sys
import numpy as np
from . import ASSETS, SHEETS, model
from .corners import corner_shade
from .neon import text
from .palette import mix
from .shape import *
from .wood import *


def both(p):
    """What is carved on the front, carved on the back as well."""
    return p + p.copy().size(1, -1, 1)


def lettering(words, height, colour='cream'):
    """Carved letters that stand off a board. Returns them and their length."""
    return text(words, height, colour, height * .065, draw=lambda q, c, r: tube(q, r, c, 'plain', 4, 30))


def barrel(r=.30, h=.78):
    """Staves and two hoops, standing on z = 0."""
    p = lathe([(0, r * .82), (h * .5, r), (h, r * .82), (h - .04, r * .74)], 'oak', 'planks', 10)
    return p + total([lathe([(z, k), (z + .05, k)], 'iron', 'metal', 10, caps=(False, False)) for z, k in ((h * .18, r * .925), (h * .74, r * .93))])


def bench(long=1.6, h=.45):
    """A thick board on two carved feet."""
    p = [bar(.07, .34, long, 'oak', parts=2).turn(y=90).at(-long / 2, 0, h)]
    return total(p + [diamonds(h, .15, 1).at(x * long * .36) for x in (-1, 1)])


def sack(k=1.0, colour=mix('clay', 'straw', .5)):
    """A full sack, tied."""
    bag = lathe([(0, .23), (.07, .30), (.27, .31), (.43, .20), (.50, .065), (.55, .065), (.66, .17), (.62, .06)], colour, 'cloth', 10, 40)
    cord = lathe([(.495, .075), (.525, .088), (.555, .075)], 'clay', 'cloth', 8, caps=(False, False))
    slump = lambda c: c * np.c_[1 + .09 * np.sin(np.arctan2(c[:, 1], c[:, 0]) * 5)[:, None] * np.clip(c[:, 2:] * 2, .3, 1).repeat(2, 1), np.ones(len(c))]
    return (bag.bend(slump) + cord).bend(crooked(.05, .4)).size(k)


def pip(r, colour, mat='plain', long=1.0):
    """An apple, a pepper, a coal: small and cheap."""
    return lathe([(-r * .75 * long, r * .55), (r * .1, r), (r * .8 * long, r * .45)], colour, mat, 5, 90, caps=(False, True)).turn(x=rand(-25, 25), y=rand(-25, 25), z=rand(0, 90))


def basket(fruit='red', r=.21, n=9):
    """Wicker, heaped with apples, corn, greens."""
    p = [lathe([(0, r * .8), (.14, r * 1.1), (.17, r * 1.04)], 'straw', 'straw', 9, caps=(False, False)), lathe([(.09, r * .95), (.091, .001)], 'oak_dark', 'plain', 7, caps=(False, False))]
    return total(p + [pip(.072, fruit).at(np.cos(k * 2.4) * r * .27 * k ** .5, np.sin(k * 2.4) * r * .27 * k ** .5, .20 - .008 * k) for k in range(n)])


def jar(r=.1, colour='clay', sides=7):
    """A glazed pot with a dark mouth."""
    return lathe([(0, r * .6), (r * .9, r), (r * 2.0, r * .5), (r * 2.4, r * .62)], colour, 'plain', sides, 70, caps=(False, False)) + \
        mesh([(np.cos(a) * r * .55, np.sin(a) * r * .55, r * 2.3) for a in np.linspace(0, 6.283, 5)[:-1]], [(0, 1, 2, 3)], 'black', 'plain')


def string_of(colour='cream', long=.45):
    """Garlic or peppers on a string, hanging down from z = 0."""
    if colour == 'cream':
        return braid(long, max(4, round(long / .072)))
    n = max(3, round(long / .085))
    return total([pip(.05, colour, long=1.2).at(.04 * (-1) ** i, 0, -.08 - i * (long - .08) / n) for i in range(n)])


def braid(long=.48, heads=7):
    """Garlic: white heads, dry necks, plaited on a cord."""
    p = [tube([(0, 0, .02), (0, 0, -long * .5), (0, 0, -long)], .009, 'straw', 'plain', 3)]
    for k in range(heads):
        r, a = .034 + .009 * (k * .37 % 1), k * 2.3
        head = lathe([(-.8 * r, .25 * r), (-.35 * r, .95 * r), (.25 * r, .85 * r), (1.0 * r, .22 * r), (1.9 * r, .10 * r)], mix('lime', 'cream', .4), 'plain', 7, 80, caps=(True, False))
        head.tint(lambda co, no: np.where(co[:, 2:] > r * .4, (.80, .66, .70), 1.0) * (1 - .14 * (np.sin(np.arctan2(co[:, 1:2], co[:, :1]) * 7) > 0)))
        p.append(head.turn(x=32 * np.sin(a), y=32 * np.cos(a)).at(.034 * np.cos(a), -.034 * np.sin(a) - .01, -.10 - (long - .08) * k / (heads - 1)))
    return total(p)


def woodpile(long=1.8, rows=3, r=.105):
    """Split logs, their sawn ends to the front, standing on z = 0; they lean on a wall at y = 0."""
    deep = mix('bark', 'black', .7)
    p = [mesh([(-long / 2 + r, -.30, .02), (long / 2 - r, -.30, .02), (long / 2 - r, -.30, 1.75 * r * rows - .02), (-long / 2 + r, -.30, 1.75 * r * rows - .02)], [(0, 1, 2, 3)], deep, 'plain')]
    for k in range(rows):
        many = int(long / r / 2) - k % 2
        for i in range(many):
            q = r * rand(.88, 1.0)
            a = np.linspace(0, 2 * np.pi, 6)[:-1] + rand(0, 1)
            ring = lambda y, s: np.c_[np.cos(a) * q * s, np.full(5, y), np.sin(a) * q * s]
            seen = k == rows - 1 or i in (0, many - 1)                     # of the others one sees the ends alone
            log = loft([ring(-.02, 1), ring(-.5, 1)], shade('bark'), 'bark', (False, False), smooth=0) if seen else Part()
            log += mesh(ring(-.5, 1), [(0, 1, 2, 3), (0, 3, 4)], shade('straw', .08) * .85, 'wood', 0)
            p.append(log.at(-long / 2 + r + 2 * r * i + r * (k % 2), rand(-.05, 0), r + 1.75 * r * k))
    return total(p)


def ladder(high=2.6, w=.42):
    """Leans on a wall at y = 0 from the front."""
    p = [bar(.06, .05, high, 'oak_grey', cut=0, ends=False).at(s * w / 2) for s in (-1, 1)]
    p += [bar(.04, .035, w, 'oak', cut=0, ends=False).turn(y=90).at(-w / 2, 0, .25 + .33 * k) for k in range(int((high - .3) / .33))]
    return total(p).turn(x=-14).at(0, -high * .245)


def horseshoe(r=.13):
    """On a face looking to -y, open above."""
    a = np.radians(np.linspace(-145, 145, 9))
    return tube(np.c_[np.sin(a) * r, 0 * a, -np.cos(a) * r * 1.15], r * .17, mix('iron', 'stone', .35), 'metal', 4, 30)


def wheel(r=.52, spokes=8):
    """A cart wheel on a face looking to -y, its middle at the origin."""
    a = np.linspace(0, 2 * np.pi, 13)[:-1]
    ring = lambda d, y: np.c_[np.sin(a) * d, np.full(12, y), np.cos(a) * d]
    p = [loft([ring(r - .09, -.035), ring(r, -.035), ring(r, .035), ring(r - .09, .035), ring(r - .09, -.035)], shade('oak_grey'), 'wood', (False, False), smooth=30,
              wear=np.array([[1.2], [.7], [1], [1]]))]
    p += [bar(.05, .04, r - .08, 'oak_grey', cut=0, ends=False).turn(y=360 * k / spokes) for k in range(spokes)]
    p.append(lathe([(0, .10), (.16, .07)], 'oak', 'wood', 8).turn(x=90).at(0, .07))
    return total(p)


def bellows(long=1.1, w=.62):
    """Two boards with leather folds between them; its nozzle points to -y."""
    out = [(-.06, -long * .5), (.06, -long * .5), (w * .36, -long * .12), (w * .5, long * .22), (w * .34, long * .5), (-w * .34, long * .5), (-w * .5, long * .22), (-w * .36, -long * .12)]
    rings = [[(x * k, y, z) for x, y in out] for z, k in ((0, 1), (.04, 1), (.045, .9), (.11, 1.0), (.17, .88), (.23, 1.0), (.29, .9), (.30, 1), (.34, 1))]
    p = loft(rings, shade('oak_dark'), 'cloth', smooth=20, wear=np.repeat([1.9, 1.2, .7, 1, .7, 1, 1.2, 1.9], 8).reshape(8, 8))
    return p + tube([(0, -long * .45, .17), (0, -long * .8, .10)], [.05, .025], 'iron', 'metal', 6) + bar(.05, .05, .5, 'oak', cut=0).turn(x=-70).at(0, long * .45, .33)


def awning(wide, deep, drop=.45, hem=.26, n=9):
    """Woven cloth that hangs out over a front: from y = 0 at z = 0 down to y = -deep, sagging a little, with a hem."""
    lines = [(-deep - .03, -drop - hem, 0), (-deep, -drop, hem)] + [(-deep * (1 - t), -drop * (1 - t) - .05 * np.sin(t * np.pi), hem + t * np.hypot(deep, drop)) for t in (.5, 1)]
    P = np.array([(wide * (k / (n - 1) - .5), y, z - .03 * (k % 2)) for y, z, _ in lines for k in range(n)])
    f = [(i * n + k, i * n + k + 1, i * n + n + k + 1, i * n + n + k) for i in range(len(lines) - 1) for k in range(n - 1)]
    p = []
    for off, side in ((0, 1), (.015, -1)):
        uv = [(P[v][0], lines[v // n][2]) for g in f for v in g[::side]]
        p.append(mesh(P - (0, 0, off), [g[::side] for g in f], (.70, .68, .66), 'weave', 60, uv=uv))
    return total(p)


# How far the game shrinks a piece's solid box; others by 0.86. What stands out between knee and chin shall fill that box.
SHRINK = dict(v_lantern=1, v_fence=1, w_wall=1, w_pillar=1, v_statue=1, w_tower=.5)


def finish(name, part, low=.35, high=1.7, half=None, sunk=0.0):
    """Shades a piece, carries the middle of what bars the way (between low and high) to its origin, and returns it with half
    its foot. sunk: by how much the game lets it into the ground."""
    z = part.co[:, 2]
    body = part.co[(z > low) & (z < high)][:, :2]
    mid = (body.min(0) + body.max(0)) / 2
    part.at(-mid[0], -mid[1])
    corner_shade(part, ground=0, reach=float(np.clip(part.co[:, 2].max() * .4, .4, 2.2)))
    return part.at(0, 0, sunk), np.array(half or np.ptp(body, axis=0) / 2 / SHRINK.get(name, .86))


def make(things, solid=True, **kw):
    """Writes the named pieces (or all) and takes their pictures. solid: they are centred, measured and entered into the
    village book; the others stay as they are drawn."""
    from . import stage
    for name in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or things:
        if name not in things:
            continue
        part = things[name]()
        if solid:
            part, half = finish(name, part, **kw.get(name, {}))
            part.size(*model.enter(name, half, part.co[:, 2].max()))
        else:
            corner_shade(part, ground=0 if part.co[:, 2].max() > .6 else None, reach=float(np.clip(np.ptp(part.co, axis=0).max() * .35, .05, 1.2)), pull=.04)
        print(name, model.write(f'{ASSETS}/village/{name}.glb', {name: part}), np.ptp(part.co, axis=0).round(2))
        if not os.environ.get('NOLOOK'):
            stage.sheet(f'{SHEETS}/{name}.png', part, ground=kw.get(name, {}).get('sunk', 0) if solid else min(0, part.co[:, 2].min()), man_at=None if solid else (-1.1 if part.co[:, 0].min() > -.8 else -2.4, .3, 0))

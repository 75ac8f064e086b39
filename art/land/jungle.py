"""The jungle round the giant trees: two trees, big-leaved plants, roots, and what is left of a temple.
blender -b --python jungle.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.glass import ring
from land.plant import *
from land.stone import chunk, walls
from land.wood import relief, rosette
from land.corners import corner_shade
from land.palette import linear, mix
from land import ASSETS, afar, model

OUT = f'{ASSETS}/jungle'
BARK, MOSS = linear('#7d5f45'), linear('#46611f')


def sprig(cell, long, wide, **more):
    """One of the four pictures of `jungle_leaf`, along +x."""
    b = bough(long, wide, mat='jungle_leaf', **more)
    b.uv[:, 0] = (cell + .01 + .98 * b.uv[:, 0]) / 4
    return b


def mossy(p, much=.8, up=.1):
    """Moss where rain stands."""
    k = np.clip((p.no[:, 2:] - up) / .7 + .35 * np.sin(p.co[:, :1] * 2.3 + p.co[:, 2:] * 1.1), 0, 1) * much
    p.col = p.col * (1 - k) + MOSS * k
    return p


def stalk(line, thick, tint=(.8, .8, .8), sides=3):
    """Painted with the pale rib of a leaf: a plant of one material is drawn at once."""
    p = tube(line, thick, tint, 'jungle_leaf', sides, caps=(False, False))
    p.uv = np.tile((.625, .5), (len(p.uv), 1))
    return p


def tree(coarse=False):
    """A fig: a trunk like a pillar, roots like fingers in the slope, a flat roof of leaves, and roots that hang from it."""
    seed(501)
    top, wood, leaves = 9.2, [], []
    z = np.array([-.5, .0, .35, .8, 2.5, 5.0, 7.6, top])
    r = np.array([.92, .70, .51, .42, .38, .36, .38, .33])              # one bumps into .55 at a size of 1 to 1.5
    sway = np.c_[.22 * np.sin(z * .55), .18 * np.sin(z * .4 + 1), z] * (1, 1, 1)
    sway[:4, :2] = 0
    a = np.linspace(0, 2 * np.pi, 10 if not coarse else 6, endpoint=False)
    flute = 1 + .13 * np.cos(a * 5 + .4)
    wood.append(loft([np.c_[np.cos(a) * q * flute, np.sin(a) * q * flute, 0 * a] + c for q, c in zip(r, sway)], BARK, 'bark', (False, False), smooth=70))
    for i in range(7):                                                      # low enough to step over
        w = 2 * np.pi * (i + rand(-.2, .2)) / 7
        u = np.array((np.cos(w), np.sin(w), 0))
        line = curve(u * .35 + (0, 0, .75), u * 1.0 + (0, 0, .22), u * rand(1.8, 2.3) + (0, 0, -.5), u * rand(2.5, 3.0) + (0, 0, -2.45), n=1)
        wood.append(tube(line, [.24, .19, .15, .06], BARK * .9, 'bark', 3 if coarse else 4, caps=(False, False)))
    ends = []
    for i in range(8):
        w = 2 * np.pi * (i + rand(-.15, .15)) / 7
        far, high = ((4.75, 11.2), (3.7, 13.4))[i % 2] if i < 7 else (.5, 14.4)
        end = np.array((np.cos(w) * far, np.sin(w) * far, high + rand(-.5, .5)))
        line = curve(sway[-1] - (0, 0, .5), sway[-1] + (end - sway[-1]) * (.45, .45, .35), end, n=1)
        wood.append(tube(line, [.30, .17, .05], BARK * .8, 'bark', 3 if coarse else 4, caps=(False, False)))
        ends.append(end)
        big = rand(2.15, 2.5) if i < 7 else 2.7
        leaves.append(clump(big, 10 if coarse else 19, 2.15 * (1.25 if coarse else 1), light=np.interp(high, [11, 15], [.80, 1.08]), squash=.46, make=lambda s: sprig(0, s, s * .62, droop=rand(.10, .40), fold=.12, lift=.04, tone=(.62, 1), steps=1)).at(*end))
        if i % 2 == 0 and not coarse:
            drop = end * (.72, .72, 1) + (0, 0, -.6)
            wood.append(tube([drop, drop + (.10, .05, -2.6), drop + (-.05, .1, -rand(4.6, 6.6))], [.045, .035, .02], mix(BARK, MOSS, .5), 'bark', 3, caps=(False, False)))
    g, w = total(leaves), mossy(total(wood), .55)
    whole = puff(g.copy(), (0, 0, 8.8), .3)
    g.no = g.no * .5 + whole.no * .5
    g.no /= np.linalg.norm(g.no, axis=1, keepdims=True)
    w.tint(lambda co, no: np.interp(co[:, 2:], [-.2, .3, 6, 10], [.6, 1, .95, .45]))
    return total([w, g])


def palm(coarse=False):
    """It leans towards the light; old fronds hang round its neck."""
    seed(511)
    z = np.array([-.46, 0, .5, 2.2, 4.2, 6.2, 7.6])
    bow = np.c_[.030 * np.maximum(z, 0) ** 1.9, 0 * z, z]
    r = [.48, .40, .33, .28, .25, .235, .26]
    p = [tube(bow, r, mix(BARK, 'bark', .5), 'bark', 5 if coarse else 9, caps=(False, False))]
    if not coarse:
        for i in range(11):                                                 # rings that fallen fronds left
            h = .9 + .58 * i
            x = .030 * h ** 1.9
            q = np.interp(h, z, r)
            p.append(lathe([(-.05, q * .98), (.02, q * 1.10), (.05, q * .98)], mix(BARK, 'black', .25), 'bark', 7, 60, caps=(False, False)).at(x, 0, h))
    head = bow[-1] + (.03, 0, .05)
    fronds = []
    for i in range(15):
        k = i / 14
        long = np.interp(k, [0, .5, 1], [3.5, 4.6, 4.3]) * rand(.94, 1.06)
        b = sprig(1, long, long * .40, droop=np.interp(k, [0, 1], [.10, .55]), fold=.24, lift=.42 - .28 * k, tone=(.50, 1.05), steps=2 if coarse else 4)
        fronds.append(b.turn(x=rand(-14, 14), y=-np.interp(k, [0, 1], [48, -6])).turn(z=137.5 * i + rand(-8, 8)).at(*head))
    for i in range(0 if coarse else 6):
        b = sprig(1, 2.4, .8, droop=.5, fold=.2, lift=0, tone=(.5, .8), steps=2).tint((1.6, .95, .45))
        fronds.append(b.turn(y=58).turn(z=60 * i + rand(-12, 12)).at(*(head - (0, 0, .15))))
    nuts = [lathe([(-.16, .02), (-.08, .12), (.04, .13), (.13, .03)], mix('oak_dark', 'clay', .3), 'bark', 6, 80).at(head[0] + .30 * np.cos(w), .30 * np.sin(w), head[2] - .28) for w in (.3, 1.5, 2.9, 4.4)] * (not coarse)
    g = puff(total(fronds), head - (0, 0, 1.6), .35, .45)
    return total([total(p + nuts).tint(lambda co, no: np.interp(co[:, 2:], [-.1, .5, 7, 8], [.7, 1, .9, .6])), g])


def calathea():
    """Striped leaves out of one root, half a metre high; the game draws it three times as large."""
    seed(521)
    p = []
    for i in range(9):
        k = i / 8
        long = rand(.42, .50) - .08 * k
        b = sprig(2, long, long * .50, droop=.25 + .30 * k, fold=.14, lift=.20, tone=(.45, 1.1), steps=2)
        p.append(b.turn(x=rand(-16, 16), y=-(78 - 52 * k)).turn(z=137.5 * i + rand(-10, 10)))
    return puff(total(p), (0, 0, -.25), .5, .35)


def anthurium():
    """Hearts on long stalks, and three red ones with a candle."""
    seed(531)
    p = []
    for i in range(11):
        k, w, red = i / 10, np.radians(137.5 * i), i in (1, 4, 6)
        out, up = .07 + .21 * k, (.46 if red else .40) - .26 * k * k
        tip = np.array((np.cos(w) * out, np.sin(w) * out, up))
        p.append(stalk([(0, 0, -.02), tip * (.45, .45, .62), tip], [.010, .007, .005], (.45, .55, .4)))
        long = .17 if red else rand(.24, .29)
        b = sprig(3, long, long * .52, droop=.3, fold=.10, lift=.05, tone=(.7, 1.1), steps=1)
        b.at(-long * .22).turn(x=rand(-14, 14), y=rand(-4, 28)).turn(z=np.degrees(w) + rand(-20, 20)).at(*tip)
        if red:
            b.tint((3.2, .28, .35))
            p.append(stalk([tip, tip + (.015, 0, .085)], [.010, .005], (1, .95, .6), 4))
        p.append(b)
    return puff(total(p), (0, 0, -.3), .5, .4)


def roots():
    """What stands out of the ground where nobody treads."""
    seed(541)
    p = []
    for i in range(5):                                                      # each comes out on one side and goes in on another
        w = 2 * np.pi * i / 5 + rand(-.2, .2)
        q = w + rand(1.9, 3.4)
        a, b = (np.array((np.cos(v), np.sin(v), 0)) * rand(.28, .42) for v in (w, q))
        mid = (a + b) / 2 + (rand(-.05, .05), rand(-.05, .05), rand(.03, .09))
        line = curve(a - (0, 0, .05), a * .75 + b * .12 + (0, 0, rand(.02, .07)), mid, b * .75 + a * .12 + (0, 0, rand(.01, .05)), b - (0, 0, .05), n=2)
        p.append(tube(line, rand(.016, .030) * np.interp(np.linspace(0, 1, len(line)), [0, .3, .6, 1], [.7, 1.15, 1, .45]), shade(BARK * .8, .12), 'bark', 5, caps=(False, False)))
    g = mossy(total(p), .5, .5)
    g.uv *= 4                                                               # it's drawn so much larger
    return corner_shade(g, ground=0, reach=.2, dirt=.3, pull=.02)


def stone(w, d, h, moss=.7, colour=None, cut=.05, **more):
    c = colour if colour is not None else mix(linear('#ccc9b8'), linear('#8a8870'), rand(.2, .9))
    return mossy(bar(w, d, h, c * rand(.86, 1.08), 'stone', cut, **more), moss, .3)


def ruin():
    """A temple's foot, taller than a man, its door shut by a stone sun; on it half a gate, and a tree that lets nobody in. The ground is
    at .4, and from knee to head it fills 10 x 6 m."""
    seed(551)
    pale, old = linear('#ccc9b8'), linear('#8a8870')
    x, y, high = 5.0, 3.0, 2.75
    p = [walls(-x + .12, x - .12, -y + .12, y - .12, -.6, high, old * .9, 'cobble', batter=.05, cut=.2, step=1.6, heights=(0, .4, 1))]
    for z, h, out in ((-.6, 1.25, 0), (high - .34, .36, .0)):               # courses of larger stones, each set by hand
        for side, half, deep in ((0, x, y), (90, y, x), (180, x, y), (270, y, x)):
            n = round(half * 2 / 1.55)
            for i in range(n):
                if side == 0 and z < 0 and abs((i + .5) / n - .5) < .14:
                    continue
                w = half * 2 / n
                p.append(stone(w - .03, .42, h * rand(.90, 1.05), .6, cut=.06, ends=True).at(-half + w * (i + .5), -deep + .21 - out + rand(0, .05), z).turn(z=side))
    p += [stone(.46, .34, 2.35, .3, pale, .05).at(s * 1.25, -y + .17, .1) for s in (-1, 1)]                     # the door
    p.append(stone(3.3, .40, .46, .6, pale, .06).at(0, -y + .20, 2.30))
    p.append(mesh([(-1.05, -y + .13, .2), (1.05, -y + .13, .2), (1.05, -y + .13, 2.32), (-1.05, -y + .13, 2.32)], [(0, 1, 2, 3)], old * .55, 'stone'))
    disc = rosette(.78, 8, pale, .10)
    disc.mat = ['stone'] * len(disc.n)
    p.append(disc.at(0, -y + .12, 1.30))
    signs = relief([[(u - .20, 0, 0), (u, 0, -.13), (u + .20, 0, 0), (u, 0, .13)] for u in np.r_[-4.5:-1.6:.44, 1.85:4.7:.44]], .05, pale, mat='stone')
    p.append(signs.at(0, -y + .08, 1.62))
    # What still stands on it.
    for s, tall in ((-1, 3.1), (1, 3.1)):
        h = high - .02
        for k in range(3):
            p.append(stone(.86 - .05 * k, .80 - .05 * k, tall / 3 - .02, .35, cut=.07).turn(z=rand(-5, 5)).at(-1.6 + s * 1.35, -.5, h)); h += tall / 3
    p.append(stone(4.1, .92, .62, .9, pale, .08, parts=2).turn(y=2.5).at(-1.6, -.5, high + 3.08))
    moon = rosette(.30, 6, pale, .06); moon.mat = ['stone'] * len(moon.n)
    p.append(moon.at(-1.6, -.97, high + 3.38))
    for k, (u, tall) in enumerate(((4.3, 2.5), (3.35, 1.9), (2.4, 1.1), (1.5, .5))):                            # a wall broken off like a stair
        p += [stone(.93, .72, min(.62, tall - .62 * i) - .02, .6, cut=.06).at(u + .12 * (i % 2), 2.2, high + .62 * i) for i in range(int(np.ceil(tall / .62)))]
    p += [stone(.8, .7, .62, .9, cut=.08).turn(x=rand(-16, 16), y=rand(-16, 16), z=rand(0, 90)).at(u, v, high - .08) for u, v in ((.9, .9), (2.3, -1.3), (-4.0, 1.6))]
    built = total(p)
    # The tree's foot came over it.
    grown_, at = [], np.array((2.9, .2, high))
    for line, r in (([at + (0, 0, 1.9), at + (-.2, -1.0, .75), (2.5, -2.75, high + .10), (2.35, -3.02, 1.7), (2.2, -3.06, .2)], .26), ([at + (0, 0, 1.7), at + (.8, -.9, .6), (4.2, -2.6, high + .12), (4.55, -3.03, 1.5), (4.2, -3.05, .1)], .21),
                    ([at + (0, 0, 1.6), at + (1.2, .2, .5), (4.75, .7, high + .1), (5.03, .95, 1.4), (5.05, .6, .1)], .24), ([at + (0, 0, 1.5), at + (-1.3, -.3, .35), (.2, -1.5, high + .12), (-.4, -2.7, high + .1), (-.62, -3.04, 1.9), (-1.5, -3.07, .6)], .17),
                    ([at + (0, 0, 1.5), at + (-.6, 1.2, .4), (1.9, 2.7, high + .1), (1.7, 3.03, 1.5), (1.9, 3.05, .1)], .2)):
        q = curve(*line, n=2)
        grown_.append(tube(q, r * np.linspace(1.15, .55, len(q)), BARK, 'bark', 6, caps=(False, False)))
    trunk = curve(at + (0, 0, .5), at + (.1, 0, 1.7), at + (-.15, .2, 3.0), at + (.3, .5, 4.1), n=1)
    grown_.append(tube(trunk, [.62, .44, .36, .24], BARK, 'bark', 7, caps=(False, False)))
    leaves = [clump(1.35, 15, 1.35, light=.95, squash=.55, make=lambda s: sprig(0, s, s * .62, droop=rand(.1, .4), fold=.12, lift=.04, tone=(.62, 1), steps=1)).at(*(at + c)) for c in ((.4, .5, 4.5), (-.8, -.2, 3.8))]
    for u, v, h in ((-4.2, -2.3, high), (-2.9, 1.9, high), (4.4, -1.7, high), (-1.6, -.4, high + 3.7), (.6, -2.5, high)):
        leaves += [sprig(2, .8, .4, droop=.4, fold=.12, lift=.2, tone=(.5, 1), steps=1).turn(y=-45).turn(z=90 * k + rand(-20, 20)).at(u, v, h) for k in range(4)]
    solid = corner_shade(total([built, mossy(total(grown_), .5)]), ground=.4, reach=1.4, dirt=.45, pull=.08)
    return total([solid, total(leaves)])


TREES = dict(jg_tree_a=tree, jg_palm=palm)
THINGS = dict(jg_ruin=ruin, pl_calathea=calathea, pl_anthurium=anthurium, pl_roots=roots)

if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    for n in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or [*TREES, *THINGS]:
        forms = dict(near=TREES[n](), middle=TREES[n](True)) if n in TREES else {n: THINGS[n]()}
        if n in TREES:
            forms['far'] = afar.pictures(n, forms['near'])
        lo, hi = forms.get('near', forms.get(n)).co.min(0), forms.get('near', forms.get(n)).co.max(0)
        print(n, model.write(f'{OUT}/{n}.glb', forms), {k: int((p.n - 2).sum()) for k, p in forms.items()}, np.round(lo, 2), np.round(hi, 2))

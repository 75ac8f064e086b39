"""What the smith and the enchantress stand at; all of it stands on the ground itself: blender -b --python work.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.stone import *
from land.things import *

FACE = .79                                                                 # the anvil's, above the ground


def anvil():
    """Long along x, its horn to -x, on a stump with iron hoops."""
    seed(81)
    p = [lathe([(0, .31), (.06, .285), (.30, .265), (.47, .27), (.49, .25)], 'oak_grey', 'bark', 11), lathe([(.492, .245), (.493, .001)], 'straw', 'wood', 11, caps=(False, False))]
    p += [lathe([(z, r), (z + .045, r)], 'iron', 'metal', 11, caps=(False, False)) for z, r in ((.10, .29), (.38, .276))]
    steel = mix('iron', 'stone', .28)

    def slab(rows, mat='metal'):                                           # rows: height, half x to the left and right, half y
        rings = [[(-l + .015, -d, z), (r - .015, -d, z), (r, -d + .015, z), (r, d - .015, z), (r - .015, d, z), (-l + .015, d, z), (-l, d - .015, z), (-l, -d + .015, z)] for z, l, r, d in rows]
        return loft(rings, steel, mat, (False, True), smooth=35, wear=[1, 1.3] * 4)
    p.append(slab([(.49, .16, .16, .12), (.525, .16, .16, .12), (.555, .11, .11, .085), (.60, .085, .085, .062), (.635, .10, .11, .068), (.665, .13, .20, .072), (.70, .135, .29, .075), (FACE - .012, .135, .31, .075), (FACE, .128, .303, .068)]))
    horn = loft([np.c_[np.full(8, -.12 - .30 * t), np.cos(a := np.linspace(0, 6.283, 9)[:-1] + .39) * .070 * r, FACE - .055 + .025 * t + np.sin(a) * .050 * r] for t, r in ((0, 1), (.35, .90), (.7, .60), (.93, .25), (1, .06))][::-1], steel * 1.15, 'metal', smooth=60)
    p += [horn, bar(.035, .035, .004, 'black', 'plain', 0).at(.25, .03, FACE - .001)]
    p.append(mesh([(-.12, -.06, FACE + .002), (.29, -.06, FACE + .002), (.29, .06, FACE + .002), (-.12, .06, FACE + .002)], [(0, 1, 2, 3)], steel * 1.9, 'steel'))      # bright from the hammer
    return total(p)


def hammer():
    """z runs along the handle to the head, x is the way its face strikes, .055 off the handle."""
    seed(83)
    steel = mix('iron', 'stone', .35)
    ring = lambda x, w, h=None: [(x, -w, .158 - (h or w)), (x, w, .158 - (h or w)), (x, w, .158 + (h or w)), (x, -w, .158 + (h or w))]
    head = loft([ring(-.075, .022, .004), ring(-.045, .021, .018), ring(-.022, .019), ring(.020, .019), ring(.030, .024), ring(.051, .024), ring(.055, .020)], steel, 'metal', smooth=25, wear=[[1.3], [1], [1], [1.2], [1.2], [1.7]])
    return total([lathe([(-.165, .013), (-.15, .017), (-.06, .0155), (.06, .0115), (.19, .012)], 'oak_fresh', 'wood', 7).size(.8, 1, 1), head,
                  bar(.014, .010, .012, 'iron', 'metal', 0).at(0, 0, .185)])


def tongs():
    """z runs from the grip to the jaws, half a metre and the smith's fist."""
    seed(85)
    p = []
    for s in (-1, 1):
        p.append(tube(curve((.022 * s, 0, -.06), (.026 * s, 0, .12), (.012 * s, 0, .34), (-.012 * s, .004 * s, .40), (-.026 * s, 0, .46), (-.010 * s, 0, .525), n=2), [.0075] * 4 + [.009] * 3 + [.012] * 2 + [.010] * 2, 'iron', 'metal', 5))
    return total(p + [lathe([(-.014, .011), (.014, .011)], mix('iron', 'stone', .4), 'metal', 6).turn(x=90).at(0, 0, .37)])


def candle(h=.12, lit=True):
    flame = [lathe([(0, .004), (.014, .010), (.042, .001)], 'candle', 'night_lamp', 5, 80).at(0, 0, h + .006)] if lit else []
    return total([lathe([(0, .022), (h, .020)], 'cream', 'plain', 7), lathe([(0, .045), (.012, .05)], 'clay', 'plain', 8), *flame])


def table():
    """The charm-woman's table: a woven cloth, a bowl of water with a thread of strange light, candles, herbs, cards."""
    seed(87)
    top, w, d = .76, .47, .30
    p = [bar(.045, 2 * d, 2 * w, 'oak', 'planks', .012, parts=2).turn(y=90).at(-w, 0, top - .0225)]
    p += [hewn([(0, .085), (.10, .085), (.16, .05), (.38, .08), (.56, .05), (.62, .085), (top - .03, .085)], cut=.15).at(x, y) for x in (-w + .09, w - .09) for y in (-d + .08, d - .08)]
    p += [bar(.04, .05, 2 * w - .2, 'oak', cut=0).turn(y=90).at(-w + .1, 0, .13), bar(.05, .09, 2 * w - .14, 'oak_dark', cut=0).turn(y=90).at(-w + .07, -d + .06, top - .09)]
    # the cloth runs over the middle and hangs down in front and behind
    path = [(-d - .012, top - .32), (-d - .014, top + .004), (-d, top + .008), (d, top + .008), (d + .014, top + .004), (d + .012, top - .26)]
    P = np.array([(x, y, z) for y, z in path for x in (-.27, .27)]); at = np.r_[0, np.cumsum(np.hypot(*np.diff(np.array(path), axis=0).T))]
    f = [(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2) for i in range(5)]
    p.append(mesh(P, f, (1, 1, 1), 'weave', 60, uv=[(P[v][0] + .225, at[v // 2]) for g in f for v in g]))
    z = top + .01
    p += [lathe([(0, .055), (.012, .06), (.05, .105), (.085, .125), (.087, .115), (.055, .085)], mix('clay', 'red', .3), 'plain', 12, 50, caps=(False, False)).at(0, -.02, z),
          lathe([(0, .11), (.001, .001)], mix('violet', 'black', .5), 'glass', 12, caps=(False, False)).at(0, -.02, z + .070)]
    a = np.linspace(0, 11, 26)
    p.append(tube(np.c_[np.cos(a) * (.09 - .007 * a), np.sin(a) * (.09 - .007 * a) - .02, z + .076 + .0 * a], .0035, 'violet', 'neon_violet', 3))
    p += [candle(h, True).at(x, y, z) for x, y, h in ((-.36, .12, .16), (-.28, .20, .10), (.37, .17, .13))]
    p += [mesh([(-.035, -.055, 0), (.035, -.055, 0), (.035, .055, 0), (-.035, .055, 0)], [(0, 1, 2, 3)], c, 'plain').turn(z=t).at(x, -.17, z + .004 + .001 * i) for i, (x, t, c) in enumerate(((.27, 12, 'cream'), (.34, -8, 'red'), (.40, -24, 'cream')))]
    p += [tube([(-.40 + .02 * i, -.20, z + .012), (-.25 + .015 * i, -.12 + .01 * i, z + .018)], .008, ('fir', 'moss', 'grass', 'straw')[i], 'plain', 4) for i in range(4)] + [jar(.045, 'blue').at(.22, .18, z), jar(.038, 'green').at(.30, .05, z)]
    return total(p)


def shed():
    """Her herb shed: a wall of shelves under a leaning roof, bunches of herbs drying along its edge. It is solid from y = .35 to
    1.55 and 3 m long; the roof reaches out over whoever stands before it."""
    seed(89)
    x, y0, y1, h = 1.5, .36, 1.55, 2.05
    p = [walls(-x, x, y0 - .02, y1 + .02, 0, .16, 'stone', 'cobble', .02, .06, 1.5, (0, .5, 1))]
    for k in (-1, 1):                                                      # side walls of planks between posts
        p += [hewn([(0, .15), (h - .10, .14), (h + .06, .18)]).at(k * (x - .08), y0 + .07, .1), hewn([(0, .15), (h - .45, .14)]).at(k * (x - .08), y1 - .08, .1)]
        q = [(k * (x - .05), y0 + .1, .14), (k * (x - .05), y1 - .05, .14), (k * (x - .05), y1 - .05, h - .32), (k * (x - .05), y0 + .1, h + .1)]
        p += [mesh(q, [(0, 1, 2, 3)[::k]], shade('oak'), 'planks'), mesh([(a - k * .07, b, c) for a, b, c in q], [(0, 1, 2, 3)[::-k]], mix('oak', 'oak_dark', .6), 'planks')]
    for s in (-1, 1):
        q = [(-x + .05, y1 - .03 - (s > 0) * .06, .14), (x - .05, y1 - .03 - (s > 0) * .06, .14), (x - .05, y1 - .03 - (s > 0) * .06, h - .3), (-x + .05, y1 - .03 - (s > 0) * .06, h - .3)]
        p.append(mesh(q, [(0, 1, 2, 3)[::s]], shade('oak_dark') if s > 0 else shade('oak'), 'planks'))
    # a chest of drawers in front, shelves above it
    p += [bar(2 * x - .3, .62, .72, 'oak', 'planks', .02).at(0, y0 + .36, .15), bar(.06, .72, 2 * x - .22, 'oak', cut=.015, parts=2).turn(y=90).at(-x + .11, y0 + .36, .90)]
    for i in range(5):
        for k in (0, 1):
            a, z = -1.08 + .54 * i, .24 + .31 * k
            p += [board(.47, .25, .025, ('blue', 'oak_grey')[(i + k) % 2], cut=.012).at(a, y0 + .025, z), pip(.022, 'iron', 'metal').at(a, y0 + .02, z + .125)]
    for z in (1.32, 1.68):
        p.append(bar(.04, .26, 2 * x - .25, 'oak', cut=0).turn(y=90).at(-x + .125, y1 - .24, z))
    jars = ('clay', 'green', 'blue', 'lime_old', 'red', 'moss')
    p += [jar(rand(.06, .09), jars[dice.integers(6)]).at(-1.28 + .32 * i, y1 - .25, z + .02) for z in (1.32, 1.68) for i in range(9) if rand() < .85]
    p += [jar(.10, 'green').at(-1.1, y0 + .4, .93), basket('moss', .17, 6).at(-.6, y0 + .32, .93), jar(.08, 'lime_old').at(-.2, y0 + .5, .93), basket('straw', .15, 6).at(.9, y0 + .34, .93)]
    p += [lathe([(0, .05), (.02, .055), (.09, .10), (.12, .10)], 'stone', 'plain', 9).at(.3, y0 + .34, .93), tube([(.31, y0 + .34, .98), (.39, y0 + .30, 1.16)], .016, 'oak', 'wood', 5)]
    # the roof, on arms that reach forward
    lean = lambda y: h + .22 - (y - y0) * .42
    for k in (-1.42, 0, 1.42):
        p.append(bar(.11, .12, 2.35, 'oak', cut=.015).turn(x=-90).at(0, -.62 - y0).turn(x=-22.8).at(k, y0, lean(y0) - .05))
        if k:
            p.append(bar(.09, .09, 1.02, 'oak', cut=.01).turn(x=44).at(k * .985, y0 + .06, 1.42))
    a, b, e = -.62, y1 + .28, x + .28
    rows = [[(e, b + (a - b) * t, lean(b + (a - b) * t) + .06), (-e, b + (a - b) * t, lean(b + (a - b) * t) + .06)] for t in np.linspace(0, 1, 6)]
    p += [shingles(rows, .38), lining(rows), bar(.12, .05, 2 * e, 'oak', cut=.01).turn(y=90).at(-e, a - .02, lean(a) + .02)]
    herbs = ('moss', 'grass', 'fir', 'straw', 'violet', 'grass_light')
    for i in range(9):
        a_, c = -1.32 + .33 * i, C[herbs[i % 6]] * (.55 if herbs[i % 6] == 'violet' else 1)
        p.append(lathe([(-.36, .012), (-.33, .085), (-.20, .06), (-.07, .016), (0, .014)], c, 'straw', 6, 70, caps=(False, False)).at(a_, -.40 + .05 * (i % 2), lean(-.4) - .04))
    p += [tube([(-x, -.38, lean(-.4) - .02), (x, -.38, lean(-.4) - .02)], .014, 'straw', 'plain', 3), rug(.55, drop=.42).at(-.28, y0 - .02, .95)]
    return total(p)


THINGS = dict(v_anvil=anvil, v_table=table, v_shed=shed, v_hammer=hammer, v_tongs=tongs)

if __name__ == '__main__':
    make(THINGS, solid=False)

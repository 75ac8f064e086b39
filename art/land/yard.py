"""What people keep and leave between their houses; nobody bumps into any of it: blender -b --python yard.py [-- file ...]

Each file holds many small things by name; the game's table of places is in src/game/land/scenery/screen/dressing.cpp."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land import ASSETS, SHEETS, model, stage
from land.corners import corner_shade
from land.garden import *
from land.roof import *
from land.stone import *
from land.things import *


def hen(colour='cream', tail='black', peck=False):
    """Its beak to -y."""
    p = [lathe([(-.17, .01), (-.12, .065), (0, .10), (.11, .075), (.17, .02)], colour, 'plain', 7, 80).turn(x=90).size(.85, 1, .95).turn(x=14 if peck else 0).at(0, 0, .20)]
    neck = ((0, -.10, .21), (0, -.19, .17), (0, -.23, .09)) if peck else ((0, -.11, .23), (0, -.16, .31), (0, -.165, .37))
    p.append(tube(curve(*neck, n=2), [.055, .045, .038, .036, .028], colour, 'plain', 6))
    x, y, z = neck[-1]
    p.append(mesh([(0, .10, .22), (0, .27, .38), (0, .17, .42), (0, .05, .30)], [(0, 1, 2, 3), (3, 2, 1, 0)], tail, 'plain', 0))
    p += [mesh([(s * .085, -.05, .24), (s * .095, .13, .21), (s * .05, .05, .30)], [(0, 1, 2)[::s], (0, 1, 2)[::-s]], mix(colour, tail, .45), 'plain', 0) for s in (-1, 1)]
    comb = [(0, .02, .03), (0, -.04, .07), (0, .01, .085), (0, .05, .04)]
    beak = [(-.012, -.02, 0), (.012, -.02, 0), (0, -.075, -.014), (0, -.02, .014)]
    head = mesh(comb, [(0, 1, 2, 3), (3, 2, 1, 0)], 'red', 'plain', 0) + mesh(beak, [(1, 0, 2), (0, 3, 2), (3, 1, 2)], 'amber', 'plain', 0)
    p.append(head.turn(x=60 if peck else 0).at(x, y, z))
    return total(p + [tube([(k, 0, .13), (k, -.01, 0)], .010, 'amber', 'plain', 3) for k in (-.035, .035)])


def cat(colour='oak_grey'):
    """Sitting, its tail round its feet; looks to -y."""
    body = tube(curve((0, .10, .05), (0, .06, .12), (0, -.02, .20), (0, -.05, .265), n=2), [.03, .095, .092, .075, .062, .050, .042], colour, 'plain', 7)
    p = [body, lathe([(-.045, .02), (-.02, .050), (.015, .052), (.045, .02)], colour, 'plain', 7, 80).at(0, -.075, .305)]
    p += [mesh([(s * .045, -.085, .325), (s * .012, -.085, .345), (s * .040, -.075, .392), (s * .028, -.055, .335)], facing([(s * .045, -.085, .325), (s * .012, -.085, .345), (s * .040, -.075, .392), (s * .028, -.055, .335)], [(0, 1, 2), (1, 3, 2), (3, 0, 2)], [(0, -1, 0), (-s, 1, 0), (s, 1, 0)]), colour, 'plain', 0) for s in (-1, 1)]
    p += [tube([(s * .03, -.075, .17), (s * .032, -.10, .015)], [.026, .022], 'cream', 'plain', 5) for s in (-1, 1)]
    p.append(tube(curve((.03, .13, .03), (.13, .06, .025), (.12, -.08, .025), (.02, -.14, .025), n=2), [.026, .025, .024, .023, .022, .02, .012], colour, 'plain', 5))
    return total(p)


def slab(r=.42, n=7):
    """A flagstone, sunk to its edge."""
    a = (np.arange(n) + dice.uniform(-.22, .22, n)) * 2 * np.pi / n
    far = r * dice.uniform(.82, 1.08, n)
    ring = lambda k, z: np.c_[np.cos(a) * far * k, np.sin(a) * far * k * .86, np.full(n, z)]
    return loft([ring(1.03, -.05), ring(1, .016), ring(.90, .032)], shade(mix('stone_dark', 'path', .45), .09), 'stone', (False, True), smooth=35, wear=[[.7], [1.15]])


def strewn(n, colours, make, wide=.9):
    """Small things lying about, thicker in the middle."""
    p = []
    for i in range(n):
        r, a = wide * (i / n) ** .7, i * 2.39996
        p.append(make(colours[dice.integers(len(colours))]).turn(z=rand(0, 360)).at(np.cos(a) * r, np.sin(a) * r, .008 + .012 * rand()))
    return total(p)


def straw(n=60, wide=.95):
    stalk = lambda c: mesh([(-.11, 0, 0), (0, -.008, .012), (.11, 0, .004), (0, .008, .012)], [(0, 1, 2, 3)], shade(c, .14), 'plain', 0)
    return strewn(n, ('straw', 'straw', mix('straw', 'cream', .4), 'clay'), stalk, wide)


def fallen(n=44, wide=1.3):
    leaf = lambda c: mesh([(-.055, 0, 0), (0, -.028, .012), (.06, 0, .01), (0, .028, .004)], [(0, 1, 2, 3)], shade(c, .16), 'plain', 0)
    return strewn(n, ('amber', 'clay', 'moss', mix('red', 'clay', .5), 'straw'), leaf, wide)


def weeds(n=26, wide=1.1):
    """Grass and dock at the foot of a wall that stands at y = 0."""
    p = []
    for i in range(n):
        long = rand(.16, .38) * (1.1 - abs(2 * i / n - 1) * .5)
        g = mesh([(-.011, 0, 0), (.011, 0, 0), (.007, -.12 * long, long * .6), (0, -.38 * long, long), ], [(0, 1, 2, 3)], shade(('grass', 'grass_light', 'moss', 'grass_dark')[i % 4], .12), 'soft_leaf', 0)
        g.col = g.col * np.interp(g.co[:, 2:], [0, .1, .3], [.55, .9, 1.15])
        p.append(g.turn(z=rand(-100, 100)).at(wide * ((i + .5) / n - .5) + rand(-.05, .05), -rand(.02, .16)))
    p += [blade(rand(.14, .22), .065, ('grass_dark', 'moss')[k % 2], .9).turn(z=-90 + rand(-80, 80)).at(rand(-.4, .4) * wide, -rand(.04, .10)) for k in range(7)]
    g = total(p)
    g.no = np.tile((0, -.35, .94), (len(g.no), 1))
    return g


def turf(n=44, r=.52):
    """Short grass that feet have not worn away yet, a daisy or two in it."""
    p = []
    for i in range(n):
        far, a, long = r * ((i + .5) / n) ** .5, i * 2.39996, rand(.09, .22) * (1.25 - .7 * i / n)
        g = mesh([(-.012, 0, 0), (.012, 0, 0), (.008, .1 * long, long * .6), (0, .42 * long, long)], [(0, 1, 2, 3)], shade(('grass', 'grass_light', 'grass', 'grass_dark')[i % 4], .12), 'soft_leaf', 0)
        g.col = g.col * np.interp(g.co[:, 2:], [0, .05, .16], [.55, .85, 1.1])
        p.append(g.turn(z=rand(0, 360)).at(np.cos(a) * far, np.sin(a) * far))
    p += [bloom(.026, 'cream').turn(x=rand(-20, 20)).at(rand(-.3, .3), rand(-.3, .3), rand(.12, .18)) for _ in range(3)]
    g = total(p)
    g.no = np.tile((0, 0, 1.), (len(g.no), 1))
    return g


def bed(kind='cabbage'):
    """Vegetables in two rows."""
    p = [soil(2.3, .85)]
    for k in range(8):
        x, y = -.93 + .62 * (k // 2), (-.2, .2)[k % 2] + rand(-.03, .03)
        if kind == 'cabbage':
            p.append(cabbage(rand(.13, .18)).at(x, y, .05))
        else:                                                              # onions, their tops bent over
            p += [blade(rand(.24, .36), .025, ('grass', 'grass_light')[j % 2], 1.9).turn(z=72 * j + rand(-20, 20)).at(x + .1 * (j % 2), y, .05) for j in range(6)]
    return total(p)


def window_box(long=.85):
    """Geraniums before a window; its back at y = 0."""
    p = [bar(.17, .15, long, 'oak', 'planks', .015).turn(y=90).at(-long / 2, -.10, .08)]
    p += [clump(.12, 5, .30, light=.85).at(x, -.11, .22) for x in np.linspace(-.36, .36, 5) * long]
    return total(p + [bloom(.058, 'red', mix('red', 'black', .3)).turn(x=rand(10, 70), y=rand(-20, 20)).at(rand(-.46, .46) * long, -rand(.08, .24), rand(.24, .36)) for _ in range(14)])


def pots(n=3):
    """Milk pots drying on the stakes of a fence (half a metre apart, 1.15 m high)."""
    return total([jar(.115, ('clay', 'lime_old', 'oak')[i % 3], 8).turn(x=180 + rand(-9, 9), y=rand(-9, 9)).at((i - 1) * .514, 0, 1.29) for i in range(n)])


def washing(wide=3.3):
    """Linen between two poles, the rope at z = 0, two metres above the ground."""
    high = 2.05
    rope = lambda x: -.16 * (1 - (2 * x / wide) ** 2)
    p = [hewn([(0, .10), (high + .1, .075)], 'oak_grey').at(s * wide / 2, 0, -high) for s in (-1, 1)]
    line = np.linspace(-wide / 2, wide / 2, 9)
    p.append(tube(np.c_[line, 0 * line, rope(line)], .012, 'cream', 'hung_cloth', 3, caps=(False, False)))

    def sheet_(x, w, drop, colour, mat='hung_cloth', cut=None):
        """cut: widths from above to below, as part of w."""
        cut = cut or (1, 1, 1)
        rows = [[(x + w * (k / 4 - .5) * c, .03 * np.sin(k * 1.9 + 3 * i) * i, rope(x + w * (k / 4 - .5)) - drop * i / (len(cut) - 1)) for k in range(5)] for i, c in enumerate(cut)]
        P = np.array(rows).reshape(-1, 3)
        f = [(i * 5 + k + 5, i * 5 + k + 6, i * 5 + k + 1, i * 5 + k) for i in range(len(cut) - 1) for k in range(4)]
        return mesh(P, f, colour, mat, 80, uv=[(P[v][0], -P[v][2]) for g in f for v in g] if mat == 'hung_weave' else None)
    p += [sheet_(-1.08, .80, .95, 'cream'), sheet_(.02, .42, .80, (1, 1, 1), 'hung_weave'), sheet_(.62, .34, .52, 'blue')]
    shirt = sheet_(1.12, .44, .70, 'lime', cut=(1.5, 1.05, 1.0, 1.1))
    return total(p + [shirt, sheet_(1.12, .46, .07, 'red').at(0, -.01, -.63), sheet_(1.12, .12, .30, 'red').at(0, -.012, -.02)])


def tools():
    """A birch broom, a rake and a scythe, leaning on a wall at y = 0."""
    broom = tube([(0, 0, .5), (0, 0, 1.45)], .017, 'oak_grey', 'wood', 4) + lathe([(0, .13), (.35, .07), (.55, .03)], mix('bark', 'straw', .4), 'straw', 7, 70, caps=(False, False)).size(1, .45, 1)
    rake = tube([(0, 0, 0), (0, 0, 1.75)], .016, 'oak', 'wood', 4) + bar(.05, .05, .62, 'oak', cut=0).turn(y=90).at(-.31, 0, 1.75)
    rake += total([bar(.018, .018, .10, 'oak_grey', cut=0).turn(x=100).at(-.27 + .09 * k, -.02, 1.75) for k in range(7)])
    scythe = tube(curve((0, 0, 0), (.04, 0, .8), (0, 0, 1.6), n=2), .018, 'oak_fresh', 'wood', 4)
    scythe += mesh([(0, -.01, 1.62), (.30, -.01, 1.66), (.62, -.01, 1.52), (.32, -.01, 1.58)], [(0, 3, 2, 1), (0, 1, 2, 3)], mix('iron', 'stone', .5), 'steel', 0)
    lean = lambda g, x, roll: g.turn(x=-8, y=roll).at(x, -.27)
    return total([lean(broom, -.42, 5), lean(rake, 0, -4), lean(scythe, .42, 3)])


def strings():
    """Peppers, garlic and corn hung up to dry from a beam at z = 0."""
    corn = lambda: total([lathe([(-.16, .012), (-.09, .034), (0, .030), (.02, .008)], 'amber', 'plain', 5, 80, caps=(False, False)).turn(y=(-28, 28, 0)[k % 3], x=12 * (k % 2)).at(0, 0, -.10 - .09 * k) for k in range(5)])
    return total([string_of('red', .55).at(-.24), string_of('cream', .48), corn().at(.24)])


def nest():
    """Two storks on a house's ridge."""
    p = [lathe([(-.05, .40), (.12, .78), (.32, .86), (.36, .70), (.24, .25)], mix('bark', 'straw', .3), 'straw', 11, 40)]
    p += [tube([(np.cos(a) * .5, np.sin(a) * .5, .22 + .1 * (k % 3)), (np.cos(a + .9) * 1.0, np.sin(a + .9) * 1.0, .15 + .14 * (k % 2))], .016, 'bark', 'plain', 3) for k, a in enumerate(np.arange(12) * .5236)]

    def stork(low):
        h = .34 if low else .62
        q = [lathe([(-.32, .01), (-.18, .09), (.02, .135), (.20, .09), (.28, .03)], 'cream', 'plain', 7, 80).turn(x=78).at(0, 0, h),
             lathe([(-.34, .01), (-.20, .075), (-.02, .10), (.02, .02)], 'black', 'plain', 6, 80).turn(x=78).size(1.35, 1, 1).at(0, .05, h + .01),
             tube(curve((0, -.24, h + .05), (0, -.33, h + .20), (0, -.30, h + .42), (0, -.36, h + .50), n=2), [.07, .055, .042, .036, .034, .040, .03], 'cream', 'plain', 6),
             lathe([(0, .022), (.26, .003)], 'signal', 'plain', 4).turn(x=102).at(0, -.37, h + .50)]
        return total(q + [tube([(k, 0, h), (k, .02, .24)], .013, 'signal', 'plain', 3) for k in (-.05, .05)] * (not low))
    return total(p + [stork(False).turn(z=25).at(-.18, .05, .12), stork(True).turn(z=-120).at(.30, -.10, .14)])


def troita():
    """A wayside cross under its own little roof; as thick as a fence."""
    z, p = 2.35, [hewn([(0, .24), (.55, .23), (.62, .17), (1.05, .17), (1.12, .22), (2.5, .19)], 'oak', cut=.16, deep=.8)]
    p += [bar(.17, .14, 1.0, 'oak', cut=.03).turn(y=90).at(-.5, 0, z - .35), rosette(.17, 8, 'oak', .04, False).at(0, -.10, z - .35), rosette(.17, 8, 'oak', .04, False).turn(z=180).at(0, .10, z - .35)]
    p += [rosette(.07, 6, 'red', .02, False).at(s * .36, -.075, z - .35) for s in (-1, 1)]
    p.append(rope(.8, .10, .13).at(0, -.085, 1.15))
    roof = gable(-.32, .32, -.70, .70, z + .02, z + .46, rows=3, width=.26, flare=.2, boards=(True, True), over=.05).turn(z=90)
    return total(p + [roof, finial(.34).at(0, 0, z + .44), *(tube([(s * .46, 0, z - .30), (s * .46, 0, z + .16)], .02, 'oak', 'wood', 4) for s in (-1, 1))])


def gate():
    """A carved gate for carts, always open; its posts stand in the ends of the fences on both sides, two metres from its middle."""
    z, body, deco = 3.0, [], []
    for x in (-2.02, 2.02):
        body.append(hewn([(0, .38), (.55, .37), (.62, .31), (1.7, .31), (z - .55, .31), (z - .48, .38), (z + .05, .38)], 'oak', cut=.12, deep=.85).at(x))
        deco += [rope(z - 1.35, .15, .24, 'oak', .05).at(x, -.135, .70), rosette(.15, 6, 'oak', .05, False).at(x, -.165, z - .25)]
    body += [bar(.30, .28, 5.2, 'oak', cut=.04, parts=4).turn(y=90).at(-2.6, 0, z + .15), bar(.50, .12, 4.6, 'oak_grey', 'planks', 0, parts=3).turn(y=90).at(-2.3, 0, z + .55)]
    deco += [chips(4.4, .15, .30, 'oak', .045).at(-2.2, -.15, z + .15), *(rosette(.21, k, 'oak', .06).at(x, -.065, z + .55) for x, k in ((-1.5, 6), (0, 8), (1.5, 6)))]
    body += [bar(.20, .12, 5.0, 'oak', cut=.03, parts=3).turn(y=90).at(-2.5, 0, z + .86), arch(3.72, .70, .10, 'oak', thick=.14).at(-1.86, -.07, z)]
    body.append(gable(-.85, .85, -2.8, 2.8, z + .82, z + 1.85, rows=4, width=.50, flare=.25, boards=(True, True)).turn(z=90))
    body += [finial(.55).at(k, 0, z + 1.83) for k in (-2.6, 0, 2.6)]
    return total(body + [both(total(deco))]).bend(crooked(.035, 2.6))


def bucket():
    return total([lathe([(0, .13), (.04, .14), (.26, .165), (.28, .165)], 'oak', 'planks', 9, caps=(True, False)), lathe([(.24, .145), (.241, .001)], mix('blue', 'black', .6), 'glass', 9, caps=(False, False)),
                  lathe([(.07, .150), (.11, .155)], 'iron', 'metal', 9, caps=(False, False)), tube(curve((-.16, 0, .26), (-.13, .06, .36), (0, .09, .40), (.13, .06, .36), (.16, 0, .26), n=1), .010, 'iron', 'metal', 3)])


def wall_lamp():
    """On an iron arm, its back at y = 0; the flame is at z = 0, .3 before the wall."""
    y = -.30
    p = [tube(curve((0, 0, .12), (0, -.12, .30), (0, y, .26), n=2), .014, 'iron', 'metal', 4), tube([(0, y, .27), (0, y, .15)], .008, 'iron', 'metal', 3),
         bar(.12, .12, .17, 'candle', 'night_lamp', 0).at(0, y, -.085), lathe([(.085, .12), (.16, .02)], 'iron', 'metal', 4, 0).at(0, y), lathe([(-.11, .06), (-.085, .095)], 'iron', 'metal', 4, 0).at(0, y)]
    return total(p + [bar(.018, .018, .18, 'iron', 'metal', 0, ends=False).at(a * .07, y + b * .07, -.09) for a in (-1, 1) for b in (-1, 1)])


def skeps():
    """Straw beehives on a board; their back at y = 0."""
    hive = lambda: lathe([(0, .19), (.10, .21), (.24, .19), (.36, .12), (.42, .03)], 'straw', 'straw', 9, 60, caps=(False, False)) + mesh([(-.04, -.208, .02), (.04, -.208, .02), (0, -.212, .09)], [(0, 1, 2)], 'black', 'plain')
    return total([bar(.05, .36, 1.5, 'oak_grey', cut=.01).turn(y=90).at(-.75, -.22, .32), *(bar(.09, .3, .30, 'oak', cut=0).at(x, -.22) for x in (-.6, .6)), *(hive().turn(z=rand(-12, 12)).at(x, -.22, .345) for x in (-.48, 0, .48))])


def haystack():
    """Hay trodden round a pole."""
    a = lathe([(0, 1.30), (.25, 1.48), (.9, 1.62), (1.6, 1.42), (2.4, .98), (3.0, .55), (3.4, .20), (3.5, .06)], 'straw', 'straw', 14, 70, caps=(False, False)).bend(crooked(.13, 1.3, .1))
    return a.tint(lambda co, no: 1 + .10 * np.sin(co[:, 2:] * 7 + co[:, :1] * 2)) + lathe([(3.2, .06), (4.25, .045)], 'oak_grey', 'bark', 5)


YARD = dict(
    hen_a=lambda: hen(), hen_b=lambda: hen('clay', 'oak_dark'), hen_c=lambda: hen('cream', 'black', True), hen_d=lambda: hen('oak', 'black', True), cock=lambda: hen(mix('red', 'clay', .55), mix('green', 'black', .6)).size(1.25),
    cat_a=cat, cat_b=lambda: cat(mix('ember', 'clay', .6)), slab_a=slab, slab_b=lambda: slab(.34, 6), slab_c=lambda: slab(.50, 8), straw=straw, fallen=fallen, 
    pots=pots, washing=washing, tools=tools, strings=strings, bucket=bucket, wall_lamp=wall_lamp, skeps=skeps, basket_a=lambda: basket('red'), basket_b=lambda: basket('straw', .24, 7), sack=lambda: sack(.9),
    rug=lambda: rug(.95, drop=.60).size(1, 1.5, 1).at(-.475), nest=nest)
GARDEN = dict(
    turf=turf, weeds_a=weeds, weeds_b=lambda: weeds(18, .7), flowers_a=lambda: flowers(('red', 'cream', 'amber')), flowers_b=lambda: flowers(('violet', 'cream', mix('violet', 'blue', .5)), high=.42),
    hollyhocks=lambda: stalks(4, 1.65, lambda h: total([bloom(.075, (mix('red', 'cream', .35), 'red', 'cream')[k % 3]).turn(x=75, z=rand(-50, 50)).at(rand(-.03, .03), -.035, -.10 * k) for k in range(7)])),
    sunflowers=lambda: stalks(3, 1.85, lambda h: (bloom(.19, 'amber', 'oak_dark', 11) + bloom(.085, 'oak_dark', 'black', 6).at(0, 0, .02)).turn(x=68, z=rand(-25, 25)), .42),
    vine=vine, window_box=window_box, cabbages=bed, onions=lambda: bed('onion'), pumpkins=lambda: total([pumpkin(r).turn(y=rand(-10, 10)).at(x, y) for x, y, r in ((-.2, 0, .19), (.17, .05, .15), (.02, -.24, .12))]))
LARGE = dict(apple_tree=lambda: fruit_tree(), plum_tree=lambda: fruit_tree(np.array((.030, .016, .060)), 5.0, 1.55, 6), haystack=haystack, troita=troita, gate=gate)
FILES = dict(yard=YARD, garden=GARDEN, orchard=LARGE)


def look(name, pieces):
    """All of a file's things in rows, beside a man."""
    x, y, deep, all_ = 0.0, 0.0, 0.0, []
    for p in pieces.values():
        lo, hi = p.co.min(0), p.co.max(0)
        if x > 9:
            x, y, deep = 0.0, y + deep + .5, 0.0
        all_.append(p.copy().at(x - lo[0], y - lo[1], max(0, -lo[2]) if lo[2] < -.3 else 0)); x += hi[0] - lo[0] + .25; deep = max(deep, hi[1] - lo[1])
    stage.sheet(f'{SHEETS}/{name}.png', total(all_), ((0, 24),), 1400, .62, 24, zoom=1.5)


if __name__ == '__main__':
    for name in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or FILES:
        pieces = {}
        for i, (thing, make_) in enumerate(FILES[name].items()):
            seed(100 + i)
            pieces[thing] = corner_shade(make_(), ground=0 if thing not in ('washing', 'strings', 'wall_lamp', 'nest', 'window_box', 'rug') else None, reach=.6, dirt=.25, pull=.04)
            print(thing, sum(pieces[thing].n - 2), end='; ')
        print(name, model.write(f'{ASSETS}/village/{name}.glb', pieces))
        if not os.environ.get('NOLOOK'):
            look(name, pieces)

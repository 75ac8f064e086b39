"""The houses of the village: blender -b --python house.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.stone import *
from land.things import *


def porch(at, y, floor, top, shut=True, pitch=.27, depth=0.0):
    """The open side of a porch along x: posts at the places `at`, arches between them, a railing. shut: the gaps with a
    railing, by number, or all."""
    p = []
    for i, (a, b) in enumerate(zip(at, at[1:] + [None])):
        p.append(diamonds(top - floor, .20).at(a, y, floor))
        if b:
            p.append(arch(b - a - .16, .30, .10).at(a + .08, y - .03, top))
            if shut is True or i in shut:
                p.append(railing(b - a - .2, pitch=pitch).at(a + .1, y - .02, floor + .04))
    return total(p)


def eye(w, z, y, deep=1.2, round_=True):
    """A small gable that looks out of a roof: planks, a dark hole to let the smoke out."""
    h = w * .62
    p = [gable(-w / 2 - .14, w / 2 + .14, y - .16, y + .25, z, z + h, rows=2, width=.4, back=deep)]
    p.append(mesh([(-w / 2, y, z), (w / 2, y, z), (0, y, z + h * .9)], [(0, 1, 2)], shade('oak'), 'planks'))
    p.append(outline([(np.cos(a) * w * .13, np.sin(a) * w * .13) for a in np.linspace(0, 6.283, 9)[:-1]], .02, 'black', 'plain').at(0, y - .02, z + h * .34))
    return total(p)


def steps_up(x, y, floor, wide=1.7):
    """Two stone steps before a floor's edge."""
    return total([bar(wide - .1 * k, .38, .2, 'stone', 'stone', .04).at(x, y - .52 + .3 * k, -.06 + .17 * k) for k in (0, 1)])


def chimney(x, y, z, tall=1.9, w=.62):
    return total([bar(w, w, tall, 'lime', 'plaster', .05).at(x, y, z),
                  hip(x - w * .8, x + w * .8, y - w * .8, y + w * .8, z + tall + .05, z + tall + .6, ridge=.1, rows=2, width=.3, crest=0)])


def floor_boards(x0, x1, y, deep, floor, wide=.72):
    """A porch floor, the sawn ends to the front."""
    n = max(1, round((x1 - x0) / wide)); w = (x1 - x0) / n
    return total([board(w - .012, deep, .08, 'oak_grey', cut=.012).turn(x=-90).turn(z=180).at(x0 + (i + .5) * w, y + deep, floor) for i in range(n)])


def limed(x0, x1, y0, y1, z0, z1, high, band, lime='lime', **kw):
    """Walls limewashed in two colours, as every village has them: a band at their foot, up to the height `high`."""
    edge = (high - z0) / (z1 - z0)
    wall = walls(x0, x1, y0, y1, z0, z1, lime, heights=(0, edge - .004, edge, .5, 1), **kw)
    wall.tint(lambda co, no: np.where(co[:, 2:] < high - .002, mix(band, 'lime', .12) / mix(lime, lime, 0), 1))
    return wall


def hipped(x, y0, y1, up, high, over=.5, ridge=.42, rows=9, width=.55, inner=None, colour=old):
    """A tall shingle roof with its spikes; inner: the walls (x, y0, y1) that close the eaves from below."""
    e = over
    p = [hip(-x - e, x + e, y0 - e, y1 + e, up, up + high, ridge=ridge, rows=rows, width=width, open_below=False, colour=colour)]
    ix, iy0, iy1 = inner or (x - .2, y0 + .2, y1 - .2)
    p.append(soffit((-x - e, x + e, y0 - e, y1 + e), (-ix, ix, iy0, iy1), up - .01))
    return total(p + [finial(.8).at(k * (x + e) * ridge, (y0 + y1) / 2, up + high) for k in (-1, 1)])


def house(w=7.2, d=5.6, porch_=1.3, wall=2.45, roof=3.9, trim='blue', lime='lime', door_x=0.0, eyes=(), number=7, shingle=old):
    """A whitewashed house under a tall shingle roof; a porch along its whole front, a carved gable over the steps.
    w, d: its foot; porch_: how deep; wall, roof: how high; trim: shutters; door_x: where the steps are; eyes: places of
    small gables in the roof; shingle: the roof's colours; number: which of all such houses."""
    seed(number)
    floor, x, y0, y1 = .50, w / 2, -d / 2, d / 2
    front, top = y0 + porch_, floor + wall                                 # the wall behind the porch; where the roof begins
    out, c = .40, door_x                                                   # how far the steps' gable stands before the porch
    p = [walls(-x - .04, x + .04, y0 - .04, y1 + .04, 0, floor - .06, 'stone', 'cobble', .05, .12, 1.8, (0, .45, 1)),
         walls(c - 1.2, c + 1.2, y0 - out - .08, y0, 0, floor - .06, 'stone', 'cobble', .03, .10, 2, (0, .5, 1)),
         floor_boards(-x, x, y0 - .12, porch_ + .16, floor), floor_boards(c - 1.2, c + 1.2, y0 - out - .12, out + .04, floor, .6), steps_up(c, y0 - out, floor)]

    # white walls, a door, windows where there is room
    p += [limed(-x + .05, x - .05, front, y1 - .02, floor - .1, top, floor + .30, trim, lime, step=1.1), door(1.0, 1.95).at(c, front, floor)]
    for a, b in ((-x, c - 1.0), (c + 1.0, x)):
        n = int((b - a) / 1.9)
        p += [window(.82, .92, trim).at(a + (b - a) * (i + .5) / n + .12 * np.sign(c - a), front, floor + 1.32) for i in range(n)]
    p += [window(.74, .88, trim, rich=False).turn(z=90 * k).at(k * (x - .07), 1.1, floor + 1.32) for k in (-1, 1)]
    p += [window(.74, .88, trim, rich=False).turn(z=180).at(-c * .5 - 1.0, y1 - .04, floor + 1.32), woodpile(2.0).turn(z=180).at(1.5, y1)]

    # the porch; the middle posts stand forward and keep a little gate between them
    for a, b in ((-x + .15, c - 1.0), (c + 1.0, x - .15)):
        n = max(1, round((b - a) / 1.45))
        at = [a + (b - a) * i / n for i in range(n + 1)]
        p.append(porch(at[:-1] + [b] if a < c - 1.0 else at, y0 + .10, floor, top, pitch=.037 * w))
    for k in (-1, 1):
        p.append(diamonds(top - floor, .24).at(c + k, y0 + .10 - out, floor))
        p.append(board(.92, .74, .045, 'oak', cut=.012).at(c + k * .47, y0 - out + .08, floor + .06))
        p += [bar(.10, .04, .86, 'oak_dark', cut=.01).turn(y=90).at(c + k * .47 - .43, y0 - out + .05, floor + z) for z in (.16, .66)]
    p += [arch(1.84, .30, .10).at(c - .92, y0 + .07 - out, top), rosette(.15, 6, 'oak', .035, False).at(c - .47, y0 - out + .07, floor + .43), rosette(.15, 6, 'oak', .035, False).at(c + .47, y0 - out + .07, floor + .43)]
    p += [rug(.78).at(c + 1.34, y0 + .10, floor + .82), bar(.24, .22, w + .5, 'oak', cut=.03, parts=5).turn(y=90).at(-x - .25, y0 + .10, top + .11)]
    p += [bar(.2, .2, out + .5, 'oak', cut=.03).turn(x=-90).at(c + k, y0 - out - .12, top + .11) for k in (-1, 1)]

    # the gable over the steps
    g = y0 - out
    p += [gable(c - 1.55, c + 1.55, g - .42, y0 - .35, top + .04, top + 1.55, back=1.25), finial(.62).at(c, g - .36, top + 1.55),
          mesh([(c - 1.25, g + .02, top), (c + 1.25, g + .02, top), (c, g + .02, top + 1.32)], [(0, 1, 2)], shade('oak'), 'planks'),
          rosette(.30, 6, 'oak', .07).at(c, g - .03, top + .52), bar(.2, .18, 2.5, 'oak', cut=.03).turn(y=90).at(c - 1.25, g + .03, top + .08),
          chips(2.3, .13, .19).at(c - 1.15, g - .065, top + .08)]

    up = top - .08
    p += [hipped(x, y0, y1, up, roof, width=.079 * w, inner=(x - .2, front + .1, y1 - .2), colour=shingle), chimney(1.5, 1.1, up + roof * .45)]
    p += [eye(1.3, up + roof * .30, y0 + (d / 2) * .30 - .35).at(a) for a in eyes]
    return total(p).bend(crooked(.045, 2.6))


def inn():
    """Two floors: a cellar of stone with a wide gate, white rooms above it behind a long gallery, a sign with a jug."""
    seed(3)
    w, d, low, high, roof = 9.2, 6.8, 2.35, 2.3, 4.1
    x, y0, y1, deep = w / 2, -d / 2, d / 2, 1.45
    floor = low; top = floor + high
    p = [walls(-x, x, y0, y1, 0, floor - .04, 'stone_warm', 'cobble', .10, .16, 1.3, (0, .12, .5, 1)),
         door(1.7, 1.78, 'oak', 'oak').at(0, y0 + .03, .02), bar(2.4, .5, .14, 'stone', 'stone', .04).at(0, y0 - .2, -.03)]
    for a in (-2.9, 2.9):                                                  # cellar windows behind bars
        p += [mesh([(a - .42, y0 + .01, 1.0), (a + .42, y0 + .01, 1.0), (a + .42, y0 + .01, 1.6), (a - .42, y0 + .01, 1.6)], [(0, 1, 2, 3)], (.05, .06, .07), 'night_pane')]
        p += [bar(.05, .05, .66, 'iron', 'metal', 0).at(a + .2 * k, y0 - .02, .97) for k in (-1, 0, 1)]
        p += [bar(.16, .16, 1.15, 'oak', cut=.02).turn(y=90).at(a - .575, y0 - .01, z) for z in (.94, 1.68)]
    # the floor of the gallery on its beams
    p += [bar(.2, .24, deep + .5, 'oak', cut=0).turn(x=-90).at(-x + .2 + (w - .4) * k / 5, y0 - .32, floor - .12) for k in range(6)]
    p += [floor_boards(-x - .06, x + .06, y0 - .26, deep + .3, floor + .10, .8), bar(.16, .2, w + .3, 'oak', cut=.03, parts=5).turn(y=90).at(-x - .15, y0 - .22, floor + .02)]
    p.append(chips(w, .17, .36).at(-x, y0 - .33, floor + .02))
    f2, front = floor + .10, y0 + deep
    p += [limed(-x + .10, x - .10, front, y1 - .06, floor - .1, top, floor + .32, 'green', step=1.1), door(.95, 1.85, rich=False).at(0, front, f2)]
    p += [window(.8, .9, 'green').at(a, front, f2 + 1.25) for a in (-3.2, -1.7, 1.6, 3.2)]
    p += [window(.74, .88, 'green', rich=False).turn(z=90 * k).at(k * (x - .13), y, f2 + 1.2) for k in (-1, 1) for y in (.1, 2.0)]
    p += [window(.74, .88, 'green', rich=False).turn(z=180).at(a, y1 - .08, f2 + 1.2) for a in (-2.1, 1.6)]
    at = [-x + .14 + (w - .28) * k / 5 for k in range(6)]
    p += [porch(at, y0 - .06, f2, top, pitch=.42), rug(.95).at(-2.35, y0 - .06, f2 + .8), rug(.7).at(1.45, y0 - .06, f2 + .8)]
    for k in (-1, 1):                                                      # the gallery's open ends
        p.append(railing(deep - .2, pitch=.42).turn(z=90 * k).at(k * (x - .12), y0 + (.06 if k > 0 else deep - .14), f2 + .04))
    p += [bar(.24, .22, w + .5, 'oak', cut=.03, parts=5).turn(y=90).at(-x - .25, y0 - .04, top + .11)]
    up = top - .06
    p += [hipped(x, y0 - .1, y1, up, roof, .55, .5, 8, .92, (x - .2, front + .1, y1 - .2), aged(mix('shingle', 'red', .16), 'shingle', .10, .04)), chimney(-2.3, 1.3, up + roof * .4, 2.2), chimney(2.6, .9, up + roof * .45, 1.9)]
    p += [eye(1.5, up + roof * .26, y0 + .75, 1.3).at(a) for a in (-1.9, 1.9)]
    p += [ladder(2.9).turn(z=180).at(2.2, y1 + .02), woodpile(1.7, 2, .13).turn(z=180).at(-1.6, y1 + .03), barrel(.36, .85).at(.4, y1 + .30)]
    # the name over the gate, the jug on its arm
    word, long = lettering('HAN', .46, 'cream')
    p += [bar(1.9, .07, .62, 'oak_dark', 'planks', .03).at(0, y0 - .40, floor - .36), word.at(-long / 2 + .05, y0 - .45, floor - .27)]
    arm = (x - .35, y0 - .1, floor - .30)
    p += [tube([arm, (arm[0], y0 - 1.25, arm[2])], .03, 'iron', 'metal', 5), tube([(arm[0], y0, arm[2] - .45), (arm[0], y0 - .8, arm[2])], .02, 'iron', 'metal', 4)]
    board_ = both(outline([(-.34, -.42), (.34, -.42), (.42, -.1), (.34, .32), (-.34, .32), (-.42, -.1)], .03, 'red', 'planks') +
                  lathe([(0, .10), (.05, .15), (.18, .17), (.30, .09), (.36, .09), (.42, .12)], 'clay', 'plain', 9).size(1, .28, 1).at(0, -.03, -.27))
    p += [board_.turn(z=90).at(arm[0], y0 - .85, arm[2] - .42), *(tube([(arm[0], y0 - y, arm[2]), (arm[0], y0 - y, arm[2] - .1)], .012, 'iron', 'metal', 4) for y in (.6, 1.1))]
    p += [barrel(.38, .95).at(x - .75, y0 - .36), barrel(.32, .80).at(x - 1.5, y0 - .32)]
    p += [bench(1.7).at(-2.9, y0 - .35)]
    return total(p).bend(crooked(.04, 2.8))


def smithy():
    """A low stone hall, open to the square: the hearth glows at its back, tools hang on the wall, a great chimney."""
    seed(15)
    soot = mix('stone', 'stone_dark', .55)
    w, d, wall, roof = 7.2, 6.4, 2.55, 2.9
    x, y0, y1 = w / 2, -d / 2, d / 2
    floor, back = .06, y0 + 2.9
    top = wall
    p = [walls(-x, x, back, y1, 0, top + .22, soot, 'cobble', .06, .14, 1.2)]
    for k in (-1, 1):                                                      # side walls of the open hall, lower toward the front
        a, b = sorted((k * x, k * (x - .55)))
        p += [walls(a, b, y0, back + .3, 0, top - (.05 if k < 0 else .9), soot, 'cobble', .05, .10, 1.2)]
    p += [hewn([(0, .32), (.12, .32), (.2, .22), (.66, .22), (.74, .34), (.9, .34)]).at(x - .28, y0 + .28 + 1.15 * i, top - .9) for i in (0, 1, 2)]
    p.append(mesh([(-x + .3, y0, floor), (x - .3, y0, floor), (x - .3, back + .1, floor), (-x + .3, back + .1, floor)], [(0, 1, 2, 3)], mix('path_dark', 'black', .45), 'cobble'))
    p.append(bar(w - .9, .22, .20, 'stone_dark', 'stone', .04).at(0, y0 + .08, -.06))          # the doorstep
    # the hearth: a stone block with coals, a hood that leads into the chimney
    h = -1.35
    p += [walls(h - .95, h + .95, back - 1.15, back + .05, floor, floor + .82, 'stone_warm', 'cobble', .04, .08, .7),
          bar(2.0, 1.25, .09, 'stone_dark', 'stone', .03).at(h, back - .56, floor + .80)]
    p += [pip(.11, 'black').at(h + rand(-.6, .6), back - .6 + rand(-.4, .35), floor + .90) for _ in range(16)]
    p += [pip(.10, 'ember', 'ember').at(h + rand(-.42, .42), back - .6 + rand(-.27, .24), floor + .93) for _ in range(14)]
    hood = [(-1.05, -1.25, 1.75), (1.05, -1.25, 1.75), (1.05, 0, 1.75), (-1.05, 0, 1.75)], [(-1.05, -1.25, 1.95), (1.05, -1.25, 1.95), (1.05, 0, 1.95), (-1.05, 0, 1.95)], [(-.5, -.7, 3.1), (.5, -.7, 3.1), (.5, 0, 3.1), (-.5, 0, 3.1)]
    p += [loft(np.array(hood) + (h, back, floor), mix('lime_old', 'black', .62), 'plaster', (False, False)),
          mesh(np.array(hood[0]) + (h, back, floor + .02), [(3, 2, 1, 0)], 'black', 'plain')]
    # bellows, a rack of tools, the slack tub, a heap of charcoal
    p.append(bellows().turn(z=-90).at(h + 1.05, back - .55, floor + .95))
    p += [bar(.08, .05, 2.3, 'oak_dark', cut=.01).turn(y=90).at(.65, back - .03, floor + z) for z in (1.95, 1.45)]
    for i in range(7):
        a, z = .8 + .31 * i, floor + (1.95, 1.45)[i % 2]
        p.append(horseshoe(.13).at(a, back - .07, z - .12) if i % 3 == 0 else tube([(a, back - .07, z + .02), (a + rand(-.02, .02), back - .07, z - rand(.4, .6))], .016, 'iron', 'metal', 4))
        if i % 3 == 1:
            p.append(bar(.16, .08, .07, 'iron', 'metal', .01).at(a, back - .08, z - .08))
    p += [barrel(.36, .70).at(1.0, back - .55, floor), lathe([(0, .30), (.02, .28)], 'blue', 'glass', 10).at(1.0, back - .55, floor + .62)]
    p += [wheel(.42, 6).turn(x=-12).at(2.45, back - .28, floor + .42), bar(.6, .5, .75, 'oak', 'bark', .1).at(2.5, y0 + 1.0, floor)]
    # the beam over the opening on its braces, the roof that reaches out over the anvil
    p.append(bar(.30, .30, w + .9, 'oak', cut=.04, parts=6).turn(y=90).at(-x - .45, y0 + .2, top + .12))
    p += [bar(.18, .18, 1.55, 'oak', cut=.03).turn(x=44).at(k * (x - .28), y0 + .05, top - .95) for k in (-1, 1)]
    p += [bar(.18, .18, 1.35, 'oak', cut=.03).turn(y=-k * 46).at(k * (x - .35), y0 + .2, top - .85) for k in (-1, 1)]
    p += [bar(.16, .18, 1.6, 'oak', cut=0).turn(x=-90).at(-x + .3 + (w - .6) * k / 6, y0 - 1.0, top + .02) for k in range(7)]
    p.append(bar(.18, .18, w + .9, 'oak', cut=.03, parts=5).turn(y=90).at(-x - .45, y0 - 1.05, top + .1))
    e = .45
    p += [hip(-x - e, x + e, y0 - 1.25, y1 + e, top + .08, top + roof, ridge=.5, rows=8, width=.58, colour=aged('shingle_dark', 'shingle_grey', .34)),
          walls(h - .62, h + .62, .1, 1.25, top - .2, top + roof + 1.0, 'stone_warm', 'cobble', .10, .10, 1.0, (0, .35, .7, 1)),
          bar(1.34, 1.25, .14, 'stone_dark', 'stone', .03).at(h, .68, top + roof + .98), bar(.8, .7, .02, 'black', 'plain', 0).at(h, .68, top + roof + 1.12)]
    p.append(window(.74, .80, 'oak_dark', rich=False).turn(z=90).at(x - .04, 1.5, floor + 1.35))
    p.append(window(.74, .80, 'oak_dark', rich=False).turn(z=180).at(1.2, y1 - .04, floor + 1.35))
    p += [woodpile(2.4, 4, .12).turn(z=180).at(-1.4, y1 + .04), wheel(.55, 8).turn(x=12, z=180).at(2.6, y1 + .16, .52)]
    # a horseshoe on the sign
    s = both(outline([(-.5, -.36), (.5, -.36), (.62, 0), (.5, .36), (-.5, .36), (-.62, 0)], .035, 'oak_dark', 'planks') + horseshoe(.24).size(1, 1.6, 1).at(0, -.04, .02))
    p += [s.size(.72).at(2.35, y0 - 1.12, top - .30), *(tube([(2.35 + a, y0 - 1.1, top - .1), (1.5 + a, y0 - 1.1, top + .05)], .014, 'iron', 'metal', 4) for a in (-.3, .3))]
    return total(p).bend(crooked(.035, 2.6))


def store():
    """Its gable to the square, a wide shop window under a woven awning, goods on the counter and hanging from the beam."""
    seed(18)
    w, d, wall, roof = 7.0, 5.5, 2.65, 3.6
    x, y0, y1 = w / 2, -d / 2, d / 2
    floor = .22; top = floor + wall
    a, b, sill, head = -2.75, 1.05, floor + .92, floor + 2.15              # the opening
    p = [walls(-x - .04, x + .04, y0 - .04, y1 + .04, 0, floor, 'stone', 'cobble', .05, .12, 1.8, (0, .45, 1))]
    p += [limed(-x, x, y0 + 1.4, y1, floor - .1, top, floor + .36, 'blue', step=1.1)]
    face = lambda x0, x1, z0, z1: limed(x0, x1, y0, y0 + 1.5, z0, z1, floor + .36, 'blue', batter=0, cut=.05, step=.9) if z0 < floor else walls(x0, x1, y0, y0 + 1.5, z0, z1, 'lime', 'plaster', 0, .05, .9)
    p += [face(-x, a, floor - .05, top), face(b, x, floor - .05, top), face(a - .1, b + .1, floor - .05, sill), face(a - .1, b + .1, head, top)]
    p.append(mesh([(a, y0 + .02, sill + .01), (b, y0 + .02, sill + .01), (b, y0 + 1.42, sill + .01), (a, y0 + 1.42, sill + .01)], [(0, 1, 2, 3)], shade('oak'), 'planks'))
    p.append(mesh([(a - .1, y0 + 1.38, sill), (b + .1, y0 + 1.38, sill), (b + .1, y0 + 1.38, head), (a - .1, y0 + 1.38, head)], [(0, 1, 2, 3)], mix('oak_dark', 'black', .35), 'planks'))
    p.append(mesh([(a, y0 + 1.4, head - .01), (b, y0 + 1.4, head - .01), (b, y0, head - .01), (a, y0, head - .01)], [(0, 1, 2, 3)], shade('oak_dark'), 'planks'))
    # its frame and the counter's carved edge
    for k in (a - .09, b + .09):
        p.append(hewn([(0, .20), (.3, .20), (.36, .14), (head - sill - .3, .14), (head - sill - .24, .20), (head - sill, .20)]).at(k, y0 - .04, sill))
    p += [bar(.10, .46, b - a + .6, 'oak', cut=.02, parts=4).turn(y=90).at(a - .3, y0 - .1, sill), bar(.22, .14, b - a + .7, 'oak', cut=.03, parts=4).turn(y=90).at(a - .35, y0 - .05, head + .1)]
    p += [chips(b - a + .5, .13, .2).at(a - .25, y0 - .125, head + .1), sawn(b - a + .4, lambda v: -.16 - .09 * abs(np.sin(v * np.pi / .6)), 0, 21, .04, 'oak').at(a - .2, y0 - .27, sill - .04)]
    # shelves of jars and cloth at the back, goods on the counter
    for k in (0, 1):
        z = sill + .42 + .40 * k
        p.append(bar(.05, .26, b - a, 'oak', cut=0).turn(y=90).at(a, y0 + 1.24, z))
        p += [jar(rand(.075, .11), ('clay', 'lime_old', 'blue', 'green', 'red')[dice.integers(5)]).at(a + .3 + .62 * i + .1 * k, y0 + 1.22, z + .025) for i in range(6 - k)]
    for i, c in enumerate(('red', 'blue', 'cream', 'green')):
        p.append(lathe([(0, .075), (.62, .075)], c, 'cloth', 8).turn(x=-90).at(a + .30 + .17 * i, y0 + .25, sill + .09 + .0 * i))
    p += [basket(('red', 'straw', 'green')[i]).at(-.95 + .52 * i, y0 + .22, sill) for i in range(3)]
    p += [jar(.13, 'clay').at(.72, y0 + .2, sill)]
    p += [string_of(c, rand(.35, .5)).at(k, y0 - .16, head - .02) for k, c in ((-2.45, 'cream'), (-1.3, 'red'), (-.1, 'cream'), (.75, 'red'))]
    # awning of red weave on two arms
    p.append(awning(b - a + .9, 1.15).at((a + b) / 2, y0 - .08, head + .42))
    p += [tube([(k, y0 - .05, head - .25), (k, y0 - 1.08, head + .12)], .025, 'oak', 'wood', 4) for k in (a - .2, b + .2)]
    # the door beside it, windows behind
    p += [door(.98, 1.95, 'green').at(2.3, y0 + .02, floor), bar(1.5, .5, .2, 'stone', 'stone', .04).at(2.3, y0 - .2, -.02)]
    p += [window(.74, .88, 'blue', rich=False).turn(z=90 * k).at(k * (x - .02), y, floor + 1.4) for k in (-1, 1) for y in (-.6, 1.5)]
    p.append(window(.74, .88, 'blue', rich=False).turn(z=180).at(0, y1 - .02, floor + 1.4))
    p += [bench(1.5).at(-1.6, y1 + .32), ladder(2.7).turn(z=180).at(2.1, y1), sack().at(.9, y1 + .3), barrel(.3, .75).at(.25, y1 + .32)]
    # the gable to the front, of planks, with the name
    g, e = y0 - .35, .5
    p += [gable(-x - e, x + e, g - .35, y1 + .4, top - .12, top + roof, rows=9, width=.52, flare=.12, boards=(True, True))]
    for y, s in ((g + .12, 1), (y1 + .02, -1)):
        t = np.array([.05, .3, .6, .99])                                   # under the bow of the roof
        q = [(k * (x + e) * (1 - u), y, top - .16 + (roof + .12) * (u - .19 * (1 - u) ** 2.2 * u)) for u in t for k in (-1, 1)]
        p.append(mesh(q, [(i, i + 1, i + 3, i + 2)[::s] for i in (0, 2, 4)], shade('oak'), 'planks'))
    p.append(bar(.26, .26, w + .6, 'oak', cut=.04, parts=5).turn(y=90).at(-x - .3, g + .12, top - .02))
    p += [bar(.16, .16, .62, 'oak', cut=.02).turn(x=40).at(k * (x - .15), y0 + .02, top - .52) for k in (-1, 1)]
    p += [chips(w - .4, .16, .26).at(-x + .2, g - .015, top - .02), rosette(.36, 8, 'oak', .07).at(0, g + .08, top + 1.9), finial(.7).at(0, g - .25, top + roof)]
    word, long = lettering('PRĂVĂLIE', .40, 'cream')
    p += [bar(long + .5, .07, .66, 'blue', 'planks', .03).at(0, g + .03, top + .52), word.at(-long / 2 + .03, g - .03, top + .60)]
    p += [chimney(-1.7, 1.6, top + roof * .3, 2.3), barrel(.30, .78).at(x - .35, y0 - .3), sack().at(-x + .25, y0 - .34), sack(.8).at(-x + .8, y0 - .38)]
    return total(p).bend(crooked(.035, 2.6))


HOUSES = dict(v_house_a=lambda: house(shingle=aged('shingle_grey', 'stone', .30, .05)),
              v_house_b=lambda: house(w=7.0, d=5.8, roof=3.6, wall=2.35, trim='green', lime=mix('lime', 'blue', .22), door_x=-1.75, eyes=(.1, 2.1), number=12, shingle=aged('oak', 'shingle', .12, .07)),
              v_inn=inn, v_smithy=smithy, v_store=store)

if __name__ == '__main__':
    make(HOUSES)

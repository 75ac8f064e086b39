"""What country people built in the Nine Marches, and what grows beside their roads: blender -b --python mioritic.py [-- name ...]

Older and wilder than the village of the Valley: logs instead of lime, roofs taller than the houses under them, red thread where
somebody asked for luck."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.stone import *
from land.things import *
from land.plant import *
from land.fort import coarse, pane, roof
from land import far
import marches
import plants
import shore

SILVER = aged('shingle_grey', 'stone', .22)                                # roofs that nobody mends any more than he must
BROWN = aged('shingle', 'shingle_grey', .20, .05)


def logs(long, z0, z1, n, colour='oak', ends=.28):
    """A wall of logs along x from 0, looking to -y; ends: how far they stand out at its corners."""
    h = (z1 - z0) / n
    z = np.concatenate([[z0 + h * k, z0 + h * (k + .22), z0 + h * (k + .78)] for k in range(n)] + [[z1]])
    y = np.concatenate([[.05, -.05, -.05]] * n + [[.05]])
    P = np.concatenate([np.c_[np.full(len(z), x), y, z] for x in (0, long)])
    m, faces, wear = len(z), [], []
    for i in range(m - 1):
        faces.append((i, i + m, i + m + 1, i + 1))
        wear.append((.62, 1.0, 1.12)[i % 3] * (1 + .10 * np.sin(i // 3 * 5.1)))
    p = mesh(P, faces, colour, 'wood', 25, wear=wear)
    p.uv = p.uv[:, ::-1]                                                   # the grain lies along them
    if ends:
        p += total([bar(h * .84, h * .80, ends, mix(colour, 'oak_fresh', .25), 'wood', 0).turn(y=90).at(x, h * .35, z0 + h * (k + .5)) for k in range(0, n, 2) for x in (-ends, long)])
    return p


def cabin(x0, x1, y0, y1, z0, z1, n, colour='oak'):
    """Four walls of logs."""
    w, d = x1 - x0, y1 - y0
    return total([logs(w, z0, z1, n, colour).at(x0, y0), logs(d, z0, z1, n, colour).turn(z=90).at(x1, y0), logs(w, z0, z1, n, colour, 0).turn(z=180).at(x1, y1), logs(d, z0, z1, n, colour).turn(z=-90).at(x0, y1)])


def shutters(w=.62, h=.78, colour='green'):
    """A small window with open shutters, cheaper than the Valley's."""
    p = [pane(w, h, frame='cream', sill=False)]
    p += [bar(w * .55, .05, h + .1, colour, 'planks', 0, ends=False).at(s * (w * .5 + .18 + w * .28), -.05, -.05) for s in (-1, 1)]
    return total(p + [bar(w + .5, .16, .08, 'oak', 'wood', 0).at(0, -.07, -.14)])


def post(high, w=.20):
    """A porch post with one great diamond; a quarter of what the Valley's carver takes for his."""
    return hewn([(0, w * 1.1), (high * .30, w * 1.1), (high * .37, w * .6), (high * .56, w * 1.1), (high * .75, w * .6), (high, w * 1.3)], cut=0)


def spike(high=.6):
    """The point on a ridge's end."""
    return lathe([(-.1, .06), (high * .3, .04), (high * .45, .10), (high * .6, .04), (high, .005)], 'oak', sides=4, smooth=20, caps=(False, False))


def leaf_door(w=.95, h=1.85, colour='oak_dark'):
    """A plank door in thick posts, a sun on its lintel."""
    p = [mesh([(-w / 2, -.02, 0), (w / 2, -.02, 0), (w / 2, -.02, h), (-w / 2, -.02, h)], [(0, 1, 2, 3)], colour, 'planks')]
    p += [bar(.17, .15, h + .02, 'oak', cut=0, ends=False).at(s * (w / 2 + .08), -.06) for s in (-1, 1)]
    p += [bar(.24, .18, w + .55, 'oak', cut=0).turn(y=90).at(-w / 2 - .275, -.07, h + .12), rosette(.11, 6, 'oak_fresh', .03, False).at(0, -.165, h + .12)]
    return total(p)


def casa():
    """A house of logs under a roof twice as tall as its walls; a porch looks to the sun, a rug airs on its rail."""
    seed(1301)
    x, y0, y1, floor, wall = 4.1, -3.1, 3.1, .50, 2.35
    front, top = y0 + 1.35, floor + wall
    p = [walls(-x - .05, x + .05, y0, y1 + .05, -.3, floor, 'stone', 'cobble', .04, .10, 2.8, (0, .5, 1)), cabin(-x + .1, x - .1, front, y1, floor, top, 6)]
    p.append(mesh([(-x, y0, floor + .01), (x, y0, floor + .01), (x, front, floor + .01), (-x, front, floor + .01)], [(0, 1, 2, 3)], 'oak_grey', 'planks'))
    p += [leaf_door().at(-.6, front - .05, floor), shutters().at(-2.6, front - .05, floor + .95), shutters().at(1.6, front - .05, floor + .95), shutters(colour='green').turn(z=90).at(x - .05, 1.2, floor + .95), shutters().turn(z=-90).at(-x + .05, .9, floor + .95)]
    at = [-x + .15, -2.15, -.6 - .62, -.6 + .62, 2.05, x - .15]
    p += [post(wall, .20).at(a, y0 + .14, floor) for a in at]
    for a, b in zip(at, at[1:]):
        p.append(sawn(b - a - .1, lambda v, s=b - a - .1: -.12 - .20 * abs(2 * v / s - 1) ** 2.2, .02, 4, .06, 'oak', edges='low').at(a + .05, y0 + .10, top - .02))
        if a != at[2]:                                                     # boards close it up to a man's belt
            p += [bar(.60, .05, b - a, 'oak', 'planks', 0).turn(y=90).at(a, y0 + .16, floor + .36), bar(.07, .12, b - a, 'oak_fresh', cut=0).turn(y=90).at(a, y0 + .14, floor + .70)]
    p += [rug(.95, drop=.5).at(2.4, y0 + .14, floor + .74), bar(1.5, .45, .26, 'stone', 'stone', .04).at(-.6, y0 - .12, -.05)]
    p += [bar(.20, .20, 2 * x + .6, 'oak', cut=0).turn(y=90).at(-x - .3, y0 + .14, top + .09)]
    e = .75
    p += [hip(-x - e, x + e, y0 - e + .2, y1 + e, top + .05, top + 5.0, ridge=.34, rows=6, width=1.12, flare=.34, crest=.28, open_below=False, colour=SILVER), soffit((-x - e, x + e, y0 - e + .2, y1 + e), (-x + .3, x - .3, front + .2, y1 - .2), top + .03, step=3)]
    p += [spike(.9).at(s * (x + e) * .34, .1, top + 4.95) for s in (-1, 1)]
    # two eyes in the roof let the smoke out: there is no chimney
    for a in (-1.3, 1.3):
        p += [gable(a - .55, a + .55, -2.55, -2.2, top + 1.45, top + 2.05, rows=1, width=.6, back=1.0, boards=(False, False), colour=SILVER), mesh([(a - .42, -2.42, top + 1.42), (a + .42, -2.42, top + 1.42), (a, -2.42, top + 1.95)], [(0, 1, 2)], 'black', 'plain')]
    return total(p).bend(crooked(.05, 3.0))


def casa_alba():
    """A white tower house, as those built who feared raiders: no window below, arches to the evening above, a flat shingle roof."""
    seed(1302)
    x, y0, y1, low, high = 3.5, -3.3, 3.3, 3.3, 6.2
    p = [walls(-x - .1, x + .1, y0 - .1, y1 + .1, -.3, 1.0, 'stone_warm', 'cobble', .05, .15, 2.6, (0, .5, 1))]
    wall = walls(-x, x, y0, y1, .9, low, 'lime', 'plaster', .05, .12, 2.4, (0, .25, .252, 1))
    wall.tint(lambda co, no: np.where(co[:, 2:] < 1.502, mix('blue', 'lime', .12) / mix('lime', 'lime', 0), 1))
    p += [wall, leaf_door(1.05, 2.0, 'oak').at(1.5, y0 - .1, .05), bar(1.7, .5, .2, 'stone', 'stone', .04).at(1.5, y0 - .25, -.08)]
    # above: rooms behind, the open hall in front under four arches
    mid = y0 + 1.9
    p.append(walls(-x, x, mid, y1, low - .1, high, 'lime', 'plaster', .02, .10, 2.4))
    p.append(mesh([(-x, y0, low), (x, y0, low), (x, mid, low), (-x, mid, low)], [(0, 1, 2, 3)], 'oak_grey', 'planks'))
    n, s = 4, 2 * x / 4
    bow = lambda v: low + 1.75 + .62 * np.sqrt(max(0, 1 - ((v % s - s / 2) / (s / 2 - .17)) ** 2)) if abs(v % s - s / 2) < s / 2 - .17 else low + .85
    cuts = np.concatenate([k * s + s / 2 + (s / 2 - .17) * np.array([-1.0001, -.999, -.8, -.4, 0, .4, .8, .999, 1.0001]) for k in range(n)])
    cuts = np.r_[0, cuts, 2 * x]
    p.append(sawn(2 * x, bow, high, thick=.28, colour='lime', mat='plaster', at=cuts, edges='low', back=True, worn=.9).at(-x, y0))
    p.append(bar(.95, .26, 2 * x, 'lime', 'plaster', 0).turn(y=90).at(-x, y0 + .13, low + .42))
    for k in (-1, 1):                                                      # the hall's sides
        p += [bar(.30, .30, high - low, 'lime', 'plaster', 0, ends=False).at(k * (x - .15), y, low) for y in (y0 + .15, mid)]
        p += [bar(.26, mid - y0 - .1, .92, 'lime', 'plaster', 0).at(k * (x - .13), (y0 + mid) / 2, low), bar(.28, mid - y0, .5, 'lime', 'plaster', 0).at(k * (x - .15), (y0 + mid) / 2, high - .42)]
    p += [rug(.9, drop=.55).at(-2.3, y0 + .13, low + .92), rug(.8, drop=.5).at(1.3, y0 + .13, low + .92)]
    p += [leaf_door(.9, 1.8).at(.2, mid - .02, low + .02), pane(.6, .9, frame='cream').at(-1.9, mid, low + .9), pane(.6, .9, frame='cream').at(2.1, mid, low + .9)]
    p += [pane(.55, .85, frame='cream').turn(z=90 * k).at(k * (x + .01), y, low + 1.0) for k in (-1, 1) for y in (0, 1.9)] + [pane(.55, .85, frame='cream').turn(z=180).at(a, y1 + .01, low + 1.0) for a in (-1.6, 1.6)]
    p += [pane(.16, .62, frame='stone', sill=False).at(a, y0 + .01, 1.75) for a in (-2.4, -.7)] + [pane(.16, .62, frame='stone', sill=False).turn(z=90 * k).at(k * x, y, 1.75) for k in (-1, 1) for y in (-1.4, 1.4)]
    p += [bar(.2, .26, 2 * x + .4, 'oak', cut=0).turn(y=90).at(-x - .2, y0 + .1, high + .06)]
    e = .8
    p += [hip(-x - e, x + e, y0 - e, y1 + e, high + .08, high + 2.9, ridge=.25, rows=5, width=1.05, flare=.3, crest=.20, open_below=False, colour=BROWN), soffit((-x - e, x + e, y0 - e, y1 + e), (-x + .3, x - .3, y0 + .3, y1 - .3), high + .06, step=3)]
    p += [bar(.7, .7, 1.7, 'lime', 'plaster', .04).at(1.6, 1.3, high + 1.5), hip(1.6 - .5, 2.1, .8, 1.8, high + 3.2, high + 3.75, ridge=.1, rows=1, width=.4, crest=0, open_below=False, colour=BROWN)]
    return total(p).bend(crooked(.04, 3.0))


def biserica():
    """A church of wood: a long roof of two steps and a spire as sharp as a needle, four little ones at its foot."""
    seed(1303)
    x, y0, y1, floor, wall = 2.75, -5.6, 3.4, .45, 2.9
    top = floor + wall
    p = [walls(-x - .15, x + .15, y0 - .1, y1 + .1, -.3, floor, 'stone', 'cobble', .03, .10, 3, (0, .5, 1)), logs(2 * x, floor, top, 6).at(-x, y0 + 1.5)]
    p += [logs(y1 - y0 - 1.5, floor, top, 6, ends=0).turn(z=90).at(x, y0 + 1.5), logs(y1 - y0 - 1.5, floor, top, 6, ends=0).turn(z=-90).at(-x, y1)]
    apse = [(x, y1), (x * .78, y1 + 1.9), (-x * .78, y1 + 1.9), (-x, y1)]
    for a, b in zip(apse, apse[1:]):
        way = np.subtract(b, a); long = np.hypot(*way)
        p.append(logs(long, floor, top, 6, ends=0).turn(z=np.degrees(np.arctan2(way[1], way[0]))).at(*a))
    foot = [(x + .12, y1), (x * .82, y1 + 2.05), (-x * .82, y1 + 2.05), (-x - .12, y1)]
    p.append(coarse(loft([[(*q, z) for q in foot] for z in (-.3, floor)], 'stone', 'cobble', (False, True), closed=False), 1))
    # the porch: posts, low boards between them, a door
    p.append(mesh([(-x, y0, floor + .01), (x, y0, floor + .01), (x, y0 + 1.6, floor + .01), (-x, y0 + 1.6, floor + .01)], [(0, 1, 2, 3)], 'oak_grey', 'planks'))
    at = (-x + .12, -.75, .75, x - .12)
    p += [post(wall, .21).at(a, y0 + .12, floor) for a in at]
    for a, b in zip(at, at[1:]):
        p.append(sawn(b - a - .1, lambda v, s=b - a - .1: -.12 - .34 * abs(2 * v / s - 1) ** 2.2, .02, 4, .06, 'oak', edges='low').at(a + .05, y0 + .08, top - .02))
        if a != at[1]:
            p += [bar(.62, .05, b - a, 'oak', 'planks', 0).turn(y=90).at(a, y0 + .14, floor + .37), bar(.07, .12, b - a, 'oak_fresh', cut=0).turn(y=90).at(a, y0 + .12, floor + .72)]
    p += [leaf_door(1.0, 1.9).at(0, y0 + 1.45, floor), bar(1.5, .4, .24, 'stone', 'stone', .04).at(0, y0 - .1, -.05)]
    p += [pane(.42, .80, frame='oak', arch_=True, sill=False).turn(z=90 * s).at(s * (x + .05), y, floor + 1.3) for s in (-1, 1) for y in (-2.2, .2, 2.4)]
    belt = [(x + .10, y0 + 1.5), (x + .10, y1), (x * .78 + .06, y1 + 2.0), (-x * .78 - .06, y1 + 2.0), (-x - .10, y1), (-x - .10, y0 + 1.5)]
    p.append(tube([(*q, floor + 1.06) for q in belt], .085, 'oak_fresh', 'wood', 4, 30))          # a rope cut round the whole church
    # the roof: a wide lower skirt, a steep upper part
    e = .85
    p += [long_roof(x + e, y0 - e + .3, y1 + 2.0 + e, top, 4.9), soffit((-x - e, x + e, y0 - e + .3, y1 + 2 + e), (-x + .2, x - .2, y0 + .3, y1 + .4), top, step=6)]
    # the tower over the entrance
    t = (0, y0 + 2.6)
    a = 1.15
    p += [bar(2 * a, 2 * a, 4.9, 'oak', 'planks', 0, ends=False).at(*t, top + 2.9), bar(2 * a + .7, 2 * a + .7, .16, 'oak', 'planks', 0).at(*t, top + 7.6)]
    z = top + 7.7
    p += [bar(.17, .17, 1.3, 'oak', 'plain', 0, ends=False).at(t[0] + i * a, t[1] + j * a, z) for i in (-1, 0, 1) for j in (-1, 0, 1) if i or j]
    p += [bar(.42, .05, 2 * a + .2, 'oak', 'planks', 0).turn(y=90).at(-a - .1, -a - .1, z + .22).turn(z=90 * k).at(*t) for k in range(4)]
    p += [sawn(2 * a, lambda v: -.10 - .18 * abs(2 * (v % a) / a - 1) ** 2, .05, 4, .05, 'oak', edges='low').at(-a, -a - .04, z + 1.3).turn(z=90 * k).at(*t) for k in range(4)]
    p.append(lathe([(z - .05, .5), (z + .1, .42), (z + .62, .30), (z + .80, .05)], 'iron', 'metal', 5, 60).at(*t, .35))       # the bell
    spire = [(z + 1.25, a * 1.72), (z + 1.75, a * 1.12), (z + 3.2, a * .74), (z + 10.0, .05)]
    p.append(roof(spire, SILVER, 8, a * 1.2, grain=1.1, tails=.75, edge=.07).at(*t))
    for i in (-1, 1):
        for j in (-1, 1):
            p.append(lathe([(z + 1.5, .36), (z + 1.9, .20), (z + 3.4, .02)], 'shingle_grey', 'shingle', 4, 70, caps=(False, False)).at(t[0] + i * a * 1.12, t[1] + j * a * 1.12))
    p += [tube([(*t, z + 9.7), (*t, z + 11.4)], [.05, .03], 'iron', 'metal', 4), bar(.06, .06, .62, 'iron', 'metal', 0).turn(y=90).at(t[0] - .31, t[1], z + 10.9)]
    return total(p)


def long_roof(x, y0, y1, z, tall):
    """A roof that runs along y, hipped at its ends, its foot swung out."""
    return hip(y0, y1, -x, x, z + .02, z + tall, ridge=.52, rows=5, width=1.3, flare=.44, crest=.28, open_below=False, colour=SILVER).turn(z=90)


def poarta():
    """A gate for hay carts, as every yard of that land has one: carved pillars, each a little house of its own, a beam with the
    rope of life, a roof over all. One passes between the pillars."""
    seed(1304)
    z, body, deco = 4.0, [], []
    for s in (-1, 1):
        body += [hewn([(0, .42), (.55, .41), (.62, .34), (z - .75, .34), (z - .66, .42), (z, .42)], 'oak', cut=.10).at(s * 3.2, y) for y in (-.31, .31)]
        body += [bar(.30, .56, z, 'oak_dark', 'planks', 0, ends=False).at(s * 3.2), bar(.34, .80, z - .5, 'oak', 'planks', 0).at(s * 3.47)]
        deco += [rope(2.3, .21, .40, 'oak_fresh', .05).at(s * 3.2, -.49, .75), rosette(.17, 6, 'oak_fresh', .05, False).at(s * 3.2, -.525, z - .34)]
        for i in (-1, 1):                                                  # a brace, cut like a horse's head
            k = outline([(0, 0), (0, -1.12), (.16, -1.05), (.22, -.62), (.42, -.34), (.80, -.22), (.95, 0)], .16, 'oak', back=True)
            body.append((k if s < 0 else k.size(-1, 1, 1)).at(s * 3.02, i * .31 - .08, z))
    body += [bar(.42, .34, 7.3, 'oak', cut=.05, parts=4).turn(y=90).at(-3.65, y, z + .20) for y in (-.30, .30)]
    body.append(bar(.62, .10, 6.6, 'oak_grey', 'planks', 0, parts=3).turn(y=90).at(-3.3, 0, z + .72))
    deco += [chips(6.6, .26, .66, 'oak_fresh', .06).at(-3.3, -.475, z + .20), *(rosette(.25, k, 'oak_fresh', .06, False).at(a, -.055, z + .70) for a, k in ((-2.2, 6), (0, 8), (2.2, 6)))]
    body += [tube([(a, -.50, z + .02), (a + .05, -.52, z - .25), (a - .02, -.50, z - .5)], [.03, .035, .01], 'red', 'plain', 3) for a in (-.25, 0, .25)]
    body += [gable(-1.1, 1.1, -3.72, 3.72, z + .95, z + 1.82, rows=3, width=.80, flare=.25, boards=(True, True), colour=BROWN).turn(z=90), *(spike(.4).at(k, 0, z + 1.80) for k in (-3.3, 0, 3.3))]
    return total(body + [both(total(deco))]).bend(crooked(.03, 3.0))


def cumpana():
    """A well sweep: the beam that lifts the bucket is seen over the whole plain."""
    seed(1305)
    p = [cabin(-2.05, -.55, -.75, .75, -.2, .92, 4, 'oak_grey')]
    p.append(mesh([(-2.0, -.7, .45), (-.6, -.7, .45), (-.6, .7, .45), (-2.0, .7, .45)], [(0, 1, 2, 3)], mix('blue', 'black', .75), 'glass'))
    # a trough hollowed from a trunk, the forked post behind it
    out = [(-.34, 0), (-.30, -.26), (0, -.36), (.30, -.26), (.34, 0), (.22, 0), (.16, -.16), (0, -.2), (-.16, -.16), (-.22, 0)]
    p.append(loft([[(a, y, z * 1.15 + .66) for y, z in out] for a in (-.42, 1.25)], 'oak_grey', 'bark', smooth=30).at(0, -.38))
    p += [bar(.5, .16, .3, 'oak', cut=0).at(a, -.38, -.02) for a in (-.15, 1.0)]
    tall = 4.3
    p.append(coarse(tube([(1.75, .12, -.3), (1.72, .1, 1.3), (1.75, .1, tall - .9)], [.22, .17, .15], 'oak_grey', 'bark', 7), 1))
    p += [tube([(1.75, .1, tall - 1.0), (1.75, .1 + s * .22, tall - .4), (1.75, .1 + s * .30, tall + .15)], [.13, .11, .08], 'oak_grey', 'bark', 5) for s in (-1, 1)]
    p.append(bar(.08, .08, .7, 'iron', 'metal', 0).turn(x=-90).at(1.75, -.25, tall - .12))
    a, b = np.array([-1.3, 0, tall + 2.35]), np.array([4.2, .12, tall - 1.72])
    way = (b - a) / np.linalg.norm(b - a)
    p.append(tube([a, a + way * 3, b], [.05, .10, .14], 'oak', 'bark', 6))
    p.append(chunk((.36, .30, .34), 9, .04, 'stone', 8, flat=.82).at(*(b - way * .35 - (0, 0, .38))))
    p += [tube([b - way * .35 + (0, s * .2, .12), b - way * .35 + (0, s * .28, -.3)], .03, 'straw', 'plain', 4) for s in (-1, 1)]
    p.append(tube([a + (.05, 0, 0), (-1.3, 0, 1.55)], .025, 'oak_grey', 'plain', 4))
    bucket = [lathe([(0, .15), (.30, .20)], 'oak', 'planks', 8, caps=(True, False)), lathe([(.22, .17), (.221, .001)], mix('blue', 'black', .6), 'glass', 8, caps=(False, False)), lathe([(.08, .172), (.12, .178)], 'iron', 'metal', 8, caps=(False, False)), tube(curve((-.19, 0, .28), (0, 0, .52), (.19, 0, .28), n=2), .014, 'iron', 'metal', 4)]
    p += [total(bucket).at(-1.3, 0, 1.05)]
    return total(p)


def troita():
    """Three crosses under one bent roof, a lamp before them; whoever passes leaves a thread."""
    seed(1306)
    z, p = 2.95, []
    p.append(bar(2.3, 1.0, .26, 'stone', 'stone', .05).at(0, 0, -.10))
    for s in (-1, 1):
        p += [diamonds(z - .1, .17, 3).at(s * .92, 0, .12)]
    p += [bar(.85, .07, 1.84, 'oak', 'planks', 0).turn(y=90).at(-.92, 0, .60), bar(.10, .20, 2.0, 'oak_fresh', cut=0).turn(y=90).at(-1.0, 0, 1.07), rug(1.0, drop=.55).at(-.5, 0, 1.10)]
    deco = []
    for x, h, w in ((0, 2.72, .16), (-.50, 2.2, .12), (.50, 2.2, .12)):
        p += [bar(w, w * .8, h - 1.0, cut=0).at(x, 0, 1.0), bar(w, w * .75, w * 4.8, cut=0).turn(y=90).at(x - w * 2.4, 0, h - w * 2.2)]
        deco.append(rosette(w * .95, 8, 'cream' if x == 0 else 'oak_fresh', .03, False).at(x, -w * .44, h - w * 2.2))
        deco += [rosette(w * .42, 6, 'red', .02, False).at(x + s * w * 1.9, -w * .42, h - w * 2.2) for s in (-1, 1)]
    p.append(both(total(deco)))
    a = np.radians(np.linspace(-68, 68, 6))                                # the roof, bent like a sky
    R = 1.45
    arc = lambda y, r: np.c_[np.sin(a) * r, np.full(6, y), np.cos(a) * r * .82 + z - .62]
    P = np.concatenate([arc(-.55, R), arc(.55, R), arc(-.55, R - .09), arc(.55, R - .09)])
    f = [(i, i + 1, i + 7, i + 6) for i in range(5)]
    m = mesh(P, facing(P, f, [P[list(g)].mean(0) - (0, 0, z - .62) for g in f]), (1, 1, 1), 'shingle', 60)
    m.col = np.repeat([SILVER(.4) for _ in range(5)], m.n, 0)
    m.uv = np.array([(q[1] + .3 * q[0], abs(np.arcsin(np.clip(q[0] / R, -1, 1))) * -R) for q in m.co]) / 1.6
    under = [(i + 12, i + 13, i + 19, i + 18) for i in range(5)]
    edge = [(i, i + 1, i + 13, i + 12) for i in range(5)] + [(i + 6, i + 7, i + 19, i + 18) for i in range(5)] + [(0, 6, 18, 12), (5, 11, 23, 17)]
    p += [m, mesh(P, facing(P, under, [(0, 0, z - .62) - P[list(g)].mean(0) for g in under]), 'oak_dark', 'planks'), mesh(P, facing(P, edge, [(0, -1, 0)] * 5 + [(0, 1, 0)] * 5 + [(0, 0, -1)] * 2), 'oak_fresh', 'wood', 0)]
    p += [bar(.14, .14, 2.3, 'oak', cut=0).turn(y=90).at(-1.15, 0, z - .02), finial(.42).at(0, 0, z + .52)]
    p += [lathe([(0, .07), (.05, .085), (.07, .05)], 'iron', 'metal', 6).at(0, -.33, 1.62), lathe([(.06, .06), (.18, .055), (.22, .01)], mix('red', 'candle', .35), 'night_lamp', 6).at(0, -.33, 1.62), tube([(0, -.33, 1.86), (0, -.33, 2.9)], .01, 'iron', 'metal', 3)]
    for k in range(7):                                                     # threads
        a_ = -.85 + .28 * k + rand(-.05, .05)
        p.append(tube([(a_, -.12, 1.12), (a_ + rand(-.03, .03), -.15, 1.12 - rand(.22, .5))], [.018, .006], ('red', 'red', 'cream')[k % 3], 'plain', 3))
    return total(p).bend(crooked(.02, 1.8))


def hotarnic():
    """A boundary stone: a sun cut into it on both sides, wound with red thread by whoever crossed in peace."""
    seed(1307)
    ring = lambda z, w, d, c, lean=0: np.c_[section(w, d, c) + (lean, 0), np.full(8, z)]
    p = [loft([ring(-.3, .92, .62, .12), ring(.35, .84, .56, .13), ring(1.05, .76, .50, .12, .02), ring(1.62, .68, .44, .14, .03), ring(1.92, .42, .28, .10, .04)], mix('stone', 'stone_dark', .15), 'stone', (False, True), smooth=30, wear=[1, 1.18] * 4)]
    deco = rosette(.235, 8, mix('stone', 'cream', .25), .05).at(.02, -.235, 1.28)
    deco += rosette(.08, 6, mix('stone', 'cream', .15), .03, False).at(-.19, -.262, .82) + rosette(.08, 6, mix('stone', 'cream', .15), .03, False).at(.21, -.262, .82)
    p.append(both(deco))
    for k, z in enumerate((.50, .555, .61, .665)):
        q = section(.86 - .02 * k, .58 - .015 * k, .13)
        q = np.r_[q, q[:1]]
        p.append(tube(np.c_[q, z + .03 * np.sin(np.arange(9) * 1.3 + k)], .020, 'red', 'cloth', 3, caps=(False, False)))
    p += [tube([(.20 + .05 * k, -.29, .58), (.21 + .055 * k, -.31, .40), (.19 + .07 * k, -.30, .24 + .04 * k)], [.018, .022, .008], 'red', 'cloth', 3) for k in range(3)]
    p += [chunk((.26, .20, .17), 8, .03, 'stone', 8, flat=.84, moss=.6).at(x, y, .02) for x, y in ((-.42, -.28), (.45, .18))]
    moss = np.clip(p[0].no[:, 2:] + .25 * np.sin(p[0].co[:, :1] * 9), 0, .7)
    p[0].col = p[0].col * (1 - moss) + C['moss'] * moss
    return total(p)


def capita():
    """Hay on a pole, dried by the wind, with forked sticks that hold its cap down."""
    seed(1308)
    a = lathe([(0, 1.02), (.3, 1.22), (.9, 1.36), (1.7, 1.30), (2.5, 1.02), (3.2, .62), (3.75, .26), (3.95, .07)], 'straw', 'straw', 13, 70, caps=(False, False)).bend(crooked(.16, 1.2, .1))
    a.tint(lambda co, no: (1 + .12 * np.sin(co[:, 2:] * 8 + co[:, :1] * 3)) * np.interp(co[:, 2:], [0, 1, 4], [.85, 1, 1.05]))
    p = [a, tube([(0, 0, 3.6), (.08, .02, 5.0)], [.055, .035], 'oak_grey', 'bark', 5)]
    for k in range(5):
        w = 2 * np.pi * k / 5 + .3
        out = np.array([np.cos(w), np.sin(w), 0])
        p.append(tube([out * .10 + (0, 0, 4.25), out * .72 + (0, 0, 3.2), out * 1.25 + (0, 0, 2.05)], [.03, .035, .03], 'oak_grey', 'bark', 4))
    p += [tube([(np.cos(w) * 1.20, np.sin(w) * 1.20, -.2), (np.cos(w) * 1.28, np.sin(w) * 1.28, .75)], [.05, .04], 'oak_grey', 'bark', 4) for w in np.linspace(0, 2 * np.pi, 7)[:-1]]
    return total(p)


def fanar():
    """A hay barn without walls: its roof slides on four tall poles and always sits on what is left of the hay."""
    seed(1309)
    a, high, sit = 2.15, 6.9, 4.3
    p = [cabin(-a, a, -a, a, -.2, 1.05, 4, 'oak_grey')]
    hay = [[(x * q, y * q, z) for x, y in ((-1, -.7), (-.7, -1), (0, -1.06), (.7, -1), (1, -.7), (1.06, 0), (1, .7), (.7, 1), (0, 1.06), (-.7, 1), (-1, .7), (-1.06, 0))] for z, q in ((.95, a * .88), (1.6, a), (2.9, a * 1.04), (3.9, a * .95), (4.5, a * .70))]
    p.append(loft(hay, 'straw', 'straw', (False, True), smooth=70).bend(crooked(.14, 1.1, .9)).tint(lambda co, no: 1 + .10 * np.sin(co[:, 2:] * 9 + co[:, :1] * 3)))
    for i in (-1, 1):
        for j in (-1, 1):
            p.append(bar(.20, .20, high, 'oak_grey', cut=0, parts=2, taper=.8).turn(x=rand(-.7, .7), y=rand(-.7, .7)).at(i * (a + .02), j * (a + .02), -.2))
            p += [bar(.05, .30, .05, 'iron', 'metal', 0).at(i * (a + .02), j * (a + .02), sit - .25)]
    e = a + .75
    p += [hip(-e, e, -e, e, sit, sit + 2.5, ridge=.02, rows=4, width=.90, flare=.25, crest=.18, open_below=False, colour=BROWN), soffit((-e, e, -e, e), (-a * .7, a * .7, -a * .7, a * .7), sit - .02, step=3), spike(.7).at(0, 0, sit + 2.45)]
    p += [ladder(3.4, .45).at(.6, -a - .02), bar(.05, .05, 2.2, 'oak_grey', cut=0, ends=False).turn(x=-12).at(-1.2, -a - .42, .0)]
    return total(p)


def stana():
    """A shepherd's fold: a hut that is all roof, before it the pen with its narrow door where the ewes are counted and milked."""
    seed(1310)
    x, y0, mid, y1, wall = 3.9, -3.2, -.1, 3.1, 1.55
    p = [cabin(-x + .1, x - .1, mid, y1, -.2, wall, 5, 'oak_grey'), leaf_door(.9, 1.42, 'oak_dark').at(-1.4, mid - .06, 0)]
    e = .7
    p += [hip(-x - e, x + e, mid - e - .3, y1 + e, wall - .15, wall + 3.9, ridge=.45, rows=5, width=1.4, flare=.25, crest=.28, open_below=False, colour=SILVER), soffit((-x - e, x + e, mid - e - .3, y1 + e), (-x + .3, x - .3, mid + .2, y1 - .2), wall - .17, step=3)]
    # the pen
    rails = []
    for a, b in (((-x, mid), (-x, y0)), ((-x, y0), (-.6, y0)), ((.6, y0), (x, y0)), ((x, y0), (x, mid))):
        a, b = np.array(a), np.array(b)
        long, way = np.hypot(*(b - a)), np.degrees(np.arctan2(*(b - a)[::-1]))
        n = max(1, round(long / 1.7))
        part = [lathe([(-.3, .075), (1.35 + rand(0, .15), .06), (1.5, .01)], 'oak_grey', 'bark', 5, caps=(False, False)).at(long * k / n) for k in range(n + 1)]
        part += [bar(.13, .06, long, mix('oak_grey', 'oak', rand(0, .5)), 'bark', 0).turn(y=90 + rand(-.5, .5)).at(0, .06 * (-1) ** k, z) for k, z in enumerate((.22, .50, .80, 1.12))]
        rails.append(total(part).turn(z=way).at(*a))
    p += rails
    p.append(bar(.95, .06, 1.2, 'oak', 'planks', 0).turn(y=90).at(-.6, y0, .66))
    # cheese hangs and dries, churns stand by the door, a trough in the pen
    p += [lathe([(0, .19), (.34, .15), (.62, .17)], 'oak', 'planks', 8).at(-.35 + .5 * k, mid - .35) for k in (0, 1)] + [lathe([(-.36, .02), (-.30, .13), (-.12, .13), (0, .03)], 'cream', 'cloth', 7, 70).at(.9 + .42 * k, mid - .55, wall - .12) for k in range(4)]
    p += [bar(.07, .07, 2.0, 'oak', cut=0).turn(y=90).at(.6, mid - .55, wall - .08), bar(.30, .5, 2.6, 'oak_grey', 'bark', 0).turn(y=90).at(.2, y0 + .9, .28)]
    for k in range(2):                                                     # two who will not go in
        p.append(ewe(black=k == 1).turn(z=(25, 160)[k]).at((-2.5, 2.3)[k], (y0 + 1.0, y0 + 1.75)[k]))
    return total(p)


def ewe(black=False):
    """A sheep, to be seen over a fence."""
    wool, skin = ('black', 'black') if black else (mix('cream', 'straw', .15), mix('black', 'clay', .2))
    body = lathe([(-.52, .05), (-.42, .23), (0, .32), (.42, .23), (.52, .05)], wool, 'straw', 7, 80, caps=(False, False)).turn(y=90).size(1, .85, .95).at(0, 0, .58)
    p = [body, lathe([(0, .10), (.18, .085), (.30, .05)], skin, 'plain', 6, 70).turn(y=115).at(.50, 0, .80)]
    p += [tube([(.50, s * .07, .86), (.46, s * .20, .82)], [.04, .01], skin, 'plain', 4) for s in (-1, 1)]
    p += [bar(.07, .07, .36, skin, 'plain', 0, ends=False).at(a, s * .13) for a in (-.30, .30) for s in (-1, 1)]
    return total(p)


def stejar():
    """The oath oak: who promises something ties a ribbon round it."""
    p = [marches.oak(.34, 9.4, 4.1, 2.9, 5, 42, 1.45, 1311, .98, (.15, .1))]
    for k, (z, c) in enumerate(((1.15, 'red'), (1.30, 'cream'), (1.47, 'red'), (1.95, 'red'))):
        a = np.linspace(0, 2 * np.pi, 10)
        p.append(tube(np.c_[np.cos(a) * .39, np.sin(a) * .39, z + .05 * np.sin(a + k)], .030, c, 'cloth', 3, caps=(False, False)))
        p += [tube([(.05 * k - .1 + .06 * i, -.40, z), (.05 * k - .1 + .09 * i, -.46, z - .3), (.05 * k - .12 + .1 * i, -.44, z - rand(.45, .65))], [.028, .034, .01], c, 'cloth', 3) for i in (0, 1)]
    return total(p)


def salcie():
    """A willow that lets its hair down to the water."""
    seed(1312)
    bark = mix('bark', 'willow', .25)
    trunk = curve((0, 0, -.4), (.10, 0, .8), (.28, .06, 2.2), (.25, .1, 3.3), n=2)
    p = [coarse(tube(trunk, np.interp(np.linspace(0, 1, len(trunk)), [0, .25, 1], [.68, .44, .42]), bark, 'bark', 8, caps=(False, False)), 1.3)]
    top, leaf = trunk[-1], []
    for i in range(8):
        a = 2 * np.pi * (i + rand(-.2, .2)) / 8
        out, up = (2.7, 1.5)[i % 2] * rand(.9, 1.1), (2.0, 3.3)[i % 2] * rand(.9, 1.1)
        end = top + (np.cos(a) * out, np.sin(a) * out, up)
        line = curve(top - (0, 0, .3), top + (np.cos(a) * out * .4, np.sin(a) * out * .4, up * .75), end, n=1)
        p.append(tube(line, [.22, .14, .06], bark, 'bark', 4, caps=(False, False)))
        for k in range(15):                                                # curtains
            b, q = rand(0, 2 * np.pi), rand(.1, 1.15)
            at = end + (np.cos(b) * q, np.sin(b) * q, .45 - q * .35)
            long = min(at[2] - rand(.7, 2.2), rand(2.3, 4.3))
            way = np.degrees(np.arctan2(at[1] - top[1], at[0] - top[0])) + rand(-50, 50)
            f = mesh([(0, -.34, 0), (.42, -.36, -.10 * long), (.42, .36, -.10 * long), (0, .34, 0), (.62, -.30, -long), (.62, .30, -long)], [(0, 1, 2, 3), (1, 4, 5, 2)], (1, 1, 1), 'fern_leaf', 0, uv=[(0, 0), (0, .2), (1, .2), (1, 0), (0, .2), (0, 1), (1, 1), (1, .2)])
            f.uv = np.array([(0, 0), (0, .2), (1, .2), (1, 0), (0, .2), (0, 1), (1, 1), (1, .2)], float)
            f.col = f.col * np.array([.72, .88, .88, .72, .88, 1.05, 1.05, .88])[:, None] * rand(.86, 1.06)
            leaf.append(f.turn(z=way).at(*at))
    g = total(leaf)
    return total(p) + puff(g, (*top[:2], top[2] - 1.5), .30, .15).tint((.96, 1.0, .86))


def izvor():
    """A spring under a stone with a spout of oak, a trough for the flocks, a cup for everybody."""
    seed(1313)
    split = joints(14)
    p = [chunk((.95, .55, 1.0), bevel=.07, colour=mix('stone', 'stone_dark', .2), flat=.80, moss=.95, rough=.06, planes=split, grain=1.6).at(0, .42, .55), chunk((.50, .45, .55), 10, .05, 'stone', 6, flat=.8, moss=.8).at(-.95, .40, .25), chunk((.42, .40, .42), 10, .05, 'stone', 6, flat=.8, moss=.8).at(.95, .45, .2)]
    p += [tube([(0, .1, 1.02), (0, -.42, .96)], [.09, .075], 'oak', 'bark', 6), tube([(0, -.40, .95), (0, -.47, .78), (0, -.49, .48)], [.028, .03, .045], mix('cyan', 'cream', .72) * .75, 'glass', 4)]
    out = [(-.36, 0), (-.32, -.30), (0, -.42), (.32, -.30), (.36, 0), (.25, 0), (.2, -.12), (0, -.16), (-.2, -.12), (-.25, 0)]
    p += [loft([[(a, y, z + .60) for y, z in out] for a in (-1.25, 1.25)], 'oak_grey', 'bark', smooth=30).at(0, -.52), mesh([(-1.2, -.78, .50), (1.2, -.78, .50), (1.2, -.27, .50), (-1.2, -.27, .50)], [(0, 1, 2, 3)], mix('blue', 'black', .45), 'glass')]
    p += [bar(.34, .5, .34, 'stone', 'stone', .05).at(s * .85, -.52, -.08) for s in (-1, 1)]
    # its little roof, a sun under it
    for s in (-1, 1):
        p.append(hewn([(0, .16), (.3, .15), (.36, .11), (1.9, .11), (1.96, .16), (2.15, .16)], cut=0).at(s * 1.12, -.05))
    p += [gable(-.72, .72, -1.5, 1.5, 2.1, 2.62, rows=2, width=.5, flare=.2, boards=(True, True), colour=BROWN).turn(z=90).at(0, -.02), bar(.14, .14, 2.6, 'oak', cut=0).turn(y=90).at(-1.3, -.05, 2.1), rosette(.20, 8, 'oak_fresh', .05).at(0, -.08, 1.86) + bar(.46, .05, .46, 'oak', 'planks', 0).at(0, -.045, 1.62)]
    p += [lathe([(0, .045), (.10, .06)], 'clay', 'plain', 6, caps=(True, False)).at(.5, -.05, 1.42), tube([(.56, -.05, 1.5), (1.05, -.12, 1.62)], .008, 'iron', 'metal', 3), tube([(-1.12, -.14, 1.35), (-1.10, -.16, 1.0)], [.02, .008], 'red', 'cloth', 3)]
    return total(p)


def gard(long=5.8, high=1.25):
    """Woven hazel under its own small roof, so that it outlives who wove it."""
    seed(1314)
    p, n, rows = [], 12, 6
    h = high / rows
    for side in (-1, 1):
        for k in range(rows):
            x = np.linspace(-long / 2, long / 2, n + 1)
            y = side * .035 + .055 * np.where((np.arange(n + 1) + k) % 2, 1, -1)
            P = np.concatenate([np.c_[x, y, np.full(n + 1, h * k + .04)], np.c_[x, y + side * .03, np.full(n + 1, h * (k + .45) + .04)], np.c_[x, y, np.full(n + 1, h * (k + 1) + .04)]])
            m = n + 1
            f = [(i + r * m, i + 1 + r * m, i + 1 + (r + 1) * m, i + (r + 1) * m)[::-side] for r in ((0, 1) if side < 0 else (0,)) for i in range(n)]
            if side > 0:
                f = [(i, i + 1, i + 1 + 2 * m, i + 2 * m)[::-1] for i in range(n)]
            part = mesh(P, f, mix('oak_grey', 'oak', rand(.1, .7)), 'bark', 60)
            part.uv = part.uv[:, ::-1]                                     # the grain runs along the rods
            part.tint(lambda co, no, k=k: np.interp((co[:, 2:] - .04) / h - k, [0, .45, 1], [.42, 1.20, .75]))
            p.append(part)
    p += [lathe([(-.35, .07), (high + .22, .055)], 'oak_grey', 'bark', 5, smooth=50, caps=(False, False)).at(x, 0) for x in np.linspace(-long / 2 + .12, long / 2 - .12, 5)]
    for s in (-1, 1):
        x = np.linspace(-long / 2 - .1, long / 2 + .1, 5)
        P = np.concatenate([np.c_[x, np.full(5, s * .34), np.full(5, high + .12)], np.c_[x, np.full(5, 0), np.full(5, high + .40)]])
        f = facing(P, [(i, i + 1, i + 6, i + 5) for i in range(4)], (0, s, 1))
        m = mesh(P, f, (1, 1, 1), 'shingle', 20, uv=[(P[v][0], .44 * (v > 4)) for g in f for v in g])
        m.col = np.repeat([SILVER(.4) for _ in range(4)], m.n, 0)
        p += [m, mesh(P - (0, 0, .05), [g[::-1] for g in f], 'oak_dark', 'plain', 20)]
    return total(p).bend(crooked(.04, 2.2, .2))


def card(wide, z0, z1, picture, colour, lean=0):
    """An upright piece of a leaf picture: picture = its left, right, lower and upper edge."""
    a, b, c, d = picture
    p = mesh([(-wide / 2, 0, z0), (wide / 2, 0, z0), (wide / 2, lean, z1), (-wide / 2, lean, z1)], [(0, 1, 2, 3)], (1, 1, 1), 'shrub_leaf', 0, uv=[(0, 0)] * 4)
    p.uv, p.col = np.array([(a, c), (b, c), (b, d), (a, d)], float), p.col * colour
    return p


def flori(low=False):
    """Yellow bedstraw, the flower of the midsummer fairies: a froth of gold on feathery stalks."""
    seed(1315)
    p, gold = [], np.array([(.85, .60, .03), (.85, .60, .03), (1, .82, .10), (1, .82, .10)])
    for i in range(5 if low else 12):
        a, q, h, w = i * 2.4, .58 * ((i + .5) / (5 if low else 12)) ** .5, rand(.85, 1.2), rand(0, 180)
        stalk = [card(h * .42, -.06, h * .68, (.515, .735, 0, .52), np.array([.55, .55, .95, .95])[:, None] * (.95, 1, .75), .08)]
        for k in range(1 if low else 3):
            size = h * (.52 if low else (.42, .34, .27)[k])
            z = h * (.58 if low else (.54, .70, .84)[k])
            stalk.append(card(size, z, z + size * .62, (.81, .995, .80, .95), gold * rand(.88, 1.0), .08).turn(z=(0, 70, -55)[k]).at((0, .07, -.06)[k], .05))
        p.append(total(stalk).turn(x=rand(-14, 14), y=rand(-14, 14), z=w).at(np.cos(a) * q, np.sin(a) * q))
    return puff(total(p), (0, 0, -.6), .6, .10)


def feriga(low=False):
    """A fern as high as a man's hip."""
    seed(1316)
    p = []
    for i in range(6 if low else 12):
        inner = i % 3 == 0
        long = rand(.95, 1.15) if inner else rand(1.10, 1.40)
        b = bough(long, long * .42, rand(-.80, -.60) if inner else rand(-.35, -.05), .10, rand(1.6, 1.8) if inner else rand(1.05, 1.3), 'fern_leaf', (.42, 1.05), 2 if low else 3)
        p.append(b.turn(x=rand(-12, 12), z=i * 137.5 + rand(-9, 9)))
    return puff(total(p), (0, 0, -.5), .5, .3)


def stuf(low=False):
    """Reed with its plumes, and the leaves that rustle."""
    seed(1317)
    p = []
    for i in range(6 if low else 12):
        x, y, h, way = rand(-.5, .5), rand(-.5, .5), rand(1.45, 2.1), rand(0, 360)
        p.append(shore.blade((x, y, -.3), way, h + .3, .18, .07, shore.REED * .8, shore.REED_TIP * .8, 1))
        top = np.array([x + np.cos(np.radians(way)) * .14, y + np.sin(np.radians(way)) * .14, h - .16])
        p += [shore.blade(top - (0, 0, .08 * k), way + rand(-40, 40), .36, .10 + .06 * k, .085, shore.linear('#6b5a44') * .7, shore.linear('#a08f74') * .7, 1) for k in range(1 if low else 2)]
    for i in range(9 if low else 22):                                      # leaves from the foot
        p.append(shore.blade((rand(-.55, .55), rand(-.55, .55), -.2), rand(0, 360), rand(1.0, 1.75), rand(.15, .6), .11 if low else .085, shore.REED, shore.REED_TIP, 1 if low else 2))
    return shore.soft(total(p), 2.0)


PLANT = dict(solid=False, centre=False)
TRUNK = dict(half=(.36, .36), reach=2.0)
THINGS = dict(
    mi_casa=casa, mi_casa_alba=casa_alba, mi_biserica=biserica, mi_poarta=(poarta, dict(half=(3.72, .60))), mi_cumpana=cumpana, mi_troita=troita, mi_hotarnic=hotarnic, mi_capita=(capita, dict(fill=.9)),
    mi_fanar=fanar, mi_stana=stana, mi_stejar=(stejar, TRUNK), mi_izvor=izvor, mi_salcie=(salcie, dict(half=(.46, .46), reach=2.0)), mi_gard=(gard, dict(half=(2.9, .20))),
    **{f'mi_{f.__name__}{more}': (lambda f=f, more=more: f(bool(more)), PLANT) for f in (flori, feriga, stuf) for more in ('', '_low')})

if __name__ == '__main__':
    far.make('mioritic', THINGS)

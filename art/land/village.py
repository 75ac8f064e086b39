"""What stands about in the village and on the hill beside it: blender -b --python village.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.stone import *
from land.things import *
from land.plant import *


def well():
    """Stone ring, two carved posts, a log to wind the rope, a steep roof."""
    seed(11)
    r, h = .92, .86
    p = [ring_wall(r, -.06, h, .24, 11, 3)]
    for i in range(9):                                                     # flagstones, so that nobody stands in the mud
        a, w = 2 * np.pi * (i + rand(-.15, .15)) / 9, rand(.34, .46)
        p.append(chunk((w, w * rand(.7, .95), .10), 9, .03, mix('stone', 'path', .25), 2, flat=.85).turn(z=np.degrees(a) + 90).at(np.cos(a) * 1.5, np.sin(a) * 1.42, -.045))
    p.append(lathe([(0, r - .06), (h - .05, r - .06)], 'path_dark', 'plain', 11, caps=(False, False)))     # mortar behind the joints
    p.append(lathe([(0, r - .24), (.35, r - .24)], 'black', 'plain', 10, caps=(False, True)))       # the water
    p.append(loft([[(np.cos(a) * q, np.sin(a) * q, z) for a in np.linspace(0, 2 * np.pi, 10, endpoint=False)]
                   for q, z in ((r - .25, .3), (r - .25, h))][::-1], mix('stone', 'black', .75), 'stone', (False, False)))
    for k in (-1, 1):
        p.append(diamonds(2.15, .21, 4).at(k * (r + .10)))
    top = 2.1
    p.append(bar(.20, .20, 2 * r + .9, 'oak', cut=.03, parts=3).turn(y=90).at(-r - .45, 0, top + .08))
    for y in (-.62, .62):
        p.append(bar(.13, .15, 2 * r + .7, 'oak', cut=.02).turn(y=90).at(-r - .35, y, top + .13))
    for k in (-1, 1):
        p.append(bar(.14, .14, 1.5, 'oak', cut=.02).turn(x=-90).at(k * (r + .1), -.75, top + .05))
    p.append(hip(-1.62, 1.62, -1.12, 1.12, top + .12, top + 1.62, ridge=.30, rows=5, width=.34, flare=.3))
    p += [finial(.55).at(k * .48, 0, top + 1.6) for k in (-1, 1)]
    p.append(lathe([(0, .10), (.05, .10), (1.85, .10), (1.9, .10)], 'oak_grey', 'bark', 8).turn(y=90).at(-.95, 0, 1.62))
    p.append(lathe([(k * .035, .125 - .012 * (k % 2)) for k in range(7)], 'straw', 'straw', 8).turn(y=90).at(-.10, 0, 1.62))
    p.append(tube([(0, -.12, 1.62), (0, -.12, 1.12)], .018, 'straw', 'plain', 4))
    p.append(tube(curve((r + .25, 0, 1.62), (r + .36, 0, 1.62), (r + .38, 0, 1.30), (r + .58, 0, 1.28), n=2), .022, 'iron', 'metal', 5))
    b = [lathe([(0, .13), (.04, .14), (.26, .165), (.28, .165)], 'oak', 'planks', 9), lathe([(.06, .152), (.10, .156)], 'iron', 'metal', 9, caps=(False, False)),
         lathe([(.20, .168), (.24, .172)], 'iron', 'metal', 9, caps=(False, False)), tube(curve((-.16, 0, .26), (-.1, 0, .42), (0, 0, .47), (.1, 0, .42), (.16, 0, .26), n=2), .012, 'iron', 'metal', 4)]
    p.append(total(b).at(0, -.12, .66))
    return total(p).bend(crooked(.03, 1.8))


def lantern():
    """A carved post with a little roofed house of light; the light stands 1.55 m above the ground. No notch is so flat that snow would lie
    in it: white before white, it would cut the post in two."""
    seed(5)
    z = 1.55
    p = [hewn([(0, .26), (.49, .25), (.62, .16), (.80, .24), (.98, .15), (1.08, .22), (z - .34, .14), (z - .26, .30), (z - .21, .34)], 'oak')]
    p.append(bar(.40, .40, .05, 'oak', cut=.02).at(0, 0, z - .23))
    p.append(bar(.23, .23, .34, 'candle', 'night_lamp', 0).at(0, 0, z - .18))
    for a in (-1, 1):
        for b in (-1, 1):
            p.append(bar(.045, .045, .38, 'oak_dark', cut=0, ends=False).at(a * .15, b * .15, z - .19))
    for k in range(4):
        p.append(sawn(.30, lambda x: -.05 - .05 * abs(x / .15 - 1) ** 2, 0, 4, .02, 'oak_dark').at(-.15, -.165, z + .20).turn(z=90 * k))
    p.append(hip(-.34, .34, -.34, .34, z + .16, z + .60, ridge=.02, rows=3, width=.22, flare=.35, thick=.03, over=.04, crest=.055))
    p.append(finial(.26).at(0, 0, z + .58))
    p = total(p)
    p.uv = p.uv * 3                                                        # small things are of fine wood
    return p


def fence(long=3.6):
    """Wattle: stakes with willow woven between them."""
    seed(9)
    n, p = 7, []
    for i in range(n):
        x = -long / 2 + (i + .5) * long / n
        h = 1.15 + rand(-.06, .10)
        p.append(lathe([(0, .05), (h - .10, .042), (h, .008)], 'oak_grey', 'bark', 5, smooth=50, caps=(False, False)).turn(x=rand(-3, 3), y=rand(-3, 3)).at(x))
    for k in range(9):
        z = .08 + k * .108
        x = np.clip((np.arange(n + 2) - .5) / n - .5, -.5, .5) * long
        y = .058 * np.where((np.arange(n + 2) + k) % 2, 1, -1)
        p.append(tube(np.c_[x, y, z + dice.normal(0, .012, n + 2)], .052, mix('oak', 'straw', rand(.1, .5)), 'bark', 4, caps=(False, False)))
    return total(p)


def cart():
    """A hay cart: two wheels, ladder sides, its shafts on the ground, a load of hay."""
    seed(41)
    p = [board(.24, 2.3, .05, 'oak', cut=.015).turn(x=-90).at(-.48 + .24 * i, -1.15, .02) for i in range(5)]
    for s in (-1, 1):
        p += [bar(.08, .08, 2.5, 'oak', cut=.015).turn(x=-90).at(s * (.62 + .16 * k), -1.25, .06 + .52 * k) for k in (0, 1)]
        p += [bar(.05, .05, .56, 'oak_grey', cut=0, ends=False).turn(y=s * 17).at(s * .62, -1.05 + .42 * k, .05) for k in range(6)]
        p.append(bar(.09, .10, 2.5, 'oak', cut=.02).turn(x=92).at(s * .34, -.9, 0))
    hay = lathe([(0, .62), (.14, .76), (.34, .80), (.58, .70), (.80, .48), (.98, .10)], 'straw', 'straw', 14, 95, caps=(False, True)).size(.86, 1.35, 1).bend(crooked(.10, .6)).at(0, .1, .05)
    body = total(p + [hay]).turn(x=8).at(0, 0, .62)
    w = [wheel().turn(z=90 * s).at(s * .80, .15, .52) for s in (-1, 1)]
    w.append(bar(.10, .10, 1.6, 'oak', cut=0).turn(y=90).at(-.8, .15, .52))
    return total([body] + w)


def stall():
    """A market stall: a table under a woven awning, sacks and barrels beside it."""
    seed(43)
    p = []
    for x in (-1.3, 1.3):
        p += [diamonds(2.25, .13, 4).at(x, -.75), diamonds(2.65, .13, 4).at(x, .75)]
    p += [bar(.275, .05, 2.7, 'oak', cut=0).turn(x=90).turn(z=90).at(-1.35, -.55 + .28 * k, .975) for k in range(4)]
    p.append(sawn(2.6, lambda x: -.22 - .10 * abs(np.sin(x * np.pi / .65)), 0, 16, .04, 'oak_grey').at(-1.3, -.72, .94))
    p.append(awning(3.1, 2.0, .42).at(0, .90, 2.70))
    p += [basket(c).at(x, -.1, .99) for x, c in ((-.95, 'red'), (-.35, 'straw'), (.30, 'green'), (.92, 'red'))]
    p += [barrel().at(1.85, -.3), barrel(.26, .62).at(1.80, .42), sack().at(-1.75, -.35)]
    return total(p)


def plate(r=.13, colour='blue'):
    """A painted plate on a face looking to -y: a ring, a star in its middle."""
    p = [lathe([(0, r), (.02, r * .8), (.018, r * .55), (.012, .001)], 'cream', 'plain', 10, 30, caps=(False, False), worn=[1, .9, .95]).turn(x=90)]
    p.append(lathe([(.021, r * .82), (.0195, r * .58)], colour, 'plain', 10, caps=(False, False)).turn(x=90))
    return total(p + [rosette(r * .5, 6, colour, .008, False).at(0, -.016, 0)])


def stall_b():
    """The potter's and the cheese woman's stall: a little shingle roof on four posts, plates on a rack, wheels of cheese."""
    seed(47)
    w, d, h = 1.25, .75, 2.15
    p = [diamonds(h, .14, 4).at(x, y) for x in (-w, w) for y in (-d, d)]
    p += [bar(.14, .14, 2 * w + .5, 'oak', cut=.02).turn(y=90).at(-w - .25, y, h + .02) for y in (-d, d)]
    p += [bar(.12, .14, 2 * d + .5, 'oak', cut=0).turn(x=-90).at(x, -d - .25, h + .12) for x in (-w, w)]
    p.append(gable(-d - .42, d + .42, -w - .42, w + .42, h + .10, h + 1.15, rows=3, width=.42, boards=(True, True)).turn(z=90))
    for s in (-1, 1):                                                      # planks close the little gables
        p.append(mesh([(s * (w + .1), -d, h + .12), (s * (w + .1), d, h + .12), (s * (w + .1), 0, h + .92)], [(0, 1, 2)[::s]], shade('oak'), 'planks'))
    p.append(chips(2 * w + .3, .10, .2).at(-w - .15, -d - .075, h + .02))
    p += [bar(.05, .30, 2 * w + .2, 'oak', cut=0).turn(y=90).at(-w - .1, -d + .02 + .30 * k, .95) for k in range(3)]
    p.append(rug(2 * w - .2, drop=.5).at(-w + .1, -d - .06, .93))
    p += [bar(.04, .05, 2 * w, 'oak_dark', cut=0).turn(y=90).at(-w, d - .06, z) for z in (1.32, 1.72)]
    p += [plate(.15, ('blue', 'green', 'red')[i % 3]).turn(x=-8).at(-.95 + .38 * i, d - .12, (1.5, 1.9)[i % 2]) for i in range(6)]
    for x, y, r in ((-.85, -.35, .20), (-.42, -.30, .17), (-.66, -.33, .15)):   # cheese, one wheel on the others
        p.append(lathe([(0, r), (.09, r * 1.04), (.11, r * .9)], mix('straw', 'cream', .4), 'plain', 10, 40).at(x, y, (.98 if r > .16 else 1.09)))
    p += [jar(r, c).at(x, y, .98) for x, y, r, c in ((.10, -.35, .10, 'clay'), (.36, -.20, .12, 'green'), (.62, -.38, .09, 'blue'), (.88, -.25, .13, 'clay'), (.12, 0, .08, 'lime_old'))]
    p += [string_of(c, .42).at(x, -d + .02, h - .05) for x, c in ((-.9, 'red'), (.95, 'cream'))]
    p += [jar(.24, 'clay', 9).at(w + .40, -.45), jar(.19, 'lime_old', 9).at(w + .38, .10), barrel(.28, .7).at(-w - .42, .1)]
    return total(p)


def victoria():
    """The protectress of the valley, cut out of one stone: veil and folded skirt, a shield at her side, the sun in her
    raised hand. The sun shines at night, and the covenant's line round her feet is not of this world."""
    from land.carve import statue
    seed(61)
    p = [bar(3.0, 3.0, .86, 'stone_warm', 'stone', .07, parts=2).at(0, 0, -.40), bar(2.2, 2.2, .20, 'stone_warm', 'stone', .05).at(0, 0, .46)]
    foot = .66
    p.append(hewn([(0, 1.60), (.12, 1.60), (.20, 1.36), (.74, 1.32), (.80, 1.50), (.92, 1.50), (.96, 1.42)], 'stone_warm', 'plain', cut=.16).at(0, 0, foot))
    p.append(bar(1.40, 1.40, .02, 'stone_warm', 'plain', .22).at(0, 0, foot + .935))
    for k in range(4):
        p += [rosette(.24, 8, 'stone_warm', .05).at(0, -.665, foot + .47).turn(z=90 * k), *(rosette(.09, 6, 'stone_warm', .03, False).at(x, -.665, foot + .47).turn(z=90 * k) for x in (-.36, .36))]
    ring = [(x, y, .475) for x, y in ((-1.3, -1.3), (1.3, -1.3), (1.3, 1.3), (-1.3, 1.3), (-1.3, -1.3))]
    p.append(tube(ring, .016, mix('stone', 'cyan', .35), 'night_line', 4))
    for x, y in ((-1.15, -1.32), (-.95, -1.38), (1.12, -1.34), (.9, -1.30), (1.3, -1.1)):          # candles and flowers that people bring
        p.append(lathe([(0, .035), (rand(.10, .18), .03)], 'cream', 'night_lamp' if rand() < .6 else 'plain', 6).at(x, y + .12, .46))
    p += [pip(.06, c).at(x, -1.22 + rand(-.1, .1), .50) for x, c in ((-.45, 'red'), (-.3, 'cream'), (-.15, 'red'), (.3, 'amber'), (.45, 'red'))]
    body, sun = statue()
    top = foot + .95
    p.append(rosette(.17, 8, mix('stone_warm', 'cream', .2), .03).turn(x=5).at(.454, -.345, top + .62))
    p.append(body.at(0, 0, top))
    p.append(lathe([(-.05, .27), (0, .285), (.05, .27)], mix('amber', 'straw', .45), 'metal', 24, 40, caps=(False, False)).turn(x=90).at(sun[0], sun[1], top + sun[2]))
    for turn in (0, 180):
        disc = rosette(.27, 12, mix('amber', 'straw', .45), .05)
        light = np.maximum.reduceat(disc.col.sum(1), np.cumsum(disc.n) - disc.n)
        disc.mat = ['night_sun' if c > light.max() * .9 else 'metal' for c in light]           # its rays shine, the ground between them doesn't
        p.append(disc.at(0, -.03).turn(z=turn).at(sun[0], sun[1], top + sun[2]))
    return total(p)


def ruin(points, heights, thick=.5, batter=.04, colour='stone'):
    """A broken wall of field stones along points (x, y), going round counter-clockwise; heights: where it ends at each."""
    P, h = np.asarray(points, float), np.asarray(heights, float)
    closed = np.allclose(P[0], P[-1])
    t = np.gradient(P, axis=0)
    if closed:
        t[0] = t[-1] = P[1] - P[-2]
    out = np.c_[t[:, 1], -t[:, 0]]; out /= np.linalg.norm(out, axis=1, keepdims=True)
    lines = []
    for f, side in ((0, 1), (.25, 1), (.5, 1), (.78, 1), (1, .8), (1, -.8), (.6, -1), (0, -1)):
        off = side * thick / 2 - batter * f * np.sign(side) * h * .5
        lines.append(np.c_[P + out * np.reshape(off, (-1, 1)), h * f - .5 * (f == 0) + (rand(-.05, .05) if f == 1 else 0)])
    L, n = np.array(lines), len(P)
    u = np.r_[0, np.cumsum(np.linalg.norm(np.diff(P, axis=0), axis=1))]
    f, uv = [], []
    for i in range(len(L) - 1):
        for j in range(n - 1):
            f.append((i * n + j, i * n + j + 1, i * n + n + j + 1, i * n + n + j))
            over = thick if i == 4 else 0                                  # across the top
            uv += [(u[j], L[i, j, 2]), (u[j + 1], L[i, j + 1, 2]), (u[j + 1], L[i + 1, j + 1, 2] + over), (u[j], L[i + 1, j, 2] + over)]
    if not closed:
        for j, s in ((0, 1), (n - 1, -1)):
            for a, b in ((0, 7), (1, 6), (2, 6), (3, 5)):
                q = [(a * n + j), (b * n + j), ((b - 1 if b > 5 else b) * n + j), ((a + 1) * n + j)]
                q = list(dict.fromkeys(q))
                f.append(tuple(q[::-s]))
                uv += [(L[k // n, j, 1] * 1.0, L[k // n, j, 2]) for k in f[-1]]
    wear = [(1, 1, .97, 1, 1.35, .9, .85)[i] for i in range(len(L) - 1) for _ in range(n - 1)] + [1.0] * (len(f) - (len(L) - 1) * (n - 1))
    p = mesh(L.reshape(-1, 3), f, mix(colour, 'stone_dark', .4), 'cobble', 40, uv=np.array(uv) * .92, wear=wear)
    x, y, z = (p.co[:, k:k + 1] for k in range(3))
    warm = np.clip(.5 + .8 * np.sin(x * .9 + z * 1.1 + 1) * np.sin(y * .8 - z * .6), 0, 1)                     # the stones came from two quarries
    damp = np.clip(1.05 - z * .30 + .45 * np.sin(x * 2.3 + y * 1.9), 0, 1) * .62 + .5 * np.clip(p.no[:, 2:], 0, 1)
    p.col = p.col * (1 + warm * (.32, .17, -.06))
    p.col = p.col * (1 - damp) + p.col.mean(1, keepdims=True) * (.95, 1.12, .42) * damp                       # moss where it is wet
    return p.tint(lambda co, no: 1 + .13 * np.sin(co[:, :1] * 1.7 + co[:, 2:] * 1.1) * (1, 1, .9) - .12 * np.clip(no[:, 2:], 0, 1) * (1, .6, 1.6))


def rubble(spots, colour='stone', low=.18, high=.42):
    """Fallen stones at the given places."""
    return total([chunk((s, s * rand(.7, .95), s * rand(.55, .75)), 9, s * .07, colour, 14, flat=.8, moss=.6).turn(z=rand(0, 360)).at(x, y, s * .1) for x, y in spots for s in (rand(low, high),)])


def ivy(points, r=.42, n=16, reach=1.0):
    """Creepers on a wall: leaf pictures that lie on it, thick at the foot. points: (x, y, height they climb to, way the wall
    looks, in degrees)."""
    p = []
    for x, y, high, way in points:
        a = np.radians(way)
        for i in range(n):
            t = (i + rand()) / n
            s, side, out = r * (1.5 - .7 * t) * rand(.8, 1.2), rand(-.5, .5) * reach * (1.1 - t), rand(.03, .12)
            q = bough(s, s, rand(-.1, .2), .08, .04, 'beech_twig', (.40 + .1 * t, .62 + .15 * t), 1).at(-s / 2).turn(z=rand(0, 360)).turn(y=90 + rand(-12, 12)).turn(z=way)
            p.append(q.at(x + np.cos(a) * out - np.sin(a) * side, y + np.sin(a) * out + np.cos(a) * side, .1 + t ** 1.3 * high))
    g = total(p).tint((.62, .80, .70))
    return puff(g, (0, 0, 1), .3, .35)


def tower():
    """What is left of the watch tower: a broken ring of wall, a bricked-up gate, a stair that ends in the air."""
    seed(71)
    r, n = 2.55, 16
    a = np.linspace(0, 2 * np.pi, n + 1) - np.pi / 2
    top = np.array([5.2, 5.6, 6.9, 7.6, 8.1, 8.3, 8.0, 8.2, 7.3, 6.8, 4.9, 3.4, 2.7, 2.9, 3.9, 4.8])
    p = [ruin(np.c_[np.cos(a) * r, np.sin(a) * r], np.r_[top, top[0]], .62, .05)]
    foot = np.linspace(0, 2 * np.pi, n + 1)
    p.append(ruin(np.c_[np.cos(foot) * (r + .20), np.sin(foot) * (r + .20)], np.full(n + 1, .75), .45, .2, 'stone_dark'))
    # the gate to the front, long since closed with stones; slits above it
    g = lambda way, z, w, h, c='black': mesh([(x * w, 0, z + y * h) for x, y in ((-.5, 0), (.5, 0), (.5, .7), (.25, .95), (0, 1.02), (-.25, .95), (-.5, .7))], [(0, 1, 2, 6), (6, 2, 3, 5), (5, 3, 4)], C[c] * .5, 'plain').at(0, -r - .345).turn(z=way)
    k = .72
    for i, w in enumerate(np.radians(np.linspace(-85, 85, 9))):            # the arch over it
        p.append(bar(.24, .30, .34, 'stone_warm', 'stone', .03).turn(y=np.degrees(w)).at(np.sin(w) * k, -r - .24, 1.45 + np.cos(w) * k))
    p += [bar(.30, .30, 1.45, 'stone_warm', 'stone', .03, parts=3).at(s * (k + .14), -r - .24) for s in (-1, 1)]
    p.append(mesh([(-k, -r - .20, 0), (k, -r - .20, 0), (k, -r - .17, 1.5), (0, -r - .17, 2.2), (-k, -r - .17, 1.5)], [(0, 1, 2, 4), (4, 2, 3)], mix('stone_dark', 'black', .35), 'cobble'))
    for way, z, out in ((0, 3.6, .16), (100, 5.4, .22), (62, 2.9, .13), (180, 5.0, .2), (-90, 2.2, .1)):
        p += [g(way, z, .20, .95).at(-np.sin(np.radians(way)) * out, np.cos(np.radians(way)) * out)]
    # beams that carried floors
    p += [bar(.20, .20, 1.5, 'oak_dark', 'wood', .03).turn(x=86).turn(z=w).at(-np.sin(np.radians(w)) * -(r - .2), -np.cos(np.radians(w)) * (r - .2), z) for w, z in ((20, 4.3), (95, 4.3), (140, 4.3), (170, 4.3))]
    # its own stones round its foot
    w = np.radians([-62, -30, -8, 15, 40, 150, 165, 190, 215, 230])
    p.append(rubble([(np.cos(b) * (r + .9 + rand(0, 1.3)), np.sin(b) * (r + .9 + rand(0, 1.3))) for b in w], high=.5))
    p.append(ivy([(np.cos(b) * (r + .33), np.sin(b) * (r + .33), z, np.degrees(b)) for b, z in zip(np.radians([-60, -42, 25, 105, 118, 160, 172, 215]), (3.2, 1.6, 2.4, 4.6, 3.0, 2.3, 1.6, 2.3))]))
    return total(p)


def wall():
    """A stretch of the outer wall with an arrow slit, worn down to the knee at one end."""
    seed(73)
    x = np.linspace(-3.1, 3.1, 9)
    h = np.array([2.6, 3.1, 3.0, 3.3, 2.6, 2.3, 1.7, 1.5, 1.1])
    p = [ruin(np.c_[x, 0 * x], h, .56, .05)]
    for s in (-1, 1):                                                      # the slit, from both sides
        p.append(mesh([(-1.35, -.262 * s, 1.45), (-1.19, -.262 * s, 1.45), (-1.19, -.252 * s, 2.25), (-1.35, -.252 * s, 2.25)], [(0, 1, 2, 3)[::s]], C['black'] * .6, 'plain'))
        p += [bar(.16, .12, .95, 'stone_warm', 'stone', .02).at(k, -.25 * s, 1.38) for k in (-1.47, -1.07)] + [bar(.16, .12, .58, 'stone_warm', 'stone', .02).turn(y=90).at(-1.56, -.25 * s, 2.38)]
    p += [bar(.42, .46, rand(.22, .30), 'stone_warm', 'stone', .04).turn(z=rand(-6, 6)).at(k, 0, np.interp(k, x, h) - .08) for k in (-2.55, -1.6, -.75, .75, 1.9)]
    return total(p + [rubble([(2.4, -.75), (1.6, .8), (2.9, .55), (-2.5, -.7)], high=.32), ivy([(-2.3, -.26, 2.4, -90), (.5, .26, 2.0, 90)])])


def pillar():
    """A column of the old hall, broken in its middle; a drum of it lies in the grass."""
    seed(75)
    a = np.arange(24) * np.pi / 12
    flute = lambda z, r, deep=.10: np.c_[np.cos(a) * r * (1 - deep * (np.arange(24) % 2)), np.sin(a) * r * (1 - deep * (np.arange(24) % 2)), np.full(24, z)]
    shaft = loft([flute(z, r) for z, r in ((0, .295), (.75, .29), (.76, .275), (.80, .275), (.81, .29), (1.6, .28), (1.61, .265), (1.65, .265), (1.66, .28), (2.35, .27))] + [flute(2.5, .22, .3)], shade('stone_warm'), 'plain', (False, True), smooth=25)
    broken = lambda c: c + np.c_[np.zeros((len(c), 2)), np.clip((c[:, 2] - 1.7) / .7, 0, 1) * (c[:, 0] * .75 + .07 * np.sin(c[:, 1] * 21))]
    p = [bar(.96, .96, .80, 'stone_warm', 'stone', .05).at(0, 0, -.50), lathe([(0, .42), (.09, .42), (.13, .35), (.19, .35), (.24, .30)], 'stone_warm', 'plain', 12, 35, caps=(False, False)).at(0, 0, .28),
         shaft.bend(broken).tint(lambda co, no: 1 + .08 * np.sin(co[:, 2:] * 5 + co[:, :1] * 4)).at(0, 0, .5)]
    p.append(lathe([(0, .25), (.03, .27), (.52, .275), (.55, .25)], 'stone_warm', 'stone', 10, 35).turn(x=86).turn(z=24).at(.98, .5, .16))
    return total(p + [rubble([(.7, -.7), (-.8, .3)], high=.2), ivy([(0, -.28, 1.7, -90), (.28, 0, 1.1, 0)], .26, 10, .5)])


THINGS = dict(v_well=well, v_statue=victoria, v_stall_a=stall, v_stall_b=stall_b, v_cart=cart, v_lantern=lantern, v_fence=fence,
              w_tower=tower, w_wall=wall, w_pillar=pillar)

if __name__ == '__main__':
    hill = dict(sunk=.25)                                                  # what stands on slopes
    make(THINGS, v_cart=dict(low=.6), v_lantern=dict(high=1.1), v_fence=dict(half=(1.8, .12)), w_tower=dict(low=1.2, high=3, **hill), w_wall=hill, w_pillar=dict(low=.8, **hill))

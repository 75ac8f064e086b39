"""What stands about in the village only at times: the feasts' things, the Merry Cemetery, the game tables before the inn:
blender -b --python feasts.py [-- file ...]

Each file holds its things by name. Nothing of a feast is in one's way: it stays below the knee or is thin. Tables and the cemetery's gate
are solid where they look so."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from PIL import Image
from land import ASSETS, model
from land.corners import corner_shade
from land.garden import *
from land.neon import text
from land.palette import linear, screen
from land.roof import *
from land.stone import *
from land.things import *

WOOL, WHITE, GOLD, SILVER, BRASS, BASIL, BEDSTRAW = (linear(h) for h in ('#b3211c', '#efe8d8', '#d9a441', '#c9d0dc', '#b98a44', '#4f7a34', '#f0c832'))
MERRY, DEEP, SUN, LEAF, FLESH = (linear(h) for h in ('#2a6fc4', '#174a8c', '#f2c232', '#3f9a4a', '#d9a078'))


def glowing(part, name):
    part.mat = [name] * len(part.n)
    return part


# ---------------------------------------------------------------- baskets, flowers, fires


def hamper(r=.36, h=.30):
    """A wide basket with a hoop for a handle, a woven cloth over its rim."""
    p = [lathe([(0, r * .74), (.03, r * .80), (h * .6, r * .98), (h, r * 1.06), (h + .03, r * 1.10), (h + .04, r * 1.02)], 'straw', 'straw', 14, 40, caps=(False, False)), lathe([(h * .72, r), (h * .73, .001)], 'oak_dark', 'plain', 12, caps=(False, False))]
    p += [tube([(np.sin(a) * r * k, np.cos(a) * r * k, z) for a in np.linspace(0, 2 * np.pi, 14)], .018, 'clay', 'straw', 3, caps=(False, False)) for z, k in ((.05, .84), (h + .02, 1.09))]
    p.append(tube(curve((-r * 1.05, 0, h), (-r * .92, 0, h + .28), (0, 0, h + .46), (r * .92, 0, h + .28), (r * 1.05, 0, h), n=3), .017, 'clay', 'straw', 4))
    path = [(-r * 1.16, h * .42), (-r * 1.14, h * .98), (-r * .98, h + .055), (-r * .55, h * .84)]
    q = np.array([(x * (1 - .10 * (i == 3)), y, z) for i, (y, z) in enumerate(path) for x in (-.20, 0, .20)])
    q[:, 1] += np.abs(q[:, 0]) ** 2 * 1.3 / r
    f = [(3 * i + k, 3 * i + k + 1, 3 * i + k + 4, 3 * i + k + 3) for i in range(3) for k in (0, 1)]
    p.append(mesh(q, f, (1, 1, 1), 'weave', 60, uv=[(q[v][0] + .225, .17 * (v // 3)) for g in f for v in g]))
    return total(p)


def clove(r=.05):
    """A head of garlic with its dry neck."""
    a = np.arange(8) * np.pi / 4
    ring = lambda z, k, lob: np.c_[np.cos(a) * r * k * (1 - lob * (np.arange(8) % 2)), np.sin(a) * r * k * (1 - lob * (np.arange(8) % 2)), np.full(8, z * r)]
    return loft([ring(-.75, .5, 0), ring(-.1, 1, .08), ring(.5, .72, .14), ring(1.5, .16, 0)], WHITE, 'plain', (False, True), smooth=70).tint(lambda co, no: np.where(co[:, 2:] > r * .35, (.92, .78, .84), 1.0))


def heap(make_, r, z, rows=((0, 1), (.34, 6), (.70, 11))):
    """Things heaped in a basket."""
    return [make_().turn(x=rand(-40, 40), y=rand(-40, 40), z=rand(0, 360)).at(np.cos(a) * r * k, np.sin(a) * r * k, z + .10 * (1 - k * k) + rand(-.01, .01))
            for k, n in rows for a in np.arange(n) * 2 * np.pi / max(n, 1) + rand(0, 6)]


def garlic():
    p = [hamper(), *heap(lambda: clove(rand(.052, .062)), .36, .30)]
    return total(p + [string_of(WHITE, .40).turn(x=14).at(.24 * s, -.40, .40) for s in (-1, 1)])


def skein(c):
    """A bow of twisted wool, as it is tied on people."""
    p = []
    for k, col in enumerate((c, WHITE if c is WOOL else WOOL)):
        P = curve((0, 0, 0), (.07, 0, .03), (.09, 0, -.02), (0, .01, 0), (-.09, 0, -.02), (-.07, 0, .03), (0, 0, 0), n=1)
        p.append(tube(P + (0, .012 * k, .008 * k), .012, col, 'plain', 3))
    return total(p)


def clew(r=.088):
    """A ball of red and white wool."""
    z = np.array((-.95, -.6, 0, .6, .95))
    q = lathe([(r * h, r * np.sqrt(1 - h * h)) for h in z], WHITE, 'cloth', 8, 90)
    return q.tint(lambda co, no: np.where(np.sin(np.arctan2(co[:, 1:2], co[:, :1]) * 4 + co[:, 2:] / r * 2.5) > 0, 1, WOOL / WHITE))


def threads():
    """Mărțișoare by the hundred, red and white, on the wool they are twisted from."""
    p = [hamper(), *heap(clew, .36, .29, ((0, 1), (.62, 6)))]
    p += [skein((WOOL, WHITE)[k % 2]).turn(x=78, z=70 * k).at(.19 * np.cos(1.9 * k) * (k > 0), .19 * np.sin(1.9 * k) * (k > 0), .425 + .04 * (k == 0)) for k in range(5)]
    for k in range(14):                                                    # the longest hang over the rim
        a, c = 2 * np.pi * (k + .4) / 14, (WOOL, WHITE)[k % 2]
        if abs((a % (2 * np.pi)) - 3 * np.pi / 2) < .45:                   # not over the cloth
            continue
        x, y, low = np.cos(a), np.sin(a), .11 + .05 * (k % 3)
        p += [tube([(x * .30, y * .30, .35), (x * .405, y * .405, .345), (x * .415, y * .415, low)], .0085, c, 'plain', 3), lathe([(-.045, .020), (-.01, .014), (.008, .004)], c, 'plain', 5).at(x * .415, y * .415, low)]
    return total(p)


def egg(c):
    return lathe([(-.050, .014), (-.026, .040), (.018, .038), (.054, .008)], c, 'glass', 6, 90, caps=(False, True))


def eggs():
    """Red ones, and some that somebody sat up for all night."""
    p = [hamper(), *heap(lambda: egg((WOOL, WOOL, WOOL, WOOL * .7, SUN * .8, DEEP)[dice.integers(6)]), .36, .30, ((0, 2), (.32, 7), (.60, 11), (.86, 14)))]
    p += [mesh([(np.cos(a) * .34, np.sin(a) * .34, .30), (np.cos(a + .06) * .34, np.sin(a + .06) * .34, .30), (np.cos(a + .1) * .45, np.sin(a + .1) * .45, .33 + .03 * np.sin(a * 9))], [(0, 1, 2), (2, 1, 0)], 'straw', 'plain', 0) for a in np.arange(0, 6.28, .3)]
    return total(p)


def garland():
    """Garlic over a door, its back at y = 0, the middle of its line at z = 0."""
    x = np.linspace(-.62, .62, 13)
    z = .30 * (x / .62) ** 2 - .15
    p = [tube(np.c_[x, np.full(13, -.03), z], .016, 'straw', 'straw', 4)]
    p += [clove(.058).turn(x=rand(120, 200), y=rand(-30, 30)).at(a, -.06, b - .03) for a, b in zip(x, z)]
    for s in (-1, 1):
        p += [tube([(s * .62, -.03, .15), (s * (.60 + .05 * k), -.045, -.12 - .04 * k)], .011, c, 'plain', 3) for k, c in enumerate((WOOL, WHITE))] + [clove(.058).turn(x=180).at(s * .65, -.05, .07 - .09 * k) for k in range(3)]
    return total(p + [lathe([(-.02, .05), (.02, .05)], WOOL, 'cloth', 8, 30).turn(x=90).at(s * .62, -.04, .16) for s in (-1, 1)])


def snowdrops():
    """A clump that glints, the snow not quite gone round it."""
    p = [lathe([(-.02, .17), (.018, .12), (.028, .04)], linear('#dfe8f2'), 'plain', 8, 70, caps=(False, False)).size(1.15, .8, 1).at(.03, .02)]
    for k in range(8):
        a, r, h = 2.4 * k, .055 * k ** .5, rand(.17, .27)
        x, y, d = np.cos(a) * r, np.sin(a) * r, np.array((np.cos(a), np.sin(a), 0))
        top = np.array((x, y, h)) + d * .02
        p.append(tube([(x, y, .02), (x, y, h * .7), top, top + d * .035 - (0, 0, .012)], .0055, LEAF, 'plain', 3, caps=(False, False)))
        p.append(glowing(lathe([(-.062, .021), (-.030, .026), (0, .004)], linear('#f4f8ff'), 'plain', 6, 60).at(*(top + d * .038 - (0, 0, .010))), 'soft_moon' if k % 4 == 0 else 'plain'))
        p += [blade(h * .95, .026, BASIL, 2.2).turn(z=np.degrees(a) + s * 50).at(x, y, .01) for s in (-1, 1)]
    return total(p)


def sanziene():
    """Bedstraw on the night when it shines."""
    p = []
    for k in range(9):
        a, r, h = 2.4 * k, .06 * k ** .5, rand(.34, .52)
        x, y, end = np.cos(a) * r, np.sin(a) * r, np.array((np.cos(a) * r * 2.1, np.sin(a) * r * 2.1, h))
        p.append(tube([(x, y, 0), end], .006, 'grass', 'plain', 3, caps=(False, False)))
        p += [blade(.07, .014, ('grass', 'grass_light')[j % 2], .4).turn(z=72 * j).at(*(np.array((x, y, 0)) * (1 - t) + end * t)) for t in (.3, .6) for j in range(4)]
        for j in range(8):
            b = ball(.026 - .002 * j, BEDSTRAW).turn(x=40 * j, y=25 * j).at(*(end + (.030 * np.cos(2.4 * j) * (1 - j / 9), .030 * np.sin(2.4 * j) * (1 - j / 9), .019 * j - .06)))
            p.append(glowing(b, 'soft_sun' if (j + k) % 2 else 'plain'))
    return total(p)


def wreath():
    """Of bedstraw, to throw on a roof; lies on z = 0."""
    a = np.linspace(0, 2 * np.pi, 17)
    p = [tube(np.c_[np.cos(a) * .17, np.sin(a) * .17, np.full(17, .03)], .026, 'grass', 'plain', 5, caps=(False, False))]
    p += [glowing(ball(.030, BEDSTRAW).at(np.cos(t) * (.17 + .02 * (-1) ** k), np.sin(t) * (.17 + .02 * (-1) ** k), .050), 'soft_sun' if k % 3 == 0 else 'plain') for k, t in enumerate(np.linspace(0, 2 * np.pi, 25)[:-1])]
    p += [blade(.09, .022, 'grass_light', .3).turn(z=np.degrees(t)).at(np.cos(t) * .18, np.sin(t) * .18, .03) for t in np.linspace(0, 2 * np.pi, 11)[:-1]]
    return total(p + [mesh([(-.17, -.01, .03), (-.17, .02, .03), (-.36, .05 * s, .01), (-.37, .05 * s - .03, .01)], [(0, 1, 2, 3), (3, 2, 1, 0)], c, 'cloth', 0) for s, c in ((-1, WOOL), (1, WHITE))])


def log(long=.85, r=.085):
    """One piece for the fire, along x, its middle at the origin."""
    a = np.linspace(0, 2 * np.pi, 8)[:-1]
    ring = lambda x, k: np.c_[np.full(7, x), np.cos(a) * r * k, np.sin(a) * r * k]
    ends = Part()
    for k in (-1, 1):
        q = ring(k * long / 2, 1 if k < 0 else .95)
        ends += mesh(q, facing(q, [(0, 1, 2, 3), (0, 3, 4, 5), (0, 5, 6)], (k, 0, 0)), shade('straw') * .9, 'wood', 0)
    return loft([ring(-long / 2, 1), ring(0, 1.05), ring(long / 2, .95)], shade('bark'), 'bark', (False, False), smooth=60) + ends + tube([(long * .18, 0, r * .8), (long * .24, .02, r * 1.9)], [.030, .022], 'bark', 'bark', 5)


def pile():
    """Whoever comes to the fire takes from it. Below the knee."""
    p = [log(rand(.82, .95), rand(.075, .095)).turn(x=rand(0, 360)).turn(z=rand(-4, 4)).at(rand(-.03, .03), y, z) for z, ys in ((.09, (-.40, -.20, 0, .20, .40)), (.245, (-.30, -.10, .10, .30)), (.395, (-.19, .01, .20))) for y in ys]
    return total(p + [log(.8).turn(z=64, y=-12).at(.62, -.30, .16)])


def embers(r=.85):
    """The fire's bed: ash, stones, what is left of the first logs. High flames are the game's; one can jump over this."""
    p = [lathe([(0, r), (.045, r * .78), (.06, r * .3)], 'earth_dark', 'plain', 14, 60, caps=(False, False)).tint(.55)]
    for k in range(13):
        a = 2 * np.pi * k / 13
        p.append(chunk((.14, .11, .10), 8, .03, ('stone_dark', 'stone')[k % 2], 5).turn(z=rand(0, 360)).at(np.cos(a) * r, np.sin(a) * r, .05))
    for k in range(9):
        a = 2.4 * k
        p.append(glowing(lathe([(0, .11), (.05, .08), (.075, .02)], 'ember', 'ember', 6, 0, caps=(False, False)).at(np.cos(a) * .07 * k * .85, np.sin(a) * .07 * k * .85, .05), 'ember'))
    for k in range(5):
        a = 72 * k + 10
        q = log(.72, .07).tint(lambda co, no: np.where(co[:, :1] > -.02, .13, .55)).turn(y=14).at(-.36, 0, .17).turn(z=a)
        p.append(q)
    return total(p)


def stack():
    """The great fire of Sumedru before it falls in: trunks that lean on each other, straw between them."""
    p = [embers(.95)]
    for k in range(11):
        a, foot = 2 * np.pi * k / 11, .66 + .06 * (k % 3)
        end = np.array((np.cos(a + 2.7) * .26, np.sin(a + 2.7) * .26, 2.05 + .15 * (k % 4)))
        P = np.array([(np.cos(a) * foot, np.sin(a) * foot, .02), end])
        q = tube(np.array([P[0], P.mean(0) + rand(-.02, .02), P[1]]), [.088, .078, .050], 'bark', 'bark', 6)
        p.append(q.tint(lambda co, no: np.interp(co[:, 2:], (.2, 1.1, 1.6), (.14, .5, 1))))
        p.append(glowing(tube([P[0] * (1, 1, 0) + (end - P[0]) * t for t in (.10, .34)], [.030, .020], 'ember', 'ember', 4).at(*(-.035 * np.array((np.cos(a), np.sin(a), 0)))), 'ember'))
    return total(p)


def river_cross():
    """Thrown into the winter river; lies flat, its middle at the origin, and floats."""
    p = [bar(.055, .034, .56, linear('#c0894c'), 'wood', .010).at(0, 0, -.31), bar(.055, .034, .36, linear('#c0894c'), 'wood', .010).turn(y=90).at(-.18, 0, .08)]
    p += [rosette(.050, 6, 'oak', .016, False).at(0, -.017, .08), *(glowing(lathe([(-.020, .030), (0, .036), (.020, .030)], BRASS, 'metal', 8, 30), 'metal').turn(y=t).at(x, 0, z) for x, z, t in ((-.18, .08, 90), (.18, .08, 90), (0, .25, 0), (0, -.31, 0)))]
    for k, (way, long) in enumerate(((-50, .13), (50, .13), (-22, .17), (22, .17), (0, .19))):  # a sprig of basil on its foot
        q = [(0, -.022, 0), (.030, -.030, long * .5), (0, -.040, long * .55), (-.030, -.030, long * .5), (0, -.024, long)]
        p.append(mesh(q, facing(q, [(0, 1, 2), (0, 2, 3), (1, 4, 2), (2, 4, 3)], (0, -1, 0)), (BASIL, linear('#6f9c44'))[k % 2], 'plain', 0, wear=[1, .75, 1, .75]).turn(y=way).at(0, -.004 * (k > 1), -.20))
    p += [tube(curve((0, -.03, -.14), (.05 * s, -.05, -.24), (.10 * s, -.03, -.42), n=2), .010, c, 'cloth', 3) for s, c in ((-1, WOOL), (1, WHITE))]
    return total(p).turn(x=-90)


def standard():
    """The Călușari's flag: a pole with white linen, garlic and wormwood tied to its head. While it stands, they may not stop."""
    p = [tube([(0, 0, -.2), (.02, 0, 1.7), (0, 0, 3.55)], [.030, .026, .020], 'oak_fresh', 'wood', 6)]
    P = np.array([(.03 + .95 * u, .09 * np.sin(u * 5), 3.36 - .80 * v - .16 * u * u) for v in (0, .12, .5, 1) for u in np.linspace(0, 1, 6)])
    f = [(6 * i + k, 6 * i + k + 6, 6 * i + k + 7, 6 * i + k + 1) for i in range(3) for k in range(5)]
    cloth_ = mesh(P, f, WHITE, 'hung_cloth', 80)
    hem = mesh(P[:12] + (0, -.004, 0), f[:5] + [g[::-1] for g in f[:5]], (1, 1, 1), 'hung_weave', 80, uv=[(P[v][0], .12 * (v // 6)) for g in f[:5] + [g[::-1] for g in f[:5]] for v in g])
    p += [cloth_, hem, *(clove(.055).turn(x=170).at(np.cos(a) * .055, np.sin(a) * .055, 3.30 - .06 * k) for k, a in enumerate(np.arange(7) * 2.4))]
    p += [blade(rand(.26, .36), .045, ('moss', 'grass_light')[k % 2], 1.2).tint((1.15, 1.25, 1.3)).turn(z=40 * k).at(0, 0, 3.46) for k in range(9)]
    return total(p + [tube(curve((0, -.03, 3.2), (.05 * s, -.05, 2.9), (.02 * s, -.04, 2.5), n=2), .014, c, 'hung_cloth', 3) for s, c in ((-1, WOOL), (1, SUN), (2.2, WOOL))])


def cup():
    """The tournament's: silver, a die for a knob; two plates for two names. On the inn's sill."""
    p = [lathe([(0, .085), (.02, .085), (.035, .060), (.045, .022), (.085, .016), (.100, .028), (.112, .018), (.130, .040), (.170, .082), (.235, .098), (.290, .094), (.300, .100)], SILVER, 'steel', 14, 40, caps=(True, False)),
         lathe([(.296, .098), (.318, .072), (.335, .020), (.342, .016)], GOLD, 'metal', 14, 40)]
    for s in (-1, 1):
        p.append(tube(curve((s * .088, 0, .185), (s * .150, 0, .190), (s * .165, 0, .262), (s * .098, 0, .280), n=3), .0085, GOLD, 'metal', 5))
        p.append(bar(.090, .006, .026, GOLD, 'metal', .002).at(s * .050, -.111, -.031))
    die = bar(.046, .046, .046, WHITE, 'plain', .007).turn(z=30)  # it shows a three: thrown once, never again
    pips = total([lathe([(0, .0062), (.0012, .0050)], 'black', 'plain', 5, 0).at(x, y, .0462) for x, y in ((-.013, -.013), (0, 0), (.013, .013))]).turn(z=30)
    return total(p + [die.at(0, 0, .338), pips.at(0, 0, .338), bar(.22, .22, .035, 'oak_dark', 'wood', .010).at(0, 0, -.035)]).at(0, 0, .035)


# ---------------------------------------------------------------- the Merry Cemetery


def flat(points, colour, layer=1):
    """A painted shape on a board that looks to -y; what has the higher layer lies on top."""
    q = np.array([(x, -.0022 * layer, z) for x, z in points])
    q, n = np.r_[q, q.mean(0)[None]], len(points)
    return mesh(q, facing(q, [(0, 1, 2, 3)] if n == 4 else [(0, 1, 2)] if n == 3 else [(i, (i + 1) % n, n) for i in range(n)], (0, -1, 0)), colour, 'plain', 0)


def dot(x, z, r, colour, layer=2, tall=1.0, n=8):
    return flat([(x + np.sin(a) * r, z + np.cos(a) * r * tall) for a in 2 * np.pi * np.arange(n) / n], colour, layer)


def stroke(points, w, colour, layer=2):
    """A line of the brush."""
    p = []
    for (a, b), (c, d) in zip(points, points[1:]):
        n = np.array((b - d, c - a)) / (np.hypot(c - a, d - b) + 1e-9) * w / 2
        p.append(flat([(a - n[0], b - n[1]), (c - n[0], d - n[1]), (c + n[0], d + n[1]), (a + n[0], b + n[1])], colour, layer))
    return total(p)


def written(words, height, colour, w, layer=1):
    """Letters of the same brush, their middle at the origin."""
    p, long = text(words, height, colour, w, draw=lambda q, c, r: stroke([(a, b) for a, _, b in q], r, c, layer))
    return p.at(-(long - height * .15) / 2)


def doll(x, coat, legs='black', hat=None, long=.13, arms=((-.052, .19), (.052, .17)), face=FLESH):
    """A little painted man, as everybody's uncle paints them."""
    p = [stroke([(x + s * .018, .145), (x + s * .020, .035)], .022, legs, 1) for s in (-1, 1)] + [stroke([(x + s * .012, .035), (x + s * .036, .035)], .016, 'black', 2) for s in (-1, 1)]
    p += [flat([(x - .026, .262), (x + .026, .262), (x + .046, long), (x - .046, long)], coat, 2)] + [stroke([(x + (.024 if a > 0 else -.024), .250), (x + a, z)], .019, coat, 3) for a, z in arms] + [dot(x + a, z, .010, face, 4, n=6) for a, z in arms]
    p += [dot(x, .292, .027, face, 3, 1.15), *(dot(x + s * .009, .297, .0035, 'black', 4, n=4) for s in (-1, 1)), stroke([(x - .008, .279), (x + .008, .279)], .0035, WOOL, 4)]
    if hat:
        p.append(flat([(x + a, z) for a, z in hat[1]], hat[0], 5))
    return p


CAP, POINT, BRIM = [(-.031, .300), (.031, .300), (.024, .334), (-.024, .334)], [(-.034, .300), (.034, .300), (.006, .385)], [(-.046, .304), (.046, .304), (.026, .316), (.022, .345), (-.022, .345), (-.026, .316)]


def fallen(klass):
    """The picture's left half: who lies here."""
    x = -.088
    p = dict(
        razboinic=lambda: doll(x, WOOL, 'oak_dark', (SILVER, CAP), arms=((-.056, .235), (.050, .17))) + [stroke([(x - .056, .215), (x - .062, .345)], .011, SILVER, 5), stroke([(x - .074, .243), (x - .040, .243)], .008, GOLD, 6), stroke([(x - .034, .185), (x + .034, .185)], .012, SUN, 4)],
        vanator=lambda: doll(x, LEAF * .7, 'oak', (LEAF * .5, POINT), arms=((-.056, .215), (.050, .205))) + [stroke([(x - .052, .125), (x - .076, .170), (x - .078, .255), (x - .052, .300)], .008, 'oak_dark', 5), stroke([(x - .052, .125), (x - .052, .300)], .003, WHITE, 5)],
        mag=lambda: doll(x, linear('#5d3fa0'), 'black', (linear('#43307a'), POINT), .045, ((-.056, .215), (.050, .17))) + [stroke([(x - .058, .040), (x - .058, .330)], .009, 'oak_fresh', 5), dot(x - .058, .345, .016, SUN, 6), flat([(x - .020, .280), (x + .020, .280), (x, .205)], WHITE, 5)],
        ocrotitor=lambda: doll(x, WHITE, 'stone_dark', (GOLD, CAP), .070, ((-.050, .17), (.054, .19))) + [*(stroke([(x + s * .015, .258), (x + s * .020, .085)], .012, GOLD, 4) for s in (-1, 1)), dot(x, .335, .012, SUN, 6), dot(x + .058, .175, .034, SILVER, 6), dot(x + .058, .175, .015, WOOL, 7)],
        asasin=lambda: doll(x, linear('#3a2b44'), 'black', (linear('#2a1f33'), POINT), arms=((-.060, .175), (.060, .175))) + [stroke([(x - .028, .262), (x + .028, .262)], .016, WOOL, 5), stroke([(x + .02, .258), (x + .062, .225)], .011, WOOL, 5), *(stroke([(x + s * .060, .170), (x + s * .070, .110)], .008, SILVER, 5) for s in (-1, 1))],
        hacker=lambda: doll(x, linear('#1d2430'), 'black', (linear('#141a24'), CAP), .075, ((-.048, .20), (.048, .20)), ) + [glowing(stroke([(x - .03, .16), (x + .03, .16)], .007, 'cyan', 5), 'soft_core'), glowing(stroke([(x - .038, .10), (x + .038, .10)], .007, 'cyan', 5), 'soft_core'), flat([(x - .046, .190), (x + .046, .190), (x + .046, .216), (x - .046, .216)], 'steel', 6), glowing(stroke([(x - .018, .301), (x + .018, .301)], .008, 'cyan', 6), 'soft_core')])
    return total(p[klass]())


def killer(kind):
    """The right half: who did it, looking at him."""
    x, grey, brown = .086, linear('#7d838c'), linear('#6b4529')

    def beast(c, head, ears, tail, belly=.045):
        p = [dot(x + .012, .115, .064, c, 2, .58, 10), *(stroke([(x + a, .100), (x + a - .004, .035)], .017, c, 1) for a in (-.036, -.016, .040, .060)), stroke([(x - .020, .125), (x - .050, .165)], .050, c, 3), dot(x - .052, .172, head, c, 4, .9)]
        return p + [flat([(x - .048, .150), (x - .112, .152), (x - .108, .168), (x - .055, .194)], c, 4), *(flat([(x - .066 + a, .188), (x - .042 + a, .190), (x - .050 + a, .192 + ears)], c, 5) for a in (0, .026)), stroke([(x + .062, .130), (x + .096, .128 + tail), (x + .106, .085 + tail)], .026, c, 2), dot(x - .110, .163, .007, 'black', 6, n=5),
                    dot(x - .066, .179, .0060, WOOL, 6, n=5), *(flat([(x - .100 + a, .153), (x - .088 + a, .153), (x - .094 + a, .136)], WHITE, 6) for a in (0, .020))]
    p = dict(
        wolf=lambda: beast(grey, .033, .036, .020),
        bear=lambda: [dot(x, .150, .058, brown, 2, 1.45, 10), dot(x - .010, .268, .040, brown, 4), *(dot(x + a, .302, .013, brown, 3, n=6) for a in (-.038, .020)), *(stroke([(x + s * .030, .100), (x + s * .034, .033)], .036, brown, 3) for s in (-1, 1)), *(stroke([(x + s * .035, .210), (x - .052 + .02 * s, .245 + .02 * s)], .028, brown, 5) for s in (-1, 1)),
                      dot(x - .024, .256, .017, linear('#a87c50'), 5), dot(x - .030, .260, .006, 'black', 6, n=5), *(dot(x - .018 + a, .280, .005, 'black', 6, n=5) for a in (0, .020))],
        jelly=lambda: [flat([(x - .080, .035), (x + .075, .035), (x + .070, .100), (x + .040, .155), (x, .172), (x - .042, .155), (x - .074, .100)], LEAF, 2), dot(x - .030, .120, .014, WHITE, 3), dot(x + .010, .124, .014, WHITE, 3), dot(x - .033, .119, .006, 'black', 4, n=5), dot(x + .007, .123, .006, 'black', 4, n=5), stroke([(x - .040, .080), (x - .010, .070), (x + .020, .082)], .006, DEEP, 4), dot(x + .042, .110, .010, linear('#a8e08a'), 3)],
        bandit=lambda: doll(x, brown, 'black', ('black', BRIM), arms=((-.056, .235), (.050, .16))) + [stroke([(x - .056, .200), (x - .060, .330)], .009, 'oak', 5), flat([(x - .062, .330), (x - .100, .340), (x - .096, .285), (x - .060, .300)], SILVER, 6), stroke([(x - .018, .286), (x, .290), (x + .018, .286)], .007, 'black', 5)],
        strigoi=lambda: [flat([(x - .050, .035), (x - .025, .055), (x, .035), (x + .025, .055), (x + .052, .035), (x + .036, .270), (x, .318), (x - .036, .270)], linear('#cfd8dc'), 2), dot(x - .012, .270, .009, WOOL, 4), dot(x + .012, .270, .009, WOOL, 4), flat([(x - .012, .246), (x + .012, .246), (x, .224)], 'black', 4),
                         *(stroke([(x + s * .030, .215), (x - .064 + .016 * s, .205 + .018 * s)], .018, linear('#b4c0c6'), 3) for s in (-1, 1))],
        machine=lambda: [flat([(x - .040, .120), (x + .040, .120), (x + .040, .225), (x - .040, .225)], 'steel', 2), flat([(x - .026, .236), (x + .026, .236), (x + .026, .288), (x - .026, .288)], 'concrete', 3), glowing(stroke([(x - .020, .264), (x + .010, .264)], .012, 'signal', 4), 'soft_egg'), stroke([(x, .288), (x + .010, .330)], .005, 'steel', 3), dot(x + .011, .334, .007, WOOL, 4),
                         *(stroke([(x + s * .024, .120), (x + s * .028, .035)], .017, 'concrete', 1) for s in (-1, 1)), *(stroke([(x + s * .040, .205), (x - .070 + .02 * s, .190 + .02 * s)], .013, 'concrete', 4) for s in (-1, 1)), glowing(dot(x, .170, .014, 'cyan', 4), 'soft_core')],
        chief=lambda: [flat([(x - .062, .040), (x + .062, .040), (x + .048, .250), (x - .048, .250)], linear('#7a1f1c'), 2), dot(x, .278, .038, linear('#a8342a'), 3), *(flat([(x + s * .020, .302), (x + s * .040, .296), (x + s * .066, .372)], WHITE, 4) for s in (-1, 1)), flat([(x - .028, .304), (x + .028, .304), (x + .030, .335), (x + .014, .318), (x, .340), (x - .014, .318), (x - .030, .335)], SUN, 5),
                       *(dot(x + s * .013, .284, .0065, SUN, 5, n=5) for s in (-1, 1)), *(flat([(x + a, .262), (x + a + .009, .262), (x + a + .0045, .247)], WHITE, 5) for a in (-.016, .007)), *(stroke([(x + s * .046, .228), (x - .060 + .024 * s, .200 + .024 * s)], .026, linear('#a8342a'), 4) for s in (-1, 1))],
        any=lambda: [flat([(x - .050, .035), (x + .050, .035), (x + .034, .270), (x, .322), (x - .034, .270)], 'black', 2), dot(x, .272, .021, WHITE, 3, 1.2), *(dot(x + s * .008, .276, .0055, 'black', 4, n=5) for s in (-1, 1)), stroke([(x - .060, .040), (x - .048, .345)], .008, 'oak', 5), flat([(x - .050, .345), (x - .004, .352), (x + .030, .318), (x - .004, .332), (x - .050, .330)], SILVER, 6), dot(x - .054, .190, .009, WHITE, 6, n=6)])
    return total(p[kind]())


PICTURE = 1.02  # the height of the panel's foot on every cross


def tulip(x, z, c, k=1.0, layer=2):
    """One of the flowers that run along every border."""
    return [stroke([(x, z - .045 * k), (x, z)], .006 * k, LEAF, layer), *(flat([(x, z - .030 * k), (x + s * .022 * k, z - .012 * k), (x + s * .006 * k, z - .020 * k)], LEAF, layer) for s in (-1, 1)), flat([(x - .013 * k, z), (x, z - .006 * k), (x + .013 * k, z), (x + .015 * k, z + .022 * k), (x, z + .012 * k), (x - .015 * k, z + .022 * k)], c, layer + 1)]


def merry(kind=0):
    """Blue, as heaven must be. A board with room for the verse, a panel for the picture, arms, and a small roof so that he stays dry.
    The picture's two halves stand where the cross stands."""
    w, foot, high, arms, far = (.46, .44, .42)[kind], .12, 1.43, 1.57, (.47, .44, .42)[kind]
    p = [bar(.15, .10, .30, 'oak_dark', 'wood', .01).at(0, .04, -.15), bar(w, .06, high - foot, MERRY, 'plain', .012, worn=1.15).at(0, .03, foot)]
    top = (1.97, 1.93, 2.04)[kind]
    p += [bar(.19, .06, top - high, MERRY, 'plain', .012, worn=1.15).at(0, .03, high), bar(.19, .058, 2 * far, MERRY, 'plain', .012, worn=1.15).turn(y=90).at(-far, .03, arms)]
    p += [lathe([(-.030, .115 - .015 * kind), (.030, .115 - .015 * kind)], MERRY, 'plain', (12, 4, 8)[kind], 30).turn(x=90).at(s * far, .03, arms) for s in (-1, 1)]  # round, pointed or cut ends
    front = [flat([(-w / 2 + .03, .17), (w / 2 - .03, .17), (w / 2 - .03, .97), (-w / 2 + .03, .97)], DEEP, 1), flat([(-.19, PICTURE), (.19, PICTURE), (.19, PICTURE + .385), (-.19, PICTURE + .385)], (linear('#f0e2b6'), linear('#dfeef2'), linear('#f3d9c0'))[kind], 1), flat([(-.19, PICTURE), (.19, PICTURE), (.19, PICTURE + .036), (-.19, PICTURE + .036)], LEAF, 2)]
    front += [stroke([(-w / 2 + .05 + .004 * (k % 2), .90 - .052 * k), (w / 2 - .05 - (.03, .06, .02, .09)[k % 4], .90 - .052 * k)], .014, WHITE, 3) for k in range(8)]  # his verse
    c = ((WOOL, SUN), (SUN, WHITE), (WHITE, WOOL))[kind]
    for s in (-1, 1):
        front += [stroke([(s * (w / 2 - .012), .15), (s * (w / 2 - .012), high - .02)], .011, c[1], 3), *tulip(s * .26, arms + .02, c[0], 1.9), dot(s * far, arms, .062, c[1], 2), dot(s * far, arms, .034, c[0], 3), dot(s * far, arms, .014, c[1], 4, n=6)]
    front += [*tulip(0, .40, c[0], 2.6, 4), *(q for s in (-1, 1) for q in tulip(s * .12, .33, c[1], 1.8, 4)), dot(0, arms, .076, c[0], 2), *(dot(np.sin(a) * .050, arms + np.cos(a) * .050, .020, c[1], 3, n=6) for a in 2 * np.pi * np.arange(6) / 6), dot(0, arms, .019, LEAF, 4, n=6),
              *tulip(0, arms + .23, c[1], 2.2)]
    back = [flat([(-w / 2 + .04, .17), (w / 2 - .04, .17), (w / 2 - .04, 1.38), (-w / 2 + .04, 1.38)], DEEP, 1), *tulip(0, 1.02, c[0], 6.5, 2), *(q for s in (-1, 1) for q in tulip(s * .11, .66, c[1], 4.0, 2)), dot(0, arms, .07, c[1], 2), dot(0, arms, .03, c[0], 3)]
    p += [total(front), total(back).turn(z=180).at(0, .060, 0)]
    edge, ridge = (.42, .38, .34)[kind], (.20, .26, .32)[kind]
    for s in (-1, 1):                                                      # two boards of roof, sawn along the eaves
        q = sawn(.30, lambda x: -.018 * abs(np.sin(x / .30 * 4 * np.pi)), np.hypot(edge, ridge), 8, .022, (WOOL * .8, 'shingle', WOOL * .8)[kind], 'plain' if kind != 1 else 'shingle', back=True)
        p.append(q.at(-.15).turn(x=-90 + np.degrees(np.arctan2(ridge, edge))).turn(z=90 * s).at(s * edge, .03, top - ridge * .55))
    p += [flat([(-edge * .80, top - ridge * .50), (edge * .80, top - ridge * .50), (0, top + ridge * .34)], c[1], 1).at(0, -.095, 0), lathe([(0, .022), (.05, .030), (.10, .004)], SUN, 'plain', 6, 30).at(0, .03, top + ridge * .45)]
    return total(p)


def mound():
    """Earth before a cross, with flowers on it."""
    p = [lathe([(0, .46), (.10, .36), (.15, .12)], 'earth_dark', 'plain', 10, 60, caps=(False, False)).size(.62, 1.5, 1).at(0, -.74)]
    return total(p + [flowers((SUN, 'red', 'cream'), .50, .5, 5, .20, .045).at(0, -.45 - .28 * k) for k in range(3)])


def candle_lamp():
    """Red glass, a wick: it burns for a day."""
    return total([lathe([(0, .060), (.015, .060), (.03, .045)], BRASS, 'metal', 8, 30), glowing(lathe([(.03, .042), (.08, .052), (.14, .046)], linear('#c8302a'), 'glass', 8, 60), 'soft_lantern'), lathe([(.14, .056), (.165, .040), (.20, .010), (.22, .012)], BRASS, 'metal', 8, 30)])


NAME = 2.80, .32  # how wide and high the board with the cemetery's name is painted, in metres


def name_board():
    """The picture on it, assets/world/cemetery.png: letters of strokes would break up from afar, a picture only grows soft."""
    k = 1024 / NAME[0]
    z, x = np.mgrid[int(NAME[1] * k) - .5:-.5:-1, .5:1024] / k
    x, lines, long = x - NAME[0] / 2, [], 0
    for letter in 'CIMITIRUL VESEL':
        own = []
        text(letter, .215, SUN, 0, lambda q, c, r: own.append(q[:, [0, 2]]) or total([]))
        lines += [q + (long, 0) for q in own]
        long += max((q[:, 0].max() for q in own), default=.03) + .075
    rgb = np.tile(DEEP, (*x.shape, 1))
    def paint(far, colour):                                                # soft over one pixel of its edge
        rgb[:] += np.clip(.5 - far * k, 0, 1)[..., None] * (np.asarray(colour) - rgb)
    for q in lines:
        q = q - ((long - .075) / 2, (.215 - NAME[1]) / 2)
        for a, b in zip(q, q[1:]):
            t = np.clip(((x - a[0]) * (b - a)[0] + (z - a[1]) * (b - a)[1]) / ((b - a) @ (b - a)), 0, 1)
            paint(np.hypot(x - a[0] - t * (b - a)[0], z - a[1] - t * (b - a)[1]) - .018, linear('#ffe66a'))   # bright: the roof's shade lies on it
    for side, c in ((-1, WOOL), (1, WOOL)):
        for r, colour in ((.055, c), (.024, WHITE)):
            paint(np.hypot(x - side * 1.32, z - NAME[1] / 2) - r, colour)
    Image.fromarray((screen(rgb) * 255 + .5).astype(np.uint8)).quantize(24, dither=0).save(f'{ASSETS}/world/cemetery.png', optimize=True)


def cem_gate():
    """CIMITIRUL VESEL, it says; who goes in doesn't have to hurry. Posts 1.5 m to each side."""
    p = []
    for s in (-1, 1):
        p += [hewn([(-.1, .24), (.5, .24), (.56, .19), (2.35, .19), (2.42, .25), (2.55, .25)], MERRY, 'plain', .14).at(s * 1.5), rosette(.085, 6, 'red', .03, False).at(s * 1.5, -.125, .30)]
        p += [total(tulip(0, .0, c, 4.2)).at(s * 1.5, -.098, 1.05 + .42 * k) for k, c in enumerate((SUN, WHITE, WOOL))]
    p += [bar(.20, .16, 3.7, MERRY, 'plain', .03, parts=3).turn(y=90).at(-1.85, 0, 2.62), arch(2.80, .34, .06, DEEP, .07).at(-1.40, -.035, 2.54)]
    p.append(bar(.34, .06, 2.9, DEEP, 'plain', .02).turn(y=90).at(-1.45, 0, 2.90))
    w, h = NAME
    name_board()
    board = mesh([(-w / 2, 0, 0), (w / 2, 0, 0), (w / 2, 0, h), (-w / 2, 0, h)], [(0, 1, 2, 3)], (1, 1, 1), 'cemetery_name', 0)
    board.uv[:] = (0, 0), (1, 0), (1, 1), (0, 1)
    p.append(board.at(0, -.040, 2.90 - h / 2))
    return total(p + [gable(-.42, .42, -1.85, 1.85, 3.06, 3.52, rows=3, width=.32, flare=.2, boards=(True, True)).turn(z=90), finial(.30).at(-1.7, 0, 3.50), finial(.30).at(1.7, 0, 3.50)])


# ---------------------------------------------------------------- what hangs about the square

SPAN, ICE, EARS = 1.08, linear('#4d86c8'), linear('#d8982c')


def swag(hung, n=9, cords=(('straw', .011),), dip=.25, low=.03):
    """Between two nails 1.08 m apart at z = 0, its back at y = 0; `hung(k)` hangs from its own origin."""
    t, p = np.linspace(-1, 1, 9 if len(cords) < 2 else 25), []
    for k, (c, r) in enumerate(cords):
        turn = 30 * t + np.pi * k
        p.append(tube(np.c_[t * SPAN / 2, -.035 + (len(cords) > 1) * r * np.cos(turn), dip * (t * t - 1) + (len(cords) > 1) * r * np.sin(turn)], r, c, 'plain', 4 if len(cords) < 2 else 3))
    return total(p + [hung(k).at(u * SPAN / 2, -.04, dip * (u * u - 1) + low) for k, u in enumerate(np.linspace(-1, 1, n + 2)[1:-1])])


def ribbons(colours, long=.34):
    """Ends that move a little with the wind, from a knot at z = 0."""
    p = [tube([(0, -.03, .01), ((k - (len(colours) - 1) / 2) * .045, -.05, -long * .5), ((k - (len(colours) - 1) / 2) * .075, -.035, -long * (1 - .12 * (k % 2)))], [.013, .016, .014], c, 'cloth', 3) for k, c in enumerate(colours)]
    return total(p + [ball(.034, colours[0], 'cloth').at(0, -.035, 0)])


def sprig(colours, n=5, long=.17, wide=.055, down=150):
    return total([blade(long * rand(.8, 1.15), wide, colours[k % len(colours)], .4).turn(x=rand(-14, 26), y=down + (k - (n - 1) / 2) * 210 / n) for k in range(n)])


def tassel(c, high=.15):
    return total([ball(.030, c, 'cloth').at(0, 0, -.035), lathe([(-high, .046), (-.075, .028), (-.05, .018)], c, 'cloth', 7, 30, caps=(True, False))])


def sausage():
    """One link, and the string to the next."""
    c = linear('#7c2d20') * rand(.85, 1.2)
    return tube(curve((-.066, 0, -.02), (-.03, -.01, -.066), (.03, -.01, -.066), (.066, 0, -.02), n=2), [.010, .030, .034, .034, .034, .030, .010], c, 'plain', 6)


def covrig(r=.080):
    """A ring of dough, boiled and baked brown, with poppy on it."""
    a = np.linspace(0, 2 * np.pi, 13)
    q = tube(np.c_[np.cos(a) * r, np.full(13, 0), np.sin(a) * r - r], .026, linear('#b06a26'), 'plain', 6, caps=(False, False))
    return q.tint(lambda co, no: 1 + .35 * np.clip(-no[:, 1:2], 0, 1))


def snowdrop(k):
    p = [sprig((BASIL, 'grass_light'), 3, .13, .030)]
    return total(p + [tube([(s * .01, -.02, 0), (s * .04, -.045, -.02), (s * .045, -.045, -.05)], .005, LEAF, 'plain', 3) + lathe([(-.075, .024), (-.035, .028), (0, .006)], linear('#f4f8ff'), 'plain', 6, 60).at(s * .045, -.045, -.045) for s in (-1, 1)])


def yellow(k, glow=True):
    """Bedstraw; every third flower keeps the light of its night."""
    p = [sprig(('grass', 'grass_light'), 3, .13, .024)] + [ball(rand(.026, .036), BEDSTRAW).at(rand(-.055, .055), -.035 - .02 * (j % 2), rand(-.075, .03)) for j in range(6)]
    return total(p + [glowing(ball(.032, BEDSTRAW).at(0, -.06, -.02), 'soft_sun')] * (k % 2 == 0))


def turtle_doves():
    """At Dragobete birds are betrothed: two of them, beak to beak, on a ridge along x."""
    def dove(c):
        q = [lathe([(-.17, .012), (-.09, .052), (.02, .070), (.10, .050), (.14, .022)], c, 'plain', 8, 80).turn(y=72).at(0, 0, .085), ball(.043, c).at(.125, 0, .165), tube([(.08, 0, .12), (.12, 0, .16)], [.044, .036], c, 'plain', 6)]
        q += [lathe([(0, .010), (.035, .001)], 'amber', 'plain', 4).turn(y=98).at(.163, 0, .162), mesh([(-.14, -.028, .050), (-.14, .028, .050), (-.29, .045, .020), (-.29, -.045, .020)], [(0, 1, 2, 3), (3, 2, 1, 0)], c * .7, 'plain', 0)]
        q += [lathe([(-.13, .004), (-.03, .040), (.07, .030)], c * .78, 'plain', 5, 80).turn(y=74).size(1, .4, 1).at(-.02, .058 * s, .098) for s in (-1, 1)]
        return total(q + [lathe([(0, .0065), (.002, .004)], 'black', 'plain', 5).turn(x=90 * s).at(.135, -.042 * s, .172) for s in (-1, 1)])
    return total([dove(linear('#d9dde2')).turn(z=4).at(-.21), dove(linear('#c9a893')).turn(z=176).at(.21)])


def candle(h=.17):
    """Somebody sits up with it."""
    p = [lathe([(0, .022), (h, .020), (h + .006, .008)], WHITE, 'plain', 7, 40, caps=(False, True)), glowing(lathe([(h, .004), (h + .020, .015), (h + .062, .001)], SUN, 'plain', 6, 80), 'soft_lantern')]
    return total(p + [lathe([(0, .050), (.012, .055)], BRASS, 'metal', 8, 30)])


def blessed():
    """A smaller basket than the one from which eggs are taken: its cake, its eggs and its candle wait for the priest."""
    p = [hamper(.27, .20), lathe([(.19, .15), (.27, .165), (.31, .13), (.325, .03)], linear('#8a4a1c'), 'plain', 12, 60, caps=(False, True)), *(tube([(-.13 * np.cos(a), -.13 * np.sin(a), .315), (0, 0, .345), (.13 * np.cos(a), .13 * np.sin(a), .315)], .017, linear('#c98a3c'), 'plain', 4) for a in (0.6, 2.17))]
    p += [egg((WOOL, WOOL, SUN * .8, DEEP)[k % 4]).turn(x=rand(40, 120), z=rand(0, 360)).at(np.cos(a) * .205, np.sin(a) * .205, .235) for k, a in enumerate(np.arange(9) * .698)]
    return total(p + [candle(.26).at(.08, .12, .24)])


GREENS = (BASIL, 'grass_light', linear('#5f8f3a'))
HANG = dict(
    andrei=(None, lambda: total([braid(.50, 8).at(0, -.05), ribbons((WOOL, WHITE), .26)])),
    ignat=(lambda: swag(lambda k: sausage(), 8, dip=.22, low=.012), lambda: total([sausage().turn(y=90 * (k % 2) - 45).at(.03 * (-1) ** k, -.05, -.05 - .085 * k) for k in range(5)] + [ribbons((WOOL,), .10)])),
    boboteaza=(lambda: swag(lambda k: sprig(GREENS, 5, .15, .045) if k % 2 else total([ribbons((ICE, WHITE), .24)]), 9, ((WHITE, .010), (ICE, .010))), lambda: total([sprig(GREENS, 11, .30, .06), ribbons((WOOL, WHITE, ICE), .36)])),
    dragobete=(lambda: swag(lambda k: total([sprig(GREENS, 5, .17, .060), ribbons((WOOL, WOOL), .24).at(0, -.02)]) if k % 3 == 1 else total([snowdrop(k), sprig(GREENS, 3, .15, .055)]), 9, ((WOOL, .014), (WHITE, .014))), lambda: total([snowdrop(k).size(1.5).turn(y=(k - 1) * 34).at((k - 1) * .05, -.01 * k, -.02) for k in range(3)] + [ribbons((WOOL, WHITE), .34)])),
    martisor=(lambda: swag(lambda k: tassel((WOOL, WHITE)[k % 2], .16 if k % 4 else .22), 7, ((WOOL, .015), (WHITE, .015))), lambda: total([skein((WOOL, WHITE)[k]).size(1.9).turn(x=90, y=18 * (2 * k - 1)).at(0, -.05 - .015 * k, 0) for k in range(2)] + [tube([(0, -.05, 0), (s * .05, -.06, -.22 - .06 * (s > 0))], .012, c, 'cloth', 4) + tassel(c, .20).at(s * .05, -.06, -.20 - .06 * (s > 0)) for s, c in ((-1, WOOL), (1, WHITE))])),
    paste=(lambda: swag(lambda k: sprig(GREENS, 3, .13, .035) if k % 2 else egg((WOOL, SUN * .8, WOOL, DEEP, WOOL)[k // 2 % 5]).size(1.9).at(0, -.03, -.10), 9, ((LEAF, .010),)), lambda: total([sprig(GREENS, 9, .26, .05)] + [egg(c).size(1.3).at(x, -.07, z) for c, x, z in ((WOOL, 0, -.08), (SUN * .8, -.065, -.19), (DEEP, .065, -.20))] + [ribbons((WOOL,), .12)])),
    rusalii=(lambda: swag(lambda k: sprig((*GREENS, linear('#a9b8a0')), 6, .21, .075), 9, ((LEAF, .012),)), lambda: total([sprig((*GREENS, linear('#a9b8a0')), 15, .38, .085), ribbons((WOOL, WHITE, SUN), .30)])),
    sanziene=(lambda: swag(yellow, 11, ((LEAF, .010),)), lambda: total([wreath().turn(x=90).size(1.15).at(0, -.01, -.16)])),
    sumedru=(lambda: swag(lambda k: covrig(.066 + .012 * (k % 2)), 7, low=.02), lambda: total([covrig().turn(z=26 * (k - 1)).at(0, -.05 - .015 * k, -.09 * k) for k in range(3)] + [lathe([(-.17, .010), (-.09, .034), (0, .030), (.02, .008)], EARS, 'plain', 6, 80, caps=(False, False)).turn(y=s * 24).at(s * .07, -.05, -.06) for s in (-1, 1)] + [ribbons((WOOL,), .10)])),
)


# ---------------------------------------------------------------- the tables before the inn

TOP = .64  # of the table: where a sitting hand lies


def game_table():
    """Eight-sided, so that nobody sits at a corner; the top is a barrel's worth of planks, the rosette its middle."""
    r, p = .80, []
    for k in range(9):
        x0 = -r + 2 * r * k / 9
        x1, edge = x0 + 2 * r / 9 - .006, lambda x: min(r, r * 1.4142 - abs(x))
        q = [(x0, -edge(x0)), (x1, -edge(x1)), (x1, edge(x1)), (x0, edge(x0))]
        rings = [[(x, y, z) for x, y in q] for z in (TOP - .045, TOP)]
        p.append(loft(rings, shade('oak', .10), 'wood', (False, True), smooth=20))
    p += [bar(.10, .05, 2 * r * .4142 + .02, 'oak_dark', cut=.012).turn(y=90).at(-r * .4142 - .01, -r + .015, TOP - .075).turn(z=45 * k) for k in range(8)]
    p += [hewn([(0, .13), (.10, .13), (.16, .08), (.30, .12), (.44, .08), (.50, .13), (TOP - .05, .13)], cut=.15).at(x, y) for x in (-.40, .40) for y in (-.40, .40)]
    return total(p + [bar(.06, .05, 1.13, 'oak', cut=.01).turn(y=90).at(-.565, 0, .10).turn(z=a) for a in (45, -45)])


def chair():
    """Who sits on it stands at the origin and looks to -y; the seat is behind him."""
    y, p = .17, [lathe([(.385, .185), (.405, .205), (.425, .200), (.430, .170)], 'oak', 'planks', 10, 40).at(0, .17)]
    p += [tube([(np.cos(a) * .13, y + np.sin(a) * .13, .39), (np.cos(a) * .20, y + np.sin(a) * .20, 0)], [.026, .020], 'oak_dark', 'wood', 6) for a in np.radians((45, 135, 225, 315))]
    back = sawn(.44, lambda z: -.10 - .05 * np.sin(z / .44 * np.pi) - .025 * (z > .36), lambda z: .10 + .05 * np.sin(z / .44 * np.pi) + .025 * (z > .36), 10, .028, 'oak', back=True).turn(y=-90)
    back += rosette(.075, 6, 'oak', .022, False).at(0, -.004, .26) + rosette(.075, 6, 'oak', .022, False).turn(z=180).at(0, .032, .26)
    return total(p + [back.turn(x=-10).at(0, y + .150, .41)])


def board_open():
    """The backgammon board, open, its points inlaid; stands on z = 0 and is .78 wide."""
    w, d, p = .39, .34, []
    p.append(bar(2 * w, 2 * d, .016, 'oak_dark', 'wood', .004))
    p += [bar(.022, .050, 2 * w + .01, 'oak', cut=.005).turn(y=90).at(-w - .005, s * d, .022) for s in (-1, 1)] + [bar(.022, 2 * d, .046, 'oak', 'wood', .004).at(x, 0, .0) for x in (-w, w)] + [bar(.040, 2 * d, .034, 'oak', 'wood', .004)]
    for side in (-1, 1):
        for k in range(12):
            x = (-w + .040 + .0585 * k) if k < 6 else (.047 + .0585 * (k - 6))
            tri = [(x - .026, side * (d - .026), .0172), (x + .026, side * (d - .026), .0172), (x, side * .060, .0172)]
            p.append(mesh(tri, facing(tri, [(0, 1, 2)], (0, 0, 1)), (WOOL * .8, linear('#e3cfa0'))[(k + (side > 0)) % 2], 'plain', 0))
    return total(p)


def man(c):
    """A piece: a turned disc with a hollow."""
    return lathe([(0, .0245), (.0115, .0245), (.0085, .013)], c, 'plain', 8, 40, caps=(False, True))


def point(n, w=.39, d=.34):
    """The middle of the board's point 1 to 24, at its rim; and the way to the board's middle."""
    k = (12 - n) if n <= 12 else (n - 13)
    return (-w + .040 + .0585 * k) if k < 6 else (.047 + .0585 * (k - 6)), (-1 if n <= 12 else 1) * (d - .052)


def game_of_table():
    """A game begun, as one sees it from the next table."""
    p = [board_open()]
    for c, turn_ in ((WHITE, False), (linear('#5a2a1c'), True)):
        for n, many in ((24, 2), (13, 5), (8, 3), (6, 5)):
            x, y = point(25 - n if turn_ else n)
            p += [man(c).at(x, y - np.sign(y) * .051 * k, .0172) for k in range(many)]
    for x, y, a in ((.17, -.02, 20), (.23, .03, 64)):
        p.append((bar(.026, .026, .026, WHITE, 'plain', .004) + total([lathe([(0, .0030), (.0008, .002)], 'black', 'plain', 4, 0).at(u, v, .0261) for u, v in ((-.007, -.007), (.007, .007), (0, 0), (-.007, .007), (.007, -.007))])).turn(z=a).at(x, y, .0172))
    return total(p)


INKS = dict(R=WOOL, G=linear('#d69a16'), A=linear('#2a5fa8'), N=linear('#1d1a1a'))


def tile(mark=None):
    """A remi tile lying on its back; mark: 'R5'. Its number is cut in and coloured."""
    p = [bar(.040, .056, .012, linear('#ecdfc2'), 'plain', .003)]
    if mark:
        p.append(written(mark[1:], .026, INKS[mark[0]], .0045, .2).at(0, 0, -.010).turn(x=-90).at(0, .001, .0122))
    return total(p)


def rack():
    """Two steps of lime wood with a hand of tiles, their faces to +y: to him who sits there. What others see is their backs."""
    p = [loft([[(x, -.040, 0), (x, .055, 0), (x, .055, .012), (x, .020, .014), (x, .014, .042), (x, -.016, .044), (x, -.040, .072)] for x in (-.215, .215)], shade('oak_fresh'), 'wood', smooth=20)]
    marks = 'R4 R5 R6 N9 A9 G9 A1 A2'.split(), 'N11 N12 N13 G3 R10 A7'.split()
    for row, (y, z) in enumerate(((.030, .012), (-.006, .043))):
        p += [tile(m).turn(z=180).turn(x=-72).at(.175 - .0445 * k - .012 * (k > 2) - .02 * row, y - .004, z + .030) for k, m in enumerate(marks[row])]
    return total(p)


def game_of_remi():
    """The pile face down, some formations laid, a tile thrown."""
    p = []
    for x in range(4):
        for y in range(3):
            p += [tile().turn(z=rand(-4, 4)).at(-.30 + .046 * x, -.09 + .064 * y, .0125 * k) for k in range(3 - (x == 3) - (y == 2 and x > 1))]
    for j, row in enumerate(('R3 R4 R5 R6', 'A10 N10 G10', 'N7 N8 N9')):
        p += [tile(m).at(-.02 + .042 * k + .02 * j, .10 - .075 * j, 0) for k, m in enumerate(row.split())]
    return total(p + [tile('G12').turn(z=24).at(.27, .02, 0)])


CLASSES, KILLERS = 'razboinic vanator mag ocrotitor asasin hacker'.split(), 'wolf bear jelly bandit strigoi machine chief any'.split()
FILES = dict(
    feasts=dict(garlic=garlic, threads=threads, eggs=eggs, garland=garland, snowdrops=snowdrops, sanziene=sanziene, wreath=wreath, log=lambda: log().at(0, 0, .085), pile=pile, embers=embers, stack=stack, river_cross=river_cross, standard=standard, cup=cup),
    cemetery=dict(gate=cem_gate, cross_a=merry, cross_b=lambda: merry(1), cross_c=lambda: merry(2), mound=mound, lamp=candle_lamp, **{f'fallen_{c}': lambda c=c: fallen(c).at(0, 0, PICTURE) for c in CLASSES},
                  **{f'killer_{k}': lambda k=k: killer(k).at(0, 0, PICTURE) for k in KILLERS}),
    customs=dict(birds=turtle_doves, candle=candle, blessed=blessed, **{f'swag_{f}': s for f, (s, _) in HANG.items() if s}, **{f'bunch_{f}': b for f, (_, b) in HANG.items()}),
    tables=dict(table=game_table, chair=chair, board=game_of_table, remi=game_of_remi, rack=rack))
HUNG = 'garland cup board remi rack wreath river_cross birds'.split() + [f'{k}_{f}' for f in HANG for k in ('swag', 'bunch')]            # these don't stand on the earth


if __name__ == '__main__':
    for name in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or FILES:
        pieces = {}
        for i, (thing, make_) in enumerate(FILES[name].items()):
            seed(800 + i)
            painted = thing.startswith(('fallen', 'killer'))               # pictures have no corners
            pieces[thing] = make_() if painted else corner_shade(make_(), ground=None if thing in HUNG else 0, reach=.3 if thing in HUNG else .6, dirt=.25, pull=.02)
            print(thing, sum(pieces[thing].n - 2), np.ptp(pieces[thing].co, axis=0).round(2).tolist(), end='; ')
        print(name, model.write(f'{ASSETS}/village/{name}.glb', pieces))

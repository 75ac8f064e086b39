"""The solomonari's school, above the weather: copper that caught lightning once too often, books as tall as doors, a machine that
knows where each star will be: blender -b --python school.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.carve import carved
from land.rooms import *
from land.wood import rosette, sawn
from people.solid import ball, blend, limb, mirror, strand

STONE, DARK, PALE = linear('#98a5af'), linear('#5f6a75'), linear('#bcc5c9')
COPPER, GREEN, BRASS, JAR = linear('#8a4f2c'), linear('#5f9a8a'), linear('#c09a4e'), linear('#3f6f72')
LEATHER, PAPER, SNOW = [linear(c) for c in ('#5b2f24', '#2f4a5c', '#46543a', '#6b4a2a', '#3d3350')], linear('#d9cda8'), linear('#e6edf2')
ring = lambda z, r, n=8, t=0.0, x=0.0, y=0.0: np.c_[x + np.cos(np.arange(n) * 2 * np.pi / n + t) * r, y + np.sin(np.arange(n) * 2 * np.pi / n + t) * r, np.full(n, z)]


def patina(p, much=.6):
    """Green where rain stands and runs."""
    x, y, z = (p.co[:, k:k + 1] for k in range(3))
    on = np.isin(np.array(p.mat), ['copper'])[p.face()][:, None]
    k = np.clip(.35 + .45 * np.sin(x * 5 + z * 3.1) * np.sin(y * 4.4 - z * 2.3) + .4 * np.clip(p.no[:, 2:], -.4, 1), 0, 1) * much * on
    p.col = p.col * (1 - k) + GREEN * k
    return p


def hoop(r, tall, deep, colour=BRASS, mat='copper', n=24, cut=.0, tones=None):
    """An upright ring on a face looking to -y."""
    a = np.linspace(0, 2 * np.pi, n, endpoint=False)
    return bow(np.c_[np.sin(a) * r, np.cos(a) * r], tall, deep, colour, mat, cut, tones, closed=True)


def cloud(line, r, colour=SNOW, mat='soft_cloud', sides=7):
    """Carved vapour: a few round heaps along a line."""
    return total([lathe([(-k * .55, k * .50), (-k * .15, k * .98), (k * .25, k * .92), (k * .58, k * .58), (k * .74, k * .10)], colour, mat, sides, 90, caps=(False, False)).size(1.25, 1, 1).at(*q) for q, k in zip(line, np.broadcast_to(r, len(line)))])


def column():
    """A whirlwind that was told to stand still: rain-worn stone that turns upward, one copper thread for the lightning. 1.6 x 1.6 m,
    8 m tall."""
    seed(501)
    p = [ashlar(1.60, 1.60, .40, DARK, cut=.07), ashlar(1.44, 1.44, 1.36, STONE, cut=.07, parts=1).at(0, 0, .40), ashlar(1.60, 1.60, .20, PALE, cut=.07).at(0, 0, 1.76)]
    n = 10
    lobes = lambda z, r, t: np.c_[np.cos(np.arange(n) * 2 * np.pi / n + t) * r * (1 - .15 * (np.arange(n) % 2)), np.sin(np.arange(n) * 2 * np.pi / n + t) * r * (1 - .15 * (np.arange(n) % 2)), np.full(n, z)]
    zs = np.linspace(1.94, 7.3, 8)
    rs = np.interp(zs, [1.94, 2.6, 4.6, 6.4, 7.3], [.60, .46, .42, .54, .82])
    p.append(loft([lobes(z, r, .42 * k) for k, (z, r) in enumerate(zip(zs, rs))], STONE, 'dressed', (False, False), smooth=45, wear=[1.14, .84] * (n // 2)))
    t = np.linspace(0, 1, 15)
    p.append(tube(np.c_[np.cos(t * 8.6) * np.interp(t * 5.4 + 1.94, zs, rs) * 1.02, np.sin(t * 8.6) * np.interp(t * 5.4 + 1.94, zs, rs) * 1.02, 1.94 + t * 5.4], .045, COPPER, 'copper', 3, caps=(False, False)))
    p += [ashlar(1.46, 1.46, .34, PALE, cut=.28, top=1.08, under=True).at(0, 0, 7.26), ashlar(1.60, 1.60, .42, STONE, cut=.07, under=True).at(0, 0, 7.58)]
    hem = 's...s...s...s\n.s.s.s.s.s.s.\n..s...s...s..'
    band = stitches(hem, .095, COPPER, 'copper', .735).at(-.617, 0, .92)
    return patina(total(p + [band.copy().turn(z=90 * k) for k in range(4)]))


def book(w, d, h, colour):
    """Standing on its foot, its back to -y."""
    a, b = w / 2, w * .22
    s = [(-a, d), (-a, b), (-a * .5, 0), (a * .5, 0), (a, b), (a, d)]
    return loft([np.c_[s, np.full(6, z)] for z in (0, h)], shade(colour, .16), 'plain', (False, False), closed=False, smooth=60) + \
        mesh([(-a * .9, b, h * .985), (a * .9, b, h * .985), (a * .9, d, h * .985), (-a * .9, d, h * .985)], [(0, 1, 2, 3)], PAPER, 'plain', 0)


def library():
    """Shelves for books that were written by the weather. Here and there one is missing, and a jar keeps a small bolt in its
    place. 6 m wide, 1.5 m deep, 7 m tall."""
    seed(511)
    wide, deep, high = 6.0, 1.5, 7.0
    wood = linear('#4d3526')
    p = [ashlar(wide, deep, .40, DARK, cut=.05), mesh([(-2.9, .35, .4), (2.9, .35, .4), (2.9, .35, 6.5), (-2.9, .35, 6.5)], [(0, 1, 2, 3)], wood * .35, 'plain')]
    posts = (-2.86, -1.0, 1.0, 2.86)
    p += [ashlar(.28, deep - .06, 6.1, wood, 'wood', cut=.04, worn=1.5).at(x, 0, .40) for x in posts]
    p += [ashlar(wide, deep - .02, .20, wood, 'wood', cut=.04, worn=1.5, under=True).at(0, 0, 6.42), sawn(wide, 0, lambda x: .40 + .20 * abs(np.cos(x * np.pi / 2)), 12, deep * .6, wood, edges='high').at(-wide / 2, -.55, 6.60)]
    shelves = np.array([.40, 1.50, 2.55, 3.50, 4.50, 5.45])
    for a, b in zip(posts, posts[1:]):
        for i, z in enumerate(shelves):
            if i:
                p.append(bar(.09, 1.06, b - a, wood, cut=0, ends=False, parts=1).turn(y=90).at(a, -.16, z))
            room, x = (np.r_[shelves, 6.42][i + 1] - z - .12), a + .20
            while x < b - .22:
                w = rand(.20, .42)
                x += w
                if x > b - .14:
                    break
                if rand() < .13:
                    if rand() < .5:                                        # a jar with a bolt in it
                        q = lathe([(0, .12), (.30, .14), (.38, .07), (.44, .08)], JAR, 'glass', 6, caps=(False, True)) + tube([(0, -.14, .05), (.05, -.145, .15), (-.03, -.145, .19), (.03, -.14, .31)], .02, 'cream', 'soft_storm', 3, caps=(False, False))
                        p.append(q.at(x - w / 2, -.42, z + .05))
                    continue
                h = room * rand(.62, .95)
                q = book(w - .015, .75, h, LEATHER[dice.integers(5)])
                if rand() < .12 and h < room * .8:
                    q.turn(y=rand(6, 11))
                p.append(q.at(x - w / 2, -.62 + rand(0, .10), z + .045))
    p.append(total([bar(.07, .06, 5.6, BRASS, 'copper', 0, ends=False).at(s * .26) for s in (-1, 1)] + [bar(.05, .05, .52, BRASS, 'copper', 0, ends=False).turn(y=90).at(-.26, 0, .35 + .52 * k) for k in range(10)]).turn(x=-4.0).at(1.92, -1.02, .0).at(0, .28))
    return total(p)


def cliff():
    """Needles that stick out of the clouds; snow lies where wind leaves it. 10 m wide, 11 m tall, the clouds lie 4 m up."""
    seed(521)
    p = []
    for x, y, w, d, h in ((-3.4, .3, 1.25, 1.10, 6.2), (-1.55, -.30, 1.10, .95, 8.3), (.70, .40, 1.45, 1.20, 10.9), (2.55, -.15, 1.05, .95, 7.4), (4.0, .35, .95, .95, 5.4)):
        lean, n = rand(-.06, .06), 7
        a = np.arange(n) * 2 * np.pi / n + rand(0, 1)
        rings = []
        for i, (t, k) in enumerate(((0, 1.12), (.36, 1.04), (.385, .78), (.60, .72), (.625, .50), (.82, .40), (.84, .24), (1, .03))):
            out = k * (1 + .20 * np.sin(np.arange(n) * 2.4 + i // 2 * 1.3))
            slant = .05 * h * np.sin(a + i // 2 * 2) * (0 < t < 1)         # ledges lie aslant, as the beds of the mountain do
            rings.append(np.c_[x + np.cos(a) * w * out + lean * h * t, y + np.sin(a) * d * out, h * t + slant])
        p.append(loft(rings, shade(DARK, .08, .02), 'stone', (False, False), smooth=26))
    p = total(p)
    k = np.clip((p.no[:, 2:] - .22) * 3.5, 0, 1)
    p.col = p.col * (1 - k) + SNOW * k
    heaps = []
    for x, y, r in ((-4.7, -1.0, 1.0), (-2.5, -1.35, 1.35), (.1, -1.3, .95), (2.2, -1.2, 1.45), (4.6, -.8, 1.05), (-3.6, 1.3, 1.1), (.9, 1.6, 1.25), (3.9, 1.2, .9)):
        z = 3.55 + r * .28 + rand(-.20, .15)                               # a heap, and lesser ones that lean on it
        heaps += [((x, y, z), r)] + [((x + d * r * rand(.85, 1.15), y + rand(-.25, .2), z - r * rand(.18, .34)), r * rand(.48, .68)) for d in ((-1, 1) if y < 0 else (1,))]
    return p + cloud([q for q, _ in heaps], [r for _, r in heaps], sides=8).tint(lambda co, no: .66 + .34 * np.clip(no[:, 2:] * .8 + .45, 0, 1))


def leaf(u, thick):
    """How high an open book's leaves lie, from its left edge (-1) to its right one."""
    return thick * (1.2 * np.sqrt(np.clip(1 - np.abs(u) ** 2.5, 0, 1)) + .25 - .9 * np.exp(-(u / .10) ** 2))


def open_book(w=1.9, d=.95, thick=.10):
    """Two heaps of leaves that fall away from the middle, lying face up, read from -y."""
    u = np.linspace(-1, 1, 9)
    z = leaf(u, thick)
    top = loft([np.c_[u * w / 2, np.full(9, y), z] for y in (-d / 2, d / 2)], PAPER, 'plain', closed=False, smooth=60)
    edge = sawn(w, 0, lambda x: float(np.interp(x - w / 2, u * w / 2, z)), thick=d, colour=PAPER * .8, mat='plain', at=(u + 1) * w / 2, edges='').at(-w / 2, -d / 2)
    cover = ashlar(w + .06, d + .06, .05, LEATHER[0], 'plain', cut=.015).at(0, 0, -.05)
    return top + edge + edge.copy().turn(z=180) + cover


def lectern():
    """An open book on a cloud that holds still; its last line writes itself. 2 x 1.1 m, 1.8 m tall."""
    seed(531)
    p = [ashlar(1.98, 1.16, .22, DARK, cut=.06), ashlar(1.50, .92, .20, STONE, cut=.06).at(0, 0, .22)]
    p.append(loft([np.c_[section(w, d, .14), np.full(8, z)] for z, w, d in ((.40, .95, .66), (.75, .60, .50), (1.02, .72, .56), (1.16, 1.20, .78))], STONE, 'dressed', (False, False), smooth=30, wear=[1, 1.2] * 4))
    p.append(cloud([(-.74, -.12, .62), (.72, -.10, .60), (-.52, .22, .84), (.54, .22, .86), (-.34, -.30, .54), (.36, -.30, .52)], (.27, .28, .24, .24, .20, .19), colour=PALE, mat='dressed'))
    b = open_book(1.94, .98, .12)
    u = np.linspace(-1, 1, 9)
    for side, widths in ((-1, (3, 3, 3, 2, 3)), (1, (3, 3, 2))):           # lines of a hand that was in no hurry; the last writes itself
        for k, n in enumerate(widths):
            x = (u[1:n + 2] if side < 0 else u[5:n + 5]) * .97
            z = leaf(u, .12)[1:n + 2] if side < 0 else leaf(u, .12)[5:n + 5]
            y, lit = .32 - .13 * k, side > 0 and k == 2
            b += loft([np.c_[x, np.full(len(x), v), z + .006] for v in (y - .018, y + .018)], mix(LEATHER[0], 'black', .3), 'soft_storm' if lit else 'plain', closed=False, smooth=60)
    p.append(b.turn(x=21).at(0, -.02, 1.42))
    p.append(tube([(.97, .38, 1.50), (1.0, .44, 1.82), (.86, .40, 2.02), (.76, .30, 1.98)], .022, COPPER, 'copper', 4) + lathe([(-.10, .015), (0, .06), (.08, .015)], 'cream', 'soft_storm', 6, caps=(False, False)).at(.76, .30, 1.88))
    return patina(total(p))


def rod():
    """What calls lightning: three prongs on a stem of copper, jars round its foot that drink it. 2 x 2 m, 5 m tall."""
    seed(541)
    p = [ashlar(2.0, 2.0, .26, DARK, cut=.07), loft([ring(z, r, 8, np.pi / 8) for z, r in ((.26, .86), (.62, .62), (1.25, .46), (1.72, .60), (1.82, .60))], STONE, 'dressed', (False, True), smooth=30)]
    for x in (-1, 1):
        for y in (-1, 1):                                                  # jars as tall as a boy
            q = lathe([(0, .26), (.08, .31), (1.02, .31), (1.18, .20), (1.26, .20)], JAR, 'glass', 8, 40, caps=(False, True)) + lathe([(0, .325), (.07, .325)], COPPER, 'copper', 8, caps=(False, False)).at(0, 0, .22) + lathe([(0, .325), (.07, .325)], COPPER, 'copper', 8, caps=(False, False)).at(0, 0, .84)
            q += tube([(0, -.325, .34), (.07, -.325, .50), (-.04, -.325, .57), (.05, -.325, .76)], .022, 'cream', 'soft_storm', 3, caps=(False, False)).turn(z=0 if y < 0 else 180)
            p += [q.at(x * .68, y * .68, .26), tube(curve((x * .68, y * .68, 1.5), (x * .62, y * .62, 1.95), (x * .22, y * .22, 2.15), (x * .07, y * .07, 2.0), n=2), .035, COPPER, 'copper', 4, caps=(False, False))]
    p.append(lathe([(1.8, .16), (2.0, .20), (2.15, .10), (3.0, .075), (3.05, .16), (3.12, .16), (3.17, .07), (3.9, .06)], COPPER, 'copper', 8, 40, caps=(False, False)))
    for k in range(9):                                                     # coils
        p.append(lathe([(0, .13), (.035, .155), (.07, .13)], COPPER, 'copper', 8, 60, caps=(False, False)).at(0, 0, 2.22 + .08 * k))
    for k in range(3):
        a = k * 2.0944 + .5
        w = np.array([np.cos(a), np.sin(a), 0])
        p.append(tube(curve((0, 0, 3.75), w * .48 + (0, 0, 3.95), w * .56 + (0, 0, 4.5), w * .30 + (0, 0, 5.0), n=2), [.06, .06, .055, .05, .04, .03, .006], COPPER, 'copper', 5))
    return patina(total(p), .7)


def basin():
    """Rain that was collected for homework. A small cloud stands over it and does what clouds do. 4 x 4 m, 3 m tall."""
    seed(551)
    p = [ashlar(4.0, 4.0, .22, DARK, cut=.5), loft([ring(z, r, 12) for z, r in ((.22, 1.30), (.46, 1.05), (.62, 1.10), (1.10, 1.62), (1.42, 1.94), (1.56, 1.98), (1.56, 1.78), (1.40, 1.72))], STONE, 'dressed', (False, False), smooth=35, wear=[1.1, .86] * 6)]
    p.append(lathe([(0, 1.76), (.001, .01)], 'cream', 'soft_storm_line', 14, caps=(False, False)).at(0, 0, 1.45))
    p[-1].mat = ['soft_rain'] * len(p[-1].n)
    p += [lathe([(0, r), (.004, r - .035)], 'cream', 'soft_storm_line', 12, caps=(False, False)).at(x, y, 1.456) for x, y, r in ((.4, -.3, .20), (.4, -.3, .42), (-.7, .2, .26), (-.2, -1.0, .18), (.1, .9, .30))]
    for k in range(4):                                                     # dragons' necks carry the bowl
        neck = curve((1.30, 0, .12), (1.78, 0, .42), (1.42, 0, .88), (1.86, 0, 1.30), (2.05, 0, 1.70), n=2)
        d = tube(neck, np.interp(np.arange(9), [0, 4, 8], [.24, .19, .13]), COPPER, 'copper', 6, caps=(False, False))
        d += head(.42).turn(z=90).at(1.98, 0, 1.76)
        p.append(d.turn(z=45 + 90 * k))
    puffs = [(0, 0, 2.62), (-.62, .10, 2.50), (.62, -.08, 2.52), (.22, .40, 2.66), (-.28, -.36, 2.70), (1.08, .12, 2.38), (-1.05, -.06, 2.36)]
    p.append(cloud(puffs, (.62, .50, .48, .44, .46, .30, .32), colour=mix(SNOW, DARK, .25), sides=8).tint(lambda co, no: .55 + .45 * np.clip(no[:, 2:] + .5, 0, 1)))
    p.append(tube([(.16, -.2, 2.30), (.28, -.24, 2.05), (.10, -.2, 1.98), (.24, -.24, 1.62)], [.03, .03, .03, .004], 'cream', 'soft_storm', 4))
    p += [tube([(x, y, 2.2), (x, y, rand(1.5, 1.75))], .008, 'cream', 'soft_storm_line', 3, caps=(False, False)) for x, y in ((-.5, .1), (-.2, -.3), (.55, .1), (.05, .35), (-.75, -.1), (.8, -.1), (-.35, .4))]
    return patina(total(p))


def head(size=1.0, jaw=.5, count=260):
    """A balaur's: brow, beard, two horns laid back. It looks to -y."""
    s = blend(.10, ball((0, .02, -.10), (.30, .28, .36)), limb((0, .02, .1), (0, -.06, .74), .24, .13, ((1, 0, 0), .9)), mirror(ball((.16, .17, .12), (.10, .09, .16))), mirror(ball((.075, .03, .80), (.06, .055, .07))))
    s = blend(.04, s, limb((0, -.20, -.02), (0, -.26 - jaw * .25, .58), .13, .075, ((0, 1, 0), .6)))
    s = blend(.03, s, mirror(strand([(.16, .22, -.12), (.26, .42, -.42), (.22, .50, -.80)], [.085, .06, .01])), mirror(strand([(.24, -.02, -.18), (.42, .02, -.42), (.46, .10, -.62)], [.07, .05, .008])), limb((0, -.40, .45), (0, -.74, .36), .05, .006))
    p = carved(s, .045, count, COPPER, 'copper', size=size)
    return p + total([lathe([(0, .055 * size), (.02 * size, .01)], 'cream', 'soft_storm', 5, caps=(False, False)).turn(x=60, z=k * 48).at(k * .215 * size, -.21 * size, .165 * size) for k in (-1, 1)])


def orrery():
    """It shows where each star will be, and for a fee it can be asked to move one. 4 x 4 m, 6 m tall."""
    seed(561)
    p = [ashlar(4.0, 4.0, .24, DARK, cut=.7), loft([ring(z, r, 16) for z, r in ((.24, 1.96), (.70, 1.90), (.78, 1.72), (1.12, 1.66), (1.20, 1.80), (1.34, 1.80))], STONE, 'dressed', (False, True), smooth=30, wear=[[1], [1.25], [.9], [.8], [1.2]])]
    p.append(lathe([(0, 1.70), (.03, 1.70), (.03, 1.50), (0, 1.50)], BRASS, 'copper', 16, 30, caps=(False, False)).at(0, 0, 1.34))
    for k in range(8):                                                     # the houses of the year on the drum's rim
        q = rosette(.17, (6, 4, 8, 5)[k % 4], COPPER, .03, False)
        q.mat = ['copper'] * len(q.n)
        p.append(q.at(0, -1.90, .48).turn(z=45 * k + 11))
    p.append(lathe([(1.34, .50), (1.42, .40), (1.60, .14), (2.2, .10), (2.28, .20), (2.36, .20), (2.42, .07), (3.2, .06)], BRASS, 'copper', 10, 40, caps=(False, False)))
    mid, rings = (0, 0, 3.85), []
    rings += [hoop(2.02, .16, .10).turn(z=90 * k + 20).at(*mid) for k in (0, 1)]
    rings.append(hoop(1.98, .12, .26, COPPER).turn(x=90).turn(x=23.5, z=30).at(*mid))
    rings += [hoop(r, .05, .05, c, n=20).turn(x=90 + t, z=z).at(*mid) for r, c, t, z in ((1.52, BRASS, 9, 20), (1.10, COPPER, -14, 100), (.72, BRASS, 18, 200))]
    ball_ = lambda r, c, m='copper', n=10: lathe([(-r, .01), (-r * .7, r * .71), (0, r), (r * .7, r * .71), (r, .01)], c, m, n, 90, caps=(False, False))
    rings.append(ball_(.40, 'cream', 'soft_storm', 12).at(*mid))
    for r, a, t, z, k, c in ((1.52, 40, 9, 20, .20, PALE), (1.52, 205, 9, 20, .12, GREEN), (1.10, 130, -14, 100, .15, COPPER), (.72, 290, 18, 200, .10, PALE)):
        at = spin(x=t, z=z) @ np.array([np.cos(np.radians(a)) * r, np.sin(np.radians(a)) * r, 0])
        rings.append(ball_(k, c, 'copper' if c is not PALE else 'plain', 8).at(*(at + mid)))
    p += [tube([(np.cos(a) * 1.64, np.sin(a) * 1.64, 1.34), (np.cos(a) * 1.90, np.sin(a) * 1.90, 2.3), (np.cos(a) * 2.04, np.sin(a) * 2.04, 3.85)], .05, BRASS, 'copper', 5, caps=(False, False)) for a in np.radians([20, 110, 200, 290])]
    p.append(lathe([(5.80, .05), (5.92, .10), (6.0, .05), (6.3, .01)], BRASS, 'copper', 6, caps=(False, False)))
    return dict(so_orrery=patina(total(p), .35), rings=patina(total(rings), .35))


def chest():
    """Three books nobody may open alone, under one strap. 1.8 x 1.4 m, 1.3 m tall."""
    seed(571)
    p, z = [], 0.0
    for w, d, h, turn, c in ((1.78, 1.38, .46, 0, LEATHER[1]), (1.66, 1.26, .42, -5, LEATHER[0]), (1.52, 1.16, .36, 4, LEATHER[4])):
        q = [ashlar(w, d, .06, c, 'plain', cut=.02, worn=1.5), ashlar(w, d, .06, c, 'plain', cut=.02, worn=1.5).at(0, 0, h - .06)]
        n = 7
        edge = mesh([(x, y, k) for k in np.linspace(.06, h - .06, n) for x, y in ((-w / 2 + .06, d / 2 - .2), (-w / 2 + .06, -d / 2 + .05), (w / 2 - .05, -d / 2 + .05), (w / 2 - .05, d / 2 - .05), (-w / 2 + .06, d / 2 - .05))],
                    [(5 * i + j, 5 * i + j + 1, 5 * i + j + 6, 5 * i + j + 5) for i in range(n - 1) for j in range(4)], PAPER, 'plain', 0, wear=[1 - .22 * (i % 2) for i in range(n - 1) for j in range(4)])
        back = loft([np.c_[np.full(5, x), np.array([0, .05, .07, .05, 0]) + d / 2 - .04, np.linspace(0, h, 5)] for x in (-w / 2, w / 2)], c, 'plain', (False, False), closed=False, smooth=60)
        p += [total(q + [edge, back]).turn(z=turn).at(0, 0, z)]
        for x in (-1, 1):
            for y in (-1, 1):
                p.append(ashlar(.20, .20, .085, BRASS, 'copper', cut=.03).at(x * (w / 2 - .085), y * (d / 2 - .085), h - .075).turn(z=turn).at(0, 0, z))
        z += h
    for path in ([(-.40, -.72, .02), (-.40, -.72, .48), (-.40, -.64, .90), (-.40, -.58, 1.27), (-.40, .58, 1.27), (-.40, .70, .9), (-.40, .74, .02)],):
        for x in (0, .80):
            P = np.array(path) + (x, 0, 0)
            p.append(loft([[q + (-.07, 0, 0), q + (.07, 0, 0), q + (.07, 0, 0) + o, q + (-.07, 0, 0) + o] for q, o in zip(P, np.array([(0, -.03, 0)] * 3 + [(0, 0, .03)] * 2 + [(0, .03, 0)] * 2))], LEATHER[3], 'plain', (False, False), smooth=20))
    lock = lathe([(0, .24), (.05, .24), (.08, .18)], BRASS, 'copper', 10, 30, caps=(False, True)) + tube([(.03, .13, .09), (-.04, .02, .09), (.05, .0, .09), (-.02, -.13, .09)], .02, 'cream', 'soft_storm', 4)
    p += [lock.copy().at(0, 0, 1.24), lock.copy().turn(x=90).at(0, -.69, .66), lock.turn(x=90).turn(z=-90).at(-.86, 0, .66)]
    return total(p)


def gateway():
    """Two balauri who hold a storm between them and will not say which of them let go first. 5.6 m wide, 5.8 m tall."""
    seed(581)
    p = []
    for s in (-1, 1):
        neck = curve((s * 2.05, 0, -.1), (s * 2.45, 0, 1.1), (s * 2.05, 0, 2.5), (s * 2.30, 0, 3.8), (s * 1.75, 0, 4.95), (s * .95, -.05, 5.05), n=3)
        r = np.interp(np.linspace(0, 1, len(neck)), [0, .15, .6, 1], [.60, .50, .36, .26])
        p.append(tube(neck, r, COPPER, 'copper', 8, caps=(False, False)))
        for k in range(2, len(neck) - 1):                                  # a comb along the back
            out = np.array([s, 0, 0]) if k < 11 else np.array([s * .4, 0, 1.0])
            out = out / np.linalg.norm(out)
            b = neck[k] + out * r[k] * .85
            t = neck[k] - neck[k - 1]; t /= np.linalg.norm(t)
            p.append(mesh([b - t * .22 + (0, -.05, 0), b - t * .22 + (0, .05, 0), b + t * .16, b + out * .42 + t * .10], [(0, 1, 3), (1, 2, 3), (2, 0, 3)], mix(COPPER, GREEN, .5), 'copper', 0))
        p.append(head(1.12, .9, 420).turn(z=-s * 78).turn(y=s * 14).at(s * .92, -.05, 5.02))
        p.append(ashlar(1.55, 1.55, .50, DARK, cut=.12).at(s * 2.12, 0, 0) + cloud([(s * 1.7, -.66, .45), (s * 2.45, -.62, .50), (s * 2.85, .1, .48), (s * 1.45, .1, .42)], (.36, .38, .40, .34), colour=PALE, mat='dressed'))
    a = np.radians(np.linspace(-158, 158, 19))
    line = np.c_[np.sin(a) * 1.78, 2.20 + np.cos(a) * 2.32]
    p += [pane(line[::-1], mix(linear('#141c2b'), 'black', .2), 'plain', .12, True), tube(np.c_[line[:, 0], 0 * line[:, 0] + .06, line[:, 1]], .035, 'cream', 'soft_storm', 4, caps=(False, False))]
    for k in range(5):                                                     # the storm: strokes that run round its eye
        b = np.radians(np.linspace(0, 130, 7) + 72 * k)
        r = np.linspace(1.55, .28, 7) * (1 + .10 * (np.arange(7) % 2))
        p.append(tube(np.c_[np.sin(b) * r, np.full(7, .07), 2.30 + np.cos(b) * r * 1.28], np.linspace(.012, .04, 7), 'cream', 'soft_storm_line', 3, caps=(False, False)))
    return patina(total(p), .55)


MATERIALS.update(soft_rain=dict(rough=.06, glow=((.05, .16, .36), .25)), soft_cloud=dict(rough=1.0, glow=((.62, .72, .84), .16)))
THINGS = dict(so_column=column, so_library=library, so_cliff=cliff, so_lectern=lectern, so_rod=rod, so_basin=basin, so_orrery=orrery, so_chest=chest, so_gateway=gateway)
BLOCKS = dict(so_column=((1.6, 1.6, 8), (1, 1, 1)), so_library=((6, 1.5, 6.3), (1, 1, .9)), so_lectern=((2, 1.1, 1.8), (1, 1, 1)), so_rod=((2, 2, 5), (1, 1, 1)), so_basin=((4, 4, 3), (1, 1, 1)),
              so_orrery=((4, 4, 6), (1, 1, 1)), so_chest=((1.8, 1.4, 1.3), (1, 1, 1)))

if __name__ == '__main__':
    make(THINGS, blocks=BLOCKS)

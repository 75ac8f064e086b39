"""The six forts of the Nine Marches: blender -b --python forts.py [-- name ...]

One kit, six outlines: a sheaf, a tree, shells, domes, a rising row of gables, needles. Each bars the way as one square box; its
gate is shut and looks to -y, from where the roads come. Where a road goes on there is a second gate."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.fort import *
from land import fort
from land.stone import chunk, joints
from land.plant import clump, puff, spray
from land.corners import corner_shade
from land.far import make
from land import ASSETS, model

HALF = 18.0                                                                # metres from a fort's middle to its foot's outer face
CORNERS = ((-1, -1), (1, -1), (1, 1), (-1, 1))


def gatehouse(stone, top, width=9.2, deep=7.0, white='lime', cap=None, **kw):
    """A house over the gate: stone below, white above, its roof from `cap(x, y0, y1, z)`."""
    x, y0, y1 = width / 2, -HALF, -HALF + deep
    p = [hull(-x, x, y0, y1, 2.4, top - 2.6, stone, batter=0), gate(stone=stone, y=y0, **kw)]
    p += [hull(-x - .35, x + .35, y0 - .35, y1 + .2, top - 2.6, top, white, 'plaster', 0), beams(-x - .35, x + .35, y0 - .35, top - 2.6, top, 4)]
    p += [pane(.8, 1.3).at(a, y0 - .42, top - 2.0) for a in (-2.9, -1, 1, 2.9)]
    return total(p + ([cap(x + .35, y0 - .35, y1 + .2, top)] if cap else []))


def hip_cap(colour, tall=5.0, rows=5, over=.8, ridge=.35):
    """A hipped roof for a house."""
    return lambda x, y0, y1, z: house_roof(-x - over, x + over, y0 - over, y1 + over, z, tall, colour, rows, ridge=ridge) + total([spike(z + tall, 1.3).at(k * (x + over) * ridge, (y0 + y1) / 2) for k in (-1, 1)])


def spic():
    """The fort of the ear of wheat: its towers are stalks, bound to a sheaf, with ears for roofs."""
    seed(1101)
    stone, gold = 'stone_warm', aged(mix('straw', 'shingle', .35), mix('straw', 'shingle_grey', .5), .04, .06)
    ear = lambda r, z, tall, **kw: roof([(z, r * 1.30), (z + tall * .10, r * 1.42), (z + tall * .28, r * 1.40), (z + tall * .50, r * 1.08), (z + tall * .72, r * .62), (z + tall * .90, r * .22), (z + tall, .03)], colour=gold, **{'sides': 9, 'tails': 0, **kw})
    p = [plinth(HALF, stone=stone), curtain(HALF - 1, 3.7, 8.4, stone)]
    walk = mix('straw', 'shingle', .55)
    p += [lean_to(-11.8, 11.8, -HALF + 1, 8.4, colour=walk).turn(z=90 * k) for k in (1, 3)]
    for turn in (0, 180):
        p += [lean_to(a, b, -HALF + 1, 8.4, colour=walk).turn(z=turn) for a, b in ((-11.8, -4.7), (4.7, 11.8))]
    for (x, y), h in zip(CORNERS, (12.5, 12.5, 14.5, 14.5)):
        t = [shaft(2.7, 2.6, h, stone), head(2.7, h, 2.1, 'lime', .55, mat='plaster'), ear(2.75, h + 2.1, 7.6, under=2.7, sides=12, tails=1.5), spike(h + 9.6, 1.4)]
        t += [around(pane(.6, 1.1), 3.25, h + .5, w) for w in range(0, 360, 72)] + [around(pane(.45, 1.2, frame='stone', sill=False), 2.72, h - 4, w) for w in (0, 90, 180, 270)]
        p.append(total(t).at(x * (HALF - 3.5), y * (HALF - 3.5)))
    front = gatehouse(stone, 11.2, cap=hip_cap(gold, 4.6))
    p += [front, total([hull(-4.4, 4.4, -HALF, -HALF + 5, 2.4, 8.8, stone, batter=0), gate(stone=stone, weave=False, y=-HALF), hip_cap(gold, 3.4, 4)(4.4, -HALF, -HALF + 5, 8.8)]).turn(z=180)]
    p += [banner(1.5, 4.6, 'red').at(s * 5.6, -HALF + .9, 8.2) for s in (-1, 1)]
    # the sheaf: stalks that lean together at the belt and apart above it
    mid = np.array([0, 2.6, 0])
    for i in range(9):
        k, a = (0, 0) if i == 0 else ((1, 2 * np.pi * i / 3) if i < 4 else (2, 2 * np.pi * (i + .5) / 5 + .3))
        r, tall = ((2.5, 31), (2.0, 26), (1.75, 21.5))[k]
        tall += 2.4 * (i * .37 % 1) - 1.2
        out = lambda z: (0, 1, 1.62)[k] * np.interp(z, [2, 13, 20, 32], [4.1, 3.15, 3.7, 5.2])
        at = lambda z: mid + (np.cos(a) * out(z), np.sin(a) * out(z), z)
        cut = 15.5
        p.append(coarse(tube(ends(at(z) for z in (2, 7, 12, cut)), ends((r * 1.06, r, r * .95, r)), stone, 'cobble', few(9), caps=(False, False))))
        p.append(coarse(tube(ends(at(z) for z in (cut, (cut + tall) / 2, tall)), ends((r, r, r * 1.05)), 'lime', 'plaster', few(9), caps=(False, False))))
        way = at(tall + 2) - at(tall - 2)
        lean, turn = np.degrees(np.arctan2(np.hypot(way[0], way[1]), way[2])), np.degrees(np.arctan2(way[1], way[0]))
        top = total([ear(r, 0, 8.6 + .5 * r, under=r), spike(8.4 + .5 * r, 1.8, flag='red' if k == 0 else None, way=35)] + [around(pane(.62, 1.25, sill=False), r * 1.05, -2.4, w) for w in range(18, 378, 72)])
        p.append(top.turn(y=lean).turn(z=turn).at(*at(tall)))
    belt = lathe([(12.0, 7.2), (12.2, 7.5), (14.2, 7.5), (14.4, 7.2)], 'oak', 'planks', few(16), 70).at(*mid)
    hem = lathe([(12.45, 7.56), (13.95, 7.56)], (.85, .82, .78), 'weave', few(16), 70, caps=(False, False)).at(*mid)
    hem.uv = np.c_[hem.uv[:, 0] * .9 / 1.5, hem.uv[:, 1] * .9 / 1.5]
    return total(p + [belt, hem])


def codru():
    """The fort of roots: an oak older than its walls grows out of the keep, and what holds the stones together is its roots."""
    seed(1102)
    chance = dice.uniform(-1, 1, (40, 4))                                  # drawn at once: its form for afar is the same tree
    stone, bark = 'codru', mix('bark', 'codru_dark', .45)
    mossy = aged(mix('shingle_dark', 'moss', .35), mix('codru', 'moss', .5), .5)
    p = [plinth(HALF - .4, stone=stone, back=.6), curtain(HALF - 1, 3.7, 7.6, stone)]
    p += [teeth(a, b, -HALF + 1, 7.6, stone, 1.5, 1.0, 1.3, cut=.25).turn(z=90 * k) for k in range(4) for a, b in ([(-12.5, 12.5)] if k else [(-12.5, -4.6), (4.6, 12.5)])]
    for (x, y), h in zip(CORNERS, (11.5, 9.5, 12.5, 10.5)):                # broad, low, each of its own height
        t = [shaft(3.1, 2.6, h, stone, foot=.14), head(3.1, h, 1.7, 'oak_grey', .55, mat='planks'), cone(4.5, h + 1.6, 6.2, colour=mossy, under=3.1, flare=.5), spike(h + 7.4, 1.0)]
        t += [around(pane(.6, .9), 3.66, h + .35, w) for w in range(0, 360, 72)]
        p.append(total(t).at(x * (HALF - 4.1), y * (HALF - 4.1)))
    y0 = -HALF + .4
    p += [hull(-4.6, 4.6, y0, y0 + 6, 2.4, 8.6, stone, batter=0), gate(stone=stone, y=y0), house_roof(-5.3, 5.3, y0 - .7, y0 + 6.6, 8.6, 3.8, mossy)]
    p += [banner(1.4, 4.2, mix('green', 'black', .25)).at(s * 5.9, y0 + .6, 7.7) for s in (-1, 1)]
    # the oak
    foot = np.array([0, 3.0, 0])
    n = few(14)
    a = np.linspace(0, 2 * np.pi, n + 1)[:-1]
    flute = .5 + .5 * np.cos(a * 5 + .4)
    lean = lambda z: np.array([.9 * np.sin(z * .13), .6 * np.sin(z * .17 + 1), 0])
    trunk = loft([np.c_[np.cos(a + z * .02) * r * (1 + k * flute), np.sin(a + z * .02) * r * (1 + k * flute), np.full(n, z)] + lean(z) + foot
                  for z, r, k in ((1.8, 4.6, .45), (4, 3.5, .30), (8, 2.9, .18), (14, 2.5, .14), (18.5, 2.6, .25))], bark, 'bark', (False, False), smooth=60)
    p.append(coarse(trunk, 2.2))
    top = foot + lean(18) + (0, 0, 17.5)
    leaves = []
    for i in range(10):
        c = chance[i]
        w = 2 * np.pi * (i + .2 * c[0]) / 9
        wide, up = ((9.6, 5.5), (6.8, 9.0), (10.4, 3.2))[i % 3] if i < 9 else (.5, 12)
        end = top + (np.cos(w) * wide * (1 + .09 * c[1]), np.sin(w) * wide * (1 + .09 * c[1]), up * (1 + .1 * c[2]))
        line = ends(curve(top - (0, 0, 1.5), top * .45 + end * .55 - (0, 0, .6), end, n=2))
        p.append(coarse(tube(line, np.linspace(1.5, .35, len(line)), bark, 'bark', 3 if fort.far else 6, caps=(False, False)), 2))
        light = np.interp(up, [3, 12], [.62, .95])
        leaves.append(clump(4.4 + .4 * c[3], 13 if fort.far else 46, 5.0 if fort.far else 2.9, light=light, squash=.72, make=spray).at(*end))
    g = total(leaves)
    whole = puff(g.copy(), top + (0, 0, 1), .2)
    g.no = g.no * .5 + whole.no * .5
    g.no /= np.linalg.norm(g.no, axis=1, keepdims=True)
    p.append(g.tint((.80, .92, .80)))
    # roots: over the wall, then down its face like fingers
    for i, w in enumerate((30, 66, 104, 139, 172, 207, 241, 268, 300, 331)):
        c = chance[10 + i]
        r = np.radians(w - 90)                                             # 0 is the front
        way = np.array([np.cos(r), np.sin(r)])
        edge = lambda d: way * d / np.abs(way).max()                       # a point of the square round the fort
        side = np.where(np.abs(way) < np.abs(way).max(), 1, 0) * np.sign(c[0])
        out, big = HALF - .32, .68 + .12 * c[1]
        line = curve((*(foot[:2] + way * 3.0), 6.0), (*(edge(out) * .62), 6.6), (*edge(out - 1.7), 8.5), (*edge(out - .25), 7.9), (*(edge(out) + side * (.55 + .35 * c[2])), 5.2), (*(edge(out) + side * (1 + .6 * c[3])), 2.4), (*(edge(out) + side * (1.6 + .8 * c[2])), -.5), n=2)
        line = line[4::4] if fort.far else line
        p.append(coarse(tube(line, big * np.interp(np.linspace(0, 1, len(line)), [0, .45, .75, 1], [1.3, 1.15, .80, .55]), bark, 'bark', 3 if fort.far else 5, caps=(False, False)), 1.5))
        for k in () if fort.far else (-1, 1):                              # it parts
            z = rand(3.4, 6.2)
            fork = curve((*(edge(out - .1) + side * .5), z + 1.2), (*(edge(out) + side * .5 + k * rand(.7, 1.3) * np.abs(side)), z - .6), (*(edge(out) + side + k * rand(1.4, 3.2) * np.abs(side)), rand(-.5, 1.4)), n=2)
            p.append(coarse(tube(fork, np.linspace(big * .62, .10, len(fork)), bark, 'bark', 4, caps=(False, False)), 1.5))
    # the keep: white rooms built round the trunk
    m = foot + lean(10)
    ring = [coarse(lathe([(2, 6.6), (9.2, 6.2), (9.2, 6.8)], stone, 'cobble', 12, 30, caps=(False, False)), 1.7), coarse(lathe([(9.2, 6.8), (12.8, 6.8)], 'lime_old', 'plaster', 12, 30, caps=(False, False))),
            roof([(12.6, 8.2), (13.5, 6.5), (15.6, 4.3), (17.2, 2.9)], mossy, 12, 6.8)]
    ring += [around(pane(.85, 1.35), 6.62, 10.5, w) for w in range(15, 375, 30)] + [bar(.28, .22, 3.6, 'oak', 'plain', 0, ends=False).at(0, -6.85, 9.2).turn(z=w) for w in (() if fort.far else range(0, 360, 30))]
    p.append(total(ring).at(*m))
    return total(p)


def shell(r, z, tall, whorls=6, sides=14, colour='shell', band='clay', grow=.66):
    """A tower wound like a sea snail's house: a ribbon that climbs and narrows, each turn `grow` times the one below, drawn in
    along the seam where it meets itself."""
    cross = ((0, .86, .55), (.10, 1.00, .95), (.42, 1.10, 1.06), (.80, 1.05, 1.02))
    if fort.far:
        cross, sides, whorls, grow = ((0, .90, .62), (.40, 1.10, 1.04)), few(sides), 4, .50
    P, col, m = [], [], len(cross)
    for u in range(-sides, whorls * sides + 1):
        for v, wide, tone in cross:
            k = min(1, grow ** (u / sides + v))                            # how much of the way up is left
            a = 2 * np.pi * u / sides
            q = r * k * (wide * (1 + .035 * (u % 2)) if u + v * sides > 0 else 1) + .03
            P.append((np.cos(a) * q, np.sin(a) * q, z + tall * (1 - k)))
            col.append(mix(colour, band, np.clip((.62 if v == .10 else .10 if v == .80 else 0) + .5 * (.45 - k), 0, .85)) * tone)
    at = lambda u, v: (u + sides) * m + v if v < m else (u + sides * 2) * m
    faces = [(at(u, v), at(u + 1, v), at(u + 1, v + 1), at(u, v + 1)) for u in range(-sides, (whorls - 1) * sides) for v in range(m)]
    P = np.array(P)
    faces = [f for f in faces if np.ptp(P[list(f)][:, 2]) > 1e-6]
    faces = facing(P, faces, [P[list(f)].mean(0) * (1, 1, 0) for f in faces])
    p = mesh(P, faces, (1, 1, 1), 'plaster', 40)
    p.col = np.clip(np.array([col[i] for f in faces for i in f]), 0, 1)
    return coarse(p, 1.6)


def mare():
    """The fort of shells: spires wound like sea snails, a scallop over the gate."""
    seed(1103)
    stone, sea = 'shell', aged('shell_roof', mix('shell_roof', 'shell', .35), .03)
    rose = mix('clay', 'cream', .45)
    scallop = lambda w, t, h: outline([(np.cos(b) * w * .62, .05 + np.sin(b) * h) for b in np.linspace(0, np.pi, 6)], t, mix(stone, 'cream', .25), 'plain', back=True).at(0, -t / 2, 0)
    p = [plinth(HALF, stone=stone), curtain(HALF - 1, 3.7, 8.0, stone)]
    p += [teeth(a, b, -HALF + 1, 8.0, stone, 1.9, 1.25, .25, .5, top=scallop).turn(z=90 * k) for k in range(4) for a, b in ([(-11.5, 11.5)] if k else [(-11.5, -4.8), (4.8, 11.5)])]
    for i, ((x, y), h) in enumerate(zip(CORNERS, (13, 16, 18, 14))):
        t = [shaft(3.0, 2.6, 9.0, stone, 14), head(3.0, 9.0, 1.1, stone, .6, 14), shell(4.0, 9.9, h, 6, 12, stone, (rose, 'shell_roof')[i % 2]), spike(9.6 + h, 1.2, 'amber')]
        t += [around(pane(.6, 1.2, arch_=True, frame='shell'), 3.06, 6.4, w) for w in range(0, 360, 60)]
        p.append(total(t).at(x * (HALF - 3.9), y * (HALF - 3.9)))
    # the gate's house under a scallop
    y0 = -HALF
    p += [hull(-4.8, 4.8, y0, y0 + 6.5, 2.4, 9.0, stone, batter=0), gate(stone=stone, y=y0)]
    n, R = 5 if fort.far else 11, 5.2
    fan = [(0, 0, 0)]
    for k in range(2 * n + 1):
        b = np.pi * k / (2 * n)
        q = R * (1.04 if k % 2 else .93)
        fan.append((np.cos(b) * q, -.75 if k % 2 else -.15, np.sin(b) * q * .92))
    f = facing(fan, [(0, k + 1, k + 2) for k in range(2 * n)], (0, -1, 0))
    wear = [1.12 if k % 2 else .80 for k in range(2 * n)]
    p += [mesh(fan, f, mix('shell', rose, .35), 'plain', 0, wear=wear).at(0, y0 - .15, 8.9), mesh(np.array(fan) * (1, 0, 1) + (0, .55, 0), [g[::-1] for g in f], mix('shell', rose, .2), 'plain', 0).at(0, y0 - .15, 8.9)]
    p += [house_roof(-5.2, 5.2, y0 + .5, y0 + 7.2, 9.0, 4.0, sea)]
    p += [banner(1.4, 4.4, 'shell_roof').at(s * 6.1, y0 + .9, 7.9) for s in (-1, 1)]
    # the great shell and the low halls round it
    m = (1.0, 2.2, 0)
    p += [coarse(shaft(7.0, 2, 9.5, stone, 18, .10), 1).at(*m), coarse(lathe([(9.3, 7.3), (9.9, 7.5), (10.3, 7.0)], mix('shell', 'cream', .3), 'plain', few(18), 40, caps=(False, False)), 1).at(*m)]
    p += [shell(8.0, 10.0, 27, 7, 18, stone, mix('clay', 'red', .2)).at(*m), spike(36.6, 2.4, 'amber', 'shell_roof', 30).at(*m)]
    for k in range(18):                                                    # windows climb with the seam
        u = .06 + k * .16                                                  # turns from the foot
        left = .66 ** (u + .40)
        size = .45 + .75 * left
        p.append(pane(.9 * size, 1.5 * size, arch_=True, frame='shell', sill=False).turn(x=-10).at(0, -8.0 * left * 1.115 - .04, 9.5 + 27 * (1 - left)).turn(z=u * 360 + 90).at(*m))
    p += [around(pane(.9, 1.8, arch_=True, frame='shell'), 7.08, 6.0, w).at(*m) for w in range(-60, 300, 40)]
    p += [hull(-9.5, -5, 1, 12, 2.2, 10, 'lime', 'plaster', .05), house_roof(-10.3, -4.2, .2, 12.8, 10, 4.2, sea, ridge=.1)]
    return total(p)


ONION = [(0, .80), (.03, .84), (.06, .72), (.14, .90), (.26, 1.0), (.38, .96), (.50, .78), (.62, .50), (.74, .27), (.87, .12), (1, .02)]
BELL = [(0, 1.16), (.05, 1.04), (.13, .95), (.28, .90), (.44, .80), (.58, .62), (.68, .42), (.74, .30), (.78, .34), (.83, .30), (.90, .12), (1, .02)]


def dome(r, z, tall, sides=12, colour=mix('copper', 'moss', .22), line=ONION):
    """Beaten copper, green from rain, brown where the rain does not reach."""
    if fort.far:
        line, sides = [line[0], *line[4::3]], few(sides)
    p = lathe([(z + tall * k, r * q) for k, q in line], colour, 'plain', sides, 38, caps=(False, False))
    ribs = np.tile(np.arange(sides) % 2, len(line) - 1)
    p.tint(lambda co, no: np.where(ribs[:len(p.n)][p.face()][:, None] > 0, .95, .70))
    run = np.clip(.5 + .5 * np.sin(np.arctan2(p.co[:, 1], p.co[:, 0]) * 5 + p.co[:, 2] * .2), 0, 1)[:, None] * np.clip(1 - (p.co[:, 2:] - z) / (tall * .45), 0, 1)
    p.col = p.col * (1 - .55 * run) + mix('copper_stone', 'copper_dark', .5) * .55 * run
    return p + spike(z + tall - .15, .35 * r + .6, 'amber')


def arama():
    """The copper fort: broad and low as its hills, a great green dome with its young ones round it."""
    seed(1104)
    stone, pale = mix('copper_stone', 'stone_dark', .35), mix('copper_stone', 'lime_old', .55)
    arch_top = lambda w, t, h: outline([(w * .5, 0), (w * .5, h * .55), (0, h), (-w * .5, h * .55), (-w * .5, 0)], t, pale, 'plain', back=True).at(0, -t / 2, 0)
    p = [plinth(HALF, stone=stone), curtain(HALF - 1, 3.7, 7.8, stone)]
    p += [teeth(a, b, -HALF + 1, 7.8, stone, 1.25, 1.5, .85, .6, top=arch_top).turn(z=90 * k) for k in range(4) for a, b in ([(-11, 11)] if k % 2 else [(-11, -4.9), (4.9, 11)])]
    for x, y in CORNERS:                                                   # eight-sided, their domes as broad as themselves
        t = [shaft(3.6, 2.6, 9.2, stone, 8, .05), coarse(lathe([(9.0, 3.6), (9.3, 4.1), (9.9, 4.1), (10.1, 3.4), (11.9, 3.4), (12.2, 3.9), (12.6, 3.9)], pale, 'plain', few(8), 20, caps=(False, False))), dome(3.9, 12.5, 7.4, 16)]
        t += [around(pane(.7, 1.2, arch_=True, frame='copper_dark'), 3.18, 10.25, 45 * w) for w in range(8)]
        p.append(total(t).at(x * (HALF - 4.05), y * (HALF - 4.05)))
    body = [hull(-4.9, 4.9, -HALF, -HALF + 6, 2.4, 9.4, stone, batter=0), gate(stone=stone, y=-HALF), bar(10.4, 6.6, .5, pale, 'plain', .12).at(0, -HALF + 3, 9.3)]
    front = total(body + [shaft(2.5, 9.7, 12.0, pale, 8, 0, 'plaster').at(0, -HALF + 3), dome(2.9, 12.0, 5.6).at(0, -HALF + 3), *(around(pane(.6, 1.2, arch_=True, frame='copper_dark'), 2.36, 10.2, 45 * w).at(0, -HALF + 3) for w in range(8)), *(dome(1.2, 9.7, 3.0, 8).at(s * 3.9, -HALF + 1.3) for s in (-1, 1))])
    p += [front, total([hull(-4.9, 4.9, -HALF, -HALF + 5, 2.4, 8.8, stone, batter=0), gate(stone=stone, weave=False, y=-HALF), bar(10.2, 5.6, .5, pale, 'plain', .12).at(0, -HALF + 2.5, 8.7), *(dome(1.5, 9.1, 3.8, 8).at(s * 3.4, -HALF + 2.4) for s in (-1, 1))]).turn(z=180)]
    p += [banner(1.5, 4.6, 'copper_dark').at(s * 6.3, -HALF + .9, 7.8) for s in (-1, 1)]
    # the keep
    m = (0, 1.5, 0)
    k = [shaft(8.6, 2, 10.4, stone, 16, .04), lathe([(10.2, 8.6), (10.5, 9.2), (11.1, 9.2), (11.3, 8.2)], pale, 'plain', few(16), 20, caps=(False, False)), lathe([(11.3, 8.2), (11.3, 7.0)], 'copper_dark', 'metal', few(16), 20, caps=(False, False)),
         shaft(6.9, 11.2, 16.2, pale, 16, 0, 'plaster'), lathe([(16.0, 6.9), (16.4, 7.6), (16.9, 7.6)], pale, 'plain', few(16), 20, caps=(False, False)), dome(7.7, 16.8, 15.2, 16, line=BELL)]
    k += [around(pane(1.2, 2.6, arch_=True, frame='copper_dark'), 6.86, 12.2, 360 * w / 12) for w in range(12)] + [around(pane(.9, 1.7, arch_=True, frame='copper_dark'), 8.6, 7.4, 360 * (w + .5) / 12) for w in range(12)]
    for w in range(6):
        k.append(total([shaft(1.7, 10.8, 13.4, pale, 8, 0, 'plaster'), dome(2.0, 13.3, 4.8, 12)]).at(0, -8.0).turn(z=60 * w + 30))
    return total(p + [total(k).at(*m)])


def crow(x, h, steps_=5, thick=.7, colour='dusk', y=0.0):
    """A stepped gable that looks to -y: half as wide as x, h high, standing on z = 0."""
    if fort.far:
        return mesh([(-x, y - thick / 2, 0), (x, y - thick / 2, 0), (0, y - thick / 2, h + .4), (-x, y + thick / 2, 0), (x, y + thick / 2, 0), (0, y + thick / 2, h + .4)], [(0, 1, 2), (4, 3, 5)], colour, 'stone', 0)
    p = []
    for k in range(steps_):
        a, z0, z1 = x * (1 - k / steps_), h * k / steps_ * .94, h * (k + 1) / steps_ * .94 + .5
        p.append(bar(2 * a, thick, z1 - z0 + (.2 if k else 0), colour, 'stone', 0).at(0, y, z0 - (.2 if k else 0)))
    return coarse(total(p), 1.6)


def house_of(x0, x1, y0, y1, z0, z1, tall, stone, tiles, windows=3, floors=2, gable_front=True, lit='soft_window'):
    """A narrow stone house with a steep roof between two stepped gables."""
    w, m = (x1 - x0) / 2, (x0 + x1) / 2
    p = [hull(x0, x1, y0, y1, z0, z1, stone, batter=.05)]
    slope = [[np.array([(s * w * (1 - t) * 1.04, b, tall * t - .1) for b in ((y0 + .3, y1 - .3) if s > 0 else (y1 - .3, y0 + .3))]) for t in (0, .12, .5, 1)] for s in (1, -1)]
    for lines in slope:
        P = np.concatenate(lines) + (m, 0, z1)
        f = facing(P, [(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2) for i in range(3)], (P[0][0] - m, 0, w))
        high = np.hypot(w, tall)
        uv = [(P[v][1], (0, .12, .5, 1)[v // 2] * high) for g in f for v in g]
        part = coarse(mesh(P, f, (1, 1, 1), 'shingle', 30, uv=uv), 1.5)
        part.col = np.repeat([tiles(.3), tiles(.5), tiles(.8)], part.n, 0)
        p.append(part)
    p += [crow(w + .35, tall + .9, 5, .7, mix(stone, 'cream', .08)).at(m, y, z1 - .1) for y in (y0 + .3, y1 - .3)]
    for fl in range(floors):
        z = z1 - 3.1 - 3.6 * fl
        p += [pane(.85, 1.9, lit, stone, True).at(x0 + (x1 - x0) * (k + .5) / windows, y0 - .04, z) for k in range(windows)]
        p += [pane(.85, 1.9, lit, stone, True, False).turn(z=180).at(x0 + (x1 - x0) * (k + .5) / windows, y1 + .04, z) for k in range(windows)]
        n = max(1, round((y1 - y0) / 3.6))
        p += [pane(.8, 1.7, lit, stone, True, False).turn(z=90 * s).at(x1 + .04 if s > 0 else x0 - .04, y0 + (y1 - y0) * (k + .5) / n, z) for k in range(n) for s in (-1, 1)]
    p += [pane(.7, 1.5, lit, stone, True).at(m, y0 - .10, z1 + tall * .18), pane(.7, 1.5, lit, stone, True).turn(z=180).at(m, y1 + .10, z1 + tall * .18)]
    return total(p)


def amurg():
    """The castle of dusk: gables rise from the west to one great tower in the east, and its windows are lit by day."""
    seed(1105)
    stone, tiles = 'dusk', aged('dusk_roof', mix('dusk_roof', 'dusk', .3), .02)
    p = [plinth(HALF, stone=stone), curtain(HALF - 1, 3.7, 8.2, stone)]
    p += [teeth(a, b, -HALF + 1, 8.2, stone, 1.2, 1.35, .9).turn(z=90 * k) for k in range(4) for a, b in ([(-12, 12)] if k in (2, 3) else [(-12, -4.6), (4.6, 12)])]
    for (x, y), h, tall in zip(CORNERS, (10.5, 15.0, 13.5, 9.5), (6, 9, 8, 6)):
        t = [shaft(2.6, 2.6, h, stone), head(2.6, h, 1.9, stone, .6, merlons=0), cone(3.7, h + 1.8, tall, colour=tiles, under=2.6), spike(h + 1.6 + tall, 1.4)]
        t += [around(pane(.55, 1.15, 'soft_window', stone), 3.22, h + .35, w) for w in range(0, 360, 60)]
        p.append(total(t).at(x * (HALF - 3.4), y * (HALF - 3.4)))
    p += [hull(-4.6, 4.6, -HALF, -HALF + 6, 2.4, 9.6, stone, batter=0), gate(stone=stone, y=-HALF), teeth(-4.6, 4.6, -HALF - .1, 9.6, stone, 1.1, 1.2, .8)]
    p += [total([hull(-4.4, 4.4, -HALF, -HALF + 5, 2.4, 9.0, stone, batter=0), gate(stone=stone, weave=False, y=-HALF), teeth(-4.4, 4.4, -HALF - .1, 9.0, stone, 1.1, 1.2, .8)]).turn(z=90)]                     # the road goes on to the east
    p += [banner(1.5, 4.8, 'dusk_roof').at(s * 5.9, -HALF + .9, 8.2) for s in (-1, 1)]
    # gables, each higher than the last
    p += [house_of(-12.0, -6.6, -2, 9, 2, 11.5, 6.0, stone, tiles, 2, 2), house_of(-6.4, -.4, -4, 10, 2, 16.0, 7.4, stone, tiles, 2, 3), house_of(-.2, 5.6, -1, 9, 2, 21.5, 8.0, stone, tiles, 2, 4)]
    # the great tower, in it the sun that never quite sets
    x0, x1, y0, y1, top = 5.4, 13.0, -2.6, 5.6, 31.0
    mx, my = (x0 + x1) / 2, (y0 + y1) / 2
    p += [hull(x0, x1, y0, y1, 2, top, stone, batter=.35, step=3.8), hull(x0 - .45, x1 + .45, y0 - .45, y1 + .45, top, top + 2.2, mix(stone, 'cream', .1), batter=0)]
    p += [] if fort.far else [bar(.5, .8, .9, mix(stone, 'cream', .15), 'stone', 0, ends=False).at(-3.4 + 1.36 * k, -4.2, top - .9).turn(z=90 * s).at(mx, my) for k in range(6) for s in range(4)]
    p += [house_roof(x0 - 1.0, x1 + 1.0, y0 - 1.0, y1 + 1.0, top + 2.1, 11.4, tiles, 7, 1.3, .12, .32), spike(top + 13.2, 2.2, flag='amber', way=20).at(mx, my)]
    for s in range(4):
        d = 4.1 if s % 2 == 0 else 3.8
        r, n = 2.1, 12
        a = np.linspace(0, 2 * np.pi, n + 1)[:-1]
        sun = mesh([(0, 0, 0)] + [(np.cos(b) * r, 0, np.sin(b) * r) for b in a], [(0, i + 1, (i + 1) % n + 1) for i in range(n)], mix('candle', 'cream', .2), 'soft_window')
        sun += Part() if fort.far else total([mesh([(-.07, -.06, .4), (.07, -.06, .4), (.07, -.06, r), (-.07, -.06, r)], [(0, 1, 2, 3)], stone, 'plain').turn(y=360 * k / 12) for k in range(12)] + [rosette(.70, 6, mix(stone, 'cream', .2), .12, False).at(0, -.10, 0)])
        rim = [np.c_[np.cos(a) * q, np.full(n, y), np.sin(a) * q] for q, y in ((r + .5, 0), (r + .42, -.35), (r - .02, -.30), (r - .05, 0))]
        sun += mesh(np.concatenate(rim), facing(np.concatenate(rim), [(i * n + j, i * n + (j + 1) % n, i * n + n + (j + 1) % n, i * n + n + j) for i in range(3) for j in range(n)], (0, -1, 0)), mix(stone, 'cream', .25), 'plain', 30)
        p.append(sun.at(0, -d + .10, 25.6).turn(z=90 * s).at(mx, my))
        p += [pane(.8, 2.0, 'soft_window', stone, True).at(b, -d - .02, z).turn(z=90 * s).at(mx, my) for z in (13.5, 18.2) for b in (-1.6, 1.6)]
        p += [pane(.7, 1.2, 'soft_window', stone).at(b, -d - .48, top + .45).turn(z=90 * s).at(mx, my) for b in (-2.4, 0, 2.4)]
    return total(p)


def needle(r, z0, z1, stone, colour, tall, sides=9, lit=3, flag=None, way=0, young=0, mat='plaster'):
    """A tower as thin as it may be under a roof half as high as itself."""
    t = [shaft(r, z0, z1, stone, sides, .35, mat), lathe([(z1 - 1.0, r * .98), (z1 - .3, r * 1.35), (z1 + 1.9, r * 1.35)], mix(stone, 'cream', .25), 'plain', few(sides), 30, caps=(False, False)),
         roof([(z1 + 1.7, r * 1.62), (z1 + 1.7 + tall * .10, r * 1.15), (z1 + 1.7 + tall * .45, r * .55), (z1 + 1.7 + tall, .03)], colour, sides, r * 1.35, tails=0), spike(z1 + 1.5 + tall, 1.6, 'cloud')]
    t += [around(pane(.42, 1.2, frame=stone), r * 1.33, z1 + .2, w) for w in range(0, 360, 90)]
    t += [around(pane(.42, 1.3, frame=stone), r * 1.02, z1 - 4 - 4.5 * k, 70 * k) for k in range(lit)]
    for k in () if fort.far else range(young):                                                 # as on the towers of that land's churches
        t.append(total([lathe([(z1 - .2, .42), (z1 + 3.0, .42)], stone, 'plain', 6, caps=(False, False)), lathe([(z1 + 2.9, .72), (z1 + 3.6, .48), (z1 + 3.0 + tall * .34, .02)], 'cloud_roof', 'plain', 6, 70, caps=(False, False))]).at(0, -r * 1.42).turn(z=45 + 90 * k))
    if flag is not None:                                                   # a banner long as a cloud's hem
        x = np.linspace(0, 13, 8)
        y, z = np.sin(x * .55) * .28 * x ** .6, z1 + 1.5 + tall + 1.3 - .012 * x ** 2 - np.sin(x * .8) * .25
        w = np.interp(x, [0, 2, 9, 13], [.8, 1.25, .9, .02])
        P = np.concatenate([np.c_[x, y, z + w / 2], np.c_[x, y, z - w / 2]])
        t.append(mesh(P, [(8 + i, 9 + i, i + 1, i) for i in range(7)], flag, 'hung_cloth', 80).turn(z=way))
    return total(t)


def nori():
    """The fort of clouds, on the highest mountain: needles that one sees from the first meadow, their banners long as clouds."""
    seed(1106)
    stone, blue = 'cloud', aged(mix('cloud_roof', 'stone_dark', .35), mix('cloud_roof', 'cloud', .25), 0)
    p = [plinth(HALF, 3.4, stone, 1.6, 1.3), curtain(HALF - 1.5, 4.9, 9.2, stone)]
    spear = lambda w, t, h: bar(w, t, h * .6, stone, 'plain', 0, ends=False) + mesh([(-w / 2, -t / 2, h * .6), (w / 2, -t / 2, h * .6), (w / 2, t / 2, h * .6), (-w / 2, t / 2, h * .6), (0, 0, h * 1.5)], [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4)], 'cloud_roof', 'plain', 0)
    p += [teeth(a, b, -HALF + 1.5, 9.2, stone, 1.0, 1.4, 1.1, top=spear).turn(z=90 * k) for k in range(4) for a, b in ([(-12, 12)] if k else [(-12, -4.4), (4.4, 12)])]
    for i, ((x, y), h) in enumerate(zip(CORNERS, (15, 17, 22, 19))):
        p.append(needle(2.2, 3.2, h, stone, blue, 13 + i, 10, 3, mat='cobble').at(x * (HALF - 3.6), y * (HALF - 3.6)))
    y0 = -HALF
    p += [hull(-4.4, 4.4, y0, y0 + 5.4, 3.0, 11.6, stone, batter=0), gate(4.0, 5.0, stone, y=y0), house_roof(-5.0, 5.0, y0 - .6, y0 + 6.0, 11.6, 5.2, blue, 5, ridge=.35)]
    p += [pane(.8, 1.6, frame=stone, arch_=True).at(x, y0 - .05, 8.9) for x in (-2.4, 0, 2.4)] + [banner(1.4, 4.8, 'cloud_roof').at(s * 5.8, y0 + 1.3, 9.1) for s in (-1, 1)]
    # no keep was built: the mountain's own top stands in the court, rooms cling to it, needles go on where the rock ends
    seed(1107)
    split, grey = joints(12), mix(stone, 'stone_dark', .70)
    for x, y, w, d, h, z in ((0, 4.6, 5.4, 5.2, 21.0, 8.5), (-6.4, 2.4, 3.9, 3.8, 14.5, 6.0), (6.2, 6.4, 4.2, 4.0, 18.0, 7.0), (3.4, -2.2, 3.4, 3.0, 10.5, 5.0), (-3.6, 10.0, 4.4, 3.4, 12.0, 5.0))[:3 if fort.far else 5]:
        p.append(chunk((w, d, h), bevel=.05 if fort.far else .35, colour=grey, flat=.76, rough=.06, planes=split, grain=4).at(x, y, z))
        p[-1].co[:, 2] = np.maximum(p[-1].co[:, 2], -.5)
    for x0, x1, y0, z0, z1, tall in ((-4.4, 1.2, -2.6, 14.8, 19.0, 6.2), (-9.6, -5.2, -3.2, 10.6, 14.2, 5.0), (4.2, 9.0, .6, 17.0, 20.6, 5.6)):
        m, n = (x0 + x1) / 2, 3 if x1 - x0 > 5 else 2
        p += [hull(x0, x1, y0, y0 + 5.4, z0, z1, 'lime', 'plaster', 0), house_roof(x0 - .8, x1 + .8, y0 - .8, y0 + 6.2, z1, tall, blue, 5, 1.1, .25)]
        p += [pane(.75, 1.7, frame='cloud_roof', arch_=True).at(m + (k - (n - 1) / 2) * 1.7, y0 - .02, z1 - 2.7) for k in range(n)] + [pane(.75, 1.7, frame='cloud_roof', arch_=True).turn(z=90 * s).at(x1 + .02 if s > 0 else x0 - .02, y0 + 2, z1 - 2.7) for s in (-1, 1)]
        p += [] if fort.far else [bar(.30, .34, 3.4, 'oak_dark', 'wood', 0, ends=False).turn(x=-34).at(m + k * (x1 - x0) * .42, y0 + 1.9, z0 - 2.6) for k in (-1, 0, 1)] + [bar(x1 - x0 + .5, 5.6, .35, 'oak', 'planks', 0).at(m, y0 + 2.7, z0 - .3)]
    spots = ((0, 5.6, 2.2, 21, 41, 20, 'cream', 15), (-6.4, 3.0, 1.5, 14, 30, 14, 'cloud', 40), (6.2, 7.4, 1.7, 18, 36, 16, mix('cloud_roof', 'cloud', .6), -10), (-3.8, 10.8, 1.3, 12, 27, 13, None, 0), (3.4, -2.4, 1.2, 11, 22.5, 11, None, 0))
    p += [needle(r, z, h, stone, blue, tall, 10, 3, flag, way, 4 * (i in (0, 2))).at(x, y) for i, (x, y, r, z, h, tall, flag, way) in enumerate(spots)]
    for (i, j), z in zip(((1, 0), (2, 0)), (25.5, 31.0)):
        a, b = np.array(spots[i][:2]), np.array(spots[j][:2])
        long, way = np.hypot(*(b - a)), np.degrees(np.arctan2(*(b - a)[::-1]))
        k = [sawn(long, lambda x: -1.6 * (2 * x / long - 1) ** 2 - .3, .5, 2 if fort.far else 6, .9, mix(stone, 'cream', .2), 'plain', back=True).at(0, -.45), bar(.9, .9, long, stone, 'plain', 0).turn(y=90).at(0, 0, .5)]
        p.append(total(k).turn(z=way).at(a[0], a[1], z))
    return total(p)


CASTLES = dict(ex_castle_spic=spic, ex_castle_codru=codru, ex_castle_mare=mare, ex_castle_arama=arama, ex_castle_amurg=amurg, ex_castle_nori=nori)


FEW = dict(metal='plain', hung_weave='hung_cloth')                         # each material is one more thing to draw
FEWER = dict(FEW, wood='plain', planks='plain', stone='cobble', weave='plain')


def simpler(part, table):
    """The same part of fewer materials."""
    woven = np.array([m in ('weave', 'hung_weave') and m in table for m in part.mat])[part.face()]
    part.col[woven] = part.col[woven] * (.46, .30, .22)                    # its mean colour stands for the pattern
    part.mat = [table.get(m, m) for m in part.mat]
    return part


def both_forms(name):
    """A fort, and beside it in a file of its own what stands for it beyond some 150 m."""
    def make():
        plain = corner_shade(simpler(weathered(fort.afar(CASTLES[name])), FEWER), ground=0, reach=4.0)
        print(f'{name}_far', model.write(f'{ASSETS}/marches/{name}_far.glb', {f'{name}_far': plain}), len(set(plain.mat)), 'materials')
        near = simpler(weathered(CASTLES[name]()), FEW)
        print(len(set(near.mat)), 'materials')
        return near
    return make, dict(half=(HALF + .1, HALF + .1), reach=4.0)


if __name__ == '__main__':
    make('marches', {name: both_forms(name) for name in CASTLES})

"""Trees, rocks and things of the Nine Marches, and the two landmarks of Cybercity: blender -b --python marches.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.stone import *
from land.things import *
from land.plant import *
from land.fort import coarse, cone
from land import ASSETS, SHEETS, afar, far, model, stage

# The planes on which a tree's one picture stands: width, height, lower edge, middle.
PLANES = dict(ex_oak=(13.361, 16.701, -2.77, .521), ex_pine=(15.501, 19.376, -.364, -.458))


def bole(rows, fork, colour, sides=11, ribs=5, deep=.16, mat='bark', grain=1.6):
    """A fluted trunk. rows: (height, radius); fork: how far its top leans (x, y)."""
    a = np.linspace(0, 2 * np.pi, sides + 1)[:-1]
    top = rows[-1][0]
    rings = []
    for z, r in rows:
        k = deep * np.interp(z, [0, top * .35, top], [2.1, 1, .5])
        t = (max(0, z) / top) ** 1.6
        q = r * (1 + k * np.cos(a * ribs + .5 + z * .15))
        rings.append(np.c_[np.cos(a) * q + fork[0] * t, np.sin(a) * q + fork[1] * t, np.full(sides, z)])
    return coarse(loft(rings, colour, mat, (False, False), smooth=65), grain)


def oak(thick=1.0, high=13.2, spread=5.1, fork=4.1, boughs=6, leaves=46, card=1.75, seed_=1201, light=1.0, lean=(.75, .2)):
    """Broad, old, its boughs heavier than other trees' trunks. thick: its radius at a man's chest."""
    seed(seed_)
    bark = mix('bark', 'stone_dark', .25)
    k = thick
    p = [bole([(-.6, 1.75 * k), (.15, 1.38 * k), (1.3, .95 * k), (fork * .7, .84 * k), (fork, .98 * k)], lean, bark, 11 if leaves > 16 else 7)]
    foot, crowns = np.array([*lean, fork]), []
    for i in range(boughs + 1):
        if i == boughs:
            end = foot + (rand(-.5, .5), rand(-.5, .5), high - fork - 2.0)
        else:
            a, low = 2 * np.pi * (i + rand(-.18, .18)) / boughs, i % 2
            end = foot + (np.cos(a) * spread * (.66, .80)[low], np.sin(a) * spread * (.66, .80)[low], (high - fork) * (.52, .24)[low] * rand(.88, 1.12))
        knee = foot + (end - foot) * (.5, .5, .28) + (0, 0, .25)           # out first, then up
        line = curve(foot - (0, 0, .55 * k), knee, end, n=2 if leaves > 16 else 1)
        p.append(coarse(tube(line, k * np.linspace(.66, .13, len(line)), bark, 'bark', 5 if leaves > 16 else 4, caps=(False, False)), 1.5))
        big = spread * rand(.40, .47) * (1.08 if i == boughs else 1)
        tone = light * np.interp(end[2], [fork, high], [.72, 1.05]) + dice.normal(0, .03)
        crowns.append(clump(big, leaves, card, light=tone, squash=.70, make=spray).at(*end))
    g = total(crowns)
    whole = puff(g.copy(), (*foot[:2], fork + .5), .2)
    g.no = g.no * .45 + whole.no * .55
    g.no /= np.linalg.norm(g.no, axis=1, keepdims=True)
    g.tint((.98, .96, .78))
    wood = total(p).tint(lambda co, no: np.clip(1.08 - .5 * np.clip((co[:, 2:] - fork) / 2, 0, 1), .4, 1.08))
    wood.col = wood.col + (mix('moss', 'moss', 0) * .9 - wood.col) * (np.clip(wood.no[:, 1:2] * .6 + .15, 0, .55) * np.clip(1 - wood.co[:, 2:] / 3.2, 0, 1))
    return wood + g


def pine(pads=11, leaves=38, card=2.1, seed_=1202, high=17.2):
    """An old mountain pine: a bare red trunk that the wind has bent, flat clouds of needles on it."""
    seed(seed_)
    bend = lambda z: np.array([1.5 * (z / high) ** 2 * np.sin(z * .21 + .4) - .5 * (z / high) ** 2, .9 * np.sin(z * .17) * z / high, z])
    z = np.array([-.4, .15, 1.3, 4, 7.5, 11, 14.2, high - .8])
    r = np.array([.86, .62, .50, .43, .36, .27, .17, .05])
    near = leaves > 14
    trunk = coarse(tube([bend(h) for h in z], r, (1, 1, 1), 'bark', 8 if near else 5, caps=(False, False)), 1.3)
    t = np.clip((trunk.co[:, 2:] - 3) / 7, 0, 1)
    trunk.col = mix('bark', 'stone_dark', .35) * (1 - t) + mix('clay', 'red', .25) * t
    wood, leaf = [trunk], []
    for i in range(pads):
        t = i / (pads - 1)
        h = np.interp(t, [0, 1], [7.6, high - .9])
        a, out = i * 2.4 + .7, np.interp(t, [0, .25, .6, 1], [4.4, 4.6, 3.0, .2]) * rand(.85, 1.12)
        at = bend(h - .7 * (out > 1))
        end = bend(h) + (np.cos(a) * out, np.sin(a) * out, .5 * (out > 1))
        if out > 1:
            wood.append(tube([at, at * .4 + end * .6 - (0, 0, .25), end], np.array([.17, .11, .05]) * (1.2 - .4 * t), mix('clay', 'bark', .45), 'bark', 4 if near else 3, caps=(False, False)))
        size = np.interp(t, [0, .5, 1], [2.35, 2.1, 1.65]) * rand(.9, 1.1)
        leaf.append(clump(size, leaves, card, light=.78 + .30 * t, squash=.40, make=lambda s: spray(s, 'fir_twig', .95, (.55, 1.05))).at(*end))
    g = total(leaf)
    whole = puff(g.copy(), (*bend(8)[:2], 7), .3)
    g.no = g.no * .6 + whole.no * .4
    g.no /= np.linalg.norm(g.no, axis=1, keepdims=True)
    return total(wood) + g.tint((1.0, 1.0, .92))


def tor(seed_=1203):
    """A tor: blocks of one grain on a common foot, the tallest broken. The game draws it from half a man's height to that of a house."""
    seed(seed_)
    split, tone = joints(21), mix('stone', 'stone_dark', .18)
    p = []
    for x, y, w, d, h, z in ((.35, .35, 1.50, 1.40, 3.1, 2.0), (-.95, -.10, 1.25, 1.35, 2.5, 1.4), (1.30, -.55, 1.00, 1.05, 1.8, 1.1), (-.15, -1.15, 1.20, .90, 1.5, .7), (-1.45, 1.0, .85, .90, 1.5, .7), (1.0, 1.4, .90, .75, 1.2, .5)):
        p.append(chunk((w, d, h), bevel=.15, colour=tone, flat=.74, moss=.8, rough=.08, planes=split, grain=2.6).at(x, y, z))
    return total(p)


def trees():
    """Near and far forms, pictures from eight sides and the one picture."""
    made = dict(ex_oak=(oak, dict(leaves=16, card=2.9, boughs=5)), ex_pine=(pine, dict(leaves=13, card=3.4, pads=8)))
    for name, (make, less) in made.items():
        if not wanted(name):
            continue
        near, plain = make(), make(**less)
        shaded = near.copy()                                               # in its picture light comes through leaves, and would through bark
        shaded.tint(lambda co, no: np.where(np.array([m == 'bark' for m in near.mat])[near.face()][:, None], .62, 1))
        forms = {name: near, 'far': afar.pictures(name[3:], shaded)}
        print(name, model.write(f'{ASSETS}/marches/{name}.glb', forms), np.ptp(near.co, axis=0).round(1))
        print(f'{name}_far', model.write(f'{ASSETS}/marches/{name}_far.glb', {f'{name}_far': plain}))
        afar.front(f'{ASSETS}/marches/{name}_imp.png', near, *PLANES[name])
        if not os.environ.get('NOLOOK'):
            stage.sheet(f'{SHEETS}/{name}.png', near, px=420)


def wanted(name):
    names = '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:]
    return not names or name in names


def well():
    """The village's deep well: a great wheel winds the rope, a round roof keeps the leaves out."""
    seed(1211)
    r, h, p = 1.05, .92, []
    p.append(coarse(lathe([(-.3, r * 1.06), (h - .12, r)], 'stone_warm', 'cobble', 12, 60, caps=(False, False)), .8))
    p.append(lathe([(h - .12, r + .02), (h - .10, r + .10), (h + .04, r + .09), (h + .06, r - .18), (h - .5, r - .20), (h - .52, .02)], mix('stone_warm', 'cream', .2), 'stone', 12, 35, caps=(False, False), worn=[1, 1, 1.1, .45, .2]))
    for k in range(3):
        p.append(hewn([(-.2, .24), (.9, .23), (.98, .17), (1.5, .17), (1.58, .22), (1.66, .17), (2.5, .17), (2.6, .26)], cut=0).at(0, -r - .02).turn(z=60 + 120 * k))
        p.append(bar(.15, .15, 2.0, 'oak', cut=0).turn(y=90).at(-1.0, -r * .52, 2.66).turn(z=120 * k))
    p += [cone(1.95, 2.72, 2.1, 3, .35, colour=aged('shingle_grey', 'stone', .25), under=1.2, sides=9, tails=.55, edge=.06, grain=1), lathe([(4.6, .07), (4.9, .10), (5.2, .01)], 'oak', sides=5, caps=(False, False))]
    p += [lathe([(0, .09), (1.9, .09)], 'oak_grey', 'bark', 7).turn(y=90).at(-.95, 0, 1.72), wheel(.62, 6).turn(z=90).at(1.12, 0, 1.72), tube([(-.1, .08, 1.7), (-.1, .08, 1.1)], .02, 'straw', 'plain', 3)]
    p += [lathe([(0, .13), (.28, .17)], 'oak', 'planks', 7, caps=(True, False)).at(-.1, .08, .82), lathe([(.20, .15), (.201, .001)], mix('blue', 'black', .6), 'glass', 7, caps=(False, False)).at(-.1, .08, .82)]
    p.append(rug(.8, drop=.45).at(-.4, -r - .0, h + .04))
    return total(p).bend(crooked(.025, 1.8))


def cart():
    """An ox cart, its yoke on the ground: sheaves for the mill, a barrel for the way."""
    seed(1212)
    p = [bar(1.15, .06, 2.6, 'oak', 'planks', 0).turn(y=90).turn(x=90).at(-1.3, 0, .78), bar(.13, .13, 3.2, 'oak', cut=0).turn(y=92).at(-1.2, 0, .74)]
    for s in (-1, 1):
        p += [bar(.05, .05, .62, 'oak_grey', cut=0, ends=False).turn(x=-s * 14).at(-1.2 + .48 * k, s * .56, .80) for k in range(6)]
        p += [bar(.07, .06, 2.75, 'oak', cut=0).turn(y=90).at(-1.35, s * (.60 + .11 * k), .98 + .38 * k) for k in (0, 1)]
        p.append(wheel(.62, 8).turn(z=0 if s < 0 else 180).at(-.1, s * .80, .62))
    p += [bar(.12, .12, 1.6, 'oak', cut=0).turn(x=-90).at(-.1, -.8, .62), bar(.12, .14, 1.5, 'oak', cut=.02).turn(x=-90).at(1.72, -.75, .78), *(tube(curve((1.72, y - .2, .78), (1.74, y - .18, .40), (1.74, y + .18, .40), (1.72, y + .2, .78), n=1), .028, 'oak_fresh', 'wood', 4) for y in (-.45, .45))]
    sheaf = lambda: total([lathe([(-.62, .22), (-.1, .11), (.0, .10), (.12, .13), (.55, .24), (.62, .02)], 'straw', 'straw', 7, 60, caps=(True, False)), lathe([(-.06, .125), (.03, .125)], 'red', 'cloth', 6, caps=(False, False))]).turn(y=90)
    p += [sheaf().turn(z=rand(-7, 7)).at(-.62 + .12 * rand(), y, z) for y, z in ((-.38, 1.04), (0, 1.02), (.38, 1.05), (-.2, 1.36), (.2, 1.37), (0, 1.66))]
    return total(p + [barrel(.33, .82).at(.78, .12, .82), sack(.8).at(.72, -.36, .82)]).bend(crooked(.02, 1.6))


def boat():
    """A fisher's boat drawn up on rollers, tarred below, a painted hem along its side; its sail is furled."""
    seed(1213)
    L, p = 2.9, []
    x = np.array([-1, -.82, -.45, 0, .45, .82, 1]) * L
    wide, keel, rim = np.array([.10, .46, .74, .82, .72, .42, .03]), np.array([.62, .38, .30, .28, .30, .42, .86]), np.array([1.28, 1.12, 1.0, .96, 1.02, 1.22, 1.62])
    sec = lambda i, k, inset=0: [(x[i], s * max(.01, wide[i] * u - inset), keel[i] + (rim[i] - keel[i]) * v + inset * .5 * (v < .9)) for s, u, v in k]
    out = [(1, 1, 1), (1, .97, .74), (1, .72, .30), (1, .08, 0), (-1, .08, 0), (-1, .72, .30), (-1, .97, .74), (-1, 1, 1)]
    P = np.array([sec(i, out) for i in range(7)]).reshape(-1, 3)
    f = [(i * 8 + k, i * 8 + 8 + k, i * 8 + 9 + k, i * 8 + k + 1) for i in range(6) for k in range(7)]
    mid = np.array([0, 0, 1.25])
    f = facing(P, f, [(P[list(g)].mean(0) - mid) * (.3, 1, 1) for g in f])
    hull_ = mesh(P, f, (1, 1, 1), 'planks', 45)
    band = [k in (0, 6) for i in range(6) for k in range(7)]
    hull_.uv = hull_.uv[:, ::-1]
    hull_.col = np.repeat([mix('cream', 'lime_old', .4) if b else mix('oak_dark', 'black', .45) for b in band], hull_.n, 0)
    Q = np.array([sec(i, out, .05) for i in range(7)]).reshape(-1, 3)
    p += [hull_, mesh(Q, [g[::-1] for g in f], 'oak_grey', 'planks', 45)]
    for s in (-1, 1):
        p.append(tube([(x[i], s * wide[i], rim[i]) for i in range(7)], .045, 'red', 'plain', 4, 40))
        for i in range(11):                                                # the hem: red teeth on white
            t = np.interp(i, [0, 10], [-.80, .80]) * L
            w, top, low = (np.interp(t, x, v) for v in (wide, rim, keel))
            z = top - .12
            q = [(t - .20, s * (w + .018), z - .07), (t, s * (w + .024), z + .07), (t + .20, s * (w + .018), z - .07)]
            p.append(mesh(q, facing(q, [(0, 1, 2)], (0, s, 0)), 'red' if i % 2 else 'blue', 'plain', 0))
    p += [bar(.24, .06, 2 * np.interp(a, x, wide) - .06, 'oak', cut=0).turn(x=-90).at(a, -np.interp(a, x, wide) + .03, .80) for a in (-1.5, -.2, 1.2)]
    p += [lathe([(.3, .07), (3.9, .045)], 'oak', 'wood', 6).at(.55, 0), tube([(-.9, .05, 3.0), (.55, .08, 3.35), (1.9, .05, 3.6)], [.03, .04, .03], 'oak', 'wood', 4)]
    p.append(tube([(-.8, .08, 2.93), (-.2, .11, 3.02), (.5, .12, 3.2), (1.2, .11, 3.33), (1.8, .08, 3.48)], [.05, .13, .10, .14, .05], 'cream', 'cloth', 6))
    p += [tube([(.55, 0, 3.85), (e, 0, z)], .012, 'straw', 'plain', 3) for e, z in ((2.8, 1.6), (-2.75, 1.25))]
    p += [tube([(-1.9, s * .25, 1.08), (1.5, s * .35, .98)], .028, 'oak_fresh', 'wood', 4) for s in (-1, 1)]
    p += [lathe([(0, .42), (.12, .45), (.26, .25), (.33, .03)], mix('clay', 'straw', .4), 'straw', 8, 80, caps=(False, False)).size(1.2, .9, 1).at(-1.9, 0, .62)]
    p += [lathe([(-.95, .14), (.95, .14)], 'oak_grey', 'bark', 7).turn(x=90).at(a, 0, .13) for a in (-1.55, 1.25)] + [bar(.10, .10, .62, 'oak_grey', 'bark', 0).turn(x=s * 24).at(.1, s * .80, -.02) for s in (-1, 1)]
    return total(p).at(0, 0, 0)


def lamp():
    """A lamp in the crook of a staff that grew for it."""
    seed(1214)
    line = curve((0, 0, -.3), (.03, .02, 1.0), (-.05, 0, 2.2), (.08, 0, 2.95), (.48, 0, 3.15), (.70, 0, 2.88), (.60, 0, 2.74), n=3)
    p = [tube(line, np.interp(np.linspace(0, 1, len(line)), [0, .3, .7, 1], [.14, .105, .075, .035]), 'oak', 'bark', 6), tube([(.0, 0, 1.95), (.26, 0, 2.45), (.34, 0, 3.12)], [.05, .04, .03], 'oak', 'bark', 4)]
    p += [chunk((.30, .27, .20), 9, .03, 'stone', 6, flat=.85, moss=.4).at(0, 0, .05), chunk((.17, .16, .13), 8, .02, 'stone_warm', 6, flat=.85).at(.3, -.14, .02)]
    x, z = .62, 2.28
    p += [tube([(x, 0, 2.76), (x, 0, z + .36)], .010, 'iron', 'metal', 3), lathe([(z - .16, .05), (z - .12, .15), (z - .08, .15)], 'iron', 'metal', 6).at(x), lathe([(z - .08, .125), (z + .12, .14), (z + .20, .12)], 'candle', 'night_lamp', 6, 30, caps=(False, False)).at(x), lathe([(z + .18, .20), (z + .27, .11), (z + .37, .02)], 'oak_dark', 'shingle', 6, 30, caps=(False, False)).at(x)]
    p += [bar(.022, .022, .32, 'iron', 'metal', 0, ends=False).at(0, -.145, z - .11).turn(z=60 * k).at(x) for k in range(6)]
    a = np.linspace(0, 2 * np.pi, 8)
    p += [tube(np.c_[np.cos(a) * .115, np.sin(a) * .115, 1.32 + .05 * k + .02 * np.sin(a + k)], .018, 'red', 'cloth', 3, caps=(False, False)) for k in range(3)]
    return total(p + [tube([(.02, -.12, 1.32), (.03, -.15, 1.12), (.05, -.14, .95)], [.016, .02, .006], 'red', 'cloth', 3)])


DARK, SHELL = mix('glass', 'concrete_dark', .25), mix('concrete_dark', 'glass', .35)


def line(a, b, mat='soft_hem_cyan', wide=.12, off=.05):
    """A thread of light between two points (x, z) of a wall that looks to -y."""
    a, b = np.array(a, float), np.array(b, float)
    n = np.array([-(b - a)[1], (b - a)[0]]); n *= wide / 2 / np.linalg.norm(n)
    q = [(*(a - n), 0), (*(b - n), 0), (*(b + n), 0), (*(a + n), 0)]
    q = [(x, -off, z) for x, z, _ in q]
    colour = dict(soft_hem_cyan='cyan', soft_hem_violet='violet', soft_hem_red='signal', soft_hem_amber='amber')[mat]
    return mesh(q, facing(q, [(0, 1, 2, 3)], (0, -1, 0)), colour, mat, 0)


def hem(long, z, high=1.3, mat='soft_hem_cyan', cross='soft_hem_violet', step=2.0):
    """The hem of a shirt, drawn in light along x from 0: diamonds between two lines, a cross in every second."""
    n = max(1, round(long / step)); s = long / n; m = z + high / 2; h = high * .36
    p = [line((0, z), (long, z), mat, .10), line((0, z + high), (long, z + high), mat, .10)]
    for k in range(n):
        c = s * (k + .5)
        w = s * .42
        p += [line(a, b, mat, .10) for a, b in (((c - w, m), (c, m + h)), ((c, m + h), (c + w, m)), ((c + w, m), (c, m - h)), ((c, m - h), (c - w, m)))]
        if k % 2:
            p += [line((c - w * .34, m), (c + w * .34, m), cross, .14), line((c, m - h * .40), (c, m + h * .40), cross, .14)]
    return total(p)


def ring4(part):
    return total([part.copy().turn(z=90 * k) for k in range(4)])


def slab_(x0, x1, y0, y1, z0, z1, colour=None, mat='concrete', cut=.12, batter=0.0):
    """A block of the city."""
    p = walls(x0, x1, y0, y1, z0, z1, SHELL if colour is None else colour, mat, batter, cut, 7, (0, 1))
    b = batter
    return coarse(p + mesh([(x0 + b, y0 + b, z1), (x1 - b, y0 + b, z1), (x1 - b, y1 - b, z1), (x0 + b, y1 - b, z1)], [(0, 1, 2, 3)], DARK, mat), 1.6)


def foundry():
    """Where the city pours its towers: a mouth of fire, a saw's teeth for a roof, three chimneys, and the tower that hangs in the crane
    is not finished yet. 28 x 28 m, 25 high."""
    seed(1221)
    H = 14.0
    p = [slab_(-H, H, -H, H, -.5, 4.6), ring4(hem(2 * H - 1.2, 2.9, 1.3, 'soft_hem_red', 'soft_hem_amber', 2.2).at(-H + .6, -H, 0))]
    p += [slab_(-H + .8, H - .8, -4.5, H - .8, 4.6, 11.5)]
    for k in range(5):                                                     # the saw: steep glass to the north-west, dark slopes
        x0, x1 = -H + .8 + 5.28 * k, -H + .8 + 5.28 * (k + 1)
        y0, y1, z0, z1 = -4.5, H - .8, 11.5, 15.3
        P = [(x0, y0, z0), (x1, y0, z0), (x0 + .5, y0, z1), (x0, y1, z0), (x1, y1, z0), (x0 + .5, y1, z1)]
        p += [mesh(P, [(0, 1, 2), (4, 3, 5)], SHELL, 'concrete', 0), mesh(P, [(1, 4, 5, 2)], DARK, 'steel', 0), mesh(P, [(3, 0, 2, 5)], mix('amber', 'black', .4), 'soft_hem_amber', 0)]
        p.append(line((x0 + .5, z1), (x1, z0), 'soft_hem_red', .14).at(0, y0, 0))
    # the mouth
    a = np.linspace(0, np.pi, 9)
    arch = lambda r, y: [(np.cos(b) * r, y, .9 + np.sin(b) * r * 1.05) for b in a]
    front = [(-6.3, -H + .3, .0), (6.3, -H + .3, .0)]
    p += [slab_(-7.2, 7.2, -H, -4, 4.6, 10.4, cut=.3)]
    for r, y, colour, m in ((4.9, .08, mix('signal', 'ember', .7), 'soft_hem_red'), (4.1, .10, 'ember', 'soft_hem_amber'), (2.9, .12, mix('amber', 'cream', .1), 'soft_fire')):
        P = np.array([(0, -H - y, .9)] + arch(r, -H - y))
        p.append(mesh(P, facing(P, [(0, i + 1, i + 2) for i in range(8)], (0, -1, 0)), colour, m, 0))
    P = np.array(arch(4.9, -H - .12) + arch(5.9, -H - .38) + arch(6.1, -H))
    p.append(mesh(P, facing(P, [(i + r * 9, i + 1 + r * 9, i + 10 + r * 9, i + 9 + r * 9) for r in (0, 1) for i in range(8)], (0, -1, 0)), 'steel', 'steel', 25))
    p += [bar(.9, .45, 12.4, 'steel', 'steel', 0).turn(y=90).at(-6.2, -H - .12, .45)]
    for i in range(7):                                                     # a grate of dark teeth before the fire, as on a carved gate
        x = -3.9 + 1.3 * i
        top = .9 + np.sqrt(max(0, 1 - (x / 4.9) ** 2)) * 5.1
        p.append(bar(.34, .12, top - .6, DARK, 'steel', 0, ends=False).at(x, -H - .22, .6))
        p.append(bar(.62, .10, .62, DARK, 'steel', 0).turn(y=45).at(x - .22, -H - .22, .6 + (top - .6) * .55 + .22))
    p += [line((-6.4, 7.3), (6.4, 7.3), 'soft_hem_amber', .16).at(0, -H, 0), hem(12.8, 7.9, 1.9, 'soft_hem_amber', 'soft_hem_red', 2.2).at(-6.4, -H, 0)]
    # chimneys, drawn in at the waist
    for x, y, r, top in ((-8.6, 9.0, 2.5, 25.0), (0.2, 10.2, 2.2, 22.4), (8.2, 8.6, 1.9, 19.8)):
        zs = np.array([11, 13.5, 17, top - 2.2, top])
        rr = r * np.array([1.25, .98, .84, .90, 1.0])
        p += [coarse(lathe(list(zip(zs, rr)) + [(top, r * .8), (top - 1.5, r * .75), (top - 1.52, .02)], SHELL, 'concrete', 12, 60, caps=(False, False)), 1.6)]
        p += [lathe([(z, np.interp(z, zs, rr) + .06), (z + .22, np.interp(z + .22, zs, rr) + .06)], mix('signal', 'cream', .1), 'soft_hem_red', 12, caps=(False, False)) for z in (top - .7, top - 2.0, 15.6)]
        p[-4:] = [total(p[-4:]).at(x, y, 0)]
    # the crane's beam, its legs on the front block, a piece of tower on chains
    for s in (-1, 1):
        p += [bar(.8, .8, 13.0, 'steel', 'steel', 0).turn(y=s * 5).at(s * 11.6, -H + 2.4, 4.5), bar(.5, .5, 13.0, 'steel', 'steel', 0).turn(x=-14).at(s * 10.9, -H + 2.2, 4.6)]
        p.append(line((s * 11.9, 4.8), (s * 11.1, 17.0), 'soft_hem_cyan', .10).at(0, -H + 1.95, 0))
    p += [bar(1.1, 1.3, 24.6, 'steel', 'steel', 0).turn(y=90).at(-12.3, -H + 2.4, 17.9), hem(24.0, 17.45, .9, 'soft_hem_cyan', 'soft_hem_cyan', 1.6).at(-12.0, -H + 1.74, 0)]
    p += [tube([(x, -H + 2.4, 17.4), (x * .8, -H + 2.4, 15.4)], .08, 'steel', 'steel', 3) for x in (-1.6, 1.6)]
    p += [slab_(-1.6, 1.6, -H + .9, -H + 3.9, 11.2, 15.4, cut=.2), *(line((-1.4, z), (1.4, z), ('soft_hem_cyan', 'soft_hem_violet')[i % 2], .16).at(0, -H + .9, 0) for i, z in enumerate((11.9, 12.7, 13.5, 14.3)))]
    # loading doors and pipes on the other sides
    for w in (90, 180, 270):
        p += [total([bar(3.4, .2, 2.5, 'steel', 'steel', 0).at(x, -H - .04, -.1), line((x - 1.7, 2.45), (x + 1.7, 2.45), 'soft_hem_amber', .12, .18).at(0, -H, 0)]).turn(z=w) for x in (-7, 0, 7)]
        p += [line((x, 5.4), (x, 10.8), 'soft_hem_amber', .5).at(0, -H + .8, 0).turn(z=w) for x in (-4, -2, 0, 2, 4, 6)]
    return total(p)


def relay():
    """The city's ear: the sun that village carvers cut, drawn in light on a dish that listens upward. 24 x 24 m, 35 high."""
    seed(1222)
    H, p = 12.0, []
    p += [slab_(-H, H, -H, H, -.5, 4.4), ring4(hem(2 * H - 1.2, 2.7, 1.3, 'soft_hem_cyan', 'soft_hem_violet', 2.0).at(-H + .6, -H, 0))]
    for a, z0, z1 in ((9.2, 4.4, 7.6), (6.4, 7.6, 11.2)):                  # steps, as under a wayside cross
        p += [slab_(-a, a, -a, a, z0, z1, batter=.5), ring4(total([line((-a + .7, z1 - .35), (a - .7, z1 - .35), 'soft_hem_violet', .14, -.32), *(line((x, z0 + .5), (x, z1 - 1.0), 'soft_hem_cyan', .09, -.12) for x in np.linspace(-a + 1.6, a - 1.6, 5))]).at(0, -a, 0))]
    # the door
    p += [bar(4.6, .3, 2.5, DARK, 'glass', 0).at(0, -H - .06, -.1)] + [line(a, b, 'soft_hem_violet', .14, .24).at(0, -H, 0) for a, b in (((-2.3, 0), (-2.3, 2.5)), ((-2.3, 2.5), (2.3, 2.5)), ((2.3, 2.5), (2.3, 0)))]
    # a mast of four legs that lean together, tied by rings
    foot, top = 4.4, 35.0
    leg = lambda z: np.interp(z, [11, 20, 30], [foot, 1.7, .55])
    for i in (-1, 1):
        for j in (-1, 1):
            p.append(tube([(i * leg(z), j * leg(z), z) for z in (10.8, 15.5, 20, 25, 30)], [.42, .34, .28, .22, .14], 'steel', 'steel', 5))
    for k, z in enumerate((13.4, 16.2, 19.0, 21.8, 24.6, 27.2)):
        a = leg(z) + .12
        p.append(ring4(bar(.26, .26, 2 * a, 'steel', 'steel', 0, ends=False).turn(y=90).at(-a, -a, z)))
        b = leg(min(30, z + 2.8))
        p.append(ring4(total([line((-a, z), (b, min(30, z + 2.8)), ('soft_hem_cyan', 'soft_hem_violet')[k % 2], .11), line((a, z), (-b, min(30, z + 2.8)), ('soft_hem_cyan', 'soft_hem_violet')[k % 2], .11)]).at(0, -(a + b) / 2 - .1, 0)))
    p += [tube([(0, 0, 28.5), (0, 0, 33), (0, 0, top)], [.30, .16, .05], 'steel', 'steel', 6)]
    for z, r in ((29.6, 2.6), (31.2, 1.9), (32.6, 1.2)):
        p += [lathe([(z, r), (z + .20, r)], mix('violet', 'cream', .1), 'soft_hem_violet', 16, caps=(False, False)), lathe([(z - .1, r - .12), (z + .3, r - .12)], DARK, 'steel', 16, caps=(False, False)), *(bar(.10, .10, 2 * r, 'steel', 'steel', 0, ends=False).turn(y=90).at(-r, 0, z + .1).turn(z=90 * k) for k in (0, 1))]
    p.append(lathe([(34.2, .05), (34.45, .28), (34.7, .05)], 'signal', 'soft_hem_red', 6, 70, caps=(False, False)))
    # the dish: eight petals in a bowl
    n, R = 16, 5.6
    a = np.linspace(0, 2 * np.pi, n + 1)[:-1]
    bowl = lambda r: 1.5 * (r / R) ** 2                              # deep in its middle; it looks to -y
    rings = [np.c_[np.cos(a) * r, np.full(n, -bowl(r)), np.sin(a) * r] for r in (.25, 2.0, 4.0, R, R + .18, 4.0, 1.2)]
    rings[4][:, 1] += .30; rings[5][:, 1] += .45; rings[6][:, 1] += .55
    P = np.concatenate(rings)
    f = [(i * n + k, i * n + (k + 1) % n, i * n + n + (k + 1) % n, i * n + n + k) for i in range(6) for k in range(n)]
    ways = [(0, -1, 0)] * (3 * n) + [P[g[0]] * (1, 0, 1) for g in f[3 * n:4 * n]] + [(0, 1, 0)] * (2 * n)
    d = [mesh(P, facing(P, f, ways), SHELL, 'steel', 40)]

    def thread(points, mat, wide=.16):
        q = np.array(points, float)
        way = np.gradient(q, axis=0); side = np.c_[-way[:, 1], way[:, 0]]
        side *= wide / 2 / np.linalg.norm(side, axis=1, keepdims=True)
        on = lambda v: (v[0], -bowl(np.hypot(*v)) - .07, v[1])
        P = [on(v) for v in q - side] + [on(v) for v in q + side]
        m = len(q)
        colour = dict(soft_hem_cyan='cyan', soft_hem_violet='violet', soft_hem_amber='amber')[mat]
        return mesh(P, facing(P, [(i, i + 1, m + i + 1, m + i) for i in range(m - 1)], (0, -1, 0)), colour, mat, 0)
    for k in range(8):
        w = 2 * np.pi * k / 8
        way, side = np.array([np.cos(w), np.sin(w)]), np.array([-np.sin(w), np.cos(w)])
        for s in (-1, 1):
            d.append(thread([way * r + side * s * b for r, b in ((.5, .05), (1.6, .62), (2.8, .84), (3.9, .58), (4.7, .04))], 'soft_hem_cyan'))
        d.append(thread([way * 1.2, way * 2.4, way * 3.4], 'soft_hem_violet', .20))
    c = np.linspace(0, 2 * np.pi, 25)
    d += [thread(np.c_[np.cos(c), np.sin(c)] * r, m, .16) for r, m in ((5.1, 'soft_hem_cyan'), (5.42, 'soft_hem_violet'))]
    d += [tube([(np.cos(w) * 5.2, -1.35, np.sin(w) * 5.2), (0, -5.2, 0)], .07, 'steel', 'steel', 3) for w in (np.pi / 2, np.pi * 7 / 6, np.pi * 11 / 6)] + [lathe([(-.5, .1), (-.2, .42), (.4, .34)], 'cyan', 'soft_hem_cyan', 6, 60).turn(x=90).at(0, -5.2, 0)]
    p += [total(d).turn(x=-24).at(0, -4.6, 18.2), tube([(0, -1.4, 18.6), (0, -4.3, 18.2)], .5, 'steel', 'steel', 6)]
    for w, z in ((90, 22.8), (215, 15.0), (300, 25.6)):                    # small ones that listen elsewhere
        q = [lathe([(0, .15), (.18, .8), (.55, 1.35), (.60, 1.40), (.30, .9), (.06, .1)], SHELL, 'steel', 10, 40, caps=(False, False)), lathe([(.60, 1.33), (.64, 1.42)], mix('violet', 'cream', .1), 'soft_hem_violet', 10, caps=(False, False)), tube([(0, 0, .1), (0, 0, 1.1)], .05, 'steel', 'steel', 3)]
        p.append(total(q).turn(x=75).at(0, -leg(z) - .5, z).turn(z=w))
    return total(p)


THINGS = dict(ex_crag=(tor, dict(solid=False, centre=False)), ex_well=(well, dict(fill=.95)), ex_cart=cart, ex_boat=boat, ex_lamp=lamp,
              ex_cyber_foundry=(foundry, dict(half=(14, 14), solid=False)), ex_cyber_relay=(relay, dict(half=(12, 12), solid=False)))

if __name__ == '__main__':
    trees()
    far.make('marches', THINGS)

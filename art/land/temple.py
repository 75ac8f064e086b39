"""The Temple of the Seal: pale stone, three signs, and the forest that wins. Its carvers never saw the village; they cut the same
diamonds. blender -b --python temple.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.machines import *


def ashlar(w, d, h, colour='temple', cut=.05, **more):
    """A squared stone of the temple."""
    return block(w, d, h, mix(colour, 'temple_dark', rand(.1, .6)), 'carved', cut, **more)


def cut_in(p):
    """Carving, but out of stone."""
    p.mat = ['carved'] * len(p.n)
    return p


def moss(p, much=.8, level=1.0):
    """Green on what looks up, and on what stands low."""
    n = p.no[:, 2:]
    x, y, z = (p.co[:, k:k + 1] for k in range(3))
    k = np.clip((n - .45) / .35, 0, 1) * (.80 + .40 * np.sin(x * 3.1 + y * 2.3 + z)) + np.clip((level - z) / level, 0, 1) ** 2 * .6
    k = np.clip(k * much, 0, 1) * np.array([m == 'carved' for m in p.mat])[p.face()][:, None]
    p.col = p.col * (1 - k) + C['root_moss'] * 1.15 * k
    weather = .80 + .12 * np.sin(x * 1.7 + z * 2.9) * np.sin(y * 2.1 + z * 1.3)                                          # rain has been at it
    p.col = p.col * np.where(np.array([m == 'carved' for m in p.mat])[p.face()][:, None], weather * (1, 1, .93), 1)
    return p


def root(path, r, sides=6, green=.5, knots=.14):
    """A root along a few points, thick and thin as it grew, mossy above."""
    q = curve(*path, n=3)
    w = np.interp(np.linspace(0, 1, len(q)), np.linspace(0, 1, len(np.atleast_1d(r))), np.atleast_1d(r)) * (1 + dice.uniform(-knots, knots, len(q)))
    p = tube(q, w, mix('root', 'stone_dark', rand(0, .3)), 'bark', sides, caps=(False, False))
    k = np.clip((p.no[:, 2:] - .1) / .6, 0, 1) * green
    p.col = p.col * (1 - k) + C['root_moss'] * k
    return p


def diamonds_of_stone(long, high, pitch, proud=.05, colour='temple'):
    """Chip-cut diamonds along x, their middle at the origin, on a face looking to -y."""
    from land.wood import relief
    n = max(1, round(long / pitch)); s = long / n
    return cut_in(relief([[(x, 0, -high / 2), (x + s * .46, 0, 0), (x, 0, high / 2), (x - s * .46, 0, 0)] for x in -long / 2 + s * (np.arange(n) + .5)], proud, colour, .5))


def sun_of_stone(r, petals=8, proud=.10, colour='temple'):
    from land.wood import rosette
    return cut_in(rosette(r, petals, colour, proud))


def crescent(r, up=.14, n=11, colour='temple'):
    """A moon in its first nights, raised from a face looking to -y, its horns up."""
    a = np.linspace(-2.35, 2.35, n)
    out = np.c_[np.sin(a), -np.cos(a)] * r
    inner = np.c_[np.sin(a) * .74, -np.cos(a) * .74 + .30] * r
    inner[[0, -1]] = out[[0, -1]]
    flat = lambda q, y: np.c_[q[:, 0], np.full(n, y), q[:, 1]]
    P = np.r_[flat(out, 0), flat(out, -up), flat(inner, -up), flat(inner, 0)]
    f = [(k * n + i, k * n + i + 1, k * n + n + i + 1, k * n + n + i) for k in range(3) for i in range(n - 1)]
    m = np.array([P[list(q)].mean(0) for q in f])
    way = np.where((np.arange(len(f)) // (n - 1) == 1)[:, None], (0, -1, 0), np.where((np.arange(len(f)) < n - 1)[:, None], m * (1, 0, 1), (0, 0, .30 * r) - m * (1, 0, 1)))
    return mesh(P, facing(P, f, way + (0, 0, 1e-5)), mix(colour, 'cream', .15), 'carved', 25, wear=[.7] * (n - 1) + [1.05] * (n - 1) + [.8] * (n - 1))


def column():
    """Square at the foot, then the porch post of every village, as a giant would carve it; one root has climbed it."""
    seed(441)
    p = [ashlar(1.8, 1.8, .42), ashlar(1.70, 1.70, 1.42, cut=.10).at(0, 0, .40), ashlar(1.8, 1.8, .20).at(0, 0, 1.80)]
    p += [sun_of_stone(.56, 6, .07).at(0, -.85, 1.10).turn(z=90 * k) for k in range(4)]
    prof = [(2.0, 1.16)]
    for k in range(3):
        z = 2.0 + .90 * k
        prof += [(z + .45, 1.50), (z + .90, 1.0)]
    prof = prof[:-1] + [(4.70, 1.0)]
    rings = [np.c_[section(w, w, .16), np.full(8, z)] for z, w in prof]
    p.append(loft(rings, shade('temple', .04), 'carved', (False, False), smooth=20, wear=np.where(np.diff([w for _, w in prof]) < 0, 1.15, .82)[:, None] * np.tile([1, 1.15], 4)))
    p += [ashlar(1.30, 1.30, .26, top=(1.25, 1.25), under=True).at(0, 0, 4.66), ashlar(1.80, 1.80, .58, cut=.07, under=True).at(0, 0, 4.92)]
    p += [diamonds_of_stone(1.5, .34, .38).at(0, -.90, 5.22).turn(z=90 * k) for k in range(4)]
    climb = [(.88, .55, 0), (.86, .20, .9), (.88, -.10, 1.75), (.76, -.40, 2.3), (.40, -.74, 2.9), (-.30, -.72, 3.5), (-.70, -.20, 4.1), (-.62, .40, 4.7), (-.30, .90, 5.2)]
    stone = moss(total(p))
    return stone + root(climb, [.10, .085, .07, .06, .03], 5)


def leaf_points(k=1.0, n=7):
    """One side of a leaf, from its foot to its tip, as (x, z)."""
    t = np.linspace(0, 1, n)
    return np.c_[np.sin(t * np.pi) ** .8 * .42 * (1 - .35 * t), t] * k


def wall():
    """The tree that holds the world: sun on one side of it, moon on the other, two birds, and roots down to the hem."""
    seed(442)
    w, h = 8.0, 5.4
    p = [block(w, .36, h, C['temple_dark'] * .8, 'carved', .06).at(0, .19)]
    f = [(w, .55, 0), (w, .55, h - .55)]
    p += [ashlar(w, .30, .55, cut=.06, under=True).at(0, -.10, z) for _, _, z in f] + [ashlar(.55, .30, h - 1.1, cut=.06).at(s * (w / 2 - .28), -.10, .55) for s in (-1, 1)]
    p += [diamonds_of_stone(7.2, .36, .60, .07).at(0, -.25, z) for z in (.28, h - .28)]
    y = .01
    def raised(points, up=.14, colour='temple'):
        return cut_in(outline(points, up, mix(colour, 'cream', .15), 'carved')).at(0, y - up)
    p += [raised([(-.30, .55), (.30, .55), (.17, 1.5), (.14, 3.9), (-.14, 3.9), (-.17, 1.5)], .17)]
    leaf = lambda L: np.r_[leaf_points(L), (leaf_points(L) * (-1, 1))[-2:0:-1]]
    for z, turn, L in ((1.35, 74, 1.5), (2.15, 62, 1.45), (2.95, 48, 1.25)):
        for s in (-1, 1):
            a = np.radians(s * turn)
            slim = leaf(L) * (.72, 1) + (0, .16)
            q = slim @ np.array([[np.cos(a), -np.sin(a)], [np.sin(a), np.cos(a)]]) + (0, z)
            p.append(raised(q, .13))
            p.append(cut_in(line(np.array([(0, .30), (0, .12 + L * .85)]) @ np.array([[np.cos(a), -np.sin(a)], [np.sin(a), np.cos(a)]]) + (0, z), .06, C['temple_dark'] * .5, 'carved')).at(0, y - .134))
    p.append(raised(leaf(1.0) * (.8, 1) + (0, 3.72), .16))
    p.append(sun_of_stone(.78, 8, .14).at(-2.55, y, 3.75))
    p.append(crescent(.80).turn(y=-24).at(2.55, y, 3.75))
    bird = np.array([(-.62, .02), (-.30, -.22), (.18, -.26), (.42, .02), (.66, .10), (.44, .26), (.22, .22), (-.05, .06)])
    p += [raised(bird * (s, 1) * 1.15 + (-s * 2.55, 1.75) if s > 0 else (bird * (s, 1) * 1.15 + (-s * 2.55, 1.75))[::-1]) for s in (1, -1)]
    return moss(total(p), .6, .8)


def roots():
    """What came over the wall and went down on both sides of the way: a few roots, grown together as hair is plaited."""
    seed(443)
    way = curve((-2.54, 0, -.12), (-2.56, 0, 1.7), (-2.46, 0, 3.5), (-1.55, 0, 4.95), (0, 0, 5.35), (1.55, 0, 4.95), (2.46, 0, 3.5), (2.56, 0, 1.7), (2.54, 0, -.12), n=2)
    n = len(way)
    t = np.gradient(way, axis=0); out = np.c_[-t[:, 2], 0 * t[:, 0], t[:, 0]]; out /= np.linalg.norm(out, axis=1, keepdims=True)
    up = np.clip(way[:, 2] / 5.35, 0, 1)
    p = []
    for k, r in enumerate((.30, .24, .33, .22, .28, .20)):
        a = 2 * np.pi * k / 6 + np.linspace(0, 3.9, n) + .35 * np.sin(np.linspace(0, 7, n) + k)
        spread = np.interp(up, [0, .3, .7, 1], [.17, .12, .22, .30])
        q = way + out * (np.cos(a) * spread)[:, None] + np.c_[0 * a, np.sin(a) * np.interp(up, [0, .12, .6, 1], [.98, .80, .66, .62]), 0 * a]
        w = r * np.interp(up, [0, .1, .6, 1], [.92, .88, 1.0, 1.18]) * (1 + dice.uniform(-.12, .12, n))
        w = np.minimum(w, np.where(up < .5, .285, 1))
        one = tube(q, w, mix('root', 'stone_dark', rand(0, .35)), 'bark', 5, caps=(False, False))
        g = np.clip((one.no[:, 2:] - .1) / .6, 0, 1) * .75
        one.col = one.col * (1 - g) + C['root_moss'] * g
        p.append(one)
    for path, r in (([(-.7, 1.0, 3.9), (-.9, 1.0, 5.0), (-1.2, .45, 5.95), (-1.7, -.55, 5.35), (-2.5, -.85, 3.6), (-2.35, -.95, 1.9), (-2.7, -1.02, .5), (-2.5, -1.12, -.1)], [.02, .15, .23, .19, .15, .12, .11, .05]),
                    ([(2.3, .95, 3.2), (1.9, 1.0, 4.7), (1.3, .5, 5.75), (.8, -.5, 5.75), (1.5, -.85, 4.8), (2.3, -.92, 3.4)], [.02, .15, .21, .17, .13, .03]),
                    ([(.6, .95, 4.0), (.4, 1.0, 5.1), (.1, .5, 6.0), (-.4, -.3, 5.9), (-.9, -.8, 5.1), (-.8, -.85, 4.2), (-1.0, -.8, 3.4)], [.02, .13, .19, .15, .10, .05, .012])):
        p.append(root(path, r, 5, .7))
    for x in (-1.35, -.45, .35, .9, 1.4):                                   # hair, over everybody's head
        long = rand(.8, 1.7)
        p.append(root([(x, rand(-.4, .3), 4.75), (x + rand(-.1, .1), rand(-.4, .3), 4.5 - long * .5), (x + rand(-.15, .15), rand(-.3, .3), 4.4 - long)], [.06, .04, .01], 3, .3))
    return total(p)


def altar():
    """A table for questions. The stone behind it holds up three fingers."""
    seed(444)
    p = [ashlar(2.0, 1.1, .34), ashlar(1.72, .94, .92, cut=.07).at(0, 0, .33), ashlar(2.0, 1.1, .22, cut=.05, under=True).at(0, 0, 1.24)]
    p += [both_sides(diamonds_of_stone(1.5, .56, .50, .06).at(0, -.47, .80))]
    for k, (x, h) in enumerate(((-.62, .78), (0, 1.0), (.62, .78))):
        p.append(ashlar(.48, .34, h, cut=.08, top=(.8, .8)).at(x, .33, 1.46))
    p.append(ashlar(1.5, .52, .16, cut=.05, top=(.94, .8)).turn(x=14).at(0, -.22, 1.44))
    glow = [line([(-.07, .0), (0, .13), (.07, 0), (0, -.13)], .035, 'jade', 'soft_seal', closed=True).at(x, .145, z) for x, z in ((-.62, 1.86), (0, 1.98), (.62, 1.86))]
    glow.append(hem(1.26, .22, 'zigzag', 'jade', 'soft_seal', .20).turn(x=-76).at(0, -.235, 1.618))
    return moss(total(p), .7, .7) + total(glow) + root([(.96, .2, 0), (.93, .38, .7), (.86, .40, 1.35), (.4, .53, 1.7), (-.3, .52, 1.55)], [.09, .07, .05, .02], 5)


def pedestal():
    """Three steps for a sign."""
    p = [ashlar(1.8, 1.5, .30), ashlar(1.56, 1.26, .38, cut=.06).at(0, 0, .29), ashlar(1.78, 1.48, .20, cut=.05, under=True).at(0, 0, .66), ashlar(.90, .70, .16, cut=.05, top=(.9, .9)).at(0, 0, .85)]
    return total(p + [both_sides(diamonds_of_stone(1.3, .26, .33, .05).at(0, -.63, .48))])


def sign_sun():
    """Rays like spear heads round a face that has no eyes."""
    seed(445)
    p, z = [pedestal()], 1.69
    for k in range(12):
        r0, r1, w = .46, (.81 if k % 2 else .70), .15
        p.append(cut_in(outline([(-w, r0), (0, r1), (w, r0), (0, r0 - .12)][::-1], .30, 'temple', back=True).at(0, -.15)).turn(y=30 * k).at(0, 0, z))
    disc = round_([(0, .55), (.20, .55), (.26, .46)], 'temple', 'carved', 16, smooth=30)
    face = [disc, hoop(.22, .30, .05, 'jade', 'soft_seal', 14).at(0, -.25)] + [sheet([(-.04, .37), (0, .33), (.04, .37), (0, .44)], 'jade', 'soft_seal', -.265).turn(y=45 * k) for k in range(8)]
    p.append(both_sides(total(face)).at(0, 0, z))
    return split_light(p, .75)


def split_light(p, level):
    """Moss for the stone, none for the light."""
    stone, light = sift(total(p))
    return moss(stone, .7, level) + light


def sign_leaf():
    """One leaf, upright, as tall as a child."""
    seed(446)
    p = [pedestal()]
    half = leaf_points(1.60, 8)
    z0 = .90
    thick = lambda t: np.interp(t, [0, .2, .72, 1], [.14, .20, .20, .05])
    for s in (-1, 1):                                                       # two halves that fall away from the rib
        x, z = half[:, 0] * s * 1.45, half[:, 1] + z0
        n = len(x)
        notch = np.where(np.arange(n) % 2, 1.0, .86)
        deep = thick(half[:, 1] / 1.6)
        P = np.r_[np.c_[0 * x, -deep, z], np.c_[x * notch, -deep * .3, z - .05], np.c_[x * notch, deep * .3, z - .05], np.c_[0 * x, deep, z]]
        f = [(r * n + i, r * n + i + 1, r * n + n + i + 1, r * n + n + i) for r in range(3) for i in range(n - 1)]
        way = [(s * .3, (-1, 0, 1)[r], 0) if r != 1 else (s, 0, 0) for r in range(3) for i in range(n - 1)]
        p.append(mesh(P, facing(P, f, np.array(way, float)), 'temple', 'carved', 20, wear=[1.0, .86] * ((len(f) + 1) // 2) if len(f) % 2 == 0 else ([1.0, .86] * len(f))[:len(f)]))
    rib = np.array([(x, -thick(t) - .008, z0 + 1.6 * t) for t in (.08, .2, .72, .95) for x in (-.028, .028)])
    veins = [mesh(rib, facing(rib, [(i, i + 1, i + 3, i + 2) for i in (0, 2, 4)], (0, -1, 0)), 'jade', 'soft_seal', 0)]
    for t in (.28, .46, .64, .80):
        w = float(np.interp(t, half[:, 1] / 1.6, half[:, 0])) * 1.45
        for s in (-1, 1):
            a, b = np.array((0, -thick(t - .07) - .008, z0 + 1.6 * t - .12)), np.array((s * w * .62, -thick(t + .04) * .57 - .012, z0 + 1.6 * t + .06))
            P = [a - (0, 0, .018), b - (0, 0, .010), b + (0, 0, .010), a + (0, 0, .018)]
            veins.append(mesh(P, facing(P, [(0, 1, 2, 3)], (0, -1, 0)), 'jade', 'soft_seal', 0))
    p.append(both_sides(total(veins)))
    return split_light(p, .75)


def sign_moon():
    """A sickle lying on its back, full of rain once."""
    seed(447)
    p, z = [pedestal()], 1.74
    a = np.linspace(-2.42, 2.42, 15)                                        # from horn to horn, down through the middle
    mid, w = .62, .20 * np.cos(a / 2.42 * np.pi / 2) ** .7 + .012
    rings = []
    for t, k in zip(a, w):
        d = np.array((np.sin(t), -np.cos(t)))
        c = d * (mid + .04 * np.cos(t))
        q = [(-k, 0), (-k * .4, -.17 * min(1, k * 9)), (k, -.13 * min(1, k * 9)), (k, .13 * min(1, k * 9)), (-k * .4, .17 * min(1, k * 9))]
        rings.append([(c[0] + d[0] * u, v, c[1] + d[1] * u) for u, v in q])
    p.append(loft(rings, shade('temple', .04), 'carved', smooth=30, wear=[1, 1.1, .9, 1.1, 1]).at(0, 0, z))
    arc = np.array([(np.sin(t) * .70, -np.cos(t) * .70) for t in np.linspace(-1.7, 1.7, 11)])
    dots = [lozenge(x, y, .035, .05, 'jade', 'soft_seal', -.185) for x, y in ((0, .0), (-.17, .08), (.17, .08))]
    p.append(both_sides(line(arc, .045, 'jade', 'soft_seal').at(0, -.172)).at(0, 0, z))
    pearl = lathe([(-.21, .03), (-.12, .17), (.0, .22), (.12, .17), (.21, .03)], 'temple', 'carved', 8, 60).at(0, 0, z - .18)
    p.append(pearl)
    return split_light(p, .75)


def vent():
    """A round grate in the floor, flat as a coin. Warm breath comes out of it."""
    seed(448)
    n = 16
    p = [lathe([(0, 1.25), (.08, 1.22), (.10, 1.14), (.10, .98), (.03, .95)], 'temple', 'carved', n, 0, caps=(False, False))]
    p.append(mesh([(np.cos(a) * .96, np.sin(a) * .96, .02) for a in np.linspace(0, 2 * np.pi, n + 1)[:-1]] + [(0, 0, .02)], [(n, i, (i + 1) % n) for i in range(n)], C['jade'] * .12, 'carved', 0))
    for k in range(8):                                                      # bars like the veins between leaves
        p.append(mesh([(.20, -.05, .09), (.60, -.045, .09), (.99, -.17, .09), (.99, .17, .09), (.60, .045, .09), (.20, .05, .09)], [(0, 1, 4, 5), (1, 2, 3, 4)], shade('temple'), 'carved', 0).turn(z=45 * k))
    p.append(lathe([(.02, .30), (.10, .26)], 'temple', 'carved', 8, 0))
    glow = [mesh([(.42, 0, .03), (.66, -.07, .03), (.88, 0, .03), (.66, .07, .03)], [(0, 1, 2, 3)], 'jade', 'soft_seal', 0).turn(z=45 * k + 22.5) for k in range(8)]
    return total(p).tint((.62, .64, .52)) + total(glow)


def gate():
    """Shut. Sun over leaf over moon, and above them the one who keeps them, with a forest for hair."""
    seed(449)
    p = []
    for s in (-1, 1):                                                       # jambs of great stones, leaning in
        z = 0
        for k in range(5):
            h = (1.35, 1.2, 1.15, 1.1, 1.0)[k]
            w = 1.75 - .06 * k
            p.append(ashlar(w, 2.5 - .08 * k, h - .02, cut=.07).at(s * (3.5 - w / 2 - .03 * k), 0, z)); z += h
        p += [both_sides(sun_of_stone(.46, 6, .08).at(0, -1.21, 1.95)).at(s * 2.62)]
        p += [both_sides(diamonds_of_stone(1.1, .5, .55, .07).at(0, -1.18, 3.1)).at(s * 2.62)]
    p += [ashlar(3.7, 1.9, 5.9, 'temple_dark', cut=.02)]
    door = []
    for s in (-1, 1):                                                       # two leaves of stone
        door += [cut_in(panel(1.74, 5.6, C['temple_dark'] * .8, 'carved', .12, .06)).at(s * .89, 0, .1)]
    sun = sun_of_stone(.78, 8, .12).at(0, -.13, 4.62)
    L = np.r_[leaf_points(1.55), (leaf_points(1.55) * (-1, 1))[-2:0:-1]] * (1.45, 1) + (0, 2.12)
    leaf = cut_in(outline(L, .12, 'temple', 'carved')).at(0, -.25)
    door += [sun, leaf, crescent(.66, .13).turn(y=-62).at(0, -.12, 1.34), line(np.array([(np.sin(t), -np.cos(t)) for t in np.linspace(-1.7, 1.7, 11)]) * .57, .05, 'jade', 'soft_seal').turn(y=-62).at(0, -.255, 1.34), line(np.array([(0, 2.30), (0, 3.45)]), .05, 'jade', 'soft_seal').at(0, -.258)]
    door += [hoop(.86, .92, .03, 'jade', 'soft_seal', 20).at(0, -.125, 4.62), line([(0, .2), (0, .62)], .04, 'jade', 'soft_seal').at(0, -.128)]
    p.append(both_sides(total(door).at(0, -.95)))
    p += [ashlar(6.9, 2.44, .85, cut=.09, under=True).at(0, 0, 5.82), ashlar(5.4, 2.1, .68, cut=.09).at(0, 0, 6.66), ashlar(3.6, 1.8, .66, cut=.10, top=(.85, .85)).at(0, 0, 7.33)]
    p.append(both_sides(diamonds_of_stone(6.3, .50, .70, .08).at(0, -1.22, 6.24)))
    # the keeper's face, cut as masks are: brow, nose, two slits
    def mask():
        q = [cut_in(outline([(-.95, .95), (-1.05, .35), (-.6, -.35), (0, -.62), (.6, -.35), (1.05, .35), (.95, .95), (0, 1.12)], .26, 'temple', 'carved')).at(0, -.26)]
        q += [cut_in(outline([(-.13, -.18), (.13, -.18), (.08, .62), (-.08, .62)], .16, 'temple', 'carved')).at(0, -.42)]
        q += [cut_in(outline([(s * .12, .60), (s * .86, .78), (s * .86, .62), (s * .12, .44)][::-s], .12, 'temple', 'carved')).at(0, -.38) for s in (-1, 1)]
        q += [sheet([(s * .22, .30), (s * .70, .40), (s * .62, .20), (s * .30, .16)], 'jade', 'soft_seal', -.27) for s in (-1, 1)]
        return total(q)
    p.append(both_sides(mask().at(0, -1.04, 7.02)))
    stone, light = sift(total(p))
    stone = moss(stone, .75, 1.6)
    grown = [root([(-3.42, -.9, 0), (-3.36, -1.06, 1.2), (-3.36, -1.08, 2.4), (-3.26, -1.05, 4.4), (-3.0, -.7, 6.0), (-1.9, -.3, 7.5), (-.6, .2, 8.0)], [.17, .15, .15, .16, .20, .12], 6, .7),
             root([(3.34, .9, 0), (3.36, .95, 1.6), (3.38, .95, 3.0), (3.1, .6, 5.4), (2.9, .2, 6.8), (1.7, .1, 7.5), (.4, -.3, 7.95)], [.16, .15, .14, .17, .18, .1], 6, .7),
             root([(-1.9, -.3, 7.5), (-1.6, -1.1, 7.0), (-1.7, -1.32, 5.9), (-1.55, -1.28, 4.9)], [.12, .09, .06, .015], 5, .5),
             root([(1.7, .1, 7.5), (1.9, -1.0, 7.1), (2.0, -1.30, 6.2), (1.8, -1.32, 5.2), (1.95, -1.25, 4.4)], [.12, .09, .07, .05, .012], 5, .5)]
    return stone + light + total(grown)


def chest():
    """A coffer of stone, small steps for a lid. The forest has begun to open it."""
    seed(450)
    p = [ashlar(1.72, 1.34, .20), ashlar(1.50, 1.14, .60, cut=.07, top=(1.10, 1.10)).at(0, 0, .19)]
    seam = loft([np.c_[section(1.56, 1.18), np.full(4, z)] for z in (.78, .84)], 'jade', 'soft_seal', (False, False), smooth=0)
    p += [ashlar(1.78, 1.38, .18, cut=.05, under=True).at(0, 0, .83), ashlar(1.36, 1.0, .15, cut=.05).at(0, 0, 1.0), ashlar(.86, .60, .15, cut=.05).at(0, 0, 1.14)]
    p += [both_sides(total([sun_of_stone(.22, 6, .05).at(-.46, 0, .48), diamonds_of_stone(.30, .40, .30, .06).at(0, 0, .48), diamonds_of_stone(.34, .20, .17, .05).at(.46, 0, .48)]).at(0, -.60)), *[sun_of_stone(.24, 6, .05).at(0, -.785, .48).turn(z=t) for t in (90, -90)]]
    return moss(total(p), .7, .5) + seam + total([root([(-.88, -.3, 0), (-.86, -.52, .5), (-.72, -.60, .92), (-.3, -.38, 1.16), (.1, .05, 1.30)], [.07, .06, .05, .015], 5), root([(-.8, .5, 0), (-.84, .45, .6), (-.7, .2, 1.05), (-.2, .28, 1.20)], [.06, .05, .04, .012], 5)])


THINGS = dict(te_column=column, te_wall=wall, te_root=roots, te_altar=altar, te_sun=sign_sun, te_leaf=sign_leaf, te_moon=sign_moon, te_vent=vent, te_gate=gate, te_chest=chest)
ONE = (1, 1, 1)
BLOCKS = dict(te_column=[((1.8, 1.8, 5.5), ONE), ((1.8, 1.8, 9.35), (1, 1, 1.7))], te_root=[((7.8, 2, 8.4), (1.3, .8, 1.4)), ((7.2, 1.25, 8.7), (1.2, .5, 1.45))], te_altar=[((2, 1.1, 1.8), ONE)],
              **{f'te_{n}': [((1.8, 1.5, 2.5), ONE)] for n in ('sun', 'leaf', 'moon')}, te_gate=[((7.7, 2.5, 9.2), (1.1, 1, 1.15))], te_chest=[((1.8, 1.4, 1.3), ONE)])

if __name__ == '__main__':
    make('expeditions', THINGS, BLOCKS)

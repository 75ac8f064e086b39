"""What grows in a village: fruit trees, vines on walls, flowers, vegetables. All of it is soft: one walks through it."""
import numpy as np
from .palette import C, mix
from .plant import bough, clump, puff
from .shape import *


def fruit_tree(fruit='red', height=4.6, spread=1.7, boughs=5, thick=.10):
    """A small round crown on a trunk that forks early; its first two metres are free, so that people pass under it.
    Fruits come and go with the leaves about them."""
    top = 1.7
    trunk = curve((0, 0, -.1), (rand(-.05, .05), rand(-.05, .05), .9), (rand(-.12, .12), rand(-.12, .12), top), n=2)
    p = [tube(trunk, thick * np.interp(np.linspace(0, 1, len(trunk)), [0, .2, 1], [1.35, 1.05, .85]), 'bark', 'bark', 7, caps=(False, False))]
    fork, leaves = trunk[-1], []
    for i in range(boughs + 1):
        a, middle = 2 * np.pi * (i + rand(-.2, .2)) / boughs, i == boughs
        end = fork + ((rand(-.2, .2), rand(-.2, .2), height - top - .8) if middle else (np.cos(a) * spread * .58, np.sin(a) * spread * .58, (height - top) * rand(.28, .48)))
        line = curve(fork - (0, 0, .15), fork + (end - fork) * .5 + (0, 0, -.08), end, n=2)
        p.append(tube(line, thick * np.linspace(.66, .12, len(line)), 'bark', 'bark', 5, caps=(False, False)))
        leaves.append(clump(spread * rand(.40, .48), 15, .95, light=np.interp(end[2], [top, height], [.78, 1.02])).at(*end))
    g = total(leaves)
    whole = puff(g.copy(), (0, 0, top + .3), .2)
    g.no = g.no * .5 + whole.no * .5
    g.no /= np.linalg.norm(g.no, axis=1, keepdims=True)
    middle = np.array((0, 0, top + (height - top) * .45))
    for i in range(22):
        z, a = 1 - 1.7 * (i + .5) / 22, i * 2.39996
        way = np.array((np.cos(a) * np.sqrt(1 - z * z) * spread, np.sin(a) * np.sqrt(1 - z * z) * spread, z * (height - top) * .5))
        p.append(ball(.052, fruit, 'soft_leaf').turn(x=rand(0, 90), y=rand(0, 90)).at(*(middle + way * rand(.62, .84))))
    return total(p + [g])


def ball(r, colour, look='plain'):
    """The cheapest round thing: eight faces."""
    p = np.array([(1, 0, 0), (0, 1, 0), (-1, 0, 0), (0, -1, 0), (0, 0, 1), (0, 0, -1)]) * r
    return mesh(p, [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4), (1, 0, 5), (2, 1, 5), (3, 2, 5), (0, 3, 5)], shade(colour), look, 120)


def bloom(r, colour, heart='amber', petals=5):
    """A flower that looks up, lit like what it grows on."""
    a = np.arange(2 * petals) * np.pi / petals
    out = np.where(np.arange(2 * petals) % 2, .70, 1)
    p = np.r_[np.c_[np.cos(a) * r * out, np.sin(a) * r * out, np.full(2 * petals, r * .25)], [(0, 0, 0)]]
    g = mesh(p, [(i, (i + 1) % (2 * petals), 2 * petals) for i in range(2 * petals)], shade(colour), 'soft_leaf', 180)
    g.col[np.linalg.norm(g.co, axis=1) < .01] = mix(heart, heart, 0)
    return g


def blade(long, width, colour, bend=.5):
    """A leaf along +x that rises and hangs over at its tip."""
    p = [(0, -width * .2, 0), (0, width * .2, 0), (long * .5, -width * .5, long * .5 * bend), (long * .5, width * .5, long * .5 * bend), (long, 0, long * .22 * bend)]
    return mesh(p, [(0, 2, 3, 1), (2, 4, 3)], shade(colour), 'soft_leaf', 180, wear=[.7, 1.1])


def flowers(colours, wide=1.5, deep=.34, n=9, high=.34, size=.055):
    """A strip of them at the foot of a wall, along x: green below, many small blooms above."""
    p = []
    for i in range(n):
        x, y, h = wide * ((i + .5) / n - .5) + rand(-.04, .04), rand(-deep, 0) * .6 - .06, high * rand(.75, 1.2)
        p.append(clump(.13, 5, h * 1.05, light=.82).at(x, y, h * .42))
        for _ in range(3):
            p.append(bloom(size * rand(.8, 1.2), colours[dice.integers(len(colours))]).turn(x=rand(-15, 45), y=rand(-25, 25)).at(x + rand(-.11, .11), y + rand(-.10, .06), h * rand(.86, 1.15)))
    return total(p)


def stalks(n, high, head, spread=.30):
    """Tall flowers that stand together; head(height) makes what each one carries."""
    p = []
    for i in range(n):
        x, y, h = (i - (n - 1) / 2) * spread + rand(-.05, .05), rand(-.06, .06), high * rand(.8, 1.08)
        top = (x + rand(-.05, .05), y - rand(0, .08), h)
        p.append(tube([(x, y, 0), top], [.014, .009], 'grass_dark', 'plain', 3, caps=(False, False)))
        p += [blade(rand(.20, .30), .17, ('grass_dark', 'grass')[k % 2], .7).turn(z=137 * k + rand(0, 40)).at(x, y, h * (.12 + .15 * k)) for k in range(5)]
        p.append(head(h).at(*top))
    return total(p)


def vine(wide=2.1, high=2.4, shoots=5):
    """On a wall at y = 0: a bent stem that parts into shoots, leaves that lie on the wall, dark grapes between them."""
    foot, p, leaves = (0, -.06, 0), [], []
    for k in range(shoots):
        t = k / (shoots - 1) * 2 - 1
        top = (wide * .46 * t + rand(-.08, .08), -.04, high * (1 - .16 * abs(t)) * rand(.92, 1.05))
        line = curve(foot, (.10 * t, -.07, high * .28), (top[0] * .72 + rand(-.1, .1), -.05, high * rand(.52, .62)), top, n=3)
        p.append(tube(line[::2], np.linspace(.030, .007, len(line[::2])), 'bark', 'bark', 4, caps=(False, False)))
        for i, at in enumerate(line[2:]):
            for side in (-1, 1):
                size = rand(.34, .46) * (1.1 - .03 * i)
                q = bough(size, size, rand(-.1, .25), .10, .05, 'beech_twig', (.62, 1.0), 1).at(-size * .3).turn(z=rand(-50, 50) + 90 * side).turn(y=90 + rand(-20, 4)).turn(z=-90)
                leaves.append(q.at(at[0] + side * rand(.04, .16), -rand(.04, .13), at[2] + rand(-.06, .06)))
    g = total(leaves).tint(lambda co, no: np.clip(.48 + .24 * co[:, 2:] / high, .4, 1) * (.86, 1, .80))
    grapes = [lathe([(-.17, .008), (-.12, .045), (-.03, .060), (0, .02)], np.array((.045, .035, .105)), 'plain', 5, 90, caps=(False, False)).at(wide * x, -.16, z) for x, z in ((-.30, 1.55), (.22, 1.80), (-.05, 1.30), (.36, 1.45))]
    return total(p + [puff(g, (0, 1.2, high * .4), .25)] + grapes)


def soil(wide, deep, high=.07):
    """A raised bed."""
    ring = lambda k, z: [(-wide / 2 * k, -deep / 2 * k, z), (wide / 2 * k, -deep / 2 * k, z), (wide / 2 * k, deep / 2 * k, z), (-wide / 2 * k, deep / 2 * k, z)]
    return loft([ring(1.06, -.02), ring(.92, high)], mix('path_dark', 'black', .45), 'plain', (False, True), smooth=70)


def cabbage(r=.15):
    p = [ball(r * .72, mix('grass_light', 'cream', .2)).at(0, 0, r * .7)]
    return total(p + [blade(r * 1.5, r * 1.5, ('grass_dark', 'grass', 'moss')[k % 3], .85).turn(z=60 * k + rand(-9, 9)).at(0, 0, r * .15) for k in range(6)])


def pumpkin(r=.17):
    """Ribbed, with its dry stem."""
    a = np.arange(12) * np.pi / 6
    ring = lambda z, k: np.c_[np.cos(a) * r * k * (1 - .09 * (np.arange(12) % 2)), np.sin(a) * r * k * (1 - .09 * (np.arange(12) % 2)), np.full(12, z * r)]
    return loft([ring(0, .55), ring(.45, 1), ring(1.05, .92), ring(1.38, .25)], shade(mix('ember', 'straw', .35), .12), 'plain', (False, True), smooth=90) + \
        tube([(0, 0, r * 1.3), (.02, 0, r * 1.75)], [.025, .018], 'moss', 'plain', 4)

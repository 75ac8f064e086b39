#!/usr/bin/python3
"""Paints the twigs that trees are made of: /usr/bin/python3 leaves.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + '/../lib']
from land import ASSETS
from land.tex import *
from land.palette import C, mix

OUT = ASSETS + '/world'


def fir_twig():
    """One bough from above: the stem runs up the middle, shoots stand off it, needles stand off the shoots."""
    p, g = Cutout(512, 512), rng(7)
    dark, mid, tip = C['fir_dark'], C['fir'], C['fir_tip']

    def shoot(u, v, way, length, k):
        n = max(4, int(length / 0.020))
        a = np.radians(way)
        for i in range(n):                                                 # from the root out: the tips lie on top
            t = i / n
            x, y = u + np.sin(a) * length * t, v + np.cos(a) * length * t
            for s in (-1, 1):
                size = 0.085 * (1 - 0.55 * t) * g.uniform(0.85, 1.15) * k
                lo, hi = mix(dark, mid, 0.35 + 0.65 * t), mix(mid, tip, 0.20 + 0.80 * t ** 1.3)
                p.leaf(x, y, way + s * (50 - 20 * t) + g.uniform(-8, 8), size, 0.0155, lo, hi, 0.35, rib=0.1)
        p.leaf(u + np.sin(a) * length * 0.92, v + np.cos(a) * length * 0.92, way, 0.07 * k, 0.022, mid, tip, 0.4)
    pairs = 9
    for i in range(pairs):
        t = i / pairs
        long = 0.44 * np.sin(np.pi * (0.20 + 0.74 * t)) ** 0.8 * (1 - 0.35 * t)
        for s in (-1, 1):
            shoot(0.5, 0.03 + 0.80 * t + g.uniform(-.012, .012), s * (60 - 22 * t) + g.uniform(-5, 5), long * g.uniform(0.88, 1.08), 1.0)
    shoot(0.5, 0.0, 0, 0.93, 0.9)
    p.save(f'{OUT}/fir_twig.png')


def beech_twig():
    """A spray of oval leaves with gaps in it."""
    p, g = Cutout(512, 512), rng(12)
    for k in range(6):                                                     # thin twigs behind the leaves
        p.leaf(0.5, 0.03, -40 + 16 * k, 0.72, 0.014, C['bark'] * 0.5, C['bark'], 0.2)
    spots = []
    for k in range(6):
        a = np.radians(-40 + 16 * k)
        for t in np.linspace(0.16, 0.80, 7):
            for s in (-1, 1):
                spots.append((t + g.uniform(-.03, .03), 0.5 + np.sin(a) * t * 0.80, 0.03 + np.cos(a) * t, -40 + 16 * k + s * g.uniform(25, 70)))
    for t, x, y, way in sorted(spots):
        if g.random() < 0.10:
            continue
        w = g.uniform(0, 1)
        p.leaf(x, y, way, 0.150 * g.uniform(0.85, 1.15), 0.082 * g.uniform(0.85, 1.1),
               mix('beech_dark', 'beech', 0.15 + 0.4 * w), mix('beech', 'beech_tip', 0.1 + 0.7 * w * t), 0.45, g.uniform(-.06, .06))
    p.save(f'{OUT}/beech_twig.png')


def fern_leaf():
    """One frond from above: leaflets on both sides of its rib, shorter toward the tip, each of them toothed."""
    p, g = Cutout(256, 512), rng(17)
    dark, mid, light = mix('fir_dark', 'grass_dark', .6), mix('grass_dark', 'grass', .5), C['grass_light']
    n = 19
    for k in range(n):
        t = k / n
        long = .225 * min(1, .45 + 2.6 * t) * (1 - t) ** .7 + .015
        for s in (-1, 1):
            way = s * (76 - 30 * t) + g.uniform(-4, 4)
            a, v = np.radians(way), .05 + .87 * t + g.uniform(-.005, .005)
            for i in range(7):                                             # its teeth
                q = .12 + .80 * i / 7
                for r in (-1, 1):
                    p.leaf(.5 + 2 * np.sin(a) * long * q, v + np.cos(a) * long * q, way + r * 50, (.010 + .14 * long) * (1.1 - .8 * q), .015, mix(dark, mid, .2 + .5 * q), mix(mid, light, .2 + .5 * t), .4, rib=.1)
            p.leaf(.5, v, way, long, .017, mid, mix(mid, light, .35 + .5 * t), .35)
    p.leaf(.5, 0, 0, .99, .016, C['grass_dark'], C['grass_light'], .1)
    p.save(f'{OUT}/fern_leaf.png')


def shrubs():
    """Four side by side: a rose's cane in flower, a bramble's with its berries, fireweed, hogweed."""
    p, g = Cutout(1024, 512), rng(23)
    dark, mid, light = mix('beech_dark', 'black', .15), mix('beech_dark', 'beech', .45), mix('beech', 'beech_tip', .45)

    def spray(cell, u, v, way, length, width, a=dark, b=light, **k):
        p.leaf((cell + u) / 4, v, way, length, width, a, b, **k)

    def blossom(cell, u, v, r, petals, colour, heart='straw'):
        for i in range(petals):
            spray(cell, u, v, 360 / petals * i + g.uniform(-6, 6), r, r * .85, mix(colour, 'red', .12), mix(colour, 'cream', .22), belly=.62, edge=.9)
        dot(cell, u, v, r * .28, C[heart])

    def dot(cell, u, v, r, colour):
        for way in (0, 60, 120):
            a = np.radians(way)
            spray(cell, u - np.sin(a) * r * 2, v - np.cos(a) * r, way, 2 * r, 1.7 * r, colour * .75, colour * 1.1, belly=.5, rib=0, edge=.8)

    def cane(cell, leaflets, size, pairs, bow):
        spray(cell, .5, 0, 0, .97, .013, C['bark'] * .45, mix('beech_dark', 'bark', .5), bow=bow)
        at = lambda t: .5 + 8 * bow * t * (1 - t)
        for k in range(pairs):
            t = .10 + .84 * k / pairs
            for s in (-1, 1):
                way = s * (62 - 22 * t) + g.uniform(-10, 10)
                a, long = np.radians(way), (.17 - .05 * t) * g.uniform(.85, 1.15)
                x, y = at(t), t + g.uniform(-.02, .02)
                spray(cell, x, y, way, long, .007, dark, mid)
                w = g.uniform(0, .6)
                for i in range(leaflets):
                    q = 1 - .36 * ((i + 1) // 2)
                    spray(cell, x + 2 * np.sin(a) * long * q, y + np.cos(a) * long * q, way + (0, 48, -48, 62, -62)[i], size * g.uniform(.85, 1.1), size * .60, mix(dark, mid, w), mix(mid, light, w), edge=.7)
        return at
    at = cane(0, 5, .085, 8, .04)
    for t in (.36, .58, .74, .92):
        blossom(0, at(t) + g.uniform(-.16, .16), t, .052, 5, np.array([.66, .25, .34]))
    at = cane(1, 3, .108, 7, -.04)
    for t in (.34, .52, .68, .86):
        x = at(t) + g.uniform(-.14, .14)
        for i in range(5):
            dot(1, x + g.uniform(-.045, .045), t + g.uniform(-.024, .024), .013, mix('black', 'violet', .10) if g.random() < .6 else mix('red', 'black', .3))
    blossom(1, at(.95), .94, .04, 5, C['cream'])

    for k in range(34):                                                    # fireweed: narrow leaves all round, then its spike
        t = .06 + .52 * k / 34
        s = 1 - 2 * (k % 2)
        spray(2, .5, t, s * (70 - 30 * t) + g.uniform(-9, 9), .20 - .16 * t, .026, dark, mix(mid, light, t))
    spray(2, .5, 0, 0, .98, .012, dark, mix('red', 'beech_dark', .5))
    pink = mix(mix('red', 'violet', .42), 'cream', .22)
    for k in range(54):
        t = (k / 54) ** .9
        way = g.uniform(-85, 85)
        r = .070 * (1 - t) ** .7 + .012
        x, y = .5 + 2 * np.sin(np.radians(way)) * r, .55 + .41 * t + np.cos(np.radians(way)) * r * .4
        if t < .72:
            blossom(2, x, y, .026, 4, pink, 'cream')
        else:
            spray(2, .5, y, way * .6, r + .02, .013, mix('red', 'beech_dark', .4), pink * .8)

    spray(3, .5, 0, 0, .86, .018, dark, mid)                                # hogweed: torn leaves below, an umbrella of white on top
    for t, s in ((.04, -1), (.10, 1), (.22, -1), (.32, 1), (.46, -1)):
        way, long = s * 58, .24 - .2 * t
        a = np.radians(way)
        spray(3, .5, t, way, long, .010, dark, mid)
        for q in (.35, .6, .8, 1):
            for r in (-1, 0, 1):
                spray(3, .5 + 2 * np.sin(a) * long * q * .9, t + np.cos(a) * long * q * .9, way + 50 * r, .10 - .03 * q, .045, dark, mix(mid, light, q * .7), edge=.7)
    for x, y, r in ((.5, .86, 1.0), (.24, .70, .55), (.77, .64, .5)):
        spray(3, .5, y - .24, np.degrees(np.arctan2((x - .5) / 2, .24 - .05 * r)), np.hypot((x - .5) / 2, .24 - .05 * r), .009, dark, mid)
        for k in range(11):
            w = (k - 5) / 5
            tip = x + .20 * w * r, y + (.07 - .045 * w * w) * r
            spray(3, x, y - .05 * r, np.degrees(np.arctan2((tip[0] - x) / 2, tip[1] - y + .05 * r)), np.hypot((tip[0] - x) / 2, tip[1] - y + .05 * r), .005, mid, light)
            for i in range(9):
                dot(3, tip[0] + g.uniform(-.035, .035), tip[1] + g.uniform(-.011, .013), .0065, mix('cream', 'lime', g.random()) * g.uniform(.8, 1))
    p.save(f'{OUT}/shrub_leaf.png')


def jungle():
    """Four side by side: a bough of leathery leaves, a palm's frond, a leaf striped like a cat, one like a heart."""
    p, g = Cutout(1024, 512), rng(29)
    dark, mid, light = mix('beech_dark', 'black', .28), mix('beech_dark', 'moss', .35), mix('beech', 'grass_light', .35)

    def spray(cell, u, v, way, length, width, a=dark, b=light, **k):
        p.leaf((cell + u) / 4, v, way, length, width, a, b, **k)

    spots = []
    for way, foot, long in ((0, 0, .86), (-17, .10, .60), (17, .18, .58), (-14, .42, .40), (15, .50, .34)):
        a = np.radians(way)
        spray(0, .5, foot, way, long, .012, C['bark'] * .4, mix('bark', 'beech_dark', .5))
        for t in np.linspace(.22, 1, 6):
            spots += [(foot + np.cos(a) * long * t, .5 + 2 * np.sin(a) * long * t, way + s * (58 - 26 * t)) for s in (-1, 1)[:2 if t < 1 else 1]]
    for y, x, way in sorted(spots):
        w = g.uniform(0, .5)
        spray(0, x, y - .03, way + g.uniform(-9, 9), .136 * g.uniform(.88, 1.08), .068, mix(dark, mid, w), mix(mid, light, .30 + w), belly=.52, rib=.35, edge=.8)
    spray(1, .5, 0, 0, .99, .016, mix('straw', 'beech', .5) * .6, mix('straw', 'beech', .4))
    for k in range(30):
        t = k / 30
        for s in (-1, 1):
            spray(1, .5, .04 + .90 * t, s * (66 - 42 * t) + g.uniform(-4, 4), .262 * np.sin(np.pi * (.20 + .74 * t)) ** .7, .019, mix(dark, mid, .5), mix(mid, light, .5 + .4 * g.random()), belly=.3, rib=.5)
    spray(2, .5, .01, 0, .98, .47, dark, mix(dark, mid, .9), belly=.46, rib=.12, edge=.85)              # its stripes run out from the rib
    for k in range(11):
        t = .08 + .074 * k
        half = .215 * np.sin(np.pi * min(1, t * .98 + .06)) ** .8
        for s in (-1, 1):
            spray(2, .5, t, s * 52, half * 1.02, .034, mix(mid, light, .6), mix(light, 'cream', .25), belly=.55, rib=0, edge=.9)
    spray(2, .5, .0, 0, .96, .014, light, mix(light, 'cream', .3), rib=0)
    for s in (-1, 1):                                                       # the heart's lobes, then its point
        spray(3, .5 + s * .02, .34, s * 154, .33, .28, mix(dark, mid, .55), mix(dark, mid, .25), belly=.5, rib=0)
        spray(3, .5 + s * .12, .20, s * 4, .52, .22, mix(dark, mid, .3), mix(mid, light, .25), belly=.32, rib=0, edge=1)
    spray(3, .5, .16, 0, .83, .40, mix(dark, mid, .3), mix(mid, light, .35), belly=.26, rib=.2, edge=.85)
    for s in (-1, 0, 1):
        for way, long in ((0, .76),) if not s else ((24, .40), (48, .27), (86, .19), (140, .21)):
            spray(3, .5, .26, s * way, long, .012, light, mix(light, 'cream', .35), rib=0)
    p.save(f'{OUT}/jungle_leaf.png')


def bare_twigs():
    """What winter leaves of a beech's twig, and of the rose and bramble among the shrubs: stems, and the snow on them."""
    g = rng(37)
    dark, light, snow = C['bark'] * .30, C['bark'] * .75, np.array([.84, .85, .88])

    def stem(p, cells, cell, u, v, way, length, width, shoots, spread=48):
        """In one of the cells that stand side by side on the picture."""
        a, wide = np.radians(way), p.h / p.w * cells
        p.leaf((cell + u) / cells, v, way, length, width, dark, light, belly=.06, edge=.8)
        for i in range(shoots):
            t = .14 + .78 * i / shoots
            s = 1 - 2 * (i % 2)
            stem(p, cells, cell, u + np.sin(a) * length * t * wide, v + np.cos(a) * length * t, way + s * (spread - 16 * t) + g.uniform(-9, 9),
                 length * (.56 - .30 * t) * g.uniform(.85, 1.15), width * .62, shoots // 2 if shoots > 3 else 0, spread)
        p.leaf((cell + u) / cells, v + .30 * width, way, length * .93, width * .62, snow * .85, snow, belly=.3, rib=0, edge=.9)

    def save(p, name):
        """From afar stems are finer than a pixel: a veil too thin to be seen close by keeps them from vanishing there."""
        p.a = np.maximum(p.a, .34 * np.clip(3 * ndimage.gaussian_filter(p.a, .02 * p.h) - .35, 0, 1))
        p.save(f'{OUT}/{name}_bare.png', (p.w // (2 * p.over), p.h // (2 * p.over)))

    p = Cutout(512, 512)
    for way, length in ((-34, .78), (30, .82), (-4, .97)):
        stem(p, 1, 0, .5, 0, way, length, .024, 7)
    save(p, 'beech')
    p = Cutout(1024, 512)
    for cell, ways, shoots in ((0, (-7, 6, 0), 6), (1, (-8, 7, 0), 5)):
        for way in ways:
            stem(p, 4, cell, .5, 0, way, .95 - .016 * abs(way), .025, shoots, 30)
    save(p, 'shrub')


if __name__ == '__main__':
    for paint in (fir_twig, beech_twig, fern_leaf, shrubs, jungle, bare_twigs):
        if not sys.argv[1:] or paint.__name__ in sys.argv[1:]:
            paint()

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


if __name__ == '__main__':
    fir_twig(); beech_twig(); fern_leaf()

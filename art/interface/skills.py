#!/usr/bin/python3
"""Draws the icons of skills, few carved shapes on a ground in the calling's colour, and the signs of the buttons for fingers.
Each is a line of the tables below.

A shape is a function of a place (x right, y up, -1 to 1) that gives the distance to its edge, negative inside; so it can
be moved, joined, bevelled and made to glow. Called by art/interface/make.
"""
import os
import numpy as np
from PIL import Image

SIZE, FINE = 112, 3
os.chdir(os.path.dirname(os.path.abspath(__file__)) + '/../..')

# ---------------------------------------------------------------- shapes


def line(a, b, w, end=None):
    """A stroke that may grow thinner toward its end."""
    a, b, end = np.array(a, float), np.array(b, float), w if end is None else end

    def d(x, y):
        q, s = (x - a[0], y - a[1]), b - a
        t = np.clip((q[0] * s[0] + q[1] * s[1]) / max(s @ s, 1e-9), 0, 1)
        return np.hypot(q[0] - t * s[0], q[1] - t * s[1]) - (w + (end - w) * t)

    return d


def path(points, w, end=None, steps=7):
    """A smooth stroke through points."""
    P, end = np.array(points, float), w if end is None else end
    Q = np.vstack([2 * P[0] - P[1], P, 2 * P[-1] - P[-2]])
    t = np.arange(steps)[:, None] / steps
    C = [0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t**2 + (3 * b - a - 3 * c + d) * t**3) for a, b, c, d in zip(Q, Q[1:], Q[2:], Q[3:])]
    P = np.vstack(C + [P[-1:]])
    W = np.linspace(w, end, len(P))
    return both(*[line(a, b, u, v) for a, b, u, v in zip(P, P[1:], W, W[1:])])


def arc(r, low, high, w, end=None, x=0, y=0):
    """Part of a ring, in degrees from the top to the right."""
    a = np.radians(np.linspace(low, high, 9))
    return path(np.column_stack([x + r * np.sin(a), y + r * np.cos(a)]), w, end, 3)


def poly(*points):
    P = np.array(points, float)

    def d(x, y):
        near, inside = np.full(np.shape(x), 9.0), np.zeros(np.shape(x), bool)
        for a, b in zip(P, np.roll(P, -1, 0)):
            near = np.minimum(near, line(a, b, 0)(x, y))
            if a[1] != b[1]:
                inside ^= ((a[1] > y) != (b[1] > y)) & (x < (b[0] - a[0]) * (y - a[1]) / (b[1] - a[1]) + a[0])
        return np.where(inside, -near, near)

    return d


disc = lambda r, x=0, y=0, flat=1.0: lambda X, Y: np.hypot(X - x, (Y - y) / flat) * min(flat, 1) - r * min(flat, 1)
ring = lambda r, w, x=0, y=0, flat=1.0: lambda X, Y: np.abs(np.hypot(X - x, (Y - y) / flat) - r) - w
both = lambda *f: lambda x, y: np.min([g(x, y) for g in f], axis=0)
less = lambda f, *cut: lambda x, y: np.maximum(f(x, y), -both(*cut)(x, y))
mirror = lambda f: lambda x, y: f(np.abs(x), y)


def at(f, x=0, y=0, turn=0, k=1.0):
    """The shape moved, turned clockwise and enlarged."""
    c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
    return lambda X, Y: k * f(((X - x) * c - (Y - y) * s) / k, ((X - x) * s + (Y - y) * c) / k)


def round_(f, n, r=0.0, turn=0):
    """n copies around the middle, each r further out."""
    return both(*[at(at(f, 0, r), 0, 0, turn + 360 * i / n) for i in range(n)])


# ---------------------------------------------------------------- signs

SWORD = both(poly((-0.085, -0.30), (-0.105, 0.62), (0, 0.92), (0.105, 0.62), (0.085, -0.30)), line((-0.27, -0.34), (0.27, -0.34), 0.055), line((0, -0.36), (0, -0.70), 0.055), disc(0.085, 0, -0.76))
KNIFE = both(poly((-0.085, -0.10), (-0.10, 0.35), (0, 0.72), (0.10, 0.35), (0.085, -0.10)), line((-0.20, -0.14), (0.20, -0.14), 0.05), line((0, -0.16), (0, -0.52), 0.065))
ARROW = both(line((0, -0.78), (0, 0.50), 0.040), poly((-0.19, 0.42), (0, 0.90), (0.19, 0.42), (0, 0.52)), *[poly((0, -0.42 - i * 0.15), (s * 0.17, -0.58 - i * 0.15), (s * 0.17, -0.72 - i * 0.15), (0, -0.56 - i * 0.15)) for i in (0, 1) for s in (1, -1)])
SHIELD = poly((-0.56, 0.56), (0, 0.68), (0.56, 0.56), (0.52, 0.0), (0.30, -0.46), (0, -0.78), (-0.30, -0.46), (-0.52, 0.0))
FLAME = both(path([(0.0, -0.42), (0.22, -0.05), (0.02, 0.30), (0.10, 0.82)], 0.34, 0.01), path([(-0.20, -0.40), (-0.34, 0.0), (-0.20, 0.42)], 0.22, 0.01), path([(0.22, -0.40), (0.42, -0.02), (0.38, 0.34)], 0.20, 0.01))
FLAKE = round_(both(line((0, 0), (0, 0.78), 0.055), line((0, 0.42), (0.20, 0.62), 0.045), line((0, 0.42), (-0.20, 0.62), 0.045)), 6)
SKULL = less(both(disc(0.44, 0, 0.14), poly((-0.24, -0.12), (0.24, -0.12), (0.20, -0.56), (-0.20, -0.56))), mirror(disc(0.13, 0.18, 0.08)), poly((-0.06, -0.16), (0.06, -0.16), (0, -0.04)), line((-0.07, -0.58), (-0.07, -0.38), 0.018), line((0.07, -0.58), (0.07, -0.38), 0.018))
WOLF = mirror(poly((-0.01, 0.40), (0.14, 0.36), (0.42, 0.84), (0.54, 0.22), (0.74, -0.10), (0.46, -0.20), (0.40, -0.42), (0.18, -0.44), (0.12, -0.74), (-0.01, -0.80)))
WOLF_EYES = mirror(both(line((0.15, 0.02), (0.34, 0.12), 0.045), line((0, -0.66), (0.03, -0.66), 0.07)))
DROP = lambda k=1.0: both(disc(0.30 * k, 0, -0.18 * k), poly((-0.27 * k, -0.05 * k), (0, 0.62 * k), (0.27 * k, -0.05 * k)))
STAR4 = lambda k=1.0: poly(*[(k * r * np.sin(a), k * r * np.cos(a)) for r, a in zip((1, 0.22) * 4, np.pi * np.arange(8) / 4)])
SUN = both(disc(0.27), round_(poly((-0.10, 0.36), (0, 0.84), (0.10, 0.36)), 8))
CROSS = both(line((0, 0.72), (0, -0.72), 0.13), line((-0.50, 0.18), (0.50, 0.18), 0.13))
CD = less(disc(0.56), disc(0.13))
HAND = both(disc(0.27, 0, -0.22, 1.15), *[line((x * 0.8, -0.1), (x, y), 0.080, 0.062) for x, y in ((-0.25, 0.40), (-0.085, 0.58), (0.085, 0.55), (0.25, 0.36))], path([(0.16, -0.34), (0.42, -0.20), (0.50, 0.04)], 0.10, 0.065))
BIRD = mirror(both(path([(0.0, 0.10), (0.36, 0.38), (0.86, 0.50)], 0.16, 0.01), path([(0.0, 0.02), (0.40, 0.16), (0.78, 0.16)], 0.13, 0.01), path([(0.0, -0.06), (0.34, -0.04), (0.58, -0.14)], 0.10, 0.01), path([(0, 0.35), (0.0, -0.1), (0.10, -0.74)], 0.12, 0.02), disc(0.10, 0, 0.42), poly((-0.01, 0.56), (0.05, 0.44), (-0.01, 0.40))))
TOTEM = less(poly((-0.24, -0.82), (0.24, -0.82), (0.28, 0.36), (0.40, 0.62), (0.14, 0.54), (0, 0.74), (-0.14, 0.54), (-0.40, 0.62), (-0.28, 0.36)), mirror(line((0.07, 0.22), (0.18, 0.28), 0.040)), line((-0.10, -0.02), (0.10, -0.02), 0.035), mirror(line((0.0, -0.36), (0.14, -0.28), 0.035)), mirror(line((0.0, -0.56), (0.14, -0.48), 0.035)))
SCYTHE = both(line((0.42, -0.86), (-0.18, 0.62), 0.050), path([(-0.24, 0.62), (0.28, 0.72), (0.70, 0.44), (0.84, 0.06)], 0.155, 0.005))
LINK = lambda x, y, turn: at(ring(0.17, 0.052, flat=1.55), x, y, turn)
SPIRIT = both(disc(0.21, 0, 0.26), path([(0, 0.16), (-0.08, -0.22), (0.12, -0.62)], 0.25, 0.02))
VIAL = both(disc(0.42, 0, -0.26), poly((-0.13, 0.02), (0.13, 0.02), (0.13, 0.50), (-0.13, 0.50)), line((-0.19, 0.52), (0.19, 0.52), 0.055))
DRONE = both(disc(0.17), *[both(line((0, 0), (x, y), 0.040), ring(0.17, 0.030, x, y)) for x in (-0.42, 0.42) for y in (0.30, -0.30)])

# ---------------------------------------------------------------- the table

RED, GREEN, BLUE, GOLD, DUSK, NEON, ICE, FIRE, VENOM, SOUL = ((0.46, 0.10, 0.07), (0.16, 0.30, 0.12), (0.13, 0.17, 0.44), (0.50, 0.34, 0.09), (0.24, 0.13, 0.30), (0.03, 0.10, 0.15), (0.10, 0.30, 0.46),
                                                              (0.50, 0.16, 0.04), (0.15, 0.30, 0.08), (0.09, 0.19, 0.36))
STEEL, PALE, BRASS, WOOD, BLOOD, BONE = (0.80, 0.84, 0.90), (0.98, 0.95, 0.84), (0.96, 0.74, 0.30), (0.62, 0.42, 0.24), (0.86, 0.14, 0.11), (0.90, 0.84, 0.68)
CYAN, VIOLET, LIME, EMBER, FROST, LIGHT, DARK, GHOST = (0.30, 0.95, 1.0), (0.78, 0.42, 1.0), (0.55, 0.95, 0.30), (1.0, 0.58, 0.14), (0.70, 0.93, 1.0), (1.0, 0.90, 0.56), (0.10, 0.08, 0.10), (0.55, 0.80, 1.0)
ITEMS, UI = 'assets/items/icons', 'ui/icons'

# folder, name, ground, layers (colour, shape[, how strongly it glows])
SKILLS = [
    (ITEMS, 'sk_0', RED, [(EMBER, round_(line((0, 0.0), (0, 0.42), 0.05, 0.01), 7), 0.6), (STEEL, at(SWORD, 0.06, 0.06, 205, 1.08))]),
    (ITEMS, 'sk_1', RED, [(PALE, arc(0.78, -78, 30, 0.09, 0.005, -0.10, -0.42), 0.5), (PALE, arc(0.78, 102, 210, 0.09, 0.005, 0.10, 0.42), 0.5), (STEEL, at(SWORD, 0, 0, 45, 0.80))]),
    (ITEMS, 'sk_2', RED, [(EMBER, both(*[line((-0.86, y - 0.46), (-0.10, y + 0.10), 0.010, 0.055) for y in (-0.12, 0.12, 0.36)]), 0.5), (STEEL, at(SWORD, 0.16, 0.10, 55, 0.92))]),
    (ITEMS, 'sk_3', RED, [(BRASS, both(poly((-0.62, 0.08), (-0.62, -0.18), (-0.30, -0.16), (0.20, -0.46), (0.20, 0.42), (-0.30, 0.08)), arc(0.10, 60, 300, 0.05, None, -0.55, -0.30))), (PALE, both(arc(0.30, 40, 140, 0.05, None, 0.22, 0), arc(0.52, 45, 135, 0.05, None, 0.22, 0)), 0.6)]),
    (ITEMS, 'sk_vanator_0', GREEN, [(FROST, line((-0.84, -0.84), (0.2, 0.2), 0.01, 0.14), 0.5), (PALE, at(ARROW, 0.04, 0.04, 45, 1.0)), (BRASS, both(ring(0.20, 0.035, -0.24, -0.24), ring(0.15, 0.03, 0.16, 0.16)))]),
    (ITEMS, 'sk_vanator_1', GREEN, [(PALE, both(*[at(ARROW, x, y, 192, 0.62) for x, y in ((-0.50, 0.24), (0.02, -0.06), (0.52, 0.30))])), (BRASS, ring(0.66, 0.035, 0, -0.72, 0.26), 0.5)]),
    (ITEMS, 'sk_vanator_2', GREEN, [(STEEL, both(arc(0.62, -115, 115, 0.075, None, 0, -0.16), *[at(poly((-0.10, 0), (0, 0.30), (0.10, 0)), 0.60 * np.sin(a), 0.60 * np.cos(a) - 0.16, np.degrees(a) + 180) for a in np.radians((-95, -55, -18, 18, 55, 95))])), (WOOD, line((-0.70, -0.50), (0.70, -0.50), 0.09))]),
    (ITEMS, 'sk_vanator_3', GREEN, [(PALE, both(arc(0.52, -150, 110, 0.02, 0.10), at(poly((-0.26, 0), (0, 0.34), (0.26, 0)), 0.48, -0.22, 205)), 0.4), (BRASS, at(ARROW, 0, 0, -30, 0.42))]),
    (ITEMS, 'sk_mag_0', FIRE, [(EMBER, both(disc(0.36, 0.16, -0.16), path([(0.0, 0.10), (-0.36, 0.40), (-0.84, 0.78)], 0.30, 0.01), path([(0.32, 0.10), (0.04, 0.50), (-0.34, 0.86)], 0.17, 0.01), path([(-0.10, -0.22), (-0.50, 0.04), (-0.86, 0.34)], 0.17, 0.01)), 1.0), (LIGHT, disc(0.20, 0.20, -0.20), 0.8)]),
    (ITEMS, 'sk_mag_1', ICE, [(FROST, both(FLAKE, ring(0.86, 0.02)), 0.8)]),
    (ITEMS, 'sk_mag_2', FIRE, [(EMBER, both(*[path([(x, y), (x - 0.30, y + 0.46), (x - 0.42, y + 1.0)], w, 0.01) for x, y, w in ((0.20, -0.14, 0.34), (0.46, 0.10, 0.15), (-0.06, 0.0, 0.15))]), 1.0), (WOOD, poly((0.0, 0.12), (0.34, 0.16), (0.54, -0.08), (0.46, -0.42), (0.16, -0.52), (-0.10, -0.32), (-0.14, -0.04))), (LIGHT, both(line((0.10, -0.02), (0.22, -0.26), 0.022), line((0.22, -0.26), (0.40, -0.20), 0.022)), 0.5)]),
    (ITEMS, 'sk_mag_3', BLUE, [(VIOLET, both(ring(0.30, 0.04, -0.46, -0.36), ring(0.18, 0.03, -0.46, -0.36)), 0.7), (FROST, both(path([(-0.40, -0.24), (-0.10, 0.30), (0.28, 0.38)], 0.01, 0.055), at(STAR4(0.50), 0.44, 0.40)), 0.9)]),
    (ITEMS, 'sk_ocrotitor_0', GOLD, [(LIGHT, round_(line((0, 0.62), (0, 0.86), 0.03), 10), 0.8), (PALE, both(line((0, 0.42), (0, -0.42), 0.15), line((-0.42, 0), (0.42, 0), 0.15)), 0.5)]),
    (ITEMS, 'sk_ocrotitor_1', GOLD, [(LIGHT, at(SHIELD, 0, 0.02, 0, 1.10), 0.9), (GOLD, at(SHIELD, 0, 0.02, 0, 0.90)), (PALE, at(SUN, 0, 0.06, 0, 0.62), 0.5)]),
    (ITEMS, 'sk_ocrotitor_2', GOLD, [(LIGHT, both(*[at(poly((-0.10, 0.0), (0, 0.92), (0.10, 0.0)), 0, 0, a) for a in (0, 90, 180, 270)]), 1.0), (PALE, both(disc(0.17), ring(0.44, 0.03)), 0.6)]),
    (ITEMS, 'sk_ocrotitor_3', GOLD, [(LIGHT, line((-0.60, -0.56), (0.90, 0.76), 0.13, 0.20), 1.0), (PALE, line((-0.60, -0.56), (0.90, 0.76), 0.05, 0.09), 0.6), (BRASS, both(disc(0.25, -0.56, -0.52), at(SUN, -0.56, -0.52, 0, 0.48)))]),
    (ITEMS, 'sk_asasin_0', DUSK, [(VIOLET, both(*[path([(-0.82, y), (-0.40, y + 0.10), (0.0, y * 0.4)], 0.01, 0.10) for y in (-0.44, -0.08, 0.28)]), 0.4), (STEEL, at(KNIFE, 0.20, 0.06, 78, 1.15))]),
    (ITEMS, 'sk_asasin_1', DUSK, [(PALE, round_(arc(0.62, 0, 76, 0.09, 0.005), 3), 0.5), (STEEL, round_(at(KNIFE, 0, 0, 0, 0.52), 3, 0.30, 40))]),
    (ITEMS, 'sk_asasin_2', VENOM, [(STEEL, at(KNIFE, -0.14, 0.08, 215, 1.20)), (LIME, both(at(DROP(0.50), 0.44, -0.40), at(DROP(0.34), 0.10, -0.62), path([(-0.44, -0.44), (-0.20, -0.16), (-0.04, 0.16)], 0.05, 0.03)), 0.7)]),
    (ITEMS, 'sk_asasin_3', DUSK, [(DARK, poly((0, 0.84), (0.44, 0.52), (0.60, -0.10), (0.84, -0.84), (-0.84, -0.84), (-0.60, -0.10), (-0.44, 0.52)), 0.0), ((0.04, 0.03, 0.05), disc(0.34, 0, 0.16, 1.1)), (VIOLET, mirror(line((0.08, 0.14), (0.22, 0.20), 0.045, 0.02)), 1.0)]),
    (ITEMS, 'sk_hacker_0', NEON, [(CYAN, CD, 0.6), (LIME, both(disc(0.15), round_(both(line((0, 0.1), (0, 0.34), 0.030), disc(0.055, 0, 0.36)), 8)), 0.8)]),
    (ITEMS, 'sk_hacker_1', NEON, [(CYAN, less(poly((-0.52, -0.10), (0.52, -0.10), (0.52, 0.62), (-0.52, 0.62)), poly((-0.42, 0.0), (0.42, 0.0), (0.42, 0.52), (-0.42, 0.52))), 0.6), (LIME, both(line((-0.30, 0.40), (-0.14, 0.27), 0.035), line((-0.14, 0.27), (-0.30, 0.14), 0.035), line((-0.04, 0.13), (0.20, 0.13), 0.035)), 0.8), (VIOLET, both(*[path([(x * 0.5, -0.16), (x * 0.9 + 0.1, -0.44), (x * 1.6, -0.84)], 0.04, 0.01) for x in (-0.44, 0.0, 0.44)]), 0.9)]),
    (ITEMS, 'sk_hacker_2', NEON, [(CYAN, both(*[arc(r, 48, 132, 0.055, None, -0.80, 0) for r in (0.46, 0.80, 1.14, 1.48)]), 0.7), (PALE, both(*[poly((x, y), (x + 0.12, y), (x + 0.12, y + 0.12), (x, y + 0.12)) for x, y in ((-0.10, 0.08), (0.20, -0.30), (0.46, 0.20), (0.12, 0.42), (0.52, -0.14))]), 0.5), (VIOLET, disc(0.13, -0.74, 0), 0.8)]),
    (ITEMS, 'sk_hacker_3', NEON, [(VIOLET, both(arc(0.62, 320, 60, 0.065), at(poly((-0.24, 0), (0, 0.32), (0.24, 0)), -0.46, 0.50, 228)), 0.7), (CYAN, both(*[poly((x + 0.26, 0.26), (x + 0.26, -0.26), (x - 0.10, 0)) for x in (-0.20, 0.14)]), 0.8)]),
    (UI, 'sk_zid_0', RED, [(STEEL, at(SHIELD, 0, 0, 0, 1.16)), (RED, at(SHIELD, 0, 0.01, 0, 0.92)), (BRASS, both(disc(0.17, 0, 0.08), at(SUN, 0, 0.08, 0, 0.60)))]),
    (UI, 'sk_zid_1', RED, [(STEEL, at(SHIELD, -0.22, -0.06, -8, 0.92)), (LIGHT, at(STAR4(0.50), 0.30, 0.22), 1.0), (EMBER, both(path([(0.30, 0.22), (0.56, 0.0), (0.84, -0.46)], 0.09, 0.01), path([(0.30, 0.22), (0.40, 0.56), (0.76, 0.84)], 0.05, 0.01)), 0.6)]),
    (UI, 'sk_furie_0', RED, [(BLOOD, at(DROP(1.25), 0, -0.08), 0.6), (PALE, path([(-0.20, -0.28), (-0.10, -0.46), (0.08, -0.50)], 0.05, 0.02)), (EMBER, mirror(path([(0.52, -0.50), (0.66, 0.0), (0.50, 0.46)], 0.07, 0.01)), 0.5)]),
    (UI, 'sk_furie_1', RED, [(GHOST, at(SWORD, 0, 0.18, 180, 0.98), 1.0), (BONE, at(SKULL, 0, -0.52, 0, 0.46))]),
    (UI, 'sk_umbra_0', DUSK, [(DARK, at(SPIRIT, -0.24, 0.10, 0, 1.25)), (STEEL, at(KNIFE, 0.22, 0.02, 262, 1.05)), (BLOOD, at(DROP(0.28), -0.50, -0.46), 0.4)]),
    (UI, 'sk_umbra_1', DUSK, [(VIOLET, both(at(SPIRIT, -0.50, 0.02, 0, 0.95), at(SPIRIT, 0.50, 0.02, 0, 0.95)), 0.5), (DARK, at(SPIRIT, 0, 0.06, 0, 1.35)), (PALE, at(mirror(line((0.05, 0.0), (0.13, 0.03), 0.028)), 0, 0.42), 0.8)]),
    (UI, 'sk_otrava_0', VENOM, [(LIME, both(disc(0.26, -0.42, -0.30), disc(0.34, 0.0, -0.20), disc(0.24, 0.42, -0.32), disc(0.20, 0.20, -0.50), disc(0.20, -0.20, -0.52)), 0.5), (PALE, at(VIAL, 0.0, 0.34, 28, 0.62)), (VENOM, at(mirror(disc(0.07, 0.11, 0)), 0, -0.22))]),
    (UI, 'sk_otrava_1', VENOM, [(LIME, round_(poly((-0.13, 0.20), (0, 0.90), (0.13, 0.20)), 9), 0.9), (DARK, disc(0.40)), (BONE, at(SKULL, 0, 0.02, 0, 0.66))]),
    (UI, 'sk_fiara_0', SOUL, [(GHOST, at(WOLF, 0, 0, 0, 1.02), 0.8), (DARK, WOLF_EYES), (CYAN, mirror(disc(0.028, 0.25, 0.08)), 1.0)]),
    (UI, 'sk_fiara_1', SOUL, [(GHOST, both(at(WOLF, -0.46, 0.28, -10, 0.46), at(WOLF, 0.46, 0.28, 10, 0.46)), 0.5), (PALE, at(WOLF, 0, -0.20, 0, 0.66), 0.6), (DARK, at(WOLF_EYES, 0, -0.20, 0, 0.66))]),
    (UI, 'sk_soim_0', GREEN, [(LIGHT, both(line((-0.86, -0.86), (0.5, 0.5), 0.01, 0.16), round_(line((0, 0.2), (0, 0.42), 0.03, 0.01), 8)), 0.9), (PALE, at(ARROW, 0.08, 0.08, 45, 1.05)), (EMBER, at(poly((-0.19, 0.42), (0, 0.90), (0.19, 0.42), (0, 0.52)), 0.08, 0.08, 45, 1.05), 0.8)]),
    (UI, 'sk_soim_1', GREEN, [(BLOOD, both(ring(0.56, 0.050), round_(line((0, 0.42), (0, 0.80), 0.045), 4)), 0.6), (PALE, both(less(poly((-0.40, 0), (-0.16, 0.20), (0.16, 0.20), (0.40, 0), (0.16, -0.20), (-0.16, -0.20)), disc(0.12)), disc(0.065)), 0.4)]),
    (UI, 'sk_gheata_0', ICE, [(FROST, poly((-0.46, -0.74), (0.46, -0.74), (0.58, 0.36), (0.22, 0.80), (-0.30, 0.72), (-0.60, 0.24)), 0.7), ((0.16, 0.36, 0.54), at(SPIRIT, 0, -0.06, 0, 1.10)), (PALE, both(line((-0.42, 0.30), (-0.20, 0.58), 0.03), line((0.36, -0.50), (0.44, 0.10), 0.025)), 0.5)]),
    (UI, 'sk_gheata_1', ICE, [(FROST, both(arc(0.70, -100, 130, 0.02, 0.09), arc(0.42, 80, 310, 0.02, 0.08)), 0.6), (PALE, both(at(FLAKE, 0, 0, 0, 0.34), at(FLAKE, 0.58, 0.54, 10, 0.24), at(FLAKE, -0.56, -0.50, 20, 0.26), at(FLAKE, -0.52, 0.60, 5, 0.18)), 0.7)]),
    (UI, 'sk_focul_0', FIRE, [(EMBER, both(*[at(FLAME, x, y, 0, k) for x, y, k in ((-0.56, -0.22, 0.62), (0.56, -0.22, 0.62), (0, -0.10, 0.86))]), 1.0), (LIGHT, both(*[at(FLAME, x, -0.42, 0, k) for x, k in ((-0.56, 0.30), (0.56, 0.30), (0, 0.44))]), 0.6), (WOOD, line((-0.86, -0.72), (0.86, -0.72), 0.05))]),
    (UI, 'sk_focul_1', FIRE, [(EMBER, at(BIRD, 0, 0, 0, 1.05), 1.0), (LIGHT, at(BIRD, 0, 0.04, 0, 0.55), 0.7)]),
    (UI, 'sk_lumina_0', GOLD, [(LIGHT, both(ring(0.80, 0.045, 0, -0.36, 0.42), ring(0.54, 0.030, 0, -0.36, 0.42)), 0.9), (PALE, both(*[line((x, -0.36 + 0.3 * (abs(x) < 0.2)), (x, 0.20 + h), 0.045, 0.005) for x, h in ((-0.56, 0.2), (-0.28, 0.5), (0, 0.62), (0.28, 0.5), (0.56, 0.2))]), 0.7)]),
    (UI, 'sk_lumina_1', GOLD, [(LIGHT, at(FLAME, 0, 0.30, 0, 0.56), 1.0), (PALE, poly((-0.20, -0.02), (0.20, -0.02), (0.22, -0.74), (-0.22, -0.74)), 0.2), (BRASS, line((-0.44, -0.78), (0.44, -0.78), 0.075)), (LIGHT, arc(0.84, -62, 62, 0.025, None, 0, 0.02), 0.7)]),
    (UI, 'sk_judecata_0', GOLD, [(LIGHT, both(poly((-0.52, 0.02), (0.52, 0.02), (0.52, 0.52), (-0.52, 0.52)), line((0, 0.5), (0, 0.92), 0.075)), 0.8), (PALE, poly((-0.40, 0.12), (0.40, 0.12), (0.40, 0.42), (-0.40, 0.42)), 0.3), (EMBER, both(*[line((0, -0.30), (0.80 * np.sin(a), -0.44 + 0.40 * np.cos(a)), 0.065, 0.005) for a in np.radians((-110, -70, -35, 35, 70, 110))]), 0.7)]),
    (UI, 'sk_judecata_1', GOLD, [(LIGHT, both(*[LINK(-0.60 + 0.30 * i, -0.60 + 0.30 * i, 45) for i in range(5)]), 0.6), (PALE, both(*[LINK(-0.60 + 0.30 * i, 0.60 - 0.30 * i, -45) for i in range(5)]), 0.6)]),
    (UI, 'sk_glitch_0', NEON, [(VIOLET, less(poly((-0.42, -0.76), (0.42, -0.76), (0.42, 0.76), (-0.42, 0.76)), poly((-0.30, -0.76), (0.30, -0.76), (0.30, 0.64), (-0.30, 0.64))), 0.6), (CYAN, poly((-0.30, -0.76), (0.12, -0.90), (0.12, 0.48), (-0.30, 0.64)), 0.5), (DARK, both(disc(0.085, -0.02, 0.0), poly((-0.055, -0.28), (0.015, -0.30), (0.0, 0.0), (-0.04, 0.0))))]),
    (UI, 'sk_glitch_1', NEON, [(CYAN, both(ring(0.56, 0.055), line((0, 0), (0, 0.36), 0.045), line((0, 0), (0.24, -0.10), 0.045)), 0.6), (VIOLET, both(*[poly((x, y), (x + w, y), (x + w, y + 0.10), (x, y + 0.10)) for x, y, w in ((-0.90, 0.30, 0.60), (0.36, 0.02, 0.52), (-0.86, -0.24, 0.46), (0.20, -0.52, 0.60))]), 0.6)]),
    (UI, 'sk_botnet_0', NEON, [(CYAN, at(DRONE, 0, 0.26, 0, 0.98), 0.5), (BLOOD, disc(0.085, 0, 0.26), 1.0), (VIOLET, both(line((0, 0.10), (-0.40, -0.84), 0.03, 0.05), line((0, 0.10), (0.34, -0.84), 0.03, 0.05)), 0.9)]),
    (UI, 'sk_botnet_1', NEON, [(CYAN, both(*[line(a, b, 0.032) for a, b in (((0, 0), (-0.56, 0.46)), ((0, 0), (0.58, 0.40)), ((0, 0), (0.44, -0.56)), ((0, 0), (-0.50, -0.50)), ((0.58, 0.40), (0.44, -0.56)))]), 0.7), (LIME, both(*[disc(0.135, *p) for p in ((-0.56, 0.46), (0.58, 0.40), (0.44, -0.56), (-0.50, -0.50))]), 0.8), (EMBER, at(STAR4(0.52), 0, 0, 20), 1.0)]),
    (UI, 'sk_secerator_0', SOUL, [(GHOST, SCYTHE, 1.0)]),
    (UI, 'sk_secerator_1', SOUL, [(GHOST, both(*[at(HAND, 0.62 * np.sin(a), 0.62 * np.cos(a), np.degrees(a) + 180, 0.46) for a in np.radians((0, 120, 240))]), 0.7), (PALE, at(SPIRIT, 0, -0.04, 0, 0.50), 0.6)]),
    (UI, 'sk_secerator_2', SOUL, [(BONE, at(SKULL, 0, 0.06, 0, 1.16)), (CYAN, at(mirror(disc(0.055, 0.18, 0.08)), 0, 0.06, 0, 1.16), 1.0), (BLOOD, at(DROP(0.34), 0.0, -0.72), 0.5)]),
    (UI, 'sk_totemist_0', RED, [(WOOD, TOTEM), (EMBER, mirror(both(path([(0.44, -0.10), (0.56, 0.16), (0.48, 0.42)], 0.075, 0.01), path([(0.66, -0.34), (0.78, -0.04), (0.72, 0.24)], 0.065, 0.01))), 0.9)]),
    (UI, 'sk_totemist_1', BLUE, [(WOOD, TOTEM), (VIOLET, both(arc(0.60, 100, 260, 0.055, None, 0, -0.16), ring(0.62, 0.040, 0, -0.30, 0.30)), 0.9)]),
    (UI, 'sk_totemist_2', GREEN, [(WOOD, TOTEM), (LIME, mirror(both(*[at(poly((0, -0.20), (0.13, 0.0), (0, 0.22), (-0.13, 0.0)), x, y, t) for x, y, t in ((0.50, 0.14, 40), (0.62, -0.34, 60))])), 0.7)]),
    (UI, 'sk_evocator_0', SOUL, [(GHOST, both(at(disc(0.20), 0, 0.46), poly((-0.38, 0.22), (0.38, 0.22), (0.26, -0.80), (-0.26, -0.80))), 0.7), (PALE, both(at(SWORD, 0.54, 0.02, 0, 0.74), at(SHIELD, -0.40, -0.14, 0, 0.50)), 0.5)]),
    (UI, 'sk_evocator_1', SOUL, [(VIOLET, poly((0.0, 0.90), (0.20, 0.30), (0.10, 0.06), (0.30, -0.36), (0.02, -0.90), (-0.20, -0.36), (-0.08, -0.02), (-0.26, 0.34)), 1.0), (DARK, poly((0.0, 0.60), (0.07, 0.26), (0.0, 0.04), (0.12, -0.34), (0.02, -0.62), (-0.08, -0.34), (0.02, 0.0), (-0.10, 0.30))), (GHOST, mirror(both(*[line((0.82, y), (0.40, y * 0.5), 0.01, 0.045) for y in (-0.52, 0.0, 0.52)])), 0.6)]),
    (UI, 'sk_evocator_2', SOUL, [(GHOST, round_(at(SPIRIT, 0, 0, 60, 0.56), 5, 0.58), 0.8), (PALE, ring(0.20, 0.035), 0.6)]),
    (UI, 'sk_hacker_0', NEON, [(STEEL, at(less(poly((-0.32, -0.64), (0.32, -0.64), (0.32, 0.64), (-0.32, 0.64)), poly((-0.25, -0.46), (0.25, -0.46), (0.25, 0.52), (-0.25, 0.52))), -0.20, -0.06, -14)), (CYAN, at(poly((-0.23, -0.44), (0.23, -0.44), (0.23, 0.50), (-0.23, 0.50)), -0.20, -0.06, -14), 0.7), (VIOLET, both(*[arc(r, 20, 100, 0.045, None, 0.10, 0.10) for r in (0.36, 0.56, 0.76)]), 0.9)]),
    (UI, 'sk_hacker_1', NEON, [(STEEL, both(less(poly((-0.56, -0.20), (0.56, -0.20), (0.56, 0.60), (-0.56, 0.60)), poly((-0.47, -0.11), (0.47, -0.11), (0.47, 0.51), (-0.47, 0.51))), poly((-0.58, -0.24), (0.58, -0.24), (0.80, -0.58), (-0.80, -0.58)))), (CYAN, poly((-0.45, -0.09), (0.45, -0.09), (0.45, 0.49), (-0.45, 0.49)), 0.4), (BLOOD, at(both(disc(0.145, -0.125, 0.06), disc(0.145, 0.125, 0.06), poly((-0.255, 0.0), (0.255, 0.0), (0, -0.30))), 0, 0.22, 0, 0.80), 0.5)]),
    (UI, 'sk_hacker_2', NEON, [(GHOST, at(SPIRIT, 0, 0.04, 0, 1.30), 0.3), (VIOLET, both(*[poly((x, y), (x + 0.17, y), (x + 0.17, y + 0.17), (x, y + 0.17)) for x, y in ((-0.64, 0.34), (0.42, 0.52), (-0.50, -0.32), (0.40, -0.16), (0.14, -0.70), (-0.20, 0.66))]), 0.9), (CYAN, both(*[poly((x, y), (x + 0.13, y), (x + 0.13, y + 0.13), (x, y + 0.13)) for x, y in ((-0.36, 0.10), (0.18, 0.24), (0.06, -0.22), (0.62, 0.20), (-0.74, -0.02))]), 0.9)]),
]

HEAD = lambda x=0, y=0, k=1.0: at(both(disc(0.24, 0, 0.36), less(disc(0.46, 0, -0.50), lambda X, Y: Y + 0.62)), x, y, 0, k)
BOX = lambda a, b, c, d: poly((a, b), (c, b), (c, d), (a, d))
HOLLOW = lambda a, b, c, d, w=0.09: less(BOX(a, b, c, d), BOX(a + w, b + w, c - w, d - w))
PAGE = both(HOLLOW(-0.50, -0.66, 0.50, 0.66), *[line((-0.26, y), (0.26, y), 0.045) for y in (0.30, 0.04, -0.22)])

BUTTONS = {  # ui/icons/mi_*.png: one pale sign on a clear ground
    'bag': both(less(both(disc(0.56, 0, -0.26, 0.88), BOX(-0.40, -0.1, 0.40, 0.30)), line((-0.5, 0.06), (0.5, 0.06), 0.035)), arc(0.26, -80, 80, 0.065, None, 0, 0.34), disc(0.085, 0, -0.10)),
    'skills': both(less(poly((-0.80, 0.46), (-0.04, 0.34), (-0.04, -0.56), (-0.80, -0.42)), line((-0.62, 0.18), (-0.22, 0.11), 0.03), line((-0.62, -0.06), (-0.22, -0.13), 0.03)), poly((0.80, 0.46), (0.04, 0.34), (0.04, -0.56), (0.80, -0.42)), at(STAR4(0.30), 0.42, 0.74)),
    'attack': at(SWORD, 0, 0, 45, 1.06),
    'shield': less(at(SHIELD, 0, 0.05, 0, 1.08), less(at(SHIELD, 0, 0.05, 0, 0.88), at(CROSS, 0, 0.05, 0, 0.62))),
    'jump': both(poly((-0.44, 0.22), (0, 0.80), (0.44, 0.22), (0.17, 0.22), (0.17, -0.30), (-0.17, -0.30), (-0.17, 0.22)), line((-0.50, -0.62), (0.50, -0.62), 0.07)),
    'talk': less(both(disc(0.62, 0, 0.12, 0.76), poly((-0.44, -0.10), (-0.56, -0.72), (-0.04, -0.30))), *[disc(0.075, x, 0.12) for x in (-0.28, 0, 0.28)]),
    'take': at(HAND, 0, -0.10, 0, 1.05),
    'mount': at(less(WOLF, WOLF_EYES), 0, 0, 0, 0.98),
    'guide': both(ring(0.70, 0.055), poly((0, 0.52), (0.17, 0), (0, -0.52), (-0.17, 0))),
    'stats': both(*[BOX(x - 0.13, -0.62, x + 0.13, y) for x, y in ((-0.46, -0.06), (0, 0.26), (0.46, 0.66))]),
    'group': both(HEAD(-0.42, 0.06, 0.72), HEAD(0.42, 0.06, 0.72), HEAD(0, -0.14, 0.92)),
    'guild': both(line((-0.50, 0.84), (-0.50, -0.86), 0.055), less(poly((-0.44, 0.74), (0.64, 0.74), (0.40, 0.30), (0.64, -0.14), (-0.44, -0.14)), disc(0.17, 0.0, 0.30))),
    'goals': both(ring(0.68, 0.055), ring(0.38, 0.055), disc(0.13)),
    'market': both(poly((-0.72, 0.24), (-0.58, 0.66), (0.58, 0.66), (0.72, 0.24)), *[disc(0.145, x, 0.22) for x in (-0.57, -0.19, 0.19, 0.57)], HOLLOW(-0.56, -0.66, 0.56, 0.10)),
    'sub': at(SCYTHE, -0.04, 0, 0, 0.92),
    'faction': both(at(SWORD, 0, -0.02, 42, 0.98), at(SWORD, 0, -0.02, -42, 0.98)),
    'map': less(poly((-0.74, 0.50), (-0.25, 0.66), (0.25, 0.46), (0.74, 0.62), (0.74, -0.50), (0.25, -0.66), (-0.25, -0.46), (-0.74, -0.62)), line((-0.25, 0.60), (-0.25, -0.42), 0.028), line((0.25, 0.42), (0.25, -0.60), 0.028)),
    'chat': PAGE,
    'graph': both(*[line(a, b, 0.04) for a, b in (((0, 0.52), (-0.52, -0.36)), ((0, 0.52), (0.52, -0.36)), ((-0.52, -0.36), (0.52, -0.36)))], disc(0.20, 0, 0.52), disc(0.20, -0.52, -0.36), disc(0.20, 0.52, -0.36)),
    'esc': less(both(disc(0.50), round_(line((0, 0.40), (0, 0.66), 0.13, 0.10), 8)), disc(0.21)),  # the settings
}

# ---------------------------------------------------------------- drawing


def draw(ground, layers, n=SIZE * FINE):
    g = (np.arange(n) + 0.5) / n * 1.96 - 0.98
    X, Y = np.meshgrid(g, -g)
    r = np.hypot(X + 0.18, Y - 0.30)
    ground = np.array(ground)
    img = ground * (1.75 - 1.25 * np.clip(r / 1.5, 0, 1) ** 0.8)[..., None] + 0.02
    img *= (1 + 0.035 * np.sin(34 * (X * 0.5 + Y) + 2.2 * np.sin(5 * X)))[..., None]  # the board's grain
    for colour, shape, *glow in layers:
        c, d = np.array(colour), shape(X, Y)
        img *= (1 - 0.55 * np.clip(1 - shape(X - 0.025, Y + 0.055) / 0.07, 0, 1))[..., None]  # its shadow
        if glow and glow[0]:
            img = 1 - (1 - img) * (1 - c * glow[0] * 0.62 * np.exp(-np.maximum(d, 0) * 8)[..., None])
        h = np.sqrt(np.clip(-d / 0.075, 0, 1) * (2 - np.clip(-d / 0.075, 0, 1)))  # a rounded edge
        gy, gx = np.gradient(h, 1.96 / n)
        light = np.clip(0.80 + 0.030 * (-gx * -0.55 + gy * 0.85) * -1, 0.35, 1.5)
        body = c * (light * (0.92 + 0.16 * Y))[..., None] + 0.10 * np.clip(light - 1, 0, 1)[..., None]
        if glow and glow[0]:
            body = body * (1 - 0.35 * glow[0]) + (c * 0.75 + 0.30) * 0.35 * glow[0]
        k = np.clip(0.5 - d * n / 1.96, 0, 1)[..., None]
        img = img * (1 - k) + np.clip(body, 0, 1) * k
    edge = np.maximum(np.abs(X), np.abs(Y))
    img *= (1 - 0.45 * np.clip((edge - 0.84) / 0.14, 0, 1))[..., None]
    return Image.fromarray((np.clip(img, 0, 1) * 255).astype(np.uint8)).resize((SIZE, SIZE), Image.LANCZOS)


def sign(shape, n=SIZE * FINE):
    """Pale gold, lighter above, with a dark rim that holds over any ground."""
    g = (np.arange(n) + 0.5) / n * 1.96 - 0.98
    X, Y = np.meshgrid(g, -g)
    d = shape(X, Y)
    inside, rim = (np.clip(0.5 - e * n / 1.96, 0, 1) for e in (d, d - 0.035))
    colour = np.array((0.97, 0.90, 0.72)) * (0.88 + 0.14 * Y)[..., None] * inside[..., None] + (1 - inside[..., None]) * (0.10, 0.07, 0.05)
    pixels = np.dstack([np.clip(colour, 0, 1), np.maximum(inside, 0.75 * rim)])
    return Image.fromarray((pixels * 255).astype(np.uint8), 'RGBA').convert('RGBa').resize((SIZE, SIZE), Image.LANCZOS).convert('RGBA')


if __name__ == '__main__':
    os.makedirs(UI, exist_ok=True)
    for name, shape in BUTTONS.items():
        sign(shape).quantize(32, Image.Quantize.FASTOCTREE, dither=Image.Dither.NONE).save(f'{UI}/mi_{name}.png', optimize=True)
    for folder, name, ground, layers in SKILLS:
        os.makedirs(folder, exist_ok=True)
        draw(ground, layers).quantize(160, Image.Quantize.MEDIANCUT, dither=Image.Dither.FLOYDSTEINBERG).save(f'{folder}/{name}.png', optimize=True)
    print(len(SKILLS), 'icons of skills,', len(BUTTONS), 'signs of buttons')

"""What things in the hand are built from. The grip is at the origin, a blade points along +Y, its edge looks along +Z."""
import numpy as np
from lib.people.loft import along, bars, cord, oval
from lib.people.mesh import Mesh, join, linear, sculpt
from lib.people.solid import *
from lib.people.tex import spot
from lib.people.wear import leaf, lit

IRON, STEEL, SILVER, BRASS, GOLD, BLACK = '#8f949c', '#c3c8cf', '#dfe3e8', '#c79a4a', '#e0ad48', '#23242b'
OAK, BONE, HORN, HIDE, LEATHER = '#7a5230', '#dccfae', '#5a4636', '#7b5230', '#4a2a1c'
RED, CREAM, DARK, GREEN, BLUE = '#9c1f1d', '#dccaa4', '#2a1d18', '#3f5a33', '#28405f'

CUTS = {  # outlines across a blade for half width 1 and half thickness 1; the faces that are ground bright
    'fuller': ([(0, 1), (1, 0.45), (0.5, 0), (1, -0.45), (0, -1), (-1, -0.45), (-0.5, 0), (-1, 0.45)], (0, 3, 4, 7)),
    'ridge': ([(0, 1), (1, 0), (0, -1), (-1, 0)], (0, 3)),
    'back': ([(0, 1), (0.8, 0.25), (1, -0.8), (0.4, -1), (-0.4, -1), (-1, -0.8), (-0.8, 0.25)], (0, 6)),
}


def blade(rows, cut='fuller', steel=STEEL, edge='#eef1f4', n=10, strip='steel'):
    """rows: (height, half width, half thickness, how far it bends to its edge); it flows smoothly through them."""
    T = [(*r, 0.0)[:4] for r in rows]
    Y = np.unique(np.round(np.r_[np.linspace(T[0][0], T[-1][0], n), [r[0] for r in T]], 3))
    outline, ground = CUTS[cut]
    O = np.array(outline)
    R = []
    for y in Y:
        w, t, z = along(T, y)
        R.append((y, O * (t, w) + (0, z)))
    m = bars(R, steel, strip)
    k = len(O)
    return m.paint(edge, [i for i in range(k * (len(R) - 1)) if i % k in ground]).facet(8)


def grip(low, high, colour=LEATHER, x=0.0125, z=0.0165, turns=4, strip='leather'):
    """A handle wound with leather or cord."""
    n = 2 * turns + 1
    ease = [0.0025 * (i % 2 == 0) for i in range(n)]
    return bars([(y, oval(x + e, z + e, 8)) for y, e in zip(np.linspace(low, high, n), ease)], colour, strip, False)


def cast(f, tris, colour=BRASS, strip='brass', cell=0.004):
    """A solid drawn in the plane of the blade: x toward its edge, y up."""
    return sculpt(f, cell, tris, colour, strip=strip).turn(turn((0, 1, 0), -90))


def pommel(y, r=0.024, colour=BRASS, strip='brass', tris=90):
    return cast(blend(0.003, ball((0, y, 0), (r, r, 0.012)), ball((0, y, 0), (r * 0.4, r * 0.4, 0.017))), tris, colour, strip)


def tassel(at, colour=RED, long=0.11, sway=(0.012, 0.02)):
    """Twisted wool, red and white, tied to a handle: luck for the road."""
    a = np.array(at, float)
    P = [a + (sway[0] * np.sin(3 * t), -long * t, sway[1] * t) for t in np.linspace(0, 1, 4)]
    bob = lambda p, c: sculpt(ball(p - (0, 0.010, 0), (0.009, 0.017, 0.009)), 0.006, 24, c)
    Q = [p + (0.004, 0.012 + 0.022 * i / 3, 0.010 * i / 3) for i, p in enumerate(P)]
    return join(cord(P, 0.0026, colour, 3, False), cord(Q, 0.0026, CREAM, 3, False), bob(P[-1], colour), bob(Q[-1], CREAM))


def pole(rows, colour=OAK, n=7, strip='hair', bow=0.0):
    """A wooden shaft: rows of (height, radius); bow: how crooked it grew."""
    w = lambda y: (bow * np.sin(4.1 * y + 0.6), bow * np.cos(5.3 * y))
    return bars([(y, oval(r, r, n, *w(y))) for y, r in rows], colour, strip)


def gem(at, r, long, which='wire', sides=5):
    """A cut crystal full of light."""
    x, y, z = at
    m = bars([(y - long, oval(r * 0.1, r * 0.1, sides, x, z)), (y - long * 0.35, oval(r, r, sides, x, z)),
              (y + long * 0.45, oval(r * 0.86, r * 0.86, sides, x, z)), (y + long, oval(r * 0.05, r * 0.05, sides, x, z))])
    return lit(m, which).facet(5)


def spike(a, b, r, colour=BONE, strip='plain', sides=5, bend=(0, 0, 0)):
    """A horn, tooth or claw from a to b."""
    a, b = np.array(a, float), np.array(b, float)
    T = np.linspace(0, 1, 4 if np.any(bend) else 2)
    P = [a + (b - a) * t + np.array(bend) * np.sin(np.pi * t) for t in T]
    d = (b - a) / np.linalg.norm(b - a)
    u = np.cross(d, (0, 0, 1) if abs(d[2]) < 0.8 else (1, 0, 0))
    u /= np.linalg.norm(u)
    v = np.cross(d, u)
    k = 2 * np.pi * np.arange(sides) / sides
    ring = lambda p, r: p + np.outer(np.cos(k) * r, u) + np.outer(np.sin(k) * r, v)
    Q = np.vstack([ring(p, r * (1 - t) ** 0.7) for p, t in zip(P[:-1], T)] + [P[-1][None]])
    F, m = [], len(P) - 2
    for i in range(m):
        F += [(i * sides + j, i * sides + (j + 1) % sides, (i + 1) * sides + (j + 1) % sides, (i + 1) * sides + j) for j in range(sides)]
    F += [(m * sides + j, m * sides + (j + 1) % sides, len(Q) - 1, -1) for j in range(sides)]
    s = Mesh(Q, F, colour=colour)
    s.uv[:] = spot(strip)
    return s

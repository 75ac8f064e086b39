"""Things for the hand: the grip (a shield's middle) at the origin, a blade along +Y with its edges along Z, a shield's face along +Z."""
import numpy as np
from lib.people.loft import bars, oval, cord
from lib.people.solid import *
from lib.people.mesh import Mesh, join, sculpt, linear
from lib.people.tex import spot

IRON, STEEL, BRASS, GRIPS, OAK, RED, CREAM, DARK = (
    '#8f949c',
    '#c3c8cf',
    '#c79a4a',
    '#4a2a1c',
    '#7a5230',
    '#9c1f1d',
    '#dccaa4',
    '#2a1d18',
)


def sword():
    """The tale's broad sword: ram's horns for a guard, a fuller, a blade that widens toward the point."""

    def cut(w, t, f=0.45):  # edge, bevel, fuller, bevel, edge ...
        return [(0, w), (t, w * f), (t * 0.55, 0), (t, -w * f), (0, -w), (-t, -w * f), (-t * 0.55, 0), (-t, w * f)]

    rows = [
        (0.060, 0.0350, 0.0055),
        (0.28, 0.0320, 0.0050),
        (0.55, 0.0345, 0.0045),
        (0.71, 0.0410, 0.0040),
        (0.80, 0.0330, 0.0034),
        (0.90, 0.001, 0.0006),
    ]
    blade = bars([(y, cut(w, t)) for y, w, t in rows], STEEL, 'steel')
    blade.paint('#eef1f4', [i for i in range(8 * (len(rows) - 1)) if i % 8 in (0, 3, 4, 7)]).facet(
        8
    )  # the ground edges
    grip = bars(
        [
            (y, oval(0.0125 + b, 0.0165 + b, 8))
            for y, b in zip(np.linspace(-0.082, 0.052, 9), (0.002, 0, 0.0025, 0, 0.0025, 0, 0.0025, 0, 0.002))
        ],
        GRIPS,
        'leather',
        False,
    )
    horns = mirror(
        strand(
            [
                (0, 0.060, 0),
                (0.045, 0.058, 0),
                (0.088, 0.066, 0),
                (0.104, 0.086, 0),
                (0.092, 0.098, 0),
                (0.082, 0.088, 0),
            ],
            [0.0125, 0.0110, 0.0100, 0.0085, 0.0070, 0.0050],
            steps=4,
        )
    )
    guard = sculpt(blend(0.004, horns, ball((0, 0.062, 0), (0.021, 0.016, 0.016))), 0.004, 260, BRASS).turn(
        turn((0, 1, 0), 90)
    )
    pommel = sculpt(
        blend(
            0.003,
            ball((0, -0.104, 0), (0.011, 0.027, 0.027)),
            ball((0, -0.104, 0), (0.0155, 0.010, 0.010)),
            ball((0, -0.083, 0), 0.014),
        ),
        0.0035,
        130,
        BRASS,
    )
    for m in (guard, pommel):
        m.uv[:] = spot('brass')
    return join(blade, grip, guard, pommel)


def shield(radius=0.335):
    """A round shield of lime wood with a painted sun."""
    n = 24
    R = [0.075, 0.098, 0.165, 0.262, 0.292, radius]
    dome = lambda r: 0.055 * (1 - (r / radius) ** 2)
    P = [(np.sin(a) * r, np.cos(a) * r, dome(r)) for r in R for a in 2 * np.pi * np.arange(n) / n]
    F, T = [], []

    def q(a, b, c, d, col):
        F.append((a, b, c, d))
        T.append(linear(col))

    for i in range(len(R) - 1):
        for k in range(n):
            a, b, c, d = i * n + k, i * n + (k + 1) % n, (i + 1) * n + (k + 1) % n, (i + 1) * n + k
            if i == 0:
                q(b, a, d, c, CREAM)
            elif i == 1:
                q(b, a, d, c, RED)
            elif i == 2:  # the rays: each triangle its own colour
                t = (b, a, d, -1), (b, d, c, -1)
                if k % 2:
                    t = (b, a, c, -1), (a, d, c, -1)
                q(*t[0], CREAM)
                q(*t[1], RED)
                if k % 2:
                    T[-2:] = [linear(CREAM), linear(RED)]
            else:
                q(b, a, d, c, (DARK, IRON)[i - 3])
    front = Mesh(P, F)
    front.tint = np.array(T)
    front.uv[:] = spot('plain')
    iron = np.arange(len(F)) >= len(F) - n
    front.uv[iron] = spot('steel')
    rim = cord(
        [(np.sin(a) * radius, np.cos(a) * radius, -0.004) for a in 2 * np.pi * np.arange(n) / n],
        0.013,
        IRON,
        6,
        strip='steel',
    )
    boss = sculpt(
        common(0.003, ball((0, 0, 0.035), (0.082, 0.082, 0.062)), plane((0, 0, 0.040), (0, 0, -1))),
        0.006,
        150,
        IRON,
        strip='steel',
    )
    studs = []
    for a in 2 * np.pi * (np.arange(8) + 0.5) / 8:
        s = bars([(0, oval(0.011, 0.011, 6)), (0.007, oval(0.006, 0.006, 6))], BRASS, 'brass')
        s.turn(turn((1, 0, 0), 90)).move(np.sin(a) * 0.277, np.cos(a) * 0.277, dome(0.277))
        studs.append(s)
    back = Mesh(
        [
            (np.sin(a) * r, np.cos(a) * r, dome(r) - 0.014)
            for r in (0.001, radius)
            for a in 2 * np.pi * np.arange(n) / n
        ],
        [(k, (k + 1) % n, n + (k + 1) % n, n + k) for k in range(n)],
        colour=OAK,
    )
    strap = cord(
        [(-0.11, 0.0, 0.032), (-0.06, 0, -0.012), (0, 0, -0.030), (0.06, 0, -0.012), (0.11, 0, 0.032)],
        0.012,
        GRIPS,
        5,
        closed=False,
    )
    return join(front, rim, boss, back, strap, *studs)


def made():
    return {'w_iron': sword(), 'sh_sun': shield()}

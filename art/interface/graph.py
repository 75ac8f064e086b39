#!/usr/bin/python3
"""Draws the nodes of the Academy's graph. A branch is told by its form: window, padlock, three linked posts, magnifying glass, eye, cogwheel.
What it carries tells the deed and is the same in all branches: flag, pips, chevrons, footprint, drop, crown, star. Called by art/interface/make."""
import numpy as np
from paint import box, dots, lens, save, strokes
from skills import arc, at, both, disc, less, line, path, poly, ring, round_

# fmt: off
COLOURS = ((1.0, 0.68, 0.28), (0.31, 0.85, 1.0), (0.36, 0.95, 0.65), (0.71, 0.55, 1.0), (1.0, 0.88, 0.4), (1.0, 0.42, 0.24))
INK, PALE = (0.05, 0.05, 0.08), (0.96, 0.97, 1.0)

# form: what holds, what is written on (where its middle lies, how large a sign may be)
FORMS = {
    'web': (box(-0.95, -0.82, 0.95, 0.84, 0.16), box(-0.83, -0.70, 0.83, 0.36, 0.07), (0, -0.17, 0.96), dots(0.085, (-0.68, 0.59), (-0.40, 0.59), (-0.12, 0.59))),
    'crypto': (both(arc(0.42, -90, 90, 0.13, None, 0, 0.36), line((-0.42, 0.36), (-0.42, 0.1), 0.13), line((0.42, 0.36), (0.42, 0.1), 0.13)), box(-0.74, -0.95, 0.74, 0.22, 0.14), (0, -0.37, 1.04), None),
    'net': (both(*[both(line((0, 0), (x, y), 0.10), disc(0.21, x, y)) for x, y in ((-0.74, 0.60), (0.74, 0.60), (0, -0.76))]), disc(0.62, 0, 0.02), (0, 0.02, 0.98), None),
    'for': (both(less(disc(0.74, -0.20, 0.20), disc(0.60, -0.20, 0.20)), line((0.36, -0.36), (0.80, -0.80), 0.155)), disc(0.585, -0.20, 0.20), (-0.20, 0.20, 0.94), None),
    'osint': (lens(0.98, 0.70), disc(0.60), (0, 0, 0.96), None),
    'rev': (both(disc(0.74), round_(box(-0.17, 0.60, 0.17, 0.96, 0.04), 8)), disc(0.60), (0, 0, 0.96), None),
}

# all within a circle of 0.58
STAR5 = poly(*[(r * np.sin(a), r * np.cos(a) - 0.03) for r, a in zip((0.60, 0.26) * 5, np.pi * np.arange(10) / 5)])
RANK = lambda n: strokes((0.105, 0.072)[n - 2], *[[(-0.36, y - 0.17), (0, y + 0.15), (0.36, y - 0.17)] for y in (np.arange(n) - (n - 1) / 2) * (0.38, 0.285)[n - 2]])
FOOT = both(path([(0.02, 0.12), (0.04, -0.12), (0.0, -0.38)], 0.225, 0.125), dots(0.085, (0.27, 0.30), (0.14, 0.43)), dots(0.10, (-0.03, 0.48)), dots(0.125, (-0.24, 0.42)))
SIGNS = (
    both(line((-0.25, -0.50), (-0.25, 0.46), 0.07), poly((-0.25, 0.52), (0.50, 0.24), (-0.25, -0.04))),  # the first flag
    dots(0.195, (0, 0.27), (-0.27, -0.20), (0.27, -0.20)),
    RANK(2),
    dots(0.135, *[(x, y) for x in (-0.19, 0.19) for y in (-0.36, 0, 0.36)]),
    RANK(3),
    at(FOOT, 0, -0.04, 12),  # where few have gone
    both(disc(0.34, 0, -0.17), poly((-0.315, -0.04), (0, 0.58), (0.315, -0.04))),  # first blood
    poly((-0.40, -0.36), (-0.52, 0.24), (-0.22, 0.0), (0, 0.46), (0.22, 0.0), (0.52, 0.24), (0.40, -0.36)),
    STAR5,
)

def node(form, colour, k):
    """Legends are white-hot."""
    (holds, plate, (x, y, size), more), c = FORMS[form], np.array(colour)
    bright = c * 0.25 + 0.75 if k == 8 else c
    layers = [(c * 0.68 if k < 8 else c * 0.85, holds, 0, 0.10), (bright, plate, 0.5 if k == 8 else 0, 0.06)]
    if more:
        layers.append((c * 0.4 + 0.6, more, 0, 0.05))
    return layers + [(INK if k != 6 else (0.42, 0.0, 0.04), at(SIGNS[k], x, y, 0, size), 0, 0.02)]


def mark(form, x, y, k):
    """A branch in small, without a sign."""
    holds, plate, _, more = FORMS[form]
    return [(i, at(f, x, y, 0, k), 0, 0.05) for i, f in ((0.55, holds), (1.0, plate)) if f]


def bridge(i):
    """Both branches, each lying where it lies in the graph, on a beam."""
    a, names = np.radians(30 + 60 * i), list(FORMS)
    x, y = 0.50 * np.cos(a), -0.50 * np.sin(a)
    layers = [(PALE, both(*[line((-x + u, -y + v), (x + u, y + v), 0.075) for s in (0.2, -0.2) for u, v in [(s * np.sin(a), s * np.cos(a))]]), 0, 0.06)]
    for branch, sign in ((i, -1), ((i + 1) % 6, 1)):
        layers += [(np.array(COLOURS[branch]) * light, *rest) for light, *rest in mark(names[branch], sign * x, sign * y, 0.46)]
    return layers


PETAL = at(lens(0.40, 0.155), 0, 0.42, 90)
around = lambda f, i: at(f, 0, 0, 60 * i)
NODES = {'core': [((0.55, 0.9, 1.0), ring(0.90, 0.055), 0.5), *[((0.78, 0.95, 1.0), around(PETAL, i), 0.4, 0.10) for i in range(6)], (PALE, disc(0.12), 0.6)]}
NODES |= {f'{form}{k}': node(form, colour, k) for form, colour in zip(FORMS, COLOURS) for k in range(9)}
NODES |= {f'b{i}': bridge(i) for i in range(6)}
NODES['gen'] = [(PALE, round_(line((0, 0.1), (0, 0.66), 0.06), 6), 0, 0.05), *[(c, at(disc(0.235), 0.69 * np.sin(a), 0.69 * np.cos(a)), 0, 0.16) for c, a in zip(COLOURS, np.pi * np.arange(6) / 3)], ((1.0, 0.8, 0.95), disc(0.27), 0.5)]
NODES['zero'] = [((1.0, 0.84, 0.42), round_(poly((-0.24, 0.60), (0, 0.98), (0.24, 0.60)), 6), 0.3), (PALE, less(disc(0.58, 0, 0, 1.18), disc(0.30, 0, 0, 1.5)), 0.6, 0.12), (PALE, line((-0.22, -0.34), (0.22, 0.34), 0.075), 0.3, 0.08)]

if __name__ == '__main__':
    save('ui/icons/graph', {'g_' + k: v for k, v in NODES.items()}, 128)

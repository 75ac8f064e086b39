"""Round emblems for backs, breasts and shields: cross-stitch, 32 stitches across. The neon ones are stitched in light.

Each is a ground, a border and layers of (colour, shape); x runs to the side from -1 to 1 and y up. A shape is a share of the
grid; `line` and `tri` are drawn on both sides at once.
"""
import numpy as np

g = (np.arange(32) - 15.5) / 16
X, Y = np.meshgrid(g, -g)
A = np.abs(X)
R, TURN = np.hypot(X, Y), np.arctan2(X, Y)

DARK, RED, CREAM, GOLD, WINE = (0.10, 0.07, 0.07), (0.66, 0.08, 0.08), (0.93, 0.88, 0.76), (0.84, 0.60, 0.22), (0.34, 0.05, 0.07)
FOREST, MOSS, NIGHT, SKY, SILVER, BONE, BRASS, DEEP = ((0.10, 0.18, 0.10), (0.45, 0.56, 0.26), (0.06, 0.07, 0.16), (0.36, 0.52, 0.82), (0.78, 0.82, 0.90),
                                                        (0.86, 0.80, 0.64), (0.86, 0.66, 0.30), (0.52, 0.35, 0.12))
CYAN, VIOLET, MAGENTA, LIME = (0.10, 0.95, 1.0), (0.75, 0.25, 1.0), (1.0, 0.18, 0.62), (0.35, 1.0, 0.5)


def line(x0, y0, x1, y1, w=0.055, x=A):
    """A stroke, seen on both sides (or with x=X only where it stands)."""
    d = np.array((x1 - x0, y1 - y0), float)
    t = np.clip(((x - x0) * d[0] + (Y - y0) * d[1]) / max(d @ d, 1e-9), 0, 1)
    return np.hypot(x - x0 - t * d[0], Y - y0 - t * d[1]) < w


def path(*p, w=0.055, x=A):
    return np.any([line(*a, *b, w, x) for a, b in zip(p, p[1:])], axis=0)


def tri(a, b, c, x=A):
    s = [(q[0] - p[0]) * (Y - p[1]) - (q[1] - p[1]) * (x - p[0]) for p, q in ((a, b), (b, c), (c, a))]
    return np.all([v >= -0.01 for v in s], 0) | np.all([v <= 0.01 for v in s], 0)


def disc(x, y, r, k=1.0, across=A):
    return np.hypot(across - x, (Y - y) / k) < r


def rays(n, low, high, wide=0.5, turn=0.0):
    t = np.abs(((TURN + turn) * n / (2 * np.pi) + 0.5) % 1 - 0.5) * 2  # 0 on a ray, 1 between two
    return (R > low) & (R < high) & (t < wide * (1 - (R - low) / (high - low)) + 0.05)


RIM = (R > 0.84) & (R < 0.94)


def sun(ground, border, ray, heart):
    between = np.abs((TURN * 8 / (2 * np.pi) + 0.5) % 1 - 0.5) * 2 > 0.80
    return ground, border, [(ray, rays(8, 0.34, 0.80, 0.55)), (border, (R > 0.50) & (R < 0.74) & between), (border, (R > 0.24) & (R < 0.33)), (heart, R < 0.16)]


def petals(n, low, high, wide, turn=0.0):
    t = ((TURN + turn) * n / (2 * np.pi) + 0.5) % 1 - 0.5
    return (R > low) & (R < high) & (np.abs(t) * 2 * R < wide * np.sin(np.pi * np.clip((R - low) / (high - low), 0, 1)) ** 0.7)


BRANCH = [path((0.0, h), (0.56 - 0.25 * h, h + 0.50 - 0.2 * h), w=0.07) for h in (-0.30, 0.0, 0.30)]
FRUIT = [disc(0.56 - 0.25 * h, h + 0.52 - 0.2 * h, 0.10) for h in (-0.30, 0.0, 0.30)]

# name: ground, border, layers
STITCHED = {
    'sun': sun(DARK, RED, CREAM, GOLD),
    'coin': sun(BRASS, DEEP, DEEP, DEEP),
    'wolf': (DARK, GOLD, [(SILVER, tri((0.10, 0.28), (0.42, 0.80), (0.56, 0.16)) | tri((0, 0.44), (0.60, 0.20), (0, -0.76)) | tri((0.30, 0.26), (0.74, -0.12), (0.20, -0.34)) | tri((0.20, 0.10), (0.54, -0.42), (0.10, -0.40))),
                          (DARK, tri((0.26, 0.36), (0.42, 0.60), (0.44, 0.28)) | line(0.14, 0.02, 0.34, 0.13, 0.055) | disc(0, -0.60, 0.12) | line(0, 0.42, 0, 0.16, 0.03) | line(0.10, -0.22, 0.16, -0.44, 0.03)), (GOLD, disc(0.24, 0.07, 0.035))]),
    'fir': (CREAM, DARK, [(FOREST, tri((0, 0.78), (0.34, 0.30), (0, 0.30)) | tri((0, 0.48), (0.46, -0.04), (0, -0.04)) | tri((0, 0.14), (0.58, -0.42), (0, -0.42))), (DARK, line(0, -0.4, 0, -0.70, 0.07)),
                          (RED, disc(0.62, 0.34, 0.08))]),
    'tree': (CREAM, RED, [(DARK, line(0, -0.7, 0, 0.72, 0.06) | np.any(BRANCH, 0)), (RED, np.any(FRUIT, 0) | disc(0, 0.70, 0.10))]),
    'star': (RED, CREAM, [(CREAM, (A + np.abs(Y) < 0.80) & (A + np.abs(Y) > 0.62) | (A + np.abs(Y) < 0.40) | (np.abs(np.maximum(A, np.abs(Y)) - 0.47) < 0.05)), (DARK, A + np.abs(Y) < 0.2)]),
    'stag': (FOREST, MOSS, [(CREAM, tri((0, 0.06), (0.22, 0.02), (0.02, -0.72)) | tri((0, 0.06), (0.20, 0.02), (0, -0.72)) | disc(0, -0.62, 0.10) | tri((0.16, 0.02), (0.46, 0.08), (0.16, -0.12))
                                    | path((0.10, 0.04), (0.34, 0.22), (0.52, 0.46), (0.46, 0.76), w=0.045) | path((0.31, 0.20), (0.24, 0.50), w=0.04) | path((0.50, 0.42), (0.74, 0.52), w=0.04)),
                            (DARK, disc(0.12, -0.14, 0.045) | disc(0, -0.64, 0.05)), (GOLD, disc(0, 0.50, 0.11))]),
    'moon': (NIGHT, GOLD, [(CREAM, disc(-0.10, -0.02, 0.60, across=X) & ~disc(0.16, 0.08, 0.50, across=X)), (GOLD, (np.abs(X - 0.26) + np.abs(Y - 0.08) < 0.24) | line(0.26, 0.08 - 0.32, 0.26, 0.08 + 0.32, 0.03, X) | line(-0.06, 0.08, 0.58, 0.08, 0.03, X)),
                           (SKY, disc(0.50, 0.52, 0.06, across=X) | disc(0.56, -0.40, 0.06, across=X) | disc(0.10, 0.66, 0.05, across=X))]),
    'dawn': (CREAM, GOLD, [(GOLD, rays(16, 0.42, 0.84, 0.42)), (RED, ((A < 0.12) | (np.abs(Y) < 0.12)) & (R < 0.80) | ((R > 0.30) & (R < 0.44))), (CREAM, ((A < 0.045) | (np.abs(Y) < 0.045)) & (R < 0.74)), (GOLD, R < 0.17)]),
    'raven': ((0.60, 0.60, 0.68), WINE, [((0.04, 0.04, 0.07), disc(-0.04, -0.04, 0.37, 0.85, X) | disc(0.26, 0.32, 0.21, 1, X) | tri((-0.10, 0.20), (-0.80, -0.30), (-0.10, -0.34), X) | tri((0.40, 0.46), (0.82, 0.26), (0.38, 0.18), X)
                                             | line(0.02, -0.3, 0.06, -0.62, 0.04, X) | line(-0.14, -0.3, -0.10, -0.62, 0.04, X)), ((0.40, 0.38, 0.48), line(-0.60, -0.20, 0.04, 0.14, 0.035, X) | line(-0.46, -0.24, 0.08, 0.0, 0.03, X)), (WINE, line(-0.50, -0.64, 0.50, -0.64, 0.045, X)),
                                            (RED, disc(0.32, 0.36, 0.055, 1, X) | disc(0.56, -0.54, 0.07, 1, X))]),
    'night': ((0.13, 0.16, 0.30), SILVER, [(SILVER, disc(0, 0.10, 0.56) & ~disc(0, 0.34, 0.50)), ((0.42, 0.52, 0.72), path((0, -0.78), (0, 0.50), w=0.05) | path((0.0, 0.02), (0.26, 0.22), w=0.045) | path((0, -0.62), (0.30, -0.56), w=0.045)),
                                                      (RED, disc(0, 0.58, 0.13)), (SILVER, disc(0.62, 0.58, 0.05))]),
    'hand': ((0.50, 0.37, 0.24), BONE, [((0.55, 0.05, 0.04), disc(0, -0.26, 0.31, 1.1, X) | np.any([line(x * 0.7, -0.1, x, y, 0.085, X) for x, y in ((-0.30, 0.40), (-0.09, 0.60), (0.13, 0.56), (0.33, 0.34))], 0) | line(0.2, -0.3, 0.60, -0.02, 0.09, X))]),
    'oak': (FOREST, BRASS, [(MOSS, np.any([disc(0.16 + 0.20 * (1 - abs(h) * 1.1), h, 0.17) for h in (-0.32, 0.0, 0.32)], 0) | disc(0, 0.56, 0.20) | (A < 0.22) & (np.abs(Y) < 0.5)), (BRASS, line(0, -0.78, 0, 0.60, 0.04) | np.any([line(0, h - 0.12, 0.30, h + 0.05, 0.03) for h in (-0.25, 0.05, 0.35)], 0))]),
    'anvil': (DARK, BRASS, [(SILVER, (A < 0.46) & (np.abs(Y + 0.16) < 0.11) | tri((0.42, -0.06), (0.74, -0.08), (0.42, -0.26)) | (A < 0.17) & (np.abs(Y + 0.36) < 0.16) | (A < 0.36) & (np.abs(Y + 0.58) < 0.09)),
                            (BRASS, line(-0.34, 0.66, 0.20, 0.16, 0.055, X)), (CREAM, path((-0.02, 0.10), (0.34, 0.46), w=0.12, x=X)), (RED, disc(0.52, 0.64, 0.06, across=X) | disc(0.64, 0.34, 0.05, across=X) | disc(0.28, 0.74, 0.05, across=X))]),
    'flower': (DARK, RED, [(RED, petals(8, 0.12, 0.80, 0.36)), (CREAM, petals(8, 0.20, 0.62, 0.15)), (MOSS, petals(8, 0.46, 0.80, 0.14, np.pi / 8)), (GOLD, R < 0.17), (DARK, R < 0.07)]),
    'flame': (WINE, GOLD, [(GOLD, tri((0, 0.80), (0.30, 0.16), (0, 0.12)) | tri((0.26, 0.56), (0.46, 0.10), (0.10, 0.12)) | (np.abs(Y + 0.16) < 0.34 * (1 - (A / 0.72) ** 2))), (WINE, np.abs(Y + 0.16) < 0.23 * (1 - (A / 0.60) ** 2)),
                           (CREAM, disc(0, -0.16, 0.19)), (DARK, disc(0, -0.16, 0.09) | line(0, -0.06, 0, -0.28, 0.05))]),
    'owl': ((0.16, 0.20, 0.13), MOSS, [(BONE, tri((0.10, 0.40), (0.52, 0.74), (0.50, 0.20)) | disc(0, -0.05, 0.56, 1.1)), ((0.16, 0.20, 0.13), disc(0.24, 0.14, 0.22)), (GOLD, disc(0.24, 0.14, 0.15)), (DARK, disc(0.24, 0.14, 0.07) | tri((0, 0.10), (0.09, -0.02), (0, -0.20))),
                                      (DEEP, np.any([disc(x, y, 0.05) for x, y in ((0, -0.36), (0.18, -0.30), (0.10, -0.48), (0.30, -0.42))], 0))]),
    'eagle': ((0.13, 0.19, 0.34), SILVER, [(SILVER, np.any([path((0.10, 0.12), (x * 0.6, y * 0.75 + 0.12), (x, y), w=0.052) for x, y in ((0.46, 0.70), (0.66, 0.44), (0.72, 0.14), (0.62, -0.16), (0.42, -0.36))], 0)
                                            | disc(0, -0.04, 0.14, 1.9) | disc(0, 0.44, 0.12) | path((0, -0.2), (0, -0.74), w=0.06) | path((0.04, -0.24), (0.20, -0.68), w=0.05)), (GOLD, tri((0, 0.46), (0.07, 0.42), (0, 0.30)) | (A < 0.12) & (np.abs(Y - 0.66) < 0.05))]),
    'crown': ((0.08, 0.06, 0.07), WINE, [((0.80, 0.26, 0.10), tri((0.0, 0.10), (0.0, 0.72), (0.13, 0.10)) | tri((0.16, 0.10), (0.34, 0.62), (0.36, 0.10)) | tri((0.36, 0.10), (0.66, 0.44), (0.54, 0.06)) | (A < 0.54) & (np.abs(Y - 0.04) < 0.10)),
                                         (SILVER, line(0, -0.10, 0, -0.74, 0.055) | line(0, -0.26, 0.22, -0.26, 0.045)), ((0.08, 0.06, 0.07), disc(0.22, 0.04, 0.045) | disc(0, 0.04, 0.045))]),
    'knives': ((0.56, 0.47, 0.34), DARK, [(DARK, line(-0.50, 0.56, 0.20, -0.24, 0.085, X) | line(0.50, 0.56, -0.20, -0.24, 0.085, X)), (RED, line(0.20, -0.24, 0.44, -0.52, 0.10, X) | line(-0.20, -0.24, -0.44, -0.52, 0.10, X)), (DARK, path((0.10, -0.30), (0.34, -0.14), w=0.05)),
                                          (RED, disc(0, 0.52, 0.12))]),
}
LIGHT = {  # ground is darkness
    'neon': sun((0, 0, 0), VIOLET, CYAN, CYAN),
    'skull': ((0, 0, 0), MAGENTA, [(CYAN, disc(0, 0.14, 0.50) | (A < 0.28) & (np.abs(Y + 0.42) < 0.18)), ((0, 0, 0), path((0.10, 0.02), (0.34, 0.24), w=0.05) | path((0.10, 0.24), (0.34, 0.02), w=0.05) | tri((0, -0.04), (0.07, -0.20), (0, -0.20)) | line(0.10, -0.36, 0.10, -0.6, 0.03)
                                            | line(0.0, -0.36, 0.0, -0.6, 0.02)), (MAGENTA, line(0.50, 0.62, 0.62, 0.50, 0.05) | line(0.52, -0.44, 0.66, -0.30, 0.05))]),
    'roots': ((0, 0, 0), LIME, [(LIME, line(0, -0.1, 0, 0.66, 0.05) | path((0, 0.22), (0.26, 0.44), (0.26, 0.62), w=0.045) | path((0, 0.02), (0.50, 0.28), (0.50, 0.44), w=0.045)),
                                (CYAN, path((0, -0.1), (0.0, -0.70), w=0.045) | path((0, -0.14), (0.24, -0.34), (0.24, -0.62), w=0.045) | path((0.06, -0.10), (0.50, -0.20), (0.50, -0.46), w=0.045)),
                                (CREAM, disc(0.26, 0.66, 0.07) | disc(0.50, 0.48, 0.07) | disc(0, 0.72, 0.07))]),
}


def drawn(ground, border, layers):
    e = np.tile(np.array(ground, float), (32, 32, 1))
    e[RIM] = border
    for colour, shape in layers:
        e[shape & (R < 0.84)] = colour
    return e.repeat(4, 0).repeat(4, 1)

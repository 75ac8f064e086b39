"""One-handed blade."""
import numpy as np
from lib.people.move import J, Clip, arm, pose, rot
from ._poses import F, guard, stand

HELD = {'': [('w_iron', 'right')], 'block': [('w_iron', 'right'), ('s_iron', 'shield')]}


def slash():
    """A cut from high right to low left. It lands at 0.43 s, has passed at 0.62, and he is back at 1.5."""
    g = guard
    wind = pose(
        g,
        hips=(-0.045, -0.085, -0.075),
        hipr=(-3, -40, -3),
        spine=(-7, -28, -5),
        head=(2, 4, 0),
        R=((-0.34, 1.58, -0.10), (-0.16, 0.50, -0.85), (-0.3, 0.8, 0.5), (-0.9, 0.15, -0.3)),
        L=arm('L', 58, 8, 52, 34),
    )
    step = pose(wind, FL=(0.05, 0.075, 0.30, -14, 4), hips=(-0.02, -0.085, 0.03), hipr=(4, -26, 0), spine=(0, -22, -2))
    cut = pose(
        g,
        hips=(0.025, -0.185, 0.150),
        hipr=(14, 10, 3),
        spine=(16, 24, 3),
        head=(4, 0, 0),
        FL=(0.055, 0, 0.34, 0, 2),
        FR=(-0.060, 0, -0.20, 30, -40),
        R=((-0.08, 1.28, 0.53), (0.10, 0.14, 0.98), (0.55, -0.80, 0.1), (-0.7, -0.6, 0.1)),
        L=arm('L', -14, 24, 50, 10),
    )
    thru = pose(
        cut,
        hips=(0.045, -0.200, 0.175),
        hipr=(17, 26, 4),
        spine=(20, 44, 5),
        R=((0.23, 1.00, 0.33), (0.74, -0.50, 0.02), (0.2, -0.55, -0.8), (-0.6, -0.3, 0.6)),
        L=arm('L', -38, 28, 44, 5),
    )
    settle = pose(
        thru,
        hips=(0.040, -0.180, 0.160),
        hipr=(14, 22, 3),
        spine=(16, 37, 4),
        R=((0.23, 1.03, 0.30), (0.72, -0.46, -0.14), (0.1, -0.6, -0.8), (-0.6, -0.4, 0.5)),
        L=arm('L', -30, 26, 48, 6),
    )
    back = pose(
        g,
        hips=(0, -0.085, 0.045),
        FL=(0.035, 0.06, 0.17, 8, 4),
        FR=(-0.060, 0, -0.20, 8, -40),
        R=((-0.10, 1.10, 0.33), (0.10, 0.55, 0.80), (0.2, -0.7, 0.5), (-0.8, -0.6, -0.1)),
    )
    return Clip(
        46 * F,
        [
            (0, g),
            (0.24, wind),
            (0.33, step),
            (0.43, cut),
            (0.55, thru),
            (0.76, settle),
            (1.06, back),
            (1.26, g),
            (46 * F, g),
        ],
        lag={'hips': -0.03, 'hipr': -0.035, 'spine': -0.01, 'FL': -0.03, 'FR': -0.02},
    )


def block():
    """Behind the raised shield, sword drawn back; he breathes and keeps his weight low."""
    b = pose(
        guard,
        hips=(0.01, -0.115, 0.03),
        hipr=(6, -30, 0),
        spine=(10, 4, 0),
        head=(8, 2, 0),
        FL=(0.04, 0, 0.20, 0, 6),
        FR=(-0.06, 0, -0.22, 12, -40),
        L=((0.02, 1.30, 0.36), (0.05, 1, 0.15), (-0.95, 0.05, 0.35), (0.7, -0.7, -0.1)),
        R=((-0.36, 1.16, 0.02), (0.10, 0.45, 0.90), (-0.2, -0.8, 0.5), (-0.6, -0.5, -0.7)),
    )
    c = pose(
        b,
        hips=(0.01, -0.128, 0.034),
        spine=(12, 5, 0),
        L=((0.02, 1.315, 0.355), (0.05, 1, 0.15), (-0.95, 0.05, 0.35), (0.7, -0.7, -0.1)),
    )
    return Clip(48 * F, [(0, b), (0.8, c)], loop=True)


def clips():
    return {'slash': slash(), 'block': block()}

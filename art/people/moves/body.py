"""Moves of the body: going, falling, being struck."""
import numpy as np
from lib.people.move import J, Clip, arm, pose, rot
from ._poses import F, guard, stand

HELD = {'': [('w_iron', 'right')], 'swim': [('w_iron', 'back')]}


def idle():
    up = pose(
        stand, hips=(0.004, -0.008, 0), spine=(0, 3, 0), head=(1, 2, 0), R=arm('R', 5, 6, 28), L=arm('L', 9, 6, 32, 10)
    )
    left = pose(stand, hips=(0.022, -0.017, 0.003), hipr=(0, -5, 2), spine=(2, 4, -2.5), head=(2, 10, 0))
    left2 = pose(left, spine=(0, 3, -2), head=(1, 11, 0), R=arm('R', 5, 6, 28), L=arm('L', 9, 6, 32, 10))
    return Clip(76 * F, [(0, stand), (0.62, up), (1.25, left), (1.9, left2)], loop=True)


def run(speed=4.89, T=23 * F):
    """In place; the ground runs back at `speed`, and a foot that stands runs with it."""
    duty, fore = 0.225, 0.36
    span = speed * T * duty

    def foot(ph):
        ph %= 1
        if ph < duty:  # on the ground
            k = ph / duty
            return fore - span * k, 0.0, max(0, (k - 0.35) / 0.65) ** 1.5 * 48
        k = (ph - duty) / (1 - duty)
        m = -0.42 * speed * T * (1 - duty)  # through the air: it leaves and meets the ground going back
        z = (
            (fore - span) * (2 * k**3 - 3 * k**2 + 1)
            + fore * (3 * k**2 - 2 * k**3)
            + m * (k**3 - 2 * k**2 + k + k**3 - k**2)
        )
        y = 0.40 * np.sin(np.pi * min(1, k * 1.06)) ** 1.15 * (1 - 0.50 * k) + 0.012 * np.sin(np.pi * k)
        return z, y, np.interp(k, (0, 0.16, 0.40, 0.70, 0.88, 1), (48, 78, 62, 12, -8, 0))

    def at(t, p):
        for s, o in (('R', 0.0), ('L', 0.5)):
            z, y, pitch = foot(t + o)
            k = -1 if s == 'R' else 1
            p['F' + s] = np.array((-k * 0.045, y, z - 0.02))
            p['F' + s + 'r'] = np.array((pitch, 0.0, 0.0))
        c = 2 * np.pi * t
        w = 2 * c
        sw = np.cos(c - np.pi * duty)  # +1: the right foot is in front
        p['hips'] = np.array((-0.012 * np.sin(c + 0.4), -0.072 - 0.042 * np.cos(w - 2 * np.pi * duty - 0.75), 0.0))
        p['hipr'] = np.array((9 + 1.5 * np.sin(w), 9 * sw, -3 * np.sin(c + 0.4)))
        p['spine'] = np.array((7 - 1.5 * np.sin(w), -21 * sw, 3.5 * np.sin(c + 0.4)))
        p['head'] = np.array((4, 0, 0))
        for n, v in arm('R', 2 - 30 * sw, 13 + 3 * sw, 62 - 12 * sw, 4, -8).items():
            p['R.' + n] = v  # the sword arm swings less
        for n, v in arm('L', 8 + 46 * sw, 11 - 3 * sw, 88 + 16 * sw, 16 + 10 * sw, 6).items():
            p['L.' + n] = v
        return p

    return Clip(T, [(0, pose())], loop=True, also=at)


def hit():
    a = pose(
        guard,
        hips=(-0.015, -0.09, -0.07),
        hipr=(-6, -6, -4),
        spine=(-13, 26, -8),
        head=(-12, 14, -8),
        R=((-0.34, 1.10, 0.18), (-0.45, 0.50, 0.74), (0.1, -0.8, 0.5), (-0.9, -0.4, -0.2)),
        L=arm('L', 8, 34, 66, 8),
    )
    return Clip(
        11 * F, [(0, guard), (0.085, a), (0.16, a), (11 * F, guard)], lag={'head': 0.02, 'R.at': 0.01, 'L.at': 0.015}
    )


def lying(out, bend):
    """The right arm flung out on the ground, the blade flat beside it."""
    a = np.radians(out + 4)
    return {**arm('R', 2, out, bend), 'blade': (-np.cos(a), np.sin(a), -0.04), 'edge': (-np.sin(a), -np.cos(a), 0)}


def death():
    """Struck in the chest he sways, his knees give, he sits down hard and falls on his back."""
    s = pose(guard)
    jerk = pose(
        s,
        hips=(0, -0.05, -0.08),
        hipr=(-6, -12, 0),
        spine=(-18, 14, 0),
        head=(-16, 8, 0),
        R=((-0.40, 1.20, 0.20), (-0.5, 0.6, 0.6), (0.1, -0.8, 0.5), (-0.9, -0.4, -0.2)),
        L=arm('L', 20, 46, 60, 0),
    )
    sway = pose(
        jerk,
        hips=(0.02, -0.16, -0.05),
        hipr=(8, -8, 3),
        spine=(22, 6, 5),
        head=(30, 0, 6),
        R=arm('R', 6, 16, 22),
        L=arm('L', 26, 10, 66, 24),
    )
    sink = pose(
        sway,
        hips=(0.02, -0.50, -0.24),
        hipr=(-12, -6, 0),
        spine=(18, 4, 4),
        head=(14, 0, 4),
        R=arm('R', -16, 30, 24),
        L=arm('L', -8, 32, 30),
        FR=(-0.05, 0, -0.12, 8, -26),
        FL=(0.05, 0, 0.14, 0, 12),
        knees=(0.25, 0.25),
    )
    sit = pose(
        sink,
        hips=(0.02, -0.815, -0.42),
        hipr=(-34, -4, 0),
        spine=(10, 2, 3),
        head=(-2, 0, 4),
        R=arm('R', -34, 40, 16),
        L=arm('L', -30, 42, 18),
        FR=(-0.06, 0, -0.02, 0, -20),
        FL=(0.06, 0, 0.20, 0, 16),
    )
    flat = pose(
        sit,
        hips=(0.02, -0.835, -0.46),
        hipr=(-88, -4, 0),
        spine=(-2, 0, 2),
        head=(-96, 6, 4),
        R=lying(62, 10),
        L=arm('L', 4, 66, 14),
        FR=(-0.08, 0.0, 0.03, -30, -24),
        FL=(0.07, 0, 0.20, -10, 18),
        knees=(0.5, 0.4),
    )
    bump = pose(
        flat, hips=(0.02, -0.825, -0.46), hipr=(-83, -4, 0), head=(-74, 8, 4), R=lying(60, 16), L=arm('L', 10, 64, 20)
    )
    rest_ = pose(
        flat,
        head=(-93, 22, 10),
        R=lying(58, 14),
        L=arm('L', 0, 64, 18),
        FR=(-0.12, 0.0, 0.09, -46, -34),
        FL=(0.08, 0, 0.20, -10, 20),
        knees=(0.6, 0.5),
    )
    return Clip(
        72 * F,
        [
            (0, s),
            (0.12, jerk),
            (0.42, sway),
            (0.78, sink),
            (1.02, sit),
            (1.26, flat),
            (1.38, bump),
            (1.52, flat),
            (2.0, rest_),
            (72 * F, rest_),
        ],
        lag={'head': 0.05, 'R.at': 0.03, 'L.at': 0.04},
    )


def swim(T=40 * F):
    """Crawl; the water stands 1.3 m above his root."""

    def at(t, p):
        c = 2 * np.pi * t
        p['hips'] = np.array((0, 0.175 + 0.012 * np.sin(2 * c), -0.10))
        p['hipr'] = np.array((80, 0, 0)) + (0, 0, 0)
        roll = 24 * np.sin(c)
        p['spine'] = np.array((-12, roll, 0))
        p['head'] = np.array((34, 0, -0.35 * roll))
        for s, k, o in (('R', -1, 0), ('L', 1, np.pi)):
            a = c + o + 0.45 * np.sin(c + o)  # slow to reach, quick to pull
            y, z = 1.46 + 0.47 * np.cos(a), 0.02 + (0.36 if np.sin(a) > 0 else 0.16) * np.sin(a)
            p[s + '.at'] = np.array((k * (0.24 + 0.05 * np.sin(a)), y, z))
            up = (np.cos(a) + 1) / 2
            p[s + '.edge'] = np.array((0, 2 * up - 1 + 0.1, 0.5 * np.sin(a)))
            p[s + '.blade'] = np.array((-k * 0.6, 0.25, 0.75 * (1 - 2 * up) + 0.2))
            p[s + '.elbow'] = np.array((k * 1.0, -0.1, -0.75))
            kick = 0.10 * np.sin(3 * c + o)
            pitch = 92 - 60 * kick * 1.2
            ank = J['pelvis'] + p['hips'] + (k * 0.085, -0.06 + kick, -0.835 + 0.5 * abs(kick))
            D = rot(pitch)
            b = J['toe_' + s]
            ball = ank - D @ (J['foot_' + s] - b)
            p['F' + s] = ball - b
            p['F' + s + 'r'] = np.array((pitch, 0.0, 0.0))
        return p

    return Clip(T, [(0, pose())], loop=True, also=at)


def jump():
    """He is off the ground at once; the last pose is the one he falls in."""
    a = pose(
        stand,
        hips=(0, -0.13, 0),
        hipr=(12, 0, 0),
        spine=(14, 0, 0),
        R=arm('R', -34, 12, 34),
        L=arm('L', -34, 14, 34),
        FR=(0, 0, -0.06, 0, -6),
        FL=(0, 0, 0.06, 0, 6),
    )
    b = pose(
        a,
        hips=(0, 0.045, 0.02),
        hipr=(2, -6, 0),
        spine=(-6, -4, 0),
        head=(-6, 0, 0),
        R=arm('R', 30, 24, 58),
        L=arm('L', 74, 22, 50, 20),
        FR=(0, 0.015, -0.07, 62, -6),
        FL=(0, 0.03, 0.055, 56, 6),
    )
    c = pose(
        b,
        hips=(0, 0.02, 0.0),
        hipr=(10, -8, 0),
        spine=(6, -6, 0),
        head=(6, 0, 0),
        R=arm('R', 22, 40, 54),
        L=arm('L', 50, 44, 50, 10),
        FR=(-0.01, 0.17, -0.30, 66, -4),
        FL=(0.01, 0.32, 0.18, 18, 4),
    )
    d = pose(
        c,
        hips=(0, 0.0, 0.0),
        hipr=(6, -8, 0),
        spine=(8, -4, 0),
        head=(14, 0, 0),
        R=arm('R', 16, 52, 40),
        L=arm('L', 34, 56, 40, 6),
        FR=(-0.02, 0.10, -0.20, 52, -4),
        FL=(0.02, 0.17, 0.14, 24, 4),
    )
    return Clip(24 * F, [(0, a), (0.11, b), (0.36, c), (0.66, d), (24 * F, d)], lag={'L.at': 0.02, 'R.at': 0.02})


def clips():
    return {'idle': idle(), 'run': run(), 'hit': hit(), 'death': death(), 'swim': swim(), 'jump': jump()}

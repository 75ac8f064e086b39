"""Moves of the body: going, falling, being struck, feasts."""
import numpy as np
from lib.people.clip import Clip, HIPS_LEAD
from lib.people.gait import feet
from lib.people.move import J, arm, palm, pose, rot
from ._poses import guard, stand

SWORD = [('w_iron', 'right')]
ALSO = [('w_staff', 'right'), ('w_bow', 'bow')]  # others hold these meanwhile
HELD = {'': SWORD, 'swim': [('w_iron', 'back')], 'swim_idle': [('w_iron', 'back')], 'throw': [], 'ride': SWORD, 'sit': SWORD, 'dance_goat': SWORD}


def swing_arms(p, **arms):
    """Sets hands from arm() in the pose of a cycle."""
    for s, a in arms.items():
        for n, v in a.items():
            p[f'{s}.{n}'] = v


def idle():
    up = pose(stand, hips=(0.004, -0.008, 0), spine=(0, 3, 0), head=(1, 2, 0), R=arm('R', 5, 6, 28), L=arm('L', 9, 6, 32, 10))
    left = pose(stand, hips=(0.022, -0.017, 0.003), hipr=(0, -5, 2), spine=(2, 4, -2.5), head=(2, 10, 0))
    left2 = pose(left, spine=(0, 3, -2), head=(1, 11, 0), R=arm('R', 5, 6, 28), L=arm('L', 9, 6, 32, 10))
    return Clip(76, [(0, stand), (0.62, up), (1.25, left), (1.9, left2)], loop=True)


def walk(speed=1.15):
    """A countryman's stroll: long, unhurried, the shoulders rolling."""

    def at(t, p):
        feet(p, t, 41 / 30, speed, duty=0.60, fore=0.50, lift=0.07, heel=18, push=44, out=(0.0, 0.0), turn=(9, 9))
        c = 2 * np.pi * (t - 0.02)
        front = np.cos(c)  # +1: the right foot is in front
        p['hips'] = np.array((-0.022 * np.sin(c), -0.040 - 0.020 * np.cos(2 * c), 0.005))
        p['hipr'] = np.array((3, 7 * front, -2.5 * np.sin(c)))
        p['spine'] = np.array((2, -13 * front, 3.5 * np.sin(c)))
        p['head'] = np.array((3, -1.5 * front, 0))
        swing_arms(p, R=arm('R', 2 - 15 * front, 6, 22 - 6 * front), L=arm('L', 4 + 26 * front, 6, 28 + 10 * front, 8))
        return p

    return Clip(41, [(0, pose())], loop=True, also=at, speed=speed)


def sprint(carry, speed=4.89):
    """Long strides, low and leaning. carry: called with (pose, how far the right foot is in front: -1 to 1) to set the arms."""
    duty = 0.225

    def at(t, p):
        feet(p, t, 23 / 30, speed, duty=duty, fore=0.43, lift=0.30, heel=10, push=52, out=(-0.045, -0.045), turn=(0, 0))
        for s, o in (('R', 0.0), ('L', 0.5)):  # the heel flies up behind, the knee drives forward
            u = ((t - o) % 1 - duty) / (1 - duty)
            if u > 0:
                p['F' + s][1] = 0.42 * np.sin(np.pi * min(1, u * 1.06)) ** 1.15 * (1 - 0.5 * u) + 0.012 * np.sin(np.pi * u)
                p['F' + s + 'r'][0] = np.interp(u, (0, 0.16, 0.40, 0.70, 0.88, 1), (52, 80, 62, 12, -8, -10))
        c = 2 * np.pi * t
        front = np.cos(c - np.pi * duty)
        p['hips'] = np.array((-0.012 * np.sin(c + 0.4), -0.075 - 0.042 * np.cos(2 * c - 2 * np.pi * duty - 0.75), 0.0))
        p['hipr'] = np.array((10 + 1.5 * np.sin(2 * c), 9 * front, -3 * np.sin(c + 0.4)))
        p['spine'] = np.array((8 - 1.5 * np.sin(2 * c), -21 * front, 3.5 * np.sin(c + 0.4)))
        p['head'] = np.array((4, 0, 0))
        return carry(p, front)

    return Clip(23, [(0, pose())], loop=True, also=at, speed=speed)


def run():
    """The sword upright beside the shoulder, its flat to whoever runs behind; no leg meets it, its point keeps still; the left arm works for both."""

    def carry(p, front):
        p['spine'][1] *= 0.75
        swing_arms(p, L=arm('L', 8 + 46 * front, 11 - 3 * front, 88 + 16 * front, 16 + 10 * front, 6))
        y = 1.10 + 0.8 * p['hips'][1]
        return pose(p, right=((-0.53, y + 0.01 * front, 0.06 - 0.05 * front), (-0.34, 0.92, 0.16 + 0.03 * front), (-0.85, -0.3, 0.5), (-0.2, -0.6, -0.9)))

    return sprint(carry)


def ride():
    """Astride, thighs gripping, rising and sinking with the beast; the left hand holds its mane, the blade lies at his shoulder."""
    hold = lambda y, z: dict(L=((0.07, y, z), (-0.8, 0.2, 0.5), (0.1, -0.3, 0.9)), R=((-0.40, y - 0.02, 0.20), (-0.32, 0.90, -0.28)))
    seat = pose(
        hips=(0, -0.295, -0.05), hipr=(8, 0, 0), spine=(8, -6, 0), head=(2, 0, 0),
        FR=(-0.215, 0.06, 0.12, -12, -22), FL=(0.215, 0.06, 0.12, -12, 22), knees=(0.5, 0.5), **hold(1.08, 0.42),
    )  # fmt: skip
    up = pose(seat, hips=(0, -0.225, 0.0), hipr=(20, 0, 0), spine=(10, -4, 0), **hold(1.03, 0.43))
    return Clip(24, [(0, seat), (0.34, up)], loop=True, speed=5)


def jump():
    """He is off the ground at once; the last pose is the one he falls in."""
    a = pose(stand, hips=(0, -0.13, 0), hipr=(12, 0, 0), spine=(14, 0, 0), R=arm('R', -34, 12, 34), L=arm('L', -34, 14, 34), FR=(0, 0, -0.06, 0, -6), FL=(0, 0, 0.06, 0, 6))
    b = pose(a, hips=(0, 0.045, 0.02), hipr=(2, -6, 0), spine=(-6, -4, 0), head=(-6, 0, 0), R=arm('R', 30, 24, 58), L=arm('L', 74, 22, 50, 20), FR=(0, 0.015, -0.07, 62, -6), FL=(0, 0.03, 0.055, 56, 6))
    c = pose(b, hips=(0, 0.02, 0.0), hipr=(10, -8, 0), spine=(6, -6, 0), head=(6, 0, 0), R=arm('R', 22, 40, 54), L=arm('L', 50, 44, 50, 10), FR=(-0.01, 0.17, -0.30, 66, -4), FL=(0.01, 0.32, 0.18, 18, 4))
    return Clip(24, [(0, a), (0.11, b), (0.36, c), (0.66, airborne()), (0.8, airborne())], lag={'L.at': 0.02, 'R.at': 0.02})


def airborne(a=0.0):
    """Falling: legs apart and treading, arms spread like wings. a: how far they have moved (-1 to 1)."""
    return pose(
        hipr=(10, -8, 3 * a), spine=(12, -4, -3 * a), head=(16, 0, 0),
        R=((-0.70, 1.44 + 0.10 * a, 0.06), (-0.55, 0.75, 0.35), (-0.7, -0.5, 0.4), (-0.3, -0.9, -0.5)),
        L={**palm('L', (0.70, 1.46 - 0.10 * a, 0.08), (0.9, 0.1, 0.3), (0, -1, 0.2), (0.3, -0.9, -0.5)), 'open': 0.9},
        FR=(-0.05, 0.12 + 0.07 * a, -0.22 + 0.14 * a, 56 - 14 * a, -8), FL=(0.05, 0.22 - 0.07 * a, 0.16 - 0.14 * a, 24 + 14 * a, 8),
    )  # fmt: skip


def fall():
    return Clip(24, [(0, airborne()), (0.2, airborne(0.8)), (0.4, airborne()), (0.6, airborne(-0.8))], loop=True)


def land():
    """He comes down on both feet, goes deep, touches the ground and rises."""
    touch = pose(airborne(), hips=(0, -0.04, 0), hipr=(10, -6, 0), FR=(-0.04, 0, -0.10, 18, -14), FL=(0.05, 0, 0.10, 10, 12))
    deep = pose(
        touch, hips=(0, -0.46, -0.06), hipr=(34, -10, 0), spine=(20, 4, 0), head=(10, 0, 0), knees=(0.25, 0.25),
        FR=(-0.04, 0, -0.10, 30, -14), FL=(0.05, 0, 0.10, 0, 12), R=arm('R', -10, 48, 40), left=palm('L', (0.42, 0.10, 0.22), (1, -0.3, 0), (0, -1, -0.4), open=0.8),
    )  # fmt: skip
    rise = pose(stand, hips=(0, -0.12, 0), hipr=(12, -8, 0), spine=(10, 4, 0), R=arm('R', 0, 16, 34), left=((0.42, 0.94, 0.16), (0.36, 0.30, 0.88)))
    return Clip(30, [(0, touch), (0.16, deep), (0.30, pose(deep, hips=(0, -0.44, -0.05))), (0.72, rise), (1.0, stand)], lag={'head': 0.03, 'R.at': 0.03}, low=True)


def hit():
    """Struck from in front: the chest is thrown back and round, the head follows."""
    a = pose(
        guard, hips=(-0.03, -0.13, -0.17), hipr=(-14, 2, -8), spine=(-24, 34, -16), head=(-26, 26, -14), FR=(-0.065, 0, -0.34, 0, -42), FL=(0.03, 0.03, 0.12, -16, 4),
        R=((-0.58, 1.26, 0.06), (-0.80, 0.45, 0.30), (0.1, -0.8, 0.5), (-0.5, -0.8, -0.2)), L=((0.50, 1.16, 0.30), (0.1, 0.6, 0.8), (0.8, -0.2, 0.5), (0.6, -0.7, -0.3), 0.7),
    )  # fmt: skip
    return Clip(11, [(0, guard), (0.085, a), (0.17, pose(a, hips=(-0.03, -0.13, -0.18))), (11 / 30, guard)], lag={'head': 0.02, 'R.at': 0.01, 'L.at': 0.015})


def lying(side, out, bend):
    """An arm flung out on the ground, what it held flat beside it."""
    a, k = np.radians(out + 4), -1 if side == 'R' else 1
    return {**arm(side, 2, out, bend), 'blade': (k * np.cos(a), np.sin(a), -0.04), 'edge': (k * np.sin(a), -np.cos(a), 0), 'open': 0.35}


def prone(side, out, bend):
    """The same for one who lies on his face."""
    return {**lying(side, out, bend), 'blade': lying(side, out, bend)['blade'][:2] + (0.04,)}


def shins(back, up):
    """Feet of one who kneels or lies on his face: soles up, toes on the ground."""
    at = lambda s, k: (k * 0.05, up, back, 82, k * 8)
    return dict(FR=at('R', -1), FL=at('L', 1), knees=(0.1, 0.1))


def death():
    """Struck in the chest he sways, his knees give, he sits down hard and falls on his back."""
    s = guard
    jerk = pose(s, hips=(0, -0.05, -0.08), hipr=(-6, -12, 0), spine=(-18, 14, 0), head=(-16, 8, 0), R=((-0.40, 1.20, 0.20), (-0.5, 0.6, 0.6), (0.1, -0.8, 0.5), (-0.9, -0.4, -0.2)), L=arm('L', 20, 46, 60, 0) | {'open': 0.7})
    sway = pose(jerk, hips=(0.02, -0.16, -0.05), hipr=(8, -8, 3), spine=(22, 6, 5), head=(30, 0, 6), R=arm('R', 6, 16, 22), L=arm('L', 26, 10, 66, 24))
    sink = pose(sway, hips=(0.02, -0.50, -0.24), hipr=(-12, -6, 0), spine=(18, 4, 4), head=(14, 0, 4), R=arm('R', -16, 30, 24), L=arm('L', -8, 32, 30), FR=(-0.05, 0, -0.12, 8, -26), FL=(0.05, 0, 0.14, 0, 12), knees=(0.25, 0.25))
    sit = pose(sink, hips=(0.02, -0.815, -0.42), hipr=(-34, -4, 0), spine=(10, 2, 3), head=(-2, 0, 4), R=arm('R', -34, 40, 16), L=arm('L', -30, 42, 18), FR=(-0.06, 0, -0.02, 0, -20), FL=(0.06, 0, 0.20, 0, 16))
    flat = pose(sit, hips=(0.02, -0.835, -0.46), hipr=(-88, -4, 0), spine=(-2, 0, 2), head=(-96, 6, 4), R=lying('R', 62, 10), L=lying('L', 66, 14), FR=(-0.10, 0.0, 0.20, -24, -26), FL=(0.07, 0, 0.24, -12, 18), knees=(0.4, 0.3))
    bump = pose(flat, hips=(0.02, -0.825, -0.46), hipr=(-83, -4, 0), head=(-74, 8, 4), R=lying('R', 60, 16), L=lying('L', 64, 20))
    rest = pose(flat, head=(-93, 22, 10), R=lying('R', 58, 14) | {'open': 0.6}, L=lying('L', 64, 18) | {'open': 0.6}, FR=(-0.16, 0.0, 0.31, -40, -40), FL=(0.08, 0, 0.26, -14, 24), knees=(0.3, 0.3))
    return Clip(72, [(0, s), (0.12, jerk), (0.42, sway), (0.78, sink), (1.02, sit), (1.26, flat), (1.38, bump), (1.52, flat), (2.0, rest), (2.4, rest)], lag={'head': 0.05, 'R.at': 0.03, 'L.at': 0.04}, low=True)


def death_face():
    """Struck in the chest he doubles up, falls on his knees and on his face: so what he carries on his back lies on top."""
    s = guard
    jerk = pose(s, hips=(0, -0.05, -0.08), hipr=(-6, -12, 0), spine=(-18, 14, 0), head=(-16, 8, 0), R=((-0.40, 1.20, 0.20), (-0.5, 0.6, 0.6), (0.1, -0.8, 0.5), (-0.9, -0.4, -0.2)), L=arm('L', 20, 46, 60, 0) | {'open': 0.7})
    double = pose(jerk, hips=(0.02, -0.20, -0.06), hipr=(18, -6, 3), spine=(34, 4, 4), head=(46, 0, 6), R=arm('R', 10, 14, 30), L=arm('L', 30, 8, 80, 24))
    kneel = pose(double, hips=(0.01, -0.46, 0.06), hipr=(6, 4, -2), spine=(26, 4, 4), head=(44, 4, 6), R=arm('R', 4, 20, 20), L=arm('L', 12, 18, 40), **shins(-0.34, 0.02))
    tip = pose(kneel, hips=(0.01, -0.62, 0.26), hipr=(46, 4, -2), spine=(12, 2, 2), head=(40, 10, 4), R=arm('R', 40, 50, 40), L=arm('L', 60, 40, 50), **shins(-0.42, 0.02))
    flat = pose(tip, hips=(0, -0.845, 0.34), hipr=(87, 0, 0), spine=(2, 0, 0), head=(76, 0, 0), R=prone('R', 104, 30), L=prone('L', 76, 40), **shins(-0.54, 0.0))
    bump = pose(flat, hips=(0, -0.825, 0.34), hipr=(84, 0, 0))
    rest = pose(flat, head=(80, 0, 30), R=prone('R', 100, 26) | {'open': 0.6}, L=prone('L', 70, 34) | {'open': 0.6})
    return Clip(72, [(0, s), (0.12, jerk), (0.42, double), (0.78, kneel), (1.04, tip), (1.28, flat), (1.38, bump), (1.5, flat), (2.0, rest), (2.4, rest)], lag={'head': 0.05, 'R.at': 0.03, 'L.at': 0.04}, low=True)


def swim():
    """Crawl; the water stands 1.3 m above his root."""

    def stroke(s, part):
        """One arm, a quarter of its way after the other: reach, pull, push past the hip, and over the water."""
        k = -1 if s == 'R' else 1
        at, fingers, faces, elbow = (
            ((0.20, 1.92, 0.14), (0, 1, 0.1), (0, 0, 1), (1, 0.2, -0.4)),
            ((0.14, 1.42, 0.44), (0, 0.1, 1), (0, -1, 0.1), (1, 0.1, 0.2)),
            ((0.27, 0.92, 0.12), (0, -1, 0.2), (-1, 0, 0), (0.6, 0.2, -1)),
            ((0.52, 1.44, -0.20), (0.3, 0.2, 0.9), (-0.3, -0.9, 0.2), (0.7, -0.1, -1)),
        )[part % 4]
        m = lambda v: (v[0] * k, v[1], v[2])
        return palm(s, m(at), m(fingers), m(faces), m(elbow), 0.9)

    def at(t, p):
        c = 2 * np.pi * t
        roll = 24 * np.sin(c + 0.8)
        p['hips'], p['hipr'] = np.array((0, 0.175 + 0.012 * np.sin(2 * c), -0.10)), np.array((80.0, 0, 0))
        p['spine'], p['head'] = np.array((-12, roll, 0)), np.array((34, 0, -0.35 * roll))
        for s, k, o in (('R', -1, 0), ('L', 1, np.pi)):
            kick = 0.10 * np.sin(3 * c + o)
            pitch = 92 - 72 * kick
            ankle = J['pelvis'] + p['hips'] + (k * 0.085, -0.06 + kick, -0.835 + 0.5 * abs(kick))
            p['F' + s] = ankle - rot(pitch) @ (J['foot_' + s] - J['toe_' + s]) - J['toe_' + s]
            p['F' + s + 'r'] = np.array((pitch, 0.0, 0.0))
        return p

    times = (0, 0.40, 0.66, 1.0)  # slow to reach, quick to pull
    return Clip(40, [(t, pose(R=stroke('R', i), L=stroke('L', i + 2))) for i, t in enumerate(times)], loop=True, also=at, lag={})


def swim_idle():
    """Upright in the water, treading: the hands scull on its face, the legs turn like a frog's."""

    def at(t, p):
        c = 2 * np.pi * t
        p['hips'] = np.array((0.0, 0.02 + 0.018 * np.sin(2 * c), 0.0))
        p['hipr'] = np.array((14.0, 3 * np.sin(c), 0))
        p['spine'] = np.array((-6, -3 * np.sin(c), 0))
        p['head'] = np.array((-4.0, 0, 0))
        for s, k, o in (('R', -1, 0), ('L', 1, np.pi)):
            a = c + o
            sweep = np.sin(2 * c + 0.3 * k)
            h = palm(s, (k * (0.42 + 0.12 * sweep), 1.30 + 0.02 * np.cos(2 * c), 0.34 - 0.05 * sweep), (k * 0.5, -0.1, 0.8), (k * 0.6 * np.cos(2 * c), -1, 0.1), (k * 0.8, -0.5, -0.5))
            for n, v in h.items():
                p[f'{s}.{n}'] = np.array(v, float) * np.ones(1 if n == 'open' else 3)
            p['F' + s] = np.array((k * (0.10 + 0.09 * np.sin(a)), 0.24 + 0.10 * np.cos(a), -0.12 - 0.12 * np.sin(a)))
            p['F' + s + 'r'] = np.array((38 + 16 * np.sin(a), k * 20, 0.0))
        p['knees'] = np.array((0.4, 0.4))
        return p

    return Clip(60, [(0, pose())], loop=True, also=at)


def shout():
    """He gathers himself, then roars at the sky with arms and chest flung open."""
    low = pose(
        guard, hips=(0, -0.16, -0.02), hipr=(18, -10, 0), spine=(26, 4, 0), head=(34, 0, 0), FR=(-0.09, 0, -0.14, 0, -34), FL=(0.09, 0, 0.12, 0, 24),
        R=((-0.12, 1.10, 0.26), (0.5, 0.5, 0.7)), L=((0.12, 1.08, 0.25), (-0.5, 0.6, 0.6)),
    )  # fmt: skip
    roar = pose(
        low, hips=(0, -0.10, 0.08), hipr=(-10, 0, 0), spine=(-22, 0, 0), head=(-36, 0, 0),
        R=((-0.72, 1.52, 0.02), (-0.35, 0.92, 0.0), (-0.9, -0.3, 0.2), (-0.2, -0.9, -0.5)), L=((0.72, 1.50, 0.02), (0.3, 0.9, 0.2), (0.9, -0.3, 0.2), (0.2, -0.9, -0.5)),
    )  # fmt: skip
    shake = pose(roar, hips=(0, -0.10, 0.05), spine=(-15, 0, 0), head=(-26, 0, 0))
    return Clip(36, [(0, guard), (0.20, low), (0.35, roar), (0.47, shake), (0.57, roar), (0.69, shake), (0.80, roar), (1.14, guard), (1.2, guard)], lag=HIPS_LEAD)


def throw():
    """From the hip, side on, like a discus: the arm comes round flat and lets go in front."""
    wind = pose(
        stand, hips=(-0.05, -0.13, -0.07), hipr=(4, -52, -4), spine=(12, -34, 0), head=(2, -6, 0), FR=(-0.10, 0, -0.24, 0, -70), FL=(0.05, 0, 0.16, 16, 8),
        right=((-0.42, 1.02, -0.46), (-0.6, 0.1, -0.75)), left=palm('L', (0.10, 1.32, 0.52), (0, 0.1, 1), (0, -1, 0)),
    )  # fmt: skip
    go = pose(
        wind, hips=(0.01, -0.14, 0.10), hipr=(8, 0, 2), spine=(12, 16, 4), FL=(0.06, 0, 0.36, 0, 4), FR=(-0.10, 0, -0.24, 34, -50),
        right=palm('R', (-0.16, 1.22, 0.74), (0.15, 0, 1), (0.7, -0.7, 0), open=0.9), L=arm('L', -10, 30, 50),
    )  # fmt: skip
    thru = pose(go, hips=(0.03, -0.15, 0.13), hipr=(10, 22, 3), spine=(14, 40, 5), right=palm('R', (0.34, 1.14, 0.60), (0.8, 0, 0.6), (0.3, -0.9, 0), open=0.7), L=arm('L', -34, 30, 46))
    return Clip(41, [(0, stand), (0.34, wind), (0.40, pose(wind, hips=(-0.03, -0.14, -0.04))), (0.56, go), (0.70, thru), (0.86, pose(thru, spine=(12, 34, 4))), (1.28, stand), (41 / 30, stand)], lag=HIPS_LEAD)


def sit():
    """On a bench at a board, the sword's point on the ground beside him: he leans in, ponders, looks across."""
    a = pose(
        hips=(0, -0.455, -0.16), hipr=(4, 0, 0), spine=(14, 0, 0), head=(16, 0, 0), FR=(-0.06, 0, 0.20, 0, -14), FL=(0.06, 0, 0.26, 0, 12), knees=(0.12, 0.12),
        right=((-0.34, 0.72, 0.20), (-0.62, -0.70, 0.30), (-0.3, 0.2, 0.9), (-0.9, -0.3, -0.5)),
        left=palm('L', (0.15, 0.66, 0.30), (-0.3, -0.2, 0.9), (0, -1, -0.1), (0.9, -0.2, -0.3), open=0.7),
    )  # fmt: skip
    breathe = pose(a, spine=(11, 0, 0), head=(14, 6, 0))
    ponder = pose(a, spine=(23, -4, 0), head=(20, -4, 3), left=((0.06, 1.10, 0.34), (-0.3, 0.9, 0.1), (-0.3, 0.5, -0.8), (0.5, -0.9, 0.4)))
    look = pose(ponder, spine=(20, -3, 0), head=(2, 5, 0))
    return Clip(150, [(0, a), (0.9, breathe), (1.8, ponder), (2.6, look), (3.4, ponder), (4.3, a)], loop=True, lag={'head': 0.06}, low=True)


def dance():
    """A feast's ring dance: arms on the neighbours' shoulders, three steps to the side and a kick, and back."""
    beat = 0.4
    arms = dict(R=((-0.68, 1.44, 0.04), (-0.2, 0.95, 0.2), (-0.9, -0.2, 0.3), (-0.2, -0.9, -0.5)), L=((0.68, 1.44, 0.04), (0.2, 0.95, 0.2), (0.9, -0.2, 0.3), (0.2, -0.9, -0.5)))
    keys = []
    for k, s in ((0, -1), (1, 1)):  # to his right, then to his left
        lead, other = ('FR', 'FL') if s < 0 else ('FL', 'FR')
        foot = lambda x, z=0.0, y=0.0, pitch=0: (x, y, z, pitch, 0)
        lean = lambda x, y, roll: dict(hips=(x, y, 0), hipr=(4, 0, roll * s), spine=(-2, 0, -roll * s), head=(0, 8 * s, 0))
        at = k * 4 * beat
        x0 = -s * 0.20
        keys += [
            (at, pose(**arms, **lean(x0, -0.05, 0), FR=foot(x0), FL=foot(x0))),
            (at + 0.5 * beat, pose(**arms, **lean(x0 + s * 0.10, -0.01, 4), **{lead: foot(x0 + s * 0.26), other: foot(x0)})),
            (at + 1.0 * beat, pose(**arms, **lean(x0 + s * 0.22, -0.09, 3), **{lead: foot(x0 + s * 0.26), other: foot(x0)})),
            (at + 2.0 * beat, pose(**arms, **lean(s * 0.10, -0.06, -2), **{lead: foot(x0 + s * 0.26), other: foot(x0 + s * 0.30, -0.16)})),
            (at + 2.9 * beat, pose(**arms, **lean(s * 0.20, -0.08, 2), **{lead: foot(s * 0.20), other: foot(x0 + s * 0.30, -0.16)})),
            (at + 3.4 * beat, pose(**arms, hips=(s * 0.20, 0.0, -0.02), hipr=(-8, 0, 4 * s), spine=(-4, 0, -3 * s), head=(-4, 0, 0), **{lead: (s * 0.20, 0, 0, 14, 0), other: (s * 0.02, 0.34, 0.42, 10, 0)})),
        ]
    return Clip(96, keys, loop=True, lag={'head': 0.04})


def dance_bear():
    """The bear of the winter feast: heavy, rocking from foot to foot, then up on his hind legs with his paws high."""
    low = dict(hips=(0, -0.20, -0.05), hipr=(22, 0, 0), spine=(24, 0, 0), head=(10, 0, 0), knees=(0.3, 0.3))
    paws = lambda r, l: dict(R=((-0.40, 1.06 + r, 0.42), (0.2, 0.5, 0.85), (0.0, -0.8, 0.6), (-0.9, -0.3, -0.2)), L=((0.40, 1.06 + l, 0.42), (-0.3, 0.6, 0.75), (0.0, -0.8, 0.6), (0.9, -0.3, -0.2), 0.35))
    apart = dict(FR=(-0.12, 0, 0, 0, -26), FL=(0.12, 0, 0, 0, 26))
    right = pose(**low | dict(hips=(-0.16, -0.20, -0.05), hipr=(20, -10, -12)), **paws(0.0, 0.14), **apart | dict(FL=(0.16, 0.20, 0.02, 10, 26)))
    left = pose(**low | dict(hips=(0.16, -0.20, -0.05), hipr=(20, 10, 12)), **paws(0.14, 0.0), **apart | dict(FR=(-0.16, 0.20, 0.02, 10, -26)))
    mid = pose(**low, **paws(0.07, 0.07), **apart)
    up = pose(
        hips=(0, -0.05, 0.02), hipr=(-6, 0, 0), spine=(-12, 0, 0), head=(-26, 0, 0), **apart,
        R=((-0.50, 1.74, 0.16), (0.2, 0.9, 0.3), (-0.1, 0.4, 0.9), (-0.9, -0.2, -0.2)), L=((0.50, 1.74, 0.16), (-0.2, 0.9, 0.3), (0.1, 0.4, 0.9), (0.9, -0.2, -0.2), 0.35),
    )  # fmt: skip
    sway = [pose(up, hipr=(-6, 0, r), spine=(-12, 12 * (r > 0) - 6, -r), hips=(r * 0.008, -0.06, 0.02)) for r in (-9, 9)]
    keys = [(0, mid), (0.35, right), (0.62, mid), (0.97, left), (1.24, mid), (1.59, right), (1.86, mid), (2.21, left), (2.5, mid), (2.9, up), (3.25, sway[0]), (3.65, sway[1]), (4.0, up)]
    return Clip(132, keys, loop=True, lag={'head': 0.06, 'R.at': 0.05, 'L.at': 0.07})


def dance_goat():
    """The goat of the winter feast: bent low over its pole he hops and butts, then leaps round in a circle."""
    pole = dict(both=(1, -0.20))
    bent = lambda y, dip, z=0.0: dict(hips=(0, y, -0.10 + z), hipr=(28, 0, 0), spine=(26 + dip, 0, 0), head=(6 + dip * 0.6, 0, 0), right=((-0.03, 0.98 - dip * 0.006, 0.50 + z), (0, 0.86, 0.5), (0.3, -0.5, 0.8), (-0.9, -0.3, 0)), **pole)
    down = pose(**bent(-0.16, 10), FR=(0, 0, 0, 8, -6), FL=(0, 0, 0, 8, 6))
    hop = {s: pose(**bent(0.0, -8), **{'F' + s: (0, 0.03, 0, 40, 0), 'F' + o: (0, 0.34, -0.30, 78, 0)}) for s, o in ('RL', 'LR')}
    butt = pose(**bent(-0.20, 22, 0.06), FR=(0, 0, -0.10, 20, -6), FL=(0, 0, 0.16, 0, 6))
    leap = lambda turn: pose(hips=(0, 0.10, 0), hipr=(4, 0, 0), spine=(2, 0, 0), head=(-8, 0, 0), lift=(0, 0.24, 0), whole=(0, turn, 0), right=((-0.03, 1.55, 0.40), (0, 0.96, 0.2), (0.3, -0.2, 0.9), (-0.9, -0.3, 0)), **pole, FR=(-0.02, 0.26, -0.16, 66, 0), FL=(0.02, 0.30, 0.10, 40, 0))
    keys = [(0, down), (0.2, hop['R']), (0.4, down), (0.6, hop['L']), (0.8, down), (1.0, hop['R']), (1.2, down), (1.45, butt), (1.62, pose(butt, spine=(26, 0, 0))), (1.8, butt), (2.05, pose(down, hips=(0, -0.24, -0.1)))]
    keys += [(2.3, leap(180)), (2.55, pose(down, whole=(0, 360, 0), hips=(0, -0.22, -0.1))), (2.8, pose(down, whole=(0, 360, 0)))]
    return Clip(84, keys, loop=True, lag={'head': 0.03})


def clips():
    return {f.__name__: f() for f in (idle, walk, run, ride, jump, fall, land, hit, death, death_face, swim, swim_idle, shout, throw, sit, dance, dance_bear, dance_goat)}

"""The assassin: one short blade, low and close; the left hand feints, grips and throws. Taser gloves box with the same moves."""
import numpy as np
from lib.people.clip import HIPS_LEAD, Clip, blow
from lib.people.gait import feet
from lib.people.move import arm, between, palm, pose
from ._poses import guard
from .mage import lands

HELD = {'': [('w_dagger', 'right')]}

# small behind the hands, the blade by the hip, on the balls of the feet
ready = pose(
    guard, hips=(0, -0.13, 0.02), hipr=(12, -30, 0), spine=(14, 6, 0), head=(4, 0, 0), FR=(-0.07, 0, -0.24, 26, -40), FL=(0.03, 0, 0.18, 0, 4),
    right=((-0.28, 1.08, 0.28), (0.05, 0.15, 1.0)), left=palm('L', (0.12, 1.30, 0.46), (-0.2, 0.8, 0.5), (-0.4, -0.2, 0.9), open=0.6),
)  # fmt: skip


def a_jab():
    """Straight out and back, like a snake."""
    wind = pose(ready, hips=(-0.01, -0.14, -0.02), hipr=(10, -38, 0), right=((-0.32, 1.16, 0.10), (0.04, 0.12, 1.0)))
    stab = pose(ready, hips=(0.01, -0.18, 0.17), hipr=(16, 14, 0), spine=(8, 22, 0), head=(2, 0, 0), FL=(0.04, 0, 0.38, 0, 4), right=((-0.04, 1.34, 0.96), (0.0, 0.02, 1.0)), left=palm('L', (0.26, 1.22, 0.06), (-0.2, 0.8, 0.4), (-0.5, 0, 0.8), open=0.3))
    return Clip(16, [(0, between(guard, ready, 0.7)), (0.09, wind), (0.22, stab), (0.28, pose(stab, hips=(0.01, -0.18, 0.19))), (0.50, ready), (16 / 30, ready)], lag={'hipr': -0.02, 'hips': -0.02})


def a_hook():
    """From outside round the guard: the blade lies across and the whole back turns after it."""
    out = pose(ready, hips=(-0.05, -0.18, 0.02), hipr=(8, -44, -6), spine=(4, -34, -6), head=(2, 0, 0), right=((-0.66, 1.34, 0.08), (-0.50, 0.15, 0.85)), left=palm('L', (0.12, 1.30, 0.42), (-0.2, 0.8, 0.5), (-0.4, -0.2, 0.9), open=0.5))
    cut = pose(ready, hips=(0.03, -0.20, 0.12), hipr=(12, 20, 4), spine=(10, 28, 4), head=(2, 0, 0), FL=(0.05, 0, 0.30, 0, 10), FR=(-0.07, 0, -0.18, 44, -20), right=((-0.02, 1.36, 0.66), (0.85, 0.05, 0.50)), left=palm('L', (0.34, 1.16, -0.10), (0, 0.5, 0.6), (-0.5, 0, 0.8), open=0.3))
    thru = pose(cut, hipr=(12, 40, 6), spine=(12, 44, 6), right=((0.40, 1.28, 0.40), (0.95, 0.0, -0.30)))
    return blow(20, 0.27, ready, out, cut, thru, wound=0.14, back=0.62)


def a_cross():
    """Left hand thrust forward as a screen, and behind it the long lunge with everything he has; a turn of the wrist, and out."""
    screen = pose(ready, hips=(-0.03, -0.16, -0.06), hipr=(6, -60, 0), spine=(4, -26, 0), head=(2, 0, 0), right=((-0.42, 1.46, -0.30), (0.10, 0.05, 1.0)), left=palm('L', (0.10, 1.46, 0.66), (0, 1, 0.1), (0, 0, 1)))
    drive = pose(ready, hips=(0.04, -0.36, 0.34), hipr=(30, 30, 0), spine=(8, 34, 0), head=(4, 0, 0), FL=(0.07, 0, 0.66, 0, 2), FR=(-0.08, 0, -0.22, 50, -30), right=((0.0, 1.20, 1.22), (0.0, 0.0, 1.0)), left=palm('L', (0.58, 1.30, -0.16), (0.6, 0.3, -0.7), (0, -1, 0)))
    wring = pose(drive, hips=(0.04, -0.37, 0.35), right=((0.04, 1.24, 1.18), (0.10, 0.18, 1.0)), spine=(8, 40, 0))
    return Clip(31, [(0, ready), (0.22, screen), (0.42, drive), (0.52, wring), (0.66, drive), (0.98, ready), (31 / 30, ready)], lag={'hipr': -0.03, 'FL': -0.03})


def a_slide():
    """He drops on one hip, slides under the blow and opens the leg that he passes."""
    drop = pose(guard, hips=(0, -0.40, 0.0), hipr=(-10, -30, 0), spine=(22, 0, 0), right=((-0.50, 0.98, -0.10), (-0.60, 0.05, 0.80)), FL=(0.04, 0, 0.40, -10, 4), FR=(-0.04, 0, -0.10, 50, -20), L=arm('L', -30, 40, 30))
    low = pose(guard, hips=(0.06, -0.70, -0.10), hipr=(-38, -20, -14), spine=(26, 10, 6), head=(0, 0, 0), FL=(0.04, 0.03, 0.62, -34, 10), FR=(0.10, 0.02, 0.05, 30, 40), knees=(0.6, 0), right=((-0.74, 0.58, 0.30), (-0.92, 0.0, 0.40)), left=palm('L', (0.44, 0.20, -0.42), (0.5, -0.6, -0.5), (0, -1, 0)))
    cut = pose(low, hipr=(-34, 14, -10), spine=(28, 30, 8), right=((0.20, 0.56, 0.72), (0.60, 0.0, 0.80)))
    up = pose(ready, hips=(0, -0.26, 0.06), hipr=(20, 20, 0), right=((0.34, 0.98, 0.42), (0.9, 0.2, 0.2)))
    return Clip(32, [(0, guard), (0.12, drop), (0.24, low), (0.38, cut), (0.50, pose(cut, right=((0.40, 0.60, 0.46), (0.9, 0.1, 0.2)))), (0.76, up), (1.02, ready), (32 / 30, ready)], lag={}, keen=True)


def a_leap():
    """A cat's leap: knees to the breast, arms up, and down on the prey point first."""
    crouch = pose(ready, hips=(0, -0.40, -0.06), hipr=(34, -20, 0), spine=(20, 0, 0), head=(-4, 0, 0), right=((-0.34, 0.80, -0.10), (-0.1, -0.4, -0.9)), L=arm('L', -50, 20, 20))
    fly = pose(guard, lift=(0, 0.52, 0), hips=(0, 0.0, 0.06), hipr=(4, 0, 0), spine=(-4, 0, 0), head=(20, 0, 0), FL=(0.10, 0.42, 0.10, 40, 10), FR=(-0.10, 0.46, -0.06, 56, -10), knees=(0.5, 0.5), right=((-0.20, 1.98, 0.10), (0.1, -0.35, 0.93)), left=palm('L', (0.34, 1.84, 0.36), (0.2, 0.7, 0.6), (0, -0.6, 0.8), open=0.8))
    land = pose(guard, hips=(0, -0.52, 0.08), hipr=(38, 8, 0), spine=(24, 10, 0), head=(10, 0, 0), FL=(0.16, 0, 0.20, 20, 20), FR=(-0.16, 0, -0.12, 40, -24), knees=(0.4, 0.4), right=((-0.04, 0.62, 0.74), (0.05, -0.85, 0.50)), left=palm('L', (0.40, 0.42, 0.40), (0.3, -0.7, 0.6), (0, -0.8, -0.5), open=0.8))
    return Clip(36, [(0, guard), (0.18, crouch), (0.42, fly), (0.60, land), (0.68, pose(land, hips=(0, -0.56, 0.08))), (0.84, land), (1.16, ready), (1.2, ready)], lag=HIPS_LEAD)


# folded small, the blade hidden along the forearm
hidden = pose(
    guard, hips=(0, -0.43, -0.02), hipr=(34, -14, 0), spine=(26, 8, 0), head=(6, 0, 0), FR=(-0.07, 0, -0.20, 44, -26), FL=(0.07, 0, 0.16, 0, 10), knees=(0.15, 0.1),
    right=((-0.30, 0.58, 0.34), (-0.25, 0.25, -0.93)), left=palm('L', (0.14, 0.46, 0.60), (-0.2, -0.5, 0.85), (0, -0.9, -0.4), open=0.8),
)  # fmt: skip


def a_crouch():
    """In the shadow: he breathes, and only his head moves."""
    left, right = pose(hidden, head=(4, 34, 4), hips=(0.015, -0.42, -0.02)), pose(hidden, head=(6, -30, -3), hips=(-0.012, -0.45, -0.01), spine=(28, 4, 0))
    return Clip(90, [(0, hidden), (0.7, left), (1.2, left), (1.8, right), (2.4, right)], loop=True, lag={})


def a_sneak(speed=6.6, frames=18):
    """As fast as he runs, but bent to the ground and without a sound: long flat strides, the arms trailing."""

    def at(t, p):
        feet(p, t, frames / 30, speed, duty=0.26, fore=0.50, lift=0.20, heel=-6, push=50, out=(-0.02, -0.02), turn=(4, 4))
        c = 2 * np.pi * t
        front = np.cos(c - np.pi * 0.26)
        p['hips'] = np.array((0.012 * np.sin(c), -0.27 - 0.018 * np.cos(2 * c - 2.2), 0.0))
        p['hipr'] = np.array((40.0, 8 * front, -2 * np.sin(c)))
        p['spine'] = np.array((18.0, -12 * front, 2 * np.sin(c)))
        p['head'] = np.array((2.0, 0, 0))
        q = pose(p, R=arm('R', -16 - 10 * front, 20, 16), L=arm('L', -14 + 10 * front, 22, 18))
        for k in q:
            if k[0] in 'RL' and k[1] == '.':
                p[k] = q[k]
        return p

    return Clip(frames, [(0, pose())], loop=True, also=at, speed=speed)


def a_step():
    """He goes as a shadow goes, flat and arms behind him, and what arrives is the point of the blade."""
    sink = pose(guard, hips=(0, -0.36, 0.10), hipr=(50, -20, 0), spine=(16, 0, 0), head=(0, 0, 0), FL=(0.04, 0, 0.42, 0, 4), FR=(-0.06, 0.10, -0.44, 76, -16), right=((-0.36, 0.90, -0.52), (-0.2, 0.0, -0.95)), L=arm('L', -24, 22, 12))
    pierce = pose(guard, hips=(0.02, -0.30, 0.30), hipr=(24, 24, 0), spine=(2, 26, 0), head=(0, 0, 0), FL=(0.06, 0, 0.60, 0, 2), FR=(-0.08, 0, -0.22, 48, -30), right=((-0.02, 1.44, 1.10), (0.0, 0.25, 0.97)), left=palm('L', (0.04, 1.30, 0.86), (-0.1, 0.4, 0.9), (-0.6, -0.6, 0.3), open=0.4))
    return Clip(21, [(0, between(guard, sink, 0.4)), (0.08, sink), (0.20, pose(sink, hips=(0, -0.38, 0.14))), (0.30, pierce), (0.38, pose(pierce, hips=(0.02, -0.28, 0.33), right=((-0.02, 1.50, 1.10), (0.0, 0.35, 0.94)))), (0.48, pierce), (0.68, ready), (0.7, ready)], lag={})


def a_whirl():
    """A top with a blade: three turns, arms out, bent low and rising."""

    def spin(a, up, tip):
        return pose(
            guard, whole=(0, a, 0), hips=(0, -0.30 + up, 0), hipr=(16, 0, 0), spine=(8, -14, 0), head=(0, 0, 0), FL=(-0.06, 0, 0.04, 30, 6), FR=(-0.10, 0.10 * (up > 0), -0.16, 50, -20),
            right=((-0.78, 1.02 + up, 0.10), (-0.97, tip, 0.22)), left=palm('L', (0.74, 1.06 + up, -0.04), (0.98, 0.0, -0.1), (0, -1, 0)),
        )  # fmt: skip

    wound = pose(guard, hips=(0, -0.28, 0), hipr=(14, 40, 0), spine=(12, 40, 0), right=((0.34, 1.10, 0.30), (0.85, 0, -0.5)), L=arm('L', -30, 40, 40))
    turns = [(0.08 + 0.70 * k / 9, spin(-40 - 1040 * k / 9, 0.14 * k / 9, -0.1 + 0.15 * k / 9)) for k in range(10)]
    end = pose(ready, whole=(0, -1080, 0))
    return Clip(29, [(0, between(guard, wound, 0.7)), *turns, (0.86, pose(end, hips=(0, -0.20, 0.02))), (29 / 30, end)], lag={})


def a_coat():
    """The blade lies before his face; two fingers draw the poison along it, slowly, and flick off what is left."""
    show = dict(hips=(0, -0.10, -0.02), hipr=(2, -10, 0), spine=(4, 4, 0), head=(16, 8, 0))
    lies = lambda x: pose(guard, **show, right=((-0.16, 1.36, 0.40), (0.94, 0.20, 0.26)), left=palm('L', (x, 1.42 + 0.21 * (x + 0.16), 0.46 + 0.1 * x), (-0.7, 0.5, 0.2), (0, -0.5, -0.8), open=0.5))
    flick = pose(guard, hips=(0.02, -0.10, 0.03), hipr=(4, -30, 0), spine=(2, -10, 0), head=(2, 0, 0), right=((-0.44, 1.22, 0.44), (-0.35, 0.55, 0.76)), left=palm('L', (0.62, 1.16, 0.36), (0.8, -0.2, 0.5), (0, -1, 0)))
    return lands(28, 0.30, (0.15, lies(-0.06)), (None, lies(0.10)), (0.44, lies(0.24)), (0.56, flick), (0.72, flick), end=ready)


def a_behind():
    """He is already behind him: one arm round the neck, pulling back, the blade from below between the ribs."""
    grab = pose(guard, hips=(0, -0.12, 0.04), hipr=(10, -20, 0), spine=(8, -14, 0), head=(6, 0, 0), right=((-0.34, 0.92, -0.14), (0.05, 0.15, 1.0)), left=palm('L', (-0.02, 1.62, 0.52), (-0.9, 0.1, 0.2), (0, 0, -1), (0.9, 0.2, 0.3), 0.3))
    stab = pose(guard, hips=(0.02, -0.08, 0.16), hipr=(4, 22, 0), spine=(-8, 18, 0), head=(8, 0, 0), FL=(0.05, 0, 0.30, 0, 4), FR=(-0.07, 0, -0.14, 46, -26), right=((-0.06, 1.24, 0.62), (0.05, 0.55, 0.83)), left=palm('L', (-0.08, 1.62, 0.36), (-0.9, 0.1, 0.0), (0, 0, -1), (0.9, 0.3, 0.2), 0.1))
    lift = pose(stab, hips=(0.02, -0.04, 0.15), spine=(-12, 20, 0), right=((-0.06, 1.34, 0.60), (0.05, 0.65, 0.75)))
    return Clip(23, [(0, between(guard, grab, 0.6)), (0.08, grab), (0.22, stab), (0.30, lift), (0.44, lift), (0.72, ready), (23 / 30, ready)], lag={'hipr': -0.02})


def a_clones():
    """Wrists crossed on the breast, head bowed; then he breaks the cross, and they step out of him to both sides."""
    seal = pose(guard, hips=(0, -0.24, 0), hipr=(14, 0, 0), spine=(22, 0, 0), head=(34, 0, 0), FL=(0.02, 0, 0.06, 0, 8), FR=(-0.04, 0, 0.0, 0, -10), right=((0.12, 1.28, 0.26), (0.55, 0.80, 0.1)), left=palm('L', (-0.12, 1.22, 0.32), (-0.7, 0.7, 0.1), (0, 0.2, -1), open=0.8))
    burst = pose(guard, hips=(0, -0.30, 0.02), hipr=(14, 0, 0), spine=(-4, 0, 0), head=(0, 0, 0), FL=(0.22, 0, 0.10, 0, 34), FR=(-0.26, 0, 0.04, 0, -38), knees=(0.3, 0.3), right=((-0.74, 1.22, 0.16), (-0.95, -0.05, 0.2)), left=palm('L', (0.74, 1.22, 0.16), (0.95, -0.1, 0.2), (0, -1, 0)))
    return lands(29, 0.25, (0.14, seal), (None, burst), (0.36, pose(burst, hips=(0, -0.33, 0.02))), (0.62, burst), end=ready, lag={})


def a_vial():
    """Out of the pouch at his back, and in a high easy arc on their heads."""
    pouch = pose(guard, hips=(0.02, -0.14, -0.06), hipr=(4, 14, 0), spine=(6, 22, 0), head=(2, -6, 0), right=((-0.30, 1.10, 0.30), (0.0, 0.3, 0.95)), left=palm('L', (0.20, 1.00, -0.26), (-0.7, -0.4, -0.4), (0, 0, 1), open=0.2))
    low = pose(guard, hips=(0.04, -0.26, -0.10), hipr=(10, 50, 4), spine=(4, 24, 4), head=(-6, 0, 0), FL=(0.10, 0, -0.10, 0, 50), FR=(-0.03, 0, 0.20, 0, -8), right=((-0.16, 1.16, 0.46), (0.0, 0.4, 0.9)), left=palm('L', (0.46, 0.84, -0.50), (0.3, -0.6, -0.7), (0, 0.6, -0.7), open=0.2))
    toss = pose(guard, hips=(-0.02, -0.08, 0.14), hipr=(4, -14, 0), spine=(-8, -14, 0), head=(-20, 0, 0), FL=(0.05, 0, 0.32, 0, 6), FR=(-0.05, 0, 0.02, 44, -14), right=((-0.50, 1.06, -0.08), (-0.4, 0.1, 0.9)), left=palm('L', (0.12, 1.84, 0.56), (0, 0.8, 0.6), (0, 0.6, -0.8)))
    return lands(29, 0.45, (0.16, pouch), (0.31, low), (None, toss), (0.53, pose(toss, left=palm('L', (0.08, 1.96, 0.36), (0, 0.95, 0.2), (0, 0.2, -1)))), (0.66, toss), end=ready)


def a_burst():
    """He turns his back on them, looks over the shoulder and snaps his fingers."""
    turned = dict(whole=(0, 128, 0), hips=(0, -0.05, 0), hipr=(0, 8, 0), spine=(-2, 4, 0), FL=(0.02, 0, 0.02, 0, 10), FR=(-0.02, 0, -0.04, 0, -12))
    reach = pose(guard, **{**turned, 'whole': (0, 96, 0)}, head=(0, -46, 0), right=((-0.26, 1.02, 0.18), (0.1, -0.2, 0.95)), left=palm('L', (0.46, 1.66, 0.10), (0.2, 0.95, 0.1), (-0.9, 0, 0.2), open=0.45))
    snap = pose(guard, **turned, head=(4, -62, 0), right=((-0.26, 1.00, 0.16), (0.1, -0.3, 0.95)), left=palm('L', (0.50, 1.72, 0.02), (0.5, 0.85, 0.0), (-0.7, 0.3, 0.4), open=0.95))
    away = pose(snap, head=(8, 0, 0), spine=(2, 4, 0), left=palm('L', (0.50, 1.62, 0.04), (0.5, 0.85, 0.0), (-0.7, 0.3, 0.4), open=0.6))
    return Clip(33, [(0, guard), (0.22, reach), (0.30, snap), (0.44, snap), (0.64, away), (1.02, ready), (1.1, ready)], lag={'L.at': 0, 'head': 0.02})


def clips():
    return {f.__name__: f() for f in (a_jab, a_hook, a_cross, a_slide, a_leap, a_crouch, a_sneak, a_step, a_whirl, a_coat, a_behind, a_clones, a_vial, a_burst)}

"""The mage: the staff in his right hand leads, the left one holds the fire or the frost."""
import numpy as np
from lib.people.clip import Clip, HIPS_LEAD
from lib.people.move import arm, between, palm, pose
from ._poses import sage as guard

HELD = {'': [('w_staff', 'right')]}
UPRIGHT = (-0.05, 0.99, 0.10)


def lands(frames, at, *keys, end=guard, **how):
    """A spell: what leads to it, the pose at its moment (None stands for that time), what follows; and back."""
    return Clip(frames, [(0, guard), *[(at if t is None else t, p) for t, p in keys], (frames / 30 * 0.96, end), (frames / 30, end)], **{'lag': HIPS_LEAD, **how})


def home(frm, part=0.5):
    """On the way back to his guard, the staff's foot clear of his own."""
    return pose(between(frm, guard, part), right=((-0.44, 1.16, 0.40), (0.05, 0.80, 0.60)))


def m_cast():
    """The staff whips over from behind like a fishing rod; the bolt leaves its tip."""
    back = pose(guard, hips=(-0.02, -0.07, -0.10), hipr=(-4, -44, 0), spine=(-8, -20, 0), right=((-0.38, 1.52, -0.16), (-0.15, 0.62, -0.77)), left=palm('L', (0.12, 1.34, 0.46), (0, 0.5, 0.8), (0, -0.5, 0.8)))
    whip = pose(guard, hips=(0.01, -0.15, 0.15), hipr=(14, 4, 0), spine=(12, 18, 0), FL=(0.05, 0, 0.34, 0, 4), right=((-0.30, 1.25, 0.60), (0.14, 0.12, 0.98)), left=palm('L', (0.50, 1.10, -0.10), (0.7, 0, -0.6), (0, -1, 0)))
    return lands(27, 0.405, (0.23, back), (None, whip), (0.49, pose(whip, right=((-0.28, 1.19, 0.62), (0.15, -0.06, 0.98)), spine=(14, 22, 0))), (0.60, whip))


def m_fire():
    """The staff stands planted; the left hand gathers fire behind the hip and bowls it overarm."""
    gather = pose(guard, hips=(0.05, -0.20, -0.10), hipr=(6, 40, 0), spine=(8, 30, 0), head=(2, 0, 0), FL=(0.08, 0, -0.16, 0, 50), FR=(-0.04, 0, 0.14, 0, -6), right=((-0.36, 1.08, 0.36), UPRIGHT), left=palm('L', (0.52, 1.02, -0.42), (0.5, 0.1, -0.8), (0, 1, 0), open=0.7))
    over = pose(gather, hips=(0.02, -0.14, 0.0), hipr=(2, 10, 0), spine=(-2, 6, 0), left=palm('L', (0.40, 1.88, -0.06), (0.2, 0.9, -0.2), (0, 0.3, 1), open=0.7))
    hurl = pose(gather, hips=(-0.02, -0.22, 0.20), hipr=(18, -20, 0), spine=(18, -20, 0), FL=(0.06, 0, 0.34, 0, 4), FR=(-0.05, 0, -0.10, 30, -24), left=palm('L', (0.02, 1.24, 0.88), (0, 0.1, 1), (0, -1, 0)))
    return lands(27, 0.35, (0.15, gather), (0.27, over), (None, hurl), (0.44, pose(hurl, left=palm('L', (-0.10, 1.02, 0.80), (-0.3, -0.4, 0.9), (0, -1, 0)), spine=(22, -26, 0))), (0.58, hurl))


def m_nova():
    """He draws everything in, both hands on the staff, and rams it into the ground: the ring leaves from under him."""
    lift = pose(guard, hips=(0, -0.02, 0), hipr=(-4, 0, 0), spine=(-8, 0, 0), head=(-14, 0, 0), FL=(0.05, 0, 0.05, 30, 10), FR=(-0.05, 0, 0.0, 30, -10), right=((-0.04, 1.66, 0.30), (0, 1, 0.04)), both=(1, -0.22))
    slam = pose(guard, hips=(0, -0.34, -0.02), hipr=(22, 0, 0), spine=(18, 0, 0), head=(10, 0, 0), FL=(0.16, 0, 0.05, 0, 28), FR=(-0.16, 0, 0.0, 0, -28), knees=(0.3, 0.3), right=((-0.03, 0.86, 0.42), (0, 1, 0.06)), both=(1, -0.22))
    out = pose(slam, hips=(0, -0.30, -0.02), both=(0, -0.22), right=((-0.20, 0.90, 0.40), (-0.2, 0.97, 0.06)), left=palm('L', (0.68, 1.02, 0.12), (1, 0, 0.1), (0, -1, 0)))
    return lands(29, 0.40, (0.24, lift), (None, slam), (0.50, out), (0.68, out))


lifted = pose(
    guard, hips=(0, -0.03, 0), hipr=(-6, 0, 0), spine=(-14, 0, 0), head=(-44, 0, 0), FL=(0.06, 0, 0.08, 0, 14), FR=(-0.07, 0, -0.06, 0, -20),
    right=((-0.36, 1.94, 0.06), (-0.12, 0.98, 0.14)), left=palm('L', (0.36, 1.92, 0.08), (0.1, 0.9, 0.1), (0, 0.2, 1)),
)  # fmt: skip


def m_enter():
    """Both arms climb to the sky and seize what is up there."""
    low = pose(guard, hips=(0, -0.26, -0.04), hipr=(24, 0, 0), spine=(22, 0, 0), head=(16, 0, 0), right=((-0.36, 0.88, 0.38), (0.06, 0.86, 0.5)), left=palm('L', (0.26, 0.74, 0.40), (0.1, -0.6, 0.7), (0, 0.7, 0.6)))
    return Clip(40, [(0, guard), (0.20, low), (0.48, lifted), (0.58, pose(lifted, hips=(0, 0.0, 0))), (0.80, lifted), (4 / 3, lifted)], lag=HIPS_LEAD)


def m_hold():
    """He bears it overhead, and it pulls at him."""

    def at(t, p):
        c = 2 * np.pi * t
        p['hips'] = lifted['hips'] + (0.016 * np.sin(c), 0.010 * np.sin(2 * c), 0.008 * np.cos(c))
        p['hipr'] = lifted['hipr'] + (0, 0, 2.5 * np.sin(c))
        p['spine'] = lifted['spine'] + (1.5 * np.cos(2 * c), 3 * np.cos(c), -3 * np.sin(c))
        for s, k in (('R', 1), ('L', -1)):
            p[s + '.at'] = lifted[s + '.at'] + (0.03 * np.cos(c), 0.025 * np.sin(2 * c + k), 0.03 * np.sin(c))
        return p

    return Clip(48, [(0, lifted)], loop=True, also=at, lag={})


def m_exit():
    """He tears it down in front of him and lets go."""
    down = pose(guard, hips=(0, -0.28, 0.08), hipr=(30, 0, 0), spine=(22, 0, 0), head=(6, 0, 0), FL=(0.06, 0, 0.28, 0, 10), right=((-0.24, 0.92, 0.66), (-0.1, 0.3, 0.95)), left=palm('L', (0.22, 0.86, 0.64), (0.1, -0.5, 0.8), (0, -0.9, -0.3)))
    return Clip(24, [(0, lifted), (0.10, pose(lifted, spine=(-18, 0, 0), hips=(0, 0, -0.02))), (0.26, down), (0.36, pose(down, hips=(0, -0.31, 0.08))), (0.58, home(down)), (0.76, guard), (0.8, guard)], lag=HIPS_LEAD)


def m_blink():
    """He wraps himself into his own turning cloak and is gone; he unfolds where he arrives."""
    fold = pose(guard, hips=(0, -0.40, 0), hipr=(24, 0, 0), spine=(32, 30, 0), head=(30, 0, 0), whole=(0, 90, 0), FL=(0.0, 0, 0.08, 20, 0), FR=(0.0, 0, -0.04, 30, 0), right=((0.10, 1.00, 0.30), (0.6, 0.7, -0.3)), L=((-0.10, 1.20, 0.24), (-0.5, 0.8, 0.1)))
    wide = pose(guard, hips=(0, -0.05, 0), whole=(0, 360, 0), hipr=(0, 0, 0), spine=(-6, 0, 0), FL=(0.05, 0, 0.10, 0, 8), FR=(-0.07, 0, -0.14, 0, -24), right=((-0.64, 1.30, 0.24), (-0.5, 0.85, 0.1)), left=palm('L', (0.64, 1.28, 0.22), (0.9, 0.2, 0.2), (0, -1, 0.2)))
    return Clip(16, [(0, between(guard, fold, 0.35)), (0.10, fold), (0.17, pose(fold, whole=(0, 230, 0), hips=(0, -0.42, 0))), (0.30, wide), (0.36, wide), (16 / 30, pose(guard, whole=(0, 360, 0)))], lag={}, low=True)


def m_freeze():
    """An open hand toward the foe; it closes, and so does the ice."""
    draw = pose(guard, hips=(0, -0.08, -0.06), hipr=(0, -8, 0), spine=(-4, 20, 0), right=((-0.42, 1.10, 0.20), UPRIGHT), left=palm('L', (0.22, 1.30, 0.16), (0, 0.9, 0.1), (0, 0, 1), open=0.5))
    push = pose(guard, hips=(0, -0.14, 0.14), hipr=(10, -34, 0), spine=(6, -18, 0), head=(2, 0, 0), FL=(0.04, 0, 0.32, 0, 4), right=((-0.52, 1.14, 0.02), UPRIGHT), left=palm('L', (0.04, 1.44, 0.78), (0, 1, 0.1), (0, 0, 1)))
    fist = pose(push, hips=(0, -0.17, 0.12), left={'at': (0.05, 1.36, 0.72), 'blade': (-0.9, 0.1, 0.2), 'edge': (0, 0.9, 0.2), 'open': 0})
    return lands(25, 0.30, (0.14, draw), (0.24, push), (None, push), (0.40, fist), (0.60, fist))


def m_storm():
    """The staff stirs the sky, two slow circles growing fast, and then points: there."""
    keys = []
    for i in range(7):
        a = np.radians(i * 90 - 90)
        keys.append((0.10 + 0.055 * i + 0.02 * (i < 2), pose(guard, hips=(0.05 * np.cos(a), -0.08, 0.04 * np.sin(a)), hipr=(-2, 0, 0), spine=(-8, 0, 0), head=(-16, 0, 0), right=((-0.14 + 0.14 * np.cos(a), 1.94, 0.10 + 0.12 * np.sin(a)), (0.80 * np.cos(a), 0.62, 0.80 * np.sin(a))), left=palm('L', (0.52, 1.08, 0.26), (0.7, 0, 0.6), (0, 1, 0)))))
    there = pose(guard, hips=(0, -0.20, 0.18), hipr=(16, 0, 0), spine=(10, 14, 0), FL=(0.06, 0, 0.42, 0, 4), FR=(-0.08, 0, -0.22, 34, -34), right=((-0.30, 1.34, 0.72), (0.16, 0.10, 0.98)), L=arm('L', -36, 34, 24))
    return lands(40, 0.55, *keys, (None, there), (0.66, pose(there, hips=(0, -0.22, 0.21))), (0.94, there), lag={})


def m_wall():
    """The staff's foot draws a line from one side to the other; the left hand pulls the fire up out of it."""
    start = pose(guard, hips=(0.06, -0.30, 0.02), hipr=(24, 36, 0), spine=(18, 28, 0), head=(8, 0, 0), FL=(0.12, 0, 0.12, 0, 24), right=((0.26, 0.90, 0.62), (0.62, -0.74, 0.10)), left=palm('L', (0.44, 0.80, -0.14), (0.5, -0.6, -0.3), (0, -1, 0)))
    drawn = pose(guard, hips=(-0.08, -0.30, 0.04), hipr=(22, -30, 0), spine=(16, -30, 0), head=(4, 0, 0), FL=(0.12, 0, 0.12, 0, 24), FR=(-0.18, 0, -0.10, 0, -50), right=((-0.64, 0.80, 0.40), (-0.66, -0.60, 0.44)), left=palm('L', (0.20, 0.74, 0.54), (0, -0.2, 0.9), (0, 1, 0)))
    rise = pose(drawn, hips=(-0.04, -0.08, 0.0), hipr=(0, -20, 0), spine=(-8, -14, 0), head=(-10, 0, 0), left=palm('L', (0.24, 1.82, 0.42), (0, 0.9, 0.3), (0, 0.4, -0.9)))
    return lands(29, 0.40, (0.16, start), (0.33, drawn), (0.46, rise), (0.68, rise), lag={'hipr': -0.02})


def m_phoenix():
    """His arms are wings: up on his toes, one great beat, and the bird is thrown forward."""
    wing = lambda y, z, tip: dict(right=((-0.74, y, z), (-0.55, 0.70 + tip * 0.3, 0.1)), left=palm('L', (0.74, y, z), (0.9, tip, -0.1), (0, -1, 0.2)))
    down = pose(guard, hips=(0, -0.30, -0.04), hipr=(26, 0, 0), spine=(20, 0, 0), head=(10, 0, 0), FL=(0.06, 0, 0.05, 0, 10), FR=(-0.06, 0, 0, 0, -10), right=((-0.54, 0.92, -0.14), (-0.6, 0.3, -0.7)), left=palm('L', (0.54, 0.90, -0.16), (0.6, -0.4, -0.6), (0, -0.9, -0.3)))
    up = pose(guard, lift=(0, 0.10, 0), hips=(0, 0.02, 0), hipr=(-8, 0, 0), spine=(-16, 0, 0), head=(-20, 0, 0), FL=(0.03, 0, 0.06, 46, 6), FR=(-0.03, 0, -0.04, 46, -6), **wing(1.78, -0.06, 0.5))
    beat = pose(guard, hips=(0, -0.18, 0.14), hipr=(20, 0, 0), spine=(10, 0, 0), FL=(0.06, 0, 0.30, 0, 6), FR=(-0.07, 0, -0.18, 30, -20), right=((-0.20, 1.28, 0.76), (0.0, 0.25, 0.97)), left=palm('L', (0.18, 1.28, 0.76), (0, 0.5, 0.9), (0, -0.5, 0.8)))
    return lands(35, 0.60, (0.20, down), (0.42, up), (0.50, up), (None, beat), (0.70, pose(beat, hips=(0, -0.20, 0.17))), (0.84, beat), (0.94, pose(beat, right=((-0.46, 1.26, 0.60), (0.0, 0.45, 0.9)))), (1.03, home(beat)))


def clips():
    return {f.__name__: f() for f in (m_cast, m_enter, m_hold, m_exit, m_nova, m_storm, m_phoenix, m_fire, m_blink, m_freeze, m_wall)}

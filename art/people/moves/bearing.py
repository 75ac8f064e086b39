"""How other builds stand, stroll and run: giants, imps, apes. The game takes these for `idle`, `walk` and `run`. And how villagers wait."""
import numpy as np
from lib.people.clip import Clip
from lib.people.gait import feet
from lib.people.move import arm, palm, pose
from ._poses import stand
from .body import swing_arms
from .monster import claw

HELD = {'': []}


def going(frames, speed, body, step, hands, base=pose()):
    """A gait. step: what feet() takes; body: called with (t, how far the right foot is in front) for hips, hipr, spine and head; hands: with (pose, front)."""

    def at(t, p):
        feet(p, t, frames / 30, speed, **step)
        c = 2 * np.pi * t
        front = np.cos(c - np.pi * (step['duty'] - 0.5))
        for channel, v in body(c, front).items():
            p[channel] = np.array(v, float)
        return hands(p, front) or p

    return Clip(frames, [(0, base)], loop=True, also=at, speed=speed)


# ---------------------------------------------------------------- giants: wide, heavy, slow

broad = pose(
    hips=(0, -0.08, 0), hipr=(5, 0, 0), spine=(9, 0, 0), head=(3, 0, 0), FR=(-0.19, 0, 0.02, 0, -26), FL=(0.19, 0, -0.04, 0, 24), knees=(0.3, 0.3),
    R=arm('R', 16, 26, 44, 26), L=arm('L', 12, 26, 44, 26),
)  # fmt: skip


def idle_brute():
    """He stands like a gate and breathes like a bellows."""
    full = pose(broad, hips=(0.012, -0.062, -0.01), spine=(1, 2, 0), head=(-2, 3, 0), R=arm('R', 6, 33, 40, 24), L=arm('L', 4, 33, 40, 24), **{'R.shrug': (0, 0, -7), 'L.shrug': (0, 0, 7)})
    out = pose(broad, hips=(0.03, -0.095, 0.01), spine=(12, -2, 0), head=(5, -4, 0))
    return Clip(96, [(0, broad), (1.15, full), (1.5, full), (2.5, out)], loop=True, lag={'head': 0.10, 'R.at': 0.10, 'L.at': 0.12})


def heavy_arms(reach):
    return lambda p, front: swing_arms(p, R=arm('R', 14 - reach * front, 24, 44 - 8 * front, 24), L=arm('L', 14 + reach * front, 24, 44 + 8 * front, 24))


def walk_brute():
    """From one leg onto the other, like a wardrobe that is carried over its corners."""
    body = lambda c, front: dict(hips=(-0.055 * np.sin(c), -0.085 - 0.028 * np.cos(2 * c - 0.4), 0), hipr=(6, 10 * front, -6 * np.sin(c)), spine=(10, -17 * front, 8 * np.sin(c)), head=(5, 0, -2 * np.sin(c)))
    return going(48, 0.95, body, dict(duty=0.64, fore=0.48, lift=0.07, heel=12, push=30, out=(0.10, 0.10), turn=(22, 22)), heavy_arms(20))


def run_brute():
    """Each step falls on the ground; the shoulders plough ahead."""
    body = lambda c, front: dict(hips=(-0.060 * np.sin(c + 0.3), -0.13 - 0.050 * np.cos(2 * c - 1.5), 0.02), hipr=(14, 13 * front, -7 * np.sin(c + 0.3)), spine=(16, -26 * front, 9 * np.sin(c + 0.3)), head=(4, 0, -2 * np.sin(c)))
    return going(27, 3.3, body, dict(duty=0.40, fore=0.46, lift=0.20, heel=10, push=40, out=(0.07, 0.07), turn=(18, 18)), heavy_arms(40))


# ---------------------------------------------------------------- imps: on their toes, never still


def paws(y=0.0, z=0.0, k=0.0):
    """Both hands before the chest: the right one may hold a dagger, the fingers of the left one hang."""
    return dict(R=((-0.12 - 0.02 * k, 1.22 + y, 0.25 + z), (0.22, 0.62, 0.75), None, (-0.8, -0.6, -0.2)), L=claw('L', (0.10 + 0.02 * k, 1.27 - y, 0.27 - z), (-0.25, -0.65, 0.7), (-0.1, -0.7, -0.7)))


crouched = pose(hips=(0, -0.17, -0.05), hipr=(20, 0, 0), spine=(14, 0, 0), head=(2, 0, 0), FR=(-0.05, 0, -0.08, 20, -28), FL=(0.05, 0, 0.06, 16, 24), knees=(0.35, 0.35), **paws())


def idle_imp():
    """Knees bent, fingers at work, ears everywhere: two quick breaths, and at the second one he starts."""
    up = lambda yaw, roll: pose(crouched, hips=(0, -0.145, -0.045), spine=(10, yaw / 4, 0), head=(-2, yaw, roll), **paws(0.015, 0.01, 1))
    down = pose(crouched, hips=(0.01, -0.185, -0.05), head=(4, 26, 10), **paws(-0.015, -0.01))
    return Clip(66, [(0, crouched), (0.30, up(8, 3)), (0.85, down), (1.10, pose(crouched, head=(0, 26, 12))), (1.22, up(-34, -10)), (1.80, pose(down, head=(2, -34, -12))), (2.05, pose(crouched, head=(2, -8, 0)))], loop=True, lag={'L.at': 0.05})


def on_toes(y, wave):
    return lambda p, front: pose(p, **paws(y * front, wave * front, 1))


def walk_imp():
    """He sneaks, lifting his knees as if the floor were hot."""
    body = lambda c, front: dict(hips=(-0.02 * np.sin(c), -0.17 - 0.030 * np.cos(2 * c), -0.03), hipr=(22, 10 * front, -3 * np.sin(c)), spine=(14, -12 * front, 3 * np.sin(c)), head=(-2 + 7 * np.cos(2 * c), 0, 0))
    return going(27, 1.15, body, dict(duty=0.54, fore=0.50, lift=0.20, heel=-14, push=36, out=(0.02, 0.02), turn=(16, 16)), on_toes(0.03, 0.05), crouched)


def run_imp():
    """Short quick steps, the elbows out like a hen's wings."""
    body = lambda c, front: dict(hips=(-0.02 * np.sin(c), -0.16 - 0.045 * np.cos(2 * c - 1.2), 0.0), hipr=(24, 14 * front, -5 * np.sin(c)), spine=(12, -20 * front, 6 * np.sin(c)), head=(-4, 0, 8 * np.sin(c)))
    hands = lambda p, front: swing_arms(p, R=arm('R', -30 - 26 * front, 46, 100, 20), L=arm('L', -30 + 26 * front, 46, 100, 20))
    return going(18, 4.9, body, dict(duty=0.27, fore=0.50, lift=0.30, heel=-10, push=46, out=(0.03, 0.03), turn=(16, 16)), hands, crouched)


# ---------------------------------------------------------------- apes: the arms lead, the legs follow


def hanging(r=0.0, l=0.0, out=16):
    return dict(R={**arm('R', 42 + r, out, 26, 34), 'open': 0.25}, L={**arm('L', 42 + l, out, 26, 34), 'open': 0.25})


bowed = pose(hips=(0, -0.20, -0.13), hipr=(32, 0, 0), spine=(16, 0, 0), head=(-4, 0, 0), FR=(-0.11, 0, -0.05, 0, -30), FL=(0.11, 0, 0.07, 0, 28), knees=(0.55, 0.55), **hanging())


def idle_ape():
    """Bowed over his long arms he rocks from foot to foot, looks about, and his back heaves."""
    right = pose(bowed, hips=(-0.045, -0.185, -0.13), hipr=(30, 4, -5), spine=(20, 4, -3), head=(-6, -22, -4), **hanging(-4, 5, 19))
    left = pose(bowed, hips=(0.045, -0.215, -0.12), hipr=(33, -4, 5), spine=(15, -4, 3), head=(-2, 20, 6), **hanging(6, -3))
    return Clip(78, [(0, bowed), (0.55, right), (1.0, pose(right, spine=(14, 4, -3))), (1.75, left), (2.15, pose(left, head=(-8, 26, 8)))], loop=True, lag={'head': 0.04, 'R.at': 0.08, 'L.at': 0.10})


def ape_arms(reach, fore=40):
    return lambda p, front: swing_arms(p, R=arm('R', fore - reach * front, 16, 24 + 8 * front, 26), L=arm('L', fore + reach * front, 16, 24 - 8 * front, 26))


def walk_ape():
    """Bow-legged, his knuckles keep time just over the ground."""
    body = lambda c, front: dict(hips=(-0.045 * np.sin(c), -0.20 - 0.024 * np.cos(2 * c), -0.10), hipr=(32, 9 * front, -8 * np.sin(c)), spine=(16, -16 * front, 8 * np.sin(c)), head=(-4, 0, 3 * np.sin(c)))
    return going(36, 1.1, body, dict(duty=0.60, fore=0.52, lift=0.08, heel=4, push=28, out=(0.08, 0.08), turn=(26, 26)), ape_arms(22), bowed)


def run_ape():
    """Bent low he throws himself from foot to foot, the arms reaching for the ground before him."""
    body = lambda c, front: dict(hips=(-0.035 * np.sin(c + 0.3), -0.22 - 0.055 * np.cos(2 * c - 1.3), -0.08), hipr=(35, 14 * front, -6 * np.sin(c)), spine=(20 + 5 * np.cos(2 * c), -24 * front, 7 * np.sin(c)), head=(-2, 0, 3 * np.sin(c)))
    return going(21, 4.9, body, dict(duty=0.27, fore=0.52, lift=0.24, heel=2, push=44, out=(0.05, 0.05), turn=(18, 18)), ape_arms(50, 46), bowed)


# ---------------------------------------------------------------- villagers who wait


def waits(frames, a, b, c=None, **looks):
    """One who stands with his hands at rest: he shifts his weight from a to b, and looks about."""
    a, b = pose(stand, **a), pose(stand, **b)
    s = frames / 30
    return Clip(frames, [(0, a), (0.22 * s, pose(a, head=(1, 8, 0), spine=a['spine'] - (1.5, 0, 0))), (0.48 * s, b), (0.80 * s, pose(b, head=(2, -9, 0), spine=b['spine'] - (1.5, 0, 0)))], loop=True, lag={'head': 0.06})


def idle_folded():
    """Arms crossed."""
    hands = dict(
        right=palm('R', (0.150, 1.265, 0.190), (0.86, 0.42, -0.30), (0.2, -0.1, -1), (-0.75, -0.55, 0.30), 0.75), left=palm('L', (-0.165, 1.205, 0.165), (-0.90, 0.05, -0.42), (-0.2, 0.1, -1), (0.75, -0.60, 0.30), 0.6),
    )  # fmt: skip
    return waits(108, dict(hips=(-0.022, -0.014, 0), hipr=(0, 4, -2), spine=(-1, 0, 2), FR=(-0.04, 0, -0.01, 0, -20), FL=(0.05, 0, 0.06, 0, 22), **hands), dict(hips=(0.026, -0.016, 0), hipr=(0, -4, 2), spine=(0, 0, -2), FR=(-0.04, 0, -0.01, 0, -20), FL=(0.05, 0, 0.06, 0, 22), **hands))


def idle_belt():
    """One hand in the belt, the other hanging."""
    hands = lambda a: dict(L=arm('L', a, 6, 24, 12), right={**palm('R', (-0.165, 1.015, 0.135), (0.62, -0.72, 0.15), (0.15, 0.1, -1), (-0.95, -0.15, -0.25)), 'open': 0.5})
    return waits(96, dict(hips=(0.030, -0.016, 0), hipr=(0, -8, 3), spine=(0, 4, -4), **hands(6)), dict(hips=(0.012, -0.012, 0.01), hipr=(0, -4, 1), spine=(1, 2, -1), **hands(9)))


def idle_stick():
    """Both hands on a stick before him, as the old stand."""
    hands = lambda y: dict(right=((-0.055, 1.085 + y, 0.330), (0, 1, -0.04), (0.35, 0, 0.94), (-0.75, -0.6, -0.2)), both=(1, 0.085))
    return waits(114, dict(hips=(-0.012, -0.030, -0.02), hipr=(8, 0, -1), spine=(12, 0, 1), **hands(0)), dict(hips=(0.014, -0.034, -0.015), hipr=(9, 0, 1), spine=(13, 0, -1), **hands(-0.004)))


def idle_behind():
    """Hands behind the back, up and down on his heels."""
    hands = dict(right=palm('R', (0.030, 1.000, -0.215), (0.80, -0.45, -0.05), (0, 0.1, -1), (-0.80, -0.10, -0.60), 0.3), left=palm('L', (-0.020, 0.965, -0.225), (-0.80, -0.50, 0.0), (0, 0.1, -1), (0.80, -0.10, -0.60), 0.3))
    return waits(102, dict(hips=(0, -0.010, 0.012), hipr=(-2, 0, 0), spine=(-3, 0, 0), FR=(-0.02, 0, 0, 0, -16), FL=(0.02, 0, 0, 0, 16), **hands), dict(hips=(0, -0.006, 0.022), hipr=(-1, 2, 0), spine=(-5, 2, 0), FR=(-0.02, 0, 0, 0, -16), FL=(0.02, 0, 0, 0, 16), **hands))


def idle_basket():
    """A basket over the left arm, the right hand on its wrist."""
    hands = lambda y: dict(left=((0.175, 1.095 + y, 0.285), (-0.75, 0.15, 0.6), (-0.6, -0.2, -0.75), (0.9, -0.45, -0.3)), right=palm('R', (0.110, 1.105 + y, 0.300), (0.80, 0.10, 0.10), (0.1, -0.95, -0.2), (-0.8, -0.6, -0.1), 0.4))
    return waits(90, dict(hips=(-0.020, -0.012, 0), hipr=(0, 3, -3), spine=(1, 0, 4), **hands(0)), dict(hips=(-0.008, -0.016, 0), hipr=(0, 5, -1), spine=(2, 2, 2), **hands(-0.006)))


def clips():
    return {f.__name__: f() for f in (idle_brute, walk_brute, run_brute, idle_imp, walk_imp, run_imp, idle_ape, walk_ape, run_ape, idle_folded, idle_belt, idle_stick, idle_behind, idle_basket)}

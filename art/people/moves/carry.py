"""How he stands, waits and runs with a bow, a staff or free hands: the game takes `run_bow` for `run` while he holds a bow."""
import numpy as np
from lib.people.clip import Clip
from lib.people.move import arm, pose
from ._poses import archer, fists, sage, stand
from .body import sprint, swing_arms

BOW, STAFF = [('w_bow', 'bow')], [('w_staff', 'right')]
HELD = {'': BOW, 'idle_blade': [('w_iron', 'right')], 'guard_free': [], 'run_free': [], 'guard_staff': STAFF, 'run_staff': STAFF}


def idle_bow():
    """At ease, the bow upright at his left side; he shifts his weight and looks about."""
    held = lambda y=0.0: dict(left=((0.38, 0.99 + y, 0.17), (0.10, 0.97, 0.20), (0.35, -0.2, 0.9), (0.8, -0.4, -0.6)))
    a = pose(stand, **held())
    up = pose(a, hips=(0.004, -0.008, 0), spine=(0, 3, 0), head=(1, 2, 0), R=arm('R', 5, 6, 28), **held(0.006))
    left = pose(a, hips=(0.022, -0.017, 0.003), hipr=(0, -5, 2), spine=(2, 4, -2.5), head=(2, 10, 0), **held())
    left2 = pose(left, spine=(0, 3, -2), head=(1, 11, 0), R=arm('R', 5, 6, 28), **held(0.006))
    return Clip(76, [(0, a), (0.62, up), (1.25, left), (1.9, left2)], loop=True)


def idle_blade():
    """At ease, the blade lowered beside him, its flat to whoever stands behind."""
    held = lambda y=0.0: dict(right=((-0.42, 0.93 + y, 0.05), (-0.60, -0.68, 0.42), (0.70, -0.70, -0.15), (-0.3, -0.1, -1.0)))
    a = pose(stand, **held())
    up = pose(a, hips=(0.004, -0.008, 0), spine=(0, 3, 0), head=(1, 2, 0), L=arm('L', 9, 6, 32, 10), **held(0.006))
    left = pose(a, hips=(0.022, -0.017, 0.003), hipr=(0, -5, 2), spine=(2, 4, -2.5), head=(2, 10, 0), **held())
    left2 = pose(left, spine=(0, 3, -2), head=(1, 11, 0), L=arm('L', 9, 6, 32, 10), **held(0.006))
    return Clip(76, [(0, a), (0.62, up), (1.25, left), (1.9, left2)], loop=True)


def wait(a):
    """Ready with a bow or a staff: he breathes and shifts his weight."""
    low = pose(a, hips=(0.012, -0.095, 0.015), spine=(7, 9, 0))
    return Clip(51, [(0, a), (0.5, low), (1.15, pose(a, hips=(-0.012, -0.07, -0.02), spine=(4, 7, 0)))], loop=True, lag={'R.at': 0.04, 'L.at': 0.04, 'head': 0.05})


def guard_bow():
    return wait(archer)


def guard_staff():
    return wait(sage)


def guard_free():
    return wait(fists)


def run_free():
    """Nothing in his hands: both arms work."""

    def carry(p, front):
        swing_arms(p, R=arm('R', 8 - 46 * front, 16 + 3 * front, 88 - 16 * front, 16 - 10 * front, 6), L=arm('L', 8 + 46 * front, 16 - 3 * front, 88 + 16 * front, 16 + 10 * front, 6))
        return p

    return sprint(carry)


def run_bow():
    """The bow level at his side, the string above it; the right arm works for both."""

    def carry(p, front):
        p['spine'][1] *= 0.75
        swing_arms(p, R=arm('R', 8 - 46 * front, 11 + 3 * front, 88 - 16 * front, 16 - 10 * front, 6))
        y = 0.98 + 0.8 * p['hips'][1]
        return pose(p, left=((0.50, y - 0.01 * front, 0.04 + 0.05 * front), (0.10, 0.80, 0.55 + 0.03 * front), (0.85, -0.2, 0.5), (0.3, -0.4, -0.9)))

    return sprint(carry)


def run_staff():
    """The staff level in his hand like a spear, its head in front."""

    def carry(p, front):
        p['spine'][1] *= 0.75
        swing_arms(p, L=arm('L', 8 + 46 * front, 11 - 3 * front, 88 + 16 * front, 16 + 10 * front, 6))
        y = 1.00 + 0.8 * p['hips'][1]
        return pose(p, right=((-0.50, y + 0.01 * front, 0.05 - 0.05 * front), (-0.22, 0.78, 0.58 + 0.03 * front), (-0.8, -0.3, 0.5), (-0.3, -0.4, -0.9)))

    return sprint(carry)


def clips():
    return {f.__name__: f() for f in (idle_bow, idle_blade, guard_bow, guard_staff, guard_free, run_bow, run_staff, run_free)}

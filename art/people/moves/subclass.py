"""The four callings beside a class: the reaper's scythe of light, the totems, the spirits. Any weapon may be in the right hand."""
import numpy as np
from lib.people.clip import HIPS_LEAD, Clip
from lib.people.move import arm, between, palm, pose
from ._poses import guard
from .mage import lands

HELD = {'': [('w_iron', 'right')]}
wide = dict(FL=(0.12, 0, 0.10, 0, 22), FR=(-0.14, 0, -0.08, 0, -30))


def ev_guard():
    """Hand on the heart, then the whole arm opens to the right: there he stands."""
    heart = pose(guard, hips=(0.03, -0.12, -0.02), hipr=(8, 10, 0), spine=(16, 16, 0), head=(24, 0, 0), right=((0.10, 1.20, 0.34), (0.80, 0.50, 0.2)), left=palm('L', (-0.04, 1.34, 0.22), (-0.8, 0.4, 0), (0, 0, -1), open=0.9))
    there = pose(guard, hips=(-0.05, -0.06, 0.0), hipr=(-2, -34, -4), spine=(-6, -20, -4), head=(-4, -46, 0), right=((-0.78, 1.40, 0.12), (-0.92, 0.34, 0.1)), left=palm('L', (-0.02, 1.32, 0.24), (-0.8, 0.4, 0), (0, 0, -1), open=0.9))
    return lands(33, 0.33, (0.18, heart), (None, there), (0.44, pose(there, right=((-0.78, 1.50, 0.08), (-0.88, 0.45, 0.05)))), (0.70, there))


def ev_rift():
    """He drives his hands into the air ahead, gets hold of its edges, and tears it open."""
    reach = pose(guard, hips=(0, -0.16, 0.16), hipr=(18, 0, 0), spine=(14, 0, 0), head=(0, 0, 0), FL=(0.08, 0, 0.34, 0, 8), right=((-0.06, 1.36, 0.82), (0.05, 0.95, 0.3)), left=palm('L', (0.06, 1.36, 0.82), (0, 0.5, 0.9), (-0.9, 0, 0.2), open=0.5))
    grip = pose(reach, hips=(0, -0.20, 0.08), left=((0.07, 1.36, 0.78), (-0.1, 0.95, 0.2)))
    tear = pose(guard, **wide, hips=(0, -0.24, -0.14), hipr=(-10, 0, 0), spine=(-16, 0, 0), head=(-4, 0, 0), right=((-0.70, 1.44, 0.28), (-0.45, 0.88, 0.1)), left=((0.70, 1.44, 0.28), (0.45, 0.88, 0.1)))
    strain = [pose(tear, hips=(0.006 * k, -0.25, -0.14), spine=(-15, 0, 1.5 * k)) for k in (1, -1, 1, -1)]
    return lands(38, 0.55, (0.24, reach), (0.36, grip), (None, tear), *[(0.62 + 0.07 * i, s) for i, s in enumerate(strain)], lag={})


def ev_wheel():
    """His arms are the spokes: they turn once round before him and throw the wheel into the air."""
    def spoke(a, **k):
        x, y = np.cos(np.radians(a)), np.sin(np.radians(a))
        return pose(
            guard, **{**wide, **k}, hips=(-0.05 * x, -0.12, 0), hipr=(0, 0, -5 * x), spine=(0, 0, -7 * x), head=(-4, 0, 0),
            right=((-0.18 - 0.52 * x, 1.44 + 0.52 * y, 0.24), (-0.9 * x, 0.9 * y, 0.3)), left=palm('L', (0.18 + 0.52 * x, 1.44 - 0.52 * y, 0.24), (x, -y, 0.2), (0, 0, 1)),
        )  # fmt: skip

    up = pose(guard, hips=(0, -0.03, 0), hipr=(-4, 0, 0), spine=(-12, 0, 0), head=(-26, 0, 0), FL=(0.05, 0, 0.05, 24, 10), FR=(-0.05, 0, -0.03, 24, -12), right=((-0.30, 1.94, 0.12), (-0.30, 0.94, 0.0)), left=palm('L', (0.30, 1.92, 0.12), (0.3, 0.9, 0), (0, 0.2, 1)))
    return lands(39, 0.50, *[(0.12 + 0.033 * k, spoke(-50 + 42 * k)) for k in range(9)], (None, up), (0.62, pose(up, hips=(0, 0, 0))), (0.86, up), lag={})


def se_scythe():
    """A mower's swing with a giant's reach: wound up over the right shoulder, all the way round, and onto the left one."""
    two = dict(both=(1, -0.11))
    wind = pose(guard, **wide, hips=(-0.06, -0.16, -0.04), hipr=(2, -44, -4), spine=(-2, -40, -6), head=(2, 10, 0), right=((-0.50, 1.40, -0.16), (-0.60, 0.25, -0.75)), **two)
    mow = lambda a, **k: pose(guard, whole=(0, a, 0), hips=(0, -0.20, -0.06), hipr=(-8, 0, 0), spine=(6, 0, 0), head=(4, 0, 0), FL=(0.02, 0, 0.06, 20, 8), FR=(-0.06, 0.03, 0.02, 34, -10), right=((-0.05, 1.12, 0.62), (0.0, 0.02, 1.0)), **{**two, **k})
    end = pose(guard, whole=(0, 360, 0), hips=(0.06, -0.12, 0.02), hipr=(2, 40, 4), spine=(0, 36, 4), head=(2, -10, 0), right=((0.36, 1.42, 0.20), (0.70, 0.45, -0.55)), **two)
    over = pose(guard, whole=(0, 360, 0))
    keys = [(0, guard), (0.22, wind), (0.30, mow(10)), (0.40, mow(130)), (0.50, mow(270)), (0.58, end), (0.70, end), (0.86, pose(end, hipr=(2, 34, 4))), (1.22, over), (38 / 30, over)]
    return Clip(38, keys, lag={'hipr': -0.02}, keen=True)


def se_harvest():
    """A long arm goes out over the field, the fingers close, and he hauls the sheaf in, leaning back."""
    out = pose(guard, hips=(0, -0.22, 0.24), hipr=(34, -34, 0), spine=(16, -20, 0), head=(0, 0, 0), FL=(0.06, 0, 0.46, 0, 4), FR=(-0.08, 0, -0.20, 34, -36), right=((-0.46, 1.10, -0.18), (-0.4, 0.4, -0.8)), left=palm('L', (0.08, 1.20, 1.06), (0, 0, 1), (0, -1, 0), open=0.7))
    close = pose(out, hips=(0, -0.24, 0.20), left=((0.08, 1.18, 1.0), (-0.95, 0.1, 0.1)))
    haul = pose(guard, hips=(0.02, -0.26, -0.24), hipr=(-16, 34, 0), spine=(-8, 30, 0), head=(0, 0, 0), FL=(0.06, 0, 0.40, -12, 4), FR=(-0.10, 0, -0.30, 0, -50), right=((-0.20, 1.26, 0.46), (-0.1, 0.8, 0.6)), left=((0.34, 1.28, -0.16), (-0.6, 0.6, 0.3)))
    return lands(38, 0.44, (0.20, out), (0.30, close), (None, haul), (0.54, pose(haul, hips=(0.02, -0.28, -0.27))), (0.84, haul))


def se_pact():
    """The blade through the closed left hand; the fist goes up, and he stands under what runs from it."""
    low = dict(hips=(0, -0.10, -0.02), hipr=(4, 0, 0), spine=(12, 0, 0), head=(28, 0, 0), FL=(0.06, 0, 0.06, 0, 14), FR=(-0.07, 0, -0.05, 0, -20))
    hold = pose(guard, **low, right=((-0.22, 1.16, 0.36), (0.92, 0.30, 0.20)), left=((0.10, 1.26, 0.42), (0.90, 0.3, 0.2), (0, 0.2, 0.9)))
    drawn = pose(guard, **low, right=((-0.56, 1.10, 0.30), (0.86, 0.28, 0.30)), left=((0.08, 1.24, 0.42), (0.90, 0.3, 0.2), (0, 0.2, 0.9)))
    oath = pose(guard, **{**wide, 'FL': (0.08, 0, 0.10, 0, 18)}, hips=(0, -0.04, 0), hipr=(-6, 0, 0), spine=(-14, 0, 0), head=(-40, 6, 0), right=((-0.62, 1.00, 0.02), (-0.6, -0.55, 0.5)), left=((0.16, 2.00, 0.20), (-0.95, 0.05, 0.1), (0, 1, 0)))
    return lands(36, 0.40, (0.16, hold), (0.26, drawn), (None, oath), (0.52, pose(oath, hips=(0, -0.01, 0))), (0.82, oath))


def to_war():
    """Both fists over the head; he comes down with all his weight, as one rams a post, and roars."""
    high = pose(guard, lift=(0, 0.16, 0), hips=(0, 0.02, 0), hipr=(-12, 0, 0), spine=(-20, 0, 0), head=(-14, 0, 0), FL=(0.10, 0.16, -0.10, 60, 14), FR=(-0.10, 0.18, -0.16, 66, -14), right=((-0.09, 1.98, -0.04), (-0.1, -0.5, -0.85)), left=((0.09, 1.98, -0.04), (-0.9, 0.1, 0.1)))
    ram = pose(guard, hips=(0, -0.42, 0.02), hipr=(36, 0, 0), spine=(26, 0, 0), head=(4, 0, 0), FL=(0.20, 0, 0.16, 0, 30), FR=(-0.22, 0, 0.08, 0, -32), knees=(0.35, 0.35), right=((-0.08, 0.66, 0.70), (-0.1, 0.9, 0.4)), left=((0.08, 0.66, 0.70), (-0.9, 0.1, 0.1)))
    roar = pose(ram, hips=(0, -0.26, -0.04), hipr=(6, 0, 0), spine=(-10, 0, 0), head=(-26, 0, 0), right=((-0.60, 1.12, 0.24), (-0.3, 0.9, 0.3)), left=((0.60, 1.12, 0.24), (-0.2, 0.1, 0.9)))
    return lands(38, 0.495, (0.34, high), (None, ram), (0.60, pose(ram, hips=(0, -0.45, 0.02))), (0.82, roar), (0.96, roar))


def to_bind():
    """On his knees he lays both hands on the ground, turns them like a key, and pulls the knot tight."""
    down = dict(hips=(0, -0.54, 0.0), hipr=(40, 0, 0), spine=(30, 0, 0), head=(20, 0, 0), FL=(0.12, 0, 0.16, 0, 14), FR=(-0.10, 0, -0.22, 60, -14))
    lay = pose(guard, **down, right=((-0.26, 0.24, 0.66), (-0.7, 0.4, 0.5)), left=palm('L', (0.14, 0.16, 0.76), (-0.2, -0.2, 0.95), (0, -1, 0)))
    key = pose(guard, **{**down, 'spine': (34, 26, 0)}, right=((-0.12, 0.26, 0.80), (-0.3, 0.5, 0.8)), left=((0.20, 0.20, 0.62), (-0.8, 0.1, -0.5)))
    tight = pose(guard, hips=(0.02, -0.40, -0.16), hipr=(14, 30, 0), spine=(8, 26, 0), head=(10, 0, 0), FL=(0.12, 0, 0.22, -4, 14), FR=(-0.10, 0, -0.26, 30, -30), right=((-0.30, 0.94, 0.44), (-0.3, 0.7, 0.6)), left=((0.46, 0.84, 0.02), (-0.5, 0.6, 0.5)))
    return lands(34, 0.42, (0.22, lay), (0.32, key), (None, tight), (0.52, pose(tight, hips=(0.02, -0.41, -0.19))), (0.72, tight))


def to_life():
    """From a low bow his open hands raise something slowly, as one coaxes a shoot out of the earth, and open over it."""
    bow = pose(guard, hips=(0, -0.38, -0.04), hipr=(38, 0, 0), spine=(30, 0, 0), head=(36, 0, 0), FL=(0.10, 0, 0.12, 0, 18), FR=(-0.10, 0, -0.02, 20, -20), right=((-0.18, 0.46, 0.56), (-0.5, 0.5, 0.7)), left=palm('L', (0.14, 0.42, 0.58), (-0.2, -0.1, 0.95), (0, 1, 0)))
    lift = pose(bow, hips=(0, -0.16, 0), hipr=(12, 0, 0), spine=(8, 0, 0), head=(10, 0, 0), right=((-0.20, 1.20, 0.58), (-0.3, 0.85, 0.4)), left=palm('L', (0.16, 1.18, 0.60), (-0.1, 0.3, 0.95), (0, 1, 0)))
    bloom = pose(bow, hips=(0, -0.03, 0.02), hipr=(-4, 0, 0), spine=(-12, 0, 0), head=(-24, 0, 0), FR=(-0.10, 0, -0.02, 0, -20), right=((-0.56, 1.76, 0.24), (-0.5, 0.85, 0.1)), left=palm('L', (0.56, 1.74, 0.24), (0.6, 0.7, 0.2), (0, 0.8, 0.5)))
    return lands(42, 0.55, (0.24, bow), (0.42, lift), (None, bloom), (0.72, pose(bloom, right=((-0.62, 1.68, 0.26), (-0.6, 0.8, 0.1)), left=palm('L', (0.62, 1.66, 0.26), (0.7, 0.6, 0.2), (0, 0.8, 0.5)))), (1.0, bloom))


def clips():
    return {f.__name__: f() for f in (ev_guard, ev_rift, ev_wheel, se_scythe, se_harvest, se_pact, to_war, to_bind, to_life)}

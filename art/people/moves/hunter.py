"""The hunter: bow in the left hand, the right one free to draw, set traps and command beasts."""
import numpy as np
from lib.people.clip import Clip, HIPS_LEAD
from lib.people.move import arm, between, palm, pose, rot
from ._poses import archer as guard

HELD = {'': [('w_bow', 'bow')]}


def bow(at, up=0.0, cant=0.0):
    """The left hand with the bow upright before him. up: degrees that it aims high; cant: that its top leans to his right."""
    turn = rot(-up, 0, -cant)
    return dict(at=at, blade=turn @ (0, 1, 0), edge=turn @ (0, 0, 1), elbow=(0.9, -0.5, 0.0))


# side on to the foe, left shoulder first
side = dict(hipr=(2, -58, 0), spine=(0, -12, 0), head=(0, 0, 0), FR=(-0.10, 0, -0.26, 0, -78), FL=(0.04, 0, 0.18, 0, -24))


def aim(draw, up=0.0, deep=0.0, reach=0.72, **k):
    """Bow out, right hand on the string. draw: 0 at the string, 1 at the cheek."""
    s, c = np.sin(np.radians(up)), np.cos(np.radians(up))
    far = np.array((0.02, 1.40 - deep + reach * s, 0.02 + reach * c))
    string = np.array((-0.06, 1.45 - deep + 0.42 * s, 0.44 * c)) * (1 - draw) + np.array((-0.20, 1.50 - deep - 0.06 * s, -0.06)) * draw
    hand = palm('R', string, (0.1, 0.1 + s, c), (0.9, 0.1, 0.2), (-0.8, 0.45, -0.7), 0.35)
    return pose(guard, **{**side, **dict(hips=(0, -0.06 - deep, 0.0 + 0.04 * draw), left=bow(far, up), right=hand), **k})


def quiver(**k):
    """The right hand behind the shoulder, at the arrows."""
    return pose(aim(0, reach=0.50), **{**dict(hipr=(2, -40, 0), right=palm('R', (-0.20, 1.62, -0.18), (0.2, -0.6, -0.7), (0.3, 0.2, -0.8), (-0.8, 0.7, 0), 0.5)), **k})


def loosed(base, **k):
    """The string hand has flown back, open; the bow jumps."""
    return pose(base, **{**dict(right=palm('R', (-0.44, 1.46, -0.32), (-0.6, 0.2, -0.5), (0.4, -0.3, 0.8), (-0.7, 0.3, -0.8), 0.9)), **k})


def h_shot():
    """An arrow from the quiver, drawn to the cheek, and gone."""
    full, gone = aim(1), loosed(aim(1), hips=(0, -0.06, 0.07), spine=(-2, -22, 0))
    return Clip(28, [(0, guard), (0.13, quiver()), (0.27, aim(0)), (0.44, full), (0.54, aim(1.08)), (0.60, gone), (0.74, gone), (28 / 30, guard)], lag={'hipr': -0.03, 'FR': -0.04, 'FL': -0.04})


def h_volley():
    """Leaning far back he sends a sheaf of arrows at the sky."""
    lean = dict(hipr=(-18, -54, 0), spine=(-14, -8, 0), head=(-40, 0, 0), FL=(0.05, 0, 0.30, 0, -14), FR=(-0.10, 0, -0.30, 0, -78))
    full, gone = aim(1, 58, 0.06, **lean), loosed(aim(1, 58, 0.10, **lean), right=palm('R', (-0.36, 1.20, -0.40), (-0.4, -0.5, -0.6), (0.4, -0.3, 0.8), (-0.7, 0.0, -0.8), 0.9))
    return Clip(34, [(0, guard), (0.13, quiver()), (0.29, aim(0, 40, 0.02, **lean)), (0.48, full), (0.57, aim(1.08, 60, 0.08, **lean)), (0.64, gone), (0.82, gone), (34 / 30, guard)], lag=HIPS_LEAD)


def h_charge():
    """The charged arrow: down in a long stance he draws slower and slower, shaking, and is thrown back by the shot."""
    low = dict(hipr=(4, -62, 0), spine=(-4, -12, 0), FL=(0.06, 0, 0.42, 0, -20), FR=(-0.12, 0, -0.36, 0, -80))
    full = aim(1.1, 0, 0.22, **low)
    shake = [pose(full, hips=(0.006 * k, -0.285, 0.04), spine=(-4 + k, -13 - 2 * k, k)) for k in (-1, 1)]
    gone = loosed(aim(1.1, 8, 0.14, **low), hips=(0, -0.20, -0.16), hipr=(-10, -66, 0), right=palm('R', (-0.62, 1.36, -0.44), (-0.7, 0.3, -0.5), (0.4, -0.3, 0.8), (-0.5, -0.3, -0.8), 1))
    keys = [(0, guard), (0.14, quiver()), (0.30, aim(0, 0, 0.14, **low)), (0.72, full), (0.82, shake[0]), (0.90, shake[1]), (0.97, shake[0]), (1.04, shake[1]), (1.11, shake[0]), (1.15, full), (1.21, gone), (1.34, gone), (47 / 30, guard)]
    return Clip(47, keys, lag={'FR': -0.04, 'FL': -0.04})


def h_trap():
    """On one knee he lays the trap at his feet, spreads its jaws, sets the pin with care and draws back."""
    kneel = dict(hips=(0, -0.47, -0.06), hipr=(26, -8, 0), spine=(32, 0, 0), head=(36, 0, 0), FL=(0.10, 0, 0.20, 0, 10), FR=(-0.08, 0, -0.28, 64, -10))
    down = lambda r, l, y=0.14: dict(right=palm('R', (-r, y, 0.56), (0.3, -0.6, 0.6), (0.3, -0.8, -0.2), (-0.8, 0, -0.4), 0.5), left=((l, y + 0.05, 0.56), (0.9, 0.1, 0.3), (-0.2, -0.8, 0.5), (0.8, 0, -0.4)))
    belt = pose(guard, hips=(0, -0.08, 0), hipr=(4, 10, 0), spine=(8, 12, 0), head=(14, -10, 0), right=palm('R', (-0.16, 1.02, -0.16), (0.3, -0.8, -0.3), (0.6, 0, 0.6), (-0.8, 0, -0.6), 0.3), L=arm('L', 14, 14, 40))
    low, wide = pose(guard, **kneel, **down(0.05, 0.10)), pose(guard, **kneel, **down(0.19, 0.24, 0.12))
    pin = pose(guard, **{**kneel, 'spine': (38, 0, 0)}, **down(0.02, 0.24, 0.20))
    off = pose(guard, **{**kneel, 'hips': (0, -0.40, -0.14), 'spine': (20, 0, 0)}, **down(0.24, 0.28, 0.42))
    rise = pose(guard, hips=(0, -0.22, -0.06), hipr=(14, -16, 0), spine=(12, 0, 0), left=((0.44, 1.00, 0.46), (-0.3, 0.95, 0.1)))
    keys = [(0, guard), (0.28, belt), (0.62, low), (0.80, wide), (0.98, pose(wide, hips=(0, -0.49, -0.06))), (1.30, pin), (1.55, pose(pin, spine=(35, 0, 0))), (1.78, off), (2.05, off), (2.28, rise), (2.5, guard), (2.8, guard)]
    return Clip(84, keys, lag=HIPS_LEAD, low=True)


def h_roll():
    """Backward, curled like a hedgehog, over the shoulders and up; as he rises a hand flings what it holds."""
    tuck = dict(hips=(0, -0.56, -0.06), hipr=(34, 0, 0), spine=(46, 0, 0), head=(70, 0, 0), FR=(-0.02, 0.04, 0.04, 30, -4), FL=(0.02, 0.04, 0.04, 30, 4), R=((-0.20, 1.02, 0.34), (0.6, 0.2, 0.7)), L=((0.22, 1.02, 0.32), (-0.3, 0.1, 0.9)))
    drop = pose(guard, **{**tuck, 'hips': (0, -0.46, -0.14), 'hipr': (16, 0, 0), 'head': (40, 0, 0), 'FR': (-0.02, 0, 0, 0, -6), 'FL': (0.02, 0, 0.02, 0, 6)})
    ball = lambda a, up=0.0: pose(guard, **tuck, whole=(a, 0, 0), lift=(0, up + 0.07, 0))
    up = pose(guard, whole=(-360, 0, 0), hips=(0, -0.36, 0.0), hipr=(20, -30, 0), spine=(12, -16, 0), FL=(0.06, 0, 0.22, 0, 6), FR=(-0.08, 0, -0.24, 30, -30), right=((-0.44, 1.36, -0.24), (-0.3, 0.6, -0.7)), left=((0.46, 1.10, 0.40), (-0.2, 0.95, 0.1)))
    fling = pose(up, hips=(0, -0.28, 0.12), hipr=(16, 10, 0), spine=(12, 14, 0), right=palm('R', (-0.08, 1.26, 0.72), (0.1, 0, 1), (0.4, -0.9, 0), open=0.9), L=arm('L', -20, 34, 40))
    end = pose(guard, whole=(-360, 0, 0))
    keys = [(0, between(guard, drop, 0.45)), (0.07, drop), (0.17, ball(-95, 0.03)), (0.30, ball(-215, 0.06)), (0.42, ball(-330, 0.02)), (0.52, up), (0.63, fling), (0.74, pose(fling, spine=(14, 22, 0))), (0.92, fling), (1.4, end), (1.5, end)]
    return Clip(45, keys, lag={'R.at': 0.0}, low=True)


def h_summon():
    """He strokes the ground, and his hand lifts the spirit out of it beside him while he howls."""
    touch = pose(guard, hips=(-0.06, -0.44, 0.0), hipr=(28, -24, -8), spine=(20, -16, -8), head=(20, -20, 0), FL=(0.08, 0, 0.24, 0, 10), FR=(-0.12, 0, -0.24, 60, -30), right=palm('R', (-0.52, 0.16, 0.30), (-0.3, -0.2, 0.9), (0, -1, 0), (-0.8, 0.2, -0.5)), L=arm('L', 10, 24, 40))
    call = pose(touch, hips=(0.0, -0.12, 0.02), hipr=(-8, -16, 0), spine=(-16, -10, 0), head=(-46, 0, 0), FR=(-0.12, 0, -0.22, 0, -40), right=palm('R', (-0.66, 1.52, 0.26), (-0.5, 0.8, 0.2), (0.1, 0.3, 0.9), (-0.6, -0.7, -0.3)), L=arm('L', -10, 34, 26))
    return Clip(40, [(0, guard), (0.24, touch), (0.34, pose(touch, right=palm('R', (-0.40, 0.15, 0.42), (-0.1, -0.2, 0.9), (0, -1, 0), (-0.8, 0.2, -0.5)))), (0.54, call), (0.66, pose(call, hips=(0, -0.09, 0.02))), (0.94, call), (1.28, guard), (4 / 3, guard)], lag=HIPS_LEAD)


def h_pack():
    """Two fingers whistle, then the whole arm hurls the pack at the foe."""
    whistle = pose(guard, hips=(0, -0.10, -0.08), hipr=(-2, -30, 0), spine=(-8, 0, 0), head=(-10, 0, 0), right=palm('R', (-0.05, 1.58, 0.16), (0.5, 0.6, -0.5), (0.5, 0.2, -0.8), (-0.9, -0.2, 0.2), 0.4), L=arm('L', 10, 16, 40))
    over = pose(whistle, hips=(0, -0.06, -0.06), hipr=(-8, -44, 0), spine=(-12, -20, 0), right=palm('R', (-0.46, 1.84, -0.26), (-0.3, 0.9, -0.4), (0.3, 0.3, 0.9), (-0.8, 0.3, 0)))
    go = pose(guard, hips=(0, -0.26, 0.24), hipr=(22, 8, 0), spine=(16, 16, 0), head=(0, 0, 0), FL=(0.07, 0, 0.50, 0, 4), FR=(-0.08, 0, -0.24, 40, -36), right=palm('R', (-0.04, 1.24, 0.98), (0.05, 0.05, 1), (0.2, -1, 0), (-0.7, -0.6, 0)), L=arm('L', -50, 34, 20))
    return Clip(40, [(0, guard), (0.16, whistle), (0.28, whistle), (0.40, over), (0.51, go), (0.62, pose(go, hips=(0, -0.28, 0.27))), (0.90, go), (1.28, guard), (4 / 3, guard)], lag=HIPS_LEAD)


def h_mark():
    """Bow lowered, he marks the prey: a stretched arm, along which he looks."""
    draw = pose(guard, hips=(0, -0.08, -0.05), hipr=(0, -40, 0), spine=(0, -14, 0), right=palm('R', (-0.24, 1.50, 0.08), (0, 0.8, 0.4), (0.8, 0, 0.2), (-0.9, -0.2, -0.3), 0.3), L=arm('L', 4, 18, 30))
    point = pose(guard, hips=(0, -0.09, 0.08), hipr=(4, 16, 0), spine=(2, 24, 0), head=(2, 0, -10), FL=(0.04, 0, 0.24, 0, 4), right=palm('R', (-0.10, 1.50, 0.80), (0, 0.02, 1), (0.6, -0.8, 0), (-0.8, -0.5, 0), 0.85), L=arm('L', -24, 24, 24))
    return Clip(29, [(0, guard), (0.16, draw), (0.30, point), (0.38, pose(point, hips=(0, -0.09, 0.10))), (0.64, point), (0.94, guard), (29 / 30, guard)], lag=HIPS_LEAD)


def clips():
    return {f.__name__: f() for f in (h_shot, h_volley, h_trap, h_roll, h_summon, h_pack, h_charge, h_mark)}

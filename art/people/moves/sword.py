"""One-handed blade: the chain of blows, the warrior's skills and his moves by keys."""
from lib.people.clip import Clip, HIPS_LEAD, blow
from lib.people.move import arm, between, palm, pose
from ._poses import guard

HELD = {'': [('w_iron', 'right')]}
TWO = dict(both=(1, -0.10))  # the left hand closes round the pommel


def guard_():
    """Ready: he breathes, shifts his weight and lets the point play."""
    low = pose(guard, hips=(0.012, -0.095, 0.015), spine=(7, 9, 0), R=((-0.32, 1.135, 0.23), (-0.41, 0.79, 0.46), (-0.75, -0.35, 0.55), (-0.6, -0.7, -0.5)), L=arm('L', 24, 11, 76, 30))
    back = pose(guard, hips=(-0.012, -0.07, -0.02), spine=(4, 7, 0), R=((-0.34, 1.16, 0.215), (-0.30, 0.85, 0.40), (-0.75, -0.35, 0.55), (-0.6, -0.7, -0.5)))
    return Clip(51, [(0, guard), (0.5, low), (1.15, back)], loop=True, lag={'R.at': 0.04, 'head': 0.05})


def slash():
    """From high on the right to low on the left."""
    wind = pose(
        guard, hips=(-0.045, -0.085, -0.075), hipr=(-3, -40, -3), spine=(-7, -28, -5), head=(2, 4, 0),
        R=((-0.34, 1.58, -0.10), (-0.16, 0.50, -0.85), (-0.3, 0.8, 0.5), (-0.9, 0.15, -0.3)), L=arm('L', 58, 8, 52, 34),
    )  # fmt: skip
    cut = pose(
        guard, hips=(0.025, -0.185, 0.150), hipr=(14, 10, 3), spine=(16, 24, 3), head=(4, 0, 0), FL=(0.055, 0, 0.34, 0, 2), FR=(-0.060, 0, -0.20, 30, -40),
        R=((-0.08, 1.28, 0.53), (0.10, 0.14, 0.98), (0.55, -0.80, 0.1), (-0.7, -0.6, 0.1)), L=arm('L', -14, 24, 50, 10),
    )  # fmt: skip
    thru = pose(
        cut, hips=(0.045, -0.200, 0.175), hipr=(17, 26, 4), spine=(20, 44, 5),
        R=((0.23, 1.00, 0.33), (0.74, -0.50, 0.02), (0.2, -0.55, -0.8), (-0.6, -0.3, 0.6)), L=arm('L', -38, 28, 44, 5),
    )  # fmt: skip
    return blow(46, 0.43, guard, wind, cut, thru, wound=0.25, back=1.26)


def backslash():
    """The answer to the slash: back-handed, rising from the left hip to high on the right, the right foot coming through."""
    wind = pose(
        guard, hips=(0.04, -0.17, 0.02), hipr=(14, 26, 4), spine=(18, 34, 4), head=(4, 0, 0), FL=(0.05, 0, 0.24, 0, 4),
        right=((0.30, 0.94, 0.16), (0.62, -0.50, -0.60)), L=arm('L', -40, 30, 44, 5),
    )  # fmt: skip
    cut = pose(
        wind, hips=(0.0, -0.13, 0.14), hipr=(8, -4, 0), spine=(6, -8, 0), FR=(-0.06, 0, 0.30, 0, -14), FL=(0.05, 0, 0.02, 20, 20),
        right=((-0.20, 1.18, 0.72), (0.05, 0.20, 1.0)), L=arm('L', 10, 20, 70, 20),
    )  # fmt: skip
    thru = pose(
        cut, hips=(-0.03, -0.07, 0.17), hipr=(-2, -30, -3), spine=(-10, -34, -5), head=(0, 0, 0),
        right=((-0.66, 1.62, 0.22), (-0.74, 0.66, -0.20)), L=arm('L', 52, 10, 60, 30),
    )  # fmt: skip
    return blow(34, 0.30, between(guard, wind, 0.55), wind, cut, thru, end=guard, wound=0.13, back=0.98)


def thrust():
    """A lunge: the hilt is drawn back to the ear, then everything is one line from the back heel to the point."""
    wind = pose(
        guard, hips=(-0.03, -0.10, -0.14), hipr=(0, -52, 0), spine=(0, -20, 0), head=(2, 0, 0), FR=(-0.07, 0, -0.26, 0, -62),
        right=((-0.30, 1.42, -0.26), (0.12, -0.02, 1.0), (0.2, 0.5, 0.0), (-0.9, 0.2, -0.6)), left=palm('L', (0.10, 1.36, 0.42), (0, 0.2, 1), (-0.2, -1, 0), open=0.8),
    )  # fmt: skip
    cut = pose(
        wind, hips=(0.02, -0.34, 0.36), hipr=(16, 2, 0), spine=(10, 22, 0), head=(2, 0, 0), FL=(0.05, 0, 0.66, 0, 2), FR=(-0.07, 0, -0.26, 44, -44),
        right=((-0.03, 1.14, 1.08), (0.02, 0.03, 1.0), (0.3, -0.9, 0.0), (-0.7, -0.6, 0)), left=palm('L', (0.46, 1.06, -0.12), (0.5, -0.2, -0.8), (0, -1, 0), (0.6, -0.4, -0.2), 0.8),
    )  # fmt: skip
    thru = pose(cut, hips=(0.02, -0.36, 0.40), spine=(11, 26, 0), right=((-0.01, 1.12, 1.13), (0.03, 0.0, 1.0), (0.3, -0.9, 0.0), (-0.7, -0.6, 0)))
    return blow(34, 0.40, guard, wind, cut, thru, wound=0.24, back=0.94, lag={**HIPS_LEAD, 'FL': -0.04, 'FLr': -0.04})


# ---------------------------------------------------------------- skills


def heavy_up(y=0.0, **k):
    """Both hands high behind the head."""
    return pose(guard, **{**dict(hips=(0, -0.02, -0.02), hipr=(-8, -8, 0), spine=(-20, -4, 0), head=(4, 0, 0), right=((-0.06, 1.86 + y, -0.06), (0.05, 0.30, -0.95)), **TWO), **k})


def heavy_down(deep=0.0, **k):
    """The blade has come down in front, hips low."""
    return pose(guard, **{**dict(hips=(0, -0.34 - deep, 0.06), hipr=(34, 0, 0), spine=(26, 6, 0), head=(8, 0, 0), FL=(0.07, 0, 0.34, 0, 8), FR=(-0.08, 0, -0.24, 34, -24), right=((-0.02, 0.74 - deep, 0.72), (0.0, -0.26, 0.97)), **TWO), **k})


def sk_heavy():
    """He leaps with the blade in both hands, brings it down on landing, tears it up again and drives it into the ground."""
    crouch = pose(guard, hips=(0, -0.30, -0.04), hipr=(22, -20, 0), spine=(16, -10, 0), right=((-0.44, 0.86, -0.16), (-0.35, -0.10, -0.9)), both=(0, -0.10))
    air = heavy_up(0.02, lift=(0, 0.38, 0), FL=(0.04, 0.30, 0.18, 30, 4), FR=(-0.04, 0.10, -0.34, 70, -10))
    first = heavy_down()
    again = heavy_up(-0.10, hips=(0, -0.12, 0.02), FL=(0.07, 0, 0.34, 0, 8), FR=(-0.08, 0, -0.24, 20, -24))
    drive = heavy_down(0.12, hipr=(40, 0, 0), right=((0.0, 0.62, 0.62), (0.0, -0.80, 0.60)), FL=(0.07, 0, 0.40, 0, 8))
    keys = [(0, guard), (0.20, crouch), (0.46, air), (0.675, first), (0.78, pose(first, hips=(0, -0.36, 0.06))), (1.0, again), (1.16, drive), (1.28, pose(drive, hips=(0, -0.48, 0.06))), (1.42, drive), (1.90, guard), (61 / 30, guard)]
    return Clip(61, keys, lag=HIPS_LEAD, keen=True, low=True)


def sk_spin():
    """A reaper's sweep: down on one knee he turns once with the blade just above the grass."""
    low = dict(hipr=(14, 0, 0), spine=(16, 0, 0), head=(0, 0, 0))
    wind = pose(guard, **low | dict(hipr=(14, 40, 0), spine=(14, 40, 0)), hips=(0, -0.30, 0), right=((0.34, 0.80, 0.10), (0.8, -0.15, -0.55)), L=arm('L', -30, 34, 40))
    sweep = lambda turn: pose(guard, **low, hips=(0, -0.50, 0), whole=(0, turn, 0), FL=(-0.10, 0, 0.05, 36, 10), FR=(-0.52, 0, 0.05, 0, -60), knees=(0, 0.2), right=((-0.62, 0.62, 0.34), (-0.88, -0.12, 0.40)), L=arm('L', -20, 66, 30))
    keys = [(0, guard), (0.24, wind), (0.36, sweep(-60)), (0.56, sweep(-240)), (0.72, sweep(-345)), (0.84, sweep(-360)), (1.25, pose(guard, whole=(0, -360, 0))), (40 / 30, pose(guard, whole=(0, -360, 0)))]
    return Clip(40, keys, lag=HIPS_LEAD, keen=True)


def sk_leap():
    """A long flying stab, knee first."""
    crouch = pose(guard, hips=(0, -0.28, -0.10), hipr=(20, -30, 0), spine=(10, -14, 0), right=((-0.46, 1.06, -0.20), (-0.15, 0.3, 0.95)), L=arm('L', 50, 20, 40))
    fly = pose(guard, lift=(0, 0.42, 0), hips=(0, 0.02, 0.10), hipr=(-4, -36, 0), spine=(-6, -20, 0), head=(8, 0, 0), FL=(0.03, 0.46, 0.34, 24, 4), FR=(-0.03, 0.08, -0.42, 80, -8), right=((-0.44, 1.66, -0.10), (0.02, -0.20, 1.0)), left=palm('L', (0.16, 1.50, 0.60), (0, 0, 1), (0, -1, 0)))
    stab = pose(guard, hips=(0, -0.36, 0.22), hipr=(30, 6, 0), spine=(18, 20, 0), head=(6, 0, 0), FL=(0.06, 0, 0.50, 0, 4), FR=(-0.07, 0, -0.28, 46, -30), right=((-0.02, 0.90, 0.92), (0.0, -0.42, 0.9)), L=arm('L', -46, 34, 30))
    return Clip(40, [(0, guard), (0.20, crouch), (0.42, fly), (0.60, stab), (0.72, pose(stab, hips=(0, -0.39, 0.25))), (0.86, stab), (1.28, guard), (4 / 3, guard)], lag=HIPS_LEAD)


def sk_shout():
    """A challenge: hilt against the breast, twice, then he leans out and roars at the foe."""
    beat = pose(guard, hips=(0, -0.06, -0.03), hipr=(-4, 0, 0), spine=(-6, 4, 0), head=(-8, 0, 0), FR=(-0.12, 0, -0.06, 0, -30), FL=(0.12, 0, 0.06, 0, 26), right=((-0.04, 1.32, 0.17), (0.25, 0.96, 0.05)), L=arm('L', 6, 18, 30))
    off = pose(beat, right=((-0.22, 1.30, 0.40), (0.0, 0.97, 0.2)), hips=(0, -0.07, -0.02))
    roar = pose(beat, hips=(0, -0.16, 0.14), hipr=(20, 0, 0), spine=(20, 0, 0), head=(-2, 0, 0), FL=(0.12, 0, 0.34, 0, 16), right=((-0.58, 1.10, -0.12), (-0.55, -0.30, -0.75)), left=((0.58, 1.10, -0.12), (0.3, -0.3, -0.8)))
    return Clip(44, [(0, guard), (0.16, off), (0.26, beat), (0.38, off), (0.48, beat), (0.60, off), (0.74, roar), (0.86, pose(roar, spine=(24, 0, 0))), (0.96, roar), (1.06, pose(roar, spine=(23, 0, 0))), (1.40, guard), (44 / 30, guard)], lag=HIPS_LEAD)


def sk_call():
    """The war cry: a stamp forward, the blade thrust up at the sky, and it stays there."""
    low = pose(guard, hips=(0, -0.18, -0.06), hipr=(16, -16, 0), spine=(18, -8, 0), head=(20, 0, 0), FL=(0.04, 0.16, 0.10, 10, 4), right=((-0.26, 0.98, 0.12), (0.0, -0.5, 0.86)), L=((0.20, 1.12, 0.22), (-0.3, 0.8, 0.5)))
    up = pose(guard, hips=(0, -0.06, 0.08), hipr=(-6, -4, 0), spine=(-12, -4, 0), head=(-30, 0, 0), FL=(0.07, 0, 0.34, 0, 6), right=((-0.26, 2.02, 0.14), (-0.04, 1.0, 0.02)), left=((0.44, 0.98, 0.06), (0.2, 0.1, 0.95), (0.4, -0.9, 0.0)))
    more = pose(up, hips=(0, -0.03, 0.09), right=((-0.26, 2.06, 0.12), (-0.05, 1.0, -0.05)))
    return Clip(44, [(0, guard), (0.28, low), (0.50, up), (0.60, more), (0.76, up), (0.92, more), (1.40, guard), (44 / 30, guard)], lag=HIPS_LEAD)


def wide(side, y=1.16, z=0.50, hip=30, **k):
    """The arm flung wide after a level cut: side -1 right, 1 left."""
    x = (-0.72, 1.0, 0.34) if side < 0 else (0.36, 1.0, 0.46)
    aim = (-0.92, 0.05, 0.25) if side < 0 else (0.90, 0.0, -0.05)
    return pose(guard, **{**dict(hips=(0.02 * side, -0.14, 0.08), hipr=(8, hip * side, 0), spine=(8, hip * side, 0), head=(2, 0, 0), right=((x[0], y, x[2]), aim), L=arm('L', -30 if side > 0 else 40, 40, 40)), **k})


def ahead(y=1.18, **k):
    """The moment a level cut crosses the front."""
    return pose(guard, **{**dict(hips=(0, -0.18, 0.14), hipr=(10, 0, 0), spine=(8, 0, 0), head=(2, 0, 0), right=((-0.10, y, 0.78), (0.0, 0.05, 1.0)), L=arm('L', 0, 44, 40)), **k})


def sk_flurry():
    """Wide level crescents, right, left, right, each with a step, and a last one that turns him quite round."""
    fl, fr = dict(FL=(0.07, 0, 0.34, 0, 4), FR=(-0.08, 0, -0.16, 22, -34)), dict(FL=(0.07, 0, -0.12, 20, 30), FR=(-0.08, 0, 0.30, 0, -8))
    low = pose(wide(1, 0.98, hip=34, **fl), hips=(0.03, -0.24, 0.1))
    keys = [
        (0, guard), (0.15, wide(-1, 1.36, hip=34)), (0.29, ahead(1.20, **fl)), (0.38, low), (0.50, pose(low, spine=(10, 38, 0))),
        (0.66, ahead(1.26, **fr)), (0.74, wide(-1, 1.44, hip=32, **fr)), (0.81, wide(-1, 1.46, hip=34, **fr)),
        (0.94, ahead(1.14, **fl)), (1.02, wide(1, 0.96, hip=32, **fl)), (1.13, wide(1, 1.0, hip=36, **fl)),
        (1.29, pose(ahead(1.30, **fr), whole=(0, 0, 0))), (1.40, wide(-1, 1.52, hip=40, **fr)), (1.54, wide(-1, 1.50, hip=37, **fr)), (1.92, guard), (2.0, guard),
    ]  # fmt: skip
    return Clip(60, keys, lag=HIPS_LEAD, keen=True)


def sk_dash():
    """Shoulder first he shoots forward, the blade trailing, and rips it through as he arrives."""
    coil = pose(guard, hips=(0, -0.34, -0.16), hipr=(30, -30, 0), spine=(22, -20, 0), head=(4, 0, 0), FR=(-0.07, 0, -0.34, 40, -34), right=((-0.46, 0.86, -0.34), (-0.35, 0.05, -0.93)), L=((0.05, 1.26, 0.32), (-0.7, 0.7, 0.1)))
    fly = pose(coil, hips=(0, -0.36, 0.26), hipr=(44, -34, 0), spine=(16, -26, 0), head=(6, 0, 0), FL=(0.05, 0.05, 0.60, -14, 4), FR=(-0.07, 0.14, -0.52, 76, -20))
    cut = pose(guard, hips=(0.02, -0.30, 0.22), hipr=(18, 6, 0), spine=(14, 18, 0), FL=(0.07, 0, 0.50, 0, 4), FR=(-0.08, 0, -0.26, 40, -36), right=((-0.12, 1.02, 0.86), (0.0, 0.1, 1.0)), L=arm('L', -20, 40, 40))
    thru = pose(cut, hips=(0.03, -0.26, 0.24), hipr=(8, 34, 2), spine=(2, 44, 4), right=((0.42, 1.20, 0.50), (0.85, 0.40, -0.1)), L=arm('L', -44, 36, 40))
    return blow(41, 0.42, guard, [coil, fly], cut, thru, wound=0.30, back=1.2)


def sk_block():
    """On watch: the flat of the blade across his brow, the left palm behind it, weight on the back foot."""
    cross = pose(
        guard, hips=(-0.02, -0.22, -0.12), hipr=(2, -34, 0), spine=(4, 16, 0), head=(6, 0, 0), FR=(-0.08, 0, -0.34, 0, -60), FL=(0.03, 0, 0.18, -12, 2),
        right=((-0.32, 1.44, 0.36), (0.98, 0.14, 0.06), (0.0, 0.3, 0.95), (-0.8, -0.7, 0)), both=(1, 0.56),
    )  # fmt: skip
    wait = pose(cross, hips=(-0.02, -0.25, -0.13), spine=(6, 17, 0))
    return Clip(40, [(0, guard), (0.13, pose(cross, hips=(-0.02, -0.25, -0.14))), (0.24, cross), (0.6, wait), (0.98, cross), (1.26, guard), (4 / 3, guard)], lag=HIPS_LEAD)


def sk_execute():
    """He leaps in and plunges the blade straight down with both hands, on one knee."""
    run = pose(guard, hips=(0, -0.16, 0.10), hipr=(24, -16, 0), spine=(14, -10, 0), FL=(0.05, 0, 0.42, 0, 4), FR=(-0.07, 0.06, -0.36, 60, -20), right=((-0.42, 0.98, -0.20), (-0.3, 0.0, -0.95)), L=arm('L', 40, 20, 60))
    up = pose(guard, lift=(0, 0.36, 0), hips=(0, 0.0, 0.04), hipr=(-12, 0, 0), spine=(-16, 0, 0), head=(26, 0, 0), FL=(0.04, 0.30, 0.06, 50, 4), FR=(-0.04, 0.34, -0.28, 84, -8), right=((-0.04, 1.92, 0.20), (0.0, -0.95, 0.30), (0.0, 0.3, 0.95), (-0.9, 0.0, 0.4)), both=(1, -0.10))
    down = pose(guard, hips=(0, -0.46, 0.04), hipr=(26, 0, 0), spine=(14, 0, 0), head=(22, 0, 0), FL=(0.10, 0, 0.34, 0, 8), FR=(-0.08, 0, -0.24, 62, -10), right=((0.0, 0.84, 0.66), (0.0, -0.99, 0.10), (0.0, 0.1, 0.99), (-0.9, 0.0, 0.2)), both=(1, -0.10))
    out = pose(guard, hips=(0, -0.28, 0.0), hipr=(14, -8, 0), spine=(12, 0, 0), right=((-0.20, 1.06, 0.50), (-0.30, -0.25, 0.92)), L=arm('L', 30, 16, 60))  # drawn out to the front
    keys = [(0, guard), (0.16, run), (0.38, up), (0.54, down), (0.64, pose(down, hips=(0, -0.50, 0.04))), (0.84, down), (1.04, out), (1.28, guard), (4 / 3, guard)]
    return Clip(40, keys, lag=HIPS_LEAD, low=True)


# ---------------------------------------------------------------- moves by keys


def sw_combo():
    """The storm of steel: up from the right, back-handed across, a full turn, and down from above."""
    fl, fr = dict(FL=(0.07, 0, 0.34, 0, 4), FR=(-0.08, 0, -0.16, 22, -34)), dict(FL=(0.07, 0, -0.12, 20, 30), FR=(-0.08, 0, 0.30, 0, -8))
    low = pose(guard, hips=(-0.03, -0.26, -0.02), hipr=(14, -40, 0), spine=(16, -26, 0), right=((-0.50, 0.78, -0.22), (-0.50, -0.45, -0.74)), L=arm('L', 50, 14, 60, 30))
    rise = pose(guard, **fl, hips=(0.03, -0.04, 0.14), hipr=(-4, 30, 0), spine=(-12, 34, 0), head=(-4, 0, 0), right=((0.26, 1.74, 0.44), (0.40, 0.90, 0.10)), L=arm('L', -40, 40, 40))
    turn = lambda a, y, **k: pose(guard, whole=(0, a, 0), hips=(0, -0.10, 0.0), hipr=(4, 0, 0), spine=(4, -16, 0), FL=(-0.08, 0, 0.0, 24, 0), FR=(-0.20, 0.10, -0.20, 50, -30), right=((-0.74, y, 0.26), (-0.94, 0.06, 0.30)), L=arm('L', 10, 70, 30), **k)
    chop = heavy_down(whole=(0, -360, 0))
    keys = [
        (0, guard), (0.13, low), (0.273, ahead(1.14, **fl)), (0.36, rise), (0.52, pose(wide(1, 1.36, hip=38, **fl))),
        (0.728, ahead(1.22, **fr)), (0.82, wide(-1, 1.16, hip=36, **fr)), (0.96, turn(-40, 1.20)), (1.17, turn(-220, 1.24)), (1.30, turn(-330, 1.40)),
        (1.42, heavy_up(0.0, whole=(0, -360, 0), FL=(0.07, 0.12, 0.16, 20, 8))), (1.573, chop), (1.68, pose(chop, hips=(0, -0.40, 0.07))), (1.95, chop), (2.75, pose(guard, whole=(0, -360, 0))), (89 / 30, pose(guard, whole=(0, -360, 0))),
    ]  # fmt: skip
    return Clip(89, keys, lag=HIPS_LEAD, keen=True)


def sw_leap():
    """Out of the air: the blade is up when it begins and splits what he lands on."""
    up = heavy_up(0.02, FL=(0.04, 0.34, 0.16, 40, 4), FR=(-0.04, 0.22, -0.30, 76, -8))
    down = heavy_down(0.08, FL=(0.10, 0, 0.30, 0, 12), FR=(-0.10, 0, -0.20, 30, -24))
    return Clip(27, [(0, up), (0.09, pose(up, spine=(-26, 0, 0))), (0.24, down), (0.33, pose(down, hips=(0, -0.48, 0.06))), (0.46, down), (0.84, guard), (0.9, guard)], lag=HIPS_LEAD, keen=True)


def sw_spin():
    """A whole turn on the left foot, the blade straight out at the height of the heart."""
    wind = pose(guard, hips=(0, -0.14, 0), hipr=(6, 34, 0), spine=(8, 36, 0), right=((0.34, 1.16, 0.34), (0.88, 0.0, -0.45)), L=arm('L', -36, 40, 40), FL=(-0.04, 0, 0.05, 0, 20))
    turn = lambda a, y: pose(guard, whole=(0, a, 0), hips=(0, -0.06, 0), hipr=(2, 0, 4), spine=(2, -14, -4), head=(0, -10, 0), FL=(-0.09, 0, 0.0, 26, 0), FR=(-0.22, 0.20, -0.22, 56, -30), right=((-0.76, y, 0.22), (-0.96, 0.04, 0.26)), L=arm('L', 14, 78, 24))
    end = pose(guard, whole=(0, -360, 0))
    keys = [(0, between(guard, wind, 0.3)), (0.17, wind), (0.27, turn(-40, 1.24)), (0.36, turn(-130, 1.26)), (0.55, turn(-320, 1.28)), (0.64, pose(wide(-1, 1.30, hip=30), whole=(0, -360, 0))), (0.74, pose(wide(-1, 1.28, hip=27), whole=(0, -360, 0))), (1.0, end), (31 / 30, end)]
    return Clip(31, keys, lag=HIPS_LEAD, keen=True)


def sw_back():
    """He springs away and cuts at the knees that follow him."""
    crouch = pose(guard, hips=(0, -0.20, 0.06), hipr=(16, -30, 0), spine=(10, -30, 0), right=((-0.58, 1.18, 0.10), (-0.85, 0.30, -0.40)), L=arm('L', 40, 20, 50))
    air = pose(crouch, lift=(0, 0.18, 0), hips=(0, -0.10, -0.08), hipr=(26, -14, 0), FR=(-0.08, 0.10, -0.34, 20, -30), FL=(0.06, 0.16, 0.20, -10, 6))
    cut = pose(guard, hips=(0, -0.34, -0.10), hipr=(40, 6, 0), spine=(20, 14, 0), head=(4, 0, 0), FR=(-0.10, 0, -0.44, 10, -36), FL=(0.07, 0, 0.20, 0, 6), right=((-0.06, 0.72, 0.64), (0.1, -0.18, 0.97)), L=arm('L', -30, 50, 30))
    thru = pose(cut, hips=(0, -0.40, -0.14), hipr=(42, 24, 0), spine=(22, 34, 0), right=((0.42, 0.64, 0.34), (0.92, -0.10, -0.05)), L=arm('L', -60, 50, 24))
    return blow(30, 0.37, between(guard, crouch, 0.4), [crouch, air], cut, thru, end=guard, wound=0.25, back=0.92)


def clips():
    out = {f.__name__: f() for f in (slash, backslash, thrust, sk_heavy, sk_spin, sk_leap, sk_shout, sk_call, sk_flurry, sk_dash, sk_block, sk_execute, sw_combo, sw_leap, sw_spin, sw_back)}
    return {'guard': guard_(), **out}

"""What two-legged monsters do beside the people's moves: fists, claws and teeth, the dead's gait, spells with a staff."""
import numpy as np
from lib.people.clip import Clip, HIPS_LEAD, blow
from lib.people.gait import feet
from lib.people.move import arm, palm, pose
from ._poses import fists, guard, stand

HELD = {'': [], 'cast': [('w_iron', 'right')], 'cast_idle': [('w_iron', 'right')], 'knocked': [('w_iron', 'right')]}


def claw(s, at, fingers, faces=(0, -1, 0.2), elbow=None):
    """A hand with bent fingers."""
    return palm(s, at, fingers, faces, elbow, open=0.55)


def punch():
    """A club of a fist: swung up from far behind and down across, the whole weight after it."""
    wind = pose(
        fists, hipr=(-4, -56, -4), hips=(-0.06, -0.13, -0.12), spine=(-10, -30, -6), FR=(-0.10, 0, -0.30, 0, -70), FL=(0.04, 0.02, 0.18, -8, 4),
        right=((-0.40, 1.62, -0.36), (-0.3, 0.7, -0.6)), left=((0.02, 1.30, 0.44), (-0.3, 0.9, 0.2)),
    )  # fmt: skip
    cut = pose(fists, hips=(0.03, -0.20, 0.18), hipr=(20, 12, 3), spine=(18, 28, 4), FL=(0.06, 0, 0.40, 0, 4), FR=(-0.10, 0, -0.24, 38, -40), right=((-0.02, 1.16, 0.82), (0.75, 0.6, 0.1)), L=arm('L', -20, 34, 60))
    thru = pose(cut, hips=(0.06, -0.25, 0.20), hipr=(26, 34, 5), spine=(24, 40, 6), right=((0.46, 0.78, 0.64), (0.7, 0.2, -0.6)), L=arm('L', -50, 40, 50))
    return blow(31, 0.434, fists, wind, cut, thru, wound=0.27, keen=False)


def punch2():
    """From below with the left: he sinks, turns, and drives the fist up under the chin."""
    wind = pose(fists, hips=(0.05, -0.28, -0.04), hipr=(18, 32, 6), spine=(16, 22, 6), left=((0.36, 0.84, -0.02), (0.1, 0.2, 0.95)), right=((-0.12, 1.14, 0.34), (0.35, 0.9, 0.2)))
    cut = pose(fists, hips=(0.0, -0.03, 0.16), hipr=(-6, -30, -3), spine=(-12, -26, -4), head=(-6, 0, 0), FL=(0.05, 0, 0.30, 20, 0), left=((0.02, 1.58, 0.56), (-0.95, 0.1, 0.1), (-0.1, 0.95, -0.3), (0.4, -0.9, 0.2)), R=((-0.26, 1.16, 0.12), (0.35, 0.9, 0.2)))
    thru = pose(cut, hips=(-0.02, 0.0, 0.17), hipr=(-10, -42, -4), spine=(-16, -32, -5), left=((-0.08, 1.80, 0.36), (-0.95, 0.1, -0.2), (-0.1, 0.95, -0.3), (0.5, -0.8, 0.3)))
    return blow(26, 0.33, fists, wind, cut, thru, wound=0.19, keen=False)


def bite():
    """Both claws seize the prey and the head snaps forward between them."""
    reach = pose(stand, hips=(0, -0.14, -0.10), hipr=(6, 0, 0), spine=(-8, 0, 0), head=(-24, 0, 0), FR=(-0.09, 0, -0.20, 0, -30), FL=(0.09, 0, 0.12, 0, 16), left=claw('L', (0.42, 1.50, 0.42), (0, 0.5, 0.9), (-0.9, -0.2, 0)), right=claw('R', (-0.42, 1.50, 0.42), (0, 0.5, 0.9), (0.9, -0.2, 0)))
    snap = pose(reach, hips=(0, -0.22, 0.20), hipr=(34, 0, 0), spine=(26, 0, 6), head=(30, 0, 16), FL=(0.09, 0, 0.42, 0, 10), left=claw('L', (0.15, 1.12, 0.94), (-0.3, 0, 0.9), (-0.9, -0.3, 0)), right=claw('R', (-0.15, 1.12, 0.94), (0.3, 0, 0.9), (0.9, -0.3, 0)))
    tear = [pose(snap, head=(22, 22 * k, 24 * k), spine=(26, 10 * k, 8 * k), hips=(0, -0.23, 0.16)) for k in (-1, 1)]
    return Clip(40, [(0, stand), (0.22, reach), (0.373, snap), (0.52, tear[0]), (0.68, tear[1]), (0.84, tear[0]), (1.25, stand), (4 / 3, stand)], lag=HIPS_LEAD)


# ---------------------------------------------------------------- the dead

dead = pose(
    hips=(-0.03, -0.09, 0.02), hipr=(10, 10, -8), spine=(26, -10, -18), head=(24, 10, -38), FR=(-0.05, 0, 0.06, 0, -22), FL=(0.05, 0, -0.10, 0, 26),
    R={**arm('R', 20, 10, 34), 'open': 0.5}, L={**arm('L', -2, 8, 12), 'open': 0.6}, **{'R.shrug': (0, 0, 6), 'L.shrug': (8, 0, 10)},
)  # fmt: skip


def z_idle():
    """Hanging from its own shoulders it sways and twitches."""
    a = pose(dead, hips=(0.03, -0.08, 0.03), hipr=(11, 4, 2), spine=(32, -2, 4), head=(40, 4, -6))
    jerk = pose(a, head=(4, -24, 20), spine=(22, 8, -8), R={**arm('R', 30, 16, 50), 'open': 0.6})
    return Clip(41, [(0, dead), (0.62, a), (0.80, jerk), (0.98, a)], loop=True, lag={'head': 0.04, 'R.at': 0.05, 'L.at': 0.07})


def z_walk(speed=1.1):
    """One leg steps, the other is dragged after; the arms reach for the living."""

    def at(t, p):
        feet(p, t, 41 / 30, speed, duty=0.62, fore=0.46, lift=0.05, heel=4, push=26, out=(0.02, 0.03), turn=(14, 30))
        u = (t - 0.5) % 1
        if u > 0.62:  # the left foot scrapes along on its toes
            p['FL'][1], p['FLr'][0] = 0.006 + 0.012 * np.sin(np.pi * (u - 0.62) / 0.38), 44 - 40 * ((u - 0.62) / 0.38) ** 3
        c = 2 * np.pi * t
        lurch = np.cos(c - 0.5)
        p['hips'] = np.array((0.035 * np.sin(c - 2.6), -0.085 - 0.030 * np.cos(c - 1.2), 0.02))
        p['hipr'] = np.array((12 + 3 * lurch, 12 * lurch, -8 + 10 * np.sin(c - 2.6)))
        p['spine'] = np.array((20 + 6 * np.sin(c), -16 * lurch, -10 - 8 * np.sin(c - 2.9)))
        p['head'] = np.array((10 - 6 * np.sin(c - 0.6), 6 * lurch, -30 + 8 * np.sin(c - 3.2)))
        for s, k, y in (('R', -1, 1.30), ('L', 1, 1.16)):
            h = claw(s, (k * 0.27, y + 0.03 * np.sin(c + k), 0.44 + 0.04 * np.sin(c - 1.5)), (0.1 * k, -0.35 + 0.1 * np.sin(c + 2 * k), 0.9), (0, -1, -0.3))
            for n, v in h.items():
                p[f'{s}.{n}'] = np.array(v, float) * np.ones(1 if n == 'open' else 3)
        return p

    return Clip(41, [(0, dead)], loop=True, also=at, speed=speed)


def z_attack():
    """Slowly both arms go up, then it falls upon its prey with all its weight."""
    up = pose(dead, hips=(0, -0.04, -0.10), hipr=(-12, 0, 2), spine=(-22, 0, 4), head=(-20, 0, 12), FL=(0.05, 0, 0.10, 0, 16), left=claw('L', (0.30, 1.90, -0.02), (0.1, 0.8, -0.3), (0, 0.4, 0.9)), right=claw('R', (-0.26, 1.82, 0.02), (-0.1, 0.8, -0.3), (0, 0.4, 0.9)))
    down = pose(up, hips=(0, -0.28, 0.20), hipr=(38, 0, -3), spine=(30, 0, -6), head=(6, 0, -12), FR=(-0.06, 0, 0.36, 0, -12), FL=(0.05, 0, -0.10, 36, 20), left=claw('L', (0.14, 0.74, 0.98), (0, -0.6, 0.8), (-0.3, -0.8, -0.4)), right=claw('R', (-0.14, 0.68, 1.00), (0, -0.6, 0.8), (0.3, -0.8, -0.4)))
    rake = pose(down, hips=(0, -0.33, 0.14), left=claw('L', (0.24, 0.62, 0.30), (0, -0.9, 0.2), (-0.3, 0, -0.9)), right=claw('R', (-0.24, 0.60, 0.30), (0, -0.9, 0.2), (0.3, 0, -0.9)))
    return blow(55, 0.825, dead, up, down, rake, wound=0.62, back=1.7, keen=False, lag={'head': 0.06, 'L.at': 0.03})


def lunge():
    """A pounce: gathered low, then through the air, claws first."""
    coil = pose(stand, hips=(0, -0.44, -0.12), hipr=(40, 0, 0), spine=(20, 0, 0), head=(-10, 0, 0), FR=(-0.10, 0, -0.14, 30, -24), FL=(0.10, 0, 0.04, 20, 20), left=claw('L', (0.34, 0.56, 0.20), (0.1, -0.6, 0.7)), right=claw('R', (-0.34, 0.56, 0.20), (-0.1, -0.6, 0.7)))
    fly = pose(coil, lift=(0, 0.34, 0), hips=(0, -0.10, 0.10), hipr=(54, 0, 0), spine=(-6, 0, 0), head=(0, 0, 0), FR=(-0.08, 0.20, -0.60, 88, -10), FL=(0.08, 0.26, -0.46, 88, 10), left=claw('L', (0.26, 1.56, 0.84), (0, 0.2, 1)), right=claw('R', (-0.26, 1.56, 0.84), (0, 0.2, 1)))
    strike = pose(coil, hips=(0, -0.34, 0.16), hipr=(44, 0, 0), spine=(22, 0, 0), FL=(0.10, 0, 0.34, 0, 10), FR=(-0.10, 0, -0.20, 50, -16), left=claw('L', (0.12, 0.70, 1.00), (0, -0.5, 0.8)), right=claw('R', (-0.12, 0.74, 1.02), (0, -0.5, 0.8)))
    thru = pose(strike, hips=(0, -0.40, 0.14), left=claw('L', (0.40, 0.56, 0.34), (0.3, -0.9, 0)), right=claw('R', (-0.40, 0.56, 0.34), (-0.3, -0.9, 0)))
    return blow(36, 0.54, stand, [coil, fly], strike, thru, wound=0.42, back=1.1, keen=False)


# ---------------------------------------------------------------- spells

staff = pose(
    stand, hips=(0, -0.04, 0), hipr=(2, -14, 0), spine=(6, 6, 0), head=(4, 0, 0), FR=(-0.05, 0, -0.14, 0, -34), FL=(0.04, 0, 0.10, 0, 6),
    right=((-0.40, 1.16, 0.26), (-0.06, 0.99, 0.10)), left=claw('L', (0.26, 1.22, 0.40), (0.1, 0.5, 0.8), (0, 0.7, 0.4)),
)  # fmt: skip


def cast_idle():
    """Staff upright, the free hand stirs the air; he rises and sinks as if it bore him."""

    def at(t, p):
        c = 2 * np.pi * t
        p['hips'] = staff['hips'] + (0.012 * np.sin(c), 0.012 * np.sin(2 * c), 0)
        p['spine'] = staff['spine'] + (2 * np.sin(2 * c + 1), 5 * np.sin(c), 0)
        p['L.at'] = staff['L.at'] + (0.09 * np.cos(c), 0.10 * np.sin(c), 0.05 * np.sin(2 * c))
        p['L.blade'] = staff['L.blade'] + (0.3 * np.sin(c), 0.3 * np.cos(c), 0)
        p['L.open'] = np.array((0.65 + 0.3 * np.sin(3 * c),))
        p['R.blade'] = staff['R.blade'] + (0.06 * np.sin(c + 1), 0, 0.06 * np.cos(c))
        return p

    return Clip(63, [(0, staff)], loop=True, also=at, lag={})


def cast():
    """The staff swings forward and the palm flings the spell after it."""
    wind = pose(staff, hips=(0, -0.08, -0.08), hipr=(-2, -24, 0), spine=(-8, -10, 0), right=((-0.42, 1.42, -0.02), (-0.1, 0.85, -0.5)), left=claw('L', (0.20, 1.30, 0.10), (0.1, 0.9, 0), (0, 0, 1)))
    go = pose(staff, hips=(0, -0.14, 0.16), hipr=(14, 14, 0), spine=(10, 10, 0), FL=(0.04, 0, 0.30, 0, 4), right=((-0.24, 1.26, 0.66), (0.0, 0.70, 0.72)), left=palm('L', (0.10, 1.34, 0.72), (0, 0.95, 0.2), (0, 0, 1)))
    return Clip(16, [(0, staff), (0.15, wind), (0.29, go), (0.37, pose(go, hips=(0, -0.15, 0.18))), (16 / 30, staff)], lag=HIPS_LEAD)


def knocked():
    """Thrown off his feet he lands sitting, rolls up over one knee and stands."""
    fly = pose(guard, lift=(0, 0.08, 0), hips=(0, -0.12, -0.22), hipr=(-38, 6, 0), spine=(28, 0, 0), head=(10, 0, 0), FR=(-0.08, 0.26, 0.22, -30, -10), FL=(0.08, 0.32, 0.30, -30, 10), R=((-0.50, 1.34, 0.36), (-0.5, 0.6, 0.5)), L=((0.50, 1.36, 0.40), (0.3, 0.6, 0.7), (0.8, 0, 0.5), (0.6, -0.7, -0.3), 0.8))
    down = pose(fly, lift=(0, 0, 0), hips=(0, -0.82, -0.40), hipr=(-40, 0, 0), spine=(34, 0, 0), head=(16, 0, 0), FR=(-0.08, 0.0, 0.06, -10, -16), FL=(0.08, 0.10, 0.22, -34, 10), left=palm('L', (0.34, 0.07, -0.52), (0.4, 0, -0.9), (0, -1, 0), (0.4, 0.2, -0.9)), right=((-0.44, 0.34, -0.20), (-0.85, 0.15, 0.4)))
    knee = pose(guard, hips=(0, -0.44, -0.10), hipr=(26, -10, 0), spine=(22, 4, 0), head=(6, 0, 0), FL=(0.06, 0, 0.22, 0, 6), FR=(-0.07, 0, -0.26, 60, -14))
    return Clip(26, [(0, guard), (0.12, fly), (0.30, down), (0.40, pose(down, hips=(0, -0.80, -0.38))), (0.64, knee), (26 / 30, guard)], lag={'head': 0.03, 'R.at': 0.02, 'L.at': 0.02})


def clips():
    return {f.__name__: f() for f in (bite, punch, punch2, z_idle, z_walk, z_attack, cast, cast_idle, knocked, lunge)}

"""Behind the shield: the stance and its steps, the bash, the charge, the brace. The game turns the shield's face to the front."""
import numpy as np
from lib.people.clip import Clip, HIPS_LEAD
from lib.people.gait import feet
from lib.people.move import between, pose
from ._poses import shield

HELD = {'': [('w_iron', 'right'), ('s_iron', 'shield')]}
SPEED = 2.64  # metres a second behind the shield


def sh_guard():
    """He watches over the rim, knees bent, and shifts."""
    peer = pose(shield, hips=(0.02, -0.105, 0.03), head=(2, 8, 0), L=((0.03, 1.27, 0.36), (0.05, 1, 0.15), (-0.95, 0.05, 0.35), (0.7, -0.7, -0.1)))
    duck = pose(shield, hips=(0.0, -0.145, 0.02), spine=(12, 6, 0), head=(10, -4, 0), L=((0.02, 1.325, 0.355), (0.05, 1, 0.15), (-0.95, 0.05, 0.35), (0.7, -0.7, -0.1)))
    return Clip(60, [(0, shield), (0.6, peer), (1.1, shield), (1.5, duck)], loop=True, lag={'head': 0.05})


def steps(way, frames=16, **how):
    """Quick flat steps in the stance, the shield held still before him."""
    sway = {(0, 1): (6, 0), (0, -1): (-5, 0), (-1, 0): (0, -6), (1, 0): (0, 6)}[way]

    def at(t, p):
        p.update({c: v.copy() for c, v in shield.items()})
        feet(p, t, frames / 30, SPEED, way=way, **{**dict(duty=0.5, lift=0.06, heel=4, push=24, turn=(0, 0)), **how})
        for s in 'RL':
            p['F' + s] += shield['F' + s] * (1, 0, 0.6)
            p['F' + s + 'r'][1] = shield['F' + s + 'r'][1]
        c = 2 * np.pi * t
        p['hips'] = shield['hips'] + (0.010 * np.sin(c), -0.035 - 0.020 * np.cos(2 * c - 0.6), 0)
        p['hipr'] = shield['hipr'] + (sway[0], 4 * np.cos(c), sway[1] + 1.5 * np.sin(c))
        p['spine'] = shield['spine'] + (0, -4 * np.cos(c), -0.7 * sway[1])
        p['R.at'] = shield['R.at'] + (0, 0.012 * np.cos(2 * c - 1.4), 0.02 * np.cos(c))
        return p

    return Clip(frames, [(0, shield)], loop=True, also=at, speed=np.multiply(way, SPEED))


def sh_bash():
    """The shield drawn to the breast, then rammed out with the whole left side behind it."""
    coil = pose(
        shield, hips=(-0.03, -0.17, -0.12), hipr=(4, 6, 0), spine=(8, 22, 0), FR=(-0.075, 0, -0.30, 0, -46),
        L=((-0.04, 1.26, 0.22), (0.05, 1, 0.0), (-0.95, 0.05, 0.2), (0.8, -0.5, -0.4)), R=((-0.40, 1.06, -0.06), (0.0, 0.2, 0.95), (-0.2, -0.8, 0.5), (-0.6, -0.5, -0.7)),
    )  # fmt: skip
    ram = pose(
        shield, hips=(0.03, -0.16, 0.26), hipr=(16, -44, 0), spine=(10, -18, 0), head=(4, 0, 0), FL=(0.05, 0, 0.52, 0, 4), FR=(-0.075, 0, -0.22, 42, -40),
        left=((-0.06, 1.30, 0.86), (0.0, 1, 0.10), (-0.95, 0.05, 0.3), (0.8, -0.4, 0.3)), R=((-0.42, 1.10, -0.22), (-0.2, 0.2, 0.95), (-0.2, -0.8, 0.5), (-0.6, -0.5, -0.7)),
    )  # fmt: skip
    more = pose(ram, hips=(0.03, -0.15, 0.30), spine=(6, -24, 0), left=((-0.05, 1.38, 0.90), (0.0, 1, -0.05), (-0.95, 0.05, 0.3), (0.8, -0.4, 0.3)))
    return Clip(27, [(0, shield), (0.15, coil), (0.27, ram), (0.36, more), (0.50, between(more, ram, 0.3)), (0.80, shield), (0.9, shield)], lag=HIPS_LEAD)


def sh_charge():
    """Head down behind the rim he bounds forward and breaks through, twice."""
    low = dict(hipr=(36, -34, 0), spine=(16, -4, 0), head=(0, 0, 0), left=((-0.04, 1.02, 0.94), (0.0, 0.95, 0.30), (-0.95, 0.05, 0.35), (0.8, -0.5, 0.1)), R=((-0.44, 1.08, -0.20), (-0.3, 0.1, 0.95), (-0.2, -0.8, 0.5), (-0.6, -0.5, -0.7)))
    coil = pose(shield, hips=(0, -0.26, -0.12), hipr=(24, -38, 0), spine=(18, 0, 0), FR=(-0.075, 0, -0.36, 34, -40), left=((0.0, 1.14, 0.52), (0.05, 1, 0.15), (-0.95, 0.05, 0.35), (0.8, -0.5, 0.1)))
    bound = pose(shield, **low, lift=(0, 0.05, 0), hips=(0, -0.20, 0.20), FL=(0.05, 0.20, 0.46, 10, 4), FR=(-0.07, 0.10, -0.52, 76, -20))
    one = pose(shield, **low, hips=(0, -0.26, 0.24), FL=(0.05, 0, 0.44, 0, 4), FR=(-0.07, 0.16, -0.36, 80, -14))
    over = pose(shield, **low, lift=(0, 0.05, 0), hips=(0, -0.20, 0.20), FR=(-0.05, 0.22, 0.40, 10, -8), FL=(0.05, 0.08, -0.50, 76, 10))
    two = pose(shield, **{**low, 'hipr': (30, -40, 0), 'left': ((-0.04, 1.30, 0.84), (0.0, 1, 0.0), (-0.95, 0.05, 0.3), (0.8, -0.4, 0.3))}, hips=(0, -0.24, 0.24), FR=(-0.06, 0, 0.36, 0, -14), FL=(0.05, 0.08, -0.30, 70, 10))
    skid = pose(shield, hips=(0.0, -0.30, -0.04), hipr=(-4, -34, 0), spine=(12, 4, 0), FL=(0.05, 0, 0.42, -16, 4), FR=(-0.08, 0, -0.18, 10, -50))
    return Clip(33, [(0, shield), (0.12, coil), (0.20, bound), (0.275, one), (0.36, over), (0.44, two), (0.58, skid), (0.70, pose(skid, hips=(0, -0.27, -0.02))), (1.0, shield), (1.1, shield)], lag=HIPS_LEAD)


def block():
    """Down on one knee behind the shield, its rim tipped back over his brow, the blade ready beside it."""
    a = pose(
        shield, hips=(0.0, -0.42, -0.04), hipr=(4, -20, 0), spine=(14, 6, 0), head=(8, 0, 0), FL=(0.07, 0, 0.30, 0, 8), FR=(-0.08, 0, -0.30, 62, -20),
        left=((-0.05, 1.03, 0.42), (0.0, 0.98, -0.16), (-0.95, 0.05, 0.35), (0.85, -0.5, 0.1)), right=((-0.38, 0.98, 0.02), (-0.10, 0.42, 0.90)),
    )  # fmt: skip
    b = pose(a, hips=(0.0, -0.445, -0.05), spine=(17, 6, 0), head=(10, 0, 0))
    return Clip(48, [(0, a), (0.7, b)], loop=True)


def sk_bastion():
    """A wall: feet wide, shield before him from chin to knee, the blade levelled over its rim."""
    a = pose(
        hips=(0.0, -0.22, 0.0), hipr=(10, -30, 0), spine=(8, 10, 0), head=(6, 0, 0), FL=(0.10, 0, 0.26, 0, 10), FR=(-0.16, 0, -0.22, 0, -58), knees=(0.2, 0.1),
        left=((-0.03, 1.08, 0.42), (0.0, 1, 0.10), (-0.95, 0.05, 0.35), (0.8, -0.6, 0.1)), right=((-0.30, 1.46, 0.16), (0.16, -0.10, 0.98), (0.1, 0.9, 0.2), (-0.9, 0.4, -0.4)),
    )  # fmt: skip
    b = pose(a, hips=(0.0, -0.245, 0.01), spine=(10, 10, 0), right=((-0.30, 1.43, 0.20), (0.14, -0.12, 0.98), (0.1, 0.9, 0.2), (-0.9, 0.4, -0.4)))
    return Clip(60, [(0, a), (0.8, b)], loop=True, lag={'head': 0.05, 'R.at': 0.04})


def clips():
    out = {f.__name__: f() for f in (sh_guard, sh_bash, sh_charge, block, sk_bastion)}
    walk = {'sh_walk': steps((0, 1), heel=10, push=34), 'sh_back': steps((0, -1), heel=-18, push=6), 'sh_side_r': steps((-1, 0), 13, duty=0.46, late=0.42, out=(0.06, 0.06)), 'sh_side_l': steps((1, 0), 13, duty=0.46, late=0.58, out=(0.06, 0.06))}
    return {**out, **walk}

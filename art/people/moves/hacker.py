"""The hacker: gloved hands on keys that hang in the air; phone in the left hand, laptop before the breast."""
import numpy as np
from lib.people.clip import HIPS_LEAD, Clip
from lib.people.move import arm, between, palm, pose
from ._poses import fists, guard
from .mage import lands

HELD = {'': []}


def keys(right=(0, 0, 0), left=(0, 0, 0)):
    """Both hands over the keyboard that hangs before his breast, each moved a little."""
    hand = lambda s, k, d: palm(s, np.array((k * 0.13, 1.01, 0.38)) + d, (-k * 0.45, -0.35, 0.8), (0, -0.95, -0.3), (k * 1.2, -0.15, 0.1), 0.55)
    return dict(R=hand('R', -1, right), L=hand('L', 1, left))


def typing(base, t0, t1, beat=0.055, deep=0.035):
    """Keys struck in turn, now here, now there."""
    out, n = [], int((t1 - t0) / beat)
    for i in range(n):
        x = 0.035 * np.sin(i * 2.4)
        up, down = (x, deep, 0.02 * np.cos(i * 1.7)), (-x, 0, 0)
        hands = keys(up, down) if i % 2 else keys(down, up)
        out.append((t0 + i * beat, pose(base, **hands, spine=base['spine'] + (0, 2 * (-1) ** i, 0))))
    return out


def hk_flood():
    """Legs wide, he hammers on the keys faster than one can see, and with both palms rams it all out."""
    over = pose(fists, hips=(0, -0.20, -0.05), hipr=(2, 0, 0), spine=(6, 0, 0), head=(28, 0, 0), FL=(0.14, 0, 0.10, 0, 26), FR=(-0.13, 0, -0.12, 0, -28), **keys())
    back = pose(over, hips=(0, -0.22, -0.14), hipr=(4, 0, 0), spine=(4, 0, 0), head=(2, 0, 0), right=palm('R', (-0.30, 1.24, 0.08), (0.1, 0.9, 0.2), (0, 0, 1)), left=palm('L', (0.30, 1.24, 0.08), (-0.1, 0.9, 0.2), (0, 0, 1)))
    ram = pose(over, hips=(0, -0.24, 0.16), hipr=(24, 0, 0), spine=(8, 0, 0), head=(0, 0, 0), FL=(0.12, 0, 0.40, 0, 12), FR=(-0.13, 0, -0.14, 20, -28), right=palm('R', (-0.16, 1.30, 0.86), (0, 1, 0.15), (0, 0, 1)), left=palm('L', (0.16, 1.30, 0.86), (0, 1, 0.15), (0, 0, 1)))
    shake = [pose(ram, hips=(0.006 * k, -0.24, 0.17), spine=(9, k, k)) for k in (1, -1, 1, -1)]
    return lands(40, 0.55, *typing(over, 0.12, 0.42, 0.045, 0.05), (0.47, back), (None, ram), *[(0.63 + 0.07 * i, s) for i, s in enumerate(shake)], lag={})


def hk_rollback():
    """Something seizes him at the belt and tears him back along his own way; he lands skidding, a hand on the ground."""
    torn = pose(fists, lift=(0, 0.10, 0), hips=(0, -0.22, -0.20), hipr=(24, 0, 0), spine=(34, 0, 0), head=(30, 0, 0), FL=(0.06, 0.14, 0.50, -20, 6), FR=(-0.06, 0.10, 0.40, -16, -6), right=palm('R', (-0.20, 1.24, 0.76), (0, 0.3, 1), (0, -1, 0)), left=palm('L', (0.20, 1.20, 0.78), (0, 0.3, 1), (0, -1, 0)))
    skid = pose(fists, hips=(0, -0.50, -0.10), hipr=(36, -24, 0), spine=(20, -6, 0), head=(0, 0, 0), FL=(0.10, 0, 0.30, -8, 10), FR=(-0.12, 0, -0.30, 56, -30), right=palm('R', (-0.34, 0.16, 0.44), (-0.3, -0.5, 0.8), (0, -0.9, -0.4), open=0.8), L=arm('L', -30, 50, 30))
    rise = pose(fists, hips=(0, -0.24, -0.02), hipr=(16, -26, 0), spine=(12, 4, 0), right=palm('R', (-0.20, 1.10, 0.40), (0.1, 0.6, 0.7), (0.8, 0, 0.2), open=0.5))
    return Clip(27, [(0, between(guard, torn, 0.55)), (0.06, torn), (0.14, pose(torn, spine=(40, 0, 0))), (0.27, skid), (0.36, pose(skid, hips=(0, -0.53, -0.12))), (0.50, skid), (0.68, rise), (0.88, guard), (0.9, guard)], lag={'head': 0.02})


def hk_phone():
    """The phone comes up in a stretched arm, side on; one eye along it, the thumb presses, and he holds it there."""
    pull = pose(fists, hips=(0, -0.10, -0.02), hipr=(2, 20, 0), spine=(6, 10, 0), head=(18, 0, 0), right=palm('R', (-0.24, 1.06, 0.14), (0.3, 0.2, 0.9), (0, -1, 0), open=0.3), left=palm('L', (0.12, 1.06, 0.22), (-0.3, 0.8, 0.3), (-0.6, 0, -0.7), open=0.25))
    aim = pose(fists, hips=(0.02, -0.12, 0.05), hipr=(2, -56, 0), spine=(-2, -20, 0), head=(0, 0, 8), FL=(0.05, 0, 0.24, 0, -20), FR=(-0.10, 0, -0.22, 0, -80), R=arm('R', -20, 18, 34), left=palm('L', (0.06, 1.50, 0.78), (0, 1, 0.1), (-1, 0, 0), (0.6, -0.7, 0.2), 0.2))
    press = pose(aim, hips=(0.02, -0.13, 0.08), left=palm('L', (0.06, 1.48, 0.82), (0, 0.97, 0.25), (-1, 0, 0), (0.6, -0.7, 0.2), 0.1))
    return lands(39, 0.57, (0.22, pull), (0.42, aim), (0.50, aim), (None, press), (0.66, aim), (1.02, aim))


def hk_laptop():
    """His legs fold under him and he hangs in the air, the laptop on his lap; the last key is struck from high above."""
    lotus = pose(
        fists, hips=(0, -0.10, -0.05), hipr=(0, 0, 0), spine=(3, 0, 0), head=(26, 0, 0), FR=(0.20, 0.66, 0.20, 40, 70), FL=(-0.16, 0.60, 0.26, 40, -70), knees=(3.0, 3.0), **keys(),
    )  # fmt: skip
    drift = lambda p, y: pose(p, hips=p['hips'] + (0, y, 0))
    lift = pose(lotus, spine=(-4, -10, 0), head=(12, 0, 0), right=palm('R', (-0.34, 1.52, 0.20), (0.1, 0.8, 0.5), (0, -0.6, 0.8), open=0.5))
    enter = pose(lotus, hips=(0, -0.13, -0.05), spine=(8, 8, 0), head=(30, 0, 0), **keys((0.08, -0.02, 0), (0.02, 0, 0)))
    drink = pose(lotus, spine=(-8, 0, 0), head=(-14, 0, 0), right=palm('R', (-0.62, 1.16, 0.24), (-0.7, 0.3, 0.5), (0, 1, 0)), left=palm('L', (0.62, 1.16, 0.24), (0.7, 0.3, 0.5), (0, 1, 0)))
    down = pose(fists, hips=(0, -0.26, 0.0), hipr=(16, -10, 0), spine=(10, 0, 0), FL=(0.06, 0, 0.14, 0, 10), FR=(-0.08, 0, -0.14, 10, -30))
    return lands(46, 0.64, *typing(lotus, 0.22, 0.48), (0.54, lift), (None, enter), (0.74, drift(enter, 0.02)), (0.92, drink), (1.14, drift(drink, 0.03)), (1.32, down), lag={})


def hk_intercept():
    """His hands frame the place in the air, and he turns the frame on its head; then he claps it shut."""
    frame = pose(
        fists, hips=(0, -0.10, 0.04), hipr=(2, -6, 0), spine=(-4, 0, 0), head=(-6, 0, 0), FL=(0.06, 0, 0.14, 0, 10), FR=(-0.08, 0, -0.14, 0, -30),
        right=palm('R', (-0.26, 1.62, 0.54), (0, 1, 0.1), (0.3, 0, 1), (-0.9, -0.4, 0)), left=palm('L', (0.26, 1.62, 0.54), (0, 1, 0.1), (-0.3, 0, 1), (0.9, -0.4, 0)),
    )  # fmt: skip
    turned = pose(frame, hipr=(2, 10, 0), spine=(-2, 14, -6), right=palm('R', (0.06, 1.86, 0.50), (0.9, 0.2, 0.2), (0, 0, 1), (-0.8, 0.3, 0)), left=palm('L', (-0.04, 1.34, 0.58), (-0.9, -0.2, 0.2), (0, 0, 1), (0.8, -0.5, 0)))
    shut = pose(fists, hips=(0, -0.28, 0.08), hipr=(20, 0, 0), spine=(18, 0, 0), head=(4, 0, 0), FL=(0.08, 0, 0.26, 0, 8), right=((-0.07, 1.02, 0.56), (0.3, 0.9, 0.2)), left=((0.07, 1.02, 0.56), (-0.3, 0.9, 0.2)))
    return lands(37, 0.52, (0.20, frame), (0.30, frame), (0.43, turned), (None, shut), (0.62, pose(shut, hips=(0, -0.31, 0.08))), (0.80, shut))


def clips():
    return {f.__name__: f() for f in (hk_flood, hk_rollback, hk_phone, hk_laptop, hk_intercept)}

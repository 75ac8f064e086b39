"""The healer: open hands, a sceptre in the right one; light comes from above and goes out from the heart."""
from lib.people.move import arm, palm, pose
from ._poses import guard
from .mage import lands

HELD = {'': [('w_sceptre', 'right')], 'p_drink': []}
UP = (0.0, 1.0, 0.05)
level = dict(hipr=(0, 0, 0), spine=(0, 0, 0), head=(0, 0, 0), FL=(0.0, 0, 0.04, 0, 10), FR=(-0.02, 0, -0.04, 0, -14))


def p_heal():
    """Hands meet at the heart, then open wide and low, palms up, and the light flows out."""
    heart = pose(guard, **{**level, 'spine': (14, 0, 0), 'head': (28, 0, 0)}, hips=(0, -0.08, -0.02), right=((-0.07, 1.24, 0.24), (0.3, 0.95, 0.1)), left=palm('L', (0.05, 1.26, 0.25), (-0.5, 0.8, 0.1), (-0.3, 0, -1), open=0.8))
    give = pose(guard, **{**level, 'hipr': (-4, 0, 0), 'spine': (-12, 0, 0), 'head': (-22, 0, 0)}, hips=(0, -0.02, 0.03), right=((-0.62, 1.12, 0.38), (-0.4, 0.85, 0.3)), left=palm('L', (0.62, 1.10, 0.40), (0.7, 0.1, 0.6), (0, 1, 0.1)))
    return lands(39, 0.55, (0.30, heart), (0.38, heart), (None, give), (0.72, pose(give, right=((-0.64, 1.20, 0.36), (-0.4, 0.85, 0.3)), left=palm('L', (0.64, 1.18, 0.38), (0.7, 0.2, 0.6), (0, 1, 0.1)))), (0.95, give))


def p_bless():
    """He bows, draws the sign in the air with the whole arm, and holds the sceptre over those who kneel."""
    bow = pose(guard, **{**level, 'hipr': (16, 0, 0), 'spine': (24, 0, 0), 'head': (46, 0, 0)}, hips=(0, -0.06, -0.04), right=((-0.08, 1.12, 0.34), (0.1, 0.98, 0.1)), left=palm('L', (0.06, 1.14, 0.34), (-0.3, 0.9, 0.1), (-0.9, 0, -0.2)))
    high = pose(guard, **{**level, 'spine': (-8, 0, 0), 'head': (-16, 0, 0)}, hips=(0, -0.01, 0.02), right=((-0.12, 1.92, 0.26), UP), left=palm('L', (0.42, 1.30, 0.40), (0.4, 0.6, 0.7), (0, 0.2, 1)))
    low = pose(high, hips=(0, -0.05, 0.03), spine=(4, 0, 0), head=(2, 0, 0), right=((-0.12, 1.24, 0.52), (0.0, 0.92, 0.4)))
    side = lambda x: pose(high, hips=(x * 0.05, -0.03, 0.03), spine=(0, x * 14, 0), head=(0, 0, 0), right=((x * 0.42 - 0.14, 1.52, 0.46), (x * 0.3, 0.93, 0.2)))
    over = pose(high, hips=(0, -0.06, 0.06), hipr=(6, 0, 0), spine=(4, 0, 0), head=(14, 0, 0), right=((-0.20, 1.50, 0.66), (0.0, 0.55, 0.83)), left=palm('L', (0.22, 1.46, 0.66), (0, 0.3, 0.95), (0, -1, 0.2)))
    return lands(76, 0.60, (0.26, bow), (0.50, high), (0.60, high), (0.86, low), (1.08, side(-1)), (1.34, side(1)), (1.62, over), (2.0, over), lag={'R.at': 0.02, 'head': 0.04})


def p_cross():
    """He falls on one knee and drives the sceptre into the earth; the cross of light runs out from there."""
    raise_ = pose(guard, hips=(0, -0.02, -0.03), hipr=(-8, -14, 0), spine=(-14, -8, 0), head=(-20, 0, 0), right=((-0.26, 1.90, 0.0), (-0.05, 0.98, -0.2)), left=palm('L', (0.56, 1.44, 0.16), (0.8, 0.5, 0.1), (0, -0.2, 1)))
    strike = pose(guard, hips=(0, -0.48, 0.02), hipr=(22, 0, 0), spine=(20, 0, 0), head=(22, 0, 0), FL=(0.10, 0, 0.30, 0, 10), FR=(-0.08, 0, -0.26, 64, -8), right=((-0.08, 0.74, 0.54), (0, 1, 0.06)), left=palm('L', (0.62, 0.96, 0.10), (0.9, -0.2, 0.2), (0, -1, 0)))
    return lands(35, 0.50, (0.32, raise_), (None, strike), (0.58, pose(strike, hips=(0, -0.50, 0.02))), (0.84, strike))


def p_beam():
    """Both palms together send the ray; he leans into it and is slowly pushed back."""
    gather = pose(guard, hips=(-0.02, -0.12, -0.12), hipr=(0, -34, 0), spine=(4, -18, 0), right=((-0.34, 1.14, -0.04), (-0.1, 0.3, 0.95)), left=palm('L', (-0.20, 1.16, 0.12), (-0.5, 0.2, 0.8), (-0.7, 0, -0.5), open=0.7))
    send = pose(guard, hips=(0, -0.20, 0.14), hipr=(18, -6, 0), spine=(8, 4, 0), head=(0, 0, 0), FL=(0.06, 0, 0.36, 0, 4), FR=(-0.08, 0, -0.30, 0, -40), right=((-0.10, 1.32, 0.74), (0.0, 0.06, 1.0)), left=palm('L', (0.10, 1.34, 0.74), (0, 0.9, 0.3), (-0.2, 0, 1)))
    shake = [pose(send, hips=(0.008 * k, -0.21 - 0.01 * i, 0.13 - 0.018 * i), spine=(9, 4 + 2 * k, k), head=(2, 0, 2 * k)) for i, k in enumerate((1, -1, 1, -1, 1, -1, 1))]
    return lands(57, 0.30, (0.17, gather), (None, send), *[(0.44 + 0.15 * i, p) for i, p in enumerate(shake)], (1.50, shake[-1]), lag={'hipr': -0.02})


def p_sanctum():
    """He turns once with his hand held out, and the ring closes behind it; then presses it to the ground."""
    ring = lambda a: pose(guard, **{**level, 'FL': (-0.06, 0, 0, 24, 0), 'FR': (0.02, 0.02, -0.10, 40, 0)}, hips=(0, -0.08, 0), whole=(0, a, 0), right=((-0.16, 1.34, 0.30), UP), left=palm('L', (0.70, 1.18, 0.20), (0.95, -0.1, 0.2), (0, -1, 0)))
    press = pose(guard, hips=(0, -0.34, 0), whole=(0, 360, 0), hipr=(24, 0, 0), spine=(18, 0, 0), head=(10, 0, 0), FL=(0.10, 0, 0.08, 0, 20), FR=(-0.10, 0, -0.02, 0, -24), knees=(0.2, 0.2), right=((-0.40, 0.82, 0.36), (-0.3, 0.9, 0.3)), left=palm('L', (0.38, 0.72, 0.40), (0.2, -0.1, 0.9), (0, -1, 0)))
    end = pose(guard, whole=(0, 360, 0))
    return lands(33, 0.42, (0.10, ring(-20)), (0.20, ring(120)), (0.30, ring(285)), (None, press), (0.52, pose(press, hips=(0, -0.37, 0))), (0.74, press), end=end, lag={})


def p_last():
    """Arms crossed on the breast he goes down; then he rises, opens them and gives all he has."""
    fold = pose(guard, **{**level, 'hipr': (18, 0, 0), 'spine': (34, 0, 0), 'head': (60, 0, 0)}, hips=(0, -0.36, -0.06), right=((0.08, 1.28, 0.20), (0.6, 0.75, 0.1)), L=((-0.08, 1.30, 0.22), (-0.6, 0.75, 0.1)))
    give = pose(guard, hips=(0, 0.02, 0.04), lift=(0, 0.06, 0), hipr=(-12, 0, 0), spine=(-22, 0, 0), head=(-50, 0, 0), FL=(0.0, 0, 0.06, 50, 6), FR=(0.0, 0, 0.0, 50, -6), right=((-0.60, 0.98, -0.12), (-0.5, 0.3, 0.8)), left=palm('L', (0.60, 0.98, -0.12), (0.7, -0.6, 0.1), (0, 0.2, 1)))
    return lands(41, 0.50, (0.30, fold), (None, give), (0.62, pose(give, lift=(0, 0.09, 0))), (0.92, give))


def p_hammer():
    """One arm straight up calls it; the fist comes down, and so does the hammer."""
    call = pose(guard, hips=(0, -0.03, -0.04), hipr=(-6, -26, 0), spine=(-12, -12, 0), head=(-24, 0, 0), FL=(0.03, 0.10, 0.16, 10, 4), right=((-0.30, 2.00, 0.02), (-0.04, 1.0, -0.05)), left=palm('L', (0.10, 1.30, 0.58), (0, 0.3, 0.9), (0, -1, 0)))
    fall = pose(guard, hips=(0, -0.28, 0.14), hipr=(28, 6, 0), spine=(20, 14, 0), head=(2, 0, 0), FL=(0.06, 0, 0.42, 0, 4), FR=(-0.08, 0, -0.22, 40, -34), right=((-0.12, 0.96, 0.74), (0.0, -0.10, 1.0)), L=arm('L', -44, 40, 30))
    return lands(35, 0.55, (0.28, call), (0.42, pose(call, hips=(0, -0.01, -0.05))), (None, fall), (0.64, pose(fall, hips=(0, -0.31, 0.15))), (0.84, fall), keen=True)


def p_chains():
    """Both hands throw the chains crosswise, seize them and haul."""
    cross = pose(guard, hips=(0, -0.08, -0.06), hipr=(4, 0, 0), spine=(12, 0, 0), right=((0.20, 1.16, 0.26), (0.7, 0.5, 0.4)), left=((-0.20, 1.24, 0.28), (-0.7, 0.5, 0.4)))
    throw = pose(guard, hips=(0, -0.14, 0.18), hipr=(16, 0, 0), spine=(8, 0, 0), FL=(0.06, 0, 0.36, 0, 4), FR=(-0.08, 0, -0.20, 28, -34), right=((-0.34, 1.32, 0.74), (-0.2, 0.1, 0.97)), left=palm('L', (0.34, 1.32, 0.74), (0.2, 0, 1), (0, -1, 0)))
    haul = pose(guard, hips=(0, -0.28, -0.20), hipr=(-10, 0, 0), spine=(-2, 0, 0), head=(4, 0, 0), FL=(0.06, 0, 0.36, -12, 4), FR=(-0.08, 0, -0.34, 0, -44), right=((-0.30, 1.02, 0.08), (0.0, 0.5, 0.85)), left=((0.30, 1.02, 0.08), (-0.7, 0.3, 0.6)))
    return lands(33, 0.35, (0.17, cross), (None, throw), (0.44, throw), (0.62, haul), (0.78, pose(haul, hips=(0, -0.30, -0.22))))


def p_drink():
    """A flask from the belt, uncorked, head back, three swallows, and the back of the hand over his mouth."""
    belt = pose(guard, **{**level, 'head': (20, 14, 0)}, hips=(0, -0.02, 0), left=((0.22, 0.98, 0.10), (-0.3, 0.4, 0.85)), R=arm('R', 6, 8, 24))
    drink = pose(belt, spine=(-12, 0, 0), head=(-34, 0, 0), hips=(0, -0.01, 0.03), left=((0.07, 1.62, 0.24), (-0.5, 0.2, -0.7), (0.1, 0.7, 0.3), (0.9, -0.2, 0.3)))
    gulp = pose(drink, head=(-40, 0, 0), left=((0.06, 1.64, 0.22), (-0.5, 0.1, -0.8), (0.1, 0.7, 0.3), (0.9, -0.1, 0.3)))
    wipe = pose(belt, head=(6, 10, 0), left=((0.02, 1.56, 0.20), (-0.9, 0.1, 0.1), (-0.2, 0.2, 0.9), (0.9, 0.0, 0.3)))
    return lands(50, 0.5, (0.26, belt), (0.52, drink), (0.66, gulp), (0.78, drink), (0.90, gulp), (1.02, drink), (1.24, wipe), (1.38, pose(wipe, left=((0.20, 1.52, 0.22), (-0.9, 0.1, 0.1), (-0.2, 0.2, 0.9), (0.9, 0.0, 0.3)))), lag={'head': 0.03})


def clips():
    return {f.__name__: f() for f in (p_drink, p_heal, p_bless, p_cross, p_beam, p_sanctum, p_last, p_hammer, p_chains)}

"""Hands, shoes and hair: carved solids for the one skeleton."""
import numpy as np
from .solid import *
from .mesh import comb, join, sculpt
from .loft import smooth
from .rig import L, GRIP, THUMB, hand_axes, in_hand


def hand(colour='#c98f6b', tris=360, swell=0.0):
    """The left hand, closed round a handle at the grip; clips can open it. swell: a glove's thickness."""
    G, W, at = GRIP * (-1, 1, 1), np.array(L['wrist']), in_hand
    palm = blend(
        0.016,
        limb(at(0.022, -0.020, 0.026), at(0.010, -0.056, 0.010), 0.017 + swell, 0.016 + swell),
        limb(at(0.022, -0.020, -0.024), at(0.006, -0.056, -0.010), 0.016 + swell, 0.015 + swell),
        limb(at(0.020, -0.024, 0), W, 0.018 + swell, 0.021 + swell),
    )
    wrist = limb(W + hand_axes()[2] * 0.01, W + (np.array(L['elbow']) - W) * 0.30, 0.0235 + swell, 0.030 + swell, ((1, 0, 0), 0.82))
    box = (G - (0.075, 0.075, 0.09), W + (0.05, 0.075, 0.085))
    m = sculpt(blend(0.014, palm, wrist), 0.0045, tris * 0.32, colour, within=box)
    h = smooth((m.p - W) @ -hand_axes()[2], -0.02, 0.035)
    m.w = {'hand_L': 1 - h, 'forearm_L': h}
    parts = [m]
    for z, k, r in ((0.0315, 1, 0.0112), (0.0105, 1.06, 0.0115), (-0.0105, 1, 0.0110), (-0.0300, 0.88, 0.0098)):
        r += swell
        way = [(0.030, -0.018), (0.0315, 0.012), (0.022, 0.031 * k), (-0.008, 0.037 * k), (-0.0235 * k, 0.022), (-0.0225, -0.002)]
        f = strand([at(x, y, z * (1 - 0.04 * i / 5)) for i, (x, y) in enumerate(way)], [r * 1.05, r * 1.08, r * 1.04, r, r * 0.96, r * 0.82], steps=3)
        m = sculpt(f, 0.0035, tris * 0.13, colour)
        out, down = ((m.p - G) @ v for v in hand_axes()[1:3])
        bend = np.degrees(np.arctan2(down, out)) % 360  # how far along the closed finger
        bend = np.where(bend > 270, bend - 360, bend)
        one, two = smooth(bend, 12, 52), smooth(bend, 98, 138)
        m.w = {'hand_L': 1 - one, 'fingers_L': one * (1 - two), 'tips_L': one * two}
        parts.append(m)
    way = [at(0.010, -0.046, 0.020), at(0.004, -0.034, 0.034), at(-0.012, -0.018, 0.044), at(-0.024, -0.002, 0.040), at(-0.028, 0.016, 0.030)]
    m = sculpt(strand(way, [0.0150 + swell, 0.0155 + swell, 0.0132 + swell, 0.0118 + swell, 0.0095 + swell], steps=4), 0.0035, tris * 0.16, colour)
    t = smooth((m.p - THUMB[0]) @ (THUMB[1] - THUMB[0]) / 0.059, -0.004, 0.016)
    m.w = {'hand_L': 1 - t, 'thumb_L': t}
    return join(*parts, m)


def foot_w(m, bend=0.012):
    """Shoe weights: toe, foot and, above the ankle, the shin."""
    z = m.p[:, 2] - L['ball'][2] + 0.01
    t = smooth(z, -bend * 2, bend * 2) * smooth(-m.p[:, 1], -0.11, -0.08)
    s = smooth(m.p[:, 1], 0.095, 0.15)
    m.w = {'toe_L': t, 'foot_L': (1 - t) * (1 - s), 'shin_L': (1 - t) * s}
    return m


def shoe(colour='#5a3a24', sole='#2e2018', tris=220, tip=0.010, wide=0.0, height=0.12, point=0.0, strip='leather'):
    """The left shoe: an upper over a thick sole. tip: how much the toe turns up; point: how pointed it is."""
    a, b, w = np.array(L['ankle']), np.array(L['ball']), wide
    low = ((0, 1, 0), 0.74)
    upper = blend(
        0.030,
        limb((a[0] + 0.002, 0.040, a[2] - 0.018), (b[0], 0.036, b[2] - 0.02), 0.038 + w, 0.043 + w, low),
        limb(
            (b[0], 0.034, b[2] - 0.02),
            (b[0] - 0.004 - point * 0.012, 0.030 + tip, b[2] + 0.062 + point * 0.028),
            0.043 + w,
            0.027 + w - point * 0.014,
            low,
        ),
        limb((a[0], 0.06, a[2] - 0.004), (a[0], height + 0.03, a[2] - 0.006), 0.039 + w, 0.041 + w),
        limb((a[0], 0.085, a[2] + 0.012), (b[0] - 0.004, 0.040, b[2] - 0.015), 0.034 + w, 0.030 + w),
    )
    up = common(0.004, upper, plane((0, 0.012, 0), (0, -1, 0)), plane((0, height, 0), (0, 1, 0)))
    s = common(0.004, grow(upper, 0.0045), plane((0, 0.019, 0), (0, 1, -tip * 4)), plane((0, 0.0, 0), (0, -1, 0)))
    u = sculpt(up, 0.006, tris, colour, strip=strip)
    return foot_w(join(u, sculpt(s, 0.005, tris // 3, sole)))


# ---------------------------------------------------------------- hair

SKULL = np.array((0, 1.699, -0.012)), np.array((0.0725, 0.088, 0.094))


def combed(pole, ridges=15, deep=0.0045, thick=0.010, rise=0.010, seed=1):
    """Hair combed toward one point (a knot, a crown, a parting's end): a cap over the skull whose ridges all run there."""
    C, R = SKULL
    A = pole - C
    A = A / np.linalg.norm(A)
    X = np.cross(A, (0, 1, 0) if abs(A[1]) < 0.8 else (0, 0, 1))
    X /= np.linalg.norm(X)
    Y = np.cross(A, X)
    r = np.random.RandomState(seed)
    ph = r.uniform(0, 6, 2)
    base = ball(C, R)
    hole = blend(0.02, ball((0, 1.636, 0.088), (0.067, 0.112, 0.072)), ball((0, 1.60, 0.030), (0.10, 0.052, 0.052)))
    nape = limb((-0.2, 1.515, -0.075), (0.2, 1.515, -0.075), 0.088)

    def d(p):
        q = (p - C) / R
        az = np.arctan2(q @ X, q @ Y)
        w = az * ridges / 2 + 0.5 * np.sin(3 * az + ph[0])
        g = np.abs(np.sin(w)) ** 0.7  # round ridges, sharp grooves
        up = smooth(q[:, 1], 0.2, 1) * smooth(q[:, 2], -0.6, 0.7)
        return base(p) - thick - rise * up - deep * (g - 0.5) * (1 + 0.3 * np.sin(5 * az + ph[1]))

    return carve(0.010, d, hole, nape)


def tied_hair(colour='#4a2f1d', cord='#a01c1c', tris=620):
    """Long hair, combed back and tied at the nape."""
    knot = np.array((0, 1.648, -0.122))
    tail = blend(
        0.003,
        *[
            strand(
                [
                    knot,
                    knot + (x * 0.3, -0.012, -0.020),
                    knot + (x, -0.055, -0.034 - abs(x) * 0.2),
                    knot + (x * 1.1, -0.100, -0.028),
                    knot + (x * 0.9 + 0.003, -0.135 + y, -0.032),
                ],
                [0.009, 0.0115, 0.0140, 0.0110, 0.0015],
                steps=5,
            )
            for x, y in ((-0.008, 0.012), (0.001, 0), (0.009, 0.018))
        ]
    )
    f = blend(0.008, combed(knot), ball(knot + (0, 0, 0.004), (0.016, 0.013, 0.012)), tail)
    m = sculpt(f, 0.0045, tris, colour)
    comb(m, SKULL[0], knot - SKULL[0])
    y = m.p[:, 1]
    m.wash('#ffe0b8', 0.22 * smooth(y, 1.73, 1.80)).wash('#66544c', 0.5 * smooth(-y, -1.66, -1.54))
    tie = sculpt(ball(knot + (0, -0.005, -0.012), (0.0185, 0.0085, 0.0175), turn((1, 0, 0), 35)), 0.004, 60, cord)
    m = join(m, tie)
    h, hangs = smooth(m.p[:, 1], 1.48, 1.62), smooth(-m.p[:, 1], -1.645, -1.605) * smooth(-m.p[:, 2], 0.118, 0.132)
    m.w = {'head': h * (1 - hangs), 'neck': (1 - h) * (1 - hangs), 'hair': hangs}
    return m

"""Other builds on the one skeleton: what is worn is bent, drawn longer or blown up after it was made for the hero. Bones never move.

A build is six digits for head, shoulders, arms, legs, stoop and bulk; the hero is 555505, a step is a tenth.
"""
import numpy as np
from .loft import figure, smooth
from .rig import L


def build(digits, **more):
    """Everything lofted after this call has this bulk and these shoulders; figure() is the hero again."""
    bulk, wide = int(digits[5]) - 5, int(digits[1]) - 5
    figure(**{**dict(trunk=1 + 0.08 * bulk, limbs=1 + 0.09 * bulk, shoulder=-0.018 * wide), **more})


def shape(pieces, digits, hump=0.0):
    """The made pieces with this build's head, arms and stoop. hump: metres that the back rises under its clothes."""
    head, arms, stoop = int(digits[0]) - 5, int(digits[2]) - 5, int(digits[4])
    for name, m in pieces.items():
        if m is None:
            continue
        if head and name == 'p_head':
            m.p = bigger(m.p, 1 + 0.1 * head)
        if arms:
            longer_arms(m, 0.06 * arms)
        if hump:
            x, y, z = m.p.T
            k = np.exp(-((y - 1.42) / 0.15) ** 2 - (x / 0.17) ** 2) * smooth(-z, -0.02, 0.06) * smooth(1.62 - y, 0, 0.08)
            m.p = m.p + np.column_stack([0 * x, 0.35 * hump * k, -hump * k])
        if stoop:
            m.p = stooped(m.p, stoop)
    return pieces


def stooped(p, steps):
    """The head hangs 3 cm forward and 1 cm down for each step; the neck and the chest's top go part of the way."""
    k = smooth(p[:, 1], 1.34, 1.60) * smooth(0.30 - np.abs(p[:, 0]) + 2 * np.clip(p[:, 1] - 1.50, 0, 1), 0, 0.16)
    return p + np.outer(k, (0, -0.010 * steps, 0.030 * steps))


def bigger(p, k, at=(0, 1.565, -0.018)):
    """The head grown from its neck; what reaches below the chin stays with the shoulders."""
    w = 1 + (k - 1) * smooth(p[:, 1], 1.46, 1.56)
    return at + (p - at) * w[:, None]


TRUNK = ('pelvis', 'spine', 'chest', 'neck', 'cape', 'cape_end', 'coat_L', 'coat_R', 'sash')


def pear(m, wide, out=0.0, legs=0.0):
    """A heavier trunk under all that he wears. wide: [(height, how many times wider)], out: metres the arms are moved aside,
    legs: and the legs."""
    share = lambda *names: sum((m.w[b] for b in names if b in m.w), np.zeros(len(m.p)))
    y, side = m.p[:, 1], np.sign(m.p[:, 0]) * smooth(np.abs(m.p[:, 0]), 0, 0.05)
    k = np.interp(y, *np.array(sorted(wide)).T)
    t, a, l = share(*TRUNK), share(*[b + s for b in ('upperarm_', 'forearm_', 'hand_', 'fingers_', 'tips_', 'thumb_') for s in 'LR']), share(*[b + s for b in ('thigh_', 'shin_', 'foot_', 'toe_') for s in 'LR'])
    c = share('shoulder_L', 'shoulder_R')
    belly = smooth(m.p[:, 2], -0.02, 0.10)
    m.p = m.p + np.column_stack([m.p[:, 0] * (k - 1) * (t + 0.6 * l * smooth(y, 0.55, 0.95)) + side * (out * (a + 0.6 * c) + legs * l), 0 * y, (m.p[:, 2] + 0.01) * (k - 1) * (t + l * smooth(y, 0.55, 0.95)) * (0.75 + 0.35 * belly)])
    return m


def longer_arms(m, by):
    """Forearms drawn out by so many metres, the hand with them: all of it hangs on the forearm's bone."""
    e, w = np.array(L['elbow']), np.array(L['wrist'])
    d = (w - e) / np.linalg.norm(w - e)
    for side, s in (('L', 1), ('R', -1)):
        arm = sum((m.w[b + side] for b in ('forearm_', 'hand_', 'fingers_', 'tips_', 'thumb_') if b + side in m.w), np.zeros(len(m.p)))
        t = np.clip((m.p * (s, 1, 1) - e) @ d / np.linalg.norm(w - e), 0, 1) * (arm > 0.02)
        m.p = m.p + np.outer(t * by, d * (s, 1, 1))
        for b in [b + side for b in ('hand_', 'fingers_', 'tips_', 'thumb_') if by > 0 and b + side in m.w]:
            m.w['forearm_' + side] = m.w.get('forearm_' + side, 0) + m.w.pop(b)
    return m

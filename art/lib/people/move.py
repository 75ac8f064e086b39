"""Poses: feet, hands and looks are given as places; the limbs follow. clip.py makes moves of them.

A pose holds channels (see REST). Hands are kept in the chest's own frame as it stands at rest, so they go with the body:
`at` the grip, `blade` where a held blade points, `edge` where its edge and the knuckles look, `elbow` where the elbow
points. Feet are places on the ground.
"""
import numpy as np
from .solid import turn as about
from .rig import MAN, GRIP, BLADE, SPRINGS, THUMB, hand_axes

J = {n: np.array(b[1], float) for n, b in MAN.items()}
EDGE = np.array((0, -0.9397, -0.342))


def unit(v):
    v = np.array(v, float)
    return v / max(np.linalg.norm(v), 1e-9)


def rot(pitch=0, yaw=0, roll=0):
    """Degrees: pitch bows forward, yaw turns to his left, roll leans to his left."""
    p, y, r = np.radians((pitch, yaw, -roll))
    X = np.array([[1, 0, 0], [0, np.cos(p), -np.sin(p)], [0, np.sin(p), np.cos(p)]])
    Y = np.array([[np.cos(y), 0, np.sin(y)], [0, 1, 0], [-np.sin(y), 0, np.cos(y)]])
    Z = np.array([[np.cos(r), -np.sin(r), 0], [np.sin(r), np.cos(r), 0], [0, 0, 1]])
    return Y @ X @ Z


def basis(a, b):
    """A frame along a, with b to its side."""
    a = unit(a)
    b = unit(np.array(b, float) - a * np.dot(a, b))
    return np.column_stack([a, b, np.cross(a, b)])


M = np.array((-1, 1, 1.0))
REST = {
    'hips': np.zeros(3),
    'hipr': np.zeros(3),
    'spine': np.zeros(3),
    'head': np.zeros(3),
    'R.at': GRIP.copy(),
    'R.blade': BLADE.copy(),
    'R.edge': EDGE.copy(),
    'R.elbow': np.array((-0.35, -0.1, -1.0)),
    'R.shrug': np.zeros(3),
    'L.at': GRIP * M,
    'L.blade': BLADE.copy(),
    'L.edge': EDGE.copy(),
    'L.elbow': np.array((0.35, -0.1, -1.0)),
    'L.shrug': np.zeros(3),
    'FR': np.zeros(3),
    'FRr': np.zeros(3),
    'FL': np.zeros(3),
    'FLr': np.zeros(3),
    'knees': np.zeros(2),
    'R.open': np.zeros(1),  # 0 a fist, 1 a flat hand
    'L.open': np.zeros(1),
    'both': np.zeros(2),  # how much the left hand holds on to the right one's thing, and how far up its shaft
    'whole': np.zeros(3),  # the whole figure, feet and all, turned about its hips
    'lift': np.zeros(3),  # and moved
}

POLE = {'R': np.array((-0.35, -0.1, -1.0)), 'L': np.array((0.35, -0.1, -1.0))}  # where an elbow points at rest
HAND = ('at', 'blade', 'edge', 'elbow', 'open')
ELBOW = {'R': (-0.6, -0.7, -0.35), 'L': (0.6, -0.7, -0.35)}


def pose(base=None, **k):
    """A pose from another one with some channels changed. Keywords: the channels; FR, FL: a foot's x, y, z from where it
    rests[, pitch, yaw, roll]; R, L: a hand in the chest's frame, right, left: the same in the figure's axes, a tuple or
    dict of HAND. A hand whose edge is not given holds its wrist straight."""
    p = {c: v.copy() for c, v in (base or REST).items()}
    for c, v in k.items():
        if c in ('FR', 'FL'):
            p[c] = np.array(v[:3], float)
            if len(v) > 3:
                p[c + 'r'] = np.array(tuple(v[3:]) + (0,) * (6 - len(v)), float)
        elif c not in ('R', 'L', 'right', 'left'):
            p[c] = np.array(v, float) * np.ones(len(REST[c]))
    turn, place = _chest(p)
    for c in ('R', 'L', 'right', 'left'):
        if c not in k:
            continue
        s, v = c[0].upper(), k[c]
        v = v if isinstance(v, dict) else {q: w for q, w in zip(HAND, v) if w is not None}
        v = {'elbow': ELBOW[s], **v}
        v = {q: np.array(w, float) * np.ones(len(REST[f'{s}.{q}'])) for q, w in v.items()}
        if c in ('right', 'left'):
            v = {q: w if q == 'open' else turn.T @ (w - place) + J['chest'] if q == 'at' else turn.T @ w for q, w in v.items()}
        if 'edge' not in v and 'blade' in v:
            v['edge'] = _straight(s, v)
        for q, w in v.items():
            p[f'{s}.{q}'] = w
    return p


def _chest(p):
    """How the chest is turned in a pose, and where it is."""
    H = rot(*p['hipr'])
    spine = J['pelvis'] + p['hips'] + H @ (J['spine'] - J['pelvis'])
    return H @ rot(*p['spine']), spine + H @ rot(*(p['spine'] * 0.45)) @ (J['chest'] - J['spine'])


def _straight(s, v):
    """Where the knuckles look when the wrist is not bent: away from the elbow, across the blade."""
    up, el, ha = J['upperarm_' + s], J['forearm_' + s], J['hand_' + s]
    elbow = two_bones(up, v['at'], unit(v['elbow']), up, el, ha, POLE[s])[2]
    f, b = unit(v['at'] - elbow), unit(v['blade'])
    e = f - b * (f @ b)
    down = np.array((0, -1.0, 0.2))
    return unit(e + 0.25 * (down - b * (down @ b)))


def arm(side, swing=0, out=0, bend=20, twist=0, wrist=0):
    """A hanging arm by angles: swing forward, out from the body, elbow bend, turn inward; as hand places."""
    s = -1 if side == 'R' else 1
    a, e, w = J['upperarm_' + side], J['forearm_' + side], J['hand_' + side]
    A = rot(-swing, 0, -out * s) @ rot(0, -twist * s, 0)
    up = unit(e - a)
    hinge = unit(np.cross(w - e, up)) if np.linalg.norm(np.cross(w - e, up)) > 0.01 else np.array((1.0, 0, 0))
    flex = about(hinge, -(bend - 24))
    g = GRIP if s < 0 else GRIP * M
    e2 = a + A @ (e - a)
    F = A @ flex
    H = F @ rot(-wrist)
    w2 = e2 + F @ (w - e)
    return {'at': w2 + H @ (g - w), 'blade': H @ BLADE, 'edge': H @ EDGE, 'elbow': A @ np.array((0.35 * s, -0.1, -1.0))}


def palm(side, at, fingers, faces, elbow=None, open=1):
    """An open hand: where it is, where its fingers point and what its palm looks at."""
    f, p = unit(fingers), unit(faces)
    b = np.cross(f, p) if side == 'R' else np.cross(p, f)
    return {'at': at, 'edge': f, 'blade': b, 'open': open, 'elbow': elbow or ((-0.5, -0.7, -0.5) if side == 'R' else (0.5, -0.7, -0.5))}


def between(a, b, t):
    """The pose t of the way from a to b; above 1 it goes past b."""
    return {c: a[c] + (b[c] - a[c]) * t for c in a}


def two_bones(a, target, pole, r0, r1, r2, pole0):
    """Two bones from a to the target. r0, r1, r2: their joints at rest. Returns both turns and the middle joint."""
    l1, l2 = np.linalg.norm(r1 - r0), np.linalg.norm(r2 - r1)
    d = target - a
    D = np.clip(np.linalg.norm(d), abs(l1 - l2) + 0.01, (l1 + l2) * 0.9985)
    d = unit(d)
    p = unit(pole - d * np.dot(pole, d))
    c = (l1 * l1 + D * D - l2 * l2) / (2 * l1 * D)
    s = np.sqrt(max(0, 1 - c * c))
    mid = a + l1 * (d * c + p * s)
    end = a + d * D
    return basis(mid - a, p) @ basis(r1 - r0, pole0).T, basis(end - mid, p) @ basis(r2 - r1, pole0).T, mid, end


def hands(p):
    """In the chest's frame as it stands at rest: {side: (the wrist's place, how the hand is turned)}."""
    out, held = {}, None
    for s in 'RL':
        at, b, e = p[s + '.at'], unit(p[s + '.blade']), unit(p[s + '.edge'])
        if s == 'L' and p['both'][0] > 0:
            w, far = np.clip(p['both'][0], 0, 1), p['both'][1]
            at, b, e = at + w * (held[0] + held[1] * far - at), b + w * (held[1] - b), e + w * (held[2] - e)
        D = basis(b, e) @ basis(BLADE, EDGE).T
        held = at, unit(b), e
        out[s] = at - D @ (GRIP * (M if s == 'L' else 1) - J['hand_' + s]), D
    return out


def solve(p):
    """Pose -> {bone: (turn from rest, place of its joint)} in the figure's axes."""
    T = {'root': (np.eye(3), np.zeros(3))}
    H = rot(*p['hipr'])
    at = J['pelvis'] + p['hips']
    T['pelvis'] = (H, at)
    S = H @ rot(*(p['spine'] * 0.45))
    C = H @ rot(*p['spine'])
    put = lambda b, par, D: T.__setitem__(b, (D, T[par][1] + T[par][0] @ (J[b] - J[par])))
    put('spine', 'pelvis', S)
    put('chest', 'spine', C)
    Hd = rot(*p['head'])  # the head looks where it looks, whatever the chest does
    q = _mix(C, Hd, 0.5)
    put('neck', 'chest', q)
    put('head', 'neck', Hd)
    cD, cP = T['chest']
    for s, (wrist, HD) in hands(p).items():
        k = -1 if s == 'R' else 1
        up, el, ha, sh = 'upperarm_' + s, 'forearm_' + s, 'hand_' + s, 'shoulder_' + s
        wrist, HD, pole = cP + cD @ (wrist - J['chest']), cD @ HD, cD @ p[s + '.elbow']
        # the shoulder lifts and reaches with the hand
        reach = cD.T @ (wrist - T['chest'][1]) + J['chest'] - J[up]
        u = unit(reach)
        lift = np.clip((u[1] + 0.25) * 34, 0, 30)
        fwd = np.clip((u[2] - 0.25) * 26, -12, 20) + np.clip(-u[0] * k * 22, 0, 14)
        SD = cD @ rot(0, -fwd * k, -lift * k) @ rot(*p[s + '.shrug'])
        put(sh, 'chest', SD)
        a = T[sh][1] + SD @ (J[up] - J[sh])
        U, F, mid, end = two_bones(a, wrist, pole, J[up], J[el], J[ha], POLE[s])
        # the forearm takes a part of the hand's turn about itself
        f = unit(end - mid)
        t0 = F @ EDGE_X[s]
        t1 = HD @ EDGE_X[s]
        t0 = t0 - f * (t0 @ f)
        t1 = t1 - f * (t1 @ f)
        ang = np.degrees(np.arctan2(np.cross(t0, t1) @ f, t0 @ t1))
        F = about(f, np.interp(ang, (-180, -110, 110, 180), (0, -55, 55, 0))) @ F
        T[up] = (U, a)
        T[el] = (F, mid)
        T[ha] = (HD, end)
        _fingers(T, s, p[s + '.open'][0], put)
    for s in 'RL':
        k = -1 if s == 'R' else 1
        i = 0 if s == 'R' else 1
        th, sn, ft, to = 'thigh_' + s, 'shin_' + s, 'foot_' + s, 'toe_' + s
        pitch, yaw, roll = p['F' + s + 'r']
        off = p['F' + s]
        Y = rot(0, yaw)
        D = Y @ rot(pitch, 0, roll)
        ball = J[to] + off
        heel = np.array((J[ft][0], 0, J[ft][2] - 0.055))
        if pitch >= 0:
            ank = ball + D @ (J[ft] - J[to])  # heel up: he stands on the ball
        else:
            hl = J[to] + off + Y @ (heel - J[to])
            ank = hl + D @ (J[ft] - heel)
        a = T['pelvis'][1] + H @ (J[th] - J['pelvis'])
        pole = Y @ np.array((k * (0.06 + p['knees'][i]), 0, 1.0)) + H @ np.array((0, 0, 0.6))
        U, F, mid, end = two_bones(a, ank, pole, J[th], J[sn], J[ft], np.array((0, 0, 1.0)))
        T[th] = (U, a)
        T[sn] = (F, mid)
        T[ft] = (D, end)
        flat = np.clip(1 - off[1] / 0.06, 0, 1) if pitch > 0 else 0
        put(to, ft, _mix(D @ rot(8 if off[1] > 0.02 else 0), Y, flat))
    for b, (parent, *_) in SPRINGS.items():
        put(b, parent, T[parent][0])
    if p['whole'].any() or p['lift'].any():
        W, c = rot(*p['whole']), T['pelvis'][1]
        T = {b: (W @ D, c + W @ (at - c) + p['lift']) if b != 'root' else (D, at) for b, (D, at) in T.items()}
    return T


EDGE_X = {'R': np.array((1.0, 0, 0)), 'L': np.array((1.0, 0, 0))}


def _fingers(T, s, open, put):
    """The fingers of one hand: 0 closed, 1 straight."""
    m, k = ((-1, 1, 1), -1) if s == 'R' else ((1, 1, 1), 1)
    turn = lambda axis, deg: about(axis * m, deg * k * open)  # mirrored for the right hand
    hand = T['hand_' + s][0]
    put('fingers_' + s, 'hand_' + s, hand @ turn(SPREAD[0], 74))
    put('tips_' + s, 'fingers_' + s, hand @ turn(SPREAD[0], 74 + 92))
    put('thumb_' + s, 'hand_' + s, hand @ turn(*SPREAD[1:]))


def _spread():
    """How the left hand opens: the fingers' axis, the thumb's, and the thumb's degrees."""
    _, out, down, thumb = hand_axes()
    a, b = unit(THUMB[1] - THUMB[0]), unit(-0.30 * out + 0.60 * down + 0.74 * thumb)
    return thumb, np.cross(a, b), np.degrees(np.arccos(a @ b))


SPREAD = _spread()


def _mix(A, B, t):
    """Part of the way from turn A to turn B."""
    R = A.T @ B
    c = np.clip((np.trace(R) - 1) / 2, -1, 1)
    a = np.arccos(c)
    if a < 1e-5:
        return A
    ax = np.array((R[2, 1] - R[1, 2], R[0, 2] - R[2, 0], R[1, 0] - R[0, 1]))
    return A @ about(ax, np.degrees(a) * t) if np.linalg.norm(ax) > 1e-9 else A


def flow(T, V, x, loop):
    """Through the keys without overshoot: flat at extremes, flowing in between."""
    n = len(T)
    if n == 1:
        return V[0].copy()
    i = int(np.clip(np.searchsorted(T, x, 'right') - 1, 0, n - 2))
    h = T[i + 1] - T[i]
    t = np.clip((x - T[i]) / h, 0, 1)
    sl = lambda a: (V[a + 1] - V[a]) / (T[a + 1] - T[a])

    def m(k):
        if k == 0 or k == n - 1:
            if not loop:
                return np.zeros_like(V[0])
            a, b = sl(n - 2), sl(0)
        else:
            a, b = sl(k - 1), sl(k)
        return np.where(a * b > 0, 2 * a * b / np.where(a + b == 0, 1, a + b), 0)

    return (
        (2 * t**3 - 3 * t**2 + 1) * V[i]
        + (t**3 - 2 * t**2 + t) * m(i) * h
        + (3 * t**2 - 2 * t**3) * V[i + 1]
        + (t**3 - t**2) * m(i + 1) * h
    )


HELD = {  # how things hang on the hero at rest: bone, the thing's own axes, its place
    'right': ('hand_R', np.column_stack([(1, 0, 0), BLADE, EDGE]), GRIP),
    'bow': ('hand_L', np.column_stack([EDGE, BLADE, (-1, 0, 0)]), GRIP * M + 0.108 * EDGE - 0.015 * BLADE + (0.04, 0, 0)),
    'shield': ('forearm_L', np.column_stack([(0, 0, -1), (0, 1, 0), (1, 0, 0)]), np.array((0.36, 1.04, 0.045))),
    'helmet': ('head', np.eye(3), np.array((0, 1.725, 0.012))),
    'back': (
        'chest',
        np.column_stack([(0.9062, 0.4229, 0), (0.4229, -0.9062, 0), (0, 0, -1)]),
        np.array((-0.2, 1.5, -0.215)),
    ),
}


def hang(m, how):
    """A thing as it hangs on the resting figure, bound to its bone."""
    b, A, at = HELD[how]
    return m.copy().turn(A).move(at).bone(b)


def bend(a, T, joints=None):
    """A mesh as model.corners gives it, in a solved pose."""
    joints = joints or J
    p, n, total = np.zeros_like(a['p']), np.zeros_like(a['n']), np.zeros(len(a['p']))
    for b, w in a['w'].items():
        i = np.flatnonzero(w > 0)
        D, at = T[b]
        p[i] += w[i, None] * (at + (a['p'][i] - joints[b]) @ D.T)
        n[i] += w[i, None] * (a['n'][i] @ D.T)
        total[i] += w[i]
    return {**a, 'p': p / total[:, None], 'n': n / np.maximum(np.linalg.norm(n, axis=1), 1e-9)[:, None]}

"""What hangs on a figure follows by weight and air: hair, sash, coat tails, cape."""
import numpy as np
from .rig import MAN, SPRINGS

J = {n: np.array(b[1], float) for n, b in MAN.items()}
REST = {b: np.subtract(end, joint) for b, (_, joint, end) in SPRINGS.items()}
PULL = {  # how stiffly it keeps to its rest shape, how much the air brakes it, and how much of the wind of a run it feels
    'hair': (90, 9, 0.7), 'hair_end': (40, 7, 0.7), 'sash': (16, 6, 0.6), 'coat_L': (14, 8, 0.25), 'coat_R': (14, 8, 0.25), 'cape': (6, 8, 0.2), 'cape_end': (10, 8, 0.25)
}  # fmt: skip


def swing(frames, fps, loop, speed, steps=4):
    """Turns the spring bones of solved frames. speed: how he moves, metres a second. A loop is run until it closes."""
    n, dt = len(frames), 1 / fps / steps
    order = list(range(n - 1)) * 2 if loop else [0] * fps + list(range(n))
    tip, pace, root = {}, {}, {}
    for at in order:
        T = dict(frames[at])  # the last time round stays
        for b, r in REST.items():
            parent, long = SPRINGS[b][0], np.linalg.norm(r)
            D, place = T[parent]
            joint, aim = place + D @ (J[b] - J[parent]), D @ r
            if b not in tip:
                tip[b], pace[b], root[b] = joint + aim, np.zeros(3), joint
            stiff, brake, wind = PULL[b]
            for k in range(1, steps + 1):
                a = root[b] + (joint - root[b]) * k / steps
                pull = stiff * (a + aim - tip[b]) - brake * (pace[b] + speed * wind) - (0, 9.8, 0)
                p = _outside(b, a, tip[b] + (pace[b] + pull * dt) * dt, T) - a
                p = a + p * (long / np.linalg.norm(p))
                tip[b], pace[b] = p, np.clip((p - tip[b]) / dt, -12, 12)
            root[b] = joint
            T[b] = (_onto(aim, tip[b] - joint) @ D, joint)
        frames[at] = T
    if loop:
        frames[-1] = {**frames[-1], **{b: frames[0][b] for b in SPRINGS}}
    return frames


def _onto(a, b):
    """The shortest turn from direction a to b."""
    a, b = a / np.linalg.norm(a), b / np.linalg.norm(b)
    v, c = np.cross(a, b), a @ b
    K = np.array([[0, -v[2], v[1]], [v[2], 0, -v[0]], [-v[1], v[0], 0]])
    return np.eye(3) + K + K @ K / max(1 + c, 1e-6)


def _outside(b, joint, p, T):
    """Keeps a hanging end out of the body, behind back and thighs, and above the ground."""
    D, r = T[SPRINGS[b][0]][0], REST[b]
    v = D.T @ (p - joint)
    if b == 'sash':
        v = np.maximum(v, (0, -9, -0.02))
    elif b[:4] == 'coat':
        thigh = D.T @ T['thigh_' + b[-1]][0] @ (J['shin_' + b[-1]] - J['thigh_' + b[-1]])
        v[2] = min(v[2], r[2] + min(thigh[2], 0.0) * 1.05)
        v[0] = np.clip(v[0], r[0] - 0.10, r[0] + 0.10)
    else:
        v[2] = min(v[2], r[2] * 0.8)
        v[0] = np.clip(v[0], -0.16, 0.16)
    if b == 'hair':
        v[1] = min(v[1], r[1] * 0.6)  # a mane is lifted, never thrown over
    p = joint + D @ v
    if b[:4] in ('coat', 'cape'):  # wide cloth is never flung over his head
        p[1] = min(p[1], joint[1] - 0.12)
    p[1] = max(p[1], min(0.03, joint[1] - 0.01))
    return p

"""Arms between poses: poses say where hands are, but between them arms go by their joints. So hands move in arcs, and
no wrist or elbow snaps over.
"""
import numpy as np
from ..glb import quat
from .move import BLADE, EDGE, GRIP, J, M, POLE, two_bones, about, basis, hands, unit


def _elbows(s, told, wrist, hand):
    """Where the elbows of one pose after another lie well: near where they were told to point, with wrists that twist and
    bend little, and never far from the pose before. The best way through a table of angles about the arm."""
    arm = wrist - J['upperarm_' + s]
    arm /= np.linalg.norm(arm, axis=1)[:, None]
    A = np.radians(np.arange(0, 360, 10))[:, None]
    side = np.cross(arm, (0.31, 0.12, 0.94))
    side /= np.linalg.norm(side, axis=1)[:, None]
    ways = np.cos(A) * side[:, None] + np.sin(A) * np.cross(arm, side)[:, None]  # poses, angles, 3
    twist, bent = _strain(s, wrist, hand, ways)
    told = told / np.linalg.norm(told, axis=1)[:, None]
    cost = (1 - (ways * told[:, None]).sum(2)) * 1.6 * (1 - (told * arm).sum(1) ** 2)[:, None]
    cost += (np.maximum(np.abs(twist) - 55, 0) / 32) ** 2 + (np.maximum(bent - 40, 0) / 32) ** 2
    best, back = cost[0], []
    for a, b, c in zip(ways, ways[1:], cost[1:]):
        step = best[:, None] + 0.4 * (1 - a @ b.T)
        back.append(step.argmin(0))
        best = step.min(0) + c
    way = [int(best.argmin())]
    for b in back[::-1]:
        way.append(int(b[way[-1]]))
    return ways[np.arange(len(way)), way[::-1]]


def joints_of(poses):
    """The arms of key poses as joints: for each side the upper arm's turn, the elbow's, the forearm's twist, the wrist's bend."""
    held, out = [hands(p) for p in poses], {}
    for s in 'RL':
        wrist, hand = np.array([h[s][0] for h in held]), np.array([h[s][1] for h in held])
        r0, r1, r2, pole0 = *(J[b + s] for b in ('upperarm_', 'forearm_', 'hand_')), POLE[s]
        far = np.linalg.norm(wrist - r0, axis=1)[:, None]
        wrist = r0 + (wrist - r0) * np.maximum(1, 0.25 / far)  # no arm folds closer
        joints = []
        for w, h, way in zip(wrist, hand, _elbows(s, np.array([p[s + '.elbow'] for p in poses]), wrist, hand)):
            U, F, _, _ = two_bones(r0, w, way, r0, r1, r2, pole0)
            q, f = quat([F.T @ h])[0], unit(r2 - r1)
            twist = (2 * np.degrees(np.arctan2(q[:3] @ f, q[3])) + 180) % 360 - 180
            bend = quat([F.T @ h @ about(f, -twist)])[0]
            angle = 2 * np.degrees(np.arccos(np.clip(abs(bend[3]), 0, 1)))
            axis = bend[:3] * np.sign(bend[3] or 1)
            # what no wrist can do it does in part
            joints.append((U, U.T @ F, [np.interp(twist, (-180, -85, 85, 180), (-110, -85, 85, 110))], about(axis, np.interp(angle, (0, 80, 180), (0, 80, 105)))))
        U, E, t, B = zip(*joints)
        out[s] = quat(U), quat(E), np.array(t), quat(B)
    return out


def hand_of(s, joints):
    """The channels of a hand from its arm's joints."""
    r0, r1, r2 = (J[b + s] for b in ('upperarm_', 'forearm_', 'hand_'))
    U, E, B = (_matrix(joints[i]) for i in (0, 1, 3))
    F = U @ E
    H = F @ B @ about(r2 - r1, joints[2][0])
    at = r0 + U @ (r1 - r0) + F @ (r2 - r1) + H @ (GRIP * (M if s == 'L' else 1) - r2)
    return {s + '.at': at, s + '.blade': H @ BLADE, s + '.edge': H @ EDGE, s + '.elbow': U @ POLE[s] + F @ POLE[s]}


def _strain(s, wrist, hand, ways):
    """Degrees that a wrist is twisted and bent, for every frame and every way (frames, ways, 3) that the elbow may point."""
    r0, r1, r2 = J['upperarm_' + s], J['forearm_' + s], J['hand_' + s]
    l1, l2 = np.linalg.norm(r1 - r0), np.linalg.norm(r2 - r1)
    d = wrist - r0
    far = np.clip(np.linalg.norm(d, axis=1), abs(l1 - l2) + 0.01, (l1 + l2) * 0.9985)
    d = d / np.linalg.norm(d, axis=1)[:, None]
    c = ((l1 * l1 + far * far - l2 * l2) / (2 * l1 * far))[:, None, None]
    mid = l1 * (d[:, None] * c + ways * np.sqrt(np.maximum(0, 1 - c * c)))
    f = (d * far[:, None])[:, None] - mid
    f /= np.linalg.norm(f, axis=2)[..., None]
    side = ways - f * (ways * f).sum(2)[..., None]
    side /= np.linalg.norm(side, axis=2)[..., None]
    rest = basis(r2 - r1, POLE[s])
    x = rest.T @ (1.0, 0, 0)  # where his own left is for the resting forearm
    t0 = f * x[0] + side * x[1] + np.cross(f, side) * x[2]
    t1 = hand[:, None, :, 0]
    t0, t1 = t0 - f * (t0 * f).sum(2)[..., None], t1 - f * (t1 * f).sum(2)[..., None]
    twist = np.degrees(np.arctan2((np.cross(t0, t1) * f).sum(2), (t0 * t1).sum(2)))
    return twist, np.degrees(np.arccos(np.clip(((hand @ rest[:, 0])[:, None] * f).sum(2), -1, 1)))


def _matrix(q):
    x, y, z, w = q / np.linalg.norm(q)
    return np.array([[1 - 2 * (y * y + z * z), 2 * (x * y - z * w), 2 * (x * z + y * w)], [2 * (x * y + z * w), 1 - 2 * (x * x + z * z), 2 * (y * z - x * w)], [2 * (x * z - y * w), 2 * (y * z + x * w), 1 - 2 * (x * x + y * y)]])

"""Clips: poses with times. Every channel flows through its keys and rests at its extremes; a foot given a new place
steps there and otherwise stands still; hips lead, hands and head arrive last; a blade turns its edge to where it goes.
"""
import numpy as np
from ..glb import quat
from .move import BLADE, EDGE, GRIP, J, M, POLE, REST, _bend, _flow, _turn, between, hands, solve, strain, unit
from .swing import swing

FPS = 30
HIPS_LEAD = {'hips': -0.03, 'hipr': -0.035, 'spine': -0.012, 'head': 0.02, 'L.at': 0.02}
LOOSE = {'head': 0.03, 'L.at': 0.02}
FEET = ('FR', 'FL', 'FRr', 'FLr')


class Clip:
    """frames: its length in thirtieths of a second; keys: [(seconds, pose)]; a loop's last pose is its first.
    also: called with (0..1, pose) to add motion of its own. keen: his right hand cuts, so the edge must lead.
    speed: metres a second that he moves while it plays, forward or (sideways, forward), for what flutters behind him."""

    fps = FPS

    def __init__(s, frames, keys, loop=False, lag=LOOSE, also=None, keen=False, speed=0.0):
        s.n, s.length, s.loop, s.lag, s.also, s.keen = frames, frames / FPS, loop, lag, also, keen
        s.speed = np.array((speed[0], 0, speed[1]) if np.ndim(speed) else (0, 0, speed), float)
        keys = sorted(keys, key=lambda k: k[0])
        if loop and keys[-1][0] < s.length - 1e-6:
            keys.append((s.length, keys[0][1]))
        s.t, s.p = np.array([k[0] for k in keys], float), [k[1] for k in keys]
        s.arms = _arms(s.p[:-1] * 2 + s.p if loop else s.p)

    def at(s, t):
        """The pose at a time."""
        out = {}
        for c in REST:
            x = t - s.lag.get(c, 0)
            x = x % s.length if s.loop else np.clip(x, 0, s.length)
            if c in ('R.at', 'L.at'):  # arms go by their joints, so that hands move in arcs and wrists stay whole
                T = np.concatenate([s.t[:-1] - s.length, s.t[:-1], s.t + s.length]) if s.loop else s.t
                out.update(_hand(c[0], [_flow(T, v, x, False) for v in s.arms[c[0]]]))
            elif c in FEET:
                out[c] = _tread(s.t, s.p, c, x, s.loop)
            elif c[2:] not in ('blade', 'edge', 'elbow'):
                out[c] = _flow(s.t, [p[c] for p in s.p], x, s.loop)
        return s.also(t / s.length, out) or out if s.also else out

    def frames(s):
        """Every frame solved: {bone: (turn from rest, place)}."""
        poses = [s.at(i / FPS) for i in range(s.n + 1)]
        if s.keen:
            poses = _keen(poses, [solve(p) for p in poses])
        return swing([solve(p) for p in poses], FPS, s.loop, s.speed)


def blow(frames, at, start, wind, cut, thru, end=None, wound=None, back=None, more=(), **how):
    """A blow that lands at a second: he winds up, cuts fast, swings past and settles, and is back in time.

    wind may be a list of poses that he passes on the way up. wound, back: when he is wound up, and when back."""
    wind = wind if isinstance(wind, list) else [wind]
    length, wound = frames / FPS, wound or max(at - 0.15, at * 0.58)
    past = at + min(0.11, (length - at) * 0.2)
    back = back or min(length - 0.02, past + max(0.3, (length - past) * 0.72))
    keys = [(0, start)] + [(wound * (i + 1) / len(wind), w) for i, w in enumerate(wind)]
    keys += [(at, cut), (past, thru), (past + (back - past) * 0.4, between(thru, cut, 0.14)), *more, (back, end or start), (length, end or start)]
    return Clip(frames, keys, **{'lag': HIPS_LEAD, 'keen': True, **how})


def _tread(T, P, c, x, loop):
    """A foot: from one place on the ground to another it steps; in the air it flows."""
    i = int(np.clip(np.searchsorted(T, x, 'right') - 1, 0, max(len(T) - 2, 0)))
    a, b = P[i], P[min(i + 1, len(P) - 1)]
    f = c[:2]
    far = np.linalg.norm(b[f] - a[f]) + abs(b[f + 'r'][1] - a[f + 'r'][1]) / 200
    if max(a[f][1], b[f][1]) > 1e-3 or far < 0.015 or a is b:
        return _flow(T, [p[c] for p in P], x, loop)
    t = np.clip((x - T[i]) / (T[i + 1] - T[i]), 0, 1)
    go = np.clip((t - 0.14) / 0.72, 0, 1)  # up first, then over, then down
    go = go**3 * (10 - 15 * go + 6 * go * go)
    v = a[c] + (b[c] - a[c]) * go
    up = np.sin(np.pi * t) ** 0.8
    if c == f:
        v[1] = up * (0.025 + 0.13 * far)
    else:
        v[0] += up * (14 + 40 * far) * (0.6 - t)
    return v


def _keen(poses, solved):
    """The same poses with the edge of the right hand's blade turned to where the blade goes, the more the faster it is."""
    tips = np.array([T['hand_R'][1] + T['chest'][0] @ unit(p['R.blade']) * 0.65 for p, T in zip(poses, solved)])
    roll, much = np.zeros(len(poses)), np.zeros(len(poses))
    for i, (p, T, v) in enumerate(zip(poses, solved, np.gradient(tips, 1 / FPS, axis=0))):
        b, e = unit(p['R.blade']), T['chest'][0].T @ v
        e = e - b * (e @ b)
        much[i] = np.clip((np.linalg.norm(e) - 2.5) / 4, 0, 0.9)
        roll[i] = np.arctan2(np.cross(p['R.edge'], e) @ b, p['R.edge'] @ e)
    # a blade has two edges: the nearer one leads when it is fastest, and stays ahead
    top = int(much.argmax())
    near = np.round(roll[top] / np.pi) * np.pi
    roll = np.r_[np.unwrap(roll[: top + 1][::-1], period=np.pi)[::-1], np.unwrap(roll[top:], period=np.pi)[1:]] - near
    roll = _soft(np.clip(roll, -1.6, 1.6) * much, np.ones(len(roll)), 1.0)
    return [{**p, 'R.edge': np.cos(a) * p['R.edge'] + np.sin(a) * np.cross(unit(p['R.blade']), p['R.edge'])} for p, a in zip(poses, roll)]


def _elbows(s, told, wrist, hand):
    """Where the elbows of one pose after another lie well: near where they were told to point, with wrists that twist and
    bend little, and never far from the pose before. The best way through a table of angles about the arm."""
    arm = wrist - J['upperarm_' + s]
    arm /= np.linalg.norm(arm, axis=1)[:, None]
    A = np.radians(np.arange(0, 360, 10))[:, None]
    side = np.cross(arm, (0.31, 0.12, 0.94))
    side /= np.linalg.norm(side, axis=1)[:, None]
    ways = np.cos(A) * side[:, None] + np.sin(A) * np.cross(arm, side)[:, None]  # poses, angles, 3
    twist, bent = strain(s, wrist, hand, ways)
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


def _arms(poses):
    """The arms of key poses as joints: for each side the upper arm's turn, the elbow's, the forearm's twist, the wrist's bend."""
    held, out = [hands(p) for p in poses], {}
    for s in 'RL':
        wrist, hand = np.array([h[s][0] for h in held]), np.array([h[s][1] for h in held])
        r0, r1, r2, pole0 = *(J[b + s] for b in ('upperarm_', 'forearm_', 'hand_')), POLE[s]
        far = np.linalg.norm(wrist - r0, axis=1)[:, None]
        wrist = r0 + (wrist - r0) * np.maximum(1, 0.25 / far)  # no arm folds closer
        joints = []
        for w, h, way in zip(wrist, hand, _elbows(s, np.array([p[s + '.elbow'] for p in poses]), wrist, hand)):
            U, F, _, _ = _bend(r0, w, way, r0, r1, r2, pole0)
            q, f = quat([F.T @ h])[0], unit(r2 - r1)
            twist = (2 * np.degrees(np.arctan2(q[:3] @ f, q[3])) + 180) % 360 - 180
            bend = quat([F.T @ h @ _turn(f, -twist)])[0]
            angle = 2 * np.degrees(np.arccos(np.clip(abs(bend[3]), 0, 1)))
            axis = bend[:3] * np.sign(bend[3] or 1)
            # what no wrist can do it does in part
            joints.append((U, U.T @ F, [np.interp(twist, (-180, -85, 85, 180), (-110, -85, 85, 110))], _turn(axis, np.interp(angle, (0, 80, 180), (0, 80, 105)))))
        U, E, t, B = zip(*joints)
        out[s] = quat(U), quat(E), np.array(t), quat(B)
    return out


def _hand(s, joints):
    """The channels of a hand from its arm's joints."""
    r0, r1, r2 = (J[b + s] for b in ('upperarm_', 'forearm_', 'hand_'))
    U, E, B = (_matrix(joints[i]) for i in (0, 1, 3))
    F = U @ E
    H = F @ B @ _turn(r2 - r1, joints[2][0])
    at = r0 + U @ (r1 - r0) + F @ (r2 - r1) + H @ (GRIP * (M if s == 'L' else 1) - r2)
    return {s + '.at': at, s + '.blade': H @ BLADE, s + '.edge': H @ EDGE, s + '.elbow': U @ POLE[s] + F @ POLE[s]}


def _soft(v, weight, wide):
    """Numbers smoothed over so many neighbours."""
    k = np.exp(-0.5 * (np.arange(-9, 10) / wide) ** 2)
    pad = lambda x: np.r_[np.full(9, x[0]), x, np.full(9, x[-1])]
    return np.convolve(pad(v * weight), k, 'valid') / np.convolve(pad(weight), k, 'valid')


def _matrix(q):
    x, y, z, w = q / np.linalg.norm(q)
    return np.array([[1 - 2 * (y * y + z * z), 2 * (x * y - z * w), 2 * (x * z + y * w)], [2 * (x * y + z * w), 1 - 2 * (x * x + z * z), 2 * (y * z - x * w)], [2 * (x * z - y * w), 2 * (y * z + x * w), 1 - 2 * (x * x + y * y)]])

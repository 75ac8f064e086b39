"""Clips: poses with times. Every channel flows through its keys and rests at its extremes; a foot given a new place
steps there and otherwise stands still; hips lead, hands and head arrive last; a blade turns its edge to where it goes.
"""
import numpy as np
from .arms import hand_of, joints_of
from .move import REST, flow, between, solve, unit
from .rig import MAN
from .solid import turn
from .swing import swing

FPS = 30
HIPS_LEAD = {'hips': -0.03, 'hipr': -0.035, 'spine': -0.012, 'head': 0.02, 'L.at': 0.02}
LOOSE = {'head': 0.03, 'L.at': 0.02}
FEET = ('FR', 'FL', 'FRr', 'FLr')


class Clip:
    """frames: its length in thirtieths of a second; keys: [(seconds, pose)]; a loop's last pose is its first.
    also: called with (0..1, pose) to add motion of its own. keen: his right hand cuts, so the edge must lead.
    speed: metres a second that he moves while it plays, forward or (sideways, forward), for what flutters behind him.
    low: his hands come near the ground, which then turns what they hold until it lies flat."""

    fps = FPS

    def __init__(s, frames, keys, loop=False, lag=LOOSE, also=None, keen=False, speed=0.0, low=False):
        s.n, s.length, s.loop, s.lag, s.also, s.keen, s.low = frames, frames / FPS, loop, lag, also, keen, low
        s.speed = np.array((speed[0], 0, speed[1]) if np.ndim(speed) else (0, 0, speed), float)
        keys = sorted(keys, key=lambda k: k[0])
        if loop and keys[-1][0] < s.length - 1e-6:
            keys.append((s.length, keys[0][1]))
        s.t, s.p = np.array([k[0] for k in keys], float), [k[1] for k in keys]
        s.arms = joints_of(s.p[:-1] * 2 + s.p if loop else s.p)

    def at(s, t):
        """The pose at a time."""
        out = {}
        for c in REST:
            x = t - s.lag.get(c, 0)
            x = x % s.length if s.loop else np.clip(x, 0, s.length)
            if c in ('R.at', 'L.at'):  # arms go by their joints, so that hands move in arcs and wrists stay whole
                T = np.concatenate([s.t[:-1] - s.length, s.t[:-1], s.t + s.length]) if s.loop else s.t
                out.update(hand_of(c[0], [flow(T, v, x, False) for v in s.arms[c[0]]]))
            elif c in FEET:
                out[c] = _tread(s.t, s.p, c, x, s.loop)
            elif c[2:] not in ('blade', 'edge', 'elbow'):
                out[c] = flow(s.t, [p[c] for p in s.p], x, s.loop)
        return s.also(t / s.length, out) or out if s.also else out

    def frames(s):
        """Every frame solved: {bone: (turn from rest, place)}."""
        poses = [s.at(i / FPS) for i in range(s.n + 1)]
        if s.keen:
            poses = _keen(poses, [solve(p) for p in poses])
        if s.low:
            poses = [_flat(p, solve(p)) for p in poses]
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
        return flow(T, [p[c] for p in P], x, loop)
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


REACH = {'R': 1.0, 'L': 0.72}  # how far a staff or a sword, and a bow, go on beyond the fist


def _flat(p, T):
    """The same pose with what the fists hold lifted out of the ground."""
    (C, at), p = T['chest'], dict(p)
    for s, long in REACH.items():
        b = C @ unit(p[s + '.blade'])
        fist = (at + C @ (p[s + '.at'] - MAN['chest'][1]))[1]
        steep = np.clip((fist - 0.04) / long, 0.0, 1)
        if p[s + '.open'][0] < 0.7 and abs(b[1]) > steep:
            axis = unit(np.cross(b, (0, 1.0, 0)))
            lift = turn(axis, np.degrees(np.arcsin(np.clip(np.sign(b[1]) * steep, -1, 1)) - np.arcsin(b[1])))
            for c in ('.blade', '.edge'):
                p[s + c] = C.T @ lift @ C @ unit(p[s + c])
    return p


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
    soft = np.exp(-0.5 * np.arange(-4, 5) ** 2)
    roll = np.convolve(np.pad(np.clip(roll, -1.6, 1.6) * much, 4), soft / soft.sum(), 'valid')
    return [{**p, 'R.edge': np.cos(a) * p['R.edge'] + np.sin(a) * np.cross(unit(p['R.blade']), p['R.edge'])} for p, a in zip(poses, roll)]

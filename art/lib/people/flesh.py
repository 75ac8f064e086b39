"""What a beast is made of: legs grown on its joints, paws and hooves, fur carved as locks, weights, a painted coat."""
import numpy as np
from .loft import smooth
from .mesh import join, sculpt
from .move import unit
from .solid import *


def feet(J, made, tris, colour, tips=None):
    """All four paws or hooves as meshes of their own. made: paw or hoof with its size, gives the foot and its claws."""
    out = []
    for n, bone in (('finger', 'hand_L'), ('toe', 'foot_L')):
        foot, claws, cell = made(J[n])
        out.append(sculpt(foot, cell, tris, colour, strip='fur', bone=bone).both())
        if claws:
            out.append(sculpt(claws, cell * 0.6, 56, tips, bone=bone).both())
    return join(*out)


def paw(k=1.0, claw=0.0):
    """Four toes before a pad; k: its size, 1 for a wolf; claw: how long the claws are."""

    def at(place):
        x, _, z = place
        toes, claws = [], []
        for d, f in ((-0.028, -0.010), (-0.0098, 0.004), (0.0098, 0.004), (0.028, -0.010)):
            tip = np.array((x + d * 1.15 * k, 0.013 * k, z + (0.022 + f) * k))
            knuckle = (x + d * 1.1 * k, 0.031 * k, z + f * k)
            toes.append(strand([(x + d * k, 0.036 * k, z - 0.022 * k), knuckle, tip], np.array((0.011, 0.0145, 0.0115)) * k, steps=2))
            claws.append(strand([tip + (0, 0.004 * k, 0), tip + (0, 0.004 * k, claw * 0.6), tip + (0, -0.009 * k, claw + 0.008 * k)], [0.0065 * k, 0.005 * k, 0.001], steps=2))
        pad = ball((x, 0.034 * k, z - 0.030 * k), np.array((0.034, 0.032, 0.042)) * k)
        return blend(0.006 * k, pad, blend(0.002 * k, *toes)), blend(0, *claws) if claw else None, 0.0048 * k

    return at


def hoof(k=1.0):
    """A cloven hoof and the two spurs behind it."""

    def at(place):
        x, _, z = place
        half = []
        for s in (-1, 1):
            half.append(strand([(x + s * 0.013 * k, 0.066 * k, z - 0.030 * k), (x + s * 0.017 * k, 0.026 * k, z - 0.004 * k), (x + s * 0.013 * k, 0.008 * k, z + 0.026 * k)], np.array((0.018, 0.021, 0.008)) * k, steps=2))
            half.append(limb((x + s * 0.018 * k, 0.074 * k, z - 0.045 * k), (x + s * 0.022 * k, 0.044 * k, z - 0.064 * k), 0.011 * k, 0.005 * k))
        return common(0.003 * k, blend(0.002 * k, *half), box((x, 0.06 * k, z), (0.1 * k, 0.060 * k, 0.1 * k))), None, 0.0050 * k

    return at


def foreleg(J, r, blade=(0.04, 0.11, 0.07)):
    """r: thickness at shoulder, elbow, under the elbow, wrist, above the toes; blade: the shoulder blade's flesh."""
    a, e, w, t = (np.array(J[n], float) for n in ('shoulder', 'elbow', 'wrist', 'finger'))
    top = np.array(J['blade'], float)
    m = (e + w) / 2 + (0, 0.03, -0.006)
    return blend(
        r[1] * 0.5,
        ball((top * 0.45 + a * 0.55), blade, turn((1, 0, 0), -22)),
        limb(a + (0, 0, -0.012), e, r[0], r[1]),
        strand([e + (0, 0.01, 0), m, w], [r[2], r[2] * 0.80, r[3]]),
        limb(w, (t[0], r[4] * 1.7, t[2] - r[4]), r[3] * 1.05, r[4]),
    )


def hindleg(J, r, haunch=(0.05, 0.125, 0.108)):
    """r: thickness at hip, knee, hock, above the toes; haunch: the flesh of the thigh."""
    h, k, o, t = (np.array(J[n], float) for n in ('hip', 'knee', 'hock', 'toe'))
    calf = k * 0.55 + o * 0.45 + (0, 0, 0.010)
    return blend(
        r[1] * 0.4,
        ball(h * 0.62 + k * 0.38 + (0, 0, -0.015), haunch, turn((1, 0, 0), -14)),
        limb(h * 0.4 + k * 0.6 + (0, 0, -0.010), k + (0, -0.01, -0.01), r[0], r[1]),
        strand([k + (0, 0, -0.01), calf, o], [r[1], r[1] * 0.72, r[2]]),
        limb(o, (t[0], r[3] * 1.7, t[2] - r[3]), r[2], r[3]),
    )


def weigh(m, bones, thick, soft=0.034, without=()):
    """Weights by nearness. thick: how far the flesh of a bone reaches, so that legs don't drag the belly along."""
    names = [n for n in bones if n != 'root' and n not in without]
    D = []
    for n in names:
        a, e = np.array(bones[n][1]), np.array(bones[n][2])
        t = np.clip((m.p - a) @ (e - a) / ((e - a) @ (e - a)), 0, 1)
        D.append(np.linalg.norm(m.p - a - t[:, None] * (e - a), axis=1) - thick.get(n.split('_')[0], 0.035))
    W = np.exp(-(np.array(D) - np.min(D, 0)) / soft)
    W[W < 0.06] = 0
    m.w = dict(zip(names, W / W.sum(0)))
    return m


def locks(a, b, rows, up=(0, 1, 0)):
    """Fur carved as rows of pointed locks that lie over each other along the way from a to b; to be given to grow().

    A row: (how far from a the locks end, their length, thickness, how many go round, how far their points reach).
    """
    a, d = np.array(a, float), unit(np.subtract(b, a))
    u = unit(np.array(up, float) - d * np.dot(up, d))
    x = np.cross(u, d)

    def by(p):
        q = p - a
        s, turn = q @ d, np.abs(np.arctan2(q @ x, q @ u)) / (2 * np.pi)
        out = np.zeros(len(p))
        for i, (end, length, thick, n, point) in enumerate(rows):
            k = 1 - np.abs((turn * n + 0.5 * (i % 2)) % 1 - 0.5) * 2  # 0 between two locks, 1 on the ridge of one
            t = (end + point * k - s) / length
            rise = np.where(t > 0, np.clip(1 - t, 0, 1), np.clip(1 + t * length / (0.004 + 0.3 * thick), 0, 1))
            out = np.maximum(out, thick * (0.35 + 0.65 * k) * rise)
        return out

    return by


def several(*fs):
    """Of several coats of locks the thickest."""
    return lambda p: np.max([f(p) for f in fs], axis=0)


def coat(m, *layers):
    """Paint: the ground colour first, then (colour, share of it at x, y, z) laid over."""
    x, y, z = m.p.T
    m.col[:] = 1
    for colour, share in layers:
        m.wash(colour, np.broadcast_to(share(np.abs(x), y, z) if callable(share) else share, len(x)))
    return m


def up(v, a, b):
    """0 below a, 1 above b (or the other way round), softly."""
    return smooth(v, a, b) if a < b else smooth(-v, -a, -b)


def part(f, cell, tris, colour, bone='head'):
    """A small crisp thing on the head: an eye, a tusk, a nose."""
    return sculpt(f, cell, tris, colour, bone=bone)


def eye(at, r, colour, out=30, slit=False):
    """Both eyes with their pupils, looking forward and out degrees aside."""
    t = np.radians(out)
    d = np.array((np.sin(t), 0.05, np.cos(t)))
    at = np.array(at, float) - d * r * 0.3
    pupil = ball(at + d * r * 0.72, (r * 0.42, r * (0.75 if slit else 0.5), r * 0.42))
    return [part(mirror(ball(at, r)), r * 0.35, 60, colour), part(mirror(pupil), r * 0.2, 36, '#0d0a08')]

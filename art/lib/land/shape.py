"""Shapes. A Part is a handful of faces that know their colour, grain and material.

    wall = loft(...)                          make it lying anywhere handy,
    house += wall.turn(z=90).at(2, 0, 0.5)    then turn it, carry it and add it.

z is up, metres, a thing's front looks to -y. Colours are linear (lib/palette.py) and mean the colour that
shall be SEEN; the texture's own brightness is taken out when the part is finished.

Soft bevels cost almost nothing here: normals are averaged by the AREA of the faces that meet at less than
`smooth` degrees, so a big face stays flat and its narrow chamfer carries the whole turn of the light.
"""
import json
import os
import numpy as np
from .material import MATERIALS
from .palette import C

BOOK = json.load(open(os.path.dirname(os.path.abspath(__file__)) + '/textures.json'))
dice = np.random.default_rng(1)


def seed(n):
    """Every model begins with this: the same number gives the same model. (The one generator is set back, not replaced:
    other modules hold on to it.)"""
    dice.bit_generator.state = np.random.default_rng(n).bit_generator.state


def rand(a=0.0, b=1.0):
    return dice.uniform(a, b)


def shade(colour, spread=0.10, warm=0.04):
    """A colour (or its name) a little lighter or darker, warmer or cooler than written."""
    c = C[colour] if isinstance(colour, str) else np.asarray(colour, float)
    w = dice.normal(0, warm)
    return np.clip(c * (1 + dice.normal(0, spread)) * (1 + w, 1, 1 - w), 0, 1)


def steps(a, per):
    """Whole numbers of 1/per. Cut a hair beside the middle: sums differ in their last bit from run to run, and at a tie
    that would make another file."""
    return np.floor(np.asarray(a) * per + 0.5137).astype(np.int64)


def apply(m, v):
    """Matrix times each of many vectors, summed in a fixed order (the quick libraries change theirs from run to run)."""
    m = np.asarray(m)
    return m[..., 0] * v[:, :1] + m[..., 1] * v[:, 1:2] + m[..., 2] * v[:, 2:3]


def spin(x=0, y=0, z=0):
    """Turning matrix, degrees, about x, then y, then z."""
    a, b, c = np.radians([x, y, z])
    X = np.array([[1, 0, 0], [0, np.cos(a), -np.sin(a)], [0, np.sin(a), np.cos(a)]])
    Y = np.array([[np.cos(b), 0, np.sin(b)], [0, 1, 0], [-np.sin(b), 0, np.cos(b)]])
    Z = np.array([[np.cos(c), -np.sin(c), 0], [np.sin(c), np.cos(c), 0], [0, 0, 1]])
    return Z @ Y @ X


class Part:
    """Faces of 3 or 4 corners. Per corner: co, no, uv, col and dim (the shading into the corners, multiplied with
    col in the game); per face: n (3 or 4), mat (material's name)."""

    def __init__(s, co=(), no=(), uv=(), col=(), n=(), mat=(), dim=None):
        s.co, s.no, s.col = (np.array(a, float).reshape(-1, 3) for a in (co, no, col))
        s.uv = np.array(uv, float).reshape(-1, 2)
        s.n, s.mat = np.array(n, int), list(mat)
        s.dim = np.ones_like(s.co) if dim is None else np.array(dim, float)

    def copy(s):
        return total([s])

    def __add__(s, o):
        return total([s, o])

    def face(s):
        """The number of each corner's face."""
        return np.repeat(np.arange(len(s.n)), s.n)

    def at(s, x=0, y=0, z=0):
        s.co = s.co + (x, y, z)
        return s

    def turn(s, x=0, y=0, z=0):
        m = spin(x, y, z)
        s.co, s.no = apply(m, s.co), apply(m, s.no)
        return s

    def size(s, x=1, y=None, z=None):
        k = np.array([x, x if y is None else y, x if z is None else z], float)
        s.co, s.no = s.co * k, s.no / k
        s.no /= np.linalg.norm(s.no, axis=1, keepdims=True) + 1e-12
        if k.prod() < 0:                                                   # mirrored: turn the faces round again
            ends = np.cumsum(s.n)
            order = np.concatenate([np.arange(b - 1, b - n - 1, -1) for b, n in zip(ends, s.n)])
            s.co, s.no, s.uv, s.col, s.dim = (a[order] for a in (s.co, s.no, s.uv, s.col, s.dim))
        return s

    def bend(s, f):
        """Moves every point by f(co) -> co; the normals follow."""
        e, p = 1e-3, f(s.co)
        J = np.stack([(f(s.co + d) - p) / e for d in np.eye(3) * e], -1)    # columns: where x, y and z go
        s.no = apply(np.linalg.inv(J).transpose(0, 2, 1), s.no)
        s.no /= np.linalg.norm(s.no, axis=1, keepdims=True) + 1e-12
        s.co = p
        return s

    def tint(s, f):
        """Multiplies the colours, by a number, a colour, or f(co, no) -> factors."""
        s.col = s.col * (f(s.co, s.no) if callable(f) else f)
        return s


def total(parts):
    """Adds many parts at once."""
    parts = [p for p in parts if len(p.n)]
    put = lambda k: np.concatenate([getattr(p, k) for p in parts])
    return Part(put('co'), put('no'), put('uv'), put('col'), put('n'), sum((p.mat for p in parts), []), put('dim')) if parts else Part()


def crooked(amount=0.03, scale=1.6, start=0.0):
    """For bend(): nothing old is straight. Soft waves of `amount` metres, one every `scale` metres, none below `start`."""
    k, ph = dice.normal(0, 1, (3, 3)) / scale, dice.uniform(0, 6.28, (3, 3))

    def f(co):
        w = sum(np.sin(apply(k[i], co) * 2.2 + ph[i]) for i in range(3)) * amount / 1.7
        return co + w * np.clip((co[:, 2:] - start) / 0.8, 0, 1)
    return f


def normals(co, n, smooth):
    """Per corner: the faces that meet there at less than `smooth` degrees, averaged by their area."""
    face = np.repeat(np.arange(len(n)), n)
    first = np.concatenate([[0], np.cumsum(n)[:-1]])
    a, b, c = co[first], co[first + 1], co[first + 2]
    d = co[first + n - 1]
    f = np.where((n == 4)[:, None], np.cross(c - a, d - b), np.cross(b - a, c - a))
    area = np.linalg.norm(f, axis=1, keepdims=True)
    f = f / (area + 1e-12)
    fn, big = f[face], (f * area)[face]
    if smooth <= 0:
        return fn
    _, key = np.unique(steps(co, 4000), axis=0, return_inverse=True)
    order = np.argsort(key, kind='stable')
    key, fn, big = key[order], fn[order], big[order]
    out, k, lim = big.copy(), 1, np.cos(np.radians(smooth))
    while k < len(key):
        same = key[k:] == key[:-k]
        if not same.any():
            break
        near = same & ((fn[k:] * fn[:-k]).sum(1) > lim)
        out[k:][near] += big[:-k][near]
        out[:-k][near] += big[k:][near]
        k += 1
    res = np.empty_like(out)
    res[order] = out / (np.linalg.norm(out, axis=1, keepdims=True) + 1e-12)
    return res


def facing(points, faces, way):
    """The faces, each turned so that it looks to `way` (one direction, or one for each face)."""
    p, ways = np.asarray(points, float), np.broadcast_to(np.asarray(way, float), (len(faces), 3))
    side = lambda f: np.cross(p[f[1]] - p[f[0]], p[f[-1]] - p[f[0]]) if len(f) == 3 else np.cross(p[f[2]] - p[f[0]], p[f[3]] - p[f[1]])
    return [f if side(f) @ w > 0 else f[::-1] for f, w in zip(faces, ways)]


def mesh(points, faces, colour, mat='wood', smooth=55, uv=None, wear=None):
    """A Part out of points and faces (lists of 3 or 4 numbers). uv: per corner; without it the texture is laid on
    from the side each face looks to, grain along z. wear: per face factor on the colour."""
    n = np.array([len(f) for f in faces])
    i = np.concatenate([np.asarray(f) for f in faces])
    co = np.asarray(points, float)[i]
    no = normals(co, n, smooth)
    face = np.repeat(np.arange(len(n)), n)
    if uv is None:
        f = normals(co, n, 0)
        ax = (np.abs(f) * (1, 1.001, 1.002)).argmax(1)                     # at 45 degrees always the same side
        uv = np.where((ax == 0)[:, None], co[:, [1, 2]], np.where((ax == 1)[:, None], co[:, [0, 2]], co[:, [0, 1]]))
    tile = BOOK[t]['tile'] if (t := MATERIALS[mat].get('tex')) else 1.0
    col = np.broadcast_to(C[colour] if isinstance(colour, str) else colour, co.shape) * 1.0
    if wear is not None:
        col = col * np.asarray(wear)[face][:, None]
    return Part(co, no, np.asarray(uv) / tile + dice.random(2), col, n, [mat] * len(n))


def loft(rings, colour, mat='wood', caps=(True, True), closed=True, smooth=55, wear=None):
    """Skin over rings of equally many points (R, S, 3), each ring counter-clockwise seen from the far end.
    The grain runs from ring to ring. wear: factor for each strip of the skin, R-1 x S (or S)."""
    r = np.asarray(rings, float)
    R, S = r.shape[:2]
    around = np.linalg.norm(np.roll(r, -1, 1) - r, axis=2).mean(0)
    u = np.concatenate([[0], np.cumsum(around)])
    v = np.concatenate([[0], np.cumsum(np.linalg.norm(r[1:] - r[:-1], axis=2).mean(1))])
    faces, uv, w = [], [], []
    wear = np.ones(S) if wear is None else np.asarray(wear)
    wear = np.broadcast_to(wear, (R - 1, S))
    for i in range(R - 1):
        for j in range(S if closed else S - 1):
            k = (j + 1) % S
            faces.append((i * S + j, i * S + k, i * S + S + k, i * S + S + j))
            uv += [(u[j], v[i]), (u[j + 1], v[i]), (u[j + 1], v[i + 1]), (u[j], v[i + 1])]
            w.append(wear[i, j])
    for ring, on in ((0, caps[0]), (R - 1, caps[1])):
        if not on or not closed:
            continue
        ids = [ring * S + j for j in range(S)]
        if ring == 0:
            ids = ids[::-1]
        p = r[ring] - r[ring].mean(0)
        ax = p[0] / (np.linalg.norm(p[0]) + 1e-9)
        ay = np.cross(r[-1].mean(0) - r[0].mean(0), ax); ay /= np.linalg.norm(ay) + 1e-9
        flat = {ring * S + j: (p[j] @ ax, p[j] @ ay) for j in range(S)}
        for j in range(1, S - 2, 2):                                       # a fan of quads, then a last triangle
            f = (ids[0], ids[j], ids[j + 1], ids[j + 2])
            faces.append(f); uv += [flat[a] for a in f]; w.append(1.0)
        if S % 2:
            f = (ids[0], ids[-2], ids[-1])
            faces.append(f); uv += [flat[a] for a in f]; w.append(1.0)
    return mesh(r.reshape(-1, 3), faces, colour, mat, smooth, uv, w)


def section(w, d, cut=0.0):
    """Cross-section of a timber: w x d with its edges cut off (8 points), or sharp (4 points)."""
    a, b = w / 2, d / 2
    if not cut:
        return np.array([(-a, -b), (a, -b), (a, b), (-a, b)])
    c = min(cut, a * 0.9, b * 0.9)
    return np.array([(-a + c, -b), (a - c, -b), (a, -b + c), (a, b - c), (a - c, b), (-a + c, b), (-a, b - c), (-a, -b + c)])


def bar(w, d, length, colour='oak', mat='wood', cut=0.02, ends=True, parts=1, worn=1.35, taper=1.0):
    """A timber standing on z = 0. cut: width of the chamfer; parts: lengths, so that shading and bending have points;
    worn: how much lighter the edges are."""
    s = section(w, d, cut)
    z = np.linspace(0, length, parts + 1)
    k = np.linspace(1, taper, parts + 1)
    rings = [np.c_[s * q, np.full(len(s), h)] for q, h in zip(k, z)]
    wear = [1, worn] * 4 if cut else None
    return loft(rings, shade(colour), mat, (ends, ends), wear=wear)


def board(w, length, thick=0.04, colour='oak', mat='wood', cut=0.012, parts=1):
    """A plank standing on z = 0 with its good side to -y; the back is left open."""
    a, t, c = w / 2, thick, cut
    s = np.array([(-a, t), (-a, c), (-a + c, 0), (a - c, 0), (a, c), (a, t)])
    rings = [np.c_[s, np.full(6, h)] for h in np.linspace(0, length, parts + 1)]
    p = loft(rings, shade(colour), mat, (False, False), closed=False, wear=[1, 1.35, 1, 1.35, 1, 1])
    top = mesh([(-a, t, length), (-a, 0, length), (a, 0, length), (a, t, length)], [(0, 1, 2, 3)], shade(colour), mat)
    return p + top


def outline(points, thick, colour='oak', mat='wood', back=False, worn=1.3):
    """A flat piece sawn along `points` (x, z; counter-clockwise seen from the front), `thick` deep, its face to -y.
    Works for shapes that the middle of their points can see entirely."""
    p = np.asarray(points, float)
    n = len(p)
    m = p.mean(0)
    front = np.c_[p[:, 0], np.zeros(n), p[:, 1]]
    pts = np.concatenate([front, front + (0, thick, 0), [(m[0], 0, m[1]), (m[0], thick, m[1])]])
    faces = [(2 * n, i, (i + 1) % n) for i in range(n)]
    wear = [1.0] * n
    faces += [((i + 1) % n, i, n + i, n + (i + 1) % n) for i in range(n)]
    wear += [worn] * n
    if back:
        faces += [(2 * n + 1, n + (i + 1) % n, n + i) for i in range(n)]
        wear += [1.0] * n
    return mesh(pts, faces, shade(colour), mat, 30, wear=wear)


def lathe(profile, colour='oak', mat='wood', sides=8, smooth=55, twist=0.0, caps=(True, True), worn=None):
    """A turned or hewn piece: profile is a list of (height, radius); twist in degrees per metre; worn: factor per strip."""
    rings = []
    for h, r in profile:
        a = np.linspace(0, 2 * np.pi, sides, endpoint=False) + np.radians(twist * h) + np.pi / sides
        rings.append(np.c_[np.cos(a) * r, np.sin(a) * r, np.full(sides, h)])
    wear = None if worn is None else np.repeat(np.asarray(worn)[:, None], sides, 1)
    return loft(rings, shade(colour), mat, caps, smooth=smooth, wear=wear)


def tube(path, radius, colour='iron', mat='metal', sides=6, smooth=70, caps=(True, True)):
    """A rope, branch, pipe or neon line along points (k, 3); radius one number or one per point."""
    p = np.asarray(path, float)
    r = np.broadcast_to(radius, len(p))
    t = np.gradient(p, axis=0); t /= np.linalg.norm(t, axis=1, keepdims=True) + 1e-12
    side = np.cross(t[0], (0, 0, 1) if abs(t[0][2]) < 0.9 else (1, 0, 0)); side /= np.linalg.norm(side)
    rings = []
    for q, d, k in zip(p, t, r):
        side = side - d * (side @ d); side /= np.linalg.norm(side) + 1e-12  # carried along, so it never twists
        up = np.cross(d, side)
        a = np.linspace(0, 2 * np.pi, sides, endpoint=False)
        rings.append(q + k * (np.cos(a)[:, None] * side + np.sin(a)[:, None] * up))
    return loft(rings, shade(colour), mat, caps, smooth=smooth)


def curve(*points, n=8):
    """Smooth line through a few points, n steps between each two."""
    p = np.array(points, float)
    p = np.concatenate([[2 * p[0] - p[1]], p, [2 * p[-1] - p[-2]]])
    out = []
    for a, b, c, d in zip(p, p[1:], p[2:], p[3:]):
        t = np.linspace(0, 1, n, endpoint=False)[:, None]
        out.append(0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3))
    return np.concatenate(out + [p[-2:-1]])

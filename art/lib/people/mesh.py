"""One mesh class for everything.

Points carry a soft shade, bone weights and (where known better than from the faces) a normal.
Faces carry a crisp colour; their corners carry places on the trim sheet (see tex.py).
"""
import numpy as np
from . import solid, tex


def linear(c):
    """'#rrggbb' or an sRGB triple -> linear colour."""
    if isinstance(c, str):
        c = [int(c[i : i + 2], 16) / 255 for i in (1, 3, 5)]
    c = np.array(c, float)
    return np.where(c <= 0.04045, c / 12.92, ((np.maximum(c, 0) + 0.055) / 1.055) ** 2.4)


def unit(v):
    return np.asarray(v, float) / max(np.linalg.norm(v), 1e-9)


def swap(b):
    """The same bone on the other side."""
    return b[:-1] + {'L': 'R', 'R': 'L'}[b[-1]] if b[-2:] in ('_L', '_R') else b


class Mesh:
    def __init__(s, p, f, uv=None, colour='#ffffff', w=None, n=None):
        s.p = np.array(p, float).reshape(-1, 3)
        f = np.array(f, int).reshape(len(f), -1)
        s.f = f if f.shape[1] == 4 else np.column_stack([f, np.full(len(f), -1)])
        s.uv = np.full((len(s.f), 4, 2), np.nan) if uv is None else np.array(uv, float)  # nan: plain, no texture
        s.tint = np.tile(linear(colour), (len(s.f), 1))
        s.col = np.ones((len(s.p), 3))
        s.ao = np.ones(len(s.p))
        s.w = w or {}
        s.n = np.full((len(s.p), 3), np.nan) if n is None else np.array(n, float)

    # ---- shape
    def move(s, *by):
        s.p = s.p + np.array(by if len(by) > 1 else by[0])
        return s

    def scale(s, k):
        s.p = s.p * k
        return s

    def turn(s, m, about=(0, 0, 0)):
        m = np.array(m)
        s.p = (s.p - about) @ m.T + about
        s.n = s.n @ m.T
        return s

    def flip(s):
        """Turn the faces inside out."""
        t = s.f[:, 3] < 0
        s.f = np.where(t[:, None], s.f[:, [0, 2, 1, 3]], s.f[:, ::-1])
        s.uv = np.where(t[:, None, None], s.uv[:, [0, 2, 1, 3]], s.uv[:, ::-1])
        s.n = -s.n
        return s

    def facet(s, angle=12):
        """Hard edges: faces that meet at more than this angle get normals of their own (blades, cut stone)."""
        n = corner_normals(s, angle)
        c = np.argwhere(s.f >= 0)
        i = s.f[c[:, 0], c[:, 1]]
        f = np.full(s.f.shape, -1)
        f[c[:, 0], c[:, 1]] = np.arange(len(c))
        s.f, s.p, s.n, s.col, s.ao = f, s.p[i], n[c[:, 0], c[:, 1]], s.col[i], s.ao[i]
        s.w = {b: v[i] for b, v in s.w.items()}
        return s

    def copy(s):
        m = Mesh(s.p.copy(), s.f.copy(), s.uv.copy(), w=dict(s.w), n=s.n.copy())
        m.tint, m.col, m.ao = s.tint.copy(), s.col.copy(), s.ao.copy()
        return m

    def other_side(s):
        """The mirrored copy, its bones changed to the other side."""
        m = s.copy()
        m.p = m.p * (-1, 1, 1)
        m.n = -m.n * (-1, 1, 1)
        m.w = {swap(b): v for b, v in m.w.items()}
        return m.flip()

    def both(s):
        return join(s, s.other_side())

    # ---- paint
    def paint(s, colour, faces=None):
        s.tint[slice(None) if faces is None else faces] = linear(colour)
        return s

    def wash(s, colour, share):
        """A soft layer of colour over the points; share 0..1 for each."""
        k = np.clip(np.broadcast_to(share, len(s.p)), 0, 1)[:, None]
        s.col = s.col * (1 - k) + linear(colour) * k
        return s

    def bone(s, name):
        s.w = {name: np.ones(len(s.p))}
        return s

    def keep(s, faces):
        """Only these faces, and the points they need."""
        s.f, s.uv, s.tint = s.f[faces], s.uv[faces], s.tint[faces]
        used = np.zeros(len(s.p), bool)
        used[s.f[s.f >= 0]] = True
        new = np.cumsum(used) - 1
        s.f = np.where(s.f >= 0, new[s.f], -1)
        for k in ('p', 'col', 'ao', 'n'):
            setattr(s, k, getattr(s, k)[used])
        s.w = {b: v[used] for b, v in s.w.items()}
        return s

    def tris(s):
        q = s.f[:, 3] >= 0
        return np.vstack([s.f[:, :3], s.f[q][:, [0, 2, 3]]])


def join(*ms):
    ms = [m for m in ms if m is not None and len(m.f)]
    off = np.cumsum([0] + [len(m.p) for m in ms])
    cat = lambda k: np.concatenate([getattr(m, k) for m in ms])
    out = Mesh(cat('p'), np.vstack([np.where(m.f >= 0, m.f + o, -1) for m, o in zip(ms, off)]), cat('uv'), n=cat('n'))
    out.tint, out.col, out.ao = cat('tint'), cat('col'), cat('ao')
    names = sorted({b for m in ms for b in m.w})
    out.w = {b: np.concatenate([m.w.get(b, np.zeros(len(m.p))) for m in ms]) for b in names}
    return out


def thin(P, Q, count, keep=None):
    """Fewer triangles (Blender's collapse). keep=(centre, radius, k): spend more of them in this ball.

    The ball is blown up k times first, so that the same flaw counts for more there, and shrunk again after.
    """
    import bpy

    if keep:
        c, R, k = np.array(keep[0]), keep[1], keep[2]
        r = np.linalg.norm(P - c, axis=1)
        P = c + (P - c) * (np.where(r < R, r * k, r + R * (k - 1)) / r)[:, None]
    P = P + np.random.RandomState(0).uniform(-1e-5, 1e-5, P.shape)  # no two edges cost the same: same file every time
    me = bpy.data.meshes.new('t')
    me.from_pydata(P.tolist(), [], Q.tolist())
    me.update()
    ob = bpy.data.objects.new('t', me)
    bpy.context.scene.collection.objects.link(ob)
    m = ob.modifiers.new('d', 'DECIMATE')
    m.ratio = min(1, count / (2 * len(Q)))
    ev = ob.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
    p = np.empty(len(ev.vertices) * 3)
    ev.vertices.foreach_get('co', p)
    p = p.reshape(-1, 3)
    ev.calc_loop_triangles()
    t = np.empty(len(ev.loop_triangles) * 3, int)
    ev.loop_triangles.foreach_get('vertices', t)
    bpy.data.objects.remove(ob)
    bpy.data.meshes.remove(me)
    if keep:
        r = np.linalg.norm(p - c, axis=1)
        p = c + (p - c) * (np.where(r < R * k, r / k, r - R * (k - 1)) / r)[:, None]
    return p, t.reshape(-1, 3)


def sculpt(f, cell, tris, colour='#ffffff', strip='plain', keep=None, within=None, bone=None):
    """A solid as a mesh of about so many triangles that shades as smoothly as the solid itself.

    cell: the grain it is first cut out with, about half its thinnest part. within: (low, high) corners; what lies
    outside is cut off and left open.
    """
    P, Q = solid.skin(f, *(within or solid.bounds(f, cell)), cell)
    P, T = thin(P, Q, tris, keep)
    P = solid.settle(f, P, 2)
    m = Mesh(P, T, colour=colour, n=solid.gradient(f, P, 1e-3))
    if strip == 'hair':
        comb(m)
    else:
        m.uv[:] = tex.spot(strip)
    return m.bone(bone) if bone else m


def comb(m, about=None, pole=(0, 1, 0)):
    """Strands, or the grain of wood, run to a pole from all sides. about: a point on the axis through it; else the mesh's middle."""
    A = unit(pole)
    X = unit(np.cross(A, (0, 0, 1) if abs(A[2]) < 0.8 else (0, 1, 0)))
    p = m.p - ((m.p.max(0) + m.p.min(0)) / 2 if about is None else about)
    x, y, along = p @ X, p @ np.cross(A, X), p @ A
    v0, v1, turns = tex.strip('hair', 2 * np.pi * 0.4 * (np.ptp(x) + np.ptp(y)) / 2)
    q = np.where(m.f < 0, m.f[:, :1], m.f)
    u = np.arctan2(x, y)[q] / (2 * np.pi)
    u -= np.round(u - u[:, :1])  # no face runs back across the seam
    m.uv = np.stack([u * turns, v0 + (v1 - v0) * np.abs((along[q] / 0.06) % 2 - 1)], 2)


def shade_corners(ms, rays=40, reach=0.35, dark=0.66, drop=True):
    """Bake the dim light of corners into the points (ao): the share of sky that near surfaces leave open.

    Pieces are worn with pieces of other outfits: another piece may darken a point only a little, and only faces that
    their own piece hides from all light are taken away (drop).
    """
    from mathutils.bvhtree import BVHTree
    from mathutils import Vector

    i = np.arange(rays) + 0.5
    h, t = 1 - i / rays, i * 2.399963
    hemi = np.column_stack([np.sqrt(1 - h * h) * np.cos(t), h, np.sqrt(1 - h * h) * np.sin(t)])
    tree = lambda m: BVHTree.FromPolygons(m.p.tolist(), m.tris().tolist())
    everything = tree(join(*ms))
    def sky(world, p, n):
        """How much light comes to a point, and how far each ray from it gets."""
        x = np.cross(n, (0, 0, 1) if abs(n[2]) < 0.8 else (1, 0, 0))
        x /= np.linalg.norm(x) + 1e-9
        dirs = hemi @ np.array([x, n, np.cross(x, n)])
        weight = h * (0.7 + 0.5 * dirs[:, 1])  # more light comes from above
        o = Vector(p + n * 0.004)
        far = np.array([reach if (d := world.ray_cast(o, Vector(q), reach)[3]) is None else d for q in dirs])
        return 1 - dark * (1 - (weight * (far / reach) ** 0.7).sum() / weight.sum()), far

    g = np.array([(a, b) for a in (0.1, 0.5, 0.9) for b in (0.1, 0.5, 0.9)])
    four = np.column_stack([(1 - g[:, 0]) * (1 - g[:, 1]), g[:, 0] * (1 - g[:, 1]), g[:, 0] * g[:, 1], (1 - g[:, 0]) * g[:, 1]])
    within = four, np.column_stack([four[:, 0], four[:, 1], four[:, 2] + four[:, 3]])  # places on a face, as shares of its corners
    for m in ms:
        own = tree(m) if len(ms) > 1 else everything
        N, free = point_normals(m), np.zeros(len(m.p), int)
        for k, (p, n) in enumerate(zip(m.p, N)):
            m.ao[k], far = sky(own, p, n)
            free[k] = (far > 0.12).sum()
            if own is not everything:
                m.ao[k] = max(sky(everything, p, n)[0], m.ao[k] - 0.18)
        opens = sum((v for b, v in m.w.items() if b[:-2] in ('fingers', 'tips', 'thumb')), np.zeros(len(m.p))) > 0.05
        m.ao[opens] = np.maximum(m.ao[opens], 0.72)  # a fist's inside is seen when it opens
        if drop:
            seen = (((free > rays * 0.07) | opens)[m.f] & (m.f >= 0)).any(1)
            for k in np.flatnonzero(~seen):  # its corners lie under cloth; what of its middle and its edges?
                i = m.f[k][m.f[k] >= 0]
                n = unit(N[i].sum(0))
                seen[k] = any((sky(own, p, n)[1] > 0.12).any() for p in within[4 - len(i)][:, : len(i)] @ m.p[i])
            m.keep(seen)
        carve_light(m)
    return ms


def flush(m):
    """Skin is no plastic: darker and redder where little light comes, warm at knees, elbows and knuckles, and nowhere quite of one colour."""
    from .tex import STRIPS, H

    y, h = STRIPS['skin'][:2]
    v = m.uv[:, 0, 1] * H
    skin = np.zeros(len(m.p))
    skin[np.unique(m.f[(v > y) & (v < y + h)])] = 1
    share = lambda names: sum((m.w[b + s] for b in names for s in 'LR' if b + s in m.w), np.zeros(len(m.p)))
    joint = sum(4 * share((a,)) * share((b,)) for a, b in (('thigh_', 'shin_'), ('upperarm_', 'forearm_'), ('hand_', 'fingers_')))
    dim = np.clip((0.92 - m.ao) / 0.45, 0, 1) * skin
    patchy = (np.sin(23 * m.p[:, 0] + 3 * np.sin(17 * m.p[:, 1])) * np.sin(19 * m.p[:, 1] + 11 * m.p[:, 2]) * 0.045) * skin
    m.col = m.col * (1 + patchy[:, None]) * (1 - np.outer(dim, (0.10, 0.20, 0.22))) * (1 - np.outer(np.clip(joint, 0, 1) * skin, (0.02, 0.13, 0.15)))
    return m


def clear_of(m, f, gap=0.006, times=8):
    """Cloth pushed out of the body: points nearer than gap to the solid f are moved off it, and so are the corners of
    faces whose middle still dips in."""
    q = m.f[m.f[:, 3] >= 0]
    for _ in range(times):
        d = f(m.p)
        i = d < gap
        m.p[i] += (gap - d[i])[:, None] * solid.gradient(f, m.p[i], 2e-3)
        c = m.p[q].mean(1)
        d = f(c)
        i = d < gap * 0.6
        off = (gap * 0.6 - d[i])[:, None] * solid.gradient(f, c[i], 2e-3)
        move, n = np.zeros_like(m.p), np.ones(len(m.p))
        for k in range(4):
            np.add.at(move, q[i, k], off)
            np.add.at(n, q[i, k], 1)
        m.p += 1.5 * move / n[:, None]
    return m


def carve_light(m, ridge=0.35, groove=0.55):
    """Paint ridges lighter and grooves darker, as worn and dusty things are."""
    key, inv = np.unique(np.round(m.p, 5), axis=0, return_inverse=True)
    inv = inv.ravel()
    e = np.vstack([m.f[:, [i, (i + 1) % 4]] for i in range(4)] + [m.f[m.f[:, 3] < 0][:, [2, 0]]])
    e = inv[e[(e >= 0).all(1)]]
    acc, cnt, ln = np.zeros((len(key), 3)), np.zeros(len(key)), np.zeros(len(key))
    for a, b in ((0, 1), (1, 0)):
        np.add.at(acc, e[:, a], key[e[:, b]])
        np.add.at(cnt, e[:, a], 1)
        np.add.at(ln, e[:, a], np.linalg.norm(key[e[:, 0]] - key[e[:, 1]], axis=1))
    cnt = np.maximum(cnt, 1)
    bend = (((acc / cnt[:, None] - key)[inv]) * point_normals(m)).sum(1) / np.maximum(ln / cnt, 1e-6)[inv]
    m.ao = m.ao * (1 + ridge * np.clip(-bend - 0.06, 0, 0.5) - groove * np.clip(bend, 0, 0.6))
    return m


def patch(onto, centre, ways, radius, emblem, off=0.003, rings=4, n=16, weight=None):
    """A round badge laid on a mesh: centre and direction to look from; it follows the surface."""
    from mathutils.bvhtree import BVHTree
    from mathutils import Vector

    tree = BVHTree.FromPolygons(onto.p.tolist(), onto.tris().tolist())
    d = np.array(ways, float) / np.linalg.norm(ways)
    X = np.cross((0, 1, 0), d)
    X /= np.linalg.norm(X)
    Y = np.cross(d, X)
    P, U = [], []
    u0, v0, u1, v1 = tex.emblem(emblem)
    for i in range(rings + 1):
        for k in range(n if i else 1):
            a = 2 * np.pi * k / n
            r = i / rings
            x, y = np.sin(a) * r, np.cos(a) * r
            o = np.array(centre) + (X * x + Y * y) * radius + d * 0.3
            hit, nrm, _, _ = tree.ray_cast(Vector(o), Vector(-d))
            P.append(np.array(hit) + d * off * (1 if i < rings else 0.5) if hit else o - d * 0.3)
            U.append(((u0 + u1) / 2 + x * (u1 - u0) / 2, (v0 + v1) / 2 - y * (v1 - v0) / 2))
    F = [(0, 1 + (k + 1) % n, 1 + k, -1) for k in range(n)]
    F += [
        (1 + i * n + k, 1 + i * n + (k + 1) % n, 1 + (i + 1) * n + (k + 1) % n, 1 + (i + 1) * n + k)
        for i in range(rings - 1)
        for k in range(n)
    ]
    m = Mesh(P, F)
    m.uv = np.array(U)[m.f]
    w = [weight(p) for p in m.p] if weight else []
    m.w = {b: np.array([q.get(b, 0.0) for q in w]) for b in {b for q in w for b in q}}
    return m


def point_normals(m, weld=True):
    """Smooth normals; points at the same place share theirs."""
    t = m.tris()
    a, b, c = (m.p[t[:, i]] for i in range(3))
    fn = np.cross(b - a, c - a)
    key = np.unique(np.round(m.p, 5), axis=0, return_inverse=True)[1].ravel() if weld else np.arange(len(m.p))
    acc = np.zeros((key.max() + 1, 3))
    for i in range(3):
        np.add.at(acc, key[t[:, i]], fn)
    n = acc[key]
    n /= np.maximum(np.linalg.norm(n, axis=1), 1e-12)[:, None]
    return np.where(np.isnan(m.n), n, m.n)


def corner_normals(m, crease=50):
    """A normal for each corner of each face: smooth over soft edges, split over hard ones."""
    q = np.where(m.f[:, 3:] < 0, m.f[:, [2]], m.f[:, 3:])[:, 0]
    a, b, c, d = m.p[m.f[:, 0]], m.p[m.f[:, 1]], m.p[m.f[:, 2]], m.p[q]
    fn = np.cross(c - a, np.where((m.f[:, 3] < 0)[:, None], c - b, d - b))
    area = np.linalg.norm(fn, axis=1)
    un = fn / np.maximum(area, 1e-12)[:, None]
    key = np.unique(np.round(m.p, 5), axis=0, return_inverse=True)[1].ravel()
    F, C = np.nonzero(m.f >= 0)
    K = key[m.f[F, C]]
    order = np.argsort(K, kind='stable')
    K, F, C = K[order], F[order], C[order]
    out = np.zeros((len(m.f), 4, 3))
    lim = np.cos(np.radians(crease))
    start = np.flatnonzero(np.r_[True, K[1:] != K[:-1]])
    end = np.r_[start[1:], len(K)]
    for s, e in zip(start, end):
        f = F[s:e]
        u = un[f]
        near = (u @ u.T) > lim
        n = near @ fn[f]
        out[f, C[s:e]] = n / np.maximum(np.linalg.norm(n, axis=1), 1e-12)[:, None]
    own = m.n[np.maximum(m.f, 0)]
    return np.where(np.isnan(own), out, own)

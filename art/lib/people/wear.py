"""What outfits share: capes and mantles, hats, hoods, beards, and what hangs on a belt. An outfit's page imports all of this."""
import numpy as np
from .loft import *
from .build import build, longer_arms, pear, shape
from .head import FACES, face, head, skin_solid
from .mesh import Mesh, join, linear, patch, point_normals, sculpt
from .parts import combed, hand, shoe, tied_hair
from .solid import *
from .rig import L
from .tex import spot

LEATHER, HIDE, BRASS, IRON, BONE, FLEECE = '#54341f', '#8a5a34', '#c79a4a', '#8f949c', '#dccfae', '#e2d2b4'


def lit(m, which='wire'):
    """Light instead of matter: a strip that glows."""
    m.uv[:] = spot(which)
    return m.paint('#ffffff')


def seam(m, ids, which='wire', r=0.0030, off=0.003, weight=trunk_w):
    """A thin line of light along points of a garment."""
    return lit(cord(m.p[ids] + point_normals(m)[ids] * off, r, '#ffffff', 3, False, weight), which)


def leaf(a, way, long, wide, colour='#4f7a34', up=(0, 1, 0), sag=0.0, round_=False):
    """Folded along its rib, its tip hanging by sag. round_: broad to near its tip, as elder; else a lance."""
    a, d = np.array(a, float), np.array(way, float) / np.linalg.norm(way)
    s = np.cross(d, up)
    s /= np.linalg.norm(s)
    n = np.cross(s, d)
    rows = ((0.30, 1.0, 0.0), (0.68, 0.82, 0.25)) if round_ else ((0.42, 1.0, 0.0),)
    P = [a] + [a + d * long * t + s * wide * w * k + n * (wide * 0.35 * abs(k) * w - sag * h) for t, w, h in rows for k in (1, 0, -1)] + [a + d * long - n * sag]
    F, e = [(0, 1, 2, -1), (0, 2, 3, -1)], len(P) - 1
    F += [f for i in range(len(rows) - 1) for f in ((3 * i + 1, 3 * i + 4, 3 * i + 5, 3 * i + 2), (3 * i + 2, 3 * i + 5, 3 * i + 6, 3 * i + 3))] + [(e - 3, e, e - 2, -1), (e - 2, e, e - 1, -1)]
    m = Mesh(P, F, colour=colour)
    m.uv[:] = spot('plain')
    return m.paint(dark(colour), [i for i in range(len(F)) if i % 2])


def dark(colour, k=0.78):
    return '#%02x%02x%02x' % tuple(int(int(colour[i : i + 2], 16) * k) for i in (1, 3, 5))


# ---------------------------------------------------------------- hanging cloth


def cape_w(p):
    """What hangs from the shoulders swings, most at its end."""
    t, e = smooth(1.46 - p[1], 0, 0.20), smooth(0.98 - p[1], -0.16, 0.16)
    return {**{b: v * (1 - t) for b, v in trunk_w(p).items()}, 'cape': t * (1 - e), 'cape_end': t * e}


def cape(rows, colour, strip='wool', span=96, n=14, folds=0.016, waves=4, weight=cape_w, seed=0):
    """A cloth down the back. rows, from the hem up: (height, half width, how far behind[, strip[, colour]])."""
    s, rings, look = Sheet(), [], []
    a = np.radians(np.linspace(span, -span, n + 1))
    ph = np.random.RandomState(seed).uniform(0, 6)
    top_ = rows[-1][0]
    for y, w, d, *more in rows:
        k = folds * smooth(top_ - y, 0.05, 0.6) * (np.sin(waves * a * 1.9 + ph) + 0.4 * np.sin(3.1 * a + ph))
        rings.append(s.ring(np.column_stack([np.sin(a) * (w + k), np.full(n + 1, y), -0.01 - np.cos(a) * (d + k)]), weight))
        look.append((more[0] if more and more[0] else strip, more[1] if len(more) > 1 else colour))
    for k in range(len(rings) - 1):
        s.band(rings[k], rings[k + 1], look[k][1], look[k][0], k, closed=False)
    m = s.mesh(0)
    m.rings = rings
    m.edge = rings[0][::-1] + [r[0] for r in rings[1:]] + rings[-1][1:] + [r[-1] for r in rings[1:-1]][::-1]  # all the way round
    return m


def over(rows, low, high, off=0.008, look=()):
    """Rows for a cloth that lies on another one: the same heights, a little further out. look: strip and colour of its hem."""
    out = [(y, tuple(np.broadcast_to(e, 3) + off)) for y, e, *_ in rows if low <= y <= high]
    return [out[0] + tuple(look)] + out[1:]


def mantle_w(p):
    """Over the shoulders: it goes with the sleeve beneath."""
    k, side = smooth(abs(p[0]), 0.12, 0.20), 'L' if p[0] > 0 else 'R'
    if k == 0:
        return trunk_w(p)
    a, e = (np.array(L[b]) * (1 if p[0] > 0 else -1, 1, 1) for b in ('upperarm', 'elbow'))
    t = np.clip((p - a) @ (e - a) / ((e - a) @ (e - a)), -0.25, 0.8)
    w = {b: v * (1 - k) for b, v in trunk_w(p).items()}
    for b, v in arm_w(t, side, p).items():
        w[b] = w.get(b, 0) + v * k
    return w


def mantle(rows, colour, strip='wool', fold=None, thick=0.008, n=28):
    """A short cape all the way round. rows, from the hem up: (height, half width, depth in front, depth behind[, strip[, colour]])."""
    s, rings, look = Sheet(), [], []
    a = np.arange(n) * 2 * np.pi / n
    for y, w, f, b, *more in rows:
        S = lambda v: np.sign(v) * np.abs(v) ** 0.9
        k = 0 if fold is None else fold(a, y)
        p = np.column_stack([S(np.sin(a)) * (w + k), np.full(n, float(y)), S(np.cos(a)) * (np.where(np.cos(a) > 0, f, b) + k) - 0.012])
        rings.append(s.ring(p, mantle_w))
        look.append((more[0] if more and more[0] else strip, more[1] if len(more) > 1 else colour))
    for k in range(len(rings) - 1):
        s.band(rings[k], rings[k + 1], look[k][1], look[k][0], k)
    s.lip(rings[0], rings[1], look[0][1], thick)
    m = s.mesh(0)
    m.rings = rings
    return m


def points(m, ring, long, colour, every=2, strip='leather', weight=mantle_w, closed=True):
    """Leaf-shaped points along a hem."""
    P = m.p[ring]
    n = len(P)
    V, F = [], []
    for i in range(0, n if closed else n - every, every):
        a, b = P[i], P[(i + every) % n]
        out = (a + b) / 2 * (1, 0, 1)
        out = out / np.linalg.norm(out)
        k = len(V)
        V += [a, b, (a + b) / 2 - (0, long, 0) + out * long * 0.12, (a + b) / 2 + out * 0.010]
        F += [(k, k + 3, k + 2, -1), (k + 3, k + 1, k + 2, -1), (k, k + 1, k + 3, -1)]
    q = Mesh(V, F, colour=colour).flip()
    q.uv[:] = spot(strip)
    w = [weight(p) for p in q.p]
    q.w = {b: np.array([x.get(b, 0.0) for x in w]) for b in {b for x in w for b in x}}
    return q


def hood_down(colour, strip='wool', deep=0.075):
    """A hood that lies on the shoulders."""
    ring = [(np.sin(a) * 0.088, 1.500 - 0.030 * np.cos(a), -0.030 + np.cos(a) * 0.092) for a in 2 * np.pi * np.arange(17) / 16]
    f = blend(0.020, strand(ring, [0.024] * 17, steps=1), ball((0, 1.500, -0.135), (0.088, 0.052, 0.044)), limb((0, 1.480, -0.150), (0, 1.430 - deep, -0.172), 0.050, 0.012, ((0, 0, 1), 0.7)))
    f = carve(0.016, f, ball((0, 1.575, -0.115), (0.064, 0.062, 0.048)))
    m = sculpt(f, 0.008, 330, colour, strip=strip)
    return weigh(m, trunk_w)


def weigh(m, weight):
    """Weights by place."""
    w = [weight(p) for p in m.p]
    m.w = {b: np.array([x.get(b, 0.0) for x in w]) for b in sorted({b for x in w for b in x})}
    return m


def scarf(colour, strip='wool', thick=0.030):
    """A shawl wound loosely round the neck."""
    f = blend(0.008, *[strand([(np.sin(a) * (0.085 + o), 1.500 + y - 0.026 * np.cos(a), -0.028 + np.cos(a) * (0.088 + o)) for a in 2 * np.pi * np.arange(13) / 12], [thick * k] * 13, steps=1)
                       for y, o, k in ((0.0, 0.012, 1.0), (0.040, -0.004, 0.72))])
    return weigh(sculpt(f, 0.008, 260, colour, strip=strip), trunk_w)


def pauldron(colour=IRON, strip='steel', trim=BRASS, k=1.0, tris=130):
    """A domed plate on the left shoulder; lames go under it. trim: the colour of its edge."""
    c, r, down = np.array((0.192, 1.450, -0.022)), np.array((0.094, 0.080, 0.102)) * k, np.array((0.42, -0.907, 0))
    low = c + down * 0.022
    m = sculpt(common(0.004, ball(c, r), plane(low, down), plane(c - (0.074, 0, 0), (-1, 0.1, 0))), 0.007, tris, colour, strip=strip)
    if trim:
        u, v = np.array((0.907, 0.42, 0)), np.array((0, 0, 1.0))
        P = []
        for a in np.linspace(-2.3, 2.3, 12):  # where the ball meets its lower plane
            d, o = (u * np.cos(a) + v * np.sin(a)) / r, (low - c) / r
            h = d @ o
            P.append(low + d * r * (-h + np.sqrt(h * h - (d @ d) * (o @ o - 1))) / (d @ d))
        m = join(m, cord(P, 0.0065, trim, 3, False, strip='brass' if trim in (BRASS, '#d9a548') else strip))
    m.w = {'upperarm_L': np.full(len(m.p), 0.6), 'shoulder_L': np.full(len(m.p), 0.4)}
    return m


# ---------------------------------------------------------------- heads


def turned(rows, colour, strip='wool', n=18, thick=0.0, wave=None):
    """Something round on the head: rows from its foot up (height, half width, half depth[, shift back[, strip[, colour]]]), closed above."""
    s, rings, look = Sheet(), [], []
    a = np.arange(n) * 2 * np.pi / n
    for y, w, d, *more in rows:
        z = more[0] if more else 0
        up = 0 if wave is None else wave(a, w)
        rings.append(s.ring(np.column_stack([np.sin(a) * w, np.full(n, float(y)) + up, -0.012 - z + np.cos(a) * d]), {'head': 1.0}))
        look.append((more[1] if len(more) > 1 and more[1] else strip, more[2] if len(more) > 2 else colour))
    for k in range(len(rings) - 1):
        s.band(rings[k], rings[k + 1], look[k][1], look[k][0], k)
    c = s.ring([np.mean([s.p[i] for i in rings[-1]], 0) + (0, 0.004, 0)], {'head': 1.0})[0]
    for i in range(n):
        s.f.append((rings[-1][i], rings[-1][(i + 1) % n], c, -1))
        s.tint.append(linear(look[-1][1]))
        s.uv.append([spot(look[-1][0])] * 4)
    return s.mesh(0)


def lambskin(colour='#2b2523', tall=0.13, tilt=0.02):
    """The căciulă: a high cap of curled lambskin."""
    f = blend(0.03, ball((0, 1.715, -0.014), (0.094, 0.075, 0.113)), limb((0, 1.74, -0.016), (0, 1.745 + tall, -0.020 - tilt), 0.084, 0.058), ball((0, 1.700, -0.014), (0.100, 0.030, 0.118)))
    curl = lambda p: 0.0045 * np.sin(95 * p[:, 0] + 20 * p[:, 1]) * np.sin(90 * p[:, 1]) * np.sin(95 * p[:, 2])
    f = common(0.006, grow(f, curl), plane((0, 1.688, 0), (0, -1, 0.16)))
    return sculpt(f, 0.007, 330, colour, strip='fleece').bone('head')


def kerchief(colour, strip='wool', tails=True):
    """A scarf over the hair, tied at the nape."""
    c = (0, 1.700, -0.016)
    f = blend(0.03, ball(c, (0.082, 0.098, 0.106)), ball((0, 1.655, -0.060), (0.066, 0.070, 0.060)))
    hole = blend(0.02, ball((0, 1.634, 0.095), (0.0630, 0.104, 0.082)), limb((-0.2, 1.545, 0.02), (0.2, 1.545, 0.02), 0.045))
    end = lambda x, y, z: strand([(0, 1.585, -0.11), (x, 1.535, -0.135), (x * 1.6, y, z)], [0.012, 0.022, 0.003], ((0, 0, 1), 0.4))
    knot = [ball((0, 1.590, -0.105), (0.024, 0.018, 0.018)), end(0.030, 1.480, -0.140), end(-0.022, 1.465, -0.146)]
    m = sculpt(blend(0.012, carve(0.008, f, hole), *knot[: 3 if tails else 1]), 0.005, 520, colour, strip=strip)
    h = smooth(m.p[:, 1], 1.50, 1.58)
    m.w = {'head': h, 'neck': (1 - h) * 0.5, 'chest': (1 - h) * 0.5}
    return m


def hood(colour, strip='wool', peak=0.155, edge=None, tris=560):
    """A hood over the head. edge: (strip that glows or colour) of its rim."""
    out = blend(0.05, ball((0, 1.700, -0.020), (0.102, 0.110, 0.118)), limb((0, 1.60, -0.040), (0, 1.515, -0.045), 0.096, 0.124, ((0, 0, 1), 0.86)),
                strand([(0, 1.765, -0.02), (0, 1.752, -0.10), (0, 1.700, -peak)], [0.05, 0.045, 0.016]))
    hole = blend(0.02, ball((0, 1.655, 0.115), (0.0690, 0.108, 0.105)), ball((0, 1.55, 0.10), (0.060, 0.075, 0.075)))
    m = sculpt(carve(0.010, common(0.01, out, plane((0, 1.490, 0), (0, -1, 0))), grow(out, -0.014), hole), 0.0065, tris, colour, strip=strip)
    if edge:
        P = []
        for a in np.radians(np.linspace(-125, 125, 17)):
            x, y = 0.0705 * np.sin(a), 1.655 + 0.110 * np.cos(a)
            z = np.linspace(0.16, -0.06, 150)
            P.append((x, y, z[int(np.argmax(out(np.column_stack([np.full(150, x), np.full(150, y), z])) < 0))] + 0.001))
        rim = cord(P, 0.0026 if edge[0] != '#' else 0.0055, edge if edge[0] == '#' else '#ffffff', 3, closed=False)
        m = join(m, rim if edge[0] == '#' else lit(rim, edge))
    h = smooth(m.p[:, 1], 1.52, 1.61)
    m.w = {'head': h, 'neck': (1 - h) * 0.4, 'chest': (1 - h) * 0.6}
    return m


def cropped(colour='#4a2f1d', tris=360, hat=None):
    """Short hair, combed from the crown. hat: the height above which a hat hides it."""
    f = combed(np.array((0, 1.79, -0.05)), 17, 0.004, 0.0105, 0.008)
    return sculpt(common(0.004, f, plane((0, hat, 0), (0, 1, 0))) if hat else f, 0.005, tris, colour, strip='hair').bone('head')


def loose_hair(colour, tris=560, long=1.34, wide=0.066, over=0.0):
    """Long hair that falls over the back; over: how far a collar keeps it off."""
    locks = [strand([(x * 0.9, 1.70, -0.085), (x * 1.15, 1.58, -0.118 - over), (x * 1.1, 1.47, -0.146 - over * 0.9), (x * 0.9, long + 0.03 * abs(x) / wide, -0.165 - over * 0.4)], [0.030, 0.029, 0.024, 0.003], ((0, 0, 1), 0.75), 4)
             for x in np.linspace(-wide, wide, 5)]
    m = sculpt(blend(0.006, combed(np.array((0, 1.66, -0.13))), *locks), 0.0055, tris, colour, strip='hair')
    m.wash('#4a4c58', 0.30 * np.abs(np.sin(75 * m.p[:, 0])) * smooth(-m.p[:, 2], 0.05, 0.10) + 0.25 * smooth(1.50 - m.p[:, 1], 0, 0.12))
    hang, low = smooth(1.66 - m.p[:, 1], 0, 0.12) * smooth(-m.p[:, 2], 0.07, 0.11), smooth(1.50 - m.p[:, 1], -0.05, 0.10)
    m.w = {'head': 1 - hang, 'hair': hang * (1 - low), 'hair_end': hang * low}
    return m


def moustache(colour, long=1.0, r=0.0085):
    f = mirror(strand([(0.002, 1.6040, 0.1030), (0.022, 1.5990, 0.0970), (0.044 * long ** 0.5, 1.5860, 0.0790), (0.056 * long, 1.5700 + 0.01 * long, 0.0680)], [r, r * 1.15, r * 0.85, 0.0012]))
    return sculpt(f, 0.0032, 90, colour, strip='hair').bone('head')


def beard(colour, long=0.08, tris=190, man=1.0, full=0.010):
    """Along the jaw and down from the chin."""
    skin = mirror(skin_solid(man))
    jaw = common(0.008, grow(skin, full), plane((0, 1.606, 0.03), (0, 1, -0.25)), plane((0, 1.6, 0.008), (0, 0.25, -1)), plane((0, 1.530, 0), (0, -1, 0.6)))
    f = blend(0.018, jaw, strand([(0, 1.566, 0.070), (0, 1.566 - long * 0.5, 0.078 + 0.8 * long**2), (0, 1.566 - long, 0.078 + 1.9 * long**2)], [0.036, 0.030, 0.006], ((0, 0, 1), 0.7), 4))  # a long one lies on the breast
    wavy = lambda p: 0.0022 * np.sin(170 * p[:, 0] + 30 * np.sin(20 * p[:, 1]) * p[:, 0])
    m = sculpt(carve(0.006, grow(f, wavy), ball((0, 1.5890, 0.105), (0.026, 0.0095, 0.03))), 0.0045, tris, colour, strip='hair')
    h = smooth(m.p[:, 1], 1.30, 1.50)
    m.w = {'head': h, 'chest': 1 - h}
    return m


# ---------------------------------------------------------------- on the belt and on the back


def at_belt(m, x, z, y=0.985, bone='pelvis', out=1.10):
    """A thing made facing +Z, hung on the belt at that side of the body."""
    return m.turn(turn((0, 1, 0), np.degrees(np.arctan2(x, z)))).move(x * out, y, z * out).bone(bone)


def pouch(colour=HIDE, flap=LEATHER, k=1.0):
    return join(sculpt(blend(0.01, box((0, -0.01, 0), (0.042, 0.044, 0.022), 0.018), ball((0, -0.028, 0.010), (0.044, 0.034, 0.026))), 0.008, 70, colour, strip='leather'),
                sculpt(box((0, 0.016, 0.006), (0.045, 0.026, 0.026), 0.012), 0.008, 44, flap, strip='leather'), sculpt(ball((0, -0.004, 0.034), 0.0075), 0.004, 24, BRASS)).scale(k)


def knife(sheath=LEATHER, handle=BONE, long=0.165):
    return join(sculpt(limb((0, 0.0, 0), (0, -long, 0.012), 0.0165, 0.010, ((1, 0, 0), 0.5)), 0.006, 50, sheath, strip='leather'),
                sculpt(blend(0.004, limb((0, 0.01, 0), (0, 0.085, -0.008), 0.0105, 0.0125, ((1, 0, 0), 0.7)), ball((0, 0.092, -0.008), 0.0135)), 0.005, 50, handle))


def quiver(colour=HIDE, arrows=7, feathers=('#a01f1e', '#e6dcc4')):
    """A quiver full of arrows, its mouth at the origin, hanging down along -Y."""
    a = 2 * np.pi * np.arange(10) / 10
    out = [bars([(-0.42, oval(0.034, 0.028, 10)), (-0.20, oval(0.043, 0.034, 10)), (0, oval(0.050, 0.040, 10))], colour, 'leather'),
           cord([(np.sin(t) * 0.051, -0.004, np.cos(t) * 0.041) for t in a], 0.008, BRASS, 4, strip='brass'), cord([(np.sin(t) * 0.046, -0.15, np.cos(t) * 0.037) for t in a], 0.0065, LEATHER, 4)]
    for i in range(arrows):
        t, r = 2.4 * i, 0.027 * (i > 0)
        x, z, h = np.sin(t) * r, np.cos(t) * r * 0.8, 0.15 + 0.025 * (i % 3)
        out.append(bars([(-0.02, oval(0.0035, 0.0035, 3, x, z)), (h, oval(0.0035, 0.0035, 3, x * 1.35, z * 1.35))], '#b08c5a', close=False))
        for k in range(2):
            d = np.array((np.cos(t + 1.57 * k), 0, np.sin(t + 1.57 * k))) * 0.017
            c = np.array((x * 1.3, 0, z * 1.3))
            out.append(Mesh([c + (0, h - 0.090, 0) - d * 0.6, c + (0, h - 0.090, 0) + d * 0.6, c + (0, h - 0.008, 0) + d, c + (0, h - 0.008, 0) - d], [(0, 1, 2, 3)], colour=feathers[i % 2]))
    return join(*out)


BALDRIC = [(0.100, 1.62, -0.02), (0.085, 1.48, 0.22), (0.020, 1.33, 0.28), (-0.070, 1.18, 0.28), (-0.170, 1.05, 0.18), (-0.260, 1.00, -0.01),
           (-0.170, 1.06, -0.20), (-0.060, 1.20, -0.28), (0.030, 1.36, -0.28), (0.085, 1.50, -0.22)]  # over the left shoulder, under the right arm


def laid(onto, path, off=0.006, closed=True, steps=2):
    """A path near a garment, drawn in until it lies on it."""
    from mathutils.bvhtree import BVHTree
    from mathutils import Vector

    tree = BVHTree.FromPolygons(onto.p.tolist(), onto.tris().tolist())
    P = np.array(path, float)
    P = curve(np.vstack([P, P[:1]]), steps)[:-1] if closed else curve(P, steps)
    out = []
    for p in P:
        d = np.array((p[0] * 0.4, min(p[1], 1.38), -0.012)) - p
        hit = tree.ray_cast(Vector(p), Vector(d))[0]
        out.append(np.array(hit or p) - d / np.linalg.norm(d) * off)
    return np.array(out)


def strap(onto, path=BALDRIC, colour=LEATHER, wide=0.020, weight=trunk_w, closed=True, strip='leather', off=0.006):
    """A flat band over a garment."""
    return cord(laid(onto, path, off, closed), wide, colour, 4, closed, weight, flat=0.25, strip=strip)

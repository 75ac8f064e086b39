"""What grafted genes grow: horns, moss, an eye of glass and wire; and from the back wings, fronds, a spider's legs.

Each stands on its root: +Y away from him, +Z to his front. What comes on both sides is his left one; the game mirrors it."""
from lib.people.loft import smooth

from ._kit import *

SOOT, CHAR, FLESH, GUN, PITCH, MOSS, FERN = '#211b1a', '#332422', '#5a1a14', '#4b515b', '#20232a', ('#4a5a30', '#364524', '#5f7038'), '#456b30'


def swept(path, radii, colour, sides=7, ridges=0.0, strip='plain', steps=4):
    """A horn, a limb: a round body along a path, thick as told, in rings."""
    P = curve(np.array(path, float), steps)
    r = np.interp(np.linspace(0, 1, len(P)), np.linspace(0, 1, len(radii)), radii)
    r = r * (1 + ridges * (np.arange(len(P)) % 2))
    T = np.gradient(P, axis=0)
    T /= np.linalg.norm(T, axis=1)[:, None]
    u = np.cross(T[0], (0.31, 0.12, 0.94))
    rings, a = [], 2 * np.pi * np.arange(sides) / sides
    for p, t, k in zip(P, T, r):
        u = u - t * (u @ t)  # carried along, so that it never twists
        u /= np.linalg.norm(u)
        rings.append(p + np.outer(np.cos(a) * k, u) + np.outer(np.sin(a) * k, np.cross(t, u)))
    n = len(P)
    F = [(i * sides + j, i * sides + (j + 1) % sides, (i + 1) * sides + (j + 1) % sides, (i + 1) * sides + j) for i in range(n - 1) for j in range(sides)]
    m = Mesh(np.vstack(rings), F, colour=colour)
    m.uv[:] = spot(strip)
    return m


# ---------------------------------------------------------------- on the head and the shoulder


def mut_horn():
    """Ringed like a ram's, scorched like a tree that lightning struck; the fire is still in it."""
    path = [(0, -0.020, 0), (0.006, 0.045, -0.006), (0.030, 0.105, -0.004), (0.062, 0.150, 0.026), (0.074, 0.176, 0.074), (0.060, 0.192, 0.122)]
    h = swept(path, [0.0195, 0.0190, 0.0165, 0.0130, 0.0080, 0.0007], CHAR, 7, 0.13, steps=4)
    h.wash('#12100f', smooth(h.p[:, 1], 0.02, 0.15))
    P = curve(np.array(path, float), 4)
    glow = [lit(cord([P[i] + (0.0165 * s * (1 - i / 24), 0.002, 0.010 * (1 - i / 24)) for i in range(a, b)], 0.0030, '#ffffff', 3, False), 'ember') for a, b, s in ((3, 9, 1), (6, 13, -0.6), (10, 17, 0.7))]
    ring = cord([(0.0245 * np.sin(a), 0.002 + 0.004 * np.sin(3 * a), 0.0245 * np.cos(a)) for a in 2 * np.pi * np.arange(9) / 9], 0.0065, SOOT, 4, lumps=0.3)
    return join(h.facet(28), *glow, ring)


def mut_moss():
    """A cushion of it, as on the north side of a beech: curled ferns, three caps that shine at night."""
    f = blend(0.020, ball((0, 0.012, 0), (0.088, 0.036, 0.074)), ball((0.055, 0.020, -0.030), (0.050, 0.034, 0.046)), ball((-0.060, 0.006, 0.024), (0.052, 0.040, 0.050)), ball((-0.082, -0.040, 0.006), (0.032, 0.052, 0.040)), ball((0.004, -0.004, 0.070), (0.050, 0.036, 0.030)))
    m = sculpt(f, 0.011, 240, MOSS[0], strip='fleece')
    m.wash(MOSS[1], 0.9 * (np.sin(m.p[:, 0] * 61 + m.p[:, 2] * 47) > 0.2)).wash(MOSS[2], 0.8 * smooth(m.p[:, 1], 0.030, 0.055))
    out = [m]
    for x, z, way, long in ((-0.05, 0.02, (-0.5, 1, 0.25), 0.15), (0.02, -0.03, (0.25, 1, -0.45), 0.19), (0.05, 0.02, (0.6, 1, 0.3), 0.13), (-0.08, -0.02, (-1, 0.55, -0.2), 0.16), (-0.03, 0.06, (-0.2, 0.7, 1), 0.13)):
        out.append(frond(long, 8, 0.36).turn(aim(way)).move(x, 0.030, z))
    for x, z, h, r in ((0.020, 0.046, 0.060, 0.0165), (0.048, 0.030, 0.046, 0.0120), (-0.010, 0.058, 0.040, 0.0105)):
        out += [cord([(x, 0.02, z), (x + 0.004, 0.020 + h, z)], 0.0045, '#d8d0b4', 4, False), lit(bars([(0.020 + h - 0.004, oval(r, r, 7, x + 0.004, z)), (0.020 + h + r * 0.5, oval(r * 0.72, r * 0.72, 7, x + 0.004, z)), (0.020 + h + r * 0.85, oval(r * 0.1, r * 0.1, 7, x + 0.004, z))]), 'leaf')]
    for x, z, l in ((-0.115, 0.010, 0.17), (-0.100, 0.045, 0.11), (-0.100, -0.035, 0.13)):  # it hangs down over the arm
        out.append(cord([(x + 0.02, -0.02, z), (x - 0.010, -0.05 - l * 0.4, z), (x - 0.004, -0.05 - l, z + 0.01)], 0.0065, MOSS[1], 3, False, lumps=0.3, strip='fleece'))
    return join(*out)


def mut_implant():
    """The eye that sees heat: a lens in a ring of steel, screwed to the brow, its wires gone in at the temple."""
    ring = lambda r, z, n=14: [(r * np.sin(a), r * np.cos(a), z) for a in 2 * np.pi * np.arange(n) / n]
    tube_ = bars([(-0.010, oval(0.0205, 0.0205, 12)), (0.004, oval(0.0215, 0.0215, 12)), (0.012, oval(0.0175, 0.0175, 12)), (0.013, oval(0.0125, 0.0125, 12)), (0.006, oval(0.0110, 0.0110, 12))], GUN, 'steel', False).turn(turn((1, 0, 0), 90))
    lens = lit(bars([(0.004, oval(0.0112, 0.0112, 10)), (0.009, oval(0.0075, 0.0075, 10)), (0.0105, oval(0.0012, 0.0012, 10))]), 'ember').turn(turn((1, 0, 0), 90))
    plate_ = sculpt(blend(0.004, limb((-0.014, 0.014, -0.004), (-0.040, 0.026, -0.040), 0.0085, 0.0065), limb((0.004, 0.020, 0.000), (0.012, 0.036, -0.004), 0.0070, 0.0050)), 0.0035, 80, PITCH, strip='steel')
    wires = [cord([(-0.018, 0.004 - 0.007 * k, -0.002), (-0.038, 0.002 - 0.012 * k, -0.026), (-0.047, 0.008 - 0.010 * k, -0.062), (-0.046, 0.024 - 0.004 * k, -0.096)], 0.0030, (PITCH, '#8c1f1c', PITCH)[k], 4, False) for k in range(3)]
    return join(tube_.facet(25), lens, plate_, *wires, lit(cord(ring(0.0190, 0.0115), 0.0014, '#ffffff', 3), 'ember'), *[bead_((x, y, z), 0.0032) for x, y, z in ((-0.030, 0.030, -0.018), (0.013, 0.036, 0.002))])


def bead_(p, r, colour=STEEL):
    return sculpt(ball(p, (r, r, r)), r * 0.75, 12, colour, strip='steel')


def aim(way):
    """A turn that lays +Y along a way."""
    d = np.array(way, float) / np.linalg.norm(way)
    x = np.cross(d, (0, 0, 1.0) if abs(d[2]) < 0.9 else (1.0, 0, 0))
    x /= np.linalg.norm(x)
    return np.column_stack([x, d, np.cross(x, d)])


# ---------------------------------------------------------------- from the back


def frond(long, leaves=16, wide=0.24, colour=FERN, arch=0.16):
    """A fern's leaf: pairs of leaflets along a rib that bows over; the last ones still curled."""
    at = lambda t: np.array((0, long * (t - 0.05 * t**4), long * arch * t**2.4))
    P, F, C = [], [], []
    for k in range(leaves):
        t = 0.10 + 0.88 * k / leaves
        a, b = at(t), at(t + 0.10)
        out = long * wide * np.sin(np.pi * min(1, 0.16 + 0.84 * t) ** 0.8) * (1 - 0.55 * t)
        for s in (1, -1):
            i = len(P)
            P += [a, a * 0.7 + b * 0.3 + (s * out * 0.45, long * 0.032, 0.004), a + (s * out, long * 0.060, -out * 0.16), (a * 0.8 + b * 0.2) + (s * out * 0.5, -long * 0.004, 0)]
            F.append((i, i + 1, i + 2, i + 3) if s < 0 else (i, i + 3, i + 2, i + 1))
            C.append(k)
    m = Mesh(P, F, colour=colour)
    m.uv[:] = spot('plain')
    y = m.p[:, 1] / long
    m.wash('#2e4a22', 0.8 * smooth(1 - y, 0.55, 1.0)).wash('#a4bf58', 0.75 * smooth(y, 0.62, 1.0))
    rib = cord([at(t) + (0, 0, 0.001) for t in (0, 0.35, 0.7, 1.0)], long * 0.0085, '#6b5a30', 3, False)
    return join(m, rib)


def mut_fronds():
    """Two rows of them over his shoulders and two more at each side, out of a cushion between his shoulder blades."""
    deg, out = np.radians, []
    R = lambda axis, a: np.array(turn(axis, np.degrees(a)))
    X, Y, Z = (1, 0, 0), (0, 1, 0), (0, 0, 1)
    for row, (n, lean) in enumerate(((9, -0.35), (6, -1.0))):
        for i in range(n):
            f = i / (n - 1)
            a = (deg(-62) + deg(124) * f) * (1, 0.7)[row]
            long = (0.5 + 0.22 * np.sin(np.pi * f)) * (1.2, 1.0)[row]
            M = R(X, lean - 0.12 * abs(f - 0.5)) @ R(Z, a) @ R(Y, 1.5 * (f - 0.5))
            out.append(frond(long, 17, 0.24, arch=-0.20).turn(M).move(0.05 * (f - 0.5), -0.07, -0.012 * i - 0.03 * row + 0.05))
    for s in (1, -1):
        for j in (0, 1):
            M = R(Y, (1.25 + 0.25 * j) * s) @ R(X, -0.25 - 0.45 * j) @ R(Z, deg(-25 - 25 * j) * s)
            out.append(frond(0.55 - 0.07 * j, 14, 0.24, arch=-0.20).turn(M).move(0.06 * s, -0.05, -0.02 - 0.03 * j))
    f = blend(0.03, ball((0, -0.060, -0.004), (0.135, 0.085, 0.060)), ball((0.075, -0.020, 0.004), (0.070, 0.062, 0.046)), ball((-0.080, -0.030, 0.004), (0.074, 0.060, 0.046)), ball((0.015, -0.150, 0.006), (0.070, 0.070, 0.036)))
    bed = sculpt(f, 0.014, 260, MOSS[0], strip='fleece')
    bed.wash(MOSS[1], 0.9 * (np.sin(bed.p[:, 0] * 61 + bed.p[:, 1] * 47) > 0.1)).wash(MOSS[2], 0.7 * smooth(bed.p[:, 1], -0.03, 0.02))
    caps = [lit(bars([(0, oval(r, r, 7)), (r * 0.6, oval(r * 0.7, r * 0.7, 7)), (r * 0.9, oval(r * 0.1, r * 0.1, 7))]), 'leaf').turn(aim((0.3 * x, 0.6, -1))).move(x, y, -0.060) for x, y, r in ((-0.050, -0.105, 0.022), (-0.085, -0.080, 0.015), (0.062, -0.120, 0.018), (0.020, -0.165, 0.014))]
    return join(*out, bed, *caps)


def mut_feathers():
    """One wing: eleven feathers of light, fanned from its root. Their places on the sheet tell across and along."""
    deg, P, F, UV = np.radians, [], [], []
    b = np.array((np.cos(deg(38)), np.sin(deg(38)), 0)) * 0.5
    for i in range(11):
        f = i / 10
        a = deg(168) + (deg(62) - deg(168)) * f**0.8
        long = 0.36 + 0.34 * f
        ca, sa = np.cos(-a), np.sin(-a)
        M = np.array([[ca, -sa, 0], [sa, ca, 0], [0, 0, 1]])
        first, n = len(P), 6
        for r in range(n + 1):
            t = r / n
            for k, x in enumerate((-0.5, 0, 0.5)):
                P.append(M @ np.array((x * 0.34 * long + 0.10 * long * t * t, t * long, -0.030 * abs(x) * 2 - 0.10 * long * t * t)) + b * (0.08 + 0.92 * f) + (0, 0, -0.006 * i))
        for r in range(n):
            for k in (0, 1):
                q = first + r * 3 + k
                F.append((q, q + 1, q + 4, q + 3))
                UV.append([((k + u) / 2, (r + v) / n) for u, v in ((0, 0), (1, 0), (1, 1), (0, 1))])
    return Mesh(P, F, uv=UV)


def mut_wing():
    """A bat's, its skin burnt thin: fire shows along the fingers, and day through it."""
    root, wrist = np.array((0, 0, 0)), np.array((0.36, 0.43, -0.03))
    tips = [np.array(t) for t in ((0.97, 0.36, -0.04), (0.93, -0.06, -0.07), (0.68, -0.36, -0.06), (0.34, -0.46, -0.02))]
    low = np.array((0.0, -0.26, 0))
    bend = lambda a, b, up: [a, a * 0.5 + b * 0.5 + (0, up, -0.02), b]
    arm = [swept([root - (0.02, 0, 0), root * 0.5 + wrist * 0.5 + (0.03, -0.03, 0), wrist], [0.034, 0.024, 0.022], SOOT, 6), swept([wrist - (0.01, 0.01, 0), wrist + (0.004, 0.075, 0.03), wrist + (0.05, 0.115, 0.06)], [0.016, 0.012, 0.001], '#17120f', 5)]
    fingers = [swept(bend(wrist, t, 0.05 - 0.02 * i), [0.0165, 0.0100, 0.0018], SOOT, 5) for i, t in enumerate(tips)]
    glow = [lit(cord([p + (0, 0, 0.012) for p in curve(np.array(bend(wrist, t, 0.05 - 0.02 * i)), 3)][1:5], 0.0030, '#ffffff', 3, False), 'ember') for i, t in enumerate(tips)]
    skin = []
    edges = [*tips, low]
    for i, (a, b) in enumerate(zip(edges, edges[1:])):
        n, m = 7, 4  # from finger to finger, and from the wrist out
        hub = wrist if i < 3 else wrist * 0.55
        P = []
        for r in range(m + 1):
            for c in range(n + 1):
                u, v = c / n, r / m
                pa, pb = [curve(np.array(bend(wrist, e, 0.05 - 0.02 * (i + k))), 8) for k, e in enumerate((a, b))] if i < 3 else (curve(np.array(bend(wrist, a, -0.01)), 8), curve(np.array((wrist, root * 0.7 + wrist * 0.3, low)), 8))
                at = lambda p: p[min(len(p) - 1, int(round(v * (len(p) - 1))))]
                p = at(pa) * (1 - u) + at(pb) * u
                sag = np.sin(np.pi * u)
                pull = (hub - p) * 0.20 * sag * v**2  # between the fingers its edge hangs in bows
                P.append(p + pull + (0, 0, -0.075 * sag * v))
        F = [(r * (n + 1) + c, r * (n + 1) + c + 1, (r + 1) * (n + 1) + c + 1, (r + 1) * (n + 1) + c) for r in range(m) for c in range(n)]
        s = Mesh(P, F, colour=FLESH)
        s.uv[:] = spot('plain')
        v = np.repeat(np.arange(m + 1) / m, n + 1)
        s.wash('#180d0b', 0.85 * smooth(v, 0.55, 1.0)).wash('#8a2a18', 0.7 * smooth(1 - v, 0.45, 1.0))
        skin.append(s)
    return join(*skin, *arm, *fingers, *glow)


def mut_leg():
    """One of four: what the machines of the city walk on. 96 cm up to its knee, its point 66 ahead of that and 40 over its root."""
    knee, tip = np.array((0, 0.959, 0)), np.array((0, 0.402, 0.662))
    sq = lambda w, d: [(w, d), (-w, d), (-w, -d), (w, -d)]
    hip = sculpt(blend(0.012, ball((0, 0, 0), (0.062, 0.062, 0.062)), limb((0, 0, 0), (0, 0.12, 0), 0.046, 0.034)), 0.014, 90, PITCH, strip='steel')
    thigh_ = bars([(0.08, sq(0.030, 0.038)), (0.16, sq(0.040, 0.056)), (0.50, sq(0.033, 0.044)), (0.84, sq(0.024, 0.030)), (0.92, sq(0.030, 0.036))], GUN, 'steel').facet(10)
    shell = bars([(0.20, sq(0.022, 0.030)), (0.26, sq(0.030, 0.040)), (0.62, sq(0.024, 0.030)), (0.72, sq(0.010, 0.012))], PITCH, 'tech').move(0, 0, -0.038).facet(10)
    rod = cord([(0, 0.14, 0.055), (0, 0.56, 0.066)], 0.0120, STEEL, 5, False, strip='steel')
    rod2 = cord([(0, 0.50, 0.066), (0, 0.90, 0.040)], 0.0075, SILVER, 5, False, strip='steel')
    joint = [bars([(-0.048, oval(0.040, 0.040, 9)), (-0.034, oval(0.050, 0.050, 9)), (0.034, oval(0.050, 0.050, 9)), (0.048, oval(0.040, 0.040, 9))], PITCH, 'steel').turn(turn((0, 0, 1), 90)).move(knee).facet(25)]
    d = tip - knee
    long = np.linalg.norm(d)
    shin = join(bars([(0.02, sq(0.026, 0.034)), (0.10, sq(0.032, 0.050)), (0.34, sq(0.022, 0.036)), (0.60, sq(0.013, 0.020)), (long, sq(0.001, 0.001))], GUN, 'steel').facet(10),
                lit(cord([(0, 0.08, 0.054), (0, 0.34, 0.040), (0, 0.62, 0.020)], 0.0050, '#ffffff', 3, False), 'ember'), spike((0, 0.16, -0.03), (0, 0.05, -0.10), 0.015, PITCH, 'steel', 4)).turn(aim(d / long)).move(knee)
    lights = [lit(cord([(0.036 * s, 0.22, 0.0), (0.030 * s, 0.60, 0.0), (0.023 * s, 0.80, 0.0)], 0.0050, '#ffffff', 3, False), 'ember') for s in (1, -1)]
    eye = [lit(bars([(0.049, oval(0.018, 0.018, 8)), (0.053, oval(0.012, 0.012, 8))]), 'ember').turn(turn((0, 0, 1), 90 * s)).move(knee) for s in (1, -1)]
    return join(hip, thigh_, shell, rod, rod2, *joint, shin, *lights, *eye)


THINGS = {f.__name__: f for f in (mut_horn, mut_moss, mut_implant, mut_fronds, mut_feathers, mut_wing, mut_leg)}

"""Shields (their middle at the origin, their face along +Z) and helmets (their middle at the origin, the face along +Z)."""
from ._kit import *
from lib.people.mesh import patch


def disc(rings, look, n=24, dome=0.055):
    """A round face. rings: radii from the boss out; look(ring, place): its colour and strip."""
    R = rings[-1]
    P = [(np.sin(a) * r, np.cos(a) * r, dome * (1 - (r / R) ** 2)) for r in rings for a in 2 * np.pi * np.arange(n) / n]
    F, T, U = [], [], []
    for i in range(len(rings) - 1):
        for k in range(n):
            a, b, c, d = i * n + k, i * n + (k + 1) % n, (i + 1) * n + (k + 1) % n, (i + 1) * n + k
            F.append((b, a, d, c))
            q = look(i, k)
            T.append(linear(q[0]))
            U.append([spot(q[1])] * 4)
    m = Mesh(P, F, U)
    m.tint = np.array(T)
    return m


def hoop(r, z=0.0, thick=0.013, colour=IRON, strip='steel', n=24, lumps=0.0):
    return cord([(np.sin(a) * r, np.cos(a) * r, z) for a in 2 * np.pi * np.arange(n) / n], thick, colour, 5, strip=strip, lumps=lumps)


def boss(r, high, colour=IRON, strip='steel', tris=130):
    f = blend(0.004, ball((0, 0, 0.035), (r, r, high)), ball((0, 0, 0.040), (r * 1.25, r * 1.25, 0.014)))
    return sculpt(common(0.003, f, plane((0, 0, 0.036), (0, 0, -1))), 0.007, tris, colour, strip=strip)


def back(outline, colour=OAK, dome=0.0):
    """Boards behind, and a strap for the arm."""
    n = len(outline)
    P = [(x, y, z - 0.014) for x, y, z in outline] + [(0, 0, dome - 0.014)]
    m = Mesh(P, [(k, (k + 1) % n, n, -1) for k in range(n)], colour=colour)
    m.uv[:] = spot('hair')
    strap = cord([(-0.11, 0, 0.03 * bool(dome)), (-0.06, 0, -0.014), (0, 0, -0.032), (0.06, 0, -0.014), (0.11, 0, 0.03 * bool(dome))], 0.012, LEATHER, 4, False)
    return join(m, strap)


def studs(places, r=0.010, colour=BRASS):
    return join(*[bars([(0, oval(r, r, 6)), (r * 0.7, oval(r * 0.55, r * 0.55, 6))], colour, 'brass').turn(turn((1, 0, 0), 90)).move(p) for p in places])


circle = lambda r, n, z, first=0.0: [(np.sin(a) * r, np.cos(a) * r, z) for a in 2 * np.pi * (np.arange(n) + first) / n]


def s_wood():
    """Lime boards with the six-leaved rosette that every gate in the Valley wears."""
    R = 0.315
    boards = disc([0.052, 0.12, 0.20, 0.275, R], lambda i, k: (('#9a7148', '#8a623c', '#a37b50')[((k + 1) // 2 * 7) % 3] if i < 3 else '#5b3c24', 'hair'))
    leaves = []
    for k in range(6):
        a = 2 * np.pi * k / 6
        d, s = np.array((np.sin(a), np.cos(a), 0)), np.array((np.cos(a), -np.sin(a), 0))
        T = np.linspace(0.05, 0.245, 6)
        w = 0.040 * np.sin(np.pi * (T - 0.05) / 0.195) ** 0.8
        z = lambda r: 0.055 * (1 - (r / R) ** 2) + 0.004
        L_ = [d * r - s * b + (0, 0, z(r)) for r, b in zip(T, w)]
        M_ = [d * r + (0, 0, z(r) + 0.009) for r in T]
        N_ = [d * r + s * b + (0, 0, z(r)) for r, b in zip(T, w)]
        P = L_ + M_ + N_
        leaves.append(Mesh(P, [(i, i + 1, 7 + i, 6 + i) for i in range(5)] + [(6 + i, 7 + i, 13 + i, 12 + i) for i in range(5)], colour=RED).flip().facet(10))
    return join(boards, *leaves, hoop(R, -0.004, 0.0145, '#cdb68a', 'fleece', lumps=0.2), boss(0.050, 0.050), back(circle(R, 24, 0), dome=0.055),
                hoop(0.262, 0.055 * (1 - (0.262 / R) ** 2) + 0.002, 0.005, CREAM, 'plain'))


def s_iron():
    """Steel, with the painted sun of the village guard."""
    R, n = 0.335, 24

    def look(i, k):
        return [(CREAM, 'plain'), (RED, 'plain'), (None, 'plain'), (DARK, 'plain'), (STEEL, 'steel')][i]

    m = disc([0.075, 0.098, 0.165, 0.262, 0.292, R], lambda i, k: look(i, k) if i != 2 else (RED, 'plain'), n)
    z = lambda r: 0.055 * (1 - (r / R) ** 2) + 0.002
    rays = []
    for k in range(12):
        a = 2 * np.pi * k / 12
        p = lambda r, o: (np.sin(a + o) * r, np.cos(a + o) * r, z(r))
        rays += [p(0.165, -0.26), p(0.165, 0), p(0.165, 0.26), p(0.262, 0)]
    rays = Mesh(rays, [f for k in range(12) for f in ((4 * k + 1, 4 * k, 4 * k + 3, -1), (4 * k + 2, 4 * k + 1, 4 * k + 3, -1))], colour=CREAM)
    return join(m, rays, hoop(R, -0.004), boss(0.078, 0.060), back(circle(R, 24, 0), dome=0.055), studs(circle(0.277, 8, z(0.277), 0.5)))


def kite(w, top_, low, bulge=0.06, n=5):
    """A heater's outline and its curved face: rows from the top edge to the point."""
    rows = []
    for t in np.linspace(0, 1, 9):
        half = w * (1 - max(0, (t - 0.28) / 0.72) ** 2.0)
        y = top_ + (low - top_) * t
        rows.append([(x * half, y + (0.022 * (1 - abs(x)) if t == 0 else 0), bulge * (1 - (x * half / w) ** 2)) for x in np.linspace(-1, 1, n)])
    return rows


def slab(rows, colour, strip='plain', alt=None, rim=(0.012, IRON, 'steel')):
    """A curved board from rows of points, with its rim and its back."""
    n = len(rows[0])
    P = np.array(rows).reshape(-1, 3)
    F = [(i * n + k + 1, i * n + k, (i + 1) * n + k, (i + 1) * n + k + 1) for i in range(len(rows) - 1) for k in range(n - 1)]
    m = Mesh(P, F, colour=colour)
    m.uv[:] = spot(strip)
    if alt:
        m.paint(alt, [j for j in range(len(F)) if j % (n - 1) >= (n - 1) // 2])
    behind = m.copy().flip().paint(OAK).move(0, 0, -0.012)
    behind.uv[:] = spot('hair')
    edge = np.array(rows[0] + [r[-1] for r in rows[1:-1]] + rows[-1][::-1][: 1 if np.ptp(np.array(rows[-1])[:, 0]) < 0.02 else n] + [r[0] for r in rows[1:-1]][::-1])
    strap = cord([(-0.09, 0, 0.02), (-0.05, 0, -0.012), (0, 0, -0.030), (0.05, 0, -0.012), (0.09, 0, 0.02)], 0.012, LEATHER, 4, False)
    return join(m, behind, strap, cord(edge - (0, 0, 0.006), rim[0], rim[1], 5, strip=rim[2])), m


def s_knight():
    """A knight's shield, halved red and black, with the wolf of the old standard."""
    s, face = slab(kite(0.235, 0.30, -0.40), '#8f2320', alt='#2a2228')
    return join(s, patch(face, (0, 0.055, 0), (0, 0, 1), 0.160, 'wolf', off=0.005), studs([(x, 0.265, 0.06 * (1 - (x / 0.235) ** 2) + 0.002) for x in (-0.17, 0, 0.17)]))


def s_tower():
    """A door to stand behind: oak, iron bands, a fir burnt into it."""
    rows = [[(x * 0.27, y + 0.03 * (1 - x * x) * (i == 0), 0.10 * (1 - x * x)) for x in np.linspace(-1, 1, 7)] for i, y in enumerate(np.linspace(0.47, -0.50, 6))]
    s, face = slab(rows, '#7d5632', 'hair', rim=(0.015, '#6d7178', 'steel'))
    face_i = np.arange(30)
    s.paint('#6b4727', [i for i in face_i if i % 2])
    band = lambda y: cord([(x * 0.272, y, 0.10 * (1 - x * x) + 0.004) for x in np.linspace(-1, 1, 7)], 0.024, '#6d7178', 4, False, flat=0.25, strip='steel')
    return join(s, band(0.335), band(-0.355), patch(face, (0, -0.01, 0), (0, 0, 1), 0.205, 'fir', off=0.006),
                studs([(x * 0.272, y, 0.10 * (1 - x * x) + 0.010) for y in (0.335, -0.355) for x in (-0.8, -0.4, 0, 0.4, 0.8)], 0.012, IRON))


def s_dragon():
    """Scales as large as hands, still overlapping as they grew; the rim is a rib."""
    rows = kite(0.25, 0.33, -0.43, 0.07)
    s, face = slab(rows, '#2c3a33', rim=(0.017, BONE, 'plain'))
    scales = []
    for j in range(7):
        y = -0.35 + 0.098 * j
        half = 0.235 * (1 - max(0, ((0.33 - y) / 0.76 - 0.28) / 0.72) ** 2)
        c = max(1, round(half / 0.058)) + (j % 2)
        for x in np.linspace(-1, 1, c) * (half - 0.040) if c > 1 else [0]:
            z = 0.07 * (1 - (x / 0.25) ** 2) + 0.006
            w, h = 0.056, 0.078
            P = [(x, y + h, z), (x - w, y + h * 0.5, z), (x - w * 0.8, y - h * 0.15, z + 0.012), (x, y - h * 0.62, z + 0.020), (x + w * 0.8, y - h * 0.15, z + 0.012),
                 (x + w, y + h * 0.5, z), (x, y, z + 0.026)]
            q = Mesh(P, [((i + 1) % 6, i, 6, -1) for i in range(6)][::1], colour=('#48704f', '#3d6350', '#58805a')[(j + int(x * 50)) % 3]).flip()
            q.paint('#8fb07a', [2, 3])
            scales.append(q.facet(5))
    horns = [spike((x, 0.31, 0.03), (x * 1.5, 0.45, 0.07), 0.022, BONE, bend=(0.02 * np.sign(x), 0, 0)) for x in (-0.19, 0.19)]
    return join(s, *scales, *horns, lit(sculpt(ball((0, 0.10, 0.105), (0.030, 0.042, 0.016)), 0.007, 60), 'ember'),
                sculpt(carve(0.004, ball((0, 0.10, 0.090), (0.048, 0.060, 0.020)), ball((0, 0.10, 0.105), (0.032, 0.044, 0.05))), 0.006, 110, BONE))


# ---------------------------------------------------------------- helmets: built on the head, then moved to its middle

MIDDLE = np.array((0, 1.725, 0.012))
SKULL = np.array((0, 1.706, -0.012))


def cap(grow_=0.0, low=1.668, tilt=0.12, more=(), hollow=True):
    """The part of a helmet that holds the head."""
    f = blend(0.02, ball(SKULL, (0.097 + grow_, 0.110 + grow_, 0.114 + grow_)), *more)
    return common(0.004, f, plane((0, low, 0), (0, -1, tilt)))


def rim(y, x, z, thick, colour, strip='brass', tilt=0.013, lumps=0, n=20):
    return cord([(np.sin(a) * x, y + tilt * np.cos(a), SKULL[2] + np.cos(a) * z) for a in 2 * np.pi * np.arange(n) / n], thick, colour, 4, strip=strip, lumps=lumps)


def done(*ms):
    return join(*ms).move(-MIDDLE)


def h_leather():
    """Boiled leather sewn from four pieces, with a roll of fleece."""
    seams = [cord([(np.sin(a) * np.cos(b) * 0.103, 1.706 + np.sin(b) * 0.118, -0.012 + np.cos(a) * np.cos(b) * 0.119) for b in np.linspace(-0.1, 1.45, 7)],
                  0.0055, '#5a3a22', 4, False, strip='leather') for a in 2 * np.pi * (np.arange(4) + 0.5) / 4]
    flaps = [sculpt(limb((s * 0.092, 1.66, -0.006), (s * 0.080, 1.575, 0.010), 0.034, 0.020, ((1, 0, 0), 0.32)), 0.007, 70, HIDE, strip='leather') for s in (1, -1)]
    return done(sculpt(cap(0.004, more=[limb((0, 1.80, -0.012), (0, 1.848, -0.016), 0.026, 0.004)]), 0.007, 230, HIDE, strip='leather'), *seams, *flaps,
                rim(1.676, 0.103, 0.120, 0.019, '#dccbaa', 'fleece', lumps=0.25))


def iron_cap(colour=IRON, tris=260):
    nose = sculpt(box((0, 1.650, 0.114), (0.010, 0.046, 0.0055), 0.004), 0.005, 50, colour, strip='steel')
    ribs = [cord([(np.sin(a) * np.cos(b) * 0.100, 1.706 + np.sin(b) * 0.114, -0.012 + np.cos(a) * np.cos(b) * 0.117) for b in np.linspace(0, 1.5, 5)],
                 0.0065, BRASS, 4, False, strip='brass') for a in 2 * np.pi * np.arange(4) / 4]
    return [sculpt(cap(more=[limb((0, 1.80, -0.012), (0, 1.865, -0.012), 0.018, 0.003)]), 0.007, tris, colour, strip='steel'), nose, *ribs,
            rim(1.672, 0.101, 0.118, 0.009, BRASS)]


def h_iron():
    return done(*iron_cap())


def h_horn():
    """Two aurochs' horns and a ruff of fur: nobody asks who is coming."""
    horn = sculpt(strand([(0.080, 1.735, -0.010), (0.150, 1.748, -0.005), (0.205, 1.800, 0.010), (0.205, 1.885, 0.030)], [0.031, 0.029, 0.021, 0.003], steps=6), 0.008, 110, BONE, strip='hair')
    horn.wash('#5a4636', np.clip((horn.p[:, 1] - 1.80) / 0.07, 0, 1))
    ring = cord([(0.103 + 0.012 * np.cos(a) * 0.2, 1.738 + np.cos(a) * 0.031, -0.010 + np.sin(a) * 0.031) for a in 2 * np.pi * np.arange(8) / 8], 0.008, BRASS, 4, strip='brass')
    return done(*iron_cap('#7d828a', 150), join(horn, ring).both(), rim(1.678, 0.106, 0.123, 0.017, '#5c4632', 'fur', lumps=0.15))


def h_knight():
    """A closed helm with a cross for sight and breath, and a red horsehair crest."""
    f = blend(0.030, ball((0, 1.715, -0.010), (0.103, 0.104, 0.120)), limb((0, 1.690, -0.006), (0, 1.565, 0.004), 0.104, 0.088), limb((0, 1.690, 0.066), (0, 1.555, 0.060), 0.062))
    f = common(0.006, f, plane((0, 1.545, 0.02), (0, -1, 0.25)))
    slit = [box((0, 1.664, 0.14), (0.074, 0.0065, 0.08), 0.002)]
    f = carve(0.002, f, *slit)
    cross = join(_on(f, [(0.080 * x, 1.684, 0.11) for x in np.linspace(-1, 1, 7)]), _on(f, [(0, y, 0.12) for y in (1.80, 1.77, 1.73, 1.68, 1.62, 1.565)]))
    holes = [sculpt(ball(settle(f, np.array([(x, y, 0.11)]))[0], 0.0055), 0.005, 12, '#15161a') for x in (-0.045, -0.028, 0.028, 0.045) for y in (1.605, 1.630)]
    crest = sculpt(strand([(0, 1.800, 0.060), (0, 1.862, 0.0), (0, 1.850, -0.090), (0, 1.760, -0.160), (0, 1.640, -0.175)], [0.010, 0.026, 0.030, 0.027, 0.006], ((1, 0, 0), 0.55)),
                   0.009, 150, RED, strip='hair')
    dark = sculpt(ball((0, 1.664, 0.030), (0.085, 0.02, 0.070)), 0.012, 40, '#101114')
    return done(sculpt(f, 0.006, 420, STEEL, strip='steel'), cross, crest, dark, *holes)


def _on(f, path):
    """A brass band laid on a helmet."""
    return cord(settle(f, np.array(path), 5), 0.007, BRASS, 4, False, strip='brass')


def h_great():
    """Black iron crowned with thorns; two coals look out."""
    f = blend(0.030, ball((0, 1.715, -0.010), (0.104, 0.106, 0.121)), limb((0, 1.690, -0.004), (0, 1.555, 0.010), 0.104, 0.074), limb((0, 1.700, 0.066), (0, 1.540, 0.078), 0.060, 0.040))
    f = common(0.006, f, plane((0, 1.530, 0.03), (0, -1, 0.3)))
    eye = lambda s: limb((s * 0.020, 1.656, 0.14), (s * 0.070, 1.676, 0.10), 0.0105)
    f = carve(0.003, f, eye(1), eye(-1), box((0, 1.60, 0.14), (0.0045, 0.036, 0.05), 0.001))
    coal = [lit(sculpt(ball((s * 0.040, 1.664, 0.112), (0.014, 0.007, 0.008)), 0.005, 20), 'ember') for s in (1, -1)]
    crown = [spike((np.sin(a) * 0.100, 1.735 + 0.012 * np.cos(a), -0.012 + np.cos(a) * 0.117), (np.sin(a) * 0.132, 1.735 + l, -0.012 + np.cos(a) * 0.150), 0.0165, GOLD, 'brass', 4)
             for a, l in zip(2 * np.pi * np.arange(10) / 10, (0.135, 0.085, 0.105, 0.080, 0.10, 0.085, 0.10, 0.080, 0.105, 0.085))]
    return done(sculpt(f, 0.006, 420, '#2b2c33', strip='steel'), *coal, *crown, rim(1.728, 0.106, 0.122, 0.011, GOLD))


def h_dragon():
    """The upper jaw of a young dragon; the face looks out between its teeth."""
    skull = blend(0.03, ball((0, 1.715, -0.014), (0.104, 0.108, 0.122)), limb((0, 1.748, 0.050), (0, 1.712, 0.205), 0.062, 0.024, ((0, 1, 0), 0.75)),
                  ball((0, 1.722, 0.196), (0.032, 0.018, 0.022)))
    f = common(0.006, skull, plane((0, 1.676, 0.0), (0, -1, 0.10)))
    brow = mirror(strand([(0.022, 1.768, 0.132), (0.060, 1.800, 0.080), (0.100, 1.815, 0.000)], [0.007, 0.016, 0.003]))
    f = blend(0.006, f, brow, limb((0, 1.800, 0.05), (0, 1.738, 0.195), 0.012, 0.006))
    f = carve(0.005, f, mirror(ball((0.018, 1.738, 0.216), 0.0075)), mirror(ball((0.070, 1.758, 0.104), (0.016, 0.012, 0.020))))
    horns = sculpt(strand([(0.060, 1.790, 0.00), (0.092, 1.850, -0.070), (0.100, 1.865, -0.150), (0.085, 1.910, -0.225)], [0.024, 0.021, 0.015, 0.002], steps=5), 0.008, 110, BONE, strip='hair')
    jaw = sculpt(strand([(0.100, 1.690, -0.030), (0.104, 1.640, 0.010), (0.086, 1.585, 0.050)], [0.024, 0.018, 0.004], ((1, 0, 0), 0.5)), 0.007, 60, '#3f6650')
    teeth = [spike((x, 1.692, z), (x * 0.96, 1.692 - l, z + 0.004), 0.0085, BONE, sides=4) for x, z, l in ((0.016, 0.208, 0.036), (0.034, 0.175, 0.026), (0.052, 0.135, 0.032), (0.072, 0.095, 0.022))]
    eyes = lit(sculpt(ball((0.061, 1.757, 0.100), (0.010, 0.006, 0.012)), 0.005, 22), 'ember')
    spines = [spike((0, y, z), (0, y + 0.040, z - 0.045), 0.013, BONE, sides=4) for y, z in ((1.815, 0.00), (1.800, -0.060), (1.755, -0.108), (1.70, -0.125))]
    m = sculpt(f, 0.006, 400, '#3f6650')
    m.wash('#b9b983', 0.7 * np.clip((1.715 - m.p[:, 1]) / 0.03, 0, 1))
    return done(m, join(horns, jaw, eyes, *teeth).both(), *spines)

"""Ornaments that are worn: what the feasts leave one with, and two wheels for the back. Most hang from belt or neck, so they are built
where he wears them and carried into the file's own axes last."""
from ._kit import *

# Where the game puts each on the figure at rest: place, scale, turned about the upright, tilted about his side (radians).
WORN = dict(
    ex_back_sun=((0, 1.35, -0.34), 1, 0, 0), ex_back_circuit=((0, 1.35, -0.34), 1, 0, 0), fe_garlic=((0.24, 0.52, 0.02), 0.9, 0.5, 0), fe_tusk=((0.27, 0.5, 0.06), 1.35, np.pi / 2, 0.5),
    fe_capra=((0, 1.08, -0.24), 0.95, np.pi, 0), fe_cross=((0, 1.15, 0.2), 0.7, 0, 0), sp_snowdrop=((0.12, 1.3, 0.2), 0.75, 0, 0.3), sp_martisor=((-0.12, 1.33, 0.21), 1, 0, 0),
    sp_egg=((-0.24, 0.66, 0.12), 2.2, 0, 0.3), sp_leafwreath=((0, 1.74, 0), 1, 0, 0.12), sp_pelin=((-0.27, 0.6, 0.06), 1.1, 0, 0.25), sp_flowerwreath=((0, 1.74, 0), 1, 0, 0.12),
    su_brand=((0.27, 0.6, 0), 0.95, 0.35, 1.25))
WOOL, WHITE, LEAF, SAGE, BEDSTRAW = '#b3211c', '#efe8d8', '#4f7a34', '#9fb08c', ('#f0c832', '#ffe06a', '#dca824')


def worn(name, *parts):
    """Parts as he wears them, in the axes that the game hangs them by."""
    at, k, way, tilt = WORN[name]
    back = (turn((0, 1, 0), np.degrees(way)) @ turn((1, 0, 0), np.degrees(tilt))).T
    return join(*parts).move(-np.array(at)).turn(back).scale(1 / k)


def sawn(points, thick, colour, strip='hair', ridge=0.0):
    """A flat piece with its face along +Z, sawn along points that its middle can see; ridge: how far that stands out."""
    n, p = len(points), np.array(points, float)
    P = [(x, y, z) for z in (thick / 2, -thick / 2) for x, y in p] + [(*p.mean(0), thick / 2 + ridge), (*p.mean(0), -thick / 2)]
    F = [f for i in range(n) for f in ((i, (i + 1) % n, 2 * n, -1), (n + (i + 1) % n, n + i, 2 * n + 1, -1))] + [((i + 1) % n, i, n + i, n + (i + 1) % n) for i in range(n)]
    m = Mesh(P, F, colour=colour)
    m.uv[:] = spot(strip)
    return m.facet(6)


def bead(p, r, colour, strip='plain', tris=20):
    return sculpt(ball(p, r), np.min(r) * 0.75, tris, colour, strip=strip)


def twist(path, r=0.0034, colours=(WOOL, WHITE), turns=5, steps=3, sides=3):
    """Red and white wool, wound about each other along a path."""
    P = curve(np.array(path, float), steps)
    T = np.gradient(P, axis=0)
    T /= np.linalg.norm(T, axis=1)[:, None]
    U = np.cross(T, (0.3, 0.2, 0.93))
    U /= np.linalg.norm(U, axis=1)[:, None]
    V, a = np.cross(T, U), np.linspace(0, 2 * np.pi * turns, len(P))[:, None]
    return join(*[cord(P + (U * np.cos(a + k * np.pi) + V * np.sin(a + k * np.pi)) * r * 0.8, r, c, sides, False) for k, c in enumerate(colours)])


def hung_from(x, z, to, colour=WOOL, r=0.0042):
    """A cord from his belt, over whatever coat he wears, to the thing at its end."""
    return cord([(x * 0.80, 0.985, z), (x * 0.97, 0.90, z), to], r, colour, 4, False)


# ---------------------------------------------------------------- on the back


def ex_back_sun():
    """Roata Sânzienelor: the wheel that rolls burning down the hill on midsummer night, wound with straw and bedstraw, its fire blown
    back by the run. In it the six-leaved rosette of every gate in the Valley."""
    R, out = 0.238, []
    polar = lambda a, r, z: (np.sin(a) * r, np.cos(a) * r, z)
    ring = lambda r, z, n: [polar(a, r, z) for a in 2 * np.pi * np.arange(n) / n]
    for k in range(6):
        a = 2 * np.pi * k / 6
        P = [polar(a, 0.030, -0.012), polar(a + 0.27, 0.125, -0.006), polar(a, 0.125, -0.030), polar(a - 0.27, 0.125, -0.006), polar(a, R - 0.008, -0.010), polar(a, 0.125, 0.008)]
        petal = Mesh(P, [(0, 2, 1, -1), (0, 3, 2, -1), (1, 2, 4, -1), (2, 3, 4, -1), (0, 1, 5, -1), (0, 5, 3, -1), (1, 4, 5, -1), (5, 4, 3, -1)], colour=GOLD)
        petal.uv[:] = spot('brass')
        out.append(petal.paint('#a3531f', [1, 3]).facet(8))
    for k in range(14):  # tongues of fire, all blown one way
        a, c = 2 * np.pi * k / 14, (GOLD, '#d8531c', '#f0a02e')[k % 3] if k % 2 else '#ffffff'
        far = 0.350 if k % 2 else 0.318
        P = [polar(a - 0.11, R + 0.002, 0.002), polar(a + 0.15, R + 0.002, 0.002), polar(a + 0.21, R + (far - R) * 0.55, -0.004), polar(a + 0.44, far, 0.004), polar(a + 0.06, R + (far - R) * 0.62, -0.004), polar(a + 0.10, R + 0.012, -0.020)]
        tongue = Mesh(P, [(0, 5, 4, -1), (5, 1, 2, -1), (5, 2, 4, -1), (4, 2, 3, -1)], colour=c)
        tongue.uv[:] = spot('plain')
        out.append(tongue.facet(5) if k % 2 else lit(tongue, 'ember'))
    out += [cord(ring(R, 0, 24), 0.0225, '#c9a05a', 5, strip='wound', lumps=0.12), cord(ring(0.108, -0.022, 14), 0.0055, CREAM, 3)]
    for k in range(18):  # flowers, tied on in threes
        a = 2 * np.pi * (k // 3 + 0.5 + 0.20 * (k % 3 - 1)) / 6
        out.append(bead(polar(a, R + 0.005 * (k % 3 == 1), -0.022), (0.023, 0.023, 0.014), BEDSTRAW[k % 3], 'fleece', 14))
    hub = sculpt(carve(0.003, ball((0, 0, -0.018), (0.050, 0.050, 0.024)), ball((0, 0, -0.046), (0.030, 0.030, 0.020))), 0.008, 70, '#8d4a22', strip='hair')
    strap_ = [cord([(0, 0, 0), (0.07 * s, 0.02, 0.10), (0.105 * s, 0.085, 0.185)], 0.011, LEATHER, 4, False, strip='leather') for s in (1, -1)]
    return join(*out, hub, lit(bead((0, 0, -0.032), (0.023, 0.023, 0.012), '#ffffff', tris=30), 'ember'), *strap_, cord([(0, -0.02, 0), (0, -0.08, 0.19)], 0.011, LEATHER, 4, False, strip='leather'))


def ex_back_circuit():
    """Coroana circuitelor: seven needles of black glass that stand up behind him like a crown, and what runs along them."""
    GLASS, out = '#141821', []
    tips = []
    for k, (deg, long) in enumerate(((-78, 0.27), (-50, 0.33), (-25, 0.39), (0, 0.45), (25, 0.39), (50, 0.33), (78, 0.27))):
        a, w = np.radians(deg), 0.024
        d, s = np.array((np.sin(a), np.cos(a), 0)), np.array((np.cos(a), -np.sin(a), 0))
        at = lambda r, x, z: d * r + s * x + (0, 0, z)
        P = [at(0.085, 0, 0), at(long * 0.62, w, 0.004), at(long, 0, 0), at(long * 0.62, -w, 0.004), at(long * 0.60, 0, -0.017), at(long * 0.60, 0, 0.017)]
        F = [(i, (i + 1) % 4, 4, -1) for i in range(4)] + [((i + 1) % 4, i, 5, -1) for i in range(4)]
        blade_ = Mesh(P, F, colour=GLASS).flip()
        blade_.uv[:] = spot('tech')
        which = 'wire2' if k % 2 else 'wire'
        out += [blade_.facet(5), lit(cord([at(0.10, 0, -0.010), at(long * 0.58, 0, -0.022), at(long * 0.97, 0, -0.004)], 0.0042, '#ffffff', 3, False), which)]
        tips.append(at(long + 0.028, 0, 0))
        out.append(gem(tips[-1], 0.0105, 0.020, which, 4))
    weave = [(np.sin(a) * r, np.cos(a) * r, -0.016) for a, r in zip(np.radians(np.linspace(-78, 78, 13)), [0.205, 0.150] * 6 + [0.205])]
    core = bars([(-0.012, oval(0.052, 0.052, 6)), (0.004, oval(0.088, 0.088, 6)), (0.020, oval(0.080, 0.080, 6))], GLASS, 'tech').turn(turn((1, 0, 0), 90)).facet(8)
    square = lambda r: [(0, r, -0.021), (r, 0, -0.021), (0, -r, -0.021), (-r, 0, -0.021)]
    arms = [cord([(0.03 * s, 0.0, 0.01), (0.09 * s, 0.04, 0.11), (0.11 * s, 0.09, 0.19)], 0.009, '#3c434d', 4, False, strip='steel') for s in (1, -1)]
    spine = [bars([(-0.10 - 0.055 * k, oval(0.026 - 0.004 * k, 0.010, 4)), (-0.062 - 0.055 * k, oval(0.034 - 0.004 * k, 0.014, 4))], GLASS, 'tech') for k in range(3)]
    return join(*out, core, lit(cord(weave, 0.0040, '#ffffff', 3, False), 'wire'), lit(cord(square(0.056), 0.0045, '#ffffff', 3), 'wire'), gem((0, 0, -0.020), 0.016, 0.030, 'wire2', 4), *arms, *spine)


def fe_capra():
    """Masca Caprei: carved from lime wood and painted, its jaw on a string, ribbons and little mirrors between the horns."""
    FACE = '#b07a45'
    skull = blend(0.024, ball((0, 0.400, 0.060), (0.068, 0.074, 0.070)), limb((0, 0.385, 0.100), (0, 0.238, 0.205), 0.056, 0.030), ball((0, 0.226, 0.212), (0.036, 0.028, 0.030)))
    brow = mirror(limb((0.026, 0.425, 0.122), (0.078, 0.398, 0.080), 0.016, 0.012))
    holes = blend(0, mirror(ball((0.056, 0.376, 0.118), (0.020, 0.018, 0.026))), mirror(ball((0.016, 0.232, 0.243), (0.006, 0.009, 0.008))))
    head_ = sculpt(carve(0.003, blend(0.010, skull, brow), holes, plane((0, 0, 0.010), (0, 0, 1))), 0.009, 250, FACE, strip='hair')
    head_.wash('#efe4cc', np.clip(1.5 - np.abs(head_.p[:, 0]) / 0.017, 0, 1) * (head_.p[:, 1] < 0.41) * (head_.p[:, 2] > 0.09))  # a blaze
    head_.wash('#3a1c12', np.clip((np.abs(head_.p[:, 0]) - 0.045) / 0.010, 0, 0.85) * (head_.p[:, 1] < 0.425))
    jaw = sculpt(limb((0, 0.320, 0.060), (0, 0.178, 0.158), 0.032, 0.022, ((1, 0, 0), 0.9)), 0.011, 50, WOOL)
    eyes = [bead((s * 0.053, 0.377, 0.112), 0.0135, '#f6eedb', tris=18) for s in (1, -1)]
    pupils = [bead((s * 0.057, 0.377, 0.123), 0.0062, '#120d0b', tris=8) for s in (1, -1)]
    tongue = cord([(0, 0.262, 0.135), (0, 0.180, 0.188), (0.004, 0.128, 0.196)], 0.013, '#e0564a', 4, False, flat=0.35)
    horn = [sculpt(strand([(s * 0.030, 0.440, 0.050), (s * 0.062, 0.560, 0.030), (s * 0.135, 0.650, -0.005), (s * 0.225, 0.680, -0.030), (s * 0.290, 0.640, -0.040)], [0.027, 0.024, 0.020, 0.013, 0.002], steps=4), 0.010, 84, '#d8c8a2', strip='hair') for s in (1, -1)]
    ears = [leaf((s * 0.058, 0.405, 0.050), (s, -0.38, 0.10), 0.150, 0.032, '#9a683a', (0, 0, 1), round_=True) for s in (1, -1)]
    beard_ = [spike((x, 0.185, 0.150), (x * 2.0, 0.030 - 0.03 * (x == 0), 0.140), 0.018, '#e6dcc6', 'fleece', 4) for x in (-0.018, 0, 0.018)]
    ribbons = []
    for x, low, c in ((-0.105, 0.03, WOOL), (-0.080, 0.13, '#e8c13a'), (-0.122, 0.19, '#2f6d8f'), (0.105, 0.00, '#3f7d46'), (0.082, 0.11, WOOL), (0.122, 0.18, WHITE)):
        ribbons.append(cord([(x * 0.45, 0.452, 0.060), (x * 0.98, 0.400, 0.030), (x * 1.22, low, 0.020 + 0.1 * abs(x))], 0.0135, c, 4, False, flat=0.3))
    crown = [bead((0.036 * x, 0.470 + 0.014 * (x == 0), 0.082), 0.0225, c, 'fleece', 18) for x, c in ((-1, '#e8c13a'), (0, WOOL), (1, '#3f7d46'))]
    mirrors = [bars([(0, oval(r, r, 7)), (0.006, oval(r * 0.8, r * 0.8, 7))], SILVER, 'steel').turn(turn((1, 0, 0), 62)).move(0, y, z) for y, z, r in ((0.424, 0.128, 0.020),)]
    straps = [cord([(s * 0.045, 0.430, 0.020), (s * 0.085, 0.450, -0.060), (s * 0.105, 0.425, -0.150)], 0.008, WOOL, 4, False, strip='wool') for s in (1, -1)]
    return join(head_, jaw, *eyes, *pupils, tongue, *horn, *ears, *beard_, *ribbons, *crown, *mirrors, *straps)


# ---------------------------------------------------------------- on the breast


def fe_cross():
    """Crucea de Bobotează: of ash wood, with the basil that sprinkles the water."""
    y, z = 1.262, 0.200
    w = 0.0105
    outline = [(w, w), (0.060, w), (0.060, -w), (w, -w), (w, -0.108), (-w, -0.108), (-w, -w), (-0.060, -w), (-0.060, w), (-w, w), (-w, 0.064), (w, 0.064)]
    wood = sawn(outline, 0.015, '#b07a40', ridge=0.003).move(0, y, z)
    ends = [bead((x + dx * 0.010, y + h + dy * 0.010, z), (0.0088, 0.0088, 0.0075), '#c99a55', 'hair', 14)  # three balls at each end
            for x, h, out in ((0.062, 0, (1, 0)), (-0.062, 0, (-1, 0)), (0, 0.067, (0, 1)), (0, -0.111, (0, -1))) for dx, dy in (out, (out[1], out[0]), (-out[1], -out[0]))]
    sun = [cord([(0.026 * np.sin(a), y + 0.026 * np.cos(a), z + 0.009) for a in 2 * np.pi * np.arange(10) / 10], 0.0036, BRASS, 3, strip='brass'), bead((0, y, z + 0.009), (0.010, 0.010, 0.006), WOOL, tris=24)]
    basil = [leaf((0.004 * s, y - 0.085 + 0.013 * k, z + 0.010), (s * (0.85 - 0.15 * k), 0.75 + 0.2 * k, 0.20), 0.046, 0.012, (LEAF, '#67923f')[k % 2], (0, 0, 1), round_=True) for k in range(3) for s in (1, -1)]
    neck = [twist([(0.004 * s, y + 0.078, z - 0.002), (0.052 * s, 1.425, 0.142), (0.080 * s, 1.495, 0.060), (0.078 * s, 1.525, -0.030)], 0.0030, turns=9) for s in (1, -1)]
    tie = cord([(0.017 * np.sin(a), y - 0.080, z + 0.013 * np.cos(a)) for a in 2 * np.pi * np.arange(8) / 8], 0.0045, WOOL, 3)
    return worn('fe_cross', wood, *ends, *sun, *basil, *neck, tie)


def sp_snowdrop():
    """Three snowdrops out of the last snow, their stalks in red and white."""
    x, y, z, out = 0.118, 1.262, 0.190, []
    for dx, dy, r in ((-0.046, 0.070, 0.0175), (0.010, 0.102, 0.0205), (0.052, 0.052, 0.0165)):
        tip = np.array((x + dx, y + dy, z + 0.020))
        out.append(cord([(x, y - 0.030, z), (x + dx * 0.35, y + dy * 0.8, z + 0.004), tip + (0, 0.018, -0.004), tip], 0.0027, '#6d9a45', 3, False))
        for k in range(3):  # three long petals round three short ones
            a = 2.1 * k + dx * 20
            out.append(sculpt(limb(tip - (0, 0.004, 0), tip + (np.sin(a) * r * 0.62, -r * 2.1, np.cos(a) * r * 0.62), r * 0.26, r * 0.42, None), r * 0.36, 22, '#fbfaf4'))
        out.append(bead(tip + (0, 0.002, 0), (r * 0.36, r * 0.45, r * 0.36), '#5f8f3c', tris=12))
    out += [leaf((x + 0.004 * s, y - 0.025, z - 0.002), (s * 0.34, 1, 0.10), l, 0.0095, c, (0, 0, 1)) for s, l, c in ((-1, 0.108, LEAF), (1, 0.120, '#64913f'), (0.1, 0.150, '#3f6a30'), (-2.2, 0.085, '#64913f'), (2.2, 0.080, LEAF))]
    knot = [cord([(x + 0.0095 * np.sin(a), y - 0.012 + 0.008 * k, z + 0.0095 * np.cos(a)) for a in 2 * np.pi * np.arange(7) / 7], 0.0044, c, 3) for k, c in enumerate((WOOL, WHITE, WOOL))]
    tails = [cord([(x, y - 0.010, z + 0.010), (x + 0.022 * s, y - 0.045, z + 0.010), (x + 0.020 * s, y - 0.078, z + 0.004)], 0.0032, c, 3, False) for s, c in ((1, WOOL), (-1, WHITE))]
    return worn('sp_snowdrop', *out, *knot, *tails)


def sp_martisor():
    """Mărțișorul: a bow of red and white wool, a silver coin, two tassels."""
    x, y, z, out = -0.120, 1.335, 0.185, []
    for s in (1, -1):
        out.append(twist([(x, y, z + 0.008), (x + s * 0.036, y + 0.026, z + 0.012), (x + s * 0.058, y + 0.004, z + 0.006), (x + s * 0.032, y - 0.012, z + 0.012), (x, y, z + 0.010)], 0.0048, turns=4))
        end, c = np.array((x + s * 0.030, y - 0.084 - 0.012 * (s > 0), z + 0.006)), (WOOL, WHITE)[s > 0]
        out += [twist([(x, y, z + 0.010), (x + s * 0.012, y - 0.040, z + 0.014), end], 0.0038, turns=3), bead(end, (0.0125, 0.0115, 0.0125), c, 'fleece', 26),
                *[spike(end - (0, 0.005, 0), end + (0.011 * np.sin(a), -0.046, 0.011 * np.cos(a)), 0.0075, c, 'fleece', 3) for a in (0.5, 2.6, 4.7)]]
    coin = bars([(-0.003, oval(0.0215, 0.0215, 12)), (0.002, oval(0.0215, 0.0215, 12)), (0.0045, oval(0.017, 0.017, 12))], SILVER, 'steel').turn(turn((1, 0, 0), 90)).move(x, y - 0.004, z + 0.022)
    star = [leaf((x, y - 0.004, z + 0.0275), (np.sin(a), np.cos(a), 0), 0.0155, 0.0040, '#c9a13e', (0, 0, 1)) for a in 2 * np.pi * np.arange(4) / 4]
    return worn('sp_martisor', *out, coin, *star)


# ---------------------------------------------------------------- at the belt


def bulb(p, r, lean=0.0):
    """Garlic: cloves round its neck, a few roots beneath."""
    a = 2 * np.pi * np.arange(8) / 8
    ring = lambda k, lob: np.column_stack([np.sin(a), np.cos(a)]) * (r * k * (1 - lob * (np.arange(8) % 2)))[:, None]
    m = bars([(-r * 0.80, ring(0.42, 0)), (-r * 0.42, ring(0.94, 0.05)), (r * 0.12, ring(0.97, 0.12)), (r * 0.58, ring(0.58, 0.14)), (r * 1.20, ring(0.17, 0))], '#ddd3bd')
    side = np.arange(len(m.p)) % 2 * (m.p[:, 1] > -r * 0.5)
    return m.wash('#8a4f70', 0.60 * side).wash('#8d7a52', 0.8 * (m.p[:, 1] < -r * 0.7)).turn(turn((0, 0, 1), lean)).move(p)


def fe_garlic():
    """Usturoiul de Sf. Andrei: a plait of it from belt to knee. What comes to bite him turns round."""
    x, z, out = 0.268, 0.025, []
    for k in range(8):
        s = (-1) ** k
        out.append(bulb((x + 0.012 * (k % 3 - 1), 0.738 - 0.043 * k, z + 0.031 * s), 0.0375 - 0.0013 * k, -14 * s))
    straw = [cord([(x + 0.012 * np.sin(t * 9 + p), 0.80 - 0.34 * t, z + 0.012 * np.cos(t * 9 + p)) for t in np.linspace(0, 1, 5)], 0.0085, '#b89f62', 3, False, strip='hair') for p in (0, 3.14)]
    wound = [cord([(x + 0.018 * np.sin(a), 0.786 + h, z + 0.018 * np.cos(a)) for a in 2 * np.pi * np.arange(7) / 7], 0.0060, WOOL, 3) for h in (0, 0.011)]
    dry = [leaf((x, 0.795, z), (0.45 * np.sin(a), 0.55, 0.6 * np.cos(a)), 0.085, 0.010, '#c7b277', (0.3, 0, 0.95)) for a in (0.4, 2.2, 3.6, 5.2)]
    return worn('fe_garlic', *out, *straw, *wound, *dry, hung_from(0.24, z, (x, 0.790, z)))


def fe_tusk():
    """Colțul de Ignat: the boar's own, in a cap of brass with its bristles."""
    at = np.array((0.262, 0.765, 0.035))
    bow = [at, at + (0.016, -0.070, 0.004), at + (0.052, -0.140, 0.004), at + (0.118, -0.180, -0.004), at + (0.176, -0.168, -0.010)]
    tusk = sculpt(strand(bow, [0.0265, 0.0285, 0.0245, 0.0150, 0.0015]), 0.009, 210, '#eadfc2')
    tusk.wash('#8c6a42', 0.75 * np.clip((tusk.p[:, 1] - at[1] + 0.07) / 0.06, 0, 1))
    cap_ = sculpt(common(0.003, limb(at + (0, 0.020, 0), at + (0.006, -0.028, 0.001), 0.027, 0.034), plane(at - (0, 0.034, 0), (0.1, -1, 0))), 0.008, 90, BRASS, strip='brass')
    rims = cord([at + (0.006 + 0.0345 * np.sin(a), -0.032 + 0.004 * np.sin(a), 0.0345 * np.cos(a)) for a in 2 * np.pi * np.arange(10) / 10], 0.0052, '#8a5f2a', 3, strip='brass')
    hair_ = [spike(at + (0, 0.015, 0), at + (0.045 * np.sin(a), 0.068 + 0.012 * (k % 2), 0.055 * np.cos(a)), 0.011, '#2f241e', 'hair', 3) for k, a in enumerate(2 * np.pi * np.arange(7) / 7)]
    ring = cord([at + (0.018 * np.sin(a), 0.050 + 0.018 * np.cos(a), 0) for a in 2 * np.pi * np.arange(8) / 8], 0.0042, IRON, 3, strip='steel')
    beads = [bead(at + (0.01, -0.045 - 0.020 * k, 0.040 + 0.004 * k), 0.0105, c, tris=16) for k, c in enumerate((WOOL, WHITE, WOOL))]
    return worn('fe_tusk', tusk, cap_, rims, *hair_, ring, *beads, hung_from(0.245, 0.03, at + (0, 0.065, 0), LEATHER, 0.0060))


def sp_egg():
    """Oul roșu: large as a goose's, written over with wax, in a net of wool."""
    c, h, out = np.array((-0.268, 0.660, 0.085)), 0.076, []
    egg = lambda t: h * 0.72 * np.sqrt(max(0, 1 - t * t)) * (1 - 0.16 * t)
    rows = [(-0.97, 'plain', '#c4201c'), (-0.78, 'plain', '#c4201c'), (-0.48, 'hem', '#ffffff'), (-0.12, 'weave', '#ffffff'), (0.32, 'hem', '#ffffff'), (0.62, 'plain', '#c4201c'), (0.85, 'plain', '#c4201c'), (0.985, None, None)]
    for (t, s, col), (u, _, _) in zip(rows, rows[1:]):
        out.append(bars([(t * h, oval(egg(t), egg(t), 12)), (u * h, oval(egg(u), egg(u), 12))], col, s, close=t < -0.9 or u > 0.9))
    egg_ = join(*out)
    d = egg_.p / (np.array((0.72, 1, 0.72)) * h)
    egg_.n = d / np.maximum(np.linalg.norm(d, axis=1), 1e-6)[:, None]
    net = [cord([(egg(t) * 1.05 * np.sin(a + 0.55 * s * (t + 1)), t * h, egg(t) * 1.05 * np.cos(a + 0.55 * s * (t + 1))) for t in (-0.96, -0.72, -0.40)] , 0.0040, WOOL, 3, False) for a in 2 * np.pi * np.arange(5) / 5 for s in (1, -1)]
    loops = [cord([(egg(t) * 1.06 * np.sin(a), t * h, egg(t) * 1.06 * np.cos(a)) for t in (-0.40, 0.1, 0.55, 0.86)] + [(0, h * 1.16, 0)], 0.0036, WHITE, 3, False) for a in 2 * np.pi * np.arange(3) / 3]
    return worn('sp_egg', join(egg_, *net, *loops).move(c), hung_from(-0.25, 0.07, c + (0, h * 1.16, 0)), tassel(c - (0, h * 0.95, 0), WOOL, 0.085, (0.006, 0.01)))


def sp_pelin():
    """Pelinul de Rusalii: wormwood, hung head down so that its bitter tips are nearest to the ground, where iele dance."""
    at, r, out = np.array((-0.262, 0.785, 0.030)), np.random.RandomState(4), []
    for k in range(11):
        a = 2.4 * k
        end = at + (0.020 - 0.090 * (0.3 + 0.7 * (k % 3) / 2) * max(np.sin(a), -0.2), -0.27 - 0.09 * r.rand(), 0.092 * np.cos(a))
        mid = (at + end) / 2 + ((end - at) * (0.28, 0, 0.28))
        out.append(cord([at + (0, 0.045, 0), mid, end], 0.0030, '#8b9a78', 3, False))
        for j in range(6):  # feathery, silver beneath
            p = at + (end - at) * (0.34 + 0.13 * j) + ((end - at) * (0.2, 0, 0.2)) * (1 - j / 6)
            b = a + 2.1 * j
            out.append(leaf(p, (np.sin(b) * 0.8, -0.85, np.cos(b) * 0.8), 0.058 - 0.003 * j, 0.0115, (SAGE, '#b9c6a6', '#7f9470')[(j + k) % 3], (0.2, 0.3, 0.9)))
    knot = [cord([at + (0.019 * np.sin(a), 0.012 * k, 0.019 * np.cos(a)) for a in 2 * np.pi * np.arange(8) / 8], 0.0070, c, 3) for k, c in enumerate((WOOL, WHITE, WOOL))]
    bells = [bead(at + (-0.012, -0.050 - 0.030 * k, 0.030 - 0.012 * k), 0.0125, BRASS, 'brass', 20) for k in range(2)]
    return worn('sp_pelin', *out, *knot, *bells, hung_from(-0.245, 0.03, at + (0, 0.03, 0)))


def su_brand():
    """Tăciunele de Sumedru: brought home from the great fire, and it hasn't gone out yet."""
    a, b = np.array((0.262, 0.795, 0.150)), np.array((0.318, 0.500, -0.255))
    d = (b - a) / np.linalg.norm(b - a)
    n = np.linalg.norm(b - a)
    u = np.cross(d, (0, 1, 0)) / np.linalg.norm(np.cross(d, (0, 1, 0)))
    v = np.cross(d, u)
    wood = sculpt(blend(0.006, limb(a, b - d * 0.10, 0.025, 0.031), limb(a + d * 0.13, a + d * 0.15 - u * 0.055 + v * 0.02, 0.014, 0.008)), 0.011, 130, '#8a5c38', strip='hair')
    t = (wood.p - a) @ d / n
    wood.wash('#15110f', np.clip((t - 0.34) / 0.22, 0, 1))
    heart = lit(sculpt(limb(b - d * 0.125, b - d * 0.010, 0.0270, 0.0150), 0.010, 60), 'ember')
    coal = []
    for k in range(9):  # black scales over the heart, light in the cracks
        w, q = 2 * np.pi * k / 4.5 + 0.5 * (k > 4), 0.108 - 0.052 * (k > 4)
        c = b - d * q + (u * np.cos(w) + v * np.sin(w)) * (0.0215 - 0.004 * (k > 4))
        coal.append(sculpt(box(c, (0.0135, 0.0115, 0.022), 0.004, np.column_stack([u * -np.sin(w) + v * np.cos(w), u * np.cos(w) + v * np.sin(w), d])), 0.009, 22, '#1b1513'))
    loop = [cord([a + d * s + (u * np.cos(w) + v * np.sin(w)) * 0.031 for w in 2 * np.pi * np.arange(8) / 8], 0.0080, LEATHER, 4, strip='leather') for s in (0.075, 0.215)]
    hold = [cord([(0.200, 0.985, z), (0.238, 0.90, z), a + d * s - u * 0.0], 0.0068, LEATHER, 4, False, strip='leather') for z, s in ((0.075, 0.075), (-0.035, 0.215))]
    tie = [cord([a + d * s + (u * np.cos(w) + v * np.sin(w)) * 0.0285 for w in 2 * np.pi * np.arange(7) / 7], 0.0058, c, 3) for s, c in ((0.018, WOOL), (0.030, WHITE), (0.042, WOOL))]
    return worn('su_brand', wood, heart, *coal, *loop, *hold, *tie)


# ---------------------------------------------------------------- on the head


def round_head(a, y=0.0, out=0.0):
    """A place on the band round his head."""
    return np.array((np.sin(a) * (0.092 + out), y, -0.014 + np.cos(a) * (0.112 + out)))


def sp_leafwreath():
    """Cununa Paparudei: elder and burdock, still wet."""
    out, A = [cord([round_head(a) for a in 2 * np.pi * np.arange(16) / 16], 0.0115, '#5d6e33', 4, lumps=0.3)], 2 * np.pi * np.arange(15) / 15
    for k, a in enumerate(A):
        side = np.array((np.sin(a), 0, np.cos(a)))
        out.append(leaf(round_head(a, 0.004, 0.002), side * 0.50 + (0.45 * (-1) ** k * np.cos(a), 0.62 + 0.3 * (k % 3 == 0), 0.45 * (-1) ** (k + 1) * np.sin(a)), 0.098 + 0.022 * (k % 3 == 0), 0.029, (LEAF, '#6a9a3e', '#456f31')[k % 3], -side, 0.026, True))
        out.append(leaf(round_head(a + 0.2, 0.002, 0.010), side * 1.0 + (0.6 * (-1) ** k * np.cos(a), -0.10 - 0.55 * (np.cos(a) < -0.3), 0.5 * (-1) ** k * np.sin(a)), 0.086, 0.025, ('#7fae4a', LEAF)[k % 2], (0, 1, 0), 0.024, True))
    long = [leaf(round_head(a, 0, 0.012), (0.25 * np.sin(a), -1, -0.30), l, 0.027, c, (0, 0, 1), -0.02, True) for a, l, c in ((2.5, 0.17, LEAF), (3.14, 0.22, '#6a9a3e'), (3.75, 0.18, '#3e692e'))]
    drops = [bead(round_head(a, 0.030, 0.030), 0.0065, '#dff2ff', 'steel', 8) for a in (0.35, 1.5, 2.7, 4.0, 5.4)]
    return join(*out, *long, *drops)


def sp_flowerwreath():
    """Coronița de Sânziene: yellow bedstraw, thick as bread, and a ribbon behind."""
    out = [cord([round_head(a) for a in 2 * np.pi * np.arange(16) / 16], 0.0150, '#62803a', 4, lumps=0.3, strip='fleece')]
    for k, a in enumerate(2 * np.pi * np.arange(36) / 36):
        out.append(bead(round_head(a, 0.006 + 0.013 * (k % 3), 0.014 - 0.008 * (k % 3 == 2) + 0.004 * (k % 2)), 0.0130 + 0.0030 * (k % 4 == 0), BEDSTRAW[k % 3], 'fleece', 14))
    out += [leaf(round_head(a, -0.004, 0.012), (np.sin(a), 0.15 * (-1) ** k, np.cos(a)), 0.046, 0.0085, '#7c9a48', (0, 1, 0), 0.01) for k, a in enumerate(2 * np.pi * (np.arange(12) + 0.5) / 12)]
    daisies = [[leaf(round_head(a, 0.018, 0.024), (np.sin(a) * 0.3 + np.cos(a) * np.cos(b), np.sin(b), np.cos(a) * 0.3 - np.sin(a) * np.cos(b)), 0.024, 0.007, '#f7f3e6', (np.sin(a), 0, np.cos(a))) for b in 2 * np.pi * np.arange(5) / 5] for a in (0.55, 2.1, 4.2, 5.7)]
    ribbon = [cord([round_head(np.pi + 0.12 * s, 0, 0.014), (0.030 * s, -0.10, -0.155), (0.052 * s, -0.24 - 0.04 * (s > 0), -0.172)], 0.0135, c, 4, False, flat=0.16) for s, c in ((1, WOOL), (-1, WHITE))]
    return join(*out, *[q for d in daisies for q in d], *ribbon)


THINGS = {f.__name__: f for f in (ex_back_sun, ex_back_circuit, fe_garlic, fe_tusk, fe_capra, fe_cross, sp_snowdrop, sp_martisor, sp_egg, sp_leafwreath, sp_pelin, sp_flowerwreath, su_brand)}

"""What sets and expeditions give into the hand. The class sets' weapons: five shapes, cut by the family of the set (a gate, a flame, a bell), with the set's sign where they are widest.

The third evolution's forms serve all families: `s85f2_mag` is raised, `s85f3_mag` a legend.
"""
from functools import partial
from ._kit import *
from .shields import back, circle, done, h_dragon, h_great, h_knight, iron_cap
from .staffs import FIST, bow, strung, w_taser

# fmt: off
SETS = {  # matter, its edge, what is wound or carved, accent, light
    's40_straja': ('#8b8578', '#c9c4b4', '#7a5230', '#a8302c', 'ember'), 's40_prapad': ('#55545e', '#a6a7b4', '#4a2a22', '#d8622a', 'ember'), 's40_legamant': ('#d8c9a6', '#f4ead0', '#9c2a24', '#dca640', 'ember'),
    's65_straja': ('#5f6f4c', '#b9c59a', '#5a3d24', '#9bbb55', 'leaf'), 's65_prapad': ('#46618c', '#b4c8ea', '#26304a', '#93d4ff', 'wire'), 's65_legamant': ('#2f7f88', '#bfe8e2', '#d9d2c4', '#efe6c8', 'wire'),
    'ex_aram': ('#b8683a', '#f0b080', '#7a2f22', '#e39a52', 'ember'), 'ex_cer': ('#dfe6ee', '#ffffff', '#4a6fa8', '#8fb8ee', 'wire'),
    's85_straja': ('#93a7be', '#f0f5fa', '#39506e', '#5a8fc4', 'wire'), 's85_prapad': ('#3b3645', '#a8a0b2', '#3a1f1c', '#ff8a3a', 'ember'), 's85_legamant': ('#e3b64a', '#fff3cc', '#f2e6c8', '#fff0b8', 'ember')}
FORM = ('#a9bdd6', '#ffffff', '#3b3a5a', '#e8c36a', 'wire')
# fmt: on
SIZE = {'s40': 1.0, 'ex_': 1.05, 's65': 1.1, 's85': 1.2}
FAMILY = {of: {'ex_aram': 'legamant', 'ex_cer': 'prapad'}.get(of, of[4:]) for of in SETS}  # beaten copper is round, hail is torn
CIRCLE = 2 * np.pi


def plate(outline, thick, colour, edge=None, strip='steel', rim=0.80):
    """A flat piece in the plane of the blade, sharp all round. outline: (toward the edge, up), seen whole from its middle."""
    O = np.array(outline, float)
    n, c = len(O), np.mean(outline, 0)
    I = c + (O - c) * rim
    at = lambda x, q: np.column_stack([np.full(len(q), x), q[:, 1], q[:, 0]])
    P = np.vstack([at(0, O), at(thick, I), at(-thick, I), at(thick, c[None]), at(-thick, c[None])])
    F, k = [], np.arange(n)
    for a, b in zip(k, (k + 1) % n):
        F += [(a, b, n + b, n + a), (b, a, 2 * n + a, 2 * n + b), (n + a, n + b, 3 * n, -1), (2 * n + b, 2 * n + a, 3 * n + 1, -1)]
    m = Mesh(P, F, colour=colour)
    if np.cross(O[1] - O[0], c - O[0]) > 0:
        m.flip()
    m.uv[:] = spot(strip)
    return m.paint(edge or colour, [i for i in range(len(F)) if i % 4 < 2]).facet(10)


def slab(rows, thick, colour, edge):
    """A blade cut straight from row to row: (height, its back, its edge)."""
    R = [(y, [(0, b), (thick, (a + b) / 2), (0, a), (-thick, (a + b) / 2)]) for y, a, b in rows]
    m = bars(R, colour, 'steel')
    return m.paint(edge, [i for i in range(4 * (len(R) - 1)) if i % 4 in (0, 3)]).facet(8)


def horn(path, radii, colour, strip='steel', flat=0.6, sides=4, steps=2):
    """A tapering limb along a path in the plane of the blade: (toward the edge, up)."""
    steps = 1 if len(path) == 2 else steps
    P, R = curve(np.array(path, float), steps), curve(np.array(radii, float)[:, None], steps)[:, 0]
    T = np.gradient(P, axis=0)
    T /= np.linalg.norm(T, axis=1)[:, None]
    a, V = CIRCLE * np.arange(sides) / sides, []
    for (z, y), (tz, ty), r in zip(P, T, R):
        V += [(np.sin(q) * r * flat, y - np.cos(q) * r * tz, z + np.cos(q) * r * ty) for q in a]
    F = [(i * sides + k, i * sides + (k + 1) % sides, (i + 1) * sides + (k + 1) % sides, (i + 1) * sides + k) for i in range(len(P) - 1) for k in range(sides)]
    F += [(k + (len(P) - 1) * sides, (k + 1) % sides + (len(P) - 1) * sides, (len(P) - 1) * sides, -1) for k in range(1, sides - 1)] + [((k + 1) % sides, k, 0, -1) for k in range(1, sides - 1)]
    m = Mesh(V, F, colour=colour)
    m.uv[:] = spot(strip)
    return m


ray = lambda a, r: (np.sin(a) * r, np.cos(a) * r)
round_ = lambda r, n, first=0.0: [ray(CIRCLE * (k + first) / n, r) for k in range(n)]
hoop = lambda r, w, colour, n=14, strip='brass': cord([(0, y, z) for z, y in round_(r, n)], w, colour, 3 if r < 0.08 else 4, strip=strip)
pearl = lambda r, colour, at=(0, 0), strip='plain': bars([(y * r + at[1], oval(q * r, q * r, 6, 0, at[0])) for y, q in ((-1, 0.1), (-0.5, 0.87), (0.5, 0.87), (1, 0.1))], colour, strip)


def sign(of, r):
    """What the armour's back shows, r to each side."""
    steel, edge, wound, accent, light = SETS.get(of, FORM)
    square = lambda w: [(w, w), (w, -w), (-w, -w), (-w, w)]
    if of == 's40_straja':  # a boundary post with red thread round it
        post = bars([(-r, square(0.42 * r)), (0.45 * r, square(0.42 * r)), (0.46 * r, square(0.62 * r)), (r * 1.15, square(0.06 * r))], steel, 'hair').facet(20)
        return join(post, *[cord([(x, y * r, z) for x, z in square(0.48 * r)], 0.10 * r, accent, 4, strip='wool') for y in (-0.45, 0.0)])
    if of == 's40_prapad':  # a burnt-out core
        shell = [horn([ray(a, r * 0.95), ray(a + 0.45, r * 1.05), ray(a + 0.9, r * 0.9)], [0.05 * r, 0.20 * r, 0.03 * r], steel) for a in CIRCLE * np.arange(4) / 4]
        return join(lit(pearl(r * 0.55, '#ffffff'), light), *shell)
    if of == 's40_legamant':  # sunrise
        half = [ray(a, 0.62 * r) for a in np.linspace(-np.pi / 2, np.pi / 2, 9)]
        rays = [horn([ray(a, 0.68 * r), ray(a, 1.15 * r)], [0.13 * r, 0.01 * r], accent, 'brass') for a in np.linspace(-1.35, 1.35, 5)]
        return join(plate(half, 0.16 * r, wound, accent, 'brass'), *rays, horn([(-r, -0.08 * r), (r, -0.08 * r)], [0.10 * r] * 2, edge, 'brass'))
    if of == 'ex_aram':  # a coin of a bride's necklace
        return join(plate(round_(0.85 * r, 12), 0.10 * r, steel, accent, 'brass'), hoop(0.95 * r, 0.09 * r, edge), plate([ray(k * np.pi / 4, (0.60, 0.22)[k % 2] * r) for k in range(8)], 0.20 * r, accent, edge, 'brass'))
    if of == 'ex_cer':  # a cloud with its bolt
        puffs = [pearl(q * r, edge, (z * r, y * r)) for z, y, q in ((-0.55, 0.10, 0.42), (0.0, 0.35, 0.58), (0.55, 0.08, 0.40))]
        return join(*puffs, lit(slab([(-1.3 * r, -0.10 * r, -0.06 * r), (-0.62 * r, -0.05 * r, 0.28 * r), (-0.60 * r, -0.28 * r, 0.10 * r), (0, -0.12 * r, 0.22 * r)], 0.12 * r, '#ffffff', '#ffffff'), light))
    if of == 's65_straja':  # an oak's leaf
        leaf = [(0.10, -1.1), (0.45, -0.75), (0.30, -0.45), (0.72, -0.15), (0.42, 0.12), (0.75, 0.50), (0.35, 0.68), (0.28, 1.02), (0, 1.2)]
        leaf = leaf + [(-z, y) for z, y in leaf[-2::-1]]
        return join(plate(np.array(leaf) * r, 0.10 * r, accent, '#cfe08a', 'plain', 0.7), horn([(0, -1.25 * r), (0, 0.9 * r)], [0.11 * r, 0.02 * r], wound, 'hair', 1.2))
    if of == 's65_prapad':  # lightning
        bolt = [(1.25, 0.10, 0.62), (0.20, -0.42, 0.10), (0.19, -0.42, 0.55), (-0.35, -0.62, -0.05), (-0.36, -0.62, 0.32), (-1.35, -0.50, -0.46)]
        return lit(slab([(y * r, a * r, b * r) for y, a, b in bolt[::-1]], 0.16 * r, '#ffffff', '#ffffff'), light)
    if of == 's65_legamant':  # a wave that breaks over a pearl
        curl = [(-1.1, -0.7), (-0.95, 0.1), (-0.45, 0.75), (0.25, 0.90), (0.75, 0.45), (0.62, -0.05), (0.25, -0.10)]
        foam = [horn([(-0.9, -0.75), (0.0, -0.62), (0.95, -0.85)], [0.10, 0.20, 0.02], edge)]
        return join(*[m.scale(r) for m in (horn(curl, [0.34, 0.33, 0.28, 0.22, 0.17, 0.11, 0.03], accent and steel, 'plain', 0.5, 6), *foam)], pearl(0.20 * r, accent, (0.12 * r, 0.28 * r)))
    if of == 's85_straja':  # a ridge of peaks
        peak = lambda z, high, w: plate([(z - w, -0.75), (z, high), (z + w, -0.75)], 0.13, accent, edge, rim=0.6).scale(r)
        return join(peak(-0.72, 0.45, 0.52), peak(0.72, 0.45, 0.52), peak(0, 1.25, 0.62).scale((1.5, 1, 1)))
    if of == 's85_prapad':  # the sun's eclipse
        flames = [horn([ray(a, 0.9 * r), ray(a + 0.22, 1.35 * r)], [0.12 * r, 0.01 * r], accent) for a in CIRCLE * np.arange(8) / 8]
        return join(plate(round_(0.80 * r, 10), 0.14 * r, '#17171d', '#0c0c10'), lit(hoop(0.88 * r, 0.10 * r, '#ffffff'), light), *[lit(f, light) for f in flames])
    rays = [horn([ray(a, 0.4 * r), ray(a, (1.35, 0.95)[k % 2] * r)], [0.17 * r, 0.015 * r], accent, 'brass') for k, a in enumerate(CIRCLE * np.arange(8) / 8)]
    return join(*rays, hoop(0.58 * r, 0.09 * r, steel), lit(pearl(0.36 * r, '#ffffff'), light))


def cut(family, long, w, thick, steel, edge, light):
    """A blade from 0.07 up, w to each side: straight like a gate, torn like a flame, round like a bell."""
    y = lambda t: 0.07 + long * t
    if family == 'straja':
        rows = [(0, 0.62, 0.62), (0.07, 0.62, 0.62), (0.071, 1, 1), (0.16, 1, 1), (0.161, 0.82, 0.82), (0.80, 0.95, 0.95), (0.90, 0.95, 0.80), (1, 0.50, -0.40)]
    elif family == 'prapad':
        rows = [(0, 0.5, 0.5)]
        for k, t in enumerate((0.16, 0.34, 0.52, 0.70)):
            s = 1.75 - 0.22 * k
            rows += [(t, s if k % 2 else 0.62, 0.62 if k % 2 else s), (t + 0.015, 0.48 if k % 2 else 0.66, 0.66 if k % 2 else 0.48)]
        rows += [(0.84, 0.42, 0.70), (1, -0.55, 0.60)]
    else:
        rows = [(t, q, q) for t, q in zip(np.linspace(0, 1, 10), (0.42, 0.46, 0.58, 0.76, 0.95, 1.05, 1.02, 0.82, 0.48, 0.01))]
    m = slab([(y(t), -a * w, b * w) for t, a, b in rows], thick, steel, edge)
    vein = lambda x: cord([(x, y(t), 0) for t in np.linspace(0.10, 0.78, 5)], 0.0035, '#ffffff', 3, False)
    return join(m, *[lit(vein(s * thick), light) for s in (1, -1)])


def sword(of):
    steel, edge, wound, accent, light = SETS[of]
    k, family = SIZE[of[:3]], FAMILY[of]
    guard = {'straja': lambda: join(bars([(0.045, [(s * 0.016, t * 0.125) for s, t in ((1, 1), (1, -1), (-1, -1), (-1, 1))]), (0.075, [(s * 0.016, t * 0.125) for s, t in ((1, 1), (1, -1), (-1, -1), (-1, 1))])], steel, 'steel').facet(20)),
             'prapad': lambda: join(horn([(0, 0.05), (0.08, 0.04), (0.15, 0.14)], [0.020, 0.018, 0.001], steel), horn([(0, 0.05), (-0.07, 0.06), (-0.12, -0.03)], [0.020, 0.017, 0.001], steel)),
             'legamant': lambda: horn([(-0.13, 0.10), (-0.09, 0.055), (0, 0.045), (0.09, 0.055), (0.13, 0.10)], [0.015, 0.014, 0.018, 0.014, 0.015], accent, 'brass')}[family]()
    return join(cut(family, 0.86 * k, 0.058 * k, 0.008, steel, edge, light), guard, sign(of, 0.062 * k).scale((1.2, 1, 1)).move(0, 0.12, 0),
                grip(-0.10 * k, 0.045, wound, 0.0135, 0.018, 5), pearl(0.026, accent, (0, -0.11 * k), 'brass'))


def dagger(of):
    """One edge: a cleaver, a claw, a sickle moon."""
    steel, edge, wound, accent, light = SETS[of]
    k, family = SIZE[of[:3]], FAMILY[of]
    if family == 'straja':
        blade_ = slab([(0.05, -0.018, 0.030), (0.12, -0.020, 0.052), (0.36 * k, -0.020, 0.060), (0.46 * k, -0.020, -0.010)], 0.007, steel, edge)
    elif family == 'prapad':
        blade_ = join(horn([(0, 0.05), (-0.035, 0.19 * k), (0.0, 0.33 * k), (0.095, 0.45 * k)], [0.030, 0.036, 0.028, 0.001], steel, flat=0.22), lit(horn([(0.030, 0.06), (0.000, 0.19 * k), (0.028, 0.32 * k), (0.095, 0.45 * k)], [0.003, 0.006, 0.006, 0.002], '#ffffff'), light),
                      *[horn([(-0.03, y), (-0.075, y + 0.06)], [0.020, 0.001], edge, flat=0.3) for y in (0.13, 0.22)])
    else:
        blade_ = horn([(0, 0.05), (0.060, 0.15 * k), (0.070, 0.28 * k), (0.010, 0.40 * k), (-0.07, 0.45 * k)], [0.020, 0.036, 0.038, 0.026, 0.001], edge, flat=0.2)
    return join(blade_, sign(of, 0.040 * k).scale((1.2, 1, 1)).move(0, 0.075, 0), horn([(-0.055, 0.040), (0, 0.034), (0.055, 0.040)], [0.010, 0.013, 0.010], accent, 'brass'),
                grip(-0.075, 0.035, wound, 0.0135, 0.017, 4), pearl(0.020, accent, (0, -0.085), 'brass'))


def staff(of):
    """The sign, held by a gate, by thorns or by a ring."""
    steel, edge, wound, accent, light = SETS[of]
    k, family = SIZE[of[:3]], FAMILY[of]
    top, r = 0.90 * k, 0.115 * k
    if family == 'straja':
        w = 1.25 * r
        held = join(*[horn([(s * 0.2 * r, top - 1.9 * r), (s * w, top - 1.35 * r), (s * w, top + 1.0 * r)], [0.016, 0.020, 0.020], wound, 'hair', 0.9, 4, 1) for s in (1, -1)],
                    horn([(-1.4 * w, top + 1.15 * r), (0, top + 1.5 * r), (1.4 * w, top + 1.15 * r)], [0.016, 0.022, 0.016], steel, 'hair', 0.9, 4, 1))
    elif family == 'prapad':
        held = join(*[horn([(0, top - 1.7 * r), (s * 1.35 * r, top - 0.9 * r), (s * 1.55 * r, top + 0.3 * r), (s * (0.9 + 0.3 * s) * r, top + 1.9 * r)], [0.024, 0.022, 0.016, 0.001], steel) for s in (1, -1)],
                    *[horn([(s * 1.4 * r, top - 0.5 * r), (s * 2.1 * r, top - 0.1 * r)], [0.015, 0.001], steel) for s in (1, -1)])
    else:
        held = hoop(1.45 * r, 0.014, accent, 22).move(0, top, 0)
    return join(held, sign(of, r).scale((1.1, 1, 1)).move(0, top, 0), pole([(-0.82, 0.014), (-0.3, 0.017), (0.3, 0.016), (top - 1.4 * r, 0.020)], wound, bow=0.003),
                grip(-0.11, 0.11, steel, 0.0195, 0.0195, 5), *[pearl(0.026, accent, (0, y), 'brass') for y in (-0.13, 0.13, top - 1.55 * r)])


def mace(of):
    """A square hammer, a torn star or a round disc, the sign on both its sides."""
    steel, edge, wound, accent, light = SETS[of]
    k, family = SIZE[of[:3]], FAMILY[of]
    top, r = 0.52 * k, 0.072 * k
    if family == 'straja':
        box_ = lambda w, y: (top + y, [(s * 0.055, t * w) for s, t in ((1, 1), (1, -1), (-1, -1), (-1, 1))])
        head = bars([box_(0.105 * k, -0.060), box_(0.125 * k, -0.045), box_(0.125 * k, 0.045), box_(0.105 * k, 0.060)], steel, 'steel').facet(20)
    elif family == 'prapad':
        head = join(plate([ray(CIRCLE * i / 14, (0.095, 0.165)[i % 2] * k * (1.12 if i % 4 == 1 else 0.9)) for i in range(14)], 0.050, steel, edge, rim=0.55).move(0, top, 0))
    else:
        head = join(plate(round_(0.125 * k, 16), 0.050, steel, edge, rim=0.75).move(0, top, 0), hoop(0.130 * k, 0.013, accent).move(0, top, 0))
    marks = [sign(of, r).scale((0.5, 1, 1)).move(s * 0.050, top, 0) for s in (1, -1)]
    return join(head, *marks, pole([(-0.18, 0.0165), (0.12, 0.0145), (top - 0.05, 0.0175)], wound), grip(-0.14, 0.07, accent, 0.0185, 0.0185, 5), pearl(0.026, steel, (0, -0.19), 'steel'))


def front(limbs, y):
    """How far forward a bow's upper limb is at a height."""
    P = curve(np.array(limbs)[:, :2], 3)
    return np.interp(y, P[:, 0], P[:, 1])


def archers(of):
    steel, edge, wound, accent, light = SETS[of]
    k, family = SIZE[of[:3]], FAMILY[of]
    flat = lambda m: m.turn(turn((0, 1, 0), 90))  # from the plane of a blade into the bow's
    limbs = {'straja': [(0, 0, 0.019), (0.10, 0.03, 0.020), (0.30, 0.05, 0.023), (0.52, -0.09, 0.018), (0.66, -0.17, 0.012), (0.72, -0.172, 0.006)],
             'prapad': [(0, 0, 0.019), (0.08, -0.02, 0.021), (0.26, 0.06, 0.022), (0.46, -0.02, 0.018), (0.62, -0.16, 0.013), (0.76, -0.172, 0.003)],
             'legamant': [(0, 0, 0.019), (0.12, 0.01, 0.021), (0.34, 0.00, 0.024), (0.54, -0.07, 0.020), (0.66, -0.16, 0.014), (0.70, -0.172, 0.006)]}[family]
    limbs = [(y * k, x, r) for y, x, r in limbs]
    at = lambda t: front(limbs, t * k)
    if family == 'straja':
        more = [flat(plate([(-0.03, 0), (0.045, 0.01), (0.045, 0.10), (-0.03, 0.11)], 0.012, steel, edge)).move(at(y + 0.05) + 0.015, y * k, 0) for y in (0.34, 0.49)]
    elif family == 'prapad':
        more = [flat(horn([(0, 0), (0.05, 0.05), (0.075, 0.14)], [0.020, 0.017, 0.001], steel)).move(at(y), y * k, 0) for y in (0.32, 0.44, 0.56)]
    else:
        more = [flat(hoop(0.050, 0.009, accent, 9)).move(at(y) + 0.055, y * k, 0) for y in (0.42,)]
    more.append(flat(sign(of, 0.062 * k).scale((0.9, 1, 1))).move(at(0.2) + 0.047, 0.21 * k, 0))
    return strung(bow(limbs, steel, light=light if of[:3] == 's85' else None, flat=1.0, more=more), grip(-0.065, 0.065, wound, 0.0165, 0.0200, 4).move(FIST))


# ---------------------------------------------------------------- forms: 2 opens what was whole, 3 lets it float


def razboinic(form):
    """The blade splits into peaks, with light between them."""
    steel, edge, wound, accent, light = FORM
    peaks = [slab([(0.10, -0.075, -0.012), (0.60, -0.070, -0.014), (0.86, -0.100, -0.040), (1.04, -0.060, -0.058)], 0.008, steel, edge),
             slab([(0.10, 0.012, 0.075), (0.72, 0.014, 0.070), (0.98, 0.040, 0.100), (1.20, 0.058, 0.060)], 0.008, steel, edge)]
    core = lit(slab([(0.09, -0.006, 0.006), (0.80, -0.008, 0.008), (1.02, -0.001, 0.001)], 0.005, '#ffffff', '#ffffff'), light)
    if form == 3:
        peaks = [m.scale((1, 0.9, 1)).move(0, 0.06, s * 0.014) for m, s in zip(peaks, (-1, 1))]
        peaks += [slab([(y, s * 0.13 - 0.022, s * 0.13 + 0.022), (y + 0.24, s * 0.14, s * 0.14 + 0.001)], 0.007, accent, edge) for s, y in ((1, 0.34), (-1, 0.20))]
        peaks += [slab([(y - 0.10, s * 0.13, s * 0.13 + 0.001), (y, s * 0.13 - 0.022, s * 0.13 + 0.022)], 0.007, accent, edge) for s, y in ((1, 0.34), (-1, 0.20))]
    guard = horn([(-0.16, 0.14), (-0.11, 0.06), (0, 0.045), (0.11, 0.06), (0.16, 0.14)], [0.004, 0.018, 0.022, 0.018, 0.004], accent, 'brass')
    return join(*peaks, core, guard, gem((0, 0.075, 0), 0.024, 0.040), grip(-0.125, 0.045, wound, 0.0135, 0.018, 5), pearl(0.028, accent, (0, -0.14), 'brass'))


def asasin(form):
    """A shadow stands behind the blade; a legend's is the longer one."""
    steel, edge, wound, accent, light = FORM
    claw = lambda k: [(0, 0.05), (-0.030, 0.18 * k), (0.005, 0.36 * k), (0.090, 0.50 * k)]
    fang = horn(claw(1), [0.026, 0.034, 0.026, 0.001], edge, flat=0.22)
    shade = horn([(z - 0.055, y) for z, y in claw(1.45 if form == 3 else 1.05)], [0.016, 0.034, 0.028, 0.001], '#241c38', flat=0.18)
    rim = lit(horn([(z - 0.088, y) for z, y in claw(1.40 if form == 3 else 1.0)], [0.003, 0.006, 0.006, 0.002], '#ffffff'), 'wire2')
    return join(fang, shade, rim, horn([(-0.10, 0.075), (0, 0.036), (0.06, 0.060)], [0.003, 0.015, 0.004], accent, 'brass'), gem((0, 0.045, 0), 0.016, 0.026, 'wire2'),
                grip(-0.078, 0.035, '#1c1820', 0.0135, 0.017, 4), pearl(0.021, accent, (0, -0.088), 'brass'))


def mag(form):
    """A stone between horns; a legend's stone has an echo."""
    steel, edge, wound, accent, light = FORM
    horns = [horn([(0, 0.72), (s * 0.15, 0.80), (s * 0.20, 0.98), (s * 0.09, 1.20)], [0.026, 0.026, 0.018, 0.001], accent, 'brass') for s in (1, -1)]
    more = [gem((0, 1.29, 0), 0.030, 0.060), *[gem((0, 0.98, s * 0.28), 0.022, 0.060) for s in (1, -1)], lit(hoop(0.25, 0.005, '#ffffff', 24), light).move(0, 0.99, 0)] if form == 3 else []
    return join(*horns, gem((0, 0.99, 0), 0.058, 0.125, sides=6), *more, pole([(-0.84, 0.014), (-0.2, 0.017), (0.3, 0.016), (0.74, 0.021)], wound), grip(-0.11, 0.11, steel, 0.0195, 0.0195, 5),
                *[pearl(0.026, accent, (0, y), 'brass') for y in (-0.13, 0.13, 0.70)], spike((0, -0.82, 0), (0, -0.90, 0), 0.014, accent, 'brass'))


def ocrotitor(form):
    """The sun opens; a legend's rays circle round it."""
    steel, edge, wound, accent, light = FORM
    top, r = 0.62, 0.155 if form == 2 else 0.205
    rays = [plate([(0, -0.060), (0.030, -0.01), (0, 0.085), (-0.030, -0.01)], 0.010, accent, '#fff3cc', 'brass').turn(turn((1, 0, 0), np.degrees(a))).move(0, top + np.cos(a) * r, np.sin(a) * r) for a in CIRCLE * np.arange(8) / 8]
    ring = hoop(0.095, 0.015, steel, strip='steel').move(0, top, 0)
    halo = [lit(hoop(0.150, 0.005, '#ffffff', 22), 'ember').move(0, top, 0)] if form == 3 else []
    return join(*rays, ring, *halo, lit(pearl(0.068, '#ffffff', (0, top)), 'ember'), pole([(-0.19, 0.0165), (0.12, 0.0150), (top - 0.09, 0.0185)], '#efe3c8'), grip(-0.14, 0.07, wound, 0.0185, 0.0185, 5),
                pearl(0.027, accent, (0, -0.20), 'brass'), pearl(0.026, accent, (0, top - 0.11), 'brass'))


def vanator(form):
    """A hawk's wings, feather by feather; a legend's feathers fly beside them. The string is light."""
    steel, edge, wound, accent, light = FORM
    limbs = [(0, 0, 0.019), (0.10, 0.03, 0.022), (0.34, 0.07, 0.024), (0.60, -0.06, 0.018), (0.78, -0.172, 0.012), (0.86, -0.172, 0.003)]
    away = 0.03 if form == 3 else 0
    feathers = [plate([(0, 0), (0.045, 0.06), (0.035 + 0.10 * t, 0.20 - 0.05 * t), (-0.005, 0.10)], 0.006, (steel, accent)[i % 2], edge).turn(turn((0, 1, 0), 90)).move(front(limbs, y) + 0.006 + away, y, 0)
                for i, (y, t) in enumerate(((0.13, 1.0), (0.24, 0.9), (0.35, 0.75), (0.46, 0.55), (0.57, 0.35)))]
    return strung(bow(limbs, accent, light=light, flat=1.0, more=feathers), grip(-0.065, 0.065, wound, 0.0165, 0.0200, 4).move(FIST), gem(FIST + (0.03, 0, 0), 0.014, 0.030))


def crested(helm, form):
    """A helmet's crest spreads like a hand behind the head: peaks, flames or rays; a legend's floats within a ring of light."""
    legend, sides = form == 3, np.linspace(-1.25, 1.25, 7)
    near, far = (0.185, 0.315) if legend else (0.115, 0.275)
    ends = [(near, far - 0.035 * (k % 2)) for k in range(7)]
    if helm is h_knight:
        fan = [plate([ray(a - 0.20, n), ray(a, f), ray(a + 0.20, n)], 0.010, '#7f9cc0', '#f2f6fb', rim=0.6) for a, (n, f) in zip(sides, ends)]
    elif helm is h_dragon:
        flame = lambda a, n, f, w: [ray(a - w, n), ray(a - 0.6 * w, (n + f) / 2), ray(a + 0.10, f), ray(a + w, (2 * n + f) / 3), ray(a + 0.8 * w, n)]
        fan = [plate(flame(a, n, f, 0.17), 0.010, '#3a2f3a', '#7a5a66', rim=0.75) for a, (n, f) in zip(sides, ends)]
        fan += [lit(plate(flame(a, n + 0.02, f - 0.03, 0.06), 0.014, '#ffffff'), 'ember') for a, (n, f) in zip(sides, ends)]
    else:
        fan = [horn([ray(a, n), ray(a, f)], [0.021, 0.002], GOLD, 'brass') for a, (n, f) in zip(sides, ends)]
    if legend:
        arc = cord([(0, y, z) for z, y in (ray(a, 0.170) for a in np.linspace(-1.5, 1.5, 13))], 0.006, '#ffffff', 4, False)
        fan.append(lit(arc, 'wire' if helm is h_knight else 'ember'))
    return join(helm(), join(*fan).turn(turn((0, 1, 0), 90)).turn(turn((1, 0, 0), -14)).move(0, 0.010, -0.075))


WORK = {'razboinic': sword, 'asasin': dagger, 'mag': staff, 'ocrotitor': mace, 'vanator': archers}
NAMED = {'razboinic': 'sword', 'asasin': 'dagger', 'mag': 'staff', 'ocrotitor': 'mace', 'vanator': 'bow'}  # those that no class has for itself
THINGS = {f'ex_{NAMED[c]}_{of[3:]}' if of[:3] == 'ex_' else f'{of}_{c}': partial(work, of) for of in SETS for c, work in WORK.items()}
THINGS.update({f'{helm.__name__}_{mark}': partial(crested, helm, form) for helm in (h_knight, h_dragon, h_great) for form, mark in ((2, 'a'), (3, 'l'))})
THINGS.update({f's85f{form}_{c}': partial(globals()[c], form) for form in (2, 3) for c in WORK})


def gloves(of):
    """A hacker's, for their icon: the game makes those that he wears, with the same signs round the cuffs."""
    y, square = -0.118, [(0.085, 0.085), (0.085, -0.085), (-0.085, -0.085), (-0.085, 0.085)]
    around = [(np.sin(a), np.cos(a)) for a in CIRCLE * (np.arange(6) + 0.5) / 6]
    return w_taser({'straja': lambda: [cord([(x, y, z) for x, z in square], 0.016, '#8d929c', 4, strip='steel').facet(20)],
                    'prapad': lambda: [spike((x * 0.040, y, z * 0.040), (x * 0.125, y - 0.050, z * 0.125), 0.022, '#8d929c', 'steel', 4) for x, z in around],
                    'legamant': lambda: [lit(cord([(x * 0.095, y, z * 0.095) for x, z in oval(1, 1, 16)], 0.008, '#ffffff', 4))]}[FAMILY[of]]())


# ---------------------------------------------------------------- one of each, from the expeditions


def sg_sabre():
    """Dawn runs along its edge."""
    path = [(0, 0.06), (0.030, 0.34), (0.0, 0.68), (-0.110, 1.02)]
    dawn = lit(horn([(z + 0.036, y) for z, y in path[:-1]] + [path[-1]], [0.006, 0.010, 0.010, 0.003], '#ffffff', steps=4), 'ember')
    return join(horn(path, [0.030, 0.038, 0.040, 0.001], '#8f95a6', flat=0.2, steps=4), dawn, horn([(-0.06, 0.040), (0.03, 0.045), (0.085, 0.0), (0.060, -0.10)], [0.012, 0.014, 0.010, 0.008], GOLD, 'brass'),
                grip(-0.10, 0.045, '#5c1f2a', 0.0135, 0.018, 5), horn([(0, -0.10), (-0.01, -0.13), (-0.045, -0.14)], [0.018, 0.016, 0.004], GOLD, 'brass'))


def fa_hammer():
    """The press's head: two jaws of iron, and what glows between them."""
    box_ = lambda w, low, high, c: bars([(y, [(s * 0.075, t * w) for s, t in ((1, 1), (1, -1), (-1, -1), (-1, 1))]) for y in (low, high)], c, 'steel').facet(20)
    pistons = [bars([(0.46, oval(0.014, 0.014, 6, x, z)), (0.70, oval(0.014, 0.014, 6, x, z))], '#c3c8cf', 'steel') for x in (0.048, -0.048) for z in (0.095, -0.095)]
    return join(box_(0.135, 0.42, 0.52, '#4c4f58'), box_(0.150, 0.62, 0.74, '#6a4a34'), lit(box_(0.060, 0.52, 0.62, '#ffffff'), 'ember'), *pistons, box_(0.155, 0.655, 0.685, '#d0903a'),
                pole([(-0.20, 0.018), (0.12, 0.0155), (0.43, 0.020)], '#4a3a30'), grip(-0.15, 0.07, '#8a3a1f', 0.0195, 0.0195, 5), pearl(0.028, '#4c4f58', (0, -0.21), 'steel'))


def ie_staff():
    """A white crescent, a veil's drops below it."""
    moon = horn([(0.10, 1.17), (-0.09, 1.10), (-0.145, 0.94), (-0.06, 0.79), (0.13, 0.76)], [0.002, 0.024, 0.034, 0.024, 0.002], '#f2f4fb', 'plain', 0.7, 5, 4)
    drops = [join(cord([(0, 0.80, z), (0, 0.80 - l, z)], 0.003, '#dfe6f5', 3, False), lit(pearl(0.014, '#ffffff', (z, 0.79 - l)))) for z, l in ((0.05, 0.10), (0.08, 0.15), (0.11, 0.08))]
    return join(moon, *drops, gem((0, 0.97, 0.02), 0.026, 0.055), pole([(-0.84, 0.012), (-0.2, 0.016), (0.3, 0.015), (0.79, 0.019)], '#e6e2ee', bow=0.004),
                grip(-0.11, 0.11, '#9fb0d8', 0.0190, 0.0190, 5), *[pearl(0.024, SILVER, (0, y), 'steel') for y in (-0.13, 0.13, 0.70)])


def te_dagger():
    """A fang of jade in bands of gold."""
    fang = horn([(0, 0.04), (-0.030, 0.18), (-0.010, 0.33), (0.075, 0.47)], [0.034, 0.036, 0.026, 0.001], '#3fae7a', 'plain', 0.5, 6, 4)
    return join(fang, lit(horn([(0.012, 0.08), (-0.004, 0.19), (0.014, 0.31)], [0.002, 0.005, 0.001], '#ffffff', flat=4.2), 'leaf'), *[cord([(x, y, z + d) for x, z in oval(0.024, 0.041, 8)], 0.007, GOLD, 3, strip='brass') for y, d in ((0.06, -0.004), (0.10, -0.014))],
                horn([(-0.07, 0.06), (0, 0.036), (0.07, 0.06)], [0.004, 0.016, 0.004], GOLD, 'brass'), grip(-0.075, 0.035, '#24583f', 0.0140, 0.0175, 4), pearl(0.021, GOLD, (0, -0.085), 'brass'))


def so_bow():
    """Limbs of cloud, strung with lightning."""
    limbs = [(0, 0, 0.018), (0.10, 0.02, 0.022), (0.34, 0.03, 0.024), (0.58, -0.08, 0.018), (0.76, -0.172, 0.010), (0.80, -0.172, 0.004)]
    puffs = [ball((front(limbs, y) + 0.020 * (-1) ** i, y, 0), (r, r * 0.9, r * 0.75)) for i, (y, r) in enumerate(((0.14, 0.030), (0.19, 0.045), (0.25, 0.052), (0.31, 0.050), (0.37, 0.052), (0.43, 0.042), (0.49, 0.030)))]
    cloud = [sculpt(blend(0.022, *puffs), 0.010, 230, '#eef2fb')]
    return strung(bow(limbs, '#8fa4cc', light='wire', flat=1.0, more=cloud), grip(-0.065, 0.065, '#3a4a78', 0.0165, 0.0200, 4).move(FIST))


def sn_shield():
    """Three rings round a core."""
    flat = lambda m, z: m.turn(turn((0, 1, 0), 90)).move(0, 0, z)
    rings = [flat(hoop(r, 0.017, c, 20, 'steel'), z) for r, c, z in ((0.315, '#5f8fc0', 0.0), (0.225, '#8ab4dc', 0.025), (0.135, '#5f8fc0', 0.045))]
    spokes = [flat(horn([ray(a, 0.10), ray(a, 0.32)], [0.012, 0.016], '#3a4658'), 0.012) for a in CIRCLE * np.arange(6) / 6]
    return join(*rings, *spokes, flat(plate(round_(0.30, 16), 0.010, '#1f2634', '#2c3648', 'tech'), 0.0), lit(sculpt(ball((0, 0, 0.045), 0.070), 0.015, 90)), back(circle(0.30, 14, 0.0), '#1f2634'))


def ex_shield_aram():
    """One great coin."""
    flat = lambda m, z: m.turn(turn((0, 1, 0), 90)).move(0, 0, z)
    steel, edge, wound, accent, light = SETS['ex_aram']
    beads = [sculpt(ball((*ray(a, 0.255), 0.022), (0.018, 0.018, 0.010)), 0.012, 20, accent, strip='brass') for a in CIRCLE * np.arange(14) / 14]
    return join(flat(plate(round_(0.325, 20), 0.022, steel, accent, 'brass', 0.88), 0), flat(hoop(0.205, 0.011, accent, 20), 0.022), *beads, flat(sign('ex_aram', 0.155).scale((1.6, 1, 1)), 0.024), back(circle(0.29, 14, 0.0), wound))


def ex_shield_cer():
    """A cloud with a bolt."""
    puffs = [ball((x, y, 0), (r, r, 0.050)) for x, y, r in ((0, 0.10, 0.20), (-0.17, 0.0, 0.15), (0.17, 0.02, 0.15), (-0.08, -0.13, 0.14), (0.09, -0.13, 0.15), (0.0, 0.24, 0.11))]
    bolt = sign('s65_prapad', 0.170).scale((0.7, 1, 1)).turn(turn((0, 1, 0), 90)).move(0.03, 0, 0.052)
    return join(sculpt(common(0.006, blend(0.020, *puffs), plane((0, 0, 0), (0, 0, -1))), 0.016, 420, '#e8edf6'), bolt, back(circle(0.21, 12, 0.0), '#4a6fa8'))


def ex_helmet_aram():
    """A bride's cap: coins hang all round its rim."""
    coins = [plate(round_(0.018, 6), 0.003, '#e39a52', '#f0b080', 'brass').turn(turn((0, 1, 0), np.degrees(a) - 90)).move(np.sin(a) * 0.113, 1.648 - 0.026 * (k % 2), -0.012 + np.cos(a) * 0.130)
             for k, a in enumerate(np.linspace(0.75, CIRCLE - 0.75, 12))]
    return done(*iron_cap('#b8683a', 220), *coins)


def ex_helmet_cer():
    """White as a cloud, a wing at each temple."""
    wing = [plate([(0, 0), (0.030, 0.02), (0.012 - 0.02 * k, 0.15 - 0.02 * k), (-0.022, 0.04)], 0.006, ('#ffffff', '#8fb8ee')[k % 2], '#ffffff', 'plain').turn(turn((1, 0, 0), -22 - 26 * k)).move(0.112 + 0.004 * k, 1.70, -0.03 - 0.012 * k) for k in range(4)]
    return done(*iron_cap('#e4eaf3', 220), join(*wing).both())


def gauntlet(of):
    m, metal = gloves(of), linear(SETS[of][0])
    dark = m.tint.mean(1) < 0.9  # all but its lights
    m.tint[dark] = np.clip(m.tint[dark].mean(1)[:, None] * metal / metal.mean() * 1.6, 0, 1)
    return m


THINGS.update({f'ex_gauntlet_{of}': partial(gauntlet, 'ex_' + of) for of in ('aram', 'cer')})
THINGS.update({f.__name__: f for f in (ex_shield_aram, ex_shield_cer, ex_helmet_aram, ex_helmet_cer, sg_sabre, fa_hammer, ie_staff, te_dagger, so_bow, sn_shield)})

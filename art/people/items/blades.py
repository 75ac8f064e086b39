"""Swords and daggers, and the spear and the axe of the monsters. A function's name is its file's name."""
from ._kit import *


def w_iron():
    """The sword every fighter begins with: ram's horns for a guard, a fuller, a blade that widens toward its point."""
    horns = mirror(strand([(0, 0.060, 0), (0.045, 0.058, 0), (0.088, 0.066, 0), (0.104, 0.086, 0), (0.092, 0.098, 0),
                           (0.082, 0.088, 0)], [0.0125, 0.0110, 0.0100, 0.0085, 0.0070, 0.0050], steps=4))
    return join(
        blade([(0.060, 0.0350, 0.0055), (0.28, 0.0320, 0.0050), (0.55, 0.0345, 0.0045), (0.71, 0.0410, 0.0040),
               (0.80, 0.0330, 0.0034), (0.90, 0.001, 0.0006)], n=3),
        grip(-0.082, 0.052),
        cast(blend(0.004, horns, ball((0, 0.062, 0), (0.021, 0.016, 0.016))), 260),
        pommel(-0.104, 0.027))


def w_broad():
    """Broad as a hand, with a sun between blade and grip."""
    rays = [limb((0, 0.082, 0), (0.068 * np.sin(a), 0.082 + 0.068 * np.cos(a), 0), 0.010, 0.003) for a in np.pi * np.arange(8) / 4]
    sun = blend(0.004, common(0.002, ball((0, 0.082, 0), 0.042), box((0, 0.082, 0), (0.05, 0.05, 0.016), 0.004)), *rays)
    return join(
        blade([(0.085, 0.040, 0.0065), (0.22, 0.046, 0.0055), (0.55, 0.058, 0.0045), (0.70, 0.060, 0.0040),
               (0.79, 0.042, 0.0030), (0.86, 0.001, 0.0006)], n=4),
        grip(-0.088, 0.050, RED),
        cast(sun, 300),
        cast(carve(0.002, ball((0, -0.112, 0), (0.028, 0.028, 0.010)), ball((0, -0.114, 0), (0.012, 0.012, 0.03))), 110),
        tassel((0, -0.130, 0)))


def w_curved():
    """A yataghan: the blade sways forward, the pommel has ears of bone."""
    ears = mirror(strand([(0, -0.078, 0), (0.016, -0.100, 0), (0.036, -0.118, 0)], [0.015, 0.015, 0.009]))
    return join(
        blade([(0.045, 0.020, 0.0050, 0.000), (0.18, 0.024, 0.0050, -0.034), (0.36, 0.027, 0.0046, -0.030),
               (0.58, 0.034, 0.0042, 0.024), (0.70, 0.026, 0.0036, 0.050), (0.80, 0.001, 0.0008, 0.060)], 'back', n=9),
        grip(-0.075, 0.040, BONE, 0.013, 0.017, 2, 'plain'),
        cast(ears, 120, BONE, 'plain'),
        cast(blend(0.004, box((0, 0.045, 0), (0.026, 0.012, 0.017), 0.005), ball((0.008, 0.070, 0), (0.016, 0.028, 0.010))), 110),
        cast(ball((0, -0.072, 0), (0.020, 0.006, 0.017)), 40))


def w_great():
    """The wolf's sword: the blade comes out of a wolf's open jaws."""
    head = blend(0.014, ball((-0.002, 0.088, 0), (0.054, 0.048, 0.036)),
                 limb((-0.034, 0.105, 0), (-0.064, 0.205, 0), 0.031, 0.016, ((0, 0, 1), 0.8)), ball((-0.040, 0.112, 0), (0.036, 0.030, 0.034)),
                 limb((0.030, 0.098, 0), (0.062, 0.180, 0), 0.022, 0.012, ((0, 0, 1), 0.8)))
    ear = limb((-0.030, 0.066, 0.026), (-0.104, -0.010, 0.040), 0.024, 0.002, ((0.4, 0.3, 1), 0.45))
    ruff = [limb((x, 0.055, 0), (x * 1.8, -0.006, 0), 0.024, 0.003, ((0, 0, 1), 0.85)) for x in (0.036, 0.012)]
    front = lambda f: (lambda p: f(np.column_stack([p[:, 0], p[:, 1], np.abs(p[:, 2])])))
    head = cast(blend(0.005, carve(0.006, head, front(ball((-0.046, 0.118, 0.034), 0.010))), front(ear), *ruff), 480, '#a3a9b2', 'steel', 0.005)
    nose = cast(ball((-0.070, 0.212, 0), (0.014, 0.012, 0.013)), 40, '#33343a', 'steel')
    teeth = [spike((0, y, z), (0, y - 0.002, z + s * 0.030), 0.0085, BONE, sides=3)
             for z, y, s in ((-0.052, 0.196, 1), (-0.044, 0.170, 1), (0.054, 0.172, -1), (0.046, 0.146, -1))]
    eyes = [lit(sculpt(ball((x, 0.118, -0.046), (0.006, 0.007, 0.010)), 0.004, 20), 'ember') for x in (0.030, -0.030)]
    wolf = join(head, nose, *teeth, *eyes).move(0, -0.05, 0).scale(1.4).move(0, 0.05, 0)
    return join(
        blade([(0.090, 0.036, 0.0085), (0.30, 0.044, 0.0075), (0.70, 0.051, 0.0062), (0.98, 0.056, 0.0050),
               (1.08, 0.040, 0.0038), (1.20, 0.001, 0.0008)], n=4),
        grip(-0.175, 0.052, '#3a2f2c', 0.0135, 0.018, 6), wolf,
        cast(limb((0, -0.172, 0), (0, -0.222, 0), 0.021, 0.006), 60, '#aeb4bc', 'steel'))


def w_knight():
    """A knight's long cross, with a wheel for a pommel."""
    cross = mirror(strand([(0, 0.062, 0), (0.07, 0.062, 0), (0.125, 0.074, 0)], [0.0115, 0.0090, 0.0125]))
    return join(
        blade([(0.060, 0.029, 0.0055), (0.50, 0.025, 0.0046), (0.88, 0.018, 0.0036), (0.98, 0.001, 0.0006)], n=4),
        grip(-0.105, 0.052, BLUE, turns=5), cast(blend(0.005, cross, box((0, 0.062, 0), (0.020, 0.014, 0.015), 0.004)), 170, SILVER, 'steel'),
        pommel(-0.132, 0.031, SILVER, 'steel', 110), pommel(-0.132, 0.014, GOLD, 'brass', 50).scale((1.55, 1, 1)))


def w_elven():
    """Light as a willow leaf; silver vines grow from the grip."""
    vines = blend(0.004, strand([(0, 0.045, 0), (0.045, 0.060, 0), (0.074, 0.105, 0), (0.060, 0.150, 0)], [0.010, 0.008, 0.006, 0.001]),
                  strand([(0, 0.045, 0), (-0.040, 0.052, 0), (-0.066, 0.025, 0), (-0.052, -0.004, 0)], [0.010, 0.008, 0.006, 0.001]),
                  ball((0, 0.050, 0), (0.018, 0.020, 0.014)))
    return join(
        blade([(0.050, 0.016, 0.0050, 0.000), (0.20, 0.021, 0.0046, -0.010), (0.48, 0.033, 0.0040, -0.018),
               (0.72, 0.026, 0.0034, 0.004), (0.94, 0.001, 0.0006, 0.050)], 'ridge', '#cfe0d6', n=10),
        grip(-0.100, 0.042, GREEN, 0.0115, 0.015, 5), cast(vines, 260, SILVER, 'steel'),
        gem((0, -0.122, 0), 0.013, 0.026, 'leaf'))


def w_claymore():
    """Two hands' work: sloping arms that end in clover leaves."""
    leaf = [ball((0.140 + x, 0.138 + y, 0), (0.0125, 0.0125, 0.006)) for x, y in ((0, 0.013), (0.013, 0), (-0.013, 0), (0, -0.013))]
    arms = mirror(blend(0.003, limb((0, 0.072, 0), (0.132, 0.130, 0), 0.012, 0.0075), *leaf))
    return join(
        blade([(0.070, 0.024, 0.0075), (0.19, 0.023, 0.0070), (0.20, 0.036, 0.0065), (0.80, 0.031, 0.0050),
               (1.14, 0.023, 0.0038), (1.24, 0.001, 0.0008)], n=4),
        grip(-0.200, 0.062, '#5b2a1c', 0.0135, 0.0175, 7), cast(arms, 330, IRON, 'steel'),
        pommel(-0.226, 0.026, IRON, 'steel'))


# fmt: off
RUNES = [  # strokes of old shepherds' notches, in thirds of a letter
    [((0, -1), (0, 1)), ((0, 1), (1, 0))], [((-1, -1), (-1, 1)), ((1, -1), (1, 1)), ((-1, 1), (1, -1))], [((0, -1), (0, 1)), ((-1, 0), (0, 1)), ((0, 1), (1, 0))],
    [((-1, -1), (0, 1)), ((0, 1), (1, -1))], [((0, -1), (0, 1)), ((-1, 0.4), (1, -0.4))]]
# fmt: on


def runes(low, high, count, size, off, which='wire'):
    """A row of glowing letters on both faces of a blade."""
    out = []
    for i, y in enumerate(np.linspace(low, high, count)):
        for (a, b), (c, d) in RUNES[i % len(RUNES)]:
            p, q = np.array((0, y + b * size, a * size * 0.6)), np.array((0, y + d * size, c * size * 0.6))
            n = np.array((0, -(q - p)[2], (q - p)[1])) / np.linalg.norm(q - p) * size * 0.13
            for s in (1, -1):
                x = np.array((off * s, 0, 0))
                out.append(Mesh([p - n + x, p + n + x, q + n + x, q - n + x], [(0, 1, 2, 3)[::-s]]))
    return lit(join(*out), which)


def w_rune():
    """Dark steel; the smith's letters still burn in it."""
    guard = mirror(strand([(0, 0.062, 0), (0.05, 0.060, 0), (0.092, 0.040, 0)], [0.014, 0.013, 0.004]))
    return join(
        blade([(0.060, 0.038, 0.0062), (0.40, 0.038, 0.0054), (0.78, 0.036, 0.0046), (0.80, 0.046, 0.0044), (0.97, 0.001, 0.0008)],
              'ridge', '#4b5566', '#a8b6c8', n=4),
        runes(0.14, 0.70, 7, 0.020, 0.0060), grip(-0.100, 0.052, '#26304a', turns=5),
        cast(guard, 150, '#6d7a8c', 'steel'), gem((0, -0.122, 0), 0.016, 0.028))


def w_shadow():
    """A fang of night: barbs along its back, a thread of violet light along its edge."""
    rows = [(0.050, 0.024, 0.0058, 0.000), (0.22, 0.032, 0.0054, -0.014), (0.46, 0.034, 0.0048, -0.020), (0.70, 0.024, 0.0040, 0.006),
            (0.90, 0.001, 0.0008, 0.066)]
    rim = []
    for y in np.linspace(0.07, 0.895, 12):
        w, t, z = along(rows, y)
        rim.append((0, y, z + w + 0.001))
    barbs = []
    for y, l in ((0.10, 0.050), (0.24, 0.045), (0.38, 0.038)):
        w, t, z = along(rows, y)
        barbs.append(spike((0, y, z - w + 0.014), (0, y + 0.070, z - w - l), 0.016, '#2b2733', 'steel', 4).scale((0.5, 1, 1)))
    hook = blend(0.004, strand([(-0.01, 0.048, 0), (0.045, 0.040, 0), (0.078, 0.074, 0)], [0.012, 0.011, 0.001]),
                 strand([(0, 0.048, 0), (-0.045, 0.060, 0), (-0.070, 0.030, 0)], [0.012, 0.010, 0.001]))
    return join(blade(rows, 'back', '#2b2733', '#6b5f84', n=9), lit(cord(rim, 0.0030, '#ffffff', 3, False), 'wire2'), *barbs,
                cast(hook, 150, '#3b3547', 'steel'), grip(-0.100, 0.044, '#1c1820', turns=5), gem((0, -0.118, 0), 0.012, 0.024, 'wire2'))


def w_dragon():
    """A dragon's rib, ground sharp; its fire is not quite out."""
    rows = [(0.075, 0.040, 0.0105, 0.000), (0.40, 0.050, 0.0090, -0.012), (0.85, 0.046, 0.0072, 0.000), (1.16, 0.001, 0.0010, 0.060)]
    teeth = []
    for i, y in enumerate(np.linspace(0.20, 0.90, 6)):
        w, t, z = along(rows, y)
        teeth.append(spike((0, y, z - w + 0.012), (0, y + 0.075, z - w - 0.040 + 0.003 * i), 0.017, BONE, sides=4).scale((0.55, 1, 1)))
    fire = [(s * 0.0098, y, along(rows, y)[2] - 0.006 + 0.007 * (-1) ** i) for s in (1,) for i, y in enumerate(np.linspace(0.14, 0.88, 10))]
    veins = [lit(cord(np.array(fire) * (s, 1, 1), 0.0032, '#ffffff', 3, False), 'ember') for s in (1, -1)]
    horns = blend(0.006, strand([(0, 0.070, 0), (0.060, 0.050, 0), (0.110, 0.080, 0), (0.118, 0.135, 0)], [0.022, 0.019, 0.013, 0.002]),
                  strand([(0, 0.070, 0), (-0.060, 0.050, 0), (-0.110, 0.070, 0), (-0.125, 0.120, 0)], [0.022, 0.019, 0.013, 0.002]))
    return join(blade(rows, 'ridge', '#d8c9a2', '#f2e8cc', n=8, strip='plain'), *teeth, *veins, cast(horns, 190, HORN, 'plain'),
                grip(-0.180, 0.056, '#6b1f1a', 0.0135, 0.018, 6), cast(limb((0, -0.175, 0), (0.012, -0.232, 0), 0.021, 0.002), 50, BONE, 'plain'))


def w_dagger():
    """A shepherd's knife grown long: horn handle, brass collar."""
    return join(
        blade([(0.045, 0.021, 0.0045), (0.20, 0.020, 0.0038), (0.30, 0.014, 0.0030), (0.375, 0.001, 0.0006)], 'ridge', n=3),
        cast(strand([(0.004, 0.040, 0), (0, 0, 0), (0.002, -0.050, 0), (0.016, -0.082, 0)], [0.0135, 0.0135, 0.0150, 0.0135], ((0, 0, 1), 0.8)),
             130, HORN, 'plain'),
        cast(mirror(limb((0, 0.044, 0), (0.040, 0.050, 0), 0.0105, 0.0080)), 80), cast(ball((0.012, -0.084, 0), (0.014, 0.008, 0.012)), 40))


def w_kris():
    """A blade like a running flame."""
    rows = [(y, 0.023 * (1 - t) ** 0.35 + 0.002, 0.0042 - 0.002 * t, 0.013 * np.sin(15.5 * t) * (1 - 0.5 * t))
            for t in np.linspace(0, 0.995, 17) for y in (0.045 + 0.39 * t,)]
    wing = strand([(0, 0.040, 0), (0.030, 0.044, 0), (0.058, 0.064, 0)], [0.011, 0.011, 0.003])
    return join(blade(rows, 'ridge', '#aab4b9', n=2), grip(-0.070, 0.036, '#5c1f2a', turns=4),
                cast(blend(0.004, wing, limb((0, 0.040, 0), (-0.034, 0.040, 0), 0.011, 0.005)), 110, GOLD),
                cast(strand([(0, -0.070, 0), (0.006, -0.090, 0), (0.026, -0.098, 0)], [0.013, 0.013, 0.004]), 70, GOLD))


def w_fang():
    """A beast's fang as long as a forearm, bound with hide and teeth."""
    tooth = strand([(-0.004, 0.02, 0), (-0.016, 0.14, 0), (-0.010, 0.26, 0), (0.040, 0.40, 0)], [0.029, 0.028, 0.020, 0.001], ((0, 0, 1), 0.62), 7)
    claws = [spike((x, 0.030, z), (x * 1.9, 0.085, z * 2.3), 0.009, BONE, sides=4) for x, z in ((0.014, 0.02), (-0.014, 0.02), (0.014, -0.02), (-0.014, -0.02))]
    return join(cast(tooth, 190, '#e6dabb', 'plain', 0.005), grip(-0.078, 0.040, '#5c3a25', 0.0150, 0.0195, 4, 'fur'), *claws,
                cast(ball((0, -0.086, 0), (0.019, 0.012, 0.016)), 40, BONE, 'plain'), tassel((0, -0.09, 0.008), '#5c3a25', 0.08))


def w_spear():
    """The marsh people's spear: a long leaf of iron, reed and feathers under it."""
    feathers = []
    for i, a in enumerate((0.3, 1.9, 3.6, 5.0)):
        d = np.array((np.sin(a), 0, np.cos(a)))
        u = np.cross(d, (0, 1, 0)) * 0.013
        p, q = d * 0.014 + (0, 0.83, 0), d * 0.052 + (0, 0.66 - 0.02 * i, 0)
        feathers.append(Mesh([p, (p + q) / 2 + u, q, (p + q) / 2 - u], [(0, 1, 2, 3)], colour=('#9c1f1d', '#dccaa4')[i % 2]))
    return join(blade([(0.86, 0.012, 0.0090), (0.93, 0.030, 0.0080), (1.05, 0.036, 0.0060), (1.30, 0.001, 0.0008)], 'ridge', IRON, n=5),
                pole([(-0.72, 0.012), (-0.2, 0.0150), (0.4, 0.0145), (0.88, 0.0130)], '#6d6a44', bow=0.004),
                grip(0.80, 0.875, LEATHER, 0.0165, 0.0165, 3), grip(-0.07, 0.07, LEATHER, 0.0170, 0.0170, 4), *feathers)


def w_axe():
    """An orc's axe: one heavy beard of black iron, a spike behind, hide around the neck."""
    P = [(0.018, 0.600), (0.075, 0.625), (0.150, 0.705), (0.182, 0.600), (0.176, 0.500), (0.130, 0.400), (0.085, 0.485), (0.018, 0.520)]
    z, y = np.array(P).T
    edge = np.array([0, 0, 1, 1, 1, 1, 0, 0])
    t = np.where(edge, 0.0012, 0.0140)
    n = len(P)
    Q = np.vstack([np.column_stack([t, y, z]), np.column_stack([-t, y, z]), [(0.013, 0.56, 0.09)], [(-0.013, 0.56, 0.09)]])
    F = [(i, (i + 1) % n, 2 * n, -1) for i in range(n)] + [((i + 1) % n + n, i + n, 2 * n + 1, -1) for i in range(n)]
    F += [((i + 1) % n, i, i + n, (i + 1) % n + n) for i in range(n)]
    bit = Mesh(Q, F, colour='#5c6068').paint('#c9ced4', [2, 3, 4, n + 2, n + 3, n + 4])
    bit.uv[:] = spot('steel')
    return join(bit.facet(12), spike((0, 0.56, -0.012), (0, 0.575, -0.135), 0.024, '#5c6068', 'steel', 4),
                sculpt(box((0, 0.56, 0.004), (0.024, 0.055, 0.030), 0.008), 0.008, 60, '#4a4d54', strip='steel'),
                pole([(-0.26, 0.020), (-0.1, 0.0155), (0.3, 0.0165), (0.66, 0.0185)], '#5a3d26', bow=0.003),
                grip(-0.16, 0.08, LEATHER, 0.0185, 0.0185, 6), grip(0.42, 0.505, '#8a7458', 0.026, 0.028, 2, 'fur'),
                spike((0, 0.65, 0), (0, 0.73, 0), 0.014, '#5c6068', 'steel', 4))

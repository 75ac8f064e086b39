"""Staffs, maces and bows, and what hackers fight with."""
from ._kit import *


def w_staff():
    """An oak root that kept its curl, with a drop of resin in it and red-and-white wool for luck."""
    curl = blend(0.010, strand([(0, 0.62, 0), (0.012, 0.74, 0), (0.060, 0.84, 0), (0.064, 0.94, 0), (0.0, 0.985, 0), (-0.058, 0.93, 0),
                                (-0.044, 0.86, 0), (-0.008, 0.865, 0)], [0.019, 0.021, 0.023, 0.022, 0.020, 0.017, 0.013, 0.008], steps=6),
                 strand([(0.008, 0.70, 0), (-0.036, 0.765, 0), (-0.060, 0.78, 0)], [0.015, 0.011, 0.004]),
                 strand([(0.064, 0.92, 0), (0.100, 0.98, 0), (0.098, 1.02, 0)], [0.014, 0.010, 0.003]))
    return join(cast(curl, 330, OAK, 'hair', 0.006), pole([(-0.82, 0.014), (-0.4, 0.018), (0.1, 0.017), (0.64, 0.0195)], OAK, bow=0.006),
                lit(cast(ball((0.004, 0.912, 0), (0.026, 0.032, 0.022)), 60), 'ember'),
                grip(-0.10, 0.10, RED, 0.0195, 0.0195, 5, 'wool'), grip(0.655, 0.70, RED, 0.0235, 0.0235, 2, 'wool'), tassel((0.0, 0.66, 0.022), long=0.15))


def w_crystal():
    """A shard of the mountain's ice, held by silver claws."""
    claws = [sculpt(strand([(0, 0.70, 0), (0.052 * np.sin(a), 0.76, 0.052 * np.cos(a)), (0.050 * np.sin(a), 0.84, 0.050 * np.cos(a)),
                            (0.070 * np.sin(a), 0.90, 0.070 * np.cos(a))], [0.016, 0.012, 0.009, 0.002]), 0.006, 80, SILVER, strip='steel')
             for a in 2 * np.pi * np.arange(4) / 4]
    side = [gem((0.030 * np.sin(a), 0.80, 0.030 * np.cos(a)), 0.013, 0.065) for a in (0.8, 2.9, 4.7)]
    return join(gem((0, 0.89, 0), 0.036, 0.135, sides=6), *side, *claws,
                pole([(-0.82, 0.0115), (-0.1, 0.0155), (0.70, 0.0160)], '#4a5a78'), grip(-0.10, 0.10, '#2d3a58', 0.0185, 0.0185, 5),
                *[cast(ball((0, y, 0), (0.023, 0.010, 0.023)), 44, SILVER, 'steel') for y in (-0.125, 0.125, 0.69)], spike((0, -0.80, 0), (0, -0.88, 0), 0.014, SILVER, 'steel'))


def w_arcane():
    """A moon of old gold; a small violet star hangs in it and nothing holds it."""
    moon = common(0.002, carve(0.002, ball((0, 0.90, 0), (0.118, 0.118, 0.05)), ball((0, 0.935, 0), (0.088, 0.088, 0.2))), box((0, 0.9, 0), (0.2, 0.2, 0.011), 0.004))
    ring = [(0.150 * np.sin(a), 0.925 + 0.045 * np.cos(a) , 0.150 * np.cos(a) * 0.94) for a in 2 * np.pi * np.arange(20) / 20]
    return join(cast(moon, 260, GOLD), gem((0, 0.935, 0), 0.034, 0.060, 'wire2', 6), lit(cord(ring, 0.0035, '#ffffff', 3), 'wire2'),
                pole([(-0.84, 0.012), (-0.2, 0.016), (0.3, 0.015), (0.80, 0.018)], '#2f2433', bow=0.003), grip(-0.11, 0.11, '#54305e', 0.0190, 0.0190, 6),
                *[cast(ball((0, y, 0), (0.024, 0.010, 0.024)), 44, GOLD) for y in (-0.13, 0.13, 0.60, 0.77)], spike((0, -0.82, 0), (0, -0.90, 0), 0.014, GOLD, 'brass'))


def w_mace():
    """The buzdugan of the tales: six iron wings about a ball that comes home by itself."""
    wing = [(0.030, 0.440), (0.062, 0.470), (0.092, 0.525), (0.064, 0.585), (0.030, 0.612)]
    out = []
    for k in range(6):
        P = [(t, y, 0.026) for t in (0.010, -0.010) for _, y in wing] + [(0, y, r) for r, y in wing]
        F = [(i, i + 1, 10 + i + 1, 10 + i) for i in range(4)] + [(5 + i + 1, 5 + i, 10 + i, 10 + i + 1) for i in range(4)]
        m = Mesh(P, F, colour=IRON)
        m.uv[:] = spot('steel')
        out.append(m.facet(12).turn(turn((0, 1, 0), 60 * k)))
    return join(*out, cast(ball((0, 0.525, 0), (0.050, 0.062, 0.050)), 130, '#6d7178', 'steel', 0.006), cast(ball((0, 0.625, 0), (0.021, 0.024, 0.021)), 60),
                pole([(-0.17, 0.0165), (0.12, 0.0140), (0.46, 0.0160)], '#6b4526'), grip(-0.14, 0.07, RED, 0.0185, 0.0185, 6),
                *[cast(ball((0, y, 0), (0.0215, 0.009, 0.0215)), 40) for y in (0.085, 0.43)], pommel(-0.180, 0.026), tassel((0, -0.185, 0.012)))


def w_sceptre():
    """A small sun on a white staff."""
    rays = [limb((0.060 * np.sin(a), 0.60 + 0.060 * np.cos(a), 0), ((0.150, 0.108)[i % 2] * np.sin(a), 0.60 + (0.150, 0.108)[i % 2] * np.cos(a), 0), 0.0125, 0.002)
            for i, a in enumerate(2 * np.pi * np.arange(12) / 12)]
    ring = carve(0.003, common(0.002, ball((0, 0.60, 0), 0.074), box((0, 0.6, 0), (0.1, 0.1, 0.013), 0.004)), ball((0, 0.60, 0), 0.048))
    return join(cast(blend(0.004, ring, *rays), 430, GOLD), lit(cast(ball((0, 0.60, 0), (0.043, 0.043, 0.020)), 90), 'ember'),
                pole([(-0.19, 0.0135), (0.2, 0.0130), (0.53, 0.0170)], CREAM), grip(-0.11, 0.08, '#7d2320', 0.0175, 0.0175, 5),
                *[cast(ball((0, y, 0), (0.022, 0.010, 0.022)), 44, GOLD) for y in (-0.125, 0.095, 0.30, 0.515)], pommel(-0.205, 0.025, GOLD))


# ---------------------------------------------------------------- bows: the archer's fist closes here, the arrow flies toward +X

FIST = np.array((-0.108, 0.015, 0.04))


def bow(upper, wood, string='#d9cfb8', flat=0.62, light=None, more=()):
    """upper: the upper limb as (height, how far forward, half width), from the fist to the string's nock. Gives the bow and its string,
    which the game draws itself while an archer pulls it."""
    y, x, r = np.array(upper, float).T
    P = np.column_stack([x, y, 0 * y])
    P = np.vstack([P[::-1] * (1, -1, 1), P[1:]])
    R = np.r_[r[::-1], r[1:]]
    P, R = curve(P, 3), curve(R[:, None], 3)[:, 0]
    T = np.gradient(P, axis=0)
    T /= np.linalg.norm(T, axis=1)[:, None]
    rings = []
    for p, t, w in zip(P, T, R):
        side = np.array((-t[1], t[0], 0))
        a = 2 * np.pi * np.arange(6) / 6
        rings.append(p + np.outer(np.cos(a) * w * flat, side) + np.outer(np.sin(a) * w, (0, 0, 1)))
    Q = np.vstack(rings)
    F = [(i * 6 + k, i * 6 + (k + 1) % 6, (i + 1) * 6 + (k + 1) % 6, (i + 1) * 6 + k) for i in range(len(P) - 1) for k in range(6)]
    m = Mesh(Q, F, colour=wood)
    m.uv[:] = spot('hair')
    tie = np.array((x[-1] - 0.012, y[-1] - 0.020, 0))
    s = cord([tie, tie * (1, -1, 1)], 0.0022, string, 3, False)
    if light:
        lit(s, light)
    both = lambda f: (f, f.copy().turn(np.diag((1, -1, -1.0))))
    return join(m, *[q for f in more for q in both(f)]).move(FIST), s.move(FIST)


def strung(bow, *more):
    return {'': join(bow[0], *more), 'string': bow[1]}


def w_bow():
    """A hunter's bow of elm, wound with red wool."""
    return strung(bow([(0, 0, 0.0165), (0.08, 0.004, 0.0155), (0.30, -0.030, 0.0165), (0.52, -0.110, 0.0130), (0.62, -0.165, 0.0085), (0.665, -0.172, 0.006)],
                    '#8a5f36', more=[grip(0.085, 0.125, RED, 0.0135, 0.0175, 3, 'wool'), grip(0.47, 0.50, RED, 0.0135, 0.0175, 1, 'wool').move(-0.090, 0, 0)]),
                grip(-0.060, 0.060, LEATHER, 0.0150, 0.0190, 5).move(FIST), tassel(FIST + (0.004, -0.09, 0.015), long=0.10))


def w_longbow():
    """As tall as its archer's chin; tips of horn, a plate of silver at the fist."""
    tip = spike((-0.150, 0.80, 0), (-0.128, 0.90, 0), 0.011, HORN)
    return strung(bow([(0, 0, 0.018), (0.10, 0.002, 0.0175), (0.40, -0.030, 0.0170), (0.66, -0.090, 0.0130), (0.83, -0.148, 0.0085)], '#5c3420',
                    more=[tip, cast(ball((0, 0.10, 0), (0.020, 0.010, 0.022)), 44, SILVER, 'steel'), cast(ball((-0.002, 0.20, 0), (0.019, 0.007, 0.021)), 40, SILVER, 'steel')]),
                grip(-0.085, 0.085, GREEN, 0.0160, 0.0200, 6).move(FIST))


def w_elfbow():
    """Grown, not made: leaves along its arms, its string a thread of green light."""
    leaves = []
    for y, x, l in ((0.20, 0.014, 0.080), (0.33, 0.004, 0.070), (0.45, -0.030, 0.060)):
        leaves.append(sculpt(limb((x, y, 0), (x + l * 0.75, y + l, 0), 0.0135, 0.001, ((0, 0, 1), 0.45)), 0.005, 44, '#7fae74'))
    return strung(bow([(0, 0, 0.017), (0.09, -0.016, 0.0165), (0.26, 0.006, 0.0175), (0.48, -0.050, 0.0150), (0.64, -0.160, 0.0110), (0.72, -0.160, 0.0080),
                     (0.765, -0.125, 0.002)], '#cfc39a', light='leaf', more=leaves), grip(-0.070, 0.070, '#3d5c3a', 0.0150, 0.0190, 5).move(FIST),
                gem(FIST + (0.020, 0, 0), 0.010, 0.020, 'leaf'))


# ---------------------------------------------------------------- District 77

def w_taser(cuffs=()):
    """Gloves that bite: cables along the fingers, studs that spark. cuffs: what a set adds to each."""
    out = []
    for s in (1, -1):
        fist = blend(0.020, ball((0, 0, 0), (0.052, 0.060, 0.044)), limb((0, -0.04, -0.004), (0, -0.155, -0.010), 0.036, 0.046))
        fingers = [strand([(x, 0.020, 0.030), (x * 1.05, 0.062, 0.026), (x, 0.070, -0.008), (x, 0.036, -0.030)], [0.0130, 0.0135, 0.0125, 0.0110], steps=3)
                   for x in (-0.036, -0.012, 0.012, 0.036)]
        thumb = strand([(0.042, -0.02, 0.010), (0.060, 0.018, -0.012), (0.036, 0.040, -0.040)], [0.016, 0.0145, 0.0115])
        glove = sculpt(blend(0.005, fist, *fingers, thumb), 0.007, 190, BLACK, strip='leather')
        cuff = [cord([(np.sin(a) * r, y, np.cos(a) * r - 0.008) for a in 2 * np.pi * np.arange(9) / 9], w, c, 4) for y, r, w, c in
                ((-0.150, 0.050, 0.010, '#3a3d48'), (-0.085, 0.042, 0.007, '#3a3d48'))]
        ring = lit(cord([(np.sin(a) * 0.047, -0.118, np.cos(a) * 0.047 - 0.008) for a in 2 * np.pi * np.arange(9) / 9], 0.0045, '#ffffff', 3))
        studs = lit(join(*[sculpt(ball((x, 0.040, 0.040), 0.0085), 0.006, 14) for x in (-0.036, -0.012, 0.012, 0.036)]))
        plate = sculpt(box((0, -0.004, 0.042), (0.034, 0.022, 0.008), 0.005), 0.007, 40, '#3a3d48', strip='tech')
        g = join(glove, *cuff, ring, studs, plate, *cuffs)
        if s < 0:
            g = g.other_side()
        out.append(g.turn(turn((0, 0, 1), -14 * s)).move(0.075 * s, 0.02 * s, -0.03 * s))
    return join(*out)


def w_keyboard():
    """A keyboard with its cable wound round one end for a grip: the street's answer to a sword."""
    body = sculpt(box((0, 0.335, 0), (0.014, 0.235, 0.082), 0.008), 0.008, 90, '#1c1e25', strip='tech')
    keys = []
    for r in range(5):
        for c in range(9 if r < 4 else 3):
            long = 0.021 if r < 4 else 0.058
            y, z = 0.135 + 0.0502 * c if r < 4 else (0.175, 0.335, 0.495)[c], -0.058 + 0.029 * r
            k = bars([(0, np.array([(z - 0.011, y - long), (z + 0.011, y - long), (z + 0.011, y + long), (z - 0.011, y + long)])),
                      (0.008, np.array([(z - 0.008, y - long + 0.003), (z + 0.008, y - long + 0.003), (z + 0.008, y + long - 0.003), (z - 0.008, y + long - 0.003)]))])
            keys.append(k.turn(np.array([(0, 1, 0), (0, 0, 1), (1, 0, 0.0)])).move(0.013, 0, 0))
            lamp = (r * 3 + c) % 5
            lit(keys[-1], ('wire', 'wire2')[lamp // 3]) if lamp in (0, 3) else keys[-1].paint('#4a4f5e')
    tail = cord([(0, -0.090, 0), (0.01, -0.16, 0.02), (-0.01, -0.21, 0.07), (0.0, -0.17, 0.11)], 0.0045, '#1c1e25', 4, False)
    edge = lit(cord([(0, 0.10, 0.084), (0, 0.57, 0.084)], 0.0035, '#ffffff', 3, False), 'wire2')
    return join(body, *keys, grip(-0.090, 0.110, '#2b2e38', 0.0150, 0.0200, 7), tail, edge)

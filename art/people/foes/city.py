"""Outer Cybercity, its subnet and the factory: machines, and what became of those who lived with them. Each function makes the
outfit that bears its name; `own_` ones go over another's."""
from outfits import set_m_cyber_actor
from outfits.set_dark import pieces as dark
from lib.people.body import trunk
from ._kit import *

STEEL, TAPE = '#565a64', '#e0d8b8'


def m_ex_c_sentinel():
    """A guard made of light: a lamp on a mast, its lens as wide as its chest."""
    c = np.array((0, 1.880, 0.0))
    case = sculpt(carve(0.006, limb(c - (0, 0, 0.13), c + (0, 0, 0.08), 0.120, 0.245), limb(c + (0, 0, 0.03), c + (0, 0, 0.2), 0.205, 0.26)), 0.015, 330, '#3a3c48', strip='tech')
    lens = join(lit(sculpt(ball(c + (0, 0, 0.045), (0.205, 0.205, 0.045)), 0.016, 120), FIRE), hoop(c + (0, 0, 0.10), 0.245, 0.018, '#d0d2e0', n=20))
    vanes = [slab(c + (0.285 * np.sin(a), 0.285 * np.cos(a), -0.02), (0.012, 0.070, 0.075), '#d0d2e0', 'tech', turn((0, 0, 1), -np.degrees(a))) for a in np.radians((-100, -60, -20, 20, 60, 100))]
    return robot(join(case, lens, *vanes, rod((0, 1.45, -0.03), (0, 1.72, -0.03), 0.045, '#8a8ea0', 'steel'), hoop((0, 1.60, -0.03), 0.062, 0.012, '#d0d2e0', face='y', n=10)).bone('head'), '#2a2c36', '#d0d2e0', glow=FIRE, body=dict(trunk=0.9, limbs=0.82), build='545503')


def saw(at, r=0.200, face='x', bone='forearm_L'):
    at = np.array(at)
    u, v = ((0, 0, 1), (0, 1, 0)) if face == 'x' else ((1, 0, 0), (0, 1, 0))
    u, v = np.array(u), np.array(v)
    disc = sculpt(ball(at, (0.014, r, r) if face == 'x' else (r, r, 0.014)), 0.012, 120, '#b8bcc6', strip='steel')
    teeth = [sculpt(limb(at + (u * np.sin(a) + v * np.cos(a)) * r * 0.90, at + (u * np.sin(a + 0.16) + v * np.cos(a + 0.16)) * r * 1.20, 0.020, 0.002), 0.010, 14, '#dfe2ea', strip='steel') for a in 2 * np.pi * np.arange(12) / 12]
    return join(disc, *teeth, ball_(at, (0.030, 0.055, 0.055), '#c86a20', 'steel')).bone(bone)


def m_ex_c_scrapper():
    """It breaks what still works, and wears the doors it cut."""
    door = lambda at, c, tilt, z=1: join(slab(at, (0.220, 0.300, 0.022), c, 'tech', turn((0, 0, 1), tilt)), slab(np.array(at) + (0.0, 0.13, 0.020 * z), (0.130, 0.075, 0.010), '#2a2c32', 'tech', turn((0, 0, 1), tilt)), rod(np.array(at) + (0.14, -0.06, 0.04 * z), np.array(at) + (0.14, -0.14, 0.04 * z), 0.014, '#d8d8d8', 'steel'))
    head_ = join(sculpt(box((0, 1.600, 0.060), (0.120, 0.075, 0.110), 0.020), 0.014, 110, '#c86a20', strip='tech'), light((0.045, 1.610, 0.175), (0.030, 0.030, 0.014)), light((-0.055, 1.600, 0.172), (0.018, 0.018, 0.012)), slab((0, 1.690, 0.03), (0.135, 0.014, 0.09), '#2a2c32', 'tech')).bone('head')
    W = np.array(L['wrist'])
    out = robot(head_, '#3a3432', '#c86a20', glow=FIRE, arms='', body=dict(trunk=1.25, waist=1.2, limbs=1.35), build='555513', girth=BROAD)
    arms = join(lump([W + (0.0, 0.10, 0), W + (0.03, -0.03, 0.03)], [0.080, 0.070], STEEL, 'steel', 'forearm_L'), saw(W + (0.05, -0.14, 0.07), 0.215)).both()
    return with_more(out, arms, door((0.05, 1.28, 0.245), '#c86a20', 6), door((-0.04, 1.30, -0.265), '#8a9ab0', -8, -1), door((0.0, 0.82, -0.24), '#c86a20', 12, -1), *[slab((s * 0.36, 1.53, -0.03), (0.120, 0.016, 0.150), ('#8a9ab0', '#c86a20')[s > 0], 'tech', turn((0, 0, 1), -s * 22)) for s in (1, -1)])


def m_ex_c_mirage():
    """A hologram that charges: two bodies, a step apart. The second one is real."""
    one = robot(lambda: pane('#59a8e0', BLUE), '#3a7ab8', '#8fd0f8', body=dict(trunk=0.92, limbs=0.86), build='555503')
    two = {n: m.copy() for n, m in one.items()}
    for m in two.values():
        old = m.tint @ (0.3, 0.5, 0.2)
        m.tint = np.outer(0.35 + 1.1 * old, linear('#f058d8'))
        m.move(0.36, 0.03, -0.26)
    bars_ = [lit(cord([(x, y, -0.10), (x + l, y, -0.16)], 0.006, '#ffffff', 3, False).bone('chest'), w) for x, y, l, w in ((-0.10, 1.52, 0.52, BLUE), (-0.22, 1.30, 0.70, VIOLET), (-0.16, 1.08, 0.46, BLUE), (-0.05, 0.82, 0.55, VIOLET))]
    return with_more({n: join(one[n], two[n]) for n in one}, *bars_)


def m_ex_c_conductor():
    """He leads the net like a band; his baton is a lightning rod."""
    front = lambda k: (0, 1, 2, N - 1, N - 2) if k < 5 else (0, N - 1)
    tails = top([(0.200, (0.140, 0.06, 0.200)), (0.40, (0.110, 0.055, 0.155)), (0.62, (0.080, 0.050, 0.105)), (0.80, (0.050, 0.040, 0.060)), (0.92, 0.028), (1.00, 0.020), (1.08, 0.016), (1.18, 0.020), (1.27, 0.022)], shoulder=(0.024, 0.024, 0.018), sleeve=[(0.05, 0.024), (0.5, 0.024), (1.0, 0.022), (1.5, 0.022, 'circuit', '#ffffff'), (1.80, 0.022)], colour='#22242c', strip='silk', gap=front, fold=pleats(0.03, 0.2, 0.95, 5, 3))
    cables = [weigh(lump([(x * 0.5, 1.40, -0.16), (x, 1.10, -0.28), (x * 1.6, 0.60, -0.40), (x * 2.3, 0.12 + 0.05 * i % 0.1, -0.56)], [0.022, 0.024, 0.020, 0.012], ('#17181e', '#3a4252')[i % 2], 'tech'), cape_w) for i, x in enumerate((-0.20, -0.13, -0.06, 0.02, 0.08, 0.15, 0.21))]
    tips = [light((x * 2.3, 0.12, -0.56), 0.022, BLUE, 'cape_end') for x in (-0.20, -0.06, 0.08, 0.21)]
    high = lump([(0.10, 1.47, -0.06), (0.22, 1.66, -0.10), (0.25, 1.90, -0.12)], [0.055, 0.085, 0.010], '#3a4252', 'silk', flat=((0.4, 0, 1), 0.18)).both()
    z = np.array(in_hand(0, 0, 0)) * (-1, 1, 1)
    baton = lit(cord([z + p for p in ((0, 0, -0.06), (0, 0, 0.18), (-0.05, 0.06, 0.30), (0.03, 0.05, 0.38), (-0.03, 0.13, 0.56), (0.02, 0.12, 0.66), (0, 0.18, 0.80))], 0.010, '#ffffff', 4, False).bone('hand_R'), BLUE)
    maestro = join(face('elder', skin='#a8b4c0', iris='#5fd0ff', brow='#e8ecf4'), whirl('#e8ecf4'), lit(cord([(s * 0.031 + 0.026 * np.sin(a), 1.660 + 0.022 * np.cos(a), 0.102) for s in (1,) for a in 2 * np.pi * np.arange(10) / 10], 0.0035, '#ffffff', 3).bone('head'), BLUE))
    out = robed(maestro, tails, '#d8dce4', lambda: plate('trunk', [(0.98, 0.010), (1.10, 0.012), (1.27, 0.016)], (-30, 30), '#e0e4ec', 'linen', 5, 0.004), build='555503', under='#2a2c36', shoes='#101116')
    return with_more(out, *cables, *tips, high, baton)


def whirl(colour):
    """Hair that stands to all sides."""
    locks_ = [strand([(0.06 * np.sin(a), 1.74, -0.03 + 0.07 * np.cos(a)), (0.13 * np.sin(a), 1.80 + 0.03 * np.sin(3 * a), -0.05 + 0.12 * np.cos(a)), (0.19 * np.sin(a), 1.76, -0.07 + 0.17 * np.cos(a))], [0.030, 0.028, 0.003], steps=2) for a in np.linspace(1.0, 5.3, 10)]
    return sculpt(blend(0.008, combed(np.array((0, 1.79, -0.05)), 15, 0.006, 0.014, 0.012), *locks_), 0.009, 420, colour, strip='hair').bone('head')


def m_ex_c_biosynth():
    """Grown flesh in revolt: a tank for a back, one vast arm, leaves in its cracks."""
    c = np.array((-0.02, 1.330, -0.330))
    tank = join(lit(sculpt(limb(c - (0, 0.26, 0), c + (0, 0.26, 0), 0.150), 0.018, 140), GREEN), *[hoop(c + (0, y, 0), 0.165, 0.026, STEEL, face='y') for y in (-0.34, -0.02, 0.34)], *[rod(c + (0.165 * np.sin(a), -0.34, 0.165 * np.cos(a)), c + (0.165 * np.sin(a), 0.34, 0.165 * np.cos(a)), 0.016, STEEL, 'steel') for a in (0.4, 2.0, 3.1, 4.2, 5.8)], ball_(c + (0, 0.40, 0), (0.160, 0.070, 0.160), STEEL, 'steel')).bone('chest')
    S, E, W = (np.array(L[b]) for b in ('upperarm', 'elbow', 'wrist'))
    big = join(lump([S + (0.04, 0.08, 0), (S + E) / 2 + (0.08, 0, 0), E + (0.09, 0, 0)], [0.130, 0.145, 0.115], '#8a6a64', 'skin', 'upperarm_L', tris=170), lump([E + (0.09, 0.02, 0), (E + W) / 2 + (0.12, -0.06, 0.02), W + (0.12, -0.16, 0.05), W + (0.12, -0.28, 0.09)], [0.115, 0.160, 0.165, 0.120], '#9a7a70', 'skin', 'forearm_L', tris=240), *[lump([W + (0.12 + x, -0.34, 0.10 + z), W + (0.12 + 1.6 * x, -0.48, 0.14 + 1.4 * z)], [0.050, 0.006], '#5a7a3a', 'hair', 'forearm_L') for x, z in ((0.07, 0.02), (0.0, 0.08), (-0.07, 0.03))])
    leaves = [lump([p, np.array(p) + d, np.array(p) + np.array(d) * 1.8 + (0, -0.03, 0)], [0.012, 0.050, 0.003], '#7ab04a', 'silk', b, flat=((0, 1, 0.3), 0.25)) for p, d, b in (((0.38, 1.30, 0.06), (0.12, 0.10, 0.06), 'upperarm_L'), ((0.36, 1.18, -0.08), (0.14, 0.08, -0.06), 'upperarm_L'), ((0.10, 1.42, 0.12), (0.05, 0.10, 0.09), 'chest'), ((-0.14, 1.50, -0.06), (-0.10, 0.15, -0.02), 'chest'), ((0.02, 1.79, -0.02), (0.03, 0.13, -0.01), 'head'), ((-0.05, 1.77, -0.02), (-0.10, 0.10, 0.0), 'head'))]
    pipes = [lump([(s * 0.10, 1.62, -0.30), (s * 0.20, 1.70, -0.16), (s * 0.16, 1.52, -0.02)], [0.022] * 3, '#2a2c32', 'tech') for s in (1, -1)]
    out = brute(lambda: join(head('#9a7a70', man=1.5, age=0.6, brow='#5a4a44', tris=480, wide=0.010), light((0.031, 1.660, 0.080), (0.010, 0.008, 0.005), GREEN), lump([(-0.05, 1.70, 0.07), (-0.03, 1.66, 0.10), (-0.05, 1.62, 0.07)], [0.028, 0.026, 0.018], STEEL, 'steel', 'head'), light((-0.034, 1.662, 0.124), 0.012)), '#8a6a64', cloth='#3a4238', band='tech', strong=1.45, body=dict(limbs=1.25), girth=BROAD, build='555513')
    return with_more(out, tank, big, *leaves, *pipes)


def m_ex_c_null():
    """The executor: where his heart was, one sees the street."""
    hole = np.array((0, 1.270, 0))
    body = carve(0.012, blend(0.02, trunk(1.3), ball(hole, (0.150, 0.150, 0.110))), limb(hole - (0, 0, 0.5), hole + (0, 0, 0.5), 0.098))
    rims = [lit(hoop(hole + (0, 0, z), 0.108, 0.011, '#ffffff', n=20), FIRE) for z in (0.088, -0.118)]

    shards = [slab(hole + (r * np.sin(a), r * np.cos(a), -0.14), (s, s, 0.008), '#e04030', 'tech', turn((0, 0, 1), np.degrees(a))) for a, r, s in ((0.5, 0.34, 0.030), (1.3, 0.44, 0.022), (2.2, 0.36, 0.026), (-0.6, 0.40, 0.026), (-1.5, 0.36, 0.032), (-2.4, 0.46, 0.020), (0.0, 0.52, 0.022))]
    spikes = [lump([(s * 0.17, 1.48, -0.03), (s * 0.32, 1.60, -0.05), (s * 0.44, 1.80, -0.08)], [0.060, 0.042, 0.002], '#17171c', 'steel') for s in (1, -1)]
    out = brute(lambda: pane('#17171c', FIRE), '#22232a', cloth='#17171c', band='tech', strong=1.3, bare=body, slim=False, nails='#e04030', build='555503', long=0.50)
    return with_more(out, *rims, *shards, *spikes)


def m_ex_c_archivist():
    """It has lost half the files; its back is all drawers."""
    z, cab = -0.330, [slab((0, 1.300, -0.300), (0.285, 0.430, 0.115), '#7a6a52', 'hair')]
    r = np.random.RandomState(3)
    for i in range(3):
        for k in range(5):
            x, y, out_ = (i - 1) * 0.185, 0.965 + 0.167 * k, 0.15 * (r.rand() < 0.35)
            cab += [slab((x, y, -0.420 - out_ / 2), (0.082, 0.070, 0.012 + out_ / 2), '#3a4250', 'tech'), ball_((x, y, -0.438 - out_), 0.014, '#f0c050', 'brass', tris=12)]
            if out_:
                cab += [slab((x + 0.02 * q, y + 0.085, -0.450 - 0.03 * q), (0.060, 0.045, 0.003), '#e8dec4', 'linen', turn((0, 0, 1), 9 * q)) for q in (-1, 0, 1)]
    papers = [slab((x, y, zz), (0.050, 0.035, 0.002), '#e8dec4', 'linen', turn((0.3, 1, 0.5), 50 * i)) for i, (x, y, zz) in enumerate(((0.40, 1.72, -0.2), (-0.44, 1.56, -0.3), (0.24, 1.92, -0.32), (-0.22, 1.98, -0.26), (0.46, 1.36, -0.3), (-0.08, 1.86, -0.40)))]
    clerk = lambda: join(pane('#8a8ea0'), *[join(hoop((s * 0.040, 1.690, 0.104), 0.034, 0.008, '#f0c050', 'brass', n=12, bone='head'), light((s * 0.040, 1.690, 0.098), (0.026, 0.026, 0.008), FIRE, 'head')) for s in (1, -1)], turned([(1.745, 0.100, 0.118), (1.752, 0.098, 0.150, -0.02), (1.760, 0.090, 0.106)], '#5a7a4a', 'tech', 14))
    return with_more(robed(clerk, '#6a5a48', '#8a8ea0', hem=0.16, build='655563', hump=0.02, belt='#f0c050', band='bones', tint='#c8b890'), *cab, *papers)


def m_ex_c_overmind():
    """OMNIMIND: a glass dome that thinks with stolen faces, and arms like roots."""
    c = np.array((0, 1.900, -0.02))
    dome = join(lit(sculpt(common(0.004, ball(c, (0.215, 0.245, 0.215)), plane(c - (0, 0.10, 0), (0, -1, 0))), 0.017, 240), BLUE), hoop(c - (0, 0.115, 0), 0.215, 0.030, '#3a3e4c', face='y', n=18), *[hoop(c, 0.232, 0.010, '#3a3e4c', face=f, n=14, squash=1.09, arc=(-118, 118)) for f in ('z', 'x')])
    faces = []
    for a in np.radians((-62, 0, 62, 180)):
        f = sculpt(carve(0.004, ball((0, 0, 0), (0.068, 0.092, 0.040)), mirror(ball((0.026, 0.018, 0.040), (0.016, 0.010, 0.016))), ball((0, -0.042, 0.040), (0.022, 0.009, 0.018))), 0.009, 110, '#d8e0ea', strip='silk')
        faces.append(f.turn(turn((0, 1, 0), np.degrees(a))).move(c + (0.205 * np.sin(a), 0.010, 0.205 * np.cos(a))))
    roots = []
    for s in (1, -1):
        for i, (y, out_, up_) in enumerate(((1.46, 0.66, 0.44), (1.40, 0.74, 0.04), (1.30, 0.62, -0.40), (1.20, 0.46, -0.72))):
            roots.append(lump([(s * 0.12, y, -0.08), (s * (0.12 + out_ * 0.45), y + up_ * 0.25 + 0.07, -0.16), (s * (0.12 + out_ * 0.8), y + up_ * 0.55, -0.08), (s * (0.12 + out_), y + up_, 0.06)], [0.050, 0.040, 0.028, 0.006], ('#2a2e3a', '#4a5266')[i % 2], 'tech', 'chest', tris=110))
            roots.append(light((s * (0.12 + out_), y + up_, 0.06), 0.020, VIOLET))
    skirt = [lump([(0.10 * np.sin(a), 1.00, 0.09 * np.cos(a)), (0.19 * np.sin(a), 0.60, 0.17 * np.cos(a)), (0.34 * np.sin(a + 0.2), 0.10, 0.30 * np.cos(a + 0.2))], [0.065, 0.060, 0.020], ('#2a2e3a', '#4a5266', '#1c1f28')[i % 3], 'tech', 'pelvis') for i, a in enumerate(2 * np.pi * np.arange(11) / 11)]
    return with_more(robot(join(dome, *faces, rod((0, 1.42, -0.03), (0, 1.76, -0.02), 0.070, '#2a2e3a', 'tech')).bone('head'), '#22242e', '#4a5266', glow=VIOLET, arms='', legs=False, build='555503'), *roots, *skirt)


def padlock(at, k=1.0, colour='#8a8f98', way=None, bone='chest', opened=False, hole=None):
    m = join(sculpt(box((0, 0, 0), (0.060, 0.050, 0.024), 0.012), 0.018, 20, colour, strip='steel'), cord([(0.040 * np.cos(t), 0.045 + 0.060 * np.sin(t), 0) for t in np.linspace(-0.2 if not opened else 0.9, np.pi + 0.2, 6)], 0.011, '#c8ccd4', 3, False, strip='steel'), lit(ball_((0, -0.004, 0.024), (0.010, 0.018, 0.006), '#ffffff', tris=14), hole) if hole else None).scale(k)
    return (m if way is None else m.turn(way)).move(*at).bone(bone)


def m_d77_ransom():
    """Lord Ransomware: a giant hung with other people's padlocks. His crown is an open one."""
    P = recoloured(dark(), {'#2b2a2e': '#22242c'})
    r, locks_ = np.random.RandomState(7), []
    for i in range(17):
        a, y = 2.4 * i, 0.46 + 0.058 * i
        w = (0.25 + 0.06 * np.sin(3 * y)) if y < 1.0 else 0.235
        locks_.append(padlock((w * np.sin(a), y, (w * 0.82 + 0.03) * np.cos(a) - 0.01), r.uniform(0.75, 1.25), ('#8a8f98', '#c8a24e', '#5f646e')[i % 3], turn((0, 1, 0), np.degrees(a)) @ turn((0, 0, 1), r.uniform(-16, 16)), 'pelvis' if y < 1.0 else 'chest'))
    great = padlock((0, 1.300, 0.205), 2.3, '#3a3e4a', hole=BLUE)
    heads = [padlock((s * 0.36, 1.50, -0.02), 2.0, '#5f646e', turn((0, 0, 1), -s * 20)) for s in (1, -1)]
    crown = join(cord([(0.165 * np.cos(t), 1.900 + 0.235 * np.sin(t), -0.01) for t in np.linspace(-0.75, np.pi, 15)], 0.034, '#c8ccd4', 6, False, strip='steel'), hoop((0, 1.800, -0.012), 0.118, 0.024, '#3a3e4a', face='y'), lit(hoop((0, 1.800, -0.012), 0.142, 0.006, '#ffffff', face='y'), BLUE)).bone('head')
    P['p_head'] = join(pane('#22242c', BLUE), crown)
    return with_more(P, *locks_, great, *heads, chain([(s * x, y, z) for s in (1,) for x, y, z in ((0.26, 1.50, 0.06), (0.13, 1.42, 0.17), (0, 1.41, 0.19), (-0.13, 1.42, 0.17), (-0.26, 1.50, 0.06))], 0.026, '#9aa0a8'))


# ---------------------------------------------------------------- over the city's own


def own_c_thrower():
    """The pirate of data: his discs, fanned like cards."""
    c, out = np.array((0, 1.30, -0.250)), []
    for i, a in enumerate(np.radians(np.linspace(-78, 78, 7))):
        at = c + (0.33 * np.sin(a), 0.33 * np.cos(a), -0.020 * i)
        out += [sculpt(carve(0.002, ball(at, (0.165, 0.165, 0.010)), limb(at - (0, 0, 1), at + (0, 0, 1), 0.034)), 0.012, 90, ('#8fd0c8', '#c8b0e8')[i % 2], strip='silk'), lit(hoop(at, 0.165, 0.005, '#ffffff'), (GREEN, VIOLET)[i % 2])]
    return {'p_more': join(*out, slab(c + (0, 0, 0.06), (0.10, 0.13, 0.035), '#22242c', 'tech')).bone('chest')}


def own_c_glitch():
    """Somebody half deleted: his slices don't meet."""
    shift, P = ((0.60, (0.10, 0, 0)), (1.06, (-0.13, 0.015, 0)), (1.50, (0.12, 0.03, 0)), (9, (-0.09, 0.05, 0))), set_m_cyber_actor.pieces()
    for n, m in P.items():
        parts, low = [], -9
        for high, by in shift:
            mid = m.p[m.f[:, :3]].mean(1)[:, 1]
            if ((mid >= low) & (mid < high)).any():
                parts.append(m.copy().keep((mid >= low) & (mid < high)).move(*by))
            low = high
        P[n] = join(*parts)
    cubes = [slab((x, y, z), (s, s, s), '#ffffff', 'tech') for x, y, z, s in ((0.46, 1.50, 0, 0.045), (-0.50, 1.22, 0.05, 0.035), (0.42, 0.92, -0.1, 0.030), (-0.36, 1.72, -0.05, 0.040), (0.30, 1.84, 0.0, 0.030), (-0.44, 0.78, 0.0, 0.040))]
    return {**P, 'p_more': join(*cubes).bone('chest')}


def own_c_android():
    """No neck, a number where a face was, one arm a shield."""
    f = sculpt(common(0.006, ball((0, 1.560, 0.005), (0.150, 0.150, 0.140)), plane((0, 1.46, 0), (0, -1, 0))), 0.014, 200, '#8a94a4', strip='tech')
    digit = [lit(cord([(x0, 1.600 + y0, 0.146), (x1, 1.600 + y1, 0.146)], 0.0095, '#ffffff', 4, False), BLUE) for x0, y0, x1, y1 in ((0.050, 0.045, 0.020, 0.045), (0.020, 0.045, 0.035, -0.045), (-0.020, 0.045, -0.050, 0.045), (-0.050, 0.045, -0.050, 0), (-0.050, 0, -0.020, 0), (-0.020, 0, -0.020, 0.045), (-0.050, 0, -0.050, -0.045))]
    c = (np.array(L['elbow']) + np.array(L['wrist'])) / 2 + (0.120, 0.02, 0.03)
    shield = join(sculpt(common(0.006, ball(c - (0.10, 0, 0), (0.160, 0.560, 0.300)), plane(c - (0.02, 0, 0), (-1, 0, 0))), 0.018, 240, '#aab4c4', strip='tech'), lit(cord([c + (0.062 * np.cos(t) * 0.2 + 0.030, 0.40 * np.cos(t), 0.21 * np.sin(t)) for t in 2 * np.pi * np.arange(18) / 18], 0.008, '#ffffff', 4), BLUE)).bone('forearm_L')
    return {'p_head': join(f, *digit).bone('head'), 'p_more': join(shield, *[sculpt(box((s * 0.215, 1.52, -0.03), (0.110, 0.075, 0.120), 0.02), 0.018, 60, '#aab4c4', strip='tech').bone('chest') for s in (1, -1)])}


def own_c_nexus():
    """Nine masks in a ring; the ninth is blank. Cables below, and no feet."""
    c, out = np.array((0, 1.560, -0.260)), []
    for i, a in enumerate(2 * np.pi * np.arange(9) / 9):
        at = c + (0.500 * np.sin(a), 0.500 * np.cos(a), 0)
        cuts = [] if i == 5 else [mirror(ball((0.030, 0.022, 0.040), (0.020, 0.012, 0.03))), ball((0, -0.050, 0.040), (0.030, 0.012, 0.03))]
        out.append(sculpt(carve(0.004, ball((0, 0, 0), (0.085, 0.115, 0.040)), *cuts), 0.010, 110, '#cfe6f0', strip='silk').move(*at))
    skirt = [lump([(0.10 * np.sin(a), 1.0, 0.09 * np.cos(a)), (0.17 * np.sin(a), 0.62, 0.15 * np.cos(a)), (0.30 * np.sin(a + 0.3), 0.16, 0.26 * np.cos(a + 0.3))], [0.05, 0.042, 0.004], '#8fb0c0', 'tech', 'pelvis') for a in 2 * np.pi * np.arange(9) / 9]
    return {'p_more': join(join(*out, hoop(c - (0, 0, 0.03), 0.50, 0.014, '#cfe6f0', n=22)).bone('chest'), *skirt)}


# ---------------------------------------------------------------- factory and subnet


def torch(at, bone='forearm_L'):
    at = np.array(at)
    return join(lump([at + (0, 0.06, -0.03), at + (0, -0.04, 0.09)], [0.040, 0.028], STEEL, 'steel', bone), lit(lump([at + (0, -0.05, 0.10), at + (0, -0.10, 0.20), at + (0, -0.16, 0.36)], [0.020, 0.030, 0.002], '#ffffff', bone=bone), BLUE))


def fa_worker():
    """The welder that nobody stopped: a mask, two torches, a lunch tin on its belt."""
    mask = join(sculpt(blend(0.01, box((0, 1.640, 0.050), (0.115, 0.150, 0.090), 0.040), limb((0, 1.46, -0.03), (0, 1.60, -0.02), 0.07)), 0.014, 180, '#8a6230', strip='tech'), slab((0, 1.670, 0.142), (0.078, 0.030, 0.008), '#101216'), light((0, 1.670, 0.148), (0.062, 0.014, 0.006))).bone('head')
    W = np.array(L['wrist'])
    out = robot(mask, '#3a3a3c', '#c88a3a', lambda: tube('trunk', [(0.40, 0.070), (0.70, 0.050), (0.96, 0.026)], '#7a5a38', 'leather'), glow=FIRE, arms='', build='555513', body=dict(trunk=1.08, limbs=1.1))
    tin = join(sculpt(box((0.215, 0.90, 0.05), (0.035, 0.060, 0.085), 0.012), 0.012, 50, '#a8b0b8', strip='steel'), cord([(0.215, 0.96, -0.01), (0.215, 1.00, 0.05), (0.215, 0.96, 0.11)], 0.007, '#a8b0b8', 3, False)).bone('pelvis')
    tanks = [sculpt(limb((s * 0.105, 1.05, -0.235), (s * 0.105, 1.56, -0.235), 0.080), 0.016, 100, c, strip='tech', bone='chest') for s, c in ((1, '#b83a2a'), (-1, '#4a7aa0'))]
    hoses = [lump([(s * 0.10, 1.63, -0.23), (s * 0.34, 1.58, -0.20), (s * 0.40, 1.25, -0.04)], [0.018] * 3, '#1c1c20', 'tech') for s in (1, -1)]
    return with_more(out, join(lump([W + (0, 0.06, 0), W + (0, -0.04, 0.02)], [0.050, 0.044], '#c88a3a', 'tech', 'forearm_L'), torch(W + (0, -0.08, 0.04))).both(), tin, *tanks, *hoses)


def fa_enforcer():
    """Guard of the press: its head sits between two plates that clap shut."""
    jaw = lambda s: join(sculpt(box((s * 0.270, 1.780, 0.02), (0.060, 0.330, 0.230), 0.020), 0.022, 120, '#a0522a', strip='steel'), *[slab((s * 0.205, 1.78 + y, 0.02), (0.010, 0.030, 0.200), '#e0b030' if i % 2 else '#1c1c20', 'tech') for i, y in enumerate((-0.24, -0.12, 0, 0.12, 0.24))], rod((s * 0.34, 1.45, -0.08), (s * 0.34, 1.75, -0.02), 0.040, '#c8ccd4', 'steel')).bone('shoulder_L' if s > 0 else 'shoulder_R')
    head_ = join(sculpt(box((0, 1.640, 0.02), (0.090, 0.110, 0.100), 0.030), 0.014, 90, '#4a4e58', strip='tech'), light((0, 1.660, 0.122), (0.060, 0.016, 0.008)), ball_((0, 1.77, 0.02), (0.035, 0.030, 0.035), '#b8281e', 'tech')).bone('head')
    return with_more(robot(head_, '#34363e', '#a0522a', glow=FIRE, body=dict(trunk=1.25, waist=1.2, limbs=1.4), girth=BROAD, build='555503'), jaw(1), jaw(-1))


def fa_overseer():
    """Maistrul de Fier: a furnace for a belly, a chimney for a hat, a whistle for a nose."""
    c = np.array((0, 1.110, 0.050))
    belly = join(weigh(sculpt(ball(c, (0.290, 0.260, 0.230)), 0.020, 260, '#4a4442', strip='steel'), trunk_w), lit(ball_(c + (0, 0, 0.195), (0.130, 0.110, 0.050), '#ffffff', tris=60), FIRE), hoop(c + (0, 0, 0.215), 0.135, 0.022, '#a89a80', n=14, squash=0.85), *[rod(c + (x, -0.10, 0.245), c + (x, 0.10, 0.245), 0.010, '#1c1a1a', 'steel') for x in (-0.07, 0, 0.07)])
    hat = join(lump([(0, 1.78, -0.01), (0, 2.12, -0.02)], [0.095, 0.110], '#5a4a42', 'steel', 'head', tris=110), hoop((0, 2.13, -0.02), 0.115, 0.024, '#8a7a68', face='y', bone='head'), hoop((0, 1.795, -0.01), 0.150, 0.022, '#8a7a68', face='y', bone='head'), *[ball_((x, y, -0.02), r, '#8a8a90', 'fleece', 'head') for x, y, r in ((0.02, 2.24, 0.075), (-0.05, 2.35, 0.095), (0.05, 2.48, 0.115))])
    face_ = join(sculpt(blend(0.02, ball((0, 1.670, 0.0), (0.125, 0.120, 0.125)), limb((0, 1.46, -0.03), (0, 1.60, -0.02), 0.085)), 0.014, 180, '#a89a80', strip='steel'), rod((0, 1.665, 0.115), (0, 1.655, 0.215), 0.024, '#d8b048', 'brass'), *[light((s * 0.050, 1.700, 0.108), 0.018) for s in (1, -1)], lump([(-0.075, 1.60, 0.115), (0, 1.625, 0.140), (0.075, 1.60, 0.115)], [0.014, 0.030, 0.014], '#3a302a', 'fleece')).bone('head')
    return with_more(robot(join(face_, hat), '#3a3432', '#8a5a3a', glow=FIRE, body=dict(trunk=1.15, limbs=1.4), girth=BROAD, build='555503'), belly)


def sn_warden():
    """It keeps the dead platforms. All its signals say stop."""
    def arm(at, way, bone, k=1.0):
        at, d = np.array(at), unit(way)
        A = np.column_stack([d, np.cross((0, 0, 1), d), (0, 0, 1)])
        return join(slab(at + d * 0.28 * k, (0.28 * k, 0.055, 0.014), '#c82a20', 'tech', A), slab(at + d * 0.40 * k, (0.035, 0.057, 0.016), '#f0ece0', 'tech', A), light(at + d * 0.03 + (0, 0, 0.03), 0.042), hoop(at + d * 0.03 + (0, 0, 0.02), 0.058, 0.013, '#22242a', n=12)).bone(bone)
    mast = join(rod((0, 0.04, 0), (0, 1.20, 0), 0.060, '#4a5058', 'steel', 8, 'pelvis'), rod((0, 1.10, 0), (0, 1.60, 0), 0.055, '#4a5058', 'steel', 8, 'chest'), sculpt(box((0, 0.05, 0), (0.26, 0.05, 0.22), 0.02), 0.022, 70, '#34383e', strip='tech', bone='pelvis'), *[rod((s * 0.20, 0.08, z), (0, 0.75, 0), 0.018, '#6a7078', 'steel', bone='pelvis') for s in (1, -1) for z in (0.16, -0.16)], *[hoop((0, y, 0), 0.068, 0.014, '#e0b030', 'tech', 'y', 10, 'pelvis') for y in (0.45, 0.85)])
    lamp = join(sculpt(box((0, 1.74, 0.0), (0.105, 0.185, 0.075), 0.030), 0.016, 110, '#22242a', strip='tech'), *[light((0, y, 0.078), (0.050, 0.050, 0.020)) for y in (1.84, 1.70)], *[hoop((0, y, 0.085), 0.060, 0.014, '#22242a', n=12, arc=(-100, 100)) for y in (1.84, 1.70)]).bone('head')
    return {'p_head': join(lamp, arm((0, 1.95, 0.0), (0.35, 1, 0), 'head', 0.8)), 'p_armour': join(mast, arm((0.06, 1.44, 0.03), (1, 0.05, 0), 'upperarm_L'), arm((-0.06, 1.36, 0.03), (-1, -0.10, 0), 'upperarm_R'))}


def sn_vat():
    """The laboratory's keeper: a vat, a shape in it, a hand pressed on the glass."""
    glass = lit(sculpt(limb((0, 0.42, 0), (0, 1.62, 0), 0.270), 0.028, 240), GREEN).bone('pelvis')
    shape_ = [lump([(0.02, 1.52, 0.225), (0.0, 1.44, 0.235)], [0.080, 0.070], '#0c2018', 'skin', 'pelvis'), lump([(0, 1.34, 0.20), (0.02, 1.05, 0.21), (0.0, 0.80, 0.20)], [0.100, 0.090, 0.060], '#0c2018', 'skin', 'pelvis'), lump([(0.08, 1.30, 0.22), (0.17, 1.20, 0.215), (0.155, 1.36, 0.23)], [0.036, 0.030, 0.026], '#0c2018', 'skin', 'pelvis'), lump([(0, 0.80, 0.20), (0.06, 0.62, 0.215), (0.0, 0.50, 0.22)], [0.060, 0.046, 0.030], '#0c2018', 'skin', 'pelvis'), ball_((0.150, 1.40, 0.236), (0.038, 0.042, 0.014), '#0c2018', 'skin', 'pelvis'), *[cord([(0.150 + 0.02 * i, 1.42, 0.243), (0.150 + 0.034 * i, 1.495, 0.232)], 0.010, '#0c2018', 4, False).bone('pelvis') for i in (-1.4, -0.5, 0.4, 1.3)]]
    metal = [sculpt(limb((0, y0, 0), (0, y1, 0), r0, r1), 0.028, 130, '#7a8488', strip='tech', bone='pelvis') for y0, y1, r0, r1 in ((0.06, 0.22, 0.33, 0.31), (1.74, 1.84, 0.29, 0.20))] + [rod((0.290 * np.sin(a), 0.2, 0.290 * np.cos(a)), (0.290 * np.sin(a), 1.74, 0.290 * np.cos(a)), 0.024, '#9aa6a8', 'steel', bone='pelvis') for a in (0.85, 2.2, 3.14, 4.1, 5.4)]
    pipes = [lump([(s * 0.20, 1.86, -0.05), (s * 0.46, 2.00, -0.10), (s * 0.52, 1.40, -0.10), (s * 0.34, 0.30, -0.08)], [0.036] * 4, '#4a5a58', 'tech', 'pelvis', tris=120) for s in (1, -1)]
    dome = join(ball_((0, 1.93, 0), (0.150, 0.110, 0.150), '#7a8488', 'tech'), light((0, 2.05, 0), 0.034, GREEN), hoop((0, 1.88, 0), 0.20, 0.022, '#9aa6a8', face='y')).bone('head')
    return {'p_head': dome, 'p_armour': join(glass, *shape_, *metal, *pipes)}


def sn_core():
    """The sovereign core: a ball in three rings. One of them is broken."""
    c = np.array((0, 1.15, 0))
    ball__ = join(sculpt(ball(c, 0.235), 0.022, 240, '#22242e', strip='tech'), *[lit(hoop(c, 0.241, 0.010, '#ffffff', face=f, n=22), BLUE) for f in 'xyz'], light(c + (0, 0, 0.200), (0.085, 0.085, 0.050), BLUE), ball_(c + (0, 0, 0.245), (0.030, 0.045, 0.012), '#050508')).bone('spine')
    tilt = lambda m, axis, by: m.turn(turn(axis, by), c)
    ring = lambda r, bone, arc=(0, 360): join(hoop(c, r, 0.034, '#9aa0b4', face='z', n=30, arc=arc), lit(hoop(c, r + 0.036, 0.006, '#ffffff', face='z', n=30, arc=arc), BLUE), *[sculpt(box(c + (r * np.sin(a), r * np.cos(a), 0), (0.05, 0.05, 0.05), 0.012), 0.020, 30, '#565c70', strip='tech') for a in np.radians((45, 135, 225, 315))]).bone(bone)
    return {'p_armour': join(ball__, tilt(ring(0.43, 'chest'), (0, 1, 0), 70), tilt(ring(0.56, 'spine'), (1, 0, 0), 66), tilt(ring(0.70, 'pelvis', (-20, 285)), (0.2, 1, 0.1), 14))}


def sn_drone():
    """A repair drone: a beetle with a spanner; tape holds it together."""
    c = np.array((0, 0.45, 0))
    shell_ = join(sculpt(common(0.006, ball(c, (0.250, 0.190, 0.310)), plane(c - (0, 0.02, 0), (0, -1, 0))), 0.020, 240, '#c8782a', strip='tech'), ball_(c - (0, 0.05, 0), (0.215, 0.085, 0.270), '#34363e', 'tech'), cord([c + (0, 0.19 * np.cos(t), 0.31 * np.sin(t)) for t in np.linspace(-1.4, 1.4, 9)], 0.010, '#1c1c20', 4, False))
    tape = [cord([c + (0.256 * np.sin(t), 0.195 * np.cos(t), z) for t in np.linspace(-1.3, 1.3, 9)], 0.026, TAPE, 4, False, flat=0.3) for z in (0.06, -0.10)] + [slab(c + (0.10, 0.165, 0.12), (0.070, 0.010, 0.026), TAPE, way=turn((0, 1, 0), 40) @ turn((0, 0, 1), -22))]
    head_ = join(ball_(c + (0, -0.01, 0.310), (0.105, 0.085, 0.085), '#4a4e58', 'tech', tris=90), *[light(c + (s * 0.055, 0.02, 0.375), 0.034, BLUE) for s in (1, -1)], *[lump([c + (s * 0.04, 0.06, 0.35), c + (s * 0.13, 0.20, 0.44), c + (s * 0.20, 0.24, 0.58)], [0.011, 0.010, 0.008], '#1c1c20', 'tech') for s in (1, -1)]).bone('spine')
    legs = [lump([c + (s * 0.17, -0.06, z), c + (s * 0.38, -0.02, z * 1.3), c + (s * 0.44, -0.26, z * 1.5)], [0.024, 0.020, 0.006], '#34363e', 'steel', 'spine') for s in (1, -1) for z in (0.14, -0.02, -0.18)]
    spanner = join(rod(c + (0.30, -0.12, 0.30), c + (0.46, 0.30, 0.42), 0.026, '#b8bcc6', 'steel'), cord([c + (0.50, 0.40, 0.45) + 0.075 * np.array((np.sin(t), np.cos(t), 0.2)) for t in np.linspace(0.9, 5.8, 9)], 0.030, '#b8bcc6', 5, False, strip='steel')).bone('spine')
    return {'p_armour': join(join(shell_, *tape).bone('spine'), head_, *legs, spanner)}


def hot_heart():
    """The heart of a camp, in a cage of stakes, sewn up with iron wire."""
    c = np.array((0, 1.12, 0))
    f = blend(0.05, ball(c + (0.10, 0.12, 0), (0.190, 0.200, 0.165)), ball(c + (-0.11, 0.10, 0), (0.175, 0.185, 0.160)), limb(c + (0, 0.0, 0), c + (0.02, -0.36, 0.02), 0.215, 0.040))
    heart = sculpt(grow(f, lambda p: 0.008 * np.sin(24 * p[:, 1] + 9 * np.sin(14 * p[:, 0]))), 0.020, 520, '#a02a2a', strip='skin', bone='chest')
    tubes_ = [lump(w, r, '#7a1c22', 'skin', 'chest') for w, r in (([c + (0.02, 0.24, 0), c + (0.04, 0.44, 0), c + (0.20, 0.54, 0)], [0.075, 0.062, 0.055]), ([c + (-0.09, 0.24, 0), c + (-0.12, 0.42, 0.02), c + (-0.24, 0.48, 0.02)], [0.055, 0.046, 0.042]), ([c + (0.16, 0.26, -0.03), c + (0.19, 0.38, -0.06)], [0.045, 0.040]))]
    wire = [lit(cord([c + (0.025 * (-1) ** i + 0.02, 0.24 - 0.062 * i, 0.195 - 0.010 * i) for i in range(8)], 0.008, '#ffffff', 4, False).bone('chest'), FIRE)] + [cord([c + (x - 0.05, y, 0.19 - 0.02 * abs(y)), c + (x + 0.06, y + 0.02, 0.19 - 0.02 * abs(y))], 0.010, '#8a8f98', 4, False, strip='steel').bone('chest') for x, y in ((0.02, 0.20), (0.0, 0.12), (0.03, 0.04), (0.0, -0.05), (0.02, -0.14))]
    stakes = [lump([(0.50 * np.sin(a), 0.0, 0.46 * np.cos(a)), (0.47 * np.sin(a), 0.9, 0.43 * np.cos(a)), (0.36 * np.sin(a), 1.86 + 0.10 * (i % 3), 0.33 * np.cos(a))], [0.055, 0.050, 0.004], '#6a4a2e', 'hair', 'root') for i, a in enumerate(2 * np.pi * np.arange(9) / 9 + 0.35)]
    ropes = [hoop((0, y, 0), r, 0.020, '#b3211c', 'hair', 'y', 18, 'root', 0.92) for y, r in ((0.52, 0.50), (1.48, 0.435))]
    return {'p_armour': join(heart, *tubes_, *wire, *stakes, *ropes)}


OUTFITS = {n if n.startswith('own_') else 'set_' + n: f for n, f in globals().items() if callable(f) and n.startswith(('m_', 'own_', 'fa_', 'sn_', 'hot_'))}

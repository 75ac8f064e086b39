"""A Călușar: white as a horse of the sun, bells on his calves, wormwood in his belt, and ribbons that iele can't catch."""
from lib.people.move import hang
from ._folk import *

SKIN, HAIR, SAGE = '#b98260', '#2c1d15', ('#9fb08c', '#b9c6a6', '#7f9470')
RIBBONS = ('#b3211c', '#e8c13a', '#efe8d8', '#2f6d8f', '#b3211c', '#3f7d46', '#efe8d8', '#b3211c')


def hat():
    """Black felt; a band of beads, a mirror, ribbons down to his waist."""
    brim = turned([(1.716, 0.150, 0.172), (1.726, 0.152, 0.174), (1.738, 0.094, 0.114, 0, 'weave', '#ffffff'), (1.775, 0.092, 0.111), (1.842, 0.083, 0.100), (1.862, 0.060, 0.074)], '#241f20', 'wool', 18)
    under = turned([(1.716, 0.150, 0.172), (1.722, 0.090, 0.108)], '#1b1718', 'wool', 18).flip()
    edge = [sculpt(ball((0.153 * np.sin(a), 1.714, -0.012 + 0.175 * np.cos(a)), 0.0080), 0.007, 10, (RED, '#efe8d8')[i % 2]) for i, a in enumerate(2 * np.pi * np.arange(24) / 24)]
    mirror_ = bars([(0, oval(0.021, 0.021, 8)), (0.006, oval(0.016, 0.016, 8))], '#dfe3e8', 'steel').turn(turn((1, 0, 0), 84)).move(0, 1.770, 0.101)
    feather = [leaf((0.086, 1.770, -0.01 - 0.012 * k), (0.35 + 0.1 * k, 1, -0.35), 0.19 - 0.03 * k, 0.017, c, (1, 0, 0.3), 0.02) for k, c in enumerate(('#efe8d8', '#b3211c'))]
    tails = join(*[cord([(x, 1.735, -0.150), (x * 1.30, 1.60, -0.205), (x * 1.55, 1.36, -0.215), (x * 1.75, 1.10 - 0.05 * (i % 3), -0.235)], 0.0155, c, 4, False, flat=0.16) for i, (x, c) in enumerate(zip(np.linspace(-0.095, 0.095, 8), RIBBONS))])
    h, e = smooth(1.70 - tails.p[:, 1], 0, 0.12), smooth(1.42 - tails.p[:, 1], -0.05, 0.12)
    tails.w = {'head': 1 - h, 'hair': h * (1 - e), 'hair_end': h * e}
    return join(join(brim, under, *edge, mirror_, *feather).bone('head'), tails)


def bells():
    """Two rows of them below the knee, and tassels that fly."""
    out = [cord(leg_ring(t, 0.024, 12), 0.010, RED, 4, weight=lambda p, t=t: leg_w(t, 'L', p), strip='wool') for t in (1.12, 1.42)]
    for t, n in ((1.16, 8), (1.46, 7)):
        c = leg_ring(t, 0.0, n).mean(0)
        for i, p in enumerate(leg_ring(t, 0.030, n)):
            o = (p - c) / np.linalg.norm(p - c)
            q = sculpt(ball(p + o * 0.006 - (0, 0.012, 0), 0.0150), 0.009, 16, BRASS, strip='brass')
            if t < 1.3 and i % 2:
                q = join(q, leaf(p + o * 0.004, o * 0.4 - (0, 1, 0), 0.105, 0.014, (RED, '#e8c13a', '#2f6d8f', '#efe8d8')[i // 2], o, 0.01))
            out.append(weigh(q, lambda p, t=t: leg_w(t, 'L', p)))
    return out


def staff():
    """He leaps over it, leans on it, and strikes the ground where the sick man lies."""
    carved = [cord([(0.0185 * np.sin(a), 0.30 + 0.09 * k + 0.010 * a, 0.0185 * np.cos(a)) for a in np.linspace(0, 6.3, 7)], 0.0045, (RED, '#efe8d8')[k % 2], 3, False) for k in range(6)]
    knot = [leaf((0, 0.83, 0), (np.sin(a), -0.8, np.cos(a)), 0.11, 0.014, c, (0, 1, 0), 0.02) for a, c in ((0.3, RED), (2.0, '#efe8d8'), (3.6, '#e8c13a'), (5.0, RED))]
    return join(bars([(-0.30, oval(0.013, 0.013, 7)), (0.30, oval(0.015, 0.015, 7)), (0.84, oval(0.018, 0.018, 7)), (0.87, oval(0.010, 0.010, 7))], '#a8763f', 'hair'), *carved, *knot)


def pieces():
    cloth = shirt('#ece4d2', 0.700)
    over_ = BALDRIC, [(-x, y, z) for x, y, z in BALDRIC]
    cross = [strap(cloth, p, RED, 0.029, strip='wool', off=0.009 + 0.004 * k) for k, p in enumerate(over_)]
    belt = tube('trunk', [(0.970, 0.036, 'weave'), (1.035, 0.030), (1.065, 0.026)], '#ffffff', 'weave', thick=0.008)
    rose = [sculpt(ball(p, (0.032, 0.032, 0.014)), 0.010, 30, RED, strip='fleece').bone('chest') for p in ((0, 1.235, 0.148), (0, 1.265, -0.158))]
    kerchiefs = []
    for a, c, h in ((48, '#efe8d8', 0.66), (312, RED, 0.69)):  # tucked into the belt, embroidered
        p = trunk_ring(0.99, 0.050, n=360)[a]
        o = p * (1, 0, 1) / np.linalg.norm(p * (1, 0, 1))
        kerchiefs += [leaf(p, o * s - (0.28 * (s - 0.20) * 6 * o[2], 1, 0), 0.99 - h, 0.055, c, o, 0.0, True) for s in (0.16, 0.26)]
    herbs = [leaf(trunk_ring(0.98, 0.050, n=360)[a], (0.25 * np.sin(a), 0.9, 0.25 * np.cos(a)), 0.13 + 0.02 * (a % 3), 0.012, SAGE[a % 3], (0.3, 0, 1), 0.02) for a in (96, 101, 106, 111, 262, 257)]
    return {
        'p_head': join(face('lad', skin=SKIN, brow=HAIR, iris='#5a4632'), cropped(HAIR, 200, 1.70), moustache(HAIR, 1.0, 0.0080), hat()),
        'p_armour': join(cloth, *cross, belt, *rose, weigh(join(*kerchiefs), skirt_w), join(*herbs).bone('pelvis'), trousers('#e6decb')),
        'p_gloves': join(hand(SKIN).both(), hang(staff(), 'right')),
        'p_boots': join(peasant_shoes(), join(*bells()).both()),
    }

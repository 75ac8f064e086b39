"""What the Valley's people share: linen shirts, white trousers, peasant shoes, baskets, fringes."""
from lib.people.move import J
from lib.people.wear import *
from moves import bearing
from .set_red import wraps

LINEN, WHITE, RED, BLACK, WICKER = '#d5c8ac', '#d9d0ba', '#96231f', '#25201f', '#a07c4a'


def shirt(colour=LINEN, hem=0.74, band='hem', cuff='hem', fold=None, ease=0.0, collar=((0.010, 0.0), (0.024, 0.02))):
    """A long linen shirt with woven hems and wide sleeves."""
    e = lambda k: k + ease
    return top(
        [(hem, (e(0.028), e(0.036), e(0.036)), band, '#ffffff'), (hem + 0.034, (e(0.026), e(0.033), e(0.033)), 'drape'), (0.86, (e(0.022), e(0.027), e(0.026)), 'drape'), (0.94, e(0.015), 'drape'), (1.02, e(0.009), 'drape'), (1.09, e(0.009)), (1.17, e(0.014)), (1.26, e(0.013))],
        shoulder=(0.012, 0.011, 0.008), sleeve=[(0.05, 0.014, 'weave', '#ffffff'), (0.24, 0.020, 'drape'), (0.48, 0.025, 'drape'), (0.72, 0.026, 'drape'), (0.90, 0.025, 'drape'), (1.08, 0.028, 'drape'), (1.28, 0.034, 'drape'), (1.42, 0.030, 'drape'), (1.51, 0.014, cuff, '#ffffff'), (1.66, 0.010)],
        collar=list(collar), colour=colour, fold=fold or pleats(0.014, hem, 0.97, 5, 4), sleeve_fold=crumple(0.009, 1.08, 0.42))


def trousers(colour=WHITE, strip='wool', ease=0.0):
    return bottom([(0.98, 0.0), (0.91, -0.002), (0.87, -0.004)], [(0.20, -0.006), (0.46, 0.004 + ease), (0.62, 0.010 + ease), (0.80, 0.013 + ease), (0.97, 0.013 + ease), (1.10, 0.012), (1.22, 0.010)], colour, strip, fold=crumple(0.008, 0.98, 0.25))


def peasant_shoes(skin=None):
    return join(wraps(), shoe(point=1, tip=0.014, tris=190)).both()


def fringe(rows, angles, colours, weight=skirt_w, wide=0.8, seed=0):
    """Threads that hang over a garment. rows: (height, ease) from the top down, as those of the cloth beneath; angles: degrees from the front."""
    r, P, F, T = np.random.RandomState(seed), [], [], []
    rings = [trunk_ring(y, e, n=360) for y, e in rows]
    step = (angles[1] - angles[0]) / len(angles)
    for i, a in enumerate(angles):
        short, at = r.uniform(0, 0.03), len(P)
        for k, q in enumerate(rings):
            h = step * wide * (1 - 0.35 * k / len(rings)) * 0.5 * len(angles)
            for s in (-h, h):
                j = (a + s) % 360
                P.append(q[int(j)] * (1 - j % 1) + q[(int(j) + 1) % 360] * (j % 1) + (0, short * (k == len(rings) - 1), 0))
        F += [(at + 2 * k, at + 2 * k + 2, at + 2 * k + 3, at + 2 * k + 1) for k in range(len(rings) - 1)]
        T += [linear(colours[i % len(colours)])] * (len(rings) - 1)
    m = Mesh(P, F)
    m.tint = np.array(T)
    m.uv[:] = spot('hair')
    return weigh(m, weight)


def basket(r=0.12, deep=0.13, goods=()):
    """A wicker basket with its rim at the origin. goods: (x, z, radius, colour)."""
    f = carve(0.006, limb((0, -0.02, 0), (0, -deep, 0), r, r * 0.80), ball((0, 0.045, 0), (r * 0.90, deep * 0.85, r * 0.90)), plane((0, 0.0, 0), (0, -1, 0)))
    m = sculpt(f, 0.011, 150, WICKER, strip='wound')
    rim = cord([(r * np.sin(a), 0, r * np.cos(a)) for a in 2 * np.pi * np.arange(14) / 14], 0.010, '#8a6838', 4, strip='hair')
    return join(m, rim, *[sculpt(ball((x, -0.012 + q * 0.3, z), q), q * 0.42, 30, c) for x, z, q, c in goods])


def held(m, waits, bone):
    """A thing that stands where he holds it while he waits, bound to that bone."""
    turned_, at = getattr(bearing, waits)().frames()[0][bone]
    return m.move(*-at).turn(turned_.T).move(*J[bone]).bone(bone)


def stick(colour='#7d5a36'):
    """A knotty one, a hand higher than his fists."""
    foot, top_ = np.array((-0.055, 0.004, 0.373)), np.array((-0.055, 1.255, 0.323))
    at = lambda t, x=0.0, z=0.0: foot + (top_ - foot) * t + (x, 0, z)
    knob = sculpt(blend(0.010, ball(at(1.0), (0.026, 0.024, 0.030)), ball(at(0.985, 0.014), 0.016)), 0.009, 50, colour, strip='hair')
    return held(join(sculpt(strand([at(0), at(0.3, 0.006), at(0.62, -0.004, 0.004), at(0.86), at(1)], [0.010, 0.013, 0.0125, 0.0135, 0.014]), 0.009, 110, colour, strip='hair'), knob), 'idle_stick', 'hand_R')


def arm_basket(*goods):
    """Hung over her left forearm."""
    c = np.array((0.300, 0.985, 0.165))
    bow = cord([c + (0.105 * np.cos(a) * 0.55, 0.150 * np.sin(a), 0.105 * np.cos(a) * 0.83) for a in np.radians(np.linspace(0, 180, 11))], 0.009, '#8a6838', 4, False, strip='hair')
    return held(join(basket(0.118, 0.125, goods).move(*c), bow), 'idle_basket', 'forearm_L')


def blouse(skirt, colour=LINEN, fold=None, neck=((0.008, -0.01),), sleeves='full', arm='weave', strip='linen', band=None):
    """A woman's long shirt. skirt: rows from the hem to the waist; sleeves: full, wide (open at the wrist) or twisted."""
    rows = {'full': [(0.04, 0.016, arm, '#ffffff'), (0.22, 0.022, 'drape'), (0.50, 0.028, 'drape'), (0.80, 0.030, 'drape'), (1.10, 0.034, 'drape'), (1.35, 0.034, 'drape'), (1.50, 0.028, 'drape'), (1.60, 0.014, 'hem', '#ffffff'), (1.76, 0.011)],
            'wide': [(0.04, 0.016, arm, '#ffffff'), (0.22, 0.022, 'drape'), (0.60, 0.030, 'drape'), (1.00, 0.038, 'drape'), (1.35, (0.052, 0.062), 'drape'), (1.62, (0.064, 0.082), 'hem', '#ffffff'), (1.74, (0.068, 0.088))],
            'twisted': [(0.04, 0.016, arm, '#ffffff')] + [(t, 0.022 + 0.012 * (k % 2), 'drape') for k, t in enumerate(np.arange(0.24, 1.50, 0.15))] + [(1.58, 0.013, 'hem', '#ffffff'), (1.74, 0.011)]}[sleeves]
    return top(skirt + [(1.06, 0.010), (1.12, 0.009), (1.18, 0.012), (1.265, 0.010)], shoulder=(0.010, 0.012, 0.004), sleeve=rows, collar=list(neck), colour=colour, fold=fold, sleeve_fold=crumple(0.008, 1.1, 0.5), cuff=0.007)


def skirt_rows(hem=0.22, wide=1.0, band='weave'):
    """From the hem to the waist, as blouse and over take them."""
    k = lambda a: tuple(wide * np.array(a))
    full = [(0.22, (0.100, 0.090, 0.100)), (0.29, (0.093, 0.084, 0.093)), (0.45, (0.075, 0.070, 0.078)), (0.60, (0.060, 0.058, 0.064)), (0.75, (0.045, 0.046, 0.048)), (0.88, (0.032, 0.032, 0.032)), (0.98, (0.019, 0.019, 0.019))]
    at = lambda y: tuple(np.interp(y, [r[0] for r in full], [r[1][i] for r in full]) for i in range(3))
    ys = [hem, hem + 0.055] + [y for y, _ in full if y > hem + 0.10]
    return [(y, k(at(y)), *((band, '#ffffff') if i == 0 else ('drape',))) for i, y in enumerate(ys)]


def aprons(skirt, colours, spans=((-54, 54), (126, 234)), low=0.28, fold=None, strip='wool', n=9, off=0.014):
    """Before and behind, striped in turn of these colours from the hem up; one colour: plain."""
    e = lambda y: tuple(np.interp(y, [r[0] for r in skirt], [np.broadcast_to(r[1], 3)[i] for r in skirt]) + off for i in range(3))
    rows = [(y, e(y), strip, colours[i % len(colours)]) for i, y in enumerate(np.linspace(low, 0.975, 11 if len(colours) > 1 else 6))] + [(1.03, 0.020)]
    return [plate('trunk', rows, s, colours[0], strip, n, 0.004, fold=fold) for s in spans]


def plait(colour, start=(0, 1.62, -0.105), long=0.62, r=0.021, tie=RED):
    """A braid down the back; it swings."""
    P = [np.array(start) + (0.006 * (-1) ** i, -long * t, -0.045 * np.sin(min(1, 3 * t) * np.pi / 2)) for i, t in enumerate(np.linspace(0, 1, int(long / 0.05) + 2))]
    beads = [sculpt(ball(p, (r * (1.05 - 0.35 * i / len(P)), 0.034, r * (1.0 - 0.3 * i / len(P))), turn((0, 0, 1), 28 * (-1) ** i)), 0.010, 26, colour, strip='hair') for i, p in enumerate(P)]
    tail_ = sculpt(limb(P[-1], P[-1] - (0, 0.070, 0), 0.014, 0.003), 0.007, 20, colour, strip='hair')
    m = join(*beads, tail_, cord([P[-1] + (0.016 * np.sin(a), -0.022, 0.016 * np.cos(a)) for a in 2 * np.pi * np.arange(7) / 7], 0.006, tie, 3))
    h, e = smooth(1.62 - m.p[:, 1], 0, 0.12), smooth(1.42 - m.p[:, 1], -0.05, 0.12)
    m.w = {'head': 1 - h, 'hair': h * (1 - e), 'hair_end': h * e}
    return m


def wreath(colours, r=0.014, y=1.745, big=1.0, n=15):
    """Flowers round the head."""
    out = [cord([(0.082 * np.sin(a), y + 0.012 * np.cos(a), -0.016 + 0.098 * np.cos(a)) for a in 2 * np.pi * np.arange(14) / 14], 0.010, '#5c7a34', 4, lumps=0.3, strip='fleece')]
    for i, a in enumerate(2 * np.pi * np.arange(n) / n):
        p = np.array((0.090 * np.sin(a), y + 0.010 + 0.012 * np.cos(a) + 0.012 * (i % 2), -0.016 + 0.107 * np.cos(a)))
        out.append(sculpt(ball(p, r * big * (1 + 0.35 * (i % 3 == 0))), r * 0.7, 18, colours[i % len(colours)], strip='fleece'))
    return join(*out).bone('head')

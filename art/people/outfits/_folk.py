"""What the Valley's people share: linen shirts, white trousers, peasant shoes, baskets, fringes."""
from lib.people.wear import *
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

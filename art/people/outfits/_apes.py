"""The jungle's apes: fur on long arms, a face that laughs, neon veins under the skin."""
from ._flesh import *

FUR, FACE, PALE = '#4f3a2c', '#9a7a5c', '#6d543f'
VEIN = 'leaf'


def locks(m, where, long=0.10, gap=0.052, colour=FUR, seed=3):
    """Tufts that hang from a furry thing. where: called with places, it tells each one's share of them, 0 to 1."""
    r, tris, kept = np.random.RandomState(seed), m.tris(), []
    over = lambda v: np.vstack([v, v[tris].mean(1)])  # its points and the middles of its faces
    at, N, share = over(m.p), over(point_normals(m)), where(over(m.p))
    for i in r.permutation(np.flatnonzero(share > 0.05)):
        if share[i] > r.rand() and all(np.linalg.norm(at[i] - at[j]) > gap for j in kept):
            kept.append(i)
    P, F = [], []
    for k, i in enumerate(kept):
        n, l = unit(N[i]), long * r.uniform(0.75, 1.25)
        down = unit(np.array((r.uniform(-0.2, 0.2), -1, -0.1)) + n * max(0.0, n[1]) * 0.8 + 0.22 * n)
        side = unit(np.cross(n, down)) * gap * 0.62
        root = at[i] - n * 0.006 - down * 0.012
        P += [root + side, root - side, root + down * l * 0.35 + n * 0.024, root + down * l + n * 0.012]
        F += [(4 * k, 4 * k + 2, 4 * k + 3, -1), (4 * k + 2, 4 * k + 1, 4 * k + 3, -1), (4 * k, 4 * k + 1, 4 * k + 2, -1)]
    q = Mesh(P, F, colour=colour)
    q.uv[:] = spot('fur')
    q.col = over(m.col)[kept].repeat(4, 0)
    q.w = {b: over(w[:, None])[kept].repeat(4) for b, w in m.w.items()}
    return q


def mane(m, colour=FUR, long=0.10):
    """Locks over shoulders and back, and down the outside of his arms."""

    def where(p):
        x, y, z = np.abs(p[:, 0]), p[:, 1], p[:, 2]
        back = smooth(0.035 - z, 0, 0.06) * smooth(y, 1.00, 1.08) + smooth(y, 1.36, 1.42) * smooth(x, 0.10, 0.14)
        return np.clip(back + 0.8 * smooth(x, 0.225, 0.25) * smooth(y, 0.88, 0.94), 0, 1)

    return locks(m, where, long, colour=colour)


def ape_feet(skin=FACE, tris=380):
    """Feet that hold a branch: long, flat, the great toe aside like a thumb."""
    m = bare_foot(skin, tris)
    b = np.array(L['ball'])
    toe = smooth(b[0] - 0.004 - m.p[:, 0], 0, 0.014) * smooth(m.p[:, 2] - b[2], -0.035, 0.030) * smooth(0.075 - m.p[:, 1], 0, 0.03)
    rest = (1 - toe) * smooth(m.p[:, 2] - b[2], -0.02, 0.06)
    m.p = m.p + np.outer(toe, (-0.046, 0, -0.034)) + np.outer(rest, (0.012, 0, 0.030))
    return m.both()


def ape_shape(out, build, hump, wide, arms=0.12):
    """Wide shoulders and a belly over narrow hips; arms longer than a build's digits say."""
    for n, m in out.items():
        if n != 'p_head':
            pear(m, *wide)
    shape(out, build, hump)
    for m in out.values():
        longer_arms(m, arms)
    return out


def ape_body(tris=2000, strong=1.35, fur=FUR):
    """A trunk and arms in fur: locks over the shoulders and down the forearms."""
    m = torso(fur, tris, strong)
    m.uv[:] = spot('fur')
    x, y, z = np.abs(m.p[:, 0]), m.p[:, 1], m.p[:, 2]
    tuft = 0.012 * np.abs(np.sin(26 * m.p[:, 1] + 3 * np.sin(17 * m.p[:, 0]))) * (1 - smooth(z, 0.02, 0.07) * (x < 0.12))
    m.p = m.p + point_normals(m) * (0.012 + tuft)[:, None]
    return m.wash('#e6c9a0', 0.55 * np.exp(-(x / 0.085) ** 2 - ((y - 1.27) / 0.16) ** 2) * (z > 0.03)).wash('#15100c', 0.35 * smooth(y, 1.40, 1.50))


def ape_legs(fur=FUR):
    """Thighs that end in long tufts over the feet."""
    m = bottom([(1.04, -0.010), (0.95, 0.006), (0.87, 0.012)], [(0.18, 0.012), (0.40, 0.020), (0.65, 0.022), (0.90, 0.018), (1.05, 0.024), (1.25, 0.026), (1.50, 0.020), (1.75, 0.022), (1.90, 0.020)], fur, 'fur', fold=lambda a, t: 0.007 * np.sin(5 * a + 9 * t))
    m.uv[:] = spot('fur')
    tufts = []
    for t, l, e in ((0.80, 0.12, 0.024), (1.28, 0.13, 0.028), (1.60, 0.12, 0.022), (1.88, 0.075, 0.020)):
        r = leg_ring(t, e, 9)
        for i in range(9):
            a_, b_ = r[i], r[(i + 1) % 9]
            o = (a_ + b_) / 2 - r.mean(0)
            o /= np.linalg.norm(o)
            q = Mesh([a_ - o * 0.01, b_ - o * 0.01, (a_ + b_) / 2 - (0, l, 0) + o * 0.022, (a_ + b_) / 2 + o * 0.012], [(0, 3, 2, -1), (3, 1, 2, -1)], colour=fur)
            q.uv[:] = spot('fur')
            tufts.append(weigh(q, lambda p, t=t: leg_w(t, 'L', p)))
    return join(m, join(*tufts).both())


def ape_head(fur=FUR, skin=FACE, brow=1.0, tris=1000):
    """A muzzle, a heavy brow, ears at the side; the fur grows in a ruff round the face."""
    skull_ = blend(0.03, ball((0, 1.700, -0.020), (0.084, 0.088, 0.096)), limb((0, 1.44, -0.036), (0, 1.62, -0.020), 0.072, 0.068))
    muzzle = blend(0.020, ball((0, 1.606, 0.074), (0.050, 0.042, 0.046)), ball((0, 1.580, 0.060), (0.044, 0.034, 0.040)), mirror(ball((0.036, 1.640, 0.052), (0.026, 0.022, 0.026))))
    ridge = mirror(strand([(0.002, 1.690, 0.078), (0.030, 1.696, 0.080), (0.064, 1.700, 0.046)], [0.013 * brow, 0.016 * brow, 0.011]))
    f = blend(0.012, blend(0.024, skull_, muzzle), ridge)
    f = carve(0.010, f, mirror(ball((0.030, 1.664, 0.092), (0.019, 0.014, 0.022))))
    f = carve(0.003, f, strand([(-0.044, 1.588, 0.084), (-0.020, 1.580, 0.112), (0, 1.579, 0.120), (0.020, 1.580, 0.112), (0.044, 1.588, 0.084)], [0.003, 0.005, 0.005, 0.005, 0.003]), mirror(ball((0.010, 1.622, 0.118), (0.005, 0.004, 0.010))))
    m = sculpt(f, 0.005, tris * 0.6, skin, keep=((0, 1.630, 0.060), 0.06, 1.8), strip='skin', within=((-0.14, 1.455, -0.16), (0.14, 1.83, 0.18)))
    back = smooth(0.062 - m.p[:, 2] - 0.55 * np.clip(1.70 - m.p[:, 1], 0, 0.2) + 1.6 * np.clip(m.p[:, 1] - 1.705, 0, 0.1), 0, 0.012)
    m.col = m.col * (1 - back[:, None]) + back[:, None] * (linear(fur) / linear(skin))
    mane = []
    for a in np.radians(np.linspace(-128, 128, 13)):
        p = np.array((0.078 * np.sin(a), 1.655 + 0.078 * np.cos(a), 0.010))
        o = np.array((np.sin(a), np.cos(a) * 0.9, -0.35))
        mane.append(strand([p - o * 0.01, p + o * 0.035, p + o * 0.070 + (0, -0.012, -0.02)], [0.020, 0.017, 0.002], steps=2))
    ruff = sculpt(blend(0.008, *mane), 0.007, tris * 0.3, fur, strip='fur')
    ears = sculpt(carve(0.004, ball((0.096, 1.662, -0.012), (0.014, 0.034, 0.026)), ball((0.108, 1.664, -0.006), (0.010, 0.022, 0.017))), 0.005, 70, skin, strip='skin').both()
    eyes = [sculpt(ball((s * 0.0300, 1.664, 0.0700), 0.0150), 0.005, 40, '#1a120c', strip='skin') for s in (1, -1)] + [lit(sculpt(ball((s * 0.0305, 1.664, 0.0830), (0.0064, 0.0068, 0.004)), 0.003, 18), VEIN) for s in (1, -1)]
    fangs = sculpt(mirror(strand([(0.022, 1.578, 0.106), (0.023, 1.592, 0.113), (0.023, 1.604, 0.110)], [0.0052, 0.0044, 0.0006])), 0.003, 36, BONE)
    m = join(m, ruff, ears, *eyes, fangs)
    h = smooth(m.p[:, 1], 1.505, 1.575)
    m.w = {'head': h, 'neck': (1 - h) * smooth(m.p[:, 1], 1.46, 1.52), 'chest': (1 - h) * (1 - smooth(m.p[:, 1], 1.46, 1.52))}
    return m


def veins(m, ways, which=VEIN, r=0.0055):
    """Light that runs under the fur."""
    return join(*[lit(cord(laid(m, w, 0.0, False, 2), r, '#ffffff', 4, False, trunk_w, flat=0.6), which) for w in ways])


def tail(fur=FUR, up=1.0):
    """It curls over his back like a question."""
    way = [(0, 0.985, -0.120), (0.020, 0.880, -0.270), (0.060, 0.900, -0.430), (0.085, 1.080, -0.500 * up), (0.080, 1.270, -0.470), (0.060, 1.360, -0.360), (0.055, 1.300, -0.270), (0.060, 1.215, -0.300)]
    m = sculpt(grow(strand(way, [0.030, 0.027, 0.025, 0.023, 0.022, 0.021, 0.021, 0.014], steps=4), lambda p: 0.003 * np.sin(120 * p[:, 1])), 0.008, 330, fur, strip='fur')
    return m.bone('pelvis')


def ape_hands(skin=FACE, fur=FUR, swell=0.004):
    return join(hand(skin, swell=swell), tube('arm', [(1.30, 0.024), (1.50, 0.028), (1.75, 0.026), (1.93, 0.018)], fur, 'fur', thick=0.006)).both()


BACK_VEINS = [[(s * 0.030, 1.05, -0.30), (s * 0.060, 1.20, -0.30), (s * 0.045, 1.32, -0.30), (s * 0.110, 1.42, -0.28)] for s in (1, -1)] + [[(s * 0.060, 1.20, -0.30), (s * 0.120, 1.26, -0.26), (s * 0.150, 1.33, -0.22)] for s in (1, -1)] + [[(0, 0.98, -0.30), (0, 1.14, -0.30), (0.0, 1.40, -0.30)]]
BREAST_VEINS = [[(s * 0.050, 1.02, 0.30), (s * 0.065, 1.14, 0.30), (s * 0.040, 1.25, 0.30), (s * 0.100, 1.36, 0.30)] for s in (1, -1)]

"""The Mute, the Călușari's fool: he may not speak until the dance is over, so he pulls faces. This one he carved himself."""
from lib.people.move import hang
from ._folk import *

OVER = 'set_fe_calusar'
MASK, PATCHES = '#a5673a', ('#b3211c', '#e8c13a', '#2f6d8f', '#3f7d46', '#efe8d8')


def mask():
    """A long nose, brows like awnings, one tooth; a cap of fleece with two bells above it."""
    f = blend(0.012, common(0.006, ball((0, 1.645, 0.010), (0.090, 0.125, 0.108)), plane((0, 0, 0.022), (0, 0, -1))), strand([(0, 1.680, 0.105), (0, 1.640, 0.160), (0, 1.585, 0.182)], [0.018, 0.021, 0.015]), mirror(limb((0.016, 1.700, 0.112), (0.068, 1.712, 0.082), 0.013, 0.008)), ball((0, 1.530, 0.082), (0.034, 0.026, 0.026)))
    holes = blend(0, mirror(ball((0.034, 1.664, 0.105), (0.015, 0.012, 0.030))), ball((0, 1.572, 0.115), (0.034, 0.011, 0.030)))
    face_ = sculpt(carve(0.003, f, holes), 0.006, 420, MASK, strip='hair')
    dark_ = [sculpt(ball(p, r), 0.007, 24, '#0e0a09') for p, r in (((0, 1.662, 0.070), (0.060, 0.018, 0.022)), ((0, 1.572, 0.070), (0.040, 0.014, 0.020)))]
    tooth = sculpt(box((0.010, 1.574, 0.104), (0.006, 0.009, 0.004), 0.002), 0.003, 16, '#efe8d8')
    cheeks = [sculpt(ball((s * 0.056, 1.615, 0.086), (0.016, 0.014, 0.008)), 0.006, 20, '#b3211c') for s in (1, -1)]
    cap = sculpt(blend(0.02, ball((0, 1.735, -0.016), (0.104, 0.070, 0.122)), ball((0, 1.640, -0.060), (0.092, 0.100, 0.080)), *[strand([(s * 0.060, 1.775, -0.010), (s * 0.125, 1.850, -0.015), (s * 0.190, 1.815, 0.000)], [0.040, 0.026, 0.010]) for s in (1, -1)]), 0.009, 330, '#d8ccb4', strip='fleece')
    bells = [sculpt(ball((s * 0.196, 1.795, 0.002), 0.019), 0.009, 30, BRASS, strip='brass') for s in (1, -1)]
    goatee = [cord([(x, 1.520, 0.085), (x * 1.6, 1.455, 0.120), (x * 1.2, 1.395 + 0.02 * abs(x) * 40, 0.130)], 0.0095, '#d8ccb4', 4, False, strip='fleece') for x in (-0.018, 0, 0.018)]
    return join(face_, *dark_, tooth, *cheeks, cap, *bells, *goatee).bone('head')


def sword():
    """Of wood, painted red at its tip; he threatens everybody with it."""
    return join(bars([(-0.11, oval(0.013, 0.017, 6)), (0.07, oval(0.013, 0.017, 6))], '#7a5230', 'hair'), bars([(0.07, oval(0.012, 0.085, 4)), (0.095, oval(0.012, 0.085, 4))], '#a8763f', 'hair'),
                bars([(0.095, oval(0.008, 0.030, 4)), (0.50, oval(0.008, 0.034, 4))], '#c99a5c', 'hair', False), bars([(0.50, oval(0.008, 0.034, 4)), (0.64, oval(0.004, 0.006, 4))], '#b3211c', 'hair'))


def pieces():
    r = np.random.RandomState(6)
    patches = []
    for i in range(26):  # sewn on wherever there was a hole, and where there was none
        y, a = r.uniform(0.74, 1.27), r.randint(360)
        e = np.interp(y, (0.70, 0.86, 0.94, 1.02, 1.09, 1.27), (0.060, 0.050, 0.054, 0.052, 0.034, 0.036))
        p = trunk_ring(y, e, n=360)[a]
        o = p * (1, 0, 1) / np.linalg.norm(p * (1, 0, 1))
        s, k = np.cross((0, 1, 0), o), r.uniform(0.022, 0.036)
        q = Mesh([p - s * k - (0, k, 0), p + s * k * 0.9 - (0, k * 1.1, 0), p + s * k + (0, k, 0), p - s * k * 1.1 + (0, k * 0.9, 0), p + o * 0.006], [(0, 1, 4, -1), (1, 2, 4, -1), (2, 3, 4, -1), (3, 0, 4, -1)], colour=PATCHES[i % 5])
        q.uv[:] = spot('wool')
        patches.append(weigh(q, skirt_w if y < 0.97 else trunk_w))
    skin = mantle([(1.120, 0.300, 0.190, 0.225), (1.200, 0.296, 0.188, 0.222), (1.320, 0.272, 0.178, 0.200), (1.430, 0.232, 0.160, 0.170), (1.500, 0.150, 0.118, 0.130), (1.525, 0.105, 0.092, 0.105)], '#7a6450', 'fur', lambda a, y: 0.012 * np.sin(5 * a + 9 * y))
    legs = points(skin, skin.rings[0], 0.16, '#7a6450', 4, 'fur')  # a ram's skin, as it came off
    return {'p_head': join(mask(), sculpt(limb((0, 1.56, -0.02), (0, 1.46, -0.03), 0.062, 0.072), 0.010, 70, '#b98260', strip='skin').bone('neck')), 'p_gloves': join(hand('#b98260').both(), hang(sword(), 'right')), 'p_more': join(skin, legs, *patches)}

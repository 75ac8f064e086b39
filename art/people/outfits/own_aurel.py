"""Aurel the engraver: white wool of the Apuseni, a row of chisels over the short vest, a glass on his forehead, a rune slate on his back."""
from ._folk import *

OVER = 'set_m_cultist'
VEST, SKIN, GREY = '#3a2a22', '#c39274', '#b9b4aa'


def slate():
    """A slab he hasn't finished: its runes still glow where the chisel went last."""
    f = common(0.004, box((0, 1.235, -0.190), (0.150, 0.200, 0.022), 0.006, turn((1, 0, 0), -4)), plane((0.13, 1.40, -0.2), (0.8, 1, 0)), plane((-0.15, 1.06, -0.2), (-1, -0.5, 0)))
    m = sculpt(f, 0.012, 90, '#6d7078', strip='plain')
    m.n[:] = np.nan
    m.facet(24)
    z = lambda y: -0.215 - 0.07 * (y - 1.235)
    rune = [[(0.0, 1.385), (0.0, 1.085)], [(0.0, 1.340), (0.062, 1.285), (0.0, 1.235)], [(0.0, 1.235), (-0.062, 1.180)], [(-0.062, 1.320), (0.0, 1.275)]]
    marks = [lit(cord([(x, y, z(y)) for x, y in r], 0.0075, '#ffffff', 4, False, flat=0.5), 'ember') for r in rune]
    small = [cord([(s * 0.108, y, z(y)), (s * 0.108 + 0.018 * k, y - 0.030, z(y))], 0.0050, '#3f4148', 3, False) for s in (1, -1) for k, y in ((1, 1.31), (-1, 1.25), (1, 1.19), (-1, 1.13))]
    ropes = [cord([(-0.155, y, -0.175), (-0.154, y, -0.216), (0.154, y, -0.216), (0.155, y, -0.175)], 0.008, '#8a6a44', 4, False, strip='hair') for y in (1.105, 1.365)]
    return join(m, *marks, *small, *ropes).bone('chest')


def bench():
    """His workbench's board, tied on across the shoulders: a jaw at one end, pegs and a mallet at the other."""
    board = sculpt(box((0.02, 1.485, -0.235), (0.430, 0.058, 0.017), 0.006, turn((0, 0, 1), 7)), 0.014, 90, '#9a7446', strip='hair')
    at = lambda x, y: np.array((0.02 + x * 0.9925 - y * 0.1219, 1.485 + x * 0.1219 + y * 0.9925, -0.240))
    jaw = [sculpt(box(at(0.345 + x, 0.085), (0.020, 0.050, 0.030), 0.006, turn((0, 0, 1), 7)), 0.010, 30, '#7a5632', strip='hair') for x in (0.0, 0.075)]
    screw = sculpt(limb(at(0.30, 0.095), at(0.50, 0.095), 0.009), 0.008, 30, IRON, strip='steel')
    pegs = [sculpt(limb(at(x, 0.05), at(x, 0.115), 0.009), 0.008, 16, '#7a5632', strip='hair') for x in (-0.20, -0.12)]
    mallet = [sculpt(limb(at(-0.36, -0.05), at(-0.36, -0.25), 0.011), 0.010, 24, '#a8763f', strip='hair'), sculpt(box(at(-0.36, -0.26), (0.060, 0.036, 0.034), 0.008), 0.012, 36, '#7a5632', strip='hair')]
    return join(board, *jaw, screw, *pegs, *mallet).bone('chest')


def pieces():
    under = shirt('#ddd3bd', 0.66, fold=pleats(0.018, 0.66, 0.98, 6, 3))
    vest = top([(1.010, 0.022, 'hem', '#ffffff'), (1.045, 0.024), (1.11, 0.026), (1.19, 0.031), (1.27, 0.029)], shoulder=(0.027, 0.024, 0.020), colour=VEST, strip='leather', gap=(0, N - 1, 1, N - 2), weight=trunk_w)
    edges = [cord(vest.p[[q[i] for q in vest.rings]], 0.012, FLEECE, 4, False, trunk_w, lumps=0.25, strip='fleece') for i in (2, N - 2)] + [cord(vest.p[h], 0.012, FLEECE, 4, weight=trunk_w, lumps=0.25, strip='fleece') for h in vest.holes.values()]
    belt = tube('trunk', [(0.935, 0.026, 'belt'), (1.035, 0.021)], '#ffffff', 'belt', thick=0.010)
    band = laid(join(under, vest), BALDRIC, 0.012)
    tools = []
    for i, c in zip((2, 3, 4, 5, 6, 7), (IRON, BRASS, IRON, IRON, BRASS, IRON)):
        p, q = band[i], band[i + 1]
        d = (q - p) / np.linalg.norm(q - p)
        o = p * (1, 0, 1) / np.linalg.norm(p * (1, 0, 1))
        u = np.cross(d, o)
        u *= np.sign(u[1])
        at = p + o * 0.012
        tools += [sculpt(limb(at - u * 0.050, at + u * 0.020, 0.0055, 0.0075), 0.005, 18, c, strip='steel'), sculpt(blend(0.003, limb(at + u * 0.022, at + u * 0.070, 0.0095, 0.0125), ball(at + u * 0.074, 0.0135)), 0.006, 30, '#a8763f', strip='hair')]
    glass = join(cord([(0.0765 * np.sin(a), 1.728 + 0.012 * np.cos(a), -0.012 + 0.0960 * np.cos(a)) for a in 2 * np.pi * np.arange(18) / 18], 0.0085, LEATHER, 4, flat=0.5, strip='leather'), sculpt(limb((0.012, 1.742, 0.080), (0.012, 1.748, 0.114), 0.027, 0.024), 0.006, 90, BRASS, strip='brass'),
                 lit(sculpt(ball((0.012, 1.7485, 0.1150), (0.0185, 0.0185, 0.006)), 0.005, 30), 'wire')).bone('head')
    bald = sculpt(common(0.006, combed(np.array((0, 1.79, -0.05)), 17, 0.004, 0.009, 0.0), plane((0, 1.705, 0), (0, 1, 0.30))), 0.005, 240, GREY, strip='hair').bone('head')
    return {
        'p_head': join(face('elder', skin=SKIN, age=0.8, iris='#5f7f8a', hook=0.003, nose=1.1, brow=GREY), bald, glass, moustache(GREY, 1.20, 0.0082)),
        'p_armour': join(under, vest, *edges, belt, cord(band, 0.020, LEATHER, 4, weight=trunk_w, flat=0.25, strip='leather'), join(*tools).bone('chest'), slate(), bench(), at_belt(pouch(), -0.160, 0.060, 0.930), trousers('#ddd5c2', 'wool', 0.004)),
        'p_gloves': join(hand(SKIN), tube('arm', [(1.62, 0.017), (1.90, 0.013)], LEATHER, 'leather', thick=0.005)).both(),
        'p_boots': peasant_shoes(),
    }

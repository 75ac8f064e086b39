"""The Watch of the Boundary: a shepherd's felt cloak, square as a gate, the old post on his back with red thread round it."""
from ._sets import *

FELT, OAK, IRON_, RED, HIDE_ = '#8a8270', '#6a4c30', '#55524f', '#a33029', '#54402c'


def post(top_=1.640):
    """The carved post, a roof over it, and the thread that binds the boundary."""
    m = sculpt(carve(0.004, blend(0.004, box((0, 1.245, -0.222), (0.036, 0.300, 0.024), 0.006), box((0, top_ - 0.060, -0.222), (0.060, 0.012, 0.036), 0.005), common(0.003, box((0, top_ - 0.020, -0.222), (0.052, 0.040, 0.030), 0.003), plane((0, top_, -0.222), (0.7, 0.7, 0)), plane((0, top_, -0.222), (-0.7, 0.7, 0)))),
                     *[box((x, y, -0.248), (0.012, 0.012, 0.008), 0.002) for y in (1.02, 1.08, 1.46, 1.52) for x in (-0.034, 0.034)]), 0.0065, 320, OAK, strip='hair')
    t = np.linspace(0, 5 * 2 * np.pi, 60)
    thread = cord(np.column_stack([0.046 * np.sin(t), 1.12 + 0.30 * t / t[-1], -0.222 + 0.034 * np.cos(t)]), 0.0065, RED, 4, False, strip='wool')
    ends = [sculpt(strand([(0.044, 1.12, -0.240), (0.070, 1.06, -0.248), (0.060 + x, 0.97, -0.248)], [0.007, 0.007, 0.010]), 0.006, 30, RED, strip='wool') for x in (0.0, 0.035)]
    return join(m, thread, *ends).bone('chest')


def pieces(who='man'):
    w = Wearer(who)
    coat = w.coat(FELT, 'hem', 0.50, 'wool')
    vest, trims = w.shell(HIDE_, 'leather', skirt=0.62)
    cloak = w.over(square(0.405, FELT, 'hem', 1.170 + 0.3 * w.lower))
    seams = [cord(cloak.p[cloak.rings[k]] + (0, 0.002, 0), 0.0065, RED, 4, weight=mantle_w, strip='wool') for k in (1, 4)]
    return w.done([*coat, vest, *trims, cloak, *seams, post().move(0, 0, 3.4 * (1 - w.wide) / 6), w.sides(join(*w.lames(HIDE_, 'leather'))), *w.belt(RED, IRON_)], '#4a3626', IRON_)

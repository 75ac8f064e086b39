"""The Ruin of the Torn Cloud: slates from a roof the storm took, a lightning rod along the spine, tails like rain."""
from ._sets import *

SLATE, DARK, PALE, IRON_ = '#566a7c', '#2f4152', '#9fc4e0', '#5b5f64'


def rod(w):
    """The iron rod, its ball and its forked foot; a wire of light runs down it."""
    z = -0.178 * w.wide
    f = [sculpt(limb((0, 1.02, z), (0, 1.575, z), 0.0105, 0.008), 0.006, 60, IRON_, strip='steel'), sculpt(ball((0, 1.590, z), 0.026), 0.007, 60, IRON_, strip='steel'), sculpt(limb((0, 1.600, z), (0, 1.655, z), 0.008, 0.001), 0.005, 20, IRON_, strip='steel'),
         *[sculpt(strand([(0, 1.05, z), (s * 0.045, 1.00, z - 0.01), (s * 0.060, 0.93, z - 0.015)], [0.009, 0.008, 0.002]), 0.006, 30, IRON_, strip='steel') for s in (1, -1)]]
    t = np.linspace(0, 7 * np.pi, 40)
    return [*[m.bone('chest') for m in f], lit(cord(np.column_stack([0.020 * np.sin(t), 1.06 + 0.48 * t / t[-1], z + 0.020 * np.cos(t)]), 0.0034, '#ffffff', 3, False)).bone('chest')]


def pieces(who='man'):
    w = Wearer(who)
    coat = w.coat(DARK, 'stars', 0.62, legs='#26323e')
    c = next(m for m in coat if hasattr(m, 'rings') and len(m.rings) > 12)
    tails = [points(c, c.rings[k], l, q, 2, 'wool', skirt_w) for k, l, q in ((0, 0.260, PALE), (1, 0.190, SLATE))]
    b, trims = w.shell(SLATE, 'hair', 1.05)
    slates = [plate('trunk', [(y, (e, e, e)), (y + 0.060, (e - 0.010,) * 3), (y + 0.115, (e - 0.020,) * 3)], (a - 17, a + 17), q, 'hair', 3, 0.007, 0.003) for y, e, turn_ in ((0.905, 0.062, 0), (0.820, 0.076, 18)) for a, q in zip(range(turn_, 360 + turn_, 36), [SLATE, DARK, '#6d8092'] * 4)]
    shards = [on_shoulder(tongue(p, d, l, r, q, 'hair', k)) for p, d, l, r, q, k in (((0.190, 1.500, -0.022), (1, 0.06, 0), 0.315, 0.056, SLATE, 0.24), ((0.190, 1.475, -0.085), (1, -0.10, -0.36), 0.280, 0.050, DARK, 0.24), ((0.190, 1.470, 0.040), (1, -0.12, 0.34), 0.265, 0.050, '#6d8092', 0.24), ((0.215, 1.430, -0.022), (1, -0.36, 0), 0.270, 0.050, DARK, 0.18))]
    spark = on_shoulder(lit(cord([(0.25, 1.545, -0.02), (0.34, 1.530, 0.0), (0.36, 1.575, -0.03), (0.47, 1.590, -0.02)], 0.0045, '#ffffff', 3, False)))
    bolts = [patch(b, (s * 0.098, 1.215, -0.1), (s * 0.08, 0.03, -1), 0.082, 'bolt', off=0.006, weight=trunk_w) for s in (1, -1)]
    return w.done([*coat, *tails, b, *trims, *slates, *rod(w), *bolts, *shards, spark, w.sides(join(*w.lames(SLATE, 'hair'))), *w.belt('#2a2e34', IRON_)], '#2f3640', SLATE, 'hair')

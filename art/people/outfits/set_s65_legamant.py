"""The Oath of the Deep Water: a cape that breaks at the hem like a wave, a shell behind the neck, mother-of-pearl on the shoulders."""
from ._sets import *

SEA, FOAM, PEARL, DEEP = '#2f6a78', '#d3e0de', '#ecc7a0', '#1d4450'


def shell_collar():
    """A scallop that stands behind the neck."""
    a = np.radians(np.linspace(-82, 82, 19))
    s = Sheet()
    rib = 1 + 0.05 * np.cos(np.arange(19) * np.pi)
    R = [s.ring(np.column_stack([np.sin(a) * r * (1 + (rib - 1) * k), 1.470 + np.minimum(np.cos(a) * r * 0.90 * rib, 0.180), np.full(19, z) - 0.030 * np.sin(a) ** 2 * -1]), {'chest': 1.0}) for k, (r, z) in enumerate(((0.060, -0.150), (0.150, -0.222), (0.235, -0.262)))]
    for k in range(2):
        s.band(R[k], R[k + 1], (PEARL, FOAM)[k], 'silk', k, closed=False)
    m = s.mesh(0)
    return join(m, cord(m.p[R[2]], 0.0065, PEARL, 4, False, strip='silk')).bone('chest')


def scallop():
    """A ribbed shell over the shoulder."""
    ribs = lambda p: 0.006 * np.cos(np.arctan2(p[:, 2] + 0.022, p[:, 0] - 0.12) * 13)
    f = common(0.004, grow(ball((0.215, 1.425, -0.022), (0.130, 0.092, 0.125)), ribs), plane((0, 1.505, 0), (-0.35, -1, 0)), plane((0.130, 0, 0), (-1, 0.1, 0)))
    return on_shoulder(sculpt(f, 0.008, 260, PEARL, strip='silk'), 0.45)


def pieces(who='man'):
    w = Wearer(who)
    y = max(0.17, 0.20 + 0.7 * w.lower)
    c = cape([(y + 0.055, 0.530, 0.430, 'silk', FOAM), (y, 0.500, 0.405, 'silk', FOAM), (y + 0.035, 0.450, 0.360, 'silk', '#7fb0b4'), (0.42, 0.386, 0.306), (0.62, 0.334, 0.264), (0.85, 0.292, 0.226), (1.08, 0.266, 0.198), (1.26, 0.258, 0.182), (1.38, 0.246, 0.170), (1.455, 0.214, 0.156), (1.505, 0.140, 0.130)], SEA, 'folds', span=102, folds=0.034, waves=6, seed=3)
    foam = cord(c.p[c.rings[0]], 0.013, '#f2f5f2', 5, False, cape_w, lumps=0.35, strip='fleece')
    b, trims = w.shell(FOAM, 'scale')
    wave = patch(c, (0, 1.130, -0.1), (0, 0.0, -1), 0.150, 'wave', off=0.007, weight=cape_w)
    pearls = [sculpt(ball((np.sin(a) * 0.116, 1.448 - 0.058 * np.cos(a), -0.014 + np.cos(a) * 0.146), 0.011), 0.007, 20, '#f4ece0', strip='silk').bone('chest') for a in np.radians(np.linspace(-60, 60, 9))]
    return w.done([*w.coat(DEEP, 'rays', 0.54, legs='#24444c'), b, *trims, c, foam, wave, shell_collar(), *pearls, w.sides(join(scallop(), *w.lames(FOAM, 'scale'))), *w.belt(SEA, PEARL)], '#3a5a60', PEARL, 'silk')

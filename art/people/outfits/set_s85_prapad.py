"""The Ruin of the Eclipse: a black disc that fills the back, its rim on fire. Raised, a crescent opens; as a legend the ring stands free behind him."""
from ._sets import *

NIGHT, PURPLE, BURN, IRON_ = '#1c1d2b', '#47384e', '#ff8a38', '#3a3640'


def pieces(who='man', form=''):
    w = Wearer(who)
    coat = w.coat(PURPLE, 'thorns', 0.60, legs='#23202c')
    c = next(m for m in coat if hasattr(m, 'rings') and len(m.rings) > 12)
    tails = [points(c, c.rings[k], l, q, 2, 'silk', skirt_w) for k, l, q in ((0, 0.300, NIGHT), (1, 0.220, PURPLE))]
    b, _ = w.shell(NIGHT, 'steel', 1.04, trim=False)
    R, n = b.rings, point_normals(b)
    seams = [lit(cord(b.p[ids] + n[ids] * 0.003, 0.0044, '#ffffff', 3, False, trunk_w), 'ember') for ids in ([r[3] for r in R[:8]], [r[N - 3] for r in R[:8]])]
    at, r = np.array((0, 1.330, -0.200 * w.wide) if who != 'nw' else (0, 1.200, -0.215)), 0.290  # under his long hair
    moon = sculpt(common(0.003, ball((0, 0, 0), (r, r, 0.05)), box((0, 0, 0), (r, r, 0.013), 0.006)), 0.014, 190, '#0d0d14', strip='steel')
    if form:  # a crescent: the moon has slid aside
        moon = sculpt(carve(0.002, common(0.003, ball((0, 0, 0), (r, r, 0.05)), box((0, 0, 0), (r, r, 0.013), 0.006)), ball((0.115, 0.030, 0), (0.235, 0.235, 0.2))), 0.012, 260, '#0d0d14', strip='steel')
    disc_ = [moon.move(*at).bone('chest')]
    fire = [ring(at, r + 0.004, 0.0095, light='ember'), blades(at, np.arange(-170, 190, 20), r + 0.004, [r + (0.075, 0.045)[i % 2] for i in range(18)], 0.020, BURN, 'silk')] if form != '_l' else [
        ring(at - (0, 0, 0.085), 0.325, 0.0120, light='ember'), ring(at - (0, 0, 0.085), 0.292, 0.0048, light='ember'), *[lit(blades(at - (0, 0, 0.085), np.arange(-170, 190, 20), 0.330, [(0.420, 0.370)[i % 2] for i in range(18)], 0.017, BURN), 'ember').bone('chest')]]
    if form:
        fire.append(lit(sculpt(ball((0, 0, 0), (0.052, 0.052, 0.016)), 0.010, 60), 'ember').move(*(at + (0.115, 0.030, 0))).bone('chest'))
    flame = [(0.400, 0.064, IRON_, 0.06, 0.0, 0.24), (0.350, 0.056, NIGHT, -0.12, -0.34, 0.24), (0.330, 0.056, PURPLE, -0.14, 0.32, 0.24), (0.330, 0.056, NIGHT, -0.40, 0.0, 0.16)]
    shoot = [on_shoulder(tongue((0.185, 1.490 - 0.018 * i, -0.022 - 0.05 * (i == 1) + 0.05 * (i == 2)), (1, y, z), l * (1.06 if form else 1), q, colour, 'steel', k)) for i, (l, q, colour, y, z, k) in enumerate(flame)]
    edge = [on_shoulder(lit(cord([(0.20, 1.545, -0.022), (0.36, 1.560, -0.022), (0.50, 1.598, -0.022), (0.585, 1.635, -0.022)], 0.0052, '#ffffff', 3, False), 'ember'))]
    return w.done([*coat, *tails, b, *seams, *disc_, *fire, *shoot, *edge, w.sides(join(pauldron(NIGHT, 'steel', None, 1.10), *w.lames(IRON_, 'steel'))), *w.belt('#15141c', IRON_)], '#1d1a22', NIGHT, knee=PURPLE,
                  glove=[lit(cord(arm_ring(1.42, 0.039, 12), 0.0040, '#ffffff', 3, weight=lambda p: arm_w(1.42, 'L', p)), 'ember')], boot=[lit(cord(leg_ring(1.10, 0.037, 12), 0.0040, '#ffffff', 3, weight=lambda p: leg_w(1.10, 'L', p)), 'ember')])

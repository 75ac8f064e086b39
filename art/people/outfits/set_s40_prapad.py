"""The Ruin of the Burnt Core: charred leather round something that hasn't cooled, a machine's broken hoop standing out of the left shoulder."""
from ._sets import *

CHAR, ASH, IRON_ = '#2f2f3d', '#5f5044', '#4d4a4e'


def pieces(who='man'):
    w = Wearer(who)
    hide, trims = w.shell(CHAR, 'leather', 1.04, trim=False)
    R, n = hide.rings, point_normals(hide)
    line = lambda ids, r=0.0042: lit(cord(hide.p[ids] + n[ids] * 0.003, r, '#ffffff', 3, False, trunk_w), 'ember')
    cracks = [line([r[i] for r in R[:8]]) for i in (3, N - 3)] + [line([R[k][(N // 2 + o) % N] for k, o in p]) for p in (((0, 3), (1, 4), (2, 3), (3, 5)), ((0, -4), (1, -3), (2, -5), (3, -4)))]
    core = patch(hide, (0, 1.225, -0.1), (0, 0.03, -1), 0.118, 'core', off=0.006, weight=trunk_w)
    shards = [on_shoulder(tongue(p, d, l, r, c, curl=k)) for p, d, l, r, c, k in (((0.200, 1.495, -0.022), (1, 0.10, 0.0), 0.225, 0.046, IRON_, 0.36), ((0.200, 1.470, -0.075), (1, -0.12, -0.45), 0.215, 0.040, ASH, 0.30), ((0.200, 1.465, 0.030), (1, -0.14, 0.42), 0.200, 0.040, ASH, 0.30), ((0.230, 1.430, -0.022), (1, -0.42, 0.0), 0.190, 0.040, IRON_, 0.22))]
    glow = on_shoulder(lit(sculpt(ball((0.232, 1.482, -0.022), (0.056, 0.036, 0.070)), 0.010, 60), 'ember'))
    coat = w.coat(ASH, 'thorns', 0.70, 'folds', legs='#2c2a30')
    rag = next(m for m in coat if hasattr(m, 'rings') and len(m.rings) > 12)
    tails = points(rag, rag.rings[0], 0.185, CHAR, 2, 'leather', skirt_w)
    right = w.sides(join(*w.lames(CHAR, 'leather')))
    return w.done([*coat, tails, hide, *trims, *cracks, core, *shards, glow, right, *w.belt('#241f22', IRON_)], '#2a2528', IRON_, boot=[lit(cord(leg_ring(1.10, 0.036, 12), 0.0036, '#ffffff', 3, weight=lambda p: leg_w(1.10, 'L', p)), 'ember')])

"""The sky's armour: plates white as summer clouds, hail-blue light in their seams, two wings of cloth at the blades."""
from ._sets import *

CLOUD, SHADE, BLUE = '#e4e8ee', '#aab6c8', '#4a78b0'


def wing(s):
    """A cloth from the shoulder blade outward, three tips of different length."""
    sheet = Sheet()
    top_ = [(0.070, 1.440, -0.170), (0.190, 1.500, -0.220), (0.340, 1.540, -0.270), (0.500, 1.545, -0.300)]
    low = [(0.060, 1.180, -0.190), (0.170, 1.060, -0.245), (0.310, 1.110, -0.290), (0.470, 1.230, -0.310)]
    A = np.array([np.array(top_) + (np.array(low) - top_) * t + (0, 0, -0.022 * np.sin(np.pi * t)) for t in np.linspace(0, 1, 5)])
    R = [sheet.ring(p * (s, 1, 1), {'chest': 0.7, 'cape': 0.3}) for p in A]
    for k in range(4):
        sheet.band(R[k], R[k + 1], (CLOUD, CLOUD, '#c9d6e8', '#9fbbdc')[k], 'silk', k, closed=False)
    m = sheet.mesh(0)
    m.rings = R
    return join(m, lit(cord(m.p[R[0]], 0.0045, '#ffffff', 4, False, lambda p: {'chest': 0.7, 'cape': 0.3})), points(m, R[4], 0.10, '#9fbbdc', 1, 'silk', lambda p: {'chest': 0.7, 'cape': 0.3}))


def pieces(who='man'):
    w = Wearer(who)
    b, _ = w.shell(CLOUD, 'tech', 1.05, trim=False)
    R, n = b.rings, point_normals(b)
    seams = [seam(b, [r[i] for r in R[:9]], 'wire', 0.0036) for i in (2, N - 2)] + [lit(cord(b.p[h], 0.0050, '#ffffff', 4, weight=trunk_w)) for h in b.holes.values()]
    puff = [on_shoulder(sculpt(blend(0.016, ball((0.205, 1.492, -0.022), (0.072, 0.046, 0.088)), ball((0.270, 1.482, -0.050), (0.056, 0.044, 0.052)), ball((0.275, 1.478, 0.016), (0.050, 0.040, 0.050)), ball((0.330, 1.466, -0.020), (0.042, 0.034, 0.046))), 0.011, 170, CLOUD, strip='tech'), 0.45)]
    arm_ = join(*puff, *w.lames(SHADE, 'tech'))
    skirt = [plate('trunk', [(0.66 + 0.5 * w.lower, (0.068, 0.070, 0.076)), (0.78, (0.054, 0.056, 0.060)), (0.90, (0.042, 0.044, 0.046)), (0.975, 0.032)], (a - 20, a + 20), (CLOUD, SHADE)[i % 2], 'tech', 4, 0.006, 0.010) for i, a in enumerate(range(22, 360, 45))]
    return w.done([*w.coat(BLUE, 'stars', 0.52, legs='#3a4a66'), b, *seams, *skirt, wing(1), wing(-1), patch(b, (0, 1.215, -0.1), (0, 0.03, -1), 0.118, 'cloud', off=0.006, weight=trunk_w), w.sides(arm_), *w.belt('#33507a', CLOUD)],
                  '#4a5a78', CLOUD, 'tech', boot=[lit(cord(leg_ring(1.10, 0.037, 12), 0.0036, '#ffffff', 3, weight=lambda p: leg_w(1.10, 'L', p)))])

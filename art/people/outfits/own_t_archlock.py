"""The arch-warlock: no bowl; a ring of books burns round him, and the pages don't burn up."""
from .set_m_warlock import *

OVER = 'set_m_warlock'


def book(colour, k=1.0):
    """Open, its back down, pages fanned, fire in the fold."""
    cover = [Mesh([(0, 0, -0.085), (0, 0, 0.085), (s * 0.125, 0.050, 0.090), (s * 0.125, 0.050, -0.090)], [(0, 1, 2, 3)], colour=colour) for s in (1, -1)]
    leaves = [Mesh([(0, 0.008, -0.078), (0, 0.008, 0.078), (s * 0.060 * c, 0.040 + 0.020 * j, 0.080), (s * 0.060 * c, 0.040 + 0.020 * j, -0.080), (s * 0.112 * c, 0.052 + 0.016 * j, 0.080), (s * 0.112 * c, 0.052 + 0.016 * j, -0.080)], [(0, 1, 2, 3), (3, 2, 4, 5)], colour='#e3d5b2') for s in (1, -1) for j, c in ((0, 1.0), (2, 0.85), (4, 0.55))]
    fire = [lit(sculpt(strand([(x, 0.02, z), (x * 1.2, 0.10, z), (x * 0.5, 0.10 + h, z * 0.8)], [0.022, 0.024, 0.001], steps=2), 0.011, 26), 'ember') for x, z, h in ((0.012, 0.030, 0.13), (-0.018, -0.020, 0.16), (0.010, -0.055, 0.09))]
    m = join(*cover, *leaves)
    m.uv[:] = spot('linen')
    return join(m, *fire).scale(k)


def pieces():
    books = []
    for i, a in enumerate(2 * np.pi * (np.arange(8) + 0.5) / 8):
        p = np.array((0.640 * np.sin(a), 1.500 + 0.060 * np.cos(2 * a + 0.6), -0.030 + 0.600 * np.cos(a)))
        if np.cos(a) > 0.85:
            continue  # none before his face
        books.append(book(('#5a1f22', '#2a3a4a', '#4a3a20', '#3a2448')[i % 4], 1.12).turn(turn((1, 0, 0), -24)).turn(turn((0, 1, 0), np.degrees(a))).move(p))
    crown_ = [sculpt(strand([(0.085 * np.sin(a), 1.780, -0.015 + 0.085 * np.cos(a)), (0.130 * np.sin(a), 1.880, -0.015 + 0.130 * np.cos(a)), (0.120 * np.sin(a), 1.990, -0.015 + 0.120 * np.cos(a))], [0.018, 0.015, 0.001]), 0.008, 44, HORN, strip='hair') for a in (2.2, 2.9, 3.6, 4.2)]
    return {'p_head': join(bald(), goat(), join(*crown_).bone('head')), 'p_more': join(*books).bone('chest')}

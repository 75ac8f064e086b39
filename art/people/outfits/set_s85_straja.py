"""The Watch of the Peaks: a ridge of steel from shoulder to shoulder with snow on it. Raised, the peaks part; as a legend a second ridge hangs behind."""
from ._sets import *

STEEL, SNOW, BLUE, DEEP = '#8f9aa8', '#eef0f4', '#4f7fae', '#2c4866'
PEAKS = ((-0.455, 0.150, 0.100), (-0.295, 0.185, 0.160), (-0.110, 0.165, 0.128), (0.075, 0.195, 0.182), (0.270, 0.170, 0.132), (0.445, 0.155, 0.108))  # where, half how wide, how high


def ridge(z, foot, colour, snow, fan_=0.0, k=1.0, light=None):
    """Mountains cut from plate, one behind the other, each with its own snow. fan_: degrees that the outermost lean away; k: how much larger."""
    out = []
    for i, (x, w, h) in enumerate(PEAKS):
        x, w = x * k * (1 + fan_ / 300), w * k * (1 - fan_ / 90)
        h, back = min(h * k, 1.655 - foot), (i % 2) * 0.022
        P = np.array([(-w, -0.075, 0.012), (-w * 0.15, -0.105, -0.026), (w, -0.075, 0.012), (0, h, 0), (-w * 0.36, h * 0.46, 0.002), (-w * 0.16, h * 0.62, -0.008), (0.02 * w, h * 0.30, -0.014), (w * 0.17, h * 0.58, -0.006), (w * 0.38, h * 0.44, 0.002)])
        rock = Mesh(P[[0, 1, 2, 8, 6, 4]], [(0, 1, 4, 5), (1, 2, 3, 4)], colour=colour)
        cap = Mesh(P[[4, 5, 6, 7, 8, 3]] - (0, 0, 0.002), [(0, 1, 5, -1), (1, 2, 5, -1), (2, 3, 5, -1), (3, 4, 5, -1)], colour=snow)
        side = Mesh(P[[4, 5, 6, 7, 8]] - (0, 0, 0.001), [(0, 1, 2, -1), (2, 3, 4, -1)], colour=colour)
        parts = [rock.facet(8), side.facet(8), cap.facet(8)]
        for m, strip in zip(parts, ('steel', 'steel', 'silk')):
            m.uv[:] = spot(strip)
        if light:
            parts.append(lit(cord(P[[0, 4, 3, 8, 2]], 0.0042, '#ffffff', 3, False), light))
        lean = -fan_ * x / 0.45
        out.append(join(*parts).turn(turn((0, 0, 1), lean)).move(x, foot + 0.030 * abs(np.sin(np.radians(lean))), z + back + 0.16 * abs(x) ** 1.5))
    return join(*out).bone('chest')


def pieces(who='man', form=''):
    w = Wearer(who)
    coat = w.coat(DEEP, 'stars', 0.46, legs='#2a3a4c')
    b, trims = w.shell(STEEL, 'steel', 1.05)
    R, n = b.rings, point_normals(b)
    flutes = [cord(b.p[[r[i] for r in R[:9]]] + n[[r[i] for r in R[:9]]] * 0.002, 0.0055, SNOW, 3, False, trunk_w, strip='silk') for i in (0, 3, N - 3)]
    skirt = [plate('trunk', [(y, (e + 0.004,) * 3), (y + 0.07, (e - 0.006,) * 3), (y + 0.130, (e - 0.020,) * 3)], (a - 21, a + 21), q, 'steel', 4, 0.007, 0.016) for y, e, first in ((0.690, 0.082, 0), (0.800, 0.070, 20), (0.905, 0.056, 0)) for a, q in zip(range(first, 360 + first, 40), [STEEL, '#7c8796'] * 5)]
    z = -0.192 * w.wide
    ranges = [ridge(z, 1.470, STEEL, SNOW)] if not form else [ridge(z, 1.475, STEEL, SNOW, 34, 1.08)]
    if form == '_l':
        ranges.append(ridge(z - 0.110, 1.300, '#5d7ea6', '#dfeaff', 10, 1.26, 'wire'))
    shoulder_ = join(pauldron(STEEL, 'steel', None, 1.24), *w.lames(STEEL, 'steel', 1.1))
    sign = patch(b, (0, 1.165, -0.1), (0, 0.0, -1), 0.128, 'peak', off=0.006, weight=trunk_w)
    seams = [seam(b, [r[i] for r in R[:9]], 'wire', 0.0044, 0.006) for i in (2, N - 2)] if form == '_l' else []
    return w.done([*coat, b, *trims, *flutes, *skirt, *ranges, sign, *seams, w.sides(shoulder_), *w.belt(BLUE, SNOW)], '#34475c', STEEL, knee=SNOW,
                  boot=[lit(cord(leg_ring(1.10, 0.037, 12), 0.0038, '#ffffff', 3, weight=lambda p: leg_w(1.10, 'L', p)))] if form == '_l' else ())

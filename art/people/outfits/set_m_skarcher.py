"""The garrison's archer: a hood over the skull, half of his ribs gone; he throws them, and carries the rest in his quiver."""
from ._flesh import *
from .set_m_skeleton import hands_and_feet

HOOD = '#4b4a38'


def ribs():
    """A quiver of ribs on his back; they stand out like a comb over his shoulder."""
    q = bars([(-0.40, oval(0.040, 0.034, 10)), (-0.18, oval(0.052, 0.042, 10)), (0, oval(0.062, 0.050, 10))], '#5d4632', 'leather')
    rim = cord([(np.sin(a) * 0.063, -0.004, np.cos(a) * 0.051) for a in 2 * np.pi * np.arange(10) / 10], 0.009, '#3a281c', 4)
    out = []
    for i in range(7):
        x = (i - 3) * 0.014
        out.append(cord([(x, -0.05, 0.010 * (i % 2)), (x * 2.0, 0.12, -0.012), (x * 4.2 + 0.02, 0.25 + 0.02 * (i % 3), 0.010), (x * 5.0 + 0.06, 0.33 + 0.03 * (i % 3), 0.055)], 0.0085, '#d6c59a', 4, False, flat=0.7))
    return join(q, rim, *out)


def pieces():
    head_, trunk, legs = skeleton('#c6b48a', 14, (0, 1, 2, 3, 4, 5), (0, 3))
    cowl = mantle([(1.330, 0.236, 0.132, 0.148), (1.41, 0.232, 0.130, 0.146), (1.480, 0.200, 0.108, 0.130), (1.524, 0.122, 0.086, 0.108), (1.542, 0.080, 0.070, 0.090)], HOOD, 'wool', fold=lambda a, y: 0.010 * np.sin(6 * a) * smooth(1.45 - y, 0, 0.2))
    torn = points(cowl, cowl.rings[0], 0.130, HOOD, 3, 'wool')
    belt = tube('trunk', [(0.985, 0.004), (1.030, 0.002)], '#4a3424', 'leather', thick=0.008)
    flaps = [plate('trunk', [(0.640, (0.024, 0.026, 0.028)), (0.82, (0.012, 0.014, 0.016)), (0.99, 0.004)], s, HOOD, 'wool', 3, 0.006) for s in ((-14, 24), (160, 214))]
    pack = ribs().scale(1.12).turn(turn((0, 0, 1), 24)).move(-0.140, 1.450, -0.185).bone('chest')
    band = cord([(-0.11, 1.39, -0.19), (0.075, 1.14, -0.15), (0.120, 1.08, 0.02), (0.060, 1.20, 0.115), (-0.060, 1.40, 0.090), (-0.120, 1.475, -0.03), (-0.135, 1.43, -0.13)], 0.014, '#3a281c', 4, True, trunk_w, flat=0.4, strip='leather')
    fists, feet = hands_and_feet()
    return {
        'p_head': join(head_, hood(HOOD, 'wool', tris=420, peak=0.190)),
        'p_armour': join(trunk, cowl, torn, belt, *flaps, pack, band),
        'p_gloves': fists,
        'p_boots': join(legs, feet),
    }

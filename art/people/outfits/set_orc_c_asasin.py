"""The orc nobody hears: a wine-red scarf whose ends fly, a raven on dark hide, two cleavers crossed at his back."""
from ._classes import *

DARK, SCARF, WRAP, STEEL = '#332d35', '#7a2034', '#57505c', '#96918a'


def cleaver(s):
    """A butcher's blade in its strap, laid across the small of the back."""
    blade = sculpt(carve(0.003, box((0.010, -0.150, 0), (0.042, 0.120, 0.008), 0.004), ball((0.050, -0.030, 0), (0.030, 0.040, 0.03))), 0.007, 60, STEEL, strip='steel')
    grip_ = sculpt(limb((0, -0.020, 0), (0, 0.110, 0), 0.0145, 0.017), 0.007, 44, SCARF, strip='leather')
    return join(blade, grip_, sculpt(ball((0, 0.122, 0), 0.019), 0.007, 30, BONE)).turn(turn((0, 0, 1), 62 * s)).move(0.150 * -s, 1.055, -0.200 - 0.012 * s).bone('pelvis')


def back():
    vest = top([(1.060, 0.014), (1.11, 0.016), (1.17, 0.018), (1.23, 0.020), (1.285, 0.018)], shoulder=(0.018, 0.014, 0.012), colour=DARK, strip='leather', gap=(0, 1, N - 1), weight=trunk_w)
    straps = [strap(vest, BALDRIC, WRAP, 0.022), strap(vest, [(-x, y, z) for x, y, z in BALDRIC], WRAP, 0.022, off=0.010)]
    ends = [scarf_end(x, l, z, w, i).move(0, 0, -0.030) for i, (x, l, z, w) in enumerate(((0.135, 0.74, 0.11, 0.062), (0.075, 0.54, 0.06, 0.054)))]
    return [vest, *straps, scarf(SCARF, thick=0.040).move(0, 0, 0.004), *ends, cleaver(1), cleaver(-1), patch(vest, (-0.020, 1.290, -0.1), (0, 0.04, -1), 0.112, 'raven', off=0.017, weight=trunk_w)]


def pieces():
    return orc(back, DARK, 'thorns', 0.68, legs='#3a343c', leather='#241f26', fur='#3d363f', wraps=WRAP, shoulder='#4f4a48')

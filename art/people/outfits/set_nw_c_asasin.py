"""The Night-walker nobody sees: a coat cut into two tails like a swallow's, a blood-dark scarf, needles at the belt."""
from ._classes import *

INK, SCARF = '#1d1a24', '#6b1430'


def pieces():
    needle = lambda s: join(sculpt(limb((0, 0, 0), (0, -0.30, 0), 0.015, 0.004), 0.006, 50, '#111015', strip='leather'), sculpt(limb((0, 0.020, 0), (0, 0.120, 0), 0.009, 0.011), 0.005, 40, SCARF, strip='leather'),
                            sculpt(limb((-0.030, 0.010, 0), (0.030, 0.010, 0), 0.006), 0.004, 30, SILVER, strip='steel'), sculpt(ball((0, 0.130, 0), 0.012), 0.005, 24, SILVER, strip='steel')).turn(turn((0, 0, 1), 56 * s)).move(0.125 * -s, 1.060, -0.165 - 0.010 * s).bone('pelvis')
    tails = [plate('trunk', [(0.300, (0.080, 0.090, 0.150), 'thorns', '#ffffff'), (0.345, (0.076, 0.086, 0.138)), (0.55, (0.056, 0.062, 0.092)), (0.78, (0.036, 0.042, 0.056)), (0.98, 0.020)], s, INK, 'silk', 4, 0.006, fold=None) for s in ((128, 172), (188, 232))]
    ends = [scarf_end(x, l, z, w, i) for i, (x, l, z, w) in enumerate(((0.130, 0.78, 0.14, 0.046), (0.090, 0.60, 0.08, 0.040)))]
    return night(INK, 'thorns', 'raven', [scarf(SCARF, 'silk'), *ends, *tails, needle(1), needle(-1)], long=0.66, plume=False, legs='#25222c', leather='#141217', collar=SCARF, strip='leather')

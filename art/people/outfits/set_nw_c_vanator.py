"""The Night-walker who hunts: owl-brown and fir-black, a mantle of long feathers, pale arrows at his shoulder."""
from ._classes import *

FIR = '#26332b'


def pieces():
    wings = mantle([(1.330, 0.300, 0.160, 0.166), (1.40, 0.284, 0.146, 0.158), (1.47, 0.240, 0.118, 0.142), (1.520, 0.136, 0.086, 0.112)], FIR, 'silk')
    rows = [points(wings, wings.rings[k], l, c, 1, 'silk') for k, l, c in ((0, 0.235, '#33453a'), (1, 0.165, '#5a5a4a'), (2, 0.110, '#2b3a31'))]
    arrows = quiver('#1d2320', 7, ('#c9cfda', '#6d7f8c')).turn(turn((1, 0, 0), -8) @ turn((0, 0, 1), 20)).move(-0.195, 1.450, -0.212).bone('chest')
    return night(FIR, 'leaves', None, [wings, *rows, arrows, patch(wings, (0.045, 1.385, -0.1), (0.05, 0.12, -1), 0.090, 'stag', off=0.024, weight=trunk_w)], plume=False, legs='#2b322e', collar='#1d2621')

"""The copper balaur of the cloud school, a lectern chained to its neck. It moves like the panther, on a longer neck."""
import os, sys

sys.path.append(os.path.join(os.path.dirname(os.path.abspath(__file__)), '../people'))
from lib.people.beast import *
from lib.people.flesh import *
from foes._kit import lump, serpent, slab
from outfits._tower import chain
import panther

SIZE = 4
JOINTS = {**panther.JOINTS, 'poll': (0, 1.060, 0.540), 'nose': (0, 1.000, 0.800), 'hinge': (0, 1.030, 0.580), 'chin': (0, 0.980, 0.760)}
BONES = skeleton(JOINTS)
THICK = {**panther.THICK, 'neck': 0.08, 'tail': 0.035}
COPPER = dict(copper='#b8683a', green='#5aa88a', dark='#6e3a22')


def made(c=COPPER):
    copper, green, dark = c.values()
    trunk = strand([(0, 0.480, 0.360), (0, 0.455, 0.100), (0, 0.490, -0.180), (0, 0.530, -0.480)], [0.150, 0.178, 0.140, 0.115], ((1, 0, 0), 0.9))
    neck = strand([(0, 0.540, 0.330), (0, 0.720, 0.465), (0, 0.900, 0.470), (0, 1.050, 0.530)], [0.130, 0.088, 0.070, 0.062])
    tail = strand([(0, 0.560, -0.480), (0, 0.440, -0.720), (0, 0.290, -0.870), (0, 0.250, -1.140)], [0.085, 0.060, 0.044, 0.012])
    b = weigh(sculpt(blend(0.030, panther.body(), trunk, neck, tail), 0.012, 2600, strip='scale'), BONES, THICK, without=('head', 'jaw'))
    coat(b, (copper, 1), (green, up(-b.n[:, 1], 0.25, 0.8)), (dark, 0.5 * up(b.n[:, 1], 0.5, 0.95)))
    wing = [lump([(0.09, 0.60, 0.24), (0.20, y, z), (0.15 + 0.04 * i, y - 0.10, z - 0.42)], [0.030, 0.090, 0.004], green, 'leather', flat=((1, 0, 0), 0.16), tris=90) for i, (y, z) in enumerate(((0.70, -0.02), (0.82, 0.00), (0.94, 0.04)))]
    crest = [lump([(0, y, z), (0, y + 0.09, z - 0.07)], [0.026, 0.002], green, bone=bone, flat=((1, 0, 0), 0.4)) for y, z, bone in ((1.00, 0.44, 'neck'), (0.88, 0.40, 'neck'), (0.76, 0.38, 'neck'), (0.66, 0.20, 'chest'), (0.645, 0.04, 'chest'), (0.640, -0.14, 'spine'), (0.645, -0.32, 'pelvis'))]
    tilt = turn((1, 0, 0), -42)
    desk = join(slab((0, 0.800, 0.640), (0.120, 0.085, 0.010), '#7a5230', way=tilt), slab((0, 0.815, 0.655), (0.096, 0.064, 0.007), '#f0e6cc', 'linen', tilt), chain([(0.10, 0.84, 0.60), (0.10, 0.90, 0.46), (0, 0.92, 0.38), (-0.10, 0.90, 0.46), (-0.10, 0.84, 0.60)], 0.020, '#c8ccd4')).bone('neck')
    return join(b, serpent((0, 1.075, 0.560), (0, -0.20, 1), copper, 1.25, horn=green), join(*wing).both(), *crest, desk, feet(JOINTS, paw(1.5), 120, dark))


def clips(larger=1):
    """It bites where a man would punch, and as late."""
    out = panther.clips(SIZE * larger, BONES)
    bite = out.pop('bite')
    late = 0.42 / BLOW
    return {**out, 'punch': Clip(bite.length * late, [(t * late, p) for t, p in zip(bite.t, bite.p)], bite.solve)}

"""Plates on an orc: ox-broad, riveted with teeth, a pelt over one shoulder where the smith ran out of iron."""
from ._classes import *


def pieces():
    metal = METALS['plate'][0]
    teeth = lambda: [sculpt(limb((np.sin(a) * 0.176, 1.418, -0.012 + np.cos(a) * 0.150), (np.sin(a) * 0.190, 1.372, -0.012 + np.cos(a) * 0.166), 0.011, 0.001), 0.006, 16, BONE).bone('chest') for a in np.radians(np.arange(-160, 161, 40))]
    pelt = lambda: plate('arm', [(-0.05, 0.034), (0.20, 0.036), (0.42, 0.040)], (-110, 110), '#6b543e', 'fur', 7, cup=0.010).other_side()
    return orc(lambda: [*armour('plate', BONE, 'L'), *teeth(), pelt(), ruff('#6b543e', 0.038)], '#33425a', 'bones', 0.58, shoulder=metal, glove=lambda: guards(metal, BONE, False), boot=lambda: guards(metal, BONE))

"""What only one kind of beast has, or the strong ones of any: files of their own beside the beast's (`own_<kind>.glb`), worn on top.

A function here is named as its kind and returns the page of the beast it was measured on, and its pieces. What hangs on
one bone alone fits every beast.
"""
import boar, wolf
from lib.people.beast import *
from lib.people.flesh import *
from lib.people.wear import cord


def spear(foot, top, r=0.012, rag=True, seed=0):
    """A broken spear that nobody could pull out."""
    a, b = np.array(foot, float), np.array(top, float)
    d = unit(b - a)
    u = unit(np.cross(d, (0.3, 0, 1)))
    v = np.cross(d, u)
    split = [limb(b - d * 0.02 + (u * np.cos(t) + v * np.sin(t)) * r * 0.5, b + d * l + (u * np.cos(t) + v * np.sin(t)) * r * 0.9, r * 0.55, 0.001) for t, l in ((seed, 0.050), (seed + 2.1, 0.026), (seed + 4.0, 0.075))]
    wood = sculpt(blend(0.004, limb(a, b, r), *split), r * 0.5, 70, '#8a6a46', strip='hair')
    collar = sculpt(blend(0.004, limb(a + d * 0.075, a + d * 0.115, r * 1.5, r * 1.25), mirrorless(a + d * 0.085, u, r)), r * 0.55, 50, '#6c7078', strip='steel')
    out = [wood, collar]
    if rag:
        k = b - d * 0.10
        out.append(cord([k + (u * np.cos(t) + v * np.sin(t)) * r * 1.35 + d * 0.004 * t for t in np.arange(0, 12, 0.8)], r * 0.5, '#b3211c', 3, False))
        for s in (1, -1):
            out.append(cord([k + u * r, k + u * 0.04 * s - (0, 0.05, 0.02), k + u * 0.06 * s - (0, 0.15, 0.05)], r * 0.85, '#b3211c', 4, False, flat=0.35))
    return join(*out)


def mirrorless(at, u, r):
    """The wings that keep a boar from running up the shaft."""
    return limb(at - u * r * 4.2, at + u * r * 4.2, r * 0.55)


def elite():
    return boar, {'p_more': join(spear((0.030, 0.600, 0.240), (0.235, 1.190, -0.030), 0.0200), spear((-0.050, 0.600, 0.180), (-0.170, 0.900, -0.080), 0.0165, False, 1)).bone('chest')}


OWN = {'monsters/own_elite': elite}

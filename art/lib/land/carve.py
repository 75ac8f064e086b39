"""Figures carved out of stone, from the same solids as people's heads and hands."""
import numpy as np
from people.head import skin_solid
from people.mesh import thin
from people.solid import *
from .palette import C
from .shape import Part


def carved(f, cell, count, colour, mat='plain', grain=3.0, keep=None, size=1.0, within=None):
    """A solid (in the game's axes) as a Part that shades as softly as the solid itself. within: (low, high) corners; what lies outside is cut off."""
    P, Q = skin(f, *(within or bounds(f, cell)), cell)
    P, T = thin(P, Q, count, keep)
    P = settle(f, P, 2)
    n = gradient(f, P)
    up = lambda v: v[:, [0, 2, 1]] * (1, -1, 1)
    co, no = up(P) * size, up(n)
    a, b, c = (co[T[:, k]] for k in range(3))
    flat = np.cross(b - a, c - a)
    T = np.where(((flat * no[T].sum(1)).sum(1) < 0)[:, None], T[:, ::-1], T)
    k = T.ravel()
    co, no = co[k], no[k]
    face = np.abs(np.repeat(flat, 3, 0))
    ax = (face * (1, 1.001, 1.002)).argmax(1)
    uv = np.where((ax == 0)[:, None], co[:, [1, 2]], np.where((ax == 1)[:, None], co[:, [0, 2]], co[:, [0, 1]])) / grain
    return Part(co, no, uv, np.broadcast_to(C[colour] if isinstance(colour, str) else colour, co.shape) * 1.0, np.full(len(T), 3), [mat] * len(T))


def statue(size=1.26):
    """A woman in veil, cloak and pleated skirt; her left hand on a shield, the right lifts something. Returns her, standing
    on z = 0, and the place above that hand."""
    def skirt(p):
        y, a = p[:, 1], np.arctan2(p[:, 0], p[:, 2])
        r = np.interp(y, [0, .05, .45, .85, 1.02, 1.16], [.335, .345, .275, .205, .135, .125])
        fold = (np.abs(np.sin(a * 6.5 + .3 * np.sin(a * 3))) - .6) * np.interp(y, [0, .8, 1.0, 1.05], [.058, .034, .006, 0])
        d = np.hypot(p[:, 0], p[:, 2] * 1.12) - r - fold
        return np.maximum(d * .8, np.maximum(-y, y - 1.16))

    def cloak(p):
        y, a = p[:, 1], np.arctan2(p[:, 0], -p[:, 2])                      # 0 behind her
        r = np.interp(y, [.03, .5, 1.0, 1.30, 1.45, 1.52], [.44, .36, .285, .235, .165, .10])
        fold = np.cos(a * 9) * np.interp(y, [0, 1.2, 1.45], [.034, .016, .002])
        d = np.abs(np.hypot(p[:, 0], p[:, 2] * 1.05 + .02) - r - fold) - .025
        open_ = np.interp(y, [0, 1.0, 1.35, 1.5], [1.75, 1.75, 2.1, 3.3])    # how far round her it reaches
        return np.maximum(np.maximum(d * .8, (np.abs(a) - open_) * r), np.maximum(.03 - y, y - 1.52))
    torso = blend(.05, ball((0, 1.12, 0), (.135, .17, .10)), ball((0, 1.33, -.005), (.165, .15, .105)), ball((0, 1.31, .055), (.135, .085, .075)),
                  limb((-.15, 1.425, -.01), (.15, 1.425, -.01), .052))
    lips = blend(.002, strand([(0, 1.5925, .0930), (.012, 1.5935, .0900), (.022, 1.5905, .0825)], [.0042, .0038, .0012]),
                 strand([(0, 1.5835, .0925), (.012, 1.5850, .0895), (.019, 1.5880, .0835)], [.0046, .0040, .0010]))
    head_ = mirror(blend(.004, skin_solid(0.0), lips))
    veil = carve(.012, blend(.03, ball((0, 1.695, -.022), (.092, .108, .116)), limb((0, 1.60, -.06), (0, 1.36, -.11), .095, .125, ((0, 0, 1), .55)), mirror(limb((.075, 1.64, -.015), (.085, 1.45, .01), .03, .05))),
                 ball((0, 1.645, .10), (.064, .098, .075)))
    left = blend(.02, limb((.185, 1.42, -.01), (.285, 1.18, .02), .052, .044), limb((.285, 1.18, .02), (.335, 1.005, .17), .046, .034), ball((.345, .985, .20), (.036, .030, .045)))
    right = blend(.02, limb((-.185, 1.43, -.01), (-.335, 1.60, .05), .054, .046), limb((-.335, 1.60, .05), (-.30, 1.86, .09), .046, .032), ball((-.297, 1.915, .095), (.030, .044, .034)))
    sleeve = limb((-.345, 1.575, .05), (-.325, 1.70, .07), .058, .064)
    shield = common(.01, ball((.36, .48, .235), (.215, .50, .9)), box((.36, .48, .235), (.3, .52, .030), turn=turn((1, 0, 0), -5)))
    rim = common(.004, shield, lambda p: .155 - np.hypot((p[:, 0] - .36) / .215 * .19, (p[:, 1] - .48) / .50 * .19))
    belt = common(.006, grow(blend(.03, skirt, torso), .012), box((0, 1.055, 0), (.3, .026, .3)))
    f = blend(.015, blend(.03, skirt, torso), left, right, sleeve)
    f = blend(.008, f, cloak, grow(head_, -.012), veil)
    f = blend(.004, f, shield, grow(rim, .012), belt)
    face = carved(head_, .0045, 900, 'stone_warm', size=size, within=((-.08, 1.50, .012), (.08, 1.76, .14)))
    return carved(f, .011, 3600, 'stone_warm', size=size) + face, np.array((-.297, -.095, 2.19)) * size

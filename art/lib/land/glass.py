"""What the other world is built of: blocks without a picture of their own, on which the game lays windows or traces by the metre,
and thin lines of light that follow their edges."""
import numpy as np
from PIL import Image
from . import ASSETS
from .material import LIGHTS, MATERIALS
from .palette import linear, screen
from .shape import *


def metres(part, lift=0.0):
    """Picture coordinates in metres: along each face, and how high it is. lift: counted from so far below."""
    n = normals(part.co, part.n, 0)
    side = np.c_[-n[:, 1], n[:, 0]]
    far = np.linalg.norm(side, axis=1, keepdims=True)
    side = side / np.maximum(far, 1e-9)
    u = (part.co[:, :2] * side).sum(1, keepdims=True)
    part.uv = np.where(far > .25, np.c_[u, 1 - part.co[:, 2:] - lift], part.co[:, :2])            # files count them from above
    return part


def ring(half_x, half_y=None, sides=4, turn=0.0, at=(0, 0)):
    """Corners (x, y), counter-clockwise: a rectangle, or so many sides round the middle."""
    if sides == 4 and half_y is not None:
        p = np.array([(-half_x, -half_y), (half_x, -half_y), (half_x, half_y), (-half_x, half_y)], float)
    else:
        a = np.radians(turn) + (np.arange(sides) + .5) * 2 * np.pi / sides - np.pi / 2
        p = np.c_[np.cos(a), np.sin(a)] * half_x
    return p + at


def grown(p, by):
    """The same corners, each side `by` metres farther out."""
    p = np.asarray(p, float)
    a, b = p - np.roll(p, 1, 0), np.roll(p, -1, 0) - p
    out = lambda d: np.c_[d[:, 1], -d[:, 0]] / np.linalg.norm(d, axis=1, keepdims=True)
    m = out(a) + out(b)
    return p + by * m / np.maximum((m * out(a)).sum(1, keepdims=True), .25)


def tier(rings, mat='facade', colour=(1, 1, 1), top=True, smooth=0, lift=0.0, wear=None, floor=False):
    """Walls through rings of corners, [(height, corners)]. floor: closed below, too."""
    p = loft([np.c_[q, np.full(len(q), z)] for z, q in rings], np.asarray(colour, float), mat, (floor, top), smooth=smooth, wear=wear)
    return metres(p, lift)


def band(corners, z, wide=.10, off=.035, colour=(1, 1, 1), mat='soft_line'):
    """A line of light round a block's upper edge."""
    return loft([np.c_[grown(corners, e), np.full(len(corners), h)] for h, e in ((z - wide, off), (z + off, off), (z + off, off - wide))], np.asarray(colour, float), mat, (False, False), smooth=0)


def posts(rings, wide=.10, off=.035, only=None, colour=(1, 1, 1), mat='soft_line'):
    """Lines of light up a block's corners (all, or the numbers in `only`), through rings as `tier` takes them."""
    p = []
    for j in range(len(rings[0][1])) if only is None else only:
        line = []
        for z, q in rings:
            q = grown(q, off)
            c, a, b = q[j], q[j - 1], q[(j + 1) % len(q)]
            to = lambda d: c + (d - c) / max(np.linalg.norm(d - c), 1e-9) * min(wide, .45 * np.linalg.norm(d - c))
            line.append([(*v, z) for v in (to(a), c, to(b))])
        p.append(loft(line, np.asarray(colour, float), mat, closed=False, smooth=0))
    return total(p)


def stroke(points, wide, way=(0, -1, 0), colour=(1, 1, 1), mat='soft_line'):
    """A flat line of light along points, seen from `way`. Its corners are mitred."""
    p, way = np.asarray(points, float), np.asarray(way, float)
    closed = np.allclose(p[0], p[-1])
    d = np.diff(p, axis=0); d /= np.linalg.norm(d, axis=1, keepdims=True)
    a, b = (np.r_[d[-1:], d], np.r_[d, d[:1]]) if closed else (np.r_[d[:1], d], np.r_[d, d[-1:]])
    m = np.cross(a, way) + np.cross(b, way)
    m /= np.maximum((m * np.cross(a, way)).sum(1, keepdims=True), .35)
    n = len(p)
    q = np.r_[p - m * wide / 2, p + m * wide / 2]
    return mesh(q, facing(q, [(i, i + 1, n + i + 1, n + i) for i in range(n - 1)], way), np.asarray(colour, float), mat, 0)


def hem(long, high, step=None, colour=(1, 1, 1), mat='soft_line', thin=.12):
    """The border of a shirt, drawn in light on a face looking to -y: diamonds between two lines, along x from 0."""
    n = max(1, round(long / (step or high * .8)))
    w, t, q = long / n, high * thin, []
    for z in (t / 2, high - t / 2):
        q.append(stroke([(0, 0, z), (long, 0, z)], t, colour=colour, mat=mat))
    a, b = w * .36, high * .27
    for i in range(n):
        x, z = (i + .5) * w, high / 2
        q.append(mesh([(x - a, 0, z), (x, 0, z - b), (x + a, 0, z), (x, 0, z + b)], [(0, 1, 2, 3)], np.asarray(colour, float), mat, 0))
    return total(q)


def pane(w, h, colour, mat='plain'):
    """A flat picture's place, looking to -y, its foot's middle at the origin."""
    p = mesh([(-w / 2, 0, 0), (w / 2, 0, 0), (w / 2, 0, h), (-w / 2, 0, h)], [(0, 1, 2, 3)], colour, mat, 0)
    return p


def shining(part):
    """Lines and panes of all colours become one material, whose picture has a cell for each. What shines is dark itself: else the
    sky would turn it white."""
    face, names = part.face(), np.array(part.mat, object)
    for m in set(part.mat):
        if cell := MATERIALS[m].get('lights'):
            on = (names == m)[face]
            part.uv[on], part.col[on], part.dim[on] = ((cell[0] + .5) / len(LIGHTS), 1 - (cell[1] + .5) / 2), .03, 1
            names[names == m] = 'soft_lights'
    part.mat = names.tolist()
    return part


def lights():
    """That picture."""
    rows = np.array([[linear(h) * k for h in LIGHTS.values()] for k in (.5, 1)])
    Image.fromarray((screen(rows) * 255 + .5).astype(np.uint8)).save(f'{ASSETS}/world/lights.png')

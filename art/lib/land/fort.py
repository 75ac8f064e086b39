"""Forts: what is seen from afar first. Round towers, roofs and domes of great shingles, windows, gates.

A fort bars the way as one box, so its foot is one square plinth; whatever is round or drawn back begins above a man's head."""
import numpy as np
from .shape import *
from .wood import *
from .roof import *
from .stone import walls
from .palette import mix


far = False                                                                 # True while forms for afar are made: a sixth of the triangles


def afar(make):
    """The same thing as one sees it from the next hill."""
    global far
    far = True
    try:
        return make()
    finally:
        far = False


def few(n):
    """Sides of something round."""
    return max(5, round(n * .55)) if far else n


def ends(line):
    """A line's points; afar its ends."""
    line = list(line)
    return [line[0], line[-1]] if far else line


def crate(x0, x1, y0, y1, z0, z1, colour, mat, lean=0.0):
    """A plain block without a floor."""
    ring = lambda q, z: [(x0 + q, y0 + q, z), (x1 - q, y0 + q, z), (x1 - q, y1 - q, z), (x0 + q, y1 - q, z)]
    return loft([ring(0, z0), ring(lean, z1)], colour, mat, (False, True), smooth=10)


def weathered(part, stone=.16, foot=.35):
    """Broad stains on what is built of stone, by where it stands, so that they stay when the form changes; green from the ground up."""
    x, y, z = part.co.T[:, :, None]
    wet = np.sin(x * .31 + z * .43 + 1) * np.sin(y * .37 - z * .29) + .5 * np.sin(x * .9 + y * .8 + z * .7)
    walls_ = np.isin(part.mat, ('cobble', 'plaster', 'shingle'))[part.face()][:, None]
    part.col = np.where(walls_, part.col * (1 - stone * np.clip(wet, -.6, 1) * (1, .96, .92)), part.col)
    green = np.where(walls_, foot * np.clip(1 - z / 3.2, 0, 1) * np.clip(.6 + wet, 0, 1), 0)
    part.col = np.clip(part.col * (1 - green) + mix('moss', 'moss', 0) * .9 * green, 0, 1)
    return part


def coarse(part, k=1.7):
    """The texture lies on it k times as large."""
    part.uv = part.uv / k
    return part


def plinth(half, high=2.7, stone='stone', slope=1.2, back=.9, grain=1.8):
    """The foot of a fort: upright as high as a man reaches, then drawn back."""
    if far:
        return coarse(crate(-half, half, -half, half, -.8, high, stone, 'cobble') + crate(-half, half, -half, half, high, high + slope, mix(stone, 'moss', .30), 'cobble', back), grain)
    p = [walls(-half, half, -half, half, -.8, high, stone, 'cobble', 0, .35, 4.5, (0, .45, 1))]
    a, b = half, half - back
    rings = [[(x * q, y * q, z) for x, y in ((-1, -1), (-.33, -1), (.33, -1), (1, -1), (1, -.33), (1, .33), (1, 1), (.33, 1), (-.33, 1), (-1, 1), (-1, .33), (-1, -.33))] for q, z in ((a - .02, high), (b, high + slope))]
    p.append(loft(rings, mix(stone, 'moss', .30), 'cobble', (False, False), smooth=20))
    return coarse(total(p), grain)


def curtain(half, z0, z1, stone='stone', thick=1.6, ground=2.2, step=4.5, grain=1.8):
    """Four walls with a way on top; inside a court, which one sees from the hills."""
    if far:
        i, d = half - thick, z1 - ground
        p = crate(-half, half, -half, half, z0, z1, mix(stone, 'path', .1), 'cobble')
        hole = mesh([(-i, -i, z1 + .02), (i, -i, z1 + .02), (i, i, z1 + .02), (-i, i, z1 + .02)], [(0, 1, 2, 3)], mix('path_dark', 'black', .35), 'plain')
        return coarse(p + hole, grain)
    p = [walls(-half, half, -half, half, z0, z1, stone, 'cobble', .15, .25, step, (0, .5, 1))]
    i = half - thick
    inside = walls(-i, i, -i, i, ground, z1, stone, 'cobble', 0, .1, 9, (0, 1))
    ends = np.cumsum(inside.n)                                             # its faces look in
    order = np.concatenate([np.arange(b - 1, b - n - 1, -1) for b, n in zip(ends, inside.n)])
    inside.co, inside.no, inside.uv, inside.col, inside.dim = (a[order] for a in (inside.co, -inside.no, inside.uv, inside.col, inside.dim))
    h = half - .15
    way = [[(-h, -h, z1), (h, -h, z1), (h, h, z1), (-h, h, z1)], [(-i, -i, z1), (i, -i, z1), (i, i, z1), (-i, i, z1)]]
    p += [inside, loft(way, mix(stone, 'path', .3), 'stone', (False, False), smooth=0),
          mesh([(-i, -i, ground), (i, -i, ground), (i, i, ground), (-i, i, ground)], [(0, 1, 2, 3)], 'path_dark', 'cobble')]
    return coarse(total(p), grain)


def shaft(r, z0, z1, stone='stone', sides=12, foot=.08, mat='cobble', grain=1.7, top=1.0):
    """A round wall, a little wider at its foot."""
    t = np.linspace(0, 1, 2 if far else max(2, round((z1 - z0) / 6) + 1))
    return coarse(lathe([(z0 + (z1 - z0) * k, r * (1 + foot * (1 - k) ** 2) * (1 + (top - 1) * k)) for k in t], stone, mat, few(sides), 70, caps=(False, False)), grain)


def head(r, z, tall, stone='stone', out=.7, sides=12, mat='cobble', corbels=True, merlons=0, grain=1.7):
    """What stands out on top of a shaft, on stones that carry it. merlons: teeth round its edge."""
    if far:
        return coarse(lathe([(z, r + out), (z + tall + .5 * (merlons > 0), r + out)], stone, mat, few(sides), 40, caps=(False, False)), grain)
    R = r + out
    p = [lathe([(z - out * .9, r * .99), (z, R), (z + tall, R), (z + tall, R - .55), (z + tall - .9, R - .55), (z + tall - .9, .1)], stone, mat, sides, 40, caps=(False, False))]
    if corbels:
        p += [bar(.50, out + .35, .75, mix(stone, 'cream', .15), 'stone', 0, ends=False, taper=1.0).at(0, -r - out * .35, z - .75).turn(z=720 * k / sides) for k in range(sides // 2)]
    for k in range(merlons):
        p.append(bar(2 * np.pi * R / merlons * .52, .55, 1.05, stone, 'stone', 0).at(0, -R + .3, z + tall).turn(z=360 * (k + .5) / merlons))
    return coarse(total(p), grain)


def roof(line, colour=old, sides=12, under=None, grain=1.5, tails=1.15, mat='shingle', edge=.16):
    """A round roof. line: (height, radius) from the eaves to the tip; under: the wall's radius, from which the eaves are closed
    below; tails: width of the shingles that hang over its edge, each for itself (0: none)."""
    if far:
        line, tails, under, sides = [*line[:-1:2], line[-1]] if len(line) > 4 else line, 0, None, few(sides)
    p = coarse(lathe([(z, max(r, .03)) for z, r in line], (1, 1, 1), mat, sides, 70, caps=(False, False)), grain)
    many = len(line) - 1
    tone = np.array([mix(colour((f // sides + .5) / many), colour((f // sides + .5) / many), .5) for f in range(len(p.n))])
    mean = np.stack([tone[r * sides:(r + 1) * sides].mean(0) for r in range(many)]).repeat(sides, 0)
    p.col = (mean * .55 + tone * .45)[p.face()]
    low = line[0]
    if tails:
        a = np.linspace(0, 2 * np.pi, 33)
        ring = lambda z, r: np.c_[np.cos(a) * r, np.sin(a) * r, np.full(33, z)]
        up = np.subtract(line[1], low) * min(1, 1.0 / np.hypot(*np.subtract(line[1], low)))
        p += shingles([ring(low[0] - up[0] * .12, low[1] - up[1] * .12), ring(low[0] + up[0], low[1] + up[1] + .05)], tails, edge, lambda h: colour(.1), over=.25)
    if under:
        p += lathe([(low[0] - .12, under * .96), (low[0] - .02, low[1] * .99)], 'oak_dark', 'plain', sides, caps=(False, False))
    return p


def cone(r, z, tall, rows=4, flare=.24, **kw):
    """A steep round roof whose foot swings out."""
    t = np.linspace(0, 1, rows + 1)
    return roof([(z + tall * (k - flare * 1.6 * (1 - k) ** 2.2 * k), max(.03, r * (1 - k))) for k in t], **kw)


def spike(z, tall=2.0, colour='iron', flag=None, way=0):
    """The iron on a roof's tip, with a ball; flag: its colour."""
    if far:
        p = [lathe([(z - .3, .12), (z + tall, .01)], colour, 'metal', 3, caps=(False, False))]
        return total(p + [mesh([(0, 0, z + tall), (1.9, 0, z + tall - .4), (0, 0, z + tall - .85)], [(0, 2, 1)], flag, 'hung_cloth').turn(z=way)] if flag is not None else p)
    p = [tube([(0, 0, z - .5), (0, 0, z + tall)], [.09, .02], colour, 'metal', 4), lathe([(z + .1, .05), (z + .28, .20), (z + .46, .05)], 'amber', 'metal', 6, 70, caps=(False, False))]
    if flag is not None:
        q = [(0, 0, z + tall), (.9, .05, z + tall - .10), (1.9, -.10, z + tall - .42), (1.0, .03, z + tall - .72), (0, 0, z + tall - .85)]
        p.append(mesh(q, [(0, 4, 3, 1), (1, 3, 2)], flag, 'hung_cloth', 60).turn(z=way))
    return total(p)


def pane(w=.7, h=1.5, mat='night_pane', frame='oak', arch_=False, sill=True):
    """A window to be seen from below, on a wall that looks to -y, its foot at z = 0: a border, the light in it, a sill."""
    if far:
        a, up = w / 2 + .08, h + (w * .4 if arch_ else .08)
        return mesh([(-a, -.07, -.1), (a, -.07, -.1), (a, -.07, up), (-a, -.07, up)], [(0, 1, 2, 3)], mix('black', frame, .25) if mat == 'night_pane' else mix('candle', 'cream', .25), mat)
    glow = (.10, .09, .08) if mat == 'night_pane' else mix('candle', 'cream', .25)
    p = []
    for out, y, colour, m in ((.17, -.05, mix(frame, 'cream', .15), 'plain'), (0, -.07, glow, mat)):
        a, up = w / 2 + out, h + out * .6
        P = [(-a, y, -out * .4), (a, y, -out * .4), (a, y, up), *([(0, y, up + a * 1.1)] if arch_ else []), (-a, y, up)]
        p.append(mesh(P, [(0, 1, 2, 3), (0, 3, 4)] if arch_ else [(0, 1, 2, 3)], colour, m))
    if sill:
        p.append(bar(w + .6, .34, .20, frame, 'plain', 0, ends=False).at(0, -.10, -.24))
        p.append(mesh([(-w / 2 - .3, -.27, -.04), (w / 2 + .3, -.27, -.04), (w / 2 + .3, .05, -.04), (-w / 2 - .3, .05, -.04)], [(0, 1, 2, 3)], mix(frame, 'cream', .2), 'plain'))
    return total(p)


def around(part, r, z, way):
    """Sets a part that looks to -y on a round wall. way: degrees, 0 is the front."""
    return part.at(0, -r, z).turn(z=way)


def gate(w=4.0, h=4.6, stone='stone', wood='oak', weave=True, y=0.0):
    """A shut gate of two leaves under an arch, on a wall that looks to -y; over it, large, the hem of that land's shirts."""
    if far:
        a, z0, z1 = w / 2 + 1.7, h + .95, h + 3.05
        p = [mesh([(-w / 2, -.1, 0), (w / 2, -.1, 0), (w / 2, -.1, h * .8), (0, -.1, h), (-w / 2, -.1, h * .8)], [(0, 1, 2, 3), (0, 3, 4)], wood, 'planks')]
        if weave:
            p.append(mesh([(-a, -.16, z0), (a, -.16, z0), (a, -.16, z1), (-a, -.16, z1)], [(0, 1, 2, 3)], (1, 1, 1), 'weave'))
            p[-1].uv = np.array([(-a / 2.2, -.02), (a / 2.2, -.02), (a / 2.2, .93), (-a / 2.2, .93)])
        return total(p).at(0, y, 0)
    p, n = [], 6
    for s in (-1, 1):
        x = np.linspace(0, w / 2 - .05, 4)
        top = lambda v: h * .72 + h * .28 * np.sqrt(max(0, 1 - (v / (w / 2)) ** 2))
        P = [(s * (v + .03), -.06, z) for v in x for z in (0, top(v))]
        p.append(mesh(P, [(2 * i, 2 * i + 2, 2 * i + 3, 2 * i + 1)[::s] for i in range(3)], wood, 'planks', 20))
        p += [bar(.16, .07, w / 2 - .25, 'iron', 'metal', 0).turn(y=90 * s).at(s * .12, -.10, h * k) for k in (.16, .42, .66)]
        p.append(lathe([(0, .16), (.06, .13), (.10, .05)], 'iron', 'metal', 7).turn(x=90).at(s * .34, -.08, h * .32))
        p.append(rosette(w * .14, 6, 'oak', .10, False).at(s * w * .25, -.07, h * .54))
    for k in range(n + 1):                                                 # the arch's stones
        a = np.pi * k / n
        c = (np.cos(a) * (w / 2 + .30), h * .72 + np.sin(a) * (h * .28 + .30))
        p.append(bar(.62, .62, 1.04, mix(stone, 'cream', .18 + .10 * (k % 2)), 'stone', .07).at(0, .05, -.52).turn(y=90 - np.degrees(a)).at(c[0], 0, c[1]))
    for s in (-1, 1):
        p += [bar(.72, .66, h * .24, mix(stone, 'cream', .14 + .10 * (k % 2)), 'stone', .07).at(s * (w / 2 + .32), .03, h * .24 * k - .02) for k in range(3)]
    if weave:
        a, z0, z1 = w / 2 + 1.7, h + .95, h + 3.05
        q = [(-a, -.16, z0), (a, -.16, z0), (a, -.16, z1), (-a, -.16, z1)]
        m = mesh(q, [(0, 1, 2, 3)], (1, 1, 1), 'weave')
        m.uv = np.array([(v[0] / 2.2, (v[2] - z0) / 2.2 - .02) for v in q])
        p += [m, *(bar(.22, .30, 2 * a + .4, 'oak', cut=.04).turn(y=90).at(-a - .2, -.14, z) for z in (z0 - .06, z1 + .06))]
    return total(p).at(0, y, 0)


def banner(w=1.5, drop=5.0, colour='red', hem=True):
    """Cloth down a wall that looks to -y, from z = 0, with a woven foot."""
    if far:
        return mesh([(-w / 2, -.16, -drop), (w / 2, -.16, -drop), (w / 2, -.16, 0), (-w / 2, -.16, 0)], [(0, 1, 2, 3)], colour, 'hung_cloth')
    x, n = w / 2, 3
    z = [0, -drop * .45, -drop * .8, -drop, -drop - w * .45]
    P = [(k * x, -.14 - .06 * (i % 2), z[i]) for i in range(4) for k in (-1, 1)] + [(0, -.12, z[4])]
    p = [mesh(P, [(2 * i + 2, 2 * i + 3, 2 * i + 1, 2 * i) for i in range(2)], colour, 'hung_cloth', 70), mesh(P, [(8, 7, 6)], colour, 'hung_cloth')]
    f = [(6, 7, 5, 4)]
    p.append(mesh(P, f, (.8, .78, .74) if hem else colour, 'hung_weave' if hem else 'hung_cloth', uv=[(P[v][0] / 1.1, P[v][2] / 1.1) for v in f[0]]))
    p.append(bar(.12, .12, w + .4, 'oak', cut=0).turn(y=90).at(-x - .2, -.14, 0))
    return total(p)


def house_roof(x0, x1, y0, y1, z, tall, colour=old, rows=5, width=1.2, ridge=.3, flare=.3):
    """A hipped roof of great shingles, its eaves closed from below."""
    if far:
        mx, my, r = (x0 + x1) / 2, (y0 + y1) / 2, (x1 - x0) / 2 * ridge
        ring = lambda t, up: [(x0 + (mx - r - x0) * t, y0 + (my - y0) * t, up), (x1 + (mx + r - x1) * t, y0 + (my - y0) * t, up), (x1 + (mx + r - x1) * t, y1 + (my - y1) * t, up), (x0 + (mx - r - x0) * t, y1 + (my - y1) * t, up)]
        return coarse(loft([ring(0, z), ring(.35, z + tall * (.35 - flare * .22)), ring(.995, z + tall)], mix(colour(.3), colour(.6), .5), 'shingle', (False, False), smooth=20), 1.5)
    return hip(x0, x1, y0, y1, z, z + tall, ridge=ridge, rows=rows, width=width, flare=flare, crest=.3, thick=.11, over=.2, open_below=False, colour=colour) + \
        soffit((x0, x1, y0, y1), (x0 + 1.1, x1 - 1.1, y0 + 1.1, y1 - 1.1), z - .02, step=5)


def lean_to(x0, x1, y, z, deep=2.6, fall=1.3, colour='shingle', posts=4.4, boards=True, rail='oak'):
    """A roofed way along a wall's top, which runs along x and looks to -y: boards in front, posts, two slopes."""
    if far:
        colour_, y_ = 'oak_dark', y - 1.1
        q = [(x0, y_, z + 2.2), (x1, y_, z + 2.2), (x1, y + .75, z + 3.5), (x0, y + .75, z + 3.5), (x1, y + 2.6, z + 2.2), (x0, y + 2.6, z + 2.2), (x0, y - .62, z - .1), (x1, y - .62, z - .1), (x1, y - .62, z + 1.25), (x0, y - .62, z + 1.25)]
        return mesh(q, [(0, 1, 2, 3), (3, 2, 4, 5)], colour, 'shingle') + mesh(q, [(6, 7, 8, 9)], rail, 'planks')
    long = x1 - x0
    p = []
    if boards:
        p += [bar(1.35, .14, long, rail, 'planks', 0).turn(y=90).at(x0, y - .55, z + .55), bar(.26, .22, long, 'oak', cut=0).turn(y=90).at(x0, y - .62, z + 1.25)]
        n = max(2, round(long / posts))
        p += [bar(.17, .17, 2.2, 'oak', cut=0, ends=False).at(x0 + long * k / n, y - .52, z + .2) for k in range(n + 1)]
        p += [bar(.17, .17, 1.5, 'oak_dark', cut=0, ends=False).turn(x=32).at(x0 + long * k / n, y + .30, z - 1.25) for k in range(n + 1)]
    top, m = z + 2.3, y - .1 + deep * .32
    for a, b in ((y - 1.15, m), (y - 1.15 + 2 * (m - y + 1.15), m)):
        x = np.linspace(x0 - .1, x1 + .1, max(2, round(long / 5) + 1))
        lines = [np.c_[x, np.full(len(x), v), np.full(len(x), h)] for v, h in ((a, top), ((a + b) / 2, top + fall * .42), (b, top + fall))]
        P, k = np.concatenate(lines), len(x)
        faces = facing(P, [(i * k + j, i * k + j + 1, i * k + k + j + 1, i * k + k + j) for i in (0, 1) for j in range(k - 1)], (0, (a - b), 1.2))
        slope = np.hypot(b - a, fall)
        uv = [(P[v][0], (0, .45, 1)[v // k] * slope) for f in faces for v in f]
        p.append(mesh(P, faces, colour, 'shingle', 40, uv=uv))
        p.append(mesh(P - (0, 0, .10), [f[::-1] for f in faces], 'oak_dark', 'plain', 40))
    return total(p)


def teeth(x0, x1, y, z, stone='stone', w=1.1, h=1.25, gap=.95, thick=.7, cut=0, top=None):
    """Merlons along x on a wall that looks to -y. top: makes each one's own head."""
    if far:
        return crate(x0, x1, y, y + thick, z, z + .5 + h * .55, mix(stone, 'black', .12), 'stone')
    n = max(2, round((x1 - x0 + gap) / (w + gap)))
    s = (x1 - x0 - w) / (n - 1)
    p = [bar(x1 - x0, thick, .55, stone, 'stone', 0).at((x0 + x1) / 2, y + thick / 2, z)]
    for k in range(n):
        m = bar(w, thick, h, stone, 'stone', cut) if not top else top(w, thick, h)
        p.append(m.at(x0 + w / 2 + s * k, y + thick / 2, z + .5))
    return total(p)


def hull(x0, x1, y0, y1, z0, z1, colour, mat='cobble', batter=.1, step=4.0, grain=1.7, cut=.15):
    """Four walls of a hall."""
    if far:
        return coarse(crate(x0, x1, y0, y1, z0, z1, colour, mat, batter), grain)
    return coarse(walls(x0, x1, y0, y1, z0, z1, colour, mat, batter, cut, step, (0, .5, 1)), grain)


def beams(x0, x1, y, z0, z1, n=5, colour='oak', brace=True):
    """Timbers on a white wall that looks to -y."""
    if far:
        return Part()
    p = [bar(.28, .20, z1 - z0, colour, 'plain', 0, ends=False).at(x0 + (x1 - x0) * k / n, y - .05, z0) for k in range(n + 1)]
    p += [bar(.30, .24, x1 - x0 + .3, colour, 'plain', 0).turn(y=90).at(x0 - .15, y - .07, z) for z in (z0, z1)]
    return total(p)

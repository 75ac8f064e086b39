#!/usr/bin/python3
"""Makes the tiling textures: /usr/bin/python3 textures.py [name ...]

Each recipe returns: colour, height 0..1, depth of the height in metres, tile size in metres, roughness.
Textures with `grey` in the table carry grain only; the vertex colours give them their colour.
"""
import json
import os
import sys
import numpy as np
from scipy.spatial import Delaunay

sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + '/../lib']
from land import ASSETS, ROOT, SHEETS
from land.tex import *
from land.palette import C, mix
from land import picture

OUT = ASSETS + '/world/textures'


def grain(seed, lines=9, knots=3, wave=0.5):
    """Wood grain running up the picture, as height 0..1: broad year rings with a sharp dark side, bent round knots."""
    g = rng(seed)
    f = X * lines + wave * noise(seed, 2, 0.0, 12) + 0.05 * noise(seed + 1, 8, 0.3, 14)
    eye = np.zeros((N, N))
    for _ in range(knots):
        x, y, r = g.random(), g.random(), g.uniform(0.010, 0.018)
        dx, dy = (X - x + 0.5) % 1 - 0.5, ((Y - y + 0.5) % 1 - 0.5) / 2.4
        d = np.hypot(dx, dy)
        f += np.tanh(dx / r) * 0.9 * np.exp(-(d / (r * 2.8)) ** 2)         # the rings make way for the knot
        eye += np.exp(-(d / r) ** 4)
    t = f % 1
    ring = np.minimum(t / 0.80, (1 - t) / 0.20)                            # rises slowly, falls sharply
    fine = noise(seed + 2, 34, 0.8, 60)
    h = 0.80 * ring ** 0.6 + 0.05 * fine + 0.06 * noise(seed + 3, 4, 0.2, 6)
    return unit(blur(np.clip(h * (1 - 0.7 * np.clip(eye, 0, 1)), -0.1, 1.1), (2, 1.2)))


def wood():
    """Grain without seams, for timbers of any shape."""
    h = grain(3)
    tone = 0.08 + 0.66 * h + 0.05 * noise(8, 2, 0.2, 8) + 0.12 * cavity(h, 10)
    return ramp(tone, 'oak_dark', mix('oak_dark', 'oak', 0.7), 'oak', mix('oak', 'cream', 0.3)), h, 0.008, 1.6, 0.84 - 0.12 * h


def boards(seed, n, gap):
    """n boards side by side, each cut once: height of the edges 0..1, number of the board, the place across it -1..1, and
    pixels to the cut."""
    g = rng(seed)
    edge = np.cumsum(g.uniform(0.8, 1.25, n)); edge /= edge[-1]
    x = (X + 0.003 * noise(seed, 3, 0.2, 6)) % 1
    i = np.searchsorted(edge, x.ravel()).reshape(N, N).clip(0, n - 1)
    lo = np.concatenate([[0], edge])[i]
    side = np.minimum(x - lo, edge[i] - x) * N
    cut = g.random(n)[i]
    end = np.abs((Y - cut + 0.5) % 1 - 0.5) * N
    return step(gap * 0.4, gap * 2.4, np.minimum(side, end)), i, (x - lo) / (edge[i] - lo) * 2 - 1, end


def planks():
    """Boards side by side, nailed at their ends."""
    n = 7
    edge, i, across, end = boards(21, n, 5)
    g = rng(22)
    rings = grain(23, 17, 5, 0.22)
    shift = g.integers(0, N, n)[i]
    h = rings[(np.arange(N)[:, None] + shift) % N, (np.arange(N)[None] + shift * 3) % N]
    nail = np.zeros((N, N))
    for s in (-0.55, 0.55):
        nail = np.maximum(nail, np.exp(-(((across - s) * 11) ** 2 + ((end - 22) / 6.5) ** 2) ** 2))
    tone = 0.16 + 0.56 * h + 0.30 * (g.random(n)[i] - 0.5) + 0.05 * noise(24, 3, 0.3, 3)
    c = ramp(tone, 'oak_dark', mix('oak_dark', 'oak', 0.7), 'oak', mix('oak', 'cream', 0.4))
    c *= (0.22 + 0.78 * edge)[..., None] * (1 + 0.30 * np.clip(cavity(edge, 9), 0, 1))[..., None]
    c *= (1 - 0.75 * nail)[..., None]
    height = unit(edge * (0.72 + 0.28 * h + 0.10 * (g.random(n)[i] - 0.5) - 0.12 * across ** 2) - 0.1 * nail)
    return c, height, 0.022, 2.0, 0.86 - 0.15 * h * edge


def shingle():
    """Rows that cover each other; whichever shingle lies highest at a spot is the one seen there."""
    rows, n = 6, 8
    y = Y + 0.004 * noise(32, 6, 0.4)
    h, tint, side, up = np.zeros((4, N, N))
    for r in range(rows - 1, -2, -1):
        q = r % rows
        k = rng(100 + q)
        edge = np.cumsum(k.uniform(0.75, 1.3, n)); edge /= edge[-1]
        x = (X + 0.13 * q + 0.0015 * noise(33, 4, 0.3, 5)) % 1
        i = np.searchsorted(edge, x.ravel()).reshape(N, N).clip(0, n - 1)
        lo = np.concatenate([[0], edge])[i]
        s = np.minimum(x - lo, edge[i] - x) * N
        tail = (k.uniform(-0.16, 0.10, n)[i] + 0.05 * np.cos((x - lo) / (edge[i] - lo) * 6.28)) / rows
        v = ((r + 1) / rows + tail - y) * rows                             # 0 at the butt, rising up the roof
        on = (v > 0) & (s > 2.2) & (v < 1.6)
        top = 0.30 + 0.62 * np.clip(1 - v / 1.25, 0, 1) + 0.12 * k.random(n)[i]
        win = on & (top > h)
        h = np.where(win, top * (0.55 + 0.45 * step(2, 9, s)) * (0.75 + 0.25 * step(0, 0.06, v)), h)
        tint = np.where(win, k.random(n)[i], tint); up = np.where(win, v, up); side = np.where(win, s, side)
    rings = grain(34, 26, 2, 0.6)
    tone = 0.36 + 0.34 * rings + 0.42 * (tint - 0.5) + 0.16 * cavity(h, 22)
    c = ramp(tone, 'shingle_dark', 'shingle', 'shingle_grey', mix('shingle_grey', 'cream', 0.35))
    c *= (0.30 + 0.70 * step(0.12, 0.55, h) * step(1, 7, side))[..., None]
    c *= (1 - 0.45 * step(0.75, 1.25, up) + 0.25 * step(0.10, 0.02, up))[..., None]
    return c, unit(blur(h, 0.8) + 0.05 * rings), 0.045, 2.0, 0.9 - 0.1 * rings


def plaster():
    """Whitewash over clay: the trowel's strokes, a few fine cracks."""
    trowel = sum(noise(40 + k, 7, 0.25, s) for k, s in enumerate((0.3, 1.0, 3.0))) / 3
    lump = noise(45, 3, 0.2)
    crack = Cells(46, 3, 2, bend=(0.03 * noise(47, 6, 0.5), 0.03 * noise(48, 6, 0.5)))
    line = np.exp(-(crack.edge() / 0.006) ** 2) * step(0.55, 1.5, noise(49, 3, 0.2))
    h = unit(0.5 * lump + 0.6 * trowel + 0.05 * noise(50, 60, 0.8)) - 0.35 * line
    t = 0.62 + 0.11 * trowel + 0.08 * lump + 0.05 * cavity(h, 10)
    c = ramp(t, 'lime_old', mix('lime_old', 'lime', 0.6), 'lime', np.array([1.0, 0.98, 0.93]))
    return c * (1 - 0.4 * line)[..., None], unit(h), 0.012, 3.0, 0.93


def bark():
    """Long upright plates with deep clefts between them."""
    bend = (0.010 * noise(61, 3, 0.2, 3), 0.02 * noise(62, 3, 0.2))
    c = Cells(60, 9, 2, stretch=4.0, bend=bend, loose=1.0)
    plate = step(0.0, 0.26, c.edge())
    h = unit(plate * (0.55 + 0.35 * c.value(63)) + 0.035 * noise(64, 10, 0.3, 20) * plate)
    t = 0.20 + 0.50 * h + 0.14 * cavity(h, 12) + 0.22 * (c.value(66) - 0.5)
    return ramp(t, mix('bark', 'black', 0.8), mix('bark', 'black', 0.3), 'bark', mix('bark', 'cream', 0.4)), h, 0.035, 1.5, 0.95


def chisel(seed, n, stretch=1.0, bend=0.006):
    """Stone as a chisel leaves it: flat facets hung between scattered points. Returns height 0..1 and the facet's number."""
    g = rng(seed)
    ny, nx = round(n / stretch ** 0.5), round(n * stretch ** 0.5)
    py, px = np.meshgrid(np.arange(ny), np.arange(nx), indexing='ij')
    p = np.stack([px + 0.5 * (py % 2) + g.uniform(-0.34, 0.34, px.shape), py + g.uniform(-0.34, 0.34, px.shape)], -1)
    p = (p.reshape(-1, 2) / (nx, ny)) % 1
    z = 0.5 + np.clip(g.normal(0, 0.2, len(p)), -0.4, 0.4)                   # no lonely pits or peaks
    around = [(i, j) for i in (-1, 0, 1) for j in (-1, 0, 1)]
    net = Delaunay(np.concatenate([p + o for o in around]))
    q = np.stack([X + bend * noise(seed + 1, 5, 0.3), Y + bend * noise(seed + 2, 5, 0.3)], -1)
    f = net.find_simplex(q)
    t = net.transform[f]
    w = np.einsum('yxij,yxj->yxi', t[..., :2, :], q - t[..., 2, :])
    w = np.concatenate([w, 1 - w.sum(-1, keepdims=True)], -1)
    corner = net.simplices[f] % len(p)
    return unit((w * z[corner]).sum(-1)), corner.sum(-1) * 7919 % 97 / 97


def rock():
    """Large facets with small ones on them."""
    big, tone = chisel(70, 7, 0.6, 0.004)
    small, tone2 = chisel(75, 17, 0.6, 0.003)
    face = blur(unit(big + 0.16 * small), 1.6)
    h = unit(face + 0.006 * noise(79, 20, 0.5))
    t = (0.45 + 0.05 * cavity(face, 50) + 0.13 * cavity(face, 6) + 0.07 * (tone - 0.5) + 0.05 * (tone2 - 0.5)
         + 0.03 * noise(84, 12, 0.6))
    return ramp(t, mix('stone_dark', 'black', 0.5), 'stone_dark', 'stone', 'stone_warm', mix('stone_warm', 'cream', 0.6)), h, 0.30, 3.0, 0.88


def cliff(name='limestone_form', metres=48.0):
    """A wall of bedded limestone: beds that stick out or draw back, split into blocks, over buttresses and gullies. No colour:
    red and green hold the normal, blue the light that reaches a spot. The wall is `metres` wide and high."""
    y = Y + 0.010 * noise(170, 3, 0.3, 0.4) + 0.0012 * noise(171, 24, 0.6)
    out = np.zeros((N, N))
    for seed, beds, far in ((172, 5, 1.5), (173, 21, 0.55)):               # metres; walls between wide ledges, and their layers
        g = rng(seed)
        edge = np.cumsum(g.uniform(0.45, 1.6, beds)); edge /= edge[-1]
        v = (y + 0.004 * noise(seed + 10, 9, 0.3, 0.5)) % 1
        b = np.searchsorted(edge, v.ravel()).reshape(N, N).clip(0, beds - 1)
        lo = np.concatenate([[0], edge])[b]
        t = (v - lo) / (edge[b] - lo)                                      # 0 at a bed's top, 1 at its foot
        blocks = g.integers(5, 15, beds)[b] * (1 if far < 1 else 0.6)
        at = (X + g.random(beds)[b] + 0.010 * noise(seed + 11, 7, 0.4, 3)) % 1 * np.round(blocks)
        i, across = at.astype(int), np.abs(at % 1 - 0.5) * 2
        value = g.random((beds, 64))[b, i]
        block = 0.35 + 0.65 * value - 0.5 * np.clip((across - 0.86) / 0.14, 0, 1) ** 2
        out += far * block * step(0, 0.10, t) * (1 - 0.75 * t ** 3)        # a sharp upper edge, drawn in below
    out += 0.9 * noise(180, 3, 0.25, 4.0) + 0.35 * noise(181, 10, 0.4, 2.5)
    crack = Cells(182, 7, 2, stretch=5.0, bend=(0.016 * noise(183, 5, 0.4), 0.02 * noise(184, 5, 0.4)))
    out -= 0.9 * np.exp(-(crack.edge() / 0.025) ** 2) * step(-0.2, 1.0, noise(185, 4, 0.3))
    out = blur(out + 0.5 * chisel(186, 26, 0.6)[0] + 0.05 * noise(187, 40, 0.8), 1.0)
    open_sky = 0.60 + 0.20 * cavity(out, 5) + 0.20 * cavity(out, 18) + 0.16 * cavity(out, 60) + 0.05 * noise(188, 30, 0.8)
    n = normal(unit(out), (out.max() - out.min()) * 0.8, metres)
    packed = np.concatenate([n[..., :2] * 0.5 + 0.5, np.clip(open_sky, 0.05, 1)[..., None]], -1)
    Image.fromarray((packed * 255 + 0.5).astype(np.uint8)).save(f'{OUT}/{name}.jpg', quality=85, subsampling=0, optimize=True)


def cobble():
    """River stones set in earth."""
    c = Cells(90, 8, 2, bend=(0.012 * noise(91, 6, 0.3), 0.012 * noise(92, 6, 0.3)), loose=0.75)
    dome = np.sqrt(np.clip(step(0.03, 0.42, c.edge()), 0, 1))
    h = unit(dome * (0.72 + 0.28 * c.value(93)) + 0.05 * noise(94, 16, 0.6))
    t = 0.34 + 0.40 * c.value(95) + 0.16 * cavity(h, 18) + 0.06 * noise(96, 14, 0.5)
    stone = ramp(t, 'stone_dark', 'stone', 'stone_warm', mix('stone_warm', 'cream', 0.5))
    gap = step(0.30, 0.10, dome)[..., None]
    return stone * (1 - gap) + C['path_dark'] * 0.5 * gap, h, 0.06, 2.0, 0.85


def strokes(seed, count, length, width, draw, way=(0, 6.283)):
    """Lays `count` curved blades on the picture, later ones on top. draw(image slices, mask, t, ridge, g) paints one."""
    g = rng(seed)
    for k in range(count):
        L, W = g.uniform(*length), g.uniform(*width)
        a, bow = g.uniform(*way), g.uniform(-0.25, 0.25)
        m = int(L / 2 + W + 3)
        yy, xx = np.mgrid[-m:m + 1, -m:m + 1].astype(float)
        t = (xx * np.cos(a) + yy * np.sin(a)) / L + 0.5
        s = (-xx * np.sin(a) + yy * np.cos(a)) / W + bow * 4 * (t - 0.5) ** 2 * L / W * 0.5
        wide = np.clip(np.minimum(t * 5, (1 - t) * 1.6), 0, 1) ** 0.8
        ridge = 1 - np.abs(s) / (wide + 1e-6)
        mask = np.clip(ridge * wide * W * 0.5, 0, 1) * ((t > 0) & (t < 1))
        x, y = g.integers(0, N, 2)
        rows = np.arange(y - m, y + m + 1) % N; cols = np.arange(x - m, x + m + 1) % N
        draw(np.ix_(rows, cols), mask, t, np.clip(ridge, 0, 1), g, k / count)


def grass():
    """Short broad blades, later ones lighter and on top."""
    ground = 0.35 + 0.10 * noise(100, 4, 0.3)
    h = unit(noise(101, 5, 0.4)) * 0.25
    c = ramp(ground, mix('grass_dark', 'path_dark', 0.25), 'grass_dark', 'grass')
    patch = noise(102, 3, 0.2)

    def draw(at, mask, t, ridge, g, age):
        nonlocal c, h
        m = mask[..., None]
        tone = 0.24 + 0.34 * age + 0.30 * t + 0.10 * ridge + 0.07 * patch[at] + g.uniform(-0.09, 0.09)
        c[at] = c[at] * (1 - m) + ramp(tone, 'grass_dark', mix('grass_dark', 'grass', 0.6), 'grass', 'grass_light') * m
        h[at] = h[at] * (1 - mask) + (0.2 + 0.5 * age + 0.22 * ridge * t) * mask
    strokes(103, 3600, (60, 120), (9, 15), draw)
    return c * (1 + 0.22 * cavity(h, 8))[..., None] * (0.32, 0.355, 0.36), unit(blur(h, 0.7)), 0.05, 2.5, 0.95


def forest():
    """What lies under firs: needles, old leaves, moss, a few cones."""
    ground = 0.40 + 0.14 * noise(150, 3, 0.3) + 0.06 * noise(151, 16, 0.6)
    h = unit(noise(152, 5, 0.4)) * 0.35
    c = ramp(ground, mix('path_dark', 'black', 0.55), mix('path_dark', 'black', 0.2), mix('path_dark', 'oak', 0.5))
    moss = step(0.35, 1.3, noise(153, 3, 0.35))
    c = c * (1 - moss[..., None]) + ramp(0.4 + 0.2 * noise(154, 24, 0.7), mix('moss', 'fir_dark', 0.6), mix('moss', 'grass_dark', 0.5), 'moss') * moss[..., None]
    h = h + 0.22 * moss

    def lay(low, mid, high, rise):
        def draw(at, mask, t, ridge, g, age):
            nonlocal c, h
            mask = mask * (1 - 0.85 * moss[at] * (age < 0.8))
            m = mask[..., None]
            c[at] = c[at] * (1 - m) + ramp(0.2 + 0.4 * age + 0.25 * ridge + g.uniform(-0.2, 0.2), low, mid, high) * m
            h[at] = h[at] * (1 - mask) + (0.35 + rise * (0.4 * age + 0.4 * ridge)) * mask
        return draw
    strokes(157, 20, (300, 700), (9, 15), lay(mix('bark', 'black', 0.7), mix('bark', 'path_dark', 0.4), mix('bark', 'path_dark', 0.2), 1.2))    # roots
    strokes(155, 9000, (16, 36), (3, 4), lay(mix('oak', 'black', 0.6), mix('oak', 'path_dark', 0.4), mix('clay', 'path', 0.4), 0.4))
    strokes(156, 260, (22, 40), (12, 19), lay(mix('path_dark', 'black', 0.35), mix('oak', 'path_dark', .4), mix('clay', 'path', 0.5), 0.9))
    return c * (1 + 0.20 * cavity(h, 8))[..., None] * (0.32, 0.41, 0.46), unit(blur(h, 0.6)), 0.06, 4.5, 0.96


def straw():
    """Long stalks hanging down: hay, thatch, brooms."""
    h = np.full((N, N), 0.1); c = np.full((N, N, 3), 1.0) * C['straw'] * 0.25

    def draw(at, mask, t, ridge, g, age):
        m = mask[..., None]
        tone = 0.25 + 0.35 * age + 0.30 * ridge + g.uniform(-0.18, 0.18)
        c[at] = c[at] * (1 - m) + ramp(tone, mix('straw', 'black', 0.72), mix('straw', 'path_dark', 0.4), 'straw', 'cream') * m
        h[at] = h[at] * (1 - mask) + (0.2 + 0.45 * age + 0.3 * ridge) * mask
    strokes(140, 2600, (150, 330), (8, 14), draw, (1.35, 1.79))
    return c, unit(h), 0.05, 2.0, 0.95


def path():
    """Trodden earth: flat stones half sunk in it, pebbles of two sizes between them."""
    h = unit(noise(110, 3, 0.35) + 0.30 * noise(111, 14, 0.6)) * 0.5
    t = 0.46 + 0.12 * noise(112, 3, 0.2) + 0.05 * noise(113, 18, 0.6) + 0.14 * cavity(h, 20) + 0.03 * noise(109, 60, 1.0)
    c = ramp(t, 'earth_dark', mix('earth_dark', 'earth', 0.6), 'earth', 'earth_pale')
    heap = step(-0.3, 1.0, noise(108, 3, 0.3))                             # the large ones lie together
    for seed, n, few, low, high in ((104, 11, 0.52, 0.26, 0.44), (114, 21, 0.86, 0.18, 0.40), (117, 46, 0.84, 0.16, 0.36)):
        large = n < 20
        p = Cells(seed, n, 2, bend=[0.055 / n * noise(seed + k, n * 1.2, 0.3) for k in (1, 2)], loose=0.7)
        r = low + (high - low) * p.value(seed + 1)
        there = (p.value(seed + 2) > few) * (heap if large else 1)
        d = np.where(there > 0.35, np.minimum(p.d[..., 0] / r, 1.25 - 1.6 * p.edge()), 9.0)
        dome = np.clip(1 - d ** 2, 0, 1) ** (0.28 if large else 0.5)
        m = step(0.10, 0.50, dome) * (0.92 if large else 1)
        stone = ramp(0.15 + 0.45 * p.value(seed + 4) + 0.25 * dome + 0.05 * noise(seed + 5, 30, 0.7), 'earth_dark', mix('stone_dark', 'earth', 0.5), mix('stone', 'earth', 0.55), mix('stone_warm', 'earth_pale', 0.5))
        dark = np.exp(-(np.clip(d - 0.92, 0, 9) / 0.2) ** 2) * (1 - m)
        c = c * (1 - 0.5 * dark)[..., None]
        c = c * (1 - m[..., None]) + stone * m[..., None]
        h = np.maximum(h - 0.08 * dark, (0.42 + (0.24 if large else 0.34) * dome + 0.02 * noise(seed + 6, 20, 0.5)) * m)
    return c * (0.71, 0.69, 0.59), unit(blur(h, 0.8)), 0.05, 5.0, 0.93


def concrete():
    """Cast panels, rain-streaked; smooth where it is wet."""
    y, x = (Y * 2) % 1, (X * 1) % 1
    seam = np.minimum(np.minimum(y, 1 - y) / 2, np.minimum(x, 1 - x)) * N
    edge = step(2.5, 7, seam)
    hole = np.zeros((N, N))
    for a in (0.2, 0.8):
        for b in (0.25, 0.75):
            hole = np.maximum(hole, np.exp(-((((x - a) * N) ** 2 + ((y - b) * N / 2) ** 2) / 10 ** 2) ** 2))
    streak = noise(121, 5, 0.5, 14)
    h = unit(edge - 0.5 * hole + 0.05 * noise(122, 25, 0.8) + 0.05 * noise(123, 4, 0.3))
    t = 0.55 + 0.10 * noise(124, 3, 0.4) + 0.10 * streak + 0.05 * noise(125, 40, 0.7)
    wet = step(-0.3, 1.0, noise(126, 3, 0.4) + 0.5 * streak)
    c = ramp(t, 'concrete_dark', mix('concrete_dark', 'concrete', 0.6), 'concrete', mix('concrete', 'cream', 0.4))
    return c * (0.35 + 0.65 * edge * (1 - 0.8 * hole) * (1 - 0.35 * wet))[..., None], h, 0.012, 3.0, 0.75 - 0.5 * wet


def weave():
    """Red and black cross-stitch for rugs, towels and hems: one quarter of a motif, mirrored."""
    cells = 64
    g = np.zeros((cells, cells), int)
    yy, xx = np.mgrid[0:cells, 0:cells]
    a, b = np.abs(xx % 32 - 15.5), np.abs(yy % 32 - 15.5)
    d = a + b
    g[(d < 15) & (d > 11)] = 1
    g[(d <= 11) & (d > 9)] = 2
    g[(d < 7) & ((a < 1) | (b < 1) | (np.abs(a - b) < 1))] = 1
    g[(d > 17) & (d < 21)] = 2
    g[(d >= 23) & (np.abs(a - b) < 2)] = 1
    g[(d > 28)] = 1
    k = N // cells
    big = np.kron(g, np.ones((k, k), int))
    thread = np.kron(np.ones((cells, cells)), np.sin(np.linspace(0, np.pi, k, endpoint=False) + 0.1)[None] ** 0.5
                     * np.sin(np.linspace(0, np.pi, k, endpoint=False) + 0.1)[:, None] ** 0.5)
    c = np.array([C['cream'], C['red'], C['black']])[big]
    h = unit(thread + 0.06 * noise(131, 40, 0.8))
    return c * (0.55 + 0.5 * thread + 0.04 * noise(132, 4, 0.4))[..., None], h, 0.006, 0.9, 0.95


# name: (recipe, mean brightness when it carries grain only, hue it keeps). The first five also cover the ground and the bridge.
RECIPES = dict(leafy_grass=(grass, None, None), rocky_trail=(path, None, None), forrest_ground_01=(forest, None, None),
               rock_face_03=(rock, 0.42, 'stone_warm'), old_planks_02=(planks, 0.45, 'oak_grey'),
               cobble=(cobble, 0.45, None), wood=(wood, 0.48, None), shingle=(shingle, 0.45, None), plaster=(plaster, 0.86, None),
               bark=(bark, 0.42, None), straw=(straw, 0.62, None), weave=(weave, None, None), concrete=(concrete, 0.45, None))
UNDRAWN = 'forrest_ground_01_arm', 'forrest_ground_01_nor', 'leafy_grass_arm'   # the ground needs no more of these


def sheet(path, tiles=2, px=240):
    """Every texture laid 2 x 2 and lit from the left above: shows seams and repeats."""
    light, cards = np.array([-0.55, 0.55, 0.63]), []
    for n in RECIPES:
        d, m = (np.asarray(Image.open(f'{OUT}/{n}_{k}.jpg'), float) / 255 if f'{n}_{k}' not in UNDRAWN else np.array([[[.5, .5, 1]]]) for k in ('diff', 'nor'))
        lit = d ** 2.2 * (0.45 + 0.95 * np.clip((m * 2 - 1) @ light, 0, 1))[..., None]
        if RECIPES[n][1] and not RECIPES[n][2]:                            # a grain texture in the colour it is mostly painted with
            lit = lit / RECIPES[n][1] * C[dict(cobble='stone_warm', wood='oak').get(n) or dict(plaster='lime').get(n, n)]
        im = Image.fromarray((np.clip(np.tile(lit, (tiles, tiles, 1)), 0, 1) ** (1 / 2.2) * 255).astype(np.uint8))
        cards.append(np.asarray(im.resize((px, px), Image.LANCZOS)) / 255)
    cards += [cards[0] * 0] * (-len(cards) % 5)
    picture.save(path, np.concatenate([np.concatenate(cards[i:i + 5], 1) for i in range(0, len(cards), 5)]))


if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    book = f'{ROOT}/art/lib/land/textures.json'
    known = json.load(open(book)) if os.path.exists(book) else {}
    for name in sys.argv[1:] or [*RECIPES, 'limestone_form']:
        if name == 'limestone_form':
            cliff(name)
            continue
        recipe, grey, tint = RECIPES[name]
        colour, h, depth, tile, rough = recipe()
        mean = save(OUT, name, colour, h, depth, tile, rough, grey=grey, tint=tint)
        for kind in ('nor', 'arm'):
            if f'{name}_{kind}' in UNDRAWN:
                os.remove(f'{OUT}/{name}_{kind}.jpg')
        known[name] = dict(tile=tile, mean=[round(float(x), 3) for x in mean], grain=bool(grey))
        print(name, known[name])
    with open(book, 'w') as f:
        json.dump(known, f, indent=1, sort_keys=True)
    sheet(f'{SHEETS}/textures.png')

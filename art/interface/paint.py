"""Paints things on a clear ground with the shapes of skills.py. Light falls as on the rendered items: warm from the upper left, cool from behind."""
import os
import numpy as np
from PIL import Image
from skills import FINE, SIZE, at, both, line

SUN, BACK = (np.array(v) / np.linalg.norm(v) for v in ((-0.50, 0.66, 0.56), (0.86, -0.10, 0.30)))
SHINE = (SUN + (0, 0, 1)) / np.linalg.norm(SUN + (0, 0, 1))


def paint(layers, size=SIZE, rim=0.035):
    """Layers are (colour, shape, how strongly it glows, how broad its rounded edge is); two colours run from top to bottom."""
    n = size * FINE
    g = (np.arange(n) + 0.5) / n * 2 - 1
    X, Y = np.meshgrid(g, -g)
    img, cover, nearest = np.zeros((n, n, 3)), np.zeros((n, n, 1)), np.full((n, n), 9.0)
    for colour, shape, *more in layers:
        glow, edge = (*more, *(0, 0.14)[len(more) :])
        d, c = shape(X, Y), np.array(colour, float)
        if c.ndim == 2:
            t = np.clip(0.5 - 0.6 * Y, 0, 1)[..., None]
            c = c[0] * (1 - t) + c[1] * t
        if glow:
            a = (0.50 * min(glow, 1.2) * np.exp(-np.maximum(d, 0) * 11) * np.clip((1 - np.maximum(np.abs(X), np.abs(Y))) / 0.16, 0, 1) - 0.012).clip(0)[..., None]
            img, cover = img * (1 - a) + c * a, 1 - (1 - cover) * (1 - a)
        else:
            nearest = np.minimum(nearest, d)
            img *= (1 - 0.50 * np.clip(1 - np.roll(d, (n // 36, n // 64), (0, 1)) / 0.09, 0, 1))[..., None]  # its shadow
        t = np.clip(-d / edge, 0, 1)
        gy, gx = np.gradient(np.sqrt(t * (2 - t)) * edge * 0.8, 2 / n)
        N = np.dstack([-gx, gy, np.ones_like(gx)])
        N /= np.linalg.norm(N, axis=2)[..., None]
        sun, back, shine = (np.clip(N @ v, 0, 1)[..., None] for v in (SUN, BACK, SHINE))
        body = c * (0.34 + 0.92 * sun * (1, 0.95, 0.86) + 0.55 * back * (0.55, 0.72, 1)) + 0.30 * shine**30
        if glow:
            body = body * (1 - 0.6 * min(glow, 1)) + (c * 0.72 + 0.30) * 0.6 * min(glow, 1)
        k = np.clip(0.5 - d * n / 2, 0, 1)[..., None]
        img, cover = img * (1 - k) + np.clip(body, 0, 1) * k, 1 - (1 - cover) * (1 - k)
    dark = 0.65 * np.clip(0.5 - (nearest - rim) * n / 2, 0, 1)[..., None] * (1 - cover)
    img, cover = img + dark * 0.03, cover + dark
    rgba = np.dstack([np.clip(img / np.maximum(cover, 1e-4), 0, 1), cover])
    return Image.fromarray((rgba * 255).astype(np.uint8), 'RGBA').convert('RGBa').resize((size, size), Image.LANCZOS).convert('RGBA')


def small(picture, colours=160):
    """With a palette of its own: Pillow's leaves steps in light that fades into clear ground."""
    a = np.asarray(picture.convert('RGBa'), float).reshape(-1, 4)
    own = np.unique(a, axis=0)
    palette = own[np.linspace(0, len(own) - 1, colours).astype(int)]
    for _ in range(12):
        near = np.argmin((palette**2).sum(1) - 2 * own @ palette.T, axis=1)
        count = np.bincount(near, minlength=colours)
        palette = np.column_stack([np.bincount(near, c, colours) for c in own.T]) / np.maximum(count, 1)[:, None]
    palette = np.round(palette[np.argsort(palette[:, 3])])
    palette[0] = 0  # clear ground stays clear
    out = Image.fromarray(np.argmin((palette**2).sum(1) - 2 * a @ palette.T, axis=1).astype(np.uint8).reshape(picture.size[::-1]), 'P')
    out.putpalette(np.clip(np.round(palette[:, :3] * 255 / np.maximum(palette[:, 3:], 1)), 0, 255).astype(np.uint8).tobytes())
    out.info['transparency'] = palette[:, 3].astype(np.uint8).tobytes()
    return out


def save(folder, pictures, size=SIZE):
    """pictures: name, layers"""
    os.makedirs(folder, exist_ok=True)
    for name, layers in pictures.items():
        out = small(paint(layers, size))
        out.save(f'{folder}/{name}.png', optimize=True, transparency=out.info['transparency'])
    print(len(pictures), 'pictures in', folder)


# ---------------------------------------------------------------- more shapes


def box(a, b, c, d, r=0.0):
    """From one corner to the other, its corners rounded."""
    x, y, w, h = (a + c) / 2, (b + d) / 2, abs(c - a) / 2 - r, abs(d - b) / 2 - r

    def f(X, Y):
        u, v = np.abs(X - x) - w, np.abs(Y - y) - h
        return np.hypot(np.maximum(u, 0), np.maximum(v, 0)) + np.minimum(np.maximum(u, v), 0) - r

    return f


meet = lambda *f: lambda x, y: np.max([g(x, y) for g in f], axis=0)  # only where all of them are
grow = lambda f, r: lambda x, y: f(x, y) - r
lens = lambda w, h: (lambda r: lambda x, y: np.hypot(np.abs(x), np.abs(y) + r - h) - r)((w * w + h * h) / (2 * h))  # an almond, w and h to each side
dots = lambda r, *places: both(*[at(lambda x, y: np.hypot(x, y) - r, *p) for p in places])
strokes = lambda w, *lines: both(*[line(a, b, w) for p in lines for a, b in zip(p, p[1:])])

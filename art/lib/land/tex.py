"""The texture workshop: tiling pictures out of numpy.

Everything starts as a height picture (what sticks out, what is cut in); colour,
normals, roughness and corner shading all follow from it, so they always agree.
All helpers wrap round the edges, hence every picture tiles.

Pictures are float arrays, N x N, row 0 at the top, +v up.
"""
import os
import numpy as np
from scipy import ndimage
from scipy.spatial import cKDTree
from PIL import Image
from .palette import C, screen

N = 1024
Y, X = np.meshgrid(np.arange(N) / N, np.arange(N) / N, indexing='ij')     # 0..1 down, 0..1 right


def rng(seed):
    return np.random.default_rng(seed)


def unit(a):
    """Stretches a picture to 0..1."""
    return (a - a.min()) / (a.max() - a.min() + 1e-9)


def step(lo, hi, x):
    t = np.clip((x - lo) / (hi - lo), 0, 1)
    return t * t * (3 - 2 * t)


def blur(a, px):
    s = (px, px) if np.isscalar(px) else px
    return ndimage.gaussian_filter(a, s if a.ndim == 2 else (*s, 0), mode='wrap')


def noise(seed, size=8, rough=1.0, stretch=1.0):
    """Cloudy noise, mean 0, deviation 1. size: blobs across the picture; rough: 0 smooth .. 1.5 grainy;
    stretch > 1 draws it out downwards (wood), < 1 sideways (strata)."""
    f = np.fft.fftfreq(N) * N
    fy, fx = np.meshgrid(f * stretch ** 0.5, f / stretch ** 0.5, indexing='ij')
    r = np.hypot(fx, fy)
    spectrum = np.exp(-(size / 2.5 / np.maximum(r, 1e-6)) ** 4) / np.maximum(r, size) ** (3.2 - 1.6 * rough)
    spectrum[0, 0] = 0
    a = np.fft.ifft2(np.fft.fft2(rng(seed).standard_normal((N, N))) * spectrum).real
    return a / a.std()


class Cells:
    """A tiling scatter of seeds, and for every pixel its k nearest: i (which), d (how far), dx, dy (in tiles)."""

    def __init__(s, seed, n, k=2, stretch=1.0, bend=None, loose=0.85):
        g = rng(seed)
        ny = max(1, round(n / stretch ** 0.5)); nx = max(1, round(n * stretch ** 0.5))
        py, px = np.meshgrid(np.arange(ny), np.arange(nx), indexing='ij')
        p = np.stack([(px + 0.5 + (py % 2) * 0.5 + (g.random(px.shape) - 0.5) * loose) / nx,
                      (py + 0.5 + (g.random(px.shape) - 0.5) * loose) / ny], -1).reshape(-1, 2) % 1
        q = np.stack([X, Y], -1).reshape(-1, 2)
        if bend is not None:
            q = (q + np.stack([b.ravel() for b in bend], -1)) % 1
        s.scale = np.array([nx, ny]) / n
        s.d, s.i = cKDTree(p * s.scale, boxsize=s.scale).query(q * s.scale, k=range(1, k + 1))
        off = q[:, None] - p[s.i]
        off -= np.round(off)
        s.dx, s.dy = off[..., 0].reshape(N, N, k), off[..., 1].reshape(N, N, k)
        s.d, s.i, s.count = s.d.reshape(N, N, k) * n, s.i.reshape(N, N, k), len(p)

    def edge(s):
        """0 on the seam between two cells, about 0.5 in the middle."""
        return (s.d[..., 1] ** 2 - s.d[..., 0] ** 2) / (2 * (s.d[..., 1] + s.d[..., 0]) * 0.5 + 1e-6) / 2

    def value(s, seed, k=0):
        """One random number 0..1 for each cell."""
        return rng(seed).random(s.count)[s.i[..., k]]


def ramp(t, *colours):
    """Paints 0..1 with colours (names or linear triples), evenly spaced."""
    c = np.array([C[x] if isinstance(x, str) else x for x in colours])
    t = np.clip(t, 0, 1) * (len(c) - 1)
    i = np.minimum(t.astype(int), len(c) - 2)
    f = (t - i)[..., None]
    return c[i] * (1 - f) + c[i + 1] * f


def cavity(h, px, gain=1.0):
    """-1 in the hollows .. +1 on the edges and tops, looked at with a brush of px."""
    d = h - blur(h, px)
    return np.clip(d / (d.std() * 2.5 + 1e-9) * gain, -1, 1)


def normal(h, depth, tile):
    """Normal map of a height picture 0..1 that is `depth` metres deep on a tile of `tile` metres."""
    s = depth * N / tile
    gx = (np.roll(h, -1, 1) - np.roll(h, 1, 1)) * 0.5 * s
    gy = (np.roll(h, 1, 0) - np.roll(h, -1, 0)) * 0.5 * s                  # up in the picture
    n = np.stack([-gx, -gy, np.ones_like(h)], -1)
    return n / np.linalg.norm(n, axis=-1, keepdims=True)


def save(folder, name, colour, h, depth, tile, rough=0.85, metal=0.0, quality=88, grey=None, tint=None):
    """Writes name_diff, name_nor and name_arm.jpg (corner shading, roughness, metal) and returns the mean colour.

    grey: brightness that the picture's mean is brought to, with its mean hue taken out; such a texture
    carries only grain, and the vertex colours say what colour the thing is. tint: a colour whose hue it keeps after
    all, for things that are drawn without vertex colours."""
    if grey:
        light = colour @ (0.3, 0.6, 0.1)
        hue = colour / light[..., None]
        colour = (light / light.mean() * grey)[..., None] * (hue / hue.mean((0, 1))) ** 0.35
    if tint:
        colour = colour * (C[tint] / (C[tint] @ (0.3, 0.6, 0.1))) ** 0.75
    os.makedirs(folder, exist_ok=True)

    def write(kind, a):
        Image.fromarray((np.clip(a, 0, 1) * 255 + 0.5).astype(np.uint8)).save(
            f'{folder}/{name}_{kind}.jpg', quality=quality, subsampling=0 if kind == 'nor' else 2, optimize=True)
    ao = 1 - 0.75 * np.clip(blur(h, 14) - h, 0, 1) / (np.clip(blur(h, 14) - h, 0, 1).max() + 1e-9)
    write('diff', screen(colour))
    write('nor', normal(h, depth, tile) * 0.5 + 0.5)
    write('arm', np.stack([ao, np.broadcast_to(rough, h.shape), np.broadcast_to(metal, h.shape)], -1))
    return colour.mean((0, 1))


class Cutout:
    """A picture with holes: leaves and needles painted one over the other on nothing. u to the right, v up, 0..1."""

    def __init__(s, width=512, height=512, over=2):
        s.w, s.h, s.over = width * over, height * over, over
        s.rgb, s.a = np.zeros((s.h, s.w, 3)), np.zeros((s.h, s.w))

    def leaf(s, u, v, way, length, width, dark, light, belly=0.42, bow=0.0, rib=0.25, edge=0.75):
        """One leaf from (u, v) on, pointing `way` degrees from upright to the right; length and width as parts of the
        picture's height. belly: where it is widest; rib: how far its two halves differ; edge: darker rim."""
        L, W = length * s.h, width * s.h / 2
        a = np.radians(way); dx, dy = np.sin(a), -np.cos(a)
        x0, y0 = u * s.w, (1 - v) * s.h
        m = W + abs(bow) * L + 3
        xs, ys = sorted((x0, x0 + dx * L)), sorted((y0, y0 + dy * L))
        i0, i1 = max(0, int(ys[0] - m)), min(s.h, int(ys[1] + m) + 1)
        j0, j1 = max(0, int(xs[0] - m)), min(s.w, int(xs[1] + m) + 1)
        if i0 >= i1 or j0 >= j1:
            return
        yy, xx = np.mgrid[i0:i1, j0:j1].astype(float)
        t = ((xx - x0) * dx + (yy - y0) * dy) / L
        q = (-(xx - x0) * dy + (yy - y0) * dx) - bow * L * 4 * t * (1 - t)
        tt = np.clip(t, 0, 1)
        k = np.where(tt < belly, np.sin(tt / belly * np.pi / 2), np.cos((tt - belly) / (1 - belly) * np.pi / 2) ** 0.8)
        half = W * np.maximum(k, 0)
        mask = np.clip(half - np.abs(q) + 0.5, 0, 1) * (t > 0) * (t < 1)
        tone = 0.25 + 0.55 * tt + rib * np.sign(q) * np.clip(np.abs(q) / 2, 0, 1) * 0.5
        c = np.asarray(dark) + (np.asarray(light) - dark) * np.clip(tone, 0, 1)[..., None]
        c = c * (edge + (1 - edge) * np.clip((half - np.abs(q)) / 4, 0, 1))[..., None]
        mk = mask[..., None]
        s.rgb[i0:i1, j0:j1] = s.rgb[i0:i1, j0:j1] * (1 - mk) + c * mk
        s.a[i0:i1, j0:j1] = np.maximum(s.a[i0:i1, j0:j1], mask)

    def save(s, path, size=None):
        """The holes are filled with the colour of the nearest leaf, so that no dark rim shows from afar. size: width and
        height to bring it to."""
        near = ndimage.distance_transform_edt(s.a < 0.5, return_distances=False, return_indices=True)
        rgb = np.where(s.a[..., None] > 0.5, s.rgb, s.rgb[near[0], near[1]])
        o = s.over
        small = lambda m: m.reshape(s.h // o, o, s.w // o, o, -1).mean((1, 3))
        im = np.concatenate([screen(small(rgb)), small(s.a)], -1)
        im = Image.fromarray((np.clip(im, 0, 1) * 255 + 0.5).astype(np.uint8))
        (im.resize(size, Image.LANCZOS) if size else im).save(path, optimize=True)

"""Clips as strips of frames, in seconds and without Blender: the kept model files, moved, lit and drawn here."""
import numpy as np
from .. import glb
from . import tex
from .model import ASSETS
from .move import HELD, bend
from .rig import MAN

ENDS = ('hand_R', 'hand_L', 'head', 'foot_R', 'foot_L')
SUN = np.array((-0.45, 0.75, 0.48))
SOFT = 2  # drawn so much larger, then shrunk


def worn(file, how=None):
    """The pieces of a file below assets/, ready to be moved. how: the way a thing hangs on him (move.HELD)."""
    out = []
    for a, tri in glb.read(f'{ASSETS}/{file}.glb')[0].values():
        if how:
            bone, A, at = HELD[how]
            a = {**a, 'p': a['p'] @ A.T + at, 'n': a['n'] @ A.T, 'w': {bone: np.ones(len(a['p']))}}
        else:
            a['w'] = {b: w for b, w in zip(MAN, a['w'].T) if w.any()}
        out.append((a, tri))
    return out


def moments(frames, n, ends=ENDS):
    """The numbers of n frames between which equally much happens, so that quick blows get their share."""
    P = np.array([[T[b][1] for b in ends] + [T[b][1] + T[b][0] @ (0, -0.4, 0.6) for b in ends[:2]] for T in frames])
    way = np.r_[0, np.cumsum(np.linalg.norm(np.diff(P, axis=0), axis=2).sum(1) + 0.06)]
    return [int(np.argmin(abs(way - x))) for x in np.linspace(0, way[-1], n)]


def strips(path, rows, n=8, gap=1.8, high=2.35, low=-0.3, tilt=20, scale=92, joints=None):
    """rows: [(pieces, clip, yaw, text)]; yaw 180 shows him from behind, -90 from his left. scale: pixels for a metre;
    joints: a beast's."""
    from multiprocessing import Pool
    from PIL import Image, ImageDraw

    solved, tiles, texts = {}, [], []
    for r, (pieces, clip, yaw, text) in enumerate(rows):
        frames = solved.setdefault(id(clip), clip.frames())
        top = 3 + r * int((high - low) * scale)
        texts.append(((4, top), text))
        for i, k in enumerate(moments(frames, n)):
            tiles.append((pieces, frames[k], yaw, tilt, gap, high, low, scale, joints))
            texts.append(((int((i + 0.78) * gap * scale), top), f'{k * clip.length / (len(frames) - 1):.2f}'))
    with Pool(4) as pool:
        drawn = pool.starmap(_figure, tiles, 3)
    sheet = np.vstack([np.hstack(drawn[r * n : r * n + n]) for r in range(len(rows))])
    im = Image.fromarray((sheet * 255).astype(np.uint8))
    pen = ImageDraw.Draw(im)
    for place, text in texts:
        pen.text(place, text, (20, 25, 30))
    im.save(path)


def glance(path, rows, across=11, gap=1.5, high=2.35, low=-0.2, tilt=22, scale=74):
    """Many clips on one sheet, each from behind at the moment that differs most from its beginning. rows: [(pieces, clip, name)]."""
    from multiprocessing import Pool
    from PIL import Image, ImageDraw

    tiles = []
    for pieces, clip, _ in rows:
        frames = clip.frames()
        P = np.array([[T[b][1] for b in ENDS] for T in frames])
        tiles.append((pieces, frames[int(np.linalg.norm(P - P[0], axis=2).sum(1).argmax())], 180, tilt, gap, high, low, scale))
    with Pool(4) as pool:
        drawn = pool.starmap(_figure, tiles, 3)
    drawn += [np.full_like(drawn[0], 0.38)] * (-len(drawn) % across)
    im = Image.fromarray((np.vstack([np.hstack(drawn[i : i + across]) for i in range(0, len(drawn), across)]) * 255).astype(np.uint8))
    pen, (h, w) = ImageDraw.Draw(im), drawn[0].shape[:2]
    for i, (_, _, name) in enumerate(rows):
        pen.text((i % across * w + 3, i // across * h + 2), name, (235, 230, 215))
    im.save(path, quality=68)


TRIM = tex.draw()['trim'] ** 2.2


def _figure(pieces, T, yaw, tilt, gap, high, low, scale, joints=None):
    """One tile: a figure in a pose over its shadow."""
    y, t = np.radians((yaw, tilt))
    Y = np.array([[np.cos(y), 0, np.sin(y)], [0, 1, 0], [-np.sin(y), 0, np.cos(y)]])
    X = np.array([[1, 0, 0], [0, np.cos(t), -np.sin(t)], [0, np.sin(t), np.cos(t)]])
    w, h, k = int(gap * scale) * SOFT, int((high - low) * scale) * SOFT, scale * SOFT
    screen = lambda p: (p @ X.T * (1, -1, 1) + (gap / 2, high * 0.93, 0)) * k
    colour = np.repeat(np.linspace(0.42, 0.34, h), w)[:, None] * (0.97, 1, 1.02)
    found, shade = [], []
    for a, tri in pieces:
        b, tri = bend(a, T, joints), tri.reshape(-1, 3)
        p, n = b['p'] @ Y.T, b['n'] @ Y.T
        n = np.where((n @ X[2] < -0.3)[:, None], -n, n)  # inner faces are seen from behind
        light = np.clip(n @ SUN, 0, 1)[:, None] * (1.75, 1.6, 1.35) + (0.52 + 0.22 * n[:, 1:2]) * (0.8, 0.95, 1.15)
        q = _fill(np.column_stack([screen(p), b['uv'] * (tex.W, tex.H), b['col'] * light]).astype(np.float32), tri)
        found.append(q[(q[:, 0] >= 0) & (q[:, 0] < w) & (q[:, 1] >= 0) & (q[:, 1] < h)])
        shade.append(_fill(screen(p - SUN * (p[:, 1:2] / SUN[1])).astype(np.float32), tri[::2]))
    q = np.vstack(shade)
    q = q[(q[:, 0] >= 0) & (q[:, 0] < w) & (q[:, 1] >= 0) & (q[:, 1] < h)].astype(int)
    colour[q[:, 1] * w + q[:, 0]] = 0.24
    q = np.vstack(found)
    q = q[np.argsort(q[:, 2], kind='stable')]  # the nearest is written last
    x, y, _, u, v = q[:, :5].astype(int).T
    colour[y * w + x] = np.clip(TRIM[v % tex.H, u % tex.W] * q[:, 5:], 0, 1) ** (1 / 2.2)
    return colour.reshape(h // SOFT, SOFT, w // SOFT, SOFT, 3).mean((1, 3))


def _fill(rows, tri):
    """Points that fill each triangle on the screen (the first two columns), all columns blended between its corners."""
    a, b, c = (rows[tri[:, i]] for i in range(3))
    side = np.max([np.abs(d[:, :2]).max(1) for d in (a - b, b - c, c - a)], 0)
    n, out = np.clip(np.ceil(side), 1, 150).astype(int), []
    for k in np.unique(n):
        i, j = np.nonzero(np.add.outer(np.arange(k + 1), np.arange(k + 1)) <= k)
        t = n == k
        out.append((a[t, None] + (b[t] - a[t])[:, None] * (i / k)[:, None] + (c[t] - a[t])[:, None] * (j / k)[:, None]).reshape(-1, rows.shape[1]))
    return np.vstack(out).astype(np.float32)

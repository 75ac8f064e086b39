"""Clips as strips of frames, in seconds and without Blender: the kept model files, moved, lit and drawn here."""
import ctypes, functools, os, subprocess
import numpy as np
from .. import glb
from . import tex
from .model import ASSETS
from .move import HELD, bend
from .rig import MAN

ENDS = ('hand_R', 'hand_L', 'head', 'foot_R', 'foot_L')
SUN = np.array((-0.45, 0.75, 0.48))
SOFT = 2  # drawn so much larger, then shrunk


def worn(file, how=None, named=False):
    """The pieces of a file below assets/, ready to be moved. how: the way a thing hangs on him (move.HELD); named: by name."""
    out, found = [], glb.read(f'{ASSETS}/{file}.glb')[0]
    for a, tri in found.values():
        if how:
            bone, A, at = HELD[how]
            a = {**a, 'p': a['p'] @ A.T + at, 'n': a['n'] @ A.T, 'w': {bone: np.ones(len(a['p']))}}
        else:
            a['w'] = {b: w for b, w in zip(MAN, a['w'].T) if w.any()}
        out.append((a, tri))
    return dict(zip(found, out)) if named else out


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
        drawn = pool.starmap(figure, tiles, 3)
    sheet = np.vstack([np.hstack(drawn[r * n : r * n + n]) for r in range(len(rows))])
    im = Image.fromarray((sheet * 255).astype(np.uint8))
    pen = ImageDraw.Draw(im)
    for place, text in texts:
        pen.text(place, text, (20, 25, 30))
    im.save(path)


# how an outfit is looked at: yaw, tilt, width, top and foot of the picture in metres, pixels for a metre
TURNS = ((-30, 6, 1.1, 2.3, -0.1, 345), (-90, 6, 1.1, 2.3, -0.1, 345), (180, 6, 1.1, 2.3, -0.1, 345), (-32, 2, 0.6, 2.02, 1.34, 1200))


def turns(path, many, T, views=TURNS):
    """Figures as one meets them, a row for each list of pieces: from in front, aslant, from the side and behind, and the face."""
    from multiprocessing import Pool

    with Pool(4) as pool:
        drawn = pool.starmap(figure, [(pieces, T, *view) for pieces in many for view in views], 1)
    n, tall = len(views), max(d.shape[0] for d in drawn)
    drawn = [np.pad(d, ((0, tall - d.shape[0]), (0, 0), (0, 0)), constant_values=0.35) for d in drawn]
    tex.png(path, np.round(np.vstack([np.hstack(drawn[i : i + n]) for i in range(0, len(drawn), n)]) * 63) / 63)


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
        drawn = pool.starmap(figure, tiles, 3)
    drawn += [np.full_like(drawn[0], 0.38)] * (-len(drawn) % across)
    im = Image.fromarray((np.vstack([np.hstack(drawn[i : i + across]) for i in range(0, len(drawn), across)]) * 255).astype(np.uint8))
    pen, (h, w) = ImageDraw.Draw(im), drawn[0].shape[:2]
    for i, (_, _, name) in enumerate(rows):
        pen.text((i % across * w + 3, i // across * h + 2), name, (235, 230, 215))
    im.save(path, quality=68)


SHEETS = tex.draw()
TRIM, GLOW = SHEETS['trim'] ** 2.2, SHEETS['glow'] ** 2.2 * 1.5


def standing(pieces, T):
    """Where the points of all pieces are in a pose, with their triangles: what covered() takes."""
    return [(bend(a, T)['p'], tri) for a, tri in pieces]


def nearness(stands, yaw, tilt, middle, wide, tall, scale):
    """How near each pixel of a window round a place is, in pixels from that place toward the eye; -1e9 where nothing is."""
    y, t = np.radians((yaw, tilt))
    A = np.array([[1, 0, 0], [0, np.cos(t), -np.sin(t)], [0, np.sin(t), np.cos(t)]]) @ np.array([[np.cos(y), 0, np.sin(y)], [0, 1, 0], [-np.sin(y), 0, np.cos(y)]])
    depth = np.full((int(tall * scale), int(wide * scale)), -1e9, np.float32)
    for p, tri in stands:
        _fill(((p - middle) @ A.T * (1, -1, 1) + (wide / 2, tall / 2, 0)) * scale, tri, depth)
    return depth


def covered(stands, yaw, tilt, wide, high, low, scale):
    """Which pixels of a window before his middle show anything of him."""
    return nearness(stands, yaw, tilt, np.array((0, (high + low) / 2, 0)), wide, high - low, scale) > -1e9


def figure(pieces, T, yaw, tilt, gap, high, low, scale, joints=None):
    """One tile: a figure in a pose, its own shadow on it and on the ground."""
    y, t = np.radians((yaw, tilt))
    Y = np.array([[np.cos(y), 0, np.sin(y)], [0, 1, 0], [-np.sin(y), 0, np.cos(y)]])
    X = np.array([[1, 0, 0], [0, np.cos(t), -np.sin(t)], [0, np.sin(t), np.cos(t)]])
    w, h, k = int(gap * scale) * SOFT, int((high - low) * scale) * SOFT, scale * SOFT
    screen = lambda p: (p @ X.T * (1, -1, 1) + (gap / 2, high * 0.93, 0)) * k
    sun = np.array([np.cross((0, 1, 0), SUN), np.cross(SUN, np.cross((0, 1, 0), SUN)), SUN]) / np.linalg.norm(SUN)
    lamp = lambda p: (p @ sun.T * (1, -1, 1) + (1.8, 2.2, 0)) * 256  # the same place as the sun sees it
    dark = np.full((1024, 1024), -1e9, np.float32)
    depth, out = np.full((h, w), -1e9, np.float32), np.zeros((h, w, 11), np.float32)
    ground = np.array([(x, 0, z) for x, z in ((-4, -4), (4, -4), (4, 4), (-4, 4))], float)
    for a, tri in pieces:
        b = bend(a, T, joints)
        p, n = b['p'] @ Y.T, b['n'] @ Y.T
        n = np.where((n @ X[2] < -0.3)[:, None], -n, n)  # inner faces are seen from behind
        one = np.ones((len(p), 1))
        _fill(lamp(p), tri, dark)
        _fill(np.column_stack([screen(p), b['uv'] * (tex.W, tex.H), b['col'], n @ SUN, n[:, 1], lamp(p), one]), tri, depth, out)
    _fill(np.column_stack([screen(ground), np.tile((-1, -1, 0.13, 0.14, 0.15, 0.8, 1), (4, 1)), lamp(ground), np.ones(4)]), np.array((0, 1, 2, 0, 2, 3)), depth, out)
    u, v = out[..., 0].astype(int), out[..., 1].astype(int)
    x, y = (np.clip(out[..., i], 0, 1023).astype(int) for i in (7, 8))
    free = np.mean([dark[np.clip(y + j, 0, 1023), np.clip(x + i, 0, 1023)] < out[..., 9] + 6 for i in (-1, 0, 1) for j in (-1, 0, 1)], 0)
    light = (np.clip(out[..., 5], 0, 1) * free)[..., None] * (1.95, 1.75, 1.45) + (0.55 + 0.22 * out[..., 6:7]) * (0.8, 0.95, 1.15)
    skin = np.where((u < 0)[..., None], 1, TRIM[v % tex.H, u % tex.W])
    colour = np.where(out[..., 10:11] > 0, skin * out[..., 2:5] * light + GLOW[v % tex.H, u % tex.W] * (u >= 0)[..., None], 0.12)
    return (np.clip(colour, 0, 1) ** (1 / 2.2)).reshape(h // SOFT, SOFT, w // SOFT, SOFT, 3).mean((1, 3))


def _fill(rows, tri, depth, out=None):
    """Triangles onto a grid (fill.c): rows of x, y, nearness and what is kept for each pixel."""
    rows, tri = np.ascontiguousarray(rows, np.float32), np.ascontiguousarray(tri, np.int32).ravel()
    at = lambda a: a.ctypes.data_as(ctypes.c_void_p)
    _built().fill(at(rows), rows.shape[1] - 3, at(tri), len(tri) // 3, depth.shape[1], depth.shape[0], at(depth), at(out) if out is not None else None)


@functools.cache
def _built():
    """fill.c as a library, built when it has changed."""
    source, made = os.path.join(os.path.dirname(__file__), 'fill.c'), 'build/art/fill.so'
    if not os.path.exists(made) or os.path.getmtime(made) < os.path.getmtime(source):
        os.makedirs('build/art', exist_ok=True)
        subprocess.run(['cc', '-O3', '-march=native', '-ffast-math', '-shared', '-fPIC', source, '-o', f'{made}.{os.getpid()}', '-lm'], check=True)
        os.replace(f'{made}.{os.getpid()}', made)
    return ctypes.CDLL(os.path.abspath(made))

"""Clips as strips of frames: a row for each clip and view, at the moments that tell most."""
import numpy as np
from . import look
from .model import corners
from .move import bend

ENDS = ('hand_R', 'hand_L', 'head', 'foot_R', 'foot_L')


def moments(frames, n, ends=ENDS):
    """The numbers of n frames between which equally much happens, so that quick blows get their share."""
    P = np.array([[T[b][1] for b in ends] + [T[b][1] + T[b][0] @ (0, -0.4, 0.6) for b in ends[:2]] for T in frames])
    way = np.r_[0, np.cumsum(np.linalg.norm(np.diff(P, axis=0), axis=2).sum(1) + 0.06)]
    return [int(np.argmin(abs(way - x))) for x in np.linspace(0, way[-1], n)]


def strips(path, rows, n=9, gap=1.35, high=2.35, tilt=18, samples=10, wide=1900):
    """rows: [(meshes, clip, yaw)]; yaw 180 shows him from behind, -90 from his left."""
    look.clear_scene()
    split, solved = {}, {}
    for r, (meshes, clip, yaw) in enumerate(rows):
        frames = solved.setdefault(id(clip), clip.frames())
        up = (len(rows) - 1 - r) * high
        for i, k in enumerate(moments(frames, n)):
            x = (i - (n - 1) / 2) * gap
            for m in meshes:
                a, tri = split.setdefault(id(m), corners(m))
                look.put((bend(a, frames[k]), tri), (x, up, 0), yaw)
        look.ground(up, n * gap / 2, 0.9)
    tall = len(rows) * high
    look.shoot(path, (wide, round(wide * tall / (n * gap))), (0, tall / 2 - 0.32, 0), tall, tilt=tilt, samples=samples, floor=False, dist=30)

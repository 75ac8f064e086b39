"""From Parts to model files, and the village book."""
import json
import os
import numpy as np
import glb
from . import ASSETS
from .material import MATERIALS, light
from .shape import BOOK, steps

TEX, WORLD = ASSETS + '/world/textures/', ASSETS + '/world/'


def shown(part, corners=1.0):
    """The vertex colours as the game multiplies them with the texture: a grain texture's own brightness taken out, the
    corner shading put in (corners: how much of it; a renderer that finds some by itself needs less)."""
    face = part.face()
    mean = {m: np.array(BOOK[t]['mean']) if (t := MATERIALS.get(m, {}).get('tex')) and BOOK[t]['grain'] else np.ones(3)
            for m in set(part.mat)}
    c = part.col * part.dim ** corners / np.array([mean[m] for m in part.mat])[face]
    return np.clip(c / np.maximum(c.max(1, keepdims=True), 1), 0, 1)       # too bright: darker, but never another hue


def material(f, name):
    m, more = MATERIALS[name], {}
    if t := m.get('tex'):
        more = dict(colour=f'{TEX}{t}_diff.jpg', matter=f'{TEX}{t}_arm.jpg', normal=f'{TEX}{t}_nor.jpg', corners=f'{TEX}{t}_arm.jpg')
    if m.get('picture'):
        more = dict(colour=WORLD + m['picture'], read=glb.CLAMP)
    if m.get('leaf'):
        more.update(cut=m['leaf'], both=True)
        if m.get('facing'):
            more['normal'] = WORLD + m['facing']
    if m.get('soft'):
        more['both'] = True
    if m.get('light'):
        more.update(light=WORLD + m['light'], read=glb.NEAR)
    if given := light(m, night=True):
        more.update(glow=given[0], strength=given[1])
    return f.material(name, rough=m.get('rough', 1.0 if m.get('tex') else 0.9), metal=m.get('metal', 1.0 if m.get('tex') else 0.0), **more)


def write(path, pieces, bones=None, weigh=None, clips=()):
    """pieces: name -> Part (z up, turned here to the game's y up). Returns the number of triangles and bytes. What moves brings
    bones and clips as lib/glb.py takes them (y up); weigh(piece's name, places, z up): how much each bone moves these."""
    f = glb.File(path)
    if bones:
        f.skeleton(bones)
    for name, part in pieces.items():
        colour, rows = shown(part), []
        first, names = np.cumsum(part.n) - part.n, np.array(part.mat)
        for m in dict.fromkeys(part.mat):
            on = np.flatnonzero(names == m)
            a, q = first[on], part.n[on] == 4
            tri = np.concatenate([np.c_[a, a + 1, a + 2], np.c_[a[q], a[q] + 2, a[q] + 3]])
            b, c, d = (part.co[tri[:, k]] for k in range(3))
            tri = tri[np.linalg.norm(np.cross(c - b, d - b), axis=1) > 1e-9]                   # slivers have no normal
            r = np.c_[steps(part.co, 1e4) / 1e4, steps(part.no, 100) / 100, steps(part.uv, 1e4) / 1e4, steps(colour, 255) / 255][tri.ravel()]
            keep, tri = glb.weld(r, np.arange(len(r)))
            r, yup = r[keep], lambda v: v[:, [0, 2, 1]] * (1, 1, -1)
            no = r[:, 3:6] / (np.linalg.norm(r[:, 3:6], axis=1, keepdims=True) + 1e-9)
            rows.append((material(f, m), dict(p=yup(r[:, :3]), n=yup(no), uv=r[:, 6:8] * (1, -1) + (0, 1), col=r[:, 8:], **({'w': weigh(name, r[:, :3])} if bones else {})), tri))
        f.piece(name, rows)
    for clip in clips:
        f.clip(*clip)
    return f.save()


def enter(name, half, height):
    """Enters a piece into the village book: half its foot along its own x and z, and its height. Server and screens make the
    solid box from it, so what stands there already stays as it is. Returns by how much the piece shall grow to fill it."""
    path = ASSETS + '/village/village.json'
    book = json.load(open(path)) if os.path.exists(path) else {}
    if b := book.get(name):
        grow = [1 if abs(k - new) < .0051 else k / new for k, new in ((b['half_x'], half[0]), (b['half_z'], half[1]), (b['height'], height))]   # the book is rounded
        if max(abs(k - 1) for k in grow) > .03:
            raise ValueError(f'{name} no longer fits its solid box: {grow}')
        return grow
    book[name] = dict(half_x=round(float(half[0]), 2), half_z=round(float(half[1]), 2), height=round(float(height), 2))
    with open(path, 'w') as f:
        json.dump(book, f, indent=1, sort_keys=True)
    return 1, 1, 1

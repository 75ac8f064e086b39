"""People, beasts and things in the hand as model files: Meshes on the trim sheet's one material."""
import os
import numpy as np
from .. import glb
from . import rig, tex
from .mesh import corner_normals
from .rig import rest

ASSETS = os.path.relpath(os.path.join(os.path.dirname(__file__), '../../../assets'))
SHEET = ASSETS + '/people'  # the trim sheet and its two maps, shared by all files


def corners(m):
    """The mesh as points that split where colour, place on the sheet or normal differ between faces; and its triangles."""
    F, C = np.nonzero(m.f >= 0)
    v = m.f[F, C]
    uv = np.where(np.isnan(m.uv), tex.spot('plain'), m.uv)[F, C]
    n = corner_normals(m)[F, C]
    col = np.clip(m.tint[F] * (m.col * m.ao[:, None])[v], 0, 1)
    rows = np.column_stack([v, np.round(uv * 4096), np.round(n * 100), np.round(col * 2000)]).astype(np.int64)
    at = np.full(m.f.shape, -1)
    at[F, C] = np.arange(len(F))
    q = m.f[:, 3] >= 0
    keep, tri = glb.weld(rows, np.vstack([at[:, :3], at[q][:, [0, 2, 3]]]))
    v = v[keep]
    return dict(p=m.p[v], uv=uv[keep], n=np.round(n[keep], 5) + 0.0, col=col[keep], w={b: x[v] for b, x in m.w.items()}), tri


def write(path, pieces, bones=None, clips=None, scale=1.0):
    """path: below assets/. pieces: {name: Mesh}; bones: as in rig.MAN; clips: {name: Clip}; scale: so much larger."""
    f = glb.File(f'{ASSETS}/{path}')
    if bones:
        R = rest(bones)
        for m in R.values():
            m[:3, 3] *= scale
        f.skeleton({n: (b[0], R[n]) for n, b in bones.items()})
    for name, m in pieces.items():
        a, tri = corners(m)
        a['p'] = a['p'] * scale
        w = a.pop('w')
        if bones:
            a['w'] = np.column_stack([w.get(b, np.zeros(len(a['p']))) for b in bones])
        y = a['uv'][:, 1] * tex.H
        lit = any(((y > top) & (y < top + h)).any() for top, h in tex.GLOWING)
        glow = dict(light=SHEET + '/glow.png', strength=2.5) if lit else {}
        cloth = f.material('people_lit' if lit else 'people', SHEET + '/trim.png', SHEET + '/matter.png', matter_read=glb.NEAR, both=True, **glow)
        f.piece(name, [(cloth, a, tri)])
    for name, c in (clips or {}).items():
        frames = c.frames()
        turns = {b: np.array([T[b][0] for T in frames]) @ R[b][:3, :3] for b in bones}
        f.clip(name, np.arange(len(frames)) / c.fps, turns, {b: np.array([T[b][1] for T in frames]) * scale for b in bones}, SLACK)
    tris, size = f.save()
    print(f'{path}: {tris} triangles, {size // 1024} KB')


# how many degrees a bone may stray between the kept frames of a clip: little where feet hang on it, more where cloth does
SLACK = {'pelvis': 0.15, 'thigh_L': 0.2, 'thigh_R': 0.2, 'shin_L': 0.25, 'shin_R': 0.25}
SLACK.update({b: 0.8 for b in rig.MAN if b[:5] in ('finge', 'tips_', 'thumb', 'toe_L', 'toe_R')}, **{b: 2.0 for b in rig.SPRINGS})

"""What the rooms behind the world's doors have in common: squared stones, arches, lights, and how a piece is fitted to the
solid block that it stands in for.

Server and screens know the blocks by heart; a model only fills them. Whoever walks up to a thing shall stop where he sees it,
so from knee to head it reaches out to its block, and what spreads wider begins over everybody's head."""
import os
import sys
import numpy as np
from . import ASSETS, model
from .corners import corner_shade
from .material import MATERIALS
from .palette import C, linear, mix
from .shape import *

# Worked stone, rain and joints on it; living rock stays `stone`. Lights: lines and signs 1, consoles and seals 2, fire 3.
MATERIALS.update(
    dressed=dict(tex='concrete'),
    soft_moon=dict(rough=.5, glow=((.22, .88, .42), 1.5)), soft_moon_line=dict(rough=.5, glow=((.16, .75, .36), .7)), soft_water=dict(rough=.06, glow=((.08, .50, .36), .22)),
    soft_candle=dict(rough=.6, glow=((1.0, .42, .09), 3.0)), soft_silver=dict(rough=.4, metal=.2, glow=((.48, .58, 1.0), 1.5)), soft_blood=dict(rough=.5, glow=((.80, .020, .015), .55)),
    soft_storm=dict(rough=.4, glow=((.07, .24, 1.0), 2.0)), soft_storm_line=dict(rough=.4, glow=((.07, .24, 1.0), 1.0)), soft_cold=dict(rough=.5, glow=((.10, .28, 1.0), 2.0)),
    copper=dict(rough=.46, metal=.55))
KNEE, HEAD = .45, 1.8


def ashlar(w, d, h, colour='stone', mat='dressed', cut=.05, parts=1, top=1.0, worn=1.25, spread=.08, under=False):
    """A squared stone on z = 0, its edges taken off. top: its upper size over its foot's; under: it is seen from below."""
    c = min(cut, w * .3, d * .3, h * .4)
    z = np.r_[np.linspace(0, h - c, parts + 1), h]
    k = np.interp(z, [0, h], [1, top])
    rings = [np.c_[section(w * q - 2 * s, d * q - 2 * s, c), np.full(8, y)] for q, y, s in zip(k, z, [0] * (parts + 1) + [c])]
    wear = np.tile([1, worn] * 4, (parts + 1, 1)) * np.r_[np.ones(parts), worn][:, None]
    return loft(rings, shade(colour, spread), mat, (under, True), smooth=40, wear=wear)


def bow(path, tall, deep, colour='stone', mat='dressed', cut=.04, tones=None, closed=False, ends=(True, True)):
    """A bar bent along points (x, z), `tall` across in that plane (one number or one for each point), `deep` along y. tones:
    factors that follow one another along it, so that one sees its single stones."""
    p = np.asarray(path, float)
    if closed:
        t = np.roll(p, -1, 0) - np.roll(p, 1, 0)
        p, t = np.r_[p, p[:1]], np.r_[t, t[:1]]
    else:
        t = np.gradient(p, axis=0)
    t /= np.linalg.norm(t, axis=1, keepdims=True) + 1e-12
    rings = []
    for q, (tx, tz), w in zip(p, t, np.broadcast_to(tall, len(p))):
        s = section(w, deep, min(cut, w * .3)) if cut else section(w, deep)
        rings.append(np.c_[q[0] + s[:, 0] * tz, s[:, 1], q[1] - s[:, 0] * tx])
    wear = np.ones((len(p) - 1, len(rings[0])))
    if cut:
        wear[:, 1::2] = 1.25
    if tones is not None:
        wear = wear * np.resize(tones, len(p) - 1)[:, None]
    return loft(rings, shade(colour, .06), mat, (False, False) if closed else ends, smooth=35, wear=wear)


def ogee(half, rise, n=4, keel=.30):
    """Half a pointed arch as (x, z): from (half, 0) up to (0, rise), its tip drawn up like a flame."""
    t = np.linspace(0, 1, n + 1)
    x = half * np.cos(t * np.pi / 2) ** .9
    return np.c_[x, rise * ((1 - keel) * np.sin(t * np.pi / 2) + keel * t ** 5)]


def arch(half, foot, rise, n=4, keel=.30):
    """The whole line of a pointed arch, from its left foot over the tip to its right one."""
    r = ogee(half, rise, n, keel) + (0, foot)
    return np.r_[[(-half, 0)], r * (-1, 1), r[-2::-1], [(half, 0)]]


def pane(points, colour, mat='plain', y=0.0, back=False):
    """A flat piece along points (x, z), counter-clockwise from the front, seen by their middle."""
    p = np.asarray(points, float)
    n, m = len(p), p.mean(0)
    q = np.r_[np.c_[p[:, 0], np.full(n, y), p[:, 1]], [(m[0], y, m[1])]]
    f = [(n, i, (i + 1) % n) for i in range(n)]
    return mesh(q, f, colour, mat, 0) + (mesh(q, [g[::-1] for g in f], colour, mat, 0) if back else Part())


def stitches(chart, step, colour='red', mat='plain', proud=.012):
    """A woven hem on a face looking to -y, out of lines of text: every letter that isn't a dot is one raised stitch. x from 0,
    the last line at z = 0."""
    done, open_ = [], {}                                                    # pieces: x from, to, row from, to
    for r, line in enumerate([*reversed(chart.split()), '']):
        ends = np.flatnonzero(np.diff(np.r_[0, [c != '.' for c in line], 0]))
        here = {(a, b): r for a, b in zip(ends[::2], ends[1::2])}
        done += [(*k, open_[k], r) for k in open_ if k not in here]
        open_ = {k: open_.get(k, r) for k in here}                         # the same stretch as in the line below: one piece
    return total([mesh([(a * step, -proud, lo * step), (b * step, -proud, lo * step), (b * step, -proud, hi * step), (a * step, -proud, hi * step)], [(0, 1, 2, 3)], shade(colour, .06), mat, 0)
                  for a, b, lo, hi in done])


def hung(lines, colour, mat='hung_cloth', fray=0.0):
    """Cloth through lines of equally many points, top first; the wind moves it."""
    P = np.array(lines, float); rows, n = P.shape[:2]
    if fray:
        P[-1, :, 2] += np.where(np.arange(n) % 2, fray, 0)
    f = [(i * n + k, i * n + n + k, i * n + n + k + 1, i * n + k + 1) for i in range(rows - 1) for k in range(n - 1)]
    return mesh(P.reshape(-1, 3), f, colour, mat, 60).tint(lambda co, no: 1 + .14 * np.sin(co[:, :1] * 6 + co[:, 2:] * 3))


def damp(p, moss=.5, level=1.2, colour='moss'):
    """Moss on what looks up and on what stands wet."""
    x, y, z = (p.co[:, k:k + 1] for k in range(3))
    k = np.clip((p.no[:, 2:] - .45) * 2.2, 0, 1) + np.clip(level - z + .5 * np.sin(x * 2.3 + y * 1.9), 0, 1) * .5
    k = np.clip(k, 0, 1) * moss
    p.col = p.col * (1 - k) + (C[colour] if isinstance(colour, str) else colour) * p.col.mean(1, keepdims=True) / .20 * k
    return p


def fits(part, block, scale=(1, 1, 1)):
    """How far a piece stands out of its solid block between knee and head, and how much air it leaves there: the worst of the
    four sides in metres, after the game has scaled it. block: width, depth, height."""
    co, last = part.co * scale, np.cumsum(part.n) - 1
    next_ = np.arange(len(co)) + 1
    next_[last] = last - part.n + 1
    cuts = []
    for z in np.linspace(KNEE, min(HEAD, block[2]) - .02, 9):                # where its edges pass that height
        a, b = co, co[next_]
        on = (a[:, 2] - z) * (b[:, 2] - z) <= 0
        t = (z - a[on, 2]) / np.where(a[on, 2] == b[on, 2], 1, b[on, 2] - a[on, 2])
        cuts.append((a[on] + (b - a)[on] * t[:, None])[:, :2])
    b = np.concatenate(cuts)
    side = np.r_[b.max(0), -b.min(0)] - np.tile(np.array(block[:2]) / 2, 2)
    return max(0, side.max()), max(0, -side.min()), co[:, 2].max() - block[2]


def make(things, folder='expeditions', blocks={}, low={}):
    """Writes the named pieces (or all). blocks: name -> (solid block, the game's scale); low: light copies, name -> function."""
    asked = '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or [*things]
    os.makedirs(f'{ASSETS}/{folder}', exist_ok=True)
    for name in asked:
        for file, f in ((name, things.get(name)), (name + '_low', low.get(name))):
            if not f:
                continue
            made = f()
            made = made if isinstance(made, dict) else {file: made}        # what moves by itself is a piece of its own
            for part in made.values():
                for m in set(part.mat):                                    # what shines has its colour from its light, not from the paint
                    if (glow := MATERIALS[m].get('glow')) and m != 'soft_cloud':
                        part.col[(np.array(part.mat) == m)[part.face()]] = np.multiply(glow[0], .22)
                corner_shade(part, ground=0, reach=float(np.clip(part.co[:, 2].max() * .35, .4, 2.2)), rays=20, dirt=.35)
            tris, size = model.write(f'{ASSETS}/{folder}/{file}.glb', made)
            part = total([*made.values()])
            note = ''
            if name in blocks:
                out, air, over = fits(part, *blocks[name])
                note = f'  stands out {out:.2f}, leaves {air:.2f}, ends {over:+.2f} m from its block'
            print(f'{file:18} {tris:5} triangles {size // 1024:4} KB  {np.ptp(part.co, axis=0).round(2)}  {", ".join(dict.fromkeys(part.mat))}{note}')

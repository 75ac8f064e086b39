"""What the Subnet, the Factory and the Temple of the Seal are put together from: blocks, enamelled panels, lines of light, and
how a thing is held against the solid block that stands where the game puts it.

The village weaves its hem in red wool; here the same diamonds, zigzags and crosses are drawn in light, stamped into tin or cut
into stone."""
import os
import sys
import numpy as np
from . import ASSETS, SHEETS, model
from .corners import corner_shade
from .material import MATERIALS
from .palette import C, linear, mix
from .shape import *

# Lines and signs shine 1, consoles and seals 2, fire 3.
C.update(platform=linear('#6b6b70'), tiles=linear('#5d6673'), orange=linear('#f28521'), teal=linear('#26ccd9'),
         tin=linear('#d1b894'), tin_dark=linear('#8a7458'), rust=linear('#7a4427'), copper=linear('#a8683a'), oil=linear('#2b2622'),
         temple=linear('#ccc9b8'), temple_dark=linear('#8a8870'), root=linear('#7d5f45'), root_moss=linear('#5f6f35'), jade=linear('#33aa77'))
lit = lambda hexa, strength, rough=.5: dict(rough=rough, glow=(linear(hexa), strength))
MATERIALS.update(
    soft_teal=lit('#26ccd9', 1.0), soft_orange=lit('#f28521', 1.0), soft_core=lit('#8c5cff', 2.0), soft_pane=lit('#26ccd9', 2.0), soft_lamp=lit('#ffdca8', 1.0), soft_vat=lit('#0f5a60', 1.0, .2),
    soft_tin=lit('#ffb86b', 1.0), soft_dial=lit('#ff8a2a', 1.6), neon_fire=lit('#ff4a0a', 3.0), soft_frost=lit('#73c8ff', 1.5),
    soft_seal=lit('#73ff59', 1.0), soft_room=lit('#26ccd9', 1.0), enamel=dict(tex='plaster', rough=.55), carved=dict(tex='plaster'))


def block(w, d, h, colour, mat='enamel', cut=.03, top=(1, 1), worn=1.25, under=False):
    """A block on z = 0, its edges taken off. top: its upper width and depth over the lower."""
    c = min(cut, .3 * min(w, d, h))
    rings = [np.c_[section(a, b, c), np.full(8, z)] for a, b, z in ((w, d, 0), (w * top[0], d * top[1], h - c), (w * top[0] - 2 * c, d * top[1] - 2 * c, h))]
    return loft(rings, shade(colour, .05, .02), mat, (under, True), smooth=40, wear=[[1, worn] * 4, [worn] * 8])


def plain_block(w, d, h, colour, mat='enamel'):
    """The same with sharp edges, for what is small or stands behind: 10 triangles."""
    return loft([np.c_[section(w, d), np.full(4, z)] for z in (0, h)], shade(colour, .05, .02), mat, (False, True), smooth=0)


def panel(w, h, colour, mat='enamel', proud=.05, cut=.04, worn=1.25):
    """A sheet pressed out of a face looking to -y; its foot's middle is the origin. 10 triangles."""
    o, i = [(-w / 2, 0), (w / 2, 0), (w / 2, h), (-w / 2, h)], [(-w / 2 + cut, cut), (w / 2 - cut, cut), (w / 2 - cut, h - cut), (-w / 2 + cut, h - cut)]
    P = [(x, 0, z) for x, z in o] + [(x, -proud, z) for x, z in i]
    return mesh(P, [(4, 5, 6, 7)] + [(k, (k + 1) % 4, 4 + (k + 1) % 4, 4 + k) for k in range(4)], shade(colour, .05, .02), mat, 0, wear=[1, .7, worn, worn, worn])


def sheet(points, colour, mat='enamel', y=0.0):
    """A flat piece along (x, z) points on a face looking to -y; its middle sees them all."""
    p = np.asarray(points, float); n, m = len(p), p.mean(0)
    P = np.r_[np.c_[p[:, 0], np.full(n, y), p[:, 1]], [(m[0], y, m[1])]]
    f = [(0, 1, 2, 3)] if n == 4 else [(n, i, (i + 1) % n) for i in range(n)]
    return mesh(P[:4] if n == 4 else P, facing(P, f, (0, -1, 0)), colour, mat, 0)


def pane(x0, z0, x1, z1, *how):
    """A flat rectangle between two corners, like `sheet`."""
    return sheet([(x0, z0), (x1, z0), (x1, z1), (x0, z1)], *how)


def lozenge(x, z, a, b, *how):
    """A flat diamond round (x, z), `a` to its sides, `b` up and down, like `sheet`."""
    return sheet([(x - a, z), (x, z - b), (x + a, z), (x, z + b)], *how)


def line(path, w, colour, mat, closed=False):
    """A flat line `w` wide along (x, z) points on a face looking to -y: two triangles a step."""
    p = np.asarray(path, float)
    if closed:
        p = np.r_[p, p[:1]]
    d = np.diff(p, axis=0); d /= np.linalg.norm(d, axis=1, keepdims=True)
    a, b = (np.r_[d[-1:], d], np.r_[d, d[:1]]) if closed else (np.r_[d[:1], d], np.r_[d, d[-1:]])
    t = a + b; t /= np.linalg.norm(t, axis=1, keepdims=True) + 1e-9
    out = np.c_[-t[:, 1], t[:, 0]] * (w / 2 / np.maximum((t * b).sum(1), .35))[:, None]
    q = np.r_[p + out, p - out]; n = len(p)
    P = np.c_[q[:, 0], np.zeros(2 * n), q[:, 1]]
    return mesh(P, facing(P, [(i, i + 1, n + i + 1, n + i) for i in range(n - 1)], (0, -1, 0)), colour, mat, 0)


def hem(long, high, kind, colour, mat, pitch=None, w=None):
    """A woven hem between two lines along x, its middle at the origin, on a face looking to -y."""
    n = max(2, round(long / (pitch or high * .8))); s, h, w = long / n, high / 2, w or high * .09
    p = [line([(-long / 2, k * h), (long / 2, k * h)], w, colour, mat) for k in (-1, 1)]
    at = -long / 2 + s * (np.arange(n) + .5)
    if kind == 'zigzag':
        x = np.linspace(-long / 2, long / 2, 2 * n + 1)
        p.append(line(np.c_[x, np.where(np.arange(2 * n + 1) % 2, .62, -.62) * h], w * 1.3, colour, mat))
    elif kind == 'diamonds':
        p += [sheet([(x - s * .36, 0), (x, -h * .66), (x + s * .36, 0), (x, h * .66)], colour, mat) for x in at]
    else:
        p += [line([(x - k * s * .3, -h * .58), (x + k * s * .3, h * .58)], w * 1.5, colour, mat) for x in at for k in (-1, 1)]
    return total(p)


def streaks(spots, colour='rust'):
    """What rain and rust leave below an edge, on a face looking to -y: drops run down from (x, z), over a width, so far."""
    p = []
    for x, z, w, h in spots:
        n = max(2, round(w / .09))
        for k in range(n):
            a, r, far = x + w * ((k + rand(.2, .8)) / n - .5), rand(.010, .030), h * rand(.35, 1)
            p.append(mesh([(a - r, -.004, z), (a + r * rand(-.5, .5), -.004, z - far), (a + r, -.004, z)], [(0, 1, 2)], shade(colour, .15), 'enamel', 0))
    return total(p)


def prism(points, wide, colour, mat='enamel', worn=1.2):
    """What has this outline seen from its side, as (y, z) counter-clockwise from +x, `wide` along x."""
    p = outline(np.asarray(points, float), wide, colour, mat, back=True, worn=worn)
    return p.turn(z=90).at(wide / 2)


def round_(profile, colour, mat='metal', sides=10, caps=(False, True), smooth=50):
    """A turned piece that faces the viewer: profile of (how far it stands out to -y, radius)."""
    return lathe(profile, colour, mat, sides, smooth, caps=caps).turn(x=90)


def hoop(r0, r1, deep, colour, mat='metal', sides=16):
    """A ring on a face looking to -y: inner and outer radius, how far it stands out."""
    return round_([(0, r1), (deep, r1), (deep, r0), (0, r0)], colour, mat, sides, (False, False), 30)


def handwheel(r, colour='red', spokes=5, sides=12):
    """A valve's wheel looking to -y."""
    a = np.linspace(0, 2 * np.pi, sides, endpoint=False)
    rim = [[(np.sin(b) * (r + np.cos(t) * r * .10), np.sin(t) * r * .10, np.cos(b) * (r + np.cos(t) * r * .10)) for t in np.radians((45, 135, 225, 315))] for b in np.r_[a, a[:1]]]
    p = loft(rim, shade(colour), 'enamel', (False, False), smooth=60)
    arms = [bar(r * .13, r * .10, r * .95, colour, 'enamel', cut=0, ends=False).turn(y=360 * k / spokes) for k in range(spokes)]
    return total([p, *arms, round_([(-r * .12, r * .22), (r * .14, r * .16)], 'iron', sides=6)])


def dial(r, mat='soft_dial', colour='cream', hand=40):
    """A round gauge looking to -y, its hand standing at so many degrees."""
    face = sheet(np.c_[np.sin(a := np.linspace(0, 2 * np.pi, 10, endpoint=False)), np.cos(a)][::-1] * r * .84, C[colour] * .3, mat, -.035)
    h = np.radians(hand)
    return total([hoop(r * .82, r, .07, 'oil', 'metal', 10), face, line([(0, 0), (np.sin(h) * r * .66, np.cos(h) * r * .66)], r * .11, 'black', 'enamel').at(0, -.045)])


def both_sides(p):
    """The same on the front and on the back."""
    return p + p.copy().turn(z=180)


def sift(p):
    """What is matter, and what is light."""
    on = np.array([m.startswith(('soft_', 'neon_')) for m in p.mat])
    def only(keep):
        k = np.repeat(keep, p.n)
        return Part(p.co[k], p.no[k], p.uv[k], p.col[k], p.n[keep], [m for m, q in zip(p.mat, keep) if q], p.dim[k])
    return only(~on), only(on)


KNEE, HEAD = .45, 1.8


def fit(part, block, scale=(1, 1, 1)):
    """How far a thing stands out of its solid block between knee and head, how much air it leaves there at its worst side, and
    how far it goes on above. block: width, depth, height as the game scales it."""
    co = part.co * scale
    b = co[(co[:, 2] >= KNEE * .8) & (co[:, 2] <= min(HEAD, block[2]) * 1.08)]
    side = np.r_[b.max(0)[:2], -b.min(0)[:2]] - np.tile(np.array(block[:2]) / 2, 2)
    return f'stands out {max(0, side.max()):.2f}, leaves {max(0, -side.min()):.2f}, ends {co[:, 2].max() - block[2]:+.2f} m'


def make(folder, things, blocks):
    """Writes the named things (or all) to assets/`folder`/ and takes their pictures. A thing is a Part, or several by name where
    the game moves one. blocks: name -> (solid block, the game's scale), to be told how well it is filled."""
    from . import stage
    os.makedirs(f'{ASSETS}/{folder}', exist_ok=True)
    whole = 0
    for name in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or things:
        made = things[name]()
        made, out = made if isinstance(made, dict) else {name: made}, {}
        for piece, p in made.items():
            matter, light = sift(p)
            corner_shade(matter, ground=0 if p.co[:, 2].max() > .5 else None, reach=float(np.clip(p.co[:, 2].max() * .35, .3, 2.0)), dirt=.15)
            light.col = light.col * .25                                     # a lamp's own colour is in its light
            out[piece] = matter + light if len(light.n) else matter
        tris, size = model.write(f'{ASSETS}/{folder}/{name}.glb', out)
        whole += size
        p = total(list(out.values()))
        print(f'{name:12} {tris:5} triangles {size // 1024:4} KB  {" x ".join(f"{v:.2f}" for v in np.ptp(p.co, axis=0))}  {", ".join(dict.fromkeys(p.mat))}', '; '.join(fit(p, *b) for b in blocks.get(name, ())))
        if os.environ.get('LOOK'):
            stage.sheet(f'{SHEETS}/{name}.png', p)
    print(f'{folder}: {whole // 1024} KB')

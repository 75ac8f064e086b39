"""The tunnel to Cybercity: its hewn inside, its two mouths, its lamps. blender -b --python tunnel.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.stone import chunk, joints
from land.wood import chips, relief, rosette, rope
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, SHEETS, model, picture, stage

HALF, HIGH, LONG = 3.5, 7.0, 5.914                                          # what bodies collide with: nothing may stand in by more than a hand
EDGE = .5                                                                   # the shoulders of the vault are cut off


def stony(p, mat='stone'):
    """Carving, but out of stone."""
    p.mat = [mat] * len(p.n)
    return p


def facets(path, nx, deep, colour, mat, x=(-LONG / 2, LONG / 2), inward=None):
    """Rock struck flat along a path of (y, z) points, seen from inside: each blow of the chisel left a face of its own."""
    path = np.asarray(path, float)
    step = np.gradient(path, axis=0)
    out = np.c_[-step[:, 1], step[:, 0]]; out /= np.linalg.norm(out, axis=1, keepdims=True)
    middle = np.array(inward or (0, HIGH / 2))
    out *= np.where(((middle - path) * out).sum(1) > 0, -1, 1)[:, None]
    n, p = len(path), []
    for i, s in enumerate(np.linspace(*x, nx + 1)):
        d = dice.uniform(0, deep, n)[:, None] if 0 < i < nx else np.zeros((n, 1))
        d[[0, -1]] = 0                                                      # the edges meet those of the next wall
        along = s + (rand(-.12, .12) if 0 < i < nx else 0)
        p += np.c_[np.full(n, along), path + out * d].tolist()
    faces, wear = [], []
    for i in range(nx):
        for j in range(n - 1):
            a, b, c, d = i * n + j, i * n + j + 1, i * n + n + j + 1, i * n + n + j
            faces += [(a, b, c), (a, c, d)] if (i + j) % 2 else [(a, b, d), (b, c, d)]
            wear += list(1 + dice.normal(0, .07, 2))
    P = np.array(p)
    ways = [(0, *(middle - P[list(f)][:, 1:].mean(0))) for f in faces]
    return mesh(P, facing(P, faces, np.array(ways)), colour, mat, 0, wear=wear)


def rib(wide=.62, proud=.10):
    """A band of dressed stones round the whole way, with diamonds cut into those that one passes."""
    a, e, c = HALF, EDGE, 1 - .42 * .10 / EDGE
    outer = np.array([(a, 0), (a, 1.2), (a, 2.4), (a, 3.6), (a, 5.0), (a, HIGH - e), (a - e, HIGH), (1.1, HIGH), (-1.1, HIGH), (-a + e, HIGH), (-a, HIGH - e), (-a, 5.0), (-a, 3.6), (-a, 2.4), (-a, 1.2), (-a, 0)])
    inner = outer.copy()
    inner[:, 0] = np.clip(inner[:, 0], -a + proud, a - proud)
    inner[:, 1] = np.minimum(inner[:, 1], HIGH - proud)
    inner[[6, 9], 0] *= c; inner[[5, 10], 1] -= .04
    p = []
    for k in range(len(outer) - 1):
        w, ring = wide / 2 + rand(-.03, .03), []
        for q, t in ((k, .012), (k + 1, -.012)):
            step = (outer[k + 1] - outer[k]) / np.linalg.norm(outer[k + 1] - outer[k]) * t
            ring.append([(x, *(r[q] + step)) for x, r in ((-w, outer), (-w + .04, inner), (w - .04, inner), (w, outer))])
        p.append(loft(ring, shade(mix('stone_dark', ('stone', 'stone_warm')[k % 2], .5), .08), 'hewn', closed=False, smooth=20, wear=[1.3, 1, 1.3, 1]))
    for s in (-1, 1):
        y = s * (a - proud - .004)
        q = [[(0, y, z), (s * .2, y, z + .26), (0, y, z + .52), (-s * .2, y, z + .26)] for z in (1.42, 1.94, 2.55, 3.07)]
        p.append(stony(relief(q, .045, 'stone_warm'), 'hewn'))
    return total(p)


def inside(number):
    """One length of the tunnel, lying along x, the floor's middle at the origin."""
    seed(200 + number)
    a, e = HALF, EDGE
    wall_, vault, floor = (np.array(c) * BOOK[t]['mean'] ** np.array(k) for c, t, k in (((.42, .45, .52), 'rock_face_03', 1), ((.28, .30, .36), 'rock_face_03', 1), ((.50, .52, .58), 'rocky_trail', 0)))
    wall = [(a, 0), (a, .9), (a, 1.9), (a, 3.0), (a, 4.2), (a, 5.4), (a, HIGH - e)]
    p = [facets([(s * y, z) for y, z in wall], 5, .12, wall_, 'hewn') for s in (-1, 1)]
    p.append(facets([(-a, HIGH - e), (-a + e, HIGH), (-1.9, HIGH), (-.7, HIGH), (.7, HIGH), (1.9, HIGH), (a - e, HIGH), (a, HIGH - e)], 6, .16, vault, 'hewn'))
    p.append(facets([(-a, 0), (-2.6, 0), (-1.6, 0), (-.55, 0), (.55, 0), (1.6, 0), (2.6, 0), (a, 0)], 6, .02, floor, 'hewn_floor', inward=(0, 50)))
    sun = stony(rosette(.95, 8, 'stone', .13) if number == 2 else relief([[(x, 0, 2.0), (x + .22, 0, 2.3), (x, 0, 2.6), (x - .22, 0, 2.3)] for x in np.arange(-1.76, 1.8, .44)], .07, 'stone'), 'hewn')
    p += [sun.copy().at(0, a + .03, 2.7 * (number == 2)), sun.copy().turn(z=180).at(0, -a - .03, 2.7 * (number == 2))]
    for s in (-1, 1):                                                       # fallen stones along the walls, no higher than a shoe
        for i in range(5):
            w = rand(.07, .15)
            p.append(chunk((w * 1.3, w, w * .7), 8, .015, wall_, 10, mat='hewn', flat=.8).at(rand(-2.5, 2.5), s * (a - rand(.02, .16)), .02))
    return total(p)


def lamp(colour):
    """A tube of light in a steel tray, hung from the vault; its light hangs below the origin."""
    seed(220)
    steel = bar(.40, .07, 4.2, 'steel', 'metal', cut=.02).turn(y=90).at(-2.1, 0, .09)
    rods = total([tube([(x, 0, .1), (x, 0, 1.25)], .022, 'iron', 'metal', 5) for x in (-1.7, 1.7)])
    hooks = total([lathe([(1.14, .10), (1.24, .13)], 'iron', 'metal', 6) .at(x) for x in (-1.7, 1.7)])
    tube_ = bar(.30, .08, 4.0, colour, 'soft_' + colour, cut=.03).turn(y=90).at(-2.0, 0, .0)
    return steel + rods + hooks + tube_


def frame(mat, colour):
    """The stones round the opening, flush with the tunnel's inside."""
    a, p = HALF, []
    for s in (-1, 1):
        z = -.4
        for k in range(7):
            h = 1.02 if k else 1.1
            w = 1.25 if k % 2 else .95
            b = bar(w, 1.7, h - .02, colour, mat, cut=.05).at(s * (a + w / 2), .85 - .13, z)
            p.append(b); z += h
        corner = np.array([(a, HIGH - EDGE), (a - EDGE, HIGH), (a - EDGE, HIGH + .3), (a + .2, HIGH + .3), (a + .2, HIGH - EDGE)]) * (s, 1)
        p.append(stony(outline(corner[::-s] if s > 0 else corner, 1.5, colour, mat).at(0, -.11, 0), mat))
    n = 9
    for k in range(n):                                                      # the lintel: wedges, the middle one larger
        x0, x1 = (-a - 1.0 + (2 * a + 2.0) * q / n for q in (k, k + 1))
        mid = k == n // 2
        h, d = (1.75 if mid else 1.18 + .10 * (k % 2)), (.34 if mid else .16)
        p.append(bar(x1 - x0 - .02, 1.7 + d, h, colour, mat, cut=.05).at((x0 + x1) / 2, .85 - d, HIGH))
    return total(p)


def cliff(number, colour, moss):
    """The mountain's face round a mouth, struck off in large pieces: flat to the height of a man, hanging over above."""
    seed(number)
    x = np.array([-11, -9.6, -8.0, -6.6, -5.5, -4.3, -3, -1.5, 0, 1.5, 3, 4.3, 5.5, 6.6, 8.0, 9.6, 11])
    z = np.array([-1, 1.1, 2.9, 4.6, 6.2, HIGH + .9, 9.4, 10.8, 12.0, 12.9])
    P = []
    for k, h in enumerate(z):
        for i, w in enumerate(x):
            free = min(1, max(0, (h - 2.5) / 4))                            # how far it may stand out
            y = .10 - .12 * rand() - free * rand(.0, 1.1) + max(0, abs(w) - 7.5) * 1.1 + max(0, h - 10.5) * .7
            inner = abs(w) < 4.4 and h < HIGH + 1
            P.append((w + (0 if inner else rand(-.45, .45)), .35 if inner else y, (h + (0 if inner or k == 0 else rand(-.5, .5))) * (1 - .055 * max(0, abs(w) - 4.5))))
    n, faces, wear = len(x), [], []
    for k in range(len(z) - 1):
        for i in range(n - 1):
            if abs(x[i] + x[i + 1]) / 2 < 4.2 and z[k + 1] < HIGH + 1:
                continue
            a, b, c, d = k * n + i, k * n + i + 1, k * n + n + i + 1, k * n + n + i
            faces += [(a, b, c), (a, c, d)] if rand() < .5 else [(a, b, d), (b, c, d)]
            wear += [1 + dice.normal(0, .13)] * 2 if rand() < .4 else list(1 + dice.normal(0, .13, 2))
    crest = [len(P) + i for i in range(n)]                                  # back into the slope
    P += [(w, 4.2, 12.2 - .62 * max(0, abs(w) - 6)) for w in x]
    for i in range(n - 1):
        faces.append((len(z) * n - n + i, len(z) * n - n + i + 1, crest[i + 1], crest[i])); wear.append(1)
    face = mesh(P, facing(P, faces, (0, -1, .3)), colour, 'stone', 12, wear=wear)
    split = joints(14)
    rocks = [chunk((w * 1.2, w, w * .8), bevel=.07, colour=colour, flat=.78, moss=moss, rough=.08, planes=split, grain=1.6).at(at, y, h)
             for at, y, h, w in ((-6.4, 1.6, 11.0, 1.6), (2.6, 2.0, 12.2, 1.7), (4.9, 1.7, 11.7, 1.1), (8.6, 1.9, 9.2, 1.7))]
    up = np.clip((face.no[:, 2:] - .10) / .35, 0, 1) * moss
    face.col = face.col * (1 - up) + C['moss'] * .8 * up
    face.uv = face.uv / 1.8
    return total([face] + rocks)


def vein(side, up, colour):
    """Light of the other world that has found its way through a crack, from inside the gate out over its stones."""
    path = [(side * HALF, .9, up), (side * HALF, -.14, up + rand(-.1, .1))]
    for k in range(7):                                                      # no farther than the stones reach, or it would hang in the air
        x, y, z = path[-1]
        path.append((x + side * rand(.07, .125), -.145, z + (rand(.10, .34) if k % 2 else rand(-.16, .06))))
    return tube(path, np.linspace(.030, .006, len(path)), colour, 'soft_' + colour, 4)


def valley_mouth():
    """Seen from the Valley: a gate that its people carved into the mountain, long before anything shone in there."""
    seed(230)
    dressed = mix('stone_warm', 'stone_dark', .45)
    p = [frame('stone', dressed)]
    p.append(stony(rosette(.74, 8, 'stone_warm', .14)).at(0, -.515, HIGH + .92))
    for s in (-1, 1):
        p += [stony(rosette(.44, 6, 'stone_warm', .10)).at(s * w, -.245, HIGH + .60) for w in (1.95, 3.75)]
        p.append(stony(rope(6.0, .40, .50, 'stone_warm', .12)).at(s * (HALF + .48), -.14, .3))
    p.append(stony(chips(7.0, .26, .44, 'stone_warm', .07)).at(-3.5, -.25, HIGH + .14))
    g = corner_shade(total(p), ground=0, reach=2.4, dirt=.3)                # the rock round it is the game's own ground
    return g + total([vein(side, up, colour) for side, up, colour in ((-1, .9, 'cyan'), (-1, 3.4, 'violet'), (-1, 5.6, 'cyan'), (1, 1.8, 'violet'), (1, 4.2, 'cyan'), (1, 6.0, 'cyan'))])


def city_mouth():
    """Seen from Cybercity: the same gate, cast in black and drawn in light."""
    seed(240)
    steel = mix('steel', 'glass', .8)
    p = [frame('plain', steel)]
    light = []
    for s in (-1, 1):
        light.append(bar(.07, .05, 6.6, 'cyan', 'soft_cyan', cut=0).at(s * (HALF + .12), -.16, .1))
        zig = [(s * (HALF + .55 + (.22 if k % 2 else -.16)), -.17, .5 + .42 * k) for k in range(15)]
        light.append(tube(zig, .034, 'violet', 'soft_violet', 4))
    light.append(bar(.07, .05, 6.6, 'cyan', 'soft_cyan', cut=0).turn(y=90).at(-3.3, -.27, HIGH + .12))
    for k in range(8):                                                      # the sun of the other gate, in light
        a = k * np.pi / 4
        q = [(np.sin(a + t) * r, -.54, HIGH + .92 + np.cos(a + t) * r) for t, r in ((0, .14), (.28, .36), (0, .60), (-.28, .36), (0, .14))]
        light.append(tube(q, .030, 'cyan', 'soft_cyan', 4))
    g = corner_shade(total(p) + cliff(241, mix('stone_dark', 'glass', .55) * .8, 0), ground=0, reach=2.4, dirt=0)
    return g + total(light)


def way():
    """The paved causeway to a mouth, lying along x, 16 m long: worn flags between walls of rough stone."""
    seed(250)
    x, y = np.linspace(-8.1, 8.1, 13), np.linspace(-4.5, 4.5, 8)
    at = np.array([[(a + rand(-.22, .22) * (0 < i < 12), b + rand(-.25, .25) * (0 < j < 7)) for j, b in enumerate(y)] for i, a in enumerate(x)])
    p = [mesh([(-8.1, -4.4, -.03), (8.1, -4.4, -.03), (8.1, 4.4, -.03), (-8.1, 4.4, -.03)], [(0, 1, 2, 3)], C['path_dark'] * .6, 'stone', 0)]
    for i in range(12):
        for j in range(7):
            if 0 < j < 6 and rand() < .10:
                continue
            low = np.array([at[i, j], at[i + 1, j], at[i + 1, j + 1], at[i, j + 1]])
            m, curb = low.mean(0), j in (0, 6)
            top = .05 + rand(0, .03) if curb else rand(0, .015)
            q = [np.c_[m + (low - m) * k, np.full(4, z)] for k, z in ((.975, -.95 if curb else -.06), (.975, top - .05), (.91, top))]
            colour = mix(('stone', 'stone_dark', 'stone_warm')[dice.integers(3)], 'moss', rand(0, .35)) * .62
            p.append(loft(q, shade(colour, .10), 'stone', (False, True), smooth=30, wear=np.array([[.75], [1.2]])))
    return total(p)


def flag():
    """A stone of that way, sunk in the turf where the rest is gone."""
    seed(251)
    a = np.arange(7) * 2 * np.pi / 7 + dice.uniform(-.25, .25, 7)
    low = np.c_[np.cos(a) * .62, np.sin(a) * .50]
    q = [np.c_[low * k, np.full(7, z)] for k, z in ((1, -.25), (1, .005), (.88, .045))]
    return loft(q, mix('stone_dark', 'stone', .5) * .62, 'stone', (False, True), smooth=30, wear=np.array([[.75], [1.2]]))


if __name__ == '__main__':
    things = dict(tunnel=lambda: dict(a=inside(1), b=inside(2), rib=rib().at(-LONG / 2), lamp_cyan=lamp('cyan'), lamp_violet=lamp('violet'), way=way(), flag=flag()),
                  tunnel_valley=lambda: dict(mouth=valley_mouth()), tunnel_city=lambda: dict(mouth=city_mouth()))
    names = '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or list(things)
    for n in names:
        made = things[n]()
        print(n, model.write(f'{ASSETS}/world/{n}.glb', made), 'triangles, bytes', {k: int(sum(p.n - 2)) for k, p in made.items()})
        if n == 'tunnel':
            show = total([made['ab'[i % 2]].copy().at(i * LONG) + made['rib'].copy().at(i * LONG) for i in range(4)]) + made['lamp_cyan'].copy().at(0, 0, 5.8) + made['lamp_violet'].copy().at(LONG * 2, 0, 5.8)
            stage.day(); stage.sun(36, -55, 5.0, (1.0, .84, .62)); stage.put(show, 'tunnel'); stage.man((1, .8, 0)); stage.camera((-2.8, -.6, 2.2), (12, 0, 2.6), 80)
        else:
            stage.day(); stage.earth(); stage.sun(36, -35, 5.0, (1.0, .84, .62)); stage.put(made['mouth'], 'mouth'); stage.man((1.8, -1.2, 0)); stage.camera((-5, -24, 3.5), (0, 0, 5.6), 52)
        picture.save(f'{SHEETS}/{n}.png', picture.tone(stage.light(960, 540, 16)['light'], 1.05, 1.32, saturation=1.12))

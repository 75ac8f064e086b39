"""Firs near, far and glitched, ferns, stumps: blender -b --python plants.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.plant import *
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, SHEETS, afar, model, picture, stage

FIRS = dict(fir_a=lambda **k: fir(9.4, 2.2, 0.10, 14, 1, **k), fir_b=lambda **k: fir(7.6, 2.2, 0.07, 11, 4, droop=0.5, **k))
# They stand where nobody comes close.
AFAR = dict(beech=lambda: crown(8.8, 3.6, 6, 2), birch=lambda: crown(9.2, 2.2, 6, 7, .17, 'bark_birch', .30, 14, 1.0, 1.25),
            larch=lambda: fir(10.4, 2.1, .14, 13, 9, droop=.16, coarse=True))


def fern():
    """A crown of fronds that rise and bend over, half a metre wide; the game draws it one and a half times as large."""
    seed(91)
    p = []
    for i in range(11):
        inner = i % 3 == 0
        long = rand(.34, .42) if inner else rand(.46, .56)
        b = bough(long, long * .46, rand(-.75, -.55) if inner else rand(-.30, -.05), .10, rand(1.5, 1.7) if inner else rand(1.05, 1.3), 'fern_leaf', (.45, 1.05), 3)
        p.append(b.turn(x=rand(-12, 12), z=i * 137.5 + rand(-9, 9)))
    return puff(total(p), (0, 0, -.25), .5, .3)


def stump():
    """What a storm left of a fir: roots, a splintered top, moss, a shelf of mushrooms."""
    seed(93)
    a = np.linspace(0, 2 * np.pi, 15)[:-1]
    root = np.clip(np.cos(a * 5 + .6), 0, 1)
    rings = [np.c_[np.cos(a) * r * (1 + k * root), np.sin(a) * r * (1 + k * root), np.full(14, z)] for z, r, k in ((-.06, .40, .75), (.03, .34, .50), (.14, .29, .20), (.34, .26, .05), (.50, .255, 0))]
    rings[-1][:, 2] += .10 * np.sin(a * 2 + 1) + dice.uniform(-.05, .10, 14)
    inside = rings[-1] * (.80, .80, 1) - (0, 0, .015)
    p = [loft(rings, shade('bark'), 'bark', (False, False), smooth=60), loft([rings[-1], inside], shade('straw') * .8, 'wood', (False, False), smooth=20)]
    deep = np.c_[inside[:, :2] * .55, np.full(14, .40)]
    p += [loft([inside, deep], shade('oak'), 'wood', (False, False)), mesh(np.r_[deep, [(0, 0, .36)]], [(i, (i + 1) % 14, 14) for i in range(14)], mix('oak_dark', 'black', .4), 'wood')]
    g = total(p)
    moss = np.clip(np.sin(np.arctan2(g.co[:, 1], g.co[:, 0]) + .8) * 1.2 - g.co[:, 2:].T[0] * 1.4 + .25, 0, .8)[:, None]
    g.col = g.col * (1 - moss) + C['moss'] * moss
    for w, z, r in ((-75, .18, .085), (-62, .26, .07), (-84, .30, .05)):
        s = lathe([(0, .001), (.012, r), (.03, r * .75), (.036, .001)], mix('clay', 'cream', .3), 'plain', 7, 60, caps=(False, False))
        g = g + s.at(np.cos(np.radians(w)) * .27, np.sin(np.radians(w)) * .27, z)
    return corner_shade(g, ground=0, reach=.6, pull=.05)


def sprig(cell, long, wide, **more):
    """One of the four pictures of `shrub_leaf`, along +x."""
    b = bough(long, wide, mat='shrub_leaf', **more)
    b.uv[:, 0] = (cell + .02 + .96 * b.uv[:, 0]) / 4
    return b


def bush(n, make, rise=(55, 80), spread=.10):
    """n sprigs out of one root, those inside steeper. make(k) gives one along +x, k = 0 inside to 1 outside."""
    p = []
    for i in range(n):
        k = i / max(1, n - 1)
        a = np.radians(i * 137.5 + rand(-15, 15))
        p.append(make(k).turn(x=rand(-25, 25), y=-(rise[1] + (rise[0] - rise[1]) * k)).turn(z=np.degrees(a)).at(np.cos(a) * spread * k, np.sin(a) * spread * k, -.03))
    return total(p)


def mushrooms(cap, foot, spots, row):
    """row: where each stands (x, y), its height, its cap's radius."""
    p = []
    for x, y, h, r in row:
        m = [lathe([(-.03, r * .36), (h * .5, r * .24), (h, r * .20)], foot, 'plain', 6, caps=(False, False)),
             lathe([(h - r * .10, r * .25), (h - r * .16, r), (h + r * .18, r * .86), (h + r * .48, r * .46), (h + r * .58, .001)], cap, 'plain', 8, 70, caps=(False, False))]
        for i in range(spots):
            a, q = i * 2.4, (.30, .62, .80)[i % 3]
            m.append(lathe([(0, r * .12), (r * .07, r * .07)], 'cream', 'plain', 4).at(np.cos(a) * r * q, np.sin(a) * r * q, h + r * (.56 - .42 * q * q)))
        p.append(total(m).turn(x=rand(-9, 9), y=rand(-9, 9)).at(x, y, 0))
    return total(p)


def fallen():
    """A bough that the wind brought down, with its last needles."""
    line = curve((-.7, 0, .02), (-.2, .06, .05), (.3, -.03, .04), (.75, .05, .03), n=1)
    p = [tube(line, [.028, .022, .016, .006], 'bark', 'bark', 4)]
    for x, w, long in ((-.35, 50, .45), (-.05, -48, .55), (.25, 42, .40), (.45, -35, .32)):
        a = np.radians(w)
        p.append(tube([(x, 0, .04), (x + np.cos(a) * long, np.sin(a) * long, .05)], [.012, .004], 'bark', 'bark', 3))
        p.append(bough(long * .9, long * .6, .02, .05, .02, tone=(.55, .95), steps=1).tint((1.5, .95, .6)).turn(z=w).at(x + .05 * np.cos(a), .05 * np.sin(a), .055))
    return total(p)


def under():
    """What grows low enough, or thin enough, to be walked through."""
    seed(97)
    soft = lambda p, h: puff(p, (0, 0, -.15 * h), .4, .2)
    deep = lambda p, h, low=.45: p.tint(lambda co, no: np.clip(low + (1.12 - low) * co[:, 2:] / h, low, 1.12))
    spray = lambda cell, wide: lambda size: sprig(cell, size, size * wide, droop=rand(.05, .30), fold=.10, lift=.05, tone=(.8, 1), steps=1)
    bramble = lambda k: sprig(1, rand(.75, 1.05), .50, droop=.45 + .35 * k, fold=.06, lift=.25)
    hazel = lambda k: bough(rand(.75, 1.25), rand(.50, .62), .12 + .2 * k, .06, .05, 'beech_twig', (.7, 1))
    needles = lambda k: bough(rand(.50, .80), .24, .05, .20, .05, tone=(.45, 1.1), steps=1).tint((1.05, 1.05, .85))
    herb = lambda cell, h, w: lambda k: sprig(cell, h * rand(.8, 1.1), w, droop=.05 + .05 * k, fold=.04, lift=.04)
    return dict(
        rose=deep(total([clump(.42, 16, .62, squash=.85, make=spray(0, .85)).at(0, 0, .36), clump(.26, 9, .50, make=spray(0, .85)).at(.38, .16, .20)]), .7, .62), bramble=deep(soft(bush(11, bramble, (24, 66), .25), .5), .55, .35), hazel=deep(soft(bush(6, hazel, (60, 88)), 1) + clump(.34, 12, .62).at(0, 0, .42), 1, .45),
        juniper=deep(soft(bush(17, needles, (18, 84), .2), .6), .7, .35), fireweed=soft(bush(6, herb(2, 1.15, .40), (78, 88), .35), 1), hogweed=soft(bush(4, herb(3, 1.25, .62), (76, 88), .3), 1),
        young_fir=total(fir(2.0, .62, .06, 6, 3, .06, coarse=True)).size(.36),
        agaric=mushrooms('red', 'cream', 7, ((0, 0, .13, .075), (.15, .06, .085, .05), (-.07, .14, .06, .035))),
        boletus=mushrooms(mix('oak_dark', 'clay', .45), 'lime_old', 0, ((0, 0, .10, .07), (.13, -.05, .065, .055), (-.10, -.09, .05, .04), (.04, .15, .075, .05))), fallen=fallen())


def glitched(part, cell=.45):
    """A tree as the glitch shows it: the cubes of a grid that its foliage touches, some of them in the wrong colour."""
    seed(95)
    at = np.unique(np.floor(part.co / cell + (.5, .5, 0)).astype(int), axis=0)
    at = at[at[:, 2] >= 0]
    full = set(map(tuple, at.tolist()))
    corner = np.array([(0, 0, 0), (1, 0, 0), (1, 1, 0), (0, 1, 0), (0, 0, 1), (1, 0, 1), (1, 1, 1), (0, 1, 1)], float) - (.5, .5, 0)
    sides = {(0, 0, -1): (3, 2, 1, 0), (0, 0, 1): (4, 5, 6, 7), (0, -1, 0): (0, 1, 5, 4), (1, 0, 0): (1, 2, 6, 5), (0, 1, 0): (2, 3, 7, 6), (-1, 0, 0): (3, 0, 4, 7)}
    co, col, no = [], [], []
    for c in at.tolist():
        trunk = c[0] == c[1] == 0 and c[2] < 2
        colour = C['bark'] if trunk else C[('cyan', 'violet')[dice.integers(2)]] if rand() < .05 else mix('fir_dark', 'fir_tip', np.clip(c[2] * cell / 9 + rand(-.1, .35), 0, 1))
        for way, f in sides.items():
            if (c[0] + way[0], c[1] + way[1], c[2] + way[2]) not in full:
                co += [(corner[i] + c) * cell for i in f]; col += [colour] * 4; no += [way] * 4
    n = len(co) // 4
    return Part(co, no, np.tile([(0, 0), (1, 0), (1, 1), (0, 1)], (n, 1)), col, np.full(n, 4), ['plain'] * n)


def tree(name):
    near = total((FIRS.get(name) or AFAR[name])())
    forms = dict(near=near, far=afar.pictures(name, near))
    if name in FIRS:
        forms['middle'] = total(FIRS[name](coarse=True))
        print('glitched', model.write(f'{ASSETS}/fx/glitch_{name}.glb', dict(glitch_fir=glitched(near))))
    print(name, model.write(f'{ASSETS}/world/{name}.glb', forms), {k: int((p.n - 2).sum()) for k, p in forms.items()})
    return list(forms.values())


if __name__ == '__main__':
    names = '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or [*FIRS, *AFAR, 'fern', 'stump', 'under']
    show = []
    for n in names:
        if n in FIRS or n in AFAR:
            show += tree(n)[::2]
        elif n == 'under':
            low = under()
            print(n, model.write(f'{ASSETS}/world/under.glb', low), {k: int((p.n - 2).sum()) for k, p in low.items()})
            show += low.values()
        else:
            show.append(dict(fern=fern, stump=stump)[n]())
            print(n, model.write(f'{ASSETS}/world/{n}.glb', {n: show[-1]}))
            if n == 'fern':
                show[-1].size(1.5)
    stage.day(); stage.earth(); stage.sun(36, -55, 5.0, (1.0, .84, .62))
    x = 0.0
    for p in show:
        w = np.ptp(p.co[:, 0])
        stage.put(p, 'plant', (x + w / 2, 0, 0)); x += w + .7
    stage.man((-.7, 0, 0)); stage.camera((x / 2 - .5, -x * 1.35 - 2, 2 + x * .1), (x / 2 - .5, 0, min(4, x * .25)), 46)
    picture.save(f'{SHEETS}/plants.png', picture.tone(stage.light(1100, 500, 24)['light'], 1.05, 1.32, saturation=1.12))

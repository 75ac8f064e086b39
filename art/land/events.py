"""What comes and goes: stones that fall from another sky, what the glitch hangs on beasts, and the palisade of a raided camp.
blender -b --python events.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.glass import *
from land.stone import chunk
from land.wood import *
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, model

BODY = 1.05                                                                 # one stands against a stone where it's as wide as this
NIGHT = np.array((.016, .012, .024))


def rock(w, d, h, cuts=14, flat=.8, bevel=.05, **more):
    """Half axes."""
    return chunk((w, d, h), cuts, bevel, NIGHT, mat='fallen', flat=flat, worn=1.9, **more)


def fist():
    """Four fingers and a thumb, shut."""
    p = [rock(.80, .58, .95, 9, .88, .06).at(0, .16, .80)]
    p += [rock(.19, .50, .36, 7, .92, .04, rough=.08).turn(x=16).at(-.60 + .38 * i, -.30, 1.52 - .09 * abs(i - 1.3)) for i in range(4)]
    return total(p + [rock(.50, .20, .18, 7, .92, .04, rough=.08).turn(y=14).at(.18, -.66, .92)])


def tooth():
    """It stuck in the ground root first."""
    p = [rock(.84, .70, .72, 11).at(0, 0, .38), rock(.60, .50, 1.10, 10).turn(y=7).at(.06, 0, 1.50), rock(.33, .28, .92, 8, bevel=.035).turn(y=16).at(.32, 0, 2.52)]
    return total(p + [rock(.26, .24, .52, 8, bevel=.03).turn(y=-20).at(-.62, .1, .95)])


def loaf():
    """Low and broad, cut across twice, as bread is."""
    p = []
    for i, (w, d, h) in enumerate(((.46, .66, .54), (.40, .80, .70), (.46, .70, .58))):
        p.append(rock(w, d, h, 10, .92, .06, rough=.10).turn(y=-7).at(-.62 + .62 * i, .03 * (-1) ** i, h * .86))
    return total(p)


def egg():
    """Split down the middle; the halves lean apart."""
    p = []
    for s in (-1, 1):
        ways = np.array([(-s, 0, .02), (-s, .10, 0), *((s * np.cos(a) * np.cos(b), np.sin(a) * np.cos(b), np.sin(b)) for b in (-.75, 0, .62, 1.15) for a in ((-1.1, 0, 1.1) if b < 1 else (0,)))])
        h = chunk((.72, .78, 1.36), bevel=.05, colour=NIGHT, mat='fallen', flat=.86, worn=1.9, rough=.05, planes=ways)
        x = h.co[:, 0] * -s
        h.co[:, 0] -= -s * x.max() * .92                                    # its cut face comes to the middle
        p.append(h.turn(y=s * 7).at(s * .06, 0, 1.22))
    return total(p)


ROCKS = dict(fist=(fist, 2.2), tooth=(tooth, 3.5), loaf=(loaf, 2.0), egg=(egg, 3.0))               # how high each stands


def rocks():
    pieces = {}
    for i, (name, (make, high)) in enumerate(ROCKS.items()):
        seed(700 + i)
        p = corner_shade(make(), ground=0, reach=1.0, dirt=0, deep=(.3, .3, .32))
        p.size(1, 1, high / p.co[:, 2].max())
        mid = (p.co.max(0) + p.co.min(0))[:2] / 2
        p.co[:, :2] -= mid
        on = (p.co[:, 2] > .4) & (p.co[:, 2] < 1.8)
        far = np.hypot(*p.co[on].T[:2]).max()
        if far > BODY:
            p.size(BODY / far, BODY / far, 1)
        pieces[name] = p
        print(name, int((p.n - 2).sum()), f'{far:.2f}', np.round(p.co.min(0), 2), np.round(p.co.max(0), 2))
    return pieces


def cubes(spots, colour='black'):
    return total([bar(w, d, h, mix(colour, 'steel', rand(.15, .55)), 'steel', 0).at(x, y, z - h / 2) for x, y, z, w, d, h in spots])


def visor():
    """Goggles out of cubes, a little too wide for whoever wears them. One unit is about four hands."""
    seed(720)
    p = [cubes([(0, -.16, 0, .92, .16, .30), (0, -.19, .17, .72, .13, .07), (-.47, .06, .02, .10, .52, .20), (.47, .06, .02, .10, .52, .20), (.50, .16, .10, .10, .16, .30), (-.50, .24, -.05, .08, .14, .20), (.30, -.20, -.19, .22, .10, .10), (-.18, -.20, -.18, .10, .08, .07)])]
    p.append(tube([(.52, .16, .22), (.54, .18, .50), (.50, .22, .62)], [.018, .012, .008], 'steel', 'steel', 4))
    p += [pane(.80, .13, (1, 1, 1), 'pane_cyan').at(0, -.2425, -.06), pane(.13, .13, (1, 1, 1), 'pane_signal').at(.24, -.245, -.06), pane(.06, .06, (1, 1, 1), 'pane_violet').at(-.30, -.245, .09), pane(.05, .05, (1, 1, 1), 'pane_violet').at(-.22, -.245, .09)]
    p += [mesh([(s * .5225, -.14, -.02), (s * .5225, .22, -.02), (s * .5225, .22, .03), (s * .5225, -.14, .03)], [(0, 1, 2, 3)[::s]], (1, 1, 1), 'line_violet', 0) for s in (-1, 1)]
    return shining(corner_shade(total(p), ground=None, reach=.2, dirt=0, pull=.02))


def spine():
    """Seven vertebrae with a light between each two; it looks away from the back that wears it."""
    seed(721)
    p = []
    for i in range(7):
        k = 1 - .085 * abs(i - 3.6)
        z = -.46 + .155 * i
        p.append(cubes([(0, .02, z, .24 * k, .15, .105), (0, -.10 * k, z + .02, .075, .17 * k, .065)]))
        p.append(bar(.30 * k, .035, .030, 'steel', 'steel', 0).at(0, .05, z - .015))
        if i % 2:
            p.append(tube([(0, -.15 * k, z + .03), (0, -.30 * k, z + .12)], [.026, .003], 'steel', 'steel', 4))
        if i < 6:
            p.append(bar(.12 * k, .10, .05, (1, 1, 1), f'pane_{("violet", "cyan")[i % 2]}', 0, ends=False).at(0, -.005, z + .052))
    return shining(corner_shade(total(p), ground=None, reach=.12, dirt=0, pull=.02))


def palisade(long=4.0, high=2.6):
    """Ten sharpened stakes, two rails, a red thread that somebody's grandmother wound round them."""
    seed(730)
    p, w = [], long / 10
    top = []
    for i in range(10):                                                     # in two rows, so that it's as thick as it stops one
        h = high - (.0, .22, .08, .30, .14, .02, .26, .10, .34, .05)[i]
        r, x, y = w * rand(.50, .54), -long / 2 + w * (i + .5), (-.105, .105)[i % 2]
        s = lathe([(-.25, r * 1.04), (h - .42, r * .96), (h, .02)], shade('oak_grey', .12) if i % 3 else shade('oak', .1), 'bark', 6, 45, caps=(False, False), worn=[1, 1.55])
        p.append(s.turn(z=rand(0, 60)).at(x, y))
        top.append((x, y - r))
    p += [bar(.14, .12, long - .10, 'oak_dark', cut=0).turn(y=90).at(-long / 2 + .05, .33 * s, z) for z, s in ((.62, 1), (1.72, 1))]
    for z in (1.22, 1.34):
        p.append(tube([(x, y - .02, z + .03 * (-1) ** i) for i, (x, y) in enumerate(top)], .028, 'red', 'cloth', 3, caps=(False, False)))
    p += [mesh([(x - .05, y - .05, 1.28), (x, y - .06, .90), (x + .05, y - .05, 1.28)], [(0, 1, 2)], 'red', 'hung_cloth', 0) for x, y in top[2::4]]
    return corner_shade(total(p), ground=0, reach=.7, dirt=.5, pull=.05)


HEART = 1.72                                                                # its middle's height


def heart():
    """A camp's heart: sewn up with iron wire, it hangs in a cage of stakes and beats."""
    seed(740)
    rings = []
    for z, r in ((-.84, .04), (-.66, .21), (-.40, .41), (-.10, .56), (.16, .63), (.38, .60), (.54, .46), (.62, .20)):
        a = np.arange(14) / 14 * 2 * np.pi
        x, y = np.cos(a) * r * 1.06 + .20 * min(0, z) ** 2, np.sin(a) * r * .84
        cleft = .24 * np.exp(-(x / .17) ** 2) * np.clip((z - .05) / .5, 0, 1)
        rings.append(np.c_[x, y, z - cleft + .05 * np.sin(a * 2 + 1)])
    flesh = loft(rings, mix('red', 'black', .42), 'flesh', (False, True), smooth=80)
    flesh.tint(lambda co, no: 1 + .42 * np.sin(co[:, :1] * 9 + 2 * np.sin(co[:, 2:] * 7)) * (1, .5, .9))
    p = [flesh]
    for line, r in (([(.10, 0, .35), (.12, 0, .80), (.34, .02, 1.00), (.56, .02, .82)], .13), ([(-.16, 0, .40), (-.20, -.02, .78), (-.42, -.02, .96)], .10), ([(.34, .06, .40), (.46, .10, .66)], .085)):
        q = curve(*line, n=2)
        p += [tube(q, r, mix('red', 'black', .62), 'flesh', 7, caps=(False, False)), tube([q[-1] - (q[-1] - q[-2]) * .2, q[-1] + (q[-1] - q[-2]) * .12], r * 1.18, 'iron', 'metal', 7)]
    front = lambda x, z: -.84 * np.sqrt(max(.01, np.interp(z, [-.84, -.40, -.10, .16, .38, .54], [.04, .41, .56, .63, .60, .46]) ** 2 - (x / 1.06) ** 2)) - .012
    seam = [(.03 + .05 * np.sin(z * 6), z) for z in np.linspace(-.60, .22, 8)]
    p.append(tube([(x, front(x, z) - .004, z) for x, z in seam], .020, (1, 1, 1), 'pane_signal', 4))
    for i, (x, z) in enumerate(seam[:-1]):                                  # the wire, stitch by stitch
        p.append(tube([(x - .12, front(x - .12, z) + .02, z + .02), (x, front(x, z) - .035, z + .05), (x + .12, front(x + .12, z + .08) + .02, z + .08)], .013, 'steel', 'steel', 3))
    body = total(p).at(0, 0, HEART)
    cage = []
    for i in range(9):
        a, h = 2 * np.pi * i / 9 + .35, 3.25 - .20 * (i % 3)
        u = np.array((np.sin(a), -np.cos(a), 0))
        cage.append(tube([u * 1.12 - (0, 0, .2), u * 1.04 + (0, 0, 1.5), u * .70 + (0, 0, h - .4), u * .58 + (0, 0, h)], [.115, .10, .085, .008], shade('oak_grey' if i % 2 else 'oak', .1), 'bark', 5, caps=(False, False)))
        if i % 3 == 0:
            cage.append(tube([u * .80 + (0, 0, 2.66), (u[0] * .14, u[1] * .14, HEART + .62)], .018, 'iron', 'metal', 3, caps=(False, False)))
    for z, r in ((.70, 1.11), (2.42, .88)):
        a = np.arange(17) / 16 * 2 * np.pi
        cage.append(tube(np.c_[np.sin(a) * (r + .07), -np.cos(a) * (r + .07), z + .03 * np.sin(a * 4)], .035, 'red', 'cloth', 4, caps=(False, False)))
    return dict(heart=shining(corner_shade(body, ground=None, reach=.4, dirt=0, pull=.02)), cage=corner_shade(total(cage), ground=0, reach=.6, dirt=.4, pull=.04))


def beating():
    """Bones and clips: four quarters that swell and shrink round a middle."""
    away = dict(left=(-1, 0, 0), right=(1, 0, 0), front=(0, 0, 1), back=(0, 0, -1))
    place = lambda x, y, z: np.array([[1, 0, 0, x], [0, 1, 0, y], [0, 0, 1, z], [0, 0, 0, 1.]])
    bones = dict(root=(None, place(0, 0, 0)), heart=('root', place(0, HEART, 0)), **{n: ('heart', place(.3 * w[0], HEART, .3 * w[2])) for n, w in away.items()})

    def weigh(name, co):
        w = np.zeros((len(co), len(bones)))
        x, y, z = co[:, 0], co[:, 1], co[:, 2] - HEART
        if name == 'cage':
            w[:, 0] = 1
            return w
        for i, (dx, _, dz) in enumerate(away.values()):
            w[:, 2 + i] = np.clip(x * dx - y * dz, 0, .6) * np.clip(1 - z / .9, 0, 1)
        w[:, 1] = np.clip(.6 - w[:, 2:].sum(1), .05, 1)
        return w / w.sum(1, keepdims=True)

    def clip(name, frames, swell, drop=None, roll=None):
        t = np.arange(frames + 1) / 30
        s, d, r = (f(t) if f else 0 * t for f in (swell, drop, roll))
        c, n, one = np.cos(r), np.sin(r), np.ones(len(t))
        R = np.stack([np.stack([c, -n, 0 * t], -1), np.stack([n, c, 0 * t], -1), np.stack([0 * t, 0 * t, one], -1)], 1)
        turns, places = {'root': np.tile(np.eye(3), (len(t), 1, 1))}, {'root': np.zeros((len(t), 3))}
        middle = np.c_[0 * t, HEART - d, 0 * t]
        for b in ('heart', *away):
            w = np.array(away.get(b, (0, 0, 0)), float)
            turns[b], places[b] = R, middle + np.einsum('nij,nj->ni', R, w * (.3 * (b != 'heart') + s[:, None]))
        return name, t, turns, places
    beat = lambda t: .17 * np.exp(-((t - .16) / .07) ** 2) + .09 * np.exp(-((t - .42) / .08) ** 2)
    return bones, weigh, [clip('idle', 36, beat), clip('hit', 15, lambda t: -.13 * np.exp(-((t - .08) / .06) ** 2) + .08 * np.exp(-((t - .26) / .08) ** 2), None, lambda t: .12 * np.sin(t * 25) * np.exp(-t * 6)),
                          clip('death', 45, lambda t: .16 * np.exp(-((t - .12) / .08) ** 2) - .15 * np.clip((t - .3) / .6, 0, 1), lambda t: .55 * np.clip((t - .5) / .6, 0, 1) ** 2, lambda t: .30 * np.clip((t - .5) / .7, 0, 1) ** 2)]


FILES = dict(meteors=('fx', rocks), glitch_visor=('fx', lambda: dict(glitch_visor=visor())), glitch_spine=('fx', lambda: dict(glitch_spine=spine())), camp_palisade=('camps', lambda: dict(camp_palisade=palisade())), hot_heart=('camps', heart))

if __name__ == '__main__':
    lights()
    for n in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or FILES:
        folder, make = FILES[n]
        os.makedirs(f'{ASSETS}/{folder}', exist_ok=True)
        pieces = make()
        c = np.concatenate([p.co for p in pieces.values()])
        print(n, model.write(f'{ASSETS}/{folder}/{n}.glb', pieces, *(beating() if n == 'hot_heart' else ())), np.round(c.min(0), 2), np.round(c.max(0), 2))

"""What hunters, robbers and worse leave at their fires; nobody bumps into any of it: blender -b --python camp.py

The game's table of grounds is in src/game/land/scenery/screen/camps.cpp."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land import ASSETS, SHEETS, model, stage
from land.corners import corner_shade
from land.stone import *
from land.things import *

HIDE, ROT, BONE = mix('clay', 'oak_dark', .45), mix('bark', 'black', .45), mix('cream', 'stone', .35)
stick = lambda a, b, r=.035, colour='bark': tube([a, np.add(a, b) / 2 + (rand(-.03, .03), rand(-.03, .03), 0), b], [r, r * .92, r * .75], shade(colour), 'bark', 5)
both_ways = lambda f: [f, f[::-1]]


def skull(r=.13, horns=0.0, colour=BONE):
    """A beast's, looking to -y."""
    p = [lathe([(-r * 1.1, r * .35), (-r * .4, r * .95), (r * .3, r * .9), (r * .8, r * .35)], colour, 'plain', 7, 80).turn(x=90),
         lathe([(0, r * .55), (r * 1.4, r * .30), (r * 1.6, r * .12)], colour, 'plain', 6, 80).turn(x=104).at(0, -r * .6, -r * .15)]
    p += [lathe([(0, r * .26), (.006, .002)], 'black', 'plain', 5, caps=(False, False)).turn(x=90, z=s * 38).at(s * r * .52, -r * .82, r * .22) for s in (-1, 1)]
    if horns:
        p += [tube(curve((s * r * .7, 0, r * .4), (s * r * 2.0, 0, r * .9 + horns * .2), (s * r * 2.3, -.03, r * .8 + horns), n=2), [r * .30, r * .28, r * .2, r * .12, .006], mix(colour, 'oak_dark', .5), 'plain', 5) for s in (-1, 1)]
    return total(p)


def cloth(lines, colour, mat='cloth', ends=None):
    """Hide or linen through lines of equally many points, seen from both sides; `ends` frays the last line."""
    P = np.array(lines, float); rows, n = P.shape[:2]
    P[1:-1] += dice.normal(0, .018, P[1:-1].shape)
    if ends:
        P[-1, :, 2] += np.where(np.arange(n) % 2, ends, 0)
    f = [(i * n + k, i * n + k + 1, i * n + n + k + 1, i * n + n + k) for i in range(rows - 1) for k in range(n - 1)]
    Q = P.reshape(-1, 3)
    tone = lambda co, no: 1 + .16 * np.sin(co[:, :1] * 5 + co[:, 2:] * 7)
    return mesh(Q, f, colour, mat, 60).tint(tone) + mesh(Q, [g[::-1] for g in f], np.multiply(C[colour] if isinstance(colour, str) else colour, .62), mat, 60).tint(tone)


def tent(colour='cream', deep=2.6, half=1.35, high=1.75, torn=0.0):
    """Cloth over a ridge pole, open to -y, its flaps thrown back."""
    p, n = [], 6
    y = np.linspace(-deep / 2, deep / 2, n)
    for s in (-1, 1):
        sag = lambda t: -.16 * np.sin(np.pi * t)
        lines = [[(s * half * t + s * sag(t) * .35, v + .12 * np.sin(k * 1.7) * t, high * (1 - t) + sag(t) + .02) for k, v in enumerate(y)] for t in np.linspace(0, 1, 5)]
        p.append(cloth(lines if s > 0 else [l[::-1] for l in lines], colour, ends=torn))
        p.append(cloth([[(s * .04, -deep / 2 - .02, high - .04), (s * half * .55, -deep / 2 - .05, high * .45)], [(s * half * .72, -deep / 2 - .34, high * .34), (s * half * .98, -deep / 2 - .30, .04)]][::s], colour))
    p.append(cloth([[(0, deep / 2, high), (0, deep / 2, high)], [(-half * .5, deep / 2, high * .45), (half * .5, deep / 2, high * .45)], [(-half, deep / 2, 0), (half, deep / 2, 0)]], colour))
    for v in (-deep / 2 - .12, deep / 2 + .06):
        p += [stick((s * .62, v, 0), (-s * .09, v, high + .28), .04) for s in (-1, 1)]
    p.append(stick((0, -deep / 2 - .4, high + .03), (0, deep / 2 + .25, high + .03), .04))
    for s in (-1, 1):
        for v in (-deep * .4, deep * .4):
            p += [stick((s * (half + .45), v, .16), (s * (half + .36), v, -.05), .022), tube([(s * half * .8, v, high * .2), (s * (half + .44), v, .12)], .008, 'straw', 'plain', 3)]
    return total(p + [lathe([(0, .30), (.10, .34), (.17, .22)], ROT, 'cloth', 7).size(.8, 2.2, 1).at(.25, .3)])


def yurt(r=1.5, high=2.1):
    """A cone of hides over poles, black round its smoke hole."""
    n, p = 12, []
    a = np.linspace(.42, 2 * np.pi - .42, n) - np.pi / 2
    ring = lambda t: [(np.cos(w) * r * (1 - t * .86) * (1 + .05 * (k % 2)), np.sin(w) * r * (1 - t * .86), high * t + .03) for k, w in enumerate(a)]
    p.append(cloth([ring(t) for t in (0, .3, .6, .85, 1)], HIDE).tint(lambda co, no: np.interp(co[:, 2:], [0, high * .75, high], [1, .95, .35])))
    p += [stick((np.cos(w) * r * .98, np.sin(w) * r * .98, 0), (-np.cos(w) * r * .12, -np.sin(w) * r * .12, high + .42), .035) for w in np.arange(7) * .9]
    return total(p + [skull(.15, .22).at(0, -r * .62, high * .74)])


def fire(r=.62):
    """Stones round charred logs and embers; flames and light are the game's."""
    p = [chunk((.15, .12, .11), 8, .012, 'stone_dark', 10, flat=.8).turn(z=rand(0, 360)).at(np.cos(a) * r, np.sin(a) * r, .05) for a in np.arange(9) * .698]
    p += [tube([(np.cos(a) * .5, np.sin(a) * .5, .06), (-np.cos(a) * .05, -np.sin(a) * .05, .26)], [.07, .055], mix('bark', 'black', .75), 'bark', 6) for a in np.arange(5) * 1.2566 + .3]
    p.append(lathe([(.02, .44), (.07, .30), (.10, .08)], 'black', 'plain', 9))
    return total(p + [pip(.045, 'ember', 'ember').at(np.cos(k * 2.4) * .07 * k ** .5, np.sin(k * 2.4) * .07 * k ** .5, .10) for k in range(11)])


def kettle():
    """Over a fire: three poles, a chain, a black pot."""
    p = [stick((np.cos(a) * .95, np.sin(a) * .95, 0), (-np.cos(a) * .10, -np.sin(a) * .10, 1.75), .035) for a in (.5, 2.6, 4.7)]
    p += [tube([(0, 0, 1.58), (0, 0, .95)], .012, 'iron', 'metal', 4), lathe([(.52, .10), (.56, .20), (.72, .25), (.86, .20), (.90, .23)], 'iron', 'metal', 10, caps=(True, False)), lathe([(.85, .19), (.851, .002)], ROT, 'glass', 8, caps=(False, False))]
    return total(p + [tube(curve((-.22, 0, .87), (-.12, 0, .99), (.12, 0, .99), (.22, 0, .87), n=1), .010, 'iron', 'metal', 3)])


def spit():
    """Two forks and a haunch of meat."""
    p = [stick((s * .8, 0, 0), (s * .8, 0, 1.02), .04) for s in (-1, 1)] + [stick((s * .8, 0, .92), (s * .8 + k * .10, 0, 1.12), .024) for s in (-1, 1) for k in (-1, 1)]
    return total(p + [tube([(-1.0, 0, 1.0), (1.0, 0, 1.0)], .020, 'iron', 'metal', 5), lathe([(-.34, .04), (-.22, .14), (.05, .17), (.26, .10), (.36, .03)], mix('red', 'oak_dark', .72), 'plain', 8, 70).turn(y=90).at(0, 0, 1.0)])


def stakes(long=3.0, high=1.75):
    """A row of pointed logs, each as it came out of the wood, bound with rope."""
    p, x = [], -long / 2
    while x < long / 2:
        r, h = rand(.085, .125), high * rand(.82, 1.1)
        p.append(lathe([(-.25, r), (h - .32, r * .94), (h, .012)], shade('bark', .16), 'bark', 7, 40, worn=None).turn(x=rand(-4, 4), y=rand(-3, 3)).at(x + r, rand(-.04, .04)))
        x += 2 * r + rand(0, .03)
    for z in (.55, 1.2):
        p.append(tube([(-long / 2 + .05, -.13, z), (0, -.15, z + rand(-.05, .05)), (long / 2 - .05, -.13, z)], .045, 'oak_grey', 'wood', 5))
    return total(p)


def spikes(long=2.0):
    """Stakes that look at whoever comes, over a log."""
    p = [tube([(-long / 2, 0, .22), (long / 2, 0, .25)], .12, 'bark', 'bark', 7)]
    return total(p + [lathe([(0, .05), (1.05, .045), (1.35, .006)], shade('oak_grey'), 'wood', 5).turn(x=(52, 44)[k % 2], z=rand(-9, 9)).at(-long / 2 + .2 + .27 * k, (.42, .5)[k % 2], -.1) for k in range(7)])


def jaws():
    """An iron trap, open, on its chain."""
    p = [lathe([(.03, .10), (.05, .10)], 'iron', 'metal', 8)]
    for s in (-1, 1):
        arc = [(np.cos(a) * .30, s * (.05 + np.sin(a) * .22), .05 + .07 * np.sin(a)) for a in np.linspace(0, np.pi, 8)]
        p.append(tube(arc, .014, mix('iron', 'clay', .25), 'metal', 4))
        p += [lathe([(0, .016), (.09, .002)], 'iron', 'metal', 3).turn(x=-s * 14).at(x, y, z) for x, y, z in arc[1:-1]]
    return total(p + [tube(curve((.30, 0, .04), (.6, .1, .02), (.85, -.08, .02), (1.1, .05, .10), n=3), .014, 'iron', 'metal', 4), lathe([(-.1, .03), (.22, .035)], 'oak_grey', 'wood', 5).at(1.1, .05)])


def cage():
    """Of hazel rods, its door torn open."""
    p = [bar(.07, .07, 1.15, 'oak_grey', cut=0).at(x, y) for x in (-.55, .55) for y in (-.45, .45)]
    p += [tube([(-.6, y, z), (.6, y, z)], .03, 'bark', 'bark', 4) for y in (-.45, .45) for z in (.1, 1.1)] + [tube([(x, -.5, z), (x, .5, z)], .03, 'bark', 'bark', 4) for x in (-.55, .55) for z in (.1, 1.1)]
    p += [tube([(x, .45, .08), (x + rand(-.03, .03), .45, 1.12)], .018, 'bark', 'bark', 4) for x in np.linspace(-.4, .4, 5)] + [tube([(s * .55, y, .08), (s * .55, y, 1.12)], .018, 'bark', 'bark', 4) for s in (-1, 1) for y in (-.25, 0, .25)]
    return total(p + [tube([(x, -.62, .03), (x + .1, -1.3, .05)], .018, 'bark', 'bark', 4) for x in np.linspace(-.4, .3, 5)] + [tube([(-.5, -.8, .06), (.45, -.85, .06)], .022, 'bark', 'bark', 4)])


def bones(ribs=7):
    """What is left of a large beast: its spine in the grass, ribs, skull."""
    p = [tube(curve((-.95, 0, .10), (-.3, .05, .20), (.4, .02, .18), (1.0, -.1, .06), n=3), .04, BONE, 'plain', 5)]
    for k in range(ribs):
        x, h = -.55 + .19 * k, .52 * (1 - abs(k - ribs / 2 + .5) / ribs * .9)
        p += [tube(curve((x, s * .03, .18), (x - .02, s * .30, .16 + h * .75), (x + .04, s * .50, h * .45), (x + .06, s * .46, 0), n=2), [.022, .022, .02, .02, .018, .014, .008], shade(BONE), 'plain', 4) for s in (-1, 1) if rand() < .85]
    p += [skull(.15, .25).turn(x=12, z=100).at(1.30, -.16, .14)] + [stick((rand(-.9, .9), -.9, .03), (rand(-.9, .9), -.7, .04), .022, BONE) for _ in range(3)]
    return total(p)


def heap(n=7):
    """Skulls, one on the other."""
    at = [(0, 0, .1), (.22, .05, .1), (-.2, .10, .1), (.05, .24, .1), (-.05, -.22, .1), (.10, .08, .29), (-.10, .06, .28)]
    return total([skull(.11 + .02 * (k % 3)).turn(x=rand(-15, 25), z=rand(-70, 70)).at(*at[k]) for k in range(n)] + [stick((-.5, -.2, .03), (.1, -.45, .03), .025, BONE)])


def totem(high=2.7):
    """A horned skull on a pole, red rags under it, a warning to whoever can read it."""
    p = [stick((0, 0, -.2), (.05, 0, high), .07), stick((-.55, 0, high * .74), (.6, .02, high * .78), .04), skull(.20, .34).at(.04, -.10, high - .05)]
    for x in (-.45, -.2, .25, .5):
        w, l = .12, rand(.45, .8)
        p.append(cloth([[(x - w, -.04, high * .76), (x + w, -.04, high * .76)], [(x - w * .8, -.07, high * .76 - l * .6), (x + w, -.02, high * .76 - l * .6)], [(x - w * .3, -.02, high * .76 - l), (x + w * .6, -.06, high * .76 - l * .85)]], 'red'))
    return total(p + [stick((x, 0, high * .76), (x, 0, high * .60), .01, 'straw') for x in (-.35, .4)] + [chunk((.18, .15, .13), 8, .015, 'stone_dark', 10, flat=.8).at(np.cos(a) * .28, np.sin(a) * .28, .05) for a in np.arange(5) * 1.257])


def shrine():
    """An old stone with a hollow for gifts: candles, a red thread, a bowl."""
    p = [chunk((.52, .34, .75), bevel=.05, colour='stone_dark', flat=.78, moss=.7, rough=.10, planes=joints(16)).at(0, 0, .62), chunk((.95, .62, .20), 11, .05, 'stone', 3, flat=.8, moss=.8).at(0, -.12, .06)]
    p += [stony for stony in [rosette(.20, 6, 'stone', .05, False).at(0, -.345, .98)]]
    p[-1].mat = ['stone'] * len(p[-1].n)
    p += [lathe([(0, .032), (h, .028)], 'cream', 'plain', 6).at(x, -.50 + y, .20) + lathe([(h, .002), (h + .025, .016), (h + .08, .002)], 'candle', 'ember', 5).at(x, -.50 + y, .20) for x, y, h in ((-.42, .02, .14), (-.30, -.07, .09), (.34, -.04, .17), (.46, .05, .07), (.22, .03, .06))]
    p.append(tube([(np.cos(a) * .50, np.sin(a) * .34 - .0, .55 + .03 * np.sin(3 * a)) for a in np.linspace(0, 2 * np.pi, 13)], .016, 'red', 'plain', 4))
    return total(p + [lathe([(0, .07), (.05, .12), (.08, .125)], 'clay', 'plain', 8, caps=(True, False)).at(0, -.52, .20)])


def felled(long=5.2, r=.24):
    """A trunk brought down with the axe beside its stump: branches lopped, chips about."""
    p = [lathe([(-.1, r * 1.5), (.12, r * 1.15), (.42, r * 1.02), (.56, r * .35)], 'bark', 'bark', 9).at(-long / 2 - .7), lathe([(.43, r * .98), (.50, r * .5)], 'straw', 'wood', 9).at(-long / 2 - .7)]
    line = [(-long / 2 + .1, .1, r + .02), (-long / 4, .05, r + .02), (0, 0, r), (long / 4, .04, r * .9), (long / 2, .12, r * .75)]
    p.append(tube(line, [r, r * .96, r * .88, r * .76, r * .62], 'bark', 'bark', 9))
    p.append(lathe([(-.02, r * .93), (.16, r * .25)], 'straw', 'wood', 8).turn(y=-90).at(-long / 2 + .12, .1, r + .02))
    for k in range(8):
        x, a = -long / 2 + .9 + k * .55, rand(-1.0, 2.4)
        p.append(stick((x, .05, r), (x + rand(.1, .35), .05 + np.cos(a) * rand(.35, .6), r + abs(np.sin(a)) * rand(.35, .8)), .035))
    p += [mesh([(-.05, 0, .02), (0, -.03, .03), (.06, 0, .02), (0, .03, .035)], [(0, 1, 2, 3)], shade('straw', .15), 'plain', 0).turn(z=rand(0, 360)).at(-long / 2 - .3 + rand(-.6, .6), rand(-.7, .7)) for _ in range(16)]
    axe = tube([(0, 0, 0), (.02, 0, .8)], .018, 'oak', 'wood', 5) + outline([(-.03, .70), (.04, .70), (.20, .60), (.22, .86), (.04, .80), (-.03, .80)], .03, 'iron', 'metal', True).at(0, -.015)
    return total(p + [axe.turn(y=-152).at(-long / 2 - .62, 0, 1.08)])


def logs(long=2.2):
    """Cut lengths, stacked between stakes."""
    p = [stick((s * .72, y, -.1), (s * .74, y, 1.0), .04) for s in (-1, 1) for y in (-long * .32, long * .32)]
    for row, n in enumerate((5, 4, 5)):
        for k in range(n):
            r, x = rand(.12, .145), (k - (n - 1) / 2) * .275
            p.append(tube([(x, -long / 2 + rand(-.1, .1), .14 + .235 * row), (x, long / 2 + rand(-.1, .1), .14 + .235 * row)], r, shade('bark', .14), 'bark', 7, caps=(False, False)))
            p += [lathe([(0, r * .98), (.012, r * .4)], shade('straw', .1), 'wood', 7, caps=(False, True)).turn(x=90 * s).at(x, -s * (long / 2 - .0), .14 + .235 * row) for s in (1, -1)]
    return total(p)


def kiln():
    """Charcoal burners' heap: turf over wood, holes that smoke."""
    g = lathe([(0, 1.75), (.35, 1.62), (.95, 1.15), (1.4, .55), (1.55, .16)], 'earth_dark', 'plain', 13, 60, caps=(False, False)).bend(crooked(.16, .8, .05)).tint(lambda co, no: .8 + .4 * np.sin(co[:, :1] * 4 + 2) ** 2)
    p = [g, lathe([(1.50, .17), (1.51, .01)], 'black', 'plain', 8, caps=(False, False))] + [stick((np.cos(a) * 1.95, np.sin(a) * 1.95, 0), (np.cos(a) * .95, np.sin(a) * .95, 1.25), .035) for a in np.arange(8) * .785 + .2]
    return total(p + [lathe([(0, .09), (.01, .002)], 'black', 'plain', 6, caps=(False, False)).turn(x=62, z=k * 72).at(np.sin(np.radians(k * 72)) * 1.56, -np.cos(np.radians(k * 72)) * 1.56, .45) for k in range(5)])


def hut():
    """A fisherman's, on stilts, of reed and driftwood; nobody has mended it."""
    z, p = 1.25, []
    p += [stick((x, y, -1.6), (x * .97, y * .97, 3.05 if abs(x) > 1 else z), .07, 'oak_grey') for x in (-1.25, 0, 1.25) for y in (-1.0, 1.0)]
    p += [bar(.26, .05, 3.1, 'oak_grey', cut=0).turn(y=90).at(-1.55 + rand(-.1, .1), y, z + .05) for y in np.linspace(-1.5, 1.15, 10)]
    for s, wide in ((-1, 2.0), (1, 2.0)):
        p.append(cloth([[(s * 1.22, y, z + t) for y in np.linspace(-1, 1, 5)][::s] for t in (1.75, 1.0, .05)], mix('straw', 'oak_grey', .55), 'straw', .12))
    p.append(cloth([[(x, 1.0, z + t) for x in np.linspace(1.22, -1.22, 5)] for t in (1.75, 1.0, .05)], mix('straw', 'oak_grey', .5), 'straw', .10))
    p.append(cloth([[(x, -1.0, z + t) for x in (-1.22, -.85, -.5)] for t in (1.75, 1.0, .05)], mix('straw', 'oak_grey', .5), 'straw', .10))
    for s in (-1, 1):
        p.append(cloth([[(x, s * w, z + h) for x in np.linspace(-1.65, 1.65, 8)][::-s] for w, h in ((0, 2.75), (.75, 2.15), (1.55, 1.45))], mix('straw', 'moss', .40), 'straw', .16))
    p += [bar(.05, .05, 2.5, 'oak_grey', cut=0).turn(x=-33).at(x, -2.55, -.85) for x in (-.25, .25)] + [tube([(-.27, -2.5 + .21 * k, -.75 + .32 * k), (.27, -2.5 + .21 * k, -.75 + .32 * k)], .022, 'oak_grey', 'wood', 4) for k in range(7)]
    return total(p + [bar(.12, .12, .17, 'candle', 'night_lamp', 0).at(.9, -1.15, z + 1.35), tube([(.9, -1.15, z + 1.5), (.9, -1.05, z + 1.75)], .01, 'iron', 'metal', 3)])


def boat():
    """A dugout, drawn up and full of rain."""
    n = np.linspace(-1, 1, 9)
    side = lambda k, up: [(x * 1.9, k * .42 * (1 - abs(x) ** 2.6), up + .14 * x * x) for x in n]
    P = [side(-1, .42), side(-.72, .10), side(0, 0), side(.72, .10), side(1, .42)]
    hull = mesh(np.array(P).reshape(-1, 3), [(i * 9 + k, i * 9 + 9 + k, i * 9 + 10 + k, i * 9 + k + 1) for i in range(4) for k in range(8)], mix('oak_grey', 'bark', .5), 'wood', 50)
    inner = mesh(np.array(P).reshape(-1, 3) * (.97, .90, 1) + (0, 0, .015), [(i * 9 + k, i * 9 + k + 1, i * 9 + 10 + k, i * 9 + 9 + k) for i in range(4) for k in range(8)], mix('oak_dark', 'bark', .5), 'wood', 50)
    return total([hull, inner, bar(.2, .04, .72, 'oak_grey', cut=0).turn(x=-90).at(.5, -.36, .36), tube([(-1.2, .1, .42), (1.5, .55, .5)], .022, 'oak', 'wood', 5), outline([(1.4, .40), (2.0, .38), (2.0, .62), (1.4, .58)], .025, 'oak', 'wood', True).at(0, .56)]).turn(x=7)


def nets():
    """Fish traps of wicker, a net hung over poles."""
    p = [stick((s * .95, 0, -.1), (s * .9, 0, 1.7), .045, 'oak_grey') for s in (-1, 1)] + [stick((-1.05, 0, 1.6), (1.05, 0, 1.62), .035, 'oak_grey')]
    for k in range(11):
        x = -.85 + .17 * k
        p += [tube([(x, -.02, 1.62), (x + d * .5, -.06, 1.0), (x + d * .8, -.10, .45 + .2 * np.sin(k))], .007, 'straw', 'plain', 3) for d in (-.35, .35)]
    trap = lambda: lathe([(0, .10), (.25, .24), (.75, .26), (.95, .17)], mix('straw', 'oak_grey', .4), 'straw', 9, caps=(False, False)).turn(x=90) + lathe([(.1, .20), (.11, .002)], 'black', 'plain', 8, caps=(False, False)).turn(x=90)
    return total(p + [trap().turn(z=30).at(-.6, -.55, .25), trap().turn(z=-50).at(.25, -.75, .25)])


def grave(kind=0):
    """A carved cross of oak, leaning, earth heaped before it."""
    p = [lathe([(0, .62), (.14, .48), (.22, .15)], 'earth_dark', 'plain', 9, 60, caps=(False, False)).size(.62, 1.35, 1).at(0, -.8)]
    cross = [hewn([(-.2, .16), (1.35, .14), (1.45, .10)], 'oak_grey', cut=.14), bar(.12, .10, .74, 'oak_grey', cut=.02).turn(y=90).at(-.37, 0, 1.0)]
    if kind:
        cross += [board(.10, .62, .03, 'oak_grey').turn(y=a).at(x, -.02, 1.28) for a, x in ((48, -.40), (-48, .40))]
    return total(p + [total(cross).turn(x=rand(-9, 3), y=rand(-11, 11))])


def cairn():
    """Stones that travellers laid one on the other, a rag in the wind above them."""
    p, z = [], .0
    for r in (.62, .52, .40, .33, .24, .16):
        p.append(chunk((r, r * .86, .15), 11, .03, ('stone', 'stone_dark')[len(p) % 2], 5, flat=.82, moss=.2).turn(z=rand(0, 360)).at(rand(-.04, .04), rand(-.04, .04), z + .12)); z += .235
    p.append(stick((0, 0, z - .2), (.06, 0, z + 1.15), .028, 'oak_grey'))
    return total(p + [cloth([[(.05, 0, z + 1.1), (.05, 0, z + .82)], [(.38, .06, z + 1.04), (.36, .05, z + .80)], [(.74, -.03, z + .98), (.60, -.02, z + .84)]], 'red')])


def sledge():
    """Broken down under its load."""
    p = [tube(curve((-1.0, y, .08), (.7, y, .05), (1.15, y, .14), (1.32, y, .42), n=3), .045, 'oak_grey', 'wood', 5) for y in (-.38, .38)]
    p += [bar(.12, .04, .95, 'oak', cut=0).turn(x=-90).at(x, -.47, .30) for x in np.linspace(-.85, .75, 7)] + [bar(.06, .06, .25, 'oak_grey', cut=0).at(x, y, .05) for x in (-.7, 0, .6) for y in (-.38, .38)]
    load = [sack(.75).at(-.45, .05, .32), barrel(.22, .5).turn(x=90).at(.25, .35, .56), lathe([(0, .24), (.12, .28), (.22, .16)], HIDE, 'cloth', 7).size(1.6, 1, 1).at(-.1, -.2, .32)]
    return total([total(p + load).turn(x=9), sack(.7).turn(x=80, z=40).at(.2, -1.0, .18)])


def loot():
    """Other people's chests, sacks and barrels."""
    box = total([bar(.55, .38, .32, 'oak_dark', 'planks', .02).at(0, 0, 0), *(bar(.05, .40, .34, 'iron', 'metal', 0).at(x) for x in (-.2, .2)), bar(.55, .05, .40, 'oak_dark', 'planks', .01).turn(x=-28).at(0, .22, .30)])
    gold = total([pip(.028, 'amber', 'steel').at(rand(-.2, .2), rand(-.12, .12), .33) for _ in range(16)])
    return total([box + gold, barrel(.27, .70).at(.72, .18), barrel(.24, .62).turn(x=90, z=35).at(.85, -.25, .24), sack(.85).at(-.60, .20), sack(.7, 'cream').at(-.52, -.32), bar(.42, .42, .40, 'oak', 'planks', .02).turn(z=20).at(.12, .62)])


def rack():
    """Hides stretched to dry."""
    p = [stick((s * 1.1, y, 0), (s * .95, 0, 1.75), .04) for s in (-1, 1) for y in (-.35, .35)] + [stick((-1.25, 0, 1.66), (1.25, 0, 1.68), .035)]
    for x, c in ((-.48, HIDE), (.50, mix('oak_dark', 'stone', .3))):
        out = np.array([(-.12, 1.6), (-.42, 1.5), (-.36, 1.05), (-.46, .55), (-.15, .62), (0, .42), (.15, .62), (.46, .55), (.36, 1.05), (.42, 1.5), (.12, 1.6)])
        front = outline(out[::-1] * (1, 1) + (x, 0), .015, c, 'cloth', True)
        p.append(front)
    return total(p)


def scarecrow():
    """An old shirt, a hat, straw at the sleeves."""
    p = [stick((0, 0, -.2), (0, 0, 1.75), .035), stick((-.75, 0, 1.32), (.75, .02, 1.36), .028)]
    body = [(-.72, 1.40), (-.72, 1.20), (-.24, 1.14), (-.30, .62), (.30, .60), (.24, 1.14), (.72, 1.22), (.72, 1.42), (.12, 1.46), (-.12, 1.46)]
    p += [outline(body, .10, 'cream', 'cloth', True).at(0, -.05), bar(.60, .13, .10, 'red', 'cloth', 0).at(0, 0, .66)]
    p += [mesh([(s * .7, 0, 1.36), (s * .98, rand(-.1, .1), 1.3 + .08 * k), (s * .7, 0, 1.28)], [(0, 1, 2), (2, 1, 0)], 'straw', 'plain', 0) for s in (-1, 1) for k in range(-2, 3)]
    return total(p + [lathe([(1.46, .10), (1.58, .15), (1.72, .10)], 'straw', 'straw', 8), lathe([(1.70, .30), (1.73, .17), (1.95, .12), (1.97, .02)], 'oak_dark', 'cloth', 9)])


def hurdle(long=2.2):
    """Woven willow between stakes, gnawed through at one end."""
    p = [stick((x, 0, -.15), (x + rand(-.04, .04), rand(-.05, .05), 1.05), .032, 'oak_grey') for x in np.linspace(-long / 2, long / 2, 6)]
    for k in range(9):
        end = long / 2 - (.9 * max(0, k - 3) / 5) - .1 * (k % 2)
        x = np.linspace(-long / 2 - .06, end, 10)
        p.append(tube(np.c_[x, .045 * np.cos(x * np.pi / (long / 5) + np.pi * (k % 2)), np.full(10, .12 + .095 * k) + .015 * np.sin(x * 3 + k)], .028, shade(mix('bark', 'straw', .3), .15), 'bark', 4))
    return total(p)


def den():
    """Where wolves lie: a hollow under a slab, tufts of fur, a gnawed leg."""
    p = [chunk((1.25, .95, .34), 12, .06, 'stone_dark', 4, flat=.8, moss=.8, rough=.14).turn(x=16).at(0, .35, .78), chunk((.42, .50, .62), 10, .05, 'stone', 6, flat=.8, moss=.5).at(-.95, .35, .30), chunk((.48, .52, .52), 10, .05, 'stone', 6, flat=.8, moss=.5).at(.98, .45, .26), chunk((1.0, .35, .55), 10, .05, 'stone_dark', 4, flat=.8).at(0, 1.0, .25)]
    p.append(lathe([(.02, .75), (.03, .3)], 'earth_dark', 'plain', 9, caps=(False, True)).size(1, .8, 1).at(0, .2))
    return total(p + [stick((-.5, -.7, .04), (0, -.85, .05), .03, BONE), stick((.3, -.6, .04), (.55, -.95, .05), .025, BONE), skull(.09).turn(z=-40).at(.1, -.6, .08)])


THINGS = dict(
    tent=tent, tent_red=lambda: tent(mix('red', 'clay', .5), 2.9, 1.5, 1.95), tent_torn=lambda: tent(ROT * 2.2, 2.3, 1.2, 1.5, .22), yurt=yurt, fire=fire, kettle=kettle, spit=spit, stakes=stakes, spikes=spikes,
    jaws=jaws, cage=cage, bones=bones, skulls=heap, totem=totem, shrine=shrine, felled=felled, logs=logs, kiln=kiln, hut=hut, boat=boat, nets=nets, grave_a=grave, grave_b=lambda: grave(1),
    cairn=cairn, sledge=sledge, loot=loot, rack=rack, scarecrow=scarecrow, hurdle=hurdle, den=den)


if __name__ == '__main__':
    pieces = {}
    for i, (name, make_) in enumerate(THINGS.items()):
        seed(300 + i)
        pieces[name] = corner_shade(make_(), ground=0, reach=1.0, dirt=.35, pull=.05)
        print(name, sum(pieces[name].n - 2), end='; ')
    print('camp', model.write(f'{ASSETS}/world/camp.glb', pieces))
    if not os.environ.get('NOLOOK'):
        x, y, deep, all_ = 0.0, 0.0, 0.0, []
        for p in pieces.values():
            lo, hi = p.co.min(0), p.co.max(0)
            if x > 17:
                x, y, deep = 0.0, y + deep + .6, 0.0
            all_.append(p.copy().at(x - lo[0], y - lo[1])); x += hi[0] - lo[0] + .5; deep = max(deep, hi[1] - lo[1])
        stage.sheet(f'{SHEETS}/camp.png', total(all_), ((0, 32),), 1600, .62, 24, zoom=1.5)

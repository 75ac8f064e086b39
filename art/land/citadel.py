"""The strigoi's citadel, where a feast was interrupted: stone that spreads its wings over whoever walks under it, candles that
still burn, a throne that waits: blender -b --python citadel.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.carve import carved
from land.rooms import *
from land.wood import hewn, rosette, sawn
from people.head import skin_solid
from people.solid import ball, blend, box, common, limb, mirror

STONE, DARK, PALE = linear('#8a8b86'), linear('#55565b'), linear('#a8a69b')
SLATE, WINE, WAX, GOLD, SILVER = linear('#3f4350'), linear('#7c1a20'), linear('#d9c9a0'), linear('#b98a3e'), linear('#aab0bd')


def wing(long, tall, thick=.34, colour=STONE, tips=((.30, .66), (.63, .40), (1, .14)), bow_=.38, ribs=True, mat='dressed'):
    """A bat's wing of stone, spread along x from 0; its arm lies at z = 0, between the fingers hangs the hide. tips: how far out
    and how far down each finger reaches."""
    f = [(0, 1.0), *tips]
    at, lows = [0.0], [-tall]
    for (x0, z0), (x1, z1) in zip(f, f[1:]):
        for t in (.25, .6, 1):
            at.append((x0 + (x1 - x0) * t) * long)
            lows.append(-tall * (z0 + (z1 - z0) * t) * (1 - bow_ * np.sin(np.pi * t) ** .8 * (t < 1)))
    low = dict(zip(at, lows))
    top = lambda x: .05 * np.sin(np.pi * x / long) * tall
    p = [sawn(long, lambda x: low[x], top, thick=thick, colour=colour, mat=mat, back=True, at=at).at(0, -thick / 2)]
    if ribs:
        p += [bow([(.05 * long, -.06 * tall), ((x * .55 + .02) * long, -z * tall * .40), (x * long, -z * tall - .02)], [.13 * tall ** .5, .10 * tall ** .5, .05], thick + .12, mix(colour, PALE, .4), mat, 0, ends=(False, True)) for x, z in tips]
    return total(p)


def wings(*a, **k):
    """A pair of them."""
    w = wing(*a, **k)
    return w + w.copy().size(-1, 1, 1)


def candle(h, r=.045, lit=True):
    """Half burnt down, wax at its foot."""
    p = lathe([(0, r * 1.9), (.03, r * 1.25), (h, r * .9)], WAX, 'plain', 6, 60, caps=(False, True))
    return p + lathe([(h + .01, .008), (h + .05, .026), (h + .15, .002)], 'candle', 'soft_candle', 5, 90, caps=(False, False)) if lit else p


def arcade():
    """A pier whose capital opens two wings: in a row they meet, and make a roof that nobody would want to sleep under. It bars
    1.5 x 1.5 m and is 4.5 m tall; the game draws it out to almost twice that."""
    seed(401)
    star = lambda z, r, turn: np.c_[np.cos(np.arange(8) * np.pi / 4 + turn) * r * (1 - .26 * (np.arange(8) % 2)), np.sin(np.arange(8) * np.pi / 4 + turn) * r * (1 - .26 * (np.arange(8) % 2)), np.full(8, z)]
    p = [ashlar(1.50, 1.50, .62, DARK, cut=.09), ashlar(1.34, 1.34, .34, STONE, cut=.20, top=.86).at(0, 0, .62)]
    p.append(loft([star(z, .66, t) for z, t in ((.94, 0), (1.7, .35), (2.45, .70), (3.2, 1.05))], STONE, 'dressed', (False, False), smooth=35, wear=[1.18, .82] * 4))
    p += [ashlar(1.30, 1.30, .18, PALE, cut=.16, under=True).at(0, 0, 3.16), ashlar(1.20, .96, 1.18, STONE, cut=.14, top=1.12).at(0, 0, 3.32)]
    return total(p) + wings(3.98, 1.40, .36).at(0, 0, 4.42).bend(lambda c: c + np.c_[np.sign(c[:, 0]) * .50, 0 * c[:, :2]])


def wall():
    """A stretch of the oath yard: what was sworn here hangs on red cloth, a hand that nobody took back. 6 m wide; its lower part
    lies flat on the wall behind."""
    seed(411)
    back, high = 1.15, 6.1
    face = lambda x, w, z, h, y, c=STONE, cut=.05: ashlar(w, back - y, h, c, cut=cut, under=z > 2).at(x, (back + y) / 2, z)
    p = [face(0, 6.0, 0, 1.25, .40, DARK), face(0, 5.96, 1.25, high - 1.25, .46), face(0, 6.1, 4.95, .22, .14, PALE), face(0, 6.02, 1.25, .14, .32, PALE)]
    for x in (-2.82, -.98, .98, 2.82):                                     # slender shafts between the niches, begun over everybody's head
        p.append(bow([(x, 1.39), (x, 4.95)], .24, .30, PALE, 'dressed', .07, ends=(False, False)).at(0, .36))
    for x in (-1.9, 0, 1.9):
        a = arch(.74, 2.3, .95, 3)
        p.append(bow(a + (x, 1.55), .16, .26, STONE, 'dressed', .04, (1.12, .86), ends=(False, False)).at(0, .38))
        p.append(pane((a + (x, 1.55))[::-1], mix(DARK, 'black', .55), 'dressed', .445))
    hand = '''...rr.rr......
              ...rr.rr.rr...
              rr.rr.rr.rr...
              rr.rr.rr.rr...
              rr.rr.rr.rr...
              rr.rr.rr.rr...
              rr.rr.rr.rr.rr
              rr.rr.rr.rr.rr
              rrrrrrrrrrr.rr
              rrrrrrrrrrr.rr
              rrrrr.rrrrrrr.
              rrrr...rrrrr..
              rrrrr.rrrrr...
              .rrrrrrrrr....
              ..rrrrrrr.....
              ...rrrrr......'''
    for x, long, c in ((-1.9, 2.5, WINE), (0, 3.1, WINE), (1.9, 1.9, WINE)):
        top = 4.72
        w = np.linspace(-.52, .52, 5)
        p.append(hung([[(x + k, .20 - .03 * np.cos(k * 9), top - long * t) for k in w] for t in (0, .4, .8, 1)], c, 'hung_cloth', .16))
        p.append(stitches(hand, .050, WAX, 'plain', .02).at(x - .33, .165, top - .45 - .80))
        p.append(tube([(x - .62, .22, top + .02), (x + .62, .22, top + .02)], .035, 'iron', 'metal', 5))
    for x in (-2.25, 0, 2.25):                                             # merlons, split like a tail
        q = [(-.62, 0), (.62, 0), (.66, 1.15), (.30, .72), (0, .52), (-.30, .72), (-.66, 1.15)]
        p.append(outline(q, .55, STONE, 'dressed', True).at(x, .50, high - .03))
    return total(p)


def brazier():
    """An iron crown full of candles that ran into one another; nobody trims them. 1.2 x 1.2 m, 1.5 m tall."""
    seed(421)
    p = [ashlar(.92, .92, .14, DARK, cut=.05), lathe([(.14, .20), (.42, .10), (.70, .17), (.78, .40), (.92, .58), (1.0, .60)], 'iron', 'metal', 8, 40, caps=(False, False), worn=[1, 1.2, 1.1, 1, 1.3]).turn(z=0)]
    p.append(lathe([(.97, .58), (.99, .01)], mix(WAX, 'oak_dark', .2), 'plain', 8, caps=(False, False)))
    for k in range(8):                                                     # its points, bent outwards like claws
        a = k * np.pi / 4 + np.pi / 8
        w = np.array([np.cos(a), np.sin(a), 0])
        p.append(tube([w * .50 + (0, 0, .86), w * .615 + (0, 0, 1.08), w * .60 + (0, 0, 1.30)], [.06, .05, .004], 'iron', 'metal', 4, caps=(False, False)))
    for k, h in enumerate((.46, .30, .38, .22, .34, .26, .18)):
        r = .0 if k == 0 else .30
        p.append(candle(h, .095 if k == 0 else .07).at(np.cos(k * 1.047) * r, np.sin(k * 1.047) * r, .97))
    for k in range(5):                                                     # wax that found its way over the rim
        a = k * 1.2566 + .4
        w = np.array([np.cos(a), np.sin(a), 0])
        p.append(tube([w * .50 + (0, 0, 1.02), w * .60 + (0, 0, .99), w * .60 + (0, 0, rand(.55, .78))], [.07, .06, .022], WAX, 'plain', 4))
    return total(p)


def well():
    """Covered with a grate that was forged on the spot; what it keeps is in there. 4 x 4 m, 5 m tall."""
    seed(431)
    p = [ashlar(4.0, 4.0, .34, DARK, cut=.08), ashlar(3.70, 3.70, .86, STONE, cut=.5, parts=2).at(0, 0, .34), ashlar(3.98, 3.98, .20, PALE, cut=.55).at(0, 0, 1.18)]
    p.append(lathe([(0, 1.30), (.001, .01)], 'red', 'soft_blood', 8, caps=(False, False)).at(0, 0, 1.40))
    p.append(lathe([(0, 1.58), (.10, 1.58), (.10, 1.28), (.02, 1.28)], DARK, 'dressed', 12, 30, caps=(False, False)).at(0, 0, 1.38))
    for k in range(12):                                                    # bars that lean together into a cage
        a = k * np.pi / 6
        w = np.array([np.cos(a), np.sin(a), 0])
        p.append(tube([w * 1.42 + (0, 0, 1.42), w * 1.50 + (0, 0, 2.2), w * .72 + (0, 0, 2.95), (0, 0, 3.1)], .035, 'iron', 'metal', 4, caps=(False, False)))
    p += [lathe([(0, r), (.07, r)], 'iron', 'metal', 12, caps=(False, False)).at(0, 0, z) for z, r in ((1.85, 1.50), (2.45, 1.36))]
    for x in (-1, 1):
        for y in (-1, 1):
            p.append(hewn([(0, .52), (.16, .52), (.24, .36), (1.95, .32), (2.05, .46), (2.22, .50)], DARK, 'dressed', .22).at(x * 1.66, y * 1.66, 1.34))
    eave = 2.02
    ring = lambda z, r: np.c_[section(2 * r, 2 * r, r * .35), np.full(8, z)]
    p.append(loft([ring(3.46, 1.88), ring(3.52, eave), ring(3.70, eave), ring(3.72, 1.80), ring(4.75, .86), ring(6.1, .04)], SLATE, 'shingle', (False, False), smooth=30, wear=[[.6], [1.3], [1], [1.05], [1.1]]))
    p.append(tube([(0, 0, 3.9), (0, 0, 3.08)], .03, 'iron', 'metal', 4, caps=(False, False)))
    for k in range(4):                                                     # a pinnacle over each post
        p.append(hewn([(0, .44), (.34, .40), (.38, .52), (.46, .50), (1.35, .03)], DARK, 'dressed', .2).at(1.70, 1.70, 3.66).turn(z=90 * k))
    return total(p)


def sleeper(size=1.22):
    """A crowned man in a long coat, hands on his sword, lying with his head to +y and his eyes to the vault. He looks as if he
    only waited."""
    def coat(p):
        y, a = p[:, 1], np.arctan2(p[:, 0], p[:, 2])
        r = np.interp(y, [0, .05, .55, .95, 1.15, 1.42, 1.52], [.27, .275, .225, .175, .195, .215, .10])
        fold = (np.abs(np.sin(a * 4.5)) - .6) * np.interp(y, [0, .85, 1.0], [.05, .025, 0])
        d = np.hypot(p[:, 0], p[:, 2] * 1.55) - r - fold
        return np.maximum(d * .75, np.maximum(-y, y - 1.50))
    arms = mirror(blend(.02, limb((.21, 1.40, 0), (.265, 1.12, .06), .058, .05), limb((.265, 1.12, .06), (.04, 1.13, .175), .048, .036), ball((.03, 1.145, .19), (.045, .05, .032))))
    sword = blend(.004, box((0, .66, .195), (.026, .42, .012), .004), box((0, 1.085, .20), (.13, .020, .020), .006), limb((0, 1.08, .20), (0, 1.26, .20), .018), ball((0, 1.28, .20), .032))
    body = blend(.012, blend(.02, coat, arms), sword)
    crown = common(.003, lambda p: np.abs(np.hypot(p[:, 0], p[:, 2] + .012) - .105) - .012, lambda p: np.maximum(1.70 - p[:, 1], p[:, 1] - 1.745 - .05 * np.abs(np.cos(np.arctan2(p[:, 0], p[:, 2]) * 4))))
    return (carved(body, .016, 620, PALE, size=size) + carved(blend(.003, skin_solid(0.0), crown), .0085, 460, PALE, size=size, within=((-.13, 1.46, -.14), (.13, 1.84, .15)))).turn(x=-90)


def sarcophagus():
    """Its lid lies askew by a hand. 1.6 m wide, 3.8 m long, 1.5 m tall."""
    seed(441)
    p = [ashlar(1.60, 3.80, .20, DARK, cut=.06), ashlar(1.36, 3.52, .66, STONE, cut=.06, parts=1).at(0, 0, .20), ashlar(1.54, 3.72, .12, PALE, cut=.04).at(0, 0, .84)]
    for s in (-1, 1):                                                      # little pointed arches along its sides
        for y in np.linspace(-1.35, 1.35, 4):
            a = arch(.32, .24, .24, 2)
            q = bow(a, .07, .10, PALE, 'dressed', 0, ends=(False, False)) + pane(a[::-1], mix(DARK, 'black', .5), 'dressed', .02)
            p.append(q.turn(z=90 * s).at(s * .70, y, .26))
        p.append(rosette(.24, 8, PALE, .05, False).turn(z=0 if s < 0 else 180).at(0, s * 1.765, .52))
    p.append(mesh([(-.62, -1.7, .965), (.62, -1.7, .965), (.62, 1.7, .965), (-.62, 1.7, .965)], [(0, 1, 2, 3)], 'red', 'soft_blood'))
    lid = ashlar(1.42, 3.60, .17, STONE, cut=.05) + sleeper().at(0, -1.02, .27) + ashlar(.72, .46, .10, PALE, cut=.04).at(0, .98, .16)
    p.append(lid.turn(z=3.2).at(.09, 0, .97))
    p = total(p)
    p.mat = ['dressed' if m == 'wood' else m for m in p.mat]
    return p


def throne():
    """Cut from one block, worn by one man. Its wings are seen from the door. 1.8 m wide, 2.7 m deep, 3.6 m tall; it looks to the
    back of its file, because the game turns it by a quarter and the hall lies on that side."""
    seed(451)
    p = [ashlar(1.82, 2.72, .30, DARK, cut=.06), ashlar(1.0, 2.0, .34, STONE, cut=.05).at(0, .2, .30), ashlar(1.0, 1.45, .34, STONE, cut=.05).at(0, .45, .62), ashlar(.98, .98, .16, WINE, 'cloth', cut=.05).at(0, .42, .95)]
    for s in (-1, 1):
        cheek = [(-1.34, 0), (1.30, 0), (1.30, 1.55), (.35, 1.36), (-.55, 1.22), (-1.0, 1.34), (-1.34, 1.10)]
        p.append(outline(cheek, .34, STONE, 'dressed', True).turn(z=90).at(s * .74 + .17, 0, .28))
        p.append(lathe([(0, .21), (.07, .23), (.30, .15), (.36, .17), (.40, .14)], PALE, 'dressed', 7, 40, caps=(False, True)).at(s * .74, -1.12, 1.46))
        p += [candle(h, .035).at(s * .74 + dx, -1.12 + dy, 1.84) for dx, dy, h in ((0, .04, .20), (.07, -.05, .12), (-.07, -.04, .15))]
    tip = np.r_[[(-.78, .3)], arch(.78, 2.2, 1.25, 4, .45) + (0, .3), [(.78, .3)]][1:-1]
    p.append(outline(tip[::-1], .36, STONE, 'dressed', True).at(0, .98))
    inner = arch(.58, 1.25, .95, 4, .45) + (0, 1.08)
    p += [pane(inner[::-1], WINE, 'cloth', .965), bow(inner, .05, .05, 'red', 'soft_blood', 0, ends=(False, False)).at(0, .965), rosette(.20, 8, GOLD, .04).at(0, .95, 2.35)]
    p[-1].mat = ['metal'] * len(p[-1].n)
    spine = [(0, 3.3), (0, 4.6), (0, 5.9), (0, 6.9)]
    p += [bow(spine, [.52, .40, .30, .03], .34, DARK, 'dressed', .05).at(0, 1.10), rosette(.34, 8, GOLD, .06).at(0, .90, 4.55)]
    p[-1].mat = ['metal'] * len(p[-1].n)
    for rise, long, tall, y in ((-34, 3.5, 1.9, 1.14), (-62, 2.6, 1.5, 1.24)):                               # two pairs, the upper one folded higher
        w = wing(long, tall, .22, DARK, tips=((.34, .98), (.68, .72), (1, .30)), bow_=.36).turn(y=rise)
        p.append((w + w.copy().size(-1, 1, 1)).at(0, y, 3.75 if rise > -50 else 4.7))
    for s in (-1, 1):                                                      # lights on its fingers, as if it were a candlestick
        for x, z, h in ((1.24, 4.65, .26), (1.99, 5.14, .20), (2.74, 5.60, .24)):
            p.append(candle(h, .06).at(s * x, 1.12, z))
    return total(p).turn(z=180)


def seal():
    """A seal as large as a table top, in wax that never got hard; silver runs in what was pressed into it. 2 x 1.1 m, 1.8 m tall."""
    seed(461)
    p = [ashlar(2.0, 1.08, .24, DARK, cut=.05), ashlar(1.30, .62, 1.36, STONE, cut=.06).at(0, 0, .24)]
    for s in (-1, 1):
        p.append(hewn([(0, .40), (.10, .40), (.18, .30), (1.10, .27), (1.18, .40), (1.30, .42)], STONE, 'dressed', .2, deep=1.9).at(s * .79, 0, .24))
        p += [candle(h, .04).at(s * .79 + dx, dy, 1.54) for dx, dy, h in ((.02, -.22, .22), (-.06, .02, .30), (.07, .20, .14))]
    n = 18
    a = np.linspace(0, 2 * np.pi, n, endpoint=False)
    edge = .70 + .05 * np.sin(a * 3 + 1) + .035 * np.sin(a * 7)
    disc = [loft([np.c_[np.cos(a) * k * np.where(k > .55, edge / .70, 1), np.sin(a) * k * np.where(k > .55, edge / .70, 1), np.full(n, z)] for k, z in ((.70, 0), (.73, .08), (.64, .17), (.55, .15), (.53, .09))], WINE, 'glass', (False, True), smooth=60).turn(x=90)]
    disc += [tube([(np.cos(b) * .60, -.17, np.sin(b) * .60 + .0), (np.cos(b) * .70, -.13, np.sin(b) * .66 - .14), (np.cos(b) * .70, -.10, np.sin(b) * .66 - l)], [.06, .06, .075], WINE, 'glass', 5) for b, l in ((-2.2, .36), (-1.2, .44), (-.7, .25))]
    mark = tube(np.c_[np.cos(np.r_[a, 0]) * .45, 0 * np.r_[a, 0], np.sin(np.r_[a, 0]) * .45], .022, SILVER, 'soft_silver', 4, caps=(False, False))
    rays = [bow([(0, .13), (0, .36)], [.075, .02], .03, SILVER, 'soft_silver', 0).turn(y=45 * k) for k in range(8) if k != 3]                  # one is broken out
    eye = lathe([(0, .085), (.03, .06), (.035, .01)], SILVER, 'soft_silver', 8, caps=(False, False)).turn(x=90)
    disc += [mark.at(0, -.10), total(rays).at(0, -.115), eye.at(0, -.10)]
    disc = total(disc).at(0, -.34, .98)
    return total(p) + disc + disc.copy().turn(z=180)


def chest():
    """A shrine like a little church, for a saint whom nobody prayed to. 2.25 x 1.75 m, 1.6 m tall."""
    seed(471)
    p = [ashlar(2.25, 1.74, .16, 'iron', 'metal', cut=.04), ashlar(2.10, 1.60, .66, mix(GOLD, 'oak_dark', .45), 'metal', cut=.04).at(0, 0, .16), ashlar(2.24, 1.74, .09, GOLD, 'metal', cut=.03).at(0, 0, .80)]
    roof = outline([(-.86, 0), (.86, 0), (.60, .34), (0, .62), (-.60, .34)], 2.16, mix(SLATE, WINE, .35), 'shingle', True).turn(z=90).at(1.08, 0, .88)
    p.append(roof)
    p += [ashlar(2.22, .07, .07, GOLD, 'metal', cut=.02).at(0, 0, 1.47)] + [lathe([(0, .05), (.03, .055), (.16, .002)], GOLD, 'metal', 4, caps=(False, False)).at(x, 0, 1.52) for x in np.linspace(-1.02, 1.02, 9)]
    side = []
    for x in np.linspace(-.78, .78, 5):                                    # a red pane in each of its doors
        a = arch(.135, .28, .16, 2)
        side += [pane((a + (x, .24))[::-1], 'red', 'soft_blood', -.81), bow(a + (x, .24), .05, .08, GOLD, 'metal', 0, ends=(False, False)).at(0, -.81)]
    side = total(side)
    a = arch(.34, .26, .26, 3)
    end = bow(a + (0, .22), .06, .08, GOLD, 'metal', 0, ends=(False, False)).at(0, -1.06) + pane((a + (0, .22))[::-1], 'red', 'soft_blood', -1.06) + rosette(.17, 8, GOLD, .04).at(0, -1.09, 1.10)
    p += [side, side.copy().turn(z=180), end.copy().turn(z=90), end.turn(z=-90)]
    for x in (-.58, .58):                                                  # chains that somebody laid round it
        line = [(x, -.90, .10), (x, -.92, .86), (x, -.62, 1.28), (x, 0, 1.56), (x, .62, 1.28), (x, .92, .86), (x, .90, .10)]
        p.append(tube(line, .045, 'iron', 'metal', 4, caps=(False, False)))
    p = total(p)
    p.mat = ['metal' if m == 'wood' else m for m in p.mat]
    return p


def gate():
    """Two towers and a mouth with teeth. 11 m wide, 11 m tall, its way in 5 x 7 m."""
    seed(481)
    p = []
    for s in (-1, 1):
        ring = lambda z, r: np.c_[np.cos(np.arange(8) * np.pi / 4 + np.pi / 8) * r, np.sin(np.arange(8) * np.pi / 4 + np.pi / 8) * r, np.full(8, z)]
        body = loft([ring(z, r) for z, r in ((0, 1.52), (.9, 1.48), (1.05, 1.36), (5.2, 1.26), (5.35, 1.40), (5.6, 1.40), (5.7, 1.24), (7.5, 1.22), (7.9, 1.52), (8.5, 1.52))], STONE, 'dressed', (False, False), smooth=30, wear=[[.8], [1.2], [1], [.7], [1.2], [1.2], [1], [.7], [1.1]])
        roof = loft([ring(z, r) for z, r in ((8.42, 1.40), (8.46, 1.78), (8.62, 1.74), (9.4, .86), (10.3, .40), (12.2, .03))], SLATE, 'shingle', (False, False), smooth=30, wear=[[.6], [1.3], [1], [1.05], [1.1]])
        slits = [mesh([(-.10, 0, 0), (.10, 0, 0), (.10, 0, 1.0), (0, 0, 1.35), (-.10, 0, 1.0)], [(0, 1, 2, 4), (4, 2, 3)], 'red' if z > 5 else 'black', 'soft_blood' if z > 5 else 'plain', 0).turn(x=k).at(0, y, z) for z, y, k in ((2.6, -1.27, 1), (6.0, -1.165, 0))]
        p.append((body + roof + total(slits)).at(s * 4.05))
    a = arch(2.5, 4.35, 2.65, 5, .42)
    for s in (-1, 1):                                                      # the wall round the mouth, from its line up to the walk
        line = ogee(2.5, 2.65, 5, .42) + (0, 4.35)
        x = np.r_[3.3, 2.5, line[1:, 0]]
        low = dict(zip(x, np.r_[0, 0, line[1:, 1]]))
        x = np.sort(x)
        front = sawn(3.3, lambda v: low[v] if v < 2.5 else (line[0, 1] if v == 2.5 else 0), 8.0, thick=1.9, colour=STONE, mat='dressed', back=True, at=x[:-1], edges='high')
        p.append((front if s > 0 else front.size(-1, 1, 1)).at(0, -.95))
    p.append(bow(a, .42, 2.3, PALE, 'dressed', .08, (1.1, .82), ends=(False, False)))
    p.append(pane(a[::-1], C['black'] * .25, 'plain', .80))
    for x in np.linspace(-2.0, 2.0, 9):                                    # its teeth
        top = float(np.interp(abs(x), [0, .8, 1.6, 2.5], [7.0, 6.3, 5.6, 4.4]))
        p.append(tube([(x, .1, top), (x, .1, top - 1.15 + .25 * abs(x) / 2), (x, .1, top - 1.6 + .25 * abs(x) / 2)], [.075, .075, .004], 'iron', 'metal', 4, caps=(False, False)))
    p += [ashlar(.80, 1.9, .85, STONE, cut=.06).at(x, 0, 8.0) for x in (-2.1, -.0, 2.1)]
    w = wing(2.7, 1.75, .42, DARK, tips=((.32, .90), (.66, .66), (1, .26)), bow_=.36).turn(y=-20)
    p.append((w + w.copy().size(-1, 1, 1)).at(0, -1.12, 8.35))
    p.append(carved(blend(.05, ball((0, 0, 0), (.42, .48, .40)), limb((0, -.10, .25), (0, -.22, .62), .24, .15), mirror(limb((.24, .30, 0), (.40, .95, -.05), .15, .01)), mirror(limb((.07, -.28, .62), (.08, -.55, .64), .05, .006))), .05, 300, DARK, 'dressed').at(0, -1.25, 8.15))
    p += [lathe([(0, .07), (.02, .01)], 'red', 'soft_blood', 6, caps=(False, False)).turn(x=72, z=s * 16).at(s * .19, -1.64, 8.30) for s in (-1, 1)]
    return total(p)


THINGS = dict(sg_wall=wall, sg_arcade=arcade, sg_brazier=brazier, sg_well=well, sg_sarcophagus=sarcophagus, sg_throne=throne, sg_seal=seal, sg_chest=chest, sg_gate=gate)
BLOCKS = dict(sg_arcade=((1.5, 1.5, 4.5), (1, 1, 1)), sg_brazier=((.78, .78, .975), (.65, .65, .65)), sg_well=((4, 4, 5), (1, 1, 1)), sg_sarcophagus=((1.6, 3.8, 1.5), (1, 1, 1)),
              sg_throne=((2, 3, 4), (1.1, 1.1, 1.1)), sg_seal=((2, 1.1, 1.8), (1, 1, 1)), sg_chest=((1.8, 1.4, 1.3), (.8, .8, .8)))

if __name__ == '__main__':
    make(THINGS, blocks=BLOCKS)

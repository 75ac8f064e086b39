"""Cybercity: seven towers that stand on each other, and what lies about in its streets. blender -b --python cyber.py [-- name ...]

A tower has two pieces: `walls`, on which the game lays windows (their rows end at each block's top), and `lines` of light, which it
colours. What stands on its roof is hidden when another tower stands there: `cyber.json` tells how high that may begin."""
import json
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.glass import *
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, SHEETS, model, neon, stage

OUT = f'{ASSETS}/cyber'
DARK, GREY = mix('glass', 'steel', .35), mix('steel', 'concrete', .2)


# ------------------------------------------------------------------------------------------------- towers

class Tower:
    """high: where its windows end, and the next tower may begin."""

    def __init__(s, high):
        s.high, s.walls, s.lines = high, [], []

    def block(s, rings, lit='top posts', only=None, lift=None, **more):
        """rings: [(height, corners)]. Its own top row of windows lies at its top."""
        top = rings[-1][0]
        s.walls.append(tier(rings, lift=s.high - top if lift is None else lift, floor=rings[0][0] == 0, **more))      # it may stand out over the one below
        if 'top' in lit:
            s.lines.append(band(rings[-1][1], top))
        if 'posts' in lit:
            s.lines.append(posts(rings, only=only))
        return s

    def roof(s, parts, lines=()):
        """Attics, machines, masts."""
        s.walls += parts
        s.lines += lines


def dark(p):
    """All of it lies between two windows."""
    p.uv = np.tile((0, 1), (len(p.uv), 1))
    return p


def mast(x, y, z, high, thick=.10):
    return dark(tube([(x, y, z), (x, y, z + high)], [thick, thick * .3], (1, 1, 1), 'facade', 4))


def a1():
    """A slab with a shoulder, water tanks on it as on every roof of the old town."""
    t = Tower(13)
    t.block([(0, ring(3, 3.65, at=(-1, .35))), (13, ring(3, 3.65, at=(-1, .35)))])
    t.block([(0, ring(1.05, 3.5, at=(2.95, 0))), (9, ring(1.05, 3.5, at=(2.95, 0)))], 'top posts', only=(1, 2))
    t.block([(0, ring(.6, .35, at=(-1, -3.65))), (11.4, ring(.6, .35, at=(-1, -3.65)))], 'top')       # the lift runs up outside
    tank = lambda x, y: dark(total([lathe([(.5, .62), (1.5, .66), (1.95, .06)], (1, 1, 1), 'facade', 7, 0).at(x, y, 13), *(bar(.1, .1, .55, (1, 1, 1), 'facade', 0, False).at(x + a * .4, y + b * .4, 13) for a in (-1, 1) for b in (-1, 1))]))
    t.roof([tank(-2.6, 1.8), tank(-.9, 2.3), mast(.9, -2.5, 13, 4.4), *(dark(bar(.06, .06, w, (1, 1, 1), 'facade', 0, False)).turn(y=90).at(.9 - w / 2, -2.5, z) for w, z in ((1.5, 15.2), (1.1, 15.9), (.7, 16.5)))],
           [stroke([(.9, -2.62, 13.4), (.9, -2.62, 17.3)], .07)])
    return t


def a2():
    """Two blades, their heads cut off askew, with bridges between them."""
    t = Tower(15)
    for x, top, cut in ((-2.15, 15, 1.5), (2.15, 12.4, -1.5)):
        r = ring(1.85, 3.6 if x < 0 else 3.1, at=(x, 0))
        walls = tier([(0, r), (top, r)], lift=15 - top, floor=True)
        lines = total([band(r, top), posts([(0, r), (top, r)])])
        for p in (walls, lines):                                            # the cut: low towards the other blade
            k = p.co[:, 2] > top - .3
            p.co[k, 2] -= np.clip((p.co[k, 0] - x) / 3.7 * np.sign(-x) + .5, 0, 1) * abs(cut) * (.0 if x < 0 else 1)
        t.walls.append(walls); t.lines.append(lines)
    t.block([(0, ring(.6, 2.3)), (11.2, ring(.6, 2.3))], '')
    for z in (3.4, 6.8, 10.2):
        t.walls.append(tier([(z - .5, ring(.6, 3.0)), (z, ring(.6, 3.0))], lift=.2))
        t.lines += [stroke([(-.5, s * 3.04, z - .2), (.5, s * 3.04, z - .2)], .16, (0, s, 0)) for s in (-1, 1)]
    t.roof([tier([(15, ring(.5, 2.2, at=(-3.1, 0))), (16.1, ring(.5, 2.2, at=(-3.1, 0)))]), mast(-3.1, -1.6, 16, 2.8), mast(-3.1, -1.1, 16, 1.7)], [band(ring(.5, 2.2, at=(-3.1, 0)), 16.1, .07)])
    return t


def c1():
    """Eight sides, three galleries, and on top a lantern as churches have it."""
    t, r = Tower(12), lambda k: ring(k, sides=8)
    t.block([(0, r(3.9)), (11.0, r(3.9)), (12, r(3.1))], '', lift=0)
    for z in (3.7, 7.4, 11.0):
        t.walls.append(tier([(z - .42, r(3.95)), (z - .12, r(4.28)), (z + .12, r(4.28))], lift=.2))
        t.lines.append(band(r(4.28), z + .12, .12))
    t.roof([tier([(12, r(1.3)), (13.3, r(1.3)), (13.4, r(1.75)), (14.0, r(1.2)), (15.1, r(.30)), (16.3, r(.05))], top=False)], [band(r(1.75), 13.4, .07), posts([(13.4, r(1.75)), (14.0, r(1.2)), (15.1, r(.30))], .07, only=(0, 2, 4, 6))])
    return t


def sun(r, rays=8, thin=.10):
    """The sun of every carved gate, in lines, on a face looking to -y."""
    a = np.arange(17) / 16 * 2 * np.pi
    p = [stroke(np.c_[np.sin(a) * r, 0 * a, np.cos(a) * r], thin)]
    for k in range(rays):
        w = k * 2 * np.pi / rays
        q = [(np.sin(w + d) * f * r, 0, np.cos(w + d) * f * r) for f, d in ((.16, 0), (.5, -.22), (.86, 0), (.5, .22))]
        p.append(mesh(q, facing(q, [(0, 1, 2, 3)], (0, -1, 0)), (1, 1, 1), 'soft_line', 0))
    return total(p)


def c2():
    """A farm's gate: two legs, what lies over them, a sun in the middle, a steep roof."""
    t = Tower(13.4)
    for x in (-2.95, 2.95):
        r = ring(1.05, 3.0, at=(x, 0))
        t.block([(0, r), (9.2, r)], 'posts', lift=0, top=False)
    t.block([(0, ring(1.9, 2.4)), (4.9, ring(1.9, 2.4))], 'top', lift=0)
    lintel = ring(4.0, 3.25)
    t.block([(8.6, ring(3.7, 3.0)), (9.2, lintel), (13.4, lintel)])
    for s in (-1, 1):                                                       # braces under it
        t.lines += [stroke([(s * 1.88, w * 3.04, 6.6), (s * .9, w * 3.04, 8.5)], .12, (0, w, 0)) for w in (-1, 1)]
    for w in (0, 180):
        t.lines.append(sun(1.35).at(0, -3.31, 11.2).turn(z=w))
    eaves, ridge = ring(2.9, 2.5), np.array([(-1.7, -.08), (1.7, -.08), (1.7, .08), (-1.7, .08)])
    t.roof([tier([(13.4, ring(2.5, 2.1)), (13.9, ring(2.5, 2.1)), (13.9, eaves), (14.7, ring(2.35, 1.3)), (16.9, ridge)], top=False)], [band(eaves, 13.95, .08, .01), posts([(13.95, eaves), (14.7, ring(2.35, 1.3)), (16.9, ridge)], .08), stroke([(-1.7, -.12, 16.9), (1.7, -.12, 16.9)], .12, (0, -.3, 1))])
    return t


def d1():
    """Steps, each with a tooth in the middle of its sides, as the hem of a sleeve has it."""
    t, z = Tower(13), 0.0
    for half, high, tooth in ((4.0, 4.9, 1.5), (3.15, 4.5, 1.1), (2.3, 3.6, 0)):
        r = ring(half, half)
        t.block([(z, r), (z + high, r)])
        z += high
        if tooth:                                                           # it climbs the next step
            for k in range(4):
                q = ring(tooth, .42, at=(0, -half + .42))
                up = total([tier([(z, q), (z + 1.3, q)], lift=13 - z - 1.3)]).turn(z=90 * k)
                t.walls.append(up); t.lines.append(band(q, z + 1.3).turn(z=90 * k))
    t.roof([tier([(13, ring(1.2, 1.2)), (13.8, ring(1.2, 1.2))]), tier([(13.8, ring(.55, .55)), (14.7, ring(.55, .55))]), mast(0, 0, 14.7, 2.0)], [band(ring(1.2, 1.2), 13.8, .07), band(ring(.55, .55), 14.7, .07)])
    return t


def d2():
    """A wooden church's tower: eaves, a gallery, a spire like a needle, all drawn in light."""
    t, q = Tower(13.6), lambda k: ring(k, k)
    t.block([(0, q(3.75)), (6.6, q(3.75))], '', lift=1.2, top=False)
    skirt = [(6.2, q(4.45)), (7.3, q(3.45)), (10.4, q(2.15))]
    t.block(skirt, 'posts', lift=3.2, top=False)
    t.lines += [band(q(4.45), 6.25, .10, .02), posts([(0, q(3.75)), (6.2, q(3.75))])]
    t.walls.append(loft([np.c_[q(k), np.full(4, z)] for k, z in ((3.7, 6.25), (4.45, 6.2))], (.5, .5, .5), 'facade', (False, False), smooth=0))
    t.block([(10.0, q(2.1)), (12.3, q(2.1)), (12.5, q(2.75)), (13.6, q(2.75))], 'posts', lift=0)
    t.lines += [band(q(2.75), 13.6), band(q(2.78), 12.62, .08)]
    for k in range(4):                                                      # the gallery's arches
        t.lines += [stroke([(x - .5, -2.80, 12.6), (x - .5, -2.80, 13.1), (x, -2.80, 13.38), (x + .5, -2.80, 13.1), (x + .5, -2.80, 12.6)], .07).turn(z=90 * k) for x in (-1.7, -.57, .57, 1.7)]
    spire = [(13.6, q(2.2)), (14.5, q(1.35)), (17.6, q(.45)), (20.4, q(.04))]
    t.roof([tier(spire, top=False)], [posts(spire, .09)])
    return t


def e1():
    """A drum with ribs; a line climbs round it like a carved rope."""
    t, r = Tower(13.2), lambda k: ring(k, sides=12)
    t.block([(0, r(3.55)), (12.6, r(3.55)), (13.2, r(2.9))], '', lift=0)
    for i in range(6):
        a = 60 * i + 15
        t.walls.append(tier([(0, ring(.24, .42, at=(0, -3.72))), (12.2, ring(.24, .42, at=(0, -3.72))), (13.0, ring(.24, .16, at=(0, -3.46)))], lift=.3).turn(z=a))
        t.lines.append(stroke([(0, -4.18, .3), (0, -4.18, 12.1)], .12).turn(z=a))
    a, z = np.radians(np.arange(25) * 30 + 15), np.linspace(1.0, 12.0, 25)      # through the corners of the drum
    p = np.c_[np.sin(a) * 3.68, -np.cos(a) * 3.68, z]
    t.lines.append(loft([p - (0, 0, .09), p + (0, 0, .09)], (1, 1, 1), 'soft_line', closed=False, smooth=0))
    t.lines.append(band(r(3.55), 12.6))
    t.roof([tier([(13.2, r(1.9)), (13.9, r(1.9))]), tier([(13.9, r(.35)), (15.3, r(.35))], top=False), dark(tier([(k, ring(q, sides=7)) for k, q in ((15.2, .4), (15.45, 1.25), (15.6, 1.25), (15.9, .2))], top=False))], [band(r(1.9), 13.9, .07), band(ring(1.25, sides=7), 15.58, .08, .02)])
    return t


TOWERS = dict(cb_a1=a1, cb_a2=a2, cb_c1=c1, cb_c2=c2, cb_d1=d1, cb_d2=d2, cb_e1=e1)


def measure(walls):
    """Half its foot along x and z, between knee and chin, and how high the next one may stand: its highest level place with room."""
    face, z = walls.face(), walls.co[:, 2]
    low, up = (np.full(len(walls.n), s) for s in (1e9, -1e9))
    np.minimum.at(low, face, z); np.maximum.at(up, face, z)
    on = ((low < 1.6) & (up > .5))[face]
    half = np.abs(walls.co[on]).max(0)
    room = {}
    for f, n in zip(np.cumsum(walls.n) - walls.n, walls.n):
        p = walls.co[f:f + n]
        if np.ptp(p[:, 2]) < .01 and walls.no[f, 2] > .9:
            q = p[:, :2]
            area = abs((q[:, 0] * np.roll(q[:, 1], -1) - q[:, 1] * np.roll(q[:, 0], -1)).sum()) / 2
            room[round(float(p[0, 2]), 2)] = room.get(round(float(p[0, 2]), 2), 0) + area
    return half[0], half[1], max(h for h, a in room.items() if a > 14)


# ------------------------------------------------------------------------------------------------- streets

def box(w, d, h, colour=DARK, mat='metal', cut=.02, x=0, y=0, z=0, **more):
    return bar(w, d, h, colour, mat, cut, **more).at(x, y, z)


def lit(p, colour):
    """Its lines in one of the city's colours."""
    p.mat = ['line_' + colour if m == 'soft_line' else m for m in p.mat]
    return p


def write(words, high, colour, wide=None):
    """Letters of light on a face looking to -y, their middle above the origin."""
    p, long = neon.text(words, high, colour, 0, lambda q, c, r: stroke(q, wide or high * .13, mat='line_' + colour))
    return p.at(-(long - high / 6) / 2)


def lamp():
    """A shepherd's crook, taller than he; what hangs in it is a lantern from the village. The avenue's are 2.6 times as large."""
    p = [hewn_(.30, [(0, 1), (.16, 1), (.22, .62), (.30, .40)])]
    p.append(lathe([(.25, .050), (1.2, .042), (2.0, .036)], DARK, 'metal', 6, 60, caps=(False, False)))
    crook = curve((0, 0, 2.0), (0, .03, 2.22), (0, -.10, 2.42), (0, -.34, 2.40), (0, -.44, 2.16), n=3)
    p.append(tube(crook, np.linspace(.036, .022, len(crook)), DARK, 'metal', 5))
    a = np.radians(np.arange(0, 15) * 60)                                  # the rope carved round it
    rope = np.c_[np.sin(a) * .054, -np.cos(a) * .054, np.linspace(.36, 1.94, 15)]
    p.append(loft([rope - (0, 0, .020), rope + (0, 0, .020)], (1, 1, 1), 'line_violet', closed=False, smooth=0))
    top = np.array((0, -.44, 2.16))
    p.append(tier([(2.04, ring(.14, .14, at=top[:2])), (2.20, ring(.02, .02, at=top[:2]))], 'metal', DARK, False))
    p.append(tier([(2.04, ring(.135, .135, at=top[:2])[::-1]), (2.041, ring(.01, .01, at=top[:2])[::-1])], 'metal', DARK, False))
    p.append(tier([(1.80, ring(.060, .060, at=top[:2])), (2.04, ring(.095, .095, at=top[:2]))], 'pane_violet', (1, 1, 1), False))
    p.append(tier([(1.74, ring(.03, .03, at=top[:2])), (1.80, ring(.085, .085, at=top[:2])), (1.82, ring(.075, .075, at=top[:2]))], 'metal', DARK, False))
    return total(p)


def hewn_(w, profile, colour=DARK):
    """A square foot or post of steel: [(height, part of its width)]."""
    return tier([(z, ring(w * k / 2, w * k / 2)) for z, k in profile], 'metal', colour, smooth=20)


def bottle(h, colour):
    return mesh([(-.30 * h, 0, 0), (.30 * h, 0, 0), (.30 * h, 0, .50 * h), (.12 * h, 0, .68 * h), (.12 * h, 0, h), (-.12 * h, 0, h), (-.12 * h, 0, .68 * h), (-.30 * h, 0, .50 * h)],
                [(0, 1, 2, 7), (7, 2, 3, 6), (6, 3, 4, 5)], colour, 'pane_' + colour, 0)


def vend():
    """A cupboard of drinks with a bottle of light on its head."""
    w, h = 1.15, 1.98
    p = [box(w, .80, h, cut=.05, parts=2), box(w + .10, .88, .10, GREY, z=.0), box(w + .14, .92, .09, GREY, z=h)]
    front = -.405
    p.append(pane(.78, 1.22, mix('violet', 'black', .86), 'glass').at(-.12, front, .60))
    for k in range(4):
        p.append(bar(.03, .05, .78, GREY, 'metal', 0, ends=False).turn(y=90).at(-.51, front - .015, .60 + .30 * k))
        p += [bottle(.21, ('cyan', 'signal', 'violet', 'amber')[(k * 2 + i * 3) % 4]).at(-.40 + .185 * i, front - .02, .62 + .30 * k) for i in range(4)]
    p += [lit(hem(w - .08, .13, .16), 'violet').at(-w / 2 + .04, front - .005, h - .145), box(.62, .06, .20, mix('glass', 'black', .5), cut=.01, x=-.12, y=front, z=.24)]
    p += [pane(.17, .24, (1, 1, 1), 'pane_cyan').at(.41, front - .005, 1.28), *(pane(.04, .04, (1, 1, 1), 'pane_amber').at(.36 + .05 * (i % 3), front - .005, 1.17 - .06 * (i // 3)) for i in range(6)), pane(.16, .03, (1, 1, 1), 'pane_signal').at(.41, front - .005, .98)]
    q = np.array([(-.17, 0), (.17, 0), (.17, .40), (.07, .54), (.07, .74), (-.07, .74), (-.07, .54), (-.17, .40), (-.17, 0)])
    sign = total([stroke(np.c_[q[:, 0], 0 * q[:, 0], q[:, 1]], .045), *(mesh([(x - .05, 0, z), (x, 0, z - .05), (x + .05, 0, z), (x, 0, z + .05)], [(0, 1, 2, 3)], (1, 1, 1), 'soft_line', 0) for x, z in ((0, .14), (0, .29)))])
    p += [lit(sign.copy(), 'cyan').at(0, -.02, h + .16), lit(sign, 'cyan').turn(z=180).at(0, .02, h + .16), box(.05, .03, .12, GREY, cut=0, z=h + .06)]
    return total(p)


def food():
    """A noodle stall: a steep little roof, steam, three stools, and over it a bowl that one sees from the tunnel."""
    p = [box(2.3, .80, .92, cut=.03, y=.10, parts=3), bar(.05, .36, 2.66, 'oak', 'wood', .015).turn(y=90).at(-1.33, -.40, .95)]
    p += [box(.09, .09, 2.3, cut=.02, x=x, y=y) for x in (-1.2, 1.2) for y in (-.48, .62)]
    p.append(lit(hem(2.2, .30, .30), 'amber').at(-1.1, -.305, .38))
    eaves, ridge = ring(1.62, 1.02, at=(0, .05)), np.array([(-1.0, .02), (1.0, .02), (1.0, .10), (-1.0, .10)])
    roof = [(2.18, eaves), (2.42, ring(1.36, .62, at=(0, .05))), (2.98, ridge)]
    p += [tier(roof, 'metal', mix('signal', 'black', .80), False), tier([(2.179, eaves[::-1]), (2.30, ring(1.2, .5, at=(0, .05))[::-1])], 'metal', mix('signal', 'black', .85), False)]
    p += [lit(band(eaves, 2.20, .045, .01), 'signal'), lit(posts(roof, .045, .012), 'signal')]
    for x, r, h in ((-.72, .21, .30), (-.22, .17, .24)):                    # pots, bowls, what hangs from the roof
        p += [lathe([(0, r * .9), (.04, r), (h, r), (h + .02, r * 1.1)], GREY, 'steel', 8, 50, caps=(False, False)), lathe([(h - .02, r * 1.02), (h - .019, .01)], 'amber', 'pane_amber', 8, caps=(False, False))]
        for q in p[-2:]:
            q.at(x, .15, .93)
    p += [lathe([(0, .05), (.07, .105), (.05, .01)], c, 'plain', 7, 50, caps=(False, False)).at(x, -.36, .975) for x, c in ((.35, 'cream'), (.75, 'red'), (1.08, 'cream'))]
    for i, x in enumerate((-.85, -.05, .75)):
        p += [lathe([(0, .05), (.05, .12), (.19, .12), (.24, .05)], (1, 1, 1), ('pane_signal', 'pane_amber')[i % 2], 6, 60).at(x, -.74, 1.84), tube([(x, -.74, 2.08), (x, -.74, 2.22)], .008, DARK, 'metal', 3)]
        p += [lathe([(0, .14), (.04, .035), (.52, .035), (.54, .17), (.60, .17)], DARK, 'metal', 6, 40, caps=(False, True)).at(x + .1, -.92, 0)]
    a = np.linspace(0, np.pi, 9)
    bowl = np.r_[[(-.62, .02), (.62, .02)], np.c_[np.cos(a), -np.sin(a) * .66][1:-1] * .56, [(-.62, .02)]]
    sign = [stroke(np.c_[bowl[:, 0], 0 * bowl[:, 0], bowl[:, 1]], .06, mat='line_amber'), *(stroke([(x, 0, .06), (x + .42, 0, .72)], .05, mat='line_signal') for x in (.04, .20))]
    sign += [stroke([(x, 0, .10), (x + .06, 0, .22), (x - .06, 0, .36), (x, 0, .50)], .04, mat='line_cyan') for x in (-.42, -.20)]
    sign = total(sign)
    p += [sign.copy().at(0, .02, 3.36), sign.turn(z=180).at(0, .08, 3.36), *(box(.04, .04, .5, GREY, cut=0, x=x, y=.05, z=2.86) for x in (-.3, .3))]
    return total(p)


def kiosk():
    """A summer house with six sides where one buys papers, flowers and luck; a ball turns on its roof."""
    r = lambda k: ring(k, sides=6)
    p = [tier([(0, r(1.16)), (.10, r(1.16)), (.12, r(1.05)), (.98, r(1.05)), (1.0, r(1.22)), (1.07, r(1.22)), (1.075, r(.95))], 'metal', DARK, False)]
    p += [tier([(1.06, r(.80)), (2.25, r(.80))], 'glass', mix('cyan', 'black', .82), False)]
    for k in range(6):
        q = r(1.02)[k]
        p.append(box(.09, .09, 1.25, GREY, cut=0, ends=False, x=q[0], y=q[1], z=1.05))
        w = total([lit(hem(.92, .26, .23), 'cyan').at(-.46, -.925, .45), pane(.34, .46, (1, 1, 1), ('pane_signal', 'pane_amber', 'pane_violet')[k % 3]).at(-.2, -.715, 1.30), pane(.22, .30, (1, 1, 1), ('pane_cyan', 'pane_violet', 'pane_signal')[k % 3]).at(.16, -.715, 1.46)])
        p.append(w.turn(z=60 * k))
    roof = [(2.22, r(1.62)), (2.46, r(1.10)), (3.06, r(.30)), (3.36, r(.06))]
    p += [tier(roof, 'metal', mix('cyan', 'black', .86), False), tier([(2.219, r(1.62)[::-1]), (2.34, r(.8)[::-1])], 'metal', mix('cyan', 'black', .90), False), lit(band(r(1.62), 2.24, .05, .01), 'cyan'), lit(posts(roof, .05, .012), 'cyan')]
    p.append(lathe([(3.36, .02), (3.42, .13), (3.56, .19), (3.70, .13), (3.76, .02)], (1, 1, 1), 'pane_violet', 8, 70))
    a = np.linspace(0, 2 * np.pi, 15)
    p.append(loft([np.c_[np.cos(a) * .36, np.sin(a) * .36, 3.56 + .12 * np.cos(a) + z] for z in (-.02, .02)], (1, 1, 1), 'line_cyan', closed=False) + loft([np.c_[np.cos(a) * .36, np.sin(a) * .36, 3.56 + .12 * np.cos(a) + z] for z in (.02, -.02)], (1, 1, 1), 'line_cyan', closed=False))
    return total(p)


def sign():
    """A wayside cross that sells tea: a post, a little roof, a word one letter above the other."""
    p = [hewn_(.62, [(0, 1), (.12, 1), (.16, .5), (.40, .34)]), hewn_(.20, [(.40, 1), (.62, .8), (.80, .8)])]
    board = [(.78, ring(.30, .07)), (2.66, ring(.30, .07))]
    p += [tier(board, 'metal', mix('glass', 'black', .4))]
    for turn in (0, 180):
        face = [lit(stroke([(-.26, -.078, .82), (.26, -.078, .82), (.26, -.078, 2.62), (-.26, -.078, 2.62), (-.26, -.078, .82)], .03), 'signal')]
        face += [write(c, .30, 'amber').at(0, -.08, 2.20 - .42 * i) for i, c in enumerate('CEAI')]
        p.append(total(face).turn(z=turn))
    roof = [(2.70, ring(.52, .30)), (2.82, ring(.40, .17)), (3.10, ring(.30, .02))]
    p += [tier(roof, 'metal', mix('signal', 'black', .82), False), tier([(2.699, ring(.52, .30)[::-1]), (2.70, ring(.1, .05)[::-1])], 'metal', DARK, False), lit(band(ring(.52, .30), 2.72, .035, .01), 'signal')]
    p.append(lathe([(3.08, .03), (3.16, .09), (3.28, .03), (3.44, .01)], (1, 1, 1), 'pane_signal', 4, 0))
    return total(p)


def car():
    """It flies like a sleigh: turned-up runners, a low cabin, one bar of light before and one behind."""
    def body(stations, colour, mat, caps=(True, True)):
        """[(y, half its width below, at the waist, above, heights of the three)]: round it goes, as seen from behind."""
        rings = [[(-a, y, p), (-b, y, q), (-c, y, r), (c, y, r), (b, y, q), (a, y, p)] for y, a, b, c, p, q, r in stations]
        return loft(rings, shade(colour, 0, 0), mat, caps, smooth=35)
    hull = body([(-2.25, .42, .55, .40, .34, .44, .50), (-1.75, .62, .86, .70, .26, .46, .60), (-.6, .72, .95, .80, .24, .50, .74), (1.0, .72, .95, .82, .24, .52, .80), (2.0, .62, .88, .70, .32, .56, .80), (2.2, .5, .74, .60, .42, .58, .76)], mix('violet', 'black', .88), 'steel')
    cabin = body([(-1.15, .66, .70, .50, .66, .68, .69), (-.45, .72, .70, .52, .70, .94, 1.12), (.75, .74, .70, .54, .76, .98, 1.16), (1.7, .60, .56, .44, .78, .80, .82)], mix('cyan', 'black', .97), 'glass', (False, False))
    p = [hull, cabin]
    for s in (-1, 1):
        run = curve((s * .92, -2.35, .42), (s * .94, -2.05, .12), (s * .94, -1.4, .04), (s * .94, 1.5, .04), (s * .94, 2.05, .10), n=2)
        p += [tube(run, .045, GREY, 'steel', 5), tube(run[3:-1] - (0, 0, .05), .022, (1, 1, 1), 'pane_cyan', 4)]
        p += [tube([(s * .94, y, .05), (s * .74, y, .34)], .035, GREY, 'steel', 4, caps=(False, False)) for y in (-1.2, 1.3)]
        side = lit(hem(1.7, .17, .20), 'violet').turn(z=90 * s)             # diamonds along the sill
        p.append(side.at(s * .965, -.75 if s > 0 else .95, .42))
        p.append(mesh([(s * .70, 1.3, .80), (s * .74, 2.25, .76), (s * .86, 2.45, 1.22), (s * .82, 2.05, 1.20)], facing([(s * .70, 1.3, .80), (s * .74, 2.25, .76), (s * .86, 2.45, 1.22), (s * .82, 2.05, 1.20)], [(0, 1, 2, 3)], (s, 0, 0)) + facing([(s * .70, 1.3, .80), (s * .74, 2.25, .76), (s * .86, 2.45, 1.22), (s * .82, 2.05, 1.20)], [(0, 1, 2, 3)], (-s, 0, 0)), mix('violet', 'black', .88), 'steel', 0))
    p += [stroke([(-.48, -2.27, .47), (.48, -2.27, .47)], .05, (0, -1, 0), mat='pane_cyan'), stroke([(-.66, 2.22, .64), (.66, 2.22, .64)], .06, (0, 1, 0), mat='line_signal')]
    p.append(stroke([(0, -2.0, .565), (0, -1.2, .70)], .05, (0, -.2, 1), mat='line_cyan'))
    return total(p)


THINGS = dict(cp_lamp=lamp, cp_vend=vend, cp_food=food, cp_kiosk=kiosk, cp_sign=sign, cp_car=car)


def write_thing(name):
    seed(340)
    p = shining(corner_shade(THINGS[name](), ground=None if name == 'cp_car' else 0, reach=.9, dirt=0, pull=.04))
    print(name, model.write(f'{OUT}/{name}.glb', {name: p}), np.round(np.ptp(p.co, axis=0), 2))
    return p


def write_tower(name):
    seed(300)
    t = TOWERS[name]()
    walls, lines = total(t.walls), total(t.lines)
    x, y, high = measure(walls)
    assert abs(high - t.high) < .01, (name, high, t.high)
    corner_shade(walls, ground=None, reach=2.5, dirt=0, deep=(.35, .35, .38))
    path = f'{OUT}/cyber.json'
    book = json.load(open(path)) if os.path.exists(path) else {}
    book[name] = dict(half_x=round(float(x), 2), half_z=round(float(y), 2), height=round(float(high), 2))
    with open(path, 'w') as f:
        json.dump(book, f, indent=1, sort_keys=True)
    print(name, model.write(f'{OUT}/{name}.glb', dict(walls=walls, lines=lines)), book[name])
    return walls + lines


if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    lights()
    for n in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or [*TOWERS, *THINGS]:
        write_tower(n) if n in TOWERS else write_thing(n)

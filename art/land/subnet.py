"""The Subnet: what the last train left behind. Enamel, cables, and the old hem in thin light. blender -b --python subnet.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.machines import *
from land.neon import text


def sign(words, high, colour, mat):
    """Letters of light on a face looking to -y, their middle at the origin."""
    p, long = text(words, high, colour, high * .10, draw=lambda q, c, r: line(q[:, [0, 2]], r * 2, c, mat))
    return p.at(-(long - high / 6) / 2, 0, -high / 2)


def badge(r, w, mat, colour='teal'):
    """The Subnet's own sign: a diamond, and a cross in it."""
    q = [(-r, 0), (0, -r), (r, 0), (0, r)]
    return total([line(q, w, colour, mat, closed=True)] + [line([(-r * .30, -k * r * .30), (r * .30, k * r * .30)], w, colour, mat) for k in (-1, 1)])


def cable(a, b, sag, r=.035, colour='black', n=5):
    """A cable that hangs between two points."""
    t = np.linspace(0, 1, n + 1)[:, None]
    return tube(np.array(a) * (1 - t) + np.array(b) * t - np.array((0, 0, 4 * sag)) * t * (1 - t), r, colour, 'enamel', 4, caps=(False, False))


def wall():
    """Eight metres of platform wall; one sheet is gone and shows what runs behind."""
    seed(401)
    p = [plain_block(8, .2, 4.4, 'tiles', 'concrete').at(0, .15)]
    p += [block(.42, .34, 4.4, mix('steel', 'tiles', .4), 'enamel', .04).at(s * 3.79, .08) for s in (-1, 1)]
    for k in range(5):
        x = -2.86 + 1.43 * k
        if k == 3:
            p += [pane(x - .66, .2, x + .66, 1.5, C['black'] * .5, 'enamel', .045)]
            p += [tube([(x + d, .02, .12), (x + d, .02, 1.56)], r, c, 'enamel', 5, caps=(False, False)) for d, r, c in ((-.38, .075, 'orange'), (-.1, .05, 'steel'), (.14, .05, 'steel'), (.42, .09, 'tiles'))]
        else:
            p.append(panel(1.36, 1.42, mix('platform', 'cream', .30), proud=.05).at(x, .05, .14))
    # the net as it once ran
    p.append(panel(4.4, 1.25, mix('glass', 'tiles', .25), 'enamel', .07).at(-.3, .05, 1.78))
    net = [([(-2.0, 2.1), (-1.0, 2.1), (-.3, 2.7), (1.5, 2.7)], 'teal'), ([(-1.8, 2.75), (-.9, 2.75), (.2, 2.05), (1.6, 2.05)], 'orange'), ([(-.6, 1.95), (-.6, 2.4), (.6, 2.4), (.6, 2.85)], 'teal')]
    p += [line(q, .035, c, 'soft_' + c).at(0, -.03) for q, c in net]
    p += [lozenge(x, z, .055, .055, 'cream', 'enamel', -.034) for x, z in ((-1.5, 2.1), (-.65, 2.4), (.5, 2.7), (1.2, 2.7), (-1.3, 2.75), (.6, 2.4), (1.1, 2.05))]
    p.append(hem(7.1, .30, 'zigzag', 'teal', 'soft_room', .42).at(0, .045, 3.42))
    p.append(block(7.2, .30, .07, 'steel', 'enamel', .02, under=True).at(0, -.03, 3.92))
    p += [cable((-3.6, -.08, 4.10), (3.6, -.08, 4.08), .08, .06, 'oil'), cable((-3.6, -.2, 4.05), (.9, -.21, 4.04), .42, .035, 'orange', 6)]
    return total(p)


def terminal():
    """It sold tickets; now it asks questions."""
    seed(402)
    body = [(-.50, 0), (.54, 0), (.54, 1.80), (.20, 1.80), (-.10, 1.16), (-.50, .98)]
    p = [prism(body, 1.72, mix('tiles', 'steel', .4), 'enamel')]
    cheek = [(-.55, 0), (.55, 0), (.55, 1.86), (.14, 1.86), (-.17, 1.24), (-.55, 1.06)]
    p += [prism(cheek, .13, 'orange', 'enamel').at(s * .93) for s in (-1, 1)]
    lean = np.degrees(np.arctan2(.30, .64))
    screens = total([panel(.92, .60, 'glass', 'enamel', .03, .03).at(-.36), panel(.56, .60, 'glass', 'enamel', .03, .03).at(.48),
                     pane(-.78, .05, .06, .55, 'teal', 'soft_pane', -.034),
                     *[line([(-.70, z), (-.70 + w, z)], .035, 'glass', 'enamel').at(0, -.037) for z, w in ((.46, .5), (.37, .62), (.28, .34), (.12, .1))],
                     line([(.25, .50), (.42, .32), (.38, .22), (.62, .08)], .014, 'teal', 'soft_teal').at(0, -.034)])
    p.append(screens.turn(x=-lean).at(0, -.10 + .02, 1.20))
    keys = [plain_block(.11, .07, .02, 'cream' if k % 5 else 'orange').at(-.62 + .14 * (k % 7), -.08 * (k // 7)) for k in range(14)]
    p.append(total(keys).turn(x=24).at(0, -.24, 1.105))
    p.append(panel(1.5, .62, mix('platform', 'cream', .25), proud=.03).at(0, -.50, .12))
    p += [hem(1.36, .16, 'crosses', 'orange', 'soft_orange', .17).at(0, -.536, .62), pane(.2, .28, .6, .40, 'black', 'enamel', -.535), pane(.30, .20, .5, .36, 'cream', 'enamel', -.54)]
    p += [tube([(x, .34, 1.78), (x, .34, 2.42)], .045, 'steel', 'enamel', 6) for x in (-.22, .22)]
    p.append(outline([(-.68, 0), (0, -.68), (.68, 0), (0, .68)], .14, 'oil', 'enamel', back=True).at(0, .27, 2.62))
    p.append(both_sides(badge(.50, .075, 'soft_pane').at(0, -.078)).at(0, .34, 2.62))
    return total(p)


def arch():
    """Every way on leads under the hem: the one that the village weaves, eight metres long."""
    seed(403)
    curve_ = lambda x: 5.6 + 2.4 * max(0, 1 - (abs(x) / 3.74) ** 2.6) ** .5
    face = [sawn_arch(curve_, .30), panel(7.9, 1.75, mix('tiles', 'steel', .5), 'enamel', .10, .06).at(0, 0, 8.15),
            hem(7.4, .86, 'diamonds', 'orange', 'soft_orange', .74).at(0, -.115, 9.02)]
    rim = np.array([(x, curve_(x) + .16) for x in np.linspace(-3.70, 3.70, 17)])
    face.append(line(rim, .07, 'teal', 'soft_teal').at(0, -.012))
    p = [both_sides(total(face).at(0, -.42)), plain_block(8, .84, 1.98, 'tiles', 'concrete').at(0, 0, 8.0)]
    for s in (-1, 1):
        p += [block(.26, .84, 8, mix('platform', 'tiles', .5), 'concrete', .05).at(s * 3.87), block(.34, 1.0, .4, 'steel', 'enamel', .04).at(s * 3.83)]
        p.append(line([(0, .6), (0, 5.4)], .07, 'teal', 'soft_teal').turn(z=-90 * s).at(s * 3.735, 0))
    p += [cable((-3.4, -.60, 8.9), (-1.2, -.60, 8.6), .8, .04), cable((-3.4, -.58, 8.9), (-3.66, -.50, 5.2), -.05, .04, 'orange')]
    return total(p)


def sawn_arch(low, thick, n=16, mat='concrete'):
    """A board in the way's upper half, sawn out to an arch, its face to -y."""
    from land.wood import sawn
    return sawn(7.48, lambda x: low(x - 3.74), 8.16, n, thick, mix('tiles', 'steel', .3), mat, edges='low').at(-3.74)


def carriage():
    """The last carriage. Someone left the light on."""
    seed(404)
    half = [(1.66, .60), (1.77, .98), (1.77, 2.86), (1.60, 3.32), (1.12, 3.72), (.45, 3.92)]
    s = np.array(half + [(-y, z) for y, z in half[::-1]])
    mid = np.array((0, 2.0))
    ring = lambda x, k, up=1.0: np.c_[np.full(len(s), x), (s - mid) * (k, up) + mid]
    tone = np.array([.75, 1, 1.05, 1.1, 1.15, 1.15, 1.15, 1.1, 1.05, 1, .75, .5])
    paint = mix('tiles', 'cream', .26)
    body = loft([ring(-6.5, .86, .95), ring(-6.28, 1), ring(-2.1, 1), ring(2.1, 1), ring(6.28, 1), ring(6.5, .86, .95)], paint, 'enamel', smooth=40, wear=tone)
    p = [body, plain_block(11.6, 2.0, .42, 'oil').at(0, 0, .40)]
    side = []
    for x in (-4.15, 0, 4.15):                                              # three doors; the middle one was forced open
        open_ = x == 0
        side.append(panel(1.56, 2.26, 'steel', 'enamel', .025, .05).at(x, 0, .64))
        if open_:
            side += [pane(-.42, .72, .50, 2.78, C['oil'] * .6, 'enamel', -.030), pane(-.05, 1.0, .42, 2.72, 'candle', 'soft_lamp', -.033),
                     tube([(.18, -.05, .74), (.18, -.05, 2.74)], .022, 'orange', 'enamel', 4, caps=(False, False)), panel(.34, 2.06, 'orange', 'enamel', .03, .03).at(-.59, -.025, .71)]
        else:
            side += [panel(.66, 2.06, 'orange', 'enamel', .03, .03).at(x + k * .345, -.025, .71) for k in (-1, 1)]
            side += [pane(x + k * .345 - .22, 1.62, x + k * .345 + .22, 2.56, 'glass', 'glass', -.058) for k in (-1, 1)]
    for i, x in enumerate((-5.55, -2.72, -1.42, 1.42, 2.72, 5.55)):
        w = .50 if abs(x) > 5 else .56
        side.append(panel(2 * w + .12, 1.08, 'oil', 'enamel', .02, .03).at(x, 0, 1.62))
        side.append(pane(x - w, 1.69, x + w, 2.63, *(('candle', 'soft_lamp') if i == 3 else ('glass', 'glass')), -.024))
    side += [hem(1.16 if abs(x) > 5 else 2.42, .26, 'diamonds', 'cream', 'enamel', .30).at(x, -.012, 1.26) for x in (-5.58, -2.07, 2.07, 5.58)]
    side += [pane(x - w, 1.08, x + w, 1.44, C['orange'] * .8, 'enamel', -.006) for x, w in ((-5.58, .64), (-2.07, 1.27), (2.07, 1.27), (5.58, .64))]
    side.append(streaks([(x, z, w, h) for x, z, w, h in ((-5.55, 1.62, 1.0, .22), (-5.5, 1.08, 1.1, .40), (-2.07, 1.62, 2.3, .20), (-2.4, 1.08, 1.5, .42), (1.6, 1.62, 1.0, .2), (2.3, 1.08, 1.8, .42), (5.55, 1.62, 1.0, .22), (5.6, 1.08, .9, .4))], mix('rust', paint, .35)))
    p.append(both_sides(total(side).at(0, -1.77)))
    end = [panel(1.0, 2.2, 'steel', 'enamel', .03, .05).at(0, 0, .62), pane(-.32, 1.7, .32, 2.6, 'glass', 'glass', -.034),
           panel(1.7, .40, 'oil', 'enamel', .03, .03).at(0, 0, 2.95), sign('CAPĂT', .22, 'orange', 'soft_orange').at(0, -.036, 3.13)]
    for s_ in (-1, 1):
        end += [sheet([(s_ * 1.0 - .36, 1.62), (s_ * 1.0 + .36, 1.62), (s_ * 1.0 + .32, 2.62), (s_ * 1.0 - .32, 2.62)], 'glass', 'glass', -.012), round_([(0, .17), (.06, .13)], 'steel', sides=8).at(s_ * 1.0, 0, 1.05), round_([(.061, .12), (.062, .01)], 'orange', 'soft_orange', 8, (False, False)).at(s_ * 1.0, 0, 1.05)]
    for turn in (90, -90):
        p.append(total([e.copy() for e in end]).at(0, -6.5).turn(z=turn))
    for s_ in (-1, 1):
        for x in (-4.95, -3.25, 3.25, 4.95):
            p.append(lathe([(-.10, .44), (.05, .44), (.08, .36)], 'platform', 'enamel', 10, caps=(False, True)).turn(x=90 * s_).at(x, -s_ * 1.2, .68))
        for x in (-4.1, 4.1):                                               # the bogies' frames, and their springs
            p += [block(2.9, .16, .20, 'oil', 'enamel', .04, under=True).at(x, s_ * 1.40, .52), *[plain_block(.22, .18, .32, 'steel').at(x + d, s_ * 1.42, .38) for d in (-.85, .85)]]
    p += [block(1.9, 1.5, .22, 'tiles', 'enamel', .05).at(x, 0, 3.80) for x in (-3.6, 3.4)]
    return total(p)


def biopod():
    """A glass of light, and what grew in it when nobody looked any more: half a stag."""
    seed(405)
    p = [block(2.0, 2.0, .34, 'steel', 'enamel', .22), lathe([(.34, .98), (.62, .98), (.72, .90)], 'tiles', 'enamel', 12, caps=(False, True)),
         lathe([(3.72, .90), (3.82, .99), (4.12, .99), (4.34, .62), (4.5, .30)], 'tiles', 'enamel', 12, caps=(True, True))]
    p += [loft([np.c_[section(.20, .16) + (0, .94), np.full(4, z)] for z in (.3, 3.95)], shade('steel'), 'enamel', (False, False), smooth=0).turn(z=45 + 90 * k) for k in range(4)]
    p.append(lathe([(3.74, .86), (2.3, .86), (.70, .86)], 'teal', 'soft_vat', 14, caps=(False, False)))     # seen from within alone: the near half is glass
    shine = lathe([(.74, .885), (3.70, .885)], 'cream', 'soft_teal', 80, caps=(False, False))
    keep = np.isin(np.arange(80), (6, 9, 46, 49)); on = np.repeat(keep, 4)
    p.append(Part(shine.co[on], shine.no[on], shine.uv[on], shine.col[on], shine.n[keep], ['soft_teal'] * 4))
    def limb(path, r, n=5):
        return tube(curve(*path, n=2), np.interp(np.linspace(0, 1, 2 * len(path) - 1), np.linspace(0, 1, len(r)), r), C['oil'] * .7, 'carved', n)
    p += [limb([(0, .10, 1.22), (0, .17, 1.55), (0, .08, 2.0), (0, -.02, 2.35), (0, -.05, 2.68), (0, -.16, 2.92)], [.10, .21, .14, .23, .13, .10], 7), limb([(0, -.08, 2.96), (0, -.28, 2.97), (0, -.50, 2.80)], [.11, .115, .05], 6)]
    for s in (-1, 1):
        p += [limb([(s * .15, -.06, 2.36), (s * .27, -.30, 2.14), (s * .22, -.34, 1.80), (s * .20, -.22, 1.56)], [.10, .06, .035, .045], 5), limb([(s * .12, .14, 1.52), (s * .27, -.14, 1.36), (s * .22, .08, 1.08), (s * .20, -.04, .84)], [.14, .08, .035, .045], 5)]
        p += [limb([(s * .07, -.12, 3.04), (s * .28, .02, 3.14), (s * .44, -.02, 3.40), (s * .36, -.06, 3.64)], [.035, .032, .024, .006], 4), limb([(s * .24, 0, 3.12), (s * .30, -.20, 3.30), (s * .26, -.26, 3.44)], [.026, .018, .005], 4),
              limb([(s * .42, -.01, 3.34), (s * .60, .04, 3.48)], [.022, .005], 4), limb([(s * .08, -.08, 3.0), (s * .24, -.04, 2.95)], [.045, .008], 4)]
    p.append(tube([(0, .12, 1.25), (.04, .28, 1.0), (0, .1, .72)], .03, 'orange', 'enamel', 4, caps=(False, False)))
    p += [hem(1.1, .16, 'crosses', 'teal', 'soft_teal', .18).at(0, -1.006, .17).turn(z=90 * k) for k in range(4)]
    p += [tube([(s * .55, .58, 4.12), (s * .82, .84, 4.02), (s * .90, .91, 3.7), (s * .91, .92, .33)], .055, 'orange', 'enamel', 5, caps=(False, False)) for s in (-1, 1)]
    return total(p)


def crate():
    """A case for what nobody was to read: corners of steel, two locks, a thread of light under the lid."""
    seed(406)
    p = [block(1.70, 1.30, .86, mix('tiles', 'steel', .3), 'enamel', .05), block(1.70, 1.30, .32, mix('tiles', 'cream', .12), 'enamel', .06, (.96, .94), under=True).at(0, 0, .94)]
    p.append(loft([np.c_[section(1.6, 1.2), np.full(4, z)] for z in (.86, .94)], 'teal', 'soft_teal', (False, False), smooth=0))
    for x in (-.80, .80):
        for y in (-.60, .60):
            p += [block(.20, .20, .30, 'steel', 'enamel', .04).at(x, y), block(.20, .20, .28, 'steel', 'enamel', .04, under=True).at(x * .99, y * .99, 1.02)]
    front = [panel(1.16, .58, 'orange', 'enamel', .03).at(0, 0, .14), hem(1.0, .30, 'diamonds', 'cream', 'enamel', .25).at(0, -.034, .42)]
    front += [panel(.17, .34, 'steel', 'enamel', .06, .03).at(x, 0, .76) for x in (-.42, .42)]
    p.append(both_sides(total(front).at(0, -.65)))
    p += [tube([(s * .85, -.25, .5), (s * .90, -.22, .58), (s * .90, .22, .58), (s * .85, .25, .5)], .028, 'oil', 'enamel', 4, caps=(False, False)) for s in (-1, 1)]
    return total(p)


def server():
    """Three cabinets of unequal age. What they remember stitches itself on their doors."""
    seed(407)
    p = []
    for k, (x, w, h, d) in enumerate(((-.98, .96, 3.0, 1.0), (.02, .98, 3.5, 1.06), (1.0, .92, 2.7, .98))):
        q = [block(w, d, h, mix('steel', 'tiles', .25 * k), 'enamel', .04), block(w + .05, d + .05, .14, 'oil', 'enamel', .03)]
        if k == 2:                                                          # its door stands open
            q += [pane(-.36, .24, .36, h - .18, C['oil'] * .6, 'enamel', -d / 2 - .004)]
            q += [plain_block(.66, .10, .13, 'steel').at(0, -d / 2, z) for z in np.arange(.34, h - .4, .36)]
            q += [panel(.74, h - .36, mix('steel', 'tiles', .5), 'enamel', .03).turn(z=-72).at(.50, -d / 2 - .30, .18)]
            q += [pane(.14, z, .28, z + .03, 'orange', 'soft_orange', -d / 2 - .054) for z in np.arange(.38, h - .4, .72)]
        else:
            q.append(panel(w - .14, h - .36, 'glass', 'enamel', .03).at(0, -d / 2, .2))
            chart = ['.x...x.', 'x.x.x.x', '.x.x.x.', '..x.x..', '.x.x.x.', 'x.x.x.x', '.x...x.', '...x...'] if k else ['x.....x', '.x...x.', '..x.x..', '...x...', '..x.x..', '.x...x.', 'x.....x', '.......']
            rows = int((h - .7) / .13)
            for r in range(rows):
                for c, ch in enumerate(chart[r % 8]):
                    if ch == 'x' and rand() > .12:
                        cx, cz = (c - 3) * .10, .42 + r * .13
                        q.append(pane(cx - .036, cz - .022, cx + .036, cz + .022, 'teal', 'soft_teal', -d / 2 - .036))
        p.append(total(q).at(x))
    for k, (a, b) in enumerate(((-1.1, -.2), (-.9, .1), (.2, .9))):
        p.append(tube([(a, .1 * k, 2.6), (a, .1 * k, 3.7 + .1 * k), ((a + b) / 2, .12 * k, 3.95 + .06 * k), (b, .14 * k, 3.6), (b, .14 * k, 2.6)], .05, ('orange', 'oil', 'oil')[k], 'enamel', 5, caps=(False, False)))
    return total(p)


def reactor():
    """A ring that a giant could wear, and in it, held by four claws, the thing that thinks it is awake."""
    seed(408)
    p = [block(7.0, 3.8, .55, 'steel', 'enamel', .14), block(6.4, 3.4, 1.15, mix('tiles', 'steel', .35), 'concrete', .12, (.94, .90)).at(0, 0, .55), block(3.4, 2.6, .5, 'steel', 'enamel', .10, (.86, .86)).at(0, 0, 1.7)]
    for s in (-1, 1):                                                       # stacks that hold the charge
        for y in (-1.0, 1.0):
            p += [lathe([(1.6, .44), (2.0, .44), (2.02, .36), (2.25, .36), (2.27, .44), (2.65, .44), (2.67, .36), (2.9, .36), (2.92, .44), (3.2, .40), (3.34, .2)], 'tiles', 'enamel', 10, 30, caps=(False, True)).at(s * 2.62, y)]
        p.append(tube([(s * 2.62, 0, 1.6), (s * 2.9, 0, 3.4), (s * 2.75, 0, 4.2), (s * 2.5, 0, 4.4)], .13, 'orange', 'enamel', 7, caps=(False, False)))
    front = [panel(4.9, .72, mix('platform', 'cream', .2), proud=.04).at(0, 0, .74), hem(4.6, .44, 'diamonds', 'violet', 'soft_core', .42).at(0, -.05, 1.10)]
    p.append(both_sides(total(front).at(0, -1.70)))
    mid, r = 4.45, 2.25
    a = np.linspace(0, 2 * np.pi, 25)
    def band(r0, r1, y, colour, mat, cut):
        q = np.array([(r0, y), (r1, y - cut), (r1, -y + cut), (r0, -y)])
        return loft([np.c_[np.sin(t) * q[:, 0], q[:, 1], np.cos(t) * q[:, 0]] for t in a], colour, mat, (False, False), smooth=35, wear=[1, 1.2, 1, .8]).at(0, 0, mid)
    p.append(band(r - .26, r + .26, .52, mix('tiles', 'cream', .22), 'enamel', .14))
    p += [block(.44, 1.22, .72, 'steel', 'enamel', .07, under=True).at(0, 0, r - .34).turn(y=t).at(0, 0, mid) for t in np.arange(22.5, 360, 45)]
    p.append(both_sides(hoop(r - .20, r - .12, .03, 'violet', 'soft_core', 24).at(0, -.53)).at(0, 0, mid))
    for t in (45, 135, 225, 315):
        p.append(tube([(0, 0, r - .2), (0, -.16, 1.4), (0, 0, .78)], [.17, .12, .03], 'steel', 'enamel', 5).turn(y=t).at(0, 0, mid))
    p.append(lathe([(-.92, .02), (0, .62), (.92, .02)], 'violet', 'soft_core', 6, 0, caps=(False, False)).at(0, 0, mid))
    return total(p)


def entrance():
    """The way down. Two stalks of steel lean together over it, like women over a well."""
    seed(409)
    p = [block(6.6, 1.0, .12, 'platform', 'concrete', .03).at(0, .2)]
    for s in (-1, 1):
        stalk = curve((s * 2.85, .1, 0), (s * 2.95, .1, 1.9), (s * 2.55, -.05, 3.5), (s * 1.25, -.35, 4.55), (s * .42, -.62, 4.45), n=3)
        p += [tube(stalk, np.linspace(.27, .09, len(stalk)), 'tiles', 'enamel', 7), block(.86, .9, .55, 'steel', 'enamel', .08, (.7, .7)).at(s * 2.85, .1)]
        p.append(lathe([(-.34, .10), (-.10, .25), (.08, .12)], 'orange', 'soft_orange', 8, 50).at(s * .42, -.62, 4.30))       # two lamps hang like bells
        wing = np.array([(s * 2.8, .25, .0), (s * 2.85, .25, 2.0), (s * 2.45, .22, 3.35), (s * 1.2, .20, 4.25), (0, .2, 4.42)])
        back = wing * (.62, 1, .60) + (0, 2.0, 0)
        f = [(i, i + 1, 6 + i, 5 + i) for i in range(4)]
        P = np.r_[wing, back]
        p += [mesh(P, facing(P, f, (s * .8, 0, .8)), mix('glass', 'tiles', .35), 'enamel', 50), mesh(P - (s * .01, 0, .01), facing(P, f, (-s * .8, 0, -.8)), C['oil'], 'enamel', 50)]
    path = [(2.8, 0), (2.85, 2.0), (2.45, 3.35), (1.2, 4.25), (0, 4.42)]
    whole = np.array(path + [(-x, z) for x, z in path[-2::-1]])
    p.append(sheet(whole * (.62, .60), C['black'] * .3, 'plain', 2.24))
    p += [lozenge(x, .82, .06, .06, 'orange', 'soft_orange', 2.23) for x in (-.20, .20)]                                  # and the last train, still leaving
    p.append(total([sheet(whole * (.62, .60), mix('glass', 'tiles', .35)), hem(2.4, .30, 'zigzag', 'teal', 'soft_teal', .36).at(0, -.01, 1.3)]).turn(z=180).at(0, 2.25))
    p.append(mesh([(-2.8, .25, .02), (2.8, .25, .02), (1.73, 2.24, .02), (-1.73, 2.24, .02)], [(0, 1, 2, 3)], C['oil'] * .6, 'enamel', 0))
    for k, t in enumerate((.08, .38, .64, .86)):                             # rings of light that go down and down
        q = np.c_[whole[:, 0] * (1 - .38 * t), whole[:, 1] * (1 - .40 * t)] * .965
        p.append(line(q, .075 - .04 * t, 'teal', 'soft_teal' if k else 'soft_pane').at(0, .25 + 1.99 * t))
    p.append(both_sides(total([outline([(-.78, 0), (0, -.78), (.78, 0), (0, .78)], .10, 'oil', 'enamel').at(0, -.10), badge(.56, .09, 'soft_pane').at(0, -.112)])).at(0, .1, 4.98))
    p.append(hem(5.0, .28, 'zigzag', 'orange', 'soft_orange', .40).turn(x=-90).at(0, -.06, .126))
    return total(p)


THINGS = dict(sn_wall=wall, sn_terminal=terminal, sn_arch=arch, sn_carriage=carriage, sn_biopod=biopod, sn_crate=crate, sn_server=server, sn_reactor=reactor, sn_entrance=entrance)
ONE = (1, 1, 1)
BLOCKS = dict(sn_terminal=[((2, 1.1, 1.8), ONE)], sn_carriage=[((13, 3.6, 4), ONE)], sn_biopod=[((2, 2, 4.5), ONE)], sn_crate=[((1.8, 1.4, 1.3), ONE)], sn_reactor=[((7, 3.8, 7), ONE)])

if __name__ == '__main__':
    make('subnet', THINGS, BLOCKS)

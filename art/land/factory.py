"""The Factory that works without anybody: tin, copper and fire, built by hands that still knew the well sweep, the still and
the bread oven. blender -b --python factory.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.machines import *


def rivets(points, r=.028, colour='tin'):
    """Heads of rivets on a face looking to -y."""
    return total([lozenge(x, z, r, r, mix(colour, 'cream', .3), 'enamel', -.008) for x, z in points])


def pipe(path, r, colour='copper', sides=7, mat='metal'):
    return tube(path, r, colour, mat, sides, caps=(False, False))


def ring_of(r, z, colour='iron', high=.09, out=.03, sides=12):
    """A hoop round something upright."""
    return lathe([(z, r), (z + .01, r + out), (z + high, r + out), (z + high + .01, r)], colour, 'metal', sides, 30, caps=(False, False))


def wall():
    """Six metres of folded tin. The pipe and the red hem go on from sheet to sheet."""
    seed(421)
    x = [-3.0]
    while x[-1] < 2.99:                                                     # folds: the wide ones stand out
        x += [x[-1] + d for d in (.30, .36, .69, .75)]
    x = np.minimum(x, 3.0)
    y = [0 if k % 4 in (0, 1) else -.065 for k in range(len(x))]
    P = np.array([(a, b, z) for z in (.5, 2.0, 6.0) for a, b in zip(x, y)]); n = len(x)
    f = [(r * n + i, r * n + i + 1, r * n + n + i + 1, r * n + n + i) for r in (0, 1) for i in range(n - 1) if x[i + 1] - x[i] > .005]
    p = [mesh(P, facing(P, f, (0, -1, 0)), 'tin', 'enamel', 0, wear=[.86 + .05 * (i % 3) for i in range(len(f))])]
    p += [block(6, .22, .52, 'tin_dark', 'concrete', .05).at(0, .04), block(6, .20, .16, 'iron', 'metal', .03, under=True).at(0, .02, 5.84), plain_block(6, .04, 6, 'tin_dark').at(0, .13)]
    p.append(panel(6, .56, C['red'], proud=.02, cut=.02).at(0, -.062, 2.28))
    p.append(hem(6, .40, 'zigzag', 'cream', 'enamel', .50, .04).at(0, -.088, 2.56))
    p.append(pipe([(-3, -.13, 3.62), (3, -.13, 3.62)], .10))
    p += [block(.16, .16, .34, 'iron', 'metal', .03, under=True).at(x_, -.07, 3.45) for x_ in (-2.4, 0.6)]
    return total(p)


def half_made(k):
    """What lies on the belt, a little more finished at each station: spine, ribs, shell, arms, a face that isn't there yet."""
    c, q = mix('tin', 'cream', .35), []
    q += [lathe([(0, .24), (.10, .28), (.16, .16)], 'iron', 'metal', 7), tube([(0, .02, .14), (0, .05, .45), (0, .0, .80)], .05, 'iron', 'metal', 5)]
    if k in (1, 2):
        q += [hoop(.17 + .03 * i, .20 + .03 * i, .04, 'copper', 'metal', 8).turn(x=90).at(0, 0, .28 + .15 * i) for i in range(3)]
    if k >= 2:
        q.append(lathe([(.16, .17), (.30, .22), (.58, .30), (.70, .24), (.76, .09)], c, 'enamel', 8, caps=(False, True)).size(1, .72, 1))
    if k >= 3:
        q += [tube([(s * .28, 0, .64), (s * .38, -.03, .38), (s * .33, -.18, .16)], [.075, .06, .05], c, 'enamel', 5) for s in (-1, 1)]
    if k >= 1:
        q.append(lathe([(.80, .07), (.86, .13), (1.0, .14), (1.08, .08)], c if k > 2 else 'iron', 'enamel', 7))
    if k == 4:
        q.append(pane(-.07, .92, .07, .97, 'amber', 'soft_tin', -.145))
    return total(q)


def belt():
    """Eight metres of the line. It carries workers who will make workers."""
    seed(422)
    p = [block(2.5, 8.0, .26, 'oil', 'metal', .05), block(2.2, 7.7, .62, 'tin_dark', 'enamel', .05).at(0, 0, .24)]
    p.append(block(1.9, 8.0, .12, 'oil', 'enamel', .05, under=True).at(0, 0, .88))
    p += [plain_block(1.86, .05, .02, 'iron', 'metal').at(0, y, .995) for y in np.arange(-3.8, 3.9, .62)]
    for s in (-1, 1):
        p.append(block(.22, 8.0, .30, 'tin', 'enamel', .05, under=True).at(s * 1.14, 0, .80))
        p.append(pipe([(s * 1.17, -3.9, 1.62), (s * 1.17, 3.9, 1.62)], .05, 'red', 5, 'enamel'))
        p.append(total([panel(w, .46, 'red', proud=.02).at(x, 0, .29) + hem(w - .14, .30, 'diamonds', 'cream', 'enamel', .26).at(x, -.024, .52) for x, w in ((-3.38, .86), (-1.375, 2.3), (1.375, 2.3), (3.38, .86))]).turn(z=90 * s).at(s * 1.105))
    for i, y in enumerate((-2.75, 0, 2.75)):                                # gates that hold the tools
        p += [block(.18, .30, 2.9, 'tin', 'enamel', .04).at(s * 1.155, y) for s in (-1, 1)]
        p += [block(2.5, .42, .30, 'tin', 'enamel', .05, under=True).at(0, y, 2.80), panel(1.3, .16, 'oil', proud=.02).at(0, y - .21, 2.87), panel(1.3, .16, 'oil', proud=.02).turn(z=180).at(0, y + .21, 2.87)]
        p += [pane(x - .05, 2.90, x + .05, 3.0, 'amber', 'soft_tin', -.235).at(0, y) for x in (-.5, -.25, 0, .25, .5)]
        if i != 1:
            p += [tube([(s * .55, y, 2.82), (s * .74, y - .05, 2.45), (s * .42, y - .1, 2.12)], [.06, .05, .02], 'iron', 'metal', 5) for s in (-1, 1)]
        else:
            p += [lathe([(2.25, .03), (2.35, .12), (2.8, .14)], 'copper', 'metal', 7).at(0, y), lathe([(2.16, .01), (2.25, .05)], 'ember', 'neon_fire', 5, caps=(False, False)).at(0, y)]
    p += [half_made(k).turn(z=dice.uniform(-12, 12)).at(0, y, 1.0) for k, y in enumerate((3.45, 1.95, .75, -.95, -2.0))]
    p.append(half_made(4).turn(z=9).at(0, -3.45, 1.0))
    return total(p)


def press():
    """Two posts, a beam with its flywheels, and the block that comes down every four seconds."""
    seed(423)
    p = [block(4.0, 3.0, .5, 'iron', 'metal', .10), block(1.7, 2.4, .62, 'tin_dark', 'metal', .08).at(0, 0, .5)]
    for s in (-1, 1):
        p += [block(1.0, 2.5, 3.3, 'tin', 'enamel', .10, (.86, .80)).at(s * 1.42, 0, .48), block(1.10, 2.7, .22, 'red', 'enamel', .04).at(s * 1.44, 0, .48)]
        p.append(pipe([(s * .98, -1.16, .7), (s * .92, -1.16, 3.4)], .05, 'copper', 5))
    p += [block(3.9, 2.3, .95, 'tin', 'enamel', .14, (.92, .88), under=True).at(0, 0, 3.60), block(1.5, 1.5, .45, 'iron', 'metal', .08, (.8, .8)).at(0, 0, 4.55)]
    for k, (x, r) in enumerate(((-1.05, .82), (1.05, .82))):                # flywheels carved like the suns of a gate
        wheel_ = total([hoop(r * .78, r, .20, 'red', 'enamel', 16), round_([(0, .20), (.24, .15)], 'copper', 'metal', 8)] + [bar(.11, .07, r * .8, 'red', 'enamel', cut=0, ends=False).turn(y=60 * j + 14 * k).at(0, -.08) for j in range(6)])
        p.append(both_sides(wheel_.at(x, -1.17, 4.10)))
    face = [panel(1.5, .50, 'oil', proud=.02).at(0, -1.16, 3.82)] + [hem(1.3, .28, 'crosses', 'amber', 'soft_tin', .26).at(0, -1.185, 4.07)]
    p.append(both_sides(total(face)))
    p += [lathe([(1.12, .54), (1.16, .54)], 'ember', 'neon_fire', 8, caps=(False, True)), half_made(2).turn(x=90).size(.8, .8, .5).at(0, .35, 1.22)]
    ram = [block(1.5, 1.8, .62, 'iron', 'metal', .08, under=True).at(0, 0, 2.15), block(1.0, 1.2, .10, 'copper', 'metal', .03, under=True).at(0, 0, 2.05)]
    ram += [lathe([(2.75, .20), (3.75, .20)], 'cream', 'metal', 8, caps=(False, False)).at(x) for x in (-.42, .42)]
    ram.append(both_sides(hem(1.3, .34, 'zigzag', 'red', 'enamel', .30).at(0, -.91, 2.46)))
    return dict(fa_press=total(p), ram=total(ram))


def crane():
    """A well sweep of iron. Where the bucket hung, a hook; where the stone hung, more iron. It swings on its foot."""
    seed(424)
    p = [block(3.0, 3.0, .45, 'iron', 'metal', .10), block(2.7, 2.7, 1.75, 'tin', 'enamel', .12, (.94, .94)).at(0, 0, .45), block(2.75, 2.75, .16, 'red', 'enamel', .05, (.96, .96), under=True).at(0, 0, 2.12)]
    cab = [panel(1.9, .95, 'oil', proud=.03).at(0, 0, .85), hem(1.7, .34, 'diamonds', 'amber', 'soft_tin', .32).at(0, -.034, 1.55)] + [pane(-.8, z, .8, z + .05, 'tin_dark', 'enamel', -.033) for z in (.95, 1.07, 1.19)]
    p += [total([c.copy() for c in cab]).at(0, -1.31).turn(z=90 * k) for k in range(4)]
    jib = []
    for s in (-1, 1):                                                       # the forked post
        jib.append(block(.36, .56, 3.1, 'tin_dark', 'enamel', .06, (.62, .7)).turn(y=-s * 5).at(s * .50, 0, 2.2))
    jib += [block(1.9, .9, .34, 'iron', 'metal', .06, (.8, .8)).at(0, 0, 2.24), round_([(-.55, .17), (.55, .17)], 'copper', 'metal', 8, (True, True)).turn(z=90).at(0, 0, 5.02)]
    beam = [loft([np.c_[section(w, h, .03), np.full(8, z)] for z, w, h in ((-3.1, .34, .42), (0, .42, .56), (4.6, .18, .22))], shade('red'), 'enamel', smooth=40, wear=[1, 1.25] * 4)]
    beam += [block(.95, 1.15, .85, 'iron', 'metal', .10, under=True).at(0, 0, -3.15)] + [ring_of(.30, z, 'iron', .1, .02, 8) for z in (1.5, 3.0)]
    tilt = 76
    jib.append(total(beam).turn(x=tilt).at(0, 0, 5.02))
    tip = np.array((0, -np.sin(np.radians(tilt)) * 4.5, 5.02 + np.cos(np.radians(tilt)) * 4.5))
    jib += [tube([tip, tip - (0, 0, 1.55)], .035, 'iron', 'metal', 4), block(.34, .24, .36, 'red', 'enamel', .05, under=True).at(*(tip - (0, 0, 1.9)))]
    jib += [tube([tip - (0, 0, 1.9), tip - (s * .34, 0, 2.15), tip - (s * .30, 0, 2.5)], [.05, .045, .03], 'iron', 'metal', 5) for s in (-1, 1)]
    jib.append(half_made(2).size(.95).at(*(tip - (0, 0, 3.02))))
    return dict(fa_crane=total(p), jib=total(jib))


def tank():
    """A still, as high as a house. Nobody asks any more what it makes."""
    seed(425)
    n = 14
    p = [block(3.0, 3.0, .30, 'iron', 'metal', .40), lathe([(.30, 1.36), (.62, 1.47), (1.95, 1.47), (2.25, 1.36), (2.62, 1.02), (2.86, .62), (3.0, .42), (3.22, .40), (3.42, .56), (3.62, .54), (3.80, .30)], 'copper', 'metal', n, 45, caps=(False, True))]
    p += [ring_of(1.47, z, 'iron', .10, .03, n) for z in (.66, 1.86)]
    p.append(total([pipe([(0, 0, 3.7), (.42, 0, 3.98), (.95, 0, 3.72), (1.20, 0, 2.9), (1.30, 0, 2.0)], np.array([.22, .20, .16, .13, .11]), 'copper', 7)]).turn(z=-40))
    p += [both_sides(total([dial(.24, hand=-70 + 60).at(.0, -1.50, 1.42), panel(.62, .48, 'red', proud=.03).at(0, -1.445, .86), hem(.50, .26, 'crosses', 'cream', 'enamel', .22).at(0, -1.48, 1.10)]))]
    for s in (-1, 1):                                                       # a ladder on one side, a tap on the other
        p.append(tube([(s * .18, 1.55, .3), (s * .18, 1.56, 2.1), (s * .16, 1.24, 2.6)], .025, 'iron', 'metal', 4, caps=(False, False)).turn(z=-62))
    p += [tube([(-.18, 1.55, z), (.18, 1.55, z)], .02, 'iron', 'metal', 4, caps=(False, False)).turn(z=-62) for z in np.arange(.55, 2.1, .33)]
    return total(p)


def furnace():
    """Grandmother's bread oven, grown past any grandmother. It is fed all the same."""
    seed(426)
    p = [block(5.0, 4.0, .45, 'iron', 'metal', .12)]
    body = [(.45, 1, 1), (1.9, 1, 1), (2.5, .95, .95), (3.4, .72, .76), (4.3, .46, .52), (4.7, .40, .46)]
    s = section(4.7, 3.4, .9)
    p.append(loft([np.c_[s * (a, b) + (0, .17), np.full(8, z)] for z, a, b in body], 'lime_old', 'enamel', (False, True), smooth=25, wear=np.array([.82, .95, 1, .9, .7])[:, None] * np.tile([1, .92], 4)))
    band = lambda z, k, c='iron': loft([np.c_[section(4.7 * k + d, 3.4 * k + d, .9 * k) + (0, .17), np.full(8, h)] for h, d in ((z, 0), (z, .14), (z + .18, .14), (z + .18, 0))], shade(c), 'metal' if c == 'iron' else 'enamel', (False, False), smooth=0)
    p += [band(.62, 1), band(1.9, 1, 'red'), block(2.2, 1.9, .34, 'iron', 'metal', .10, under=True).at(0, .15, 4.66)]
    # the mouth, deep enough to see fire in it and not only light
    a = np.linspace(0, np.pi, 9)
    arch_ = lambda r: np.r_[[(r, 0)], np.c_[np.cos(a) * r, .58 + np.sin(a) * r * .92], [(-r, 0)]]
    q0, q1 = arch_(1.06), arch_(1.36)
    rim = lambda q, y: np.c_[q[:, 0], np.full(len(q), y), q[:, 1]]
    m = len(q0)
    def skin(r0, r1, way, colour, mat='metal'):
        P = np.r_[r0, r1]
        f = [(i, i + 1, m + i + 1, m + i) for i in range(m - 1)]
        mid = np.array([P[list(q)].mean(0) for q in f])
        return mesh(P, facing(P, f, (0, -1, 0) if way == 0 else (mid - (0, 0, .58)) * (way, 0, way) + (0, 0, 1e-4)), colour, mat, 30)
    mouth = [skin(rim(q1, .1), rim(q1, -.42), 1, 'iron'), skin(rim(q1, -.42), rim(q0, -.42), 0, 'red', 'enamel'), skin(rim(q0, -.42), rim(q0, .0), -1, 'rust', 'enamel'), sheet(q0, 'ember', 'neon_fire', -.01)]
    mouth += [sheet([(x - w, .02), (x + w, .02), (x + w * .7, h * .5), (x + lean, h), (x - w * .8, h * .45)], 'orange', 'soft_dial', -.03 - .02 * k) for k, (x, w, h, lean) in enumerate(((-.62, .22, .62, .08), (-.18, .28, 1.02, -.07), (.30, .26, .80, .10), (.70, .18, .50, -.05)))]
    mouth += [block(.34, .16, .16, 'oil', 'enamel', .05).turn(z=rand(-20, 20)).at(x, -.14, .0) for x in (-.78, -.40, .02, .42, .80)]
    mouth += [tube([(x, -.26, .0), (x, -.26, .58 + (1 - (x / 1.06) ** 2) ** .5 * .97)], .04, 'oil', 'metal', 4, caps=(False, False)) for x in (-.66, -.22, .22, .66)]
    mouth += [tube([(-1.04, -.27, z), (1.04, -.27, z)], .04, 'oil', 'metal', 4, caps=(False, False)) for z in (.42,)]
    p.append(total(mouth).at(0, -1.54, .62))
    p += [block(2.8, .50, .18, 'iron', 'metal', .05, under=True).at(0, -1.74, .46)]
    hood = [np.c_[section(w, d, .06) + (0, y), np.full(8, z)] for z, w, d, y in ((2.52, 3.0, 1.0, -1.46), (2.66, 3.0, 1.0, -1.46), (3.45, 1.5, .6, -.98))]
    p.append(loft(hood, shade('iron'), 'metal', (True, False), smooth=25, wear=[[1.3] * 8, [1, 1.2] * 4]))
    for s_ in (-1, 1):                                                      # slits through which it breathes
        p.append(total([sheet([(-.13, z), (0, z - .20), (.13, z), (0, z + .20)], 'ember', 'neon_fire', -.01) for z in (1.08, 1.56)]).turn(z=45 * s_).at(s_ * 1.90, -1.08))
    flue = curve((0, .1, 4.9), (0, .15, 5.7), (0, .9, 6.15), (0, 2.2, 6.2), (0, 3.85, 6.2), n=2)
    p += [tube(flue, .52, 'tin_dark', 'metal', 9, caps=(False, False)), lathe([(4.95, .62), (5.12, .62)], 'red', 'enamel', 9)]
    for s_ in (-1, 1):
        p.append(pipe([(s_ * 2.3, .9, .4), (s_ * 2.42, .9, 2.2), (s_ * 1.9, .8, 3.3), (s_ * 1.2, .6, 4.2)], .14, 'copper', 7))
    return total(p)


def coolant():
    """Two bottles of winter behind a wheel."""
    seed(427)
    p = [block(3.0, 2.0, .36, 'iron', 'metal', .08), block(.66, 1.86, 1.55, 'tin', 'enamel', .06).at(0, 0, .34), block(2.7, .5, .9, 'tin_dark', 'enamel', .06).at(0, 0, .34)]
    for s in (-1, 1):
        p.append(lathe([(.36, .62), (.50, .71), (2.3, .71), (2.62, .52), (2.80, .22), (3.0, .20)], mix('blue', 'cream', .12), 'enamel', 10, 45, caps=(False, True)).at(s * .78))
        p += [ring_of(.71, z, 'iron', .09, .03, 10).at(s * .78) for z in (.95, 2.12)]
        p.append(lathe([(.37, .75), (.58, .74), (.70, .715)], 'cream', 'enamel', 10, 30, caps=(False, False)).at(s * .78))       # rime
    p.append(pipe([(-.78, 0, 2.95), (-.78, 0, 3.36), (0, 0, 3.44), (.78, 0, 3.36), (.78, 0, 2.95)], .09, 'copper', 6))
    p.append(pipe([(0, 0, 3.4), (0, 0, 1.8)], .10, 'copper', 6))
    side = [handwheel(.46).at(0, -.95, 1.40), dial(.17, 'soft_frost', 'cyan', 30).at(0, -.935, .64)]
    side += [pane(s * .78 - .05, z, s * .78 + .05, z + .22, 'cyan', 'soft_frost', -.70) for s in (-1, 1) for z in (1.2, 1.5, 1.8)]
    return total(p) + both_sides(total(side))                               # it is met from either side


def valve():
    """The desk of whoever was foreman: three gauges and one wheel that still means something."""
    seed(428)
    desk = [(-.55, 0), (.55, 0), (.55, 1.95), (.24, 1.95), (-.02, 1.20), (-.55, 1.02)]
    p = [prism(desk, 1.62, 'tin', 'enamel')]
    p += [prism([(-.55, 0), (.55, 0), (.55, 2.02), (.17, 2.02), (-.09, 1.27), (-.55, 1.09)], .10, 'red', 'enamel').at(s * .86) for s in (-1, 1)]
    lean = np.degrees(np.arctan2(.26, .75))
    p.append(total([dial(r, hand=h).at(x, 0, z) for x, z, r, h in ((-.50, .40, .22, -50), (0, .42, .26, 65), (.50, .40, .22, 10))]).turn(x=-lean).at(0, -.03, 1.20))
    p.append(handwheel(.35, 'red', 5).turn(x=-62).at(-.32, -.25, 1.27))
    p += [tube([(x, -.30, 1.10), (x, -.36, 1.34)], [.03, .02], 'iron', 'metal', 5) for x in (.22, .40, .58)] + [lathe([(0, .03), (.04, .05), (.09, .03)], 'amber', 'soft_tin', 5).at(x, -.365, 1.33) for x in (.22, .40, .58)]
    p += [panel(1.4, .60, 'tin_dark', proud=.03).at(0, -.55, .16), hem(1.26, .30, 'crosses', 'cream', 'enamel', .24).at(0, -.584, .46)]
    for k, x in enumerate((-.6, -.3, 0, .3, .6)):                           # organ pipes: steam says how it goes
        h = 2.45 + .14 * k + .08 * (k % 2)
        p += [lathe([(1.9, .085), (h - .16, .085), (h - .1, .12), (h, .10)], 'copper', 'metal', 7, caps=(False, True)).at(x, .36)]
    return total(p)


def entry():
    """A shutter with teeth. It shuts like a mouth that has said enough; small, it is a strongbox."""
    seed(429)
    w, h = 6.15, 5.0
    zig = np.linspace(-2.62, 2.62, 13)
    seam = np.where(np.arange(13) % 2, 2.72, 2.22)
    def leaf(low, high, colour):
        P = np.r_[np.c_[zig, np.full(13, -.25), low], np.c_[zig, np.full(13, -.25), high]]
        return mesh(P, facing(P, [(i, i + 1, 14 + i, 13 + i) for i in range(12)], (0, -1, 0)), colour, 'enamel', 0, wear=[1, .93] * 6)
    face = [leaf(np.full(13, .12), seam - .035, 'tin'), leaf(seam + .035, np.full(13, 4.5), mix('tin', 'tin_dark', .35)), line(np.c_[zig, seam], .24, 'oil', 'enamel').at(0, -.256), line(np.c_[zig, seam], .075, 'amber', 'soft_tin').at(0, -.262)]
    face += [panel(5.2, .40, 'red', proud=.03).at(0, -.25, z) for z in (.45, 3.85)] + [hem(5.0, .26, 'diamonds', 'cream', 'enamel', .36).at(0, -.285, z) for z in (.65, 4.05)]
    face += [total([hoop(.46, .66, .10, 'iron', 'metal', 14), round_([(.0, .46), (.08, .40)], 'copper', 'metal', 12), sheet([(-.17, 0), (0, -.26), (.17, 0), (0, .26)], 'amber', 'soft_tin', -.085)]).at(0, -.25, 2.47)]
    face += [rivets([(x, z) for x in np.linspace(-2.4, 2.4, 7) for z in (1.15, 3.55)], .05).at(0, -.25)]
    p = [both_sides(total(face))]
    for s in (-1, 1):
        p += [block(.46, 1.0, h - .05, 'tin_dark', 'enamel', .08).at(s * (w / 2 - .23)), block(.54, 1.1, .5, 'iron', 'metal', .05).at(s * (w / 2 - .27))]
        p.append(both_sides(total([line([(s * (w / 2 - .23), .8), (s * (w / 2 - .23), 4.2)], .07, 'amber', 'soft_tin')]).at(0, -.505)))
    p += [block(w, 1.1, .52, 'iron', 'metal', .08, under=True).at(0, 0, h - .52), plain_block(w - .6, .9, .12, 'iron', 'metal')]
    return total(p)


def chest():
    """The last thing that the belts make: a strongbox, for whoever has beaten them."""
    seed(430)
    p = [block(1.76, 1.36, .14, 'iron', 'metal', .04), block(1.60, 1.20, .70, 'tin', 'enamel', .06).at(0, 0, .14), block(1.76, 1.36, .10, 'iron', 'metal', .03, under=True).at(0, 0, .82), block(1.68, 1.28, .36, 'red', 'enamel', .10, (.90, .80)).at(0, 0, .92)]
    p += [block(.16, .16, .72, 'copper', 'metal', .03).at(x * .80, y * .60, .13) for x in (-1, 1) for y in (-1, 1)]
    p.append(both_sides(hem(1.30, .36, 'diamonds', 'amber', 'soft_tin', .34).at(0, -.634, .48)))
    p.append(dial(.17, hand=-30).at(0, -.70, .98))
    p += [lathe([(0, .05), (.05, .05), (.07, .02)], 'copper', 'metal', 6).at(x, y, 1.27) for x in (-.55, .55) for y in (-.38, .38)]
    return total(p)


THINGS = dict(fa_chest=chest, fa_wall=wall, fa_belt=belt, fa_press=press, fa_crane=crane, fa_tank=tank, fa_furnace=furnace, fa_coolant=coolant, fa_valve=valve, fa_entry=entry)
ONE = (1, 1, 1)
BLOCKS = dict(fa_chest=[((1.8, 1.4, 1.3), ONE)], fa_belt=[((2.5, 8, 3.1), ONE)], fa_press=[((4, 3, 5), ONE)], fa_crane=[((3, 3, 4), ONE)], fa_tank=[((3, 3, 4), ONE)], fa_furnace=[((5, 4, 5), ONE)],
              fa_coolant=[((2.1, 1.4, 3.15), (.7, .7, .9)), ((2, 1.1, 1.8), (.65, .65, .65))], fa_valve=[((2, 1.1, 1.8), (1.1, 1, .9))], fa_entry=[((8, .5, 8), (1.3, 1, 1.6))])

if __name__ == '__main__':
    make('expeditions', THINGS, BLOCKS)

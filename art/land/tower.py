"""What hangs and stands in the demon tower: everything there has horns, and something looks at one: blender -b --python tower.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.carve import carved
from land.rooms import *
from people.solid import ball, blend, carve, limb, mirror, strand

WALL, DARK, TRIM, BONE = linear('#706973'), linear('#33303b'), linear('#8c6138'), linear('#9e8c7a')
MATERIALS.update(soft_rune=dict(rough=.5, glow=((1.0, .030, .010), 1.0)), soft_ember=dict(rough=.6, glow=((1.0, .13, .035), 2.2)))


def demon(size=1.0, count=420, colour=DARK, horn=1.0, mat='dressed'):
    """A head that looks to -y, its eyes open: brow, fangs, horns that rise."""
    f = blend(.05, ball((0, 0, 0), (.30, .34, .28)), limb((0, -.10, .12), (0, -.26, .20), .20, .13), mirror(limb((.05, .12, .25), (.26, .20, .17), .075, .055)), mirror(ball((.20, -.08, .17), (.09, .08, .09))))
    f = carve(.02, f, mirror(ball((.125, .035, .29), (.075, .045, .07))), ball((0, -.235, .34), (.135, .035, .09)))
    f = blend(.02, f, mirror(limb((.07, -.21, .315), (.075, -.31, .32), .024, .003)))
    f = blend(.035, f, mirror(strand([(.19, .24, .03), (.40, .38, .0), (.50, .64 * horn, .06), (.40, .95 * horn, .16)], [.10, .08, .055, .006])))
    p = carved(f, .045, count, colour, mat, size=size)
    return p + total([lathe([(-.028, .006), (0, .040), (.028, .006)], 'cream', 'soft_rune', 5, 90, caps=(False, False)).size(size * 1.25, size, size).at(x * size, -.285 * size, .035 * size) for x in (-.125, .125)])


def chain(z0, z1, r=.085, wire=.022, colour='iron'):
    """Upright links, every second turned."""
    n = max(1, round((z1 - z0) / (r * 2.6)))
    step = (z1 - z0) / n
    a = np.linspace(0, 2 * np.pi, 7)[:-1]
    link = bow(np.c_[np.sin(a) * r * .72, np.cos(a) * (step * .5 + wire * 1.5)], wire * 2, wire * 2, colour, 'metal', 0, closed=True)
    return total([link.copy().turn(z=90 * (k % 2)).at(0, 0, z0 + step * (k + .5)) for k in range(n)])


def eye(wide=.5, tall=.2, mat='soft_rune'):
    """Cut into a face that looks to -y: a lid above, a lid below, a slit that shines."""
    t = np.linspace(-1, 1, 7)
    up, low = np.c_[t * wide / 2, tall / 2 * (1 - t * t)], np.c_[t * wide / 2, -tall / 2 * (1 - t * t)]
    p = [pane(np.r_[low, up[-2:0:-1]], C['black'] * .4, 'plain', -.004), bow(up, .05, .07, TRIM, 'metal', 0, ends=(False, False)), bow(low, .04, .05, TRIM, 'metal', 0, ends=(False, False))]
    return total(p + [pane([(0, -tall * .42), (tall * .20, 0), (0, tall * .42), (-tall * .20, 0)], 'cream', mat, -.010)])


def pillar():
    """Four faces, an eye in each; whichever way one goes round it, one is seen. 3.2 m tall and 0.73 m from its middle; the game
    makes it as tall as a floor."""
    seed(701)
    s = lambda z, r, cut=.30: np.c_[section(2 * r, 2 * r, 2 * r * cut), np.full(8, z)]
    p = [loft([s(z, r, c) for z, r, c in ((0, .69, .22), (.20, .69, .22), (.24, .62, .22), (.30, .60, .24), (.92, .58, .26), (.95, .66, .24), (1.02, .66, .24), (1.06, .46, .29), (1.46, .42, .29), (1.86, .46, .29), (1.90, .58, .26), (1.98, .58, .26), (2.02, .44, .29), (2.72, .46, .29), (2.82, .62, .25), (2.98, .70, .22), (3.2, .70, .22))],
              WALL, 'dressed', (False, True), smooth=30, wear=np.array([.8, 1.2, .9, 1, .8, 1.25, 1.1, 1, 1, .8, 1.25, 1.1, 1, .85, 1, 1.2])[:, None])]
    for k in range(4):
        p.append(eye(.56, .17).at(0, -.452, 1.46).turn(z=90 * k))
        horn = tube(curve((.20, -.42, 1.94), (.34, -.66, 2.02), (.30, -.70, 2.24), (.14, -.56, 2.42), n=2), [.075, .075, .065, .055, .045, .03, .005], BONE, 'plain', 5)
        p.append((horn + horn.copy().size(-1, 1, 1)).turn(z=90 * k))
        runes = '''r.r.rrr.r..rr
                   rrr.r.r.rr.r.
                   r.r.rrr.r.rrr'''
        p.append(stitches(runes, .055, 'cream', 'soft_rune', .006).at(-.3575, -.585, .52).turn(z=90 * k))
    return total(p)


def broken():
    """The same after somebody great was thrown against it: its foot and one eye are left, and the head that hangs from the vault. What
    fell lies flat on the floor, for nothing there bars the way."""
    seed(705)
    s = lambda z, r, cut=.29, torn=0.0: np.c_[section(2 * r, 2 * r, 2 * r * cut), z + torn * np.array([.2, 1, .4, -.7, -1, -.2, .8, -.3])]
    wear = lambda *w: np.array(w)[:, None]
    p = [loft([s(0, .69, .22), s(.20, .69, .22), s(.24, .62, .22), s(.30, .60, .24), s(.92, .58, .26), s(.95, .66, .24), s(1.02, .66, .24), s(1.06, .46), s(1.38, .42), s(1.66, .43, torn=.13), s(1.60, .27, torn=.10), s(1.66, .10, torn=-.05)],
              WALL, 'dressed', (False, True), smooth=30, wear=wear(.8, 1.2, .9, 1, .8, 1.25, 1.1, 1, 1, 1.35, 1.2)),
         loft([s(2.52, .09, torn=.04), s(2.47, .28, torn=-.08), s(2.50, .45, torn=.11), s(2.72, .46), s(2.82, .62, .25), s(2.98, .70, .22), s(3.2, .70, .22)], WALL, 'dressed', (True, True), smooth=30, wear=wear(1.2, 1.35, .85, 1, 1.2, 1))]
    p.append(eye(.56, .17).at(0, -.452, 1.40))
    runes = '''r.r.rrr.r..rr
               rrr.r.r.rr.r.
               r.r.rrr.r.rrr'''
    p += [stitches(runes, .055, 'cream', 'soft_rune', .006).at(-.3575, -.585, .52).turn(z=90 * k) for k in (0, 3)]
    for k in range(34):
        a, r, w = rand(0, 2 * np.pi), .70 + 1.15 * rand() ** 1.7, rand(.05, .26)
        p.append(loft([np.c_[np.cos(b) * w * q, np.sin(b) * w * .7 * q, np.full(5, z)] for b in [np.sort(rand(0, .9) + np.arange(5) * 1.2566)] for q, z in ((1, 0), (.86, rand(.012, .024)))], shade(WALL, .15), 'dressed', (False, True), smooth=30).turn(z=rand(0, 360)).at(np.cos(a) * r, np.sin(a) * r))
    return total(p)


def chandelier():
    """A wheel of horns on a chain; what burns in it drips upward. 3 m wide, its chain 4.2 m long; drawn at half its size."""
    seed(711)
    a = np.linspace(0, 2 * np.pi, 17)[:-1]
    rim = lambda r, z: np.c_[np.cos(a) * r, np.sin(a) * r, np.full(16, z)]
    p = [loft(np.transpose([rim(1.22, -.10), rim(1.30, -.10), rim(1.30, .10), rim(1.22, .10)], (1, 0, 2))[np.r_[0:16, 0]], 'iron', 'metal', (False, False), smooth=30)]
    for k in range(8):
        w = np.array([np.cos(k * np.pi / 4), np.sin(k * np.pi / 4), 0])
        p.append(tube(curve(w * 1.22, w * 1.62 + (0, 0, -.10), w * 1.78 + (0, 0, .30), w * 1.60 + (0, 0, .78), n=2), [.10, .10, .09, .075, .055, .035, .004], BONE, 'plain', 5))
        if k % 2 == 0:
            p.append(tube([w * 1.26 + (0, 0, .06), w * .60 + (0, 0, .80), (0, 0, 1.25)], .030, 'iron', 'metal', 4, caps=(False, False)))
        p.append(lathe([(-.04, .10), (.05, .13), (.06, .02)], 'iron', 'metal', 6, caps=(True, False)).at(*(w * 1.26 + (0, 0, .12))))
        p.append(lathe([(.18, .03), (.27, .075), (.46, .035), (.62, .003)], 'cream', 'soft_ember', 5, 90, caps=(False, False)).turn(x=rand(-6, 6), y=rand(-6, 6)).at(*(w * 1.26)))
    p.append(demon(.62, 260, 'iron', .7, 'metal').at(0, 0, -.22))
    p.append(lathe([(-.55, .01), (-.35, .10), (-.05, .16), (1.2, .05)], 'iron', 'metal', 6, caps=(False, False)))
    return total(p) + chain(1.22, 4.25, .13, .034)


def cage():
    """For one; its guest stayed. 1.1 m wide, 1.7 m tall, hung by a chain from the vault."""
    seed(721)
    p = [lathe([(0, .50), (.06, .54), (.10, .50), (.10, .02)], 'iron', 'metal', 10, 40, caps=(True, False))]
    for k in range(10):
        w = np.array([np.cos(k * np.pi / 5), np.sin(k * np.pi / 5), 0])
        bent = .09 if k in (2, 3) else 0                                   # two bars were pushed apart, not far enough
        side = np.array([-w[1], w[0], 0]) * (bent if k == 3 else -bent)
        p.append(tube([w * .50 + (0, 0, .06), w * .54 + side + (0, 0, .62), w * .50 + (0, 0, 1.15), w * .26 + (0, 0, 1.52), w * .03 + (0, 0, 1.68)], .018, 'iron', 'metal', 4, caps=(False, False)))
    p += [lathe([(z, r), (z + .05, r)], 'iron', 'metal', 10, caps=(False, False)) for z, r in ((1.12, .525),)]
    p += [tube(curve(np.array([np.cos(a), np.sin(a), 0]) * .53 + (0, 0, .04), np.array([np.cos(a), np.sin(a), 0]) * .70 + (0, 0, -.06), np.array([np.cos(a), np.sin(a), 0]) * .68 + (0, 0, -.30), n=2), [.04, .04, .03, .02, .003], 'iron', 'metal', 4) for a in np.arange(5) * 1.2566]
    bone = lambda a, b, r=.022: tube([a, b], [r * 1.3, r], shade(BONE, .1), 'plain', 4)
    p += [bone((-.10, .28, .14), (-.06, .22, .62), .035)]                  # back, ribs, legs drawn up, arms round them
    for i in range(4):
        z = .36 + .07 * i
        for s in (-1, 1):
            p.append(tube([(-.07, .23, z + .03), (-.07 + s * .15, .16, z), (-.07 + s * .09, .05, z - .03)], .014, BONE, 'plain', 3, caps=(False, False)))
    for s in (-1, 1):
        p += [bone((-.08 + s * .08, .24, .15), (-.05 + s * .12, -.16, .44)), bone((-.05 + s * .12, -.16, .44), (-.03 + s * .10, -.24, .12)), bone((-.07 + s * .17, .20, .60), (-.06 + s * .20, -.05, .36), .018), bone((-.06 + s * .20, -.05, .36), (-.05, -.25, .33), .016)]
    f = blend(.02, ball((0, 0, -.01), (.085, .10, .105)), ball((0, -.075, .045), (.055, .055, .05)))
    f = carve(.006, f, mirror(ball((.034, -.005, .095), (.022, .022, .03))))
    p.append(carved(f, .016, 130, BONE, 'plain').turn(x=18).at(-.05, .10, .72))
    return total(p) + chain(1.66, 2.38, .07, .018)


def altar():
    """Four of them carry it and none is glad. What runs in its channels isn't wine. 2.26 m wide, 2.09 m deep, 1.74 m tall; alike
    from before and from behind."""
    seed(731)
    p = [ashlar(2.26, 2.08, .22, DARK, cut=.06), ashlar(1.50, 1.30, .98, WALL, cut=.08).at(0, 0, .22), ashlar(2.24, 2.06, .26, DARK, cut=.08, under=True).at(0, 0, 1.20)]
    head = demon(.92, 430, WALL, .62)
    for x in (-1, 1):
        for y in (-1, 1):
            p.append(head.copy().turn(z=x * 38 if y < 0 else 180 - x * 38).at(x * .72, y * .66, .72))
            p.append(tube(curve((x * .98, y * .88, 1.42), (x * 1.10, y * .98, 1.58), (x * 1.00, y * .92, 1.86), (x * .80, y * .78, 2.02), n=2), [.09, .09, .08, .065, .05, .03, .004], BONE, 'plain', 6))
    t = np.linspace(-1, 1, 11)                                             # an eye, as long as a man
    for r, w in ((1.0, .045), (.80, .03)):
        up = np.c_[t * .92 * r, .46 * r * (1 - t * t)]
        for s in (-1, 1):
            p.append(bow(up * (1, s), w, .02, 'red', 'soft_rune', 0, ends=(False, False)).turn(x=-90).at(0, 0, 1.468))
    p.append(lathe([(0, .20), (.10, .26), (.17, .24), (.10, .02)], TRIM, 'metal', 10, 40, caps=(False, False)).at(0, 0, 1.46))
    p += [lathe([(0, .05), (.08, .11), (.26, .05), (.44, .003)], 'cream', 'soft_ember', 5, 90, caps=(False, False)).turn(x=rand(-8, 8)).at(x, y, 1.56) for x, y in ((0, 0), (.10, .05), (-.09, .04), (.01, -.10))]
    p += [eye(.66, .24).at(0, -.66, .74).turn(z=s) for s in (0, 180)]
    return total(p)


def throne():
    """Horns grew round an empty place, and a ring of fire that no head has filled yet. 2.24 m wide, 2.08 m deep; its horns rise to
    4.4 m."""
    seed(741)
    p = [ashlar(2.24, 2.08, .24, DARK, cut=.06), ashlar(1.30, 1.50, .46, WALL, cut=.07).at(0, .05, .24), ashlar(1.20, 1.20, .12, linear('#5a1418'), 'cloth', cut=.05).at(0, .0, .70), ashlar(1.40, .50, 1.85, DARK, cut=.08, parts=2, top=.80).at(0, .78, .24)]
    for s in (-1, 1):
        p.append(ashlar(.44, 1.96, .86, WALL, cut=.08).at(s * .88, .0, .24))
        p.append(demon(.62, 260, DARK, .55).at(s * .88, -.80, 1.24))
        for x, top, out, r, lean in ((.50, 4.4, .62, .155, .10), (.74, 3.6, 1.05, .145, -.15), (.94, 2.75, 1.35, .125, -.45)):
            t = np.linspace(0, 1, 11)                                      # straight up to a man's height, then out, and in again at the tip
            z = .30 + (top - .30) * t
            k = np.clip((z - 1.62) / (top - 1.62), 0, 1)
            p.append(tube(np.c_[s * (x + out * np.sin(k * np.pi * .80) - lean * k ** 3), .84 - .20 * t ** 2, z], r * np.r_[np.linspace(1.1, .75, 8), .5, .3, .03], shade(BONE, .08), 'plain', 7))
    a = np.linspace(0, 2 * np.pi, 25)[:-1]
    for r, w, m in ((.56, .05, 'soft_ember'), (.68, .02, 'soft_rune')):
        p.append(bow(np.c_[np.sin(a) * r, np.cos(a) * r], w, w, 'cream', m, 0, closed=True).at(0, .62, 2.62))
    p.append(eye(.80, .34).at(0, .535, 1.62))
    return total(p)


THINGS = dict(ti_pillar=pillar, ti_broken=broken, ti_chand=chandelier, ti_cage=cage, ti_altar=altar, ti_throne=throne)
BLOCKS = dict(ti_pillar=((1.9, 1.9, 6.5), (1.3, 1.3, 6.5 / 3.2)), ti_broken=((1.9, 1.9, 6.5), (1.3, 1.3, 6.5 / 3.2)), ti_altar=((2.6, 2.4, 2), (1.15, 1.15, 1.15)), ti_throne=((2.8, 2.6, 2), (1.25, 1.25, 1.25)))

if __name__ == '__main__':
    make(THINGS, 'tower', BLOCKS)

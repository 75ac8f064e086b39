"""Relics that float beside a shoulder and turn there: blender -b --python relics.py [-- thing ...]

A hand and a half tall, the middle at the origin. Each must be known as a black shape from every side, for it never stands still; the light
in it has a material of its own, soft_ and its name."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land import ASSETS, model
from land.carve import carved
from land.corners import corner_shade
from land.garden import ball as stone
from land.material import RELICS
from land.palette import linear
from land.things import *
from people.solid import ball, blend, carve, limb, mirror

GOLD, SILVER, BRASS, BONE, LACQUER, CREAM = (linear(h) for h in ('#d9a441', '#c9d0dc', '#b98a44', '#dccfae', '#2a1416', '#efe0c0'))
ring = lambda r, n=20, y=0, a=0: [(np.sin(t) * r, y, np.cos(t) * r) for t in np.radians(a) + 2 * np.pi * np.arange(n + 1) / n]


def light(name):
    return linear(RELICS[name]) * .7


def hoop(r, thick, colour, mat='metal', n=20, sides=4):
    """A ring that stands upright, its face to -y."""
    return tube(ring(r, n), thick, colour, mat, sides, caps=(False, False))


def sun():
    """Amber, with an old summer in it; twelve rays, bent in turn to both sides."""
    p = [lathe([(-.078, .018), (-.052, .060), (0, .080), (.052, .060), (.078, .018)], light('sun'), 'soft_sun', 10, 20), hoop(.105, .012, GOLD, n=18)]
    for k in range(12):
        far, lean = (.205, .030) if k % 2 else (.168, -.030)
        q = [(-.026, 0, .108), (.026, 0, .108), (.012 * (-1) ** k, lean, far), (0, -.016, .122), (0, .016, .122)]
        p.append(mesh(q, [(0, 3, 2), (3, 1, 2), (1, 4, 2), (4, 0, 2)], GOLD if k % 2 else mix(GOLD, 'red', .55), 'metal', 0).turn(y=30 * k))
    p += [tube([(np.sin(t) * .105, np.cos(t) * .105, .02 * np.sin(2 * t)) for t in np.linspace(0, 2 * np.pi, 17)], .006, GOLD, 'metal', 4, caps=(False, False))]
    return total(p)


def moon():
    """A crescent of dull silver, its inner edge bright. Three bells hang in it; when they ring, iele dance."""
    f = carve(.003, ball((0, 0, 0), (.175, .175, .062)), ball((.066, .032, 0), (.140, .140, .20)))
    dull = linear('#6f7896')
    p = [carved(f, .008, 460, dull, 'metal')]
    a = np.linspace(-3.72, -.33, 14)                                       # from tip to tip
    p.append(tube([(.066 + np.sin(t) * .138, 0, .032 + np.cos(t) * .138) for t in a], np.interp(np.arange(14), (0, 4, 9, 13), (.001, .0105, .0105, .001)), light('moon'), 'soft_moon', 5))
    p.append(tube([(-.052, 0, .118), (.03, 0, .112), (.105, 0, .122)], .004, dull, 'metal', 4))
    for x, long in ((-.002, .085), (.042, .135), (.086, .070)):
        z = .114 - long
        p += [tube([(x, 0, .114), (x, 0, z)], .0026, SILVER, 'metal', 3), lathe([(-.034, .024), (-.020, .018), (0, .010), (.006, .003)], SILVER, 'metal', 7).at(x, 0, z), lathe([(-.048, .001), (-.038, .010), (-.028, .001)], light('moon'), 'soft_moon', 5).at(x, 0, z)]
    return total(p)


def wolf():
    """A fang as long as a hand, its root in silver and grey fur; the light runs where the blood did."""
    P = curve((-.035, 0, .125), (-.050, 0, .040), (-.030, 0, -.070), (.060, 0, -.185), n=5)
    t = np.linspace(0, 1, len(P))
    r = np.interp(t, (0, .25, .6, .85, 1), (.046, .050, .036, .017, .001))
    p = [tube(P, r, BONE, 'plain', 9).tint(lambda co, no: np.clip(1.02 - 2.6 * (co[:, 2:] + .02), .50, 1.05))]
    for s in (-1, 1):                                                      # a groove on each side
        p.append(tube([q + (.004, s * k * .985, 0) for q, k in zip(P[2:-2], r[2:-2])], np.interp(np.linspace(0, 1, len(P) - 4), (0, .3, 1), (.002, .0075, .001)), light('wolf'), 'soft_wolf', 4))
    p.append(lathe([(-.026, .053), (-.016, .058), (-.004, .053), (.020, .050), (.040, .030), (.050, .012)], SILVER, 'metal', 10, 30).turn(y=-6).at(-.036, 0, .118))
    for k in range(11):
        a = 2 * np.pi * k / 11
        out, far = np.array((np.cos(a), np.sin(a), 0)), .105 if k % 2 else .088
        root = np.array((-.038, 0, .138))
        p.append(tube([root + out * .036, root + out * .066 + (0, 0, .018), root + out * far + (0, 0, -.030 - .02 * (k % 3))], [.017, .015, .001], linear(('#6e7278', '#9aa0a6', '#565a62')[k % 3]), 'plain', 4))
    return total(p + [tube(ring(.022, 9), .0055, SILVER, 'metal', 4, caps=(False, False)).at(-.042, 0, .192), *(stone(.012, c).at(-.036 + x, -.055, .094) for x, c in ((-.022, 'red'), (0, 'cream'), (.022, 'red')))])


def egg():
    """Black lacquer, written over in coral: the way lost, the ploughed field, the star."""
    h = .165
    r = lambda t: h * .74 * np.sqrt(max(0, 1 - t * t)) * (1 - .15 * t)
    rows = [-.99, -.86, -.62, -.32, 0, .32, .62, .86, .99]
    p = [lathe([(t * h, r(t)) for t in rows], LACQUER, 'glass', 16, 80)]
    on = lambda a, t, off=.002: (np.sin(a) * (r(t) + off), -np.cos(a) * (r(t) + off), t * h)
    def line(pts, thick=.0045, mat='soft_egg', colour=None):
        return tube(pts, thick, light('egg') if colour is None else colour, mat, 3, caps=(False, False))
    for t in (-.60, -.30, .34, .64):
        p.append(line([on(a, t) for a in np.linspace(0, 2 * np.pi, 17)], .0040, 'plain', CREAM))
    p.append(line([on(2 * np.pi * k / 16, .02 + .19 * (-1) ** k) for k in range(17)], .0062))
    p.append(line([on(2 * np.pi * k / 16, .02 - .19 * (-1) ** k) for k in range(17)], .0062))
    for k in range(8):
        a = 2 * np.pi * (k + .5) / 8
        p.append(line([on(a, .40), on(a + .16, .50), on(a, .60), on(a - .16, .50), on(a, .40)], .0034, 'metal', GOLD))
        p.append(line([on(a, -.36), on(a, -.55)], .0050, 'metal', GOLD))
    for s in (-1, 1):
        p += [line([on(2 * np.pi * k / 6, s * .70), on(2 * np.pi * k / 6, s * .96)], .0050) for k in range(6)]
    return total(p)


def horn():
    """The aurochs' horns, from the old coat of arms, with the sun that he carried between them."""
    p = []
    for s in (-1, 1):
        P = curve((s * .030, 0, -.075), (s * .125, -.010, -.062), (s * .190, -.015, .030), (s * .145, .010, .125), (s * .110, .030, .175), n=4)
        r = np.interp(np.linspace(0, 1, len(P)), (0, .3, .7, 1), (.036, .033, .021, .002))
        p.append(tube(P, r, mix(BONE, 'oak', .25), 'plain', 8).tint(lambda co, no: np.where(co[:, 2:] > .095, .30, np.clip(1.05 - (co[:, 2:] + .06) * 1.9, .72, 1.05))))
        for i in (2, 7):
            p.append(tube([P[i] - (P[i + 1] - P[i]) * .20, P[i] + (P[i + 1] - P[i]) * .30], r[i] * 1.14, GOLD, 'metal', 8))
    f = blend(.012, ball((0, -.085, 0), (.050, .040, .036)), limb((0, -.095, .005), (0, -.175, .014), .034, .016), mirror(ball((.034, -.108, .020), (.016, .012, .014))))
    p.append(carved(carve(.003, f, mirror(ball((.032, -.113, .036), (.010, .010, .012)))), .008, 200, BONE, 'plain'))
    star = [(np.sin(a) * r, np.cos(a) * r) for a, r in ((np.pi * k / 8, .058 if k % 2 == 0 else .030) for k in range(16))]
    p.append(outline([(x, z) for x, z in star[::-1]], .014, light('horn'), 'soft_horn', True).at(0, -.007, .060))
    return total(p + [hoop(.024, .005, GOLD, n=10).at(0, -.010, .060), hoop(.024, .005, GOLD, n=10).at(0, .010, .060)])


def lantern():
    """As the old people hung them in the porch: a house for one flame, shingled like theirs."""
    p = [bar(.150, .150, .020, 'oak_dark', cut=.010).at(0, 0, -.130), bar(.120, .120, .014, 'oak', cut=.006).at(0, 0, -.144)]
    p += [bar(.018, .018, .165, 'oak', cut=.004).at(x * .058, y * .058, -.112) for x in (-1, 1) for y in (-1, 1)]
    p += [bar(.007, .007, .110, 'oak_dark', cut=0, ends=False).turn(y=90).at(-.055, y * .060, -.030) for y in (-1, 1)] + [bar(.007, .007, .110, 'oak_dark', cut=0, ends=False).turn(x=-90).at(x * .060, -.055, -.030) for x in (-1, 1)]
    p.append(lathe([(-.110, .020), (-.060, .019)], 'cream', 'plain', 7))
    p.append(lathe([(-.060, .006), (-.040, .024), (-.015, .020), (.030, .001)], light('lantern'), 'soft_lantern', 7, 80))
    for k, (z, r, up) in enumerate(((.052, .122, .034), (.078, .094, .034), (.104, .064, .036), (.130, .034, .045))):  # four rows of shingles
        q = lathe([(z, r * 1.0), (z + up, r * .60 if k < 3 else .004)], ('shingle', 'shingle_grey')[k % 2], 'shingle', 4, 0, caps=(True, False))
        p.append(q.turn(z=0))
    for k in range(4):                                                     # sawn boards under the eaves
        p.append(sawn(.110, lambda x: .032 - .012 * abs(np.sin(x / .110 * 3 * np.pi)), .054, 9, .006, 'oak').at(-.055, -.064).turn(z=90 * k))
    return total(p + [tube(ring(.020, 8), .0045, 'iron', 'metal', 4, caps=(False, False)).at(0, 0, .190)])


def book():
    """The book that a Solomonar reads storms from. It keeps itself open at the right page; what it says stands over it."""
    p = []
    for s in (-1, 1):
        lid = bar(.160, .016, .256, linear('#4a2f24'), 'plain', .005, worn=1.6).at(s * .082, 0, -.128)
        lid += total([bar(.036, .022, .036, BRASS, 'metal', .004).at(s * x, 0, z) for x, z in ((.146, -.131), (.146, .095))])
        lid += lathe([(0, .034), (.007, .020), (.008, .001)], BRASS, 'metal', 8, 20, caps=(False, False)).turn(x=-90).at(s * .082, .008, 0)
        w = np.array([0, .3, .7, 1.0]) * .142
        deep = np.array([.018, .046, .040, .026])                          # a block of leaves, swelling to the back
        q = [[(s * x, -.008 - d, z) for x, d in zip(w, deep)] + [(s * w[-1], -.008, z), (0, -.008, z)] for z in (-.116, .116)]
        lid += loft([r[::s] for r in q], 'cream', 'plain', smooth=40)
        for k in range(6):
            z, end = .086 - .034 * k, .122 - .026 * (k % 3)
            lid += tube([(s * x, -.010 - np.interp(x, w, deep), z) for x in (.022, .045, .092, end)], .0046, light('book'), 'soft_book', 3)
        p.append(lid.turn(z=s * -24))
    p.append(bar(.030, .034, .256, linear('#2a1d18'), 'plain', .008).at(0, .012, -.128))
    sign = [(0, -.05), (.045, 0), (0, .05), (-.045, 0), (0, -.05)]
    for turn_ in (0, 90):
        p.append(tube([(x, 0, z + .205) for x, z in sign], .0065, light('book'), 'soft_book', 4, 20, caps=(False, False)).turn(z=turn_))
    p.append(stone(.014, light('book')).at(0, 0, .205))
    p[-1].mat = ['soft_book'] * len(p[-1].n)
    return total(p + [tube(curve((0, -.010, -.12), (.006, -.035, -.16), (-.004, -.020, -.215), n=2), .009, 'red', 'plain', 4)]).at(0, 0, -.03)


def compass():
    """A wind rose in two rings: it lies still when the sea doesn't."""
    p = [hoop(.172, .0115, BRASS, n=22), hoop(.148, .0080, BRASS, n=20).turn(z=90)]
    bowl = lathe([(-.052, .020), (-.040, .080), (-.008, .118), (.006, .122), (.006, .112), (-.004, .108)], BRASS, 'metal', 16, 40, caps=(True, False))
    p += [bowl, lathe([(-.006, .109), (-.005, .001)], linear('#17303a'), 'glass', 16, caps=(False, False))]
    for k in range(8):
        far, w = (.100, .020) if k % 2 == 0 else (.066, .014)
        q = [(0, 0, .010), (w, far * .26, .002), (0, far, .002), (-w, far * .26, .002)]
        p.append(mesh(q, [(0, 1, 2), (0, 2, 3)], light('compass') if k % 2 == 0 else SILVER, 'soft_compass' if k % 2 == 0 else 'metal', 0, wear=[1, .6]).turn(z=45 * k))
    p = [p[0], p[1], total(p[2:])]                                         # the bowl and its rose, tipped to who looks
    needle = [(0, -.094, .030), (.011, 0, .030), (0, .094, .030), (-.011, 0, .030), (0, 0, .040), (0, 0, .024)]
    p.append(mesh(needle, [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4), (1, 0, 5), (2, 1, 5), (3, 2, 5), (0, 3, 5)], 'red', 'metal', 0).turn(z=24))
    p[2:] = [total(p[2:]).turn(x=34)]
    p += [stone(.016, BRASS).at(0, 0, z) for z in (.183, -.183)] + [tube([(s * .118, 0, 0), (s * .176, 0, 0)], .007, BRASS, 'metal', 5) for s in (-1, 1)]
    return total(p)


def key():
    """It opens a door that was walled up for a reason. A bat sleeps round its bow."""
    IRON = linear('#6a6070')
    p = [lathe([(-.190, .013), (-.176, .017), (.010, .0145), (.014, .026), (.026, .026), (.032, .017), (.048, .017)], IRON, 'metal', 8, 30)]
    p.append(tube([(np.sin(t) * .060, 0, .112 + np.cos(t) * .066) for t in np.linspace(0, 2 * np.pi, 17)], .0125, IRON, 'metal', 5, caps=(False, False)))
    for s in (-1, 1):                                                      # wings, thin towards their edge
        q = [(.050, .150), (.118, .196), (.108, .150), (.134, .128), (.104, .112), (.112, .074), (.052, .070)]
        P = np.array([(s * x, y, z) for y in (-.005, .005) for x, z in q] + [(s * .064, y, .112) for y in (-.013, .013)])
        f = [g for i in range(6) for g in ((14, i, i + 1), (15, 8 + i, 7 + i))] + [(i, 7 + i, 8 + i, i + 1) for i in range(6)]
        p.append(mesh(P, f if s < 0 else [g[::-1] for g in f], IRON * .75, 'metal', 0))
        p.append(lathe([(0, .013), (.040, .001)], IRON, 'metal', 4, 0).turn(y=s * 16).at(s * .022, 0, .180))
    for z, long, high in ((-.178, .074, .026), (-.132, .056, .022)):
        p.append(bar(long, .020, high, IRON, 'metal', .004).at(long / 2 + .008, 0, z))
        p.append(bar(.020, .020, high * .55, IRON, 'metal', .003).at(long - .002, 0, z + high))
    drop = lathe([(-.044, .001), (-.012, .027), (.012, .025), (.042, .001)], light('key'), 'soft_key', 6, 0).at(0, 0, .112)
    t = np.linspace(0, 1, 16)
    return total(p + [drop, tube(np.c_[np.sin(t * 19) * .0185, np.cos(t * 19) * .0185, -.095 + .095 * t], .0048, light('key'), 'soft_key', 3)])


def core():
    """The heart of a reactor, still beating: a cell of light between two claws of black glass."""
    BLACK = linear('#171c26')
    p = [lathe([(-.085, .020), (-.060, .046), (0, .056), (.060, .046), (.085, .020)], light('core'), 'soft_core', 6, 0)]
    for s in (1, -1):
        q = lathe([(.098, .058), (.112, .084), (.132, .078), (.150, .046), (.166, .040)], BLACK, 'glass', 6, 0)
        for k in range(3):
            a = k * 120 + (60 if s < 0 else 0)
            q += (mesh([(-.020, -.086, .118), (.020, -.086, .118), (.014, -.108, .020), (-.014, -.108, .020), (0, -.082, -.046), (0, -.066, .110), (0, -.088, .016)], [(0, 3, 2, 1), (3, 4, 2), (1, 2, 6, 5), (5, 6, 3, 0), (2, 4, 6), (6, 4, 3)], BLACK, 'glass', 0)
                  + tube([(0, -.092, .116), (0, -.112, .018), (0, -.086, -.036)], .0040, light('core'), 'soft_core', 3)).turn(z=a)
        p.append(q if s > 0 else q.size(1, 1, -1))
        p.append(tube([(np.sin(t) * .080, np.cos(t) * .080, s * .126) for t in np.linspace(0, 2 * np.pi, 7)], .0042, light('core'), 'soft_core', 3, caps=(False, False)))
    return total(p + [tube([(np.sin(t) * .128, np.cos(t) * .128, 0) for t in np.linspace(0, 2 * np.pi, 19)], .0058, linear('#3c434d'), 'metal', 4, caps=(False, False))])


def prism():
    """It broke when it was looked into. The pieces stay where they were, nearly; what was inside shows between them."""
    DARK = linear('#241a33')
    a = np.radians(np.arange(0, 360, 60)) + .3
    R, top, low = .088, .205, -.205
    mid = np.c_[np.cos(a) * R, np.sin(a) * R, np.where(np.arange(6) % 2, .040, -.030)]
    p = [lathe([(-.130, .001), (-.02, .044), (.02, .044), (.130, .001)], light('prism'), 'soft_prism', 6, 0)]
    for k in range(6):
        b, c = mid[k], mid[(k + 1) % 6]
        for tip, flip in (((0, 0, top), 1), ((0, 0, low), -1)):
            q = np.array([b, c, tip])
            m = q.mean(0)
            out = m * (1, 1, .25) / np.linalg.norm(m * (1, 1, .25)) * (.010 + .013 * ((k * 2 + (flip > 0)) % 3))
            q = m + (q - m) * .92 + out
            inn = q * (.70, .70, .96)
            P = np.r_[q, inn]
            f = [(0, 1, 2), (3, 5, 4), (0, 3, 4, 1), (1, 4, 5, 2), (2, 5, 3, 0)]
            p.append(mesh(P, f if flip > 0 else [g[::-1] for g in f], mix(DARK, light('prism'), .10 * ((k + (flip > 0)) % 3)), 'glass', 0))
    for k, (r, z, s) in enumerate(((.150, .09, 1.0), (.140, -.07, .8), (.158, -.01, .6), (.120, .15, .7))):
        t = 1.9 * k
        p.append(lathe([(-.034 * s, .001), (0, .013 * s), (.040 * s, .001)], DARK if k % 2 else light('prism'), 'glass' if k % 2 else 'soft_prism', 4, 0).turn(x=14 * k, y=20).at(np.cos(t) * r, np.sin(t) * r, z))
    return total(p)


def hourglass():
    """Sand that shines, in glass so thin that one sees only its ribs. Three posts, three women who spin."""
    p = [lathe([(s * .150, .092), (s * .163, .100), (s * .178, .088)][::s], 'oak_dark', 'wood', 9, 30) for s in (1, -1)]
    for k in range(3):
        q = lathe([(-.152, .012), (-.110, .014), (-.085, .008), (-.030, .013), (0, .008), (.030, .013), (.085, .008), (.110, .014), (.152, .012)], 'oak', 'wood', 6, 40)
        p.append(q.at(.080, 0, 0).turn(z=120 * k))
    glass = [(-.148, .056), (-.105, .062), (-.050, .040), (-.014, .012), (.014, .012), (.050, .040), (.105, .062), (.148, .056)]
    for k in range(6):
        a = np.pi / 3 * k
        p.append(tube([(np.cos(a) * r, np.sin(a) * r, z) for z, r in glass], .0026, SILVER, 'metal', 3, caps=(False, False)))
    p += [lathe([(-.146, .052), (-.108, .050), (-.066, .004)], light('hourglass'), 'soft_hourglass', 9, 30), lathe([(.016, .007), (.045, .030), (.076, .046), (.068, .004)], light('hourglass'), 'soft_hourglass', 9, 30), tube([(0, 0, .02), (0, 0, -.07)], .0035, light('hourglass'), 'soft_hourglass', 3)]
    return total(p + [lathe([(-.009, .017), (.009, .017)], GOLD, 'metal', 8), *(lathe([(s * .178, .030), (s * .196, .018), (s * .204, .002)][::s], GOLD, 'metal', 8) for s in (1, -1))])


def star():
    """The carolers' star: paper over a sieve's rim, a candle in it, fringes that rustle."""
    p, paper = [], [linear(h) for h in ('#c8262b', '#e9b83a', '#2f6da8', '#3f8a4c')]
    for k in range(8):
        far = .196 if k % 2 == 0 else .160
        q = [(-.038, 0, .082), (.038, 0, .082), (0, 0, far), (0, -.034, .094), (0, .034, .094)]
        p.append(mesh(q, [(0, 3, 2), (3, 1, 2), (1, 4, 2), (4, 0, 2)], paper[k % 4], 'plain', 0, wear=[1.15, .8, 1.15, .8]).turn(y=45 * k))
        tip = np.array((np.sin(k * np.pi / 4), 0, np.cos(k * np.pi / 4))) * far
        for j in (-1, 0, 1):                                               # a tuft of cut paper at each point
            d = tip / far * .040 + np.array((np.cos(k * np.pi / 4), .6 * j, -np.sin(k * np.pi / 4))) * .016 * j
            p.append(mesh([tip * .97, tip + d + (.005, 0, 0), tip + d + (-.005, .004, -.004)], [(0, 1, 2), (2, 1, 0)], GOLD, 'plain', 0))
    n = 16
    for s in (-1, 1):
        c = [(np.sin(t) * .062, s * .036, np.cos(t) * .062) for t in 2 * np.pi * np.arange(n) / n] + [(0, s * .044, 0)]
        p.append(mesh(c, facing(c, [(i, (i + 1) % n, n) for i in range(n)], (0, s, 0)), light('star'), 'soft_star', 80))
        p.append(hoop(.068, .008, GOLD, 'plain', 16).at(0, s * .034, 0))
        m = [(0, .030), (.008, .008), (.030, 0), (.008, -.008), (0, -.030), (-.008, -.008), (-.030, 0), (-.008, .008)]
        m = [(x, s * .0475, z) for x, z in m] + [(0, s * .050, 0)]
        p.append(mesh(m, facing(m, [(i, (i + 1) % 8, 8) for i in range(8)], (0, s, 0)), 'red', 'plain', 0))
    p.append(lathe([(-.036, .080), (.036, .080)], 'oak', 'wood', 16, 40, caps=(False, False)).turn(x=90))
    for k, (x, c) in enumerate(((-.030, 'red'), (0, 'cream'), (.030, 'blue'))):  # ribbons from its lowest point
        q = curve((x * .3, 0, -.185), (x, .014 * (-1) ** k, -.245), (x * 1.5, -.010, -.305), n=2)
        r = np.array([(a + d, b, z) for a, b, z in q for d in (-.008, .008)])
        f = [(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2) for i in range(len(q) - 1)]
        p.append(mesh(r, f + [g[::-1] for g in f], c, 'plain', 60))
    return total(p)


THINGS = dict(co97_sun=sun, co97_moon=moon, co97_wolf=wolf, co97_egg=egg, co97_horn=horn, co97_lantern=lantern, co97_book=book, co97_compass=compass, co97_key=key, co97_core=core,
              co97_prism=prism, co97_hourglass=hourglass, fe_star=star)


if __name__ == '__main__':
    os.makedirs(f'{ASSETS}/cosmetics', exist_ok=True)
    asked = '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:]
    for i, (name, make_) in enumerate(THINGS.items()):
        if asked and name not in asked:
            continue
        seed(700 + i)
        part = corner_shade(make_(), ground=None, reach=.12, pull=.01)
        print(name, model.write(f'{ASSETS}/cosmetics/{name}.glb', {name: part}), np.ptp(part.co, axis=0).round(2))

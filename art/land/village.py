"""Small things of the village: blender -b --python village.py [-- name ...]"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.wood import *
from land.roof import *
from land.stone import *
from land.corners import corner_shade
from land import ASSETS, SHEETS, glb, stage

GROUND = 0.25                                                              # the game sinks village pieces by this much


def well():
    """Stone ring, two carved posts, a log to wind the rope, a steep roof."""
    seed(11)
    r, h = .92, .86
    p = [ring_wall(r, GROUND - .06, GROUND + h, .24, 11, 3)]
    for i in range(9):                                                     # flagstones, so that nobody stands in the mud
        a, w = 2 * np.pi * (i + rand(-.15, .15)) / 9, rand(.34, .46)
        p.append(chunk((w, w * rand(.7, .95), .10), 9, .03, mix('stone', 'path', .25), 2, flat=.85).turn(z=np.degrees(a) + 90).at(np.cos(a) * 1.5, np.sin(a) * 1.42, GROUND - .045))
    p.append(lathe([(0, r - .06), (h + GROUND - .05, r - .06)], 'path_dark', 'plain', 11, caps=(False, False)))     # mortar behind the joints
    p.append(lathe([(0, r - .24), (GROUND + .35, r - .24)], 'black', 'plain', 10, caps=(False, True)))       # the water
    p.append(loft([[(np.cos(a) * q, np.sin(a) * q, z) for a in np.linspace(0, 2 * np.pi, 10, endpoint=False)]
                   for q, z in ((r - .25, .3), (r - .25, h + GROUND))][::-1], mix('stone', 'black', .75), 'stone', (False, False)))
    for k in (-1, 1):
        p.append(diamonds(2.15 + GROUND, .21, 4).at(k * (r + .10)))
    top = 2.1 + GROUND
    p.append(bar(.20, .20, 2 * r + .9, 'oak', cut=.03, parts=3).turn(y=90).at(-r - .45, 0, top + .08))
    for y in (-.62, .62):
        p.append(bar(.13, .15, 2 * r + .7, 'oak', cut=.02).turn(y=90).at(-r - .35, y, top + .13))
    for k in (-1, 1):
        p.append(bar(.14, .14, 1.5, 'oak', cut=.02).turn(x=-90).at(k * (r + .1), -.75, top + .05))
    p.append(hip(-1.62, 1.62, -1.12, 1.12, top + .12, top + 1.62, ridge=.30, rows=5, width=.34, flare=.3))
    p += [finial(.55).at(k * .48, 0, top + 1.6) for k in (-1, 1)]
    p.append(lathe([(0, .10), (.05, .10), (1.85, .10), (1.9, .10)], 'oak_grey', 'bark', 8).turn(y=90).at(-.95, 0, 1.62 + GROUND))
    p.append(lathe([(k * .035, .125 - .012 * (k % 2)) for k in range(7)], 'straw', 'straw', 8).turn(y=90).at(-.10, 0, 1.62 + GROUND))
    p.append(tube([(0, -.12, 1.62 + GROUND), (0, -.12, 1.12 + GROUND)], .018, 'straw', 'plain', 4))
    p.append(tube(curve((r + .25, 0, 1.62 + GROUND), (r + .36, 0, 1.62 + GROUND), (r + .38, 0, 1.30 + GROUND), (r + .58, 0, 1.28 + GROUND), n=2), .022, 'iron', 'metal', 5))
    b = [lathe([(0, .13), (.04, .14), (.26, .165), (.28, .165)], 'oak', 'planks', 9), lathe([(.06, .152), (.10, .156)], 'iron', 'metal', 9, caps=(False, False)),
         lathe([(.20, .168), (.24, .172)], 'iron', 'metal', 9, caps=(False, False)), tube(curve((-.16, 0, .26), (-.1, 0, .42), (0, 0, .47), (.1, 0, .42), (.16, 0, .26), n=2), .012, 'iron', 'metal', 4)]
    p.append(total(b).at(0, -.12, .66 + GROUND))
    return corner_shade(total(p).bend(crooked(.03, 1.8, GROUND)), ground=GROUND, reach=1.5)


def lantern():
    """A carved post with a little roofed house of light; the light stands 1.55 m above the ground."""
    seed(5)
    z = GROUND + 1.55
    p = [hewn([(0, .26), (.55, .25), (.62, .16), (.80, .24), (.98, .15), (1.16, .22), (z - .34, .14), (z - .26, .30), (z - .21, .34)], 'oak')]
    p.append(bar(.40, .40, .05, 'oak', cut=.02).at(0, 0, z - .23))
    p.append(bar(.23, .23, .34, 'candle', 'lamp', 0).at(0, 0, z - .18))
    for a in (-1, 1):
        for b in (-1, 1):
            p.append(bar(.045, .045, .38, 'oak_dark', cut=0, ends=False).at(a * .15, b * .15, z - .19))
    for k in range(4):
        p.append(sawn(.30, lambda x: -.05 - .05 * abs(x / .15 - 1) ** 2, 0, 4, .02, 'oak_dark').at(-.15, -.165, z + .20).turn(z=90 * k))
    p.append(hip(-.34, .34, -.34, .34, z + .16, z + .60, ridge=.02, rows=3, width=.22, flare=.35, thick=.03, over=.04, crest=.055))
    p.append(finial(.26).at(0, 0, z + .58))
    return corner_shade(total(p), ground=GROUND, reach=.9)


def fence(long=3.6):
    """Wattle: stakes with willow woven between them."""
    seed(9)
    n, p = 7, []
    for i in range(n):
        x = -long / 2 + (i + .5) * long / n
        h = 1.15 + GROUND + rand(-.06, .10)
        p.append(lathe([(0, .05), (h - .10, .042), (h, .008)], 'oak_grey', 'bark', 5, smooth=50, caps=(False, False)).turn(x=rand(-3, 3), y=rand(-3, 3)).at(x))
    for k in range(9):
        z = GROUND + .08 + k * .108
        x = np.clip((np.arange(n + 2) - .5) / n - .5, -.5, .5) * long
        y = .058 * np.where((np.arange(n + 2) + k) % 2, 1, -1)
        p.append(tube(np.c_[x, y, z + dice.normal(0, .012, n + 2)], .052, mix('oak', 'straw', rand(.1, .5)), 'bark', 4, caps=(False, False)))
    return corner_shade(total(p), ground=GROUND, reach=.8)


def leaf(w, h, n=4, rise=0.0):
    """A door leaf of planks with two ledges and a carved sun, hinged at x = 0, seen from both sides; rise: how much
    higher its free side stands."""
    p = [board(w / n - .012, h + rise * ((i + .5) / n) ** 1.5, .05, 'oak', cut=.014, parts=2).at((i + .5) * w / n, -.03) for i in range(n)]
    p += [bar(.15, .05, w - .03, 'oak_dark', cut=.015).turn(y=90).at(.015, -.05, z) for z in (.25, h * .50, h - .20)]
    p.append(rosette(w * .16, 6, 'oak', .04, False).at(w / 2, -.035, h * .75))
    return both(total(p))


def both(p):
    """What is carved on the front, carved on the back as well."""
    return p + p.copy().size(1, -1, 1)


def gate():
    """The carved gate: a portal for carts with open leaves, a small door beside it, a long roof over both."""
    seed(21)
    posts, z, mid = (-2.0, 2.0, 3.45), 3.05 + GROUND, .72
    body, deco = [], []
    for x in posts:
        body.append(hewn([(0, .46), (.55, .44), (.62, .36), (1.7, .36), (z - .55, .36), (z - .48, .44), (z, .44)], 'oak', cut=.12, deep=.85).at(x))
        deco += [rope(z - 1.35, .17, .22, 'oak', .055).at(x, -.155, .70), rosette(.17, 6, 'oak', .05, False).at(x, -.19, z - .25)]
    body.append(bar(.34, .32, 6.5, 'oak', cut=.04, parts=6).turn(y=90).at(mid - 3.25, 0, z + .17))
    deco.append(chips(5.8, .17, .29, 'oak', .05).at(mid - 2.9, -.17, z + .17))
    body.append(bar(.56, .14, 5.8, 'oak_grey', 'planks', 0, parts=3).turn(y=90).at(mid - 2.9, 0, z + .62))
    deco += [rosette(.235, k, 'oak', .07).at(x, -.075, z + .62) for x, k in ((-1.45, 8), (-.48, 6), (.48, 6), (1.45, 8), (2.72, 6))]
    body.append(bar(.24, .14, 6.3, 'oak', cut=.03, parts=3).turn(y=90).at(mid - 3.15, 0, z + .95))
    body += [arch(3.62, .75, .10, 'oak', thick=.16).at(-1.81, -.08, z), arch(1.06, .30, .08, 'oak', thick=.14).at(2.2, -.07, z)]
    body.append(gable(-.98, .98, -3.4, 3.4, z + .90, z + 2.15, width=.40, flare=.25, boards=(True, True)).turn(z=90).at(mid))
    body += [finial(.62).at(mid + k, 0, z + 2.13) for k in (-3.2, 0, 3.2)]
    # the leaves of the portal stand open, the small door is shut
    body += [leaf(1.72, 1.70, 4, .22).turn(z=100).at(-1.78, .14, GROUND + .08), leaf(1.72, 1.70, 4, .22).turn(z=80).at(1.78, .14, GROUND + .08),
             leaf(1.05, 1.9, 3).at(2.20, 0, GROUND + .05)]
    return corner_shade(total(body + [both(total(deco))]).bend(crooked(.04, 2.6, GROUND)), ground=GROUND)


def wheel(r=.52, spokes=8):
    """A cart wheel on a face looking to -y, its middle at the origin."""
    a = np.linspace(0, 2 * np.pi, 13)[:-1]
    ring = lambda d, y: np.c_[np.sin(a) * d, np.full(12, y), np.cos(a) * d]
    p = [loft([ring(r - .09, -.035), ring(r, -.035), ring(r, .035), ring(r - .09, .035), ring(r - .09, -.035)], shade('oak_grey'), 'wood', (False, False), smooth=30,
              wear=np.array([[1.2], [.7], [1], [1]]))]
    p += [bar(.05, .04, r - .08, 'oak_grey', cut=0, ends=False).turn(y=360 * k / spokes) for k in range(spokes)]
    p.append(lathe([(0, .10), (.16, .07)], 'oak', 'wood', 8).turn(x=90).at(0, .07))
    return total(p)


def cart():
    """A hay cart: two wheels, ladder sides, its shafts on the ground, a load of hay."""
    seed(41)
    p = [board(.24, 2.3, .05, 'oak', cut=.015).turn(x=-90).at(-.48 + .24 * i, -1.15, .02) for i in range(5)]
    for s in (-1, 1):
        p += [bar(.08, .08, 2.5, 'oak', cut=.015).turn(x=-90).at(s * (.62 + .16 * k), -1.25, .06 + .52 * k) for k in (0, 1)]
        p += [bar(.05, .05, .56, 'oak_grey', cut=0, ends=False).turn(y=s * 17).at(s * .62, -1.05 + .42 * k, .05) for k in range(6)]
        p.append(bar(.09, .10, 2.5, 'oak', cut=.02).turn(x=92).at(s * .34, -.9, 0))
    hay = lathe([(0, .62), (.25, .80), (.55, .72), (.85, .42), (.98, .10)], 'straw', 'straw', 10, caps=(False, True)).size(.86, 1.35, 1).bend(crooked(.10, .6)).at(0, .1, .05)
    body = total(p + [hay]).turn(x=-5).at(0, 0, .62 + GROUND)
    w = [wheel().turn(z=90 * s).at(s * .80, .15, .52 + GROUND) for s in (-1, 1)]
    w.append(bar(.10, .10, 1.6, 'oak', cut=0).turn(y=90).at(-.8, .15, .52 + GROUND))
    return corner_shade(total([body] + w), ground=GROUND, reach=1.2)


def barrel(r=.30, h=.78):
    """Staves and two hoops, standing on z = 0."""
    p = lathe([(0, r * .82), (h * .5, r), (h, r * .82), (h - .04, r * .74)], 'oak', 'planks', 10)
    return p + total([lathe([(z, k), (z + .05, k)], 'iron', 'metal', 10, caps=(False, False)) for z, k in ((h * .18, r * .925), (h * .74, r * .93))])


def stall():
    """A market stall: a table under a woven awning, sacks and barrels beside it."""
    seed(43)
    p = []
    for x in (-1.3, 1.3):
        p += [diamonds(2.25 + GROUND, .13, 4).at(x, -.75), diamonds(2.65 + GROUND, .13, 4).at(x, .75)]
    p += [bar(.275, .05, 2.7, 'oak', cut=0).turn(x=90).turn(z=90).at(-1.35, -.55 + .28 * k, .975 + GROUND) for k in range(4)]
    p.append(sawn(2.6, lambda x: -.22 - .10 * abs(np.sin(x * np.pi / .65)), 0, 16, .04, 'oak_grey').at(-1.3, -.72, .94 + GROUND))
    # the awning: y, height and cloth used so far, from the hem that hangs in front to the back; it sags a little
    lines, n = ((-1.15, 1.98, 0), (-1.10, 2.28, .35), (-.43, 2.35, 1.0), (.23, 2.49, 1.65), (.90, 2.70, 2.3)), 9
    P = np.array([(-1.55 + 3.1 * k / (n - 1), y, z + GROUND - .03 * (k % 2)) for y, z, _ in lines for k in range(n)])
    f = [(i * n + k, i * n + k + 1, i * n + n + k + 1, i * n + n + k) for i in range(4) for k in range(n - 1)]
    for drop, side in ((0, 1), (.015, -1)):
        uv = [(P[v][0], lines[v // n][2]) for g in f for v in g[::side]]
        p.append(mesh(P - (0, 0, drop), [g[::side] for g in f], (1, 1, 1), 'weave', 60, uv=uv))
    for x, c in ((-.95, 'red'), (-.35, 'straw'), (.30, 'green'), (.92, 'red')):   # baskets heaped with apples, corn, greens
        p.append(lathe([(0, .17), (.16, .235), (.19, .22)], 'straw', 'straw', 9, caps=(False, False)).at(x, -.1, 1.0 + GROUND))
        p += [chunk((.075, .075, .07), 8, .012, c, 0, 'plain', .9).at(x + rand(-.13, .13), -.1 + rand(-.13, .13), 1.17 + GROUND + rand(0, .06)) for _ in range(7)]
    p += [barrel().at(1.85, -.3, GROUND), barrel(.26, .62).at(1.80, .42, GROUND)]
    p.append(lathe([(0, .24), (.12, .30), (.42, .27), (.58, .12), (.66, .16)], 'lime_old', 'cloth', 9).bend(crooked(.05, .4)).at(-1.75, -.35, GROUND))
    return corner_shade(total(p), ground=GROUND, reach=1.2)


def haystack():
    """Hay trodden round a pole, as every meadow has it."""
    seed(31)
    p = [lathe([(0, 1.35), (.25, 1.5), (.9, 1.62), (1.6, 1.42), (2.4, .98), (3.0, .55), (3.4, .20), (3.5, .06)], 'straw', 'straw', 12, caps=(False, False)).bend(crooked(.11, 1.5, .1)),
         lathe([(3.2, .06), (4.25, .045)], 'oak_grey', 'bark', 5)]
    return corner_shade(total(p), ground=GROUND)


THINGS = dict(v_well=well, v_lantern=lantern, v_fence=fence, v_gate=gate, v_haystack=haystack, v_cart=cart, v_stall_a=stall)
SOLID = dict(v_lantern=(.2, .2), v_cart=(1.0, 1.5), v_fence=(1.8, .12))    # where a thing is in the way, if not all over

if __name__ == '__main__':
    names = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else list(THINGS)
    for n in names:
        part = THINGS[n]()
        print(n, glb.write(f'{ASSETS}/village/{n}.glb', {n: part}), 'triangles, bytes')
        glb.note(f'{ASSETS}/village/village.json', n, part, SOLID.get(n))
        stage.sheet(f'{SHEETS}/{n[2:]}.png', part, ground=GROUND, px=480, small=True)

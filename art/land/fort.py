"""The guild forts' watchtower. blender -b --python fort.py

One model for seven hills; the game makes it 1.4 times as large. Up to its walk it is as round and as wide as the body one bumps into."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.roof import *
from land.stone import *
from land.things import *
from land.wood import *
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, model

R, SIDES = 3.4 / 1.4, 12


def round_(k, z, sides=SIDES, turn=.5):
    a = (np.arange(sides) + turn) * 2 * np.pi / sides - np.pi / 2
    return np.c_[np.cos(a) * k, np.sin(a) * k, np.full(sides, z)]


def shingles(rows, sides=SIDES, colour='shingle'):
    """A round roof in rows, each standing out over the one below it: [(height, radius)] from the eaves up."""
    p = []
    for (z0, r0), (z1, r1) in zip(rows, rows[1:]):
        lip, foot, top = round_(r0 - .03, z0 - .06, sides), round_(r0, z0, sides), round_(r1, z1, sides)
        tone = 1 + dice.normal(0, .10, (2, sides))
        p.append(loft([lip, foot, top], shade(mix(colour, 'shingle_grey', rand(.1, .5)), .05), 'shingle', (False, False), smooth=24, wear=np.array([np.full(sides, 1.3), tone[0]])))
    return total(p)


def fort():
    seed(601)
    p = [loft([round_(R * k, z) for z, k in ((-1.2, 1.0), (0, 1.0), (1.1, .985), (2.18, .965))], mix('stone', 'stone_dark', .3), 'cobble', (False, False), smooth=50)]
    for k in range(2):                                                      # a course of dressed stones at its foot, another under the oak
        z, h = ((-.05, .40), (1.98, .24))[k]
        for i in range(SIDES):
            if k == 0 and i == 0:
                continue
            a = 360 * i / SIDES
            p.append(bar(1.20 * R / 2.43, .20, h + rand(-.03, .03), mix('stone', 'stone_warm', rand()), 'stone', .04).at(0, -R * .966 + .09 - .045 * (k == 1), z).turn(z=a))
    # Oak above: upright planks between posts.
    low, high = 2.22, 4.62
    body = [(low, R * .93), (high, R * .93)]
    p.append(loft([round_(r, z) for z, r in body], shade('oak') * .92, 'planks', (False, False), smooth=0))
    for i in range(SIDES):
        a = 360 * (i + .5) / SIDES
        p.append(bar(.15, .15, high - low, 'oak_dark', cut=.02, ends=False).at(0, -R * .955, low).turn(z=a))
        if i % 3 == 2:                                                      # narrow windows, lit at night
            p.append(total([mesh([(-.09, 0, 0), (.09, 0, 0), (.09, 0, .62), (-.09, 0, .62)], [(0, 1, 2, 3)], (.05, .06, .07), 'night_pane'), bar(.36, .05, .06, 'oak', cut=0).at(0, -.01, -.07), bar(.36, .05, .06, 'oak', cut=0).at(0, -.01, .63)]).at(0, -R * .93 * np.cos(np.pi / SIDES) - .02, 3.0).turn(z=a + 180 / SIDES))
    # The walk: brackets, a floor that stands out, a breastwork with the hem of a shirt, posts, the roof.
    walk = R * 1.34
    for i in range(SIDES):
        a = 360 * (i + .5) / SIDES
        p.append(bar(.13, .13, 1.20, 'oak', cut=0, ends=False).turn(x=41).at(0, -R * .93, high - .98).turn(z=a))
        p.append(bar(.13, .13, 1.72, 'oak', cut=.02, ends=False).at(0, -walk + .07, high + .08).turn(z=a))
    p.append(loft([round_(k, z) for z, k in ((high - .10, R * .90), (high - .10, walk + .08), (high + .08, walk + .08), (high + .08, R * .5))], shade('oak') * .85, 'planks', (False, False), smooth=0))
    p.append(loft([round_(k, z) for z, k in ((high + .05, walk), (high + .92, walk), (high + .92, walk - .12), (high + .05, walk - .12))], shade('oak'), 'planks', (False, False), smooth=0, wear=np.array([[1] * SIDES, [1.35] * SIDES, [.7] * SIDES])))
    side = 2 * walk * np.sin(np.pi / SIDES)
    for i in range(SIDES):
        a = 360 * i / SIDES
        p.append(chips(side - .14, .30, .28, 'red' if i % 2 else 'oak_fresh', .04).at(-side / 2 + .07, -walk * np.cos(np.pi / SIDES) - .004, high + .50).turn(z=a))
    p.append(loft([round_(R * .55, z) for z in (high, high + 2.0)], shade('oak_dark') * .7, 'planks', (False, False), smooth=0))     # what holds the roof
    top = high + 1.72
    rows = [(top - .18, walk + .42), (top + .16, walk * .93), (top + .52, walk * .74), (top + .94, walk * .56), (top + 1.42, walk * .39), (top + 1.96, walk * .23), (top + 2.5, .06)]
    p.append(loft([round_(k, z)[::-1] for z, k in ((top - .20, walk + .40), (top + .02, walk * .8), (top + .4, .3))], shade('oak_dark') * .6, 'planks', (False, False), smooth=0))
    p.append(shingles(rows))
    p.append(finial(.75).at(0, 0, top + 2.42))
    # The door, a lamp, a shield for the holders' sign, two banners.
    y = -R * 1.0
    p += [bar(.22, .22, 1.70, 'oak', cut=.03).at(s * .62, y + .02, -.1) for s in (-1, 1)] + [bar(1.70, .26, .24, 'oak', cut=.03).at(0, y + .02, 1.58)]
    p.append(mesh([(-.52, y - .01, 0), (.52, y - .01, 0), (.52, y - .01, 1.6), (-.52, y - .01, 1.6)], [(0, 1, 2, 3)], shade('oak') * .9, 'planks'))
    p += [bar(.06, .03, 1.04, 'iron', 'metal', 0).turn(y=90).at(-.52, y - .03, z) for z in (.34, 1.24)] + [rosette(.20, 6, 'oak', .04).at(0, y - .02, .80)]
    roof = sawn(2.0, lambda x: .02 + .05 * abs(x - 1), lambda x: .30 - .16 * abs(x - 1), 4, .42, 'shingle', 'shingle').at(-1.0, y - .34, 1.82)
    p.append(roof)
    a = np.array([(-.30, .62), (.30, .62), (.30, .18), (.18, -.08), (0, -.22), (-.18, -.08), (-.30, .18)])[::-1]
    shield_ = outline(a, .07, 'cream', 'plain')
    p += [shield_.at(0, -R * .93 - .16, 2.62), rosette(.15, 8, 'red', .03, False).at(0, -R * .93 - .17, 2.88)]
    for s in (-1, 1):
        q = total([bar(.05, .05, .72, 'oak_dark', cut=0).turn(y=90).at(-.36, -.10, 1.62), mesh([(-.30, -.10, -.20), (0, -.10, -.42), (.30, -.10, -.20), (.30, -.10, 1.60), (0, -.10, 1.60), (-.30, -.10, 1.60)], [(0, 1, 4, 5), (1, 2, 3, 4)], (1, 1, 1), 'hung_weave', 60, uv=[(v[0] * 1.2, v[1] * 1.2) for v in ((-.3, -.2), (0, -.42), (0, 1.6), (-.3, 1.6), (0, -.42), (.3, -.2), (.3, 1.6), (0, 1.6))])])
        p.append(q.at(0, -R * .95, 2.70).turn(z=s * 30))
    lamp = total([bar(.12, .12, .17, 'candle', 'night_lamp', 0), lathe([(.17, .12), (.25, .02)], 'iron', 'metal', 4, 0), tube([(0, 0, .25), (0, 0, .38), (0, .30, .44)], .014, 'iron', 'metal', 4)])
    p.append(lamp.at(.86, y - .24, 1.34))
    return corner_shade(total(p), ground=0, reach=1.6, dirt=.5, pull=.08)


if __name__ == '__main__':
    os.makedirs(f'{ASSETS}/outposts', exist_ok=True)
    p = fort()
    print('o_fort', model.write(f'{ASSETS}/outposts/o_fort.glb', dict(o_fort=p)), np.round(p.co.min(0) * 1.4, 2), np.round(p.co.max(0) * 1.4, 2))

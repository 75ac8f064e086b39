"""Village houses, one recipe, many measures: blender -b --python house.py [-- name ...]"""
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


def house(w=7.2, d=5.6, porch=1.3, wall=2.45, roof=3.9, trim='blue', number=7):
    """A whitewashed house under a tall shingle roof; a porch along its whole front, a carved gable over the steps.
    w, d: its foot; porch: how deep; wall, roof: how high; trim: shutters; number: which of all such houses."""
    seed(number)
    floor, x, y0, y1 = GROUND + .50, w / 2, -d / 2, d / 2
    front, top = y0 + porch, floor + wall                                  # the wall behind the porch; where the roof begins
    out = .62                                                              # how far the steps' gable stands before the porch
    p = []

    # what it stands on
    p += [walls(-x - .04, x + .04, y0 - .04, y1 + .04, 0, floor - .06, 'stone', 'cobble', .05, .12, 1.8, (0, .45, 1)),
          walls(-1.2, 1.2, y0 - out - .08, y0, 0, floor - .06, 'stone', 'cobble', .03, .10, 2, (0, .5, 1))]
    plank = lambda wide, long, at: board(wide - .012, long, .08, 'oak_grey', cut=.012).turn(x=-90).turn(z=180).at(*at, floor)      # its sawn end to the front
    n = round(w / .72)
    p += [plank(w / n, porch + .16, (-x + (i + .5) * w / n, front + .04)) for i in range(n)]
    p += [plank(.6, out + .04, (-1.2 + (i + .5) * .6, y0 - .12)) for i in range(4)]
    p += [bar(1.7 - .1 * k, .38, .2, 'stone', 'stone', .04).at(0, y0 - out - .62 + .3 * k, GROUND - .04 + .17 * k) for k in (0, 1)]

    # white walls, a door, four windows
    p += [walls(-x + .05, x - .05, front, y1 - .02, floor - .1, top, step=1.1), door(1.0, 1.95).at(0, front, floor)]
    for k in (-1, 1):
        p += [window(.82, .92, trim).at(k * x * .56, front, floor + 1.32),
              window(.74, .88, trim, rich=False).turn(z=90 * k).at(k * (x - .07), 1.1, floor + 1.32)]

    # the porch: posts, arches between them, a railing, a rug to air; the middle posts stand forward
    at = [-x + .15, -x * .56 + .05, -1.0, 1.0, x * .56 - .05, x - .15]
    for i, (a, b) in enumerate(zip(at, at[1:] + [None])):
        ahead = out if i in (2, 3) else 0
        p.append(diamonds(top - floor, .24 if ahead else .20).at(a, y0 + .10 - ahead, floor))
        if b:
            p.append(arch(b - a - .16, .30, .10).at(a + .08, y0 + .07 - (out if i == 2 else 0), top))
            if i != 2:
                p.append(railing(b - a - .2, pitch=.037 * w).at(a + .1, y0 + .08, floor + .04))
    p += [rug(.78).at(1.34, y0 + .10, floor + .82), bar(.24, .22, w + .5, 'oak', cut=.03, parts=5).turn(y=90).at(-x - .25, y0 + .10, top + .11)]
    p += [bar(.2, .2, out + .5, 'oak', cut=.03).turn(x=-90).at(k, y0 - out - .12, top + .11) for k in (-1, 1)]

    # the gable over the steps
    g = y0 - out
    p += [gable(-1.55, 1.55, g - .42, y0 - .35, top + .04, top + 1.55, back=1.25), finial(.62).at(0, g - .36, top + 1.55),
          mesh([(-1.25, g + .02, top), (1.25, g + .02, top), (0, g + .02, top + 1.32)], [(0, 1, 2)], shade('oak'), 'planks'),
          rosette(.30, 6, 'oak', .07).at(0, g - .03, top + .52), bar(.2, .18, 2.5, 'oak', cut=.03).turn(y=90).at(-1.25, g + .03, top + .08),
          chips(2.3, .13, .19).at(-1.15, g - .065, top + .08)]

    # the roof, its spikes, the chimney
    e, up = .50, top - .08
    p += [hip(-x - e, x + e, y0 - e, y1 + e, up, up + roof, ridge=.42, rows=9, width=.074 * w, open_below=False),
          soffit((-x - e, x + e, y0 - e, y1 + e), (-x + .2, x - .2, front + .1, y1 - .2), up - .01)]
    p += [finial(.8).at(k * (x + e) * .42, 0, up + roof) for k in (-1, 1)]
    z = up + roof * .45
    p += [bar(.62, .62, 1.9, 'lime', 'plaster', .05).at(1.5, 1.1, z), hip(1.0, 2.0, .6, 1.6, z + 1.95, z + 2.5, ridge=.1, rows=2, width=.3, crest=0)]
    return corner_shade(total(p).bend(crooked(.045, 2.6, GROUND)), ground=GROUND)


HOUSES = dict(v_house_a=dict(), v_house_b=dict(w=6.6, roof=3.7, wall=2.35, trim='green', number=12),
              v_inn=dict(w=8.6, d=6.4, porch=1.6, wall=2.6, roof=4.6, trim='green', number=3),
              v_smithy=dict(w=6.8, d=5.8, porch=1.6, wall=2.35, roof=3.5, trim='oak_dark', number=15),
              v_store=dict(w=7.0, d=5.8, wall=2.4, number=18))

if __name__ == '__main__':
    names = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else list(HOUSES)
    for n in names:
        h = house(**HOUSES[n])
        print(n, glb.write(f'{ASSETS}/village/{n}.glb', {n: h}), 'triangles, bytes')
        glb.note(f'{ASSETS}/village/village.json', n, h)
        if n == 'v_house_a':
            stage.sheet(f'{SHEETS}/house.png', h, ground=GROUND, man_at=(2.6, -4.4, GROUND), px=640, tall=.85, small=True)
            stage.street(f'{SHEETS}/house_near.png', h, GROUND, eye=(5.5, -13.5), look=(.2, 0, 2.3))

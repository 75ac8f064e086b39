"""What stands in District 77, and the device that reads its cards. blender -b --python district.py [-- name ...]

Each model is one metre high over the floor and goes on a while below it: the game makes it as high as it shall be and lays light on it
by the metre. People walk round a narrow foot, so what stands out begins above their heads (`FOOT`)."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.shape import *
from land.glass import *
from land.corners import corner_shade
from land.palette import mix
from land import ASSETS, model

OUT = f'{ASSETS}/district77'
# How much of it is below the floor; how far from its middle its foot may reach, for each metre of height; up to where that holds.
FOOT = dict(monolith=(.17, .060, .36), antenna=(.075, .047, .19), pylon=(.155, .035, .33), rack=(.06, .135, 1), vault=(.185, .21, 1), block=(.165, .22, 1), ice=(.235, .30, .60), terminal=(.115, .33, 1))


def down(kind):
    sunk = FOOT[kind][0]
    return -sunk / (1 - sunk)


def slab(x, y, z, w, d, h, turn=0, top=None):
    """A block on its foot's middle; top: its head's size, as part of its foot's."""
    r = ring(w / 2, d / 2)
    return tier([(0, r), (h, r * (top or 1))], 'obsidian').turn(z=turn).at(x, y, z)


def askew(p, slope, above):
    """Its head cut off at a slant."""
    on = p.co[:, 2] > above
    p.co[on, 2] += p.co[on, 0] * slope
    return p


def monolith():
    """A carved grave post, but of black glass, and as high as a house. It leans its head to listen."""
    q = lambda k: ring(k * .0390, k * .0390)
    post = tier([(down('monolith'), q(1)), (.60, q(.94)), (.635, q(.50)), (.70, q(1.0)), (.765, q(.50)), (.80, q(.92)), (.972, q(.92))], 'obsidian')
    return askew(post, .72, .9).bend(lambda c: c + np.c_[.035 * np.clip(c[:, 2] - .5, 0, 1) ** 2 * 2, 0 * c[:, 0], 0 * c[:, 0]])


def antenna():
    """A fir of steel: boughs that droop, each with its cup."""
    r = lambda k: ring(k, sides=3)
    p = [tier([(down('antenna'), r(.034)), (.20, r(.020)), (.93, r(.005)), (1.0, r(.001))], 'obsidian', top=False)]
    for i in range(6):
        z, long = .25 + .115 * i, .155 * (1 - .135 * i)
        for k in range(3):
            arm = tier([(0, ring(.0065, .0045)), (long, ring(.0028, .0022))], 'obsidian').turn(x=106).turn(z=120 * k + 62 * i).at(0, 0, z)
            p.append(arm)
            if i % 2 == 0:
                a = np.radians(120 * k + 62 * i)
                p.append(tier([(0, ring(.004, sides=5)), (.016, ring(.021 - .002 * i, sides=5))], 'obsidian').at(np.sin(a) * long * .93, -np.cos(a) * long * .93, z - long * .27))
    return total(p)


def pylon():
    """A wayside cross on which boards hang; its little roof keeps the rain off what they sell."""
    p = [slab(0, 0, down('pylon'), .044, .044, 1 - down('pylon') - .03)]
    for x, y, z, w, h in ((.045, -.030, .66, .36, .205), (-.065, .030, .50, .32, .13), (.075, -.030, .375, .30, .095)):
        p += [slab(x, y, z, w, .014, h), slab(x, y - .009 * np.sign(-y), z + h * .44, w * 1.04, .018, h * .10)]
    roof = [(.895, ring(.20, .055)), (.925, ring(.12, .028)), (1.0, ring(.10, .002))]
    p += [tier(roof, 'obsidian'), tier([(.8949, ring(.20, .055)[::-1]), (.8951, ring(.05, .02)[::-1])], 'obsidian', top=False)]
    g = total(p)
    lo, hi = g.co[:, 0].min(), g.co[:, 0].max()
    stretch = max(-lo, hi)                                                  # as far on one side as on the other: its post stays in the middle
    g.co[:, 0] *= np.where(g.co[:, 0] < -.03, stretch / -lo, np.where(g.co[:, 0] > .03, stretch / hi, 1))
    return g


def rack():
    """An upright loom in which drawers hang instead of cloth."""
    z0, p = down('rack'), []
    p += [slab(s * .092, 0, z0, .030, .10, 1 - z0) for s in (-1, 1)]
    p += [slab(0, 0, z, .236, .060, .030) for z in (.955, .885)] + [slab(0, 0, z0, .17, .112, .05 - z0)]
    p.append(slab(0, .012, .04, .156, .070, .83))
    for i, (out, h) in enumerate(((.022, .10), (.006, .06), (.030, .085), (.012, .11), (.026, .06), (.002, .10), (.020, .07), (.010, .10))):
        p.append(slab(0, -.023 - out / 2, .06 + .102 * i, .146, out + .012, h * .86))
    p += [slab(x, .050, .05, .016, .014, .80) for x in (-.045, 0, .045)]
    return total(p)


def vault():
    """A bud that keeps shut: two halves with a hand's breadth between them, a round door before them."""
    r, z0 = lambda k: ring(k, sides=8), down('vault')
    p = [tier([(z0, r(.205)), (.05, r(.205)), (.06, r(.188)), (.10, r(.188)), (.11, r(.165))], 'obsidian')]
    shell = [(.11, .140), (.22, .170), (.36, .178), (.52, .150), (.68, .098), (.84, .052), (1.0, .040)]
    for s in (-1, 1):
        rings = []
        for z, k in shell:
            q = r(k)
            q = q[q[:, 0] * s > 0]
            q = q[np.argsort(np.arctan2(q[:, 1], q[:, 0] * s))]
            gap = .0065 + .16 * max(0, z - .62) ** 1.7                    # its tips already part
            rings.append((z, np.r_[[(gap, q[0, 1])], np.c_[np.maximum(q[:, 0] * s, gap), q[:, 1]], [(gap, q[-1, 1])]] * (s, 1)))
        if s < 0:
            rings = [(z, q[::-1]) for z, q in rings]
        p.append(tier(rings, 'obsidian'))
    p.append(slab(0, 0, .11, .008, .20, .62))                               # something stands in there
    door = lathe([(0, .078), (.018, .078), (.024, .066), (.024, .030), (.034, .024)], (1, 1, 1), 'obsidian', 12, 20, caps=(False, True)).turn(x=90).at(0, -.160, .235)
    spokes = [slab(0, 0, 0, .010, .010, .060).turn(y=60 * k).at(0, -.190, .235) for k in range(6)]
    return metres(total(p + [door, *spokes]))


def block():
    """Plates of memory, piled without much care."""
    p, z = [], down('block')
    for x, y, w, d, h in ((0, 0, .33, .27, .11 - z), (.010, -.006, .26, .27, .155), (-.008, .004, .33, .20, .19), (.012, 0, .25, .25, .13), (-.006, .008, .31, .22, .17), (0, 0, .20, .18, .155)):
        p.append(slab(x, y, z, w, d, h))
        z += h
        p.append(slab(0, 0, z, .15, .13, .018)); z += .018
    for x, y, h in ((.085, .118, .74), (-.118, -.080, .52)):                # what holds them together
        p.append(slab(x, y, down('block'), .040, .030, h - down('block')))
    g = total(p)
    g.co[:, 2] = np.where(g.co[:, 2] > .5, .5 + (g.co[:, 2] - .5) * .5 / (g.co[:, 2].max() - .5), g.co[:, 2])
    return metres(g)


def ice():
    """Crystals in which an archive is frozen: sheets stick out where it thaws."""
    def crystal(r, tall, lean, way, at, cut):
        q, z0 = ring(1, sides=6, turn=way), down('ice')
        top = np.c_[q * r * .78, tall * (1 - cut * (1 + q[:, 0]) / 2)]
        g = loft([np.c_[q * r * .86, np.full(6, z0)], np.c_[q * r, np.full(6, tall * .30)], top, np.c_[q * r * .16 + (-.35 * r, 0), np.full(6, tall)]], (1, 1, 1), 'frozen', (False, True), smooth=0)
        return g.turn(y=lean).turn(z=way).at(*at)
    p = [crystal(.150, 1.0, 0, 12, (0, 0, 0), .22), crystal(.105, .66, 9, 20, (.125, .045, 0), .3), crystal(.095, .50, 10, 150, (-.125, .05, 0), .25), crystal(.10, .36, 10, 255, (-.045, -.135, 0), .3), crystal(.070, .26, 12, 310, (.10, -.12, 0), .3)]
    sheets = []
    for i in range(9):
        z, a = .26 + .075 * i, 137.5 * i
        far = .135 if z > .62 else .05
        q = [(-.045, 0, 0), (.045, 0, 0), (.045, 0, .125), (-.045, 0, .125)]
        s = mesh(q, [(0, 1, 2, 3), (3, 2, 1, 0)], (1, 1, 1), 'paper', 0).turn(x=rand(-35, 35), y=rand(-40, 40), z=a)
        sheets.append(s.at(np.cos(np.radians(a)) * far, np.sin(np.radians(a)) * far, z * .93))
    return dict(ice=metres(total(p)), papers=total(sheets))


def terminal():
    """A shrine by the way, with a screen where the saint would be, and a desk before it. Made 2.4 m high."""
    H, z0 = 2.4, down('terminal') * 2.4
    box = lambda *a, **k: slab(*a, **k)
    p = [box(0, .02, z0, 1.05, .84, .10 - z0), box(0, .04, .10, .84, .62, .09), box(0, .14, .19, .52, .24, .72)]
    out = np.array([(-.44, .92), (.44, .92), (.50, 1.15), (.50, 1.88), (.40, 2.08), (.15, 2.20), (0, 2.40), (-.15, 2.20), (-.40, 2.08), (-.50, 1.88), (-.50, 1.15)])
    p.append(outline(out, .13, (1, 1, 1), 'obsidian', back=True, worn=1).at(0, .13, 0))
    frame = np.array([(-.38, 1.16), (.38, 1.16), (.38, 1.84), (.30, 2.00), (0, 2.12), (-.30, 2.00), (-.38, 1.84)])
    for a, b in zip(frame, np.roll(frame, -1, 0)):                          # a frame stands out round the screen
        d = b - a; n = np.array([d[1], -d[0]]) / np.linalg.norm(d) * .045
        q = [(*a, ), (*b, ), (*(b + n), ), (*(a + n), )]
        front = [(x, .085, z) for x, z in q]
        p.append(mesh(front + [(x, .13, z) for x, z in q], [(0, 3, 2, 1)[::-1], (0, 1, 5, 4)[::-1], (2, 3, 7, 6)[::-1]], (1, 1, 1), 'obsidian', 0))
    desk = [[(-.40, -.36, .98), (.40, -.36, .98), (.40, .14, 1.12), (-.40, .14, 1.12)], [(-.36, -.30, .90), (.36, -.30, .90), (.30, .14, .92), (-.30, .14, .92)]]
    p.append(mesh(desk[0] + desk[1], [(0, 1, 2, 3), (4, 5, 1, 0), (5, 6, 2, 1), (7, 4, 0, 3), (7, 6, 5, 4)], (1, 1, 1), 'obsidian', 0))
    lights = [mesh([(x, .128, z) for x, z in frame] + [(0, .128, 1.5)], [(i, (i + 1) % 7, 7) for i in range(7)], (.004, .008, .014), 'glass', 0), stroke([(x * .93, .124, 1.52 + (z - 1.52) * .94) for x, z in [*frame, frame[0]]], .018, mat='line_cyan'),
              stroke([(-.20, .124, 1.94), (-.08, .124, 1.85), (-.20, .124, 1.76)], .040, mat='pane_cyan'), stroke([(-.02, .124, 1.76), (.15, .124, 1.76)], .040, mat='pane_amber')]
    for k, (x, long) in enumerate(((-.30, .34), (-.30, .50), (-.24, .22), (-.24, .40), (-.30, .16))):
        lights.append(stroke([(x, .124, 1.64 - .085 * k), (x + long, .124, 1.64 - .085 * k)], .022, mat='line_cyan'))
    for r in range(4):                                                      # keys
        for k in range(7 if r < 3 else 1):
            y = -.27 + .085 * r if r < 3 else -.33
            w = .036 if r < 3 else .16
            x, z = (-.27 + .09 * k + .012 * r) if r < 3 else 0, .984 + (y + .36) * .28
            lights.append(mesh([(x - w, y - .028, z), (x + w, y - .028, z), (x + w, y + .028, z + .016), (x - w, y + .028, z + .016)], [(0, 1, 2, 3)], (1, 1, 1), 'line_amber' if (r, k) in ((0, 6), (3, 0)) else 'line_cyan', 0))
    lights.append(hem(.92, .12, .115, mat='line_cyan').at(-.46, -.401, -.03 + .04))
    glass, light_ = metres(total(p)).size(1 / H), total(lights).size(1 / H)
    glass.uv[:, 0] /= H; glass.uv[:, 1] = -2 - glass.co[:, 2]                  # so near, its own hem will do
    return dict(terminal=glass, screen=light_)


def device():
    """Grandfather Root's decryptor: a wireless of his youth that has learned to read. Display to the right, slot to the left."""
    w, d, h, f = .90, .42, .66, -.21
    top = .555
    s = np.array([(-.45, .03), (.45, .03), (.45, top - .10), (.435, top - .05), (.40, top - .015), (.35, top), (-.35, top), (-.40, top - .015), (-.435, top - .05), (-.45, top - .10)])
    rings = [np.c_[s[:, 0] * k, np.full(len(s), y), .29 + (s[:, 1] - .29) * k] for y, k in ((f + .020, .965), (f + .034, 1), (.185, 1), (.21, .96))]
    case = loft([r[::-1] for r in rings], shade('oak_dark', 0, 0) * 1.25, 'wood', smooth=35)
    p = [case, *(bar(.10, .30, .04, 'black', 'plain', .01).at(x, 0, 0) for x in (-.34, .34))]

    def frame(x0, x1, z0, z1, wide, colour, mat, deep=.020):
        """A raised border; its front is the device's front."""
        a, b = np.array([(x0, z0), (x1, z0), (x1, z1), (x0, z1)]), np.array([(x0 - wide, z0 - wide), (x1 + wide, z0 - wide), (x1 + wide, z1 + wide), (x0 - wide, z1 + wide)])
        ring_ = lambda q, y: [(u, y, v) for u, v in q]
        return loft([ring_(b, f + deep), ring_(b, f + .004), ring_(b * .1 + a * .9, f), ring_(a, f + deep)], shade(colour, 0, 0), mat, (False, False), smooth=25)
    x, z = .18 * .9, .64 * h
    p += [frame(x - .18, x + .18, z - .15 * h, z + .15 * h, .022, mix('straw', 'amber', .3), 'metal'), pane(.36, .3 * h, mix('glass', 'black', .5), 'glass').at(x, f + .016, z - .15 * h)]
    p += [frame(-.395, -.075, .285, .505, .014, mix('straw', 'amber', .3), 'metal')]
    cloth = mesh([(-.395, f + .016, .285), (-.075, f + .016, .285), (-.075, f + .016, .505), (-.395, f + .016, .505)], [(0, 1, 2, 3)], (.95, .9, .8), 'weave', 0, uv=[(0, 0), (.62, 0), (.62, .42), (0, .42)])
    p += [cloth, *(bar(.010, .012, .22, 'oak', 'wood', 0, ends=False).at(-.395 + .08 * k, f + .010, .285) for k in (1, 2, 3))]
    x, z = -.32 * .9, .29 * h
    p += [frame(x - .066, x + .066, z - .009, z + .009, .020, 'steel', 'metal'), pane(.132, .018, (.002, .002, .002), 'plain').at(x, f + .019, z - .009)]
    p += [pane(.10, .006, (1, 1, 1), 'pane_amber').at(x, f + .0185, z - .042), *(pane(.012, .012, (1, 1, 1), f'pane_{c}').at(-.17 + .03 * i, f + .0185, z + .02) for i, c in enumerate(('signal', 'amber', 'cyan')))]
    for i, (u, r) in enumerate(((.035, .030), (.162, .042), (.29, .030))):
        p.append(lathe([(0, r * 1.12), (.005, r * 1.1), (.007, r), (.019, r * .92), (.020, r * .6)], ('black', 'oak_dark', 'black')[i], 'plain', 14, 40).turn(x=90).at(u, f + .020, .155))
        p.append(mesh([(u - .003, f - .0004, .157), (u + .003, f - .0004, .157), (u + .003, f - .0004, .155 + r * .56), (u - .003, f - .0004, .155 + r * .56)], [(0, 1, 2, 3)], 'cream', 'plain', 0))
    p.append(pane(.34, .012, (1, 1, 1), 'line_amber').at(.162, f + .0185, .222))
    for i, (u, tall) in enumerate(((-.27, .085), (-.17, .105), (-.07, .085))):           # valves, for which the case was too low
        p += [lathe([(0, .033), (.014, .033), (.016, .026)], 'black', 'metal', 9, 30).at(u, .04, top - .002), lathe([(.014, .024), (tall * .75, .026), (tall * .93, .016), (tall, .004)], (1, 1, 1), 'pane_amber', 9, 70, caps=(False, False)).at(u, .04, top - .002)]
    grip = curve((.06, .04, top), (.08, .04, top + .07), (.20, .04, top + .085), (.32, .04, top + .07), (.34, .04, top), n=2)
    p.append(tube(grip, .011, 'iron', 'metal', 6))
    g = total(p)
    lo, hi = g.co.min(0), g.co.max(0)
    g.co[:, 2] = g.co[:, 2] + np.clip((g.co[:, 2] - top) / (hi[2] - top), 0, 1) * (h - hi[2])                         # exactly as high as the places above say
    assert abs(lo[1] - f) < .001 and abs(hi[0] - lo[0] - w) < .002 and abs(hi[1] - lo[1] - d) < .002, (lo, hi)
    return shining(corner_shade(g, ground=0, reach=.25, dirt=0, pull=.01))


MODELS = dict(monolith=monolith, antenna=antenna, pylon=pylon, rack=rack, vault=vault, block=block, ice=ice, terminal=terminal)


def write(kind):
    seed(377)
    pieces = MODELS[kind]()
    pieces = pieces if isinstance(pieces, dict) else {f'd77_{kind}': pieces}
    sunk, wide, until = FOOT[kind]
    c = np.concatenate([p.co for p in pieces.values()])
    lo, hi = c.min(0), c.max(0)
    grow = 1 / hi[2]                                                        # whatever leaning did to its height
    for p in pieces.values():
        p.co = (p.co - (*(lo + hi)[:2] / 2, 0)) * (1, 1, grow)
        p.co[:, 2] = np.where(p.co[:, 2] < 0, p.co[:, 2] * down(kind) / (lo[2] * grow), p.co[:, 2])
        shining(corner_shade(p, ground=None, reach=.12, dirt=0, pull=.004, deep=(.3, .3, .32)) if kind != 'ice' else p)
    c = np.concatenate([p.co for p in pieces.values()])
    edges = np.concatenate([np.stack([p.co[f:f + n], np.roll(p.co[f:f + n], 1, 0)], 1) for p in pieces.values() for f, n in zip(np.cumsum(p.n) - p.n, p.n)])
    on = np.concatenate([edges[:, 0] * (1 - t) + edges[:, 1] * t for t in np.linspace(0, 1, 41)])
    far = np.hypot(*on[(on[:, 2] > -.01) & (on[:, 2] < until)].T[:2]).max()
    print(f'd77_{kind}', model.write(f'{OUT}/d77_{kind}.glb', pieces), f'foot {far:.3f} of {wide}', np.round(np.ptp(c, axis=0), 3), 'TOO WIDE' if far > wide + .0005 else '')


if __name__ == '__main__':
    os.makedirs(OUT, exist_ok=True)
    lights()
    for n in '--' in sys.argv and sys.argv[sys.argv.index('--') + 1:] or [*MODELS, 'device']:
        if n == 'device':
            seed(378)
            print('dec_device', model.write(f'{OUT}/dec_device.glb', dict(dec_device=device())))
        else:
            write(n)

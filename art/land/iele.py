"""The Iele's sanctuary, where one shouldn't be: rocks that stand in a ring like veiled women, water that shines by itself, the
lime tree that throws no shadow: blender -b --python iele.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.plant import bough, clump, puff
from land.rooms import *
from land.stone import chunk, joints

ROCK, PALE, LIME, SILVER = linear('#8d938f'), linear('#b9bfb4'), linear('#7d7263'), linear('#c6cfc6')
MOSS = linear('#7a8f5f')


def cliff(women=4, full=True):
    """A wall of rock 7 m wide and 3 m deep. Whoever looks at it for long sees women in long veils, shoulder to shoulder, who
    look over its edge."""
    seed(301)
    step, sides = 7.0 / women, 11 if full else 7
    a = np.linspace(0, 2 * np.pi, sides, endpoint=False) + .28
    boxy = lambda v, e: np.sign(v) * np.abs(v) ** e
    p = []
    for k in range(women):
        tall, x, nod, fold = (10.7, 9.7, 10.2, 9.3)[k], -3.5 + step * (k + .5), rand(-.30, .30), 1 + rand(.05, .11) * ((np.arange(sides) + k) % 2 - 1)
        body = [(-.05, 1.02, 1.50, .55), (1.95, 1.0, 1.49, .55), (4.3, .88, 1.40, .62), (6.4, .80, 1.30, .72), (tall - 2.5, .84, 1.38, .75), (tall - 1.60, .46, 1.02, .9), (tall - .95, .52, 1.24, .9), (tall - .15, .28, .70, 1)]    # deep enough to stand before the wall it leans on
        if not full:
            body = [body[i] for i in (0, 1, 4, 5, 6)]
        rings = []
        for i, (z, w, d, e) in enumerate(body):
            soft = 0 if i < 2 else 1
            drift = soft * (rand(-.10, .10) + nod * max(0, (z - 6) / 4))
            rings.append(np.c_[x + drift + boxy(np.cos(a), e) * w * step / 2 * 1.08 * (fold if z < tall - 2 else 1), boxy(np.sin(a), e) * d * (fold if z < tall - 2 else 1) + soft * rand(-.12, .12), np.full(sides, z + soft * rand(-.2, .2))])
        p.append(loft(rings, shade(ROCK, .09, .02), 'stone', (False, True), smooth=42, wear=np.where((np.arange(sides) + k) % 2, 1.10, .90)))
    p.append(ashlar(6.7, 1.7, 7.4, ROCK * .62, 'stone', cut=.3, top=.96))            # and nothing shines through between them
    return damp(total(p), .8, 1.1, MOSS).tint(lambda co, no: 1 + .09 * np.sin(co[:, 2:] * 2.1 + np.sin(co[:, :1] * 1.1)))


def stalactite(full=True):
    """Stone that dripped for as long as there were songs; the game hangs it from the roof as well. 2 x 2 m, 5 m tall."""
    seed(311)
    sides = 9 if full else 6

    def drip(x, y, r, h, beads, start=1.4):
        """One of them: a stout foot, then swelling upon swelling, each with its waist."""
        zs = [(0, r * 1.03), (start, r * .97)]
        for i in range(beads):
            t, s = (i + .35) / beads, (i + .85) / beads
            zs += [(start + (h - start) * q, r * (1 - q) ** .8 * k) for q, k in ((t, .80), (s, 1.08))]
        flute = 1 + .07 * (np.arange(sides) % 2 - .5)
        a = np.linspace(0, 2 * np.pi, sides, endpoint=False) + rand(0, 2)
        rings = [np.c_[x + np.cos(a) * k * flute, y + np.sin(a) * k * flute, np.full(sides, z)] for z, k in [*zs, (h, .03)]]
        return loft(rings, shade(PALE, .07, .02), 'stone', (False, False), smooth=50, wear=np.tile([1.06, .86], sides)[:sides])
    p = [drip(.04, -.02, .70, 5.0, 4 if full else 2, 2.2)]
    for x, y, r, h in ((.50, .48, .50, 3.1), (-.49, .50, .49, 3.7), (-.48, -.50, .50, 2.5), (.50, -.50, .49, 3.3)):
        p.append(drip(x, y, r, h, 2 if full else 1))
    return total(p).tint(lambda co, no: np.interp(co[:, 2:], [0, 5], [.80, 1.15]) * (.97, 1.04, 1.0))


def lime(full=True):
    """The old lime: eight stems that grew out of one stool and lean on one another round a hollow. Light stands in there."""
    seed(321)
    stems, p, tips = 8, [], []
    for k in range(stems):
        a = 2 * np.pi * k / stems + np.pi / 4
        far = 2.02 * (1.34 if k % 2 == 0 else 1.0)                         # those at the corners stand farther out
        r = .80 if k % 2 == 0 else .76
        way = np.array([np.cos(a), np.sin(a), 0])
        turn = np.array([-np.sin(a), np.cos(a), 0])
        high = rand(8.2, 9.6)
        line = np.array([way * far + (0, 0, -.3), way * far * 1.0 + (0, 0, 1.2), way * far * .88 + turn * .25 + (0, 0, 2.5), way * far * .62 + turn * .9 + (0, 0, 4.2), way * (1.9 + (k % 2) * .5) + turn * 1.6 + (0, 0, 6.2), way * (3.1 + (k % 2) * .9) + turn * 1.8 + (0, 0, high)])
        if not full:
            line = line[[0, 2, 3, 5]]
        rr = np.interp(line[:, 2], [-.3, .4, 1.8, 3, 6, 9.5], [r * 1.12, r, r * .97, r * .80, r * .42, r * .12])
        p.append(tube(line, rr, shade(LIME, .08), 'bark', 7 if full else 5, caps=(False, False)))
        tips.append(line[-1])
        if full and k % 2:
            b = way * 3.6 - turn * 1.2 + (0, 0, rand(5.6, 6.6))
            p.append(tube([line[3], (line[3] + b) / 2 + (0, 0, .5), b], [.30, .2, .07], shade(LIME, .08), 'bark', 5, caps=(False, False)))
            tips.append(b)
    wood = total(p).tint(lambda co, no: np.clip(1.10 - .5 * np.clip((co[:, 2:] - 6) / 3, 0, 1), .4, 1.2))
    wood = damp(wood, .5, 1.4, MOSS)
    glow = [lathe([(.05, 1.45), (2.2, 1.3), (4.6, .25)], mix(MOSS, 'black', .9), 'plain', 8, caps=(False, False))]
    for i in range(17 if full else 8):                                     # it hangs there like hair
        a, r, low = rand(0, 6.283), rand(1.30, 1.42), rand(.15, 1.5)
        way = np.array([np.cos(a), np.sin(a), 0])
        glow.append(tube([way * .45 + (0, 0, 4.5), way * (r - .02) + (0, 0, 2.3), way * r * 1.04 + (0, 0, low)], [.02, .035, .012], 'cream', 'soft_moon', 3, caps=(False, False)))
    leaves = []
    for i, t in enumerate([*tips, np.array((0, 0, 10.4)), *((np.array((.9, -.6, 8.4)), np.array((-1.2, .8, 8.0))) if full else ())]):
        leaves.append(clump(rand(1.9, 2.4), 20 if full else 14, 1.75 if full else 2.1, 'beech_twig', np.interp(t[2], [5, 11], [.78, 1.12]), .66).at(*t))
    g = total(leaves).tint((1.0, .86, 1.06))
    whole = puff(g.copy(), (0, 0, 5.5), .2)
    g.no = g.no * .5 + whole.no * .5
    g.no /= np.linalg.norm(g.no, axis=1, keepdims=True)
    drops = [lathe([(-.10, .02), (0, .055), (.06, .02)], 'cream', 'soft_moon', 4, caps=(False, False)).at(*(t + np.array([rand(-1.3, 1.3), rand(-1.3, 1.3), rand(-1.5, -.8)]))) for t in tips for _ in range(2 if full else 1)]
    return wood + total(glow) + g + total(drops)


def spring():
    """A shell of stone under a rock that weeps; what stands in it carries its own light. 4 x 4 m, 2.4 m tall."""
    seed(331)
    split, p = joints(8), []
    for x, y, w, d, h, z in ((-1.45, -.05, .62, .85, .95, .55), (1.48, .10, .60, .82, 1.10, .55), (-1.25, 1.25, .82, .78, 1.50, .7), (1.28, 1.30, .78, .74, 1.30, .7), (.02, 1.36, .84, .70, 1.80, .7)):
        p.append(chunk((w, d, h), bevel=.07, colour=ROCK, flat=.92, moss=.85, rough=.04, planes=split).at(x, y, z))
    p = total(p)
    p.co = np.clip(p.co, (-2.03, -2.03, -.1), (2.03, 2.03, 2.6))
    n = 20
    a = np.linspace(0, 2 * np.pi, n, endpoint=False) + np.pi / n
    wave = np.arange(n) % 2
    bowl = lambda z, r, f: np.c_[np.cos(a) * r * (1 - f * wave), -.48 + np.sin(a) * r * .93 * (1 - f * wave), z + .09 * f * 6 * (1 - wave)]
    q = [loft([bowl(np.full(n, z), r, f) for z, r, f in ((0, 1.05, .02), (.30, 1.22, .05), (.75, 1.52, .07), (1.04, 1.66, .06), (1.06, 1.54, .06), (.92, 1.42, .02))], PALE, 'stone', (False, False), smooth=40, wear=[1.12, .84] * (n // 2))]
    q.append(lathe([(0, 1.47), (.001, .01)], 'cream', 'soft_water', 14, caps=(False, False)).size(1, .93, 1).at(0, -.48, 1.0))
    for r, w, x in ((.20, .04, 0), (.48, .035, .02), (.86, .03, .05), (1.28, .02, .02)):                       # rings that never reach the rim
        q.append(lathe([(0, r), (.004, r - w)], 'cream', 'soft_moon_line', 14, caps=(False, False)).size(1, .84, 1).at(x, -.12, 1.006))
    for x, w, y in ((0, .05, .62), (.17, .025, .66), (-.12, .018, .64)):                                       # and what feeds them
        q.append(tube([(x * 1.4, y + .1, 2.30), (x * 1.2, y - .12, 2.20), (x, -.02 + x * .3, 1.60), (x * .8, -.10, 1.0)], [w, w * 1.2, w, w * .7], 'cream', 'soft_moon', 4, caps=(False, False)))
    return p + total(q)


def moon(r, width, thick, colour=SILVER, mat='dressed', n=13, open_=125, ends=.05):
    """A crescent whose horns look up, its middle at the origin, face to -y."""
    a = np.radians(np.linspace(-open_, open_, n))
    w = width * (np.cos(np.linspace(-np.pi / 2, np.pi / 2, n)) ** .8 + ends)
    return bow(np.c_[np.sin(a) * (r - w / 2), -np.cos(a) * (r - w / 2)], w, thick, colour, mat, .03)


def altar():
    """A crescent on a woven block: what one lays into it belongs to them. 2 x 1.1 m, 1.8 m tall."""
    seed(341)
    p = [ashlar(1.98, 1.08, .20, ROCK, cut=.05), ashlar(1.70, .92, .62, PALE, cut=.05).at(0, 0, .20), ashlar(1.96, 1.06, .16, ROCK, cut=.04).at(0, 0, .80)]
    hem = 'm.....m.....m.....m\n.m...m.m...m.m...m.\n..m.m...m.m...m.m..\n...m.....m.....m...\n..m.m...m.m...m.m..\n.m...m.m...m.m...m.\nm.....m.....m.....m'
    woven = stitches(hem, .075, 'red', 'plain', .465).at(-.7125, 0, .25)
    p += [woven, woven.copy().turn(z=180)]
    p.append(moon(.98, .44, .62, SILVER, open_=98, ends=.12).at(0, 0, 1.90))
    p += [moon(.99, .06, .05, SILVER, 'soft_moon', 11, 86).at(0, y, 1.90) for y in (-.315, .315)]
    p += [lathe([(-.30, .02), (-.20, .20), (0, .30), (.20, .20), (.30, .02)], 'cream', 'soft_moon', 9, 90, caps=(False, False)).at(0, 0, 1.52)]
    return damp(total(p), .35, .5, MOSS)


def chest():
    """A hollow lime log that took root where it was laid down, shut with silver. Whoever comes along the room sees the moon in its
    end. 1.8 x 1.4 m, 1.3 m tall."""
    seed(351)
    n = 12
    a = np.linspace(0, 2 * np.pi, n, endpoint=False) + np.pi / n
    ring = lambda x, k: np.c_[np.full(n, x), np.cos(a) * .66 * k * (1 + .05 * (np.arange(n) % 2)), .63 + np.sin(a) * .63 * k * (1 + .04 * (np.arange(n) % 2))]
    log = [loft([ring(x, k) for x, k in ((-.88, .90), (-.76, 1), (-.1, 1.03), (.76, 1), (.88, .90))], LIME * .9, 'bark', (False, False), smooth=45)]
    for s in (-1, 1):
        for y in (-1, 1):                                                  # roots that come over its back and go into the earth
            for x, r in ((.80, .13), (.60, .09)):
                line = curve((s * (x + .10), y * .74, -.05), (s * x, y * .70, .42), (s * (x - .06), y * .58, .86), (s * (x - .22), y * .24, 1.25), (s * (x - .45), -y * .10, 1.28), n=2)
                log.append(tube(line, r * np.linspace(1.25, .35, len(line)), shade(LIME, .14), 'bark', 5, caps=(False, False)))
    log.append(tube([(.26, .10, 1.15), (.30, .13, 1.34), (.37, .12, 1.43)], [.07, .05, .03], shade(LIME, .1), 'bark', 5, caps=(False, False)))
    p = [damp(total(log), .75, .5, MOSS)]
    for s in (-1, 1):
        face = ring(s * .875, .90)
        p.append(mesh(np.r_[face, [(s * .875, 0, .63)]], [(n, i, (i + 1) % n)[::s] for i in range(n)], 'oak_fresh', 'wood', 0, wear=[1.0, .9] * (n // 2)))
        disc = lathe([(0, .40), (.035, .38), (.04, .02)], SILVER, 'metal', 12, 30, caps=(False, False)).turn(x=90) + moon(.31, .15, .05, SILVER, 'soft_moon', 9).at(0, -.05)
        p.append(disc.turn(z=90 * s).at(s * .88, 0, .63))
    p.append(loft([ring(d, k) for d, k in ((-.13, 1.03), (-.10, 1.07), (.10, 1.07), (.13, 1.03))], SILVER, 'metal', (False, False), smooth=30))
    p += [(moon(.25, .12, .07, SILVER, 'metal', 9) + lathe([(0, .09), (.05, .07), (.06, .01)], 'cream', 'soft_moon', 8, caps=(False, False)).turn(x=90)).at(0, -.72, .70).turn(z=t) for t in (0, 180)]
    leaves = total([bough(.34, .28, .5, .12, .1, 'beech_twig', (.7, 1.0), 1).turn(y=-v, z=w).at(.37, .12, 1.41) for w, v in ((10, 20), (100, 62), (200, 40), (285, 12))]).tint((1.0, .86, 1.06))
    return total(p) + puff(leaves, (.37, .12, 1.2), .4)


def gateway():
    """Two limes that were bent toward each other when they were young; their crowns make horns. Red and white threads hang
    there, and nobody knows who ties them. 5 m wide, 5.6 m tall."""
    seed(361)
    p = []
    for s in (-1, 1):
        line = curve((s * 2.1, 0, -.2), (s * 2.25, .05, 1.3), (s * 1.95, -.05, 2.9), (s * .75, 0, 4.15), (-s * .55, .12 * s, 4.75), (-s * 1.35, .1 * s, 5.7), n=3)
        p.append(tube(line, np.interp(np.linspace(0, 1, len(line)), [0, .1, .5, .8, 1], [.58, .42, .33, .24, .05]), shade(LIME, .06), 'bark', 8))
        second = line + np.c_[np.sin(np.linspace(0, 11, len(line))) * .30, np.cos(np.linspace(0, 11, len(line))) * .34, 0 * line[:, 0]]
        p.append(tube(second[:-3], np.linspace(.17, .08, len(line) - 3), shade(LIME, .12), 'bark', 5, caps=(False, False)))
        p += [tube(curve((s * 2.1, 0, .5), (s * (2.1 + dx * .6), dy * .7, .22), (s * (2.1 + dx), dy, -.06), n=2), [.26, .22, .16, .12, .06], shade(LIME, .1), 'bark', 5, caps=(False, False)) for dx, dy in ((.62, -.5), (.66, .45), (-.35, -.62), (-.2, .6))]
    a = np.radians(np.linspace(-112, 112, 13))
    line = lambda r: np.r_[[(-1.45 * r / 1.72, 0)], np.c_[np.sin(a) * r, 2.15 + np.cos(a) * r * 1.12], [(1.45 * r / 1.72, 0)]]
    for r, m, w in ((1.74, 'soft_moon_line', .025), (1.60, 'soft_moon', .045)):
        q = line(r)
        p.append(tube(np.c_[q[:, 0], 0 * q[:, 0], q[:, 1]], w, 'cream', m, 4, caps=(False, False)))
    dark = mix(MOSS, 'black', .86)
    p.append(pane(line(1.74)[::-1], dark, 'plain', .16, True))
    p += [moon(r, w, .02, 'cream', 'soft_moon_line', 9, 70 + 9 * i).turn(y=i * 37 - 40).at((-.25, .2, -.05)[i], .13 - .01 * i, 2.25) for i, (r, w) in enumerate(((1.25, .05), (.95, .04), (.62, .05)))]
    for x in np.linspace(-1.25, 1.25, 7):                                  # the threads, each with its tassel
        top, long = 4.55 - .55 * abs(x) ** 1.3, rand(.5, 1.15)
        p.append(tube([(x, -.34, top), (x + .02, -.36, top - long)], .016, 'red' if rand() < .5 else 'cream', 'plain', 3, caps=(False, False)))
        p += [lathe([(-.16, .05), (0, .03)], c, 'plain', 5, caps=(False, True)).at(x + dx, -.36, top - long) for c, dx in (('red', -.035), ('cream', .035))]
    leaves = [clump(rand(.75, .95), 12, .95, 'beech_twig', 1.0, .7).at(s * 1.35, .1 * s, 5.6) for s in (-1, 1)] + [clump(.6, 8, .8, 'beech_twig', .85, .7).at(s * 2.3, .2, 3.1) for s in (-1, 1)]
    return damp(total(p), .5, .9, MOSS) + total(leaves).tint((1.0, .86, 1.06))


THINGS = dict(ie_cliff=cliff, ie_stalactite=stalactite, ie_tree=lime, ie_spring=spring, ie_altar=altar, ie_chest=chest, ie_gateway=gateway)
LOW = dict(ie_cliff=lambda: cliff(3, False), ie_stalactite=lambda: stalactite(False), ie_tree=lambda: lime(False))
BLOCKS = dict(ie_cliff=((8.75, 3, 12), (1.25, 1, 1.12)), ie_stalactite=((2.2, 2.2, 4.5), (1.1, 1.1, .9)), ie_tree=((6, 6, 12), (1.1, 1.1, 1.1)),
              ie_spring=((4, 4, 2.4), (1, 1, 1)), ie_altar=((2, 1.1, 1.8), (1, 1, 1)), ie_chest=((1.8, 1.4, 1.3), (1, 1, 1)))

if __name__ == '__main__':
    make(THINGS, blocks=BLOCKS, low=LOW)

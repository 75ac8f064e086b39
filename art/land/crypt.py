"""The warden's crypt: a knight in each wall, cold fire, a throne under a black sun. Its bodies are known by heart to servers and
screens; every model fills its own: blender -b --python crypt.py"""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
from land.carve import carved
from land.rooms import *
from land.wood import hewn, rosette
from people.solid import ball, blend, box, carve, common, grow, limb, mirror

STONE, DARK, RIB, BRICK = linear('#6b6e78'), linear('#474a54'), linear('#b3a488'), linear('#a8603c')
BONE, GOLD, BLUE, WAX = linear('#b9ac90'), linear('#c99b52'), linear('#1f3a6e'), linear('#d9c9a0')
stony = lambda p, mat='dressed': (setattr(p, 'mat', [mat] * len(p.n)), p)[1]


def column():
    """Eight sides and a rope that somebody carved up each edge, as on the village's porches. 4.8 m tall, never more than 0.95 m
    from its middle: the game makes it 1.4 times as wide."""
    seed(601)
    side = lambda z, r: np.c_[np.cos(np.arange(8) * np.pi / 4 + np.pi / 8) * r, np.sin(np.arange(8) * np.pi / 4 + np.pi / 8) * r, np.full(8, z)]
    p = [loft([side(z, r) for z, r in ((0, .95), (.30, .95), (.36, .89), (.52, .80), (.60, .66), (.70, .60), (2.30, .565), (2.34, .62), (2.46, .62), (2.50, .565), (3.90, .55), (4.00, .68), (4.10, .68), (4.16, .60), (4.48, .92), (4.56, .95), (4.80, .95))],
              STONE, 'dressed', (False, True), smooth=30, wear=np.array([1, 1.25, .9, 1.15, .9, 1, .85, 1.2, .85, 1, .8, 1.2, .85, .95, 1.25, 1])[:, None])]
    for k in range(8):                                                     # twisted strands, one stitch over the other
        a = k * np.pi / 4 + np.pi / 8
        q = []
        for z in np.r_[np.linspace(.84, 2.16, 7), np.linspace(2.62, 3.76, 6)]:
            s = [(-.07, 0, z - .10), (.07, 0, z + .02), (.07, 0, z + .12), (-.07, 0, z)]
            q.append(mesh([*s, (0, -.065, z + .01)], [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4)], STONE, 'dressed', 0, wear=[.7, 1.1, 1.35, 1.0]))
        p.append(total(q).at(0, -.575).turn(z=np.degrees(a) + 90))
    return total(p)


def knight(size=1.0):
    """In armour and a long coat, his shield before him, as he was when they walled him in. Stands on 0, looks to -y."""
    def coat(p):
        y, a = p[:, 1], np.arctan2(p[:, 0], p[:, 2])
        r = np.interp(y, [0, .06, .55, .95, 1.12, 1.38, 1.50], [.265, .27, .215, .165, .185, .215, .11])
        fold = (np.abs(np.sin(a * 5)) - .6) * np.interp(y, [0, .80, .95], [.045, .02, 0])
        return np.maximum((np.hypot(p[:, 0], p[:, 2] * 1.35) - r - fold) * .8, np.maximum(-y, y - 1.50))
    arms = mirror(blend(.02, ball((.215, 1.40, 0), (.095, .085, .095)), limb((.235, 1.38, 0), (.30, 1.12, .07), .062, .054), limb((.30, 1.12, .07), (.07, 1.07, .235), .052, .042), ball((.05, 1.065, .26), (.052, .055, .045))))
    shield = common(.006, ball((0, .62, .10), (.30, .60, .24)), box((0, .66, .27), (.26, .40, .10), .02))
    cross = blend(.004, box((0, .68, .345), (.030, .30, .016), .004), box((0, .80, .340), (.15, .028, .016), .004))
    helm = carve(.004, blend(.01, ball((0, 1.655, 0), (.118, .15, .125)), limb((0, 1.55, .0), (0, 1.66, .0), .105), box((0, 1.64, .105), (.014, .11, .03), .004), limb((0, 1.80, .02), (0, 1.80, -.08), .02)),
                 box((0, 1.655, .13), (.075, .010, .05)), mirror(box((.05, 1.58, .12), (.006, .035, .05))))
    return carved(blend(.012, coat, arms, grow(shield, 0), cross), .018, 520, STONE * 1.15, size=size) + carved(helm, .012, 260, STONE * 1.15, size=size)


def tomb():
    """An upright grave in the wall: a knight in his niche, candles of those who still come. 2.4 m wide, 4.57 m tall."""
    seed(611)
    p = [ashlar(2.40, 1.346, .40, DARK, cut=.05), ashlar(2.24, 1.24, .30, STONE, cut=.05).at(0, 0, .40), ashlar(2.38, 1.33, .12, RIB, cut=.04).at(0, 0, .70)]
    for s in (-1, 1):
        p.append(hewn([(0, .44), (.14, .44), (.22, .34), (2.10, .32), (2.18, .44), (2.34, .50)], STONE, 'dressed', .2, deep=1.6).at(s * .93, .18, .82))
    a = arch(.92, 0, 1.24, 5, .34) + (0, 3.14)
    a = a[1:-1]
    p.append(bow(a, .36, .84, STONE, 'dressed', .06, (1.2, .78)).at(0, .20))
    back = np.r_[[(-.80, .8)], a * (.88, 1) - (0, .10), [(.80, .8)]]
    p.append(pane(back[::-1], BLUE * .55, 'plain', .52))
    for x, z, r in ((-.48, 3.05, .05), (.42, 3.30, .06), (-.15, 3.62, .045), (.55, 2.62, .04), (-.60, 2.45, .05), (.08, 3.28, .035)):      # stars, as in the vault
        p.append(pane([(np.sin(k * np.pi / 4) * r * (1.9, .7)[k % 2], np.cos(k * np.pi / 4) * r * (1.9, .7)[k % 2]) for k in range(0, -8, -1)], GOLD, 'plain').at(x, .512, z))
    p += [hewn([(0, .20), (.10, .30), (.22, .20), (.40, .02)], RIB, 'dressed', 0).at(0, .12, 4.20)]
    p.append(knight(1.22).at(0, .16, .82))
    hem = 's.....s.....s\n.s...s.s...s.\n..s.s...s.s..\n...s.....s...'
    p.append(stitches(hem, .135, RIB, 'dressed', .630).at(-.8775, 0, .44))
    for x, y, h in ((-.72, -.50, .20), (-.60, -.56, .11), (-.50, -.48, .15), (.58, -.52, .09), (.70, -.46, .23), (.80, -.55, .06)):
        p.append(lathe([(0, .055), (.03, .036), (h, .03)], WAX, 'plain', 6, 60, caps=(False, True)).at(x, y, .82))
        if h > .1:
            p.append(lathe([(h + .01, .006), (h + .045, .019), (h + .11, .002)], 'candle', 'soft_candle', 5, 90, caps=(False, False)).at(x, y, .82))
    return total(p)


def skull(colour, jaw=True):
    """Small and cheap, its back left open, but nobody takes it for a stone."""
    n = 6
    a = np.linspace(0, 2 * np.pi, n, endpoint=False) + np.pi / 2
    ring = lambda y, w, h, up: np.c_[np.cos(a) * w, np.full(n, y), up + np.sin(a) * h]
    p = [loft([ring(.06, .098, .095, .022), ring(-.03, .104, .108, .016), ring(-.10, .072, .078, -.004), ring(-.126, .046, .055, -.02)], colour, 'plain', (False, True), smooth=70)]
    p += [mesh([(x - .028, -.130, -.008), (x + .028, -.130, -.008), (x + .020, -.116, .036), (x - .020, -.116, .036)], [(0, 1, 2, 3)], C['black'] * .4, 'plain', 0) for x in (-.037, .037)]
    p.append(mesh([(-.014, -.133, -.045), (.014, -.133, -.045), (0, -.131, -.014)], [(0, 1, 2)], C['black'] * .4, 'plain', 0))
    if jaw:
        p.append(loft([[(-.048, -.02, -.10), (.048, -.02, -.10), (.05, .0, -.05), (-.05, .0, -.05)], [(-.034, -.118, -.105), (.034, -.118, -.105), (.036, -.122, -.062), (-.036, -.122, -.062)]], colour * .88, 'plain', (False, True), smooth=40))
    return total(p)


def skulls():
    """A heap in a corner, taller than a man, laid row upon row by somebody who had time. 1.6 x 0.9 m, 2.48 m tall."""
    seed(621)
    core = lambda z, w, d: np.c_[section(w, d, w * .28), np.full(8, z)]
    p, row, z = [loft([core(z, w, d) for z, w, d in ((0, 1.40, .72), (1.2, 1.26, .64), (2.0, .80, .44), (2.30, .25, .2))], BONE * .28, 'plain', (False, True), smooth=40)], 0, .13
    while z < 2.30:
        w, d = np.interp(z, [0, 1.3, 2.05, 2.4], [.70, .64, .38, .08]), np.interp(z, [0, 1.3, 2.05, 2.4], [.345, .32, .20, .05])
        side, front = d * 1.1, 2 * w                                       # the corner of the hall hides the rest
        n = max(2, round((front + 2 * side) / .245))
        for i in range(n):
            t = (i + .25 + .5 * (row % 2)) / n * (front + 2 * side)
            x, y, turn = (-w, side - t - d * .75, -78) if t < side else (t - side - w, -d, 0) if t < side + front else (w, t - side - front - d * .75, 78)
            p.append(skull(shade(BONE, .12, .03), rand() < .35).turn(x=rand(-10, 14), z=turn + rand(-16, 16)).size(rand(1.08, 1.26)).at(x, y, z))
        z, row = z + .232, row + 1
    return total(p + [skull(BONE * 1.15).size(1.25).turn(z=9).at(.02, -.02, 2.37)])


def brazier():
    """Four wolves look out from under the rim, each to its own side; the fire over them is the game's, and cold. 1.1 m wide, 1.34 m
    tall."""
    seed(631)
    iron = mix('iron', BLUE, .25) * 1.3
    p = [lathe([(0, .50), (.09, .50), (.14, .42), (.17, .17), (.30, .10), (.56, .085), (.62, .16), (.68, .16), (.72, .10), (.98, .12), (1.06, .36), (1.16, .47), (1.20, .50), (1.26, .50), (1.26, .44), (1.15, .38)], iron, 'metal', 8, 40, caps=(False, False))]
    head = carved(blend(.03, ball((0, 0, 0), (.085, .095, .10)), limb((0, -.01, .05), (0, -.05, .19), .058, .034), mirror(limb((.05, .07, -.01), (.080, .19, -.04), .034, .004)), limb((0, 0, -.03), (0, -.10, -.20), .085, .05)), .018, 110, iron, 'metal', size=1.3)
    for k in range(4):
        p.append(head.copy().at(0, -.29, .83).turn(z=90 * k))
        p.append(tube([(0, -.12, .46), (0, -.36, .42), (0, -.46, .20), (0, -.53, .02)], [.05, .05, .045, .06], iron, 'metal', 5, caps=(False, False)).turn(z=90 * k + 45))
    p.append(lathe([(1.17, .42), (1.22, .28), (1.24, .02)], 'black', 'plain', 8, caps=(False, False)))
    for k in range(7):
        a, r = 2.4 * k, .125 * k ** .5
        p.append(lathe([(-.05, .04), (0, .075), (.045, .03)], 'cream', 'soft_cold', 5, 90, caps=(False, True)).turn(x=rand(-20, 20)).at(np.cos(a) * r, np.sin(a) * r, 1.29))
    return total(p)


def throne():
    """Behind the warden's head stands a sun that gives no light. 2.8 m wide, 4.36 m tall, 1.62 m deep."""
    seed(641)
    p = [ashlar(2.80, 1.62, .26, DARK, cut=.05), ashlar(2.66, 1.60, .24, STONE, cut=.05).at(0, 0, .26), ashlar(1.30, 1.02, .50, STONE, cut=.05).at(0, .08, .50), ashlar(1.20, .92, .10, linear('#8c1f24'), 'cloth', cut=.04).at(0, .06, 1.0)]
    p.append(ashlar(1.62, .34, 2.35, STONE, cut=.06, parts=2, top=.92).at(0, .60, .50))
    for s in (-1, 1):
        p.append(ashlar(.36, 1.30, .98, DARK, cut=.06).at(s * .86, .06, .50))
        p.append(stony(rosette(.15, 8, RIB, .04)).at(s * .86, -.60, 1.18))
        p.append(lathe([(0, .17), (.06, .19), (.16, .12)], RIB, 'dressed', 8, 40, caps=(False, True)).at(s * .86, -.44, 1.48))
        p.append(hewn([(0, .44), (.30, .44), (.38, .34), (2.3, .30), (2.38, .44), (2.56, .42), (3.30, .03)], STONE, 'dressed', .2).at(s * 1.14, .55, .50))
    sun = (0, .50, 3.10)
    p.append(lathe([(-.06, .50), (.02, .54), (.09, .46), (.10, .02)], C['black'] * .5, 'plain', 16, 35, caps=(False, False)).turn(x=90).at(*sun))
    p.append(lathe([(-.02, .60), (.05, .60), (.05, .54)], GOLD, 'metal', 16, 30, caps=(False, False)).turn(x=90).at(*sun))
    for k in range(13):
        a = (k - 6) * 19
        long = (1.22, .86)[k % 2] * (1 if abs(a) < 100 else .86)
        ray = bow([(0, .56), (0, .56 + (long - .56) * .5), (.0 if k % 2 else .03, long)], [.17, .12, .015], .13, DARK if k % 2 else GOLD * .8, 'dressed' if k % 2 else 'metal', .03)
        p.append(ray.turn(y=a).at(sun[0], sun[1] + .05, sun[2]))
    p.append(lathe([(0, .46), (.004, .42)], 'cream', 'soft_cold', 16, caps=(False, False)).turn(x=90).at(0, .385, 3.10))
    return total(p)


def shield(wide, tall, colour, rim=GOLD * .8, bent=.11):
    """Broad above, pointed below, bent round whoever bore it; its tip on 0, its back to the wall."""
    z = np.array([0, .10, .24, .42, .62, .82, 1.0]) * tall
    half = np.array([.03, .34, .64, .86, .97, 1.0, .96]) * wide / 2
    u = np.linspace(-1, 1, 5)
    face = lambda out, k=1.0: np.array([np.c_[h * u * k, -out - bent * (1 - u * u) * (h / half.max()), np.full(5, tall * .5 + (q - tall * .5) * k)] for q, h in zip(z, half)])
    p = face(.05).reshape(-1, 3)
    faces = [(i * 5 + j, i * 5 + j + 1, i * 5 + j + 6, i * 5 + j + 5) for i in range(6) for j in range(4)]
    edge = face(.045)
    return mesh(p, facing(p, faces, (0, -1, 0)), colour, 'plain', 60, wear=[rand(.75, 1.1) for _ in faces]) + tube([*edge[::-1, 0], *edge[:, -1], *edge[-1, ::-1]], .036, rim, 'metal', 5, caps=(False, False))


def shields():
    """What the guards bore before they died, hung in a row by those who came after them; the same hand put a lance behind each. 6 m wide,
    1.7 m tall, no deeper than a hand is long."""
    seed(651)
    on = lambda device, wide: device.bend(lambda co: co + np.c_[np.zeros(len(co)), .11 * (2 * co[:, 0] / wide) ** 2, np.zeros(len(co))])  # round the shield
    star = lambda r, n=8: [(np.sin(k * np.pi / n) * r * (1, .42)[k % 2], np.cos(k * np.pi / n) * r * (1, .42)[k % 2]) for k in range(0, -2 * n, -1)]
    p = []
    for x, low, way in ((-2.15, .18, 7), (0, 0, -4), (2.15, .18, -9)):
        p.append(total([lathe([(-1.0, .025), (.92, .022), (.94, .055), (1.02, .05), (1.24, .003)], DARK, 'metal', 5, 40).turn(y=a).at(0, -.03, .78) for a in (38, -38)]).at(x, 0, low))
        if x:
            s = shield(1.02, 1.26, BLUE * 1.2 if x < 0 else BONE * .8, BONE * .7 if x < 0 else DARK)
            s += on(pane(star(.27), GOLD, 'metal', -.172).at(0, 0, .78) if x < 0 else
                    total([ashlar(w, .03, h, linear('#8c1f24'), 'plain', cut=.008, spread=0).at(a, -.165, z) for w, h, a, z in ((.13, .86, 0, .28), (.25, .13, -.19, .72), (.25, .13, .19, .72))]), 1.02)
        else:
            s = shield(1.26, 1.62, linear('#8c1f24') * .9)
            s += on(lathe([(0, .31), (.02, .31), (.05, .25), (.06, .02)], C['black'] * .5, 'plain', 14, 35, caps=(False, True)).turn(x=90).at(0, -.150, 1.02)
                    + total([pane([(-.045, .35), (.045, .35), (0, .52)], GOLD, 'metal', -.172).turn(y=30 * k).at(0, 0, 1.02) for k in range(12)]), 1.26)
        p.append(s.turn(y=way).at(x, 0, low))
    return total(p)


def ossuary():
    """A wall of niches with a skull in each, 3.2 x 4.6 m: its colour and its relief."""
    from PIL import Image
    from scipy import ndimage
    wide, high, px = 3.2, 4.6, 300                                         # pixels a metre; halved at the end
    g = np.random.default_rng(661)
    X, Y = np.meshgrid((np.arange(int(wide * px)) + .5) / px, high - (np.arange(int(high * px)) + .5) / px)
    h, colour = np.zeros_like(X), np.ones((*X.shape, 3)) * STONE * .8
    columns, rows = 11, 13
    cell_x, cell_y = wide / columns, high / rows
    inside = (np.abs((X / cell_x) % 1 - .5) * cell_x < .126) & (np.abs((Y / cell_y) % 1 - .5) * cell_y < .152)
    h[inside] = -.10
    colour[inside] = DARK * .22
    grain = ndimage.gaussian_filter(g.standard_normal(X.shape), 2.2) * 4 + ndimage.gaussian_filter(g.standard_normal(X.shape), 40) * 60
    colour *= np.clip(1 + .16 * grain, .5, 1.4)[..., None]
    for i in range(columns):
        for k in range(rows):
            if g.random() < .035:
                continue                                                   # somebody has taken this one
            part = (slice(int((high - (k + 1) * cell_y) * px), int((high - k * cell_y) * px)), slice(int(i * cell_x * px), int((i + 1) * cell_x * px)))
            x, y = X[part] - (i + .5) * cell_x - g.normal(0, .006), Y[part] - (k + .5) * cell_y + .004
            a, size = g.normal(0, .09), g.uniform(.96, 1.10)
            x, y = (x * np.cos(a) - y * np.sin(a)) / size, (x * np.sin(a) + y * np.cos(a)) / size
            x = x - g.normal(0, .010) * (1 - (y / .13) ** 2)               # he looks a little aside
            dome = 1 - (x / .094) ** 2 - ((y - .034) / .092) ** 2
            face = 1 - (np.abs(x) / np.interp(y, [-.135, -.125, -.085, -.06, -.02, .03], [.034, .046, .050, .064, .082, .088])) ** 2.6
            face[(y < -.135) | (y > .04)] = -1
            up = np.maximum(np.sqrt(np.maximum(dome, 0)) * .085, np.sqrt(np.maximum(face, 0)) * .066)
            eye = np.exp(-(((np.abs(x) - .037 + .12 * (y + .004)) / .0275) ** 4 + ((y + .004 + .10 * (np.abs(x) - .037)) / .0255) ** 4))
            nose = np.exp(-((x / np.interp(y, [-.066, -.030], [.019, .005])) ** 4 + ((y + .048) / .019) ** 4))
            bite = np.exp(-((y + .094) / .0035) ** 2) * (np.abs(x) < .042)
            tooth = (np.abs(y + .094) < .017) & (np.abs((x / .0130) % 1 - .5) > .40) & (np.abs(x) < .042)
            dark = np.clip(eye + nose + .8 * bite + .55 * tooth, 0, 1)
            tone = g.uniform(.55, 1.0) * (1 - .95 * dark) * (.50 + .50 * np.clip(up / .07, 0, 1)) * (1 + .10 * grain[part])
            here = up > .004
            h[part] = np.where(here, -.10 + up - .045 * dark, h[part])
            colour[part] = np.where(here[..., None], np.asarray(BONE) * np.array([1, g.uniform(.92, 1), g.uniform(.82, 1)]) * tone[..., None], colour[part])
    soft = ndimage.gaussian_filter(h, 9)
    colour *= np.clip(1 + (h - soft) * 9, .35, 1.25)[..., None]            # what lies deep is dark
    h = ndimage.gaussian_filter(h, 1.5)
    dy, dx = np.gradient(h, 1 / px)
    n = np.stack([-dx, dy, np.ones_like(h) * 1.1], -1)
    n /= np.linalg.norm(n, axis=-1, keepdims=True)
    screen = lambda c: np.where(c < .0031308, c * 12.92, 1.055 * np.maximum(c, 1e-6) ** (1 / 2.4) - .055)
    folder = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../assets/crypt/')
    for name, picture in (('diff', screen(np.clip(colour, 0, 1))), ('nor', n * .5 + .5)):
        whole = Image.fromarray((np.clip(picture, 0, 1) * 255 + .5).astype(np.uint8))
        whole.resize((whole.width // 2, whole.height // 2), Image.LANCZOS).save(f'{folder}ossuary_{name}.jpg', quality=82)


THINGS = dict(cr_column=column, cr_tomb=tomb, cr_skulls=skulls, cr_brazier=brazier, cr_throne=throne, cr_shields=shields)
BLOCKS = dict(cr_column=((2.68, 2.68, 7), (1.4, 1.4, 7 / 4.8)), cr_tomb=((2.28, 1.2787, 4.3447), (.95, .95, .95)), cr_brazier=((1.375, 1.3493, 1.6694), (1.25, 1.25, 1.25)),
              cr_skulls=((1.76, .9942, 2.7333), (1.1, 1.1, 1.1)), cr_throne=((3.64, 2.1119, 5.664), (1.3, 1.3, 1.3)))

if __name__ == '__main__':
    make(THINGS, 'crypt', BLOCKS)
    ossuary()

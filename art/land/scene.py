"""The village square, morning and night: blender -b --python scene.py [-- [morning|night] [draft] [plain]]

It stands as the game's own table places it, and is lit with what the game's renderer has: one sun or moon, the sky,
point lights in the lanterns, mist by distance and height, glow, one tone curve. It is the picture to come near to."""
import os
import sys
sys.path[:0] = [os.path.dirname(os.path.abspath(__file__)) + d for d in ('', '/../lib')]
import bpy
from land.shape import *
from land.plant import *
from land.stone import *
from land.corners import corner_shade
from land import SHEETS, picture, sky, stage, tex
from land.palette import C, mix, linear
import house
import trees
import village

GROUND = village.GROUND
# the game's table: name, x, z, turn (None: looks at the middle)
PLACES = [('inn', 0, -18.5, None), ('house_a', -18, -7, None), ('house_b', 17.5, -9, None), ('smithy', -15.5, 12.5, None), ('store', 16, 11.5, None),
          ('well', 0, -3, 20), ('stall', -7.5, 2.5, 80), ('stall', 7, -11, -30), ('cart', 10.5, 7, 40), ('cart', -9.5, -12, 200),
          ('lantern', 3.5, 9, 0), ('lantern', -3.5, 9, 0), ('lantern', 6, -5.5, 0), ('lantern', -6, -5.5, 0), ('lantern', 12.5, 2.5, 0), ('lantern', -12.5, 2, 0)]
ROADS = [(38, 62), (84, 38), (-100, 42), (14, 140), (138, 62), (-110, -74), (-34, -146), (112, -132)]      # where the roads lead
VIEW = dict(morning=((4.2, -9.2, 3.0), (-10, 6, 2.1)), night=((9.4, -3.6, 3.0), (-9, -2.5, 2.2)))          # the eye, what it looks at
AMBIENT = dict(morning=((.36, .48, .64), (.40, .29, .17)), night=((.020, .035, .085), (.012, .014, .024)))  # from above, from below


def road(x, y):
    """How near a point is to trodden ground: 1 in the square and on the roads, 0 on grass."""
    r = np.hypot(x, y)
    d = 12.5 - r * (1 + 0.10 * np.sin(np.arctan2(y, x) * 5 + 1) + 0.06 * np.sin(np.arctan2(y, x) * 9))
    for gx, gz in ROADS:
        w = np.array([gx, -gz]) / np.hypot(gx, gz)
        a, s = x * w[0] + y * w[1], np.abs(-x * w[1] + y * w[0] + 1.2 * np.sin(r * .11 + gx))
        d = np.maximum(d, np.where(a > 0, 2.1 - s, -9))
    for n, px, pz, _ in PLACES[:5]:                                        # a path to every door
        w = np.array([px, -pz]) / np.hypot(px, pz); a, s = x * w[0] + y * w[1], np.abs(-x * w[1] + y * w[0])
        d = np.maximum(d, np.where((a > 0) & (a < np.hypot(px, pz)), 1.3 - s, -9))
    d = d - np.clip(waves(x, y, .50) - .72, 0, 1) * 3.2 * np.clip((r - 3) / 4, 0, 1)                  # grass keeps an island here and there
    return np.clip(0.5 + d * 0.45, 0, 1)


def waves(x, y, k):
    """Rolling land, k: how tight."""
    return np.sin(x * k + 1.3) * np.cos(y * k * .83 + .4) + .5 * np.sin(x * k * 2.1 + y * k * 1.7) + .25 * np.cos(x * k * 4.3 - y * k * 3.1 + 2)


def height(x, y):
    r = np.hypot(x, y)
    hills = np.clip((r - 42) / 120, 0, 1) ** 1.5 * 34 * (0.75 + 0.30 * waves(x, y, .021))
    peaks = np.clip((r - 260) / 420, 0, 1) ** 1.1 * 130 * (0.75 + 0.42 * np.abs(waves(x, y, .0078)) + .12 * waves(x, y, .035))
    return 0.10 * waves(x, y, .35) * np.clip((r - 12) / 10, 0, 1) + hills + peaks


def land():
    """The ground as one round mesh, fine near the middle. Its vertex colours say: red how trodden, green how wooded."""
    R = np.concatenate([np.linspace(0, 34, 52), np.geomspace(35.5, 900, 46)])
    n = 160
    a = np.linspace(0, 2 * np.pi, n, endpoint=False)
    x, y = R[:, None] * np.cos(a), R[:, None] * np.sin(a)
    P = np.stack([x, y, height(x, y)], -1)
    faces = [(i * n + j, i * n + n + j, i * n + n + (j + 1) % n, i * n + (j + 1) % n) for i in range(1, len(R) - 1) for j in range(n)] + \
            [(0, n + j, n + (j + 1) % n) for j in range(n)]
    p = mesh(P.reshape(-1, 3), faces, (1, 1, 1), 'plain', 80, uv=None)
    p.uv = p.co[:, :2] / 2.5
    r = np.hypot(p.co[:, 0], p.co[:, 1])
    p.col = np.c_[road(p.co[:, 0], p.co[:, 1]), np.clip((r - 70) / 60, 0, 1), np.clip((p.co[:, 2] - 95 - 12 * waves(p.co[:, 0], p.co[:, 1], .02)) / 70, 0, 1)]
    ob = stage.put(p, 'land')
    ob.data.materials.clear(); ob.data.materials.append(terrain())
    return ob


def terrain():
    """Grass and path, parted by height: the pebbles of the path stay bare longest, the blades reach over its edge."""
    m = bpy.data.materials.new('terrain'); m.use_nodes = True
    N, L = m.node_tree.nodes, m.node_tree.links
    pbr = N['Principled BSDF']; pbr.inputs['Specular'].default_value = .2
    col = N.new('ShaderNodeVertexColor'); col.layer_name = 'col'
    sep = N.new('ShaderNodeSeparateRGB'); L.new(col.outputs[0], sep.inputs[0])

    def pic(name, colour, scale=1.0):
        t = N.new('ShaderNodeTexImage'); t.image = stage.image(f'{stage.TEX}{name}.jpg', colour)
        uv, k = N.new('ShaderNodeUVMap'), N.new('ShaderNodeVectorMath'); k.operation = 'SCALE'; k.inputs['Scale'].default_value = scale
        L.new(uv.outputs[0], k.inputs[0]); L.new(k.outputs[0], t.inputs[0])
        return t.outputs[0]

    def math(op, a, b, clamp=False):
        n = N.new('ShaderNodeMath'); n.operation = op; n.use_clamp = clamp
        for i, v in enumerate((a, b)):
            L.new(v, n.inputs[i]) if hasattr(v, 'links') else setattr(n.inputs[i], 'default_value', v)
        return n.outputs[0]

    def blend(f, a, b, kind='MIX'):
        n = N.new('ShaderNodeMixRGB'); n.blend_type = kind
        for i, v in enumerate((f, a, b)):
            L.new(v, n.inputs[i]) if hasattr(v, 'links') else setattr(n.inputs[i], 'default_value', v if i == 0 else (*v, 1))
        return n.outputs[0]
    grass, path = pic('grass_diff', True), pic('path_diff', True)
    bw = [N.new('ShaderNodeRGBToBW') for _ in range(2)]
    L.new(grass, bw[0].inputs[0]); L.new(path, bw[1].inputs[0])
    f = math('ADD', math('MULTIPLY', math('SUBTRACT', sep.outputs[0], .5), 3.2), math('MULTIPLY', math('SUBTRACT', bw[1].outputs[0], bw[0].outputs[0]), 2.2))
    f = math('ADD', f, .12, True)
    big = pic('grass_diff', True, .13)                                     # the same picture, eight times larger, breaks the repeat
    bw.append(N.new('ShaderNodeRGBToBW')); L.new(big, bw[2].inputs[0])
    grass = blend(.75, grass, blend(1.0, grass, math('MULTIPLY', bw[2].outputs[0], 3.6), 'MULTIPLY'))
    bw.append(N.new('ShaderNodeRGBToBW')); L.new(pic('path_diff', True, .11), bw[3].inputs[0])
    path = blend(.8, path, blend(1.0, path, math('MULTIPLY', bw[3].outputs[0], 2.9), 'MULTIPLY'))
    c = blend(f, grass, path)
    c = blend(sep.outputs[1], c, mix('fir_dark', 'fir', .45))
    c = blend(sep.outputs[2], c, linear('#7d8798'))
    L.new(c, pbr.inputs['Base Color']); pbr.inputs['Roughness'].default_value = .95
    nm = N.new('ShaderNodeNormalMap'); L.new(blend(f, pic('grass_nor', False), pic('path_nor', False)), nm.inputs[1]); L.new(nm.outputs[0], pbr.inputs['Normal'])
    L.new(stage.add_ambient(m, c, nm.outputs[0], pbr.outputs[0]), N['Material Output'].inputs[0])
    return m


def tuft(size=1.0, flower=None):
    """A few broad blades; their normals look up, so they take the light of the ground they stand on."""
    p = []
    for i in range(8):
        a, h, w, lean = rand(0, 6.28), size * rand(.12, .30), size * rand(.010, .016), size * rand(.04, .16)
        o, d = np.array([rand(-.1, .1), rand(-.1, .1), 0]) * size, np.array([np.cos(a), np.sin(a), 0])
        s = np.array([-d[1], d[0], 0]) * w
        q = [o - s, o + s, o + d * lean * .35 + s * .8 + (0, 0, h * .6), o + d * lean * .35 - s * .8 + (0, 0, h * .6), o + d * lean + (0, 0, h)]
        b = mesh(q, [(0, 1, 2, 3), (3, 2, 4)], shade(mix('grass', 'grass_light', rand(.1, .9)) * 1.25, .08), 'plain', 0)
        b.col *= np.array([.55, .55, .95, .95, .95, .95, 1.3])[:, None]
        p.append(b)
    if flower is not None:
        h = size * rand(.25, .42)
        a = np.linspace(0, 2 * np.pi, 7)[:-1]
        q = np.concatenate([[(0, 0, h)], np.c_[np.cos(a), np.sin(a), np.full(6, .25)] * .045 + (0, 0, h)])
        p.append(mesh(q, [(0, i + 1, (i + 1) % 6 + 1) for i in range(6)], flower, 'plain', 0))
    g = total(p)
    g.no = np.tile((0, 0, 1.0), (len(g.co), 1))
    return g


def meadow(eye, far=42):
    """Patches of tufts round the eye, thin where people walk, thick along the edges of paths and walls."""
    seed(50)
    patches = []
    for k in range(6):
        flowers = [None] * 9 + [linear('#f4efe0'), linear('#e7b93c'), linear('#b8303a')]
        p = total([tuft(rand(.8, 1.25), flowers[dice.integers(12)] if k % 2 else None).at(rand(-.6, .6), rand(-.6, .6)) for _ in range(16)])
        patches.append(stage.put(p, f'patch{k}', (0, 0, -50)))
    shy = lambda ob: setattr(ob, 'visible_shadow', False)                   # grass casts no shadow, in the game neither
    for _ in range(9000):
        r = far * np.sqrt(rand()); a = rand(0, 6.283)
        x, y = eye[0] + r * np.cos(a), eye[1] + r * np.sin(a)
        t = road(x, y)
        if rand() < (1 - t * 2.6) * (0.25 + 0.75 * (1 - r / far)) and all(np.hypot(x - px, y + pz) > 4.0 for _, px, pz, _ in PLACES[:5]):
            shy(stage.again(patches[dice.integers(6)], (x, y, height(x, y) - .01), rand(0, 360), rand(.75, 1.2) * (1.0 - t)))


def traveller(at, turn):
    """Someone to stand in for the player: cap, long coat of felt with a woven hem, a staff."""
    seed(60)
    folds = lambda k: (lambda co: co * np.c_[np.ones((len(co), 2)) * (1 + k * np.sin(np.arctan2(co[:, 1], co[:, 0]) * 7)[:, None] * np.clip((1.2 - co[:, 2:]) / .8, 0, 1)), np.ones(len(co))])
    coat = linear('#5b4a3c')
    p = [lathe([(.42, .34), (.55, .31), (.85, .255), (1.08, .205), (1.30, .235), (1.44, .20), (1.52, .09)], coat, 'cloth', 21, caps=(False, True)).bend(folds(.07)).size(1.08, .80, 1),
         lathe([(.36, .352), (.44, .345)], 'red', 'cloth', 21, caps=(False, False)).bend(folds(.07)).size(1.08, .80, 1),
         lathe([(1.07, .212), (1.13, .214)], 'red', 'cloth', 12, caps=(False, False)).size(1.08, .82, 1),
         lathe([(1.50, .065), (1.58, .092), (1.68, .104), (1.75, .09)], 'skin', 'plain', 10),
         lathe([(1.645, .118), (1.72, .128), (1.86, .112), (1.93, .07), (1.94, .02)], linear('#2c2522'), 'cloth', 11)]
    for s in (-1, 1):
        p.append(lathe([(0, .055), (.05, .065), (.30, .058), (.62, .085)], 'cream', 'cloth', 8).at(s * .105, 0, .08))
        p.append(lathe([(0, .062), (.10, .066), (.26, .064)], 'oak_dark', 'cloth', 8).size(1, 1.25, 1).at(s * .105, -.02, 0))
        p.append(tube(curve((s * .20, 0, 1.40), (s * .31, .02, 1.12), (s * (.30 if s < 0 else .38), -.16 if s > 0 else -.02, .90), n=3), [.075, .075, .07, .065, .06, .055, .052], coat, 'cloth', 8))
    p.append(tube([(.40, -.19, .02), (.41, -.18, 1.72)], .017, 'oak', 'wood', 6))
    bag = mesh([(-.16, 0, 0), (.16, 0, 0), (.17, 0, .30), (-.17, 0, .30), (-.15, -.10, .02), (.15, -.10, .02), (.15, -.08, .29), (-.15, -.08, .29)],
               [(4, 5, 6, 7), (0, 4, 7, 3), (5, 1, 2, 6), (7, 6, 2, 3), (0, 1, 5, 4)], (1, 1, 1), 'weave', 60)
    p.append(bag.turn(z=180).at(-.05, .215, .92))                          # a woven bag on his back, its strap over the shoulder
    p.append(tube(curve((.10, .24, 1.20), (.15, .17, 1.40), (.10, 0, 1.505), (.02, -.17, 1.38), n=3), .014, 'red', 'cloth', 4))
    q = corner_shade(total(p), ground=0, reach=.8, dirt=.2)
    return stage.put(q, 'traveller', at, turn)


def hen(colour='cream'):
    """A village is not alive without them."""
    p = [lathe([(-.17, .01), (-.10, .075), (.02, .10), (.12, .07), (.17, .02)], colour, 'plain', 7).turn(x=90).size(.85, 1, .95).at(0, 0, .20),
         tube(curve((0, -.11, .23), (0, -.16, .31), (0, -.165, .37), n=2), [.055, .045, .038, .036, .030], colour, 'plain', 6),
         mesh([(0, .10, .22), (0, .27, .38), (0, .17, .42), (0, .05, .30)], [(0, 1, 2, 3), (3, 2, 1, 0)], 'black', 'plain', 0),
         mesh([(0, -.14, .40), (0, -.20, .44), (0, -.15, .455), (0, -.11, .41)], [(0, 1, 2, 3), (3, 2, 1, 0)], 'red', 'plain', 0),
         mesh([(-.012, -.19, .37), (.012, -.19, .37), (0, -.235, .355)], [(0, 1, 2), (2, 1, 0)], 'amber', 'plain', 0)]
    p += [tube([(x, 0, .13), (x, -.01, 0)], .009, 'amber', 'plain', 4) for x in (-.035, .035)]
    return total(p)


def forest(rows):
    """Firs, a few beeches among them. rows: (how many, nearest, farthest). Returns the beech, to plant more."""
    seed(70)
    kinds = [stage.put(total(make()), n, (0, 0, -90)) for n, make in trees.TREES.items()]
    for count, near, far in rows:
        for _ in range(count):
            r, a = np.sqrt(rand(near ** 2, far ** 2)), rand(0, 6.283)
            x, y = r * np.cos(a), r * np.sin(a)
            if road(x, y) < .1:
                stage.again(kinds[2 if rand() < .12 and r < 110 else dice.integers(2)], (x, y, height(x, y) - .2), rand(0, 360), rand(.85, 1.6))
    return kinds[2]


def square():
    """The village by the game's table, its fence, the gate, hay, rocks. Returns where the lanterns' lights are."""
    land()
    make = {n[2:]: (lambda m=m: house.house(**m)) for n, m in house.HOUSES.items()}
    make.update(well=village.well, lantern=village.lantern, stall=village.stall, cart=village.cart)
    made, lamps = {}, []

    def stand(name, part, x, y, turn=0.0, size=1.0, sunk=0.0):
        at = (x, y, height(x, y) - sunk)
        made[name] = stage.again(made[name], at, turn, size) if name in made else stage.put(part(), name, at, turn, size)
        return at
    for n, x, z, turn in PLACES:
        at = stand(n, make[n], x, -z, np.degrees(np.arctan2(-x, -z)) if turn is None else turn, sunk=GROUND)
        if n == 'lantern':
            lamps.append(np.add(at, (0, 0, GROUND + 1.6)))
    for i in range(43):
        x, z = 25 * np.cos(i * 2 * np.pi / 43), 25 * np.sin(i * 2 * np.pi / 43)
        if i % 9 != 4 and road(x, -z) < .2:
            stand('fence', village.fence, x, -z, np.degrees(np.arctan2(x, z)), sunk=GROUND)
    x, y = np.array([-100, -42]) / np.hypot(100, 42) * 25                  # over the road to the robbers' camp
    stand('gate', village.gate, x, y, np.degrees(np.arctan2(-x, y)), sunk=GROUND)
    for x, y, turn, size in ((-29, 3, 0, 1), (-33, 7, 40, .85)):
        stand('hay', village.haystack, x, y, turn, size)
    for x, z, size in ((-93, -47, 7), (-66, -77, 6), (-88, -2, 7), (-120, 88, 10), (-46, 54, 6), (-54, -128, 9), (-62, -152, 7)):
        stand('crag', lambda: corner_shade(crag(8, 2), ground=0, reach=2.5), x, -z, x * 7, size / 8, .4)
    for x, y, size, turn in ((-9.8, 8.6, .55, 30), (-21.5, .6, .9, 100), (-27, 14, 1.3, 200), (-3, 21, .8, 60), (-12.6, -6.6, .6, 10)):
        stand('boulder', lambda: corner_shade(boulder(1, 8), ground=0, reach=1), x, y, turn, size)
    return lamps


def shot(when, draft=False, plain=False):
    """draft: small, without grass. plain: lit as a weak machine lights it, by sun, lamps, two ambient colours and what is
    baked into the vertices; nothing bounces."""
    night = when == 'night'
    stage.clear(night, ambient=AMBIENT[when] if plain else None)
    lamps = square()
    beech = forest([(90, 34, 70), (420, 70, 200)])
    stage.again(beech, (12.5, 1, 0), 20, 1.1)                              # out of sight: lays its shade on the square

    eye, look = (np.array(v, float) for v in VIEW[when])
    if 'EYE' in os.environ:                                                # EYE=x,y,z,x,y,z: look round
        eye, look = np.array(os.environ['EYE'].split(','), float).reshape(2, 3)
    way = (look - eye) * (1, 1, 0); way /= np.linalg.norm(way)
    x, y, _ = eye + way * 6.3 - np.cross(way, (0, 0, 1)) * .8
    traveller((x, y, height(x, y)), np.degrees(np.arctan2(way[0], -way[1])) + 6)
    if not night:
        for x, y, turn, colour in ((-2.2, -1.6, 40, 'cream'), (-3.1, -1.0, 160, 'oak'), (-1.6, -.4, 250, 'cream'), (-5.2, 1.9, 310, 'oak_dark'), (-2.9, .4, 95, 'oak')):
            stage.put(hen(colour), 'hen', (x, y, 0), turn, 1.1)
    if not draft:
        meadow(eye + way * 14)

    if night:
        sun = np.array(stage.sun(38, 128, .55, (.55, .68, 1.0), 1.0))
        for at in lamps:
            stage.lamp(at, (1.0, .58, .25), 75, .14)
    else:
        sun = np.array(stage.sun(27, 106, 5.0, (1.0, .80, .55), 1.0))     # low, out of the east
    stage.heaven(sky.night(sun) if night else sky.morning(sun))
    stage.camera(eye, look, 62)
    px = (480, 270) if draft else (960, 540)
    develop(when, stage.light(*px, 48 if draft else 160), eye, sun, *stage.rays(*px), '_game' if plain else '')


def develop(when, o, eye, sun, look, far, name=''):
    """Light to picture: what the game's last passes do."""
    night = when == 'night'
    near, dist = np.clip(look @ sun, 0, 1), o['depth'] * far
    z, cover = eye[2] + look[..., 2] * np.minimum(dist, 900), tex.ndimage.uniform_filter((o['depth'] < 1e4).astype(float), 3)
    if night:
        lit = picture.mist(o['light'], dist, z, linear('#2a3a66') * .26, .0020, 0, 2.5, .008, eye[2], near, linear('#8fa6dd') * .35, cover)
        out = picture.tone(picture.glow(lit, .8, .28), 2.7, 1.32, saturation=1.12)
    else:
        lit = picture.mist(o['light'], dist, z, linear('#c9d6e2') * .95, .0010, 0, 2.5, .006, eye[2], near, linear('#ffd9a0') * 1.3, cover)
        out = picture.tone(picture.glow(lit, 1.1, .18), 1.05, 1.32, saturation=1.12)
    picture.save(f'{SHEETS}/scene_{when}{name}.png', out, True)


if __name__ == '__main__':
    args = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else []
    for when in [w for w in VIEW if w in args] or VIEW:
        for plain in (True,) if 'plain' in args else (False, True):
            shot(when, 'draft' in args, plain)

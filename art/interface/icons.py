"""Renders the items' icons from their kept models. Called by art/interface/make, which tells how; shrink.py makes them small."""
import math, os, sys

sys.path.insert(0, os.path.dirname(os.path.dirname(os.path.abspath(__file__))))
import bpy
import numpy as np
from lib import glb
from lib.people import look, tex
from lib.people.mesh import linear
from lib.people.model import ASSETS
from lib.people.solid import turn

OUT, SIZE = 'build/icons', 224
SEEN = np.array((0.45, 0.22, 1.0)) / np.linalg.norm((0.45, 0.22, 1.0))

# fmt: off
WORN = {  # what is cut from an outfit: armour, gloves, boots; and how far down the armour is shown
    'red': (0.735, 'a_leather', 'g_leather', 'b_leather'), 'steel': (0.60, 'a_chain', 'g_steel', 'b_steel'), 'plate': (0.60, 'a_plate', 'g_plate', 'b_plate'), 'dark': (0.55, 'a_dark', 'g_dark', 'b_dark'),
    's65_straja': (0.60, 's65_straja_armour', 's65_straja_gloves', 's65_straja_boots')}
LIKE = {  # items that share another one's model: their tint, and what their light becomes
    'w_holy': ('w_mace', (1.25, 1.0, 0.62), None), 'a_scale': ('a_chain', (0.95, 0.80, 0.50), None), 'w_keyboard': ('w_taser', None, None), 'w_mechkb': ('w_taser', None, 'leaf'), 'w_quantumkb': ('w_taser', None, 'wire2')}
# fmt: on
POLES = ('w_staff', 'w_crystal', 'w_arcane', 'w_spear')  # long things: only their upper half is shown


def pieces(file, *names):
    P = glb.read(f'{ASSETS}/{file}.glb')[0]
    return [P[n] for n in (names or P)]


def moved(part, A, keep=None):
    a, tri = part
    if keep is not None:
        t = tri.reshape(-1, 3)
        tri = t[keep(a['p'])[t].all(1)].ravel()
    n = a['n'] @ np.linalg.inv(A)
    return {**a, 'p': a['p'] @ A.T, 'n': n / np.linalg.norm(n, axis=1)[:, None]}, tri


def posed(name):
    """The parts of an item as its icon shows them, and the places that must lie inside."""
    if name in LIKE:
        like, tint, light = LIKE[name]
        P, inside = posed(like)
        for a, _ in P:
            if tint:
                a['col'] = np.clip(a['col'] * tint, 0, 1)
            if light:
                a['uv'] = np.where((np.abs(a['uv'] - tex.spot('wire')) < 1e-3).all(1)[:, None], tex.spot(light), a['uv'])
        return P, inside
    for outfit, (hem, *keys) in WORN.items():
        if name in keys:
            slot = keys.index(name)
            P = pieces('outfits/set_' + outfit, ('p_armour', 'p_gloves', 'p_boots')[slot])
            if outfit == 'dark':  # black on the bag's dark ground
                P[0][0]['col'] = np.minimum(P[0][0]['col'] * 2.4 + 0.01, 1)
            if slot == 0:
                P = [moved(P[0], np.eye(3), lambda p: p[:, 1] > hem - 0.002)]
            if slot == 1:  # one glove, its back to the eye and its fingers up; never a bare hand
                a, v = P[0][0], tex.spot('plain')[1]
                bare = np.abs(a['uv'][:, 1] - v) < 1e-3
                if outfit == 'red':
                    a['col'][bare] = a['col'][bare].mean(1)[:, None] / linear('#c98f6b').mean() * linear('#8a5a34')
                P = [moved(P[0], turn((0, 0, 1), 160) @ turn((0, 1, 0), -62), lambda p: p[:, 0] > 0)]
            if slot == 2:
                P = [moved(P[0], turn((0, 1, 0), 22))]
            return P, P[0][0]['p'][P[0][1]]
    P = pieces('items/' + name)
    A = np.eye(3)
    if name[0] == 'w' and name != 'w_taser':  # flat side to the eye, leaning; blades broader than they are, to be read when small
        wide = 1.0 if 'bow' in name else 1.25 if name in POLES else 1.5
        A = turn(SEEN, -42) @ turn((0, 1, 0), 24 if 'bow' in name else -66) @ np.diag((wide, 1, wide))
    a = P[0][0]
    if 'bow' in name:
        a['p'] = a['p'] + a['n'] * 0.006
    p = np.vstack([a['p'][a['p'][:, 1] > 0.36], (0, 0.36, 0)]) if name in POLES else a['p']
    return [moved(q, A) for q in P], p @ A.T


def shoot(name):
    P, inside = posed(name)
    look.clear_scene()
    for q in P:
        look.put(q)
    right = np.cross((0, 1, 0), SEEN)
    right /= np.linalg.norm(right)
    up = np.cross(SEEN, right)
    x, y = inside @ right, inside @ up
    c = right * (x.max() + x.min()) / 2 + up * (y.max() + y.min()) / 2
    cam = bpy.data.cameras.new('c')
    cam.type, cam.ortho_scale = 'ORTHO', max(np.ptp(x), np.ptp(y)) * 1.07
    co = bpy.data.objects.new('c', cam)
    d = c + SEEN * 8
    co.location = (d[0], -d[2], d[1])
    co.rotation_euler = (math.pi / 2 - math.asin(SEEN[1]), 0, math.atan2(SEEN[0], SEEN[2]))
    bpy.context.scene.collection.objects.link(co)
    bpy.context.scene.camera = co
    for power, colour, place, wide in ((4.2, (1, 0.84, 0.62), (-0.9, 0.9, 0.9), 8), (3.2, (0.55, 0.72, 1), (0.7, 0.5, -1.0), 12), (0.7, (0.8, 0.85, 1), (1.2, -0.2, 0.7), 40)):
        l = bpy.data.lights.new('s', 'SUN')
        l.energy, l.color, l.angle = power, colour, math.radians(wide)
        o = bpy.data.objects.new('s', l)
        x, y, z = place
        o.rotation_euler = (math.acos(y / math.sqrt(x * x + y * y + z * z)), 0, math.atan2(x, z))
        bpy.context.scene.collection.objects.link(o)
    bpy.context.scene.render.filepath = f'{OUT}/{name}.png'
    bpy.ops.render.render(write_still=True)


look.clear()
os.makedirs(OUT, exist_ok=True)
for f in os.listdir(OUT):
    os.remove(f'{OUT}/{f}')
sc, r = bpy.context.scene, bpy.context.scene.render
r.engine, r.resolution_x, r.resolution_y, r.film_transparent = 'CYCLES', SIZE, SIZE, True
r.image_settings.color_mode = 'RGBA'
sc.cycles.device, sc.cycles.samples, sc.cycles.use_denoising, sc.cycles.max_bounces, sc.cycles.seed = 'CPU', 40, False, 3, 1
sc.view_settings.view_transform, sc.view_settings.look = 'Filmic', 'Medium High Contrast'
sc.world = bpy.data.worlds.new('w')
sc.world.use_nodes = True
for i, v in enumerate(((0.42, 0.47, 0.56, 1), 0.75)):
    sc.world.node_tree.nodes['Background'].inputs[i].default_value = v

has = lambda file: os.path.exists(f'{ASSETS}/{file}.glb')
models = [f[:-4] for f in sorted(os.listdir(ASSETS + '/items')) if f.endswith('.glb') and f[:-4] not in ('w_spear', 'w_axe', 'w_keyboard', 'w_taser')]
names = models + [k for o, keys in WORN.items() if has('outfits/set_' + o) for k in keys[1:]] + list(LIKE)
for name in sys.argv[sys.argv.index('--') + 1 :] or names:
    shoot(name)

"""Renders the items' icons from their kept models. Called by art/interface/make, which tells how; shrink.py makes them small."""
import math, os, sys

ART = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
sys.path[:0] = [ART, ART + '/people']
import bpy
import numpy as np
from lib import glb
from lib.people import look, tex
from lib.people.mesh import linear, shade_corners
from lib.people.model import ASSETS, corners
from lib.people.solid import turn
from items import sets

OUT, SIZE = 'build/icons', 224
SEEN = np.array((0.45, 0.22, 1.0)) / np.linalg.norm((0.45, 0.22, 1.0))

# fmt: off
PIECES = {'armour': 'p_armour', 'gloves': 'p_gloves', 'boots': 'p_boots'}
PLAIN = {'a_leather': 'red', 'g_leather': 'red', 'b_leather': 'red', 'a_scale': 'steel'}  # outfits of things that name none
HEM = {'red': 0.735, 'dark': 0.55}  # how far down an armour is shown; others: 0.60
LIKE = {  # items that share another one's model: their tint, and what their light becomes
    'w_holy': ('w_mace', (1.9, 1.35, 0.5), None), 'a_scale': ('a_chain', (1.5, 1.05, 0.42), None), 'w_keyboard': ('w_taser', None, None), 'w_mechkb': ('w_taser', None, 'leaf'), 'w_quantumkb': ('w_taser', None, 'wire2')}
TINTS = {  # of the class sets' gloves: metal, light
    's40_straja': ('#b9784a', 'ember'), 's65_straja': ('#7f9a5c', 'leaf'), 's85_straja': ('#a9bccf', 'wire'), 's40_prapad': ('#8d4a4a', 'ember'), 's65_prapad': ('#5f78b8', 'wire'), 's85_prapad': ('#6a5590', 'wire2'),
    's40_legamant': ('#d8b271', 'ember'), 's65_legamant': ('#5fa7a5', 'wire'), 's85_legamant': ('#f0cf6a', 'ember')}
# fmt: on
ROWS = {r[0]: (r[1], r[0] if r[2] == '-' else r[2], *r[3:]) for r in (l.split() for l in open('build/icons.txt'))}  # icon: slot, model, outfit, class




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
        P, inside = posed(like) if like in ROWS else held(like)
        for a, _ in P:
            if tint:
                a['col'] = np.clip(a['col'] * tint, 0, 1)
            if light:
                a['uv'] = np.where((np.abs(a['uv'] - tex.spot('wire')) < 1e-3).all(1)[:, None], tex.spot(light), a['uv'])
        return P, inside
    slot, model, outfit, klass = ROWS[name]
    if slot in PIECES:
        outfit = outfit if outfit != '-' else PLAIN[name]
        P = pieces('outfits/set_' + outfit, PIECES[slot])
        if outfit == 'dark':  # black on the bag's dark ground
            P[0][0]['col'] = np.minimum(P[0][0]['col'] * 2.4 + 0.01, 1)
        if slot == 'armour':
            P = [moved(P[0], np.eye(3), lambda p: p[:, 1] > HEM.get(outfit, 0.60) - 0.002)]
        if slot == 'gloves':  # one glove, its back to the eye and its fingers up; never a bare hand
            a, v = P[0][0], tex.spot('plain')[1]
            bare = np.abs(a['uv'][:, 1] - v) < 1e-3
            if outfit == 'red':
                a['col'][bare] = a['col'][bare].mean(1)[:, None] / linear('#c98f6b').mean() * linear('#8a5a34')
            P = [moved(P[0], turn((0, 0, 1), 160) @ turn((0, 1, 0), -62), lambda p: p[:, 0] > 0)]
        if slot == 'boots':
            P = [moved(P[0], turn((0, 1, 0), 22))]
        return P, P[0][0]['p'][P[0][1]]
    if model == 'w_taser':
        return gloves(name)
    return held(model, slot, klass)


def gloves(name):
    """A hacker's, in the colours of their set."""
    of = name[: -len('_hacker')]
    metal, light = TINTS[of]
    P, inside = held(of, klass='hacker')
    for a, _ in P:
        grey = a['col'].mean(1)[:, None]
        a['col'] = np.clip(0.2 * a['col'] + 0.75 * grey * linear(metal) / linear(metal).mean(), 0, 1)
        for lamp in tex.LIGHTS:
            a['uv'] = np.where((np.abs(a['uv'] - tex.spot(lamp)) < 1e-3).all(1)[:, None], tex.spot(light), a['uv'])
    return P, inside


def held(model, slot='weapon', klass='-'):
    """A thing in the hand: weapons lie aslant, their flat side to the eye; blades broader than they are, to be read when small."""
    P = [corners(shade_corners([sets.gloves(model)], drop=False)[0])] if model in sets.SETS else pieces('items/' + model)
    A, bow, pole = np.eye(3), 'bow' in model or klass == 'vanator', model == 'w_spear' or klass == 'mag'
    if slot == 'weapon' and model != 'w_taser' and klass != 'hacker':
        wide = 1.0 if bow else 1.25 if pole else 1.5
        A = turn(SEEN, -42) @ turn((0, 1, 0), 24 if bow else -66) @ np.diag((wide, 1, wide))
    a = P[0][0]
    if bow:
        a['p'], a['col'] = a['p'] + a['n'] * 0.013, np.clip(a['col'] * 1.7, 0, 1)  # thin and dark, it would be lost
    p = np.vstack([a['p'][a['p'][:, 1] > 0.36], (0, 0.36, 0)]) if pole else a['p']  # of long things only the upper half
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
sc, r = bpy.context.scene, bpy.context.scene.render
r.engine, r.resolution_x, r.resolution_y, r.film_transparent = 'CYCLES', SIZE, SIZE, True
r.image_settings.color_mode = 'RGBA'
sc.cycles.device, sc.cycles.samples, sc.cycles.use_denoising, sc.cycles.max_bounces, sc.cycles.seed = 'CPU', 40, False, 3, 1
sc.view_settings.view_transform, sc.view_settings.look = 'Filmic', 'Medium High Contrast'
sc.world = bpy.data.worlds.new('w')
sc.world.use_nodes = True
for i, v in enumerate(((0.42, 0.47, 0.56, 1), 0.75)):
    sc.world.node_tree.nodes['Background'].inputs[i].default_value = v

for name in sys.argv[sys.argv.index('--') + 1 :] or ROWS:
    shoot(name)

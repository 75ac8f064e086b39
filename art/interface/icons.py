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
from lib.people.move import bend, pose, solve
from lib.people.solid import turn
from items import sets

OUT, SIZE = 'build/icons', 224
BONES = []  # of what was read last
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
# How gloves and boots lie, by tier and form of their set or by their own name: which one (1 left, -1 right), how far it is turned about itself,
# leans and lies aside, in degrees and metres. A set's family opens the hands and tips the boots in its own way.
HANDS = {
    's40': [(1, 0, -12, 0, 0)], 's65': [(-1, 0, 38, 0, 0)], 's85': [(1, 0, -26, -0.09, 0), (-1, 0, 26, 0.09, 0)], 's85_a': [(1, 0, 36, -0.06, 0), (-1, 0, -36, 0.06, 0)], 's85_l': [(1, 0, 4, -0.09, 0.03), (-1, 0, -4, 0.09, -0.03)],
    'leather': [(1, 0, 165, 0, 0)], 'steel': [(1, 90, -40, 0, 0)], 'plate': [(1, 0, 78, 0, 0)], 'dark': [(-1, 40, 90, 0, 0)], 'aram': [(1, 0, 8, -0.08, 0), (-1, 0, 172, 0.08, 0)], 'cer': [(-1, 90, -64, 0, 0)]}
FEET = {
    's40': [(1, 80, 0, 0, 0)], 's65': [(1, 24, 0, 0.08, 0), (-1, -24, 0, -0.08, 0)], 's85': [(1, 75, 14, 0.13, 0), (-1, 75, -26, -0.13, 0.04)], 's85_a': [(1, 10, 30, 0.02, 0), (-1, -10, -30, -0.02, 0)], 's85_l': [(1, 70, -34, 0.15, 0), (-1, -70, 34, -0.15, 0)],
    'leather': [(1, 60, 0, 0, 0), (-1, 60, 62, 0.12, -0.10)], 'steel': [(1, 90, 0, 0.03, 0), (-1, 90, 0, -0.03, 0.05)], 'plate': [(1, -8, 0, 0.07, 0), (-1, 8, 0, -0.07, 0)], 'dark': [(1, 100, 40, 0, 0), (-1, 60, 0, 0, 0)], 'aram': [(1, -70, 12, 0, 0), (-1, 70, -12, 0, 0)], 'cer': [(1, 80, -52, 0, 0)]}
OPEN = {'prapad': 0.55, 'legamant': 1, 'leather': 0.8, 'aram': 1, 'dark': 0.3}
TIPPED = {'prapad': -27, 'legamant': 27}
ASIDE = {'prapad': 80}  # hands seen from the thumb
# fmt: on
ROWS = {r[0]: (r[1], r[0] if r[2] == '-' else r[2], *r[3:]) for r in (l.split() for l in open('build/icons.txt'))}  # icon: slot, model, outfit, class


def pieces(file, *names):
    P, BONES[:] = glb.read(f'{ASSETS}/{file}.glb')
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
        if slot == 'gloves':  # their backs to the eye and their fingers up; never bare hands
            a, v = P[0][0], tex.spot('plain')[1]
            bare = np.abs(a['uv'][:, 1] - v) < 1e-3
            if outfit == 'red':
                a['col'][bare] = a['col'][bare].mean(1)[:, None] / linear('#c98f6b').mean() * linear('#8a5a34')
        if slot in ('gloves', 'boots'):
            P = laid(P[0], slot, name)
            return P, np.vstack([a['p'][tri] for a, tri in P])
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


def laid(part, slot, name):
    """Gloves or boots so that each pair has an outline of its own."""
    words, hands = name.split('_'), slot == 'gloves'
    own = '_'.join(w for w in words if w in FEET or w in ('a', 'l')) or 'leather'
    family = next((w for w in words if w in OPEN or w in TIPPED), '')
    a, tri = part
    if hands:
        wide = np.array([OPEN.get(family, 0)])
        a = bend({**a, 'w': dict(zip(BONES, a['w'].T))}, solve({**pose(), 'L.open': wide, 'R.open': wide}))
    right = np.cross((0, 1, 0), SEEN)
    right /= np.linalg.norm(right)
    up, out = np.cross(SEEN, right), []
    for side, about, lean, x, y in (HANDS if hands else FEET)[own]:
        one, t = moved((a, tri), np.eye(3), lambda p: p[:, 0] * side > 0)
        one['p'] = one['p'] - (one['p'][t].max(0) + one['p'][t].min(0)) / 2
        A = turn((0, 1, 0), about + hands * side * ASIDE.get(family, 0)) @ (turn((0, 0, 1), 160 * side) @ turn((0, 1, 0), -62 * side) if hands else np.eye(3))
        pair = [moved((one, t), A)]
        if (of := '_'.join(words[:2])) in sets.SETS and of[0] == 's':
            pair.append(signed(pair[0], of, 0.27 if hands else 0.80, np.column_stack([SEEN, up, np.cross(SEEN, up)])))
        for part in pair:
            one, t = moved(part, turn(SEEN, lean))
            one['p'] = one['p'] + right * x + up * y
            out.append(moved((one, t), np.eye(3) if hands else turn(SEEN, TIPPED.get(family, 0))))
    return out


def signed(part, of, high, eye):
    """The set's sign, laid on the cuff's or the shaft's near side."""
    p = part[0]['p'][part[1]]
    y = p[:, 1]
    row = p[np.abs((y - y.min()) / np.ptp(y) - high) < 0.08]
    a, tri = moved(corners(shade_corners([sets.sign(of, 0.042)], drop=False)[0]), eye)
    a['p'] = a['p'] + row[np.argsort(row @ SEEN)[-12:]].mean(0) + SEEN * 0.012
    return a, tri


def stouter(a, by):
    """A bow's limbs or its string, thicker about their own middle; what is tied to them only moves aside."""
    y = a['p'][:, 1]
    rows = [a['p'][np.abs(y - h) < 0.05] for h in np.arange(y.min(), y.max() + 0.03, 0.03)]
    mid = np.array([np.median(r, 0) for r in rows if len(r)])
    out = a['p'] - np.column_stack([np.interp(y, mid[:, 1], mid[:, 0]), y, np.interp(y, mid[:, 1], mid[:, 2])])
    far = np.linalg.norm(out, axis=1)[:, None]
    return a['p'] + out * np.minimum(2.2, by / np.maximum(far, 1e-4))


def held(model, slot='weapon', klass='-'):
    """A thing in the hand: weapons lie aslant, their flat side to the eye; blades broader than they are, to be read when small."""
    P = [corners(shade_corners([sets.gloves(model)], drop=False)[0])] if model in sets.SETS else pieces('items/' + model)
    A, bow, pole = np.eye(3), 'bow' in model or klass == 'vanator', model == 'w_spear' or klass == 'mag'
    if slot == 'weapon' and model != 'w_taser' and klass != 'hacker':
        wide = 1.25 if pole else 1.5
        A = turn(SEEN, -42) @ turn((0, 1, 0), 24 if bow else -66) @ np.diag((1.5, 0.74, 1.2) if bow else (wide, 1, wide))
    a = P[0][0]
    if bow:  # thin and dark, it would be lost
        for q in P:
            q[0]['p'] = stouter(q[0], 0.016 if q is P[0] else 0.005)
        a['col'] = np.clip(a['col'] * 1.7, 0, 1)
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

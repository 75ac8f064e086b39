"""Pictures of what was made: meshes are set side by side in one scene and rendered on the CPU."""
import bpy, math
import numpy as np

from . import tex
from .model import SHEET, corners


def _material():
    """The one material of all people: trim sheet times the face's colour, its light, its roughness and metal."""
    m = bpy.data.materials.get('people')
    if m:
        return m
    m = bpy.data.materials.new('people')
    m.use_nodes = True
    nt = m.node_tree
    b = nt.nodes['Principled BSDF']
    link = nt.links.new

    def image(n, data):
        t = nt.nodes.new('ShaderNodeTexImage')
        t.image = bpy.data.images.load(f'{SHEET}/{n}.png', check_existing=True)
        if data:
            t.image.colorspace_settings.name = 'Non-Color'
            t.interpolation = 'Closest'
        return t

    c = nt.nodes.new('ShaderNodeVertexColor')
    c.layer_name = 'Col'
    x = nt.nodes.new('ShaderNodeMixRGB')
    x.blend_type = 'MULTIPLY'
    x.inputs[0].default_value = 1
    link(image('trim', 0).outputs[0], x.inputs[1])
    link(c.outputs[0], x.inputs[2])
    link(x.outputs[0], b.inputs['Base Color'])
    link(image('glow', 0).outputs[0], b.inputs['Emission'])
    b.inputs['Emission Strength'].default_value = 2.5
    s = nt.nodes.new('ShaderNodeSeparateColor')
    link(image('matter', 1).outputs[0], s.inputs[0])
    link(s.outputs[1], b.inputs['Roughness'])
    link(s.outputs[2], b.inputs['Metallic'])
    b.inputs['Specular'].default_value = 0.35
    return m


def clear():
    bpy.ops.wm.read_factory_settings(use_empty=True)


def clear_scene():
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    for m in list(bpy.data.meshes):
        bpy.data.meshes.remove(m)


def put(mesh, at=(0, 0, 0), yaw=0):
    """A Mesh, or one already split into (corners, triangles), into the scene. Game axes (y up) become Blender's (z up)."""
    a, tri = mesh if isinstance(mesh, tuple) else corners(mesh)
    n, f = len(a['p']), len(tri) // 3
    up = lambda v: np.column_stack([v[:, 0], -v[:, 2], v[:, 1]])
    me = bpy.data.meshes.new('m')
    me.vertices.add(n)
    me.vertices.foreach_set('co', up(a['p']).ravel())
    me.loops.add(3 * f)
    me.loops.foreach_set('vertex_index', tri)
    me.polygons.add(f)
    me.polygons.foreach_set('loop_start', np.arange(f) * 3)
    me.polygons.foreach_set('loop_total', np.full(f, 3))
    me.polygons.foreach_set('use_smooth', [True] * f)
    me.update(calc_edges=True)
    me.color_attributes.new('Col', 'FLOAT_COLOR', 'POINT').data.foreach_set('color', np.column_stack([a['col'], np.ones(n)]).ravel())
    me.uv_layers.new(name='UV').data.foreach_set('uv', (a['uv'] * (1, -1) + (0, 1))[tri].ravel())
    me.use_auto_smooth = True
    me.auto_smooth_angle = math.pi
    me.normals_split_custom_set_from_vertices(up(a['n']).tolist())
    me.materials.append(_material())
    ob = bpy.data.objects.new('m', me)
    bpy.context.scene.collection.objects.link(ob)
    ob.location = (at[0], -at[2], at[1])
    ob.rotation_euler = (0, 0, math.radians(yaw))
    return ob


def ground(up, wide, deep, colour=(0.23, 0.24, 0.2, 1)):
    """A slab to stand on."""
    me = bpy.data.meshes.new('ground')
    me.from_pydata([(x, y, up) for x, y in ((-wide, -deep), (wide, -deep), (wide, deep), (-wide, deep))], [], [(0, 1, 2, 3)])
    me.materials.append(_plain('ground', colour))
    bpy.context.scene.collection.objects.link(bpy.data.objects.new('ground', me))


def _plain(name, colour):
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    m.node_tree.nodes['Principled BSDF'].inputs['Base Color'].default_value = colour
    return m


def shoot(
    path,
    size=(1200, 800),
    centre=(0, 0.9, 0),
    height=2.1,
    tilt=6,
    yaw=0,
    lens=None,
    samples=40,
    night=False,
    floor=True,
    dist=12,
):
    """Render. Without lens: flat view that shows `height` metres; with lens: a camera at `dist` metres."""
    sc = bpy.context.scene
    cam = bpy.data.cameras.new('c')
    co = bpy.data.objects.new('c', cam)
    sc.collection.objects.link(co)
    t, y = math.radians(tilt), math.radians(yaw)
    d = np.array([math.sin(y) * math.cos(t), -math.cos(y) * math.cos(t), math.sin(t)])
    c = np.array([centre[0], -centre[2], centre[1]])
    co.location = c + d * dist
    co.rotation_euler = (math.pi / 2 - t, 0, y)
    if lens:
        cam.lens = lens
    else:
        cam.type = 'ORTHO'
        cam.ortho_scale = height * max(1, size[0] / size[1])
    sc.camera = co

    def sun(e, col, rot, soft):
        l = bpy.data.lights.new('s', 'SUN')
        l.energy = e
        l.color = col
        l.angle = math.radians(soft)
        o = bpy.data.objects.new('s', l)
        o.rotation_euler = [math.radians(a) for a in rot]
        sc.collection.objects.link(o)

    w = bpy.data.worlds.new('w')
    w.use_nodes = True
    sc.world = w
    bg = w.node_tree.nodes['Background'].inputs
    if night:
        sun(0.5, (0.6, 0.7, 1), (50, 0, 35), 4)
        sun(0.9, (1, 0.3, 0.8), (65, 0, -140), 4)
        bg[0].default_value = (0.05, 0.07, 0.12, 1)
        bg[1].default_value = 1
    else:
        sun(2.7, (1, 0.88, 0.70), (48, 0, 38 + yaw), 2)
        sun(0.5, (0.6, 0.75, 1), (60, 0, -150 + yaw), 10)
        bg[0].default_value = (0.38, 0.50, 0.68, 1)
        bg[1].default_value = 0.62
    if floor:
        ground(0, 60, 60, (0.05, 0.055, 0.07, 1) if night else (0.23, 0.24, 0.2, 1))
    r = sc.render
    r.engine = 'CYCLES'
    sc.cycles.device = 'CPU'
    sc.cycles.samples = samples
    sc.cycles.use_denoising = False
    sc.cycles.max_bounces = 3
    sc.cycles.seed = 1
    r.resolution_x, r.resolution_y = size
    r.filepath = path
    sc.view_settings.view_transform = 'Filmic'
    sc.view_settings.look = 'Medium High Contrast'
    r.image_settings.color_mode = 'RGB'
    r.image_settings.compression = 90
    bpy.ops.render.render(write_still=True)
    _smaller(path)


def _smaller(path, colours=256):
    """The picture with a palette of its own: a third of the size."""
    im = bpy.data.images.load(path)
    w, h = im.size
    a = np.empty(w * h * 4, np.float32)
    im.pixels.foreach_get(a)
    bpy.data.images.remove(im)
    a = a.reshape(h, w, 4)[::-1, :, :3]
    q = np.clip((a * 63 + 0.5), 0, 63).astype(int)
    code = (q[..., 0] * 64 + q[..., 1]) * 64 + q[..., 2]
    u, inv, n = np.unique(code, return_inverse=True, return_counts=True)
    P = np.column_stack([u // 4096, u // 64 % 64, u % 64]) / 63.0
    wt = n**0.6
    C = P[np.argsort(-wt)[np.linspace(0, len(u) - 1, min(colours, len(u))).astype(int)]]
    for _ in range(14):
        k = np.argmin(((P * P).sum(1)[:, None] - 2 * P @ C.T) + (C * C).sum(1), 1)
        s = np.bincount(k, wt, len(C))
        C = np.where(
            s[:, None] > 0,
            np.column_stack([np.bincount(k, wt * P[:, i], len(C)) for i in range(3)]) / np.maximum(s, 1e-9)[:, None],
            P[np.random.RandomState(1).randint(len(P), size=len(C))],
        )
    k = np.argmin(((P * P).sum(1)[:, None] - 2 * P @ C.T) + (C * C).sum(1), 1)
    tex.png(path, C[k][inv.ravel()].reshape(h, w, 3))

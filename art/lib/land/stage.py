"""Previews: puts Parts into Blender with the same materials the game uses, lights them and takes the picture."""
import os
import tempfile
import numpy as np
import bpy
from mathutils import Vector
from . import ASSETS, picture
from .model import shown
from .material import MATERIALS, light as material_light

TEX = ASSETS + '/world/textures/'
MORNING = (.36, .48, .64), (.40, .29, .17)                                 # the game's light from above and from below
AMBIENT = None                                                             # colours from above and below: light it as the game does


def clear(ambient=None):
    """An empty stage. ambient: two colours, the light from above and from below. Then nothing bounces and no sky is
    asked for: sun, lamps, these two colours and what is baked into the vertices must do, as on a weak machine."""
    global AMBIENT
    AMBIENT = ambient
    bpy.ops.wm.read_factory_settings(use_empty=True)
    s = bpy.context.scene
    s.render.engine = 'CYCLES'
    s.cycles.device = 'CPU'
    s.cycles.use_denoising = False
    s.cycles.max_bounces, s.cycles.transparent_max_bounces = 0 if ambient else 5, 24
    s.cycles.sample_clamp_indirect = 4.0
    s.cycles.use_adaptive_sampling = True
    s.cycles.adaptive_threshold = 0.02
    s.cycles.caustics_reflective = s.cycles.caustics_refractive = False
    s.view_settings.view_transform = 'Raw'
    return s


def image(path, colour=True):
    """colour: written for the screen; otherwise plain numbers."""
    im = bpy.data.images.load(path, check_existing=True)
    im.colorspace_settings.name = 'sRGB' if colour else 'Non-Color'
    return im


def add_ambient(mat, colour, normal, shader):
    """The game's ambient light on top of a shader: colour x a blend of two colours by how far the face looks up."""
    if not AMBIENT:
        return shader
    N, L = mat.node_tree.nodes, mat.node_tree.links
    sep, half, blend, glow, both = (N.new('ShaderNode' + k) for k in ('SeparateXYZ', 'MapRange', 'MixRGB', 'Emission', 'AddShader'))
    L.new(normal or N.new('ShaderNodeNewGeometry').outputs['Normal'], sep.inputs[0])
    half.inputs[1].default_value = -1
    L.new(sep.outputs[2], half.inputs[0]); L.new(half.outputs[0], blend.inputs[0])
    blend.inputs[1].default_value, blend.inputs[2].default_value = (*AMBIENT[1], 1), (*AMBIENT[0], 1)
    lit = N.new('ShaderNodeMixRGB'); lit.blend_type = 'MULTIPLY'; lit.inputs[0].default_value = 1
    L.new(blend.outputs[0], lit.inputs[1]); L.new(colour, lit.inputs[2])
    L.new(lit.outputs[0], glow.inputs[0]); L.new(shader, both.inputs[0]); L.new(glow.outputs[0], both.inputs[1])
    return both.outputs[0]


def material(name):
    """The preview twin of a line in lib/material.py."""
    if name in bpy.data.materials:
        return bpy.data.materials[name]
    m = MATERIALS[name]
    mat = bpy.data.materials.new(name)
    mat.use_nodes = True
    N, L = mat.node_tree.nodes, mat.node_tree.links
    N.clear()
    out, pbr = N.new('ShaderNodeOutputMaterial'), N.new('ShaderNodeBsdfPrincipled')
    col = N.new('ShaderNodeVertexColor'); col.layer_name = 'col'
    colour = col.outputs[0]

    def times(a, b):
        n = N.new('ShaderNodeMixRGB'); n.blend_type = 'MULTIPLY'; n.inputs[0].default_value = 1
        L.new(a, n.inputs[1]); L.new(b, n.inputs[2])
        return n.outputs[0]

    def tex(path, is_colour):
        n = N.new('ShaderNodeTexImage'); n.image = image(path, is_colour)
        return n
    pbr.inputs['Roughness'].default_value = m.get('rough', 0.9)
    pbr.inputs['Metallic'].default_value = m.get('metal', 0.0)
    pbr.inputs['Specular'].default_value = 0.35
    if m.get('tex'):
        colour = times(colour, tex(f"{TEX}{m['tex']}_diff.jpg", True).outputs[0])
        arm = N.new('ShaderNodeSeparateRGB'); L.new(tex(f"{TEX}{m['tex']}_arm.jpg", False).outputs[0], arm.inputs[0])
        L.new(arm.outputs[1], pbr.inputs['Roughness'])
        bump = N.new('ShaderNodeNormalMap'); bump.inputs[0].default_value = 1.0
        L.new(tex(f"{TEX}{m['tex']}_nor.jpg", False).outputs[0], bump.inputs[1]); L.new(bump.outputs[0], pbr.inputs['Normal'])
    last = pbr.outputs[0]
    if m.get('leaf'):
        pic = tex(f"{ASSETS}/world/{m['picture']}", True)
        colour = times(colour, pic.outputs[0])
        soft, mixed = N.new('ShaderNodeBsdfTranslucent'), N.new('ShaderNodeMixShader')
        warm = N.new('ShaderNodeRGB'); warm.outputs[0].default_value = (1.25, 1.35, 0.55, 1)
        L.new(times(colour, warm.outputs[0]), soft.inputs[0])
        mixed.inputs[0].default_value = 0.38
        L.new(last, mixed.inputs[1]); L.new(soft.outputs[0], mixed.inputs[2])
        last = add_ambient(mat, colour, None, mixed.outputs[0])
        hole, cut, gate = N.new('ShaderNodeBsdfTransparent'), N.new('ShaderNodeMixShader'), N.new('ShaderNodeMath')
        gate.operation = 'GREATER_THAN'; gate.inputs[1].default_value = m['leaf']
        L.new(pic.outputs[1], gate.inputs[0]); L.new(gate.outputs[0], cut.inputs[0])
        L.new(hole.outputs[0], cut.inputs[1]); L.new(last, cut.inputs[2])
        last = cut.outputs[0]
        pbr.inputs['Roughness'].default_value = 0.75; pbr.inputs['Specular'].default_value = 0.15
    else:
        last = add_ambient(mat, colour, bump.outputs[0] if m.get('tex') else None, last)
    L.new(colour, pbr.inputs['Base Color'])
    if given_off := material_light(m):
        pbr.inputs['Emission'].default_value = (*given_off[0], 1)
        pbr.inputs['Emission Strength'].default_value = given_off[1]
    if not m.get('leaf') and not m.get('soft'):                            # as in the game, a face is not seen from behind
        geo, path, both, gone, side = (N.new('ShaderNode' + k) for k in ('NewGeometry', 'LightPath', 'Math', 'BsdfTransparent', 'MixShader'))
        both.operation = 'MULTIPLY'
        L.new(geo.outputs['Backfacing'], both.inputs[0]); L.new(path.outputs['Is Camera Ray'], both.inputs[1])
        L.new(both.outputs[0], side.inputs[0]); L.new(last, side.inputs[1]); L.new(gone.outputs[0], side.inputs[2])
        last = side.outputs[0]
    L.new(last, out.inputs[0])
    return mat


def put(part, name='thing', at=(0, 0, 0), turn=0.0, size=1.0):
    """A Part as a Blender object."""
    me = bpy.data.meshes.new(name)
    K, F = len(part.co), len(part.n)
    me.vertices.add(K); me.vertices.foreach_set('co', part.co.ravel())
    me.loops.add(K); me.loops.foreach_set('vertex_index', np.arange(K))
    me.polygons.add(F)
    me.polygons.foreach_set('loop_start', np.cumsum(part.n) - part.n); me.polygons.foreach_set('loop_total', part.n)
    names = list(dict.fromkeys(part.mat))
    for m in names:
        me.materials.append(material(m))
    me.polygons.foreach_set('material_index', [names.index(m) for m in part.mat])
    me.uv_layers.new(name='uv').data.foreach_set('uv', part.uv.ravel())
    me.color_attributes.new('col', 'FLOAT_COLOR', 'CORNER').data.foreach_set('color', np.c_[shown(part, 1.0 if AMBIENT else 0.45), np.ones(K)].ravel())
    me.polygons.foreach_set('use_smooth', np.ones(F, bool))
    me.update()
    me.use_auto_smooth = True
    me.normals_split_custom_set(part.no.tolist())
    ob = bpy.data.objects.new(name, me)
    return place(ob, at, turn, size)


def place(ob, at=(0, 0, 0), turn=0.0, size=1.0):
    """turn: degrees about the upright."""
    ob.location, ob.rotation_euler[2] = at, np.radians(turn)
    ob.scale = (size,) * 3
    bpy.context.scene.collection.objects.link(ob)
    return ob


def sun(height=42, side=-50, strength=3.4, colour=(1.0, 0.90, 0.74), soft=1.5):
    """side: degrees from the -y axis (the viewer's back), negative = from the left."""
    l = bpy.data.lights.new('sun', 'SUN')
    l.energy, l.color, l.angle = strength, colour, np.radians(soft)
    ob = bpy.data.objects.new('sun', l)
    a, h = np.radians(side), np.radians(height)
    way = Vector((np.sin(a) * np.cos(h), -np.cos(a) * np.cos(h), np.sin(h)))
    ob.rotation_euler = way.to_track_quat('Z', 'Y').to_euler()
    bpy.context.scene.collection.objects.link(ob)
    return way


def sky(low=(0.80, 0.83, 0.84), high=(0.30, 0.48, 0.78), strength=0.9, ground=(0.30, 0.26, 0.18)):
    """A plain sky: ground, horizon, height."""
    w = bpy.data.worlds.new('sky'); bpy.context.scene.world = w
    w.use_nodes = True
    N, L = w.node_tree.nodes, w.node_tree.links
    co, sep, ramp = N.new('ShaderNodeTexCoord'), N.new('ShaderNodeSeparateXYZ'), N.new('ShaderNodeValToRGB')
    half = N.new('ShaderNodeMapRange'); half.inputs[1].default_value = -1
    L.new(co.outputs['Generated'], sep.inputs[0]); L.new(sep.outputs[2], half.inputs[0]); L.new(half.outputs[0], ramp.inputs[0])
    e = ramp.color_ramp.elements
    e[0].position, e[0].color = 0.47, (*ground, 1)
    e[1].position, e[1].color = 0.97, (*high, 1)
    e.new(0.505).color = (*low, 1)
    L.new(ramp.outputs[0], N['Background'].inputs[0]); N['Background'].inputs[1].default_value = strength
    return w


def camera(eye, look, angle=40):
    """angle: of the picture's longer side, in degrees."""
    c = bpy.data.cameras.new('eye')
    c.angle = np.radians(angle); c.clip_end = 5000
    ob = bpy.data.objects.new('eye', c)
    ob.location = eye
    ob.rotation_euler = (Vector(eye) - Vector(look)).to_track_quat('Z', 'Y').to_euler()
    bpy.context.scene.collection.objects.link(ob)
    bpy.context.scene.camera = ob
    return ob


def light(width, height, samples=64):
    """Renders. Returns linear light, and the depth of every pixel."""
    s = bpy.context.scene
    s.render.resolution_x, s.render.resolution_y, s.render.resolution_percentage = width, height, 100
    s.cycles.samples = samples
    v = s.view_layers[0]
    v.use_pass_z = True
    s.use_nodes = True
    t = s.node_tree; t.nodes.clear()
    src = t.nodes.new('CompositorNodeRLayers')
    folder = tempfile.mkdtemp()
    f = t.nodes.new('CompositorNodeOutputFile'); f.base_path = folder
    f.format.file_format, f.format.color_depth, f.format.exr_codec = 'OPEN_EXR', '32', 'ZIP'
    f.file_slots.clear()
    passes = dict(light='Image', depth='Depth')
    for k, p in passes.items():
        f.file_slots.new(k)
        t.links.new(src.outputs[p], f.inputs[k])
    bpy.ops.render.render()
    out = {}
    for k in passes:
        path = f'{folder}/{k}{s.frame_current:04d}.exr'
        im = bpy.data.images.load(path)
        im.colorspace_settings.name = 'Non-Color'
        a = np.empty(width * height * 4, 'f'); im.pixels.foreach_get(a)
        out[k] = a.reshape(height, width, 4)[::-1, :, :3].astype(float)
        bpy.data.images.remove(im); os.remove(path)
    os.rmdir(folder)
    out['depth'] = out['depth'][..., 0]
    return out


def man(at=(0, 0, 0)):
    """A plain figure of 1.8 m to judge sizes by."""
    from .shape import lathe, total
    p = [lathe([(0, .07), (.1, .06), (.5, .075), (.92, .10)], 'stone', 'plain').at(x) for x in (-.10, .10)]
    p += [lathe([(.85, .17), (1.1, .16), (1.4, .21), (1.5, .16), (1.55, .07)], 'stone', 'plain', sides=10).size(1, .65, 1)]
    p += [lathe([(.75, .04), (1.1, .05), (1.45, .06)], 'stone', 'plain').at(x) for x in (-.27, .27)]
    p += [lathe([(1.55, .05), (1.6, .09), (1.7, .105), (1.77, .08), (1.8, .02)], 'stone', 'plain', sides=10)]
    return put(total(p), 'man', at)


def day():
    """An empty stage in the game's own light of a morning."""
    clear(ambient=MORNING)
    sky(strength=1.0)


def sheet(path, part, views=((0, 6), (38, 16), (205, 20)), px=340, tall=1.0, samples=12, ground=0.0, man_at=None, zoom=1.0):
    """From the front, as a player walks up to it, and from behind, beside a man. views: (turned by, looked down by) in
    degrees."""
    day()
    put(part)
    lo, hi = part.co.min(0), part.co.max(0)
    mid, r = (lo + hi) / 2, np.linalg.norm(hi - lo) / 2
    man(man_at or (lo[0] - 0.6, hi[1] * 0.5, ground))
    earth(ground)
    frames = []
    for turn, down in views:
        for ob in list(bpy.data.objects):
            if ob.name.startswith(('sun', 'eye')):
                bpy.data.objects.remove(ob)
        sun(36, turn - 52, 5.0, (1.0, .84, .62))
        a, h = np.radians(turn), np.radians(down)
        far = r / np.sin(np.radians(15)) * 0.98 / zoom
        eye = mid + far * np.array([np.sin(a) * np.cos(h), -np.cos(a) * np.cos(h), np.sin(h)])
        eye[2] = max(eye[2], ground + 0.4)
        camera(eye, mid, 30)
        frames.append(picture.tone(light(px, int(px * tall), samples)['light'], 1.05, 1.32, saturation=1.12))
    picture.save(path, np.concatenate(frames, 1))


def earth(ground=0.0, r=400, colour=(0.36, 0.34, 0.24)):
    """Plain ground to stand on."""
    from .shape import mesh
    return put(mesh([(-r, -r, ground), (r, -r, ground), (r, r, ground), (-r, r, ground)], [(0, 1, 2, 3)], colour, 'plain'), 'earth')

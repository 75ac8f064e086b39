"""Writes model files (binary glTF 2.0): named pieces, still or on a skeleton, and clips by name.

Pictures stay outside, shared by all files that use them; a file only names them. Own writer, because the game needs
bones in our order, small clips and colours that stay crisp at the edges. Game axes: +Y up, +Z forward; metres.

    f = File('assets/village/v_well.glb')
    wood = f.material('wood', colour='assets/world/textures/wood_diff.jpg', rough=0.9)
    f.piece('v_well', [(wood, dict(p=places, n=normals, uv=uv, col=colours), triangles)])
    f.save()
"""
import json, os, struct
import numpy as np

F32, U16, I16, U8, U32 = 5126, 5123, 5122, 5121, 5125
KIND = {F32: '<f4', U16: '<u2', I16: '<i2', U8: 'u1', U32: '<u4'}
REPEAT, CLAMP, NEAR = (9729, 9987, 10497), (9729, 9987, 33071), (9728, 9728, 10497)  # how a picture is read


class File:
    def __init__(s, path):
        s.path, s.bin, s.bones, s.motion = path, bytearray(), [], bytearray()
        s.j = {k: [] for k in ('nodes', 'meshes', 'accessors', 'bufferViews', 'materials', 'textures', 'images', 'samplers')}
        s.roots = []

    # ---------------------------------------------------------------- numbers

    def view(s, data, target=None):
        while len(s.bin) % 4:
            s.bin += b'\0'
        s.j['bufferViews'].append(dict(buffer=0, byteOffset=len(s.bin), byteLength=len(data), **({'target': target} if target else {})))
        s.bin += data
        return len(s.j['bufferViews']) - 1

    def accessor(s, a, kind, comp, target=None, norm=False, bounds=False, motion=False):
        """Numbers into the file. motion: those of all clips share one stretch of it."""
        a = np.ascontiguousarray(a, KIND[comp])
        q = {'componentType': comp, 'count': len(a), 'type': kind}
        if motion:
            q.update(bufferView='motion', byteOffset=len(s.motion))
            s.motion += a.tobytes() + b'\0' * (-a.nbytes % 4)
        else:
            q['bufferView'] = s.view(a.tobytes(), target)
        if norm:
            q['normalized'] = True
        if bounds:
            f = a.reshape(len(a), -1)
            q['min'], q['max'] = f.min(0).tolist(), f.max(0).tolist()
        s.j['accessors'].append(q)
        return len(s.j['accessors']) - 1

    # ---------------------------------------------------------------- materials

    def picture(s, path, read=REPEAT):
        """A picture's place in the file, which names it relative to itself."""
        image = s._once('images', {'uri': os.path.relpath(path, os.path.dirname(s.path) or '.')})
        way = s._once('samplers', dict(zip(('magFilter', 'minFilter', 'wrapS', 'wrapT'), read + read[-1:])))
        return {'index': s._once('textures', {'source': image, 'sampler': way})}

    def _once(s, what, record):
        if record not in s.j[what]:
            s.j[what].append(record)
        return s.j[what].index(record)

    def material(s, name, colour=None, matter=None, normal=None, corners=None, light=None, read=REPEAT, matter_read=None,
                 rough=1.0, metal=1.0, glow=None, strength=1.0, cut=None, both=False):
        """The number of a material. Pictures: colour, matter (green roughness, blue metal), normal, corners (red: shade),
        light. glow: colour of the light it gives off; cut: alpha below which nothing is drawn; both: seen from both sides."""
        at = lambda p, r=None: s.picture(p, r or read)
        pbr = dict(roughnessFactor=rough, metallicFactor=metal)
        m = dict(name=name, pbrMetallicRoughness=pbr)
        if colour:
            pbr['baseColorTexture'] = at(colour)
        if matter:
            pbr['metallicRoughnessTexture'] = at(matter, matter_read)
        if normal:
            m['normalTexture'] = at(normal)
        if corners:
            m['occlusionTexture'] = at(corners)
        if light:
            m['emissiveTexture'] = at(light)
        if light or glow is not None:
            m['emissiveFactor'] = [round(float(c), 3) for c in (glow if glow is not None else (1, 1, 1))]
            if strength != 1:
                m['extensions'] = {'KHR_materials_emissive_strength': {'emissiveStrength': strength}}
                s.j['extensionsUsed'] = ['KHR_materials_emissive_strength']
        if cut is not None:
            m.update(alphaMode='MASK', alphaCutoff=cut)
        if both:
            m['doubleSided'] = True
        return s._once('materials', m)

    # ---------------------------------------------------------------- pieces

    def skeleton(s, bones, root='figure'):
        """bones: {name: (parent or None, 4x4 rest matrix in the figure's axes)}, parents first. Call it before pieces."""
        s.bones, s.rest, s.parent = list(bones), {n: m for n, (_, m) in bones.items()}, {n: p for n, (p, _) in bones.items()}
        s.first = len(s.j['nodes']) + 1
        s.roots.append(s.first - 1)
        s.j['nodes'].append({'name': root, 'children': [s.node(n) for n in s.bones if not s.parent[n]]})
        for n in s.bones:
            m = s.local(n)
            node = {'name': n, 'translation': np.round(m[:3, 3], 6).tolist(), 'rotation': np.round(quat([m[:3, :3]])[0], 7).tolist()}
            kids = [s.node(k) for k in s.bones if s.parent[k] == n]
            s.j['nodes'].append({**node, **({'children': kids} if kids else {})})
        back = np.array([np.linalg.inv(s.rest[n]).T for n in s.bones])
        back[:, :, 3] = (0, 0, 0, 1)
        s.j['skins'] = [{'joints': [s.node(n) for n in s.bones], 'inverseBindMatrices': s.accessor(back.reshape(-1, 16), 'MAT4', F32), 'skeleton': s.first}]

    def node(s, bone):
        return s.first + s.bones.index(bone)

    def local(s, bone):
        """A bone's rest matrix in its parent's axes."""
        p = s.parent[bone]
        return np.linalg.inv(s.rest[p]) @ s.rest[bone] if p else s.rest[bone]

    def piece(s, name, parts):
        """A named mesh. parts: [(material, arrays, triangles)]; arrays: p places, n normals, uv, col linear colours 0..1,
        on a skeleton also w: weights (points, bones)."""
        prims = []
        for material, a, tri in parts:
            n = len(a['p'])
            at = {'POSITION': s.accessor(a['p'], 'VEC3', F32, 34962, bounds=True), 'NORMAL': s.accessor(a['n'], 'VEC3', F32, 34962)}
            if 'uv' in a:
                at['TEXCOORD_0'] = s.accessor(a['uv'], 'VEC2', F32, 34962)
            if 'col' in a:  # 16 bits: dark cloth would show steps in linear 8
                at['COLOR_0'] = s.accessor(np.round(np.column_stack([a['col'], np.ones(n)]) * 65535), 'VEC4', U16, 34962, norm=True)
            if 'w' in a:
                joints, share = _four(a['w'])
                at['JOINTS_0'] = s.accessor(joints, 'VEC4', U8, 34962)
                at['WEIGHTS_0'] = s.accessor(share, 'VEC4', U8, 34962, norm=True)
            index = s.accessor(np.ravel(tri), 'SCALAR', U16 if n < 65535 else U32, 34963)
            prims.append({'attributes': at, 'indices': index, 'material': material})
        s.j['meshes'].append({'name': name, 'primitives': prims})
        s.roots.append(len(s.j['nodes']))
        s.j['nodes'].append({'name': name, 'mesh': len(s.j['meshes']) - 1, **({'skin': 0} if s.bones else {})})

    # ---------------------------------------------------------------- clips

    def clip(s, name, times, turns, places, slack=None):
        """A clip. turns {bone: (frames, 3, 3)}, places {bone: (frames, 3)}: in the figure's axes. Frames that lie on the way
        between others are left out (slack: degrees by bone), and so are bones that stand at rest throughout."""
        a = {'name': name, 'samplers': [], 'channels': []}
        clocks = {}

        def add(bone, path, keep, data, *kind):
            clock = tuple(keep)
            if clock not in clocks:
                clocks[clock] = s.accessor(times[keep], 'SCALAR', F32, bounds=True, motion=True)
            a['samplers'].append({'input': clocks[clock], 'output': s.accessor(data[keep], *kind, norm=path == 'rotation', motion=True)})
            a['channels'].append({'sampler': len(a['samplers']) - 1, 'target': {'node': s.node(bone), 'path': path}})

        for b in s.bones:
            p = s.parent[b]
            if not p:
                continue
            rest = s.local(b)
            q = quat(np.einsum('nji,njk->nik', turns[p], turns[b]))
            x = np.einsum('nji,nj->ni', turns[p], places[b] - places[p])
            still = np.degrees(2 * np.arccos(np.clip(np.abs(q @ quat([rest[:3, :3]])[0]), 0, 1))).max() < 0.05
            if not still or b == s.bones[1]:  # the first bone tells every clip's length
                add(b, 'rotation', _keys(q, (slack or {}).get(b, 0.3), True), np.round(q * 32767), 'VEC4', I16)
            if np.abs(x - rest[:3, 3]).max() > 1e-3:
                add(b, 'translation', _keys(x, 0.001, False), x, 'VEC3', F32)
        s.j.setdefault('animations', []).append(a)

    def save(s):
        """Writes the file; returns its triangles and bytes."""
        if s.motion:
            view = s.view(bytes(s.motion))
            for a in s.j['accessors']:
                if a['bufferView'] == 'motion':
                    a['bufferView'] = view
        j = {'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': s.roots}], **{k: v for k, v in s.j.items() if v}}
        s.bin += b'\0' * (-len(s.bin) % 4)
        j['buffers'] = [{'byteLength': len(s.bin)}]
        t = json.dumps(j, separators=(',', ':')).encode()
        t += b' ' * (-len(t) % 4)
        os.makedirs(os.path.dirname(s.path) or '.', exist_ok=True)
        with open(s.path, 'wb') as f:
            f.write(struct.pack('<4sII', b'glTF', 2, 28 + len(t) + len(s.bin)))
            f.write(struct.pack('<I4s', len(t), b'JSON') + t + struct.pack('<I4s', len(s.bin), b'BIN\0') + s.bin)
        return sum(j['accessors'][p['indices']]['count'] // 3 for m in j['meshes'] for p in m['primitives']), os.path.getsize(s.path)


def read(path):
    """The pieces of a file that this writer made: {name: (arrays as `piece` takes them, triangles)}, and its bones' names."""
    data = open(path, 'rb').read()
    n = struct.unpack('<I', data[12:16])[0]
    j, data = json.loads(data[20 : 20 + n]), data[28 + n :]

    def get(i):
        a = j['accessors'][i]
        v, wide = j['bufferViews'][a['bufferView']], {'SCALAR': 1, 'VEC2': 2, 'VEC3': 3, 'VEC4': 4}[a['type']]
        x = np.frombuffer(data, KIND[a['componentType']], a['count'] * wide, v['byteOffset']).reshape(-1, wide)
        return x / np.iinfo(x.dtype).max if a.get('normalized') else x.astype(float if a['componentType'] == F32 else int)

    bones = [j['nodes'][i]['name'] for i in j['skins'][0]['joints']] if 'skins' in j else []
    out = {}
    for node in j['nodes']:
        if 'mesh' not in node:
            continue
        at = {k: get(i) for k, i in j['meshes'][node['mesh']]['primitives'][0]['attributes'].items()}
        tri = get(j['meshes'][node['mesh']]['primitives'][0]['indices']).ravel()
        a = dict(p=at['POSITION'], n=at['NORMAL'], uv=at['TEXCOORD_0'], col=at['COLOR_0'][:, :3])
        if bones:
            a['w'] = np.zeros((len(a['p']), len(bones)))
            np.add.at(a['w'], (np.arange(len(a['p']))[:, None], at['JOINTS_0']), at['WEIGHTS_0'])
        out[node['name']] = a, tri
    return out, bones


def weld(rows, tri):
    """Equal rows (one for each corner) become one point, numbered in the order of use. Returns: which rows stay, triangles."""
    _, first, inv = np.unique(rows, axis=0, return_index=True, return_inverse=True)
    order = {}
    t = np.array([order.setdefault(i, len(order)) for i in inv.ravel()[np.ravel(tri)].tolist()])
    return first[np.array(list(order))], t


def quat(R):
    """Turns (n,3,3) as unit quaternions x, y, z, w; neighbours lie on the same side."""
    R = np.asarray(R, float)
    xx, yy, zz = R[:, 0, 0], R[:, 1, 1], R[:, 2, 2]
    a, b, c = R[:, 2, 1] - R[:, 1, 2], R[:, 0, 2] - R[:, 2, 0], R[:, 1, 0] - R[:, 0, 1]
    d, e, f = R[:, 0, 1] + R[:, 1, 0], R[:, 0, 2] + R[:, 2, 0], R[:, 1, 2] + R[:, 2, 1]
    ways = np.stack([np.stack(v, -1) for v in ((1 + xx - yy - zz, d, e, a), (d, 1 + yy - xx - zz, f, b), (e, f, 1 + zz - xx - yy, c), (a, b, c, 1 + xx + yy + zz))], 1)
    q = ways[np.arange(len(R)), np.argmax(np.stack([xx, yy, zz, xx + yy + zz], -1), 1)]
    q /= np.linalg.norm(q, axis=1)[:, None]
    return q * np.cumprod(np.r_[1, np.where((q[1:] * q[:-1]).sum(1) < 0, -1, 1)])[:, None]


def _four(w):
    """The four strongest bones of each point and their shares in 255ths."""
    o = np.argsort(-w, axis=1, kind='stable')[:, :4]
    w = np.take_along_axis(w, o, 1)
    q = np.round(w / np.maximum(w.sum(1), 1e-9)[:, None] * 255).astype(int)
    q[:, 0] += 255 - q.sum(1)
    return np.where(q > 0, o, 0), q


def _keys(v, slack, turn):
    """The frames that are needed so that what lies between strays less than slack (degrees, or metres)."""
    if np.ptp(v, axis=0).max() < 1e-5:
        return np.array([0, len(v) - 1])
    keep, todo = {0, len(v) - 1}, [(0, len(v) - 1)]
    while todo:
        a, b = todo.pop()
        if b - a < 2:
            continue
        t = ((np.arange(a + 1, b) - a) / (b - a))[:, None]
        m = v[a] * (1 - t) + v[b] * t
        if turn and v[a] @ v[b] < 0.3:  # too far round for a straight way
            off = np.minimum(np.arange(1, b - a), np.arange(b - a - 1, 0, -1)) + slack
        elif turn:
            m /= np.linalg.norm(m, axis=1)[:, None]
            off = np.degrees(2 * np.arccos(np.clip(np.abs((m * v[a + 1 : b]).sum(1)), 0, 1)))
        else:
            off = np.linalg.norm(m - v[a + 1 : b], axis=1)
        if off.max() > slack:
            k = a + 1 + int(np.round(off, 5).argmax())  # of equal ones always the first
            keep.add(k)
            todo += [(a, k), (k, b)]
    return np.array(sorted(keep))

#!/usr/bin/env python3
"""Writes down which models people and monsters are drawn with: assets/figures.txt. Servers know by it who can be seen, without
having the models. And how far players' clothes stand off their backs, and how high they rise on the right shoulder, for what grows
there: assets/mutations/clothes.txt. art/make does it after whatever it makes."""
import glob, json, os, struct

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../assets')
FOLDERS = ['', 'outfits', 'monsters', 'district77', 'subnet', 'expeditions', 'camps']
LIST, CLOTHES = f'{ASSETS}/figures.txt', f'{ASSETS}/mutations/clothes.txt'
OTHERS = ('set_m_', 'set_fe_', 'set_sg_', 'set_ie_', 'set_te_', 'set_so_', 'set_sn_', 'set_fa_', 'set_npc_', 'set_ada', 'set_hot_')


def figures():
    found = [os.path.relpath(f, ASSETS)[:-4] for folder in FOLDERS for f in glob.glob(f'{ASSETS}/{folder}/*.glb')]
    return ''.join(f + '\n' for f in sorted(found))


def places(path, piece):
    """Where the points of a model's piece are."""
    data = open(path, 'rb').read()
    end = 20 + struct.unpack('<I', data[12:16])[0]
    j = json.loads(data[20:end])
    for part in (p for m in j['meshes'] if m['name'] == piece for p in m['primitives']):
        a = j['accessors'][part['attributes']['POSITION']]
        v = j['bufferViews'][a['bufferView']]
        first, step = end + 8 + v.get('byteOffset', 0) + a.get('byteOffset', 0), v.get('byteStride', 12)
        for i in range(a['count']):
            yield struct.unpack_from('<fff', data, first + i * step)


def clothes():
    """outfit, how far behind him its back ends between the shoulder blades, the top of its right shoulder."""
    out = []
    for f in sorted(glob.glob(f'{ASSETS}/outfits/set_*.glb')):
        name = os.path.basename(f)[:-4]
        P = [] if name.startswith(OTHERS) else list(places(f, 'p_armour'))
        if P:
            back = max(-0.3, min([z for x, y, z in P if abs(x) < 0.1 and 1.28 < y < 1.46] + [-0.1]))
            top = max(((y, x, z) for x, y, z in P if -0.3 < x < -0.2 and abs(z + 0.03) < 0.07), default=(1.52, -0.21, -0.04))
            out.append(f'{name[4:]} {back:.3f} {top[1]:.3f} {top[0]:.3f} {top[2]:.3f}\n')
    return ''.join(out)


if __name__ == '__main__':
    open(LIST, 'w').write(figures())
    open(CLOTHES, 'w').write(clothes())

#!/usr/bin/env python3
"""Writes down which models people and monsters are drawn with: assets/figures.txt. Servers know by it who can be seen, without
having the models. And where players' clothes end, for what is worn on them or grows out of them: assets/clothes.txt. art/make does it after
whatever it makes."""
import glob, json, os, struct

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../assets')
FOLDERS = ['', 'outfits', 'monsters', 'district77', 'subnet', 'expeditions', 'camps']
LIST, CLOTHES = f'{ASSETS}/figures.txt', f'{ASSETS}/clothes.txt'
OTHERS = ('set_m_', 'set_fe_', 'set_sg_', 'set_ie_', 'set_te_', 'set_so_', 'set_sn_', 'set_fa_', 'set_npc_', 'set_ada', 'set_hot_')


def figures():
    found = [os.path.relpath(f, ASSETS)[:-4] for folder in FOLDERS for f in glob.glob(f'{ASSETS}/{folder}/*.glb')]
    return ''.join(f + '\n' for f in sorted(found) if not f.startswith('district77/d77_'))  # those stand in its streets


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
    """outfit, how far behind him its back ends between the shoulder blades, the top of its right shoulder, and how far it stands out in
    the middle of his breast, at his heart, and across from it."""
    out = []
    for f in sorted(glob.glob(f'{ASSETS}/outfits/set_*.glb')):
        name = os.path.basename(f)[:-4]
        P = [] if name.startswith(OTHERS) else list(places(f, 'p_armour'))
        if P:
            back = max(-0.3, min([z for x, y, z in P if abs(x) < 0.1 and 1.28 < y < 1.46] + [-0.1]))
            top = max(((y, x, z) for x, y, z in P if -0.3 < x < -0.2 and abs(z + 0.03) < 0.07), default=(1.52, -0.21, -0.04))
            breast = [max([z for x, y, z in P if abs(x - a) < 0.07 and abs(y - b) < 0.08] + [0.1]) for a, b in ((0, 1.20), (0.12, 1.27), (-0.12, 1.30))]
            out.append(' '.join([name[4:], *(f'{v:.3f}' for v in (back, top[1], top[0], top[2], *breast))]) + '\n')
    return ''.join(out)


if __name__ == '__main__':
    open(LIST, 'w').write(figures())
    open(CLOTHES, 'w').write(clothes())

#!/usr/bin/env python3
"""Rounds the numbers of models, as finely as anybody sees, so that packed they take less: lighter.py model.glb ..."""
import json, struct, sys
from array import array

STEPS = {'POSITION': 4096, 'NORMAL': 256, 'TEXCOORD_0': 8192}  # per metre, of a length of one, of a picture's width
TURNS = 8                                                      # of 32767: a hundredth of a degree

for path in sys.argv[1:]:
    file = bytearray(open(path, 'rb').read())
    size = struct.unpack_from('<I', file, 12)[0]
    book, data = json.loads(file[20:20 + size]), 28 + size

    def change(number, kind, each):
        a = book['accessors'][number]
        view = book['bufferViews'][a['bufferView']]
        wide = {'SCALAR': 1, 'VEC2': 2, 'VEC3': 3, 'VEC4': 4}[a['type']]
        if 'byteStride' in view or a['componentType'] != {'f': 5126, 'h': 5122}[kind]:
            return
        at = data + view.get('byteOffset', 0) + a.get('byteOffset', 0)
        values = array(kind, bytes(file[at:at + a['count'] * wide * array(kind).itemsize]))
        file[at:at + len(values) * values.itemsize] = array(kind, map(each, values)).tobytes()

    done = set()
    for mesh in book.get('meshes', ()):
        for part in mesh['primitives']:
            for name, number in part['attributes'].items():
                if name in STEPS and number not in done:
                    steps = STEPS[name]
                    change(number, 'f', lambda v: round(v * steps) / steps)
                    done.add(number)
    for clip in book.get('animations', ()):
        for number in {c['output'] for c in clip['samplers']}:
            if number not in done:
                change(number, 'h', lambda v: max(-32767, min(32767, round(v / TURNS) * TURNS)))
                done.add(number)
    open(path, 'wb').write(file)

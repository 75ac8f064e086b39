"""Pictures of the kept beasts' clips, as strips. Called by art/beasts/make."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np
from family import BEASTS
from lib import glb
from lib.people.model import ASSETS
from lib.people.strip import strips

asked = set(sys.argv[1:]) - {'sheet'}
for file, (page, _, larger) in BEASTS.items():
    name = os.path.basename(file)
    if asked and name not in asked:
        continue
    a, tri = glb.read(f'{ASSETS}/{file}.glb')[0][name]
    a = {**a, 'p': a['p'] / page.SIZE, 'w': {b: w for b, w in zip(page.BONES, a['w'].T) if w.any()}}
    long, high = np.ptp(a['p'][:, 2]), a['p'][:, 1].max()
    joints = {b: np.array(v[1]) for b, v in page.BONES.items()}
    rows = [([(a, tri)], c, -75, f'{name} {n}') for n, c in page.clips(larger).items()]
    strips(f'build/art/{name}_clips.png', rows, 8, long * 1.15, high * 1.5, -high * 0.15, 8, round(190 / long), joints)

"""Pictures of the kept beasts' clips, as strips. Called by art/beasts/make."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np
from family import asked, kept
from lib.people.strip import strips

if __name__ == '__main__':
    for name, file, page, *_ in asked(sys.argv[1:]):
        a, tri, joints = kept(name, file, page)
        long, high = np.ptp(a['p'][:, 2]), a['p'][:, 1].max()
        rows = [([(a, tri)], c, -75, f'{name} {n}') for n, c in page.clips().items()]
        strips(f'build/art/{name}_clips.png', rows, 8, long * 1.15, high * 1.5, -high * 0.15, 8, round(190 / long), joints)

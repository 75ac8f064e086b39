"""The picture that the project shows: the kept beasts as a player meets them. Called by art/beasts/make."""
import os, sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE), os.path.dirname(HERE) + '/people']
import numpy as np
from PIL import Image
from family import asked, kept
from lib.people import look
from lib.people.move import bend
from lib.people.strip import worn
from moves.sword import guard_

# who: clip, seconds, place, whom he looks at
SCENE = {
    'wolf': ('bite', 0.31, (-1.7, -1.2), (0, 0)),
    'wolf_white': ('walk', 0.10, (-3.1, -2.8), (0, 0.5)),
    'fox': ('walk', 0.05, (-2.3, 1.1), (0.5, 2.2)),
    'boar': ('run', 0.42, (2.6, 0.4), (0, 0.2)),
    'bear': ('bite', 0.28, (1.2, -2.6), (0, 0)),
    'pbear': ('walk', 0.30, (3.7, -3.6), (0, -1)),
    'panther': ('idle', 2.5, (0.9, 1.9), (-3.0, 1.4)),
}


def put(pieces, T, at, to, scale=1.0, joints=None):
    yaw = np.degrees(np.arctan2(to[0] - at[0], to[1] - at[1]))
    for a, tri in pieces:
        b = bend(a, T, joints)
        look.put(({**b, 'p': b['p'] * scale}, tri), (at[0], 0, at[1]), yaw)


look.clear()
put(worn('outfits/set_red') + worn('items/w_iron', 'right'), guard_().frames()[10], (0, 0), (1.2, -2.6))
for name, file, page, _, scale in asked([]):
    clip, t, at, to = SCENE[name]
    a, tri, joints = kept(name, file, page)
    c = page.clips()[clip]
    put([(a, tri)], c.solve(c.at(t)), at, to, scale * page.SIZE, joints)
look.shoot('build/art/beasts.png', (1400, 760), (0.2, 0.55, -0.5), lens=44, dist=9.5, tilt=17, samples=48)
Image.open('build/art/beasts.png').convert('RGB').save('docs/art/beasts.jpg', quality=84, optimize=True)

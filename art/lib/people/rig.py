"""The one skeleton of every person. Bones keep their names, numbers and places for good.

Each bone: name -> (parent, joint, end). It grows along its own +Y. The list's order is the bone's number;
parents stand before their children, and 9, 10, 11 and 3 hold the right arm. New bones only ever join at the end.
"""
import numpy as np

L = dict(
    shoulder=(0.030, 1.440, -0.010),
    upperarm=(0.182, 1.450, -0.020),
    elbow=(0.262, 1.187, -0.062),
    wrist=(0.305, 0.950, -0.010),
    fist=(0.300, 0.850, 0.000),
    thigh=(0.092, 0.935, 0.000),
    knee=(0.104, 0.500, 0.010),
    ankle=(0.112, 0.088, -0.032),
    ball=(0.122, 0.030, 0.095),
    toe=(0.126, 0.030, 0.175),
)
GRIP = np.array((-0.290, 0.875, -0.008))  # where the right hand holds a thing at rest
BLADE = np.array((0, -0.342, 0.9397))  # and where its blade points


def hand_axes():
    """The left fist at rest: the handle's middle, and the ways out (to the back of the hand), down it, and to the thumb."""
    g, b = GRIP * (-1, 1, 1), BLADE / np.linalg.norm(BLADE)
    d = g - L['wrist']
    d = d - b * (d @ b)
    d /= np.linalg.norm(d)
    o = np.cross(b, d)
    return g, o * np.sign(o[0]), d, b


def in_hand(out, down, thumb):
    """A place in the left fist, in metres from the handle's middle."""
    g, o, d, b = hand_axes()
    return g + o * out + d * down + b * thumb


# the joints of the closed left hand: four fingers bend together
FINGERS = in_hand(0.031, 0.021, 0), in_hand(-0.018, 0.034, 0), in_hand(-0.024, -0.004, 0)
THUMB = in_hand(0.004, -0.034, 0.034), in_hand(-0.028, 0.016, 0.030)


def _side(p, s):
    return (p[0] * s, p[1], p[2])


def _bones():
    b = {
        'root': (None, (0, 0, 0), (0, 0.15, 0)),
        'pelvis': ('root', (0, 0.965, 0.000), (0, 1.075, -0.004)),
        'spine': ('pelvis', (0, 1.075, -0.004), (0, 1.235, -0.012)),
        'chest': ('spine', (0, 1.235, -0.012), (0, 1.490, -0.034)),
        'neck': ('chest', (0, 1.490, -0.034), (0, 1.580, -0.018)),
        'head': ('neck', (0, 1.580, -0.018), (0, 1.790, -0.018)),
    }

    def put(n, side, parent, a, e):
        s = 1 if side == 'L' else -1
        b[f'{n}_{side}'] = (parent, _side(L[a], s), _side(L[e], s))

    for s in 'LR':
        put('shoulder', s, 'chest', 'shoulder', 'upperarm')
    for s in 'LR':
        put('upperarm', s, 'shoulder_' + s, 'upperarm', 'elbow')
    for s in 'RL':
        put('forearm', s, 'upperarm_' + s, 'elbow', 'wrist')
        put('hand', s, 'forearm_' + s, 'wrist', 'fist')
    for s in 'LR':
        put('thigh', s, 'pelvis', 'thigh', 'knee')
        put('shin', s, 'thigh_' + s, 'knee', 'ankle')
        put('foot', s, 'shin_' + s, 'ankle', 'ball')
        put('toe', s, 'foot_' + s, 'ball', 'toe')
    for s, k in (('R', -1), ('L', 1)):
        a, m, e = (_side(p, k) for p in FINGERS)
        b['fingers_' + s] = ('hand_' + s, a, m)
        b['tips_' + s] = ('fingers_' + s, m, e)
        b['thumb_' + s] = ('hand_' + s, *(_side(p, k) for p in THUMB))
    b.update(SPRINGS)
    return b


# what hangs and swings by itself: bone -> (parent, joint, end)
SPRINGS = {
    'hair': ('head', (0, 1.648, -0.122), (0, 1.500, -0.156)),
    'hair_end': ('hair', (0, 1.500, -0.156), (0, 1.300, -0.160)),
    'sash': ('pelvis', (0.176, 0.965, 0.066), (0.190, 0.730, 0.050)),
    'coat_L': ('pelvis', (0.085, 0.960, -0.110), (0.095, 0.500, -0.140)),
    'coat_R': ('pelvis', (-0.085, 0.960, -0.110), (-0.095, 0.500, -0.140)),
    'cape': ('chest', (0, 1.430, -0.135), (0, 0.960, -0.175)),
    'cape_end': ('cape', (0, 0.960, -0.175), (0, 0.480, -0.190)),
}
MAN = _bones()


def frame(y, hint=(0, 0, 1)):
    """A turn whose +Y is y and whose +Z looks to the hint."""
    y = np.array(y, float)
    y /= np.linalg.norm(y)
    x = np.cross(y, hint)
    x /= np.linalg.norm(x)
    return np.column_stack([x, y, np.cross(x, y)])


def rest(bones):
    """{bone: 4x4 rest matrix in the figure's axes}."""
    out = {}
    for n, (_, a, e) in bones.items():
        d = np.subtract(e, a)
        m = np.eye(4)
        m[:3, :3] = frame(d, (0, 0, 1) if abs(d[2]) < 0.8 * np.linalg.norm(d) else (0, 1, 0))
        m[:3, 3] = a
        out[n] = m
    return out


if __name__ == '__main__':
    for i, (n, (p, a, e)) in enumerate(MAN.items()):
        print(i, n, p, a, round(float(np.linalg.norm(np.subtract(e, a))), 3))

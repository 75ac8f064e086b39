"""Lord of the demons: wings, a crown of horns, a furnace where the heart was."""
from ._tower import *

SKIN = '#4f1a18'


def wing():
    """The left one: an arm, four fingers and what is stretched between them."""
    root, elbow = np.array((0.090, 1.400, -0.170)), np.array((0.420, 1.860, -0.330))
    tips = [np.array(p, float) for p in ((0.930, 2.240, -0.330), (1.060, 1.690, -0.360), (0.870, 1.160, -0.360), (0.500, 0.860, -0.320))]
    bones = [strand([root, (root + elbow) / 2 + (0.02, -0.03, -0.02), elbow], [0.044, 0.036, 0.034], steps=4)] + [strand([elbow, (elbow + t) / 2 + (0.04, 0.06, -0.05), t], [0.026, 0.019, 0.004], steps=4) for t in tips]
    frame = sculpt(blend(0.014, *bones, limb(elbow, elbow + (0.01, 0.130, 0.02), 0.022, 0.001)), 0.013, 420, SKIN, strip='skin')
    mid = [(elbow + t) / 2 + (0.04, 0.06, -0.05) for t in tips]
    spokes, P, F = [[elbow, m, t] for m, t in zip(mid, tips)] + [[root + (0, -0.02, 0), root + (0.10, -0.20, -0.05), np.array((0.120, 0.960, -0.200))]], [], []
    n = 6
    for a, b in zip(spokes, spokes[1:]):
        A, B = curve(np.array(a), 3), curve(np.array(b), 3)
        at = len(P)
        for i, (p, q) in enumerate(zip(A, B)):
            t = np.linspace(0, 1, n)[:, None]
            sag = np.sin(np.pi * t) * (i / (len(A) - 1)) ** 2 * 0.20
            row = p * (1 - t) + q * t
            P += list(row + (elbow - row) * sag + np.array((0, 0, -0.02)) * np.sin(np.pi * t))
        F += [(at + i * n + k, at + i * n + k + 1, at + (i + 1) * n + k + 1, at + (i + 1) * n + k) for i in range(len(A) - 1) for k in range(n - 1)]
    skin_ = Mesh(P, F, colour='#6d2018')
    skin_.uv[:] = spot('leather')
    far = np.linalg.norm(skin_.p - elbow, axis=1)
    skin_.wash('#1f0a0a', 0.7 * smooth(far, 0.25, 0.75))
    return join(frame, skin_)


def furnace():
    """Iron doors in his breast that no longer shut."""
    c = np.array((0, 1.300, 0.145))
    fire = lit(sculpt(ball(c - (0, 0, 0.010), (0.084, 0.092, 0.030)), 0.012, 70), 'ember')
    ring = cord([c + (0.098 * np.sin(a), 0.106 * np.cos(a), 0.006) for a in 2 * np.pi * np.arange(14) / 14], 0.020, IRON_, 5, strip='steel')
    grate = [cord([c + (x, -0.095 * np.sqrt(1 - (x / 0.1) ** 2), 0.026), c + (x, 0.095 * np.sqrt(1 - (x / 0.1) ** 2), 0.026)], 0.0085, '#241c1c', 4, False, strip='steel') for x in (-0.052, 0.0, 0.052)]
    doors = [sculpt(box(c + (s * 0.142, 0, 0.040), (0.042, 0.096, 0.008), 0.004, turn((0, 1, 0), s * 52)), 0.010, 50, '#57504d', strip='steel') for s in (1, -1)]
    return join(fire, ring, *grate, *doors).bone('chest')


def pieces():
    figure(trunk=1.12, limbs=1.26, shoulder=-0.010)
    P = demon(SKIN, 1.8, 'eclipse')
    figure()
    for n, m in P.items():
        if n != 'p_boots':
            pear(m, [(0.45, 1.06), (0.85, 1.06), (1.10, 1.12), (1.35, 1.32), (1.50, 1.24), (1.60, 1.05)], 0.055, 0.010)
    horns = [sculpt(strand([(0.080 * np.sin(a), 1.770, -0.010 + 0.090 * np.cos(a)), ((0.120 + 0.05 * k) * np.sin(a), 1.860, -0.010 + 0.130 * np.cos(a)), ((0.115 + 0.09 * k) * np.sin(a), 1.860 + h, -0.020 + 0.110 * np.cos(a))], [0.026, 0.022, 0.001]), 0.009, 60, HORN, strip='hair') for a, h, k in ((0.0, 0.17, 0), (0.62, 0.15, 0.3), (-0.62, 0.15, 0.3), (1.45, 0.23, 1.0), (-1.45, 0.23, 1.0), (2.35, 0.16, 0.6), (-2.35, 0.16, 0.6), (np.pi, 0.20, 0))]
    P = {'p_head': join(demon_face(SKIN, 640), join(*horns).bone('head'), ram_horn(1.30, 0).both()), **P}
    shape(P, '655505')
    w = wing()
    P['p_armour'] = join(P['p_armour'], furnace(), w.bone('chest').both())
    return P

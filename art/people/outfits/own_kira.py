"""Kira the netrunner: freckles, half her head shaved; the bride's crown of Oaș, and its mirrors are screens now."""
from ._folk import *

OVER = 'set_m_cyber_actor'
SKIN, HAIR = '#dfb296', '#c2547a'


def crown():
    """Tiers of beads, mirrors and paper flowers, wide as her shoulders; wires where ribbons were."""
    rows = [(1.748, 0.090, 0.104), (1.800, 0.112, 0.124), (1.862, 0.150, 0.158), (1.925, 0.190, 0.192)]
    s, a = Sheet(), 2 * np.pi * np.arange(20) / 20
    rings = [s.ring(np.column_stack([np.sin(a) * w, np.full(20, y), -0.016 + np.cos(a) * d]), {'head': 1.0}) for y, w, d in rows]
    for k, n in enumerate(('circuit', 'weave', 'circuit')):
        s.band(rings[k], rings[k + 1], '#ffffff', n, k)
    s.lip(rings[-1], rings[-2], '#5a2a6a', 0.010, 0.04, up=False)
    out = [s.mesh(0)]
    for k, (y, w, d) in enumerate(rows[1:]):
        for i, t in enumerate(2 * np.pi * (np.arange(8) + 0.5 * (k % 2)) / 8):
            o = np.array((np.sin(t), 0, np.cos(t)))
            p = np.array((np.sin(t) * (w + 0.008), y - 0.020, -0.016 + np.cos(t) * (d + 0.008)))
            A = np.column_stack([np.cross((0, 1, 0), o), (0, 1, 0), o])
            out += [sculpt(box(p, (0.021, 0.018, 0.005), 0.002, A), 0.008, 16, '#2a2c38', strip='tech'), lit(Mesh([p + A @ (x * 0.0165, y_ * 0.0135, 0.0068) for x, y_ in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [(0, 1, 2, 3)]), ('wire', 'wire2', 'ember', 'leaf')[(i + k) % 4])]
    for i, t in enumerate(2 * np.pi * np.arange(12) / 12):
        p = np.array((np.sin(t) * 0.192, 1.935, -0.016 + np.cos(t) * 0.194))
        out.append(sculpt(ball(p, (0.026, 0.024, 0.026)), 0.012, 22, ('#c23a5a', '#e0b040', '#e8e0d0')[i % 3], strip='fleece'))
    wires = []
    for i, x in enumerate(np.linspace(-0.13, 0.13, 7)):
        c = ('wire', 'wire2', None)[i % 3]
        m = cord([(x, 1.800, -0.150), (x * 1.4, 1.62, -0.190), (x * 1.55, 1.40, -0.200), (x * 1.6, 1.16 - 0.05 * (i % 2), -0.215)], 0.0075, '#ffffff' if c else RED, 4, False, flat=0.5)
        wires.append(lit(m, c) if c else m)
    tails = join(*wires)
    h, e = smooth(1.72 - tails.p[:, 1], 0, 0.12), smooth(1.45 - tails.p[:, 1], -0.05, 0.12)
    tails.w = {'head': 1 - h, 'hair': h * (1 - e), 'hair_end': h * e}
    return join(join(*out).bone('head').move(0, -0.026, 0.004), tails)


def pieces():
    f = face('girl', skin=SKIN, brow='#7a3a4a', iris='#3fb0b0', lip='#b04a5a')
    x, y, z = f.p.T
    half = sculpt(common(0.003, combed(np.array((-0.05, 1.70, -0.12)), 15, 0.004, 0.010, 0.010), plane((0.012, 0, 0), (1, 0, 0))), 0.005, 260, HAIR, strip='hair')
    lock = sculpt(blend(0.004, *[strand([(-0.066, 1.70, z0), (-0.098, 1.62, z0 + 0.01), (-0.102, 1.52, z0 + 0.02), (-0.088, 1.42 + 0.03 * i, z0 + 0.035)], [0.022, 0.022, 0.017, 0.002], steps=3) for i, z0 in enumerate((0.005, -0.030, -0.062))]), 0.006, 190, HAIR, strip='hair')
    shaved = sculpt(common(0.003, combed(np.array((0, 1.79, -0.05)), 17, 0.001, 0.0030, 0.0), plane((0.010, 0, 0), (-1, 0, 0))), 0.005, 150, '#8a5a5a', strip='hair')
    lines = [lit(cord([(0.0790, 1.705 - 0.012 * k, 0.012 - 0.024 * k), (0.0780, 1.690 - 0.012 * k, -0.030 - 0.018 * k), (0.0690, 1.690 - 0.010 * k, -0.066 - 0.008 * k)], 0.0022, '#ffffff', 3, False), 'wire') for k in (0, 1)]
    freckles = [sculpt(ball((s * a, b, c), 0.0019), 0.0016, 8, '#a8643f', strip='skin') for s in (1, -1) for a, b, c in ((0.022, 1.632, 0.0915), (0.031, 1.637, 0.0855), (0.038, 1.630, 0.0790), (0.028, 1.626, 0.0870), (0.045, 1.636, 0.0710))]
    figure(trunk=0.92, waist=0.84, hips=1.06, bust=0.026, limbs=0.84, shoulder=0.026)
    hang = pleats(0.026, 0.62, 1.0, 8, 4)
    skirt = [(0.600, (0.104, 0.100, 0.110), 'circuit', '#ffffff'), (0.650, (0.096, 0.092, 0.100), 'weave', '#d9c9d9'), (0.74, (0.078, 0.076, 0.082)), (0.84, (0.056, 0.056, 0.060)), (0.93, 0.034), (1.01, 0.016)]
    dress = top(skirt + [(1.07, 0.009), (1.13, 0.008), (1.19, 0.011), (1.265, 0.010)], shoulder=(0.011, 0.013, 0.005), collar=[(0.010, 0.0), (0.034, 0.05)], colour='#5a2a6a', strip='folds', fold=hang,
                sleeve=[(0.04, 0.018, 'weave', '#ffffff'), (0.22, 0.030), (0.45, 0.040), (0.66, 0.034), (0.78, 0.016, 'circuit', '#ffffff'), (0.94, 0.012)])
    vest = top([(1.055, 0.020, 'circuit', '#ffffff'), (1.095, 0.020), (1.17, 0.024), (1.265, 0.022)], shoulder=(0.021, 0.022, 0.012), colour='#1d1f28', strip='leather', gap=(0, N - 1, 1, N - 2), weight=trunk_w)
    edges = [seam(vest, [q[i] for q in vest.rings], 'wire', 0.0036) for i in (2, N - 2)]
    back = patch(vest, (0, 1.240, -0.1), (0, 0.04, -1), 0.100, 'neon', off=0.005, weight=trunk_w)
    arms = tube('arm', [(0.88, 0.001), (1.2, 0.001), (1.6, 0.0), (1.95, -0.001)], SKIN, 'skin', ends=(False, False)).both()
    keys = [lit(cord(arm_ring(t, 0.007, 14)[a : a + 4], 0.0036, '#ffffff', 3, False, lambda p, t=t: arm_w(t, 'L', p)), c) for t, a, c in ((1.15, 9, 'wire'), (1.27, 10, 'wire2'), (1.39, 9, 'wire'), (1.51, 10, 'leaf'))]
    legs = [tube('leg', [(0.30, 0.004), (0.70, 0.004), (1.0, 0.005), (1.4, 0.005), (1.95, 0.006)], '#24252f', 'tech', ends=(False, False)), tube('leg', [(1.20, 0.018), (1.34, 0.022, 'weave', '#ffffff'), (1.62, 0.020), (1.95, 0.018)], '#8a2f5c', 'wool')]
    P = {
        'p_head': join(f, join(half, lock, shaved, *lines, *freckles).bone('head'), crown()),
        'p_armour': join(dress, vest, *edges, back, arms),
        'p_gloves': join(hand(SKIN, swell=-0.0018), *keys).both(),
        'p_boots': join(*legs, shoe('#15161c', '#8a2f5c', tip=0.004, wide=0.006, height=0.15)).both(),
    }
    figure()
    return P

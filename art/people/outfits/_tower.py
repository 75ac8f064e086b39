"""The tower's demons: red hide with fire under it, horns notched for each floor, hooves, a tail with an edge."""
from ._apes import ape_legs, veins
from lib.people.parts import foot_w
from ._flesh import *

HIDE_, FUR, IRON_, HORN = '#7a2f26', '#2a1c1c', '#3a3536', '#4a3c34'


def ram_horn(k=1.0, notches=4, lift=0.0, colour=HORN):
    """The left one: out, back, down and forward again; one notch for each floor he has held."""
    way = np.array([(0.045, 1.752, 0.030), (0.105, 1.815, -0.010), (0.185, 1.810, -0.085), (0.228, 1.725, -0.110), (0.225, 1.640, -0.055), (0.222, 1.625, 0.030), (0.250, 1.668, 0.085)])
    way = way[0] + (way - way[0]) * k + (0, lift, 0)
    r = np.array([0.036, 0.040, 0.038, 0.033, 0.026, 0.017, 0.002]) * k ** 0.7
    f = strand(way, r, steps=5)
    P = curve(way, 8)
    rib = lambda p: 0.0035 * np.sin(np.min(np.linalg.norm(p[:, None] - P[None], axis=2), axis=1) * 0 + np.argmin(np.linalg.norm(p[:, None] - P[None], axis=2), axis=1) * 1.05)
    m = sculpt(grow(f, rib), 0.0085, 260, colour, strip='hair')
    cuts = [cord([P[i] + (np.cross(P[i + 1] - P[i], u) / max(np.linalg.norm(np.cross(P[i + 1] - P[i], u)), 1e-9)) * 0.040 * k for u in ((1, 0, 0), (0.7, 0.7, 0), (0, 1, 0), (-0.7, 0.7, 0))], 0.0050, '#c9a24e', 3, False, strip='brass') for i in np.linspace(9, 26, notches).astype(int)] if notches else []
    return join(m, *cuts).bone('head')


def demon_face(skin=HIDE_, tris=720, horns=True):
    """Fire behind the eyes, teeth that don't fit."""
    h = head(skin, brow='#1a1010', lip='#3a1512', iris='#ffb030', tris=tris, man=1.5, stubble=0.3, age=0.6, nose=0.92, chin=0.012)
    brow = mirror(strand([(0.004, 1.682, 0.094), (0.030, 1.694, 0.088), (0.064, 1.708, 0.056)], [0.011, 0.0135, 0.010]))
    cheek = mirror(strand([(0.040, 1.638, 0.070), (0.062, 1.640, 0.038), (0.074, 1.660, 0.000)], [0.010, 0.012, 0.008]))
    beard_ = [strand([(x, 1.560, 0.072 - abs(x) * 0.3), (x * 1.3, 1.525, 0.088 - abs(x) * 0.5), (x * 1.5, 1.480 + abs(x) * 0.6, 0.092 - abs(x) * 0.6)], [0.012, 0.009, 0.001], steps=2) for x in (-0.038, -0.014, 0.014, 0.038)]
    ear = sculpt(limb((0.072, 1.655, -0.014), (0.152, 1.690, -0.060), 0.022, 0.002, ((0.3, 0, 1), 0.45)), 0.005, 50, skin, strip='skin').both()
    fangs = sculpt(mirror(blend(0, strand([(0.020, 1.578, 0.094), (0.024, 1.596, 0.104), (0.025, 1.618, 0.102)], [0.0066, 0.0056, 0.0006]), strand([(0.010, 1.594, 0.102), (0.010, 1.582, 0.106), (0.010, 1.570, 0.103)], [0.0040, 0.0034, 0.0006]))), 0.003, 70, BONE)
    eyes = [lit(sculpt(ball((s * 0.0312, 1.6605, 0.0770), (0.0090, 0.0058, 0.0034)), 0.003, 22), 'ember') for s in (1, -1)]
    return join(h, join(sculpt(blend(0.008, brow, cheek), 0.0055, 230, skin, strip='skin'), sculpt(blend(0.004, *beard_), 0.005, 90, '#1a1010', strip='hair'), ear, fangs, *eyes).bone('head'))


def hooves(fur=FUR):
    """Cloven, and shod with iron."""
    a, b = np.array(L['ankle']), np.array(L['ball'])
    leg = blend(0.03, limb((a[0], 0.190, a[2] - 0.004), (a[0] + 0.002, 0.095, a[2] + 0.006), 0.046, 0.043), limb((a[0] + 0.002, 0.095, a[2] + 0.006), (b[0] - 0.004, 0.062, b[2] - 0.060), 0.043, 0.044))
    half = [common(0.004, limb((b[0] + s * 0.021, 0.072, b[2] - 0.070), (b[0] + s * 0.028, 0.018, b[2] + 0.012), 0.034, 0.026), plane((0, 0.002, 0), (0, -1, 0))) for s in (1, -1)]
    m = join(sculpt(common(0.004, leg, plane((0, 0.045, 0), (0, -1, 0))), 0.008, 130, fur, strip='fur'), *[sculpt(h, 0.007, 80, '#15100f') for h in half])
    for s in (1, -1):
        m = join(m, cord([(b[0] + s * 0.026 + 0.030 * np.sin(t), 0.010, b[2] - 0.004 + 0.034 * np.cos(t)) for t in np.linspace(-1.9, 1.9, 7)], 0.0075, '#7d828a', 4, False, strip='steel'))
    return foot_w(m).both()


def tail(skin=HIDE_):
    way = [(0, 0.985, -0.110), (0.04, 0.820, -0.230), (0.11, 0.640, -0.300), (0.20, 0.560, -0.360), (0.30, 0.620, -0.420), (0.34, 0.760, -0.420)]
    blade = blend(0.004, limb((0.34, 0.740, -0.42), (0.35, 0.900, -0.41), 0.010, 0.001, ((0, 0, 1), 0.5)), mirrorless((0.342, 0.800, -0.415)))
    return weigh(join(sculpt(strand(way, [0.040, 0.032, 0.025, 0.020, 0.017, 0.013], steps=4), 0.009, 220, skin, strip='skin'), sculpt(blade, 0.007, 60, '#15100f')), lambda p: {'pelvis': 1.0})


def mirrorless(at):
    a = np.array(at)
    return blend(0.004, limb(a + (0, 0.02, 0), a + (0.055, -0.045, 0), 0.016, 0.001, ((0, 0, 1), 0.5)), limb(a + (0, 0.02, 0), a + (-0.055, -0.045, 0), 0.016, 0.001, ((0, 0, 1), 0.5)))


def plate_back(sign='core', r=0.165):
    """A round iron plate on crossed straps."""
    c = np.array((0, 1.265, -0.168))
    disc = sculpt(common(0.004, ball(c + (0, 0, 0.030), (r, r, 0.060)), plane(c, (0, 0, 1))), 0.012, 170, IRON_, strip='steel')
    rim = cord([c + (r * np.sin(a), r * np.cos(a), 0.004) for a in 2 * np.pi * np.arange(16) / 16], 0.012, '#6d6664', 4, strip='steel')
    spikes = [sculpt(limb(c + (r * np.sin(a), r * np.cos(a), 0), c + (1.38 * r * np.sin(a), 1.38 * r * np.cos(a), -0.02), 0.014, 0.001), 0.007, 18, '#6d6664', strip='steel') for a in 2 * np.pi * (np.arange(8) + 0.5) / 8]
    return join(disc, rim, *spikes, patch(disc, c, (0, 0, -1), r * 0.78, sign, off=0.005)).bone('chest')


def demon(skin=HIDE_, strong=1.5, sign='core', fire='ember'):
    """All of a demon but his head."""
    body = torso(skin, 1100, strong)
    body.wash('#1c0c0a', 0.55 * smooth(body.p[:, 1], 1.40, 1.52) + 0.4 * smooth(1.06 - body.p[:, 1], 0, 0.1))
    cracks = veins(body, [[(s * 0.030, 1.04, 0.30), (s * 0.060, 1.14, 0.30), (s * 0.030, 1.22, 0.30), (s * 0.095, 1.30, 0.30), (s * 0.120, 1.40, 0.26)] for s in (1, -1)] + [[(s * 0.060, 1.14, 0.30), (s * 0.115, 1.18, 0.25)] for s in (1, -1)], fire, 0.0050)
    shell = sculpt(common(0.002, torso_solid(strong), plane((0, 0.94, 0), (0, -1, 0)), plane((0, 1.53, 0), (0, 1, 0))), 0.016, 700)
    harness = [strap(shell, BALDRIC, '#241a1a', 0.024), strap(shell, [(-x, y, z) for x, y, z in BALDRIC], '#241a1a', 0.024, off=0.009)]
    belt = tube('trunk', [(0.955, 0.034), (1.045, 0.029)], '#241a1a', 'leather', thick=0.010)
    buckle = sculpt(ball((0, 1.000, 0.138), (0.050, 0.050, 0.016)), 0.008, 60, '#6d6664', strip='steel').bone('pelvis')
    kilt = [plate('trunk', [(0.590, (0.058, 0.060, 0.064), 'thorns', '#c9a090'), (0.630, (0.055, 0.057, 0.061)), (0.76, (0.045, 0.048, 0.050)), (0.975, 0.027)], s, c, 'leather', 4, 0.006) for s, c in (((-28, 28), '#4a1a18'), ((40, 78), '#2a1f1f'), ((282, 320), '#2a1f1f'), ((150, 210), '#4a1a18'))]
    arms = join(pauldron(IRON_, trim='#6d6664', k=1.18), *[sculpt(limb((x, y, z), (x * 1.2 + 0.02, y + l, z), 0.014, 0.001), 0.006, 22, '#6d6664', strip='steel') for x, y, z, l in ((0.215, 1.520, -0.02, 0.075), (0.258, 1.488, 0.02, 0.055), (0.258, 1.488, -0.065, 0.055))])
    arms.w = {'upperarm_L': np.full(len(arms.p), 0.6), 'shoulder_L': np.full(len(arms.p), 0.4)}
    claw = lambda z: sculpt(strand([np.array(in_hand(-0.004, 0.040, z)), np.array(in_hand(-0.024, 0.062, z)), np.array(in_hand(-0.044, 0.066, z))], [0.0082, 0.0066, 0.0006]), 0.004, 20, '#15100f').bone('tips_L')
    glove = [hand(skin, swell=0.0045), tube('arm', [(1.36, 0.028), (1.55, 0.022), (1.88, 0.017)], IRON_, 'steel', thick=0.007), *[claw(z) for z in (0.030, 0.010, -0.010, -0.029)]]
    return {'p_armour': join(body, cracks, *harness, plate_back(sign), belt, buckle, *kilt, arms.both(), ape_legs(FUR), tail(skin)), 'p_gloves': join(*glove).both(), 'p_boots': hooves()}


def chain(path, r=0.014, colour='#6d6664', weight=trunk_w):
    """Links along a path, each turned against the last."""
    P, out = curve(np.array(path, float), 4), []
    gone, at = 0.0, [P[0]]
    for a, b in zip(P, P[1:]):
        gone += np.linalg.norm(b - a)
        if gone > r * 2.7:
            at.append(b)
            gone = 0.0
    for i, (a, b) in enumerate(zip(at, at[1:])):
        d = (b - a) / np.linalg.norm(b - a)
        u = np.cross(d, (0, 0, 1) if abs(d[2]) < 0.8 else (1, 0, 0))
        u /= np.linalg.norm(u)
        u = u if i % 2 else np.cross(d, u)
        out.append(cord([a + (b - a) * 0.5 + d * r * 1.9 * np.cos(t) + u * r * np.sin(t) for t in 2 * np.pi * np.arange(6) / 6], r * 0.36, colour, 3, strip='steel'))
    return weigh(join(*out), weight)

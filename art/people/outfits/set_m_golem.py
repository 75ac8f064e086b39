"""Boulders that remember a smith's words: what holds them together is written on the chest."""
from ._flesh import *

STONE, PALE, MOSS = '#7f7d78', '#9a978c', '#5c6a3c'


def rock(at, half, bone, tilt=0, seed=0, colour=STONE, tris=46):
    """A block with broken corners."""
    r = np.random.RandomState(seed)
    at, half = np.array(at, float), np.array(half, float)
    A = turn((0, 0, 1), tilt) @ turn((0, 1, 0), r.uniform(-16, 16))
    cuts = [plane(at + A @ (n * half * r.uniform(0.62, 0.82)), A @ n) for n in r.choice((-1, 1), (5, 3)) * r.uniform(0.4, 1.0, (5, 3))]
    m = sculpt(common(0.002, box(at, half, 0.012, A), *cuts), max(0.010, half.min() / 6), tris, colour, strip='plain')
    m.n[:] = np.nan
    m.facet(24)
    m.wash(MOSS, 0.7 * smooth(m.p[:, 1], at[1] + half[1] * 0.5, at[1] + half[1] * 0.9) * (r.rand() < 0.5))
    return m.bone(bone)


def pieces():
    S, E, W = (np.array(L[b]) for b in ('upperarm', 'elbow', 'wrist'))
    trunk = [rock((0, 1.330, -0.015), (0.215, 0.135, 0.150), 'chest', 3, 1, tris=90), rock((0.02, 1.135, -0.005), (0.150, 0.085, 0.120), 'spine', -6, 2), rock((0, 0.975, -0.010), (0.165, 0.085, 0.125), 'pelvis', 4, 3, PALE),
             rock((0.03, 1.455, -0.130), (0.110, 0.080, 0.075), 'chest', 12, 4, PALE), rock((-0.105, 1.400, -0.150), (0.080, 0.085, 0.060), 'chest', -14, 5)]
    arm = [rock(S + (0.050, 0.005, 0), (0.092, 0.085, 0.098), 'upperarm_L', 14, 6, PALE, 60), rock(S + (E - S) * 0.62 + (0.020, 0, 0), (0.064, 0.080, 0.066), 'upperarm_L', 16, 7), rock(E + (W - E) * 0.45 + (0.020, 0, 0), (0.084, 0.118, 0.084), 'forearm_L', 8, 8, tris=60)]
    leg = [rock((0.112, 0.755, 0.0), (0.088, 0.120, 0.094), 'thigh_L', 3, 9), rock((0.112, 0.530, 0.012), (0.072, 0.070, 0.080), 'shin_L', -8, 10, PALE), rock((0.118, 0.300, -0.010), (0.088, 0.150, 0.090), 'shin_L', 2, 11, tris=60)]
    m = join(*trunk)
    mark = [patch(m, (0, 1.330, 0.1 * s), (0, 0, s), 0.104, 'neon', off=0.012, weight=lambda p: {'chest': 1.0}) for s in (1, -1)]
    core = [lit(sculpt(ball(p, 0.050), 0.012, 40), 'wire').bone(b) for p, b in (((0, 1.225, 0), 'spine'), ((0, 1.050, 0), 'pelvis'))]
    joints = [lit(sculpt(ball(p, 0.034), 0.010, 30), 'wire').bone(b) for p, b in ((E, 'forearm_L'), (L['knee'], 'shin_L'))]
    face = [rock((0, 1.665, 0.0), (0.092, 0.100, 0.098), 'head', 2, 12, PALE, 80), rock((0, 1.700, 0.075), (0.080, 0.022, 0.035), 'head', 0, 13), rock((0, 1.585, 0.050), (0.070, 0.032, 0.058), 'head', -3, 14)]
    eyes = [lit(sculpt(ball((s * 0.036, 1.664, 0.094), (0.016, 0.009, 0.010)), 0.005, 24), 'wire').bone('head') for s in (1, -1)]
    fist = [rock(in_hand(0.010, -0.010, 0), (0.066, 0.070, 0.072), 'hand_L', 6, 15, tris=60), rock(in_hand(-0.014, 0.050, 0.012), (0.050, 0.030, 0.062), 'fingers_L', 4, 16, PALE)]
    foot = [rock((0.120, 0.060, 0.010), (0.084, 0.060, 0.125), 'foot_L', 0, 17, tris=60), rock((0.122, 0.040, 0.150), (0.074, 0.040, 0.050), 'toe_L', 0, 18, PALE)]
    return {
        'p_head': join(*face, *eyes),
        'p_armour': join(m, *mark, *core, join(*arm, *joints, *leg).both()),
        'p_gloves': join(*fist).both(),
        'p_boots': join(*foot).both(),
    }

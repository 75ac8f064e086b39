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


def word(c, k=1.0, side=1):
    """What the smith wrote, in strokes of light."""
    strokes = [[(-0.09, 0.10), (-0.09, -0.10)], [(-0.09, 0.10), (-0.02, 0.03), (-0.09, -0.02)], [(0.02, 0.10), (0.02, -0.10)], [(0.02, -0.01), (0.09, 0.05)], [(0.09, 0.10), (0.09, -0.10)], [(-0.13, 0.145), (0.13, 0.145)], [(-0.13, -0.145), (0.13, -0.145)]]
    return lit(join(*[cord([np.array(c) + (x * k * side, y * k, 0) for x, y in w], 0.0105 * k, '#ffffff', 4, False) for w in strokes]), 'wire')


def pieces():
    S, E, W = (np.array(L[b]) for b in ('upperarm', 'elbow', 'wrist'))
    R = lambda p: np.array(p) * (-1, 1, 1)
    trunk = [rock((0, 1.360, -0.015), (0.270, 0.165, 0.175), 'chest', 2, 1, tris=110), rock((0.015, 1.155, -0.005), (0.190, 0.120, 0.140), 'spine', -4, 2, tris=70), rock((0, 0.985, -0.005), (0.200, 0.110, 0.150), 'pelvis', 3, 3, PALE, 70),
             rock((0.02, 1.420, -0.185), (0.170, 0.130, 0.060), 'chest', 6, 4, PALE, 70)]
    towers = [rock(S + (0.090, 0.140, -0.010), (0.140, 0.185, 0.145), 'chest', -7, 6, PALE, 100), rock(S + (0.135, 0.360, -0.015), (0.098, 0.095, 0.110), 'chest', 9, 21, tris=70), rock(S + (0.120, 0.500, -0.010), (0.058, 0.060, 0.070), 'chest', -12, 22, PALE, 50), rock(R(S) + (-0.060, 0.030, 0), (0.112, 0.105, 0.120), 'upperarm_R', -12, 5, tris=70)]
    arm = [rock(S + (E - S) * 0.55 + (0.025, 0, 0), (0.080, 0.135, 0.085), 'upperarm_L', 16, 7, tris=60), rock(E + (W - E) * 0.42 + (0.030, 0, 0), (0.108, 0.165, 0.110), 'forearm_L', 6, 8, PALE, 80)]
    leg = [rock((0.118, 0.755, 0.0), (0.104, 0.165, 0.115), 'thigh_L', 3, 9, tris=60), rock((0.116, 0.530, 0.020), (0.086, 0.085, 0.100), 'shin_L', -8, 10, PALE), rock((0.122, 0.285, -0.005), (0.108, 0.195, 0.112), 'shin_L', 2, 11, tris=70)]
    core = [lit(sculpt(ball(p, r), 0.014, 40), 'wire').bone(b) for p, r, b in (((0, 1.255, 0), 0.120, 'spine'), ((0, 1.065, 0), 0.115, 'pelvis'), ((0, 1.545, -0.01), 0.070, 'neck'))]
    joints = [lit(sculpt(ball(p, r), 0.012, 30), 'wire').bone(b) for p, r, b in ((E + (0.010, 0, 0), 0.060, 'forearm_L'), (L['knee'], 0.066, 'shin_L'), (W + (0.01, 0, 0), 0.046, 'hand_L'), ((0.114, 0.100, -0.02), 0.062, 'foot_L'))]
    face = [rock((0, 1.655, 0.010), (0.092, 0.092, 0.100), 'head', 2, 12, PALE, 80), rock((0, 1.706, 0.070), (0.098, 0.026, 0.050), 'head', 0, 13), rock((0, 1.585, 0.045), (0.082, 0.036, 0.070), 'head', -3, 14)]
    eyes = [lit(sculpt(ball((s * 0.040, 1.662, 0.108), (0.019, 0.010, 0.010)), 0.005, 24), 'wire').bone('head') for s in (1, -1)]
    fist = [rock(in_hand(0.020, 0.000, 0), (0.094, 0.094, 0.098), 'hand_L', 6, 15, tris=80), rock(in_hand(-0.030, 0.070, 0.012), (0.070, 0.042, 0.086), 'fingers_L', 4, 16, PALE)]
    foot = [rock((0.122, 0.062, 0.030), (0.104, 0.062, 0.170), 'foot_L', 0, 17, tris=80), rock((0.124, 0.045, 0.175), (0.092, 0.045, 0.060), 'toe_L', 0, 18, PALE)]
    return {
        'p_head': join(*face, *eyes),
        'p_armour': join(*trunk, *towers, word((0, 1.375, 0.170)).bone('chest'), word((0.02, 1.420, -0.252), 0.9, -1).bone('chest'), *core, join(*arm, *joints, *leg).both()),
        'p_gloves': join(*fist).both(),
        'p_boots': join(*foot).both(),
    }

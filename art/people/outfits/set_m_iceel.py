"""The frozen peaks' breath, standing up: shards about a heart of light, and no feet, since it needs none."""
from ._flesh import *

ICE, DEEP, SNOW = '#a9cfe4', '#5f93b8', '#e6f2f8'


def shard(a, b, r, bone_, colour=ICE, sides=5, glow=None):
    """A crystal from a to b, thickest a third of the way."""
    a, b = np.array(a, float), np.array(b, float)
    d = b - a
    u = np.cross(d, (0, 0, 1) if abs(d[2]) < 0.8 * np.linalg.norm(d) else (1, 0, 0))
    u /= np.linalg.norm(u)
    v = np.cross(d / np.linalg.norm(d), u)
    k = 2 * np.pi * np.arange(sides) / sides
    ring = lambda t, q: a + d * t + np.outer(np.cos(k) * q, u) + np.outer(np.sin(k) * q, v)
    P = np.vstack([a[None], ring(0.30, r), ring(0.55, r * 0.86), b[None]])
    F = [(0, 1 + (i + 1) % sides, 1 + i, -1) for i in range(sides)] + [(1 + i, 1 + (i + 1) % sides, 1 + sides + (i + 1) % sides, 1 + sides + i) for i in range(sides)] + [(1 + sides + i, 1 + sides + (i + 1) % sides, 1 + 2 * sides, -1) for i in range(sides)]
    m = Mesh(P, F, colour=colour)
    m.uv[:] = spot('silk')
    m.facet(5)
    return (lit(m, glow) if glow else m).bone(bone_)


def pieces():
    S, E, W = (np.array(L[b]) for b in ('upperarm', 'elbow', 'wrist'))
    heart = shard((0, 1.12, 0.02), (0, 1.44, 0.02), 0.070, 'chest', glow='wire', sides=6)
    ribs = [shard((s * 0.035, 1.08 + 0.03 * i, 0.055 - 0.03 * i), (s * (0.155 + 0.03 * i), 1.42 + 0.045 * i, 0.075 - 0.095 * i), 0.052, 'chest', (ICE, SNOW, DEEP)[i]) for s in (1, -1) for i in range(3)]
    back = [shard((x, 1.15 + abs(x), -0.07), (x * 2.6, 1.62 + h, -0.26), 0.048, 'chest', c) for x, h, c in ((-0.11, -0.04, ICE), (-0.045, 0.06, SNOW), (0.045, 0.02, DEEP), (0.11, -0.08, ICE))]
    waist = [shard((0, 1.16, 0), (0, 0.86, 0), 0.085, 'spine', DEEP, 6)]
    skirt = [shard((0.085 * np.sin(a), 1.02, 0.070 * np.cos(a) - 0.01), (0.125 * np.sin(a), 0.36 - 0.10 * (i % 3), 0.105 * np.cos(a) - 0.06), 0.060, 'pelvis', (ICE, SNOW, DEEP)[i % 3]) for i, a in enumerate(2 * np.pi * np.arange(7) / 7)]
    arm = [shard(S + (-0.03, 0.09, 0), S + (E - S) * 0.75 + (0.01, 0, 0), 0.062, 'upperarm_L', SNOW), shard(S + (0.0, 0.02, 0), S + (0.130, 0.130, -0.04), 0.045, 'upperarm_L'), shard(S + (E - S) * 0.55, E + (W - E) * 0.20, 0.042, 'upperarm_L', DEEP), shard(E + (0, 0.05, 0.01), W + (0, 0.01, 0), 0.055, 'forearm_L'), shard(E + (0.02, 0, -0.02), E + (0.100, 0.110, -0.06), 0.030, 'forearm_L', SNOW)]
    face = [shard((0, 1.540, 0.010), (0, 1.840, -0.030), 0.082, 'head', ICE, 6), shard((0.030, 1.700, -0.02), (0.110, 1.890, -0.06), 0.034, 'head', SNOW), shard((-0.030, 1.700, -0.02), (-0.110, 1.890, -0.06), 0.034, 'head', SNOW), shard((0, 1.720, -0.04), (0, 1.930, -0.12), 0.036, 'head', DEEP)]
    eyes = [lit(sculpt(limb((s * 0.020, 1.660, 0.078), (s * 0.052, 1.674, 0.056), 0.0085), 0.004, 24)).bone('head') for s in (1, -1)]
    claws = [shard(in_hand(0.020, -0.040, z), in_hand(-0.010, 0.085 - abs(z), z * 1.6), 0.016, 'hand_L', c, 4) for z, c in ((0.034, SNOW), (0.011, ICE), (-0.011, ICE), (-0.034, SNOW))]
    base = common(0.002, ball((0, 1.30, -0.12), (0.14, 0.14, 0.02)), plane((0, 1.3, -0.10), (0, 0, 1)))
    sign = patch(sculpt(base, 0.010, 80, DEEP), (0, 1.295, -0.1), (0, 0, -1), 0.100, 'night', off=0.075, weight=trunk_w)
    return {
        'p_head': join(*face, *eyes),
        'p_armour': join(heart, *ribs, *back, *waist, *skirt, join(*arm).both(), sign),
        'p_gloves': join(*claws).both(),
        'p_boots': shard((0.02, 0.42, -0.03), (0.01, 0.10, -0.07), 0.034, 'pelvis', ICE).both(),
    }

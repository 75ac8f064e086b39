"""The Crypt's warden: its arched door for a back, and the key to it, as long as an arm."""
from lib.people.wear import *

OVER = 'set_m_bknight'


def door():
    z, w, low, spring = -0.345, 0.390, 0.480, 1.780
    arch = [(w * np.cos(t), spring + w * 1.12 * np.sin(t)) for t in np.linspace(0, np.pi, 13)]
    edge = [(w, low)] + arch + [(-w, low)]
    P = [(x, y, z) for x, y in edge] + [(0, 1.2, z)]
    n = len(edge)
    wood = Mesh(P + [(x, y, z + 0.05) for x, y in edge], [(n, i, i + 1, -1) for i in range(n - 1)] + [(i, n + 1 + i, n + 2 + i, i + 1) for i in range(n - 1)], colour='#5a4332')
    wood.uv[:] = spot('hair')
    wood.facet(24)
    frame = cord([(x * 1.02, y, z - 0.004) for x, y in edge], 0.036, '#5f636b', 5, False, strip='steel')
    stones = [sculpt(box((x * 1.10, y + (0.035 if y > spring else 0), z + 0.01), (0.050, 0.062, 0.045), 0.012, turn((0, 0, 1), np.degrees(np.arctan2(y - spring, x)) if y > spring else 0)), 0.018, 36, ('#8a8c92', '#73757b')[i % 2], strip='plain') for i, (x, y) in enumerate(arch[::2] + [(s * w, y) for s in (1, -1) for y in (1.58, 1.36, 1.14, 0.92, 0.70)])]
    planks = [cord([(x, low, z - 0.006), (x, spring + np.sqrt(max(0.01, w * w - x * x)), z - 0.006)], 0.006, '#2a1e18', 3, False) for x in (-0.26, -0.13, 0.0, 0.13, 0.26)]
    hinges = [cord([(s * w * 0.95, y, z - 0.018), (s * 0.13, y, z - 0.020), (s * 0.05, y + 0.045, z - 0.018)], 0.019, '#4a4d54', 4, False, flat=0.5, strip='steel') for s in (1, -1) for y in (1.66, 0.84)]
    lock = join(sculpt(ball((0, 1.215, z - 0.012), (0.088, 0.110, 0.024)), 0.014, 70, '#5f636b', strip='steel'), sculpt(blend(0.004, ball((0, 1.235, z - 0.034), (0.021, 0.021, 0.010)), limb((0, 1.23, z - 0.034), (0, 1.165, z - 0.034), 0.010, 0.015)), 0.007, 40, '#120f10'))
    ring = cord([(0.060 * np.sin(a), 1.400 + 0.060 * np.cos(a), z - 0.035) for a in 2 * np.pi * np.arange(12) / 12], 0.012, '#8a8f98', 4, strip='steel')
    return join(wood, frame, *stones, *planks, *hinges, lock, ring)


def key():
    """It hangs behind, across the door, and stands out on both sides."""
    a, b = np.array((-0.640, 0.900, -0.435)), np.array((0.300, 1.040, -0.435))
    d = (b - a) / np.linalg.norm(b - a)
    u = np.cross((0, 0, 1), d)
    bow = [cord([a - d * 0.060 + u * 0.085 * s + (d * np.cos(t) + u * np.sin(t)) * 0.078 for t in 2 * np.pi * np.arange(12) / 12], 0.019, BRASS, 5, strip='brass') for s in (1, 0, -1)]
    bow[1].move(-d * 0.085)
    teeth = [sculpt(box(b - d * t - u * l * 0.55, (0.019, l * 0.6, 0.016), 0.004, np.column_stack([d, u, (0, 0, 1)])), 0.010, 30, BRASS, strip='brass') for t, l in ((0.020, 0.150), (0.080, 0.105), (0.135, 0.140))]
    return join(cord([a, (a + b) / 2, b], 0.023, BRASS, 6, False, strip='brass'), *bow, *teeth, *[cord([a + d * t + (u * np.cos(q) + np.array((0, 0, 1)) * np.sin(q)) * 0.030 for q in 2 * np.pi * np.arange(8) / 8], 0.011, BRASS, 4, strip='brass') for t in (0.03, 0.08)])


def pieces():
    return {'p_more': join(door(), key()).bone('chest')}

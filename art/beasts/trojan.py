"""The Trojan horse: planks over light, a hatch in its flank and a ladder that somebody forgot. It moves on the boar's bones."""
from lib.people.beast import *
from lib.people.flesh import *
from lib.people.solid import *
from lib.people.tex import spot
from lib.people.wear import bars, cord
import boar
from boar import BONES, JOINTS, SIZE

WOOD = dict(light='#9a7040', dark='#6a4628', iron='#3c4048')


def beam(a, b, wide, deep, colour, bone, strip='hair'):
    """A squared timber from one place to another."""
    a, b = np.array(a, float), np.array(b, float)
    y = unit(b - a)
    x = unit(np.cross(y, (0, 0, 1)) if abs(y[2]) < 0.9 else np.cross(y, (0, 1, 0)))
    o = np.array([(wide, deep), (wide, -deep), (-wide, -deep), (-wide, deep)])
    m = bars([(0, o), (np.linalg.norm(b - a), o * 0.94)], colour, strip)
    return m.turn(np.column_stack([x, y, np.cross(x, y)])).move(*a).facet(24).bone(bone)


def glow(m):
    m.uv[:] = spot('ember')
    return m.paint('#ffffff')


def made(c=WOOD):
    w = (c['light'], c['dark'])
    inside = glow(sculpt(strand([(0, 0.55, 0.30), (0, 0.55, 0.0), (0, 0.54, -0.36)], [0.118, 0.162, 0.105]), 0.024, 160)).bone('spine')
    out = [inside]
    for part, z0, z1, r0, r1 in (('chest', 0.06, 0.44, 0.205, 0.165), ('spine', -0.20, 0.045, 0.205, 0.210), ('pelvis', -0.50, -0.215, 0.150, 0.200)):
        for i, a in enumerate(2 * np.pi * np.arange(12) / 12):
            if part == 'spine' and i in (3, 4):
                continue  # the hatch
            d = np.array((np.sin(a), np.cos(a) * 1.05, 0))
            out.append(beam(np.array((0, 0.55, z0)) + d * r0, np.array((0, 0.55, z1)) + d * r1, 0.046 if abs(d[0]) < 0.5 else 0.016, 0.016 if abs(d[0]) < 0.5 else 0.046, w[i % 2], part))
        out.append(cord([((r0 + r1) / 2 * 1.10 * np.sin(a), 0.55 + (r0 + r1) / 2 * 1.15 * np.cos(a), (z0 + z1) / 2) for a in 2 * np.pi * np.arange(16) / 16], 0.016, c['iron'], 4, strip='steel').bone(part))
    door = [beam((0.235, 0.60 - 0.055 * i, -0.185), (0.375, 0.66 - 0.055 * i, -0.235), 0.012, 0.030, w[i % 2], 'spine') for i in range(3)]
    rails = [beam((0.215, 0.49, z), (0.345, 0.03, z), 0.011, 0.011, c['light'], 'spine') for z in (-0.145, 0.005)]
    steps = [beam((0.215 + 0.13 * t, 0.49 - 0.46 * t, -0.150), (0.215 + 0.13 * t, 0.49 - 0.46 * t, 0.010), 0.009, 0.009, c['dark'], 'spine') for t in (0.15, 0.35, 0.55, 0.75, 0.95)]
    J = {n: np.array(p) for n, p in JOINTS.items()}
    leg = [beam(J['blade'] - (-0.03, 0.06, 0), J['elbow'], 0.052, 0.062, c['dark'], 'upperarm_L'), beam(J['elbow'], J['wrist'], 0.038, 0.042, c['light'], 'forearm_L'), beam(J['wrist'], J['finger'] + (0, 0.02, 0), 0.044, 0.050, c['dark'], 'hand_L'),
           beam(J['hip'] + (0.03, 0.06, 0), J['knee'], 0.056, 0.070, c['dark'], 'thigh_L'), beam(J['knee'], J['hock'], 0.038, 0.044, c['light'], 'shin_L'), beam(J['hock'], J['toe'] + (0, 0.02, 0), 0.042, 0.050, c['dark'], 'foot_L')]
    bolts = [sculpt(ball(J[j] + (0.040, 0, 0), 0.028), 0.014, 24, c['iron'], strip='steel').bone(b) for j, b in (('elbow', 'forearm_L'), ('wrist', 'hand_L'), ('knee', 'shin_L'), ('hock', 'foot_L'))]
    low, high = np.array((0, 0.60, 0.36)), np.array((0, 1.08, 0.60))
    neck = [beam(low + (x, 0, z), high + (x * 0.6, 0, z * 0.5), 0.030, 0.040, w[i % 2], 'neck') for i, (x, z) in enumerate(((0.075, 0.0), (-0.075, 0.0), (0.035, 0.075), (-0.035, 0.075), (0.035, -0.075), (-0.035, -0.075)))]
    neck.append(glow(sculpt(limb(low, high, 0.060, 0.045), 0.020, 60)).bone('neck'))
    mane = [beam(low + (high - low) * t + (0, 0.02, -0.085), low + (high - low) * t + (0, 0.10, -0.20), 0.012, 0.034, w[i % 2], 'neck') for i, t in enumerate(np.linspace(0.1, 1.05, 7))]
    skull = [beam((x, 1.150, 0.54), (x * 0.72, 0.930, 0.92), 0.026, 0.075, w[i % 2], 'head') for i, x in enumerate((0.066, 0.022, -0.022, -0.066))]
    jaw = beam((0, 1.010, 0.58), (0, 0.850, 0.86), 0.055, 0.022, c['dark'], 'jaw')
    ears = beam((0.050, 1.17, 0.55), (0.062, 1.30, 0.56), 0.020, 0.014, c['light'], 'head').both()
    eyes = [glow(sculpt(ball((s * 0.096, 1.075, 0.665), (0.012, 0.026, 0.032)), 0.010, 24)).bone('head') for s in (1, -1)]
    band = [cord([(0.100 * k * np.sin(a), y + 0.075 * np.cos(a) * 0.9, z + 0.055 * np.cos(a)) for a in 2 * np.pi * np.arange(10) / 10], 0.011, c['iron'], 4, strip='steel').bone('head') for y, z, k in ((1.09, 0.64, 1.0), (0.99, 0.82, 0.86))]
    tail = [cord([(x, 0.60, -0.50), (x * 1.5, 0.50, -0.64), (x * 1.8, 0.30, -0.68), (x, 0.14, -0.66)], 0.016, ('#b3211c', '#c9a24e', '#b3211c')[i], 4, False, strip='hair').bone('tail_1') for i, x in enumerate((-0.025, 0, 0.025))]
    return join(*out, *door, *rails, *steps, join(*leg, *bolts).both(), *neck, *mane, *skull, jaw, ears, *eyes, *band, *tail)


def clips(larger=1):
    """Three boars high, and hardly slower: it takes small steps."""
    return boar.clips(1.25 / 0.42 * larger)

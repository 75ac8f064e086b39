"""What eats the buried: a back like a saw, hands down to its knees, grave earth under the long nails."""
from lib.people.body import starved
from ._flesh import *

SKIN, HAIR, RAGS, EARTH = '#a9a899', '#6d6c5a', '#5d4f3c', '#3a2c1e'


def wisps():
    """What hair the earth has left him."""
    r, out = np.random.RandomState(3), []
    for a in np.linspace(1.5, 4.8, 8):
        p = np.array((0.070 * np.sin(a), 1.722 + 0.030 * r.rand(), -0.014 + 0.088 * np.cos(a)))
        o = p - (0, 1.70, -0.014)
        out.append(cord([p, p + o * 0.30 - (0, 0.05, 0), p + o * 0.25 - (0, 0.13 + 0.08 * r.rand(), 0)], 0.0048, HAIR, 3, False, flat=0.6, strip='hair'))
    return join(*out).bone('head')


def pieces():
    figure(trunk=0.86, waist=0.80, limbs=0.80)
    body = torso(SKIN, 1900, 0.72, starved())
    x, y, z = np.abs(body.p[:, 0]), body.p[:, 1], body.p[:, 2]
    between = 0.5 + 0.5 * np.cos((y + 0.10 * x - 1.195) * 2 * np.pi / 0.045)
    body.wash('#5d5a4c', 0.55 * (1 - between) * smooth(y, 1.17, 1.20) * smooth(1.40 - y, 0, 0.02) * (x < 0.15) + 0.35 * np.exp(-((y - 1.09) / 0.07) ** 2) * (z > 0.02) * (x < 0.12))
    spikes = []
    for i, h in enumerate(np.linspace(1.03, 1.53, 10)):
        l = 0.075 + 0.100 * np.sin(np.pi * (i + 0.6) / 10.5)
        b = -0.098 + 0.10 * max(0, h - 1.42)
        spikes.append(sculpt(strand([(0, h - 0.012, b + 0.02), (0, h + 0.010, b - l * 0.5), (0, h + 0.040 + 0.3 * l, b - l)], [0.030, 0.020, 0.001], ((1, 0, 0), 0.50), 3), 0.007, 38, '#8d8974'))
    spikes = weigh(join(*spikes), trunk_w)
    legs = bottom([(1.03, 0.008), (0.95, 0.006), (0.87, 0.004)], [(0.18, 0.010), (0.40, 0.020), (0.65, 0.030), (0.85, 0.034)], RAGS, 'wool', fold=crumple(0.010, 0.7, 0.3))
    bare = tube('leg', [(0.72, -0.002), (0.95, 0.0), (1.20, 0.007), (1.50, 0.007), (1.95, 0.007)], SKIN, 'skin', ends=(False, False)).both()
    cloth = [plate('trunk', [(0.560, (0.056, 0.060, 0.064)), (0.75, (0.044, 0.047, 0.050)), (1.01, 0.024)], s, RAGS, 'wool', 4, 0.005) for s in ((-26, 20), (150, 206))]
    shroud = [points(c, list(range(5)), 0.10, RAGS, 1, 'wool', skirt_w, False) for c in cloth]
    rope = cord(trunk_ring(0.995, 0.022), 0.011, '#7a6a48', 4, weight=trunk_w, strip='hair')
    claw = lambda z: sculpt(strand([np.array(in_hand(-0.004, 0.040, z)), np.array(in_hand(-0.026, 0.078, z * 1.2)), np.array(in_hand(-0.056, 0.104, z * 1.35))], [0.0098, 0.0078, 0.0006]), 0.004, 30, EARTH).bone('tips_L')
    nails = [claw(z) for z in (0.030, 0.010, -0.010, -0.029)]
    grip = hand(SKIN, swell=0.0005)
    grip.wash(EARTH, 0.85 * np.clip(grip.w['tips_L'] + 0.5 * grip.w['fingers_L'], 0, 1))
    neck = head(SKIN, man=0.2, stubble=0, tris=500)
    neck.keep(((neck.p[:, 1] < 1.615) & (neck.p[:, 2] < 0.050))[neck.f[:, :3]].all(1))
    taut = skull(SKIN, 13)  # skin, but nothing under it
    nose = sculpt(blend(0.008, strand([(0, 1.668, 0.084), (0, 1.645, 0.098), (0, 1.632, 0.100)], [0.007, 0.009, 0.007]), mirror(ball((0.009, 1.630, 0.090), (0.006, 0.006, 0.008)))), 0.004, 60, SKIN, strip='skin').bone('head')
    lips = sculpt(mirror(strand([(0.0, 1.612, 0.086), (0.030, 1.607, 0.070), (0.046, 1.590, 0.040), (0.030, 1.556, 0.062), (0, 1.548, 0.076)], [0.008, 0.009, 0.012, 0.010, 0.009])), 0.005, 130, SKIN, strip='skin').bone('head')
    fangs = sculpt(mirror(strand([(0.018, 1.604, 0.084), (0.018, 1.588, 0.090), (0.017, 1.568, 0.088)], [0.0052, 0.0044, 0.0006])), 0.003, 50, BONE)
    ears = sculpt(limb((0.072, 1.655, -0.014), (0.118, 1.725, -0.060), 0.020, 0.002, ((0.3, 0, 1), 0.45)), 0.005, 50, SKIN, strip='skin').both()
    out = {
        'p_head': join(neck, taut, nose, lips, join(fangs, ears).bone('head'), wisps()),
        'p_armour': join(body, spikes, legs, bare, *cloth, *shroud, rope),
        'p_gloves': join(grip, *nails).both(),
        'p_boots': bare_foot(SKIN, 360).both(),
    }
    figure()
    return shape(out, '558575', hump=0.045)

"""What digs in the marsh by night: a white back with every bone showing, claws, hair like wet grass."""
from ._flesh import *

SKIN, HAIR, RAGS = '#b3b0a0', '#3e4233', '#4d4434'


def pieces():
    figure(trunk=0.90, waist=0.84, limbs=0.84)
    body = torso(SKIN, 1900, 0.80)
    y, z = body.p[:, 1], body.p[:, 2]
    body.wash('#6c6a5e', 0.30 * np.clip(np.sin(118 * (y + 0.10 * np.abs(body.p[:, 0]))), 0, 1) * smooth(y, 1.12, 1.18) * smooth(1.42 - y, 0, 0.05) * smooth(np.abs(body.p[:, 0]), 0.02, 0.05))
    spines = weigh(join(*[sculpt(limb((0, h, -0.112 + 0.12 * max(0, h - 1.40)), (0, h + 0.012, -0.158 + 0.10 * max(0, h - 1.40)), 0.016, 0.002), 0.006, 22, '#8d8974') for h in np.linspace(1.06, 1.50, 9)]), trunk_w)
    legs = bottom(HIPS, [(0.18, 0.006), (0.40, 0.014), (0.65, 0.022), (0.85, 0.026)], RAGS, 'wool', fold=crumple(0.010, 0.7, 0.3))
    bare = tube('leg', [(0.72, -0.002), (0.95, 0.0), (1.20, 0.007), (1.50, 0.007), (1.95, 0.007)], SKIN, 'skin', ends=(False, False)).both()
    cloth = [plate('trunk', [(0.600, (0.052, 0.056, 0.058)), (0.75, (0.042, 0.045, 0.046)), (0.97, 0.020)], s, RAGS, 'wool', 4, 0.005) for s in ((-22, 22), (156, 204))]
    rope = cord(trunk_ring(0.980, 0.022), 0.011, '#7a6a48', 4, weight=trunk_w, strip='hair')
    claw = lambda z: sculpt(strand([np.array(in_hand(-0.004, 0.040, z)), np.array(in_hand(-0.030, 0.060, z)), np.array(in_hand(-0.052, 0.058, z))], [0.0080, 0.0062, 0.0006]), 0.004, 24, '#2c2a22').bone('tips_L')
    face = head(SKIN, brow='#3e4233', lip='#6a5a52', man=0.9, tris=720, stubble=0)
    a, b, c = face.p.T
    face.wash('#55574a', 0.8 * np.exp(-((np.abs(a) - 0.032) ** 2 + (b - 1.657) ** 2) / 0.0003) * (c > 0.03))
    eyes = [lit(sculpt(ball((s * 0.0312, 1.6605, 0.0765), (0.0070, 0.0060, 0.0034)), 0.003, 20), 'ember') for s in (1, -1)]
    fangs = sculpt(mirror(strand([(0.012, 1.592, 0.099), (0.013, 1.576, 0.104), (0.012, 1.562, 0.102)], [0.0048, 0.0040, 0.0006])), 0.003, 40, BONE)
    out = {
        'p_head': join(face, join(*eyes, fangs).bone('head'), loose_hair(HAIR, 420, 1.36, 0.055)),
        'p_armour': join(body, spines, legs, bare, *cloth, rope),
        'p_gloves': join(hand(SKIN, swell=-0.001), *[claw(z) for z in (0.030, 0.010, -0.010, -0.029)]).both(),
        'p_boots': bare_foot(SKIN, 360).both(),
    }
    figure()
    return out

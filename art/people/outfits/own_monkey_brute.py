"""The gorilla of the ruins: wider than it is tall; the temple's stone has grown over its knuckles."""
from ._apes import *
from .set_m_golem import rock

OVER = 'set_m_monkey'
DARK, STONE = '#2f2a30', '#6d7078'


def pieces():
    figure(trunk=1.20, limbs=1.34, belly=0.04)
    body = ape_body(2000, 1.75, DARK)
    silver = smooth(-body.p[:, 2], 0.0, 0.08) * smooth(body.p[:, 1], 1.02, 1.12) * smooth(1.46 - body.p[:, 1], 0, 0.06) * smooth(0.19 - np.abs(body.p[:, 0]), 0, 0.05)
    body.col = body.col * (1 + silver[:, None] * (linear('#a9a6ae') / linear(DARK) - 1))
    fist = [rock(in_hand(0.030, 0.005, 0.0), (0.050, 0.070, 0.070), 'hand_L', 6, 15, STONE, 60), rock(in_hand(-0.004, 0.052, 0.012), (0.058, 0.032, 0.066), 'fingers_L', 4, 16, '#8a8c92')]
    fore = [rock(np.array(L['elbow']) * 0.35 + np.array(L['wrist']) * 0.65 + (0.045, 0, 0), (0.044, 0.100, 0.070), 'forearm_L', 8, 8, STONE), lit(cord([np.array(L['wrist']) + (0.050, 0.16 - 0.05 * k, 0.072 * np.sin(k * 1.5)) for k in range(4)], 0.006, '#ffffff', 3, False), 'wire').bone('forearm_L')]
    out = {
        'p_head': ape_head(DARK, '#5d545a', 1.35),
        'p_armour': join(body, mane(body, DARK, 0.12), ape_legs(DARK), veins(body, BREAST_VEINS, 'wire2')),
        'p_gloves': join(ape_hands('#4a4248', DARK, 0.008), join(*fist, *fore).both()),
        'p_boots': ape_feet('#5d545a'),
    }
    figure()
    return ape_shape(out, '558579', 0.08, ([(0.45, 1.05), (0.85, 1.0), (1.00, 1.16), (1.12, 1.34), (1.35, 1.54), (1.50, 1.40), (1.60, 1.10)], 0.110, 0.030), 0.06)

"""Fir-de-Aur, one of the fates: no age, calm; Vrancea's twisted sleeves, a distaff behind her, the gold thread she winds for everybody."""
from ._folk import *

SKIN, HAIR, GOLD = '#d9bba6', '#e3dccb', '#e0b040'


def pieces():
    figure(trunk=0.92, waist=0.84, hips=1.04, bust=0.024, limbs=0.84, shoulder=0.026)
    hang = pleats(0.024, 0.14, 1.0, 6, 8)
    skirt = skirt_rows(0.140, 1.05, 'rays')
    dress = blouse(skirt, '#e6dfcf', hang, sleeves='twisted', arm='rays')
    black = aprons(skirt, ['#2a2630'], ((-60, 60), (118, 242)), 0.25, hang, 'folds', 9)
    thread = [cord(trunk_ring(y, tuple(np.interp(y, [r[0] for r in skirt], [np.broadcast_to(r[1], 3)[i] for r in skirt]) + 0.022 for i in range(3)), hang, 26), 0.0052, GOLD, 3, weight=skirt_w, strip='brass') for y in (0.34, 0.50, 0.66, 0.80)]
    sash = tube('trunk', [(0.985, 0.030, 'rays'), (1.050, 0.022)], '#ffffff', 'rays')
    a, b = np.array((-0.115, 0.930, -0.190)), np.array((0.190, 1.980, -0.225))
    d = (b - a) / np.linalg.norm(b - a)
    staff = cord([a, (a + b) / 2, b], 0.0125, '#8a6238', 5, False, strip='hair')
    wool = sculpt(grow(blend(0.02, ball(b - d * 0.090, (0.078, 0.130, 0.074), turn((0, 0, 1), -16))), lambda p: 0.006 * np.sin(70 * p[:, 1] + 30 * p[:, 0])), 0.011, 200, '#efe6cf', strip='fleece')
    wound = [cord([b - d * (0.030 + 0.034 * k) + np.array((0.075 * np.sin(t), 0.010 * np.sin(t), 0.072 * np.cos(t))) * (1 - 0.10 * abs(k - 2)) for t in 2 * np.pi * np.arange(10) / 10], 0.0055, GOLD, 3, strip='brass') for k in range(5)]
    line_ = cord(curve(np.array([b - d * 0.16, (0.330, 1.700, -0.130), (0.370, 1.380, -0.060), (0.335, 1.050, 0.020), (0.305, 0.890, 0.030)]), 4), 0.0036, GOLD, 3, False, trunk_w, strip='brass')
    spindle = join(sculpt(blend(0.01, limb((0.305, 0.88, 0.03), (0.305, 0.74, 0.03), 0.006, 0.003), ball((0.305, 0.82, 0.03), (0.022, 0.036, 0.022))), 0.008, 50, GOLD, strip='brass')).bone('hand_L')
    coif = join(kerchief('#f0ead8', tails=False), *[cord([(0.088 * np.sin(t), 1.722 + k * 0.018 + 0.026 * np.cos(t), -0.016 + 0.106 * np.cos(t)) for t in 2 * np.pi * np.arange(16) / 16], 0.0055, GOLD, 3, strip='brass').bone('head') for k in (0, 1)])
    out = {
        'p_head': join(face('woman', skin=SKIN, age=0.0, man=0.02, iris='#c9a24e', brow='#b9ae94', lip='#c08a7a'), coif, plait(HAIR, (0.0, 1.60, -0.125), 0.78, 0.020, GOLD)),
        'p_armour': join(dress, *black, *thread, sash, join(staff, wool, *wound).bone('chest'), line_),
        'p_gloves': join(hand(SKIN, swell=-0.0018).both(), spindle),
        'p_boots': join(tube('leg', [(1.20, 0.014), (1.97, 0.012)], '#e0d6bd', 'linen'), shoe('#8a7a5a', point=1.2, tip=0.016, wide=-0.004)).both(),
    }
    figure()
    return out

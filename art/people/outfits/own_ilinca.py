"""Ilinca, the jungle's healer: sunburnt, a braid to the hip, Dobrogea's wide trousers and red sash; her back is a garden."""
from ._folk import *

OVER = 'set_m_cultist'
SKIN, HAIR, CLOTH = '#b57a56', '#2f1f18', '#7a8a52'


def herbs():
    """Bundles on a willow frame: leaves as long as an arm, drying bells, one flower that isn't from here."""
    r, out = np.random.RandomState(8), []
    frame = cord([(0.190 * np.sin(a), 1.270 + 0.230 * np.cos(a), -0.190) for a in 2 * np.pi * np.arange(14) / 14], 0.011, '#8a6838', 4, strip='hair')
    for i, a in enumerate(np.linspace(-1.75, 1.75, 11)):
        p = np.array((0.090 * np.sin(a), 1.230 + 0.060 * np.cos(a), -0.200))
        l = 0.42 + 0.15 * r.rand()
        q = p + np.array((np.sin(a) * l, np.cos(a) * l * 0.95 + 0.05, -0.075 - 0.05 * r.rand()))
        mid = (p + q) / 2 + (0, 0.030, -0.045)
        out.append(sculpt(strand([p, mid, q], [0.010, 0.040 + 0.012 * (i % 2), 0.002], ((0, 0.3, 1), 0.18), 4), 0.0085, 26, ('#5f7a34', '#7d9a48', '#4a6a34')[i % 3], strip='hair'))
        if i % 2:
            out.append(cord([p, mid + (0, 0, -0.009), q], 0.0036, '#a9b86a', 3, False))
    for x, y, c in ((-0.11, 1.10, '#b9a04a'), (0.0, 1.07, '#8a5a7a'), (0.11, 1.10, '#a84a34')):
        out += [sculpt(grow(limb((x, y + 0.05, -0.215), (x * 1.2, y - 0.09, -0.225), 0.014, 0.038), lambda p: 0.004 * np.sin(120 * p[:, 0])), 0.010, 50, c, strip='fleece'), cord([(x + 0.020 * np.sin(a), y + 0.045, -0.215 + 0.020 * np.cos(a)) for a in 2 * np.pi * np.arange(7) / 7], 0.006, RED, 3)]
    bloom = np.array((0.0, 1.300, -0.250))
    out += [sculpt(strand([bloom, bloom + (0.075 * np.sin(a), 0.075 * np.cos(a), -0.035), bloom + (0.120 * np.sin(a), 0.120 * np.cos(a), 0.0)], [0.012, 0.028, 0.002], ((0, 0, 1), 0.3), 3), 0.009, 22, '#c23a5a', strip='silk') for a in 2 * np.pi * np.arange(6) / 6] + [lit(sculpt(ball(bloom - (0, 0, 0.020), 0.022), 0.010, 24), 'leaf')]
    return join(frame, *out).bone('chest')


def pieces():
    figure(trunk=0.92, waist=0.84, hips=1.06, bust=0.028, limbs=0.86, shoulder=0.028)
    tunic = top([(0.790, (0.042, 0.042, 0.044), 'leaves', '#ffffff'), (0.825, (0.039, 0.039, 0.041), 'drape'), (0.90, 0.028, 'drape'), (0.98, 0.016, 'drape'), (1.06, 0.009), (1.12, 0.008), (1.18, 0.011), (1.265, 0.010)], shoulder=(0.010, 0.012, 0.004),
                sleeve=[(0.04, 0.016, 'leaves', '#ffffff'), (0.22, 0.022, 'drape'), (0.50, 0.026, 'drape'), (0.76, 0.026, 'drape'), (0.92, 0.020)], collar=[(0.008, -0.01)], colour='#ddd0b2', fold=pleats(0.014, 0.79, 0.98, 6, 5), cuff=0.008)
    arms = tube('arm', [(0.86, 0.0), (1.2, 0.001), (1.6, 0.0), (1.95, -0.001)], SKIN, 'skin', ends=(False, False)).both()
    wide = bottom([(1.00, 0.008), (0.93, 0.014), (0.87, 0.018)], [(0.18, 0.022), (0.38, 0.040), (0.60, 0.056), (0.85, 0.068), (1.10, 0.076), (1.35, 0.076), (1.55, 0.058), (1.68, 0.026), (1.78, 0.014)], CLOTH, 'folds', fold=lambda a, t: 0.010 * np.sin(6 * a) * smooth(t, 0.2, 0.6))
    sash = [tube('trunk', [(0.955, 0.034), (1.000, 0.031), (1.075, 0.022)], RED, 'silk', thick=0.008), *[cord([(0.150, 0.985, 0.085), (0.170 + x, 0.860, 0.095), (0.175 + x, l, 0.080)], 0.022, RED, 4, False, skirt_w, flat=0.25, strip='silk') for x, l in ((0.0, 0.60), (0.034, 0.68))]]
    collar = [sculpt(limb((0.088 * np.sin(a), 1.488 - 0.030 * np.cos(a), -0.024 + 0.104 * np.cos(a)), (0.125 * np.sin(a), 1.425 - 0.040 * np.cos(a), -0.024 + 0.148 * np.cos(a)), 0.010, 0.019), 0.008, 26, c, strip='fleece') for a, c in zip(np.linspace(-1.4, 1.4, 9), ('#7d8c55', '#a89a4e', '#8a6a8c') * 3)]
    sprig = [sculpt(limb((0.014, 1.586, 0.100), (0.060, 1.575, 0.132), 0.0022), 0.002, 14, '#5f7a34'), sculpt(strand([(0.045, 1.578, 0.122), (0.072, 1.584, 0.142), (0.092, 1.572, 0.150)], [0.003, 0.012, 0.001], ((0, 1, 0.3), 0.3), 2), 0.004, 24, '#7d9a48')]
    ears = [cord([(s * 0.086, 1.616 + 0.014 * np.cos(a), -0.010 + 0.014 * np.sin(a)) for a in 2 * np.pi * np.arange(9) / 9], 0.0026, BRASS, 3, strip='brass') for s in (1, -1)]
    out = {
        'p_head': join(face('woman', skin=SKIN, age=0.0, man=0.08, iris='#5a3f24', brow=HAIR, lip='#9a4f40'), sculpt(combed(np.array((0, 1.66, -0.13)), 15, 0.004, 0.009, 0.006), 0.005, 160, HAIR, strip='hair').bone('head'), plait(HAIR, (0, 1.63, -0.118), 0.70, 0.024), join(*sprig, *ears).bone('head')),
        'p_armour': join(tunic, arms, wide, *sash, weigh(join(*collar), trunk_w), herbs(), arm_basket((-0.03, 0.02, 0.056, '#7d9a48'), (0.045, -0.01, 0.046, '#a84a34')), at_belt(pouch(), -0.165, 0.050, 0.945)),
        'p_gloves': join(hand(SKIN, swell=-0.0015), *[cord(arm_ring(t, 0.006, 10), 0.0045, c, 3, weight=lambda p: arm_w(1.8, 'L', p)) for t, c in ((1.74, BRASS), (1.80, RED), (1.86, BRASS))]).both(),
        'p_boots': join(tube('leg', [(1.55, 0.004), (1.75, 0.004), (1.97, 0.006)], SKIN, 'skin', ends=(False, False)), cord(leg_ring(1.80, 0.012, 10), 0.006, BRASS, 3, weight=lambda p: leg_w(1.8, 'L', p), strip='brass'), shoe('#7a5236', point=1.0, tip=0.012, wide=-0.003)).both(),
    }
    figure()
    return out

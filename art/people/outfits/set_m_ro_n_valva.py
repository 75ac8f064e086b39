"""The white Vâlva, who owns a mine and works its iron: tall, ash-blonde, Hunedoara's tin-plated belts, a miner's lamp over the brow."""
from ._folk import *

SKIN, HAIR, TIN = '#dcc3b0', '#cfc6ae', '#b9bec6'


def pieces():
    figure(trunk=0.98, waist=0.86, hips=1.04, bust=0.028, limbs=0.94, shoulder=0.010)
    hang = pleats(0.022, 0.20, 1.0, 6, 2)
    skirt = skirt_rows(0.200, 1.0, 'thorns')
    dress = blouse(skirt, '#ece8dc', hang, sleeves='full', arm='thorns')
    apron = aprons(skirt, ['#3a3f48'], ((-48, 48),), 0.34, hang, 'leather', 8)
    belts = [tube('trunk', [(y, e), (y + 0.036, e - 0.002)], '#4a2f20', 'leather', thick=0.008) for y, e in ((0.945, 0.040), (1.000, 0.034), (1.055, 0.028))]
    plates_ = [sculpt(box(p * (1.0, 1, 1.0) + o * 0.014, (0.021, 0.015, 0.006), 0.004, np.column_stack([np.cross((0, 1, 0), o), (0, 1, 0), o])), 0.010, 18, TIN, strip='steel') for y, e in ((0.963, 0.040), (1.018, 0.034), (1.073, 0.028)) for p in trunk_ring(y, e, n=12) for o in [p * (1, 0, 1) / np.linalg.norm(p * (1, 0, 1))]]
    crystal = [lit(sculpt(common(0.001, limb(a, b, r, 0.002)), 0.010, 22), 'wire') for a, b, r in (((0.0, 1.30, -0.165), (0.0, 1.62, -0.300), 0.036), ((-0.060, 1.29, -0.160), (-0.230, 1.55, -0.270), 0.030), ((0.065, 1.29, -0.160), (0.245, 1.58, -0.270), 0.031), ((-0.030, 1.24, -0.165), (-0.170, 1.33, -0.290), 0.024), ((0.035, 1.23, -0.165), (0.165, 1.30, -0.290), 0.024))]
    ore = sculpt(grow(ball((0, 1.260, -0.175), (0.115, 0.090, 0.060)), lambda p: 0.010 * np.sin(50 * p[:, 0]) * np.sin(60 * p[:, 1])), 0.016, 110, '#5f646c', strip='plain')
    ropes = [strap(dress, [(s * 0.085, 1.10, 0.24), (s * 0.100, 1.32, 0.22), (s * 0.100, 1.60, -0.02), (s * 0.070, 1.40, -0.24)], '#4a2f20', 0.013, closed=False) for s in (1, -1)]
    lamp = join(cord([(0.083 * np.sin(a), 1.738 + 0.010 * np.cos(a), -0.014 + 0.100 * np.cos(a)) for a in 2 * np.pi * np.arange(16) / 16], 0.011, '#4a2f20', 4, flat=0.5, strip='leather'), sculpt(limb((0, 1.752, 0.090), (0, 1.756, 0.118), 0.024, 0.031), 0.007, 70, BRASS, strip='brass'), lit(sculpt(ball((0, 1.757, 0.126), (0.023, 0.023, 0.010)), 0.007, 36), 'wire')).bone('head')
    mallet = at_belt(join(bars([(-0.26, oval(0.011, 0.013, 6)), (0.03, oval(0.011, 0.014, 6))], '#8a6238', 'hair'), sculpt(box((0, 0.030, 0), (0.052, 0.024, 0.025), 0.005), 0.009, 44, TIN, strip='steel')), -0.180, -0.030, 1.00)
    out = {
        'p_head': join(face('woman', skin=SKIN, age=0.15, iris='#8fb3c9', brow='#a39a80', lip='#b98a7d', nose=0.96), loose_hair(HAIR, 460, 1.20, 0.062), lamp),
        'p_armour': join(dress, *apron, *belts, weigh(join(*plates_), trunk_w), join(*crystal, ore).bone('chest'), *ropes, mallet),
        'p_gloves': join(hand(SKIN, swell=0.0005), tube('arm', [(1.58, 0.017), (1.90, 0.013)], '#4a2f20', 'leather', thick=0.006)).both(),
        'p_boots': join(tube('leg', [(1.20, 0.016), (1.50, 0.014), (1.75, 0.014), (1.97, 0.015)], '#4a2f20', 'leather'), shoe('#3a2418', tip=0.004, height=0.14)).both(),
    }
    figure()
    return out

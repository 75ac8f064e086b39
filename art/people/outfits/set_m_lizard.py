"""The marsh people who guard the witch's road: scales, a frill that rises in anger, a tail that keeps the balance."""
from ._flesh import *

SKIN, BELLY, FRILL, HIDE_, BRONZE = '#4f7462', '#b4ad7c', '#a8482c', '#6b4a30', '#a8814a'


def face():
    f = blend(0.026, ball((0, 1.694, -0.010), (0.072, 0.080, 0.096)), limb((0, 1.664, 0.040), (0, 1.632, 0.170), 0.052, 0.027, ((0, 1, 0), 0.75)), limb((0, 1.46, -0.036), (0, 1.62, -0.018), 0.062, 0.054))
    f = blend(0.010, f, mirror(strand([(0.020, 1.706, 0.098), (0.052, 1.724, 0.062), (0.070, 1.722, 0.000)], [0.007, 0.014, 0.004])))
    f = carve(0.004, f, mirror(ball((0.016, 1.650, 0.192), 0.0065)), limb((-0.06, 1.626, 0.12), (0.06, 1.626, 0.12), 0.0035), mirror(limb((0.030, 1.626, 0.165), (0.062, 1.640, 0.060), 0.0035)), mirror(ball((0.058, 1.692, 0.070), (0.013, 0.011, 0.016))))
    m = sculpt(f, 0.005, 620, SKIN, strip='skin', within=((-0.14, 1.455, -0.14), (0.14, 1.80, 0.22)))
    m.wash(BELLY, 0.85 * smooth(1.628 - m.p[:, 1], 0, 0.02) * smooth(m.p[:, 2], 0.0, 0.03))
    eyes = [lit(sculpt(ball((s * 0.050, 1.691, 0.068), (0.010, 0.009, 0.012)), 0.005, 22), 'ember') for s in (1, -1)]
    V, F = [], []
    for i, a in enumerate(np.radians(np.linspace(-72, 72, 9))):  # the frill: rays and skin between them
        root, tip = np.array((0.070 * np.sin(a), 1.690 + 0.062 * np.cos(a), -0.035)), np.array((0.205 * np.sin(a), 1.690 + 0.190 * np.cos(a), -0.120))
        V += [root, tip if i % 2 == 0 else root + (tip - root) * 0.74]
    F = [(2 * i, 2 * i + 1, 2 * i + 3, 2 * i + 2) for i in range(8)]
    frill = Mesh(V, F, colour=FRILL)
    frill.uv[:] = spot('silk')
    rays = [cord([V[4 * i], V[4 * i + 1]], 0.0052, SKIN, 3, False) for i in range(5)]
    h = smooth(m.p[:, 1], 1.50, 1.58)
    m.w = {'head': h, 'neck': (1 - h) * 0.5, 'chest': (1 - h) * 0.5}
    return join(m, join(frill, *rays, *eyes).bone('head'))


def pieces():
    figure(trunk=1.02, limbs=1.04)
    body = torso(SKIN, 1500, 1.08)
    body.uv[:] = spot('skin')
    body.wash(BELLY, 0.9 * smooth(body.p[:, 2], 0.03, 0.07) * smooth(0.11 - np.abs(body.p[:, 0]), 0, 0.04))
    f = strand([(0, 0.965, -0.060), (0, 0.860, -0.200), (0, 0.640, -0.340), (0, 0.400, -0.440), (0, 0.230, -0.560)], [0.085, 0.070, 0.050, 0.034, 0.005])
    tail = sculpt(f, 0.011, 330, SKIN)
    k, t = smooth(tail.p[:, 0], -0.05, 0.05), smooth(-tail.p[:, 2], 0.08, 0.24)
    tail.w = {'pelvis': 1 - t, 'coat_L': t * k, 'coat_R': t * (1 - k)}
    combs = []
    for y, z, l in ((1.500, -0.112, 0.05), (1.420, -0.128, 0.06), (1.330, -0.130, 0.065), (1.240, -0.126, 0.065), (1.150, -0.112, 0.06), (1.060, -0.110, 0.055)):
        combs.append(weigh(sculpt(limb((0, y, z), (0, y - 0.012, z - l), 0.021, 0.002, ((1, 0, 0), 0.45)), 0.007, 24, FRILL), trunk_w))
    mail = top([(1.150, 0.016, 'scale'), (1.21, 0.020, 'scale'), (1.275, 0.020, 'scale')], shoulder=(0.020, 0.016, 0.014), colour='#8a6f45', strip='scale', weight=trunk_w, hem=0.007)
    sign = patch(mail, (0, 1.325, -0.1), (0, 0.10, -1), 0.074, 'moon', off=0.016, weight=trunk_w)
    belt = tube('trunk', [(0.975, 0.020), (1.040, 0.016)], HIDE_, 'leather', thick=0.008)
    kilt = [plate('trunk', [(0.640, (0.052, 0.056, 0.056), 'leaves', '#ffffff'), (0.68, (0.049, 0.053, 0.053)), (0.82, (0.036, 0.040, 0.040)), (0.98, 0.018)], s, HIDE_, 'leather', 4, 0.006) for s in ((-30, 30), (36, 96), (264, 324))]
    rings = [cord(arm_ring(t, 0.006, 10), 0.010, BRONZE, 4, weight=lambda p: arm_w(0.5, 'L', p), strip='brass') for t in (0.52, 0.60)]
    claw = [sculpt(strand([in_hand(-0.004, 0.040, z), in_hand(-0.026, 0.054, z), in_hand(-0.042, 0.052, z)], [0.0085, 0.0060, 0.0006]), 0.004, 22, '#2c2a22').bone('tips_L') for z in (0.030, 0.010, -0.010, -0.029)]
    out = {
        'p_head': face(),
        'p_armour': join(body, tail, *combs, mail, sign, belt, *kilt, join(*rings).both(), bare_legs(SKIN, 0.004)),
        'p_gloves': join(hand(SKIN, swell=0.002), *claw, tube('arm', [(1.50, 0.016), (1.66, 0.014), (1.88, 0.012)], HIDE_, 'wound', thick=0.006)).both(),
        'p_boots': join(bare_foot(SKIN, 380), tube('leg', [(1.40, 0.022), (1.62, 0.020), (1.80, 0.020)], HIDE_, 'wound', thick=0.006)).both(),
    }
    figure()
    return out

"""He swallowed a piece of the Seal: it shines through his belly, and gave him a second pair of arms."""
from ._apes import *

GOLD, DARK = '#dca844', '#3a2a20'


def second_arms(skin=FACE):
    """Lower ones, on the bones of the first, held a little further back and out."""
    up, w = tube('arm', [(0.10, 0.030), (0.40, 0.028), (0.75, 0.026), (1.0, 0.028), (1.30, 0.030), (1.60, 0.026), (1.92, 0.016)], DARK, 'fur', ends=(False, False)), hand(skin, swell=0.004)
    m = join(up, w)
    m.turn(turn((0, 0, 1), 24) @ turn((1, 0, 0), 16), L['upperarm'])
    return m.move(0.010, -0.165, -0.060).both()


def crown():
    leaf = lambda a, h: sculpt(limb((0.098 * np.sin(a), 1.776, -0.018 + 0.110 * np.cos(a)), (0.150 * np.sin(a), 1.776 + h, -0.018 + 0.160 * np.cos(a)), 0.026, 0.002, ((np.sin(a), 0.3, np.cos(a)), 0.4)), 0.007, 30, GOLD, strip='brass')
    band = cord([(0.096 * np.sin(a), 1.772, -0.018 + 0.108 * np.cos(a)) for a in 2 * np.pi * np.arange(16) / 16], 0.015, GOLD, 4, strip='brass')
    jade = [sculpt(ball((0.110 * np.sin(a), 1.776, -0.018 + 0.122 * np.cos(a)), 0.012), 0.008, 16, '#3a9a6a') for a in (0, 0.9, -0.9)]
    return join(band, *[leaf(a, 0.165 if i % 2 == 0 else 0.105) for i, a in enumerate(2 * np.pi * np.arange(10) / 10)], *jade).bone('head')


def pieces():
    figure(trunk=1.14, limbs=1.22, belly=0.05)
    body = ape_body(2000, 1.6, DARK)
    belly = np.array((0, 1.105, 0.125))
    shard = lit(sculpt(common(0.002, ball(belly + (0, 0, 0.035), (0.062, 0.084, 0.040)), plane(belly + (0.036, 0, 0), (1, 0.4, 0)), plane(belly + (-0.040, 0, 0), (-1, 0.3, 0))), 0.010, 60), 'ember')
    skin_ = sculpt(carve(0.006, ball(belly, (0.150, 0.140, 0.075)), ball(belly + (0, 0, 0.070), (0.066, 0.088, 0.040))), 0.010, 240, '#b98a52', strip='skin')
    skin_.wash('#ffd070', 1.3 * np.exp(-((skin_.p - belly)[:, 0] ** 2 + (skin_.p - belly)[:, 1] ** 2) / 0.009))
    rays_ = [lit(cord([belly + (0.085 * np.sin(a), 0.100 * np.cos(a), 0.062), belly + (0.140 * np.sin(a), 0.150 * np.cos(a), 0.020)], 0.0060, '#ffffff', 3, False), 'ember') for a in 2 * np.pi * (np.arange(8) + 0.5) / 8]
    mane = []
    for r, (n, y, l) in enumerate(((13, 1.545, 0.15), (15, 1.490, 0.19))):
        for a in np.radians(np.linspace(22, 338, n)):
            p = np.array((0.115 * np.sin(a), y - 0.030 * np.cos(a), -0.025 + 0.105 * np.cos(a)))
            o = np.array((np.sin(a), 0.10 - 0.35 * r, np.cos(a) * 0.85))
            mane.append(strand([p, p + o * l * 0.6, p + o * l + (0, -0.05, 0)], [0.034, 0.030, 0.002], steps=2))
    mane = weigh(sculpt(blend(0.010, *mane), 0.013, 640, '#b0783a', strip='fur'), mantle_w)
    cloth = [plate('trunk', [(0.520, (0.062, 0.064, 0.068), 'rays', '#ffffff'), (0.570, (0.060, 0.062, 0.066)), (0.80, (0.048, 0.050, 0.052)), (0.985, 0.036)], s, '#7a2a1e', 'silk', 5, 0.006) for s in ((-26, 26), (148, 212))]
    belt = tube('trunk', [(0.960, 0.040, 'rays'), (1.010, 0.040)], '#ffffff', 'rays', thick=0.010)
    out = {
        'p_head': join(ape_head(DARK, FACE, 1.2, 900), crown()),
        'p_armour': join(body, locks(body, lambda p: smooth(0.02 - p[:, 2], 0, 0.05) * smooth(p[:, 1], 1.0, 1.06) * smooth(1.40 - p[:, 1], 0, 0.04), 0.12, colour=DARK), ape_legs(DARK), veins(body, BACK_VEINS, 'ember'), join(shard, skin_, *rays_).bone('spine'), mane, *cloth, belt),
        'p_gloves': join(ape_hands(FACE, DARK, 0.005), cord(arm_ring(1.86, 0.026, 12), 0.014, GOLD, 4, weight=lambda p: arm_w(1.86, 'L', p), strip='brass').both()),
        'p_boots': ape_feet(),
    }
    figure()
    for n, m in out.items():
        if n != 'p_head':
            pear(m, [(0.45, 1.10), (0.85, 0.96), (1.10, 1.20), (1.35, 1.26), (1.50, 1.16), (1.60, 1.05)], 0.045, 0.015)
    shape(out, '655555', hump=0.05)
    out['p_gloves'] = join(out['p_gloves'], second_arms())
    out['p_armour'] = join(out['p_armour'], tail(DARK))
    return out

"""The ruins' old garrison: bones in what rust has left of their mail, a round shield on the back; moss grows where the heart was."""
from ._flesh import *

RUST, CLOAK = '#7a5440', '#4a2327'


def shield():
    """Round boards, an iron rim, and the crown they swore to, half rubbed off."""
    c, r = np.array((0.0, 1.215, -0.205)), 0.300
    a = 2 * np.pi * np.arange(18) / 18
    disc = bars([(0, oval(r, r, 18)), (0.018, oval(r * 0.985, r * 0.985, 18))], '#6b4a34', 'hair').turn(turn((1, 0, 0), -90)).move(c)
    rim = cord([c + (r * np.sin(t), r * np.cos(t), -0.010) for t in a], 0.016, '#5c4030', 4, strip='leather')
    planks = [cord([c + (x, -np.sqrt(r * r - x * x) * 0.97, -0.019), c + (x, np.sqrt(r * r - x * x) * 0.97, -0.019)], 0.0035, '#3a281c', 3, False) for x in (-0.18, -0.09, 0.09, 0.18)]
    boss = sculpt(ball(c + (0, 0, -0.018), (0.062, 0.062, 0.040)), 0.011, 80, RUST, strip='leather')
    m = join(disc, rim, *planks)
    sign = patch(m, c + (0, 0, -0.05), (0, 0, -1), 0.175, 'crown', off=0.004)
    sign.p[:, 2] -= 0.002
    nails = [sculpt(ball(c + (r * 0.97 * np.sin(t), r * 0.97 * np.cos(t), -0.026), 0.012), 0.008, 12, '#8a8078', strip='steel') for t in a[1::3]]
    cut = [sculpt(limb(c + (0.13, 0.27, -0.02), c + (0.19, 0.10, -0.022), 0.010, 0.002), 0.006, 16, '#1c1410')]
    return join(m, sign, boss, *nails, *cut).turn(turn((1, 0, 0), 5), c).turn(turn((0, 0, 1), -12), c).bone('chest')


def hands_and_feet():
    fist = [bone(in_hand(0.02, -0.06, z * 0.6), in_hand(0.030, 0.010, z), 0.0085, 'hand_L', tris=18) for z in (0.030, 0.010, -0.010, -0.029)] + [bone(in_hand(0.030, 0.018, z), in_hand(-0.014, 0.034, z), 0.0080, 'fingers_L', tris=18) for z in (0.030, 0.010, -0.010, -0.029)] \
        + [bone(in_hand(-0.020, 0.030, z), in_hand(-0.022, -0.002, z), 0.0074, 'tips_L', tris=16) for z in (0.030, 0.010, -0.010, -0.029)] + [bone(in_hand(0.004, -0.036, 0.034), in_hand(-0.028, 0.010, 0.032), 0.0088, 'thumb_L', tris=18)]
    foot = [bone(np.add(L['ankle'], (x * 0.4, -0.030, -0.030)), np.add(L['ball'], (x, 0, 0)), 0.012, 'foot_L', tris=20) for x in (-0.030, -0.008, 0.014, 0.034)] + [bone(np.add(L['ball'], (x, 0, 0.004)), np.add(L['ball'], (x * 1.1, -0.008, 0.062)), 0.0095, 'toe_L', tris=18) for x in (-0.030, -0.008, 0.014, 0.034)]
    return join(*fist).both(), join(*foot).both()


def heart():
    """A cushion of moss behind the ribs, with three small flowers."""
    moss = sculpt(blend(0.03, ball((0.030, 1.345, 0.010), (0.062, 0.070, 0.056)), ball((0.0, 1.300, 0.020), (0.042, 0.044, 0.042))), 0.012, 130, '#6d8a3c', strip='fleece')
    flowers = [sculpt(ball(p, (0.014, 0.014, 0.009)), 0.007, 16, '#e6e0c8') for p in ((0.045, 1.385, 0.066), (0.070, 1.330, 0.060), (0.010, 1.330, 0.072))]
    trail = [cord([(0.02, 1.27, 0.05), (0.03 + x, 1.16, 0.075), (x * 2, 1.06, 0.06)], 0.007, '#5d7a34', 3, False, trunk_w, lumps=0.3, strip='fleece') for x in (0.0, 0.04)]
    return join(weigh(join(moss, *flowers), trunk_w), *trail)


def pieces():
    head_, trunk, legs = skeleton()
    cap_ = common(0.004, ball((0, 1.712, -0.014), (0.088, 0.100, 0.106)), plane((0, 1.694, 0), (0, -1, 0.16)))
    rim = [cord([(np.sin(a) * (0.091 + k), 1.698 - k * 0.3 + 0.016 * np.cos(a), -0.014 + np.cos(a) * (0.108 + k)) for a in 2 * np.pi * np.arange(16) / 16], 0.009, '#5c4030', 4, strip='leather') for k in (0.0, 0.014, 0.028)]
    helm = join(sculpt(cap_, 0.007, 170, RUST, strip='leather'), *rim, sculpt(limb((0, 1.800, -0.014), (0, 1.850, -0.014), 0.012, 0.002), 0.006, 24, RUST, strip='leather')).bone('head')
    mail = top([(0.990, 0.002), (1.07, 0.000), (1.15, 0.002), (1.24, 0.004)], shoulder=(0.006, 0.008, 0.004), sleeve=[(0.05, 0.004), (0.28, 0.010)], colour='#8a6a52', strip='mail')
    torn = mail.p[:, 0] * 0.7 - (mail.p[:, 1] - 1.22) * 0.9 + 0.03 * np.sin(40 * mail.p[:, 1])  # one shoulder of it is left
    mail.keep((torn[mail.f] * (mail.f >= 0)).sum(1) / (mail.f >= 0).sum(1) < -0.055)
    belt = tube('trunk', [(0.985, 0.004), (1.030, 0.002)], '#4a3424', 'leather', thick=0.008)
    flaps = [plate('trunk', [(0.720, (0.020, 0.022, 0.024)), (0.85, (0.012, 0.014, 0.016)), (0.99, 0.004)], s, '#5d4632', 'leather', 3, 0.006) for s in ((-26, 8), (20, 52), (150, 196), (300, 330))]
    fists, feet = hands_and_feet()
    return {
        'p_head': join(head_, helm),
        'p_armour': join(trunk, heart(), mail, shield(), pauldron(RUST, 'leather', '#5c4030', 0.96), belt, *flaps),
        'p_gloves': fists,
        'p_boots': join(legs, feet),
    }

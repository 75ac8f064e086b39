"""The folk of the Nine Marches: what the Valley's tales tell of. Each function makes the outfit that bears its name."""
from outfits import set_m_demonlord, set_m_ro_n_solomonar, set_m_ro_n_stima
from outfits._folk import blouse, peasant_shoes, shirt, skirt_rows, trousers, wreath
from outfits._tower import demon_face
from ._kit import *


def whirled(colour, n=15, long=0.56, r=0.019, y=1.72):
    """Hair flung out as she spins."""
    ways = []
    for i, a in enumerate(np.linspace(0.9, 5.4, n)):
        ways.append(strand([((0.06 + long * t) * np.sin(a + 1.1 * t), y - 0.16 * t + 0.07 * np.sin(3 * t + 2.4 * i), -0.02 + (0.07 + long * t) * np.cos(a + 1.1 * t)) for t in (0, 0.35, 0.7, 1)], [r, r, r * 0.7, 0.002], steps=3))
    return sculpt(blend(0.006, *ways), 0.009, 560, colour, strip='hair').bone('head')


def ro_iele():
    """A maiden of the air: her skirt spins, her hair flies, bells ring on feet that touch nothing."""
    figure(trunk=0.88, waist=0.82, bust=0.022, limbs=0.82, shoulder=0.028)
    skirt = [(0.560, (0.340, 0.330, 0.340), 'leaves', '#ffffff'), (0.610, (0.290, 0.280, 0.290)), (0.70, (0.200, 0.195, 0.200)), (0.80, (0.110, 0.108, 0.110)), (0.90, (0.045, 0.045, 0.046)), (0.98, 0.020)]
    dress = blouse(skirt, '#dfeadb', pleats(0.050, 0.56, 0.94, 8, 3), sleeves='wide', arm='leaves', strip='silk')
    legs = tube('leg', [(0.30, -0.002), (0.70, 0.0), (1.20, -0.002), (1.60, -0.003), (1.95, -0.002)], '#e2c6ae', 'skin', ends=(False, False)).both()
    bells = [cord(leg_ring(1.84, 0.012, 10), 0.008, '#c32a22', 3, weight=lambda p: leg_w(1.84, 'L', p)), *[ball_(leg_ring(1.84, 0.026, 6)[i], 0.017, BRASS, 'brass', 'shin_L', 24) for i in range(6)]]
    return finish({
        'p_head': join(face('girl', skin='#e6cdb8', iris='#5fae6a', brow='#b98a45'), sculpt(combed(np.array((0, 1.72, -0.12)), 13, 0.005, 0.010, 0.010), 0.006, 240, '#c79a45', strip='hair').bone('head'), whirled('#c79a45'), wreath(('#c32a22', '#f0e6d0', '#c32a22'), 0.016)),
        'p_armour': join(dress, tube('trunk', [(0.990, 0.026, 'hem'), (1.045, 0.022)], '#ffffff', 'hem'), legs),
        'p_gloves': hand('#e2c6ae', 280, swell=-0.0018).both(),
        'p_boots': join(bare_foot('#e2c6ae', 260), *bells).both(),
    }, '545503')


def ro_moroi():
    """A child that died unchristened, back, grown and red from drinking; the swaddling band still holds."""
    band = lambda y, tilt, e: cord([p + (0, tilt * p[0], 0) for p in trunk_ring(y, e)], 0.020, '#a8302c', 4, weight=trunk_w, flat=0.4, strip='wound')
    figure(trunk=1.25, waist=1.3, belly=0.05, limbs=0.85)
    wrap = top([(0.700, 0.050), (0.76, 0.075), (0.88, 0.085), (1.00, 0.078), (1.10, 0.070), (1.19, 0.060), (1.27, 0.050)], shoulder=(0.040, 0.030, 0.020), sleeve=[(0.05, 0.034), (0.30, 0.034), (0.55, 0.028)], colour='#d8ccb4', strip='wound', weight=trunk_w)
    wrap.wash('#7a3a30', 0.6 * smooth(0.95 - wrap.p[:, 1], 0, 0.2) + 0.4 * smooth(wrap.p[:, 1], 1.38, 1.50) * (wrap.p[:, 2] > 0))
    out = {
        'p_head': join(face('lad', skin='#b5584a', iris='#f0d040', brow='#5a2a24', lip='#5a1010', wide=0.010), hood('#e6dcc8', 'linen', peak=0.10, tris=380), cord([(0.030 * s, 1.598 - 0.06 * abs(s), 0.108 - 0.01 * abs(s)) for s in (-0.6, 0, 0.6)], 0.006, '#8a1010', 4, False).bone('head'), *[light((s * 0.0312, 1.661, 0.079), (0.008, 0.006, 0.004)) for s in (1, -1)]),
        'p_armour': join(wrap, band(0.84, 0.30, 0.098), band(0.98, -0.30, 0.090), band(1.12, 0.30, 0.078), band(1.24, -0.25, 0.066), tube('arm', [(0.50, 0.0), (1.0, -0.004), (1.5, -0.004), (1.95, -0.002)], '#b5584a', 'skin', ends=(False, False)).both(), tube('leg', [(0.20, -0.010), (0.60, -0.012), (1.2, -0.010), (1.95, -0.006)], '#b5584a', 'skin', ends=(False, False)).both()),
        'p_gloves': join(hand('#b5584a', 280), *claws('#3a1414')).both(),
        'p_boots': bare_foot('#b5584a', 260).both(),
    }
    return finish(out, '845423')


def ro_strigoi():
    """They nailed him down and laid a sickle on his neck; he got up with both."""
    blade = [(0.250 * np.sin(a), 1.500 + 0.10 * np.sin(a), -0.020 + 0.250 * np.cos(a)) for a in np.linspace(-2.6, 1.5, 13)]
    sickle = join(*[cord([blade[i], blade[i + 1]], 0.034 * np.sin(np.pi * (i + 1.4) / 14) + 0.004, '#a9adb2', 4, False, flat=0.22, strip='steel') for i in range(12)], rod(blade[-1], (0.520, 1.640, 0.120), 0.020, '#6a4526')).bone('chest')
    stake = join(lump([(0.060, 1.200, 0.440), (0.045, 1.265, 0.10), (0.010, 1.400, -0.520)], [0.046, 0.040, 0.004], '#7a5636', 'hair', tris=90), ball_((0.060, 1.198, 0.446), (0.060, 0.060, 0.022), '#a07a52', 'hair'))
    rags = lambda: plate('trunk', [(0.360, (0.080, 0.080, 0.080)), (0.60, (0.056, 0.056, 0.056)), (0.97, 0.024)], (-40, 40), '#d8d2c0', 'linen', 5, 0.004, fold=pleats(0.02, 0.36, 0.98, 6, 2))
    hair = lambda: join(head('#9c9a8a', brow='#2a2822', man=0.9, age=1.0, tris=620, stubble=0.4), loose_hair('#3a3832', 300, 1.28, 0.080), *[light((s * 0.0312, 1.6605, 0.0770), (0.008, 0.006, 0.004)) for s in (1, -1)])
    return with_more(brute(hair, '#9c9a8a', rags, cloth='#c9c2ae', band='linen', bare=starved(), strong=0.75, body=dict(trunk=0.86, waist=0.8, limbs=0.80), build='555525', long=0.42), sickle, stake)


def ro_pricolici():
    """A wicked man who turned wolf; the trap still bites his arm."""
    E, W = np.array(L['elbow']), np.array(L['wrist'])
    c = E + (W - E) * 0.35
    jaw = [cord([c + (0.125 * np.cos(t), 0.05 * s, 0.135 * np.sin(t)) for t in np.linspace(0, 2 * np.pi, 14)[:-1]], 0.014, '#7a7f86', 5, strip='steel') for s in (0.5, -0.5)]
    teeth = [sculpt(limb(c + (0.125 * np.cos(t), 0.02, 0.135 * np.sin(t)), c + (0.070 * np.cos(t), -0.01, 0.075 * np.sin(t)), 0.016, 0.002), 0.007, 16, '#a9aeb5', strip='steel') for t in np.linspace(0, 2 * np.pi, 9)[:-1]]
    links = chain([c + (0.13, 0, 0), c + (0.17, -0.20, 0.02), c + (0.14, -0.42, 0.0), c + (0.19, -0.62, 0.03)], 0.022, '#7a7f86', lambda p: {'forearm_L': 1.0})
    out = brute(lambda: hound('#5a5348', '#2c2824', eyes='ember'), '#5a5348', cloth='#6a4a2e', fur='#5a5348', strong=1.35, body=dict(trunk=1.06, limbs=1.06), build='658534', hump=0.06, nails='#1a1614')
    return with_more(out, join(*jaw, *teeth).bone('forearm_L'), links, lump([(0, 0.98, -0.12), (0.02, 0.84, -0.28), (0.05, 0.62, -0.34), (0.06, 0.44, -0.30)], [0.035, 0.060, 0.055, 0.004], '#5a5348', 'fur', 'pelvis'))


def ro_santoader():
    """One of the horses of Saint Theodore, come to the dance in his Sunday coat."""
    f = blend(0.024, ball((0, 1.735, -0.010), (0.066, 0.085, 0.085)), strand([(0, 1.730, 0.030), (0, 1.640, 0.150), (0, 1.560, 0.225)], [0.072, 0.052, 0.046]), strand([(0, 1.44, -0.04), (0, 1.58, -0.04), (0, 1.700, -0.015)], [0.090, 0.080, 0.070]))
    ears = [strand([(s * 0.040, 1.800, -0.01), (s * 0.058, 1.860, -0.01), (s * 0.050, 1.925, 0.0)], [0.022, 0.022, 0.002]) for s in (1, -1)]
    horse = sculpt(carve(0.004, blend(0.008, f, *ears), mirror(ball((0.026, 1.575, 0.262), (0.010, 0.014, 0.012)))), 0.008, 560, '#3a2a22', strip='fur')
    horse.wash('#e8dcc8', 0.9 * np.exp(-(horse.p[:, 0] / 0.020) ** 2) * smooth(horse.p[:, 2], 0.08, 0.12))
    h = smooth(horse.p[:, 1], 1.50, 1.60)
    horse.w = {'head': h, 'chest': 1 - h}
    mane = join(*[lump([(0, y, z), (0.02 * (-1) ** i, y + 0.07, z - 0.12), (0.05 * (-1) ** i, y - 0.05, z - 0.25)], [0.030, 0.034, 0.002], '#17120f', 'hair', 'head' if y > 1.6 else 'chest') for i, (y, z) in enumerate(zip(np.linspace(1.85, 1.46, 9), np.linspace(-0.01, -0.12, 9)))])
    front = lambda k: (0, 1, N - 1, N - 2) if k < 6 else (0, N - 1)
    coat = top([(0.300, (0.150, 0.080, 0.190)), (0.45, (0.120, 0.070, 0.150)), (0.62, (0.085, 0.060, 0.105)), (0.78, (0.055, 0.046, 0.066)), (0.90, 0.034), (0.98, 0.024), (1.06, 0.020), (1.14, 0.022), (1.22, 0.026), (1.28, 0.026)], shoulder=(0.026, 0.024, 0.018), sleeve=[(0.05, 0.026, 'weave', '#ffffff'), (0.28, 0.026), (0.70, 0.026), (1.10, 0.026), (1.50, 0.024), (1.66, 0.024, 'hem', '#ffffff'), (1.80, 0.024)], colour='#2a2226', strip='wool', gap=front, fold=pleats(0.030, 0.30, 0.96, 5, 3))
    figure()
    return {
        'p_head': join(horse, mane, *[light((s * 0.066, 1.735, 0.045), 0.011) for s in (1, -1)]),
        'p_armour': join(shirt('#e8dfcc', 0.72), coat, tube('trunk', [(0.960, 0.036), (1.030, 0.034)], '#c32a22', 'hem', thick=0.008), ape_legs('#2e2420')),
        'p_gloves': hand('#3a2a22', 280, swell=0.002).both(),
        'p_boots': hooves('#2e2420'),
    }


def ro_joimarita():
    """She comes on Maundy Thursday to those who didn't finish spinning, a kettle on her back to put their fingers in."""
    c = np.array((0, 1.430, -0.360))
    pot = sculpt(carve(0.006, common(0.006, ball(c, (0.350, 0.280, 0.250)), plane(c + (0, 0.140, 0), (0, 1, 0))), ball(c + (0, 0.06, 0), (0.310, 0.270, 0.215))), 0.014, 280, '#3a3434', strip='steel', bone='chest')
    rim = cord([c + (0.322 * np.sin(a), 0.145, 0.225 * np.cos(a)) for a in 2 * np.pi * np.arange(18) / 18], 0.022, '#57504d', 5, strip='steel').bone('chest')
    fire = [lit(lump([c + (x, 0.05, z), c + (x * 1.2, 0.20 + h * 0.3, z), c + (x * 0.6, 0.16 + h, z)], [0.070, 0.060, 0.002], '#ffffff')) for x, z, h in ((0, 0, 0.36), (0.13, 0.03, 0.24), (-0.13, -0.02, 0.28))]
    for f in fire:
        lit(f, 'ember')
    hemp = [lump([c + (0.322 * np.sin(a), 0.14, 0.225 * np.cos(a)), c + (0.37 * np.sin(a), -0.06, 0.25 * np.cos(a)), c + (0.35 * np.sin(a), -0.16 - l, 0.24 * np.cos(a))], [0.012, 0.026, 0.003], '#c9b27a', 'hair') for a, l in ((1.3, 0.20), (2.2, 0.28), (3.1, 0.22), (4.0, 0.30), (4.9, 0.18))]
    crone = lambda: join(face('crone', skin='#8a7060', age=1.3, nose=1.5, hook=0.010, chin=0.018, iris='#f0a030'), kerchief('#4a2a20', tails=False), *[lump([(x, 1.70, z), (x * 1.3, 1.58, z - 0.02), (x * 1.4, 1.44, z)], [0.020, 0.018, 0.002], '#4a4440', 'hair', 'head') for x, z in ((0.08, 0.02), (-0.08, 0.02), (0.08, -0.05), (-0.08, -0.05))])
    return with_more(robed(crone, '#453632', '#8a7060', hem=0.22, build='954453', hump=0.03, rags=0.09, belt='#8a6a3a', body=dict(trunk=0.98, hips=1.1), nails='#2a1c14', band='bones', tint='#a8885a'), pot, rim, *fire, *hemp)


def cage(at, r=0.150, tall=0.34, colour='#6a5030'):
    """Of hazel; what is in it looks out."""
    at = np.array(at)
    bars_ = [cord([at + (r * np.sin(a), 0, r * np.cos(a)), at + (r * np.sin(a), tall * 0.75, r * np.cos(a)), at + (r * 0.25 * np.sin(a), tall, r * 0.25 * np.cos(a))], 0.011, colour, 4, False, strip='hair') for a in 2 * np.pi * np.arange(9) / 9]
    rings = [cord([at + (r * np.sin(a), y, r * np.cos(a)) for a in 2 * np.pi * np.arange(12) / 12], 0.014, colour, 4, strip='hair') for y in (0, tall * 0.40, tall * 0.75)]
    return join(*bars_, *rings, slab(at, (r, 0.010, r), colour), ball_(at + (0, 0.09, 0), (0.060, 0.080, 0.060), '#1a1412'), *[light(at + (s * 0.024, 0.12, 0.055), 0.011, GREEN) for s in (1, -1)]).bone('chest')


def ro_capcaun():
    """The man-eater with a dog's head: a cage on each shoulder, and two more eyes in the nape."""
    dog = lambda: join(hound('#8a5f42', '#5a3a28', at=(0, 1.650, 0.010), k=1.62, tilt=2), *[light((s * 0.045, 1.650, -0.118), 0.015) for s in (1, -1)])
    out = brute(dog, '#a07452', cloth='#5c2a20', strong=1.5, body=dict(trunk=1.2, waist=1.2, limbs=1.38, belly=0.05), girth=MOUNTAIN, build='855513')
    yoke = rod((-0.60, 1.545, -0.12), (0.60, 1.545, -0.12), 0.034, '#5a4026')
    return with_more(out, yoke, cage((0.52, 1.580, -0.10), 0.165, 0.38), cage((-0.52, 1.580, -0.10), 0.165, 0.38))


def bark(f, cell, tris, colour='#5a4630', at=(0, 0, -0.24), lies=False):
    """Wood as it grew: furrows along it, moss on the weather's side. at: a place in its middle; lies: along x."""
    def furrow(p):
        q = p - at
        round_, along_ = (np.arctan2(q[:, 1], q[:, 2]), q[:, 0]) if lies else (np.arctan2(q[:, 0], q[:, 2]), q[:, 1])
        return np.abs(np.sin(5 * round_ + 0.9 * np.sin(6 * along_) + 0.5 * np.sin(13 * along_)))
    m = sculpt(grow(f, lambda p: 0.020 * (furrow(p) ** 0.7 - 0.7)), cell, tris, colour, strip='hair', bone='chest')
    k = furrow(m.p)
    return m.wash('#1c130c', 0.85 * (1 - k) ** 1.5).wash('#a08a68', 0.35 * k ** 6).wash('#66803c', 0.55 * smooth(np.sin(5 * m.p[:, 1] + 4 * m.p[:, 0] + 1), 0.3, 1))


def ro_fata_padurii():
    """She takes your sweetheart's shape and calls you into the wood. Don't let her turn: her back is a hollow trunk."""
    log = carve(0.010, strand([(0, 0.12, -0.16), (0, 0.80, -0.19), (0, 1.50, -0.20), (0.02, 2.02, -0.24)], [0.250, 0.205, 0.200, 0.165]), strand([(0, 0.0, 0.02), (0, 1.0, 0.0), (0, 2.2, -0.02)], [0.20, 0.155, 0.135]), *[limb((x, 2.25, -0.3), (x * 0.8, 1.93 - abs(x), -0.25), 0.055, 0.012) for x in (-0.10, 0.03, 0.14)])
    trunk = bark(log, 0.016, 1100)
    twigs = [lump([(s * 0.15, y, -0.25), (s * 0.34, y + 0.12, -0.30), (s * 0.50, y + 0.32, -0.24)], [0.026, 0.018, 0.003], '#5a4630', 'hair') for s, y in ((1, 1.60), (-1, 1.72), (1, 1.25), (-1, 1.18))]
    tips = [(s * x, y, z) for s, x, y, z in ((1, 0.50, 1.94, -0.24), (-1, 0.50, 2.06, -0.24), (1, 0.36, 1.76, -0.3), (-1, 0.36, 1.88, -0.3), (1, 0.50, 1.58, -0.24), (-1, 0.50, 1.52, -0.24))]
    leaves = [lump([t, np.array(t) + np.array(d) * 0.07, np.array(t) + np.array(d) * 0.15 - (0, 0.03, 0)], [0.008, 0.034, 0.002], ('#7a9a44', '#5f8a3a', '#a8a04a')[i % 3], 'silk', tris=16, flat=((0, 0.4, 1), 0.25)) for t in tips for i, d in enumerate(((1, 0.5, 0.2), (-1, 0.4, 0.3), (0.3, 1, 0.1), (-0.2, -0.6, 0.8), (0.7, -0.5, -0.5)))]
    figure(trunk=0.88, waist=0.80, bust=0.022, limbs=0.80, shoulder=0.030)
    skirt = skirt_rows(0.20, 0.75, 'leaves')
    out = finish({
        'p_head': join(face('girl', skin='#e0bd9c', iris='#3f8a4a', brow='#6a3a1c', lip='#c2584a'), sculpt(combed(np.array((0, 1.70, -0.12)), 13, 0.005, 0.010, 0.010), 0.006, 260, '#8a4a22', strip='hair').bone('head'), *[lump([(s * 0.070, 1.70, 0.0), (s * 0.095, 1.58, 0.03), (s * 0.085, 1.42, 0.10), (s * 0.075, 1.26, 0.135)], [0.022, 0.026, 0.022, 0.003], '#8a4a22', 'hair', 'chest') for s in (1, -1)], wreath(('#f0e8d0', '#c9584a', '#e8c040'), 0.015)),
        'p_armour': join(blouse(skirt, '#4f7a44', pleats(0.024, 0.2, 0.98, 6, 2), sleeves='wide', arm='leaves'), tube('trunk', [(0.990, 0.026, 'leaves'), (1.045, 0.022)], '#ffffff', 'leaves')),
        'p_gloves': hand('#e0bd9c', 280, swell=-0.0018).both(), 'p_boots': bare_foot('#e0bd9c', 260).both(),
    }, '545502')
    return with_more(out, trunk, *twigs, *leaves)


def shag(rows, colour, dark, long=0.20, strip='fleece', weight=skirt_w, n=22, high=0.16):
    """Layers of moss, straw or fur, each over the next lower one. rows from the foot up: (height, half width, half depth)."""
    out = []
    for i, (y, w, d) in enumerate(rows):
        m = shell([(y, w, d), (y + high, w * 0.86, d * 0.86)], dark if i % 2 else colour, strip, weight, n=n)
        out += [m, points(m, m.rings[0], long, colour if i % 2 else dark, 1, strip, weight)]
    return join(*out)


def ro_omul_padurii():
    """Lord of beasts: a cone of moss with arms like clubs; a woodpecker lives in his beard."""
    P = brute(lambda: join(head('#9a7c54', man=1.5, age=1.2, nose=1.4, iris='#e0b040', tris=520, stubble=0), beard('#b0aa80', 0.34, 380, 1.5, 0.030), moustache('#b0aa80', 1.4, 0.014), shag([(1.725, 0.120, 0.130), (1.775, 0.098, 0.108), (1.825, 0.070, 0.080), (1.870, 0.040, 0.046)], '#5f6844', '#474f34', 0.050, weight=lambda p: {'head': 1.0}, n=14, high=0.055)), '#6a5a3c', strong=1.4, body=dict(trunk=1.1, limbs=1.4), build='557533', hump=0.05, girth=BROAD)
    fur = shag([(0.300, 0.560, 0.480), (0.500, 0.500, 0.430), (0.700, 0.440, 0.380), (0.900, 0.385, 0.330), (1.080, 0.335, 0.285), (1.240, 0.300, 0.250)], '#5f6844', '#474f34', 0.20, weight=lambda p: skirt_w(p) if p[1] < 0.97 else trunk_w(p))
    cape_ = mantle([(1.300, 0.420, 0.230, 0.260), (1.40, 0.390, 0.210, 0.240), (1.450, 0.330, 0.165, 0.200), (1.500, 0.210, 0.110, 0.150)], '#5f6844', 'fleece')
    clubs = [lump([(0.32, 1.00, 0.02), (0.36, 0.80, 0.03), (0.37, 0.62, 0.05)], [0.062, 0.105, 0.125], '#5a4630', 'hair', 'forearm_L', tris=130), *[sculpt(limb((0.37 + x, 0.64 + y, 0.05 + z), (0.37 + 1.9 * x, 0.64 + 1.8 * y, 0.05 + 1.9 * z), 0.032, 0.006), 0.012, 20, '#7a6242', strip='hair').bone('forearm_L') for x, y, z in ((0.10, 0, 0), (0.02, -0.09, 0.06), (0.0, 0.05, 0.11), (0.04, -0.02, -0.10))]]
    bird = join(ball_((0.060, 1.335, 0.235), (0.030, 0.048, 0.030), '#e8e2d4', 'fur'), ball_((0.060, 1.392, 0.248), 0.026, '#c32018', 'fur'), lump([(0.060, 1.390, 0.270), (0.060, 1.388, 0.325)], [0.010, 0.002], '#2a2420'), lump([(0.060, 1.31, 0.21), (0.062, 1.22, 0.20)], [0.026, 0.004], '#1a1614'))
    return with_more(P, fur, cape_, points(cape_, cape_.rings[0], 0.20, '#474f34', 1, 'fleece'), join(*clubs).both(), bird)


def ro_muma_padurii():
    """Mother of the wood, who steals children's sleep: roots for hair, a stump for a back, an empty cradle on it."""
    roots = fan((0, 1.760, -0.03), np.linspace(-118, 118, 13), [0.42, 0.52, 0.44, 0.56, 0.46, 0.58, 0.50, 0.60, 0.44, 0.56, 0.46, 0.52, 0.40], 0.028, '#5a4228', 'hair', 'head', 0.05, 0.25, -0.06)
    old = lambda: join(face('crone', skin='#6f7a4a', age=1.4, nose=1.6, hook=0.012, chin=0.020, iris='#c8ff70', brow='#3a4a20'), roots, sculpt(combed(np.array((0, 1.79, -0.05)), 13, 0.008, 0.014, 0.010), 0.008, 220, '#4a3620', strip='hair').bone('head'))
    stump = bark(carve(0.01, strand([(0, 0.98, -0.20), (0, 1.25, -0.28), (0, 1.50, -0.34)], [0.19, 0.21, 0.225]), plane((0, 1.520, -0.34), (0, -1, 0.35))), 0.015, 620, at=(0, 1.3, -0.28))
    c = np.array((0, 1.610, -0.400))
    cradle = join(*[slab(c + (0, 0.02, s * 0.095), (0.240, 0.060, 0.010), '#8a6238', way=turn((1, 0, 0), s * 18)) for s in (1, -1)], *[slab(c + (s * 0.235, 0.045, 0), (0.010, 0.100, 0.105), '#9a7040', way=turn((0, 0, 1), -s * 10)) for s in (1, -1)], slab(c - (0, 0.035, 0), (0.230, 0.008, 0.080), '#6a4a28'), *[hoop(c + (s * 0.17, 0.03, 0), 0.130, 0.012, '#6a4a28', 'hair', 'x', 9, arc=(110, 250)) for s in (1, -1)])
    return with_more(robed(old, '#3f4a2a', '#6f7a4a', hem=0.18, build='655474', hump=0.05, rags=0.14, belt='#5a4228', body=dict(trunk=0.98, hips=1.1), nails='#2a2414', strip='fleece', shoes=None), stump, cradle)


def ro_martolea():
    """She punishes those who spin on a Tuesday night; their spindles stand in her back."""
    quills = []
    for row, (y, z, n, l) in enumerate(((1.16, -0.13, 6, 0.46), (1.28, -0.15, 7, 0.54), (1.42, -0.15, 8, 0.56))):
        for a in np.radians(np.linspace(-74, 74, n) + 5 * (row % 2)):
            p = np.array((0.10 * np.sin(a), y, z))
            d = unit((np.sin(a), 0.55 * np.cos(a) + 0.25, -0.75))
            quills += [cord([p, p + d * l], 0.0085, '#c99a68', 4, False, strip='hair'), sculpt(strand([p + d * l * 0.42, p + d * l * 0.62, p + d * l * 0.84], [0.012, 0.038, 0.008], steps=2), 0.012, 30, ('#e6d8bc', '#a83028')[row % 2], strip='wound')]
    horns = lump([(0.045, 1.775, -0.01), (0.075, 1.88, -0.05), (0.085, 1.98, -0.14), (0.080, 2.02, -0.26)], [0.026, 0.024, 0.018, 0.002], '#8a7a62', 'hair', 'head').both()
    woman = lambda: join(face('woman', skin='#a87a5c', age=1.0, nose=1.25, iris='#f0c040', chin=0.014), sculpt(combed(np.array((0, 1.66, -0.13)), 13, 0.006, 0.012, 0.012), 0.006, 280, '#3a2622', strip='hair').bone('head'), horns, lump([(0, 1.560, 0.085), (0, 1.50, 0.105), (0, 1.42, 0.10)], [0.024, 0.018, 0.002], '#3a2622', 'hair', 'head'))
    out = robed(woman, gown('#3a2a30', 0.62, 0.8, 'wool', 'thorns', 0.4), '#a87a5c', hem=0.62, build='555523', hump=0.04, belt='#a83028', nails='#2a1c14')
    out['p_armour'] = join(out['p_armour'], ape_legs('#4a3a32'))
    out['p_boots'] = hooves('#4a3a32')
    return with_more(out, join(*quills).bone('chest'))


def curtain(colour, strip='hair', wide=1.0, span=112, foot=0.03, seed=0):
    """Hair from the crown to the ground, all round her back."""
    rows = [(1.795, 0.035, 0.035), (1.740, 0.090, 0.100), (1.620, 0.115, 0.130), (1.450, 0.185 * wide, 0.170), (1.200, 0.240 * wide, 0.205), (0.900, 0.285 * wide, 0.230), (0.550, 0.330 * wide, 0.260), (foot + 0.12, 0.375 * wide, 0.290)]
    wave = lambda a, y: 0.09 * np.sin(9 * a + 3 * y + seed) * smooth(1.70 - y, 0, 0.3)
    m = shell(rows[::-1], colour, strip, lambda p: {'head': smooth(p[1], 1.40, 1.62), **{b: v * (1 - smooth(p[1], 1.40, 1.62)) for b, v in cape_w(p).items()}}, wave, 19, (180 - span, 180 + span))
    return join(m, points(m, m.rings[0], 0.12, colour, 1, strip, cape_w, False))


def ro_samca():
    """She harms mothers and the newborn: hair to the heels, ten sickles for nails."""
    sickles = [sculpt(strand([in_hand(-0.004, 0.036, z), in_hand(-0.05, 0.130, z * 1.8), in_hand(-0.15, 0.200, z * 2.5), in_hand(-0.27, 0.190, z * 2.8)], [0.014, 0.017, 0.013, 0.001], ((0, 0, 1), 0.5), 3), 0.007, 50, '#b9b4a8', strip='steel').bone('hand_L') for z in (0.034, 0.012, -0.011, -0.034)]
    out = brute(lambda: join(face('crone', skin='#a39a94', age=1.3, nose=1.2, iris='#f04020'), sculpt(combed(np.array((0, 1.79, -0.02)), 15, 0.006, 0.012, 0.012), 0.006, 260, '#1c1a20', strip='hair').bone('head'), curtain('#1c1a20', span=128)), '#a39a94', cloth='#5a1f22', band='wool', bare=starved(), strong=0.75, body=dict(trunk=0.84, waist=0.8, limbs=0.76), build='557573', hump=0.06, long=0.40)
    out['p_gloves'] = join(out['p_gloves'], join(*sickles).move(-0.02, -0.12, 0).both())
    return out


def wings(skin='#6d2018', bone_='#4f1a18', k=1.0, lift=0.0, sides='LR'):
    """The demons' lord's, in other colours."""
    w = recoloured({'w': set_m_demonlord.wing()}, {'#6d2018': skin, '#4f1a18': bone_})['w']
    root = np.array((0.090, 1.400, -0.170))
    w.p = root + (w.p - root) * k + np.outer(smooth(w.p[:, 0], 0.1, 0.6), (0, lift, 0))
    w.bone('chest')
    return w.both() if sides == 'LR' else w


def ro_zburator():
    """The lover who comes down the chimney as a flame."""
    tail = [lit(lump([(x * 0.3, 1.02, -0.12), (x, 0.80, -0.34), (x * 1.8, 0.52 + y, -0.56), (x * 2.2, 0.34 + y, -0.88)], [0.050, 0.062, 0.040, 0.002], '#ffffff', bone='pelvis'), 'ember') for x, y in ((0, 0.10), (0.09, 0.0), (-0.09, 0.02), (0.17, 0.12), (-0.17, 0.14))]
    flames = [lit(lump([(0.07 * np.sin(a), 1.76, -0.02 + 0.08 * np.cos(a)), (0.11 * np.sin(a), 1.86, -0.05 + 0.10 * np.cos(a)), (0.06 * np.sin(a), 1.96 + h, -0.12 + 0.06 * np.cos(a))], [0.030, 0.030, 0.002], '#ffffff', bone='head'), 'ember') for a, h in ((0, 0.02), (1.1, 0.0), (-1.1, 0.01), (2.1, 0.06), (-2.1, 0.08), (3.14, 0.12))]
    out = finish({
        'p_head': join(face('lad', skin='#d89a70', iris='#ffc040', brow='#6a2a10'), cropped('#a83c14', 300), *flames),
        'p_armour': join(shirt('#f0e2c8', 0.70), trousers('#5a1f22'), tube('trunk', [(0.955, 0.030), (1.040, 0.028)], '#c8502a', 'hem', thick=0.008)),
        'p_gloves': (lambda h: h.wash('#17120f', np.clip(h.w['tips_L'] + h.w['fingers_L'], 0, 1)))(hand('#d89a70', 280)).both(), 'p_boots': peasant_shoes(),
    }, '555403')
    return with_more(out, wings('#d8702a', '#6a2a14', 0.80, 0.10), *tail)


def ro_statu_palma():
    """A dwarf a span tall with a beard of a cubit, caught in the log he drags."""
    log = join(bark(limb((-0.60, 1.400, -0.300), (0.60, 1.460, -0.300), 0.165, 0.150), 0.016, 800, '#6a5034', (0, 1.43, -0.3), True), *[ball_((s * 0.735, 1.43 + 0.03 * s, -0.300), (0.040, 0.105, 0.105), '#c9a878', 'hair') for s in (1, -1)], lump([(0.36, 1.55, -0.28), (0.44, 1.74, -0.30), (0.40, 1.86, -0.28)], [0.045, 0.034, 0.026], '#6a5034', 'hair'))
    long = sculpt(blend(0.010, *[strand([(x * 0.4, 1.555, 0.075), (x, 1.40, 0.185), (x * 1.3, 1.12, 0.215), (x * 1.5 + 0.03, 0.80, 0.245), (x * 1.2 + 0.10, 0.46, 0.27)], [0.050, 0.055, 0.050, 0.038, 0.004], steps=4) for x in (-0.075, -0.025, 0.025, 0.075)]), 0.011, 420, '#f0ece2', strip='fur')
    k = smooth(long.p[:, 1], 1.38, 1.54)
    long.w = {'head': k, 'chest': 1 - k}
    over_ = lump([(0.06, 1.30, 0.20), (0.25, 1.44, 0.16), (0.30, 1.60, -0.08), (0.26, 1.56, -0.34), (0.10, 1.40, -0.44)], [0.040, 0.045, 0.045, 0.042, 0.010], '#f0ece2', 'fur', tris=150)
    out = finish({
        'p_head': join(face('elder', skin='#c98a68', nose=1.4, iris='#4a7a9a', brow='#f0ece2', age=1.2), long, moustache('#f0ece2', 1.5, 0.015), lambskin('#8a2420', 0.20, 0.07)),
        'p_armour': join(shirt('#d8cbb0', 0.56), tube('trunk', [(0.900, 0.042, 'belt'), (0.985, 0.036)], '#ffffff', 'belt', thick=0.010), trousers('#7a5a3a'), tube('trunk', [(1.06, 0.030), (1.18, 0.032), (1.27, 0.030)], '#8a2420', 'wool')),
        'p_gloves': hand('#c98a68', 280, swell=0.004).both(), 'p_boots': peasant_shoes(),
    }, '945523', girth=([(0.45, 1.15), (0.85, 1.35), (1.10, 1.40), (1.35, 1.22), (1.55, 1.0)], 0.030, 0.020))
    return with_more(out, log, over_)


def ro_stima():
    """Keeper of a water that asks for a life each year: reeds for a crown, running water for hair."""
    P = recoloured(set_m_ro_n_stima.pieces(), {'#4f93a8': '#2a5f6a', '#b9d4d2': '#3a6a5f', '#c9c0b4': '#8fb0a4', '#cfe6ea': '#a8dcd0'})
    reeds = fan((0, 1.74, -0.03), np.linspace(-66, 66, 11), [0.46, 0.38, 0.56, 0.44, 0.62, 0.50, 0.64, 0.44, 0.56, 0.38, 0.48], 0.015, '#5f7a3a', 'hair', 'head', 0.06, 0.1)
    tips = [lump([(d * np.sin(a), 1.74 + d * np.cos(a), -0.03 - 0.1 * d), ((d + 0.10) * np.sin(a), 1.74 + (d + 0.10) * np.cos(a), -0.03 - 0.1 * d)], [0.024, 0.022], '#4a2c18', 'fleece', 'head') for a, d in zip(np.radians((-53, -26, 0, 26, 53)), (0.30, 0.38, 0.44, 0.38, 0.30))]
    P['p_head'] = join(P['p_head'], reeds, *tips, *[light((s * 0.0312, 1.6605, 0.0775), (0.009, 0.007, 0.004), BLUE) for s in (1, -1)])
    return P


def ro_faraoanca():
    """Of Pharaoh's people, drowned in the Red Sea: half fish, scales under old gold."""
    a = np.radians(np.linspace(-112, 112, 17))
    plates_ = [lump([(0.10 * np.sin(t), 1.560 + 0.10 * np.cos(t), -0.105), (0.30 * np.sin(t), 1.560 + 0.30 * np.cos(t), -0.130), (0.47 * np.sin(t), 1.560 + 0.47 * np.cos(t), -0.110)], [0.016, 0.040, 0.046], ('#d9a548', '#1f8f8a')[i % 2], 'brass' if i % 2 == 0 else 'scale', flat=((0, 0, 1), 0.22), tris=40) for i, t in enumerate(a)]
    figure(trunk=0.92, waist=0.82, bust=0.024, limbs=0.84, shoulder=0.026)
    tail = top([(0.300, -0.050, 'scale'), (0.42, -0.040, 'scale'), (0.58, -0.012, 'scale'), (0.74, 0.012, 'scale'), (0.88, 0.018, 'scale'), (0.98, 0.014, 'scale'), (1.06, 0.008, 'scale'), (1.13, 0.009, 'scale'), (1.20, 0.012), (1.27, 0.010)], shoulder=(0.010, 0.010, 0.004), colour='#2a9a8f', strip='scale')
    fins = lump([(0.04, 0.330, -0.02), (0.20, 0.190, 0.02), (0.42, 0.050, 0.06)], [0.060, 0.090, 0.004], '#37b0a2', 'silk', 'pelvis', tris=70, flat=((0, 0, 1), 0.25)).both()
    out = finish({
        'p_head': join(face('woman', skin='#8fb59a', iris='#f0c040', brow='#1f4a4a', lip='#a04a4a'), sculpt(combed(np.array((0, 1.72, -0.12)), 21, 0.006, 0.016, 0.010), 0.006, 320, '#15262c', strip='hair').bone('head'), *[lump([(s * 0.085, 1.72, -0.01), (s * 0.100, 1.58, 0.01), (s * 0.105, 1.46, 0.03)], [0.026, 0.030, 0.026], '#15262c', 'wound', 'head') for s in (1, -1)], hoop((0, 1.755, -0.012), 0.100, 0.013, '#d9a548', 'brass', 'y', bone='head'), lump([(0, 1.76, 0.09), (0, 1.83, 0.13), (0, 1.87, 0.10)], [0.013, 0.013, 0.004], '#d9a548', 'brass', 'head')),
        'p_armour': join(tail, fins, tube('trunk', [(0.960, 0.030), (1.020, 0.026)], '#d9a548', 'brass', thick=0.008), tube('arm', [(0.25, 0.0), (0.6, 0.0), (1.0, -0.002), (1.5, -0.002), (1.95, -0.002)], '#8fb59a', 'skin', ends=(False, False)).both(), *[cord(arm_ring(t, 0.006, 10), 0.013, '#d9a548', 4, weight=lambda p, t=t: arm_w(t, 'L', p), strip='brass').both() for t in (0.52, 1.70, 1.80)]),
        'p_gloves': hand('#8fb59a', 280, swell=-0.0015).both(),
    }, '555505')
    return with_more(out, *plates_)


def ro_duh_inecat():
    """Drowned, swollen, and still under his anchor; his net is full of his own boots."""
    A = turn((0, 0, 1), -24)
    anchor = join(rod((0, -0.34, 0), (0, 0.46, 0), 0.028, '#6a4a38', 'steel'), rod((-0.17, 0.32, 0), (0.17, 0.32, 0), 0.022, '#6a4a38', 'steel'), hoop((0, 0.53, 0), 0.070, 0.018, '#6a4a38'), cord([(0.30 * np.sin(t), -0.06 - 0.28 * np.cos(t), 0) for t in np.linspace(-1.35, 1.35, 11)], 0.026, '#6a4a38', 5, False, strip='steel'), *[lump([(s * 0.22, -0.12, 0), (s * 0.34, 0.06, 0)], [0.050, 0.003], '#6a4a38', 'steel', flat=((0, 0, 1), 0.4)) for s in (1, -1)]).turn(A @ turn((1, 0, 0), 180)).move(0.20, 1.62, -0.22).bone('chest')
    net = sculpt(grow(ball((-0.13, 1.10, -0.320), (0.200, 0.230, 0.150)), lambda p: 0.012 * np.abs(np.sin(34 * (p[:, 1] + p[:, 0])) * np.sin(34 * (p[:, 1] - p[:, 0])))), 0.016, 260, '#7a7a4a', strip='wound', bone='chest')
    boots = [lump([(x, 1.28, -0.33), (x - 0.01, 1.40, -0.33), (x + 0.03, 1.47, -0.28)], [0.045, 0.045, 0.040], '#3a2a20', 'leather') for x in (-0.20, -0.06)]
    weed = [lump([(0.08 * np.sin(a), 1.77, -0.01 + 0.09 * np.cos(a)), (0.12 * np.sin(a), 1.68, -0.02 + 0.12 * np.cos(a)), (0.13 * np.sin(a), 1.50 + 0.06 * np.sin(5 * a), -0.02 + 0.13 * np.cos(a))], [0.018, 0.020, 0.003], '#3f5a30', 'hair', 'head') for a in (1.2, 1.8, 2.4, 3.0, 3.6, 4.2, 4.9)]
    swollen = lambda: join(head('#7f9a86', man=1.1, age=0.4, wide=0.014, brow='#3a4a3a', lip='#4a5a6a', tris=560, stubble=0), cropped('#3f5a30', 240), *weed, *[light((s * 0.0312, 1.6605, 0.0775), (0.009, 0.007, 0.004), GREEN) for s in (1, -1)])
    out = brute(swollen, '#7f9a86', lambda: weigh(sculpt(ball((0, 1.085, 0.050), (0.155, 0.155, 0.110)), 0.012, 160, '#7f9a86', strip='skin'), trunk_w), cloth='#55705a', band='linen', strong=1.1, body=dict(trunk=1.15, waist=1.35, belly=0.08, limbs=1.15), girth=([(0.45, 1.10), (0.85, 1.30), (1.05, 1.46), (1.25, 1.25), (1.45, 1.05)], 0.045, 0.030), build='655423')
    return with_more(out, anchor, net, *boots)


def ro_vantoasa():
    """The spirit of the whirlwind: wide above, a point below; hats, hay and a hen go round in her."""
    rows = [(0.020, 0.020, 0.020), (0.220, 0.090, 0.085), (0.450, 0.160, 0.150), (0.700, 0.240, 0.220), (0.950, 0.330, 0.300), (1.150, 0.430, 0.370), (1.300, 0.540, 0.440), (1.400, 0.600, 0.480)]
    w = lambda p: {'pelvis': 1 - smooth(p[1], 0.8, 1.2), 'chest': smooth(p[1], 0.8, 1.2)}
    wind = shell([(y, a, b, 0.04 * np.sin(6 * y), 'silk', ('#8fb0c4', '#b9d4e0')[i % 2]) for i, (y, a, b) in enumerate(rows)], '#9fbcd0', 'silk', w, lambda a, y: 0.09 * np.sin(3 * a + 9 * y), 22)
    swirls = [cord([((0.06 + 0.42 * t ** 1.3) * np.sin(a0 + 7 * t) * 1.06, 0.10 + 1.28 * t, (0.06 + 0.34 * t ** 1.3) * np.cos(a0 + 7 * t) * 1.06 - 0.01) for t in np.linspace(0.05, 1, 26)], 0.020, c, 4, False, w, flat=0.5, strip='silk') for a0, c in ((0, '#e6f0f4'), (2.1, '#6f8fa8'), (4.2, '#e6f0f4'))]
    hat = lambda at, c: join(ball_(at, (0.100, 0.014, 0.100), c, 'wool'), ball_(np.array(at) + (0, 0.035, 0), (0.055, 0.050, 0.055), c, 'wool'))
    hen = join(ball_((-0.46, 1.58, 0.16), (0.085, 0.065, 0.055), '#e8d8b8', 'fur'), ball_((-0.55, 1.65, 0.18), 0.032, '#e8d8b8', 'fur'), ball_((-0.555, 1.69, 0.18), (0.020, 0.018, 0.008), '#c32018'), lump([(-0.575, 1.65, 0.185), (-0.615, 1.64, 0.19)], [0.010, 0.002], '#e0a030'), lump([(-0.40, 1.60, 0.15), (-0.33, 1.70, 0.14)], [0.040, 0.004], '#b98a5a', 'fur'))
    hay = [cord([(r * np.sin(a), y, r * np.cos(a) * 0.8), (r * np.sin(a + 0.25), y + 0.03, r * np.cos(a + 0.25) * 0.8)], 0.010, '#d9b04e', 3, False) for a, r, y in [(2.4 * i, 0.50 + 0.05 * (i % 3), 1.36 + 0.05 * (i % 5)) for i in range(14)]]
    figure(trunk=0.9, waist=0.85, bust=0.02, limbs=0.82, shoulder=0.026)
    bust = top([(1.00, 0.010), (1.08, 0.010), (1.16, 0.014), (1.26, 0.014)], shoulder=(0.014, 0.012, 0.008), sleeve=[(0.05, 0.018), (0.5, 0.028), (1.0, 0.036), (1.5, 0.060), (1.74, 0.076)], colour='#c9dce6', strip='silk', collar=[(0.010, 0.0)])
    out = finish({'p_head': join(face('woman', skin='#b9ccd8', iris='#e6f6ff', brow='#6f8fa8', lip='#7f9ab0'), sculpt(combed(np.array((0, 1.72, -0.12)), 13, 0.005, 0.010, 0.010), 0.006, 240, '#e2ecf0', strip='hair').bone('head'), whirled('#e2ecf0', 15, 0.50, 0.019, 1.80)), 'p_armour': bust, 'p_gloves': hand('#b9ccd8', 280, swell=-0.0018).both()}, '555503')
    return with_more(out, wind, *swirls, hat((0.47, 1.52, 0.12), '#3a2e26'), hat((0.10, 1.47, -0.50), '#8a6a3a'), hen, join(*hay).bone('chest'))


def ro_valva_apei():
    """The spirit that owns the waters: a yoke with two pails, a fish in one of them."""
    figure(trunk=0.90, waist=0.84, bust=0.022, limbs=0.82, shoulder=0.028)
    skirt = skirt_rows(0.16, 0.85, 'rays')
    yoke = cord([(x, 1.560 - 0.10 * (x / 0.62) ** 2, -0.135) for x in np.linspace(-0.62, 0.62, 9)], 0.027, '#8a6238', 5, False, strip='hair').bone('chest')
    pail = lambda x: join(*[cord([(x, 1.46, -0.135), (x + s * 0.115, 1.12, -0.135)], 0.006, '#c9b98e', 3, False) for s in (1, -1)], sculpt(carve(0.005, limb((x, 1.12, -0.135), (x, 0.90, -0.135), 0.130, 0.105), ball((x, 1.22, -0.135), (0.120, 0.13, 0.120)), plane((x, 1.115, 0), (0, -1, 0))), 0.014, 170, '#a07848', strip='hair'), ball_((x, 1.085, -0.135), (0.110, 0.012, 0.110), '#4fb0c8', 'silk'), *[hoop((x, y, -0.135), r, 0.009, '#6c7078', face='y') for y, r in ((1.07, 0.130), (0.95, 0.115))]).bone('chest')
    fish = join(lump([(0.56, 1.10, -0.13), (0.58, 1.24, -0.10), (0.63, 1.36, -0.09)], [0.050, 0.044, 0.016], '#d8c04a', 'scale'), *[lump([(0.63, 1.35, -0.09), (0.63 + x, 1.45, -0.09)], [0.020, 0.004], '#e0a030', 'silk') for x in (-0.05, 0.07)])
    out = finish({
        'p_head': join(face('woman', skin='#bfd8cc', iris='#40c8d8', brow='#2a6a5a'), curtain('#2f7a6a', 'silk', 0.7, 96, 0.55), sculpt(combed(np.array((0, 1.72, -0.12)), 13, 0.005, 0.012, 0.010), 0.006, 240, '#2f7a6a', strip='silk').bone('head'), hoop((0, 1.755, -0.012), 0.098, 0.010, '#e6f6f4', 'silk', 'y', bone='head')),
        'p_armour': join(blouse(skirt, '#e6eee8', pleats(0.024, 0.16, 0.98, 6, 2), sleeves='full'), plate('trunk', over(skirt, 0.22, 0.98), (-46, 46), '#3a8f7a', 'silk', 7, 0.004, fold=pleats(0.024, 0.16, 0.98, 6, 2)), tube('trunk', [(0.990, 0.028, 'rays'), (1.045, 0.024)], '#ffffff', 'rays')),
        'p_gloves': hand('#bfd8cc', 280, swell=-0.0018).both(), 'p_boots': bare_foot('#bfd8cc', 260).both(),
    }, '545502')
    return with_more(out, yoke, pail(0.57), pail(-0.57), fish)


def dragon(colour, belly, head_, build='565505', arms=True, body=dict(trunk=1.1, limbs=1.2)):
    """A scaled trunk with a tail."""
    figure(**body)
    m = torso(colour, 1300, 1.35)
    m.uv[:] = spot('scale')
    m.wash(belly, 0.9 * smooth(m.p[:, 2], 0.03, 0.07) * smooth(0.12 - np.abs(m.p[:, 0]), 0, 0.04))
    legs = bottom([(y, e) for y, e in HIPS], [(0.18, 0.008), (0.5, 0.016), (0.9, 0.012), (1.2, 0.010), (1.6, 0.008), (1.92, 0.008)], colour, 'scale')
    crest = [lump([(0, y, z), (0, y + 0.03, z - l)], [0.030, 0.002], belly, flat=((1, 0, 0), 0.4)) for y, z, l in ((1.46, -0.12, 0.14), (1.34, -0.13, 0.16), (1.22, -0.13, 0.16), (1.10, -0.11, 0.14))]
    tail_ = lump([(0, 0.965, -0.060), (0.04, 0.78, -0.28), (0.14, 0.46, -0.48), (0.30, 0.20, -0.66), (0.52, 0.10, -0.70)], [0.110, 0.100, 0.075, 0.050, 0.004], colour, 'scale', 'pelvis', tris=240)
    return finish({'p_head': head_, 'p_armour': join(m, legs, tail_, *crest), 'p_gloves': join(hand(colour, 280, swell=0.006), *claws('#1c1a18', 1.3)).both() if arms else None, 'p_boots': bare_foot(colour, 280).both()}, build, girth=BROAD)


def neck(way, r, colour, belly, bone='chest'):
    m = lump(way, r, colour, 'scale', bone, cell=0.014, tris=240)
    return m.wash(belly, 0.8 * (point_normals(m)[:, 2] > 0.55))


def ro_balaur_mare():
    """The sea's dragon: three heads, for his arms are necks, over a heap of coils."""
    blue, pale = '#1f6a7f', '#9fd0b0'
    top_ = join(neck([(0, 1.42, -0.04), (0, 1.66, -0.10), (0, 1.90, -0.04), (0, 2.06, 0.06)], [0.120, 0.092, 0.080, 0.070], blue, pale), serpent((0, 2.09, 0.12), (0, -0.25, 1), blue, 1.45)).bone('head')
    out = dragon(blue, pale, top_, arms=False)
    h = np.array(in_hand(0, 0, 0))
    out['p_gloves'] = join(lump([np.array(L['elbow']), np.array(L['wrist']), h + (0.01, -0.03, 0.05)], [0.070, 0.062, 0.060], blue, 'scale', 'forearm_L', tris=120), serpent(h + (0.02, -0.02, 0.10), (0.25, -0.10, 1), blue, 1.25, 'hand_L')).both()
    coils = [hoop((0.05 * (-1) ** i, 0.11 + 0.17 * i, -0.05), 0.44 - 0.055 * i, 0.105 - 0.008 * i, (blue, '#2a7f8f')[i % 2], 'scale', 'y', 18, 'pelvis') for i in range(4)]
    fins = fan((0, 1.40, -0.10), (-58, -34, 34, 58), 0.50, 0.045, pale, 'silk', 'chest', 0.06, 0.7)
    return with_more(out, *coils, fins)


def ro_valva_neagra():
    """The mines' evil spirit: a narrow cloak, a pick above it; her lamp burns blue, for the air is bad."""
    pick = join(rod((0, 0.95, -0.24), (0, 2.12, -0.24), 0.022, '#6a5038'), lump([(-0.46, 1.98, -0.24), (-0.20, 2.14, -0.24), (0, 2.16, -0.24), (0.20, 2.14, -0.24), (0.46, 1.98, -0.24)], [0.004, 0.030, 0.042, 0.030, 0.004], '#8a8f98', 'steel', tris=130))
    lamp = join(cord([(0, 1.40, 0.10), (0, 1.30, 0.185)], 0.006, '#8a8f98', 3, False), hoop((0, 1.185, 0.205), 0.060, 0.009, '#c9a24e', 'brass', 'y', 10), hoop((0, 1.285, 0.195), 0.045, 0.010, '#c9a24e', 'brass', 'y', 10), *[cord([(0.058 * np.sin(a), 1.185, 0.205 + 0.058 * np.cos(a)), (0.042 * np.sin(a), 1.285, 0.195 + 0.042 * np.cos(a))], 0.005, '#c9a24e', 3, False, strip='brass') for a in (0.8, 2.4, 3.9, 5.5)], light((0, 1.235, 0.200), (0.034, 0.046, 0.034), BLUE)).bone('chest')
    return with_more(robed(lambda: hollow('#2a2228', 'wool', BLUE, 0.16), gown('#2a2228', 0.08, 0.55, 'wool', 'bones', 0.5, 0.014), '#6a5a5a', hem=0.08, build='545513', belt='#6a4a2a', nails='#1a1616', body=dict(trunk=0.92)), pick, lamp)


def ogre_face(skin, iris='#f0c040', horns=None):
    """A zmeu's: heavy brows, tusks, hair like a mane."""
    h = demon_face(skin, 560)
    return join(h, sculpt(combed(np.array((0, 1.72, -0.14)), 13, 0.010, 0.016, 0.016), 0.008, 260, '#2a1c16', strip='hair').bone('head'), horns)


def mace(at, colour='#b8743a', r=0.125):
    at = np.array(at)
    return join(sculpt(ball(at, r), 0.018, 110, colour, strip='brass'), *[sculpt(limb(at + d * r * 0.9, at + d * r * 1.65, r * 0.28, 0.003), 0.012, 18, '#e0b070', strip='brass') for d in [unit(v) for v in ((1, 0, 0), (-1, 0, 0), (0, 1, 0), (0, 0, 1), (0, 0, -1), (0.7, 0.7, 0.5), (-0.7, 0.7, 0.5), (0.7, 0.6, -0.6), (-0.7, 0.6, -0.6), (0.7, -0.5, 0.6), (-0.7, -0.5, 0.6))]], rod(at - (0.03, r, 0), at - (0.12, r + 0.34, 0.0), 0.024, '#6a4526')).bone('chest')


def ro_zmeu_arama():
    """A zmeu of copper. His mace flies home before him and hangs in the air, waiting."""
    out = brute(lambda: ogre_face('#b06a3a', horns=lump([(0.05, 1.77, 0.02), (0.10, 1.86, 0.05), (0.09, 1.95, 0.10)], [0.026, 0.020, 0.002], '#5aa88a', 'hair', 'head').both()), '#b06a3a', lambda: plate('trunk', [(1.02, 0.012, 'scale'), (1.12, 0.014, 'scale'), (1.20, 0.020, 'scale'), (1.28, 0.024)], (-80, 80), '#c87a3a', 'scale', 9, 0.007), lambda: pauldron('#c87a3a', 'brass', '#5aa88a', 1.35).both(), cloth='#7a2f22', band='wool', strong=1.5, body=dict(trunk=1.14, limbs=1.28), girth=BROAD, build='555513')
    return with_more(out, mace((0.50, 2.04, -0.06)), lump([(0, 0.96, -0.10), (-0.10, 0.70, -0.34), (-0.30, 0.46, -0.50), (-0.56, 0.52, -0.52), (-0.66, 0.74, -0.48)], [0.085, 0.070, 0.050, 0.036, 0.003], '#b06a3a', 'scale', 'pelvis', tris=200))


def ro_zmeoaica():
    """Mother of the zmei: one jaw in the sky, one on the earth."""
    up_ = sculpt(carve(0.012, blend(0.03, ball((0, 1.80, 0.02), (0.260, 0.230, 0.290)), mirror(ball((0.10, 1.95, 0.17), (0.060, 0.052, 0.060)))), ball((0, 1.60, 0.12), (0.225, 0.200, 0.270)), plane((0, 1.600, 0), (0, 1, -0.10))), 0.014, 560, '#6a4034', strip='skin')
    low = sculpt(carve(0.012, ball((0, 1.40, 0.10), (0.250, 0.170, 0.290)), ball((0, 1.54, 0.14), (0.205, 0.165, 0.250)), plane((0, 1.455, 0), (0, -1, -0.12))), 0.014, 360, '#6a4034', strip='skin')
    maw = ball_((0, 1.56, -0.04), (0.200, 0.190, 0.160), '#5a0f12', 'skin')
    tongue = lump([(0, 1.44, 0.0), (0, 1.43, 0.22), (0, 1.36, 0.42)], [0.060, 0.055, 0.020], '#c8403a', 'skin', 'head')
    teeth = [lump([(0.215 * np.sin(a), y, 0.02 + z + 0.270 * np.cos(a)), (0.205 * np.sin(a), y + d, 0.02 + z + 0.262 * np.cos(a))], [0.028, 0.002], '#efe2c4', bone='head') for y, d, z, n in ((1.665, -0.120, 0.04, 9), (1.430, 0.105, 0.08, 8)) for a in np.linspace(-1.35, 1.35, n)]
    out = robed(join(up_, low, maw, tongue, *teeth, *[light((s * 0.125, 1.965, 0.215), 0.026) for s in (1, -1)]).bone('head'), '#54322c', '#6a4034', hem=0.24, build='555505', belt='#c8603a', body=dict(trunk=1.1, waist=1.2, limbs=1.05), nails='#1c1412', band='thorns', girth=([(0.3, 1.0), (0.85, 1.25), (1.1, 1.35), (1.35, 1.2), (1.5, 1.05)], 0.04, 0.0))
    return with_more(out, fan((0, 1.90, -0.20), (-70, -42, -14, 14, 42, 70), 0.34, 0.030, '#e07038', 'hair', 'head', 0.05, 0.4))


def ro_drac():
    """The devil on a hoard that burns blue at night: he wades in his coins."""
    r = np.random.RandomState(2)
    heap = sculpt(grow(ball((0, 0.02, 0), (0.52, 0.36, 0.46)), lambda p: 0.010 * np.sin(50 * p[:, 0]) * np.sin(47 * p[:, 2])), 0.022, 380, '#c8922e', strip='brass', bone='pelvis')
    heap.p[:, 1] = np.maximum(heap.p[:, 1], 0.01)
    coins = [sculpt(ball((0.50 * k * np.sin(a), 0.02 + 0.36 * np.sqrt(max(0.02, 1 - k * k)), 0.44 * k * np.cos(a)), 0.036), 0.020, 14, '#f0c050', strip='brass') for a, k in zip(2.4 * np.arange(30), np.sqrt(r.rand(30)))]
    flames = [lit(lump([(0.42 * np.sin(a), 0.16, 0.38 * np.cos(a)), (0.46 * np.sin(a), 0.34, 0.42 * np.cos(a)), (0.40 * np.sin(a), 0.50 + 0.08 * (i % 3), 0.36 * np.cos(a))], [0.040, 0.036, 0.002], '#ffffff', bone='pelvis'), BLUE) for i, a in enumerate(2 * np.pi * np.arange(7) / 7 + 0.3)]
    horns = lump([(0.040, 1.765, 0.01), (0.100, 1.90, 0.0), (0.085, 2.10, -0.04), (0.150, 2.28, -0.06)], [0.028, 0.026, 0.018, 0.002], '#d8a848', 'hair', 'head').both()
    imp = lambda: join(demon_face('#3a2a30', 560), horns)
    out = brute(imp, '#3a2a30', cloth='#8a5a1c', fur='#241a20', feet='hoof', bare=starved(), strong=0.8, body=dict(trunk=0.88, waist=0.78, limbs=0.84), build='655523')
    return with_more(out, heap, join(*coins).bone('pelvis'), *flames)


def ro_avestita():
    """Satan's wing. Who keeps her written names is safe, so she carries them all."""
    pages = []
    for i in range(16):
        a, y = 2.4 * i, 0.42 + 0.055 * i
        w = 0.235 - 0.13 * smooth(y, 0.3, 1.0)
        pages.append(slab((w * np.sin(a) * 1.14, y, w * np.cos(a) * 1.10), (0.042, 0.058, 0.002), '#e8dec4', 'linen', turn((0, 1, 0), np.degrees(a)) @ turn((1, 0, 0), -12), 'pelvis' if y < 1.0 else 'chest'))
    out = robed(lambda: join(face('woman', skin='#b8aca4', iris='#f04020', brow='#1a1618', lip='#7a1418', age=0.6), curtain('#17151c', span=100, wide=0.6, foot=0.9), sculpt(combed(np.array((0, 1.72, -0.12)), 13, 0.005, 0.012, 0.012), 0.006, 240, '#17151c', strip='hair').bone('head')), '#26222a', '#b8aca4', hem=0.10, build='545503', belt='#a8281e', nails='#17151c', body=dict(trunk=0.9, waist=0.82, bust=0.02, limbs=0.82, shoulder=0.026))
    return with_more(out, *pages, wings('#34303c', '#17151c', 1.12, 0.16, 'L'))


def ro_strigoi_voievod():
    """Voivode of the strigoi: his mantle shuts like a coffin's lid."""
    rows = [(0.16, 0.20), (0.60, 0.29), (1.05, 0.38), (1.45, 0.46), (1.78, 0.32), (1.98, 0.22)]
    s = Sheet()
    R = [s.ring([(-w, y, -0.16 + 0.10 * (w > 0.1)), (-w * 0.5, y, -0.25), (0, y, -0.28), (w * 0.5, y, -0.25), (w, y, -0.06)], cape_w) for y, w in rows]
    for k in range(5):
        s.band(R[k + 1], R[k], ('#4a1418', '#3a1014')[k % 2], 'silk', k, closed=False)
    lid = s.mesh(0)
    edge = cord(np.vstack([lid.p[[r[0] for r in R]], lid.p[[r[-1] for r in R[::-1]]]]), 0.022, '#d8a848', 5, weight=cape_w, strip='brass')
    cross = [cord(w, 0.020, '#d8a848', 4, False, cape_w, flat=0.4, strip='brass') for w in ([(0, 0.8, -0.300), (0, 1.75, -0.300)], [(-0.17, 1.46, -0.285), (0.17, 1.46, -0.285)])]
    plume = [lump([(0, 1.88, 0.06), (x * 0.4, 2.05, 0.02), (x, 2.24, -0.10)], [0.014, 0.030, 0.003], '#e8e0d0', 'fur', 'head') for x in (-0.08, 0, 0.08)]
    front = lambda k: (0, N - 1)
    kaftan = top([(0.240, (0.100, 0.095, 0.105), 'rays', '#ffffff'), (0.30, (0.094, 0.088, 0.098)), (0.50, (0.074, 0.070, 0.078)), (0.72, (0.052, 0.050, 0.055)), (0.88, 0.032), (0.98, 0.022), (1.07, 0.018), (1.16, 0.020), (1.27, 0.020)], shoulder=(0.022, 0.020, 0.014), sleeve=[(0.05, 0.022), (0.5, 0.026), (1.0, 0.026), (1.5, 0.026), (1.72, 0.028, 'rays', '#ffffff'), (1.85, 0.028)], colour='#8a2a2c', strip='silk', gap=front, collar=[(0.012, 0.0)], fold=pleats(0.014, 0.24, 0.98, 5, 3))
    lord = join(face('man', skin='#b8b4ac', iris='#f04020', brow='#17120f', age=0.8), moustache('#17120f', 1.5, 0.011), *[light((s * 0.0312, 1.6605, 0.0775), (0.008, 0.006, 0.004)) for s in (1, -1)], lambskin('#2a1a1c', 0.15, 0.03), ball_((0, 1.84, 0.085), (0.030, 0.034, 0.014), '#d8a848', 'brass', 'head'), *plume)
    out = robed(lord, kaftan, '#b8b4ac', lambda: ruff_('#3a2a22'), build='555503', belt='#d8a848', nails='#1a1414', shoes='#2a1414')
    return with_more(out, lid, edge, *cross)


def ruff_(colour, thick=0.048, wide=0.185):
    """Fur round the shoulders."""
    return cord([(np.sin(a) * wide, 1.500 - 0.030 * np.cos(a), -0.030 + np.cos(a) * 0.142) for a in np.radians(np.linspace(40, 320, 15))], thick, colour, 6, False, trunk_w, lumps=0.2, strip='fur')


def ro_varcolac():
    """He eats sun and moon; so come eclipses. A bite is missing already."""
    at = np.array((0, 1.440, 0.330))
    moon = sculpt(carve(0.006, ball(at, (0.200, 0.200, 0.036)), ball(at + (0.03, 0.19, 0), (0.085, 0.075, 0.2)), *[ball(at + (x, y, 0.045), (r, r, 0.016)) for x, y, r in ((-0.08, 0.08, 0.045), (0.05, -0.10, 0.055), (-0.12, -0.07, 0.030))]), 0.012, 340, '#f6efd0', bone='head')
    halo = hoop(at, 0.226, 0.007, '#ffffff', n=20, bone='head', arc=(40, 330))
    out = brute(lambda: join(hound('#3a3f4e', '#23262f', k=1.50, eyes=BLUE, tilt=4, at=(0, 1.715, -0.01)), moon, lit(halo, BLUE)), '#3a3f4e', cloth='#23262f', fur='#3a3f4e', strong=0.95, body=dict(trunk=0.84, waist=0.74, limbs=0.80), build='557533', hump=0.05, nails='#14161c')
    return with_more(out, lump([(0, 0.98, -0.12), (0.0, 0.84, -0.32), (0.02, 0.66, -0.52), (0.03, 0.62, -0.72)], [0.030, 0.050, 0.044, 0.004], '#3a3f4e', 'fur', 'pelvis'))


def ro_urias():
    """Of the first people: a pea for a head on a mountain; plough and oxen hang at his belt like toys."""
    ox = lambda x: join(ball_((x, 0.955, 0.300), (0.036, 0.034, 0.060), '#9a6a42', 'fur'), ball_((x, 0.975, 0.370), 0.026, '#9a6a42', 'fur'), *[cord([(x, 0.99, 0.372), (x + s * 0.045, 1.020, 0.380)], 0.006, BONE, 3, False) for s in (1, -1)], *[cord([(x + s * 0.02, 0.94, z), (x + s * 0.02, 0.895, z)], 0.009, '#7a5030', 3, False) for s in (1, -1) for z in (0.27, 0.33)])
    plough = join(rod((-0.30, 0.90, 0.265), (-0.08, 1.00, 0.300), 0.012, '#6a4a2a', bone='pelvis'), lump([(-0.30, 0.92, 0.265), (-0.33, 0.82, 0.270)], [0.030, 0.004], '#8a8f98', 'steel', 'pelvis'))
    out = brute(lambda: join(head('#8a8a86', man=1.5, age=0.9, nose=1.3, iris='#c8b070', tris=480), beard('#5a5a52', 0.14, 220, 1.5, 0.016), cropped('#5a5a52', 220)), '#8a8a86', cloth='#7a5a3a', strong=1.7, body=dict(trunk=1.28, waist=1.25, limbs=1.5, belly=0.05), girth=([(0.40, 1.25), (0.80, 1.50), (1.05, 1.62), (1.28, 1.72), (1.42, 1.58), (1.52, 1.25), (1.60, 1.0)], 0.125, 0.055), build='255513', hump=0.12)
    crags = [weigh(sculpt(ball((x, y, z), (r, r * 0.8, r)), 0.018, 50, '#7a7a74'), trunk_w) for x, y, z, r in ((0.27, 1.50, -0.08, 0.13), (-0.29, 1.49, -0.06, 0.14), (0.12, 1.53, -0.20, 0.14), (-0.13, 1.52, -0.21, 0.15), (0.0, 1.32, -0.28, 0.15))]
    grass = [weigh(ball_((x, y, z), (0.085, 0.030, 0.075), '#5f7a3a', 'fleece', tris=30), trunk_w) for x, y, z in ((0.27, 1.590, -0.08), (-0.29, 1.585, -0.06), (0.12, 1.625, -0.20), (-0.13, 1.620, -0.21))]
    return with_more(out, *crags, *grass, join(ox(0.10), ox(0.20)).bone('pelvis'), plough)


def ro_murgila():
    """Dusk. A hero tied him to a tree to stretch the night; he pulled it out and came along."""
    tree = bark(blend(0.02, strand([(0, 0.55, -0.26), (0, 1.10, -0.27), (0.03, 1.70, -0.28), (0.0, 2.10, -0.26)], [0.140, 0.115, 0.100, 0.070]), *[strand(w, r, steps=3) for w, r in (([(0, 1.78, -0.28), (0.24, 2.02, -0.26), (0.50, 2.10, -0.22)], [0.060, 0.042, 0.004]), ([(0, 1.90, -0.28), (-0.22, 2.16, -0.28), (-0.44, 2.36, -0.24)], [0.056, 0.040, 0.004]), ([(0, 2.05, -0.26), (0.10, 2.28, -0.24), (0.20, 2.48, -0.22)], [0.050, 0.032, 0.004]), ([(0.24, 2.02, -0.26), (0.36, 2.22, -0.24), (0.38, 2.34, -0.22)], [0.030, 0.022, 0.003]), ([(0, 0.62, -0.26), (0.20, 0.42, -0.34), (0.42, 0.34, -0.36)], [0.075, 0.046, 0.004]), ([(0, 0.62, -0.26), (-0.22, 0.44, -0.30), (-0.42, 0.28, -0.34)], [0.075, 0.046, 0.004]), ([(0, 0.60, -0.28), (0.02, 0.36, -0.42), (0.05, 0.22, -0.56)], [0.070, 0.042, 0.004]))]), 0.014, 1100, '#5a4434', (0, 1.2, -0.27))
    earth = [ball_(p, 0.050, '#3a2a1e', 'fleece') for p in ((0.40, 0.34, -0.36), (-0.40, 0.28, -0.34), (0.05, 0.24, -0.54), (0.16, 0.45, -0.33))]
    bind = [chain([(0.235 * np.sin(a), y + 0.05 * np.sin(a + i), -0.09 + (0.245 if np.cos(a) > 0 else 0.325) * np.cos(a)) for a in np.linspace(0, 2 * np.pi, 12)], 0.026, '#9aa0a8', trunk_w) for i, y in enumerate((1.36, 1.20, 1.06))]
    man = lambda: join(face('man', skin='#c08a68', age=0.6, iris='#f0a040', brow='#4a2a3a'), beard('#5a3446', 0.18, 260, 1.0, 0.014), moustache('#5a3446', 1.2, 0.010), loose_hair('#5a3446', 320, 1.36, 0.070))
    return with_more(robed(man, shirt('#b8684a', 0.52), '#c08a68', hem=0.52, build='565523', belt='#e08a4a', under='#5a3a44', shoes=None), tree, *earth, *bind)


def ro_miezila():
    """Midnight, his brother: the night sky inside an empty cloak."""
    w = lambda p: {**cape_w(p)} if p[1] < 1.3 else mantle_w(p)
    cloak = shell([(0.06, 0.62, 0.42, 0.06), (0.35, 0.58, 0.39, 0.05), (0.70, 0.54, 0.35, 0.04), (1.05, 0.48, 0.30, 0.02), (1.32, 0.38, 0.24, 0.01), (1.48, 0.235, 0.165), (1.54, 0.120, 0.115)], '#1c2142', 'silk', cape_w, lambda a, y: 0.06 * np.sin(7 * a + 3 * y) * smooth(1.3 - y, 0, 0.6), 23, (38, 322))
    edge = [cord(cloak.p[[r[i] for r in cloak.rings]], 0.016, '#c8cce8', 4, False, cape_w, strip='brass') for i in (0, -1)]
    r = np.random.RandomState(5)
    stars = [light((0.42 * (q - 0.5), 0.22 + 1.05 * t, 0.150 + 0.02 * np.sin(9 * t)), 0.009 + 0.010 * (i % 4 == 0), BLUE, 'pelvis' if t < 0.7 else 'chest', 12) for i, (q, t) in enumerate(r.rand(26, 2))]
    void = shell([(0.06, 0.30, 0.20), (0.5, 0.26, 0.17), (0.95, 0.21, 0.145), (1.25, 0.19, 0.135), (1.46, 0.12, 0.10)], '#0a0d26', 'wool', skirt_w)
    moon = cord([(0.125 * np.sin(a), 1.275 + 0.125 * np.cos(a), 0.175) for a in np.linspace(0.6, 4.0, 11)], 0.018, '#ffffff', 4, False).bone('chest')
    return {'p_head': hollow('#1c2142', 'silk', BLUE, 0.17, wide=1.3), 'p_armour': join(cloak, *edge, void, lit(moon, BLUE), *stars, tube('arm', [(0.30, 0.03), (0.8, 0.04), (1.3, 0.06), (1.76, 0.09)], '#242a52', 'silk').both()), 'p_gloves': join(hand('#0c0e20', 280), *claws('#c8cce8')).both()}


def ro_zorila():
    """Dawn, the third, cursed: the sun can't get past his shoulders."""
    c = np.array((0, 1.420, -0.230))
    disc = lit(sculpt(common(0.003, ball(c, (0.330, 0.330, 0.030)), plane(c + (0, -0.02, 0), (0, -1, 0))), 0.014, 160).bone('chest'), 'ember')
    rays = [lit(lump([c + (0.35 * np.sin(a), 0.35 * np.cos(a), 0), c + ((0.56 + 0.08 * (i % 2)) * np.sin(a), (0.56 + 0.08 * (i % 2)) * np.cos(a), 0)], [0.040, 0.003], '#ffffff', flat=((0, 0, 1), 0.4)), 'ember') for i, a in enumerate(np.radians(np.linspace(-84, 84, 11)))]
    rim = hoop(c, 0.345, 0.018, '#f0c060', 'brass', n=15, arc=(-92, 92))
    lad = lambda: join(face('lad', skin='#e0b088', iris='#f0c060', brow='#d8a040'), sculpt(combed(np.array((0, 1.79, -0.05)), 17, 0.006, 0.016, 0.010), 0.006, 300, '#f0c060', strip='hair').bone('head'), hoop((0, 1.750, -0.012), 0.100, 0.010, '#f0c060', 'brass', 'y', bone='head'))
    cape_ = cape([(0.30, 0.30, 0.29), (0.60, 0.27, 0.26), (0.95, 0.25, 0.22), (1.25, 0.26, 0.19), (1.45, 0.24, 0.165), (1.53, 0.13, 0.125)], '#d86a3a', 'silk', span=80)
    return with_more(robed(lad, shirt('#f6e2c0', 0.60, 'rays'), '#e0b088', hem=0.60, build='555503', belt='#f0c060', under='#e8d0b0', shoes='#a86a3a'), cape_, disc, rim, *rays)


def ro_solomonar_ratacit():
    """A wizard who rides dragons and leads hail, dressed as a beggar; the hailstones show through his sack."""
    P = recoloured(set_m_ro_n_solomonar.pieces(), {'#a89f8c': '#6f7470', '#6d6557': '#4a5050', '#8a8270': '#5a6060', '#a3482a': '#c8ccc8', '#57503f': '#3a4044'})
    sack = sculpt(grow(blend(0.04, ball((0.05, 1.30, -0.400), (0.290, 0.310, 0.220)), limb((0.0, 1.55, -0.32), (-0.03, 1.76, -0.28), 0.090, 0.060)), lambda p: 0.022 * np.clip(np.sin(19 * p[:, 0]) * np.sin(19 * p[:, 1]) * np.cos(15 * p[:, 2]), 0, 1)), 0.018, 420, '#a08a62', strip='linen', bone='chest')
    hail = [ball_((0.05 + 0.29 * np.sin(a) * k, 1.30 + 0.30 * np.cos(a) * k, -0.46 - 0.10 * (1 - k)), 0.046, '#dcecf6', 'steel', tris=30) for a, k in ((0.5, 0.7), (1.5, 0.9), (2.5, 0.8), (3.5, 0.9), (4.5, 0.95), (5.6, 0.6))]
    staff = join(rod((-0.46, 0.02, 0.10), (-0.40, 1.62, 0.06), 0.020, '#7a6242', bone='hand_R'), cord([(-0.40 + 0.09 * (1 - np.cos(t)), 1.62 + 0.10 * np.sin(t), 0.06) for t in np.linspace(0, 4.0, 9)], 0.020, '#7a6242', 5, False, strip='hair').bone('hand_R'))
    return with_more(shape(P, '555533', 0.05), sack, *hail, staff.move(0.12, 0, 0))


def ro_zmeu_fier():
    """In tales he fights as a wheel. Its spokes are swords."""
    c = np.array((0, 1.300, -0.260))
    wheel = [hoop(c, 0.430, 0.032, '#565a64', n=24), hoop(c, 0.115, 0.036, '#7a7f8a', n=12)]
    swords = []
    for a in 2 * np.pi * np.arange(9) / 9:
        d = np.array((np.sin(a), np.cos(a), 0))
        swords += [cord([c + d * 0.10, c + d * 0.26], 0.017, '#a8442a', 4, False, strip='leather'), lump([c + d * 0.26, c + d * 0.46, c + d * 0.66], [0.030, 0.030, 0.002], '#b8bcc6', 'steel', flat=((0, 0, 1), 0.3), tris=30)]
    iron = lambda: pauldron('#4a4e58', 'steel', None, 1.4).both()
    plate_ = lambda: plate('trunk', [(1.06, 0.016), (1.16, 0.022), (1.27, 0.026)], (-70, 70), '#4a4e58', 'steel', 8, 0.008, 0.012)
    out = brute(lambda: ogre_face('#7a7f90', horns=join(turned([(1.700, 0.094, 0.112), (1.76, 0.088, 0.104), (1.82, 0.055, 0.066)], '#4a4e58', 'steel', 14), lump([(0.08, 1.77, 0), (0.17, 1.85, 0.02), (0.19, 1.98, 0.05)], [0.028, 0.022, 0.002], '#d8d0c0', 'hair', 'head').both())), '#7a7f90', plate_, iron, cloth='#3a2a2a', band='mail', strong=1.5, body=dict(trunk=1.14, limbs=1.28), girth=BROAD, build='555513')
    return with_more(out, *wheel, *swords)


def ro_balaur_furtuna():
    """The storm's dragon, that solomonars bridle: his arms are wings."""
    slate, pale = '#44586e', '#b8d0dc'
    way = [(0, 1.42, -0.04), (0, 1.70, -0.16), (0, 1.98, -0.10), (0, 2.20, 0.06), (0, 2.26, 0.20)]
    bridle = [cord([np.array(way[3]) + (0.085 * np.sin(a), 0.05 * np.cos(a) + 0.04, 0.07 + 0.07 * np.cos(a)) for a in 2 * np.pi * np.arange(10) / 10], 0.014, '#e6d8b8', 4, strip='leather').bone('head'), lump([(0.08, 2.20, 0.14), (0.18, 1.96, 0.22), (0.16, 1.72, 0.30)], [0.014, 0.014, 0.010], '#e6d8b8', 'leather', 'head')]
    top_ = join(neck(way, [0.130, 0.095, 0.082, 0.074, 0.066], slate, pale), serpent((0, 2.27, 0.26), (0, -0.20, 1), slate, 1.7, eyes=BLUE), *bridle).bone('head')
    bolts = [lit(cord([(s * 0.42, 1.86, -0.30), (s * 0.58, 1.66, -0.33), (s * 0.54, 1.60, -0.33), (s * 0.74, 1.36, -0.35)], 0.014, '#ffffff', 4, False).bone('chest'), BLUE) for s in (1, -1)]
    return with_more(dragon(slate, pale, top_), wings('#5f7890', '#34465a', 1.05, 0.05), *bolts)


def ro_scaraoschi():
    """The head of all devils trusts nobody with his throne."""
    z, wood, gold = -0.300, '#3a1416', '#e0a83c'
    back = [slab((0, 1.48, z), (0.360, 0.560, 0.030), wood), *[slab((s * 0.375, 1.40, z), (0.040, 0.760, 0.045), gold, 'brass') for s in (1, -1)], slab((0, 2.06, z), (0.410, 0.045, 0.050), gold, 'brass'), slab((0, 0.92, z + 0.04), (0.40, 0.035, 0.13), gold, 'brass')]
    top_ = [lump([(x, 2.08, z), (x * 1.06, 2.20 + h, z)], [0.042, 0.003], gold, 'brass') for x, h in ((-0.36, 0.10), (-0.18, 0.05), (0, 0.20), (0.18, 0.05), (0.36, 0.10))]
    arms_ = [slab((s * 0.46, 1.22, z + 0.16), (0.045, 0.035, 0.20), gold, 'brass') for s in (1, -1)]
    gems = [light((x, 2.06, z + 0.055), 0.022) for x in (-0.28, -0.14, 0, 0.14, 0.28)]
    horns = lump([(0.050, 1.760, 0.01), (0.200, 1.86, -0.03), (0.400, 1.86, -0.02), (0.520, 2.02, 0.05), (0.500, 2.16, 0.10)], [0.042, 0.044, 0.036, 0.024, 0.002], '#2a1c1a', 'hair', 'head', tris=150).both()
    devil = lambda: join(demon_face('#8a2420', 620), horns, beard('#17100f', 0.20, 220, 1.4, 0.010), hoop((0, 1.765, -0.010), 0.105, 0.016, gold, 'brass', 'y', bone='head'))
    out = brute(devil, '#8a2420', lambda: ruff_('#241414', 0.060, 0.21), cloth='#2a1416', band='silk', fur='#2a1818', feet='hoof', strong=1.5, body=dict(trunk=1.12, limbs=1.2), girth=BROAD, build='655513')
    return with_more(out, *back, *top_, *arms_, *gems)


def ro_capcaun_rege():
    """Emperor of the căpcăuni: two dog's heads, and one crown jammed over both."""
    heads = join(*[hound(c, m, at=(s * 0.135, 1.665, 0.0), k=1.42, tilt=2, yaw=s * 16, tris=620) for s, c, m in ((1, '#7a4a34', '#4a2a20'), (-1, '#5a4a44', '#2c2422'))])
    A = 2 * np.pi * np.arange(20) / 20
    ring = lambda a, r, y: (0.250 * r * np.sin(a), y + 0.05, -0.05 + 0.120 * r * np.cos(a))
    crown = join(*[cord([ring(a, 1.0, 1.815 + d) for a in A], 0.020, '#e0a83c', 5, strip='brass') for d in (0, 0.035)], *[lump([ring(a, 1.0, 1.85), ring(a, 1.12, 1.98 + 0.03 * (i % 2))], [0.030, 0.003], '#e0a83c', 'brass', 'head') for i, a in enumerate(2 * np.pi * np.arange(10) / 10)], *[ball_(ring(a, 1.05, 1.83), 0.020, ('#a3201f', '#2f6f8a')[i % 2], bone='head', tris=16) for i, a in enumerate(A[::3])]).bone('head')
    cape_ = cape([(0.16, 0.42, 0.38), (0.55, 0.40, 0.36), (0.95, 0.40, 0.34), (1.25, 0.42, 0.30), (1.45, 0.38, 0.24), (1.54, 0.22, 0.17)], '#5a1a20', 'wool', span=88)
    out = brute(join(heads, crown), '#8a6248', lambda: ruff_('#e8dcc4', 0.070, 0.24), cloth='#b8862e', band='silk', strong=1.6, body=dict(trunk=1.2, waist=1.2, limbs=1.38, belly=0.05), girth=MOUNTAIN, build='555513')
    return with_more(out, cape_)


OUTFITS = {'set_m_' + n: f for n, f in globals().items() if n.startswith('ro_')}

"""Whom the expeditions meet: the night's servants, the strayed iele, the jade temple, the storm's school. Each function makes the
outfit that bears its name."""
from outfits._folk import blouse, skirt_rows
from outfits.set_m_golem import pieces as golem
from outfits.set_plate import pieces as plated
from .marches import curtain, whirled
from ._kit import *


def sg_thrall():
    """A servant sold to the night, under a yoke with a lantern that gives no light."""
    lantern = lambda x, y: join(cord([(x, y + 0.26, 0.13), (x, y + 0.10, 0.13)], 0.006, '#2a2a2c', 3, False), sculpt(limb((x, y - 0.09, 0.13), (x, y + 0.07, 0.13), 0.066, 0.062), 0.014, 50, '#1c2024', strip='steel'), *[hoop((x, y + d, 0.13), 0.072, 0.014, '#8a8f8a', face='y', n=10) for d in (-0.10, 0.08)], *[cord([(x + 0.07 * np.sin(a), y - 0.09, 0.13 + 0.07 * np.cos(a)), (x + 0.07 * np.sin(a), y + 0.08, 0.13 + 0.07 * np.cos(a))], 0.007, '#8a8f8a', 3, False) for a in (0.8, 2.4, 4, 5.5)]).bone('chest')
    yoke = join(cord([(x, 1.530 + 0.08 * abs(x), -0.02 + 0.22 * abs(x)) for x in np.linspace(-0.58, 0.58, 9)], 0.040, '#5a4632', 6, False, strip='hair'), *[cord([(s * 0.085, 1.55, -0.04), (s * 0.085, 1.40, 0.13), (0, 1.36, 0.155)], 0.012, '#8a8f8a', 4, False) for s in (1, -1)]).bone('chest')
    man = lambda: join(face('man', skin='#9fb0a8', age=1.1, iris='#c83030', brow='#2a2c2c'), cropped('#3a3c3c', 220), lit(cord([(-0.03, 1.70, 0.098), (0.03, 1.70, 0.098)], 0.004, '#ffffff', 3, False).bone('head'), FIRE))
    return with_more(robed(man, gown('#54605f', 0.46, 0.6, 'wool', None, 0.2, 0.014), '#9fb0a8', hem=0.46, build='545533', belt='#c83030', under='#3a4444', shoes=None, body=dict(trunk=0.84, waist=0.8, limbs=0.8)), yoke, lantern(0.54, 1.24), lantern(-0.54, 1.20))


def sg_guard():
    """He swore, so he can't die. The oath is nailed on the door he carries."""
    P = recoloured(plated(), {'#bcb6ac': '#555861', '#2f4468': '#43242a'})
    c = np.array((0.200, 1.080, 0.400))
    A = turn((0, 1, 0), 12)
    planks = [slab(c + A @ (x, 0, 0), (0.074, 0.760 - 0.02 * (i % 2), 0.022), ('#4a3428', '#5a4030')[i % 2], way=A) for i, x in enumerate((-0.30, -0.15, 0, 0.15, 0.30))]
    iron = [slab(c + A @ (0, y, 0.030), (0.385, 0.034, 0.008), '#8a8f98', 'steel', A) for y in (-0.52, 0.50)]
    oath = [slab(c + A @ (0.02, 0.16, 0.028), (0.130, 0.185, 0.004), '#e8dec4', 'linen', A @ turn((0, 0, 1), 5)), *[slab(c + A @ (0.02, 0.26 - 0.045 * i, 0.034), (0.090 - 0.02 * (i % 2), 0.008, 0.002), '#5a1418', way=A @ turn((0, 0, 1), 5)) for i in range(5)], *[ball_(c + A @ (x, y, 0.040), 0.016, '#c8ccd4', 'steel', tris=14) for x, y in ((-0.08, 0.32), (0.13, 0.33), (0.02, -0.02))]]
    P['p_head'] = join(turned([(1.500, 0.100, 0.120), (1.60, 0.108, 0.128), (1.70, 0.106, 0.126), (1.80, 0.075, 0.090), (1.90, 0.018, 0.020)], '#555861', 'steel', 16), slab((0, 1.665, 0.112), (0.074, 0.011, 0.012), '#0c0c0e', bone='head'), *[light((s * 0.034, 1.665, 0.122), 0.009) for s in (1, -1)], lump([(0, 1.88, -0.01), (0, 2.02, -0.06), (0, 2.00, -0.22)], [0.016, 0.045, 0.004], '#a82a2a', 'fur', 'head'))
    return with_more(P, *planks, *iron, *oath)


def sg_voivode():
    """The voivode without a sunrise: two gates for a collar, cocks' combs at his belt; none crows here."""
    gates = []
    for s in (1, -1):
        A = turn((0, 1, 0), s * 34)
        c = np.array((s * 0.395, 1.690, -0.110))
        gates += [slab(c + A @ (s * x, 0, 0), (0.055, 0.360 + h, 0.020), ('#1f2330', '#2c3244')[i % 2], way=A) for i, (x, h) in enumerate(((-0.165, 0.0), (-0.055, 0.05), (0.055, 0.10), (0.165, 0.15)))]
        gates += [slab(c + A @ (0, y, 0.026), (0.225, 0.024, 0.008), '#c89a3a', 'brass', A) for y in (-0.24, 0.16)]
        gates += [hoop(c + A @ (-s * 0.13, -0.04, 0.036), 0.040, 0.010, '#c89a3a', 'brass', n=10)]
    combs = [lump([(x, 0.985, z), (x * 1.06, 0.90, z * 1.08), (x * 1.1, 0.84, z * 1.1)], [0.028, 0.034, 0.004], '#d0281e', 'skin', 'pelvis') for x, z in ((0.17, 0.06), (0.12, 0.13), (0.04, 0.165), (-0.05, 0.165), (-0.13, 0.125), (-0.18, 0.05))]
    lord = lambda: join(face('elder', skin='#b4b8c4', iris='#f03a2a', brow='#dfe2ea', hook=0.008), loose_hair('#dfe2ea', 300, 1.30, 0.070), moustache('#dfe2ea', 1.7, 0.011), hoop((0, 1.765, -0.012), 0.104, 0.014, '#c89a3a', 'brass', 'y', bone='head'), *[lump([(0.104 * np.sin(a), 1.77, -0.012 + 0.104 * np.cos(a)), (0.120 * np.sin(a), 1.87, -0.012 + 0.118 * np.cos(a))], [0.020, 0.002], '#c89a3a', 'brass', 'head') for a in 2 * np.pi * np.arange(7) / 7], *[light((s * 0.0312, 1.6605, 0.0775), (0.008, 0.006, 0.004)) for s in (1, -1)])
    cape_ = cape([(0.06, 0.44, 0.42), (0.45, 0.36, 0.34), (0.85, 0.30, 0.27), (1.20, 0.28, 0.21), (1.44, 0.25, 0.17), (1.53, 0.13, 0.125)], '#5a1a28', 'silk', span=86)
    return with_more(robed(lord, '#262a3c', '#b4b8c4', hem=0.12, build='555503', belt='#c89a3a', band='stars', nails='#1a1a22'), cape_, *gates, *combs)


def fairy(skin, dress, hair, *head_more, hem=0.14, band='stars', wide=0.9, iris='#8fdcff', brow='#c8b890', kind='girl'):
    """A woman of the iele."""
    figure(trunk=0.88, waist=0.80, bust=0.022, limbs=0.80, shoulder=0.030)
    skirt = skirt_rows(hem, wide, band)
    return finish({
        'p_head': join(face(kind, skin=skin, iris=iris, brow=brow), sculpt(combed(np.array((0, 1.72, -0.12)), 13, 0.005, 0.010, 0.010), 0.006, 240, hair, strip='hair').bone('head'), *head_more),
        'p_armour': join(blouse(skirt, dress, pleats(0.028, hem, 0.98, 7, 4), sleeves='wide', arm=band, strip='silk'), tube('trunk', [(0.990, 0.026, band), (1.045, 0.022)], '#ffffff', band)),
        'p_gloves': hand(skin, 280, swell=-0.0018).both(), 'p_boots': bare_foot(skin, 240).both(),
    }, '545502')


def veil(way, wide, colour, bone='chest', strip='silk', weight=None):
    """A cloth that floats along a way."""
    P = curve(np.array(way, float), 4)
    W = np.interp(np.linspace(0, 1, len(P)), np.linspace(0, 1, len(wide)), wide)
    s, rings = Sheet(), []
    for i, (p, w) in enumerate(zip(P, W)):
        d = unit(P[min(i + 1, len(P) - 1)] - P[max(i - 1, 0)])
        u = unit(np.cross(d, (0.2, 0.3, 1)))
        n = np.cross(d, u)
        rings.append(s.ring([p + u * w * t + n * 0.25 * w * np.sin(3 * t + 0.7 * i) for t in np.linspace(-1, 1, 6)], weight or {bone: 1.0}))
    for a, b in zip(rings, rings[1:]):
        s.band(a, b, colour, strip, closed=False)
    return s.mesh(0)


def ie_dancer():
    """A strayed iele: one veil that trails far behind, and a young man's hat in it."""
    trail = [veil([(s * 0.16, 1.46, -0.13), (s * 0.44, 1.56, -0.34), (s * 0.70, 1.40, -0.56), (s * 0.90, 1.56, -0.84)], [0.05, 0.16, 0.20, 0.10], c) for s, c in ((1, '#a8c0ff'), (-1, '#ccdde8'))]
    hat = join(ball_((0.70, 1.49, -0.50), (0.130, 0.016, 0.130), '#1c1a1e', 'wool'), ball_((0.70, 1.54, -0.50), (0.070, 0.065, 0.070), '#1c1a1e', 'wool'), hoop((0.70, 1.515, -0.50), 0.073, 0.010, '#c82a20', 'silk', 'y', 10))
    return with_more(fairy('#dfe8f0', '#dce8f4', '#b0c8f0', whirled('#b0c8f0', 13, 0.42, 0.017, 1.74), hem=0.40, wide=1.3), *trail, hat)


def ie_watcher():
    """She guards the glade, her face veiled; owls sit in the branches over it."""
    branches = [lump([(s * 0.05, 1.77, -0.03), (s * x, 1.77 + y, -0.06), (s * 1.7 * x, 1.80 + 1.6 * y, -0.04)], [0.028, 0.022, 0.003], '#7a7a5c', 'hair', 'head') for s in (1, -1) for x, y in ((0.10, 0.26), (0.22, 0.17), (0.32, 0.05))]
    twigs = [lump([(s * x, y, -0.05), (s * (x + d), y + 0.13, -0.06)], [0.014, 0.002], '#7a7a5c', 'hair', 'head') for s in (1, -1) for x, y, d in ((0.16, 2.10, -0.08), (0.30, 2.00, 0.02), (0.42, 1.87, 0.08), (0.24, 1.95, -0.04))]
    owl = lambda x, y: join(ball_((x, y, -0.05), (0.056, 0.075, 0.050), '#b8a890', 'fur', 'head'), ball_((x, y + 0.082, -0.045), (0.050, 0.042, 0.044), '#d8ccb4', 'fur', 'head'), *[light((x + s * 0.019, y + 0.088, -0.004), 0.014, FIRE, 'head', 16) for s in (1, -1)], *[lump([(x + s * 0.030, y + 0.11, -0.05), (x + s * 0.040, y + 0.150, -0.05)], [0.012, 0.002], '#b8a890', 'fur', 'head') for s in (1, -1)])
    cloth = sculpt(blend(0.02, ball((0, 1.690, 0.0), (0.105, 0.120, 0.125)), strand([(0, 1.62, 0.06), (0, 1.46, 0.125), (0, 1.24, 0.165)], [0.095, 0.110, 0.060], ((0, 0, 1), 0.35)), strand([(0, 1.65, -0.05), (0, 1.40, -0.15), (0, 1.05, -0.20)], [0.10, 0.14, 0.10], ((0, 0, 1), 0.4))), 0.012, 460, '#c8f0d8', strip='silk')
    k = smooth(cloth.p[:, 1], 1.42, 1.60)
    cloth.w = {'head': k, 'chest': 1 - k}
    cloth.wash('#7ab89a', 0.4 * np.abs(np.sin(46 * cloth.p[:, 0])) * smooth(1.60 - cloth.p[:, 1], 0, 0.2))
    return with_more(fairy('#c8dcd0', '#8fb49c', '#7a9a84', cloth, *branches, *twigs, hem=0.10, band='leaves'), owl(0.27, 2.06), owl(-0.42, 1.98))


def ie_queen():
    """Lady of the iele: a crescent behind her, and veils that fall upward."""
    c = np.array((0, 1.560, -0.220))
    moon = join(*[cord([c + (0.46 * np.sin(a), -0.46 * np.cos(a), 0), c + (0.46 * np.sin(b), -0.46 * np.cos(b), 0)], 0.060 * np.cos(a / 1.95) + 0.006, '#f4ecc8', 5, False, strip='silk') for a, b in zip(np.linspace(-2.5, 2.5, 22)[:-1], np.linspace(-2.5, 2.5, 22)[1:])]).bone('chest')
    up_ = [veil([(0.15 * np.sin(a), 1.02, 0.13 * np.cos(a) - 0.02), (0.36 * np.sin(a), 1.16, 0.32 * np.cos(a) - 0.05), (0.47 * np.sin(a + 0.2), 1.50, 0.42 * np.cos(a + 0.2) - 0.05), (0.42 * np.sin(a + 0.4), 1.92 + h, 0.38 * np.cos(a + 0.4) - 0.05)], [0.05, 0.10, 0.09, 0.02], ('#dfe4ff', '#8fd8ff', '#f0d0a0')[i % 3]) for i, (a, h) in enumerate(((1.35, 0.1), (2.2, 0.2), (3.0, 0.25), (3.9, 0.2), (4.9, 0.1)))]
    crown = join(hoop((0, 1.760, -0.012), 0.100, 0.011, '#e8c058', 'brass', 'y', bone='head'), *[lump([(0.100 * np.sin(a), 1.76, -0.012 + 0.10 * np.cos(a)), (0.135 * np.sin(a), 1.86 + h, -0.02 + 0.125 * np.cos(a))], [0.014, 0.002], '#e8c058', 'brass', 'head') for a, h in ((0, 0.11), (0.6, 0.05), (-0.6, 0.05), (1.25, 0), (-1.25, 0))], light((0, 1.775, 0.095), 0.014, BLUE, 'head'))
    return with_more(fairy('#f0e4e0', '#eeeeff', '#e8c070', crown, curtain('#e8c070', wide=0.5, span=90, foot=0.55), hem=0.06, band='rays', wide=1.15, kind='woman', iris='#6fd0ff'), moon, *up_)


def te_vine():
    """A sprout that learned to hunt: a stalk with a mouth, and teeth in the flower."""
    c = np.array((0, 1.700, 0.060))
    petals = [lump([c + (0.07 * np.sin(a), 0.07 * np.cos(a), 0), c + (0.25 * np.sin(a), 0.25 * np.cos(a), 0.04), c + (0.40 * np.sin(a), 0.40 * np.cos(a), -0.06)], [0.060, 0.105, 0.010], ('#e04080', '#c02868')[i % 2], 'silk', 'head', flat=((0, 0, 1), 0.22), tris=60) for i, a in enumerate(2 * np.pi * np.arange(8) / 8)]
    mouth = join(sculpt(carve(0.008, ball(c, (0.165, 0.165, 0.130)), ball(c + (0, 0, 0.09), (0.125, 0.125, 0.120))), 0.013, 260, '#f0b0c0', strip='skin'), ball_(c + (0, 0, -0.01), (0.12, 0.12, 0.06), '#4a0a18', 'skin'), *[lump([c + (0.135 * np.sin(a), 0.135 * np.cos(a), 0.085), c + (0.060 * np.sin(a), 0.060 * np.cos(a), 0.155)], [0.022, 0.002], '#fbf2d8', bone='head') for a in 2 * np.pi * np.arange(11) / 11]).bone('head')
    stalk = [weigh(lump([(0.03, 0.10, 0), (-0.05, 0.55, 0.02), (0.05, 1.00, -0.03), (-0.02, 1.36, -0.05), (0, 1.66, -0.02)], [0.090, 0.085, 0.095, 0.085, 0.070], '#4f7a3a', 'skin', tris=260), lambda p: trunk_w(p) if p[1] < 1.52 else {'neck': 0.5, 'head': 0.5})]
    S, E, W = (np.array(L[b]) for b in ('upperarm', 'elbow', 'wrist'))
    arm = join(lump([(0.03, 1.38, -0.04), S + (0.05, 0, 0), E], [0.050, 0.042, 0.038], '#5f8f42', 'skin', 'upperarm_L'), lump([E, W, W + (0.02, -0.14, 0.08)], [0.038, 0.032, 0.006], '#5f8f42', 'skin', 'forearm_L'), *[lump([W + (0, 0.02, 0), W + (x, -0.10, z), W + (1.7 * x, -0.24, 1.5 * z)], [0.016, 0.050, 0.003], '#7ab04a', 'silk', 'forearm_L', flat=((x, 0, z), 0.3)) for x, z in ((0.09, 0.03), (-0.03, 0.09), (0.03, -0.08))], *[lump([S + (E - S) * t, S + (E - S) * t + (0.10, 0.09, 0.02)], [0.018, 0.001], '#7a4a30', bone='upperarm_L') for t in (0.3, 0.7)])
    leaves = [lump([(0.03 * np.sin(a), y, 0.03 * np.cos(a)), (0.26 * np.sin(a), y + 0.14, 0.26 * np.cos(a)), (0.50 * np.sin(a), y - 0.04, 0.50 * np.cos(a))], [0.030, 0.105, 0.004], ('#5f9a42', '#4a7a34')[i % 2], 'silk', 'pelvis' if y < 1 else 'spine', flat=((0, 1, 0), 0.2), tris=60) for i, (a, y) in enumerate(((0.5, 0.50), (2.6, 0.56), (4.6, 0.52), (1.5, 0.90), (3.7, 0.96), (5.7, 1.12), (2.2, 1.22)))]
    roots = [lump([(0, 0.20, 0), (0.22 * np.sin(a), 0.09, 0.22 * np.cos(a)), (0.44 * np.sin(a + 0.3), 0.01, 0.44 * np.cos(a + 0.3))], [0.060, 0.046, 0.005], '#6a5034', 'hair', 'pelvis') for a in 2 * np.pi * np.arange(6) / 6]
    return {'p_head': join(*petals, mouth), 'p_armour': join(*stalk, arm.both(), *leaves, *roots)}


def te_keeper():
    """Keeper of jade: a mask as wide as his arms, and nobody behind it."""
    jade, gold, dark_ = '#3f9a78', '#e0b048', '#2a5a4a'
    f = blend(0.03, box((0, 1.640, 0.200), (0.330, 0.360, 0.050), 0.060), box((0, 1.400, 0.215), (0.200, 0.170, 0.050), 0.060))
    f = carve(0.012, f, mirror(box((0.155, 1.720, 0.25), (0.085, 0.048, 0.2), 0.020, turn((0, 0, 1), 10))), box((0, 1.395, 0.25), (0.130, 0.036, 0.2), 0.015))
    mask = join(sculpt(f, 0.018, 560, jade, strip='silk'), *[light((s * 0.155, 1.720, 0.205), (0.034, 0.034, 0.012), GREEN) for s in (1, -1)], lump([(0, 1.80, 0.25), (0, 1.62, 0.295), (0, 1.53, 0.29)], [0.028, 0.046, 0.060], jade, 'silk', 'head'), *[slab((x, 1.395, 0.245), (0.014, 0.034, 0.010), '#f0e8d0') for x in (-0.09, -0.045, 0, 0.045, 0.09)], *[hoop((s * 0.385, 1.60, 0.20), 0.070, 0.020, gold, 'brass', n=14) for s in (1, -1)], *[ball_((s * 0.24, 1.54, 0.25), (0.036, 0.036, 0.014), gold, 'brass') for s in (1, -1)])
    plumes = fan((0, 1.86, 0.17), np.linspace(-74, 74, 11), [0.40, 0.46, 0.50, 0.54, 0.58, 0.60, 0.58, 0.54, 0.50, 0.46, 0.40], 0.046, '#2f8a6a', 'silk', 'head', 0.05, 0.15)
    tips = [ball_((0.46 * np.sin(a), 1.86 + 0.46 * np.cos(a), 0.10), (0.036, 0.036, 0.012), ('#e0b048', '#c8402a')[i % 2], 'silk', 'head', 20) for i, a in enumerate(np.radians(np.linspace(-74, 74, 11)))]
    out = robed(join(mask.bone('head'), plumes, *tips), dark_, '#17231f', hem=0.14, build='555503', belt=gold, band='leaves', nails=gold)
    return out


def te_warden():
    """The Seal's warden: a gate that walks, with sun, leaf and moon on its breast."""
    P = recoloured(golem(), {'#7f7d78': '#776650', '#9a978c': '#948264', '#5c6a3c': '#4f6a3a'})
    pillars = [m for s in (1, -1) for m in (slab((s * 0.520, 1.300, -0.100), (0.110, 0.760, 0.130), '#776650', 'plain'), slab((s * 0.520, 2.100, -0.100), (0.150, 0.060, 0.165), '#948264', 'plain'), slab((s * 0.520, 0.560, -0.100), (0.145, 0.070, 0.165), '#948264', 'plain'), *[slab((s * 0.520, y, 0.034), (0.060, 0.060, 0.012), '#3f9a78', 'silk', turn((0, 0, 1), 45)) for y in (0.90, 1.28, 1.66)])]
    lintel = [slab((0, 2.240, -0.100), (0.720, 0.085, 0.160), '#776650', 'plain'), slab((0, 2.365, -0.100), (0.600, 0.045, 0.140), '#948264', 'plain'), slab((0, 2.470, -0.100), (0.340, 0.070, 0.110), '#776650', 'plain'), light((0, 2.47, 0.012), (0.055, 0.055, 0.014), VIOLET), *[lump([(x, 2.16, 0.04), (x * 1.02, 2.02 - l, 0.05)], [0.024, 0.003], '#4f7a3a', 'fleece') for x, l in ((-0.40, 0.06), (-0.22, 0.0), (0.30, 0.08), (0.46, 0.02))]]
    signs = [hoop((0, 1.43, 0.178), 0.070, 0.018, '#f0c040', 'brass', n=14), *[rod((0.09 * np.sin(a), 1.43 + 0.09 * np.cos(a), 0.178), (0.125 * np.sin(a), 1.43 + 0.125 * np.cos(a), 0.178), 0.010, '#f0c040', 'brass') for a in 2 * np.pi * np.arange(8) / 8], lump([(-0.15, 1.20, 0.180), (-0.17, 1.28, 0.182), (-0.13, 1.36, 0.180)], [0.004, 0.036, 0.004], '#5fc06a', 'silk'), hoop((0.155, 1.28, 0.180), 0.056, 0.017, '#dfe8ff', 'silk', n=11, arc=(20, 220))]
    return with_more(P, *pillars, *lintel, *signs)


def so_apprentice():
    """A pupil of the storm: a book on his back, his hat tied down with string."""
    c = np.array((0, 1.290, -0.250))
    A = turn((0, 0, 1), 8)
    book = [slab(c, (0.235, 0.300, 0.075), '#e8dec4', 'linen', A), *[slab(c + (0, 0, s * 0.082), (0.255, 0.320, 0.012), '#5a3a68', 'leather', A) for s in (1, -1)], slab(c + A @ (-0.250, 0, 0), (0.014, 0.320, 0.092), '#5a3a68', 'leather', A), *[slab(c + A @ (s * 0.22, t * 0.285, -0.098), (0.036, 0.036, 0.008), '#e8c058', 'brass', A) for s in (1, -1) for t in (1, -1)], lit(hoop(c + (0, 0, -0.098), 0.090, 0.012, '#ffffff'), BLUE), lit(cord([c + p for p in ((0.02, 0.06, -0.102), (-0.03, 0.0, -0.102), (0.02, 0.0, -0.102), (-0.02, -0.065, -0.102))], 0.010, '#ffffff', 4, False).bone('chest'), BLUE)]
    hat = turned([(1.735, 0.235, 0.245, 0.03), (1.745, 0.230, 0.240, 0.03), (1.756, 0.104, 0.122), (1.84, 0.080, 0.092, 0.03), (1.94, 0.056, 0.062, 0.10), (2.00, 0.036, 0.038, 0.20), (2.00, 0.014, 0.014, 0.31)], '#5f6a8c', 'wool', 18, wave=lambda a, w: (0.045 * np.cos(2 * a + 0.5)) * smooth(w, 0.12, 0.22))
    string = cord([(s, y, z) for s, y, z in ((0.100, 1.75, 0.0), (0.088, 1.64, 0.03), (0.050, 1.555, 0.062), (0, 1.535, 0.076), (-0.050, 1.555, 0.062), (-0.088, 1.64, 0.03), (-0.100, 1.75, 0.0))], 0.005, '#e8dec4', 3, False).bone('head')
    scarf_ = veil([(0.06, 1.50, -0.08), (0.28, 1.56, -0.14), (0.48, 1.48, -0.18), (0.68, 1.62, -0.22)], [0.04, 0.06, 0.07, 0.05], '#5fc0f0')
    return with_more(robed(lambda: join(face('lad', skin='#d0a080', iris='#5fc0f0', brow='#8a5a3a'), cropped('#8a5a3a', 220, 1.74), hat, string), gown('#6a7894', 0.42, 0.9, 'folds', 'stars', 0.8), '#d0a080', hem=0.42, build='645503', belt='#8a6a3a', under='#3a4058'), *book, scarf_)


def so_master():
    """He teaches clouds; it rains from his beard."""
    r = np.random.RandomState(5)
    puffs = blend(0.035, *[ball((x, y, z), q) for x, y, z, q in ((0, 1.52, 0.11, 0.085), (0.10, 1.47, 0.12, 0.095), (-0.10, 1.46, 0.12, 0.100), (0.20, 1.40, 0.10, 0.095), (-0.21, 1.39, 0.10, 0.090), (0.0, 1.40, 0.18, 0.125), (0.12, 1.31, 0.18, 0.105), (-0.13, 1.30, 0.18, 0.110), (0.0, 1.25, 0.20, 0.100), (0.27, 1.32, 0.08, 0.070), (-0.28, 1.31, 0.08, 0.072))])
    cloud = sculpt(puffs, 0.015, 620, '#f2f4f8', strip='fleece')
    k = smooth(cloud.p[:, 1], 1.44, 1.56)
    cloud.w = {'head': k, 'chest': 1 - k}
    cloud.wash('#6f7c98', 0.75 * smooth(1.36 - cloud.p[:, 1], 0, 0.16))
    rain = [lit(cord([(x, y, 0.19 - abs(x) * 0.2), (x - 0.012, y - 0.085, 0.20 - abs(x) * 0.2)], 0.006, '#ffffff', 3, False).bone('chest'), BLUE) for x, y in zip(np.linspace(-0.28, 0.28, 13), 1.16 - 0.20 * r.rand(13))]
    g = np.array(in_hand(0, 0, 0)) * (-1, 1, 1)
    staff = join(rod(g + (-0.02, -0.82, 0.04), g + (-0.06, 1.30, 0.00), 0.022, '#8a7a68', bone='hand_R'), sculpt(blend(0.03, *[ball(g + (-0.06 + x, 1.38 + y, z), q) for x, y, z, q in ((0, 0, 0, 0.090), (0.09, -0.02, 0, 0.070), (-0.09, -0.02, 0, 0.072), (0.02, 0.07, 0, 0.068))]), 0.018, 160, '#7f8ca8', strip='fleece', bone='hand_R'), lit(cord([g + p for p in ((-0.06, 1.30, 0.03), (-0.10, 1.20, 0.05), (-0.05, 1.19, 0.05), (-0.09, 1.07, 0.05))], 0.010, '#ffffff', 4, False).bone('hand_R'), BLUE))
    brows = join(*[ball_((s * x, 1.700 + 0.01 * i, 0.090 - 0.01 * i), (0.022, 0.014, 0.016), '#f2f4f8', 'fleece', 'head', 20) for s in (1, -1) for i, x in enumerate((0.022, 0.044))])
    hat = turned([(1.735, 0.104, 0.122), (1.80, 0.100, 0.116), (1.95, 0.082, 0.094, 0.01), (2.12, 0.055, 0.062, 0.03), (2.26, 0.016, 0.018, 0.07)], '#44506e', 'wool', 16)
    return with_more(robed(lambda: join(face('elder', skin='#c89a80', iris='#9fe0ff', nose=1.2), hat, brows, sculpt(blend(0.02, *[ball((0.10 * np.sin(a), 1.66, -0.02 + 0.11 * np.cos(a)), 0.048) for a in (1.5, 2.1, 2.8, 3.5, 4.2, 4.8)]), 0.012, 200, '#f2f4f8', strip='fleece', bone='head')), '#56647f', '#c89a80', hem=0.10, build='655613', belt='#e8ecf4', band='stars', sleeve=1.3), cloud, *rain, staff)


OUTFITS = {'set_' + n: f for n, f in globals().items() if callable(f) and n[:3] in ('sg_', 'ie_', 'te_', 'so_')}

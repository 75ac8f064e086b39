"""The orc: broad as a door, grey-green, a hide over his back with the clan's red hand on it."""
from lib.people.body import bare_foot, torso, torso_solid
from lib.people.wear import *

SKIN, FUR, LEATHER_, WOOL, IRON_ = '#77805a', '#5a4634', '#4a3020', '#5c4a38', '#6d7178'


def face(skin, closed=False):
    """closed: as it fits under a helmet and over high collars."""
    h = head(skin, brow='#2a2018', lip='#5d5a44', iris='#c98a2a', tris=700, man=1.45, stubble=0.25)
    brow = mirror(strand([(0.002, 1.690, 0.080), (0.028, 1.696, 0.073), (0.054, 1.690, 0.046), (0.068, 1.676, 0.018)], [0.016, 0.019, 0.016, 0.010]))
    jaw = mirror(blend(0.03, limb((0.042, 1.612, -0.002), (0.024, 1.562, 0.048), 0.036, 0.037), ball((0, 1.557, 0.064), (0.036, 0.028, 0.033))))
    flesh = sculpt(blend(0.010, jaw, brow), 0.0055, 260, skin, strip='skin')
    nose = sculpt(mirror(ball((0.011, 1.6175, 0.102), (0.014, 0.0105, 0.013))), 0.005, 60, skin, strip='skin')
    tip = (0.128, 1.690, -0.048) if not closed else (0.086, 1.694, -0.052)
    ears = sculpt(limb((0.072, 1.652, -0.014), tip, 0.021, 0.003, ((0.3, 0, 1), 0.45)), 0.005, 60, skin, strip='skin').both()
    tusk = sculpt(strand([(0.024, 1.572, 0.092), (0.032, 1.594, 0.104), (0.036, 1.624, 0.103)], [0.0082, 0.0072, 0.0010]), 0.003, 60, BONE).both()
    if closed:
        crest = sculpt(strand([(0, 1.770, 0.060), (0, 1.796, 0.0), (0, 1.778, -0.066), (0, 1.715, -0.106)], [0.010, 0.015, 0.016, 0.010], ((1, 0, 0), 0.8)), 0.006, 90, '#2a1f1a', strip='hair')
        return join(h, join(flesh, nose, ears, tusk, crest).bone('head'))
    ring = cord([(0.112 + 0.010 * np.cos(a), 1.662 + 0.010 * np.sin(a), -0.036) for a in 2 * np.pi * np.arange(8) / 8], 0.0028, BRASS, 3, strip='brass')
    crest = sculpt(blend(0.004, strand([(0, 1.778, 0.058), (0, 1.812, 0.0), (0, 1.790, -0.070), (0, 1.720, -0.115)], [0.012, 0.024, 0.026, 0.018], ((1, 0, 0), 0.8)),
                         strand([(0, 1.735, -0.110), (0, 1.690, -0.150), (0, 1.600, -0.160), (0, 1.500, -0.150)], [0.017, 0.017, 0.017, 0.004])), 0.006, 150, '#2a1f1a', strip='hair')
    low = smooth(1.70 - crest.p[:, 1], 0, 0.06) * smooth(-crest.p[:, 2], 0.11, 0.13)
    crest.w = {'head': 1 - low, 'hair': low}
    tie = sculpt(ball((0, 1.705, -0.138), (0.023, 0.014, 0.021)), 0.005, 40, BONE).bone('head')
    return join(h, join(flesh, nose, ears, tusk, ring).bone('head'), crest, tie)


def pieces(skin=SKIN, fur=FUR, sign='hand', build=dict(trunk=1.10, waist=1.06, limbs=1.20)):
    """sign: the emblem on the pelt over his back; None: no pelt."""
    figure(**build)
    body = torso(skin, 900, 1.30)
    pelt = cape([(0.760, 0.215, 0.205), (0.84, 0.228, 0.205), (1.00, 0.226, 0.192), (1.15, 0.228, 0.180), (1.28, 0.238, 0.172), (1.38, 0.240, 0.166), (1.455, 0.215, 0.152), (1.510, 0.140, 0.128)], fur, 'fur', span=88, folds=0.014)
    rags = [weigh(sculpt(limb((x, 0.775, z), (x * 1.05, 0.775 - l, z - 0.01), 0.026, 0.004, ((0, 0, 1), 0.5)), 0.008, 30, fur, strip='fur'), cape_w) for x, z, l in
            ((-0.17, -0.135, 0.13), (-0.10, -0.185, 0.07), (-0.03, -0.208, 0.10), (0.05, -0.206, 0.07), (0.12, -0.178, 0.12), (0.18, -0.130, 0.07))]
    back = [pelt, *rags, patch(pelt, (0, 1.215, -0.1), (0, 0.03, -1), 0.128, sign, off=0.006, weight=cape_w)] if sign else []
    ruff = cord([(np.sin(a) * 0.165, 1.492 - 0.032 * np.cos(a), -0.030 + np.cos(a) * 0.118) for a in np.radians(np.linspace(48, 312, 15))], 0.042, '#6b543e', 5, False, trunk_w, lumps=0.28, strip='fur')
    shell = clear_shell()
    harness = [strap(shell, BALDRIC, LEATHER_, 0.026), strap(shell, [(-x, y, z) for x, y, z in BALDRIC], LEATHER_, 0.026, off=0.009)]
    skull = join(sculpt(carve(0.004, blend(0.012, ball((0, 1.255, 0.158), (0.036, 0.034, 0.024)), limb((0, 1.235, 0.162), (0, 1.195, 0.168), 0.021, 0.013)), mirror(ball((0.016, 1.254, 0.182), 0.0105))), 0.005, 130, BONE),
                 *[sculpt(strand([(s * 0.030, 1.275, 0.155), (s * 0.062, 1.290, 0.152), (s * 0.072, 1.325, 0.150)], [0.010, 0.009, 0.001]), 0.005, 40, BONE) for s in (1, -1)]).bone('chest')
    teeth = [sculpt(limb((np.sin(a) * 0.098, 1.455 - 0.050 * np.cos(a), -0.020 + np.cos(a) * 0.118), (np.sin(a) * 0.104, 1.418 - 0.050 * np.cos(a), -0.020 + np.cos(a) * 0.130), 0.009, 0.001), 0.005, 16, BONE).bone('chest') for a in np.radians((-50, -30, -10, 10, 30, 50))]
    belt = tube('trunk', [(0.965, 0.030), (1.060, 0.026)], LEATHER_, 'leather', thick=0.010)
    buckle = sculpt(common(0.004, ball((0, 1.012, 0.136), (0.052, 0.052, 0.014))), 0.007, 70, IRON_, strip='steel').bone('pelvis')
    kilt = [plate('trunk', [(0.560, (0.058, 0.060, 0.064), 'bones', '#ffffff'), (0.605, (0.054, 0.056, 0.060)), (0.75, (0.044, 0.047, 0.049)), (0.98, 0.024)], s, WOOL, 'wool', 5, 0.006) for s in ((-30, 30), (36, 88), (272, 324), (94, 146), (152, 208), (214, 266))]
    shoulder_ = join(pauldron(IRON_, trim=LEATHER_, k=1.22), *[sculpt(limb((x, y, z), (x * 1.18 + 0.02, y + 0.062, z), 0.013, 0.001), 0.005, 24, BONE) for x, y, z in ((0.225, 1.520, -0.02), (0.262, 1.488, 0.02), (0.262, 1.488, -0.06))])
    shoulder_.w = {'upperarm_L': np.full(len(shoulder_.p), 0.6), 'shoulder_L': np.full(len(shoulder_.p), 0.4)}
    legs = bottom([(0.99, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.004), (0.55, 0.010), (0.75, 0.012), (0.92, 0.012), (1.05, 0.012), (1.18, 0.010), (1.3, 0.008)], '#3d3128', 'wool', fold=crumple(0.009, 1.0, 0.3))
    glove = [hand(skin, swell=0.0045), tube('arm', [(1.34, 0.018), (1.55, 0.016), (1.90, 0.013)], WOOL, 'wound', thick=0.006), *[cord(arm_ring(t, e, 10), 0.009, LEATHER_, 4, weight=lambda p: arm_w(1.6, 'L', p)) for t, e in ((1.40, 0.021), (1.84, 0.017))]]
    boot = [tube('leg', [(1.10, 0.024), (1.30, 0.020), (1.60, 0.020), (1.95, 0.022)], fur, 'fur', thick=0.008), shoe(LEATHER_, tip=0.004, wide=0.010, height=0.14),
            *[cord(leg_ring(t, 0.026, 12), 0.009, LEATHER_, 4, weight=lambda p, t=t: leg_w(t, 'L', p)) for t in (1.22, 1.48, 1.74)]]
    out = {
        'p_head': face(skin),
        'p_armour': join(body, *back, ruff, *harness, skull, *teeth, belt, buckle, *kilt, shoulder_, legs),
        'p_gloves': join(*glove).both(),
        'p_boots': join(*boot).both(),
    }
    figure()
    return out


def clear_shell():
    """What straps lie on: the body's own surface, thinly."""
    return sculpt(common(0.002, torso_solid(1.30), plane((0, 0.94, 0), (0, -1, 0)), plane((0, 1.53, 0), (0, 1, 0))), 0.016, 900)

"""The Valley's wolf: a mantle of locks, a dark saddle, pale legs."""
from lib.people.beast import *
from lib.people.flesh import *

SIZE = 2.1  # the game draws him at half his size
JOINTS = dict(
    loin=(0, 0.625, -0.16), rump=(0, 0.635, -0.385), back=(0, 0.640, 0.06), withers=(0, 0.675, 0.285),
    poll=(0, 0.815, 0.500), nose=(0, 0.775, 0.745), hinge=(0, 0.775, 0.555), chin=(0, 0.742, 0.715),
    tail=(0, 0.560, -0.495), brush=(0, 0.440, -0.565), tip=(0, 0.290, -0.610),
    blade=(0.050, 0.670, 0.225), shoulder=(0.075, 0.530, 0.300), elbow=(0.085, 0.395, 0.195),
    wrist=(0.080, 0.170, 0.232), finger=(0.080, 0.018, 0.275),
    hip=(0.066, 0.590, -0.320), knee=(0.088, 0.405, -0.215), hock=(0.082, 0.205, -0.400), toe=(0.082, 0.018, -0.335),
)  # fmt: skip
BONES = skeleton(JOINTS)
THICK = dict(pelvis=0.10, spine=0.13, chest=0.13, neck=0.10, blade=0.05, thigh=0.06)
GREY = dict(back='#2e2d32', flank='#928b82', pale='#d8ccb6', sock='#a89b87', dust='#7d7063', mask='#58524d', tip='#232124')
WHITE = dict(back='#9fa3ad', flank='#d3d2cf', pale='#ece8df', sock='#d2ccc1', dust='#b3aca0', mask='#b4b4b6', tip='#7b7e88')


def body():
    f = strand(
        [(0, 0.560, 0.305), (0, 0.545, 0.190), (0, 0.570, 0.020), (0, 0.590, -0.170), (0, 0.585, -0.320), (0, 0.575, -0.390)],
        [0.115, 0.158, 0.135, 0.098, 0.118, 0.075],
        ((1, 0, 0), 0.76),
    )
    neck = strand([(0, 0.615, 0.270), (0, 0.715, 0.400), (0, 0.795, 0.490)], [0.128, 0.105, 0.080], ((1, 0, 0), 0.85))
    mantle = locks(
        (0, 0.83, 0.52), (0, 0.50, 0.10),
        [(0.16, 0.13, 0.030, 13, 0.055), (0.27, 0.13, 0.034, 15, 0.060), (0.39, 0.15, 0.030, 15, 0.070)],
    )  # fmt: skip
    back = locks((0, 0.66, 0.2), (0, 0.60, -0.4), [(0.34, 0.20, 0.022, 15, 0.07)])
    f = grow(blend(0.05, f, neck), several(mantle, back))
    fore = foreleg(JOINTS, (0.058, 0.046, 0.042, 0.024, 0.025), (0.040, 0.110, 0.072))
    hind = hindleg(JOINTS, (0.078, 0.050, 0.022, 0.024))
    legs = blend(
        0.03,
        grow(fore, locks((0.08, 0.62, 0.25), (0.085, 0.3, 0.2), [(0.24, 0.12, 0.012, 7, 0.07)], (0, 0, 1))),
        hind,
    )
    tail = strand(
        [(0, 0.615, -0.400), (0, 0.560, -0.490), (0, 0.450, -0.560), (0, 0.340, -0.600), (0, 0.255, -0.612)],
        [0.040, 0.052, 0.066, 0.050, 0.004],
    )
    brush = locks((0, 0.64, -0.42), (0, 0.25, -0.63), [(0.17, 0.12, 0.014, 7, 0.05), (0.29, 0.12, 0.016, 7, 0.06)], (0, 0, -1))
    return blend(0.012, blend(0.022, f, mirror(legs)), grow(tail, brush))


def face():
    skull = blend(0.03, ball((0, 0.835, 0.535), (0.068, 0.058, 0.080)), ball((0, 0.805, 0.520), (0.076, 0.062, 0.062)))
    muzzle = box((0, 0.800, 0.636), (0.034, 0.030, 0.072), 0.014, turn((1, 0, 0), 7))
    bridge = limb((0, 0.838, 0.600), (0, 0.817, 0.696), 0.025, 0.019)
    f = blend(0.022, skull, muzzle, bridge)
    f = carve(0.010, f, ball((0.050, 0.842, 0.622), (0.018, 0.013, 0.030)))
    brow = strand([(0.014, 0.862, 0.625), (0.040, 0.866, 0.604), (0.062, 0.852, 0.572)], [0.010, 0.012, 0.008])
    f = blend(0.010, f, brow)
    cheek = locks((0, 0.82, 0.62), (0, 0.78, 0.40), [(0.105, 0.09, 0.034, 9, 0.045), (0.17, 0.10, 0.028, 9, 0.05)])
    f = grow(f, lambda p: cheek(p) * up(p[:, 1], 0.85, 0.82))
    ear = carve(
        0.004,
        strand([(0.044, 0.865, 0.520), (0.060, 0.908, 0.508), (0.070, 0.955, 0.500)], [0.037, 0.030, 0.002], ((0, 0, 1), 0.5)),
        strand([(0.048, 0.875, 0.542), (0.061, 0.908, 0.530), (0.069, 0.938, 0.518)], [0.021, 0.016, 0.002]),
    )
    return mirror(blend(0.008, f, ear))


def made(c=GREY, more=lambda f: f):
    """c: its coat; more: what is done to the body's solid."""
    b = weigh(sculpt(more(body()), 0.0085, 2160, strip='fur'), BONES, THICK, without=('head', 'jaw'))
    h = sculpt(face(), 0.0055, 800, keep=((0, 0.83, 0.62), 0.08, 1.5), strip='fur')
    k = up(h.p[:, 2], 0.44, 0.52)
    h.w = {'head': k, 'neck': 1 - k}
    chin = box((0, 0.765, 0.632), (0.024, 0.010, 0.068), 0.008, turn((1, 0, 0), 7))
    jaw = sculpt(blend(0.01, chin, ball((0, 0.765, 0.585), (0.032, 0.016, 0.04))), 0.005, 80, strip='fur', bone='jaw')
    coat(
        b,
        (c['flank'], 1),
        (c['pale'], lambda x, y, z: 0.8 * up(y, 0.54, 0.44) * up(y, 0.10, 0.30)),
        (c['sock'], lambda x, y, z: up(y, 0.34, 0.20)),
        (c['back'], lambda x, y, z: up(y - 0.10 * up(z, 0.1, 0.4), 0.60, 0.68) * up(z, -0.55, -0.35)),
        (c['tip'], lambda x, y, z: 0.45 * up(y, 0.70, 0.78) * up(z, 0.15, 0.35)),
        (c['back'], lambda x, y, z: 0.6 * up(z, -0.42, -0.52) * up(y, 0.35, 0.5)),
        (c['tip'], lambda x, y, z: up(z, -0.50, -0.58) * up(y, 0.40, 0.30)),
        (c['dust'], lambda x, y, z: 0.5 * up(y, 0.12, 0.02)),
    )
    coat(
        h,
        (c['flank'], 1),
        (c['mask'], lambda x, y, z: up(y, 0.840, 0.865)),
        (c['pale'], lambda x, y, z: up(x, 0.045, 0.075) * up(y, 0.85, 0.82)),
        (c['pale'], lambda x, y, z: up(z, 0.59, 0.64) * up(y, 0.806, 0.794)),
        (c['mask'], lambda x, y, z: 0.85 * up(z, 0.59, 0.63) * up(y, 0.806, 0.824)),
        (c['tip'], lambda x, y, z: 0.5 * up(y, 0.90, 0.95)),
    )
    coat(jaw, (c['pale'], 1))
    tooth = lambda x, y, z, l: limb((x, y, z), (x * 0.96, y - l, z + 0.004), 0.0055, 0.0012)
    top = join(
        h,
        jaw,
        part(ball((0, 0.811, 0.712), (0.020, 0.015, 0.014)), 0.004, 40, '#14110f'),
        part(mirror(strand([(0.004, 0.772, 0.710), (0.031, 0.774, 0.676), (0.040, 0.786, 0.612)], [0.004, 0.0045, 0.003])), 0.0035, 60, '#2a1613'),
        part(mirror(blend(0, tooth(0.022, 0.779, 0.696, 0.026), tooth(0.029, 0.782, 0.668, 0.015))), 0.0028, 56, '#efe6d2'),
        *eye((0.0440, 0.841, 0.610), 0.0084, '#f0a81e'),
    )
    poll = np.array((0, 0.800, 0.490))
    top.p = poll + (top.p - poll) * 1.10  # a head a little larger than life
    claws = feet(JOINTS, paw(1.0, 0.010), 120, c['dust'], c['tip'])
    return join(b, top, claws)


def clips(larger=1):
    solve = solver(BONES)
    st = pose(FL=(0, 0, 0), FR=(0, 0, -0.03), HL=(0, 0, -0.02), HR=(0, 0, 0.05), neck=(4, 0, 0), tail=(6, 0, 0))
    breath = pose(st, body=(0, 0.004, 0), neck=(2, 0, 0), tail=(4, 5, 0))
    left = pose(st, body=(0.008, -0.004, 0), neck=(6, 18, 0), head=(-4, 14, 4), tail=(7, -5, 0))
    scent = pose(st, body=(-0.006, -0.004, 0), neck=(22, -12, 0), head=(10, -10, -4), tail=(5, 4, 0))
    low = pose(st, body=(0, -0.085, -0.07), bodyr=(5, 0, 0), neck=(10, 0, 0), head=(-14, 0, 0), jaw=14, tail=(14, 0, 0))
    spring = pose(
        st, body=(0, 0.050, 0.17), bodyr=(-12, 0, 0), arch=(-6, 0, 0), neck=(14, 0, 0), head=(-12, 0, 0), jaw=38,
        FL=(0, 0.18, 0.26), FR=(0, 0.14, 0.22), FLa=50, FRa=44, HLa=26, HRa=20, tail=(30, 0, 0),
    )  # fmt: skip
    snap = pose(
        st, body=(0, -0.035, 0.25), bodyr=(7, 0, 0), arch=(4, 0, 0), neck=(16, 6, 0), head=(4, 4, 10), jaw=0,
        FL=(0, 0, 0.32), FR=(0, 0, 0.27), HLa=24, HRa=20, tail=(20, 0, 0),
    )  # fmt: skip
    tear = pose(snap, neck=(22, -18, 0), head=(8, -14, -18), body=(0, -0.06, 0.18))
    tear2 = pose(snap, neck=(20, 14, 0), head=(6, 12, 16), body=(0, -0.055, 0.14))
    step = pose(st, body=(0, -0.01, 0.07), FL=(0, 0.06, 0.14), FLa=26, FR=(0, 0, 0.27), neck=(6, 0, 0))
    step2 = pose(st, body=(0, -0.006, 0.03), FR=(0, 0.06, 0.10), FRa=26)
    hurt = pose(st, body=(-0.03, -0.060, -0.08), bodyr=(-5, -6, -7), arch=(8, -10, 0), neck=(-12, -26, 0), head=(10, -18, -14), jaw=28, tail=(-24, 0, 0))
    shake = pose(st, body=(0.01, -0.03, -0.03), neck=(14, 12, 0), head=(0, 8, 14), jaw=8, tail=(-10, 0, 0))
    buckle = pose(st, body=(0, -0.20, 0.05), bodyr=(15, 0, 6), neck=(-8, 10, 0), head=(-14, 0, 10), jaw=26, tail=(-16, 0, 0), FLa=50, FRa=46)
    crouch = pose(body=(0, -0.045, 0), neck=(14, 0, 0), head=(-10, 0, 0), tail=(12, 0, 0))
    flat = pose(body=(0, -0.075, 0), neck=(20, 0, 0), head=(-14, 0, 0), tail=(34, 0, 0))
    return {
        'idle': Clip(LENGTH['idle'], [(0, st), (0.55, breath), (1.0, left), (1.55, left), (2.15, scent), (2.75, scent)], solve, True),
        'walk': gait(LENGTH['walk'], solve, 1.26 / larger, (0.25, 0.75, 0, 0.5), 0.56, (0.07, 0.05), crouch, 2, (0.0, 0.0), (62, 40), strides(0.008, 4, 2, 3, 5)),
        'run': gait(LENGTH['run'], solve, 3.96 / larger, (0.46, 0.58, 0, 0.10), 0.21, (0.14, 0.09), flat, 1, (0.04, 0.02), (78, 60), leaps(26, 6, 0.022)),
        'bite': Clip(LENGTH['bite'], [(0, st), (0.15, low), (0.19, low), (0.29, spring), (BLOW, snap), (0.50, tear), (0.64, tear2), (0.86, step), (1.06, step2), (LENGTH['bite'], st)], solve),
        'hit': Clip(LENGTH['hit'], [(0, st), (0.10, hurt), (0.16, hurt), (0.36, shake), (LENGTH['hit'], st)], solve),
        'death': fall(LENGTH['death'], solve, BONES, st, 0.13, buckle),
    }  # fmt: skip

"""What foes of far lands are put together from: three kinds of bodies, each with a head of its own and what stands out behind it."""
from beasts import wolf
from lib.people.body import bare_foot, starved, torso
from lib.people.rig import in_hand
from lib.people.wear import *
from outfits._apes import ape_body, ape_legs
from outfits._flesh import HIPS, bare_legs, loincloth
from outfits._tower import chain, hooves

FIRE, BLUE, VIOLET, GREEN = 'ember', 'wire', 'wire2', 'leaf'


# ---------------------------------------------------------------- simple things


def rod(a, b, r, colour, strip='hair', sides=5, bone='chest'):
    return join(cord([a, b], r, colour, sides, False, strip=strip), *[sculpt(ball(p, r * 1.02), r * 0.8, 16, colour, strip=strip) for p in (a, b)]).bone(bone)


def lump(way, radii, colour, strip='plain', bone='chest', cell=None, tris=None, flat=None):
    """A grown thing along a way."""
    cell = cell or max(0.006, min(0.014, np.median(radii) * 0.45))
    return sculpt(strand(way, radii, flat, steps=3), cell, tris or 26 * len(way), colour, strip=strip, bone=bone)


def ball_(at, r, colour, strip='plain', bone='chest', tris=50):
    return sculpt(ball(at, r), np.min(r) * 0.4, tris, colour, strip=strip, bone=bone)


def light(at, r, which=FIRE, bone='chest', tris=36):
    return lit(ball_(at, r, '#ffffff', tris=tris), which).bone(bone)


def slab(at, half, colour, strip='hair', way=None, bone='chest'):
    """A plank, a plate, a block. way: how it is turned."""
    x, y, z = half
    m = bars([(-y, np.array([(x, z), (x, -z), (-x, -z), (-x, z)])), (y, np.array([(x, z), (x, -z), (-x, -z), (-x, z)]))], colour, strip)
    m = m if way is None else m.turn(way)
    return m.move(*at).facet(24).bone(bone)


def hoop(at, r, thick, colour, strip='steel', face='z', n=16, bone='chest', squash=1.0, arc=(0, 360)):
    """A ring that faces along an axis, or a part of one: 0 is up (for y: forward)."""
    u, v = dict(x=((0, 0, 1), (0, 1, 0)), y=((1, 0, 0), (0, 0, 1)), z=((1, 0, 0), (0, 1, 0)))[face]
    whole = arc[1] - arc[0] >= 360
    a = np.radians(np.linspace(*arc, n + whole))[: n]
    return cord([np.array(at) + np.array(u) * r * np.sin(t) + np.array(v) * r * squash * np.cos(t) for t in a], thick, colour, 5, whole, strip=strip).bone(bone)


def shell(rows, colour, strip='folds', weight=skirt_w, wave=None, n=24, arc=(0, 360)):
    """Cloth, bark or wind all round him, or a part of it. rows from its foot up: (height, half width, half depth[, how far back[, strip[, colour]]])."""
    s, rings, look = Sheet(), [], []
    whole = arc[1] - arc[0] >= 360
    a = np.radians(np.linspace(*arc, n + whole))[:n]
    for y, w, d, *more in rows:
        k = 1 if wave is None else 1 + wave(a, y)
        rings.append(s.ring(np.column_stack([np.sin(a) * w * k, np.full(n, float(y)), -0.012 - (more[0] if more else 0) + np.cos(a) * d * k]), weight))
        look.append((more[1] if len(more) > 1 and more[1] else strip, more[2] if len(more) > 2 else colour))
    for k in range(len(rings) - 1):
        s.band(rings[k], rings[k + 1], look[k][1], look[k][0], k, closed=whole)
    m = s.mesh(0)
    m.rings = rings
    return m


def fan(at, ways, long, r, colour, strip='plain', bone='chest', root=0.0, back=0.1, bend=0.0):
    """Spikes, roots or rays from one place. ways: degrees from straight up; long: one length or one for each."""
    out = []
    for i, a in enumerate(np.radians(ways)):
        l = np.broadcast_to(long, len(ways))[i]
        d = np.array((np.sin(a), np.cos(a), -back))
        p = np.array(at) + d * root
        out.append(lump([p, p + d * (l - root) * 0.5 + (0, bend * l, 0), p + d * (l - root)], [r, r * 0.8, 0.002], colour, strip, bone))
    return join(*out)


def recoloured(pieces, colours):
    """colours: {'#old': '#new'}; all others stay."""
    for m in pieces.values():
        old = m.tint.copy()
        for a, b in colours.items():
            m.tint[np.abs(old - linear(a)).max(1) < 1e-6] = linear(b)
    return pieces


# ---------------------------------------------------------------- heads


def hound(colour, mask, at=(0, 1.668, 0.005), k=1.50, tilt=8, eyes=FIRE, tris=760, neck=True, yaw=0):
    """A wolf's head on a man's neck."""
    at, made = np.array(at), wolf.face()
    A = turn((0, 1, 0), -yaw) @ turn((1, 0, 0), tilt)
    f = lambda p: made((p - at) / k @ A + (0, 0.835, 0.545)) * k
    if neck:
        f = blend(0.03, f, limb((0, 1.45, -0.045), at - (0, 0.02, 0.03), 0.078, 0.080))
        f = grow(f, lambda p: 0.010 * np.abs(np.sin(30 * p[:, 0] + 5 * np.sin(26 * p[:, 1]))) * smooth(0.03 - p[:, 2], 0, 0.06))
    m = sculpt(f, 0.008, tris, colour, strip='fur', within=(at - (0.26, 0.24, 0.24), at + (0.26, 0.30, 0.34)))
    out = lambda *p: at + (np.array(p) - (0, 0.835, 0.545)) * k @ A.T
    m.wash(mask, 0.8 * smooth(m.p[:, 1], at[1] + 0.010, at[1] + 0.05))
    parts = [light(out(s * 0.047, 0.842, 0.615), 0.011 * k / 1.5, eyes) for s in (1, -1)] + [ball_(out(0, 0.812, 0.712), 0.022, '#14110f')]
    parts += [sculpt(limb(out(s * 0.026, 0.782, z), out(s * 0.026, 0.782 - l, z + 0.004), 0.008, 0.001), 0.005, 14, '#efe6d2') for s in (1, -1) for z, l in ((0.694, 0.030), (0.664, 0.020))]
    return join(m, *parts).bone('head')


def serpent(at, way, colour, k=1.0, bone='head', eyes=FIRE, horn='#d8c9a0', gape=16):
    """A dragon's head that looks that way, its jaws a little open."""
    f = blend(0.016, ball((0, 0, 0), (0.062, 0.056, 0.075)), strand([(0, 0.010, 0.04), (0, 0.004, 0.13), (0, -0.006, 0.205)], [0.048, 0.038, 0.026]), mirror(ball((0.030, 0.020, 0.195), 0.014)), mirror(strand([(0.030, 0.046, 0.075), (0.050, 0.050, 0.030), (0.052, 0.040, -0.02)], [0.012, 0.018, 0.010])))
    jaw = sculpt(strand([(0, -0.020, 0.0), (0, -0.030, 0.10), (0, -0.030, 0.180)], [0.040, 0.028, 0.016]), 0.009, 60, colour).turn(turn((1, 0, 0), gape), (0, -0.02, 0))
    teeth = [sculpt(limb((s * 0.024, -0.016, z), (s * 0.026, -0.050, z + 0.004), 0.008, 0.001), 0.006, 12, '#efe6d2') for s in (1, -1) for z in (0.10, 0.145, 0.185)]
    horns = sculpt(strand([(0.034, 0.040, -0.03), (0.060, 0.085, -0.10), (0.062, 0.090, -0.190)], [0.018, 0.014, 0.001]), 0.008, 40, horn).both()
    m = join(sculpt(f, 0.009, 260, colour), jaw, *teeth, horns, *[light((s * 0.047, 0.026, 0.062), 0.012, eyes) for s in (1, -1)])
    z = unit(way)
    x = unit(np.cross((0, 1, 0), z) if abs(z[1]) < 0.95 else (1, 0, 0))
    return m.scale(k).turn(np.column_stack([x, np.cross(z, x), z])).move(*at).bone(bone)


def hollow(colour, strip='folds', eyes=BLUE, peak=0.12, deep='#0c0e16', wide=1.0):
    """A hood with nobody in it but two lights."""
    return join(hood(colour, strip, peak=peak, tris=420), join(ball_((0, 1.650, 0.020), (0.072, 0.092, 0.062), deep, tris=110), *[light((s * 0.029, 1.664, 0.080), (0.011 * wide, 0.013, 0.007), eyes) for s in (1, -1)]).bone('head'))


# ---------------------------------------------------------------- bodies


def finish(out, build, hump=0.0, girth=()):
    """The made pieces in this build; girth: as pear takes it."""
    figure()
    out = {n: m for n, m in out.items() if m is not None}
    for n, m in out.items():
        if girth and n != 'p_head':
            pear(m, *girth)
    return shape(out, build, hump)


def with_more(out, *more):
    """What stands out comes last: no stoop or belly bends it."""
    out['p_armour'] = join(out['p_armour'], *more)
    return out


def gown(colour, hem=0.20, wide=1.0, strip='folds', band=None, sleeve=1.0, fold=0.024, seed=5, tint='#ffffff', collar=True):
    """A robe. wide: of its hem; band: woven along it; sleeve: how wide it opens, 0: none."""
    e = lambda y: 0.018 + 0.115 * wide * np.clip((0.98 - y) / 0.78, 0, 1.2)
    ys = [hem, hem + 0.045] + [y for y in (0.30, 0.45, 0.60, 0.74, 0.86) if y > hem + 0.08]
    rows = [(y, (e(y), e(y) * 0.96, e(y) * 1.06), *((band, tint) if band and i == 0 else ())) for i, y in enumerate(ys)]
    arm = [(t, 0.020 + 0.055 * sleeve * smooth(t, 0.6, 1.7)) for t in (0.05, 0.30, 0.60, 0.90, 1.15, 1.40, 1.62, 1.76)]
    return top(rows + [(0.94, 0.024), (1.00, 0.018), (1.06, 0.014), (1.12, 0.015), (1.19, 0.020), (1.27, 0.020)], shoulder=(0.020, 0.018, 0.014), sleeve=arm if sleeve else [(0.05, 0.018), (0.30, 0.022)],
               collar=[(0.012, 0.0)] if collar else (), colour=colour, strip=strip, fold=pleats(fold, hem, 0.98, 6, seed), cuff=0.009)


def robed(head_, robe, skin, *more, hem=0.20, build='555505', hump=0.0, body={}, shoes='#2b1f1a', rags=0.0, belt=None, under='#2b2326', nails=None, girth=(), **how):
    """Somebody in a robe. more: what hangs on him and bends with him; rags: how long its hem is torn; nails: their colour."""
    figure(**body)
    r = robe if isinstance(robe, Mesh) else gown(robe, hem, **how)
    out = {
        'p_head': head_() if callable(head_) else head_,
        'p_armour': join(r, points(r, r.rings[0][::-1], rags, robe, 2, how.get('strip', 'folds'), skirt_w) if rags else None, tube('trunk', [(0.985, 0.030), (1.040, 0.026)], belt, 'leather', thick=0.008) if belt else None,
                         bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, -0.006), (0.5, 0.0), (0.9, 0.004), (1.2, 0.006), (1.6, 0.008), (1.92, 0.010)], under, 'folds'), *[m() if callable(m) else m for m in more]),
        'p_gloves': join(hand(skin, 300, swell=-0.0005), *claws(nails)).both(),
        'p_boots': (bare_foot(skin, 300) if shoes is None else shoe(shoes, point=0.8, tip=0.010, height=0.14)).both(),
    }
    return finish(out, build, hump, girth)


def claws(colour, long=1.0):
    """On the left hand's four fingers."""
    return [sculpt(strand([np.array(in_hand(-0.004, 0.040, z)), np.array(in_hand(-0.024 * long, 0.040 + 0.024 * long, z * 1.1)), np.array(in_hand(-0.046 * long, 0.040 + 0.032 * long, z * 1.3))], [0.0088, 0.0070, 0.0008]), 0.005, 22, colour).bone('tips_L') for z in (0.030, 0.010, -0.010, -0.029)] if colour else []


def brute(head_, skin, *more, cloth='#4a3a2c', strong=1.3, build='555505', hump=0.0, body={}, fur=None, feet='bare', nails='#2a241e', girth=(), band='folds', bare=None, slim=None, long=0.62):
    """Somebody in his own hide and a loincloth. fur: its colour, when he has one; feet: bare, hoof."""
    figure(**({'trunk': 0.80, 'waist': 0.74} if (bare if slim is None else slim) else {}), limbs=body.get('limbs', 1))  # cloth lies on the carved trunk, whatever his build
    trunk = ape_body(1500, strong, fur) if fur else torso(skin, 1300, strong, bare)
    fat = max(0.0, body.get('limbs', 1) - 1)  # cloth goes round the thighs, however thick they are
    off = 0.09 * fat
    ease = lambda more, *e: tuple(x + off + more for x in e)
    middle, waist = (0.76, ease(0, 0.048, 0.050, 0.052)), (0.990, 0.014)
    knees = 0.040 if long < 0.5 else 0  # so far down it covers them
    if knees:
        rows = [(long, ease(knees, 0.060, 0.062, 0.066)), (0.56, 0.106), middle, (0.900, 0.026 + 0.6 * off), waist]
        cloths = join(*[plate('trunk', rows, s, cloth, band, 11, 0.006) for s in ((-94, 94), (86, 274))])
    else:
        cloths = loincloth([(long, ease(0.020, 0.066, 0.046, 0.072)), middle, (0.900, 0.034 + 0.6 * off), waist], cloth, band)
    out = {
        'p_head': head_() if callable(head_) else head_,
        'p_armour': join(trunk, cloths, cord(trunk_ring(0.990, 0.016), 0.016, '#6d5a3e', 5, weight=trunk_w, lumps=0.15, strip='hair'), ape_legs(fur) if fur else bare_legs(skin, 0.006, ankle=0.055 * fat, knee=0.9 * knees), *[m() if callable(m) else m for m in more]),
        'p_gloves': join(hand(skin, 300, swell=0.004), *claws(nails)).both(),
        'p_boots': hooves(fur or skin) if feet == 'hoof' else join(bare_foot(fur or skin, 300), tube('leg', [(1.50, 0.004 - 0.006 * fat), (1.72, 0.004 - 0.032 * fat), (1.93, 0.004 - 0.055 * fat)], fur or skin, 'skin', ends=(False, False))).both(),
    }
    return finish(out, build, hump, girth)


MOUNTAIN = [(0.45, 1.22), (0.80, 1.42), (1.05, 1.52), (1.25, 1.44), (1.42, 1.28), (1.55, 1.05)], 0.070, 0.045  # a trunk like a hill
BROAD = [(0.45, 1.08), (0.85, 1.12), (1.10, 1.18), (1.32, 1.30), (1.48, 1.22), (1.60, 1.05)], 0.045, 0.015


def robot(head_, colour, panel, *more, glow=BLUE, build='555505', body={}, girth=(), hump=0.0, arms='LR', legs=True):
    """A built one: a suit of plates over joints, with its light in the seams. arms: those that end in hands."""
    figure(**body)
    suit = top([(0.94, 0.012), (1.02, 0.010), (1.10, 0.012), (1.18, 0.018), (1.27, 0.020)], shoulder=(0.020, 0.018, 0.012), sleeve=[(0.05, 0.020), (0.50, 0.018), (0.92, 0.010), (1.06, 0.012), (1.50, 0.016), (1.85, 0.012)], colour=colour, strip='tech', collar=[(0.012, 0.0)], weight=trunk_w)
    around = lambda t, e, which: lit(cord(which(t, e, 12), 0.0040, '#ffffff', 3, weight=lambda p: (arm_w if which is arm_ring else leg_w)(t, 'L', p)), glow)
    side = [plate('arm', [(t, 0.026), (t + 0.20, 0.034), (t + 0.36, 0.028)], (-110, 110), panel, 'tech', 7, cup=0.010) for t in (0.20, 1.30)] + [around(0.62, 0.022, arm_ring)]
    low = [plate('leg', [(t, 0.026), (t + 0.24, 0.032), (t + 0.46, 0.026)], (-100, 100), panel, 'tech', 7, cup=0.008) for t in (0.28, 1.22)] + [around(0.86, 0.020, leg_ring)]
    breast = [plate('trunk', [(1.10, 0.022), (1.20, 0.032), (1.285, 0.034)], s, panel, 'tech', 6, 0.008, 0.010) for s in ((-62, 62), (118, 242))]
    seam_ = [lit(cord([(s * 0.055, 1.12, 0.135), (s * 0.085, 1.20, 0.158), (s * 0.070, 1.29, 0.155)], 0.005, '#ffffff', 3, False, trunk_w), glow) for s in (1, -1)]
    gloves = join(hand(panel, 280, swell=0.003)).both()
    if arms != 'LR':
        gloves.keep((gloves.p[gloves.f[:, 0], 0] > 0) == (arms == 'L')) if arms else None
    out = {
        'p_head': head_() if callable(head_) else head_,
        'p_armour': join(suit, *breast, *seam_, join(*side, *(low if legs else [])).both(), tube('trunk', [(0.950, 0.022), (1.010, 0.020)], panel, 'tech', thick=0.010), bottom([(1.0, 0.004), (0.93, 0.004), (0.87, 0.004)], [(0.18, 0.004), (0.5, 0.010), (0.9, 0.006), (1.2, 0.008), (1.6, 0.010), (1.92, 0.010)], colour, 'tech') if legs else None, *[m() if callable(m) else m for m in more]),
        'p_gloves': gloves if arms else None,
        'p_boots': join(shoe(panel, colour, tip=0.0, wide=0.014, height=0.15, strip='tech')).both() if legs else None,
    }
    return finish(out, build, hump, girth)


def pane(colour, mark=None):
    """A face without a face: a smooth front with one slit of light."""
    f = blend(0.02, ball((0, 1.690, -0.005), (0.088, 0.110, 0.105)), limb((0, 1.46, -0.03), (0, 1.60, -0.015), 0.060, 0.055))
    m = sculpt(f, 0.009, 260, colour, strip='tech')
    slit = lit(cord([(0.095 * np.sin(a), 1.690, -0.005 + 0.106 * np.cos(a)) for a in np.linspace(-0.85, 0.85, 9)], 0.010, '#ffffff', 4, False), mark) if mark else None
    return join(m, slit).bone('head')

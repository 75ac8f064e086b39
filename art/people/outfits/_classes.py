"""What the classes of orcs and night-walkers wear: each species' cut, in which a page puts a class's colours and signs."""
from lib.people.body import torso
from ._armour import *
from .set_c_asasin import scarf_end
from .set_nw import COAT, SILVER, SKIN as PALE, feathers
from .set_orc import FUR, LEATHER_, SKIN as GREEN, WOOL

BUILD = dict(trunk=1.10, waist=1.06, limbs=1.20)  # as set_orc

PELT = [(0.760, 0.235, 0.215), (0.84, 0.242, 0.212), (1.00, 0.236, 0.198), (1.15, 0.236, 0.186), (1.28, 0.242, 0.176), (1.38, 0.242, 0.168), (1.455, 0.217, 0.154), (1.510, 0.142, 0.130)]


def orc(back, kilt=WOOL, hem='bones', long=0.56, legs='#3d3128', leather=LEATHER_, fur=FUR, wraps=WOOL, more=(), glove=(), boot=(), shoulder=BONE):
    """Bare to the waist, fur over his left shoulder and arm, the right arm free. back, more: called once he is built; what hangs from his shoulders, what else he has."""
    figure(**BUILD)
    body = torso(GREEN, 900, 1.30)
    belt = tube('trunk', [(0.965, 0.030), (1.060, 0.026)], leather, 'leather', thick=0.010)
    buckle = join(sculpt(carve(0.003, ball((0, 1.012, 0.138), (0.050, 0.046, 0.014)), ball((0, 1.012, 0.150), (0.026, 0.022, 0.014))), 0.007, 80, BONE)).bone('pelvis')
    rows = [(long, (0.058, 0.060, 0.064), hem, '#ffffff'), (long + 0.045, (0.054, 0.056, 0.060)), (0.79, (0.042, 0.045, 0.047)), (0.98, 0.024)]
    skirt = [plate('trunk', rows, s, kilt, 'wool', 5, 0.006) for s in ((-30, 30), (36, 88), (272, 324), (94, 146), (152, 208), (214, 266))]
    dome = pauldron(shoulder, 'plain' if shoulder == BONE else 'steel', leather, 1.22)
    lames = [plate('arm', [(t, e), (t + 0.11, e + 0.005), (t + 0.20, e + 0.010)], (-105, 105), shoulder, 'plain' if shoulder == BONE else 'steel', 6, cup=0.010) for t, e in ((0.46, 0.026), (0.30, 0.031))]
    trousers = bottom([(0.99, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.004), (0.55, 0.010), (0.75, 0.012), (0.92, 0.012), (1.05, 0.012), (1.18, 0.010), (1.3, 0.008)], legs, 'wool', fold=crumple(0.009, 1.0, 0.3))
    hands_ = [hand(GREEN, swell=0.0045), tube('arm', [(1.34, 0.018), (1.55, 0.016), (1.90, 0.013)], wraps, 'wound', thick=0.006), *[cord(arm_ring(t, e, 10), 0.009, leather, 4, weight=lambda p: arm_w(1.6, 'L', p)) for t, e in ((1.40, 0.021), (1.84, 0.017))]]
    feet = [tube('leg', [(1.10, 0.024), (1.30, 0.020), (1.60, 0.020), (1.95, 0.022)], fur, 'fur', thick=0.008), shoe(leather, tip=0.004, wide=0.010, height=0.14),
            *[cord(leg_ring(t, 0.026, 12), 0.009, leather, 4, weight=lambda p, t=t: leg_w(t, 'L', p)) for t in (1.22, 1.48, 1.74)]]
    out = {
        'p_armour': join(body, *back(), belt, buckle, *skirt, dome, *lames, trousers, *(more() if more else ())),
        'p_gloves': join(*hands_, *(glove() if glove else ())).both(),
        'p_boots': join(*feet, *(boot() if boot else ())).both(),
    }
    figure()
    return out


def night(coat, hem, sign, back=(), lining=SILVER, long=0.385, plume=True, collar=None, legs='#2a2d3b', leather='#17181f', edge=None, more=(), glove=(), boot=(), strip='folds'):
    """A coat to the shins, slit in front and behind the knee, its collar high, raven feathers on the shoulders."""
    front = lambda k: (0, N - 1) if k <= len(skirt) else ()  # open below the belt
    out = lambda y: np.interp(y, (0.23, 0.385, 0.53, 0.73, 0.84, 0.93), ((0.104, 0.086, 0.064, 0.044, 0.032, 0.022)))
    skirt = [(y, (out(y), out(y) * 0.9 + 0.004, out(y) * 1.26)) for y in (long + 0.045, 0.42, 0.53, 0.63, 0.73, 0.84) if y >= long + 0.045]
    c = top(
        [(long, tuple(v * 1.06 for v in skirt[0][1]), hem, '#ffffff'), *skirt, (0.93, 0.022), (1.0, 0.012), (1.06, 0.008), (1.12, 0.010), (1.19, 0.014), (1.27, 0.014)],
        shoulder=(0.014, 0.012, 0.010),
        sleeve=[(0.05, 0.014), (0.25, 0.016), (0.50, 0.016), (0.74, 0.016), (0.92, 0.015), (1.06, 0.016), (1.22, 0.016), (1.42, 0.014), (1.60, 0.012), (1.85, 0.009)],
        collar=[(0.012, 0.02), (0.030, 0.08)], colour=coat, strip=strip, gap=front, fold=pleats(0.020, long, 0.98, 5, 3), sleeve_fold=crumple(0.007, 1.0, 0.3))
    R = c.rings
    line = (lambda i: seam(c, [q[i] for q in R[: len(skirt) + 2]], edge, 0.0042, weight=skirt_w)) if edge else (lambda i: cord(c.p[[q[i] for q in R[: len(skirt) + 2]]], 0.008, lining, 3, False, skirt_w, flat=0.5, strip='silk'))
    badge = patch(c, (0, 1.255, -0.1), (0, 0.05, -1), 0.104, sign, off=0.004, weight=trunk_w) if sign else None
    hooks = [sculpt(limb((-0.030, y, 0.098 + z), (0.030, y, 0.098 + z), 0.0065), 0.004, 30, lining, strip='steel').bone('chest' if y > 1.2 else 'spine') for y, z in ((1.09, 0.004), (1.15, 0.008), (1.21, 0.020), (1.27, 0.034))]
    belt = tube('trunk', [(0.990, 0.026), (1.036, 0.022)], '#111218', 'leather', thick=0.007)
    buckle = sculpt(carve(0.002, ball((0, 1.013, 0.124), (0.030, 0.030, 0.009)), ball((0, 1.024, 0.13), (0.024, 0.024, 0.03))), 0.004, 80, lining, strip='steel').bone('pelvis')
    trousers = bottom([(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.004), (0.55, 0.009), (0.75, 0.011), (0.92, 0.011), (1.05, 0.011), (1.18, 0.010), (1.3, 0.009)], legs, 'folds', fold=crumple(0.008, 1.0, 0.3))
    hands_ = [hand(leather), tube('arm', [(1.50, 0.017), (1.62, 0.018), (1.90, 0.013)], leather, 'leather', thick=0.005), cord(arm_ring(1.52, 0.020, 10), 0.004, lining, 3, weight=lambda p: arm_w(1.5, 'L', p), strip='steel')]
    feet = [shoe(leather, point=0.8, tip=0.006, wide=-0.002, height=0.15), tube('leg', [(1.06, (0.026, 0.030)), (1.16, 0.020), (1.40, 0.016), (1.70, 0.016), (1.95, 0.017)], leather, 'leather', thick=0.007),
            cord(leg_ring(1.08, 0.028, 12), 0.0045, lining, 3, weight=lambda p: leg_w(1.1, 'L', p), strip='steel')]
    whole = [c, line(1), line(N - 1), badge, *hooks, belt, buckle, fan(collar or coat, lining, edge), feathers() if plume else None, trousers, *back, *more]
    return {'p_armour': join(*[m for m in whole if m]), 'p_gloves': join(*hands_, *glove).both(), 'p_boots': join(*feet, *boot).both()}


def stole(colour, rows, hem='stars', wide=0.046, x=0.140):
    """Two long bands over the shoulders, hanging down the back. rows: (height, how far behind)."""
    out = []
    for s in (1, -1):
        sheet = Sheet()
        rings = [sheet.ring([(s * x * k - wide, y, z - 0.003), (s * x * k - wide * 0.3, y, z - 0.012), (s * x * k + wide * 0.3, y, z - 0.012), (s * x * k + wide, y, z - 0.003)], cape_w) for y, z, k in rows]
        for i in range(len(rings) - 1):
            sheet.band(rings[i], rings[i + 1], '#ffffff' if i == 0 else colour, hem if i == 0 else 'silk', i, closed=False)
        out.append(sheet.mesh(0))
    return join(*out)

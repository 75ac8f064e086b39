"""What the Valley's foes are made of: bare limbs, goblins' faces, bones."""
from lib.people.body import bare_foot, torso, torso_solid
from lib.people.rig import in_hand
from lib.people.wear import *

HIPS = [(1.0, 0.0), (0.93, 0.0), (0.87, 0.0)]


def bare_legs(skin, swell=0.0, strip='skin', ankle=0.0, knee=0.0):
    """ankle: how much thinner thick legs get down to their feet; knee: how much thinner knees are that cloth hides."""
    return bottom([(y, e - 0.004) for y, e in HIPS], [(t, swell - 0.002 + 0.009 * (t > 1.1) - ankle * max(0.0, t - 1.45) / 0.47 - knee * (0.8 < t < 1.3)) for t in (0.18, 0.40, 0.65, 0.90, 1.02, 1.20, 1.45, 1.70, 1.92)], skin, strip)


def loincloth(rows, colour, strip='folds'):
    """A short cloth wound round the hips, lapped in front and behind: each half goes with its thigh. rows: as of plate()."""
    lap, fold, halves = 28, pleats(0.018, rows[0][0], 0.97, 7, 4), []
    for side, span, off in (('L', (-lap, 180 + lap), 0.006), ('R', (180 - lap, 360 + lap), 0)):
        m = plate('trunk', [(y, np.array(e) + off) for y, e in rows], span, colour, strip, 13, 0.006, fold=fold, weight=wrap_w(side))
        past = m.p[:, 0] * (-1 if side == 'L' else 1)  # beyond the middle its hem rises to a rounded corner
        m.p[:, 1] += (0.97 - m.p[:, 1]) * 0.6 * smooth(past, 0.0, 0.11) * (m.p[:, 1] < 0.97)
        halves.append(m)
    return join(*halves)


def goblin_face(skin, tris=620):
    """Ears like sails, a nose that smells iron."""
    f = blend(0.010, strand([(0, 1.660, 0.090), (0, 1.632, 0.130), (0, 1.596, 0.146)], [0.013, 0.018, 0.012]), limb((0, 1.565, 0.070), (0, 1.528, 0.108), 0.022, 0.007),
              mirror(strand([(0.004, 1.684, 0.094), (0.034, 1.692, 0.084), (0.064, 1.676, 0.054)], [0.009, 0.013, 0.007])))
    ear = sculpt(carve(0.005, limb((0.066, 1.648, -0.010), (0.196, 1.706, -0.066), 0.034, 0.003, ((0.3, 0.2, 1), 0.42)), limb((0.090, 1.656, 0.010), (0.170, 1.692, -0.034), 0.018, 0.003)), 0.006, 90, skin, strip='skin').both()
    teeth = sculpt(mirror(both_fangs()), 0.003, 40, BONE)
    return join(head(skin, brow='#2c2a14', lip='#5c5a30', iris='#e0b428', man=0.7, tris=tris, stubble=0), join(sculpt(f, 0.0055, 230, skin, strip='skin'), ear, teeth).bone('head'))


def both_fangs():
    return strand([(0.014, 1.584, 0.098), (0.017, 1.598, 0.104), (0.018, 1.612, 0.102)], [0.0046, 0.0040, 0.0006])


def bone(a, b, r, name, colour='#d6c9a6', tris=34):
    """A bone between two joints."""
    a, b = np.array(a, float), np.array(b, float)
    return sculpt(blend(0.008, limb(a, b, r * 0.62), ball(a, r * 1.15), ball(b, r * 1.1)), 0.008, tris, colour, strip='plain').bone(name)


def skull(colour, jaw=6):
    """Deep sockets with an ember in each, cheekbones, two rows of teeth and a jaw that hangs on its hinge, open by so many degrees."""
    f = blend(0.020, ball((0, 1.712, -0.020), (0.071, 0.079, 0.089)), limb((0, 1.676, 0.036), (0, 1.628, 0.050), 0.046, 0.030))
    f = blend(0.010, f, mirror(strand([(0.004, 1.686, 0.082), (0.030, 1.694, 0.078), (0.058, 1.680, 0.052)], [0.010, 0.0115, 0.009])), mirror(strand([(0.034, 1.632, 0.072), (0.056, 1.636, 0.046), (0.068, 1.650, -0.002)], [0.011, 0.010, 0.008])))
    f = blend(0.006, f, strand([(-0.030, 1.609, 0.046), (-0.017, 1.608, 0.075), (0, 1.608, 0.084), (0.017, 1.608, 0.075), (0.030, 1.609, 0.046)], [0.0105] * 5))
    f = carve(0.005, f, mirror(ball((0.0305, 1.661, 0.088), (0.0190, 0.0172, 0.036))), mirror(limb((0.0055, 1.626, 0.100), (0.0025, 1.650, 0.092), 0.0078, 0.0030)), mirror(ball((0.084, 1.668, 0.036), (0.024, 0.028, 0.034))), mirror(ball((0.058, 1.606, 0.030), (0.024, 0.020, 0.026))), ball((0, 1.590, 0.020), (0.036, 0.026, 0.046)))
    s = sculpt(f, 0.0045, 800, colour, keep=((0, 1.640, 0.060), 0.055, 2.0))
    x, y, z = np.abs(s.p.T)
    z = s.p[:, 2]
    dark = np.exp(-((x - 0.0305) / 0.0155) ** 2 - ((y - 1.661) / 0.0140) ** 2) * smooth(0.078 - z, 0, 0.014) + np.exp(-(x / 0.0090) ** 2 - ((y - 1.634) / 0.0120) ** 2) * smooth(0.086 - z, 0, 0.008)
    s.wash('#1a1410', 1.6 * dark * (z > 0.02))
    arc = lambda x: 0.0865 - 16 * x * x
    tooth = lambda x, y0, y1, dz: limb((x, y0, arc(x) + dz), (x * 0.98, y1, arc(x) + dz + 0.001), 0.0046, 0.0036)
    xs = (0.0046, 0.0137, 0.0222, 0.0290)
    upper = sculpt(mirror(blend(0, *[tooth(x, 1.604, 1.5915, 0.0) for x in xs])), 0.0030, 130, '#e6dcc0')
    bone_ = blend(0.008, mirror(strand([(0.060, 1.630, -0.006), (0.055, 1.590, 0.010), (0.034, 1.568, 0.056), (0, 1.562, 0.076)], [0.009, 0.012, 0.0115, 0.0130])), mirror(ball((0.008, 1.556, 0.078), (0.012, 0.010, 0.010))))
    low = join(sculpt(bone_, 0.005, 190, colour), sculpt(mirror(blend(0, *[tooth(x, 1.573, 1.5860, -0.003) for x in xs])), 0.0030, 120, '#dccfae'))
    low.turn(turn((1, 0, 0), jaw), (0, 1.632, -0.004))
    eyes = [lit(sculpt(ball((q * 0.0305, 1.660, 0.058), 0.0068), 0.004, 16), 'ember') for q in (1, -1)]
    return join(s, upper, low, *eyes).bone('head')


def skeleton(colour='#c6b48a', jaw=6, left=(0, 1, 2, 3, 4, 5), right=(0, 1, 2, 3, 4, 5)):
    """Skull, trunk and hands, and legs: the three parts of one who should lie still. left, right: the ribs he still has."""
    h = skull(colour, jaw)
    spine = [sculpt(ball((0, y, -0.050 + 0.028 * np.sin(5 * y)), (0.023, 0.017, 0.026)), 0.009, 22, colour) for y in np.linspace(1.02, 1.58, 13)]
    ribs = []
    for i, (y, w) in enumerate(((1.445, 0.098), (1.405, 0.122), (1.362, 0.136), (1.318, 0.142), (1.272, 0.140), (1.228, 0.130))):
        for s in [q for q, has in ((1, left), (-1, right)) if i in has]:
            ribs.append(cord([(s * w * np.sin(a), y - 0.045 * (1 - np.cos(a)) / 2, -0.010 - 0.088 * np.cos(a)) for a in np.radians((12, 50, 90, 130, 160))], 0.0088, colour, 4, False, flat=0.7))
    plate_ = sculpt(limb((0, 1.430, 0.075), (0, 1.240, 0.092), 0.016, 0.010), 0.009, 40, colour)
    trunk = [weigh(m, trunk_w) for m in (join(*spine), join(*ribs, plate_))]
    blade = weigh(sculpt(mirror(limb((0.070, 1.440, -0.105), (0.090, 1.330, -0.110), 0.034, 0.012, ((0, 0, 1), 0.35))), 0.010, 70, colour), trunk_w)
    collar = bone((0.015, 1.462, 0.040), L['upperarm'], 0.013, 'shoulder_L', colour).both()
    hips = sculpt(carve(0.010, blend(0.020, mirror(ball((0.078, 1.000, -0.020), (0.064, 0.062, 0.046))), ball((0, 0.975, -0.060), (0.040, 0.055, 0.028))), mirror(ball((0.060, 0.960, 0.030), (0.040, 0.040, 0.060)))), 0.009, 200, colour).bone('pelvis')
    arms = join(bone(L['upperarm'], L['elbow'], 0.020, 'upperarm_L', colour), bone(L['elbow'], np.add(L['wrist'], (0.010, 0, 0)), 0.014, 'forearm_L', colour), bone(np.add(L['elbow'], (-0.012, 0, 0)), np.add(L['wrist'], (-0.010, 0, 0)), 0.012, 'forearm_L', colour))
    legs = join(bone(L['thigh'], L['knee'], 0.026, 'thigh_L', colour), bone(L['knee'], L['ankle'], 0.021, 'shin_L', colour), bone(np.add(L['knee'], (0.020, -0.03, -0.01)), np.add(L['ankle'], (0.016, 0, -0.01)), 0.011, 'shin_L', colour))
    return h, join(*trunk, blade, collar, hips, arms.both()), legs.both()

"""The assassin: close dark leather, a long scarf whose ends fly behind, two knives crossed at the small of the back."""
from lib.people.wear import *

SKIN, PANEL, WRAP, SCARF, SILVER = '#2d2833', '#443b4d', '#57505c', '#6b1f34', '#9aa0ae'


def scarf_end(x, long, z, wide, seed):
    """A flat end of the scarf that hangs from the nape."""
    T = np.linspace(0, 1, 9)
    P = np.column_stack([x + 0.035 * np.sin(3 * T + seed) * T + (0.05 if x > 0 else -0.02) * T, 1.485 - long * T, -0.165 - 0.055 * np.sin(np.pi * T * 0.9) - z * T])
    s = Sheet()
    rings = []
    for p, t in zip(P, T):
        w = wide * (0.55 + 0.6 * t)
        rings.append(s.ring([p + (w, 0, 0.012), p + (w * 0.3, 0, -0.004), p - (w * 0.3, 0, -0.008), p - (w, 0, 0.006)], cape_w))
    for k in range(8):
        s.band(rings[k + 1], rings[k], SCARF, 'thorns' if k == 7 else 'wool', k, closed=False)
    s.tint[-3:] = [linear('#ffffff')] * 3
    return s.mesh(0)


def pieces():
    jacket = top(
        [(0.800, (0.022, 0.024, 0.026), 'thorns', '#ffffff'), (0.835, (0.020, 0.022, 0.024)), (0.90, 0.016), (0.97, 0.012), (1.04, 0.010), (1.11, 0.010), (1.18, 0.012), (1.27, 0.012)],
        shoulder=(0.012, 0.010, 0.008),
        sleeve=[(0.05, 0.012, 'leather', PANEL), (0.25, 0.013), (0.50, 0.012), (0.74, 0.012, 'wool', WRAP), (0.92, 0.012), (1.06, 0.013), (1.22, 0.012), (1.42, 0.011), (1.62, 0.010), (1.85, 0.009)],
        collar=[(0.014, 0.02)], colour=SKIN, strip='leather', sleeve_fold=crumple(0.006, 1.0, 0.25))
    back = patch(jacket, (0, 1.285, -0.1), (0, 0.05, -1), 0.100, 'raven', off=0.015, weight=trunk_w)
    flaps = [plate('trunk', [(0.62, (0.046, 0.048, 0.052)), (0.70, (0.040, 0.042, 0.046)), (0.82, (0.030, 0.032, 0.036)), (0.96, 0.020)], s, PANEL, 'leather', 4, 0.006) for s in ((48, 100), (260, 312), (150, 178), (182, 210))]
    belts = [tube('trunk', [(0.985, 0.022), (1.030, 0.019)], '#1b181e', 'leather', thick=0.007), strap(jacket, BALDRIC, WRAP, 0.017), strap(jacket, [(-x, y, z) for x, y, z in BALDRIC], WRAP, 0.017, off=0.009)]
    blade = lambda s: join(sculpt(limb((0, 0.0, 0), (0, -0.26, 0), 0.021, 0.009, ((0, 0, 1), 0.45)), 0.007, 60, '#1b181e', strip='leather'), sculpt(limb((0, 0.030, 0), (0, 0.125, 0), 0.0125, 0.014), 0.006, 50, SCARF, strip='leather'),
                           sculpt(limb((-0.032, 0.016, 0), (0.032, 0.016, 0), 0.009), 0.005, 44, SILVER, strip='steel'), sculpt(ball((0, 0.135, 0), 0.016), 0.006, 30, SILVER, strip='steel')).turn(turn((0, 0, 1), 66 * s)).move(0.135 * -s, 1.055, -0.150 - 0.010 * s).bone('pelvis')
    throwing = [sculpt(limb((-0.030 + 0.030 * i, 0.028, 0.004), (-0.030 + 0.030 * i, -0.070, 0.010), 0.0095, 0.002, ((0, 0, 1), 0.5)), 0.005, 24, SILVER, strip='steel') for i in range(3)]
    thigh = join(*throwing, sculpt(box((0, -0.02, 0.0), (0.052, 0.030, 0.007), 0.005), 0.008, 36, '#1b181e', strip='leather')).turn(turn((0, 1, 0), 78)).move(0.198, 0.735, 0.005)
    thigh.w = {'thigh_L': np.ones(len(thigh.p))}
    band = cord(leg_ring(0.46, 0.022, 12), 0.010, '#1b181e', 4, weight=lambda p: leg_w(0.46, 'L', p), flat=0.5)
    legs = bottom([(1.0, 0.002), (0.93, 0.002), (0.87, 0.002)], [(0.18, 0.002), (0.34, 0.006), (0.55, 0.010), (0.75, 0.011), (0.92, 0.011), (1.05, 0.011), (1.18, 0.010), (1.3, 0.009)], '#37323c', 'folds', fold=crumple(0.008, 1.0, 0.3))
    glove = [hand('#1f1b22', swell=0.0015), tube('arm', [(1.30, 0.021), (1.45, 0.020), (1.88, 0.015)], PANEL, 'leather'),
             plate('arm', [(1.26, 0.028), (1.50, 0.026), (1.82, 0.020)], (-52, 52), SILVER, 'steel', 3, cup=0.004), *[cord(arm_ring(t, e, 10), 0.0055, '#1b181e', 3, weight=lambda p: arm_w(1.6, 'L', p)) for t, e in ((1.40, 0.024), (1.72, 0.020))]]
    boot = [shoe('#1f1b22', tip=0.004, wide=-0.003, height=0.15), tube('leg', [(1.10, 0.019), (1.35, 0.016), (1.70, 0.016), (1.95, 0.016)], '#2a252e', 'leather'),
            *[cord(leg_ring(t, 0.021, 12), 0.0075, WRAP, 3, weight=lambda p, t=t: leg_w(t, 'L', p)) for t in (1.16, 1.34, 1.52, 1.70, 1.86)]]
    return {'p_armour': join(jacket, back, *flaps, *belts, blade(1), blade(-1), thigh, band, scarf(SCARF), scarf_end(0.125, 0.64, 0.10, 0.048, 0), scarf_end(0.085, 0.46, 0.06, 0.042, 2), legs),
            'p_gloves': join(*glove).both(), 'p_boots': join(*boot).both()}

"""Gheorghe the boundary warden: a jaw like a gate, Bucovina's fur over the oak scales, the tally of all his stones on his back."""
from ._folk import *

OVER = 'set_s65_straja'
HAIR, FUR = '#6d645b', '#7a6a58'
SCALE, BRONZE, MOSS, BARK, WOOL = '#5f7048', '#a8814a', '#3f4d31', '#5d4632', '#4a4434'


def tally():
    """A notched beam, one notch for each boundary stone that stands; the fallen ones are marked with red thread."""
    a, b = np.array((0.205, 0.880, -0.190)), np.array((0.290, 2.230, -0.247))
    d = (b - a) / np.linalg.norm(b - a)
    u = np.cross(d, (0, 0, 1))
    cuts = [box(a + d * t + u * 0.040, (0.011, 0.020, 0.05), 0.0, np.column_stack([d, u, (0, 0, 1)]) @ turn((0, 0, 1), 45)) for t in np.arange(0.30, 1.33, 0.062)]
    m = sculpt(carve(0.002, limb(a, b, 0.040, 0.036, ((0, 0, 1), 0.55)), *cuts), 0.009, 330, '#a8814f', strip='hair')
    red = [cord([a + d * t + u * 0.043 * np.cos(k) + (0, 0, 0.028 * np.sin(k)) for k in 2 * np.pi * np.arange(8) / 8], 0.0065, RED, 3) for t in (0.47, 0.50, 0.775)]
    return join(m, *red).bone('chest')


def bark(k=1.0):
    """A shoulder of oak bark with a small branch that still has leaves."""
    dome = pauldron(BARK, 'hair', BRONZE, 1.12 * k)
    twig = [sculpt(strand([(0.215, 1.520, -0.03), (0.262, 1.565, -0.05), (0.270, 1.625, -0.075)], [0.012, 0.009, 0.003]), 0.006, 50, BARK, strip='hair'), sculpt(limb((0.255, 1.560, -0.048), (0.312, 1.590, -0.035), 0.008, 0.003), 0.005, 24, BARK, strip='hair'),
            *[sculpt(limb(p, q, 0.016, 0.003, ((0.2, 0.3, 1), 0.35)), 0.005, 24, c) for p, q, c in (((0.270, 1.610, -0.075), (0.262, 1.665, -0.09), '#7d8f4e'), ((0.306, 1.588, -0.035), (0.345, 1.612, -0.03), '#94994c'), ((0.262, 1.570, -0.05), (0.245, 1.610, -0.02), '#7d8f4e'))]]
    t = join(*twig)
    t.w = {'upperarm_L': np.full(len(t.p), 0.6), 'shoulder_L': np.full(len(t.p), 0.4)}
    return join(dome, t)


def pieces():
    hang = pleats(0.014, 0.6, 1.0, 5, 8)
    coat = top(
        [(0.600, (0.050, 0.052, 0.058), 'leaves', '#ffffff'), (0.635, (0.047, 0.049, 0.055)), (0.72, (0.040, 0.043, 0.046)), (0.82, (0.031, 0.035, 0.037)), (0.92, 0.023), (1.00, 0.015), (1.06, 0.013), (1.12, 0.014), (1.19, 0.016), (1.27, 0.014)],
        shoulder=(0.014, 0.014, 0.010), sleeve=[(0.05, 0.016), (0.25, 0.020), (0.50, 0.021), (0.74, 0.021), (0.92, 0.019), (1.06, 0.020), (1.22, 0.019), (1.42, 0.015), (1.62, 0.011), (1.85, 0.009)],
        collar=[(0.012, 0.0), (0.026, 0.03)], colour=MOSS, strip='folds', fold=hang, sleeve_fold=crumple(0.007, 1.0, 0.3))
    mail = top([(0.790, (0.040, 0.042, 0.046), 'scale'), (0.86, (0.034, 0.036, 0.038), 'scale'), (0.93, 0.029, 'scale'), (1.00, 0.023, 'scale'), (1.07, 0.021, 'scale'), (1.14, 0.024, 'scale'), (1.21, 0.028, 'scale'), (1.285, 0.027, 'scale')], shoulder=(0.025, 0.023, 0.018), colour=SCALE, strip='scale', hem=0.007, fold=hang)
    trims = [cord(mail.p[h], 0.0070, BRONZE, 4, weight=trunk_w, strip='brass') for h in (*mail.holes.values(), mail.rings[-1])]
    oak = patch(mail, (0, 1.225, -0.1), (0, 0.03, -1), 0.118, 'oak', off=0.006, weight=trunk_w)
    belt = tube('trunk', [(0.985, 0.036), (1.040, 0.033)], '#4a3020', 'leather', thick=0.009)
    clasp = sculpt(ball((0, 1.012, 0.138), (0.034, 0.034, 0.011)), 0.006, 60, BRONZE, strip='brass').bone('pelvis')
    arms = join(bark(), *[plate('arm', [(t, e), (t + 0.10, e + 0.004), (t + 0.19, e + 0.008)], (-100, 100), c, m, 7, cup=0.010) for t, e, c, m in ((0.42, 0.026, SCALE, 'steel'), (0.28, 0.030, BARK, 'hair'))]).both()
    legs = bottom([(1.0, 0.002), (0.93, 0.0), (0.87, 0.0)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.014), (0.75, 0.016), (0.92, 0.016), (1.05, 0.017), (1.18, 0.014), (1.3, 0.010)], WOOL, 'folds', fold=crumple(0.008, 1.0, 0.25))
    ruff = cord([(np.sin(a) * 0.168, 1.500 - 0.036 * np.cos(a), -0.030 + np.cos(a) * 0.122) for a in np.radians(np.linspace(58, 302, 17))], 0.042, FUR, 5, False, trunk_w, lumps=0.24, strip='fur')
    hem = [cord(trunk_ring(0.800, (0.056, 0.058, 0.062), pleats(0.014, 0.6, 1.0, 5, 8)), 0.026, FUR, 4, weight=skirt_w, lumps=0.3, strip='fur')]
    return {
        'p_head': join(face('man', skin='#b9835f', man=1.30, age=0.7, wide=0.007, chin=0.004, iris='#5a7a5a', brow=HAIR, nose=1.12, stubble=0.9), cropped(HAIR, 200, 1.70), lambskin('#1f1b1a', 0.125, -0.010), moustache(HAIR, 1.45, 0.0125)),
        'p_armour': join(coat, mail, *trims, oak, belt, clasp, ruff, *hem, arms, tally(), at_belt(knife(), 0.185, -0.050, 1.0), legs),
    }

"""A slope that got up: a hump with one fir on it, and the fir does not mind."""
from ._flesh import *
from .set_m_goblin import big

SKIN, MOSS, HIDE_, BARK = '#7c7766', '#55663a', '#5a4330', '#5d4632'


def fir(at, k=1.0):
    x, y, z = at
    rows = [(0.10, 0.115, 0.26), (0.22, 0.092, 0.37), (0.33, 0.064, 0.48)]
    return join(bars([(y - 0.06, oval(0.018, 0.018, 5, x, z)), (y + 0.14 * k, oval(0.012, 0.012, 5, x, z))], BARK, 'hair'),
                *[bars([(y + a * k, oval(r * k, r * k, 8, x, z)), (y + b * k, oval(0.004, 0.004, 8, x, z))], '#3c5233', 'fleece') for a, r, b in rows])


def pieces():
    figure(trunk=1.24, waist=1.20, limbs=1.36, belly=0.040)
    body = torso(SKIN, 1500, 1.46)
    belly = weigh(sculpt(ball((0, 1.080, 0.045), (0.165, 0.165, 0.120)), 0.012, 180, SKIN, strip='skin'), trunk_w)
    for m in (body, belly):
        m.wash(MOSS, 0.9 * smooth(m.p[:, 1] + 0.03 * np.sin(40 * m.p[:, 0]), 1.40, 1.47) + 0.5 * smooth(-m.p[:, 2], 0.09, 0.12)).wash('#4c483c', 0.5 * smooth(1.05 - m.p[:, 1], 0, 0.12))
    moss = cord([(np.sin(a) * 0.200, 1.500 - 0.030 * np.cos(a), -0.030 + np.cos(a) * 0.125) for a in np.radians(np.linspace(40, 320, 17))], 0.048, MOSS, 5, False, trunk_w, lumps=0.3, strip='fleece')
    rocks = [weigh(sculpt(ball((x, y, z), (0.060, 0.040, 0.046)), 0.012, 40, '#8b8a80', strip='plain'), trunk_w) for x, y, z in ((0.17, 1.30, -0.135), (-0.16, 1.22, -0.140), (0.03, 1.14, -0.135))]
    cloth = loincloth([(0.560, (0.082, 0.086, 0.088)), (0.72, (0.062, 0.068, 0.070)), (0.88, (0.042, 0.046, 0.048)), (0.97, 0.030)], HIDE_)
    rope = cord(trunk_ring(0.980, 0.012), 0.018, '#7a6a48', 5, weight=trunk_w, strip='hair', lumps=0.15)
    f = blend(0.014, strand([(0, 1.664, 0.086), (0, 1.630, 0.142), (0, 1.596, 0.150)], [0.022, 0.034, 0.020]), mirror(strand([(0.004, 1.690, 0.094), (0.038, 1.698, 0.084), (0.070, 1.680, 0.048)], [0.017, 0.021, 0.012])),
              mirror(limb((0.060, 1.600, 0.010), (0.030, 1.548, 0.072), 0.030, 0.030)), ball((0, 1.545, 0.086), (0.044, 0.026, 0.026)))
    ears = sculpt(limb((0.070, 1.650, -0.014), (0.122, 1.650, -0.050), 0.030, 0.012, ((0.3, 0, 1), 0.45)), 0.007, 60, SKIN, strip='skin').both()
    teeth = sculpt(mirror(strand([(0.022, 1.570, 0.106), (0.026, 1.590, 0.114), (0.026, 1.608, 0.110)], [0.0085, 0.0075, 0.003])), 0.004, 50, BONE)
    hair = sculpt(blend(0.010, ball((0, 1.752, -0.030), (0.078, 0.052, 0.088)), *[strand([(x, 1.74, -0.07), (x * 1.3, 1.64, -0.125), (x * 1.2, 1.55 + abs(x), -0.140)], [0.030, 0.024, 0.006]) for x in (-0.050, 0.0, 0.050)]), 0.008, 260, MOSS, strip='fleece')
    out = {
        'p_head': join(head(SKIN, brow='#3f4a2c', lip='#5f584a', iris='#d89a2a', man=1.5, tris=620, stubble=0), join(sculpt(f, 0.006, 260, SKIN, strip='skin'), ears, teeth, hair).bone('head')),
        'p_armour': join(body, belly, moss, *rocks, cloth, rope, bare_legs(SKIN, 0.008)),
        'p_gloves': hand(SKIN, swell=0.007).both(),
        'p_boots': join(big(bare_foot(SKIN, 380), 1.34, (0.114, 0.0, -0.020)), tube('leg', [(1.20, 0.010), (1.45, 0.002), (1.70, 0.000), (1.93, 0.004)], SKIN, 'skin', ends=(False, False)), cord(leg_ring(1.20, 0.014, 12), 0.024, MOSS, 4, weight=lambda p: leg_w(1.2, 'L', p), lumps=0.3, strip='fleece')).both(),
    }
    figure()
    for n, m in out.items():
        if n != 'p_head':
            pear(m, [(0.45, 1.10), (0.85, 1.22), (1.10, 1.34), (1.32, 1.42), (1.46, 1.30), (1.58, 1.05)], 0.070, 0.035)
    shape(out, '478549', hump=0.190)
    roots = [weigh(sculpt(strand([(x * 0.2, 1.560, -0.205), (x, 1.520, -0.215 + z), (x * 1.8, 1.440, -0.235 + z * 1.2)], [0.030, 0.020, 0.004], steps=3), 0.010, 36, BARK, strip='hair'), trunk_w) for x, z in ((0.10, 0.03), (-0.11, 0.02), (0.03, -0.07), (-0.04, 0.12))]
    out['p_armour'] = join(out['p_armour'], fir((0.0, 1.500, -0.205), 1.60).bone('chest'), *roots)
    return out

"""Gerilă, frozen in any heat: Neamț's sheepskins, three of them, a scarf up to the flap ears, ice in the beard; when he blows, it snows."""
from ._folk import *

SKIN, FUR, HIDE2, ICE = '#c58e86', '#e0d3ba', '#8a6844', '#cfe4f0'


def pieces():
    figure(trunk=1.14, waist=1.22, limbs=1.16, belly=0.03)
    hang = pleats(0.014, 0.36, 1.0, 5, 2)
    coats = []
    for low, out, c in ((0.360, 0.030, '#7a5a3c'), (0.560, 0.048, HIDE2), (0.780, 0.066, '#9a7a52')):
        ys = [low, low + 0.07] + [y for y in (0.62, 0.76, 0.88, 0.98, 1.07, 1.15, 1.22, 1.275) if y > low + 0.12]
        flare = lambda y: 0.62 * max(0, 0.98 - y) ** 1.35 * 0.16
        m = top([(y, out + flare(y)) for y in ys], shoulder=(out - 0.004, out - 0.006, out - 0.012), sleeve=[(0.05, out), (0.30, out + 0.004), (0.62, out + 0.004)] if out > 0.06 else [(0.05, out), (0.30, out + 0.004), (0.70, out + 0.004), (0.98, out + 0.002)] if out > 0.04 else [(0.05, out), (0.50, out), (1.0, out), (1.36, out + 0.004)], colour=c, strip='leather', fold=hang, cuff=0.010)
        coats += [m, cord(m.p[m.rings[0]] - (0, 0.010, 0), 0.024, FUR, 5, weight=skirt_w, lumps=0.3, strip='fleece')]
    ruff = cord([(np.sin(a) * 0.158, 1.535 - 0.035 * np.cos(a), -0.028 + np.cos(a) * 0.128) for a in 2 * np.pi * np.arange(17) / 17], 0.050, FUR, 5, weight=trunk_w, lumps=0.28, strip='fleece')
    sign = patch(coats[4], (0, 1.240, -0.1), (0, 0.03, -1), 0.125, 'peak', off=0.008, weight=trunk_w)
    belt = tube('trunk', [(0.965, 0.080), (1.020, 0.078)], RED, 'wool', thick=0.010)
    wind = blend(0.008, *[strand([(np.sin(a) * (0.098 + o), 1.512 + y - 0.030 * np.cos(a), -0.010 + np.cos(a) * (0.108 + o)) for a in 2 * np.pi * np.arange(13) / 12], [0.022] * 13, steps=1) for y, o in ((0.0, 0.016), (0.030, 0.004))])
    tail_ = strand([(0.060, 1.545, -0.120), (0.110, 1.480, -0.250), (0.135, 1.300, -0.285), (0.150, 1.120, -0.275)], [0.020, 0.034, 0.032, 0.028], ((0, 0, 1), 0.4))
    shawl = weigh(sculpt(blend(0.008, wind, tail_), 0.009, 330, '#2f5f7a', strip='wool'), lambda p: {'head': 0.35, 'neck': 0.25, 'chest': 0.4} if p[1] > 1.50 and abs(p[2] + 0.01) < 0.145 else trunk_w(p))
    wood = []  # a fire's worth for tonight, higher than he is
    for i, (x, lean, y0, y1, r) in enumerate(((-0.235, -0.10, 1.02, 1.93, 0.050), (-0.130, -0.05, 0.98, 2.09, 0.058), (-0.015, 0.0, 1.01, 1.99, 0.060), (0.105, 0.05, 0.97, 2.15, 0.054), (0.215, 0.11, 1.03, 1.90, 0.052), (-0.075, 0.03, 1.05, 2.03, 0.050), (0.050, -0.03, 1.05, 1.88, 0.048))):
        z = -0.262 if i < 5 else -0.350
        trunk = bars([(y0, oval(r, r, 8, x, z)), (y1, oval(r * 0.92, r * 0.92, 8, x + lean, z))], ('#7a5c40', '#8d6f50', '#6a5038')[i % 3], 'hair')
        end = bars([(y1 - 0.004, oval(r * 0.80, r * 0.80, 8, x + lean, z)), (y1 + 0.006, oval(r * 0.78, r * 0.78, 8, x + lean, z))], '#d8b98a', 'hair')
        wood += [trunk, end]
    ropes = [cord([(0.325 * np.sin(a), y, -0.300 + 0.112 * np.cos(a)) for a in 2 * np.pi * np.arange(14) / 14], 0.012, '#c9b48a', 4) for y in (1.17, 1.48)]
    ropes += [cord([(s * 0.19, 1.12, 0.170), (s * 0.185, 1.26, 0.225), (s * 0.18, 1.41, 0.185), (s * 0.175, 1.525, 0.050), (s * 0.175, 1.530, -0.070), (s * 0.18, 1.46, -0.215)], 0.016, '#c9b48a', 4, False) for s in (1, -1)]
    hat = lambskin('#d9ccb2', 0.085, 0.0)
    flaps = sculpt(carve(0.006, blend(0.010, ball((0.125, 1.655, -0.016), (0.052, 0.062, 0.014), turn((0, 1, 0), 18)), ball((0.100, 1.605, -0.012), (0.020, 0.026, 0.012))), ball((0.128, 1.658, 0.000), (0.034, 0.042, 0.010), turn((0, 1, 0), 18))), 0.005, 130, '#d0685a', strip='skin').both().bone('head')
    lips = sculpt(mirror(strand([(0, 1.590, 0.108), (0.018, 1.588, 0.102), (0.030, 1.586, 0.088)], [0.0125, 0.0110, 0.005])), 0.004, 90, '#7f7fae', strip='skin').bone('head')
    icicles = [sculpt(limb((x, 1.550 - 0.5 * abs(x), 0.112 - 0.5 * abs(x)), (x * 1.2, 1.550 - 0.5 * abs(x) - l, 0.168 - 0.4 * abs(x)), 0.0125, 0.001), 0.007, 18, ICE, strip='steel') for x, l in ((-0.045, 0.07), (-0.024, 0.11), (0.0, 0.135), (0.024, 0.10), (0.045, 0.08))]
    drips = [sculpt(limb((s * x, 1.604, -0.014), (s * x, 1.604 - l, -0.014), 0.008, 0.001), 0.006, 16, ICE, strip='steel') for s in (1, -1) for x, l in ((0.118, 0.07), (0.150, 0.045))]
    nose = sculpt(ball((0, 1.621, 0.110), (0.0150, 0.0125, 0.0125)), 0.004, 44, '#d0564a', strip='skin').bone('head')
    out = {
        'p_head': join(face('man', skin=SKIN, man=1.2, nose=1.1, iris='#7fb0cf', brow='#dfe8ee', stubble=0.2), cropped('#8a6a4a', 200, 1.70), beard('#b9b4ae', 0.060, 190, 1.2, 0.014), lips, nose, join(*icicles, *drips).bone('head'), hat, flaps),
        'p_armour': join(*coats, ruff, sign, belt, shawl, join(*wood, *ropes).bone('chest'), trousers('#4a4238', 'wool', 0.006)),
        'p_gloves': join(hand('#e0d3ba', swell=0.010), cord(arm_ring(1.80, 0.026, 12), 0.020, FUR, 5, weight=lambda p: arm_w(1.8, 'L', p), lumps=0.3, strip='fleece'), tube('arm', [(1.30, 0.022), (1.80, 0.020)], '#2f5f7a', 'wool')).both(),
        'p_boots': join(shoe('#7a5a3c', tip=0.004, wide=0.012, height=0.15), tube('leg', [(1.10, 0.032), (1.30, 0.028), (1.60, 0.026), (1.95, 0.026)], '#7a5a3c', 'leather'), cord(leg_ring(1.10, 0.034, 12), 0.024, FUR, 5, weight=lambda p: leg_w(1.1, 'L', p), lumps=0.3, strip='fleece')).both(),
    }
    figure()
    return out

"""Doctor Vera: a white coat over Banat's fringed apron, glowing vials among the fringe, her hair pinned up with two probes."""
from ._folk import *

OVER = 'set_m_witch'
COAT, DRESS, SKIN, HAIR = '#c9ccc4', '#333a40', '#cda085', '#5a2f22'


def hair():
    bun = np.array((0, 1.800, -0.085))
    a = 2 * np.pi * np.arange(13) / 12
    coil = [cord([(bun[0] + r * np.sin(t), bun[1] + h + 0.012 * np.sin(t), bun[2] + r * np.cos(t)) for t in a[:-1]], w, HAIR, 6, strip='hair') for r, h, w in ((0.034, 0.0, 0.021), (0.020, 0.026, 0.017))]
    pins = []
    for s, c in ((1, 'leaf'), (-1, 'wire2')):
        p, q = bun + (-s * 0.060, -0.010, -0.02), bun + (s * 0.135, 0.105, -0.035)
        pins += [cord([p, q], 0.0042, '#9aa3a8', 4, False, strip='steel'), lit(sculpt(ball(q, (0.012, 0.018, 0.012)), 0.006, 30), c)]
    return join(sculpt(combed(bun, 17, 0.004, 0.008, 0.010), 0.005, 420, HAIR, strip='hair'), *coil, *pins).bone('head')


def vial(colour, k=1.0):
    """A small flask that hangs by its neck."""
    return join(lit(sculpt(limb((0, -0.034, 0), (0, -0.070, 0), 0.0135), 0.006, 36), colour), bars([(-0.030, oval(0.0085, 0.0085, 6)), (0.0, oval(0.0085, 0.0085, 6))], '#b9c2c4'), bars([(0.0, oval(0.0105, 0.0105, 5)), (0.012, oval(0.0095, 0.0095, 5))], '#7d5a36')).scale(k)


def pieces():
    figure(trunk=0.92, waist=0.84, hips=1.06, bust=0.028, limbs=0.84, shoulder=0.030)
    hang = pleats(0.016, 0.30, 1.0, 5, 3)
    skirt = [(0.300, (0.078, 0.072, 0.080), 'stars', '#ffffff'), (0.340, (0.074, 0.068, 0.076)), (0.48, (0.062, 0.058, 0.064)), (0.64, (0.048, 0.048, 0.052)), (0.80, (0.034, 0.036, 0.038)), (0.93, 0.020), (1.01, 0.011)]
    dress = top(skirt + [(1.08, 0.006), (1.16, 0.008), (1.265, 0.008)], shoulder=(0.008, 0.010, 0.004), collar=[(0.010, 0.0), (0.030, 0.02)], colour=DRESS, strip='folds', fold=hang)
    front = lambda k: (0, N - 1, 1, N - 2, 2, N - 3) if k < 7 else (0, N - 1, 1, N - 2)
    coat = top([(0.360, (0.108, 0.090, 0.112)), (0.42, (0.100, 0.084, 0.104)), (0.56, (0.082, 0.070, 0.086)), (0.70, (0.062, 0.058, 0.068)), (0.82, (0.046, 0.048, 0.052)), (0.92, 0.034), (1.01, 0.024), (1.08, 0.018), (1.14, 0.018), (1.20, 0.021), (1.27, 0.021)],
               shoulder=(0.019, 0.022, 0.014), sleeve=[(0.05, 0.022), (0.30, 0.025), (0.60, 0.024), (0.90, 0.025), (1.10, 0.028), (1.35, 0.032), (1.55, 0.036), (1.66, 0.037)], collar=[(0.020, 0.10), (0.042, 0.42)], colour=COAT, strip='linen', gap=front, fold=pleats(0.022, 0.36, 1.0, 5, 6), cuff=0.009)
    R = coat.rings
    trim = [cord(coat.p[R[0]][3 : N - 2], 0.008, RED, 4, False, skirt_w)] + [cord(coat.p[[q[i] for q in R[7:]]], 0.007, RED, 4, False, skirt_w) for i in (2, N - 2)]
    owl = patch(coat, (0, 1.255, -0.1), (0, 0.04, -1), 0.100, 'owl', off=0.006, weight=trunk_w)
    band = tube('trunk', [(0.985, 0.036, 'weave'), (1.050, 0.028)], '#ffffff', 'weave', thick=0.007)
    threads = ('#a3201f', '#d9a03c', '#1f1c22', '#a3201f', '#5a2a5e')
    lie = [(1.000, (0.040, 0.042, 0.040)), (0.82, (0.056, 0.058, 0.062)), (0.70, (0.072, 0.068, 0.078)), (0.55, (0.094, 0.080, 0.098))]
    tassels = [fringe(lie, np.arange(a, b, 3.6), threads, seed=b) for a, b in ((-40, 41), (136, 226))]
    vials = []
    for a, c, y in ((-30, 'leaf', 0.86), (-12, 'wire2', 0.78), (9, 'ember', 0.84), (29, 'leaf', 0.76), (150, 'wire2', 0.80), (169, 'leaf', 0.70), (188, 'ember', 0.79), (208, 'leaf', 0.72)):
        e = np.array([np.interp(y, [r[0] for r in lie[::-1]], [r[1][i] for r in lie[::-1]]) for i in range(3)])
        vials.append(weigh(vial(c, 1.25).move(trunk_ring(y, e + 0.018, n=360)[a % 360]), skirt_w))
    glass = [cord([(s * 0.0315 + 0.0185 * np.sin(a), 1.6605 + 0.0165 * np.cos(a), 0.0950 - 0.010 * (np.sin(a) * s > 0.5)) for a in 2 * np.pi * np.arange(12) / 12], 0.0018, BRASS, 3, strip='brass') for s in (1, -1)] + [cord([(-0.013, 1.664, 0.097), (0.013, 1.664, 0.097)], 0.0016, BRASS, 3, False, strip='brass')] \
        + [cord([(s * 0.050, 1.664, 0.088), (s * 0.074, 1.662, 0.030), (s * 0.078, 1.656, -0.010)], 0.0015, BRASS, 3, False, strip='brass') for s in (1, -1)]
    legs = tube('leg', [(1.10, 0.012), (1.50, 0.011), (1.75, 0.011), (1.97, 0.012)], '#2a2a30', 'wool')
    out = {
        'p_head': join(face('woman', skin=SKIN, brow=HAIR, iris='#4f8a5e', chin=0.007, age=0.25, nose=0.98), hair(), join(*glass).bone('head')),
        'p_armour': join(dress, coat, *trim, owl, band, *tassels, *vials),
        'p_gloves': join(hand(SKIN, swell=-0.0015), tube('arm', [(1.64, 0.014), (1.90, 0.011)], '#2a2a30', 'linen', thick=0.004)).both(),
        'p_boots': join(legs, shoe('#3a2620', point=1.0, tip=0.010, wide=-0.004, height=0.15)).both(),
    }
    figure()
    return out

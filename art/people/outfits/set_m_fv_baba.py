"""Baba Floarea: bent under her black shawl with the great flower, a kerchief tied under the chin, Maramureș' two striped aprons."""
from lib.people.wear import *

LINEN, BLACK, SKIN = '#d5c8ac', '#2a2226', '#c7987a'


def shawl():
    """A square of black wool folded to a triangle; its point hangs low on her back."""
    point = lambda a: np.clip(np.cos(a - np.pi), 0, 1) ** 1.5  # 1 behind, 0 in front
    rows = [(0.0, 0.356, 0.212, 0.222), (0.22, 0.350, 0.210, 0.216), (0.45, 0.328, 0.200, 0.202), (0.68, 0.276, 0.176, 0.180), (0.85, 0.232, 0.142, 0.154), (0.96, 0.146, 0.100, 0.118), (1.0, 0.092, 0.080, 0.098)]
    m = mantle([(1.20 + 0.33 * t, w, f, b) for t, w, f, b in rows], BLACK, 'wool', thick=0.004)
    n = len(m.rings[0])
    a = np.arange(n) * 2 * np.pi / n
    for r, (t, *_) in zip(m.rings, rows):
        m.p[r] -= np.column_stack([0 * a, point(a) * 0.26 * (1 - t) ** 1.2, 0.012 * point(a) * (1 - t)])
    hem = m.p[m.rings[0]]
    fringe = []
    for i in range(n):
        for s in (0, 0.5):
            p = hem[i] * (1 - s) + hem[(i + 1) % n] * s
            o = p * (1, 0, 1) / np.linalg.norm(p * (1, 0, 1))
            u = np.cross(o, (0, 1, 0)) * 0.010
            fringe.append(Mesh([p - u, p + u, p + u * 0.5 - (0, 0.060, 0) + o * 0.006, p - u * 0.5 - (0, 0.060, 0) + o * 0.006], [(0, 3, 2, 1)], colour='#a3201f' if i % 2 else '#d9b04e'))
    edge = cord(hem, 0.008, '#a3201f', 4, weight=mantle_w)
    return join(m, edge, weigh(join(*fringe), mantle_w)), m


def tied_kerchief(colour):
    """A kerchief that frames the face and is tied under the chin; its corner lies on her back."""
    out = blend(0.030, ball((0, 1.702, -0.016), (0.087, 0.102, 0.110)), ball((0, 1.630, -0.030), (0.082, 0.075, 0.086)), limb((0, 1.60, -0.070), (0, 1.470, -0.135), 0.070, 0.030, ((0, 0, 1), 0.6)), mirror(limb((0.060, 1.600, 0.020), (0.012, 1.540, 0.066), 0.030, 0.018)), mirror(ball((0.078, 1.646, -0.014), (0.018, 0.044, 0.030))))
    hole = blend(0.02, ball((0, 1.640, 0.095), (0.0590, 0.086, 0.082)), limb((0, 1.60, 0.07), (0, 1.575, 0.11), 0.040, 0.030))
    tails = [strand([(0, 1.535, 0.082), (s * 0.022, 1.500, 0.104), (s * 0.040, 1.435, 0.118)], [0.010, 0.019, 0.002], ((0, 0, 1), 0.4)) for s in (1, -1)]
    m = sculpt(blend(0.008, carve(0.008, out, hole), ball((0, 1.538, 0.082), (0.018, 0.014, 0.014)), *tails), 0.0055, 620, colour, strip='wool')
    h = smooth(m.p[:, 1], 1.50, 1.58)
    m.w = {'head': h, 'neck': (1 - h) * 0.5, 'chest': (1 - h) * 0.5}
    return m


def pieces():
    figure(trunk=0.98, waist=1.10, hips=1.12, bust=0.030, limbs=0.90, shoulder=0.026, belly=0.028)
    hang = pleats(0.024, 0.22, 1.0, 6, 2)
    skirt = [(0.220, (0.100, 0.090, 0.100), 'weave', '#ffffff'), (0.290, (0.093, 0.084, 0.093), 'drape'), (0.45, (0.075, 0.070, 0.078), 'drape'), (0.60, (0.060, 0.058, 0.064), 'drape'), (0.75, (0.045, 0.046, 0.048), 'drape'), (0.88, 0.032, 'drape'), (0.98, 0.019, 'drape')]
    dress = top(
        skirt + [(1.06, 0.010), (1.12, 0.009), (1.18, 0.012), (1.265, 0.010)],
        shoulder=(0.010, 0.012, 0.004),
        sleeve=[(0.04, 0.016, 'weave', '#ffffff'), (0.22, 0.022, 'drape'), (0.50, 0.028, 'drape'), (0.80, 0.029, 'drape'), (1.10, 0.032, 'drape'), (1.35, 0.032, 'drape'), (1.50, 0.028, 'drape'), (1.62, 0.015, 'hem', '#ffffff'), (1.78, 0.012)],
        collar=[(0.006, -0.02)], colour=LINEN, fold=hang, sleeve_fold=crumple(0.008, 1.1, 0.5))
    rows = [(y, e, 'wool', ('#a3201f', BLACK, '#a3201f', '#c98a2e')[i % 4]) for i, (y, e) in enumerate([(y, tuple(np.array([np.interp(y, [r[0] for r in skirt], [np.broadcast_to(r[1], 3)[k] for r in skirt]) for k in range(3)]) + 0.014)) for y in np.linspace(0.285, 0.975, 12)])] + [(1.03, 0.020)]
    aprons = [plate('trunk', rows, s, BLACK, 'folds', 9, 0.004, fold=hang) for s in ((-54, 54), (124, 236))]
    cloth, ground = shawl()
    flower = patch(ground, (0, 1.205, -0.1), (0, 0.05, -1), 0.142, 'flower', off=0.006, weight=mantle_w)
    sash = tube('trunk', [(1.000, 0.024, 'hem'), (1.036, 0.020, 'weave'), (1.085, 0.015)], '#ffffff', 'weave')
    herbs = []
    for i, (x, c) in enumerate(((-0.020, '#7d8c55'), (0.012, '#8a6a8c'), (0.036, '#a89a4e'))):
        herbs += [sculpt(limb((x, 0.0, 0.014), (x * 1.6, -0.120, 0.022), 0.007, 0.020), 0.008, 40, c, strip='fleece'), sculpt(limb((x * 0.8, 0.045, 0.012), (x, -0.01, 0.014), 0.010, 0.006), 0.006, 20, '#6d5536')]
    bunch = at_belt(join(*herbs, cord([(-0.045, 0.0, 0.014), (0, -0.006, 0.030), (0.052, 0.0, 0.014)], 0.006, '#a3201f', 4, False)), 0.160, 0.030, 0.990)
    basket = join(sculpt(carve(0.005, limb((-0.225, 0.80, -0.10), (-0.230, 0.735, -0.10), 0.078, 0.060, ((0, 0, 1), 0.85)), ball((-0.225, 0.875, -0.10), (0.078, 0.070, 0.066))), 0.009, 130, '#a07c4a', strip='wound'), cord([(-0.225, 0.82 + 0.13 * np.sin(a), -0.10 + 0.070 * np.cos(a)) for a in np.linspace(0, np.pi, 9)], 0.0085, '#8a6838', 4, False, strip='hair'),
                  *[sculpt(ball((-0.225 + x, 0.838, -0.10 + z), 0.024), 0.009, 24, c) for x, z, c in ((0.02, 0.02, '#a3201f'), (-0.026, 0.012, '#c9a24e'), (0.006, -0.030, '#7d8c55'))]).bone('pelvis')
    scarf_ = tied_kerchief('#7a1f22')
    legs = tube('leg', [(1.20, 0.014), (1.50, 0.012), (1.75, 0.011), (1.97, 0.012)], '#cbbc9b', 'wound')
    out = {
        'p_head': join(face('crone', skin=SKIN, iris='#5b6b4a', hook=0.004), sculpt(common(0.004, combed(np.array((0, 1.66, -0.12)), 15, 0.004, 0.006, 0.0), plane((0, 1.690, 0.05), (0, -1, 0)), plane((0, 0, 0.03), (0, 0, -1))), 0.006, 90, '#b9b3aa', strip='hair').bone('head'), scarf_),
        'p_armour': join(dress, *aprons, cloth, flower, sash, bunch, basket),
        'p_gloves': hand(SKIN, swell=-0.001).both(),
        'p_boots': join(legs, shoe('#5a3a24', point=1, tip=0.012, wide=-0.002)).both(),
    }
    figure()
    return shape(out, '555545', hump=0.055)

"""District 77's hacker: a black coat hemmed with the old weave drawn in light, hood, visor, wrist screen, heavy boots."""
from lib.people.wear import *

COAT, PANEL, DARK = '#22252e', '#414859', '#14161c'


def coat():
    front = lambda k: (0, N - 1) if k < 7 else ()  # open below the belt
    c = top(
        [(0.565, (0.058, 0.055, 0.080), 'circuit', '#ffffff'), (0.625, (0.054, 0.050, 0.074)), (0.70, (0.046, 0.046, 0.064)), (0.78, (0.038, 0.042, 0.052)), (0.86, (0.030, 0.036, 0.040)),
         (0.93, (0.024, 0.030, 0.030)), (1.0, 0.018), (1.06, 0.014), (1.12, 0.016), (1.19, 0.022), (1.265, 0.024)],
        shoulder=(0.024, 0.022, 0.016),
        sleeve=[(0.04, 0.024, None, PANEL), (0.24, 0.026), (0.46, 0.026), (0.68, 0.026), (0.84, 0.025), (0.97, 0.023), (1.09, 0.025), (1.24, 0.024), (1.40, 0.021, 'circuit', '#ffffff'), (1.56, 0.021, None, PANEL), (1.84, 0.019)],
        collar=[(0.012, 0.02)], colour=COAT, strip='tech', gap=front, fold=pleats(0.020, 0.56, 0.98, 5, seed=2), sleeve_fold=crumple(0.0095, 1.03, 0.40, seed=3))
    R = c.rings
    light = [seam(c, [r[1] for r in R[:7]], weight=skirt_w), seam(c, [r[N - 1] for r in R[:7]], weight=skirt_w), seam(c, [r[N // 2] for r in R[1:7]], 'wire2', weight=skirt_w), seam(c, [R[k][0] for k in range(7, 17)], 'wire2')]
    return join(c, patch(c, (0, 1.265, -0.1), (0, 0.05, -1), 0.100, 'neon', weight=trunk_w), *light)


def harness():
    belt = tube('trunk', [(1.000, 0.030), (1.055, 0.027)], DARK, 'leather', thick=0.008)
    bag = lambda w: join(sculpt(box((0, 0, 0), (0.036 * w, 0.040, 0.020), 0.008), 0.007, 44, PANEL), sculpt(box((0, 0.022, 0.004), (0.038 * w, 0.016, 0.021), 0.006), 0.007, 36, DARK))
    bags = [at_belt(bag(w), x, z, out=1.08) for x, z, w in ((0.160, -0.070, 0.8), (-0.168, 0.030, 1.0), (-0.105, -0.128, 0.95))]
    guard = [plate('arm', [(t, e), (t + 0.12, e + 0.004), (t + 0.21, e + 0.011)], (-96, 96), PANEL, 'tech', 7, cup=0.012) for t, e in ((0.26, 0.029), (0.12, 0.031), (-0.03, 0.031))]
    line = lit(cord(arm_ring(0.185, 0.057, 28)[[22, 23, 24, 25, 26, 27, 0, 1, 2, 3, 4, 5, 6]], 0.003, '#ffffff', 3, False, lambda p: arm_w(0.14, 'L', p)), 'wire2')
    return join(belt, *bags, join(*guard, line).other_side())


def visor():
    f = mirror(skin_solid())
    band = lambda a, b, out: common(0.002, grow(f, out), plane((0, b, 0.08), (0, 1, 0)), plane((0, a, 0.08), (0, -1, 0)), plane((0, 0, 0.015), (0, 0, -1)))
    return join(sculpt(band(1.6460, 1.6900, 0.0110), 0.0045, 150, DARK), lit(sculpt(band(1.6620, 1.6700, 0.0140), 0.0030, 140))).bone('head')


def screen():
    """The small screen on his left forearm."""
    c, d, out, fwd = arm_frame(1.58)
    b = sculpt(box((0, 0, 0.060), (0.034, 0.046, 0.012), 0.006), 0.006, 50, DARK)
    s = lit(Mesh([(-0.025, -0.036, 0.0725), (0.025, -0.036, 0.0725), (0.025, 0.036, 0.0725), (-0.025, 0.036, 0.0725)], [(0, 1, 2, 3)]))
    return join(b, s).turn(np.column_stack([fwd, -d, out])).move(c).bone('forearm_L')


def pieces():
    legs = bottom([(1.0, 0.002), (0.93, 0.004), (0.87, 0.004)],
                  [(0.18, 0.004), (0.34, 0.010), (0.55, 0.020), (0.72, 0.022), (0.84, 0.021), (0.95, 0.020), (1.05, 0.021), (1.16, 0.022), (1.24, 0.016), (1.32, 0.010)], '#31353f', 'folds', fold=crumple(0.010, 1.02, 0.30, seed=5))
    glove = [hand(DARK, swell=0.0022), tube('arm', [(1.70, 0.026), (1.76, 0.027), (1.93, 0.017)], PANEL, 'tech', thick=0.006), lit(cord(arm_ring(1.76, 0.0285, 10), 0.0030, '#ffffff', 3, weight=lambda p: arm_w(1.76, 'L', p)), 'wire2')]
    boot = [shoe(DARK, '#0c0d11', tip=0.004, wide=0.005, height=0.15), tube('leg', [(1.22, 0.024), (1.30, 0.022), (1.45, 0.018), (1.62, 0.017), (1.80, 0.018), (1.94, 0.018)], '#1d2027', 'leather', thick=0.007),
            tube('leg', [(1.34, 0.026), (1.52, 0.024)], PANEL, 'tech', thick=0.004), lit(cord(leg_ring(1.285, 0.0265, 12), 0.0034, '#ffffff', 3, weight=lambda p: leg_w(1.28, 'L', p)))]
    return {
        'p_head': join(head(skin='#b98a6c', iris='#7fa8b0', tris=800), visor(), hood(COAT, 'tech', edge='wire')),
        'p_armour': join(coat(), harness(), legs),
        'p_gloves': join(join(*glove).both(), screen()),
        'p_boots': join(*boot).both(),
    }

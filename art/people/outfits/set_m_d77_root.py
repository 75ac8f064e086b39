"""Grandfather Root: a knitted cardigan hemmed with circuits, a beard that has seen every version, a server on his back that still answers."""
from ._folk import stick
from lib.people.wear import *

KNIT, SHIRT, CORD, GREY, SKIN, METAL = '#6f5a3e', '#c5bda6', '#4a4436', '#c9c6be', '#c39374', '#3a3f4a'


def server():
    """An old machine on straps: fans, lamps, an antenna with a wool bobble."""
    case = sculpt(box((0, 1.225, -0.205), (0.118, 0.148, 0.058), 0.014), 0.010, 110, METAL, strip='tech')
    slots = [sculpt(box((0, y, -0.266), (0.094, 0.0085, 0.004), 0.002), 0.006, 30, '#15171c') for y in (1.335, 1.305)]
    lamps = [lit(sculpt(box((x, 1.335, -0.271), (0.008, 0.005, 0.003), 0.001), 0.004, 12), w) for x, w in ((0.070, 'leaf'), (0.045, 'leaf'), (0.020, 'ember'))]
    badge = patch(case, (0, 1.185, -0.2), (0, 0, -1), 0.094, 'roots', off=0.004)
    mast = cord([(-0.090, 1.36, -0.205), (-0.094, 1.60, -0.225), (-0.082, 1.80, -0.255)], 0.0050, '#9aa0ae', 4, False, strip='steel')
    bobble = sculpt(ball((-0.082, 1.81, -0.256), 0.021), 0.007, 50, '#a01f1e', strip='fleece')
    dish = sculpt(carve(0.002, ball((0.070, 1.44, -0.225), (0.062, 0.062, 0.026)), ball((0.070, 1.445, -0.255), (0.058, 0.058, 0.034))), 0.006, 110, '#8b90a0', strip='steel')
    cable = cord([(0.118, 1.16, -0.20), (0.190, 1.06, -0.16), (0.200, 1.00, -0.06), (0.175, 0.985, 0.03)], 0.0065, '#15171c', 4, False)
    return join(case, *slots, *lamps, badge, mast, bobble, dish, cable).bone('chest')


def pieces():
    figure(trunk=0.97, waist=1.10, limbs=0.94, belly=0.030, shoulder=0.010)
    shirt = top([(0.86, 0.010), (0.94, 0.008), (1.02, 0.007), (1.10, 0.007), (1.18, 0.008), (1.27, 0.008)], shoulder=(0.008, 0.006, 0.006), colour=SHIRT, strip='linen', collar=[(0.012, 0.0), (0.026, 0.06)])
    front = lambda k: (0, N - 1)
    knit = top(
        [(0.745, (0.036, 0.040, 0.044), 'circuit', '#ffffff'), (0.795, (0.034, 0.037, 0.040)), (0.87, 0.028), (0.95, 0.023), (1.03, 0.021), (1.11, 0.021), (1.19, 0.022), (1.27, 0.020)],
        shoulder=(0.020, 0.018, 0.014),
        sleeve=[(0.05, 0.020), (0.30, 0.024), (0.60, 0.026), (0.90, 0.026), (1.10, 0.028), (1.35, 0.028), (1.52, 0.022, 'circuit', '#ffffff'), (1.66, 0.020)],
        colour=KNIT, strip='fleece', gap=front, sleeve_fold=crumple(0.010, 1.0, 0.4, seed=5))
    R = knit.rings
    edges = [cord(knit.p[[r[i] for r in R]], 0.012, '#86704e', 4, False, skirt_w, flat=0.6, strip='wool') for i in (1, N - 1)]
    buttons = [sculpt(ball(knit.p[R[k][1]] + (0.004, 0, 0.010), (0.010, 0.010, 0.005)), 0.005, 18, '#d8c9a8').bone('spine') for k in (2, 3, 4, 5, 6, 7)]
    patches = [weigh(sculpt(ball(arm_frame(1.0)[0] + (0.010, 0, -0.058), (0.034, 0.050, 0.014)), 0.008, 50, '#8e5a34', strip='leather'), lambda p: arm_w(1.0, 'L', p))]
    straps = [strap(join(shirt, knit), [(s * 0.115, 1.24, 0.26), (s * 0.120, 1.40, 0.22), (s * 0.112, 1.62, -0.02), (s * 0.105, 1.46, -0.24)], LEATHER, 0.018, closed=False) for s in (1, -1)]
    legs = bottom([(0.99, 0.004), (0.93, 0.006), (0.87, 0.006)], [(0.18, 0.006), (0.4, 0.014), (0.62, 0.018), (0.85, 0.018), (1.0, 0.019), (1.2, 0.019), (1.4, 0.018), (1.6, 0.017), (1.80, 0.017)], CORD, 'wool', fold=crumple(0.010, 1.0, 0.4))
    cap_ = join(turned([(1.700, 0.094, 0.114, 0.0, 'circuit', '#ffffff'), (1.738, 0.092, 0.112), (1.775, 0.086, 0.105), (1.812, 0.066, 0.082, 0.004), (1.832, 0.034, 0.044, 0.008)], '#4d5a4a', 'fleece', 18), sculpt(ball((0, 1.850, -0.020), 0.026), 0.008, 60, '#a01f1e', strip='fleece').bone('head'))
    glass = [lit(cord([(s * 0.0325 + 0.0215 * np.cos(a), 1.6590 + 0.0195 * np.sin(a), 0.0985 - 0.006 * np.cos(a) * s) for a in 2 * np.pi * np.arange(12) / 12], 0.0026, '#ffffff', 4), 'leaf') for s in (1, -1)]
    bridge = [cord(P, 0.0020, METAL, 3, False) for P in ([(-0.012, 1.661, 0.100), (0, 1.664, 0.104), (0.012, 1.661, 0.100)], [(0.054, 1.661, 0.094), (0.078, 1.662, 0.030), (0.082, 1.660, -0.010)], [(-0.054, 1.661, 0.094), (-0.078, 1.662, 0.030), (-0.082, 1.660, -0.010)])]
    out = {
        'p_head': join(face('elder', skin=SKIN, brow='#e0ddd5', iris='#5a7a6a', age=1.2, nose=1.22, tris=800, stubble=0), beard(GREY, 0.185, 230, full=0.013), moustache(GREY, 1.1, 0.0095), cap_, join(*glass, *bridge).bone('head'), sculpt(combed(np.array((0, 1.60, -0.12)), 13, 0.005, 0.009, 0.0), 0.006, 170, GREY, strip='hair').bone('head')),
        'p_armour': join(shirt, knit, *edges, *buttons, join(*patches).both(), *straps, server(), tube('trunk', [(0.945, 0.014), (0.985, 0.012)], LEATHER, 'leather'), legs),
        'p_gloves': join(hand(SKIN), tube('arm', [(1.72, 0.014), (1.92, 0.012)], '#8e5a34', 'fleece', thick=0.005)).both(),
        'p_boots': join(tube('leg', [(1.76, 0.013), (1.97, 0.012)], '#cbbc9b', 'wound'), shoe('#7a4a2c', point=1, tip=0.014, height=0.085), lit(cord(leg_ring(1.93, 0.016, 10), 0.003, '#ffffff', 3, weight=lambda p: leg_w(1.95, 'L', p)), 'leaf')).both(),
    }
    out['p_armour'] = join(out['p_armour'], stick())
    figure()
    return out

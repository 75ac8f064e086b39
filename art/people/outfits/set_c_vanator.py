"""The hunter: a coat of fir green, a mantle cut like leaves, arrows behind the right shoulder. He wears his own head."""
from lib.people.wear import *

COAT, MANTLE, MOSS, WOOL = '#56573c', '#394431', '#6f7350', '#4a3c2e'


def coat():
    return top(
        [(0.700, (0.042, 0.050, 0.052), 'leaves', '#ffffff'), (0.732, (0.040, 0.047, 0.048)), (0.79, (0.035, 0.040, 0.042)), (0.86, (0.028, 0.030, 0.034)),
         (0.93, 0.022), (1.00, 0.014), (1.06, 0.012), (1.12, 0.015), (1.19, 0.020), (1.27, 0.018)],
        shoulder=(0.016, 0.014, 0.010),
        sleeve=[(0.05, 0.018), (0.25, 0.020), (0.48, 0.022), (0.72, 0.021), (0.90, 0.019), (1.05, 0.020), (1.22, 0.020), (1.42, 0.016), (1.62, 0.011), (1.85, 0.009)],
        collar=[(0.012, 0.0)], colour=COAT, strip='folds', fold=pleats(0.016, 0.7, 1.0, 5, 6), sleeve_fold=crumple(0.008, 1.0, 0.32))


def shoulders_():
    m = mantle([(1.215, 0.342, 0.178, 0.170), (1.27, 0.336, 0.176, 0.170), (1.34, 0.322, 0.170, 0.166), (1.41, 0.298, 0.154, 0.158), (1.486, 0.250, 0.122, 0.140),
                (1.530, 0.138, 0.086, 0.110), (1.548, 0.084, 0.072, 0.092)], MANTLE, 'wool', fold=lambda a, y: 0.008 * np.sin(7 * a) * smooth(1.45 - y, 0, 0.2))
    leaves = points(m, m.rings[0], 0.050, MOSS, 1)
    return join(m, leaves, patch(m, (0.055, 1.310, -0.1), (0.06, 0.08, -1), 0.096, 'stag', weight=mantle_w), hood_down(MANTLE, deep=0.015), sculpt(ball((0, 1.475, 0.112), (0.022, 0.022, 0.010)), 0.006, 44, BRASS).bone('chest'))


def pieces():
    c = coat()
    belt = tube('trunk', [(0.990, 0.030), (1.042, 0.027)], LEATHER, 'leather', thick=0.008)
    arrows = quiver().turn(turn((1, 0, 0), -8) @ turn((0, 0, 1), 22)).move(-0.205, 1.450, -0.212).bone('chest')  # where his right hand finds them
    legs = bottom([(1.0, 0.002), (0.93, 0.002), (0.87, 0.002)], [(0.18, 0.0), (0.34, 0.006), (0.55, 0.014), (0.75, 0.016), (0.92, 0.016), (1.05, 0.017), (1.18, 0.014), (1.3, 0.010)],
                  WOOL, 'folds', fold=crumple(0.009, 1.0, 0.25))
    bracer = [tube('arm', [(1.40, 0.024), (1.52, 0.022), (1.90, 0.015)], HIDE, 'leather'), *[cord(arm_ring(t, e, 10), 0.005, LEATHER, 3, weight=lambda p: arm_w(1.6, 'L', p)) for t, e in ((1.52, 0.026), (1.66, 0.023), (1.80, 0.020))]]
    boots = [shoe(HIDE, tip=0.006, height=0.15), tube('leg', [(1.14, 0.026), (1.24, 0.021), (1.45, 0.017), (1.70, 0.017), (1.95, 0.017)], HIDE, 'leather', thick=0.007),
             cord(leg_ring(1.155, 0.030, 12), 0.017, '#6b563d', 4, weight=lambda p: leg_w(1.15, 'L', p), lumps=0.2, strip='fur')]
    return {
        'p_armour': join(c, shoulders_(), belt, arrows, at_belt(knife(), 0.172, -0.030), at_belt(pouch(), 0.150, 0.060, 0.975), legs),
        'p_gloves': join(hand(LEATHER, swell=0.002), *bracer).both(),
        'p_boots': join(*boots).both(),
    }

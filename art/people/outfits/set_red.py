"""The Valley's fighter: linen shirt with woven bands, sheepskin vest, broad belt, wool trousers, wrapped legs."""
import numpy as np
from lib.people.loft import top, bottom, tube, cord, trunk_w, skirt_w, leg_ring, leg_w, N, smooth, pleats, crumple
from lib.people.head import head
from lib.people.parts import hand, shoe, tied_hair
from lib.people.mesh import join, patch, sculpt
from lib.people.solid import *

LINEN, WOOL, HIDE, FLEECE, LEATHER, RED = '#d9ccb0', '#463a32', '#8a5a34', '#e2d2b4', '#54341f', '#a01f1e'


def shirt():
    skirt, elbow = pleats(0.016, 0.72, 0.97, seed=4), crumple(0.0095, 1.08, 0.42)
    return top(
        [
            (0.735, (0.030, 0.046, 0.040), 'hem'),
            (0.768, (0.029, 0.043, 0.038), 'drape'),
            (0.82, (0.026, 0.038, 0.034), 'drape'),
            (0.88, (0.021, 0.027, 0.025), 'drape'),
            (0.94, 0.016, 'drape'),
            (1.00, 0.009),
            (1.06, 0.008),
            (1.10, 0.010),
            (1.15, 0.022),
            (1.21, 0.025),
            (1.28, 0.016),
        ],
        shoulder=(0.012, 0.012, 0.008),
        sleeve=[
            (0.04, 0.015, 'weave'),
            (0.24, 0.020, 'drape'),
            (0.48, 0.025, 'drape'),
            (0.70, 0.026, 'drape'),
            (0.86, 0.025, 'drape'),
            (0.99, 0.024, 'drape'),
            (1.12, 0.028, 'drape'),
            (1.27, 0.034, 'drape'),
            (1.41, 0.031, 'drape'),
            (1.50, 0.014, 'hem'),
            (1.64, 0.010),
        ],
        collar=[(0.010, 0.0), (0.024, 0.02)],
        colour=LINEN,
        fold=skirt,
        sleeve_fold=elbow,
    )


def vest():
    v = top(
        [(1.085, 0.020, 'hem'), (1.115, 0.026), (1.16, 0.032), (1.22, 0.035), (1.28, 0.032)],
        shoulder=(0.030, 0.026, 0.026),
        colour=HIDE,
        strip='leather',
        gap=(0, N - 1),
        weight=trunk_w,
    )
    up = [r[1] for r in v.rings]
    down = [r[N - 1] for r in v.rings]
    edge = up + v.rings[-1][2 : N - 1] + down[::-1] + v.rings[0][N - 2 : 1 : -1]
    trims = [cord(v.p[edge], 0.018, FLEECE, 4, lumps=0.25, weight=trunk_w, strip='fleece', seed=1)]
    for h in v.holes.values():
        trims.append(cord(v.p[h], 0.016, FLEECE, 4, lumps=0.25, weight=trunk_w, strip='fleece', seed=2))
    back = [patch(v, (x, y, -0.1), (x * 2, 0.06, -1), r, e, weight=trunk_w) for x, y, r, e in ((0, 1.255, 0.112, 'sun'), (0.095, 1.402, 0.036, 'star'), (-0.095, 1.402, 0.036, 'star'))]
    return join(v, *back, *trims)


def belt():
    return join(
        tube('trunk', [(0.945, 0.019), (0.985, 0.018), (1.080, 0.015)], RED, 'wool', thick=0.006),
        tube('trunk', [(0.980, 0.025, 'belt'), (1.066, 0.023)], '#ffffff', 'belt', thick=0.008),
    )


def things():
    """What hangs on his belt: a pouch behind the right hip, a knife, the sash's ends at the left."""
    pouch = join(
        sculpt(
            blend(
                0.01, box((0, -0.01, 0), (0.042, 0.044, 0.022), 0.018), ball((0, -0.028, 0.010), (0.044, 0.034, 0.026))
            ),
            0.008,
            70,
            '#7b5230',
        ),
        sculpt(common(0.003, box((0, 0.016, 0.006), (0.045, 0.026, 0.026), 0.012)), 0.008, 44, LEATHER),
        sculpt(ball((0, -0.004, 0.034), 0.0075), 0.004, 24, '#c79a4a'),
    )
    pouch.turn(turn((0, 1, 0), 205)).move(-0.085, 0.945, -0.142).bone('pelvis')
    knife = join(
        sculpt(limb((0, 0.0, 0), (0, -0.165, 0.012), 0.0165, 0.010, ((1, 0, 0), 0.5)), 0.006, 50, LEATHER),
        sculpt(
            blend(
                0.004,
                limb((0, 0.01, 0), (0, 0.085, -0.008), 0.0105, 0.0125, ((1, 0, 0), 0.7)),
                ball((0, 0.092, -0.008), 0.0135),
            ),
            0.005,
            50,
            '#d8c9a8',
        ),
    )
    knife.turn(turn((0, 0, 1), 14) @ turn((1, 0, 0), 24)).move(-0.185, 0.985, -0.055)
    knife.w = {'pelvis': np.full(len(knife.p), 0.65), 'thigh_R': np.full(len(knife.p), 0.35)}
    ends = []
    for k, (x, l) in enumerate(((0.0, 0.235), (0.030, 0.190))):
        P = [
            np.array((0.166 + 0.026 * np.sin(t * 2.2) + x * 0.3, 0.965 - l * t, 0.070 - x + 0.010 * np.sin(5 * t + k)))
            for t in np.linspace(0, 1, 5)
        ]
        e = cord(P, 0.021, RED, 4, closed=False, flat=0.22, strip='wool').bone('sash')
        ends.append(e)
    knot = sculpt(ball((0.176, 0.968, 0.064), (0.020, 0.024, 0.022)), 0.007, 40, RED).bone('pelvis')
    return join(pouch, knife, knot, *ends)


def trousers():
    return bottom(
        [(0.98, 0.0), (0.91, -0.004), (0.87, -0.006)],
        [
            (0.20, -0.012),
            (0.46, 0.002),
            (0.60, 0.013),
            (0.74, 0.018),
            (0.87, 0.018),
            (0.98, 0.018),
            (1.09, 0.019),
            (1.2, 0.010),
        ],
        WOOL,
        'wool',
        fold=crumple(0.010, 0.98, 0.25),
    )


def wraps():
    leg = tube(
        'leg',
        [(1.09, 0.019), (1.22, 0.0160), (1.37, 0.0142), (1.52, 0.0130), (1.67, 0.0125), (1.82, 0.0120), (1.98, 0.014)],
        '#cbbc9b',
        'wound',
        ends=(True, False),
    )
    w = lambda p: leg_w(1 + (0.5 - p[1]) / 0.412, 'L', p)
    straps = []
    for s in (1, -1):  # two straps cross on the way up
        P = []
        for k in range(13):
            t = 1.93 - 0.76 * k / 12
            r = leg_ring(t, 0.021, 48)
            P.append(r[int(s * k * 48 * 2 / 12 + 24) % 48])
        straps.append(cord(P, 0.0078, LEATHER, 4, closed=False, weight=w, flat=0.7))
    return join(leg, cord(leg_ring(1.135, 0.022, 10), 0.0085, LEATHER, 3, weight=w), *straps)


def pieces():
    gloves = join(hand(), tube('arm', [(1.62, 0.017), (1.72, 0.018), (1.90, 0.013)], LEATHER, 'leather', thick=0.006))
    return {
        'p_head': join(head(), tied_hair(tris=500)),
        'p_armour': join(shirt(), vest(), belt(), things(), trousers()),
        'p_gloves': gloves.both(),
        'p_boots': join(wraps(), shoe(point=1, tip=0.014, tris=190)).both(),
    }

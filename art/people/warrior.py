"""The hero as he is: a linen undershirt without sleeves, trousers, bare feet. His face, hair and hands also serve the outfits."""
from lib.people.body import torso, torso_solid, bare_foot
from lib.people.head import head
from lib.people.parts import hand, tied_hair
from lib.people.loft import top, bottom, tube, cord, crumple, pleats, trunk_w
from lib.people.mesh import clear_of, join, patch

RED = '#a01f1e'


def shirt():
    s = top(
        [
            (0.895, (0.022, 0.026, 0.026), 'hem'),
            (0.928, (0.020, 0.023, 0.023), 'drape'),
            (0.97, 0.018, 'drape'),
            (1.02, 0.016, 'drape'),
            (1.07, 0.014),
            (1.12, 0.016),
            (1.18, 0.018),
            (1.25, 0.016),
        ],
        shoulder=(0.012, 0.010, 0.010),
        colour='#d9ccb0',
        fold=pleats(0.007, 0.90, 1.08, 5),
    )
    rings, holes = s.rings, s.holes
    clear_of(s, torso_solid(), 0.008)
    edges = [cord(s.p[r], 0.0065, RED, 4, weight=trunk_w, strip='wool') for r in (rings[-1], *holes.values())]
    return join(s, patch(s, (0, 1.30, -0.1), (0, 0.06, -1), 0.080, 'tree', weight=trunk_w), *edges)


def trousers():
    return bottom(
        [(1.00, 0.004), (0.94, 0.008), (0.88, 0.010)],
        [
            (0.18, 0.012),
            (0.34, 0.015),
            (0.52, 0.017),
            (0.70, 0.018),
            (0.84, 0.018),
            (0.95, 0.017),
            (1.06, 0.015),
            (1.20, 0.011),
            (1.36, 0.010),
            (1.50, 0.012),
        ],
        '#5b4a3b',
        'folds',
        fold=crumple(0.008, 1.05, 0.35),
    )


def sash():
    return tube('trunk', [(1.005, 0.026), (1.045, 0.025), (1.085, 0.023)], RED, 'wool', thick=0.006)


def pieces():
    return {
        'p_head': join(head(), tied_hair()),
        'p_armour': join(torso(), shirt(), trousers(), sash()),
        'p_gloves': hand().both(),
        'p_boots': bare_foot().both(),
    }

"""Captain Radu: the guard's steel under a red cape with the wolf of the old standard, a crest of horsehair, a moustache to match."""
from lib.people.wear import *
from .set_steel import STEEL, armour, boots, gloves

CAPE, GREY = '#8e1f1d', '#6a6058'


def helmet():
    shell = common(0.004, blend(0.02, ball((0, 1.706, -0.012), (0.095, 0.110, 0.113)), limb((0, 1.69, -0.050), (0, 1.610, -0.075), 0.072, 0.066)), plane((0, 1.672, 0), (0, -1, 0.62)))
    rim = cord(settle(shell, np.array([(np.sin(a) * 0.099, 1.680 + 0.060 * np.cos(a), -0.012 + np.cos(a) * 0.115) for a in 2 * np.pi * np.arange(20) / 20]), 3), 0.0065, BRASS, 4, strip='brass')
    crest = sculpt(strand([(0, 1.775, 0.110), (0, 1.862, 0.050), (0, 1.888, -0.040), (0, 1.840, -0.140), (0, 1.735, -0.185), (0, 1.610, -0.190)], [0.012, 0.034, 0.040, 0.037, 0.030, 0.006], ((1, 0, 0), 0.42)), 0.008, 200, CAPE, strip='hair')
    ridge = cord([(0, 1.706 + 0.114 * np.sin(b), -0.012 + 0.117 * np.cos(b)) for b in np.linspace(0.45, 2.9, 9)], 0.010, BRASS, 4, False, strip='brass')
    return join(sculpt(shell, 0.006, 330, STEEL, strip='steel'), rim, crest, ridge).bone('head')


def pieces():
    breast, body = armour()
    sun = patch(breast, (0, 1.262, 0.1), (0, 0.05, 1), 0.070, 'coin', weight=trunk_w)
    c = cape([(0.400, 0.320, 0.290, 'hem', '#ffffff'), (0.440, 0.314, 0.282), (0.65, 0.284, 0.250), (0.88, 0.250, 0.215), (1.10, 0.228, 0.184), (1.28, 0.214, 0.168), (1.40, 0.206, 0.160), (1.465, 0.184, 0.148), (1.502, 0.134, 0.126)], CAPE, 'folds', folds=0.020, seed=3)
    wolf = patch(c, (0, 1.215, -0.1), (0, 0.05, -1), 0.138, 'wolf', off=0.005, weight=cape_w)
    chain = cord([(0.122 * np.cos(a), 1.470 - 0.030 * np.sin(a), 0.060 + 0.068 * np.sin(a)) for a in np.linspace(0, np.pi, 9)], 0.0075, BRASS, 4, False, trunk_w, strip='brass')
    skin = mirror(skin_solid(1.12, 0.55, 1.08, 0.004, 0.0, 0.003))
    scar = cord(settle(skin, np.array([(0.050, 1.652, 0.076), (0.042, 1.630, 0.085), (0.033, 1.610, 0.092), (0.028, 1.590, 0.094), (0.030, 1.568, 0.088)]), 5), 0.0026, '#e3b09a', 4, False).bone('head')  # through the moustache
    return {
        'p_head': join(face('man', skin='#b98260', brow=GREY, iris='#4f6f88', wide=0.003, hook=0.004), cropped(GREY, 200, 1.70), helmet(), moustache(GREY, 1.25, 0.0095), scar),
        'p_armour': join(body, sun, c, wolf, chain),
        'p_gloves': gloves(),
        'p_boots': boots(),
    }

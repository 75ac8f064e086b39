"""Cybercity's street: a short jacket with a burning back, a crest of lit hair, one sleeve torn off for the implant."""
from lib.people.wear import *

JACKET, PANEL, DARK, SKIN, METAL = '#2a2c38', '#8a2f5c', '#15161c', '#b98a6c', '#8b90a0'


def crest():
    """A row of hair blades that shine at their tips."""
    f = blend(0.004, *[limb((0, 1.700 + 0.098 * np.sin(b), -0.012 + 0.104 * np.cos(b)), (0, 1.700 + (0.155 + 0.012 * (i % 2)) * np.sin(b), -0.020 + 0.158 * np.cos(b)), 0.022, 0.004, ((1, 0, 0), 0.5)) for i, b in enumerate(np.linspace(0.85, 3.3, 9))])
    m = sculpt(f, 0.006, 260, '#b0286c', strip='hair')
    tip = [(0, 1.700 + 0.166 * np.sin(b), -0.020 + 0.168 * np.cos(b)) for b in np.linspace(0.85, 3.3, 12)]
    return join(m, lit(cord(tip, 0.0038, '#ffffff', 3, False), 'wire2')).bone('head')


def pieces():
    front = lambda k: (0, N - 1)
    shirt = top([(0.90, 0.012), (0.98, 0.008), (1.06, 0.006), (1.13, 0.006), (1.20, 0.010), (1.27, 0.008)], shoulder=(0.008, 0.006, 0.006), colour='#3b3f4c', strip='tech', collar=[(0.010, 0.0)])
    j = top(
        [(0.985, 0.034, 'circuit', '#ffffff'), (1.025, 0.034), (1.07, 0.030), (1.13, 0.028), (1.20, 0.030), (1.27, 0.028)],
        shoulder=(0.028, 0.026, 0.018),
        sleeve=[(0.05, 0.028, None, PANEL), (0.25, 0.032), (0.45, 0.034), (0.70, 0.034), (0.90, 0.032), (1.05, 0.033), (1.22, 0.034), (1.40, 0.030), (1.56, 0.019), (1.68, 0.019)],
        collar=[(0.014, 0.04), (0.044, 0.16), (0.078, 0.30)], colour=JACKET, strip='leather', gap=front, weight=trunk_w, sleeve_fold=crumple(0.011, 1.0, 0.45, seed=2))
    R = j.rings
    edges = [seam(j, [r[i] for r in R], 'wire2', 0.0034) for i in (1, N - 1)]
    collar = lit(cord(np.array([(np.sin(a) * 0.098, 1.592 + 0.004 * np.cos(a), -0.020 + np.cos(a) * 0.098) for a in np.radians(np.linspace(38, 322, 15))]), 0.0034, '#ffffff', 3, False, trunk_w), 'wire')
    back = patch(j, (0, 1.235, -0.1), (0, 0.04, -1), 0.120, 'skull', weight=trunk_w)
    spikes = [sculpt(limb((s * (0.150 + 0.022 * i), 1.500 - 0.010 * i, -0.03), (s * (0.162 + 0.030 * i), 1.548 - 0.014 * i, -0.03), 0.012, 0.001), 0.005, 18, METAL, strip='steel').bone('shoulder_' + ('L' if s > 0 else 'R')) for s in (1, -1) for i in range(3)]
    belt = tube('trunk', [(0.935, 0.022), (0.980, 0.018)], DARK, 'leather', thick=0.007)
    chain = cord([(0.150 + 0.035 * np.sin(np.pi * t), 0.950 - 0.10 * np.sin(np.pi * t), 0.090 - 0.16 * t) for t in np.linspace(0, 1, 9)], 0.006, METAL, 4, False, skirt_w, lumps=0.3, strip='steel')
    legs = bottom([(0.99, 0.004), (0.93, 0.006), (0.87, 0.006)], [(0.18, 0.006), (0.34, 0.014), (0.50, 0.022, None, '#454a58'), (0.66, 0.024), (0.80, 0.022), (0.95, 0.019), (1.05, 0.021), (1.16, 0.022), (1.24, 0.016), (1.32, 0.010)], '#3b3f4c', 'folds', fold=crumple(0.011, 1.02, 0.35, seed=4))
    pocket = sculpt(box((0, 0, 0), (0.022, 0.062, 0.050), 0.010), 0.010, 40, '#454a58').move(0.196, 0.720, 0.0)
    pocket.w = {'thigh_L': np.ones(len(pocket.p))}
    strap_ = [lit(cord(leg_ring(t, 0.026, 12), 0.0034, '#ffffff', 3, weight=lambda p, t=t: leg_w(t, 'L', p)), 'wire2') for t in (0.62,)]
    boot = [shoe(DARK, '#30333f', tip=0.004, wide=0.008, height=0.16), tube('leg', [(1.26, 0.028), (1.40, 0.023), (1.62, 0.020), (1.94, 0.020)], DARK, 'leather', thick=0.008), *[lit(cord(leg_ring(t, e, 12), 0.0034, '#ffffff', 3, weight=lambda p, t=t: leg_w(t, 'L', p)), 'wire') for t, e in ((1.33, 0.029), (1.72, 0.023))]]
    skin = mirror(skin_solid(0.45))
    band = lambda a, b, out: common(0.002, grow(skin, out), plane((0, b, 0.08), (0, 1, 0)), plane((0, a, 0.08), (0, -1, 0)), plane((0, 0, 0.030), (0, 0, -1)))
    glasses = join(sculpt(band(1.645, 1.682, 0.010), 0.0045, 130, DARK), lit(sculpt(band(1.653, 1.676, 0.0125), 0.0035, 130), 'wire2')).bone('head')
    shaved = sculpt(combed(np.array((0, 1.79, -0.05)), 17, 0.002, 0.0035, 0.0), 0.005, 260, '#3a2a2e', strip='hair').bone('head')
    phones = join(*[sculpt(ball((s * 0.084, 1.650, -0.014), (0.013, 0.030, 0.030)), 0.005, 60, PANEL, strip='tech') for s in (1, -1)], *[lit(cord([(s * 0.097, 1.650 + 0.017 * np.cos(a), -0.014 + 0.017 * np.sin(a)) for a in 2 * np.pi * np.arange(8) / 8], 0.003, '#ffffff', 3)) for s in (1, -1)]).bone('head')
    return {
        'p_head': join(head(SKIN, brow='#3a2a2e', iris='#9fd8ff', man=0.45, tris=760, stubble=0), shaved, crest(), glasses, phones),
        'p_armour': join(shirt, j, *edges, collar, back, *spikes, belt, chain, legs, pocket, *strap_),
        'p_gloves': join(hand(DARK, swell=0.002), tube('arm', [(1.64, 0.026), (1.78, 0.024), (1.92, 0.017)], PANEL, 'tech', thick=0.006)).both(),
        'p_boots': join(*boot).both(),
    }

"""What things are made of. One table for the model files, the previews and the game.

tex: texture set in assets/world/textures; rough, metal: used where there is no texture;
glow: light given off (colour, strength); night: the same, but only after dusk (the game fades in whatever a material named
night_... gives off); leaf: a cut-out picture, seen from both sides, light shines
through it (the number is the alpha below which nothing is drawn); facing: which way each spot
of the picture looks; soft: seen from both sides, the wind moves it.
"""
from .palette import mix

MATERIALS = dict(
    wood=dict(tex='wood'), planks=dict(tex='old_planks_02'), shingle=dict(tex='shingle'), plaster=dict(tex='plaster'),
    stone=dict(tex='rock_face_03'), cobble=dict(tex='cobble'), bark=dict(tex='bark'), weave=dict(tex='weave'),
    concrete=dict(tex='concrete'), straw=dict(tex='straw'),
    hewn=dict(tex='rock_face_03'), hewn_floor=dict(tex='rocky_trail'),          # inside the mountain, where lamps are all the light
    plain=dict(rough=0.9), cloth=dict(rough=0.95), metal=dict(rough=0.42, metal=0.4), steel=dict(rough=0.35, metal=0.5),
    glass=dict(rough=0.08, metal=0.25),
    ember=dict(rough=0.9, glow=('ember', 1.4)),
    night_pane=dict(rough=0.2, night=('flame', 2.2)), night_curtain=dict(rough=0.95, night=('flame', 0.7)), night_lamp=dict(rough=0.4, night=('flame', 4.5)),
    night_sun=dict(rough=0.45, metal=0.3, night=('flame', 2.2)), night_line=dict(rough=0.3, night=('cyan', 2.0)),
    neon_cyan=dict(rough=0.3, glow=('cyan', 7.0)), neon_violet=dict(rough=0.3, glow=('violet', 7.0)),
    soft_cyan=dict(rough=0.5, glow=((0.25, 0.9, 1.0), 1.8)), soft_violet=dict(rough=0.5, glow=((0.75, 0.28, 1.0), 1.8)),
    neon_signal=dict(rough=0.3, glow=('signal', 13.0)), neon_amber=dict(rough=0.3, glow=('amber', 5.0)),
    shore_leaf=dict(rough=0.8),
    soft_leaf=dict(rough=0.9, soft=True), hung_cloth=dict(rough=0.95, soft=True), hung_weave=dict(tex='weave', soft=True),
    fir_twig=dict(leaf=0.38, picture='fir_twig.png'), beech_twig=dict(leaf=0.38, picture='beech_twig.png'), fern_leaf=dict(leaf=0.4, picture='fern_leaf.png'), shrub_leaf=dict(leaf=0.4, picture='shrub_leaf.png'),
    **{f'{tree}_far': dict(leaf=0.4, picture=f'{tree}_far.png', facing=f'{tree}_facing.jpg') for tree in ('fir_a', 'fir_b', 'beech', 'birch', 'larch')},
)


def light(m, night=False):
    """Colour and strength of what a material gives off, or None. The tube itself is nearly white: the colour is in its halo."""
    g = m.get('glow') or (night and m.get('night'))
    return (mix(g[0], (1, 1, 1), 0.10 * (g[1] > 5)), g[1]) if g else None

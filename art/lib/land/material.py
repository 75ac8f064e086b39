"""What things are made of. One table for the model files, the previews and the game.

tex: texture set in assets/world/textures; rough, metal: used where there is no texture;
picture: painted on it once; glow: light given off (colour, strength); night: the same, but only after dusk (the game fades in whatever a material named
night_... gives off); leaf: a cut-out picture, seen from both sides, light shines
through it (the number is the alpha below which nothing is drawn); facing: which way each spot
of the picture looks; soft: seen from both sides, the wind moves it.
"""
from .palette import linear, mix

# What floats beside a shoulder, and the light in it; the wardrobe writes its names in the same colours.
RELICS = dict(sun='#ffb83d', moon='#acb9ff', wolf='#66d7ed', egg='#f66169', horn='#e6bd64', lantern='#ff993d', book='#7ceca8', compass='#61dada', key='#da638b', core='#43e9ff', prism='#b974ff',
              hourglass='#ffe6a2', star='#ffd25a')

LIGHTS = dict(cyan='#26c4f2', violet='#9040ff', signal='#ff2a3c', amber='#ffa030')       # thin lines and hems; panes and lanterns shine twice as much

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
    **{f'soft_{name}': dict(rough=0.45, glow=(linear(hexa), 1.25)) for name, hexa in RELICS.items()},
    soft_line=dict(rough=0.5, glow=((1, 1, 1), 1.0)), soft_lights=dict(rough=0.5, glow=((1, 1, 1), 2.0), light='lights.png'),
    **{f'{how}_{hue}': dict(lights=(i, k)) for k, how in enumerate(('line', 'pane')) for i, hue in enumerate(LIGHTS)},      # cells of that picture
    facade=dict(rough=0.35, metal=0.25), obsidian=dict(rough=0.12, metal=0.22), frozen=dict(rough=0.1), flesh=dict(rough=0.38), fallen=dict(tex='rock_face_03'), paper=dict(rough=0.9),     # windows and traces are laid on by the game
    neon_signal=dict(rough=0.3, glow=('signal', 13.0)), neon_amber=dict(rough=0.3, glow=('amber', 5.0)),
    soft_hem_cyan=dict(rough=0.5, glow=('cyan', 1.0)), soft_hem_violet=dict(rough=0.5, glow=('violet', 1.2)), soft_hem_red=dict(rough=0.5, glow=('signal', 1.0)), soft_hem_amber=dict(rough=0.5, glow=('amber', 1.0)),
    soft_fire=dict(rough=0.5, glow=('amber', 2.2)),
    soft_window=dict(rough=0.4, glow=('candle', 1.0)),                        # lit by day, too
    shore_leaf=dict(rough=0.8), cemetery_name=dict(rough=0.9, picture='cemetery.png'),
    soft_leaf=dict(rough=0.9, soft=True), hung_cloth=dict(rough=0.95, soft=True), hung_weave=dict(tex='weave', soft=True),
    fir_twig=dict(leaf=0.38, picture='fir_twig.png'), beech_twig=dict(leaf=0.38, picture='beech_twig.png'), fern_leaf=dict(leaf=0.4, picture='fern_leaf.png'), shrub_leaf=dict(leaf=0.4, picture='shrub_leaf.png'), jungle_leaf=dict(leaf=0.4, picture='jungle_leaf.png'),
    **{f'{tree}_far': dict(leaf=0.4, picture=f'{tree}_far.png', facing=f'{tree}_facing.jpg') for tree in ('fir_a', 'fir_b', 'beech', 'birch', 'larch', 'jg_tree_a', 'jg_palm', 'oak', 'pine')},
)


def light(m, night=False):
    """Colour and strength of what a material gives off, or None. The tube itself is nearly white: the colour is in its halo."""
    g = m.get('glow') or (night and m.get('night'))
    return (mix(g[0], (1, 1, 1), 0.10 * (g[1] > 5)), g[1]) if g else None

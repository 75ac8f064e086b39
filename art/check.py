#!/usr/bin/env python3
"""Opens the kept model files and compares them with what the game relies on. Plain Python: art/check.py [file ...]

A family adds its files to TABLE.
"""
import glob, json, os, struct, sys

import figures

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../assets')
OUTFIT = ['p_head', 'p_armour', 'p_gloves', 'p_boots']
MAN = """root pelvis spine chest neck head shoulder_L shoulder_R upperarm_L upperarm_R forearm_R hand_R forearm_L hand_L
thigh_L shin_L foot_L toe_L thigh_R shin_R foot_R toe_R fingers_R tips_R thumb_R fingers_L tips_L thumb_L
hair hair_end sash coat_L coat_R cape cape_end""".split()

# clips of the hero and their lengths in thirtieths of a second: the rules time blows and skills by them
MOVES = dict(
    idle=76, walk=41, run=23, ride=24, jump=24, fall=24, land=30, hit=11, death=72, death_face=72, swim=40, swim_idle=60, shout=36, throw=41, sit=150, dance=96, dance_bear=132, dance_goat=84,
    guard=51, slash=46, backslash=34, thrust=34, sk_heavy=61, sk_spin=40, sk_leap=40, sk_shout=44, sk_call=44, sk_flurry=60, sk_dash=41, sk_block=40, sk_execute=40, sw_combo=89, sw_leap=27, sw_spin=31, sw_back=30,
    sh_guard=60, sh_walk=16, sh_back=16, sh_side_r=13, sh_side_l=13, sh_bash=27, sh_charge=33, block=48, sk_bastion=60,
    h_shot=28, h_volley=34, h_trap=84, h_roll=45, h_summon=40, h_pack=40, h_charge=47, h_mark=29,
    m_cast=27, m_enter=40, m_hold=48, m_exit=24, m_nova=29, m_storm=40, m_phoenix=35, m_fire=27, m_blink=16, m_freeze=25, m_wall=29,
    p_drink=50, p_heal=39, p_bless=76, p_cross=35, p_beam=57, p_sanctum=33, p_last=41, p_hammer=35, p_chains=33,
    a_jab=16, a_hook=20, a_cross=31, a_slide=32, a_leap=36, a_crouch=90, a_sneak=18, a_step=21, a_whirl=29, a_coat=28, a_behind=23, a_clones=29, a_vial=29, a_burst=33,
    hk_flood=40, hk_rollback=27, hk_phone=39, hk_laptop=46, hk_intercept=37,
    ev_guard=33, ev_rift=38, ev_wheel=39, se_scythe=38, se_harvest=38, se_pact=36, to_war=38, to_bind=34, to_life=42,
    bite=40, punch=31, punch2=26, z_idle=41, z_walk=41, z_attack=55, cast=16, cast_idle=63, knocked=26, lunge=36,
    idle_bow=76, idle_blade=76, guard_bow=51, run_bow=23, guard_staff=51, run_staff=23, guard_free=51, run_free=23,
    idle_brute=96, walk_brute=48, run_brute=27, idle_imp=66, walk_imp=27, run_imp=18, idle_ape=78, walk_ape=36, run_ape=21, idle_folded=108, idle_belt=96, idle_stick=114, idle_behind=102, idle_basket=90,
)  # fmt: skip

BEAST = dict(pieces=None, triangles=4000, kb=250, clips=dict(idle=100, walk=31.25, run=16.25, bite=40, hit=20, death=31.25))

CLASSES = 'vanator mag ocrotitor asasin hacker'.split()
GEAR = [f's{l}_{f}{form}' for f in ('straja', 'prapad', 'legamant') for l in (40, 65, 85) for form in ('', '_a', '_l')[: 3 if l == 85 else 1]] + ['aram', 'cer']

VILLAGE = 'v_inn v_house_a v_house_b v_smithy v_store v_well v_statue v_stall_a v_stall_b v_cart v_lantern v_fence w_tower w_wall w_pillar v_table v_shed v_hammer v_tongs'.split()

# file, or a pattern (the first row that fits a file counts): pieces (None: any), most triangles, most KB, bones by number, clips,
# the height of its highest point in metres
TABLE = {
    'warrior.glb': dict(pieces=['body', 'sword'], triangles=8200, kb=2500, bones=MAN, clips=MOVES),
    'outfits/own_*': dict(triangles=8700, bones=MAN),  # what only one person or kind has, beside the outfit it belongs to
    'outfits/set_c_hacker.glb': dict(pieces=OUTFIT, triangles=8200, bones=MAN),
    'outfits/set_c_*': dict(pieces=OUTFIT[1:], triangles=7000, bones=MAN),  # worn under one's own head, as these two:
    'outfits/set_orc_equipment_head.glb': dict(pieces=OUTFIT[:1], triangles=2500, bones=MAN),
    **{f'outfits/set_{s}_{n}.glb': dict(pieces=OUTFIT[1:], triangles=8900, bones=MAN) for s in ('orc', 'nw') for n in [f'c_{c}' for c in CLASSES] + ['steel', 'plate', 'dark']},
    **{f'outfits/set_{s}{n}.glb': dict(pieces=OUTFIT[1:], triangles=8900, bones=MAN) for s in ('', 'orc_', 'nw_') for n in GEAR},  # gear sets, their forms, plain armours
    'outfits/set_s65_straja.glb': dict(pieces=OUTFIT, triangles=9400, bones=MAN),  # Gheorghe's, too
    'outfits/set_plate.glb': dict(pieces=OUTFIT[1:], triangles=8100, bones=MAN),
    'outfits/set_dark.glb': dict(pieces=OUTFIT[1:], triangles=8100, bones=MAN),
    **{f'outfits/set_m_{n}.glb': dict(pieces=OUTFIT, triangles=10500, bones=MAN) for n in ('bchief', 'ogre', 'monkeyking', 'demonlord', 'ro_n_gerila', 'ro_n_blajin')},  # chiefs and villagers in furs come alone
    'outfits/set_m_o*': dict(pieces=OUTFIT, triangles=9400, bones=MAN),  # the ridge's great ones come few at a time
    **{f'outfits/set_{n}*': dict(triangles=9600, bones=MAN) for n in ('m_ro_[!n]', 'm_ex_c_', 'm_d77_ransom', 'sg_', 'ie_', 'te_', 'so_', 'fa_', 'sn_', 'hot_')},  # some have no feet, some no face
    'outfits/*': dict(pieces=OUTFIT, triangles=8700, bones=MAN),
    'cosmetics/*': dict(triangles=1200, kb=80),  # relics beside a shoulder
    **{f'items/{t}.glb': dict(triangles=1400) for t in ('s*_vanator', 'ex_bow_*', 'ex_gauntlet_*', 'h_*_a', 'h_*_l')},  # bows carry the set's sign on both limbs, forms a crest
    'items/*': dict(triangles=1000),
    'wolf.glb': BEAST,
    'monsters/own_*': dict(triangles=4800, kb=250),  # worn over a beast
    'monsters/d77_trojan.glb': {**BEAST, 'kb': 300},
    'monsters/*': BEAST,
    'expeditions/so_dragon.glb': {**BEAST, 'triangles': 5500, 'clips': {'punch' if c == 'bite' else c: n + 5 * (c == 'bite') for c, n in BEAST['clips'].items()}},
    **{f'village/{n}.glb': dict(pieces=[n], triangles=8000, kb=620) for n in VILLAGE},
    'village/feasts.glb': dict(pieces='garlic threads eggs garland snowdrops sanziene wreath log pile embers stack river_cross standard cup'.split(), triangles=14500, kb=900),
    'village/customs.glb': dict(pieces=['birds', 'candle', 'blessed'] + [f'{k}_{f}' for k in ('swag', 'bunch') for f in 'andrei ignat boboteaza dragobete martisor paste rusalii sanziene sumedru'.split()][1:], triangles=10500, kb=560),
    'village/cemetery.glb': dict(pieces=['gate', 'cross_a', 'cross_b', 'cross_c', 'mound', 'lamp'] + [f'fallen_{c}' for c in ['razboinic'] + CLASSES] + [f'killer_{k}' for k in 'wolf bear jelly bandit strigoi machine chief any'.split()], triangles=5000),
    'village/tables.glb': dict(pieces=['table', 'chair', 'board', 'remi', 'rack'], triangles=5000),
    'village/v_anvil.glb': dict(pieces=['v_anvil'], triangles=1000, top=0.79),
    'world/fir_*': dict(pieces=['near', 'far', 'middle'], triangles=1700, kb=140),
    **{f'world/{n}.glb': dict(triangles=1700, kb=140) for n in ('beech', 'birch', 'larch')},  # they clothe the mountains
    'world/cliff_*': dict(triangles=600, kb=60),
    'world/boulder_*': dict(pieces=['boulder'], triangles=250),
    'crypt/cr_skulls.glb': dict(triangles=3700, kb=190),
    'crypt/cr_*': dict(triangles=1700, kb=130),
    'subnet/sn_*': dict(triangles=2200, kb=150),  # inside the expeditions
    'expeditions/fa_*': dict(triangles=2600, kb=190),
    'expeditions/te_*': dict(triangles=2600, kb=180),
    'expeditions/[is][ego]_*': dict(triangles=2500, kb=150),
    'world/crag_1.glb': dict(pieces=['crag_1'], triangles=1300),
    'world/crag_2.glb': dict(pieces=['crag_2'], triangles=1300),
    'world/fern.glb': dict(pieces=['fern'], triangles=150),
    'world/stump.glb': dict(pieces=['stump'], triangles=400),
    **{f'cyber/cb_{n}.glb': dict(pieces=['walls', 'lines'], triangles=500, kb=50) for n in ('a1', 'a2', 'c1', 'c2', 'd1', 'd2', 'e1')},
    **{f'cyber/cp_{n}.glb': dict(pieces=[f'cp_{n}'], triangles=1050, kb=80) for n in ('car', 'lamp', 'vend', 'food', 'kiosk', 'sign')},
    **{f'district77/d77_{n}.glb': dict(pieces=[f'd77_{n}'], triangles=400, kb=40, top=1) for n in ('monolith', 'antenna', 'block', 'pylon', 'rack', 'vault')},
    'district77/d77_ice.glb': dict(pieces=['ice', 'papers'], triangles=400, kb=40, top=1),
    'district77/d77_terminal.glb': dict(pieces=['terminal', 'screen'], triangles=400, kb=40, top=1),
    'district77/dec_device.glb': dict(pieces=['dec_device'], triangles=1200, kb=80, top=0.66),
    **{f'jungle/jg_{n}.glb': dict(pieces=['near', 'middle', 'far'], triangles=1800, kb=140) for n in ('tree_a', 'palm')},
    'jungle/jg_ruin.glb': dict(triangles=3000, kb=220),
    'jungle/pl_*': dict(triangles=400, kb=30),
    'outposts/o_fort.glb': dict(triangles=3000, kb=250),
    'fx/meteors.glb': dict(pieces=['fist', 'tooth', 'loaf', 'egg'], triangles=1400, kb=110),
    **{f'fx/glitch_{n}.glb': dict(triangles=400, kb=40) for n in ('visor', 'spine')},
    'camps/camp_palisade.glb': dict(triangles=400, kb=40, top=2.6),
    'camps/hot_heart.glb': dict(pieces=['heart', 'cage'], triangles=1300, kb=110, bones=['root', 'heart'], clips=dict(idle=36, hit=15, death=45)),
    'marches/ex_castle_*_far.glb': dict(triangles=1600, kb=150),
    'marches/ex_castle_*.glb': dict(triangles=9000, kb=700),
    'marches/ex_oak.glb': dict(pieces=['ex_oak', 'far'], triangles=1300, kb=100),  # thousands stand there
    'marches/ex_pine.glb': dict(pieces=['ex_pine', 'far'], triangles=1300, kb=100),
    'marches/ex_*_far.glb': dict(triangles=400, kb=40),
    'marches/ex_crag.glb': dict(triangles=600, kb=50),
    'marches/ex_*.glb': dict(triangles=2500),
    **{f'mioritic/mi_{n}{more}.glb': dict(triangles=40 if more else 150, kb=20) for n in ('flori', 'stuf') for more in ('', '_low')},
    'mioritic/mi_*.glb': dict(triangles=2200),
    'fx/glitch_fir_*': dict(pieces=['glitch_fir'], triangles=3700),
}

# icons, 112 pixels wide: items of the catalogue, and skills by class, path and calling
ITEMS = """w_iron w_broad w_curved w_great w_knight w_elven w_claymore w_rune w_shadow w_dragon w_staff w_crystal w_arcane w_bow w_longbow w_elfbow
w_dagger w_kris w_fang w_mace w_holy w_sceptre w_keyboard w_mechkb w_quantumkb s_wood s_iron s_knight s_tower s_dragon
h_leather h_iron h_horn h_knight h_great h_dragon a_leather a_chain a_scale a_plate a_dark g_leather g_steel g_plate g_dark b_leather b_steel b_plate b_dark""".split()
PATHS = 'zid furie umbra otrava fiara soim gheata focul lumina judecata glitch botnet'.split()
ICONS = [f'assets/items/icons/{i}.png' for i in ITEMS + [f'sk_{n}' for n in range(4)] + [f'sk_{c}_{n}' for c in ('vanator', 'mag', 'ocrotitor', 'asasin', 'hacker') for n in range(4)]]
ICONS += [f'ui/icons/sk_{p}_{n}.png' for p in PATHS for n in (0, 1)] + [f'ui/icons/sk_{c}_{n}.png' for c in ('secerator', 'totemist', 'evocator', 'hacker') for n in range(3)]


OWN = set(OUTFIT) | {'p_more'}


def wrong(path, pieces=None, triangles=6000, kb=512, bones=(), clips={}, top=None):
    """What is not as it should be with one file, as texts."""
    data = open(path, 'rb').read()
    j = json.loads(data[20 : 20 + struct.unpack('<I', data[12:16])[0]])
    at, node = j['accessors'], [n.get('name') for n in j['nodes']]
    has = [n['name'] for n in j['nodes'] if 'mesh' in n]
    if pieces and has != pieces or 'outfits/own_' in path and not OWN.issuperset(has):
        yield f'its pieces are {has}'
    n = sum(at[p['indices']]['count'] // 3 for m in j['meshes'] for p in m['primitives'])
    if n > triangles:
        yield f'{n} triangles, at most {triangles}'
    if len(data) > kb * 1024:
        yield f'{len(data) // 1024} KB, at most {kb}'
    high = max(at[p['attributes']['POSITION']]['max'][1] for m in j['meshes'] for p in m['primitives'])
    if top and abs(high - top) > 0.005:
        yield f'it is {high:.3f} m high, not {top}'
    for i in j.get('images', []):
        if 'uri' in i and not os.path.exists(os.path.join(os.path.dirname(path), i['uri'])):
            yield f'its picture {i["uri"]} is missing'
    joints = [node[i] for i in j['skins'][0]['joints']] if 'skins' in j else []
    yield from (f'bone {i} is {joints[i] if i < len(joints) else None}, not {b}' for i, b in enumerate(bones) if joints[i : i + 1] != [b])
    made = {a['name']: max(at[s['input']]['max'][0] for s in a['samplers']) for a in j.get('animations', [])}
    for c, frames in clips.items():
        if c not in made:
            yield f'clip {c} is missing'
        elif abs(made[c] * 30 - frames) > 0.01:
            yield f'clip {c} lasts {made[c] * 30:.2f} frames, not {frames}'


def stale():
    """Simpler forms whose model has other corners by now: the game makes them anew at each start until `art/make tiers` does."""
    for folder in ('lodtiers', '../shadowforms'):
        index = os.path.join(ASSETS, folder, 'index.json')
        for key, (_, corners) in (json.load(open(index)) if os.path.exists(index) else {}).items():
            model, name = key.split('::')
            path = os.path.join(ASSETS, '..', model)
            if not os.path.exists(path):
                yield f'{index}: there is no {model} any more'
                continue
            data = open(path, 'rb').read()
            j = json.loads(data[20 : 20 + struct.unpack('<I', data[12:16])[0]])
            if corners not in [sum(j['accessors'][p['attributes']['POSITION']]['count'] for p in m['primitives']) for m in j['meshes'] if m['name'] == name]:
                yield f'{key}: its simpler forms were made for another shape'


def files(pattern):
    """The kept files of a row."""
    return sorted(os.path.relpath(f, ASSETS) for f in glob.glob(f'{ASSETS}/{pattern}') if f.endswith('.glb')) or [pattern]


# Made and shipped when their places are built, since some change what is solid: each takes its word out of here.
COMING = ('camps/', 'cosmetics/', 'district77/', 'fx/glitch_spine', 'fx/glitch_visor', 'fx/meteors', 'marches/', 'mioritic/',
          'village/cemetery', 'village/feasts')


if __name__ == '__main__':
    bad, seen = 0, set()
    for pattern, row in TABLE.items():
        for f in files(pattern):
            if f in seen or sys.argv[1:] and f not in sys.argv[1:]:
                continue
            seen.add(f)
            if f.startswith(COMING) and not os.path.exists(f'{ASSETS}/{f}'):
                continue
            faults = list(wrong(f'{ASSETS}/{f}', **row)) if os.path.exists(f'{ASSETS}/{f}') else ['is missing']
            bad += len(faults)
            print('\n'.join(f'{f}: {t}' for t in faults) or f'{f}: as expected')
    for icon in () if sys.argv[1:] else ICONS:
        path = os.path.join(ASSETS, '..', icon)
        if not os.path.exists(path) or open(path, 'rb').read(24)[16:] != struct.pack('>II', 112, 112):
            print(f'{icon}: no icon of 112 pixels')
            bad += 1
    if not sys.argv[1:] and open(figures.LIST).read() != figures.figures():
        print('assets/figures.txt is old: art/figures.py writes it')
        bad += 1
    for text in () if sys.argv[1:] else stale():
        print(text)
        bad += 1
    sys.exit(bad > 0)

"""Pictures of kept outfits in seconds, what one can see through, and whose outlines are alike. Called by art/people/make, which tells how."""
import itertools, os, sys
from multiprocessing import Pool

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path[:0] = [HERE, os.path.dirname(HERE)]
import numpy as np
from gaps import gaps
from lib.people.model import ASSETS
from lib.people.strip import covered, figure, standing, turns, worn
from moves.body import clips

OUTFITS = sorted(f[:-4] for f in os.listdir(f'{ASSETS}/outfits'))


# who is met together: their black shapes must differ
LANDS = dict(
    village='own_merchant own_hotarnic own_vera own_aurel own_crypt set_m_fv_smith set_m_fv_baba set_npc_captain',
    marches='set_m_ro_n_sanziana set_m_ro_n_blajin set_m_ro_n_valva set_m_ro_n_solomonar set_m_ro_n_ursitoare set_m_ro_n_gerila set_m_ro_n_ochila set_m_ro_n_stima set_m_fv_dochia',
    wood='set_m_bandit set_m_thrower set_m_bchief set_m_goblin set_m_gshaman own_ilinca own_broker own_kira set_m_d77_root',
    ruins='set_m_zombie set_m_ghoul set_m_lizard set_m_witch set_m_skeleton set_m_skarcher set_m_ghost set_m_cultist set_m_bknight own_lich',
    ridge='set_m_orc set_m_oshaman set_m_ochief set_m_troll set_m_golem set_m_iceel set_m_ogre own_w_titan',
    jungle='set_m_monkey own_monkey_spit own_monkey_thief own_monkey_brute set_m_monkeyking own_d_guard own_d_warden own_elite',
    fields='set_m_ro_iele set_m_ro_moroi set_m_ro_strigoi set_m_ro_pricolici set_m_ro_santoader set_m_ro_joimarita set_m_ro_capcaun set_m_ro_fata_padurii set_m_ro_omul_padurii set_m_ro_muma_padurii set_m_ro_martolea set_m_ro_samca set_m_ro_zburator set_m_ro_statu_palma',
    waters='set_m_ro_stima set_m_ro_faraoanca set_m_ro_duh_inecat set_m_ro_vantoasa set_m_ro_valva_apei set_m_ro_balaur_mare set_m_ro_valva_neagra set_m_ro_zmeu_arama set_m_ro_zmeoaica set_m_ro_drac set_m_ro_avestita set_m_ro_strigoi_voievod',
    heights='set_m_ro_varcolac set_m_ro_urias set_m_ro_murgila set_m_ro_miezila set_m_ro_zorila set_m_ro_solomonar_ratacit set_m_ro_zmeu_fier set_m_ro_balaur_furtuna set_m_ro_scaraoschi set_m_ro_capcaun_rege',
    city='set_m_cyber_actor set_m_ex_c_sentinel set_m_ex_c_scrapper set_m_ex_c_mirage set_m_ex_c_conductor set_m_ex_c_biosynth set_m_ex_c_null set_m_ex_c_archivist set_m_ex_c_overmind set_m_d77_ransom set_fa_worker set_fa_enforcer set_fa_overseer set_sn_warden set_sn_vat',
    expeditions='set_sg_thrall set_sg_guard set_sg_voivode set_ie_dancer set_ie_watcher set_ie_queen set_te_vine set_te_keeper set_te_warden set_so_apprentice set_so_master',
    feasts='set_fe_capra set_fe_paparuda set_fe_calusar own_fe_mut set_fe_preot set_ada',
    tower='set_m_demon own_t_guard own_t_chief set_m_warlock own_t_archlock set_m_demonlord',
)


def dressed(name):
    """An outfit as it is worn: with a head where it has none, and one's own pieces over what they belong to."""
    import importlib

    try:
        page = importlib.import_module('outfits.' + name) if name[:4] == 'own_' else None
    except ModuleNotFoundError:
        return None
    P = worn('outfits/' + (page.OVER if page else name), named=True)
    if 'p_head' not in P:
        P['p_head'] = worn('outfits/set_red', named=True)['p_head']
    return list({**P, **(worn('outfits/' + name, named=True) if page else {})}.values())


# Bones, splinters, wheels and heads alone: one is meant to see through these.
OPEN = set('set_m_ghoul set_m_skeleton set_m_skarcher set_m_iceel set_m_ro_strigoi set_m_ex_c_null set_orc_equipment_head set_sn_core set_sn_drone set_sn_warden set_te_vine set_hot_heart'.split())


def slits(pieces, T):
    """How many of 72 views show the world through his trunk, and the largest slit in square centimetres."""
    found, stands = [], standing(pieces, T)
    for yaw in range(0, 360, 15):
        for tilt in (0, 9, 24):
            seen = covered(stands, yaw, tilt, 0.14, 1.27, 0.87, 250)  # down to where the legs part
            found.append((~seen).sum() / 6.25)
    found = np.array(found)
    return (found > 1.2).sum(), found.max()


def holes(name):
    """What slits() finds in an outfit; none in one that is open on purpose, or that nobody wears."""
    pieces = None if name in OPEN else dressed(name)
    return pieces and slits(pieces, IDLE)


def shade(pieces, T):
    """His black shape from behind, 128 rows high."""
    m = covered(standing(pieces, T), 180, 6, 2.6, 2.9, -0.1, 60)
    rows = np.flatnonzero(m.any(1))
    m = m[rows[0] : rows[-1] + 1]
    y, x = (np.arange(128) * len(m) / 128).astype(int), ((np.arange(200) - 100) * len(m) / 128 + m.shape[1] / 2).astype(int)
    return m[y][:, np.clip(x, 0, m.shape[1] - 1)] & ((x >= 0) & (x < m.shape[1]))


def outlines(T):
    """Prints who can be taken for another one of his land: the share of their joint area that both cover."""
    for land, names in LANDS.items():
        shades = {n: shade(dressed(n), T) for n in names.split() if n in OUTFITS}  # feasts' clothes come with the feasts
        for a, b in itertools.combinations(shades, 2):
            if (same := (shades[a] & shades[b]).sum() / (shades[a] | shades[b]).sum()) > 0.8:
                print(f'{land}: {a} and {b} share {same:.2f}')


def everybody(T, path):
    """All lands on one sheet, each figure from in front and from behind."""
    from PIL import Image

    rows = []
    for names in LANDS.values():
        tiles = [figure(dressed(n), T, yaw, 8, 1.25, 2.75, -0.1, 92) for n in names.split() if n in OUTFITS for yaw in (-28, 180)]
        rows += [np.hstack(tiles)] if tiles else []
    wide = max(r.shape[1] for r in rows)
    rows = [np.pad(r, ((0, 0), (0, wide - r.shape[1]), (0, 0)), constant_values=0.35) for r in rows]
    Image.fromarray((np.vstack(rows) * 255).astype(np.uint8)).save(path, quality=78, optimize=True)


IDLE = clips()['idle'].frames()[12]

if __name__ == '__main__':
    idle = IDLE
    if sys.argv[1:] == ['outlines']:
        sys.exit(outlines(idle))
    if sys.argv[1:] == ['everybody']:
        sys.exit(everybody(idle, 'docs/art/everybody.jpg'))
    asked = [a for a in sys.argv[1:] if a not in ('slits', 'sheet')]
    names = [a for a in asked if a in OUTFITS] if asked else OUTFITS
    alone = 'slits' in sys.argv
    with Pool(4) as pool:
        found = pool.map(holes, names, 4)
    for name, hole in zip(names, found):
        if hole and (hole[0] or not alone):
            print(f'{name}: one sees through his trunk in {hole[0]} of 72 views, by {hole[1]:.1f} cm2')
        if hole and not alone:
            turns(f'build/art/{name}.png', [dressed(name)], idle)
            print(f'build/art/{name}.png')
    between = gaps(OUTFITS) if alone else []
    for piece, name, under in between:
        print(f'{name}: one sees between its {piece} and the armour of {", ".join(under)}, {max(under.values()):.0f} cm2 in all moves')
    sys.exit(alone and (bool(between) or any(hole and hole[0] for hole in found)))

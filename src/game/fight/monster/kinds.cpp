/*
 * Builds the table of monster kinds at compile time and answers lookups and sums on it. Rows are
 * written out in full or made by distant(), whose result changed() may alter. BY_KEY holds the
 * rows' numbers sorted by key, and find() searches it for find_kind(), kind_of() and kind_name().
 * The rows are constant and shared, so life, damage and pay are worked out on request from a row's
 * factors and a level, and elite() hands out an altered copy. The order of definitions counts:
 * rows, index, find(), then the constants and checks that call it.
 */
#include "game/fight/monster/kinds.h"
#include <algorithm>
#include <array>
#include "engine/base/random.h"

namespace {
using enum Move;
using enum Kind::Style;
using enum Kind::Spell;
using enum Kind::Missile;
using enum Kind::Shape;
using Gait = Kind::Gait;

// A gait that names only some moves keeps Gait's defaults for the rest: GUARDED and CHANTING still
// walk with WALK and run with RUN. HOVERING sets all three to the same pose, so a floating figure
// never moves its legs as if it stepped.
constexpr Gait GUARDED{.idle = GUARD}, CHANTING{.idle = CAST_IDLE}, HOVERING{CAST_IDLE, CAST_IDLE, CAST_IDLE};
// SHAMBLING has no run of its own and shows Z_WALK even at full speed, while PROWLING keeps the
// default RUN. HEAVY stands and strolls like anybody but runs with the walking move, which suits
// the slow golem and the Titan.
constexpr Gait SHAMBLING{Z_IDLE, Z_WALK, Z_WALK}, PROWLING{.idle = Z_IDLE, .walk = Z_WALK}, HEAVY{.run = WALK};
constexpr Color GHOSTLY(0.55, 0.8, 1.0);

/// The folk of the Nine Marches and of outer Cybercity are alike but for rank and style.
constexpr Kind distant(const char* key, const char* name, const char* elements, int rank, Kind::Style style, std::optional<Kind::Spell> spell = {}) {
  struct Grade { double hp, dmg, xp, scale; };
  // Indexed by rank, so the order must stay that of Kind::Rank: ORDINARY, STRONG, CHIEF. A rank
  // outside 0 to 2 in a row of ROWS would not compile, because the table is a constant expression
  // and the index would leave the array.
  constexpr Grade GRADES[] = {{1.1, 1.05, 1.6, 1}, {1.8, 1.05, 2.3, 1.12}, {20, 4, 14, 1.5}};
  const Grade& g = GRADES[rank];
  // The values go in by position and so depend on the order of Kind's fields; 0.85 is the speed
  // and 14 the sight. The model stays empty, which makes model() derive the outfit from the key.
  Kind k{key, name, elements, g.hp, g.dmg, 0.85, 14, rank, g.xp, style, {{PUNCH}, {SK_HEAVY, 1.25}}, {HUMAN, "", g.scale}};
  // The key alone decides this: "ex_c_scrapper" becomes a machine, "ro_moroi" does not. A new row
  // for outer Cybercity therefore needs the prefix.
  k.machine = k.in("ex_c_");
  if (style == RANGED) {
    // Replaces the two close blows set above instead of adding to them, so a thrower has nothing
    // but its missile.
    k.attacks = {{THROW}};
    k.range = 12;
    k.proj = ROCK;
  }
  // The optional is what tells "no spell" from FIRE: Kind::spell is FIRE by default, so the field
  // itself can't show whether a kind casts. This block comes after the one for RANGED and would
  // overrule its blows and range if a row asked for both.
  if (spell) {
    k.attacks = {{CAST}};
    k.range = 11;
    k.spell = *spell;
    // A BOSS fights close unless this is set. "ex_c_overmind" is given FIRE and so keeps 11 metres
    // away and casts, while "ro_capcaun" is given no spell and keeps its punches.
    k.caster_boss = style == BOSS;
    // Only a CASTER stands chanting; a chief that casts keeps the default gait.
    if (style == CASTER) k.gait = CHANTING;
  }
  return k;
}
// Takes the row by value, lets `change` edit that copy and returns it, so a row from distant() can
// differ in a detail and still be a constant expression. The change comes last and wins over the
// grade: "ro_statu_palma" gets the life and damage of a chief, but its scale falls from 1.5 to
// 0.72.
constexpr Kind changed(Kind k, auto change) {
  change(k);
  return k;
}

// clang-format off
constexpr Kind ROWS[] = {
    // key, name, elements                                   life  dmg   speed see rank xp   style, blows
    //     figure, and what is particular

    // The Valley
    {"slime", "Gelatină verde", "A",                         0.55, 0.6,  0.45, 8,  0, 0.7,   MELEE, {{LUNGE}},
        {SLIME, .color = Color(0.35, 0.85, 0.35)}},
    {"fox", "Vulpe roșie", "P",                              0.65, 0.7,  1.05, 10, 0, 0.8,   MELEE, {{BITE}},
        {QUAD, "fox", 0.36}},
    {"boar", "Mistreț", "P",                                 1.2,  1,    0.95, 10, 0, 1.1,   CHARGER, {{BITE}},
        {QUAD, "boar", 0.42}},
    {"wolf", "Lup sălbatic", "P",                            1,    1,    1,    11, 0, 1,     MELEE, {{BITE}},
        {QUAD, "wolf", 0.5}, .social = true},
    {"bandit", "Tâlhar", "P",                                1.1,  1.1,  0.9,  12, 0, 1.2,   MELEE, {{SLASH}, {BACKSLASH, 0.9}, {THRUST, 1.1}},
        {HUMAN, "m_bandit", .weapon = "w_iron"}, .social = true, .gait = GUARDED},
    {"thrower", "Aruncător de cuțite", "P",                  0.85, 1,    0.9,  15, 0, 1.2,   RANGED, {{THROW}},
        {HUMAN, "m_thrower", 0.97}, .social = true, .range = 10, .proj = KNIFE},
    {"bchief", "Barbă-Neagră, căpetenia tâlharilor", "PN",   9,    1.8,  0.9,  14, 2, 14,    BOSS, {{SLASH}, {SK_HEAVY, 1.6}, {BACKSLASH}},
        {HUMAN, "m_bchief", 1.15, .weapon = "w_broad"}, .social = true, .minion = "bandit", .gait = GUARDED},
    {"wolf_grey", "Lup cenușiu", "P",                        1.1,  1.05, 1.05, 12, 0, 1.05,  MELEE, {{BITE}},
        {QUAD, "wolf", 0.56, .tint = Color(0.62, 0.62, 0.66)}, .social = true},
    {"goblin", "Spiriduș", "V",                              0.8,  0.9,  1,    11, 0, 0.95,  MELEE, {{SLASH}, {PUNCH, 0.8}, {THRUST, 1.1}},
        {HUMAN, "m_goblin", 0.66, .weapon = "w_dagger"}, .social = true},
    {"gshaman", "Șaman spiriduș", "V",                       0.8,  1.2,  0.85, 14, 0, 1.3,   CASTER, {{CAST}},
        {HUMAN, "m_gshaman", 0.68, .weapon = "w_staff"}, .social = true, .range = 11, .spell = POISON, .gait = CHANTING},
    {"bear", "Urs brun", "P",                                2.2,  1.4,  0.85, 10, 1, 2.2,   MELEE, {{BITE}},
        {QUAD, "bear", 0.62}},
    {"panther", "Panteră neagră", "P",                       1.2,  1.3,  1.2,  12, 0, 1.3,   MELEE, {{BITE}},
        {QUAD, "panther", 0.48}},
    {"wolfking", "Colț-de-Argint, regele lupilor", "PV",     10,   1.7,  1.15, 14, 2, 14,    BOSS, {{BITE}},
        {QUAD, "wolf", 0.95, .tint = Color(0.85, 0.88, 0.95)}, .social = true, .minion = "wolf_grey"},
    {"zombie", "Mort umblător", "N",                         1.3,  1.1,  0.45, 10, 0, 1.1,   MELEE, {{Z_ATTACK}},
        {HUMAN, "m_zombie"}, .social = true, .gait = SHAMBLING},
    {"ghoul", "Ghul", "N",                                   1,    1.25, 1.15, 13, 0, 1.2,   MELEE, {{Z_ATTACK}, {PUNCH, 0.9}},
        {HUMAN, "m_ghoul", 0.95}, .social = true, .gait = PROWLING},
    {"slime_p", "Gelatină otrăvită", "A",                    0.9,  0.9,  0.5,  9,  0, 0.9,   MELEE, {{LUNGE}},
        {SLIME, .color = Color(0.55, 0.25, 0.75)}, .poison = true},
    {"lizard", "Om-șopârlă", "A",                            1.25, 1.2,  1,    12, 0, 1.25,  MELEE, {{THRUST}, {SLASH, 0.9}},
        {HUMAN, "m_lizard", 1.05, .weapon = "w_spear"}, .social = true, .gait = GUARDED},
    {"witch", "Baba Hârca, vrăjitoarea mlaștinii", "NA",     8,    1.55, 0.8,  16, 2, 15,    BOSS, {{CAST}},
        {HUMAN, "m_witch", .weapon = "w_staff"}, .social = true, .range = 12, .spell = POISON, .minion = "zombie", .caster_boss = true, .gait = CHANTING},
    {"skeleton", "Schelet războinic", "N",                   1.2,  1.2,  0.85, 12, 0, 1.2,   MELEE, {{SLASH}, {BACKSLASH}},
        {HUMAN, "m_skeleton", .weapon = "w_curved"}, .social = true, .gait = GUARDED},
    {"skarcher", "Schelet arcaș", "N",                       0.9,  1.15, 0.8,  17, 0, 1.25,  RANGED, {{THROW}},
        {HUMAN, "m_skarcher"}, .social = true, .range = 12, .proj = BONE},
    {"ghost", "Strigoi", "N",                                1,    1.3,  0.9,  14, 0, 1.35,  CASTER, {{CAST}},
        {HUMAN, "m_ghost", .veil = GHOSTLY, .floats = 0.35}, .social = true, .range = 10, .spell = FROST, .gait = HOVERING},
    {"cultist", "Cultist", "N",                              1,    1.35, 0.85, 14, 0, 1.35,  CASTER, {{CAST}},
        {HUMAN, "m_cultist", .weapon = "w_dagger"}, .social = true, .range = 11, .spell = FIRE, .gait = CHANTING},
    {"bknight", "Cavaler negru", "N",                        2.4,  1.5,  0.8,  12, 1, 2.5,   MELEE, {{SLASH}, {SK_HEAVY, 1.5}, {BACKSLASH}},
        {HUMAN, "m_bknight", 1.1, .weapon = "w_great"}, .gait = GUARDED},
    {"lich", "Morgoth Nemuritorul, stăpânul ruinelor", "NV", 11,   2,    0.85, 16, 2, 16,    BOSS, {{SLASH}, {SK_HEAVY, 1.6}, {SW_SPIN, 1.3}},
        {HUMAN, "m_bknight", 1.35, .weapon = "w_great", .tint = Color(0.55, 0.65, 1)}, .social = true, .minion = "skeleton", .gait = GUARDED},
    {"orc", "Orc războinic", "P",                            1.35, 1.3,  0.95, 12, 0, 1.3,   MELEE, {{SLASH}, {BACKSLASH}, {SK_HEAVY, 1.4}},
        {HUMAN, "m_orc", 1.12, .weapon = "w_axe"}, .social = true, .gait = GUARDED},
    {"oshaman", "Șaman orc", "P",                            1.1,  1.45, 0.85, 15, 0, 1.45,  CASTER, {{CAST}},
        {HUMAN, "m_oshaman", 1.08, .weapon = "w_staff"}, .social = true, .range = 12, .spell = FIRE, .gait = CHANTING},
    {"ochief", "Căpetenie orcă", "P",                        2.8,  1.6,  0.9,  13, 1, 2.8,   MELEE, {{SLASH}, {SK_HEAVY, 1.5}, {SW_SPIN, 1.2}},
        {HUMAN, "m_ochief", 1.25, .weapon = "w_axe"}, .social = true, .gait = GUARDED},
    {"wolf_white", "Lup alb", "P",                           1.2,  1.2,  1.1,  13, 0, 1.15,  MELEE, {{BITE}},
        {QUAD, "wolf", 0.6, .tint = Color(0.95, 0.96, 1)}, .social = true},
    {"pbear", "Urs polar", "P",                              2.4,  1.5,  0.85, 10, 1, 2.4,   MELEE, {{BITE}},
        {QUAD, "pbear", 0.7, .tint = Color(0.97, 0.97, 1)}},
    {"troll", "Trol de munte", "P",                          3,    1.7,  0.75, 11, 1, 3,     MELEE, {{PUNCH}, {PUNCH2, 0.9}, {SK_HEAVY, 1.5}},
        {HUMAN, "m_troll", 1.45}},
    {"golem", "Golem de piatră", "P",                        3.6,  1.8,  0.6,  10, 1, 3.4,   MELEE, {{PUNCH}, {SK_HEAVY, 1.6}},
        {HUMAN, "m_golem", 1.5}, .gait = HEAVY},
    {"iceel", "Duh de gheață", "A",                          1.3,  1.5,  0.85, 15, 0, 1.5,   CASTER, {{CAST}},
        {HUMAN, "m_iceel", 1.05, .floats = 0.25}, .social = true, .range = 12, .spell = FROST, .gait = HOVERING},
    {"ogre", "Gorgo, regele munților", "PN",                 14,   2.2,  0.8,  15, 2, 20,    BOSS, {{PUNCH}, {SK_HEAVY, 1.7}, {PUNCH2}},
        {HUMAN, "m_ogre", 1.75}, .social = true, .minion = "orc"},

    // The jungle
    {"monkey", "Maimuță mutantă", "P",                       1,    1.15, 1.15, 13, 0, 1.3,   MELEE, {{PUNCH}, {PUNCH2, 0.9}, {SK_HEAVY, 1.1}},
        {HUMAN, "m_monkey", 0.95, .fallback = "m_goblin"}, .social = true},
    {"monkey_spit", "Maimuță scuipătoare", "P",              0.85, 1.1,  1.05, 16, 0, 1.35,  RANGED, {{THROW}},
        {HUMAN, "m_monkey", 0.85, .fallback = "m_goblin", .tint = Color(0.7, 1, 0.6)}, .social = true, .range = 11, .proj = ROCK},
    {"monkey_brute", "Gorilă mutantă", "P",                  2.6,  1.6,  0.9,  12, 1, 2.7,   CHARGER, {{PUNCH}, {SK_HEAVY, 1.5}, {PUNCH2}},
        {HUMAN, "m_monkey", 1.45, .fallback = "m_troll", .tint = Color(0.75, 0.6, 0.95)}},
    {"monkey_thief", "Maimuță hoață", "P",                   0.75, 0.7,  1.3,  14, 0, 1.6,   MELEE, {{PUNCH}},
        {HUMAN, "m_monkey", 0.75, .fallback = "m_goblin", .tint = Color(1, 0.85, 0.45)}, .thief = true},
    {"monkeyking", "Regele Maimuțelor Mutante", "PV",        15,   2,    1,    18, 2, 22,    BOSS, {{PUNCH}, {SK_HEAVY, 1.7}, {SW_SPIN, 1.3}},
        {HUMAN, "m_monkeyking", 1.8, .fallback = "m_troll"}, .social = true, .minion = "monkey", .charges = true},

    // Cybercity
    {"c_drone", "Dronă de pază", "O",                        0.8,  1.05, 1.15, 18, 0, 1.3,   RANGED, {{THROW}},
        {DRONE, .floats = 1.7}, .social = true, .range = 10, .proj = LASER, .machine = true, .alarm = 16},
    {"c_turret", "Turelă de securitate", "O",                1.8,  1.25, 0,    17, 1, 2,     RANGED, {{THROW}},
        {TURRET}, .range = 17, .proj = LASER, .machine = true},
    {"c_punk", "Netrunner rebel", "M",                       1.1,  1.2,  1.05, 13, 0, 1.3,   MELEE, {{SLASH}, {PUNCH, 0.9}, {BACKSLASH}},
        {HUMAN, "m_cyber_actor", .weapon = "w_keyboard", .tint = Color(1, 0.55, 0.6)}, .social = true},
    {"c_thrower", "Pirat de date", "C",                      0.9,  1.15, 1,    16, 0, 1.35,  RANGED, {{THROW}},
        {HUMAN, "m_cyber_actor", 0.97, .tint = Color(0.6, 1, 0.7)}, .social = true, .range = 11, .proj = CD},
    {"c_glitch", "Fantomă glitch", "C",                      1,    1.35, 0.95, 15, 0, 1.45,  CASTER, {{CAST}},
        {HUMAN, "m_cyber_actor", .veil = Color(0.75, 0.4, 1), .floats = 0.3}, .social = true, .range = 11, .spell = EMP, .gait = HOVERING},
    {"c_android", "Android de securitate", "O",              2.5,  1.5,  0.85, 13, 1, 2.6,   MELEE, {{SLASH}, {SK_HEAVY, 1.5}, {THRUST, 1.1}},
        {HUMAN, "m_bknight", 1.12, .weapon = "w_great", .tint = Color(0.45, 0.9, 1.1)}, .machine = true, .guard = 0.2, .guard_back = 6, .gait = GUARDED},
    {"c_nexus", "NEXUS-9, mintea orașului", "CL",            16,   2,    0.9,  20, 2, 24,    BOSS, {{CAST}},
        {HUMAN, "m_bknight", 1.85, .weapon = "w_great", .veil = Color(0.3, 0.85, 0.95), .floats = 0.4}, .social = true, .range = 12, .spell = EMP, .minion = "c_drone", .caster_boss = true, .machine = true, .alarm = 30, .gait = HOVERING},
    distant("ex_c_sentinel", "Santinela fotonică", "L", 0, RANGED),
    distant("ex_c_scrapper", "Dezmembrator industrial", "O", 0, MELEE),
    distant("ex_c_mirage", "Miraj holografic", "L", 0, CHARGER),
    distant("ex_c_conductor", "Dirijorul rețelei", "L", 1, CASTER, FIRE),
    distant("ex_c_biosynth", "Biosinteză rebelă", "M", 0, MELEE),
    distant("ex_c_null", "Executor NULL", "C", 0, CHARGER),
    distant("ex_c_archivist", "Arhivarul fracturat", "C", 0, CASTER, FIRE),
    distant("ex_c_overmind", "OMNIMIND", "CL", 2, BOSS, FIRE),

    // District 77
    {"d77_worm", "Viermele de rețea", "C",                   1.2,  1.05, 1,    15, 0, 1.8,   MELEE, {{BITE}},
        {D77, "m77_worm", .accent = Color(1, 0.71, 0.28), .height = 2, .ring = 1.1}, .social = true, .machine = true},
    {"d77_botnet", "Nod Botnet", "C",                        0.75, 0.95, 1.25, 18, 0, 1.4,   RANGED, {{THROW}},
        {D77, "m77_botnet", .accent = Color(0.49, 0.96, 0.77), .height = 1.1, .ring = 0.7, .hover = 1.1}, .social = true, .range = 12, .proj = LASER, .machine = true},
    {"d77_rootkit", "Rootkitul", "C",                        1.3,  1.2,  1.1,  12, 0, 1.9,   MELEE, {{BITE}, {LUNGE, 1.3}},
        {D77, "m77_rootkit", .accent = Color(0.5, 0.89, 1), .height = 1.9, .ring = 1.1}, .machine = true},
    {"d77_siren", "Sirena de Phishing", "C",                 1,    1.15, 0.8,  16, 0, 1.8,   CASTER, {{CAST}},
        {D77, "m77_siren", .accent = Color(1, 0.95, 0.66), .height = 2.2, .ring = 0.8, .hover = 0.5}, .range = 11, .spell = FIRE, .machine = true},
    {"d77_gc", "Colectorul de Gunoi", "C",                   2.2,  1.25, 0.7,  13, 0, 2.4,   MELEE, {{PUNCH}, {SK_HEAVY, 1.3}},
        {D77, "m77_gc_rig", .accent = Color(1, 0.48, 0.27), .height = 2.6, .ring = 1.5, .legs = true}, .social = true, .machine = true},
    {"d77_trojan", "Calul Troian", "C",                      6,    1.5,  0.85, 16, 1, 7,     MELEE, {{BITE}, {LUNGE, 1.4}},
        {QUAD, "d77_trojan", 1.25, .accent = Color(1, 0.71, 0.28), .ring = 2.2}, .social = true, .machine = true},
    {"d77_ransom", "Lordul Ransomware", "C",                 7.5,  1.7,  0.75, 16, 1, 8,     MELEE, {{PUNCH}, {SK_HEAVY, 1.5}},
        {HUMAN, "m_d77_ransom", 1.75, .accent = Color(0.5, 0.89, 1), .ring = 1.6}, .social = true, .machine = true},
    {"d77_warden", "Paznicul cartierului", "CO",             18,   1.9,  0.8,  22, 2, 16,    BOSS, {{PUNCH}, {SK_HEAVY, 1.4}},
        {D77, "m77_warden", .accent = Color(0.92, 0.95, 1), .height = 3.8, .ring = 2.1, .hover = 0.35, .obsidian = true, .glow = 0.4, .rim = 0.12, .label_height = 4.6}, .social = true, .minion = "d77_worm", .machine = true, .alarm = 30},
    {"d77_zeroday", "Zero-Day", "CL",                        78,   2.3,  0.7,  24, 2, 30,    BOSS, {{CAST}},
        {D77_ZERO, .accent = Color(0.92, 0.95, 1), .height = 18, .ring = 9, .hover = 0.6}, .social = true, .range = 14, .spell = EMP, .minion = "d77_rootkit", .caster_boss = true, .machine = true, .alarm = 30},

    // The Nine Marches
    distant("ro_iele", "Ielele poienii", "V", 0, CASTER, FIRE),
    distant("ro_moroi", "Moroiul hotarului", "N", 0, MELEE),
    distant("ro_strigoi", "Strigoiul de amurg", "N", 0, MELEE),
    distant("ro_pricolici", "Pricolici", "N", 1, CHARGER),
    distant("ro_santoader", "Calul lui Sântoader", "V", 0, CHARGER),
    distant("ro_joimarita", "Joimărița", "N", 0, CASTER, FIRE),
    distant("ro_capcaun", "Căpcăunul", "PN", 2, BOSS),
    distant("ro_fata_padurii", "Fata Pădurii", "P", 0, CASTER, POISON),
    distant("ro_omul_padurii", "Omul Pădurii", "P", 0, MELEE),
    distant("ro_muma_padurii", "Muma Pădurii", "NP", 0, CASTER, POISON),
    distant("ro_martolea", "Marțolea", "N", 1, CASTER, POISON),
    distant("ro_samca", "Samca", "N", 0, CHARGER),
    distant("ro_zburator", "Zburătorul", "V", 0, RANGED),
    changed(distant("ro_statu_palma", "Statu-Palmă-Barbă-Cot", "PV", 2, BOSS, POISON), [](Kind& k) { k.look.scale = 0.72; }),
    distant("ro_stima", "Știma răscolită", "A", 0, CASTER, FROST),
    distant("ro_faraoanca", "Faraoanca", "A", 0, RANGED),
    distant("ro_duh_inecat", "Strigoiul înecat", "AN", 0, MELEE),
    distant("ro_vantoasa", "Vântoasa", "V", 1, CASTER, FROST),
    distant("ro_valva_apei", "Vâlva apelor", "AN", 0, CASTER, FROST),
    distant("ro_balaur_mare", "Balaurul mării", "AV", 2, BOSS, FROST),
    distant("ro_valva_neagra", "Vâlva neagră", "PN", 0, CASTER, FIRE),
    distant("ro_zmeu_arama", "Zmeul de aramă", "PV", 0, MELEE),
    distant("ro_zmeoaica", "Zmeoaica cetății", "VN", 0, CASTER, FIRE),
    distant("ro_drac", "Dracul comorii", "NP", 1, RANGED),
    distant("ro_avestita", "Avestița", "NV", 0, CASTER, FIRE),
    changed(distant("ro_strigoi_voievod", "Voievodul Strigoilor", "NP", 2, BOSS), [](Kind& k) {
        // Faster than the 0.85 that distant() gives, and a little faster than a player's run,
        // which is 1.
        k.speed = 1.05;
        // The whole list is replaced. Three blows are the most that Attacks has room for; a fourth
        // would write past its array, which stops the build here because the row is evaluated at
        // compile time.
        k.attacks = {{PUNCH2}, {BACKSLASH, 1.3}, {SK_HEAVY, 1.4}};
    }),
    distant("ro_varcolac", "Vârcolacul eclipsei", "NP", 0, CHARGER),
    distant("ro_urias", "Uriașul de piatră", "P", 0, MELEE),
    distant("ro_murgila", "Murgilă cel înlănțuit", "N", 0, MELEE),
    distant("ro_miezila", "Miezilă", "NV", 1, CASTER, FROST),
    distant("ro_zorila", "Zorilă sub blestem", "VN", 0, RANGED),
    distant("ro_solomonar_ratacit", "Solomonarul rătăcit", "VA", 0, CASTER, FROST),
    distant("ro_zmeu_fier", "Zmeul de fier", "PV", 0, MELEE),
    distant("ro_balaur_furtuna", "Balaurul furtunii", "VA", 2, BOSS, FROST),
    distant("ro_scaraoschi", "Scaraoțchi", "NP", 2, BOSS, FIRE),
    changed(distant("ro_capcaun_rege", "Împăratul Căpcăunilor", "PN", 2, BOSS), [](Kind& k) { k.charges = true; }),

    // The crypt and the demon tower
    {"d_guard", "Străjer cu scut", "N",                      1.5,  1.15, 0.75, 16, 1, 2.2,   MELEE, {{SLASH}, {BACKSLASH}, {THRUST, 1.1}},
        {HUMAN, "m_bknight", 1.05, .weapon = "w_iron", .tint = Color(0.62, 0.7, 0.85)}, .guard = 0.12, .guard_back = 7, .gait = GUARDED},
    {"d_warden", "Străjerul Criptei", "NP",                  15,   1.6,  0.85, 26, 2, 22,    BOSS, {{SLASH}, {SK_HEAVY, 1.5}, {SW_SPIN, 1.2}},
        {HUMAN, "m_bknight", 1.6, .weapon = "w_great", .veil = GHOSTLY}, .minion = "skeleton", .charges = true, .guard = 0.3, .guard_back = 9, .gait = GUARDED},
    {"t_demon", "Demon", "N",                                1.3,  1.2,  0.95, 22, 0, 1.6,   MELEE, {{SLASH}, {PUNCH, 0.9}, {BACKSLASH}},
        {HUMAN, "m_demon", 1.1, .fallback = "m_bknight", .tint = Color(1, 0.55, 0.5)}, .social = true, .gait = GUARDED},
    {"t_warlock", "Vrăjitor demon", "N",                     1,    1.3,  0.85, 22, 0, 1.6,   CASTER, {{CAST}},
        {HUMAN, "m_warlock", 1.05, .fallback = "m_cultist"}, .social = true, .range = 11, .spell = FIRE, .gait = CHANTING},
    {"t_guard", "Străjer demon", "N",                        1.6,  1.15, 0.8,  22, 1, 2.4,   MELEE, {{SLASH}, {SK_HEAVY, 1.4}, {BACKSLASH}},
        {HUMAN, "m_demon", 1.15, .fallback = "m_bknight", .weapon = "w_great"}, .guard = 0.15, .guard_back = 7, .gait = GUARDED},
    {"t_chief", "Căpetenia demonilor", "NP",                 12,   1.6,  0.95, 30, 2, 16,    BOSS, {{SLASH}, {SK_HEAVY, 1.6}, {SW_SPIN, 1.3}},
        {HUMAN, "m_demon", 1.55, .fallback = "m_bknight", .weapon = "w_great"}, .charges = true, .gait = GUARDED},
    {"t_archlock", "Arhivrăjitorul", "NV",                   10,   1.8,  0.85, 30, 2, 16,    BOSS, {{CAST}},
        {HUMAN, "m_warlock", 1.45, .fallback = "m_cultist"}, .range = 12, .spell = FIRE, .caster_boss = true, .gait = CHANTING},
    {"t_lord", "Stăpânul Demonilor", "NP",                   24,   2,    0.95, 40, 2, 40,    BOSS, {{SLASH}, {SK_HEAVY, 1.7}, {SW_SPIN, 1.4}},
        {HUMAN, "m_demonlord", 2, .fallback = "m_bknight", .weapon = "w_great"}, .charges = true, .guard = 0.4, .guard_back = 10, .gait = GUARDED},
    {"t_totem", "Totem demonic", "N",                        3,    0,    0,    0,  1, 1,     NONE, {{IDLE, 0}},
        {TOTEM}},

    // World events, feasts and camps
    {"meteor", "Meteorit neon", "",                          22,   0,    0,    0,  1, 6,     NONE, {{IDLE, 0}},
        {METEOR}},
    {"glitch_core", "Nod corupt", "C",                       14,   1,    0,    0,  1, 4,     NONE, {{IDLE, 0}},
        {GLITCH_CORE, .scale = 3.4}},
    {"w_titan", "Titanul", "PV",                             30,   3,    0.7,  30, 2, 60,    BOSS, {{PUNCH}, {SK_HEAVY, 1.8}},
        {HUMAN, "m_golem", 4.5}, .minion = "golem", .charges = true, .guard = 0.25, .guard_back = 10, .world = true, .gait = HEAVY},
    {"p_strigoi_m", "Strigoi", "N",                          1,    1,    1,    16, 1, 3,     MELEE, {{SLASH}, {BACKSLASH, 0.9}, {THRUST, 1.15}},
        {PLAYER_GHOST}, .gait = GUARDED},
    {"p_strigoi_r", "Strigoi", "N",                          1,    1,    1,    16, 1, 3,     CASTER, {{CAST}},
        {PLAYER_GHOST}, .range = 11, .spell = FROST, .gait = CHANTING},
    {"fe_boar", "Mistrețul de Ignat", "P",                   26,   1.6,  1.05, 16, 2, 8,     CHARGER, {{BITE}},
        {QUAD, "boar", 1.25, .tint = Color(0.62, 0.5, 0.44)}},
    {"hot_heart", "Inima taberei", "",                       30,   0,    0,    0,  1, 0,     NONE, {{IDLE, 0}},
        {SUBNET, "hot_heart", .folder = "camps", .label_height = 3.6}, .machine = true},

    // Expeditions and the subnet
    {"sg_thrall", "Slugă a nopții", "N",                     2.8,  0.9,  0.9,  38, 0, 1,     MELEE, {{PUNCH}, {SK_HEAVY, 1.2}},
        {HUMAN, "sg_thrall"}},
    {"sg_guard", "Străjerul jurământului", "NP",             30,   1.1,  0.75, 38, 2, 1,     MELEE, {{PUNCH}, {SK_HEAVY, 1.2}},
        {HUMAN, "sg_guard", 1.25}},
    {"sg_voivode", "Voievodul fără răsărit", "NV",           54,   1.25, 0.8,  38, 2, 1,     BOSS, {{PUNCH}, {SK_HEAVY, 1.2}},
        {HUMAN, "sg_voivode", 1.5}},
    {"fa_worker", "Sudor autonom", "O",                      2.6,  0.85, 0.8,  38, 0, 1,     MELEE, {{PUNCH}},
        {SUBNET, "fa_worker", .folder = "expeditions", .label_height = 2.8}, .machine = true},
    {"fa_enforcer", "Paznicul Presei", "OL",                 27,   1.1,  0.65, 38, 2, 1,     MELEE, {{PUNCH}},
        {SUBNET, "fa_enforcer", .folder = "expeditions", .label_height = 3.4}, .machine = true, .own_reach = 2.4},
    {"fa_overseer", "Maistrul de Fier", "OC",                49,   1.2,  0.6,  38, 2, 1,     MELEE, {{PUNCH}},
        {SUBNET, "fa_overseer", .folder = "expeditions", .label_height = 4.2}, .machine = true, .own_reach = 2.5},
    {"sn_warden", "Paznicul Peroanelor", "OL",               24,   1,    0.65, 35, 2, 1,     NONE, {{CAST}},
        {SUBNET, "sn_warden", .label_height = 3.7}, .machine = true},
    {"sn_keeper", "Custodele Laboratorului", "MC",           28,   1,    0.65, 35, 2, 1,     NONE, {{CAST}},
        {SUBNET, "sn_vat", .label_height = 3.7}, .machine = true},
    {"sn_core", "Nucleul Suveran", "CL",                     45,   1,    0.65, 35, 2, 1,     NONE, {{CAST}},
        {SUBNET, "sn_core", .label_height = 3.7}, .machine = true},
    {"sn_drone", "Dronă de reparație", "O",                  2,    0.5,  0.65, 35, 0, 1,     CASTER, {{CAST}},
        {SUBNET, "sn_drone", .floats = 0.8, .label_height = 1.9}, .range = 12, .spell = FIRE, .machine = true},
    {"ie_dancer", "Iele rătăcitoare", "V",                   3.2,  1.05, 0.95, 42, 0, 1,     MELEE, {{PUNCH}, {SK_HEAVY, 1.2}},
        {HUMAN, "ie_dancer"}},
    {"ie_watcher", "Păzitoarea poienii", "VA",               33,   1.2,  0.8,  42, 2, 1,     CASTER, {{CAST}},
        {HUMAN, "ie_watcher", 1.18}, .range = 11, .spell = FROST, .gait = CHANTING},
    {"ie_queen", "Doamna Ielelor", "VN",                     59,   1.2,  0.8,  42, 2, 1,     BOSS, {{PUNCH}, {SK_HEAVY, 1.2}},
        {HUMAN, "ie_queen", 1.35}},
    {"te_vine", "Vlăstarul flămând", "P",                    3,    1,    0.9,  42, 0, 1,     MELEE, {{PUNCH}},
        {HUMAN, "te_vine", 1.15}},
    {"te_keeper", "Păstrătorul de Jad", "PA",                26,   1.1,  0.8,  42, 2, 1,     CASTER, {{CAST}},
        {HUMAN, "te_keeper", 1.2}, .range = 11, .spell = POISON, .gait = CHANTING},
    {"te_warden", "Străjerul Sigiliului", "PN",              42,   1.2,  0.65, 42, 2, 1,     BOSS, {{PUNCH}},
        {HUMAN, "te_warden", 1.8}, .own_reach = 2.8},
    {"so_apprentice", "Ucenicul furtunii", "V",              3.4,  1.05, 0.9,  42, 0, 1,     CASTER, {{CAST}},
        {HUMAN, "so_apprentice"}, .range = 10, .spell = FROST, .gait = CHANTING},
    {"so_master", "Dascălul norilor", "VA",                  36,   1.2,  0.8,  42, 2, 1,     CASTER, {{CAST}},
        {HUMAN, "so_master", 1.2}, .range = 12, .spell = FROST, .gait = CHANTING},
    {"so_dragon", "Balaurul de Aramă", "VP",                 65,   1.3,  0.65, 42, 2, 1,     BOSS, {{PUNCH}},
        {SUBNET, "so_dragon", .folder = "expeditions", .label_height = 5.5}, .own_reach = 3.5},
};
// clang-format on

/// The rows' numbers in the order of their keys.
constexpr auto BY_KEY = [] {
  // Row numbers are kept in one byte, which is enough for 256 rows. Beyond that the cast below
  // would wrap, row 256 would be entered as 0, and its key could no longer be found.
  std::array<u8, std::size(ROWS)> order{};
  for (size_t i = 0; i < order.size(); ++i) order[i] = u8(i);
  // Compares the text of the keys; comparing the bare pointers would order them by address. The
  // result starts 4, 6, 10, for "bandit", "bchief" and "bear". Keys must be unique, since find()
  // returns only one row for each.
  std::sort(order.begin(), order.end(), [](u8 a, u8 b) { return std::string_view(ROWS[a].key) < ROWS[b].key; });
  return order;
}();
// Binary search over BY_KEY. It is constexpr so that the checks below can run it at compile time,
// and the pointer that it returns leads into ROWS and stays valid for the whole run.
constexpr const Kind* find(std::string_view key) {
  // The two sides of the comparison differ in type: a row's number from the index and the key that
  // is sought. It must order keys just as the sort above does, or the search would miss rows that
  // exist.
  const auto at = std::lower_bound(BY_KEY.begin(), BY_KEY.end(), key, [](u8 i, std::string_view k) { return ROWS[i].key < k; });
  // lower_bound gives the first key that is not less than the one sought, which need not be equal:
  // "wolves" lands on "zombie" and must yield null. "zoo" comes after the last key and lands on
  // the end, so that is tested before the element is read.
  return at != BY_KEY.end() && ROWS[*at].key == key ? &ROWS[*at] : nullptr;
}
// The row that kind_of() falls back on. If "wolf" were renamed or removed, this would dereference
// null in a constant expression and the build would stop, so the fallback can't be missing at run
// time.
constexpr const Kind& WOLF = *find("wolf");
// An empty minion means no followers and passes. A misspelt one stops the build here instead of
// coming to light when a chief calls for its followers.
static_assert(std::all_of(std::begin(ROWS), std::end(ROWS), [](const Kind& k) { return !*k.minion || find(k.minion); }), "followers of no kind");

/// The part of a move's length at which its blow lands.
constexpr double lands_at(Move m) {
  // These are shares and not seconds, so a blow keeps its place in the move however long the clip
  // is or how fast it plays: a SLASH of 1 second lands after 0.3 seconds, one of 2 seconds after
  // 0.6.
  switch (m) {
    case BITE: case BACKSLASH: return 0.28;
    case SLASH: return 0.3;
    case THRUST: return 0.36;
    case PUNCH: return 0.42;
    case PUNCH2: return 0.38;
    case Z_ATTACK: case SW_SPIN: case LUNGE: return 0.45;
    case THROW: return 0.52;
    case CAST: return 0.55;
    case SK_HEAVY: return 0.58;
    // Takes the moves that are not blows, such as the IDLE listed with factor 0 by kinds that
    // never strike. A new attack move also ends up here until it gets a case of its own.
    default: return 0.4;
  }
}
}  // namespace

// A view of ROWS, not a copy, so its elements are the very rows that find_kind() points to. The
// extern declaration in the header is what makes this constant visible elsewhere; a const at
// namespace scope is otherwise private to its source file.
const std::span<const Kind> KINDS = ROWS;

// Gives find() to the rest of the program, since the original sits in the unnamed namespace. The
// caller has to deal with null.
const Kind* find_kind(std::string_view key) { return find(key); }
// For callers that need some row whatever the key says. The result doesn't show whether the key
// was known; where that matters, find_kind() tells it.
const Kind& kind_of(std::string_view key) {
  const Kind* k = find(key);
  return k ? *k : WOLF;
}
// Uses find() and not kind_of(), because the fallback would show an unknown key under the wolf's
// name.
std::string kind_name(std::string_view key) {
  const Kind* k = find(key);
  // The key is copied into a string of its own, so the result doesn't depend on how long the
  // caller's text lives.
  return k ? k->name : std::string(key);
}

// Grows evenly with the level: a wolf (factor 1) has 96 at level 1 and 330 at level 10, where a
// bear (2.2) has 726. An elite's copy has the same `hp` as its row, so ELITE_HP is not in this
// result.
i64 Kind::max_hp(i64 level, double test) const { return whole((70 + 26 * double(level)) * hp * test); }
// At level 10 the base is 8 + 24 = 32, so a wolf's plain blow lies between 27.2 and 36.8 before it
// is made whole. The factor of the single Attack is not included, and neither is ELITE_DMG.
i64 Kind::damage(i64 level, double draw) const { return whole((8 + 2.4 * double(level)) * dmg * draw); }
// Every call draws anew, so two calls for the same blow may differ; keep the result if it is
// needed twice.
i64 Kind::damage(i64 level, Random& chance) const { return damage(level, chance.real(0.85, 1.15)); }
// The rank counts as 1, 3 or 5. A roll of 50 at level 10 gives 50 * 2.2 = 110 for an ORDINARY
// monster, 330 for a STRONG one and 550 for a CHIEF. This relies on the values 0, 1 and 2 of
// Kind::Rank.
i64 Kind::kreds(i64 level, i64 roll) const { return whole(double(roll) * (1 + 0.12 * double(level)) * (1 + 2 * rank)); }

// The condition is the whole "has a model, or isn't HUMAN". Only a HUMAN without a model gets a
// derived name, as "ro_moroi" gets "m_ro_moroi"; other shapes without one, such as SLIME, give an
// empty string.
std::string Kind::model() const { return *look.model || look.shape != HUMAN ? look.model : std::string("m_") + key; }
// A beast's scale is measured against the wolf's 0.5: the boar's 0.42 gives 0.84, the Trojan
// horse's 1.25 gives 2.5. For other shapes the scale is already the size.
double Kind::size() const { return look.shape == QUAD ? look.scale / 0.5 : look.scale; }
double Kind::reach() const {
  // Overrides everything below. "fa_enforcer" has scale 1 and would reach only 1.6 metres, so its
  // row sets 2.4. Such a reach doesn't grow with the scale, not even in an elite's copy.
  if (own_reach > 0) return own_reach;
  // A beast's reach starts to grow only when its size passes 4/3. The wolf stays at 1.5, while
  // "wolfking" with scale 0.95 has size 1.9 and reaches 1.5 * 1.425, about 2.14 metres.
  if (look.shape == QUAD) return 1.5 * std::max(1.0, size() * 0.75);
  // The lower bound of 1 keeps small kinds able to hit: a goblin of 0.66 still reaches 1.6 metres,
  // and a troll of 1.45 reaches 2.32.
  return (look.shape == SLIME ? 1.1 : 1.6) * std::max(1.0, size());
}
// Works on a copy, because the row is shared by every monster of the kind. The copy keeps its key,
// so looking that key up again yields the ordinary row; whoever needs the elite's values must hold
// on to the copy.
Kind Kind::elite() const {
  Kind k = *this;
  // The rank also feeds kreds(): an ORDINARY kind pays three times as much as an elite.
  k.rank = STRONG;
  // Moves size() and, where there is no own_reach, mostly reach() along with the looks. A bandit's
  // reach goes from 1.6 to 1.952 metres, but a wolf's stays at 1.5, since 1.22 * 0.75 is still
  // below 1.
  k.look.scale *= 1.22;
  k.xp *= 2.5;
  return k;
}

// Turns a move into two moments that count from the start of the attack. `rate` is a divisor, so
// it must not be 0; a rate of 2 halves both times.
AttackTimes attack_times(const Kind& kind, Move move, double length, double rate) {
  // These three shapes have fixed times: the move, the length of a clip and the rate make no
  // difference to them, so a faster rate doesn't speed up a slime's lunge or a turret's shot.
  if (kind.look.shape == SLIME || kind.look.shape == DRONE || kind.look.shape == TURRET) return {0.35, 0.8};
  const double lands = lands_at(move);
  // An attack is over 0.42 of the clip after its blow, but at the latest at 0.92 of it. A SLASH of
  // 1.2 seconds at rate 1.5 lands at 0.24 and ends at 0.576. For CAST the sum would be 0.97, so
  // the limit applies. The latest blow lands at 0.58, so with a positive length and rate the end
  // always follows the blow.
  return {length * lands / rate, length * std::min(0.92, lands + 0.42) / rate};
}

#include "game/things/items/catalogue.h"
#include <algorithm>
#include <cstring>
#include <unordered_map>
#include "game/things/items/bag.h"
#include "game/things/items/identifier.h"
#include "game/people/player/classes.h"

namespace {
enum Slot { WEAPON, SHIELD, HELMET, ARMOUR, GLOVES, BOOTS };
constexpr const char* SAME = nullptr;  // the model is named like the row

struct Base {
  const char *id, *name;
  Slot slot;
  int level, rare, atk, def, hp;
  const char* model;
  const char *klass = "", *style = "";
  int taser = 0;
  const char *set = "", *source = "";
};
struct Set {
  const char *key, *name, *gear_set;
  int tier;
  int atk[3];  // of warrior, mage and hunter; of assassin and protector; of the hacker
  int taser;
  const char* helmet_model;
  int helmet[2], armour[2];  // defence, life
  int gloves[3];             // attack, defence, life
  int boots[2];
};

// clang-format off
constexpr Base BASES[] = {
    {"w_iron", "Sabie de fier", WEAPON, 1, 0, 8, 0, 0, ""},
    {"w_broad", "Sabie lată", WEAPON, 3, 1, 18, 0, 0, SAME},
    {"w_curved", "Iatagan", WEAPON, 6, 2, 30, 0, 0, SAME, .style = "rapid"},
    {"w_great", "Sabia lupului", WEAPON, 10, 3, 46, 0, 0, SAME, .style = "greu"},
    {"s_wood", "Scut de lemn", SHIELD, 1, 0, 0, 4, 0, SAME},
    {"s_iron", "Scut de oțel", SHIELD, 5, 2, 0, 9, 30, SAME},
    {"h_leather", "Coif de piele", HELMET, 1, 0, 0, 2, 20, SAME},
    {"h_iron", "Coif de fier", HELMET, 4, 1, 0, 5, 40, SAME},
    {"h_horn", "Coif cu coarne", HELMET, 8, 3, 0, 8, 70, SAME},
    {"a_leather", "Armură de piele", ARMOUR, 1, 0, 0, 6, 40, ""},
    {"a_chain", "Armură de oțel", ARMOUR, 2, 2, 0, 12, 90, "", .set = "steel"},
    {"g_leather", "Mănuși de piele", GLOVES, 1, 0, 3, 2, 0, ""},
    {"b_leather", "Bocanci de piele", BOOTS, 1, 0, 0, 2, 15, ""},
    {"g_steel", "Mănuși de oțel", GLOVES, 2, 1, 5, 5, 0, "", .set = "steel"},
    {"b_steel", "Bocanci de oțel", BOOTS, 2, 1, 0, 5, 35, "", .set = "steel"},
    {"w_knight", "Spada cavalerului", WEAPON, 14, 1, 62, 0, 0, SAME},
    {"w_elven", "Lama elfică", WEAPON, 18, 2, 74, 0, 0, SAME, .style = "rapid"},
    {"w_claymore", "Claymore", WEAPON, 22, 2, 96, 0, 0, SAME, .style = "greu"},
    {"w_rune", "Spada runelor", WEAPON, 27, 2, 118, 0, 0, SAME},
    {"w_shadow", "Colțul umbrei", WEAPON, 32, 3, 136, 0, 0, SAME, .style = "rapid"},
    {"w_dragon", "Spada de os de dragon", WEAPON, 38, 3, 178, 0, 0, SAME, .style = "greu"},
    {"s_knight", "Scutul cavalerului", SHIELD, 12, 1, 0, 16, 70, SAME},
    {"s_tower", "Scut-turn", SHIELD, 22, 2, 0, 27, 130, SAME},
    {"s_dragon", "Scut din solzi de dragon", SHIELD, 33, 3, 0, 40, 220, SAME},
    {"h_knight", "Coiful cavalerului", HELMET, 14, 1, 0, 12, 110, SAME},
    {"h_great", "Coif negru încununat", HELMET, 24, 2, 0, 19, 170, SAME},
    {"h_dragon", "Coif de dragon", HELMET, 35, 3, 0, 27, 260, SAME},
    {"a_scale", "Armură de solzi", ARMOUR, 10, 1, 0, 20, 170, "", .set = "steel"},
    {"a_plate", "Armură de plăci", ARMOUR, 20, 2, 0, 31, 270, "", .set = "plate"},
    {"a_dark", "Armura cavalerului negru", ARMOUR, 30, 3, 0, 45, 400, "", .set = "dark"},
    {"g_plate", "Mănuși de plăci", GLOVES, 16, 1, 10, 9, 0, "", .set = "plate"},
    {"g_dark", "Mănușile cavalerului negru", GLOVES, 28, 2, 18, 14, 0, "", .set = "dark"},
    {"b_plate", "Bocanci de plăci", BOOTS, 16, 1, 0, 9, 70, "", .set = "plate"},
    {"b_dark", "Bocancii cavalerului negru", BOOTS, 28, 2, 0, 14, 120, "", .set = "dark"},
    {"w_staff", "Toiag de stejar", WEAPON, 1, 0, 8, 0, 0, SAME, .klass = "mag"},
    {"w_crystal", "Toiag de cristal", WEAPON, 16, 2, 70, 0, 0, SAME, .klass = "mag"},
    {"w_arcane", "Toiagul arcanelor", WEAPON, 30, 3, 132, 0, 0, SAME, .klass = "mag"},
    {"w_bow", "Arc de vânătoare", WEAPON, 1, 0, 8, 0, 0, SAME, .klass = "vanator"},
    {"w_longbow", "Arc lung", WEAPON, 16, 2, 70, 0, 0, SAME, .klass = "vanator"},
    {"w_elfbow", "Arcul elfilor", WEAPON, 30, 3, 132, 0, 0, SAME, .klass = "vanator"},
    {"w_dagger", "Pumnal", WEAPON, 1, 0, 7, 0, 0, SAME, .klass = "asasin", .style = "pumnal"},
    {"w_kris", "Kris", WEAPON, 16, 2, 66, 0, 0, SAME, .klass = "asasin", .style = "pumnal"},
    {"w_fang", "Colț de fiară", WEAPON, 30, 3, 124, 0, 0, SAME, .klass = "asasin", .style = "pumnal"},
    {"w_mace", "Buzdugan", WEAPON, 1, 0, 8, 0, 0, SAME, .klass = "ocrotitor"},
    {"w_holy", "Buzduganul soarelui", WEAPON, 16, 2, 66, 0, 0, "w_mace", .klass = "ocrotitor"},
    {"w_sceptre", "Sceptrul luminii", WEAPON, 30, 3, 124, 0, 0, SAME, .klass = "ocrotitor"},
    {"w_keyboard", "Mănuși-taser vechi", WEAPON, 1, 0, 8, 0, 0, "w_taser", .klass = "hacker", .style = "taser", .taser = 0},
    {"w_mechkb", "Mănuși-taser RGB", WEAPON, 16, 2, 68, 0, 0, "w_taser", .klass = "hacker", .style = "taser", .taser = 1},
    {"w_quantumkb", "Mănuși-taser cuantice", WEAPON, 30, 3, 128, 0, 0, "w_taser", .klass = "hacker", .style = "taser", .taser = 2},
    {"ex_sword_aram", "Spada de Aramă", WEAPON, 50, 3, 236, 0, 0, SAME, .klass = "razboinic"},
    {"ex_staff_aram", "Toiagul de Aramă", WEAPON, 50, 3, 236, 0, 0, SAME, .klass = "mag"},
    {"ex_bow_aram", "Arcul de Aramă", WEAPON, 50, 3, 236, 0, 0, SAME, .klass = "vanator"},
    {"ex_dagger_aram", "Pumnalul de Aramă", WEAPON, 50, 3, 221, 0, 0, SAME, .klass = "asasin", .style = "pumnal"},
    {"ex_mace_aram", "Buzduganul de Aramă", WEAPON, 50, 3, 221, 0, 0, SAME, .klass = "ocrotitor"},
    {"ex_gauntlet_aram", "Mănușa de Aramă", WEAPON, 50, 3, 228, 0, 0, SAME, .klass = "hacker", .style = "taser", .taser = 3},
    {"ex_shield_aram", "Scutul de Aramă", SHIELD, 50, 3, 0, 58, 360, SAME},
    {"ex_helmet_aram", "Coiful de Aramă", HELMET, 50, 3, 0, 42, 430, SAME},
    {"ex_armour_aram", "Armura de Aramă", ARMOUR, 50, 3, 0, 68, 680, "", .set = "aram"},
    {"ex_gloves_aram", "Mănușile de Aramă", GLOVES, 50, 3, 28, 24, 100, "", .set = "aram"},
    {"ex_boots_aram", "Cizmele de Aramă", BOOTS, 50, 3, 0, 24, 230, "", .set = "aram"},
    {"ex_sword_cer", "Spada Cerului", WEAPON, 75, 3, 352, 0, 0, SAME, .klass = "razboinic"},
    {"ex_staff_cer", "Toiagul Cerului", WEAPON, 75, 3, 352, 0, 0, SAME, .klass = "mag"},
    {"ex_bow_cer", "Arcul Cerului", WEAPON, 75, 3, 352, 0, 0, SAME, .klass = "vanator"},
    {"ex_dagger_cer", "Pumnalul Cerului", WEAPON, 75, 3, 330, 0, 0, SAME, .klass = "asasin", .style = "pumnal"},
    {"ex_mace_cer", "Ciocanul Cerului", WEAPON, 75, 3, 330, 0, 0, SAME, .klass = "ocrotitor"},
    {"ex_gauntlet_cer", "Mănușa Cerului", WEAPON, 75, 3, 341, 0, 0, SAME, .klass = "hacker", .style = "taser", .taser = 4},
    {"ex_shield_cer", "Scutul Cerului", SHIELD, 75, 3, 0, 87, 540, SAME},
    {"ex_helmet_cer", "Coiful Cerului", HELMET, 75, 3, 0, 63, 645, SAME},
    {"ex_armour_cer", "Armura Cerului", ARMOUR, 75, 3, 0, 102, 1020, "", .set = "cer"},
    {"ex_gloves_cer", "Mănușile Cerului", GLOVES, 75, 3, 42, 36, 150, "", .set = "cer"},
    {"ex_boots_cer", "Cizmele Cerului", BOOTS, 75, 3, 0, 36, 345, "", .set = "cer"},
    {"sg_sabre", "Sabia Zorilor", WEAPON, 47, 3, 224, 0, 220, SAME, .klass = "razboinic", .source = "strigoi"},
    {"fa_hammer", "Ciocanul Maistrului", WEAPON, 37, 3, 178, 0, 180, SAME, .klass = "ocrotitor", .source = "factory"},
    {"sn_shield", "Scutul Nucleului", SHIELD, 32, 3, 0, 34, 240, SAME, .source = "subnet"},
    {"ie_staff", "Toiagul Lunii Albe", WEAPON, 57, 3, 270, 0, 260, SAME, .klass = "mag", .source = "iele"},
    {"te_dagger", "Colțul de Jad", WEAPON, 27, 3, 112, 0, 140, SAME, .klass = "asasin", .style = "pumnal", .source = "temple"},
    {"so_bow", "Arcul Norilor", WEAPON, 77, 3, 380, 0, 360, SAME, .klass = "vanator", .source = "solomonari"},
};
constexpr Set SETS[] = {
    {"s40_straja", "Straja Hotarului", "straja", 40, {166, 156, 161}, 1, "h_knight", {33, 340}, {54, 520}, {22, 19, 70}, {19, 180}},
    {"s40_prapad", "Prăpădul Nucleului", "prapad", 40, {184, 173, 178}, 2, "h_dragon", {26, 265}, {43, 406}, {25, 15, 55}, {15, 140}},
    {"s40_legamant", "Legământul Zorilor", "legamant", 40, {150, 141, 146}, 4, "h_great", {39, 422}, {64, 645}, {19, 22, 87}, {22, 223}},
    {"s65_straja", "Straja Codrului", "straja65", 65, {274, 257, 266}, 5, "h_knight", {54, 561}, {89, 858}, {36, 31, 116}, {31, 297}},
    {"s65_prapad", "Prăpădul Furtunii", "prapad65", 65, {304, 285, 294}, 6, "h_dragon", {43, 437}, {71, 670}, {41, 25, 91}, {25, 231}},
    {"s65_legamant", "Legământul Mării", "legamant65", 65, {248, 233, 241}, 7, "h_great", {64, 696}, {106, 1064}, {31, 36, 144}, {36, 368}},
    {"s85_straja", "Straja Culmilor", "straja85", 85, {357, 335, 346}, 8, "h_knight", {71, 731}, {116, 1118}, {47, 41, 150}, {41, 387}},
    {"s85_prapad", "Prăpădul Eclipsei", "prapad85", 85, {396, 372, 383}, 9, "h_dragon", {56, 570}, {92, 873}, {54, 32, 118}, {32, 301}},
    {"s85_legamant", "Legământul Soarelui", "legamant85", 85, {322, 303, 314}, 10, "h_great", {84, 907}, {138, 1387}, {41, 47, 187}, {47, 479}},
};
// clang-format on

constexpr const char* QUALITY[] = {"calitate comună", "calitate neobișnuită", "calitate rară"};
constexpr double SHARE[] = {0.62, 0.76, 0.88, 1.0};  // of the numbers that a lesser copy keeps, by rarity
constexpr const char* SET_CLASSES[] = {"razboinic", "mag", "vanator", "asasin", "ocrotitor", "hacker"};

ItemRow copy_of(const ItemRow& r, int quality) {
  ItemRow c = r;
  c.id += "_q" + std::to_string(quality);
  c.name += std::string(" · ") + QUALITY[quality];
  c.rare = quality;
  c.variant_of = r.id;
  for (int ItemRow::*n : {&ItemRow::atk, &ItemRow::def, &ItemRow::hp}) c.*n = int(std::floor(r.*n * SHARE[quality] / SHARE[r.rare] + 0.5));
  return c;
}

ItemRow piece_of(const Set& s, const std::string& klass, Slot slot) {
  const bool blades = klass == "asasin", hacker = klass == "hacker";
  ItemRow r;
  r.id = std::string(s.key) + "_" + klass + "_" + SLOTS[size_t(slot)];
  r.name = std::string(SLOT_NAMES[slot]) + " · " + s.name + " · " + find_class(klass)->name;
  r.slot = slot;
  r.level = s.tier;
  r.rare = 2;
  r.source = s.key;
  r.equip_class = klass;
  r.gear_set = s.gear_set;
  const std::string own = std::string(s.key) + "_" + klass;
  switch (slot) {
    case WEAPON:
      r.klass = klass;
      r.model = hacker ? "w_taser" : own;
      r.icon = own;
      r.atk = s.atk[hacker ? 2 : blades || klass == "ocrotitor" ? 1 : 0];
      r.style = blades ? "pumnal" : hacker ? "taser" : "";
      if (hacker) r.taser = s.taser;
      break;
    case HELMET: r.model = r.icon = s.helmet_model; r.def = s.helmet[0]; r.hp = s.helmet[1]; break;
    case ARMOUR: r.def = s.armour[0]; r.hp = s.armour[1]; break;
    case GLOVES: r.atk = s.gloves[0]; r.def = s.gloves[1]; r.hp = s.gloves[2]; break;
    default: r.def = s.boots[0]; r.hp = s.boots[1];
  }
  if (slot >= ARMOUR) { r.set = s.key; r.icon = std::string(s.key) + "_" + SLOTS[size_t(slot)]; }
  return r;
}

std::vector<ItemRow> make_list() {
  std::vector<ItemRow> all;
  for (const Base& b : BASES) {
    all.push_back({b.id, b.name, b.slot, b.level, b.rare, b.atk, b.def, b.hp, b.model ? b.model : b.id});
    ItemRow& r = all.back();
    r.klass = b.klass, r.style = b.style, r.taser = b.taser, r.set = b.set, r.source = b.source;
  }
  const size_t bases = all.size();
  for (size_t i = 0; i < bases; ++i)
    if (all[i].source.empty()) for (int q = 0; q < all[i].rare; ++q) all.push_back(copy_of(all[i], q));
  for (const Set& s : SETS)
    for (const char* klass : SET_CLASSES)
      for (const Slot slot : {WEAPON, HELMET, ARMOUR, GLOVES, BOOTS}) all.push_back(piece_of(s, klass, slot));
  return all;
}
}  // namespace

int slot_number(std::string_view slot) {
  const auto at = std::find(SLOTS.begin(), SLOTS.end(), slot);
  return at == SLOTS.end() ? -1 : int(at - SLOTS.begin());
}

i64 Bag::held(std::string_view material) const {
  const auto found = mats.find(std::string(material));
  return found == mats.end() ? 0 : found->second;
}
const std::string& Bag::worn(const std::string& slot) const {
  static const std::string NOTHING;
  const auto found = equip.find(slot);
  return found == equip.end() ? NOTHING : found->second;
}
bool Bag::give(std::string_view id) {
  const auto place = std::find(inv.begin(), inv.end(), "");
  if (place == inv.end() || !items::known(id)) return false;
  *place = id;
  return true;
}

namespace items {
const std::vector<ItemRow>& list() { static const std::vector<ItemRow> all = make_list(); return all; }
int num(std::string_view id) {
  static const auto numbers = [] {
    std::unordered_map<std::string_view, int> all;
    for (const ItemRow& r : list()) all.emplace(r.id, int(all.size()) + 1);
    return all;
  }();
  const auto n = numbers.find(base(id));
  return n == numbers.end() ? 0 : n->second;
}
const ItemRow* row(int number) { return number > 0 && size_t(number) <= list().size() ? &list()[size_t(number) - 1] : nullptr; }
const ItemRow* row(std::string_view id) { return row(num(id)); }
i64 level(std::string_view id) {
  const ItemRow* item = row(id);
  return item ? item->level : 1;
}
bool fits(const ItemRow& item, std::string_view klass) {
  if (!item.equip_class.empty()) return item.equip_class == klass;
  if (item.slot == WEAPON) return (item.klass.empty() ? "razboinic" : item.klass) == klass;
  const ClassRow* c = find_class(klass);
  return item.slot != SHIELD || (c && c->shield);
}
}  // namespace items

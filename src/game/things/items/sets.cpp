#include "game/things/items/sets.h"
#include "engine/base/text.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/things/items/materials.h"

namespace items {
// clang-format off
const GearSet GEAR_SETS[9] = {
    {"straja", "Straja Hotarului", {{2, {6, 4, 0}}, {3, {0, 0, 100}}, {5, {10, 8, 100}}}},
    {"prapad", "Prăpădul Nucleului", {{2, {12, 0, 0}}, {3, {10, 0, 0}}, {5, {18, 0, 0}}}},
    {"legamant", "Legământul Zorilor", {{2, {0, 8, 0}}, {3, {0, 0, 180}}, {5, {0, 14, 220}}}},
    {"straja65", "Straja Codrului", {{2, {10, 7, 0}}, {3, {0, 0, 165}}, {5, {17, 13, 165}}}},
    {"prapad65", "Prăpădul Furtunii", {{2, {20, 0, 0}}, {3, {17, 0, 0}}, {5, {30, 0, 0}}}},
    {"legamant65", "Legământul Mării", {{2, {0, 13, 0}}, {3, {0, 0, 297}}, {5, {0, 23, 363}}}},
    {"straja85", "Straja Culmilor", {{2, {13, 9, 0}}, {3, {0, 0, 215}}, {5, {22, 17, 215}}}},
    {"prapad85", "Prăpădul Eclipsei", {{2, {26, 0, 0}}, {3, {22, 0, 0}}, {5, {39, 0, 0}}}},
    {"legamant85", "Legământul Soarelui", {{2, {0, 17, 0}}, {3, {0, 0, 387}}, {5, {0, 30, 473}}}},
};
// clang-format on
namespace {
struct Tier { i64 level, from; };  // of the pieces; of the deeds that pay their tokens
constexpr Tier TIERS[] = {{40, 35}, {65, 60}, {85, 80}};
}  // namespace

std::string_view set_style(std::string_view family) {
  return family.ends_with("65") || family.ends_with("85") ? family.substr(0, family.size() - 2) : family;
}

std::string_view set_effect(std::string_view family) {
  const std::string_view style = set_style(family);
  if (style == "straja") return "5 piese: sub 50% viață, o lovitură de mob este redusă cu 25%. Pauză 20 s.";
  if (style == "prapad") return "5 piese: 6 lovituri distanțate în luptă refac 15 energie. Pauză 20 s.";
  return style == "legamant" ? "5 piese: după o lovitură, sub 50% viață, refaci 5% viață. Pauză 20 s." : "";
}

std::map<std::string, int> set_counts(const Worn& worn, std::string_view klass, const Durability& durability) {
  std::map<std::string, int> counts;
  for (auto& [slot, id] : worn) {
    const ItemRow* item = row(id);
    const auto left = durability.find(slot);
    const bool whole = left == durability.end() || left->second > 0;
    if (item && !item->gear_set.empty() && item->slot == slot_number(slot) && fits(*item, klass) && whole) ++counts[item->gear_set];
  }
  return counts;
}

SetStats set_stats(const Worn& worn, std::string_view klass, const Durability& durability) {
  SetStats sum;
  const auto counts = set_counts(worn, klass, durability);
  for (const GearSet& set : GEAR_SETS) {
    const auto counted = counts.find(std::string(set.family));
    if (counted == counts.end()) continue;
    const double k = form_set_k(worn, set.family);
    for (const SetBonus& b : set.bonuses) {
      if (counted->second < b.pieces) continue;
      for (i64 SetStats::*n : {&SetStats::atk, &SetStats::def, &SetStats::hp}) sum.*n += nearest(double(b.gives.*n) * k);
    }
  }
  return sum;
}

double form_set_k(const Worn& worn, std::string_view family) {
  if (!family.ends_with("85")) return 1;
  i64 lowest = EVO_MAX + 1;
  for (auto& [slot, id] : worn) if (const ItemRow* item = row(id); item && item->gear_set == family) lowest = std::min(lowest, evo(id));
  return lowest > EVO_MAX ? 1 : FORM_SET_K[lowest];
}

std::vector<const ItemRow*> set_wares(std::string_view klass) {
  std::vector<const ItemRow*> wares;
  for (const ItemRow& r : list()) if (!r.gear_set.empty() && r.equip_class == klass) wares.push_back(&r);
  return wares;
}

Price set_cost(std::string_view id) {
  const ItemRow* item = row(id);
  if (!item || item->gear_set.empty()) return {};
  const std::string_view style = set_style(item->gear_set);
  const double factor = sqr(item->level / 40.0);
  if (style == "straja") return {nearest((item->slot == slot_number("weapon") ? 35000 : 25000) * factor)};
  if (style == "prapad") return {nearest(10000 * factor), {{phrase("s%d_assault", item->level), 6}}};
  return {nearest(8000 * factor), {{phrase("s%d_oath", item->level), item->level == 40 ? 4 : item->level == 65 ? 6 : 8}}};
}

std::string buy_set(Player& p, i64 ware) {
  const auto wares = set_wares(p.klass);
  if (ware < 0 || ware >= std::ssize(wares)) return {};
  const ItemRow& piece = *wares[size_t(ware)];
  if (p.level < piece.level) return phrase("Piesa cere nivelul %d.", piece.level);
  const Price price = set_cost(piece.id);
  if (price.lacks(p)) return "Nu ai resursele necesare pentru această piesă.";
  if (!p.bag.give(piece.id)) return bag::NO_ROOM;
  price.take(p);
  return phrase("Ai cumpărat %s.", piece.name);
}

std::map<std::string, i64> set_tokens(i64 level, std::string_view kind, i64 count) {
  std::map<std::string, i64> tokens;
  if ((kind == "oath" || kind == "assault") && count > 0)
    for (const Tier& t : TIERS) if (level >= t.from) tokens[phrase("s%d_%s", t.level, kind)] = count;
  return tokens;
}
void grant_set_tokens(Player& p, i64 level, std::string_view kind, i64 count) {
  for (auto& [token, n] : set_tokens(level, kind, count)) p.bag.mats[token] += n;
}
std::string set_token_text(i64 level, std::string_view kind, i64 count) {
  std::string text;
  for (auto& [token, n] : set_tokens(level, kind, count)) text += (text.empty() ? "" : "\n") + phrase("%d × %s", n, material_name(token));
  return text;
}
}  // namespace items

#include "game/things/loot/odds.h"
#include <algorithm>
#include <cmath>
#include "engine/base/contains.h"
#include "game/people/mutations/mutations.h"
#include "game/things/items/bag.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/drops.h"
#include "game/things/items/materials.h"
#include "game/things/items/sets.h"
#include "game/things/life/treasure.h"
#include "game/things/loot/landmarks.h"
#include "game/things/runes/engraver.h"
#include "game/things/runes/runes.h"
#include "game/things/smith/ascend.h"

namespace {
constexpr std::string_view DISTRICT[] = {"cartela", "sector_defect", "cheie_crypto", "exploit_pack"};
constexpr std::string_view RITUAL[] = {"cenusa_turn", "cod_viu", "inima_zd"}, COMMON[] = {"fier", "cd"};

std::vector<const ItemRow*> best_things(i64 level, int rank, std::string_view klass) {
  constexpr int ORDER[] = {0, 3, 2, 1, 4, 5};  // places in SLOTS: weapon, armour, helmet, shield, gloves, boots
  const ItemRow* best[std::size(ORDER)] = {};
  for (i64 rarity = 3; rarity >= 0; --rarity) {
    if (!items::DROP_RARITY[rank][rarity]) continue;
    const DropPool& pool = items::drop_pool(level, rarity, klass);
    const auto lower = [](auto* a, auto* b) { return a->level < b->level; };
    for (size_t slot = 0; slot < pool.size(); ++slot)
      if (!best[slot] && !pool[slot].empty()) best[slot] = *std::max_element(pool[slot].begin(), pool[slot].end(), lower);
  }
  std::vector<const ItemRow*> things;
  for (const int slot : ORDER) if (best[slot]) things.push_back(best[slot]);
  return things;
}

std::vector<LootOdds::Material> materials_of(std::string_view kind, i64 level, int rank, std::string_view klass, const LootOdds::Met& met) {
  std::map<std::string_view, double> none;  // the chance that all rolls of one fail
  const auto add = [&](std::string_view material, double chance) { none.try_emplace(material, 1).first->second *= 1 - chance; };
  for (const MaterialOdds& o : items::mats_odds(level, rank)) add(o.material, o.chance);
  for (const MaterialOdds& o : items::farm_odds(kind, rank)) add(o.material, o.chance);
  for (const MaterialOdds& o : ascend::odds(kind, rank)) add(o.material, o.chance);
  if (const double map = treasure::chance(level, rank); map > 0) add("harta", map);
  if (kind.starts_with("d77_")) add("cartela", items::CARD_CHANCE[rank]);
  if (const mutations::Odds genes = mutations::odds(kind, rank, met.neon, met.in_tower); genes.gene) add(genes.gene, genes.chance);
  if (const Landmark* fort = Landmark::of(kind)) for (auto& [material, n] : fort->leaves) add(material, 1);
  const auto tokens = items::leaves_tokens(level, rank) ? items::set_tokens(level, "assault", 1) : std::map<std::string, i64>();
  for (auto& [token, n] : tokens) add(token, 1);
  if (klass != "hacker") none.erase("cd");  // nobody else has a use for them

  std::vector<LootOdds::Material> all;
  for (auto& [key, fails] : none) if (const MaterialRow* row = items::material(key)) all.push_back({row, 1 - fails});
  const auto place = [&](const LootOdds::Material& m) {
    const bool sought = contains(RITUAL, m.row->key) || (kind.starts_with("d77_") && contains(DISTRICT, m.row->key));
    const int group = sought ? 0 : contains(COMMON, m.row->key) ? 2 : 1;
    return std::pair(group, -m.chance);
  };
  std::stable_sort(all.begin(), all.end(), [&](auto& a, auto& b) { return place(a) < place(b); });
  all.resize(std::min(all.size(), LootOdds::MATERIALS));
  return all;
}

std::vector<LootOdds::Signs> signs_of(std::string_view kind, i64 level, int rank, const LootOdds::Met& met) {
  const engraver::Odds odds = engraver::odds(kind, level, rank, met.old_ground, met.neon);
  std::vector<LootOdds::Signs> all;
  const auto add = [&](double chance, auto is_one) {
    if (chance <= 0) return;
    all.push_back({{}, chance});
    for (const char* key : engraver::SIGNS) if (const runes::Engraving* sign = runes::find(key); is_one(*sign)) all.back().any.push_back(sign);
  };
  add(odds.march, [&](const runes::Engraving& s) { return std::string_view(s.material) == odds.far; });
  add(odds.rune, [](const runes::Engraving& s) { return !s.chip() && !engraver::is_far(s.key); });
  add(odds.chip, [](const runes::Engraving& s) { return s.chip(); });
  return all;
}
}  // namespace

LootOdds LootOdds::of(std::string_view kind, i64 level, int rank, std::string_view klass, Met met) {
  const int draws = items::DROP_DRAWS[rank];
  return {
      best_things(level, rank, klass),
      1 - std::pow(1 - items::DROP_EQUIPMENT_CHANCE[rank], draws),
      draws,
      materials_of(kind, level, rank, klass, met),
      signs_of(kind, level, rank, met),
  };
}

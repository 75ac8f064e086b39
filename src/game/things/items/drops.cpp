#include "game/things/items/drops.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "game/people/player/classes.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/materials.h"

namespace items {
namespace {
constexpr i64 TOP_LEVEL = 100;
constexpr int NEWEST = 8;  // levels below the best of its family at which a thing still drops

struct Roll {
  std::string_view material;
  double chance[3];
  i64 count[3];
};
constexpr std::string_view SECTOR_KINDS[] = {"d77_worm", "d77_gc", "d77_botnet", "d77_trojan", "d77_warden"};
constexpr std::string_view KEY_KINDS[] = {"d77_rootkit", "d77_siren", "d77_ransom", "d77_warden"};

bool droppable(const ItemRow& item) { return item.source.empty() || item.source.ends_with("_straja"); }

DropPool make_pool(i64 level, i64 rarity, std::string_view klass) {
  std::vector<const ItemRow*> candidates;
  std::map<std::pair<int, std::string>, int> newest;  // by slot, and for weapons by class
  const auto family = [](const ItemRow& r) { return std::pair(r.slot, r.slot ? "" : r.klass.empty() ? "razboinic" : r.klass); };
  for (const ItemRow& r : list()) {
    if (r.level > level || r.rare != rarity || !droppable(r) || (!klass.empty() && !fits(r, klass))) continue;
    candidates.push_back(&r);
    int& best = newest[family(r)];
    best = std::max(best, r.level);
  }
  DropPool pool;
  for (const ItemRow* r : candidates) if (r->level >= newest[family(*r)] - NEWEST) pool[size_t(r->slot)].push_back(r);
  return pool;
}

void add(std::vector<MaterialOdds>& odds, i64 rank, const Roll& roll) {
  if (roll.chance[rank] > 0) odds.push_back({roll.material, roll.chance[rank], roll.count[rank]});
}
}  // namespace

const DropPool& drop_pool(i64 level, i64 rarity, std::string_view klass) {
  thread_local std::map<std::tuple<i64, i64, std::string>, DropPool> made;
  const auto [at, fresh] = made.try_emplace({std::min(level, TOP_LEVEL), rarity, std::string(klass)});
  if (fresh) at->second = make_pool(level, rarity, klass);
  return at->second;
}

const DropPool* pool_for(i64 level, i64 rank, std::string_view klass, double at_all, i64 hundred, double bias) {
  if (level < 1 || rank < 0 || rank > 2 || at_all >= DROP_EQUIPMENT_CHANCE[rank]) return nullptr;
  i64 rarity = 0;
  for (; rarity < 3 && (hundred -= DROP_RARITY[rank][rarity]) >= 0; ++rarity) {}
  const std::string_view only = find_class(klass) && bias < DROP_CLASS_BIAS ? klass : std::string_view();
  for (; rarity >= 0; --rarity) {
    const DropPool& pool = drop_pool(level, rarity, only);
    if (std::any_of(pool.begin(), pool.end(), [](auto& slot) { return !slot.empty(); })) return &pool;
  }
  return nullptr;
}
std::string drop_for(i64 level, i64 rank, std::string_view klass, Random& chance) {
  const double at_all = chance.real();
  const i64 hundred = chance.whole(0, 99);
  const double bias = chance.real();
  const DropPool* pool = pool_for(level, rank, klass, at_all, hundred, bias);
  if (!pool) return {};
  std::vector<const std::vector<const ItemRow*>*> slots;
  for (auto& slot : *pool) if (!slot.empty()) slots.push_back(&slot);
  const auto& slot = *slots[size_t(chance.whole(0, std::ssize(slots) - 1))];
  return slot[size_t(chance.whole(0, std::ssize(slot) - 1))]->id;
}

std::vector<MaterialOdds> mats_odds(i64 level, i64 rank) {
  std::vector<MaterialOdds> odds;
  if (level >= 8) add(odds, rank, {"carte", {1 / 40.0, 1 / 6.0, 1}, {1, 1, 2}});
  if (level >= 5) add(odds, rank, {"esenta", {1 / 25.0, 1 / 4.0, 1}, {1, 1, 3}});
  if (level >= 18) add(odds, rank, {"piatra", {1 / 160.0, 1 / 12.0, 1}, {1, 1, 1}});
  return odds;
}
std::vector<MaterialOdds> farm_odds(std::string_view kind, i64 rank) {
  const bool cyber = kind.starts_with("c_"), far_cyber = kind.starts_with("ex_c_"), marches = kind.starts_with("ro_"), district = kind.starts_with("d77_");
  const i64 discs = cyber ? 3 : 1;
  std::vector<MaterialOdds> odds;
  add(odds, rank, {"forge_fragment", {0.1, 0.5, 1}, {1, 1, 3}});
  if (far_cyber) add(odds, rank, {"cip", {0.12, 0.35, 1}, {1, 1, 3}});
  add(odds, rank, {"fier", {0.18, 0.5, 1}, {1, 2, 4}});
  if (marches) add(odds, rank, {"roua", {0.25, 0.6, 1}, {1, 2, 4}});
  if (far_cyber) add(odds, rank, {"otel_neon", {0.25, 0.6, 1}, {1, 2, 4}});
  if (marches || far_cyber) add(odds, rank, {"argint_viu", {0.06, 0.3, 1}, {1, 2, 4}});
  if (const std::string_view land = land_material(kind); !land.empty()) add(odds, rank, {land, {0.12, 0.35, 1}, {1, 1, 3}});
  add(odds, rank, {"cristal", {0, 0.08, 1}, {0, 1, 2}});
  if (contains(SECTOR_KINDS, kind)) add(odds, rank, {"sector_defect", {0.2, 0.6, 1}, {1, 1, 2}});
  if (contains(KEY_KINDS, kind)) add(odds, rank, {"cheie_crypto", {0.16, 0.6, 1}, {1, 1, 2}});
  if (district) add(odds, rank, {"exploit_pack", {0.02, 1, 1}, {1, 1, 2}});
  if (kind.starts_with("monkey")) add(odds, rank, {"sange", {0.2, 0.5, 1}, {1, 2, 4}});
  add(odds, rank, {"cd", {0.35, 0.7, 1}, {2 * discs, 4 * discs, 10 * discs}});
  return odds;
}
std::map<std::string, i64> rolled(const std::vector<MaterialOdds>& odds, Random& chance) {
  std::map<std::string, i64> all;
  for (const MaterialOdds& o : odds) if (chance.real() < o.chance) all[std::string(o.material)] = o.count;
  return all;
}
std::map<std::string, i64> drop_mats(i64 level, i64 rank, Random& chance) { return rolled(mats_odds(level, rank), chance); }
std::map<std::string, i64> drop_farm(std::string_view kind, i64 rank, Random& chance) { return rolled(farm_odds(kind, rank), chance); }
}  // namespace items

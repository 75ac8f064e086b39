#include "game/things/smith/memory.h"
#include "engine/base/record.h"
#include "game/people/player/player.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/things/items/locks.h"

WeaponMemory WeaponMemory::clean(const Value& from) {
  WeaponMemory all;
  for (auto& [id, deeds] : from.map()) {
    const List& pair = deeds.list();
    if (pair.empty()) continue;
    Deeds& d = all.weapons[id];
    d.kills = std::max<i64>(0, pair[0].whole());
    if (pair.size() > 1) for (auto& [epithet, n] : pair[1].map()) d.epithets.emplace_back(epithet, std::max<i64>(0, n.whole()));
  }
  return all;
}
Value WeaponMemory::written() const {
  Map m;
  for (auto& [id, d] : weapons) {
    Map epithets;
    for (auto& [epithet, n] : d.epithets) epithets.add(epithet, n);
    m.add(id, List{d.kills, epithets});
  }
  return m;
}
void WeaponMemory::Deeds::add(std::string_view epithet) {
  const auto at = std::find_if(epithets.begin(), epithets.end(), [&](const auto& e) { return e.first == epithet; });
  if (at == epithets.end()) epithets.emplace_back(epithet, 1);
  else ++at->second;
}
void WeaponMemory::carry(const std::string& before, const std::string& after) {
  if (before == after) return;
  auto moved = weapons.extract(before);
  if (!moved) return;
  const auto there = weapons.find(after);
  if (moved.mapped().kills > (there == weapons.end() ? 0 : there->second.kills)) weapons[after] = std::move(moved.mapped());
}

ForgeHistory ForgeHistory::clean(const Value& from) {
  ForgeHistory all;
  for (auto& [key, fails] : from.map()) {
    const auto parts = split(std::string_view(key), ':');
    if (parts.size() != 2 || !is_whole(parts[1]) || parts[0] != items::base(parts[0]) || !items::known(parts[0])) continue;
    const i64 step = to_whole(parts[1]);
    if (step >= 0 && step < items::STEP_MAX) all.fails[key] = std::clamp<i64>(fails.whole(), 0, PITY_MAX);
  }
  return all;
}
bool ForgeHistory::knows(const Map::Row& entry) { return items::known(entry.key.substr(0, entry.key.find(':'))); }
Value ForgeHistory::written() const { return to_value(fails); }
std::string ForgeHistory::key(std::string_view id) { return phrase("%s:%d", items::base(id), items::step(id)); }
i64 ForgeHistory::of(std::string_view id) const {
  const auto found = fails.find(key(id));
  return found == fails.end() ? 0 : found->second;
}

namespace forge {
void carry_memory(Player& p, const std::string& before, const std::string& after) {
  p.pockets.of<Locks>().carry(before, after);
  p.pockets.of<WeaponMemory>().carry(before, after);
}
}  // namespace forge

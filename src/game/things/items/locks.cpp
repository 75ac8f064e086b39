#include "game/things/items/locks.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"

Locks Locks::clean(const Value& from) {
  Locks all;
  for (auto& [id, lock] : from.map()) {
    if (all.by_hand.size() >= MOST) break;
    if (id.size() <= LONGEST) all.by_hand[id] = lock.whole() == 1;
  }
  return all;
}
Value Locks::written() const {
  Map m;
  for (auto& [id, lock] : by_hand) m.add(id, lock);
  return m;
}

bool Locks::locked(std::string_view id) const {
  if (id.empty()) return false;
  const auto lock = by_hand.find(std::string(id));
  return lock == by_hand.end() ? items::auto_locked(id) : lock->second == 1;
}
bool Locks::toggle(std::string_view id) {
  const bool now = !locked(id);
  if (now == items::auto_locked(id)) by_hand.erase(std::string(id));
  else by_hand[std::string(id)] = now;
  return now;
}
void Locks::carry(std::string_view before, std::string_view after) {
  if (before == after) return;
  if (auto lock = by_hand.extract(std::string(before))) by_hand[std::string(after)] = lock.mapped();
}

namespace items {
bool auto_locked(std::string_view id) { return plus(id) >= STEP_MAX || evo(id) >= 1; }
bool valuable(std::string_view id) {
  const ItemRow* item = row(id);
  return item && (plus(id) >= 4 || evo(id) >= 1 || !bonuses(id).empty() || !runes_part(id).empty() || !item->gear_set.empty() || item->rare >= 2);
}
bool junk(const Locks& locks, std::string_view id, i64 level, std::string_view klass) {
  const ItemRow* item = row(id);
  return item && !valuable(id) && !locks.locked(id) && (item->level <= level - 8 || !fits(*item, klass));
}
}  // namespace items

#include "game/camps/herd/gear.h"
#include <algorithm>
#include "game/fight/elements/elements.h"
#include "game/fight/monster/monster.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/items/locks.h"
#include "game/things/items/stats.h"

namespace beast_gear {
static std::string blunt(const std::string& id) { return phrase("%s e tocit: repară-l întâi la Fierarul Toma.", items::get_item(id).name); }

i64 left(const Caught& c, const std::string& slot) {
  const auto at = c.left.find(slot);
  return at == c.left.end() ? DURA_MAX : at->second;
}

i64 repair_cost(const Herd& herd) {
  i64 all = 0;
  for (const Caught& c : herd.all) for (const auto& [slot, id] : c.worn) all += items::repair_cost(id, DURA_MAX - left(c, slot));
  return all;
}
void repair(Herd& herd) { for (Caught& c : herd.all) c.left.clear(); }

Worn::Worn(const Caught& c) {
  for (const auto& [slot, id] : c.worn) {
    if (id.empty()) continue;
    const ItemView item = items::get_item(id);
    const double part = left(c, slot) <= 0 ? 0.5 : 1;
    const auto add = [&](i64& to, auto value) { to += whole(double(value) * part); };
    add(atk, item.atk);
    add(def, item.def);
    add(hp, item.hp);
    for (const auto& [letter, value] : item.bonus) {
      if (letter == 'a') add(harm, value);
      else if (letter == 'c') add(critical, value);
      else if (letter == 'h') add(hp, value);
      else if (letter == 'd') add(def, value);
      else if (element(letter)) add(against[letter], value);
    }
    ++count;
  }
}
std::vector<std::string> Worn::summary(i64 level) const {
  std::vector<std::string> all;
  const i64 more_harm = nearest(100 * (harm_factor(level) - 1)), more_life = nearest(100 * (life_factor(level) - 1));
  if (more_harm > 0) all.push_back(phrase("+%d%% daune", more_harm));
  if (more_life > 0) all.push_back(phrase("+%d%% viață", more_life));
  if (def > 0) all.push_back(phrase("apărare %d", def));
  if (critical > 0) all.push_back(phrase("%d%% lovituri critice", critical));
  return all;
}
void Worn::put_on(Monster& m) const {
  m.boost({"gear", {life_factor(m.level)}, harm_factor(m.level)});
  m.gear_def = def;
  m.gear_crit = critical;
}

void clean(Caught& c) {
  c.worn.merge(c.aside);
  std::erase_if(c.worn, [&](const auto& one) {
    const bool known = items::known(one.second);
    if (!known && !one.second.empty()) c.aside.insert(one);
    return !known || items::row(one.second)->slot != slot_number(one.first);
  });
  std::erase_if(c.left, [&](const auto& one) { return !c.worn.contains(one.first); });
}

Said put(Player& p, Caught& c, i64 place) {
  const std::string id = bag::in_bag(place) ? bag::at(p, place) : "";
  if (id.empty()) return {};
  const ItemView item = items::get_item(id);
  if (!item) return {"Doar armele și echipamentul se pot pune pe monștri."};
  const std::string slot = ::SLOTS[size_t(item.slot)];
  if (bag::locks(p).locked(id)) return {phrase("%s are lacăt: deblochează-l întâi.", item.name)};
  const std::string before = c.worn[slot];
  if (before.empty()) c.worn.erase(slot);
  else if (left(c, slot) < DURA_MAX) return {blunt(before)};
  c.worn[slot] = id;
  c.left.erase(slot);
  bag::put(p, place, before);
  return {phrase("%s poartă acum %s.", c.name(), item.name), true};
}

Said take(Player& p, Caught& c, i64 n) {
  const auto worn = n >= 0 && n < std::ssize(SLOTS) ? c.worn.find(SLOTS[n]) : c.worn.end();
  if (worn == c.worn.end()) return {};
  const std::string id = worn->second;
  if (left(c, worn->first) < DURA_MAX) return {blunt(id)};
  if (!p.bag.give(id)) return {bag::NO_ROOM};
  c.worn.erase(worn);
  return {phrase("Ai luat înapoi %s.", items::get_item(id).name), true};
}

std::string take_all(Player& p, Caught& c) {
  const size_t free = size_t(std::count(p.bag.inv.begin(), p.bag.inv.end(), ""));
  if (free < c.worn.size()) return phrase("Fă loc în inventar pentru ce poartă (%d obiecte).", c.worn.size());
  for (const auto& [slot, id] : c.worn) if (left(c, slot) < DURA_MAX) return blunt(id);
  for (const auto& [slot, id] : std::exchange(c.worn, {})) p.bag.give(id);
  for (const auto& [slot, id] : std::exchange(c.aside, {})) set_aside(p, slot, id);
  return {};
}
}  // namespace beast_gear

#include "game/camps/herd/herd.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/record.h"
#include "game/camps/herd/gear.h"

bool Caught::awake() const { return duty() != Duty::NONE && stars >= herd::WAKES[int(duty())]; }
i64 Caught::wakes() const { return awake() || role.empty() ? 0 : herd::WAKES[int(duty())]; }
Caught Caught::fighting() const {
  Caught c = *this;
  if (!awake()) c.role.clear();
  return c;
}

i64 Caught::grow(i64 more, i64 most) {
  const i64 before = level;
  points += std::max<i64>(0, more);
  for (; points >= herd::need(level) && level < most; ++level) points -= herd::need(level);
  points = std::min(points, herd::need(level));
  return level - before;
}

Herd Herd::clean(const Value& from) {
  Herd herd;
  for (const Value& one : from.list()) {
    Caught c;
    from_value(one, c);
    if (herd.full() || c.kind.empty()) continue;
    if (!find_kind(c.kind)) {
      herd.aside.push_back(one);
      continue;
    }
    if (c.duty() == Duty::NONE) c.role.clear();
    beast_gear::clean(c);
    herd.all.push_back(std::move(c));
  }
  return herd;
}
Value Herd::written() const {
  List rows = to_value(all).list();
  rows.insert(rows.end(), aside.begin(), aside.end());
  return rows;
}

Caught* Herd::find(i64 id) {
  const auto at = std::find_if(all.begin(), all.end(), [&](const Caught& c) { return c.id == id; });
  return at == all.end() ? nullptr : &*at;
}
bool Herd::owns(i64 id) const { return find(id) || std::any_of(aside.begin(), aside.end(), [&](const Value& row) { return row["id"].whole() == id; }); }
i64 Herd::like(const Caught& one) const { return std::count_if(all.begin(), all.end(), [&](const Caught& c) { return c.kind == one.kind && c.id != one.id; }); }

std::vector<i64> Herd::fodder(const Caught& one, const std::set<i64>& busy) const {
  std::vector<std::tuple<bool, i64, i64, i64>> free;  // in the order in which they go
  for (const Caught& c : all) {
    if (c.kind != one.kind || c.id == one.id) continue;
    if (!c.worn.empty() || !c.aside.empty() || busy.contains(c.id)) continue;
    free.emplace_back(!c.role.empty(), c.stars, c.level, c.id);
  }
  if (free.size() < 2) return {};
  std::sort(free.begin(), free.end());
  return {std::get<3>(free[0]), std::get<3>(free[1])};
}

std::string herd::unsealable(const Kind& kind) {
  constexpr std::string_view NEVER[] = {"meteor", "glitch_core", "t_totem", "monkey_thief"};
  if (kind.rank >= Kind::CHIEF) return "Căpeteniile nu se pot prinde.";
  const bool listed = contains(NEVER, kind.key);
  const bool never = listed || kind.ai == Kind::NONE || kind.look.shape == Kind::PLAYER_GHOST;
  return never ? "Pe acesta nu se poate pune pecete." : "";
}

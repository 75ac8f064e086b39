#include "game/fight/duties/duties.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/monster/spawns.h"

namespace {
/// Which rows belong together: each names another of its set, the last one itself.
class Sets {
 public:
  explicit Sets(size_t count) : up(count) { for (size_t i = 0; i < count; ++i) up[i] = i; }
  size_t find(size_t i) {
    while (up[i] != i) i = up[i] = up[up[i]];
    return i;
  }
  void join(size_t a, size_t b) { up[find(b)] = find(a); }

 private:
  std::vector<size_t> up;
};

struct Member {
  size_t row;
  int number;
  Kind::Style style;
};

bool may_camp(const Kind& k) {
  if (k.rank != Kind::ORDINARY || k.ai == Kind::NONE || k.ai == Kind::BOSS) return false;
  return !k.thief && k.alarm <= 0 && !k.in("d77_") && k.key != std::string_view("meteor");
}

int most_duties(int level) { return level >= 65 ? 3 : level >= 35 ? 2 : level >= 12 ? 1 : 0; }

/// Which duties a camp gets. `spread`: a number that differs from place to place.
std::vector<Duty> pick(int level, i64 spread, int wanted) {
  const i64 pool = i64(duties::unlocked(level).size());
  std::vector<Duty> picked;
  const auto add = [&](i64 place) { if (!contains(picked, Duty(place))) picked.push_back(Duty(place)); };
  if (level < DUTIES[pool - 1].from + 10 && spread % 3 != 2) add(pool - 1);  // new ones are shown first
  for (i64 j = 0; j < 2 * pool && int(picked.size()) < wanted; ++j) add((spread + 2 * j) % pool);
  return picked;
}

bool fits(Duty duty, Kind::Style style) {
  if (duty == Duty::VRACI) return style == Kind::CASTER || style == Kind::RANGED;
  return duty != Duty::SCUTIER || style == Kind::MELEE;
}

void plan_camp(std::span<const SpawnRow> table, const std::vector<size_t>& rows, size_t name, duties::Plan& plan) {
  std::vector<Member> members;
  int level = 0;
  dvec2 sum(0);
  for (const size_t r : rows) {
    const SpawnRow& row = table[r];
    for (int i = row.elite; i < row.count; ++i) members.push_back({r, i, kind_of(row.kind).ai});
    level = std::max(level, row.level);
    sum += row.at;
  }
  const vec2 centre(sum / double(rows.size()));  // rounded to single precision: the spread depends on it
  const i64 spread = std::abs(whole(double(centre.x) * 7) * 31 + whole(double(centre.y) * 13));
  const bool spared = level < 20 && spread % 2;
  const int wanted = spared ? 0 : std::min(most_duties(level), int(members.size()) / 2);
  if (wanted == 0) return;

  for (const size_t r : rows) {
    plan.rows[r].camp = "c" + std::to_string(name);
    plan.rows[r].duties.assign(size_t(table[r].count), Duty::NONE);
  }
  std::reverse(members.begin(), members.end());
  for (const Duty duty : pick(level, spread, wanted)) {
    auto chosen = std::find_if(members.begin(), members.end(), [&](const Member& m) { return fits(duty, m.style); });
    if (chosen == members.end()) chosen = members.begin();
    plan.rows[chosen->row].duties[size_t(chosen->number)] = duty;
    members.erase(chosen);
  }
}
}  // namespace

namespace duties {
Duty of(std::string_view key) {
  for (const DutyRow& d : DUTIES) if (d.key == key) return Duty(&d - DUTIES);
  return Duty::NONE;
}
std::string_view title(Duty d, const Kind& kind) {
  if (d == Duty::NONE) return {};
  const bool cyber = kind.machine || kind.in("c_") || kind.in("ex_c_") || kind.in("d77_");
  return cyber ? row(d).cyber_name : row(d).name;
}
std::span<const DutyRow> unlocked(i64 level) {
  const auto end = std::find_if(std::begin(DUTIES), std::end(DUTIES), [&](const DutyRow& d) { return d.from > level; });
  return {std::begin(DUTIES), end};
}

Plan plan(std::span<const SpawnRow> table) {
  constexpr double CAMP_R = 9;  // metres
  const auto near = [](dvec2 a, dvec2 b) { return dot(a - b, a - b) < CAMP_R * CAMP_R; };
  Plan made{std::vector<Plan::Row>(table.size())};
  Sets sets(table.size());
  std::vector<size_t> fit;
  for (size_t i = 0; i < table.size(); ++i) if (may_camp(kind_of(table[i].kind))) fit.push_back(i);
  for (const size_t a : fit) for (const size_t b : fit) if (a < b && near(table[a].at, table[b].at)) sets.join(a, b);

  for (const size_t first : fit) {
    std::vector<size_t> rows;
    for (const size_t r : fit) if (sets.find(r) == sets.find(first)) rows.push_back(r);
    if (rows.front() == first) plan_camp(table, rows, sets.find(first), made);
  }
  return made;
}
}  // namespace duties

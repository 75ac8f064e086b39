// Which task a covenant is: it follows from its index and from where monsters live.
#include <map>
#include "game/fight/monster/kinds.h"
#include "game/land/marches/land.h"
#include "game/tales/victoria/victoria.h"

namespace {
constexpr i64 LAST_LEVEL = 90, MARCHES_LEVEL = 40;
constexpr const char* CHAPTERS[] = {  // ten levels each
    "Rădăcinile Văii", "Memoria pădurii", "Apa care ține minte", "Legământul culmilor", "Lumina Sânzienelor",
    "Numele codrului", "Glasul mării", "Inima de aramă", "Cerul Solomonarilor",
};
constexpr const char* NAMES[] = {"Pelerinajul celor trei semne", "Veghea luminii", "Amintiri eliberate"};
constexpr SpawnRow GLADE[] = {{"ro_iele", {554, -8}, 0, 1, 40}, {"ro_moroi", {534, -10}, 0, 1, 40}};
/// Where a sign would stand in a wall, in the river or on a cliff.
constexpr struct { dvec2 from, to; } MOVED[] = {
    {{52, 46}, {32, 46}},
    {{70, 82}, {48, 82}},
    {{-90, 52}, {-72, 60}},
    {{120, -140}, {120, -132}},
    {{172, 110}, {128, 110}},
};

using Rows = std::vector<const SpawnRow*>;
bool in_marches(const SpawnRow& r) { return Marches::contains(r.at.x, r.at.y); }
bool ordinary(const SpawnRow& r) { return find_kind(r.kind)->rank == Kind::ORDINARY; }
/// A land's own herd, none of the small camps between them.
bool herd(const SpawnRow& r) { return r.count > 4 && !r.elite && !*r.camp && !r.support && !r.patrols(); }

Rows marches_rows(std::span<const SpawnRow> spawns) {
  Rows all;
  for (const SpawnRow& r : spawns) if (in_marches(r) && ordinary(r) && herd(r)) all.push_back(&r);
  std::stable_sort(all.begin(), all.end(), [](const SpawnRow* a, const SpawnRow* b) { return a->level < b->level; });
  return all;
}

Rows pool_of(i64 level, std::span<const SpawnRow> spawns) {
  Rows all;
  for (const SpawnRow& r : spawns) {
    const std::string_view kind = r.kind;
    if (r.level > level || !ordinary(r) || kind.starts_with("c_") || kind.starts_with("ex_c_")) continue;
    const i64 least = level < MARCHES_LEVEL ? std::max<i64>(1, level - 12) : std::min<i64>(level - 10, 80);
    if (r.level >= least && in_marches(r) == (level >= MARCHES_LEVEL)) all.push_back(&r);
  }
  return all;
}

/// The row of another kind that is nearest in level.
const SpawnRow* another(const Rows& rows, std::string_view than, i64 level) {
  const SpawnRow* best = nullptr;
  for (const SpawnRow* r : rows)
    if (than != r->kind && (!best || std::abs(r->level - level) < std::abs(best->level - level))) best = r;
  return best;
}
bool one_kind(const Rows& rows) { return std::all_of(rows.begin(), rows.end(), [&](const SpawnRow* r) { return std::string_view(r->kind) == rows[0]->kind; }); }

dvec2 site_of(const SpawnRow& r) {
  const dvec2 at = r.at + dvec2(r.spread + 8, 0);
  for (const auto& m : MOVED) if (at == m.from) return m.to;
  return at;
}
}  // namespace

victoria::Quest victoria::make_quest(i64 index, std::span<const SpawnRow> spawns) {
  const i64 level = std::min(index + 2, LAST_LEVEL);
  const bool far = level >= MARCHES_LEVEL;
  const auto mode = Quest::Mode(level == 40 ? 0 : level == 41 ? 1 : index % 3);
  const Rows marches = marches_rows(spawns);
  Rows pool = pool_of(level, spawns);
  if (far && pool.empty()) pool.assign(marches.begin(), marches.begin() + std::min<i64>(2, std::ssize(marches)));
  if (far && !pool.empty() && one_kind(pool))
    if (const SpawnRow* more = another(marches, pool[0]->kind, level)) pool.push_back(more);
  if (pool.empty()) for (int i = 0; i < 2; ++i) pool.push_back(far ? &GLADE[i] : &spawns[size_t(i)]);
  if (pool.size() == 1) pool.push_back(pool[0]);

  Quest q{mode, level, CHAPTERS[std::clamp<i64>(level / 10, 0, 8)], NAMES[mode], {}, {}, index + 2 > LAST_LEVEL};
  const auto add = [&q](const char* kind) {
    if (std::none_of(q.kinds.begin(), q.kinds.end(), [&](const char* k) { return std::string_view(k) == kind; })) q.kinds.push_back(kind);
  };
  for (i64 j = 0; j < 3; ++j) {
    const SpawnRow& row = *pool[size_t((index + j) % std::ssize(pool))];
    dvec2 site = site_of(row);
    if (std::find(q.sites, q.sites + j, site) != q.sites + j) site = far ? dvec2(554, -8) : dvec2(-10, 26);
    q.sites[j] = site;
    if (j < 2) add(row.kind);
  }
  for (const SpawnRow* r : pool) if (q.kinds.size() < 2) add(r->kind);
  if (q.kinds.size() < 2) {
    Rows rest = marches;
    if (!far) {
      rest.clear();
      for (const SpawnRow& r : spawns) if (r.level <= level && r.at.y > -200 && ordinary(r)) rest.push_back(&r);
    }
    if (const SpawnRow* more = another(rest, q.kinds[0], level)) add(more->kind);
  }
  return q;
}

const victoria::Quest& victoria::quest(i64 index) {
  static thread_local std::map<i64, Quest> made;  // worked out from the whole table
  if (const auto known = made.find(index); known != made.end()) return known->second;
  if (made.size() >= 128) made.clear();
  return made[index] = make_quest(index, SPAWNS);
}

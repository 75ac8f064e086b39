#include "game/trials/atlas/atlas.h"
#include "engine/base/contains.h"
#include "engine/base/random.h"
#include "engine/base/record.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/sets.h"
#include "game/things/requests/requests.h"
#include "game/things/saved.h"

const Adventure* atlas::find(std::string_view id) {
  const auto at = std::find_if(std::begin(ADVENTURES), std::end(ADVENTURES), [id](const Adventure& a) { return id == a.id; });
  return at == std::end(ADVENTURES) ? nullptr : at;
}

namespace {
Atlas::Row* row_of(Player& p, std::string_view id) {
  if (p.is_bot() || !atlas::find(id)) return nullptr;
  return &p.pockets.of<Atlas>().rows[std::string(id)];
}

void fallen(Player& p) {
  bool counts = false;
  for (auto& [id, row] : p.pockets.of<Atlas>().rows) {
    if (row.active.token.empty()) continue;
    ++row.active.deaths;
    counts = true;
  }
  if (counts) p.main.characters->save(p);
}

std::string claim(Player& p, i64 n) {
  if (p.is_bot() || n < 0 || n >= std::ssize(ADVENTURES)) return {};
  Atlas::Row& row = *row_of(p, ADVENTURES[n].id);
  if (!row.pending) return "Nu ai recompense de ridicat aici.";
  p.bag.mats[ADVENTURES[n].material] += std::exchange(row.pending, 0);
  p.main.characters->save(p);  // both stand in his one file
  return "Recompensa Atlasului a fost adăugată la materiale.";
}
}  // namespace

bool Atlas::Row::has(std::string_view award) const { return contains(awards, award); }

bool Atlas::Row::step(const Adventure& of, std::string_view token, i64 index, double now) {
  if (active.token.empty() || active.token != token || active.step != index - 1) return false;
  active.step = index;
  if (index < of.steps) return false;
  const double took = std::max(0.1, now - active.started);
  ++clears;
  best = best > 0 ? std::min(best, took) : took;
  const bool won[] = {true, active.deaths == 0, took <= double(of.seconds), clears >= 5};
  for (size_t i = 0; i < std::size(AWARDS); ++i) {
    if (!won[i] || has(AWARDS[i].key)) continue;
    awards.push_back(AWARDS[i].key);
    pending += AWARDS[i].pays;
  }
  active = {};
  return true;
}

Atlas Atlas::clean(const Value& v) {
  Atlas all;
  for (const Adventure& a : ADVENTURES) {
    const Value stored = v[a.id];
    if (stored.none()) continue;
    Row& row = all.rows[a.id];
    from_value(stored, row);
    const std::vector<std::string> had = std::exchange(row.awards, {});
    for (const Award& award : AWARDS) if (contains(had, award.key)) row.awards.push_back(award.key);
    if (row.active.token.size() != 32) row.active = {};
    row.active.step = std::min(row.active.step, a.steps);
  }
  return all;
}
bool Atlas::knows(const Map::Row& entry) { return atlas::find(entry.key); }
Value Atlas::written() const { return to_value(rows); }
const Atlas::Row& Atlas::of(std::string_view id) const {
  static const Row none;
  const auto row = rows.find(std::string(id));
  return row == rows.end() ? none : row->second;
}

std::string atlas::token() { return secret_hex(16); }

void atlas::start(Player& p, std::string_view id, const std::string& token) {
  Atlas::Row* row = row_of(p, id);
  if (!row) return;
  row->active = {.token = token, .started = p.main.clock};
  p.main.characters->save(p);
}

void atlas::step(Player& p, std::string_view id, std::string_view token, i64 index) {
  Atlas::Row* row = row_of(p, id);
  if (!row || row->active.token != token || row->active.step != index - 1) return;
  const bool cleared = row->step(*find(id), token, index, p.main.clock);
  if (!cleared) return static_cast<void>(p.main.characters->save(p));
  tell_bag(p);
  mention_once_saved(p, "Atlasul expedițiilor: progres salvat. Deschide O → Expediții pentru distincții și recompense.");
}

std::map<std::string, i64> atlas::extra(std::string_view id, i64 level) {
  static const std::map<std::string_view, std::map<std::string, i64>> EXTRA{
      {"crypt", {{"cristal", 2}, {"forge_fragment", 2}}},
      {"tower", {{"forge_fragment", 10}}},
      {"subnet", {{"forge_fragment", 3}, {"cip", 4}}},
      {"factory", {{"forge_fragment", 4}, {"otel_neon", 3}}},
      {"strigoi", {{"forge_fragment", 5}, {"argint_viu", 3}}},
      {"iele", {{"forge_fragment", 5}, {"roua", 5}, {"s65_assault", 2}}},
      {"solomonari", {{"forge_fragment", 6}, {"esenta", 4}, {"s65_assault", 2}, {"s85_assault", 2}}},
      {"temple", {{"forge_fragment", 3}, {"sange", 2}}}};
  const auto row = EXTRA.find(id);
  if (row == EXTRA.end()) return {};
  std::map<std::string, i64> all = row->second;
  if (id == "crypt" || id == "tower") all.merge(items::set_tokens(level, "assault", id == "tower" ? 4 : 2));
  return all;
}

void atlas::serve(Main& main) {
  main.fights->player_fell.add([](Player& p, Fighter*) { if (!p.is_bot()) fallen(p); });
  main.services.need<Requests>().on("expedition_claim", claim);
}

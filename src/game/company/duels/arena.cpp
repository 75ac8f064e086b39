#include "game/company/duels/arena.h"
#include <cmath>
#include <set>

i64 arena::rated(i64 rating, double own_side, double their_side, double result) {
  constexpr double STEP = 32;
  const double expected = 1 / (1 + std::pow(10, (their_side - own_side) / 400));
  return rating + nearest(STEP * (result - expected));
}

namespace {
using Units = std::vector<std::vector<size_t>>;  // who stands together
using Rooms = std::array<size_t, 2>;

/// Fills both sides with whole units from `next` on. `tried`: what has led nowhere.
bool fill(const Units& units, size_t next, Rooms rooms, arena::Sides& sides, std::set<std::pair<size_t, Rooms>>& tried) {
  if (!rooms[0] && !rooms[1]) return true;
  if (next == units.size() || !tried.emplace(next, rooms).second) return false;
  const std::vector<size_t>& unit = units[next];
  for (const size_t side : {0, 1}) {
    if (unit.size() > rooms[side]) continue;
    Rooms left = rooms;
    left[side] -= unit.size();
    const size_t had = sides[side].size();
    sides[side].insert(sides[side].end(), unit.begin(), unit.end());
    if (fill(units, next + 1, left, sides, tried)) return true;
    sides[side].resize(had);
  }
  return fill(units, next + 1, rooms, sides, tried);
}
}  // namespace

std::optional<arena::Sides> arena::pair_up(const std::vector<i64>& groups, size_t size) {
  Units units;
  for (size_t i = 0; i < groups.size(); ++i) {
    const auto own = std::find_if(units.begin(), units.end(), [&](const auto& unit) { return groups[i] && groups[unit[0]] == groups[i]; });
    if (own == units.end()) units.push_back({i});
    else if (own->size() < size) own->push_back(i);  // the rest of a large group waits for the next fight
  }
  Sides sides;
  std::set<std::pair<size_t, Rooms>> tried;
  if (!fill(units, 0, {size, size}, sides, tried)) return {};
  return sides;
}

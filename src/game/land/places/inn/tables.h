// Four tables before the inn, and where one sits at them.
#pragma once
#include "game/land/ground/ground.h"
#include "game/land/places/built.h"

namespace inn {
constexpr dvec2 TABLES[4] = {{-2.4, -11.6}, {2.4, -11.6}, {-2.4, -8}, {2.4, -8}};  // x, z
constexpr int SEATS = 4;
constexpr double CHAIR = 1.1;                                  // metres from a table's middle to who sits there
constexpr dvec2 WAYS[SEATS] = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};  // the second sits opposite the first
inline dvec2 chair(size_t table, size_t seat) { return TABLES[table] + WAYS[seat] * CHAIR; }

/// The chairs bar nobody's way.
inline std::array<Built, std::size(TABLES)> tables(const Ground& ground) {
  std::array<Built, std::size(TABLES)> all;
  for (size_t i = 0; i < std::size(TABLES); ++i) {
    const dvec2 p = TABLES[i];
    all[i] = {"table", {p.x, ground.height_at(p.x, p.y), p.y}, 0, {1.3, 0.64, 1.3}, Built::ROUND};
  }
  return all;
}
}  // namespace inn

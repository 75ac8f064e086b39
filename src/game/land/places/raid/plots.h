// The far plots on which camps are raided.
#pragma once
#include "engine/physics/solids.h"

namespace raid {
constexpr int SLOTS = 8;
constexpr double FLOOR = 20, X0 = 12000, STEP = 200, HALF = 60;
constexpr dvec3 origin(int slot) { return {X0 + slot * STEP, FLOOR, 0}; }
/// The plot that holds a point, at any height, or -1.
inline int footprint(double x, double z) {
  const i64 slot = cell(x - X0 + STEP / 2, STEP);
  return slot >= 0 && slot < SLOTS && std::abs(x - origin(int(slot)).x) <= HALF && std::abs(z) <= HALF ? int(slot) : -1;
}
/// The level ground of every plot.
inline void build(Solids& solids) {
  for (int i = 0; i < SLOTS; ++i) solids.add_box(origin(i) - dvec3(0, 0.5, 0), upright(0), {2 * HALF, 1, 2 * HALF});
}
}  // namespace raid

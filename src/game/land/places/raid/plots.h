// The far plots on which camps are raided, and the measures of a camp.
#pragma once
#include "game/land/places/built.h"

namespace raid {
constexpr int SLOTS = 8;
constexpr double FLOOR = 20, X0 = 12000, STEP = 200, HALF = 60;
constexpr dvec3 origin(int slot) { return {X0 + slot * STEP, FLOOR, 0}; }
/// The plot that holds a point, at any height, or -1.
inline int footprint(double x, double z) {
  const i64 slot = cell(x - X0 + STEP / 2, STEP);
  return slot >= 0 && slot < SLOTS && std::abs(x - origin(int(slot)).x) <= HALF && std::abs(z) <= HALF ? int(slot) : -1;
}
/// The one on which somebody fights who stands there, or -1.
inline int slot_at(const dvec3& at) { return std::abs(at.y - FLOOR) < 15 ? footprint(at.x, at.z) : -1; }
/// What stands round every camp, outside the ground that is fought over: pieces of `assets/world/camp.glb`.
std::vector<Built> tents(dvec3 origin);
/// The level ground of every plot, with its tents.
void build(Solids& solids);

// ---- a camp, about its plot's middle: x and z in metres
constexpr double SIDE = 40;                      // it lies within
constexpr dvec2 ENTRY{0, -18.5}, HEART{0, 14};   // where one comes in, and what he is after
constexpr dvec3 WALL{4, 2.6, 0.7};               // along it, high, thick
/// One of its walls, so many quarters turned. It alone is solid there: lamps, stones and crates bar nobody.
inline Built wall(dvec3 origin, dvec2 at, i64 quarters, bool neon) { return {neon ? "barrier" : "palisade", origin + dvec3(at.x, 0, at.y), double(quarters) * PI / 2, WALL}; }
}  // namespace raid

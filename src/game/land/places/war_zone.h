// The Rift, "Falia": the place in the Valley's north where players fight each other without being asked.
#pragma once
#include "engine/base/numbers.h"

namespace war_zone {
constexpr dvec2 CENTRE{-14, -166};
constexpr double REACH = 38;  // metres
constexpr i64 LEVEL = 15;     // below it nobody strikes there, or is struck
inline bool holds(const dvec3& at) { return length(dvec2(at.x, at.z) - CENTRE) <= REACH; }
}  // namespace war_zone

// Server: where an event of the open land may put something that people must come to.
#pragma once
#include "game/land/ground/world.h"

/// Dry, and nothing solid so near; the ground itself doesn't count.
inline bool open_ground(const World& world, const vec3& at, double room) {
  constexpr double BALL = 0.8;
  for (int i = 0; i < 9; ++i) {
    const double far = i ? room - BALL : 0;
    const double x = at.x + far * std::cos(TAU * i / 8), z = at.z + far * std::sin(TAU * i / 8);
    const double floor = world.ground.height_at(x, z);
    if (floor < WATER_Y + 0.4 || !world.solids.overlap({x, floor + 2 * BALL, z}, BALL, WORLD).empty()) return false;
  }
  return true;
}

#include "game/land/district/place.h"
#include "engine/base/exact.h"

namespace district {
bool contains(double x, double z) { return std::abs(x - CENTER.x) <= HALF && in_band(z); }
bool in_band(double z) { return std::abs(z - CENTER.y) <= HALF; }
bool in_void(double x, double z) { return in_band(z) && x > CENTER.x + HALF && x < CUT_X; }
bool on_bridge(double x, double z) { return x >= BRIDGE_B - 2 && x <= BRIDGE_A + 26 && std::abs(z - BRIDGE_Z) <= BRIDGE_W + 1; }
bool in_reach(double x, double z) { return x >= BRIDGE_B - 4 && x <= BRIDGE_A + 50 && std::abs(z - BRIDGE_Z) <= BRIDGE_W + 14; }
bool in_air(double x, double z) { return in_band(z) && x > CENTER.x - HALF - 40 && x < SWAP_X; }

std::optional<double> ground(double x, double z) {
  if (contains(x, z) || (on_bridge(x, z) && x < CUT_X + 2)) return FLOOR_Y;
  if (in_void(x, z)) return FLOOR_Y - 400;
  return {};
}
double cut(double x, double z) {
  if (x > -292 || x < CUT_X - 4) return 0;
  return (1 - smoothstep(BRIDGE_W + 7, BRIDGE_W + 30, std::abs(z - BRIDGE_Z))) * smoothstep(-292, -310, x);
}

/// A local point by its bearing, clockwise from north in degrees.
static dvec2 toward(double bearing, double distance) { return dvec2(exact::sin(bearing * PI / 180), -exact::cos(bearing * PI / 180)) * distance; }

dvec2 sector_middle(int sector) { return toward(SECTORS[sector].bearing, RING_R); }
int sector_at(double x, double z) {
  const dvec2 p = dvec2(x, z) - CENTER;
  if (length(p) < PLAZA_R + 6) return -1;
  return int(modulo(exact::atan2(p.x, -p.y) * 180 / PI + 22.5, 360) / 45) % 8;
}
dvec2 terminal_at(int terminal) { return toward((terminal + 0.5) * 60, 23); }
bool near(dvec3 at, dvec2 local, double r) { return contains(at.x, at.z) && length(dvec2(at.x, at.z) - CENTER - local) < r; }
int near_terminal(dvec3 at, double r) {
  for (int i = 0; i < TERMINALS; ++i) if (near(at, terminal_at(i), r)) return i;
  return -1;
}
bool near_dead_pixel(dvec3 at) { return length(dvec2(at.x - DEAD_PIXEL.x, at.z - DEAD_PIXEL.z)) < 4; }
}  // namespace district

#include "game/district/place.h"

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

void build(Solids& solids) {
  solids.add_box({CENTER.x, FLOOR_Y - 1, CENTER.y}, upright(0), {2 * HALF, 2, 2 * HALF});
  constexpr double from = BRIDGE_B - 4, to = CUT_X + 10;
  solids.add_box({(from + to) / 2, FLOOR_Y - 0.5, BRIDGE_Z}, upright(0), {to - from, 1, 2 * BRIDGE_W});
}
}  // namespace district

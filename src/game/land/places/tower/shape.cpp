#include "game/land/places/tower/shape.h"
#include "engine/base/log.h"
#include "game/land/ground/ground.h"

namespace {
bool far(double x, double z) { return std::abs(x - TowerShape::CENTER.x) > 70 || std::abs(z - TowerShape::CENTER.z) > 70; }
}  // namespace

void TowerShape::set_up(const Ground& ground) {
  const dvec3 gate = world(0, 0, -HALF - 6);
  base = ground.shape_height(gate.x, gate.z);
  ready = true;
  say("TOWER floor at %.2f", base);
}

bool TowerShape::inside(dvec3 v) const {
  const dvec3 l = local(v);
  return std::abs(l.x) < HALF + 0.6 && std::abs(l.z) < HALF + 0.6 && l.y > -1 && l.y < FLOORS * FLOOR_HEIGHT + 8;
}

bool TowerShape::near(double x, double z, double m) const {
  if (far(x, z)) return false;
  const dvec3 l = local({x, 0, z});
  const double side = std::abs(l.x), depth = std::abs(l.z);
  return (side < 23.5 + m && depth < 23.5 + m) ||      // the base and its corner towers
         (side < 34.5 + m && depth < 11 + m) ||        // the piers beside it
         (side < 11 + m && l.z > 0 && l.z < 35.5 + m) ||  // and behind it
         (side < 13 + m && l.z < 0 && l.z > -44);      // the forecourt
}
bool TowerShape::on_steps(double x, double z) const {
  if (far(x, z)) return false;
  const dvec3 l = local({x, 0, z});
  return std::abs(l.x) < 5 && l.z < -39 && l.z > -54;
}

double TowerShape::shape(double x, double z, double h) const {
  if (!ready || far(x, z)) return h;
  const dvec3 l = local({x, 0, z});
  double level = 1 - smoothstep(0, 10, std::max(std::abs(l.x), std::abs(l.z)) - HALF - 3);
  if (l.z < 0 && std::abs(l.x) < 20) level = std::max(level, (1 - smoothstep(12, 20, std::abs(l.x))) * (1 - smoothstep(26, 36, -l.z - HALF)));
  return mix(h, base - 0.1, level);
}

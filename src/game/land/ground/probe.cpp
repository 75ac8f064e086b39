#include "game/land/ground/probe.h"
#include "engine/base/log.h"
#include "game/land/ground/world.h"
#include "game/land/places/tower/keep.h"

namespace {
std::string told(dvec3 p) { return phrase("(%.2f, %.2f, %.2f)", p.x, p.y, p.z); }
std::string told(const Hit& hit) { return hit ? phrase("%d %s", u32(hit.thing), told(hit.point)) : std::string("-"); }
}  // namespace

void probe_crypt(const World& world) {
  const Ground& ground = world.ground;
  constexpr double z = CryptShape::ORIGIN.z;
  for (int x = -200; x >= -231; --x) {
    const dvec3 chest(x, ground.crypt.floor + 1, z);
    const Hit down = world.solids.ray(chest + dvec3(0, 2, 0), chest - dvec3(0, 4, 0)), across = world.solids.ray(chest, chest - dvec3(1, 0, 0));
    say("PROBE x=%d height_at=%.2f down=%s across=%s", x, ground.height_at(x, z), down ? phrase("%.2f", down.point.y) : "-", told(across));
  }
}

void probe_tower(const World& world) {
  const TowerShape& tower = world.ground.tower;
  const TowerRamp ramp = TowerRamp::of(0);
  const dvec2 way = ramp.to - ramp.from;
  const auto at = [&](double along, double y, double aside = 0) {
    const dvec2 p = ramp.from + way * along - ramp.inward * aside;
    return tower.world(p.x, y, p.y);
  };

  std::vector<Part> bodies;
  world.solids.each(WORLD, [&](const Part& p) { if (p.kind != Part::GROUND && tower.near(p.centre.x, p.centre.z, 0)) bodies.push_back(p); });
  const auto first = std::find_if(bodies.begin(), bodies.end(), [](const Part& p) { return p.kind == Part::WEDGE; });
  if (first != bodies.end()) say("PROBE ramp %s size %s", told(first->centre), told(first->half * 2.));
  for (size_t i : {1, 7, 8, 40, 200}) if (i < bodies.size()) say("PROBE body %d %s size %s", i, told(bodies[i].centre), told(bodies[i].half * 2.));
  say("PROBE bodies %d", bodies.size());
  for (double y : {0.3, 0.9, 1.6}) say("PROBE toward the ramp at %.1f m: %s", y, told(world.solids.ray(at(-0.15, y), at(0.3, y))));
  say("PROBE beside the strip: %s", told(world.solids.ray(at(-0.15, 0.9, -2), at(0.3, 0.9, -2))));
  for (int i = 0; i < 15; ++i) {
    const double along = -0.2 + 0.1 * i;
    say("PROBE down at %.1f: %s", along, told(world.solids.ray(at(along, TowerShape::FLOOR_HEIGHT + 2), at(along, -1))));
  }
}

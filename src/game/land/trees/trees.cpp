#include "game/land/trees/trees.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"
#include "game/land/ground/zones.h"
#include "game/land/places/outposts/sites.h"

// Every try draws all its numbers, also one that is dropped: the next tree must find the same numbers on every program.

static bool tree_may_stand(const Ground& g, double x, double z, double shade) {
  const double r = length(dvec2(x, z));
  if (r < VILLAGE_R + 8 || r > EDGE + 8) return false;
  for (const Zone& zone : ZONES)
    if (length(dvec2(x, z) - zone.centre) < 30) return false;
  if (Ground::road_distance(x, z) < 5 || Ground::water_distance(x, z) < 9 || length(dvec2(x, z) - RUIN) < 15) return false;
  if (g.crypt.near(x, z, 8) || g.tower.near(x, z, 8) || outposts::near(x, z, 4) || Lands::near_pass(x, z, 14)) return false;
  if (shade > std::max(g.wooded(x, z), r < 190 ? 0.025 : 0.4)) return false;
  const double y = g.height_at(x, z);
  return y <= 40 && std::abs(g.height_at(x + 1.5, z) - y) <= 1.1 && std::abs(g.height_at(x, z + 1.5) - y) <= 1.1;
}

/// What has fallen from the gorge's walls lies at their foot, and leaves the way between free.
static void drop_blocks(Wilds& wilds, Solids& solids, const Ground& g) {
  Random random(67);
  const dvec2 way = normalize(Lands::GORGE_B - Lands::GORGE_A), aside(-way.y, way.x);
  for (double along = 4; along < length(Lands::GORGE_B - Lands::GORGE_A); along += random.real(2.5, 8)) {
    const double side = random.real() < 0.5 ? -1 : 1, size = random.real(0.5, 1.7), turn = random.real(0, 6), pick = random.real(0, 0.3);
    const double off = random.real(7.2, 8.6) - 0.6 * size;
    const dvec2 at = Lands::GORGE_A + way * along + aside * (side * off);
    const double y = g.height_at(at.x, at.y);
    solids.add_sphere({at.x, y + 0.2 * size, at.y}, 0.85 * size, WORLD);
    wilds.rocks.push_back({{at.x, y + 0.15 * size, at.y}, size, turn, pick});
  }
}

void scatter_trees_and_rocks(Wilds& wilds, Solids& solids, const Ground& g, Random& random) {
  size_t before_crypt = 0;  // they count, but aren't there: who comes along the road sees its door
  for (int tries = 0; wilds.trees.size() + before_crypt < 1150 && tries < 60000; ++tries) {
    const double x = random.real(-EDGE - 10, EDGE + 10);
    const double z = random.real(-EDGE - 10, EDGE + 10);
    const double size = random.real(0.8, 1.6);
    const double shade = random.real();
    if (!tree_may_stand(g, x, z, shade)) continue;
    if (const dvec3 l = g.crypt.local({x, 0, z}); std::abs(l.x) < 5 && l.z < CryptShape::MOUTH_Z && l.z > CryptShape::MOUTH_Z - 30) {
      ++before_crypt;
      continue;
    }
    const dvec3 foot(x, g.height_at(x, z), z);
    solids.add_cylinder(foot + dvec3(0, 1.5, 0), 0.35 * size, 3, WORLD);
    wilds.trees.push_back({foot, size, shade * 40, shade});
  }
  for (int i = 0; i < 140; ++i) {
    const double x = random.real(-EDGE, EDGE);
    const double z = random.real(-EDGE, EDGE);
    const double size = random.real(0.4, 1.4);
    random.real();
    const double turn = random.real() * 6;
    random.real();
    const double pick = random.real() * 0.3;
    if (length(dvec2(x, z)) < VILLAGE_R + 4 || Ground::road_distance(x, z) < 4 || Ground::water_distance(x, z) < 5) continue;
    if (g.crypt.near(x, z, 6) || g.tower.near(x, z, 6) || outposts::near(x, z, 3)) continue;
    const double y = g.height_at(x, z);
    solids.add_sphere({x, y + 0.2 * size, z}, 0.85 * size, WORLD);
    wilds.rocks.push_back({{x, y + 0.15 * size, z}, size, turn, pick});
  }
  drop_blocks(wilds, solids, g);
}

i64 Wilds::signature() const {
  i64 sum = 0;
  const auto add = [&](const dvec3& at) { sum = (sum * 31 + whole(10 * at.x) * 7 + whole(10 * at.z)) % 1000000007; };
  for (const Tree& t : trees) add(t.foot);
  for (const Rock& r : rocks) add(r.at);
  return sum;
}

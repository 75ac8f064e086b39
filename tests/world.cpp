// The land as all programs build it: its heights at places that must not move, and a walk to everywhere one can go.
#include <gtest/gtest.h>
#include <queue>
#include "engine/base/crypto.h"
#include "engine/base/text.h"
#include "engine/files/program.h"
#include "game/land/district/place.h"
#include "game/land/ground/world.h"
#include "game/land/ground/zones.h"
#include "game/land/passage/road.h"
#include "game/land/places/raid/plots.h"
#include "game/land/places/tower/keep.h"
#include "game/land/places/expeditions/expeditions.h"

namespace {
World& world() {
  static World* w = [] { auto* made = new World; build_world(*made, ProgramFiles()); return made; }();
  return *w;
}
}  // namespace

TEST(World, HeightsStayWhereTheyAre) {
  const Ground& g = world().ground;
  const auto level = [&](double x, double z, double y) { EXPECT_NEAR(g.height_at(x, z), y, 1e-6) << x << ", " << z; };
  level(0, 0, 0);
  level(17, -17, 0);  // the village square
  level(62, -50, WATER_Y - 2.4);
  level(0, 5000, g.height_at(0, 640));
  level(-383, -372, 16);
  level(-420, -372, 16);
  level(-420, -380, -384);
  level(-760, -342, 16);  // Cybercity's rim, bridge, chasm, District
  level(-228, -34, g.crypt.floor);
  level(-110, -295, 16);  // the crypt's first hall, the far end of the tunnel
  level(554, -38, 8);
  level(304, 4, 13);
  level(8000, -500, 20);
  level(12000, 60, 20);  // Marches village, its road, an expedition, a raid plot
  EXPECT_EQ(g.shape_height(62, -50), WATER_Y - 2.4);
  for (double x = -150; x < 150; x += 3)
    for (double z = -150; z < 150; z += 3)
      if (const double water = Ground::water_distance(x, z); water < 7 && Ground::road_distance(x, z) > 8 && length(dvec2(x, z)) < 160 && !g.tower.near(x, z, 10))
        EXPECT_LE(g.shape_height(x, z), 0.5501) << x << ", " << z;
  EXPECT_EQ(g.wooded(20, 20), 0);
  EXPECT_EQ(expeditions::footprint(7949, -500), -1);
  EXPECT_EQ(expeditions::footprint(8400, -340), 5);
  EXPECT_EQ(raid::footprint(12260, -60), 1);
  EXPECT_EQ(raid::footprint(12260.5, 0), -1);

  const auto sector = [](double bearing, double r) { return district::sector_at(-760 + r * std::sin(bearing * PI / 180), -372 - r * std::cos(bearing * PI / 180)); };
  EXPECT_EQ(sector(22, 53.9), -1);
  EXPECT_EQ((std::array{sector(22, 54.1), sector(23, 60), sector(337, 60), sector(338, 60), sector(181, 900)}), (std::array{0, 1, 7, 0, 4}));
  EXPECT_EQ(district::near_terminal(district::world({22, 1}), 3), 1);
  EXPECT_EQ(district::near_terminal(district::world({0, 0}), 9), -1);

  const std::vector<float> walked = collision_heights(g);
  const auto hole = [&](int x, int z) { return std::isnan(walked[size_t(z + 640) * 1281 + size_t(x + 640)]); };
  EXPECT_TRUE(hole(-385, -372) && !hole(-383, -372) && !hole(320, 0) && hole(321, 0) && !hole(321, 300));
  // Characters are saved standing here: whoever moves the land must mean it.
  const std::string sum = sha256({reinterpret_cast<const char*>(walked.data()), walked.size() * sizeof(float)});
  EXPECT_EQ(hex(sum.data(), 8), "dfa859993641966b");
  EXPECT_EQ(world().wilds.signature(), 298474190);
  EXPECT_EQ(Village::deck(50, 22.6), BRIDGE_Y);
  EXPECT_FALSE(Village::deck(50 + 0.41 * 1.9, 22.6 - 0.91 * 1.9));
  EXPECT_EQ(Village::spawn(g, -3), Village::spawn(g, 9));
}

namespace {
/// Finds ways over everything solid, as a guide who looks down at each step.
class Guide {
 public:
  static constexpr double STEP = 2;
  explicit Guide(const Solids& solids) : solids(solids) {}

  /// Points 2 m apart; empty when there is no way.
  std::vector<dvec3> way(dvec3 from, dvec3 to) {
    struct Spot { double cost = INFINITY; dvec3 at{0}; i64 before = -1; bool done = false; };
    std::unordered_map<i64, Spot> spots;
    const auto key = [](dvec3 p) { return nearest(p.x / STEP) * 100000 + nearest(p.z / STEP) + 50000; };
    const auto left = [&](dvec3 p) { return length(dvec2(to.x - p.x, to.z - p.z)); };
    std::priority_queue<std::pair<double, i64>, std::vector<std::pair<double, i64>>, std::greater<>> open;
    const i64 first = key(from);
    spots[first] = {0, from};
    open.push({left(from), first});
    while (!open.empty()) {
      const i64 here = open.top().second;
      open.pop();
      Spot& spot = spots[here];
      if (std::exchange(spot.done, true)) continue;
      const dvec3 at = spot.at;
      const double cost = spot.cost;
      if (left(at) < 2 * STEP) {
        std::vector<dvec3> points = {to};
        for (i64 k = here; k != -1; k = spots[k].before) points.push_back(spots[k].at);
        std::reverse(points.begin(), points.end());
        return points;
      }
      for (int dx = -1; dx <= 1; ++dx)
        for (int dz = -1; dz <= 1; ++dz) {
          if (!dx && !dz) continue;
          dvec3 next((nearest(at.x / STEP) + dx) * STEP, at.y, (nearest(at.z / STEP) + dz) * STEP);
          Spot& other = spots[key(next)];
          if (other.done) continue;
          const Hit floor = solids.ray(next + dvec3(0, 1.4, 0), next - dvec3(0, 1.6, 0));
          if (!floor || floor.distance == 0 || floor.normal.y < 0.75 || floor.point.y < WATER_Y - 1) continue;
          next.y = floor.point.y;
          if (solids.sweep(at + dvec3(0, 1.2, 0), next + dvec3(0, 1.2, 0), 0.6)) continue;
          const double steep = std::abs(next.y - at.y) / STEP, all = cost + STEP * std::sqrt(dx * dx + dz * dz) * (1 + 3 * steep);
          if (all >= other.cost) continue;
          other = {all, next, here};
          open.push({all + left(next), key(next)});
        }
    }
    return {};
  }

 private:
  const Solids& solids;
};

/// Runs along a way as a player would, in so many steps a second. Returns what went wrong, or nothing.
std::string run(Solids& solids, const std::vector<dvec3>& way, double steps = 60) {
  Body body{.position = way[0] + dvec3(0, 0.3, 0)};
  const auto told = [&](const char* what) { return phrase("%s at %.1f %.1f %.1f", what, body.position.x, body.position.y, body.position.z); };
  double air = 0, slow = 0;
  for (size_t next = 1; next < way.size();) {
    const dvec3 to = way[next] - body.position, before = body.position;
    const dvec2 level(to.x, to.z);
    if (length(level) < 0.5) { ++next; continue; }
    const dvec2 wish = normalize(level) * 6.6;
    body.velocity = {wish.x, body.on_floor ? 0 : body.velocity.y - 27 / steps, wish.y};
    solids.slide(body, 1 / steps);
    air = body.on_floor ? 0 : air + 1 / steps;
    if (air > 0.35) return told("falls");
    const dvec3 moved = body.position - before;
    slow = length(dvec2(moved.x, moved.z)) < 0.5 * 6.6 / steps ? slow + 1 / steps : 0;
    if (slow > 0.25) return told("is caught");
  }
  return {};
}
}  // namespace

TEST(World, EveryPlaceCanBeWalkedTo) {
  World& w = world();
  Guide guide(w.solids);
  const auto on_ground = [&](double x, double z) { return dvec3(x, w.ground.height_at(x, z), z); };
  const dvec3 square = Village::spawn(w.ground, 0), city = on_ground(Lands::CYBER.x, Lands::CYBER.y + 4);  // before the Terminal
  struct Trip { std::string name; dvec3 from, to; };
  std::vector<Trip> trips;
  for (const Zone& zone : ZONES) trips.push_back({zone.name, square, on_ground(zone.centre.x, zone.centre.y)});
  const dvec3 mouth = w.ground.crypt.world(0, 0, CryptShape::MOUTH_Z - 1), gate = w.ground.tower.world(0, 0, -14);
  trips.push_back({"the crypt's mouth", square, mouth});
  trips.push_back({"the tower's gate", square, gate});
  trips.push_back({"through the gorge to the jungle", square, on_ground(190, 290)});
  trips.push_back({"through the tunnel to Cybercity", square, city});
  trips.push_back({"over the bridge to District 77", city, on_ground(-760, -342)});
  trips.push_back({"along the road to the Nine Marches", square, on_ground(Marches::ARRIVAL.x, Marches::ARRIVAL.z)});
  for (const Trip& t : trips) {
    const std::vector<dvec3> way = guide.way(t.from, t.to);
    ASSERT_FALSE(way.empty()) << "no way: " << t.name;
    EXPECT_EQ(run(w.solids, way), "") << t.name;
    EXPECT_EQ(run(w.solids, {way.rbegin(), way.rend()}), "") << "back from: " << t.name;
  }
}

TEST(World, TowerAndCryptCanBeWalkedThrough) {
  World& w = world();
  for (size_t i = 0; i < w.gates["tower"].size(); ++i) w.open("tower", i);
  const TowerShape& t = w.ground.tower;
  for (const double aside : {0.0, -1.15, 1.0}) {  // in the middle of the ramps, along the wall, at their open side
    std::vector<dvec3> up = {t.world(0, 0, -24), t.world(0, 0, -9), t.world(9, 0, -9)};
    for (int floor = 0; floor < TowerShape::FLOORS; ++floor) {
      const TowerRamp r = TowerRamp::of(floor);
      for (const dvec2 p : {r.foot_corner, r.from, r.to, r.top_corner}) up.push_back(t.world(p.x + aside * r.inward.x, floor * TowerShape::FLOOR_HEIGHT, p.y + aside * r.inward.y));
    }
    for (const dvec2 p : {dvec2(10, -5), dvec2(0, 0)}) up.push_back(t.world(p.x, TowerShape::FLOORS * TowerShape::FLOOR_HEIGHT, p.y));
    for (const double steps : {60.0, 30.0}) {
      EXPECT_EQ(run(w.solids, up, steps), "") << aside;
      EXPECT_EQ(run(w.solids, {up.rbegin(), up.rend()}, steps), "") << aside;
    }
  }

  const CryptShape& c = w.ground.crypt;
  const std::vector<dvec3> halls = {c.world(0, 0, -26), c.world(0, 0, 8), c.world(8, 0, 0), c.world(75, 0, 0)};
  EXPECT_EQ(run(w.solids, halls).substr(0, 9), "is caught");  // the gates are shut
  for (size_t i = 0; i < w.gates["crypt"].size(); ++i) w.open("crypt", i);
  EXPECT_EQ(run(w.solids, halls), "");
  EXPECT_EQ(run(w.solids, {halls.rbegin(), halls.rend()}), "");
}

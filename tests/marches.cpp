// What stands and lives in the Nine Marches: nothing in anybody's way.
#include <gtest/gtest.h>
#include "engine/base/arguments.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/monster/spawns.h"
#include "game/land/marches/places.h"
#include "game/land/places/expeditions/expeditions.h"
#include "support/world.h"

namespace {
/// Why nobody can stand there, or nothing.
std::string trouble(dvec2 p) {
  const World& w = world();
  const double y = w.ground.height_at(p.x, p.y);
  if (y < WATER_Y + 0.2) return "in the water";
  const Hit floor = w.solids.ray({p.x, y + 1, p.y}, {p.x, y - 1, p.y});
  if (!floor || std::abs(floor.point.y - y) > 0.1) return "on something";
  if (floor.normal.y < 0.66) return "on a cliff";
  for (const Solid s : w.solids.overlap({p.x, y + 1.2, p.y}, 0.4, WORLD)) if (s != floor.thing) return "in a wall";
  return {};
}
}  // namespace

TEST(Marches, MonstersStandAndPatrolWhereABodyCanBe) {
  int rows = 0, monsters = 0;
  for (const SpawnRow& row : SPAWNS) rows += Marches::contains(row.at.x, row.at.y);
  for (const Spawn& s : populate(world(), Arguments())) {
    if (!Marches::contains(s.at.x, s.at.z)) continue;
    ++monsters;
    EXPECT_EQ(trouble({s.at.x, s.at.z}), "") << s.kind->key << " at " << s.at.x << ", " << s.at.z;
    for (const vec3& p : s.patrol) EXPECT_EQ(trouble({p.x, p.z}), "") << "patrol of " << s.kind->key << " at " << p.x << ", " << p.z;
  }
  EXPECT_GE(rows, 180);
  EXPECT_GE(monsters, 566);
}

TEST(Marches, NoMonsterSeesWhoWaitsBeforeAnExpedition) {
  for (const Spawn& s : populate(world(), Arguments()))
    for (const Expedition& e : EXPEDITIONS) EXPECT_GT(distance(dvec3(s.at), e.entry), s.kind->sight) << s.kind->key << " before " << e.name;
}

TEST(Marches, PatrolsComeRound) {
  int patrols = 0;
  for (const Spawn& s : populate(world(), Arguments())) {
    if (s.patrol.empty()) continue;
    ++patrols;
    const auto goal = [&](size_t i) { return dvec3(world().ground.on_ground(s.patrol[i % s.patrol.size()] + s.patrol_off)); };
    Body body{.position = goal(0) + dvec3(0, 0.2, 0)};
    double stuck = 0;
    for (size_t next = 1; next <= s.patrol.size() && stuck < 1;) {
      const dvec2 left(goal(next).x - body.position.x, goal(next).z - body.position.z);
      if (length(left) < 0.4) { ++next; continue; }
      const dvec3 before = body.position;
      const dvec2 wish = normalize(left) * 3.0;
      body.velocity = {wish.x, body.on_floor ? 0 : body.velocity.y - 27 / 60.0, wish.y};
      world().solids.slide(body, 1 / 60.0);
      stuck = length(dvec2(body.position.x - before.x, body.position.z - before.z)) < 0.01 ? stuck + 1 / 60.0 : 0;
    }
    EXPECT_LT(stuck, 1) << s.kind->key << " is caught at " << body.position.x << ", " << body.position.z;
  }
  EXPECT_EQ(patrols, 42);
}

TEST(Marches, TreesAndLandmarksLeaveRoom) {
  const Marches& land = world().ground.marches;
  const marches::Places places(land, ProgramFiles());
  const std::vector<Built> trees = places.trees();
  EXPECT_GT(trees.size(), 2000u);
  std::map<std::string_view, int> standing;
  for (const Built& b : places.rows) ++standing[b.form];
  for (const char* form : {"ex_castle_nori", "mi_biserica", "mi_poarta", "mi_cumpana", "mi_troita", "mi_stana", "mi_salcie", "mi_gard"}) EXPECT_GT(standing[form], 0) << form;
  const auto local = [](const dvec3& p) { return dvec2(p.x, p.z) - Marches::CENTER; };
  for (size_t i = 0; i < trees.size(); ++i) {
    const Built& a = trees[i];
    const dvec2 p = local(a.foot);
    EXPECT_GE(Marches::road_distance(p), 9);
    EXPECT_FALSE(places.blocked(p, 7));
    for (size_t j = 0; j < i; ++j) EXPECT_GE(length(local(trees[j].foot) - p), (a.size.x + trees[j].size.x) / 2 + 2.2) << "nobody passes between two trunks";
  }
  for (size_t i = places.first_landmark; i < places.rows.size(); ++i) EXPECT_GE(Marches::road_distance(local(places.rows[i].foot)), 7) << places.rows[i].form;
}

TEST(Marches, OneWalksOutOverTheSeaOnEachLanding) {
  World& w = world();
  int landings = 0;
  for (const Built& b : marches::landings(w.ground.marches, marches::Book(ProgramFiles()))) {
    if (b.form != std::string_view("landing")) continue;
    ++landings;
    const double end = b.foot.x + b.size.x / 2 - 1, beach = b.foot.x - b.size.x / 2 - 6;
    Body body{.position = {beach, w.ground.height_at(beach, b.foot.z) + 0.3, b.foot.z}};
    for (int step = 0; step < 600 && body.position.x < end; ++step) {
      body.velocity = {5, body.on_floor ? 0 : body.velocity.y - 27 / 60.0, 0};
      w.solids.slide(body, 1 / 60.0);
    }
    EXPECT_GE(body.position.x, end);
    EXPECT_NEAR(body.position.y, b.foot.y + b.size.y, 0.1);
  }
  EXPECT_EQ(landings, 2);
}

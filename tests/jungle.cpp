// The jungle's giant trees are climbed and crossed on foot, however many steps a program makes in a second, and who stands up there is
// safe from those below.
#include <gtest/gtest.h>
#include "game/fight/monster/troop.h"
#include "game/fight/skills/missiles.h"
#include "game/land/ground/world.h"
#include "game/people/player/motion.h"
#include "support/valley.h"

namespace {
struct Climber {
  World& world;
  double dt;
  Motion m{};
  double lowest = INFINITY;  // since he was last asked
  dvec2 at() const { return {m.body.position.x, m.body.position.z}; }
  double height() const { return m.body.position.y; }
  /// By the key that leads forward alone; false when something holds him up.
  bool go(dvec3 to) {
    for (double t = 0; t < 8; t += dt) {
      const dvec2 way = dvec2(to.x, to.z) - at();
      if (length(way) < 0.35) return true;
      m.body.velocity.y -= Motion::GRAVITY * dt;
      walk(world, m, normalize(way), false, {.level = 30}, dt);
      keep_in(world, m, {.level = 30});
      lowest = std::min(lowest, height());
    }
    return false;
  }
  void stand(dvec3 on) { m.body.position = on + dvec3(0, 0.1, 0); }
  bool climb(const Giants::Tree& t) {
    const dvec3 out = t.on_ramp(0) - dvec3(t.at.x, t.foot, t.at.y);
    stand(world.ground.on_ground(vec3(t.on_ramp(0) + out * 0.9 - dvec3(-out.z, 0, out.x) * 0.5), 0.1));
    for (int k = 0; k <= 2 * t.boards; ++k) if (!go(t.on_ramp(0.5 * k / t.boards))) return false;
    return go(t.on_floor(t.end + 0.3, 5.2));
  }
  /// As players do: he runs on and leans on the trunk.
  bool hug(const Giants::Tree& t) {
    stand(t.on_ramp(0.03));
    for (double s = 0; s < 12 && height() < t.top - 0.05; s += dt) {
      const dvec2 out = normalize(at() - t.at);
      m.body.velocity.y -= Motion::GRAVITY * dt;
      walk(world, m, normalize(dvec2(-out.y, out.x) - out * 0.6), false, {.level = 30}, dt);
    }
    return height() >= t.top - 0.05;
  }
  /// Round the trunk, along the rim.
  bool turn_to(const Giants::Tree& t, dvec3 to) {
    const double now = std::atan2(at().y - t.at.y, at().x - t.at.x), goal = std::atan2(to.z - t.at.y, to.x - t.at.x), way = std::remainder(goal - now, TAU);
    for (int k = 1; k <= 12; ++k) if (!go(t.on_floor(now + way * k / 12, 5.2))) return false;
    return true;
  }
};
}  // namespace

TEST(Jungle, GiantsAreClimbedAndCrossedOnFoot) {
  Valley v;
  World& world = v.main.world;
  const Giants& giants = world.ground.giants;
  for (const double steps : {60.0, 30.0}) {
    Climber he{world, 1 / steps};
    for (size_t i = 0; i < giants.trees.size(); ++i) {
      ASSERT_TRUE(he.climb(giants.trees[i])) << "tree " << i << " at " << steps << " steps: stuck at " << he.height()
                                             << " of " << giants.trees[i].foot << " to " << giants.trees[i].top;
      EXPECT_NEAR(he.height(), giants.trees[i].top, 0.05);
      EXPECT_TRUE(he.hug(giants.trees[i])) << "tree " << i << " at " << steps << " steps: at " << he.height() << " of " << giants.trees[i].foot << " to " << giants.trees[i].top;
    }
    for (size_t i = 0; i < std::size(Giants::BRIDGES); ++i) {
      const Giants::Tree &from = giants.trees[size_t(Giants::BRIDGES[i][0])], &to = giants.trees[size_t(Giants::BRIDGES[i][1])];
      const Giants::Span deck = giants.bridge(i);
      he.stand(from.on_floor(from.end + 0.3, 5.2));
      he.lowest = INFINITY;
      EXPECT_TRUE(he.turn_to(from, deck.from) && he.go(deck.from) && he.go(deck.to) && he.turn_to(to, to.on_floor(to.end + 0.3, 5.2))) << "bridge " << i;
      EXPECT_GT(he.lowest, from.top - 0.05) << "bridge " << i;
    }
  }
}

TEST(Jungle, WhoStandsOnAGiantIsPartedFromThoseBelow) {
  Valley v;
  const Giants::Tree& tree = v.main.world.ground.giants.trees[0];
  const vec3 up(tree.on_floor(tree.end + 0.3, 5)), below = v.main.world.ground.on_ground(up, 0.1);
  Player& ana = v.comes("ana");
  ana.put(up);
  Troop beasts{v.main};
  Monster* monkey = beasts.wake("monkey", {.at = below, .level = 21, .hunts = &ana});
  Monster* spits = beasts.wake("monkey_spit", {.at = below + vec3(2, 0, 0), .level = 21, .hunts = &ana});
  const auto struck = [&](double seconds) {
    const double before = ana.hurt_at;
    v.run(seconds);
    return ana.hurt_at > before;
  };
  EXPECT_FALSE(struck(6));
  EXPECT_FALSE(monkey->target || spits->target) << "they give up";
  missiles::burst_hits(ana, below, 6, 10, "fire", Affliction::NONE, 1);
  EXPECT_EQ(monkey->hp, monkey->max_hp) << "nor does he reach them";
  monkey->put(up + vec3(1, 0, 0));
  monkey->home = monkey->position();
  EXPECT_TRUE(struck(6)) << "who is up there, too, fights";
  EXPECT_NEAR(monkey->position().y, tree.top, 0.2);
}

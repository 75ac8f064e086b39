// Characters and monsters strike each other, fall and come back.
#include <gtest/gtest.h>
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/player/simulation.h"
#include "support/folder.h"

namespace {
/// A meadow before the village with whom a test puts there.
struct Meadow {
  static constexpr vec3 HERE{-40, 0, 40};
  Folder folder;
  Main main{{"--server"}, folder.path};
  Meadow() { main.build(); }

  Monster& monster(const char* kind, vec3 off, i64 level = 1) {
    const vec3 at = main.world.ground.on_ground(HERE + off);
    Monster& m = main.monsters.join(std::make_unique<Monster>(main, Spawn{.kind = find_kind(kind), .at = at, .level = int(level)}, i64(main.monsters.size())));
    m.far = false;
    return m;
  }
  Player& fighter(const char* klass = "razboinic", vec3 off = vec3(0)) {
    Player& p = main.players.join(std::make_unique<Player>(main, Role::SERVER, -1 - i64(main.players.size())));
    p.set_class(klass);
    p.bag.equip["weapon"] = find_class(klass)->start_weapon;
    p.recount();
    p.hp = p.max_hp;
    p.put(main.world.ground.on_ground(HERE + off));
    return p;
  }
  void run(double seconds, auto each) {
    for (int i = 0; i < seconds * 60; ++i) {
      ++main.tick;
      main.clock += 1 / 60.0;
      main.tasks.step(1 / 60.0);
      each();
      for (Player& p : main.players) simulate(p, 1 / 60.0);
      for (Monster& m : main.monsters) m.step(1 / 60.0);
    }
  }
  void run(double seconds) { run(seconds, [] {}); }
};
}  // namespace

TEST(Fights, AWolfIsFelledPaysAndStandsAgain) {
  Meadow meadow;
  Monster& wolf = meadow.monster("wolf", {4, 0, 0});
  Player& p = meadow.fighter();
  double felled = 0;
  meadow.run(40, [&] {
    p.in.attack = wolf.alive();
    if (!wolf.alive() && !felled) felled = meadow.main.clock;
    if (felled && meadow.main.clock > felled + 17.9 && meadow.main.clock < felled + 17.95) EXPECT_FALSE(wolf.alive());
    if (felled && meadow.main.clock > felled + 18.1 && meadow.main.clock < felled + 18.15) EXPECT_TRUE(wolf.alive());
  });
  EXPECT_GT(felled, 0);
  EXPECT_GE(p.kills, 1);
  EXPECT_GT(p.yang, 0);
  EXPECT_GE(wolf.lives, 1);
}

TEST(Fights, EveryClassFellsItsFirstWolf) {
  for (const ClassRow& c : CLASSES) {
    Meadow meadow;
    Monster& wolf = meadow.monster("wolf", {5, 0, 0});
    Player& p = meadow.fighter(c.key);
    p.bag.mats["cd"] = 40;
    meadow.run(30, [&] { p.in.attack = p.kills == 0; });
    EXPECT_EQ(p.kills, 1) << c.key;
    EXPECT_FALSE(p.dead) << c.key;
  }
}

TEST(Fights, WhoRunsFarIsLetGo) {
  Meadow meadow;
  Monster& wolf = meadow.monster("wolf", {4, 0, 0});
  Player& p = meadow.fighter();
  meadow.run(2);
  EXPECT_EQ(wolf.state, Monster::State::CHASE);
  wolf.hp = wolf.max_hp / 2;
  p.put(meadow.main.world.ground.on_ground(Meadow::HERE + vec3(-60, 0, 0)));
  meadow.run(20);
  EXPECT_EQ(wolf.state, Monster::State::WANDER);
  EXPECT_EQ(wolf.hp, wolf.max_hp);
}

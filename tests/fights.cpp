// Characters and monsters strike each other, fall and come back.
#include <gtest/gtest.h>
#include "support/meadow.h"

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
    meadow.monster("wolf", {5, 0, 0});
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

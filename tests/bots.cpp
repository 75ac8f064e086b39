// Twelve bots play for ten minutes: they walk through more rules than any test by hand.
#include <gtest/gtest.h>
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "support/direct.h"
#include "support/folder.h"

TEST(Bots, HuntGrowFallAndComeBack) {
  Folder folder;
  Main main({"--server", "--bots=12"}, folder.path);
  main.build();
  ASSERT_EQ(main.serve(std::make_unique<Direct>()), "");
  ASSERT_EQ(main.players.size(), 12u);
  const size_t monsters = main.monsters.size(), of_events = 40;  // whose bodies serve again
  for (int i = 0; i < 10 * 60 * 60; ++i) {
    main.step(1 / 60.0);
    main.frame(1 / 60.0);
  }
  i64 kills = 0;
  for (const Player& p : main.players) {
    kills += p.kills;
    EXPECT_TRUE(finite(p.position())) << p.label;
    EXPECT_LE(p.hp, p.max_hp) << p.label;
    EXPECT_TRUE(p.dead || p.hp > 0) << p.label;
  }
  EXPECT_GT(kills, 60);
  EXPECT_LE(main.monsters.size(), monsters + of_events);
  for (const Monster& m : main.monsters) EXPECT_TRUE(finite(m.position()) && m.hp >= 0 && m.hp <= m.max_hp) << m.kind->key;
  main.stop();
  EXPECT_EQ(main.data.read_json("bots.json")->map().size(), 12u);
}

TEST(Bots, OfAnotherLandHuntThere) {
  const std::pair<const char*, i64> LANDS[] = {{"jungla", 29}, {"cyber", 32}, {"basm", 72}, {"terminal", 72}};
  for (const auto& [region, level] : LANDS) {
    Folder folder;
    Main main({"--server", "--loadbots=3", phrase("--region=%s", region)}, folder.path);
    main.build();
    ASSERT_EQ(main.serve(std::make_unique<Direct>()), "");
    ASSERT_EQ(main.players.size(), 3u);
    for (const Player& p : main.players) {
      EXPECT_EQ(p.level, level) << region;
      int near = 0;
      main.monsters_near(p.position(), 40, [&](Monster&) { ++near; });
      EXPECT_GT(near, 0) << region;
    }
  }
}

// What a screen is told of a run that begins around its player: monsters made for it, gates, and what to do there.
#include <gtest/gtest.h>
#include "game/fight/screen/fight_view.h"
#include "game/people/player/player.h"
#include "support/home.h"

TEST(Crypt, IsSeenByWhoeverComesIn) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& there = *home.server.players.begin();
  const size_t before = home.server.monsters.size();
  there.put(vec3(home.server.world.ground.crypt.world(0, 0.2, 0)));
  ASSERT_TRUE(home.until([&] { return home.server.monsters.size() == before + 4; }));
  there.conditions.put(Condition::UNTOUCHABLE, 60);
  EXPECT_TRUE(home.until([&] { return home.screen->fight->mobs.find(i64(before)) && home.screen->fight->mobs.find(i64(before))->is_alive(); })) << "one that was made just now";
  home.server.world.open("crypt", 0);
  EXPECT_TRUE(home.until([&] { return home.screen->main.world.is_open("crypt", 0); }));
  home.screen->forgets();
  EXPECT_FALSE(home.screen->main.world.is_open("crypt", 0)) << "another program's crypt begins shut";
}

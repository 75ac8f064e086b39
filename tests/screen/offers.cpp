// A board of several offers on a screen: one is taken, the others wait for another day.
#include <gtest/gtest.h>
#include "game/people/player/player.h"
#include "game/tales/missions/missions.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

TEST(Offers, OneOfABoardIsTaken) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& there = *home.server.players.begin();
  there.put(home.server.world.ground.on_ground({-11, 0, 7.8f}));  // beside the smith
  ASSERT_TRUE(home.until([&] { return glm::distance(home.screen->player->position(), there.position()) < 0.3f; }));

  Missions& missions = home.server.services.need<Missions>();
  std::string taken;
  const std::vector<OfferBoard::Row> rows{{"wolf", "Lup sălbatic", "Nivel 5 · 8 ținte"}, {"boar", "Mistreț", "Nivel 4 · 5 ținte"}, {"fox", "Vulpe roșie", "Nivel 2 · 5 ținte"}};
  const OfferBoard board{.key = "pick:vale", .title = "Vânători repetabile", .about = "Alege unul dintre ultimele trei contracte deblocate."};
  missions.on("pick", [&](Player& p) {
    if (const auto n = missions.taken(p, board, rows)) taken = rows[*n].key;
    return std::string();
  });
  missions.put_up(there, board, rows);
  ASSERT_TRUE(home.sees("Acceptă: Mistreț"));
  ASSERT_TRUE(home.press("Acceptă: Mistreț"));
  ASSERT_TRUE(home.until([&] { return !taken.empty(); }));
  EXPECT_EQ(taken, "boar");
  EXPECT_FALSE(home.screen->windows->is_open("mission"));
}

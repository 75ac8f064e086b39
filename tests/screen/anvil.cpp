// The smith's window: which blow a click answers, and a whole game from the bag to the result.
#include <gtest/gtest.h>
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/screen/things_view.h"
#include "support/home.h"

TEST(Anvil, EachClickAnswersTheNextBlow) {
  const anvil::Beats beats{1700, 2600, 3500, 4400, 5300};
  struct { const char* what; std::vector<double> clicks; std::array<int, 5> grades; double bonus; } cases[] = {
      {"all in time", {1760, 2660, 3560, 4460, 5360}, {2, 2, 2, 2, 2}, 5},
      {"nobody clicks", {}, {0, 0, 0, 0, 0}, 0},
      {"much too early counts for none", {1200, 1700}, {2, 0, 0, 0, 0}, 1},
      {"too early spends the blow", {1400, 1700}, {0, 0, 0, 0, 0}, 0},
      {"hasty fingers hit one blow", {2610, 2620, 2630, 2640, 2650, 2660}, {0, 2, 0, 0, 0}, 1},
      {"near", {1800, 2480, 3651}, {1, 1, 0, 0, 0}, 1},
  };
  for (auto& c : cases) {
    HammerGame game(beats);
    for (double now = 0, next = 0; !game.over(now); now += 10) {
      for (; next < double(c.clicks.size()) && c.clicks[size_t(next)] < now; ++next) {
        game.pass(c.clicks[size_t(next)]);
        game.click(c.clicks[size_t(next)]);
      }
      game.pass(now);
    }
    for (size_t i = 0; i < 5; ++i) EXPECT_EQ(game.judged[i].grade, c.grades[i]) << c.what << ", blow " << i;
    EXPECT_EQ(game.bonus(), c.bonus) << c.what;
  }
}

TEST(Anvil, AGameFromTheBagToTheResult) {
  Home p({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(p.in_world());
  Player& there = *p.server.players.begin();
  there.motion.body.position = p.server.world.ground.on_ground({-11, 0, 7.8f});  // before Toma's anvil
  there.level = 30;
  there.kreds = 1'000'000;
  there.bag.mats["fier"] = 9;
  bag::put(there, 0, "w_great+1");
  tell_bag(there);
  Screen& s = *p.screen;
  ASSERT_TRUE(p.until([&] { return bag::at(*s.player, 0) == "w_great+1" && glm::distance(s.player->position(), there.position()) < 0.3f; }));

  s.interaction.use();
  AnvilWindow& anvil = s.things->anvil;
  anvil.put(0);
  p.frame(3);
  ASSERT_TRUE(p.press("Bate fierul"));
  ASSERT_TRUE(p.until([&] { return anvil.at_work(); }));
  EXPECT_FALSE(s.windows->is_open("bag"));
  for (size_t blow = 0; blow < 5; ++blow) {
    ASSERT_TRUE(p.until([&] { return anvil.now() >= double(anvil.rhythm.beats[blow]); }));
    p.window->put_key(blow % 2 ? KEY_SPACE : Key('W'), true);  // other keys are no clicks, and move nobody
    p.window->put_key(blow % 2 ? KEY_SPACE : Key('W'), false);
    if (blow % 2 == 0) p.button({300, 300}, true);
    if (blow % 2 == 0) p.button({300, 300}, false);
  }
  ASSERT_TRUE(p.until([&] { return anvil.shows_result(); }));
  EXPECT_EQ(anvil.rhythm.bonus(), 5);
  EXPECT_EQ(bag::at(there, 0), anvil.thing());
  EXPECT_LT(there.kreds, 1'000'000);
  EXPECT_EQ(there.bag.mats["fier"], 8);
  p.frame(60);
  p.key(KEY_SPACE);
  EXPECT_FALSE(anvil.at_work());
  EXPECT_EQ(s.things->bag.serving(), "smith") << "and back at the counter, with the thing on the anvil";
  EXPECT_FALSE(anvil.thing().empty());

  there.bag.mats["fier"] = 9;
  bag::put(there, 0, "w_great+1");
  tell_bag(there);
  ASSERT_TRUE(p.until([&] { return anvil.thing() == "w_great+1"; }));
  ASSERT_TRUE(p.press("sau rafinează direct, fără ciocan"));
  ASSERT_TRUE(p.until([&] { return there.bag.mats["fier"] == 8; }));
  EXPECT_TRUE(p.until([&] { return anvil.thing() == bag::at(there, 0) && !anvil.thing().empty(); })) << "it stays there, refined or not";

  p.peers->drop(s.player->id);
  ASSERT_TRUE(p.until([&] { return !s.player; }));
  p.frame(30);  // a thing still lies there, but nobody has a bag
}

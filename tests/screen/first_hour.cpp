// The game plays itself: a newcomer of each class comes from the first slime to the anvil, by the cards, the arrows, keys and buttons.
// Where he gets no further the failure tells: the step, the place, what he wanted and what the server said.
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/people/player/player.h"
#include "game/tales/tutorial/screen/pupil.h"
#include "support/home.h"

class FirstHour : public testing::TestWithParam<const char*> {};

TEST_P(FirstHour, FromTheFirstSlimeToTheAnvil) {
  setenv("LP_NUM_THREADS", "0", 0);  // nothing is drawn: no threads need to wake for it
  Home home;
  write_whole((home.server_folder.path / "unlocks.json").string(), R"({"ana": ["hacker"]})");
  home.start({"--login=Ana:parola1", "--register", "--firsthour", std::string("--class=") + GetParam()});
  ASSERT_TRUE(home.in_world());
  ASSERT_EQ(home.screen->player->klass, GetParam());
  const Pupil& pupil = home.screen->features.need<Pupil>();
  home.until([&] { return pupil.step >= Pupil::IRON || !pupil.stopped.empty(); }, 900);
  ASSERT_TRUE(pupil.stopped.empty()) << pupil.stopped;
  ASSERT_GE(pupil.step, Pupil::IRON);
  const Player& there = *home.server.players.begin();
  EXPECT_GE(there.level, 2);
  EXPECT_TRUE(std::any_of(there.bag.inv.begin(), there.bag.inv.end(), [](const std::string& id) { return id == "h_leather+1"; }));
}

/// Where he wakes there is no monster, and the card still asks for one.
TEST(FirstFall, HeSetsOutAgain) {
  Home home;
  home.start({"--login=Ana:parola1", "--register", "--firsthour"});
  ASSERT_TRUE(home.in_world());
  const Pupil& pupil = home.screen->features.need<Pupil>();
  Player& there = *home.server.players.begin();
  ASSERT_TRUE(home.until([&] { return there.kills > 0 || !pupil.stopped.empty(); }, 300)) << pupil.stopped;
  there.take_damage(1'000'000, nullptr);
  ASSERT_TRUE(there.dead);
  home.until([&] { return pupil.step >= Pupil::TO_RADU || !pupil.stopped.empty(); }, 300);
  EXPECT_TRUE(pupil.stopped.empty()) << pupil.stopped;
  EXPECT_GE(there.kills, 3);
}

INSTANTIATE_TEST_SUITE_P(Classes, FirstHour, testing::Values("razboinic", "asasin", "vanator", "mag", "ocrotitor", "hacker"),
                         [](const auto& klass) { return std::string(klass.param); });

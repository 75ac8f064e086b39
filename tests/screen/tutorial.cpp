// A newcomer learns by the cards, with keys alone; whoever stops goes on where he was, and who takes a deleted one's place begins anew.
#include <gtest/gtest.h>
#include "game/people/player/player.h"
#include "game/tales/captain/captain.h"
#include "game/tales/tutorial/screen/tutorial.h"
#include "game/ui/guide/screen/guide.h"
#include "support/home.h"

namespace {
const Tutorial& tutorial(Home& home) { return home.screen->features.need<Tutorial>(); }
std::string card(Home& home) { return tutorial(home).now() ? tutorial(home).now()->id : ""; }
}  // namespace

TEST(Tutorial, LeadsANewcomerToHisFirstFightAndToTheCaptain) {
  Home home({"--login=Ana:parola1", "--register", "--firsthour"});
  ASSERT_TRUE(home.in_world());
  const Player& there = *home.server.players.begin();
  std::vector<std::string> cards;
  const auto watch = [&] {
    if (const std::string now = card(home); !now.empty() && (cards.empty() || cards.back() != now)) cards.push_back(now);
    return there.kills > 0;
  };
  EXPECT_TRUE(home.until(watch, 180)) << "the first fight within three minutes";
  ASSERT_TRUE(home.until([&] { return watch(), captain::accepted(there); }, 300)) << "stopped at " << card(home);
  EXPECT_EQ(cards, (std::vector<std::string>{"move", "cam", "target", "hit", "chain", "combo", "shield", "skill", "kill", "bag", "map", "captain"}));
  EXPECT_TRUE(home.until([&] { return card(home).empty(); }, 5));
  EXPECT_EQ(home.screen->guide->follows(), "captain") << "the arrows go on to his task";
  EXPECT_TRUE(home.screen->settings.get("tutorial", "ana@0").flag());
  EXPECT_FALSE(home.screen->settings.has("tutorial_progress", "ana@0"));
}

TEST(Tutorial, GoesOnWhereOneStoppedAndForgetsWhoWasDeleted) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  ASSERT_TRUE(home.until([&] { return card(home) == "move"; }, 3));
  (*home.server.players.begin()).put(home.server.world.ground.on_ground({12, 0, 12}));
  ASSERT_TRUE(home.until([&] { return card(home) == "cam"; }, 3));
  home.start({"--login=Ana:parola1"});
  ASSERT_TRUE(home.in_world());
  EXPECT_TRUE(home.until([&] { return card(home) == "cam"; }, 3)) << "also after the program was started anew";
  ASSERT_TRUE(home.press("Sari peste"));
  EXPECT_EQ(card(home), "");

  Player& me = *home.server.players.begin();
  const auto hurt = [&] { return me.hp = me.max_hp / 3, home.ui->find("Am înțeles").has_value(); };
  EXPECT_TRUE(home.until(hurt, 9)) << "then come the tips";
  EXPECT_EQ(home.screen->settings.get("tips", "ana@0").list().size(), 1u);

  home.screen->settings.set("tutorial", "ana@1", true);  // of somebody who lived there before
  home.screen->settings.save();
  home.start({"--login=Ana:parola1", "--slot=1"});
  ASSERT_TRUE(home.in_world());
  EXPECT_TRUE(home.until([&] { return card(home) == "move"; }, 3));
}

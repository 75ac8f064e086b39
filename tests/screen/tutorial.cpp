// A newcomer learns by the cards, with keys alone; whoever stops goes on where he was, and who takes a deleted one's place begins anew.
#include <gtest/gtest.h>
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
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
  std::erase(cards, "kill");  // it comes only to who has felled none by then
  EXPECT_EQ(cards, (std::vector<std::string>{"move", "cam", "target", "hit", "chain", "combo", "shield", "skill", "bag", "map", "captain"}));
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
  ASSERT_TRUE(home.until([&] { return card(home) == "cam"; }, 4)) << "once the first card could be read";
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

TEST(Tutorial, ClickClickAndAheadIsTheSameMoveWhereverTheFoeStandsAndHoweverFastOneClicks) {
  Home home({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(home.in_world());
  Player& there = *home.server.players.begin();
  Monster* foe = nullptr;
  for (Monster& m : home.server.monsters) if (!foe && m.alive() && std::string_view(m.kind->key) == "slime") foe = &m;
  ASSERT_TRUE(foe);
  const Key ahead = home.screen->keys.code("up");
  for (const double pause : {0.2, 0.5})
    for (const double aside : {0.0, PI / 2, PI, -PI / 2}) {
      ASSERT_TRUE(home.until([&] { return !there.moves.now && !there.melee->attacking; }));
      there.hp = there.max_hp = foe->hp = foe->max_hp = 1'000'000;
      there.energy = 100;
      there.moves.pause.clear();
      const vec3 feet = home.server.world.ground.on_ground(foe->position() + vec3(0, 0, 1.5f), 0.1);
      for (Main* m : {&home.server, &home.screen->main}) for (Player& he : m->players) he.put(feet);
      home.frame(10);
      home.screen->rig.yaw = aside;  // at 0 the camera looks past him at his foe
      std::string move;
      const auto begins = [&] { return there.moves.now && (move = there.moves.now->key, true); };
      for (int click = 1; click <= 3; ++click) {
        if (click == 3) home.window->put_key(ahead, true);
        home.press(home.window->size() / 2.f);
        if (click < 3) home.frame(int(60 * pause));
      }
      home.until(begins, 1.5);
      home.window->put_key(ahead, false);
      EXPECT_EQ(move, "furtuna") << pause << " s between clicks, the camera " << aside << " aside";
    }
}

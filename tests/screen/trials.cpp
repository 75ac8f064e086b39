// What a screen is told of a run that begins around its player: monsters made for it, gates, and what to do there.
#include <gtest/gtest.h>
#include "game/fight/screen/fight_view.h"
#include "game/people/player/player.h"
#include "game/trials/alarm/screen/alarm_view.h"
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

TEST(Alarm, IsToldToWhoStandsInTheDistrict) {
  const auto lines = [](const s_d77alert& alert, double age, dvec2 at, bool highest) {
    Tracker::Lines all;
    AlarmView::tell(alert, age, vec3(at.x, 16, at.y), highest, all);
    std::vector<std::pair<std::string, double>> told;
    for (const Tracker::Line& l : all) told.emplace_back(std::string(l.mark) + " " + l.text, l.gauge);
    return told;
  };
  using Told = std::vector<std::pair<std::string, double>>;
  const dvec2 plaza(-760, -372), market(-575, -372);
  EXPECT_EQ(lines({{10, 0, 40, 40}, {}}, 0, plaza, true), (Told{{"⌖ Cea mai mare alertă: Piața Protocoalelor 40%", 0.4}})) << "the lower number on a tie";
  EXPECT_EQ(lines({{10, 0, 40, 40}, {}}, 0, market, true), (Told{{"⚠ Alertă în Piața Protocoalelor: 40%", 0.4}, {"⌖ Cea mai mare alertă: Fabrica de Binare 40%", 0.4}}));
  const s_d77alert out{{10, 0, 100}, {{2, 555.5}}};
  EXPECT_EQ(lines(out, 10, market, false), (Told{{"♛ Paznicul Pieței e afară, în Piața Protocoalelor (9:05)", -1}}));
  EXPECT_EQ(lines(out, 556, market, false), Told()) << "his time is over before the server says so";
  EXPECT_EQ(lines(out, 10, {-400, -372}, true), Told());
}

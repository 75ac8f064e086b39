// The guide: a player chooses where to go, and its arrows lead him there.
#include <gtest/gtest.h>
#include "game/fight/screen/fight_view.h"
#include "game/people/player/player.h"
#include "game/tales/captain/captain.h"
#include "game/things/bag/report.h"
#include "game/things/screen/things_view.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

namespace {
constexpr dvec2 CAPTAIN{3.5, -1};
double from_him(const Home& home, dvec2 at) { return length(at - dvec2(home.screen->drawn_at.x, home.screen->drawn_at.z)); }
}  // namespace

TEST(Guide, LeadsToWhatAPlayerChose) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Guide& guide = *home.screen->guide;
  Player& there = *home.server.players.begin();
  const auto found = [&] { return home.until([&] { return guide.way().size() >= 2; }); };
  ASSERT_TRUE(home.until([&] { Guide::Goals all; guide.goals(all); return std::any_of(all.begin(), all.end(), [](const Guide::Goal& g) { return g.id == "captain"; }); }));
  home.key(Key('N'));
  ASSERT_TRUE(home.press("captain"));
  EXPECT_FALSE(home.screen->windows->is_open("guide"));
  ASSERT_TRUE(found());
  EXPECT_NEAR(length(guide.way().back() - CAPTAIN), 2.3, 0.01) << "before him, not over him";

  there.pockets.of<CaptainAccepted>().yes = true;
  tell_bag(there);
  ASSERT_TRUE(home.until([&] { return guide.leads_to() != "Misiune disponibilă: Căpitanul Radu"; }));
  EXPECT_EQ(guide.follows(), "captain") << "the choice outlives its name";
  const auto slime_at_its_end = [&] {
    const auto& way = guide.way();
    return way.size() >= 2 && home.screen->fight->mobs.nearest(vec3(float(way.back().x), 0, float(way.back().y)), 30, "slime");
  };
  EXPECT_TRUE(home.until(slime_at_its_end)) << "now to the first slimes";

  EXPECT_TRUE(home.screen->things->bag.ways.first("fier")) << "iron is found with monsters";
  EXPECT_NE(guide.leads_to(), "");
  guide.lead({.name = "Un loc", .at = dvec2(30, 0)});
  EXPECT_EQ(guide.leads_to(), "Un loc");
  guide.lead_back();
  EXPECT_EQ(guide.leads_to(), "Sarcină: Gelatină verde");

  home.screen->maps->pin = dvec2(12, -16);
  guide.follow("pin");
  ASSERT_TRUE(found());
  home.screen->maps->pin.reset();
  EXPECT_TRUE(home.until([&] { return guide.leads_to().empty(); })) << "what is over leads nowhere";
  EXPECT_TRUE(guide.way().empty());
}

TEST(Guide, WhoWalksByItsArrowsAloneArrives) {
  Home home({"--login=Ana:parola1", "--register", "--autotest", "--times=9999", "--guide=60,24", "--guidewalk=test;captain"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  (*home.server.players.begin()).level = 2;  // a newcomer's first steps would lead him elsewhere
  EXPECT_TRUE(home.until([&] { return from_him(home, {60, 24}) < 4; }, 90)) << "over the bridge";
  EXPECT_TRUE(home.until([&] { return from_him(home, CAPTAIN) < 5; }, 90)) << "and back into the village";
}

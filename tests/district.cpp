// District 77: each line of cases/district.json is a question to its land, and the answer.
#include <gtest/gtest.h>
#include "engine/base/value.h"
#include "engine/files/store.h"
#include "game/hub/regions/programs.h"
#include "game/land/district/layout.h"
#include "game/land/ground/world.h"
#include "game/people/player/motion.h"
#include "game/things/requests/requests.h"
#include "support/valley.h"

using namespace district;

TEST(District, AnswersForItsLand) {
  const Value cases = *from_json(read_file("tests/cases/district.json").text);
  ASSERT_FALSE(cases.list().empty());
  for (const Value& one : cases.list()) {
    const Map& c = one.map();
    const Value &in = c["in"], &out = c["out"];
    const std::string& rule = c["rule"].text();
    const std::string what = rule + ": " + c["what"].text();
    const double x = in["x"].real(), z = in["z"].real();
    if (rule == "district.cut_k") EXPECT_NEAR(cut(x, z), out.real(), 1e-6) << what;
    else if (rule == "district.contains") EXPECT_EQ(contains(x, z), out.flag()) << what;
    else if (rule == "district.sector_at") EXPECT_EQ(sector_at(x, z), out.whole()) << what;
    else if (rule == "district.near_terminal") EXPECT_EQ(near_terminal({x, FLOOR_Y, z}, in["r"].real()), out.whole()) << what;
    else if (rule == "district.near_dead_pixel") EXPECT_EQ(near_dead_pixel({x, FLOOR_Y, z}), out.flag()) << what;
    else if (rule == "district.region") EXPECT_EQ(regions::region_of(Ground(), {float(x), float(FLOOR_Y), float(z)}, in["now"].text()), out.text()) << what;
    else if (rule == "district.ground_y") {
      EXPECT_EQ(ground(x, z).has_value(), !out.none()) << what;
      EXPECT_EQ(ground(x, z).value_or(0), out.real(0)) << what;
    } else ADD_FAILURE() << rule;
  }
}

TEST(District, StandsAsLaidOut) {
  int feet = 0;
  for (const Prop& p : props()) {
    feet += p.radius > 0;
    if (p.at.x >= 54 && p.radius > 0) EXPECT_GE(std::abs(p.at.y) - p.radius, 8) << "in the avenue, at " << p.at.x;
  }
  EXPECT_EQ(props().size(), 252u);
  EXPECT_EQ(feet, 248);
  const dvec3 vault = world(sector_middle(0));
  EXPECT_TRUE(blocked(vault.x + 14.9, vault.z, 6));
  EXPECT_FALSE(blocked(vault.x + 15.1, vault.z, 6));
  const auto beyond = std::find_if(props().begin(), props().end(), [](const Prop& p) { return p.at.y < -HALF + 14; });
  ASSERT_NE(beyond, props().end());
  EXPECT_TRUE(blocked(CENTER.x + beyond->at.x, CENTER.y - HALF, 6));
  EXPECT_FALSE(blocked(CENTER.x + beyond->at.x, CENTER.y - HALF - 0.1, 6)) << "beside a stone of the wall, but outside";
}

TEST(District, HoldsWhoWalksAtTheAbyss) {
  const World world{};
  const auto held = [&](double x, double z) {
    Motion m;
    m.body.position = {x, FLOOR_Y, z};
    keep_in(world, m, {.level = 60});
    return m.body.position;
  };
  EXPECT_EQ(held(-465.9, -360).z, -360) << "nobody is thrown onto the bridge";
  EXPECT_LT(held(-465.9, -360).x, -466);
  EXPECT_NEAR(held(-462, BRIDGE_Z + 5).z, BRIDGE_Z + 3.9, 1e-9);
  EXPECT_NEAR(held(-420, BRIDGE_Z - 30).z, BRIDGE_Z - 3.9, 1e-9);
}

TEST(District, IsEnteredThroughTheDeadPixel) {
  Valley v;
  Player& ana = v.comes("ana");
  const auto goes = [&](i64 level, double rested) {
    ana.level = level;
    ana.hurt_at = v.main.clock - rested;
    v.asks(ana, c_item{"d77_gate", 0});
    return contains(ana.position().x, ana.position().z);
  };
  EXPECT_FALSE(goes(60, 100)) << "from the village";
  v.put(ana, {DEAD_PIXEL.x + 2, DEAD_PIXEL.z});
  EXPECT_FALSE(goes(39, 100));
  EXPECT_FALSE(goes(40, 5)) << "in a fight";
  EXPECT_TRUE(goes(40, 7));
  EXPECT_TRUE(near(dvec3(ana.position()), ARRIVAL, 1));
  EXPECT_TRUE(goes(40, 7)) << "he stands too far from the pane that leads back";
  v.put(ana, CENTER + PORTAL + dvec2(0, -2));
  EXPECT_FALSE(goes(1, 0)) << "home goes whoever wants";
  EXPECT_LT(length(dvec2(ana.position().x - BACK_TO.x, ana.position().z - BACK_TO.z)), 1);
}

// What every screen of a land knows.
#include "game/hub/posted.h"
#include "support/valley.h"

namespace {
struct s_feast {
  i64 guests = 0;
  double left = 0;  // seconds
  s_feast steady() const { return {guests, 0}; }
  static constexpr Wire wire{"s_feast", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("guests", m.guests); f("left", m.left); }
};
}  // namespace

TEST(Posted, IsToldToWhoComesAndWhenItChangesButNotForItsClock) {
  Valley valley;
  i64 guests = 1;
  Posted<s_feast> feast{valley.main, [&] { return s_feast{guests, 100 - valley.main.clock}; }};
  Player& ana = valley.comes("ana");
  feast.tell();
  EXPECT_EQ(valley.told<s_feast>(ana).size(), 2u);
  valley.run(1);
  feast.tell_if_new();
  EXPECT_TRUE(valley.told<s_feast>(ana).empty()) << "screens count by themselves";
  guests = 2;
  feast.tell_if_new();
  EXPECT_EQ(valley.told<s_feast>(ana).at(0).guests, 2);
  valley.run(1);
  const s_feast late = valley.told<s_feast>(valley.comes("ion")).at(0);
  EXPECT_EQ(late.guests, 2);
  EXPECT_NEAR(late.left, 98, 0.1) << "right for who comes now";
}

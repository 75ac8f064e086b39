// What a screen says of how evenly others move.
#include "game/hub/measure/screen/judder.h"
#include <gtest/gtest.h>

/// A walk along x, a frame for each step of so many metres.
static void walk(Judder& judder, i64 who, const std::vector<double>& steps, double dt = 0.02) {
  double x = 0;
  judder.next_frame();
  judder.see(who, vec3(0), dt);
  for (const double step : steps) {
    judder.next_frame();
    judder.see(who, vec3(x += step, 0, 0), dt);
  }
}

TEST(Judder, TellsJerksFromAnEvenWalk) {
  struct Case { const char* what; std::vector<double> steps; i64 moving, jerks; double median, p90; };
  const Case cases[] = {
      {"stands", std::vector<double>(20, 0), 0, 0, 0, 0},
      {"too few frames", {0.1, 0.1, 0.1, 0.1}, 0, 0, 0, 0},
      {"walks evenly", std::vector<double>(24, 0.1), 20, 0, 0, 0},
      {"stops and leaps", {0.1, 0.1, 0.1, 0.1, 0, 0.2, 0.1, 0.1, 0.1, 0.1}, 4, 2, 1, 1},  // beside the stop itself nobody is on his way
      {"a little uneven", {0.1, 0.11, 0.09, 0.11, 0.09, 0.1}, 2, 0, 0.1, 0.1},
  };
  for (const Case& c : cases) {
    Judder judder;
    walk(judder, 7, c.steps);
    const Judder::Told told = judder.told();
    EXPECT_EQ(told.figures, 1) << c.what;
    EXPECT_EQ(told.moving, c.moving) << c.what;
    EXPECT_EQ(told.jerks, c.jerks) << c.what;
    EXPECT_NEAR(told.median, c.median, 0.02) << c.what;
    EXPECT_NEAR(told.p90, c.p90, 0.02) << c.what;
  }
}

/// Who was out of sight for a while comes back elsewhere: that is no leap.
TEST(Judder, BeginsAnewForWhoComesBack) {
  Judder judder;
  walk(judder, 7, std::vector<double>(10, 0.1));
  for (int i = 0; i < 5; ++i) judder.next_frame();
  walk(judder, 7, std::vector<double>(10, 0.1));
  EXPECT_EQ(judder.told().moving, 12);
  EXPECT_EQ(judder.told().jerks, 0);
}

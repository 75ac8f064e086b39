// What a program does about its own pace, and how it tells where its time goes.
#include <gtest/gtest.h>
#include "engine/base/pace.h"
#include "engine/base/profile.h"
#include "game/hub/performance/pace_rules.h"

using namespace pace_rules;

TEST(Pace, IsMadeLighterAndNeverFlickers) {
  const struct { Now now; Change change; } CASES[] = {
      {{.device = Device::PHONE, .pace = 20, .clock = 21, .quality = 2}, {.quality = 1}}, {{.device = Device::PHONE, .pace = 20, .clock = 19, .quality = 2}, {}},
      {{.device = Device::PHONE, .pace = 20, .clock = 50}, {.dots = 0.85}}, {{.device = Device::PHONE, .pace = 20, .clock = 50, .dots = 0.6}, {}}, {{.device = Device::PHONE, .pace = 55, .clock = 50, .dots = 0.72}, {.dots = 0.85}},
      {{.device = Device::PHONE, .pace = 29, .clock = 50, .dots = 0.72, .most = 30}, {.dots = 0.85}}, {{.device = Device::PHONE, .pace = 29, .clock = 50, .dots = 0.72, .most = 30, .fell_back = true}, {}},
      {{.device = Device::PHONE, .pace = 20, .clock = 50, .dots = 0.8}, {.dots = 0.72}}, {{.device = Device::BROWSER, .pace = 20, .clock = 50}, {}},
      {{.pace = 40, .clock = 50}, {.steps = 30}}, {{.pace = 59, .clock = 50, .steps = 30}, {.steps = 60}}, {{.pace = 59, .clock = 50, .steps = 30, .fell_back = true}, {}}, {{.pace = 50, .clock = 50, .steps = 30}, {}},
      {{.pace = 40, .clock = 50, .steps_fixed = true}, {}}, {{.pace = 30, .clock = 50, .steps = 30, .most = 30}, {}}};
  for (const auto& c : CASES) EXPECT_EQ(judge(c.now), c.change) << c.now.pace << " " << c.now.quality << " " << c.now.dots << " " << c.now.steps;

  const struct { double pace, clock, ratio, best; bool told; } PROCESSORS[] = {{40, 50, 3, 1.49, true}, {40, 50, 3, 1.5, false}, {40, 50, 4, 4, true}, {50, 50, 4, 4, false}, {40, 39, 4, 4, false}, {40, 50, 0, 1e9, false}};
  for (const auto& p : PROCESSORS) EXPECT_EQ(is_held_back(p.pace, p.clock, p.ratio, p.best), p.told) << p.ratio;
  EXPECT_FALSE(is_laptop("Q 9000K", "G 60"));
  EXPECT_FALSE(is_laptop("Q 5000G", "G 60"));
  EXPECT_TRUE(is_laptop("Q 8000U CPU", "G 60"));
}

TEST(Pace, OneLongPictureSaysNothing) {
  for (const double stall : {0.0, 1.0, 600.0}) {
    Pace pace;
    double told = 0;
    for (int i = 0; i < 700 && !told; ++i) told = pace.over(i == 300 && stall ? stall : 1 / 60.0, 10);
    EXPECT_NEAR(told, 60, 0.1) << stall;
  }
}

TEST(Pace, OneLineTellsWhereTimeGoes) {
  Profile::on = true;
  Profile::report();
  for (int i = 0; i < 30; ++i) Profile::frame(16);
  Profile::frame(60);
  Profile::add("hud", 45'000);
  EXPECT_EQ(Profile::report(), "FRAME p50=16.0 p90=16.0 p99=60.0 max=60.0 spikes3x=1 n=31 sum=1.45 hud=1.45");
  EXPECT_EQ(Profile::report(), "sum=0.00");
  Profile::on = false;
}

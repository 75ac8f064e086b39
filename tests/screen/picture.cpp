// What a player's choice of quality comes to, and how the light follows night and lands.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/hub/main.h"
#include "game/land/scenery/screen/daylight.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/shadow_watch.h"
#include "support/folder.h"

using namespace draw;

struct Picture : testing::Test {
  Folder folder;
  Store data{folder.path};
  std::unique_ptr<Window> window = (setenv("SDL_VIDEODRIVER", "offscreen", 1), Window::open({"test", 64, 64}));
  ProgramFiles files;
  Art art{files};
  Scene scene{art};
  View view{art, 64, 64, {.samples = 1, .shadow_steps = 0, .glow = false}};
  SettingsFile settings{data, "settings.cfg"};
  Arguments args;
  int reach = 0;  // cells of grass, as the land was told

  PictureQuality made(PictureQuality::Build build) {
    return PictureQuality(view, scene, settings, args, build, [this](const Preset& p) { reach = p.reach; });
  }
  /// Whether a cube of this size is drawn so far away.
  bool seen(const Piece& cube, double far) {
    view.camera.at = vec3(0);
    view.camera.to = {0, 0, 1};
    Thing(cube).place(vec3(0, 0, far));
    art.begin_frame();
    view.draw(scene);
    return view.spent.things > 1;  // the sky is the first
  }
};

TEST_F(Picture, PresetsAndStepsAreKept) {
  const PictureQuality::Build DESKTOP{}, PHONE{.light = true}, BROWSER{.light = true, .browser = true};
  struct { PictureQuality::Build build; int stored, step, quality, grass, splits; double shadow, share, far; } const cases[] = {
      {DESKTOP, -1, 0, 1, 3, 4, 120, 1, 8000}, {DESKTOP, 7, 0, 2, 4, 4, 170, 1, 8000},   {DESKTOP, 1, 2, 1, 3, 4, 96, 1, 8000},
      {DESKTOP, 2, 2, 2, 4, 4, 136, 1, 8000},  {DESKTOP, 0, 9, 0, 2, 2, 45.5, 0.8, 8000}, {PHONE, -1, 0, 0, 1, 0, 1, 0.85, 160},
      {PHONE, 2, 3, 2, 2, 1, 60, 0.85, 330},   {BROWSER, 1, 0, 1, 2, 1, 35, 0.8, 230},   {BROWSER, 2, 0, 2, 2, 1, 60, 1, 330},
  };
  settings.set("screen", "fps", 60);
  settings.set("phone", "dots", 0.85);
  for (const auto& c : cases) {
    c.stored < 0 ? settings.erase("picture", "quality") : settings.set("picture", "quality", c.stored);
    PictureQuality q = made(c.build);
    q.load_quality();
    q.set_shadow_step(c.step);
    SCOPED_TRACE(std::to_string(&c - cases));
    EXPECT_EQ(q.quality, c.quality);
    EXPECT_EQ(reach, c.grass);
    EXPECT_EQ(view.quality().shadow_steps, c.splits);
    EXPECT_NEAR(view.quality().shadow_reach, c.shadow, 1e-6);
    EXPECT_NEAR(view.quality().share, c.share, 1e-6);
    EXPECT_EQ(view.camera.far, c.far);
    const SettingsFile again(data, "settings.cfg");
    EXPECT_EQ(again.get("picture", "quality").whole(-1), c.quality);
    EXPECT_EQ(again.get("screen", "fps").whole(), 60) << "what others keep stays";
  }
}

TEST_F(Picture, SlowGamesHaveALighterShadow) {
  PictureQuality q = made({});
  q.set_quality(1);
  const auto plays = [](ShadowWatch& w, double seconds, double pace) {
    int told = 0;
    for (double t = 0; t < seconds; t += 1 / pace) told += w.frame(1 / pace, true, 60);
    return told;
  };
  q.set_shadow_step(0);
  ShadowWatch helps(q), idle(q);
  EXPECT_EQ(plays(helps, 17, 30), 0) << "the first ten seconds don't count";
  EXPECT_NEAR(plays(helps, 2, 30), 30, 1) << "he is told once";
  EXPECT_EQ(q.shadow_step, 1);
  plays(helps, 8.2, 40);
  EXPECT_EQ(plays(helps, 8.2, 40), 0);
  EXPECT_EQ(q.shadow_step, 2);
  plays(helps, 60, 40);
  EXPECT_EQ(q.shadow_step, 1) << "the second step bought nothing";

  q.set_shadow_step(0);
  for (int i = 0; i < 3000; ++i) idle.frame(0.1, i % 100 < 90, 60);
  plays(idle, 60, 58);
  EXPECT_EQ(q.shadow_step, 0);
  for (int i = 0; i < 4000; ++i) idle.frame(i % 500 ? 1 / 60.0 : 2, true, 60);
  for (int i = 0; i < 3000; ++i) idle.frame(1 / (i < 1300 ? 30.0 : 60.0), true, i < 1300 ? 30 : 60);
  EXPECT_EQ(q.shadow_step, 0) << "a machine that keeps its pace, but for a stall now and then, or while he wants fewer";
}

TEST_F(Picture, PhonesDrawFewerPoints) {
  for (const auto& [stored, read] : {std::pair(0.3, 0.6), {1.4, 1.0}, {0.9, 0.9}}) {
    settings.set("phone", "dots", stored);
    EXPECT_EQ(made({.light = true}).phone_dots(), read);
  }
  PictureQuality phone = made({.light = true});
  phone.phone_safe = true;
  phone.set_dots(1);
  EXPECT_EQ(phone.phone_dots(), 0.8) << "after a fall";
  EXPECT_EQ(view.quality().share, 0.8);
  EXPECT_EQ(settings.get("phone", "dots").real(), 1);
}

TEST_F(Picture, SmallThingsEndSoonerOnPhones) {
  const auto cube = [&](double size) { return scene.add(art.shape(box(vec3(float(size))))); };
  Piece before = cube(1);
  PictureQuality desktop = made({});
  desktop.set_quality(0);
  desktop.phone_reach();
  EXPECT_TRUE(seen(before, 500));
  PictureQuality phone = made({.light = true});
  phone.set_quality(0);
  phone.phone_reach();
  EXPECT_TRUE(seen(before, 54));
  EXPECT_FALSE(seen(before, 56));
  before.remove();
  struct { int quality; double size, until; } const cases[] = {{0, 10, 130}, {0, 20, 160}, {2, 10, 208}};
  for (const auto& c : cases) {
    phone.set_quality(c.quality);
    const Piece later = cube(c.size);
    EXPECT_TRUE(seen(later, c.until - 1)) << c.size;
    EXPECT_FALSE(seen(later, c.until + 1)) << c.size;
  }
  Piece bridge = cube(45), own = cube(1), figure = scene.add();
  own.range(0, 90);
  EXPECT_TRUE(seen(bridge, 900));
  bridge.remove();
  EXPECT_TRUE(seen(own, 89));
  own.remove();
  figure.alive();
  figure.add(art.shape(box(vec3(1))));
  EXPECT_TRUE(seen(figure, 300));
}

TEST(Light, NightComesByTheClock) {
  const Folder folder;
  Main main(Arguments{}, folder.path);
  for (const auto& [seconds, night] : {std::pair(1600.0, 0.0), {1700.0, 0.05}, {1824.0, 1.0}, {2300.0, 0.78}, {2400.0, 0.0}, {2400.0 + 2016, 1.0}}) {
    main.clock = seconds - 500, main.day_shift = 500;
    EXPECT_NEAR(main.night(), night, 0.006) << seconds;
  }
}

TEST(Light, FollowsNightAndLands) {
  Lights l;
  const auto after = [&l](const Lights& wanted, double seconds) { for (double t = 0; t < seconds - 1e-9; t += 0.05) l.follow(wanted, 0.05); };
  after({.night = 1, .cyber = 0.5}, 1);
  EXPECT_NEAR(l.night, 0.2, 1e-6);
  EXPECT_NEAR(l.cyber, 0.5, 1e-6);
  EXPECT_NEAR(l.lanterns(), 0, 1e-6);
  after({.night = 1}, 1);
  EXPECT_NEAR(l.lanterns(), 0.5, 1e-6);
  EXPECT_NEAR(l.cyber, 0, 1e-6);
  after({.night = 1}, 9);
  EXPECT_EQ(l.night, 1);
  EXPECT_EQ(l.lanterns(), 1);

  const Air noon = draw::noon();
  EXPECT_EQ(Lights{}.over(noon, Preset::CLEAR).fog_light, noon.fog_light) << "an open day is as it was composed";
  EXPECT_EQ(Lights{.night = 1}.over(noon, Preset::CLEAR).sun_light, draw::night().sun_light);
  const Lights city{.cyber = 1}, tide{.cyber = 1, .neon = 1, .glitch = 1};
  EXPECT_EQ(city.over(noon, Preset::CLEAR).fog_light, tide.over(noon, Preset::CLEAR).fog_light) << "the city's dusk drowns other tints";
  EXPECT_GT(Lights{.jungle = 1}.over(noon, 0.01).fog_thick, 0.01f - 0.0011f) << "a preset's thicker fog is never thinned";
}

TEST(Light, RoomsHaveAnAirOfTheirOwn) {
  const Air day = draw::noon(), crypt = indoors(vec3(0.1f), vec3(0.02f)), hall = indoors(vec3(0.4f), vec3(0.02f));
  RoomAir room;
  const auto after = [&](const Air* wanted, double seconds) {
    for (double t = 0; t < seconds - 1e-9; t += 0.05) room.follow(wanted, 0.05);
    return room.over(day);
  };
  EXPECT_EQ(after(nullptr, 1).sun_light, day.sun_light);
  const Air door = after(&crypt, 0.5);
  EXPECT_TRUE(door.sun_light.x > 0 && door.sun_light.x < day.sun_light.x) << "the step at the door is soft";
  EXPECT_EQ(after(&crypt, 2).sky_top, crypt.sky_top);
  EXPECT_TRUE(room.over(day).sky == day.sky) << "the land's sky shows at its door";
  const float between = after(&hall, 0.5).sky_top.x;
  EXPECT_TRUE(between > 0.1f && between < 0.4f) << "from room to room no day flashes up";
  EXPECT_EQ(after(&hall, 2).sky_top, hall.sky_top);
  const Air again = after(nullptr, 2);
  EXPECT_EQ(again.sun_light, day.sun_light);
  EXPECT_EQ(again.exposure, day.exposure);
  for (int i = 0; i < 41; ++i) after(i % 2 ? nullptr : &crypt, 0.05 * (i * 5 % 12));  // he can't make up his mind, and night falls
  for (double t = 0; t < 2; t += 0.05) room.follow(nullptr, 0.05);
  EXPECT_EQ(room.over(draw::night()).sky_top, draw::night().sky_top);
  EXPECT_EQ(after(&crypt, 2).fog_thick, crypt.fog_thick);
}

// The maps fit the ground, and the world map is moved as by a hand.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "engine/window/pixels.h"
#include "game/land/district/layout.h"
#include "game/land/ground/ground.h"
#include "game/ui/maps/screen/maps.h"
#include "engine/canvas/plane.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

namespace {
const Ground& land() {
  static const auto made = [] {
    auto g = std::make_unique<Ground>();
    Work work;
    g->set_up(work);
    g->build(work);
    work.finish();
    return g;
  }();
  return *made;
}
}  // namespace

/// Fails, too, when the land has changed since `art/make maps` painted it.
TEST(Maps, FitTheGround) {
  for (const maps::Sheet& sheet : {maps::VALLEY, maps::MARCHES}) {
    const auto picture = read_picture(ProgramFiles().read(std::string("assets/ui/") + sheet.file + ".jpg").text);
    ASSERT_TRUE(picture) << sheet.file;
    const auto blue = [&](dvec2 at) {
      const dvec2 part = sheet.part(at);
      Pixels& p = const_cast<Pixels&>(*picture);
      const u8* c = p.at(int(part.x * p.width), int(part.y * p.height));
      return c[2] > c[0] + 25 && c[2] > c[1];
    };
    int water = 0, seen = 0, dry = 0, wrong = 0;
    constexpr double STEP = 3, SHORE = 2.5;  // metres; what lies nearer to a shore isn't asked
    for (double x = sheet.low.x + STEP; x < sheet.high.x - STEP; x += STEP)
      for (double z = sheet.low.y + STEP; z < sheet.high.y - STEP; z += STEP) {
        if (Lands::cyber(x, z) > 0 || land().region(FROST, x, z) > 0) continue;  // blue without water
        int wet = 0;
        for (const dvec2 off : {dvec2(0), {SHORE, 0}, {-SHORE, 0}, {0, SHORE}, {0, -SHORE}}) wet += land().land_at(x + off.x, z + off.y) < WATER_Y;
        if (wet == 5) ++water, seen += blue({x, z});
        if (wet == 0) ++dry, wrong += blue({x, z});
      }
    EXPECT_GT(water, 300);  // trees and a bridge hide some of it
    EXPECT_GT(seen, 0.93 * water) << sheet.file << ": water that isn't on the map";
    EXPECT_LT(wrong, 0.01 * dry) << sheet.file << ": land that is water on the map";
  }
}

/// The same for the District, which lies level and dry.
TEST(Maps, ShowWhatStandsInTheDistrict) {
  auto picture = read_picture(ProgramFiles().read(std::string("assets/ui/") + maps::DISTRICT.file + ".jpg").text);
  ASSERT_TRUE(picture);
  int large = 0, seen = 0;
  for (const district::Prop& p : district::props()) {
    if (p.radius < 3) continue;
    const dvec2 part = maps::DISTRICT.part(district::CENTER + p.at);
    const u8* c = picture->at(int(part.x * picture->width), int(part.y * picture->height));
    ++large, seen += std::abs(c[0] - 51) < 12 && std::abs(c[1] - 54) < 12 && std::abs(c[2] - 77) < 12;  // a roof's colour
  }
  EXPECT_GT(large, 100);
  EXPECT_GT(seen, 0.9 * large);
}

TEST(Maps, NamePlaces) {
  const struct { dvec3 at; const char* name; } CASES[] = {
      {{0, 0, 30}, "Satul"},
      {{38, 0, 62}, "Pajiștile satului  (Nv. 2+)"},
      {{-180, 0, 120}, "Ținutul sălbatic"},
      {{-90, 10, -242}, "Tunelul spre Cyber (Nv. 20+)"},
      {{195, 3, 338}, "Jungla mutanților  (Nv. 21+)"},
      {{-140, 16, -372}, "Platoul Cyber  (Nv. 20+)"},
      {{250, 10, -10}, "Drumul celor Nouă Hotare · Nivel 40"},
      {{864, 0, -288}, "Ținutul Nouă Hotare"},
      {{-760, 16, -372}, "Districtul 77"},
  };
  for (const auto& c : CASES) EXPECT_EQ(maps::place_name(land(), c.at), c.name);
}

TEST(Maps, StayOnTheirSheetWhileTheyAreMovedAndZoomed) {
  Plane s{.low = maps::VALLEY.low, .high = maps::VALLEY.high, .frame = {50, 60, 1180, 630}, .zoom = 5};
  const vec2 pointer(700, 300);
  const dvec2 under = s.place(pointer);
  s.zoom_at(pointer, 1.2);
  EXPECT_LT(length(s.place(pointer) - under), 0.01) << "what lies under the pointer stays there";
  for (int i = 0; i < 40; ++i) s.zoom_at(pointer, 1.2);
  EXPECT_EQ(s.zoom, s.most);
  for (int i = 0; i < 100; ++i) s.drag({400, 400});
  EXPECT_NEAR(s.place({50, 60}).x, maps::VALLEY.low.x, 0.01) << "it ends at the sheet's corner";
  EXPECT_NEAR(s.place({50, 60}).y, maps::VALLEY.low.y, 0.01);
  for (int i = 0; i < 40; ++i) s.zoom_at(pointer, 1 / 1.2);
  EXPECT_EQ(s.zoom, 1);
  s.drag({300, 300});
  EXPECT_LT(length(s.centre - maps::VALLEY.middle()), 0.01) << "the whole sheet can't be moved";
}

TEST(Maps, OpenAndTakeAPin) {
  Home p({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(p.in_world());
  p.frame(10);
  const Maps& maps = *p.screen->maps;
  const auto open = [&] { return p.screen->windows->is_open("map"); };
  p.press(p.ui->find("minimap").value_or(Rect()).middle());
  ASSERT_TRUE(open()) << "by a press on the minimap";
  p.key(KEY_ESCAPE);
  ASSERT_FALSE(open());
  p.key(p.screen->keys.code("map"));
  ASSERT_TRUE(open());

  const vec3 own = p.screen->drawn_at;
  const vec2 there(800, 300);
  p.press(there);
  ASSERT_TRUE(maps.pin);
  EXPECT_GT(maps.pin->x, own.x) << "right of the middle is east";
  EXPECT_LT(maps.pin->y, own.z) << "above it is north";
  p.press(there + vec2(5, 0));
  EXPECT_FALSE(maps.pin) << "a press on it takes it away";
  p.move(there);
  p.button(there, true);
  p.window->put({.kind = Event::MOVE, .at = there + vec2(60, 0), .by = {60, 0}});
  p.button(there + vec2(60, 0), false);
  p.frame(2);
  EXPECT_FALSE(maps.pin) << "who drags sets none";
}

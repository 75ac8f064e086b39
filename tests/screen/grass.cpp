// Grass is the same at each visit, however little time a frame leaves for it, and stands only where it may.
#include "game/land/scenery/screen/grass.h"
#include "engine/draw/view.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/land/places/outposts/sites.h"
#include <gtest/gtest.h>

using namespace draw;

struct GrassGrows : testing::Test {
  static const World& valley() {
    static const std::unique_ptr<World> built = [] {
      auto world = std::make_unique<World>();
      build_world(*world, ProgramFiles(), {.server = false});
      return world;
    }();
    return *built;
  }
  const World& world = valley();
};

TEST_F(GrassGrows, WhereItMay) {
  const auto thick = [&](dvec2 p) { return meadow::thickness(world.ground, p.x, p.y); };
  const dvec2 meadow(-20, 60), march = Marches::CENTER + dvec2(-200, 110);
  EXPECT_GT(thick(meadow), 0.5);
  EXPECT_GT(thick(march), 0.3);
  EXPECT_EQ(thick(Lands::JUNGLE), 1);
  const std::pair<const char*, dvec2> bare[] = {
      {"the village", {15, 15}}, {"a road", {170, -20}}, {"the lake", LAKE}, {"the river", RIVER[4]}, {"the crypt's mouth", {-205, -34}}, {"the tunnel", {-75, -203}}, {"the tower", {TowerShape::CENTER.x, TowerShape::CENTER.z}},
      {"a fort", outposts::SITES[0].at},
      {"the mountains", {-260, 60}}, {"the jungle's river", Lands::RIVER[2]}, {"the Marches' village", Marches::CENTER + Marches::VILLAGE},
      {"the Marches' road", Marches::CENTER + Marches::ROADS[3]}, {"the Marches' footpath", Marches::CENTER + mix(Marches::VILLAGE, Marches::FOOTPATHS[0], 0.5)}, {"the Marches' sea", Marches::CENTER + dvec2(460, 200)}};
  for (const auto& [name, at] : bare) EXPECT_EQ(thick(at), 0) << name;
}

TEST_F(GrassGrows, TheSameHoweverItIsSown) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  const auto window = Window::open({"test", 64, 64});
  ASSERT_TRUE(window);
  const ProgramFiles files;
  Art art(files);
  Scene scene(art);
  View view(art, 320, 200, {.samples = 1, .shadow_steps = 1, .shadow_size = 256, .glow = false});
  const vec3 here = world.ground.on_ground({-20, 0, 60}, 2), there = here + vec3(21, 0, 0);
  const auto picture = [&](Grass& grass) {
    view.camera.at = here;
    view.camera.to = here + vec3(3, -1, 4);
    art.begin_frame();
    scene.step(0);
    view.draw(scene);
    return view.pixels().rgba;
  };
  Grass grass(scene, world);
  const auto bare = picture(grass);
  grass.finish(here);
  const auto whole = picture(grass);
  EXPECT_NE(whole, bare);
  const i64 things = scene.things();
  grass.step(here);
  EXPECT_EQ(scene.things(), things) << "what stands is left alone";

  const auto in_pieces = [&](vec3 eye) {  // a few tufts a frame
    for (int frame = 0; frame < 1000000 && (grass.step(eye, 0.00002), !grass.grown()); ++frame) {}
    return grass.grown();
  };
  grass.finish(there + vec3(500, 0, 0));
  EXPECT_TRUE(in_pieces(here));
  EXPECT_TRUE(picture(grass) == whole) << "after a journey, sown in pieces";
  grass.set(Preset::of(1));
  for (int frame = 0; frame < 60; ++frame) grass.step(there, 0.00002);
  EXPECT_TRUE(in_pieces(here));
  EXPECT_TRUE(picture(grass) == whole) << "begun from elsewhere, and gone on from here";
}

// Trees of the Valley: the glitch's blocks, the seasons' colours.
#include "engine/draw/model.h"
#include "engine/draw/view.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "game/land/scenery/screen/woods.h"
#include <gtest/gtest.h>

using namespace draw;

TEST(Woods, FirsInTheGlitchAreBlocksToTheirOwnDistance) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  const auto window = Window::open({"test", 64, 64});
  const ProgramFiles files;
  Art art(files);
  Scene scene(art);
  View view(art, 64, 64, {.samples = 1, .shadow_steps = 0, .glow = false});
  World world;
  build_world(world, files, {.server = false});
  Work work;
  Woods woods(work, scene, world);
  work.finish();
  const vec4 circle(100, 100, 40, 0);
  const auto triangles = [&](double far) {
    view.camera.at = {circle.x, 30 + far, circle.y}, view.camera.to = {circle.x, 0, circle.y}, view.camera.up = {0, 0, 1};
    art.begin_frame();
    view.draw(scene);
    return view.spent.triangles;
  };
  i64 all_blocks = 0;
  for (const Tree& t : world.wilds.trees)
    if (std::hypot(t.foot.x - circle.x, t.foot.z - circle.y) < circle.z)
      all_blocks += art.model(t.shade < 0.5 ? "assets/fx/glitch_fir_a.glb" : "assets/fx/glitch_fir_b.glb")->shape("glitch_fir")->triangles();
  ASSERT_GT(all_blocks, 5000);

  const i64 usual = triangles(150);
  woods.glitch_trees(circle);
  const i64 caught = triangles(150);
  EXPECT_GT(caught, usual + all_blocks * 9 / 10);  // the firs' pictures are gone
  EXPECT_LE(caught, usual + all_blocks);
  Preset close = Preset::of(1);
  close.near_trees = 30;
  woods.set(close);
  EXPECT_EQ(triangles(150), caught) << "blocks keep their distance whatever the preset";
  const i64 things = scene.things();
  woods.glitch_trees(circle);
  EXPECT_EQ(scene.things(), things);
  EXPECT_LT(triangles(300), all_blocks) << "gone beyond 260 m";
  woods.glitch_trees(vec4(0));
  EXPECT_EQ(triangles(150), usual);
}

TEST(Woods, TakeTheSeasonsColours) {
  const Color base(0.78, 0.86, 0.72);
  const struct { double snow, autumn, spring, summer; Color wanted; } cases[] = {
      {0, 0, 0, 0, base}, {1, 0, 0, 0, {0.857, 0.9095, 0.874}}, {0, 1, 0, 0, {0.741, 0.7396, 0.504}}, {0, 0, 0.5, 0, {0.741, 0.903, 0.666}}, {0, 0, 0, 1, {0.819, 0.86, 0.5904}}};
  for (const auto& c : cases) {
    const Color got = Woods::season_color(base, c.snow, c.autumn, c.spring, c.summer);
    EXPECT_LT(length(vec4(got) - vec4(c.wanted)), 1e-5f) << c.snow << c.autumn << c.spring << c.summer;
  }
}

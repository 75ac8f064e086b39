// Things in a scene: who goes with whom, what they wear, what is drawn in the end.
#include "engine/draw/figure.h"
#include "engine/draw/particles.h"
#include "engine/draw/standing.h"
#include "engine/draw/view.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include <gtest/gtest.h>

using namespace draw;

struct Drawn : testing::Test {
  std::unique_ptr<Window> window = (setenv("SDL_VIDEODRIVER", "offscreen", 1), Window::open({"test", 64, 64}));
  ProgramFiles files;
  Art art{files};
  Scene scene{art};
  View view{art, 64, 64, {.samples = 1, .shadow_steps = 1, .shadow_size = 256, .glow = false}};
  const Material red{"plain unlit unfogged", {{"tint", Color(1, 0, 0)}}};
  const Material green{"plain unlit unfogged", {{"tint", Color(0, 1, 0)}}};
  const Material blue{"plain added unlit unfogged", {{"tint", Color(0, 0, 1)}}};

  Drawn() {
    scene.air.sky = {}, scene.air.saturation = 1, scene.air.corners = 0;
    view.camera.at = {0, 0, 5}, view.camera.to = {0, 0, 0};
  }
  /// Which colours the picture's middle has: "r", "gb", "".
  std::string middle() {
    art.begin_frame();
    scene.step(0);
    view.draw(scene);
    Pixels p = view.pixels();
    const u8* at = p.at(32, 32);
    return std::string(at[0] > 100 ? "r" : "") + (at[1] > 100 ? "g" : "") + (at[2] > 100 ? "b" : "");
  }
};

TEST_F(Drawn, ThingsGoWithWhatTheyHangOn) {
  const ShapePtr cube = art.shape(box(vec3(2)));
  Piece holder = scene.add();
  Thing thing = holder.add(cube, red);
  EXPECT_EQ(middle(), "r");
  holder.place(vec3(10, 0, 0));
  EXPECT_EQ(middle(), "");
  EXPECT_EQ(thing.at(), vec3(10, 0, 0));
  holder.place(vec3(0));
  holder.show(false);
  EXPECT_EQ(middle(), "");
  EXPECT_FALSE(thing.shown());
  holder.show(true);
  EXPECT_EQ(middle(), "r");

  Thing gone = thing;
  { Piece end = std::move(holder); }
  EXPECT_FALSE(gone);
  gone.place(vec3(1));
  gone.wear(green);
  gone.add(cube);
  gone.remove();  // nothing happens
  EXPECT_EQ(middle(), "");
  Piece next = scene.add(cube, green);  // takes the same place in memory
  EXPECT_FALSE(gone);
  EXPECT_EQ(middle(), "g");
}

TEST_F(Drawn, CopiesFollowTheirThing) {
  Piece holder = scene.add();
  Thing crowd = holder.add(art.shape(box(vec3(2))), red);
  const std::vector<Copy> here{Copy(vec3(0), 1)}, aside{Copy(vec3(10, 0, 0), 1)};
  crowd.copies(here);
  EXPECT_EQ(middle(), "r");
  holder.place(vec3(10, 0, 0));
  EXPECT_EQ(middle(), "");
  crowd.copies(aside);
  holder.place(vec3(-10, 0, 0));
  EXPECT_EQ(middle(), "r");
  crowd.copies(here);
  EXPECT_EQ(middle(), "") << "as many as before, elsewhere";
  holder.place(vec3(0));
  view.camera.at.z = 30;
  crowd.range(0, 20);
  EXPECT_EQ(middle(), "");
  crowd.range(0, 100);
  EXPECT_EQ(middle(), "r");
  crowd.tint(Color(0, 0, 0));
  EXPECT_EQ(middle(), "");
}

TEST_F(Drawn, WearsWhatWasPutOnLast) {
  Piece body = scene.add();
  Thing part = body.add(art.shape(box(vec3(2)), red));
  EXPECT_EQ(middle(), "r");
  body.wear(green);
  EXPECT_EQ(middle(), "g") << "taken over from what it hangs on";
  body.overlay(1, blue);
  EXPECT_EQ(middle(), "gb");
  part.wear(red);
  EXPECT_EQ(middle(), "rb") << "its own counts more";
  part.set({"tint", Color(0, 1, 0)});
  EXPECT_EQ(middle(), "gb");
  Piece other = scene.add(art.shape(box(vec3(1.9f))), red, {0, 0, 1});
  EXPECT_EQ(middle(), "r") << "red itself is as it was";
  other.show(false);
  part.wear({});
  body.wear({});
  body.overlay(1, {});
  EXPECT_EQ(middle(), "r");
  body.fade(1);
  EXPECT_EQ(middle(), "");
}

TEST_F(Drawn, RangesAndLevels) {
  const ShapePtr levels = art.levels({{art.shape(box(vec3(2)), red), 20}, {art.shape(box(vec3(2)), green), 40}});
  Piece p = scene.add(levels);
  EXPECT_EQ(middle(), "r");
  view.camera.at.z = 30;
  EXPECT_EQ(middle(), "g");
  p.scale(2);
  EXPECT_EQ(middle(), "r") << "a larger thing keeps its finer form for longer";
  p.scale(1);
  p.range(0, 25);
  EXPECT_EQ(middle(), "");
  EXPECT_EQ(art.levels({{art.shape(box(vec3(2)), red, {}, false), 20}})->box.size(), vec3(2)) << "browsers keep triangles on the chip alone";
}

TEST_F(Drawn, FightersKeepTheirArmsOnLightPresets) {
  Quality light = view.quality();
  light.error = 6;
  view.set(light);
  view.camera.at.z = 4;
  scene.end_by_size([](double) { return 1e9; });
  const ShapePtr levels = art.levels({{art.shape(box(vec3(2)), red), 20}, {art.shape(box(vec3(2)), green), 400}});
  Piece post = scene.add(levels);
  EXPECT_EQ(middle(), "g");
  post = scene.add();
  post.alive();
  post.add(levels);
  EXPECT_EQ(middle(), "r") << "their simpler forms lack all that is thin";
}

TEST_F(Drawn, ShadowsLieInEachStepOfTheSun) {
  View wide(art, 256, 256, {.samples = 1, .shadow_size = 1024, .glow = false});
  wide.camera.at = {0, 20, 0}, wide.camera.to = {0, 0, -40};
  scene.air.sun_way = {1, 1, 0};
  const Material white("plain");
  const Piece floor = scene.add(art.shape(plane(vec2(600)), white));
  const float far[] = {18, 24, 30, 36, 45, 60, 80, 110, 150, 200};
  std::vector<Piece> cubes;
  for (const float z : far) cubes.push_back(scene.add(art.shape(box(vec3(z / 10)), white), {}, {0, z / 20, -z}));
  art.begin_frame();
  wide.draw(scene);
  Pixels p = wide.pixels();
  for (const float z : far) {
    const auto light = [&](float x) {
      const vec2 at = wide.project({x, 0, -z}).value_or(vec2(0));
      return int(*p.at(int(at.x), int(at.y)));
    };
    EXPECT_LT(light(-z / 10) * 1.3, light(z / 10)) << z << " m away";
  }
  EXPECT_LT(wide.spent.shadow_triangles, 12 * 2 * i64(std::size(far))) << "steps that lie in each other draw a thing once";
}

TEST_F(Drawn, WhoMeasuresLeavesThingsOut) {
  view.set({.samples = 1, .shadow_steps = 1, .shadow_size = 256, .glow = false, .shadow_reach = 10});
  const ShapePtr cube = art.shape(box(vec3(2)));
  Piece house = scene.add();
  Thing roof = house.add(cube), chimney = house.add(cube, {}, vec3(0, 1, 0));
  Piece tree = scene.add(cube, {}, vec3(1, 0, 0));
  struct Spent { i64 all, shadow; bool operator==(const Spent&) const = default; };
  const auto spent = [&] { return middle(), Spent{view.spent.triangles, view.spent.shadow_triangles}; };
  const Spent whole = spent();
  const i64 one = cube->triangles(), shaded = whole.shadow / 3;
  ASSERT_EQ(whole, (Spent{3 * (one + shaded), 3 * shaded}));
  ASSERT_GT(shaded, 0);

  house.leave_out(LeftOut::ALL);
  house.show(false), house.show(true), roof.show(true);  // the game goes on
  EXPECT_EQ(spent(), (Spent{one + shaded, shaded}));
  house.leave_out(LeftOut::NOTHING);
  chimney.leave_out(LeftOut::SHADOW);
  chimney.shadow(Shadow::CASTS);
  EXPECT_EQ(spent(), (Spent{3 * one + 2 * shaded, 2 * shaded}));
  const std::vector<Standing> all = scene.standing();
  ASSERT_EQ(all.size(), 3u);
  for (const Standing& s : all) {
    EXPECT_EQ(s.maker, "tests/scene");
    EXPECT_EQ(s.root, s.thing == tree ? Thing(tree) : Thing(house));
    EXPECT_EQ(s.casts, !(s.thing == chimney));
  }
  chimney.leave_out(LeftOut::NOTHING);
  EXPECT_EQ(spent(), whole);
}

TEST_F(Drawn, ModelsGoOnceNobodyShowsThem) {
  const std::string fox = "assets/monsters/fox.glb";
  const std::weak_ptr<const Model> model = art.model(fox);
  Piece shown = scene.add(model.lock()->parts[0].shape);
  art.let_go(fox);
  EXPECT_FALSE(model.expired());
  shown = {};
  art.let_go(fox);
  EXPECT_TRUE(model.expired());
  EXPECT_FALSE(art.model(fox)->missing) << "and come back";
}

TEST_F(Drawn, OutfitsMoveWithTheBody) {
  const ModelPtr hero = art.model("assets/warrior.glb"), red_set = art.model("assets/outfits/set_red.glb");
  ASSERT_FALSE(hero->missing);
  Figure f(scene, hero, false);
  EXPECT_TRUE(f.wear(red_set, "p_armour"));
  EXPECT_FALSE(f.wear(red_set, "p_wings"));
  const Thing hand = f.on_bone("hand_R");
  f.play("slash", 0, false);
  f.advance(0);
  const vec3 before = hand.at();
  f.advance(0.3);
  EXPECT_GT(glm::distance(before, hand.at()), 0.1f);
  f.after_clip = [&](Figure& g) { g.set_bone(hero->skeleton.bone("hand_R"), glm::mat4(1)); };
  f.advance(0);
  EXPECT_LT(glm::length(hand.at()), 1e-4f);
  f.advance(100);
  EXPECT_TRUE(f.ended());
}

TEST_F(Drawn, BurstsEndAndServeTheNext) {
  const auto after = [&](int steps) {
    while (steps-- > 0) {
      art.begin_frame();
      scene.step(0.02);
    }
    return scene.things();
  };
  const draw::Spray burst{.count = 50, .life = 0.5, .over = 0.2};
  scene.let_out(burst, {0, 0, 0});
  const i64 one = after(40);
  for (int i = 0; i < 3; ++i) {
    scene.let_out(burst, {0, 0, 0});
    EXPECT_EQ(after(40), one);
  }
}

TEST_F(Drawn, StreamsFarFromTheEyeHoldStill) {
  const Spray fire{.material = red, .count = 30, .life = 1, .stream = true, .speed = 0, .size = 3};
  const auto after_a_second = [&](double eye) {
    scene.watched = vec3(0, 0, eye);
    for (int i = 0; i < 20; ++i) {
      art.begin_frame();
      scene.step(0.05);
    }
    return middle();
  };
  const Thing stream = scene.let_out(fire, {0, 0, 0});
  EXPECT_EQ(after_a_second(120), "");
  EXPECT_EQ(after_a_second(90), "r");
  EXPECT_EQ(after_a_second(120), "");
  Spray burst = fire;
  burst.stream = false;
  const Thing once = scene.let_out(burst, {0, 0, 0});
  after_a_second(120);
  after_a_second(120);
  EXPECT_TRUE(stream);
  EXPECT_FALSE(once) << "a burst plays out wherever it is";
}

TEST_F(Drawn, FilesComeInTheBackgroundAndMissingOnesHaveAStandIn) {
  EXPECT_FALSE(art.soon("assets/items/w_iron.glb"));
  for (int i = 0; art.busy() && i < 2000; ++i) {
    art.step(1);
    usleep(1000);
  }
  const ModelPtr sword = art.soon("assets/items/w_iron.glb");
  ASSERT_TRUE(sword);
  EXPECT_FALSE(sword->missing);
  EXPECT_EQ(sword, art.model("assets/items/w_iron.glb"));
  const ModelPtr none = art.model("assets/items/no_such.glb");
  EXPECT_TRUE(none->missing && none->shape());
}

TEST_F(Drawn, PointsAndPixelsMeet) {
  view.camera.shift = 0.3;
  const vec3 at(0.7f, -0.4f, 1);
  const auto pixel = view.project(at);
  ASSERT_TRUE(pixel);
  EXPECT_LT(glm::distance(view.way(*pixel), glm::normalize(at - view.camera.at)), 1e-3f);
  EXPECT_FALSE(view.project({0, 0, 9}));
}

TEST_F(Drawn, EffectsOfThePictureCanBeSwitched) {
  // A pale floor before a red wall that the sun lights; the floor's middle is polished.
  const ShapePtr cube = art.shape(box(vec3(1)));
  const auto plain = [](Color tint, double rough, double metal) { return Material("plain unfogged", {{"tint", tint}, {"matter", vec4(float(rough), float(metal), 0, 0)}}); };
  Piece floor = scene.add(cube, plain({0.4, 0.4, 0.4}, 1, 0), {0, -1, 0});
  Piece inlay = scene.add(cube, plain({0.9, 0.9, 0.9}, 0.1, 1), {0, -0.99f, 1});
  Piece wall = scene.add(cube, plain({0.7, 0.02, 0.02}, 1, 0), {0, 0, -3});
  floor.scale({20, 1, 20});
  inlay.scale({1, 1, 1});
  wall.scale({20, 6, 1});
  scene.air.sun_way = {0, 0.3f, 1}, scene.air.shafts = 0;
  view.camera.at = {0, 1.5f, 5}, view.camera.to = {0, 0, -1};
  const vec3 corner(2, -0.5f, -2.3f), mirror(0, -0.49f, 0.9f), open(2, -0.5f, 1.5f), red_wall(2, 1, -2.5f);
  const Quality bare{.samples = 1, .shadow_steps = 1, .shadow_size = 256, .glow = false, .shadow_reach = 30};
  const auto seen = [&](const Quality& q) {
    view.set(q);
    middle();
    middle();  // solid things mirror the last frame
    return view.pixels();
  };
  const auto at = [&](Pixels& p, vec3 place) { const vec2 pixel = *view.project(place); return p.at(int(pixel.x), int(pixel.y)); };
  for (const int samples : {1, 4}) {
    Quality q = bare;
    q.samples = samples;
    Pixels without = seen(q);
    const auto with = [&](bool Quality::*effect) { Quality more = q; more.*effect = true; return seen(more); };
    Pixels hollow = with(&Quality::hollows), warm = with(&Quality::bounce), mirrored = with(&Quality::mirrors);
    EXPECT_LT(at(hollow, corner)[1], at(without, corner)[1] - 8);
    EXPECT_NEAR(at(hollow, open)[1], at(without, open)[1], 3);
    EXPECT_GT(at(warm, corner)[0] - at(warm, corner)[2], at(without, corner)[0] - at(without, corner)[2] + 4);
    EXPECT_GT(at(mirrored, mirror)[0] - at(mirrored, mirror)[2], at(without, mirror)[0] - at(without, mirror)[2] + 30);
    scene.air.shafts = 40;
    Pixels thick = with(&Quality::beams);
    EXPECT_GT(at(thick, red_wall)[2], at(without, red_wall)[2] + 8);
    scene.air.shafts = 0;
    EXPECT_EQ(seen(q).rgba, without.rgba) << "nothing stays behind";
  }
}

TEST(Air, SunAndMoonNeverTurnIntoEachOther) {
  const Air day = evening(), dark = night();
  double last = 1e9;
  for (int i = 0; i <= 20; ++i) {
    const double t = i / 20.0;
    const Air a = day.toward(dark, t);
    const vec3 way = t < 0.5 ? day.sun_way : dark.sun_way;
    EXPECT_NEAR(std::atan2(a.sun_way.x, a.sun_way.z), std::atan2(way.x, way.z), 1e-4);
    EXPECT_LT(a.sky_top.z * a.exposure, last) << "it grows darker all the time";
    last = a.sky_top.z * a.exposure;
  }
}

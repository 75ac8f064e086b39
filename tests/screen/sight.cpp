// What a player sees of the village: nothing flashes, the camera doesn't jump, and he never loses sight of his character.
#include <gtest/gtest.h>
#include "engine/draw/model.h"
#include "engine/draw/standing.h"
#include "game/fight/screen/fight_view.h"
#include "game/land/ground/layers.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/scenery/screen/scenery.h"
#include "support/home.h"

struct Sight : testing::Test {
  static inline std::unique_ptr<Home> home;  // for all of these
  static void SetUpTestSuite() {
    home = std::make_unique<Home>(std::vector<std::string>{"--login=Ana:parola1", "--register"}, 320, 180);
    ASSERT_TRUE(home->in_world());
    (*home->server.players.begin()).level = 2;  // the arrows of a newcomer's first steps would appear in the picture
  }
  static void TearDownTestSuite() { home.reset(); }
  Screen& screen = *home->screen;
  CameraRig& rig = screen.rig;
  const World& world = screen.main.world;

  void put_him(const vec3& feet) {
    for (Main* m : {&home->server, &screen.main}) for (Player& p : m->players) p.put(feet);
    for (Player& p : home->server.players) p.conditions.put(Condition::HIDDEN, 1e6);  // a monster's blow would shake the picture
  }
  /// The share of a picture that changed clearly. Squares of 8 pixels count, not blades of grass in the wind.
  static double changed(Pixels& a, Pixels& b) {
    constexpr int SIDE = 8;
    int squares = 0, flashed = 0;
    for (int y = 0; y + SIDE <= a.height; y += SIDE)
      for (int x = 0; x + SIDE <= a.width; x += SIDE) {
        int by[3] = {};
        for (int i = 0; i < SIDE * SIDE; ++i)
          for (int k = 0; k < 3; ++k) by[k] += a.at(x + i % SIDE, y + i / SIDE)[k] - b.at(x + i % SIDE, y + i / SIDE)[k];
        ++squares;
        flashed += std::max({std::abs(by[0]), std::abs(by[1]), std::abs(by[2])}) > 16 * SIDE * SIDE;
      }
    return double(flashed) / squares;
  }
};

/// A flash that no still picture shows is a danger to some people.
TEST_F(Sight, SuccessivePicturesOfTenPlacesDoNotFlash) {
  struct { vec2 at; double yaw; } const PLACES[] = {{{2, 16}, 0}, {{2, 30}, 0}, {{-20, 5}, 1.6}, {{20, -5}, -1.6}, {{0, -22}, 3.1}, {{10, 8}, 0.8}, {{-12, 20}, -0.6}, {{35, 10}, 1.2}, {{-30, -30}, 2.4}, {{0, 60}, 0}};
  for (const auto& place : PLACES) {
    put_him(world.ground.on_ground({place.at.x, 0, place.at.y}, 0.1));
    rig.yaw = place.yaw;
    home->frame(60);
    vec3 eye{0};
    ASSERT_TRUE(home->until([&] { return !screen.art.busy() && glm::distance(std::exchange(eye, screen.view.camera.at), screen.view.camera.at) < 1e-3f; }));
    screen.scene.dry = false;
    std::vector<Pixels> pictures;
    for (int i = 0; i < 5; ++i) {
      home->frame(1);
      pictures.push_back(screen.view.pixels());
    }
    screen.scene.dry = true;
    for (size_t i = 1; i < pictures.size(); ++i) EXPECT_LT(changed(pictures[i - 1], pictures[i]), 0.005) << place.at.x << " " << place.at.y << ", picture " << i;
  }
}

/// Wherever one runs, looking in any direction. Houses open before the eye and never move it; slopes do.
TEST_F(Sight, TheCameraGlidesWhereItCannotStay) {
  struct Way { double furthest = 0, steeper = 0; };  // metres in a sixtieth of a second; radians more than he has chosen
  const auto run = [&](dvec2 middle) {
    Way most;
    for (int way = 0; way < 4; ++way)
      for (double z = -28; z <= 28; z += 4) {
        rig.yaw = way * PI / 2;
        vec3 eye{0};
        bool was_free = false;
        for (double x = -30; x <= 30; x += Motion::SPEED / 60) {
          const vec3 feet = world.ground.on_ground({middle.x + x, 0, middle.y + z}, 0);
          rig.frame(feet, 0, 1 / 60.0);
          const bool free = x > -25 && world.solids.overlap(dvec3(feet) + dvec3(0, 0.9, 0), 0.5, WORLD | LIDS).empty();
          const vec3 now = screen.view.camera.at, off = now - rig.at;
          if (free && was_free) most.furthest = std::max(most.furthest, double(glm::distance(eye, now)));
          if (free) most.steeper = std::max(most.steeper, std::asin(off.y / glm::length(off)) + rig.pitch);
          was_free = free;
          eye = now;
        }
      }
    return most;
  };
  const Way village = run({0, 0}), slope = run({120, -300});
  EXPECT_LT(village.furthest, 0.2);
  EXPECT_LT(village.steeper, 0.1);
  EXPECT_GT(slope.furthest, 0.2);
  EXPECT_LT(slope.furthest, 1.5);
}

TEST_F(Sight, HeIsSeenFromAllSidesOfTheSquare) {
  constexpr double STEP = 10;  // metres
  constexpr int WAYS = 4;
  draw::View view(screen.art, 96, 54, {.samples = 1, .shadow_steps = 0, .soft_shadows = false, .glow = false});
  const draw::Piece he = screen.scene.add(screen.art.shape(draw::box(vec3(0.5f, 1.8f, 0.5f)), draw::Material("plain unlit unfogged", {{"tint", Color(1, 0, 1)}})));
  draw::Thing(he).alive();
  screen.scene.dry = false;
  int views = 0, hidden = 0, partly = 0;
  for (double x = -30; x <= 30; x += STEP)
    for (double z = -30; z <= 30; z += STEP) {
      const vec3 feet = world.ground.on_ground({x, 0, z}, 0);
      if (!world.solids.overlap(dvec3(feet) + dvec3(0, 0.9, 0), 0.5, WORLD | LIDS).empty()) continue;
      draw::Thing(he).place(feet + vec3(0, 0.9f, 0));
      screen.scene.followed = feet + vec3(0, 1, 0);
      for (int way = 0; way < WAYS; ++way) {
        rig.yaw = 2 * PI * way / WAYS;
        rig.at = feet + vec3(0, float(rig.focus_h), 0);
        rig.settle();
        for (int i = 0; i < 40; ++i) rig.frame(feet, 0, 0.05);
        view.camera = screen.view.camera;
        screen.scenery->houses->step(view.camera.at, 1);
        screen.art.begin_frame();
        view.draw(screen.scene);
        const Pixels p = view.pixels();
        int seen = 0;
        for (size_t i = 0; i < p.rgba.size(); i += 4) seen += p.rgba[i] > 150 && p.rgba[i + 1] < 90 && p.rgba[i + 2] > 150;
        const double whole = 0.5 * 1.8 * sqr(54 / (2 * std::tan(55 * PI / 360) * glm::distance(view.camera.at, feet)));
        ++views;
        hidden += seen < 0.1 * whole;
        partly += seen < 0.5 * whole;
      }
    }
  EXPECT_GT(views, 80);
  EXPECT_EQ(hidden, 0);
  EXPECT_LE(partly, views / 50);
}

/// He stands behind a house, then before it. All that the village is made of but trees and ropes is violet here, and what lies beyond the
/// house is left out.
TEST_F(Sight, AHouseOpensWithAllThatBelongsToIt) {
  draw::View view(screen.art, 160, 90, {.samples = 1, .shadow_steps = 0, .soft_shadows = false, .glow = false});
  const draw::Material violet("plain unlit unfogged two_sided", {{"tint", Color(1, 0, 1)}});
  std::vector<draw::Thing> painted;
  for (const draw::Standing& s : screen.scene.standing())
    if ((s.maker == "scenery/village" || s.maker == "scenery/dressing") && s.shown && s.until > 300 && s.from == 0 && s.shape->name != "flags")
      painted.push_back(s.thing);
  for (draw::Thing& t : painted) t.wear(violet);
  screen.scene.dry = false;
  for (const VillagePiece& v : world.village.pieces) {
    const std::string_view model = v.model;
    const draw::Box house = screen.art.model(phrase("assets/village/%s.glb", model))->box();
    if (house.size().y < 2.6f || length(v.foot) > FENCE_R - 2) continue;
    const dvec3 outward = normalize(dvec3(v.foot.x, 0, v.foot.z));
    const double deep = glm::length(vec2(house.size().x, house.size().z)) / 2;
    const auto violets = [&](double beyond) {  // of its own place in the picture
      const vec3 feet = world.ground.on_ground(vec3(v.foot + outward * beyond), 0);
      rig.yaw = std::atan2(-outward.x, -outward.z);
      rig.at = feet + vec3(0, float(rig.focus_h), 0);
      rig.settle();
      for (int i = 0; i < 60; ++i) rig.frame(feet, 0, 0.05);
      view.camera = screen.view.camera;
      screen.scene.followed = feet + vec3(0, 1, 0);
      const auto away = [&](double out) { return glm::dot(vec3(v.foot + outward * out) - view.camera.at, view.camera.ahead()); };
      if (beyond < 0) view.camera.near = away(-deep);
      view.camera.far = away(deep);
      for (int i = 0; i < 3; ++i) screen.scenery->houses->step(view.camera.at, 1);
      do {  // until its looks are built
        screen.art.begin_frame();
        view.draw(screen.scene);
      } while (screen.art.looks.made || screen.art.looks.made_ahead);
      Pixels p = view.pixels();
      int seen = 0;
      for (int y = 0; y < p.height; ++y)
        for (int x = 0; x < p.width; ++x) {
          const u8* c = p.at(x, y);
          if (c[0] < 150 || c[1] > 90 || c[2] < 150) continue;
          const vec3 way = view.way({x, y});
          const auto meets = [&](const draw::Scene::Whole& w) {
            const mat4 into = glm::inverse(w.cube);
            const vec3 from = vec3(into * vec4(view.camera.at, 1)), by = vec3(into * vec4(way, 0)), a = (-1.f - from) / by, b = (1.f - from) / by;
            const vec3 in = glm::min(a, b), out = glm::max(a, b);
            return std::max({in.x, in.y, in.z, 0.f}) < std::min({out.x, out.y, out.z});
          };
          int own = 0, others = 0;
          for (const draw::Scene::Whole& w : screen.scene.wholes)
            if (meets(w)) (glm::distance(vec2(w.cube[3].x, w.cube[3].z), vec2(v.foot.x, v.foot.z)) < 1 ? own : others)++;
          seen += own && (!others || beyond < 0);
        }
      return seen;
    };
    EXPECT_LT(violets(deep + 0.6), 5) << model << " leaves something in the air";
    if (house.size().y > 6) EXPECT_GT(violets(-deep - 1), 10) << model << " hides nobody, and isn't there";
  }
  for (draw::Thing& t : painted) t.wear({});
}

TEST_F(Sight, NobodyLooksThroughTheWallsOfTheCrypt) {
  std::vector<Solid> open;  // before whom one follows these open
  world.solids.each(WORLD, [&](const Part& p) { if (p.kind == Part::CYLINDER) open.push_back(p.thing); });
  world.solids.each(CAMERA, [&](const Part& p) { open.push_back(p.thing); });
  open.insert(open.end(), world.gates.at("crypt").begin(), world.gates.at("crypt").end());
  double furthest = 0, nearest = INFINITY;
  for (const dvec2 place : {dvec2(0, 0), {11, -11}, {0, -16}, {0, -19}, {15, 2}, {30, 11}, {45, -2}, {64, 0}, {49, 15}, {79, -15}})
    for (int way = 0; way < 8; ++way) {
      const vec3 feet(world.ground.crypt.world(place.x, 0, place.y));
      rig.yaw = way * PI / 4;
      rig.at = feet + vec3(0, float(rig.focus_h), 0);
      rig.settle();
      for (int i = 0; i < 60; ++i) rig.frame(feet, 0, 0.05);
      const vec3 eye = screen.view.camera.at;
      EXPECT_FALSE(world.solids.ray(dvec3(rig.at), dvec3(eye), WORLD | LIDS, open)) << place.x << " " << place.y << ", way " << way;
      furthest = std::max(furthest, double(glm::distance(eye, rig.at)));
      nearest = std::min(nearest, double(glm::distance(eye, feet + vec3(0, 1, 0))));
    }
  EXPECT_GT(furthest, 8);
  EXPECT_GT(nearest, 2.5) << "his back alone fills the picture";
}

TEST_F(Sight, NorThroughThoseOfAnExpedition) {
  double nearest = INFINITY;
  for (int slot = 0; slot < expeditions::COPIES; slot += expeditions::SLOTS)
    for (const Expedition::Room& r : expeditions::of(slot).rooms)
      for (const dvec2 place : {dvec2(0, 0), {r.half_width - 0.4, 0.4 - r.half_depth}, {0.4 - r.half_width, 7}, {r.half_width + 3, 3.6}})
        for (int way = 0; way < 8; ++way) {
          const dvec3 feet = expeditions::in(slot, r.x + place.x, place.y);
          if (!expeditions::free_of_walls(feet, 0)) continue;  // behind the last room
          rig.yaw = way * PI / 4;
          rig.at = vec3(feet) + vec3(0, float(rig.focus_h), 0);
          rig.settle();
          for (int i = 0; i < 60; ++i) rig.frame(vec3(feet), 0, 0.05);
          const vec3 eye = screen.view.camera.at;
          EXPECT_TRUE(expeditions::free_of_walls(dvec3(eye), 0.1)) << expeditions::of(slot).id << " " << r.x + place.x << " " << place.y << ", way " << way;
          nearest = std::min(nearest, double(glm::distance(eye, vec3(feet) + vec3(0, 1, 0))));
        }
  EXPECT_GT(nearest, 2.5) << "his back alone fills the picture";
}

/// With a wall at his back; beyond the rooms all is violet here.
TEST_F(Sight, AnExpeditionsWallsStayShut) {
  const dvec3 feet = expeditions::in_room(0, 0, 0.4 - expeditions::of(0).rooms[0].half_width, 2);
  put_him(vec3(feet));
  const auto built = [&] {
    const std::vector<draw::Standing> all = screen.scene.standing();
    return std::any_of(all.begin(), all.end(), [](const draw::Standing& s) { return s.shape->name == "expedition's walls"; });
  };
  ASSERT_TRUE(home->until([&] { return !screen.art.busy() && built(); }));
  const draw::Piece beyond = screen.scene.add(screen.art.shape(draw::box(vec3(300)), draw::Material("plain unlit unfogged two_sided shadowless", {{"tint", Color(1, 0, 1)}})), {}, vec3(feet));
  draw::View view(screen.art, 160, 90, {.samples = 1, .shadow_steps = 0, .soft_shadows = false, .glow = false});
  screen.scene.dry = false;
  for (int way = 0; way < 8; ++way) {
    rig.yaw = way * PI / 4;
    rig.at = vec3(feet) + vec3(0, float(rig.focus_h), 0);
    rig.settle();
    for (int i = 0; i < 60; ++i) rig.frame(vec3(feet), 0, 0.05);
    view.camera = screen.view.camera;
    screen.scene.followed = vec3(feet) + vec3(0, 1, 0);
    do {  // until its looks are built
      screen.art.begin_frame();
      view.draw(screen.scene);
    } while (screen.art.looks.made || screen.art.looks.made_ahead);
    const Pixels p = view.pixels();
    int seen = 0;
    for (size_t i = 0; i < p.rgba.size(); i += 4) seen += p.rgba[i] > 150 && p.rgba[i + 1] < 90 && p.rgba[i + 2] > 150;
    EXPECT_EQ(seen, 0) << "way " << way;
  }
  screen.scene.dry = true;
}

TEST_F(Sight, ABeastIsStillThereAfterAPictureThatTookLong) {
  put_him(world.ground.on_ground({84, 0, 38}, 0.1));
  const Mob* wolf = nullptr;
  ASSERT_TRUE(home->until([&] { return (wolf = screen.fight->mobs.nearest(screen.drawn_at, 30, "wolf")) && wolf->shown(); }));
  home->frame(60);
  ASSERT_TRUE(wolf->shown());
  screen.frame(40, 0);
  EXPECT_TRUE(wolf->shown());
}

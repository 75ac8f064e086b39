// Pages of the drawn world: materials, lights, particles, models.
#pragma once
#include "engine/draw/figure.h"
#include "engine/draw/particles.h"
#include "engine/draw/view.h"
#include "engine/base/log.h"
#include "engine/canvas/canvas.h"
#include "game/land/scenery/screen/scenery.h"
#include "pages.h"

namespace world_pages {

using namespace draw;

/// A scene that a page shows, with all that stands in it.
struct Stage {
  std::shared_ptr<Art> art;
  Scene scene;
  View view;
  std::vector<Piece> pieces;
  std::vector<std::unique_ptr<Figure>> people;
  std::function<void(double dt)> step;
  double last = 0;
  Stage(std::shared_ptr<Art> a, vec2 size, const Quality& q) : art(std::move(a)), scene(*art), view(*art, int(size.x), int(size.y), q) {}

  Thing put(Piece p) {
    pieces.push_back(std::move(p));
    return pieces.back();
  }
  void draw(double time) {
    const double dt = time > last ? time - last : 0;
    last = time;
    scene.art.begin_frame();
    if (step) step(dt);
    scene.watched = view.camera.at;
    for (auto& p : people) p->advance(dt);
    scene.step(dt);
    view.draw(scene);
    view.show();
  }
};

inline Mesh floor(double size) {
  Mesh m = plane(vec2(float(size)), 40, 40);
  for (Corner& c : m.corners) c.uv *= size / 2;
  return m;
}

/// Each standard material on a sphere, in rows.
inline void materials(Stage& s, Air air) {
  Art& art = s.scene.art;
  s.scene.air = std::move(air);
  const ShapePtr ball = art.shape(sphere(0.42, 0.84, 48, 24));
  const ShapePtr ground = art.shape(floor(60), Material("plain", {{"tint", Color(0.24, 0.20, 0.15)}, {"matter", vec4(0.95f, 0, 0.5f, 0)}}));
  s.put(s.scene.add(ground));
  const Color oak(0.30, 0.16, 0.07), wool(0.75, 0.72, 0.66), red(0.55, 0.03, 0.03), gold(1.0, 0.66, 0.25), steel(0.62, 0.64, 0.68);
  const auto plain = [](Color tint, double rough, double metal = 0, double leaf = 0, std::string more = {}) {
    return Material("plain" + more, {{"tint", tint}, {"matter", vec4(float(rough), float(metal), 0.5f, float(leaf))}});
  };
  const std::vector<Material> rows[] = {
      {plain(wool, 1), plain(red, 0.8), plain(oak, 0.6), plain(oak, 0.25), plain({0.02, 0.02, 0.025}, 0.1), plain({0.05, 0.3, 0.12}, 0.5, 0, 0.6)},
      {plain(steel, 0.7, 1), plain(steel, 0.35, 1), plain(steel, 0.1, 1), plain(gold, 0.5, 1), plain(gold, 0.2, 1), plain({0.75, 0.35, 0.2}, 0.4, 1)},
      {Material("plain", {{"tint", Color(0.02, 0.02, 0.03)}, {"glow", Color(0.2, 2.2, 3.0)}, {"matter", vec4(0.3f, 0, 0, 0)}}),
       Material("plain", {{"tint", wool}, {"edges", vec4(3, 0, 0, 0)}}),
       plain({0.3, 0.6, 0.9, 0.35}, 0.1, 0, 0, " blended"),
       Material("plain unlit", {{"tint", Color(1.6, 0.5, 0.1)}}),
       Material("plain added unlit", {{"tint", Color(0.5, 0.15, 0.9, 0.8)}}),
       Material("no_such_look")},
  };
  for (int r = 0; r < 3; ++r)
    for (int i = 0; i < 6; ++i) s.put(s.scene.add(ball, rows[r][size_t(i)], {2.5f - float(i), 0.45f + float(r) * 0.1f, float(r) * 1.25f - 1.2f}));
  s.view.camera.at = {0, 2.6f, -5.2f}, s.view.camera.to = {0, 0.45f, 0.2f}, s.view.camera.angle = 42;
}

/// What the looks of places are like, each on a pane and a block.
inline void looks_of_places(Stage& s, Air air) {
  Art& art = s.scene.art;
  s.scene.air = std::move(air);
  s.put(s.scene.add(art.shape(floor(60), Material("wet_street", {
      {"color", art.picture("assets/world/textures/rocky_trail_diff.jpg")},
      {"bumps", art.picture("assets/world/textures/rocky_trail_nor.jpg", REPEATS)},
  }))));
  const PicturePtr rock = art.picture("assets/world/textures/rock_face_03_diff.jpg");
  const PicturePtr bark = art.picture("assets/world/textures/old_planks_02_diff.jpg");
  const PicturePtr sign = art.picture("branding/logo.png");
  const std::vector<vec4> quarters(8, vec4(0.3f, 0.8f, 1, 1));
  const std::vector<Material> all = {
      Material("facade", {{"chart", sign}}), Material("shopfront", {{"ad", sign}}), Material("advert", {{"ad", sign}}),
      Material("edged_glass"), Material("traced_glass"), Material("letters blended", {{"sheet", art.picture("assets/district77/letters.png", 0)}}),
      Material("light_beam"), Material("force_field"), Material("gate_veil"), Material("cold_fire"), Material("fresco", {{"rock", rock}}),
      Material("glyph_band"), Material("rose_window"), Material("inner_fire"), Material("rift"), Material("scorch"), Material("neon_rock"),
      Material("falling_star"), Material("glitch_wall", {{"size", vec4(24, 1, 1, 0)}}), Material("barked", {{"color", bark}}),
      Material("mist_patch"), Material("city_skyline"), Material("district_floor", {{"accents", quarters}}),
      Material("district_sky unlit", {{"accents", quarters}}),
  };
  for (size_t i = 0; i + 1 < all.size(); ++i) {
    const vec3 at(3.9f - 1.3f * float(i % 6) * 1.2f, 0.55f + 1.2f * float(i / 6), 0);
    const auto value = [&](const Thing& t) {
      const std::string& look = all[i].look();
      const vec4 own = look == "facade" ? vec4(24, 24, 250, 250)
                     : look == "traced_glass" ? vec4(6, 0.3f, 1.2f, 0)
                     : look == "edged_glass" ? vec4(4, 4, 4, 1)
                     : look == "letters blended" ? vec4('V' - ' ', 0, 1, 0)
                                                 : vec4(1);
      Thing(t).copies({Copy(mat4(1), look == "letters blended" ? Color(1, 1, 1) : Color(0.5, 0.9, 1), own)});
    };
    value(s.put(s.scene.add(art.quad(), all[i], at)));
    const Thing block = s.put(s.scene.add(art.shape(draw::box(vec3(0.45f))), all[i], at + vec3(-0.75f, 0, 0)));
    Thing(block).turn(0.6);
    value(block);
  }
  s.view.camera.at = {0, 2.6f, 8.4f}, s.view.camera.to = {0, 2.1f, 0}, s.view.camera.angle = 38;
}

/// The hero in what there is to wear, each in another moment.
inline void people(Stage& s, Air air, bool close) {
  Art& art = *s.art;
  s.scene.air = std::move(air);
  s.put(s.scene.add(art.shape(floor(60), Material("plain", {{"tint", Color(0.16, 0.15, 0.07)}, {"matter", vec4(0.95f, 0, 0.5f, 0)}}))));
  const ModelPtr hero = art.model("assets/warrior.glb"), red = art.model("assets/outfits/set_red.glb"), sword = art.model("assets/items/w_iron.glb");
  const char* clips[] = {"idle", "run", "slash", "block", "jump", "hit"};
  const int many = close ? 2 : 6;
  for (int i = 0; i < many; ++i) {
    auto f = std::make_unique<Figure>(s.scene, hero, i % 2 == 0);
    if (i % 2) for (const Model::Part& p : red->parts) f->wear(red, p.name);
    f->thing.place(close ? vec3(0.5f - float(i), 0, 0) : vec3(2.6f - 1.04f * float(i), 0, i % 2 ? 0.5f : 0));
    f->thing.turn(close ? (i ? PI - 0.6 : 0.3) : i % 2 ? PI + 0.5 : 0.4 - 0.1 * i);
    f->play(close ? "idle" : clips[i], 0);
    f->seek(0.3 + 0.07 * i);
    f->rate = 0;
    s.people.push_back(std::move(f));
  }
  s.view.camera.at = close ? vec3(0, 1.5f, 2.6f) : vec3(0, 1.5f, 5.6f);
  s.view.camera.to = {0, close ? 1.15f : 0.95f, 0};
  s.view.camera.angle = 38;
}

/// Some of the outfits, from behind as players see each other, and from the front; class outfits and gear under the head of their species.
inline void wardrobe(Stage& s, Air air, const std::vector<std::string>& outfits) {
  Art& art = *s.art;
  s.scene.air = std::move(air);
  s.put(s.scene.add(art.shape(floor(60), Material("plain", {{"tint", Color(0.16, 0.15, 0.07)}, {"matter", vec4(0.95f, 0, 0.5f, 0)}}))));
  const ModelPtr hero = art.model("assets/warrior.glb"), red = art.model("assets/outfits/set_red.glb");
  for (size_t i = 0; i < 2 * outfits.size(); ++i) {
    const bool back = i < outfits.size();
    const std::string& name = outfits[i % outfits.size()];
    const ModelPtr outfit = art.model("assets/outfits/set_" + name + ".glb");
    auto f = std::make_unique<Figure>(s.scene, hero, false);
    if (!outfit->shape("p_head"))
      f->wear(name.starts_with("orc_") ? art.model("assets/outfits/set_orc.glb")
              : name.starts_with("nw_") ? art.model("assets/outfits/set_nw.glb")
                                        : red,
              "p_head");
    for (const Model::Part& p : outfit->parts) f->wear(outfit, p.name);
    f->thing.place(vec3((float(outfits.size() - 1) / 2 - float(i % outfits.size())) * 1.05f, 0, back ? 2.0f : 0.0f));
    f->thing.turn(back ? PI + 0.2 : 0.45);
    f->play("idle", 0);
    f->seek(0.37 * double(i));
    f->rate = 0;
    s.people.push_back(std::move(f));
  }
  s.view.camera.at = {0, 3.2f, 1.4f + 1.12f * float(outfits.size())};
  s.view.camera.to = {0, 0.9f, 0.7f};
  s.view.camera.angle = 31;
}

/// Particles, strips, overlays, replaced looks, shapes that face the eye.
inline void effects(Stage& s, Air air) {
  Art& art = *s.art;
  s.scene.air = std::move(air);
  s.put(s.scene.add(art.shape(floor(60), Material("plain", {{"tint", Color(0.16, 0.15, 0.07)}, {"matter", vec4(0.95f, 0, 0.5f, 0)}}))));
  const ModelPtr hero = art.model("assets/warrior.glb"), red = art.model("assets/outfits/set_red.glb");
  for (int i = 0; i < 4; ++i) {
    auto f = std::make_unique<Figure>(s.scene, hero, false);
    for (const Model::Part& p : red->parts) f->wear(red, p.name);
    f->thing.place(vec3(3.6f - 1.25f * float(i), 0, -0.6f));
    f->thing.turn(0.3 - 0.2 * i);
    f->play("idle", 0);
    if (i == 0) f->thing.overlay(1, Material("heat"));
    if (i == 1) f->thing.wear(Material("ghost"));
    if (i == 2) f->thing.fade(0.5);
    if (i == 3) {
      f->thing.wear(Material("plain", {{"tint", Color(0.6, 0.65, 0.7)}, {"matter", vec4(0.25f, 1, 0, 0)}}));
      f->thing.overlay(2, Material("heat", {{"tint", vec4(1.2f, 0.3f, 0.1f, 1.5f)}}));
    }
    s.people.push_back(std::move(f));
  }
  s.scene.let_out({.count = 260, .life = 1.4, .vary = 0.4, .stream = true, .settled = true,
                   .from = Spray::BALL, .extent = vec3(0.25f), .spread = 15, .speed = {0.9, 1.8}, .swirl = 0.25,
                   .size = {0.14, 0.3}, .sizes = {1, 0.35},
                   .color = {1.1, 0.4, 0.09}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 0.5, 0.3, 0.5}, {0.6, 0.2, 0.1, 0}}}, {-1.6f, 0.15f, 0});
  s.put(s.scene.lamp({-1.6f, 0.7f, 0}, Color(5, 2.1, 0.6), 10));
  s.scene.let_out({.material = Material("puff"), .count = 30, .life = 3, .stream = true, .settled = true,
                   .spread = 12, .speed = {0.5, 0.8}, .size = {0.5, 0.9}, .sizes = {0.5, 2},
                   .color = {0.55, 0.52, 0.5, 0.4}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0.6}, {1, 1, 1, 0}},
                   .angle = {0, 360}, .spin = {-20, 20}}, {-1.6f, 0.9f, -0.1f});
  s.scene.let_out({.material = Material("spark along"), .count = 60, .life = 0.6, .vary = 0.5, .stream = true, .settled = true,
                   .spread = 50, .speed = {3, 5}, .pull = {0, -9, 0}, .slowing = 2,
                   .size = 0.035, .sizes = {1, 0}, .color = {2.6, 1.8, 0.7}, .stretch = 6}, {-3.0f, 0.1f, 0.2f});
  s.scene.let_out({.count = 40, .life = 2, .stream = true, .settled = true,
                   .from = Spray::RING, .extent = {0.6f, 0.7f, 0.1f}, .spread = 5, .speed = {0.3, 0.6}, .orbit = 0.4,
                   .size = 0.07, .color = {0.4, 1.6, 2.4}}, {-3.0f, 0.0f, 0.2f});
  const ShapePtr ribbon = art.shape(draw::ribbon(48));
  const Thing strip = s.put(s.scene.add(ribbon, Material("strip", {{"tint", Color(1.0, 0.45, 0.12) * 3}})));
  const Thing grains = s.put(s.scene.add(art.shape(box(vec3(0.12f))), Material("plain", {{"glow", Color(0.5, 0.1, 1.2)}, {"tint", Color(0.1, 0.05, 0.2)}})));
  std::vector<Copy> cubes;
  for (int i = 0; i < 40; ++i) {
    const vec3 way(std::sin(i * 0.9f), 0, std::cos(i * 0.9f));
    const vec3 place = vec3(-4.4f, 0.1f, 0.5f) + way * (0.2f + 0.012f * float(i)) + vec3(0, 0.04f * float(i), 0);
    cubes.push_back(Copy(place, 1.0 - 0.015 * i, glm::angleAxis(float(i), vec3(0, 1, 0))));
  }
  Thing(grains).copies(cubes);
  s.step = [=, t = 0.0](double dt) mutable {
    t += dt;
    std::vector<StripPoint> points(48);
    for (int i = 0; i < 48; i++) {
      const double u = i / 47.0, a = u * 9 + t * 2, wide = 0.95 - 0.3 * u;
      points[size_t(i)] = {vec3(1.1f, 0, -0.6f) + vec3(std::sin(a) * wide, 0.15 + 2.0 * u, std::cos(a) * wide), 0.09};
    }
    Thing(strip).strip(points);
  };
  s.view.camera.at = {0, 1.9f, 6.4f}, s.view.camera.to = {-0.2f, 0.85f, 0}, s.view.camera.angle = 40;
}

/// A portrait with a world of its own, shown by a canvas; and words of a canvas, standing in the world.
struct Portrait {
  Stage stage;
  Letters letters;
  Canvas canvas{letters};
  DrawnPicture words{256, 64};
  Scene apart;
  View view;
  Figure sitter;
  Portrait(std::shared_ptr<Art> art, const ProgramFiles& files, vec2 size)
      : stage(art, size, {}),
        letters(files, {std::vector<std::string>{"ui/fonts/Inter-Regular.ttf"}, {}, {"ui/fonts/Cinzel.ttf"}, {}, {}}),
        apart(*art),
        view(*art, 384, 384, {.samples = 4, .shadow_steps = 1, .shadow_size = 1024, .glow = false, .shadow_reach = 6}, true),
        sitter(apart, art->model("assets/warrior.glb"), false) {
    people(stage, draw::evening(), true);
    words.draw(canvas, [&] { canvas.text({0, 42}, "Făt-Frumos", {.face = TITLE, .size = 34, .color = {1, 0.9, 0.6}, .rim = 3, .align = CENTRE, .width = 256}); });
    const Material label("label", {{"words", std::make_shared<const Texture>(words.picture().texture, 256, 64)}});
    stage.put(stage.scene.add(art->quad(), label, {-0.5f, 1.93f, 0})).scale({0.6f, 0.15f, 1});
    apart.air = draw::noon();
    apart.air.sky = {}, apart.air.sun_way = {0.7f, 0.6f, 0.8f};
    const ModelPtr red = art->model("assets/outfits/set_red.glb");
    for (const Model::Part& p : red->parts) sitter.wear(red, p.name);
    sitter.play("idle", 0);
    view.camera.at = {0.35f, 1.62f, 1.35f}, view.camera.to = {0, 1.5f, 0}, view.camera.angle = 30;
  }
  void draw(double time) {
    stage.draw(time);
    apart.watched = view.camera.at;
    sitter.advance(1.0 / 60);
    view.draw(apart);
    canvas.begin(stage.view.size());
    canvas.box({40, 40, 300, 300}, {.fill = {0.09, 0.07, 0.05, 0.85}, .lower = {0.2, 0.12, 0.06, 0.85}, .edge = {0.8, 0.62, 0.3}, .line = 2, .radius = 10, .shadow = 20});
    canvas.picture({view.picture(), {0, 384, 384, -384}}, {48, 48, 284, 284}, {.radius = 8});
    canvas.end();
  }
};

/// The Valley itself, from where people like to stand.
struct Spot {
  std::string name;
  double hour;
  vec3 from, to;  // points above the ground
  int quality = 2;
  bool light = false;  // as on phones
  double neon = 0, glitch = 0;
  vec4 season{0}, blocks{0};  // snow, autumn, spring, summer; where firs stand as the glitch's blocks
};
const std::vector<Spot> SPOTS = {
    {"valley-square-noon", 12, {-9, 3.2f, 15}, {4, 1.8f, -6}},
    {"valley-bridge-dawn", 7, {30, 2.2f, 22}, {54, 1.2f, 36}},
    {"valley-road-dusk", 19.2, {-44, 2.6f, 26}, {0, 3.0f, 2}},
    {"valley-mill-dusk", 19, {-30, 2.4f, -12}, {10, 3.6f, 22}},
    {"valley-village-night", 23, {-9, 3.2f, 15}, {4, 1.8f, -6}},
    {"valley-lake-morning", 8, {24, 4.0f, -30}, {66, 0.0f, -54}},
    {"valley-woods", 9, {4, 2.2f, 122}, {24, 3, 152}},
    {"valley-marsh-morning", 7.5, {104, 2.4f, 50}, {146, 1, 64}},
    {"valley-frost", 11, {74, 3, -98}, {112, 4, -132}},
    {"valley-gorge", 16, {92, 2.6f, 158}, {120, 3, 206}},
    {"valley-pass", 15, {250, 3, -10}, {330, 3, 0}},
    {"valley-tunnel", 10, {-58, 3.4f, -168}, {-71, 4, -193}},
    {"valley-above", 10, {-40, 60, 120}, {10, 0, 0}},
    {"land-cyber", 13, {-130, 2.6f, -350}, {-180, 22, -470}},
    {"land-cyber-mouth", 13, {-106, 2.6f, -285}, {-140, 4, -372}},
    {"land-jungle", 10, {150, 3, 300}, {215, 6, 360}},
    {"land-jungle-evening", 18.5, {150, 3, 300}, {215, 6, 360}},
    {"land-neon", 21, {-9, 3.2f, 15}, {4, 1.8f, -6}, 2, false, 1},
    {"land-glitch", 11, {-9, 3.2f, 15}, {4, 1.8f, -6}, 2, false, 0, 1},
    {"valley-glitch", 15, {4, 2.2f, 122}, {24, 3, 152}, 2, false, 0, 0.5, {}, {30, 160, 42, 0}},
    {"valley-autumn", 16, {-60, 3, 60}, {-110, 14, 110}, 2, false, 0, 0, {0, 1, 0, 0}},
    {"valley-winter", 10, {-60, 3, 60}, {-110, 14, 110}, 2, false, 0, 0, {1, 0, 0, 0}},
};
struct Valley {
  World world;
  std::shared_ptr<Stage> stage;
  std::unique_ptr<Scenery> scenery;
};

}  // namespace world_pages

inline void add_world(Gallery& g, const std::vector<world_pages::Spot>& looks = {}) {
  using namespace world_pages;
  const auto art = std::make_shared<draw::Art>(g.files);
  const vec2 size = g.window.size();
  const auto add = [&](const std::string& name, double settled, std::function<void(Stage&)> make) {
    auto stage = std::make_shared<std::unique_ptr<Stage>>();  // built when first looked at
    g.pages.push_back({name,
                       [=, &g](double time) {
                         if (!*stage) {
                           *stage = std::make_unique<Stage>(art, size, draw::Quality());
                           make(**stage);
                         }
                         const vec2 now = g.window.size();
                         (*stage)->view.resize(int(now.x), int(now.y));
                         (*stage)->draw(time);
                       },
                       settled});
  };
  auto portrait = std::make_shared<std::unique_ptr<Portrait>>();
  g.pages.push_back({"portrait", [=, &g](double time) {
                       if (!*portrait) *portrait = std::make_unique<Portrait>(art, g.files, size);
                       (*portrait)->draw(time);
                     }, 0.1});
  auto valley = std::make_shared<Valley>();  // one for all its pages
  std::vector<Spot> spots = SPOTS;
  const auto step = [&](size_t view, int quality, bool light) {  // one of the Valley's first views as others see it
    Spot s = SPOTS[view];
    s.name = phrase("step-%s-%s%d", s.name.substr(7), light ? "phone-" : "", quality);
    s.quality = quality;
    s.light = light;
    spots.push_back(s);
  };
  for (size_t view = 0; view < 10; ++view) for (int quality = 0; quality < 3; ++quality) step(view, quality, false);
  for (int quality = 0; quality < 3; ++quality) step(0, quality, true);
  spots.insert(spots.end(), looks.begin(), looks.end());
  for (const Spot& spot : spots)
    g.pages.push_back({spot.name, [=, &g, opened = false](double time) mutable {
                         if (!valley->stage) {
                           valley->stage = std::make_shared<Stage>(art, size, draw::Quality());
                           build_world(valley->world, g.files, {.server = false});
                           valley->scenery = std::make_unique<Scenery>(valley->stage->scene, valley->world);
                           const ModelPtr hero = art->model("assets/warrior.glb"), red = art->model("assets/outfits/set_red.glb"), sword = art->model("assets/items/w_broad.glb");
                           auto f = std::make_unique<Figure>(valley->stage->scene, hero, false);
                           for (const Model::Part& p : red->parts) f->wear(red, p.name);
                           f->held("chest", sword->shape(), mat4(vec4(0.9062f, 0.4229f, 0, 0), vec4(0.4229f, -0.9062f, 0, 0), vec4(0, 0, -1, 0), vec4(-0.2f, 1.5f, -0.215f, 1)));
                           f->play("idle", 0);
                           valley->stage->people.push_back(std::move(f));
                         }
                         Stage& s = *valley->stage;
                         if (!opened || time == 0) {
                           const auto on_ground = [&](vec3 p) { return vec3(p.x, std::max(WATER_Y, valley->world.ground.land_at(p.x, p.z)) + p.y, p.z); };
                           s.view.camera.at = on_ground(spot.from);
                           s.view.camera.to = on_ground(spot.to);
                           s.view.camera.angle = 50;
                           // The traveller stands a little ahead and looks on.
                           const vec3 ahead = normal(vec3(spot.to.x - spot.from.x, 0, spot.to.z - spot.from.z)), aside(-ahead.z, 0, ahead.x);
                           s.people[0]->thing.place(on_ground(vec3(spot.from.x, 0, spot.from.z) + ahead * 5.2f - aside * 1.1f));
                           s.people[0]->thing.turn(facing(ahead));
                           const Preset& preset = Preset::of(spot.quality, spot.light);
                           s.view.set(preset.drawn());
                           s.view.camera.far = preset.far;
                           valley->scenery->set(preset);
                           valley->scenery->light->now.neon = spot.neon, valley->scenery->light->now.glitch = spot.glitch;
                           valley->scenery->light->hour(spot.hour, s.people[0]->thing.at(), s.view.camera.at);
                           valley->scenery->woods->glitch_trees(spot.blocks);
                           valley->scenery->woods->season_trees(spot.season.x, spot.season.y, spot.season.z, spot.season.w);
                           art->looks.share("season", spot.season);
                           art->looks.share("glitch_zone", vec4(vec3(spot.blocks), spot.blocks.z > 0));
                           valley->scenery->grass->finish(s.view.camera.at);
                           valley->scenery->step(s.view.camera.at, 100);  // and what waits for somebody to come near
                           opened = true;
                         }
                         valley->scenery->step(s.view.camera.at);
                         s.draw(time);
                         const auto& cost = s.view.spent;
                         if (time == 0)
                           say("%s: %d draws, %d thousand triangles, %d things near; lists %.2f, sending %.2f, calls %.2f ms", spot.name,
                               cost.draws, cost.triangles / 1000, cost.things, cost.pick, cost.send, cost.draw);
                       }, 0});
  add("materials-noon", 0, [](Stage& s) { materials(s, draw::noon()); });
  add("materials-evening", 0, [](Stage& s) { materials(s, draw::evening()); });
  add("looks-of-places", 0.5, [](Stage& s) { looks_of_places(s, draw::night()); });
  add("people-morning", 0, [](Stage& s) { people(s, draw::morning(), false); });
  add("people-close", 0, [](Stage& s) { people(s, draw::morning(), true); });
  add("wardrobe-classes", 0, [](Stage& s) { wardrobe(s, draw::morning(), {"red", "c_vanator", "c_mag", "c_ocrotitor", "c_asasin", "c_hacker"}); });
  add("wardrobe-kinds", 0, [](Stage& s) { wardrobe(s, draw::evening(), {"nw", "orc", "steel", "plate", "dark", "s65_straja"}); });
  add("wardrobe-orcs", 0, [](Stage& s) { wardrobe(s, draw::noon(), {"orc_c_vanator", "orc_c_mag", "orc_c_ocrotitor", "orc_c_asasin", "orc_c_hacker", "orc_dark"}); });
  add("wardrobe-nightwalkers", 0, [](Stage& s) { wardrobe(s, draw::evening(), {"nw_c_vanator", "nw_c_mag", "nw_c_ocrotitor", "nw_c_asasin", "nw_c_hacker", "nw_plate"}); });
  add("wardrobe-gear", 0, [](Stage& s) { wardrobe(s, draw::morning(), {"s40_straja", "s40_prapad", "s40_legamant", "s65_prapad", "s65_legamant", "aram"}); });
  add("wardrobe-legends", 0, [](Stage& s) { wardrobe(s, draw::noon(), {"s85_straja", "s85_straja_l", "s85_prapad", "s85_prapad_l", "s85_legamant_l"}); });
  add("wardrobe-villagers", 0, [](Stage& s) { wardrobe(s, draw::noon(), {"npc_captain", "m_fv_smith", "m_thrower", "m_fv_baba", "m_witch", "m_cultist"}); });
  add("wardrobe-others", 0, [](Stage& s) { wardrobe(s, draw::morning(), {"m_cyber_actor", "m_d77_root", "m_bandit", "m_bchief", "m_bknight", "m_orc"}); });
  add("wardrobe-forest", 0, [](Stage& s) { wardrobe(s, draw::morning(), {"m_goblin", "m_gshaman", "m_zombie", "m_ghoul", "m_lizard", "m_ghost", "m_skeleton"}); });
  add("wardrobe-ridge", 0, [](Stage& s) { wardrobe(s, draw::noon(), {"m_oshaman", "m_ochief", "m_ogre", "m_troll", "m_golem", "m_iceel", "m_skarcher"}); });
  add("effects-night", 1, [](Stage& s) { effects(s, draw::night()); });
  add("effects-noon", 1, [](Stage& s) { effects(s, draw::noon()); });
  add("people-evening", 0, [](Stage& s) { people(s, draw::evening(), false); });
  add("materials-night", 0, [](Stage& s) {
    materials(s, draw::night());
    s.put(s.scene.lamp({2, 1.6f, -2.2f}, Color(4, 2, 0.7), 8));
    s.put(s.scene.lamp({-2, 1.4f, 0}, Color(0.5, 2, 4), 8));
  });
}

// The Solomonari School: clouds are homework. Two yards stand over a sea of them, with lightning below one's feet; between the two lie the
// books, in the warm light of lecterns.
#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "game/trials/expeditions/messages.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

using namespace draw;
using forms::about, forms::at, forms::block;

namespace {
constexpr Color STORM{0.12, 0.38, 1}, LAMP{1, 0.62, 0.28};
constexpr vec4 DOME{-6, -5, 4, 5};                   // open over the books

Air high_air(float light) {
  Air a = night();
  a.sun_way = {0.50f, 0.58f, 0.42f};
  a.sun_light = vec3(0.72f, 0.84f, 1.0f) * 1.6f;
  a.sky_top = vec3(0.002f, 0.006f, 0.030f) * light;
  a.sky_rim = vec3(0.020f, 0.056f, 0.150f) * light;
  a.ground_light = vec3(0.012f, 0.018f, 0.040f) * light;
  a.rim_height = 0.32f;
  a.fog_light = {0.018f, 0.046f, 0.115f};
  a.fog_thick = 0.0022f;
  a.fog_foot = 20;
  a.fog_height = 30;
  a.fog_clear = 30;
  a.mist = 0;
  a.shafts = 0.5f;
  a.exposure = 1.9f;
  a.clouds = 0.28f;
  a.stars = 1.6f;
  return a;
}

/// A beam over the columns at each end of the open yards, and a ring that the clouds show through.
void crown(Interior& in, const Expedition::Room& r) {
  for (const float end : {-1.f, 1.f}) {
    const float x = float(r.x) + end * float(r.half_width + 0.5), deep = float(r.half_depth);
    in.add("marble", block({1.8f, 0.7f, 2 * deep + 2.4f}, 0.1), at({x, 10, 0}));
    in.add("storm", forms::flat_ring(2.8f, 3.1f, 0, 48), at({x - end * 0.75f, 13.6f, 0}) * about({0, 0, 1}, end * PI / 2));
  }
}

/// The sky's own wheels, large over the middle of a yard: each turns about its way, with a planet on it.
void hang_orrery(Interior& in, const Expedition::Room& r) {
  const vec3 middle(float(r.x), 6.9f, 0);
  in.orb(middle, 0.7, LAMP * 3);
  in.lamp(middle, LAMP * 50, 16);
  constexpr Color PLANETS[] = {{0.5, 0.75, 1}, {1, 0.55, 0.25}, {0.6, 1, 0.75}, {0.9, 0.85, 1}};
  for (int i = 0; i < 4; ++i) {
    const float far = 2.6f + 1.7f * float(i);
    const double radius = 0.22 + 0.06 * (i % 3);
    Thing wheel = in.stand(torus(far - 0.07, far + 0.07, 64, 5), in.looks["copper"], at(middle));
    wheel.add(in.art.shape(sphere(radius, 2 * radius, 12, 8), in.shining(PLANETS[i] * 1.6)), {}, vec3(far, 0, 0));
    const quat lies = glm::angleAxis(0.42f - 0.06f * float(i), normal(vec3(std::cos(2.1 * i), 0, std::sin(2.1 * i))));
    in.moves.push_back([wheel, lies, i](double time, double) mutable {
      const double way = std::fmod(0.5 / (1 + i) * time, TAU);
      wheel.turn(lies * glm::angleAxis(float(way), vec3(0, 1, 0)));
    });
  }
}

void choose_looks(Interior& in) {
  in.looks["floor"] = in.masonry({0.30, 0.34, 0.42}, {1.4, 1.4}, 0.35);
  in.looks["wall"] = in.masonry({0.66, 0.71, 0.75}, {2.2, 1.1});
  in.looks["marble"] = in.masonry({0.86, 0.90, 0.95}, {30, 30}, 0.6);
  in.looks["copper"] = Material("plain", {{"tint", Color(0.42, 0.22, 0.10)}, {"matter", vec4(0.4f, 0.75f, 0.5f, 0)}});
  in.looks["storm"] = in.shining(STORM * 1.2);
}

void furnish_room(Interior& in, int i) {
  const auto& r = in.rooms[i];
  const float x = float(r.x), wide = 2 * float(r.half_width), deep = float(r.half_depth);
  for (const float side : {-1.f, 1.f}) {
    in.add("marble", block({wide, 0.6f, 2}, 0.1), at({x, 8, side * (deep - 2)}));
    if (!r.open) continue;
    in.add("marble", block({wide + 2, 0.35f, 1.5f}, 0.08), at({x, 3, side * (deep + 0.5f)}));
    for (const float dx : {-18.f, -6.f, 6.f, 18.f}) in.put("so_cliff", {x + dx, -1, side * (deep + 4)}, dx < 0 ? PI : 0, {1.2f, 1.1f, 1});
  }
  if (r.open) crown(in, r), hang_orrery(in, r);
  // The rod holds the storm once it is on.
  Thing orb = in.orb({x - 8, 5.15f, 11}, 0.18, STORM * 6);
  in.moves.push_back([&in, orb, i](double time, double) mutable {
    const s_expedition* run = in.run();
    orb.show(run && run->device && run->room == i);
    orb.scale(1 + 0.15 * std::sin(3 * time));
  });
}

void furnish_library(Interior& in) {
  const float x = float(in.rooms[1].x);
  for (const float dx : {-18.f, -6.f, 6.f, 18.f}) in.add("copper", block({0.7f, 0.7f, 48}, 0.08), at({x + dx, 9.15f, 0}));
  for (const float z : {-12.f, 12.f}) in.add("copper", block({50, 0.5f, 0.5f}, 0.06), at({x, 9.5f, z}));
  for (const float side : {-1.f, 1.f}) {
    in.lamp({x + 8, 3.5f, side * 14.5f}, LAMP * 60, 22);
    in.lamp({x - 14, 4.5f, side * 17}, LAMP * 34, 18);
  }
  // Pages that nobody turns.
  const Material paper("plain two_sided shadowless", {{"tint", forms::light(0xe8dcc0)}, {"matter", vec4(0.9f, 0, 0.5f, 0.5f)}});
  in.s.scene.let_out({.material = paper, .shape = in.art.quad(), .count = 26, .life = 12, .vary = 0.4, .stream = true, .settled = true,
                      .from = Spray::RING, .extent = {2, 8, 1}, .aside = {0, 3, 0},
                      .way = {0, 1, 0}, .spread = 40, .speed = {0.2, 0.5}, .orbit = 0.03, .swirl = 0.5,
                      .size = {0.22, 0.34}, .sizes = {0, 1, 1, 1, 0}, .angle = {0, 360}, .spin = {-70, 70}},
                     {x, 0, 0}, in.all);
}

/// A yard's floor is a chart of the sky.
void draw_chart(Interior& in, const Expedition::Room& r, Random& dice) {
  const float x = float(r.x), wide = float(r.half_width), deep = float(r.half_depth);
  for (const float z : {-7.f, 7.f}) in.add("copper", block({2 * wide - 8, 0.018f, 0.10f}, 0.004), at({x, 0.004f, z}));
  for (const float dx : {-20.f, 0.f, 20.f}) in.add("copper", block({0.10f, 0.018f, 2 * deep - 8}, 0.004), at({x + dx, 0.004f, 0}));
  for (const float far : {6.f, 11.f, 16.f}) in.add("copper", forms::flat_ring(far - 0.09f, far + 0.09f, 0.022f, 72), at({x, 0, 0}));
  for (int sign = 0; sign < 9; ++sign) {  // lines from star to star
    vec3 last(0);
    const double way = TAU * sign / 9;
    for (int k = 0; k < 5; ++k) {
      const vec3 star(x + std::sin(way + dice.real(-0.25, 0.25)) * (7 + 2.2 * k), 0.02, std::cos(way + dice.real(-0.25, 0.25)) * (7 + 2.2 * k));
      const float size = float(dice.real(0.12, 0.28));
      in.add("storm", forms::turned({{size, 0}, {0.01f, 0.005f}}, 4), at(star));
      if (k) in.add("storm", block({0.035f, 0.006f, distance(star, last)}, 0.001), at((star + last) * 0.5f, facing(star - last)), Color(1, 1, 1) * 0.35);
      last = star;
    }
  }
}

/// Clouds come over the walls, and lie about until somebody calls them in.
void let_in_clouds(Interior& in, Random& dice) {
  std::vector<Copy> drifts;
  for (int i = 0; i < 46; ++i) {
    const auto& r = in.rooms[i % 2 * 2];
    const vec3 p(r.x + dice.real(-r.half_width + 2, r.half_width - 2), dice.real(0.25, 0.9),
                 (i % 4 < 2 ? 1 : -1) * dice.real(r.half_depth * 0.45, r.half_depth - 1));
    drifts.push_back(Copy(at(p, dice.real(0, TAU), {float(dice.real(9, 15)), 1, float(dice.real(6, 10))})));
  }
  in.stand(plane(), Material("mist_patch", {{"tint", vec4(2.3f, 2.7f, 3.4f, 0.75f)}})).copies(drifts);
}

/// The sea of clouds about the yards: it stands up round them.
Mesh cloud_sea() {
  Mesh disc;
  for (int ring = 0; ring <= 56; ++ring)
    for (int i = 0; i <= 96; ++i) {
      const double far = 900 * std::pow(ring / 56.0, 2.0), way = TAU * i / 96;
      const vec3 p(float(std::cos(way) * far), 0, float(std::sin(way) * far));
      const double out = length(max(glm::abs(dvec2(p.x, p.z)) - dvec2(106, 30), dvec2(0)));  // from the yards
      disc.add(p + vec3(0, 12 * smoothstep(4, 60, out), 0));
      if (ring && i) disc.quad(u32(97 * ring + i), u32(97 * ring + i - 1), u32(97 * (ring - 1) + i - 1), u32(97 * (ring - 1) + i));
    }
  return disc;
}

Mesh lightning(Random& dice) {
  std::vector<vec3> path{{0, 74, 0}};
  while (path.back().y > 0) path.push_back(path.back() + vec3(dice.real(-4, 4), -dice.real(3, 8), dice.real(-4, 4)));
  Mesh fork = forms::tube(path, {0.32}, 4);
  std::vector<vec3> arm{path[path.size() / 3]};
  for (int k = 0; k < 6; ++k) arm.push_back(arm.back() + vec3(dice.real(1, 6), -dice.real(2, 6), dice.real(-3, 3)));
  fork.join(forms::tube(arm, {0.2, 0.16, 0.12, 0.1, 0.06, 0.03, 0.01}, 4));
  return fork;
}

/// Every seven seconds a bolt runs below the clouds, each time from elsewhere.
void let_storm(Interior& in, Random& dice) {
  const Material sea("cloud_sea");
  in.stand(cloud_sea(), sea, at({float(in.rooms[1].x), -10, 0}));
  std::array<Thing, 3> bolts;
  for (Thing& b : bolts) b = in.stand(lightning(dice), Material("plain unlit shadowless unfogged", {{"tint", Color(1.6, 2.4, 5)}}));
  in.moves.push_back([&in, sea, bolts, calm = std::array{in.airs[0], in.airs[1], in.airs[2]}](double time, double) {
    const double age = std::fmod(time, 7.0), flash = std::exp(-4 * age);  // one, that fades: nothing flickers
    Random now(u64(time / 7));
    const double way = now.real(0, TAU), far = now.real(50, 160);
    const vec3 middle = vec3(expeditions::origin(std::max(0, in.slot))) + vec3(in.rooms[1].x, 0, 0);
    sea.set({"bolt", vec4(middle.x + float(std::cos(way) * far), middle.z + float(std::sin(way) * far), float(2.4 * flash), 0)});
    for (size_t i = 0; i < 3; ++i) {
      Thing bolt = bolts[i];
      bolt.show(flash > 0.3 && i == size_t(time / 7) % 3);
      bolt.place(vec3(in.rooms[1].x + std::cos(way) * (far + 40), -6, std::sin(way) * (far + 40)));
      in.airs[i].sky_rim = calm[i].sky_rim * float(1 + 1.6 * flash);
      in.airs[i].ground_light = calm[i].ground_light * float(1 + 3 * flash);
    }
  });
}
}  // namespace

void furnish_school(Interior& in) {
  choose_looks(in);
  in.raise(0, {.floor = "floor", .walls = "wall", .height = 3});
  in.raise(1, {.floor = "floor", .walls = "wall", .ceiling = "wall", .hole = DOME});
  in.raise(2, {.floor = "floor", .walls = "wall", .height = 3});
  in.dig({.floor = "floor", .walls = "wall"});
  in.airs[0] = high_air(1);
  in.airs[1] = high_air(0.55f);
  in.airs[2] = high_air(1.1f);
  in.beam(1, DOME, Color(0.45, 0.65, 1) * 0.10);
  in.device = STORM;

  for (int i = 0; i < 3; ++i) furnish_room(in, i);
  furnish_library(in);
  Random dice(75);
  for (const int yard : {0, 2}) draw_chart(in, in.rooms[yard], dice);
  Thing rings = in.models.one("so_orrery", at({174, 0, 15}), "rings");
  in.moves.push_back([rings](double time, double) mutable { rings.turn(0.06 * time); });
  let_in_clouds(in, dice);
  let_storm(in, dice);
  in.veil(Material("gate_veil", {{"tint", vec4(0.06f, 0.24f, 1.0f, 0.8f)}}), STORM * 26);
}

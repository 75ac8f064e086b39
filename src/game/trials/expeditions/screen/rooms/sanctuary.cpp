// The Iele Sanctuary: one shouldn't be here. A glade between cliffs under the moon, where unseen feet dance; a cave into which one beam of it
// falls; and a lime tree that throws no shadow.
#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

using namespace draw;
using forms::about, forms::at, forms::block;

namespace {
constexpr Color MOON{0.35, 1, 0.62};
constexpr vec4 CLEFT{-4, -6, 7, 5};                  // in the cave's ceiling

Air moonlit(float light) {
  Air a = night();
  a.sun_way = {0.34f, 0.80f, -0.49f};
  a.sun_light = vec3(0.58f, 1.0f, 0.86f) * 1.25f;
  a.sky_top = vec3(0.004f, 0.024f, 0.034f) * light;
  a.sky_rim = vec3(0.020f, 0.085f, 0.080f) * light;
  a.ground_light = vec3(0.008f, 0.026f, 0.018f) * light;
  a.fog_light = {0.010f, 0.045f, 0.040f};
  a.fog_thick = 0.006f;
  a.fog_foot = a.mist_foot = 20;
  a.mist = 0.035f;
  a.mist_height = 0.9f;
  a.shafts = 1;
  a.exposure = 1.9f;
  a.clouds = 0.3f;
  return a;
}

/// Rings on the ground, trodden by nobody whom one sees.
void dance(Interior& in, vec3 middle, float radius) {
  std::vector<Copy> steps;
  const int count = int(TAU * radius / 0.7) / 2 * 2;
  for (int i = 0; i < count; ++i) {
    const double way = i * TAU / count, far = radius + (i % 2 ? 0.16 : -0.16);
    const vec3 foot = middle + vec3(std::cos(way) * far, 0.03, std::sin(way) * far);
    steps.push_back(Copy(at(foot, -way) * Interior::LYING * at(vec3(0), 0, {0.36f, 0.7f, 1}), {}, vec4(float(i) / float(count), i % 2, 0, 0)));
  }
  in.stand(quad(), Material("footprint")).copies(steps);
  in.add("trodden", forms::flat_ring(radius - 0.7f, radius + 0.7f, 0.012f, 64), at(middle));
}

void grow(Interior& in) {
  Random dice(41);
  for (const int i : {0, 2}) {
    const auto& r = in.rooms[i];
    std::vector<Copy> flowers, ferns;
    for (int k = 0; k < (in.s.ui.light() ? 260 : 620); ++k) {  // thick under the cliffs, thin where one dances
      const double x = dice.real(-1, 1), z = dice.real(-1, 1), rim = std::max(std::abs(x), std::abs(z));
      const double turn = dice.real(0, TAU), size = dice.real(0.5, 1.1), kind = dice.real();
      const bool open = rim * rim < dice.real(0.2, 0.95);
      if (open && k % 3) continue;
      const vec3 foot(r.x + x * (r.half_width - 1), -0.03f, z * (r.half_depth - 1));
      std::vector<Copy>& plants = open || kind < 0.8 ? flowers : ferns;
      plants.push_back(Copy(at(foot, turn, vec3(float(open ? 0.45 * size : size))), Color(0.8, 1, 0.95), vec4(float(turn), 0, 0, 0)));
    }
    in.models.put("mioritic/mi_flori", std::move(flowers), Shadow::NONE);
    in.models.put("mioritic/mi_feriga", std::move(ferns), Shadow::NONE);
    for (const float side : {-1.f, 1.f})
      for (const double dx : {-r.half_width + 5, 0.0, r.half_width - 5})
        in.put("ie_tree", {r.x + dx, 0, side * (r.half_depth + 7)}, 0.7 * side, {0.9f, 1.3f, 0.9f});
  }
}
}  // namespace

void furnish_sanctuary(Interior& in) {
  in.looks["ground"] = in.worn("rocky_trail", {0.72, 0.82, 0.65}, 3.6, 0.95);
  in.looks["moss"] = in.worn("leafy_grass", {0.24, 0.32, 0.42}, 4, 0.95);
  in.looks["rock"] = in.worn("rock_face_03", {0.46, 0.56, 0.58}, 4.5, 0.95);
  in.looks["trodden"] = in.worn("rocky_trail", {0.42, 0.50, 0.52}, 3, 0.95);
  in.raise(0, {.floor = "moss", .walls = "rock"});
  in.raise(1, {.floor = "rock", .walls = "rock", .ceiling = "rock", .hole = CLEFT});
  in.raise(2, {.floor = "moss", .walls = "rock"});
  in.dig({.floor = "ground", .walls = "rock"});
  in.airs[0] = moonlit(1), in.airs[1] = moonlit(0.5f), in.airs[2] = moonlit(1.15f);
  grow(in);
  dance(in, {0, 0, 0}, 8), dance(in, {0, 0, 0}, 5), dance(in, {152, 0, 0}, 9);

  std::vector<Copy> motes, slabs;
  for (const auto& r : in.rooms) {
    for (int j = 0; j < 12; ++j)
      motes.push_back(Copy(vec3(r.x + (r.half_width - 4) * std::cos(TAU * j / 12), 1.2 + j % 4 * 0.3, (r.half_depth - 4) * std::sin(TAU * j / 12)),
                           0.5, {1, 0, 0, 0}, {}, vec4(0.7f * float(j), 0, 0, 0)));
    in.lamp({r.x - 12, 3, -9}, MOON * 12, 12);
  }
  in.stand(quad(), Material("mote")).copies(motes);
  const float cave = float(in.rooms[1].x);
  for (const float dx : {-20.f, -10.f, 0.f, 10.f, 20.f})
    for (const float z : {-24.f, -12.f, 0.f, 12.f})
      if (!(dx > CLEFT.x - 8 && dx < CLEFT.z + 4 && z > CLEFT.y - 10 && z < CLEFT.w))
        slabs.push_back(Copy(at({cave + dx, 10.25f, z}) * about({1, 0, 0}, PI / 2) * at(vec3(0), 0, {1.5f, 1.25f, 0.3f})));
  in.models.put("ie_cliff", std::move(slabs), Shadow::NONE);
  Random dice(7);
  std::vector<Copy> rim;  // the cleft has no straight edge
  for (int i = 0; i < 16; ++i) {
    const double way = TAU * i / 16;
    rim.push_back(Copy(at({cave + 1.5f + float(std::sin(way) * dice.real(5.6, 7.6)), 10.4f, -0.5f + float(std::cos(way) * dice.real(5.6, 7.6))},
                          way + dice.real(-0.4, 0.4)) *
                       about({1, 0, 0}, PI / 2) * at({0, -1, 0}, 0, {0.55f, 0.35f, 0.35f})));
  }
  in.models.put("ie_cliff", std::move(rim));
  in.beam(1, CLEFT, Color(0.45, 1, 0.85) * 0.12);
  in.lamp({cave + 14, 4, 15}, Color(0.3, 0.8, 1) * 26, 20), in.lamp({cave - 14, 4, -15}, Color(0.3, 1, 0.7) * 18, 18);
  in.lamp({10, 2.6f, -14.5f}, MOON * 14, 10);
  in.lamp({163, 5, 0}, MOON * 50, 24);
  // The lime lets its light fall.
  in.s.scene.let_out({.material = Material("spark"), .count = 60, .life = 7, .vary = 0.4, .stream = true, .settled = true,
                      .from = Spray::BOX, .extent = {6, 0.2f, 6}, .aside = {0, 9, 0},
                      .way = {0, -1, 0}, .spread = 40, .speed = {0.4, 0.9}, .swirl = 0.5,
                      .size = {0.04, 0.08}, .color = {0.5, 1.7, 0.9}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 1}, {1, 1, 1, 0}}},
                     {167, 0, 0}, in.all);
  in.device = MOON;
  in.veil(Material("gate_veil", {{"tint", vec4(0.08f, 0.55f, 0.45f, 0.7f)}}), Color(0.35, 0.8, 0.75) * 22);
}

// The Strigoi Citadel: a feast was interrupted. A red night stands over its yard; under a vault whose painted sky has turned to blood lie
// those who came before, and candles go out as one passes.
#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "game/land/places/expeditions/props.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

using namespace draw;
using forms::about, forms::at, forms::block;

namespace {
constexpr Color EMBER{1, 0.42, 0.13}, BLOOD{1, 0.055, 0.03};

/// An old spire that looks into the yard, with one window lit.
void raise_tower(Interior& in, vec3 foot, float tall, float wide) {
  in.add("wall", forms::turned({{wide, 0}, {wide * 0.92f, tall}, {wide * 1.2f, tall + 1.2f}, {wide * 1.2f, tall + 2.6f}}, 10), at(foot));
  in.add("slate", forms::turned({{wide * 1.35f, tall + 2.4f}, {0.02f, tall + 4 + wide * 3.4f}}, 10), at(foot));
  const double way = facing(-foot);
  in.add("window", block({0.7f, 1.9f, 0.1f}, 0.02), at(foot + vec3(std::sin(way), 0, std::cos(way)) * wide * 0.96f + vec3(0, tall - 2.5f, 0), way));
}

/// Eighteen stones from arcade to arcade carry each of the vaults.
void span(Interior& in, float x) {
  const auto rise = [](int i) { return vec3(0, 6.65 + 3 * std::sin(PI * i / 18), -16 + 32.0 * i / 18); };
  for (int i = 0; i < 18; ++i) {
    const vec3 from = rise(i), way = rise(i + 1) - from;
    const Color stone = i % 2 ? Color(0.9, 0.5, 0.36) : Color(0.8, 0.76, 0.68);
    in.add("carved", block({0.8f, 0.55f, length(way) + 0.05f}, 0.05, stone),
           at(vec3(x, 0, 0) + from + way * 0.5f) * about({1, 0, 0}, -std::asin(normal(way).y)) * at({0, -0.275f, 0}));
  }
}

void choose_looks(Interior& in) {
  in.looks["wall"] = in.masonry({0.62, 0.60, 0.64}, {2.6, 1.3});
  in.looks["floor"] = in.masonry({0.46, 0.43, 0.44}, {1.5, 1.5}, 0.5);
  in.looks["carved"] = in.masonry({0.78, 0.76, 0.74}, {30, 30}, 0.8);
  in.looks["slate"] = in.masonry({0.20, 0.19, 0.26}, {0.8, 0.5});
  in.looks["vault"] = Material("fresco", {{"rock", in.art.picture("assets/world/textures/rock_face_03_diff.jpg")},
                                          {"paint_of", vec4(0.120f, 0.010f, 0.014f, 1.35f)},
                                          {"star", vec4(0.60f, 0.34f, 0.10f, 0)}});
  in.looks["carpet"] = in.worn("weave", forms::light(0x8c1f24, 1.7), 1.25, 0.95);
  in.looks["blood"] = in.masonry(forms::light(0xa8322c, 2.2), {30, 30}, 0.4);
  in.looks["iron"] = Material("plain", {{"tint", Color(0.12, 0.10, 0.09)}, {"matter", vec4(0.6f, 0.7f, 0.5f, 0)}});
  in.looks["wax"] = Material("plain", {{"tint", forms::light(0xd8c8a0)}, {"glow", vec3(0.10f, 0.05f, 0.015f)}});
  in.looks["window"] = in.shining(EMBER * 1.8);
}

Air red_night() {
  Air a = night();
  a.sun_way = {0.52f, 0.62f, -0.44f};
  a.sun_light = vec3(0.95f, 0.66f, 0.80f) * 0.8f;
  a.sky_top = {0.008f, 0.003f, 0.014f};
  a.sky_rim = {0.130f, 0.012f, 0.018f};
  a.ground_light = {0.020f, 0.010f, 0.016f};
  a.rim_height = 0.42f;
  a.fog_light = {0.050f, 0.012f, 0.020f};
  a.fog_foot = a.mist_foot = 20;
  a.mist = 0.02f;
  a.mist_height = 1.2f;
  a.exposure = 1.45f;
  a.clouds = 0.5f;
  return a;
}

Air under_vaults(vec3 light, float mist) {
  Air a = indoors(light, {0.014f, 0.006f, 0.009f});
  a.fog_thick = 0.010f;
  a.fog_foot = a.mist_foot = 20;
  a.mist = mist;
  a.mist_height = 0.8f;
  a.exposure = 1.6f;
  a.glow = 0.16f;
  return a;
}

struct Fires {
  Interior& in;
  Random dice{13};
  std::vector<Copy> candles{}, braziers{};

  void candle(vec3 foot, float tall) {
    in.add("wax", forms::turned({{0.045f, 0}, {0.04f, tall}, {0.01f, tall}}, 6), at(foot));
    candles.push_back(Copy(at(foot + vec3(0, tall + 0.12f, 0), 0, {0.3f, 0.32f, 1}), {}, vec4(float(dice.real(0, 50)), 0, 0, 0)));
  }
  /// In a bowl at a side of a room, `dx` from its middle.
  void brazier(vec3 bowl, float dx, float side) {
    for (const float k : {0.f, 1.f})
      braziers.push_back(Copy(at(bowl + vec3(0.1f * k, 0.55f - 0.1f * k, 0.06f * k), 0, {0.8f - 0.2f * k, 1.25f - 0.3f * k, 1}), {},
                              vec4(dx + 3 * k + side, 0, 0, 0)));
    Thing light = in.lamp(bowl + vec3(0, 1.4f, -side * 0.6f), {}, 17);
    in.moves.push_back([light, dx, side](double time, double) mutable {
      light.light(EMBER * (24 + 5 * std::sin(7.1 * time + dx) * std::sin(2.3 * time + side)), 17);
    });
  }
  void burn() const {
    in.stand(quad(), Material("candle")).copies(candles);
    in.stand(quad(), Material("fire")).copies(braziers);
  }
};

/// Along a room's sides, with braziers before them.
void raise_arcades(Interior& in, const Expedition::Room& r, Fires& fires) {
  const float x = float(r.x), wide = float(r.half_width), deep = float(r.half_depth);
  for (const float side : {-1.f, 1.f}) {
    for (const float dx : {-12.f, 12.f}) fires.brazier({x + dx, 1.1f, side * (deep - 4)}, dx, side);
    if (!r.open) in.add("carved", block({2 * wide, 1.4f, 2}, 0.1), at({x, 8.1f, side * (deep - 1)}));
    for (const float dx : {-18.f, -9.f, 0.f, 9.f, 18.f})
      if (r.open) in.put("sg_wall", {x + dx, 0, side * (deep - 0.5f)}, side > 0 ? PI : 0, {1.5f, 1.3f, 1});
  }
  if (!r.open) span(in, x - 14), span(in, x + 14);
}

/// Battlements against the red sky, and who looks over them.
void wall_yard(Interior& in) {
  for (int i = 0; i < 19; ++i)
    for (const float side : {-1.f, 1.f}) in.add("wall", block({1.6f, 1.5f, 1}, 0.06), at({-27 + 3.f * float(i), 10, side * 23.5f}));
  for (int i = 0; i < 16; ++i)
    for (const float end : {-1.f, 1.f}) in.add("wall", block({1, 1.5f, 1.6f}, 0.06), at({end * 27.5f, 10, -22.5f + 3.f * float(i)}));
  raise_tower(in, {-33, 0, -27}, 19, 3.4f);
  raise_tower(in, {34, 0, -30}, 26, 4.2f);
  raise_tower(in, {30, 0, 31}, 17, 3);
  raise_tower(in, {-16, 0, 36}, 23, 3.6f);
  raise_tower(in, {6, 0, -40}, 30, 3.2f);
  in.add("carved", block({43, 0.8f, 2.5f}, 0.08), at({0, 7.3f, 21}));
}

/// Where oaths were sworn: a wheel of red stone in the flags, and the hem round it.
void lay_wheel(Interior& in) {
  for (const auto& [outer, inner] : {std::pair(9.4f, 9.0f), {6.4f, 6.15f}, {2.2f, 0.02f}})
    in.add("blood", forms::flat_ring(inner, outer, 0.014f, 64));
  for (int i = 0; i < 12; ++i) {
    Mesh ray;
    ray.add({-0.75f, 0.014f, 6.1f}), ray.add({0, 0.014f, 2.4f}), ray.add({0.75f, 0.014f, 6.1f});
    ray.triangle(0, 2, 1);
    in.add("blood", ray, at(vec3(0), i * TAU / 12), i % 2 ? Color(0.5, 0.5, 0.5) : Color());
    in.add("blood", Interior::hem(4.1f, 1.9f), at(vec3(0), i * TAU / 12) * at({0, 0.014f, 7.7f}) * Interior::LYING);
  }
  for (const auto& r : in.rooms)
    for (const float side : {-1.f, 1.f})
      in.add("blood", Interior::hem(float(2 * r.half_width) - 6, 1.6f), at({float(r.x), 0.012f, side * float(r.half_depth - 6.5)}) * Interior::LYING);
}

/// The ossuary: candles stand on the tombs.
void light_tombs(Interior& in, Fires& fires) {
  Random& dice = fires.dice;
  for (const float x : {61.f, 70.f, 79.f, 88.f})
    for (const float side : {-1.f, 1.f}) {
      for (int k = 0; k < 7; ++k)
        fires.candle({x + float(dice.real(-1.75, 1.75)), 1.5f, side * (16 + float(dice.real(0.25, 0.65)))}, float(dice.real(0.08, 0.3)));
      in.lamp({x, 2.6f, side * 15}, EMBER * 5, 7);
    }
  in.lamp({72, 5, 0}, Color(0.45, 0.55, 1) * 26, 22);
}

/// Behind the throne: what once was a window towards the morning.
void furnish_hall(Interior& in, Fires& fires) {
  const auto& hall = in.rooms[2];
  in.add("carpet", block({41, 0.025f, 5}, 0.005), at({float(hall.x), 0.005f, 0}));
  const float east = float(hall.east());
  in.stand(quad({8.4f, 8.4f}), Material("rose_window", {{"glass", vec4(0.9f, 0.06f, 0.035f, 1)}}), at({east - 0.08f, 5.3f, 0}, -PI / 2));
  in.add("carved", forms::turned({{4.15f, 0}, {4.7f, 0}, {4.7f, 0.35f}, {4.15f, 0.35f}}, 32, {}, false), at({east, 5.3f, 0}) * about({0, 0, 1}, PI / 2));
  in.lamp({east - 3, 5, 0}, BLOOD * 90, 30);
  in.lamp({east - 14, 2.5f, 0}, BLOOD * 12, 14);
  for (int i = 0; i < 15; ++i)
    for (const float side : {-1.f, 1.f}) {
      const vec3 foot(float(hall.x) - 19 + 2.6f * float(i), 0, side * 3.1f);
      in.add("iron", forms::turned({{0.16f, 0}, {0.03f, 0.06f}, {0.025f, 1.1f}, {0.09f, 1.16f}, {0.01f, 1.18f}}, 6), at(foot));
      fires.candle(foot + vec3(0, 1.16f, 0), 0.22f);
    }
  for (int i = 0; i < 5; ++i) in.lamp({float(hall.x) - 18 + 8 * float(i), 2.4f, 0}, EMBER * 9, 10);
}

Mesh barred_gate() {
  Mesh bars;
  for (int z = -3; z <= 3; ++z) bars.join(block({0.22f, Interior::LINTEL, 0.12f}, 0.02), at({0, 0, float(z)}));
  for (const float y : {1.f, 4.f, 7.f}) bars.join(block({0.22f, 0.12f, 8}, 0.02), at({0, y, 0}));
  return bars;
}
}  // namespace

void furnish_citadel(Interior& in) {
  choose_looks(in);
  in.raise(0, {.floor = "floor", .walls = "wall"});
  in.raise(1, {.floor = "floor", .walls = "wall", .ceiling = "vault"});
  in.raise(2, {.floor = "floor", .walls = "wall", .ceiling = "vault"});
  in.dig({.floor = "floor", .walls = "wall"});
  in.airs[0] = red_night();
  in.airs[1] = under_vaults({0.030f, 0.030f, 0.044f}, 0.03f);
  in.airs[2] = under_vaults({0.040f, 0.024f, 0.030f}, 0);

  Fires fires{in};
  for (const auto& r : in.rooms) raise_arcades(in, r, fires);
  wall_yard(in);
  lay_wheel(in);
  light_tombs(in, fires);
  furnish_hall(in, fires);
  fires.burn();

  in.device = {0.55, 0.68, 1};
  for (int i = 0; i < 2; ++i) in.doors[i] = in.stand(barred_gate(), in.looks["iron"], at({in.corridor(i), 0, 0}));
}

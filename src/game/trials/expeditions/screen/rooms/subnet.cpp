// The Subnet: the last train left long ago. Platforms in the orange of its lamps, a laboratory in cyan, a core in violet; light comes from
// the things themselves, and over people's heads it fails, one lamp after the other.
#include "engine/base/random.h"
#include "engine/draw/particles.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

using namespace draw;
using forms::at, forms::block;

namespace {
const Color ROOM[] = {{1.0, 0.42, 0.07}, {0.08, 0.78, 0.88}, {0.42, 0.18, 1.0}};
constexpr const char* LINES[] = {"line 0", "line 1", "line 2"};

void hang_cables(Interior& in) {
  Random dice(77);
  for (const auto& r : in.rooms)
    for (int i = 0; i < 16; ++i) {
      const double x = r.x + dice.real(-r.half_width + 3, r.half_width - 3), z = dice.real(-r.half_depth + 2, r.half_depth - 6);
      const double far = dice.real(4, 10), low = dice.real(0.6, 2.2);
      std::vector<vec3> path;
      for (int k = 0; k <= 8; ++k) path.push_back({0, 9.9 - low * std::sin(PI * k / 8), far * k / 8});
      in.add("rubber", forms::tube(path, {dice.real(0.04, 0.09)}, 5), at({float(x), 0, float(z)}, dice.real(-0.5, 0.5)));
    }
}

/// Where the carriage came from, and where it never went.
void open_tunnels(Interior& in) {
  const auto& r = in.rooms[0];
  for (const float end : {-1.f, 1.f}) {
    const mat4 mouth = at({float(r.x + end * (r.half_width - 0.03)), 0, 13}, -end * PI / 2);
    in.stand(quad({4.6f, 5}), in.shining(Color(0.002, 0.002, 0.003)), mouth * at({0, 2.5f, 0}));
    for (const float side : {-2.4f, 2.4f}) in.add("plate", block({0.5f, 5.2f, 0.5f}, 0.06), mouth * at({side, 0, 0}));
    in.add("plate", block({5.3f, 0.6f, 0.6f}, 0.06), mouth * at({0, 5, 0}));
    in.add(LINES[0], block({4.4f, 0.07f, 0.1f}, 0.01), mouth * at({0, 4.85f, 0.32f}));
  }
  for (const float z : {11.8f, 14.2f}) in.add("steel", block({37.6f, 0.14f, 0.12f}, 0.02), at({0, 0, z}));
  for (int i = 0; i < 19; ++i) in.add("rubber", block({0.24f, 0.06f, 3}, 0.02), at({-18 + 2.f * float(i), 0, 13}));
}
}  // namespace

void furnish_subnet(Interior& in) {
  in.looks["concrete"] = in.worn("concrete", {0.42, 0.42, 0.46}, 4.5, 0.8);
  in.looks["tiles"] = in.masonry({0.36, 0.38, 0.44}, {1.2, 1.2}, 0.22);
  in.looks["plate"] = in.worn("plaster", {0.10, 0.13, 0.20}, 3, 0.42, 0.5);
  in.looks["steel"] = Material("plain", {{"tint", forms::light(0x5d6673)}, {"matter", vec4(0.3f, 0.85f, 0.5f, 0)}});
  in.looks["rubber"] = Material("plain", {{"tint", forms::light(0x15161a)}, {"matter", vec4(0.6f, 0, 0.5f, 0)}});
  for (int i = 0; i < 3; ++i) in.looks[LINES[i]] = in.shining(ROOM[i] * 1.5);
  for (int i = 0; i < 3; ++i) {
    const auto& r = in.rooms[i];
    const float x = float(r.x), wide = float(r.half_width), deep = float(r.half_depth);
    in.raise(i, {.floor = "tiles", .walls = "concrete", .ceiling = "plate"});
    const vec3 shine(ROOM[i].r, ROOM[i].g, ROOM[i].b);
    Air& air = in.airs[i] = indoors(vec3(0.020f, 0.022f, 0.034f) + shine * 0.016f, shine * 0.010f);
    air.fog_thick = 0.009f;
    air.exposure = 1.6f;
    air.glow = 0.16f;
    air.fog_foot = 20;
    for (const float side : {-1.f, 1.f}) {
      for (const float dx : {-12.f, -4.f, 4.f, 12.f}) in.put("sn_wall", {x + dx, 0, side * (deep - 0.25f)}, side > 0 ? PI : 0);
      in.add(LINES[i], Interior::hem(2 * wide - 2, 1.5f), at({x, 6.2f, side * (deep - 0.04f)}, side > 0 ? PI : 0));
      in.add(LINES[i], block({2 * wide, 0.08f, 0.10f}, 0.02), at({x, 0.08f, side * (deep - 0.06f)}));
      in.add(LINES[i], block({2 * wide - 4, 0.015f, 0.12f}, 0.005), at({x, 0.01f, 5 * side}), Color(1, 1, 1) * 0.5);
      in.add("plate", block({0.65f, 1.2f, 2 * deep}, 0.08), at({x + side * (wide - 3), 7.9f, 0}));
      for (const float dx : {-0.55f, 0.55f})  // it falls from one side
        in.lamp({x + dx * wide, side < 0 ? 6.5f : 3.5f, side * (deep - 5)}, ROOM[i].toward(Color(1, 1, 1), 0.12) * (side < 0 ? 56 : 16), 24);
    }
  }
  in.dig({.floor = "tiles", .walls = "plate"});
  for (int i = 0; i < 2; ++i) in.put("sn_arch", {in.corridor(i), 0, 0}, PI / 2, {1, 0.8f, 1});
  in.device = {0.2, 1, 0.5};
  open_tunnels(in);
  hang_cables(in);
  in.veil(Material("force_field", {{"tint", vec4(0.20f, 0.65f, 0.90f, 1.6f)}}), Color(0.2, 0.65, 0.9) * 26);

  // The ceiling's lamps go out in a row, as if a train passed over them.
  struct Tube { Thing glass, light; float x; };
  std::vector<Tube> tubes;
  for (float x = -12; x <= 132; x += 12) {
    Thing glass = in.stand(block({2.4f, 0.08f, 0.35f}, 0.02), Material("plain unlit shadowless", {{"tint", Color(0.55, 0.8, 1)}}), at({x, 9.75f, 0}));
    tubes.push_back({glass, in.lamp({x, 8.4f, 0}, {}, 15), x});
  }
  in.moves.push_back([tubes](double time, double) {
    for (Tube t : tubes) {
      const double lit = smoothstep(0.25, 0.9, modulo(time - t.x / 34, 7.6));  // slowly back: nothing flickers
      t.glass.tint(Color(1, 1, 1) * (0.05 + 1.9 * lit));
      t.light.light(Color(0.55, 0.8, 1) * (12 * lit), 15);
    }
  });
  const Spray sparks{.material = Material("spark along"), .count = 14, .life = 0.8, .vary = 0.5, .stream = true,
                     .way = {0, -1, 0}, .spread = 70, .speed = {1, 4}, .pull = {0, -9, 0},
                     .size = {0.015, 0.03}, .color = {4, 2.4, 0.9}, .stretch = 6};
  for (const vec3 p : {vec3(-7, 8.6f, 3), {60, 8.4f, -4}}) in.s.scene.let_out(sparks, p, in.all);
}

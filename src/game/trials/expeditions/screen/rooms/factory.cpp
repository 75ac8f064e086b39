// The Autonomous Factory: it works without us. Warm dust, a press that strikes, half-made things that pass overhead, and behind fans in the
// ceiling the glare of what is smelted up there.
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/trials/expeditions/screen/rooms/interior.h"

using namespace draw;
using forms::about, forms::at, forms::block;

namespace {
constexpr Color AMBER{1, 0.62, 0.26}, FIRE{1, 0.26, 0.04};
constexpr vec3 GLARE{-0.42f, 0.86f, 0.28f};
constexpr float HOLE = 5;                            // metres, half of a fan's

Air dusty(vec3 light, vec3 fog, float glare) {
  Air a = indoors(light, fog);
  a.sun_way = GLARE;
  a.sun_light = vec3(1, 0.55f, 0.20f) * glare;
  a.fog_thick = 0.010f;
  a.fog_clear = 6;
  a.fog_sun = 0.05f;
  a.fog_foot = 20;
  a.shafts = 1;
  a.exposure = 1.25f;
  a.glow = 0.12f;
  return a;
}

/// Over a hole in the ceiling: its blades' shadows go round on the floor.
void hang_fan(Interior& in, int room, vec4 hole) {
  const vec3 middle(float(in.rooms[room].x) + (hole.x + hole.z) / 2, 10.5f, (hole.y + hole.w) / 2);
  for (const float side : {-1.f, 1.f}) {
    in.add("iron", block({2 * HOLE + 1, 0.9f, 0.5f}, 0.06), at(middle + vec3(0, -0.9f, side * HOLE)));
    in.add("iron", block({0.5f, 0.9f, 2 * HOLE}, 0.06), at(middle + vec3(side * HOLE, -0.9f, 0)));
  }
  Mesh blades = forms::turned({{0.9f, -0.5f}, {0.9f, 0.4f}, {0.01f, 0.6f}}, 10);
  blades.join(forms::turned({{0.01f, -0.6f}, {0.9f, -0.5f}}, 10));
  const mat4 slanting = glm::rotate(at({0, 0, (HOLE + 0.8f) / 2}), 0.35f, vec3(0, 0, 1));
  for (int i = 0; i < 5; ++i) blades.join(block({1.7f, 0.08f, HOLE - 1.2f}, 0.02), at(vec3(0), i * TAU / 5) * slanting);
  Thing fan = in.stand(std::move(blades), in.looks["iron"], at(middle));
  in.moves.push_back([fan, room](double time, double) mutable { fan.turn((room ? -0.45 : 0.6) * time); });
}

/// Things on their way to being others: they hang from a rail that never stops.
void run_conveyor(Interior& in, int i) {
  const auto& r = in.rooms[i];
  const float x = float(r.x), run = float(2 * r.half_width - 4);
  in.add("plate", block({run, 0.16f, 2.3f}, 0.03), at({x, 6.84f, -7}));
  for (const float dx : {-14.f, 0.f, 14.f}) {
    in.put("fa_belt", {x + dx, 7, -7}, PI / 2, {0.75f, 0.55f, 1});
    for (const float z : {-8.2f, -5.8f}) in.add("iron", block({0.14f, 3, 0.14f}, 0.02), at({x + dx, 7, z}));
  }
  // The rail crosses the room, before whoever comes in.
  const float over = x + 2, across = float(2 * r.half_depth - 1), apart = across / 7;
  in.add("iron", block({0.3f, 0.3f, across}, 0.03), at({over, 8.6f, 0}));
  Mesh part = forms::tube({{0, 0, 0}, {0, -0.7f, 0}, {0.14f, -0.85f, 0}, {0, -1, 0}}, {0.035}, 5);  // a hook, and a cogwheel on it
  const mat4 hub = at({0, -1.55f, 0});
  part.join(forms::turned({{0.62f, -0.12f}, {0.62f, 0.12f}, {0.26f, 0.16f}, {0.26f, -0.16f}, {0.62f, -0.12f}}, 16), hub * about({1, 0, 0}, PI / 2));
  for (int k = 0; k < 8; ++k) part.join(block({0.2f, 0.26f, 0.2f}, 0.03), hub * about({0, 0, 1}, k * TAU / 8) * at({0, 0.55f, 0}));
  std::vector<Copy> parts;
  for (int k = 0; k < 7; ++k) parts.push_back(Copy(at({0, 0, apart * float(k) - across / 2}, PI / 2, vec3(1.6f))));
  const Material hot("plain", {{"tint", forms::light(0xa8643a)}, {"matter", vec4(0.45f, 0.6f, 0.5f, 0)}, {"glow", vec3(0.55f, 0.13f, 0.02f)}});
  Thing row = in.stand(std::move(part), hot, at({over, 8.5f, 0}));
  row.copies(parts);
  in.moves.push_back([row, over, apart](double time, double) mutable { row.place(vec3(over, 8.5f, float(std::fmod(0.7 * time, double(apart))))); });
}

/// Presses come down every four seconds, and go up slowly.
void strike(Interior& in) {
  for (const auto& [foot, late] : {std::pair(vec3(7, 0, -15), 0.0), {vec3(139, 0, -20), 1.6}}) {
    Thing ram = in.models.one("fa_press", at(foot), "ram");
    in.moves.push_back([ram, foot = foot, late = late](double time, double) mutable {
      const double t = modulo(time + late, 4.0), down = t < 0.18 ? t / 0.18 : t < 0.6 ? 1 : 1 - smoothstep(0.6, 2.8, t);
      ram.place(foot - vec3(0, 0.85 * down * down, 0));
    });
  }
}

/// One crane still looks for something to lift; the other has given up.
void swing(Interior& in) {
  Thing jib = in.models.one("fa_crane", at({18, 0, 13}), "jib");
  in.moves.push_back([jib](double time, double) mutable { jib.turn(0.25 * std::sin(0.22 * time)); });
  in.models.one("fa_crane", at({151, 0, 18}, PI, vec3(1.25f)), "jib");
}

void steam(Interior& in, vec3 from, vec3 way, int count = 10) {
  in.s.scene.let_out({.material = Material("puff"), .count = count, .life = 4, .vary = 0.3, .stream = true, .settled = true,
                      .from = Spray::BOX, .extent = vec3(0.2f), .way = way, .spread = 14, .speed = {0.7, 1.4}, .slowing = 0.3, .swirl = 0.25,
                      .size = {0.5, 0.9}, .sizes = {0.4, 1.6, 3.0},
                      .color = {2.4, 2.1, 1.8, 0.22}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0.4}, {1, 1, 1, 0}},
                      .angle = {0, 360}, .spin = {-16, 16}},
                     from, in.all);
}
}  // namespace

void furnish_factory(Interior& in) {
  const std::string concrete = "assets/world/textures/concrete_";
  in.looks["floor"] = Material("workfloor", {{"color", in.art.picture(concrete + "diff.jpg")}, {"bumps", in.art.picture(concrete + "nor.jpg", REPEATS)}});
  in.looks["wall"] = in.worn("plaster", {0.42, 0.31, 0.20}, 4, 0.7, 0.1);
  in.looks["plate"] = in.worn("plaster", {0.20, 0.15, 0.11}, 3, 0.5, 0.4);
  in.looks["iron"] = Material("plain", {{"tint", forms::light(0x2c2622)}, {"matter", vec4(0.5f, 0.8f, 0.5f, 0)}});
  in.looks["copper"] = Material("plain", {{"tint", forms::light(0xa8643a)}, {"matter", vec4(0.35f, 0.85f, 0.5f, 0)}});
  in.looks["red"] = Material("plain", {{"tint", forms::light(0x9c231c)}, {"matter", vec4(0.55f, 0, 0.5f, 0)}});
  in.looks["amber"] = in.shining(AMBER * 1.5);
  constexpr vec4 FANS[] = {{-8, -2, 2, 8}, vec4(0), {-4, -2, 6, 8}};
  in.airs[0] = dusty({0.20f, 0.145f, 0.095f}, {0.080f, 0.048f, 0.020f}, 6);
  in.airs[1] = dusty({0.075f, 0.050f, 0.045f}, {0.044f, 0.017f, 0.009f}, 0);
  in.airs[2] = dusty({0.16f, 0.10f, 0.065f}, {0.070f, 0.034f, 0.014f}, 6);
  for (int i = 0; i < 3; ++i) {
    const auto& r = in.rooms[i];
    const float x = float(r.x), wide = float(r.half_width), deep = float(r.half_depth);
    in.raise(i, {.floor = "floor", .walls = "wall", .ceiling = "plate", .hole = FANS[i]});
    if (FANS[i] != vec4(0)) hang_fan(in, i, FANS[i]), in.beam(i, FANS[i], Color(1, 0.6, 0.25) * 0.10);
    run_conveyor(in, i);
    for (const float side : {-1.f, 1.f}) {
      for (int k = -3; k <= 3; ++k) {
        in.put("fa_wall", {x + 6 * float(k), 0, side * (deep - 0.15f)}, side > 0 ? PI : 0);
        in.put("fa_wall", {x + 6 * float(k), 6, side * (deep - 0.15f)}, side > 0 ? PI : 0, {1, 0.6f, 1});
      }
      in.add("amber", block({2 * wide - 4, 0.025f, 0.18f}, 0.005), at({x, 0.005f, side * (deep - 3)}), Color(1, 0.75, 0.4) * 0.45);
      in.add("amber", block({2 * wide - 4, 0.02f, 0.12f}, 0.005), at({x, 0.005f, side * 4.5f}), Color(1, 0.75, 0.4) * 0.35);
      in.add("red", Interior::hem(2 * wide - 8, 1.5f), at({x, 0.012f, side * (deep - 5.2f)}) * Interior::LYING);
      in.lamp({x + side * (wide - 6), 6.5f, -side * 9}, i == 1 ? Color(0.45, 0.75, 1) * 20 : AMBER * 46, 26);
    }
    for (const float dx : {-wide + 2, 0.f, wide - 2}) {
      if (dx == 0 && FANS[i] != vec4(0)) continue;   // there the fan hangs
      in.add("iron", block({0.5f, 1.2f, 2 * deep}, 0.05), at({x + dx, 8.7f, 0}));
      for (const float z : {-9.f, 0.f, 9.f}) in.add("amber", block({0.45f, 0.1f, 2}, 0.02), at({x + dx, 8.58f, z}));
    }
  }
  in.dig({.floor = "floor", .walls = "plate"});

  // The furnaces light their hall from one side.
  for (const auto& [x, z, size] : {std::tuple(64.f, -13.6f, 1.f), {50.f, -16.f, 0.45f}, {72.f, -16.f, 0.45f}}) {
    Thing glow = in.lamp({x, 2.2f, z}, {}, 26 * size + 5);
    in.moves.push_back([glow, x = x, size = size](double time, double) mutable {
      glow.light(FIRE * ((66 + 18 * std::sin(2.7 * time + x) * std::sin(1.3 * time)) * size), 26 * size + 5);
    });
    in.s.scene.let_out({.count = int(40 * size), .life = 2.6, .vary = 0.5, .stream = true, .settled = true,
                        .from = Spray::BOX, .extent = {1.1f * size, 0.4f, 0.3f}, .way = {0, 0.7f, 0.6f}, .spread = 30, .speed = {0.6, 2.2},
                        .pull = {0, 0.5f, 0}, .swirl = 0.8, .size = {0.02, 0.05},
                        .color = {4, 1.3, 0.25}, .colors = {{1, 1, 1, 1}, {1, 0.7, 0.5, 1}, {1, 0.3, 0.2, 0}}},
                       {x, 1.6f, z - 0.8f}, in.all);
  }
  in.device = {0.35, 0.75, 1};
  strike(in);
  swing(in);
  for (const vec3 p : {vec3(-16, 3.2f, 16.4f), {8, 3.2f, 16.4f}, {49, 3.4f, 17}, {68, 3.4f, 17}, {124, 3.6f, 21}, {144, 3.6f, 21}}) steam(in, p, {0, 1, -0.4f});

  for (int i = 0; i < 2; ++i) in.doors[i] = in.models.one("fa_entry", at({in.corridor(i), 0, 0}, -PI / 2, {1.3f, 1.6f, 1}));
}

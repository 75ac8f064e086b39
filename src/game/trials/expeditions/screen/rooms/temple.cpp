// The Temple of the Seal: the forest is winning. Sun falls through leaves and through what has come down of the ceilings; roots hold the
// walls, and jade light the doors.
#include "engine/base/random.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/trials/expeditions/messages.h"
#include "game/trials/expeditions/screen/rooms/interior.h"
#include "game/trials/expeditions/ventures.h"

using namespace draw;
using forms::at, forms::block;

namespace {
constexpr vec3 SUN{0.42f, 0.78f, 0.34f};
constexpr vec4 HALL{-5, -7, 6, 6}, VAULT{-5, -8, 12, 4};  // where the ceilings have fallen in

Air jungle_air(float sky) {
  Air a = morning();
  a.sun_way = SUN;
  a.sun_light = vec3(1.0f, 0.86f, 0.60f) * 5.2f;
  a.sky_top = vec3(0.10f, 0.30f, 0.42f) * sky;
  a.sky_rim = vec3(0.42f, 0.62f, 0.40f) * sky;
  a.ground_light = vec3(0.10f, 0.17f, 0.06f) * sky;
  a.fog_light = vec3(0.16f, 0.27f, 0.14f) * sky;
  a.fog_thick = 0.006f;
  a.fog_clear = 8;
  a.fog_foot = a.mist_foot = 20;
  a.mist = 0.016f;
  a.mist_height = 4;
  a.shafts = 1;
  a.exposure = 1;
  return a;
}

void grow(Interior& in) {
  Random dice(9);
  const int share = in.s.ui.light() ? 3 : 1;  // phones leave out most of it, and what stands over the walls
  const auto leaf = [&](const char* plant, vec3 p, double size) { in.put(plant, p, dice.real(0, TAU), vec3(float(size))); };
  const auto& yard = in.rooms[0];
  const float wall = float(yard.half_depth);
  for (const float side : {-1.f, 1.f}) {
    for (int i = 0; i < 44 / share; ++i)  // on the walls, and at their feet
      leaf("world/fern", {dice.real(-23, 23), dice.real(5.0, 5.9), side * (wall + dice.real(0.1, 1.4))}, dice.real(1.8, 3.4));
    for (int i = 0; i < 40 / share; ++i)
      leaf("world/fern", {dice.real(-22, 22), -0.02, side * dice.real(wall - 1.6, wall - 0.2)}, dice.real(0.8, 1.8));
    for (int i = 0; i < 9 && share == 1; ++i)
      leaf(i % 3 ? "jungle/jg_palm" : "jungle/jg_tree_a", {-26 + 6.5 * i + dice.real(-2, 2), -1, side * (wall + dice.real(5, 13))}, dice.real(0.9, 1.4));
  }
  for (int i = 0; i < 5 && share == 1; ++i) leaf("jungle/jg_tree_a", {-yard.half_width - dice.real(6, 12), -1, -20 + 10 * i}, dice.real(1, 1.5));
  for (const auto& r : {in.rooms[1], in.rooms[2]})
    for (int i = 0; i < 46 / share; ++i)
      leaf("world/fern",
           {r.x + dice.real(-r.half_width + 1, r.half_width - 1), -0.02, (i % 2 ? 1 : -1) * dice.real(r.half_depth - 1.8, r.half_depth - 0.4)},
           dice.real(0.7, 1.6));
  // Round the holes in the ceilings more of it looks in, and has let down its roots.
  for (const vec4 hole : {HALL, VAULT})
    for (int i = 0; i < 30 / share; ++i) {
      const vec2 low(hole.x, hole.y), high(hole.z, hole.w), way(dice.real(-1, 1), dice.real(-1, 1));
      const vec2 far = way / std::max(std::abs(way.x), std::abs(way.y));  // at its rim
      const vec2 p = (low + high) * 0.5f + (high - low) * 0.5f * far * 1.02f;
      const float x = p.x + float(in.rooms[hole == HALL ? 1 : 2].x);
      leaf("world/fern", {x, dice.real(9.7, 10.4), p.y}, dice.real(1.6, 3.0));
      if (i % 3 == 0) in.put("jungle/pl_roots", {x, 10.2f, p.y}, dice.real(0, TAU), vec3(1.6f, float(dice.real(2, 4)), 1.6f), true);
    }
  // Leaves that only the sun sees: their shadows lie on the flags.
  std::vector<Copy> over;
  for (int i = 0; i < 40; ++i) {
    const vec3 p(dice.real(-26, 30), 12 + dice.real(0, 6), dice.real(-20, 26));
    if (std::abs(p.z) > 7 || p.x < 2) over.push_back(Copy(p, dice.real(8, 16), glm::angleAxis(float(i), vec3(0, 1, 0)), {}, vec4(float(i), 0, 0, 0)));
  }
  for (int i = 0; i < 14; ++i) {
    const vec3 p(in.rooms[1 + i % 2].x + dice.real(-6, 12), 13 + dice.real(0, 3), dice.real(-8, 8));
    over.push_back(Copy(p, dice.real(5, 9), glm::angleAxis(float(i), vec3(0, 1, 0)), {}, vec4(float(i), 0, 0, 0)));
  }
  in.models.put("world/fern", std::move(over), Shadow::ONLY);
}
}  // namespace

void furnish_temple(Interior& in) {
  in.looks["wall"] = in.masonry({0.80, 0.79, 0.72}, {1.9, 0.95});
  in.looks["floor"] = in.masonry({0.42, 0.43, 0.33}, {1.6, 1.6}, 0.45);
  in.looks["ceiling"] = in.masonry({0.40, 0.38, 0.32}, {2.4, 1.2});
  in.looks["carved"] = in.masonry({0.95, 0.93, 0.82}, {40, 40}, 0.8);
  in.looks["wood"] = in.worn("bark", {0.5, 0.42, 0.3}, 2.2, 0.9);
  in.looks["moss"] = in.masonry({0.22, 0.36, 0.18}, {30, 30}, 0.7);
  in.looks["grass"] = in.worn("leafy_grass", {0.35, 0.45, 0.25}, 5, 0.95);

  in.raise(0, {.floor = "floor", .walls = "wall", .height = 5.5});
  in.raise(1, {.floor = "floor", .walls = "wall", .ceiling = "ceiling", .hole = HALL});
  in.raise(2, {.floor = "floor", .walls = "wall", .ceiling = "ceiling", .hole = VAULT});
  in.dig({.floor = "floor", .walls = "wall"});
  in.airs[0] = jungle_air(1);
  in.airs[1] = in.airs[2] = jungle_air(0.55f);
  in.beam(1, HALL, Color(1, 0.88, 0.55) * 0.10);
  in.beam(2, VAULT, Color(1, 0.88, 0.55) * 0.10);

  for (const auto& r : in.rooms) {
    const float x = float(r.x), deep = float(r.half_depth), wide = 2 * float(r.half_width);
    for (const float side : {-1.f, 1.f}) {
      if (r.open) in.add("carved", block({wide, 0.4f, 1.6f}, 0.08), at({x, 5.5f, side * (deep + 0.5f)}));
      else in.add("carved", block({wide, 0.6f, 2}, 0.1), at({x, 9.3f, side * (deep - 1)}));
      const bool hall = &r == &in.rooms[1];
      for (const float dx : {hall ? -15.f : -10.f, hall ? 0.f : 1.f, hall ? 15.f : 12.f})
        in.put("te_wall", {x + dx, r.open ? 2.4f : hall ? 3.1f : 6.4f, side * (deep - 0.2f)}, side > 0 ? PI : 0, vec3(0.52f));
      in.put("te_vent", {x + 5, 0.015f, 6 * side}, 0, {1, 0.15f, 1});
    }
    in.add("moss", Interior::hem(wide - 6, 1.7f), at({x, 0.012f, 0}) * Interior::LYING);
    if (r.open) {  // the high walls at its ends are stepped
      for (const float end : {-1.f, 1.f}) {
        const float edge = x + end * (wide / 2 + 0.5f);
        for (const float side : {-1.f, 1.f}) in.add("wall", block({1.8f, 10, 2}, 0.1), at({edge, 0, side * (deep + 0.6f)}));
        for (int i = 0; i < 4; ++i) in.add("carved", block({1.5f, 0.8f, 2 * (deep + 1 - 4.6f * float(i))}, 0.1), at({edge, 10 + 0.8f * float(i), 0}));
      }
      continue;
    }
    for (const float dx : {-16.f, -5.f, 6.f, 17.f}) in.add("wood", block({0.7f, 0.8f, 2 * deep}, 0.08), at({x + dx, 9.2f, 0}));
    for (const float z : {-12.f, 12.f}) in.add("wood", block({wide, 0.5f, 0.5f}, 0.06), at({x, 9.65f, z}));
  }
  in.add("grass", plane({220, 160}, 4, 4), at({-10, -0.6f, 0}));
  grow(in);

  // The seals' orbs: those of passed rooms, and of this one as far as they are lit.
  in.device = {0.45, 1, 0.35};
  for (int room = 0; room < 3; ++room)
    for (int i = 0; i < 3; ++i) {
      Thing orb = in.orb({in.rooms[room].x - 8 + 8 * i, 2.75, 11}, 0.14, Color(0.45, 1, 0.35) * 2.4);
      orb.lamp(vec3(0, 0.2f, -0.6f), Color(0.45, 1, 0.35) * 9, 7);
      in.moves.push_back([&in, orb, room, i](double, double) mutable {
        const s_expedition* run = in.run();
        const auto& order = seals::ORDER[run ? run->room : 0];
        orb.show(run && (room < run->room || (room == run->room && std::find(order, order + 3, i) - order < run->seals)));
      });
    }
  in.veil(Material("gate_veil", {{"tint", vec4(0.30f, 1.0f, 0.28f, 1.0f)}}), Color(0.4, 1.0, 0.35) * 26);
}

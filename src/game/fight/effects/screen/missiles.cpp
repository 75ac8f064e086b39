// What flies: thrown things, arrows, orbs of light. The server decides when one lands; here it only flies there.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/blows.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/matter.h"

namespace {
struct Look {
  std::string_view what;
  Color color;
  bool orb = false;  // flies as light with a tail
};
constexpr Look LOOKS[] = {  // of missiles, warnings and bursts
    {"poison", {0.35, 0.95, 0.3}, true}, {"frost", {0.65, 0.88, 1}, true}, {"fire", {1, 0.42, 0.16}, true}, {"slam", {0.95, 0.35, 0.28}}, {"knife", {0.85, 0.85, 0.9}},
    {"bone", {0.9, 0.88, 0.8}}, {"rock", {0.6, 0.55, 0.5}}, {"arrow", {0.75, 0.88, 1}}, {"arrow_big", {0.55, 0.8, 1}}, {"arcane", {0.55, 0.65, 1}, true},
    {"holy", {0.85, 0.95, 1}, true}, {"shadow", {0.55, 0.4, 0.95}, true}, {"venom_vial", {0.62, 0.45, 1}, true}, {"cd", {0.6, 0.9, 1}}, {"virus", {0.55, 1, 0.45}, true},
    {"glitch", {0.78, 0.38, 1}, true}, {"packet", {0.3, 0.95, 1}, true}, {"laser", {1, 0.25, 0.45}}, {"emp", {0.35, 0.9, 1}, true}, {"call", {1, 0.66, 0.22}},
    {"snare", {0.78, 0.48, 1}}, {"curse", {1, 0.28, 0.42}}, {"r_fo", {1, 0.4, 0.08}, true}, {"r_gh", {0.5, 0.86, 1}, true}, {"r_fu", {1, 0.88, 0.35}, true},
    {"r_sa", {0.95, 0.07, 0.15}, true}, {"r_lu", {0.65, 0.55, 1}, true}, {"r_so", {1, 0.78, 0.35}, true},
    {"arrow_fo", {1, 0.45, 0.12}}, {"arrow_gh", {0.55, 0.88, 1}}, {"arrow_fu", {1, 0.9, 0.4}}, {"arrow_sa", {0.95, 0.1, 0.18}},
    {"arrow_lu", {0.7, 0.6, 1}}, {"arrow_so", {1, 0.8, 0.4}},
};
Look look_of(std::string_view what, Color otherwise) {
  for (const Look& l : LOOKS) if (what == l.what) return l;
  return {"", otherwise};
}

/// Turned along a way, its length on z.
mat4 along(vec3 at, vec3 way) {
  mat4 m = glm::mat4_cast(glm::angleAxis(float(facing(way)), vec3(0, 1, 0)) * glm::angleAxis(float(-std::asin(clamp(way.y, -1, 1))), vec3(1, 0, 0)));
  m[3] = vec4(at, 1);
  return m;
}

/// An arrow along z, its point at the front: shaft, head and feathers.
draw::Mesh arrow_mesh() {
  const mat4 lying = glm::rotate(mat4(1), float(PI / 2), vec3(1, 0, 0));
  draw::Mesh m;
  m.join(draw::cone(0.5, 0.5, 0.86, 6, false), lying * glm::scale(mat4(1), vec3(0.016f, 1, 0.016f)), {0.45, 0.32, 0.2});
  m.join(draw::cone(0, 0.032, 0.12, 4), glm::translate(mat4(1), vec3(0, 0, 0.47f)) * lying, {0.8, 0.85, 0.95});
  for (int i = 0; i < 3; ++i) {  // feathers
    const mat4 round = glm::rotate(mat4(1), float(TAU * i / 3), vec3(0, 0, 1));
    m.join(draw::box(vec3(0.004f, 0.05f, 0.2f)), round * glm::translate(mat4(1), vec3(0, 0.03f, -0.36f)), {0.2, 0.27, 0.4});
  }
  return m;
}
draw::Mesh knife_mesh() {
  draw::Mesh m = draw::box(vec3(0.012f, 0.05f, 0.26f));
  m.join(draw::box(vec3(0.035f, 0.035f, 0.16f)), glm::translate(mat4(1), vec3(0, 0, -0.2f)), {0.3, 0.2, 0.12});
  return m;
}
draw::Mesh bone_mesh() {
  draw::Mesh m = draw::box(vec3(0.04f, 0.04f, 0.34f));
  for (const float end : {-0.18f, 0.18f})
    for (const float side : {-0.025f, 0.025f}) m.join(draw::sphere(0.04, 0.08, 8, 6), glm::translate(mat4(1), vec3(side, 0, end)));
  return m;
}

/// The solid body that flies; none for light.
Batch* body_of(Vfx& fx, std::string_view what) {
  struct Made { const char* name; double rough, metal; draw::Mesh (*mesh)(); };
  const auto box = [] { return draw::box(vec3(0.05f, 0.05f, 0.42f)); };
  const auto disc = [] { return draw::cone(0.14, 0.14, 0.012, 20); };
  const auto stone = [] { return draw::sphere(0.12, 0.2, 6, 4); };
  const Made m = what.starts_with("arrow") ? Made{"arrow", 0.35, 0, arrow_mesh}
                 : what == "cd"            ? Made{"disc", 0.08, 1, disc}
                 : what == "knife"         ? Made{"knife", 0.25, 0.7, knife_mesh}
                 : what == "rock"          ? Made{"stone", 0.35, 0, stone}
                 : what == "bone"          ? Made{"bone", 0.35, 0, bone_mesh}
                                           : Made{"bar", 0.35, 0, box};
  return &fx.lights.batch(m.name, [&m](draw::Art& art) {
    return art.shape(m.mesh(), draw::Material("plain", {{"matter", vec4(float(m.rough), float(m.metal), 0.5f, 0)}}), m.name);
  });
}

/// What a missile of a higher step draws behind it.
Task<> mark_flight(Stage& on, std::string what, vec3 from, vec3 to, double seconds, int step, Color color) {
  const bool arrow = what.starts_with("arrow");
  const Color own = what == "fire" ? color : Stage::step_color(step);
  co_await after(std::max(0.03, 0.5 * seconds));
  if (step >= 3) on.fx.lightning(from, to, own, 0.2);
  co_await after(0.4 * seconds);
  if (arrow) on.fx.beam(from, to, color.toward(Stage::step_color(step), 0.5), 0.05 + 0.025 * step, 0.22 + 0.06 * step);
}

Task<> fly(Stage& on, std::string what, vec3 from, vec3 to, double seconds, int step) {
  Vfx& fx = on.fx;
  const Look look = look_of(what, {});
  const Color light = Vfx::linear(look.color);
  const vec3 way = normal(to - from);
  const bool arrow = what.starts_with("arrow"), bolt = what == "laser", disc = what == "cd";
  const matter::Element made_of = what.starts_with("r_") ? matter::element(std::string_view(what).substr(2)) : matter::NONE;
  Batch* body = look.orb || bolt ? nullptr : body_of(fx, what);

  draw::Piece tail;  // goes with it, however it ends
  const auto grains = [&](int count, double life, double size, Color color) {
    return draw::Piece(fx.let_out({.material = fx.spark, .count = count, .life = life, .vary = 0.3, .stream = true,
                                   .from = draw::Spray::BALL, .extent = vec3(look.orb ? 0.08f : 0.3f), .spread = 180,
                                   .speed = {0, 0.6}, .size = {0.6 * size, size}, .sizes = {1, 0}, .color = color}, from));
  };
  if (look.orb) tail = grains(30 + 25 * step, 0.35 + 0.12 * step, 0.2, light * 2);
  else if (step >= 2) tail = grains(40, 0.45, 0.12, Vfx::linear(Stage::step_color(step)) * 2.4);

  for (double t = 0; t < seconds;) {
    const double part = t / seconds;
    const vec3 at = glm::mix(from, to, float(part));
    tail.place(at);
    if (look.orb) {
      const bool meteor = made_of && from.y - to.y > 12;
      const double size = (meteor ? 1.5 : what == "fire" ? 0.8 : 0.55) * (1 + 0.3 * step), beat = 1 + 0.08 * std::sin(40 * t);
      fx.lights.glow(at, 1.5 * size * beat, light * 2, 0.25);
      fx.lights.glow(at, 0.55 * size, light.toward({1.5, 1.5, 1.5}, 0.6) * 2);
      fx.lights.lamp(at, light * (2 + 1.2 * step), 4);
      const vec3 aside = normal(glm::cross(way, vec3(0.1f, 1, 0.2f))), over = glm::cross(aside, way);
      for (int i = 0; i < (meteor ? 16 : 6) && made_of; ++i) {  // a comet of what it is made of; a thick one when it falls from the sky
        const double behind = (meteor ? 0.22 : 0.76 * size) * i, thick = meteor ? 0.55 * (1 - i / 16.0) : 0, a = 2.4 * i + 9 * t;
        if (behind >= distance(from, at)) continue;
        const vec3 round = (aside * std::cos(a) + over * std::sin(a)) * thick;
        const double large = meteor ? 1.5 - 0.07 * i : (1.3 - 0.19 * i) * size;
        matter::piece(fx, made_of, at - way * behind + round, large, 3 + i, 1 - (meteor ? 0.05 : 0.13) * i);
      }
    } else if (bolt) {
      const vec3 ends[] = {at - way * 0.6f, at, at + way * 0.6f};
      fx.lights.ribbon(ends, 0.16, light * 2.5);
      fx.lights.lamp(at, light * 1.5, 3);
    } else {
      const mat4 turned = disc  ? glm::translate(mat4(1), at) * glm::rotate(mat4(1), 0.15f, vec3(1, 0, 0)) * glm::rotate(mat4(1), float(40 * t), vec3(0, 1, 0))
                          : arrow ? along(at, way) * glm::scale(mat4(1), vec3(what == "arrow" ? 1 : 1.3f))
                                  : along(at, way) * glm::rotate(mat4(1), float(12 * part), vec3(1, 0, 0));
      body->add(draw::Copy(turned, arrow ? Color() : light.toward({}, disc ? 0.6 : 0)), 0.6);
      if (arrow) {  // air that it cuts
        const vec3 wake[] = {at - way * std::min(1.6f, distance(from, at)), at - way * 0.3f, at + way * 0.45f};
        fx.lights.ribbon(wake, 0.05 + 0.02 * step, light * ((what == "arrow" ? 0.6 : 1.4) * (1 + 0.8 * step)));
      }
      if (disc) fx.lights.glow(at, 0.5, Vfx::linear({0.55, 0.4, 1}) * 0.6);
    }
    const double dt = co_await next_step();
    t += dt;
  }
  if (tail) fx.scene.stop(tail);
  if (look.orb) {
    fx.flash(to, 1 + 0.35 * step, look.color, 0.18 + 0.03 * step, 2 + step);
    fx.streaks(to, look.color, 8 + 8 * step, 4 + step);
  } else if (bolt) {
    fx.flash(to, 0.6, look.color, 0.12, 1.5);
    fx.streaks(to, look.color, 6, 3);
  } else if (disc) {
    fx.flash(to, 0.8, look.color, 0.15, 1);
    fx.streaks(to, {0.7, 0.5, 1}, 8, 4);
  } else fx.streaks(to, look.color, 5, 3);
  co_await after(0.9);  // until its tail is gone
}
}  // namespace

void show_arrow(Vfx& fx, vec3 at, vec3 way, double size) {
  const mat4 lies = along(at, way) * glm::scale(mat4(1), vec3(float(size)));
  body_of(fx, "arrow")->add(draw::Copy(lies), 0.6);
}
Color spell_color(std::string_view what, Color otherwise) { return look_of(what, otherwise).color; }

void draw_missile(Stage& on, std::string what, vec3 from, vec3 to, double seconds, int step) {
  seconds = std::max(0.05, seconds);
  on.sound(from, "swing", -8, 1.35);
  if (step > 0) on.fx.run(mark_flight(on, what, from, to, seconds, step, spell_color(what, {})));
  draw_rune_missile(on, what, from, to, seconds);
  on.fx.run(fly(on, std::move(what), from, to, seconds, step));
}

void draw_missiles(Stage& on) {
  on.reports.on<Missile>([&](const Missile& m) { draw_missile(on, m.what, m.from, m.to, m.flight, int(m.step)); });
}

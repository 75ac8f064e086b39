// Spells of characters and monsters alike: the warning, the burst, what comes out of the ground, healing light.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/matter.h"
#include "game/fight/skills/effects.h"
#include "game/things/effects.h"

namespace {
/// Spikes of ice that shoot up all over a place, stand a moment and sink back.
Task<> freeze(Stage& on, vec3 at, double radius, int count) {
  Vfx& fx = on.fx;
  Batch& spikes = fx.lights.batch("ice spikes", [](draw::Art& art) {
    return art.shape(draw::cone(0, 0.16, 1, 5), draw::Material("ice", {}, draw::Material::LIGHTS - 1));
  });
  struct Spike { vec3 at; float high, lean, turn; };
  std::array<Spike, 26> all;
  // The array holds 26 spikes, so a larger wish is cut: `fill_burst` asks for 6 + 25 = 31 at a
  // radius of 10 and gets 26.
  count = std::min(count, int(all.size()));
  for (int i = 0; i < count; ++i) {
    // Turning by 2.4 radians, about the golden angle, while the distance grows with the root of
    // `i`, spreads the spikes evenly over the disc. Of 16, the first stands at 0.18 of the radius
    // and the last at 0.98.
    const double a = 2.4 * i + fx.random.real(0, 0.5), far = radius * std::sqrt((i + 0.5) / count), high = fx.random.real(0.7, 1.5);
    all[size_t(i)] = {fx.ground(at + facing_of(a) * far), float(high * (1.15 - 0.5 * far / radius)), float(0.15 + 0.35 * far / radius), float(a)};
  }
  for (double t = 0; t < 0.95;) {
    for (int i = 0; i < count; ++i) {
      const Spike& k = all[size_t(i)];
      // Each spike starts a little after the one before, up to 0.1 s in all, so the ice runs from
      // the middle outwards; from 0.6 s on they sink together.
      const double out = smoothstep(0, 0.1, t - 0.1 * i / count) * (1 - smoothstep(0.6, 0.95, t));
      const quat way = glm::angleAxis(k.turn, vec3(0, 1, 0)) * glm::angleAxis(k.lean, vec3(1, 0, 0));
      mat4 m = glm::mat4_cast(way) * glm::scale(mat4(1), vec3(k.high, k.high * float(out), k.high));
      // The cone's origin is its middle, so it is lifted along its own lean by 0.42 of its present
      // height. Without that it would grow downwards as much as upwards.
      m[3] = vec4(k.at + way * vec3(0, k.high * float(out) * 0.42f, 0), 1);
      if (out > 0.01) spikes.add(draw::Copy(m), k.high);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

/// What a burst is made of.
void fill_burst(Stage& on, vec3 g, double radius, std::string_view what, int s) {
  Vfx& fx = on.fx;
  const vec3 middle = g + vec3(0, float(0.3 + 0.3 * radius), 0);
  const auto cloud = [&](Color color, Color end, int count, double speed, double rise) {
    fx.let_out({.material = fx.flame, .count = count + 6 * s, .life = 0.75, .vary = 0.4,
                .from = draw::Spray::BALL, .extent = vec3(float(0.3 * radius)), .spread = 95,
                .speed = {0.3 * speed, speed}, .pull = {0, float(rise), 0}, .slowing = speed,
                .size = {std::min(0.25 * radius, 0.9), std::min(0.5 * radius, 1.6)}, .sizes = {0.5, 1, 1.15},
                .color = color, .colors = {{}, {0.8, 0.65, 0.6, 0.8}, end}, .angle = {0, 360}, .spin = {-60, 60}}, middle);
  };
  // Such a name equals none of those tested further down, so a rune's burst ends with what is
  // drawn in this block.
  if (what.starts_with("r_")) {  // of a weapon's rune
    const matter::Element e = matter::element(what.substr(2));
    // A radius of 4 gives int(4.8) = 4 places round the middle. At 2 or less the loop doesn't run
    // at all, and the burst in the middle stands alone.
    const int around = std::clamp(int(1.2 * radius), 1, 6);
    matter::burst(fx, e, g + vec3(0, 0.5f, 0), std::min(1.3, 0.5 + 0.2 * radius));
    for (int k = 0; k < around && radius > 2; ++k) {
      const vec3 at = fx.ground(g + facing_of(TAU * k / around + radius) * (0.7 * radius));
      if (e == matter::FIRE) matter::blaze(fx, at, 5, 0.6, 0.5);
      else if (e == matter::ICE) matter::spike(fx, at, 0.9, 0.05 * k);
      else if (e == matter::BLOOD) matter::drops(fx, at + vec3(0, 0.3f, 0), 6, 4, 1);
      else if (e == matter::STORM) fx.lightning(at + vec3(0, 5, 0), at, matter::color(e), 0.25);
    }
  }
  if (what == "fire") {
    fx.dust(g, 8, 0.5 * radius, {0.07, 0.06, 0.055, 0.5}, 1.3);
    // The outer ring has more flames but smaller ones: int(4 + 7 * 0.85) = 9 against 6 inside, at
    // 0.35 of the size against 0.8.
    for (const double far : {0.4, 0.85}) {  // round whoever stands in it
      matter::blaze(fx, g, int(4 + 7 * far) + 2 * s, 0.5, std::min(0.2 * radius, 0.8) * (1.2 - far), far * radius);
    }
    fx.embers(g, 12, 1, {1, 0.5, 0.12});
  } else if (what == "frost") {
    fx.run(freeze(on, g, 0.85 * radius, int(6 + 2.5 * radius)));
    cloud({0.65, 0.95, 1.2, 0.2}, {0.8, 1, 1.2, 0}, 14, 1.5 * radius, -0.3);
  } else if (what == "poison") cloud({0.25, 0.9, 0.12, 0.35}, {0.3, 0.8, 0.5, 0}, 18, radius, 0.4);
  else if (what == "curse") cloud({0.55, 0.03, 0.07, 0.4}, {0.3, 0.2, 0.3, 0}, 18, radius, 0.8);
}
}  // namespace

// Whatever `what` is, there is a flash, a ring, streaks, a jolt and a sound. `fill_burst` adds
// matter for the names it knows and nothing for others, and higher steps lay more light on top.
void draw_burst(Stage& on, vec3 at, double radius, std::string_view what, int s) {
  Vfx& fx = on.fx;
  const Color c = spell_color(what, {1, 0.3, 0.3});
  const vec3 g = fx.ground(at);
  fx.flash(g + vec3(0, 0.7f, 0), radius * (s >= 2 ? 0.9 : 1.4), c * (1 / (1 + 0.35 * s)), 0.28 + 0.04 * s, 3 + 0.8 * s);
  fx.ring(g, 2.2 * radius, c * 0.8, 0.5);
  fx.streaks(g + vec3(0, 0.3f, 0), c, 14 + 12 * s, 6 + 1.5 * s, true);
  // At step 3 these rings are given 2.6, 3.3 and 4 times the radius, each paler and longer lived
  // than the one before; at step 0 there are none.
  for (int k = 0; k < s; ++k) fx.ring(g, 2 * radius * (1.3 + 0.35 * k), c * (0.6 - 0.12 * k), 0.55 + 0.12 * k);
  if (what == "slam") fx.dust(g, 16, radius);
  fill_burst(on, g, radius, what, s);
  if (s >= 2) {
    fx.pillar(g, std::min(1.4, radius * 0.25), 4 + 1.5 * s, c * 0.7, 0.5);
    fx.embers(g, 20, 1, c);
  }
  if (s >= 3) {
    fx.sigil(g, radius * 1.05, c * 0.7, 1.2, 3);
    for (int k = 0; k < 5; ++k) {
      // The chance part, up to 0.6 radians, is less than the 1.26 between two neighbours, so the
      // five bolts keep their order round the circle.
      const vec3 end = fx.ground(g + facing_of(TAU * k / 5 + fx.random.real(0, 0.6)) * radius);
      fx.lightning(g + vec3(0, 0.4f, 0), end + vec3(0, 0.15f, 0), c, 0.28);
    }
  }
  on.jolt(at, 0.18 + 0.05 * s);
  on.sound(g, "hit", -2, 0.62);
}

namespace {
// The steps add up: a spiral from 1, a pillar from 2, a sigil from 3. `at` is used as it comes,
// while `draw_burst` first looks for the ground.
void heal(Stage& on, vec3 at, int s) {
  Vfx& fx = on.fx;
  constexpr Color C{0.6, 1, 0.7}, SKY{0.5, 0.85, 1};
  fx.flash(at + vec3(0, 1, 0), 1.6 * (1 + 0.2 * s), C, 0.3, 2 + s);
  fx.embers(at, 26 + 14 * s, 1 + 0.2 * s, C.toward(SKY, 0.4));
  fx.ring(at, 1.6, C, 0.6);
  if (s >= 1) fx.spiral(at, C.toward({0.55, 0.9, 1}, 0.5), 1 + 0.3 * s, 2.4 + 0.6 * s);
  if (s >= 2) fx.pillar(at, 0.8, 4.5, C.toward(SKY, 0.5), 0.8);
  if (s >= 3) fx.sigil(at, 2.2, C.toward(SKY, 0.6), 1.4, 3);
}

/// Light comes down on who reached a step; a failure is a grey puff.
void evolve(Vfx& fx, vec3 at, int stage) {
  const vec3 g = fx.ground(at);
  // Zero and below count as failure and end here, so the sizes below are reckoned from a stage of
  // at least 1. The colour stops changing at 3, but the sizes go on growing.
  if (stage <= 0) return fx.dust(g + vec3(0, 0.6f, 0), 14, 1.2, {0.4, 0.4, 0.42, 0.55}, 0.9);
  const Color c = Stage::step_color(stage);
  fx.pillar(g, 1 + 0.2 * stage, 9, c, 1.2);
  fx.sigil(g, 2 + 0.5 * stage, c, 1.8, stage);
  fx.spiral(g, c, 1.3, 3 + stage);
  fx.embers(g, 40 + 20 * stage, 1.6, c);
  fx.flash(g + vec3(0, 1.2f, 0), 2.6, c, 0.4, 5);
  fx.ring(g, 8 + 2 * stage, c, 0.8);
}
}  // namespace

// The handlers keep `on` and its `fx` by reference and run long after this returns, so the stage
// must live as long as reports can reach them.
void draw_spells(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<Telegraph>([&](const Telegraph& t) {
    const Color c = spell_color(t.what, {1, 0.3, 0.3});
    // The sigil outlasts the warning by 0.3 s; below step 2 the warning stands alone.
    if (t.step >= 2) fx.sigil(t.at, t.radius, c, t.seconds + 0.3, int(t.step));
    fx.warn(t.at, t.radius, c, t.seconds);
  });
  hear.on<Burst>([&](const Burst& b) { draw_burst(on, b.at, b.radius, b.what, int(b.step)); });
  hear.on<Summoned>([&](const Summoned& s) {
    fx.dust(fx.ground(s.at), 12, 1.6);
    fx.flash(fx.ground(s.at) + vec3(0, 0.8f, 0), 1.4, {0.8, 0.3, 0.3}, 0.3, 1.5);
  });
  // It comes in aslant, from 22 above and a little aside, and takes exactly the reported seconds
  // to arrive.
  hear.on<MeteorFalls>([&](const MeteorFalls& m) { draw_missile(on, "fire", m.at + vec3(-6, 22, -4), m.at + vec3(0, 0.5f, 0), m.seconds, int(m.step)); });
  hear.on<Evolved>([&](const Evolved& e) { evolve(fx, e.at, int(e.stage)); });
  hear.on<SmithStruck>([&](const SmithStruck& s) {
    fx.streaks(s.at, s.good ? Color(0.75, 0.88, 1) : Color(0.7, 0.7, 0.7), s.good ? 16 : 6, 5, true);
    if (s.good) fx.flash(s.at, 1.4, {0.7, 0.9, 1}, 0.3, 2.5);
  });
  hear.on<Healed>([&](const Healed& h) { heal(on, h.at, int(h.step)); });
}

// Spells of characters and monsters alike: the warning, the burst, what comes out of the ground, healing light.
#include "game/fight/effects/screen/families.h"
#include "game/fight/skills/effects.h"
#include "game/things/effects.h"

void draw_burst(Stage& on, vec3 at, double radius, std::string_view what, int s) {
  Vfx& fx = on.fx;
  const Color c = spell_color(what, {1, 0.3, 0.3});
  const vec3 g = fx.ground(at);
  fx.flash(g + vec3(0, 0.7f, 0), radius * (s >= 2 ? 0.9 : 1.4), c * (1 / (1 + 0.35 * s)), 0.28 + 0.04 * s, 3 + 0.8 * s);
  fx.ring(g, 2.2 * radius, c * 0.8, 0.5);
  fx.streaks(g + vec3(0, 0.3f, 0), c, 14 + 12 * s, 6 + 1.5 * s, true);
  for (int k = 0; k < s; ++k) fx.ring(g, 2 * radius * (1.3 + 0.35 * k), c * (0.6 - 0.12 * k), 0.55 + 0.12 * k);
  if (what == "slam") fx.dust(g, 16, radius);
  if (s >= 2) {
    fx.pillar(g, std::min(1.4, radius * 0.25), 4 + 1.5 * s, c * 0.7, 0.5);
    fx.embers(g, 20, 1, c);
  }
  if (s >= 3) {
    fx.sigil(g, radius * 1.05, c * 0.7, 1.2, 3);
    for (int k = 0; k < 5; ++k) fx.lightning(g + vec3(0, 0.4f, 0), fx.ground(g + facing_of(TAU * k / 5 + fx.random.real(0, 0.6)) * radius) + vec3(0, 0.15f, 0), c, 0.28);
  }
  on.jolt(at, 0.18 + 0.05 * s);
  on.sound(g, "hit", -2, 0.62);
}

namespace {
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

void draw_spells(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<Telegraph>([&](const Telegraph& t) {
    const Color c = spell_color(t.what, {1, 0.3, 0.3});
    if (t.step >= 2) fx.sigil(t.at, t.radius, c, t.seconds + 0.3, int(t.step));
    fx.warn(t.at, t.radius, c, t.seconds);
  });
  hear.on<Burst>([&](const Burst& b) { draw_burst(on, b.at, b.radius, b.what, int(b.step)); });
  hear.on<Summoned>([&](const Summoned& s) {
    fx.dust(fx.ground(s.at), 12, 1.6);
    fx.flash(fx.ground(s.at) + vec3(0, 0.8f, 0), 1.4, {0.8, 0.3, 0.3}, 0.3, 1.5);
  });
  hear.on<MeteorFalls>([&](const MeteorFalls& m) { draw_missile(on, "fire", m.at + vec3(-6, 22, -4), m.at + vec3(0, 0.5f, 0), m.seconds, int(m.step)); });
  hear.on<Evolved>([&](const Evolved& e) { evolve(fx, e.at, int(e.stage)); });
  hear.on<SmithStruck>([&](const SmithStruck& s) {
    fx.streaks(s.at, s.good ? Color(0.75, 0.88, 1) : Color(0.7, 0.7, 0.7), s.good ? 16 : 6, 5, true);
    if (s.good) fx.flash(s.at, 1.4, {0.7, 0.9, 1}, 0.3, 2.5);
  });
  hear.on<Healed>([&](const Healed& h) { heal(on, h.at, int(h.step)); });
}

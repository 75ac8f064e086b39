// The assassin: smoke, feathers, violet cuts, and poison.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/whirl.h"
#include "game/fight/skills/effects.h"
#include "game/land/scenery/screen/place.h"

namespace {
constexpr Color VIOLET{0.55, 0.4, 1}, VENOM{0.62, 0.42, 1};

Color shadow_color(i64 step) { return VIOLET.toward(Stage::step_color(int(step)), 0.35 * double(std::min<i64>(step, 3)) / 3); }

/// Smoke as high as a man's breast, since grass hides what creeps below it. Snow shows how dark it is, the night its sparks.
void shroud(Vfx& fx, vec3 at, int grains, double size, double life) {
  fx.let_out({.material = fx.puff, .count = grains, .life = life, .vary = 0.3, .over = 0.12,
              .from = draw::Spray::RING, .extent = {0.05f, float(0.45 * size), 0.9f}, .spread = 70,
              .speed = {0.3, 1.1 * size}, .slowing = {1, 2}, .swirl = 0.3,
              .size = {0.5 * size, 0.9 * size}, .sizes = {0.6, 1.2, 1.6},
              .color = {0.045, 0.022, 0.10, 0.85}, .colors = {{}, {1, 1, 1, 0.8}, {1, 1, 1, 0}},
              .angle = {0, 360}, .spin = {-50, 50}}, at + vec3(0, 0.35f, 0));
  fx.embers(at + vec3(0, 0.4f, 0), grains / 2, life, VIOLET);
}

Task<> step_through_shadow(Stage& on, Ref<DrawnBody> who, vec3 to, int step, Color c) {
  Vfx& fx = on.fx;
  double t = 0;
  for (int k = 0; k < 3 + step; ++k) {  // his shadow stays behind along his way
    co_await after(k ? 0.05 : 0.03);
    t += k ? 0.05 : 0.03;
    if (!who) continue;
    if (const draw::Figure* his = Stage::figure(who)) fx.after_image(fx.worn("dark_double"), *his, 1, 0.55, 1.3, c);
    shroud(fx, who->at, 3, 0.8, 0.5);
  }
  co_await after(std::max(0.0, 0.24 - t));
  shroud(fx, to, 10 + 4 * step, 1, 0.7);
  if (step >= 1) fx.sigil(to, 1.4 + 0.3 * step, c, 0.8, step);
}

Task<> whirl_blades(Stage& on, Ref<DrawnBody> who, double seconds, int step) {
  Vfx& fx = on.fx;
  const Color c = on.color_at(who ? who->at : vec3(0), shadow_color(step));
  for (int k = 0; Stage::figure(who) && k < int(seconds / 0.11); ++k) {
    fx.crescent(who->at + vec3(0, k % 2 ? 1 : 0.85f, 0), on.facing(*who) + 2.1 * k, 1.3 + 0.2 * step, c, 1 + 0.12 * step, k % 2);
    if (k % 2 == 0) fx.dust(who->at, 5 + 2 * step, 0.9, {0.45, 0.4, 0.32, 0.45}, 0.6);
    co_await after(0.11);
  }
  if (step >= 2 && who) fx.ring(who->at, 4 + step, c * 0.6, 0.4);
}

Task<> fight_as_shadow(Stage& on, Ref<DrawnBody> who, vec3 at, double facing, Color color) {
  constexpr double LIFE = 1.15;
  constexpr struct { const char* clip; double from; } BLOWS[] = {{"a_jab", 0}, {"a_hook", 0.3}, {"a_cross", 0.6}};
  const draw::Figure* his = Stage::figure(who);
  if (!his) co_return;
  const mat4 there = placed(at, facing);
  const Color light = Vfx::linear(color) * 1.3;
  Spectre clone(on.fx, his->model, on.fx.worn("dark_double"));
  size_t blow = 0;
  double dt = 0;
  shroud(on.fx, at, 8, 0.9, 0.6);
  for (double t = 0; t < LIFE && (his = Stage::figure(who)); t += dt) {
    if (blow < std::size(BLOWS) && t >= BLOWS[blow].from) {
      clone.play(BLOWS[blow].clip, 1.6, blow ? 0.05 : 0);
      ++blow;
    }
    clone.show(*his, there, light.faded(smoothstep(0, 0.1, t) * (1 - smoothstep(0.9, LIFE, t))), dt);
    dt = co_await next_step();
  }
  shroud(on.fx, at, 8, 0.9, 0.7);
}

Task<> hang_cloud(Stage& on, vec3 at, double radius, double seconds, int step) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  co_await after(0.35);  // the vial flies
  fx.flash(g + vec3(0, 0.5f, 0), 1.2, VENOM, 0.25, 2);
  fx.sigil(g, radius, VENOM * 0.8, seconds, std::max(1, step));
  const draw::Piece mist(fx.let_out({.material = fx.flame, .count = 90 + 25 * step, .life = 2.2, .vary = 0.3, .stream = true,
                                     .from = draw::Spray::RING, .extent = vec3(0, float(0.85 * radius), 0.9f), .spread = 60,
                                     .speed = {0.05, 0.3}, .pull = {0, 0.05f, 0}, .swirl = 0.15,
                                     .size = {1.5, 2.8}, .sizes = {0.7, 1.2},
                                     .colors = {{0.30, 0.16, 0.75, 0}, {0.26, 0.16, 0.62, 0.2}, {0.16, 0.30, 0.36, 0.13}, {0.08, 0.26, 0.20, 0}},
                                     .angle = {0, 360}, .spin = {-25, 25}}, g + vec3(0, 0.25f, 0)));
  for (double left = std::max(0.1, seconds - 1); left > 0; left -= 0.4) {  // it seethes
    fx.embers(g + facing_of(fx.random.real(0, TAU)) * (radius * 0.6 * fx.random.real()), 2, 1, {0.5, 1, 0.55});
    co_await after(0.4);
  }
  fx.scene.stop(mist);
  co_await after(2.3);
}

void burst(Vfx& fx, vec3 at, int step) {
  const vec3 g = fx.ground(at);
  fx.flash(g + vec3(0, 0.8f, 0), 1.6 + 0.2 * step, VENOM, 0.28, 3);
  fx.ring(g, 3 + 0.4 * step, VENOM, 0.45);
  fx.streaks(g + vec3(0, 0.7f, 0), VENOM, 10 + 3 * step, 6, true);
}
}  // namespace

void draw_assassin(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<Vanished>([&](const Vanished& v) {
    const int s = int(v.step);
    shroud(fx, v.at, 14 + 8 * s, 1.2 + 0.1 * s, 0.9 + 0.2 * s);
    fx.flash(v.at + vec3(0, 1, 0), 1.6 + 0.3 * s, {0.5, 0.4, 0.9}, 0.25, 1.5 + s);
    if (s >= 3) fx.sigil(v.at, 2, {0.45, 0.32, 0.95}, 1.2, 3);
  });
  hear.on<ShadowStepped>([&](const ShadowStepped& s) {
    const Color c = on.color_at(s.from, shadow_color(s.step));
    shroud(fx, s.from, 12 + 6 * int(s.step), 1.1, 0.8);
    fx.flash(s.from + vec3(0, 1, 0), 1.3, c * 0.8, 0.2, 1.5);
    DrawnBody* who = on.body(s.who);
    if (!who) return;
    draw_whirl(on, *who, Whirl::FEATHERS, int(s.step));
    fx.run(step_through_shadow(on, who, s.to, int(s.step), c));
  });
  hear.on<ShadowPierced>([&](const ShadowPierced& p) {
    const int s = int(p.step);
    const Color c = on.color_at(p.at, shadow_color(s));
    const vec3 g = fx.ground(p.at);
    fx.crescent(g + vec3(0, 0.9f, 0), p.facing, 3 + 0.5 * s, c, 1 + 0.15 * s);
    fx.crescent(g + vec3(0, 1.1f, 0), p.facing, 3 + 0.5 * s, c, 0.9 + 0.15 * s, true);
    fx.flash(g + vec3(0, 1, 0), 1 + 0.2 * s, c, 0.16, 2.5 + s);
    fx.streaks(g + vec3(0, 1, 0) + facing_of(p.facing) * 0.6f, c, 14 + 6 * s, 7);
    if (s >= 2) fx.ring(g, 3.5 + s, c * 0.6, 0.4);
  });
  hear.on<BladeWhirl>([&](const BladeWhirl& w) { if (DrawnBody* who = on.body(w.who)) fx.run(whirl_blades(on, who, w.seconds, int(w.step))); });
  hear.on<VenomOnBlades>([&](const VenomOnBlades& v) {
    const int s = int(v.step);
    fx.flash(v.at + vec3(0, 1.1f, 0), 1.2 + 0.2 * s, {0.4, 1, 0.45}, 0.25, 1.5 + s);
    fx.embers(v.at, 16 + 10 * s, 0.9, {0.45, 1, 0.5});
    if (s >= 2) fx.spiral(v.at, {0.45, 1, 0.55}, 0.8, 2.2);
  });
  hear.on<ShadowClones>([&](const ShadowClones& c) {
    DrawnBody* who = on.body(c.who);
    for (const CloneAt& spot : c.clones) if (who) fx.run(fight_as_shadow(on, who, fx.ground(spot.at), spot.facing, shadow_color(c.step)));
  });
  hear.on<VenomCloudLaid>([&](const VenomCloudLaid& v) { fx.run(hang_cloud(on, v.at, v.radius, v.seconds, int(v.step))); });
  hear.on<VenomBurst>([&](const VenomBurst& v) { burst(fx, v.at, int(v.step)); });
}

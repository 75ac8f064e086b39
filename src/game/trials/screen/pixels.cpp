#include "game/trials/screen/pixels.h"
#include "game/fight/effects/screen/stage.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/trials/effects.h"

void pixels::show(Vfx& fx, const vec3& at, double side, int number) {
  if (distance(at, fx.scene.watched) < 2.5) return;  // it would hide everything else
  Batch& all = fx.lights.batch("event pixels", [](draw::Art& art) { return art.shape(draw::box(), draw::Material("plain unlit shadowless")); });
  all.add(draw::Copy(at, side, {1, 0, 0, 0}, Vfx::linear(number % 2 ? CYAN : MAGENTA) * 2.4), side);
}

Task<> pixels::burst(Vfx& fx, vec3 at, int count, double speed, double life, double side) {
  struct Pixel { vec3 at, speed; };
  std::vector<Pixel> all;
  for (int i = 0; i < (fx.light ? count / 2 : count); ++i) {
    const double x = fx.random.real(-1, 1), y = fx.random.real(0.2, 1.4), z = fx.random.real(-1, 1);
    all.push_back({at, normal(vec3(float(x), float(y), float(z))) * float(speed * fx.random.real(0.5, 1.2))});
  }
  for (double t = 0; t < life;) {
    for (size_t i = 0; i < all.size(); ++i) {
      const Pixel& p = all[i];
      if (modulo(7 * t + 0.37 * double(i), 1) >= 0.15 && t <= life * fx.random.real(0.6, 1)) show(fx, p.at, side, int(i));
    }
    const double dt = co_await next_step();
    t += dt;
    for (Pixel& p : all) {
      p.speed.y -= float(9 * dt);
      p.at += p.speed * float(dt);
      const float floor = fx.ground(p.at).y + float(side / 2);
      if (p.at.y >= floor) continue;
      p.at.y = floor;
      p.speed *= 0.3f;
    }
  }
}

namespace {
constexpr Color DAYLIGHT{1, 0.95, 0.8}, GRAVE{0.45, 1, 0.65}, PALE{0.85, 1, 0.92};

/// His figure climbs out of the earth, slowly at first and at the end.
Task<> climb(Vfx& fx, Ref<DrawnBody> who) {
  constexpr double LASTS = 1.3, DEEP = 1.9;
  for (double t = 0; who && t < LASTS;) {
    if (draw::Thing body = who->thing()) body.place(body.at() - vec3(0, float(DEEP * (1 - smoothstep(0, LASTS, t))), 0));
    const double dt = co_await next_step();
    t += dt;
  }
}
void rise(Vfx& fx, const vec3& at) {
  const vec3 g = fx.ground(at);
  fx.crack(g, 1.9, 1.8);
  fx.dust(g, 26, 1.6, {0.12, 0.14, 0.12, 0.7}, 1.3);
  fx.pillar(g, 0.9, 5, GRAVE * 0.6, 1);
  fx.embers(g, 30, 1.6, GRAVE);
  fx.flash(g + vec3(0, 0.6f, 0), 2, GRAVE, 0.4, 3);
  for (int i = 0; i < 3; ++i) fx.lightning(g + vec3(0, 0.1f, 0), fx.ground(g + facing_of(fx.random.real(0, TAU)) * 2.2f) + vec3(0, 0.05f, 0), GRAVE, 0.35);
}
}  // namespace

void draw_event_effects(Screen& s) {
  Vfx& fx = s.fight->vfx;
  Effects& hear = s.fight->effects;
  const Stage& on = *s.fight->stage;
  hear.on<GlitchPulse>([&](const GlitchPulse& p) {
    const vec3 g = fx.ground(p.at);
    fx.ring(g, p.reach, pixels::MAGENTA, 0.5);
    fx.ring(g, 0.7 * p.reach, pixels::CYAN, 0.4);
    fx.flash(g + vec3(0, 2, 0), 2.5, pixels::MAGENTA, 0.25, 4);
    fx.run(pixels::burst(fx, g + vec3(0, 2.4f, 0), 26, 7, 1.1, 0.22));
    on.sound(g, "swing", 2, 0.5);
  });
  hear.on<CoreDown>([&](const CoreDown& c) {
    const vec3 g = fx.ground(c.at);
    fx.flash(g + vec3(0, 1.8f, 0), 4, pixels::CYAN, 0.5, 6);
    fx.pillar(g, 1.2, 16, pixels::MAGENTA, 1);
    fx.ring(g, 9, pixels::CYAN, 0.7);
    fx.crack(g, 2.4, 2);
    fx.run(pixels::burst(fx, g + vec3(0, 1.6f, 0), 60, 9, 1.8, 0.3));
    on.sound(g, "hit", 4, 0.5);
    on.jolt(g, 0.25, 20);
  });
  hear.on<GlitchHealed>([&](const GlitchHealed& h) {
    const vec3 g = fx.ground(h.at);
    fx.ring(g, h.reach, DAYLIGHT, 1.6);
    fx.flash(g + vec3(0, 3, 0), 8, DAYLIGHT, 0.8, 10);
    fx.run(pixels::burst(fx, g + vec3(0, 4, 0), 80, 11, 2.2, 0.3));
  });
  hear.on<StrigoiRises>([&](const StrigoiRises& r) {
    rise(fx, r.at);
    on.sound(r.at, "hit", 0, 0.45);
    if (Mob* m = s.fight->mobs.find(r.monster)) fx.run(climb(fx, m));
  });
  hear.on<StrigoiRests>([&](const StrigoiRests& r) {
    const vec3 g = fx.ground(r.at);
    fx.pillar(g, 0.7, 9, PALE, 1.2);
    fx.flash(g + vec3(0, 1.2f, 0), 2.4, PALE, 0.5, 4);
    fx.spiral(g, GRAVE, 0.9, 5);
    fx.embers(g, 40, 2, {0.8, 1, 0.9});
  });
}

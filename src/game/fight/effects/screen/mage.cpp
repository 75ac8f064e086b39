// The mage: letters that carry him, ice that whips, walls of fire, and the bird that hunts.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/matter.h"
#include "game/fight/effects/screen/whirl.h"
#include "game/fight/skills/effects.h"
#include "game/land/scenery/screen/place.h"
#include "game/people/player/player.h"

namespace {
constexpr Color ICE{0.62, 0.85, 1}, FIRE{1, 0.45, 0.15}, COALS{1, 0.45, 0.12};

struct Ash { double until = -1; };  // in his pockets, on the effects' clock

void blink(Stage& on, const MageBlinked& b) {
  Vfx& fx = on.fx;
  const int s = int(b.step);
  const Color c = s ? Color(0.55, 0.65, 1).toward(Stage::step_color(s), 0.5) : Color(0.55, 0.65, 1);
  DrawnBody* who = on.body(b.who);
  const bool written = who && who->figure() && who->who->player()->klass == "mag";
  if (written) draw_written(on, *who, b.from, b.to, s);
  for (const vec3 at : {b.from, b.to}) {
    if (!written) {
      fx.flash(at + vec3(0, 1, 0), 1.8 * (1 + 0.2 * s), c, 0.25, 2.5 + s);
      fx.streaks(at + vec3(0, 1, 0), c, 12 + 8 * s, 4 + s);
    }
    if (s >= 1) fx.sigil(at, 1.2 + 0.3 * s, c, 0.8, s);
  }
  const vec3 up(0, 1, 0);
  if (s >= 2) fx.beam(b.from + up, b.to + up, c, 0.35, 0.35 + 0.1 * s);
  for (const float high : {1.f, 1.3f, 1.6f}) if (s >= 3) fx.lightning(b.from + up * high, b.to + up, c, 0.3);
}

Task<> storm(Stage& on, vec3 at, double seconds, int step) {
  Vfx& fx = on.fx;
  const vec3 g = fx.ground(at);
  const double rad = 6 + 0.5 * step;
  fx.sigil(g, rad, ICE, seconds, std::max(1, step));
  const auto blown = [&](draw::Spray s, double high) {
    s.stream = true;
    s.from = draw::Spray::BOX;
    s.extent = vec3(float(0.8 * rad), 0.5f, float(0.8 * rad));
    s.way = {0.6f, -1, 0.2f};
    s.spread = 15;
    return draw::Piece(fx.let_out(s, g + vec3(0, float(high), 0)));
  };
  const draw::Piece flakes = blown({.material = fx.drop, .count = 260 + 60 * step, .life = 1.1,
                                    .speed = {4, 8}, .pull = {1.5f, -5, 0.5f}, .swirl = 1.2, .size = {0.10, 0.26},
                                    .color = {1.5, 1.7, 1.9, 0.95}}, 6);
  const draw::Piece needles = blown({.material = fx.streak, .count = 50 + 15 * step, .life = 0.7, .speed = {9, 13},
                                     .size = {0.03, 0.06}, .color = Vfx::linear(ICE) * 1.6, .stretch = 12}, 6);
  const draw::Piece drift(fx.let_out({.material = fx.puff, .count = 26, .life = 1.8, .vary = 0.3, .stream = true,
                                      .from = draw::Spray::RING, .extent = {1, float(0.85 * rad), 0.8f}, .way = {1, 0.1f, 0.3f}, .spread = 25,
                                      .speed = {1.5, 3}, .orbit = 0.12, .size = {1.8, 3.2}, .sizes = {0.8, 1.4},
                                      .color = {1, 1.05, 1.15, 0.11}, .colors = {{1, 1, 1, 0}, {}, {1, 1, 1, 0}},
                                      .angle = {0, 360}}, g + vec3(0, 0.3f, 0)));
  for (double t = 0; t < seconds; t += 0.5) {
    fx.ring(g, rad, ICE * 0.7, 0.45);
    co_await after(0.5);
  }
  for (const draw::Piece* p : {&flakes, &needles, &drift}) fx.scene.stop(*p);
  co_await after(1.8);
}

Task<> wall_of_fire(Stage& on, vec3 at, double facing, double seconds, int step) {
  Vfx& fx = on.fx;
  const double half = 4.5 + 0.5 * step;
  const vec3 g = fx.ground(at), f = facing_of(facing), side(f.z, 0, -f.x);
  constexpr int TONGUES = 15;
  std::array<vec3, 2 * TONGUES> feet;
  for (size_t i = 0; i < feet.size(); ++i) {
    const double aside = 2 * (double(i % TONGUES) + fx.random.real(0.2, 0.8)) / TONGUES - 1;
    feet[i] = fx.ground(g + side * (half * aside) + f * (i < TONGUES ? 0.15 : -0.2));
  }
  draw::Spray sparks{.material = fx.spark, .count = 60 + 20 * step, .life = 1.1, .vary = 0.5, .stream = true,
                     .from = draw::Spray::BOX, .extent = {float(half), 0.1f, 0.25f}, .spread = 14,
                     .speed = {2.5, 4.5}, .pull = {0, 1, 0}, .swirl = 0.5, .size = {0.03, 0.09}, .sizes = {1, 0.3},
                     .color = Vfx::linear(COALS) * 4};
  draw::Piece embers(fx.let_out(sparks, g));
  embers.turn(facing);
  for (double t = 0; t < seconds + 0.7;) {
    const double lives = smoothstep(0, 0.25, t) * (1 - smoothstep(seconds, seconds + 0.7, t));
    for (size_t i = 0; i < feet.size(); ++i) {
      const double own = modulo(double(i) * 0.618, 1.0), leap = 0.85 + 0.25 * std::sin(7 * t + 20 * own);
      const double high = (2.1 + 0.9 * own + 0.15 * step) * leap * (0.35 + 0.65 * lives);
      matter::tongue(fx, feet[i] - vec3(0, 0.15f, 0), vec2(float(1.5 + 0.5 * own), float(high)), lives, own * 10);
    }
    for (const double x : {-0.6, 0.0, 0.6}) {
      const double flickers = 2.5 + 0.8 * std::sin(13 * t + x) + 0.5 * std::sin(7 * t);
      fx.lights.lamp(g + side * (half * x) + vec3(0, 1.2f, 0), Vfx::linear(FIRE) * (lives * flickers), 1.3 * half);
    }
    if (t >= seconds && embers) fx.scene.stop(embers);
    const double dt = co_await next_step();
    t += dt;
  }
  co_await after(1);
}

/// A wing of fire: its root at 0, spread along +x, feathers towards -z.
draw::Mesh wing_mesh() {
  constexpr int ALONG = 12, ACROSS = 4;
  draw::Mesh m;
  for (int i = 0; i <= ALONG; ++i)
    for (int k = 0; k <= ACROSS; ++k) {
      const double x = double(i) / ALONG, z = double(k) / ACROSS, deep = 1.05 * std::sin(PI * std::pow(0.18 + 0.8 * x, 0.8)) + 0.12;
      m.add({1.9 * x, 0.35 * std::sin(PI * x) - 0.1 * z, 0.35 * std::sin(PI * x * 0.9) - deep * z - 0.5 * x * x}, {0, 1, 0}, {x, z});
      if (i && k) {
        const u32 n = u32(i * (ACROSS + 1) + k), before = n - u32(ACROSS + 1);
        m.quad(before - 1, before, n, n - 1);
      }
    }
  return m;
}
void bird(Vfx& fx, vec3 at, vec3 way, double t, double size, double seen) {
  Batch& wings = fx.lights.batch("phoenix", [](draw::Art& art) {
    return art.shape(wing_mesh(), draw::Material("phoenix", {}, draw::Material::LIGHTS));
  });
  const Color light(1, 1, 1, seen);
  const mat4 body = placed(at, facing(way), size);
  const double flap = 0.55 * std::sin(18 * t) + 0.15;
  for (const float side : {1.f, -1.f}) {
    const mat4 wing = body * glm::scale(mat4(1), vec3(side, 1, 1)) * glm::rotate(mat4(1), float(flap), vec3(0, 0, 1));
    wings.add(draw::Copy(wing, light, vec4(0, side, 0, 0)), 3 * size);
  }
  for (const float spread : {-0.45f, 0.f, 0.45f}) {
    const mat4 tail = body * glm::rotate(mat4(1), float(PI / 2 + spread), vec3(0, 1, 0)) * glm::scale(mat4(1), vec3(0.9f, 0.6f, 0.32f));
    wings.add(draw::Copy(tail, light, vec4(0.5f, spread, 0, 0)), 3 * size);
  }
  fx.lights.glow(at + way * (0.25f * float(size)), 1.3 * size, Vfx::linear({1, 0.6, 0.2}) * (2.4 * seen));
  fx.lights.glow(at + way * (0.6f * float(size)) + vec3(0, 0.12f, 0), 0.5 * size, Color(1.6, 1.2, 0.6) * seen);  // its head
  fx.lights.lamp(at, Vfx::linear(FIRE) * (5 * seen), 9);
}

Task<> hunt(Stage& on, PhoenixHunts h) {
  Vfx& fx = on.fx;
  const Ref<DrawnBody> who = on.body(h.who);
  vec3 from = h.from;
  double before = 0, t = 0, trail = 0;
  for (size_t i = 0; i < std::min(h.strikes.size(), h.times.size()); ++i) {
    const vec3 to = h.strikes[i];
    const double leg = std::max(0.12, h.times[i] - before);
    fx.flash(from, 1.6, FIRE, 0.25, 4);
    for (double at = 0; at < leg;) {
      const double x = at / leg;
      const vec3 now = glm::mix(from, to, float(x)) + vec3(0, float(0.8 * std::sin(PI * x)), 0);
      bird(fx, now, normal(to - from), t, 1.5, 1);
      const double dt = co_await next_step();
      at += dt, t += dt;
      if ((trail -= dt) > 0) continue;
      trail = 0.04;
      fx.let_out({.material = fx.flame, .count = 3, .life = 0.5, .vary = 0.4,
                  .from = draw::Spray::BALL, .extent = vec3(0.5f), .spread = 180, .speed = {0.1, 0.6}, .pull = {0, 1, 0},
                  .size = {0.4, 0.8}, .sizes = {1, 0.3},
                  .color = {2.2, 0.6, 0.08, 0.7}, .colors = {{}, {0.5, 0.25, 0.2, 0}}, .angle = {0, 360}}, now);
    }
    fx.flash(to, 3, FIRE, 0.35, 6);
    fx.streaks(to, FIRE, 18, 8, true);
    on.jolt(to, 0.35, 16);
    before = h.times[i], from = to;
  }
  for (double at = 0; who && at < 0.35;) {  // home, smaller
    const vec3 home = who->at + vec3(0, 1.2f, 0);
    const vec3 now = glm::mix(from, home, float(at / 0.35)) + vec3(0, float(0.6 * std::sin(PI * at / 0.35)), 0);
    bird(fx, now, normal(home - from + vec3(0, 0, 1e-3f)), t, 1, 1);
    const double dt = co_await next_step();
    at += dt, t += dt;
  }
  if (!who) co_return;
  fx.flash(who->at + vec3(0, 1.1f, 0), 2, FIRE, 0.3, 4);
  const double ends = fx.clock + std::max(0.5, h.ash - before - 0.35);
  who->who->pockets.of<Ash>().until = ends;
  while (who && who->who->pockets.of<Ash>().until == ends && fx.clock < ends) {  // a later hunt has a glow of its own
    fx.embers(who->at, 5, 0.9, COALS);
    co_await after(0.2);
  }
}

void rise(Stage& on, const Reborn& r) {
  Vfx& fx = on.fx;
  if (DrawnBody* who = on.body(r.who)) who->who->pockets.of<Ash>().until = -1;
  const vec3 g = fx.ground(r.at);
  fx.pillar(g, 1.4, 9, FIRE, 0.9);
  fx.flash(g + vec3(0, 1.2f, 0), 4, FIRE, 0.4, 8);
  fx.ring(g, 6.5, FIRE, 0.7);
  fx.streaks(g + vec3(0, 0.6f, 0), FIRE, 30, 9, true);
  fx.embers(g, 40, 1.4, COALS);
  on.jolt(g, 0.45, 16);
}
}  // namespace

void draw_mage(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<MageBlinked>([&](const MageBlinked& b) { blink(on, b); });
  hear.on<BlizzardLaid>([&](const BlizzardLaid& b) { fx.run(storm(on, b.at, b.seconds, int(b.step))); });
  hear.on<FirewallLaid>([&](const FirewallLaid& f) { fx.run(wall_of_fire(on, f.at, f.facing, f.seconds, int(f.step))); });
  hear.on<PhoenixHunts>([&](const PhoenixHunts& p) { if (on.body(p.who)) fx.run(hunt(on, p)); });
  hear.on<Reborn>([&](const Reborn& r) { if (on.body(r.who)) rise(on, r); });
}

// The warrior: his double, the wall that he holds, the sword that falls, the charge out of the fire.
#include <glm/gtc/matrix_transform.hpp>
#include "game/fight/effects/screen/families.h"
#include "game/fight/skills/effects.h"
#include "game/land/scenery/screen/place.h"
#include "game/people/player/screen/seen.h"

namespace {
mat4 moved(const mat4& from, vec3 by, double size = 1) { return from * glm::translate(mat4(1), by) * glm::scale(mat4(1), vec3(float(size))); }
Color own_color(i64 step) { return Stage::step_color(std::max(1, int(step))); }

Task<> double_of(Stage& on, Ref<DrawnBody> who, Color color, std::string move) {
  const draw::Figure* his = Stage::figure(who);
  if (!his) co_return;
  std::string clip = his->playing();
  double rate = who->who->pockets.of<Reported>().rate, start = std::max(0.0, his->position() - 0.1 * rate);  // a moment behind him
  if (his->has(move) && clip != move) clip = move, rate = 1, start = 0;
  if (clip.empty()) co_return;
  Spectre twin(on.fx, his->model);
  twin.play(clip, rate);
  twin.bones->seek(start);
  const double life = clamp((his->length(clip) - start) / std::max(0.1, rate), 0.4, 1.8);
  const Color light = Vfx::linear(color) * 1.3;
  double dt = 0;
  for (double t = 0; t < life; t += dt) {
    his = Stage::figure(who);
    if (!his) co_return;
    const double x = t / life;
    twin.show(*his, moved(his->thing.whole(), {0, 0, -0.45f}, 1.06), light.faded(smoothstep(0, 0.12, x) * std::pow(1 - x, 1.2)), dt);
    dt = co_await next_step();
  }
}

Task<> hold_wall(Stage& on, Ref<DrawnBody> who, double seconds, Color color) {
  Batch& walls = on.fx.lights.batch("rampart", [](draw::Art& art) {
    return art.shape(draw::sphere(1, 2, 32, 16), draw::Material("rampart", {}, draw::Material::LIGHTS));
  });
  const Color light = Vfx::linear(color) * 1.4;
  for (double t = 0; who && t < seconds;) {
    const double facing = on.facing(*who), grown = smoothstep(0, 0.2, t);
    const vec3 before_him = who->at + facing_of(facing) * 1.05f + vec3(0, 1.1f, 0);
    const mat4 at = placed(before_him, facing) * glm::scale(mat4(1), vec3(1.35f, 1.25f, 0.32f) * grown);
    walls.add(draw::Copy(at, light.faded((0.8 + 0.2 * std::sin(9 * t)) * (1 - smoothstep(seconds - 0.25, seconds, t)))), 1.4);
    on.fx.lights.lamp(before_him, light * 0.8, 4);
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> thirst(Stage& on, Ref<DrawnBody> who, double seconds) {
  constexpr Color C{0.45, 0.62, 1};
  if (!Stage::figure(who)) co_return;
  for (const double grow : {1.2, 1.35, 1.5}) on.fx.after_image(*who->figure(), grow, 0.45, 1.2, C);
  on.fx.ring(who->at, 6, C, 0.5);
  for (double t = 0; Stage::figure(who) && t < seconds; t += 0.22) {
    on.fx.after_image(*who->figure(), 1.04, 0.3, 0.7, C);
    on.fx.embers(who->at, 3, 0.8, C);
    co_await after(0.22);
  }
}

/// Its point is where it stands.
draw::Mesh sword_mesh() {
  const auto up = [](double by) { return glm::translate(mat4(1), vec3(0, float(by), 0)); };
  draw::Mesh m;
  constexpr struct { double x, light; } ACROSS[] = {{-1, 1}, {-0.78, 0.9}, {-0.7, 0.2}, {-0.14, 0.3}, {0, 1}, {0.14, 0.3}, {0.7, 0.2}, {0.78, 0.9}, {1, 1}};
  constexpr u32 COLUMNS = u32(std::size(ACROSS));
  for (const float side : {-1.f, 1.f})  // edges and a ridge of light
    for (const double y : {0.0, 0.25, 0.6, 1.0, 3.4, 3.8}) {
      const double half = 0.3 * std::min(1.0, std::sqrt(y)) * (y > 3.5 ? 1.15 : 1);
      for (const auto& [x, light] : ACROSS) {
        const vec3 at(float(x * half), float(y), side * float(0.28 * half * (1 - std::abs(x))));
        m.add(at, normal(vec3(float(x), 0, side)), {x, y}, Color(1, 1, 1) * light);
      }
      const u32 n = u32(m.corners.size()) - COLUMNS;
      for (u32 i = 1; y > 0 && i < COLUMNS; ++i) m.quad(n + i - 1, n + i, n + i - COLUMNS, n + i - 1 - COLUMNS);
    }
  m.join(draw::cone(0.05, 0.09, 0.8, 8), up(3.85) * glm::rotate(mat4(1), float(PI / 2 - 0.12), vec3(0, 0, 1)) * up(0.4));
  m.join(draw::cone(0.05, 0.09, 0.8, 8), up(3.85) * glm::rotate(mat4(1), float(0.12 - PI / 2), vec3(0, 0, 1)) * up(0.4));
  m.join(draw::cone(0.06, 0.07, 0.75, 8), up(4.25), {0.4, 0.42, 0.5});
  for (const double y : {4.05, 4.25, 4.45}) m.join(draw::torus(0.05, 0.1, 14, 6), up(y));
  m.join(draw::sphere(0.13, 0.26, 12, 8), up(4.7));
  return m;
}

Task<> execution(Stage& on, vec3 at, int step) {
  Vfx& fx = on.fx;
  Batch& swords = fx.lights.batch("sword of light", [](draw::Art& art) {
    return art.shape(sword_mesh(), draw::Material("halo two_sided", {}, draw::Material::LIGHTS));
  });
  const Color c = own_color(step), light = Vfx::linear(c) * 2.2;
  const vec3 g = fx.ground(at);
  const double broadside = facing(fx.scene.watched - g);  // to whoever looks
  fx.beam(g + vec3(0, 9, 0), g + vec3(0, 0.2f, 0), c, 0.35, 0.45);
  const auto show = [&](double high, double seen) {
    const mat4 now = placed(g + vec3(0, float(high), 0), broadside);
    swords.add(draw::Copy(now, light.faded(seen) * 1.4, vec4(0.7f, 0, 0, 0)), 5);
    fx.lights.lamp(g + vec3(0, float(high + 2), 0), light * seen, 7);
  };
  for (double t = 0; t < 0.24;) {
    show(mix(8, -0.6, sqr(t / 0.24)), std::min(1.0, t / 0.1));
    const double dt = co_await next_step();
    t += dt;
  }
  fx.flash(g + vec3(0, 0.6f, 0), 2, c, 0.3, 4);
  fx.ring(g, 5.5, c, 0.6);
  fx.crack(g, 2.4, 1.2);
  fx.streaks(g + vec3(0, 0.4f, 0), c, 14, 7, true);
  on.jolt(g, 0.3, 14);
  for (double t = 0; t < 0.55;) {
    show(-0.6, 1 - t / 0.55);
    const double dt = co_await next_step();
    t += dt;
  }
}

struct Bit { vec3 at, speed; float age, angle; };
constexpr double BITS_LIFE = 2.2;

void fall(Vfx& fx, Batch& batch, std::span<Bit> bits, double dt) {
  for (Bit& b : bits) {
    if (b.age >= BITS_LIFE) continue;
    b.age += float(dt);
    const float ground = fx.ground(b.at).y + 0.015f;
    if (b.at.y > ground) {
      b.speed.y -= 9 * float(dt);
      b.at += b.speed * dt;
      b.angle += 12 * float(dt);
    }
    b.at.y = std::max(b.at.y, ground);
    const double heat = clamp(1 - b.age / BITS_LIFE, 0, 1);
    batch.add(draw::Copy(b.at, std::min(1.0, 6 * heat), glm::angleAxis(b.angle, normal(vec3(0.3f, 1, 0.2f))), {}, vec4(float(heat), 0, 0, 0)), 0.1);
  }
}

Task<> glow_and_charge(Stage& on, Ref<DrawnBody> who, int step) {
  constexpr double RISES = 0.12, CHARGES = 0.62, COOLS = 1.1, LIFE = RISES + CHARGES + COOLS;
  Vfx& fx = on.fx;
  Batch& metal = fx.lights.batch("hot bits", [](draw::Art& art) { return art.shape(draw::box(vec3(0.06f, 0.03f, 0.05f)), draw::Material("ingot")); });
  if (!Stage::figure(who)) co_return;
  Vfx::Image skin = fx.image(fx.worn("forge"), who->figure()->model.get());
  std::array<Bit, 48> bits;
  bits.fill({vec3(0), vec3(0), float(BITS_LIFE), 0});
  size_t next = 0;
  vec3 was(0);
  double sheds = 0, dt = 0;
  for (double t = 0; t < LIFE; t += dt) {
    const draw::Figure* his = Stage::figure(who);
    if (!his) break;
    const double heat = clamp(t < RISES ? t / RISES : 1 - std::max(0.0, t - RISES - CHARGES) / COOLS, 0, 1) * (1 + 0.08 * step);
    skin->take(*his, *his);
    skin->thing.place(his->thing.whole());
    skin->light(Color(heat * (0.92 + 0.08 * std::sin(40 * t)), 0, 0));
    fx.lights.lamp(who->at + vec3(0, 1, 0), Vfx::linear({1, 0.45, 0.12}) * (2.5 * heat), 5);
    if (t < RISES + CHARGES + 0.1 && (sheds -= dt) <= 0) {
      sheds = 0.05;
      fx.embers(who->at + vec3(0, 0.3f, 0), 4 + step, 0.7, {1, 0.5, 0.12});
      if (t > 0 && distance(who->at, was) > 0.05) {
        fx.streaks(who->at + vec3(0, 1, 0), {1, 0.6, 0.2}, 5, 4, true);
        for (int i = 0; i < 2; ++i) {
          const auto any = [&fx](double a, double b) { return float(fx.random.real(a, b)); };
          const vec3 from(any(-0.3, 0.3), any(0.6, 1.5), any(-0.3, 0.3)), speed(any(-1, 1), any(0.5, 2), any(-1, 1));
          bits[next++ % bits.size()] = {who->at + from, speed, 0, any(0, TAU)};
        }
      }
    }
    was = who->at;
    fall(fx, metal, bits, dt);
    dt = co_await next_step();
  }
  skin.reset();
  for (double t = 0; t < 1.2; t += dt) {  // the last pieces cool where they lie
    fall(fx, metal, bits, dt);
    dt = co_await next_step();
  }
}
}  // namespace

void draw_twin(Stage& on, DrawnBody& who, Color color, std::string move) {
  if (who.figure()) on.fx.run(double_of(on, who, color, std::move(move)));
}
void draw_forge_dash(Stage& on, DrawnBody& who, int step) {
  if (who.figure()) on.fx.run(glow_and_charge(on, who, step));
}

void draw_warrior(Stage& on) {
  Vfx& fx = on.fx;
  Effects& hear = on.reports;
  hear.on<BastionUp>([&](const BastionUp& b) {
    DrawnBody* who = on.body(b.who);
    if (!who) return;
    fx.sigil(who->at, 1.8, own_color(b.step), 1.2, std::max(1, int(b.step)));
    fx.run(hold_wall(on, who, b.seconds, own_color(b.step)));
  });
  hear.on<FrenzyOn>([&](const FrenzyOn& f) { if (DrawnBody* who = on.body(f.who)) fx.run(thirst(on, who, f.seconds)); });
  hear.on<OnWatch>([&](const OnWatch& w) {
    DrawnBody* who = on.body(w.who);
    if (!who) return;
    fx.ring(who->at, 2.6, own_color(w.step), 0.9);
    fx.flash(who->at + vec3(0, 1.2f, 0) + on.ahead(*who) * 0.5f, 0.6, own_color(w.step), 0.35, 1.5);
  });
  hear.on<Riposted>([&](const Riposted& r) {
    const Color c = own_color(r.step);
    fx.crescent(r.at - vec3(0, 0.6f, 0), r.facing, 5, c, 1.6);
    fx.flash(r.at, 1.2, c, 0.25, 3);
    fx.streaks(r.at, c, 10, 6, true);
  });
  hear.on<Executed>([&](const Executed& e) { fx.run(execution(on, e.at, int(e.step))); });
  hear.on<TwinCut>([&](const TwinCut& t) {
    constexpr Color C{0.5, 0.75, 1};
    DrawnBody* who = on.body(t.who);
    if (!who) return;
    draw_twin(on, *who, C);
    fx.crescent(who->at + vec3(0, 0.9f, 0), on.facing(*who), 4, C, 1.3, true);
  });
}

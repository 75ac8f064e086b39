/*
 * Builds a blocky, digital style out of the shared effects: tumbling cubes, torn bars, pixel
 * grids, tendrils and lasers. The public functions turn named colours into light where needed,
 * then queue a coroutine with Vfx::run() or call flash(), beam() and streaks(). The coroutines add
 * their cubes, bars, signs and ribbons to the lights again in each frame. Single cubes and bars
 * close to the eye are left out so that they don't cover the view.
 */
#include "game/fight/effects/screen/voxels.h"
#include <glm/gtc/matrix_transform.hpp>

namespace voxels {
namespace {
Batch& cubes(Vfx& fx) {
  return fx.lights.batch("voxels", [](draw::Art& art) { return art.shape(draw::box(), draw::Material("voxel")); });
}
/// What is so near the eye would hide everything else.
bool in_the_way(const Vfx& fx, vec3 at) { return distance(at, fx.scene.watched) < 3; }
// Each cycle starts dark for 35 % and is lit for the rest; `rate` is in cycles per second.
bool blinks(double t, double rate) { return modulo(rate * t, 1.0) > 0.35; }

struct Bit { vec3 at, speed, axis; float size, life, spin, floor; };
constexpr size_t MOST = 48;

// At most MOST bits fly, however many are asked for. All share one floor height, taken below the
// start, so they don't follow slopes.
Task<> tumble(Vfx& fx, vec3 from, int count, Color core, double size, Color edge) {
  std::array<Bit, MOST> bits;
  const size_t n = std::min(size_t(count), MOST);
  const float floor = fx.ground(from).y + 0.05f;
  double lasts = 0, dt = 0;
  for (size_t i = 0; i < n; ++i) {
    // The upward push of 0.85 outweighs the random part of at most 0.45, so each bit starts
    // upwards and the vector is never zero.
    const vec3 way = normal(fx.any_way() * vec3(1, 0.45f, 1) + vec3(0, 0.85f, 0));
    const double speed = fx.random.real(2, 4.2), large = size * fx.random.real(0.6, 1.3), life = fx.random.real(0.45, 0.75), spin = fx.random.real(4, 12);
    bits[i] = {from, way * speed, normal(fx.any_way() + vec3(0, 1e-3f, 0)), float(large), float(life), float(spin), floor};
    lasts = std::max(lasts, life);
  }
  // `dt` is 0 in the first pass, so the bits are shown where they start before they move. The loop
  // lasts as long as the longest-lived bit.
  for (double t = 0; t < lasts; t += dt) {
    for (size_t i = 0; i < n; ++i) {
      Bit& b = bits[i];
      const double x = t / b.life;
      b.speed.y -= float(11 * dt);
      b.at += b.speed * dt;
      // Bounces just while falling, or a bit already on its way up would be turned down again. It
      // keeps half its sideways speed and 35 % of its fall.
      if (b.at.y < b.floor && b.speed.y < 0) b.at.y = b.floor, b.speed *= vec3(0.5f, -0.35f, 0.5f);
      // Bits flicker in the last 40 % of their life. Skipping comes after the movement, so a dark
      // bit still flies on.
      if (x >= 1 || (x >= 0.6 && !blinks(t, 24))) continue;
      const quat turn = glm::angleAxis(float(b.spin * t), b.axis);
      // The fourth power holds the size for long and then drops it: 94 % at half the life, 34 % at
      // nine tenths.
      cube(fx, b.at, b.size * (1 - sqr(sqr(x))), turn, i % 3 ? core : CYAN, i % 2 ? edge : CYAN);
    }
    dt = co_await next_step();
  }
}

struct Bar { vec3 at; vec2 size; float life; Color light; };
Task<> tear_picture(Vfx& fx, vec3 at, Color color, double life, double size) {
  Batch& bars = fx.lights.batch("bars", [](draw::Art& art) { return art.shape(draw::quad(), draw::Material("bar", {}, draw::Material::LIGHTS)); });
  const Color colors[] = {Vfx::linear({1, 0.1, 0.35}), Vfx::linear({0.15, 1, 0.6}), Vfx::linear({0.15, 0.55, 1}), Vfx::linear(color) * 1.6};
  std::array<Bar, 19> all;
  for (size_t i = 0; i < all.size(); ++i) {
    // The first 11 are wide bars, the other 8 small squares, scattered closer in height but wider
    // to the sides.
    const bool wide = i < 11;
    const vec3 off = fx.any_way() * (wide ? vec3(0.35f, 0.75f, 0.35f) : vec3(0.6f, 0.65f, 0.6f));
    const double x = fx.random.real(), y = fx.random.real(), lasts = fx.random.real(0.4, 1);
    const vec2 wide_one(float(0.35 + 0.95 * x), float(0.035 + 0.085 * y)), small_one(float(0.06 + 0.1 * x));
    all[i] = {at + off * size, (wide ? wide_one : small_one) * size, float(life * lasts), colors[(wide ? i : i + 1) % 4]};
  }
  for (double t = 0; t < life;) {
    for (size_t i = 0; i < all.size(); ++i) {
      const Bar& b = all[i];
      // The offset of 0.013 s per bar is 0.39 of a blink, so neighbours don't flicker together.
      if (t > b.life || in_the_way(fx, b.at) || !blinks(t + 0.013 * double(i), 30)) continue;
      draw::Copy c(b.at, 1, {1, 0, 0, 0}, b.light * 1.4);
      // The copy is made at size 1 without a turn; its width and height are then set apart, which
      // one size couldn't do.
      c.x.x = b.size.x, c.y.y = b.size.y;
      bars.add(c, 1);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> lay_grid(Vfx& fx, LitGround on, Color light, double life, int detail) {
  const double rises = std::min(0.15, 0.2 * life);
  for (double t = 0; t < life;) {
    // With a life of 3 s the grid is bright by 0.15 s, dims to 35 % between 0.4 and 1.2 s, and
    // fades out from 1.8 s on.
    const double calm = life > 2 ? mix(1, 0.35, smoothstep(0.4, 1.2, t)) : 1;  // who fights on it is to be seen
    fx.lights.sign(Sign::PIXELS, on, light * (calm * smoothstep(0, rises, t) * (1 - smoothstep(0.6 * life, life, t))), 1, 0, detail);
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> grow(Vfx& fx, vec3 from, vec3 to, Color light, double life) {
  std::array<vec3, 19> line;
  const double lift = 0.3 * distance(from, to), phase = fx.random.real(0, TAU);
  for (double t = 0; t < life;) {
    // The tip reaches `to` after a third of the life. All 19 points are spread over the part grown
    // so far.
    const double x = t / life, grown = std::min(1.0, 3 * x);
    for (size_t i = 0; i < line.size(); ++i) {
      // The sine makes sway and lift vanish at both ends, so the full-grown tendril meets `from`
      // and `to`. Over 10 m its middle arches 3 m up.
      const double u = grown * double(i) / double(line.size() - 1), wave = 0.12 * std::sin(PI * u);
      const vec3 off(std::sin(14 * u + phase + 9 * t) * wave,
                     std::sin(PI * u) * lift + std::cos(11 * u + phase) * wave,
                     std::cos(13 * u + 7 * t) * wave);
      line[i] = glm::mix(from, to, float(u)) + off;
    }
    fx.lights.ribbon(line, 0.16, light.faded(1 - x * x * x));
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

// Unlike the one below, this one draws even close to the eye.
void cube(Vfx& fx, const mat4& at, Color core, Color edge) { cubes(fx).add(draw::Copy(at, Vfx::linear(core) * 0.7, vec4(Vfx::linear(edge))), 1); }
void cube(Vfx& fx, vec3 at, double size, quat turn, Color core, Color edge) {
  if (!in_the_way(fx, at)) cubes(fx).add(draw::Copy(at, size, turn, Vfx::linear(core) * 0.7, vec4(Vfx::linear(edge))), size);
}

void burst(Vfx& fx, vec3 at, int count, Color core, double size, Color edge) {
  fx.flash(at, 0.7, core, 0.12, 1.2);
  // Half the bits with `light` on, rounded up: 9 become 5, and 1 stays 1.
  fx.run(tumble(fx, at, fx.light ? (count + 1) / 2 : count, core, size, edge));
}
void tear(Vfx& fx, vec3 at, Color color, double life, double size) {
  fx.flash(at, 0.9 * size, color, 0.5 * life, 0.8);
  fx.run(tear_picture(fx, at, color, life, size));
}
void grid(Vfx& fx, vec3 at, double radius, Color color, double life, int detail) {
  fx.run(lay_grid(fx, fx.lights.lay(at, radius), Vfx::linear(color) * 1.2, life, detail));
}
void tendril(Vfx& fx, vec3 from, vec3 to, Color color, double life) { fx.run(grow(fx, from, to, Vfx::linear(color) * 1.8, life)); }
// A thin white core inside a coloured beam four times as wide; the core goes out first, at 70 % of
// the life.
void laser(Vfx& fx, vec3 from, vec3 to, Color color, double width, double life) {
  fx.beam(from, to, color, 2 * width, life);
  fx.beam(from, to, {1, 1, 1}, 0.5 * width, 0.7 * life);
  fx.flash(to, 0.9, color, 0.16, 1.6);
  fx.streaks(to, color, 8, 4);
}
}  // namespace voxels

#include "game/fight/effects/screen/vfx.h"
#include "game/land/ground/world.h"

namespace {
Task<> shine(Vfx& fx, vec3 at, Color color, double reach, double life) {
  const draw::Piece lamp = fx.scene.lamp(at, color, reach);
  for (double t = 0; t < life;) {
    const double left = 1 - t / life;
    draw::Thing(lamp).light(color * (left * left), reach);
    const double dt = co_await next_step();
    t += dt;
  }
}

/// How the ground lies at a place.
quat slope(const World& world, vec3 at, double half) {
  const auto high = [&](double x, double z) { return world.ground.height_at(at.x + x, at.z + z); };
  const vec3 up = normal(vec3(float(high(-half, 0) - high(half, 0)), float(2 * half), float(high(0, -half) - high(0, half))));
  const vec3 across = vec3(up.z, 0, -up.x);
  return length(across) < 1e-3f ? quat(1, 0, 0, 0) : glm::angleAxis(std::acos(up.y), normal(across));
}

Task<> spread(Vfx& fx, vec3 at, double size, Color color, double life) {
  draw::Piece ring = fx.scene.add(fx.shape("ground", [](draw::Art& art) { return art.shape(draw::plane(vec2(1))); }), fx.ripple, at);
  ring.turn(slope(fx.world, at, size * 0.35));
  for (double t = 0; t < life;) {
    const double part = t / life, grown = 1 - (1 - part) * (1 - part);
    ring.scale(0.5 + (size - 0.5) * grown);
    ring.tint(color.faded(1 - part));
    const double dt = co_await next_step();
    t += dt;
  }
}

/// A square that lies on the ground, however it rises.
draw::ShapePtr laid(Vfx& fx, vec3 at, double half) {
  constexpr int STEPS = 12;
  draw::Mesh mesh = draw::plane(vec2(float(2 * half)), STEPS, STEPS);
  for (draw::Corner& c : mesh.corners) c.place.y = fx.ground(at + c.place).y - at.y + 0.07f;
  return fx.scene.art.shape(std::move(mesh), fx.warning);
}

Task<> fill_ring(Vfx& fx, vec3 at, double radius, Color color, double seconds) {
  draw::Piece lies = fx.scene.add(laid(fx, at, radius * 1.04), fx.warning, at);
  lies.tint(color);
  for (double t = 0; t < seconds;) {
    lies.set({"ripe", t / seconds});
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

Vfx::Vfx(draw::Scene& scene, const World& world, bool light) : scene(scene), world(world), light(light) {
  for (const draw::Material& m : {spark, streak, puff, drop, ripple, warning}) scene.art.looks.warm(m);
}

vec3 Vfx::ground(vec3 at) const {
  at.y = float(std::max(world.ground.height_at(at.x, at.z), WATER_Y));
  return at;
}

const draw::ShapePtr& Vfx::shape(const std::string& name, const std::function<draw::ShapePtr(draw::Art&)>& make) {
  draw::ShapePtr& s = shapes[name];
  if (!s) s = make(scene.art);
  return s;
}

void Vfx::flash(vec3 at, double size, Color color, double life, double shines) {
  scene.let_out({.material = spark, .count = 1, .life = life, .speed = 0, .size = size, .sizes = {0.35, 0.75, 0.9, 1}, .color = linear(color) * 1.4, .colors = {{}, {1, 1, 1, 0.5}, {1, 1, 1, 0}}}, at);
  if (shines > 0) tasks.run(shine(*this, at, linear(color) * shines, 3 * size, life));
}

void Vfx::streaks(vec3 at, Color color, int count, double speed, bool up) {
  scene.let_out({.material = streak, .count = fewer(count), .life = 0.34, .vary = 0.5, .spread = up ? 70.0 : 180.0, .speed = {speed * 0.45, speed}, .pull = {0, -9, 0},
                 .slowing = 2, .size = {0.035, 0.07}, .sizes = {1, 0.6}, .color = linear(color) * 3, .colors = {{}, {1, 1, 1, 0.8}, {1, 1, 1, 0}}, .stretch = 5}, at);
}

void Vfx::dust(vec3 at, int count, double reach, Color color, double life) {
  scene.let_out({.material = puff, .count = fewer(count), .life = life, .vary = 0.3, .over = 0.05, .from = draw::Spray::RING, .extent = {0.3f, 0.5f, 0.1f}, .way = {1, 0.25f, 0},
                 .spread = 180, .flat = 0.85, .speed = {1.2 * reach, 2.4 * reach}, .pull = {0, 0.4f, 0}, .slowing = {2 * reach, 3 * reach}, .size = {0.3, 0.55}, .sizes = {0.5, 2.2},
                 .color = color, .colors = {{}, {1, 1, 1, 0}}, .angle = {0, 360}}, at + vec3(0, 0.25f, 0));
}

void Vfx::embers(vec3 at, int count, double life, Color color) {
  scene.let_out({.material = spark, .count = fewer(count), .life = life, .vary = 0.4, .over = 0.4, .from = draw::Spray::RING, .extent = {0.2f, 0.7f, 0.4f}, .spread = 20, .speed = {0.6, 1.6},
                 .size = {0.05, 0.11}, .sizes = {0.6, 1, 0}, .color = linear(color) * 2.5}, at);
}

void Vfx::ring(vec3 at, double size, Color color, double life) { tasks.run(spread(*this, at, size, linear(color) * 1.3, std::max(0.05, life))); }
void Vfx::warn(vec3 at, double radius, Color color, double seconds) { tasks.run(fill_ring(*this, ground(at), radius, linear(color) * 1.2, std::max(0.05, seconds))); }

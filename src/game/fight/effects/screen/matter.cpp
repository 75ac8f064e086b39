#include "game/fight/effects/screen/matter.h"
#include <glm/gtc/matrix_transform.hpp>
#include "game/things/runes/runes.h"

namespace matter {
namespace {
constexpr int LIGHTS = draw::Material::LIGHTS;
constexpr const char* RUNES[] = {"", "fo", "gh", "fu", "sa", "lu", "so"};  // by element
constexpr Color GORE{0.36, 0.004, 0.010, 0.95};  // light already
const vec3 UP(0, 1, 0);

/// What is long along y, turned along a way.
quat along(vec3 way) {
  const vec3 axis = glm::cross(UP, way);
  return length(axis) < 1e-3f ? quat(1, 0, 0, 0) : glm::angleAxis(float(std::acos(clamp(way.y, -1, 1))), normal(axis));
}
mat4 placed(vec3 at, quat turn, vec3 size) {
  mat4 m = glm::mat4_cast(turn) * glm::scale(mat4(1), size);
  m[3] = vec4(at, 1);
  return m;
}

/// Six flat sides between two points; its middle is where it is thickest.
draw::Mesh crystal_mesh() {
  draw::Mesh m;
  const auto side = [&](vec3 a, vec3 b, vec3 c) {
    const vec3 n = normal(glm::cross(b - a, c - a));
    const u32 first = m.add(a, n);
    m.add(b, n), m.add(c, n);
    m.triangle(first, first + 1, first + 2);
  };
  for (int i = 0; i < 6; ++i) {
    const auto corner = [](int k, double wide, double high) { return facing_of(TAU * k / 6) * (wide * (k % 2 ? 1 : 0.8)) + UP * high; };
    const vec3 a = corner(i, 0.13, 0), b = corner(i + 1, 0.13, 0), c = corner(i, 0.105, 0.46), d = corner(i + 1, 0.105, 0.46);
    side(b, a, {0, -0.22f, 0}), side(a, b, d), side(a, d, c), side(c, d, {0.02f, 0.78f, 0.01f});
  }
  return m;
}
Batch& crystals(Vfx& fx) {
  return fx.lights.batch("crystals", [](draw::Art& art) { return art.shape(crystal_mesh(), draw::Material("crystal", {}, LIGHTS - 1)); });
}
/// Round before, drawn out behind.
draw::Mesh drop_mesh() {
  draw::Mesh m = draw::sphere(1, 2, 10, 8);
  for (draw::Corner& c : m.corners) {
    if (c.place.y >= 0) continue;
    const float thin = (1 + c.place.y) * 0.9f + 0.1f;
    c.place = vec3(c.place.x * thin, 2.2f * c.place.y, c.place.z * thin);
  }
  return m;
}
Batch& blood(Vfx& fx) {
  return fx.lights.batch("blood", [](draw::Art& art) {
    return art.shape(drop_mesh(), draw::Material("plain shadowless", {{"tint", vec4(0.17f, 0.001f, 0.003f, 1)},
                                                                      {"matter", vec4(0.38f, 0, 0.5f, 0)},
                                                                      {"glow", vec3(0.03f, 0, 0)}}));
  });
}
Batch& moons(Vfx& fx) {
  return fx.lights.batch("moons", [](draw::Art& art) { return art.shape(draw::quad(), draw::Material("moon", {}, LIGHTS)); });
}
void mist(Vfx& fx, vec3 at, Color color, int count, double reach, double life, double rise) {
  fx.let_out({.material = fx.flame, .count = count, .life = life, .vary = 0.4, .over = 0.1,
              .from = draw::Spray::BALL, .extent = vec3(float(0.3 * reach)), .spread = 180,
              .speed = {0.5 * reach, 1.4 * reach}, .pull = {0, float(rise), 0}, .slowing = 1.6 * reach,
              .size = {0.4 * reach, 0.8 * reach}, .sizes = {0.5, 1, 1.3},
              .color = color, .colors = {{1, 1, 1, 0.6}, {}, {1, 1, 1, 0}}, .angle = {0, 360}}, at);
}

// ---- fire
struct Tongue { vec3 foot; float born, life, size, seed; };
Task<> burn(Vfx& fx, vec3 at, int count, double life, double reach, double ring) {
  std::array<Tongue, 30> all;
  const size_t n = size_t(std::clamp(fx.light ? (count + 1) / 2 : count, 1, int(all.size())));
  const double k = 0.6 + reach, lasts = 1.55 * life;
  for (size_t i = 0; i < n; ++i) {
    const double a = TAU * (double(i) + fx.random.real()) / double(n);
    const double far = ring > 0 ? ring * fx.random.real(0.82, 1.06) : 0.5 * reach * std::sqrt(fx.random.real());
    const double born = fx.random.real(0, 0.45) * life, size = k * fx.random.real(0.65, 1.25), own = life * fx.random.real(0.8, 1.1);
    vec3 foot = at + facing_of(a) * far;
    if (ring > 0) foot = fx.ground(foot);
    all[i] = {foot, float(born), float(own), float(size), float(fx.random.real(0, 10))};
  }
  for (double t = 0; t < lasts;) {
    for (size_t i = 0; i < n; ++i) {
      const Tongue& f = all[i];
      const double x = (t - f.born) / f.life;
      if (x <= 0 || x >= 1) continue;
      const double high = smoothstep(-0.25, 0.2, x) * (1 - 0.45 * smoothstep(0.4, 1, x));
      const double shows = smoothstep(0, 0.1, x) * (1 - smoothstep(0.55, 1, x));
      const double before_eye = smoothstep(2, 6, distance(f.foot, fx.scene.watched));  // thin there
      const vec3 foot = f.foot + UP * ((ring > 0 ? 0.15 : 0.7) * x * f.life - 0.1 * f.size);
      tongue(fx, foot, vec2(float(0.85 * f.size), float(1.45 * f.size * high)), shows * before_eye, f.seed);
    }
    const double left = 1 - t / lasts;
    fx.lights.lamp(at + UP * (0.5 * k), Vfx::linear({1, 0.45, 0.12}) * (3.2 * k * left * (0.85 + 0.15 * std::sin(31 * t))), 2.5 + 3 * k + ring);
    const double dt = co_await next_step();
    t += dt;
  }
}

// ---- ice and blood that fly
struct Bit { vec3 at, speed; float size, life, floor; };
constexpr size_t MOST = 40;

Task<> fly(Vfx& fx, Element what, vec3 from, vec3 lean, int count, double size, double speed) {
  std::array<Bit, MOST> all;
  const size_t n = size_t(std::clamp(fx.light ? (count + 1) / 2 : count, 1, int(MOST)));
  const float floor = fx.ground(from).y + 0.02f;
  const bool ice = what == ICE;
  double lasts = 0, dt = 0;
  for (Bit& b : all) {
    const vec3 way = normal(fx.any_way() * (ice ? 1.0 : 0.8) + lean + vec3(0, 1e-3f, 0));
    const double fast = speed * fx.random.real(0.45, 1);
    const double large = size * (ice ? fx.random.real(0.6, 1.3) : 0.35 + 1.5 * std::pow(fx.random.real(), 3));
    const double life = ice ? fx.random.real(0.45, 0.7) : fx.random.real(0.7, 1.1);
    b = {from, way * fast, float(large), float(life), floor};
    lasts = std::max(lasts, life);
  }
  Batch& shown = ice ? crystals(fx) : blood(fx);
  for (double t = 0; t < lasts; t += dt) {
    for (size_t i = 0; i < n; ++i) {
      Bit& b = all[i];
      const double x = t / b.life;
      if (x >= 1) continue;
      const double left = 1 - x * x * x;
      if (ice) {
        b.speed *= std::exp(-3.2 * dt);
        b.speed.y -= float(3.5 * dt);
        b.at += b.speed * dt;
        b.at.y = std::max(b.at.y, b.floor);
        shown.add(draw::Copy(placed(b.at, along(normal(b.speed)), vec3(float(b.size * left)))), b.size);
      } else if (b.at.y <= b.floor) {  // a stain
        shown.add(draw::Copy(placed({b.at.x, b.floor, b.at.z}, {1, 0, 0, 0}, vec3(2.6f, 0.18f, 2.6f) * (b.size * left))), b.size);
      } else {
        b.speed.y -= float(9 * dt);
        b.at += b.speed * dt;
        const double fast = length(b.speed);
        const vec3 drawn_out(1, float(1 + 0.22 * fast), 1);
        shown.add(draw::Copy(placed(b.at, along(normal(b.speed + vec3(0, 1e-4f, 0))), drawn_out * (b.size * left))), 4 * b.size);
      }
    }
    dt = co_await next_step();
  }
}

struct Leap { vec3 speed, pool; float lands, size; };
Task<> leap(Vfx& fx, vec3 from, int count, double reach, vec3 lean) {
  constexpr double FALL = 9, LIES = 0.9, APART = 0.02;  // seconds between the drops that make a tongue
  constexpr int DROPS = 14;
  std::array<Leap, 14> all;
  const size_t n = size_t(std::clamp(fx.light ? (count + 1) / 2 : count, 1, int(all.size())));
  double lasts = 0, dt = 0;
  for (size_t i = 0; i < n; ++i) {
    const double a = TAU * (double(i) + fx.random.real(0, 0.7)) / double(n);
    const double far = reach * fx.random.real(0.45, 1);
    const double up = fx.random.real(3, 5.2);
    const double size = fx.random.real(0.045, 0.085);
    const double lands = 2 * up / FALL;
    const vec3 way = facing_of(a) * far + lean;
    all[i] = {way / float(lands) + UP * up, fx.ground(from + way) + UP * 0.03f, float(lands), float(size)};
    lasts = std::max(lasts, lands);
  }
  Batch& shown = blood(fx);
  for (double t = 0; t < lasts + LIES; t += dt) {
    for (size_t i = 0; i < n; ++i) {
      const Leap& l = all[i];
      for (int k = 0; k < DROPS; ++k) {
        const double s = t - APART * k * (1 + 0.06 * k);
        const double size = l.size * (1 - 0.06 * k) * (0.62 + 0.38 * std::cos(2.2 * k + 40 * l.size));  // it tears into beads
        if (s <= 0 || s >= l.lands) continue;
        const vec3 speed = l.speed - UP * (FALL * s);
        const vec3 at = from + l.speed * s - UP * (0.5 * FALL * s * s), drawn_out(1, float(1 + 0.25 * length(speed)), 1);
        shown.add(draw::Copy(placed(at, along(normal(speed)), drawn_out * size)), 4 * size);
      }
      const double lies = t - l.lands, wide = smoothstep(0, 0.12, lies) * (1 - smoothstep(0.4 * LIES, LIES, lies));
      if (wide > 0) shown.add(draw::Copy(placed(l.pool, {1, 0, 0, 0}, vec3(4.5f, 0.3f, 4.5f) * (l.size * wide))), 4 * l.size);
    }
    dt = co_await next_step();
  }
}

Task<> grow(Vfx& fx, vec3 at, double high, double after_seconds) {
  co_await after(after_seconds);
  const vec3 g = fx.ground(at);
  const double x = fx.random.real(-0.3, 0.3), z = fx.random.real(-0.3, 0.3), wide = fx.random.real(1.1, 1.5);
  const vec3 lean = normal(vec3(float(x), 1, float(z)));
  const quat turn = along(lean) * glm::angleAxis(float(5 * x + 9 * z), UP);
  fx.dust(g, 2, 0.4, {0.8, 0.92, 1, 0.35}, 0.5);
  for (double t = 0; t < 0.6;) {
    const double out = 1 - std::pow(1 - std::min(1.0, t / 0.1), 3);
    for (int i = 0; i < 3; ++i) {  // a tall one, and two that lean on it
      const double tall = high * (i == 0 ? 1.35 : i == 1 ? 0.8 : 0.6) * out;
      const quat own = i ? turn * glm::angleAxis(i == 1 ? 0.42f : -0.55f, vec3(float(i == 1), 0, float(i == 2))) : turn;
      crystals(fx).add(draw::Copy(placed(g, own, vec3(float(high * wide), float(tall), float(high * wide)))), 1.4 * high);
    }
    const double dt = co_await next_step();
    t += dt;
  }
  shards(fx, g + lean * (0.5 * high), 5, 0.32 * high, 4);
}

// ---- the Moon and the Sun
Task<> engrave(Vfx& fx, Sign sign, LitGround on, Color light, double life) {
  const double turned = fx.random.real(0, TAU);
  for (double t = 0; t < life;) {
    const double x = t / life;
    const double shows = smoothstep(0, 0.08, x) * (1 - smoothstep(0.55, 1, x)), drawn = 1 - std::pow(1 - std::min(1.0, 3 * x), 3);
    fx.lights.sign(sign, on, light.faded(shows), drawn, turned + (sign == Sign::SUN ? 0.5 : -0.25) * t);
    const double dt = co_await next_step();
    t += dt;
  }
}
struct Rising { vec3 at; float born, speed, size; };
Task<> rise(Vfx& fx, Element e, vec3 g, int count, double reach, double high) {
  std::array<Rising, 16> all;
  const size_t n = size_t(std::min(count, int(all.size())));
  for (size_t i = 0; i < n; ++i) {
    const double a = 2.4 * double(i), far = reach * std::sqrt((double(i) + 0.5) / double(n));
    const double born = fx.random.real(0, 0.35);
    const double speed = fx.random.real(0.7, 1.3);
    const double size = fx.random.real(0.22, 0.4);
    all[i] = {g + facing_of(a) * far, float(born), float(speed), float(size)};
  }
  for (double t = 0; t < 1.25;) {
    for (size_t i = 0; i < n; ++i) {
      const double x = (t - all[i].born) / 0.9;
      if (x <= 0 || x >= 1) continue;
      const vec3 at = all[i].at + UP * (0.2 + high * all[i].speed * (1 - sqr(1 - x)));
      piece(fx, e, at, all[i].size, double(i), smoothstep(0, 0.15, x) * (1 - smoothstep(0.6, 1, x)));
    }
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

Element element(std::string_view rune) {
  for (size_t i = 1; i < std::size(RUNES); ++i) if (rune == RUNES[i]) return Element(i);
  return NONE;
}
Color color(Element e) {
  const runes::Engraving* rune = runes::find(RUNES[e]);
  return rune ? rune->color : Color(0.2, 0.95, 1);
}

void tongue(Vfx& fx, vec3 foot, vec2 size, double strength, double seed) {
  Batch& all = fx.lights.batch("flames", [](draw::Art& art) { return art.shape(draw::quad(), draw::Material("fire", {}, LIGHTS)); });
  mat4 m = glm::scale(mat4(1), vec3(size.x, size.y, 1));
  m[3] = vec4(foot + vec3(0, size.y * 0.5f, 0), 1);
  all.add(draw::Copy(m, Color(1, 1, 1, strength), vec4(float(seed), 0, 0, 0)), size.y);
}

void piece(Vfx& fx, Element e, vec3 at, double size, double seed, double seen) {
  if (e == FIRE) return tongue(fx, at - UP * (0.5 * size), vec2(float(size), float(1.7 * size)), seen, seed);
  if (e == ICE) {
    const vec3 axis = normal(vec3(std::sin(seed), 1, std::cos(3 * seed)));
    const quat turned = glm::angleAxis(float(modulo(3 * fx.clock + 2 * seed, TAU)), axis);
    return crystals(fx).add(draw::Copy(placed(at, turned, vec3(float(size * seen)))), size);
  }
  if (e == BLOOD) {
    const double beats = 1 + 0.15 * std::sin(9 * fx.clock + seed);
    return blood(fx).add(draw::Copy(placed(at, {0, 1, 0, 0}, vec3(1, 1.3f, 1) * (0.15 * size * seen * beats))), size);
  }
  if (e == STORM) {
    std::array<vec3, 6> arc;
    const double beat = std::floor(fx.clock / 0.05) + 7.3 * seed;  // another one twenty times a second
    const vec3 way = normal(vec3(std::sin(12.9 * beat), std::sin(78.2 * beat), std::sin(37.7 * beat)) + vec3(0, 1e-3f, 0));
    const vec3 aside = normal(glm::cross(way, vec3(0.3f, 0.2f, 0.9f)));
    for (size_t i = 0; i < arc.size(); ++i) {
      const double off = 0.35 * size * std::sin(4.1 * beat + 2.3 * double(i * i));
      arc[i] = at + way * (size * (double(i) / 2.5 - 1)) + aside * off;
    }
    return fx.lights.ribbon(arc, 0.22 * size, Vfx::linear(color(STORM)) * (2 * seen));
  }
  if (e == SUN) return fx.lights.glow(at, 1.3 * size, Vfx::linear(color(SUN)) * (2.2 * seen * (0.85 + 0.15 * std::sin(17 * fx.clock + 3 * seed))), 1);
  if (e == MOON) {
    const Color light = Vfx::linear(color(MOON)).faded(seen) * 2;
    moons(fx).add(draw::Copy(at, 1.1 * size, {1, 0, 0, 0}, light, vec4(float(0.6 * std::sin(seed)), 0, 0, 0)), size);
  }
}

void blaze(Vfx& fx, vec3 at, int tongues, double life, double reach, double ring) {
  fx.run(burn(fx, at, tongues, life, reach, ring));
  if (tongues < 6) return;
  const double k = 0.6 + reach;
  fx.let_out({.material = fx.spark, .count = int(0.8 * tongues), .life = 1.8 * life, .vary = 0.5, .over = 0.6,
              .from = ring > 0 ? draw::Spray::RING : draw::Spray::BALL,
              .extent = ring > 0 ? vec3(float(0.5 * ring), float(ring), 0.1f) : vec3(float(0.4 * reach)), .spread = 35,
              .speed = {1.5, 4}, .pull = {0, 0.6f, 0}, .slowing = {0.8, 1.6}, .swirl = 1.2,
              .size = {0.04, 0.09}, .sizes = {1, 0.3}, .color = Vfx::linear({1, 0.5, 0.14}) * 4}, at);
  if (tongues < 10) return;
  fx.let_out({.material = fx.puff, .count = tongues / 4 + 2, .life = 1.8 * life, .vary = 0.3, .over = 0.5,
              .from = ring > 0 ? draw::Spray::RING : draw::Spray::BALL,
              .extent = ring > 0 ? vec3(float(0.5 * ring), float(0.7 * ring), 0.2f) : vec3(float(0.4 * reach)), .spread = 25,
              .speed = {0.6, 1.4}, .pull = {0, 0.7f, 0}, .size = {0.5 * k, 0.9 * k}, .sizes = {0.5, 1.6},
              .color = {0.07, 0.06, 0.055, 0.42}, .colors = {{1, 1, 1, 0}, {}, {1.3, 1.3, 1.3, 0}},
              .angle = {0, 360}, .spin = {-40, 40}}, at + UP * (0.7 * k));
}
void shards(Vfx& fx, vec3 at, int count, double size, double speed, vec3 way) { fx.run(fly(fx, ICE, at, way, count, size, speed)); }
void spike(Vfx& fx, vec3 at, double high, double after_seconds) { fx.run(grow(fx, at, high, after_seconds)); }
void drops(Vfx& fx, vec3 at, int count, double speed, double up) {
  fx.run(fly(fx, BLOOD, at, UP * up, count + 2, 0.055, speed));
  fx.let_out({.material = fx.worn("spark along blended"), .count = 3 * count, .life = 0.6, .vary = 0.4,
              .from = draw::Spray::BALL, .extent = vec3(0.08f), .way = normal(vec3(0, 1, 0)), .spread = up > 0.8 ? 55.0 : 150.0,
              .speed = {0.3 * speed, 1.25 * speed}, .pull = {0, -10, 0}, .slowing = 0.6,
              .size = {0.08, 0.2}, .sizes = {1, 0.8, 0.3}, .color = GORE, .stretch = 1.6}, at);
}
void gush(Vfx& fx, vec3 at, int tongues, double reach, vec3 lean) { fx.run(leap(fx, at, tongues, reach, lean)); }

void celestial(Vfx& fx, Element e, vec3 at, double k) {
  const bool sun = e == SUN;
  const Color c = color(e);
  const vec3 g = fx.ground(at);
  const double half = clamp(1.3 * k, 0.5, 2.2);
  fx.run(engrave(fx, sun ? Sign::SUN : Sign::MOON, fx.lights.lay(g, half), Vfx::linear(c) * 1.7, 1.1));
  fx.run(rise(fx, e, g, int(6 + 6 * k), 0.85 * half, 1.2 + 0.7 * k));
  fx.flash(g + UP * 0.7f, 1.1 + 0.6 * k, c, 0.25, 3);
  if (k < 0.5) return;  // one of many
  if (sun) {
    fx.pillar(g, 0.5 + 0.3 * k, 5 + 2 * k, Color(1, 0.86, 0.5) * 0.8, 0.6);
    for (int ray = 0; ray < 8; ++ray) {
      const vec3 way = facing_of(ray * TAU / 8 + 0.2);
      fx.beam(fx.ground(g + way * 0.4f) + UP * 0.12f, fx.ground(g + way * (1.2 + 1.3 * k)) + UP * 0.12f, c, 0.09 + 0.05 * k, 0.4);
    }
    return;
  }
  fx.pillar(g, 0.35 + 0.25 * k, 5 + 2 * k, Color(0.72, 0.68, 1) * 0.7, 0.75);
  const double turned = fx.random.real(0, TAU);
  fx.crescent(g + UP * 0.9f, turned, 1 + 0.8 * k, c, 0.55 + 0.35 * k);
  fx.crescent(g + UP * 0.9f, turned + PI / 2, 1 + 0.8 * k, c.toward({0.55, 0.45, 1}, 0.5), 0.5 + 0.3 * k, true);
}

void burst(Vfx& fx, Element e, vec3 at, double k) {
  const Color c = color(e);
  if (e == MOON || e == SUN) return celestial(fx, e, at, k);
  if (e == FIRE) {
    fx.flash(at, 1.1 * k + 0.3, c, 0.18, 2.5 * k);
    blaze(fx, at - UP * 0.35f, int(16 * k) + 5, 0.6, 0.45 * k + 0.2);
    fx.streaks(at, {1, 0.55, 0.15}, int(14 * k) + 6, 4.5, true);
  } else if (e == ICE) {
    fx.flash(at, 0.9 * k + 0.3, c, 0.16, 2 * k);
    shards(fx, at, int(18 * k) + 6, 0.3 * (0.7 + k), 7, UP * 0.45f);
    mist(fx, at, {0.30, 0.72, 1.15, 0.20}, int(6 * k) + 3, 0.8 + 0.5 * k, 0.6, -0.3);
  } else if (e == STORM) {
    const double x = fx.random.real(-0.9, 0.9), z = fx.random.real(-0.9, 0.9);
    fx.lightning(at + vec3(float(x), float(3 + 2 * k), float(z)), at, c, 0.26);
    for (int i = 0; i < 3; ++i) fx.lightning(at, fx.ground(at + facing_of(TAU * i / 3 + x) * (0.7 + k)) + UP * 0.08f, c, 0.3);
    fx.flash(at, 0.9 * k + 0.3, c, 0.14, 3 * k);
    fx.streaks(at, {1, 0.95, 0.7}, int(10 * k) + 4, 6);
  } else if (e == BLOOD) {
    drops(fx, at, int(14 * k) + 6, 4.2);
    mist(fx, at, GORE, int(5 * k) + 3, 0.5 + 0.3 * k, 0.45, 0);
  }
}
}  // namespace matter

#include "game/fight/effects/screen/whirl.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

namespace {
constexpr size_t MOST = 185;

/// The same number from 0 to 1 for a piece at each call.
double own(size_t piece, int what) { return modulo(std::sin(double(piece) * 12.9898 + what * 78.233) * 43758.5453, 1.0); }

draw::Mesh bent(int across, int along, vec2 size, double cup, double bend) {
  draw::Mesh m;
  for (int r = 0; r <= along; ++r)
    for (int c = 0; c <= across; ++c) {
      const vec2 uv(float(c) / float(across), float(r) / float(along));
      m.add({size.x * (uv.x - 0.5f), size.y * (0.5f - uv.y), cup * (1 - sqr(2 * (uv.x - 0.5))) + bend * std::sin(PI * uv.y)}, {0, 0, 1}, uv);
      if (r && c) {
        const u32 i = u32(r * (across + 1) + c), above = i - u32(across + 1);
        m.quad(above - 1, i - 1, i, above);
      }
    }
  m.find_normals();
  return m;
}
Batch& pieces(Vfx& fx, Whirl of) {
  const auto leaf = [](draw::Art& art) { return art.shape(bent(3, 3, {0.24f, 0.24f}, 0.03, 0.025), draw::Material("feather")); };
  const auto feather = [](draw::Art& art) { return art.shape(bent(2, 6, {0.13f, 0.52f}, -0.012, 0.05), draw::Material("feather")); };
  return of == Whirl::LEAVES ? fx.lights.batch("leaves", leaf) : fx.lights.batch("feathers", feather);
}

Task<> come_apart(Stage& on, Ref<DrawnBody> who, Whirl of, int step) {
  constexpr double LOOSENS = 0.07, SPREADS = 0.16, FLIES = 0.38, GATHERS = 0.1, LIFE = LOOSENS + SPREADS + FLIES + GATHERS + 0.05;
  Vfx& fx = on.fx;
  const bool leaves = of == Whirl::LEAVES;
  Batch& batch = pieces(fx, of);
  std::array<vec3, MOST> offsets;
  const size_t wanted = size_t(leaves ? (fx.light ? 55 : 120) + 12 * step : (fx.light ? 60 : 140) + 15 * step);
  const draw::Figure* f = Stage::figure(who);
  const size_t count = f ? places_on(*f, who->at, fx.random, 0.13, {offsets.data(), std::min(wanted, MOST)}) : 0;
  if (!count) co_return;

  const vec3 base = who->at;
  vec3 goal = base, way(0, 0, -1);
  bool back = false;
  const auto facing_eye = [&](vec3 at, vec3 y, double turn, double flutter) {
    const vec3 look = normal(fx.scene.watched - at), x = normal(glm::cross(y, look) + vec3(1e-4f, 0, 0)), z = glm::cross(x, y);
    const float ct = std::cos(float(turn)), st = std::sin(float(turn)), cf = std::cos(float(flutter)), sf = std::sin(float(flutter));
    const vec3 out = x * st + z * ct;
    return mat4(vec4(x * ct - z * st, 0), vec4(y * cf + out * sf, 0), vec4(out * cf - y * sf, 0), vec4(at, 1));
  };
  for (double t = 0; t < LIFE;) {
    if (!who) co_return;
    goal = who->at;
    if (level_distance(goal, base) > 0.2) way = normal((goal - base) * vec3(1, 0, 1));
    const vec3 side(way.z, 0, -way.x);
    for (size_t i = 0; i < count; ++i) {
      const vec3 o = offsets[i];
      const double order = own(i, 1), phase = TAU * own(i, 2), spin = (6 + 8 * own(i, 3)) * (own(i, 4) < 0.5 ? -1 : 1);
      const double start = LOOSENS + SPREADS * clamp(0.5 - 1.2 * glm::dot(o, way) + 0.25 * order, 0, 1);
      const double x = clamp((t - start) / FLIES, 0, 1);
      const double e = smoothstep(0, 1, x), arc = std::sin(PI * e);
      vec3 at = glm::mix(base + o, goal + o, float(e)) + vec3(0, float((0.75 + 0.5 * order) * arc), 0);
      if (leaves) {
        const double a = 3.2 * PI * e + phase;
        at += (side * std::cos(a) + vec3(0, 1, 0) * std::sin(a)) * (0.55 * arc);
      } else at += side * (0.35 * std::sin(TAU * e + phase) * arc) + vec3(0, float(0.12 * std::cos(3 * PI * e + phase) * arc), 0);
      at += vec3(std::sin(phase), 0.6, std::cos(phase)) * (0.08 * std::min(t / LOOSENS, 1.0) * (1 - e));
      const vec3 flight = x < 1 ? normal(goal - base + vec3(0, 1e-3f, 0)) : vec3(0, -1, 0);
      const vec3 y = normal(flight + vec3(0, float(0.9 * std::sin(phase)), 0) + side * (0.7 * std::cos(1.7 * phase)));
      const double there = 1 - clamp((t - LOOSENS - SPREADS - FLIES) / GATHERS, 0, 1);
      const mat4 turned = facing_eye(at, y, 0.55 * std::sin(0.5 * spin * t + phase), 0.3 * std::sin(9 * t + phase));
      batch.add(draw::Copy(turned, {}, vec4(leaves, float(own(i, 5)), float(there), 0)), 0.3);
    }
    if (t < LOOSENS + SPREADS + 0.85 * FLIES) {  // hidden for this frame alone: however this ends, he is there in the next
      if (draw::Figure* his = who->figure()) his->thing.show(false);
    } else if (!std::exchange(back, true)) fx.dust(who->at, 6, 0.8, leaves ? Color(0.45, 0.33, 0.18, 0.5) : Color(0.12, 0.09, 0.22, 0.5), 0.5);
    const double dt = co_await next_step();
    t += dt;
  }

  for (double t = 0; t < 0.8;) {  // a few stay in the air and drift down
    for (size_t i = 0; i < count; ++i) {
      if (own(i, 6) > 0.14) continue;
      const vec3 drift((own(i, 7) - 0.5) * 1.2, 0.2 + 0.6 * own(i, 8), (own(i, 9) - 0.5) * 1.2);
      const vec3 at = goal + offsets[i] + drift * t * (1 - 0.5 * t) - vec3(0, float(0.7 * t * t), 0);
      const vec3 lies = normal(vec3(float(std::sin(TAU * own(i, 2))), 0.4f, 1));
      const mat4 turned = facing_eye(at, lies, 3 * t, 0.6 * std::sin(5 * t + TAU * own(i, 2)));
      batch.add(draw::Copy(turned, {}, vec4(leaves, float(own(i, 5)), float(1 - t / 0.8), 0)), 0.3);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}

Task<> write_him(Stage& on, Ref<DrawnBody> who, vec3 from, vec3 to, int step) {
  constexpr double LIFTS = 0.16, FLIES = 0.36, WRITES = 0.22, LIFE = 0.94;
  Vfx& fx = on.fx;
  Batch& letters = fx.lights.batch("letters", [](draw::Art& art) {
    return art.shape(draw::quad(), draw::Material("glyph", {}, draw::Material::LIGHTS));
  });
  std::array<vec3, 50> offsets;
  const draw::Figure* f = Stage::figure(who);
  const size_t most = std::min<size_t>((fx.light ? 22 : 38) + 4 * size_t(step), offsets.size());
  const size_t count = f ? places_on(*f, who->at, fx.random, 0.12, {offsets.data(), most}) : 0;
  if (!count) co_return;
  double top = 1.8;
  for (size_t i = 0; i < count; ++i) top = std::max(top, double(offsets[i].y));
  const vec3 d = to - from, side = level_distance(from, to) < 0.1 ? vec3(1, 0, 0) : normal(vec3(d.z, 0, -d.x));
  const Color light = Vfx::linear({0.45, 0.8, 1}) * 2.2;
  for (double t = 0; t < LIFE;) {
    if (!who) co_return;
    for (size_t i = 0; i < count; ++i) {
      const vec3 o = offsets[i];
      const double high = clamp(o.y / top, 0, 1), turn = own(i, 1), go = LIFTS * (1 - high);
      const double x = clamp((t - go) / FLIES, 0, 1), e = smoothstep(0, 1, x), arc = std::sin(PI * e);
      const double lifted = (0.8 + 0.5 * turn) * arc + 0.1 * std::min(1.0, t / std::max(go, 0.01)) * (1 - e);
      const vec3 at = glm::mix(from + o, to + o, float(e)) + vec3(0, float(lifted), 0) + side * (0.9 * std::sin(TAU * e + 6 * turn) * arc);
      const double lands = LIFTS + FLIES + WRITES * high, seen = 1 - clamp((t - lands) / 0.15, 0, 1);
      const double grown = 0.6 + 0.4 * std::sin(std::min(t / 0.08, 1.0) * PI / 2), a = TAU * (turn + 0.35 * t);
      const double size = (0.32 + 0.16 * own(i, 2)) * grown * (1 + 0.4 * arc);
      draw::Copy c(at, size, {1, 0, 0, 0}, light.faded(seen), vec4(float(own(i, 3)), float(0.5 + 0.5 * std::sin(18 * t + 9 * turn)), 0, 0));
      c.x.x = c.y.y = float(size * std::cos(a)), c.y.x = float(size * std::sin(a)), c.x.y = -c.y.x;  // turned in the picture
      letters.add(c, size);
    }
    const vec3 middle = glm::mix(from, to, float(smoothstep(0, 1, (t - LIFTS) / FLIES))) + vec3(0, 1.1f, 0);
    fx.lights.lamp(middle, light * clamp((LIFE - t) / 0.2, 0, 1), 4);
    fx.lights.glow(middle, 1.8, light * 0.12);
    if (t < LIFTS + FLIES + 0.6 * WRITES) if (draw::Figure* his = who->figure()) his->thing.show(false);
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

size_t places_on(const draw::Figure& f, vec3 feet, Random& random, double loose, std::span<vec3> places) {
  struct Limb { vec3 from, to; double until; };  // a long one gets more: hands have more bones than all the rest
  std::array<Limb, 96> limbs;
  size_t count = 0;
  double sum = 0;
  const mat4 whole = f.thing.whole();
  for (size_t i = 0; i < f.model->skeleton.parents.size() && count < limbs.size(); ++i) {
    const int parent = f.model->skeleton.parents[i];
    if (parent < 0) continue;
    const vec3 from(whole * f.bone(parent)[3]), to(whole * f.bone(int(i))[3]);
    const float length = distance(from, to);
    if (length > 0.04f && length < 0.8f) limbs[count++] = {from - feet, to - feet, sum += length};
  }
  if (!count) return 0;
  for (vec3& p : places) {
    const Limb& l = *std::lower_bound(limbs.begin(), limbs.begin() + long(count) - 1, random.real(0, sum),
                                      [](const Limb& limb, double at) { return limb.until < at; });
    const double along = random.real(), a = random.real(0, TAU), up = random.real(-1, 1), far = random.real(0.03, loose), flat = std::sqrt(1 - up * up);
    p = glm::mix(l.from, l.to, float(along)) + vec3(float(flat * std::sin(a)), float(up), float(flat * std::cos(a))) * far;
  }
  return places.size();
}

void draw_whirl(Stage& on, DrawnBody& who, Whirl of, int step) {
  if (who.figure()) on.fx.run(come_apart(on, who, of, step));
}
void draw_written(Stage& on, DrawnBody& who, vec3 from, vec3 to, int step) {
  if (who.figure()) on.fx.run(write_him(on, who, from, to, step));
}

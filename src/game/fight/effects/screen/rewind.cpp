// The hacker's way back: his body bursts into voxels that fly back where he was, in jerks, and build him from his feet up.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/passing.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/effects/screen/voxels.h"
#include "game/fight/effects/screen/whirl.h"
#include "game/fight/skills/effects.h"

namespace {
using namespace voxels;
constexpr double BURSTS = 0.12, BUILDS = 0.3, FADES = 0.15;
struct Piece { vec3 off, axis; float size, late; bool pink; };

vec3 along(const Passing<vec3>& way, double x) {
  const double f = clamp(x, 0, 1) * double(way.size() - 1);
  const size_t k = std::min(size_t(f), way.size() - 2);
  return glm::mix(way[k], way[k + 1], float(f - double(k)));
}

Passing<Piece> take_apart(Vfx& fx, const draw::Figure* f, vec3 feet, size_t count) {
  Passing<vec3> places(count);
  if (!f || !places_on(*f, feet, fx.random, 0.12, places))
    for (vec3& p : places) {
      const double x = fx.random.real(-0.25, 0.25), y = fx.random.real(0, 1.8), z = fx.random.real(-0.2, 0.2);
      p = vec3(float(x), float(y), float(z));
    }
  Passing<Piece> all;
  all.reserve(count);
  for (const vec3 at : places) {
    const double a = fx.random.real(0, TAU), up = fx.random.real(-1, 1), size = fx.random.real(0.05, 0.1), late = fx.random.real(0, 0.12);
    all.push_back({at, normal(facing_of(a) + vec3(0, float(up), 0)), float(size), float(late), fx.random.real() < 0.35});
  }
  return all;
}

Task<> rewind(Stage& on, Ref<DrawnBody> who, RolledBack r) {
  Vfx& fx = on.fx;
  const Passing<Piece> all = take_apart(fx, Stage::figure(who), who ? who->at : r.from, (fx.light ? 70 : 170) + 20 * size_t(r.step));
  Passing<vec3> way(r.way.begin(), r.way.end());
  if (way.size() < 2) way = {r.from, r.to};
  if (distance(way.back(), r.to) > 0.1) way.push_back(r.to);
  double top = 1;
  for (const Piece& p : all) top = std::max(top, double(p.off.y));
  const double flies = 0.45 + 0.04 * std::min(8.0, double(distance(r.from, r.to))), life = BURSTS + flies + BUILDS + FADES;
  bool back = false;
  for (double t = 0; t < life;) {
    const double jerks = t > BURSTS && t < BURSTS + flies ? BURSTS + std::floor((t - BURSTS) * 15) / 15 : t;
    const double shrinks = 1 - clamp((t - life + FADES) / FADES, 0, 1);
    for (const Piece& p : all) {
      const double e = smoothstep(0, 1, (jerks - BURSTS - p.late) / (flies - 0.12)), lands = BURSTS + flies + BUILDS * p.off.y / top;
      vec3 at = along(way, e) + p.off + vec3(0, float(0.25 * std::sin(PI * e)), 0);
      if (jerks < BURSTS) at = r.from + p.off + normal(p.off - vec3(0, 0.9f, 0)) * (0.18 * jerks / BURSTS);
      else if (t > BURSTS + flies - 0.05) at = r.to + p.off + vec3(0, float(0.35 * std::max(0.0, lands - t) / BUILDS), 0);
      cube(fx, at, p.size * shrinks, glm::angleAxis(float(6 * (1 - e)), p.axis), {0.35, 0.12, 0.6}, p.pink ? Color(0.85, 0.35, 1) : CYAN);
    }
    const double built = (t - BURSTS - flies) / BUILDS;
    if (built > 0 && built < 1) {  // what reads him in
      std::array<vec3, 25> ring;
      for (size_t i = 0; i < ring.size(); ++i) ring[i] = r.to + facing_of(TAU * double(i) / 24) * 0.5f + vec3(0, float(built * top), 0);
      fx.lights.ribbon(ring, 0.12, Vfx::linear(CYAN) * 2);
    }
    if (t < BURSTS + 0.6 * flies && i64(30 * t) % 3) {  // two arrows that point back
      const vec3 over = r.from + vec3(0, 2.2f, 0), left = glm::cross(vec3(0, 1, 0), normal(over - fx.scene.watched));
      for (const float first : {-0.05f, 0.3f}) {
        const vec3 arrow[] = {over - left * first + vec3(0, 0.2f, 0), over - left * (first - 0.3f), over - left * first - vec3(0, 0.2f, 0)};
        fx.lights.ribbon(arrow, 0.12, Vfx::linear(CYAN) * 2.5);
      }
    }
    fx.lights.lamp(along(way, smoothstep(0, 1, (t - BURSTS) / flies)) + vec3(0, 1, 0), Vfx::linear(CYAN) * (2 * shrinks), 4);
    if (t <= BURSTS + flies + 0.8 * BUILDS) {  // hidden for this frame alone: however this ends, he is there in the next
      if (draw::Figure* his = who ? who->figure() : nullptr) his->thing.show(false);
    } else if (!std::exchange(back, true)) {
      fx.flash(r.to + vec3(0, 1, 0), 1.2, CYAN, 0.2, 2.5);
      tear(fx, r.to + vec3(0, 1, 0), CYAN, 0.3);
    }
    const double dt = co_await next_step();
    t += dt;
  }
}
}  // namespace

void draw_rewind(Stage& on) {
  on.reports.on<RolledBack>([&](const RolledBack& r) {
    tear(on.fx, r.from + vec3(0, 1, 0), VIOLET, 0.35);
    on.fx.run(rewind(on, on.body(r.who), r));
  });
}

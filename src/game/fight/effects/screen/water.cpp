#include "game/fight/effects/screen/water.h"
#include "game/land/ground/world.h"

namespace {
constexpr Color RIPPLE{0.14, 0.21, 0.24}, DROPS{0.82, 0.9, 0.96, 0.85};  // RIPPLE: it is light that is added, and water isn't bright

/// `big`: 0 to 1.
void splash(Vfx& fx, vec3 at, double big, bool rings) {
  at.y = float(WATER_Y + 0.05);
  const auto mix = [big](double a, double b) { return a + (b - a) * big; };
  const draw::Spray drops{.material = fx.drop, .count = int(mix(8, 46)), .life = mix(0.45, 0.85), .vary = 0.2, .over = 0.08,
                          .from = draw::Spray::BALL, .extent = vec3(float(mix(0.15, 0.45))),
                          .spread = mix(38, 62), .speed = {mix(1.2, 2.4), mix(2.4, 6)}, .pull = {0, -13, 0},
                          .size = {0.03, 0.09}, .color = DROPS, .colors = {{}, {1, 1, 1, 0}}};
  fx.let_out(drops, at);
  if (rings) fx.ring(at, mix(2, 5.5), RIPPLE, mix(1.2, 2.2));
}
}  // namespace

double wade(Vfx& fx, Wading& w, const vec3& at, double facing, bool swims, double dt) {
  if (!std::exchange(w.known, true)) w.was = at;
  const bool in = at.y < WATER_Y - 0.12 && fx.world.ground.height_at(at.x, at.z) < WATER_Y - 0.1;
  const double falls = (double(w.was.y) - at.y) / std::max(dt, 0.001), speed = level_distance(at, w.was) / std::max(dt, 0.001);
  w.was = at;
  double splashes = 0;
  if (in != w.in) {
    w.in = in;
    splash(fx, at, splashes = in ? clamp(0.25 + falls / 9, 0.2, 1) : 0.35, true);
  }
  if (!in || (w.ripple_in -= dt) > 0) return splashes;
  const vec3 surface(at.x, float(WATER_Y + 0.03), at.z);
  const bool goes = speed > 0.4;
  fx.ring(surface, goes ? 1.8 : 1.7, RIPPLE, goes ? 1.1 : 2);
  w.ripple_in = goes ? 0.55 : 1.1;
  if (!goes || !swims) return splashes;
  constexpr double STROKE = 0.05;
  splash(fx, at + facing_of(facing) * 0.75f + facing_of(facing + PI / 2) * (fx.random.real() < 0.5 ? 0.4f : -0.4f), STROKE, false);
  return std::max(splashes, STROKE);
}

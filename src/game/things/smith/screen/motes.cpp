#include "game/things/smith/screen/motes.h"
#include "game/fight/effects/screen/vfx.h"
#include "game/things/smith/ascend.h"

namespace {
constexpr double GONE = 0.97;                     // of the ritual: they are in the piece
double part(double now) { return clamp(now / double(ascend::RITUAL_MS), 0, 1); }

vec3 mote(double now, double phase) {
  const double f = part(now), r = mix(0.55, 0.02, std::pow(f, 1.6)), a = phase + 0.004 * now * (1 + 2 * f);
  return {float(std::cos(a) * r), float(0.25 * (1 - f) + 0.08 * std::sin(0.006 * now + phase)), float(std::sin(a) * r)};
}
}  // namespace

void draw_motes(Vfx& fx, vec3 middle, double now, Color color) {
  constexpr int TRAIL = 16;
  constexpr double STEP = 22;                     // milliseconds between two points of a trail
  const double f = part(now);
  const Color light = Vfx::linear(color);
  fx.lights.lamp(middle + vec3(0, 0.35f, 0), light * (0.4 + 3.5 * f * f), 3.5);
  if (f >= GONE) return;
  for (int i = 0; i < 3; ++i) {
    const double phase = i * TAU / 3;
    std::array<vec3, TRAIL> trail;
    for (int k = 0; k < TRAIL; ++k) trail[size_t(k)] = middle + mote(std::max(0.0, now - STEP * k), phase);
    for (const size_t length : {4, 9, TRAIL}) fx.lights.ribbon({trail.data(), length}, 0.035, light * 0.9);
    fx.lights.glow(trail[0], 0.12, light * 3);
  }
}

// Moments of what happens in the open land.
#pragma once
#include "game/fight/effects/show.h"

struct GlitchPulse {                     // a corrupt core strikes those about it
  vec3 at{0};
  double reach = 0;
  static constexpr Fx fx{"glitch_pulse"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("reach", m.reach, 0, 100); }
};
struct CoreDown {
  vec3 at{0};
  static constexpr Fx fx{"glitch_core_down"};
  static void fields(auto& m, auto&& f) { f("at", m.at); }
};
struct GlitchHealed {
  vec3 at{0};
  double reach = 0;
  static constexpr Fx fx{"glitch_heal"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("reach", m.reach, 0, 100); }
};
struct StrigoiRises {
  vec3 at{0};
  i64 monster = -1;                      // its number; below 0: its time is over, and it sinks back
  static constexpr Fx fx{"strigoi_rise"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("idx", m.monster, -1, 10'000); }
};
struct StrigoiRests {
  vec3 at{0};
  static constexpr Fx fx{"strigoi_rest"};
  static void fields(auto& m, auto&& f) { f("at", m.at); }
};

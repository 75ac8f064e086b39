// How water answers whoever wades or swims in it.
#pragma once
#include "game/fight/effects/screen/vfx.h"

/// Of one figure.
struct Wading {
  bool in = false, known = false;
  vec3 was{0};
  double ripple_in = 0;  // seconds
};
/// Each frame. `swims`: he strokes the water as he goes. How much of it he throws up now, from 0 to 1.
double wade(Vfx& fx, Wading& w, const vec3& at, double facing, bool swims, double dt);

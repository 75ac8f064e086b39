// For characters of trials: straight to a place, and a little aside whenever something holds them up.
#pragma once
#include "engine/base/numbers.h"

class Sidestep {
 public:
  /// A unit vector. Places on the ground; `now`: in seconds.
  dvec2 way(dvec2 at, dvec2 to, double now) {
    if (now > looked_at + 0.6) {
      if (length(at - was) < 0.4 && now < looked_at + 1) until = now + 0.9, side = -side;
      looked_at = now;
      was = at;
    }
    const dvec2 ahead = (to - at) / std::max(0.01, length(to - at));
    return now < until ? dvec2(ahead.y, -ahead.x) * side : ahead;
  }

 private:
  dvec2 was{0};
  double looked_at = 0, until = 0, side = 1;
};

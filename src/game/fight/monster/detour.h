// A monster that something holds up on its way to its foe walks aside for a moment. In its pockets; whoever sees it stand still begins one.
#pragma once
#include "engine/base/numbers.h"

struct Detour {
  double until = 0;  // on the hub's clock
  i64 count = 0;     // now to one side, now to the other
  static constexpr double SECONDS = 1.4, ASIDE = 1.8;
  void begin(double now) { until = now + SECONDS, ++count; }
  dvec3 bend(const dvec3& way) const { return normalize(way + dvec3(-way.z, 0, way.x) * (count % 2 ? ASIDE : -ASIDE)); }
};

// What lies flat on the land: cabbages, flagstones.
#pragma once
#include "game/land/ground/ground.h"
#include "game/land/scenery/screen/place.h"

/// Sheared as the land slopes there, not tilted: it keeps its place among its neighbours.
inline mat4 on_slope(const Ground& g, dvec2 at, double turn, double size) {
  mat4 m = placed({at.x, g.land_at(at.x, at.y), at.y}, turn, size);
  const vec2 slope(float(g.land_at(at.x + 0.5, at.y) - g.land_at(at.x - 0.5, at.y)), float(g.land_at(at.x, at.y + 0.5) - g.land_at(at.x, at.y - 0.5)));
  for (const int axis : {0, 2}) m[axis].y = slope.x * m[axis].x + slope.y * m[axis].z;
  return m;
}

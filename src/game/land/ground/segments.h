// Lines on the ground plane: roads, rivers, passes. A point (x, z) is a dvec2.
#pragma once
#include <algorithm>
#include <span>
#include "engine/base/numbers.h"

struct OnSegment {
  double distance;  // to the nearest point of the segment,
  double t;         // which lies so far along it, 0 to 1
};
inline OnSegment on_segment(dvec2 p, dvec2 a, dvec2 b) {
  const dvec2 way = b - a;
  const double t = clamp(dot(p - a, way) / dot(way, way), 0, 1);
  return {length(p - a - way * t), t};
}
inline double distance_to_line(dvec2 p, std::span<const dvec2> line) {
  double least = INFINITY;
  for (size_t i = 0; i + 1 < line.size(); ++i) least = std::min(least, on_segment(p, line[i], line[i + 1]).distance);
  return least;
}

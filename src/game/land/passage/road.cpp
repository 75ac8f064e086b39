#include "game/land/passage/road.h"
#include "engine/base/exact.h"
#include "game/land/marches/land.h"

namespace passage {
namespace {
constexpr dvec2 VILLAGE = Marches::CENTER + Marches::VILLAGE;

bool in_box(double x, double z) { return x > 150 && x < 584 && z > -110 && z < 110; }

/// The road's own ground: its bed, the banks, and the fall beyond them.
double profile(double x, double z) {
  const Projection road = projection({x, z});
  const double ridge = (exact::sin(0.017 * x + 0.023 * z) * 0.5 + 0.5) * 12 + 18;
  double h = road.height + smoothstep(9, 38, road.distance) * ridge;
  h = mix(8, h, smoothstep(35, 58, length(dvec2(x, z) - VILLAGE)));
  return mix(h, -12, smoothstep(62, 100, road.distance));
}
double with_pads(double x, double z, double h) {
  for (int i : SHEEPFOLDS) {
    const dvec2 pad(POINTS[i].x, POINTS[i].z - 24);
    if (std::abs(x - pad.x) < 14 && std::abs(z - pad.y) < 14) h = mix(profile(pad.x, pad.y), h, smoothstep(7, 14, length(dvec2(x, z) - pad)));
  }
  return h;
}
}  // namespace

Projection projection(dvec2 p) {
  Projection best;
  double before = 0;
  for (size_t i = 0; i + 1 < std::size(POINTS); ++i) {
    const dvec3 a = POINTS[i], b = POINTS[i + 1];
    const dvec2 from(a.x, a.z), way(b.x - a.x, b.z - a.z);
    const OnSegment on = on_segment(p, from, from + way);
    if (on.distance < best.distance) best = {on.distance, from + way * on.t, mix(a.y, b.y, on.t), int(i), before + length(way) * on.t};
    before += length(way);
  }
  return best;
}
bool near(double x, double z, double margin) { return distance(x, z) < margin; }
double distance(double x, double z) { return in_box(x, z) ? projection({x, z}).distance : INFINITY; }

dvec2 waypoint(dvec2 from, dvec2 to) {
  constexpr double VALLEY_END = 180, MIDDLE = 320, REACHED = 15;
  constexpr int END = int(std::size(POINTS)) - 1;
  const Projection a = projection(from), b = projection(to);
  const bool beside = near(from.x, from.y, 100);
  if (to.x >= MIDDLE && (from.x < VALLEY_END || (from.x < MIDDLE && !beside))) return {GATE.x, GATE.z};
  if (from.x >= MIDDLE && to.x < MIDDLE && !beside) return {POINTS[END].x, POINTS[END].z};
  if (!beside || std::abs(a.along - b.along) < 40) return to;
  const int step = b.along > a.along ? 1 : -1;
  const auto point = [](int i) { return dvec2(POINTS[i].x, POINTS[i].z); };
  int next = a.leg + (step > 0);
  if (length(point(next) - from) < REACHED) next = std::clamp(next + step, 0, END);
  return point(next);
}

dvec2 saved_place(dvec2 at, i64 layout) {
  constexpr i64 MOVED = 107;  // the layout since which all of it stands here
  constexpr dvec2 BEFORE[] = {{170, -20}, {230, -15}, {360, 20}, {520, 90}, {700, 160}, {920, 145}, {1160, 220},
                              {1400, 190}, {1640, 260}, {1870, 325}, {2045, 330}, {2090, 330}, {2090, 298}};
  if (layout >= MOVED) return at;
  if (at.x >= 1856 && at.x <= 2944 && std::abs(at.y) <= 544) return at + dvec2(-1536, -288);
  if (at.x <= GATE.x) return at;
  double least = INFINITY, along = 0, length_then = 0, length_now = 0;
  for (size_t i = 0; i + 1 < std::size(BEFORE); ++i) {
    const OnSegment on = on_segment(at, BEFORE[i], BEFORE[i + 1]);
    const double leg = length(BEFORE[i + 1] - BEFORE[i]);
    if (on.distance < least) least = on.distance, along = length_then + on.t * leg;
    length_then += leg;
  }
  if (least > 100) return at;
  const auto point = [](size_t i) { return dvec2(POINTS[i].x, POINTS[i].z); };
  for (size_t i = 0; i + 1 < std::size(POINTS); ++i) length_now += length(point(i + 1) - point(i));
  double left = along / length_then * length_now;
  for (size_t i = 0; i + 1 < std::size(POINTS); ++i) {
    const double leg = length(point(i + 1) - point(i));
    if (left <= leg) return mix(point(i), point(i + 1), left / leg);
    left -= leg;
  }
  return point(std::size(POINTS) - 1);
}

double shape(double x, double z, double h) {
  const double d = distance(x, z);
  if (d >= 80) return h;
  const double k = (1 - smoothstep(12, 78, d)) * smoothstep(150, 180, x) * smoothstep(584, 566, x);  // soft at both ends of the box
  return with_pads(x, z, mix(h, with_pads(x, z, profile(x, z)), k));
}
}  // namespace passage

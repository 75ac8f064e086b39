#include "game/land/marches/land.h"
#include "engine/base/exact.h"
#include "engine/base/work.h"
#include "engine/physics/solids.h"
#include "game/land/passage/road.h"
#include "game/land/places/expeditions/expeditions.h"

namespace {
/// Where a guardian or a herd stands on a mountainside, that gives them level ground.
struct Terrace { dvec2 at; double height, radius; };
constexpr Terrace TERRACES[] = {{{200, -305}, 86, 14}, {{76, -130}, 75, 13}};
}  // namespace

void Marches::set_up(Work& work) {
  const auto grid = std::make_shared<std::vector<float>>(SIDE * SIDE);
  work.then([this] { for (size_t i = 0; i < std::size(ROADS); ++i) road_heights[i] = base(ROADS[i]); });
  work.rows(SIDE, [this, grid](i64 j) {
    for (int i = 0; i < SIDE; ++i) {
      const double x = CENTER.x - HALF + i * STEP, z = CENTER.y - HALF + double(j) * STEP;
      (*grid)[size_t(j * SIDE + i)] = float(passage::shape(x, z, land(x, z)));
    }
  });
  work.then([this, grid] {
    heights = std::move(*grid);
    ready = true;
  });
}

/// The land before anyone built on it: hills, a mountain in the north, the sea in the south-east, a rim.
double Marches::base(dvec2 p) const {
  const double n = noise(p.x, p.y);
  double h = 8 + 4 * n + 2 * exact::sin(0.013 * p.x) * exact::cos(0.011 * p.y);
  h += (1 - smoothstep(100, 310, length(p - dvec2(80, 0)))) * (25 + 14 * n);
  h += (1 - smoothstep(80, 380, length(p - dvec2(130, -370)))) * (92 + 26 * n);
  const double coast = smoothstep(260, 405, p.x) * smoothstep(-80, 100, p.y);
  h = mix(h, -9, coast);
  const double rim = smoothstep(465, 535, std::max(std::abs(p.x), std::abs(p.y)));
  if (rim > 0) h += rim * (22 + 17 * noise(1.7 * p.x, 1.7 * p.y)) * (1 - coast);
  return h;
}

double Marches::land(double x, double z) const {
  const dvec2 p = dvec2(x, z) - CENTER;
  double h = mix(8, base(p), smoothstep(38, 66, length(p - VILLAGE)));

  struct Road { double distance, height, low, high; };
  const auto road_by = [this](dvec2 at) {
    constexpr double RISE = 0.6;  // most that the land rises or falls in a metre beside a road: nobody walks in a trench
    Road road{INFINITY, 0, -INFINITY, INFINITY};
    for (size_t i = 0; i + 1 < std::size(ROADS); ++i) {
      const OnSegment on = on_segment(at, ROADS[i], ROADS[i + 1]);
      const double height = mix(road_heights[i], road_heights[i + 1], on.t), least = RISE * std::max(0.0, on.distance - 4);
      road.low = std::max(road.low, height - least), road.high = std::min(road.high, height + least);
      if (on.distance < road.distance) road.distance = on.distance, road.height = height;
    }
    return road;
  };
  const Road road = road_by(p);
  h = std::min(std::max(h, road.low), road.high);
  if (road.distance < 12) h = mix(road.height, h, smoothstep(4, 12, road.distance));

  for (const Fort& f : FORTS) h = mix(f.height, h, smoothstep(31, 59, length(p - f.at)));

  for (const Terrace& t : TERRACES) h = mix(t.height, h, smoothstep(t.radius, t.radius + 20, length(p - t.at)));

  for (const Expedition& e : EXPEDITIONS) {  // a ramp from the road to the entrance, and a level yard before it
    if (e.region != std::string_view("basm")) continue;
    const dvec2 entry = dvec2(e.entry.x, e.entry.z) - CENTER;
    if (e.approach) {
      const dvec2 from = *e.approach - CENTER;
      if (const OnSegment ramp = on_segment(p, from, entry); ramp.distance < 9)
        h = mix(mix(road_by(from).height, e.entry.y, ramp.t), h, smoothstep(3, 9, ramp.distance));
    }
    h = mix(e.entry.y, h, smoothstep(16, 30, length(p - entry + dvec2(0, 6))));
  }
  return mix(8, h, smoothstep(35, 58, length(p - VILLAGE)));
}

double Marches::road_distance(dvec2 local) {
  const dvec2 p = local + CENTER;
  double least = std::min(distance_to_line(local, ROADS), passage::distance(p.x, p.y));
  for (const dvec2& end : FOOTPATHS) least = std::min(least, on_segment(local, VILLAGE, end).distance);
  for (const Expedition& e : EXPEDITIONS)
    if (e.approach && e.region == std::string_view("basm")) least = std::min(least, on_segment(p, *e.approach, {e.entry.x, e.entry.z}).distance);
  return least;
}

double Marches::height(double x, double z) const {
  const double u = (x - CENTER.x + HALF) / STEP, v = (z - CENTER.y + HALF) / STEP;
  if (!ready || u < 0 || v < 0 || u > SIDE - 1 || v > SIDE - 1) return passage::shape(x, z, land(x, z));
  const int i = std::min(int(u), SIDE - 2), j = std::min(int(v), SIDE - 2);
  const double tx = u - i, tz = v - j;
  const float* at = &heights[size_t(j * SIDE + i)];
  const double h00 = at[0], h10 = at[1], h01 = at[SIDE], h11 = at[SIDE + 1];
  return tx + tz <= 1 ? h00 + tx * (h10 - h00) + tz * (h01 - h00) : h11 + (1 - tx) * (h01 - h11) + (1 - tz) * (h10 - h11);
}

void build_marches(Solids& solids, const Marches& marches) {
  solids.add_ground(Marches::CENTER.x - Marches::HALF, Marches::CENTER.y - Marches::HALF, Marches::STEP, Marches::SIDE, marches.heights);
}

#include "game/land/ground/ground.h"
#include "engine/base/exact.h"
#include "game/land/district/place.h"
#include "game/land/ground/zones.h"
#include "game/land/passage/road.h"
#include "game/land/places/raid/plots.h"
#include "game/land/places/expeditions/expeditions.h"

namespace {
struct Hill { double x, z, wide, deep, height; };
constexpr Hill HILLS[] = {
    {-78, -58, 30, 30, 13},  {-34, -142, 48, 34, 10}, {-104, 0, 46, 16, 9},   {-108, 86, 48, 18, 10}, {-100, 42, 30, 17, -2},
    {-46, 54, 20, 20, 6},    {62, 156, 26, 26, 8},    {-42, 152, 30, 24, 7},  {126, 44, 30, 40, 5},   {132, -62, 34, 30, 9},
    {-152, -74, 36, 36, 9},  {-150, 150, 34, 34, 8},  {96, -150, 30, 26, 11}, {150, -130, 26, 30, 13}, {70, -170, 22, 20, 9},
};
struct Wood { double x, z, wide, deep; };
constexpr Wood WOODS[] = {{14, 142, 72, 44}, {-128, -112, 54, 46}, {128, -118, 46, 44}, {-150, 40, 28, 60}, {150, 110, 40, 50}, {-70, -100, 26, 22}};

}  // namespace

void Ground::set_up(Work& work) {
  work.then([this] {
    crypt.set_up(*this);
    tower.set_up(*this);
    lands.set_up(*this);
  });
  marches.set_up(work);
}

void Ground::build(Work& work) {
  const auto grid = std::make_shared<std::vector<float>>(GRID * GRID);
  work.then([this] {
    hill = Noise(11, 0.0065, 3);
    fine = Noise(12, 0.03, 2);
    wood = Noise(13, 0.012, 2);
  });
  work.rows(GRID, [this, grid](i64 j) {
    for (int i = 0; i < GRID; ++i) (*grid)[size_t(j * GRID + i)] = float(shape_height(i * CELL - HALF, double(j) * CELL - HALF));
  });
  work.then([this, grid] { heights = std::move(*grid); });
}

// ---- the formula

/// The Valley's own land, before roads and water.
double Ground::valley(double x, double z) const {
  double h = (hill(x, z) * 0.5 + 0.5) * 4.5 + fine(x, z) * 0.8;
  for (const Hill& k : HILLS) h += k.height * exact::exp((sqr((x - k.x) / k.wide) + sqr((z - k.z) / k.deep)) * -0.5);
  h = std::max(0.0, h) * smoothstep(VILLAGE_R + 2, 80, length(dvec2(x, z)));
  if (const double marsh = region(MARSH, x, z); marsh > 0) {
    const double low = 0.1 + 0.45 * (fine(0.7 * x, 0.7 * z) * 0.5 + 0.5);
    const double pool = smoothstep(0.02, -0.22, wood(2.6 * x + 300, 2.6 * z));
    h = mix(h, mix(low, WATER_Y - 0.6, pool), marsh);
  }
  return h;
}

double Ground::shape_before_passage(double x, double z, bool uncut) const {
  const dvec2 p(x, z);
  const double r = length(p);
  if (r > 306 && lands.ready) return lands.shape(x, z, -1000, uncut);
  double h = valley(x, z);

  // Roads are level across, at the height of the land under their middle.
  OnSegment road{INFINITY, 0};
  dvec2 middle(0);
  for (const Zone& zone : ZONES)
    if (const OnSegment on = on_segment(p, dvec2(0), zone.centre); on.distance < road.distance) {
      road = on;
      middle = zone.centre * on.t;
    }
  if (road.distance < 8) h = mix(valley(middle.x, middle.y), h, smoothstep(2.5, 8, road.distance));

  // Near water the land comes down; where a road meets it, the road climbs to the bridge; then comes the bed.
  const double water = water_distance(x, z);
  h = mix(std::min(h, 0.55), h, smoothstep(7, 34, water));
  if (road.distance < 4.5 && water >= 6 && water < 18) h = mix(std::max(h, BRIDGE_Y), h, smoothstep(12, 18, water));
  h = mix(WATER_Y - 2.4, h, smoothstep(1, 7, water));

  // The ring of mountains that closes the Valley. Its foot wanders with the direction.
  const dvec2 way = r > 0 ? p / r : dvec2(1, 0);
  const double ring = smoothstep(198, 250, r + 20 * hill(300 * way.x, 300 * way.y) + 9 * fine(0.5 * x, 0.5 * z));
  if (ring > 0) {
    h += ring * (70 + 38 * hill(1.7 * x + 500, 1.7 * z)) + ring * ring * 16 * std::abs(fine(0.8 * x + 90, 0.8 * z));
    h = std::max(h, 30 * ring + WATER_Y);
  }
  h = crypt.shape(x, z, h, uncut);
  h = tower.shape(x, z, h);
  return lands.shape(x, z, h, uncut);
}

double Ground::shape_height(double x, double z, bool uncut) const {
  if (const auto own = district::ground(x, z)) return *own;
  if (marches.ready && Marches::contains(x, z)) return marches.height(x, z);
  double h = shape_before_passage(x, z, uncut);
  if (marches.ready) {  // the mountains come down to the Marches, or they would end there in a wall
    const dvec2 out = max(abs(dvec2(x, z) - Marches::CENTER) - Marches::HALF, dvec2(0));
    if (const double away = length(out); away < 80) h = mix(marches.land(x, z), h, smoothstep(0, 80, away));
  }
  return mix(passage::shape(x, z, h), district::FLOOR_Y, district::cut(x, z));
}

std::vector<dvec3> Ground::lid(dvec2 low, dvec2 high, const Where& over, const Where& cut) const {
  std::vector<dvec3> corners;
  const auto first = [](double at) { return std::ceil(at / CELL) * CELL; };
  for (double z = first(low.y); z + CELL <= high.y; z += CELL)
    for (double x = first(low.x); x + CELL <= high.x; x += CELL) {
      const dvec2 square[] = {{x, z}, {x + CELL, z}, {x, z + CELL}, {x + CELL, z + CELL}};
      const auto is = [](const Where& where) { return [&where](dvec2 p) { return where(p.x, p.y); }; };
      if (!std::all_of(std::begin(square), std::end(square), is(over)) || std::none_of(std::begin(square), std::end(square), is(cut))) continue;
      for (int i : {0, 1, 2, 1, 3, 2}) corners.push_back({square[i].x, shape_height(square[i].x, square[i].y, true) + 0.04, square[i].y});
    }
  return corners;
}

// ---- answers

double Ground::land_at(double x, double z) const {
  if (std::isnan(x + z)) return 0;
  if (const auto own = district::ground(x, z)) return *own;
  if (expeditions::footprint(x, z) >= 0) return expeditions::FLOOR;
  if (raid::footprint(x, z) >= 0) return raid::FLOOR;
  if (marches.ready && Marches::contains(x, z)) return marches.height(x, z);
  if (crypt.ready && crypt.level_here(x, z)) return crypt.floor;
  if (lands.ready && Lands::in_tunnel(x, z)) return lands.tunnel_height(x, z);
  return on_grid(heights, x, z);
}
double Ground::on_grid(const std::vector<float>& heights, double x, double z) {
  const double u = clamp((x + HALF) / CELL, 0, GRID - 1.001), v = clamp((z + HALF) / CELL, 0, GRID - 1.001);
  const int i = int(u), j = int(v);
  const float* at = &heights[size_t(j * GRID + i)];
  return mix(mix(at[0], at[1], u - i), mix(at[GRID], at[GRID + 1], u - i), v - j);
}

double Ground::height_at(double x, double z) const {
  if (own && tower.ready && tower.inside({x, own->y, z})) return tower.floor_y(tower.floor_of(*own));
  if (own) if (const auto planks = giants.floor({x, own->y, z})) return *planks;
  return land_at(x, z);
}

double Ground::water_distance(double x, double z) {
  const dvec2 p(x, z);
  return std::min(distance_to_line(p, RIVER), std::max(0.0, length(p - LAKE) - LAKE_R));
}

double Ground::region(const Region& land, double x, double z) const {
  const double near = length(dvec2(x, z) - land.centre) / land.radius;
  return near > 1.25 ? 0 : 1 - smoothstep(0.7, 1.05, near + wood(1.3 * x + 40, 1.3 * z) * 0.18);
}

double Ground::wooded(double x, double z) const {
  const dvec2 p(x, z);
  if (passage::distance(x, z) < 12) return 0;
  if (lands.ready && dot(p, p) > sqr(250)) return lands.jungle(x, z);
  const double frayed = wood(2 * x, 2 * z) * 0.22;
  double w = 0;
  for (const Wood& k : WOODS) w = std::max(w, 1 - smoothstep(0.75, 1.05, length(dvec2((x - k.x) / k.wide, (z - k.z) / k.deep)) + frayed));
  if (w == 0) return 0;
  w *= smoothstep(40, 70, length(p)) * smoothstep(8, 16, water_distance(x, z)) * smoothstep(14, 26, length(p - RUIN));
  for (const Zone& zone : ZONES) w *= smoothstep(24, 38, length(p - zone.centre));
  return w;
}

double Ground::road_distance(double x, double z) {
  double least = passage::distance(x, z);
  for (const Zone& zone : ZONES) least = std::min(least, on_segment({x, z}, dvec2(0), zone.centre).distance);
  return least;
}

double Ground::slope_along(vec3 at, double facing, double half) const {
  if (std::abs(height_at(at.x, at.z) - at.y) > 0.5) return 0;
  const vec3 ahead = facing_of(facing) * float(half);
  return clamp(std::atan2(height_at(at.x - ahead.x, at.z - ahead.z) - height_at(at.x + ahead.x, at.z + ahead.z), 2 * half), -0.6, 0.6);
}

quat Ground::lying(vec3 at, double facing, double half) const {
  const double ahead = slope_along(at, facing, half), aside = slope_along(at, facing + PI / 2, half);
  return glm::angleAxis(float(ahead), vec3(1, 0, 0)) * glm::angleAxis(float(-aside), vec3(0, 0, 1));
}

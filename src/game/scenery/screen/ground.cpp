// Ground and water, from the grid of heights.
#include "engine/base/workers.h"
#include "game/district/place.h"
#include "game/ground/zones.h"
#include "game/passage/road.h"
#include "game/scenery/screen/scenery.h"

using namespace draw;

namespace {

constexpr int CHUNK = 32;  // cells along a chunk's side: 64 m

struct Spot { float marsh, frost, wooded, blight, road, shade; };

/// A chunk with every `step`th point. A skirt hangs from its border, so that no gap opens towards a neighbour of another level.
Mesh chunk_mesh(const std::vector<float>& heights, const std::vector<Spot>& spots, const std::vector<vec3>& normals, int i0, int j0, int step) {
  Mesh m;
  const int side = CHUNK / step;
  const auto corner = [&](int i, int j, double down) {
    const size_t at = size_t((j0 + j * step) * Ground::GRID + i0 + i * step);
    const Spot& s = spots[at];
    return m.add({(i0 + i * step) * Ground::CELL - Ground::HALF, heights[at] - down, (j0 + j * step) * Ground::CELL - Ground::HALF}, normals[at], {s.road, s.shade},
                 {s.marsh, s.frost, s.wooded}, 1 - s.blight);
  };
  for (int j = 0; j <= side; ++j) for (int i = 0; i <= side; ++i) corner(i, j, 0);
  for (u32 j = 0; j < u32(side); ++j)
    for (u32 i = 0; i < u32(side); ++i) {
      const u32 a = j * u32(side + 1) + i, b = a + u32(side) + 1;
      m.quad(a, b, b + 1, a + 1);
    }
  for (int edge = 0; edge < 4; ++edge)
    for (int k = 0; k < side; ++k) {
      const auto at = [&](int n) { return edge == 0 ? std::pair(n, 0) : edge == 1 ? std::pair(side, n) : edge == 2 ? std::pair(side - n, side) : std::pair(0, side - n); };
      const auto [ai, aj] = at(k);
      const auto [bi, bj] = at(k + 1);
      const u32 a = u32(aj * (side + 1) + ai), b = u32(bj * (side + 1) + bi), c = corner(ai, aj, 1.5 * step), d = corner(bi, bj, 1.5 * step);
      m.quad(a, b, d, c);
    }
  return m;
}

}  // namespace

void Scenery::lay_ground() {
  const Ground& ground = world.ground;
  const auto& h = ground.heights;
  constexpr int GRID = Ground::GRID;
  std::vector<Spot> spots(h.size());
  std::vector<vec3> normals(h.size());
  in_parallel(GRID, [&](i64 j) {
    const auto height = [&](i64 i, i64 k) { return h[size_t(std::clamp<i64>(k, 0, GRID - 1) * GRID + std::clamp<i64>(i, 0, GRID - 1))]; };
    for (int i = 0; i < GRID; ++i) {
      const double x = i * Ground::CELL - Ground::HALF, z = double(j) * Ground::CELL - Ground::HALF;
      const size_t at = size_t(j * GRID + i);
      normals[at] = normal(vec3(height(i - 1, j) - height(i + 1, j), 2 * Ground::CELL, height(i, j - 1) - height(i, j + 1)));
      double hollow = 0;  // lower than its neighbours: less of the sky is seen from there
      for (const int far : {2, 5, 12})
        hollow += std::max(0.f, (height(i - far, j) + height(i + far, j) + height(i, j - far) + height(i, j + far)) / 4 - h[at]) / far;
      spots[at] = {float(ground.region(MARSH, x, z)), float(ground.region(FROST, x, z)), float(ground.wooded(x, z)), float(ground.region(BLIGHT, x, z)),
                   float(std::min(12.0, Ground::road_distance(x, z))), float(clamp(1 - hollow * 0.45, 0.45, 1))};
    }
  });
  for (const Tree& t : world.wilds.trees)  // dusk under each tree
    for (int dj = -2; dj <= 2; ++dj)
      for (int di = -2; di <= 2; ++di) {
        const i64 i = cell(t.foot.x + Ground::HALF, Ground::CELL) + di, j = cell(t.foot.z + Ground::HALF, Ground::CELL) + dj;
        if (i < 0 || j < 0 || i >= GRID || j >= GRID) continue;
        const double far = std::hypot(double(i) * Ground::CELL - Ground::HALF - t.foot.x, double(j) * Ground::CELL - Ground::HALF - t.foot.z);
        spots[size_t(j * GRID + i)].shade *= float(1 - 0.45 * smoothstep(3.6 * t.size, 0, far));
      }

  Art& art = scene.art;
  Material land("terrain");
  for (const auto& [layer, file] : {std::pair("grass", "leafy_grass"), {"dirt", "rocky_trail"}, {"wood", "forrest_ground_01"}, {"rock", "rock_face_03"}}) {
    const std::string name = std::string("assets/world/textures/") + file;
    land.set({std::string(layer) + "_d", art.picture(name + "_diff.jpg")});
    if (layer != std::string_view("wood")) land.set({std::string(layer) + "_n", art.picture(name + "_nor.jpg", REPEATS)});
  }
  std::vector<vec4> ends, way;
  for (const Zone& zone : ZONES) ends.push_back(vec4(float(zone.centre.x), float(zone.centre.y), 0, 0));
  for (size_t i = 0; i < 5; ++i) way.push_back(vec4(float(passage::POINTS[i].x), float(passage::POINTS[i].z), 0, 0));
  land.set({"road_end", ends}), land.set({"march_way", way});
  for (int j0 = 0; j0 + CHUNK < GRID; j0 += CHUNK)
    for (int i0 = 0; i0 + CHUNK < GRID; i0 += CHUNK) {
      const double x = (i0 + CHUNK / 2) * Ground::CELL - Ground::HALF, z = (j0 + CHUNK / 2) * Ground::CELL - Ground::HALF;
      if (Marches::contains(x, z) || (x < district::CUT_X && district::in_band(z))) continue;  // other lands have a ground of their own
      std::vector<Shape::Level> levels;
      for (const auto& [step, until] : {std::pair(1, 150.0), {2, 300.0}, {4, 700.0}, {8, 1e9}}) {
        levels.emplace_back().until = until;
        levels.back().parts.push_back({chunk_mesh(h, spots, normals, i0, j0, step), land});
      }
      pieces.push_back(scene.add(art.shape(std::move(levels), "ground")));
    }
}

void Scenery::lay_water() {
  const auto& h = world.ground.heights;
  const Material water("water");
  constexpr int GRID = Ground::GRID;
  for (int j0 = 0; j0 + CHUNK < GRID; j0 += CHUNK)
    for (int i0 = 0; i0 + CHUNK < GRID; i0 += CHUNK) {
      Mesh m;
      std::vector<u32> numbers((CHUNK + 1) * (CHUNK + 1), ~0u);
      const auto depth = [&](int i, int j) { return WATER_Y - h[size_t((j0 + j) * GRID + i0 + i)]; };
      const auto corner = [&](int i, int j) {
        u32& n = numbers[size_t(j * (CHUNK + 1) + i)];
        if (n == ~0u) n = m.add({(i0 + i) * Ground::CELL - Ground::HALF, WATER_Y, (j0 + j) * Ground::CELL - Ground::HALF}, {0, 1, 0}, {}, {}, clamp(depth(i, j) / 8, 0, 1));
        return n;
      };
      for (int j = 0; j < CHUNK; ++j)
        for (int i = 0; i < CHUNK; ++i)
          if (std::max({depth(i, j), depth(i + 1, j), depth(i, j + 1), depth(i + 1, j + 1)}) > 0) m.quad(corner(i, j), corner(i, j + 1), corner(i + 1, j + 1), corner(i + 1, j));
      if (!m.triangles.empty()) pieces.push_back(scene.add(scene.art.shape(std::move(m), water, "water")));
    }
}

// Water: wherever the ground lies under its level.
#include "game/scenery/screen/land.h"

using namespace draw;

Pieces lay_water(Scene& scene, const World& world) {
  Pieces pieces;
  const auto& h = world.ground.heights;
  const Material water("water");
  constexpr int GRID = Ground::GRID, CHUNK = 32;  // cells along a side: 64 m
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
  return pieces;
}

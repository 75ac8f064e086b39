// A picture of the land as all programs build it: heights, water, roads, woods, the Valley's lands and everything solid.
//   tools_land picture.png [x z size [pixels a metre]]
#include <cstdlib>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb_image_write.h>
#include "engine/base/workers.h"
#include "engine/files/program.h"
#include "game/land/ground/world.h"
#include "game/land/places/outposts/sites.h"
#include "game/land/ground/zones.h"

namespace {
Color land_color(const Ground& g, double x, double z) {
  const double e = 0.5, y = g.land_at(x, z);
  if (y < WATER_Y) return Color(0.25, 0.45, 0.62) * clamp(1 + (y - WATER_Y) * 0.15, 0.5, 1);
  const vec3 up = normal(vec3(g.land_at(x - e, z) - g.land_at(x + e, z), 2 * e, g.land_at(x, z - e) - g.land_at(x, z + e)));
  const double light = clamp(0.45 + dot(up, normal(vec3(-1, 1.2, -1))) * 0.65, 0.3, 1.2);
  Color c = Color(0.55, 0.66, 0.36).toward(Color(0.2, 0.38, 0.2), g.wooded(x, z));
  c = c.toward(Color(0.58, 0.55, 0.5), smoothstep(0.85, 0.65, up.y)).toward(Color(0.95, 0.95, 0.98), smoothstep(70, 110, y));
  c = c.toward(Color(0.32, 0.45, 0.4), g.region(MARSH, x, z) * 0.7).toward(Color(0.4, 0.25, 0.4), g.region(BLIGHT, x, z) * 0.5);
  c = c.toward(Color(0.85, 0.92, 1), g.region(FROST, x, z) * 0.6);
  c = c.toward(Color(0.72, 0.6, 0.42), smoothstep(3, 1.5, Ground::road_distance(x, z)));
  // A darker line every 5 m of height.
  const double line = std::abs(std::remainder(y, 5)) / std::max(0.05, std::sqrt(1 / double(up.y * up.y) - 1));
  return c * (light * (line < 0.35 ? 0.8 : 1));
}
}  // namespace

int main(int count, char** args) {
  if (count < 2) return std::puts("land picture.png [x z size [pixels a metre]]"), 2;
  const auto number = [&](int i, double otherwise) { return count > i ? std::atof(args[i]) : otherwise; };
  const double x0 = number(2, 0), z0 = number(3, 0), size = number(4, 1280), scale = number(5, 1);
  World world;
  build_world(world, ProgramFiles());

  const int side = int(size * scale);
  std::vector<u8> pixels(size_t(side) * side * 3);
  in_parallel(side, [&](i64 row) {
    for (int i = 0; i < side; ++i) {
      const double x = x0 - size / 2 + i / scale, z = z0 - size / 2 + double(row) / scale, y = world.ground.land_at(x, z);
      Color c = land_color(world.ground, x, z);
      // What stands here at the height of a chest.
      for (Solid s : world.solids.overlap({x, y + 1.6, z}, 0.3, WORLD))
        if (s != Solid(1)) { c = Color(0.8, 0.2, 0.15); break; }
      for (const Zone& zone : ZONES) if (std::abs(length(dvec2(x, z) - zone.centre) - 24) < 0.6 / scale) c = Color(1, 0.9, 0.3);
      for (const outposts::Site& site : outposts::SITES) if (std::abs(length(dvec2(x, z) - site.at) - outposts::RING) < 0.6 / scale) c = Color(0.3, 0.9, 1);
      u8* to = &pixels[size_t(row * side + i) * 3];
      for (int k = 0; k < 3; ++k) to[k] = u8(clamp((&c.r)[k], 0, 1) * 255);
    }
  });
  return stbi_write_png(args[1], side, side, 3, pixels.data(), side * 3) ? 0 : 1;
}

// How long the world takes to build, and one question to it.
#include <chrono>
#include <cstdio>
#include "engine/files/program.h"
#include "game/land/ground/world.h"

int main() {
  using Clock = std::chrono::steady_clock;
  const auto since = [](Clock::time_point t, double parts) { return std::chrono::duration<double>(Clock::now() - t).count() / parts; };
  World world;
  auto start = Clock::now();
  build_world(world, ProgramFiles());
  std::printf("the whole world: %.2f s, %zu things\n", since(start, 1), world.solids.size());

  const Ground& g = world.ground;
  Random r(1);
  std::vector<dvec2> points(1 << 16);
  for (dvec2& p : points) { const double x = r.real(-300, 300); p = {x, r.real(-300, 300)}; }
  const auto ask = [&](const char* what, auto question) {
    double sum = 0;
    start = Clock::now();
    for (int i = 0; i < 16; ++i)
      for (const dvec2& p : points) sum += question(p.x, p.y);
    std::printf("%-15s %5.0f ns%s\n", what, since(start, 16. * double(points.size())) * 1e9, sum == 0.5 ? " " : "");
  };
  ask("height_at", [&](double x, double z) { return g.height_at(x, z); });
  ask("wooded", [&](double x, double z) { return g.wooded(x, z); });
  ask("water_distance", [&](double x, double z) { return g.water_distance(x, z); });
  ask("shape_height", [&](double x, double z) { return g.shape_height(x, z); });
}

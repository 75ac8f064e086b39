#include "game/land/scenery/screen/paving.h"
#include "game/land/ground/segments.h"

using namespace draw;

// The square round statue and well, and from there a way to each door, stall and road.
struct Paving { dvec2 from, to; double wide; };
constexpr dvec2 MIDDLE{-1, 0.5};
constexpr double ROUND = 8.6;
constexpr Paving PAVED[] = {
    {MIDDLE, MIDDLE, ROUND},        {{0, -5}, {0, -15.2}, 1.5},      {{-6, -3}, {-14.8, -5.8}, 1.1},  {{6, -3}, {14.9, -7.7}, 1.1}, {{6, 4}, {13.6, 9.7}, 1.1},
    {{-6, 4.5}, {-12.9, 10.3}, 1.2}, {{0, 7}, {1.6, 22}, 1.3},       {{7, 1.5}, {22, 8.6}, 1.1},      {{-7.5, 0.5}, {-23, 6}, 1.1}, {{5, -7}, {6.4, -9.4}, 1.6},
};

double paved(dvec2 at) {
  double inside = -INFINITY;
  for (const Paving& p : PAVED) {
    const double off = p.from == p.to ? length(at - p.from) : on_segment(at, p.from, p.to).distance;
    inside = std::max(inside, p.wide - off);
  }
  return inside;
}

Piece lay_cobbles(Scene& scene) {
  constexpr double STEP = 0.8;
  constexpr int SIDE = int(48 / STEP);
  Mesh m;
  std::vector<int> corners(size_t((SIDE + 1) * (SIDE + 1)), -1);
  const auto at = [](int i, int j) { return dvec2(i - SIDE / 2, j - SIDE / 2) * STEP; };
  const auto corner = [&](int i, int j) {
    int& n = corners[size_t(j * (SIDE + 1) + i)];
    if (const dvec2 p = at(i, j); n < 0) n = int(m.add(vec3(float(p.x), 0.015f, float(p.y)), {0, 1, 0}, {float(std::clamp(paved(p), -2.0, 4.0)), 0}));
    return u32(n);
  };
  for (int j = 0; j < SIDE; ++j)
    for (int i = 0; i < SIDE; ++i)
      if (paved((at(i, j) + at(i + 1, j + 1)) / 2.) > -1.2) m.quad(corner(i, j), corner(i, j + 1), corner(i + 1, j + 1), corner(i + 1, j));
  const std::string picture = "assets/world/textures/cobble_";
  const Material worn("cobbles", {{"stones", scene.art.picture(picture + "diff.jpg")},
                                  {"bumps", scene.art.picture(picture + "nor.jpg", REPEATS)},
                                  {"middle", vec4(vec2(MIDDLE), 6.2f, 1.5f)}});
  Piece cobbles = scene.add(scene.art.shape(std::move(m), worn, "cobbles"));
  cobbles.range(0, 160, 20);
  return cobbles;
}

// A map in the making: an image laid over a piece of the ground, on which shapes are painted in metres.
#pragma once
#include <vector>
#include "engine/base/noise.h"
#include "engine/base/workers.h"
#include "game/ui/maps/sheets.h"

namespace maps {
class Paper {
 public:
  explicit Paper(const Sheet& sheet)
      : sheet(sheet),
        width(int(std::lround(sheet.size().x / sheet.grain))),
        height(int(std::lround(sheet.size().y / sheet.grain))),
        pixels(size_t(width) * size_t(height)) {}

  const Sheet& sheet;
  const int width, height;
  std::vector<Color> pixels;

  size_t index(int i, int j) const { return size_t(std::clamp(j, 0, height - 1)) * size_t(width) + size_t(std::clamp(i, 0, width - 1)); }
  /// The middle of a pixel.
  dvec2 place(int i, int j) const { return sheet.low + (dvec2(i, j) + 0.5) * sheet.grain; }
  /// Calls f(i, j, place) for every pixel, on all cores.
  template <class F> void each(F f) const {
    in_parallel(height, [&](i64 j) { for (int i = 0; i < width; ++i) f(i, int(j), place(i, int(j))); });
  }

  /// Paints what lies within `reach` metres where `outside`, the distance to the shape's edge, is below 0.
  template <class F> void shape(dvec2 middle, double reach, const Color& color, F outside) {
    const dvec2 from = (middle - reach - sheet.low) / sheet.grain, to = (middle + reach - sheet.low) / sheet.grain;
    for (int j = std::max(0, int(from.y) - 1); j <= std::min(height - 1, int(to.y) + 1); ++j)
      for (int i = std::max(0, int(from.x) - 1); i <= std::min(width - 1, int(to.x) + 1); ++i)
        if (const double cover = clamp(0.5 - outside(place(i, j)) / sheet.grain, 0, 1) * color.a; cover > 0) {
          Color& pixel = pixels[index(i, j)];
          pixel = pixel.toward({color.r, color.g, color.b}, cover);
        }
  }
  void disc(dvec2 at, double radius, const Color& color) { shape(at, radius, color, [=](dvec2 p) { return length(p - at) - radius; }); }
  void ring(dvec2 at, double radius, double wide, const Color& color) {
    shape(at, radius + wide, color, [=](dvec2 p) { return std::abs(length(p - at) - radius) - wide / 2; });
  }
  /// A rectangle that is turned about its middle; `along` is the direction of its first side.
  void block(dvec2 at, dvec2 half, dvec2 along, const Color& color) {
    shape(at, length(half), color, [=](dvec2 p) {
      const dvec2 d = p - at;
      return std::max(std::abs(dot(d, along)) - half.x, std::abs(d.y * along.x - d.x * along.y) - half.y);
    });
  }
  void line(dvec2 a, dvec2 b, double wide, const Color& color) {
    if (a != b) block((a + b) * 0.5, {length(b - a) / 2, wide / 2}, (b - a) / length(b - a), color);
  }
};
}  // namespace maps

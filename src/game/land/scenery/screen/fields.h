// The villagers' long narrow fields. Only drawn: nobody bumps into them.
#pragma once
#include "game/land/scenery/screen/land.h"

struct Field {
  enum Crop : u8 { WHEAT, FLAX, CABBAGE, HAY } crop;
  dvec2 middle;
  double way;  // its length's angle in the ground plane, from +x toward +z
  static constexpr double LENGTH = 30, WIDTH = 12;

  dvec2 along() const { return {std::cos(way), std::sin(way)}; }
  /// Metres along and across, from the middle.
  dvec2 local(dvec2 at) const { const dvec2 l = along(), d = at - middle; return {dot(d, l), d.y * l.x - d.x * l.y}; }
  dvec2 world(dvec2 local) const { const dvec2 l = along(); return middle + l * local.x + dvec2(-l.y, l.x) * local.y; }
  /// The one that a point lies in, or null.
  static const Field* at(dvec2 p);
};
constexpr Field FIELDS[] = {
    {Field::WHEAT, {-68, 49}, 0.1}, {Field::CABBAGE, {-40, 36}, 0},    {Field::FLAX, {-12, 73}, 1.96}, {Field::WHEAT, {-25, 70}, 1.96},
    {Field::HAY, {7, -78}, 2.36},    {Field::WHEAT, {14, -68}, 2.36}, {Field::CABBAGE, {72, 0}, 1.96}, {Field::FLAX, {82, 5}, 1.96},
};

/// What stands in them but for ears and stalks, which grow with the meadow's grass.
Pieces till_fields(draw::Scene& scene, const World& world);

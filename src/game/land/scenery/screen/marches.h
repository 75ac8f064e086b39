// What each part of the Nine Marches looks like: its soil and its light.
#pragma once
#include "engine/draw/air.h"
#include "game/land/marches/land.h"
#include "game/land/marches/places.h"

namespace marches {
/// As the look `terrain` takes it, each from 0 to 1.
struct Soil { double copper, snow, wood, pale; };
inline Soil soil(dvec2 local, double height) {
  const auto about = [&](dvec2 at, double near, double far) { return 1 - smoothstep(near, far, length(local - at)); };
  const double wood = about(DEEP_FOREST, 120, 215), copper = 0.8 * about({70, 30}, 90, 210) * (1 - wood);
  return {copper, smoothstep(62, 96, height), wood, 0.6 * about({-180, 80}, 14, 40)};
}

/// How near it is to the Sea of Glass, where geese keep the grass short.
inline double by_the_sea(dvec2 local) { return smoothstep(210, 110, length(local - dvec2(330, 200))); }

/// The beach of the Sea of Glass, as `terrain` takes it: where it begins and is whole, in the world's x; how high it reaches.
constexpr vec4 BEACH{float(Marches::CENTER.x) + 250, float(Marches::CENTER.x) + 290, 5.6f, 1};
/// How much of a spot is sand: in tongues and patches between the grass.
double sand(dvec2 at, double height);

/// The hour's air as it is at this place of theirs; `snow`: how much of it lies there.
draw::Air air(const draw::Air& open, dvec2 local, double height, double snow);
}  // namespace marches

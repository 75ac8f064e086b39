// A row of arrows of light on the ground, which runs ahead of the player along his way.
#pragma once
#include "game/fight/effects/screen/lights.h"

class Arrows {
 public:
  static constexpr size_t MOST = 24;
  Arrows(draw::Scene& scene, const World& world);
  /// Those of this frame. `night`, 0 to 1: the eye is wider open then, and needs less light.
  void show(std::span<const dvec2> way, dvec2 from, double time, double night);
  void hide() { draw_all(); }

 private:
  void lay(dvec2 at, dvec2 ahead, Color light, Color rim);
  void draw_all();
  double floor(dvec2 at) const;
  const World& world;
  Batch batch, rims;  // light alone hardly shows on sunlit snow
};

/// The nearest point of a way.
struct OnWay {
  double distance = INFINITY;
  size_t leg = 0;  // it lies between this corner and the next one
  dvec2 at{0};
};
OnWay nearest_on(std::span<const dvec2> way, dvec2 from);
/// So many metres further along the way than he is.
dvec2 ahead_on(std::span<const dvec2> way, dvec2 from, double left);

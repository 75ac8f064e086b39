// What rain and frost have made of the mountains. It is only drawn: bodies collide with the land as it was.
#pragma once
#include "game/land/scenery/screen/land.h"

/// The height at which a mountain is drawn that is so high: in the north-west and the south the ring comes down to wooded passes, and
/// one sees the sky over them.
double seen_height(double x, double z, double height);
/// By how much the ground is drawn lower than it is.
inline double lowered(const Ground& ground, double x, double z) {
  const double h = ground.land_at(x, z);
  return h - seen_height(x, z, h);
}

/// Carves gullies, buttresses and ledges into a grid of heights, like the ground's own, wherever it is too steep for feet. Nothing
/// rises, so that no eye ends up in the rock.
void weather(Work& work, std::vector<float>& heights, const Ground& ground);

/// Rocks that come out of the steep slopes and stand on the ridges, in the ground's own look.
void place_cliffs(Work& work, draw::Scene& scene, const Ground& ground, const std::vector<float>& heights, const draw::Material& look, Pieces& to);

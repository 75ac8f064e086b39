// The arena: a ring of posts on the meadow south of the village, in which players fight each other for a rank.
#pragma once
#include "engine/base/exact.h"
#include "game/land/ground/ground.h"
#include "game/land/places/built.h"

namespace arena {
constexpr dvec2 CENTRE{-12, 40};
constexpr double REACH = 12;  // metres
constexpr int POSTS = 20;

inline std::array<Built, POSTS> posts(const Ground& ground) {
  std::array<Built, POSTS> all;
  for (int i = 0; i < POSTS; ++i) {
    const double turn = TAU * (i + 0.5) / POSTS;
    const dvec2 at = CENTRE + dvec2(exact::sin(turn), exact::cos(turn)) * (REACH + 0.3);
    all[size_t(i)] = {"", {at.x, ground.height_at(at.x, at.y) - 0.1, at.y}, turn, {0.3, 1.7, 0.3}};
  }
  return all;
}
}  // namespace arena

// The Merry Cemetery on the slope behind the village: its gate, and where its crosses stand.
#pragma once
#include "game/land/ground/ground.h"
#include "game/land/places/built.h"

namespace cemetery {
constexpr dvec2 GATE{-20, -31}, UP{-0.542, -0.840}, ASIDE{0.840, -0.542};  // from the gate up the slope, and along its rows
constexpr double TURN = 0.5730;              // gate and crosses look down to the village
constexpr int PLACES = 48, IN_ROW = 8;

constexpr dvec2 place(int k) {
  const double side = k % IN_ROW - 3.5;
  return GATE + UP * (4 + 2.8 * (k / IN_ROW)) + ASIDE * (2.6 * side + (side < 0 ? -0.6 : 0.6));  // a path lies between the halves
}
/// The gate's posts.
inline std::array<Built, 2> posts(const Ground& ground) {
  const auto post = [&](double side) {
    const dvec2 at = GATE + ASIDE * side;
    return Built{"", {at.x, ground.height_at(at.x, at.y) - 0.1, at.y}, TURN, {0.4, 2.7, 0.4}};
  };
  return {post(-1.5), post(1.5)};
}
}  // namespace cemetery

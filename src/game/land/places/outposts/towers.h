// What stands at the guilds' forts: a round tower each, its door toward the village, or past the rock that stands before it.
#pragma once
#include "engine/base/exact.h"
#include "game/land/ground/ground.h"
#include "game/land/places/built.h"
#include "game/land/places/outposts/sites.h"

namespace outposts {
/// Whether one walks straight from there to the tower's foot.
inline bool level(const Ground& ground, dvec2 fort, dvec2 from) { return std::abs(ground.height_at(from.x, from.y) - ground.height_at(fort.x, fort.y)) < 3; }
/// From a fort's middle to where people come from.
inline dvec2 approach(const Ground& ground, dvec2 fort) {
  const dvec2 home = -fort / length(fort);
  for (int k = 0; k < 24; ++k) {
    const double turn = (k % 2 ? 1 : -1) * ((k + 1) / 2) * (TAU / 24), c = exact::cos(turn), s = exact::sin(turn);
    const dvec2 way(home.x * c - home.y * s, home.x * s + home.y * c);
    if (level(ground, fort, fort + way * (RING - 2))) return way;
  }
  return home;
}

/// Camp fires, at which people cook: the village's, and one before each fort.
inline std::array<dvec2, std::size(SITES) + 1> hearths(const Ground& ground) {
  std::array<dvec2, std::size(SITES) + 1> all{dvec2(9, -9)};
  for (size_t i = 0; i < std::size(SITES); ++i) all[i + 1] = SITES[i].at + approach(ground, SITES[i].at) * 6.5;
  return all;
}

inline std::array<Built, std::size(SITES)> towers(const Ground& ground) {
  std::array<Built, std::size(SITES)> all;
  for (size_t i = 0; i < std::size(SITES); ++i) {
    const dvec2 at = SITES[i].at, way = approach(ground, at);
    all[i] = {"", {at.x, ground.height_at(at.x, at.y), at.y}, exact::atan2(way.x, way.y), {6.8, 10, 6.8}, Built::ROUND};
  }
  return all;
}
}  // namespace outposts

// What stands at the guilds' forts: a round tower each, its door toward the village.
#pragma once
#include "engine/base/exact.h"
#include "game/land/ground/ground.h"
#include "game/land/places/built.h"
#include "game/land/places/outposts/sites.h"

namespace outposts {
inline std::array<Built, std::size(SITES)> towers(const Ground& ground) {
  std::array<Built, std::size(SITES)> all;
  for (size_t i = 0; i < std::size(SITES); ++i) {
    const dvec2 at = SITES[i].at;
    all[i] = {"", {at.x, ground.height_at(at.x, at.y), at.y}, exact::atan2(-at.x, -at.y), {6.8, 10, 6.8}, Built::ROUND};
  }
  return all;
}
}  // namespace outposts

// The ground as it looks round the tunnel to Cybercity: the cut in which that stands is never seen.
#pragma once
#include <set>
#include "game/land/ground/ground.h"

struct Mountain {
  std::vector<float> heights;              // the grid, whole over the tunnel
  std::set<std::pair<i64, i64>> mouths{};  // its squares that stand before the tunnel's mouths
};
Mountain over_tunnel(const Ground& ground);

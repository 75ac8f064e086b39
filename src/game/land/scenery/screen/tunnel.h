// The ground as it looks round the tunnel to Cybercity and the crypt: the cuts in which they stand are never seen.
#pragma once
#include <set>
#include "engine/draw/shape.h"
#include "game/land/ground/ground.h"

struct Mountain {
  std::vector<float> heights;              // the grid, whole over both
  std::set<std::pair<i64, i64>> mouths{};  // its squares that stand before their mouths
};
Mountain over_caves(const Ground& ground);
/// The rock round the crypt's mouth and the tunnel's in the Valley, to be worn like the ground.
draw::Mesh mouth_faces(const Ground& ground);

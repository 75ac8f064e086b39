// The gate on the road to the Nine Marches: what it tells whoever asks there, and a fence before whom it is too early for.
#pragma once
#include "game/land/marches/land.h"
#include "game/land/passage/road.h"

class Main;
class Screen;

namespace gate {
/// At the gate itself, or where the road ends.
inline bool near(const dvec3& at) {
  constexpr double REACH = 4.5;
  const dvec3 end = passage::POINTS[std::size(passage::POINTS) - 2];
  return length(dvec2(at.x - passage::GATE.x, at.z - passage::GATE.z)) < REACH || length(dvec2(at.x - end.x, at.z - end.z)) < REACH;
}
void serve(Main& main);
void show(Screen& screen);
}  // namespace gate

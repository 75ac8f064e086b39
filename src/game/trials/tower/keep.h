// The demon tower as something solid: walls, floors, the ramps that spiral up inside, and the veils that shut them.
#pragma once
#include <array>
#include "engine/physics/solids.h"
#include "game/trials/tower/shape.h"

class ProgramFiles;

/// One at the foot of each ramp; the first alone begins open.
using TowerVeils = std::array<Solid, TowerShape::FLOORS>;

/// Where a floor's ramp runs, in the tower's frame: between two corners of the keep, with a landing at each end.
struct TowerRamp {
  dvec2 foot_corner, top_corner;  // x, z
  dvec2 from, to;                 // the slope itself
  dvec2 way, inward;              // its direction, and from the wall beside it to the room
  static TowerRamp of(int floor);
};

TowerVeils build_tower(Solids& solids, const TowerShape& shape, const ProgramFiles& files);

// The demon tower as something solid: walls, floors, the ramps that spiral up inside, and the veils that shut them.
#pragma once
#include "engine/physics/solids.h"
#include "game/land/places/tower/shape.h"

class ProgramFiles;

/// Where a floor's ramp runs, in the tower's frame: between two corners of the keep, with a landing at each end.
struct TowerRamp {
  dvec2 foot_corner, top_corner;  // x, z
  dvec2 from, to;                 // the slope itself
  dvec2 way, inward;              // its direction, and from the wall beside it to the room
  static TowerRamp of(int floor);
};

/// What is solid in its rooms and has a model: these two, and every pillar.
namespace tower_seats {
inline constexpr dvec3 ALTAR{0, 1, 10.4}, THRONE{0, TowerShape::FLOORS * TowerShape::FLOOR_HEIGHT + 1, 9.8};  // their middles
}

/// Gives its veils, one at the foot of each ramp; the first alone begins open.
std::vector<Solid> build_tower(Solids& solids, const TowerShape& shape, const ProgramFiles& files);

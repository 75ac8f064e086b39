// What stands in the expeditions' rooms, as one list for both programs: they make its blocks solid, and screens draw the models that
// fill them. What only hangs on walls or lies on floors is a matter of the screen.
#pragma once
#include "game/land/places/expeditions/expeditions.h"

struct Prop {
  const char* form;     // its model; none: the block belongs to one that stands beside it
  dvec3 at;             // its foot, in the copy
  dvec3 block;          // along x, up, along z; 0: what bars the way has rows of its own
  double turn = 0;      // the model's facing
  dvec3 scale{1};       // of the model
  bool hangs = false;   // head down, from the ceiling
};
/// In the order of EXPEDITIONS.
std::vector<Prop> props(int expedition);
/// Of its entrance in the open land, from its entry; those in the Marches stand among their landmarks (marches/places.h).
std::vector<Prop> entrance(int expedition);

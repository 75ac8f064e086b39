// What grows where: the same at each visit. Nothing here draws.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"
#include "game/land/marches/places.h"
#include "game/land/scenery/screen/place.h"

namespace meadow {

enum Plant : u8 { BLADES, RIPE, LEAVES, POPPY, DAISY, CORNFLOWER, YARROW, BLUEBELL, PLANTS };
constexpr int GRASSES = POPPY;  // the first ones; flowers stand between them

constexpr double SIDE = 10;  // of a cell

/// How thick grass stands at a spot, 0 to 1.
double thickness(const Ground& ground, double x, double z);

/// A cell while it is sown, tuft by tuft.
class Sowing {
 public:
  /// `places`: what stands in the Marches, once it is there.
  Sowing(const Ground& ground, const marches::Places* places, Square cell, int tufts);
  /// One more tuft. False when all are thrown.
  bool go_on();

  const Square cell;
  static constexpr int QUARTERS = 4;  // of the cell, so that what lies behind the eye is left out
  struct Grown { int tuft; draw::Copy copy; };
  std::array<std::vector<Grown>, PLANTS * QUARTERS> grown;  // each plant, quarter by quarter
  int count = 0;  // of tufts that found room

 private:
  double thickness_at(double x, double z);

  const Ground& ground;
  const marches::Places* places;
  Random random, choice;  // of spots; of what stands there
  int left;
  bool in_marches;
  std::array<float, 100> known;  // thickness of each square metre in the Marches, where it is dear to find out; -1: not yet
};

}  // namespace meadow

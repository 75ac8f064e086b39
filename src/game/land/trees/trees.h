// The Valley's trees and rocks, thrown at random and the same on every program.
#pragma once
#include "engine/base/random.h"
#include "engine/physics/solids.h"

class Ground;

struct Tree {
  dvec3 foot;
  double size;   // 0.8 to 1.6
  double turn;
  double shade;  // 0 to 1; below 0.5 it is the first kind of fir
};
struct Rock {
  dvec3 at;
  double size;  // 0.4 to 1.4
  double turn;
  double pick;  // 0 to 0.3; below 0.15 it is the first kind of boulder
};
struct Wilds {
  std::vector<Tree> trees;
  std::vector<Rock> rocks;
  /// A number that is equal wherever everything stands at the same places.
  i64 signature() const;
};

void scatter_trees_and_rocks(Wilds& wilds, Solids& solids, const Ground& ground, Random& random);

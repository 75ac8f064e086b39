// How high the land is, and what grows and flows there: the same answers on every program. Metres; x east, z south, y up.
#pragma once
#include <functional>
#include "engine/base/noise.h"
#include "engine/base/work.h"
#include "game/land/places/crypt/shape.h"
#include "game/land/ground/segments.h"
#include "game/land/jungle/giants.h"
#include "game/land/lands/lands.h"
#include "game/land/marches/land.h"
#include "game/land/places/tower/shape.h"

constexpr double WATER_Y = -1.3;     // of every river, lake and sea
constexpr double BRIDGE_Y = 0.55;    // the deck of the village bridge
constexpr double VILLAGE_R = 26, EDGE = 228;  // radius of the village, and of the Valley's level part
constexpr dvec2 LAKE{62, -50}, RUIN{-78, -58};
constexpr double LAKE_R = 24;
constexpr dvec2 RIVER[] = {{-22, -216}, {4, -160}, {44, -100}, {60, -52}, {50, -2}, {50, 44}, {74, 96}, {118, 142}, {158, 206}};

/// A land of the Valley with a colour of its own.
struct Region { dvec2 centre; double radius; };
constexpr Region MARSH{{146, 62}, 52}, BLIGHT{{-112, -78}, 58}, FROST{{112, -132}, 66};

class Ground {
 public:
  static constexpr double CELL = 2, HALF = 640;  // spacing and half the span of the grid of heights
  static constexpr int GRID = 641;

  // ---- asked by the whole game, from any thread once the ground is built (height_at on a screen: main thread only)
  double height_at(double x, double z) const;  // where a body stands: special floors first
  double land_at(double x, double z) const;    // the land itself
  /// How far a body of this half length, which looks that way, leans with the land; 0 where it stands on something else.
  double slope_along(vec3 at, double facing, double half) const;
  /// The same for what lies there flat: it leans sideways, too.
  quat lying(vec3 at, double facing, double half) const;
  vec3 on_ground(vec3 p, double up = 0.05) const { return {p.x, float(height_at(p.x, p.z) + up), p.z}; }
  static double water_distance(double x, double z);  // to the river's middle or the lake's shore; 0 in the lake
  double region(const Region& land, double x, double z) const;  // how much the spot belongs to it, 0 to 1
  double wooded(double x, double z) const;     // how much it is forest, 0 to 1
  double fine_noise(double x, double z) const { return fine(x, z); }  // -1 to 1: patches of a few dozen metres
  static double road_distance(double x, double z);  // to the nearest village road or the road to the Marches

  // ---- building it
  /// The early heights: crypt, tower and passes take theirs from the land before it gets its final hills.
  void set_up(Work& work);
  void build(Work& work);  // final hills, and the grid
  /// The formula behind the grid.
  double shape_height(double x, double z, bool uncut = false) const;
  /// The mountain laid back over a cave: triangles, three corners each, of the grid's cells between two corners of the map whose
  /// corners are all `over` it and one at least is `cut`.
  using Where = std::function<bool(double x, double z)>;
  std::vector<dvec3> lid(dvec2 low, dvec2 high, const Where& over, const Where& cut) const;

  CryptShape crypt;
  TowerShape tower;
  Lands lands;
  Marches marches;
  Giants giants;
  std::vector<float> heights;    // the grid, row by row from the north-west corner
  static double on_grid(const std::vector<float>& heights, double x, double z);  // a height between its points, for any such grid
  const dvec3* own = nullptr;    // on a screen: where its own character is, who sees the floor of the tower, or of a giant tree, that he stands on

 private:
  double valley(double x, double z) const;
  double shape_before_passage(double x, double z, bool uncut) const;
  Noise hill, fine, wood;
};

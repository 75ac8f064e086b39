// What one sees of the land: ground, water, trees, rocks, the village, grass round the eye, and the light of the hour.
#pragma once
#include <deque>
#include "engine/draw/model.h"
#include "engine/draw/scene.h"
#include "game/ground/world.h"

/// How much of everything there is, by the step of quality.
struct Plenty {
  int reach = 3;        // cells of grass on each side of the eye
  int tufts = 540;      // thrown in each
  double near_trees = 62;  // metres from which a tree is a picture
  /// For the picture's quality, 0 to 2; `light`: for phones and browsers.
  static Plenty of(int quality, bool light = false);
};

class Scenery {
 public:
  Scenery(draw::Scene& scene, const World& world);
  Scenery(const Scenery&) = delete;

  void step(vec3 eye);              // keeps grass round the eye; at most 1.5 ms
  /// The hour's light: 0 at midnight, 12 at noon.
  void hour(double hour);
  void plenty(const Plenty& p);
  void finish_grass(vec3 eye);      // all of it now: for pictures

  draw::Scene& scene;
  const World& world;

 private:
  struct Cell {  // of grass, while it is thrown
    std::pair<i64, i64> key;
    Random random;
    int left;
    std::vector<draw::Copy> tufts, flowers;
  };
  void lay_ground();
  void lay_water();
  void plant_trees();
  void plant_undergrowth();
  void plant_firs(const std::vector<Tree>& all);
  void place_rocks();
  void place_village();
  void build_bridge();
  double grows(double x, double z) const;
  bool throw_tufts(double until);   // false when the time is up
  void list_cells(vec3 eye);

  Plenty amount;
  std::vector<draw::Piece> pieces, lamps;
  draw::Piece east;                 // the Marches' ground
  std::vector<std::pair<draw::Piece, bool>> trees;  // true: the far form
  draw::ShapePtr tuft, flower;
  draw::Material blades, petals, sky;
  std::map<std::pair<i64, i64>, std::array<draw::Piece, 3>> cells;
  std::deque<std::pair<i64, i64>> waiting;
  std::pair<i64, i64> at_cell{99999, 99999};
  std::unique_ptr<Cell> growing;
};

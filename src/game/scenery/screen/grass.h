// Grass round the eye: thrown cell by cell, always the same for a place, within a budget of time.
#pragma once
#include <deque>
#include <map>
#include <memory>
#include "engine/draw/scene.h"
#include "game/ground/world.h"
#include "game/scenery/screen/place.h"
#include "game/scenery/screen/preset.h"

class Grass {
 public:
  Grass(draw::Scene& scene, const World& world);
  void set(const Preset& p);
  void step(vec3 eye);    // at most 1.5 ms
  void finish(vec3 eye);  // all of it now: for pictures

 private:
  struct Cell {  // while it is thrown
    Square key;
    Random random;
    int left;
    std::vector<draw::Copy> tufts, flowers;
  };
  double grows(double x, double z) const;
  void list_cells(vec3 eye);
  void throw_tufts(double until);

  draw::Scene& scene;
  const World& world;
  Preset amount;
  draw::ShapePtr tuft, flower;
  draw::Material blades, petals;
  std::map<Square, std::array<draw::Piece, 3>> cells;
  std::deque<Square> waiting;
  Square at_cell{99999, 99999};
  std::unique_ptr<Cell> growing;
};

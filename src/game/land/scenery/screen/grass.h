// Grass round the eye: sown cell by cell, always the same for a place, within a budget of time.
#pragma once
#include <deque>
#include <map>
#include <memory>
#include "game/land/scenery/screen/meadow.h"
#include "game/land/scenery/screen/preset.h"

class Grass {
 public:
  static constexpr double BUDGET = 0.0015;  // seconds a frame
  Grass(draw::Scene& scene, const World& world);
  void set(const Preset& p);
  void keep_off(const marches::Places& built);  // none grows under it
  void step(vec3 eye, double budget = BUDGET);
  void finish(vec3 eye) { step(eye, 1e9); }  // all of it now: for pictures
  bool grown() const { return waiting.empty() && !sowing; }  // all round the eye stands

 private:
  void list_cells(vec3 eye);
  bool plant();  // one more batch of what was sown; false when all stand

  draw::Scene& scene;
  const World& world;
  const marches::Places* places = nullptr;
  Preset amount;
  std::array<draw::ShapePtr, meadow::PLANTS> shapes;
  draw::Material far, near;  // the second half of a cell's plants is seen close by alone
  double far_ends, near_ends;  // metres
  using Bed = std::vector<draw::Piece>;
  std::map<Square, Bed> cells;
  std::deque<Square> waiting;  // the nearest first
  Square at_cell{99999, 99999};
  std::unique_ptr<meadow::Sowing> sowing;
  Bed growing;      // what stands of it,
  int planted = 0;  // and how many batches were looked at
};

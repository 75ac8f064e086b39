// What grows and lies at the water's edge and in the marsh: seen only, nobody runs into it.
#pragma once
#include "engine/draw/scene.h"
#include "game/ground/world.h"
#include "game/scenery/screen/preset.h"

class Shore {
 public:
  Shore(draw::Scene& scene, const World& world);
  void set(const Preset& p);

 private:
  struct Square { draw::Piece plants; size_t all; double seen; };  // seen: metres
  std::vector<Square> squares;
  draw::Piece mist;
};

// What grows and lies at the water's edge and in the marsh: seen only, nobody runs into it.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"
#include "game/land/scenery/screen/preset.h"

class Shore {
 public:
  Shore(Work& work, draw::Scene& scene, const World& world);
  void set(const Preset& p);

 private:
  std::vector<std::pair<draw::Piece, double>> plants;  // and from how many metres they are seen
  draw::Piece mist;
};

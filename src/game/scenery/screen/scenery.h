// What one sees of the land.
#pragma once
#include "game/scenery/screen/daylight.h"
#include "game/scenery/screen/dressing.h"
#include "game/scenery/screen/grass.h"
#include "game/scenery/screen/land.h"
#include "game/scenery/screen/shore.h"
#include "game/scenery/screen/woods.h"

class Scenery {
 public:
  Scenery(draw::Scene& scene, const World& world);
  Scenery(const Scenery&) = delete;
  void set(const Preset& p);
  void step(vec3 eye);

 private:
  Pieces pieces;
  draw::Piece marches;

 public:
  Woods woods;
  Shore shore;
  Grass grass;
  Daylight light;
  Dressing dressing;
};

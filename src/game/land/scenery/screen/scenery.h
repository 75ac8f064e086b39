// What one sees of the land.
#pragma once
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/daylight.h"
#include "game/land/scenery/screen/dressing.h"
#include "game/land/scenery/screen/grass.h"
#include "game/land/scenery/screen/halls.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/shore.h"
#include "game/land/scenery/screen/woods.h"

/// What the Valley's models wear, and how much room they take: before the first of them is read.
void dress(draw::Art& art);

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
  Halls halls;
  Camps camps;
};

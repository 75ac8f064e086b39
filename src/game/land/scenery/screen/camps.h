// What stands at the Valley's hunting grounds, and tells from afar who lives there. Only drawn: nobody bumps into it.
#pragma once
#include "game/land/scenery/screen/land.h"

class Camps {
 public:
  Camps(draw::Scene& scene, const World& world);
  void step();  // fires follow the hour

 private:
  void light_fire(vec3 at);

  draw::Scene& scene;
  Pieces things, smoke, fires;
  double lit = -1;
};

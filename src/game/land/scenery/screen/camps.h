// What stands at the Valley's hunting grounds, and tells from afar who lives there. Only drawn: nobody bumps into it.
#pragma once
#include "game/land/ground/zones.h"
#include "game/land/scenery/screen/land.h"

extern const std::array<dvec2, std::size(ZONES)> HEARTHS;
constexpr double HEARTH_R = 4;  // metres that are trodden round one
/// Metres from the nearest road, or from the trodden ground round a camp's hearth; below 0 on that.
double trodden_distance(double x, double z);

/// Smoke and flames over a camp's fire. They hang on it where one is given.
std::array<draw::Thing, 2> burn(draw::Scene& scene, vec3 fire, draw::Thing on = {});

class Camps {
 public:
  Camps(Work& work, draw::Scene& scene, const World& world);
  void step();  // fires follow the hour

 private:
  void pitch(const World& world, size_t number);
  void light_fire(vec3 at);

  draw::Scene& scene;
  Pieces things, smoke, fires;
  double lit = -1;
};

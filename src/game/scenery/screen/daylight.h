// The light of the hour, of the lands, and of the village's lanterns.
#pragma once
#include "engine/draw/scene.h"
#include "game/ground/world.h"

class Daylight {
 public:
  Daylight(draw::Scene& scene, const World& world);
  void hour(double hour);  // 0 at midnight, 12 at noon

 private:
  draw::Scene& scene;
  draw::Material sky;
  std::vector<draw::Piece> lamps;
};

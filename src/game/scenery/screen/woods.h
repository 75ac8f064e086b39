// Firs near and far, and what grows under them.
#pragma once
#include "engine/draw/scene.h"
#include "game/ground/world.h"
#include "game/scenery/screen/preset.h"

class Woods {
 public:
  Woods(draw::Scene& scene, const World& world);
  void set(const Preset& p);

 private:
  void plant_firs(const std::vector<Tree>& all);
  void plant_undergrowth();

  draw::Scene& scene;
  const World& world;
  std::vector<draw::Piece> near, far, under;  // firs that are models, and pictures of firs
};

// What grows low enough to be walked through: ferns and stumps in the woods, shrubs and tall herbs along them, mushrooms.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"
#include "game/land/scenery/screen/preset.h"

class Undergrowth {
 public:
  Undergrowth(Work& work, draw::Scene& scene, const World& world);
  void set(const Preset& p);

 private:
  void plant_ferns();
  void plant_shrubs(Work& work);
  struct Planting;
  void plant_group(Planting& planting) const;

  draw::Scene& scene;
  const World& world;
  std::vector<draw::Piece> ferns, shrubs;
};

// What grows low enough to be walked through: ferns and stumps in the woods, shrubs and tall herbs along them, mushrooms, hedges.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"
#include "game/land/scenery/screen/preset.h"

class Undergrowth {
 public:
  Undergrowth(Work& work, draw::Scene& scene, const World& world);
  void set(const Preset& p);
  /// Grass hides the foot of a shrub, snow doesn't: there it throws a shadow. Herbs, mushrooms and fallen boughs are under it.
  void snow(bool lies);

 private:
  void plant_ferns();
  void plant_shrubs(Work& work);
  struct Planting;
  void plant_group(Planting& planting) const;
  void plant_hedges(const draw::ShapePtr& hazel);
  void shade(const draw::Piece& bushes);

  draw::Scene& scene;
  const World& world;
  std::vector<draw::Piece> ferns, shrubs, hedges;
  std::vector<draw::Piece> shades;  // what the sun sees of bushes where snow lies
  std::vector<draw::Thing> buried;  // of `shrubs`, there
  draw::ShapePtr boughs;            // that throw the shadows
};

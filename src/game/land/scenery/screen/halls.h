// The demon tower's walls, drawn as the solids that they are. What stands in and before them is shown by trials/tower.
#pragma once
#include "game/land/scenery/screen/land.h"

mat4 tower_frame(const TowerShape& tower);  // for what is drawn in it

class Halls {
 public:
  Halls(draw::Scene& scene, const World& world);
  void step(vec3 chest);  // of the own character: whoever is in the tower sees his own floor, and nothing that stands before it
  /// On one of the tower's floors: nothing of the land is seen from there.
  bool shut_in() const { return shown > 0 && shown < TowerShape::FLOORS; }

 private:
  void raise_tower();
  void crown_tower();
  bool behind_ramp(int floor, vec3 chest) const;
  draw::Piece stand(draw::Mesh mesh, const draw::Material& look, const mat4& frame);

  draw::Scene& scene;
  const World& world;
  Pieces outside;
  Pieces floors;               // of the tower: each one's walls from within
  Pieces ramps;
  draw::Material glow;         // behind the tower's windows: by day half as strong
  double lit = -1;
  bool open = false;           // the ramp of his floor gives way to the eye
  int shown = 99;              // the floor on which the own character stands; -1: none
};

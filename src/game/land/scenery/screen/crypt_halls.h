// The crypt from within: old masters' stone under a painted vault, the dead in its walls, and fire that gives no warmth. Whoever stands
// before its door sees a black mouth; the halls are lit as he goes in.
#pragma once
#include "game/land/scenery/screen/daylight.h"
#include "game/land/scenery/screen/land.h"

class CryptHalls {
 public:
  static constexpr const char* MODELS[] = {
      "assets/crypt/cr_column.glb", "assets/crypt/cr_tomb.glb", "assets/crypt/cr_brazier.glb",
      "assets/crypt/cr_skulls.glb", "assets/crypt/cr_throne.glb", "assets/crypt/cr_shields.glb"};
  CryptHalls(draw::Scene& scene, const World& world, Daylight& light);
  void step(vec3 middle);  // what the camera turns about

 private:
  void dig_tunnel();
  void raise_walls();
  void carve();            // all that is of stone over people's heads, and what lies on the floor
  void bury();             // the dead and what belongs to them
  void light_fires();
  void hang_veils();

  draw::Scene& scene;
  const World& world;
  const mat4 frame;        // the cave's own
  draw::Air air;
  draw::Piece tunnel, dark, halls;
  draw::Thing ring;        // under the warden
  std::vector<draw::Thing> fires;  // their light
  std::vector<draw::Piece> veils;
};

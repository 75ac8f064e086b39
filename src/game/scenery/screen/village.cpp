// The village.
#include "engine/draw/model.h"
#include "engine/files/program.h"
#include "game/scenery/screen/land.h"
#include "game/scenery/screen/place.h"

using namespace draw;

Pieces place_village(Scene& scene, const World& world) {
  Pieces pieces;
  for (const VillagePiece& v : world.village.pieces) {
    const std::string file = std::string("assets/village/") + v.model + ".glb";
    if (!scene.art.files.exists(file)) continue;  // Not built yet: some pieces wait for the workshop
    pieces.push_back(scene.add(scene.art.model(file)));
    pieces.back().place(placed(v.foot, v.yaw, 1));
  }
  return pieces;
}

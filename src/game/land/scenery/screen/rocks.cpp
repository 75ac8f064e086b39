// Boulders, and the rock faces that stand on their own.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/mountains.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

Pieces place_rocks(Scene& scene, const World& world) {
  Pieces pieces;
  for (const bool first : {true, false}) {
    const ModelPtr boulder = scene.art.model(first ? "assets/world/boulder_2.glb" : "assets/world/boulder_3.glb");
    const ShapePtr shape = boulder->shape("boulder");
    const double fit = 2 / std::max(shape->box.size().x, shape->box.size().z);
    std::vector<Copy> places;
    for (const Rock& r : world.wilds.rocks) {
      if ((r.pick < 0.15) != first) continue;
      const dvec3 foot = r.at - dvec3(0, lowered(world.ground, r.at.x, r.at.z), 0);
      places.push_back(Copy(glm::translate(placed(foot, r.turn, r.size * fit), -shape->box.middle())));
    }
    for (Piece& p : by_square(scene, shape, places, 80)) {
      p.range(0, 260, 20);
      pieces.push_back(std::move(p));
    }
  }
  for (const Crag& c : world.village.crags) {
    pieces.push_back(scene.add(scene.art.model(phrase("assets/world/crag_%d.glb", c.kind))->shape()));
    pieces.back().place(placed(c.at - dvec3(0, lowered(world.ground, c.at.x, c.at.z), 0), c.yaw, c.size));
  }
  return pieces;
}

// The village, the bridge, and the rocks of the Valley.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/text.h"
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

Pieces build_bridge(Scene& scene, const World& world) {
  Pieces pieces;
  Art& art = scene.art;
  const std::string planks = "assets/world/textures/old_planks_02";
  const Material wood("plain", {{"color", art.picture(planks + "_diff.jpg")}, {"bumps", art.picture(planks + "_nor.jpg", REPEATS)}, {"matter_map", art.picture(planks + "_arm.jpg", REPEATS)},
                                {"tint", Color(0.62, 0.56, 0.5)}, {"matter", vec4(1, 0, 0.5f, 0)}, {"spread", vec4(0, 0, 2.2f, 0)}});
  Mesh m;
  const auto add = [&](vec3 size, vec3 at) { m.join(draw::box(size), glm::translate(mat4(1), at)); };
  Random random(3);
  for (int n = 0; n < 40; ++n) {
    const double wider = random.real(-0.12, 0.12), aside = random.real(-0.04, 0.04);
    add({4.3 + wider, 0.09, 0.46}, {aside, -0.045, -9.75 + 0.5 * n});
  }
  for (const double x : {-1.7, 0.0, 1.7}) add({0.28, 0.32, 20}, {x, -0.25, 0});
  for (const double z : {-6.0, 0.0, 6.0}) {
    add({4.6, 0.3, 0.3}, {0, -0.55, z});
    for (const double x : {-1.9, 1.9}) add({0.3, 3.2, 0.3}, {x, -1.9, z});
  }
  for (const double x : {-2.12, 2.12}) {
    for (int n = 0; n < 9; ++n) add({0.16, 1.15, 0.16}, {x, 0.55, -9.6 + 2.4 * n});
    add({0.12, 0.14, 19.6}, {x, 1.08, 0}), add({0.1, 0.12, 19.6}, {x, 0.6, 0});
  }
  pieces.push_back(scene.add(art.shape(std::move(m), wood, "bridge")));
  pieces.back().place(placed(world.village.bridge.middle, world.village.bridge.yaw, 1));
  return pieces;
}

Pieces place_rocks(Scene& scene, const World& world) {
  Pieces pieces;
  for (const bool first : {true, false}) {
    const ModelPtr boulder = scene.art.model(first ? "assets/world/boulder_2.glb" : "assets/world/boulder_3.glb");
    const ShapePtr shape = boulder->shape("boulder");
    const double fit = 2 / std::max(shape->box.size().x, shape->box.size().z);
    std::vector<Copy> places;
    for (const Rock& r : world.wilds.rocks)
      if ((r.pick < 0.15) == first) places.push_back(Copy(glm::translate(placed(r.at, r.turn, r.size * fit), -shape->box.middle())));
    for (const auto& [square, copies] : by_square(places, 80)) {
      pieces.push_back(scene.add(shape));
      pieces.back().copies(copies), pieces.back().range(0, 260, 20);
    }
  }
  for (const Crag& c : world.village.crags) {
    pieces.push_back(scene.add(scene.art.model(fill("assets/world/crag_%d.glb", c.kind))->shape()));
    pieces.back().place(placed(c.at, c.yaw, c.size));
  }
  return pieces;
}

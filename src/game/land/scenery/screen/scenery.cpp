#include "game/land/scenery/screen/scenery.h"

using namespace draw;

void dress(Art& art) {
  art.worn = {{"*_twig", "leaf"}, {"*_leaf", "leaf"}, {"*_far", "leaf upright"}, {"hung_*", "hung"}, {"night_*", "lamp"}, {"hewn*", "hewn"}};
  art.expect(1'800'000, 2'400'000);
}
static Scene& dressed(Scene& scene) {
  dress(scene.art);
  return scene;
}

Scenery::Scenery(Scene& scene, const World& world) : marches(lay_marches(dressed(scene), world)), woods(scene, world), shore(scene, world), grass(scene, world), light(scene, world), dressing(scene, world), halls(scene, world), camps(scene, world) {
  for (const auto& make : {lay_ground, lay_water, place_rocks, place_village, build_bridge, place_tunnel})
    for (Piece& p : make(scene, world)) pieces.push_back(std::move(p));
  flood_marches(marches, world);
  set(Preset::of(1));
}

void Scenery::set(const Preset& p) {
  woods.set(p);
  shore.set(p);
  grass.set(p);
  dressing.set(p);
  light.fog = p.fog;
}

void Scenery::step(vec3 eye) {
  const dvec2 out = max(abs(dvec2(eye.x, eye.z) - Marches::CENTER) - Marches::HALF, dvec2(0));
  marches.show(length(out) < 250);  // mountains stand before it
  grass.step(eye);
  dressing.step();
  halls.step(eye);
  camps.step();
}

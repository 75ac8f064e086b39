// A strigoi: a character who fell, in his own things.
#include "game/fight/monster/screen/figure.h"
#include "game/people/player/screen/figure.h"

namespace {
class Risen : public MobFigure {
 public:
  Risen(MobArt& art, const Value& from) : body(art.scene, art.scene.art.model("assets/warrior.glb")) {
    if (!from["class"].none()) look.klass = from["class"].text();
    if (!from["race"].none()) look.race = from["race"].text();
    from_value(from["equip"], look.equip);
    from_value(from["hidden"], look.hidden);
    const PeoplePictures pictures(art.scene.art);
    body.figure.thing.wear(art.scene.art.alike("grave", {{"color", pictures.color}}));
    body.figure.thing.lamp(vec3(0, 1.3f, 0), {0.12, 0.6, 0.24}, 3);
  }
  draw::Thing thing() override { return body.figure.thing; }
  draw::Figure* figure() override { return &body.figure; }
  void pose(const MobPose& p, double dt) override {
    body.dress(look);
    body.move(p.move, p.rate, p.seq, dt);
  }

 private:
  PlayerFigure body;
  BodyLook look;
};
}  // namespace

std::unique_ptr<MobFigure> make_risen(MobArt& art, const Value& look) { return std::make_unique<Risen>(art, look); }

#include "game/things/smith/screen/anvil_scene.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/smith/screen/smithy.h"

namespace {
constexpr double LENGTH = 0.78;                  // of the thing, metres
constexpr double HOT = 0.85, HEATS = 1, COOLS = 0.12, DIMS = 4;  // the last three: a second
constexpr double GLOWS = 1.25, FLARES = 2.4;     // the fire's light
constexpr double CROWDS = 1.6;                    // metres from the eye: who stands so near would fill the picture
constexpr double ANGLE = 48, NARROW = 36;        // degrees of the picture's height; what its width shows at least
}  // namespace

void AnvilScene::lay(const Person* smith, const std::string& what) {
  if (smith == on && what == id && (prop.piece || !on || id.empty())) return;
  on = smith;
  id = what;
  prop = {};
  if (!on || id.empty()) return;
  const Workplace w = workplace(*on, screen.main.world);
  prop = item_prop(screen.scene, id, LENGTH, true);
  if (!prop.piece) return;
  const quat turned = glm::angleAxis(float(w.prop_turn), vec3(0, 1, 0));
  const vec3 at = smithy.anvil(*on) + turned * vec3(0, float(prop.thick / 2 - 0.016), 0.02f);
  prop.piece.place(at);
  prop.piece.turn(turned);
  hot = draw::Material("hot_iron", {{"struck", at}});
  prop.piece.overlay(0, hot);
}

void AnvilScene::approach(const Person& smith) {
  seen = &smith;
  heat = flash = 0;
  shine = GLOWS;
  const vec3 anvil = smithy.anvil(smith), feet = screen.main.world.ground.on_ground({float(smith.at.x), 0, float(smith.at.y)}, 0);
  const vec3 away = anvil - feet;
  light = screen.scene.lamp(anvil + vec3(away.x / 4, 0.45f, away.z / 4), {}, 4.2);
  const vec3 ahead(smith.ahead()), right(smith.right());
  const vec2 picture = screen.view.size();
  const double wide = 2 * std::atan(std::tan(NARROW * PI / 360) * picture.y / picture.x) * 180 / PI;
  eye = screen.view.camera;
  eye.at = feet + ahead * 1.9 + right * 2.2 + vec3(0, 1.45f, 0);
  eye.to = feet + ahead * 0.55 + right * 0.35 + vec3(0, 1.08f, 0);
  eye.angle = std::max(ANGLE, wide);
}

void AnvilScene::leave() {
  if (!seen) return;
  seen = nullptr;
  light = {};
}

void AnvilScene::look() const {
  if (!seen) return;
  const vec3 trembles(0, float(0.006 * std::sin(90 * screen.rig.shake)), 0);
  screen.view.camera = eye;
  screen.view.camera.at += trembles;
  screen.view.camera.to += trembles;
}

void AnvilScene::step(bool works, double dt) {
  heat = works ? std::min(HOT, heat + HEATS * dt) : std::max(0.0, heat - COOLS * dt);
  flash = std::max(0.0, flash - DIMS * dt);
  if (prop.piece) {
    hot.set({"heat", heat});
    hot.set({"flash", flash});
  }
  if (!seen) return;
  shine = flash == 1 ? FLARES : mix(shine, GLOWS, std::min(1.0, 7 * dt));
  light.light(Color(1, 0.55, 0.2) * (0.7 * shine), 4.2);
  screen.bodies.each([&](DrawnBody& body) {  // the player himself, and whoever else stands before the eye
    draw::Figure* figure = body.figure();
    if (figure && (body.who == screen.player || level_distance(body.at, eye.at) < CROWDS)) figure->thing.show(false);
  });
}

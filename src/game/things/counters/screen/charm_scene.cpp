#include "game/things/counters/screen/charm_scene.h"
#include "engine/base/text.h"
#include "engine/draw/particles.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/roster.h"

void CharmScene::lay(const Person* who, const std::string& what) {
  if (who == on && what == id && (prop.piece || !on || id.empty())) return;
  on = who;
  id = what;
  prop = {};
  threads = {};
  motes = {};
  if (!on || id.empty()) return;
  at = vec3(workplace(*on, screen.main.world).prop) + vec3(0, 1.28f, 0);
  prop = item_prop(screen.scene, id, 0.62, true);
  if (!prop.piece) return;
  for (size_t k = 0; k < threads.size(); ++k) {
    const double inner = 0.33 + 0.04 * double(k);
    const auto make = [inner](draw::Art& art) { return art.shape(draw::torus(inner, inner + 0.016, 48, 6)); };
    const draw::ShapePtr& ring = screen.art.once(phrase("red thread %d", k), make);
    threads[k] = draw::Piece(screen.scene.add(ring, red, at));
  }
  motes = draw::Piece(screen.scene.let_out({
      .material = draw::Material("spark"),
      .count = 26,
      .life = 1.6,
      .stream = true,
      .settled = true,
      .from = draw::Spray::BALL,
      .extent = vec3(0.4f),
      .spread = 180,
      .speed = {0.02, 0.12},
      .pull = {0, 0.15, 0},
      .size = 0.025,
      .color = {2, 0.25, 0.13},
  }, at));
}

void CharmScene::step(bool works, double dt) {
  if (!prop.piece) return;
  const double clock = screen.main.clock, glows = works ? 2.2 : 1.1 + 0.2 * std::sin(3 * clock);
  turned += (works ? 2.5 : 0.45) * dt;
  wound += (works ? 4 : 0.6) * dt;
  prop.piece.place(at + vec3(0, float(0.04 * std::sin(1.8 * clock)), 0));
  prop.piece.turn(turned);
  for (size_t k = 0; k < threads.size(); ++k) {
    const float n = float(k), way = k % 2 ? -1.f : 1.f;
    threads[k].turn(glm::angleAxis(way * float(wound) * (1 + 0.35f * n), vec3(0, 1, 0)) * quat(vec3(0.35f + 0.75f * n, 1.3f * n, 0.2f * n)));
  }
  red.set({"tint", Color(std::min(1.0, 0.8 * glows), 0.05 * glows, 0.04 * glows)});
}

void CharmScene::look(double free, double dt) {
  constexpr double NARROW = 0.2, BESIDE = 0.9, CLOSE = 5.5;  // too little to see anything in; radians, metres
  CameraRig& rig = screen.rig;
  const bool seen = prop.piece && free > NARROW;
  if (!seen && aside.k == 0) return;
  if (seen && aside.k == 0) {
    const vec3 to = at - screen.drawn_at;
    const double behind = std::atan2(double(to.x), double(to.z)) + PI, left = turn_to(rig.yaw, behind - BESIDE), right = turn_to(rig.yaw, behind + BESIDE);
    aside = {0, 0, std::abs(left) < std::abs(right) ? left : right, std::min(0.0, CLOSE - rig.dist)};
  }
  if (seen) aside.room = 1 - free;
  const double was = aside.k;
  aside.k += ((seen ? 1 : 0) - was) * std::min(1.0, 4 * dt);
  if (!seen && aside.k < 0.002) aside.k = 0;
  rig.yaw += aside.turn * (aside.k - was);  // what he turns himself meanwhile stays
  rig.dist += aside.nearer * (aside.k - was);
  screen.view.camera.shift = -aside.room * aside.k;
}

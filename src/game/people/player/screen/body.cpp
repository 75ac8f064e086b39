#include "game/people/player/screen/body.h"
#include "engine/base/arguments.h"
#include "engine/base/clock.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double JUMP = 4;      // metres in a step: nobody is drawn across them
constexpr double SILENCE = 2.5;  // seconds. Who stands still is told once a second; who is told no more went out of sight
}  // namespace

Placing placing(const Arguments& args) {
  return args.has("--nointerp") ? Placing::AT_STEPS : args.has("--puppetsteps") ? Placing::BETWEEN_STEPS : Placing::EACH_FRAME;
}

PlayerBody::PlayerBody(Player& who, draw::Scene& scene, Placing placing)
    : DrawnBody(who), player(who), scene(scene), placing(placing), before(who.position()), now(before) {
  at = who.position();
}

void PlayerBody::step(double dt) {
  if (player.role == Role::PUPPET) {
    if (placing == Placing::EACH_FRAME) return;
    puppet(player, player.pockets.of<Reported>().last.position, dt);
  }
  const dvec3 place = player.motion.body.position;
  before = length(place - now) > JUMP ? place : now;
  now = place;
}

void PlayerBody::frame(double dt, double fraction) {
  Reported& r = player.pockets.of<Reported>();
  const bool told = player.role != Role::PUPPET || seconds_now() - r.arrived < SILENCE;
  if (player.role == Role::PUPPET && placing == Placing::EACH_FRAME) {
    puppet(player, r.glide.at(seconds_now(), r.last.position), dt);
    at = player.position();
  } else {
    at = vec3(placing == Placing::AT_STEPS ? now : before + (now - before) * fraction);
  }
  if (!shape) {
    const draw::ModelPtr warrior = scene.art.soon("assets/warrior.glb");
    if (!warrior) return;
    shape = std::make_unique<PlayerFigure>(scene, warrior);
  }
  shape->dress(look_of(player));
  shape->show(told);
  if (told) shape->pose(at, player.motion.facing, r.anim, seconds_now() < r.held_until ? 0.03 : r.rate, r.seq, dt);
}

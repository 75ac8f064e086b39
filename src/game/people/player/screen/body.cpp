#include "game/people/player/screen/body.h"
#include "engine/base/arguments.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "game/hub/main.h"
#include "game/people/player/screen/seen.h"

namespace {
const Switch SWITCHES[] = {
    {"--mutate=neon:3:cyber:2", "he is shown with these grafts: head, body, back"},
    {"--puppetsteps --nointerp", "others move in physics steps; nobody is drawn between two steps"},
};

constexpr double JUMP = 4;      // metres in a step: nobody is drawn across them
constexpr double SILENCE = 2.5;  // seconds. Who stands still is told once a second; who is told no more went out of sight
/// `--mutate=neon:3:cyber:2`: what his own screen shows him with, place by place.
Mutations tried_on(std::string_view given) {
  const std::vector<std::string_view> words = split(given, ':');
  Map record;
  for (size_t i = 0; i + 1 < words.size() && i / 2 < std::size(mutations::PLACES); i += 2)
    record[mutations::PLACES[i / 2].key] = List{std::string(words[i]), to_whole(words[i + 1])};
  return Mutations::clean(record);
}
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
  const bool told = player.role != Role::PUPPET || player.main.clock - r.arrived < SILENCE;
  if (player.role == Role::PUPPET && placing == Placing::EACH_FRAME) {
    puppet(player, r.glide.at(player.main.clock, r.last.position), dt);
    at = player.position();
  } else {
    at = vec3(placing == Placing::AT_STEPS ? now : before + (now - before) * fraction);
  }
  if (!shape) {
    const draw::ModelPtr warrior = scene.art.soon("assets/warrior.glb");
    if (!warrior) return;
    if (!scene.art.in_time([&] { shape = std::make_unique<PlayerFigure>(scene, warrior); })) return;
  }
  if (r.arrived != told_at) {
    told_at = r.arrived;
    look = look_of(player);
    if (const std::string wished = player.main.args.text("--mutate="); !wished.empty() && player.role == Role::LOCAL) look.mutations = tried_on(wished);
  }
  if (shape->wants(look)) scene.art.in_time([&] { shape->dress(look); });
  shape->show(told);
  shape->seat = r.seat;
  shape->hides = r.last.skills & PlayerRecord::STEALTHY;
  if (look.cosmetics >> 9) {  // light lies on the land, or on the water over it
    shape->over_bed = std::max(0.0, WATER_Y - double(at.y));
    shape->slope = shape->over_bed > 0 ? quat(1, 0, 0, 0) : player.main.world.ground.lying(at, 0, 0.7);
  }
  if (r.anim == "death") shape->bed = player.main.world.ground.lying(at, player.motion.facing, 0.8);
  if (told) shape->pose(at, player.motion.facing, r.anim, player.main.clock < r.held_until ? 0.03 : r.rate, r.seq, dt);
}

#include "game/people/player/simulation.h"
#include "engine/base/log.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/player/schemes.h"

namespace {
/// What the server keeps of a body beside its motion.
struct Pace {
  double gathered = 0;          // time not yet simulated while idle
  i64 clicks_seen = 0;
  double since_hurt = 99, heal = 0;
  dvec3 safe_at{0};             // where he last stood well
  bool has_safe = false;
  double road_notice = -100;
};

bool is_idle(const Player& p, const Pace& s) {
  return length(p.in.direction) < 0.01 && !p.in.attack && !p.in.jump && !p.in.block && p.in.clicks == s.clicks_seen && !p.dead &&
         p.motion.body.on_floor && !p.motion.swimming && s.since_hurt > 3 && std::abs(p.motion.body.velocity.y) < 0.01;
}

void rest(Player& p, Pace& s, double dt) {
  s.since_hurt += dt;
  const dvec3 at = p.motion.body.position;
  const dvec2 village = Marches::CENTER + Marches::VILLAGE;
  const bool at_home = length(at) < REST_RADIUS || length(dvec2(at.x, at.z) - village) < 32;
  if (p.hp >= p.max_hp || s.since_hurt <= 3 || !at_home) return;
  s.heal += 0.06 * double(p.max_hp) * dt;
  p.hp = std::min(p.max_hp, p.hp + whole(s.heal));
  s.heal -= double(whole(s.heal));
}

/// Who fell out of the world comes back to where he last stood.
void rescue(Player& p, Pace& s) {
  Body& b = p.motion.body;
  const Ground& ground = p.main.world.ground;
  const double floor = ground.height_at(b.position.x, b.position.z);
  if (b.velocity.y < -20 && b.position.y < floor - 40) {
    b.position = s.has_safe ? s.safe_at : dvec3(b.position.x, floor + 0.4, b.position.z);
    b.velocity = dvec3(0);
    say("SERVER %s fell out of the world: put back at (%.0f, %.0f, %.0f)", p.account, b.position.x, b.position.y, b.position.z);
  } else if (b.on_floor && p.main.tick % 30 == 0) {
    s.safe_at = b.position + dvec3(0, 0.4, 0);
    s.has_safe = true;
  }
}

void step(Player& p, Pace& s, double dt) {
  Main& main = p.main;
  Motion& m = p.motion;
  const bool clicked = p.in.clicks != s.clicks_seen;
  if (p.leaves_at >= 0 && (p.in.attack || clicked)) main.door->leave_stop(p, "Ai atacat.");
  if (!m.body.on_floor) m.body.velocity.y -= GRAVITY * dt;

  const vec2 wanted = p.in.direction;
  const bool goes = length(wanted) > 0.01;
  if (p.shelter_until >= 0 && (p.in.attack || p.in.block || p.in.jump || clicked || length(wanted) > 0.1 || main.clock > p.shelter_until)) p.shelter_until = -1;
  s.clicks_seen = p.in.clicks;
  if (p.dead) {
    m.body.velocity.x = m.body.velocity.z = 0;
    drift(main.world, m, dt);
    return;
  }
  p.energy = std::min(ENERGY_MAX, p.energy + ENERGY_REGEN * (1 + 0.01 * double(p.growth.intelligence)) * dt);
  rest(p, s, dt);

  const Gait gait = p.gait();
  if (const Begun b = walk(main.world, m, wanted, p.in.jump && !p.in.block, gait, dt); b.anim) {
    p.current.clear();
    p.play(b.anim, b.rate);
  }
  rescue(p, s);
  if (keep_in(main.world, m, gait) && main.clock - s.road_notice > 3) {
    s.road_notice = main.clock;
    main.tell(p, "Drumul spre Nouă Hotare se deschide de la nivelul 40.");
  }
  if (goes) m.facing = std::atan2(double(wanted.x), double(wanted.y));
  const Begun shown = gait_shown(m, goes);
  if (shown.anim) p.play(shown.anim, shown.rate);
  else if (!goes && m.dive_t == 0 && m.rise_t == 0 && m.took_off == 0) p.play("idle");
}
}  // namespace

void simulate(Player& p, double dt) {
  Pace& s = p.pockets.of<Pace>();
  if (is_idle(p, s)) {
    s.gathered += dt;
    if (modulo(p.main.tick + p.id, 4) != 0) return;
    dt = s.gathered;
  }
  s.gathered = 0;
  step(p, s, dt);
}

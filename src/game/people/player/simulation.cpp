#include "game/people/player/simulation.h"
#include "engine/base/log.h"
#include "game/door/door.h"
#include "game/fight/effects/blows.h"
#include "game/fight/melee/melee.h"
#include "game/fight/skills/devices.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/main.h"
#include "game/people/player/numbers.h"
#include "game/people/player/player.h"
#include "game/people/player/dancing.h"

namespace {
template <class Pose> bool holds(const Player& p) {
  const Pose* pose = p.pockets.find<Pose>();
  return pose && p.main.clock < pose->until;
}
/// What the server keeps of a body beside its motion.
struct Pace {
  double gathered = 0;          // time not yet simulated while idle
  i64 clicks_seen = 0;
  bool attacked = false;        // the button was down in the last step: a bot's clicks
  double heal = 0;              // parts of a point gathered by resting
  dvec3 safe_at{0};             // where he last stood well
  bool has_safe = false;
  double road_notice = -100;
};

/// What he laid or called goes on by itself, in whole steps.
bool has_skills_at_work(const Player& p) {
  const Skills& s = *p.skills;
  if (!s.in_flight.empty() || !s.zones.empty() || !s.clouds.empty() || !s.traps.empty()) return true;
  if (p.conditions.on(Condition::WOLF) || p.conditions.on(Condition::SPIRIT)) return true;
  const Devices* d = p.pockets.find<Devices>();
  return d && (d->node.left > 0 || d->drones.left > 0 || !d->lag.empty());
}
/// A blow, a skill, a shot or a move of his is under way.
bool strikes(const Player& p) { return p.melee->attacking || p.skills->under_way >= 0 || p.skills->shots.shooting || p.moves.now; }

bool is_idle(const Player& p, const Pace& s) {
  const Conditions& on = p.conditions;
  return length(p.in.direction) < 0.01 && !p.in.attack && !p.in.jump && !p.in.block && p.in.clicks == s.clicks_seen && !p.dead && !p.downed &&
         !strikes(p) && p.motion.body.on_floor && !p.motion.swimming &&
         p.wounds->since_hurt > 3 && length(p.knock) < 0.1 && !on.on(Condition::STUNNED) && !on.on(Condition::POISONED) && !on.on(Condition::CHILLED) &&
         !has_skills_at_work(p) && std::abs(p.motion.body.velocity.y) < 0.01;
}

/// Who does anything of his own needs no shelter any more.
bool acts(const Player& p) {
  return p.in.attack || p.in.block || p.in.jump || length(p.in.direction) > 0.1 || strikes(p);
}

void rest(Player& p, Pace& s, double dt) {
  p.wounds->since_hurt += dt;
  const dvec3 at = p.motion.body.position;
  const dvec2 village = Marches::CENTER + Marches::VILLAGE;
  const bool at_home = length(at) < REST_RADIUS || length(dvec2(at.x, at.z) - village) < 32;
  if (p.hp >= p.max_hp || p.wounds->since_hurt <= 3 || !at_home) return;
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

/// Knocked, stunned or beaten he does nothing of his own. True when he is.
bool reels(Player& p, double dt) {
  const bool helpless = p.conditions.on(Condition::STUNNED) || p.downed;
  const double push = length(p.knock);
  if (push <= 0.5 && !helpless) return false;
  p.motion.body.velocity.x = p.knock.x;
  p.motion.body.velocity.z = p.knock.z;
  p.knock = push > 30 * dt ? p.knock * (1 - 30 * dt / push) : dvec3(0);
  if (helpless) {
    p.melee->falter();
    p.play("hit", 0.6);
  }
  drift(p.main.world, p.motion, dt);
  return true;
}

/// What runs out while he can act.
void count_down(Player& p, double dt) {
  p.conditions.run({Condition::WAR_CRY, Condition::BASTION, Condition::ASH, Condition::WATCH, Condition::FRENZY}, dt);
  if (p.conditions.run(Condition::SAVED, dt) && !p.dead) {
    const i64 gives = whole(SAVED_HEALS * double(p.max_hp));
    p.heal(gives);
    show_over(p, 2.2, phrase("+%d", gives), Color(0.45, 1, 0.5));
    show(p.main, Healed{p.position(), 1});
  }
  if (p.conditions.on(Condition::FRENZY)) {  // it costs him 2 % of his life a second, down to a tenth
    p.wounds->drained += FRENZY_DRAINS * double(p.max_hp) * dt;
    const i64 lost = whole(p.wounds->drained), least = whole(0.1 * double(p.max_hp));
    p.wounds->drained -= double(lost);
    if (p.hp > least) p.hp = std::max(least, p.hp - lost);
  }
  for (double& left : p.skills->pause) left = std::max(0.0, left - dt);
}

void raise_shield(Player& p, double dt) {
  const Motion& m = p.motion;
  const bool up = p.klass == "razboinic" && p.in.block && !m.swimming && m.body.on_floor && !p.melee->attacking && m.dive_t == 0 && m.rise_t == 0;
  if (up && !p.wounds->blocking) p.wounds->block_t = 0;
  p.wounds->blocking = up;
  if (up) p.wounds->block_t += dt;
}

/// Strikes, shots and moves. True when one of them took the step.
bool fights(Player& p, bool clicked, double dt) {
  Motion& m = p.motion;
  Shots& shots = p.skills->shots;
  if (p.moves.now) {
    moves::step(p, dt);
    return true;
  }
  raise_shield(p, dt);
  if (clicked && moves::begin_by_click(p)) return true;
  const bool held = p.in.attack && !p.wounds->blocking, stands = m.body.on_floor && !m.swimming, ranged = shots.ranged();
  if (shots.shooting) {
    shots.step(dt, clicked);
  } else if (p.melee->attacking) {
    if (p.melee->step(dt, clicked)) return true;
  } else if (ranged && stands && (clicked || (held && length(p.in.direction) < 0.3)) && shots.begin(clicked)) {
    p.stand();
  } else if (!ranged && held && stands) {
    p.melee->start_attack();
    p.stand();
  } else {
    return false;
  }
  drift(p.main.world, m, dt);
  keep_in(p.main.world, m, p.gait());
  return true;
}

/// The step behind a raised shield, by where he steers.
const char* shield_step(const Player& p) {
  const dvec2 way = p.in.direction, ahead(std::sin(p.motion.facing), std::cos(p.motion.facing));
  if (length(way) < 0.01) return "sh_guard";
  const double along = dot(way / length(way), ahead);
  if (std::abs(along) > 0.6) return along > 0 ? "sh_walk" : "sh_back";
  return dot(way, dvec2(-ahead.y, ahead.x)) > 0 ? "sh_side_r" : "sh_side_l";
}

void turn_and_show(Player& p, const vec2& wanted, bool goes) {
  constexpr double GUARD_RANGE = 7;  // metres of a foe, within which he stands ready
  Motion& m = p.motion;
  if (p.wounds->blocking) {
    if (const Fighter* foe = p.melee->nearest(5)) p.face(foe->position());
    p.play(shield_step(p));
    return;
  }
  if (goes) m.facing = std::atan2(double(wanted.x), double(wanted.y));
  if (p.conditions.on(Condition::HIDDEN) && m.body.on_floor && !m.swimming) {
    p.play(goes ? "a_sneak" : "a_crouch");
    return;
  }
  if (const Begun shown = gait_shown(m, goes); shown.anim) {
    p.play(shown.anim, shown.rate);
    return;
  }
  if (goes || m.dive_t != 0 || m.rise_t != 0 || m.took_off != 0 || p.stagger > 0) return;
  if (holds<Sitting>(p)) p.play("sit");
  else if (holds<Dancing>(p)) p.play(p.pockets.of<Dancing>().clip);
  else p.play(p.melee->nearest(GUARD_RANGE) ? "guard" : "idle");
}

void step(Player& p, Pace& s, double dt) {
  Main& main = p.main;
  Motion& m = p.motion;
  const bool clicked = p.is_bot() ? p.in.attack && !s.attacked : p.in.clicks != s.clicks_seen;
  if (p.leaves_at >= 0 && (p.in.attack || clicked)) main.door->leave_stop(p, "Ai atacat.");
  if (!m.body.on_floor) m.body.velocity.y -= Motion::GRAVITY * dt;
  if (p.shelter_until >= 0 && (acts(p) || clicked || main.clock > p.shelter_until)) p.shelter_until = -1;
  if (holds<Dancing>(p) && (acts(p) || clicked)) p.pockets.of<Dancing>().until = -1;
  if (!p.mount.empty() && (strikes(p) || holds<Dancing>(p) || m.swimming || p.dead)) p.get_off();
  if (p.dead) {
    p.stand();
    drift(main.world, m, dt);
    return;
  }
  p.energy = std::min(ENERGY_MAX, p.energy + ENERGY_REGEN * raised(p, Number::ENERGY, p.growth.regen_k() + 0.01 * p.gear.bonus('e')) * dt);
  p.pot_cd = std::max(0.0, p.pot_cd - dt);
  p.wounds->run(dt);
  if (reels(p, dt)) return;
  p.skills->tick(dt);
  count_down(p, dt);
  p.melee->run_twin(dt);
  if (p.skills->under_way >= 0) {
    p.skills->step(dt);
    return;
  }

  rest(p, s, dt);
  p.stagger = std::max(0.0, p.stagger - dt);
  p.conditions.run({Condition::RIPOSTE, Condition::FINAL}, dt);
  p.melee->count_down(dt);
  moves::count_down(p, dt);
  s.clicks_seen = p.in.clicks;
  s.attacked = p.in.attack;
  if (fights(p, clicked, dt)) return;

  const vec2 wanted = p.conditions.on(Condition::ROOTED) ? vec2(0) : p.in.direction;
  const Gait gait = p.gait();
  if (const Begun b = walk(main.world, m, wanted, p.in.jump && !p.wounds->blocking, gait, dt); b.anim) p.play_anew(b.anim, b.rate);
  rescue(p, s);
  if (keep_in(main.world, m, gait) && main.clock - s.road_notice > 3) {
    s.road_notice = main.clock;
    main.tell(p, "Drumul spre Nouă Hotare se deschide de la nivelul 40.");
  }
  turn_and_show(p, wanted, length(wanted) > 0.01);
}
}  // namespace

void walk_behind_shield(Player& p, double dt) {
  const vec2 wanted = p.conditions.on(Condition::ROOTED) ? vec2(0) : p.in.direction;
  Gait gait = p.gait();
  gait.blocking = true;
  walk(p.main.world, p.motion, wanted, false, gait, dt);
  keep_in(p.main.world, p.motion, gait);
  if (length(wanted) > 0.1) p.play(shield_step(p));
  else p.play("sk_bastion");
}

bool Aboard::is(const Player& p) {
  const Aboard* c = p.pockets.find<Aboard>();
  return c && c->on;
}

void simulate(Player& p, double dt) {
  if (Aboard::is(p)) return;
  Pace& s = p.pockets.of<Pace>();
  if (is_idle(p, s)) {
    s.gathered += dt;
    if (modulo(p.main.tick + p.id, 4) != 0) return;
    dt = s.gathered;
  }
  s.gathered = 0;
  step(p, s, dt);
}

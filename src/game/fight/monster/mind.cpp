// What a monster wants: to stroll, to hunt, to search, to go home, to fight for a hacker.
#include "engine/base/profile.h"
#include "game/fight/duties/acts.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/monster/detour.h"
#include "game/fight/monster/monster.h"
#include "game/land/ground/layers.h"

namespace {
constexpr double RUN = 5.2, WALK = 1.1;  // metres a second
constexpr double LEASH = 30, CHIEF_LEASH = 42;  // metres from home at which it gives up
constexpr double FALL = 20;              // metres a second, each second

dvec3 unit(const dvec3& v) {
  const double l = length(v);
  return l > 0 ? v / l : dvec3(0);
}
void fade(dvec3& push, double by) {
  const double left = length(push);
  push = left > by ? push * (1 - by / left) : dvec3(0);
}

/// The nearest whom it sees.
Player* seen_by(Monster& m) {
  Player* best = nullptr;
  double least = m.kind->sight;
  m.main.players_near(m.position(), least, [&](Player& p) {
    const double d = distance(p.position(), m.position());
    if (d >= least || p.dead || p.conditions.on(Condition::HIDDEN) || m.main.fights->walled_off(p.position(), m.position())) return;
    best = &p;
    least = d;
  });
  return best;
}

void stroll(Monster& m, double dt) {
  if (m.wait > 0) {
    m.wait -= dt;
    m.stand();
    m.play(m.kind->gait.idle);
    if (m.wait > 0) return;
    if (!m.patrol.empty()) {
      m.patrol_i = (m.patrol_i + 1) % m.patrol.size();
      m.goal = m.main.world.ground.on_ground(m.patrol[m.patrol_i] + m.patrol_off);
    } else {
      const double angle = m.main.chance.real(0, TAU), far = m.main.chance.real(2, 7);
      m.goal = m.home + vec3(std::cos(angle) * far, 0, std::sin(angle) * far);
    }
    return;
  }
  const dvec3 way = m.way_to(m.goal);
  if (!m.patrol.empty()) m.home = m.position();  // from where it may be drawn off
  if (length(way) < 0.4) m.wait = m.patrol.empty() ? m.main.chance.real(1.5, 5) : m.main.chance.real(0.4, 1.2);
  else m.go(unit(way), WALK * (0.8 + 0.4 * m.kind->speed), m.kind->gait.walk, 1);
}

void wander(Monster& m, double dt) {
  constexpr double REST = 15;  // seconds after the last blow
  if ((m.main.tick + m.number) % 4 < 2) {
    if (Player* p = seen_by(m)) {
      m.aggro(p);
      return;
    }
  }
  stroll(m, dt);
  if (m.hp < m.max_hp && m.main.clock - m.hurt_at > REST) m.heal(whole(double(m.max_hp) * (m.rank == Kind::CHIEF ? 0.005 : 0.02) * dt) + 1);
}

void go_home(Monster& m, double dt, double speed) {
  const dvec3 way = m.way_to(m.home);
  if (m.reset_heal) m.heal(whole(double(m.max_hp) * 0.5 * dt) + 1);
  if (length(way) > 1 && m.kind->speed > 0) {
    m.go(unit(way), speed, m.kind->gait.run, 1.2);
    return;
  }
  m.state = Monster::State::WANDER;
  if (m.reset_heal) {
    m.hp = m.max_hp;
    m.contributors.clear();
  }
  m.reset_heal = false;
}

/// Looks for a foe that hid where he was last seen.
void search(Monster& m, double dt, double speed) {
  m.lost_t -= dt;
  const dvec3 way = m.way_to(m.lost_at);
  if (length(way) > 1.2) {
    m.go(unit(way), 0.45 * speed, m.kind->gait.walk, 1);
    return;
  }
  m.stand();
  m.motion.facing += 1.6 * dt;
  m.play(m.kind->gait.idle);
}

void slam(Monster& m) {
  m.special_cd = m.enraged ? 6.5 : 9;
  m.lay(m.position(), 4.2, whole(1.6 * double(m.damage())), Monster::Pending::SLAM, 1.25);
  m.play_anew(m.kind->look.shape == Kind::HUMAN ? Move::SK_HEAVY : m.kind->gait.idle, 0.9);
  m.state = Monster::State::ATTACK;
  m.attack = nullptr;
  m.t = -0.6;
  m.struck = true;
}

void keep_range(Monster& m, const Player& foe, const dvec3& way, double dt, double speed) {
  const double far = length(way), range = m.kind->range;
  const bool boss = m.kind->ai == Kind::BOSS;
  if (far > range) {
    m.go(unit(way), speed, m.kind->gait.run, 1.2);
  } else if (far < 0.45 * range && !boss && m.back_cd <= 0) {
    m.go(-unit(way), 0.7 * speed, m.kind->gait.walk, 1);
    m.back_run += dt;
    if (m.back_run < 1) return;
    m.back_run = 0;
    m.back_cd = 4;
  } else {
    m.stand();
    m.face(foe.position());
    if (m.atk_cd > 0) {
      m.play(m.kind->gait.idle);
      return;
    }
    m.atk_cd = boss ? 1.6 : 2.2;
    m.begin_attack();
  }
}

void fight(Monster& m, const Player& foe, double dt, double speed) {
  const Kind& kind = *m.kind;
  const dvec3 way = m.way_to(foe.position());
  const double far = length(way);
  m.back_cd = std::max(0.0, m.back_cd - dt);
  if (kind.ai == Kind::BOSS && m.special_cd <= 0 && far < 6) {
    slam(m);
  } else if (kind.ai == Kind::RANGED || kind.ai == Kind::CASTER || kind.caster_boss) {
    keep_range(m, foe, way, dt, speed);
  } else if ((kind.ai == Kind::CHARGER || kind.charges) && m.special_cd <= 0 && far > 5 && far < 13) {
    m.special_cd = 7;
    m.state = Monster::State::CHARGE;
    m.t = 0;
    m.charge_dir = unit(way);
    m.face(foe.position());
    m.struck = false;
    m.play_anew(kind.gait.idle);
    show(m.main, ChargeBegun{m.number});
  } else if (far < m.reach()) {
    m.face(foe.position());
    m.stand();
    if (m.atk_cd <= 0) {
      m.atk_cd = 0.25;
      m.begin_attack();
    }
  } else {
    m.go(unit(way), speed, kind.gait.run, 1.25 * kind.speed);
  }
}

void chase(Monster& m, double dt, double speed) {
  if (Player* foe = m.target; foe && m.main.fights->walled_off(foe->position(), m.position())) {
    m.target = nullptr;
    m.lost_t = 0;
  }
  if (!m.target) m.target = seen_by(m);
  Player* foe = m.target;
  const bool held = foe && m.owner && m.owner->holds(*foe, m);
  const bool drawn_off = !held && distance(m.position(), m.home) > (m.rank == Kind::CHIEF ? CHIEF_LEASH : LEASH);
  if (!foe && m.lost_t > 0 && !drawn_off) {
    search(m, dt, speed);
    return;
  }
  m.lost_t = 0;
  if (foe && !drawn_off) {
    fight(m, *foe, dt, speed);
    return;
  }
  m.state = Monster::State::HOME;
  m.reset_heal = drawn_off;
  m.target = nullptr;
}

/// A thief with somebody's kreds runs from him, and is gone after a while.
void flee(Monster& m, double dt, double speed) {
  Player* robbed = m.theft.from;
  m.theft.flee_t = std::max(0.0, m.theft.flee_t - dt);
  const dvec3 away = unit(-m.way_to(robbed ? robbed->position() : m.home));
  const dvec3 aside = dvec3(-away.z, 0, away.x) * (std::sin(3 * m.main.clock) * 0.5);
  m.go(unit(away + aside), 0.8 * speed, m.kind->gait.run, 1.4);
  m.slide(dt);
  if (m.theft.flee_t > 0) return;
  show(m.main, Summoned{m.position()});
  if (robbed) m.main.tell(*robbed, phrase("Maimuța hoață a scăpat cu %d kreds.", m.theft.carry));
  m.theft = {};
  m.come_back();
}

/// It fights its own kind for the hacker.
void charmed(Monster& m, double dt, double speed) {
  Conditions::Row& charm = m.conditions[Condition::CHARMED];
  Monster* foe = nullptr;
  double least = 18;
  m.main.monsters_near(m.position(), least, [&](Monster& o) {
    const double d = distance(o.position(), m.position());
    if (&o == &m || d >= least || !o.alive() || o.conditions.on(Condition::CHARMED)) return;
    foe = &o;
    least = d;
  });
  Fighter* hacker = charm.from;
  const dvec3 way = m.way_to(foe ? foe->position() : hacker ? hacker->position() : m.position());
  if (foe ? length(way) > m.reach() + 0.6 : length(way) > 3) {
    m.go(unit(way), speed * m.charm_speed, m.kind->gait.run, foe ? 1.4 : 1.3);
  } else {
    m.stand();
    if (!foe) m.play(m.kind->gait.idle);
    else m.face(foe->position());
    if (foe && m.atk_cd <= 0) {
      m.atk_cd = 0.85 / m.charm_speed;
      const Kind::Attack& a = m.kind->attacks[m.atk_i++];
      m.play_anew(a.move == Move::THROW || a.move == Move::CAST ? m.kind->gait.idle : a.move, 1.3);
      const i64 blow = whole(double(m.damage()) * a.factor * charm.power) + 1;
      if (m.backdoor >= 0) m.backdoor += blow;
      foe->take_damage(blow, hacker);
    }
  }
}
}  // namespace

void Monster::think(double dt) {
  Body& body = motion.body;
  if (kind->look.floats > 0) body.velocity.y = (main.world.ground.height_at(body.position.x, body.position.z) + 0.05 - body.position.y) * 6;
  else if (!body.on_floor) body.velocity.y -= FALL * dt;
  land_pending(dt);
  duties::pre(*this, dt);
  run_statuses(dt);
  const bool off = offline();
  if (state == State::DEAD || kind->ai == Kind::NONE || off) {
    stand();
    if (off) {
      pending.clear();
      play(kind->gait.idle);
    }
    slide(dt);
    return;
  }
  if (duties::act(*this, dt)) return;

  atk_cd = std::max(0.0, atk_cd - (conditions.on(Condition::LAGGED) ? dt / 2 : dt));
  special_cd = std::max(0.0, special_cd - dt);
  const double push = kind->speed > 0 && !kind->world ? 1.0 / (1 + 2 * rank) : 0;  // what can't walk can't be pushed, nor can the Titan
  if (rank == Kind::CHIEF) stagger = std::min(stagger, 0.5);
  if (stagger > 0) {
    stagger -= dt;
    body.velocity.x = knock.x * push;
    body.velocity.z = knock.z * push;
    fade(knock, 30 * dt);
    slide(dt);
    if (stagger > 0) return;
    stagger = 0;
    current.clear();
    if (state == State::ATTACK || state == State::DAZED) state = State::CHASE;
    return;
  }

  if (Player* foe = target) {
    if (foe->dead) target = nullptr;
    else if (foe->conditions.on(Condition::HIDDEN)) lose(*foe);
  }
  const double powerless = conditions.on(Condition::ROOTED) ? 0 : conditions.on(Condition::CHILLED) ? 0.5 : 1;
  const double speed = RUN * kind->speed * dark_k() * (enraged ? 1.3 : 1) * powerless;
  if (theft.flee_t > 0) {
    flee(*this, dt, speed);
    return;
  }
  if (conditions.on(Condition::CHARMED)) {
    const bool over = conditions.run(Condition::CHARMED, dt);
    charmed(*this, dt, speed);
    if (over) end_charm();
  } else {
    switch (state) {
      case State::WANDER: wander(*this, dt); break;
      case State::HOME: go_home(*this, dt, speed); break;
      case State::CHASE: chase(*this, dt, speed); break;
      case State::ATTACK: attacking(dt); break;
      case State::CHARGE: charging(dt, speed); break;
      case State::DAZED:
        stand();
        t -= dt;
        if (t > 0) break;
        state = State::CHASE;
        current.clear();
        break;
      case State::DEAD:
      case State::DORMANT: return;  // it fell or was put to sleep in this very step
    }
  }
  body.velocity.x += knock.x * push;
  body.velocity.z += knock.z * push;
  fade(knock, 22 * dt);
  const double floor = main.world.ground.height_at(body.position.x, body.position.z);
  if (kind->look.floats == 0 && floor < WATER_Y - 0.75 && body.position.y < WATER_Y - 0.2) {  // it swims
    body.velocity.y = clamp((WATER_Y - 0.5 - body.position.y) * 5, -3, 3);
    body.velocity.x *= 0.55;
    body.velocity.z *= 0.55;
  }
  slide(dt);
}

void Monster::slide(double dt) {
  Body& body = motion.body;
  if (body.on_floor && length(body.velocity) < 0.01) return;
  const Timed timed("slide");
  main.world.solids.slide(body, dt);
}

void Monster::go(dvec3 way, double speed, Move move, double rate) {
  if (const Detour* d = pockets.find<Detour>(); d && main.clock < d->until) way = d->bend(way);
  motion.body.velocity.x = way.x * speed;
  motion.body.velocity.z = way.z * speed;
  motion.facing = std::atan2(way.x, way.z);
  play(move, rate);
}

void Monster::aggro(Fighter* who) {
  if (who && who->player()) target = who->player();
  state = State::CHASE;
  const auto call = [this](double reach, int most, auto answers) {
    int came = 0;
    for (Monster& m : main.monsters) {
      if (came == most) break;
      if (&m == this || m.state != State::WANDER || !answers(m) || distance(m.position(), position()) > reach) continue;
      m.target = target;
      m.state = State::CHASE;
      ++came;
    }
    return came;
  };
  if (kind->social) call(10, 3, [this](const Monster& m) { return std::string_view(m.kind->key) == kind->key; });
  if (kind->alarm > 0 && target && call(kind->alarm, 4, [](const Monster& m) { return m.kind->machine; }))
    show_over(*this, 2.6, "ALARMĂ!", Color(1, 0.3, 0.45));
}

void Monster::lose(const Player& who) {
  lost_t = 6;
  lost_at = who.position();
  target = nullptr;
  if (state == State::WANDER || state == State::HOME) state = State::CHASE;
}

void Monster::charm(Player& by, double seconds, double factor, double speed) {
  if (!alive() || rank == Kind::CHIEF || kind->ai == Kind::NONE || refuses(&by)) return;
  conditions.put(Condition::CHARMED, kind->machine ? 2 * seconds : seconds, factor, &by);
  charm_speed = speed;
  pending.clear();
  if (state == State::ATTACK || state == State::CHARGE) state = State::CHASE;
  show(main, FloatText{over(2), "Spart de hacker!", Color(0.8, 0.45, 1)});
}

void Monster::end_charm() {
  Fighter* hacker = conditions[Condition::CHARMED].from;
  conditions.end(Condition::CHARMED);
  shut_backdoor();
  if (!alive()) return;
  state = State::CHASE;
  if (hacker && hacker->alive()) target = hacker->player();
  show(main, Freed{number});
}

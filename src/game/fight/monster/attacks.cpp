// How a monster strikes: its moves, missiles, spells on the ground and rushes.
#include "game/fight/duties/acts.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/monster/clips.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/theft.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"

namespace {
constexpr const char* PENDING[] = {"knife", "rock", "laser", "bone", "cd", "fire", "frost", "poison", "emp", "slam", "curse"};

/// A monkey that struck somebody with kreds takes some and runs.
void steal(Monster& m, Player& from) {
  if (!m.kind->thief || m.theft.carry > 0 || from.kreds <= 0) return;
  m.theft = {14, std::min(whole(double(from.kreds) * 0.04) + 1, 120 * m.level), &from};
  m.theft.carry = std::min(m.theft.carry, from.kreds);
  from.kreds -= m.theft.carry;
  m.state = Monster::State::CHASE;
  show(from, FloatText{m.position() + vec3(0, 2, 0), phrase("-%d kreds! Prinde-o!", m.theft.carry), Color(1, 0.8, 0.3), "reward"});
  m.main.tell(from, ThiefPaid::doubles(from)
                        ? phrase("Maimuța hoață ți-a furat %d kreds și fuge! Doboar-o în 14 s și îți dă înapoi dublu.", m.theft.carry)
                        : phrase("Maimuța hoață ți-a furat %d kreds și fuge! Doboar-o în 14 s și ți-i dă înapoi.", m.theft.carry));
}

void give_blow(Monster& m) {
  using Pending = Monster::Pending;
  Player* foe = m.target;
  if (!foe) return;
  const Move move = m.attack->move;
  double factor = 1;
  for (const Kind::Attack& a : m.kind->attacks) if (a.move == move) factor = a.factor;
  const i64 damage = whole(double(m.damage()) * factor);
  if (move == Move::THROW) {
    const vec3 from = m.position() + vec3(0, float(1.4 * m.size), 0), to = foe->position() + vec3(0, 1, 0);
    const double flight = distance(from, to) / 16;
    const auto what = Pending::What(Pending::KNIFE + int(m.kind->proj));
    m.pending.push_back({flight, foe->position(), 1.2, damage, what});
    show(m.main, Missile{PENDING[what], from, to, flight});
  } else if (move == Move::CAST) {
    m.lay(foe->position(), 2.4, whole(double(damage) * 1.25), Pending::What(Pending::FIRE + int(m.kind->spell)), 1.15);
  } else if (level_distance(foe->position(), m.position()) <= m.reach() + 0.8 && !m.main.fights->walled_off(foe->position(), m.position())) {
    const Ref<Player> whom = foe;
    if (!foe->wounds->take(damage, &m) || !whom || !m.alive()) return;  // his shield may have answered
    steal(m, *foe);
    if (m.kind->poison) foe->wounds->poison(whole(double(damage) * 0.25), 3);
    if (move == Move::SK_HEAVY || move == Move::SW_SPIN) show(*foe, Shake{0.25});
  }
}

void land(Monster& m, const Monster::Pending& p) {
  using Pending = Monster::Pending;
  if (!p.missile()) show(m.main, Burst{p.at, p.radius, PENDING[p.what]});
  for (Player& who : m.main.players) {
    if (who.dead || level_distance(who.position(), p.at) >= p.radius || m.main.fights->walled_off(who.position(), p.at)) continue;
    const bool struck = who.wounds->take(p.damage, &m);
    if (p.missile()) return;  // it is spent
    if (!struck) continue;
    if (p.what == Pending::POISON) who.wounds->poison(whole(double(p.damage) * 0.2), 4);
    if (p.what == Pending::FROST) who.wounds->chill(2.5);
    if (p.what == Pending::EMP) {
      who.wounds->chill(1.5);
      who.energy = std::max(0.0, who.energy - 15);
    }
  }
  if (p.what == Pending::CURSE) duties::curse_lands(m, p.at, p.radius);
}
}  // namespace

i64 Monster::damage() {
  const double harder = gear_crit > 0 && main.chance.real(0, 100) < double(gear_crit) ? 1.8 : 1;
  return whole(double(kind->damage(level, main.chance)) * dmg_k * dark_k() * harder);
}

void Monster::begin_attack() {
  attack = &kind->attacks[atk_i++];
  state = State::ATTACK;
  t = 0;
  struck = false;
  attack_rate = (enraged ? 1.25 : 1) * (kind->look.shape == Kind::QUAD ? 1.1 : 1);
  play_anew(attack->move, attack_rate);
}

void Monster::attacking(double dt) {
  t += dt;
  stand();
  if (!attack) {  // the slam lies on the ground already
    if (t < 1) return;
    state = State::CHASE;
    current.clear();
    return;
  }
  const AttackTimes times = attack_times(*kind, attack->move, clip_length(*kind, attack->move), attack_rate);
  if (!struck) {
    if (Player* foe = target; foe && level_distance(foe->position(), position()) > 0.1) face(foe->position());
    if (t >= times.lands) {
      struck = true;
      give_blow(*this);
    }
  }
  if (state != State::ATTACK || t < times.ends) return;  // a parry or its own blow may have ended the move
  state = State::CHASE;
  current.clear();
  atk_cd = (rank == Kind::CHIEF ? 0.35 : 0.7) * (enraged ? 0.7 : 1);
}

void Monster::charging(double dt, double speed) {
  t += dt;
  if (t < 0.55) {
    stand();
    return;
  }
  go(charge_dir, 2.4 * speed, kind->gait.run, 1.8);
  if (!struck) {
    for (Player& who : main.players) {
      if (who.dead || distance(who.position(), position()) >= 0.9 * reach()) continue;
      struck = true;
      who.take_damage(whole(1.6 * double(damage())), this);
      show(who, Shake{0.3});
    }
  }
  if (state != State::CHARGE) return;
  const bool met = length(motion.body.wall) > 0;
  if (t <= 1.6 && !(struck && t > 0.9) && !(met && t > 0.8)) return;
  state = State::DAZED;
  t = struck ? 0.4 : 0.9;
  play_anew(kind->gait.idle);
}

void Monster::lay(const vec3& at, double radius, i64 damage, Pending::What what, double delay) {
  const vec3 floor = floor_at(main, at, 0);
  pending.push_back({delay, floor, radius, damage, what});
  show(main, Telegraph{floor, radius, delay, PENDING[what]});
}

/// What is due leaves the list first: a landing may kill this monster, and its death empties the list.
void Monster::land_pending(double dt) {
  if (pending.empty()) return;
  std::vector<Pending> due;
  for (Pending& p : pending) p.left -= dt;
  std::erase_if(pending, [&](const Pending& p) {
    if (p.left <= 0) due.push_back(p);
    return p.left <= 0;
  });
  for (const Pending& p : due) land(*this, p);
}

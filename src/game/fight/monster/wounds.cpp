// What a monster suffers: blows with everything that changes them, and what lasts on it.
#include "game/fight/duties/acts.h"
#include "game/fight/effects/blows.h"
#include "game/fight/elements/elements.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/subclasses.h"

namespace {
constexpr i64 VIRUS_MAX = 5, VIRUS_MAX_CHIEF = 3;
constexpr double VIRUS_SECONDS = 8;
constexpr Color ICE{0.65, 0.88, 1}, GUARD{0.55, 0.85, 1}, BLOW{1, 0.95, 0.6}, RAGE{1, 0.35, 0.3}, VIRUS{0.72, 0.4, 1}, FIRE{1, 0.55, 0.2}, VENOM{0.45, 0.95, 0.35};

/// What of a blow its elements let through.
double element_k(const Monster& m, const Player* by) {
  return by ? element_factor(m.elements, m.level, [by](char element) { return by->gear.bonus(element); }) : 1;
}
i64 times(i64 damage, double factor) { return whole(double(damage) * factor); }

/// A raised guard: it breaks under a heavy blow, which passes whole. True when it broke.
bool meet_guard(Monster& m, i64& damage, const Player* by) {
  if (m.kind->guard >= 1) return false;
  if (!m.guard.up) {
    if (m.rank == Kind::CHIEF) damage *= 2;
    return false;
  }
  const vec3 at = m.position() + vec3(0, float(1.1 * m.size), 0);
  if (by && by->melee->breaks_guards()) {
    m.guard.up = false;
    m.guard.back_in = m.kind->guard_back;
    show(m.main, FloatText{m.over(2), "Gardă spartă!", GUARD});
    show(m.main, GuardBroken{at, m.size});
    return true;
  }
  damage = std::max<i64>(1, times(damage, m.kind->guard));
  if (m.main.clock - m.guard.spark_at >= 0.5) {
    m.guard.spark_at = m.main.clock;
    show(m.main, Blocked{at});
  }
  return false;
}

void break_ice(Monster& m, i64& damage) {
  if (!m.conditions.on(Condition::FROZEN)) return;
  damage = times(damage, 1 + m.conditions.power(Condition::FROZEN));
  m.conditions.end(Condition::FROZEN);
  m.stagger = std::min(m.stagger, 0.2);
  show(m.main, Shattered{m.position() + vec3(0, float(0.9 * m.size), 0), m.size});
  show(m.main, FloatText{m.over(2.2), "Spart!", ICE});
}

/// A chief calls his followers twice in a life, and rages at its end.
void grow_desperate(Monster& m) {
  const double left = double(m.hp) / double(m.max_hp);
  for (const int call : {0, 1}) {
    if (m.summoned[call] || left >= (call ? 0.33 : 0.66)) continue;
    m.summoned[call] = true;
    m.call_followers();
  }
  if (left >= 0.25 || m.enraged) return;
  m.enraged = true;
  show_over(m, 2.6 * m.size, "Furie!", RAGE);
}

/// Poison and fire: no guard, no ice, no flinch.
void bite(Monster& m, i64 damage, Fighter* from) {
  Player* by = from ? from->player() : nullptr;
  if (!m.alive() || damage <= 0 || m.refuses(by)) return;
  if (!from) {  // nobody's wound kills
    m.hp = std::max<i64>(1, m.hp - damage);
    return;
  }
  if (by) {
    m.main.fights->attacked(*by);
    damage = std::max<i64>(1, times(damage, element_k(m, by)));
    const i64 taken = std::min(m.hp, damage);
    m.contributors.hit(*by, taken, m.main.clock);
    m.main.fights->credit.struck(m, *by, taken);
    if (!m.target) m.target = by;
  }
  m.hp = std::max<i64>(0, m.hp - damage);
  if (m.hp == 0) m.die(from);
}

void run_virus(Monster& m, double dt) {
  Conditions::Row& virus = m.conditions[Condition::INFECTED];
  virus.left -= dt;
  m.virus.clock += dt;
  if (m.virus.clock >= 1) {
    m.virus.clock -= 1;
    const i64 bite = whole(virus.power) * m.virus.layers;
    if (Fighter* from = virus.from) m.take_damage(bite, from);
    else m.hp = std::max<i64>(1, m.hp - bite);
    if (m.alive()) show_over(m, 1.6, std::to_string(bite), VIRUS);
  }
  if (virus.left > 0 || m.virus.layers == 0) return;
  m.virus.layers = 0;
  virus = {};
  show(m.main, VirusShown{m.number, 0, m.position()});
}

void run_poison(Monster& m, double dt) {
  Conditions::Row& poison = m.conditions[Condition::POISONED];
  if (poison.left <= 0) return;
  poison.left = std::max(0.0, poison.left - dt);
  m.poison_clock += dt;
  if (m.poison_clock >= 1) {
    m.poison_clock -= 1;
    const i64 damage = whole(poison.power);
    if (m.alive()) show_over(m, 1.4, std::to_string(damage), m.conditions.on(Condition::BURNING) ? FIRE : VENOM);
    bite(m, damage, poison.from);
  }
  if (poison.left == 0) poison.power = 0;
}
}  // namespace

bool Monster::refuses(const Player* by) const { return by && owner && !owner->may_strike(*by, *this); }

void Monster::take_damage(i64 damage, Fighter* from) {
  Player* by = from ? from->player() : nullptr;
  if (damage < 0 || !alive() || refuses(by)) return;
  if (by) {
    main.fights->attacked(*by);
    main.fights->before_blow(*by, *this, damage);
    if (!alive()) return;  // what his things did was enough
  }
  if (pressure_armour) damage = std::max<i64>(1, times(damage, 0.3));
  if (damage > 0) damage = std::max<i64>(1, times(damage, element_k(*this, by)));
  if (damage > 0 && gear_def > 0 && by) damage = std::max(std::max<i64>(1, times(damage, 0.1)), damage - gear_def);
  for (const Condition c : {Condition::MARKED, Condition::EXPOSED}) if (conditions.on(c)) damage = times(damage, 1 + conditions.power(c));
  if (const double chief = rank == Kind::CHIEF && by ? by->melee->against_chiefs() : 0; chief > 0) damage = times(damage, 1 + chief * 0.01);
  if (offline()) damage = times(damage, 1.5);
  if (kind->machine && by && (by->klass == "hacker" || by->growth.subclass == "hacker")) damage = times(damage, 1.25);
  break_ice(*this, damage);
  const bool broke = meet_guard(*this, damage, by);
  if (protector) damage = duties::shield(*this, damage);
  if (damage > 0 && by) gear::landed(*by, *this);

  const i64 taken = std::min(hp, damage);
  if (by) {
    contributors.hit(*by, taken, main.clock);
    main.fights->credit.struck(*this, *by, taken);
  }
  hp -= taken;
  hurt_at = main.clock;
  if (by && by->conditions.on(Condition::REAPING) && !by->dead) by->heal(std::max<i64>(1, times(damage, PACT_HEALS)));
  show(main, FloatText{over(1.2), std::to_string(damage), BLOW});
  if (by && (!target || main.chance.real() < 0.25)) target = by;
  if (rank < Kind::CHIEF && state != State::ATTACK && state != State::CHARGE) {
    stagger = std::max(stagger, rank == Kind::ORDINARY ? 0.28 : 0.12);
    play_anew(Move::HIT, 1.5);
  }
  if (hp == 0) {
    die(from);
    return;
  }
  if (broke) {
    if (rank == Kind::CHIEF) {
      state = State::DAZED;
      t = 3.5;
      pending.clear();
    } else {
      stagger = 2.2;
    }
    play_anew(Move::HIT, 0.5);
  }
  if (state == State::WANDER || state == State::HOME) aggro(from);
  if (rank == Kind::CHIEF) grow_desperate(*this);
}

void Monster::afflict(Affliction what, double seconds, i64 damage, Fighter* from) {
  if (!alive() || refuses(from ? from->player() : nullptr)) return;
  const double k = rank == Kind::CHIEF ? 0.35 : 1;
  switch (what) {
    case Affliction::CHILL: conditions.lengthen(Condition::CHILLED, seconds * k); break;
    case Affliction::ROOT: conditions.lengthen(Condition::ROOTED, seconds * k); break;
    case Affliction::STUN:
    case Affliction::DAZE: {
      const bool stun = what == Affliction::STUN;
      stagger = std::max(stagger, (stun ? seconds : 0.6) * k);
      play_anew(Move::HIT, stun ? 0.6 : 0.8);
      break;
    }
    case Affliction::POISON:
    case Affliction::BURN: {
      Conditions::Row& poison = conditions[Condition::POISONED];
      poison.left = std::max(poison.left, seconds);
      poison.power = std::max({poison.power, 1.0, double(damage)});
      if (from) poison.from = from;
      conditions[Condition::BURNING].left = what == Affliction::BURN;
      break;
    }
    case Affliction::FREEZE: freeze(seconds, 0.4); break;
    case Affliction::VIRUS: {
      Player* by = from ? from->player() : nullptr;
      add_virus(by && by->bag.mats["cd"] > 0 ? 2 : 1, damage, from);
      break;
    }
    case Affliction::NONE: break;
  }
}

void Monster::stack_poison(i64 damage, double seconds, Fighter* from) {
  if (!alive() || refuses(from ? from->player() : nullptr)) return;
  const double layer = double(std::max<i64>(1, damage));
  Conditions::Row& poison = conditions[Condition::POISONED];
  poison.left = std::max(poison.left, seconds);
  poison.power = std::min(poison.power + layer, 6 * layer);
  if (from) poison.from = from;
  conditions.end(Condition::BURNING);
}

void Monster::freeze(double seconds, double factor) {
  if (!alive()) return;
  conditions.put(Condition::FROZEN, rank == Kind::CHIEF ? seconds / 2 : seconds, factor);
  stagger = std::max(stagger, conditions[Condition::FROZEN].left);
  play_anew(Move::HIT, 0.05);
  show(main, FloatText{over(2), "Înghețat!", ICE});
}

void Monster::mark(double seconds, double factor) {
  if (!alive()) return;
  conditions.lengthen(Condition::MARKED, seconds);
  conditions[Condition::MARKED].power = factor;
  show(main, FloatText{over(2), "Marcat!", GUARD});
}

void Monster::add_virus(i64 layers, i64 damage, Fighter* from) {
  if (!alive() || layers <= 0 || refuses(from ? from->player() : nullptr)) return;
  const i64 had = virus.layers;
  virus.layers = std::min(rank == Kind::CHIEF ? VIRUS_MAX_CHIEF : VIRUS_MAX, had + layers);
  Conditions::Row& row = conditions[Condition::INFECTED];
  row.power = std::max({row.power, 1.0, double(damage)});
  row.left = VIRUS_SECONDS;
  if (from) row.from = from;
  if (virus.layers != had) show(main, VirusShown{number, virus.layers, position()});
}
void Monster::double_virus() { add_virus(virus.layers, whole(conditions.power(Condition::INFECTED)), conditions[Condition::INFECTED].from); }

void Monster::chain_burst(Player& from, double factor) {
  if (virus.layers == 0 || !alive() || refuses(&from)) return;
  const Conditions::Row& row = conditions[Condition::INFECTED];
  const i64 damage = whole(row.power * double(virus.layers) * std::ceil(std::max(row.left, 1.0)) * factor);
  virus.full_spread = true;
  take_damage(damage, &from);
  virus.full_spread = false;
  if (!alive() || virus.layers == 0) return;
  virus.layers = 0;
  conditions[Condition::INFECTED] = {};
  show(main, VirusShown{number, 0, position()});
}

void Monster::expose(Player& from, double seconds, double factor) {
  if (!alive() || refuses(&from)) return;
  conditions.put(Condition::EXPOSED, seconds, factor, &from);
  show(main, Exploited{number, seconds, position()});
}
void Monster::lag(double seconds) { conditions.lengthen(Condition::LAGGED, seconds); }

void Monster::open_backdoor(Player& by, double seconds) {
  charm(by, seconds, 1.6, 1.3);
  if (conditions.on(Condition::CHARMED) && conditions[Condition::CHARMED].from == &by) backdoor = 0;
}
void Monster::shut_backdoor() {
  if (backdoor < 0) return;
  const i64 payload = std::max(backdoor, whole(2 * double(damage())));
  backdoor = -1;
  Fighter* hacker = conditions[Condition::CHARMED].from;
  std::vector<Ref<Monster>> about;
  main.monsters_near(position(), 4, [&](Monster& m) { if (&m != this && m.alive()) about.push_back(m); });
  for (const Ref<Monster>& m : about) if (m) m->take_damage(payload, hacker);
  show(main, BackdoorShut{number, position(), i64(about.size())});
}

void Monster::run_statuses(double dt) {
  conditions.run({Condition::CHILLED, Condition::LAGGED, Condition::ROOTED, Condition::MARKED, Condition::FROZEN}, dt);
  if (conditions.run(Condition::EXPOSED, dt)) show(main, Exploited{number, 0, position()});
  if (virus.layers > 0) run_virus(*this, dt);
  run_poison(*this, dt);
  if (conditions.on(Condition::FROZEN)) stagger = std::max(stagger, 0.05);
  if (kind->guard >= 1 || guard.up || state == State::DEAD) return;
  guard.back_in -= dt;
  if (guard.back_in > 0) return;
  guard.up = true;
  show(main, FloatText{over(2), "Garda revine", Color(0.7, 0.8, 0.95)});
}

#include "game/fight/duties/acts.h"
#include "engine/base/log.h"
#include "game/fight/duties/effects.h"
#include "game/fight/effects/blows.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"

namespace {
constexpr Color HEAL{0.4, 1, 0.6}, BROKEN{0.9, 0.75, 0.4};
constexpr double NEVER = -100;

struct Snare {
  double arming, life;  // seconds left
  vec3 at;
  i64 damage;
};
struct OnDuty {  // in a monster's pockets
  enum Call : u8 { WAITING, RUNNING, CALLING, OVER } call = WAITING;  // of a herald, in one fight
  bool called = false;
  double t = 0;                     // of the herald's call, until the next snare
  double left = 0, rest = 0;        // of a healer's channel, and until he may begin another
  double begun_at = NEVER, shown_at = NEVER;  // on the hub's clock: of a channel or call; of the last cover that was shown
  std::vector<Snare> snares;        // oldest first
  Ref<Fighter> felled_by;
};
OnDuty& on_duty(Monster& m) { return m.pockets.of<OnDuty>(); }

const Color& colour(const Monster& m) { return duties::row(m.duty).color; }
void word(const Monster& m, const std::string& text, Color color) { show(m.main, FloatText{m.over(2), text, color}); }
void told(const Monster& m, const std::string& what) {
  if (m.main.args.has("--shotlog")) say("SERVER t=%.1f duty of monster %d: %s", m.main.clock, m.number, what);
}
bool hindered(const Monster& m) { return m.stagger > 0 || m.conditions.on(Condition::FROZEN) || m.conditions.on(Condition::CHARMED); }
bool fights(const Monster& m) { return m.state == Monster::State::CHASE || m.state == Monster::State::ATTACK; }

// ---- the healer

std::vector<Monster*> hurt_fellows(Monster& m) {
  std::vector<Monster*> all;
  if (m.camp.empty()) return all;
  m.main.monsters_near(m.position(), 14, [&](Monster& o) {
    if (&o == &m || !o.alive() || o.owner != m.owner || o.rank >= Kind::CHIEF || o.camp != m.camp) return;
    if (o.hp < o.max_hp && o.target && !o.conditions.on(Condition::CHARMED)) all.push_back(&o);
  });
  return all;
}
void heal_fellows(Monster& m) {
  std::vector<Monster*> all = hurt_fellows(m);
  const auto left = [](const Monster* o) { return double(o->hp) / double(o->max_hp); };
  std::stable_sort(all.begin(), all.end(), [&](const Monster* a, const Monster* b) { return left(a) < left(b); });
  all.resize(std::min<size_t>(all.size(), 3));
  for (Monster* o : all) {
    const i64 gives = std::max<i64>(1, whole(double(o->max_hp) * 0.15));
    o->heal(gives);
    show(m.main, Healed{o->position()});
    word(*o, phrase("+%d", gives), HEAL);
  }
  told(m, phrase("healed %d", all.size()));
}
bool healer(Monster& m, OnDuty& d, double dt) {
  d.rest = std::max(0.0, d.rest - dt);
  if (d.left > 0) {
    if (hindered(m) || m.hurt_at > d.begun_at) {
      d.left = 0;
      d.rest = 6;
      word(m, "Vindecare întreruptă", BROKEN);
      return false;
    }
    d.left -= dt;
    m.stand();
    m.slide(dt);
    if (d.left > 0) return true;
    d.left = 0;
    d.rest = 12;
    heal_fellows(m);
    m.current.clear();
    return true;
  }
  if (d.rest > 0 || hindered(m) || !fights(m) || hurt_fellows(m).empty()) return false;
  d.left = 2;
  d.begun_at = m.main.clock;
  m.state = Monster::State::CHASE;
  m.play_anew(Move::CAST);
  word(m, "Vindecare în 2 s - întrerupe!", HEAL);
  show(m.main, Ring{m.position(), 1.4, Color(0.3, 1, 0.5, 0.8), 2});
  return true;
}

// ---- the herald

std::vector<Monster*> fallen_fellows(Monster& m) {
  std::vector<Monster*> all;
  if (!m.camp.empty()) for (Monster& o : m.main.monsters) if (&o != &m && o.camp == m.camp && o.state == Monster::State::DEAD) all.push_back(&o);
  return all;
}
/// Idle monsters of other camps that would come.
std::vector<Monster*> neighbours(Monster& m) {
  std::vector<Monster*> all;
  m.main.monsters_near(m.position(), 30, [&](Monster& o) {
    if (all.size() >= 3 || &o == &m || o.state != Monster::State::WANDER) return;
    if (o.owner || o.rank >= Kind::CHIEF || o.conditions.on(Condition::CHARMED)) return;
    if (o.camp != m.camp || m.camp.empty()) all.push_back(&o);
  });
  return all;
}
bool break_call(Monster& m, OnDuty& d) {
  d.call = OnDuty::OVER;
  word(m, "Chemare întreruptă!", Color(1, 0.9, 0.55));
  show(m.main, CallBroken{m.number});
  told(m, "its call is broken");
  m.current.clear();
  m.state = Monster::State::CHASE;
  return false;
}
void make_call(Monster& m, OnDuty& d) {
  Player* foe = m.target;
  std::vector<Monster*> fallen = fallen_fellows(m);
  fallen.resize(std::min<size_t>(fallen.size(), 3));
  for (size_t k = 0; k < fallen.size(); ++k) {
    const double angle = TAU * double(k) / 4 + 0.6;
    const vec3 at = m.main.world.ground.on_ground(m.position() + vec3(2.2 * std::cos(angle), 0, 2.2 * std::sin(angle)), 0.1);
    fallen[k]->rise(at);
    fallen[k]->target = foe;
    show(m.main, Summoned{at});
  }
  const std::vector<Monster*> come = neighbours(m);
  for (Monster* o : come) {
    o->target = foe;
    o->state = Monster::State::CHASE;
  }
  d.call = OnDuty::OVER;
  show(m.main, CallMade{m.number});
  word(m, fallen.empty() && come.empty() ? "Nu i-a răspuns nimeni" : phrase("Întăriri: %d ridicați, %d din jur", fallen.size(), come.size()), colour(m));
  told(m, phrase("%d rose, %d came", fallen.size(), come.size()));
  m.current.clear();
  m.state = Monster::State::CHASE;
}
bool herald(Monster& m, OnDuty& d, double dt) {
  if (m.state == Monster::State::WANDER || m.state == Monster::State::HOME) {
    d.call = OnDuty::WAITING;
    d.called = false;
    return false;
  }
  if (hindered(m)) return d.call == OnDuty::CALLING ? break_call(m, d) : false;
  if (!m.target) return false;
  switch (d.call) {
    case OnDuty::WAITING: {
      if (d.called || m.state != Monster::State::CHASE) return false;
      const size_t fallen = fallen_fellows(m).size();
      if (!fallen && (10 * m.hp > 6 * m.max_hp || neighbours(m).empty())) return false;
      d.call = OnDuty::RUNNING;
      d.t = 2.2;
      d.called = true;
      word(m, "Fuge după ajutor!", colour(m));
      told(m, phrase("runs for help, %d fallen, life %d", fallen, m.hp));
      return true;
    }
    case OnDuty::RUNNING: {
      dvec3 away(m.position() - m.target->position());
      away.y = 0;
      d.t -= dt;
      m.go(length(away) < 0.1 ? dvec3(1, 0, 0) : normalize(away), 5.2 * m.kind->speed * 1.05, m.kind->gait.run, 1.35);
      if (d.t <= 0) {
        d.call = OnDuty::CALLING;
        d.t = 3;
        d.begun_at = m.main.clock;
        m.stand();
        m.play_anew(m.kind->look.shape == Kind::HUMAN ? Move::CAST : m.kind->gait.idle);
        word(m, "Cheamă întăriri în 3 s - oprește-l!", colour(m));
        show(m.main, CallBegun{m.number});
      }
      m.slide(dt);
      return true;
    }
    case OnDuty::CALLING:
      if (m.hurt_at > d.begun_at) return break_call(m, d);
      d.t -= dt;
      m.stand();
      m.slide(dt);
      if (d.t <= 0) make_call(m, d);
      return true;
    case OnDuty::OVER: return false;
  }
  return false;
}

// ---- the trapper

void trapper(Monster& m, OnDuty& d, double dt) {
  d.t = std::max(0.0, d.t - dt);
  const Player* foe = m.target;
  if (d.t > 0 || !fights(m) || !foe || foe->dead || distance(foe->position(), m.position()) > 16 || hindered(m)) return;
  d.t = 6.5;
  if (d.snares.size() == 3) {
    show(m.main, SnareGone{d.snares.front().at});
    d.snares.erase(d.snares.begin());
  }
  const vec3 at = floor_at(m.main, foe->position(), 0);
  d.snares.push_back({0.9, 15, at, whole(double(m.damage()) * 0.9)});
  show(m.main, SnareLaid{at, 0.9, 15, m.position()});
  told(m, "laid a snare");
}
}  // namespace

namespace duties {
void pre(Monster& m, double dt) {
  if (m.duty != Duty::CAPCANAR) return;
  OnDuty& d = on_duty(m);
  std::vector<std::pair<Snare, Ref<Player>>> sprung;
  for (Snare& s : d.snares) {
    s.arming -= dt;
    s.life -= dt;
  }
  std::erase_if(d.snares, [&](const Snare& s) {
    if (s.life <= 0) {
      show(m.main, SnareGone{s.at});
      return true;
    }
    if (s.arming > 0) return false;
    for (Player& p : m.main.players) {
      if (p.dead || level_distance(p.position(), s.at) > 1.05) continue;
      sprung.push_back({s, p});
      return true;
    }
    return false;
  });
  for (auto& [s, who] : sprung) {
    who->take_damage(s.damage, &m);
    show(m.main, SnareGone{s.at, true});
    if (!who) continue;
    who->conditions.lengthen(Condition::ROOTED, 1.4);
    show_over(*who, 2.2, "Prins în capcană!", duties::row(Duty::CAPCANAR).color);
    told(m, "a snare sprang");
  }
}

bool act(Monster& m, double dt) {
  switch (m.duty) {
    case Duty::VRACI: return healer(m, on_duty(m), dt);
    case Duty::VESTITOR: return herald(m, on_duty(m), dt);
    case Duty::CAPCANAR: trapper(m, on_duty(m), dt); return false;
    default: return false;
  }
}

i64 shield(Monster& m, i64 damage) {
  constexpr double REACH = 7.5;  // metres
  const Monster* bearer = m.protector;
  if (!bearer || bearer == &m || !bearer->alive()) return damage;
  if (bearer->conditions.on(Condition::FROZEN) || bearer->conditions.on(Condition::CHARMED)) return damage;
  if (distance(bearer->position(), m.position()) > REACH) return damage;
  const i64 lands = std::max<i64>(1, whole(double(damage) * 0.5));
  if (double& shown = on_duty(m).shown_at; m.main.clock - shown > 0.45) {
    shown = m.main.clock;
    show(m.main, Covered{m.number, bearer->number});
    told(m, phrase("covered: %d becomes %d", damage, lands));
  }
  return lands;
}

void died(Monster& m, Fighter* by) {
  OnDuty& d = on_duty(m);
  if (d.call == OnDuty::CALLING) word(m, "Chemarea s-a stins", BROKEN);
  d.call = OnDuty::WAITING;
  d.left = 0;
  if (m.duty != Duty::BLESTEMAT) return;
  d.felled_by = by;
  m.lay(m.position(), 3.6, 2 * m.damage(), Monster::Pending::CURSE, 1.5);
  word(m, "Blestemul se rupe - ieși din cerc!", colour(m));
  told(m, "fell under its curse");
}

void curse_lands(Monster& m, const vec3& at, double radius) {
  Fighter* by = on_duty(m).felled_by;
  std::vector<Ref<Monster>> met;
  m.main.monsters_near(at, radius + 1, [&](Monster& o) {
    if (&o == &m || !o.alive() || o.rank >= Kind::CHIEF || o.owner != m.owner) return;
    if (level_distance(o.position(), at) <= radius) met.push_back(o);
  });
  for (const Ref<Monster>& o : met) o->take_damage(std::max<i64>(1, whole(double(o->max_hp) * 0.34)), by);
  told(m, phrase("its curse met %d", met.size()));
  if (!met.empty()) show(m.main, FloatText{at + vec3(0, 2, 0), phrase("Blestemul i-a lovit și pe ai lui (%d)", met.size()), Color(1, 0.6, 0.7)});
}
}  // namespace duties

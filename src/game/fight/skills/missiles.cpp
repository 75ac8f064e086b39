#include "game/fight/skills/missiles.h"
#include "game/fight/effects/blows.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"

namespace {
double size_of(Fighter& f) { return f.monster() ? f.monster()->size : 1; }

void land(Player& p, const InFlight& m) {
  Fighter* target = m.target;
  const bool there = target && target->alive();
  const vec3 at = there ? target->position() : m.at;
  p.melee->heavy_now = m.heavy;
  if (m.burst > 0 || !m.aimed) {
    const double radius = std::max(m.burst, 1.0);
    const std::vector<hybrids::Struck> struck = missiles::burst_hits(p, at, radius, m.damage, m.look, m.lays, m.step);
    hybrids::skill_struck(p, struck, at, radius, m.carried);
    const size_t by_runes = m.carried.what == hybrids::Carried::RUNES ? std::min<size_t>(2, struck.size()) : 0;
    for (size_t i = 0; i < by_runes; ++i) hybrids::plain_blow(p, struck[i].who, m.damage);
  } else if (there && p.melee->can_harm(*target)) {
    const Ref<Fighter> whom = target;
    target->take_damage(m.damage, &p);
    show(p.main, Sparks{at + vec3(0, 0.5f, 0), m.step >= 2});
    if (whom && m.lays != Affliction::NONE) target->afflict(m.lays, 3, whole(double(m.damage) * 0.1), &p);
    if (whom) p.melee->envenom(*target, m.damage);
    hybrids::skill_struck(p, {{whom, m.damage}}, at, 1, m.carried);
    if (m.carried.what == hybrids::Carried::RUNES) hybrids::plain_blow(p, whom, m.damage);
  }
  p.melee->heavy_now = false;
}
}  // namespace

namespace missiles {
void shoot(Player& p, Fighter& at, const Shot& shot) {
  const vec3 from = p.position() + vec3(0, 1.45f, 0) + facing_of(p.motion.facing) * 0.5;
  const vec3 aim = at.position() + vec3(0, float(0.7 * std::max(1.0, 0.8 * size_of(at))), 0);
  const double flight = distance(from, aim) / shot.speed + shot.wait;
  i64 damage = p.melee->harm(shot.mult);
  if (p.conditions.on(Condition::HIDDEN)) {
    damage *= 3;
    p.conditions.end(Condition::HIDDEN);
  }
  const std::string look = hybrids::look(p, shot.look);
  p.skills->in_flight.push_back({flight, at, true, aim, shot.burst, damage, look, shot.lays, shot.step, shot.heavy, hybrids::carried(p)});
  show(p.main, Missile{look, from, aim, flight, shot.step});
}

void fly(Player& p, double dt) {
  std::vector<InFlight>& all = p.skills->in_flight;
  if (all.empty()) return;
  std::vector<InFlight> due;
  for (InFlight& m : all) m.left -= dt;
  std::erase_if(all, [&](const InFlight& m) {
    if (m.left <= 0) due.push_back(m);
    return m.left <= 0;
  });
  for (const InFlight& m : due) land(p, m);
}

void burst_round(Player& p, const vec3& at, double radius, double mult, const char* look, Affliction lays, int step) {
  show(p.main, Burst{floor_at(p.main, at), radius, hybrids::look(p, look), step});
  std::vector<hybrids::Struck> struck;
  for (const Ref<Fighter>& foe : foes_about(p, at, radius)) {
    if (!foe) continue;
    const i64 damage = p.melee->harm(mult);
    foe->take_damage(damage, &p);
    struck.push_back({foe, damage});
    if (foe && lays != Affliction::NONE) foe->afflict(lays, lays == Affliction::CHILL ? 4 : 1.2, whole(double(damage) * 0.1), &p);
  }
  hybrids::skill_struck(p, struck, at, radius);
  show(p, Shake{0.25});
}

std::vector<hybrids::Struck> burst_hits(Player& p, const vec3& at, double radius, i64 damage, const std::string& look, Affliction lays, int step) {
  show(p.main, Burst{floor_at(p.main, at), radius, look == "meteor" ? "fire" : look, step});
  const double seconds = lays == Affliction::CHILL || lays == Affliction::BURN ? 3 : lays == Affliction::FREEZE ? 1.5 : 1;
  std::vector<hybrids::Struck> struck;
  for (const Ref<Fighter>& foe : foes_about(p, at, radius)) {
    if (!foe) continue;
    foe->take_damage(damage, &p);
    struck.push_back({foe, damage});
    if (foe && lays != Affliction::NONE) foe->afflict(lays, seconds, whole(double(damage) * (lays == Affliction::BURN ? 0.15 : 0.1)), &p);
  }
  if (look == "meteor" || (look.starts_with("r_") && radius >= 3)) show(p, Shake{0.4});
  return struck;
}
}  // namespace missiles

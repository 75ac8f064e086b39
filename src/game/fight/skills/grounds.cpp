// What lies on the ground and goes on by itself: storms, totems, rifts, clouds of venom, traps.
#include "game/fight/credit/gains.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"
#include "game/land/ground/layers.h"

std::vector<Ref<Fighter>> foes_about(Player& me, const vec3& at, double radius) {
  std::vector<Ref<Fighter>> all;
  me.melee->each_foe(at, radius, [&](Fighter& f) { if (f.alive() && level_distance(f.position(), at) < radius) all.push_back(f); });
  std::stable_sort(all.begin(), all.end(), [&](auto& a, auto& b) { return distance(a->position(), at) < distance(b->position(), at); });
  return all;
}

vec3 floor_at(const Main& main, const vec3& place, double up) {
  const vec3 ground = main.world.ground.on_ground(place, up);
  const dvec3 over = dvec3(place) + dvec3(0, 1.6, 0);
  const Hit floor = main.world.solids.ray(over, over - dvec3(0, 7.6, 0), WORLD);
  return floor && floor.distance > 0 && floor.point.y + up > ground.y ? vec3(floor.point + dvec3(0, up, 0)) : ground;
}

void drag(Fighter& foe, const vec3& to) {
  constexpr double STRIDE = 0.3;  // metres at once
  Body& body = foe.motion.body;
  const dvec3 way(double(to.x) - body.position.x, 0, double(to.z) - body.position.z), had = body.velocity;
  const Layers meets = std::exchange(body.meets, WORLD);  // others of his kind don't hold him up
  const int strides = 1 + int(length(way) / STRIDE);
  for (int i = 0; i < strides; ++i) {
    body.velocity = way / double(strides);
    foe.main.world.solids.slide(body, 1);
  }
  body.meets = meets;
  body.velocity = had;
}

bool can_drag(Player& by, Fighter& foe) {
  const Monster* m = foe.monster();
  return foe.alive() && (!m || (m->rank < Kind::CHIEF && m->kind->speed > 0 && !m->refuses(&by)));
}

namespace {
constexpr double PULSE = 0.5;  // seconds

/// What a zone lays on foes at each pulse.
struct Pulse {
  Affliction lays = Affliction::NONE;
  double seconds = 0;
};
Pulse pulse_of(GroundZone::Kind kind) {
  switch (kind) {
    case GroundZone::RAIN: return {Affliction::CHILL, 0.8};
    case GroundZone::SANCTUARY:
    case GroundZone::BLIZZARD: return {Affliction::CHILL, 1.5};
    case GroundZone::FIREWALL: return {Affliction::BURN, 3};
    case GroundZone::BIND: return {Affliction::CHILL, 1};
    default: return {};
  }
}

bool in_wall(const GroundZone& wall, const vec3& who) {
  const dvec3 off(double(who.x) - wall.at.x, 0, double(who.z) - wall.at.z);
  const double along = dot(off, wall.axis);
  return std::abs(along) < wall.radius && length(off - wall.axis * along) < 1.4;
}

void strike(Player& me, const GroundZone& z) {
  const Pulse pulse = pulse_of(z.kind);
  for (const Ref<Fighter>& foe : foes_about(me, z.at, z.radius + (z.kind == GroundZone::FIREWALL))) {
    if (!foe || (z.kind == GroundZone::FIREWALL && !in_wall(z, foe->position()))) continue;
    foe->take_damage(z.harm, &me);
    if (foe && pulse.lays != Affliction::NONE) foe->afflict(pulse.lays, pulse.seconds, pulse.lays == Affliction::BURN ? std::max<i64>(1, z.harm / 4) : 0, &me);
  }
}

void help(Player& me, const GroundZone& z) {
  if (z.reach <= 0) return;
  me.main.players_near(z.at, z.reach, [&](Player& p) {
    if (!p.alive() || !groups::allied(me, p) || distance(p.position(), z.at) >= z.reach) return;
    if (z.kind == GroundZone::WAR) p.conditions.put(Condition::TOTEM, 0.7, z.part);
    if (z.kind == GroundZone::WAR || p.hp >= p.max_hp) return;
    const i64 gives = std::max<i64>(1, whole(double(p.max_hp) * z.part * PULSE)), missing = std::min(gives, p.max_hp - p.hp);
    p.heal(gives);
    if (z.kind != GroundZone::SANCTUARY) return;
    me.main.fights->credit.heal(&me, p, missing);
    me.skills->gather_light(missing);
  });
}

/// Toward the rift, 4 metres a second.
void pull(Player& me, const GroundZone& rift, double dt) {
  for (const Ref<Fighter>& foe : foes_about(me, rift.at, rift.radius)) {
    const double far = level_distance(foe->position(), rift.at);
    if (far < 0.8 || !can_drag(me, *foe)) continue;
    drag(*foe, mix(foe->position(), rift.at, float(std::min(1.0, 4 * dt / far))));
  }
}
}  // namespace

void Cast::lay(GroundZone::Kind kind, const vec3& at, double radius, double seconds, double first) const {
  const vec3 ahead = forward();
  const i64 harm = std::max<i64>(1, me.melee->harm(row.mult * power));
  skills.zones.push_back({kind, at, dvec3(ahead.z, 0, -ahead.x), radius, row.reach > 0 ? row.reach + 0.5 * tier : 0, row.part, seconds, first, harm, tier});
}

void Skills::run_zones(double dt) {
  std::vector<GroundZone> due;
  for (GroundZone& z : zones) {
    z.left -= dt;
    z.next -= dt;
    if (z.kind == GroundZone::ORBIT) z.at = me.position();
    if (z.kind != GroundZone::RIFT && z.next > 0) continue;
    z.next = PULSE;
    due.push_back(z);
  }
  std::erase_if(zones, [](const GroundZone& z) { return z.left <= 0; });
  for (const GroundZone& z : due) {
    if (z.kind == GroundZone::RIFT) {
      if (z.left > 0) {
        pull(me, z, dt);
        continue;
      }
      missiles::burst_hits(me, z.at, z.radius, z.harm, "arcane", Affliction::NONE, z.tier);
      shot_log(me, "rift burst");
      continue;
    }
    if (z.radius > 0) strike(me, z);
    help(me, z);
  }
}

void Skills::run_clouds(double dt) {
  std::vector<VenomCloud> pulses;
  for (VenomCloud& c : clouds) {
    c.left -= dt;
    c.next -= dt;
    if (c.next > 0) continue;
    c.next = 1;
    pulses.push_back(c);
  }
  std::erase_if(clouds, [](const VenomCloud& c) { return c.left <= 0; });
  for (const VenomCloud& c : pulses)
    for (const Ref<Fighter>& foe : foes_about(me, c.at, c.radius)) {
      if (!foe) continue;
      foe->stack_poison(c.harm, 5, &me);
      foe->afflict(Affliction::CHILL, 1.4, 0, &me);
    }
}

void Skills::run_traps(double dt) {
  std::vector<Trap> sprung;
  for (Trap& trap : traps) trap.left -= dt;
  std::erase_if(traps, [&](const Trap& trap) {
    const bool springs = !foes_about(me, trap.at, 1.6).empty();
    if (!springs && trap.left > 0) return false;
    if (springs) sprung.push_back(trap);
    show(me.main, TrapGone{trap.at, springs, trap.tier});
    return true;
  });
  for (const Trap& trap : sprung) {
    std::vector<hybrids::Struck> caught;
    for (const Ref<Fighter>& foe : foes_about(me, trap.at, trap.tier < 2 ? 1.6 : 2.4 + 0.4 * trap.tier)) {
      if (!foe) continue;
      foe->take_damage(trap.harm, &me);
      caught.push_back({foe, trap.harm});
      if (foe) foe->afflict(Affliction::ROOT, trap.hold, 0, &me);
      if (trap.tier < 2) break;
    }
    hybrids::skill_struck(me, caught, trap.at, 2.4, trap.carried);
  }
}

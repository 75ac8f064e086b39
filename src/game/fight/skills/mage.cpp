// The mage's skills.
#include "engine/base/contains.h"
#include "game/fight/hybrids/effects.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"
#include "game/land/ground/layers.h"
#include "game/things/runes/runes.h"

namespace {
/// Where a blink lands: before a wall, on the floor that he stands on, or up a slope.
vec3 blink_to(const Player& me, const vec3& way, double far) {
  const Solids& solids = me.main.world.solids;
  constexpr double CLIMBS = 3;
  const double higher = me.main.world.ground.on_ground(me.position() + way * far).y - me.position().y;
  const dvec3 chest = dvec3(me.position()) + dvec3(0, 1, 0), up(0, higher < CLIMBS ? std::max(0.0, higher) : 0, 0);
  if (const Hit wall = solids.ray(chest, chest + dvec3(way) * far + up, WORLD)) far = std::max(0.0, wall.distance - 0.7);
  const vec3 at = me.position() + way * far;
  const dvec3 over = dvec3(at) + up + dvec3(0, 1.6, 0);
  if (const Hit floor = solids.ray(over, over - up - dvec3(0, 7.6, 0), WORLD)) return vec3(floor.point) + vec3(0, 0.1f, 0);
  const vec3 ground = me.main.world.ground.on_ground(at, 0.1);
  return std::abs(ground.y - me.position().y) < CLIMBS ? ground : me.position() + way * std::min(far, 1.0);
}

void meteor(const Cast& c) {
  if (c.done() != 1 || !c.foe) return;  // it waits for somebody to fall on
  Player& me = c.me;
  c.done() = 2;
  const vec3 at = floor_at(me.main, c.foe->position());
  const double radius = c.row.radius * (1 + 0.08 * c.tier);
  const std::string rune(hybrids::element(me)), look = hybrids::look(me, "meteor");
  const auto fall = [&](const vec3& spot, double in, double wide, double mult) {
    c.skills.in_flight.push_back({in, {}, false, spot, wide, me.melee->harm(mult * c.power), look, Affliction::STUN, c.tier, false, hybrids::carried(me)});
    show(me.main, Telegraph{spot, wide, in, rune.empty() ? "fire" : look, c.tier});
    if (rune.empty()) show(me.main, MeteorFalls{spot, in, c.tier});
    else show(me.main, RuneMeteor{rune, spot, in, c.tier, std::string(runes::of(me.bag.worn("weapon")).chip)});
  };
  fall(at, c.row.delay, radius, c.row.mult);
  if (c.tier == 3) {
    for (const int k : {0, 1}) {
      const double angle = me.motion.facing + (k ? -1.2 : 1.2);
      fall(floor_at(me.main, at + facing_of(angle) * (0.9 * radius)), c.row.delay + 0.3 + 0.25 * k, 0.7 * radius, 0.5 * c.row.mult);
    }
  }
  me.play_anew("m_exit");
}

void blink(const Cast& c) {
  Player& me = c.me;
  const vec3 from = me.position();
  me.put(blink_to(me, c.forward(), c.row.dist + c.tier));
  keep_in(me.main.world, me.motion, me.gait());  // each land has its own edge
  show(me.main, MageBlinked{from, me.position(), c.tier, me.id});
  if (c.tier >= 2) missiles::burst_round(me, from, 2.5 + 0.5 * c.tier, 0.8 * c.power, "arcane", c.tier == 3 ? Affliction::CHILL : Affliction::NONE, c.tier);
}

void prison(const Cast& c) {
  Player& me = c.me;
  Fighter* foe = c.picked(c.row.aim);
  if (!foe || !me.melee->can_harm(*foe)) return;
  const double seconds = c.row.seconds + 0.5 * c.tier;
  if (Monster* m = foe->monster()) {
    if (!m->refuses(&me)) m->freeze(seconds, c.row.part + 0.05 * c.tier);
  } else {
    foe->afflict(Affliction::STUN, seconds, 0, &me);
  }
  show(me.main, Missile{"frost", me.position() + vec3(0, 1.4f, 0), foe->position() + vec3(0, 1, 0), 0.2, c.tier});
}

void storm(const Cast& c) {
  Player& me = c.me;
  const bool wall = std::string_view(c.row.kind) == "firewall";
  const Fighter* foe = wall ? nullptr : c.picked(c.row.aim);
  const vec3 at = floor_at(me.main, foe ? foe->position() : c.ahead(wall ? 3.5 : 6));
  const double seconds = c.row.seconds + c.tier;
  c.lay(wall ? GroundZone::FIREWALL : GroundZone::BLIZZARD, at, (wall ? c.row.dist / 2 : c.row.radius) + 0.5 * c.tier, seconds, 0.2);
  if (wall) show(me.main, FirewallLaid{at, me.motion.facing, seconds, c.tier});
  else show(me.main, BlizzardLaid{at, me.motion.facing, seconds, c.tier});
}

/// A bird of fire strikes up to five in turn and comes back to him as ash.
void phoenix(const Cast& c) {
  Player& me = c.me;
  const std::vector<Ref<Fighter>> prey = c.foes(c.row.radius + c.tier);
  const size_t hops = prey.empty() ? 0 : std::clamp<size_t>(prey.size(), 3, 5);
  PhoenixHunts told{me.id, me.position() + vec3(0, 1.5f, 0), {}, {}, 0, c.tier};
  std::vector<size_t> struck;
  vec3 at = told.from;
  double time = 0;
  for (size_t hop = 0; hop < hops; ++hop) {
    size_t next = prey.size();
    double least = 1e9;
    for (size_t i = 0; i < prey.size(); ++i) {
      const bool had = contains(struck, i);
      if ((!struck.empty() && struck.back() == i) || (hop < prey.size() && had)) continue;
      const double far = distance(prey[i]->position(), at);
      if (far >= least) continue;
      least = far;
      next = i;
    }
    time += next < prey.size() ? clamp(least / 22, 0.18, 0.6) : 0.6;
    if (next == prey.size()) next = struck.empty() ? 0 : struck.back();
    struck.push_back(next);
    c.skills.in_flight.push_back({time, prey[next], true, prey[next]->position(), 0, me.melee->harm(c.row.mult * c.power), "fire", Affliction::BURN, c.tier});
    at = prey[next]->position() + vec3(0, 1, 0);
    told.strikes.push_back(at);
    told.times.push_back(time);
  }
  told.ash = c.row.seconds + c.tier + time;
  me.conditions.put(Condition::ASH, told.ash, c.power);
  show(me.main, told);
}
void nova(const Cast& c) {
  const double radius = c.row.radius * (1 + 0.1 * c.tier);
  missiles::burst_round(c.me, c.me.position(), radius, c.row.mult * c.power, c.row.fx, affliction(c.row.status), c.tier);
}
}  // namespace

void mage_skill(const Cast& c) {
  const std::string_view kind = c.row.kind;
  if (kind == "meteor") meteor(c);
  if (!c.now) return;
  if (kind == "bolt") c.throw_bolt();
  if (kind == "nova") nova(c);
  if (kind == "blink") blink(c);
  if (kind == "freeze") prison(c);
  if (kind == "blizzard" || kind == "firewall") storm(c);
  if (kind == "phoenix") phoenix(c);
}

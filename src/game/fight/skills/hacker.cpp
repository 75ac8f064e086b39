// The hacker's skills: infection, and the devices that carry it on.
#include "engine/base/log.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/devices.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

namespace {
Devices& devices_of(const Cast& c) { return c.me.pockets.of<Devices>(); }

void set_node(const Cast& c) {
  const bool near = c.foe && distance(c.foe->position(), c.me.position()) <= 10 + c.tier;
  const vec3 at = floor_at(c.me.main, near ? c.foe->position() : c.ahead(4));
  devices_of(c).node = {at, c.row.seconds + c.tier, 0.6, c.row.radius + 0.5 * c.tier, c.power, c.tier, hybrids::carried(c.me)};
  show(c.me.main, NodeSet{c.me.id, at, c.row.seconds + c.tier, c.tier});
}

/// A wave of traffic: whoever stands before him is struck, infected and pushed back.
void flood(const Cast& c) {
  Player& me = c.me;
  const double reach = c.row.reach + c.tier;
  std::vector<Ref<Fighter>> struck = foes_about(me, me.position(), reach);
  std::erase_if(struck, [&](const Ref<Fighter>& f) {
    const vec3 way = f->position() - me.position();
    return level_distance(f->position(), me.position()) > 1 && std::abs(turn_to(me.motion.facing, facing(way))) > 0.8;
  });
  show(me.main, Flooded{me.id, me.position(), me.motion.facing, reach, c.tier, places(struck)});
  show(me, Shake{0.2});
  std::vector<hybrids::Struck> dealt;
  for (const Ref<Fighter>& foe : struck) {
    if (!foe) continue;
    const i64 damage = me.melee->harm(c.row.mult * c.power);
    dealt.push_back({foe, damage});
    foe->take_damage(damage, &me);
    if (foe && foe->monster()) foe->afflict(Affliction::VIRUS, 1, whole(0.1 * double(damage)), &me);
    if (!foe || !can_drag(me, *foe)) continue;
    const vec3 way(foe->position().x - me.position().x, 0, foe->position().z - me.position().z);
    drag(*foe, foe->position() + (length(way) < 0.1 ? c.forward() : normal(way)) * c.row.dist);
  }
  hybrids::skill_struck(me, dealt, c.ahead(reach / 2), reach / 2);
}

/// So many points of a way, its ends among them.
std::vector<vec3> thinned(std::vector<vec3> way, size_t most) {
  if (way.size() <= most) return way;
  std::vector<vec3> out;
  for (size_t k = 0; k < most; ++k) out.push_back(way[k * (way.size() - 1) / (most - 1)]);
  return out;
}

void roll_back(const Cast& c) {
  Player& me = c.me;
  std::vector<Devices::Was>& past = devices_of(c).past;
  if (past.empty()) return;
  const auto found = std::find_if(past.begin(), past.end(), [&](const Devices::Was& w) { return w.clock >= me.main.clock - c.row.seconds; });
  const size_t goal = found == past.end() ? 0 : size_t(found - past.begin());
  const Devices::Was was = past[goal];
  const vec3 from = me.position();
  std::vector<vec3> way{from};
  for (size_t i = past.size(); i-- > goal;) if (distance(past[i].at, way.back()) > 0.25) way.push_back(past[i].at);
  way = thinned(std::move(way), 24);
  me.put(was.at);
  keep_in(me.main.world, me.motion, me.gait());
  say("ROLLBACK %s (%.0f, %.0f, %.0f) -> (%.0f, %.0f, %.0f) (%d points)", me.account, from.x, from.y, from.z, was.at.x, was.at.y, was.at.z, way.size());
  const i64 gains = std::min(was.hp, me.max_hp) - me.hp;
  if (gains > 0) {
    me.hp += gains;
    show_over(me, 2.3, phrase("+%d", gains), Color(0.55, 0.85, 1));
  }
  me.conditions.lengthen(Condition::UNTOUCHABLE, 0.35 + 0.1 * c.tier);
  if (c.tier >= 2) for (const Condition over : {Condition::POISONED, Condition::CHILLED}) me.conditions.end(over);
  past.clear();
  show(me.main, RolledBack{me.id, from, me.position(), c.tier, std::move(way)});
}

// ---- paths

void open_backdoor(const Cast& c) {
  Monster* m = c.kept() ? c.kept()->monster() : nullptr;
  if (!m) return;
  if (m->rank >= Kind::CHIEF) {
    m->reel(1.2);
    m->expose(c.me, 4 + 0.5 * c.tier, c.row.part);
    return;
  }
  m->open_backdoor(c.me, c.row.seconds + 0.5 * c.tier);
  show(c.me.main, Exploited{m->number, m->conditions[Condition::CHARMED].left, m->position()});
}

void lay_lag(const Cast& c) {
  Player& me = c.me;
  const vec3 at = c.kept() ? c.kept()->position() : me.position();
  const double radius = c.row.radius + 0.5 * c.tier, seconds = c.row.seconds + 0.5 * c.tier;
  devices_of(c).lag.push_back({.at = at, .radius = radius, .left = seconds, .harm = std::max<i64>(1, me.melee->harm(c.row.mult * c.power))});
  show(me.main, LagLaid{me.id, at, radius, seconds, c.tier});
  for (const Ref<Fighter>& foe : foes_about(me, at, radius)) {
    if (!foe) continue;
    foe->take_damage(me.melee->harm(1.5 * c.power), &me);
    if (foe && foe->monster()) foe->monster()->lag(1.1);
  }
}

void call_drones(const Cast& c) {
  devices_of(c).drones = {.left = c.row.seconds + c.tier, .mult = c.row.mult * c.power, .next = {0.15, 0.45, 0.75}};
  show(c.me.main, DronesCalled{c.me.id, c.row.seconds + c.tier, c.tier});
}

/// From one infected to the next: each takes a blow and, at once, all that the virus would still have done.
Task<> chain_reaction(Player& me, Ref<Monster> next, double power, double stronger, double leap, i64 tier) {
  std::vector<Ref<Monster>> met;
  vec3 from = me.position();
  for (int link = 0; link < 14 && next; ++link) {
    Monster& foe = *next;
    const vec3 at = foe.position();
    const double factor = 1 + stronger * link;
    met.push_back(next);
    show(me.main, ChainLeaps{me.id, from, {at}, tier});
    foe.virus.full_spread = true;
    foe.take_damage(me.melee->harm(0.8 * power * factor), &me);
    foe.virus.full_spread = false;
    if (foe.alive()) foe.chain_burst(me, factor);
    co_await after(0.12);
    next = devices::infected_near(me.main, at, leap, met);
    from = at;
  }
}
void start_chain(const Cast& c) {
  Player& me = c.me;
  const vec3 about = c.kept() ? c.kept()->position() : me.position();
  Monster* first = nullptr;
  double least = 1e9;
  me.main.monsters_near(me.position(), c.row.aim + c.tier, [&](Monster& m) {
    if (!m.alive() || m.virus.layers == 0 || distance(m.position(), me.position()) > c.row.aim + c.tier || distance(m.position(), about) >= least) return;
    first = &m;
    least = distance(m.position(), about);
  });
  if (!first) return;
  show(me, Shake{0.25});
  me.tasks.run(chain_reaction(me, *first, c.power, c.row.part, c.row.reach, c.tier));
}
}  // namespace

void hacker_skill(const Cast& c) {
  if (!c.now) return;
  constexpr std::pair<const char*, void (*)(const Cast&)> ACTS[] = {
      {"bolt", [](const Cast& it) { it.throw_bolt(); }}, {"node", set_node}, {"flood", flood}, {"rollback", roll_back},
      {"exploit", open_backdoor}, {"netlag", lay_lag}, {"drones", call_drones}, {"chain", start_chain}};
  for (auto [kind, act] : ACTS) if (std::string_view(c.row.kind) == kind) act(c);
}

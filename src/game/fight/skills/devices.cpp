#include "game/fight/skills/devices.h"
#include "engine/base/contains.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/skills.h"

namespace {
bool infected(Fighter& f) { return f.monster() && f.monster()->virus.layers > 0; }
/// Where he was from that moment on; the oldest place that is known when all are older.
const Devices::Was& back(const std::vector<Devices::Was>& steps, double clock) {
  for (const Devices::Was& w : steps) if (w.clock >= clock) return w;
  return steps.front();
}

// ---- where he was

constexpr double PAST = 3.2;        // seconds that are remembered
constexpr double LONGEST_STEP = 6;  // metres between two memories: whoever went farther went through a gate, or rose from the dead

void remember(Player& me, Devices& d, double dt) {
  d.record_in -= dt;
  if (d.record_in > 0 || me.dead) return;
  d.record_in = 0.1;
  const double now = me.main.clock;
  if (!d.past.empty() && distance(d.past.back().at, me.position()) > LONGEST_STEP) d.past.clear();
  d.past.push_back({now, me.position(), me.hp});
  std::erase_if(d.past, [now](const Devices::Was& w) { return w.clock < now - PAST; });
}

// ---- drones

void fly_drones(Player& me, Devices& d, double dt) {
  Devices::Drones& drones = d.drones;
  drones.left -= dt;
  const vec3 home = d.node.left > 0 ? d.node.at : me.position();
  for (size_t i = 0; i < drones.next.size(); ++i) {
    drones.next[i] -= dt;
    if (drones.next[i] > 0) continue;
    drones.next[i] = 1;
    Fighter* foe = me.melee->picked();
    double least = 14;
    for (const Ref<Fighter>& f : foes_about(me, home, 20)) {  // the infected first
      const double score = distance(f->position(), home) - (infected(*f) ? 6 : 0);
      if (score >= least) continue;
      least = score;
      foe = f;
    }
    if (!foe) continue;
    const Ref<Fighter> whom = foe;
    const i64 damage = me.melee->harm(drones.mult);
    show(me.main, DroneShoots{me.id, i64(i), foe->position()});
    foe->take_damage(damage, &me);
    if (drones.shots[i]++ % 3 == 0 && whom && foe->monster()) foe->afflict(Affliction::VIRUS, 1, whole(0.3 * double(damage)), &me);
  }
  if (drones.left <= 0) show(me.main, DronesGo{me.id});
}

// ---- fields of lag

/// Whoever closes in on a character is back where he was a moment ago.
void snap_back(Player& me, const Devices::LagField& field) {
  LagSnaps told;
  for (const Devices::Followed& f : field.foes) {
    if (!f.who || f.steps.empty() || !can_drag(me, *f.who)) continue;
    const vec3 at = f.who->position(), was = back(f.steps, me.main.clock - 1.5).at;
    vec3 prey = me.position();
    me.main.players_near(at, 5, [&](Player& p) { if (&p != f.who.get() && p.alive() && distance(p.position(), at) < distance(prey, at)) prey = p.position(); });
    if (distance(prey, at) >= 5 || distance(was, at) <= 0.6 || distance(was, prey) <= distance(at, prey) + 0.4) continue;
    f.who->put(was);
    told.moves.push_back({at, was});
  }
  if (!told.moves.empty()) show(me.main, told);
}

void run_lag(Player& me, Devices::LagField& field, double dt) {
  field.left -= dt;
  field.record_in -= dt;
  field.next -= dt;
  if (field.record_in > 0 && field.next > 0) return;
  const std::vector<Ref<Fighter>> inside = foes_about(me, field.at, field.radius);
  if (field.record_in <= 0) {
    field.record_in = 0.25;
    for (const Ref<Fighter>& foe : inside) {
      auto at = std::find_if(field.foes.begin(), field.foes.end(), [&](const Devices::Followed& f) { return f.who == foe; });
      if (at == field.foes.end()) at = field.foes.insert(at, {foe, {}});
      if (at->steps.size() == 8) at->steps.erase(at->steps.begin());
      at->steps.push_back({me.main.clock, foe->position()});
    }
  }
  if (field.next > 0) return;
  field.next = 1;
  for (const Ref<Fighter>& foe : inside) {
    if (!foe) continue;
    foe->take_damage(field.harm, &me);
    if (foe && foe->monster()) foe->monster()->lag(1.1);
  }
  std::erase_if(field.foes, [&](const Devices::Followed& f) { return !contains(inside, f.who); });
  snap_back(me, field);
}

// ---- the node

void run_node(Player& me, Devices& d, double dt) {
  Devices::Node& node = d.node;
  node.left -= dt;
  node.next -= dt;
  if (node.next <= 0) {
    node.next = 1;
    NodeArcs told{me.id, node.at, {}};
    for (const Ref<Fighter>& foe : foes_about(me, node.at, node.reach)) {
      if (!foe || (!told.struck.empty() && !infected(*foe))) continue;
      const double share = told.struck.empty() ? 0.35 : 0.25, drones = d.drones.left > 0 ? 1 + DRONES_HELP : 1;
      told.struck.push_back(foe->position());
      foe->take_damage(me.melee->harm(share * node.power * drones), &me);
    }
    if (!told.struck.empty()) show(me.main, told);
  }
  if (node.left <= 0) devices::burst_node(me);
}
}  // namespace

namespace devices {
Monster* infected_near(Main& main, const vec3& at, double reach, std::span<const Ref<Monster>> but) {
  Monster* found = nullptr;
  main.monsters_near(at, reach, [&](Monster& m) {
    const double far = distance(m.position(), at);
    if (far >= reach || !m.alive() || m.virus.layers == 0 || contains(but, Ref<Monster>(m))) return;
    found = &m;
    reach = far;
  });
  return found;
}

void burst_node(Player& me) {
  Devices::Node& node = me.pockets.of<Devices>().node;
  node.left = 0;
  const double radius = 6 + 0.5 * node.tier;
  show(me.main, NodeBurst{me.id, node.at, radius, node.tier});
  show(me, Shake{0.3});
  std::vector<hybrids::Struck> struck;
  for (const Ref<Fighter>& foe : foes_about(me, node.at, radius)) {
    if (!foe) continue;
    struck.push_back({foe, me.melee->harm(1.6 * node.power)});
    foe->take_damage(struck.back().damage, &me);
    if (foe) foe->afflict(Affliction::STUN, 1.5, 0, &me);
    if (foe && foe->monster()) foe->monster()->double_virus();
  }
  hybrids::skill_struck(me, struck, node.at, radius, node.carried);
}

void run(Player& me, double dt) {
  Devices& d = me.pockets.of<Devices>();
  remember(me, d, dt);
  if (d.drones.left > 0) fly_drones(me, d, dt);
  for (Devices::LagField& field : d.lag) run_lag(me, field, dt);
  std::erase_if(d.lag, [](const Devices::LagField& f) { return f.left <= 0; });
  if (d.node.left > 0) run_node(me, d, dt);
}
}  // namespace devices

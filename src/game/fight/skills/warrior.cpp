// The warrior's skills: lines of moments.
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/people/player/simulation.h"

namespace {
constexpr Color STEEL{0.6, 0.85, 1};

bool heavy(const Cast& c) {
  c.carry(0.15, 0.5, 6);
  if (c.at(0.54)) {
    c.me.melee->strike({c.row.mult * c.power, 2.9 + 0.3 * c.tier, 1 + 0.15 * c.tier, 16, true});
    show(c.me.main, Slam{c.ahead(1.3), c.tier});
    hybrids::show_skin(c.me, c.ahead(1.3));
  }
  if (c.tier < 3 && c.at(0.66)) c.me.play("guard");  // the second swing belongs to the aftershock
  if (c.tier == 3 && c.at(0.88)) {
    c.me.melee->strike({1.2 * c.power, 4.4, PI, 11, true});
    show(c.me.main, Aftershock{c.ahead(1.3), c.tier});
  }
  return c.t >= 1.25;
}

bool flurry(const Cast& c) {
  c.carry(0.05, 0.5, 3.5);
  for (const int cut : {1, 2}) {
    if (!c.at(cut == 1 ? 0.21 : 0.54)) continue;
    c.me.melee->strike({1.15 * c.power, 3 + 0.25 * c.tier, 1.75, 7});
    if (c.tier >= 2) c.me.melee->strike({0.7 * c.power, 7.5, 0.32, 6});
    show(c.me.main, Crescent{c.me.position(), c.me.motion.facing, cut, c.tier});
    hybrids::show_skin(c.me, c.me.position(), cut);
  }
  return c.t >= 1.05;
}

/// Beasts in his way are pushed before him in rows of three.
void sweep(const Cast& c) {
  Player& me = c.me;
  const vec3 ahead = c.forward(), aside(ahead.z, 0, -ahead.x);
  std::vector<Monster*> near;
  me.main.monsters_near(me.position(), 3.4, [&](Monster& m) { near.push_back(&m); });
  for (Monster* m : near) {
    if (!can_drag(me, *m)) continue;
    const vec3 way = m->position() - me.position();
    const double along = dot(way, ahead), off = std::abs(dot(way, aside));
    auto& taken = c.met();
    size_t i = 0;
    while (i < taken.size() && !(taken[i] == static_cast<Fighter*>(m))) ++i;
    if (i == taken.size()) {
      if (along < -0.2 || along > 2.6 || off > 1.4) continue;
      taken.push_back(*m);
    }
    constexpr double ASIDE[] = {0, 0.85, -0.85};
    drag(*m, me.position() + ahead * (1.3 + 0.45 * double(i / 3)) + aside * ASIDE[i % 3]);
    m->reel(0.5);
  }
}
bool dash(const Cast& c) {
  if (c.at(0.1)) show(c.me.main, Dashed{c.me.id});
  c.carry(0.1, 0.34, 50);
  if (c.t >= 0.1 && c.t < 0.33) sweep(c);
  if (c.at(0.33)) {
    sweep(c);
    c.me.melee->strike({1.9 * c.power, 2.9, 1, 13, true});
    if (c.tier >= 2) c.me.melee->strike({0.8 * c.power, 3.4, PI, 12});
    show(c.me.main, DashEnded{c.me.position(), c.me.motion.facing, c.tier});
    hybrids::show_skin(c.me, c.me.position());
  }
  return c.t >= 0.95;
}

bool call(const Cast& c) {
  if (c.at(0.45)) {
    c.me.conditions.put(Condition::WAR_CRY, c.row.seconds + 2 * c.tier, 1 + c.row.part + 0.007 * double(c.me.growth.sk_lv[3] - 1));
    show(c.me.main, Cry{c.me.position(), c.tier});
    show(c.me, Shake{0.3});
    show_over(c.me, 2.3, "Strigăt de luptă!", STEEL);
  }
  return c.t >= 1.13;
}

bool bastion(const Cast& c) {
  Player& me = c.me;
  const double hold = c.row.seconds + 0.4 * c.tier;
  if (c.first) {
    me.conditions.put(Condition::BASTION, hold);
    show(me.main, BastionUp{me.id, hold, c.tier});
  }
  if (c.t < hold) {
    if (const Fighter* foe = me.melee->nearest(8)) me.face(foe->position());
    walk_behind_shield(me, c.dt);
    return false;
  }
  if (c.done() == 0) {
    c.done() = 1;
    me.conditions.end(Condition::BASTION);
    me.play_anew("sh_bash", 1.3);
  }
  if (c.at(hold + 0.22)) {
    me.melee->strike({1.6 * c.power, 3.3 + 0.3 * c.tier, 1.2, 16, true});
    show(me.main, Slam{c.ahead(1.4), c.tier});
  }
  return c.t >= hold + 0.62;
}

bool frenzy(const Cast& c) {
  if (c.at(0.35)) {
    c.me.conditions.put(Condition::FRENZY, c.row.seconds + c.tier);
    show(c.me.main, FrenzyOn{c.me.id, c.row.seconds + c.tier, c.tier});
    show(c.me, Shake{0.25});
    show_over(c.me, 2.3, "Setea de sânge!", STEEL);
  }
  return c.t >= 0.95;
}

/// A second on watch: the first blow is caught, and answered.
bool answer(const Cast& c) {
  Player& me = c.me;
  Wounds& wounds = *me.wounds;
  if (c.first && c.done() == 0) {
    c.done() = 1;
    me.conditions.put(Condition::WATCH, 1 + 0.1 * c.tier);
    wounds.caught = false;
    show(me.main, OnWatch{me.id, c.tier});
  }
  if (c.done() == 1 && wounds.caught) {
    c.done() = 2;
    c.restart();
    if (const Fighter* striker = wounds.countered) me.face(striker->position());
    me.play_anew("sh_bash", 1.5);
    return false;
  }
  if (c.done() == 2 && c.t >= 0.18) {
    c.done() = 3;
    me.melee->strike({3 * c.power, Strike::REACH + 0.8, 0.45 * PI, 15, true, true});
    if (Fighter* striker = wounds.countered) striker->afflict(Affliction::STUN, 2 + 0.3 * c.tier, 0, &me);
    show(me.main, Riposted{c.ahead(1, 1.1), me.motion.facing, c.tier});
  }
  if (c.done() == 1 ? me.conditions.on(Condition::WATCH) : c.t < 0.55) return false;
  me.conditions.end(Condition::WATCH);
  wounds.countered = nullptr;
  wounds.caught = false;
  return true;
}

bool execute(const Cast& c) {
  Player& me = c.me;
  c.carry(0.1, 0.48, 16);
  if (c.at(0.3)) {
    const Fighter* foe = me.melee->nearest(4);
    show(me.main, Executed{foe ? foe->position() : c.ahead(2), c.tier});
  }
  Fighter* foe = c.at(0.54) ? me.melee->nearest(3.6) : nullptr;
  if (foe && foe->alive()) {
    const Ref<Fighter> whom = foe;
    const vec3 at = foe->position();
    const bool chief = foe->monster() && foe->monster()->rank >= Kind::CHIEF;
    const double left = double(foe->hp) / double(std::max<i64>(1, foe->max_hp));
    me.melee->heavy_now = true;
    if (!chief && left < c.row.part + 0.02 * c.tier) {
      if (Monster* m = foe->monster()) m->fall(me);
      else foe->take_damage(foe->hp, &me);
    } else {
      foe->take_damage(me.melee->harm((chief ? 3 : 1.8) * c.power), &me);
    }
    me.melee->heavy_now = false;
    show(me.main, Sparks{at + vec3(0, 0.6f, 0), true});
    show(me, Shake{0.35});
    show(me, HitStop{0.12});
    if (!whom || !whom->alive()) {
      me.energy = std::min(ENERGY_MAX, me.energy + c.row.cost);
      show_over(c.me, 2.3, "Execuție!", STEEL);
    }
  }
  return c.t >= 1.2;
}
}  // namespace

bool warrior_skill(const Cast& c) {
  constexpr std::pair<const char*, bool (*)(const Cast&)> ACTS[] = {
      {"heavy", heavy}, {"flurry", flurry}, {"dash", dash}, {"call", call},
      {"bastion", bastion}, {"frenzy", frenzy}, {"answer", answer}, {"execute", execute}};
  for (auto [kind, act] : ACTS) if (std::string_view(c.row.kind) == kind) return act(c);
  return true;
}

// Rules of fights, worked out by a second hand: each case is a line of cases/fights.json.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "game/fight/credit/gains.h"
#include "game/fight/melee/melee.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/people/player/numbers.h"
#include "game/people/player/progress.h"
#include "support/meadow.h"

namespace {
const List& cases() {
  static const List all = from_json(read_file("tests/cases/fights.json").text)->list();
  return all;
}
template <class F> void each(const char* rule, F f) {
  int count = 0;
  for (const Value& c : cases()) {
    if (c["rule"].text() != rule) continue;
    SCOPED_TRACE(c["what"].text());
    f(c["in"], c["out"]);
    ++count;
  }
  EXPECT_GT(count, 0) << rule;
}

struct Gate : Owner {  // content that lets only some strike its monsters
  bool open = true;
  bool may_strike(const Player&, const Monster&) const override { return open; }
};

void set_up(Monster& m, const Value& in) {
  using Names = std::map<std::string, Monster::State>;
  const Names states{{"CHASE", Monster::State::CHASE}, {"WANDER", Monster::State::WANDER}, {"DEAD", Monster::State::DEAD}};
  const auto on = [&](Condition c, const char* left, const char* power) { if (!in[left].none()) m.conditions.put(c, in[left].real(), in[power].real(m.conditions.power(c))); };
  if (const auto s = states.find(in["state"].text()); s != states.end()) m.state = s->second;
  m.hp = in["hp"].whole(m.hp);
  m.max_hp = in["max_hp"].whole(m.max_hp);
  m.stagger = in["stagger"].real();
  on(Condition::MARKED, "mark_t", "mark_k");
  on(Condition::EXPOSED, "exploit_t", "exploit_k");
  on(Condition::FROZEN, "frozen_t", "frozen_k");
  on(Condition::ROOTED, "root_t", "");
  on(Condition::POISONED, "dot_t", "dot_d");
  on(Condition::INFECTED, "virus_t", "virus_d");
  m.virus.layers = in["virus_n"].whole();
  m.guard.up = in["guard_up"].flag(m.guard.up);
  m.guard.back_in = in["guard_t"].real();
  m.gear_def = in["gear_def"].whole();
  m.pressure_armour = in["pressure_armor"].flag();
}
void set_up(Player& p, const Value& in) {
  p.set_class(in["class"].text());
  p.growth.subclass = in["subclass"].text();
  p.gear.bonuses = {};
  for (auto& [letter, n] : in["bon"].map()) p.gear.bonuses[size_t(letter[0])] = n.real();
  if (!in["boss_k"].none()) p.gear.bonuses['b'] = in["boss_k"].real();
  p.melee->heavy_now = in["heavy_now"].flag();
  p.moves.now = find_scheme(in["scheme"].text());
  p.max_hp = in["max_hp"].whole(400);
  p.hp = in["hp"].whole(p.max_hp);
  p.conditions.put(Condition::REAPING, in["reap_t"].real());
}
}  // namespace

TEST(FightCases, BlowsOnMonsters) {
  Meadow meadow;
  Gate gate;
  meadow.main.clock = 100;
  Player& striker = meadow.fighter();
  Monster& beast = meadow.monster("wolf", {1, 0, 0});
  each("monster.take_damage", [&](const Value& in, const Value& out) {
    const Value &who = in["monster"], &blow = in["blow"], &from = blow["from"];
    if (!blow["draw"].none()) return;  // by chance
    Monster& m = meadow.monster(who["kind"].text(), {0, 0, 2}, who["level"].whole());
    set_up(m, who);
    if (const Value& bearer = who["protector"]; !bearer.none()) {
      Monster& b = meadow.monster("wolf", {0, 0, 2 + float(bearer["distance"].real())}, 5);
      if (!bearer["alive"].flag()) b.state = Monster::State::DEAD;
      b.conditions.put(Condition::FROZEN, bearer["frozen_t"].real());
      m.protector = b;
    }
    gate.open = from["allowed"].flag(true);
    if (who["dun"].whole(-1) != -1) m.owner = &gate;
    meadow.main.fights->blackout = blow["blackout"].flag();
    set_up(striker, from);
    if (who["target"].text() == "somebody") m.target = striker;
    const i64 before = m.hp;
    m.take_damage(blow["d"].whole(), from.none() ? nullptr : from["body"].text() == "monster" ? static_cast<Fighter*>(&beast) : &striker);
    EXPECT_EQ(before - m.hp, std::min(before, out["d"].whole()));
    const Value& after = out["monster"];
    if (!after["stagger"].none()) EXPECT_NEAR(m.stagger, after["stagger"].real(), 1e-9);
    if (!after["guard_up"].none()) EXPECT_EQ(m.guard.up, after["guard_up"].flag());
    if (!after["enraged"].none()) EXPECT_EQ(m.enraged, after["enraged"].flag());
    if (!after["frozen_t"].none()) EXPECT_FALSE(m.conditions.on(Condition::FROZEN));
    if (!out["giver"].none()) EXPECT_EQ(striker.hp, out["giver"]["hp"].whole());
  });
}

TEST(FightCases, BlowsOnCharacters) {
  Meadow meadow;
  meadow.main.clock = 100;
  bool hostile = false, halved = false;
  double more = 0;  // of each blow, by mutations
  meadow.main.services.need<Numbers>().factor(Number::TAKEN, Numbers::GENES, [&](const Player&) { return 1 + more; });
  meadow.main.fights->hurt.add(Fights::FEAST, [&](Player& p, Fighter*) { p.wounds->halved = halved; });
  meadow.main.fights->hostile.add([&](const Player&, const Player&) { return hostile; });
  each("character.take_damage", [&](const Value& in, const Value& out) {
    const Value &who = in["character"], &blow = in["blow"], &from = blow["from"];
    if (out["end"].text() == "downed") return;  // in a duel
    more = who["hurt"].real();
    halved = blow["clock"].real() < who["pelin_until"].real() && from["kind"].text() == "ro_iele";
    Player& p = meadow.fighter();
    p.motion.facing = who["facing"].real();
    p.max_hp = who["max_hp"].whole(400);
    p.hp = who["hp"].whole(p.max_hp);
    p.bag.equip.clear();
    for (const Value& slot : who["equip"].list()) p.bag.equip[slot.text()] = "s_wood";
    p.gear.def_bonus = who["def_bonus"].whole();
    p.gear.family = who["gear_family"].text();
    p.growth.path = who["path"].text();
    p.growth.vitality = who["st"]["vit"].whole();
    p.growth.sk_lv[4] = who["tier_4"].whole() * 10 + 1;
    p.mount = who["mount"].text();
    p.melee->combo = who["combo"].whole();
    p.skills->under_way = int(who["skill"].whole(-1));
    p.wounds->blocking = who["blocking"].flag();
    p.wounds->block_t = who["block_t"].real();
    const std::tuple<Condition, const char*, const char*> on[] = {{Condition::WARDED, "ward_t", "ward_part"}, {Condition::WATCH, "counter_t", ""}, {Condition::BASTION, "bastion_t", ""}, {Condition::SAVED, "saved_t", ""},
                                                                  {Condition::ASH, "ash_t", ""}, {Condition::UNTOUCHABLE, "invuln_t", ""}};
    for (auto [c, left, power] : on) p.conditions.put(c, who[left].real(), who[power].real(1));
    hostile = from["hostile"].flag();

    const List& at = from["at"].list();
    const vec3 place(float(at.empty() ? 0 : at[0].real()), 0, float(at.empty() ? 0 : at[1].real()));
    Fighter* striker = from.none() ? nullptr
                     : from["body"].text() == "player" ? static_cast<Fighter*>(&meadow.fighter("razboinic", place))
                                                       : &meadow.monster(from["kind"].text(), place, 30);
    const i64 before = p.hp;
    p.take_damage(blow["d"].whole(), striker);
    const Value& after = out["character"];
    EXPECT_EQ(p.hp, after["hp"].whole(before));
    if (!after["combo"].none()) EXPECT_EQ(p.melee->combo, after["combo"].whole());
    if (!after["flinch"].none()) EXPECT_NEAR(p.stagger, after["flinch"].real(), 1e-9);
    if (out["end"].text() == "parried") EXPECT_NEAR(striker->stagger, out["striker"]["stagger"].real(), 1e-9);
  });
}

TEST(FightCases, WhatLastsOnMonsters) {
  Meadow meadow;
  Player& hacker = meadow.fighter("hacker");
  const auto check = [](const Monster& m, const Value& out) {
    const Conditions& on = m.conditions;
    if (!out["dot_t"].none()) EXPECT_NEAR(on[Condition::POISONED].left, out["dot_t"].real(), 1e-9);
    if (!out["dot_d"].none()) EXPECT_EQ(whole(on.power(Condition::POISONED)), out["dot_d"].whole());
    if (!out["dot_fire"].none()) EXPECT_TRUE(on.on(Condition::BURNING));
    if (!out["frozen_t"].none()) EXPECT_NEAR(on[Condition::FROZEN].left, out["frozen_t"].real(), 1e-9);
    if (!out["virus_n"].none()) EXPECT_EQ(m.virus.layers, out["virus_n"].whole());
    if (!out["hp"].none()) EXPECT_EQ(m.hp, out["hp"].whole());
  };
  each("monster.afflict", [&](const Value& in, const Value& out) {
    Monster& m = meadow.monster(in["monster"]["kind"].text(), {0, 0, 2}, 5);
    set_up(m, in["monster"]);
    hacker.bag.mats["cd"] = in["source"]["cds"].whole();
    m.afflict(affliction(in["what"].text()), in["seconds"].real(), in["d"].whole(), in["source"].none() ? nullptr : &hacker);
    check(m, out);
  });
  each("monster.stack_poison", [&](const Value& in, const Value& out) {
    Monster& m = meadow.monster("wolf", {0, 0, 2}, 5);
    set_up(m, in["monster"]);
    m.stack_poison(in["d"].whole(), in["seconds"].real(), nullptr);
    check(m, out);
  });
  each("monster.status steps, 60 a second", [&](const Value& in, const Value& out) {
    Monster& m = meadow.monster(in["monster"]["kind"].text(), {0, 0, 2}, in["monster"]["level"].whole());
    set_up(m, in["monster"]);
    if (!in["monster"]["dot_from"].none()) m.conditions[Condition::POISONED].from = hacker;
    for (int i = 0; i < in["seconds"].real() * 60; ++i) m.run_statuses(Meadow::STEP);
    check(m, out);
  });
}

TEST(FightCases, ChainsOfBlows) {
  each("melee.chain, 60 steps a second", [&](const Value& in, const Value& out) {
    Meadow meadow;
    Player& p = meadow.fighter();
    Monster& post = meadow.monster("meteor", {0, 0, 2.1f}, 30);
    p.bag.equip["weapon"] = in["style"].text() == "greu" ? "w_great" : "w_iron";
    p.growth.strength = in["st"]["for"].whole();
    std::vector<std::pair<i64, std::string>> seen, wanted;
    for (const Value& event : out.list()) {
      const std::string& what = event.list()[1].text();
      if (what != "cue") wanted.push_back({event.list()[0].whole(), what == "swing" ? event.list()[3].text() : what});
    }
    i64 seq = p.anim_seq, hp = post.hp;
    for (i64 step = 0; step < in["steps"].whole(); ++step) {
      p.in.attack = step == 0;
      bool clicked = false;
      for (const Value& c : in["clicks"].list()) clicked |= c.whole() == step;
      const bool was = p.melee->attacking;
      if (step == 0) p.melee->start_attack();
      else if (was) p.melee->step(Meadow::STEP, clicked);
      if (post.hp != hp) seen.push_back({step, "blow"});
      if (p.anim_seq != seq && p.melee->attacking) seen.push_back({step, p.current});
      if (was && !p.melee->attacking) seen.push_back({step, "end"});
      seq = p.anim_seq;
      hp = post.hp;
    }
    EXPECT_EQ(seen, wanted);
  });
}

TEST(FightCases, Growing) {
  Meadow meadow;
  each("numbers.skill_up", [&](const Value& in, const Value& out) {
    Player& p = meadow.fighter();
    p.level = in["level"].whole();
    from_value(in["sk_lv"], p.growth.sk_lv);
    for (auto& [key, n] : in["mats"].map()) p.bag.mats[key] = n.whole();
    EXPECT_EQ(growth::raise_skill(p, int(in["n"].whole())), out["answer"].text());
    EXPECT_EQ(to_value(p.growth.sk_lv), out["sk_lv"]);
    for (auto& [key, n] : out["mats"].map()) EXPECT_EQ(p.bag.mats[key], n.whole());
  });
  each("numbers.stat_up", [&](const Value& in, const Value& out) {
    Player& p = meadow.fighter();
    p.level = in["level"].whole();
    for (const growth::Mark& m : growth::MARKS) p.growth.*m.value = in["st"][m.key].whole();
    int number = 0;
    while (in["mark"].text() != growth::MARKS[number].key) ++number;
    EXPECT_EQ(growth::raise_mark(p, number, in["n"].whole()), out["answer"].text());
    for (const growth::Mark& m : growth::MARKS) EXPECT_EQ(p.growth.*m.value, out["st"][m.key].whole());
  });
  each("growth.gain", [&](const Value& in, const Value& out) {
    Player& p = meadow.fighter();
    share_gain(p, in["xp"].whole(), in["yang"].whole(), in["mob_level"].whole(), p.position());
    const Value& who = out["who"];
    EXPECT_EQ(std::tuple(p.level, p.xp, p.kreds, p.kills),
              std::tuple(who["level"].whole(), who["xp"].whole(), who["yang"].whole(), who["kills"].whole()));
  });
}

// What monsters are and where they live, before any of them has a body.
#include <gtest/gtest.h>
#include <map>
#include <set>
#include "engine/files/program.h"
#include "game/fight/credit/credit.h"
#include "game/fight/duties/duties.h"
#include "game/fight/elements/elements.h"
#include "game/fight/monster/figures.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/monster/spawns.h"
#include "game/fight/monster/troop.h"
#include "game/land/jungle/jungle.h"
#include "game/land/ground/ground.h"
#include "game/people/player/classes.h"
#include "game/people/player/progression.h"
#include "game/tales/captain/tasks.h"
#include "game/things/items/bag.h"
#include "game/things/items/catalogue.h"
#include "support/meadow.h"

TEST(Kinds, NumbersFollowFromLevelAndRow) {
  EXPECT_EQ(kind_of("slime").max_hp(1), 52);  // 52.8
  EXPECT_EQ(kind_of("wolf").max_hp(5, 0.5), 100);
  EXPECT_EQ(kind_of("d77_zeroday").max_hp(95), 198120);
  EXPECT_EQ(kind_of("wolf").damage(5, 0.85), 17);
  EXPECT_EQ(kind_of("wolf").damage(5, 1.1499), 22);
  EXPECT_EQ(kind_of("ro_capcaun_rege").damage(90, 1), 896);
  EXPECT_STREQ(kind_of("wulf").name, "Lup sălbatic");
  EXPECT_EQ(find_kind("wulf"), nullptr);
  for (const Kind& k : KINDS) EXPECT_EQ(find_kind(k.key), &k) << k.key;

  const AttackTimes quick = attack_times(kind_of("ogre"), Move::SK_HEAVY, 2, 1.25), turret = attack_times(kind_of("c_turret"), Move::THROW, 1.3667, 1.25);
  EXPECT_NEAR(quick.lands, 0.928, 1e-9);
  EXPECT_NEAR(quick.ends, 1.472, 1e-9);
  EXPECT_EQ(turret.lands, 0.35);
  EXPECT_EQ(turret.ends, 0.8);
}

TEST(Kinds, AnElitesRowIsItsOwn) {
  const Kind& boar = kind_of("boar");
  const Kind elite = boar.elite();
  EXPECT_EQ(elite.rank, Kind::STRONG);
  EXPECT_NEAR(elite.xp, 2.75, 1e-9);
  EXPECT_NEAR(elite.look.scale, 0.5124, 1e-9);
  EXPECT_EQ(boar.rank, Kind::ORDINARY);
  EXPECT_EQ(boar.look.scale, 0.42);
}

TEST(Kinds, AreDrawnOnceTheirOwnModelIsThere) {
  const FigureList made({"wolf", "monsters/boar", "outfits/set_m_goblin", "outfits/set_m_ro_iele", "expeditions/so_dragon"});
  for (const char* k : {"wolf", "boar", "goblin", "ro_iele", "so_dragon", "slime", "d77_zeroday", "d77_worm"}) EXPECT_TRUE(made.has(kind_of(k))) << k;
  for (const char* k : {"bear", "monkey", "ro_moroi", "sn_core"}) EXPECT_FALSE(made.has(kind_of(k))) << k;
  EXPECT_TRUE(FigureList(ProgramFiles()).has(kind_of("bandit")));
}

TEST(Progression, PaysByWhatALevelTakes) {
  using namespace progression;
  EXPECT_EQ((std::array{threshold(1), threshold(2), threshold(25), threshold(100)}), (std::array<i64, 4>{400, 1042, 339990, 9464610}));
  EXPECT_EQ((std::array{mob_xp(24, 2.5), mob_xp(25, 1), mob_xp(40, 3), mob_xp(30, 14)}), (std::array<i64, 4>{440, 1359, 12598, 8423}));
  EXPECT_EQ((std::array{xp_worth(100, 30, 16), xp_worth(100, 10, 30), xp_worth(45, 18, 10)}), (std::array<i64, 3>{10, 100, 31}));
  EXPECT_EQ(story_xp(40, 35, true, true, 900), 60965);
  EXPECT_EQ(expedition_xp(80, 50, 900), 416662);
  EXPECT_EQ(kind_of("wolf").elite().kreds(5, 50), 240);
  EXPECT_EQ(kind_of("ogre").kreds(40, 33), 957);
}

TEST(Elements, MakeUpForWhatAMonsterWithstands) {
  const struct { const char* elements; i64 level; std::map<char, int> worn; double factor; } rows[] = {
      {"N", 10, {}, 1.0},  {"N", 15, {}, 0.9},           {"NP", 20, {}, 0.7},       {"N", 20, {{'N', 60}}, 1.28}, {"NP", 30, {{'N', 60}, {'P', 90}}, 1.54},
      {"", 30, {{'N', 60}}, 1.0}, {"NP", 20, {{'P', 30}}, 0.91}, {"N", 30, {{'P', 60}}, 0.8}, {"N", 5, {{'N', 30}}, 1.3}};
  for (const auto& r : rows) {
    const auto against = [&](char e) { const auto f = r.worn.find(e); return f == r.worn.end() ? 0 : f->second; };
    EXPECT_NEAR(element_factor(r.elements, r.level, against), r.factor, 1e-9) << r.elements << " at " << r.level;
  }
  for (const Kind& k : KINDS) for (const char e : std::string_view(k.elements)) EXPECT_TRUE(element(e)) << k.key;
}

TEST(Camps, ArePlannedFromTheRowsAlone) {
  using Duties = std::map<std::pair<int, int>, Duty>;
  using enum Duty;
  const struct { std::vector<SpawnRow> rows; std::vector<std::string> camps; Duties duties; } cases[] = {
      {{{"wolf", {0, 0}, 10, 4, 15}}, {"c0"}, {{{0, 3}, VRACI}}},
      {{{"wolf", {1, 0}, 10, 4, 15}}, {""}, {}},
      {{{"wolf", {1, 0}, 10, 4, 20}}, {"c0"}, {{{0, 3}, VRACI}}},
      {{{"wolf", {0, 0}, 10, 4, 40}, {"gshaman", {8, 0}, 4, 2, 40}}, {"c0", "c0"}, {{{1, 1}, VESTITOR}, {{0, 3}, SCUTIER}}},
      {{{"wolf", {0, 0}, 10, 4, 40}, {"gshaman", {9, 0}, 10, 2, 40}}, {"c0", "c1"}, {{{0, 3}, VESTITOR}, {{0, 2}, VRACI}, {{1, 1}, VESTITOR}}},
      {{{"wolf", {0, 0}, 10, 2, 30}, {"bchief", {2, 0}, 2, 1, 30}, {"wolf", {10, 0}, 10, 3, 30}, {"wolf", {5, 0}, 10, 3, 30}}, {"c2", "", "c2", "c2"}, {{{3, 2}, SCUTIER}}},
      {{{"wolf", {0, 0}, 10, 3, 40, .elite = 2}}, {""}, {}},
      {{{"wolf", {4, 1}, 10, 6, 56}}, {"c0"}, {{{0, 5}, SCUTIER}, {{0, 4}, CAPCANAR}}},
      {{{"wolf", {-0.1, -0.1}, 10, 6, 40}}, {"c0"}, {{{0, 5}, VESTITOR}, {{0, 4}, SCUTIER}}},
  };
  for (const auto& c : cases) {
    const duties::Plan plan = duties::plan(c.rows);
    Duties given;
    for (size_t r = 0; r < c.rows.size(); ++r) {
      EXPECT_EQ(plan.rows[r].camp, c.camps[r]);
      for (int i = 0; i < c.rows[r].count; ++i) if (const Duty d = plan.rows[r].of(i); d != NONE) given[{int(r), i}] = d;
    }
    EXPECT_EQ(given, c.duties) << c.rows[0].kind << " at " << c.rows[0].at.x << ", level " << c.rows[0].level;
  }
  EXPECT_EQ(duties::title(VRACI, kind_of("wolf")), "Vraci");
  EXPECT_EQ(duties::title(SCUTIER, kind_of("fa_worker")), "Proiector");
  EXPECT_EQ(duties::title(duties::of("paznic"), kind_of("wolf")), "");
}

TEST(Spawns, StandAroundTheirPlace) {
  const SpawnRow wolves{"wolf", {84, 38}, 14, 6, 5}, chief{"bchief", {-112, 38}, 2, 1, 11};
  const auto expect = [](dvec2 at, double x, double z) {
    EXPECT_NEAR(at.x, x, 1e-9);
    EXPECT_NEAR(at.y, z, 1e-9);
  };
  int asked = 0;
  expect(spawn_place(wolves, 0, 0, {}), 88.9, 38);
  expect(spawn_place(chief, 0, 40, {}), -112, 38);
  expect(spawn_place(wolves, 2, 8, [&](double, double) { return ++asked > 0; }), 98.87493323156758, 70.78317192335737);
  EXPECT_EQ(asked, 12);
}

TEST(Spawns, PeopleTheLands) {
  Ground ground;
  Work work;
  ground.set_up(work);
  ground.build(work);
  work.finish();
  const std::vector<Spawn> all = place_spawns(SPAWNS, ground);
  EXPECT_EQ(all.size(), 751u + 566 + 24);  // own rows, the Marches' camps and patrols, chiefs' followers
  std::map<Duty, int> duties;
  for (const Spawn& s : all) {
    ++duties[s.duty];
    if (s.kind->in("ro_")) EXPECT_GT(s.at.y, WATER_Y) << s.kind->key << " drowns at " << s.at.x << ", " << s.at.z;
    if (s.protector >= 0) EXPECT_TRUE(all[size_t(s.protector)].duty == Duty::SCUTIER && all[size_t(s.protector)].camp == s.camp);
    if (s.dormant) EXPECT_STREQ(s.kind->key, all[size_t(s.chief)].kind->minion);
  }
  for (const DutyRow& d : DUTIES) EXPECT_GT(duties[duties::of(d.key)], 14) << d.key;
}

TEST(Credit, GoesToWhoTookPart) {
  using Share = Contributors::Share;
  const struct { const char* what; Witness who; i64 killers_party; std::optional<Share> share; i64 max_hp; bool counts; } rows[] = {
      {"a group member just under 40 m, without a blow", {.distance = 39.9, .party = 3}, 3, {}, 500, true},
      {"the dead get nothing", {.dead = true, .distance = 1, .party = 3}, 3, Share{{}, 500, 100}, 500, false},
      {"a killer without a group at 20 m", {.distance = 20, .killer = true}, 0, Share{{}, 500, 100}, 500, false},
      {"a killer near by", {.distance = 19, .killer = true}, 0, {}, 500, true},
      {"a stranger with too little", {.distance = 19}, 3, Share{{}, 2, 40}, 300, false},
      {"with enough, a minute ago", {.distance = 19}, 3, Share{{}, 3, 40}, 300, true},
      {"longer ago", {.distance = 19}, 3, Share{{}, 3, 39.9}, 300, false},
      {"two without a group are no group", {.distance = 25}, 0, Share{{}, 400, 99}, 500, false}};
  for (const auto& r : rows) EXPECT_EQ(took_part(r.who, r.killers_party, r.share ? &*r.share : nullptr, r.max_hp, 100), r.counts) << r.what;
}

TEST(CaptainTasks, SuitWhoDoesThem) {
  EXPECT_EQ((std::array{task_xp(0), task_xp(12), task_xp(13), task_xp(18), task_xp(19)}), (std::array<i64, 5>{400, 836888, 135996, 371320, 0}));
  const struct { int task; const char *klass, *gift; } rows[] = {{0, "mag", "h_leather"}, {3, "ocrotitor", "s_wood"}, {5, "mag", "w_staff+3"}, {14, "asasin", "te_dagger"}, {18, "ocrotitor", "fa_hammer"}, {19, "mag", ""}};
  for (const auto& r : rows) EXPECT_EQ(task_gift(r.task, r.klass), r.gift) << r.task << r.klass;
  EXPECT_EQ(items::row(task_gift(3, "mag"))->slot, slot_number("armour"));
  for (size_t i = 0; i < CAPTAIN_TASKS.size(); ++i) {
    EXPECT_TRUE(find_kind(CAPTAIN_TASKS[i].kind));
    for (const ClassRow& c : CLASSES) EXPECT_TRUE(items::known(task_gift(i64(i), c.key))) << i << c.key;
  }
}

TEST(Monsters, WhatMakesOneStrongerEndsAlone) {
  Meadow meadow;
  const Spawn spawn{.kind = &kind_of("wolf"), .at = meadow.at({4, 0, 0}), .level = 10, .elite = true};
  Monster& m = meadow.main.monsters.join(std::make_unique<Monster>(meadow.main, spawn, 0));
  const i64 life = m.max_hp;
  EXPECT_EQ(life, whole(double(kind_of("wolf").max_hp(10)) * Kind::ELITE_HP));
  m.boost({"bounty", {4}, 1.4});
  m.boost({"rift", {1.6}, 1.3}, Monster::Life::IN_STEP);
  EXPECT_EQ(m.max_hp, whole(double(4 * life) * 1.6));
  EXPECT_EQ(m.hp, m.max_hp);
  m.unboost("bounty");
  EXPECT_EQ(m.max_hp, whole(double(life) * 1.6));
  EXPECT_EQ(m.hp, m.max_hp);
  EXPECT_DOUBLE_EQ(m.dmg_k, Kind::ELITE_DMG * 1.3);
  m.hp /= 2;
  m.boost({"rift", {3.2}, 1}, Monster::Life::IN_STEP);  // the same one, changed
  EXPECT_NEAR(double(m.hp) / double(m.max_hp), 0.5, 0.01);
  m.unboost("rift");
  EXPECT_EQ(m.max_hp, life);
  EXPECT_EQ(m.dmg_k, Kind::ELITE_DMG);
  for (i64 had = 1; had <= life; ++had) {
    m.hp = had;
    m.boost({"rift", {1}}, Monster::Life::IN_STEP);
    ASSERT_EQ(m.hp, had) << "in step, and nothing lost on the way";
  }
}

TEST(Troop, IsWokenFallsAndServesAgain) {
  Meadow meadow;
  Main& main = meadow.main;
  Player& p = meadow.fighter();
  int fell = 0;
  Monster *first = nullptr, *follower = nullptr;
  {
    Troop troop{main, {.fell = [&](Monster&, Fighter* by) { fell += by == &p; }, .most = 3}};
    first = troop.wake("wolf", {.at = meadow.at({4, 0, 0}), .level = 3, .life = {1.6, 1.5}, .blows = 0.5, .hunts = &p});
    ASSERT_TRUE(first);
    EXPECT_EQ(first->max_hp, whole(double(kind_of("wolf").max_hp(3)) * 1.6 * 1.5));
    EXPECT_EQ(first->state, Monster::State::CHASE);
    follower = troop.wake("wolf", {.at = first->home, .level = 2, .chief = first});
    EXPECT_FALSE(follower->alive());
    Monster* waits = troop.wake("boar", {.at = meadow.at({60, 0, 0}), .level = 9});
    EXPECT_EQ(waits->state, Monster::State::WANDER);
    EXPECT_EQ(troop.wake("boar", {.at = waits->home}), nullptr) << "three are all it may have";
    first->call_followers();
    EXPECT_EQ(troop.up(), 3);

    first->boost({"rift", {2}});
    first->fall(p);
    follower->fall(p);
    EXPECT_EQ(fell, 2);
    EXPECT_GT(p.xp, 0);
    meadow.run(4.1);
    EXPECT_EQ(first->state, Monster::State::DORMANT);
    EXPECT_EQ(follower->state, Monster::State::DORMANT) << "its chief calls nobody any more";
    EXPECT_EQ(troop.up(), 1);
    const i64 lives = first->lives;
    EXPECT_EQ(troop.wake("wolf", {.at = meadow.at({8, 0, 0}), .level = 7}), first) << "the body that sleeps";
    EXPECT_EQ(first->max_hp, kind_of("wolf").max_hp(7));
    EXPECT_GT(first->lives, lives);
    first->fall(p);
    troop.rest();
    EXPECT_EQ(troop.up(), 0);
    EXPECT_EQ(first->state, Monster::State::DEAD) << "who has just fallen doesn't vanish before one's eyes";
  }
  for (const Monster& m : main.monsters) EXPECT_EQ(m.state, Monster::State::DORMANT);
  Troop next{main};
  EXPECT_EQ(next.wake("boar", {.at = meadow.at({5, 0, 0})})->number, 2) << "bodies serve whoever comes next";
}

TEST(Spawns, KeepTheirClearingsInTheJungle) {
  for (const SpawnRow& row : SPAWNS)
    if (std::string_view(row.kind).starts_with("monkey"))
      EXPECT_TRUE(std::any_of(std::begin(jungle::CLEARINGS), std::end(jungle::CLEARINGS), [&](dvec2 c) { return c == row.at; })) << row.kind << ": a tree may grow where they live";
}

// Characters and monsters strike each other, fall and come back.
#include <gtest/gtest.h>
#include "game/fight/melee/melee.h"
#include "game/fight/skills/missiles.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/land/ground/layers.h"
#include "game/people/player/arrival.h"
#include "game/things/loot/lying.h"
#include "support/direct.h"
#include "support/meadow.h"

TEST(Fights, AWolfIsFelledPaysAndStandsAgain) {
  Meadow meadow;
  Monster& wolf = meadow.monster("wolf", {4, 0, 0});
  Player& p = meadow.fighter();
  double felled = 0;
  meadow.run(40, [&] {
    p.in.attack = wolf.alive();
    if (!wolf.alive() && !felled) felled = meadow.main.clock;
    if (felled && meadow.main.clock > felled + 17.9 && meadow.main.clock < felled + 17.95) EXPECT_FALSE(wolf.alive());
    if (felled && meadow.main.clock > felled + 18.1 && meadow.main.clock < felled + 18.15) EXPECT_TRUE(wolf.alive());
  });
  EXPECT_GT(felled, 0);
  EXPECT_GE(p.kills, 1);
  EXPECT_GT(p.kreds, 0);
  EXPECT_GE(wolf.lives, 1);
}

TEST(Fights, EveryClassFellsItsFirstWolf) {
  for (const ClassRow& c : CLASSES) {
    Meadow meadow;
    meadow.monster("wolf", {5, 0, 0});
    Player& p = meadow.fighter(c.key);
    p.bag.mats["cd"] = 40;
    meadow.run(30, [&] { p.in.attack = p.kills == 0; });
    EXPECT_EQ(p.kills, 1) << c.key;
    EXPECT_FALSE(p.dead) << c.key;
  }
}

TEST(Fights, WhoeverIsStunnedOrRootedForgetsTheMoveThatHeKeyed) {
  for (const auto held : {Condition::STUNNED, Condition::ROOTED}) {
    Meadow meadow;
    Player& p = meadow.fighter();
    Monster& foe = meadow.monster("slime", {0, 0, 1.5f});
    const auto step = [&](int count = 1) {
      for (; count; --count) {
        foe.hp = foe.max_hp = 1'000'000;
        p.hp = p.max_hp;
        p.energy = 100;
        meadow.step();
        EXPECT_FALSE(p.moves.now) << int(held);
      }
    };
    const auto click = [&](vec2 keys) {
      ++p.in.clicks;
      p.in.attack = true;
      p.in.direction = keys;
      step();
      p.in.attack = false;
      p.in.direction = vec2(0);
      step(3);
    };
    step(30);
    click(vec2(0)), click(vec2(0)), click(vec2(0, -1));  // the end of a chain, asked for before its second blow
    while (p.melee->attacking && !p.melee->blow) step();
    ASSERT_TRUE(p.melee->attacking);
    p.conditions.put(held, 2);
    step(110);
    if (held == Condition::ROOTED) continue;
    EXPECT_EQ(p.melee->blow, 1) << "his next blow goes on with the chain";
    step(300);
    click(vec2(0));
    step(90);
  }
}

TEST(Fights, WhoRunsFarIsLetGo) {
  Meadow meadow;
  Monster& wolf = meadow.monster("wolf", {4, 0, 0});
  Player& p = meadow.fighter();
  meadow.run(2);
  EXPECT_EQ(wolf.state, Monster::State::CHASE);
  wolf.hp = wolf.max_hp / 2;
  p.put(meadow.main.world.ground.on_ground(Meadow::HERE + vec3(-60, 0, 0)));
  meadow.run(20);
  EXPECT_EQ(wolf.state, Monster::State::WANDER);
  EXPECT_EQ(wolf.hp, wolf.max_hp);
}

TEST(Fights, WhoeverFallsTogetherDoesNotRiseOnOneSpot) {
  Meadow meadow;
  for (int i = 0; i < Village::SPAWNS; ++i) meadow.fighter().take_damage(1'000'000, nullptr);
  meadow.run(4.1);
  for (Player& a : meadow.main.players)
    for (Player& b : meadow.main.players) EXPECT_TRUE(&a == &b || (!a.dead && distance(a.position(), b.position()) > 1));
}

TEST(Fights, WhoeverFallsInAnotherLandRisesThere) {
  Meadow meadow;
  const Ground& ground = meadow.main.world.ground;
  struct Land { vec3 falls, rises; };
  const Land lands[] = {{ground.on_ground({700, 0, -180}), ground.on_ground(Marches::ARRIVAL)}, {vec3(district::world({-88, -200})), vec3(district::world(district::ARRIVAL))}};
  for (const Land& land : lands) {
    Player& p = meadow.fighter();
    p.level = 60;  // or he isn't let in
    p.put(land.falls);
    p.take_damage(1'000'000, nullptr);
    meadow.run(4.1);
    EXPECT_FALSE(p.dead);
    EXPECT_LT(distance(p.position(), land.rises), 1);
  }
}

TEST(Fights, WhatIsPulledUphillStaysOnTheGround) {
  Meadow meadow;
  const Ground& ground = meadow.main.world.ground;
  Monster& wolf = meadow.monster("wolf", {0, 0, 0});
  const auto over_ground = [&] { return wolf.position().y - ground.height_at(wolf.position().x, wolf.position().z); };
  int slopes = 0;
  for (int i = 0; i < 400; ++i) {
    const vec3 low = ground.on_ground({float(500 + 30 * (i % 20)), 0, float(-600 + 30 * (i / 20))}, 0.05), high = ground.on_ground(low + vec3(4, 0, 0));
    if (high.y - low.y < 1 || high.y - low.y > 3 || low.y < WATER_Y) continue;
    ++slopes;
    wolf.put(low);
    for (int step = 1; step <= 60; ++step) drag(wolf, mix(low, high, step / 60.f));
    EXPECT_GT(over_ground(), -0.4) << low.x << ' ' << low.z;
  }
  EXPECT_GT(slopes, 10);

  wolf.put(wolf.home - vec3(0, 500, 0));  // whatever brought it there
  meadow.fighter("razboinic", {10, 0, 0});
  meadow.run(1);
  EXPECT_LT(distance(wolf.position(), wolf.home), 10);
}

TEST(Fights, AThiefThatHisShieldFellsStaysFelled) {
  Meadow meadow;
  Player& p = meadow.fighter();
  Monster& thief = meadow.monster("monkey_thief", {0, 0, 1.2f});
  p.kreds = 1000;
  p.conditions.put(Condition::BASTION, 60);
  meadow.run(15, [&] {
    p.hp = p.max_hp;
    p.conditions.put(Condition::BASTION, 60);
    thief.hp = std::min<i64>(thief.hp, 1);
  });
  EXPECT_EQ(thief.state, Monster::State::DEAD);
  EXPECT_EQ(p.kills, 1);
  EXPECT_GT(p.kreds, 1000) << "it took nothing with it";
}

TEST(Fights, WhoeverIsUntouchableIsNeitherPoisonedNorRobbed) {
  for (const char* kind : {"slime_p", "monkey_thief", "gshaman", "c_glitch"}) {
    Meadow meadow;
    Player& p = meadow.fighter();
    p.kreds = 1000;
    meadow.monster(kind, {0, 0, 1.5f}, 30);
    bool suffers = false;
    const auto stands = [&] {
      p.hp = p.max_hp;
      suffers |= p.kreds < 1000 || p.conditions.on(Condition::POISONED) || p.conditions.on(Condition::CHILLED);
    };
    p.conditions.put(Condition::UNTOUCHABLE, 10);
    meadow.run(9, stands);
    EXPECT_FALSE(suffers) << kind;
    meadow.run(10, stands);
    EXPECT_TRUE(suffers) << kind;
  }
}

TEST(Fights, ASkillLowersTheShield) {
  Meadow meadow;
  Player& p = meadow.fighter();
  Monster& boar = meadow.monster("boar", {0, 0, 1.5f});
  p.motion.facing = 0;
  p.in.block = true;
  meadow.run(0.1);
  ASSERT_TRUE(p.wounds->blocking);
  p.max_hp = p.hp = 1'000'000;
  EXPECT_EQ(p.skills->use(0), "");
  const i64 hp = p.hp;
  for (int i = 0; i < 20; ++i) p.take_damage(100, &boar);
  EXPECT_LT(p.hp, hp - 500);
}

TEST(Fights, NobodyIsFelledFromAnotherLand) {
  Meadow meadow;
  Player& p = meadow.fighter("hacker", {0, 0, 300});
  Monster& wolf = meadow.monster("wolf", {0, 0, 0}, 20);
  meadow.run(1);
  ASSERT_TRUE(wolf.far);
  wolf.take_damage(wolf.max_hp / 2, &p);
  meadow.run(30);
  EXPECT_EQ(wolf.hp, wolf.max_hp) << "it went after him, gave up and healed";
  EXPECT_EQ(wolf.state, Monster::State::WANDER);
}

TEST(Fights, APatrolStandsItsGroundAndATurretItsPlace) {
  Meadow meadow;
  Player& p = meadow.fighter();
  p.max_hp = p.hp = 1'000'000;
  Monster& wolf = meadow.monster("wolf", {2, 0, 0}, 30);
  wolf.patrol = {meadow.at({2, 0, 0}), meadow.at({-90, 0, 0})};  // farther than it may be drawn off
  wolf.wait = 0.01;
  meadow.run(5, [&] { EXPECT_NE(wolf.state, Monster::State::HOME); });
  EXPECT_LT(p.hp, p.max_hp);

  Monster& turret = meadow.monster("c_turret", {0, 0, 2}, 30);
  const vec3 stood = turret.position();
  turret.push({30, 0, 0});
  turret.reel(1);
  meadow.run(1);
  EXPECT_LT(level_distance(turret.position(), stood), 0.1);
}

TEST(Fights, AThousandFallAtOnceAndEachIsPaidOnce) {
  constexpr int COUNT = 1000;
  constexpr i64 DEADLY = 1'000'000;
  bool freed = false;
  Meadow meadow;
  Main& main = meadow.main;
  ASSERT_EQ(main.serve(std::make_unique<Direct>()), "");
  for (Monster& m : main.monsters) m.sleep();
  Player& killer = meadow.fighter("hacker");
  std::vector<Monster*> pack;
  for (int i = 0; i < COUNT; ++i) {
    const double far = 0.6 * std::sqrt(i);
    pack.push_back(&meadow.monster("wolf", {float(far * std::cos(i)), 0, float(far * std::sin(i))}, 5));
    pack[size_t(i)]->rank = Kind::STRONG;  // each leaves one thing
  }
  ++main.tick;

  struct Body {  // in the killer's pockets: ends with him
    bool* freed = nullptr;
    ~Body() { if (freed) *freed = true; }
  };
  killer.pockets.of<Body>().freed = &freed;
  std::map<i64, int> fell;
  int leaves_after = 0;  // deaths
  main.fights->monster_fell.add(50, [&](Monster& m, Player* by) {
    EXPECT_EQ(by, &killer);
    EXPECT_FALSE(freed);
    ++fell[m.number];
    if (leaves_after && --leaves_after == 0) main.players.let_go(killer);
  });
  const auto all_fell = [&](int times) {
    EXPECT_EQ(fell.size(), size_t(COUNT));
    for (const Monster* m : pack) EXPECT_TRUE(!m->alive() && m->lives == times && fell[m->number] == times) << m->number;
    EXPECT_EQ(main.services.need<Lying>().all().size(), size_t(times * COUNT));
  };

  // Some die of poison before the blow, some would after it; some burst as they die and take their neighbours along.
  for (int i = 0; i < COUNT; ++i) {
    Monster& m = *pack[size_t(i)];
    if (i % 2) {
      m.afflict(Affliction::POISON, 5, DEADLY, &killer);
      m.poison_clock = 1;
    }
    if (i % 10 == 1) m.run_statuses(Meadow::STEP);
    if (i % 10 == 2) {
      m.open_backdoor(killer, 5);
      m.backdoor = DEADLY;
    }
  }
  EXPECT_EQ(fell.size(), size_t(COUNT / 10));
  missiles::burst_hits(killer, killer.position(), 30, DEADLY, "fire", Affliction::POISON);
  for (Monster* m : pack) m->run_statuses(Meadow::STEP);
  all_fell(1);
  EXPECT_EQ(killer.kills, COUNT);

  // They come back, and he leaves the game in the midst of his next blow.
  main.tasks.step(60);
  ++main.tick;
  for (const Monster* m : pack) ASSERT_TRUE(m->alive());
  leaves_after = COUNT / 2;
  missiles::burst_hits(killer, killer.position(), 30, DEADLY, "fire", Affliction::NONE);
  all_fell(2);
  EXPECT_FALSE(freed);
  main.step(Meadow::STEP);
  EXPECT_TRUE(freed);
}

TEST(Fights, ChanceKeepsToTheRules) {
  constexpr int BLOWS = 100'000;
  const struct { i64 dexterity; double bonus, critical, dodged; } rows[] = {{0, 0, 0, 0}, {40, 12, 0.12, 0.10}, {90, 35, 0.35, 0.15}};
  const auto expect_share = [](int count, int of, double share) { EXPECT_NEAR(count, of * share, 4 * std::sqrt(of * share * (1 - share))); };
  for (const auto& r : rows) {
    SCOPED_TRACE(r.dexterity);
    Meadow meadow;
    meadow.main.chance = Random(7);
    Random turn(11);
    Player& p = meadow.fighter();
    Monster& wolf = meadow.monster("wolf", {0, 0, 1.5f});
    p.growth.dexterity = r.dexterity;
    p.gear.atk_bonus = p.gear.def_bonus = 0;
    p.gear.bonuses['c'] = r.bonus;
    wolf.max_hp = p.max_hp = 1000;

    int critical = 0, dodged = 0, blocked = 0;
    for (int i = 0; i < BLOWS; ++i) {
      wolf.hp = wolf.max_hp;
      p.melee->combo = 0;
      p.face(wolf.position());
      p.melee->strike({});
      ASSERT_LT(wolf.hp, wolf.max_hp);
      critical += wolf.hp < wolf.max_hp - 50;  // the hardest of the others

      p.hp = p.max_hp;
      p.wounds->blocking = true;
      p.wounds->block_t = 10;  // too late to parry
      p.motion.facing = turn.real(0, TAU);
      p.take_damage(100, &wolf);
      dodged += p.hp == p.max_hp;
      blocked += p.hp == p.max_hp - 55;
    }
    expect_share(critical, BLOWS, r.critical);
    expect_share(blocked, BLOWS, 1.4 / PI);  // radians to each side that his guard covers
    expect_share(dodged, BLOWS - blocked, r.dodged);
  }
}

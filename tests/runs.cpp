// A run of a closed place: whoever is there takes part, and it ends whole however that comes about.
#include <gtest/gtest.h>
#include <set>
#include "game/fight/effects/show.h"
#include "game/fight/runs/run.h"
#include "game/fight/runs/ways.h"
#include "game/fight/skills/skills.h"
#include "game/hub/snapshots/messages.h"
#include "game/hub/snapshots/record.h"
#include "game/land/places/closed.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/raid/plots.h"
#include "support/meadow.h"
#include "support/valley.h"

namespace {
struct Den {
  Meadow meadow;
  std::vector<Run::End> ended;
  int joined = 0, rested = 0, stage = 0;
  Run run{meadow.main, {.inside = [](const Player& p) { return level_distance(p.position(), Meadow::HERE) < 20; }, .empty = 1, .rests = 3, .joined = [this](Player&) { ++joined; },
                        .ended = [this](Run::End how) { ended.push_back(how); }, .rested = [this] { ++rested; }}};
  Tasks& tasks = run.tasks;
  static Task<> stages(Den& of) {
    for (of.stage = 1; of.stage < 3; ++of.stage) {
      for (float x : {6.f, 8.f}) of.run.troop.wake("slime", {.at = of.meadow.at({x, 0, 0}), .level = of.run.level});
      while (of.run.troop.up()) co_await after(0.1);
    }
  }
};
}  // namespace

TEST(Run, GoesThroughItsStagesUntilNobodyIsLeft) {
  Den den;
  Player &ana = den.meadow.fighter(), &ion = den.meadow.fighter("mag", {60, 0, 0});
  ana.account = "ana";
  ion.account = "ion";
  ana.level = 7;
  den.run.begin(den.run.inside(), Den::stages(den));
  EXPECT_EQ(std::tuple(den.run.on, den.run.level, den.run.size), std::tuple(true, 7, 1));
  EXPECT_FALSE(den.run.takes_part(ion));
  EXPECT_EQ(den.run.troop.up(), 2);
  ion.put(ana.position());
  den.meadow.run(0.5);
  EXPECT_EQ(std::pair(den.joined, den.run.party.size()), std::pair(1, size_t(2)));
  for (int wave = 0; wave < 2; ++wave) {
    for (Monster* m : std::vector(den.run.troop.all())) if (m->alive()) m->fall(ana);
    den.meadow.run(0.5);
  }
  EXPECT_EQ(den.stage, 3);
  EXPECT_TRUE(den.run.on) << "until all have left";
  ion.level = 9;
  den.run.settle({&ana, &ion});
  EXPECT_EQ(std::tuple(den.run.level, den.run.size, den.run.party.size()), std::tuple(9, 2, size_t(2)));
  for (Player* p : {&ana, &ion}) p->put(den.meadow.at({60, 0, 0}));
  den.meadow.run(1.3);
  EXPECT_EQ(den.ended, std::vector{Run::End::LEFT});
  EXPECT_FALSE(den.run.takes_part(ana)) << "in what is over";
  EXPECT_FALSE(den.run.ready()) << "it rests";
  den.meadow.run(3.1);
  EXPECT_TRUE(den.run.ready());
  EXPECT_EQ(den.rested, 1);
}

TEST(Run, EndsOnceHoweverThatComes) {
  const struct { Run::End how; std::function<void(Den&, Player&)> comes; } cases[] = {
      {Run::End::FELL, [](Den&, Player& p) { p.take_damage(1'000'000, nullptr); }},
      {Run::End::TIME, [](Den& d, Player&) { d.run.lasts(0.5); }},
      {Run::End::WON, [](Den& d, Player&) { d.run.end(Run::End::WON); }},
  };
  for (const auto& c : cases) {
    Den den;
    Player& p = den.meadow.fighter();
    den.run.begin(den.run.inside(), Den::stages(den));
    c.comes(den, p);
    den.meadow.run(2);
    EXPECT_EQ(den.ended, std::vector{c.how});
    EXPECT_EQ(den.run.troop.up(), 0);
    EXPECT_EQ(den.run.tasks.size(), 0u);
  }
}

TEST(Ways, LeadInAndOut) {
  Meadow meadow;
  Player& p = meadow.fighter();
  p.mount = "mhorse";
  p.in.direction = {1, 0};
  p.skills->under_way = 1;
  const vec3 inside(expeditions::origin(8));
  ways::bring(p, inside);
  EXPECT_EQ(p.skills->under_way, -1) << "a leap would carry him back";
  EXPECT_TRUE(p.mount.empty());
  const i64 hp = p.hp;
  p.take_damage(50, nullptr);
  EXPECT_EQ(p.hp, hp) << "not at once";
  EXPECT_FALSE(ways::fights(p));
  ASSERT_TRUE(ways::bring_out(p));
  EXPECT_LT(level_distance(p.position(), vec3(EXPEDITIONS[2].entry)), 5);
  EXPECT_FALSE(ways::bring_out(p)) << "he is out";
  p.conditions.clear();
  p.take_damage(5, nullptr);
  EXPECT_EQ(p.hp, hp) << "whoever waits outside lets him look round";
  p.shelter_until = -1;  // he acts
  p.take_damage(5, nullptr);
  EXPECT_TRUE(ways::fights(p));
}

TEST(Closed, CopiesAreApart) {
  Meadow meadow;
  const dvec3 here(Meadow::HERE), first = expeditions::origin(0), second = expeditions::origin(1), plot = raid::origin(3);
  EXPECT_FALSE(apart(here, {0, 0, 0}));
  EXPECT_FALSE(apart(first, first + dvec3(5, 0, 5)));
  for (const dvec3& other : {here, second, plot}) EXPECT_TRUE(apart(first, other));
  EXPECT_EQ(copy_at(plot), (Closed{Closed::RAID, 3}));
  const CryptShape& crypt = meadow.main.world.ground.crypt;
  EXPECT_EQ(closed_at(meadow.main.world.ground, crypt.world(0, 0, 0)).kind, Closed::CRYPT);

  Player &a = meadow.fighter(), &b = meadow.fighter();
  meadow.main.fights->hostile.add([](const Player&, const Player&) { return true; });
  EXPECT_TRUE(meadow.main.fights->may_strike(a, b));
  for (Player* p : {&a, &b}) p->put(vec3(plot));
  EXPECT_FALSE(meadow.main.fights->may_strike(a, b)) << "no duels in a raid";
}

TEST(Closed, ScreensAreToldOfTheirOwnCopyAlone) {
  Valley valley;
  const vec3 here(expeditions::origin(0)), next(expeditions::origin(1) - dvec3(0, 0, 20));
  Player &ana = valley.comes("ana"), &ion = valley.comes("ion"), &dan = valley.comes("dan");
  ana.put(here);
  ion.put(here + vec3(5, 0, 0));
  dan.put(next);
  valley.told<s_snap>(ana);
  valley.run(1.2);
  std::set<i64> seen;
  for (const s_snap& m : valley.told<s_snap>(ana)) for (const PlayerRecord& r : read_report(m.bytes.data(), m.bytes.size()).players) seen.insert(r.id);
  EXPECT_TRUE(seen.contains(ion.id));
  EXPECT_FALSE(seen.contains(dan.id)) << "as near as " << distance(ana.position(), dan.position()) << " m";
  show(valley.main, Sparks{next});
  EXPECT_EQ(valley.told<s_fx>(ana).size(), 0u);
  show(valley.main, Sparks{here});
  EXPECT_EQ(valley.told<s_fx>(ana).size(), 1u);
}

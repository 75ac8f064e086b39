// Every skill of every class against a pack of ten: it begins, takes its energy, strikes or helps, ends, and rests.
#include <gtest/gtest.h>
#include "game/fight/melee/melee.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/devices.h"
#include "game/fight/skills/skills.h"
#include "game/fight/skills/subclasses.h"
#include "game/fight/wounds/wounds.h"
#include "support/meadow.h"

namespace {
/// Ten posts that don't fight back, in front of him.
std::vector<Monster*> pack(Meadow& meadow) {
  std::vector<Monster*> all;
  for (int i = 0; i < 10; ++i) {
    Monster& m = meadow.monster("orc", {float(-2 + i % 5), 0, float(2.2 + 1.2 * (i / 5))}, 30);
    m.max_hp = m.hp = 1'000'000;
    m.conditions.put(Condition::ROOTED, 1000);
    m.dmg_k = 0;
    m.target = nullptr;
    all.push_back(&m);
  }
  return all;
}
i64 lost(const std::vector<Monster*>& all) {
  i64 sum = 0;
  for (const Monster* m : all) sum += m->max_hp - m->hp;
  return sum;
}
/// One who has every skill of his class, a path and a subclass.
Player& master(Meadow& meadow, const char* klass, std::string_view path, std::string_view sub = "secerator") {
  Player& p = meadow.fighter(klass);
  p.level = 30;
  p.set_path(path);
  p.set_sub(sub);
  p.recount();
  p.hp = p.max_hp;
  p.bag.equip["shield"] = "s_wood";
  meadow.run(0.2);  // he stands
  p.energy = 100;
  return p;
}
/// From its beginning to its end.
std::string cast(Meadow& meadow, Player& p, int slot) {
  p.energy = 100;
  p.skills->pause[size_t(slot)] = 0;
  const std::string why = p.skills->use(slot);
  while (p.skills->under_way >= 0) meadow.step();
  return why;
}
}  // namespace

TEST(Skills, EachDoesItsPart) {
  Meadow meadow;
  struct Way { const char *klass, *path, *sub; int from, to; };
  std::vector<Way> ways;
  for (const PathRow& path : PATHS) ways.push_back({path.klass, path.key, "", &path == find_path(find_class(path.klass)->paths[0].key) ? 0 : 4, 6});  // a class's own once
  for (const SubclassRow& sub : SUBS) ways.push_back({"razboinic", "zid", sub.key, 6, 9});
  for (const Way& way : ways) {
    for (int slot = way.from; slot < way.to; ++slot) {
      Player& p = master(meadow, way.klass, way.path, way.sub);
      p.hp = p.max_hp / 2;
      const SkillRow* skill = p.skills->row(slot);
      ASSERT_TRUE(skill);
      SCOPED_TRACE(skill->name);
      const auto foes = pack(meadow);
      meadow.step();
      p.energy = 100;
      const std::string_view kind = skill->kind;
      if (kind == "detonate") for (Monster* m : foes) m->afflict(Affliction::POISON, 20, 50, &p);
      if (kind == "chain") for (Monster* m : foes) m->afflict(Affliction::VIRUS, 1, 50, &p);
      EXPECT_EQ(p.skills->use(slot), "");
      ASSERT_EQ(p.skills->under_way, slot);
      EXPECT_EQ(p.energy, 100 - skill->cost);
      const i64 hp = p.hp;
      int steps = 0;
      for (; p.skills->under_way >= 0 && steps < 600; ++steps) {
        p.wounds->since_hurt = 0;  // nor does rest heal him
        if (kind == "answer" && steps == 10) p.take_damage(10, foes[0]);
        meadow.step();
      }
      EXPECT_LT(steps, 300);
      if (kind != "node") EXPECT_NE(p.skills->use(slot).find("încă"), std::string::npos);
      meadow.run(3);
      const bool marked = std::any_of(foes.begin(), foes.end(), [](const Monster* m) { return m->conditions.on(Condition::MARKED); });
      const bool helps = p.hp > hp || p.conditions.on(Condition::WAR_CRY) || p.conditions.on(Condition::FRENZY) ||
                         p.conditions.on(Condition::VENOM) || p.conditions.on(Condition::HIDDEN) ||
                         p.conditions.on(Condition::WARDED) || p.conditions.on(Condition::SAVED) ||
                         p.conditions.on(Condition::REAPING) || marked || !p.skills->traps.empty();
      const bool moves = kind == "roll" || kind == "blink" || kind == "freeze" || kind == "exploit" || kind == "hack" || kind == "rollback";
      EXPECT_TRUE(lost(foes) > 0 || helps || moves);
      for (Monster* m : foes) m->sleep();
      meadow.main.players.let_go(p);
    }
  }
}

TEST(Skills, AWarriorPushesThemBeforeHim) {
  Meadow meadow;
  Player& p = master(meadow, "razboinic", "furie");
  std::vector<Monster*> boars;
  for (const float x : {-0.8f, 0.f, 0.8f}) boars.push_back(&meadow.monster("boar", {x, 0, 6}, 30));
  Monster& chief = meadow.monster("orc", {1.2f, 0, 5}, 30);
  chief.rank = Kind::CHIEF;
  for (Monster* m : boars) m->max_hp = m->hp = 1'000'000;
  const vec3 stood = chief.position();
  p.target = boars[1];
  ASSERT_EQ(p.skills->use(2), "");
  meadow.run(0.32);
  for (const Monster* m : boars) EXPECT_GT(dot(m->position() - p.position(), facing_of(p.motion.facing)), 1) << "before him";
  EXPECT_LT(level_distance(chief.position(), stood), 1.0) << "nobody pushes a chief";
  meadow.run(0.1);
  EXPECT_EQ(std::count_if(boars.begin(), boars.end(), [](auto* m) { return m->hp < m->max_hp; }), 3);
}

TEST(Skills, AHuntersArrowGoesThroughThemAll) {
  Meadow meadow;
  Player& p = master(meadow, "vanator", "soim");
  std::vector<Monster*> line;
  for (int i = 0; i < 7; ++i) line.push_back(&meadow.monster("orc", {0, 0, 3.f + 2 * float(i)}, 30));
  for (Monster* m : line) m->max_hp = m->hp = 1'000'000;
  p.target = line[0];
  EXPECT_EQ(cast(meadow, p, 0), "");
  meadow.run(0.5);
  const double first = double(line[0]->max_hp - line[0]->hp);
  constexpr double SHARES[] = {1, 0.85, 0.7225, 0.614, 0.522, 0.5, 0.5};
  for (size_t i = 0; i < 7; ++i) EXPECT_NEAR(double(line[i]->max_hp - line[i]->hp) / first, SHARES[i], 0.01) << i;
}

TEST(Skills, AMagesPhoenixHuntsFiveAndBringsHimBack) {
  Meadow meadow;
  Player& p = master(meadow, "mag", "focul");
  const auto foes = pack(meadow);
  EXPECT_EQ(cast(meadow, p, 5), "");
  meadow.run(2);
  EXPECT_EQ(std::count_if(foes.begin(), foes.end(), [](auto* m) { return m->hp < m->max_hp; }), 5);
  p.take_damage(1'000'000, foes[0]);
  EXPECT_TRUE(p.alive());
  EXPECT_EQ(p.hp, whole(0.3 * double(p.max_hp)));
  EXPECT_EQ(std::count_if(foes.begin(), foes.end(), [](auto* m) { return m->hp < m->max_hp; }), 10) << "and burns them all";
}

TEST(Skills, AMagesStepClimbsASlope) {
  Meadow meadow;
  Player& p = master(meadow, "mag", "focul");
  const vec3 stood = p.position();
  ASSERT_GT(meadow.at({0, 0, 9}).y - stood.y, 1) << "the meadow rises before him";
  EXPECT_EQ(cast(meadow, p, 3), "");
  EXPECT_NEAR(level_distance(p.position(), stood), 9, 0.1);
  EXPECT_NEAR(p.position().y, meadow.at({0, 0, 9}).y, 0.3);
}

TEST(Skills, AnAssassinWasNeverThere) {
  Meadow meadow;
  Player& p = master(meadow, "asasin", "umbra");
  const auto foes = pack(meadow);
  for (Monster* m : foes) m->target = &p;
  EXPECT_EQ(cast(meadow, p, 3), "");
  EXPECT_TRUE(std::none_of(foes.begin(), foes.end(), [](auto* m) { return bool(m->target); }));
  p.target = foes[7];
  const vec3 before = foes[7]->position() - p.position();
  EXPECT_EQ(cast(meadow, p, 4), "");
  EXPECT_LT(dot(foes[7]->position() - p.position(), before), 0) << "he stands behind it";
  EXPECT_TRUE(p.conditions.on(Condition::HIDDEN)) << "and is gone again";
}

TEST(Skills, AProtectorsHealingStrikes) {
  Meadow meadow;
  Player& p = master(meadow, "ocrotitor", "lumina");
  const auto foes = pack(meadow);
  p.hp = p.max_hp / 2;
  EXPECT_EQ(cast(meadow, p, 0), "");
  const i64 healed = p.hp - p.max_hp / 2;
  EXPECT_EQ(healed, whole(0.35 * double(p.max_hp)));
  EXPECT_EQ(p.skills->spend_light(*foes[0]), 2 * healed);
  EXPECT_EQ(p.skills->spend_light(*foes[0]), 0) << "it was let go";
}

TEST(Skills, AHackerInfectsAndBurstsThem) {
  Meadow meadow;
  Player& p = master(meadow, "hacker", "botnet");
  const auto foes = pack(meadow);
  p.bag.mats["cd"] = 0;
  EXPECT_NE(p.skills->use(5), "") << "nobody is infected yet";
  p.target = foes[2];
  EXPECT_EQ(cast(meadow, p, 0), "");
  meadow.run(0.3);
  EXPECT_EQ(foes[2]->virus.layers, 1);

  EXPECT_EQ(cast(meadow, p, 1), "");
  const Devices::Node& node = p.pockets.of<Devices>().node;
  EXPECT_NEAR(node.left, 12, 1);
  const double energy = p.energy;
  EXPECT_EQ(p.skills->use(1), "") << "the same key bursts it, whatever the pause";
  EXPECT_EQ(node.left, 0);
  EXPECT_EQ(p.energy, energy);
  EXPECT_EQ(foes[2]->virus.layers, 2);
  EXPECT_GT(foes[2]->stagger, 1);

  for (Monster* m : foes) m->add_virus(1, 1, &p);
  const i64 before = lost(foes);
  EXPECT_EQ(cast(meadow, p, 5), "");
  meadow.run(1.3);
  EXPECT_EQ(std::count_if(foes.begin(), foes.end(), [](auto* m) { return m->virus.layers == 0; }), 10) << "from one to the next";
  EXPECT_GT(lost(foes), before);
}

TEST(Skills, RewindingGoesNoFartherThanHisLegs) {
  Meadow meadow;
  Player& p = master(meadow, "hacker", "glitch");
  meadow.run(1);
  const vec3 start = p.position();
  for (int i = 0; i < 4; ++i) {
    p.put(meadow.at({0, 0, float(i + 1)}));
    meadow.run(0.3);
  }
  p.hp = 10;
  EXPECT_EQ(cast(meadow, p, 3), "");
  EXPECT_LT(level_distance(p.position(), start), 0.5);
  EXPECT_EQ(p.hp, p.max_hp);

  meadow.run(1);
  const vec3 beyond = meadow.at({30, 0, 0});  // through a gate
  p.put(beyond);
  meadow.run(0.5);
  EXPECT_EQ(cast(meadow, p, 3), "");
  EXPECT_LT(level_distance(p.position(), beyond), 0.5);
}

TEST(Skills, SubclassesKeepTheirNumbers) {
  Meadow meadow;
  Player& p = master(meadow, "mag", "focul");
  const auto foes = pack(meadow);
  foes[0]->rank = Kind::CHIEF;
  const vec3 stood = foes[0]->position();
  EXPECT_EQ(cast(meadow, p, 7), "");
  for (Monster* m : foes) EXPECT_NEAR(level_distance(m->position(), m == foes[0] ? stood : p.position()), m == foes[0] ? 0 : 1.6, 0.15);

  EXPECT_DOUBLE_EQ(p.melee->bonus_k(), 1);
  EXPECT_EQ(cast(meadow, p, 8), "");
  p.set_sub("totemist");
  EXPECT_EQ(cast(meadow, p, 6), "");
  EXPECT_DOUBLE_EQ(p.melee->bonus_k(), 1.2 * 1.25) << "pact and totem";

  p.set_sub("hacker");
  p.target = foes[0];
  EXPECT_NE(p.skills->use(6), "") << "no chief is turned";
  p.hurt_at = meadow.main.clock;
  p.skills->pause[7] = 0;
  EXPECT_EQ(p.skills->use(7), "Laptopul cere 2 s în care să nu fii lovit.");
  p.set_sub("evocator");
  p.skills->zones.clear();
  p.hp = p.max_hp;
  EXPECT_EQ(cast(meadow, p, 7), "");
  const i64 before = lost(foes);
  meadow.run(1.6);
  EXPECT_GT(lost(foes), before) << "the rift bursts";
}

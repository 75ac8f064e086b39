// Every skill of every class against a pack of ten: it begins, takes its energy, strikes or helps, ends, and rests.
#include <gtest/gtest.h>
#include "game/fight/melee/melee.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/skills.h"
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
}  // namespace

TEST(Skills, EachDoesItsPart) {
  Meadow meadow;
  for (const PathRow& path : PATHS) {
    for (int slot = 0; slot < 6; ++slot) {
      if (slot < 4 && &path != find_path(find_class(path.klass)->paths[0].key)) continue;  // once for each class
      Player& p = meadow.fighter(path.klass);
      p.level = 30;
      p.set_path(path.key);
      p.recount();
      p.bag.equip["shield"] = "s_wood";
      p.hp = p.max_hp / 2;
      const SkillRow* skill = p.skills->row(slot);
      ASSERT_TRUE(skill);
      SCOPED_TRACE(skill->name);
      const auto foes = pack(meadow);
      if (std::string_view(skill->kind) == "detonate") for (Monster* m : foes) m->afflict(Affliction::POISON, 20, 50, &p);
      p.energy = 100;
      meadow.run(0.2);  // he stands
      p.energy = 100;
      EXPECT_EQ(p.skills->use(slot), "");
      ASSERT_EQ(p.skills->under_way, slot);
      EXPECT_EQ(p.energy, 100 - skill->cost);
      const i64 hp = p.hp;
      int steps = 0;
      for (; p.skills->under_way >= 0 && steps < 600; ++steps) {
        p.wounds->since_hurt = 0;  // nor does rest heal him
        if (std::string_view(skill->kind) == "answer" && steps == 10) p.take_damage(10, foes[0]);
        meadow.step();
      }
      EXPECT_LT(steps, 300);
      EXPECT_NE(p.skills->use(slot).find("încă"), std::string::npos);
      meadow.run(3);
      const bool marked = std::any_of(foes.begin(), foes.end(), [](const Monster* m) { return m->conditions.on(Condition::MARKED); });
      const bool helps = p.hp > hp || p.conditions.on(Condition::WAR_CRY) || p.conditions.on(Condition::FRENZY) || p.conditions.on(Condition::VENOM) || p.conditions.on(Condition::HIDDEN) ||
                         p.conditions.on(Condition::WARDED) || p.conditions.on(Condition::SAVED) || marked || !p.skills->traps.empty();
      const bool moves = std::string_view(skill->kind) == "roll" || std::string_view(skill->kind) == "blink" || std::string_view(skill->kind) == "freeze";
      EXPECT_TRUE(lost(foes) > 0 || helps || moves);
      for (Monster* m : foes) m->sleep();
      meadow.main.players.let_go(p);
    }
  }
}

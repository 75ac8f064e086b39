// Who may ride, when, and on what; what he bought and chose stays with him.
#include <gtest/gtest.h>
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/people/companions/companions.h"
#include "game/people/player/numbers.h"
#include "game/people/player/perks.h"
#include "game/people/player/reached.h"
#include "support/meadow.h"

TEST(Companions, HeRidesTheFastestOrTheChosenOne) {
  Meadow m;
  Player& p = m.fighter();
  EXPECT_EQ(companions::get_on(p), "Nu ai niciun mount încă: le câștigi din scopuri (O) sau le cumperi de la Negustorul Ilie.");

  p.pockets.of<GoalsReached>() = GoalsReached::clean(List{"lvl25", "cyber", "lvl25", 3});
  p.pockets.of<MountsBought>() = MountsBought::clean(List{"mwolf_s", "mwolf_s", "horse"});
  std::string owned;
  for (const MountRow* row : companions::mounts_of(p)) owned += row->key + std::string(" ");
  EXPECT_EQ(owned, "hover mbear mwolf_s ");

  const double on_foot = p.gait().bonus;
  p.wounds->since_hurt = 4.9;
  EXPECT_EQ(companions::get_on(p), "Nu poți încăleca în luptă.");
  p.wounds->since_hurt = 5;
  p.skills->shots.shooting = true;
  EXPECT_EQ(companions::get_on(p), "Nu poți încăleca în luptă.");
  p.skills->shots.shooting = false;
  EXPECT_EQ(companions::get_on(p), "");
  EXPECT_EQ(p.mount, "hover");
  EXPECT_DOUBLE_EQ(p.gait().bonus - on_foot, 0.75);
  p.motion.swimming = true;
  EXPECT_DOUBLE_EQ(p.gait().bonus, on_foot);
  p.motion.swimming = false;

  p.wounds->since_hurt = 0;
  EXPECT_EQ(companions::get_on(p), "");  // down again, also in a fight
  EXPECT_EQ(p.mount, "");
  p.wounds->since_hurt = 9;
  companions::get_on(p);
  p.skills->shots.shooting = true;
  m.run(0.1);
  EXPECT_EQ(p.mount, "") << "nobody shoots from the saddle";
  p.skills->shots.shooting = false;
  for (const auto& [pick, rides] : {std::pair("mbear", "mbear"), {"mwolf", "hover"}}) {  // he has no wolf
    p.pockets.of<MountPick>().key = pick;
    companions::get_on(p);
    EXPECT_EQ(p.mount, rides);
    p.take_damage(5, nullptr);
    EXPECT_EQ(p.mount, pick == std::string_view("mbear") ? "mbear" : "");  // the bear takes no fright
    p.get_off();
    p.wounds->since_hurt = 9;
  }
}

TEST(Numbers, FeaturesChangeThemOneAfterAnother) {
  Meadow meadow;
  Player& p = meadow.fighter();
  const i64 life = p.max_hp;
  const double quick = p.gait().factor, more = p.gait().bonus;
  Numbers& numbers = meadow.main.services.need<Numbers>();
  numbers.factor(Number::LIFE, Numbers::GENES, [](const Player&) { return 1.06; });
  numbers.factor(Number::LIFE, Numbers::MEAL, [](const Player&) { return 1.15; });
  numbers.factor(Number::SPEED, Numbers::MEAL, [](const Player&) { return 1.1; });
  numbers.share(Number::SPEED, Numbers::COMPANION, [](const Player&) { return 0.2; });
  numbers.factor(Number::TAKEN, Numbers::GENES, [](const Player&) { return 1.5; });
  p.recount();
  EXPECT_EQ(p.max_hp, whole(double(life) * 1.15 * 1.06));  // in their order, not in that of joining
  EXPECT_EQ(p.gait().factor, quick * 1.1);
  EXPECT_EQ(p.gait().bonus, more + 0.2);

  p.growth = {};
  p.gear.def_bonus = 0;
  const i64 had = p.hp = 200;
  p.take_damage(21, nullptr);
  EXPECT_EQ(had - p.hp, 32);  // to the nearest

  EXPECT_FALSE(has_perk(p, "alchimist"));
  meadow.main.services.need<Perks>().granted.add([](const Player&, std::string_view perk) { return perk == "alchimist"; });
  EXPECT_TRUE(has_perk(p, "alchimist"));
  EXPECT_FALSE(has_perk(p, "rev1"));
}

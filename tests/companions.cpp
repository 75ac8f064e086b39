// Who may ride, when, and on what; what he bought and chose stays with him.
#include <gtest/gtest.h>
#include "game/fight/wounds/wounds.h"
#include "game/people/companions/companions.h"
#include "game/tales/goals/goals.h"
#include "support/meadow.h"

TEST(Companions, HeRidesTheFastestOrTheChosenOne) {
  Meadow m;
  Player& p = m.fighter();
  EXPECT_EQ(companions::get_on(p), "Nu ai niciun mount încă: le câștigi din scopuri (O).");

  p.pockets.of<GoalsReached>() = GoalsReached::clean(List{"lvl25", "cyber", "lvl25", 3});
  p.pockets.of<MountsBought>() = MountsBought::clean(List{"mwolf_s", "mwolf_s", "horse"});
  std::string owned;
  for (const MountRow* row : companions::mounts_of(p)) owned += row->key + std::string(" ");
  EXPECT_EQ(owned, "hover mbear mwolf_s ");

  const double on_foot = p.gait().bonus;
  p.wounds->since_hurt = 4.9;
  EXPECT_EQ(companions::get_on(p), "Nu poți încăleca în luptă.");
  p.wounds->since_hurt = 5;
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

// Characters who play by themselves, for trials: all they do goes by real keys, so a key that fails is noticed here.
#include <gtest/gtest.h>
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/people/player/player.h"
#include "game/tales/contracts/contracts.h"
#include "support/home.h"

TEST(Drivers, ShowAllMovesAndSkillsOfAWarrior) {
  Home home({"--login=Ana:parola1", "--register", "--hunt=orc", "--reel=1"}, 1024, 720, {"--server", "--testlevel=30", "--testgear", "--testpos=-66,5,-125"});
  ASSERT_TRUE(home.in_world());
  Player& there = *home.server.players.begin();
  std::set<std::string> moves, skills;
  home.until([&] {
    there.hp = there.max_hp;
    there.energy = ENERGY_MAX;
    for (Monster& m : home.server.monsters) m.hp = std::max(m.hp, m.max_hp / 2);  // they last
    if (there.moves.now) moves.insert(there.moves.now->name);
    if (there.skills->under_way >= 0) skills.insert(there.skills->row(there.skills->under_way)->name);
    return moves.size() == 6 && skills.size() == 4;
  }, 90);
  EXPECT_EQ(moves.size(), 6u) << to_json(to_value(std::vector(moves.begin(), moves.end())));
  EXPECT_EQ(skills.size(), 4u) << to_json(to_value(std::vector(skills.begin(), skills.end())));
}

TEST(Drivers, BringAContractToItsEnd) {
  Home home({"--login=Ana:parola1", "--register", "--contract"}, 1280, 720, {"--server", "--testlevel=30", "--testgear", "--testpos=-143,17,-360"});
  ASSERT_TRUE(home.in_world());
  Player& there = *home.server.players.begin();
  const Contract& contract = there.pockets.of<Contract>();
  const auto over = [&] {
    there.hp = there.max_hp;
    return contract.number == 1;
  };
  ASSERT_TRUE(home.until([&] { return over(), contract.held(); }, 20)) << "from the board of the broker";
  EXPECT_TRUE(home.until(over, 240)) << contracts::progress(contract);
}

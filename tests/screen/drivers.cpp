// Characters who play by themselves, for trials: all they do goes by real keys, so a key that fails is noticed here.
#include <gtest/gtest.h>
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/land/places/closed.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/people/player/player.h"
#include "game/tales/contracts/contracts.h"
#include "game/things/bag/moves.h"
#include "game/things/items/identifier.h"
#include "game/things/life/food.h"
#include "game/trials/tower/tower.h"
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

TEST(Drivers, BuyAtTheMerchantRideAndLetASwordEvolve) {
  Home home({"--login=Ana:parola1", "--register", "--buymount=0@5", "--mount", "--buyclick=2"}, 1280, 720,
            {"--server", "--testlevel=60", "--testyang=5000000", "--testpos=13,0,10", "--testmats=esenta:90,piatra:90", "--gift=w_broad+9"});
  ASSERT_TRUE(home.in_world());
  const auto ana = [&]() -> Player& { return *home.server.players.begin(); };
  EXPECT_TRUE(home.until([&] { return !ana().mount.empty(); }));
  EXPECT_TRUE(home.until([&] { return ana().bag.held("carte") == 2; }));

  home.start({"--login=Ana:parola1", "--evoclick=9"});
  ASSERT_TRUE(home.in_world());
  ana().put({-12.5f, 0, 8});
  EXPECT_TRUE(home.until([&] { return items::evo(bag::at(ana(), 0)) > 0; }, 60));
}

TEST(Drivers, CookEatAndLoseNothingThatIsLocked) {
  Home home({"--login=Ana:parola1", "--register", "--cookeat", "--guardtest"}, 1280, 720,
            {"--server", "--testlevel=60", "--testpos=7,0,-8", "--testmats=crap:3", "--gift=w_broad,w_broad,s_wood,h_iron,a_chain,g_steel"});
  ASSERT_TRUE(home.in_world());
  const Player& ana = *home.server.players.begin();
  EXPECT_TRUE(home.until([&] { return food::eaten(ana) != nullptr; }));
  EXPECT_TRUE(home.until([&] { return home.screen->main.clock > 30; }));
  const std::vector<std::string> left(ana.bag.inv.begin() + 1, ana.bag.inv.begin() + 4);
  EXPECT_EQ(left, (std::vector<std::string>{"", "s_wood", ""}));
}

TEST(Drivers, PlayLongRunsToTheirEnd) {
  struct Case {
    const char *name, *level;
    std::vector<std::string> switches;
    std::function<dvec3(const Ground&)> entrance;
    double seconds;
  };
  const Case cases[] = {
      {"crypt", "40", {"--crypt"}, [](const Ground& g) { return g.crypt.world(0, 0.2, 0); }, 240},
      {"expedition", "40", {"--expedition=alone"}, [](const Ground&) { return EXPEDITIONS[0].entry + dvec3(0, 0.2, 0); }, 240},
      {"tower", "60", {"--tower", "--lift"}, [](const Ground& g) { return g.tower.world(8, 0.2, 0); }, 400},
  };
  for (const Case& c : cases) {
    std::vector<std::string> switches = c.switches;
    switches.insert(switches.end(), {"--login=Ana:parola1", "--register", "--autotest", "--times=1e9"});
    Home home(switches, 1024, 720, {"--server", phrase("--testlevel=%s", c.level), "--testgear", "--towerbest=15"});
    ASSERT_TRUE(home.in_world());
    Player& ana = *home.server.players.begin();
    const Ground& ground = home.server.world.ground;
    ana.put(vec3(c.entrance(ground)));
    const auto over = [&] {
      ana.hp = ana.max_hp;
      for (Monster& m : home.server.monsters) m.hp = std::min<i64>(m.hp, 300);  // they fall at once
      if (ana.pockets.of<TowerBest>().floor == TowerBest::TOP) return true;
      return ana.bag.held("s40_assault") > 0 && !closed_at(ground, dvec3(ana.position()));  // from the chest, and outside again
    };
    EXPECT_TRUE(home.until(over, c.seconds)) << c.name << ": got as far as " << ana.position().x << ", " << ana.position().y << ", " << ana.position().z;
  }
}

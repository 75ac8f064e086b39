// Monsters are caught and kept: the seal, the herd in its window, the camp's file that attackers write meanwhile.
#include <gtest/gtest.h>
#include "game/camps/bands/bands.h"
#include "game/camps/herd/herds.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/monster/monster.h"
#include "game/people/player/player.h"
#include "game/tales/chronicle/chronicle.h"
#include "game/tales/contracts/contracts.h"
#include "game/things/bag/report.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

TEST(Herd, IsCaughtAndGrowsWhileItsOwnerIsElsewhere) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.players.begin();
  const auto ask = [&](const char* what, i64 n) { home.screen->main.calls.send(SERVER, c_item{what, n}); home.frame(3); };
  Monster* found = nullptr;
  for (Monster& m : home.server.monsters) if (std::string_view(m.kind->key) == "wolf" && !m.elite) found = &m;
  ASSERT_TRUE(found);
  Monster& wolf = *found;
  ana.level = 30;
  ana.kreds = 10'000'000;
  ana.bag.mats["pecete"] = 1000;
  const auto& herd = ana.pockets.of<Herd>().all;
  for (int tries = 0; tries < 400 && herd.size() < 3; ++tries) {
    ana.put(wolf.position() + vec3(1, 0, 0));
    const i64 had = ana.bag.mats["pecete"];
    ask("seal", wolf.number);
    ASSERT_EQ(had - ana.bag.mats["pecete"], 1);
    wolf.fall(ana);
    wolf.come_back();
  }
  ASSERT_EQ(herd.size(), 3u);

  ana.put(home.server.world.ground.on_ground({-17, 0, 3}));  // beside the Hotarnic
  ASSERT_TRUE(home.until([&] { return glm::distance(home.screen->player->position(), ana.position()) < 0.3f; }));
  home.screen->interaction.use();
  ASSERT_TRUE(home.sees("Detalii"));
  ASSERT_TRUE(home.until([&] { return herd.size() == 15 && home.screen->player->pockets.of<Herd>().all.size() == 15; })) << "twelve jellies for the beginning";

  // Attackers on any program write into his file; he has each point once, however often he looks.
  Herds& herds = home.server.services.need<Herds>();
  Cabinet<Camp> elsewhere(home.server, "camps");
  const std::string key = "ana#0";
  ASSERT_TRUE(home.until([&] { return home.server.data.exists("camps/ana_0.json"); }));
  auto held = elsewhere.change(key, [](Camp& c) { return c.earned(c.mobs, 6), c.held += 500; });
  ASSERT_TRUE(home.until([&] { return held.here(); }));
  const i64 kreds = ana.kreds;
  for (int twice = 0; twice < 2; ++twice) {
    ask("hotar", 1);
    ASSERT_TRUE(home.until([&] { return herds.tasks.size() == 0; }));
  }
  EXPECT_EQ(ana.kreds, kreds + 500);
  EXPECT_EQ(std::pair(herd[3].level, herd[3].points), std::pair(i64(2), i64(2)));

  ask("ocol_merge", herd[0].id);
  ASSERT_TRUE(home.until([&] { return herd.size() == 13; }));
  EXPECT_EQ(herd[0].stars, 2);

  home.server.accounts->forgotten(key);
  EXPECT_TRUE(home.until([&] { return !home.server.data.exists("camps/ana_0.json"); })) << "a new character in his place begins anew";
}

TEST(Herd, IsSentAgainstACampAndItsFightIsWatched) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.players.begin();
  i64 now = 1'800'000'000;
  home.server.services.need<Herds>().now = [&] { return now; };
  ana.level = 30;
  ana.put(home.server.world.ground.on_ground({-17, 0, 3}));
  ASSERT_TRUE(home.until([&] { return glm::distance(home.screen->player->position(), ana.position()) < 0.3f; }));
  const auto open = [&] {
    home.screen->windows->shut_all();
    home.frame(1);
    home.screen->interaction.use();
    return home.sees("Cete") && home.press("Cete");
  };
  ASSERT_TRUE(open() && home.sees("Trimite ceata") && home.sees("pick"));
  home.press("Trimite ceata");
  home.frame(20);
  EXPECT_TRUE(bands::book(ana).empty()) << "nobody was chosen";
  home.press("pick");
  std::vector<Caught>& herd = ana.pockets.of<Herd>().all;
  for (Caught& c : herd) c.id += 100;  // whom he chose is set free, and he has others
  tell_bag(ana);
  ASSERT_TRUE(home.until([&] { return home.screen->player->pockets.of<Herd>().all[0].id == herd[0].id; }));
  home.press("pick");
  home.press("Trimite ceata");
  ASSERT_TRUE(home.until([&] { return bands::book(ana).size() == 1; }));
  EXPECT_FALSE(home.ui->find("Privește"));
  now += Band::MARCH;
  ASSERT_TRUE(open() && home.sees("Privește"));
  home.press("Privește");
  ASSERT_TRUE(home.sees("Sari la final"));
  EXPECT_FALSE(home.ui->find("Cete")) << "it has the window for itself";
  home.press("Sari la final");
  home.press("Înapoi la cete");
  ASSERT_TRUE(home.sees("Privește"));
  home.press("Privește");
  ASSERT_TRUE(home.sees("Sari la final"));
  EXPECT_TRUE(open()) << "who opens the window anew finds its pages";
}

TEST(Herd, StandsWhereItsOwnerPutsIt) {
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.players.begin();
  ana.level = 30;
  ana.put(home.server.world.ground.on_ground({-17, 0, 3}));
  ASSERT_TRUE(home.until([&] { return glm::distance(home.screen->player->position(), ana.position()) < 0.3f; }));
  home.screen->interaction.use();
  ASSERT_TRUE(home.sees("Tabăra ta") && home.press("Tabăra ta") && home.sees("edit"));
  home.press("edit");
  ASSERT_TRUE(home.sees("save") && home.sees("beast"));
  const auto kept = [&] {
    auto camp = home.server.services.need<Herds>().camps.change("ana#0", [](Camp& c) { return c.layout; });
    home.until([&] { return camp.here(); });
    return camp.take().value_or(Layout());
  };
  const size_t first = kept().size();
  const vec2 middle = home.ui->find("diorama")->middle();
  home.press("beast");              // a jelly that isn't there yet
  home.press(middle + vec2(0, 60));
  home.press("Construcții");
  home.press("Capcană");
  home.press(middle + vec2(60, 60));
  EXPECT_EQ(kept().size(), first) << "nothing counts before it is saved";
  home.press("save");
  ASSERT_TRUE(home.until([&] { return kept().size() == first + 2; }, 5));
  home.key(KEY_ESCAPE);
  EXPECT_TRUE(home.sees("Cete")) << "he is back with the Hotarnic";
}

/// A server that was set back, or a player's program that is a version behind.
TEST(Herd, KindsOfANewerProgramWait) {
  const Value stranger = Map{{"id", 7}, {"k", "of_tomorrow"}, {"l", 30}, {"horns", 2}};
  const Value wolf = Map{{"id", 8}, {"k", "wolf"}, {"l", 30}, {"eq", Map{{"weapon", "w_of_tomorrow"}, {"boots", "b_iron"}}}};
  const Value hunts = Map{{"hunt_vale", Map{{"k", "of_tomorrow"}, {"n", 5}, {"got", 1}}}};
  Home home({"--login=Ana:parola1", "--register"}, 1280, 720);
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.players.begin();
  Herd& herd = ana.pockets.of<Herd>();
  ana.level = 45;
  herd = Herd::clean(List{stranger, wolf});
  ana.pockets.of<Contract>() = Contract::clean(Map{{"v", 2}, {"k", "of_tomorrow"}, {"n", 5}, {"got", 1}, {"untimed", true}});
  ana.pockets.of<Chronicle>() = Chronicle::clean(hunts);
  tell_bag(ana);
  const auto told = [&] {
    Guide::Goals goals;
    home.screen->guide->goals(goals);
    return std::count_if(goals.begin(), goals.end(), [](const Guide::Goal& g) { return (g.name + g.about).find("of_tomorrow") != std::string::npos; });
  };
  EXPECT_TRUE(home.until([&] { return told() == 2; })) << "the contract and the hunt";
  home.key(Key('N'));
  ana.put(home.server.world.ground.on_ground({-17, 0, 3}));
  ASSERT_TRUE(home.until([&] { return glm::distance(home.screen->player->position(), ana.position()) < 0.3f; }));
  home.screen->windows->shut_all();
  home.screen->interaction.use();
  ASSERT_TRUE(home.sees("Detalii"));

  Camp camp{.layout = {{"m", 7}, {"m", 6}}};
  camp.refresh(Owned::by(ana), 1);
  EXPECT_EQ(camp.layout.size(), 1u) << "its place in the camp is kept, too";
  const Herd again = Herd::clean(herd.written());
  ASSERT_EQ(again.aside.size(), 1u);
  EXPECT_EQ(again.aside[0], stranger);
  EXPECT_EQ(again.find(8)->aside.at("weapon"), "w_of_tomorrow");
  EXPECT_EQ(ana.pockets.of<Contract>().written()["k"].text(), "of_tomorrow");
  EXPECT_EQ(ana.pockets.of<Chronicle>().written()["hunt_vale"]["k"].text(), "of_tomorrow");
}

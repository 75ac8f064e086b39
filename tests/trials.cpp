// The events of the land, played by a server.
#include <gtest/gtest.h>
#include "game/fight/fights.h"
#include "game/trials/bounty/bounty.h"
#include "game/trials/crypt/crypt.h"
#include "game/trials/tower/tower.h"
#include "support/direct.h"
#include "support/folder.h"

namespace {
struct Land {
  Folder folder;
  Main main{{"--server", "--eventsoon", "--noloot"}, folder.path};
  Player* ana;
  Land() {
    main.build();
    EXPECT_EQ(main.serve(std::make_unique<Direct>()), "");
    ana = &main.players.join(std::make_unique<Player>(main, Role::SERVER, 7));
    ana->account = ana->label = "Ana";
    ana->level = 20;
    ana->recount();
    ana->put(main.world.ground.on_ground({20, 0, 130}));
  }
  void run(double seconds) {
    for (int i = 0; i < seconds * 60; ++i) {
      ana->hp = ana->max_hp;
      main.step(1 / 60.0);
      main.frame(1 / 60.0);
    }
  }
};
}  // namespace

TEST(Bounty, IsFelledAndPaysWithoutAKill) {
  Land land;
  land.run(21);
  const auto wanted = [&]() -> Monster* {
    for (Monster& m : land.main.monsters) if (m.wanted) return &m;
    return nullptr;
  };
  Monster* m = wanted();
  ASSERT_TRUE(m);
  const i64 life = m->max_hp / 4;
  m->boost({"glitch", {1.5}, 1.3}, Monster::Life::IN_STEP);
  const i64 kills = land.ana->kills, stones = land.ana->bag.held("piatra");
  m->fall(*land.ana);
  EXPECT_EQ(land.ana->kills, kills + 1) << "its own death alone";
  EXPECT_GE(land.ana->bag.held("piatra"), stones + 1);
  EXPECT_FALSE(wanted());
  EXPECT_EQ(m->max_hp, whole(double(life) * 1.5)) << "the glitch still holds it";
}

TEST(Crypt, IsClearedPaysAndRests) {
  Land land;
  const CryptShape& cave = land.main.world.ground.crypt;
  Crypt& crypt = *land.main.services.find<Crypt>();
  const auto fell_all = [&] {
    int fallen = 0;
    for (Monster* m : std::vector(crypt.run.troop.all())) if (m->alive()) m->fall(*land.ana), ++fallen;
    return fallen;
  };
  land.run(0.5);
  EXPECT_FALSE(crypt.run.on);
  land.ana->put(vec3(cave.world(0, 0.2, 0)));
  int fallen = 0;
  for (int s = 0; s < 40 && !land.main.world.is_open("crypt", 1); ++s) {
    land.run(1);
    land.ana->put(vec3(cave.world(0, 0.2, 0)));
    if (!land.main.world.is_open("crypt", 1)) fallen += fell_all();
  }
  EXPECT_EQ(fallen, 12 + 5);
  const i64 books = land.ana->bag.held("carte");
  fell_all();
  land.run(0.5);
  EXPECT_GT(land.ana->bag.held("carte"), books);
  land.ana->put(land.main.world.ground.on_ground({20, 0, 130}));
  land.run(6);
  EXPECT_FALSE(crypt.run.on || crypt.run.ready());
  EXPECT_FALSE(land.main.world.is_open("crypt", 2));
  land.run(40);
  EXPECT_TRUE(land.main.world.is_open("crypt", 2));
}

TEST(Tower, IsClimbedFloorByFloor) {
  Land land;
  const TowerShape& shape = land.main.world.ground.tower;
  Tower& tower = *land.main.services.find<Tower>();
  land.ana->put(vec3(shape.world(3, 0.3, 0)));
  for (int s = 0; s < 400 && tower.floor <= TowerShape::FLOORS; ++s) {
    land.ana->put(tower.relics.empty() ? vec3(shape.world(3, double(tower.floor) * TowerShape::FLOOR_HEIGHT + 0.3, 0)) : tower.relics.back());
    land.run(0.5);
    for (Monster* m : std::vector(tower.run.troop.all())) if (m->alive()) m->fall(*land.ana);
    EXPECT_LE(tower.run.troop.all().size(), 60u);
  }
  EXPECT_EQ(tower.goal, "Turnul e cucerit!");
  EXPECT_EQ(land.ana->pockets.of<TowerBest>().floor, 20);
  EXPECT_TRUE(land.main.world.is_open("tower", 19));
  land.ana->put(land.main.world.ground.on_ground({20, 0, 130}));
  land.run(13);
  EXPECT_FALSE(tower.run.on);
  EXPECT_FALSE(land.main.world.is_open("tower", 19));
}

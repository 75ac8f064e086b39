// The events of the land, played by a server.
#include <gtest/gtest.h>
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/land/places/tower/keep.h"
#include "game/trials/atlas/atlas.h"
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
  Player& comes(Peer id, const char* name, i64 level, const vec3& at) {
    Player& p = main.players.join(std::make_unique<Player>(main, Role::SERVER, id));
    p.account = p.label = name;
    p.level = level;
    p.recount();
    p.put(at);
    return p;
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

TEST(Blackout, StopsMachinesForAMinute) {
  Land land;
  std::map<std::string_view, Monster*> one;
  for (Monster& m : land.main.monsters) if (m.alive()) one.emplace(m.kind->key, &m);
  Monster& drone = *one.at("c_drone");
  const auto dark = [&] { return std::vector<bool>{drone.offline(), one.at("c_nexus")->offline(), one.at("wolf")->offline(), one.at("c_glitch")->dark_k() > 1}; };
  const std::vector<bool> lit(4, false);
  land.run(74);
  EXPECT_EQ(dark(), lit);
  land.run(2);
  EXPECT_EQ(dark(), (std::vector<bool>{true, false, false, true}));
  const vec3 stands = drone.position();
  land.run(5);
  EXPECT_LT(distance(drone.position(), stands), 0.1);
  land.run(55);
  EXPECT_EQ(dark(), lit);
}

struct Cave : Land {
  const CryptShape& shape = main.world.ground.crypt;
  Crypt& crypt = main.services.need<Crypt>();
  int fallen = 0;

  vec3 hall() const { return vec3(shape.world(0, 0.2, 0)); }
  void fell_all() { for (Monster* m : std::vector(crypt.run.troop.all())) if (m->alive()) m->fall(*ana), ++fallen; }
  /// Until the warden is awake.
  void fight() {
    for (int s = 0; s < 40 && !main.world.is_open("crypt", 1); ++s) {
      run(1);
      if (!main.world.is_open("crypt", 1)) fell_all();
    }
  }
  Monster* awake(std::string_view kind) {
    for (Monster* m : crypt.run.troop.all()) if (m->alive() && kind == m->kind->key) return m;
    return nullptr;
  }
};

TEST(Crypt, IsClearedPaysAndRests) {
  Cave land;
  Crypt& crypt = land.crypt;
  land.run(0.5);
  EXPECT_FALSE(crypt.run.on);
  land.ana->put(land.hall());
  land.fight();
  EXPECT_EQ(land.fallen, 12 + 5);
  const i64 books = land.ana->bag.held("carte"), kills = land.ana->kills;
  land.awake("d_warden")->fall(*land.ana);
  land.run(0.1);
  EXPECT_GT(land.ana->bag.held("carte"), books);
  EXPECT_EQ(land.ana->kills, kills + 1) << "the chest is none";
  EXPECT_EQ(land.ana->pockets.of<Atlas>().of("crypt").clears, 1);
  ASSERT_EQ(crypt.fastest.all().size(), 1u);
  EXPECT_EQ(crypt.fastest.all()[0].names, "Ana");
  land.run(89);
  EXPECT_TRUE(crypt.run.on) << "what the chest laid down lies there";
  land.run(1.5);
  EXPECT_FALSE(land.shape.in_cave(land.ana->position().x, land.ana->position().z)) << "who stays is led out";
  EXPECT_FALSE(crypt.run.on || crypt.run.ready());
  EXPECT_FALSE(land.main.world.is_open("crypt", 2));
  land.run(40);
  EXPECT_TRUE(land.main.world.is_open("crypt", 2));
}

TEST(Crypt, WhoComesLaterFightsStrongerOnesAndLearnsAsTheRunIs) {
  Cave land;
  land.ana->level = 1;
  land.ana->put(land.hall());
  land.run(1);
  Player& dan = land.comes(8, "Dan", 90, land.hall());
  land.fight();
  Monster* warden = land.awake("d_warden");
  EXPECT_EQ(warden->level, 3);
  EXPECT_EQ(warden->max_hp, whole(2220 * 1.6));
  const i64 xp = dan.xp;
  Player& ion = land.comes(9, "Ion", 5, land.hall());
  land.run(0.2);
  ion.dead = true;
  const i64 kreds = ion.kreds;
  warden->fall(*land.ana);
  land.run(0.1);
  EXPECT_EQ(ion.kreds, kreds) << "no chest for the fallen";
  EXPECT_LT(dan.xp - xp, 1000) << "12 % of his own next level would be a present";
  EXPECT_EQ(land.crypt.fastest.all().at(0).names, "Ana + Dan");
}

TEST(Crypt, NobodysVictoryIsNone) {
  Cave land;
  land.ana->put(land.hall());
  land.fight();
  Monster* warden = land.awake("d_warden");
  land.ana->dead = true;
  warden->fall(*land.ana);
  land.run(0.5);
  EXPECT_FALSE(land.crypt.run.on);
  EXPECT_TRUE(land.crypt.fastest.all().empty());
}

TEST(Crypt, IsNotTheMountainOverIt) {
  Cave land;
  const dvec3 hall = land.shape.world(0, 0, 0);
  land.ana->put({float(hall.x), float(land.main.world.ground.shape_height(hall.x, hall.z, true) + 0.3), float(hall.z)});
  land.run(1);
  EXPECT_GT(land.ana->position().y, land.shape.floor + CryptShape::H) << "he stands on it";
  EXPECT_FALSE(land.crypt.run.on);
}

TEST(Crypt, KeepsTheTenFastest) {
  Folder folder;
  const std::filesystem::path file = folder.path / "crypt.json";
  const auto serve = [&](auto&& then) {
    Main main{{"--server"}, folder.path};
    main.build();
    EXPECT_EQ(main.serve(std::make_unique<Direct>()), "");
    then(main.services.need<Crypt>().fastest, *main.accounts);
    main.stop();
  };
  ASSERT_TRUE(write_whole(file, R"({"best": [[50, "", "", 3, 0], [60.5, "Dan", "cavaler", 7, 1], [62, "Ana + Dan", "mag", 7, 2]]})"));
  serve([](Fastest& f, Accounts&) {
    ASSERT_EQ(f.all().size(), 2u) << "one was won by nobody";
    EXPECT_EQ(f.add({61, "Ion", "mag", 9, 1}), 2);
    for (int i = 0; i < 7; ++i) EXPECT_EQ(f.add({100.0 + i, "Ion", "mag", 9, 1}), 4 + i);
    EXPECT_EQ(f.add({200, "Ion", "mag", 9, 1}), 0);
  });
  serve([](Fastest& f, Accounts& accounts) {
    ASSERT_EQ(f.all().size(), 10u);
    EXPECT_EQ(f.all()[0], (Cleared{60.5, "Dan", "cavaler", 7, 1}));
    accounts.deleted("dan");
    EXPECT_EQ(f.all()[1], (Cleared{62, "Ana", "mag", 7, 2})) << "an account that is no more has no name here";
    EXPECT_EQ(f.all().size(), 9u);
  });
  const std::string torn = R"({"best": [[60.5, "Da)";
  ASSERT_TRUE(write_whole(file, torn));
  serve([](Fastest& f, Accounts&) { EXPECT_EQ(f.add({61, "Ion", "mag", 9, 1}), 1); });
  EXPECT_EQ(read_file(file).text, torn) << "a torn list is not an empty one";
}

namespace {
struct Climb : Land {
  const TowerShape& shape = main.world.ground.tower;
  Tower& tower = main.services.need<Tower>();
  vec3 room(i64 floor) const { return vec3(shape.world(3, double(floor) * TowerShape::FLOOR_HEIGHT + 0.3, 0)); }
  void stand(i64 floor, double seconds) {
    ana->put(room(floor));
    run(seconds);
  }
  void fell_all() { for (Monster* m : std::vector(tower.run.troop.all())) if (m->alive()) m->fall(*ana); }
  /// Until the floor is over, or for so long.
  void win(double seconds = 60) {
    for (const i64 floor = tower.next; seconds > 0 && tower.next == floor; seconds -= 0.5) {
      ana->put(tower.relics.empty() ? room(floor) : tower.relics.back());
      run(0.5);
      fell_all();
      EXPECT_LE(tower.run.troop.all().size(), 60u);
    }
  }
};
}  // namespace

TEST(Tower, IsClimbedFloorByFloorAndLeadsOut) {
  Climb c;
  c.ana->put(vec3(c.shape.world(0, 2 * TowerShape::FLOOR_HEIGHT, 0)));
  c.run(1.5);
  EXPECT_EQ(c.tower.floor, 0) << "who falls down the shaft begins no floor";
  for (i64 floor = 1; floor <= TowerShape::FLOORS; ++floor) {
    EXPECT_EQ(c.tower.goal(), phrase("Urcă la etajul %d", floor));
    c.ana->level = 40;
    c.stand(floor, 0.5);
    EXPECT_EQ(c.tower.floor, floor);
    c.ana->level = 90;  // a strong friend who comes for the last blow changes nobody's pay
    c.win();
  }
  EXPECT_EQ(c.ana->bag.held("s85_assault"), 0);
  EXPECT_EQ(c.tower.goal(), "Turnul e cucerit!");
  EXPECT_EQ(c.ana->pockets.of<TowerBest>().floor, 20);
  EXPECT_EQ(c.ana->pockets.of<Atlas>().of("tower").clears, 1);
  EXPECT_TRUE(c.main.world.is_open("tower", 19));
  int demons = 0;
  for (const Monster& m : c.main.monsters) demons += std::string_view(m.kind->key) == "t_demon";
  EXPECT_LT(demons, 30) << "bodies serve again";
  c.run(85);
  EXPECT_TRUE(c.shape.inside(dvec3(c.ana->position())));
  c.run(7);
  EXPECT_FALSE(c.shape.inside(dvec3(c.ana->position())));
  EXPECT_FALSE(c.tower.run.on);
  EXPECT_FALSE(c.main.world.is_open("tower", 19));
}

TEST(Tower, HoldsOutOnlyWhileSomebodyIsUpThere) {
  Climb c;
  c.stand(0, 0.5);
  for (int floor = 1; floor < 4; ++floor) c.win();
  c.stand(4, 10);
  c.stand(0, 60);
  EXPECT_EQ(c.tower.floor, 4);
  const std::string left = c.tower.goal();
  EXPECT_GE(to_whole(split(std::string_view(left), ' ')[1]), 19) << left;
  c.stand(4, 21);
  EXPECT_EQ(c.tower.next, 5);
}

TEST(Tower, PaysWhoStoodOnTheFloorWhileItWasFought) {
  Climb c;
  const TowerRamp ramp = TowerRamp::of(0);
  const dvec2 half_way = (ramp.from + ramp.to) / 2.0;
  Player &idle = c.comes(8, "Dan", 1, c.room(0)), &fallen = c.comes(9, "Ion", 20, c.room(1));
  Player& below = c.comes(10, "Eva", 20, vec3(c.shape.world(half_way.x, TowerShape::FLOOR_HEIGHT / 2 + 0.3, half_way.y)));
  c.stand(1, 0.5);
  fallen.take_damage(1'000'000, nullptr);
  EXPECT_TRUE(fallen.dead);
  c.run(0.5);
  c.win();
  const auto best = [](const Player& p) { const TowerBest* t = p.pockets.find<TowerBest>(); return t ? t->floor : 0; };
  EXPECT_EQ(c.tower.next, 2);
  EXPECT_EQ(best(*c.ana), 1);
  EXPECT_EQ(best(fallen), 1);
  EXPECT_GT(fallen.xp, 0);
  EXPECT_EQ(best(below), 1) << "monsters come down the ramp to whoever waits there";
  EXPECT_EQ(best(idle), 0);
  EXPECT_EQ(idle.xp, 0);
}

TEST(Tower, MonstersStayOnTheirFloor) {
  Climb c;
  c.stand(0, 0.5);
  c.stand(1, 0.5);
  const auto stands = [&](const Monster& m) { return std::abs(c.shape.local(dvec3(m.position())).y - TowerShape::FLOOR_HEIGHT) < 0.7; };
  Monster& m = *c.tower.run.troop.all()[0];
  for (const vec3& astray : {c.room(0), vec3(c.shape.world(0, 7, -30))}) {
    m.put(astray);
    c.run(0.3);
    EXPECT_TRUE(stands(m)) << "far off: at once";
  }
}

TEST(Tower, LiftCarriesWhoHasBeenThere) {
  Climb c;
  const auto ride = [&] {
    c.ana->put(vec3(c.shape.world(1.2, 0.1, 1.2)));
    return c.tower.lift(*c.ana);
  };
  EXPECT_EQ(ride(), "Liftul te duce la etajele 6, 11 și 16 după ce le-ai atins o dată (cel mai sus: etajul 0).");
  c.ana->pockets.of<TowerBest>().floor = 17;
  c.stand(1, 0.5);
  EXPECT_EQ(ride(), "Așteaptă să se termine etajul 1.");
  c.run(31);
  EXPECT_EQ(ride(), "Liftul te urcă la etajul 16.") << "nobody has stood on it for half a minute";
  EXPECT_EQ(c.tower.floor, 0);
  EXPECT_EQ(c.tower.run.troop.up(), 0);
  EXPECT_EQ(c.tower.next, 16);
  EXPECT_TRUE(c.main.world.is_open("tower", 15));
  EXPECT_FALSE(c.main.world.is_open("tower", 16));
  c.run(2);
  EXPECT_NEAR(c.shape.local(dvec3(c.ana->position())).y, 28, 1);
  c.run(6);
  EXPECT_EQ(c.shape.floor_of(dvec3(c.ana->position())), 15);
  EXPECT_TRUE(c.ana->motion.body.on_floor);
  c.ana->put(vec3(c.shape.world(2.6, 0.1, 0)));
  EXPECT_EQ(c.tower.lift(*c.ana), "");
}

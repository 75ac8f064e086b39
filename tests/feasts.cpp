// Feasts as one keeps them: from the first thing one takes in hand to keepsake and title.
#include <gtest/gtest.h>
#include "game/people/player/dancing.h"
#include "game/people/villagers/roster.h"
#include "game/tales/feasts/feasts.h"
#include "support/valley.h"

namespace {
/// Somebody in the village on that day.
struct Day {
  Valley v;
  Player& ana;
  explicit Day(const char* day) : v({"--server", "--nomobs", std::string("--folk=") + day}), ana(v.comes("ana")) {
    v.main.calls.admit = nullptr;  // it counts real seconds, and here they fly
    v.run(2);
  }
  Titled& his(Player& p) { return p.pockets.of<Titled>(); }
  void does(Player& p, dvec2 at, double waits = 0) {
    v.put(p, at);
    v.run(0.1);
    v.asks(p, c_feast{});
    v.run(waits);
  }
  void does(dvec2 at, double waits = 0) { does(ana, at, waits); }
};
}  // namespace

TEST(Feasts, DeedsCountOnceEachWhereTheyAreDone) {
  Day andrei("2026-11-29T18:00");
  andrei.his(andrei.ana) = {.id = "andrei", .year = 2025, .n = 11, .hand = 3};
  andrei.does(feasts::DOORS[0]);  // with last year's garlic
  EXPECT_EQ(std::pair(andrei.his(andrei.ana).n, andrei.his(andrei.ana).hand), std::pair(i64(0), i64(0)));
  andrei.does(feasts::BASKET);
  for (const dvec2& door : feasts::DOORS) andrei.does(door), andrei.does(door);
  EXPECT_EQ(andrei.his(andrei.ana).n, 5);
  andrei.v.run(1.2);
  EXPECT_EQ(andrei.v.told<s_feast>(andrei.ana).back().doors, 0b11111) << "everybody sees the garlands";
  andrei.his(andrei.ana).n = 11, andrei.his(andrei.ana).done.clear();
  andrei.does(feasts::BASKET);
  andrei.does(feasts::DOORS[2]);
  EXPECT_TRUE(andrei.v.until([&] { return andrei.ana.kreds > 1000; })) << "the keepsake comes with kreds";
  andrei.his(andrei.ana).n = 39;
  andrei.does(feasts::DOORS[3]);
  EXPECT_EQ(andrei.his(andrei.ana).title, "Spaima strigoilor");
}

TEST(Feasts, WhoeverSingsStandsStillAndIsHeard) {
  Day day("2027-12-24T13:00");
  Player& ion = day.v.comes("ion");
  const dvec2 house = person("merchant").at + dvec2(0.5, 1);
  day.does(house, 2);
  day.v.put(day.ana, {0, 20});
  day.v.run(8);
  EXPECT_EQ(day.his(day.ana).n, 0);  // he went away in the middle of it
  day.does(house, 2);
  day.ana.in.attack = true;
  day.v.run(0.1);
  day.ana.in.attack = false;
  day.v.run(8);
  EXPECT_EQ(day.his(day.ana).n, 0) << "he struck in the middle of it";
  day.does(house);
  day.does(ion, house + dvec2(1, 4.5), 9);  // out of the house's reach, but he hears her
  EXPECT_EQ(day.his(day.ana).n, 1);
  EXPECT_EQ(day.his(ion).n, 1);
  EXPECT_EQ(day.his(ion).row + day.his(day.ana).row, 2) << "in company, whoever began";
  day.does(house, 9);
  EXPECT_EQ(day.his(day.ana).n, 1);

  day.does(person("smith").at + dvec2(0.5, 1));
  while (day.v.main.clock < day.ana.pockets.of<Dancing>().until) day.v.run(1 / 60.0);
  day.v.run(2 / 60.0);
  day.v.put(day.ana, {0, 20});
  day.v.run(0.5);
  EXPECT_EQ(day.his(day.ana).n, 2) << "who runs on at once has sung to the end";
}

TEST(Feasts, KeepsakesComeEachYearOnceForAnAccount) {
  const struct { const char *day, *thing; i64 n; dvec2 basket; } YEARS[] = {{"2026-12-31T13:00", "fe_anulnou_2027", 4, {}}, {"2030-03-01T10:00", "fe_martisor_2030", 9, feasts::BASKET}};
  for (const auto& y : YEARS) {
    Day day(y.day);
    Player& second = day.v.comes("ana2");
    second.account = "ana";
    const auto earns = [&](Player& p) {
      const vec3 goat = day.v.told<s_feast>(p).back().at;
      const bool dances = y.basket == dvec2{};
      if (!dances) day.does(p, y.basket);
      day.his(p).id = dances ? "anulnou" : "martisor", day.his(p).year = dances ? 2027 : 2030, day.his(p).n = y.n;  // a stop came before it was given
      const i64 before = p.kreds;
      day.does(p, dances ? dvec2(goat.x, goat.z) : person("smith").at + dvec2(0.5, 1), 9);
      EXPECT_EQ(day.his(p).n, y.n + 1) << y.thing;
      return day.v.until([&] { return p.kreds >= before + 1000; }, 3);
    };
    EXPECT_TRUE(earns(day.ana)) << y.thing;
    EXPECT_FALSE(earns(second)) << y.thing;
  }
}

TEST(Feasts, TheirBeastsTurnBackAtTheVillagesFence) {
  Day day("2026-11-29T19:00");
  const auto hunting = [&] {
    int all = 0;
    for (const Monster& m : day.v.main.monsters) all += m.kind->key == std::string_view("ro_strigoi") && m.alive() && m.target == &day.ana;
    return all;
  };
  day.v.put(day.ana, {-8, -12});
  day.v.run(85);
  EXPECT_EQ(hunting(), 0) << "who sits at the inn";
  day.v.put(day.ana, {-20, -31});
  day.v.run(42);
  EXPECT_GT(hunting(), 0);
  day.v.put(day.ana, {-8, -12});
  day.v.run(0.5);
  EXPECT_EQ(hunting(), 0);
}

TEST(Feasts, TheBoarRestsAfterItsFall) {
  Day day("2026-12-20T12:00");
  const auto boar = [&]() -> Monster* {
    for (Monster& m : day.v.main.monsters) if (m.kind->key == std::string_view("fe_boar") && m.alive()) return &m;
    return nullptr;
  };
  EXPECT_TRUE(day.v.told<s_feast>(day.ana).back().there) << "the map shows where it waits";
  day.v.put(day.ana, feasts::BOAR + dvec2(10, 0));
  day.v.run(2);
  ASSERT_TRUE(boar());
  Player& ion = day.v.comes("ion");
  day.v.put(ion, feasts::BOAR + dvec2(30, 0));
  ion.level = 33;
  boar()->take_damage(1, &ion);
  EXPECT_EQ(boar()->level, 33) << "of who strikes it first";
  boar()->take_damage(1'000'000'000, &day.ana);
  day.v.run(60);
  EXPECT_FALSE(boar());
  EXPECT_EQ(day.his(day.ana).n, 1);
  day.v.run(125);
  EXPECT_TRUE(boar());
}

TEST(Feasts, WhoSwimTogetherHaveTheCross) {
  Day day("2027-01-06T10:00");
  Player& ion = day.v.comes("ion");
  for (Player* p : {&day.ana, &ion}) day.v.put(*p, feasts::WATER);
  for (int i = 0; i < 110; ++i) {  // one throw
    for (Player* p : {&day.ana, &ion}) day.v.put(*p, feasts::WATER);
    day.v.run(1);
  }
  EXPECT_EQ(std::pair(day.his(day.ana).n, day.his(ion).n), std::pair(i64(1), i64(1)));
}

TEST(Feasts, VillagersKnockOneEggEachInHalfAMinute) {
  Day day("2027-05-02T10:00");
  const dvec2 smith = person("smith").at + dvec2(0.5, 1);
  for (int i = 0; i < 12; ++i) day.his(day.ana).hand = 1, day.does(smith);
  EXPECT_LE(day.his(day.ana).n, 2);
}

TEST(Feasts, OneEggThatWinsFourTimesBringsTheTitle) {
  Day day("2027-05-02T10:00");
  Player &ana = day.ana, &ion = day.v.comes("ion");
  i64 knocks = 0, most = 0;
  for (; knocks < 200 && most < 4; ++knocks) {
    for (Player* p : {&ana, &ion}) {
      if (!day.his(*p).hand) day.does(*p, feasts::BASKET);
      day.v.put(*p, feasts::MEADOW);
    }
    EXPECT_EQ(day.his(ana).title + day.his(ion).title, "");
    day.does(knocks % 2 ? ion : ana, feasts::MEADOW);
    EXPECT_EQ(day.his(ana).hand + day.his(ion).hand, 1) << "one of them has cracked";
    most = std::max(day.his(ana).row, day.his(ion).row);
  }
  EXPECT_EQ(day.his(ana).n, knocks);
  EXPECT_EQ(day.his(ana).title + day.his(ion).title, "Oul neînvins");
}

TEST(Feasts, TheGuideLeadsFromStepToStep) {
  Day day("2027-03-01T10:00");
  const s_feast now = day.v.told<s_feast>(day.ana).back();
  const auto next = [&] { return feasts::leads_to(day.v.main, now, day.ana).value_or(dvec2(0)); };
  EXPECT_EQ(next(), feasts::BASKET);
  for (int i = 0; i < 9; ++i) day.does(next() + dvec2(0.5, 1));
  EXPECT_EQ(day.his(day.ana).n, 8) << "the threads, and all eight of the village";
}

TEST(Feasts, TogetherTheyBringTheRain) {
  Day day("2027-05-20T09:00");
  const auto rains = [&] {
    const auto told = day.v.told<s_feast>(day.ana);
    return !told.empty() && told.back().rain > 0;
  };
  for (int bucket = 0; bucket < 3; ++bucket) {
    EXPECT_FALSE(rains());
    day.does(feasts::WELL + dvec2(2.5, 0));
    for (int i = 0; i < 5; ++i) day.does(feasts::SQUARE + dvec2(2.5, 2));
  }
  day.v.run(1.2);
  EXPECT_TRUE(rains());
  EXPECT_EQ(day.his(day.ana).n, 15);
}

TEST(Feasts, EachHasSomethingToDo) {
  const struct { const char* day; dvec2 at; } FEASTS_AT[] = {{"2027-01-01T12:00", {}}, {"2027-03-01T10:00", feasts::BASKET}, {"2027-05-02T10:00", feasts::BASKET}, {"2027-06-20T10:00", feasts::MEADOW}, {"2027-10-26T10:00", feasts::PILE}};
  for (const auto& f : FEASTS_AT) {
    Day day(f.day);
    const auto told = day.v.told<s_feast>(day.ana);
    ASSERT_FALSE(told.empty()) << f.day;
    day.v.put(day.ana, f.at == dvec2{} ? dvec2(told.back().at.x, told.back().at.z) : f.at);
    EXPECT_TRUE(feasts::offer(day.v.main, told.back(), day.ana, [](const Player&) { return false; })) << f.day;
  }
  Day flowers("2027-02-24T10:00");
  const auto& all = feasts::flowers(flowers.v.main.world, feasts::flower_seed("dragobete", Folk(flowers.v.main.args).now()));
  EXPECT_EQ(all.size(), 12u);
  flowers.does({all[0].x, all[0].z});
  EXPECT_EQ(flowers.his(flowers.ana).hand, 1);
}

TEST(Feasts, OneJumpsOverTheEmbersNotThroughThem) {
  Day day("2027-10-26T10:00");
  const auto crosses = [&](double high) {
    for (double x = -2; x <= 2; x += 0.25) {
      day.ana.put(day.v.main.world.ground.on_ground({feasts::EMBERS.x + x, 0, feasts::EMBERS.y}, high));
      day.v.run(1 / 60.0);
      if (day.ana.hp < day.ana.max_hp) return true;
    }
    return false;
  };
  EXPECT_TRUE(crosses(0.05));
  day.v.put(day.ana, feasts::EMBERS + dvec2(4, 0));
  day.v.run(0.1);
  EXPECT_EQ(day.his(day.ana).n, 0);
  EXPECT_FALSE(crosses(0.9));
  EXPECT_FALSE(crosses(0.9)) << "so soon again";
  EXPECT_EQ(day.his(day.ana).n, 1);
}

TEST(Feasts, WormwoodHalvesTheBlowsOfIele) {
  Day day("2027-06-20T10:00");
  day.v.put(day.ana, feasts::MEADOW);
  day.v.run(62);
  Monster* iele = nullptr;
  for (Monster& m : day.v.main.monsters) if (m.kind->key == std::string_view("ro_iele")) iele = &m;
  ASSERT_TRUE(iele);
  const auto hurt = [&] {
    day.ana.hp = day.ana.max_hp = 100'000;
    day.ana.take_damage(1000, iele);
    return 100'000 - day.ana.hp;
  };
  const i64 before = hurt();
  day.his(day.ana).id = "rusalii";
  day.his(day.ana).lucky = i64(1) << 39;
  EXPECT_NEAR(double(hurt()), 0.5 * double(before), 1);
}

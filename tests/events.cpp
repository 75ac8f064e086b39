// Events of the open land touch the same beasts, and every screen knows of them however late it comes.
#include <gtest/gtest.h>
#include "game/fight/fights.h"
#include "game/fight/monster/list.h"
#include "game/fight/monster/monster.h"
#include "game/hub/commands/commands.h"
#include "game/hub/regions/ticket.h"
#include "game/people/guilds/guilds.h"
#include "game/land/district/layout.h"
#include "game/land/places/closed.h"
#include "game/people/player/party.h"
#include "game/trials/alarm/alarm.h"
#include "game/trials/glitch/glitch.h"
#include "game/trials/meteors/meteors.h"
#include "game/trials/outposts/outposts.h"
#include "game/trials/strigoi/strigoi.h"
#include "game/trials/tide/tide.h"
#include "game/trials/titan/titan.h"
#include "support/valley.h"

TEST(Events, GiveBackWhatABeastHadInWhateverOrderTheyEnd) {
  for (const bool rift_first : {true, false}) {
    Valley v({"--server", "--tide=100"});
    Player& ana = v.comes("ana");
    using Strength = std::pair<i64, double>;
    std::map<i64, Strength> had;
    for (const Monster& m : v.main.monsters) had[m.number] = {m.max_hp, m.dmg_k};
    v.run(6);
    v.main.services.need<Glitch>().start("Pajiștea lupilor", {84, 0, 38}, 5);
    v.run(1.1);
    Monster* both = nullptr;
    for (Monster& m : v.main.monsters) if (m.boosted("rift") && m.boosted("glitch")) both = &m;
    ASSERT_TRUE(both);
    const auto& [life, blows] = had[both->number];
    EXPECT_EQ(both->max_hp, whole(double(whole(double(life) * 1.6)) * 1.5));
    both->fall(ana);
    v.run(19);
    EXPECT_TRUE(both->alive() && both->boosted("rift")) << "it comes back as it was";

    const s_tide tide = v.told<s_tide>(v.comes("ion")).at(0);
    EXPECT_EQ(std::pair(tide.rifts.size(), tide.level), std::pair(size_t(5), 1.0)) << "who comes late is told";
    const auto end_rifts = [&] {
      v.main.services.need<Commands>().take(ana, "/maree 0");
      v.run(5.1);
    };
    if (rift_first) end_rifts();
    for (Monster& m : v.main.monsters) if (m.alive() && std::string_view(m.kind->key) == "glitch_core") m.fall(ana);
    v.run(1.1);
    EXPECT_FALSE(v.main.services.need<Glitch>().on());
    if (!rift_first) end_rifts();
    for (const Monster& m : v.main.monsters) if (had.contains(m.number)) EXPECT_EQ(Strength(m.max_hp, m.dmg_k), had[m.number]) << m.kind->key;
  }
}

TEST(Events, AGlitchHidesNoCoreInTheTower) {
  Valley v;
  Player& ana = v.comes("ana");
  int cores = 0;
  for (int n = 0; n < 40; ++n) {
    v.main.services.need<Glitch>().start("Munții înghețați", {112, 0, -132}, 36);
    for (Monster& m : v.main.monsters) {
      if (!m.alive() || std::string_view(m.kind->key) != "glitch_core") continue;
      EXPECT_FALSE(closed_at(v.main.world.ground, dvec3(m.position()))) << m.position().x << ", " << m.position().z;
      m.fall(ana);
      ++cores;
    }
    v.run(1.1);
  }
  EXPECT_EQ(cores, 120);
}

TEST(Events, AGlitchPaysWhoStruckItsCoresAlsoIfHeWasAwayMeanwhile) {
  Valley v;
  Player &ana = v.comes("ana"), &dan = v.comes("dan"), &ion = v.comes("ion");
  v.main.services.need<Glitch>().start("Pajiștea lupilor", {84, 0, 38}, 5);
  std::vector<Monster*> cores;
  for (Monster& m : v.main.monsters) if (m.alive() && std::string_view(m.kind->key) == "glitch_core") cores.push_back(&m);
  ASSERT_EQ(cores.size(), 3u);
  cores[0]->take_damage(10, &dan);
  v.main.characters->take_out(dan);
  v.run(0.5);
  const Player& back = v.comes("dan");
  for (Monster* m : cores) m->fall(ana);
  v.run(1.1);
  EXPECT_EQ(std::tuple(back.kreds, ana.bag.held("cip") >= 3, ion.kreds), std::tuple(i64(1000), true, i64(0)));
}

TEST(Events, AGuildTakesAFortOnceItsGuardsAreDown) {
  Valley v;
  Player &ana = v.comes("ana", {-10, 89}), &ion = v.comes("ion");
  Guilds& guilds = v.main.services.need<Guilds>();
  guilds.book.now.guilds[4] = {.name = "Lupii", .tag = "LUP", .members = {{"ana#0", {}}}};
  guilds.changed();
  const auto up = [&] {
    std::vector<Monster*> all;
    for (Monster& m : v.main.monsters) if (m.alive()) all.push_back(&m);
    return all;
  };
  v.run(0.5);
  ASSERT_EQ(up().size(), 4u);
  up()[0]->fall(ana);
  v.put(ana, {2, 16});
  v.run(1);
  v.put(ana, {-10, 89});
  v.run(0.5);
  EXPECT_EQ(up().size(), 4u) << "filled up, not doubled";
  for (Monster* m : up()) m->fall(ana);
  v.run(61);
  const s_outposts::View fort = v.told<s_outposts>(ion).back().forts.at(0);
  EXPECT_EQ(std::pair(fort.guild, fort.tag), std::pair(i64(4), std::string("LUP")));
  EXPECT_NEAR(fort.shield, 1800, 3);

  const struct { Player& who; i64 xp, kreds; } kills[] = {{ana, 115, 100}, {ion, 105, 95}};
  for (const auto& k : kills) {
    i64 xp = 105, kreds = 100;
    v.main.fights->worth(k.who, vec3(-10, 0, 60), xp, kreds);
    EXPECT_EQ(std::pair(xp, kreds), std::pair(k.xp, k.kreds));
  }
  EXPECT_EQ(guilds.find(4)->bank, 5);
}

TEST(Events, FortsAreHeldAsTheirFileSays) {
  for (const char* stored : {R"([{"guild": 0, "shield": 0}, {"guild": 4, "shield": 4000000000}])", R"({"forts": [{"guild": 0}, {"guild": 4}]})"}) {
    Valley v({"--server", "--nomobs"}, [&](const std::filesystem::path& data) {
      std::ofstream(data / "guilds.json") << R"({"next": 5, "guilds": {"4": {"name": "Lupii", "tag": "LUP", "members": {"ana#0": {"name": "ana"}}}}})";
      std::ofstream(data / "outposts.json") << stored;
    });
    const Player& ana = v.comes("ana");
    v.run(0.6);
    const s_outposts::View fort = v.told<s_outposts>(ana).back().forts.at(1);
    EXPECT_EQ(fort.tag, "LUP") << stored;
    EXPECT_LE(fort.shield, 1800) << "given while the clock was ahead";
    EXPECT_EQ(v.main.data.read_json("outposts.json")->list().at(1)["guild"].whole(), 4) << stored;
  }
}

TEST(Events, MembersTravelToTheFortsOfTheirGuild) {
  Valley v;
  Player &ana = v.comes("ana", {-10, 89}), &ion = v.comes("ion", {2, 16});
  Guilds& guilds = v.main.services.need<Guilds>();
  guilds.book.now.guilds[4] = {.name = "Lupii", .tag = "LUP", .members = {{"ana#0", {}}, {"ion#0", {}}}};
  guilds.changed();
  v.run(0.5);
  for (Monster& m : v.main.monsters) if (m.alive()) m.fall(ana);
  v.run(61);
  const auto travels = [&](i64 fort) { return guilds.travel.first(ion, fort); };
  EXPECT_EQ(travels(1), "Ghilda ta nu ține avanpostul acesta.");
  EXPECT_EQ(travels(7), "Ghilda ta nu ține avanpostul acesta.");
  ion.hurt_at = v.main.clock - 9;
  EXPECT_EQ(travels(0), "Nu în luptă.");
  ion.hurt_at = v.main.clock - 11;
  EXPECT_EQ(travels(0), "Ai ajuns la Avanpostul Pajiștii.");
  EXPECT_NEAR(distance(vec2(ion.position().x, ion.position().z), vec2(-10, 95)), 9, 0.1) << "before its door";
  EXPECT_EQ(travels(0), "Mai poți merge la un avanpost peste 121 s.");
  const Carried taken = Carried::of(ion);
  ion.pockets.of<Border>() = {};
  taken.put_on(ion);
  EXPECT_EQ(travels(0), "Mai poți merge la un avanpost peste 121 s.") << "the next program knows of it";
}

TEST(Events, WhoFallsTwiceInOnePlaceLeavesHisStrigoi) {
  Valley v;
  Player &ana = v.comes("ana", {60, 60}), &ion = v.comes("ion", {66, 60});
  ana.level = 20;
  const auto falls = [&] { v.main.fights->player_fell(ana, nullptr); };
  const auto walking = [&] {
    Monster* found = nullptr;
    for (Monster& m : v.main.monsters) if (m.alive() && m.tags["ghost"]["name"].text() == "ana") found = &m;
    return found;
  };
  falls();
  EXPECT_FALSE(walking());
  v.put(ana, {60, 85});
  falls();
  Monster* first = walking();
  ASSERT_TRUE(first);
  EXPECT_EQ(first->title(), "Strigoiul lui ana");
  EXPECT_EQ(first->max_hp, whole(double(first->kind->max_hp(20)) * 3.2));
  EXPECT_EQ(v.main.mob_list()[size_t(first->number)].tags["ghost"]["class"].text(), "razboinic") << "who comes late sees whose it is";
  first->fall(ion);
  EXPECT_GE(ion.kreds, 5000);
  EXPECT_EQ(ana.kreds, 0);
  v.run(7);

  falls(), falls();
  Monster* second = walking();
  ASSERT_EQ(second, first) << "the body serves again";
  second->fall(ana);
  EXPECT_GE(ana.kreds, 10'000) << "his own";
  falls(), falls();
  ASSERT_TRUE(walking());
  v.run(1201);
  EXPECT_FALSE(walking());
}

TEST(Events, AMeteorCallsBeastsAndPaysWhoFoughtThere) {
  Valley v({"--server", "--nomobs", "--meteor=1", "--meteorat=84,38"});
  Player &ana = v.comes("ana", {84, 39}), &ion = v.comes("ion", {90, 38}), &dan = v.comes("dan", {88, 42});
  v.run(10);
  const s_meteor told = v.told<s_meteor>(v.comes("eva", {100, 38})).back();
  EXPECT_TRUE(told.stands);
  Monster* stone = nullptr;
  for (Monster& m : v.main.monsters) if (m.alive() && std::string_view(m.kind->key) == "meteor") stone = &m;
  ASSERT_TRUE(stone);
  EXPECT_GT(distance(ana.position(), stone->position()), 1.5) << "nobody is caught in it";
  stone->take_damage(stone->max_hp / 2, &ana);
  for (Player* p : {&ana, &dan}) p->pockets.of<Party>().number = 7;
  v.main.fights->credit.heal(&dan, ana, ana.max_hp / 10);
  v.main.fights->credit.heal(&ion, ana, ana.max_hp / 10);
  v.run(0.5);
  EXPECT_EQ(v.told<s_meteor>(ion).back().beasts.size(), 6u) << "two calls at once";
  for (Monster& m : v.main.monsters) if (m.alive() && &m != stone) m.fall(ana);
  stone->fall(ana);
  v.run(0.5);
  EXPECT_GE(ana.bag.held("forge_fragment"), 5);
  EXPECT_EQ(dan.bag.held("forge_fragment"), 5) << "he healed one of his group who fought";
  EXPECT_EQ(ion.kreds, 0) << "a stranger to them";
  EXPECT_TRUE(v.told<s_meteor>(ion).back().over());
  v.run(8);
  for (const Monster& m : v.main.monsters) EXPECT_EQ(m.state, Monster::State::DORMANT) << "without a trace";
}

/// District 77 with its people and what they fell.
struct Square : Valley {
  static constexpr int QUARTER = 2;
  const vec3 middle = vec3(district::world(district::sector_middle(QUARTER)));
  Troop programs{main};
  using Valley::Valley;
  Player& comes(const char* name) { return Valley::comes(name, {middle.x, middle.z}); }
  void fell(std::string_view kind, Player& by) { programs.wake(kind, {.at = middle, .level = 45})->fall(by); }
  Monster* warden() {
    for (Monster& m : main.monsters) if (m.alive() && std::string_view(m.kind->key) == "d77_warden") return &m;
    return nullptr;
  }
};

static void replay_alarm(const Map& in, const List& wanted) {
  Square v({"--server", "--nomobs", phrase("--d77alarm=%d:%d", Square::QUARTER, in["level"].whole())});
  Player &ana = v.comes("ana"), &bot = v.main.players.join(std::make_unique<Player>(v.main, Role::SERVER, -7));
  for (size_t i = 0; i < wanted.size(); ++i) {
    const std::string& event = in["events"].list()[i].list()[1].text();
    v.run(in["events"].list()[i].list()[0].real() - (i ? in["events"].list()[i - 1].list()[0].real() : 0));
    if (event == "down") v.warden()->fall(ana);
    else v.fell(event == "strong" ? "d77_trojan" : event == "zeroday" ? "d77_zeroday" : "d77_worm", event == "bot" ? bot : ana);
    v.run(1.6);
    const s_d77alert told = v.told<s_d77alert>(v.comes("ion")).at(0);
    EXPECT_EQ(told.alarm[Square::QUARTER], whole(wanted[i].list()[1].real())) << event;
    EXPECT_EQ(bool(v.warden()), wanted[i].list()[2].text() == "Warden") << event;
  }
}

TEST(Events, AQuartersWardenPaysAllWhoStruckHimAndComesAgainInTheSameBody) {
  Square v({"--server", "--nomobs", "--d77alarm=2:100", "--d77life=20"});
  Player &ana = v.comes("ana"), &ion = v.comes("ion"), &dan = v.comes("dan");
  v.run(0.02);
  Monster* warden = v.warden();
  ASSERT_TRUE(warden) << "on the first tick";
  EXPECT_EQ(std::tuple(warden->title(), warden->level, warden->max_hp), std::tuple(std::string("Paznicul Pieței"), 50, warden->kind->max_hp(50)));
  EXPECT_EQ(v.main.mob_list()[size_t(warden->number)].tags["d77s"].whole(), 2) << "who comes late sees whose he is";
  ion.max_hp = 1'000'000;
  warden->take_damage(10, &ion);
  warden->fall(ana);
  for (const auto& [key, n] : {std::pair("sector_defect", 2), {"cheie_crypto", 2}, {"exploit_pack", 1}})
    EXPECT_EQ(std::tuple(ana.bag.held(key) >= n, ion.bag.held(key), dan.bag.held(key)), std::tuple(true, i64(n), i64(0))) << key;
  v.run(0.1);
  s_d77alert told = v.told<s_d77alert>(dan).back();
  EXPECT_TRUE(told.alarm[2] == 0 && told.wardens.empty()) << "told at once";

  v.run(5);
  const i64 lives = warden->lives;
  for (int i = 0; i < 13; ++i) v.fell("d77_trojan", ana);
  ASSERT_EQ(v.warden(), warden);
  EXPECT_GT(warden->lives, lives) << "screens take him for a fresh one";
  EXPECT_TRUE(warden->hp == warden->max_hp && !warden->contributors.of(ion));
  v.fell("d77_worm", ana);
  v.run(21);
  EXPECT_FALSE(v.warden());
  told = v.told<s_d77alert>(v.comes("eva")).at(0);
  EXPECT_TRUE(told.alarm[2] == 33 && told.wardens.empty());
  v.run(89 + 20);
  EXPECT_EQ(v.told<s_d77alert>(v.comes("gil")).at(0).alarm[2], 32) << "it cools after a while, by 3 a minute";
}

/// Worked cases: a line of cases/events.json each.
TEST(Events, FollowTheirRules) {
  const auto point = [](const Value& v) { return vec3(float(v.list()[0].real()), float(v.list()[1].real()), float(v.list()[2].real())); };
  const auto cases = from_json(read_file("tests/cases/events.json").text);
  ASSERT_TRUE(cases && !cases->list().empty());
  for (const Value& one : cases->list()) {
    const Map &c = one.map(), &in = c["in"].map();
    if (c["rule"].text() == "tide.level") {
      TideTable table;
      from_value(in["book"], table);
      EXPECT_NEAR(table.level(), c["out"].real(), 1e-6) << c["what"].text();
      continue;
    }
    if (c["rule"].text() == "strigoi.fell") {
      FallsOfOne falls;
      for (const Value& one_fall : in["deaths"].list()) falls.all.push_back({point(one_fall.list()[0]), one_fall.list()[1].real()});
      EXPECT_EQ(falls.add(point(in["at"]), in["clock"].real(), in["up"].whole() < 8), c["out"].list()[0].flag()) << c["what"].text();
      EXPECT_EQ(falls.all.size(), c["out"].list()[1].list().size()) << c["what"].text();
      continue;
    }
    if (c["rule"].text() == "alarm.warden_spot") {
      const dvec2 away = DistrictAlarm::way_out(int(in["i"].whole())) - district::CENTER - district::sector_middle(int(in["i"].whole()));
      EXPECT_NEAR(distance(away, dvec2(c["out"].list()[0].real(), c["out"].list()[1].real())), 0, 1e-6) << c["what"].text();
      continue;
    }
    if (c["rule"].text() == "alarm.alarm") {
      replay_alarm(in, c["out"].list());
      continue;
    }
    Fort fort;
    from_value(in["fort"], fort);
    List log;
    double t = 0, told = -999;
    for (const Value& phase : in["phases"].list()) {
      std::map<i64, i64> ring;
      from_value(phase.list()[1], ring);
      for (const double ends = t + phase.list()[0].real(); t < ends;) {
        t += 0.25;
        const Fort::Event e = fort.step(ring, phase.list().size() > 2, 0.25, i64(t));
        if (e == Fort::Event::ALARM) log.push_back(List{t, "alarm"});
        if (e == Fort::Event::GUARDS) log.push_back(List{t, phrase("%d guards", 3 + ring.begin()->second)});
        if (e == Fort::Event::TAKEN) log.push_back(List{t, phrase("taken by %d", fort.guild)});
        if (e == Fort::Event::SHIELDED && t - told > 15)
          log.push_back(List{told = t, phrase("Fortul e protejat încă %d minute de la ultima cucerire.", (fort.shield - i64(t)) / 60 + 1)});
      }
    }
    const List& wanted = c["out"].map()["log"].list();
    ASSERT_EQ(log.size(), wanted.size()) << c["what"].text();
    for (size_t i = 0; i < log.size(); ++i) {
      EXPECT_NEAR(log[i].list()[0].real(), wanted[i].list()[0].real(), 0.25);
      EXPECT_EQ(log[i].list()[1].text(), wanted[i].list()[1].text());
    }
    Fort last;
    from_value(c["out"].map()["fort"], last);
    EXPECT_NEAR(fort.progress, last.progress, 0.5);
    EXPECT_EQ(std::tuple(fort.guild, fort.by, fort.contested), std::tuple(last.guild, last.by, last.contested)) << c["what"].text();
  }
}

TEST(Events, TheTitanWalksHisRoundAndPaysByShares) {
  const auto comes = [](int hour, const char* last) { return Titan::evening({.year = 2026, .month = 12, .day = 31, .hour = hour}, last); };
  EXPECT_TRUE(comes(21, "") && comes(22, "2026-12-30"));
  EXPECT_FALSE(comes(20, "") || comes(23, "") || comes(21, "2026-12-31"));
  Valley v({"--server", "--nomobs", "--titan=1"});
  Player &ana = v.comes("ana"), &ion = v.comes("ion"), &eva = v.comes("eva", {200, 0});
  v.run(60);
  Monster* titan = nullptr;
  for (Monster& m : v.main.monsters) if (m.alive() && m.kind->world) titan = &m;
  ASSERT_TRUE(titan);
  EXPECT_EQ(titan->max_hp, whole(27060 * 2.4)) << "three people";
  EXPECT_GT(level_distance(titan->position(), {-40, 0, -120}), 60) << "nobody holds him up";

  while (level_distance(titan->position(), titan->home) < 45) v.run(0.5);  // the next place of his round
  v.put(ana, dvec2(titan->position().x + 12, titan->position().z));
  ana.max_hp = 1'000'000;
  titan->take_damage(2 * titan->max_hp, &ana);  // his guard takes most of it
  v.run(6);
  int beside_him = 0;
  for (const Monster& m : v.main.monsters) beside_him += m.alive() && m.chief == titan && distance(m.position(), ana.position()) < 8;
  EXPECT_EQ(beside_him, 3) << "those he called";
  const i64 left = titan->hp;
  ana.dead = true;
  v.run(2);
  EXPECT_EQ(titan->hp, left) << "he walks on with his wounds when nobody stands against him";
  for (Player* p : {&ana, &ion}) v.put(*p, dvec2(titan->position().x + 12, titan->position().z));
  v.run(0.1);
  const double share = 1 - double(titan->hp) / double(titan->max_hp);
  titan->fall(ion);
  v.run(0.1);
  EXPECT_EQ(ana.kreds, whole(15000 + 250000 * share)) << "the dead, too";
  EXPECT_EQ(ana.bag.held("harta"), 1);
  EXPECT_GE(ion.kreds, whole(15000 + 250000 * (1 - share)));
  EXPECT_EQ(eva.kreds, 0);
  EXPECT_TRUE(v.told<s_titan>(eva).back().over());
  v.run(20);
  for (const std::string_view kind : {"w_titan", "golem"})
    for (const Monster& m : v.main.monsters)
      if (kind == m.kind->key) EXPECT_EQ(m.state, Monster::State::DORMANT) << "without a trace";
}

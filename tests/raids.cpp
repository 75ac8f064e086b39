// Raids as they are played: from the Hotarnic to the plot and back, and what the camp's owner finds.
#include "game/camps/raid/raids.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/monster/monster.h"
#include "game/land/places/closed.h"
#include "support/keeper.h"

namespace {
/// His first camp, of monsters that others of his level meet.
void settle_in(Keeper& owner) {
  owner.ask(c_item{"hotar", 0});
  for (Caught& c : owner.p.pockets.of<Herd>().all) c.level = owner.p.level - 2;
  owner.p.pockets.of<Herd>().all[0].worn["helmet"] = "h_iron";
  owner.write([by = Owned::by(owner.p), now = owner.herds().now()](Camp& c) { c.refresh(by, now); });
  owner.valley.main.clock += 60;  // until lists of camps are renewed
}
/// Breaks whatever Heart stands on the raider's plot.
void break_heart(Valley& valley, Player& by) {
  const Closed plot = copy_at(dvec3(by.position()));
  for (Monster& m : valley.main.monsters) if (m.alive() && m.kind->key == std::string_view("hot_heart") && copy_at(dvec3(m.position())) == plot) m.fall(by);
}
/// What his screen is told at the end. Unless the disk is full no time passes while it writes down what he did: he would be told that it takes long.
s_raid ended(Valley& valley, Player& by) {
  Tasks& reports = valley.main.services.need<Herds>().reports.tasks;
  s_raid end{.slot = 0};
  EXPECT_TRUE(valley.until([&] {
    for (int i = 0; i < 20000 && reports.size() && !valley.main.data.full; ++i) reports.step(0), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    for (const s_raid& m : valley.told<s_raid>(by)) end = m;
    return end.over();
  }));
  return end;
}
}  // namespace

TEST(Raids, ACampIsProvenRaidedAndItsOwnerHearsOfIt) {
  Valley valley({"--server", "--nomobs", "--hotarnoip"});
  Keeper dan(valley, "dan", 30), ana(valley, "ana", 30);
  Raids& raids = valley.main.services.need<Raids>();
  const auto in_raid = [&](Player& p) { return raids.of(p) != nullptr; };
  settle_in(dan);
  dan.ask(c_item{"hotar", 20});
  ASSERT_TRUE(in_raid(dan.p)) << dan.note;
  EXPECT_EQ(dan.note, "Încercarea taberei tale: sparge-i Inima în 5 minute.");
  ana.ask(c_item{"hotar", 0});
  ana.ask(c_item{"hotar", 10});
  ASSERT_TRUE(in_raid(ana.p)) << ana.note;
  EXPECT_NE(copy_at(dvec3(ana.p.position())), copy_at(dvec3(dan.p.position())));
  for (Monster& m : valley.main.monsters) if (copy_at(dvec3(m.position())) == copy_at(dvec3(dan.p.position()))) EXPECT_TRUE(m.refuses(&ana.p) && !m.refuses(&dan.p));
  break_heart(valley, dan.p);
  EXPECT_EQ(ended(valley, dan.p).said, "Ți-ai trecut tabăra: e publicată. De acum o pot ataca și alții, iar ea îți strânge tribut.");
  EXPECT_LT(level_distance(dan.p.position(), {-15.8f, 0, 3}), 1);
  valley.asks(ana.p, c_item{"raid_leave", 0});
  const s_raid left = ended(valley, ana.p);
  EXPECT_TRUE(!left.won && left.said.starts_with("Ai părăsit ")) << left.said;

  // Another's camp: he holds out once, and is broken once.
  valley.main.clock += AttackLists::AGE;
  const auto attack = [&] {
    for (i64 i = 0; i < 3; ++i) {
      ana.ask(c_item{"hotar", 2});
      const auto& choices = ana.state.choices;
      const auto his = std::find_if(choices.begin(), choices.end(), [](const CampChoice& c) { return c.key == "dan#0"; });
      if (his == choices.end()) { valley.main.clock += AttackLists::AGE; continue; }
      ana.p.hurt_at = -100;
      ana.ask(c_item{"hotar", 10 + (his - choices.begin())});
      return;
    }
  };
  attack();
  ASSERT_TRUE(in_raid(ana.p)) << ana.note;
  EXPECT_EQ(ana.p.pockets.of<AttackLists>().camps.size(), 2u);
  valley.run(3.1);  // until something harms him
  ana.p.take_damage(1'000'000, nullptr);
  EXPECT_EQ(ended(valley, ana.p).said, "Ai căzut în tabăra lui dan.");
  valley.until([&] { return !ana.p.dead; });
  valley.put(ana.p, {-17, 3});
  dan.ask(c_item{"hotar", 0});
  ASSERT_EQ(dan.state.camp.log.size(), 1u);
  const i64 pay = camps::pay(dan.state.camp.level, dan.state.camp.power);
  EXPECT_EQ(std::tuple(dan.state.camp.log[0].who, dan.state.camp.log[0].broke, dan.state.camp.log[0].replay, dan.state.camp.held), std::tuple("ana", false, 1, pay / 10));
  EXPECT_EQ(beast_gear::left(dan.p.pockets.of<Herd>().all[0], "helmet"), 100 - Camp::WEAR_HELD);
  dan.ask(c_item{"raid_replay", 1});
  ASSERT_EQ(dan.replays.size(), 1u);
  EXPECT_EQ(std::tuple(dan.replays[0].why, dan.replays[0].units.size(), dan.replays[0].units.back().heart), std::tuple("fell", 12u, true));
  EXPECT_GE(dan.replays[0].frames.size(), 4u);

  attack();
  ASSERT_TRUE(in_raid(ana.p)) << ana.note;
  const i64 kreds = ana.p.kreds;
  break_heart(valley, ana.p);
  const s_raid won = ended(valley, ana.p);
  EXPECT_TRUE(won.won && won.said.starts_with("Ai spart tabăra lui dan")) << won.said;
  EXPECT_GE(won.pay, pay + pay / 100);
  EXPECT_EQ(ana.p.kreds, kreds + won.pay);
  EXPECT_EQ(dan.ask(c_item{"hotar", 0}), phrase("ana ți-a spart tabăra și a luat %d kreds", pay / 100)) << "he was told while he played";
  const auto& camp = dan.state.camp;
  EXPECT_EQ(std::tuple(camp.log.size(), camp.log[0].broke, camp.log[0].loot, camp.held), std::tuple(2u, true, pay / 100, pay / 10 - pay / 100));
  EXPECT_GT(dan.state.camp.shield, Camp::SHIELD - 60);
}

TEST(Raids, WhoeverGoesLeavesTheCampItsPayAndThePlotFree) {
  Valley valley({"--server", "--nomobs", "--hotarnoip"});
  Keeper dan(valley, "dan", 30), ana(valley, "ana", 30);
  settle_in(dan);
  dan.write([](Camp& c) { c.published = true; });
  ana.ask(c_item{"hotar", 0});
  ASSERT_EQ(ana.state.choices[0].key, "dan#0");
  ana.ask(c_item{"hotar", 10});
  Raids& raids = valley.main.services.need<Raids>();
  ASSERT_TRUE(raids.of(ana.p)) << ana.note;
  valley.main.characters->take_out(ana.p);
  valley.run(0.5);
  for (const Monster& m : valley.main.monsters) EXPECT_FALSE(m.alive() && copy_at(dvec3(m.position())));
  valley.until([&] { dan.ask(c_item{"hotar", 0}); return !dan.state.camp.log.empty(); });
  ASSERT_EQ(dan.state.camp.log.size(), 1u);
  EXPECT_GT(dan.state.camp.held, 0);
  dan.ask(c_item{"raid_replay", dan.state.camp.log[0].replay});
  ASSERT_EQ(dan.replays.size(), 1u);
  EXPECT_EQ(dan.replays[0].why, "gone");
}

TEST(Raids, FriendsWhoLoseOnPurposeMakeNobodyRich) {
  Valley valley({"--server", "--nomobs", "--hotarnoip"});
  Keeper dan(valley, "dan", 30);
  i64 now = 1'800'000'000;
  dan.herds().now = dan.herds().reports.now = [&] { return now; };
  settle_in(dan);
  const auto lose = [&](Player& by, int times, bool fort = false) {  // what a raid leaves behind that was given up at once
    for (int i = 0; i < times; ++i) dan.herds().reports.send(by, "dan#0", "raid", to_value(RaidReport{.who = by.label, .fort = fort, .pay = 1000}).map());
    valley.until([&] { return by.pockets.of<ReportsDue>().all.empty(); });
    dan.ask(c_item{"hotar", 0});
    return dan.state.camp.held;
  };
  Player& ana = valley.comes("ana");
  EXPECT_EQ(lose(ana, 9), 200) << "an honest rival may try again";
  EXPECT_EQ(dan.state.camp.log.size(), 9u);
  ana.slot = 1;
  EXPECT_EQ(lose(ana, 1), 200) << "another of his characters is no other rival";
  EXPECT_EQ(lose(ana, 2, true), 300) << "the fortress held out, too";
  i64 held = 0;
  for (int i = 0; i < 12; ++i) held = lose(valley.comes(phrase("ion%d", i).c_str()), 3);
  EXPECT_EQ(held, 2100) << "nor do many who take turns";
  const Caught& guard = dan.p.pockets.of<Herd>().all[0];
  EXPECT_EQ(guard.taught, 20 * Camp::HELD);
  EXPECT_EQ(beast_gear::left(guard, "helmet"), 100 - 20 * Camp::WEAR_HELD) << "what isn't paid wears nothing off";
  now += Camp::REPEAT;
  EXPECT_EQ(lose(ana, 1), 2200);
}

TEST(Raids, AServerThatStopsMakesNobodyLose) {
  Valley valley({"--server", "--nomobs", "--hotarnoip"});
  ASSERT_EQ(valley.ends(valley.main.accounts->create("ana", "parola1", "ana@sat.ro", 1)), "");
  Keeper dan(valley, "dan", 30), ana(valley, "ana", 30);
  settle_in(dan);
  dan.write([](Camp& c) { c.published = true; });
  ana.ask(c_item{"hotar", 0});
  ana.ask(c_item{"hotar", 10});
  ASSERT_TRUE(valley.main.services.need<Raids>().of(ana.p)) << ana.note;
  valley.main.stop();
  const std::string file = read_file(valley.folder.path / Accounts::character_file("ana", 0)).text;
  EXPECT_NE(file.find("ocol"), file.npos) << file;
  EXPECT_EQ(file.find("dan#0"), file.npos) << file;
}

TEST(Raids, NobodyIsPaidOrToldBeforeTheDiskHasIt) {
  Valley valley({"--server", "--nomobs", "--hotarnoip"});
  Keeper dan(valley, "dan", 30), ana(valley, "ana", 30);
  settle_in(dan);
  dan.ask(c_item{"hotar", 20});
  valley.main.data.full = true;
  break_heart(valley, dan.p);
  const s_raid refused = ended(valley, dan.p);
  EXPECT_EQ(std::pair(refused.won, refused.said), std::pair(false, std::string("Tabăra nu a putut fi salvată. Încearcă din nou.")));
  valley.main.data.full = false;
  dan.write([](Camp& c) { c.published = true; });

  ana.ask(c_item{"hotar", 0});
  ana.ask(c_item{"hotar", 10});
  valley.main.data.full = true;
  const i64 kreds = ana.p.kreds;
  break_heart(valley, ana.p);
  EXPECT_EQ(ended(valley, ana.p).said, "Ai spart tabăra lui dan. Prada îți vine de îndată ce serverul o poate scrie.");
  EXPECT_EQ(ana.p.kreds, kreds);
  valley.main.data.full = false;
  EXPECT_TRUE(valley.until([&] { return ana.p.kreds > kreds; }));
  const i64 paid = ana.p.kreds;
  valley.run(12);
  EXPECT_EQ(ana.p.kreds, paid) << "once";
  dan.ask(c_item{"hotar", 0});
  EXPECT_EQ(dan.state.camp.log.size(), 1u);
}

TEST(Raids, GuardsDoTheirDutyForTheCampAlone) {
  Valley valley({"--server", "--nomobs", "--hotarnoip"});
  Keeper dan(valley, "dan", 30);
  settle_in(dan);
  dan.p.pockets.of<Herd>().all[0].role = "vraci";
  dan.ask(c_item{"hotar", 20});
  Monster *healer = nullptr, *hurt = nullptr, *heart = nullptr;
  for (Monster& m : valley.main.monsters) if (m.alive()) (m.duty == Duty::VRACI ? healer : m.kind->key == std::string_view("hot_heart") ? heart : hurt) = &m;
  ASSERT_TRUE(healer && hurt && heart);
  for (Monster* m : {healer, hurt}) m->target = dan.p, m->state = Monster::State::CHASE;
  hurt->put(healer->position() + vec3(3, 0, 0));
  heart->hp /= 2;
  hurt->hp = 1;
  EXPECT_TRUE(valley.until([&] { return hurt->hp > hurt->max_hp / 10; }));
  EXPECT_EQ(heart->hp, heart->max_hp / 2);
}

TEST(Raids, AFortressIsThreeCampsOfWhichTwoMustFall) {
  Valley valley({"--server", "--nomobs", "--hotarnoip", "--gatefast"});
  Keeper dan(valley, "dan", 40), ana(valley, "ana", 40);
  Raids& raids = valley.main.services.need<Raids>();
  settle_in(dan);
  dan.write([](Camp& c) { c.published = true; });
  dan.ask(c_item{"hotar", 0});  // his first gates
  dan.write([](Camp& c) { c.fort->published = true; });
  ana.ask(c_item{"hotar", 0});
  ASSERT_EQ(ana.state.fort.choices[0].key, "dan#0");
  EXPECT_EQ(ana.ask(c_item{"hotar", 50}), "Sparge 2 Inimi din 3, câte 4 minute la fiecare poartă!");
  ASSERT_TRUE(raids.of(ana.p));
  valley.told<s_note>(ana.p);
  break_heart(valley, ana.p);
  valley.run(0.5);
  ASSERT_TRUE(raids.of(ana.p));
  valley.run(21);  // the second holds out
  ASSERT_TRUE(raids.of(ana.p));
  break_heart(valley, ana.p);
  const s_raid end = ended(valley, ana.p);
  EXPECT_TRUE(end.won && end.fort && end.pay > 0) << end.said;
  dan.ask(c_item{"hotar", 0});
  ASSERT_EQ(dan.state.fort.log.size(), 1u);
  EXPECT_EQ(dan.state.fort.log[0].gates, (std::vector{true, false, true}));
  EXPECT_EQ(dan.state.fort.log[0].replays, (std::vector<i64>{1, 2, 3}));
  EXPECT_GT(dan.state.fort.shield, 0);
  dan.ask(c_item{"raid_replay", 2});
  ASSERT_EQ(dan.replays.size(), 1u);
  EXPECT_EQ(std::tuple(dan.replays[0].why, dan.replays[0].won, dan.replays[0].gate), std::tuple("time", false, 2));
}

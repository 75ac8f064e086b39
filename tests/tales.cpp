// Talks with people of the village, tasks, hunts and contracts: each line of cases/tales.json is a character, what he does in turn,
// what he hears at each step, and what has changed for him then. All of it takes the road of real messages.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/messages.h"
#include "game/people/player/character_file.h"
#include "game/people/player/deeds.h"
#include "game/people/player/progress.h"
#include "game/people/villagers/roster.h"
#include "game/tales/captain/tasks.h"
#include "game/tales/contracts/contracts.h"
#include "game/tales/hunts/hunts.h"
#include "game/tales/missions/missions.h"
#include "game/tales/saga/saga.h"
#include "game/tales/victoria/victoria.h"
#include "game/trials/atlas/atlas.h"
#include "game/things/items/locks.h"
#include "game/things/requests/requests.h"
#include "game/things/smith/memory.h"
#include "support/valley.h"

namespace {
/// Whether all that is wanted stands in it; what else is there doesn't matter.
bool holds(const Value& all, const Value& wanted) {
  if (const Map* m = wanted.as<Map>()) {
    for (const auto& [key, v] : *m) if (!holds(all[key], v)) return false;
    return true;
  }
  if (const List* l = wanted.as<List>()) {
    if (l->size() != all.list().size()) return false;
    for (size_t i = 0; i < l->size(); ++i) if (!holds(all.list()[i], (*l)[i])) return false;
    return true;
  }
  if (wanted.as<double>() || wanted.as<i64>()) return std::abs(all.real() - wanted.real()) < 1e-9;
  return all == wanted;
}

/// Somebody who has done the captain's tasks and the first story, but for what the case says.
Map file_of(const Value& who) {
  Map file{{"level", who["level"].whole(1)}, {"quest", List{who["quest_i"].whole(i64(CAPTAIN_TASKS.size())), 0}}, {"quest_accepted", false}, {"prologue", Map{{"s", 3}}}};
  for (const auto& [key, v] : who.map()) if (key != "level" && key != "quest_i" && key != "at") file[key] = v;
  return file;
}

struct Play {
  Valley valley;
  Player& p;
  Direct& screen;
  List heard{};

  explicit Play(const Value& who) : p(long_ago().comes("ana")), screen(*valley.screens.at(&p)) {
    valley.main.calls.admit = nullptr;
    p.label = "Ana";
    read_character(p, file_of(who));
    if (const List& at = who["at"].list(); at.size() == 2) valley.put(p, {at[0].real(), at[1].real()});
    listen();
    heard.clear();
  }
  Valley& long_ago() {  // whatever coming in does is over by now
    valley.main.clock = -200;
    return valley;
  }
  void stand(const Value& person) {
    for (const Person& one : PEOPLE)
      if (person.list()[0].text() == one.id) valley.put(p, {one.at.x - person.list()[1].real() * one.ahead().x, one.at.y - person.list()[1].real() * one.ahead().z});
  }
  void listen() {
    Calls calls{TO_SCREEN};
    calls.through(&screen);
    calls.on<s_note>([&](Peer, const s_note& m) { heard.push_back(List{"tell", m.text}); });
    calls.on<s_wnote>([&](Peer, const s_wnote& m) { heard.push_back(List{"all", m.text}); });
    calls.on<s_mission_offer>([&](Peer, const s_mission_offer& m) { heard.push_back(List{"offer", to_value(m.offer)}); });
    calls.on<s_choice>([&](Peer, const s_choice& m) { heard.push_back(List{"choice", List{m.title, m.a, m.b}}); });
    calls.on<s_fx>([&](Peer, const s_fx& m) { if (m.kind == FloatText::fx.kind) heard.push_back(List{"float", m.a[1]}); });
    valley.main.calls.flush();
    for (Peers::Event e; screen.next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
  }
  void ask(const std::string& word, i64 n) {
    Calls calls{TO_SERVER};
    calls.through(&screen);
    calls.send(SERVER, c_item{word, n});
    calls.flush();
    valley.main.deliver();
  }
  List step(const List& what) {
    heard.clear();
    const std::string word = what[0].text();
    if (word == "kill") for (i64 i = 0; i < (what.size() > 2 ? what[2].whole() : 1); ++i) progress::killed(p, *find_kind(what[1].text()));
    else if (word == "second") {
      const double clock = valley.main.clock;
      valley.run(1);
      valley.main.clock = clock;
    }
    else if (word == "saga_event") deed(p, what[1].text());
    else if (word == "count") deed(p, what[1].text(), what[3].whole());
    else if (word == "person") stand(what[1]);
    else if (word == "clock") valley.main.clock = what[1].real();
    else if (word == "set") {
      p.level = what[1]["level"].whole(p.level);
      if (const Value since = what[1]["calm_since"]; !since.none()) {
        valley.main.clock = since.real();
        valley.main.fights->attacked(p);
      }
      if (const List& at = what[1]["at"].list(); at.size() == 2) valley.put(p, {at[0].real(), at[1].real()});
      p.recount();
    } else if (word == "talk") ask(what[1].text(), 0);
    else ask(word, what.size() > 1 ? what[1].whole() : 0);
    listen();
    std::erase_if(heard, [](const Value& v) {  // a new level tells of itself, and may bring Root's parcel
      const std::string& said = v.list()[1].text();
      return said.starts_with("Nivel ") || said.starts_with("Un curier din Cybercity");
    });
    return std::exchange(heard, {});
  }
};
}  // namespace

TEST(Tales, EachRule) {
  const auto row = [](const Value& v, auto& r) { r = {find_kind(v.list()[0].text())->key, v.list()[1].whole(), v.list()[2].whole()}; return r; };
  const auto rows = [](const auto& all, auto number) {
    List out;
    for (const auto& r : all) out.push_back(number(r));
    return Value(out);
  };
  const std::map<std::string, std::function<Value(const Value&)>> rules{
      {"contracts.available", [&](const Value& in) {
        return rows(contracts::available(in["level"].whole()), [](const contracts::Row& r) { return List{r.kind, r.count, r.level}; });
      }},
      {"contracts.new_reward", [&](const Value& in) { contracts::Row r; return Value(contracts::new_reward(in["level"].whole(), row(in["row"], r))); }},
      {"contracts.pay", [](const Value& in) {
        const contracts::Pay p = contracts::pay_of(Contract::clean(in["c"]), in["level"].whole(), in["clean"].flag());
        return Value(List{p.xp, p.kreds, p.chips, p.cds});
      }},
      {"hunts.available", [&](const Value& in) {
        const hunts::Region region = in["region"].text() == "ro" ? hunts::RO : hunts::VALE;
        return rows(hunts::available(in["level"].whole(), region), [](const hunts::Row& r) { return List{r.kind, r.level, r.count}; });
      }},
      {"covenant.cost", [](const Value& in) { return Value(victoria::cost(in["rank"].whole())); }},
      {"covenant.rate", [](const Value& in) { return Value(victoria::rate(in["rank"].whole())); }},
      {"covenant.quest", [](const Value& in) {
        std::vector<SpawnRow> table;
        for (const Value& r : in["spawns"].list()) {
          const List& row = r.list();
          table.push_back({find_kind(row[0].text())->key, {row[1].list()[0].real(), row[1].list()[1].real()}, row[2].real(), int(row[3].whole()), int(row[4].whole())});
        }
        const victoria::Quest q = victoria::make_quest(in["i"].whole(), table.empty() ? SPAWNS : std::span<const SpawnRow>(table));
        List sites, kinds;
        for (const dvec2& s : q.sites) sites.push_back(List{whole(s.x), 0, whole(s.y)});
        for (const char* k : q.kinds) kinds.push_back(k);
        return Value(Map{
            {"id", in["i"]},
            {"level", q.level},
            {"chapter", q.chapter},
            {"title", q.title},
            {"mode", i64(q.mode)},
            {"sites", sites},
            {"kinds", kinds},
            {"reward", Covenant::REWARD},
            {"repeat", q.repeat},
        });
      }},
      {"rewards.extra", [](const Value& in) { return to_value(atlas::extra(in["activity"].text(), in["level"].whole())); }},
      {"atlas.step", [](const Value& in) {
        const Adventure& of = *std::find_if(std::begin(ADVENTURES), std::end(ADVENTURES), [&](const Adventure& a) { return in["id"].text() == a.id; });
        Atlas::Row row = Atlas::clean(Map{{of.id, in["row"]}}).of(of.id);
        const bool clear = row.step(of, in["token"].text(), in["index"].whole(), in["now"].real());
        return Value(Map{
            {"answer", clear ? "clear" : ""},
            {"clears", row.clears},
            {"best", row.best},
            {"awards", to_value(row.awards)},
            {"pending", row.pending},
            {"step", row.active.step},
        });
      }},
      {"hunts.xp", [&](const Value& in) { hunts::Row r; return Value(hunts::xp(in["level"].whole(), row(in["row"], r))); }}};
  const Value cases = *from_json(read_file("tests/cases/tales.json").text);
  for (const Value& c : cases.list())
    if (const auto rule = rules.find(c["rule"].text()); rule != rules.end()) EXPECT_EQ(to_json(rule->second(c["in"])), to_json(c["out"])) << to_json(c);
}

TEST(Tales, EachPlay) {
  const Value cases = *from_json(read_file("tests/cases/tales.json").text);
  for (const Value& c : cases.list()) {
    if (c["rule"].text() != "missions.play") continue;
    SCOPED_TRACE(c["what"].text());
    Play play(c["in"]["who"]);
    if (!c["in"]["person"].none()) play.stand(c["in"]["person"]);
    play.valley.main.clock = c["in"]["clock"].real();
    List heard, wanted;  // steps at which nothing is said are left out
    for (const Value& step : c["in"]["steps"].list())
      if (List got = play.step(step.list()); !got.empty()) heard.push_back(List{step, std::move(got)});
    for (const Value& h : c["out"]["heard"].list()) {
      List words = h["log"].list();
      if (!h["say"].none()) words.push_back(List{"tell", h["say"]});
      wanted.push_back(List{h["step"], std::move(words)});
    }
    EXPECT_TRUE(holds(heard, wanted)) << "heard  " << to_json(heard) << "\nwanted " << to_json(wanted);
    Map now = character_snapshot(play.p);
    now["at"] = c["out"]["changed"]["at"];  // where he stands is no outcome
    EXPECT_TRUE(holds(now, c["out"]["changed"])) << to_json(now) << "\nwanted " << to_json(c["out"]["changed"]);
  }
}

TEST(Tales, AnEngravedWeaponKeepsItsLockAndItsPast) {
  Play play(Map{{"level", 5}, {"equip", Map{{"weapon", "w_iron+3"}}}, {"at", List{13.5, -9}}});
  Player& p = play.p;
  p.pockets.of<Locks>().toggle("w_iron+3");
  p.pockets.of<WeaponMemory>().weapons["w_iron+3"].kills = 70;
  play.ask("prologue_choice", 1);
  const std::string weapon = p.bag.equip["weapon"];
  ASSERT_NE(weapon, "w_iron+3");
  EXPECT_TRUE(p.pockets.of<Locks>().locked(weapon));
  EXPECT_EQ(p.pockets.of<WeaponMemory>().weapons[weapon].kills, 70);
}

TEST(Tales, AWeaponOfTheChronicleWaitsForRoomInTheBag) {
  Play play(Map{{"level", 49}, {"at", List{656, -90}}, {"chronicle", Map{{"ro", Map{{"s", 10}, {"n", 0}, {"cycle", 0}, {"a", true}}}}}});
  Player& p = play.p;
  while (p.bag.give("w_iron+3")) {}
  play.step({"second"});  // the oath is sworn
  const auto waits = [&p] { return character_snapshot(p)["chronicle"]["pending"].list(); };
  ASSERT_EQ(waits().size(), 1u);
  play.step({"person", List{"n_sanziana", 1.0}});
  play.step({"talk", "chronicle_talk"});
  EXPECT_EQ(waits().size(), 1u) << "there is still no room";
  std::string& place = p.bag.inv[3];
  place.clear();
  play.step({"talk", "chronicle_talk"});
  EXPECT_EQ(place, "ex_sword_aram");
  EXPECT_TRUE(waits().empty());
  place.clear();
  play.step({"talk", "chronicle_talk"});
  EXPECT_EQ(place, "") << "given once";
}

// Runes and chips on weapons: what plain blows do now and then, and a skill that both together transform.
#include <gtest/gtest.h>
#include <set>
#include "engine/files/program.h"
#include "game/fight/effects/show.h"
#include "game/fight/hybrids/hybrids.h"
#include "game/fight/melee/melee.h"
#include "game/fight/skills/skills.h"
#include "support/direct.h"
#include "support/meadow.h"

namespace {
/// A meadow whose server tells a screen what it shows.
struct Watched : Meadow {
  Direct* server = new Direct;
  std::unique_ptr<Direct> screen = server->link();
  Calls hears{TO_SCREEN};
  std::vector<List> told;  // all of runes, in order

  Watched() {
    main.link(std::unique_ptr<Peers>(server));
    hears.on<s_fx>([this](Peer, const s_fx& fx) { if (fx.kind == "rune") told.push_back(fx.a); });
    listen();
  }
  void listen() {
    main.deliver();
    main.calls.flush();
    for (Peers::Event e; screen->next(e);) if (e.kind == Peers::Event::SAID) hears.take(e.peer, e.data);
  }
  i64 count(std::string_view what) {
    listen();
    return std::count_if(told.begin(), told.end(), [&](const List& a) { return a[0].text() == what; });
  }
  Player& bearer(const char* klass, const std::string& runes) {
    Player& p = fighter(klass);
    p.level = 30;
    p.recount();
    p.bag.equip["weapon"] = find_class(klass)->start_weapon + runes;
    run(0.2);
    return p;
  }
  Monster& post(vec3 off, std::string_view kind = "orc") {  // stands there and bears everything
    Monster& m = monster(kind, off, 30);
    m.max_hp = m.hp = 10'000'000;
    m.conditions.put(Condition::ROOTED, 1000);
    m.dmg_k = 0;
    return m;
  }
  void cast(Player& p, int slot, double then, auto each) {
    p.energy = 100;
    p.skills->pause[size_t(slot)] = 0;
    ASSERT_EQ(p.skills->use(slot), "");
    while (p.skills->under_way >= 0) run(STEP, each);
    if (std::string_view(p.skills->row(slot)->kind) == "node") p.skills->use(slot);  // the same key bursts it
    run(then, each);
  }
};
i64 lost(const Monster& m) { return m.max_hp - m.hp; }
}  // namespace

TEST(Hybrids, EachEngravingActsWithPlainBlows) {
  struct Case { const char *runes, *told; Condition lays; bool neighbour; };  // lays: COUNT for nothing that lasts
  for (const Case& c : {Case{"~fo---", "hit", Condition::BURNING, false}, {"~gh---", "hit", Condition::CHILLED, false}, {"~so---", "hit", Condition::MARKED, false}, {"~fu---", "arc", Condition::COUNT, true},
                        {"~sa---", "drain", Condition::COUNT, false}, {"~sc---", "seed", Condition::COUNT, false}, {"~--px-", "pop", Condition::COUNT, true}, {"~--gl-", "glitch", Condition::COUNT, false},
                        {"~--la-", "beam", Condition::COUNT, true}, {"~--vi-", "infect", Condition::POISONED, true}}) {
    SCOPED_TRACE(c.runes);
    Watched meadow;
    Player& p = meadow.bearer("razboinic", c.runes);
    Monster &foe = meadow.post({0, 0, 1.5f}), &other = meadow.post({0, 0, 3});
    meadow.step();
    p.hp = p.max_hp / 2;
    i64 gave = 0;
    bool laid = false;
    for (int i = 0; i < 60 && !(meadow.count(c.told) && (laid || c.lays == Condition::COUNT)); ++i) {
      gave -= p.hp;
      hybrids::plain_blow(p, foe, 100);
      gave += p.hp;
      laid |= c.lays != Condition::COUNT && foe.conditions.on(c.lays);
      meadow.run(0.4);
    }
    EXPECT_GE(meadow.count(c.told), 1);
    EXPECT_TRUE(laid || c.lays == Condition::COUNT);
    meadow.run(1.1);  // poison bites each second
    EXPECT_EQ(lost(other) > 0, c.neighbour);
    EXPECT_EQ(gave > 0, std::string_view(c.told) == "drain") << "each blow gives back";
  }
}

TEST(Hybrids, TheMoonAndStarterRunesRest) {
  Watched meadow;
  Player& p = meadow.bearer("razboinic", "~sc---");
  Monster& foe = meadow.post({0, 0, 1.5f});
  for (int i = 0; i < 40; ++i) hybrids::plain_blow(p, foe, 100);
  EXPECT_EQ(meadow.count("seed"), 1);
  p.bag.equip["weapon"] = find_class("razboinic")->start_weapon + std::string("~lu---");
  foe.conditions.end(Condition::ROOTED);
  for (int i = 0; i < 200; ++i) hybrids::plain_blow(p, foe, 100);
  const double held = foe.conditions[Condition::ROOTED].left;
  EXPECT_GT(held, 0);
  meadow.run(1);
  for (int i = 0; i < 200; ++i) hybrids::plain_blow(p, foe, 100);
  EXPECT_LT(foe.conditions[Condition::ROOTED].left, held) << "for three seconds nobody holds it again";
}

TEST(Hybrids, EveryClassHasItsSkillsTransformed) {
  struct Case { const char* klass; std::vector<int> slots; };
  constexpr std::pair<const char*, const char*> CHIPS[] = {{"px", "px_rain"}, {"gl", "gl_echo"}, {"la", "la_beams"}, {"vi", "vi_mark"}};
  Watched meadow;
  for (const Case& c : {Case{"razboinic", {0, 1, 2}}, {"vanator", {0, 1, 2}}, {"mag", {0, 1, 2}}, {"ocrotitor", {2, 3}}, {"asasin", {0, 1}}, {"hacker", {0, 1, 2}}})
    for (const int slot : c.slots)
      for (const auto& [chip, told] : CHIPS) {
        SCOPED_TRACE(phrase("%s %d %s", std::string(c.klass), slot, std::string(chip)));
        Player& p = meadow.bearer(c.klass, std::string("~gh") + chip + std::to_string(slot));
        EXPECT_EQ(hybrids::open_slots(p), c.slots);
        EXPECT_EQ(hybrids::chosen(p), slot);
        Monster &foe = meadow.post({0, 0, 1.6f}), &other = meadow.post({1.5f, 0, 2.4f});
        meadow.step();
        meadow.listen();
        meadow.told.clear();
        bool chilled = false;
        meadow.cast(p, slot, 2.2, [&] { chilled |= foe.conditions.on(Condition::CHILLED); });
        EXPECT_TRUE(chilled);
        if (std::string_view(chip) == "vi") EXPECT_GE(meadow.count(told), 1);
        else EXPECT_EQ(meadow.count(told), 1) << "once for each use, however often it strikes";

        meadow.run(7);  // nobody is sick any more
        meadow.listen();
        meadow.told.clear();
        meadow.cast(p, c.slots[size_t(slot == c.slots[0])], 0.5, [] {});
        meadow.listen();
        EXPECT_TRUE(meadow.told.empty()) << "another skill stays plain, not " << meadow.told[0][0].text();
        for (Monster* m : {&foe, &other}) m->sleep();
        meadow.main.players.let_go(p);
      }
}

TEST(Hybrids, AnInfectionBitesEachSecondAndEndsWithItsBearer) {
  Watched meadow;
  Player& p = meadow.bearer("razboinic", "~fuvi0");
  Monster& foe = meadow.post({0, 0, 1.5f});
  const hybrids::Carried by{hybrids::Carried::HYBRID, 1, "smash", 0};
  hybrids::skill_struck(p, {{foe, 1000}}, foe.position(), 2, by);
  int bites = 0;
  i64 before = lost(foe);
  meadow.run(6, [&] {
    bites += lost(foe) != before;
    before = lost(foe);
  });
  EXPECT_EQ(bites, 3) << "of four seconds";
  hybrids::skill_struck(p, {{foe, 1000}}, foe.position(), 2, by);
  Monster& other = meadow.post({1, 0, 2});
  foe.fall(p);
  meadow.run(4);
  EXPECT_EQ(lost(other), 0);
  meadow.main.monsters.let_go(foe);
  meadow.run(1);
}

/// Each line of cases/hybrids.json is a weapon, its foes and what strikes them: whom it harmed, what it laid on them, what screens saw.
TEST(Hybrids, WorkedCases) {
  const auto near = [](double a, double b) { return std::abs(a - b) < 0.02; };
  const Value cases = *from_json(read_file("tests/cases/hybrids.json").text);
  for (const Value& c : cases.list()) {
    SCOPED_TRACE(c["what"].text());
    const Value& in = c["in"];
    Watched meadow;
    Player& p = meadow.bearer("razboinic", "~" + (in["weapon"].list()[0].text() + "--").substr(0, 2) + (in["weapon"].list()[1].text() + "--").substr(0, 2) + "0");
    meadow.main.clock = 100;
    std::map<std::string, Fighter*> foes;
    for (const Value& f : in["foes"].list()) {
      const List& at = f["at"].list();
      const vec3 off(float(at[0].real()), float(at[1].real()), float(at[2].real()));
      foes[f["id"].text()] = f["player"].flag() ? static_cast<Fighter*>(&meadow.fighter("razboinic", off)) : &meadow.post(off, "meteor");
    }
    for (u64 seed = 0;; ++seed) {  // whose draws are those of the case
      Random chance(seed);
      meadow.main.chance = chance;
      if (std::all_of(in["draws"].list().begin(), in["draws"].list().end(), [&](const Value& d) { return near(chance.real(), d.real()); })) break;
    }
    meadow.listen();
    for (size_t i = 0; i < in["steps"].list().size(); ++i) {
      const List& step = in["steps"].list()[i].list();
      const std::string& what = step[0].text();
      std::map<std::string, i64> had;
      for (auto& [id, f] : foes) {
        had[id] = f->hp;
        f->conditions.clear();
        f->stagger = 0;
      }
      meadow.told.clear();
      if (what == "plain") hybrids::plain_blow(p, *foes[step[1].text()], step[2].whole());
      else if (what == "clock") meadow.main.clock = step[1].real();
      else if (what == "tick") hybrids::run(p, step[1].real());
      else if (what == "dies") foes[step[1].text()]->monster()->sleep();
      else {
        std::vector<hybrids::Struck> hits;
        for (const Value& h : step[1].list()) hits.push_back({*foes[h.list()[0].text()], h.list()[1].whole()});
        const List& at = step[2].list();
        hybrids::skill_struck(p, hits, meadow.at({float(at[0].real()), 0, float(at[2].real())}), step[3].real(),
                              {hybrids::Carried::HYBRID, step[4].whole(), step[5].text().c_str(), int(step[6].whole())});
      }
      meadow.listen();
      std::set<std::string> got, wanted;
      for (auto& [id, f] : foes) {
        const Conditions& on = f->conditions;
        if (f->hp < had[id] && f->alive()) got.insert(phrase("damage %s %d", id, had[id] - f->hp));
        if (on.on(Condition::ROOTED)) got.insert(phrase("root %s %.1f", id, on[Condition::ROOTED].left));
        if (on.on(Condition::CHILLED)) got.insert(phrase("chill %s %.1f", id, on[Condition::CHILLED].left));
        if (on.on(Condition::BURNING)) got.insert(phrase("burn %s %.1f %d", id, on[Condition::POISONED].left, whole(on.power(Condition::POISONED))));
        if (f->stagger > 0.5) got.insert(phrase("daze %s %.1f", id, f->stagger));
      }
      for (const List& told : meadow.told) got.insert(told[0].text() == "px_rain" ? phrase("px_rain %d", told[3].list().size()) : told[0].text());
      for (const Value& w : c["out"].list()[i].list()) {
        const List& e = w.list();
        if (e[0].text() == "report") wanted.insert(e[1].text() == "px_rain" ? phrase("px_rain %d", e[2].whole()) : e[1].text());
        else if (e[0].text() == "damage") wanted.insert(phrase("damage %s %d", e[1].text(), e[2].whole()));
        else if (e[0].text() == "burn") wanted.insert(phrase("burn %s %.1f %d", e[1].text(), e[2].real(), e[3].whole()));
        else wanted.insert(phrase("%s %s %.1f", e[0].text(), e[1].text(), e[2].real()));
      }
      EXPECT_EQ(got, wanted) << "step " << i;
    }
  }
}

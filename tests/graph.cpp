// What solved challenges earn in the Academy's graph: nodes, levels, and powers that work in the game. Each worked case is a line of
// cases/academy.json.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "game/academy/graph/graph.h"
#include "game/academy/graph/messages.h"
#include "game/academy/powers/powers.h"
#include "game/fight/fights.h"
#include "game/land/district/place.h"
#include "game/people/player/party.h"
#include "game/people/player/perks.h"
#include "support/valley.h"

namespace {
template <class F> void each(const char* rule, F f) {
  static const Value cases = *from_json(read_file("tests/cases/academy.json").text);
  int count = 0;
  for (const Value& c : cases.list()) {
    if (c["rule"].text() != rule) continue;
    SCOPED_TRACE(phrase("%s: %s", rule, c["what"].text()));
    f(c["in"], c["out"]);
    ++count;
  }
  EXPECT_GT(count, 0) << rule;
}
template <class T> T as(const Value& v) {
  T t{};
  from_value(v, t);
  return t;
}
using Six = graph::Each<i64>;
using Names = std::vector<std::string>;
}  // namespace

TEST(GraphCases, Levels) {
  each("graph.need", [](const Value& in, const Value& out) { for (i64 k = 1; k <= 4; ++k) EXPECT_EQ(graph::need(in["tot"].whole(), k), out.list()[size_t(k - 1)].whole()) << k; });
  each("graph.base_level", [](const Value& in, const Value& out) { EXPECT_EQ(graph::base_level(in["sol"].whole(), in["tot"].whole()), out.whole()); });
  each("graph.levels", [](const Value& in, const Value& out) {
    const graph::Levels l = graph::levels(as<Standing>(in["standing"]), in["now"].whole());
    EXPECT_EQ(l.lv, as<Six>(out["lv"]));
    EXPECT_EQ(l.base, as<Six>(out["base"]));
    EXPECT_EQ(l.fresh, as<graph::Each<bool>>(out["fresh"]));
    EXPECT_EQ(l.sol, as<Six>(out["sol"]));
    EXPECT_EQ(l.tot, as<Six>(out["tot"]));
    EXPECT_EQ(l.slots, out["slots"].whole());
  });
  each("graph.active", [](const Value& in, const Value& out) { EXPECT_EQ(graph::active(as<Six>(in["lv"]), as<Names>(in["eq"]), in["slots"].whole()), as<Names>(out)); });
}

TEST(GraphCases, Nodes) {
  each("graph.nodes", [](const Value&, const Value& out) {
    Names ids;
    for (const graph::Node& n : graph::nodes()) ids.push_back(n.id);
    EXPECT_EQ(ids, as<Names>(out));
  });
  each("graph.node", [](const Value& in, const Value& out) {
    const graph::Node& n = graph::nodes().at(size_t(graph::find(in["id"].text())));
    Names links;
    for (const int to : n.links) links.push_back(graph::nodes()[size_t(to)].id);
    EXPECT_EQ(n.branch, out["zone"].whole());
    EXPECT_EQ(n.name, out["name"].text());
    EXPECT_EQ(n.about, out["desc"].text());
    EXPECT_EQ(n.icon, out["icon"].text());
    EXPECT_EQ(n.tier, out["tier"].whole());
    EXPECT_EQ(links, as<Names>(out["links"]));
  });
  each("graph.eval", [](const Value& in, const Value& out) {
    const graph::State state = graph::eval(as<Standing>(in["standing"]));
    for (auto& [id, expected] : out.map()) {
      const graph::Progress& p = state.at(size_t(graph::find(id)));
      EXPECT_EQ((std::vector<i64>{p.done, p.have, p.need}), as<std::vector<i64>>(expected)) << id;
    }
  });
}

TEST(Graph, WhatWasEarnedStays) {
  const size_t bridge = size_t(graph::find("bridge.0"));
  graph::State state = graph::eval({});
  EXPECT_EQ(state[bridge], (graph::Progress{false, 0, 2}));
  state = graph::latch(state, Names{"bridge.0", "no such node"});
  EXPECT_EQ(state[bridge], (graph::Progress{true, 2, 2}));
  EXPECT_EQ(graph::done_count(state), 1);
}

TEST(GraphCases, Powers) {
  each("powers.choose", [](const Value& in, const Value& out) {
    Names eq = as<Names>(in["eq"]);
    const Names before = eq;
    const std::string told = powers::choose(eq, in["verb"].text(), in["id"].text(), {.lv = as<Six>(in["lv"]), .slots = in["slots"].whole()}, in["near_terminal"].flag());
    EXPECT_EQ(to_json(List{to_value(eq), eq != before, told}), to_json(out));
  });
  each("powers.active", [](const Value& in, const Value& out) {
    EXPECT_EQ(powers::working({.eq = as<Names>(in["eq"])}, graph::levels(as<Standing>(in["standing"]), in["now"].whole()), in["level"].whole()), as<Names>(out));
  });
  each("powers.jump", [](const Value& in, const Value& out) {
    EXPECT_EQ(powers::no_jump(in["now"].whole(), in["last"].whole(), in["in_d77"].flag(), in["dead"].flag(), in["since_hurt"].real()), out.text());
  });
  each("powers.pin", [](const Value& in, const Value& out) { EXPECT_EQ(powers::pin_at(in["arg"].text()).has_value(), out.list()[2].whole() > 0); });
  each("powers.report", [](const Value& in, const Value& out) {
    std::deque<Wounds::Taken> log;
    for (const Value& blow : in["log"].list()) log.push_back({blow.list()[0].real(), blow.list()[1].text(), blow.list()[2].text(), blow.list()[3].whole()});
    const s_power_report r = powers::report(log, in["now"].real());
    List rows;
    for (const auto& [by, blows, word, damage] : r.rows) rows.push_back(List{by, blows, word, damage});
    EXPECT_EQ(to_json(List{rows, r.total}), to_json(out));
  });
  EXPECT_EQ(powers::pin_at("123.4,-56.7"), vec2(123.4, -56.7));
}

namespace {
struct Academy : Valley {  // whoever looks at his graph has a standing for trials
  Academy() : Valley({"--server", "--nomobs", "--graphdemo"}) {}
  void until(auto holds) {
    for (int i = 0; i < 20'000 && !holds(); ++i) {
      run(0.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(holds());
  }
  template <Message M> void ask(const Player& p, const M& m) {
    Calls calls{TO_SCREEN};
    calls.through(screens.at(&p).get());
    calls.send(SERVER, m);
    calls.flush();
    run(0.02);
  }
  /// He stands at a terminal with these powers.
  void choose(Player& p, const Names& keys) {
    ask(p, c_graph{});
    until([&] { return !main.services.need<Standings>().of(p).solved.empty(); });
    p.put(vec3(district::world(district::terminal_at(0))));
    for (const std::string& key : keys) {
      ask(p, c_power{"eq", key});
      run(1);
    }
  }
};
}  // namespace

TEST(Powers, WorkFromLevel40AndForWhoIsAway) {
  Academy a;
  Player& ana = a.comes("ana");
  ana.level = 39;
  a.choose(ana, {"web2", "net1", "osint1"});
  EXPECT_FALSE(has_perk(ana, "web2"));
  EXPECT_EQ(a.told<s_graph>(ana).back().pw.chosen, (Names{"for1", "web2", "net1"}));  // three slots
  ana.level = 40;
  a.main.fights->rose(ana);
  EXPECT_TRUE(has_perk(ana, "web2"));
  EXPECT_EQ(a.told<s_powers>(ana).back().active, (Names{"for1", "web2", "net1"}));
  a.until([&] { return has_perk(a.main, "ana", "web2"); });  // so the market asks of a seller, whoever is here
  EXPECT_FALSE(has_perk(a.main, "ana", "web3"));

  a.ends(a.main.services.need<Standings>().change("ana", [](Standing& s) { s.totals[0] = 100; }));  // new challenges stop a power
  a.until([&] { return !has_perk(ana, "web2"); });
  a.ask(ana, c_power{"eq", "osint1"});
  EXPECT_EQ(a.told<s_graph>(ana).back().pw.chosen, (Names{"for1", "net1", "osint1"}));  // whose slot is free

  a.main.data.wait();
  Player& again = a.comes("ana");
  again.level = 40;
  a.until([&] { return has_perk(again, "osint1"); });
}

TEST(Powers, ADeathIsExplainedAndAGroupSeesItself) {
  Academy a;
  Player& ana = a.comes("ana");
  ana.level = 40;
  a.choose(ana, {"net1", "net2"});
  ana.wounds->log = {{a.main.clock, "Lup cenușiu", "bite", 20}, {a.main.clock, "Lup cenușiu", "bite", 30}};
  a.main.fights->player_fell(ana, nullptr);
  EXPECT_EQ(a.told<s_power_report>(ana).at(0).rows, (std::vector<s_power_report::Row>{{"Lup cenușiu", 2, "mușcături", 50}}));
  a.main.fights->player_fell(ana, nullptr);
  EXPECT_TRUE(a.told<s_power_report>(ana).empty());  // one death, one report

  Player &dan = a.comes("dan"), &eva = a.comes("eva");
  for (Player* p : {&ana, &dan}) p->pockets.of<Party>().number = 1;
  a.ask(ana, c_power{"pin", "10.5,-20.0"});
  const s_power_mark mark = a.told<s_power_mark>(dan).at(0);
  EXPECT_EQ(mark.key, "pin:ana");
  EXPECT_EQ(mark.at, vec2(10.5, -20));
  EXPECT_TRUE(a.told<s_power_mark>(eva).empty());
  a.run(2.1);
  const auto seen = a.told<s_power_group>(ana).at(0).members;
  ASSERT_EQ(seen.size(), 1);
  EXPECT_EQ(seen[0].name, "dan");
  EXPECT_TRUE(a.told<s_power_group>(dan).empty());  // who lacks the power
}

TEST(Powers, OneJumpsBackToThePlazaOnceInTenMinutes) {
  Academy a;
  Player& ana = a.comes("ana");
  ana.level = 40;
  a.choose(ana, {});
  a.ends(a.main.services.need<Standings>().change("ana", [](Standing& s) { s.totals[2] = 3; }));  // all of the branch is solved
  a.choose(ana, {"net3"});
  const dvec3 far = district::world({200, 100});
  for (const bool jumps : {true, false}) {
    ana.put(vec3(far));
    a.ask(ana, c_power{"jump", ""});
    EXPECT_EQ(district::near_terminal(ana.position(), 5) >= 0, jumps);
  }
  EXPECT_GT(a.told<s_graph>(ana).back().pw.jump_left, 590);
}

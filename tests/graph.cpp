// What solved challenges earn in the Academy's graph: nodes, levels and powers. Each worked case is a line of cases/academy.json.
#include <gtest/gtest.h>
#include "engine/files/program.h"
#include "game/academy/graph/graph.h"
#include "game/academy/standing/standing.h"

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

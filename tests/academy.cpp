// Each line of cases/academy.json that is about the Academy is a rule: what goes in and what comes out.
#include <gtest/gtest.h>
#include "engine/files/store.h"
#include "game/academy/standing/standing.h"
#include "support/valley.h"

TEST(Academy, EachCase) {
  const Value cases = *from_json(read_file("tests/cases/academy.json").text);
  const auto standing = [](const Value& v) {
    Standing s;
    from_value(v, s);
    return s;
  };
  const std::map<std::string, std::function<Value(const Value& in, const Value& out)>> rules{
      {"graph.zone_of", [](const Value& in, const Value&) { return Value(academy::branch_of(in["category"].text())); }},
      {"standing.rank_of", [](const Value& in, const Value&) {
        const academy::Rank r = academy::rank_of(in["points"].whole(), in["solved"].whole());
        return Value(List{r.index, r.name, r.from, r.next});
      }},
      {"standing.label_of", [&](const Value& in, const Value&) { return Value(academy::label_of(standing(in["standing"]), in["now"].whole())); }},
  };
  std::map<std::string, int> replayed;
  for (const Value& c : cases.list()) {
    const auto rule = rules.find(c["rule"].text());
    if (rule == rules.end()) continue;
    ++replayed[rule->first];
    EXPECT_EQ(to_json(rule->second(c["in"], c["out"])), to_json(c["out"])) << to_json(c);
  }
  EXPECT_EQ(replayed.size(), rules.size());
}

TEST(Academy, AStandingOutlastsItsPlayersAndTellsNewNodes) {
  Valley v;
  Standings& standings = *v.main.services.find<Standings>();
  standings.earns = [](const Standing& s) { return s.solved.empty() ? std::vector<std::string>() : std::vector<std::string>{"core", "web.first"}; };
  std::vector<std::string> told;
  standings.earned.add(0, [&](Player& p, const std::string& node) { told.push_back(p.account + " " + node); });
  Player& ana = v.comes("ana");
  for (const char* slug : {"a", "b"}) EXPECT_TRUE(v.ends(standings.change("ana", [slug](Standing& s) { s.solved.push_back(slug); })));
  EXPECT_EQ(told, (std::vector<std::string>{"ana core", "ana web.first"}));
  EXPECT_EQ(standings.of(ana).solved.size(), 2);
  Player& later = v.comes("ana");
  for (int i = 0; i < 1000 && standings.of(later).solved.empty(); ++i) v.run(0.02);
  EXPECT_EQ(standings.of(later).nodes, (std::vector<std::string>{"core", "web.first"}));
}

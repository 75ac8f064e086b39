// Each line of cases/camps.json is a rule of herds and camps: what goes in and what comes out.
#include "game/camps/camp/camp.h"
#include <gtest/gtest.h>
#include "engine/base/record.h"
#include "engine/files/store.h"

TEST(Camps, EachCase) {
  const Value cases = *from_json(read_file("tests/cases/camps.json").text);
  const auto beast = [](const Value& v) {
    Caught c;
    from_value(v, c);
    return c;
  };
  const std::map<std::string, std::function<Value(const Value& in, const Value& out)>> rules{
      {"herd.clean", [](const Value& in, const Value& out) { return Herd::clean(in.list()[0]).written() == Herd::clean(out).written() ? out : Value(); }},
      {"stars.need", [](const Value& in, const Value&) { return Value(herd::need(in.list()[0].whole())); }},
      {"stars.duty", [&](const Value& in, const Value&) { return Value(beast(in.list()[0]).working()); }},
      {"stars.grow", [&](const Value& in, const Value& out) {
        Caught c = beast(in["entry"]);
        const i64 levels = c.grow(in["points"].whole(), in["cap"].whole());
        return levels == out["answer"].whole() && c.level == out["entry"]["l"].whole() && c.points == out["entry"]["x"].whole() ? out : Value(c.points);
      }},
      {"stars.fodder", [&](const Value& in, const Value&) {
        const Herd herd = Herd::clean(in["herd"]);
        std::vector<Piece> layout;
        from_value(in["layout"], layout);
        return to_value(herd.fodder(*herd.find(in["entry"].whole()), camps::busy(layout)));
      }},
      {"camps.budget", [](const Value& in, const Value&) { return Value(camps::budget(in.list()[0].whole())); }},
      {"camps.cost", [&](const Value& in, const Value&) { return Value(camps::cost(beast(in.list()[0]))); }},
      {"camps.pay", [](const Value& in, const Value&) { return Value(camps::pay(in.list()[0].whole(), in.list()[1].whole())); }},
      {"camps.tribute_full", [](const Value& in, const Value&) { return Value(camps::tribute_full(in.list()[0].whole(), in.list()[1].whole())); }},
      {"camps.clean_layout", [](const Value& in, const Value& out) {
        std::vector<Piece> raw, wanted;
        from_value(in["raw"], raw);
        from_value(out["answer"]["layout"], wanted);
        const camps::Clean clean = camps::clean(raw, Herd::clean(in["herd"]), in["level"].whole());
        return clean.layout == wanted && clean.why == out["answer"]["why"].text() ? out : to_value(clean.layout);
      }},
      {"camps.accrue", [](const Value& in, const Value& out) {
        Camp camp;
        from_value(in["record"], camp);
        camp.count_tribute(in["now"].whole());
        return camp.vault == out["record"]["vault"].whole() && camp.t == out["record"]["t"].whole() ? out : Value(camp.vault);
      }}};
  for (const Value& c : cases.list())
    if (const auto rule = rules.find(c["rule"].text()); rule != rules.end()) EXPECT_EQ(to_json(rule->second(c["in"], c["out"])), to_json(c["out"])) << to_json(c);
}

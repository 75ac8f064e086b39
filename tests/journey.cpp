// The journey log: what whoever runs a server can read of his players' roads, and what not.
#include <gtest/gtest.h>
#include "game/fight/fights.h"
#include "game/hub/journey/journey.h"
#include "game/hub/rounds.h"
#include "engine/base/clock.h"
#include "support/valley.h"

namespace {
std::vector<Value> lines_of(Valley& v) {
  v.main.services.need<Rounds>().ends();
  v.main.data.wait();
  std::vector<Value> all;
  const std::string text = read_file(v.folder.path / "stats" / ("main-" + date_text(utc_date(unix_seconds())).substr(0, 10) + ".jsonl")).text;
  for (const std::string_view line : split(text, '\n')) if (!line.empty()) all.push_back(from_json(line).value_or(Value()));
  return all;
}
}  // namespace

TEST(Journey, EachMomentIsALineWithoutNames) {
  EXPECT_EQ(Journey::hidden_id("0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f0f", "Ana", 2), "8ea3630e0fd189e4");
  Valley v;
  Player& ana = v.comes("ana", {-1, 40});
  ana.xp = 0;
  journey(ana, "quest", {{"i", 3}, {"lv", 99}});
  journey_first(ana, "card", {{"tier", 2}});
  journey_first(ana, "card", {{"tier", 1}});  // no longer the first
  v.main.fights->player_fell(ana, nullptr);
  Player& bot = v.main.players.join(std::make_unique<Player>(v.main, Role::SERVER, -7));
  v.main.fights->rose(bot);

  const std::vector<Value> all = lines_of(v);
  const std::string id = Journey::hidden_id(trim(read_file(v.folder.path / "stats/salt").text), "ana", 0);
  ASSERT_EQ(all.size(), 3u);
  const std::string rest = phrase(R"("c":"%s","lv":1,"k":"razboinic","at":"vale@-1,1","xp":0.0)", id);
  const auto line = [&](size_t i) { const std::string text = to_json(all[i]); return text.substr(text.find("\"e\"")); };
  EXPECT_EQ(line(0), R"("e":"quest",)" + rest + R"(,"i":3})");
  EXPECT_EQ(line(1), R"("e":"first",)" + rest + R"(,"what":"card","tier":2})");
  EXPECT_EQ(line(2), R"("e":"death",)" + rest + R"(,"by":"?"})");

  Main again{{"--server", "--nomobs"}, v.folder.path};  // the next program of this folder still knows what he has done
  again.build();
  ASSERT_EQ(again.serve(std::make_unique<Direct>()), "");
  Player& later = again.players.join(std::make_unique<Player>(again, Role::SERVER, 900));
  later.account = "ana";
  journey_first(later, "card");
  again.services.need<Rounds>().ends();
  again.data.wait();
  EXPECT_EQ(lines_of(v).size(), 3u);
}

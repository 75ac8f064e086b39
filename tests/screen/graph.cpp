// The Academy's graph and its powers, as a player meets them.
#include <gtest/gtest.h>
#include "game/academy/graph/screen/power_sheet.h"
#include "game/land/district/place.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"

TEST(PowerSheet, EachCase) {
  const Value cases = *from_json(read_file("tests/cases/academy.json").text);
  const auto now = [](const Value& in) {
    s_graph::Powers pw;
    from_value(in, pw.levels);
    from_value(in, pw);
    pw.chosen = pw.active;
    return pw;
  };
  const std::map<std::string, std::function<Value(const Value&)>> rules{
      {"power_sheet.chip", [&](const Value& in) { return Value(PowerSheet::state(now(in), *graph::power(in["id"].text()))); }},
      {"power_sheet.status", [](const Value& in) { return Value(PowerSheet::status(in["sol"].whole(), in["tot"].whole(), in["lv"].whole())); }},
      {"power_sheet.jump_label", [](const Value& in) { return Value(PowerSheet::jump(in["left"].whole())); }},
      {"power_sheet.button", [&](const Value& in) {
        const PowerSheet::Action a = PowerSheet::action(now(in), *graph::power(in["id"].text()));
        return Value(List{a.words, a.can, a.why_not, a.verb});
      }},
  };
  int replayed = 0;
  for (const Value& c : cases.list())
    if (const auto rule = rules.find(c["rule"].text()); rule != rules.end()) {
      ++replayed;
      EXPECT_EQ(to_json(rule->second(c["in"])), to_json(c["out"])) << to_json(c["in"]);
    }
  EXPECT_GT(replayed, 8);
}

TEST(GraphWindow, APowerGoesIntoASlotAndEscapeGoesBackStepByStep) {
  Home home({"--login=Ana:parola12", "--register"}, 1280, 720, {"--server", "--nomobs", "--graphdemo", "--testlevel=45"});
  ASSERT_TRUE(home.in_world());
  Player& ana = *home.server.players.begin();
  ana.put(vec3(district::world(district::terminal_at(0))));
  home.key(KEY_F3);
  ASSERT_TRUE(home.screen->windows->is_open("graph"));
  home.press("Puteri");
  ASSERT_TRUE(home.sees("web1"));
  home.press("web1");
  const auto works = [&] { return has_perk(ana, "web1"); };
  EXPECT_TRUE(home.until([&] {
    if (!works()) home.press("act");
    home.frame(60);
    return works();
  }));
  home.key(KEY_ESCAPE);
  EXPECT_FALSE(home.ui->find("web1"));
  EXPECT_TRUE(home.screen->windows->is_open("graph"));
  home.key(KEY_ESCAPE);
  EXPECT_FALSE(home.screen->windows->is_open("graph"));
}

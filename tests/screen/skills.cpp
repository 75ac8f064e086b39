// What a player's keys and clicks make of a fight, from his window to the server.
#include <gtest/gtest.h>
#include "game/fight/monster/monster.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/screen/help.h"
#include "game/fight/skills/skills.h"
#include "game/fight/skills/subclasses.h"
#include "game/things/bag/report.h"
#include "game/ui/windows/screen/windows.h"
#include "support/home.h"
#include "support/person.h"

TEST(Skills, KeysUseThemAndAClickPicksTheFoe) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Player& there = *p.server.players.begin();
  p.frame(60);
  const auto use = [&](char key) {
    there.energy = 100;
    p.key(Key(key));
    return p.until([&] { return there.skills->under_way == key - '1'; }, 1);
  };
  EXPECT_TRUE(use('4'));
  EXPECT_TRUE(p.until([&] { return there.skills->under_way < 0; }));
  EXPECT_FALSE(use('6')) << "he follows no path yet";
  there.set_path("furie");
  tell_bag(there);
  p.frame(10);
  EXPECT_TRUE(use('5')) << "his screen has heard of the path";

  Monster* found = nullptr;
  for (Monster& m : p.server.monsters) if (!found && std::string_view(m.kind->key) == "wolf") found = &m;
  ASSERT_TRUE(found);
  Monster& wolf = *found;
  const vec3 feet = p.server.world.ground.on_ground(wolf.position() + vec3(0, 0, 5), 0.1);
  there.max_hp = there.hp = 1'000'000;
  for (Main* m : {&p.server, &p.screen->main}) for (Player& he : m->players) he.put(feet);
  const auto seen = [&] { return p.screen->fight->mobs.find(wolf.number); };
  ASSERT_TRUE(p.until([&] { return bool(seen() && seen()->shown()); }));
  const vec3 way = seen()->at - p.screen->drawn_at;
  p.screen->rig.yaw = std::atan2(-way.x, -way.z) + 0.4;  // he doesn't stand before it
  p.frame(30);
  const auto at = p.screen->view.project(seen()->at + vec3(0, 0.5f, 0));
  ASSERT_TRUE(at);
  p.press(*at);
  EXPECT_TRUE(p.until([&] { return there.target.get() == &wolf; }, 1));

  p.screen->windows->open("help");
  p.frame(2);
  p.key(KEY_ESCAPE);
  EXPECT_TRUE(p.until([&] { return !there.target.get(); }, 1));
  EXPECT_FALSE(p.ui->find("Da, ies"));
  EXPECT_TRUE(p.screen->windows->is_open("help")) << "the first Escape lets go of the foe";
  p.key(KEY_ESCAPE);
  EXPECT_FALSE(p.screen->windows->is_open("help"));
}

TEST(Skills, TheBarCountsWhatTheServerCounts) {
  Home p({"--login=Ana:parola1", "--register", "--remember"});
  ASSERT_TRUE(p.in_world());
  const auto there = [&]() -> Player& { return *p.server.players.begin(); };
  const SkillBar& bar = p.screen->fight->skills;
  p.frame(60);
  there().skills->pause[3] = 20;  // the server stood still for a while, and the bar did not
  p.key(Key('4'));
  p.frame(5);
  EXPECT_NEAR(bar.waits(3), there().skills->pause[3], 0.2);
  EXPECT_GT(bar.waits(3), 19);

  p.peers->drop(p.screen->player->id);  // he comes back by himself, and nothing of it is known there
  p.frame(60 * 3);
  p.link();
  ASSERT_TRUE(p.until([&] { return p.server.people() == 1; }));
  p.frame(5);
  EXPECT_NEAR(bar.waits(3), there().skills->pause[3], 0.2);
}

TEST(Skills, HelpLinesTellTheirOwnNumbers) {
  std::vector<const SkillRow*> all;
  for (const ClassRow& c : CLASSES) for (const SkillRow& s : skills_of(c)) all.push_back(&s);
  for (const PathRow& p : PATHS) for (const SkillRow& s : p.skills) all.push_back(&s);
  for (const SubclassRow& b : SUBS) for (const SkillRow& s : b.skills) all.push_back(&s);
  for (const char* language : {"--lang=ro", "--lang=en"}) {
    Person p(640, 480, {language});
    for (const SkillRow* s : all) {
      const std::string line = help_of(*p.ui, *s);
      EXPECT_EQ(line.find_first_of("{}"), std::string::npos) << line;
      EXPECT_EQ(line.find(" 0 "), std::string::npos) << line;
      EXPECT_EQ(p.ui->L.on, p.ui->t(s->tip) != s->tip) << line;
    }
  }
}

TEST(Skills, APathAndASubclassAreChosenByTwoPresses) {
  Home p({"--login=Ana:parola1", "--register"});
  ASSERT_TRUE(p.in_world());
  Player& there = *p.server.players.begin();
  there.level = 25;
  there.kreds = 1'000'000;
  there.recount();
  const vec3 smith = p.server.world.ground.on_ground({-11, 0, 7.8f});
  for (Main* m : {&p.server, &p.screen->main}) for (Player& he : m->players) he.put(smith);
  ASSERT_TRUE(p.until([&] { return p.screen->player->level == 25; }));
  p.key(Key('J'));
  p.frame(2);
  p.press("Furia");
  p.frame(20);
  EXPECT_EQ(there.growth.path, "") << "the first press only asks";
  p.press("Furia");
  ASSERT_TRUE(p.until([&] { return p.screen->player->growth.path == "furie"; }));
  p.frame(2);
  EXPECT_TRUE(p.press("other path"));
  p.frame(20);
  EXPECT_EQ(there.growth.path, "furie") << "a third click buys no other one";

  p.key(Key('U'));
  p.frame(2);
  EXPECT_FALSE(p.screen->windows->is_open("skills"));
  for (const char* card : {"Hackerul", "Hackerul", "Secerătorul", "Evocatorul", "Evocatorul"}) {
    p.press(card);
    p.frame(5);
  }
  ASSERT_TRUE(p.until([&] { return p.screen->player->growth.subclass == "evocator"; }));
  p.frame(2);
  p.press("plus 7");
  EXPECT_TRUE(p.until([&] { return p.screen->player->growth.sk_lv[6] == 2; }));
  p.key(Key('R'));
  EXPECT_TRUE(p.until([&] { return there.conditions.on(Condition::SPIRIT); }));
}

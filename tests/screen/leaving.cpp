// The way out of the game, and the log that a run leaves behind.
#include <gtest/gtest.h>
#include "game/door/door.h"
#include "game/door/screen/quit_window.h"
#include "game/hub/guard/guard.h"
#include "game/hub/screen/engine_log.h"
#include "support/home.h"

TEST(Leaving, AsksCountsAndIsStoppedByAFight) {
  Home p({"--login=Ana:parola1", "--register"});
  const auto close = [&] {
    p.window->put({.kind = Event::CLOSE});
    p.frame(2);
  };
  ASSERT_TRUE(p.in_world());
  p.screen->quit_window->reasons.add([] { return std::optional(QuitWindow::Reason{"Titanul e treaz chiar acum."}); });
  p.frame(60);
  const dvec3 before = p.screen->player->motion.body.position;
  close();
  ASSERT_TRUE(p.sees("Da, ies"));
  p.window->put_key(Key('W'), true);
  p.frame(30);
  p.window->put_key(Key('W'), false);
  EXPECT_LT(length(p.screen->player->motion.body.position - before), 0.1) << "the keys are the window's";
  p.key(KEY_ENTER);  // stays
  EXPECT_FALSE(p.ui->find("Da, ies"));

  close();
  p.press("Da, ies");
  Player& there = *p.server.players.begin();
  ASSERT_TRUE(p.until([&] { return there.leaves_at > 0; }));
  p.frame(60);
  p.server.door->leave_stop(there, "Ai fost lovit de Lup.");
  ASSERT_TRUE(p.sees("Încearcă din nou"));
  p.key(KEY_RIGHT);
  p.key(KEY_SPACE);
  ASSERT_TRUE(p.until([&] { return there.leaves_at > 0; }));
  p.key(KEY_ESCAPE);
  ASSERT_TRUE(p.until([&] { return there.leaves_at < 0; }));
  p.server.calls.admit = [&](Peer from, const Wire& wire, size_t) { return wire.name != std::string_view("c_leave") || p.server.guard->allow(from, wire); };
  for (int i = 0; i < 6; ++i) {
    close();
    p.press("Da, ies");
    p.key(KEY_ESCAPE);
  }
  p.frame(30);
  EXPECT_LT(there.leaves_at, 0) << "who changes his mind often isn't put out";
  p.server.calls.admit = nullptr;
  EXPECT_FALSE(p.screen->ended());

  close();
  p.press("Da, ies");
  const double from = p.screen->main.clock;
  ASSERT_TRUE(p.until([&] { return p.screen->ended(); }));
  EXPECT_NEAR(p.screen->main.clock - from, QuitWindow::LEAVE_S, 0.1);
}

TEST(EngineLog, KeepsThisRunAndTheOneBefore) {
  Folder f;
  const auto run = [&](const std::string& name, int lines) {
    const EngineLog log(f.path / "new", "Chip of " + name);
    for (int i = 0; i < lines; ++i) say("%s %d", name, i);
    say_error("%s fell", name);
  };
  run("Ana", 1);
  run("Ion", EngineLog::MAX_LINES + 5);
  const std::string now = read_file(f.path / "new/engine.txt").text, before = read_file(f.path / "new/engine_prev.txt").text;
  EXPECT_NE(now.find(" | Chip of Ion\n"), std::string::npos);
  EXPECT_NE(now.find(" Ion 3999\n"), std::string::npos);
  EXPECT_EQ(now.find(" Ion 4000\n"), std::string::npos) << "there is an end to a log";
  EXPECT_NE(now.find(" E ERROR Ion fell\n"), std::string::npos) << "but not to errors";
  EXPECT_NE(before.find(" Ana 0\n"), std::string::npos);
}

// What a player's program does after it fell: it knows, tells and repairs.
#include <gtest/gtest.h>
#include <csignal>
#include <fstream>
#include "engine/base/clock.h"
#include "engine/base/crumbs.h"
#include "engine/files/store.h"
#include "engine/net/link.h"
#include "game/hub/falls/screen/falls.h"
#include "game/hub/main.h"
#include "game/hub/screen/connection.h"
#include "support/folder.h"

namespace fs = std::filesystem;
static std::string text_of(const fs::path& file) { return read_file(file).text; }

TEST(Falls, ARunThatDidNotEndLeavesItsStages) {
  Folder folder;
  EXPECT_FALSE(begin_run(folder.path));  // the first of all
  crumb("village");
  end_run();
  crumb("afterwards");
  EXPECT_FALSE(begin_run(folder.path));  // that one ended in order
  crumb("village");
  for (int i = 0; i < 5000; ++i) crumb(phrase("skill %d", i));
  const std::string kept = text_of(folder.path / "crumbs.txt");
  EXPECT_LT(kept.size(), 30'000u);
  EXPECT_NE(kept.find("village"), kept.npos);           // how it began,
  EXPECT_TRUE(kept.ends_with("skill 4999\n"));         // and the last it did
  for (size_t at = 0, next; (next = kept.find('\n', at)) != kept.npos; at = next + 1) ASSERT_EQ(kept.find(' ', at), kept.find('.', at) + 2);  // all lines whole
  EXPECT_EQ(begin_run(folder.path), kept);             // it fell
  EXPECT_EXIT({ begin_run(folder.path); std::raise(SIGTERM); }, testing::KilledBySignal(SIGTERM), "");
  EXPECT_FALSE(begin_run(folder.path));                // its player has logged out of the computer
  end_run();
}

TEST(Falls, TheSecondInARowClearsWhatMayCauseThem) {
  Folder folder;
  fs::create_directories(folder.path / "shader_cache/deep");
  fs::create_directories(folder.path / "packs");
  for (const char* file : {"shader_cache/deep/a", "packs/code.pack", "packs/code.json", "packs/models", "settings.cfg"}) std::ofstream(folder.path / file) << "x";
  i64 falls = 0;
  using Names = std::vector<std::string>;
  EXPECT_EQ(Falls::repair(folder.path, falls), Names());
  EXPECT_EQ(Falls::repair(folder.path, falls), (Names{"shader_cache", "packs/code.pack", "packs/code.json"}));
  EXPECT_EQ(falls, 2);
  EXPECT_TRUE(fs::exists(folder.path / "packs/models"));
  EXPECT_TRUE(fs::exists(folder.path / "settings.cfg"));
  EXPECT_EQ(Falls::repair(folder.path, falls), Names());
}

TEST(Falls, OnlyAPlainHostIsAServerThatMoved) {
  const struct { const char *notice, *host; } NOTICES[] = {{" joc.sat.ro \r\nnews", "joc.sat.ro"}, {"old.ro", ""}, {"", ""}, {"http://joc.ro", ""}, {"joc.ro:7777", ""}, {"jo", ""}, {"joc ro", ""}, {"sat.ro/x", ""}};
  for (const auto& n : NOTICES) EXPECT_EQ(Falls::moved_to(n.notice, "old.ro"), n.host) << n.notice;
}

TEST(Connection, FindsAServerThatHasMovedOnWhateverItIsCalled) {
  Folder program, own;
  const Identity server = make_identity({"", "Us", "RO", "20260101000000", "20460101000000"});  // "name" was left empty
  Link::Failure failure;
  const auto link = Link::serve({0, [&] { return server; }, 5}, failure);
  write_whole(program.path / "server.crt", server.certificate);
  write_whole(program.path / "servers.json", R"({"host": "127.0.0.1", "name": "another"})");
  write_whole(own.path / "server.txt", "gone.invalid\r\n");  // where it had moved before
  setenv(ProgramFiles::AT, program.path.c_str(), 1);
  {
    Main main({phrase("--port=%d", link->port())}, own.path, ProgramFiles());
    Connection connection(main);
    connection.begin();
    for (const double late = seconds_now() + 20; !connection.linked() && seconds_now() < late; connection.step(0.1)) {
      main.deliver();
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_TRUE(connection.linked()) << connection.status;
  }
  unsetenv(ProgramFiles::AT);
  EXPECT_EQ(text_of(own.path / "server.txt"), "127.0.0.1\r\n") << "its updates are asked for there, too";
}

// Copies of a server's data: which stay, what is in them, and that one can go back to them.
#include <gtest/gtest.h>
#include <thread>
#include "engine/base/clock.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/door/messages.h"
#include "game/operator/backups/backups.h"
#include "support/valley.h"

namespace fs = std::filesystem;

TEST(Backups, TwoWholeDaysAndTheNewestOfEachDateBefore) {
  using Names = std::vector<std::string>;
  const struct { Names names; const char* now; Names stay; } CASES[] = {
      {{"2027-03-05-18", "2027-03-05-xx", "2027-03-05-06", "altele", "2027-03-09-07"}, "2027-03-09-08", {"2027-03-09-07", "2027-03-05-18"}},
      {{"2027-03-07-12", "2027-03-07-06"}, "2027-03-09-09", {"2027-03-07-12"}},
      {{"2027-01-01-00", "2027-01-01-06", "2027-01-02-00", "2027-06-01-10"}, "2027-06-01-10", {"2027-06-01-10", "2027-01-02-00", "2027-01-01-06"}},  // after a long pause
      {{"2027-02-30-10", "2027-02-28-24"}, "2027-03-01-10", {}}};
  for (const auto& c : CASES) EXPECT_EQ(backups::staying(c.names, c.now), c.stay) << c.now;

  Names all;
  for (i64 hour = 0; hour < 240; hour += 6) all.push_back(phrase("2027-03-%02d-%02d", 1 + hour / 24, hour % 24));
  const Names stay = backups::staying(all, "2027-03-10-18");
  EXPECT_EQ(stay.size(), 15u);
  EXPECT_EQ(stay.back(), "2027-03-02-18");
}

TEST(Backups, WhatHasNotChangedTakesNoMoreRoom) {
  const Folder folder;
  const fs::path data = folder.path / "data", first = folder.path / "first", second = folder.path / "second";
  fs::create_directories(data / "characters");
  const auto write = [&](const char* name, const char* text, int minutes) {
    std::ofstream(data / name) << text;
    fs::last_write_time(data / name, fs::file_time_type::clock::now() - std::chrono::minutes(minutes));
  };
  std::string why;
  for (const char* name : {"characters/ana.json", "characters/ion.json"}) write(name, "then", 60);
  EXPECT_EQ(backups::copy(data, first, why), 2) << why;
  write("characters/ion.json", "now!", 30);
  EXPECT_EQ(backups::copy(data, second, why, first), 2) << why;
  EXPECT_TRUE(fs::equivalent(first / "characters/ana.json", second / "characters/ana.json"));
  EXPECT_FALSE(fs::equivalent(data / "characters/ana.json", second / "characters/ana.json")) << "what is changed there must not change here";
  EXPECT_EQ(read_file(first / "characters/ion.json").text + read_file(second / "characters/ion.json").text, "thennow!");
  write("characters/ana.json", "late", 10);
  EXPECT_EQ(backups::copy(data, second, why), -1);
  EXPECT_EQ(read_file(first / "characters/ana.json").text, "then") << "nothing writes into a file that an earlier copy shares";
}

TEST(Backups, ARestoredOneLetsEverybodyIn) {
  Folder restored;
  {
    Valley v;
    std::ofstream(v.folder.path / "server.log") << "long";
    for (const char* key : {"server.key", "server.key.old-2027-01-01T10-00-00", "bridge.json", "bridge.json~", "stop.txt"}) std::ofstream(v.folder.path / key) << "secret";
    for (const std::string name : {"ion", "vlad"}) ASSERT_EQ(v.ends(v.main.accounts->create(name, "parola-" + name, name + "@sat.ro", 1)), "");
    for (const char* name : {"ion", "vlad"}) v.comes(name).kreds = 4321;  // not saved yet
    fs::create_directories(v.folder.path / "site_requests");
    for (const char* link : {"a", "b"}) fs::create_directory_symlink("..", v.folder.path / "site_requests" / link);
    Backups& backups = v.main.services.make<Backups>(v.main);
    std::ofstream(backups.folder) << "in its way";
    EXPECT_FALSE(v.ends(backups.take()));
    fs::remove(backups.folder);
    ASSERT_TRUE(v.ends(backups.take()));
    std::vector<fs::path> copies;
    for (const auto& one : fs::directory_iterator(backups.folder)) copies.push_back(one.path());
    ASSERT_EQ(copies.size(), 1u);
    for (const char* gone : {"server.log", "server.key", "server.key.old-2027-01-01T10-00-00", "bridge.json", "bridge.json~", "link.key"})
      EXPECT_FALSE(fs::exists(copies[0] / gone)) << gone;
    EXPECT_TRUE(fs::exists(copies[0] / "stop.txt"));
    fs::copy(copies[0], restored.path, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  }

  auto* peers = new Direct;
  Main again{{"--server", "--nomobs"}, restored.path};
  again.build();
  ASSERT_EQ(again.serve(std::unique_ptr<Peers>(peers)), "");
  std::vector<std::unique_ptr<Direct>> screens;
  for (const std::string name : {"ion", "vlad"}) {
    Direct& screen = *screens.emplace_back(peers->link());
    Calls calls{TO_SCREEN};
    bool chooses = false;
    calls.through(&screen);
    calls.on<s_chars>([&](Peer, const s_chars&) { chooses = true; });
    calls.on<s_login>([&](Peer, const s_login& m) { EXPECT_TRUE(m.ok) << m.why; });
    calls.send(SERVER, c_login{.user = name, .password = "parola-" + name, .version = again.door->published_version()});
    for (int i = 0; i < 20'000 && !again.player(screen.me()); ++i) {
      calls.flush();
      again.deliver();
      again.step(1 / 60.0);
      again.frame(1 / 60.0);
      for (Peers::Event e; screen.next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (std::exchange(chooses, false)) calls.send(SERVER, c_pick{0});
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    const Player* p = again.player(screen.me());
    ASSERT_TRUE(p) << name;
    EXPECT_GE(p->kreds, 4321);  // and a gift for coming in
  }
}

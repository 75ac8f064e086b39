// What is kept on the disk, whatever happens.
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <fstream>
#include <thread>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/files/day_log.h"
#include "engine/files/folder.h"
#include "engine/files/program.h"
#include "engine/files/settings.h"
#include "support/folder.h"

TEST(Store, ReadsSeeWhatIsOnItsWay) {
  Folder folder;
  Store s(folder.path);
  auto first = s.write("characters/ana.json", "1");
  s.write("characters/ana.json", "2");
  s.move("characters/ana.json", "characters/ana.json.deleted-now");
  EXPECT_EQ(s.read("characters/ana.json").state, Content::MISSING);
  EXPECT_EQ(s.read("characters/ana.json.deleted-now").text, "2");
  s.append("a.log", "x");
  s.append("a.log", "y");
  EXPECT_EQ(s.read("a.log").text, "x\ny\n");
  EXPECT_EQ(s.list("characters"), std::vector<std::string>{"ana.json.deleted-now"});
  s.wait();
  EXPECT_TRUE(first.here() && first.take());
  EXPECT_EQ(s.read("a.log").text, "x\ny\n");
  EXPECT_EQ(s.list("characters"), std::vector<std::string>{"ana.json.deleted-now"});

  s.full = true;
  auto refused = s.write("a.log", "new");
  s.wait();
  EXPECT_FALSE(refused.take());
  EXPECT_EQ(s.read("a.log").text, "x\ny\n");  // the old file is untouched
}

TEST(Store, WhatAFullDiskRefusesIsKept) {
  Folder folder;
  const auto on_disk = [&](const char* name) { return read_file(folder.path / name).text; };
  {
    Store s(folder.path);
    s.write("ana", "level 1");
    s.write("ion", "level 1");
    EXPECT_EQ(s.wait(), 0u);
    s.full = true;
    auto kept = s.keep("ana", "level 2");
    s.keep("ion", "level 2");
    s.keep("new/eva", "level 1");
    s.write("ana", "refused");
    EXPECT_EQ(s.wait(), 3u);
    EXPECT_FALSE(kept.take());
    EXPECT_EQ(s.read("ana").text + on_disk("ana"), "level 2level 1");
    EXPECT_TRUE(s.exists("new/eva"));
    EXPECT_EQ(s.list("new"), std::vector<std::string>{"eva"});
    s.remove("ion");
    EXPECT_EQ(s.wait(), 2u);
    EXPECT_FALSE(s.exists("ion"));
    s.full = false;
    s.move("new/eva", "eva");
    EXPECT_EQ(s.wait(), 0u);  // it has tried again
    EXPECT_EQ(on_disk("ana") + on_disk("eva"), "level 2level 1");
    s.full = true;
    s.keep("ana", "level 3");
    s.wait();
    s.full = false;
  }
  EXPECT_EQ(on_disk("ana"), "level 3");  // by the end at the latest
}

TEST(Store, TellsOfEachTroubleOnceAndOfItsEnd) {
  Folder folder;
  std::map<std::string, std::string> told;  // by file
  const LogListener listener([&](std::string_view line, bool error) {
    const size_t name = line.find(folder.path.string()) + folder.path.string().size() + 1;
    told[std::string(line.substr(name, line.find(' ', name) - name))] += error ? '-' : '+';
  });
  Store s(folder.path);
  for (const bool full : {true, false, true, false}) {
    s.full = full;
    for (int i = 0; i < 3; ++i) {
      s.append("a.log", "x");
      if (full || i) s.keep("ana", "level 2");
      else s.write_together({{"ana", "sword"}, {"board", "empty"}});  // it takes along what was refused
      s.wait();
    }
  }
  EXPECT_EQ(told, (std::map<std::string, std::string>{{"a.log", "-+-+"}, {"ana", "-+-+"}}));
}

TEST(Store, ADiskThatIsBehindGetsTheNewest) {
  Folder folder;
  Store s(folder.path);
  const double begin = seconds_now();
  std::vector<Later<bool>> kept;
  for (int i = 0; i < 3000; ++i) kept.push_back(s.keep(i % 2 ? "ana" : "ion", std::to_string(i)));
  s.wait();
  EXPECT_LT(seconds_now() - begin, 3);  // each text on its own would take a disk far longer
  for (auto& k : kept) EXPECT_TRUE(k.here() && k.take());
  EXPECT_EQ(read_file(folder.path / "ana").text + read_file(folder.path / "ion").text, "29992998");
}

TEST(Store, AnUnreadableFileIsNoEmptyOne) {
  Folder folder;
  Store s(folder.path);
  s.write("accounts.json", "{\"ana\": {");
  bool damaged = false;
  EXPECT_FALSE(s.read_json("accounts.json", &damaged));
  EXPECT_TRUE(damaged);
  EXPECT_FALSE(s.exists("accounts.json"));
  const auto kept = s.list("");
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(s.read(kept[0]).text, "{\"ana\": {");
  EXPECT_FALSE(s.read_json("other.json", &(damaged = false)));
  EXPECT_FALSE(damaged);
  std::filesystem::create_directory(folder.path / "folder.json");
  EXPECT_EQ(s.read("folder.json").state, Content::UNREADABLE);
}

TEST(DayLog, KeepsNoLineLongerThanPromised) {
  Folder folder;
  const auto day = [](int ago) { return date_text(local_date(unix_seconds() - ago * 86400)).substr(0, 10) + ".log"; };
  for (const std::string& name : {day(29), day(30), day(400), std::string("2001-notes.log")}) std::ofstream(folder.path / name) << "x";
  {
    DayLog log(folder.path, 30);
    ASSERT_TRUE(log.good());
    say("from 10.1.2.3");
  }
  say("unheard");
  Store s(folder.path);
  EXPECT_EQ(s.list(""), (std::vector<std::string>{"2001-notes.log", day(29), day(0)}));
  EXPECT_EQ(s.read(day(0)).text.substr(9), "from 10.1.2.3\n");
  EXPECT_FALSE(DayLog(folder.path / day(0), 30).good());
}

TEST(DayLog, GoesOnOnceTheDiskHasRoomAgain) {
  Folder folder;
  DayLog log(folder.path, 30);
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit room{};
  getrlimit(RLIMIT_FSIZE, &room);
  const rlimit none{2, room.rlim_max};
  setrlimit(RLIMIT_FSIZE, &none);
  say("refused");
  setrlimit(RLIMIT_FSIZE, &room);
  say("written again");
  EXPECT_TRUE(read_file(paths_in(folder.path).at(0)).text.ends_with(" written again\n"));
}

TEST(Settings, ReadBackAsWrittenAndKeepTheUnknown) {
  Folder folder;
  Store s(folder.path);
  s.write("settings.cfg", "[later]\nkey=[1,2.5,\"ș\"]\nbroken\nbytes=\"\xff\"\n[torn\nkey=3\n[sound]\nmusic=7\n");
  SettingsFile f(s, "settings.cfg");
  f.set("sound", "level", 0.5);
  f.save();
  SettingsFile again(s, "settings.cfg");
  EXPECT_EQ(again.get("later", "key"), Value(List{1, 2.5, "ș"}));
  EXPECT_EQ(again.get("sound", "level").real(), 0.5);
  EXPECT_EQ(again.get("sound", "music").whole(), 7) << "an unreadable section costs only itself";
  EXPECT_TRUE(again.get("sound", "none").none());
  EXPECT_EQ(s.list("").size(), 2u);  // the broken one is kept, too
}

TEST(Packs, LieOverTheProgramsFiles) {
  Folder folder;
  for (const char* name : {"a", "b", "new_b"}) std::ofstream(folder.path / name) << name;
  ProgramFiles files(folder.path);
  ASSERT_TRUE(write_pack(folder.path / "pack", {{"b", folder.path / "new_b"}, {"c/d", folder.path / "a"}}));
  ASSERT_TRUE(files.mount(folder.path / "pack"));
  EXPECT_EQ(files.read("a").text + files.read("b").text + files.read("c/d").text, "anew_ba");
  EXPECT_FALSE(files.exists("../" + folder.path.filename().string() + "/a"));
  const std::string whole = read_file(folder.path / "pack").text;
  for (size_t n : {0, 7, 20, int(whole.size()) - 1}) {
    std::ofstream(folder.path / "cut") << whole.substr(0, n);
    EXPECT_FALSE(files.mount(folder.path / "cut")) << n;
  }
}

TEST(FolderLock, IsHeldByOne) {
  Folder folder;
  FolderLock first(folder.path / "lock");
  EXPECT_TRUE(first.held());
  const FolderLock second(folder.path / "lock"), nowhere(folder.path / "lock" / "inside");
  EXPECT_TRUE(!second.held() && second.taken());
  EXPECT_TRUE(!nowhere.held() && !nowhere.taken());
  EXPECT_EQ(nowhere.why(), "Not a directory");
}

TEST(Store, FilesChangeTogetherOrNotAtAll) {
  Folder folder;
  const auto on_disk = [&](const char* name) { return read_file(folder.path / name).text; };
  {
    Store s(folder.path);
    s.keep("ana", "500 kreds");
    Later<bool> done = s.write_together({{"ana", "sword"}, {"market/board", "empty"}});
    s.wait();
    EXPECT_TRUE(done.take());
    EXPECT_EQ(s.read("ana").text + s.read("market/board").text, "swordempty");

    std::filesystem::create_directories(folder.path / "together.json.new" / "only small files have room");
    done = s.write_together({{"ana", "600 kreds"}, {"market/board", "sword"}});
    Later<bool> saved = s.keep("ana", "601 kreds"), written = s.write("ion", "new here");
    s.wait();
    EXPECT_TRUE(s.stuck() && !done.here() && !saved.take());
    EXPECT_TRUE(written.take()) << "others go on";
    EXPECT_EQ(on_disk("ana") + on_disk("market/board"), "swordempty") << "who is saved by himself takes no half of a sale with him";
    saved = s.keep("ana", "602 kreds");
    s.wait();
    EXPECT_FALSE(saved.take());
    EXPECT_EQ(s.read("ana").text, "602 kreds");
    std::filesystem::remove_all(folder.path / "together.json.new");
    s.wait();
    EXPECT_TRUE(done.take() && !s.stuck());
    EXPECT_EQ(on_disk("ana") + on_disk("market/board") + on_disk("ion"), "602 kredsswordnew here");

    std::filesystem::create_directories(folder.path / "stall" / "in the way");
    s.write_together({{"ana", "nothing"}, {"stall", "sword"}});
    s.keep("ana", "newer than the stall");
    EXPECT_GT(s.wait(), 0u);
  }  // the program ends in the middle
  EXPECT_EQ(on_disk("ana"), "nothing") << "nothing that came later has passed by";
  std::filesystem::remove_all(folder.path / "stall");
  Store next(folder.path);
  EXPECT_TRUE(next.finish_together());
  EXPECT_EQ(next.read("stall").text, "sword") << "also before it is on the disk";
  next.wait();
  EXPECT_TRUE(next.finish_together()) << "there is nothing more to do";
  for (const char* damaged : {R"({"ana": "nothing", "sta)", "{}"}) {
    std::ofstream(folder.path / "together.json") << damaged;
    EXPECT_FALSE(next.finish_together());
  }
}

TEST(Store, FilesAgreeAfterAStopAtAnyMoment) {
  Folder folder;
  const auto on_disk = [&](const char* name) { return read_file(folder.path / name).text; };
  Random chance(7);
  int cut_short = 0;
  for (int stop = 0; stop < 40; ++stop) {
    const pid_t server = ::fork();
    if (!server) {
      Store s(folder.path);
      for (int n = 0;; ++n, s.wait()) {
        const std::string text = phrase("%d of %d", n, stop);
        s.write_together({{"ana", text}, {"ion", text}, {"board", text}});
      }
    }
    std::this_thread::sleep_for(std::chrono::microseconds(chance.whole(2000, 25000)));
    ::kill(server, SIGKILL);
    ::waitpid(server, nullptr, 0);
    cut_short += std::filesystem::exists(folder.path / "together.json");
    Store next(folder.path);
    EXPECT_TRUE(next.finish_together());
    next.wait();
    EXPECT_EQ(on_disk("ana"), on_disk("ion")) << stop;
    EXPECT_EQ(on_disk("ana"), on_disk("board")) << stop;
  }
  EXPECT_GT(cut_short, 0);
}

TEST(Store, TheLastWordCountsHoweverOftenTheDiskRefuses) {
  Folder folder;
  std::map<std::string, std::string> last;
  Store s(folder.path);
  Random chance(3);
  const auto make_room = [&] {
    std::error_code e;
    for (auto& one : std::filesystem::directory_iterator(folder.path)) if (one.is_directory(e)) std::filesystem::remove_all(one.path(), e);
  };
  for (int i = 0; i < 4000; ++i) {
    const auto somebody = [&] { return phrase("p%d", chance.whole(0, 5)); };
    const std::string one = somebody(), other = somebody(), text = std::to_string(i);
    std::error_code e;
    if (!chance.whole(0, 30)) std::filesystem::create_directories(folder.path / ((chance.whole(0, 1) ? one : "together.json") + ".new") / "in the way", e);
    if (!chance.whole(0, 8)) s.wait();
    if (!chance.whole(0, 40)) make_room();
    if (chance.whole(0, 3)) s.keep(one, last[one] = text);
    else s.write_together({{one, last[one] = text}, {other, last[other] = text}, {"board", last["board"] = text}});
    ASSERT_EQ(s.read(one).text, text);
  }
  make_room();
  for (int i = 0; i < 20 && s.wait(); ++i) make_room();
  for (auto& [name, text] : last) EXPECT_EQ(read_file(folder.path / name).text, text) << name;
}

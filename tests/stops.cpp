// A server's ends, of every kind: nobody loses what he had.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zstd.h>
#include <csignal>
#include <set>
#include "engine/base/clock.h"
#include "engine/base/crumbs.h"
#include "engine/base/random.h"
#include "engine/files/day_log.h"
#include "engine/files/folder.h"
#include "engine/files/store.h"
#include "engine/net/link.h"
#include "game/door/messages.h"
#include "game/hub/regions/messages.h"
#include "game/hub/server.h"
#include "game/hub/snapshots/messages.h"
#include "game/hub/snapshots/record.h"
#include "support/folder.h"
#include "support/version.h"

namespace {
int free_port() {
  const int s = ::socket(AF_INET6, SOCK_DGRAM, 0);
  sockaddr_in6 own{};
  own.sin6_family = AF_INET6;
  socklen_t size = sizeof own;
  ::bind(s, reinterpret_cast<sockaddr*>(&own), size);
  ::getsockname(s, reinterpret_cast<sockaddr*>(&own), &size);
  ::close(s);
  return ntohs(own.sin6_port);
}

/// A program of its own that can be ended like one.
struct Program {
  pid_t id;
  explicit Program(const std::function<int()>& run) : id(::fork()) { if (!id) std::_Exit(run()); }
  ~Program() { if (id) end(SIGKILL); }
  int end(int signal = 0) {  // its exit code, or the signal that ended it
    if (signal) ::kill(id, signal);
    int state = 0;
    ::waitpid(std::exchange(id, 0), &state, 0);
    return WIFEXITED(state) ? WEXITSTATUS(state) : -WTERMSIG(state);
  }
};
Program server(const std::filesystem::path& data, int port) {
  return Program([=] { return run_server(Arguments{"--server", "--data=" + data.string(), "--port=" + std::to_string(port)}); });
}

Value character(const Folder& folder) { return from_json(read_file(folder.path / "characters/ana.json").text).value_or(Value()); }

/// A screen without a picture, at a server program.
struct Visitor {
  std::unique_ptr<Link> link;
  Calls calls{TO_SCREEN};
  std::function<void()> begin;  // what it says once it is linked
  std::string answer, ticket;   // the last refusal, or "in"
  int reports = 0;
  vec3 at{0};                   // where the server shows it

  Visitor(const Folder& folder, int port, std::function<void(Visitor&)> says) {
    Link::Failure failure;
    link = Link::join({"127.0.0.1", port, read_file(folder.path / "server.crt").text}, failure);
    calls.through(link.get());
    begin = [this, says] { says(*this); };
    calls.on<s_login>([this](Peer, const s_login& m) { answer = m.ok ? "in" : m.why; });
    calls.on<s_resume>([this](Peer, const s_resume& m) { ticket = m.token; });
    const auto hear = [this](const Bytes& report) {
      ++reports;
      for (const PlayerRecord& r : read_report(report.data(), report.size()).players) if (r.own) at = r.position;
    };
    calls.on<s_snap>([hear](Peer, const s_snap& m) { hear(m.bytes); });
    calls.on<s_snapz>([hear](Peer, const s_snapz& m) {
      Bytes report(size_t(m.size));
      ZSTD_decompress(report.data(), report.size(), m.z.data(), m.z.size());
      hear(report);
    });
  }
  void turn() {
    for (Peers::Event e; link->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind == Peers::Event::CAME) begin();
    }
    calls.flush();
  }
};
void sign_up(Visitor& v) {
  v.calls.send(SERVER, c_consent{TERMS_VERSION});
  v.calls.send(SERVER, c_login{"Ana", "parola1", true, OWN_VERSION, "ana@sat.ro"});
}
void walk(Visitor& v) {
  if (v.reports) v.calls.send(SERVER, c_input{1, 0});
  v.turn();
}
/// Goes on until something has happened, and at most two minutes.
bool until(const std::function<bool()>& happened) {
  for (const double late = seconds_now() + 120; seconds_now() < late; std::this_thread::sleep_for(std::chrono::milliseconds(10))) if (happened()) return true;
  return false;
}
}  // namespace

TEST(Server, ARestartBringsEverybodyBackWhereHeStood) {
  Folder folder;
  const int port = free_port();
  Program before = server(folder.path, port);
  ASSERT_TRUE(until([&] { return std::filesystem::exists(folder.path / "server.crt"); }));
  Visitor ana(folder, port, sign_up);
  ASSERT_TRUE(until([&] { return walk(ana), ana.reports > 60; }));
  ana.calls.send(SERVER, c_input{});
  const auto walked = ana.reports;
  ASSERT_TRUE(until([&] { return ana.turn(), ana.reports > walked + 40; }));  // he stands by then
  write_whole(folder.path / "restart", "");
  write_whole(folder.path / "stop", "");
  ASSERT_TRUE(until([&] { return ana.turn(), !ana.ticket.empty(); }));
  const vec3 stood = ana.at;
  ana.link.reset();
  EXPECT_EQ(before.end(), 0);
  EXPECT_FALSE(std::filesystem::exists(folder.path / "stop"));

  Program after = server(folder.path, port);
  const auto come_back = [&] {
    const auto screen = std::make_unique<Visitor>(folder, port, [&](Visitor& v) { v.calls.send(SERVER, c_region{ana.ticket, OWN_VERSION}); });
    EXPECT_TRUE(until([&] { return screen->turn(), !screen->answer.empty() && (screen->answer != "in" || screen->reports); }));
    EXPECT_LT(distance(screen->at, stood) * (screen->answer == "in"), 1);
    return screen->answer;
  };
  EXPECT_EQ(come_back(), "in");
  EXPECT_EQ(come_back(), "Trecerea dintre regiuni nu a mers. Intră din nou.") << "a ticket is good once";
  EXPECT_EQ(after.end(SIGTERM), 0);
}

TEST(Server, WritesEverybodyDownWhenAskedToEnd) {
  Folder folder, other;
  const int port = free_port();
  write_whole(folder.path / "stop", "");  // for one that had ended already
  Program first = server(folder.path, port);
  ASSERT_TRUE(until([&] { return std::filesystem::exists(folder.path / "server.crt"); }));
  EXPECT_EQ(server(folder.path, free_port()).end(), 1);  // two on one folder
  EXPECT_EQ(server(other.path, port).end(), 1);          // two on one port

  Visitor ana(folder, port, sign_up);
  ASSERT_TRUE(until([&] { return walk(ana), ana.reports > 60; }));
  const double began_at = character(folder)["x"].real();
  EXPECT_EQ(first.end(SIGTERM), 0);
  EXPECT_GT(character(folder)["x"].real(), began_at + 2);
}

TEST(Server, WhatFelledItStandsInItsLog) {
  Folder folder;
  Program fallen([&] {
    log_falls();
    const DayLog log(folder.path, 30);
    std::thread([] { throw std::runtime_error("no way out"); }).join();
    return 0;
  });
  EXPECT_EQ(fallen.end(), -SIGABRT);
  const std::string text = read_file(paths_in(folder.path).at(0)).text;
  for (const char* part : {"no way out", "ERROR fell by signal 06\n", "(+0x"}) EXPECT_NE(text.find(part), text.npos) << part << text;
}

TEST(Server, AKillLeavesTheOldFileOrTheNewOne) {
  Folder folder;
  const auto file = folder.path / "book.json";
  const std::string old(300'000, 'a');
  ASSERT_TRUE(write_whole(file, old));
  Random chance(fresh_seed());
  std::set<char> seen;
  for (int i = 0; i < 30 || (seen.size() < 2 && i < 1000); ++i) {  // a busy machine may need more tries
    Program writer([&] {
      for (char letter = 'b';; letter = letter == 'z' ? 'a' : char(letter + 1)) write_whole(file, std::string(old.size(), letter));
      return 0;
    });
    std::this_thread::sleep_for(std::chrono::microseconds(chance.whole(1000, 30000)));
    EXPECT_EQ(writer.end(SIGKILL), -SIGKILL);
    const std::string text = read_file(file).text;
    ASSERT_EQ(text, std::string(old.size(), text.empty() ? 'a' : text[0])) << "a torn file";
    seen.insert(text[0]);
  }
  EXPECT_GT(seen.size(), 1u);  // it did write meanwhile
}

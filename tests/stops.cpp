// A server's ends, of every kind: nobody loses what he had.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <csignal>
#include <set>
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/files/store.h"
#include "engine/net/link.h"
#include "game/door/messages.h"
#include "game/hub/server.h"
#include "game/hub/snapshots/messages.h"
#include "support/folder.h"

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
}  // namespace

TEST(Server, WritesEverybodyDownWhenAskedToEnd) {
  Folder folder, other;
  const int port = free_port();
  Program first = server(folder.path, port);
  const double late = seconds_now() + 120;
  const auto wait = [&](auto until) { while (!until() && seconds_now() < late) std::this_thread::sleep_for(std::chrono::milliseconds(10)); };
  wait([&] { return std::filesystem::exists(folder.path / "server.crt"); });
  EXPECT_EQ(server(folder.path, free_port()).end(), 1);  // two on one folder
  EXPECT_EQ(server(other.path, port).end(), 1);          // two on one port

  Link::Failure failure;
  auto link = Link::join({"127.0.0.1", port, read_file(folder.path / "server.crt").text, "ulmaro"}, failure);
  ASSERT_TRUE(link);
  Calls calls(TO_SCREEN);
  calls.through(link.get());
  bool in = false;
  int reports = 0;
  calls.on<s_login>([&](Peer, const s_login& m) { in = m.ok; });
  calls.on<s_snapz>([&](Peer, const s_snapz&) { ++reports; });
  calls.on<s_snap>([&](Peer, const s_snap&) { ++reports; });
  wait([&] {
    for (Peers::Event e; link->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind != Peers::Event::CAME) continue;
      calls.send(SERVER, c_consent{TERMS_VERSION});
      calls.send(SERVER, c_login{"Ana", "parola1", true, 0, "ana@sat.ro"});
    }
    if (in) calls.send(SERVER, c_input{1, 0});
    calls.flush();
    return reports > 60;
  });
  const double began_at = character(folder)["x"].real();
  EXPECT_EQ(first.end(SIGTERM), 0);
  EXPECT_GT(character(folder)["x"].real(), began_at + 2);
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

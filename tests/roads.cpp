// Other roads than the link: screens in browsers are in one set with the rest, and programs have lines between them.
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <arpa/inet.h>
#include <unistd.h>
#include <fstream>
#include <thread>
#include "engine/base/clock.h"
#include "engine/net/lines.h"
#include "engine/net/link.h"
#include "engine/net/mixed.h"
#include "engine/net/web_socket.h"
#include "support/folder.h"

namespace {
const Identity OURS = make_identity({"localhost", "Us", "RO", "20260101000000", "20460101000000"});

/// One end, and what it heard: "+" who came, "-" who left, else the size of what was said.
struct End {
  std::unique_ptr<Peers> peers;
  std::vector<std::string> heard{};
  std::vector<Peer> linked{};
  void look() {
    for (Peers::Event e; peers->next(e);) {
      if (e.kind == Peers::Event::CAME) linked.push_back(e.peer);
      heard.push_back(e.kind == Peers::Event::CAME ? "+" : e.kind == Peers::Event::LEFT ? "-" : std::to_string(e.data.size()));
    }
    peers->flush();
  }
};
bool until(double seconds, std::initializer_list<End*> ends, const std::function<bool()>& done) {
  for (const double end = seconds_now() + seconds; !done(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
    if (seconds_now() > end) return false;
    for (End* e : ends) e->look();
  }
  return true;
}
using Heard = std::vector<std::string>;

/// A road whose thread is the test.
struct Slow : Road {
  Slow() : Road("", false) {}
  void wake() override {}
  /// What the thread would send: to whom, and the first byte.
  std::vector<std::pair<Peer, int>> take() {
    std::vector<std::pair<Peer, int>> all;
    exchange().each([&](const auto& row, const u8* data) { all.push_back({row.peer, *data}); });
    return all;
  }
};

struct Server : End {
  int port = 0, web_port = 0;
  WebSocket* door;
  explicit Server(const Identity& web = {}) {
    Link::Failure failure;
    int error = 0;
    auto link = Link::serve({0, [] { return OURS; }, 10, "127.0.0.1"}, failure);
    auto web_door = WebSocket::serve({0, web}, error);
    door = web_door.get();
    port = link->port();
    web_port = door->port();
    peers = std::make_unique<MixedPeers>(std::move(link), std::move(web_door));
  }
};
End browser(int port, std::string path = "/", bool secure = false) {
  int error = 0;
  return {WebSocket::join({"localhost", port, secure, std::move(path)}, error)};
}
}  // namespace

TEST(Roads, WhoeverIsLateGetsWhatWasSaidFirst) {
  Slow road;
  const auto turn = [&] {
    for (int i = 1; i <= 9; ++i) for (Peer p : {7, 8}) if (p == 8 || i > 3) road.send(p, SNAPSHOT, Bytes(1000, u8(i)));  // 7 still has room for what 8 doesn't
    road.send(7, RELIABLE, Bytes(9000, 99));
    road.flush();
  };
  turn();
  EXPECT_EQ(road.take().size(), 16u);
  turn();
  std::this_thread::sleep_for(std::chrono::milliseconds(80));
  turn();
  const auto all = road.take();
  const std::vector<std::pair<Peer, int>> late(all.begin() + 16, all.end()), wanted{{8, 1}, {8, 2}, {8, 3}, {7, 4}, {8, 4}, {7, 5}, {7, 6}, {7, 7}, {7, 99}};
  EXPECT_EQ(late, wanted);
  turn();
  EXPECT_EQ(road.take().size(), 16u) << "in time again";
}

TEST(Browsers, AreInOneSetWithTheOthers) {
  Server server;
  Link::Failure failure;
  End program{Link::join({"127.0.0.1", server.port, OURS.certificate}, failure)};
  ASSERT_TRUE(until(5, {&server, &program}, [&] { return server.linked.size() == 1 && program.linked.size() == 1; }));
  End page = browser(server.web_port, "/ws/7777?a=ip=9&ip=10.1.2.3");
  ASSERT_TRUE(until(5, {&server, &program, &page}, [&] { return server.linked.size() == 2 && page.linked.size() == 1; }));
  const Peer first = server.linked[0], second = server.linked[1];
  EXPECT_EQ(program.peers->me(), first);
  EXPECT_EQ(page.peers->me(), second);
  EXPECT_EQ(server.peers->about(first).address, "127.0.0.1");
  EXPECT_EQ(server.peers->about(second).address, "10.1.2.3");
  EXPECT_FALSE(server.peers->about(first).browser);
  EXPECT_TRUE(server.peers->about(second).browser);
  EXPECT_EQ(server.peers->about(second).round_trip, 0.05);

  for (End* e : {&program, &page}) e->peers->send(SERVER, INPUT, Bytes(20));
  ASSERT_TRUE(until(5, {&server, &program, &page}, [&] { return server.heard.size() == 4; }));
  EXPECT_EQ(server.heard, (Heard{"+", "+", "20", "20"}));
  for (const Peer p : {first, second, second + 1}) {
    server.peers->send(p, RELIABLE, Bytes(3'000'000));
    server.peers->send(p, RELIABLE, Bytes(7));  // a refusal arrives before the close
    server.peers->drop(p);
  }
  for (End* e : {&program, &page}) {
    EXPECT_TRUE(until(10, {&server, &program, &page}, [&] { return e->heard.back() == "-"; }));
    EXPECT_EQ(e->heard, (Heard{"+", "3000000", "7", "-"}));
  }
  EXPECT_EQ(server.heard, (Heard{"+", "+", "20", "20", "-", "-"}));
}

TEST(Browsers, TheProxyTellsTheAddress) {
  Server server;
  const struct { const char *path, *address; } CASES[] = {
      {"/?ip=::1:f", "::1:f"}, {"/?ip=1.2.3.4&x", "1.2.3.4"}, {"/", "127.0.0.1"}, {"/?zip=1.2.3.4", "127.0.0.1"}, {"/?ip=12", "127.0.0.1"},
      {"/?ip=1.2.3.4/", "127.0.0.1"}, {"/?ip=xyz&ip=5.6.7.8", "5.6.7.8"}, {"/?ip=1111111111222222222233333333334444444444555555", "127.0.0.1"}};
  for (const auto& c : CASES) {
    End page = browser(server.web_port, c.path);
    server.linked.clear();
    ASSERT_TRUE(until(5, {&server, &page}, [&] { return server.linked.size() == 1; })) << c.path;
    EXPECT_EQ(server.peers->about(server.linked[0]).address, c.address) << c.path;
  }
}

TEST(Browsers, WhoGoesOrSaysTooMuchIsGone) {
  Server server;
  auto page = std::make_unique<End>(browser(server.web_port));
  ASSERT_TRUE(until(5, {&server, page.get()}, [&] { return server.linked.size() == 1; }));
  page.reset();
  EXPECT_TRUE(until(2, {&server}, [&] { return server.heard.back() == "-"; }));

  End loud = browser(server.web_port);
  ASSERT_TRUE(until(5, {&server, &loud}, [&] { return server.linked.size() == 2 && loud.linked.size() == 1; }));
  loud.peers->send(SERVER, RELIABLE, Bytes((1 << 20) - 10));
  loud.peers->send(SERVER, RELIABLE, Bytes((1 << 20) + 1));
  EXPECT_TRUE(until(3, {&server, &loud}, [&] { return server.heard.back() == "-" && loud.heard.back() == "-"; }));

  const int noise = socket(AF_INET, SOCK_STREAM, 0);
  const sockaddr_in at{AF_INET, htons(u16(server.web_port)), {htonl(INADDR_LOOPBACK)}, {}};
  ASSERT_EQ(connect(noise, reinterpret_cast<const sockaddr*>(&at), sizeof at), 0);
  const std::string said = "GET / HTTP/1.1\r\nUpgrade: web" + std::string(20'000, 'x');
  EXPECT_GT(send(noise, said.data(), said.size(), MSG_NOSIGNAL), 0);
  End next = browser(server.web_port);
  EXPECT_TRUE(until(5, {&server, &next}, [&] { return server.linked.size() == 3; }));
  close(noise);

  End nowhere = browser(9);
  EXPECT_TRUE(until(5, {&nowhere}, [&] { return nowhere.heard == Heard{"-"}; }));
}

TEST(Browsers, TlsIsVouchedFor) {
  Server server(OURS);
  End stranger = browser(server.web_port, "/", true);
  EXPECT_TRUE(until(5, {&server, &stranger}, [&] { return stranger.heard == Heard{"-"}; }));
  const Folder folder;
  const auto trusted = folder.path / "trusted";
  std::ofstream(trusted) << OURS.certificate;
  setenv("SSL_CERT_FILE", trusted.c_str(), 1);  // as if the system's authorities had signed it
  End page = browser(server.web_port, "/?ip=10.1.2.3", true);
  EXPECT_TRUE(until(5, {&server, &page}, [&] { return server.linked.size() == 1 && page.linked.size() == 1; }));

  const Identity renewed = make_identity({"localhost", "Us", "RO", "20260101000000", "20460101000000"});
  EXPECT_FALSE(server.door->show({renewed.key, OURS.certificate}));  // half of it is there already
  EXPECT_TRUE(server.door->show(renewed));
  std::ofstream(trusted) << renewed.certificate;
  End later = browser(server.web_port, "/", true);
  EXPECT_TRUE(until(5, {&server, &page, &later}, [&] { return later.linked.size() == 1; }));
  EXPECT_EQ(server.heard, (Heard{"+", "+"})) << "who was there stays";
  unsetenv("SSL_CERT_FILE");
}

TEST(Lines, AreBetweenProgramsThatKnowTheSecret) {
  int error = 0;
  auto lines = Lines::serve(0, "taină", error);
  const int port = lines->port();
  EXPECT_FALSE(Lines::serve(port, "taină", error));
  EXPECT_EQ(error, EADDRINUSE);
  End main{std::move(lines)}, jungle{Lines::join(port, "taină")}, stranger{Lines::join(port, "tain")};
  ASSERT_TRUE(until(5, {&main, &jungle, &stranger}, [&] { return !jungle.heard.empty() && !stranger.heard.empty(); }));
  EXPECT_EQ(main.heard, Heard{"+"});
  EXPECT_EQ(stranger.heard, Heard{"-"});
  EXPECT_EQ(jungle.peers->me(), main.linked[0]);

  for (const size_t size : {3, 20'000'000, 0, 5}) { jungle.peers->send(SERVER, RELIABLE, Bytes(size)); main.peers->send(main.linked[0], RELIABLE, Bytes(size)); }
  EXPECT_TRUE(until(10, {&main, &jungle}, [&] { return main.heard.size() == 5 && jungle.heard.size() == 5; }));
  EXPECT_EQ(main.heard, (Heard{"+", "3", "20000000", "0", "5"}));
  EXPECT_EQ(jungle.heard, main.heard);

  main.peers->send(main.linked[0], RELIABLE, Bytes(9));
  main.peers.reset();  // the last word still leaves
  EXPECT_TRUE(until(5, {&jungle}, [&] { return jungle.heard.back() == "-"; }));
  EXPECT_EQ(jungle.heard[5], "9");
  End alone{Lines::join(port, "taină")};
  EXPECT_TRUE(until(5, {&alone}, [&] { return alone.heard == Heard{"-"}; }));
}

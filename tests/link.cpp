// The link between server and screen, over real sockets, on good and bad roads.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>
#include <deque>
#include <thread>
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/net/link.h"
#include "engine/net/tunnel.h"
#include "engine/net/web_socket.h"
#include "support/folder.h"

namespace {
const Subject WHO{"game", "Us", "RO", "20260101000000", "20460101000000"};
const Identity OURS = make_identity(WHO), OTHER = make_identity(WHO);

sockaddr_in local(int port) { return {AF_INET, htons(u16(port)), {htonl(INADDR_LOOPBACK)}, {}}; }
void give(int socket, const Bytes& d, const sockaddr_in& to) {
  sendto(socket, d.data(), d.size(), MSG_DONTWAIT, reinterpret_cast<const sockaddr*>(&to), sizeof to);
}

/// What becomes of a datagram; `past` are those that went the same way.
using Way = void (*)(const std::vector<Bytes>& past, const Bytes& one, std::vector<Bytes>& on);
bool sealed(const Bytes& d) { return d.size() > 13 && d[4]; }
void straight(const std::vector<Bytes>&, const Bytes& d, std::vector<Bytes>& on) { on = {d}; }
void closed(const std::vector<Bytes>&, const Bytes&, std::vector<Bytes>&) {}

/// A server and a screen. Between them stands a relay, whose address is all that the server sees of the screen.
struct World {
  Way way;
  int front = socket(AF_INET, SOCK_DGRAM, 0), back = socket(AF_INET, SOCK_DGRAM, 0);
  sockaddr_in relay = local(0), screen_at{};
  std::vector<Bytes> there, here;  // what went each way
  size_t largest = 0;
  std::unique_ptr<Link> server, screen;
  Link::Failure failure;
  std::string events;  // "S+ " the server heard who came, "C- " the screen that the link has ended
  std::vector<size_t> echoes;
  Peer last = NOBODY;  // who came to the server
  double thin = 0;     // bytes a second that go to the screen; 0: any
  std::deque<Bytes> late;
  double room = 0, dripped = seconds_now();

  explicit World(Way w = straight) : way(w) {
    socklen_t n = sizeof relay;
    bind(front, reinterpret_cast<sockaddr*>(&relay), n);
    getsockname(front, reinterpret_cast<sockaddr*>(&relay), &n);
    server = Link::serve({0, [] { return OURS; }, 250, "127.0.0.1"}, failure);
    join();
  }
  ~World() { screen.reset(); server.reset(); close(front); close(back); }
  void join(const Identity& trusted = OURS) { screen = Link::join({"127.0.0.1", ntohs(relay.sin_port), trusted.certificate}, failure); }

  void pass(std::vector<Bytes>& past, int from, int to, const sockaddr_in& address, sockaddr_in& sender) {
    for (Bytes d(2048);; d.resize(2048)) {
      socklen_t length = sizeof sender;
      const auto size = recvfrom(from, d.data(), d.size(), MSG_DONTWAIT, reinterpret_cast<sockaddr*>(&sender), &length);
      if (size < 0) return;
      d.resize(size_t(size));
      largest = std::max(largest, d.size());
      std::vector<Bytes> on;
      way(past, d, on);
      past.push_back(d);
      for (const Bytes& o : on) {
        if (!thin || to != front) give(to, o, address);
        else if (late.size() < 40) late.push_back(o);  // as much waits in front of a line; the rest is lost
      }
    }
  }
  void drip() {
    const double now = seconds_now();
    room = std::min(room + thin * (now - std::exchange(dripped, now)), 1500.0);
    for (; !late.empty() && room > 0; late.pop_front()) room -= double(late.front().size()), give(front, late.front(), screen_at);
  }
  void step() {
    sockaddr_in nobody;
    pass(there, front, back, local(server ? server->port() : 9), screen_at);
    pass(here, back, front, screen_at, nobody);
    drip();
    for (Link* l : {server.get(), screen.get()}) {
      for (Peers::Event e; l && l->next(e);) {
        const char who = l == screen.get() ? 'C' : 'S';
        if (e.kind != Peers::Event::SAID) events += {who, e.kind == Peers::Event::CAME ? '+' : '-', ' '};
        else if (who == 'S') l->send(e.peer, RELIABLE, e.data);
        else if (e.mode == RELIABLE) echoes.push_back(e.data[0]);
        if (who == 'S' && e.kind == Peers::Event::CAME) last = e.peer;
      }
      if (l) l->flush();
    }
    std::this_thread::sleep_for(std::chrono::microseconds(500));
  }
  bool until(double seconds, const std::function<bool()>& done) {
    for (const double end = seconds_now() + seconds; !done(); step()) if (seconds_now() > end) return false;
    return true;
  }
  bool heard(double seconds, std::string_view end) { return until(seconds, [&] { return events.ends_with(end); }); }
  bool joined() { return heard(10, "S+ C+ ") || events.ends_with("C+ S+ "); }
  /// A hundred reliable messages, small, of one datagram and of many, go out and come back once and in order.
  bool talk() {
    Random r(7);
    for (size_t i = 0; i < 100; ++i) {
      Bytes m(i % 10 == 9 ? 20'000 : i % 2 ? 1150 : 20);
      for (u8& b : m) b = u8(r.whole(0, i % 4 ? 15 : 255));  // some can be compressed
      m[0] = u8(i);
      screen->send(SERVER, RELIABLE, m);
    }
    until(20, [&] { return echoes.size() >= 100; });
    until(0.1, [] { return false; });  // too many would show now
    for (size_t i = 0; i < echoes.size(); ++i) if (echoes[i] != i) return false;
    return echoes.size() == 100;
  }
};

const struct { const char* name; Way way; } ROADS[] = {
    {"nothing happens", straight},
    {"a tenth of all datagrams is lost", [](auto& past, auto& d, auto& on) { if (past.size() * 2654435761u % 97 > 9) on = {d}; }},
    {"every datagram comes twice", [](auto&, auto& d, auto& on) { on = {d, d}; }},
    {"old datagrams are replayed", [](auto& past, auto& d, auto& on) {
       on = {d};
       for (const size_t back : {1, 30, 100}) if (past.size() > back) on.push_back(past[past.size() - back]);
     }},
    {"neighbours change places", [](auto& past, auto& d, auto& on) {
       if (!sealed(d)) on = {d};
       else if (past.size() % 2) on = {d, past.back()};
     }},
    {"damaged copies run ahead", [](auto& past, auto& d, auto& on) {
       Bytes bad = d;
       bad[13 + past.size() % (d.size() - 13)] ^= 1;
       if (sealed(d)) on = {bad, Bytes(d.begin(), d.end() - 1)};
       on.push_back(d);
     }},
    {"noise, false alerts and old hellos in between", [](auto& past, auto& d, auto& on) {
       on = {d, Bytes(past.size() * 7 % 1500, u8(past.size()))};
       if (sealed(d)) on.insert(on.end(), {{21, 0xFE, 0xFD, 0, 0, 0, 0, 0, 0, 0, 9, 0, 2, 2, 40},
                                          {21, 0xFE, 0xFD, 0, 1, 0, 0, 0, 0, 0xFF, 9, 0, 2, 1, 0},
                                          Bytes{21, 0xFE, 0xFD, 0, 1, 0, 0, 0, 0, 0xFF, 10, 0, 20, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}, past[0], past[1]});
     }},
};
}  // namespace

TEST(Link, HoldsOnEveryRoad) {
  std::vector<std::thread> all;
  for (const auto& road : ROADS) all.emplace_back([&road] {
    SCOPED_TRACE(road.name);
    World w(road.way);
    ASSERT_TRUE(w.joined()) << w.events;
    EXPECT_TRUE(w.talk());
    EXPECT_LE(w.largest, 952u);  // some networks lose what is longer, and its fragments
    EXPECT_EQ(w.server->sessions(), 1u);
    EXPECT_EQ(w.screen->me(), w.last);
    EXPECT_GT(w.last, SERVER);
    EXPECT_EQ(w.server->about(w.last).address, "127.0.0.1");
    EXPECT_EQ(w.server->about(w.last + 1).address, "?");
  });
  for (std::thread& t : all) t.join();
}

TEST(Link, WhatIsLostAgainAndAgainIsSoonRepeatedWhileOthersAreAnswered) {
  World w([](const std::vector<Bytes>& past, const Bytes& d, std::vector<Bytes>& on) {
    const auto long_one = [](const Bytes& b) { return sealed(b) && b.size() > 700; };
    if (!long_one(d) || std::count_if(past.begin(), past.end(), long_one) >= 10) on = {d};
  });
  ASSERT_TRUE(w.joined());
  w.screen->send(SERVER, RELIABLE, Bytes(700, 9));
  double said = 0;
  EXPECT_TRUE(w.until(5, [&] {
    if (seconds_now() > said + 0.02) w.screen->send(SERVER, RELIABLE, {5}), said = seconds_now();
    return !w.echoes.empty();
  }));
}

TEST(Link, OnAThinLineAnswersDontWaitForOldReports) {
  World w;
  ASSERT_TRUE(w.joined());
  w.thin = 16'000;
  Random r(7);
  double reported = 0, asked = 0, latest = 0;
  const double began = seconds_now();
  w.until(8, [&] {
    const double now = seconds_now();
    if (now > reported + 0.033) {
      Bytes report(900);
      for (u8& b : report) b = u8(r.whole(0, 255));
      if (w.server->has_room(w.last)) w.server->send(w.last, SNAPSHOT, report);
      reported = now;
    }
    if (w.echoes.size() % 2 == 0) {
      w.screen->send(SERVER, RELIABLE, {5});
      w.echoes.push_back(0);
      asked = now;
    }
    if (now > began + 5) latest = std::max(latest, now - asked);
    return false;
  });
  EXPECT_LT(latest, 0.5);
}

TEST(Link, ALateLineIsNoDeadOne) {
  World w([](auto&, auto& d, auto& on) { if (!sealed(d) || d.size() < 700) on = {d}; });
  ASSERT_TRUE(w.joined());
  w.events.clear();
  w.thin = 2'000;
  Random r(7);
  Bytes lost(700);  // it never arrives; all others do, after seconds
  for (u8& b : lost) b = u8(r.whole(0, 255));
  w.server->send(w.last, RELIABLE, lost);
  double reported = 0;
  EXPECT_FALSE(w.until(9, [&] {
    if (seconds_now() > reported + 0.05) w.server->send(w.last, SNAPSHOT, Bytes(150, 9)), reported = seconds_now();
    return !w.events.empty();
  })) << w.events;
}

TEST(Link, WhoLeavesIsHeard) {
  World w;
  ASSERT_TRUE(w.joined());
  w.screen->send(SERVER, RELIABLE, {5});  // goes out before the goodbye
  w.screen.reset();
  EXPECT_TRUE(w.heard(1, "S- "));
  EXPECT_TRUE(w.until(1, [&] { return !w.server->sessions(); }));
  EXPECT_EQ(w.server->about(w.last).address, "?");

  w.events.clear();
  w.join();
  ASSERT_TRUE(w.joined());
  w.server->send(w.last, RELIABLE, Bytes(300'000, 9));  // a refusal must arrive before the close
  w.server->drop(w.last);
  EXPECT_TRUE(w.heard(3, "S- C- "));
  EXPECT_EQ(w.echoes, std::vector<size_t>{9});

  w.events.clear();
  w.join();
  ASSERT_TRUE(w.joined());
  w.server->drop(w.last, true);
  EXPECT_TRUE(w.heard(1, "S- C- "));

  w.events.clear();
  w.join();
  ASSERT_TRUE(w.joined());
  w.server.reset();
  EXPECT_TRUE(w.heard(1, "C- "));
}

TEST(Link, WhoFillsABusyServersMemoryIsPutOut) {
  int error = 0;
  Link::Failure failure;
  const auto link = Link::serve({0, [] { return OURS; }, 250, "127.0.0.1"}, failure);
  const auto web = WebSocket::serve({}, error);
  const std::unique_ptr<Peers> screens[] = {Link::join({"127.0.0.1", link->port(), OURS.certificate}, failure),
                                            WebSocket::join({.host = "127.0.0.1", .port = web->port()}, error)};
  for (const auto& screen : screens) {
    Peers& server = screen == screens[0] ? static_cast<Peers&>(*link) : *web;
    const auto hears = [](Peers& end, Peers::Event::Kind what, double seconds = 10) {
      for (const double until = seconds_now() + seconds; seconds_now() < until; std::this_thread::sleep_for(std::chrono::milliseconds(1)))
        for (Peers::Event e; end.next(e);) if (e.kind == what) return true;
      return false;
    };
    ASSERT_TRUE(hears(*screen, Peers::Event::CAME) && hears(server, Peers::Event::CAME));
    size_t said = 0;
    for (bool out = false; !out && said < 100; ++said) {  // the server does something else meanwhile
      screen->send(SERVER, RELIABLE, Bytes(100'000, 9));
      screen->flush();
      out = hears(*screen, Peers::Event::LEFT, 0.02);
    }
    EXPECT_GT(said, 20u) << "an honest one has time";
    EXPECT_LT(said, 100u);
    EXPECT_TRUE(hears(server, Peers::Event::LEFT));
  }
}

TEST(Link, WhoCrashedComesBackFromTheSameAddress) {
  World w;
  ASSERT_TRUE(w.joined());
  const Peer first = w.last;
  w.way = closed;
  w.screen.reset();
  w.step();
  w.way = straight;
  w.events.clear();
  w.join();
  EXPECT_TRUE(w.joined());
  EXPECT_TRUE(w.events.starts_with("S- ")) << w.events;
  EXPECT_TRUE(w.talk());
  EXPECT_EQ(w.server->sessions(), 1u);
  EXPECT_NE(w.last, first);
}

TEST(Link, StrangersGetNoSession) {
  World w;
  ASSERT_TRUE(w.joined());
  const int other = socket(AF_INET, SOCK_DGRAM, 0);
  const u64 asked = w.server->counts().asked;
  give(other, w.there[1], local(w.server->port()));  // the hello that opened the session here: its cookie is good for its own address
  EXPECT_TRUE(w.until(1, [&] { return w.server->counts().asked == asked + 1; }));
  EXPECT_EQ(w.server->sessions(), 1u);
  close(other);

  w.events.clear();
  w.join(OTHER);  // another certificate of the same name
  EXPECT_TRUE(w.heard(3, "C- "));
  EXPECT_EQ(w.events, "S- C- ");  // the screen of before
  Link::Failure failure;
  EXPECT_FALSE(Link::join({"127.0.0.1", 9, "no certificate"}, failure));
  EXPECT_EQ(failure.what, Link::Failure::ENCRYPTION);
  EXPECT_FALSE(Link::serve({w.server->port(), [] { ADD_FAILURE() << "asked for without need"; return OURS; }, 5, "127.0.0.1"}, failure));
  EXPECT_EQ(failure.what, Link::Failure::PORT);
  EXPECT_EQ(failure.error, EADDRINUSE);
}

TEST(Link, WhoOnlyKnocksKeepsNobodyOut) {
  int error = 0;
  Tunnel server("127.0.0.1", 0, error);
  ASSERT_TRUE(server.serve(OURS, 4));
  struct Screen {
    int error = 0;
    Tunnel tunnel{"127.0.0.1", 0, error};
    u32 id = 0;
  };
  std::vector<std::unique_ptr<Screen>> screens;
  const auto come = [&] {
    Screen& s = *screens.emplace_back(std::make_unique<Screen>());
    s.tunnel.trust(OURS.certificate, "");
    s.id = s.tunnel.reach(*Tunnel::find("127.0.0.1", server.port()));
    return &s;
  };
  const auto turn = [&](std::initializer_list<Tunnel*> who) {
    u8 room[2048];
    for (Tunnel* t : who) {
      for (u32 from; t->receive(from, room, sizeof room);) {}
      t->tend();
      t->flush();
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  };
  const auto until = [&](std::initializer_list<Tunnel*> who, auto done) {
    for (const double end = seconds_now() + 5; !done(); turn(who)) if (seconds_now() > end) return false;
    return true;
  };
  Screen* player = come();
  ASSERT_TRUE(until({&server, &player->tunnel}, [&] { return player->tunnel.up(player->id) && server.sessions() == 1; }));
  for (int i = 0; i < 3; ++i) {  // each brings its cookie back and then says nothing more
    Screen* s = come();
    for (int j = 0; j < 3; ++j) {
      turn({&server});
      u8 room[2048];
      if (!j) { u32 from; s->tunnel.receive(from, room, sizeof room); s->tunnel.flush(); }
    }
  }
  ASSERT_EQ(server.sessions(), 4u);
  Screen* next = come();
  EXPECT_TRUE(until({&server, &next->tunnel, &player->tunnel}, [&] { return next->tunnel.up(next->id); }));
  EXPECT_TRUE(player->tunnel.up(player->id));
  EXPECT_EQ(server.sessions(), 4u);
}

TEST(Link, SilenceEndsIt) {
  World w;
  ASSERT_TRUE(w.joined());
  const int nobody = socket(AF_INET, SOCK_DGRAM, 0);
  sockaddr_in at = local(0);
  socklen_t n = sizeof at;
  bind(nobody, reinterpret_cast<sockaddr*>(&at), n);
  getsockname(nobody, reinterpret_cast<sockaddr*>(&at), &n);
  auto unheard = Link::join({"127.0.0.1", ntohs(at.sin_port), OURS.certificate}, w.failure);
  w.way = closed;
  const double begin = seconds_now();
  EXPECT_TRUE(w.until(12, [&] { return w.events.size() == 12 && !w.server->sessions(); })) << w.events;
  EXPECT_GT(seconds_now() - begin, 4);
  Peers::Event e;
  EXPECT_TRUE(w.until(10, [&] { return unheard->next(e); }));
  EXPECT_EQ(e.kind, Peers::Event::LEFT);
  close(nobody);
}

TEST(Link, AServerKeepsItsIdentity) {
  const Folder home;
  const auto folder = home.path / "new";
  EXPECT_FALSE(read_identity(folder, "server"));
  const Identity made = new_identity(folder, "server", WHO);
  const Identity read = read_identity(folder, "server");
  EXPECT_EQ(read.key, made.key);
  EXPECT_EQ(read.certificate, made.certificate);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(folder / "server.key").permissions() & (perms::group_all | perms::others_all), perms::none);
  std::filesystem::remove(folder / "server.crt");
  EXPECT_FALSE(read_identity(folder, "server"));
  new_identity(folder, "server", WHO);
  size_t files = 0;
  for (auto& f : std::filesystem::directory_iterator(folder)) files += f.path().string().find("server.key") != std::string::npos;
  EXPECT_EQ(files, 2u);  // the old key stays

  bool closed = false;
  EXPECT_FALSE(read_identity(home.path / "none", "server", &closed));
  EXPECT_FALSE(closed);
  std::filesystem::remove(folder / "server.key");
  std::filesystem::create_directory(folder / "server.key");  // what nobody can read, not even root
  EXPECT_FALSE(read_identity(folder, "server", &closed));
  EXPECT_TRUE(closed);
  EXPECT_FALSE(new_identity(folder / "server.crt", "server", WHO));  // no folder: not written, and not told as one
}

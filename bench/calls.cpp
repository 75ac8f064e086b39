// What it costs to tell 250 players of each other's blows: 200,000 deliveries a second.
#include <cstdio>
#include "engine/base/clock.h"
#include "engine/net/calls.h"

namespace {
struct s_blow {
  i64 who = 0, whom = 0;
  std::string kind;
  vec3 at{};
  double force = 0;
  static constexpr Wire wire{"s_blow", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("whom", m.whom); f("kind", m.kind, 16); f("at", m.at); f("force", m.force); }
};
/// Keeps what one of them was sent last.
struct Nowhere : Peers {
  Bytes last;
  bool next(Event&) override { return false; }
  void send(Peer to, Mode, const Bytes& data) override { if (to == 1000) last = data; }
  void flush() override {}
  void drop(Peer, bool) override {}
  About about(Peer) const override { return {}; }
  Peer me() const override { return SERVER; }
};
}  // namespace

int main() {
  constexpr int PLAYERS = 250, BLOWS = 800, TURNS = 60;  // in a second
  Nowhere peers;
  Calls server(TO_SERVER), screen(TO_SCREEN);
  server.through(&peers);
  i64 heard = 0;
  screen.on<s_blow>([&](Peer, const s_blow& m) { heard += m.who; });
  std::vector<Peer> all;
  for (Peer p = 1000; p < 1000 + PLAYERS; ++p) all.push_back(p);
  for (int second = 0; second < 5; ++second) {
    double telling = 0, hearing = 0;
    for (int turn = 0, blow = 0; turn < TURNS; ++turn) {
      const double begin = seconds_now();
      for (; blow < BLOWS * (turn + 1) / TURNS; ++blow) server.send(all, s_blow{blow, 654321, "slash", {1, 2, 3}, 0.7});
      server.flush();
      const double middle = seconds_now();
      screen.take(SERVER, peers.last);
      telling += middle - begin;
      hearing += seconds_now() - middle;
    }
    std::printf("%d deliveries: %.1f ms of the server's second; a screen hears its %d in %.2f ms\n", BLOWS * PLAYERS, 1000 * telling, BLOWS, 1000 * hearing);
  }
}

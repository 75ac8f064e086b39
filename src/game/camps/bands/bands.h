// Server: bands that players send against camps of their lists. The fight is reckoned when they leave, but nobody hears of it before they
// arrive; then they may be claimed, once, and watched.
#pragma once
#include "game/camps/bands/replay_files.h"
#include "game/camps/herd/herds.h"

namespace bands {
std::vector<Band> book(const Player& p);  // his, the newest first
/// Why he may not send these; `none`: for no reason that he is told.
struct Refusal { bool none = false; std::string text; explicit operator bool() const { return none || !text.empty(); } };
Refusal refuses(const Player& p, const std::vector<i64>& ids, i64 now);
i64 pay(const CampTarget& camp, bool won);
/// He has sent them: the new band, and the numbers of those that left his book.
std::vector<i64> sent(Player& p, Band band);
care::Said claim(Player& p, i64 id, i64 now);

struct Visit {                            // what a camp is told of a band
  std::string who, key, address;          // the attacker's
  bool won = false, any_address = false;
  i64 now = 0, arrives = 0;
  static void fields(auto& r, auto&& f) {
    f("who", r.who, 40); f("key", r.key, 40); f("ip", r.address, 60); f("won", r.won); f("any", r.any_address);
    f("now", r.now); f("end", r.arrives);
  }
};
/// Gives the replays that left the camp's log.
std::vector<i64> visit(Camp& camp, const Visit& v);
}  // namespace bands

class Bands {
 public:
  explicit Bands(Main& main);
  const ReplayFiles fights, raids;        // raids: those on his own camp; here only dropped when they leave its log

 private:
  static Task<> send(Bands& of, Ref<Player> p, c_band wish);
  static Task<> watch(Bands& of, Ref<Player> p, i64 id);
  i64 march() const { return main.args.has("--bandfast") ? 6 : Band::MARCH; }
  Main& main;
  Herds& herds;

 public:
  Tasks tasks;
};

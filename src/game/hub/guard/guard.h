// Server: how often a screen may ask, and how fast a hand can click.
#pragma once
#include <string_view>
#include <unordered_map>
#include "engine/net/calls.h"

class Main;
class Player;

class RateGuard {
 public:
  explicit RateGuard(Main& main) : main(main) {}

  /// May this peer spend one request of this kind now? Refusals are counted: many are written down, very many end the link.
  bool allow(Peer peer, const Wire& wire);
  /// The clicks to believe, of the running total that a screen reports.
  i64 clicks(Player& p, i64 reported);
  void forget(Peer peer) { known.erase(peer); }
  void note(Peer peer, std::string_view what);  // one line of suspicion: to the log and to cheat.log

 private:
  struct Bucket {
    std::string_view of;  // the message whose budget it is
    double tokens, at;
    double held = 0;      // seconds of inputs that may come at once: a screen goes on saying them while its line or this program stands still
  };
  struct Known {
    std::vector<Bucket> buckets;  // few, and inputs come 60 times a second: found by looking through them
    i64 refused = 0;
    double refused_since = 0;
  };
  void refuse(Peer peer, Known& k, std::string_view key, double now);
  Main& main;
  std::unordered_map<Peer, Known> known;
};

/// What the guard remembers of a body's clicks.
struct Clicks {
  i64 last = -1, believed = 0, over = 0;
  double at = 0, credit = 15;
  bool noted = false;
};

// Victoria's covenant: small tasks of peace without end, from level 2 on, worked out alike on server and screens. They bring Wisdom, and
// Wisdom heals whoever has left the fight behind.
#pragma once
#include <span>
#include <string>
#include <vector>
#include "engine/net/calls.h"
#include "game/fight/monster/spawns.h"

class Main;
class Player;

struct Covenant {  // of a character
  i64 index = 0;                  // of the task that is due
  bool accepted = false;
  i64 done = 0;                   // signs lit; 3: it is fulfilled
  std::vector<std::string> seen;  // kinds whose memories are free
  i64 bank = 0, rank = 0;         // Wisdom that isn't spent, and what it has bought
  static constexpr i64 MAX_RANK = 100, SIGNS = 3, REWARD = 5;
  static void fields(auto& r, auto&& f) {
    f("i", r.index, 0, 1'000'000);
    f("a", r.accepted);
    f("n", r.done, 0, SIGNS);
    f("seen", r.seen, 2, 40);
    f("bank", r.bank, 0, 10'000'000);
    f("rank", r.rank, 0, MAX_RANK);
  }
  bool ready() const { return accepted && done >= SIGNS; }
};
struct s_vigil {  // seconds that are left of one
  double left = 0;
  static constexpr Wire wire{"s_vigil", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("left", m.left, 0, 60); }
};

namespace victoria {
struct Quest {
  enum Mode { SIGNS, VIGIL, MEMORIES } mode;
  i64 level;
  const char *chapter, *title;
  dvec2 sites[3];
  std::vector<const char*> kinds;  // one or two
  bool repeat;                     // past the last level
};
constexpr double AT_SIGN = 4.5;    // metres

Quest make_quest(i64 index, std::span<const SpawnRow> spawns);
const Quest& quest(i64 index);                       // kept, once it is made
const Covenant& covenant(const Player& p);
dvec2 position(const Player& p);                     // of the sign that is due
std::string description(const Quest& q);
i64 cost(i64 rank);                                  // of the next one
double rate(i64 rank);                               // share of his life that he regains a second
bool near(const Player& p, double more = 0);         // one of her statues

void serve(Main& main);  // server
}  // namespace victoria

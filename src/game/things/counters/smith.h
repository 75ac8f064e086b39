// Server: the smith mends what is worn out and raises things: step by step, at once or with the blows of a rhythm game; at +9 by
// evolution, or by a ritual for the pieces of the level-85 class sets.
#pragma once
#include <string>
#include "engine/net/calls.h"

class Main;
class Player;

struct s_anvil {
  std::string kind;  // "go", "ascend_go", "done"
  Map data;
  static constexpr Wire wire{"s_anvil", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("kind", m.kind, 16); f("data", m.data, 32); }
};
struct c_anvil {  // the blows are over
  i64 sid = -1;   // the game's number, as it was told
  Value offsets;  // milliseconds from each blow to its click, as the screen measured them
  static constexpr Wire wire{"c_anvil", TO_SERVER, RELIABLE, rate(15, 25), "c_item", 200};
  static void fields(auto& m, auto&& f) { f("sid", m.sid); f("offsets", m.offsets); }
};

namespace smith {
/// All that is worn out, for kreds; gives what he is told.
std::string repair(Player& p);
void serve(Main& main);
}

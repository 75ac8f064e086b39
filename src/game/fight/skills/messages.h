// What a player asks in a fight, beside where he goes and when he strikes.
#pragma once
#include "engine/net/calls.h"

struct c_skill {  // the slot of the skill that he wants to use
  i64 n = 0;
  static constexpr Wire wire{"c_skill", TO_SERVER, RELIABLE, rate(10, 12)};
  static void fields(auto& m, auto&& f) { f("n", m.n, 0, 8); }
};
struct s_cd {  // it began: so long until it may be used again
  i64 n = 0;
  double seconds = 0;
  static constexpr Wire wire{"s_cd", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("n", m.n, 0, 8); f("seconds", m.seconds, 0, 3600); }
};
struct s_pauses {  // of all his slots, as the server counts them
  std::vector<double> left;  // seconds
  static constexpr Wire wire{"s_pauses", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("left", m.left, 9, 0, 3600); }
};
struct c_target {  // the monster that he picked; below 0: none
  i64 i = -1;
  static constexpr Wire wire{"c_target", TO_SERVER, RELIABLE, rate(20, 25)};
  static void fields(auto& m, auto&& f) { f("i", m.i); }
};

class Main;
/// Server: answers them.
void take_fight_requests(Main& main);

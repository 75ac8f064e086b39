// What screens and server say to each other of fights between players.
#pragma once
#include "engine/net/calls.h"

struct s_pvp_ask {  // somebody wants a duel with him; nobody: he has answered, by whichever way
  std::string from;
  static constexpr Wire wire{"s_pvp_ask", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("from", m.from, 40); }
};
struct c_pvp {  // his answer
  bool yes = false;
  static constexpr Wire wire{"c_pvp", TO_SERVER, RELIABLE, rate(2, 4)};
  static void fields(auto& m, auto&& f) { f("yes", m.yes); }
};
struct s_pvp_sides {  // whom he fights now, and who stands with him; in the open his foes alone
  std::vector<i64> foes, mates;
  bool over() const { return foes.empty() && mates.empty(); }
  bool operator==(const s_pvp_sides&) const = default;
  static constexpr Wire wire{"s_pvp_sides", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("foes", m.foes, 1000); f("mates", m.mates, 1000); }
};

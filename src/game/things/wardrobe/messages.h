#pragma once
#include <map>
#include "engine/net/calls.h"

struct c_ward {
  std::string what, kind, id;  // view; wear: an empty id takes off what is worn of this kind; buy
  static constexpr Wire wire{"c_ward", TO_SERVER, RELIABLE, rate(3, 6)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("kind", m.kind, 16); f("id", m.id, 40); }
};
struct s_ward {
  std::vector<std::string> owned;
  std::map<std::string, std::string> on;  // by kind
  bool patron = false;
  i64 durod = 0;                          // the website's money
  std::map<std::string, i64> prices;      // in it
  static constexpr Wire wire{"s_ward", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("owned", m.owned, 200, 40); f("on", m.on, 16, 40); f("patron", m.patron); f("durod", m.durod); f("prices", m.prices, 200); }
};

// Server: the enchantress puts bonuses on things, offers others in their place, and opens a fifth place for them.
#pragma once
#include <string>
#include "engine/net/calls.h"

class Main;

struct s_ench {
  std::string kind;  // "added", "offer", "kept"
  Map data;
  static constexpr Wire wire{"s_ench", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("kind", m.kind, 16); f("data", m.data, 16); }
};

namespace enchantress {
constexpr i64 NO_ROW = 15;  // where a thread of an element takes a free place
void serve(Main& main);
}

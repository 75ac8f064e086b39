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
void serve(Main& main);
}

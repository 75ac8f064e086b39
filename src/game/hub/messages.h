// Messages of the hub itself.
#pragma once
#include "engine/net/calls.h"

struct s_note {  // a line for one player
  std::string text;
  static constexpr Wire wire{"s_note", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("text", m.text); }
};
struct s_wnote {  // news
  std::string text;
  static constexpr Wire wire{"s_wnote", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("text", m.text); }
};
struct s_time {
  double server_clock = 0;
  static constexpr Wire wire{"s_time", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("server_clock", m.server_clock); }
};
struct s_left {  // a character left this program's world
  i64 id = 0;
  static constexpr Wire wire{"s_left", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("id", m.id); }
};

// How a screen comes in without a login: back after a restart, or over from another program of the land.
#pragma once
#include "engine/net/calls.h"

struct c_region {  // presents a ticket
  std::string token;
  i64 version = 0;  // of the screen's code
  static constexpr Wire wire{"c_region", TO_SERVER, RELIABLE, rate(1, 3)};
  static void fields(auto& m, auto&& f) { f("token", m.token, 24); f("version", m.version); }
};
struct s_chan {  // the channel on which he plays; 0 when the world has only one
  i64 number = 0;
  static constexpr Wire wire{"s_chan", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("number", m.number, 0, 8); }
};
struct s_region {  // another program of the land has him now: he goes there with this ticket
  i64 port = 0;
  std::string token;
  static constexpr Wire wire{"s_region", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("port", m.port, 1, 65535); f("token", m.token, 24); }
};
struct s_resume {  // the server restarts: with this ticket he comes back
  std::string token;
  static constexpr Wire wire{"s_resume", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("token", m.token, 24); }
};
struct s_resume_update {  // his ticket is good, but not for a screen this old
  static constexpr Wire wire{"s_resume_update", TO_SCREEN};
  static void fields(auto&, auto&&) {}
};

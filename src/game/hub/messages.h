// Messages of the hub itself.
#pragma once
#include "engine/net/calls.h"

struct s_note {  // a line for one player
  std::string text;
  bool light = false;  // left out while another line is read, such as why a skill must wait
  bool calm = false;   // it waits until his fight is over
  static constexpr Wire wire{"s_note", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("text", m.text); f("light", m.light); f("calm", m.calm); }
};
struct s_wnote {  // news
  std::string text;
  bool urgent = false;  // it reaches him in a fight, too
  static constexpr Wire wire{"s_wnote", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("text", m.text); f("urgent", m.urgent); }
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
struct c_diag {  // how badly a screen's own figure was corrected in the last ten seconds
  i64 backs = 0;
  double back_m = 0, worst_gap = 0;
  i64 snaps = 0, rtt_ms = 0, fps = 0;
  bool mounted = false;
  static constexpr Wire wire{"c_diag", TO_SERVER, UNRELIABLE, rate(0.5, 3)};
  static void fields(auto& m, auto&& f) {
    f("backs", m.backs); f("back_m", m.back_m); f("worst_gap", m.worst_gap);
    f("snaps", m.snaps); f("rtt_ms", m.rtt_ms); f("fps", m.fps); f("mounted", m.mounted);
  }
};

// What screens and server say to each other of the two factions. Maps go by the factions' keys, times are seconds.
#pragma once
#include <map>
#include "engine/net/calls.h"

struct c_fac {
  std::string what, arg;  // info; join and a faction's key
  static constexpr Wire wire{"c_fac", TO_SERVER, RELIABLE, rate(4, 8)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("arg", m.arg, 16); }
};
struct s_faction {        // his own, and how both stand
  std::string f;          // empty: none yet
  i64 glory = 0, streak = 0;
  double switch_in = 0;
  std::map<std::string, i64> n, score;
  std::string won;        // who won the last week; empty: neither
  double week_left = 0;
  static constexpr Wire wire{"s_faction", TO_SCREEN};
  static void fields(auto& m, auto&& f_) {
    f_("f", m.f, 8); f_("glory", m.glory); f_("streak", m.streak); f_("switch_in", m.switch_in);
    f_("n", m.n, 8); f_("score", m.score, 8); f_("won", m.won, 8); f_("week_left", m.week_left);
  }
};
struct s_fac_tags {       // of those who play on this program and have one
  struct Row {
    i64 peer = 0;
    std::string faction;
    static void fields(auto& r, auto&& f) { f("peer", r.peer); f("f", r.faction, 8); }
  };
  std::vector<Row> rows;
  static constexpr Wire wire{"s_fac_tags", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 1000); }
};
struct s_fac_open {       // shows the window
  static constexpr Wire wire{"s_fac_open", TO_SCREEN};
  static void fields(auto&, auto&&) {}
};

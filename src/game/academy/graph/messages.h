#pragma once
#include "engine/net/calls.h"
#include "game/academy/graph/graph.h"

struct c_graph {  // he looks at it
  static constexpr Wire wire{"c_graph", TO_SERVER, RELIABLE, rate(1, 3)};
  static void fields(auto&, auto&&) {}
};
struct s_graph {
  struct Powers {
    graph::Levels levels;
    std::vector<std::string> active, chosen;  // chosen: also those that don't work now
    bool at_term = false, lv_ok = true;       // he stands where he may choose; his character is far enough for them to work
    bool in_d77 = false;
    i64 jump_left = 0;                        // seconds until he may jump again
    static void fields(auto& r, auto&& f) {
      f("levels", r.levels); f("active", r.active, 18, 8); f("eq", r.chosen, 18, 8); f("at_term", r.at_term);
      f("lv_ok", r.lv_ok); f("in_d77", r.in_d77); f("jump_left", r.jump_left, 0, 600);
    }
  };
  graph::State state;
  i64 points = 0;
  std::string rank, who;  // who: stands for his account in what his device remembers
  Powers pw;
  static constexpr Wire wire{"s_graph", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("state", m.state, 63); f("pts", m.points); f("rank", m.rank, 40); f("who", m.who, 12); f("pw", m.pw); }
};

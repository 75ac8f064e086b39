// What a raider's screen is told. Of the plot itself it knows the layout; monsters come as everywhere.
#pragma once
#include "game/camps/camp/camp.h"
#include "game/fight/effects/show.h"

struct s_raid {
  i64 slot = -1;                     // the plot; -1: it is over
  double left = 0;                   // seconds, of this camp
  std::string owner, title;
  i64 level = 1;
  bool proof = false, fort = false;
  i64 heart = -1, alive = 0;         // the Heart by its number among all monsters; how many others stand
  i64 gate = 0;                      // of a fortress, from 0
  std::vector<bool> results;         // gates that are over: broken
  Layout layout;                     // only at the start and at each new gate
  // once it is over
  bool won = false;
  std::string said;
  i64 pay = 0;                       // kreds that he got
  bool over() const { return slot < 0; }
  static constexpr Wire wire{"s_raid", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("slot", m.slot, -1, raid::SLOTS - 1);
    f("left", m.left);
    f("owner", m.owner, 40);
    f("title", m.title, 80);
    f("level", m.level);
    f("proof", m.proof);
    f("fort", m.fort);
    f("heart", m.heart);
    f("alive", m.alive);
    f("gate", m.gate, 0, 2);
    f("results", m.results, 3);
    f("layout", m.layout, LAYOUT_MOST);
    f("won", m.won);
    f("said", m.said, 300);
    f("pay", m.pay);
  }
};

struct CampSnareSprung {             // on the raider
  i64 slot = 0, snare = 0;           // in the layout's order
  vec3 at{0};
  static constexpr Fx fx{"raid_trap"};
  static void fields(auto& m, auto&& f) { f("slot", m.slot); f("snare", m.snare); f("at", m.at); }
};

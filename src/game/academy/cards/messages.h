// Root's decrypting device: what a screen asks of it, and what it answers.
#pragma once
#include "engine/net/calls.h"

struct c_card {
  std::string what;       // open: put in; answer; hint: buy one
  i64 idx = 0;            // which of the cards held
  std::string text;       // the answer
  static constexpr Wire wire{"c_card", TO_SERVER, RELIABLE, rate(0.4, 3)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("idx", m.idx); f("text", m.text, 1000); }
};

struct s_card {
  std::string what;       // pick: open it; nodev, far, puzzle, wait, ok, bad, nohint, hint
  i64 idx = 0, tier = 0;  // the card of which it speaks
  std::string kind, text; // of the puzzle; when it is solved, `text` is what was paid
  i64 metres = 0;         // to the seal, where cards can be read
  double bearing = 0;     // degrees clockwise from north
  bool inside = false;    // he is in the District
  static constexpr Wire wire{"s_card", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("what", m.what, 16); f("idx", m.idx); f("tier", m.tier, 0, 2); f("k", m.kind, 16); f("d", m.text, 2000);
    f("dist", m.metres); f("dir", m.bearing, -180, 180); f("in", m.inside);
  }
};

/// What his own screen knows of his cards.
struct s_cards {
  bool device = false;
  std::vector<i64> tiers{};
  i64 done = 0;
  bool pocket = false;    // he has Root's pocket terminal
  static constexpr Wire wire{"s_cards", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("dev", m.device); f("cards", m.tiers, 20, 0, 2); f("done", m.done, 0, INT64_MAX); f("pocket", m.pocket); }
};

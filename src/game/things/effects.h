// What screens see and hear at the counters.
#pragma once
#include "game/fight/effects/show.h"

struct SmithStruck {  // his hammer has raised or mended something, or failed
  vec3 at{0};
  bool good = true;
  static constexpr Fx fx{"smith"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("good", m.good); }
};
struct AnvilBegun {  // a smith swings at these moments, for a player
  std::string smith;
  std::vector<i64> beats;  // milliseconds from now
  Peer who = NOBODY;
  static constexpr Fx fx{"anvil"};
  static void fields(auto& m, auto&& f) { f("smith", m.smith, 24); f("beats", m.beats, 8, 0, 60'000); f("who", m.who); }
};
struct Enchanted {
  enum What : i64 { ADDED = 1, OFFERED, KEPT };
  std::string who;  // the enchantress
  i64 what = ADDED;
  static constexpr Fx fx{"enchant"};
  static void fields(auto& m, auto&& f) { f("who", m.who, 24); f("what", m.what, 0, 9); }
};
struct Gathered {  // what lay there flies to him by itself
  Peer who = NOBODY;
  vec3 at{0};
  static constexpr Fx fx{"sub", "pick"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); }
};

// Told to whoever falls: who did it.
#pragma once
#include "game/fight/effects/show.h"

struct Felled {
  std::string by;       // a monster's name, or a player's; empty: nobody did
  bool player = false;
  static constexpr Fx fx{"felled"};
  static void fields(auto& m, auto&& f) { f("by", m.by, 60); f("player", m.player); }
};

// What a thief pays to who catches it: what it took, and once in a while the double.
#pragma once
#include "engine/base/clock.h"
#include "game/people/player/player.h"

struct ThiefPaid {
  static constexpr i64 PAUSE = 300;  // seconds until one pays him the double again
  i64 at = 0;                        // the last double, in Unix seconds
  static void fields(auto& r, auto&& f) { f("at", r.at); }

  static bool doubles(const Player& p) {
    const ThiefPaid* last = p.pockets.find<ThiefPaid>();
    return !last || std::abs(unix_seconds() - last->at) >= PAUSE;
  }
};

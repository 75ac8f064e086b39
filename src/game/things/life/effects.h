// What everybody sees of somebody who fishes.
#pragma once
#include "game/fight/effects/show.h"

struct Fished {
  enum State : i64 { CAST, BITES, OVER };
  Peer who = NOBODY;
  i64 state = OVER;
  vec3 at{0};  // where the float lies
  static constexpr Fx fx{"fish"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("state", m.state, 0, 2); f("at", m.at); }
};

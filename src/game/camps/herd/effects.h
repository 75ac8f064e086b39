// What a screen is shown of seals: only his who laid them.
#pragma once
#include "game/fight/effects/show.h"

struct SealLaid {
  i64 monster = 0, life = 0;
  double seconds = 60;
  static constexpr Fx fx{"seal"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("life", m.life); f("seconds", m.seconds, 0, 600); }
};
struct SealBroken {
  i64 monster = 0;
  bool caught = false;
  vec3 at{0};
  std::string kind;
  i64 level = 1;
  static constexpr Fx fx{"seal_off"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("caught", m.caught); f("at", m.at); f("kind", m.kind, 40); f("level", m.level); }
};

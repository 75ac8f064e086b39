// Moments of the camps' duties.
#pragma once
#include "game/fight/effects/show.h"

struct SnareLaid {
  vec3 at{0};
  double arming = 0.9, life = 15;  // seconds
  vec3 from{0};
  static constexpr Fx fx{"dt_trap"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("arming", m.arming, 0, 60); f("life", m.life, 0, 600); f("from", m.from); }
};
struct SnareGone {
  vec3 at{0};
  bool sprung = false;
  static constexpr Fx fx{"dt_trap_off"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("sprung", m.sprung); }
};
struct Covered {
  i64 monster = 0, bearer = 0;
  static constexpr Fx fx{"dt_cover"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("bearer", m.bearer); }
};
struct CallBegun {
  i64 monster = 0;
  double seconds = 3;
  static constexpr Fx fx{"dt_call"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("seconds", m.seconds, 0, 60); }
};
struct CallBroken {
  i64 monster = 0;
  static constexpr Fx fx{"dt_call_off"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); }
};
struct CallMade {
  i64 monster = 0;
  static constexpr Fx fx{"dt_call_done"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); }
};

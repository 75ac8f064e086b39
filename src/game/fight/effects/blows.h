// Moments of fights that characters and monsters share.
#pragma once
#include "game/fight/effects/show.h"

struct Missile {  // flies; it hurts where it lands, by the server's word
  std::string what;
  vec3 from{0}, to{0};
  double flight = 0;  // seconds
  i64 step = 0;
  static constexpr Fx fx{"proj"};
  static void fields(auto& m, auto&& f) { f("what", m.what, 24); f("from", m.from); f("to", m.to); f("flight", m.flight, 0, 60); f("step", m.step, 0, 3); }
};
struct Telegraph {  // where a spell is about to burst
  vec3 at{0};
  double radius = 1, seconds = 1;
  std::string what;
  i64 step = 0;
  static constexpr Fx fx{"tele"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("radius", m.radius, 0, 100); f("seconds", m.seconds, 0, 60); f("what", m.what, 24); f("step", m.step, 0, 3); }
};
struct Burst {
  vec3 at{0};
  double radius = 1;
  std::string what;
  i64 step = 0;
  static constexpr Fx fx{"burst"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("radius", m.radius, 0, 100); f("what", m.what, 24); f("step", m.step, 0, 3); }
};
struct Blocked {  // caught on a shield or a guard
  vec3 at{0};
  static constexpr Fx fx{"block"};
  static void fields(auto& m, auto&& f) { f("at", m.at); }
};
struct Summoned {  // somebody appears there
  vec3 at{0};
  static constexpr Fx fx{"summon"};
  static void fields(auto& m, auto&& f) { f("at", m.at); }
};
struct Shattered {  // a frozen monster's ice breaks
  vec3 at{0};
  double size = 1;
  static constexpr Fx fx{"shatter"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("size", m.size, 0, 20); }
};
struct GuardBroken {
  vec3 at{0};
  double size = 1;
  static constexpr Fx fx{"guard_break"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("size", m.size, 0, 20); }
};
struct ChargeBegun {  // a monster paws the ground before its rush
  i64 monster = 0;
  static constexpr Fx fx{"charge"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); }
};

// what hackers leave on monsters
struct VirusShown {  // so many layers; 0: it is gone
  i64 monster = 0, layers = 0;
  vec3 at{0};
  static constexpr Fx fx{"hk", "virus"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("layers", m.layers, 0, 100); f("at", m.at); }
};
struct VirusSpread {
  vec3 from{0};
  std::vector<vec3> to;
  static constexpr Fx fx{"hk", "spread"};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to, 8); }
};
struct Exploited {  // for so many seconds; 0: no longer
  i64 monster = 0;
  double seconds = 0;
  vec3 at{0};
  static constexpr Fx fx{"hk", "exploit"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("seconds", m.seconds, 0, 600); f("at", m.at); }
};
struct BackdoorShut {
  i64 monster = 0;
  vec3 at{0};
  i64 hit = 0;  // how many its payload met
  static constexpr Fx fx{"hk", "backdoor_out"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); f("at", m.at); f("hit", m.hit); }
};
struct Freed {  // a charmed monster is itself again
  i64 monster = 0;
  static constexpr Fx fx{"sub", "unhack"};
  static void fields(auto& m, auto&& f) { f("monster", m.monster); }
};

// ---- characters
struct Cue {  // the moment to click for the next blow
  Peer who = NOBODY;
  static constexpr Fx fx{"cue"};
  static void fields(auto& m, auto&& f) { f("who", m.who); }
};
struct FinalBlow {
  Peer who = NOBODY;
  vec3 at{0};
  static constexpr Fx fx{"final"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); }
};
struct TwinCut {
  Peer who = NOBODY;
  static constexpr Fx fx{"twin_cut"};
  static void fields(auto& m, auto&& f) { f("who", m.who); }
};
struct Parried {
  vec3 at{0};
  static constexpr Fx fx{"parry"};
  static void fields(auto& m, auto&& f) { f("at", m.at); }
};
struct Rhythm {  // of timed shots, told to the shooter
  Peer who = NOBODY;
  i64 count = 0;
  static constexpr Fx fx{"rhythm"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("count", m.count, 0, 9); }
};
struct SchemeBegun {  // a move of several keys, told to who makes it
  Peer who = NOBODY;
  std::string key;
  static constexpr Fx fx{"scheme"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("key", m.key, 24); }
};
struct Slam {
  vec3 at{0};
  i64 step = 0;
  static constexpr Fx fx{"slam"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("step", m.step, 0, 3); }
};
struct Vanished {
  vec3 at{0};
  i64 step = 0;
  static constexpr Fx fx{"vanish"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("step", m.step, 0, 3); }
};
struct ShadowStepped {
  Peer who = NOBODY;
  vec3 from{0}, to{0};
  i64 step = 0;
  static constexpr Fx fx{"shadow_step"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from); f("to", m.to); f("step", m.step, 0, 3); }
};
struct Blinked {
  vec3 from{0}, to{0};
  i64 step = 0;
  static constexpr Fx fx{"blink"};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to); f("step", m.step, 0, 3); }
};
struct Healed {
  vec3 at{0};
  i64 step = 0;
  static constexpr Fx fx{"heal"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("step", m.step, 0, 3); }
};
struct WardHit {
  Peer who = NOBODY;
  vec3 from{0};
  static constexpr Fx fx{"ward_hit"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from); }
};
struct Reborn {
  Peer who = NOBODY;
  vec3 at{0};
  static constexpr Fx fx{"reborn"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); }
};
struct Evolved {  // light comes down on who reached a step
  vec3 at{0};
  i64 stage = 0;
  static constexpr Fx fx{"evolve"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("stage", m.stage, 0, 9); }
};
struct RuneSeed {
  std::string element;  // its code
  vec3 at{0};
  static constexpr Fx fx{"rune", "seed"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); }
};

// What runes and chips on weapons show. `element`: the rune's key. `step`: 0 plain to 3 perfect.
#pragma once
#include "game/fight/effects/blows.h"

// ---- plain blows
struct RuneStrikes {  // fire, ice, the Moon or the Sun
  std::string element;
  vec3 at{0};
  static constexpr Fx fx{"rune", "hit"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); }
};
struct StormLeaps {
  std::string element;
  vec3 from{0}, to{0};
  static constexpr Fx fx{"rune", "arc"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("from", m.from); f("to", m.to); }
};
struct BloodDrunk {
  std::string element;
  vec3 at{0};
  Peer who = NOBODY;
  static constexpr Fx fx{"rune", "drain"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); f("who", m.who); }
};
struct PixelsPop {
  std::string chip;
  vec3 at{0};
  std::string element;  // of the rune beside the chip, or empty
  static constexpr Fx fx{"rune", "pop"};
  static void fields(auto& m, auto&& f) { f("chip", m.chip, 4); f("at", m.at); f("element", m.element, 4); }
};
struct BlowEchoes {
  std::string element;  // or empty
  vec3 at{0};
  static constexpr Fx fx{"rune", "glitch"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); }
};
struct LaserPierces {
  std::string chip;
  vec3 from{0}, to{0};
  static constexpr Fx fx{"rune", "beam"};
  static void fields(auto& m, auto&& f) { f("chip", m.chip, 4); f("from", m.from); f("to", m.to); }
};
struct VirusLeaps {
  std::string chip;
  vec3 from{0}, to{0};  // the same when nobody caught it
  static constexpr Fx fx{"rune", "infect"};
  static void fields(auto& m, auto&& f) { f("chip", m.chip, 4); f("from", m.from); f("to", m.to); }
};

// ---- the transformed skill
struct PixelRain {
  std::string element;
  vec3 at{0};
  std::vector<vec3> spots;
  std::vector<double> times;  // seconds until each is struck
  i64 step = 0;
  static constexpr Fx fx{"rune", "px_rain"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); f("spots", m.spots, 16); f("times", m.times, 16); f("step", m.step, 0, 3); }
};
struct GlitchMark {
  std::string element;
  vec3 at{0};
  double radius = 1;
  static constexpr Fx fx{"rune", "gl_mark"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); f("radius", m.radius, 0, 100); }
};
struct GlitchEcho {
  std::string element;
  vec3 at{0};
  double radius = 1;
  std::vector<vec3> struck;
  i64 step = 0;
  static constexpr Fx fx{"rune", "gl_echo"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); f("radius", m.radius, 0, 100); f("struck", m.struck, 32); f("step", m.step, 0, 3); }
};
struct LaserBeams {
  std::string element;
  vec3 from{0};
  std::vector<vec3> to;
  i64 step = 0;
  static constexpr Fx fx{"rune", "la_beams"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("from", m.from); f("to", m.to, 8); f("step", m.step, 0, 3); }
};
struct PlagueMark {
  std::string element;
  vec3 at{0};  // the feet of who caught it
  double seconds = 0;
  static constexpr Fx fx{"rune", "vi_mark"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); f("seconds", m.seconds, 0, 60); }
};
struct PlagueLeaps {
  std::string element;
  vec3 from{0}, to{0};
  static constexpr Fx fx{"rune", "vi_link"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("from", m.from); f("to", m.to); }
};
struct RuneMeteor {
  std::string element;
  vec3 at{0};
  double seconds = 1;  // until it lands
  i64 step = 0;
  std::string chip;
  static constexpr Fx fx{"rune", "meteor"};
  static void fields(auto& m, auto&& f) { f("element", m.element, 4); f("at", m.at); f("seconds", m.seconds, 0, 60); f("step", m.step, 0, 3); f("chip", m.chip, 4); }
};
struct RuneSkin {  // the skill itself, in the rune's element
  std::string element, form;
  vec3 at{0};
  double facing = 0;
  i64 step = 0, cut = 0;
  Peer who = NOBODY;
  static constexpr Fx fx{"rune", "skin"};
  static void fields(auto& m, auto&& f) {
    f("element", m.element, 4); f("form", m.form, 8); f("at", m.at); f("facing", m.facing); f("step", m.step, 0, 3); f("cut", m.cut, 0, 9); f("who", m.who);
  }
};

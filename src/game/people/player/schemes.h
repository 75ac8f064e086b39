// Moves that a combination of keys and clicks sets off, and what blows, shots and rest are timed by.
#pragma once
#include <array>
#include <span>
#include <string_view>
#include <vector>

// Seconds, metres, radians.
constexpr double TIMING_BEFORE = 0.12, TIMING_AFTER = 0.18;  // how early and late after a swing's link moment a click is in time
constexpr double QUICK_RATE = 1.25;       // the pace after a timed click
constexpr double FINAL_MULT = 1.8, FINAL_KNOCK = 14, FINAL_KEEP = 1.5;  // of a final blow: power, knock-back, time of cheap skills after it
constexpr double COMBO_KEEP = 4, COMBO_MAX_BONUS = 0.2;
constexpr double SHOT_WINDOW = 0.25;
constexpr double BLOCK_ARC = 1.4, BLOCK_SHIELD = 0.25, BLOCK_SWORD = 0.55;  // what the guard catches, and the share that gets through
constexpr double ENERGY_MAX = 100, ENERGY_REGEN = 5;
constexpr double REST_RADIUS = 26;        // round the village's middle, in which resting heals

struct Scheme {
  struct Hit { double at = 0, power = 0, reach = 0, arc = 0, knock = 0, stagger = 0; const char* fx = ""; };
  struct Carry { double from = 0, to = 0, distance = 0; };  // along his direction, backward below 0
  struct Shot { double at = 0, power = 0, speed = 0; const char *missile = "", *affliction = ""; };
  struct Burst { double at = 0, radius = 0, power = 0; const char *fx = "", *affliction = ""; };
  const char *key, *klass, *name, *keys;  // keys: shown in the help
  const char* anim;
  double rate, len, cost, cd;
  std::array<Hit, 4> hits{};  // those with power
  Carry carry{};
  double down = 0;            // a downward speed at the start
  const char* start = "";     // an effect at the start
  Shot shot{};
  Burst burst{};
  double heal = 0;            // share of the greatest life
};
extern const std::span<const Scheme> SCHEMES;
/// The moves of a class, in the order in which they are tried.
std::vector<const Scheme*> class_schemes(std::string_view klass);
const Scheme* find_scheme(std::string_view key);
/// Where he steers as he clicks ends his chain of blows by a move.
bool steers_chains(std::string_view klass);
/// The name of a class's final shot; empty when it doesn't shoot.
std::string_view final_shot(std::string_view klass);

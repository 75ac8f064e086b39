// What a character makes of his levels: marks and skills.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

class Player;

struct Growth {
  static constexpr i64 MARK_MAX = 90, MARKS_PER_LEVEL = 3, SKILL_MAX = 30;
  static constexpr int SLOTS = 9;  // four of the class, two of the path, three of the subclass

  i64 strength = 0, vitality = 0, dexterity = 0, intelligence = 0;
  std::array<i64, SLOTS> sk_lv{1, 1, 1, 1, 1, 1, 1, 1, 1};
  std::string path, want_path, subclass;

  // ---- what the marks give
  double harm() const { return 1.5 * double(strength); }            // added to the base of every blow
  double final_k() const { return 1 + 0.006 * double(strength); }   // on final blows
  double vit_k() const { return 1 + 0.015 * double(vitality); }     // on life
  double parry_window() const { return (0.3 + 0.003 * double(vitality)) * (path == "zid" ? 1.6 : 1); }  // seconds
  double timing_k() const { return 1 + std::min(0.6, 0.01 * double(dexterity)); }  // on the windows of timed clicks
  double dodge_chance() const { return std::min(0.15, 0.0025 * double(dexterity)); }
  double int_cd_k() const { return 1 - std::min(0.2, 0.004 * double(intelligence)); }  // on skills' pauses
  double int_pow_k() const { return 1 + 0.005 * double(intelligence); }  // on skills' strength
  double regen_k() const { return 1 + 0.01 * double(intelligence); }     // on energy regained

  // ---- skills
  static int tier_of(i64 level) { return level >= 30 ? 3 : level >= 20 ? 2 : level >= 10 ? 1 : 0; }
  static std::string label(i64 skill_level);  // "7", "M3", "G10", "P"
  int tier(int slot) const { return in(slot) ? tier_of(sk_lv[size_t(slot)]) : 0; }
  double power(int slot) const { return (in(slot) ? 1 + 0.035 * double(sk_lv[size_t(slot)] - 1) : 1) * int_pow_k(); }
  double pause_k(int slot) const { return (1 - std::min(0.25, 0.009 * double(sk_lv[size_t(slot)] - 1))) * int_cd_k(); }

  // ---- points that aren't spent yet
  i64 marks_left(i64 level) const;
  i64 skills_left(i64 level) const;

 private:
  static bool in(int slot) { return slot >= 0 && slot < SLOTS; }
};
constexpr const char* TIER_NAMES[] = {"", "Maestru", "Mare Maestru", "Perfect"};

namespace growth {
struct Mark {
  const char *key, *name;
  i64 Growth::*value;
};
constexpr Mark MARKS[] = {
    {"for", "Forță", &Growth::strength},
    {"vit", "Vitalitate", &Growth::vitality},
    {"dex", "Dexteritate", &Growth::dexterity},
    {"int", "Inteligență", &Growth::intelligence},
};

// Server: as he asks. The answer is why not; empty: done, or nothing to do.
std::string raise_mark(Player& p, int mark, i64 by);
std::string raise_skill(Player& p, int slot);

/// What the next level of a skill takes; empty at the highest.
std::string step_asks(i64 skill_level);
/// Whether he has it now: the same rule on his screen.
bool can_raise(const Player& p, int slot);
inline i64 reset_price(i64 level) { return 500 * level; }  // kreds
}  // namespace growth

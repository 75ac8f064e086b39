// What a player is given without asking for it: the seven days' gifts, the packs for invitations.
#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/net/calls.h"

struct Gift {
  i64 kreds = 0;
  std::map<std::string, i64> pots{}, mats{};  // by their keys
  static void fields(auto& r, auto&& f) { f("kreds", r.kreds, 0, 1'000'000'000); f("pots", r.pots, 10); f("mats", r.mats, 60); }

  /// The same for somebody of this level: kreds grow with it.
  Gift scaled(i64 level) const;
};

/// What a character has been given, in his own file beside the gifts themselves: whatever the disk keeps of it and of the book,
/// nothing is given twice or lost.
struct GiftsGiven {
  std::string day;
  i64 number = 0;  // of the last one that had waited
  static void fields(auto& r, auto&& f) { f("day", r.day, 10); f("n", r.number); }
};

namespace gifts {
constexpr int DAYS = 7;
extern const std::vector<Gift> DAILY;  // for as many days in a row; then from the first again
extern const Gift INVITATION;          // for both, never scaled
}  // namespace gifts

struct s_daily {  // he was given the gift of this day, 1 to 7; all seven for his level
  i64 day = 1;
  std::vector<Gift> days;
  static constexpr Wire wire{"s_daily", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("day", m.day, 1, gifts::DAYS); f("days", m.days, gifts::DAYS); }
};

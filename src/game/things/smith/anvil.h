// The smith's rhythm game: five blows, and a click for each. And the bonuses that the enchantress offers in place of old ones.
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/value.h"
#include "game/things/items/stats.h"

namespace anvil {
constexpr size_t STRIKES = 5;
constexpr double LEAD = 1.7;                    // seconds until the first blow
constexpr double GAP_MIN = 0.78, GAP_MAX = 1.12;  // seconds between two
constexpr i64 PERFECT_MS = 75, GOOD_MS = 150;   // distance from a blow
constexpr i64 MISS = 9999;                      // stands for a blow without a click
constexpr double MAX_BONUS = 5;                 // points of chance

using Beats = std::array<i64, STRIKES>;         // milliseconds from the game's start
using Offsets = std::array<i64, STRIKES>;       // milliseconds from each blow to its click; negative: early

Beats schedule(Random& chance);
Beats schedule(const std::array<double, STRIKES - 1>& gaps);
int grade(i64 offset);                          // 2 on the beat, 1 near it, 0 missed
double bonus(const Offsets& offsets);           // points of chance
Offsets ok_offsets(const Value& from_screen);   // safe, whatever it sent
/// Whether an answer came when the game can have been played: so many milliseconds after its start.
bool counts(i64 took, const Beats& beats);

// ---- the enchantress
constexpr items::RebonusCost one_cost(bool practised) { return {practised ? 2 : 3, 1}; }  // for drawing one anew; with an Academy power: less
/// As many as it has, all drawn anew.
Bonuses offer_all(std::string_view id, Random& chance);
/// One row drawn anew, the others as they are. `family`: 0 any, 1 the Valley's elements, 2 Cybercity's. Empty: no such row.
Bonuses offer_one(std::string_view id, i64 row, int family, Random& chance);
std::string offer_pool(std::string_view id, i64 row, int family);  // the letters from which that row is drawn
std::vector<std::string> said(const Bonuses& bonuses);
}  // namespace anvil

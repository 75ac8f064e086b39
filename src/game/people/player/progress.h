// Server: experience, kreds, kills and potions.
#pragma once
#include <string>
#include "engine/base/numbers.h"

class Player;
struct Kind;

namespace progress {
i64 threshold(i64 level);            // experience from this level to the next
i64 mob_xp(i64 level, double weight);
i64 worth(i64 xp, i64 mine, i64 monsters);  // to somebody of his level from a monster of its

/// One kill or reward: experience by the difference of levels, kreds, a kill, and as many levels as it is enough for.
void gain(Player& p, i64 xp, i64 kreds, i64 monsters_level);
/// A monster fell in whose fight he had a part.
void killed(Player& p, const Kind& kind);
/// Why not; empty when he took it, or can't now.
std::string use_potion(Player& p, bool energy);
}  // namespace progress

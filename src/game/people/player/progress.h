// Server: experience, kreds, kills and potions.
#pragma once
#include <string>
#include "engine/base/numbers.h"

class Player;
struct Kind;

namespace progress {
/// Pays for a kill or a deed: experience by the difference of levels, kreds, and as many levels as it is enough for.
void gain(Player& p, i64 xp, i64 kreds, i64 monsters_level);
/// A monster fell in whose fight he had a part.
void killed(Player& p, const Kind& kind);
/// Why not; empty when he took it, or can't now.
std::string use_potion(Player& p, bool energy);
}  // namespace progress

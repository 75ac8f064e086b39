// Who fights together, and how they share what they win.
#pragma once
#include "engine/base/numbers.h"

class Player;

namespace groups {
i64 of(const Player& p);  // his group's number; 0: none
bool allied(const Player& a, const Player& b);
}  // namespace groups
/// Server: pays for a monster that fell there.
void share_gain(Player& killer, i64 xp, i64 kreds, i64 monsters_level, const vec3& at);

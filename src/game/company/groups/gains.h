// What is won in a group is shared.
#pragma once
#include "game/people/player/player.h"
#include "game/people/player/progress.h"

namespace groups {
inline i64 of(const Player&) {
  // Not built yet. Groups: nobody is in one.
  return 0;
}
inline bool allied(const Player& a, const Player& b) {
  // Not built yet. Groups and sides of a fight: everybody stands alone.
  return &a == &b;
}
}  // namespace groups
/// Server: pays for a monster that fell there.
inline void share_gain(Player& killer, i64 xp, i64 kreds, i64 monsters_level, const vec3&) {
  // Not built yet. Groups: he who felled it gets all.
  progress::gain(killer, xp, kreds, monsters_level);
}

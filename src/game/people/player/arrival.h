// Where in the village somebody appears.
#pragma once
#include "game/hub/main.h"
#include "game/land/village/village.h"
#include "game/people/player/player.h"

/// The first of its places, from this one on, where nobody stands; this one when all are taken.
inline vec3 arrival(const Main& main, i64 first) {
  const auto place = [&](i64 i) { return Village::spawn(main.world.ground, int(i)); };
  const auto taken = [&](const vec3& at) {
    for (const Player& p : main.players) if (distance(p.position(), at) < 1) return true;
    return false;
  };
  for (i64 i = first; i < first + Village::SPAWNS; ++i) if (!taken(place(i))) return place(i);
  return place(first);
}

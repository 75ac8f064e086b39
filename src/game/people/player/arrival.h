// Where in the village somebody appears.
#pragma once
#include <optional>
#include "game/hub/main.h"
#include "game/land/district/place.h"
#include "game/land/marches/land.h"
#include "game/land/village/village.h"
#include "game/people/player/player.h"

/// The place of the land's own where who falls in it, or wants home from it, comes to; none: the Valley's village.
inline std::optional<vec3> arrival_of_land(const Ground& ground, const vec3& from) {
  if (district::contains(from.x, from.z)) return vec3(district::world(district::ARRIVAL, district::FLOOR_Y + 0.3));
  if (Marches::contains(from.x, from.z)) return ground.on_ground(Marches::ARRIVAL, 0.3);
  return {};
}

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

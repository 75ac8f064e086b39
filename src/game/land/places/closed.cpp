#include "game/land/places/closed.h"
#include "game/land/ground/ground.h"
#include "game/land/places/crypt/cave.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/raid/plots.h"

Closed copy_at(const dvec3& at) {
  if (const int copy = expeditions::footprint(at.x, at.z); copy >= 0) return {Closed::EXPEDITION, copy};
  if (const int copy = raid::footprint(at.x, at.z); copy >= 0) return {Closed::RAID, copy};
  return {};
}
Closed closed_at(const Ground& ground, const dvec3& at) {
  if (const Closed copy = copy_at(at)) return copy;
  if (ground.crypt.in_cave(at.x, at.z) && at.y < ground.crypt.floor + CryptShape::H) return {Closed::CRYPT};  // not on the mountain over it
  if (ground.tower.inside(at)) return {Closed::TOWER};
  return {};
}
bool apart(const dvec3& a, const dvec3& b) { return copy_at(a) != copy_at(b); }

dvec2 way_out(const Ground& ground, const Closed& from) {
  switch (from.kind) {
    case Closed::EXPEDITION: {
      const dvec3 entry = EXPEDITIONS[from.copy / expeditions::SLOTS].entry;
      return {entry.x, entry.z + 3.5};
    }
    case Closed::RAID: return {-15.8, 3};
    case Closed::CRYPT: {
      const dvec3 before = ground.crypt.world(0, 0, CryptShape::MOUTH_Z - 6);
      return {before.x, before.z};
    }
    case Closed::TOWER: {
      const dvec3 before = ground.tower.world(0, 0, -18);
      return {before.x, before.z};
    }
    case Closed::NONE: break;
  }
  return {0, 3};
}

bool keeps_eye_in(const Closed& place) { return place.kind == Closed::CRYPT || place.kind == Closed::EXPEDITION || place.kind == Closed::TOWER; }

double free_way(const Ground& ground, const Closed& place, const dvec3& from, const dvec3& way, double round) {
  constexpr double STEP = 0.05;  // metres
  const dvec3 his = ground.tower.local(from);
  const auto within = [&](double at, double own) {  // who stands in its gate, too
    return std::abs(at) < std::max(TowerShape::HALF, std::abs(own) + 0.4) - round;
  };
  const auto free = [&](const dvec3& p) {
    if (place.kind == Closed::CRYPT) return free_in_crypt(ground.crypt, p, round);
    if (place.kind == Closed::EXPEDITION) return expeditions::free_of_walls(p, round);
    const dvec3 at = ground.tower.local(p);  // its ceilings open: ramps lead through them
    return within(at.x, his.x) && within(at.z, his.z);
  };
  while (round > STEP && !free(from)) round -= STEP;  // pressed against a wall
  const double whole = length(way);
  for (double gone = 0; gone < whole; gone += STEP) if (!free(from + way * ((gone + STEP) / whole))) return gone;
  return whole;
}

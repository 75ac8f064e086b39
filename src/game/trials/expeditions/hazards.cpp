#include "game/trials/expeditions/hazards.h"

Arena Arena::of(int slot, int room) {
  const auto& rooms = expeditions::of(slot).rooms;
  const Expedition::Room& r = rooms[room];
  const dvec3 at = expeditions::in_room(slot, room, 0, 0);
  const double low = r.x - r.half_width, high = r.x + r.half_width;
  const double before = room > 0 ? rooms[room - 1].x + rooms[room - 1].half_width : low;
  const double after = room < 2 ? (high + rooms[room + 1].x - rooms[room + 1].half_width) / 2 : high;  // there the gate stands
  return {{at.x, at.z}, {r.half_width, r.half_depth}, at.x + before - r.x, at.x + after - r.x};
}
bool Arena::holds(const dvec3& at) const {
  const double aside = std::abs(at.z - middle.y);
  if (std::abs(at.x - middle.x) <= half.x) return aside <= half.y;
  return at.x >= from && at.x <= to && aside <= expeditions::DOOR;
}

bool Hazard::hits(const Arena& arena, const dvec3& p) const {
  const dvec3 way = p - dvec3(at);
  const double away = std::hypot(way.x, way.z);
  if (std::abs(way.y) > 3) return false;
  switch (shape) {
    case STRIP: return std::abs(way.x) < WIDE / 2 && std::abs(way.z) < LONG / 2;
    case REFUGE: return arena.holds(p) && away > radius;
    case CIRCLE: break;
  }
  return away < radius;
}

vec3 Hazard::refuge(const dvec3& target, dvec2 middle, bool other) {
  return vec3(clamp(target.x + (other ? -5 : 5), middle.x - 10, middle.x + 10), expeditions::FLOOR + 0.065, clamp(target.z, middle.y - 7, middle.y + 7));
}

Hazard Hazard::next(const Fight& fight, const dvec3& target, bool other) {
  const int room = fight.room;
  const double side = other ? -1 : 1, x = target.x - expeditions::origin(fight.slot).x;
  const auto on_floor = [](const dvec3& at) { return vec3(at.x, expeditions::FLOOR + 0.06, at.z); };
  const auto across = [&](double at) { return Hazard{.shape = STRIP, .at = on_floor(expeditions::in(fight.slot, at, 0))}; };
  Hazard h{.at = on_floor(target)};
  switch (Venture::of(fight.slot / expeditions::SLOTS).rule) {
    case Venture::REPAIR:
      if (room == 0) return across(clamp(x, -10.0, 13.0));
      if (room == 1) h.at = on_floor(expeditions::in_room(fight.slot, room, 0, 9 * side)), h.radius = 5.5;
      break;
    case Venture::PRESSURE:
      h.radius = 3.6;
      if (room == 1) h.at = on_floor(expeditions::in_room(fight.slot, room, 6, 10 * side)), h.radius = 6.5;
      if (room == 2) h = across(x), h.warns = 2.6;
      break;
    case Venture::BLOOD:
      h.radius = room == 2 ? 5.5 : 4.5;
      h.warns = 2.4;
      break;
    case Venture::REFUGE: {  // whoever is there has the time to reach the circle
      const Arena arena = Arena::of(fight.slot, room);
      h = {.shape = REFUGE, .at = refuge(target, arena.middle, other), .radius = fight.device ? 7.0 : 4.8, .warns = 4};
      for (const dvec3& p : fight.all) if (arena.holds(p)) h.warns = std::max(h.warns, (std::hypot(p.x - h.at.x, p.z - h.at.z) - h.radius) / 4 + 1.5);
      break;
    }
    case Venture::STORM: {
      const dvec3 rod = expeditions::device(fight.slot, room);
      h.warns = 3.2;
      h.grounded = fight.device && std::hypot(target.x - rod.x, target.z - rod.z) <= 5;
      break;
    }
    case Venture::SEAL:
      h.radius = 4;
      h.warns = 3.2;
  }
  return h;
}

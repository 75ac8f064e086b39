#include "game/tales/chronicle/chronicle.h"
#include "engine/base/record.h"

namespace {
constexpr const char* HUNT_KEYS[] = {"hunt_vale", "hunt_ro"};
Value brief(const Hunt& h) { return h.held() ? to_value(h) : Map{{"serial", h.serial}}; }
}  // namespace

Chronicle Chronicle::clean(const Value& from) {
  Chronicle c;
  if (const Map* all = from.as<Map>()) c.rest = *all;
  for (size_t i = 0; i < std::size(HUNT_KEYS); ++i) from_value(c.rest.take(HUNT_KEYS[i]), c.hunts[i]);
  return c;
}
Value Chronicle::written() const {
  Map all = rest;
  for (size_t i = 0; i < std::size(HUNT_KEYS); ++i) if (hunts[i].held() || hunts[i].serial) all.add(HUNT_KEYS[i], brief(hunts[i]));
  return all;
}

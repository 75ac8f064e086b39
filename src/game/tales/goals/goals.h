// Goals, professions and companions' gifts.
#pragma once
#include <string_view>
#include "engine/base/numbers.h"

class Player;

namespace goals {
inline void count(Player&, std::string_view) {
  // Not built yet. Goals: counters of deeds.
}
inline void reached(Player&, std::string_view, i64) {
  // Not built yet. Goals: the highest of its kind.
}
inline bool has_job(const Player&, std::string_view) {
  // Not built yet. Professions.
  return false;
}
inline double pet_share(const Player&, std::string_view) {
  // Not built yet. What a companion adds.
  return 0;
}
}  // namespace goals

// Goals, professions and companions' gifts.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/value.h"

class Player;

struct GoalsReached {  // in his pockets: their keys, in the order in which he reached them
  std::vector<std::string> ids;
  static GoalsReached clean(const Value& from);
  Value written() const;
  bool has(std::string_view id) const;
};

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

#include "game/people/player/progression.h"
#include <algorithm>
#include "engine/base/exact.h"

namespace progression {
i64 threshold(i64 level) { return nearest(150 * exact::pow(double(level), 2.4) + 250); }

i64 mob_xp(i64 level, double weight) {
  const double l = double(level);
  const i64 early = whole((35 + 3 * l + 0.12 * l * l) * weight);
  if (level < LATE) return early;
  return std::max(early, whole(double(threshold(level)) * 0.004 * clamp(weight, 1, 4)));
}

i64 xp_worth(i64 base, i64 level, i64 mob_level) {
  const double k = clamp(1 - double(level - mob_level - 5) * 0.1, 0.1, 1);
  return std::max<i64>(1, nearest(double(base) * k));
}

i64 story_xp(i64 level, i64 task_level, bool kills, bool repeated, i64 early) {
  const i64 least = std::min(level, task_level);
  if (least < LATE) return early;
  return whole(double(threshold(least)) * (kills && !repeated ? 0.4 : 0.08));
}

i64 expedition_xp(i64 level, i64 entry_level, i64 early) {
  if (std::min(level, entry_level) < LATE) return early;
  return std::max(early, whole(double(threshold(std::min(level, entry_level + 10))) * 0.15));
}
}  // namespace progression

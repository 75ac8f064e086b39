// Goals: marks that a character reaches once and for all.
#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/value.h"

struct GoalsReached {  // in his pockets: their keys, in the order in which he reached them
  std::vector<std::string> ids;
  static GoalsReached clean(const Value& from);
  Value written() const;
  bool has(std::string_view id) const;
};

/// The highest floor of the demon tower that he has cleared; in his pockets.
struct TowerBest {
  static constexpr i64 TOP = 20;
  i64 floor = 0;
  static TowerBest clean(const Value& v) { return {std::clamp<i64>(v.whole(), 0, TOP)}; }
  Value written() const { return floor; }
};

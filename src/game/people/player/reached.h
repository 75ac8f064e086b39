// Goals: marks that a character reaches once and for all.
#pragma once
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

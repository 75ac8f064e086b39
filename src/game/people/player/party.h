// What a character's body remembers of his group.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/base/numbers.h"

struct Party {
  i64 number = 0;                        // 0: none
  std::vector<std::string> members{};    // all of them, as Realm knows them, wherever they play; the first leads
  std::vector<std::string> names{};      // theirs
  std::optional<std::vector<i64>> told;  // the members whom his screen can see
};

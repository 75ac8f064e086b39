// What a full legendary set does in a fight with monsters.
#pragma once
#include <string_view>
#include "engine/base/numbers.h"

class Main;

namespace ascend {
/// What a blow sets off; 0: nothing of it.
struct Deed {
  i64 around = 0;      // harm to all within WAVE of the struck one
  i64 echo = 0, cut = 0;  // harm once more: a moment later, or at once
  double mark = 0, corrupt = 0;  // share that every blow on it gains for some seconds
  double heal = 0;     // part of their life for him and his group
};
constexpr double WAVE = 4.5, LIGHT = 10, ECHO_REACH = 6;   // metres
constexpr double ECHO_AFTER = 0.35, MARK_SECONDS = 5, CORRUPT_SECONDS = 3;

/// `blows`: counted while he wears the set, this one included; `draw`: from 0 on, below 1.
Deed deed(std::string_view klass, i64 blows, i64 damage, double draw);
/// Server: from now on such sets act.
void wake_powers(Main& main);
}  // namespace ascend

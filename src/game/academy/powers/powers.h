// The powers that a character earns at the Academy.
#pragma once
#include <string_view>

class Player;

namespace academy {
/// Whether one works for him now, by its key.
inline bool power(const Player&, std::string_view) {
  // Not built yet. The Academy's challenges: nobody has earned a power.
  return false;
}
}  // namespace academy

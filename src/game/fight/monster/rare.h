// Server: a boss that wakes late, once in a while, and grows with those who come to fight it.
#pragma once
#include <optional>
#include "engine/base/numbers.h"

class Monster;

namespace rare {
/// Seconds until it comes; nothing for a monster that returns by its rank.
std::optional<double> wait(const Monster& m);
void sleep_first(Monster& m);  // as the world begins
void woke(Monster& m);
void grow(Monster& m, double dt);
}  // namespace rare

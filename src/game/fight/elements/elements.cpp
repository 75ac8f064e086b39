#include "game/fight/elements/elements.h"

double unprepared(size_t elements, i64 level) {
  constexpr double FULL[] = {1, 0.8, 0.7};       // with none, one, two elements
  constexpr double SOFT_FROM = 10, HARD_FROM = 20;  // levels between which they begin to tell
  const double t = clamp((double(level) - SOFT_FROM) / (HARD_FROM - SOFT_FROM), 0, 1);
  return 1 + (FULL[std::min<size_t>(elements, 2)] - 1) * t;
}

#include "game/things/rewards/gifts.h"
#include <cmath>

Gift Gift::scaled(i64 level) const {
  constexpr double BY_LEVEL = 0.12;
  Gift g = *this;
  g.kreds = std::llround(double(kreds) * (1 + BY_LEVEL * double(level)) / 10) * 10;
  return g;
}

namespace gifts {
const std::vector<Gift> DAILY{
    {.kreds = 400},
    {.pots = {{"hp", 4}, {"en", 3}}},
    {.mats = {{"piatra", 2}}},
    {.kreds = 1200},
    {.mats = {{"carte", 2}, {"esenta", 2}}},
    {.mats = {{"forge_fragment", 2}}},
    {.kreds = 3000, .mats = {{"piatra", 5}, {"carte", 3}, {"forge_guard", 1}}},
};
const Gift INVITATION{.kreds = 5000, .mats = {{"piatra", 5}, {"carte", 3}, {"forge_guard", 2}}};
}  // namespace gifts

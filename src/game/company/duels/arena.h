// The arena's rules: how its fighters are rated, and who of those that wait fights whom.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>
#include "game/land/places/arena.h"

namespace arena {
constexpr double APART = 8;              // metres between the sides when they begin

struct Record {                          // what a character keeps of his fights
  i64 rating = 1000, won = 0, lost = 0;
  static void fields(auto& r, auto&& f) { f("r", r.rating); f("w", r.won); f("l", r.lost); }
};
/// A new rating, by those of both sides. Result: 1 won, 0 lost, 0.5 neither.
i64 rated(i64 rating, double own_side, double their_side, double result);

/// Of those who wait, by their groups' numbers and the longest waiting first: two sides of this size, as places in that list. Whoever
/// belongs together stands together; no group is ever on both sides.
using Sides = std::array<std::vector<size_t>, 2>;
std::optional<Sides> pair_up(const std::vector<i64>& groups, size_t size);
}  // namespace arena

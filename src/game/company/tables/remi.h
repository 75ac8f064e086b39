// The game of remi, as it is played before the inn. Pure rules: what lies well, what it is worth, and how the house plays.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/base/numbers.h"

namespace remi {
using Tile = u8;  // colour × 13 + number − 1; the same tile is there twice
constexpr Tile JOKER = 52;
constexpr int COLORS = 4, NUMBERS = 13, HAND = 14, TO_OPEN = 45;
using Tiles = std::vector<Tile>;

std::string name(Tile t);                     // "R5", "N13", "J"
std::optional<Tile> tile(std::string_view name);
std::vector<std::string> names(const Tiles& tiles);
Tiles all();                                  // 106 of them

struct Formation {
  Tiles tiles;                                // in their order
  bool run = false;                           // numbers in a row of one colour; else one number in several colours
  int points = 0;
  Tile joker_stands_for = JOKER;              // JOKER: there is none
};
/// What these tiles make, in this order; none: nothing.
std::optional<Formation> formation(const Tiles& tiles);
int worth(const std::vector<Tiles>& formations);  // points of all together
/// The same tiles in the order in which they make one, wherever a joker fits best; none: they make nothing.
std::optional<Tiles> arranged(Tiles tiles);
int left_in_hand(const Tiles& hand);          // points that count against him

/// Why these can't be laid out of that hand; empty: they can. `must`: the thrown tile that he took.
std::string lay_new(const Tiles& hand, const std::vector<Tiles>& formations, bool opened, std::optional<Tile> must = {});
/// A formation with these tiles in front of it or behind it, or with the joker's true tile in its place, which frees the joker.
struct Added { Tiles formation; bool joker_freed = false; };
std::optional<Added> add(const Tiles& formation, const Tiles& tiles, bool before);

// ---- the house
std::vector<Tiles> best_formations(const Tiles& hand);  // those worth most together; one tile is kept to be thrown
Tile to_throw(const Tiles& hand);
}  // namespace remi

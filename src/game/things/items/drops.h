// What a killed monster or a chest leaves: things of the catalogue, and materials. Ranks: 0 ordinary, 1 strong, 2 chief.
#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/random.h"

struct ItemRow;

/// One roll of a material. Windows show the chance as it is.
struct MaterialOdds {
  std::string_view material;
  double chance;
  i64 count;
};
/// What may drop, by the slot's place in SLOTS.
using DropPool = std::array<std::vector<const ItemRow*>, 6>;

namespace items {
constexpr double DROP_EQUIPMENT_CHANCE[] = {0.25, 1.0, 1.0};                                      // by rank
constexpr double CARD_CHANCE[] = {0.0067, 0.1, 1};  // of a memory card, from a program of District 77; by its rank
constexpr i64 DROP_RARITY[][4] = {{60, 27, 9, 4}, {25, 40, 25, 10}, {0, 10, 60, 30}};             // per cent, by rank and rarity
constexpr int DROP_DRAWS[] = {1, 1, 3};                                                           // things that may fall, by rank
constexpr double DROP_CLASS_BIAS = 0.7;  // how often only what the killer's class wears is looked at

/// The key of one thing, or an empty text.
std::string drop_for(i64 level, i64 rank, std::string_view klass, Random& chance);
/// What of one rarity drops at a level; with a class only what it wears.
const DropPool& drop_pool(i64 level, i64 rarity, std::string_view klass = {});
/// The pool from which drop_for picks, for its three draws: whether at all, the rarity (0 to 99), the class. Null: nothing.
const DropPool* pool_for(i64 level, i64 rank, std::string_view klass, double at_all, i64 hundred, double bias);

std::vector<MaterialOdds> mats_odds(i64 level, i64 rank);               // books, essences, stones
std::vector<MaterialOdds> farm_odds(std::string_view kind, i64 rank);   // by the kind's key
/// Rolls each of them.
std::map<std::string, i64> rolled(const std::vector<MaterialOdds>& odds, Random& chance);
std::map<std::string, i64> drop_mats(i64 level, i64 rank, Random& chance);
std::map<std::string, i64> drop_farm(std::string_view kind, i64 rank, Random& chance);
}  // namespace items

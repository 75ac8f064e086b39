// What a monster may leave, for its card: the chances by which the server rolls.
#pragma once
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

struct ItemRow;
struct MaterialRow;

struct LootOdds {
  struct Material {
    const MaterialRow* row;
    double chance;
  };
  std::vector<const ItemRow*> things;  // the best that may fall for each slot
  double any_thing = 0;                // the chance of at least one
  int draws = 1;                       // how many may fall
  std::vector<Material> materials;     // what one looks for comes first

  static constexpr size_t MATERIALS = 10;  // at most
  static LootOdds of(std::string_view kind, i64 level, int rank, std::string_view klass, bool in_tower = false);
};

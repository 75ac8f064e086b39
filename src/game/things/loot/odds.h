// What a monster may leave, for its card: the chances by which the server rolls.
#pragma once
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

struct ItemRow;
struct MaterialRow;
namespace runes { struct Engraving; }

struct LootOdds {
  struct Material {
    const MaterialRow* row;
    double chance;
  };
  struct Signs {                       // for a weapon: at most one of them
    std::vector<const runes::Engraving*> any;
    double chance;
  };
  /// Where it is met, and by what it was touched.
  struct Met {
    bool in_tower, old_ground, neon;
  };
  std::vector<const ItemRow*> things;  // the best that may fall for each slot
  double any_thing = 0;                // the chance of at least one
  int draws = 1;                       // how many may fall
  std::vector<Material> materials;     // what one looks for comes first
  std::vector<Signs> signs;

  static constexpr size_t MATERIALS = 10;  // at most
  static LootOdds of(std::string_view kind, i64 level, int rank, std::string_view klass, Met met = {});
};

// What an account wears beside its characters' gear: colours, lights, ornaments. They are bought at the game's website or won at a feast,
// change nothing in a fight, and travel to all screens as 32 bits.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

struct Cosmetic {
  std::string_view id, kind;
  int number;                                                   // within its kind, as it travels
  bool won() const { return id.starts_with("fe_"); }            // at a feast: nobody can buy it, or take it away
};

namespace cosmetics {
const Cosmetic* find(std::string_view id);                      // null when there is none
/// `on`: what is worn of each kind.
u32 bits(const std::map<std::string, std::string>& on, bool patron);
}  // namespace cosmetics

/// Server: what a character shows of them, in his pockets.
struct CosmeticBits { u32 all = 0; };

// What something costs, and what is paid for a deed: kreds and materials, always all of it or nothing.
//
//   const Price price{.kreds = 2500, .mats = {{"fier", 3}}};
//   if (const Price::Lack l = price.lacks(p)) return phrase("Îți trebuie %d× %s (ai %d).", l.needs, l.what, l.has);
//   price.take(p);
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>
#include "engine/base/numbers.h"

class Player;

namespace items {
/// Materials by their keys and how many of each, in the order in which they are named.
using Counts = std::vector<std::pair<std::string, i64>>;
std::string listed(const Counts& all, std::string_view between = "× ");  // "3× Fier brut, 1× Microcip"
void put(Player& p, const Counts& all);                                  // into his bag
}  // namespace items

struct Price {
  i64 kreds = 0;
  items::Counts mats{};

  /// The first thing of which he has too little, as players call it; none: he can pay.
  struct Lack {
    std::string_view what{};
    i64 needs = 0, has = 0;
    explicit operator bool() const { return needs > has; }
  };
  Lack lacks(const Player& p) const;
  bool take(Player& p) const;        // false, and nothing is taken, when he has too little
  std::string too_dear() const;      // what he is told then by those who ask for kreds alone
  void give_back(Player& p) const;
};

/// What a player is paid for something done. It is no kill: whatever counts as one says so itself.
struct Reward {
  i64 xp = 0, kreds = 0;             // his companion, his meal and the like add to them
  i64 level = 0;                     // of what he did it to: who is far above learns less from it. 0: his own
  i64 purse = 0;                     // kreds to which nobody adds
  items::Counts mats{};
  std::vector<std::string> things{}; // for his bag; ask `fits` first: one that finds no place there waits in his file
  bool fits(const Player& p) const;  // else tell him bag::NO_ROOM, and keep it for him
  /// His screen is told. Save him once your own record says that he was paid.
  void give(Player& p) const;
};

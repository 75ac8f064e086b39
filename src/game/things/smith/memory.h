// What a character remembers of single things, by their identifiers. When the smith or the enchantress makes a thing anew, its
// identifier changes, and these memories go with it.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>
#include "engine/base/value.h"

class Player;

/// Monsters felled with each weapon, and how many of them earned it which epithet.
struct WeaponMemory {
  struct Deeds {
    i64 kills = 0;
    std::vector<std::pair<std::string, i64>> epithets;  // in the order in which it earned them
    void add(std::string_view epithet);
  };
  std::map<std::string, Deeds> weapons;

  static WeaponMemory clean(const Value& from);
  Value written() const;
  void carry(const std::string& before, const std::string& after);  // the one with more kills stays
};

/// Failed refinements since the last success, by the thing's base and step ("w_broad:3"): copies share them.
struct ForgeHistory {
  static constexpr i64 PITY_MAX = 10;
  std::map<std::string, i64> fails;

  static ForgeHistory clean(const Value& from);
  static bool knows(const Map::Row& entry);
  Value written() const;
  static std::string key(std::string_view id);
  i64 of(std::string_view id) const;
};

namespace forge {
/// After every change of an identifier: his lock and the weapon's memory go to the new one.
void carry_memory(Player& p, const std::string& before, const std::string& after);
}  // namespace forge

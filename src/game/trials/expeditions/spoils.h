// What somebody won in an expedition. It waits for him, in his file, until he takes it.
#pragma once
#include <map>
#include <string>
#include "engine/base/value.h"
#include "game/things/items/price.h"

class Player;

struct Spoils {
  static constexpr const char* KEPT = "Expediție încheiată! Recompensa ta este păstrată la cufăr sau la intrare.";
  static constexpr i64 LIMIT = 8;      // so many in a row without the expedition's own thing: the last of them brings it
  std::string item;                    // empty: nothing waits
  i64 expedition = 0, xp = 0, kreds = 0;
  i64 misses = -1;                     // what his count becomes when he takes it; -1: it stays
  std::map<std::string, i64> mats;
  static Spoils clean(const Value& v);
  static bool knows(const Map::Row& entry);
  Value written() const;
  explicit operator bool() const { return !item.empty(); }
  Reward reward() const { return {.xp = xp, .kreds = kreds, .mats = {mats.begin(), mats.end()}, .things = {item}}; }

  /// The hardest of the rare ones that a class bears at that level, made for expeditions.
  static std::string weapon(std::string_view klass, i64 level);
  /// `level`: of the run's monsters; `chance`: 0 to 1.
  static Spoils roll(const Player& p, int expedition, i64 level, double chance);
};

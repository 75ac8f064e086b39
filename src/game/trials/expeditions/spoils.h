// What somebody won in an expedition. It waits for him, in his file, until he takes it.
#pragma once
#include <map>
#include <string>
#include "engine/base/value.h"
#include "game/things/items/price.h"

class Player;

struct Spoils {
  static constexpr i64 LIMIT = 8;      // so many in a row without the expedition's own thing: the last of them brings it
  std::string item;                    // empty: nothing waits
  i64 expedition = 0, xp = 0, kreds = 0;
  i64 misses = 0;                      // what his count becomes when he takes it
  std::map<std::string, i64> mats;
  static void fields(auto& r, auto&& f) {
    f("item", r.item, 200); f("theme", r.expedition, 0, 5); f("xp", r.xp, 0, INT64_MAX); f("yang", r.kreds, 0, INT64_MAX); f("exclusive_misses", r.misses, 0, LIMIT - 1);
    f("materials", r.mats, 40, 0, 100'000);
  }
  explicit operator bool() const { return !item.empty(); }
  Reward reward() const { return {.xp = xp, .kreds = kreds, .mats = {mats.begin(), mats.end()}, .things = {item}}; }

  /// `level`: of the run's monsters; `chance`: 0 to 1.
  static Spoils roll(const Player& p, int expedition, i64 level, double chance);
};

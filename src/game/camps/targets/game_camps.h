// Camps and fortresses that nobody owns, for whoever finds too few of other players. None is stored: level and variant make it again, the
// same at each time and on every program.
#pragma once
#include <functional>
#include "game/camps/camp/camp.h"

class FigureList;

/// A camp as it is attacked, whoever made it.
struct CampTarget {
  std::string key, owner;
  bool game = false;
  i64 level = 1, power = 0;
  Layout layout;
  std::vector<Guard> mobs;
  Camp camp;                           // a player's own record, as it stood a moment ago
  static CampTarget of(Camp c);
};
struct FortressTarget {
  std::string key, owner;
  bool game = false;
  i64 level = 1, power = 0;
  std::array<CampTarget, Fortress::GATES> gates;
  Camp camp;
  static FortressTarget of(Camp c);
};

class GameCamps {
 public:
  explicit GameCamps(const FigureList& figures);
  CampTarget camp(i64 level, i64 variant) const;
  /// `draw`: from 0 to 1.
  CampTarget camp(i64 level, i64 variant, const std::function<double()>& draw) const;
  FortressTarget fortress(i64 level) const;
  /// Behind a key such as "g:28:0" or "fg:40"; none for what is no such key.
  std::optional<CampTarget> camp(std::string_view key) const;
  std::optional<FortressTarget> fortress(std::string_view key) const;

  /// Those offered to a player when `found` camps of others are.
  static std::vector<std::pair<i64, i64>> fillers(i64 level, size_t found);  // levels and variants
  static std::vector<i64> fortress_fillers(i64 level, size_t found);         // levels
  std::vector<std::string> kinds_near(i64 level, bool cyber) const;

 private:
  struct Near { std::string kind; i64 level; bool cyber; };
  std::vector<Near> rows;              // where kinds that can be caught live
};

namespace camps {
std::vector<std::string> kinds_of(const std::vector<Guard>& mobs);  // at most 6, the strongest first
std::string elements_of(const std::vector<Guard>& mobs);
}

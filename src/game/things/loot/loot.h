// Server: what a monster leaves to who felled it.
#pragma once
#include <map>
#include <string>
#include "engine/base/joined.h"

class Main;
class Monster;
class Player;

class Loot {
 public:
  using Materials = std::map<std::string, i64>;  // by their keys
  explicit Loot(Main& main);
  /// Features add what their monsters leave.
  enum Finds { SEASON = -2, EXTRA };  // before what any monster may leave; EXTRA: a feast's things, memory cards
  Joined<std::function<void(const Monster& fallen, Player& by, Materials& won)>> finds;

 private:
  void pay(const Monster& fallen, Player& by);
  void give_materials(const Monster& fallen, Player& by);
  void lay_things(const Monster& fallen, const Player& by);
  Main& main;
};

// Server: a boundary seal on a monster. Who fells it while the seal holds, or dealt enough of its life, may have caught it.
#pragma once
#include <unordered_map>
#include "engine/base/ref.h"
#include "engine/base/numbers.h"

class Main;
class Monster;
class Player;

class Seals {
 public:
  static constexpr double HOLDS = 60, REACH = 30, SHARE = 0.4;  // seconds; metres; of its life
  explicit Seals(Main& main);
  std::string lay(Player& p, i64 number);                // gives what he is told
  void fell(Monster& m, const Player* by, double draw);  // draw: 0 to 1; a low one catches it

 private:
  struct Seal {
    Ref<Player> whose;
    i64 life;      // of the monster: one that came back has none any more
    double until;  // on the hub's clock
  };
  Main& main;
  std::unordered_map<i64, Seal> on;  // by monsters
};

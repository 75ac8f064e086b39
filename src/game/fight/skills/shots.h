// The ordinary attack of the classes that shoot, with a rhythm of timed clicks.
#pragma once
#include "engine/base/numbers.h"

class Player;

class Shots {
 public:
  explicit Shots(Player& me) : me(me) {}

  // ---- server
  bool ranged();                       // his attack is a shot now
  /// `said`: a fresh click asked for it, so he is told why not.
  bool begin(bool said);
  void step(double dt, bool clicked);
  void drop() {
    shooting = false;
    count = 0;
  }
  bool shooting = false, gone = false;  // gone: the missile is on its way

 private:
  void release(class Fighter& foe);
  void final_shot(class Fighter& foe);
  void no_target(const std::string& text);
  Player& me;
  double t = 0, rate = 1, keep_until = -9, told_at = -9;
  i64 count = 0;                       // timed shots before this one
  bool timed = false, spoiled = false, cued = false;
};

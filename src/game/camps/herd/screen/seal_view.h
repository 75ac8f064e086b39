// Seals on a screen: the button on a monster's card, the ring under who carries one and the wax over him, and the card of what was caught.
#pragma once
#include <map>
#include <memory>
#include "game/camps/herd/effects.h"

class Screen;

class SealView {
 public:
  explicit SealView(Screen& screen);

 private:
  void draw_seals() const;
  void draw_caught() const;
  void add_trials();
  Screen& screen;
  std::map<i64, std::shared_ptr<double>> seals;  // by monsters: until when one holds, on the hub's clock; 0 once it is broken
  SealBroken caught;
  double caught_at = -100;
};

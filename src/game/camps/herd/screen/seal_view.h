// Seals on a screen: the button on a monster's card, the ring under who carries one, and the card of what was caught.
#pragma once
#include <map>
#include <memory>
#include "game/camps/herd/effects.h"

class Screen;

class SealView {
 public:
  explicit SealView(Screen& screen);

 private:
  void draw_caught() const;
  void add_trials();
  Screen& screen;
  std::map<i64, std::shared_ptr<bool>> seals;  // by monsters: whether one holds
  SealBroken caught;
  double caught_at = -100;
};

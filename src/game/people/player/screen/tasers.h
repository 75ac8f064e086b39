// A hacker's gloves, one on each hand: they throb, and small sparks leap over them.
#pragma once
#include "engine/base/random.h"
#include "engine/draw/figure.h"
#include "game/things/items/stats.h"

class Tasers {
 public:
  Tasers() = default;
  Tasers(draw::Figure& figure, const ItemView& weapon);
  void step(bool striking, double dt);

  draw::Thing hands[2];

 private:
  struct Spark { draw::Thing thing; bool lit = false; } sparks[6];
  Random random{7};
};

// The monster that the player picked by a click: his blows and skills go at it first.
#pragma once
#include "game/fight/monster/screen/mobs.h"

class Screen;

class PickedFoe {
 public:
  static constexpr Color PALE{0.6, 0.85, 1, 0.9};  // of what marks it
  PickedFoe(Screen& screen, Mobs& mobs);
  const Mob* now() const;          // null: none
  void pick(i64 monster);          // by its number; below 0: none. The server hears of it
  const Mob* under(vec2 pixel) const;  // whom a click there picks

 private:
  void draw() const;               // a ring round its feet; its name bears a mark
  Screen& screen;
  Mobs& mobs;
  i64 number = -1;
  vec2 finger_at{0};               // where one came down
};

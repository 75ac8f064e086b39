// Bars of life: how full one is, and the one of a chief nearby, across the top.
#pragma once
#include "engine/canvas/seldom.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/ui/screen/ui.h"

struct Fights;

class FightBars {
 public:
  FightBars(const Mobs& mobs, const Fights& fights) : mobs(mobs), fights(fights) {}
  /// How full a bar is, 0 to 1.
  static double share(i64 part, i64 whole) { return clamp(double(part) / double(std::max<i64>(1, whole)), 0, 1); }
  /// Whose life is shown: the chief whom the player picked, else the nearest on his side of any wall. Null when there is none.
  const Mob* chief(const vec3& at, const Mob* picked) const;
  void draw(UI& ui, Room& room, const Mob& chief);

 private:
  static void draw_life(UI& ui, const Rect& all, const Mob& chief);
  const Mobs& mobs;
  const Fights& fights;
  Seldom part{1.0 / 20};
};

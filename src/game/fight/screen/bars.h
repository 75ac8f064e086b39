// The bar of the foe whom one fights.
#pragma once
#include "game/fight/monster/screen/mobs.h"
#include "game/people/player/player.h"
#include "game/ui/screen/ui.h"

class FightBars {
 public:
  explicit FightBars(Mobs& mobs) : mobs(mobs) {}
  /// How full a bar is, 0 to 1.
  static double share(i64 part, i64 whole) { return clamp(double(part) / double(std::max<i64>(1, whole)), 0, 1); }
  static constexpr Rect OWN{12, 12, 300, 74};  // where the player's own plate stands
  /// `picked`: whom the player chose, or null; else the foe is who stands nearest.
  void step(const Player& me, const vec3& at, const Mob* picked, double dt);
  void draw(UI& ui);
  std::vector<Rect> places;  // where they were drawn last

 private:
  void foe_plate(UI& ui, const Mob& foe);
  Mobs& mobs;
  i64 foe = -1;              // whom one fights; -1: nobody
  double shown = 0;          // how much of his plate has faded in
  double foe_life = 1;       // as drawn: it follows the true one
};

// What lies on a monster: the flash of a blow, frost, venom, a raised guard, a hunter's mark, ice, a bounty.
#pragma once
#include "game/fight/monster/screen/figure.h"

class MobMarks {
 public:
  /// `marks`: bits of Monster::Mark; `sheen`: of an event; `flash`: a blow met it just now.
  void show(MobArt& art, draw::Thing place, const Kind& kind, double size, u8 marks, std::optional<Color> sheen, bool flash, double dt);

 private:
  draw::Thing guard, ring, ice, crown;  // made when first needed
  double turned = 0;
};

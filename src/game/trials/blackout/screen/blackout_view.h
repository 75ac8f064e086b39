// The blackout on a screen: the city goes dark but for its plaza; a line of the tracker, a mark on both maps.
#pragma once
#include "game/hub/screen/known.h"
#include "game/trials/blackout/blackout.h"

class BlackoutView {
 public:
  explicit BlackoutView(Screen& screen);

 private:
  double left() const { return blackout ? blackout->seconds - blackout.age() : 0; }
  Known<s_event> blackout;
};

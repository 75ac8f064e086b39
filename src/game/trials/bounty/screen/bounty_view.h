// Who is wanted, on a screen: a line of the tracker and a star on both maps.
#pragma once
#include "game/hub/screen/known.h"
#include "game/trials/bounty/bounty.h"

class BountyView {
 public:
  explicit BountyView(Screen& screen);

 private:
  bool hunt(Screen& screen) const;  // for trials
  int left() const { return wanted ? int(wanted->seconds - wanted.age()) : 0; }
  Known<s_bounty> wanted;
};

// Whom the player fights, as his screen shows it: names in the colours of foe and friend, and the question of a duel.
#pragma once
#include "engine/base/contains.h"
#include "game/company/duels/messages.h"
#include "game/hub/screen/known.h"

class Invitations;

class DuelView {
 public:
  DuelView(Screen& screen, Invitations& invitations);
  bool is_foe(i64 player) const { return sides && contains(sides->foes, player); }
  bool is_mate(i64 player) const { return sides && contains(sides->mates, player); }

 private:
  Screen& screen;
  Known<s_pvp_sides> sides;
};

/// For trials: goes to the nearest foe among the players and strikes.
void add_duel_pilot(Screen& screen);
/// The arena on its meadow, and what the tracker tells of wars and the Rift.
void add_wars(Screen& screen);

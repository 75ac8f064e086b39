// A character as a screen knows him: what the server reported last, and what he shows.
#pragma once
#include "game/people/player/screen/glide.h"
#include "game/hub/snapshots/record.h"

class Player;

struct Reported {  // in his pockets
  PlayerRecord last;
  double arrived = -1;  // on the screen's clock of the game, like all times here
  Glide glide;
  // what his body shows of his things; on his own screen the bag holds the things themselves
  std::map<std::string, std::string> equip;
  std::vector<std::string> hidden;

  double seat = 0;  // metres over the ground at which he rides

  // what he shows
  std::string anim = "idle";
  double rate = 1;
  i64 seq = 0;
  double held_until = -1;  // a blow that landed holds him still for a moment
};

/// Takes over everything that a record tells of him.
void apply_state(Player& p, const PlayerRecord& r, double now);
/// Moves another towards where he is by now, and shows what he does.
void puppet(Player& p, const vec3& goal, double dt);

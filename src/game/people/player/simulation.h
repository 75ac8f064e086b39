#pragma once

class Player;

/// In his pockets while something carries him, such as a lift: he does nothing of his own, and his screen follows the server.
struct Aboard {
  bool on = false;
  static bool is(const Player& p);
};

/// Server: one physics step of a character, by what his screen last asked for. Who stands idle is stepped every fourth time,
/// with the time gathered meanwhile.
void simulate(Player& p, double dt);
/// He walks slowly where he steers, and keeps his face to the foe.
void walk_behind_shield(Player& p, double dt);

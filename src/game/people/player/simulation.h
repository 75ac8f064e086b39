#pragma once

class Player;

/// Server: one physics step of a character, by what his screen last asked for. Who stands idle is stepped every fourth time,
/// with the time gathered meanwhile.
void simulate(Player& p, double dt);

#pragma once
#include "engine/base/arguments.h"
#include "engine/base/loop.h"

/// How fast the game's time runs and in how many steps: 60 a second, `--phys30`, `--slowmo=` with 0.1 to 1.
double speed_of_game(const Arguments& args);  // game seconds in a real one
void set_pace(Loop& loop, const Arguments& args);

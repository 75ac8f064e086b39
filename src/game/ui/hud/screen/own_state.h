// How the player is and how far he has come: his plate in the upper left corner, his potions and his experience.
#pragma once

#include "engine/canvas/canvas.h"

class Screen;

constexpr Color EXPERIENCE{0.62, 0.45, 0.9};

/// Draws them with the HUD from now on.
void add_own_state(Screen& screen);

// How the player is and how far he has come: his plate in the upper left corner, his potions and his experience.
#pragma once

#include "engine/canvas/canvas.h"

class Screen;

constexpr Color EXPERIENCE{0.62, 0.45, 0.9}, RED_FLASK{0.9, 0.25, 0.2}, BLUE_FLASK{0.3, 0.55, 1};
void draw_flask(Canvas& canvas, vec2 middle, Color color);

/// Draws them with the HUD from now on.
void add_own_state(Screen& screen);

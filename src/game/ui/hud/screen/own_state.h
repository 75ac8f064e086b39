// How the player is and how far he has come: his plate in the upper left corner, his potions and his experience.
#pragma once

class Screen;

/// Draws them with the HUD from now on.
void add_own_state(Screen& screen);

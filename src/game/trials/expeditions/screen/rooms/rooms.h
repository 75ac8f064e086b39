#pragma once

class Screen;

/// The inside of that expedition in which the player stands: made as he comes in for the first time, and nothing of it before.
void add_expedition_rooms(Screen& screen);

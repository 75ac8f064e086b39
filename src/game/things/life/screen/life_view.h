// Fishing as one sees and hears it, and the window in which one cooks.
#pragma once

class Screen;

void add_life(Screen& screen);

// Fishing as one sees and hears it, the window in which one cooks, and the riddle of a treasure.
#pragma once

class Screen;

void add_life(Screen& screen);

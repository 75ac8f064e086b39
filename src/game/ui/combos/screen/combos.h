// Teaches the moves of several keys: a list of them on a key of its own, and while one strikes, what may follow.
#pragma once

class Screen;

void add_combos(Screen& screen);

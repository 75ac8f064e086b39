// What a fight tells in large letters: the strikes that landed in a row, and that one fell.
#pragma once

class Screen;

/// Draws them with the HUD from now on.
void add_fight_words(Screen& screen);

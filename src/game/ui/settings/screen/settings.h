// What the player chooses: language, sound, picture, sizes and keys.
#pragma once

class Screen;

/// Puts what he chose before in force, and adds the window "settings" in which he changes it. Each change holds at once and is kept.
void add_settings(Screen& screen);

// The list of all keys that do something, on a key of its own.
#pragma once

class Screen;

/// Adds the window "help", and the small hint at the screen's lower edge that names its key.
void add_key_help(Screen& screen);

// What the player's own screen knows of his things and his growth.
#pragma once
#include <functional>

class Screen;

/// Takes the server's reports onto his body, at once or as soon as it is there; then calls `taken`.
void hear_own_bag(Screen& screen, std::function<void()> taken);

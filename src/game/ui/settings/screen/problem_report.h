// The page of the game's website on which a player tells of a problem.
#pragma once
#include <string>

class Screen;

/// Its path, with what the player need not write himself: the system, the program's version, where he stands.
std::string problem_page(const Screen& screen);

// The line in which one writes another player's name, with its button: to invite him, or to list him as a friend.
#pragma once
#include <string>

struct Room;
class Screen;

/// The name, once it was entered or the button pressed; empty before. It waits while he goes from one program to another, where nobody
/// would hear it.
std::string name_line(Screen& screen, Room& row, std::string& typed, const char* button, double width);

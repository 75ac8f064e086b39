#pragma once
#include <string>

class Player;

/// Saves him, and tells him so once nothing can take from him what he has won. Nobody is told when the disk refuses it: it is tried
/// again with all that follows.
void tell_once_saved(Player& p, std::string text);

// Server: news of what somebody has won or paid, told only when no fall of a program can undo it any more.
#pragma once
#include <string>
#include "engine/base/tasks.h"

class Player;

/// He hears nothing when the disk refuses it: it is tried again with all that follows.
void tell_once(Player& p, const Later<bool>& written, std::string text);
void mention_once(Player& p, const Later<bool>& written, std::string text);  // what he didn't ask for: it waits until his fight is over
/// The same, and saves him.
void mention_once_saved(Player& p, std::string text);

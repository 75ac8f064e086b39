// Buttons whose request the server may refuse.
#pragma once
#include "game/ui/screen/ui.h"

/// Where the screen knows that he can't, it looks pale. It is pressed all the same: the server tells what is missing.
bool asks(UI& ui, const Rect& r, std::string_view words, bool can, const ButtonOptions& options = {});
